// A summed position is one piece, so it is handed on once. Whichever way its positions take, all of it is billed.
#include "../../../examples/host/Belegkette.h"
#include "../entries/EntryFixture.h"
#include "lumo/checkers/YLumoSettings.h"
#include "lumo/documents/YAbschlagsZahlung.h"
#include "lumo/documents/YAngebot.h"
#include "lumo/documents/YAuftrag.h"
#include "lumo/documents/YBelegListe.h"
#include "lumo/documents/YGutschrift.h"
#include "lumo/documents/YHauptAuftrag.h"
#include "lumo/documents/YLieferschein.h"
#include "lumo/documents/YRechnung.h"
#include "lumo/documents/YSchlussRechnung.h"
#include "lumo/documents/YTeilRechnung.h"
#include "lumo/documents/YVertrag.h"
#include "lumo/entries/YSumPosTabEntry.h"
#include "lumo/managers/YBelegManager.h"
#include "lumo/measures/YPosTabEntryMenge.h"
#include "lumo/positionprice/YPositionsPreis.h"
#include "lumo/status/YPosTabEntryArt.h"
#include "lumo/status/YPosUebData.h"
#include "lumo/subentries/YPositionsListe.h"
#include "support/Print.h"

namespace {
// Two screens at 80.00, three at 110.00, and 21 m of sealing around them at 4.50
struct SummenPosition : EntryFixture {
  // Indices in the order in which the constructor adds the positions. They no longer fit once a
  // test moves a position or leaves one out.
  static constexpr int Kleine = 0, Grosse = 1, Fuge = 2;
  Y_Auftrag* auftrag;

  // A small screen of 500 x 1000 has 3 m around it, a large one of 1500 x 1000 has 5 m. That makes
  // 2 x 3 + 3 x 5 = 21 m or 94.50 of sealing, beside 160.00 + 330.00 for the screens.
  SummenPosition() {
    Y_ArtikelEntry &klein = AddArtikel(Artikel::Insektenschutz, 2), &gross = AddArtikel(Artikel::Insektenschutz, 3);
    SetMasse(klein, 500, 1000);
    SetMasse(gross, 1500, 1000);
    auto fuge = Fill<Y_SumPosTabEntry>(posTab, Artikel::Abdichtung);
    // The sum refers to its positions by id, so both screens have to exist before it.
    Verlange(fuge->SetPosBezugsListe({klein.GetKid(), gross.GetKid()}), "references");
    Add(std::move(fuge));
    // The order is made from the quote right after this, so the quantity of the sum has to be
    // known by then.
    Verlange(beleg->AktualisiereAlles(), "the totals");
    auftrag = &Folge<Y_Auftrag>(*beleg);
  }
  static IPositionEntry& Pos(const IBeleg& von, int index) { return *von.GetPositionsDaten()->pElement(index); }
  // Takes the first pieces still open of each position, named by its index in the source. The map
  // is sorted, so the requests stand in the order of the positions. A count of 0 makes a request
  // with no pieces.
  IBeleg& Nimm(IBeleg& ziel, IBeleg& quelle, const std::map<int, int>& stueckJePosition) {
    Y_PosUebDataListe auftraege;
    for (const auto& [index, stueck] : stueckJePosition)
      auftraege.AddTail(
          Y_PosUebData(Pos(quelle, index).GetKid(), Pos(quelle, index).GetUebergebbareStk().First(stueck)));
    Y_BelegListe geaendert;
    Verlange(ziel.UebernehmePositionenAusBeleg(&quelle, geaendert, auftraege), "takeover");
    return ziel;
  }
  // Hands large screens back to the order. The result is returned and not demanded, because one
  // test expects a refusal.
  bool GibZurueck(IBeleg& von, const Y_StkUebDataListe& grosse) {
    Y_PosUebDataListe auftraege;
    auftraege.AddTail(Y_PosUebData(Pos(von, Grosse).GetKid(), grosse));
    Y_BelegListe geaendert;
    return auftrag->ReUebernehmePositionenAusBeleg(&von, geaendert, auftraege);
  }

  void NimmAlles(IBeleg& ziel, IBeleg& quelle) {
    Y_BelegListe geaendert;
    Verlange(ziel.UebernehmeAllePositionenAusVorgBeleg(&quelle, geaendert, {}), "takeover of all");
  }
  // Returns the invoice it was given, so that a test can fill it or read its total in the same
  // expression.
  IBeleg& SetzeFort(auto& rechnung) {
    Y_BelegListe geaendert;
    Verlange(Belegkette::SetzeFort(rechnung, geaendert), "continuing the chain");
    return rechnung;
  }
  static double Netto(const IBeleg& von) { return von.GetBelegNettoSumme(Mandant).ToDouble(); }
  // A message that is left over fails the test. Whoever expects a hint has to check it and clear
  // it before the end.
  void TearDown() override { EXPECT_EQ(GetMeldungen(), ""); }
};

// The small screens give way to a copy of the large ones, so 6 x 110 = 660. The copy has an id
// that the sum does not refer to, and the id of the small ones is gone, which leaves 15 m or
// 67.50.
TEST_F(SummenPosition, ACopyHasThePositionsThatAreStillThere) {
  ASSERT_TRUE(
      posTab->ExchangeAt(Y_ListPos(Kleine), Y_BelegManager::CreatePositionsKopie(posTab, &Pos(*beleg, Grosse))));
  ASSERT_TRUE(beleg->AktualisiereAlles());
  IBeleg& kopie = Neu(L"Y_Angebot");
  ASSERT_TRUE(kopie.KopiereAllePositionenAusVorgBeleg(beleg, {}));
  EXPECT_EQ(Netto(kopie), 660 + 67.5);
}

// The sealing must still be a summed position after two takeovers, not just a line with the right
// amount.
TEST_F(SummenPosition, StaysASumWhereAllItsPiecesComeAlong) {
  const auto& rechnung = Folge<Y_Rechnung>(Folge<Y_Lieferschein>(*auftrag));
  EXPECT_TRUE(Pos(rechnung, Fuge).IsSumPosTabEntry());
  EXPECT_EQ(Netto(rechnung), 490 + 94.5);
}

// The first two large screens go without sealing, for 220. What is left is 2 x 80 + 110 = 270, and
// the sealing comes with it for the full 21 m, not only for the 11 m around those three.
TEST_F(SummenPosition, IsBilledInFullWithTheRestOfTheOrder) {
  EXPECT_EQ(Netto(Nimm(Neu<Y_Rechnung>(), *auftrag, {{Grosse, 2}})), 220);
  EXPECT_EQ(Netto(Folge<Y_Rechnung>(*auftrag)), 270 + 94.5);
}

// The same split as with two plain invoices, but the rest goes into a final invoice that belongs
// to the order.
TEST_F(SummenPosition, IsBilledInFullByAFinalInvoiceAfterAPlainOne) {
  Nimm(Neu<Y_Rechnung>(), *auftrag, {{Grosse, 2}});
  EXPECT_EQ(Netto(Folge<Y_SchlussRechnung>(*auftrag, auftrag)), 270 + 94.5);
}

// Two large screens are billed before both lines become on demand. The sum then covers 2 x 5 = 10
// m around the sold ones, and the open screens are neither counted nor billed.
TEST_F(SummenPosition, IsBilledAroundTheWindowsThatWereSoldBeforeTheRestIsOnDemand) {
  Nimm(Neu<Y_Rechnung>(), *auftrag, {{Grosse, 2}});
  for (const int fenster : {Kleine, Grosse})
    ASSERT_TRUE(Pos(*auftrag, fenster).SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>()));
  ASSERT_TRUE(auftrag->AktualisiereAlles());
  EXPECT_TRUE(errors.Has(L"ERF_HINT_BERECHNETES_GEAENDERT"));  // no longer in the order's sum
  errors.Clear();
  EXPECT_EQ(Netto(Folge<Y_Rechnung>(*auftrag)), 10 * 4.5);
}

// One large screen of 5 m was billed before the others were measured anew, one of 4.60 m after that.
TEST_F(SummenPosition, CountsAllLinesThatEarlierInvoicesHaveForItsPositions) {
  // The second pass measures the large screens at 1300 x 1000, which is 4.60 m around. The final
  // invoice then needs 6 + 5 + 4.6 + 4.6 = 20.2 m, so it must count both earlier lines of the
  // position, each at its own size.
  for (const bool neuGemessen : {false, true}) {
    if (neuGemessen) SetMasse(Pos(*auftrag, Grosse), 1300, 1000);
    Nimm(SetzeFort(Neu<Y_TeilRechnung>(auftrag)), *auftrag, {{Grosse, 1}});
  }
  auto& schluss = SetzeFort(Neu<Y_SchlussRechnung>(auftrag));
  NimmAlles(schluss, *auftrag);
  EXPECT_EQ(Netto(schluss), 160 + 110 + 20.2 * 4.5);
}

TEST_F(SummenPosition, KeepsTheRateThatItWasBilledAtWhichIsTold) {
  Nimm(Neu<Y_Rechnung>(), *auftrag, {{Kleine, 1}});
  Nimm(SetzeFort(Neu<Y_TeilRechnung>(auftrag)), *auftrag, {{Fuge, 1}});
  // The rate changes only after the partial invoice has billed the sealing. The final invoice
  // keeps the earlier rate and reports the difference as a hint.
  Pos(*auftrag, Fuge).SetMwst(Stammdaten::Mwst7);
  NimmAlles(SetzeFort(Neu<Y_SchlussRechnung>(auftrag)), *auftrag);
  EXPECT_TRUE(errors.Has(L"ERF_HINT_MWST_FRUEHERER_STUECKE"));
  errors.Clear();
}

TEST_F(SummenPosition, IsBilledAsItWasPaidDownWithAPart) {
  auto& abschlag = Neu<Y_AbschlagsZahlung>(auftrag);
  // Set before positions are taken, since this down payment is made up of positions.
  abschlag.SetPosMode(true);
  EXPECT_EQ(Netto(Nimm(SetzeFort(abschlag), *auftrag, {{Kleine, 1}, {Fuge, 1}})), 80 + 94.5);
  // Nothing is taken over here. Continuing the chain alone has to bring the small screen and the
  // sealing into the final invoice, at the same amount.
  EXPECT_EQ(Netto(SetzeFort(Neu<Y_SchlussRechnung>(auftrag))), 80 + 94.5);
}

// The large screens stay in the order, yet the sealing was delivered whole. The invoice follows
// the delivery with 21 m, not the 6 m around the two small ones.
TEST_F(SummenPosition, IsBilledAsItWasDeliveredWithAPart) {
  IBeleg& lieferung = Nimm(Neu<Y_Lieferschein>(), *auftrag, {{Kleine, 2}, {Fuge, 1}});
  EXPECT_EQ(Netto(Folge<Y_Rechnung>(lieferung)), 160 + 94.5);
}

// Two large screens are delivered first, without sealing. The second delivery has 160 + 110 and
// the whole sealing, and its invoice must not cut that down to the screens beside it.
TEST_F(SummenPosition, IsDeliveredAndBilledInFullWithTheRest) {
  Nimm(Neu<Y_Lieferschein>(), *auftrag, {{Grosse, 2}});
  EXPECT_EQ(Netto(Folge<Y_Rechnung>(Folge<Y_Lieferschein>(*auftrag))), 270 + 94.5);
}

TEST_F(SummenPosition, IsInAContractInFullWithTheRestAndStaysThere) {
  EXPECT_EQ(Netto(Nimm(Neu<Y_Vertrag>(), *auftrag, {{Grosse, 2}})), 220);
  auto& vertrag = Folge<Y_Vertrag>(*auftrag);
  EXPECT_EQ(Netto(vertrag), 270 + 94.5);
  Y_BelegListe geaendert;
  // Both small screens leave the contract, which keeps one large one for 110. The sealing stays at
  // 21 m and does not shrink with them.
  ASSERT_TRUE(vertrag.ReUebergebeEinzelPositionAnVorgBeleg(auftrag, Pos(*auftrag, Kleine).GetKid(), geaendert));
  EXPECT_EQ(Netto(vertrag), 110 + 94.5);
}

// As the large screens are on demand, the order's own sum has only 6 m. One of them is billed and
// two are in a contract, so they count as chosen, and the sealing goes to 6 + 15 = 21 m.
TEST_F(SummenPosition, IsInAContractInFullWithTheRestAlsoAroundWindowsOnDemand) {
  ASSERT_TRUE(Pos(*auftrag, Grosse).SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>()));
  ASSERT_TRUE(auftrag->AktualisiereAlles());
  Nimm(Neu<Y_Rechnung>(), *auftrag, {{Grosse, 1}});
  Nimm(Neu<Y_Vertrag>(), *auftrag, {{Grosse, 2}});
  EXPECT_EQ(Netto(Nimm(Neu<Y_Vertrag>(), *auftrag, {{Kleine, 2}, {Fuge, 1}})), 160 + 94.5);
}

// The delivery can only take what the contract has left, so 160 + 110 and the full sealing. The
// hint tells that the other two pieces were passed over.
TEST_F(SummenPosition, IsBilledInFullWithoutThePiecesThatAreInAContract) {
  Nimm(Neu<Y_Vertrag>(), *auftrag, {{Grosse, 2}});
  EXPECT_EQ(Netto(Folge<Y_Rechnung>(Folge<Y_Lieferschein>(*auftrag))), 270 + 94.5);
  EXPECT_TRUE(errors.Has(L"ERF_HINT_STUECKE_IM_VERTRAG"));
  errors.Clear();
}

TEST_F(SummenPosition, KeepsItsQuantityInAContractThatHandsSomePiecesBack) {
  auto& vertrag = Folge<Y_Vertrag>(*auftrag);
  Y_BelegListe geaendert;
  ASSERT_TRUE(vertrag.ReUebergebeEinzelPositionAnVorgBeleg(auftrag, Pos(*auftrag, Grosse).GetKid(), geaendert));
  EXPECT_EQ(Netto(vertrag), 160 + 94.5);
  // The large screens go into a second contract for 3 x 110, with no sealing, because the first
  // one still has all of it.
  EXPECT_EQ(Netto(Folge<Y_Vertrag>(*auftrag)), 330);
}

// The delivery gives back three large screens but keeps the sealing for them. They are billed from
// the order later without sealing, so the two invoices add up to 490 + 94.50.
TEST_F(SummenPosition, KeepsItsQuantityWhenPiecesAreHandedBack) {
  auto& lieferung = Folge<Y_Lieferschein>(*auftrag);
  Y_BelegListe geaendert;
  ASSERT_TRUE(lieferung.ReUebergebeEinzelPositionAnVorgBeleg(auftrag, Pos(*auftrag, Grosse).GetKid(), geaendert));
  EXPECT_EQ(Netto(Folge<Y_Rechnung>(lieferung)), 160 + 94.5);
  EXPECT_EQ(Netto(Folge<Y_Rechnung>(*auftrag)), 330);
}

TEST_F(SummenPosition, KeepsItsQuantityInAnInvoiceThatHandsSomePiecesBack) {
  auto& rechnung = Folge<Y_Rechnung>(*auftrag);
  // Two of three large screens go back, so the invoice falls from 490 to 270 while its sealing
  // stays. The next one has just the two, for 220.
  ASSERT_TRUE(GibZurueck(rechnung, Pos(*auftrag, Grosse).GetReUebernehmbareStkFrom(&Pos(rechnung, Grosse)).First(2)));
  EXPECT_EQ(Netto(rechnung), 270 + 94.5);
  EXPECT_EQ(Netto(Folge<Y_Rechnung>(*auftrag)), 220);
}

TEST_F(SummenPosition, AlsoWhereOneOfItsOwnTwoPiecesGoesBackWithThem) {  // the sealing inside, and that outside
  // The sum now has two pieces of 21 m, at 94.50 each. One goes back together with a large screen,
  // so each of the two invoices ends up with one piece of sealing.
  Pos(*auftrag, Fuge).SetStueck(2);
  ASSERT_TRUE(auftrag->AktualisiereAlles());
  auto& rechnung = Folge<Y_Rechnung>(*auftrag);
  Y_PosUebDataListe auftraege;
  for (const int index : {Grosse, Fuge}) {
    const IPositionEntry& position = Pos(*auftrag, index);
    auftraege.AddTail(
        Y_PosUebData(position.GetKid(), position.GetReUebernehmbareStkFrom(&Pos(rechnung, index)).First(1)));
  }
  Y_BelegListe geaendert;
  ASSERT_TRUE(auftrag->ReUebernehmePositionenAusBeleg(&rechnung, geaendert, auftraege));
  EXPECT_EQ(Netto(rechnung), 380 + 94.5);
  EXPECT_EQ(Netto(Folge<Y_Rechnung>(*auftrag)), 110 + 94.5);
}

TEST_F(SummenPosition, OfAWindowThatItsOrderGotLaterIsMissingInTheNextInvoiceWhichSaysSo) {
  // Bills the whole order, sealing included. The next invoice finds no pieces left and must not
  // give a hint for that.
  Folge<Y_Rechnung>(*auftrag);
  Folge<Y_Rechnung>(*auftrag);  // which has nothing that could miss it
  EXPECT_TRUE(errors.IsEmpty());
  // The fourth screen would raise the sum from 21 to 26 m, but its only piece has been billed
  // already.
  Pos(*auftrag, Grosse).SetStueck(4);
  ASSERT_TRUE(auftrag->AktualisiereAlles());
  EXPECT_EQ(Netto(Nimm(Neu<Y_Rechnung>(), *auftrag, {{Grosse, 1}})), 110);  // without 5 m of sealing
  EXPECT_TRUE(errors.Has(L"ERF_HINT_ANTEIL_AN_SUMMENPOSITION"));
  errors.Clear();
}

// The same gap with contracts. The first one holds the sum at 21 m, so the later screen comes for
// 110 alone and the contract has to say so.
TEST_F(SummenPosition, SoSaysTheNextContract) {
  Folge<Y_Vertrag>(*auftrag);
  Pos(*auftrag, Grosse).SetStueck(4);
  ASSERT_TRUE(auftrag->AktualisiereAlles() && errors.IsEmpty());
  EXPECT_EQ(Netto(Folge<Y_Vertrag>(*auftrag)), 110);
  EXPECT_TRUE(errors.Has(L"ERF_HINT_ANTEIL_AN_SUMMENPOSITION"));
  errors.Clear();
}

TEST_F(SummenPosition, SoSaysWhoBillsMoreThanItWasFor) {
  // Each pass needs an order of which nothing is billed yet, hence the new copy of the quote.
  for (const bool geliefert : {false, true}) {
    IBeleg& angebot = Neu(L"Y_Angebot");
    ASSERT_TRUE(angebot.KopiereAllePositionenAusVorgBeleg(beleg, {}));
    IBeleg& neuer = Folge<Y_Auftrag>(angebot);
    // Bills the sealing by itself, at 21 m. The hint is due once the screens billed after it need
    // more than that.
    Nimm(Neu<Y_Rechnung>(), neuer, {{Fuge, 1}});
    Pos(neuer, Grosse).SetStueck(4);
    ASSERT_TRUE(neuer.AktualisiereAlles());
    IBeleg& von = geliefert ? Folge<Y_Lieferschein>(neuer) : neuer;
    Nimm(Neu<Y_Rechnung>(), von, {{Grosse, 4}});  // 20 m
    EXPECT_TRUE(errors.IsEmpty());
    // The two small screens add 6 m to the 20 m, and 26 m is more than the 21 m that were billed.
    Folge<Y_Rechnung>(von);
    EXPECT_TRUE(errors.Has(L"ERF_HINT_ANTEIL_AN_SUMMENPOSITION"));
    errors.Clear();
  }
}

// The partial invoice has the sealing at 21 m with four of the five screens. The order grows to 26
// m, so the final invoice brings two large screens for which 5 m are missing. The hint may only
// come when they are taken, not when the chain is continued.
TEST_F(SummenPosition, SoSaysAFinalInvoiceWhereTheLaterWindowJoinsThoseOfAPartialOne) {
  Nimm(SetzeFort(Neu<Y_TeilRechnung>(auftrag)), *auftrag, {{Kleine, 2}, {Grosse, 2}, {Fuge, 1}});
  Pos(*auftrag, Grosse).SetStueck(4);
  ASSERT_TRUE(auftrag->AktualisiereAlles());
  auto& schluss = SetzeFort(Neu<Y_SchlussRechnung>(auftrag));
  EXPECT_TRUE(errors.IsEmpty());
  NimmAlles(schluss, *auftrag);
  EXPECT_TRUE(errors.Has(L"ERF_HINT_ANTEIL_AN_SUMMENPOSITION"));
  errors.Clear();
}

TEST_F(SummenPosition, KeepsThePriceThatItWasBilledAtWhichTheFinalInvoiceSays) {
  Nimm(SetzeFort(Neu<Y_TeilRechnung>(auftrag)), *auftrag, {{Kleine, 1}, {Fuge, 1}});
  bool changed = false;
  // The sealing was billed at 4.50 and costs 50.00 in the order from here on. The final invoice
  // has to keep the billed price and tell that the order has another.
  Pos(*auftrag, Fuge).CreatePositionsPreisBearbeiter(Mandant, 0)->ChangeEinzelPreisTo(Betrag(50), changed, true);
  ASSERT_TRUE(changed && auftrag->AktualisiereAlles());
  NimmAlles(SetzeFort(Neu<Y_SchlussRechnung>(auftrag)), *auftrag);
  EXPECT_TRUE(errors.Has(L"ERF_HINT_ANDERER_PREIS_ALS_IM_AUFTRAG"));
  errors.Clear();
}

TEST_F(SummenPosition, ThatHasShrunkSinceItWasBilledStaysAsItWasWhichTheNextInvoiceSays) {
  Nimm(SetzeFort(Neu<Y_TeilRechnung>(auftrag)), *auftrag, {{Kleine, 2}, {Fuge, 1}});
  SetMasse(Pos(*auftrag, Grosse), 1300, 1000);  // 19.8 m
  ASSERT_TRUE(auftrag->AktualisiereAlles());
  // Drops what the new measures themselves brought up, so that the check below sees only what the
  // final invoice reports.
  errors.Clear();
  auto& schluss = SetzeFort(Neu<Y_SchlussRechnung>(auftrag));
  EXPECT_TRUE(errors.IsEmpty());
  NimmAlles(schluss, *auftrag);
  // Three large screens at 110. The sum has fallen from 21 to 6 + 3 x 4.6 = 19.8 m, but no credit
  // of 1.2 m appears.
  EXPECT_EQ(Netto(schluss), 330);  // the 21 m are in the first one
  EXPECT_TRUE(errors.Has(L"ERF_HINT_SUMMENPOSITION_KLEINER"));
  errors.Clear();
}

// No invoice may follow that could say so: 67.50 of the 94.50 are for screens that nobody gets.
TEST_F(SummenPosition, ThatIsBilledTellsWhoTakesItsWindowsOutOfTheOrder) {
  using Schritt = std::function<bool(Y_Auftrag&, IBeleg & angebot)>;
  // Four ways to take the large screens out of an order, each returning whether it worked. They
  // run in the order of their names, each on an order of its own, once with the sealing billed and
  // once without.
  const std::map<std::string, Schritt> schritte = {
      {"hand back",
       [](Y_Auftrag& neuer, IBeleg& angebot) {
         Y_BelegListe geaendert;
         return neuer.ReUebergebeEinzelPositionAnVorgBeleg(&angebot, Pos(neuer, Grosse).GetKid(), geaendert);
       }},
      {"delete", [](Y_Auftrag& neuer, IBeleg&) { return neuer.GetPositionsDaten()->RemoveAt(Y_ListPos(Grosse)); }},
      {"delete in an editor",
       [this](Y_Auftrag& neuer, IBeleg&) {
         // An editor works on a copy of the positions. Removing the line there must stay silent,
         // and the hint is due only when SetPositionen puts the copy into the order.
         auto kopie = neuer.GetPositionsDaten()->CreateCopy(&neuer);
         const bool ok = kopie->RemoveAt(Y_ListPos(Grosse));
         EXPECT_EQ(GetMeldungen(), "") << "it may be cancelled";
         return ok && neuer.SetPositionen(std::move(kopie));
       }},
      {"cancel", [](Y_Auftrag& neuer, IBeleg&) { return neuer.SetStateAfterStornierung(); }}};
  for (const auto& [name, schritt] : schritte)
    for (const bool mitFuge : {false, true}) {
      IBeleg& angebot = Neu(L"Y_Angebot");
      ASSERT_TRUE(angebot.KopiereAllePositionenAusVorgBeleg(beleg, {}));
      auto& neuer = Folge<Y_Auftrag>(angebot);
      AddPosition(neuer, 1, 10);
      // The type is written out in both branches because a conditional expression cannot choose
      // between two plain brace lists.
      Nimm(Neu<Y_Rechnung>(), neuer,
           mitFuge ? std::map<int, int>{{Kleine, 2}, {Fuge, 1}} : std::map<int, int>{{Kleine, 2}});
      ASSERT_TRUE(schritt(neuer, angebot) && neuer.AktualisiereAlles()) << name;
      // Exactly one hint if the sealing was billed and none if it was not, although the step and
      // the update after it could both give one.
      EXPECT_EQ(errors.messages.size(), mitFuge ? 1u : 0u) << name << GetMeldungen();
      EXPECT_EQ(errors.Has(L"ERF_HINT_SUMMENPOSITION_KLEINER"), mitFuge) << name;
      errors.Clear();
      // Cancelling afterwards must add no second hint, even for the order that the step itself has
      // cancelled.
      EXPECT_TRUE(neuer.SetStateAfterStornierung() && neuer.AktualisiereAlles()) << name;
      EXPECT_EQ(GetMeldungen(), "") << name << ": what is cancelled then has no windows";
    }
}

// Only the small screens and the sealing have been billed when the main order is cancelled. The
// hint has to be there at once, with no update in between.
TEST_F(SummenPosition, ThatAMainOrderHasBilledTellsWhoCancelsTheRestOfIt) {
  IBeleg& angebot = Neu(L"Y_Angebot");
  ASSERT_TRUE(angebot.KopiereAllePositionenAusVorgBeleg(beleg, {}));
  auto& hauptAuftrag = Folge<Y_HauptAuftrag>(angebot);
  Nimm(SetzeFort(Neu<Y_TeilRechnung>(&hauptAuftrag)), hauptAuftrag, {{Kleine, 2}, {Fuge, 1}});
  EXPECT_TRUE(hauptAuftrag.SetStateAfterStornierung());
  EXPECT_TRUE(errors.Has(L"ERF_HINT_SUMMENPOSITION_KLEINER"));
  errors.Clear();
}

// The order grows to 2 small and 5 large screens, or 31 m, while its quote with 3 small and 3
// large ones has 24 m. Another order that takes the third small one must not get a hint from that
// difference.
TEST_F(SummenPosition, OfAnOrderThatHasGrownByItselfIsNotTooLargeForAnotherOrder) {
  Pos(*auftrag, Grosse).SetStueck(5);
  Pos(*beleg, Kleine).SetStueck(3);
  ASSERT_TRUE(auftrag->AktualisiereAlles() && beleg->AktualisiereAlles());
  EXPECT_EQ(Netto(Nimm(Neu<Y_Auftrag>(), *beleg, {{Kleine, 1}})), 80);
}

// The delivery still has five screens for 490, but the sealing is billed as the order has it by
// now, with 6 + 4 x 5 = 26 m. The fourth large screen follows from the order for 110, and nothing
// is missing for it.
TEST_F(SummenPosition, IsBilledWithAllThatItsOrderHasGotSinceItWasDelivered) {
  IBeleg& lieferung = Folge<Y_Lieferschein>(*auftrag);
  Pos(*auftrag, Grosse).SetStueck(4);
  ASSERT_TRUE(auftrag->AktualisiereAlles());
  EXPECT_EQ(Netto(Folge<Y_Rechnung>(lieferung)), 490 + 26 * 4.5);
  EXPECT_EQ(Netto(Folge<Y_Rechnung>(*auftrag)), 110);
}

TEST_F(SummenPosition, IsBilledWithoutTheWindowThatNobodyGets) {
  for (const bool angebrochen : {false, true}) {
    IBeleg& angebot = Neu(L"Y_Angebot");
    ASSERT_TRUE(angebot.KopiereAllePositionenAusVorgBeleg(beleg, {}));
    IBeleg& neuer = Folge<Y_Auftrag>(angebot);
    if (angebrochen) Nimm(Neu<Y_Rechnung>(), neuer, {{Kleine, 1}});
    Y_PosUebDataListe auftraege;
    auftraege.AddTail(Y_PosUebData(Pos(neuer, Grosse).GetKid(), {}));
    // The request takes no piece and only drops one. That large screen is then gone from the order
    // without being in an invoice.
    auftraege.pFirst()->Verworfene = Pos(neuer, Grosse).GetUebergebbareStk().First(1);
    Y_BelegListe geaendert;
    ASSERT_TRUE(Neu<Y_Rechnung>().UebernehmePositionenAusBeleg(&neuer, geaendert, auftraege));
    IBeleg& rest = angebrochen ? neuer : Folge<Y_Lieferschein>(neuer);
    // Two large screens are left, so 6 + 10 = 16 m. The small one billed earlier still counts
    // there, though its 80 are missing from this invoice, which has 300 and not 380.
    EXPECT_EQ(Netto(Folge<Y_Rechnung>(rest)), (angebrochen ? 300 : 380) + 16 * 4.5);
  }
}

TEST_F(SummenPosition, IsBilledWithoutAWindowBehindItThatIsCancelledInTheSameStep) {
  IBeleg& angebot = Neu(L"Y_Angebot");
  ASSERT_TRUE(angebot.KopiereAllePositionenAusVorgBeleg(beleg, {}));
  // Puts the large screens behind the sealing. The request for the sum then stands before the one
  // that drops a screen, and its 16 m must already allow for that.
  ASSERT_TRUE(angebot.GetPositionsDaten()->MoveElementsToEnd(Y_ObjArray<Y_ListPos>{Y_ListPos(Grosse)}));
  IBeleg& neuer = Folge<Y_Auftrag>(angebot);
  Y_PosUebDataListe auftraege;
  for (const IPositionEntry* position : *neuer.GetPositionsDaten())
    auftraege.AddTail(Y_PosUebData(position->GetKid(), position->GetUebergebbareStk()));
  Y_PosUebData& grosse = *auftraege.pLast();
  // The piece is copied to the dropped ones before it is removed from those to take. It must not
  // be in both lists.
  grosse.Verworfene.AddTail(grosse.Stuecke.back());
  grosse.Stuecke.pop_back();
  Y_BelegListe geaendert;
  auto& rechnung = Neu<Y_Rechnung>();
  ASSERT_TRUE(rechnung.UebernehmePositionenAusBeleg(&neuer, geaendert, auftraege));
  EXPECT_EQ(Netto(rechnung), 380 + 16 * 4.5);
}

TEST_F(SummenPosition, CountsWindowsOnDemandThatSomebodyHasChosen) {
  for (const bool allein : {false, true}) {
    IBeleg& angebot = Neu(L"Y_Angebot");
    ASSERT_TRUE(angebot.KopiereAllePositionenAusVorgBeleg(beleg, {}));
    ASSERT_TRUE(Pos(angebot, Grosse).SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>()));
    ASSERT_TRUE(angebot.AktualisiereAlles());
    // While they are on demand, the large screens are neither in the total of the quote nor in the
    // sum, which has 6 m.
    EXPECT_EQ(Netto(angebot), 160 + 6 * 4.5);
    // The chosen screens may go into an order of their own first. The sealing in the second order
    // still counts them, so it has 21 m beside the small ones.
    if (allein) Nimm(Neu<Y_Auftrag>(), angebot, {{Grosse, 3}});
    EXPECT_EQ(Netto(allein ? Folge<Y_Auftrag>(angebot)
                           : Nimm(Neu<Y_Auftrag>(), angebot, {{Kleine, 2}, {Grosse, 3}, {Fuge, 1}})),
              (allein ? 160 : 490) + 94.5);
  }
}

TEST_F(SummenPosition, CountsWindowsOnDemandThatASupplierIsAskedFor) {
  IBeleg& angebot = Neu(L"Y_Angebot");
  ASSERT_TRUE(angebot.KopiereAllePositionenAusVorgBeleg(beleg, {}));
  ASSERT_TRUE(Pos(angebot, Grosse).SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>()));
  ASSERT_TRUE(angebot.AktualisiereAlles());
  for (const bool mitBedarf : {false, true}) {
    IBeleg& anfrage = Neu(L"Y_AusgehendeAnfrage", &angebot);
    Y_BelegListe geaendert;
    // Asked for with what is on demand, the sum has 6 + 15 = 21 m. Without it, it stays at the 6 m
    // of the small screens.
    ASSERT_TRUE(anfrage.UebernehmeAllePositionenAusVorgBeleg(&angebot, geaendert,
                                                             Y_MultiState(mitBedarf ? IBeleg::MitBedarf : 0)));
    EXPECT_EQ(anfrage.GetPositionsDaten()->pLast()->GetMenge().GetValue(), mitBedarf ? 21 : 6);
  }
  errors.Clear();  // what is on demand is asked for
}

TEST_F(SummenPosition, CountsChosenWindowsOnDemandThatStandBehindIt) {
  IBeleg& angebot = Neu(L"Y_Angebot");
  ASSERT_TRUE(angebot.KopiereAllePositionenAusVorgBeleg(beleg, {}));
  ASSERT_TRUE(Pos(angebot, Grosse).SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>()));
  // The sealing is now at index 1, before the large screens at index 2. Its quantity depends on a
  // line that comes after it.
  ASSERT_TRUE(angebot.GetPositionsDaten()->MoveElementsToEnd(Y_ObjArray<Y_ListPos>{Y_ListPos(Grosse)}));
  ASSERT_TRUE(angebot.AktualisiereAlles());
  IBeleg& anfrage = Neu(L"Y_AusgehendeAnfrage", &angebot);
  Y_BelegListe geaendert;
  ASSERT_TRUE(anfrage.UebernehmeAllePositionenAusVorgBeleg(&angebot, geaendert, Y_MultiState(IBeleg::MitBedarf)));
  EXPECT_EQ(Pos(anfrage, 1).GetMenge().GetValue(), 21);
  errors.Clear();  // what is on demand is asked for
  // Choosing two of the three large ones gives 160 + 220 and 6 + 10 = 16 m. Screens that are not
  // chosen stay out of the sum, also where they stand behind it.
  EXPECT_EQ(Netto(Nimm(Neu<Y_Auftrag>(), angebot, {{0, 2}, {1, 1}, {2, 2}})), 380 + 16 * 4.5);
}

TEST_F(SummenPosition, IsMissingForAWindowOnDemandThatIsChosenAfterItAndTheOrderSaysSo) {
  for (const Y_LStringW& erster : Y_String_Array{L"Y_Auftrag", L"Y_HauptAuftrag"}) {
    IBeleg& angebot = Neu(L"Y_Angebot");
    ASSERT_TRUE(angebot.KopiereAllePositionenAusVorgBeleg(beleg, {}));
    for (const int fenster : {Kleine, Grosse})
      ASSERT_TRUE(Pos(angebot, fenster).SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>()));
    ASSERT_TRUE(angebot.AktualisiereAlles());
    // With both lines on demand there is nothing to count, so the first order takes the sealing at
    // 0 m. The large screens chosen later find the sum already given away, and their order has to
    // say so.
    EXPECT_EQ(Netto(Nimm(Neu(erster), angebot, {{Fuge, 1}})), 0);  // 0 m
    EXPECT_TRUE(errors.IsEmpty());
    Nimm(Neu<Y_Auftrag>(), angebot, {{Grosse, 3}});
    EXPECT_TRUE(errors.Has(L"ERF_HINT_ANTEIL_AN_SUMMENPOSITION")) << erster.ToUtf8();
    errors.Clear();
  }
}

// The first call-off takes the sealing while the sum has 21 m. The main order then grows by one
// large screen, which the second call-off gets alone. An invoice of both has 160 + 440 and 26 m,
// with no hint.
TEST_F(SummenPosition, OfAMainOrderThatHasGrownIsBilledInFullWhicheverOrderHasIt) {
  IBeleg& angebot = Neu(L"Y_Angebot");
  ASSERT_TRUE(angebot.KopiereAllePositionenAusVorgBeleg(beleg, {}));
  auto& hauptAuftrag = Folge<Y_HauptAuftrag>(angebot);
  auto& erster = Folge<Y_Auftrag>(hauptAuftrag);
  Pos(hauptAuftrag, Grosse).SetStueck(4);
  ASSERT_TRUE(hauptAuftrag.AktualisiereAlles());
  auto& zweiter = Folge<Y_Auftrag>(hauptAuftrag);  // nobody has to add the sealing there
  auto& rechnung = Folge<Y_SchlussRechnung>(erster, &hauptAuftrag);
  NimmAlles(rechnung, zweiter);
  EXPECT_EQ(Netto(rechnung), 600 + 26 * 4.5);
}

TEST_F(SummenPosition, StaysASumWhenAHandBackIsRefused) {
  auto& rechnung = Folge<Y_Rechnung>(*auftrag);
  // Fetched before the credit note, since the test is about handing back pieces that have been
  // credited in the meantime.
  const auto stuecke = Pos(*auftrag, Grosse).GetReUebernehmbareStkFrom(&Pos(rechnung, Grosse));
  Folge<Y_Gutschrift>(rechnung, &rechnung);
  EXPECT_FALSE(GibZurueck(rechnung, stuecke));
  EXPECT_NE(GetMeldungen(), "");
  errors.messages.clear();
  // The refused attempt must leave the invoice as it was, with its sealing still tied to the
  // screens.
  EXPECT_TRUE(Pos(rechnung, Fuge).IsSumPosTabEntry());
}

TEST_F(SummenPosition, KeepsItsPositionsWhenOthersWithTheirIdsAreBilledBesideThem) {
  // The first delivery takes the whole order, the second then gets the same three lines without
  // pieces. That puts positions with equal ids into two deliveries.
  IBeleg &lieferung = Folge<Y_Lieferschein>(*auftrag),
         &nachlieferung = Nimm(Neu<Y_Lieferschein>(), *auftrag, {{Kleine, 0}, {Grosse, 0}, {Fuge, 0}});
  Pos(nachlieferung, Kleine).SetStueck(1);  // on top of the order
  auto& rechnung = Folge<Y_Rechnung>(lieferung);
  NimmAlles(rechnung, nachlieferung);
  // The extra small screen adds its 80 and no sealing. The sum stays with the lines of its own
  // delivery.
  EXPECT_EQ(Netto(rechnung), 490 + 94.5 + 80);
}

TEST_F(SummenPosition, CountsAWindowThatItsDeliveryOrItsCallOffHasOnTop) {
  // The return type is written out because a lambda would otherwise return the document by value.
  const auto mitEinemMehr = [](IBeleg& von) -> IBeleg& {
    Pos(von, Grosse).SetStueck(4);
    return von;
  };
  EXPECT_EQ(Netto(Folge<Y_Rechnung>(mitEinemMehr(Folge<Y_Lieferschein>(*auftrag)))), 600 + 26 * 4.5);
  IBeleg& angebot = Neu(L"Y_Angebot");
  ASSERT_TRUE(angebot.KopiereAllePositionenAusVorgBeleg(beleg, {}));
  auto& hauptAuftrag = Folge<Y_HauptAuftrag>(angebot);
  // The same in a chain with a main order, where the call-off is the document with a screen more
  // than was ordered.
  EXPECT_EQ(Netto(Folge<Y_SchlussRechnung>(mitEinemMehr(Folge<Y_Auftrag>(hauptAuftrag)), &hauptAuftrag)),
            600 + 26 * 4.5);
}

TEST_F(SummenPosition, CountsAWindowOnTopWhicheverWayItIsBilled) {
  // Each call builds a new quote, order and delivery, so what one way bills is not missing in the
  // next.
  const auto liefere = [&]() -> IBeleg& {
    IBeleg& angebot = Neu(L"Y_Angebot");
    Verlange(angebot.KopiereAllePositionenAusVorgBeleg(beleg, {}), "a quote");
    auto& lieferung = Folge<Y_Lieferschein>(Folge<Y_Auftrag>(angebot));
    Pos(lieferung, Grosse).SetStueck(4);
    return lieferung;
  };
  EXPECT_EQ(Netto(Nimm(Neu<Y_Rechnung>(), liefere(), {{Kleine, 2}, {Grosse, 4}, {Fuge, 1}})), 600 + 26 * 4.5);
  IBeleg& lieferung = liefere();
  EXPECT_EQ(Netto(Nimm(Neu<Y_Rechnung>(), lieferung, {{Grosse, 2}})), 220);
  // The invoice before had two large screens without sealing. This one has the other two and the
  // small ones for 380, with the sealing for the four large ones.
  EXPECT_EQ(Netto(Folge<Y_Rechnung>(lieferung)), 380 + 26 * 4.5);

  IBeleg& ohneKleine = liefere();
  ASSERT_TRUE(ohneKleine.AktualisiereAlles());
  const IPositionEntry& kleine = Pos(ohneKleine, Kleine);
  Y_BelegListe geaendert;
  // The order is local to the lambda, so it is found through the position that came from it.
  ASSERT_TRUE(ohneKleine.ReUebergebeEinzelPositionAnVorgBeleg(&GetBeleg(kleine.GetVorgaengerBelegId()), kleine.GetKid(),
                                                              geaendert));
  // The small screens have gone back, which leaves 4 x 110. Their 6 m stay in the sum, as they do
  // when pieces go back from an invoice.
  EXPECT_EQ(Netto(Folge<Y_Rechnung>(ohneKleine)), 440 + 26 * 4.5);
}

// Adds a small and a large screen to a delivery or call-off where the sealing cannot grow with
// them, because it is elsewhere or billed already. In each case the screens are billed without
// their 3 + 5 m, and one hint covers both.
TEST_F(SummenPosition, OfAnOrderHasNoShareForAWindowOnTopWhichTheInvoiceSays) {
  enum Weg { OhneFuge, FugeGingVoraus, ErstNachDerRechnung, VorherBerechnet, Abgerufen };
  for (const Weg weg : {OhneFuge, FugeGingVoraus, ErstNachDerRechnung, VorherBerechnet, Abgerufen}) {
    const bool abgerufen = weg == Abgerufen, ohneFuge = weg == OhneFuge || abgerufen;
    IBeleg& angebot = Neu(L"Y_Angebot");
    ASSERT_TRUE(angebot.KopiereAllePositionenAusVorgBeleg(beleg, {}));
    // Naming the string type in one branch lets the two literals of different length be used in
    // one conditional expression.
    IBeleg& neuer = Folge(abgerufen ? Y_LStringW(L"Y_HauptAuftrag") : L"Y_Auftrag", angebot);
    if (weg == VorherBerechnet) Folge<Y_Rechnung>(neuer);
    if (weg == FugeGingVoraus) Nimm(Neu<Y_Lieferschein>(), neuer, {{Fuge, 1}});
    IBeleg& von = Neu(abgerufen ? Y_LStringW(L"Y_Auftrag") : L"Y_Lieferschein");
    if (ohneFuge) Nimm(von, neuer, {{Kleine, 2}, {Grosse, 3}});
    else NimmAlles(von, neuer);
    if (weg == ErstNachDerRechnung) Folge<Y_Rechnung>(von);
    EXPECT_TRUE(errors.IsEmpty()) << weg;
    Pos(von, Kleine).SetStueck(3);
    Pos(von, Grosse).SetStueck(4);
    ASSERT_TRUE(von.AktualisiereAlles());
    // Where the ordered screens are still open, 3 x 80 + 4 x 110 = 680. Where they were billed
    // before, only the two additional ones are left, 80 + 110 = 190.
    EXPECT_EQ(Netto(Folge(abgerufen ? Y_LStringW(L"Y_SchlussRechnung") : L"Y_Rechnung", von, &neuer)),
              ohneFuge || weg == FugeGingVoraus ? 680 : 190);
    EXPECT_TRUE(errors.Has(L"ERF_HINT_ANTEIL_AN_SUMMENPOSITION")) << weg;
    EXPECT_EQ(errors.messages.size(), 1u) << weg;  // for both windows
    errors.Clear();
  }
}

// Production makes a third small screen, which would need 24 m. The sealing is billed with the 21
// m of the order, so the invoice tells of the missing share.
TEST_F(SummenPosition, NorDoesItForOneThatProductionHasMadeOnTop) {
  IBeleg& los = Folge(L"Y_BetriebsAuftrag", *auftrag, auftrag);
  Pos(los, Kleine).SetStueck(3);
  ASSERT_TRUE(los.AktualisiereAlles());
  IBeleg& lieferung = Nimm(Neu<Y_Lieferschein>(auftrag), los, {{Kleine, 3}, {Grosse, 3}, {Fuge, 1}});
  EXPECT_EQ(Netto(Folge<Y_Rechnung>(lieferung)), 240 + 330 + 94.5);
  EXPECT_TRUE(errors.Has(L"ERF_HINT_ANTEIL_AN_SUMMENPOSITION"));
  errors.Clear();
}

// The screens come in two parts, each with 5 m of sealing a piece that nobody had ordered.
TEST_F(SummenPosition, OfADeliveryOrACallOffCountsOnlyTheWindowsThere) {
  for (const bool abgerufen : {false, true}) {
    IBeleg& ganzer = Neu(abgerufen ? Y_LStringW(L"Y_HauptAuftrag") : L"Y_Auftrag");
    Y_PosTab* const tabelle = ganzer.GetPositionsDaten();
    ASSERT_TRUE(tabelle->AddTail(Y_BelegManager::CreatePositionsKopie(tabelle, &Pos(*beleg, Grosse))));
    IBeleg& rechnung = Neu(abgerufen ? Y_LStringW(L"Y_SchlussRechnung") : L"Y_Rechnung", &ganzer);
    // One and two pieces make up the three of the order, and each part gets a sum that refers to
    // its own line. They have 5 and 10 m. Should the second also count the screen of the first,
    // the invoice would have 20 m.
    for (const int stueck : {1, 2}) {
      IBeleg& teil = Nimm(Neu(abgerufen ? Y_LStringW(L"Y_Auftrag") : L"Y_Lieferschein"), ganzer, {{0, stueck}});
      auto fuge = Fill<Y_SumPosTabEntry>(teil.GetPositionsDaten(), Artikel::Abdichtung);
      ASSERT_TRUE(fuge->SetPosBezugsListe({Pos(teil, 0).GetKid()}) &&
                  teil.GetPositionsDaten()->AddTail(std::move(fuge)));
      NimmAlles(rechnung, teil);
    }
    EXPECT_EQ(Netto(rechnung), 330 + 15 * 4.5);
  }
}

TEST_F(SummenPosition, WithATypedQuantityLacksNoShare) {
  // A typed quantity does not depend on the screens. The fourth large one is billed without
  // sealing, 160 + 440, and no hint may follow.
  Pos(*auftrag, Fuge).CreatePositionsMengenBearbeiter(true)->SetMengenBasis(Y_AtMengenBasis::Handeingabe());
  IBeleg& lieferung = Nimm(Neu<Y_Lieferschein>(), *auftrag, {{Kleine, 2}, {Grosse, 3}});
  Pos(lieferung, Grosse).SetStueck(4);
  EXPECT_EQ(Netto(Folge<Y_Rechnung>(lieferung)), 600);
}

TEST_F(SummenPosition, FollowsItsOrderWhateverElseIsDelivered) {
  auto& lieferung = Folge<Y_Lieferschein>(*auftrag);
  // An article that the order does not know. It is not taken into the invoice, and it must not
  // keep the sealing from following the order.
  ASSERT_TRUE(
      lieferung.GetPositionsDaten()->AddTail(Fill<Y_ArtikelEntry>(lieferung.GetPositionsDaten(), Artikel::Griff)));
  SetMasse(Pos(*auftrag, Grosse), 1300, 1000);
  ASSERT_TRUE(auftrag->AktualisiereAlles());
  // The screens were delivered at the old size, but the sum comes from the order with its 4.60 m
  // each, so 6 + 13.8 = 19.8 m. The hint points out the difference from the delivery.
  EXPECT_EQ(Netto(Nimm(Neu<Y_Rechnung>(), lieferung, {{Kleine, 2}, {Grosse, 3}, {Fuge, 1}})), 490 + 19.8 * 4.5);
  EXPECT_TRUE(errors.Has(L"ERF_HINT_ANDERS_GELIEFERT"));
  errors.Clear();
}

TEST_F(SummenPosition, ARecordThatNamesItselfAsItsOriginStopsNoInvoice) {  // a damaged one, or from elsewhere
  IPositionEntry& fuge = Pos(*auftrag, Fuge);
  auto status = fuge.GetPosState()->CreateCopy();
  // The origin of the sealing is the sealing itself. A search that follows origins without
  // noticing this would not come to an end.
  status->SetHerkunft({fuge.GetKid(), auftrag->GetKid(), Y_AtVKBelegArt::Auftrag()});
  ASSERT_TRUE(fuge.SetState(std::move(status)));
  EXPECT_EQ(Netto(Nimm(Neu<Y_Rechnung>(), *auftrag, {{Kleine, 1}})), 80);
}

TEST_F(SummenPosition, CountsThePositionsOfItsOwnOrderInAnInvoiceOfTwo) {
  Y_BelegListe geaendert;
  // Shares the three large screens between two orders, two and one, under the same position id. An
  // invoice of both must tell them apart by order.
  ASSERT_TRUE(auftrag->ReUebergebeEinzelPositionAnVorgBeleg(beleg, Pos(*auftrag, Grosse).GetKid(), geaendert));
  Nimm(*auftrag, *beleg, {{Grosse, 2}});
  IBeleg& zweiter = Nimm(Neu<Y_Auftrag>(), *beleg, {{Grosse, 1}});
  errors.messages.clear();  // it has no part in the sum
  auto& summe = dynamic_cast<Y_SumPosTabEntry&>(Pos(*auftrag, Fuge));
  // From here on the sum refers only to the large screens, so the small ones no longer count.
  ASSERT_TRUE(summe.SetPosBezugsListe({Pos(*auftrag, Grosse).GetKid()}) && summe.DoAfterUpdate());
  auto& rechnung = Folge<Y_Rechnung>(zweiter);
  NimmAlles(rechnung, *auftrag);
  EXPECT_EQ(Netto(rechnung), 490 + 45);  // 10 m around the two of the first order
}

TEST_F(SummenPosition, AndASummedAccessoryOfAMainOrderAreBilledAsTheyWereCalledOff) {
  Y_BelegListe geaendert;
  ASSERT_TRUE(auftrag->ReUebergebeAllePositionenAnVorgBeleg(beleg, geaendert));
  AddSumme(AddZubehoer(Pos(*beleg, Grosse)));  // three handles at 12.50
  auto& hauptAuftrag = Folge<Y_HauptAuftrag>(*beleg);
  ASSERT_TRUE(Pos(hauptAuftrag, Grosse).HasRefToSumZubehoerEntry());
  // The small screens are not called off, yet the sealing comes with its 21 m. The summed handles
  // are not requested by name and come along with the large screens.
  IBeleg& abruf = Nimm(Neu<Y_Auftrag>(), hauptAuftrag, {{Grosse, 3}, {Fuge, 1}});
  EXPECT_EQ(Netto(Folge<Y_SchlussRechnung>(abruf, &hauptAuftrag)), 330 + 94.5 + 37.5);
}

TEST_F(SummenPosition, OfAccessoriesIsBilledOnceWhenACallOffHasSummedThemAnew) {
  Y_BelegListe geaendert;
  ASSERT_TRUE(auftrag->ReUebergebeAllePositionenAnVorgBeleg(beleg, geaendert));
  // Each of the three large screens gets two of these, so 6 x 37.60 = 225.60 in the end.
  AddZubehoer(Pos(*beleg, Grosse), Artikel::Schlossgriff);  // 37.60 with its parts
  AddSumme(AddZubehoer(Pos(*beleg, Grosse), Artikel::Schlossgriff));
  auto& hauptAuftrag = Folge<Y_HauptAuftrag>(*beleg);
  ASSERT_TRUE(Pos(hauptAuftrag, Grosse).HasRefToSumZubehoerEntry());
  auto& rest = Folge<Y_Auftrag>(hauptAuftrag);  // with the sum, which stays there
  Y_PosUebDataListe eines;
  eines.AddTail(Y_PosUebData(Pos(rest, Grosse).GetKid(),
                             Pos(hauptAuftrag, Grosse).GetReUebernehmbareStkFrom(&Pos(rest, Grosse)).First(1)));
  // One large screen goes back to the main order and on to another call-off, while the sum of the
  // accessories stays with the other two.
  ASSERT_TRUE(hauptAuftrag.ReUebernehmePositionenAusBeleg(&rest, geaendert, eines));
  IBeleg& abruf = Nimm(Neu<Y_Auftrag>(), hauptAuftrag, {{Grosse, 1}});
  errors.Clear();  // the hint that this order has no part in the sealing
  auto summe = std::make_unique<Y_SumZubehoerEntry>(Y_KidFactory::GetNewKid(), abruf.GetPositionsDaten());
  // The second call-off makes a sum of its own for the same kind of accessory. An invoice of both
  // must have each of the six once.
  ASSERT_TRUE(summe->SetRefZubehoerTo(dynamic_cast<Y_ZubehoerEntry*>(*Pos(abruf, 0).GetZubehoerListe()->begin())));
  ASSERT_TRUE(abruf.GetPositionsDaten()->AddTail(std::move(summe)));
  auto& rechnung = Folge<Y_SchlussRechnung>(abruf, &hauptAuftrag);
  NimmAlles(rechnung, rest);
  EXPECT_EQ(Netto(rechnung), 810.1);  // 490.00 + 94.50 + 6 x 37.60
}

// The copied sums have to count the copied positions, 21 m and three handles. If they still
// counted the originals as well, the total would be higher.
TEST_F(SummenPosition, CountsTheCopiesOfItsPositionsInACopyOfAll) {
  AddSumme(AddZubehoer(Pos(*beleg, Grosse)));  // three handles at 12.50, which are asked for once
  IBeleg& anderes = Neu(L"Y_Angebot");
  ASSERT_TRUE(anderes.KopiereAllePositionenAusVorgBeleg(beleg, {}));
  EXPECT_EQ(Netto(anderes), 490 + 94.5 + 37.5);
}

TEST_F(SummenPosition, DoesNotCountAPositionThatIsLeftOutOfTheCopy) {
  const Y_ID griffe = AddSumme(AddZubehoer(Pos(*beleg, Grosse))).GetKid();
  auto& fuge = dynamic_cast<Y_SumPosTabEntry&>(Pos(*beleg, Fuge));
  // The sealing now refers to the small screens and to the summed handles, not to the large ones.
  // The copy therefore has 2 x 3 = 6 m, while the large screens and the handles are still in its
  // total.
  ASSERT_TRUE(fuge.SetPosBezugsListe({Pos(*beleg, Kleine).GetKid(), griffe}));
  IBeleg& anderes = Neu(L"Y_Angebot");
  ASSERT_TRUE(anderes.KopiereAllePositionenAusVorgBeleg(beleg, {}));
  EXPECT_EQ(Netto(anderes), 490 + 6 * 4.5 + 37.5);
}

TEST_F(SummenPosition, IsCreditedInFullWithWhatIsLeftToCredit) {
  auto& rechnung = Folge<Y_Rechnung>(*auftrag);
  EXPECT_EQ(Netto(Nimm(Neu<Y_Gutschrift>(&rechnung), rechnung, {{Kleine, 2}})), 160);
  const auto& rest = Folge<Y_Gutschrift>(rechnung, &rechnung);
  EXPECT_EQ(Netto(rest), 330 + 94.5);
  // The large screens and the sealing. The small ones were credited before and must not come as an
  // empty line.
  EXPECT_EQ(rest.GetCountPositionen(), 2);  // no line of 0 pieces
}

// Two orders from one quote behave as two invoices from one order: the first takes two large
// screens bare, the second the rest with the whole sealing.
TEST_F(SummenPosition, IsOrderedInFullWithTheRestOfAQuote) {
  IBeleg& angebot = Neu(L"Y_Angebot");
  ASSERT_TRUE(angebot.KopiereAllePositionenAusVorgBeleg(beleg, {}));
  EXPECT_EQ(Netto(Nimm(Neu<Y_Auftrag>(), angebot, {{Grosse, 2}})), 220);
  EXPECT_EQ(Netto(Folge<Y_Auftrag>(angebot)), 270 + 94.5);
}

// It names them on paper. An option that is sold later, in an order of its own, has no share in it.
TEST_F(SummenPosition, KnowsOnlyTheWindowsOfItsOrder) {
  IBeleg& angebot = Neu(L"Y_Angebot");
  ASSERT_TRUE(angebot.KopiereAllePositionenAusVorgBeleg(beleg, {}));
  Pos(angebot, Kleine).SetPosArt(std::make_unique<Y_PosTabEntryArtOptional>(Y_KidFactory::GetNewKid()));
  ASSERT_TRUE(angebot.AktualisiereAlles());
  IBeleg& ohneOption = Folge<Y_Auftrag>(angebot);
  Y_PositionsListe gezaehlte;
  // The option stays in the quote, so the sealing is at index 1 here. It must refer to the large
  // screens alone, with 15 m.
  ASSERT_TRUE(Pos(ohneOption, 1).GetPosBezugsListe(gezaehlte));
  EXPECT_EQ(gezaehlte.Anzahl(), 1);

  IBeleg &option = Nimm(Neu<Y_Auftrag>(), angebot, {{Kleine, 2}}), &rechnung = Folge<Y_Rechnung>(ohneOption);
  EXPECT_TRUE(errors.Has(L"ERF_HINT_ANTEIL_AN_SUMMENPOSITION"));
  errors.Clear();
  NimmAlles(rechnung, option);
  // The option adds its 160 but no metres, even though it is in the same invoice as the sealing.
  EXPECT_EQ(Netto(rechnung), 330 + 15 * 4.5 + 160);
}

TEST_F(SummenPosition, IsBilledInEachPeriodOfAContract) {
  IBeleg& vertrag = Folge<Y_Vertrag>(*auftrag);
  // Billing a contract does not use up its pieces, so the second period has the same amount as the
  // first, sealing included.
  for (int periode = 0; periode < 2; ++periode) EXPECT_EQ(Netto(Folge<Y_Rechnung>(vertrag)), 160 + 330 + 94.5);
}

// Two orders have a small one each. In the second it is only offered, and the sealing there is for the large ones, if
// it has any.
TEST_F(SummenPosition, IsNotForTheWindowOfAnotherOrderInTheSameInvoice) {
  for (const bool mitGrossen : {true, false}) {
    IBeleg& angebot = Neu(L"Y_Angebot");
    ASSERT_TRUE(angebot.KopiereAllePositionenAusVorgBeleg(beleg, {}));
    IBeleg &einer = Nimm(Neu<Y_Auftrag>(), angebot, {{Kleine, 1}}),
           &anderer = Nimm(Neu<Y_Auftrag>(), angebot, {{Kleine, 1}});
    if (mitGrossen) Nimm(anderer, angebot, {{Grosse, 3}});
    Y_Kid_Array fenster;
    // The ids are collected before the sealing is added, so that it does not refer to itself.
    for (const IPositionEntry* position : *anderer.GetPositionsDaten()) fenster.AddTail(position->GetKid());
    auto fuge = Fill<Y_SumPosTabEntry>(anderer.GetPositionsDaten(), Artikel::Abdichtung);
    ASSERT_TRUE(fuge->SetPosBezugsListe(fenster) && anderer.GetPositionsDaten()->AddTail(std::move(fuge)));
    Pos(anderer, Kleine).SetPosArt(std::make_unique<Y_PosTabEntryArtOptional>(Y_KidFactory::GetNewKid()));
    ASSERT_TRUE(anderer.AktualisiereAlles());
    IBeleg& rechnung = Folge<Y_Rechnung>(einer);
    NimmAlles(rechnung, anderer);
    // The first order brings 80. The second brings 330 and 15 m, or nothing at all when its only
    // screen is merely offered. The small screen of the first order has the same id and must not
    // be counted for it.
    EXPECT_EQ(Netto(rechnung), 80 + (mitGrossen ? 330 + 15 * 4.5 : 0));
    errors.Clear();
  }
}

// The invoice has two windows of an order by then, and the contract brings a third one of their line, with sealing.
TEST_F(SummenPosition, OfAContractIsNotForTheWindowOfAnOrderInItsInvoice) {
  IBeleg& angebot = Neu(L"Y_Angebot");
  ASSERT_TRUE(angebot.KopiereAllePositionenAusVorgBeleg(beleg, {}));
  IBeleg &einer = Nimm(Neu<Y_Auftrag>(), angebot, {{Grosse, 2}}),
         &anderer = Nimm(Neu<Y_Auftrag>(), angebot, {{Grosse, 1}});
  auto fuge = Fill<Y_SumPosTabEntry>(anderer.GetPositionsDaten(), Artikel::Abdichtung);
  ASSERT_TRUE(fuge->SetPosBezugsListe({Pos(anderer, 0).GetKid()}) &&
              anderer.GetPositionsDaten()->AddTail(std::move(fuge)) && anderer.AktualisiereAlles());
  IBeleg& vertrag = Folge<Y_Vertrag>(anderer);
  IBeleg& rechnung = Folge<Y_Rechnung>(einer);
  NimmAlles(rechnung, vertrag);
  // That is 2 x 110 from the order and 110 + 22.50 from the contract. The sealing has 5 m, not the
  // 15 m of the three screens that are together in the invoice.
  EXPECT_EQ(Netto(rechnung), Netto(einer) + Netto(vertrag));
}

TEST_F(SummenPosition, ShrinksInAnOrderThatHandsPiecesBackToItsQuote) {
  Y_BelegListe geaendert;
  ASSERT_TRUE(auftrag->ReUebergebeEinzelPositionAnVorgBeleg(beleg, Pos(*beleg, Grosse).GetKid(), geaendert));
  // Between order and quote the sum follows the pieces and shrinks to 6 m, unlike in a delivery, a
  // contract or an invoice, where it keeps its quantity.
  EXPECT_EQ(Netto(*auftrag), 160 + 6 * 4.5);
  EXPECT_EQ(GetMeldungen(), "");
  EXPECT_EQ(Netto(Folge<Y_Auftrag>(*beleg)), 330);  // without 15 m of sealing
  EXPECT_NE(GetMeldungen(), "");
  errors.messages.clear();
}

TEST_F(SummenPosition, CountsAgainWhatComesBackToItsOrder) {
  Y_BelegListe geaendert;
  ASSERT_TRUE(auftrag->ReUebergebeEinzelPositionAnVorgBeleg(beleg, Pos(*auftrag, Grosse).GetKid(), geaendert));
  // One large screen comes back, so 160 + 110 and 6 + 5 = 11 m. The other two then bring the order
  // to its full 21 m again.
  EXPECT_EQ(Netto(Nimm(*auftrag, *beleg, {{Grosse, 1}})), 270 + 11 * 4.5);
  EXPECT_FALSE(auftrag->HasError());  // the sum still stands behind all that it counts
  EXPECT_EQ(Netto(Nimm(*auftrag, *beleg, {{Grosse, 2}})), 490 + 94.5);
}

TEST_F(SummenPosition, IsPaidOnceWhenItsWindowsComeBackToTheirContract) {
  IBeleg& vertrag = Folge(L"Y_Vertrag", *auftrag);
  Y_BelegListe geaendert;
  ASSERT_TRUE(vertrag.ReUebergebeEinzelPositionAnVorgBeleg(auftrag, Pos(vertrag, Grosse).GetKid(), geaendert));
  EXPECT_EQ(Netto(vertrag), 160 + 94.5);
  NimmAlles(vertrag, *auftrag);
  // The contract kept the 94.50 while the large screens were away. Their return must not add
  // another 15 m.
  EXPECT_EQ(Netto(vertrag), 490 + 94.5);
}

// The copy has none of the screens, so there is nothing to count. The sealing keeps the 21 m it
// had, even after an update.
TEST_F(SummenPosition, KeepsItsQuantityInACopyWithoutItsPositions) {
  Y_PositionsListe fuge;
  fuge.AddTail(&Pos(*beleg, Fuge));
  IBeleg& kopie = Neu(L"Y_Angebot");
  ASSERT_TRUE(kopie.KopierePositionen(fuge, {}) && kopie.AktualisiereAlles());
  EXPECT_EQ(Netto(kopie), 94.5);
}

TEST_F(SummenPosition, ComesOutOfAClipboardAsFromItsDocument) {  // which holds the document's item
  Y_ExchangeItemClass item(beleg->LowerClassName());
  Y_Angebot quelle(vorgang);
  ASSERT_TRUE(beleg->ToExchangeItem(&item) && quelle.FromExchangeItem(&item)) << GetMeldungen();
  // Alone, the sealing keeps its 21 m. Together with the large screens it counts those and not the
  // small ones, which gives 15 m or 67.50.
  for (const std::vector<int>& zeilen : {std::vector{Fuge}, {Grosse, Fuge}}) {
    Y_PositionsListe gewaehlte;
    for (const int zeile : zeilen) gewaehlte.AddTail(&Pos(quelle, zeile));
    IBeleg& ziel = Neu(L"Y_Angebot");
    ASSERT_TRUE(ziel.KopierePositionen(gewaehlte, {}) && ziel.AktualisiereAlles());
    EXPECT_EQ(Netto(ziel), zeilen.size() == 1 ? 94.5 : 330 + 67.5);
  }
}

TEST_F(SummenPosition, SaysWhyTheWindowBelowItDidNotComeAlong) {
  IBeleg& anderes = Neu(L"Y_Angebot");
  // Add and AddFenster work on this table, so from here on they fill the new quote.
  posTab = anderes.GetPositionsDaten();
  auto fuge = Fill<Y_SumPosTabEntry>(posTab, Artikel::Abdichtung);
  Verlange(fuge->SetPosBezugsListe({AddFenster({.mitRollladen = true}).GetKid()}), "references");
  Add(std::move(fuge));
  // The window was added first. Moved to the end, it is taken over after the sealing that refers
  // to it.
  ASSERT_TRUE(posTab->MoveElementsToEnd({Y_ListPos(0)}));
  // The service that copies the technical data of a window fails. The takeover must then fail too,
  // and the answer of the module has to reach the user and not be hidden behind an error about the
  // sum.
  services.Set(L"inputsvc", L"copy_technik_pos", [](const auto&, Y_ServiceResult&, Y_Error& error) {
    return YFail(error, L"Das Modul antwortet nicht.");
  });
  Y_BelegListe geaendert;
  EXPECT_FALSE(Neu<Y_Auftrag>().UebernehmeAllePositionenAusVorgBeleg(&anderes, geaendert, {}));
  EXPECT_NE(GetMeldungen().find("Das Modul antwortet nicht."), std::string::npos);
  errors.messages.clear();
}
}  // namespace
