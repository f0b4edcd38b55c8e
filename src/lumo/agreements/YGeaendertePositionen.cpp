#include "lumo/agreements/YGeaendertePositionen.h"

#include <map>
#include <set>

#include "lumo/agreements/YBerechneteZeilen.h"
#include "lumo/agreements/YGeaenderteSumme.h"
#include "lumo/agreements/YGeaenderteZuAbschlaege.h"
#include "lumo/documents/IBeleg.h"
#include "lumo/entries/YPositionEntry.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/postab/YStueckzahl.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/status/YNachfolger.h"
#include "lumo/status/YPositionsStatus.h"
#include "lumo/takeover/YPositionsUebernahmeManager.h"
#include "lumo/takeover/YUebernahmeLauf.h"
#include "lumo/totalstable/YSumTab.h"
#include "platform/core/YContains.h"
#include "platform/core/YDouble.h"
#include "platform/core/YErrorHandler.h"

void YCheckBerechneteSumme(const IPositionEntry& summe) {
  const IBeleg* const beleg = summe.GetBeleg();
  if (!beleg || !beleg->GetVorgang() || !(beleg->IsAuftrag() || beleg->IsHauptAuftrag())) return;
  const double bedarf = YGetBedarf(summe);
  bool zuViel = false;
  for (const IBeleg* rechnung : Y_BerechneteZeilen::GetRechnungenMitWare(*beleg))
    for (const IPositionEntry* zeile : *rechnung->GetPositionsDaten()) {
      if (zeile->GetVorgaengerPosId() != summe.GetKid() || zeile->GetVorgaengerBelegId() != beleg->GetKid()) continue;
      const double menge = zeile->GetMenge().GetValue();
      const bool reicht = menge < bedarf || AreDoublesEqual(menge, bedarf);
      if (reicht || zeile->GetPosState()->GetGutgeschriebeneStkZahl() > 0) return;  // somebody has seen to it
      zuViel = true;
    }
  if (!zuViel) return;
  YReportBerechnetes(*beleg, L"ERF_HINT_SUMMENPOSITION_KLEINER", {Y_LumoHelper::GetPosTabEntryIdentification(&summe)});
}

static std::vector<IPositionEntry*> TakeGeaenderte(const IBeleg& beleg) {
  std::vector<IPositionEntry*> geaenderte;
  if (beleg.IsAuftrag() || beleg.IsHauptAuftrag())
    std::ranges::copy_if(*beleg.GetPositionsDaten(), std::back_inserter(geaenderte), [](IPositionEntry* position) {
      auto* const zeile = dynamic_cast<Y_PositionEntry*>(position);
      return zeile && zeile->GetGefragterPreis().TakeAenderung(*zeile);
    });
  return geaenderte;
}

// What was called off from a main order is billed at the price of the pieces before it. Is there none left, here or
// there, that would bring a new price into the next invoice? Pieces on top of a call-off have a line of their own
// there.
static bool IsGanzAbgerufen(const IPositionEntry& bestellte) {
  const IBeleg& beleg = *bestellte.GetBeleg();
  if (!beleg.IsHauptAuftrag() && !YIsUeberHauptAuftragBerechnet(beleg)) return false;
  const bool istAbruf =
      !beleg.IsHauptAuftrag() && X_Id(bestellte.GetVorgaengerBelegId()) == beleg.GetRefHauptAuftragId();
  return std::ranges::all_of(bestellte.GetPosState()->GetConstIterator(), [&](const Y_StueckStatus& stueck) {
    return stueck.IsUebergeben() || (istAbruf && !stueck.IsAusVorgUebernommen());
  });
}

// What an invoice names as the origin of a line, by document and position
using Herkunft = std::pair<Y_ID, Y_ID>;
static Herkunft GetHerkunft(const IPositionEntry& position) {
  return {position.GetVorgaengerBelegId(), position.GetVorgaengerPosId()};
}
// What was called off is billed by its main order, or in an invoice of its own.
static std::vector<Herkunft> GetHerkuenfteInRechnungen(const IPositionEntry& bestellte) {
  const IBeleg& beleg = *bestellte.GetBeleg();
  std::vector<Herkunft> herkuenfte = {{beleg.GetKid(), bestellte.GetKid()}};
  if (YIsUeberHauptAuftragBerechnet(beleg) && X_Id(bestellte.GetVorgaengerBelegId()) == beleg.GetRefHauptAuftragId() &&
      std::ranges::any_of(bestellte.GetPosState()->GetConstIterator(), &Y_StueckStatus::IsUebergeben))
    herkuenfte.push_back(GetHerkunft(bestellte));
  return herkuenfte;
}

static Y_Prozent GetBerechneteMwst(const IPositionEntry& position) {
  Y_Prozent satz;
  position.GetMwstSettings()->GetBerechnetenMwstProzent(satz, position.GetIdMwstKey());
  return satz;
}

// The next invoice of a chain tells of another price or VAT, but has a line of its own for what is built, booked or
// discounted in another way.
static bool IsAnders(IPositionEntry& bestellte, IPositionEntry& berechnete) {
  using Manager = Y_PositionsUebernahmeManager;
  if (Manager::IsNurEinmalVerkauft(bestellte, berechnete) || Manager::IsAndersRabattiert(berechnete, bestellte))
    return true;
  const bool sagtDieNaechste = berechnete.GetBeleg()->IsTeilRechnung() && !IsGanzAbgerufen(bestellte);
  if (sagtDieNaechste && !Manager::IsAndersGebaut(&berechnete, &bestellte) &&
      !Manager::IsAndersGebaut(&bestellte, &berechnete) && !Manager::HatAndereKonditionen(&berechnete, &bestellte, {}))
    return false;
  return (berechnete.GetMwstSettings()->IsMwstBerechnungAktiv() &&
          bestellte.GetIdMwstKey() != berechnete.GetIdMwstKey()) ||
         GetBerechneteMwst(bestellte) != GetBerechneteMwst(berechnete) ||
         Manager::IsAndersVersteuert(&berechnete, &bestellte, {}) || Manager::IsAndersBerechnet(bestellte, berechnete);
}

// What was refunded is billed anew in copies, with the totals of the first invoice or of the order. They are known by
// their article alone. While there is one for each refunded line, they stand in the same order.
static std::vector<IPositionEntry*> GetNeuBerechnete(const IPositionEntry& erstattete,
                                                     std::vector<const IBeleg*> rechnungen) {
  for (const IBeleg* neue : YGetNeuGeschriebene(*erstattete.GetBeleg()))
    if (!YContains(rechnungen, neue)) rechnungen.push_back(neue);
  std::vector<IPositionEntry*> neue;
  std::size_t erstattet = 0, platz = 0;
  for (const IBeleg* rechnung : rechnungen)
    for (IPositionEntry* position : *rechnung->GetPositionsDaten()) {
      if (position->GetArtikelNr() != erstattete.GetArtikelNr() || position->GetKurzBez() != erstattete.GetKurzBez())
        continue;
      if (position == &erstattete) platz = erstattet;
      if (position->GetPosState()->GetGutgeschriebeneStkZahl() > 0) ++erstattet;
      if (!position->IsAusVorgBelegUebernommen() && !position->GetGutschreibbareStk().IsEmpty())
        neue.push_back(position);
    }
  return neue.size() == erstattet ? std::vector{neue[platz]} : neue;
}

// Does the customer keep something of it, or of what was billed anew in its place, that differs from the order?
static bool BleibtAnders(IPositionEntry& bestellte, IPositionEntry& berechnete,
                         const std::vector<const IBeleg*>& rechnungen) {
  const bool istErstattet = berechnete.GetPosState()->GetGutgeschriebeneStkZahl() > 0;
  if ((!istErstattet || !berechnete.GetGutschreibbareStk().IsEmpty()) && IsAnders(bestellte, berechnete)) return true;
  if (!istErstattet) return false;
  const std::vector<IPositionEntry*> neue = GetNeuBerechnete(berechnete, rechnungen);
  return !neue.empty() && std::ranges::all_of(neue, [&](IPositionEntry* neu) { return IsAnders(bestellte, *neu); });
}

static void CheckPreise(const IBeleg& beleg) {
  std::map<Herkunft, IPositionEntry*> geaenderte;
  for (IPositionEntry* position : TakeGeaenderte(beleg))
    for (const Herkunft& herkunft : GetHerkuenfteInRechnungen(*position)) geaenderte[herkunft] = position;
  if (geaenderte.empty() || YHatNochBerechneteSumme(beleg)) return;  // without reading any other document
  const std::vector<const IBeleg*> rechnungen = Y_BerechneteZeilen::GetRechnungenMitWare(beleg);
  std::set<const IPositionEntry*> andere;
  for (const IBeleg* rechnung : rechnungen)
    for (IPositionEntry* berechnete : *rechnung->GetPositionsDaten())
      if (const auto hier = geaenderte.find(GetHerkunft(*berechnete));
          hier != geaenderte.end() && BleibtAnders(*hier->second, *berechnete, rechnungen))
        andere.insert(hier->second);
  if (andere.empty()) return;
  Y_String_Array namen;
  bool sindAlle = andere.size() > 1;
  for (IPositionEntry* position : *beleg.GetPositionsDaten())
    if (andere.contains(position)) {
      namen.AddTail(Y_LumoHelper::GetPosTabEntryIdentification(position));
      dynamic_cast<Y_PositionEntry&>(*position).GetGefragterPreis().NoteBekannt();
    } else if (position->SupportsPosUebernahme() && YZaehlt(*position)) {
      sindAlle = false;
    }
  YReportBerechnetes(beleg, L"ERF_HINT_BERECHNETES_GEAENDERT",
                     {sindAlle ? YGetNameAllerPositionen(beleg) : TokenListToString(namen, L", ")});
}

void YCheckBerechnetes(const IBeleg& beleg) {
  if (!(beleg.IsAuftrag() || beleg.IsHauptAuftrag()) || !beleg.GetVorgang()) return;
  if (beleg.GetVorgang()->GetBeleg(beleg.GetKid()) != &beleg) return;  // a copy, to compare a calculation say
  CheckPreise(beleg);
  YCheckGeaenderteZuAbschlaege(beleg);
  YCheckGeaenderteSumme(beleg);
}

void YCheckErstattetePreise(const IBeleg& gutschrift) {
  using Manager = Y_PositionsUebernahmeManager;
  Y_String_Array andere;
  for (const IPositionEntry* erstattete : *gutschrift.GetPositionsDaten()) {
    IPositionEntry* const berechnete = Manager::GetVorgaengerPosition(erstattete);
    IPositionEntry* const bestellte = berechnete ? Manager::GetVorgaengerPosition(berechnete) : nullptr;
    if (bestellte && IsAnders(*bestellte, *berechnete))
      andere.AddTail(Y_LumoHelper::GetPosTabEntryIdentification(bestellte));
  }
  if (!andere.IsEmpty())
    YGetActiveErrorHandler().HandleHint(L"ERF_HINT_BERECHNETES_GEAENDERT", {TokenListToString(andere, L", ")});
}

void YNoteGehoert(IPositionEntry& position) {
  if (auto* const zeile = dynamic_cast<Y_PositionEntry*>(&position)) zeile->GetGefragterPreis().TakeAenderung(*zeile);
  position.GetBeleg()->GetSummenDaten()->SetBerechneteSumme({});
}

void YBeginBerechnetes(const IBeleg& beleg) {
  TakeGeaenderte(beleg);
  beleg.GetSummenDaten()->TakeGeaenderte();
  if (!beleg.IsAuftrag() && !beleg.IsHauptAuftrag()) return;
  beleg.GetSummenDaten()->NoteFolgtEineRechnung(YFolgtEineRechnung(beleg));
  YNoteBerechneteSumme(beleg);
}
