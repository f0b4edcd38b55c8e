/*
 * Gathers the entries of chosen kinds into one flat list. Each CreateSubSet() calls Begin() to set
 * the id filter and drop the old list, then starts a walk over a table or a single position.
 * VisitEntry() asks GetArt() for the bit of an entry, compares it with the chosen kinds and goes
 * on to the children.
 */
#include "lumo/postab/YPosTabSubSetCreator.h"

#include "lumo/entries/IPositionEntry.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/subentries/IFolgeZubehoerEntry.h"
#include "lumo/subentries/IZubehoerEntry.h"

Y_PosTabSubSetCreator::AT_Art Y_PosTabSubSetCreator::GetArt(const IPosTabEntry& entry, Kinds kind) {
  if (kind == SumFolgeZubehoerEntry) return SumFolgeZubehoere;
  if (kind == SumZubehoerEntry) return SumZubehoere;
  if (kind == FreePositionEntry) return FreiePositionen;
  if (kind == UmbruchEntry) return Umbrueche;
  if (kind == KonstruktionsVarEntry) return KonstruktionsVarianten;

  // The others may be imported, and then only the entry knows.
  if (entry.IsZubehoer())
    return static_cast<const IZubehoerEntry&>(entry).IsTechnikZubehoerEntry() ? TechnikZubehoere : Zubehoere;
  if (entry.IsFolgeZubehoer())
    return static_cast<const IFolgeZubehoerEntry&>(entry).IsTechnikStueckListEntry() ? TechnikStueckListen
                                                                                     : StueckListen;
  // Asked before the extensions, because that branch always returns: an entry that answered to
  // both would get no bit there unless it is a ZuschlagFaktor.
  if (entry.IsAnbauEntry()) return Anbauten;
  if (entry.IsPosExtension())
    return entry.IsZuschlagFaktorEntry() ? ZuschlagFaktoren : AT_Art();  // neither: not chosen
  if (entry.IsTextEntry()) return Texte;
  if (entry.IsZwSumEntry()) return ZwischenSummen;
  if (entry.IsSumPosTabEntry()) return SumPositionen;
  if (entry.IsKonstruktionsEntry()) return Konstruktionen;
  // What no test above has claimed counts as an article, so a new kind of entry needs a test of
  // its own before this line.
  return entry.IsTechnikArtikelEntry() ? TechnikArtikel : Artikel;
}

void Y_PosTabSubSetCreator::Begin(std::optional<Y_Kid_Set> kids) {
  // No set and an empty set differ: without one all ids pass, with an empty one none does.
  m_kids = std::move(kids);
  m_subSet.RemoveAll();
}

bool Y_PosTabSubSetCreator::CreateSubSet(Y_PosTab* posTab) {
  Begin(std::nullopt);
  return VisitPositions(posTab, m_error);
}

bool Y_PosTabSubSetCreator::CreateSubSet(Y_PosTab* posTab, const Y_Kid_Set& kids) {
  Begin(kids);
  return VisitPositions(posTab, m_error);
}

bool Y_PosTabSubSetCreator::CreateSubSet(IPositionEntry* position) {
  Begin(std::nullopt);
  // The list is already cleared at this point, so after a null position HasSubSet() is false.
  return position && YNamed(position->Visit(*this), m_error, position);
}

bool Y_PosTabSubSetCreator::VisitEntry(IPosTabEntry& entry, Kinds kind) {
  // With Artikel and Texte chosen the mask is 1 + 4 = 5: a text gives 4 and is taken, an Anbau
  // gives 512 and is not. An entry without a bit gives 0 and fails even with Alle.
  if ((m_arten.GetStates() & GetArt(entry, kind)) && (!m_kids || m_kids->Contains(entry.GetKid())))
    m_subSet.AddTail(&entry);
  // A selection holds the accessories of a variant too, though they count with its base.
  return !(kind & (Parents | KonstruktionsVarEntry | AnyImported)) || VisitChildren(entry, m_error);
}

bool Y_PosTabSubSetCreator::GetSubSetIds(Y_Kid_Array& kids) const {
  kids = YEntryKids(m_subSet);
  return true;
}
