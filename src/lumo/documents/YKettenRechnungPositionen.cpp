// Its positions: what the links before it have billed stands in it again, and goes back to them.
#include "lumo/agreements/YSpaetVereinbartes.h"
#include "lumo/deductions/YAbzTab.h"
#include "lumo/documents/YAbschlagsZahlung.h"
#include "lumo/documents/YBelegListe.h"
#include "lumo/documents/YHauptAuftrag.h"
#include "lumo/documents/YKettenRechnung.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/process/YVorgangManager.h"
#include "lumo/status/YNachfolger.h"
#include "lumo/status/YPositionsStatusManager.h"
#include "lumo/status/YStueckIndex.h"
#include "lumo/totalstable/YSumTab.h"
#include "lumo/totalstable/YTeilRechnungsEntry.h"
#include "platform/core/YErrorHandler.h"

namespace {
using namespace Y_PosUebAuftraege;

bool IsZwischenGlied(const IBeleg& beleg) { return beleg.IsTeilRechnung() || beleg.IsAbschlagsZahlung(); }

// Asks for the pieces of a line of the link before that the position shows again, and answers their number.
int AddGezeigte(Y_PosUebDataListe& auftraege, const IPositionEntry& position, const auto& zeile,
                Kandidaten kandidaten) {
  Y_StkUebDataListe stuecke;
  if (zeile.GetPosState()) (zeile.GetPosState()->*kandidaten)(stuecke, position.GetPosState());
  const int anzahl = stuecke.Anzahl();
  if (anzahl > 0) Add(auftraege, position.GetKid(), std::move(stuecke)).ZielPosId = zeile.GetKid();
  return anzahl;
}

// Mostly the pieces are in the position with the id of their origin; after a split they are in others too.
void AddVonTeilRechnung(Y_PosUebDataListe& auftraege, const IPositionEntry& position, const Y_PosTab& table,
                        Kandidaten kandidaten) {
  const Y_ID herkunft = position.GetVorgaengerPosId();
  const IPositionEntry* const erste = table.pFindPosition(herkunft);
  const int gefunden = erste ? AddGezeigte(auftraege, position, *erste, kandidaten) : 0;
  if (gefunden == position.GetPosState()->GetAusVorgaengerKopierteStkZahl()) return;
  for (const IPositionEntry* teil : table)
    if (teil != erste && teil->GetVorgaengerPosId() == herkunft) AddGezeigte(auftraege, position, *teil, kandidaten);
}

// The pieces of a link that no later one shows. What those before it have asked for is deducted in the totals.
Y_PosUebDataListe Offene(const IBeleg& glied, const Y_MultiState& auswahl) {
  const auto istOffen = [&](const IPositionEntry& position) {
    return position.SupportsPosUebernahme() && IsGewaehlt(position, auswahl) &&
           Y_PositionsStatusManager::IsUebergebbar(position.GetPosState());
  };
  if (glied.IsTeilRechnung()) return Komplett(glied, istOffen, &IPositionEntry::GetUebergebbareStk, auswahl);
  Y_PosUebDataListe auftraege;
  if (const Y_AbzTab* const abzTab = Y_AbzTab::Of(glied))
    for (const IAbzTabEntry* zeile : *abzTab)
      if (zeile->SupportsUebernahme() && !zeile->IsVorgAbzTeilSummenEntry() &&
          Y_PositionsStatusManager::IsUebergebbar(zeile->GetPosState()))
        Add(auftraege, zeile->GetKid(), zeile->GetUebergebbareStk()).Komplett = true;
  return auftraege;
}

// An order also has the pieces that its main order had billed itself before: they are not asked for again.
void LeaveBerechnete(Y_PosUebDataListe& auftraege, const IBeleg& auftrag) {
  const IBeleg* hauptAuftrag = auftrag.GetRefHauptAuftrag();
  if (!hauptAuftrag) return;
  for (Y_PosUebData* gefragt : auftraege) {
    const IPositionEntry& position = *auftrag.GetPositionsDaten()->pFindPosition(gefragt->PosId);
    const IPositionEntry* herkunft = hauptAuftrag->GetPositionsDaten()->pFindPosition(position.GetVorgaengerPosId());
    const Y_PositionsStatus* hier = position.GetPosState();
    const Y_PositionsStatus* dort = herkunft ? herkunft->GetPosState() : nullptr;
    if (!hier || !dort) continue;
    const Y_StueckIndex eigene(hier->GetConstIterator(), Y_StueckIndex::ByKid);
    const Y_StueckIndex seine(dort->GetConstIterator(), Y_StueckIndex::ByKid);
    std::erase_if(gefragt->Stuecke, [&](const Y_PosStkUebData& gefragtes) {
      const Y_StueckStatus* stueck = hier->GetStueckStatus(Y_ListPos(eigene.Find(gefragtes.Kid)));
      stueck = stueck ? dort->GetStueckStatus(Y_ListPos(seine.Find(stueck->GetVorgKid().ToKid()))) : nullptr;
      return stueck && stueck->IsAbgerechnet();
    });
  }
}
}  // namespace

// A partial invoice bills a part, so it never takes a whole order.
bool Y_KettenRechnung::UebernehmeAllePositionenAusVorgBeleg(IBeleg* vorgaenger, Y_BelegListe& geaendert,
                                                            const Y_MultiState& auswahl) {
  if (!vorgaenger) return false;
  if (IsSchlussRechnung() && vorgaenger->IsAuftrag()) {
    if (!TakeAbgezogenesWieder(geaendert, auswahl)) return false;
    // What the chain has billed stands here again, but not what a plain invoice has.
    Y_PosUebDatenListe auftraege = Y_VorgangManager::IsBelegInRechnungUebergeben(GetVorgang(), vorgaenger->GetKid())
                                       ? Unberechnete(*vorgaenger, *this, auswahl)
                                       : Gewaehlte(*vorgaenger, auswahl);
    LeaveBerechnete(auftraege, *vorgaenger);
    return TakeAlles(*vorgaenger, geaendert, auftraege);
  }
  if (!vorgaenger->IsTeilRechnung() && !Y_AbzTab::Of(*vorgaenger))
    return YReportError(L"ERR_LUMO_NUR_EINZELNE_POSITIONEN", {vorgaenger->GetBelegNummer()});
  if (RefusesAbschlag(*vorgaenger)) return false;
  return (vorgaenger->IsTeilRechnung()
              ? Y_Beleg::UebernehmeAllePositionenAusVorgBeleg(vorgaenger, geaendert, auswahl)
              : UebernehmePositionenAusBeleg(vorgaenger, geaendert, Offene(*vorgaenger, auswahl))) &&
         TakeZurueckgegebene(*vorgaenger, geaendert, auswahl);
}

// A link may have handed a position back to the one before it, or got it only after the next one was made. It was asked
// for there: so it is billed and deducted here, or somebody pays it twice or never.
bool Y_KettenRechnung::TakeZurueckgegebene(IBeleg& vorgaenger, Y_BelegListe& geaendert, const Y_MultiState& auswahl) {
  return std::ranges::all_of(GetFruehere(vorgaenger), [&](IBeleg* frueherer) {
    const Y_PosUebDatenListe auftraege = Offene(*frueherer, auswahl);
    if (auftraege.IsEmpty()) return true;
    geaendert.AddIfNew(frueherer);  // the host knows only of the predecessor
    if (!UebernehmePositionenAusBeleg(frueherer, geaendert, auftraege)) return false;
    if (GetVorgang()) GetVorgang()->MarkGeaendert(vorgaenger);  // they go back by way of it
    const Y_Kid_Set abgezogene = GetVorherAbgezogene(vorgaenger);
    if (abgezogene.Contains(frueherer->GetKid())) return true;
    return frueherer->IsTeilRechnung() ? UebernehmeTeilRechnungsSummeAusVorgBeleg(frueherer)
                                       : DeductAbschlag(*frueherer, abgezogene);
  });
}

// Of its order, which may have agreed on something else since the totals came from the link before
bool Y_KettenRechnung::BringtWeitere(const IBeleg& quelle, const Y_PosUebDatenListe& auftraege) const {
  const IBeleg* const auftrag = GetReferenzBeleg();
  return auftrag && GetVorgaengerBeleg() && !GetSummenDaten()->GetHerkunftsBelegId().IsNull() &&
         (&quelle == auftrag || quelle.GetVorgaengerBelegIds().Contains(auftrag->GetKid())) &&
         std::ranges::any_of(auftraege, [](const Y_PosUebData* gefragt) { return !gefragt->Stuecke.IsEmpty(); });
}

// One that was emptied and is filled anew still deducts what the links before it have billed.
bool Y_KettenRechnung::UebernehmePositionenAusBeleg(IBeleg* quelle, Y_BelegListe& geaendert,
                                                    const Y_PosUebDatenListe& auftraege) {
  const auto kamHerein = [](const IPositionEntry& position) {  // what was typed here stays when all goes back
    return position.SupportsPosUebernahme() &&
           (position.IsAusVorgBelegUebernommen() || position.IsAusVorgBelegKopiert());
  };
  const bool beginnt = quelle && !IsZwischenGlied(*quelle) && !ContainsPosition(kamHerein);
  const Y_Kid_Set abgezogene = GetSummenDaten()->GetAbgezogene();
  if (beginnt && !TakeAbgezogenesWieder(geaendert, {})) return false;
  const int stuecke = GetPosStkZahl();
  if (quelle && !m_hoertAndere && BringtWeitere(*quelle, auftraege))
    m_hoertAndere = YCheckSpaetVereinbarte(*this, *GetVorgaengerBeleg());
  if (Y_Beleg::UebernehmePositionenAusBeleg(quelle, geaendert, auftraege)) return true;
  if (!beginnt || GetPosStkZahl() != stuecke || !ContainsPosition(kamHerein)) return false;
  // It stays as empty as it was, and deducts no more than it did.
  const auto istNeuerAbzug = [&](const ISumTabEntry& zeile) {
    const auto* const abzug = dynamic_cast<const Y_BelegAbzugZeile*>(&zeile);
    return abzug && !abgezogene.Contains(abzug->GetBelegId());
  };
  if (ReUebergebeAllePositionenAnVorgBeleg(GetVorgaengerBeleg(), geaendert) &&
      GetSummenDaten()->EntferneAlle(istNeuerAbzug))
    AktualisiereSummenUndZahlung();
  return false;
}

// What the links before have billed, and had back from this one, which still deducts it.
bool Y_KettenRechnung::TakeAbgezogenesWieder(Y_BelegListe& geaendert, const Y_MultiState& auswahl) {
  IBeleg* const voriges = GetVorgaengerBeleg();
  if (!voriges || !IsZwischenGlied(*voriges) || GetSummenDaten()->GetAbgezogene().IsEmpty()) return true;
  std::vector<IBeleg*> glieder = GetFruehere(*voriges);
  glieder.push_back(voriges);
  if (std::ranges::all_of(glieder, [&](const IBeleg* glied) { return Offene(*glied, auswahl).IsEmpty(); })) return true;
  geaendert.AddIfNew(voriges);
  return UebernehmeAllePositionenAusVorgBeleg(voriges, geaendert, auswahl);
}

std::vector<IBeleg*> Y_KettenRechnung::GetFruehere(const IBeleg& vorgaenger) const {
  using Art = Y_AtVKBelegArt;
  std::vector<IBeleg*> fruehere;
  if (!IsSchlussRechnung() || !IsZwischenGlied(vorgaenger)) return fruehere;
  if (vorgaenger.IsTeilRechnung()) fruehere = YGetGliederVor(vorgaenger, Art::TeilRechnung());
  const IBeleg& erstes = fruehere.empty() ? vorgaenger : *fruehere.back();
  std::ranges::copy(YGetGliederVor(erstes, Art::AbZahlung()), std::back_inserter(fruehere));
  return fruehere;
}

// What came from the links before the predecessor goes back with the rest. The sums of a down payment are here only if
// this invoice has deducted it.
bool Y_KettenRechnung::ReUebergebeAllePositionenAnVorgBeleg(IBeleg* vorgaenger, Y_BelegListe& geaendert) {
  const auto hatDavon = [&](const IBeleg& frueherer) {
    const Y_AbschlagsZahlung* const abschlag = frueherer.GetAbschlagsZahlung();
    if (!abschlag || abschlag->ShowsPositionen()) return ContainsPosition(&IPositionEntry::IsAusVorgBelegKopiert);
    return GetSummenDaten()->GetAbgezogene().Contains(frueherer.GetKid()) &&
           !GetVorherAbgezogene(*vorgaenger).Contains(frueherer.GetKid());
  };
  return Y_Beleg::ReUebergebeAllePositionenAnVorgBeleg(vorgaenger, geaendert) &&
         std::ranges::all_of(GetFruehere(*vorgaenger), [&](IBeleg* frueherer) {
           if (!hatDavon(*frueherer)) return true;
           geaendert.AddIfNew(frueherer);
           return Y_Beleg::ReUebergebeAllePositionenAnVorgBeleg(frueherer, geaendert);
         });
}

bool Y_KettenRechnung::AddUebPosDataForRueckUebergabe(const IPositionEntry& position, const IBeleg& vorgaenger,
                                                      Y_PosUebDatenListe& auftraege) const {
  Kandidaten kandidaten = &Y_PositionsStatus::GetReUebernehmbareStkFrom;
  if (IsZwischenGlied(vorgaenger)) kandidaten = &Y_PositionsStatus::GetInVorgBelegReKopierbareStkFrom;
  else if (vorgaenger.IsHauptAuftrag())
    kandidaten = &Y_PositionsStatus::GetInHauptAuftragReUebernehmbareStkFromRechnung;
  return AddVonVorgaenger(position, vorgaenger, kandidaten, auftraege);
}

bool Y_KettenRechnung::AddVonVorgaenger(const IPositionEntry& position, const IBeleg& vorgaenger, Kandidaten kandidaten,
                                        Y_PosUebDatenListe& auftraege) {
  if (vorgaenger.IsAuftrag() || vorgaenger.IsHauptAuftrag() || vorgaenger.IsLieferschein() ||
      vorgaenger.IsBetriebsAuftrag())
    return !ComesFrom(position, vorgaenger) || AddVonHerkunft(auftraege, position, vorgaenger, kandidaten);
  if (!IsZwischenGlied(vorgaenger)) return YReportError(L"ERR_LUMO_POSITIONSRUECKUEBERGABE_SCHLUSSRECHNUNG");
  if (!position.IsAusVorgBelegKopiert()) return true;
  const Y_AbschlagsZahlung* abschlag = vorgaenger.GetAbschlagsZahlung();
  if (!abschlag) AddVonTeilRechnung(auftraege, position, *vorgaenger.GetPositionsDaten(), kandidaten);
  else if (const IAbzTabEntry* zeile = abschlag->FindZeile(position.GetPosState()->GetHerkunft()))
    AddGezeigte(auftraege, position, *zeile, kandidaten);
  return true;
}
