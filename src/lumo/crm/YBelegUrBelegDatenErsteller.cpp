#include "lumo/crm/YBelegUrBelegDatenErsteller.h"

#include "lumo/documents/YHauptAuftrag.h"
#include "lumo/process/YVorgangManager.h"

Y_BelegUrBelegDatenErsteller::Y_BelegUrBelegDatenErsteller(int mode, IWorkerThread* thread)
    : Y_DataVisitor(thread, nullptr, mode) {
  CreateEigenesZiel(L"service_data");
}

bool Y_BelegUrBelegDatenErsteller::VisitBeleg(IBeleg& beleg) {
  if (beleg.IsAngebot() || beleg.IsLeistungsVerzeichnis() || beleg.IsLvAbrechnung() || beleg.IsTransferBeleg())
    return true;
  return Ermittle(beleg) && BelegListeToExchangeItem(m_urBelege);
}

bool Y_BelegUrBelegDatenErsteller::Ermittle(IBeleg& beleg) {
  using Manager = Y_VorgangManager;
  const auto by = [&](auto finder, const auto* ziel) { return finder(ziel, beleg.GetVorgang(), m_urBelege); };
  const auto only = [&](IBeleg* urBeleg) {
    m_urBelege.AddTail(urBeleg);
    return true;
  };
  const Y_AtVKBelegArt art = beleg.GetBelegArt();
  if (art.IstAuftrag() && m_mode & AusHauptAuftrag) return only(beleg.GetRefHauptAuftrag());
  if (art.IstRechnung() && beleg.HasReferenzBeleg()) return only(beleg.GetReferenzBeleg());
  if (art.IstAuftrag()) return by(Manager::ErmittleInAuftragUebernommeneAngebote, beleg.GetAuftrag());
  if (art.IstHauptAuftrag()) return by(Manager::ErmittleInHauptAuftragUebernommeneAngebote, beleg.GetHauptAuftrag());
  if (art.IstBetriebsAuftrag())
    return by(Manager::ErmittleInBetriebsAuftragUebernommeneAuftraege, beleg.GetBetriebsAuftrag());
  if (art.IstLieferschein()) return by(Manager::ErmittleInLieferscheinUebernommeneAuftraege, beleg.GetLieferschein());
  if (art.IstRechnung()) return by(Manager::ErmittleInRechnungUebernommeneAuftraege, beleg.GetRechnung());
  if (art.IstAbZahlung())
    return by(Manager::ErmittleInAbschlagsZahlungUebernommeneAuftraege, beleg.GetAbschlagsZahlung());
  if (art.IstGutschrift()) return by(Manager::ErmittleInGutschriftUebernommeneAuftraege, beleg.GetGutschrift());
  if (art.IstTeilRechnung()) return by(Manager::ErmittleInTeilRechnungUebernommeneAuftraege, beleg.GetTeilRechnung());
  if (art.IstSchlussRechnung())
    return by(Manager::ErmittleInSchlussRechnungUebernommeneAuftraege, beleg.GetSchlussRechnung());
  if (art.IstBuergschaft())
    return by(Manager::ErmittleInBuergschaftsRechnungUebernommeneAuftraege, beleg.GetBuergschaftsRechnung());
  return by(Manager::ErmittleInVertragUebernommeneAuftraege, beleg.GetVertrag());
}

bool Y_BelegUrBelegDatenErsteller::BelegListeToExchangeItem(const Y_BelegListe& belege) {
  if (!GetZiel()) return false;
  Y_String_Array nummern;
  for (const IBeleg* beleg : belege) nummern.AddTail(beleg->GetBelegNummer());
  auto& item = GetZiel()->AddNew<Y_ExchangeItemClass>(L"refbeleg");
  item.AddItem(L"belegnr", TokenListToString(nummern, L'|'));
  if (belege.Anzahl() == 1) item.AddItem(L"belegid", belege.pFirst()->GetKid());
  return true;
}
