#include "lumo/takeover/YAbrechnenderUebernahmeManager.h"

#include <span>

#include "lumo/documents/YHauptAuftrag.h"
#include "lumo/documents/YPosUebAuftraege.h"
#include "lumo/entries/YPositionEntry.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/postab/YStueckzahl.h"
#include "lumo/process/YIntakt.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/process/YVorgangManager.h"
#include "lumo/settlement/YKundenRabattAngleich.h"
#include "lumo/status/YNachfolger.h"
#include "lumo/subentries/YPositionsListe.h"
#include "platform/core/YAnswerScope.h"
#include "platform/core/YContains.h"
#include "platform/core/YErrorHandler.h"
#include "platform/trade/YAtWorkFlowFault.h"

namespace {
using namespace Y_PosUebAuftraege;

// Without a document that was reported.
Y_StatusZeile FindIn(Y_UebernahmeLauf& lauf, IBeleg* beleg, const Y_ID& position, const Y_LStringW& positionFehlt) {
  if (!beleg || !YIsIntakt(*beleg)) return {};
  const Y_StatusZeile zeile = lauf.Find(*beleg, position);
  if (!zeile.Position) YReportError(positionFehlt);
  return zeile.Position ? zeile : Y_StatusZeile();
}

// Every position on the way gives the pieces up. False: reported.
bool Give(Y_StueckWeg& stuecke, std::span<const Y_StatusZeile> weg, Y_Uebergabe an) {
  return std::ranges::all_of(weg, [&](const Y_StatusZeile& zeile) {
    return stuecke.Give(zeile, zeile.Beleg->IsHauptAuftrag() ? Y_Uebergabe::RechnungAusHauptAuftrag : an,
                        &zeile != &weg.front());
  });
}

// Takes the pieces out of the request that were added where the way has come to: nothing behind it has them.
Y_StkUebDataListe ExtractEigeneStuecke(Y_PosUebData& auftrag, std::span<const Y_StatusZeile> weg) {
  constexpr auto uebernommen = &Y_StueckStatus::IsAusVorgUebernommen;
  const IPositionEntry &angefragte = *weg.front().Position, &letzte = *weg.back().Position;
  const std::set<Y_ID> weitere =
      weg.size() == 1 ? GetStuecke(letzte, uebernommen) : GetStueckeAus(letzte, uebernommen, angefragte);
  const auto isEigenes = [&](const Y_PosStkUebData& stueck) { return !weitere.contains(stueck.Kid); };
  Y_StkUebDataListe eigene;
  std::ranges::copy_if(auftrag.Stuecke, std::back_inserter(eigene), isEigenes);
  std::erase_if(auftrag.Stuecke, isEigenes);
  return eigene;
}

// It counts pieces that the order, or the main order, does not have: also when it is no sum any more, since others went
// back.
bool CountsZusaetzliche(const IPositionEntry& position) {
  const IPositionEntry* const vorige = Y_PositionsUebernahmeManager::GetVorgaengerPosition(&position);
  Y_Kid_Array gezaehlte, vorigeGezaehlte;
  position.GetPosBezugsListe(gezaehlte);
  if (vorige) vorige->GetPosBezugsListe(vorigeGezaehlte);
  return std::ranges::any_of(*position.GetPosTab(), [&](const IPositionEntry* andere) {
    return (gezaehlte.pFind(andere->GetKid()) || vorigeGezaehlte.pFind(andere->GetVorgaengerPosId())) &&
           int(GetStuecke(*andere, &Y_StueckStatus::IsAusVorgUebernommen).size()) < andere->GetStueck();
  });
}

// The summed position of its own document that counts it, unless its quantity was typed. Null: none
const IPositionEntry* FindSummeUeber(const IPositionEntry& position) {
  const auto* const gezaehlte = dynamic_cast<const Y_PositionEntry*>(&position);
  if (!gezaehlte || !gezaehlte->HasRefToSumPosTabEntry()) return nullptr;
  for (const Y_ID& kid : gezaehlte->GetRefsToSumPosTabEntry())
    if (const IPositionEntry* const summe = position.GetPosTab()->pFindPosition(kid);
        summe && summe->GetStueck() > 0 && !summe->GetArtikelMenge().IsMengenHandeingabeActive())
      return summe;
  return nullptr;
}

// The pieces of an order or of a delivery note that the order has given to a contract.
std::set<Y_ID> GetVertragsStuecke(const IBeleg& quelle, const IPositionEntry& position) {
  constexpr auto imVertrag = &Y_StueckStatus::IsAnVertragUebergeben;
  if (!quelle.IsLieferschein()) return GetStuecke(position, imVertrag);
  const IPositionEntry* const bestellte = Y_PositionsUebernahmeManager::GetVorgaengerPosition(&position);
  return bestellte ? GetStueckeAus(*bestellte, imVertrag, position) : std::set<Y_ID>();
}

// A plain invoice is not offered the orders of a main order that bills them (Y_VorgangManager).
bool IsBilledBehind(const Y_StatusZeile& zeile, Y_Uebergabe an) {
  return YIsBestellt(*zeile.Position) && (zeile.Beleg->IsLieferschein() ||
                                          (an != Y_Uebergabe::Rechnung && YIsUeberHauptAuftragBerechnet(*zeile.Beleg)));
}

// A delivery note or a call-off may have a sum of its own for its part of some windows. They are billed in the line of
// all of them, where the sum would count the others, too.
bool CountsTeil(const Y_StatusZeile& summe, Y_Uebergabe an) {
  Y_Kid_Array gezaehlte;
  summe.Position->GetPosBezugsListe(gezaehlte);
  return std::ranges::any_of(gezaehlte, [&](const Y_ID& kid) {
    IPositionEntry* const position = summe.Position->GetPosTab()->pFindPosition(kid);
    if (!position || !IsBilledBehind({summe.Beleg, position}, an)) return false;
    const IPositionEntry* const ganze = Y_PositionsUebernahmeManager::GetVorgaengerPosition(position);
    return ganze && ganze->GetStueck() > position->GetStueck();
  });
}

// A sum of accessories has no pieces that lead to its order, or to the main order that bills a call-off: the positions
// that it counts do. Where it was only offered there, what was delivered holds.
const IPositionEntry& FindBestellteZubehoerSumme(const IPositionEntry& summe, const IBeleg& rechnung) {
  const IBeleg& beleg = *summe.GetBeleg();
  const bool istUnterwegs = beleg.IsLieferschein() || (!rechnung.IsRechnung() && YIsUeberHauptAuftragBerechnet(beleg));
  Y_PositionsListe gezaehlte;
  if (!summe.IsSumZubehoerEntry() || !istUnterwegs || !summe.GetPosBezugsListe(gezaehlte)) return summe;
  for (const IPositionEntry* position : gezaehlte) {
    const IPositionEntry* const bestellte = Y_PositionsUebernahmeManager::GetVorgaengerPosition(position);
    if (!bestellte || bestellte->GetBeleg()->IsAngebot()) continue;  // on top of the main order
    const IPositionEntry* const dortige = bestellte->GetPosTab()->pFindPosition(summe.GetKid());
    if (dortige && dortige->IsSumZubehoerEntry() && YZaehlt(*dortige) == YZaehlt(summe))
      return FindBestellteZubehoerSumme(*dortige, rechnung);  // a call-off may have been delivered
  }
  return summe;
}

// Of a main order that is so when it has billed pieces itself, and the others were called off: those have the price
// that was agreed there.
bool IsGanzBerechnet(const IPositionEntry& bestellte) {
  if (!bestellte.GetBeleg()->IsHauptAuftrag()) return !bestellte.IsUebergebbar();
  const std::set<Y_ID> berechnete = GetStuecke(bestellte, &Y_StueckStatus::IsAbgerechnet),
                       abgerufene = GetStuecke(bestellte, &Y_StueckStatus::IsUebergeben);
  return bestellte.GetAnRechnungAusHAUebergebbareStk().IsEmpty() && !std::ranges::includes(abgerufene, berechnete);
}

}  // namespace

bool Y_AbrechnenderUebernahmeManager::UebernehmeInBeleg(IBeleg* quelle, IBeleg* ziel,
                                                        const Y_PosUebDataListe& auftraege) {
  m_gefragteSummen.clear();
  m_andersBerechnete.RemoveAll();
  m_andersGelieferte.RemoveAll();
  const auto uebernehme = [&](const Y_PosUebDataListe& freie) {
    const bool ok = Y_PositionsUebernahmeManager::UebernehmeInBeleg(quelle, ziel, freie);
    const auto melde = [](const Y_LStringW& key, const Y_String_Array& positionen) {
      if (!positionen.IsEmpty()) YGetActiveErrorHandler().HandleHint(key, {TokenListToString(positionen, L", ")});
    };
    melde(L"ERF_HINT_ANDERER_PREIS_ALS_IM_AUFTRAG", m_andersBerechnete);
    melde(L"ERF_HINT_ANDERS_GELIEFERT", m_andersGelieferte);
    return ok;
  };
  if (!quelle || !(quelle->IsAuftrag() || quelle->IsLieferschein()) || !quelle->GetPositionsDaten())
    return uebernehme(auftraege);
  const Y_AnswerScope answers;  // an order that cannot be read just now may have pieces in a contract
  Y_PosUebDataListe freie = auftraege;
  Y_Error imVertrag;
  for (const auto& [position, anzahl] :
       Lasse(freie, *quelle, [&](const IPositionEntry& position) { return GetVertragsStuecke(*quelle, position); }))
    imVertrag.MitSammelModus().AddTailErrKey(
        L"ERF_HINT_STUECKE_IM_VERTRAG",
        {Y_LumoHelper::GetPosTabEntryIdentification(position), Y_LStringW::FromUtf8(std::to_string(anzahl))});
  if (quelle->IsLieferschein()) LasseErledigte(freie, *quelle, &Y_StueckStatus::IsUebergeben);
  Y_PosUebDataListe offene = freie;
  if (!Lasse(offene, *quelle, GetVorAbrufBerechnete).empty() && offene.IsEmpty())  // its main order billed them before
    return YReportError(Y_AtWorkFlowFault::WorkFlowFaultUebStkGroesserAbgerechneteStk().Get());
  freie = std::move(offene);
  if (!answers.AreCompleteOrReport()) return false;
  YGetActiveErrorHandler().HandleHints(imVertrag);
  return uebernehme(freie);
}

bool Y_AbrechnenderUebernahmeManager::IsOhneStuecke(const Schritt& schritt) {
  if (schritt.Auftrag.PosUebernahme) return false;
  const IPositionEntry* position = schritt.Lauf.Find(schritt.Von, schritt.Auftrag.PosId).Position;
  return position && !position->SupportsPosUebernahme();
}

Y_StatusZeile Y_AbrechnenderUebernahmeManager::FindVorgaengerZeile(Y_UebernahmeLauf& lauf, const Y_StatusZeile& zeile) {
  const Y_PosHerkunft herkunft = zeile.GetHerkunft();
  const Y_VkVorgang* vorgang = zeile.Beleg->GetVorgang();
  IBeleg* const beleg = RequireBeleg([&] { return vorgang ? vorgang->GetBeleg(herkunft.BelegId) : nullptr; },
                                     L"ERR_LUMO_VORGAENGERBELEG_GELOESCHT");
  return FindIn(lauf, beleg, herkunft.PosId, L"ERR_LUMO_VORGAENGERPOSITION_GELOESCHT");
}

bool Y_AbrechnenderUebernahmeManager::Bill(const Schritt& schritt, Y_Uebergabe an) {
  // What was called off since it was chosen is billed from its order.
  if (schritt.Von.IsHauptAuftrag() && !HasNurFreie(schritt, &Y_StueckStatus::IsUebergeben)) return false;
  const Y_StatusZeile zeile = FindAngefragte(schritt);
  return zeile.Position && Bill(schritt, an, {zeile});
}

bool Y_AbrechnenderUebernahmeManager::Bill(const Schritt& schritt, Y_Uebergabe an, const Weg& weg) {
  const Y_StatusZeile& zeile = weg.back();
  if (!IsBilledBehind(zeile, an)) return BillHere(schritt, an, weg);

  // What was called off or delivered on top is billed from there, as a position of its own.
  Y_PosUebData bestellt = schritt.Auftrag, zusatz = schritt.Auftrag;
  zusatz.Stuecke = ExtractEigeneStuecke(bestellt, weg);
  if (!zusatz.Stuecke.IsEmpty()) {
    if (bestellt.Stuecke.IsEmpty()) return BillHere(schritt, an, weg);
    zusatz.Verworfene.RemoveAll();  // they are discarded once
    Y_StueckWeg beide(schritt.Auftrag);
    if (!Give(beide, weg, an)) return false;  // both parts can go, or none does
  }
  const Y_StatusZeile vorige = zeile.Beleg->IsLieferschein()
                                   ? FindVorgaengerZeile(schritt.Lauf, zeile)
                                   : FindIn(schritt.Lauf,
                                            RequireBeleg([&] { return zeile.Beleg->GetVorgang()->GetHauptAuftrag(); },
                                                         L"ERR_LUMO_HAUPTAUFTRAG_GELOESCHT"),
                                            zeile.GetHerkunft().PosId, L"ERR_LUMO_HAUPTAUFTRAGSPOSITION_GELOESCHT");
  if (!vorige) return false;
  if (YContains(weg, vorige.Position, &Y_StatusZeile::Position))  // a damaged record may name itself
    return YReportError(L"ERR_LUMO_VORGAENGERPOSITION_GELOESCHT");
  Weg weiter = weg;
  weiter.push_back(vorige);
  return Bill({schritt.Lauf, schritt.Von, schritt.Nach, bestellt}, an, weiter) &&
         (zusatz.Stuecke.IsEmpty() || BillHere({schritt.Lauf, schritt.Von, schritt.Nach, zusatz}, an, weg));
}

// What is on top of an order has no share of a summed position there: somebody has to add that. Not where its own
// document counts it, unless what that has was billed straight from the order.
void Y_AbrechnenderUebernahmeManager::ReportOhneAnteil(const IPositionEntry& zusaetzliche) {
  const IPositionEntry *position = &zusaetzliche, *summe = FindSummeUeber(*position);
  const IPositionEntry* const bestellte =
      summe && position->GetBeleg()->IsLieferschein() ? GetVorgaengerPosition(summe) : nullptr;
  if (summe && !(bestellte && summe->IsUebergebbar() && !bestellte->IsUebergebbar())) return;
  for (int i = 0; !summe && i < 3; ++i) {  // behind a delivery may be its lot, a call-off and the main order
    position = GetVorgaengerPosition(position);
    if (!position || position->GetBeleg()->IsAngebot()) return;
    summe = FindSummeUeber(*position);
  }
  if (!summe || !m_gefragteSummen.insert(summe->GetKid()).second) return;  // once for all that it lacks
  const auto giltFuerAlle = [&](const IPositionEntry* artikel) {           // it was a sum, before others went back
    return artikel->GetVorgaengerPosId() == summe->GetKid() && artikel->GetStueck() > 0 &&
           artikel->GetMenge().GetValue() > YGetBedarf(*summe);
  };
  if (std::ranges::none_of(*zusaetzliche.GetPosTab(), giltFuerAlle))
    YGetActiveErrorHandler().HandleHint(L"ERF_HINT_ANTEIL_AN_SUMMENPOSITION",
                                        {Y_LumoHelper::GetPosTabEntryIdentification(summe)});
}

// A main order may have another price or VAT than the order on the way, and so may earlier pieces of the position,
// whose VAT was compared when these joined them. What has its customer discount in the price in only one of them costs
// something else anyway.
void Y_AbrechnenderUebernahmeManager::ComparePreis(const Schritt& schritt, const Weg& weg, const Ankunft& ankunft,
                                                   bool hatFruehere) {
  const Y_StatusZeile& zeile = weg.back();
  const bool abgerufen = zeile.Beleg->IsHauptAuftrag() && weg.size() > 1;
  const Y_StatusZeile& vereinbarte = abgerufen ? weg[weg.size() - 2] : zeile;
  if (!abgerufen && !hatFruehere) return;
  const Y_StatusZeile ziel = FindUebernommenePosition(schritt, ankunft);
  if (abgerufen) CompareMwst(schritt, {ankunft.An, ankunft.Herkunft, vereinbarte}, ziel);
  const IPositionEntry& berechnete = ziel.Position ? *ziel.Position : *zeile.Position;  // a down payment has none
  // What is an option by now may have been sold before: in the main order, or with the pieces that these join.
  const bool warVerkauft =
      (hatFruehere && !ankunft.Kopie) || (abgerufen && IsNurEinmalVerkauft(*vereinbarte.Position, *zeile.Position));
  CompareAmEnde(
      *vereinbarte.Position, berechnete,
      [this, warVerkauft, &dort = *zeile.Beleg](IPositionEntry& bestellte, IPositionEntry& neue) {
        if (warVerkauft) Y_PosUebAuftraege::ReportVerkaufte(neue, Y_PosUebAuftraege::GetOptionen(bestellte));
        if (IsAndersBerechnet(bestellte, neue) && !YIsKundenRabattNurEinmalImPreis(dort, *bestellte.GetBeleg()))
          m_andersBerechnete.AddTail(Y_LumoHelper::GetPosTabEntryIdentification(&bestellte));
      });
}

// The driver may have corrected his note, or the clerk the order since.
void Y_AbrechnenderUebernahmeManager::CompareWare(const Weg& weg) {
  if (weg.size() < 2 || !weg.front().Beleg->IsLieferschein()) return;
  const IPositionEntry *const gelieferte = weg.front().Position, *const bestellte = weg[1].Position;
  if (IsAndersGebaut(gelieferte, bestellte) || IsAndersGebaut(bestellte, gelieferte))
    m_andersGelieferte.AddTail(Y_LumoHelper::GetPosTabEntryIdentification(gelieferte));
}

bool Y_AbrechnenderUebernahmeManager::BillHere(const Schritt& schritt, Y_Uebergabe an, const Weg& weg) {
  Y_StueckWeg stuecke(schritt.Auftrag);
  if (!Give(stuecke, weg, an)) return false;
  const Y_StatusZeile& zeile = weg.back();
  Y_PosUebData auftrag = schritt.Auftrag;
  auftrag.Komplett &= IsGleichSummiert(*zeile.Position, *weg.front().Position) && !CountsTeil(zeile, an);
  const Ankunft ankunft{an, zeile.AlsHerkunft(), zeile};
  const IPositionEntry* const fruehere = FindUebernommenePosition(schritt, ankunft).Position;
  const bool istNeu = !auftrag.Stuecke.IsEmpty() || (fruehere && !fruehere->IsAusVorgBelegKopiert());
  if (!Take({schritt.Lauf, schritt.Von, schritt.Nach, auftrag}, stuecke, ankunft)) return false;
  if (auftrag.IsNurVerwerfen()) return true;
  ComparePreis(schritt, weg, ankunft, fruehere && istNeu);
  CompareWare(weg);
  const bool istZusatz = IsBilledBehind(zeile, an) || zeile.Position->GetVorgaengerBelegArt().IstBetriebsAuftrag();
  if (istZusatz && !auftrag.Stuecke.IsEmpty()) ReportOhneAnteil(*zeile.Position);
  return true;
}

bool Y_AbrechnenderUebernahmeManager::TakeAbgerechnetes(const Schritt& schritt, Y_Uebergabe an) {
  const Y_StatusZeile zeile = FindAngefragte(schritt);
  Y_StueckWeg weg(schritt.Auftrag);
  if (!zeile || !weg.Give(zeile, an)) return false;
  const bool uebernommen = zeile.GetStatus()->IsAusVorgBelegUebernommen();
  const Ankunft ankunft{an, uebernommen ? zeile.GetHerkunft() : zeile.AlsHerkunft(), zeile, true};
  if (!Take(schritt, weg, ankunft)) return false;
  // The order may have another price or rate of VAT since. Where it has further pieces, the user hears that with these,
  // else in the invoice behind the one that has billed them, and in the final one.
  const bool istBekannt = zeile.GetStatus()->IsAusVorgBelegKopiert() && !schritt.Nach.IsSchlussRechnung();
  IPositionEntry* const bestellte = zeile.Position ? GetVorgaengerPosition(zeile.Position) : nullptr;
  if (istBekannt || !bestellte || !IsGanzBerechnet(*bestellte)) return true;
  const Y_StatusZeile heutige{bestellte->GetBeleg(), bestellte};
  ComparePreis(schritt, {heutige}, ankunft, true);
  CompareMwst(schritt, {an, ankunft.Herkunft, heutige}, FindUebernommenePosition(schritt, ankunft));
  return true;
}

// A summed position that moves by itself is for all windows, also for those that were called off or delivered on top.
// Summed accessories cost what their order has agreed by now, as the positions do.
auto Y_AbrechnenderUebernahmeManager::CreatePositionsKopieForUebernahme(const Schritt& schritt,
                                                                        const IPositionEntry& vorlage) const
    -> Position {
  Position kopie = Y_PositionsUebernahmeManager::CreatePositionsKopieForUebernahme(
      schritt, FindBestellteZubehoerSumme(vorlage, schritt.Nach));
  if (!kopie || kopie->IsSumPosTabEntry() || !vorlage.IsSumPosTabEntry()) return kopie;
  const IPositionEntry* gezaehlte = schritt.Lauf.Find(schritt.Von, schritt.Auftrag.PosId).Position;
  while (gezaehlte && gezaehlte != &vorlage && !CountsZusaetzliche(*gezaehlte))
    gezaehlte = GetVorgaengerPosition(gezaehlte);
  if (!gezaehlte || gezaehlte == &vorlage) return kopie;
  GiveBedarf(*kopie, *gezaehlte);
  return kopie;
}
