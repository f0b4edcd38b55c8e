#include "lumo/documents/YLieferschein.h"

#include "lumo/documents/YBelegListe.h"
#include "lumo/documents/YPosUebAuftraege.h"
#include "lumo/postab/YOhneWare.h"
#include "lumo/process/YRef1To1Beleg.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/status/YNachfolger.h"
#include "lumo/status/YPositionsStatusManager.h"
#include "lumo/takeover/YPositionsUebernahmeManager.h"
#include "platform/core/YAnswerScope.h"
#include "platform/core/YErrorHandler.h"

using namespace Y_PosUebAuftraege;
using Manager = Y_PositionsStatusManager;

bool Y_Lieferschein::Supports(Y_BelegFeature feature) const {
  return feature == Y_BelegFeature::GpChange ? !HasReferenzBeleg() : Y_Beleg::Supports(feature);
}

// Without an invoice of its own it may have been billed with its order, step by step. Any of those invoices takes from
// here what was delivered on top of the order, so one stands for all: a partial one, else the final one. They do
// not follow what has only windows of another order, or none any more.
bool Y_Lieferschein::GetUebNachfolgerBelegeIds(Y_Kid_Set& belege) const {
  if (!SearchNachfolger(belege, [](const Y_AtVKBelegArt& art) { return art.IsValidRechnung(); })) return false;
  const auto istAnderer = [&](const IPositionEntry* position) {
    return YIsOhneWare(*position) || position->GetStueck() == 0 ||
           (YIsBestellt(*position) && position->GetVorgaengerBelegId() != m_referenzId.ToKid());
  };
  if (!belege.IsEmpty() || !HasReferenzBeleg() || std::ranges::all_of(*GetPositionsDaten(), istAnderer)) return true;
  for (const Y_AtVKBelegArt& art : {Y_AtVKBelegArt::TeilRechnung(), Y_AtVKBelegArt::SchlussRechnung()}) {
    for (Y_Ref1To1Beleg* ref : GetVorgang()->GetStatusIterator()) {
      if (ref->GetBelegArt() != art || !ref->IsBelegMyVorgaengerBeleg(m_referenzId.ToKid(), GetVorgang())) continue;
      belege.Add(ref->GetKid());
      return true;
    }
  }
  return true;
}

bool Y_Lieferschein::SetStateAfterAbSchluss() {
  const bool verworfen = SwitchStatus(Manager::IsVerwerfbar, Manager::CreateStateAfterVerwerfenInLieferschein);
  ReportOffene(*this, [](const Y_PositionsStatus&) {
    Y_Error grund;
    grund.AddTailErrKey(L"ERF_HINT_VERWERFEN_INCOMPLETE_IN_CASE_OF_AUFTRAG");
    return grund;
  });
  return verworfen;
}

bool Y_Lieferschein::SetStateAfterReaktivierung() {
  return SwitchStatus(Manager::IsReaktivierbar, Manager::CreateStateAfterReaktivierungInLieferschein);
}

bool Y_Lieferschein::AktualisiereStatusDaten() {
  using enum Y_StatusCounts::AT_Count;
  static constexpr int zaehler[] = {Uebergebene,           Verworfene,   AusVorgaengerUebernommene,
                                    AusVorgaengerKopierte, Uebergebbare, ReUebernehmbare};
  m_vorgaengerIds.RemoveAll();
  if (HasReferenzBeleg()) AddVorgaengerId(m_referenzId);
  CollectVorgaengerIds(Umfang::Gezaehlte);  // it may have windows of another order beside those of its reference
  if (!CountStuecke(zaehler)) return false;
  DetermineUebernahmeStatus();
  return true;
}

bool Y_Lieferschein::UebernehmeAllePositionenAusVorgBeleg(IBeleg* vorgaenger, Y_BelegListe& geaendert,
                                                          const Y_MultiState&) {
  if (!vorgaenger) return false;
  if (vorgaenger->IsAuftrag())
    return TakeAlles(*vorgaenger, geaendert,
                     Abzurechnende(*vorgaenger, *this, &IPositionEntry::SupportsKomplettUebernahme,
                                   &IPositionEntry::GetLieferbareStk));
  if (!vorgaenger->IsBetriebsAuftrag()) return YReportError(L"ERF_ERR_LIEFERSCHEINUEBERNAHME_SRCBELEG");
  const Y_AnswerScope answers;
  Y_PosUebDataListe auftraege;
  for (const IPositionEntry* gefertigte : *vorgaenger->GetPositionsDaten()) {
    const IPositionEntry* const bestellte = Y_PositionsUebernahmeManager::GetVorgaengerPosition(gefertigte);
    if (!bestellte || !bestellte->SupportsPosUebernahme()) continue;
    Y_StkUebDataListe stuecke;  // not what was delivered straight from the order
    for (const Y_ID& kid : GetStueckeAus(*bestellte, &Y_StueckStatus::IsLieferbar, *gefertigte))
      stuecke.AddTail(Y_PosStkUebData(kid));
    if (!stuecke.IsEmpty()) Add(auftraege, gefertigte->GetKid(), std::move(stuecke));
  }
  return answers.AreCompleteOrReport() && vorgaenger->GetReferenzBeleg() &&
         UebernehmePositionenAusBeleg(vorgaenger, geaendert, auftraege);
}

// What a production order has made is delivered from the orders behind it: else these could deliver and bill it again.
// A window that only production knows comes from there.
bool Y_Lieferschein::UebernehmePositionenAusBeleg(IBeleg* quelle, Y_BelegListe& geaendert,
                                                  const Y_PosUebDatenListe& auftraege) {
  if (!quelle || !quelle->IsBetriebsAuftrag()) {
    if (quelle && !quelle->IsAuftrag()) return YReportError(L"ERF_ERR_LIEFERSCHEINUEBERNAHME_SRCBELEG");
    if (!Y_Beleg::UebernehmePositionenAusBeleg(quelle, geaendert, auftraege)) return false;
    ReportAndersGefertigte(*quelle, auftraege);
    return true;
  }
  std::vector<std::pair<IBeleg*, Y_PosUebDatenListe>> quellen;  // in the sequence of the lines
  const auto add = [&](IBeleg* beleg, const Y_PosUebData& auftrag) {
    if (quellen.empty() || quellen.back().first != beleg) quellen.emplace_back(beleg, Y_PosUebDatenListe());
    quellen.back().second.AddTail(auftrag);
  };
  const Y_AnswerScope answers;
  Y_PosUebDatenListe offene = auftraege;
  LasseErledigte(offene, *quelle, &Y_StueckStatus::IsGeliefert);
  for (const Y_PosUebData* auftrag : offene) {
    const IPositionEntry* const gefertigte = quelle->GetPositionsDaten()->pFindPosition(auftrag->PosId);
    Y_PosUebData eigene = *auftrag, bestellt = *auftrag;
    if (gefertigte && gefertigte->IsAusVorgBelegUebernommen()) {
      IPositionEntry* const bestellte = Y_PositionsUebernahmeManager::GetVorgaengerPosition(gefertigte);
      if (!bestellte) return answers.AreCompleteOrReport() && YReportError(L"ERR_LUMO_VORGAENGERPOSITION_GELOESCHT");
      bestellt.PosId = bestellte->GetKid();
      bestellt.Stuecke.RemoveAll();
      bestellte->GetPosState()->GetSpezielleVorgaengerStkFrom(bestellt.Stuecke, auftrag->Stuecke,
                                                              gefertigte->GetPosState());
      const std::set<Y_ID> uebernommene = GetStuecke(*gefertigte, &Y_StueckStatus::IsAusVorgUebernommen);
      std::erase_if(eigene.Stuecke, [&](const Y_PosStkUebData& stueck) { return uebernommene.contains(stueck.Kid); });
      if (!bestellt.Stuecke.IsEmpty()) add(bestellte->GetBeleg(), bestellt);
      if (eigene.Stuecke.IsEmpty()) continue;
    }
    add(quelle, eigene);
  }
  // What cannot go is asked for alone: it is refused before any other window has gone.
  const auto kannGehen = [](const auto& teil) {
    return std::ranges::all_of(teil.second, [&](const Y_PosUebData* auftrag) {
      const IPositionEntry* const position = teil.first->GetPositionsDaten()->pFindPosition(auftrag->PosId);
      const std::set<Y_ID> lieferbare =
          position ? GetStuecke(*position, &Y_StueckStatus::IsLieferbar) : std::set<Y_ID>();
      return std::ranges::all_of(auftrag->Stuecke, [&](const auto& stueck) { return lieferbare.contains(stueck.Kid); });
    });
  };
  if (const auto keiner = std::ranges::find_if_not(quellen, kannGehen); keiner != quellen.end())
    quellen = std::vector{*keiner};
  return std::ranges::all_of(quellen, [&](const auto& teil) {
    if (teil.first != quelle) geaendert.AddIfNew(teil.first);  // the host knows only of the production order
    if (!Y_Beleg::UebernehmePositionenAusBeleg(teil.first, geaendert, teil.second)) return false;
    ReportAndersGefertigte(*teil.first, teil.second);
    return true;
  });
}

void Y_Lieferschein::Fields(Y_Fields& f) {
  Y_Beleg::Fields(f);
  if (f.Version(ClassName(), 4) < 4) SetStatusVeraltet();
  f({}, m_referenzId, 2);
}
