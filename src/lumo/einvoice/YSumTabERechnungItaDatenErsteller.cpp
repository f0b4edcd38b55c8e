#include "lumo/einvoice/YSumTabERechnungItaDatenErsteller.h"

#include "lumo/totalstable/YAbschlagZahlungsEntry.h"
#include "lumo/totalstable/YTeilRechnungsEntry.h"
#include "platform/appfw/YYappfwModulHelper.h"

using Ersteller = Y_SumTabERechnungItaDatenErsteller;

namespace {
// The summary is made of what is left to pay, so a retention or an amount after VAT would change the tax.
// The user gets that as the reason, and the report names the place.
bool Reject(Y_Error& error, Y_SourceLocation where = Y_SourceLocation::Current()) {
  error.AddTailErrKey(L"ERF_ERR_ERECHNUNG_ITA_EINBEHALT");
  return YForbiddenCall(L"not yet implemented!", where);
}
}  // namespace

bool Ersteller::VisitAbschlagZahlungsEntry(Y_AbschlagZahlungsEntry* line) {
  return line &&
         AddZuschlagLine(*line, -GetAbgezogenesNetto(*line), line->GetEigenenMwstKey(), {}, GetBerechnetenSatz(*line));
}

bool Ersteller::VisitTeilRechnungsEntry(Y_TeilRechnungsEntry* line) {
  return line && AddZuschlagLine(*line, line->GetZuschlagBetrag(m_ansicht), line->GetEigenenMwstKey());
}

bool Ersteller::VisitZuAbschlagNachMwstEntry(Y_ZuAbschlagNachMwstEntry*) { return Reject(GetError()); }
bool Ersteller::VisitSicherheitsEinbEntry(Y_SicherheitsEinbEntry*) { return Reject(GetError()); }
bool Ersteller::VisitGewaehrleistungsEinbEntry(Y_GewaehrleistungsEinbEntry*) { return Reject(GetError()); }
