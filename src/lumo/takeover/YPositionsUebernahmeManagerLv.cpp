// Entries of a bill of quantities become positions of a quote or a main order. The caller has prepared what they
// become.
#include "lumo/boq/YLeistungsVerzeichnis.h"
#include "lumo/boq/YLvPositionsStatus.h"
#include "lumo/boq/YLvPositionsStatusManager.h"
#include "lumo/boq/YLvTab.h"
#include "lumo/entries/YEntrySteps.h"
#include "lumo/entries/YSumZubehoerEntry.h"
#include "lumo/managers/YSumZubehoerManager.h"
#include "lumo/measures/IMass.h"
#include "lumo/measures/YArtikelMenge.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/postab/YPosTabEntryFactory.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/status/YPositionsStatusManager.h"
#include "lumo/subentries/YPosExtensionListe.h"
#include "lumo/subentries/YZubehoerEntry.h"
#include "lumo/takeover/YPositionsUebernahmeManager.h"
#include "platform/core/YErrorHandler.h"
#include "platform/trade/YAtWorkFlowFault.h"

namespace {

using Positionen = std::vector<std::unique_ptr<IPositionEntry>>;
struct Ziel {
  Y_UebernahmeLauf& Lauf;
  IBeleg& Beleg;
  Y_PosTab& Tabelle;
};

// That can take more of the entry. Accessories of further windows have a sum of their own: a second piece of the first
// one would charge its windows twice.
IPositionEntry* FindUebernommeneLvPosition(Y_UebernahmeLauf& lauf, IBeleg& beleg, const Y_PosUebData& auftrag) {
  IPositionEntry* const position = auftrag.ZielPosId.IsNull()
                                       ? lauf.FindAusLv(beleg, auftrag.PosId)
                                       : beleg.GetPositionsDaten()->pFindPosition(auftrag.ZielPosId.ToKid());
  const bool hatStuecke = position && (position->SupportsPosUebernahme() || auftrag.Stuecke.IsEmpty());
  return hatStuecke && !position->IsSumZubehoerEntry() ? position : nullptr;
}

// What later documents have already stays as it is: nobody would bill what it gets now. No: reported.
bool IsNochFrei(const IPositionEntry& position) {
  return position.GetSplittbareStk().Anzahl() == position.GetStueck() ||
         YReportError(Y_AtWorkFlowFault::WorkFlowFaultPosState().Get());
}

// What counts a quantity is answered by one piece. An entry that asks for more by now makes that piece larger: a second
// one would have the whole quantity again.
bool TakesMenge(const IPositionEntry& position) {
  return position.IsArtikelEntry() || position.IsFreeArtikelEntry() || position.IsTechnikArtikelEntry();
}
bool Enlarge(Y_UebernahmeLauf& lauf, const Y_StatusZeile& zeile, const ILvTabEntry& entry) {
  return IsNochFrei(*zeile.Position) && Y_EntrySteps::TakeLvMenge(*zeile.Position, entry, false) &&
         lauf.Put(zeile, zeile.GetStatus()->CreateCopy());
}

// The whole quantity can take the place of the one that another document has of the entry.
bool IsAnderswoFrei(Y_UebernahmeLauf& lauf, IBeleg& lv, const ILvTabEntry& entry, const Y_PosUebData& auftrag) {
  const auto* const neue = dynamic_cast<const IPositionEntry*>(auftrag.ZielEntry);
  const Y_LvPositionsStatus& status = *entry.GetPosState();
  if (!neue || !TakesMenge(*neue) || status.IsStkBasiert() || !lv.GetVorgang() ||
      neue->GetMenge().GetValue() <= status.GetUebergebbareMenge(entry.GetMenge().GetValue()))
    return true;
  IBeleg* const anderer = lv.GetVorgang()->GetBeleg(status.GetNachfolgerBelegId().ToKid());
  const IPositionEntry* const bisherige = anderer ? lauf.FindAusLv(*anderer, entry.GetKid()) : nullptr;
  return !bisherige || IsNochFrei(*bisherige);
}

// Pieces join those that are there only as the same article, of the same size and make: not at the price of another
// one. What a free article is and costs, its user says.
Y_String_Array GetBauart(const IPositionEntry& position) {
  Y_String_Array bauart{position.GetArtikelNr()};
  for (const IMass* const mass : position.GetArtikelMenge().GetEinzelMengen())
    bauart.AddTail(mass->GetMenge().ToString());
  for (const IPosExtensionEntry* const teil : *position.GetPosExtensionListe()) bauart.AddTail(teil->GetArtikelNr());
  if (position.IsFreeArtikelEntry()) {
    bauart.AddTail(position.GetKurzBez());
    bauart.AddTail(position.GetAuszuweisendenEinzelPreis(Y_LumoAnsicht::Mandant()).ToString());
  }
  return bauart;
}
bool Joins(const Y_PosUebData& auftrag, const IPositionEntry& bisherige) {
  const auto* const neue = dynamic_cast<const IPositionEntry*>(auftrag.ZielEntry);
  return !neue || !auftrag.ZielPosId.IsNull() || GetBauart(*neue) == GetBauart(bisherige);
}

// A line that was made from the same template stays beside it.
std::unique_ptr<IPositionEntry> CopyVorlage(const IPositionEntry& vorlage, const Ziel& ziel) {
  auto kopie = vorlage.CreateCopy(&ziel.Tabelle);
  if (ziel.Lauf.Holds(ziel.Beleg, kopie->GetKid())) Y_PositionsUebernahmeManager::GiveNeueId(*kopie);
  return kopie;
}

// Copies of the named positions, each with the accessory, and after them the position that sums these. None: failed.
Positionen CreateSummiertesZubehoer(const Ziel& nach, const Y_PosUebData& auftrag) {
  Y_PosTab& ziel = nach.Tabelle;
  auto* vorlage = dynamic_cast<IZubehoerEntry*>(auftrag.ZielEntry);
  const auto* owner = dynamic_cast<const Y_SumZubehoerEntry*>(auftrag.ZielEntry->GetOwner());
  if (!vorlage || !owner) return {};
  std::unique_ptr<IPositionEntry> kopie = CopyVorlage(*owner, nach);
  auto& summe = static_cast<Y_SumZubehoerEntry&>(*kopie);
  summe.SetRefZubehoerTo(vorlage);

  Positionen positionen;
  for (const Y_ID& kid : auftrag.ZielPosIds) {
    const IPositionEntry* traeger = ziel.pFindPosition(kid);
    if (!traeger) {
      YReportError(L"ERF_ERR_POS_NOT_FOUND_KEY", {kid.ToString()});
      return {};
    }
    if (!IsNochFrei(*traeger)) return {};
    IPositionEntry& position = *positionen.emplace_back(traeger->CreateCopy(&ziel));
    auto neu = Y_PosTabEntryFactory::CreateZubehoerEntry(&position);
    Y_ZubehoerEntry* zubehoer = neu.get();
    if (!zubehoer->CopyFrom(vorlage) || !position.AppendZubehoer(std::move(neu)) ||
        !Y_SumZubehoerManager(&ziel).InitSumZubehoerRef(zubehoer, &summe))
      return {};
  }
  positionen.push_back(std::move(kopie));
  return positionen;
}

// The last one stands for the entry. None: failed.
Positionen CreatePositionForLvUebernahme(const Ziel& ziel, const Y_PosUebData& auftrag) {
  if (auftrag.ZielEntry && auftrag.ZielEntry->IsZubehoer()) return CreateSummiertesZubehoer(ziel, auftrag);
  Positionen positionen;
  if (const auto* vorlage = dynamic_cast<const IPositionEntry*>(auftrag.ZielEntry))
    positionen.push_back(CopyVorlage(*vorlage, ziel));
  else YReportError(L"ERR_LUMO_LV_OHNE_FOLGEPOSITION");
  return positionen;
}

}  // namespace

bool Y_PositionsUebernahmeManager::TakeAusLv(const Schritt& schritt, Y_Uebergabe an) {
  using LvManager = Y_LvPositionsStatusManager;
  Y_PosUebData eines;  // summed accessories: each further piece would charge all of them again
  const bool summiert = schritt.Auftrag.ZielEntry && schritt.Auftrag.ZielEntry->IsZubehoer();
  if (summiert) {
    eines = schritt.Auftrag;
    eines.StkBasiert = false;
    eines.Stuecke = eines.Stuecke.First(1);
  }
  const Y_PosUebData& auftrag = summiert ? eines : schritt.Auftrag;
  Y_LvTab* lvTab = schritt.Von.GetLeistungsVerzeichnis()->GetLeistungsVerzeichnisDaten();
  Y_PosTab* ziel = schritt.Nach.GetPositionsDaten();
  ILvTabEntry* entry = lvTab && ziel ? lvTab->pFindKey(auftrag.PosId) : nullptr;
  if (!entry) return YReportError(L"ERF_ERR_POS_NOT_FOUND_KEY", {auftrag.PosId.ToString()});

  const bool angebot = an == Y_Uebergabe::Angebot;
  if (!(angebot ? LvManager::IsUebergebbarInAngebot : LvManager::IsUebergebbarInHauptAuftrag)(entry, auftrag))
    return false;
  auto uebergeben =
      (angebot ? LvManager::CreateStateForSrcAfterUebergabeInAngebot
               : LvManager::CreateStateForSrcAfterUebergabeInHauptAuftrag)(entry, auftrag, schritt.Nach.GetKid());
  if (!uebergeben) return false;
  const auto buche = [&] { return entry->SetState(std::move(uebergeben)); };  // no sum depends on it
  if (auftrag.IsNurVerwerfen()) return buche();

  const Y_PosHerkunft herkunft{entry->GetKid(), schritt.Von.GetKid(), schritt.Von.GetBelegArt()};
  if (const Y_StatusZeile bisher{&schritt.Nach, FindUebernommeneLvPosition(schritt.Lauf, schritt.Nach, auftrag)}) {
    if (!auftrag.StkBasiert && auftrag.ZielPosId.IsNull() && TakesMenge(*bisher.Position))
      return Enlarge(schritt.Lauf, bisher, *entry) && buche();
    if (Joins(auftrag, *bisher.Position)) {
      auto status =
          Y_PositionsStatusManager::CreateStateForDestAfterUebernahme(an, bisher.GetStatus(), auftrag, herkunft);
      return status && buche() && schritt.Lauf.Put(bisher, std::move(status));
    }
  }

  if (!IsAnderswoFrei(schritt.Lauf, schritt.Von, *entry, auftrag)) return false;
  Positionen positionen = CreatePositionForLvUebernahme({schritt.Lauf, schritt.Nach, *ziel}, auftrag);
  if (positionen.empty()) return false;
  if (auftrag.PosUebernahme)
    positionen.back()->SetState(Y_PositionsStatusManager::CreateStateForDestAfterUebernahme(an, auftrag, herkunft));
  // The new one can be refused, and comes first. The others take the places of their originals whatever their hooks
  // say.
  const auto uebernimm = [&](Position& position) { return schritt.Lauf.TakeOver(schritt.Nach, std::move(position)); };
  if (!uebernimm(positionen.back())) return false;
  positionen.pop_back();
  bool ok = buche();
  for (Position& position : positionen) ok &= uebernimm(position);
  return ok;
}
