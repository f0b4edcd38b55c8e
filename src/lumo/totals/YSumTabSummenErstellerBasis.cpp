/*
 * Walks the lines of a totals table in order and turns amounts before VAT into changes of the net
 * sums. VisitSumTab passes the lines to this object as their visitor, and surcharge, delivery and
 * security lines all end in AddZuAbschlag, which a derived class can override to call Book.
 * SetSumTab has to run first, as Book relies on the document's currency and on the last
 * goods-group discount found there.
 */
#include "lumo/totals/YSumTabSummenErstellerBasis.h"

#include "lumo/postab/YLumoHelper.h"
#include "lumo/totalstable/YSumTabZeilenArten.h"

bool Y_SumTabSummenErstellerBasis::VisitSumTab(Y_SumTab* table) {
  if (!table) return false;
  for (ISumTabEntry* zeile : *table) {
    // Reaching the stop line counts as success: it and the lines behind it stay unvisited.
    if (NeedsToStop(zeile)) break;
    if (!VisitZeile(*zeile, *this)) return false;
    if (m_logger) LogZeile(*zeile);
  }
  return true;
}

bool Y_SumTabSummenErstellerBasis::VisitZuAbschlagEntry(Y_ZuAbschlagEntry* zeile) {
  return zeile && AddZuAbschlag(*zeile);
}
bool Y_SumTabSummenErstellerBasis::VisitLieferartEntry(Y_LieferartEntry* zeile) {
  return zeile && AddZuAbschlag(*zeile);
}
bool Y_SumTabSummenErstellerBasis::VisitSicherheitsEinbEntry(Y_SicherheitsEinbEntry* zeile) {
  return zeile && AddZuAbschlag(*zeile);
}

bool Y_SumTabSummenErstellerBasis::NeedsToStop(const ISumTabEntry* zeile) const {
  return zeile && m_stopZeile == X_Id(zeile->GetKid());
}

bool Y_SumTabSummenErstellerBasis::VisitZeile(ISumTabEntry& zeile, ISumTabEntryVisitor& visitor) {
  return YNamed(zeile.Visit(visitor), GetError(), &zeile);
}

bool Y_SumTabSummenErstellerBasis::IsAufgliederung(const ISumTabEntry& zeile) {
  return zeile.IsPositionsSummenUnrabattiertEntry() || zeile.IsRabattSummenEntry() ||
         zeile.IsZahlBarTeilSummenJeMwstEntry();
}

namespace {
// A percentage of nothing: a fixed discount goes on waiting for something to be taken off.
bool IsNichts(const ISumTabEntry& zeile) {
  return std::ranges::all_of(y_beideAnsichten, [&](auto ansicht) { return zeile.GetZuschlagBetrag(ansicht).IsZero(); });
}
}  // namespace

// A security applies to all keys, whatever the line holds.
Y_Currency Y_SumTabSummenErstellerBasis::Book(Y_LumoAnsicht ansicht, Y_NettoSummenListe& summen, Y_Currency betrag,
                                              const Y_ZuAbschlagVorMwstEntry& zeile,
                                              const Y_NettoSummenListe& positionen) const {
  // The answer is measured on the total, so it holds what was really taken up: 200.00 before and
  // 190.00 after give -10.00, whatever betrag was.
  const Y_Currency vorher = summen.GetNettoSumme();
  const bool kundenRabatt = zeile.IsKundenRabattEntry();
  Y_ZielwertController controller = CreateController(ansicht, zeile);
  if (const Y_WarenGruppenRabattEntry* rabatt = zeile.GetWarenGruppenRabattEntry()) {
    summen.VerrechneInRabattTraegerFaehigeNettoSumme(controller, rabatt->GetBezWarenGruppen(), betrag);
    // Done any earlier, a later goods-group discount would miss the carriers that it selects by.
    if (m_letzterWgRabatt == X_Id(zeile.GetKid())) summen.ResetRabattTraegerId();
  } else if (!zeile.GiltFuerAlleMwstKeys() && !zeile.IsSicherheitsEinbEntry()) {
    // IsNichts wants zero in both views, so a line with an amount in just one of them is still
    // booked.
    if (IsNichts(zeile) || !zeile.FindetBetraege(summen)) return {};
    AddTeilSumme(summen, betrag, zeile.GetMwstId(), zeile.GetMwst2Id(), kundenRabatt, zeile.IsSkontoFaehig());
  } else if (kundenRabatt) {
    summen.VerrechneInRabattFaehigeNettoSumme(controller, betrag);
  } else if (!zeile.FindetBetraege(zeile.HasPosSummenBezug() ? positionen : summen)) {
    return {};
  } else if (zeile.HasPosSummenBezug() || (m_mitErstattung && zeile.IsNebenErstattung())) {
    // The shares come from the sums of the goods, not from summen, which earlier lines may have
    // changed.
    summen.AddAnteile(controller, positionen, betrag);
  } else {
    summen.VerrechneInNettoSumme(controller, betrag);
  }
  return summen.GetNettoSumme() - vorher;
}

Y_Currency Y_SumTabSummenErstellerBasis::Book(Y_LumoAnsicht ansicht, Y_NettoSummenListe& summen,
                                              const Y_ZuAbschlagVorMwstEntry& zeile) const {
  const Y_NettoSummenListe* const anteile = zeile.GetBerechneteAnteile(ansicht);
  // Has to be copied before Book changes summen, as the same amount is then added to it by the
  // billed shares.
  Y_NettoSummenListe soll = anteile ? summen : Y_NettoSummenListe();
  const Y_Currency betrag = Book(ansicht, summen, zeile.GetZuschlagBetrag(ansicht), zeile,
                                 zeile.GetSumTab()->GetPositionsNettoSummen(ansicht));
  Y_ZielwertController controller = CreateController(ansicht, zeile);
  // With 100.00 under each of two keys, -10.00 may be spread as -5.00 and -5.00. If the shares lie
  // wholly under the first key, soll has 90.00 and 100.00, and the differences of -5.00 and +5.00
  // bring summen there.
  if (anteile && soll.AddAnteile(controller, *anteile, betrag))
    for (const Y_NettoSummenListEntry& rest : soll.GetDifferenzJeKey(summen)) summen.AddJeKey(rest);
  return betrag;
}

Y_NettoSummenListe Y_SumTabSummenErstellerBasis::GetAbzug(const Y_TeilRechnungsEntry& zeile,
                                                          Y_NettoSummenListe netto) const {
  if (m_doppelBerechnung && !zeile.IsDoppelBerechnungActive())
    for (Y_NettoSummenListEntry& summe : netto) summe.IdMwst2 = Y_KidFactory::GetKidIgnoreEintrag();
  return zeile.WithEigenenMwstKeys(std::move(netto));
}
