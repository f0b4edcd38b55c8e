#pragma once
#include "lumo/postab/YPosTabSubSetCreator.h"
#include "lumo/subentries/YFolgeZubehoerListe.h"
#include "lumo/subentries/YPosExtensionListe.h"
#include "lumo/subentries/YPositionsListe.h"
#include "lumo/subentries/YSubPositionsListe.h"

// Sorts the entries that a user has selected by their levels. It passes over imported entries and all that is below
// them or below a construction variant.
class Y_PosTabSubSetAnalyzer : public Y_AnyEntryVisitor {
  Y_CLASS(Y_PosTabSubSetAnalyzer)
  explicit Y_PosTabSubSetAnalyzer(const Y_MultiState& arten = Y_PosTabSubSetCreator::Alle) : m_arten(arten) {}

  bool AnalyzeSubSet(Y_PosTab* posTab, const Y_Kid_Set& kids);
  bool AnalyzeSubSet(Y_PosTab* posTab, const Y_Kid_Array& kids) { return AnalyzeSubSet(posTab, Y_Kid_Set(kids)); }
  const Y_Error& GetError() const { return m_error; }

  bool IsPositionLevel() const { return !m_positionen.IsEmpty(); }
  bool IsPosExtensionLevel() const { return !m_extensions.IsEmpty(); }
  bool IsZubehoerLevel() const { return !m_zubehoere.IsEmpty(); }
  bool IsFolgeZubehoerLevel() const { return !m_folgeZubehoere.IsEmpty(); }

  // In place of what the list held; valid while the table is unchanged. Always true.
  bool GetPositionen(Y_PositionsListe& liste) const;
  bool GetPosErgaenzungen(Y_PosExtensionListe& liste) const;
  bool GetZubehoere(Y_SubPositionsListe& liste) const;
  bool GetFolgeZubehoere(Y_FolgeZubehoerListe& liste) const;
  bool GetPositionen(Y_Kid_Array& kids) const;
  bool GetPosErgaenzungen(Y_Kid_Array& kids) const;
  bool GetZubehoere(Y_Kid_Array& kids) const;
  bool GetFolgeZubehoere(Y_Kid_Array& kids) const;

 private:
  bool VisitEntry(IPosTabEntry& entry, Kinds kind) override;

  const Y_MultiState m_arten;
  Y_Kid_Set m_kids;
  Y_PositionsListe m_positionen;
  Y_PosExtensionListe m_extensions;
  Y_SubPositionsListe m_zubehoere;
  Y_FolgeZubehoerListe m_folgeZubehoere;
  Y_Error m_error;
};
