#pragma once
#include "lumo/fwd.h"
#include "platform/core/YObject.h"

// One dimension of a quantity: a count, width, height or depth; a single value, a formula or a list of measured rows.
class IMass : public IObject {
  Y_CLASSNAME(IMass)
  virtual bool IsAnzahl() const { return false; }
  virtual bool IsBreite() const { return false; }
  virtual bool IsHoehe() const { return false; }
  virtual bool IsTiefe() const { return false; }
  virtual bool IsFormelMass() const { return false; }
  virtual bool IsEinzelMass() const { return false; }
  virtual bool IsAufmassListenMass() const { return false; }
  virtual bool IsMassOutOfRange() const = 0;
  virtual bool IsMassAngepasst() const = 0;  // the raster changed the value
  virtual const Y_FormelMass* GetFormelMass() const { return nullptr; }
  virtual Y_FormelMass* GetFormelMass() { return nullptr; }
  virtual const Y_EinzelMass* GetEinzelMass() const { return nullptr; }
  virtual Y_EinzelMass* GetEinzelMass() { return nullptr; }
  virtual const Y_AufmassListenMass* GetAufmassListenMass() const { return nullptr; }
  virtual Y_AufmassListenMass* GetAufmassListenMass() { return nullptr; }

  virtual Y_LStringW GetMassText() const = 0;  // caption
  virtual Y_LStringW GetWertText() const = 0;  // the value as the user sees it
  virtual Y_Menge GetMenge() const = 0;
  virtual Y_Menge GetStartMenge() const = 0;       // the smallest raster value
  virtual const IEinheit* GetEinheit() const = 0;  // may be null
  virtual Y_LStringW GetEinheitKurzBez() const = 0;
  virtual bool GetVermassungsDaten(Y_ViewContainer& row) const = 0;
  virtual int GetNbrOfValues() const = 0;

  virtual void SetToZeroValue() = 0;
  virtual void SetMassText(const Y_LStringW& text) = 0;
  virtual bool SetMassDaten(double wert, Y_Error& error) = 0;  // snapped to the raster; single measures only
  virtual bool SetVermassungsDaten(Y_ViewContainer& row, bool& changed) = 0;
  virtual void ResetMassZugriff() = 0;  // no raster any more; the value stays

  virtual std::unique_ptr<IMass> CreateCopy() const = 0;  // keeps the id
  virtual bool CopyFrom(const IMass* other) = 0;          // what all kinds share

  // Master data, foreign data, technical data, and the dimension list of the article
  virtual bool InitByArtikelDimData(const Y_ExchangeItem* item, Y_Error& error) = 0;
  virtual bool InitByImportedData(const Y_ExchangeItem* item, Y_Error& error) = 0;
  virtual bool UpdateVermassungsDaten(const Y_ExchangeItem* item, Y_Error& error) = 0;
  virtual bool UpdateZuordnungsDaten(const Y_ExchangeItem* item, Y_Error& error) = 0;

  virtual bool AddMenge(const IMass& other, int faktor, Y_Error& error) = 0;
  virtual bool FillFieldContainer(const Y_LStringW& key, Y_FieldContainerItem& item,
                                  Y_FieldContainerInfo* info) const = 0;
  virtual bool ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr) const = 0;
  virtual bool FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr) = 0;
  virtual bool CompareVermassungsDaten(Y_ViewContainer& row) const = 0;
  virtual std::unique_ptr<Y_Validator> CreateValidator(wchar_t decSeparator) const = 0;  // may be null
  virtual bool Accept(IMassVisitor& visitor) = 0;                                        // the operation of its class
  virtual int ArchiveSize(Y_ArchiveInfo* info = nullptr) const = 0;
  virtual void StoreToArchive(Y_Archive& archive, Y_ArchiveInfo* info = nullptr) const = 0;
  virtual void LoadFromArchive(Y_Archive& archive, Y_ArchiveInfo* info = nullptr) = 0;
};
inline std::unique_ptr<IMass> pCreateElementCopy(const IMass& mass) { return mass.CreateCopy(); }  // for lists
