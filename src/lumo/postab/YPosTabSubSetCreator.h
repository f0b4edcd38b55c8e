#pragma once
#include "lumo/entries/YAnyEntryVisitor.h"
#include "lumo/subentries/YPosTabEntryListe.h"
#include "platform/core/YError.h"
#include "platform/core/YObjSet.h"

// Makes one flat list of the entries of some kinds, on all levels; an entry comes before those below it. An imported
// entry counts as the kind that it stands for.
class Y_PosTabSubSetCreator : public Y_AnyEntryVisitor {
  Y_CLASS(Y_PosTabSubSetCreator)
  enum AT_Art : std::uint32_t {
    Artikel = 1 << 0,  // free ones too
    Konstruktionen = 1 << 1,
    Texte = 1 << 2,
    ZwischenSummen = 1 << 3,
    SumZubehoere = 1 << 4,
    SumPositionen = 1 << 5,
    FreiePositionen = 1 << 6,
    Umbrueche = 1 << 7,
    ZuschlagFaktoren = 1 << 8,
    Anbauten = 1 << 9,
    Zubehoere = 1 << 10,  // free ones too
    SumFolgeZubehoere = 1 << 11,
    StueckListen = 1 << 12,
    TechnikArtikel = 1 << 13,
    TechnikZubehoere = 1 << 14,
    TechnikStueckListen = 1 << 15,
    KonstruktionsVarianten = 1 << 17,  // 16 selects nothing
    Alle = 0xFFFFFFFF
  };
  static AT_Art GetArt(const IPosTabEntry& entry, Kinds kind);

  explicit Y_PosTabSubSetCreator(const Y_MultiState& arten) : m_arten(arten) {}

  bool CreateSubSet(Y_PosTab* posTab);
  bool CreateSubSet(Y_PosTab* posTab, const Y_Kid_Set& kids);  // only the entries with these ids
  bool CreateSubSet(Y_PosTab* posTab, const Y_Kid_Array& kids) { return CreateSubSet(posTab, Y_Kid_Set(kids)); }
  bool CreateSubSet(IPositionEntry* position);

  bool HasSubSet() const { return !m_subSet.IsEmpty(); }
  const Y_PosTabEntryListe* GetSubSet() const { return &m_subSet; }  // valid while the table is unchanged
  bool GetSubSetIds(Y_Kid_Array& kids) const;
  const Y_Error& GetError() const { return m_error; }

 private:
  bool VisitEntry(IPosTabEntry& entry, Kinds kind) override;
  void Begin(std::optional<Y_Kid_Set> kids);

  const Y_MultiState m_arten;
  std::optional<Y_Kid_Set> m_kids;  // none: whatever their ids
  Y_PosTabEntryListe m_subSet;
  Y_Error m_error;
};
