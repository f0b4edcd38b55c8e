// Which documents may be made in a process, and what they can refer to.
#include "lumo/documents/YAbschlagsZahlung.h"
#include "lumo/documents/YHauptAuftrag.h"
#include "lumo/documents/YSchlussRechnung.h"
#include "lumo/documents/YShortBelegListe.h"
#include "lumo/documents/YTeilRechnung.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/process/YVorgangManager.h"
#include "platform/core/YAnswerScope.h"

namespace {
using Ref = Y_Ref1To1Beleg;
using Art = Y_AtVKBelegArt;
using Manager = Y_VorgangManager;
using Vorgang = Y_VorgangManager::Vorgang;
using Folge = Y_VorgangManager::Folge;
using Finder = bool (*)(Vorgang, Y_ShortBelegListe&);

// Adds an entry for each reference that passes the test. Id, number and kind come from the
// reference, so the document need not be loaded for the entry. The list is neither emptied nor
// sorted here, which lets callers add to what they have.
template <class Test>
void Append(const Y_VkVorgang& vorgang, Y_ShortBelegListe& belege, Test test) {
  for (Ref* ref : vorgang.GetStatusIterator())
    if (test(*ref)) belege.AddTail(Y_ShortBelegListEntry(ref->GetKid(), ref->GetBelegNummer(), ref->GetBelegArt()));
}

// The usual form of a search: empty the list, fill it, sort it by number. Without a process it
// answers false and leaves the list alone. True only says that the search ran; the list may still
// be empty.
template <class Test>
bool Find(Vorgang vorgang, Y_ShortBelegListe& belege, Test test) {
  if (!vorgang) return false;
  belege.RemoveAll();
  Append(*vorgang, belege, test);
  belege.SetSortByBelegNummer();
  return true;
}

// The kinds are captured by value, because the test is used after this call has returned. The form
// for one kind passes it twice.
auto OfArt(const Art& art, const Art& oder) {
  return [=](const Ref& ref) { return ref.GetBelegArt() == art || ref.GetBelegArt() == oder; };
}
auto OfArt(const Art& art) { return OfArt(art, art); }

// The kind is checked first, so the test is only asked about orders and need not check that
// itself.
template <class Test>
bool FindAuftraege(Vorgang vorgang, Y_ShortBelegListe& belege, Test test) {
  return Find(vorgang, belege, [&](const Ref& ref) { return ref.GetBelegArt().IstAuftrag() && test(ref); });
}

void AppendHauptAuftrag(const Y_ID& kid, Y_ShortBelegListe& belege) {  // there is only one: its kind names it
  belege.AddTail(Y_ShortBelegListEntry(kid, Art::HauptAuftrag().GetT(), Art::HauptAuftrag()));
}

// An object process that is billed as a whole bills its main order, every other one its orders.
template <class HauptAuftragTest, class AuftragTest>
bool FindAbrechenbare(Vorgang vorgang, Y_ShortBelegListe& belege, HauptAuftragTest hauptAuftragTest,
                      AuftragTest auftragTest) {
  if (!vorgang) return false;
  const Y_AtVorgangAbrechnungsArt& art = vorgang->GetAbrechnungsArt();
  // Only these two kinds of billing look at the main order. With any other, the orders are tested
  // one by one, even if there is a main order.
  if (vorgang->ContainsHauptAuftrag() && (art.IstSingleGp() || art.IstErwerber())) {
    for (const Ref* ref : vorgang->GetStatusIterator()) {
      if (!ref->GetBelegArt().IstHauptAuftrag()) continue;
      belege.RemoveAll();
      if (hauptAuftragTest(*ref)) AppendHauptAuftrag(ref->GetKid(), belege);
      // The main order decides alone. If its test refuses it, the list is empty and the answer
      // still true; the single orders are not offered in its place.
      return true;
    }
  }
  // Also reached if the process claims a main order but none of its references is one.
  return FindAuftraege(vorgang, belege, auftragTest);
}

using Uebergabe = bool (*)(Folge, const Y_ID&);
// True if none of the given tests finds the document handed over. They share the caller's folge,
// so the relations of the process are set up once for a whole search and not for each order.
bool IsInNone(Folge folge, const Ref& ref, std::initializer_list<Uebergabe> uebergaben) {
  return std::ranges::none_of(uebergaben, [&](Uebergabe uebergeben) { return uebergeben(folge, ref.GetKid()); });
}
// Short names, so that the rules below read as lists. InVertrag, InRechnung and
// InSammelLieferschein ask whether positions were taken from the document; the others ask whether
// a later document names it as its reference. The two can differ for the same order, so one kind
// of test cannot stand in for the other.
constexpr Uebergabe InVertrag = Manager::IsBelegInVertragUebergeben;
constexpr Uebergabe InRechnung = Manager::IsBelegInRechnungUebergeben;
constexpr Uebergabe InSammelLieferschein = Manager::IsBelegInLieferscheinMitmehrerenVorgaengernUebergeben;
constexpr Uebergabe InPosBezAbschlag = Manager::IsBelegInPosBezAbschlagsZahlungUebergeben;
constexpr Uebergabe InAbschlagOderTeil = Manager::IsBelegInAbschlagsZahlungOderTeilRechnungUebergeben;
constexpr Uebergabe InTeilOderSchluss = Manager::IsBelegInTeilOderSchlussRechnungUebergeben;
constexpr Uebergabe InSchlussRechnung = Manager::IsBelegInSchlussRechnungUebergeben;

// Runs a search into a list of its own and keeps only the ids. The set is emptied after the search
// has succeeded, so false leaves it as it was. A finder that answers true without touching its
// list gives an empty set here, while the caller of the list form keeps the old entries.
bool FindIds(Finder finder, Vorgang vorgang, Y_Kid_Set& kids) {
  Y_ShortBelegListe belege;
  if (!finder(vorgang, belege)) return false;
  kids.RemoveAll();
  for (const Y_ShortBelegListEntry* beleg : belege) kids.Add(beleg->GetKid());
  return true;
}

// Both parts are needed: a finder answers true for an empty result too. Without a process the
// finder says false, so callers need no null test of their own.
bool FindsAny(Finder finder, Vorgang vorgang) {
  Y_ShortBelegListe belege;
  return finder(vorgang, belege) && !belege.IsEmpty();
}

// A Finder is a plain function pointer and cannot carry posBezogen along. So there is one function
// without captures for each value, and the bool picks it as an index: false is 0, true is 1. The
// order of the two entries must stay.
Finder AbschlagsZahlungFinder(bool posBezogen) {
  static constexpr Finder finders[] = {
      [](Vorgang v, Y_ShortBelegListe& b) { return Manager::ErmittleBezugsAuftraegeFuerAbschlagsZahlung(v, false, b); },
      [](Vorgang v, Y_ShortBelegListe& b) { return Manager::ErmittleBezugsAuftraegeFuerAbschlagsZahlung(v, true, b); }};
  return finders[posBezogen];
}

// True for a process without documents, so rules built on it allow the first document.
template <class Test>
bool AllAre(const Y_VkVorgang& vorgang, Test test) {
  for (const Ref* ref : vorgang.GetStatusIterator())
    if (!test(ref->GetBelegArt())) return false;
  return true;
}
// Each document already there must tolerate the new kind; a single one that does not is enough to
// refuse it.
bool CanBeCreatedIn(const Y_VkVorgang& vorgang, const Art& neuer) {
  return AllAre(vorgang, [&](const Art& art) { return Manager::CanBeCreatedBeside(art, neuer); });
}

// The one of its kind that refers to the order and that none of the others follows.
bool FindLetzte(Vorgang vorgang, const Art& art, const Y_ID& auftrag, Y_ID& letzte) {
  // With three down payments A1, A2 and A3 for one order, each following the one before, A1 is
  // followed by A2 and A2 by A3, so A3 is the answer. If there is none of that kind, the answer is
  // false and letzte stays unchanged.
  if (!vorgang) return false;
  std::vector<Ref*> kette;
  for (Ref* ref : vorgang->GetStatusIterator())
    if (ref->GetBelegArt() == art && ref->IsBelegMyRefBeleg(auftrag, vorgang)) kette.push_back(ref);
  if (kette.empty()) return false;
  const Y_BelegFolge folge(vorgang);
  const auto found = std::ranges::find_if(kette, [&](Ref* beleg) {
    // A document that follows itself does not count, nor does a follower that refers to another
    // order; otherwise either could hide the real last one.
    return std::ranges::none_of(folge.GetNachfolger(beleg->GetKid(), art), [&](Ref* other) {
      return other != beleg && other->IsBelegMyRefBeleg(auftrag, vorgang);
    });
  });
  // If each one is followed by another, none was found, and the last in the order of the
  // references is taken so that there is still an answer.
  letzte = (found == kette.end() ? kette.back() : *found)->GetKid();  // damaged records may go round in a circle
  return true;
}

// From the reference document along the down payments and, if asked for, the partial invoices, to the last one before
// the new document. Those of another order can have billed this one too, from a delivery note that both share.
IBeleg* FindVorgaenger(Vorgang vorgang, const IBeleg* neu, bool mitTeilRechnungen) {
  if (!vorgang || !neu) return nullptr;
  const Y_AnswerScope answers;  // what old records do not say of a document, it has to be read for
  const Y_ID referenz = neu->GetReferenzBelegId().ToKid();
  Y_ID current = referenz;
  // The new document may already be in the process, and must not become its own predecessor. As
  // each step adds an id that was not in the set, the walk also ends if the records form a circle.
  Y_Kid_Set visited(std::array{neu->GetKid()});
  const Y_BelegFolge folge(vorgang);
  // Moves current along documents of one kind as far as they go. It keeps its place between calls,
  // so the second kind is searched from where the first one ended.
  const auto follow = [&](const Art& art) {
    const auto isNext = [&](Ref* ref) {
      return ref->IsBelegMyRefBeleg(referenz, vorgang) && !visited.Contains(ref->GetKid());
    };
    for (;;) {
      const Y_BelegFolge::Refs& nachfolger = folge.GetNachfolger(current, art);
      const auto next = std::ranges::find_if(nachfolger, isNext);
      if (next == nachfolger.end()) return;
      visited.Add(current = (*next)->GetKid());
    }
  };
  // For an order O with down payments A1 and A2 and a partial invoice T1 that follows A2, the walk
  // goes O, A1, A2 and stops there for a new down payment; with partial invoices it goes on to T1.
  // If nothing follows O, the reference document itself is the predecessor.
  follow(Art::AbZahlung());
  if (mitTeilRechnungen) follow(Art::TeilRechnung());
  // If something could not be read, the chain may have ended too early. Then null is better than a
  // wrong predecessor, from which the new document would go on.
  return answers.AreCompleteOrReport() ? vorgang->GetBeleg(current) : nullptr;
}
}  // namespace

// ---- Creation rules

bool Manager::CanEnableVertragCreation(Vorgang vorgang) { return vorgang && !vorgang->ContainsHauptAuftrag(); }

// A main order comes before all that is made from it, and its bill of quantities is settled once.
bool Manager::CanBeCreatedBeside(const Art& vorhandener, const Art& neuer) {
  // The arguments are not interchangeable: the first is there already, the second is to be added.
  // For a new main order the kinds listed are the only ones allowed.
  if (neuer.IstHauptAuftrag())
    return vorhandener.IsValidTransferBeleg() || vorhandener.IstLv() || vorhandener.IstAngebot();
  // For any other new kind the first part is already true, so it is allowed beside everything.
  // Only an LvAbrechnung goes on to the second part.
  return !neuer.IstLvAbrechnung() || (!vorhandener.IstLvAbrechnung() && !vorhandener.IsValidRechnung());
}

bool Manager::CanEnableHauptAuftragCreation(Vorgang vorgang) {
  return vorgang && CanBeCreatedIn(*vorgang, Art::HauptAuftrag());
}

// With a main order this is always possible. Before there is one, every existing document must be
// a transfer document or an offer; unlike the rule for the main order, the list does not name a
// bill of quantities.
bool Manager::CanEnableLeistungsVerzeichnisCreation(Vorgang vorgang) {
  const auto comesBefore = [](const Art& art) { return art.IsValidTransferBeleg() || art.IstAngebot(); };
  return vorgang && (vorgang->ContainsHauptAuftrag() || AllAre(*vorgang, comesBefore));
}

bool Manager::CanEnableLvAbrechnungCreation(Vorgang vorgang) {
  return vorgang && vorgang->GetAbrechnungsArt().IstSingleGp() && vorgang->ContainsHauptAuftrag() &&
         vorgang->ContainsLeistungsVerzeichnis() && CanBeCreatedIn(*vorgang, Art::LvAbrechnung());
}

// Without a main order a delivery note needs no order to refer to. With one, at least one order
// must still qualify.
bool Manager::CanEnableLieferscheinCreation(Vorgang vorgang) {
  return vorgang && (!vorgang->ContainsHauptAuftrag() || FindsAny(ErmittleBezugsAuftraegeFuerLieferschein, vorgang));
}
// For billing of the kind IstSingleGp with a main order, the search answers true but leaves its
// list empty, so FindsAny turns that into a refusal here.
bool Manager::CanEnableRechnungCreation(Vorgang vorgang) {
  return vorgang && (!vorgang->ContainsHauptAuftrag() || FindsAny(ErmittleBezugsAuftraegeFuerRechnung, vorgang));
}
bool Manager::CanEnableBuergschaftsRechnungCreation(Vorgang vorgang) {
  return vorgang && vorgang->ContainsHauptAuftrag() && FindsAny(ErmittleBezugsRechnungenFuerBuergschaft, vorgang);
}
// No null test is needed: without a process the search itself answers false.
bool Manager::CanEnableAbschlagsZahlungCreation(Vorgang vorgang, bool posBezogen) {
  return FindsAny(AbschlagsZahlungFinder(posBezogen), vorgang);
}
bool Manager::CanEnableTeilRechnungCreation(Vorgang vorgang) {
  return FindsAny(ErmittleBezugsAuftraegeFuerTeilRechnung, vorgang);
}
bool Manager::CanEnableSchlussRechnungCreation(Vorgang vorgang) {
  return FindsAny(ErmittleBezugsAuftraegeFuerSchlussRechnung, vorgang);
}
bool Manager::CanEnableBetriebsAuftragCreation(Vorgang vorgang) {
  return FindsAny(ErmittleBezugsAuftraegeFuerBetriebsAuftrag, vorgang);
}
bool Manager::CanEnableBestellungCreation(Vorgang vorgang) {
  return FindsAny(ErmittleBezugsAuftraegeFuerAusgehendeBestellung, vorgang);
}
bool Manager::CanEnableAustauschBelegCreation(Vorgang vorgang) {
  return FindsAny(ErmittleBezugsBelegeFuerAusgehendenAustauschBeleg, vorgang);
}

// ---- Reference documents

bool Manager::ErmittleBezugsAngeboteFuerAusgehendeAnfrage(Vorgang vorgang, Y_ShortBelegListe& belege) {
  return Find(vorgang, belege, OfArt(Art::Angebot()));
}
bool Manager::ErmittleBezugsAuftraegeFuerAusgehendeBestellung(Vorgang vorgang, Y_ShortBelegListe& belege) {
  return Find(vorgang, belege, OfArt(Art::Auftrag()));
}
bool Manager::ErmittleBezugsBelegeFuerAusgehendenAustauschBeleg(Vorgang vorgang, Y_ShortBelegListe& belege) {
  return Find(vorgang, belege, OfArt(Art::Angebot(), Art::Auftrag()));
}
bool Manager::ErmittleBezugsAuftraegeFuerTransferBeleg(Vorgang vorgang, Y_ShortBelegListe& belege) {
  // Append instead of Find, so that entries the caller already has survive; the new ones are not
  // sorted in.
  if (vorgang) Append(*vorgang, belege, OfArt(Art::Angebot(), Art::Auftrag()));
  return vorgang;
}
bool Manager::ErmittleBezugsRechnungenFuerGutschrift(Vorgang vorgang, Y_ShortBelegListe& belege) {
  return Find(vorgang, belege, OfArt(Art::Rechnung(), Art::SchlussRechnung()));
}
bool Manager::ErmittleBelegeFuerAuftragsPreisVergleich(const Y_Auftrag* auftrag, Vorgang vorgang,
                                                       Y_ShortBelegListe& belege) {
  // The order is only tested for null. The list holds the incoming purchase orders of the whole
  // process, not just those that belong to this order.
  return auftrag && Find(vorgang, belege, OfArt(Art::EingehendeBestellung()));
}
bool Manager::ErmittleUebergabeZielBelegeFuerLv(Vorgang vorgang, Y_ShortBelegListe& belege) {
  return Find(vorgang, belege, OfArt(Art::Angebot(), Art::HauptAuftrag()));
}

bool Manager::ErmittleBezugsRechnungenFuerBuergschaft(Vorgang vorgang, Y_ShortBelegListe& belege) {
  const Y_BelegFolge folge(vorgang);
  // A final invoice drops out as soon as a guarantee invoice names it as its reference.
  return Find(vorgang, belege, [&](const Ref& ref) {
    return ref.GetBelegArt().IstSchlussRechnung() && !IsBelegInBuergschaftsRechnungUebergeben(folge, ref.GetKid());
  });
}

bool Manager::ErmittleBezugsBelegeFuerAuftrag(Vorgang vorgang, Y_ShortBelegListe& belege) {
  // The main order is only fetched if the process says that it has one. Otherwise the answer is
  // false and nothing is added.
  const IBeleg* const hauptAuftrag = vorgang && vorgang->ContainsHauptAuftrag() ? vorgang->GetHauptAuftrag() : nullptr;
  if (hauptAuftrag) AppendHauptAuftrag(hauptAuftrag->GetKid(), belege);
  return hauptAuftrag;
}

// An order that went into production directly, without a production order, gets none any more.
bool Manager::ErmittleBezugsAuftraegeFuerBetriebsAuftrag(Vorgang vorgang, Y_ShortBelegListe& belege) {
  const Y_BelegFolge folge(vorgang);
  return FindAuftraege(vorgang, belege, [&](const Ref& auftrag) {
    const Y_AtBetriebsStatus status = auftrag.GetBetriebsStatus();
    // Handed over or fully prepared: nothing is left for a further production order.
    if (auftrag.GetBAStatus().IsAnBaUebergeben() || status.IstAufbereitet()) return false;
    const bool begonnen = status.IstInAufbereitung() || status.IstTeilweiseInAufbereitung() ||
                          status.IstTeilAufbereitet() || status.IstWartendInAufbereitung();
    // An order not yet begun qualifies. One in progress does so only if a production order has
    // already taken positions from it: then the work runs through production orders and another
    // may follow.
    return !begonnen || IsBelegInBetriebsAuftragUebergeben(folge, auftrag.GetKid());
  });
}

bool Manager::ErmittleBezugsAuftraegeFuerLieferschein(Vorgang vorgang, Y_ShortBelegListe& belege) {
  const Y_BelegFolge folge(vorgang);
  return FindAuftraege(vorgang, belege, [&](const Ref& auftrag) {
    // Without a main order, any invoice, final invoice or delivery note with several predecessors
    // closes the order. With one, the delivery status decides first, and then the kind of billing:
    // only for IstMultiGp do invoices of the single order count, and a kind not named here gives
    // false.
    if (!vorgang->ContainsHauptAuftrag())
      return IsInNone(folge, auftrag, {InRechnung, InSammelLieferschein, InSchlussRechnung});
    if (auftrag.GetLieferStatus().IsGeliefert()) return false;
    const Y_AtVorgangAbrechnungsArt& art = vorgang->GetAbrechnungsArt();
    return art.IstSingleGp() || art.IstErwerber() ||
           (art.IstMultiGp() && IsInNone(folge, auftrag, {InRechnung, InSchlussRechnung}));
  });
}

// Without a main order an invoice needs no reference, and an object process for a single partner has no plain invoices:
// the list stays as it is.
bool Manager::ErmittleBezugsAuftraegeFuerRechnung(Vorgang vorgang, Y_ShortBelegListe& belege) {
  if (vorgang && (!vorgang->ContainsHauptAuftrag() || vorgang->GetAbrechnungsArt().IstSingleGp())) return true;
  const Y_BelegFolge folge(vorgang);
  // An order that is no longer active can still be invoiced if one of its delivery notes carries
  // something extra.
  const auto hatZusatz = [&](const Ref& auftrag) {
    return std::ranges::any_of(folge.GetNachfolger(auftrag.GetKid(), Art::Lieferschein()),
                               [&](Ref* schein) { return YHatZusatz(vorgang, *schein); });
  };
  return FindAuftraege(vorgang, belege, [&](const Ref& auftrag) {
    // InRechnung is not among the tests: an order that has been invoiced before stays on offer
    // while it is active.
    return IsInNone(folge, auftrag, {InVertrag, InAbschlagOderTeil}) && (auftrag.IsAktiv() || hatZusatz(auftrag));
  });
}

bool Manager::ErmittleBezugsAuftraegeFuerAbschlagsZahlung(Vorgang vorgang, bool posBezogen, Y_ShortBelegListe& belege) {
  const Y_BelegFolge folge(vorgang);
  return FindAbrechenbare(
      vorgang, belege,
      [&](const Ref& haupt) {
        // A partial or final invoice ends down payments for the main order. One without positions
        // also needs that nothing is billed yet and no down payment with positions exists. So
        // after a first down payment with positions, posBezogen true still passes and false no
        // longer does.
        return IsInNone(folge, haupt, {InTeilOderSchluss}) &&
               (posBezogen ||
                (haupt.GetAbrechnungsStatus().IsNichtBerechnet() && IsInNone(folge, haupt, {InPosBezAbschlag})));
      },
      [&](const Ref& auftrag) {
        // A single order is closed by a contract or a plain invoice as well. Without positions, a
        // delivery note that it shares with other orders rules it out too.
        return IsInNone(folge, auftrag, {InVertrag, InRechnung, InTeilOderSchluss}) &&
               (posBezogen || IsInNone(folge, auftrag, {InPosBezAbschlag, InSammelLieferschein}));
      });
}

bool Manager::ErmittleBezugsAuftraegeFuerTeilRechnung(Vorgang vorgang, Y_ShortBelegListe& belege) {
  const Y_BelegFolge folge(vorgang);
  // For the main order this is the whole test; a single order must also be active and free of
  // contracts, invoices and shared delivery notes. Down payments without positions do not stand in
  // the way.
  const auto istOffen = [&](const Ref& ref) { return IsInNone(folge, ref, {InPosBezAbschlag, InSchlussRechnung}); };
  return FindAbrechenbare(vorgang, belege, istOffen, [&](const Ref& auftrag) {
    return auftrag.IsAktiv() && IsInNone(folge, auftrag, {InVertrag, InRechnung, InSammelLieferschein}) &&
           istOffen(auftrag);
  });
}

bool Manager::ErmittleBezugsAuftraegeFuerSchlussRechnung(Vorgang vorgang, Y_ShortBelegListe& belege) {
  const Y_BelegFolge folge(vorgang);
  const auto istOffen = [&](const Ref& ref) { return !InSchlussRechnung(folge, ref.GetKid()); };
  return FindAbrechenbare(vorgang, belege, istOffen, [&](const Ref& auftrag) {
    // A single order needs a down payment or partial invoice before it can get a final one. The
    // main order needs none, only that no final invoice names it yet.
    return InAbschlagOderTeil(folge, auftrag.GetKid()) && istOffen(auftrag);
  });
}

// The forms that answer ids, ErmittleBezugsAuftraegeFuerRechnung(vorgang, Y_Kid_Set&) and the like.
#define Y_AS_IDS(Name) \
  bool Manager::Name(Vorgang vorgang, Y_Kid_Set& belege) { return FindIds(Name, vorgang, belege); }
// Name has two overloads. The parameter type Finder of FindIds picks the one with the list, so the
// form for ids does not call itself. A name used here must therefore have a list form with just
// these two parameters.
Y_AS_IDS(ErmittleBezugsAngeboteFuerAusgehendeAnfrage)
Y_AS_IDS(ErmittleBezugsAuftraegeFuerAusgehendeBestellung)
Y_AS_IDS(ErmittleBezugsBelegeFuerAusgehendenAustauschBeleg)
Y_AS_IDS(ErmittleBezugsRechnungenFuerBuergschaft)
Y_AS_IDS(ErmittleBezugsAuftraegeFuerBetriebsAuftrag)
Y_AS_IDS(ErmittleBezugsAuftraegeFuerLieferschein)
Y_AS_IDS(ErmittleBezugsAuftraegeFuerRechnung)
Y_AS_IDS(ErmittleBezugsAuftraegeFuerTeilRechnung)
Y_AS_IDS(ErmittleBezugsAuftraegeFuerSchlussRechnung)
#undef Y_AS_IDS

bool Manager::ErmittleBezugsAuftraegeFuerAbschlagsZahlung(Vorgang vorgang, bool posBezogen, Y_Kid_Set& belege) {
  // Written out, because the extra parameter does not fit the macro.
  return FindIds(AbschlagsZahlungFinder(posBezogen), vorgang, belege);
}

// ---- The chain of invoices

bool Manager::ErmittleLetzteAbschlagsZahlung(Vorgang vorgang, const Y_ID& auftrag, Y_ID& letzte) {
  return FindLetzte(vorgang, Art::AbZahlung(), auftrag, letzte);
}
bool Manager::ErmittleLetzteTeilRechnung(Vorgang vorgang, const Y_ID& auftrag, Y_ID& letzte) {
  return FindLetzte(vorgang, Art::TeilRechnung(), auftrag, letzte);
}
bool Manager::ErmittleLetzteSchlussRechnung(Vorgang vorgang, const Y_ID& auftrag, Y_ID& letzte) {
  return FindLetzte(vorgang, Art::SchlussRechnung(), auftrag, letzte);
}

// Only down payments are followed, so a partial invoice is not returned as the predecessor unless
// it is the reference document itself.
IBeleg* Manager::ErmittleVorgaengerBelegFuerAbschlagsZahlung(Vorgang vorgang, const Y_AbschlagsZahlung* beleg) {
  return FindVorgaenger(vorgang, beleg, false);
}
IBeleg* Manager::ErmittleVorgaengerBelegFuerTeilRechnung(Vorgang vorgang, const Y_TeilRechnung* beleg) {
  return FindVorgaenger(vorgang, beleg, true);
}
IBeleg* Manager::ErmittleVorgaengerBelegFuerSchlussRechnung(Vorgang vorgang, const Y_SchlussRechnung* beleg) {
  return FindVorgaenger(vorgang, beleg, true);
}
