/*
 * Holds the examined document and its process, and knows by the kind of a document which others
 * can follow it. A setter has to succeed first, as several methods use both pointers unchecked.
 * The Visit methods choose the route and pass each document found to its Visit with this object,
 * so that the derived finder does the counting. True means that nothing failed, even if nothing
 * was visited; the first false ends the walk. Two further methods ask services for process and
 * payment data.
 */
#include "lumo/status/YPosStatusInfoErmittlerBasis.h"

#include "lumo/boq/YLvTabEntryListe.h"
#include "lumo/documents/YHauptAuftrag.h"
#include "lumo/documents/YKettenBeleg.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/process/YVorgangManager.h"
#include "lumo/services/YServiceCall.h"
#include "lumo/subentries/YPositionsListe.h"
#include "platform/trade/YYtradeModulHelper.h"

using Basis = Y_PosStatusInfoErmittlerBasis;

// A failed call replaces the earlier document, too, so nothing of a previous run remains set.
bool Basis::SetBeleg(IBeleg* beleg) {
  m_beleg = beleg;
  m_vorgang = beleg ? beleg->GetVorgang() : nullptr;
  return m_vorgang;
}

bool Basis::SetPosition(IPositionEntry* position) { return position && SetBeleg(position->GetBeleg()); }
// Only the first position is asked for its document; the caller has to see to it that the others
// share it.
bool Basis::SetPositionen(const Y_PositionsListe& positionen) { return SetPosition(positionen.pElement(0)); }
bool Basis::SetLvTabEntry(ILvTabEntry* entry) { return entry && SetBeleg(entry->GetBeleg()); }
bool Basis::SetLvTabEntries(const Y_LvTabEntryListe& entries) { return SetLvTabEntry(entries.pElement(0)); }

IBeleg* Basis::GetBeleg(const Y_ID& kid) const { return m_vorgang ? m_vorgang->GetBeleg(kid) : nullptr; }
bool Basis::IsSingleGp() const { return m_vorgang->GetAbrechnungsArt().IstSingleGp(); }

// No successor gives true, since all_of holds for an empty list.
bool Basis::VisitNachfolger(const Y_AtVKBelegArt& art, const Y_ID& vorgaenger) {
  return m_vorgang && std::ranges::all_of(YGetBelege(*m_vorgang, art, vorgaenger),
                                          [&](IBeleg* beleg) { return beleg->Visit(*this); });
}

bool Basis::VisitAuftraege(const Y_ID& vorgaenger) { return VisitNachfolger(Y_AtVKBelegArt::Auftrag(), vorgaenger); }
bool Basis::VisitBetriebsAuftraege(const Y_ID& vorgaenger) {
  return VisitNachfolger(Y_AtVKBelegArt::BetriebsAuftrag(), vorgaenger);
}
bool Basis::VisitGutschriften(const Y_ID& vorgaenger) {
  return VisitNachfolger(Y_AtVKBelegArt::Gutschrift(), vorgaenger);
}
bool Basis::VisitLieferscheine(const Y_ID& vorgaenger) {
  return VisitNachfolger(Y_AtVKBelegArt::Lieferschein(), vorgaenger);
}
bool Basis::VisitRechnungen(const Y_ID& vorgaenger) { return VisitNachfolger(Y_AtVKBelegArt::Rechnung(), vorgaenger); }

bool Basis::VisitLetzteRechnung(const Y_ID& auftrag, bool mitAbschlag) {
  if (!m_vorgang) return false;
  Y_ID letzte;
  // The order matters: the final invoice wins over a partial one, and that over a down payment.
  // One document is enough, because a link of a chain shows what those before it have billed. If
  // none is found, the result is true.
  const bool found = Y_VorgangManager::ErmittleLetzteSchlussRechnung(m_vorgang, auftrag, letzte) ||
                     Y_VorgangManager::ErmittleLetzteTeilRechnung(m_vorgang, auftrag, letzte) ||
                     (mitAbschlag && Y_VorgangManager::ErmittleLetzteAbschlagsZahlung(m_vorgang, auftrag, letzte));
  IBeleg* beleg = found ? GetBeleg(letzte) : nullptr;
  return !beleg || beleg->Visit(*this);
}

// A quote beside a main order may have gone into that, and into the orders.
bool Basis::VisitAuftragsNachfolger() {
  const Y_ID& kid = m_beleg->GetKid();
  if (m_beleg->IsAngebot() && !VisitNachfolger(Y_AtVKBelegArt::HauptAuftrag(), kid)) return false;
  // A quote takes both routes, a main order just this one. For other documents there is nothing to
  // visit.
  return !(m_beleg->IsAngebot() || m_beleg->IsHauptAuftrag()) || VisitAuftraege(kid);
}

bool Basis::VisitLieferNachfolger() {
  if (m_beleg->IsAuftrag()) return VisitLieferscheine(m_beleg->GetKid());
  // From a main order this leads only to the orders; going on to their delivery notes is left to
  // the VisitBeleg of the finder.
  return !m_beleg->IsHauptAuftrag() || VisitAuftraege(m_beleg->GetKid());
}

bool Basis::VisitRechnungsNachfolger() {
  const Y_ID& kid = m_beleg->GetKid();
  // A main order is followed to its last invoice only under SingleGp. Without it, and for other
  // kinds of document, nothing is visited.
  if (!m_beleg->IsAuftrag()) return !m_beleg->IsHauptAuftrag() || !IsSingleGp() || VisitLetzteRechnung(kid, true);
  // Plain invoices and partial ones may bill an order together. What they bill holds the down payments.
  const bool einzeln = Y_VorgangManager::IsBelegInRechnungUebergeben(m_vorgang, kid);
  return (!einzeln || VisitRechnungen(kid)) && VisitLetzteRechnung(kid, !einzeln) && VisitKettenAnderer(kid);
}

// The chain of another order bills pieces of this one, too, from a delivery note that both share.
bool Basis::VisitKettenAnderer(const Y_ID& auftrag) {
  // A set, because several links may refer to the same order, whose last invoice must count once.
  // If a partial invoice follows orders A and B but refers to A, a run for B collects A and visits
  // the last invoice of A.
  Y_Kid_Set andere;
  for (const Y_AtVKBelegArt& art :
       {Y_AtVKBelegArt::AbZahlung(), Y_AtVKBelegArt::TeilRechnung(), Y_AtVKBelegArt::SchlussRechnung()})
    for (const IBeleg* glied : YGetBelege(*m_vorgang, art, auftrag))
      if (const X_Id& referenz = glied->GetReferenzBelegId(); !referenz.IsNull() && referenz != X_Id(auftrag))
        andere.Add(referenz.ToKid());
  return std::ranges::all_of(andere, [&](const Y_ID& kid) { return VisitLetzteRechnung(kid, true); });
}

// The special pairs have to come before the list at the end, which names orders and main orders
// again. Under SingleGp a main order gives AusHauptAuftrag for an order and Rechnung for the rest;
// without it, Uebergabe. A partial invoice matches no test and gives Keine.
Basis::Herkunft Basis::GetHerkunft(const IBeleg& vorgaenger) const {
  if (vorgaenger.IsAuftrag() && m_beleg->IsLieferschein()) return Herkunft::Lieferschein;
  if (vorgaenger.IsAuftrag() && m_beleg->IsBetriebsAuftrag()) return Herkunft::BetriebsAuftrag;
  if (vorgaenger.IsHauptAuftrag() && IsSingleGp())
    return m_beleg->IsAuftrag() ? Herkunft::AusHauptAuftrag : Herkunft::Rechnung;
  if (vorgaenger.IsRechnung() || vorgaenger.IsSchlussRechnung()) return Herkunft::Gutschrift;
  const bool gibtWeiter = vorgaenger.IsAngebot() || vorgaenger.IsAuftrag() || vorgaenger.IsHauptAuftrag() ||
                          vorgaenger.IsLeistungsVerzeichnis() || vorgaenger.IsLieferschein();
  return gibtWeiter ? Herkunft::Uebergabe : Herkunft::Keine;
}

bool Basis::AskQorv(const Y_LStringW& service, const IBeleg& beleg, const Y_Kid_Set* positionen,
                    const std::function<bool(const Y_ExchangeItem*)>& read) {
  if (!m_vorgang->GetWorkSpace()) return false;
  Y_ServiceCall call(m_vorgang->GetWorkSpace(), &GetError());
  call.With(L"remove_obj_from_ws", true).With(L"belegid", beleg.GetKid()).With(L"belegnr", beleg.GetBelegNummer());
  if (positionen) positionen->ToExchangeItem(&call.GetRequest());
  const auto answer = call.Ask(Y_ServiceCall::Qorv, service);
  // Each check guards the next, so read gets the item only from an answer that is in order and
  // holds it.
  return answer && Y_YtradeModulHelper::IsServiceResultOK(answer.get(), GetError()) &&
         Y_ServiceCall::Holds(answer.get(), {L"process_data"}, &GetError()) &&
         YReadItem(answer.get(), GetError(), [&] { return read(answer->GetItem(L"process_data")); });
}

// False means that no answer came, true with an invalid info that the answer was of no use. The
// payment finder works out figures of its own only in the second case.
bool Basis::GetZahlungProzessInfo(const IBeleg& beleg, Y_ZahlungProzessInfo& info) {
  if (!m_vorgang->GetWorkSpace()) return false;
  Y_ServiceCall call(m_vorgang->GetWorkSpace(), &GetError());
  call.With(L"remove_obj_from_ws", true).With(L"id", beleg.GetKid()).With(L"key", beleg.GetBelegNummer());
  // For a link of a chain the ids of the down payments before it go along with the request.
  if (const auto* const glied = dynamic_cast<const Y_KettenBeleg*>(&beleg)) {
    Y_Kid_Array abschlaege;
    glied->GetVorgaengerAbschlagsZahlungsIds(abschlaege);
    abschlaege.ToExchangeItem(&call.GetRequest());
  }
  const auto answer = call.Ask(Y_ServiceCall::Casesvc, L"$get_beleg_zahlung_info");
  if (!answer) return false;
  if (!Y_YtradeModulHelper::IsServiceResultOK(answer.get()) || !info.FromExchangeItem(answer.get()))
    info.SetValid(false);
  return true;
}
