#include "lumo/takeover/YPositionsUebernahmeInAuftragManager.h"

#include "lumo/status/YNachfolger.h"
#include "platform/core/YErrorHandler.h"

bool Y_PositionsUebernahmeInAuftragManager::Uebernehme(const Schritt& schritt) {
  const Y_AtVKBelegArt art = schritt.Von.GetBelegArt();
  if (art.IstHauptAuftrag())
    return (YIsUeberHauptAuftragBerechnet(schritt.Nach) || HasNurFreie(schritt, &Y_StueckStatus::IsAbgerechnet)) &&
           UebernehmeStuecke(schritt, Y_Uebergabe::TeilAuftrag);
  if (art.IstAngebot() || art.IstEingehendeBestellung() || art.IstEingehenderAustauschBeleg())
    return UebernehmeStuecke(schritt, Y_Uebergabe::Auftrag);
  if (art.IsValidInTransferBeleg())
    return YReportError(L"STD_ERROR",
                        {L"Übernahme aus Transferbeleg in Auftrag nur aus Bestellung oder Austauschbeleg möglich"});
  return YReportError(L"STD_ERROR", {L"Übernahme in Auftrag nur aus Angebot, Hauptauftrag oder Transferbeleg möglich"});
}

bool Y_PositionsUebernahmeInAuftragManager::ReUebernehme(const Schritt& schritt) {
  const Y_AtVKBelegArt art = schritt.Von.GetBelegArt();
  const auto zurueck = [&](Y_Ruecknahme aus) { return TakeBack(schritt, Y_Rueckgabe::Auftrag, aus); };
  if (art.IstLieferschein()) return bool(zurueck(Y_Ruecknahme::Lieferschein));
  if (art.IstBetriebsAuftrag()) return bool(zurueck(Y_Ruecknahme::BetriebsAuftrag));
  if (art.IstVertrag()) return bool(zurueck(Y_Ruecknahme::Vertrag));
  if (!art.IsValidRechnung()) return YReportError(L"ERR_LUMO_RUECKUEBERNAHME_AUFTRAG");

  const Y_AtVKBelegArt folgende[] = {Y_AtVKBelegArt::Lieferschein()};
  return TakeBackBerechnetes(schritt, Y_Rueckgabe::Auftrag, Y_Ruecknahme::Rechnung, folgende);
}
