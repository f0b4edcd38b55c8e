/*
 * Checks each line of a totals table against the position sums, the VAT settings and the discount
 * settings of the table, and marks lines that do not fit. VisitSumTab clears the mark of a line
 * and then sends it to the visit for its kind, which may set a new one. A mark is not a failure:
 * the visits answer false only if they lack the line or the table. The line visits read m_sumTab,
 * so it has to be set before them.
 */
#include "lumo/checkers/YSumTabErrorChecker.h"

#include "lumo/checkers/YMwstSettings.h"
#include "lumo/checkers/YRabattEinstellungen.h"
#include "lumo/documents/IBeleg.h"
#include "lumo/postab/YAtSumTabEntryError.h"
#include "lumo/totalstable/YKundenRabattEntry.h"
#include "lumo/totalstable/YLieferartEntry.h"
#include "lumo/totalstable/YRabattSummenEntry.h"
#include "lumo/totalstable/YSumTab.h"
#include "lumo/totalstable/YTeilRechnungsEntry.h"
#include "lumo/totalstable/YWarenGruppenRabattEntry.h"
#include "lumo/totalstable/YZuAbschlagEntry.h"
#include "lumo/totalstable/YZuAbschlagNachMwstEntry.h"
#include "platform/core/YAnswerScope.h"
#include "platform/trade/YPreis.h"

namespace {
using Fehler = Y_AtSumTabEntryError;
constexpr Y_LumoAnsicht Mandant = Y_LumoAnsicht::Mandant();

// Answers true even when it marks the line, so that the walk goes on and one bad line does not
// hide the next.
bool Require(bool holds, ISumTabEntry& line, const Fehler& otherwise) {
  if (!holds) line.SetInValid(otherwise);
  return true;
}
}  // namespace

bool Y_SumTabErrorChecker::VisitSumTab(Y_SumTab* sumTab) {
  if (!sumTab) return false;
  m_sumTab = sumTab;
  // all_of stops at the first visit that answers false; lines after it keep the marks they had
  // before.
  return std::ranges::all_of(*sumTab, [&](ISumTabEntry* line) {
    line->SetInValid(Fehler::OhneError());
    return line->Visit(*this);
  });
}

bool Y_SumTabErrorChecker::IsAbsoluterAbschlagOnPositionen(const ISumTabEntry& line) const {
  if (!line.IsAbschlag() || !line.IsAbsolut()) return false;
  Y_ListPos pos;
  const ISumTabEntry* const before =
      m_sumTab->pFindKey(line.GetKid(), pos) ? m_sumTab->pElement(pos.GetIndex() - 1) : nullptr;
  return !before || before->IsPositionsSummenEntry();
}

bool Y_SumTabErrorChecker::CheckAbsoluterAbschlag(ISumTabEntry* line) const {
  return line && m_sumTab &&
         Require(!m_sumTab->GetPositionsNettoSummen(Mandant).IsEmpty() || !IsAbsoluterAbschlagOnPositionen(*line),
                 *line, Fehler::AbsoluterAbschlag());
}

bool Y_SumTabErrorChecker::VisitZuAbschlagEntry(Y_ZuAbschlagEntry* line) { return CheckAbsoluterAbschlag(line); }
bool Y_SumTabErrorChecker::VisitLieferartEntry(Y_LieferartEntry* line) { return CheckAbsoluterAbschlag(line); }

bool Y_SumTabErrorChecker::VisitKundenRabattEntry(Y_KundenRabattEntry* line) {
  if (!line || !m_sumTab) return false;
  // An absolute discount directly on the positions needs at least one position that allows
  // discounts. This test does not return, so the check of the calculation kind below is made in
  // any case.
  if (!line->IsVerrechnet() && IsAbsoluterAbschlagOnPositionen(*line))
    Require(m_sumTab->GetPositionsNettoSummen(Mandant).GetCountRabattFaehigeEntrys() > 0, *line,
            Fehler::KdRabFaehigePosMissing());
  const Y_RabattEinstellungen* const rabatte = m_sumTab->GetRabattEinstellungen();
  return Require(rabatte && rabatte->IsQuendKundenRabatt(), *line, Fehler::KdRabKdRabArtMismatch());
}

bool Y_SumTabErrorChecker::VisitWarenGruppenRabattEntry(Y_WarenGruppenRabattEntry* line) {
  if (!line || !m_sumTab) return false;
  const Y_RabattEinstellungen* const rabatte = m_sumTab->GetRabattEinstellungen();
  // Missing discount settings count as a mismatch, just like a different calculation kind.
  return Require(rabatte && rabatte->IsWarenGruppenRabatt(), *line, Fehler::KdRabKdRabArtMismatch());
}

bool Y_SumTabErrorChecker::VisitZuAbschlagNachMwstEntry(Y_ZuAbschlagNachMwstEntry* line) {
  if (!line || !m_sumTab) return false;
  const Y_MwstSettings* const mwst = m_sumTab->GetMwstSettings();
  return Require(mwst && mwst->IsMwstBerechnungAktiv(), *line, Fehler::ZuAbschlagNMwstNoMwstCalc());
}

bool Y_SumTabErrorChecker::VisitTeilRechnungsEntry(Y_TeilRechnungsEntry* line) {
  if (!line || !m_sumTab) return false;
  const Y_MwstSettings* const mwst = m_sumTab->GetMwstSettings();
  // Opened before the document is fetched, so that a null can be told apart: unreadable for now,
  // or really not there.
  const Y_AnswerScope answers(Y_AnswerScope::Step);
  const IBeleg* const rechnung = line->GetReferenzBeleg();
  if (!rechnung && !answers.AreComplete()) return true;  // nobody can tell before it can be read
  // With complete answers, a missing partial invoice is marked. One that exists has to use the
  // same VAT calculation kind as this document.
  return Require(
      mwst && rechnung && rechnung->GetMwstSettings().GetMwstBerechnungsArt() == mwst->GetMwstBerechnungsArt(), *line,
      Fehler::TeilRechnungNoMwstCalc());
}

// Where all positions of the goods group have one discount, the sum of their rounded amounts should be just that.
bool Y_SumTabErrorChecker::VisitRabattSummenEntry(Y_RabattSummenEntry* line) {
  if (!line || !m_sumTab) return false;
  Y_JeAnsicht<Y_Prozent> prozent;
  // The group's positions must have one common discount in each view, and the call hands that
  // percentage back. With mixed discounts there is no single expected amount, so the line stays
  // unmarked.
  for (const Y_LumoAnsicht ansicht : y_beideAnsichten)
    if (!m_sumTab->GetRabattSummen(ansicht).HasEqualRabattProzent(line->GetIdWarenGruppe(), prozent[ansicht]))
      return true;
  if (prozent.Gp != prozent.Mandant) return true;
  // Example: 3 percent of a base of 200.00 is 6.00, so a surcharge line should show 6.00 and a
  // deduction line -6.00. Any other amount marks the line. Amounts are compared in the Mandant
  // view only.
  const double anteil = Y_Percent::CalcPercentage(prozent.Mandant, line->GetAusgangsBetrag(Mandant));
  const Y_Preis erwartet(line->IsAbschlag() ? -anteil : anteil, m_sumTab->GetMandantenWaehrung());
  return Require(line->GetZuschlagBetrag(Mandant) == erwartet.GetValue(), *line, Fehler::RabattProzentDifferent());
}
