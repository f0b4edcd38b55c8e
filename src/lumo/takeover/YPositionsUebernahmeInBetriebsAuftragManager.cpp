#include "lumo/takeover/YPositionsUebernahmeInBetriebsAuftragManager.h"

#include "lumo/entries/IPositionEntry.h"
#include "platform/core/YErrorHandler.h"

bool Y_PositionsUebernahmeInBetriebsAuftragManager::Uebernehme(const Schritt& schritt) {
  return UebernehmeStuecke(schritt, Y_Uebergabe::BetriebsAuftrag);
}

bool Y_PositionsUebernahmeInBetriebsAuftragManager::ReUebernehme(const Schritt& schritt) {
  if (schritt.Von.IsLieferschein()) return bool(TakeBack(schritt, Y_Rueckgabe::Auftrag, Y_Ruecknahme::Lieferschein));
  const Y_AtVKBelegArt folgende[] = {Y_AtVKBelegArt::Lieferschein()};
  if (schritt.Von.GetBelegArt().IsValidRechnung())
    return TakeBackBerechnetes(schritt, Y_Rueckgabe::Auftrag, Y_Ruecknahme::Rechnung, folgende);
  return YReportError(L"ERR_LUMO_POSITIONSRUECKUEBERNAHME_BETRIEBSAUFTRAG");
}

auto Y_PositionsUebernahmeInBetriebsAuftragManager::CreatePositionsKopieForUebernahme(
    const Schritt& schritt, const IPositionEntry& vorlage) const -> Position {
  Position kopie = Y_PositionsUebernahmeManager::CreatePositionsKopieForUebernahme(schritt, vorlage);
  if (!kopie) return nullptr;
  kopie->ResetRefsToSumPosTabEntry();
  kopie->ResetRefsToKonstruktionsVarEntry();
  kopie->SetDirty(IPosTabEntry::CauseKopie);
  return kopie;
}
