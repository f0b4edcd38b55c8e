/*
 * Walks a document, a position table or a single position and collects its sums for each view: net
 * amounts, services, discounts, purchase and base prices and, as the mode asks, what is still open
 * and the shares of cost. Each DoWork goes through Init, which empties the sums. VisitEntry
 * decides whether an entry counts and whether its children are visited; Zaehle finds the number of
 * pieces and passes it to the Add methods. These multiply the entry's own share of the price, so
 * that parents and children are not counted twice.
 */
#include "lumo/totals/YPosTabSummenErsteller.h"

#include "lumo/checkers/YRabattEinstellungen.h"
#include "lumo/documents/IBeleg.h"
#include "lumo/entries/IPositionEntry.h"
#include "lumo/entries/YSummenBezug.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/postab/YStueckzahl.h"
#include "lumo/prices/YPosTabEntryPreis.h"
#include "lumo/settlement/YPosTabEntryVglKalkPreis.h"
#include "lumo/status/YPositionsStatus.h"
#include "platform/trade/IMandant.h"

namespace {
// What a main order has billed itself is not open, though nobody has called it off.
int CountOffene(const IPositionEntry& position) {
  const Y_PositionsStatus* const status = position.GetPosState();
  return status ? status->GetAnAuftragAusHAUebergebbareStkZahl() : 0;
}
}  // namespace

bool Y_PosTabSummenErsteller::DoWork(IBeleg* beleg) { return Init(beleg) && VisitPosTab(beleg->GetPositionsDaten()); }
bool Y_PosTabSummenErsteller::DoWork(Y_PosTab* posTab) {
  return posTab && Init(posTab->GetOwner()) && VisitPosTab(posTab);
}
bool Y_PosTabSummenErsteller::DoWork(IPositionEntry* position, const IBeleg* rabatte) {
  if (!position || !Init(position->GetBeleg())) return false;
  // Follows Init so that nothing done there can overwrite the discount kind of the other document.
  if (rabatte) m_kdRabArt = rabatte->GetRabattEinstellungen().GetKdRabBerechnungsArt();
  return position->Visit(*this);
}

bool Y_PosTabSummenErsteller::Init(IBeleg* beleg) {
  if (!beleg) return false;
  SetBeleg(beleg);
  m_summen = {};
  // The company is asked only if shares of cost are wanted, as only they depend on its comparison
  // calculation.
  const IMandant* mandant = m_mode & MitKostenAnteilen ? YGetMandantenServer().GetMandant() : nullptr;
  if (mandant) m_vergleichsKalkulation = mandant->GetVergleichsKalkulation();
  return true;
}

bool Y_PosTabSummenErsteller::VisitEntry(IPosTabEntry& entry, Kinds kind) {
  if (kind & WithoutGoods) return true;
  // An accessory contained in a sum is not counted itself unless the mode asks for it. Its
  // children are visited all the same, since not counting an entry does not end the descent.
  const bool summiert = !(m_mode & MitSummiertemZubehoer) && entry.IsSummiertesZubehoer();
  if (!summiert && YZaehlt(entry) && !Zaehle(entry, kind)) return false;
  constexpr Kinds mitKindern = Parents | ImportedPositionEntry | ImportedSubPositionEntry;
  return !(kind & mitKindern) || VisitChildren(entry, GetError());
}

bool Y_PosTabSummenErsteller::Zaehle(IPosTabEntry& entry, Kinds kind) {
  const IPositionEntry* const position = YPositionVon(entry);
  if (!position) return false;
  const auto inPositionen = [&](int positionen) {
    // Climbs from the entry to its position and converts the number at each level. The position
    // itself is not converted, as its pieces are what comes in; for the position as entry the
    // number stays as it is. The position must be the entry or one of its owners, or the climb
    // would not end there.
    for (const IPosTabEntry* eine = &entry; eine != position; eine = eine->GetOwner())
      positionen = YStueckFuer(positionen, *eine);
    return positionen;
  };
  const int stueck = inPositionen(m_mode & EinStueck ? 1 : position->GetStueck());
  AddPositionsSummen(entry, stueck);

  if (kind & (FreePositionEntry | AnyImported)) return true;  // they go into no other document, and have no calculation
  // A sum of accessories takes its full number of pieces and the open fraction of what it sums,
  // other entries the open number of their position.
  if ((m_mode & MitUebernehmbaren) && position->IsSumZubehoerEntry()) {
    AddUebernehmbareSummen(entry, stueck, GetOffenenAnteil(*position));
  } else if (m_mode & MitUebernehmbaren) {
    const int offen = CountOffene(*position);
    // For a single piece the open number is capped and not replaced: 5 open pieces count as 1, but
    // none stays none.
    AddUebernehmbareSummen(entry, inPositionen(m_mode & EinStueck ? std::min(offen, 1) : offen));
  }
  return !(m_mode & MitKostenAnteilen) || kind == ZuschlagFaktorEntry || AddKostenAnteile(entry, stueck);
}

Y_NettoSummenListEntry Y_PosTabSummenErsteller::GetKeys(const IPosTabEntry& entry) const {
  // Customer discount and goods group exclude each other: the group is filled in only if discounts
  // go by it, so otherwise amounts of different groups can come together in one entry. The net
  // amount is left to the caller.
  const bool nachGruppen = m_kdRabArt.IsWarenGruppenRabatt();
  return {.KdRabFaehig = !nachGruppen && !m_kdRabArt.IsOhneBerechnung() && entry.IsKundenRabattFaehig(),
          .SkontoFaehig = entry.IsSkontoFaehig(),
          .IdRabattTraeger = nachGruppen ? entry.GetWarenGruppe() : Y_ID(),
          .IdMwst = entry.GetIdMwstKey(),
          .IdMwst2 = entry.GetIdMwst2Key()};
}

void Y_PosTabSummenErsteller::AddPositionsSummen(const IPosTabEntry& entry, int stueck) {
  Y_NettoSummenListEntry anteil = GetKeys(entry);
  for (const Y_LumoAnsicht ansicht : GetAnsichten()) {
    Summen& summen = m_summen[ansicht];
    // The same entry serves for each view, so its amount must be set anew before it is added.
    anteil.NettoSumme = entry.GetEigenAnteilEinzelPreis(ansicht) * stueck;
    summen.Netto.AddCondensed(anteil);
    // Services are added here in addition to the net sum above, not in place of it.
    if (entry.IsDienstleistung()) summen.Dienst.AddCondensed(anteil);
    // Unlike in GetKeys the goods group is filled in whatever the kind of discount.
    summen.AddRabatt({.IdRabattTraeger = entry.GetWarenGruppe(),
                      .RabattProzent = entry.GetEigenAnteilEinzelPreisRabatt(ansicht),
                      .NettoSumme = anteil.NettoSumme,
                      .NettoSummeUnrabattiert = entry.GetEigenAnteilEinzelPreisUnrabattiert(ansicht) * stueck});
    summen.Ek += entry.GetEigenAnteilEinzelPreisEk(ansicht) * stueck;
    summen.Basis += entry.GetEigenAnteilEinzelPreisBasis(ansicht) * stueck;
  }
}

// AddCondensed without its walk over the list.
void Y_PosTabSummenErsteller::Summen::AddRabatt(const Y_RabattSummenListEntry& entry) {
  // The index leads from goods group and percentage to places in the list. Several places may have
  // the same key, because Matches can still tell their entries apart, so all of them are tried.
  const std::pair key(entry.IdRabattTraeger, entry.RabattProzent.GetValue());
  for (auto platz = RabattPlaetze.lower_bound(key); platz != RabattPlaetze.end() && platz->first == key; ++platz)
    if (Rabatt[platz->second].Matches(entry)) return Rabatt[platz->second].AddSummen(entry);
  // The size is the place of the new entry only as long as it is read before AddTail. Places stay
  // right while the list just grows; removing or sorting entries would break the index.
  RabattPlaetze.emplace(key, Rabatt.size());
  Rabatt.AddTail(entry);
}

void Y_PosTabSummenErsteller::AddUebernehmbareSummen(const IPosTabEntry& entry, int stueck, double anteil) {
  // With nothing open no entry is made, not even one of zero.
  if (stueck < 1 || anteil == 0) return;
  Y_NettoSummenListEntry summe = GetKeys(entry);
  for (const Y_LumoAnsicht ansicht : GetAnsichten()) {
    summe.NettoSumme = entry.GetEigenAnteilEinzelPreis(ansicht) * stueck;
    // Only a real fraction needs rounding; a whole share keeps the exact product.
    if (anteil != 1) summe.NettoSumme = Runde(ansicht, summe.NettoSumme.ToDouble() * anteil);
    m_summen[ansicht].Offen.AddCondensed(summe);
  }
}

// A sum of accessories is never taken over: what it sums goes with its positions.
double Y_PosTabSummenErsteller::GetOffenenAnteil(const IPositionEntry& summe) {
  Y_SummenBezug bezug;
  if (!summe.GetPosTab() || !summe.GetPosBezugsListe(bezug)) return 0;
  double alles = 0, offen = 0;
  for (const IPosTabEntry* zubehoer : bezug.Find(*summe.GetPosTab())) {
    const IPositionEntry* position = zubehoer && YZaehlt(*zubehoer) ? YPositionVon(*zubehoer) : nullptr;
    // Also keeps the division below from meeting a position without pieces.
    if (!position || position->GetStueck() < 1) continue;
    const double menge = zubehoer->GetMenge().GetValue() * YStueckImBeleg(zubehoer);
    alles += menge;
    // Weighted by quantity: of 4 and 6, with 1 of 2 pieces open for the first and none for the
    // second, 4 * 1 / 2 = 2 of 10 are open, which gives 0.2. The quantity leads the expression so
    // that the pieces are not divided as integers.
    offen += menge * CountOffene(*position) / position->GetStueck();
  }
  // Without any quantity there is nothing to take over, and no division by zero.
  return alles == 0 ? 0 : offen / alles;
}

bool Y_PosTabSummenErsteller::AddKostenAnteile(IPosTabEntry& entry, int stueck) {
  // Stops at the first view whose price cannot be created; amounts already added for the view
  // before remain.
  return std::ranges::all_of(GetAnsichten(), [&](Y_LumoAnsicht ansicht) {
    // Generic because the two kinds of calculation below may return different types, which need
    // only GetEpAnteilArtikel and a test for null.
    const auto addiere = [&](const auto& preis) {
      if (!preis) return YFail(GetError(), L"ERF_ERR_PREISBEARBEITER_CREATION_FAILED", entry);
// Expanded for the names in Y_KOSTENSUMMEN, so each of them must exist both as a sum here and as a
// Y_PreisKomponente.
#define Y_BETRAG(Name) m_summen[ansicht].Name += preis->GetEpAnteilArtikel(Y_PreisKomponente::Name) * stueck;
      Y_KOSTENSUMMEN(Y_BETRAG)
#undef Y_BETRAG
      return true;
    };
    return m_vergleichsKalkulation
               ? addiere(entry.CreateVglKalkPreisBearbeiter(ansicht, Y_PosTabEntryVglKalkPreis::Default()))
               : addiere(entry.CreatePreisBearbeiter(ansicht, Y_PosTabEntryPreis::MaterialLevel()));
  });
}
