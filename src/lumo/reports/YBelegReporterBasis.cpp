/*
 * Decides by the kind of a document whether a report, a hint or nothing is written. DoWork sets
 * m_report for the run and hands this object to the document; VisitBeleg looks up kind and family
 * in s_antworten, and only the answer Bericht leads on to VisitBelegBasis of the derived class.
 */
#include "lumo/reports/YBelegReporterBasis.h"

#include "lumo/documents/IBeleg.h"
#include "lumo/postab/YAtPreisReportAufbau.h"
#include "lumo/postab/YLumoVisitorHelper.h"
#include "lumo/process/YIntakt.h"
#include "platform/appfw/YAtVKBelegArt.h"
#include "platform/appfw/YYappfwModulHelper.h"
#include "platform/core/YErrorHandler.h"

namespace {
enum Antwort { Nichts, Bericht, Hinweis, Nie };  // Nie: asking is a mistake of the caller
using Art = Y_AtVKBelegArt;

// clang-format off
const std::pair<bool (Art::*)() const, std::array<Antwort, 5>> s_antworten[] = {
    //                            Fertigung Preise   Vergleich Summen   Provision
    {&Art::IstAngebot,           {Bericht,  Bericht, Bericht,  Bericht, Nichts}},
    {&Art::IstAuftrag,           {Bericht,  Bericht, Bericht,  Bericht, Bericht}},
    {&Art::IstHauptAuftrag,      {Bericht,  Bericht, Bericht,  Bericht, Bericht}},
    {&Art::IstBetriebsAuftrag,   {Bericht,  Hinweis, Hinweis,  Hinweis, Nichts}},
    {&Art::IstLieferschein,      {Bericht,  Hinweis, Hinweis,  Hinweis, Nichts}},
    {&Art::IstRechnung,          {Bericht,  Bericht, Bericht,  Bericht, Bericht}},
    {&Art::IstTeilRechnung,      {Bericht,  Bericht, Bericht,  Bericht, Bericht}},
    {&Art::IstSchlussRechnung,   {Bericht,  Bericht, Bericht,  Bericht, Bericht}},
    {&Art::IstAbZahlung,         {Hinweis,  Hinweis, Hinweis,  Hinweis, Nichts}},
    {&Art::IstBuergschaft,       {Hinweis,  Hinweis, Hinweis,  Hinweis, Bericht}},
    {&Art::IstGutschrift,        {Hinweis,  Hinweis, Hinweis,  Bericht, Bericht}},
    {&Art::IstVertrag,           {Hinweis,  Hinweis, Hinweis,  Bericht, Nichts}},
    {&Art::IsValidTransferBeleg, {Nie,      Bericht, Nie,      Hinweis, Nie}},
};
// clang-format on
}  // namespace

// A null document gives false, and m_report is put back in that case too, so it does not go on
// pointing to the caller's report.
bool Y_BelegReporterBasis::DoWork(IBeleg* beleg, Y_Report& report) {
  Y_Report* const vorher = std::exchange(m_report, &report);  // a reporter may have one of its own
  const bool ok = beleg && beleg->Visit(*this);
  m_report = vorher;
  return ok;
}

bool Y_BelegReporterBasis::VisitBeleg(IBeleg& beleg) {
  const Art art = beleg.GetBelegArt();
  // The first row that matches wins, so the last one serves only kinds that none above it claims.
  const auto zeile = std::ranges::find_if(s_antworten, [&](const auto& zeile) { return (art.*zeile.first)(); });
  // The family is the column index, so the columns must keep the order of AT_Familie: Summen is 3,
  // which gives Bericht for a Gutschrift. A kind without a row counts as Nichts and succeeds with
  // nothing written.
  switch (zeile == std::end(s_antworten) ? Nichts : zeile->second[m_familie]) {
    case Bericht:
      // Derived classes dereference m_report unchecked, so null must stop here.
      if (!m_report || !YIsIntakt(beleg, GetError())) return false;
      if (m_familie != Summen)  // the others have no line for what nobody has matched
        YGetActiveErrorHandler().HandleHints(
            Y_LumoVisitorHelper::GetUnzugeordnete(*beleg.GetPositionsDaten(), Y_LumoAnsicht::Mandant()));
      return VisitBelegBasis(&beleg);
    case Hinweis: return WriteHinweis();
    case Nie: Y_YappfwModulHelper::ReportFunctionCallToDefaultImplementation(); return false;
    default: return true;
  }
}

// Returning nullptr lets a caller that returns a pointer set the error and leave in one statement.
std::nullptr_t Y_BelegReporterBasis::ReportUnbekanntenAufbau(const Y_AtPreisReportAufbau& aufbau) {
  GetError().AddTailErrKey(L"STD_ERROR", {L"unbekannter Reportaufbau: " + aufbau.GetT()});
  return nullptr;
}
