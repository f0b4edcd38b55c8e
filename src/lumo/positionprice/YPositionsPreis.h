#pragma once
#include "lumo/positionprice/YPositionsPreisNames.h"
#include "lumo/prices/YPreisAufbau.h"

// The price of a position, for one piece of it:
//   ArtikelStueckPreis + settled accessories, surcharges and attachments = StueckPreis
//   StueckPreis + those that are shown separately (or hidden)            = EinzelPreis
class Y_PositionsPreis final : public Y_PreisAufbau, public Y_PositionsPreisNames<Y_PositionsPreis> {
  Y_CLASS(Y_PositionsPreis)
  Y_PositionsPreis(IPositionEntry* entry, Y_ArtikelPreis& artikelPreis, Y_LumoAnsicht ansicht, int level);
  void GetReport(Y_Report& report) const override;
  Y_Preis GetStueckPreis() const { return AlsPreis(GetPreisFuer(Umfang::Verrechnete)); }

  Y_Currency GetEpEigenenEinkauf(Y_KostenAnteil anteil) const override;

  // ---- The share of a scope, for one piece of the position and for all; also by name, as GetVerrechnetenAnbauBetrag
  const Y_PreisAnteil& GetAnteil(Y_PreisBereich bereich) const { return GetAnteile()[std::size_t(bereich)]; }
  Y_Preis GetEpAnteil(Y_PreisBereich bereich) const;
  Y_Preis GetGpAnteil(Y_PreisBereich bereich) const;
  Y_Preis GetEpAnteil(Y_PreisKomponente komponente, Y_PreisBereich bereich) const;
  Y_Preis GetGpAnteil(Y_PreisKomponente komponente, Y_PreisBereich bereich) const;

  static bool IsEinzeln(const IPosTabEntry& entry);  // priced apart from the position: shown, or hidden
  // An alternative in a position that is none. It alone is in no price; other options are in that of their position.
  static bool IsWahlweise(const IPosTabEntry& extension);

  // ---- The price that the document's sums hold: without any option below the position
  static std::unique_ptr<Y_PositionsPreis> CreateOhneOptionen(IPositionEntry& position, Y_LumoAnsicht ansicht,
                                                              int level);
  static bool Counts(const IPosTabEntry& entry);  // below its position

  // ---- Changes. The first scales the settled entries below, the second, for what is typed into the price column,
  // those shown separately too, unless the user says no. Percentages are discounts: +10 lowers the price. In the totals
  // and in a discount scheme -10 does.
  bool ChangeStueckPreisTo(const Y_Currency& preis, bool& changed);
  bool ChangeEinzelPreisTo(const Y_Currency& preis, bool& changed, bool ohneFrage);
  // The surcharge factors that use the discount of the window follow.
  bool ChangeRabattBetragExternTo(const Y_Currency& betrag, bool& changed) override;
  bool ChangeRabattProzentExternTo(double prozent, bool& changed) override;
  bool ChangeRabattProzentExternTo(const Y_ID& rabattGruppe, bool& changed) override;
  bool ChangeRabattProzentExternTo(bool& changed) override;

 private:
  static constexpr int s_ohneOptionen = 512;  // a level beside the others
  bool Holds(const IPosTabEntry& entry) const;
  bool AddUpAnteile() override;
  bool AktualisiereZubehoerPreisDaten(IZubehoerEntry& zubehoer);
  bool AktualisiereZuschlagPreisDaten(IPosExtensionEntry& extension);
  bool AddUpByDarstellung(IPosTabEntry& entry, Y_PreisBereich verrechnet, Y_PreisBereich ausgewiesen);
  Y_Currency GetPreisFuer(Umfang umfang) const override;
  bool SettleInAnteile(double faktor, Umfang umfang) override;
  bool VerrechnePreisAnteilInZubehoer(double faktor, bool ohneAusgewiesene);
  template <class... Rabatt>
  bool DiscountZuschlaege(bool& changed, const Rabatt&... rabatt);
  Materialwerte BerechneMaterialwerte() const override;

  IPositionEntry* const m_position;
  std::array<Y_PreisAnteil, 6> m_bereiche;  // by Y_PreisBereich
};
