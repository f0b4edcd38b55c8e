#pragma once
#include "lumo/postab/IPosTabEntryVisitor.h"
#include "platform/core/YError.h"
#include "platform/core/YListPos.h"

// What the finders of accessories have in common: they walk the positions that can carry accessories of sales articles
// (articles, free articles, constructions) and meet these accessories, technical ones too, in VisitZubehoerEntry.
class Y_SumZubehoerVisitorBasis : public IPosTabEntryVisitor {
  Y_CLASSNAME(Y_SumZubehoerVisitorBasis)
  explicit Y_SumZubehoerVisitorBasis(Y_PosTab* posTab) : m_posTab(posTab) {}
  Y_SumZubehoerVisitorBasis(const Y_SumZubehoerVisitorBasis&) = delete;
  Y_Error& GetError() { return m_error; }

  bool VisitArtikelEntry(Y_ArtikelEntry* entry) override;
  bool VisitTechnikArtikelEntry(Y_TechnikArtikelEntry* entry) override;
  bool VisitFreeArtikelEntry(Y_FreeArtikelEntry* entry) override;
  bool VisitKonstruktionsEntry(Y_KonstruktionsEntry* entry) override;
  bool VisitTechnikZubehoerEntry(Y_TechnikZubehoerEntry* entry) override;

 protected:
  virtual bool VisitPosition(Y_PositionEntry& position);                   // its children, when it can be processed
  virtual bool CanProcessPosition(const Y_PositionEntry* position) const;  // it may take part in a sum

  // Both stop at a visit that fails, and name its position in the error.
  bool WalkDown();
  bool WalkUp(Y_ListPos from);  // until the first entry, or until it is finished
  bool FindStart(const Y_ID& kid, Y_ListPos& pos, const Y_LStringW& notFound);  // the position that is or holds it
  bool IsSearchFinished() const { return m_finished; }
  void SetSearchFinished(bool finished) { m_finished = finished; }

  // Keeps one accessory for each article; two suppliers may have one number, whatever its case.
  class ByArtikel {
   public:
    void Clear() { *this = {}; }
    void Add(Y_ZubehoerEntry& zubehoer);
    void ToListe(Y_ListItemList& liste, const std::function<Y_ID(const Y_ZubehoerEntry&)>& kid) const;

   private:
    std::set<std::pair<Y_ID, Y_LStringW>> m_artikel;
    std::vector<const Y_ZubehoerEntry*> m_zubehoer;
  };

  Y_Error m_error;
  Y_PosTab* const m_posTab;  // not owned; without one every search answers false

 private:
  bool VisitEntry(IPosTabEntry& entry);
  bool m_finished = false;
};
