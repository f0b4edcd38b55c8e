/*
 * Splits an item into parts and joins them again, without touching the table: both directions only
 * fill a list of entries for the caller. The checks come before the first entry is added, so a
 * refusal leaves the list as it was. The main item and the single item share one id, which lets
 * either stand in for the other.
 */
#include "lumo/boq/YLeistungsVerzeichnisManager.h"

#include "lumo/boq/YItemEntry.h"
#include "lumo/boq/YLvTab.h"
#include "lumo/boq/YLvTabEntryFactory.h"
#include "lumo/boq/YMainItemEntry.h"
#include "lumo/boq/YSubItemEntry.h"
#include "lumo/documents/IBeleg.h"
#include "lumo/managers/YBelegManager.h"
#include "platform/core/YContains.h"
#include "platform/core/YErrorHandler.h"
#include "platform/core/YMakeString.h"
#include "platform/screen/YResource.h"
#include "platform/trade/YAtWorkFlowFault.h"

using Manager = Y_LeistungsVerzeichnisManager;

namespace {
constexpr int s_buchstaben = 26;

// What was offered cannot be divided or joined: it could be offered again. No: reported.
bool IsFrei(const ILvTabEntry& entry) {
  return entry.IsErfasst() || YReportError(Y_AtWorkFlowFault::WorkFlowFaultPosState().Get());
}

// Each part starts as a copy with the full price of the item. Only the first may keep it, or three
// parts would cost three times as much.
void TakeOutPreis(ILvTabEntry& teil) {  // and with it a lump sum or a discount in money
  teil.SetPreisToZeroValue();
  Y_LvTabEntryPreis& preis = teil.GetArtikelPreis();
  if (bool changed; !preis.GetRabattBasis().IsArtikelRabatt())
    preis.ChangeRabattProzentTo(Y_LumoAnsicht::Mandant(), changed);
}
}  // namespace

bool Manager::CreatePositionsZerlegung(Y_LvTab* table, const ILvTabEntry* item, int teile, Y_LvTabEntryListe& entries) {
  // The upper limit keeps the suffix a single letter: the last possible part, i = 25, is "z".
  if (!table || !item || teile < 1 || teile > s_buchstaben) return false;  // without parts it would cost nothing
  if (!IsFrei(*item)) return false;
  auto neuerKopf = std::make_unique<Y_MainItemEntry>(item->GetKid(), table);
  Y_MainItemEntry& kopf = *neuerKopf;
  if (!kopf.CopyFromItemEntry(item)) return false;
  entries.AddTail(std::move(neuerKopf));
  const Y_LStringW muster = YTextOf(L"POSPART_TOKEN");
  for (int i = 0; i < teile; ++i) {
    auto teil = Y_LvTabEntryFactory::CreateSubItemEntry(table);
    teil->CopyFromItemEntry(item);
    if (i > 0) TakeOutPreis(*teil);
    Y_PosNummer nummer = kopf.GetLvNbr();
    // The part's number is that of the main item with one more level. The count in its short text
    // starts at 1, so part "b" is number 2 there.
    nummer.AddLevel(Y_PosNrToken(Y_LStringW(std::wstring(1, wchar_t(L'a' + i)))));
    teil->SetLvNbr(nummer);
    teil->SetKurzBez(EvaluateString(muster, {MakeString(i + 1), kopf.GetKurzBez()}));
    kopf.AppendSubItem(teil->GetKid());
    entries.AddTail(std::move(teil));
  }
  return true;
}

bool Manager::UndoPositionsZerlegung(Y_LvTab* table, const ILvTabEntry* mainItem, Y_LvTabEntryListe& entries) {
  Y_ListPos pos;
  if (!table || !mainItem || !table->pFindKey(mainItem->GetKid(), pos)) return false;
  auto item = std::make_unique<Y_ItemEntry>(mainItem->GetKid(), table);
  // This refuses an entry of another kind, so the access to the main item below needs no check of
  // its own.
  if (!item->CopyFromMainItemEntry(mainItem)) return false;
  const Y_Kid_Array& eigene = mainItem->GetMainItemEntry()->GetSubItemIds();
  std::vector<ILvTabEntry*> teile;
  // Collects the parts in an unbroken run behind the main item and stops at the first entry that
  // is not one of them.
  for (ILvTabEntry* teil = table->pNext(pos); teil && YContains(eigene, teil->GetKid()); teil = table->pNext(pos))
    teile.push_back(teil);
  // In a table that was sorted they may stand anywhere. One that is left there could be offered beside the item.
  if (std::ssize(teile) < std::ranges::count_if(eigene, [&](const Y_ID& kid) { return table->pFindKey(kid); }))
    return YReportError(L"ERF_ERR_LV_TEILE_VERSTREUT", {mainItem->GetLvNbr().ToString()});
  if (!std::ranges::all_of(teile, [](const ILvTabEntry* teil) { return IsFrei(*teil); })) return false;
  entries.AddTail(std::move(item));
  // Added as plain pointers: the parts still belong to the table, and the caller learns from the
  // list which entries the item replaces.
  for (ILvTabEntry* const teil : teile) entries.AddTail(teil);
  return true;
}

// ---- Options of the article chooser

bool Manager::GetArtikelChooseOptions(const IBeleg* ziel, int& anzahl, Y_String_Array& optionen) {
  return ziel && Y_BelegManager::GetArtikelChooseOptions(ziel->GetPositionsDaten(), anzahl, optionen);
}
bool Manager::GetSumZubehoerChooseOptions(const IBeleg* ziel, int& anzahl, Y_String_Array& optionen) {
  return ziel && Y_BelegManager::GetSumZubehoerChooseOptions(ziel->GetPositionsDaten(), anzahl, optionen);
}
bool Manager::GetKonstruktionsChooseOptions(const IBeleg* ziel, int& anzahl, Y_String_Array& optionen) {
  return ziel && Y_BelegManager::GetKonstruktionsChooseOptions(ziel->GetPositionsDaten(), anzahl, optionen);
}
bool Manager::GetAnbautenChooseOptions(const IBeleg* ziel, int& anzahl, Y_String_Array& optionen) {
  return ziel && Y_BelegManager::GetAnbautenChooseOptions(ziel->GetPositionsDaten(), anzahl, optionen);
}
