/*
 * Adds up what accounting books for a document by account, cost centre and VAT keys, and checks it
 * against the totals table. DoWork clears the results, runs the inherited Init and SumUp, which
 * lead to the visits, and then derives the sums by VAT keys from m_summen. The totals lines come
 * round twice, and the amounts read here are taken in the second pass only. There m_netto follows
 * the table while m_summen is built up from the entries, and the two are compared. Down payments
 * are kept in lists of their own, outside m_summen.
 */
#include "lumo/totals/YFibuSummenErsteller.h"

#include "lumo/documents/IBeleg.h"
#include "lumo/postab/IPosTabEntry.h"
#include "lumo/status/YNachfolger.h"
#include "lumo/totals/YMwstBerechner.h"
#include "lumo/totalstable/YSumTab.h"
#include "lumo/totalstable/YSumTabZeilenArten.h"
#include "platform/appfw/YAtVKBelegArt.h"

bool Y_FibuSummenErsteller::DoWork(IBeleg* beleg, bool wieBerechnet, bool ohneAbzuege) {
  m_wieBerechnet = wieBerechnet;
  m_ohneAbzuege = ohneAbzuege;
  m_netto = m_brutto = {};
  m_jeMwst = m_abschlaege = {};
  m_abschlaegeBrutto.clear();
  m_abschlagsSaetze.clear();
  if (!Init(beleg)) return false;
  // A failure is returned only at the end, so the sums reached so far are still condensed and
  // logged.
  const bool summiert = SumUp();
  ErstelleNettoSummenJeMwst();
  m_summen.VerdichteSummen();
  LogErgebnis(L"Protokoll_der_Fibusummenermittlung_");
  return summiert;
}

void Y_FibuSummenErsteller::ErstelleNettoSummenJeMwst() {
  for (const Entry& summe : m_summen) {
    // Accounts no longer matter here: 100 and 50 on two accounts under the same pair of VAT keys
    // become one entry of 150.
    auto* const gleiche = m_jeMwst.pFind(
        [&](const Y_NettoSummenListEntry& netto) { return summe.HasMwstKeys(netto.IdMwst, netto.IdMwst2); }, true);
    if (gleiche) gleiche->NettoSumme += summe.NettoSumme;
    else m_jeMwst.AddTail({.NettoSumme = summe.NettoSumme, .IdMwst = summe.IdMwst, .IdMwst2 = summe.IdMwst2});
  }
}

// ---- Accounts

void Y_FibuSummenErsteller::AssignAccount(Entry& summe, const IPosTabEntry& entry) const {
  summe.IdErloesKonto = entry.GetErloeskonto();
  summe.IdKostenStelle = entry.GetFibuKostenStelle();
}

void Y_FibuSummenErsteller::AssignAccount(Entry& summe, const Y_GebuchteZeile& zeile) const {
  summe.IdErloesKonto = zeile.GetErloesKontoID();
  summe.IdKostenStelle = zeile.GetFibuKostenStelleID();
}

// One of the two is enough. A line with just a cost centre is then booked under its own
// assignment, without an account.
bool Y_FibuSummenErsteller::IsKontiert(const Y_GebuchteZeile& zeile) const {
  constexpr Y_ID keines = Y_KidFactory::GetKidKeinenEintrag();
  return zeile.GetErloesKontoID() != keines || zeile.GetFibuKostenStelleID() != keines;
}

// ---- The lines that only accounting looks at; all count in the second pass

bool Y_FibuSummenErsteller::VisitNettoSummenEntry(Y_NettoSummenEntry* zeile) {
  // A null line fails, while a real one is accepted unread in the first pass.
  if (!zeile || m_durchlauf == 0) return zeile;
  m_netto = zeile->GetEndBetrag(s_ansicht);
  return CheckNettoSumme();
}

bool Y_FibuSummenErsteller::VisitBruttoSummenEntry(Y_BruttoSummenEntry* zeile) {
  if (zeile && m_durchlauf > 0) m_brutto = zeile->GetEndBetrag(s_ansicht);
  return zeile;
}

bool Y_FibuSummenErsteller::VisitZuAbschlagNachMwstEntry(Y_ZuAbschlagNachMwstEntry* zeile) {
  if (!zeile || m_durchlauf == 0 || m_nurVorMwst) return zeile;
  const Y_Currency netto = zeile->GetZuschlagBetragNetto(s_ansicht);
  const bool aufKonten = zeile->GiltFuerAlleMwstKeys() && !IsKontiert(*zeile);
  // Copied because either way of booking changes m_summen, and ReconcileMwstKeys needs the state
  // before the line.
  const Y_FibuSummenListe vorher = m_summen;
  if (!(aufKonten ? VerrechneZuAbschlagInSummenListe(*zeile, netto) : VerteileZuAbschlag(*zeile, netto, m_summen)))
    return false;
  if (zeile->IsGewaehrleistungsEinbEntry() && !ReconcileMwstKeys(*zeile, vorher)) return false;
  // Moves the expected sum along with the booked one: after a net sum of 1000 and a line of -50,
  // the check at the payable sum expects 950.
  m_netto += netto;
  m_brutto += zeile->GetZuschlagBetrag(s_ansicht);
  return true;
}

bool Y_FibuSummenErsteller::VisitGewaehrleistungsEinbEntry(Y_GewaehrleistungsEinbEntry* zeile) {
  return VisitZuAbschlagNachMwstEntry(zeile);
}

// As it was billed, a down payment stands in the first partial invoice behind it, whole: later ones have what came
// late.
static bool IsFrueherAbgezogen(const Y_AbschlagZahlungsEntry& zeile) {
  // Without ZE mode or an owning document there is nothing to search, and the down payment counts
  // as not yet deducted.
  const IBeleg* const rechnung = zeile.IsZEMode() && zeile.GetSumTab() ? zeile.GetSumTab()->GetOwner() : nullptr;
  return rechnung &&
         std::ranges::any_of(YGetGliederVor(*rechnung, Y_AtVKBelegArt::TeilRechnung()), [&](const IBeleg* glied) {
           return glied->GetSummenDaten()->GetAbgezogene().Contains(zeile.GetBelegId());
         });
}

bool Y_FibuSummenErsteller::VisitAbschlagZahlungsEntry(Y_AbschlagZahlungsEntry* zeile) {
  if (!zeile || m_durchlauf == 0 || m_ohneAbzuege || (m_wieBerechnet && IsFrueherAbgezogen(*zeile))) return zeile;
  Y_ZielwertController brutto = CreateController();
  const Y_AbschlagZahlungsEntry abschlag = m_wieBerechnet ? zeile->GetEigeneForderung() : *zeile;
  const Y_NettoSummenListe& summen = abschlag.GetNettoSummen(s_ansicht);
  // The same sums under other VAT keys. The loop walks both lists in step, so they must agree in
  // length and order.
  const Y_NettoSummenListe abzug = zeile->WithEigenenMwstKeys(summen);
  // The temporary account has them under the VAT keys of the down payment, which the company may have replaced since.
  for (auto eigene = abzug.begin(); Y_NettoSummenListEntry summe : summen) {
    // Must come before the keys are replaced below, as the rate is looked up by the key under
    // which the down payment was billed.
    m_abschlagsSaetze.push_back(BerechneMwstPrz(&zeile->GetBerechneteMwst(*GetMwstSettings()), summe.IdMwst));
    summe.IdMwst = GetGebuchtenKey(summe.IdMwst);
    summe.IdMwst2 = GetGebuchtenKey(summe.IdMwst2);
    const auto satz = Y_MwstBerechner::GetGesamtSatz(GetMwstSettings(), eigene->IdMwst, eigene->IdMwst2);
    ++eigene;
    if (!satz) return YFail(GetError(), L"ERF_ERR_CALCULATING_MWSTSATZ");
    brutto.AddTail(Y_MwstBerechner(GetWaehrung(s_ansicht)).GetBruttoBetrag(summe.NettoSumme, *satz));
    m_abschlaege.AddTail(summe);
  }
  // Rounding each gross amount by itself can miss the billed total: if they make 23.84 and the
  // line says 23.85, the remaining 0.01 is spread over them. If that cannot be done, the line
  // fails.
  const Y_Currency rest = abschlag.GetRechnungsBetragBrutto(s_ansicht) - brutto.GetSumme();
  if (!brutto.VerrechneBetrag(rest)) return YFail(GetError(), L"ERF_ERR_DIFF_VERRECH_KEY", {rest.Abs().ToString()});
  // One gross amount for each net sum, in the same order, so that an index means the same in
  // m_abschlaege, m_abschlaegeBrutto and m_abschlagsSaetze, across several down payments too.
  m_abschlaegeBrutto.insert(m_abschlaegeBrutto.end(), brutto.begin(), brutto.end());
  return true;
}

bool Y_FibuSummenErsteller::VisitTeilRechnungsEntry(Y_TeilRechnungsEntry* zeile) {
  return m_ohneAbzuege || Y_BuchungsSummenErsteller::VisitTeilRechnungsEntry(zeile);
}

auto Y_FibuSummenErsteller::CreateFuerTeilRechnung() const -> std::unique_ptr<Y_BuchungsSummenErsteller> {
  auto ersteller = std::make_unique<Y_FibuSummenErsteller>();
  // Makes the new object pass over the lines after VAT, so their amounts do not enter its sums.
  ersteller->m_nurVorMwst = true;
  return ersteller;
}

bool Y_FibuSummenErsteller::VisitZahlBarSummenEntry(Y_ZahlBarSummenEntry*) {
  // Checked again because lines after VAT may have changed both m_netto and m_summen since the net
  // sum.
  return m_durchlauf == 0 || CheckNettoSumme();
}
