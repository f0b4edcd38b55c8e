/*
 * Keeps the table of a bill of quantities in step with the sums, the VAT and the handover status
 * of its document. A new table gets its formulas and its owner first, and then NachNeuerTabelle
 * works out sums, payment and status in that order. The status is recounted from the states of the
 * entries, so a change to such a state has to be followed by AktualisiereStatusDaten. Taking
 * positions back runs the base class first and then corrects the entries whose accessory sums have
 * another number of lines than before.
 */
#include "lumo/boq/YLeistungsVerzeichnis.h"

#include "lumo/boq/YLvPositionsStatus.h"
#include "lumo/boq/YLvTab.h"
#include "lumo/boq/YLvTabMwstAktualisierer.h"
#include "lumo/documents/YBelegTeil.h"
#include "lumo/documents/YPosUebAuftraege.h"
#include "lumo/entries/IPositionEntry.h"
#include "lumo/postab/YOhneWare.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/settlement/YBelegMwstWechsler.h"
#include "lumo/takeover/YLvAnteile.h"
#include "lumo/totalstable/YSumTab.h"
#include "platform/core/YErrorHandler.h"

using Lv = Y_LeistungsVerzeichnis;

Lv::Y_LeistungsVerzeichnis(const Y_ID& kid) : Y_LvBeleg(kid, Y_AtVKBelegArt::Lv()) {}
Lv::Y_LeistungsVerzeichnis(Y_VkVorgang* vorgang) : Y_LvBeleg(vorgang, Y_AtVKBelegArt::Lv()) {}
Lv::~Y_LeistungsVerzeichnis() = default;

bool Lv::InitFromVorgang(Y_VkVorgang* vorgang) {
  if (vorgang) SetOwner(vorgang);
  return vorgang && TakeVorbelegung();
}

Y_LvTab* Lv::GetLeistungsVerzeichnisDaten() const { return YGetTeil(m_lvTab, this); }
bool Lv::ContainsPositionen() const { return !GetLeistungsVerzeichnisDaten()->IsEmpty(); }

bool Lv::SetLeistungsVerzeichnisDaten(std::unique_ptr<Y_LvTab> table) {
  return SetLeistungsVerzeichnisDaten(std::move(table), m_formeln);
}
bool Lv::SetLeistungsVerzeichnisDaten(std::unique_ptr<Y_LvTab> table, const Y_LvPreisKalkSettings& formeln) {
  if (!table) return false;
  m_formeln = formeln;
  // After the swap, table holds the previous one, or null if there was none. So the old table
  // still exists when the new one takes its place, and goes only afterwards.
  m_lvTab.swap(table);
  if (table) m_lvTab->TakePlaceOf(std::move(table));
  m_lvTab->SetOwner(this);  // it may be a copy of another one's
  return NachNeuerTabelle();
}

// ---- Sums and VAT

bool Lv::AktualisiereSummenDaten() {
  Y_LvTab* const table = GetLeistungsVerzeichnisDaten();
  Y_Error error;
  // The entries are brought up to date before they are summed up. If that fails, the sums stay as
  // they were.
  return table->AktualisiereAlles() && (GetSummenDaten()->UpdatePositionsSummen(table, error) || YReportError(error));
}

bool Lv::AktualisiereMwst(const Y_ID& keinZweiter) {
  Y_LvTabMwstAktualisierer aktualisierer;
  aktualisierer.SetKeinZweiter(keinZweiter);
  return aktualisierer.DoWork(this) || YReportError(aktualisierer.GetError());
}

bool Lv::ChangeMwstKeyTo(const Y_ID& mwstKey, IWorkerThread* thread) {
  Y_BelegMwstWechsler wechsler(thread);
  return (wechsler.DoWork(this, mwstKey) || YReportError(wechsler.GetError())) && AktualisiereZahlungsDaten();
}

// ---- Status

bool Lv::AktualisiereStatusDaten() {
  // Counted afresh on each call. An entry without a state ends the count with false: the counters
  // are then incomplete, while status and date are still the old ones.
  m_stkZahl = 0;
  m_zaehler.Reset();
  bool angebrochen = false;
  for (const ILvTabEntry* const entry : *GetLeistungsVerzeichnisDaten()) {
    if (!entry->SupportsPosUebernahme()) continue;
    if (!entry->GetPosState()) return false;
    Zaehle(*entry->GetPosState(), entry->GetMenge().GetValue());
    angebrochen |= entry->IsTeilAbgewickelt();
  }

  using Status = Y_AtBelegUebernahmeStatus;
  // Say two entries counted by pieces have 5 and 7, so m_stkZahl is 12. With nothing settled the
  // status is Erfasst, with the 5 handed over TeilUebernommen, and with the 7 discarded as well
  // Abgewickelt. One entry that is partly settled forces TeilUebernommen whatever the counters
  // say. Zero is tested first, so an empty bill is Erfasst although 0 >= 0.
  const int erledigt = m_zaehler[Y_StatusCounts::Verworfene] + m_zaehler[Y_StatusCounts::Uebergebene];
  Status status = Status::TeilUebernommen();
  if (!angebrochen && erledigt == 0) status = Status::Erfasst();
  else if (!angebrochen && erledigt >= m_stkZahl) status = Status::Abgewickelt();
  // Compared before the new status is stored: a recount that ends in the same status keeps its
  // date.
  if (status == Status::Erfasst()) m_uebernahmeDatum = {};
  else if (status != m_uebernahmeStatus) m_uebernahmeDatum = Y_Date::GetCurrentDate();
  m_uebernahmeStatus = status;
  return true;
}

namespace {
struct Summiertes {
  int Zeilen = 0;
  double Menge = 0;
};
// By the id of the accessory sum: how many lines it refers to, and its quantity per piece. Sums
// whose predecessor is no entry of this table are left out.
std::map<Y_ID, Summiertes> GetSummiertes(const IBeleg& beleg, const Y_LvTab& lvTab) {
  std::map<Y_ID, Summiertes> summen;
  for (const IPositionEntry* const position : *beleg.GetPositionsDaten()) {
    const ILvTabEntry* const entry =
        position->IsSumZubehoerEntry() ? lvTab.pFindKey(position->GetVorgaengerPosId()) : nullptr;
    if (Y_Kid_Array zeilen; entry && position->GetPosBezugsListe(zeilen))
      summen[position->GetKid()] = {zeilen.Anzahl(), YGetMengeJeStueck(*position, *entry)};
  }
  return summen;
}
}  // namespace

bool Lv::ReUebernehmePositionenAusBeleg(IBeleg* quelle, Y_BelegListe& geaendert, const Y_PosUebDatenListe& auftraege) {
  const Y_LvTab& lvTab = *GetLeistungsVerzeichnisDaten();
  // Has to be taken before the base class runs, since that changes the source. A null source gives
  // an empty map and so returns before it is dereferenced below.
  const auto vorher = quelle ? GetSummiertes(*quelle, lvTab) : std::map<Y_ID, Summiertes>();
  if (!Y_LvBeleg::ReUebernehmePositionenAusBeleg(quelle, geaendert, auftraege)) return false;
  if (vorher.empty()) return true;
  Y_PosUebDatenListe leere;
  for (const auto& [kid, jetzt] : GetSummiertes(*quelle, lvTab)) {
    const auto davor = vorher.find(kid);
    if (davor == vorher.end() || jetzt.Zeilen == davor->second.Zeilen) continue;
    const IPositionEntry& summe = *quelle->GetPositionsDaten()->pFindPosition(kid);
    ILvTabEntry* const entry = lvTab.pFindKey(summe.GetVorgaengerPosId());
    // A sum left empty is given back as a whole, in a second pass of the base class after the
    // loop. Otherwise the entry gets back the difference: a quantity of 6 before and 4 now returns
    // 2.
    if (YIsLeereSumme(summe)) Y_PosUebAuftraege::AddRueckgabeAnLv(leere, summe, *this);
    else
      entry->SetState(
          entry->GetPosState()->CreateStateForDestAfterReUebernahme(davor->second.Menge - jetzt.Menge, NoError()));
  }
  // The states were changed after the base class had done its work, so the status is counted
  // again.
  return (leere.IsEmpty() || Y_LvBeleg::ReUebernehmePositionenAusBeleg(quelle, geaendert, leere)) &&
         AktualisiereStatusDaten();
}

// By pieces, or the whole entry as one
void Lv::Zaehle(const Y_LvPositionsStatus& status, double menge) {
  // An entry of 8 pieces with 3 handed over adds 8 to the total and 3 to that counter. One that is
  // not counted by pieces adds 1 to the total, whatever its quantity, and 0 or 1 to the others.
  // The sum is formed as a double, so the addition itself cannot overflow an int.
  const auto zaehle = [&](int& zaehler, double stuecke, bool ganz) {
    const int weitere = status.IsStkBasiert() ? Y_LvPositionsStatus::AlsStuecke(stuecke) : ganz;
    zaehler = Y_LvPositionsStatus::AlsStuecke(double(zaehler) + weitere);
  };
  zaehle(m_stkZahl, menge, true);
  zaehle(m_zaehler[Y_StatusCounts::Uebergebene], status.GetUebergebeneMenge(), status.IsUebergeben(menge));
  zaehle(m_zaehler[Y_StatusCounts::ReUebernehmbare], status.GetUebergebeneMenge(), status.IsUebergeben(menge));
  zaehle(m_zaehler[Y_StatusCounts::Verworfene], status.GetVerworfeneMenge(menge), status.IsKomplettVerworfen());
  zaehle(m_zaehler[Y_StatusCounts::Uebergebbare], status.GetUebergebbareMenge(menge), status.IsUebergebbar(menge));
  zaehle(m_zaehler[Y_StatusCounts::Verwerfbare], status.GetVerwerfbareMenge(menge), status.IsVerwerfbar(menge));
}

// ---- Copies and stored forms

void Lv::CopyBaseDataFrom(const Y_Beleg& other) {
  Y_LvBeleg::CopyBaseDataFrom(other);
  m_lvTab = other.GetLeistungsVerzeichnis()->GetLeistungsVerzeichnisDaten()->CreateCopy(this);
}

void Lv::TabellenFields(Y_Fields& f) { YTeilField(f, m_lvTab, this); }
bool Lv::TabelleToItem(Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info) const {
  return GetLeistungsVerzeichnisDaten()->ToExchangeItem(&item, info);
}
bool Lv::TabelleFromItem(const Y_ExchangeItem& item, Y_ExchangeContainerInfo* info) {
  return GetLeistungsVerzeichnisDaten()->FromExchangeItem(&item, info);
}
