#include "lumo/crm/YBelegUrBelegDatenErsteller.h"

#include "lumo/documents/YHauptAuftrag.h"
#include "lumo/documents/YShortBelegListe.h"
#include "lumo/process/YIntakt.h"
#include "lumo/process/YVorgangManager.h"

Y_BelegUrBelegDatenErsteller::Y_BelegUrBelegDatenErsteller(int mode, IWorkerThread* thread)
    : Y_DataVisitor(thread, nullptr, mode) {
  CreateEigenesZiel(L"service_data");
}

bool Y_BelegUrBelegDatenErsteller::VisitBeleg(IBeleg& beleg) {
  if (beleg.IsAngebot() || beleg.IsLeistungsVerzeichnis() || beleg.IsLvAbrechnung() || beleg.IsTransferBeleg())
    return true;
  if (!Ermittle(beleg))  // the reason is a damaged one, or that there is none any more
    return YHatIntakteBezuege(beleg, GetError()) && YFail(GetError(), L"LUMO_ERR_VORGAENGERBELEG_NULL_KEY");
  // These come from what they refer to. That is in no list when it is damaged, but its process still knows its number.
  const Y_AtVKBelegArt art = beleg.GetBelegArt();
  const bool ausReferenz = art.IsValidRechnung() || art.IstBetriebsAuftrag();
  const auto referenz = ausReferenz && !HasUrBelege() ? beleg.GetShortReferenzBelegRef() : nullptr;
  return referenz ? Write({referenz->GetBelegNummer()}, referenz->GetKid()) : BelegListeToExchangeItem(m_urBelege);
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
  Y_String_Array nummern;
  for (const IBeleg* beleg : belege) nummern.AddTail(beleg->GetBelegNummer());
  return Write(nummern, belege.Anzahl() == 1 ? X_Id(belege.pFirst()->GetKid()) : X_Id());
}

bool Y_BelegUrBelegDatenErsteller::Write(const Y_String_Array& nummern, const X_Id& einziger) {
  if (!GetZiel()) return false;
  if (!nummern.IsEmpty()) m_ersteNummer = nummern.front();
  auto& item = GetZiel()->AddNew<Y_ExchangeItemClass>(L"refbeleg");
  item.AddItem(L"belegnr", TokenListToString(nummern, L"|"));
  if (!einziger.IsNull()) item.AddItem(L"belegid", einziger);
  return true;
}
