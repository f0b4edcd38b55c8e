#include "lumo/einvoice/YSumTabERechnungItaDatenErsteller.h"

#include "lumo/totalstable/YAbschlagZahlungsEntry.h"
#include "lumo/totalstable/YTeilRechnungsEntry.h"
#include "platform/appfw/YYappfwModulHelper.h"

using Ersteller = Y_SumTabERechnungItaDatenErsteller;

namespace {
bool LehneAb(Y_SourceLocation where = Y_SourceLocation::Current()) {
  return Y_YappfwModulHelper::ReportFunctionCallToForbiddenImplementationInCaseOfCondition(L"not yet implemented!",
                                                                                           where);
}
}  // namespace

bool Ersteller::VisitAbschlagZahlungsEntry(Y_AbschlagZahlungsEntry* line) {
  return line && AddZuschlagLine(*line, -line->GetRechnungsBetragNetto(m_ansicht), line->GetIdMwstKey());
}

bool Ersteller::VisitTeilRechnungsEntry(Y_TeilRechnungsEntry* line) {
  return line && AddZuschlagLine(*line, -line->GetRechnungsBetragNetto(m_ansicht), line->GetIdMwstKey());
}

bool Ersteller::VisitZuAbschlagNachMwstEntry(Y_ZuAbschlagNachMwstEntry*) { return LehneAb(); }
bool Ersteller::VisitSicherheitsEinbEntry(Y_SicherheitsEinbEntry*) { return LehneAb(); }
bool Ersteller::VisitGewaehrleistungsEinbEntry(Y_GewaehrleistungsEinbEntry*) { return LehneAb(); }
