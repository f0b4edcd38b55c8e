#include "lumo/takeover/YPositionsUebernahmeInHauptAuftragManager.h"

#include "lumo/documents/YAuftrag.h"
#include "lumo/documents/YHauptAuftrag.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/status/YNachfolger.h"
#include "lumo/status/YPositionsStatusManager.h"
#include "platform/core/YAnswerScope.h"
#include "platform/core/YErrorHandler.h"

namespace {
Y_Kid_Set GetVorgaengerStk(const Y_StatusZeile& zeile) {
  Y_Kid_Array kids;
  for (const Y_StueckStatus& stueck : zeile.GetStatus()->GetConstIterator())
    if (stueck.IsAusVorgUebernommen()) kids.AddTail(stueck.GetVorgKid().ToKid());
  return Y_Kid_Set(kids);
}

// What the position names went to it, and to no other order: the copy of an order names the pieces of its source.
bool IsInStep(Y_UebernahmeLauf& lauf, const Y_StatusZeile& position, const Y_StatusZeile& vorgaenger) {
  const Y_Kid_Set genannte = GetVorgaengerStk(position);
  const auto isGenannt = [&](const Y_StueckStatus& stueck) {
    return stueck.IsUebergeben() && genannte.Contains(stueck.GetKid());
  };
  if (std::ranges::count_if(vorgaenger.GetStatus()->GetConstIterator(), isGenannt) != genannte.Anzahl()) return false;

  for (IBeleg* auftrag : YGetBelege(*vorgaenger.Beleg->GetVorgang(), Y_AtVKBelegArt::Auftrag()))
    for (const Y_StatusZeile& andere : lauf.FindUebernommene(*auftrag, vorgaenger.AlsHerkunft()))
      if (andere.Position != position.Position &&
          std::ranges::any_of(GetVorgaengerStk(andere), [&](const Y_ID& kid) { return genannte.Contains(kid); }))
        return false;
  return true;
}

// What the main order has billed itself goes to an order only if that is billed there, too: it is still to be
// delivered.
Y_StkUebDataListe GetAbrufbare(const IPositionEntry& position, const IBeleg& auftrag) {
  return YIsUeberHauptAuftragBerechnet(auftrag) ? position.GetUebergebbareStk()
                                                : position.GetAnAuftragAusHAUebergebbareStk();
}
}  // namespace

bool Y_PositionsUebernahmeInHauptAuftragManager::Uebernehme(const Schritt& schritt) {
  if (schritt.Von.IsAngebot()) return UebernehmeStuecke(schritt, Y_Uebergabe::HauptAuftrag);
  if (schritt.Von.IsLeistungsVerzeichnis()) return TakeAusLv(schritt, Y_Uebergabe::HauptAuftrag);
  return YReportError(L"STD_ERROR", {L"Übernahme in HauptAuftrag nur aus Angebot oder Lv möglich"});
}

bool Y_PositionsUebernahmeInHauptAuftragManager::ReUebernehme(const Schritt& schritt) {
  const Y_AtVKBelegArt art = schritt.Von.GetBelegArt();
  if (art.IstAuftrag()) return bool(TakeBack(schritt, Y_Rueckgabe::HauptAuftrag, Y_Ruecknahme::Auftrag));
  // A plain invoice bills orders and delivery notes, never a main order.
  if (!art.IsValidRechnung() || art.IstRechnung()) return YReportError(L"ERR_LUMO_RUECKUEBERNAHME_HAUPTAUFTRAG");

  std::vector<Y_AtVKBelegArt> folgende;  // with one partner, what the main order bills counts as billed in these too
  if (IsSingleGp()) folgende = {Y_AtVKBelegArt::Auftrag(), Y_AtVKBelegArt::Lieferschein()};
  return TakeBackBerechnetes(schritt, Y_Rueckgabe::HauptAuftrag, Y_Ruecknahme::RechnungInHauptAuftrag, folgende);
}

bool Y_PositionsUebernahmeInHauptAuftragManager::CheckSynchbareStk(const Y_Auftrag* auftrag,
                                                                   const Y_HauptAuftrag* hauptAuftrag) {
  if (!auftrag || !hauptAuftrag) return false;
  std::unordered_map<Y_ID, int> verlangt;  // the parts of a split position claim the same pieces
  for (const IPositionEntry* position : *auftrag->GetPositionsDaten()) {
    if (!position->IsAusVorgBelegUebernommen()) continue;
    const IPositionEntry* vorgaenger = hauptAuftrag->GetPositionsDaten()->pFindPosition(position->GetVorgaengerPosId());
    if (!vorgaenger) return YReportError(L"ERR_LUMO_VORGAENGERPOSITION_GELOESCHT");
    const int stueck = verlangt[vorgaenger->GetKid()] += position->GetAusVorgaengerUebernommeneStkZahl();
    if (stueck > GetAbrufbare(*vorgaenger, *auftrag).Anzahl()) return false;
  }
  return true;
}

bool Y_PositionsUebernahmeInHauptAuftragManager::SyncheMitBeleg(IBeleg* auftrag, IBeleg* hauptAuftrag,
                                                                const Y_PosUebDataListe& positionen) {
  if (!hauptAuftrag || !hauptAuftrag->GetVorgang()) return false;
  const Y_AnswerScope answers;  // one of the others that cannot be read may name the same pieces
  YGetBelege(*hauptAuftrag->GetVorgang(), Y_AtVKBelegArt::Auftrag());
  if (!answers.AreCompleteOrReport()) return false;
  // The order may lose pieces, as in a hand-back: its totals and payments must follow.
  return Run(auftrag, hauptAuftrag, Y_UebernahmeLauf::Richtung::Zurueck, positionen, SyncheHauptAuftragMitAuftrag);
}

bool Y_PositionsUebernahmeInHauptAuftragManager::SyncheHauptAuftragMitAuftrag(const Schritt& schritt) {
  if (!schritt.Von.IsAuftrag()) return YReportError(L"ERR_LUMO_SYNC_HAUPTAUFTRAG");
  const Y_StatusZeile position = FindAngefragte(schritt);
  if (!position || !position.GetStatus()) return false;
  const Y_StatusZeile vorgaenger = schritt.Lauf.Find(schritt.Nach, position.GetHerkunft().PosId);
  if (!vorgaenger.Position) return YReportError(L"ERR_LUMO_VORGAENGERPOSITION_GELOESCHT");
  if (IsInStep(schritt.Lauf, position, vorgaenger)) return true;

  Y_PosUebData auftrag = schritt.Auftrag;
  auftrag.Stuecke = GetAbrufbare(*vorgaenger.Position, schritt.Von)
                        .First(position.GetStatus()->GetAusVorgaengerUebernommeneStkZahl());
  auto erhalten = Y_PositionsStatusManager::CreateStateForSrcAfterSync(position.GetStatus(), auftrag);
  auto uebergeben = Y_PositionsStatusManager::CreateStateForDestAfterSync(vorgaenger.GetStatus(), auftrag);
  if (!uebergeben) return false;
  // "Komplett" here: pieces that the main order does not have stay, as the order's own.
  if (auftrag.Komplett) schritt.Lauf.Put(position, std::move(erhalten));
  else schritt.Lauf.Leave(position, std::move(erhalten));
  return schritt.Lauf.Put(vorgaenger, std::move(uebergeben));
}
