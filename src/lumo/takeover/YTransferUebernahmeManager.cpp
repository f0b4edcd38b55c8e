#include "lumo/takeover/YTransferUebernahmeManager.h"

#include "lumo/checkers/YBestellungsPosTabEntrySettingsChecker.h"
#include "lumo/documents/YOutTransferBeleg.h"
#include "lumo/entries/IPositionEntry.h"
#include "lumo/status/YPositionsStatusManager.h"
#include "platform/core/YErrorHandler.h"

auto Y_TransferUebernahmeManager::CreateKopie(const Schritt& schritt) const -> Position {
  const IPositionEntry* vorlage = FindeAngefragte(schritt).Position;
  return vorlage ? CreatePositionsKopieForUebernahme(schritt, *vorlage) : nullptr;
}

bool Y_TransferUebernahmeManager::Sende(const Schritt& schritt, Position kopie) {
  if (!kopie) return false;
  kopie->SetState(Y_PositionsStatusManager::CreateStateOhneHerkunft(schritt.Auftrag));
  return schritt.Lauf.Uebernimm(schritt.Nach, std::move(kopie));
}

X_Id Y_TransferUebernahmeManager::GetLieferant(const Schritt& schritt) {
  const auto* beleg = dynamic_cast<const Y_LieferantenBeleg*>(&schritt.Nach);
  return beleg ? beleg->GetIdDatengeber() : X_Id();
}

void Y_TransferUebernahmeManager::PrepareForLieferant(IPositionEntry& position, const X_Id& lieferant) {
  Y_BestellungsPosTabEntrySettingsChecker checker;
  if (!checker.DoWork(&position, lieferant)) YGetActiveErrorHandler().HandleErrors(checker.GetError());
}
