/*
 * Searches positions for entries that name one text and adds each hit to the host's query. The
 * process checkers choose documents by kind and hand their positions to a position checker, whose
 * subclass says which key of an entry is compared. A search that cannot look everywhere answers
 * false.
 */
#include "lumo/checkers/YTextRefChecker.h"

#include "lumo/documents/IBeleg.h"
#include "lumo/postab/IPosTabEntry.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/status/YPosTabEntryArt.h"
#include "platform/core/YHostCall.h"
#include "platform/trade/IReferenceInfo.h"

bool Y_PosTabTextRefChecker::VisitPosTab(Y_PosTab* posTab) { return m_info && VisitPositions(posTab, m_error); }

bool Y_PosTabTextRefChecker::VisitEntry(IPosTabEntry& entry, Kinds kind) {
  // These kinds are passed over as a success, so they do not make the search look incomplete.
  if (kind & (TextEntry | UmbruchEntry | FreePositionEntry | AnyImported)) return true;
  if (!m_info) return false;
  const Y_PosTabEntryArt& art = *entry.GetPosArt();
  // A text that the entry only remembers counts as much as its current key. The return below comes
  // before VisitChildren, so a hit hides its children.
  if (const Y_ID text = m_info->GetReferenceID(); GetTextKey(art) == text || art.Remembers(text)) {
    const Y_LStringW klasse = entry.ClassName();  // an entry has no other name for its kind
    const Y_HostCall call;
    m_info->AddBelegReference(klasse, entry.GetKid(), Y_LumoHelper::GetPosTabEntryIdentification(&entry), klasse);
    return true;
  }
  return !(kind & Parents) || VisitChildren(entry, m_error);
}

Y_ID Y_PosTabNachtragsTextRefChecker::GetTextKey(const Y_PosTabEntryArt& art) const {
  return art.GetNachtragsBeschreibungKey();
}

Y_ID Y_PosTabAlternativenTextRefChecker::GetTextKey(const Y_PosTabEntryArt& art) const {
  return art.GetAlternativBeschreibungKey();
}

bool Y_VorgangTextRefChecker::VisitVkVorgang(Y_VkVorgang* vorgang) {
  if (!vorgang || !m_info) return false;
  // A known kind that is not searched is skipped before GetObj; an unknown one is fetched, and
  // VisitBeleg then asks the document itself.
  for (Y_Ref1To1Beleg* ref : vorgang->GetStatusIterator()) {
    // A reference that was bound by its id, or comes from an old process, does not know its kind yet.
    if (!ref->GetBelegArt().IsEmpty() && !IsSearched(ref->GetBelegArt())) continue;
    IBeleg* const beleg = ref->GetObj(vorgang);
    if (!beleg || ref->IsDamaged() || !VisitBeleg(*beleg)) return false;
  }
  return true;
}

bool Y_VorgangTextRefChecker::VisitBeleg(IBeleg& beleg) {
  return !IsSearched(beleg.GetBelegArt()) || Search(beleg.GetPositionsDaten());
}

bool Y_VorgangNachtragsTextRefChecker::IsSearched(const Y_AtVKBelegArt& art) const {
  return art.IstAuftrag() || art.IstHauptAuftrag();
}

bool Y_VorgangAlternativenTextRefChecker::IsSearched(const Y_AtVKBelegArt& art) const { return art.IstAngebot(); }
