/*
 * Answers which documents follow a given one from two indexes, one by predecessor and one by
 * reference. Both questions go through Find, which fills the index of a kind on first use and
 * looks up the id from then on. YHatZusatz stands apart and looks into the pieces of one delivery
 * note.
 */
#include "lumo/process/YBelegFolge.h"

#include "lumo/documents/IBeleg.h"
#include "lumo/entries/IPositionEntry.h"
#include "lumo/postab/YOhneWare.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/status/YNachfolger.h"
#include "lumo/status/YPositionsStatus.h"

template <class AddIds>
const Y_BelegFolge::Refs& Y_BelegFolge::Find(Verzeichnisse& verzeichnisse, const Y_ID& beleg, const Y_AtVKBelegArt& art,
                                             AddIds addIds) const {
  // Static, since callers get a reference that must outlive the call.
  static const Refs keine;
  if (!m_vorgang) return keine;
  const auto [platz, neu] = verzeichnisse.try_emplace(art.GetDBKey());
  Verzeichnis& verzeichnis = platz->second;
  // A document with the predecessors 5 and 7 is entered under both. Asking for the ids may read
  // documents from the database, a cost the filled index saves later questions.
  if (neu)
    for (Y_Ref1To1Beleg* ref : m_vorgang->GetStatusIterator())
      if (ref->GetBelegArt() == art) addIds(*ref, [&](const Y_ID& kid) { verzeichnis[kid].push_back(ref); });
  const auto found = verzeichnis.find(beleg);
  return found == verzeichnis.end() ? keine : found->second;
}

const Y_BelegFolge::Refs& Y_BelegFolge::GetNachfolger(const Y_ID& beleg, const Y_AtVKBelegArt& art) const {
  return Find(m_nachfolger, beleg, art, [&](Y_Ref1To1Beleg& ref, const auto& add) {
    for (const Y_ID& kid : ref.GetVorgaengerIds(m_vorgang)) add(kid);
  });
}

const Y_BelegFolge::Refs& Y_BelegFolge::GetBezogene(const Y_ID& beleg, const Y_AtVKBelegArt& art) const {
  return Find(m_bezogene, beleg, art, [&](Y_Ref1To1Beleg& ref, const auto& add) {
    if (const X_Id kid = ref.GetReferenzBelegId(m_vorgang); !kid.IsNull()) add(kid.ToKid());
  });
}

bool YHatZusatz(const Y_VkVorgang* vorgang, Y_Ref1To1Beleg& schein) {
  // An inactive note is not read and counts as having no additions.
  const IBeleg* const beleg = schein.IsAktiv() ? schein.GetObj(vorgang) : nullptr;
  return beleg && std::ranges::any_of(*beleg->GetPositionsDaten(), [](const IPositionEntry* position) {
           if (YIsOhneWare(*position) || !position->GetPosState()) return false;
           return std::ranges::any_of(position->GetPosState()->GetConstIterator(), [&](const Y_StueckStatus& stueck) {
             return stueck.IsUebergebbar() && YIsZusatz(*position, stueck);
           });
         });
}
