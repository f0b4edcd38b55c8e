#include "lumo/evaluation/YPosTabAuswertungsAktualisierer.h"

#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/entries/YTechnikArtikelEntry.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/postab/YPosTabEntryAccess.h"
#include "lumo/prices/YVereinbarung.h"
#include "lumo/settlement/YKonstruktionsPreise.h"

bool Y_PosTabAuswertungsAktualisierer::Begin(const IPosTabEntry* entry, Y_ErrorLog& log) {
  if (!entry) return false;
  m_pErrorLog = &log;
  return IsModeSet(StammdatenGelesen) || AktualisiereStdData();
}

bool Y_PosTabAuswertungsAktualisierer::DoWork(IPosTabEntry* entry, Y_ErrorLog& log) {
  const Y_PosTabEntryAccess aenderung(entry);
  return Begin(entry, log) && entry->Visit(*this);
}

bool Y_PosTabAuswertungsAktualisierer::DoWork(Y_KonstruktionsEntry* entry, const Y_ArchiveRef& technikdaten,
                                              const Y_ArchiveRef& grunddaten, Y_ErrorLog& log) {
  const Y_PosTabEntryAccess aenderung(entry);
  Y_ExchangeItemClass params(L"service_data");
  if (!Begin(entry, log) || !FillServiceCallParams(params, entry)) return false;
  params.SetItem(L"grunddaten", X_Blob(grunddaten));
  params.SetItem(L"technikdaten", X_Blob(technikdaten));
  return Rebuild(*entry, params);
}

bool Y_PosTabAuswertungsAktualisierer::DoWork(Y_KonstruktionsEntry* entry, const X_Double& breite,
                                              const X_Double& hoehe, Y_ErrorLog& log) {
  const Y_PosTabEntryAccess aenderung(entry);
  Y_ExchangeItemClass params(L"service_data");
  if (!Begin(entry, log) || !FillServiceCallParams(params, entry)) return false;
  params.SetItem(L"breite", breite);
  params.SetItem(L"hoehe", hoehe);
  return Rebuild(*entry, params);
}

bool Y_PosTabAuswertungsAktualisierer::Rebuild(Y_KonstruktionsEntry& entry, const Y_ExchangeItemClass& params) {
  const Y_KonstruktionsPreise preise(entry);
  if (!ProcessEntry(entry, s_technikService, params)) return false;
  preise.RestoreVereinbarte();
  return true;
}

bool Y_PosTabAuswertungsAktualisierer::DoWork(Y_TechnikArtikelEntry* entry, const Y_ArchiveRef& technikdaten,
                                              Y_ErrorLog& log) {
  const Y_PosTabEntryAccess aenderung(entry);
  Y_ExchangeItemClass params(L"service_data");
  if (!Begin(entry, log) || !FillServiceCallParams(params, entry)) return false;
  params.SetItem(L"technikdaten", X_Blob(technikdaten));
  return YKeepVereinbarung(entry->GetDaten().m_artikelPreis,
                           [&] { return ProcessEntry(*entry, s_artikelService, params); });
}

bool Y_PosTabAuswertungsAktualisierer::VisitKonstruktionsEntry(Y_KonstruktionsEntry* entry) {
  Y_ExchangeItemClass params(L"service_data");
  if (!entry || !FillServiceCallParams(params, entry)) return false;
  params.AddItem(L"isfolgepos", std::exchange(m_bIsFolgePos, true));
  const bool ok = ProcessEntry(*entry, s_technikService, params);
  return VisitZubehoere(entry, *this) && ok;
}

IWorkSpace* Y_PosTabAuswertungsAktualisierer::GetWorkSpace() const { return Y_LumoHelper::GetDefaultWorkSpace(); }

bool Y_PosTabAuswertungsAktualisierer::GetsOnlyLangText(const IPosTabEntry& entry) const {
  return IsModeSet(NurErneuerbare) && !entry.IsNeuAuswertbar();
}

Y_AtArtikelPreisBasis Y_PosTabAuswertungsAktualisierer::GetPreisBasisFuer(const IPosTabEntry& entry) const {
  if (IsModeSet(SchemaBasisBleibt) && !Y_TechnikTeil::Von(&entry) && entry.DependsOnKalkSchema())
    return entry.GetPreisBasis();
  // A renewal keeps what was agreed with the supplier. What a partner has sent is nothing of that.
  if (IsModeSet(VonPartner) && entry.UseBestellMode()) return Y_AtArtikelPreisBasis::EKPreis();
  return IsModeSet(AlsKalkulation) ? Y_AtArtikelPreisBasis::Kalkulation() : Y_AtArtikelPreisBasis();
}
