#pragma once
#include <unordered_set>

#include "lumo/boq/ILvTabEntry.h"
#include "lumo/boq/YLvTabNummerFormat.h"
#include "lumo/gaeb/YGaebX84DatenErstellerBasis.h"

// Adds the "boqbody" of a bid to its "boq": the flat table nested again by its categories, with the prices and what the
// bidder has filled in. The tender's texts and units are not sent back.
class Y_LvTabGaebX84DatenErsteller final : public Y_GaebX84DatenErstellerBasis, public IConstLvTabEntryVisitor {
  Y_CLASS(Y_LvTabGaebX84DatenErsteller)
  Y_LvTabGaebX84DatenErsteller(Item* boq, IWorkerThread* thread);
  explicit Y_LvTabGaebX84DatenErsteller(IWorkerThread* thread);  // into an item of its own
  bool DoWork(const Y_LvTab* table, const Y_GaebX84ExportSettings& settings);

  // False outside of DoWork. The parts of a main item are the bidder's own business.
  bool VisitItemEntry(const Y_ItemEntry* entry) override;
  bool VisitMainItemEntry(const Y_MainItemEntry* entry) override;
  bool VisitMarkupItemEntry(const Y_MarkupItemEntry* entry) override;
  bool VisitCategoryEntry(const Y_CategoryEntry* entry) override;
  bool VisitPerfDescEntry(const Y_PerfDescEntry* entry) override;
  bool VisitRemarkEntry(const Y_RemarkEntry* entry) override;

 private:
  struct Body {  // of the bill, or of a category that is open; it holds either categories or one list of items
    Sequence* Content;
    int Level;
    bool HasCategories;
    Sequence* ItemList = nullptr;
    Item* Totals = nullptr;  // of a category that the bill has not, and what its items come to
    Y_Currency Summe = {};
  };
  bool InitFromLvTab(const Y_LvTab* table, const Y_GaebX84ExportSettings& settings);
  bool LvTabToExchangeItem(const Y_LvTab& table);
  void AdjustCategoryStack(int level);
  void BeginCategoryFor(const ILvTabEntry& entry);
  Sequence& GetCurrentItemList();

  Item* AddText(const ILvTabEntry* entry);                 // null: no entry, or no body is open
  Item* AddPosition(const ILvTabEntry* entry, Text name);  // the same
  bool ItemToExchangeItem(const ILvTabEntry* entry);
  void TotalsToExchangeItem(const Y_LvTabEntryPreis& preis, Item& totals) const;
  static bool TextErgaenzungenToExchangeItem(const ILvTabEntry& entry, Item& element);  // true
  static void TextErgaenzungToExchangeItem(const Y_LvTabEntryTsbInfo& ergaenzung, Sequence& detailText);

  Y_LvTabNummerFormat m_format;
  std::unordered_set<const ILvTabEntry*> m_withSubCategories;
  bool m_istVomKunden = false;  // the tender; not a bill that was made here
  std::vector<Body> m_bodies;   // the innermost last
};
