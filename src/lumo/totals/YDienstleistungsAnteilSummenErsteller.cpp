/*
 * Works out, for each view, how much of a document's net sum is services. VisitSumTab loads the
 * service sums of the positions as start values and then, unless NurStartWerte is set, has the
 * base class take the lines of the table through the visits. Discounts and surcharges find their
 * share in the services and hand it to Book together with Netto; partial invoices and down
 * payments are subtracted from Netto directly. A line may build on what earlier ones left, so the
 * order of the visits matters.
 */
#include "lumo/totals/YDienstleistungsAnteilSummenErsteller.h"

#include "lumo/totalstable/YSumTabZeilenArten.h"
#include "platform/appfw/YYappfwModulHelper.h"

bool Y_DienstleistungsAnteilSummenErsteller::DoWork(Y_SumTab* table, const X_Id& stopZeile) {
  if (!table || !table->GetOwner()) return false;
  SetSumTab(*table);
  m_stopZeile = stopZeile;
  return VisitSumTab(table);
}

bool Y_DienstleistungsAnteilSummenErsteller::VisitSumTab(Y_SumTab* table) {
  if (!table) return false;
  for (const Y_LumoAnsicht ansicht : GetAnsichten()) {
    const Y_NettoSummenListe& positionen = table->GetDienstleistungsNettoSummen(ansicht);
    m_summen[ansicht] = {positionen, positionen, positionen.GetRabattFaehigeNettoSumme()};
  }
  return (m_mode & NurStartWerte) || Y_SumTabSummenErstellerBasis::VisitSumTab(table);
}

Y_Currency Y_DienstleistungsAnteilSummenErsteller::ComputeAnteil(Y_LumoAnsicht ansicht,
                                                                 const Y_ZuAbschlagVorMwstEntry& zeile,
                                                                 Y_Currency dienstleistungen) const {
  if (!zeile.GiltFuerAlleMwstKeys()) return zeile.GetZuschlagBetrag(ansicht);
  if (!zeile.IsAbsolut()) return zeile.ComputeZuschlagAuf(ansicht, dienstleistungen);
  // With services of 400 in a starting amount of 1000, an absolute discount of 50 counts at 40 %,
  // so as 20. Where no normal percentage comes out, the line adds nothing to the services.
  const Y_Percent anteil = Y_Percent::CalcPercent(dienstleistungen, zeile.GetAusgangsBetrag(ansicht));
  return anteil.IsNormal() ? Runde(ansicht, Y_Percent::CalcPercentage(anteil, zeile.GetZuschlagBetrag(ansicht)))
                           : Y_Currency();
}

namespace {
// A line with a VAT key of its own is a service as a whole, or not at all.
bool ConcernsDienstleistungen(const Y_ZuAbschlagVorMwstEntry& zeile) {
  return zeile.GiltFuerAlleMwstKeys() || zeile.IsDienstleistung();
}
}  // namespace

bool Y_DienstleistungsAnteilSummenErsteller::VisitKundenRabattEntry(Y_KundenRabattEntry* zeile) {
  if (!zeile) return false;
  if (zeile->IsInAktiv() || zeile->IsVerrechnet() || !ConcernsDienstleistungen(*zeile)) return true;
  for (const Y_LumoAnsicht ansicht : GetAnsichten()) {
    Summen& summen = m_summen[ansicht];
    // What Book returns moves the basis: if it is -100 on 1000, the next customer discount starts
    // at 900.
    summen.RabattFaehig +=
        Book(ansicht, summen.Netto, ComputeAnteil(ansicht, *zeile, summen.RabattFaehig), *zeile, summen.Positionen);
  }
  return true;
}

bool Y_DienstleistungsAnteilSummenErsteller::VisitWarenGruppenRabattEntry(Y_WarenGruppenRabattEntry* zeile) {
  if (!zeile) return false;
  if (!zeile->IsWirksam()) return true;
  if (zeile->IsAbsolut() || !zeile->GiltFuerAlleMwstKeys()) return YForbiddenCall();
  for (const Y_LumoAnsicht ansicht : GetAnsichten()) {
    Summen& summen = m_summen[ansicht];
    const Y_Currency anteil =
        zeile->ComputeZuschlagAuf(ansicht, summen.Netto.GetRabattTraegerFaehigeNettoSumme(zeile->GetBezWarenGruppen()));
    // The result of Book is dropped here, so the basis of the next customer discount stays as it
    // was.
    Book(ansicht, summen.Netto, anteil, *zeile, summen.Positionen);
  }
  return true;
}

bool Y_DienstleistungsAnteilSummenErsteller::AddZuAbschlag(Y_ZuAbschlagVorMwstEntry& zeile) {
  if (!ConcernsDienstleistungen(zeile)) return true;
  for (const Y_LumoAnsicht ansicht : GetAnsichten()) {
    Summen& summen = m_summen[ansicht];
    // After a discount of 100 on services of 1000, a surcharge of 10 % is 100 by the positions,
    // but 90 by the running sum.
    const Y_NettoSummenListe& bezug = zeile.HasPosSummenBezug() ? summen.Positionen : summen.Netto;
    Book(ansicht, summen.Netto, ComputeAnteil(ansicht, zeile, bezug.GetNettoSumme()), zeile, summen.Positionen);
  }
  return true;
}

bool Y_DienstleistungsAnteilSummenErsteller::VisitTeilRechnungsEntry(Y_TeilRechnungsEntry* zeile) {
  if (!zeile) return false;
  for (const Y_LumoAnsicht ansicht : GetAnsichten())
    m_summen[ansicht].Netto.SubtractCondensed(GetAbzug(*zeile, zeile->GetDienstleistungsNettoSummen(ansicht)));
  return true;
}

// As with a partial invoice, only Netto changes: a customer discount further down still starts at
// the same RabattFaehig.
bool Y_DienstleistungsAnteilSummenErsteller::VisitAbschlagZahlungsEntry(Y_AbschlagZahlungsEntry* zeile) {
  if (!zeile) return false;
  for (const Y_LumoAnsicht ansicht : GetAnsichten())
    m_summen[ansicht].Netto.SubtractCondensed(
        zeile->WithEigenenMwstKeys(zeile->GetDienstleistungsNettoSummen(ansicht)));
  return true;
}
