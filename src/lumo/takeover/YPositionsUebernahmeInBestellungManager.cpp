#include "lumo/takeover/YPositionsUebernahmeInBestellungManager.h"

#include "lumo/documents/YOutTransferBeleg.h"
#include "lumo/documents/YPosUebAuftraege.h"
#include "lumo/entries/IPositionEntry.h"
#include "lumo/managers/YBelegManager.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/postab/YLumoVisitorHelper.h"
#include "lumo/postab/YPosNummer.h"
#include "lumo/postab/YStueckzahl.h"
#include "lumo/status/YPosTabEntryArt.h"
#include "lumo/status/YPositionsStatusManager.h"
#include "lumo/subentries/YPosExtensionListe.h"
#include "lumo/subentries/YZubehoerListe.h"
#include "platform/core/YErrorHandler.h"
#include "platform/screen/YResource.h"

namespace {
// What the customer may still choose is bought like the rest; another colour in place of his own is not.
void BuyOptionen(IPositionEntry& artikel) {
  const auto optionen = Y_PosUebAuftraege::GetOptionen(artikel);
  Y_LumoVisitorHelper::ForEachEntry(artikel, [&](IPosTabEntry& entry) {
    const bool stattdessen = &entry != &artikel && entry.IsAlternativ();
    return stattdessen || entry.SetPosArt(std::make_unique<Y_PosTabEntryArtStandard>());
  });
  Y_PosUebAuftraege::ReportVerkaufte(artikel, optionen);
}

// An order offers all its pieces for buying, also when the customer wants them no more.
void TellVerworfene(const Y_PosUebData& auftrag, const IPositionEntry& position) {
  const std::set<Y_ID> verworfene = Y_PosUebAuftraege::GetStuecke(position, &Y_StueckStatus::IsVerworfen);
  const auto anzahl = std::ranges::count_if(
      auftrag.Stuecke, [&](const Y_PosStkUebData& stueck) { return verworfene.contains(stueck.Kid); });
  if (anzahl > 0)
    YGetActiveErrorHandler().HandleHint(
        L"ERF_HINT_VERWORFENE_BESTELLT",
        {Y_LumoHelper::GetPosTabEntryIdentification(&position, true), MakeString(int(anzahl))});
}
}  // namespace

bool Y_PositionsUebernahmeInBestellungManager::Uebernehme(const Schritt& schritt) {
  if (!schritt.Von.IsAuftrag()) return YReportError(L"ERR_POSITIONSUEBERNAHME_BESTELLUNG");
  const IPositionEntry* position = FindAngefragte(schritt).Position;
  if (!position) return false;
  const X_Id lieferant = Y_LieferantenBeleg::GetEinzigenDatengeber(&schritt.Nach);
  if (!lieferant.IsNull() && lieferant != position->GetIdDatengeber())
    return OrderAnbauten(schritt, *position, lieferant);
  TellVerworfene(schritt.Auftrag, *position);
  return Send(schritt, CreatePositionsKopieForUebernahme(schritt, *position));
}

bool Y_PositionsUebernahmeInBestellungManager::ReUebernehme(const Schritt&) {
  return YReportError(L"ERR_LUMO_POSITIONSRUECKUEBERNAHME_BESTELLUNG");
}

bool Y_PositionsUebernahmeInBestellungManager::OrderAnbauten(const Schritt& schritt, const IPositionEntry& position,
                                                             const X_Id& lieferant) {
  std::vector<Position> bestellt;
  for (int platz = 0; const IPosExtensionEntry* anbau : *position.GetPosExtensionListe()) {
    ++platz;
    if (!anbau->IsAnbauEntry() || anbau->GetIdDatengeber() != lieferant) continue;
    Position artikel = Y_BelegManager::ConvertAnbauEntryToTechnikArtikelEntry(schritt.Nach.GetPositionsDaten(), anbau);
    if (!artikel) return false;
    const Y_PosUebData auftrag = Unite(schritt, *artikel);
    const int stueck = YStueckFuer(auftrag.Stuecke.Anzahl(), *artikel);
    if (!YIsStueckZahl(stueck)) return YReportError(L"LUMO_ERR_KEINE_STUECKZAHL", {MakeString(stueck)});
    const Y_LStringW nummer = artikel->GetPosNbr().IsEmpty() ? MakeString(platz) : artikel->GetPosNbr().ToString();
    artikel->SetPosNbr(YTextOf(L"BESTELLDRUCK_POSNR_ZUSCHLAG", {position.GetPosNbr().ToString(), nummer}));
    if (anbau->GetPosArt()->IsOption() && YZaehlt(position)) Y_PosUebAuftraege::ReportVerkauft(*artikel);
    BuyOptionen(*artikel);
    PrepareForEmpfaenger(schritt, *artikel);
    artikel->SetState(CreateStatus(schritt, auftrag));
    artikel->SetStueck(stueck);
    bestellt.push_back(std::move(artikel));
  }
  if (!bestellt.empty()) TellVerworfene(schritt.Auftrag, position);
  for (const IZubehoerEntry* zubehoer : *position.GetZubehoerListe())
    if (zubehoer->GetIdDatengeber() == lieferant)
      YGetActiveErrorHandler().HandleHint(L"ERF_HINT_ZUBEHOER_NICHT_BESTELLT",
                                          {Y_LumoHelper::GetPosTabEntryIdentification(zubehoer, false)});
  return TakeOver(schritt, std::move(bestellt));
}
