#pragma once
#include "lumo/measures/IMass.h"
#include "lumo/measures/IMassVisitor.h"
#include "platform/calc/YAtMassZugriff.h"
#include "platform/core/YObjArray.h"
#include "platform/core/YPtrArray.h"
#include "platform/trade/YMenge.h"

using Y_MassListe = Y_PtrArray<IMass>;  // the measures of a quantity, which owns them

struct Y_MassDimension {     // what tells the dimensions apart, beside their classes
  Y_LStringW technikKey;     // in technical data
  Y_LStringW artikelDimKey;  // in the dimension list of an article
  Y_LStringW textKey;        // of the caption
  Y_LStringW marke;          // begins the print marks
  Y_ID einheit;              // of a new measure, with its short name and the first value
  Y_LStringW einheitKurzBez;
  double wert;
};

// What all measures share: id, caption, value and the raster of the article that a value has to fit.
class Y_Mass : public IMass {
  Y_CLASSNAME(Y_Mass)
  explicit Y_Mass(const Y_ID& kid = {}) : m_kid(kid) {}
  Y_ID GetKid() const { return m_kid; }
  virtual const Y_MassDimension& GetDimension() const = 0;

  // By the name of one of the twelve classes, ignoring case; null: any other name. New measures are complete; one
  // from an archive is empty, to be loaded by the caller. Both may throw Y_InfoException: the unit is gone.
  static std::unique_ptr<IMass> CreateMassByClassName(const Y_LStringW& className);
  static std::unique_ptr<IMass> CreateMassFromArchive(Y_Archive& archive, Y_ArchiveInfo* info = nullptr);
  // By the dimension class of the article management; null and a message for any other class, null for both flags.
  static std::unique_ptr<IMass> CreateMassByStocksvcClassName(const Y_LStringW& className, bool liste, bool formel);
  static Y_LStringW GetMassKindClassName(bool liste, bool formel);
  // A quantity in an archive, behind the id and the short name of its unit. Throws Y_InfoException: that is gone.
  static void MengeFields(Y_Fields& f, Y_Menge& menge);
  static Y_LStringW GetMassStatusBildKey(bool angepasst, bool outOfRange);
  static const IEinheit* FindeBasisEinheit(const IEinheit* einheit, Y_Error& error);  // null: reported
  virtual void InitDefaults();                                                        // of a new measure

  bool IsMassOutOfRange() const override { return m_outOfRange; }
  bool IsMassAngepasst() const override { return m_angepasst; }
  Y_LStringW GetMassText() const override { return m_massText; }
  Y_LStringW GetWertText() const override { return m_menge.ToString(); }
  Y_Menge GetMenge() const override { return m_menge; }
  Y_Menge GetStartMenge() const override;
  const IEinheit* GetEinheit() const override { return m_menge.GetEinheit(); }
  Y_LStringW GetEinheitKurzBez() const override;
  int GetNbrOfValues() const override { return 1; }

  void SetToZeroValue() override;
  void SetMassText(const Y_LStringW& text) override { m_massText = text; }
  bool SetMassDaten(double wert, Y_Error& error) override;
  void ResetMassZugriff() override;
  bool CopyFrom(const IMass* other) override;
  bool InitByArtikelDimData(const Y_ExchangeItem* item, Y_Error& error) override;
  bool InitByImportedData(const Y_ExchangeItem* item, Y_Error& error) override;
  bool UpdateZuordnungsDaten(const Y_ExchangeItem* item, Y_Error& error) override;
  bool FillFieldContainer(const Y_LStringW& key, Y_FieldContainerItem& item, Y_FieldContainerInfo* info) const override;
  bool ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr) const override;
  bool FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr) override;
  std::unique_ptr<Y_Validator> CreateValidator(wchar_t decSeparator) const override;  // takes what fits the raster
  int ArchiveSize(Y_ArchiveInfo* info = nullptr) const override;
  void StoreToArchive(Y_Archive& archive, Y_ArchiveInfo* info = nullptr) const override;
  void LoadFromArchive(Y_Archive& archive, Y_ArchiveInfo* info = nullptr) override;

 protected:
  virtual void Fields(Y_Fields& f);  // of the archive
  void ItemFields(Y_Fields& f);
  virtual Y_LStringW GetFormelText() const { return {}; }
  bool HasRaster() const { return !m_zugriff.IstNone() || m_checkMinimum || m_checkMaximum; }
  // Brings the value onto the raster. What does not fit stays as it is and is out of range, for the answered reasons.
  Y_Error Snap(Y_Menge& menge, bool& angepasst, bool& outOfRange) const;

  Y_Menge m_menge;  // first comes what recalculations need, on one cache line
  bool m_angepasst = false;
  bool m_outOfRange = false;
  bool m_checkMinimum = false;
  bool m_checkMaximum = false;
  Y_AtMassZugriff m_zugriff = Y_AtMassZugriff::None();
  Y_Real_Array<double> m_raster;  // ascending
  Y_ID m_kid;
  Y_LStringW m_massText;

 private:
  bool ReadZugriff(const Y_ExchangeItemClass& werte, Y_Error& error);
};
