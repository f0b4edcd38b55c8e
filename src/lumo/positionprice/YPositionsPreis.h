#pragma once
#include "lumo/prices/YPreisAufbau.h"

// The scopes of a position, those settled into its piece price first:
// B(scope, its name in the getters of its amount, its name in the getters of its percentages)
#define Y_PREISBEREICHE(B)                                          \
  B(VerrechnetesZubehoer,    VerrechnetenZubehoer,   ZubehoerAnteil) \
  B(VerrechneteZuschlaege,   VerrechnetenZuschlag,   ZuschlagAnteil) \
  B(VerrechneteAnbauten,     VerrechnetenAnbau,      AnbauAnteil)    \
  B(AuszuweisendesZubehoer,  AuszuweisendenZubehoer, EinzelZubehoer) \
  B(AuszuweisendeZuschlaege, AuszuweisendenZuschlag, EinzelZuschlag) \
  B(AuszuweisendeAnbauten,   AuszuweisendenAnbau,    EinzelAnbau)
enum class Y_PreisBereich : std::uint8_t {
#define Y_ENUMERATOR(Bereich, ...) Bereich,
  Y_PREISBEREICHE(Y_ENUMERATOR)
#undef Y_ENUMERATOR
};

// The price of a position, for one piece of it:
//   ArtikelStueckPreis + settled accessories, surcharges and attachments = StueckPreis
//   StueckPreis + those that are shown separately (or hidden)            = EinzelPreis
class Y_PositionsPreis final : public Y_PreisAufbau {
  Y_CLASS(Y_PositionsPreis)
  Y_PositionsPreis(IPositionEntry* entry, Y_ArtikelPreis& artikelPreis, Y_LumoAnsicht ansicht, int level);
  void GetReport(Y_Report& report) const override;
  Y_Preis GetStueckPreis() const { return AlsPreis(GetPreisFuer(Umfang::Verrechnete)); }

  Y_Currency GetEpEigenenEinkauf(Y_KostenAnteil anteil) const override;

  // ---- The share of a scope, for one piece of the position and for all
  const Y_PreisAnteil& GetAnteil(Y_PreisBereich bereich) const { return GetAnteile()[std::size_t(bereich)]; }
  Y_Preis GetEpAnteil(Y_PreisBereich bereich) const;
  Y_Preis GetGpAnteil(Y_PreisBereich bereich) const;
  Y_Preis GetEpAnteil(Y_PreisKomponente komponente, Y_PreisBereich bereich) const;
  Y_Preis GetGpAnteil(Y_PreisKomponente komponente, Y_PreisBereich bereich) const;

  // By name: GetVerrechnetenAnbauBetrag, GetGpMontageVerrechnetenAnbauBetrag, GetEpAnteilVerrechneteAnbauten,
  // GetRabattProzentAnbauAnteil ...
#define Y_BETRAG(S, Name, Prozent)                                                                      \
  Y_Preis GetEpAnteil##S() const { return GetEpAnteil(Y_PreisBereich::S); }                             \
  Y_Preis GetGpAnteil##S() const { return GetGpAnteil(Y_PreisBereich::S); }                             \
  Y_Preis Get##Name##Betrag() const { return GetEpAnteil##S(); }                                        \
  Y_Preis GetGp##Name##Betrag() const { return GetGpAnteil##S(); }                                      \
  Y_Preis GetMontage##Name##Betrag() const { return GetEpMontageAnteil##S(); }                          \
  Y_Preis GetGpMontage##Name##Betrag() const { return GetGpMontageAnteil##S(); }                        \
  X_Double GetRabattProzent##Prozent() const { return GetAnteil(Y_PreisBereich::S).GetRabattProzent(); } \
  X_Double GetMietProzent##Prozent() const { return GetAnteil(Y_PreisBereich::S).GetMietProzent(); }
  Y_PREISBEREICHE(Y_BETRAG)
#undef Y_BETRAG
  // ... and for each component: GetEpLohnKostenAnteilVerrechneteAnbauten. Surcharges have no material value.
#define Y_IM_BEREICH(K, Name, S)                                                                         \
  Y_Preis GetEp##Name##Anteil##S() const { return GetEpAnteil(Y_PreisKomponente::K, Y_PreisBereich::S); } \
  Y_Preis GetGp##Name##Anteil##S() const { return GetGpAnteil(Y_PreisKomponente::K, Y_PreisBereich::S); }
#define Y_ANTEIL(K, Name)                                                                         \
  Y_IM_BEREICH(K, Name, VerrechnetesZubehoer)  Y_IM_BEREICH(K, Name, AuszuweisendesZubehoer)      \
  Y_IM_BEREICH(K, Name, VerrechneteZuschlaege) Y_IM_BEREICH(K, Name, AuszuweisendeZuschlaege)     \
  Y_IM_BEREICH(K, Name, VerrechneteAnbauten)   Y_IM_BEREICH(K, Name, AuszuweisendeAnbauten)
#define Y_GLEICHNAMIG(K, ...) Y_ANTEIL(K, K)
  Y_ALLE_KOMPONENTEN(Y_GLEICHNAMIG, Y_ANTEIL)
#undef Y_GLEICHNAMIG
#undef Y_ANTEIL
#undef Y_IM_BEREICH

  // ---- Changes. The first scales the settled entries below, the second, for what is typed into the price column, those
  // shown separately too, unless the user says no. Percentages are discounts: +10 lowers the price. In the totals and in
  // a discount scheme -10 does.
  bool ChangeStueckPreisTo(const Y_Currency& preis, bool& changed);
  bool ChangeEinzelPreisTo(const Y_Currency& preis, bool& changed, bool ohneFrage);
  // The surcharge factors that use the discount of the window follow.
  bool ChangeRabattBetragExternTo(const Y_Currency& betrag, bool& changed) override;
  bool ChangeRabattProzentExternTo(double prozent, bool& changed) override;
  bool ChangeRabattProzentExternTo(const Y_ID& rabattGruppe, bool& changed) override;
  bool ChangeRabattProzentExternTo(bool& changed) override;

 private:
  bool AddiereAnteile() override;
  bool AktualisiereZubehoerPreisDaten(IZubehoerEntry& zubehoer);
  bool AktualisiereZuschlagPreisDaten(IPosExtensionEntry& extension);
  bool AddiereNachDarstellung(IPosTabEntry& entry, Y_PreisBereich verrechnet, Y_PreisBereich ausgewiesen);
  Y_Currency GetPreisFuer(Umfang umfang) const override;
  bool VerrechneInAnteile(double faktor, Umfang umfang) override;
  bool VerrechnePreisAnteilInZubehoer(double faktor, bool ohneAusgewiesene);
  template <class... Rabatt>
  bool RabattiereZuschlaege(bool& changed, const Rabatt&... rabatt);
  Materialwerte BerechneMaterialwerte() const override;

  IPositionEntry* const m_position;
  std::array<Y_PreisAnteil, 6> m_bereiche;  // by Y_PreisBereich
};
