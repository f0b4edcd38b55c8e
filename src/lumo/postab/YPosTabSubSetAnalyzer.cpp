#include "lumo/postab/YPosTabSubSetAnalyzer.h"

bool Y_PosTabSubSetAnalyzer::AnalyzeSubSet(Y_PosTab* posTab, const Y_Kid_Set& kids) {
  if (!posTab) return false;
  m_kids = kids;
  m_positionen.RemoveAll();
  m_extensions.RemoveAll();
  m_zubehoere.RemoveAll();
  m_folgeZubehoere.RemoveAll();
  return VisitPositions(posTab, m_error);
}

bool Y_PosTabSubSetAnalyzer::AnalyzeSubSet(Y_PosTab* posTab, const Y_Kid_Array& kids) {
  return AnalyzeSubSet(posTab, Y_Kid_Set(kids));
}

bool Y_PosTabSubSetAnalyzer::VisitEntry(IPosTabEntry& entry, Kinds kind) {
  if (kind & AnyImported) return true;
  if ((m_arten.GetStates() & Y_PosTabSubSetCreator::GetArt(entry, kind)) && m_kids.Contains(entry.GetKid())) {
    // Each list takes what is of its level, and no null.
    m_positionen.AddTail(dynamic_cast<IPositionEntry*>(&entry));
    m_extensions.AddTail(dynamic_cast<IPosExtensionEntry*>(&entry));
    m_zubehoere.AddTail(dynamic_cast<IZubehoerEntry*>(&entry));
    m_folgeZubehoere.AddTail(dynamic_cast<IFolgeZubehoerEntry*>(&entry));
  }
  return !(kind & Parents) || VisitChildren(entry, m_error);
}

// GetPositionen and the like, as entries and as ids
#define Y_GETTER(Name, Liste, member) \
  bool Y_PosTabSubSetAnalyzer::Name(Liste& liste) const { return liste = member, true; } \
  bool Y_PosTabSubSetAnalyzer::Name(Y_Kid_Array& kids) const { return kids = YEntryKids(member), true; }
Y_GETTER(GetPositionen, Y_PositionsListe, m_positionen)
Y_GETTER(GetPosErgaenzungen, Y_PosExtensionListe, m_extensions)
Y_GETTER(GetZubehoere, Y_SubPositionsListe, m_zubehoere)
Y_GETTER(GetFolgeZubehoere, Y_FolgeZubehoerListe, m_folgeZubehoere)
