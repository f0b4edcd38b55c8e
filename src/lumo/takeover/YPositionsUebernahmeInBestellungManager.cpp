#include "lumo/takeover/YPositionsUebernahmeInBestellungManager.h"

#include "lumo/documents/YOutTransferBeleg.h"
#include "lumo/documents/YPosUebAuftraege.h"
#include "lumo/entries/IPositionEntry.h"
#include "lumo/managers/YBelegManager.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/postab/YLumoVisitorHelper.h"
#include "lumo/postab/YOhneWare.h"
#include "lumo/postab/YPosNummer.h"
#include "lumo/postab/YStueckzahl.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/status/YNachfolger.h"
#include "lumo/status/YPosTabEntryArt.h"
#include "lumo/status/YPositionsStatus.h"
#include "lumo/status/YPositionsStatusManager.h"
#include "lumo/subentries/YFolgeZubehoerListe.h"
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

void TellVerworfene(const Y_PosUebData& auftrag, const IPositionEntry& position) {
  const std::set<Y_ID> verworfene = Y_PosUebAuftraege::GetStuecke(position, &Y_StueckStatus::IsVerworfen);
  YTellVerworfeneBestellt(position, int(std::ranges::count_if(auftrag.Stuecke, [&](const Y_PosStkUebData& stueck) {
                            return verworfene.contains(stueck.Kid);
                          })));
}

// How many pieces of an article there are for a position of the order: of itself, and of its attachments
using Waren = std::map<std::pair<Y_ID, Y_LStringW>, int>;
void AddWaren(Waren& waren, const Y_ID& position, const IPositionEntry& zeile, int stueck) {
  waren[{position, zeile.GetArtikelNr()}] += stueck;
  for (const IPosExtensionEntry* anbau : *zeile.GetPosExtensionListe())
    if (anbau->IsAnbauEntry()) waren[{position, anbau->GetArtikelNr()}] += anbau->GetStueck() * stueck;
}

// Where the order has each of its pieces now: one may have been split off since it was bought.
std::map<Y_ID, Y_ID> GetPositionen(const IBeleg& auftrag) {
  std::map<Y_ID, Y_ID> positionen;
  for (const IPositionEntry* position : *auftrag.GetPositionsDaten())
    if (position->GetPosState())
      for (const Y_StueckStatus& stueck : position->GetPosState()->GetConstIterator())
        positionen[stueck.GetKid()] = position->GetKid();
  return positionen;
}

void AddBestellte(Waren& waren, IBeleg& bestellung, const std::map<Y_ID, Y_ID>& positionen,
                  const std::function<bool(const Y_StatusZeile&)>& istAusAuftrag) {
  for (IPositionEntry* zeile : *bestellung.GetPositionsDaten()) {
    if (!zeile->GetPosState() || !istAusAuftrag({&bestellung, zeile})) continue;
    std::map<Y_ID, int> anzahl;
    int alle = 0;  // of two shutters for a window, one has its piece
    for (const Y_StueckStatus& stueck : zeile->GetPosState()->GetConstIterator())
      if (const auto position = positionen.find(stueck.GetVorgKid().ToKid()); position != positionen.end())
        ++anzahl[position->second], ++alle;
    if (alle == 0) alle = anzahl[zeile->GetVorgaengerPosId()] = 1;
    for (const auto& [position, teil] : anzahl)
      AddWaren(waren, position, *zeile, int(std::int64_t(zeile->GetStueck()) * teil / alle));
  }
}

// An order does not know what was bought for it. Who orders once more, or from another supplier, would get it twice.
void TellMehrfachBestellte(const std::vector<const IPositionEntry*>& gefragte, const IBeleg& auftrag,
                           IBeleg& bestellung, const std::function<bool(const Y_StatusZeile&)>& istAusAuftrag) {
  const Y_VkVorgang* const vorgang = auftrag.GetVorgang();
  if (!vorgang) return;
  // One that buys for several orders names one of them, or none: its positions know.
  std::vector<IBeleg*> andere = YGetBelege(*vorgang, Y_AtVKBelegArt::AusgehendeBestellung());
  std::erase(andere, &bestellung);
  if (andere.empty()) return;
  const std::map<Y_ID, Y_ID> positionen = GetPositionen(auftrag);
  Waren hier, dort;
  AddBestellte(hier, bestellung, positionen, istAusAuftrag);
  for (IBeleg* beleg : andere) AddBestellte(dort, *beleg, positionen, istAusAuftrag);

  Y_String_Array mehrfache;
  for (const IPositionEntry* position : gefragte) {
    if (YIsOhneWare(*position)) continue;
    Waren gebraucht;
    AddWaren(gebraucht, position->GetKid(), *position, position->GetStueck());
    if (std::ranges::any_of(gebraucht, [&](const auto& ware) {
          const auto& [artikel, stueck] = ware;
          return hier[artikel] > 0 && dort[artikel] > 0 && hier[artikel] + dort[artikel] > stueck;
        }))
      mehrfache.AddTail(Y_LumoHelper::GetPosTabEntryIdentification(position, true));
  }
  if (!mehrfache.IsEmpty())
    YGetActiveErrorHandler().HandleHint(L"ERF_HINT_MEHRFACH_BESTELLT", {TokenListToString(mehrfache, L", ")});
}

// An accessory comes with its position only, and a part with its accessory: what of them this supplier would have to
// deliver to somebody else's is not in the order.
void TellNichtBestellte(const IPositionEntry& position, const X_Id& lieferant) {
  const auto tell = [](const IPosTabEntry& entry) {
    YGetActiveErrorHandler().HandleHint(L"ERF_HINT_ZUBEHOER_NICHT_BESTELLT",
                                        {Y_LumoHelper::GetPosTabEntryIdentification(&entry, false)});
  };
  for (const IZubehoerEntry* zubehoer : *position.GetZubehoerListe())
    if (zubehoer->GetIdDatengeber() != lieferant) {
      for (const IFolgeZubehoerEntry* teil : *zubehoer->GetFolgeZubehoerListe())
        if (teil->GetIdDatengeber() == lieferant) tell(*teil);
    } else if (position.GetIdDatengeber() != lieferant) tell(*zubehoer);
}
}  // namespace

void YTellVerworfeneBestellt(const IPositionEntry& position, int anzahl) {
  if (anzahl > 0 && !YIsOhneWare(position))
    YGetActiveErrorHandler().HandleHint(
        L"ERF_HINT_VERWORFENE_BESTELLT",
        {Y_LumoHelper::GetPosTabEntryIdentification(&position, true), MakeString(anzahl)});
}

void YCheckMehrfachBestellt(IBeleg& bestellung) {
  std::set<Y_ID> auftraege;
  for (IPositionEntry* zeile : *bestellung.GetPositionsDaten())
    auftraege.insert(Y_StatusZeile{&bestellung, zeile}.GetHerkunft().BelegId);
  for (const Y_ID& kid : auftraege)
    if (const IBeleg* const auftrag = kid.IsValid() ? bestellung.GetVorgang()->GetBeleg(kid) : nullptr) {
      const Y_PosTab& posTab = *auftrag->GetPositionsDaten();
      TellMehrfachBestellte({posTab.begin(), posTab.end()}, *auftrag, bestellung,
                            [&](const Y_StatusZeile& zeile) { return zeile.GetHerkunft().BelegId == kid; });
    }
}

bool Y_PositionsUebernahmeInBestellungManager::UebernehmeInBeleg(IBeleg* quelle, IBeleg* ziel,
                                                                 const Y_PosUebDataListe& auftraege) {
  if (!Y_TransferUebernahmeManager::UebernehmeInBeleg(quelle, ziel, auftraege)) return false;
  std::vector<const IPositionEntry*> gefragte;
  for (const Y_PosUebData* auftrag : auftraege)
    if (const IPositionEntry* const position = quelle->GetPositionsDaten()->pFindPosition(auftrag->PosId))
      gefragte.push_back(position);
  TellMehrfachBestellte(gefragte, *quelle, *ziel,
                        [&](const Y_StatusZeile& zeile) { return IsAusQuelle(zeile, *quelle); });
  return true;
}

bool Y_PositionsUebernahmeInBestellungManager::Uebernehme(const Schritt& schritt) {
  if (!schritt.Von.IsAuftrag()) return YReportError(L"ERR_POSITIONSUEBERNAHME_BESTELLUNG");
  const IPositionEntry* const position = FindVorlage(schritt);
  if (!position) return false;
  const X_Id lieferant = Y_LieferantenBeleg::GetEinzigenDatengeber(&schritt.Nach);
  if (!lieferant.IsNull()) TellNichtBestellte(*position, lieferant);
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
  return TakeOver(schritt, std::move(bestellt));
}
