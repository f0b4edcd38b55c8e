#include "lumo/agreements/YWarenEingang.h"

#include <algorithm>
#include <set>

#include "lumo/agreements/YAndereBerechnung.h"
#include "lumo/agreements/YGeltungsbereich.h"
#include "lumo/agreements/YRestDerRundung.h"
#include "lumo/agreements/YSpaetVereinbartes.h"
#include "lumo/agreements/YVereinbartes.h"
#include "lumo/agreements/YVereinbarungenAnderer.h"
#include "lumo/documents/IBeleg.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/status/YNachfolger.h"
#include "lumo/status/YPositionsStatus.h"
#include "lumo/totalstable/YSumTab.h"

using namespace Y_Vereinbartes;

namespace {
// Both have them from the main order. What an earlier link has billed is only shown again.
bool HatAbgerufeneVon(const IBeleg& rechnung, const IBeleg& abruf) {
  const auto getStuecke = [](const IBeleg& beleg) {
    std::set<Y_ID> stuecke;
    for (const IPositionEntry* position : *beleg.GetPositionsDaten())
      for (const Y_StueckStatus& stueck : position->GetPosState()->GetConstIterator())
        if (stueck.IsAusVorgUebernommen() && !stueck.IsAusTRKopiert()) stuecke.insert(stueck.GetVorgKid().ToKid());
    return stuecke;
  };
  const std::set<Y_ID> berechnete = getStuecke(rechnung);
  return std::ranges::any_of(getStuecke(abruf), [&](const Y_ID& kid) { return berechnete.contains(kid); });
}

// A chain of invoices has the terms of its main order. Has it got goods of this call-off yet? Where the main order does
// not bill it, some may have been billed beside the chain.
const IBeleg* FindNeuenAbruf(const IBeleg& beleg, const IBeleg& quelle) {
  const IBeleg* const hauptAuftrag = YIsInEinerKette(beleg) ? beleg.GetReferenzBeleg() : nullptr;
  const IBeleg* const abruf = quelle.IsLieferschein() ? quelle.GetReferenzBeleg() : &quelle;
  if (!hauptAuftrag || !hauptAuftrag->IsHauptAuftrag() || !abruf || !abruf->IsAuftrag()) return nullptr;
  const bool istNeu =
      YIsUeberHauptAuftragBerechnet(*abruf)
          ? abruf->GetUebergebbarePosStkZahl() + abruf->GetVerworfenePosStkZahl() == abruf->GetPosStkZahl() ||
                !HatAbgerufeneVon(beleg, *abruf)
          : !YGetQuellen(beleg).Contains(abruf->GetKid());
  return istNeu ? abruf : nullptr;
}

Y_ID FindLetztesStueck(const IBeleg& beleg, const IBeleg& quelle) {
  Y_ID letztes;
  if (beleg.GetSummenDaten()->GetHerkunftsBelegId() == X_Id(quelle.GetKid())) return letztes;
  for (const IPositionEntry* position : *beleg.GetPositionsDaten())
    if (position->GetVorgaengerBelegId() == quelle.GetKid())
      for (const Y_StueckStatus& stueck : position->GetPosState()->GetConstIterator())
        letztes = std::max(letztes, stueck.GetKid());
  return letztes;
}

// It came with the discounts of its main order. Somebody has struck one there, which the invoice still has.
bool HatGestrichenes(const IBeleg& abruf, const IBeleg& hauptAuftrag, const IBeleg& rechnung) {
  if (abruf.GetSummenDaten()->GetHerkunftsBelegId() != X_Id(hauptAuftrag.GetKid())) return false;
  return std::ranges::any_of(*rechnung.GetSummenDaten(), [&](const ISumTabEntry* zeile) {
    const ISumTabEntry* const dort = abruf.GetSummenDaten()->pFindKey(zeile->GetKid());
    const bool istAelter = zeile->GetKid() < abruf.GetKid();  // ids grow with time
    return istAelter && !zeile->IsAbsolut() && IsVereinbart(*zeile) &&
           !(dort && (dort->IsVerrechnet() || IsVereinbart(*dort)));
  });
}

// The freight that only a call-off has is not billed. The user has heard that with its first goods, and went on with
// the terms of the main order.
bool IsBekannt(const IBeleg& abruf, const IBeleg& hauptAuftrag, const IBeleg& rechnung) {
  const std::vector<IBeleg*> glieder = YGetGliederVor(rechnung, Y_AtVKBelegArt::TeilRechnung());
  const auto voriges =
      std::ranges::find_if(glieder, [&](const IBeleg* glied) { return HatAbgerufeneVon(*glied, abruf); });
  const auto warSchonDa = [&](const ISumTabEntry* zeile) {  // ids grow with time
    return zeile->IsAbsolut() && zeile->GetKid() < (*voriges)->GetKid();
  };
  return voriges != glieder.end() && std::ranges::all_of(GetFehlende(abruf, hauptAuftrag, rechnung), warSchonDa) &&
         GetFehlendeProzente(hauptAuftrag, abruf, rechnung).empty() &&
         GetFehlende(rechnung, hauptAuftrag, rechnung).empty();
}

// By way of a delivery note, say. A main order has totals of its own.
bool KommtVon(const IBeleg& quelle, const IBeleg& auftrag) {
  return &quelle == &auftrag || (!quelle.IsHauptAuftrag() && quelle.GetVorgaengerBelegIds().Contains(auftrag.GetKid()));
}
}  // namespace

Y_WarenEingang::Y_WarenEingang(const IBeleg& beleg, const IBeleg& quelle)
    : m_beleg(beleg),
      m_quelle(quelle),
      m_bisherige(YGetQuellen(beleg)),
      m_hatteEigenes(m_bisherige.IsEmpty() &&
                     std::ranges::any_of(*beleg.GetPositionsDaten(), &IPositionEntry::SupportsPosUebernahme)),
      m_hatteKopien(std::ranges::any_of(*beleg.GetPositionsDaten(),
                                        [&](const auto* position) { return YIsAusVertragKopiert(*position, quelle); })),
      m_neuerAbruf(FindNeuenAbruf(beleg, quelle)),
      m_letztesStueck(FindLetztesStueck(beleg, quelle)) {}

void Y_WarenEingang::CheckBerechnung() const {
  if (m_neuerAbruf) CheckAbruf();
  YCheckAndereBerechnung(m_beleg, m_bisherige);
  if (m_hatteEigenes) YCheckEigeneBerechnung(m_beleg, m_quelle);
}

void Y_WarenEingang::CheckAbruf() const {
  const IBeleg& hauptAuftrag = *m_beleg.GetReferenzBeleg();
  const auto istGleich = [&](const IBeleg& anderer) {  // the main order may have got or lost some since the chain began
    return YHatGleicheZuAbschlaege(*anderer.GetSummenDaten(), *m_neuerAbruf, hauptAuftrag, m_beleg);
  };
  const bool hatAndere =
      (!istGleich(hauptAuftrag) && !istGleich(m_beleg)) || HatGestrichenes(*m_neuerAbruf, hauptAuftrag, m_beleg);
  if (hatAndere && !IsBekannt(*m_neuerAbruf, hauptAuftrag, m_beleg))
    YReportAndereZuAbschlaege(hauptAuftrag, {m_neuerAbruf});
  YCheckVerschiedenes(hauptAuftrag, *m_neuerAbruf, m_beleg);
}

void Y_WarenEingang::CheckVereinbartes() const {
  const IBeleg* const summenAus = YFindVereinbarenden(m_beleg);
  if (!summenAus) return;
  if (KommtVon(m_quelle, *summenAus)) YCheckNeuVereinbarte(m_beleg, *summenAus);
  CheckSpaetVereinbartes(*summenAus);
  if (m_quelle.IsVertrag() && !m_hatteKopien) CheckVertrag(*summenAus);
}

// Another one may agree on something after its first pieces have come.
void Y_WarenEingang::CheckSpaetVereinbartes(const IBeleg& summenAus) const {
  if (&m_quelle == &summenAus || !YSindVonEinerArt(m_quelle, summenAus) || !m_letztesStueck.IsValid()) return;
  const auto istNeu = [&](const ISumTabEntry* zeile) {  // ids grow with time
    return m_letztesStueck < zeile->GetKid() && IsVereinbart(*zeile);
  };
  if (std::ranges::any_of(*m_quelle.GetSummenDaten(), istNeu) &&
      !YHatGleicheZuAbschlaege(*m_beleg.GetSummenDaten(), m_quelle, summenAus, m_beleg))
    YReportAndereZuAbschlaege(summenAus, {&m_quelle});
}

// An invoice has copies of what a contract bills, which is no origin of it unless it is its reference.
void Y_WarenEingang::CheckVertrag(const IBeleg& summenAus) const {
  if (&summenAus == &m_quelle || YGetQuellen(m_beleg).Contains(m_quelle.GetKid())) return;
  const auto fehlt = [&](const ISumTabEntry* zeile) {
    return !zeile->IsAbsolut() ||
           !YSindNurCents(zeile->GetZuschlagBetrag(Y_LumoAnsicht::Mandant()), *m_quelle.GetSummenDaten());
  };
  if (std::ranges::any_of(GetFehlende(m_quelle, m_beleg, m_beleg), fehlt) ||
      !GetFehlendeProzente(m_beleg, m_quelle, m_beleg).empty())
    YReportAndereZuAbschlaege(summenAus, {&m_quelle});
}
