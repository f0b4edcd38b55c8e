/*
 * Measures and prices a single window, stores it, gives it a discount and shows what the discount
 * changed. ShowFenster leads through these steps, and a step that fails ends the run with false.
 * ShowMasse prints the measures, once for the new window and once for the one read back.
 * GetRechnung turns a price into rows of finished text, so that the state before and the state
 * after can be compared row by row.
 */
#include "Fenster.h"
#include "Print.h"
#include "host/Stammdaten.h"
#include "platform/calc/YArtikelZeitBerechner.h"
#include "platform/core/YError.h"
#include "platform/core/YFormatServer.h"
#include "platform/store/IWorkSpace.h"
#include "platform/trade/IEinheit.h"
#include "platform/trade/YGeldServer.h"
#include "platform/trade/YKalkSchema.h"

namespace {
Y_LStringW MitEinheit(const Y_Menge& menge) { return menge.ToString() + L" " + menge.GetEinheit()->GetKurzBez(); }

void ShowMasse(const Fenster& fenster) {
  constexpr auto original = Y_ArtikelMenge::OriginalEinheit;
  const Y_Menge& flaeche = fenster.flaeche.GetGesamtMenge(original);
  Row(L"Fläche", MitEinheit(flaeche), fenster.flaeche.GetVermassungsDescription());
  Row(L"Dichtung", MitEinheit(fenster.dichtung.GetGesamtMenge(original)), fenster.dichtung.GetFormel());
  Row(L"Fensterbänke", MitEinheit(fenster.fensterbaenke.GetGesamtMenge(original)),
      MakeString(fenster.fensterbaenke.GetNbrOfValuesPerDimensions()) + L" nach Aufmaß, aus festen Längen");
  const Y_Menge& gewicht = fenster.gewicht.GetGewicht();
  // The stored weight is per unit of area, so it is multiplied by the area and keeps its own unit:
  // 30 for each unit and an area of 2 make 60.
  Row(L"Gewicht", MitEinheit(Y_Menge(gewicht.GetValue() * flaeche.GetValue(), gewicht.GetEinheit())));
  Y_ArtikelZeitBerechner rechner;
  // The schema must already be loaded with the master data, since the entry is used straight away.
  const Y_KalkSchema& schema = YGetKalkSchemaServer().GetEntry(Stammdaten::KalkSchema)->GetWert();
  Row(L"Arbeitszeit", MakeString(fenster.zeit.GetVorgabeZeit(rechner, schema).GetArbeitsStunden(), 2) + L" h",
      L"davon Montage " + MakeString(fenster.zeit.GetMontageVorgabeZeit(rechner, schema).GetArbeitsStunden(), 2) +
          L" h");
}

// From the material to what the partner pays, in both currencies
using Zeile = std::array<Y_LStringW, 3>;
std::vector<Zeile> GetRechnung(const Y_ArtikelPreis& preis) {
  // Pairs each label with the method that yields its amount. The "=" rows are read from the price
  // like the others and not added up here, so the order of the rows matters only to the reader.
  const std::pair<Y_LStringW, std::function<Y_Currency(const Y_ArtikelPreis&, Y_LumoAnsicht)>> schritte[] = {
      {L"Material", &Y_ArtikelPreis::GetEKPreis},
      {L"+ Materialgemeinkosten", &Y_ArtikelPreis::GetMaterialGMKosten},
      {L"+ Fertigung und Montage", &Y_ArtikelPreis::GetFertigungsKosten},
      {L"+ Arbeitsvorbereitung", &Y_ArtikelPreis::GetHerstellZuschlag},
      {L"+ Verwaltung, Vertrieb", &Y_ArtikelPreis::GetSelbstKostenZuschlag},
      {L"+ Provision, Skonto", &Y_ArtikelPreis::GetVerkaufsZuschlag},
      {L"= Verkaufspreis", &Y_ArtikelPreis::GetVkBasisPreis},
      {L"- Rabatt", &Y_ArtikelPreis::GetRabattBetragExtern},
      {L"= Artikelpreis", &Y_ArtikelPreis::GetArtikelPreis},
  };
  std::vector<Zeile> rechnung;
  for (const auto& [text, betrag] : schritte) {
    // The view selects the amount and also the currency that formats it, so the two always belong
    // together.
    const auto in = [&](Y_LumoAnsicht ansicht) {
      return preis.GetWaehrung(ansicht)->CreateFormat().ToString(betrag(preis, ansicht));
    };
    rechnung.push_back({text, in(Y_LumoAnsicht::Mandant()), in(Y_LumoAnsicht::Gp())});
  }
  return rechnung;
}
}  // namespace

bool ShowFenster(IWorkSpace& workSpace, Y_Error& error) {
  auto neu = Y_StorableFactory::GetNewObj(Fenster(), &workSpace);
  // Measuring comes first because the calculation builds on the measures.
  if (!neu->Vermesse(1230, 1480, error) || !neu->Kalkuliere()) return false;
  Title(L"Ein Fenster");
  ShowMasse(*neu);
  Title(L"Sein Preis");
  // Rows of text, not a reference to the price, so they keep the old state when the discount is
  // set.
  const std::vector<Zeile> vorher = GetRechnung(neu->preis);
  for (const auto& [text, euro, dollar] : vorher) Row(text, euro, dollar);

  // From here on the code works with the object that Insert returns and no longer with neu.
  Fenster* fenster = workSpace.Insert(neu);
  bool changed = false;
  if (!fenster || !fenster->preis.ChangeRabattProzentExternTo(Y_LumoAnsicht::Gp(), 7.5, changed)) return false;
  if (!workSpace.Update(*fenster)) return false;
  // Copied before Release, after which fenster is not used again.
  const Y_ID kid = fenster->GetKid();
  workSpace.Release(*fenster);

  // An otherwise empty window serves as the search key; only its ID is set.
  Fenster gesucht;
  gesucht.SetKid(kid);
  const Fenster* gelesen = workSpace.Get(gesucht);
  if (!gelesen) return false;
  Title(L"Wieder aus der Datenbank");
  ShowMasse(*gelesen);
  Title(L"Was 7,5 % Rabatt bewegt haben");
  // A row is printed if its text differs in either currency. A change too small to show in the
  // formatted amount leaves the row out.
  for (const Zeile& zeile : GetRechnung(gelesen->preis))
    if (std::find(vorher.begin(), vorher.end(), zeile) == vorher.end()) Row(zeile[0], zeile[1], zeile[2]);
  return true;
}
