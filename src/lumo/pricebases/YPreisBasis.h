#pragma once
#include "lumo/postab/YPosTabEntryError.h"
#include "lumo/pricebases/IPreisBasis.h"
#include "lumo/pricebases/YBasisArt.h"
#include "lumo/prices/YVkPreisFormel.h"
#include "platform/calc/YAtArtikelPreisBasis.h"
#include "platform/calc/YAtZubehoerPreisDarst.h"
#include "platform/calc/YMaterialPreis.h"
#include "platform/trade/YPreis.h"

class Y_PreisBasisFields;

// What all price bases share: prices, the formula on the sales price, changes of the purchase price, errors, storage
// and copies. The table in YPreisBasisKosten.cpp shows where each kind takes the amounts of its chain from.
class Y_PreisBasis : public IPreisBasis {
  Y_CLASSNAME(Y_PreisBasis)
  // Empty, by the name that ClassName gives; null: unknown, which is reported.
  static std::unique_ptr<IPreisBasis> CreatePreisBasisByClassName(const Y_LStringW& className,
                                                                  const Y_Waehrung* waehrung);

  bool IsAusgewiesen() const override { return m_preisDarst.IstEinzelpreis(); }
  bool IsVerrechnet() const override { return m_preisDarst.IstVerrechnet(); }
  bool IsVerborgen() const override { return m_preisDarst.IstVerborgen(); }
  bool IsUnterdrueckt() const override { return m_preisDarst.IstUnterdrueckt(); }
  bool IsEkUnterdrueckt() const override { return IsUnterdrueckt(); }
  bool IsVkUnterdrueckt() const override { return IsUnterdrueckt() || IsVerborgen(); }
  bool IsZeroValuePrice() const override;  // no price worth keeping

  bool HasError() const override { return m_error.HasError(); }
  bool HasLPreis() const override { return !m_listenPreis.IsNull(); }
  bool CanEditEkPreis() const override;
  bool CanChangeEkRabatt() const override { return IsEkAenderbar() && CanEditEkPreis() && HasWert(m_listenPreis); }
  bool CanToggleMontagePart() const override;
  bool ContainsEkAnpassung(const IAuswerteBasis*) const override { return m_ekAnpassung; }

  const Y_Waehrung* GetWaehrung() const override { return m_waehrung; }
  const Y_PosTabEntryError& GetError() const override { return m_error; }
  Y_AtArtikelPreisBasis GetAtPreisBasis() const override;
  Y_AtZubehoerPreisDarst GetAtPreisDarst() const override { return m_preisDarst; }
  bool GetModifiedEkPreise(Y_MaterialPreise& preise) const override;
  wchar_t GetDecSeparator() const override { return YGetDecSeparator(m_waehrung); }
  Y_LStringW GetVkPreisFormel() const override { return m_formel.GetFormelByTranslation(GetDecSeparator()); }
  bool IsVkPreisFormelNeu() const override { return m_formelNeu.wert; }
  double GetVarKostenSatz() const override { return 0.0; }
  double GetFixKostenSatz() const override { return 0.0; }
  Y_Currency GetVarKosten() const override { return {}; }
  Y_Currency GetFixKosten() const override { return {}; }
  Y_Currency GetLPreis() const override { return IsEkUnterdrueckt() ? Y_Currency() : m_listenPreis.ToCurrency(); }
  Y_Currency GetKosten(Y_Kosten kosten, Y_KostenAnteil anteil) const override;
#define Y_ZUSCHLAEGE(Getter) bool Getter(Betraege& betraege) const override;
  Y_EINZELZUSCHLAEGE(Y_ZUSCHLAEGE)
#undef Y_ZUSCHLAEGE

  // The formula's result, rounded, and what it adds. A formula without a result leaves the price as it is.
  Y_Currency GetVkPreisFormelErgebnis() const override { return GetFormelErgebnis(Y_KostenAnteil::Artikel); }
  Y_Currency GetVkPreisFormelErgebnisMontageAnteil() const override {
    return GetFormelErgebnis(Y_KostenAnteil::Montage);
  }
  Y_Currency GetVkPreisFormelKorrektur() const override { return GetVkPreisFormelErgebnis() - GetVkPreis(); }
  Y_Currency GetVkPreisFormelKorrekturMontageAnteil() const override {
    return GetVkPreisFormelErgebnisMontageAnteil() - GetVkPreisMontageAnteil();
  }

  void SetWaehrung(const Y_Waehrung* waehrung) final;
  void SetToZeroValue() override;  // display, formula and errors stay
  void SetError(const Y_Error& error) override;
  void AddError(const Y_Error& error) override { m_error.AddError(error); }
  void ClearError() override { m_error.RemoveAll(); }
  bool SetVerschnittSatz(double satz) override;  // here and below: refused where a kind has nothing to change
  bool SetVerkaufsPreisFormel(const Y_LStringW& text) override;
  bool SetPreisDarstTo(const Y_AtZubehoerPreisDarst& darstellung) override;
  std::unique_ptr<Y_Validator> CreateVkPreisFormelValidator() const override;
  bool ToggleMontagePart() override;
  bool ApplyKalkSchema(const Y_ArtikelZeit& zeit, const Y_KalkSchema& schema) override;
  bool ChangeEkPreisTo(const Y_Currency& preis, bool keepVkPreis, IAuswerteBasis* auswertung, bool nurMontage) override;
  bool ChangeEkRabattBetragTo(const Y_Currency& betrag, bool keepVkPreis, IAuswerteBasis* auswertung,
                              bool nurMontage) override;
  bool ChangeEkRabattProzentTo(const Y_Prozent& prozent, bool keepVkPreis, IAuswerteBasis* auswertung,
                               bool nurMontage) override;

  bool ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr) const override;
  bool FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr) override;
  void StoreToArchive(Y_Archive& archive, Y_ArchiveInfo* info = nullptr) const override;
  void LoadFromArchive(Y_Archive& archive, Y_ArchiveInfo* info = nullptr) override;
  int ArchiveSize(Y_ArchiveInfo* info = nullptr) const override;

 protected:
  enum class Art { Einkauf, Handeingabe, Verkauf, Kalkulation, TeilKalkulation };
  enum class Material { EinPreis, Liste };  // what the purchase price is: one amount, or a sum over a list
  Y_PreisBasis(Art art, Material material, const Y_Waehrung* waehrung);  // waehrung: not owned, lives longer

  // How a kind computes its chain
  virtual Y_Currency GetVk(Y_KostenAnteil anteil) const;  // sales price, hidden or not; here m_vk, shared as the costs
  virtual Y_Currency GetBerechnet(Y_Kosten, Y_KostenAnteil) const { return {}; }      // by the kind's own calculator
  virtual Y_Currency GetGruppenKosten(Y_Kosten kosten, Y_KostenAnteil anteil) const;  // here those of the article
  virtual bool AddEinzelZuschlaege(Y_Kosten, Y_KostenAnteil, Betraege&) const { return true; }  // always true
  virtual bool IsEkAenderbar() const { return false; }        // by ChangeEkPreisTo and its two siblings
  virtual void FolgeEkPreis(Y_Currency, Y_Currency, bool) {}  // old purchase and sales price, keepVkPreis

  // Steps of the refresh from an evaluation
  template <class Laden>
  bool Load(Laden laden) {  // false: nothing usable came, so that the old prices stand
    Y_Error error;
    const bool geladen = laden(error);
    SetError(error);  // errors of a load stay with the basis
    return geladen;
  }
  void TakeEkPreise(const IPosTabEntry* entry, const IAuswerteBasis& auswertung, const X_Currency& listenPreis,
                    bool behalteAnteil, bool behaltePreis);
  void SetEkPreise(Y_Currency preis, Y_Currency montage);  // the materials add up to them
  void SetMaterial(const Y_MaterialPreise& material);      // the purchase prices are its sums
  bool IsEkAngepasst(const IAuswerteBasis& auswertung) const;
  Y_Currency Runde(double betrag) const { return Y_Preis(betrag, m_waehrung); }
  static bool HasWert(const X_Currency& betrag) { return !betrag.IsNull() && !betrag.ToCurrency().IsZero(); }

  // Imported data with all the keys, the formula taken over; null: some are missing, nothing changed
  const Y_ExchangeItemClass* TakeImport(const Y_ExchangeItem* item, const Y_String_Array& keys, Y_Error& error);

  virtual void Fields(Y_PreisBasisFields& f);  // here the record that lies within that of each kind
  const Y_Preis& GetEk(Y_KostenAnteil anteil) const { return m_ek[std::size_t(anteil)]; }  // hidden or not

  const Y_Waehrung* m_waehrung;
  Y_AtZubehoerPreisDarst m_preisDarst = Y_AtZubehoerPreisDarst::EinzelPreis();
  bool m_ekAnpassung = false;   // the purchase price is not that of the evaluation
  std::array<Y_Preis, 2> m_ek;  // purchase price, and its installation share
  Y_Preis m_vk;                 // sales price, where it is given and not computed
  X_Currency m_listenPreis;     // null: none
  Y_MaterialPreise m_material;  // for Material::Liste
  Material m_materialArt;

 private:
  Y_Currency GetFormelErgebnis(Y_KostenAnteil anteil) const;

  Art m_art;
  Y_PosTabEntryError m_error;
  mutable Y_VkPreisFormel m_formel;  // gets its sales price before each evaluation

  struct SeitKopie {  // a copy begins without it
    SeitKopie() = default;
    SeitKopie(const SeitKopie&) {}
    SeitKopie& operator=(const SeitKopie&) { return wert = false, *this; }
    bool wert = false;
  } m_formelNeu;
};

// For classes that can be created, with two constructors: empty, and with the reasons why the evaluation could not give
// the data.
#define Y_PREISBASIS(Art)                                                                               \
  Y_CLASS(Y_##Art)                                                                                      \
  explicit Y_##Art(const Y_Waehrung* waehrung);                                                         \
  Y_##Art(const Y_Waehrung* waehrung, const Y_AtZubehoerPreisDarst& darstellung, const Y_Error& error)  \
      : Y_##Art(waehrung) {                                                                             \
    m_preisDarst = darstellung;                                                                         \
    AddError(error);                                                                                    \
  }                                                                                                     \
  Y_IS_KIND(Art)                                                                                        \
  Y_BASIS_KOPIEN(IPreisBasis, Art)
