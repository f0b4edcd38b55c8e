/*
 * Walks a tree of exchange items depth first, and replaces or removes values chosen by key.
 * AcceptForAllChildren shows each child to a visitor and goes down into those that are nodes,
 * until a visit answers false. The renamer and the remover recurse on their own and need no
 * visitor.
 */
#include "platform/core/YExchangeVisitor.h"

#include "platform/core/YExchangeItem.h"

bool IExchangeItemVisitor::VisitValue(Y_ExchangeValue*, bool, const Y_LStringW&) { return true; }
bool IExchangeItemVisitor::VisitItem(Y_ExchangeItemClass*, bool, const Y_LStringW&) { return true; }
bool IExchangeItemVisitor::VisitSequence(Y_ExchangeItemSequence*, bool, const Y_LStringW&) { return true; }
bool IExchangeItemVisitor::VisitStringKeySequence(Y_ExchangeStringKeySequence*, bool, const Y_LStringW&) {
  return true;
}
bool IExchangeItemVisitor::VisitKIDKeySequence(Y_ExchangeKIDKeySequence*, bool, const Y_LStringW&) { return true; }

// Asks for one kind of node after the other. The last is taken for granted, so the item must be a
// node, which the caller has checked.
static bool VisitNode(IExchangeItemVisitor& visitor, Y_ExchangeItem& item, bool enter) {
  const Y_LStringW& name = item.GetName();
  if (auto* node = item.GetExchangeItemClass()) return visitor.VisitItem(node, enter, name);
  if (auto* node = item.GetExchangeItemSequence()) return visitor.VisitSequence(node, enter, name);
  if (auto* node = item.GetExchangeStringKeySequence()) return visitor.VisitStringKeySequence(node, enter, name);
  return visitor.VisitKIDKeySequence(item.GetExchangeKIDKeySequence(), enter, name);
}

bool Y_ExchangeItem::AcceptForAllChildren(IExchangeItemVisitor& visitor, const Y_LStringW& name) {
  // With a name the walk covers what lies below that child; the child itself is not visited. An
  // unknown name, or an item that is no class, gives false, just like a visitor that stops.
  if (!name.IsEmpty()) {
    Y_ExchangeItemClass* item = GetExchangeItemClass();
    Y_ExchangeItem* start = item ? item->GetItem(name) : nullptr;
    return start && start->AcceptForAllChildren(visitor);
  }
  Y_ExchangeNode* node = GetExchangeNode();
  for (int i = 0; node && i < node->GetCount(); ++i) {
    Y_ExchangeItem& child = *node->GetItemByIdx(i);
    // When a visit stops the walk, the nodes still open get no closing visit, so a visitor must
    // not count on one for its cleanup.
    if (!child.GetExchangeNode()) {
      if (!visitor.VisitValue(child.GetExchangeValue(), true, child.GetName())) return false;
    } else if (!VisitNode(visitor, child, true) || !child.AcceptForAllChildren(visitor) ||
               !VisitNode(visitor, child, false)) {
      return false;
    }
  }
  return true;
}

// A node whose key matches is no hit, but its children are still searched.
static bool HasKey(const Y_ExchangeItem& item, const Y_String_Set& keys) {
  return item.GetExchangeValue() && std::ranges::any_of(keys, [&](const auto& key) { return item.Equals(key); });
}

bool Y_XValueRenamer::Rename(Y_ExchangeItem& tree, const Y_String_Set& keys, const Y_StringKeyValueMap& texts) {
  if (keys.IsEmpty() || !tree.GetExchangeNode()) return true;
  for (const auto& child : *tree.GetExchangeNode()) {
    Rename(*child, keys, texts);
    // A null stays null, even if the map has an entry for empty text.
    if (!HasKey(*child, keys) || child->GetExchangeValue()->IsNull()) continue;
    const Y_LStringW* text = texts.pFindValueAt(child->GetExchangeValue()->GetStringValue());
    if (text) child->GetExchangeValue()->SetStringValue(*text);
  }
  return true;
}

bool Y_XValueRemover::Remove(Y_ExchangeItem& tree, const Y_String_Set& keys) {
  if (keys.IsEmpty() || !tree.GetExchangeNode()) return true;
  // Removes before going down, so that the loop meets only the children that stay and no list
  // changes while it is walked.
  tree.GetExchangeNode()->RemoveItemsIf([&](const Y_ExchangeItem& child) { return HasKey(child, keys); });
  for (const auto& child : *tree.GetExchangeNode()) Remove(*child, keys);
  return true;
}
