#include "lumo/documents/YRechnung.h"

#include "lumo/documents/YPosUebAuftraege.h"
#include "lumo/documents/YShortBelegListe.h"
#include "lumo/documents/YVertragsKonto.h"
#include "lumo/process/YVorgangManager.h"
#include "lumo/status/YBelegStatusManager.h"
#include "lumo/status/YNachfolger.h"
#include "platform/core/YErrorHandler.h"

using namespace Y_PosUebAuftraege;

namespace {
bool HatSeinenAuftragVerlassen(const IPositionEntry& position) {
  return position.IsAusVorgBelegUebernommen() && !position.GetVorgaengerBelegArt().IstVertrag();
}
}  // namespace

// What a contract bills does not go back. But its invoice may bill an order beside it; and one that began with a
// delivery note stays that of its order when it bills another one, and the first is deleted.
bool Y_Rechnung::Supports(Y_BelegFeature feature) const {
  if (feature != Y_BelegFeature::RueckUebergabe || !HasReferenzBeleg()) return Y_Beleg::Supports(feature);
  const auto referenz = GetShortReferenzBelegRef();
  return (referenz && !referenz->GetBelegArt().IstVertrag()) || ContainsPosition(HatSeinenAuftragVerlassen);
}

bool Y_Rechnung::FillFieldContainer(const Y_LStringW& key, Y_FieldContainerItem& item,
                                    Y_FieldContainerInfo* info) const {
  Y_LStringW head, rest;
  if (!Y_FieldContainerItem::SplitKey(key, head, rest) || !Y_FieldContainerItem::CompareKeys(head, L"VERTRAGSKONTO"))
    return Y_Beleg::FillFieldContainer(key, item, info);
  Y_VertragsKontoFieldContainerInfo fuerDieseRechnung(info ? info->GetFormatContext() : nullptr);
  fuerDieseRechnung.SetBelegId(GetKid());
  const IBeleg* vertrag = GetReferenzBeleg();
  return vertrag && vertrag->FillFieldContainer(key, item, &fuerDieseRechnung);
}

// The positions of a contract are billed again and again: they have not left it. They have left an order, also when the
// invoice names it as its reference.
bool Y_Rechnung::AktualisiereStatusDaten() {
  using enum Y_StatusCounts::AT_Count;
  static constexpr int zaehler[] = {Gutgeschriebene, Gutschreibbare, ReUebernehmbare, AusVorgaengerUebernommene,
                                    AusVorgaengerKopierte};
  const bool nurAusVertrag = !Supports(Y_BelegFeature::RueckUebergabe);
  m_vorgaengerIds.RemoveAll();
  if (!nurAusVertrag) CollectVorgaengerIds(Umfang::Alle);
  if (!CountStuecke(zaehler, Umfang::Alle)) return false;
  if (nurAusVertrag) m_zaehler[AusVorgaengerUebernommene] = m_zaehler[AusVorgaengerKopierte] = 0;
  m_gutschriftsStatus = Y_BelegStatusManager::GetGutschriftsStatus(m_stkZahl, m_zaehler);
  return true;
}

// The user hears of each down payment on a further order, or on its main order, while no invoice deducts it: this one
// does not.
bool Y_Rechnung::UebernehmePositionenAusBeleg(IBeleg* quelle, Y_BelegListe& geaendert,
                                              const Y_PosUebDatenListe& auftraege) {
  const bool begonnen = ContainsPosition(&IPositionEntry::IsAusVorgBelegUebernommen);  // else it has but a reference
  const Y_Kid_Set bisherige = begonnen ? GetVorgaengerBelegIds() : Y_Kid_Set();
  if (!Y_Beleg::UebernehmePositionenAusBeleg(quelle, geaendert, auftraege)) return false;
  Y_Kid_Set weitere;  // and the main order that they call off
  for (const Y_ID& kid : GetVorgaengerBelegIds()) {
    const IBeleg* const auftrag = bisherige.Contains(kid) ? nullptr : FindBeleg(kid);
    if (!auftrag) continue;
    weitere.Add(kid);
    if (auftrag->HasHauptAuftragRef()) weitere.Add(auftrag->GetRefHauptAuftragId().ToKid());
  }
  Y_Error hinweis;
  for (const Y_ID& auftrag : weitere) {
    Y_ID letzter;
    if (!Y_VorgangManager::ErmittleLetzteAbschlagsZahlung(GetVorgang(), auftrag, letzter)) continue;
    const IBeleg* const abschlag = FindBeleg(letzter);
    Y_Kid_Set abziehende;
    if (abschlag && abschlag->GetUebNachfolgerBelegeIds(abziehende) && abziehende.IsEmpty())
      hinweis.AddTailErrKey(L"ERF_HINT_ABSCHLAG_BLEIBT_OFFEN", {abschlag->GetBelegNummer()});
  }
  YGetActiveErrorHandler().HandleHints(hinweis);
  return true;
}

bool Y_Rechnung::UebernehmeAllePositionenAusVorgBeleg(IBeleg* vorgaenger, Y_BelegListe& geaendert,
                                                      const Y_MultiState& auswahl) {
  if (vorgaenger && vorgaenger->IsAuftrag())
    return TakeAlles(*vorgaenger, geaendert, Unberechnete(*vorgaenger, *this, auswahl));
  if (!vorgaenger || !vorgaenger->IsLieferschein())
    return Y_Beleg::UebernehmeAllePositionenAusVorgBeleg(vorgaenger, geaendert, auswahl);
  // What was delivered is billed, an option too: the choice is for orders.
  Y_PosUebDatenListe auftraege = Abzurechnende(*vorgaenger, *this, &IPositionEntry::SupportsKomplettUebernahme,
                                               &IPositionEntry::GetUebergebbareStk);

  // What is billed is the order's position: if one is missing, none moves.
  for (const Y_PosUebData* auftrag : auftraege) {
    const IPositionEntry& position = *vorgaenger->GetPositionsDaten()->pFindPosition(auftrag->PosId);
    if (!YIsBestellt(position)) continue;
    const IBeleg* beleg =
        RequireBeleg([&] { return FindBeleg(position.GetVorgaengerBelegId()); }, L"ERR_LUMO_VORGAENGERBELEG_GELOESCHT");
    if (!beleg) return false;
    if (!beleg->GetPositionsDaten()->pFindPosition(position.GetVorgaengerPosId()))
      return YReportError(L"ERR_LUMO_VORGAENGERPOSITION_GELOESCHT");
  }
  // What was billed straight from the order is not asked for again.
  Lasse(auftraege, *vorgaenger, [&](const IPositionEntry& position) {
    const IBeleg* const beleg = YIsBestellt(position) ? FindBeleg(position.GetVorgaengerBelegId()) : nullptr;
    return beleg ? GetStueckeAus(*beleg->GetPositionsDaten()->pFindPosition(position.GetVorgaengerPosId()),
                                 &Y_StueckStatus::IsUebergeben, position)
                 : std::set<Y_ID>();
  });
  return TakeAlles(*vorgaenger, geaendert, auftraege);
}

bool Y_Rechnung::TrenneAllePositionenVomVorgaenger(IBeleg* vorgaenger, Y_BelegListe& geaendert, bool, bool) {
  if (!vorgaenger) return false;
  Y_PosUebDatenListe auftraege;
  for (const IPositionEntry* position : *GetPositionsDaten())
    if (position->SupportsPosUebernahme() && ComesFrom(*position, *vorgaenger) &&
        !AddVonHerkunft(auftraege, *position, *vorgaenger, &Y_PositionsStatus::GetVorgaengerStkFrom))
      return false;
  return TrennePositionenVomVorgaenger(vorgaenger, geaendert, auftraege);
}

void Y_Rechnung::Fields(Y_Fields& f) {
  Y_Beleg::Fields(f);
  if (f.Version(ClassName(), 4) < 4) SetStatusVeraltet();
  f({}, m_referenzId, 3);
}
