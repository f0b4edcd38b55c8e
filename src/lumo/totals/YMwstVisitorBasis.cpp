/*
 * Visits the totals lines once the VAT settings of a document have changed. DoWork keeps the
 * settings, walks the lines and shows the replacements at the end. Lines with keys of their own go
 * through ReplaceKeys, which asks the settings and writes both keys back; a VAT line keeps its key
 * and gets a new rate. Begin has to come before any visit, because the visits use the settings
 * without a check for null.
 */
#include "lumo/totals/YMwstVisitorBasis.h"

#include "lumo/checkers/YMwstSettings.h"
#include "lumo/managers/YBelegManager.h"
#include "lumo/postab/IPosTabEntry.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/totalstable/YSumTabZeilenArten.h"
#include "platform/core/YKidFactory.h"
#include "platform/screen/YResource.h"

void Y_MwstVisitorBasis::Begin(const Y_MwstSettings& settings) {
  // Only the address is kept, so the settings must outlive the visits. Replacements noted in an
  // earlier run are dropped.
  m_mwstSettings = &settings;
  m_ersetzungen.RemoveAll();
}

bool Y_MwstVisitorBasis::DoWork(Y_SumTab& table, const Y_MwstSettings& settings) {
  Begin(settings);
  // After a failure the warnings are not shown; they stay in the log until the next Begin.
  if (!UpdateZeilen(table)) return false;
  ShowErsetzungen();
  return true;
}

bool Y_MwstVisitorBasis::UpdateZeilen(Y_SumTab& table) {
  return table.VisitZeilen(*this, GetError(), GetWorkerThread());
}

void Y_MwstVisitorBasis::ShowErsetzungen() {
  if (m_ersetzungen.IsEmpty()) return;
  const Y_LStringW titel = YTextOf(L"MWSTKEY_ERSETZUNGEN");
  Y_ErrorLogList logs;
  // The exchange empties the log, so a second call has nothing to show.
  logs.AddTailErrorLog(std::exchange(m_ersetzungen, {}), titel);
  Y_ErrorLogListViewer::ViewErrorLogList(logs, titel);
}

bool Y_MwstVisitorBasis::DetermineKeys(Y_ID& key, Y_ID& key2, Y_Error& hinweise) const {
  // Exchanged before the settings are asked, as they are to choose the second key themselves.
  if (key2 == m_keinZweiter) key2 = Y_KidFactory::GetKidKeinenEintrag();
  return Y_BelegManager::GetResultingMwstSettings(m_mwstSettings, key, key2, hinweise);
}

// The keys come as copies and are written back only after both are determined, so a failure leaves
// the line as it was. The name is passed as a function because it is needed only when there are
// hints.
template <class Ziel, class Name>
bool Y_MwstVisitorBasis::ReplaceKeys(Ziel& ziel, Y_ID key, Y_ID key2, Name name) {
  Y_Error hinweise;
  if (!DetermineKeys(key, key2, hinweise)) return false;
  NoteErsetzungen(hinweise, name);
  ziel.SetMwst(key);
  ziel.SetMwst2(key2);
  return true;
}

bool Y_MwstVisitorBasis::UpdateMwstKeys(IPosTabEntry* entry) {
  return entry && ReplaceKeys(*entry, entry->GetIdMwstKey(), entry->GetIdMwst2Key(),
                              [&] { return Y_LumoHelper::GetPosTabEntryIdentification(entry, true); });
}

bool Y_MwstVisitorBasis::UpdateKeys(Y_GebuchteZeile& zeile) {
  return ReplaceKeys(zeile, zeile.GetMwstId(), zeile.GetMwst2Id(),
                     [&] { return Y_LumoHelper::GetSumTabEntryIdentification(&zeile); });
}

// A deduction before VAT keeps applying to all keys.
bool Y_MwstVisitorBasis::VisitWarenGruppenRabattEntry(Y_WarenGruppenRabattEntry* zeile) {
  return zeile && (zeile->IsAbschlag() || UpdateKeys(*zeile));
}
bool Y_MwstVisitorBasis::VisitKundenRabattEntry(Y_KundenRabattEntry* zeile) {
  return zeile && (zeile->IsAbschlag() || UpdateKeys(*zeile));
}
bool Y_MwstVisitorBasis::VisitZuAbschlagEntry(Y_ZuAbschlagEntry* zeile) {
  return zeile && (zeile->IsAbschlag() || UpdateKeys(*zeile));
}
bool Y_MwstVisitorBasis::VisitLieferartEntry(Y_LieferartEntry* zeile) {
  return zeile && (zeile->IsAbschlag() || UpdateKeys(*zeile));
}

// Without VAT such a line is in error; it keeps its keys until there is some again.
bool Y_MwstVisitorBasis::VisitZuAbschlagNachMwstEntry(Y_ZuAbschlagNachMwstEntry* zeile) {
  return zeile && (zeile->GiltFuerAlleMwstKeys() || !m_mwstSettings->IsMwstBerechnungAktiv() || UpdateKeys(*zeile));
}

bool Y_MwstVisitorBasis::VisitMwstSummenEntry(Y_MwstSummenEntry* zeile) {
  if (!zeile) return false;
  // Has to precede the lookup of the rate, whose failure would end the walk.
  if (!m_mwstSettings->SupportsMwstKey(zeile->GetIdMwstKey())) return true;  // the next update removes it
  Y_Prozent satz;
  if (!Y_BelegManager::GetResultingMwstProzent(m_mwstSettings, zeile->GetIdMwstKey(), satz)) return false;
  if (satz == zeile->GetZuschlagPrz()) return true;  // with the cent that a rounded gross sum has put there
  zeile->LabelBySettings();
  return zeile->SetZuschlagProzentTo(satz);
}
