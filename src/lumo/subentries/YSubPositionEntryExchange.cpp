#include "lumo/subentries/YSubPositionEntry.h"

#include "lumo/entries/YEntrySteps.h"
#include "lumo/entries/YSumZubehoerEntry.h"
#include "lumo/managers/YSumZubehoerManager.h"
#include "lumo/subentries/YZubehoerEntry.h"
#include "platform/appfw/YRequired.h"
#include "platform/appfw/YSubItem.h"

bool Y_SubPositionEntry::EbenenDatenToItem(Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info) const {
  const bool ok = PosArtToItem(item, info);
  return YAddList(item, L"folgezubehoerliste", m_folgeZubehoere, info) && ok;
}

bool Y_SubPositionEntry::EbenenDatenFromItem(const Y_ExchangeItemClass& item, int, Y_ExchangeContainerInfo* info) {
  const Y_ExchangeItemSequence* const liste = YRequiredSequence(item, L"folgezubehoerliste");
  if (!liste) return false;
  const bool erneut = HasChildren() && Y_EntrySteps::IsInTabelle(*this);
  RemoveAllFolgeZubehoere();
  if (!m_folgeZubehoere.FromExchangeItem(*liste, this, info)) return false;
  auto* const zubehoer = dynamic_cast<Y_ZubehoerEntry*>(this);
  Y_SumZubehoerEntry* const summe = erneut && zubehoer ? zubehoer->FindSumme() : nullptr;
  if (!summe) return true;
  summe->RemoveRefToZubehoer(zubehoer);  // one that is listed would pass for restored, and its lines with it
  Y_SumZubehoerManager summen(GetPosTab());
  return summen.RestoreRefToSumZubehoer(*zubehoer, *summe) || YReportError(summen.GetError());
}
