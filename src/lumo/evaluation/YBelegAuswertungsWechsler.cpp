/*
 * Walks through the positions of a table, switches the chosen entries to calculated prices and has
 * the modules evaluate them. ProcessPositionen stores the settings and visits each position; the
 * visits of the base class then ask the overrides here whether an entry is chosen, how it is
 * prepared and which price basis it gets. Constructions are handled here, because their
 * attachments can be chosen separately from them. At the end the totals of the document are
 * updated.
 */
#include "lumo/evaluation/YBelegAuswertungsWechsler.h"

#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/entries/YKonstruktionsVarEntry.h"
#include "lumo/managers/YKonstruktionsEntryManager.h"
#include "lumo/postab/YLumoVisitorHelper.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/postab/YPosTabEntryAccess.h"
#include "lumo/subentries/YAnbauEntry.h"
#include "platform/appfw/YRequired.h"

bool Y_BelegAuswertungsWechsler::ProcessPositionen(Y_PosTab* posTab, const Y_AuswertungsWechselSettings& settings) {
  if (!posTab) return false;
  AktualisiereStdData();
  // The settings must be in place before the loop, since the overrides called during the visits
  // read them from the member.
  m_Settings = settings;
  m_nProgressPos = 0;
  m_nProgressCount = posTab->Anzahl();
  bool ok = true;
  // The callback returns false only on cancellation. A failed entry is merely noted in ok, so the
  // positions after it still get their turn.
  const bool alle = Y_LumoVisitorHelper::ForEachZeile(*posTab, [&](IPositionEntry& position) {
    if (HasToAbort()) return false;
    ReportProgress(&position);
    const Y_PosTabEntryAccess aenderung(&position);
    ok &= position.Visit(*this);
    return true;
  });
  if (!alle && m_nProgressPos == 0) return false;  // nothing has changed yet
  // The update stands first so that neither a failed entry nor a late cancellation skips it. If
  // three of ten positions are done when the run is cancelled, the totals follow those three and
  // the result is still false.
  return posTab->AktualisiereBelegSummen() && ok && alle;
}

bool Y_BelegAuswertungsWechsler::IsGewaehlt(const IPosTabEntry& entry) const {
  // Free entries are decided first, so the choices for articles and accessories have no influence
  // on them.
  if (entry.IsFreeArtikelEntry() || entry.IsFreeZubehoerEntry()) return m_Settings.WithFreePosTabEntrys();
  if (entry.IsSummiertesZubehoer() && !Y_TechnikTeil::Von(&entry)) return false;  // it costs what its sum does
  return entry.IsPosition() ? m_Settings.WithArtikel() : m_Settings.WithZubehoere();
}

bool Y_BelegAuswertungsWechsler::Prepare(IPosTabEntry& entry) { return entry.ChangeAuswertungToKalkulation(); }

bool Y_BelegAuswertungsWechsler::GetsOnlyLangText(const IPosTabEntry& entry) const {
  // ProcessEntry asks this before it calls the module. A construction never takes this short way,
  // whatever the settings say.
  return m_Settings.CheckRenew() && !entry.IsKonstruktionsEntry() && !entry.IsNeuAuswertbar();
}

Y_AtArtikelPreisBasis Y_BelegAuswertungsWechsler::GetPreisBasisFuer(const IPosTabEntry&) const {
  return Y_AtArtikelPreisBasis::Kalkulation();
}

// The change of a variant evaluates it, too.
bool Y_BelegAuswertungsWechsler::VisitKonstruktionsVarEntry(Y_KonstruktionsVarEntry* entry) {
  // A variant that is not chosen counts as success and stays as it is.
  return entry && (!m_Settings.WithKonstruktionen() || Prepare(*entry));
}

bool Y_BelegAuswertungsWechsler::VisitKonstruktionsEntry(Y_KonstruktionsEntry* entry) {
  if (!entry) return false;
  const bool anbauten = m_Settings.WithAnbauten() && entry->GetCountAnbauten();
  // If the construction is not chosen, ok stays true but selbst is false. If its preparation
  // fails, both are false; chosen attachments are then still renewed, and the result remains
  // false.
  bool ok = !m_Settings.WithKonstruktionen() || Prepare(*entry);
  const bool selbst = m_Settings.WithKonstruktionen() && ok;
  // The attachments are switched before the parameters are filled, because the request names the
  // price basis that each of them has at that moment.
  if (anbauten)
    for (Y_AnbauEntry* anbau : entry->GetAnbauten())
      if (SupportsMatUndZeitenAuswertung(anbau)) ok &= Prepare(*anbau);
  if (selbst || anbauten) {
    Y_ExchangeItemClass params(L"service_data");
    FillServiceCallParams(params, entry);
    // The request is the same in both cases and lists all attachments. What differs is how much of
    // the answer is taken: the whole of it, or only the part about the attachments.
    ok &= selbst ? ProcessEntry(*entry, s_technikService, params) : ProcessAnbauten(entry, s_technikService, params);
  }
  return VisitZubehoere(entry, *this) && ok;
}

bool Y_BelegAuswertungsWechsler::SupportsMatUndZeitenAuswertung(const Y_AnbauEntry* anbau) const {
  return anbau && Y_LumoHelper::SupportsAuswertArt(m_pWorkSpace, anbau->GetTechnicKey(),
                                                   Y_TechnikAuswertArt::MatUndZeitenAuswertung());
}

bool Y_BelegAuswertungsWechsler::ProcessAnbauten(Y_KonstruktionsEntry* entry, const Y_LStringW& service,
                                                 const Y_ExchangeItemClass& params) {
  const auto antwort = AskModule(*entry, service, params);
  if (!antwort || !YRequiredSequence(*antwort, L"anbauten")) return false;
  Y_KonstruktionsEntryManager manager(entry);
  bool ok = true;
  for (const auto& element : *antwort->GetItemSequence(L"anbauten")) {
    Y_ExchangeItemClass* daten = element->GetExchangeItemClass();
    Y_ID kid;
    // An element that is no container or has no id ends the loop with a failure; the attachments
    // updated before it keep their new values.
    if (!daten || !YReadRequired(*daten, L"id", kid)) return false;
    // An id that the construction does not know is passed over without failure.
    if (!manager.FindAnbauEntry(kid)) continue;
    // A fresh log for each attachment keeps the messages of one from being reported again with the
    // next.
    Y_ErrorLog log;
    ok &= manager.UpdateAnbau(daten, log);
    ReportLog(entry, log);
  }
  return ok;
}
