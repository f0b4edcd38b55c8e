/*
 * Splits a selection of entries into four lists by level: positions, extensions, accessories and
 * the accessories below those. AnalyzeSubSet() stores the ids, empties the lists and starts the
 * walk, in which VisitEntry() fills them; the getters then hand out copies of the lists or the ids
 * of their entries.
 */
#include "lumo/postab/YPosTabSubSetAnalyzer.h"

bool Y_PosTabSubSetAnalyzer::AnalyzeSubSet(Y_PosTab* posTab, const Y_Kid_Set& kids) {
  // Without a table nothing is cleared, so the getters still answer for the previous run.
  if (!posTab) return false;
  m_kids = kids;
  m_positionen.RemoveAll();
  m_extensions.RemoveAll();
  m_zubehoere.RemoveAll();
  m_folgeZubehoere.RemoveAll();
  return VisitPositions(posTab, m_error);
}

bool Y_PosTabSubSetAnalyzer::VisitEntry(IPosTabEntry& entry, Kinds kind) {
  // True lets the walk go on with the next entry, while leaving here skips VisitChildren() and so
  // all that lies below this one.
  if (kind & AnyImported) return true;
  if ((m_arten.GetStates() & Y_PosTabSubSetCreator::GetArt(entry, kind)) && m_kids.Contains(entry.GetKid())) {
    // Each list takes what is of its level, and no null.
    m_positionen.AddTail(dynamic_cast<IPositionEntry*>(&entry));
    m_extensions.AddTail(dynamic_cast<IPosExtensionEntry*>(&entry));
    m_zubehoere.AddTail(dynamic_cast<IZubehoerEntry*>(&entry));
    m_folgeZubehoere.AddTail(dynamic_cast<IFolgeZubehoerEntry*>(&entry));
  }
  // The descent does not depend on whether the entry itself was taken, so a selected accessory is
  // found below a position that is not selected.
  return !(kind & Parents) || VisitChildren(entry, m_error);
}

namespace {
template <class Liste>
bool Answer(Liste& ziel, const Liste& quelle) {
  ziel = quelle;
  return true;
}
}  // namespace

bool Y_PosTabSubSetAnalyzer::GetPositionen(Y_PositionsListe& liste) const { return Answer(liste, m_positionen); }
bool Y_PosTabSubSetAnalyzer::GetPosErgaenzungen(Y_PosExtensionListe& liste) const {
  return Answer(liste, m_extensions);
}
bool Y_PosTabSubSetAnalyzer::GetZubehoere(Y_SubPositionsListe& liste) const { return Answer(liste, m_zubehoere); }
bool Y_PosTabSubSetAnalyzer::GetFolgeZubehoere(Y_FolgeZubehoerListe& liste) const {
  return Answer(liste, m_folgeZubehoere);
}
bool Y_PosTabSubSetAnalyzer::GetPositionen(Y_Kid_Array& kids) const { return Answer(kids, YEntryKids(m_positionen)); }
bool Y_PosTabSubSetAnalyzer::GetPosErgaenzungen(Y_Kid_Array& kids) const {
  return Answer(kids, YEntryKids(m_extensions));
}
bool Y_PosTabSubSetAnalyzer::GetZubehoere(Y_Kid_Array& kids) const { return Answer(kids, YEntryKids(m_zubehoere)); }
bool Y_PosTabSubSetAnalyzer::GetFolgeZubehoere(Y_Kid_Array& kids) const {
  return Answer(kids, YEntryKids(m_folgeZubehoere));
}
