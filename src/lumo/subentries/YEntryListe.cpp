#include "lumo/subentries/YEntryListe.h"

#include "lumo/subentries/YFolgeZubehoerListe.h"
#include "lumo/subentries/YPosExtensionListe.h"
#include "lumo/subentries/YPositionsListe.h"
#include "lumo/subentries/YSubPositionsListe.h"

bool YEntryToSequence(const IPosTabEntry& entry, Y_ExchangeItemSequence& sequence, Y_ExchangeContainerInfo* info) {
  return entry.ToExchangeItem(&sequence.AddNew<Y_ExchangeItemClass>(entry.LowerClassName()), info);
}

bool Y_PositionsListe::ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) const {
  Y_ExchangeItemClass* const node = YItemClass(item);
  return node && YEntriesToSequence(*this, node->AddNew<Y_ExchangeItemSequence>(L"positionsliste"), info);
}

bool Y_SubPositionsListe::ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) const {
  Y_ExchangeItemClass* const node = YItemClass(item);
  return node && YEntriesToSequence(*this, node->AddNew<Y_ExchangeItemSequence>(L"subpositionsliste"), info);
}

int Y_PosExtensionListe::GetCountAnbauten() const {
  return int(std::ranges::count_if(*this, &IPosTabEntry::IsAnbauEntry));
}

int Y_PosExtensionListe::GetCountZuschlagsFaktoren() const {
  return int(std::ranges::count_if(*this, &IPosTabEntry::IsZuschlagFaktorEntry));
}

std::unique_ptr<IPositionEntry> pCreateElementCopy(const IPositionEntry& entry) { return entry.CreateCopy(nullptr); }
std::unique_ptr<IZubehoerEntry> pCreateElementCopy(const IZubehoerEntry& entry) { return entry.CreateCopy(nullptr); }

std::unique_ptr<IFolgeZubehoerEntry> pCreateElementCopy(const IFolgeZubehoerEntry& entry) {
  return entry.CreateCopy(nullptr);
}

std::unique_ptr<IPosExtensionEntry> pCreateElementCopy(const IPosExtensionEntry& entry) {
  return entry.CreateCopy(nullptr);
}

std::unique_ptr<IPosTabEntry> pCreateElementCopy(const IPosTabEntry& entry) {
  if (entry.IsZubehoer()) return pCreateElementCopy(static_cast<const IZubehoerEntry&>(entry));
  if (entry.IsFolgeZubehoer()) return pCreateElementCopy(static_cast<const IFolgeZubehoerEntry&>(entry));
  if (entry.IsPosExtension()) return pCreateElementCopy(static_cast<const IPosExtensionEntry&>(entry));
  return pCreateElementCopy(dynamic_cast<const IPositionEntry&>(entry));
}
