/*
 * Keeps one totals line consistent in both views, Gp and Mandant: starting amount plus own amount
 * gives the end amount, with one percentage shared by both. The public setters check, convert
 * where needed and mark the row as changed; the Change methods then round, store and recalculate
 * what follows from the new value. A settled line keeps its stored own amount but counts it as
 * zero. The print text is generated late: it is marked as due and written when somebody reads it
 * or enters another one. Currency, languages and VAT settings come from the table, which may be
 * null.
 */
#include "lumo/totalstable/YSumTabEntry.h"

#include "lumo/documents/IBeleg.h"
#include "lumo/prices/YBetrag.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/totalstable/YSumTab.h"
#include "platform/appfw/YRTFTextHelper.h"
#include "platform/appfw/YYappfwModulHelper.h"
#include "platform/core/YAnswerScope.h"
#include "platform/core/YDouble.h"
#include "platform/core/YErrorHandler.h"
#include "platform/screen/IRTFStream.h"
#include "platform/trade/YPreis.h"
#include "platform/trade/YWaehrung.h"
#include "platform/trade/YZuAbschlag.h"

namespace {
// The default argument is evaluated where the call stands, so the report names the setter that
// refused and not this helper.
bool WeilVerrechnet(Y_SourceLocation where = Y_SourceLocation::Current()) {
  return YForbiddenCall(L"verrechneter Zu/Abschlag", where);
}
}  // namespace

bool Y_SumTabEntry::Verboten(Y_SourceLocation where) { return YForbiddenCall(where); }

// Short name, print text, id and table stay as they are. The constructor runs this too, so a new
// line is an unsettled discount of zero by percentage.
void Y_SumTabEntry::SetEmpty() {
  m_betraege = {};
  m_prozent = {};
  m_absolut = m_verrechnet = false;
  m_abschlag = true;
  m_fehler = Y_AtSumTabEntryError::OhneError();
  m_dirty.SetState(0xFFFF);  // nothing of it has been shown or written yet
}

bool Y_SumTabEntry::CopyBaseDataFrom(const Y_ZuAbschlagBasis* vorlage) {
  if (!vorlage) return false;
  // Must come before the setters below, because they refuse a line that is still settled.
  SetEmpty();
  m_kurzBez = vorlage->GetKey();
  m_druckText = vorlage->GetDruckText();
  m_abschlag = vorlage->IsAbschlag();
  // Templates hold the value without the sign that lines use: a discount of 3 percent is entered
  // here as -3. The flag is set beforehand because a value of zero leaves it alone in the setters.
  const double wert = m_abschlag ? -vorlage->GetValue() : vorlage->GetValue();
  if (vorlage->IsProzentWert()) return SetZuschlagProzentTo(wert);
  return SetZuschlagBetragTo(Y_LumoAnsicht::Mandant(), Y_Currency::FromDouble(wert));
}

// ---- The document

const IRegionalschema* Y_SumTabEntry::GetGpRegschema() const { return m_sumTab ? m_sumTab->GetGpRegschema() : nullptr; }
const IRegionalschema* Y_SumTabEntry::GetMandantenRegschema() const {
  return m_sumTab ? m_sumTab->GetMandantenRegschema() : nullptr;
}
const Y_MwstSettings* Y_SumTabEntry::GetMwstSettings() const {
  return m_sumTab ? m_sumTab->GetMwstSettings() : nullptr;
}
Y_LStringW Y_SumTabEntry::GetGpIsoSprachCode() const {
  return m_sumTab ? m_sumTab->GetGpIsoSprachCode() : Y_LStringW();
}
Y_LStringW Y_SumTabEntry::GetMandantenIsoSprachCode() const {
  return m_sumTab ? m_sumTab->GetMandantenIsoSprachCode() : Y_LStringW();
}
const Y_Waehrung* Y_SumTabEntry::GetWaehrungIntern(Y_LumoAnsicht ansicht) const {
  return m_sumTab ? m_sumTab->GetWaehrung(ansicht) : nullptr;
}
bool Y_SumTabEntry::ProcessMessage(Y_Message& message) { return m_sumTab && m_sumTab->ProcessMessage(message); }
bool Y_SumTabEntry::IsTabModeSet(int mode) const { return m_sumTab && m_sumTab->IsModeSet(mode); }

// Goes from the table to its document and on to the process of that, and gives null as soon as one
// of them is missing.
IBeleg* Y_SumTabEntry::FindBeleg(const Y_ID& kid) const {
  const IBeleg* eigener = m_sumTab ? m_sumTab->GetOwner() : nullptr;
  Y_VkVorgang* vorgang = eigener ? eigener->GetVorgang() : nullptr;
  return vorgang ? vorgang->GetBeleg(kid) : nullptr;
}

// ---- State

void Y_SumTabEntry::SetDirty(AT_CauseForDirty cause) {
  const auto wenn = [&](bool betroffen, int state) {
    if (betroffen) m_dirty.SetState(std::uint32_t(state));
  };
  // A cause other than these four concerns the line whatever its kind. Only changed text marks
  // make the print text due again; the rest just mark the row.
  switch (cause) {
    case CauseTextMarken: return wenn(SupportsTMLangText() && ContainsCriticalTMLangText(), DirtyZeile | DirtyText);
    case CauseUnrabattiert: return wenn(IsPositionsSummenUnrabattiertEntry() || IsRabattSummenEntry(), DirtyZeile);
    case CauseTeilSummen: return wenn(IsZahlBarTeilSummenJeMwstEntry(), DirtyZeile);
    case CauseWarenGruppen: return wenn(IsWarenGruppenRabattEntry(), DirtyZeile);
    default: return wenn(true, DirtyZeile);
  }
}

void Y_SumTabEntry::SetInValid(const Y_AtSumTabEntryError& error) {
  // The same error again does not mark the row as changed.
  if (error == m_fehler) return;
  m_fehler = error;
  SetDirty(CauseAenderung);
}

void Y_SumTabEntry::GetCauseInValid(Y_Error& error) const { error.AddTailError(m_fehler.GetT()); }

void Y_SumTabEntry::SetKurzBez(const Y_LStringW& text) {
  m_kurzBez = text;
  SetDirty(CauseAenderung);
}

// ---- Print text

template <class Text>
bool Y_SumTabEntry::ReadLangText(Text& text, Y_LumoAnsicht ansicht) const {
  // Reading is const for the caller, yet a text that is due gets generated here first.
  if (IsDirty(DirtyText)) const_cast<Y_SumTabEntry*>(this)->AktualisiereLangText();
  const Y_LStringW sprache = GetIsoSprachCode(ansicht);
  Y_Error error;
  if (!m_druckText.IsLanguageAvailable(sprache)) {  // the partner reads another one by now
    // Errors from filling up the language are kept quiet; the read below goes on with what there
    // is.
    const Y_ErrorHandlerCookie still(NoError());
    const_cast<Y_SumTabEntry*>(this)->CompleteDruckText();
  }
  // An empty print text counts as success and leaves the caller's text untouched.
  return m_druckText.IsEmpty() || YReadText(m_druckText, sprache, text, error) || YReportError(error);
}
bool Y_SumTabEntry::GetLangText(Y_ArchiveRef& text, Y_LumoAnsicht ansicht) const { return ReadLangText(text, ansicht); }
bool Y_SumTabEntry::GetLangText(IRTFStream& text, Y_LumoAnsicht ansicht) const { return ReadLangText(text, ansicht); }

template <class Text>
bool Y_SumTabEntry::WriteDruckText(const Text& text, Y_LumoAnsicht ansicht, Y_Error& error) {
  SetDirty(CauseAenderung);
  if (IsDirty(DirtyText)) AktualisiereLangText();  // what is due is written now, and not over this one
  // Cleared here whatever the generation did with it; a flag left standing would make the next
  // read generate over the text just entered.
  m_dirty.ResetState(DirtyText);
  return m_druckText.SetText(GetIsoSprachCode(ansicht), text, error);
}
bool Y_SumTabEntry::SetDruckTxt(Y_LumoAnsicht ansicht, const Y_ArchiveRef& text, Y_Error& error) {
  return WriteDruckText(text, ansicht, error);
}
bool Y_SumTabEntry::SetDruckTxt(Y_LumoAnsicht ansicht, const IRTFStream& text, Y_Error& error) {
  return WriteDruckText(text, ansicht, error);
}

// Replaces all languages at once, so a text that is due need not be generated first. Dropping the
// flag keeps the next read from overwriting this one.
bool Y_SumTabEntry::SetMultiLanguageDruckTxt(const Y_MultiLanguageRTFText& text) {
  m_druckText = text;
  m_dirty.ResetState(DirtyText);
  SetDirty(CauseAenderung);
  return true;
}

// A kind without generated text has nothing to write, so this settles the flag alone.
bool Y_SumTabEntry::AktualisiereLangText() {
  m_dirty.ResetState(DirtyText);
  return true;
}

// Builds the standard text apart and takes from it just the languages that are missing, so an
// existing text stays. If answers were incomplete nothing is added; the language is then still
// missing, and the next read tries again.
bool Y_SumTabEntry::CompleteDruckText() {
  if (!m_sumTab) return false;
  const auto fehlt = [&](Y_LumoAnsicht ansicht) { return !m_druckText.IsLanguageAvailable(GetIsoSprachCode(ansicht)); };
  if (std::ranges::none_of(y_beideAnsichten, fehlt)) return true;
  Y_MultiLanguageRTFText text;
  const Y_AnswerScope answers(Y_AnswerScope::Step);
  const bool ok = GetStdDruckText(text);
  // A VAT key that cannot be read just now is named as soon as somebody asks again, and not "no entry" for good.
  if (answers.AreComplete()) Y_RTFTextHelper::AddMissingLanguages(m_druckText, text);
  return ok;
}

// ---- Entering values

bool Y_SumTabEntry::SetVerrechnet(bool verrechnet) {
  if (verrechnet == m_verrechnet) return true;
  // Must change before the amounts are calculated, since they read it. With a start of 100 and an
  // own amount of -10, settling moves the end from 90 to 100, and undoing it brings back 90.
  m_verrechnet = verrechnet;
  SetDirty(CauseAenderung);
  for (const Y_LumoAnsicht ansicht : y_beideAnsichten) {
    if (!m_absolut) BerechneZuschlagBetrag(ansicht);  // the starting amount may have changed while it was settled
    BerechneEndBetrag(ansicht);
  }
  return true;
}

bool Y_SumTabEntry::SetAusgangsBetragTo(Y_LumoAnsicht ansicht, const Y_Currency& betrag) {
  if (betrag == GetAusgangsBetrag(ansicht)) return true;
  // Converted before anything is touched, so a failure leaves both views as they were.
  const auto anderer = BerechneConvertiertenPreis(ansicht, betrag);
  if (!anderer) return false;
  SetDirty(CauseAenderung);
  ChangeAusgangsBetragTo(ansicht, betrag);
  ChangeAusgangsBetragTo(ansicht.Andere(), *anderer);
  return true;
}

// Takes both amounts as given, without conversion. Mandant comes last, so the percentage of an
// absolute line ends up derived from its amounts, not from those of Gp.
bool Y_SumTabEntry::SetAusgangsBetragTo(const Y_Currency& gp, const Y_Currency& mandant) {
  SetDirty(CauseAenderung);
  ChangeAusgangsBetragTo(Y_LumoAnsicht::Gp(), gp);
  ChangeAusgangsBetragTo(Y_LumoAnsicht::Mandant(), mandant);
  return true;
}

bool Y_SumTabEntry::SetZuschlagBetragTo(Y_LumoAnsicht ansicht, const Y_Currency& betrag) {
  if (IsVerrechnet()) return WeilVerrechnet();
  const bool unveraendert = betrag == GetZuschlagBetrag(ansicht);
  // An unchanged amount needs no conversion, and the empty currency merely stands for success. The
  // call still goes on, because entering the same amount has to turn a percentage line into an
  // absolute one.
  const auto anderer = unveraendert ? Y_Currency() : BerechneConvertiertenPreis(ansicht, betrag);
  if (!anderer) return false;
  SetDirty(CauseAenderung);
  m_absolut = true;
  if (unveraendert) return true;
  // Zero has no sign, so the line stays the discount or surcharge it was. With a start of 200, an
  // amount of -10 makes it a discount of -5 percent with an end of 190.
  if (!betrag.IsZero()) SetIsAbschlagIntern(betrag < Y_Currency());
  ChangeZuschlagBetragTo(ansicht, betrag);
  ChangeZuschlagBetragTo(ansicht.Andere(), *anderer);
  return true;
}

bool Y_SumTabEntry::SetZuschlagBetragTo(const Y_Currency& gp, const Y_Currency& mandant) {
  if (IsVerrechnet()) return WeilVerrechnet();
  SetDirty(CauseAenderung);
  ChangeZuschlagBetragTo(Y_LumoAnsicht::Gp(), gp);
  ChangeZuschlagBetragTo(Y_LumoAnsicht::Mandant(), mandant);
  return true;
}

bool Y_SumTabEntry::SetZuschlagProzentTo(const Y_Prozent& prozent) {
  if (IsVerrechnet()) return WeilVerrechnet();
  SetDirty(CauseAenderung);
  m_absolut = false;
  // The same percentage switches the mode back from absolute and leaves the amounts as they stand.
  if (prozent == m_prozent) return true;
  if (!AreDoublesEqual(0, prozent.GetValue())) SetIsAbschlagIntern(prozent.GetValue() < 0);
  ChangeZuschlagProzentTo(prozent);
  return true;
}

// The flag is passed in because a percentage of zero cannot tell whether the line is a discount or
// a surcharge.
bool Y_SumTabEntry::ResetZuschlagProzent(bool isAbschlag) {
  if (IsVerrechnet()) return WeilVerrechnet();
  SetDirty(CauseAenderung);
  m_absolut = false;
  if (m_prozent == Y_Prozent() && m_abschlag == isAbschlag) return true;
  SetIsAbschlagIntern(isAbschlag);
  ChangeZuschlagProzentTo({});
  return true;
}

bool Y_SumTabEntry::ResetZuschlagBetrag(Y_LumoAnsicht ansicht, bool isAbschlag) {
  if (!SetZuschlagBetragTo(ansicht, {})) return false;  // a kind that is a percentage takes no amount, not even none
  // Setting zero above left the flag alone, so it is set here.
  if (isAbschlag != m_abschlag) SetIsAbschlagIntern(isAbschlag);
  return true;
}

// A percentage line needs no conversion, as its amount follows from the start in each view. The
// stored amount is read directly: the getter would give zero for a settled line.
bool Y_SumTabEntry::ConvertZuschlagToGp() {
  if (!m_absolut) return true;
  const auto betrag = BerechneConvertiertenPreis(Y_LumoAnsicht::Mandant(), m_betraege.Mandant.Zuschlag);
  if (betrag) ChangeZuschlagBetragTo(Y_LumoAnsicht::Gp(), *betrag);
  return betrag.has_value();
}

// ---- Arithmetic

void Y_SumTabEntry::ChangeAusgangsBetragTo(Y_LumoAnsicht ansicht, Y_Currency betrag) {
  // The end amount comes last because it adds the own amount. With a new start of 80, a line of
  // -25 percent gets -20 and ends at 60; an absolute line of -20 keeps that and gets -25 percent.
  m_betraege[ansicht].Ausgang = Runde(ansicht, betrag);
  if (m_absolut) BerechneZuschlagProzent(ansicht);
  else BerechneZuschlagBetrag(ansicht);
  BerechneEndBetrag(ansicht);
}

void Y_SumTabEntry::ChangeZuschlagBetragTo(Y_LumoAnsicht ansicht, Y_Currency betrag) {
  m_betraege[ansicht].Zuschlag = Runde(ansicht, betrag);
  BerechneEndBetrag(ansicht);
  BerechneZuschlagProzent(ansicht);
}

// The one percentage holds for both views, so both are recalculated, each from its own starting
// amount.
void Y_SumTabEntry::ChangeZuschlagProzentTo(const Y_Prozent& prozent) {
  m_prozent = prozent;
  for (const Y_LumoAnsicht ansicht : y_beideAnsichten) {
    BerechneZuschlagBetrag(ansicht);
    BerechneEndBetrag(ansicht);
  }
}

Y_Currency Y_SumTabEntry::ComputeZuschlagAuf(Y_LumoAnsicht ansicht, Y_Currency ausgang) const {
  if (IsVerrechnet()) return {};
  // The start is rounded before the percentage is applied, and the result again: with two
  // decimals, -10 percent of 19.99 is -1.999 and becomes -2.00.
  return Y_Preis(Runde(ansicht, ausgang).ToDouble() * m_prozent.GetValue() * 0.01, GetWaehrungIntern(ansicht));
}

void Y_SumTabEntry::BerechneZuschlagBetrag(Y_LumoAnsicht ansicht) {
  // Without this check a settled line would have its stored amount overwritten by the zero that
  // the calculation gives for it.
  if (!IsVerrechnet()) m_betraege[ansicht].Zuschlag = ComputeZuschlagAuf(ansicht, GetAusgangsBetrag(ansicht));
}

void Y_SumTabEntry::BerechneZuschlagProzent(Y_LumoAnsicht ansicht) {
  // The getter gives zero for a settled line, which would wipe out its percentage.
  if (IsVerrechnet()) return;
  const Y_Currency ausgang = GetAusgangsBetrag(ansicht), zuschlag = GetZuschlagBetrag(ansicht);
  // Avoids dividing by zero: nothing on nothing is 0 percent, but -5 on a start of zero is marked
  // as infinite. Otherwise -5 on 200 gives -2.5, and the percentage is not rounded here.
  if (ausgang.IsZero()) m_prozent = zuschlag.IsZero() ? Y_Prozent() : Y_Prozent(Y_Percent::Infinite);
  else m_prozent = zuschlag.ToDouble() * 100 / ausgang.ToDouble();
}

void Y_SumTabEntry::BerechneEndBetrag(Y_LumoAnsicht ansicht) {
  // Goes through the getter, so the end of a settled line equals its start.
  m_betraege[ansicht].Ende = GetAusgangsBetrag(ansicht) + GetZuschlagBetrag(ansicht);
}

Y_Currency Y_SumTabEntry::Runde(Y_LumoAnsicht ansicht, Y_Currency betrag) const {
  return Y_Preis(betrag, GetWaehrungIntern(ansicht));
}

std::optional<Y_Currency> Y_SumTabEntry::BerechneConvertiertenPreis(Y_LumoAnsicht von, Y_Currency betrag) const {
  return YUmgerechnet(betrag, GetWaehrungIntern(von), GetWaehrungIntern(von.Andere()));
}
