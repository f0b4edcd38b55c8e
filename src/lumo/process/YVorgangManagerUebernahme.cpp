// Where positions can be taken from, and where they have gone.
#include <unordered_map>
#include <unordered_set>

#include "lumo/documents/YAbschlagsZahlung.h"
#include "lumo/documents/YAuftrag.h"
#include "lumo/documents/YBelegListe.h"
#include "lumo/documents/YBetriebsAuftrag.h"
#include "lumo/documents/YBuergschaftsRechnung.h"
#include "lumo/documents/YGutschrift.h"
#include "lumo/documents/YHauptAuftrag.h"
#include "lumo/documents/YLieferschein.h"
#include "lumo/documents/YRechnung.h"
#include "lumo/documents/YSchlussRechnung.h"
#include "lumo/documents/YTeilRechnung.h"
#include "lumo/documents/YVertrag.h"
#include "lumo/entries/IPositionEntry.h"
#include "lumo/postab/YOhneWare.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/process/YVorgangManager.h"
#include "lumo/status/YPositionsStatus.h"
#include "platform/trade/YAtVkBelegKomponente.h"

namespace {
using Ref = Y_Ref1To1Beleg;
using Art = Y_AtVKBelegArt;
using Manager = Y_VorgangManager;
using Vorgang = Y_VorgangManager::Vorgang;
using Folge = Y_VorgangManager::Folge;

// The live references of a kind that pass a test.
template <class Test>
std::vector<Ref*> Select(Vorgang vorgang, const Art& art, Test test) {
  // Raw pointers into the process: the vector owns nothing, so it must not outlive the references
  // it was selected from.
  std::vector<Ref*> refs;
  // A null process gives an empty result. ErmittleInHauptAuftragUebernehmbareBelege relies on
  // this, as it selects before it checks its arguments.
  if (!vorgang) return refs;
  // The kind is compared first, so the test sees references of that kind only. std::invoke lets
  // callers pass a lambda or a member function such as &Ref::IsAktiv.
  for (Ref* ref : vorgang->GetStatusIterator())
    if (ref->GetBelegArt() == art && std::invoke(test, *ref)) refs.push_back(ref);
  return refs;
}

// Without any reference the kid keeps its old value, so callers must look at the return value
// before they use it.
bool FirstKid(const std::vector<Ref*>& refs, Y_ID& kid) {
  if (!refs.empty()) kid = refs.front()->GetKid();
  return !refs.empty();
}

// Null when the target names no reference document. The const_cast is there because the lists hand
// out changeable documents while the getter returns a const one.
IBeleg* ReferenzOf(const IBeleg& beleg) {  // a document of the process, which the caller may change
  return beleg.HasReferenzBeleg() ? const_cast<IBeleg*>(beleg.GetReferenzBeleg()) : nullptr;
}

// Appends without duplicates: the set starts with the kids already in the list and grows with each
// document added. Two references to one document, or one that is listed already, therefore add
// nothing. A reference that yields no object is skipped before its kid is asked for.
void Add(Vorgang vorgang, const std::vector<Ref*>& refs, Y_BelegListe& belege) {
  std::unordered_set<Y_ID> vorhandene;
  for (const IBeleg* beleg : belege) vorhandene.insert(beleg->GetKid());
  for (Ref* ref : refs)
    if (IBeleg* const beleg = ref->GetObj(vorgang); beleg && vorhandene.insert(beleg->GetKid()).second)
      belege.AddTail(beleg);
}

// The finders of sources put them in place of what the list holds.
bool Offer(Vorgang vorgang, Y_BelegListe& belege, const std::vector<Ref*>& quellen) {
  // True even if nothing is found: an empty list means that there is no source, while false is
  // kept for missing arguments. As the old content goes, sources of several kinds have to be
  // gathered before one single call.
  belege.RemoveAll();
  Add(vorgang, quellen, belege);
  belege.SetSortByBelegNummer();
  return true;
}

// The short circuit matters: with a null target or process nothing is selected and the list of the
// caller is left alone.
template <class Test>
bool OfferAll(const IBeleg* ziel, Vorgang vorgang, Y_BelegListe& belege, const Art& art, Test test) {
  return ziel && vorgang && Offer(vorgang, belege, Select(vorgang, art, test));
}

// The counterpart of OfferAll for a single candidate. The list ends up with one document or none,
// and a candidate that is null or fails the test still gives true.
template <class Test>
bool OfferOne(const IBeleg* ziel, Vorgang vorgang, Y_BelegListe& belege, IBeleg* quelle, Test test) {
  if (!ziel || !vorgang) return false;
  belege.RemoveAll();
  if (quelle && test(*quelle)) belege.AddTail(quelle);
  return true;
}

// These tests are shared by finders that work on documents and on references. IsOffen is generic
// for that reason: OfferAll hands it a Ref, OfferOne an IBeleg.
constexpr auto Always = [](const IBeleg&) { return true; };
constexpr auto IsOffen = [](const auto& beleg) { return !beleg.GetUebernahmeStatus().IsAbgewickelt(); };

// The target is checked before ReferenzOf dereferences it. A target without a reference document
// gives false, but only after OfferOne has emptied the list, so false does not mean here that the
// list is unchanged.
template <class Test>
bool OfferReferenz(const IBeleg* ziel, Vorgang vorgang, Y_BelegListe& belege, Test test) {
  return ziel && OfferOne(ziel, vorgang, belege, ReferenzOf(*ziel), test) && ziel->HasReferenzBeleg();
}

// An order counts as free of a chain if neither an AbZahlung nor a TeilRechnung relates to it. A
// SchlussRechnung is not asked for.
bool IsOhneAbschlag(Folge folge, const Ref& auftrag) {
  return !Manager::IsBelegInAbschlagsZahlungOderTeilRechnungUebergeben(folge, auftrag.GetKid());
}

// The chain of another order can bill it too, from a delivery note that both share.
bool HatBerechnetePositionen(Folge folge, const Ref& auftrag) {
  // These are looked up as successors of the order, whereas IsOhneAbschlag asks for the invoices
  // that relate to it.
  const Art arten[] = {Art::Rechnung(), Art::AbZahlung(), Art::TeilRechnung(), Art::SchlussRechnung()};
  return std::ranges::any_of(arten,
                             [&](const Art& art) { return !folge.GetNachfolger(auftrag.GetKid(), art).empty(); });
}

// Both lookups are needed: one finds invoices that took something from this order, the other a
// chain that has this order behind it. The contract finders accept an order only if both come back
// empty.
bool IsUnberechnet(Folge folge, const Ref& auftrag) {
  return !HatBerechnetePositionen(folge, auftrag) && IsOhneAbschlag(folge, auftrag);
}

// Of goods: a text has a piece too, which nobody bills. With a source, among what came from there.
template <class Test>
bool HatStueck(Vorgang vorgang, Ref& ref, Test test, const X_Id& quelle = {}) {
  // A position counts if it is of goods, has a state and passes the source filter; one matching
  // piece among such positions is enough. The default quelle is null, which switches the filter
  // off.
  const IBeleg* const beleg = ref.GetObj(vorgang);
  return beleg && std::ranges::any_of(*beleg->GetPositionsDaten(), [&](const IPositionEntry* position) {
           return !YIsOhneWare(*position) && position->GetPosState() &&
                  (quelle.IsNull() || position->GetVorgaengerBelegId() == quelle.ToKid()) &&
                  std::ranges::any_of(position->GetPosState()->GetConstIterator(), test);
         });
}

// An order is billed by contracts or by invoices. A delivery note that it shares with another order can bring it into
// both: invoices then bill what is in no contract.
bool HatNurVertraege(Folge folge, Ref& auftrag) {
  // Without a contract the answer is false at once. With a contract and no invoice it is true.
  // With both, it is true only if no piece is left that can be passed on and is in no contract: a
  // single such piece makes it false, and OfferForRechnung may still offer the order.
  if (!Manager::IsBelegInVertragUebergeben(folge, auftrag.GetKid())) return false;
  return !HatBerechnetePositionen(folge, auftrag) || !HatStueck(folge.GetVorgang(), auftrag, [](const auto& stueck) {
    return stueck.IsUebergebbar() && !stueck.IsAnVertragUebergeben();
  });
}

Y_Kid_Set GetKids(const std::vector<Ref*>& refs) {
  std::vector<Y_ID> kids;
  for (const Ref* ref : refs) kids.push_back(ref->GetKid());
  return Y_Kid_Set(kids);
}

// Orders, and the delivery notes that come from them or from nowhere. An object process that is billed as a whole adds
// none: the list of the caller stays as it is.
bool OfferForRechnung(const IBeleg* ziel, Vorgang vorgang, Y_BelegListe& belege, bool komplett) {
  if (!ziel || !vorgang) return false;
  if (vorgang->ContainsHauptAuftrag() && vorgang->GetAbrechnungsArt().IstSingleGp()) return true;
  const Y_BelegFolge folge(vorgang);
  // The complete takeover wants sources whose transfer status is still IsErfasst; the ordinary one
  // is content with any that is active. The same test serves orders and delivery notes.
  const auto istFrei = [&](const Ref& ref) { return komplett ? ref.GetUebernahmeStatus().IsErfasst() : ref.IsAktiv(); };
  const auto hatKette = [&](const Ref& auftrag) { return !IsOhneAbschlag(folge, auftrag); };
  // The list starts with orders that no chain relates to, that are free, and that still have
  // something for an invoice. Orders with a chain are left to OfferForKette, which works from the
  // reference document.
  std::vector<Ref*> quellen = Select(vorgang, Art::Auftrag(), [&](Ref& auftrag) {
    return !hatKette(auftrag) && istFrei(auftrag) && !HatNurVertraege(folge, auftrag);
  });
  // The kids must be taken before the next step removes orders from quellen. A delivery note is
  // judged by whether its order was acceptable, not by whether the order itself stays in the list.
  const Y_Kid_Set angebotene = GetKids(quellen), mitKette = GetKids(Select(vorgang, Art::Auftrag(), hatKette));
  // In a complete takeover, an order with any delivery is represented by its notes. With A
  // undelivered and B partly delivered, both acceptable, A stays, B goes, and the free notes of B
  // are still added below because B is in angebotene.
  if (komplett) std::erase_if(quellen, [](const Ref* ref) { return !ref->GetLieferStatus().IsNichtGeliefert(); });
  for (Ref* schein : Select(vorgang, Art::Lieferschein(), istFrei)) {
    // A note can have several predecessors, so it is enough that one of them is in the set asked
    // for.
    const Y_Kid_Set davor = schein->GetVorgaengerIds(vorgang);
    const auto folgtEinemDer = [&](const Y_Kid_Set& auftraege) {
      return std::ranges::any_of(davor, [&](const Y_ID& kid) { return auftraege.Contains(kid); });
    };
    // Three ways in: the note follows an acceptable order, it has no predecessor, or, outside the
    // complete takeover, YHatZusatz holds for it and none of its orders has a chain. The first way
    // wins: a note shared by an acceptable order and one with a chain is offered.
    if (folgtEinemDer(angebotene) || schein->GetAnzVorgBelege() < 1 ||
        (!komplett && !folgtEinemDer(mitKette) && YHatZusatz(vorgang, *schein)))
      quellen.push_back(schein);
  }
  return Offer(vorgang, belege, quellen);
}

// The reference document, and what was ordered and delivered from it. Once the chain has gone past the target, nothing
// is added, as above.
bool OfferForKette(const IBeleg* ziel, Vorgang vorgang, Y_BelegListe& belege, bool (*istVorbei)(Folge, const Y_ID&)) {
  // The target and the process are both checked before ReferenzOf runs. A target without a
  // reference document gives false, and here the list is still untouched.
  IBeleg* const referenz = ziel && vorgang ? ReferenzOf(*ziel) : nullptr;
  if (!referenz) return false;
  const Y_BelegFolge folge(vorgang);
  // The test is optional: the finder for the SchlussRechnung passes null and never stops here. The
  // result is true, since having nothing to add is no failure.
  if (istVorbei && istVorbei(folge, referenz->GetKid())) return true;
  const Y_AtVorgangAbrechnungsArt& art = vorgang->GetAbrechnungsArt();
  // Decides how deep the search goes. If true, the orders that follow the reference are collected
  // first and then the notes of each; otherwise the notes follow the reference directly.
  const bool vomHauptAuftrag = vorgang->ContainsHauptAuftrag() && (art.IstSingleGp() || art.IstErwerber());
  belege.RemoveAll();
  belege.AddTail(referenz);
  for (Ref* ref : folge.GetNachfolger(referenz->GetKid(), vomHauptAuftrag ? Art::Auftrag() : Art::Lieferschein())) {
    // Skipping an inactive order also skips the delivery notes below it, as they are only reached
    // through it.
    if (!ref->IsAktiv()) continue;
    belege.AddIfNew(ref->GetObj(vorgang));
    if (vomHauptAuftrag) Add(vorgang, folge.GetNachfolger(ref->GetKid(), Art::Lieferschein()), belege);
  }
  const auto hatZusatz = [&](Ref& schein) { return YHatZusatz(vorgang, schein); };
  // These notes come from the whole process, whether they follow the reference or not, and without
  // the test for IsAktiv. Add drops those which the loop has already found.
  if (vomHauptAuftrag) Add(vorgang, Select(vorgang, Art::Lieferschein(), hatZusatz), belege);
  belege.SetSortByBelegNummer();
  return true;
}

// Unlike the Offer functions, the Add functions keep what the list holds, so several calls can
// fill one list. The result tells only that both arguments were there, not that a document was
// added.
bool AddReferenz(const IBeleg* ziel, Vorgang vorgang, Y_BelegListe& belege) {
  if (ziel && vorgang) belege.AddIfNew(ReferenzOf(*ziel));
  return ziel && vorgang;
}

// Goes by the predecessor ids of the target itself. Ids that the process cannot resolve and
// documents of another kind are passed over, and finding none still gives true.
bool AddVorgaenger(const IBeleg* ziel, Vorgang vorgang, Y_BelegListe& belege, const Art& art) {
  if (!ziel || !vorgang) return false;
  for (const Y_ID& kid : ziel->GetVorgaengerBelegIds())
    if (IBeleg* const beleg = vorgang->GetBeleg(kid); beleg && beleg->GetBelegArt() == art) belege.AddIfNew(beleg);
  return true;
}

bool AddNachfolgerOfPosition(const IPositionEntry* position, Folge folge, Y_BelegListe& belege, const Art& art) {
  // Missing input is a failure, but a position that belongs to no document is not: nothing can
  // have followed it, so the next line answers true with the list unchanged.
  if (!position || !folge.GetVorgang() || !position->GetPosTab()) return false;
  if (!position->GetBeleg()) return true;
  const Y_ID quelle = position->GetBeleg()->GetKid();
  // Who takes the rest of a document gets its other positions, too, without any piece.
  const auto hatStueckeDavon = [&](const IPositionEntry* dort) {
    // Position and document must both match, because the successor may hold positions from several
    // sources. The count then rules out a position that was carried along with 0 pieces.
    return dort->GetVorgaengerPosId() == position->GetKid() && dort->GetVorgaengerBelegId() == quelle &&
           dort->GetAusVorgaengerUebernommeneStkZahl() > 0;
  };
  for (Ref* ref : folge.GetNachfolger(quelle, art))
    if (IBeleg* const beleg = ref->GetObj(folge.GetVorgang());
        beleg && std::ranges::any_of(*beleg->GetPositionsDaten(), hatStueckeDavon))
      belege.AddIfNew(beleg);
  return true;
}

// Only meaningful if vorgaenger is the document that the position came from: the id is looked up
// in the table of that document alone. Null if there is no table or no such position.
const IPositionEntry* FindVorgaengerPosition(const IBeleg& vorgaenger, const IPositionEntry& position) {
  const Y_PosTab* const posTab = vorgaenger.GetPositionsDaten();
  return posTab ? posTab->pFindPosition(position.GetVorgaengerPosId()) : nullptr;
}

// What an invoice bills: its position may have other pieces in the order, which were delivered and billed by
// themselves.
struct BerechneteStuecke {
  Y_Kid_Array quellen;  // in the order of the positions: orders, and what had something on top of them
  std::unordered_map<Y_ID, std::unordered_set<Y_ID>> dort;  // by source: the copy of an order has the same ones

  bool Add(const IPositionEntry& position, const Y_VkVorgang& vorgang) {
    // Ids of the pieces that this position takes over for the first time, named as in the source.
    // If none remain, for instance because all were copied along a chain, the position adds no
    // source and counts as handled.
    std::unordered_set<Y_ID> neue;
    for (const Y_StueckStatus& stueck : position.GetPosState()->GetConstIterator())
      if (stueck.IsAusVorgUebernommen() && !stueck.IsAusTRKopiert())  // a chain shows again what it has billed before
        neue.insert(stueck.GetVorgKid().ToKid());
    const IBeleg* const quelle = neue.empty() ? nullptr : vorgang.GetBeleg(position.GetVorgaengerBelegId());
    if (!quelle || quelle->IsHauptAuftrag()) return true;
    if (!quelle->IsLieferschein() && !quelle->IsBetriebsAuftrag()) {  // earlier versions named the lot
      const IPositionEntry* const bestellte = quelle->IsAuftrag() ? FindVorgaengerPosition(*quelle, position) : nullptr;
      if (!bestellte || bestellte->GetLieferStatus().IsNichtGeliefert()) return bestellte;
    }
    // Reached for a delivery note, a BetriebsAuftrag, or an order whose position has been
    // delivered at least in part. An undelivered order position was left out above with true; an
    // order without the position, or a source of another kind, gave false.
    quellen.AddIfNew(quelle->GetKid());
    // Several positions can come from one source, so their ids are joined. They stay apart by
    // source because equal ids in an order and in its copy would otherwise match notes of the
    // wrong one.
    dort[quelle->GetKid()].merge(neue);
    return true;
  }
};

// Works in two passes: first the billed pieces are gathered by source, then the notes that hold
// those pieces are looked up. The process must not be null; both callers check it.
bool AddLieferscheine(std::span<const IPositionEntry* const> positionen, Folge folge, Y_BelegListe& belege) {
  const Y_VkVorgang& vorgang = *folge.GetVorgang();
  BerechneteStuecke berechnete;
  // all_of stops at the first position that cannot be resolved. The sources gathered up to then
  // are still worked through, so false can come with notes added to the list.
  const bool ok =
      std::ranges::all_of(positionen, [&](const auto* position) { return berechnete.Add(*position, vorgang); });
  for (const Y_ID& kid : berechnete.quellen) {
    // Compares single pieces, not just positions. If an order position has pieces 1 to 10, with 1
    // to 4 in note A and 5 to 10 in note B, an invoice over 1 to 4 finds A only.
    const auto istBerechnet = [&](const Y_StueckStatus& stueck) {
      return stueck.IsAusVorgUebernommen() && berechnete.dort[kid].contains(stueck.GetVorgKid().ToKid());
    };
    // An invoice taken straight from a delivery note has that note as its source, so the note is
    // added itself. The lookup cannot come back null, as Add recorded only kids that it had
    // resolved in this same process.
    if (IBeleg* const quelle = vorgang.GetBeleg(kid); quelle->IsLieferschein()) belege.AddIfNew(quelle);
    for (Ref* ref : folge.GetNachfolger(kid, Art::Lieferschein()))
      if (HatStueck(&vorgang, *ref, istBerechnet, kid)) belege.AddIfNew(ref->GetObj(&vorgang));
  }
  return ok;
}

bool AddLieferscheineFuer(const IBeleg* rechnung, Vorgang vorgang, Y_BelegListe& belege) {
  // A document without a position table gives false; one whose table has no position taken over
  // gives true and adds nothing.
  if (!rechnung || !vorgang || !rechnung->GetPositionsDaten()) return false;
  // Positions entered in the invoice itself have no source and are left out before the search.
  std::vector<const IPositionEntry*> uebernommene;
  std::ranges::copy_if(*rechnung->GetPositionsDaten(), std::back_inserter(uebernommene),
                       &IPositionEntry::IsAusVorgBelegUebernommen);
  return AddLieferscheine(uebernommene, Y_BelegFolge(vorgang), belege);
}
}  // namespace

// ---- Whether a document was passed on

#define Y_FRAGE(Name, Suche, Zielart) \
  bool Manager::Name(Folge folge, const Y_ID& beleg) { return !folge.Suche(beleg, Art::Zielart()).empty(); }
// Two lookups stand behind these questions. GetNachfolger finds what directly took over from the
// document; GetBezogene, used for the four kinds from AbZahlung on, finds invoices further down
// the chain too, with the order behind them as the key.
Y_FRAGE(IsBelegInAngebotUebergeben, GetNachfolger, Angebot)
Y_FRAGE(IsBelegInBetriebsAuftragUebergeben, GetNachfolger, BetriebsAuftrag)
Y_FRAGE(IsBelegInGutschriftUebergeben, GetNachfolger, Gutschrift)
Y_FRAGE(IsBelegInHauptAuftragUebergeben, GetNachfolger, HauptAuftrag)
Y_FRAGE(IsBelegInLieferscheinUebergeben, GetNachfolger, Lieferschein)
Y_FRAGE(IsBelegInRechnungUebergeben, GetNachfolger, Rechnung)
Y_FRAGE(IsBelegInVertragUebergeben, GetNachfolger, Vertrag)
Y_FRAGE(IsBelegInAbschlagsZahlungUebergeben, GetBezogene, AbZahlung)
Y_FRAGE(IsBelegInBuergschaftsRechnungUebergeben, GetBezogene, Buergschaft)
Y_FRAGE(IsBelegInSchlussRechnungUebergeben, GetBezogene, SchlussRechnung)
Y_FRAGE(IsBelegInTeilRechnungUebergeben, GetBezogene, TeilRechnung)
#undef Y_FRAGE

bool Manager::IsBelegInLieferscheinMitmehrerenVorgaengernUebergeben(Folge folge, const Y_ID& beleg) {
  // Among all delivery notes that follow the document, one with at least two predecessors is
  // enough.
  return std::ranges::any_of(folge.GetNachfolger(beleg, Art::Lieferschein()),
                             [](const Ref* schein) { return schein->GetAnzVorgBelege() > 1; });
}

// Along the chain of invoices, each of which names the one before it. Those above ask for the order behind them all.
bool Manager::IsBelegInAbschlagsZahlungUebergeben(Folge folge, const Y_ID& beleg, Y_ID& nachfolger) {
  // This overload takes one step only, to the direct successor, and reports its kid. The overload
  // without the third parameter answers for the order and reports no kid.
  return FirstKid(folge.GetNachfolger(beleg, Art::AbZahlung()), nachfolger);
}
bool Manager::IsBelegInTeilRechnungUebergeben(Folge folge, const Y_ID& beleg, Y_ID& nachfolger) {
  Y_ID current = beleg;
  // Remembers the documents passed, so that references which lead back to an earlier one end the
  // walk instead of repeating it for ever.
  Y_Kid_Set visited(std::array{beleg});
  // Walks to the last AbZahlung, following the first successor at each step, and only then asks
  // for a TeilRechnung. From AZ1, followed by AZ2 and then TR, current moves to AZ2 and nachfolger
  // becomes TR. With no further AbZahlung the search starts at the document itself.
  for (Y_ID next; IsBelegInAbschlagsZahlungUebergeben(folge, current, next) && visited.Add(next);) current = next;
  return FirstKid(folge.GetNachfolger(current, Art::TeilRechnung()), nachfolger);
}

// As soon as one position of the order behind it has been delivered.
bool Manager::IsBetriebsAuftragInLieferscheinUebergeben(Vorgang vorgang, const IBeleg* betriebsAuftrag) {
  // Missing input and documents of another kind answer false, the same as a BetriebsAuftrag of
  // which nothing was delivered.
  if (!vorgang || !betriebsAuftrag || !betriebsAuftrag->IsBetriebsAuftrag()) return false;
  const IBeleg* const auftrag = betriebsAuftrag->GetReferenzBeleg();
  const Y_PosTab* const posTab = betriebsAuftrag->GetPositionsDaten();
  // The delivery status is read from the matching position of the order, not from the
  // BetriebsAuftrag. Positions that were not taken over, or that the order does not have, cannot
  // make the answer true.
  return auftrag && posTab && std::ranges::any_of(*posTab, [&](const IPositionEntry* position) {
           const auto* const quelle =
               position->IsAusVorgBelegUebernommen() ? FindVorgaengerPosition(*auftrag, *position) : nullptr;
           return quelle && !quelle->GetLieferStatus().IsNichtGeliefert();
         });
}

// The calls with two arguments pick the overloads that go by the order behind the chain, so an
// invoice anywhere in the chain counts.
bool Manager::IsBelegInAbschlagsZahlungOderTeilRechnungUebergeben(Folge folge, const Y_ID& beleg) {
  return IsBelegInAbschlagsZahlungUebergeben(folge, beleg) || IsBelegInTeilRechnungUebergeben(folge, beleg);
}
bool Manager::IsBelegInTeilOderSchlussRechnungUebergeben(Folge folge, const Y_ID& beleg) {
  return IsBelegInTeilRechnungUebergeben(folge, beleg) || IsBelegInSchlussRechnungUebergeben(folge, beleg);
}
// Narrower than IsBelegInAbschlagsZahlungUebergeben: an AbZahlung counts only if IsPosModeSet
// holds for its reference.
bool Manager::IsBelegInPosBezAbschlagsZahlungUebergeben(Folge folge, const Y_ID& beleg) {
  return std::ranges::any_of(folge.GetBezogene(beleg, Art::AbZahlung()), &Ref::IsPosModeSet);
}
bool Manager::IsBelegInPosBezAbschlagsZahlungOderTeilRechnungUebergeben(Folge folge, const Y_ID& beleg) {
  return IsBelegInPosBezAbschlagsZahlungUebergeben(folge, beleg) || IsBelegInTeilRechnungUebergeben(folge, beleg);
}

// ---- What a document can take over

// What the named search answers for the target, the process and the list, and for what else it is told.
#define Y_FINDER(Name, Ziel, Suche, ...) \
  bool Manager::Name(const Ziel* ziel, Vorgang vorgang, Belege belege) { \
    return Suche(ziel, vorgang, belege __VA_OPT__(,) __VA_ARGS__); \
  }
// An open quote is one whose transfer status is not IsAbgewickelt, so one that was passed on in
// part can still be offered here.
Y_FINDER(ErmittleInHauptAuftragKomplettUebernehmbareBelege, Y_HauptAuftrag, OfferAll, Art::Angebot(), IsOffen)
Y_FINDER(ErmittleInBetriebsAuftragUebernehmbareBelege, Y_BetriebsAuftrag, OfferReferenz, Always)
Y_FINDER(ErmittleInGutschriftUebernehmbareBelege, Y_Gutschrift, OfferReferenz, Always)
Y_FINDER(ErmittleInRechnungUebernehmbareBelege, Y_Rechnung, OfferForRechnung, false)
Y_FINDER(ErmittleInRechnungKomplettUebernehmbareBelege, Y_Rechnung, OfferForRechnung, true)
Y_FINDER(ErmittleInAbschlagsZahlungUebernehmbareBelege, Y_AbschlagsZahlung, OfferForKette,
         IsBelegInTeilOderSchlussRechnungUebergeben)
Y_FINDER(ErmittleInTeilRechnungUebernehmbareBelege, Y_TeilRechnung, OfferForKette, IsBelegInSchlussRechnungUebergeben)
Y_FINDER(ErmittleInSchlussRechnungUebernehmbareBelege, Y_SchlussRechnung, OfferForKette, nullptr)

bool Manager::ErmittleInZielBelegUebernehmbareBelege(const IBeleg* ziel, Vorgang vorgang, bool mitLvs, Belege belege) {
  // Hands over to the finder for the kind of the target; each typed getter is expected to give
  // null for another kind. Of the finders behind it, only those for quotes and for the
  // HauptAuftrag make use of mitLvs.
  if (!ziel || !vorgang) return false;
  // A quote has no other source: without them the list stays as it is.
  if (ziel->IsAngebot()) return !mitLvs || OfferAll(ziel, vorgang, belege, Art::Lv(), &Ref::IsAktiv);
  if (const auto* it = ziel->GetAuftrag()) return ErmittleInAuftragUebernehmbareBelege(it, vorgang, belege);
  if (const auto* it = ziel->GetHauptAuftrag())
    return ErmittleInHauptAuftragUebernehmbareBelege(it, vorgang, mitLvs, belege);
  if (const auto* it = ziel->GetBetriebsAuftrag())
    return ErmittleInBetriebsAuftragUebernehmbareBelege(it, vorgang, belege);
  if (const auto* it = ziel->GetRechnung()) return ErmittleInRechnungUebernehmbareBelege(it, vorgang, belege);
  if (const auto* it = ziel->GetLieferschein()) return ErmittleInLieferscheinUebernehmbareBelege(it, vorgang, belege);
  if (const auto* it = ziel->GetAbschlagsZahlung())
    return ErmittleInAbschlagsZahlungUebernehmbareBelege(it, vorgang, belege);
  if (const auto* it = ziel->GetTeilRechnung()) return ErmittleInTeilRechnungUebernehmbareBelege(it, vorgang, belege);
  if (const auto* it = ziel->GetSchlussRechnung())
    return ErmittleInSchlussRechnungUebernehmbareBelege(it, vorgang, belege);
  if (const auto* it = ziel->GetGutschrift()) return ErmittleInGutschriftUebernehmbareBelege(it, vorgang, belege);
  // The last case has no test of its own. For a kind that none of the getters matched, GetVertrag
  // gives null and the finder answers false through OfferAll.
  return ErmittleInVertragUebernehmbareBelege(ziel->GetVertrag(), vorgang, belege);
}

// In a process with a HauptAuftrag this is the only source, and quotes are not looked at. A null
// process falls through to OfferAll, which answers false.
bool Manager::ErmittleInAuftragUebernehmbareBelege(const Y_Auftrag* ziel, Vorgang vorgang, Belege belege) {
  if (vorgang && vorgang->ContainsHauptAuftrag())
    return OfferOne(ziel, vorgang, belege, vorgang->GetHauptAuftrag(), Always);
  return OfferAll(ziel, vorgang, belege, Art::Angebot(), &Ref::IsAktiv);
}

bool Manager::ErmittleInAuftragKomplettUebernehmbareBelege(const Y_Auftrag* ziel, Vorgang vorgang, Belege belege) {
  // Differs from the ordinary finder in the test: a HauptAuftrag that IsAbgewickelt leaves the
  // list empty, and the result is still true.
  if (vorgang && vorgang->ContainsHauptAuftrag())
    return OfferOne(ziel, vorgang, belege, vorgang->GetHauptAuftrag(), IsOffen);
  return OfferAll(ziel, vorgang, belege, Art::Angebot(), IsOffen);
}

bool Manager::ErmittleInHauptAuftragUebernehmbareBelege(const Y_HauptAuftrag* ziel, Vorgang vorgang, bool mitLvs,
                                                        Belege belege) {
  std::vector<Ref*> quellen = Select(vorgang, Art::Angebot(), &Ref::IsAktiv);
  // Both kinds are joined before the one call to Offer, which empties the list first: a second
  // call would throw away the quotes.
  if (mitLvs) std::ranges::copy(Select(vorgang, Art::Lv(), &Ref::IsAktiv), std::back_inserter(quellen));
  return ziel && vorgang && Offer(vorgang, belege, quellen);
}

bool Manager::ErmittleInBetriebsAuftragKomplettUebernehmbareBelege(const Y_BetriebsAuftrag* ziel, Vorgang vorgang,
                                                                   Belege belege) {
  // The reference order is offered only while its status is IsNichtAnBaUebergeben. The ordinary
  // finder for the BetriebsAuftrag offers it in any state.
  return OfferReferenz(ziel, vorgang, belege,
                       [](const IBeleg& auftrag) { return auftrag.GetBAStatus().IsNichtAnBaUebergeben(); });
}

bool Manager::ErmittleInLieferscheinUebernehmbareBelege(const Y_Lieferschein* ziel, Vorgang vorgang, Belege belege) {
  // A note with a reference document is bound to it: that document is offered whatever its state,
  // and no other order is searched for.
  if (ziel && ziel->HasReferenzBeleg()) return OfferReferenz(ziel, vorgang, belege, Always);
  const Y_BelegFolge folge(vorgang);
  return OfferAll(ziel, vorgang, belege, Art::Auftrag(), [&](const Ref& auftrag) {
    // An order between the two states, neither IsGeliefert nor IsNichtGeliefert, is offered here
    // but not by the Komplett finder. Orders with an invoice chain are left out of both.
    return !auftrag.GetLieferStatus().IsGeliefert() && IsOhneAbschlag(folge, auftrag);
  });
}

bool Manager::ErmittleInLieferscheinKomplettUebernehmbareBelege(const Y_Lieferschein* ziel, Vorgang vorgang,
                                                                Belege belege) {
  const Y_BelegFolge folge(vorgang);
  if (!ziel || !ziel->HasReferenzBeleg()) {
    return OfferAll(ziel, vorgang, belege, Art::Auftrag(), [&](const Ref& auftrag) {
      return auftrag.GetLieferStatus().IsNichtGeliefert() && IsOhneAbschlag(folge, auftrag);
    });
  }
  // The order must be untouched in both respects, since its transfer status and its delivery
  // status are kept apart.
  const auto istUnberuehrt = [](const IBeleg& auftrag) {
    return auftrag.GetUebernahmeStatus().IsErfasst() && auftrag.GetLieferStatus().IsNichtGeliefert();
  };
  if (!OfferReferenz(ziel, vorgang, belege, istUnberuehrt)) return false;
  // An order that failed the test leaves the list empty. This has to be settled before pFirst is
  // dereferenced, and without the order its BetriebsAuftraege are not offered either.
  if (belege.IsEmpty()) return true;
  // The list holds just the reference document at this point, so pFirst is that order. Each
  // BetriebsAuftrag made from it is a further source until one of the order positions it covers
  // has been delivered.
  for (Ref* ref : folge.GetNachfolger(belege.pFirst()->GetKid(), Art::BetriebsAuftrag()))
    if (IBeleg* const beleg = ref->GetObj(vorgang); !IsBetriebsAuftragInLieferscheinUebergeben(vorgang, beleg))
      belege.AddIfNew(beleg);
  return true;
}

bool Manager::ErmittleInVertragUebernehmbareBelege(const Y_Vertrag* ziel, Vorgang vorgang, Belege belege) {
  const Y_BelegFolge folge(vorgang);
  return OfferAll(ziel, vorgang, belege, Art::Auftrag(), [&](const Ref& auftrag) {
    // An order that is only partly in contracts passes here, while the Komplett finder below
    // demands IsNichtAnVertragUebergeben. Any billing rules the order out in both.
    return !auftrag.GetVertragStatus().IsAnVertragUebergeben() && IsUnberechnet(folge, auftrag);
  });
}

bool Manager::ErmittleInVertragKomplettUebernehmbareBelege(const Y_Vertrag* ziel, Vorgang vorgang, Belege belege) {
  const Y_BelegFolge folge(vorgang);
  return OfferAll(ziel, vorgang, belege, Art::Auftrag(), [&](const Ref& auftrag) {
    return auftrag.GetVertragStatus().IsNichtAnVertragUebergeben() && IsUnberechnet(folge, auftrag);
  });
}

// ---- What it has taken over

Y_FINDER(ErmittleInAuftragUebernommeneAngebote, Y_Auftrag, AddVorgaenger, Art::Angebot())
Y_FINDER(ErmittleInHauptAuftragUebernommeneAngebote, Y_HauptAuftrag, AddVorgaenger, Art::Angebot())
Y_FINDER(ErmittleInHauptAuftragUebernommeneLvs, Y_HauptAuftrag, AddVorgaenger, Art::Lv())
Y_FINDER(ErmittleInLieferscheinUebernommeneAuftraege, Y_Lieferschein, AddVorgaenger, Art::Auftrag())
Y_FINDER(ErmittleInVertragUebernommeneAuftraege, Y_Vertrag, AddVorgaenger, Art::Auftrag())
Y_FINDER(ErmittleInRechnungUebernommeneAuftraege, Y_Rechnung, AddVorgaenger, Art::Auftrag())
Y_FINDER(ErmittleInBetriebsAuftragUebernommeneAuftraege, Y_BetriebsAuftrag, AddReferenz)
Y_FINDER(ErmittleInAbschlagsZahlungUebernommeneAuftraege, Y_AbschlagsZahlung, AddReferenz)
Y_FINDER(ErmittleInTeilRechnungUebernommeneAuftraege, Y_TeilRechnung, AddReferenz)
Y_FINDER(ErmittleInSchlussRechnungUebernommeneAuftraege, Y_SchlussRechnung, AddReferenz)
Y_FINDER(ErmittleInGutschriftUebernommeneRechnungen, Y_Gutschrift, AddReferenz)
Y_FINDER(ErmittleInRechnungUebernommeneLieferscheine, Y_Rechnung, AddLieferscheineFuer)
Y_FINDER(ErmittleInTeilRechnungUebernommeneLieferscheine, Y_TeilRechnung, AddLieferscheineFuer)
Y_FINDER(ErmittleInSchlussRechnungUebernommeneLieferscheine, Y_SchlussRechnung, AddLieferscheineFuer)
#undef Y_FINDER

bool Manager::ErmittleInBuergschaftsRechnungUebernommeneAuftraege(const Y_BuergschaftsRechnung* ziel, Vorgang vorgang,
                                                                  Belege belege) {
  // The way to the orders depends on the invoice referred to: a Rechnung lists them as its
  // predecessors, a SchlussRechnung names one as its reference. For any other kind
  // GetSchlussRechnung gives null, and the answer is false.
  const IBeleg* const rechnung = ziel ? ReferenzOf(*ziel) : nullptr;
  if (rechnung && rechnung->IsRechnung()) return AddVorgaenger(rechnung, vorgang, belege, Art::Auftrag());
  return rechnung && AddReferenz(rechnung->GetSchlussRechnung(), vorgang, belege);
}

bool Manager::ErmittleInGutschriftUebernommeneAuftraege(const Y_Gutschrift* ziel, Vorgang vorgang, Belege belege) {
  if (!ziel || !vorgang) return false;
  const IBeleg* const rechnung = ReferenzOf(*ziel);
  // A Gutschrift without a reference has taken over nothing, which is a valid answer. One that
  // claims a reference which cannot be had gives false.
  if (!rechnung) return !ziel->HasReferenzBeleg();
  if (rechnung->IsRechnung()) return AddVorgaenger(rechnung, vorgang, belege, Art::Auftrag());
  // For an invoice that is neither a Rechnung nor a SchlussRechnung the list stays as it is and
  // the result is true.
  return !rechnung->IsSchlussRechnung() || AddReferenz(rechnung, vorgang, belege);
}

bool Manager::ErmittleLieferscheineFuerRechnungsPosition(const IPositionEntry* position, Folge folge, Belege belege) {
  if (!position || !folge.GetVorgang()) return false;
  // A position that was not taken over has no delivery note behind it, so true with nothing added
  // is right. Otherwise the search for whole invoices runs on a span of one, which points at the
  // parameter and is valid for this call only.
  return !position->IsAusVorgBelegUebernommen() || AddLieferscheine(std::span(&position, 1), folge, belege);
}

// Lists the notes that hold at least one piece of this order position; a note which merely carries
// the position with no pieces is not among them.
bool Manager::ErmittleLieferscheineFuerAuftragsPosition(const IPositionEntry* position, Folge folge, Belege belege) {
  return AddNachfolgerOfPosition(position, folge, belege, Art::Lieferschein());
}
bool Manager::ErmittleTeilAuftraegeFuerHauptAuftragsPosition(const IPositionEntry* position, Folge folge,
                                                             Belege belege) {
  return AddNachfolgerOfPosition(position, folge, belege, Art::Auftrag());
}

// ---- The parts of its head

bool Manager::GetUebernehmbareBelegKomponenten(const IBeleg* beleg, Y_String_Array& komponenten) {
  Y_String_Array alle;
  if (!beleg || !Y_AtVkBelegKomponente().GetEnumValues(alle)) return false;
  // Only these two kinds are checked against the features they support. For them the valid keys
  // are appended to komponenten, while for other documents the assignment below replaces its
  // content.
  if (beleg->IsGutschrift() || beleg->IsBuergschaftsRechnung())
    return GetValidBelegKomponenten(beleg, alle, komponenten);
  komponenten = alle;
  return true;
}

// Starts from the components that can be copied between documents at all, and filters them for
// every kind of target, not just for the two above.
bool Manager::GetUebernehmbareBelegKomponentenAusFremdBeleg(const IBeleg* beleg, Y_String_Array& komponenten) {
  Y_String_Array kopierbare;
  return Y_AtVkBelegKomponente::GetBelegCopyAvaileableKomponents(kopierbare) &&
         GetValidBelegKomponenten(beleg, kopierbare, komponenten);
}

bool Manager::GetValidBelegKomponenten(const IBeleg* beleg, const Y_String_Array& kandidaten,
                                       Y_String_Array& komponenten) {
  using Komponente = Y_AtVkBelegKomponente;
  using enum Y_BelegFeature;
  // Pairs a kind of component with the feature a document must support to have it. Vortext and
  // Nachtext share one feature. A component that matches no row needs nothing and is kept, so a
  // new kind with a requirement has to be entered here.
  static constexpr std::pair<bool (Komponente::*)() const, Y_BelegFeature> needs[] = {
      {&Komponente::IstTermine, BelegTermine},
      {&Komponente::IstAnschrift, BelegAnschrift},
      {&Komponente::IstLieferanschrift, BelegLieferAnschrift},
      {&Komponente::IstRechnungsanschrift, BelegRechnungsAnschrift},
      {&Komponente::IstVortext, BelegVorNachText},
      {&Komponente::IstNachtext, BelegVorNachText},
      {&Komponente::IstEinstellung, BelegEinstellungen},
      {&Komponente::IstZuAbschlag, BelegSummen},
      {&Komponente::IstZahlungsbedingung, BelegZahlungsBedingungen},
      {&Komponente::IstAnforderung, BelegEinsatzEmpfehlung},
      {&Komponente::IstNotiz, BelegNotizen}};
  if (!beleg) return false;
  for (const Y_LStringW& key : Y_String_Array(kandidaten)) {  // they may be the result
    const auto isLacking = [&](const auto& need) {
      // A row rejects a key only if the key is of that kind and the feature is missing. A key for
      // which IstNotiz holds is dropped if the document does not support BelegNotizen; the other
      // rows do not apply to it.
      return (Komponente(key).*need.first)() && !beleg->Supports(need.second);
    };
    if (std::ranges::none_of(needs, isLacking)) komponenten.AddTail(key);
  }
  return true;
}
