#pragma once
#include <map>
#include <optional>

#include "lumo/fwd.h"
#include "lumo/postab/YAtRabattBasis.h"
#include "lumo/postab/YLumoAnsicht.h"
#include "lumo/pricebases/IAuswerteBasis.h"
#include "lumo/pricebases/IPreisBasis.h"
#include "lumo/prices/YPreisKette.h"
#include "platform/core/YKidFactory.h"
#include "platform/trade/YPreis.h"

// The price of an entry's article for one unit: its chain in the company's currency and in the business partner's, the
// bases that say where it comes from, and the discount that the partner gets. It belongs to its entry.
//
// A change is made in one view; the other follows by conversion. When that fails, nothing is changed. A change answers
// false when it is refused, and in `changed` whether anything moved.
class Y_ArtikelPreis : public IObject {
  Y_CLASS(Y_ArtikelPreis)
  Y_ArtikelPreis();
  ~Y_ArtikelPreis() override;
  Y_ArtikelPreis(const Y_ArtikelPreis&) = delete;
  Y_ArtikelPreis& operator=(const Y_ArtikelPreis& other);  // owner and currencies stay

  // Set by the entry, the currencies before anything is loaded
  void SetObserver(IPosTabEntry* entry) { m_observer = entry; }         // is told of changes; not owned
  bool SetWaehrung(Y_LumoAnsicht ansicht, const Y_Waehrung* waehrung);  // not owned; false, unchanged: null
  const Y_Waehrung* GetWaehrung(Y_LumoAnsicht ansicht) const { return Kette(ansicht).Waehrung; }

  // Where the price comes from; null: none
  IPreisBasis* GetPreisBasis() const { return m_preisBasis.get(); }
  IAuswerteBasis* GetAuswerteBasis() const { return m_auswerteBasis.get(); }
  void SetAuswerteBasis(std::unique_ptr<IAuswerteBasis> basis);  // nothing else follows
  // What was typed into one of them, for when the line is priced that way again. Null: nothing
  struct Getipptes {
    X_Currency EkPreis, ListenPreis;  // the latter as it was beside the purchase price
    bool NurMontage = false;          // and that is for installation
    X_Currency VkPreis;               // by hand, until another article price is agreed
    // By the price basis: its formula on the sales price, and its rate of waste
    std::map<Y_LStringW, std::pair<Y_LStringW, X_Double>> Formeln;
    bool operator==(const Getipptes&) const = default;
  };
  const Getipptes& GetGetipptes() const;
  void SetGetipptes(const Getipptes& getippt);
  Y_AtZubehoerPreisDarst GetPreisDarst() const;
  Y_LStringW GetAuswertBasisBez() const;

  // What the bases say. The first six report a missing price basis.
#define Y_ANZEIGE(Frage, ohneBasis) bool Frage() const { return AskPreisBasis(&IPreisBasis::Frage, ohneBasis); }
  Y_ANZEIGE(IsAusgewiesen, true)
  Y_ANZEIGE(IsVerrechnet, false)
  Y_ANZEIGE(IsVerborgen, false)
  Y_ANZEIGE(IsUnterdrueckt, false)
  Y_ANZEIGE(IsEkUnterdrueckt, false)
  Y_ANZEIGE(IsVkUnterdrueckt, false)
#undef Y_ANZEIGE
  bool HasPreis() const {
    return !m_mandant.VkBasisPreis.IsZero() || (m_preisBasis && !m_preisBasis->IsZeroValuePrice());
  }
  bool HasListenPreis() const { return m_preisBasis && m_preisBasis->HasLPreis(); }
  bool CanChangeEkPreis() const { return m_preisBasis && m_preisBasis->CanEditEkPreis(); }
  bool CanChangeEkRabatt() const { return m_preisBasis && m_preisBasis->CanChangeEkRabatt(); }
  bool IsAuswerteBasisAnzeigbar() const { return m_auswerteBasis && m_auswerteBasis->IsAuswerteBasisAnzeigbar(); }
  bool IsAuswerteBasisBearbeitbar() const { return m_auswerteBasis && m_auswerteBasis->IsAuswerteBasisBearbeitbar(); }
  bool IsAuswerteBasisNeuAuswertbar() const { return m_auswerteBasis && m_auswerteBasis->CanBeUsedforEkUpdate(); }
  bool DependsOnZuschlaege() const { return m_auswerteBasis && m_auswerteBasis->DependsOnZuschlaege(); }
  bool CanToggleMontagePart() const;
  bool CanInitBasis() const;  // a typed price can become that of the bases
  bool DependsEkOnMaterial() const;
  bool DependsEkOnZeiten() const;
  bool DependsOnVermassung() const;
  bool DependsOnKalkSchema() const;
  bool ContainsEkAnpassung(const Y_Currency& schwelle) const;  // changed by hand, or corrected by more than that

  // Components of the price. What the bases cannot tell is reported and zero.
  Y_Currency GetKosten(Y_LumoAnsicht ansicht, Y_PreisKomponente komponente) const;
  static Y_Currency GetKostenAus(const IPreisBasis& basis, Y_PreisKomponente komponente);  // one that the basis has
#define Y_GETTER(Name, Getter, ...) \
  Y_Currency Getter(Y_LumoAnsicht ansicht) const { return GetKosten(ansicht, Y_PreisKomponente::Name); }
  Y_KOMPONENTEN_DER_PREISBASIS(Y_GETTER)
  Y_KOMPONENTEN_EIGENER_QUELLE(Y_GETTER)
#undef Y_GETTER
#define Y_GETTER(Name, Getter, Wert, Anteil)                                             \
  Y_Preis Getter(Y_LumoAnsicht ansicht) const {                                          \
    return GetKettenPreis(ansicht, &Y_PreisWerte::Wert, Y_KostenAnteil::Anteil);         \
  }
  Y_KOMPONENTEN_DER_PREISKETTE(Y_GETTER)
#undef Y_GETTER
  Y_Preis GetArtikelPreis(Y_LumoAnsicht ansicht) const;  // zero while the entry shows no sales price
  Y_Preis GetMontageArtikelPreis(Y_LumoAnsicht ansicht) const;
  double GetKorrArtikelPreis(Y_LumoAnsicht ansicht) const { return Kette(ansicht).KorrArtikelPreis; }
  double GetMontageKorrArtikelPreis(Y_LumoAnsicht ansicht) const;
  double GetKorrGrundPreis(Y_LumoAnsicht ansicht) const { return Kette(ansicht).GetKorrGrundPreis(); }
  double GetMontageKorrGrundPreis(Y_LumoAnsicht ansicht) const;
  bool HasArtikelPreisAbweichung(Y_LumoAnsicht ansicht) const { return Kette(ansicht).HasArtikelPreisAbweichung(); }
  double GetRabattProzentIntern(Y_LumoAnsicht ansicht) const { return Kette(ansicht).RabattProzentIntern; }
  double GetRabattProzentExtern(Y_LumoAnsicht ansicht) const { return Kette(ansicht).RabattProzentExtern; }
  double GetGewinnSatz(Y_LumoAnsicht ansicht) const;
  Y_Currency GetSichtbarenVkPreis() const;  // what the price basis yields, also while it is hidden; the company's
  bool HasMietPreis() const;
  X_Double GetMietProzent(Y_LumoAnsicht ansicht) const;  // null: not for rent

  // The single surcharges of a stage, in place of what the list held
  using Betraege = IPreisBasis::Betraege;
#define Y_ZUSCHLAEGE(Getter)                                                             \
  bool Getter(Betraege& betraege, Y_LumoAnsicht ansicht) const {                         \
    return GetEinzelZuschlaege(&IPreisBasis::Getter, betraege, ansicht);                 \
  }
  Y_EINZELZUSCHLAEGE(Y_ZUSCHLAEGE)
#undef Y_ZUSCHLAEGE

  // From the currency of one view to that of the other, rounded there (a double is not). Nothing: reported, why.
  // With a target, the nearest amount that converts back to it exactly.
  std::optional<Y_Currency> BerechneConvertiertenPreis(Y_LumoAnsicht von, Y_Currency betrag,
                                                       bool zielwert = false) const;
  std::optional<double> BerechneConvertiertenPreis(Y_LumoAnsicht von, double betrag) const;
  Y_Currency InAnsicht(Y_LumoAnsicht ansicht, Y_Currency betrag) const;  // one of the company's; zero where it fails

  // Changes of the chain
  bool ChangeArtikelPreisTo(Y_LumoAnsicht ansicht, double preis, bool& changed);
  bool ChangeAnteilTo(Y_LumoAnsicht ansicht, double preis, bool& changed);  // its share of what several cost together
  void HoldArtikelPreis();  // it was agreed for all units together: discounts are not rounded for each
  bool ChangeVerkaufsPreisTo(Y_LumoAnsicht ansicht, const Y_Currency& preis, bool& changed);
  bool ChangeGrundPreisTo(Y_LumoAnsicht ansicht, const Y_Currency& preis, bool& changed);
  bool ChangeRabattBetragInternTo(Y_LumoAnsicht ansicht, const Y_Currency& betrag, bool& changed);
  bool ChangeRabattProzentInternTo(Y_LumoAnsicht ansicht, double prozent, bool& changed);
  bool ChangeRabattBetragExternTo(Y_LumoAnsicht ansicht, const Y_Currency& betrag, bool& changed);
  bool ChangeRabattProzentExternTo(Y_LumoAnsicht ansicht, double prozent, bool& changed);
  bool ChangeRabattProzentExternTo(Y_LumoAnsicht ansicht, bool& changed);   // no discount any more
  bool SetArtikelPreisTo(const Y_Currency& gp, const Y_Currency& mandant);  // both known: nothing is converted
  bool SetToZeroValue();
  bool RecalcGpPreis();                                   // the partner's chain anew: the rate has changed
  void EnablePreisKonstanz() { m_preisKonstanz = true; }  // a new sales base price leaves basic and article price
  void DisablePreisKonstanz() { m_preisKonstanz = false; }
  bool IsPreisKonstanzEnabled() const { return m_preisKonstanz; }

  // Changes of the bases, with amounts in the company's currency; the sales price that they yield is taken over.
  // keepVkPreis and nurMontage: see IPreisBasis.
  bool ChangeEkPreisTo(const Y_Currency& preis, bool keepVkPreis, bool nurMontage, bool& changed, Y_Error& error);
  bool ChangeEkRabattBetragTo(const Y_Currency& betrag, bool keepVkPreis, bool nurMontage, Y_Error& error);
  bool ChangeEkRabattProzentTo(const Y_Prozent& prozent, bool keepVkPreis, bool nurMontage, Y_Error& error);
  bool ChangePreisBasisTo(std::unique_ptr<IPreisBasis> basis);
  bool ChangeAuswerteBasisTo(std::unique_ptr<IAuswerteBasis> basis, bool keepVkPreis);
  bool ChangeAuswertBasisPreisTo(const Y_Currency& preis, bool listenPreis, bool nurMontage, bool& changed,
                                 Y_Error& error);  // its list price or its purchase price
  bool ChangePreisDarstTo(const Y_AtZubehoerPreisDarst& darstellung);
  bool ToggleMontagePart(Y_Error& error);  // the chain stays
  bool OnVermassungChanged(bool keepVkPreis);
  bool ApplyKalkSchema(const Y_ArtikelZeit& zeiten, const Y_KalkSchema& schema);
  bool InitBasisByArtikelPreis(const Y_Currency& preis, Y_Error& error);  // gives the bases a price; the chain stays

  // A price that is another than the price basis yields was agreed. It ends when the entry gets other measures, or when
  // the user has it calculated anew. Other steps that renew the bases put it back, those in YKeepVereinbarung only
  // while the bases still come to the same.
  struct Vereinbarung {
    Y_PreisWerte Mandant, Gp;
  };
  // None: the price is that of the basis, which counts only on request.
  std::optional<Vereinbarung> GetVereinbarung(bool auchAusBasis = false) const;
  void SetVereinbarung(const std::optional<Vereinbarung>& preis);

  // The discount that the partner gets, by the document's scheme
  const Y_AtRabattBasis& GetRabattBasis() const { return m_rabattBasis; }
  const Y_ID& GetRabattGruppenId() const { return m_rabattGruppenId; }
  void SetRabattGruppenIdByReferenzAktualisierer(const Y_ID& kid) { m_rabattGruppenId = kid; }
  const Y_ID& GetStocksvcRabGruppe() const { return m_stocksvcRabGruppe; }
  void SetStocksvcRabGruppe(const Y_ID& kid) { m_stocksvcRabGruppe = kid; }
  bool InitRabattierung(const Y_Rabattschema& schema, const Y_ID& rabattGruppe, const Y_ID& artikel);
  bool ApplyRabattSchema(const Y_Rabattschema& schema, const Y_ID& artikel, bool force);  // force: also a typed one
  bool ChangeRabattProzentExternTo(Y_LumoAnsicht ansicht, const Y_Rabattschema& schema, const Y_ID& rabattGruppe,
                                   const Y_ID& artikel, bool& changed);

  // Storage, exchange, print
  virtual void StoreToArchive(Y_Archive& archive, Y_ArchiveInfo* info = nullptr) const;
  virtual void LoadFromArchive(Y_Archive& archive, Y_ArchiveInfo* info = nullptr);
  virtual int ArchiveSize(Y_ArchiveInfo* info = nullptr) const;
  Y_EXCHANGE_OPS  // reading recalculates nothing
  bool InitByImportedData(const Y_ExchangeItem* item, Y_Error& error);
  bool FillFieldContainer(const Y_LStringW& key, Y_FieldContainerItem& item, Y_FieldContainerInfo* info) const;
  static constexpr wchar_t GetDefaultDecimalSeparator() { return L'.'; }

 private:
  class Aenderung;   // tells the entry at its end that the price has changed
  struct Sichtbar {  // prices before the display changed
    Y_Currency Basis;
    Y_PreisWerte Mandant, Gp;
  };

  const Y_PreisKette& Kette(Y_LumoAnsicht ansicht) const { return ansicht.IsMandantActive() ? m_mandant : m_gp; }
  Y_PreisKette& Kette(Y_LumoAnsicht ansicht) { return ansicht.IsMandantActive() ? m_mandant : m_gp; }
  Y_PreisKette MontageKette(Y_LumoAnsicht ansicht) const;
  Y_Preis GetKettenPreis(Y_LumoAnsicht ansicht, Y_Currency Y_PreisWerte::* wert, Y_KostenAnteil anteil) const;
  struct Ertrag {
    Y_Currency DeckungsBeitrag, Gewinn;
    double GewinnSatz = 0;
  };
  Ertrag ComputeErtrag(Y_LumoAnsicht ansicht) const;
  Y_Currency ComputeMietPreis(Y_LumoAnsicht ansicht) const;
  Y_Currency GetZielwert(Y_LumoAnsicht ansicht, Y_Currency wert, Y_Currency ziel) const;
  bool IsMontageAnteilig() const;  // only a part of the price is for installation
  const Sichtbar& GetSichtbar() const;
  bool IstVerborgen() const { return m_preisBasis && m_preisBasis->IsVkUnterdrueckt(); }
  bool AskPreisBasis(bool (IPreisBasis::*frage)() const, bool ohneBasis) const;
  bool GetEinzelZuschlaege(bool (IPreisBasis::*liste)(Betraege&) const, Betraege& betraege,
                           Y_LumoAnsicht ansicht) const;

  bool ModifyArtikelPreis(Y_LumoAnsicht ansicht, double preis, bool& changed, bool neuerVkPreis);
  template <class Wert, class Schritt>
  bool Modify(Y_LumoAnsicht ansicht, Wert wert, bool& changed, Schritt schritt);
  bool TakeVkPreis();      // what the price basis yields, into the chains
  void HandOverVkPreis();  // the other way round
  bool ConvertPreise(const Y_PreisWerte& mandant, Y_PreisKette& gp) const;       // false, unchanged: no rate
  bool ConvertAngepassten(const Y_PreisWerte& mandant, Y_PreisKette& gp) const;  // only a changed article price
  bool ConvertGp();  // all of the partner's prices anew from the company's, also those that are hidden
  bool HasBeideBasen(Y_Error& error) const;
  template <class Schritt>
  bool ChangeEk(Y_Error& error, Schritt schritt);
  void BindBasen();  // to the own currency: they may have been made for another document
  bool RefreshPreisBasis(int update, IAuswerteBasis* auswertung, std::unique_ptr<IPreisBasis>& basis) const;
  bool SetRabattProzentExtern(double prozent);
  void SetRabattierung(const Y_AtRabattBasis& basis, const Y_ID& gruppe = Y_KidFactory::GetKidKeinenEintrag(),
                       const Y_LStringW& key = {});
  double ErmittleRabattEinstellungen(const Y_Rabattschema& schema, const Y_ID& rabattGruppe, const Y_ID& artikel);
  Y_PreisKette GetGespeicherte(Y_LumoAnsicht ansicht) const;
  void HideGeladene();
  int Fields(Y_Fields& f, Y_PreisKette& gp, Y_PreisKette& mandant);  // answers the stored version
  void RabattFields(Y_Fields& f);
  bool ReadBasen(const Y_ExchangeItemClass& quelle, Y_ExchangeContainerInfo* info);
  bool ReadPreisDarst(const Y_ExchangeItemClass& daten, Y_AtZubehoerPreisDarst& darstellung, Y_Error& error) const;
  bool InitByBestellung(const Y_ExchangeItemClass& daten, Y_Error& error);  // the modes of imported data
  bool InitByWebshop(const Y_ExchangeItemClass& daten, Y_Error& error);
  bool InitByAustausch(const Y_ExchangeItemClass& daten, Y_Error& error);

  IPosTabEntry* m_observer = nullptr;
  std::unique_ptr<IPreisBasis> m_preisBasis;
  std::unique_ptr<IAuswerteBasis> m_auswerteBasis;
  Y_PreisKette m_mandant, m_gp;
  std::unique_ptr<Getipptes> m_getippt;         // null: nothing, as in most prices
  std::unique_ptr<Sichtbar> m_sichtbar;         // null, as in most: as if all of them were zero
  Y_ID m_stocksvcRabGruppe, m_rabattGruppenId;  // of the article; of the discount that it got
  Y_LStringW m_rabattGruppe;                    // key of the latter
  Y_AtRabattBasis m_rabattBasis;
  bool m_preisKonstanz = false;
};
