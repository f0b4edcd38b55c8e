// Days of orders that change while they are billed: in parts, as a chain, together, refunded and billed anew. In the
// end the customer has paid what they say, or the clerk was told; and he was told only where it is not so.
#include <set>

#include "Buero.h"
#include "lumo/documents/YHauptAuftrag.h"
#include "lumo/positionprice/YPositionsPreis.h"
#include "lumo/subentries/YZubehoerListe.h"
#include "stories/Abrechnung.h"
#include "support/Walk.h"

namespace {
// Plays a clerk who makes random changes to orders while billing them, then balances the papers.
// Each step runs through Tu, which gathers the hints it raised in hinweise; the walk stops
// changing things at the first hint, bills what is left, and Pruefe compares the open amount with
// the hints. The helpers work on the shared vorgang through tisch, which has to be built anew
// after a reload. Documents are looked up afresh with Alle for each step, since a step may delete
// or reload them.
class Bezahltes : public Walk<Abrechnung> {
 protected:
  using Belege = std::vector<IBeleg*>;

  template <class Beleg>
  Beleg& Beginne(const IBeleg* referenz = nullptr) {
    // The counter belongs to the fixture and not to the desk, so numbers go on after a reload and
    // do not repeat within a test.
    return tisch.Neu<Beleg>(L"B-" + MakeString(++m_belege), referenz);
  }
  // The matches are copied into a vector before anyone works on them, so a caller can add invoices
  // to the Vorgang while it loops over the orders found.
  Belege Alle(const std::function<bool(const IBeleg&)>& test) const {
    Belege belege;
    for (IBeleg* beleg : vorgang->GetBelegIterator())
      if (test(*beleg)) belege.push_back(beleg);
    return belege;
  }
  void AddWare(IBeleg& beleg) {
    if (Bis(3) == 0) return void(AddPosition(beleg, Zahl(1, 4), Eines({99.95, 250.0, 1000.0})));
    IPositionEntry& fenster = tisch.AddFenster(beleg, {.breite = Eines({900.0, 1200.0})}, Zahl(1, 4));
    if (Bis(2)) tisch.AddZubehoer(fenster, Eines({Artikel::Griff, Artikel::Fensterbank}));
  }
  // May change nothing: a second customer discount or a second freight line is not added. The
  // goods must be in the document first, because the rounding starts from its total.
  void Vereinbare(IBeleg& beleg) {
    const Y_SumTab& summen = *beleg.GetSummenDaten();
    const int art = Bis(4);
    // Rounds down to full tens: 1297.11 becomes floor(129.711) * 10 = 1290.
    if (art == 0) Verlange(RundeAuf(std::floor(beleg.GetBelegSumme(Mandant).ToDouble() / 10) * 10, beleg), "rounding");
    // Half percents from -0.5 to -15.
    if (art == 1) AddProzentZeile<Y_ZuAbschlagEntry>(beleg, -Zahl(1, 30) / 2.0);
    if (art == 2 && !summen.ContainsKundenRabatte()) AddProzentZeile<Y_KundenRabattEntry>(beleg, -5);
    if (art == 3 && !summen.pFind(&ISumTabEntry::IsLieferartEntry, true)) AddBetragsZeile<Y_LieferartEntry>(beleg, 80);
  }
  void Bestelle() {  // from a quote or not
    auto& auftrag = Beginne<Y_Auftrag>();
    // With a quote, goods and terms go into the quote and reach the order only through Uebernimm
    // below; without one, erster is the order itself and nothing is taken over.
    IBeleg& erster = Bis(2) ? auftrag : static_cast<IBeleg&>(Beginne<Y_Angebot>());
    for (int i = Zahl(1, 2); i > 0; --i) AddWare(erster);
    for (int i = Bis(3); i > 0; --i) Vereinbare(erster);
    if (&erster != &auftrag) tisch.Uebernimm(auftrag, erster);
  }

  // Changes, strikes or adds a term of an order that may have been billed in part already. If
  // there is no surcharge or discount to change, one more term is agreed instead.
  void AendereVereinbartes(IBeleg& auftrag) {
    Y_SumTab& summen = *auftrag.GetSummenDaten();
    Y_ListPos pos;
    const ISumTabEntry* const bisher = summen.pFind(YIsZuAbschlag, true, pos);
    if (!bisher || Bis(2)) return Vereinbare(auftrag);
    // The entry found is const, so the change is made on a copy, which UpdateEntry then puts in
    // its place. If the line is struck instead, the copy is simply dropped.
    auto andere = bisher->CreateCopy(nullptr);
    andere->IsAbsolut() ? andere->SetZuschlagBetragTo(Mandant, Betrag(Zahl(-40, 120)))
                        : andere->SetZuschlagProzentTo(-Bis(9));
    Verlange(Bis(2) ? summen.RemoveEntry(pos) : summen.UpdateEntry(pos, std::move(andere)), "other terms");
    tisch.Aktualisiere(auftrag);
  }
  void AendereWare(IBeleg& auftrag) {
    IPositionEntry& zeile = Pos(auftrag, Bis(auftrag.GetPositionsDaten()->Anzahl()));
    const Y_ZubehoerListe& zubehoer = *zeile.GetZubehoerListe();
    const auto preis = [&] { return zeile.CreatePositionsPreisBearbeiter(Mandant, 0); };
    bool changed = false;
    // Measuring, drawing and accessories need a construction, so other entries draw from the first
    // three cases only.
    switch (Bis(zeile.IsKonstruktionsEntry() ? 6 : 3)) {
      case 0: return AddWare(auftrag);
      // The new number is drawn without a look at what has been billed.
      case 1: zeile.SetStueck(Zahl(1, 6)); break;
      case 2: preis()->ChangeEinzelPreisTo(Betrag(Zahl(100, 900)), changed, true); break;
      case 3: return tisch.Miss(zeile, {.breite = Eines({800.0, 1500.0})});
      case 4: return tisch.Zeichne(zeile, {.farbig = true});
      default:
        if (zubehoer.IsEmpty()) return tisch.AddZubehoer(zeile, Artikel::Griff);
        zeile.DeleteZubehoer(zubehoer.pFirst()->GetKid());
    }
    tisch.Aktualisiere(auftrag);
  }

  // Takes over what offene still reports as open, position by position. With alles false it takes
  // a random part, but at least one piece if there is one: the chance to stop comes only after
  // something was taken.
  void Nimm(IBeleg& ziel, IBeleg& quelle, bool alles, Stuecke offene = &IPositionEntry::GetAnRechnungUebergebbareStk) {
    for (IPositionEntry* position : *quelle.GetPositionsDaten()) {
      const Y_StkUebDataListe stuecke = (position->*offene)();
      // Must come before the draw below, which needs at least one piece to choose from.
      if (stuecke.IsEmpty()) continue;
      tisch.Uebernimm(ziel, *position, alles ? stuecke : stuecke.First(Zahl(1, stuecke.Anzahl())));
      if (!alles && Bis(2)) break;
    }
    // Tu empties the log only before a step, so this also finds a hint that an earlier call within
    // the same step has raised.
    if (!errors.Has(L"ERF_HINT_FESTBETRAG_NOCH_EINMAL")) return;
    Y_SumTab& summen = *ziel.GetSummenDaten();  // he strikes the freight that is charged twice
    // Backwards, so that a removal does not shift the lines still to be visited.
    for (int i = summen.Anzahl() - 1; i >= 0; --i)
      if (summen.pElement(i)->IsLieferartEntry()) summen.RemoveEntry(Y_ListPos(i));
    tisch.Aktualisiere(ziel);
  }
  Belege Rechnungen() const {  // of which nothing was refunded
    return Alle([](auto& beleg) {
      const int stueck = beleg.GetPosStkZahl();
      // Without the test for pieces an empty invoice would count as well, as 0 equals 0.
      return beleg.IsRechnung() && stueck > 0 && beleg.GetGutschreibbarePosStkZahl() == stueck;
    });
  }
  // Once a partial invoice refers to the order, it is billed by partial invoices until a final one
  // closes the chain. Otherwise a plain invoice is used, either a new one or the last that was not
  // refunded, which then bills several things together.
  void Berechne(IBeleg& auftrag, bool alles) {
    const auto istTeil = [&](auto& beleg) { return beleg.IsTeilRechnung() && beleg.GetReferenzBeleg() == &auftrag; };
    const bool istKette = !Alle(istTeil).empty();
    // Comes before the test for open pieces, so a chain gets its final invoice even when nothing
    // is left to bill.
    if (istKette && alles) return Nimm(Beginne<Y_SchlussRechnung>(&auftrag), auftrag, true);
    if (auftrag.GetUebergebbarePosStkZahl() == 0) return;
    const Belege rechnungen = Rechnungen();
    // A new chain is begun only while there is no unrefunded invoice in the whole Vorgang.
    if (istKette || (!alles && rechnungen.empty() && Bis(2)))
      return Nimm(Beginne<Y_TeilRechnung>(&auftrag), auftrag, false);
    Nimm(rechnungen.empty() || Bis(2) ? Beginne<Y_Rechnung>() : *rechnungen.back(), auftrag, alles);
  }
  // Refunds an invoice in full and bills it again. The new invoice gets its positions from the
  // credit note but its terms from the old invoice.
  void SchreibeNeu() {  // or he thinks better of it
    if (Rechnungen().empty()) return;
    IBeleg& rechnung = *Eines(Rechnungen());
    auto& gutschrift = Beginne<Y_Gutschrift>(&rechnung);
    tisch.Uebernimm(gutschrift, rechnung);
    if (Bis(3) == 0) return tisch.Loesche(gutschrift);
    auto& neue = Beginne<Y_Rechnung>();
    Verlange(neue.KopiereAllePositionenAusVorgBeleg(&gutschrift, {}), "billing anew");
    Verlange(neue.UebernehmeZuAbschlagAusVorgBeleg(&rechnung), "its terms");
    tisch.Aktualisiere(neue);
  }
  void Loesche() {
    const Belege rechnungen =
        Alle([&](auto& beleg) { return beleg.GetBelegArt().IsValidRechnung() && tisch.IsLoeschbar(beleg); });
    // Deletes the last one found, and only while the Vorgang holds no credit note.
    if (!rechnungen.empty() && Alle(&IBeleg::IsGutschrift).empty()) tisch.Loesche(*rechnungen.back());
  }

  // Runs one step and keeps the keys of its hints; only keys beginning with ERF_HINT count as
  // having told the clerk. The set grows over the steps and is not emptied between them.
  void Tu(const std::function<void()>& schritt) {
    errors.Clear();
    schritt();
    for (const Y_ErrorLogEntry& meldung : errors.messages)
      for (const Y_ErrorItem& item : meldung.Message.ErrorItemListe())
        if (const std::string key = item.GetKey().ToUtf8(); key.starts_with("ERF_HINT")) hinweise.insert(key);
    // Nimm has already acted on this one by striking the freight, so it must not excuse a
    // difference.
    hinweise.erase("ERF_HINT_FESTBETRAG_NOCH_EINMAL");
  }

  // Invoices count negative, orders and credit notes positive. An order of 1000 that is billed,
  // refunded and billed anew gives 1000 - 1000 + 1000 - 1000 = 0. Main orders stay out, because
  // their call-offs are counted, and so do quotes.
  void Pruefe() {
    Y_Currency offen;
    for (const IBeleg* beleg : Alle([](auto& beleg) { return !beleg.IsAngebot() && !beleg.IsHauptAuftrag(); }))
      offen += beleg->GetBelegSumme(Mandant) * (beleg->GetBelegArt().IsValidRechnung() ? -1 : 1);
    // Leaves room for rounding: 0.04 still agrees, 0.05 does not.
    const bool stimmt = offen.Abs() < Betrag(0.05);
    if (stimmt)  // the next invoice has made up for what he was told
      for (const char* key : {"ERF_HINT_ANDERE_ZUABSCHLAEGE", "ERF_HINT_RUNDUNG_GEAENDERT"}) hinweise.erase(key);
    // Fails both ways: for a difference nobody mentioned, and for a hint although everything is
    // paid.
    EXPECT_EQ(stimmt, hinweise.empty()) << offen.ToDouble() << testing::PrintToString(hinweise);
    errors.Clear();
  }

  ::Buero tisch{*vorgang};
  std::set<std::string> hinweise;
  int m_belege = 0;
};

TEST_P(Bezahltes, IsWhatTheOrdersSayOrTheClerkWasTold) {
  // Picks again at each call, so it never hands out a pointer from before a reload.
  const auto auftrag = [&]() -> IBeleg& { return *Eines(Alle(&IBeleg::IsAuftrag)); };
  const auto tu = [&](int schritt) {
    switch (schritt) {
      case 0: return SchreibeNeu();
      case 1: return Loesche();
      case 2: return AendereVereinbartes(auftrag());
      // The desk was built on the Vorgang as it was before loading, so it is replaced at once.
      case 3: return SpeichereUndLade(), void(tisch = ::Buero(*vorgang));
      case 4: return Berechne(auftrag(), false);
      default: AendereWare(auftrag());
    }
  };
  for (int i = Zahl(1, 2); i > 0; --i) Bestelle();
  Tu([&] { Berechne(auftrag(), false); });
  // Stops at the first hint. Of the seven draws 5 and 6 both fall to the default, so goods change
  // twice as often as anything else.
  for (int i = 0; i < 7 && hinweise.empty(); ++i) Tu([&] { tu(Bis(7)); });
  for (IBeleg* rest : Alle(&IBeleg::IsAuftrag)) Tu([&] { Berechne(*rest, true); });
  Pruefe();
}

// The invoices of a main order bill its call-offs, whose price and terms may be others by then.
TEST_P(Bezahltes, IsWhatWasCalledOffOrTheClerkWasTold) {
  // Kept as a Ref and dereferenced at each use, since it is needed again after the reload in step
  // 2.
  const Ref<IBeleg> haupt = Merke<IBeleg>(Beginne<Y_HauptAuftrag>());
  for (int i = Zahl(1, 2); i > 0; --i) AddWare(*haupt);
  if (Bis(2)) AddProzentZeile<Y_ZuAbschlagEntry>(*haupt, -10);
  const auto rufeAb = [&](bool alles) {
    const Stuecke offene = &IPositionEntry::GetAnAuftragAusHAUebergebbareStk;
    const auto istOffen = [&](const IPositionEntry* position) { return !(position->*offene)().IsEmpty(); };
    // Asks first whether anything is open, so that no empty call-off is begun.
    if (std::ranges::any_of(*haupt->GetPositionsDaten(), istOffen)) Nimm(Beginne<Y_Auftrag>(), *haupt, alles, offene);
  };
  const auto berechne = [&](IBeleg& rechnung, bool alles) {
    for (IBeleg* abruf : Alle(&IBeleg::IsAuftrag)) Nimm(rechnung, *abruf, alles);
  };
  // The steps below pick one of the call-offs, so there has to be one. These two calls run outside
  // Tu, and their hints are not counted.
  rufeAb(false);
  berechne(Beginne<Y_TeilRechnung>(&*haupt), false);
  errors.Clear();
  const auto tu = [&](int schritt) {
    switch (schritt) {
      case 0: return rufeAb(false);
      case 1: return Loesche();
      case 2: return SpeichereUndLade(), void(tisch = ::Buero(*vorgang));
      case 3: return berechne(Beginne<Y_TeilRechnung>(&*haupt), false);
      case 4: return AendereVereinbartes(*Eines(Alle(&IBeleg::IsAuftrag)));
      default: AendereWare(*Eines(Alle(&IBeleg::IsAuftrag)));
    }
  };
  for (int i = 0; i < 5 && hinweise.empty(); ++i) Tu([&] { tu(Bis(7)); });
  // The final invoice bills call-offs and not the main order itself, so the rest must be called
  // off first.
  Tu([&] { rufeAb(true); });
  Tu([&] { berechne(Beginne<Y_SchlussRechnung>(&*haupt), true); });
  Pruefe();
}
INSTANTIATE_TEST_SUITE_P(Tage, Bezahltes, testing::Range(0u, 100u));
}  // namespace
