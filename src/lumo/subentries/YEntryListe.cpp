/*
 * Serves the entry lists of the different levels: it writes positions and sub-positions as
 * sequences into exchange data, tells from the extensions how attachments and factors belong
 * together, and makes the element copies for copied lists. The questions about belonging go to the
 * functions of YAnbauZuschlaege, whose answers are then narrowed to the known entry types.
 */
#include "lumo/subentries/YEntryListe.h"

#include "lumo/subentries/YAnbauEntry.h"
#include "lumo/subentries/YAnbauZuschlaege.h"
#include "lumo/subentries/YFolgeZubehoerListe.h"
#include "lumo/subentries/YPosExtensionListe.h"
#include "lumo/subentries/YPositionsListe.h"
#include "lumo/subentries/YSubPositionsListe.h"
#include "lumo/subentries/YZuschlagFaktorEntry.h"
#include "platform/core/YRowFactory.h"

// The lists of all levels stand here together.

bool Y_PositionsListe::ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) const {
  Y_ExchangeItemClass* const node = YItemClass(item);
  return node && YListToItem(*this, node->AddNew<Y_ExchangeItemSequence>(L"positionsliste"), info);
}

bool Y_SubPositionsListe::ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) const {
  Y_ExchangeItemClass* const node = YItemClass(item);
  return node && YListToItem(*this, node->AddNew<Y_ExchangeItemSequence>(L"subpositionsliste"), info);
}

int Y_PosExtensionListe::GetCountAnbauten() const {
  return int(std::ranges::count_if(*this, &IPosTabEntry::IsAnbauEntry));
}

int Y_PosExtensionListe::GetCountZuschlagsFaktoren() const {
  return int(std::ranges::count_if(*this, &IPosTabEntry::IsZuschlagFaktorEntry));
}

std::vector<Y_ZuschlagFaktorEntry*> Y_PosExtensionListe::GetZuschlaege(const Y_AnbauEntry* anbau) const {
  std::vector<Y_ZuschlagFaktorEntry*> eigene;
  // A null anbau asks for the factors of the position itself. Factors without a
  // Y_ZuschlagFaktorEntry, such as imported ones, are left out, so the result can be shorter than
  // that of YGetZuschlaege.
  for (IPosExtensionEntry* const extension : YGetZuschlaege(*this, anbau))
    if (Y_ZuschlagFaktorEntry* const zuschlag = extension->GetZuschlagFaktorEntry()) eigene.push_back(zuschlag);
  return eigene;
}

const Y_AnbauEntry* Y_PosExtensionListe::GetAnbau(const Y_ZuschlagFaktorEntry& zuschlag) const {
  const IPosExtensionEntry* const anbau = YGetAnbau(zuschlag);
  // Null also if an attachment was found that has no Y_AnbauEntry behind it.
  return anbau ? anbau->GetAnbauEntry() : nullptr;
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
  // The casts choose the overload: a call with the plain IPosTabEntry would come back to this
  // function without end. What answers no to the three questions is taken for a position, so a
  // further level needs its own test before the last line.
  if (entry.IsZubehoer()) return pCreateElementCopy(static_cast<const IZubehoerEntry&>(entry));
  if (entry.IsFolgeZubehoer()) return pCreateElementCopy(static_cast<const IFolgeZubehoerEntry&>(entry));
  if (entry.IsPosExtension()) return pCreateElementCopy(static_cast<const IPosExtensionEntry&>(entry));
  return pCreateElementCopy(static_cast<const IPositionEntry&>(entry));
}
