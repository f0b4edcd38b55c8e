#pragma once
#include "lumo/fwd.h"
#include "lumo/postab/YKindCasts.h"
#include "platform/core/XDataType.h"
#include "platform/core/YObject.h"

#define Y_AUSWERTUNG_ARTEN(A)                                                                        \
  A(PreisAusPreisTabellenAuswertung) A(PreisAusPreisListenAuswertung) A(PreisAusEinzelPreisAuswertung) \
  A(MaterialUndZeitenAuswertung) A(XTechnikAuswertung) A(FremdAuswertung)

// What feeds a price basis: a unit price, a price table, materials and times, the technical module, a foreign system.
class IAuswerteBasis : public IObject {
 public:
  Y_CLASSNAME(IAuswerteBasis)

  virtual bool IsAuswerteBasisAnzeigbar() const = 0;
  virtual bool IsAuswerteBasisBearbeitbar() const = 0;

  // Kind: IsFremdAuswertung, GetFremdAuswertung (null for another kind) and so on
  Y_AUSWERTUNG_ARTEN(Y_ASK_KIND)
  virtual bool IsEqual(const IAuswerteBasis* other) const = 0;  // the same kind with the same data

  virtual bool SupportsLPreis() const = 0;
  virtual bool CanToggleMontagePart() const = 0;
  virtual bool CanBeUsedforEkUpdate() const = 0;
  virtual bool CanBeSetByArtkelPreis() const = 0;
  virtual bool DependsOnZuschlaege() const = 0;
  virtual bool DependsOnVermassung() const = 0;
  virtual bool DependsOnMaterial() const = 0;
  virtual bool DependsOnZeiten() const = 0;
  virtual bool HasUserDefPart() const = 0;

  // Data
  virtual const Y_Waehrung* GetWaehrung() const = 0;  // of all its amounts; may be null
  virtual wchar_t GetDecSeparator() const = 0;
  virtual Y_LStringW GetBezeichnung() const = 0;
  virtual double GetVerschnittSatz() const = 0;
  virtual X_Blob GetUserDefPart() const = 0;
  virtual X_String GetPreisTabKurzBez() const = 0;
  virtual X_String GetPreisTabFormel() const = 0;
  virtual X_String GetPreisTabFormelUntranslated() const = 0;
  virtual Y_Currency GetLPreis() const = 0;
  virtual Y_Currency GetUrEkPreis() const = 0;  // as evaluated, before anybody changed it
  virtual Y_Currency GetMontageUrEkPreis() const = 0;

  // Changes
  virtual void SetWaehrung(const Y_Waehrung*) {}  // of the document that it goes to; amounts stay
  virtual bool SetUseforEkUpdate(bool use) = 0;
  virtual bool SetAufpreisAuswerteBasisDaten(const IAuswerteBasis* other, Y_Error& error) = 0;  // other minus own
  virtual bool SetAuswerteBasisDatenByImported(const Y_ExchangeItem* item, Y_Error& error) = 0;
  virtual bool SetAuswertBasisDatenByArtkelPreis(const Y_Currency& preis, bool mitMontage) = 0;
  virtual bool SetLPreis(const Y_Currency& preis) = 0;
  virtual bool SetUrEkPreis(const Y_Currency& preis, const Y_Currency& montage) = 0;
  virtual bool ToggleMontagePart() = 0;
  virtual bool CheckAuswerteBasis(Y_Error& error) const = 0;
  virtual std::unique_ptr<Y_PreisAusEinzelPreisAuswertung> ChangePreisBasisToPreisAusEinzelPreis() const = 0;

  // What each kind of price basis needs. An output that the kind cannot give is null; others stay as they were.
  virtual bool LoadEkPreisBasisData(const IPosTabEntry* entry, X_Currency& listenPreis, Y_MaterialPreise& preise,
                                    Y_Error& error) = 0;
  virtual bool LoadVkPreisBasisData(const IPosTabEntry* entry, X_Currency& listenPreis, Y_MaterialPreise& preise,
                                    Y_PreisDBSchema& dbSchema, X_Currency& vkPreis, Y_Error& error) = 0;
  virtual bool LoadHandPreisBasisData(const IPosTabEntry* entry, X_Currency& listenPreis, Y_MaterialPreise& preise,
                                      X_Currency& vkPreis, Y_Error& error) = 0;
  virtual bool LoadKalkPreisBasisData(const IPosTabEntry* entry, Y_MaterialPreise& preise, Y_FremdSystemPreise& fremd,
                                      double& verschnittSatz, Y_Error& error) = 0;
  virtual bool LoadVkTeilKalkPreisBasisData(const IPosTabEntry* entry, const Y_MaterialListe& material,
                                            Y_MaterialPreise& preise, Y_FremdSystemPreise& fremd,
                                            double& verschnittSatz, Y_PreisDBSchema& dbSchema, X_Currency& vkPreis,
                                            Y_Error& error) = 0;

  // Storage, exchange and copies
  virtual bool ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr) const = 0;
  virtual bool FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr) = 0;
  virtual void FixArchiveDataPreisTab(const X_Id& kid, const X_String& key) = 0;        // from old records of the entry
  virtual std::unique_ptr<IAuswerteBasis> Clone(const Y_Waehrung* waehrung) const = 0;  // a new, empty one
  virtual std::unique_ptr<IAuswerteBasis> CreateCopy(const Y_Waehrung* waehrung) const = 0;  // null: the own currency
  virtual bool CopyFrom(const IAuswerteBasis* other) = 0;                                    // false: another kind
  virtual void StoreToArchive(Y_Archive& archive, Y_ArchiveInfo* info = nullptr) const = 0;
  virtual void LoadFromArchive(Y_Archive& archive, Y_ArchiveInfo* info = nullptr) = 0;
  virtual int ArchiveSize(Y_ArchiveInfo* info = nullptr) const = 0;
};
