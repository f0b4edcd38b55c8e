#pragma once
#include "lumo/pricebases/IAuswerteBasis.h"
#include "lumo/pricebases/YBasisArt.h"
#include "platform/calc/YMaterialPreis.h"
#include "platform/core/YRecord.h"
#include "platform/trade/YPreisDBSchema.h"

// What all evaluation bases share. The table in the .cpp file shows side by side what each kind can do.
class Y_AuswerteBasis : public IAuswerteBasis {
  Y_CLASSNAME(Y_AuswerteBasis)
  // Empty, by the name that ClassName gives; null: unknown, which is reported.
  static std::unique_ptr<IAuswerteBasis> CreateAuswerteBasisByClassName(const Y_LStringW& className,
                                                                        const Y_Waehrung* waehrung);

  bool IsAuswerteBasisAnzeigbar() const override { return true; }
  bool IsAuswerteBasisBearbeitbar() const override { return m_editable; }
  bool IsEqual(const IAuswerteBasis*) const override { return false; }
  bool SupportsLPreis() const override;
  bool CanToggleMontagePart() const override;
  bool CanBeUsedforEkUpdate() const override { return true; }
  bool CanBeSetByArtkelPreis() const override { return false; }
  bool DependsOnZuschlaege() const override;
  bool DependsOnVermassung() const override;
  bool DependsOnMaterial() const override;
  bool DependsOnZeiten() const override { return DependsOnMaterial(); }
  bool HasUserDefPart() const override { return false; }

  const Y_Waehrung* GetWaehrung() const override { return m_waehrung; }
  wchar_t GetDecSeparator() const override { return YGetDecSeparator(m_waehrung); }
  double GetVerschnittSatz() const override { return m_verschnittSatz; }
  X_Blob GetUserDefPart() const override { return {}; }
  X_String GetPreisTabKurzBez() const override { return Y_LStringW(); }
  X_String GetPreisTabFormel() const override { return Y_LStringW(); }
  X_String GetPreisTabFormelUntranslated() const override { return Y_LStringW(); }
  const Y_PreisDBSchema& GetPreisDbSchema() const { return m_dbSchema; }

  void SetWaehrung(const Y_Waehrung* waehrung) override { m_waehrung = waehrung; }

  // Refused with a report, here and in the kinds that have nothing to change
  Y_Currency GetLPreis() const override;  // zero
  bool SetUseforEkUpdate(bool use) override;
  bool SetAuswertBasisDatenByArtkelPreis(const Y_Currency& preis, bool mitMontage) override;
  bool SetLPreis(const Y_Currency& preis) override;
  bool SetUrEkPreis(const Y_Currency& preis, const Y_Currency& montage) override;
  bool ToggleMontagePart() override;

  bool CheckAuswerteBasis(Y_Error&) const override { return true; }
  std::unique_ptr<Y_PreisAusEinzelPreisAuswertung> ChangePreisBasisToPreisAusEinzelPreis() const override;

  bool LoadEkPreisBasisData(const IPosTabEntry* entry, X_Currency& listenPreis, Y_MaterialPreise& preise,
                            Y_Error& error) override;
  bool LoadVkPreisBasisData(const IPosTabEntry* entry, X_Currency& listenPreis, Y_MaterialPreise& preise,
                            Y_PreisDBSchema& dbSchema, X_Currency& vkPreis, Y_Error& error) override;
  bool LoadHandPreisBasisData(const IPosTabEntry* entry, X_Currency& listenPreis, Y_MaterialPreise& preise,
                              X_Currency& vkPreis, Y_Error& error) override;
  bool LoadKalkPreisBasisData(const IPosTabEntry* entry, Y_MaterialPreise& preise, Y_FremdSystemPreise& fremd,
                              double& verschnittSatz, Y_Error& error) override;
  bool LoadVkTeilKalkPreisBasisData(const IPosTabEntry* entry, const Y_MaterialListe& material,
                                    Y_MaterialPreise& preise, Y_FremdSystemPreise& fremd, double& verschnittSatz,
                                    Y_PreisDBSchema& dbSchema, X_Currency& vkPreis, Y_Error& error) override;

  bool ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr) const override;
  bool FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr) override;
  void FixArchiveDataPreisTab(const X_Id&, const X_String&) override {}
  void StoreToArchive(Y_Archive& archive, Y_ArchiveInfo* info = nullptr) const override;
  void LoadFromArchive(Y_Archive& archive, Y_ArchiveInfo* info = nullptr) override;
  int ArchiveSize(Y_ArchiveInfo* info = nullptr) const override { return YArchiveSize(*this, info); }

 protected:
  enum class Art { EinzelPreis, PreisTabelle, MaterialUndZeiten, XTechnik, Fremd };
  Y_AuswerteBasis(Art art, const Y_Waehrung* waehrung);  // waehrung: not owned, may be null

  // What the kinds hand to a price basis
  enum class Fuer { EkPreis, HandPreis, VkPreis, Kalk, TeilKalk };
  virtual bool Aktualisiere(const IPosTabEntry*, Fuer, Y_Error&) { return true; }  // first; false: of no use for that
  virtual Y_PreisDBSchema GetDbSchemaVon(const IPosTabEntry&) const { return m_dbSchema; }
  virtual X_Currency GetVkPreisFuer(Fuer fuer,
                                    const Y_PreisDBSchema& dbSchema) const = 0;  // null: none. Zero is one for TeilKalk
  virtual bool LoadMaterial(Fuer fuer, const IPosTabEntry* entry, const Y_MaterialListe* material,
                            Y_MaterialPreise& preise) const = 0;
  static bool IsArtikel(const IPosTabEntry& entry);  // neither a construction, its variant nor an extension

  // The fields in the order of the archive, each with its key in an item and the version since which it is archived.
  // version: that of the record; 0 for an item.
  virtual void Fields(Y_Fields& f, int version) = 0;

  // Master data and imported data
  static bool IsMontage(const Y_ExchangeItemClass& item);    // by its "montageart"; false without one
  void TakeVerschnittSatz(const Y_ExchangeItemClass& item);  // 0 without one
  void TakeSaetze(const Y_ExchangeItemClass& item, const Y_LStringW& varKey, const Y_LStringW& fixKey,
                  const Y_LStringW& gewinnKey);  // an empty key: none
  Y_Currency ComputeVkPreis(Y_Currency ekPreis, const Y_PreisDBSchema& dbSchema) const;

  const Y_Waehrung* m_waehrung;
  bool m_editable;
  double m_verschnittSatz = 0.0;  // percent
  Y_PreisDBSchema m_dbSchema;

 private:
  struct Merkmale;
  struct Ladung;
  const Merkmale& GetMerkmale() const;
  bool Load(Fuer fuer, const IPosTabEntry* entry, const Ladung& ladung, Y_Error& error);

  Art m_art;
};

// An evaluation that has prices for the whole entry.
class Y_PreisAuswertung : public Y_AuswerteBasis {
 public:
  Y_Currency GetLPreis() const override { return m_lPreis; }
  Y_Currency GetUrEkPreis() const override { return m_ekPreis; }
  Y_Currency GetMontageUrEkPreis() const override { return m_montageEkPreis; }
  const Y_Currency& GetVkPreis() const { return m_vkPreis; }
  bool SetAufpreisAuswerteBasisDaten(const IAuswerteBasis* other, Y_Error& error) override;
  bool ToggleMontagePart() override;  // all of the purchase price is installation, or nothing
  std::unique_ptr<Y_PreisAusEinzelPreisAuswertung> ChangePreisBasisToPreisAusEinzelPreis() const override;

 protected:
  using Y_AuswerteBasis::Y_AuswerteBasis;
  X_Currency GetVkPreisFuer(Fuer, const Y_PreisDBSchema&) const override { return m_vkPreis; }
  bool LoadMaterial(Fuer fuer, const IPosTabEntry* entry, const Y_MaterialListe* material,
                    Y_MaterialPreise& preise) const override;
  virtual Y_MaterialPreis GetMaterialPreis(const IPosTabEntry& entry) const;
  virtual bool LoadTeilKalkMaterial(const IPosTabEntry& entry, const Y_MaterialListe& material,
                                    Y_MaterialPreise& preise) const;
  bool HasGleichePreise(const Y_PreisAuswertung& other) const;  // and the same schema
  void SetZeroPreise() { m_lPreis = m_ekPreis = m_montageEkPreis = m_vkPreis = {}; }
  void SetMontage(bool montage) { m_montageEkPreis = montage ? m_ekPreis : Y_Currency(); }
  // Prices as the technical module and surcharges have them: the sales price is given or follows from the rates.
  static const Y_String_Array& GetKalkulationsKeys();
  bool TakeKalkulation(const Y_ExchangeItemClass& item, Y_Error& error);  // false: nothing has changed

  Y_Currency m_lPreis, m_ekPreis, m_montageEkPreis, m_vkPreis;
};

// It has brought no sales price, nor a purchase price that makes one. Until it is asked, only a unit price is known.
bool YIsAufAnfrage(const IAuswerteBasis* auswertung);

// An evaluation whose purchase price is the sum over kinds of material.
class Y_MaterialAuswertung : public Y_AuswerteBasis {
 public:
  Y_Currency GetUrEkPreis() const override { return GetSumme(&Y_MaterialPreis::Preis); }
  Y_Currency GetMontageUrEkPreis() const override { return GetSumme(&Y_MaterialPreis::MontagePreis); }
  bool SetAufpreisAuswerteBasisDaten(const IAuswerteBasis* other, Y_Error& error) override;

 protected:
  using Y_AuswerteBasis::Y_AuswerteBasis;
  Y_Currency GetSumme(Y_Currency (Y_MaterialPreis::*betrag)() const) const;

  Y_MaterialPreise m_materialPreise;
};

#define Y_AUSWERTUNG(Art)                        \
  Y_CLASS(Y_##Art)                               \
  explicit Y_##Art(const Y_Waehrung* waehrung);  \
  Y_IS_KIND(Art)                                 \
  Y_BASIS_KOPIEN(IAuswerteBasis, Art)
