#include "lumo/production/YTechnikDatenVisitorBasis.h"

#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/production/YTechnikAnfrage.h"
#include "lumo/services/YLumoServiceCallProcessor.h"
#include "lumo/settlement/YKonstruktionsPreise.h"
#include "lumo/subentries/YAnbauEntry.h"
#include "platform/core/YHostCall.h"

bool Y_TechnikDatenVisitorBasis::HasToAbort() const { return YHasToAbort(m_pWorkerThread); }

bool Y_TechnikDatenVisitorBasis::DoWork(IPosTabEntry* entry, const Y_ArchiveRef& skript) {
  if (!entry) return false;
  m_skript = skript;
  AktualisiereStdData();
  return entry->Visit(*this);
}

bool Y_TechnikDatenVisitorBasis::DoWork(Y_PosTab* posTab, const Y_Kid_Array& positionen, const Y_ArchiveRef& skript) {
  if (!posTab) return false;
  m_skript = skript;
  m_nProgressCount = positionen.Anzahl();
  AktualisiereStdData();
  const auto finde = [&](const Y_ID& kid, Y_ListPos& pos) -> IPositionEntry* {
    IPositionEntry* position = posTab->pFindPosition(kid, pos);  // also finds the owner of an entry below
    if (position && position->GetKid() == kid) return position;
    Y_Error error;
    error.AddTailErrKey(L"ERF_ERR_POSTABENTRY_NOT_FOUND", {L"Y_PositionEntry", kid.ToString()});
    ReportError(nullptr, error);
    return nullptr;
  };
  bool ok = true;
  {
    const Y_PosTabModeScope ohneUpdate(*posTab, Y_PosTab::OhneBelegUpdate);
    for (const Y_ID kid : positionen) {
      Y_ListPos pos;
      IPositionEntry* const position = HasToAbort() ? nullptr : finde(kid, pos);
      if (!position) {
        ok = false;
        break;
      }
      ReportProgress(position);
      ok &= position->Visit(*this);
      ok &= posTab->UpdateAt(pos, position);  // its sums and variants follow
    }
  }
  return posTab->AktualisiereAlles() && ok;
}

bool Y_TechnikDatenVisitorBasis::ProcessKonstruktion(Y_KonstruktionsEntry* entry, const Y_LStringW& service,
                                                     const Y_LStringW& skriptKey) {
  if (!entry) return false;
  Y_ExchangeItemClass anfrage(L"service_data");
  const Y_TechnikAnfrage werte(anfrage, *entry);
  werte.Id().Nr().Skript(skriptKey, m_skript).Grunddaten().Technikdaten().Modul();
  werte.PreisBasis().PreisTabelle().PreisTabellenFormel().Datengeber().GpSprache().Sprache().AuswertArt();
  auto& anbauten = anfrage.AddNew<Y_ExchangeItemSequence>(L"anbauten");
  for (const Y_AnbauEntry* anbau : entry->GetAnbauten()) {
    const Y_TechnikAnfrage anbauWerte(anbauten.AddNew<Y_ExchangeItemClass>(L"anbaute"), *anbau);
    anbauWerte.ServiceObj().Id().Nr().Technikdaten().PreisBasis().PreisTabelle().PreisTabellenFormel().Datengeber();
    anbauWerte.Modul().AuswertArt().ServiceDaten();
  }

  const auto antwort = AskModule(*entry, service, anfrage);
  const Y_KonstruktionsPreise preise(*entry);
  const auto update = [&](Y_ErrorLog& log) {
    constexpr bool neueTexte = true, zubehoerFolgt = true;
    return entry->UpdateKonstruktionsDaten(Y_KonstruktivTeil::NachAenderung, neueTexte, zubehoerFolgt, antwort.get(),
                                           log);
  };
  const bool ok = antwort && TakeOver(*entry, *antwort, update);
  if (ok) preise.RestoreVereinbarte();
  return VisitZubehoere(entry, *this) && ok;  // these only show as progress, unless a derived worker changes them
}

std::unique_ptr<Y_ExchangeItemClass> Y_TechnikDatenVisitorBasis::AskModule(const IPosTabEntry& entry,
                                                                           const Y_LStringW& service,
                                                                           const Y_ExchangeItemClass& anfrage) const {
  Y_ExchangeContainerInfo info;
  Y_LumoServiceCallProcessor gateway(Y_LumoHelper::GetDefaultWorkSpace());
  if (gateway.ProcessInputsvcServiceCall(service, anfrage, &info)) return gateway.ExtractAnswer();
  ReportError(&entry, gateway.GetError());
  return nullptr;
}

bool Y_TechnikDatenVisitorBasis::TakeOver(IPosTabEntry& entry, Y_ExchangeItemClass& antwort,
                                          const std::function<bool(Y_ErrorLog&)>& update) const {
  Y_ErrorLog log;
  const bool ok = TakeAntwort(entry, &antwort, log, [&] { return update(log); });
  if (ok) ReportHint(&entry, log);
  else ReportError(&entry, log);
  return ok;
}
