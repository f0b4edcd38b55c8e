/*
 * Fits a copied entry to the table it goes into. DoWork stores the settings and the source table,
 * then sends the checker through the entry; Prepare is the step for a single entry and reads both,
 * along with the target table from the constructor. Texts come first, then the numbers and life
 * data of a position or the sum state of what hangs below one, then the accounts, and last the
 * question whether the entry may stay an alternative.
 */
#include "lumo/checkers/YPosTabEntryCopySettingsChecker.h"

#include "lumo/documents/IBeleg.h"
#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/entries/YSumPosTabEntry.h"
#include "lumo/managers/YBelegManager.h"
#include "lumo/managers/YPosTabEntryManager.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/postab/YPositionsBauNummer.h"
#include "lumo/status/YPosTabEntryArt.h"
#include "platform/trade/YNachtragsText.h"

bool Y_PosTabEntryCopySettingsChecker::DoWork(IPosTabEntry* entry, const Y_LumoCopySettings& settings,
                                              const Y_PosTab* herkunft) {
  if (!entry || !entry->GetPosTab()) return false;
  m_settings = settings;
  m_herkunft = herkunft;
  return entry->Visit(*this);
}

bool Y_PosTabEntryCopySettingsChecker::Prepare(IPosTabEntry& entry, Kinds kind) {
  // AdaptLangText and StaysAlternativ use the target table without another test.
  if (!m_ziel) return false;
  AdaptLangText(entry);
  if (entry.IsPosition()) {
    PreparePosition(static_cast<IPositionEntry&>(entry), kind);
  } else if (!entry.IsPosExtension()) {
    ResetSummiertesZubehoer(entry);
    // KeepPosNr is asked for positions only; an entry below one loses its number in any case,
    // unless it is an extension.
    entry.SetPosNbr(Y_PosNummer());
  }
  if (kind != ZuschlagFaktorEntry) RenewAccounts(entry);
  if (entry.IsAlternativ() && !StaysAlternativ(entry, kind)) SetStandard(entry);
  SetStandardIfNachtragOrBedarf(entry);
  return true;
}

void Y_PosTabEntryCopySettingsChecker::PreparePosition(IPositionEntry& position, Kinds kind) const {
  // The construction numbers live in the status of the pieces, which begins anew.
  auto* const keepsBauNummer =
      kind == KonstruktionsEntry && m_settings.KeepPosBauNr() ? static_cast<Y_KonstruktionsEntry*>(&position) : nullptr;
  Y_PositionsBauNummer bauNummer;
  if (keepsBauNummer) keepsBauNummer->GetPosBauNummer(bauNummer);
  // Read before the resets and written back after them, so the copy has as many pieces as its
  // source whatever they do to the count. The construction numbers follow only then, as they need
  // the pieces.
  const int stueck = position.GetStueck();
  ResetLife(position);
  ResetRefs(position);
  position.SetStueck(stueck);
  if (keepsBauNummer) keepsBauNummer->SetPosBauNummer(bauNummer);

  if (!m_settings.KeepPosNr()) position.SetPosNbr(Y_PosNummer());
  if (!m_settings.KeepPosNrInt()) position.SetPosNbrIntern({});
  if (!m_settings.KeepPosLvNr()) position.SetPosNbrArchitekt(Y_PosNummer());
  if (kind == SumPosTabEntry) static_cast<Y_SumPosTabEntry&>(position).ResetPosBezugsListe();
}

void Y_PosTabEntryCopySettingsChecker::AdaptLangText(IPosTabEntry& entry) const {
  Y_String_Set sprachen;
  // Where both views name the same language, the set holds it once.
  for (const Y_LumoAnsicht ansicht : {Y_LumoAnsicht::Mandant(), Y_LumoAnsicht::Gp()})
    sprachen.Add(m_ziel->GetIsoSprachCode(ansicht));
  Y_MultiLanguageRTFText& text = entry.GetMultiLanguageLangTextForChange();
  text.RemainLanguages(sprachen);
  if (entry.GetTextBasis().IstFormular()) return;  // the form writes what is missing
  // Reading lets the form write the missing languages of the entry's own table. Those of another table stay empty.
  if (entry.GetPosTab() == m_ziel) entry.GetMultiLanguageLangText();
  // Afterwards each language of the set has a text, if only an empty one; those already there are
  // left as they are.
  for (const Y_LStringW& sprache : sprachen)
    if (!text.IsLanguageAvailable(sprache)) text.SetText(sprache, Y_ArchiveRef(), NoError());
}

void Y_PosTabEntryCopySettingsChecker::RenewAccounts(IPosTabEntry& entry) const {
  Y_ID kid;
  // The one kid serves both calls, and is written to the entry only after the call that filled it
  // has returned true.
  if (Y_BelegManager::GetResultingErloesKonto(m_ziel, entry.GetErloeskonto(), kid)) entry.SetErloeskonto(kid);
  if (Y_BelegManager::GetResultingKostenStelle(m_ziel, entry.GetFibuKostenStelle(), kid))
    entry.SetFibuKostenStelle(kid);
}

bool Y_PosTabEntryCopySettingsChecker::StaysAlternativ(const IPosTabEntry& entry, Kinds kind) const {
  // Decided before the target and the settings are asked, so an entry from a credit note stays an
  // alternative even with KeepAlternativ off.
  if (const IBeleg* beleg = m_herkunft ? m_herkunft->GetOwner() : nullptr; beleg && beleg->IsGutschrift())
    return true;  // nobody has paid for it, nor got it back
  const bool needsOwner = !entry.IsPosition() && kind != ZuschlagFaktorEntry;  // a surcharge can be optional by itself
  const Y_ID name = entry.GetPosArt()->GetAlternativBeschreibungKey();         // without one, it lacks none here
  const bool namenlos = name == Y_ID() || name == Y_AlternativTextListe::GetIdDefaultAlternativenText();
  // An entry that is no position, and no surcharge factor, fails here when its owner is not an
  // alternative, and Prepare makes it standard.
  return m_ziel->SupportsAlternativen() && m_settings.KeepAlternativ() &&
         (!needsOwner || entry.GetOwner()->IsAlternativ()) &&
         (namenlos || Y_PosTabEntryManager::ValidateAlternativenZuordnung(entry.GetPosArt()));
}
