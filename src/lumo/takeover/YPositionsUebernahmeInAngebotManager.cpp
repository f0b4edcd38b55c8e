#include "lumo/takeover/YPositionsUebernahmeInAngebotManager.h"

#include "platform/core/YErrorHandler.h"

bool Y_PositionsUebernahmeInAngebotManager::Uebernehme(const Schritt& schritt) {
  const Y_AtVKBelegArt art = schritt.Von.GetBelegArt();
  if (art.IstLv()) return TakeAusLv(schritt, Y_Uebergabe::Angebot);
  if (art.IstEingehendeAnfrage() || art.IstEingehenderAustauschBeleg())
    return UebernehmeStuecke(schritt, Y_Uebergabe::Angebot);
  if (art.IsValidInTransferBeleg())
    return YReportError(L"STD_ERROR",
                        {L"Übernahme aus Transferbeleg in Angebot nur aus Anfrage oder Austauschbeleg möglich"});
  return YReportError(L"STD_ERROR", {L"Übernahme in Angebot nur aus Transferbeleg oder Lv möglich"});
}

bool Y_PositionsUebernahmeInAngebotManager::ReUebernehme(const Schritt& schritt) {
  return bool(TakeBack(schritt, Y_Rueckgabe::Angebot, Y_Ruecknahme::Auftrag));
}
