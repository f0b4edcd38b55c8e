#include "lumo/subentries/YEntryListe.h"

#include "lumo/subentries/YAnbauAnteil.h"
#include "lumo/subentries/YAnbauEntry.h"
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
  const X_Id id = anbau ? X_Id(anbau->GetInputsvcEntryId()) : X_Id();
  Y_AnbauAnteil<Y_ZuschlagFaktorEntry> eigene;
  for (IPosExtensionEntry* const extension : *this) {
    const Y_AnbauEntry* const anderer = extension->GetAnbauEntry();
    if (anderer && anderer->GetInputsvcEntryId() == id) eigene.AddAnbau(anderer == anbau);
    Y_ZuschlagFaktorEntry* const zuschlag = extension->GetZuschlagFaktorEntry();
    if (zuschlag && zuschlag->GetAnbauRef() == id) eigene.AddZuschlag(zuschlag);
  }
  return eigene.Get();
}

const Y_AnbauEntry* Y_PosExtensionListe::GetAnbau(const Y_ZuschlagFaktorEntry& zuschlag) const {
  std::vector<const Y_AnbauEntry*> anbauten;
  if (!zuschlag.HasAnbauRef()) return nullptr;
  for (const IPosExtensionEntry* const extension : *this)
    if (const Y_AnbauEntry* const anbau = extension->GetAnbauEntry();
        anbau && zuschlag.GetAnbauRef() == X_Id(anbau->GetInputsvcEntryId()))
      anbauten.push_back(anbau);
  if (anbauten.size() > 1)
    for (const Y_AnbauEntry* const anbau : anbauten)
      if (std::ranges::count(GetZuschlaege(anbau), &zuschlag) > 0) return anbau;
  return anbauten.empty() ? nullptr : anbauten.front();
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
  return pCreateElementCopy(static_cast<const IPositionEntry&>(entry));
}
