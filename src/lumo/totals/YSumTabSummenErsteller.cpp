/*
 * Evaluates a totals table line by line and gathers, for each view from GetAnsichten(), the net
 * sums by VAT key, the gross sums and what is left to pay. DoWork sets up the state in Init, has
 * the lines visited through the base class, then adds the service sums if the mode asks for them.
 * Lines before VAT change Netto, the VAT lines fill Brutto and Zahlbar alike, and the lines after
 * VAT change Zahlbar but leave Brutto as it is. Some lines start further evaluations: a retention
 * evaluates the same table up to the gross line, a down payment may evaluate the document it
 * refers to.
 */
#include "lumo/totals/YSumTabSummenErsteller.h"

#include "lumo/checkers/YMwstSettings.h"
#include "lumo/documents/IBeleg.h"
#include "lumo/documents/YShortBelegListe.h"
#include "lumo/managers/YBelegManager.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/process/YIntakt.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/settlement/YBruttoZielwertController.h"
#include "lumo/settlement/YZielwertController.h"
#include "lumo/totals/YDienstleistungsAnteilSummenErsteller.h"
#include "lumo/totals/YMwstBerechner.h"
#include "lumo/totalstable/YSumTabZeilenArten.h"
#include "lumo/totalstable/YZahlung.h"
#include "platform/appfw/YYappfwModulHelper.h"
#include "platform/core/YAnswerScope.h"

bool Y_SumTabSummenErsteller::DoWork(IBeleg* beleg, const X_Id& stopZeile) {
  return beleg && DoWork(beleg->GetSummenDaten(), stopZeile);
}

bool Y_SumTabSummenErsteller::DoWork(Y_SumTab* table, const X_Id& stopZeile) {
  if (!table || !Init(*table, stopZeile)) return false;
  BeginProtokoll();
  // The service sums are computed after a successful visit only, but the protocol is closed on
  // failure as well, so the result is kept in a variable instead of being returned here.
  const bool ok = VisitSumTab(table) && (!(m_mode & MitDienstleistung) || CreateDienstleistungsSummen());
  CloseProtokoll(L"Protokoll_der_Summenerstellung_der_SumTab_");
  return ok;
}

// Evaluates the table twice, once up to the line and once up to the one that follows it, and takes
// the difference of the net sums key by key. Nothing is returned if the line is not in its table
// or if one of the evaluations fails; in the latter case its error is appended.
std::optional<Y_JeAnsicht<Y_NettoSummenListe>> Y_SumTabSummenErsteller::GetAnteile(const ISumTabEntry& zeile,
                                                                                   Y_Error& error) {
  Y_SumTab* const table = zeile.GetSumTab();
  Y_ListPos pos;
  if (!table || !table->pFindKey(zeile.GetKid(), pos)) return std::nullopt;
  const ISumTabEntry* const naechste = table->pNext(pos);
  Y_SumTabSummenErsteller davor, danach;
  for (auto [summen, bis] : {std::pair(&davor, &zeile), std::pair(&danach, naechste)})
    if (!summen->DoWork(table, YGetKid(bis))) {
      error.AddTailError(summen->GetError());
      return std::nullopt;
    }
  return YJeAnsicht([&](Y_LumoAnsicht ansicht) {
    return danach.GetNettoBetraegeJeMwst(ansicht).GetDifferenzJeKey(davor.GetNettoBetraegeJeMwst(ansicht));
  });
}

// With a document, its payment data decide from the payable gross and the part of it open to cash
// discount. Without one, that part is returned unchanged.
Y_Currency Y_SumTabSummenErsteller::GetSkontofaehigerBetragBrutto(Y_LumoAnsicht ansicht) const {
  const Y_Currency offen = Von(ansicht).Zahlbar.GetSkontofaehigeBruttoSumme();
  return m_beleg ? m_beleg->GetZahlungsDaten()->GetSkontofaehigVon(GetZuZahlenderBetragBrutto(ansicht), offen) : offen;
}

// A table without an owner is refused, since CompleteGefordert later asks the owner for its id.
bool Y_SumTabSummenErsteller::Init(Y_SumTab& table, const X_Id& stopZeile) {
  if (!table.GetOwner()) return false;
  SetSumTab(table);
  m_sumTab = &table;
  m_stopZeile = stopZeile;
  m_paragraph13 = GetMwstSettings()->Is$13MwstBerechnungAktiv();
  // Both belong to a single pass. A gross line left over from another table would give the
  // retention a wrong stop, and a document id left over would make its down payment be skipped as
  // already deducted.
  m_bruttoZeile.SetNull();
  m_abgezogeneBelege.RemoveAll();
  return true;
}

// Starts each view from the sums of the positions and then has the lines visited. Brutto and
// Zahlbar begin empty because the VAT lines build them up. The sums that lines add to, such as
// KundenRabatt or Tr, are not reset here.
bool Y_SumTabSummenErsteller::VisitSumTab(Y_SumTab* table) {
  if (!table) return false;
  for (const Y_LumoAnsicht ansicht : GetAnsichten()) {
    const Y_SumTab::PositionsSummen& positionen = table->GetPositionsSummen(ansicht);
    Summen& summen = m_summen[ansicht];
    summen.Ek = positionen.Ek;
    summen.Basis = positionen.Basis;
    summen.PosKdRabFaehig = positionen.Netto.GetRabattFaehigeNettoSumme();
    summen.Netto = positionen.Netto;
    summen.Brutto = summen.Zahlbar = {};
  }
  m_logger.LogNettoSummen(L"Start", m_summen.Mandant.Netto);
  const bool ok = Y_SumTabSummenErstellerBasis::VisitSumTab(table);
  m_logger.LogSummenJeMwst(L"End", m_summen.Mandant.Zahlbar);
  return ok;
}

// A part invoice is logged with its own net sums first and the result afterwards. From the VAT
// lines on, the payable sums are logged too, because the net sums alone no longer show what a line
// has done.
void Y_SumTabSummenErsteller::LogZeile(const ISumTabEntry& zeile) {
  if (IsAufgliederung(zeile) || zeile.GetImportedZuAbschlagEntry()) return;
  const Y_LStringW name = Y_LumoHelper::GetSumTabEntryIdentification(&zeile);
  if (const Y_TeilRechnungsEntry* teilRechnung = zeile.GetTeilRechnungsEntry()) {
    m_logger.LogNettoSummen(L"Verrechne " + name, teilRechnung->GetNettoSummen(Y_LumoAnsicht::Mandant()));
    return m_logger.LogNettoSummen(L"Ergebnis after " + name, m_summen.Mandant.Netto);
  }
  m_logger.LogNettoSummen(L"After " + name, m_summen.Mandant.Netto);
  if (zeile.IsMwstSummenEntry() || zeile.IsBruttoSummenEntry() || zeile.IsZuAbschlagNachMwstEntry() ||
      zeile.IsAbschlagZahlungsEntry() || zeile.IsGewaehrleistungsEinbEntry() || zeile.IsZahlBarSummenEntry())
    m_logger.LogSummenJeMwst({}, m_summen.Mandant.Zahlbar);
}

// A separate evaluator runs over the same table with the same stop line, so that Dienst covers the
// same lines as Netto.
bool Y_SumTabSummenErsteller::CreateDienstleistungsSummen() {
  Y_DienstleistungsAnteilSummenErsteller dienst;
  if (!dienst.DoWork(m_sumTab, m_stopZeile)) return YFail(GetError(), dienst.GetError());
  for (const Y_LumoAnsicht ansicht : GetAnsichten())
    m_summen[ansicht].Dienst = dienst.GetDienstleistungsNettoSummen(ansicht);
  return true;
}

// ---- Before VAT: the lines change the net sums

Y_Currency Y_SumTabSummenErsteller::Book(Y_LumoAnsicht ansicht, const Y_ZuAbschlagVorMwstEntry& zeile) {
  // The base class books into the Netto list of this view, so a line that follows already finds
  // the changed net sums. The result is the signed amount, which the callers turn around for
  // deductions.
  return Y_SumTabSummenErstellerBasis::Book(ansicht, m_summen[ansicht].Netto, zeile);
}

bool Y_SumTabSummenErsteller::VisitPositionsSummenEntry(Y_PositionsSummenEntry* zeile) {
  if (!zeile) return false;
  for (const Y_LumoAnsicht ansicht : GetAnsichten()) m_summen[ansicht].Pos = zeile->GetEndBetrag(ansicht);
  return true;
}

bool Y_SumTabSummenErsteller::VisitKundenRabattEntry(Y_KundenRabattEntry* zeile) {
  if (!zeile) return false;
  if (zeile->IsInAktiv() || zeile->IsVerrechnet()) return true;
  // A discount is booked as a negative amount and subtracted here, so the sum grows positive: a
  // booking of -50 makes KundenRabatt 50.
  for (const Y_LumoAnsicht ansicht : GetAnsichten()) m_summen[ansicht].KundenRabatt -= Book(ansicht, *zeile);
  return true;
}

bool Y_SumTabSummenErsteller::VisitWarenGruppenRabattEntry(Y_WarenGruppenRabattEntry* zeile) {
  if (!zeile) return false;
  if (zeile->IsInAktiv()) return true;
  // Bookings here go across all VAT keys, so an effective discount that is limited to some of them
  // is rejected instead of being spread wrongly. An ineffective one may pass.
  if (zeile->IsWirksam() && !zeile->GiltFuerAlleMwstKeys()) return YForbiddenCall();
  for (const Y_LumoAnsicht ansicht : GetAnsichten()) m_summen[ansicht].KundenRabatt -= Book(ansicht, *zeile);
  return true;
}

bool Y_SumTabSummenErsteller::AddZuAbschlag(Y_ZuAbschlagVorMwstEntry& zeile) {
  for (const Y_LumoAnsicht ansicht : GetAnsichten()) {
    const Y_Currency betrag = Book(ansicht, zeile);
    if (zeile.IsAbschlag()) m_summen[ansicht].AbschlagSonstige -= betrag;
    else m_summen[ansicht].ZuschlagSonstige += betrag;
  }
  return true;
}

bool Y_SumTabSummenErsteller::VisitSicherheitsEinbEntry(Y_SicherheitsEinbEntry* zeile) {
  if (!zeile) return false;
  for (const Y_LumoAnsicht ansicht : GetAnsichten()) m_summen[ansicht].SicherheitsEinb = -Book(ansicht, *zeile);
  return true;
}

// A part invoice is taken off the net sums before VAT, by its keys, unlike a down payment, which
// comes off the payable sums after VAT. Its amount is negative, hence the subtraction that keeps
// Tr positive.
bool Y_SumTabSummenErsteller::VisitTeilRechnungsEntry(Y_TeilRechnungsEntry* zeile) {
  if (!zeile) return false;
  for (const Y_LumoAnsicht ansicht : GetAnsichten()) {
    m_summen[ansicht].Tr -= zeile->GetZuschlagBetrag(ansicht);
    m_summen[ansicht].Netto.SubtractCondensed(GetAbzug(*zeile, zeile->GetNettoSummen(ansicht)));
  }
  return true;
}

// ---- VAT: the lines make the gross sum

// Where the recipient owes the VAT, only the line of that key counts. Those of the own keys say how much he owes.
bool Y_SumTabSummenErsteller::VisitMwstSummenEntry(Y_MwstSummenEntry* zeile) {
  if (!zeile) return false;
  // If the kind of line and the kind of document agree, the line counts below. If they differ, a
  // document with ordinary VAT ignores the line, while one whose recipient owes the VAT only
  // gathers that VAT from it.
  if (m_paragraph13 != zeile->IsUsedFor$13()) return !m_paragraph13 || AddMwstDesEmpfaengers(*zeile);
  for (const Y_LumoAnsicht ansicht : GetAnsichten()) {
    const Y_SummeJeMwstEntry summe{.MwstId = zeile->GetIdMwstKey(),
                                   .Doppel = zeile->IsUsedForDoppel(),
                                   .MwstPrz = zeile->GetZuschlagPrz(),
                                   .NettoSumme = zeile->GetAusgangsBetrag(ansicht),
                                   .BruttoSumme = zeile->GetEndBetrag(ansicht),
                                   .SkontofaehigeNettoSumme = zeile->GetSkontofaehigenAnteilNetto(ansicht),
                                   .SkontofaehigeBruttoSumme = zeile->GetSkontofaehigenAnteilBrutto(ansicht),
                                   .DienstleistungsAnteilNettoSumme = zeile->GetDienstleistungsAnteilNetto(ansicht),
                                   .DienstleistungsAnteilBruttoSumme = zeile->GetDienstleistungsAnteilBrutto(ansicht)};
    // Both lists get the same entry. Later lines change Zahlbar only, so Brutto keeps what the VAT
    // lines stated.
    m_summen[ansicht].Brutto.AddCondensed(summe);
    m_summen[ansicht].Zahlbar.AddCondensed(summe);
  }
  return true;
}

// Computes the VAT from the net amount of the line and the rate of its key, for example 190 for
// 1000 at 19 percent. It goes into Mwst$13 alone and does not raise the gross or payable sums, as
// it is not paid to the issuer.
bool Y_SumTabSummenErsteller::AddMwstDesEmpfaengers(const Y_MwstSummenEntry& zeile) {
  Y_Prozent satz;
  if (!GetMwstSettings()->GetMwstProzent(satz, zeile.GetIdMwstKey()))
    return YFail(GetError(), L"ERF_ERR_CALCULATING_MWSTSATZ");
  for (const Y_LumoAnsicht ansicht : GetAnsichten())
    m_summen[ansicht].Mwst$13 +=
        Y_MwstBerechner(GetWaehrung(ansicht)).GetMwstBetrag(zeile.GetAusgangsBetrag(ansicht), satz);
  return true;
}

bool Y_SumTabSummenErsteller::VisitBruttoSummenEntry(Y_BruttoSummenEntry* zeile) {
  if (!zeile) return false;
  // Remembered as the stop line for the evaluation that a later retention needs.
  m_bruttoZeile = zeile->GetKid();
  return true;
}

// ---- After VAT: the lines change what is to be paid

bool Y_SumTabSummenErsteller::VisitZuAbschlagNachMwstEntry(Y_ZuAbschlagNachMwstEntry* zeile) {
  if (!zeile) return false;
  if (zeile->GiltFuerAlleMwstKeys()) return YForbiddenCall(L"Y_ZuAbschlagNachMwstEntry tax-assignment deprecated");
  for (const Y_LumoAnsicht ansicht : GetAnsichten()) {
    Summen& summen = m_summen[ansicht];
    const Y_Currency netto = zeile->GetZuschlagBetragNetto(ansicht), brutto = zeile->GetZuschlagBetrag(ansicht);
    summen.ZuAbschlagNachMwstNetto -= netto;
    summen.ZuAbschlagNachMwstBrutto -= brutto;
    const auto buche = [&](const Y_ID& key, bool doppel, const Y_Prozent& satz, Y_Currency mitMwst) {
      const int skonto = zeile->IsSkontoFaehig(), dienst = zeile->IsDienstleistung();  // 0 or 1
      summen.Zahlbar.AddCondensed(
          {key, doppel, satz, netto, mitMwst, netto * skonto, mitMwst * skonto, netto * dienst, mitMwst * dienst});
    };
    const Y_Prozent satz = BerechneMwstPrz(GetMwstSettings(), zeile->GetMwstId());
    // With two taxes the first entry gets its gross from its own rate, and the second gets the
    // rest of the VAT, so that no cent is lost. For net 100 and gross 115 with a first rate of 5
    // percent, the entries have 105 and 100 + 115 - 105 = 110, which is VAT of 5 and 10. Both
    // carry the full net amount.
    const Y_Currency mitErster =
        m_doppelBerechnung ? Y_MwstBerechner(GetWaehrung(ansicht)).GetBruttoBetrag(netto, satz) : brutto;
    buche(GetMwstSettings()->GetGebuchtenMwstKey(zeile->GetMwstId()), false, satz, mitErster);
    if (m_doppelBerechnung)
      buche(zeile->GetMwst2Id(), true, BerechneMwstPrz(GetMwstSettings(), zeile->GetMwst2Id()),
            netto + brutto - mitErster);
  }
  return true;
}

static bool IsImVorgang(const IBeleg& beleg, const Y_ID& anderer) {  // maybe damaged
  return beleg.GetVorgang() && beleg.GetVorgang()->GetShortBelegRef(anderer);
}

// Lines of older documents do not know what their down payment asked for. It can be told from that, once.
void Y_SumTabSummenErsteller::CompleteGefordert(const Y_SumTabEntryListe& zeilen) const {
  const auto kennt = [](const ISumTabEntry* zeile) {
    return !zeile->GetAbschlagZahlungsEntry()->GetGefordert(Y_LumoAnsicht::Mandant()).IsEmpty();
  };
  Y_AbschlagZahlungsEntry& erste = *(*zeilen.begin())->GetAbschlagZahlungsEntry();
  if (std::ranges::any_of(zeilen, kennt) || erste.HasVerlorenenBeleg() || m_fragende.Contains(erste.GetBelegId()))
    return;
  const Y_AnswerScope answers(Y_AnswerScope::Step);
  const IBeleg* const beleg = erste.GetReferenzBeleg();
  Y_SumTabSummenErsteller summen(MitDienstleistung);
  // The documents already waiting are passed on together with this one. If A refers to B and B
  // back to A, the evaluation of B finds A in the set and leaves that line as it is, which ends
  // the recursion.
  summen.m_fragende = m_fragende;
  summen.m_fragende.Add(m_sumTab->GetOwner()->GetKid());
  Y_Error schaden;  // with one, its lines are split by their rates
  // If the document cannot be evaluated, the line is marked as lost only when the answers were
  // complete and the Vorgang still refers to the document. Otherwise nothing is stored, and a
  // later evaluation tries again.
  if (beleg && YIsIntakt(*beleg, schaden) && summen.DoWork(beleg->GetSummenDaten()))
    erste.SetGefordert(YJeAnsicht([&](Y_LumoAnsicht ansicht) { return summen.GetZuZahlendeBetraegeJeMwst(ansicht); }));
  else if (answers.AreComplete(schaden) && IsImVorgang(*m_sumTab->GetOwner(), erste.GetBelegId()))
    erste.SetVerlorenenBeleg();
}

// All lines of a down payment count at its first one, so that its VAT is rounded as it was there.
bool Y_SumTabSummenErsteller::VisitAbschlagZahlungsEntry(Y_AbschlagZahlungsEntry* zeile) {
  if (!zeile) return false;
  // Add fails for a document that is already in the set, so its further lines succeed without
  // being deducted a second time.
  if (m_mode & OhneAbschlaege || !m_abgezogeneBelege.Add(zeile->GetBelegId())) return true;
  Y_SumTabEntryListe zeilen;
  // The search is not given the stop line. An evaluation that stops between two lines of the same
  // down payment therefore has already deducted all of it.
  if (!m_sumTab || !m_sumTab->FindAbschlagZahlungsEntrys(zeilen, zeile->GetBelegId())) return false;
  CompleteGefordert(zeilen);
  return std::ranges::all_of(GetAnsichten(), [&](Y_LumoAnsicht ansicht) {
    const Abschlag abschlag = AddUp(zeilen, ansicht);
    m_summen[ansicht].Netto.SubtractCondensed(abschlag.Netto);
    return Deduct(ansicht, abschlag.Netto, abschlag.Dienst, abschlag.Gezahlt.GetBruttoSumme(),
                  GetAbzugJeMwst(abschlag));
  });
}

auto Y_SumTabSummenErsteller::AddUp(const Y_SumTabEntryListe& zeilen, Y_LumoAnsicht ansicht) const -> Abschlag {
  Abschlag abschlag;
  for (const ISumTabEntry* zeile : zeilen) {
    const Y_AbschlagZahlungsEntry& abzug = *zeile->GetAbschlagZahlungsEntry();
    // This is a copy, so replacing the payment by what was billed leaves the line in the table
    // untouched.
    const Y_AbschlagZahlungsEntry zahlung = m_mode & AbschlaegeWieBerechnet ? abzug.GetEigeneForderung() : abzug;
    abschlag.Netto.AddCondensed(zahlung.WithEigenenMwstKeys(zahlung.GetNettoSummen(ansicht)));
    abschlag.Dienst.AddCondensed(zahlung.WithEigenenMwstKeys(zahlung.GetDienstleistungsNettoSummen(ansicht)));
    abschlag.Gefordert.AddCondensed(zahlung.GetGefordert(ansicht));
    Y_SummeJeMwstEntry summe = zahlung.GetSumme(ansicht, false);
    // Zahlbar and Gefordert are kept under the booked keys. Without this mapping the paid amounts
    // would not meet their counterparts there.
    summe.MwstId = GetMwstSettings()->GetGebuchtenMwstKey(summe.MwstId);
    abschlag.Gezahlt.AddCondensed(summe);
  }
  return abschlag;
}

// Chooses how the down payment comes off. Paid in full, it is deducted exactly as demanded, with
// the rounding of that time. Otherwise the amounts of the lines are used, unless nothing is known
// of the demand or two taxes apply; then an empty list makes Deduct split the gross by the rates.
Y_SummenJeMwstListe Y_SumTabSummenErsteller::GetAbzugJeMwst(const Abschlag& abschlag) const {
  if (!IsVollstaendig(abschlag.Gefordert, abschlag.Gezahlt)) {
    if (abschlag.Gefordert.IsEmpty() || m_doppelBerechnung) return {};  // a line holds cents of other keys
    return abschlag.Gezahlt;
  }
  Y_SummenJeMwstListe abzug = abschlag.Gefordert;
  for (Y_SummeJeMwstEntry& summe : abzug)  // what is payable names the present rates
    if (const Y_SummeJeMwstEntry* const jetzige = abschlag.Gezahlt.Find(summe.MwstId, summe.Doppel))
      summe.MwstPrz = jetzige->MwstPrz;
  return abzug;
}

bool Y_SumTabSummenErsteller::VisitGewaehrleistungsEinbEntry(Y_GewaehrleistungsEinbEntry* zeile) {
  if (!zeile || m_bruttoZeile.IsNull())
    return false;  // the evaluation below would come to this line again, without end
  // Evaluates once more with the same mode, up to the gross line and without it, because the
  // retention is a share of the gross sum and not of what other lines have left to pay. The gross
  // line lies before this one, so the inner evaluation does not reach the retention again.
  Y_SumTabSummenErsteller bisBrutto(m_mode);
  if (!bisBrutto.DoWork(m_sumTab, m_bruttoZeile)) return YFail(GetError(), bisBrutto.GetError());
  return std::ranges::all_of(GetAnsichten(), [&](Y_LumoAnsicht ansicht) { return Retain(ansicht, *zeile, bisBrutto); });
}

bool Y_SumTabSummenErsteller::Retain(Y_LumoAnsicht ansicht, const Y_GewaehrleistungsEinbEntry& zeile,
                                     const Y_SumTabSummenErsteller& bisBrutto) {
  // The percentage of the line is negative, so the sign is turned: at -5 percent, 1190 gives
  // 59.50.
  const auto anteilAn = [&](Y_Currency betrag) {
    return -Runde(ansicht, Y_Percent::CalcPercentage(zeile.GetZuschlagPrz(), betrag));
  };
  Summen& summen = m_summen[ansicht];
  const Y_Currency einbehalt = -zeile.GetZuschlagBetrag(ansicht);
  summen.GewaehrleistungsEinb = einbehalt;
  // The VAT owed by the recipient shrinks by the same share: at 5 percent, 190 falls by 9.50 to
  // 180.50.
  summen.Mwst$13 -= anteilAn(summen.Mwst$13);

  Y_NettoSummenListe netto = bisBrutto.GetNettoBetraegeJeMwst(ansicht),
                     dienst = bisBrutto.GetDienstleistungsNettoBetraegeJeMwst(ansicht);
  // Without the service mode the net list of services is empty, so the gross must be zero as well
  // for both to fit together.
  const Y_Currency dienstBrutto =
      m_mode & MitDienstleistung ? bisBrutto.GetDienstleistungsBetragBrutto(ansicht) : Y_Currency();
  Y_BruttoZielwertController controller(GetMwstSettings(), GetWaehrung(ansicht));
  // The copied lists are cut down to the retained share, by keys, and are then deducted like a
  // payment.
  if (!controller.TakeAnteil(einbehalt, bisBrutto.GetSummeBrutto(ansicht), netto) ||
      !controller.TakeAnteil(anteilAn(dienstBrutto), dienstBrutto, dienst))
    return YFail(GetError(), controller.GetError());
  return Deduct(ansicht, netto, dienst, einbehalt);
}

// Shared end of down payments and retentions. Amounts arrive positive and raise the sums of
// deductions, then come off Zahlbar: directly if amounts by VAT key are given, otherwise split
// from the net lists, whose keys are first mapped to the booked ones in copies.
bool Y_SumTabSummenErsteller::Deduct(Y_LumoAnsicht ansicht, const Y_NettoSummenListe& netto,
                                     const Y_NettoSummenListe& dienst, Y_Currency brutto,
                                     const Y_SummenJeMwstListe& jeMwst) {
  Summen& summen = m_summen[ansicht];
  summen.ZuAbschlagNachMwstNetto += netto.GetNettoSumme();
  summen.ZuAbschlagNachMwstBrutto += brutto;
  if (!jeMwst.IsEmpty()) return summen.Zahlbar.SubtractCondensed(jeMwst);
  const auto wieGebucht = [&](Y_NettoSummenListe liste) {
    for (Y_NettoSummenListEntry& summe : liste) summe.IdMwst = GetMwstSettings()->GetGebuchtenMwstKey(summe.IdMwst);
    return liste;
  };
  return VerrechneNettoSummmenInBruttoSummenListe(wieGebucht(netto), wieGebucht(dienst), ansicht, summen.Zahlbar,
                                                  brutto);
}

// Not when only a part was paid, somebody has typed another amount, or the VAT is computed otherwise by now.
bool Y_SumTabSummenErsteller::IsVollstaendig(Y_SummenJeMwstListe gefordert, const Y_SummenJeMwstListe& gezahlt) const {
  if (gefordert.IsEmpty()) return false;
  // Works on the by-value copy, which now holds what is still open. The gross must match in total
  // only, so a cent more at one key and a cent less at another is accepted, whereas the net must
  // match at each key of the first tax. Net 100 and gross 119 against a payment of 100 leaves 19,
  // so it is not complete.
  gefordert.SubtractCondensed(gezahlt);
  return gefordert.GetBruttoSumme().IsZero() && std::ranges::all_of(gefordert, [&](const Y_SummeJeMwstEntry& rest) {
           return rest.Doppel ? m_doppelBerechnung : rest.NettoSumme.IsZero();
         });
}

// Runs over the first keys and, if two taxes are computed, over the second ones. A net amount
// subject to both yields two entries: 100 at 5 and 10 percent gives 105 and 110.
std::optional<Y_SummenJeMwstListe> Y_SumTabSummenErsteller::AddMwst(const Y_NettoSummenListe& netto,
                                                                    const Y_NettoSummenListe& dienst,
                                                                    Y_LumoAnsicht ansicht) const {
  const Y_MwstBerechner rechner(GetWaehrung(ansicht));
  Y_SummenJeMwstListe summen;
  for (const bool doppel : {false, true}) {
    Y_Kid_Set keys;
    if (!doppel) netto.GetContainedMwstKeys(keys);
    else if (m_doppelBerechnung) netto.GetContainedMwst2Keys(keys);
    // Has to go before the loop, where each key left is asked for its rate and an unknown one ends
    // the whole computation.
    keys.Remove(Y_KidFactory::GetKidIgnoreEintrag());
    for (const Y_ID& key : keys) {
      Y_Prozent satz;
      if (!Y_BelegManager::GetResultingMwstProzent(GetMwstSettings(), key, satz)) return std::nullopt;
      const Y_Currency alles = netto.GetMwstFaehigeNettoSumme(key, doppel),
                       skonto = netto.GetSkontoFaehigeNettoSumme(key, doppel),
                       leistung = dienst.GetMwstFaehigeNettoSumme(key, doppel);
      summen.AddTail({key, doppel, satz, alles, rechner.GetBruttoBetrag(alles, satz), skonto,
                      rechner.GetBruttoBetrag(skonto, satz), leistung, rechner.GetBruttoBetrag(leistung, satz)});
    }
  }
  return summen;
}

// Computes the VAT of each part by its rate, then adjusts it until net plus VAT gives the stated
// gross, and subtracts the parts from the target. Fails before DoWork has set the table.
bool Y_SumTabSummenErsteller::VerrechneNettoSummmenInBruttoSummenListe(const Y_NettoSummenListe& netto,
                                                                       const Y_NettoSummenListe& dienst,
                                                                       Y_LumoAnsicht ansicht, Y_SummenJeMwstListe& ziel,
                                                                       Y_Currency brutto) {
  std::optional<Y_SummenJeMwstListe> teile = m_sumTab ? AddMwst(netto, dienst, ansicht) : std::nullopt;
  if (!teile) return false;
  Y_ZielwertController steuern(GetWaehrung(ansicht));
  for (const Y_SummeJeMwstEntry& teil : *teile) steuern.AddTail(teil.BruttoSumme - teil.NettoSumme);
  // What was billed at other rates, or without VAT, can differ by more than the largest VAT is able to take up.
  const Y_Currency mwst = brutto - teile->GetNettoSumme();
  if (!steuern.IsEmpty() && !steuern.KorrigiereRundungsDifferenz(mwst) &&
      !steuern.VerrechneBetrag(mwst - steuern.GetSumme()))
    return YFail(GetError(), steuern.GetError());
  for (std::size_t i = 0; i < teile->size(); ++i) {
    Y_SummeJeMwstEntry& teil = (*teile)[i];
    const Y_Currency anders = teil.NettoSumme + steuern[i] - teil.BruttoSumme;
    teil.BruttoSumme += anders;
    // The gross is already corrected here. What follows only spreads the correction and would
    // divide by the net amount.
    if (anders.IsZero() || teil.NettoSumme.IsZero()) continue;
    // If the VAT of net 100 rises by 2 and 50 of the net are open to cash discount, their gross
    // rises by 1.
    const auto anteil = [&](Y_Currency netto) {  // of what is open to cash discount, and of services
      return Runde(ansicht, anders.ToDouble() * netto.ToDouble() / teil.NettoSumme.ToDouble());
    };
    teil.SkontofaehigeBruttoSumme += anteil(teil.SkontofaehigeNettoSumme);
    teil.DienstleistungsAnteilBruttoSumme += anteil(teil.DienstleistungsAnteilNettoSumme);
  }
  return ziel.SubtractCondensed(*teile);
}

// Entries of result and basis belong together by index, hence the check of the sizes. Shares
// follow the basis, which stays fixed while the result changes: gross amounts of 300 and 100 split
// -40 into -30 and -10. For an amount of zero the two output sums are left untouched, so the
// caller must have set them.
bool Y_SumTabSummenErsteller::VerrechneZuAbschlagInSummenListe(const Y_ZuAbschlagNachMwstEntry* zeile,
                                                               const Y_SummenJeMwstListe& basis, Y_LumoAnsicht ansicht,
                                                               Y_SummenJeMwstListe& ergebnis, Y_Currency& abzugNetto,
                                                               Y_Currency& abzugBrutto) const {
  if (!zeile || ergebnis.size() != basis.size()) return false;
  if (zeile->GetZuschlagBetrag(ansicht).IsZero()) return true;
  abzugNetto = abzugBrutto = {};
  Y_ZielwertController anteile(GetWaehrung(ansicht));
  for (const Y_SummeJeMwstEntry& entry : basis) anteile.AddTail(entry.BruttoSumme);
  if (!anteile.VerteileBetrag(zeile->GetZuschlagBetrag(ansicht))) return false;
  const Y_MwstBerechner rechner(GetWaehrung(ansicht));
  for (std::size_t i = 0; i < basis.size(); ++i) {
    Y_SummeJeMwstEntry& entry = ergebnis[i];
    // Changes the gross first and derives the net from the new gross: 119 less 11.90 is 107.10,
    // which at 19 percent is net 90.
    const auto addiere = [&](Y_Currency& netto, Y_Currency& brutto, Y_Currency betrag) {
      netto = rechner.GetNettoBetrag(brutto += betrag, entry.MwstPrz);
    };
    // An ordinary line belongs to the discountable or service part as a whole or not at all. A
    // retention takes from it in the ratio of that part to the gross: if half of the basis is
    // discountable, half of the share is.
    const auto teil = [&](Y_Currency derBasis, bool ganz) {  // a retention takes a little of everything
      if (!zeile->IsGewaehrleistungsEinbEntry()) return ganz ? anteile[i] : Y_Currency();
      return Runde(ansicht,
                   Y_Percent::CalcPercentage(Y_Percent::CalcPercent(derBasis, basis[i].BruttoSumme), anteile[i]));
    };
    // Adding the net before the change and subtracting it afterwards leaves the deduction as a
    // positive amount: 100 - 90 = 10.
    abzugNetto += entry.NettoSumme;
    addiere(entry.NettoSumme, entry.BruttoSumme, anteile[i]);
    addiere(entry.SkontofaehigeNettoSumme, entry.SkontofaehigeBruttoSumme,
            teil(basis[i].SkontofaehigeBruttoSumme, zeile->IsSkontoFaehig()));
    addiere(entry.DienstleistungsAnteilNettoSumme, entry.DienstleistungsAnteilBruttoSumme,
            teil(basis[i].DienstleistungsAnteilBruttoSumme, zeile->IsDienstleistung()));
    abzugNetto -= entry.NettoSumme;
    abzugBrutto -= anteile[i];
  }
  return true;
}
