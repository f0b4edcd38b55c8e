/*
 * Takes a quote through its life: it takes over positions from a predecessor, discards and
 * reactivates pieces, recounts them, and reads and writes the document. The follow-up date is held
 * in the planning data, not in the quote. Older formats that carry it as a value of the quote have
 * it moved there on reading, so GetNachfassTermin needs to look in one place.
 */
#include "lumo/documents/YAngebot.h"

#include "lumo/documents/YPosUebAuftraege.h"
#include "lumo/status/YPositionsStatusManager.h"
#include "platform/appfw/YRequired.h"

using Manager = Y_PositionsStatusManager;

Y_Termin Y_Angebot::GetNachfassTermin() const { return GetPlanungsDaten(false).GetTermine().GetNachfassTermin(); }

bool Y_Angebot::GetUebNachfolgerBelegeIds(Y_Kid_Set& belege) const {
  return SearchNachfolger(belege, [](const Y_AtVKBelegArt& art) { return art.IstAuftrag(); });
}

// Of an inquiry that was taken in part, what is here already stays as it is.
bool Y_Angebot::UebernehmeAllePositionenAusVorgBeleg(IBeleg* vorgaenger, Y_BelegListe& geaendert,
                                                     const Y_MultiState& auswahl) {
  // The base class handles null as well as a predecessor in the state IsErfasst; the filter below
  // is for the rest.
  if (!vorgaenger || vorgaenger->GetUebernahmeStatus().IsErfasst())
    return Y_Beleg::UebernehmeAllePositionenAusVorgBeleg(vorgaenger, geaendert, auswahl);
  Y_PosUebDatenListe rest;
  // An entry with PosUebernahme goes on if it still lists pieces, any other if its position is not
  // here yet. Of such others with the ids 1, 2 and 3, where 2 is already here, 1 and 3 are taken.
  for (const Y_PosUebData* auftrag : Y_PosUebAuftraege::Gewaehlte(*vorgaenger, auswahl))
    if (auftrag->PosUebernahme ? !auftrag->Stuecke.IsEmpty() : !GetPositionsDaten()->pFindPosition(auftrag->PosId))
      rest.AddTail(*auftrag);
  return TakeAlles(*vorgaenger, geaendert, rest);
}

bool Y_Angebot::SetStateAfterAbSchluss() {
  return SwitchStatus(Manager::IsVerwerfbar, Manager::CreateStateAfterVerwerfenInAngebot);
}
bool Y_Angebot::SetStateAfterReaktivierung() {
  return SwitchStatus(Manager::IsReaktivierbar, Manager::CreateStateAfterReaktivierungInAngebot);
}

bool Y_Angebot::AktualisiereStatusDaten() {
  using enum Y_StatusCounts::AT_Count;
  static constexpr int zaehler[] = {Uebergebene,           Verworfene,   AusVorgaengerUebernommene,
                                    AusVorgaengerKopierte, Uebergebbare, Verwerfbare,
                                    ReUebernehmbare};
  // Emptied before the ids are collected again, or a predecessor that no longer applies would stay
  // in the set.
  m_vorgaengerIds.RemoveAll();
  CollectLvIds();
  // Counting comes first, and if either step fails the remaining ones are left out.
  if (!CountStuecke(zaehler, Umfang::Alle) || !DetermineActivities()) return false;
  CountHerkunftDerUebrigen();
  DetermineUebernahmeStatus();
  return true;
}

bool Y_Angebot::AddUebPosDataForRueckUebergabe(const IPositionEntry& position, const IBeleg& vorgaenger,
                                               Y_PosUebDatenListe& auftraege) const {
  Y_PosUebAuftraege::AddRueckgabeAnLv(auftraege, position, vorgaenger);
  return true;
}

void Y_Angebot::Fields(Y_Fields& f) {
  Y_Beleg::Fields(f);
  if (f.Version(ClassName(), 4) == 2) {  // the only one with a date of its own
    Y_Termin nachfassen;
    f({}, nachfassen);
    // Handed on from the local at once, as the quote has no field for it.
    GetPlanungsDaten(false).GetTermine().SetNachfassTermin(nachfassen);
  }
  f({}, m_transferNote, 4);
}

bool Y_Angebot::BaseDataToExchangeItem(Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info) const {
  item.AddVersionEntry(2, LowerClassName());
  if (!Y_Beleg::BaseDataToExchangeItem(item, info)) return false;
  item.AddItem(L"transferbelegnote", m_transferNote);
  return true;
}

bool Y_Angebot::BaseDataFromExchangeItem(const Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info) {
  const int version = item.CheckVersionRange(LowerClassName(), 1, 2);
  // A negative version means one outside 1 to 2; nothing is read then.
  if (version < 0 || !Y_Beleg::BaseDataFromExchangeItem(item, info)) return false;
  YReadValue(item, L"transferbelegnote", m_transferNote);
  // Version 2, which is what gets written above, ends here with true. Version 1 still has the date
  // under its own name, and its result decides.
  return version > 1 || ReadAltenTermin(item, L"nachfasstermin", &Y_BelegTerminListe::SetNachfassTermin);
}
