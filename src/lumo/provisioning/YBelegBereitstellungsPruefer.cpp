#include "lumo/provisioning/YBelegBereitstellungsPruefer.h"

#include "lumo/documents/IBeleg.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/postab/YPosNummer.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/postab/YPosTabEntryError.h"
#include "platform/appfw/YYappfwModulHelper.h"
#include "platform/core/YErrorLog.h"
#include "platform/screen/YResource.h"

using Pruefer = Y_BelegBereitstellungsPruefer;

bool Pruefer::DoWork(IBeleg* beleg, const Y_Kid_Array& positionen, Y_ErrorLog& log) {
  const Y_Kid_Set auswahl(positionen);
  return Check(beleg, &auswahl, log);
}

bool Pruefer::Check(IBeleg* beleg, const Y_Kid_Set* auswahl, Y_ErrorLog& log) {
  if (!beleg) return false;
  const Y_PosTab* const posTab = beleg->GetPositionsDaten();
  m_lauf = {&log, auswahl, 0, posTab->Anzahl()};
  const bool ok = VisitPositions(posTab, GetError(), GetWorkerThread());
  m_lauf = {};
  return ok;
}

bool Pruefer::VisitEntry(IPosTabEntry& entry, Kinds kind) {
  if (!m_lauf.Log) return false;
  if (entry.IsPosition()) {
    if (m_lauf.Auswahl && !m_lauf.Auswahl->Contains(entry.GetKid())) return true;
    ReportProgress(&entry);
  }
  if (kind & (TechnikArtikelEntry | AnbauEntry) && entry.IsServiceBased() &&
      entry.GetCauseInValid().GetErrorLevel() >= Y_PosTabEntryError::LevelError) {
    m_lauf.Log->AddHeading(Y_LumoHelper::GetPosTabEntryIdentification(&entry));
    entry.GetCauseInValid().ToErrorLog(*m_lauf.Log);
  }
  return !(kind & Parents) || VisitChildren(entry, GetError());
}

void Pruefer::ReportProgress(const IPosTabEntry* entry) {
  if (!entry) return;
  Y_YappfwModulHelper::ReportThreadProgress(GetWorkerThread(), YTextOf(L"LUMO_CHECK_POS"),
                                            entry->GetPosNbr().ToString(), m_lauf.Geprueft++, m_lauf.Anzahl, true);
}
