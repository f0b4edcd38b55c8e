/*
 * Adapts the general document to one that is made from a reference order, mostly by adding a step
 * before or after the base class call. Dates are copied from the reference once, after insertion,
 * and later requests to take them are answered without copying. The status is worked out from
 * piece counts over the predecessor ids, which are rebuilt on each update. Taking all positions
 * runs through the same method as taking chosen ones, so both give the hint about delivered
 * pieces. Reading older data moves dates once stored here into the planning dates.
 */
#include "lumo/documents/YBetriebsAuftrag.h"

#include "lumo/documents/YPosUebAuftraege.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/status/YBelegStatusManager.h"
#include "platform/core/YErrorHandler.h"

// The base version of TakeKopfTeil is named explicitly because the override below reports Termine
// as done without copying anything. The dates are taken even if the base insert step failed, and
// the result is true only if both succeeded. Without a reference the base result alone counts.
bool Y_BetriebsAuftrag::DoAfterInsert() {
  const bool alle = Y_Beleg::DoAfterInsert();
  IBeleg* const auftrag = GetReferenzBeleg();
  return (!auftrag || Y_Beleg::TakeKopfTeil(Y_BelegKopfTeil::Termine, *auftrag)) && alle;
}

// It has had the dates of its order from its beginning.
bool Y_BetriebsAuftrag::TakeKopfTeil(Y_BelegKopfTeil teil, IBeleg& vorgaenger) {
  return teil == Y_BelegKopfTeil::Termine || Y_Beleg::TakeKopfTeil(teil, vorgaenger);
}

bool Y_BetriebsAuftrag::ResetPlanungsTermine() { return RemoveGeplanteTermine(); }

bool Y_BetriebsAuftrag::AktualisiereStatusDaten() {
  using enum Y_StatusCounts::AT_Count;
  static constexpr int zaehler[] = {Uebergebene,
                                    Verworfene,
                                    Reservierte,
                                    Beschaffte,
                                    InBeschaffungWartende,
                                    InBeschaffungBefindliche,
                                    AusVorgaengerUebernommene,
                                    AusVorgaengerKopierte,
                                    Uebergebbare,
                                    Verwerfbare,
                                    ReUebernehmbare,
                                    Reservierbare,
                                    NeuReservierbare,
                                    Beschaffbare};
  // The list is emptied first so that repeated updates neither pile up ids nor keep those that no
  // longer apply. The reference goes in before the counted ones are collected.
  m_vorgaengerIds.RemoveAll();
  AddVorgaengerId(m_referenzId);
  CollectVorgaengerIds(Umfang::Gezaehlte);  // it may make windows of another order beside those of its reference
  // When counting fails, the method leaves before the operating status is set, but the predecessor
  // ids have already been rebuilt.
  if (!CountStuecke(zaehler)) return false;
  m_betriebsStatus = Y_BelegStatusManager::GetBetriebsStatus(m_stkZahl, m_zaehler);
  DetermineUebernahmeStatus();
  return true;
}

// Builds a complete request from the positions that pass the predicate and their transferable
// pieces, then hands it to the method below. A null predecessor gives false.
bool Y_BetriebsAuftrag::UebernehmeAllePositionenAusVorgBeleg(IBeleg* vorgaenger, Y_BelegListe& geaendert,
                                                             const Y_MultiState&) {
  return vorgaenger &&
         UebernehmePositionenAusBeleg(vorgaenger, geaendert,
                                      Y_PosUebAuftraege::Komplett(*vorgaenger, &IPositionEntry::IsAnBAUebergebbar,
                                                                  &IPositionEntry::GetAnBAUebergebbareStk));
}

// What was delivered from the stock would be made once more, which may be meant.
bool Y_BetriebsAuftrag::UebernehmePositionenAusBeleg(IBeleg* quelle, Y_BelegListe& geaendert,
                                                     const Y_PosUebDatenListe& auftraege) {
  // The names are gathered before the takeover but shown only after it has succeeded, so a failed
  // one gives no hint about delivered pieces.
  Y_String_Array gelieferte;
  for (const Y_PosUebData* auftrag : auftraege) {
    const IPositionEntry* const position =
        quelle ? quelle->GetPositionsDaten()->pFindPosition(auftrag->PosId) : nullptr;
    if (!position) continue;
    // If pieces 1, 2 and 3 exist and only 2 was delivered, a request for 1 and 2 names the
    // position, while one for 1 and 3 does not. A request adds its position once, however many of
    // its pieces were delivered.
    const std::set<Y_ID> kids = Y_PosUebAuftraege::GetStuecke(*position, &Y_StueckStatus::IsGeliefert);
    const auto geliefert = [&](const Y_PosStkUebData& stueck) { return kids.contains(stueck.Kid); };
    if (std::ranges::any_of(auftrag->Stuecke, geliefert))
      gelieferte.AddTail(Y_LumoHelper::GetPosTabEntryIdentification(position));
  }
  if (!Y_Beleg::UebernehmePositionenAusBeleg(quelle, geaendert, auftraege)) return false;
  if (!gelieferte.IsEmpty())
    YGetActiveErrorHandler().HandleHint(L"ERF_HINT_FERTIGUNG_GELIEFERTER", {TokenListToString(gelieferte, L", ")});
  return true;
}

bool Y_BetriebsAuftrag::ReUebernehmePositionenAusBeleg(IBeleg* quelle, Y_BelegListe& geaendert,
                                                       const Y_PosUebDatenListe& auftraege) {
  // Only a delivery note or an invoice as source, with a request that is not empty, reaches the
  // base class. Everything else, a null source included, returns true with nothing done.
  const bool hatZusatz = quelle && (quelle->IsLieferschein() || quelle->GetBelegArt().IsValidRechnung());
  return !hatZusatz || auftraege.IsEmpty() || Y_Beleg::ReUebernehmePositionenAusBeleg(quelle, geaendert, auftraege);
}

void Y_BetriebsAuftrag::Fields(Y_Fields& f) {
  Y_Beleg::Fields(f);
  // Each older version passes through every step whose limit lies above it: version 3 takes all
  // three, version 5 only the last, version 6 none. The reference id is handled first because the
  // step for versions below 4 needs it.
  const int version = f.Version(ClassName(), 6);
  if (version == 0) return;
  f({}, m_referenzId);
  if (version < 5) {
    Y_Termin glas, beginn;
    f({}, glas, 2);
    f({}, beginn, 3);
    GetPlanungsDaten(false).GetTermine().SetGlasLieferTermin(glas);
    GetPlanungsDaten(false).GetTermine().SetFertigungsBeginn(beginn);
  }
  if (version < 4) AddVorgaengerId(m_referenzId);
  if (version < 6) CompleteTermin(AT_BelegTermin::RolladenLieferTermin);
}

bool Y_BetriebsAuftrag::BaseDataToExchangeItem(Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info) const {
  // This number has to stay within the range that BaseDataFromExchangeItem accepts, so raising it
  // means raising the upper limit there too.
  item.AddVersionEntry(2, LowerClassName());
  return Y_Beleg::BaseDataToExchangeItem(item, info);
}

bool Y_BetriebsAuftrag::BaseDataFromExchangeItem(const Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info) {
  const int version = item.CheckVersionRange(LowerClassName(), 1, 2);
  if (version < 0 || !Y_Beleg::BaseDataFromExchangeItem(item, info)) return false;
  // Version 1 carries the two dates as separate entries, which are read after the base data;
  // version 2 skips them. If the first cannot be read, the second is not tried and the import
  // fails.
  return version > 1 || (ReadAltenTermin(item, L"lieferterminglas", &Y_BelegTerminListe::SetGlasLieferTermin) &&
                         ReadAltenTermin(item, L"fertigungsbeginn", &Y_BelegTerminListe::SetFertigungsBeginn));
}
