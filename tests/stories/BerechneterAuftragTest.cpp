// An invoice stays as it is when its order changes. Who changes that is told, at once and once.
#include "../../examples/Buero.h"
#include "lumo/documents/YHauptAuftrag.h"
#include "lumo/documents/YVertrag.h"
#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/entries/YSumPosTabEntry.h"
#include "lumo/entries/YSumZubehoerEntry.h"
#include "lumo/positionprice/YPositionsPreis.h"
#include "lumo/postab/YPosTabEntryFactory.h"
#include "lumo/process/YVorgangManager.h"
#include "lumo/status/YPosTabEntryArt.h"
#include "lumo/subentries/IPosExtensionEntry.h"
#include "lumo/subentries/YPosExtensionListe.h"
#include "lumo/subentries/YZubehoerEntry.h"
#include "lumo/subentries/YZubehoerListe.h"
#include "platform/screen/YResource.h"
#include "stories/Abrechnung.h"

namespace {
// Each test builds an order in the shared process, bills some of it through the helpers, changes
// the order and recalculates it, then looks into the error log for the hint that should or should
// not be there. The log is shared by all steps of a test, so a check speaks only for what came
// since the log was last emptied. That is why tests empty it between the billing and the change
// they are about. Expected hints depend on what is left to bill: a change that a later invoice can
// still carry or report is met with silence, one that no invoice will show is told.
class BerechneterAuftrag : public Abrechnung {
 protected:
  // Sets the unit price in the currency of Mandant and recalculates the whole document afterwards.
  // The tests look for the hint after that recalculation, so a price set without it would leave
  // them nothing to judge. Only the returned success is demanded; the changed flag is not looked
  // at.
  void SetzePreis(IPositionEntry& position, double preis) {
    bool changed = false;
    Verlange(position.CreatePositionsPreisBearbeiter(Mandant, 0)->ChangeEinzelPreisTo(Betrag(preis), changed, true),
             "a price");
    buero.Aktualisiere(*position.GetBeleg());
  }
  // Reading empties the log, so two calls in a row answer for two different spans of time. All
  // other hints go with it: a test that wants to see one of those has to look before it calls
  // this.
  bool HoertDavon() {  // that what he has changed is billed already
    const bool gesagt = errors.Has(L"ERF_HINT_BERECHNETES_GEAENDERT");
    errors.Clear();
    return gesagt;
  }

  // Works on the process of the fixture. A test that saves and loads assigns a new one before it
  // goes on.
  Buero buero{*vorgang};
};

// Two windows at 100.00 and their VAT make 238.00, or 119.00 for the one that is billed. Its order comes to 200.00
// without VAT, as for a builder who owes that himself, or to 232.00 at 16 %. The next invoice of a chain tells of that.
TEST_F(BerechneterAuftrag, WhoChangesTheVatOfAWholeOrderHearsWhatIsBilledWithTheOldOne) {
  // Each row has the kind of invoice, how many of the two windows it bills and whether the change
  // must be told. The first row names the tuple type, to which the braced rows are converted. A
  // partial invoice stays silent even with both windows billed, since a later one of its chain can
  // tell; after the final one nobody can.
  for (const auto& [art, stueck, hoertEs] : {std::tuple(Y_LStringW(L"Y_Rechnung"), 2, true),
                                             {Y_LStringW(L"Y_Rechnung"), 1, true},
                                             {Y_LStringW(L"Y_TeilRechnung"), 1, false},
                                             {Y_LStringW(L"Y_TeilRechnung"), 2, false},
                                             {Y_LStringW(L"Y_SchlussRechnung"), 2, true}})
    for (const bool ohne : {false, true}) {
      // Each of the ten rounds has an order of its own, so no hint or invoice of an earlier round
      // counts in the next.
      auto& auftrag = Neu<Y_Auftrag>();
      AddPosition(auftrag, 2, 100);
      buero.Uebernimm(Neu(art, &auftrag), Pos(auftrag), Pos(auftrag).GetAnRechnungUebergebbareStk().First(stueck));
      const Y_MwstSettings bisherige = auftrag.GetMwstSettings();
      // The old settings are kept beside the copy, because the second half of the round puts them
      // back.
      Y_MwstSettings neue = bisherige;
      if (ohne) neue.SetMwstBerechnungsArt(Y_AtMWSTBerechnungsArt::OhneBerechnung());
      // The entries are changed in place through the reference. The rate becomes 16 % in both
      // rounds, but without calculation of VAT it has no effect on the sum.
      for (Y_MWSTTabellenEntry& key : neue.GetMwstIterator())
        if (key.GetMWSTKeyID() == Stammdaten::Mwst19) key.SetProzent(16);
      ASSERT_TRUE(auftrag.ChangeMwstSettingsTo(neue, nullptr));
      buero.Aktualisiere(auftrag);
      // 2 x 100.00 are 200.00, and 16 % of that are 32.00 more.
      EXPECT_EQ(auftrag.GetBelegSumme(Mandant), Betrag(ohne ? 200 : 232));
      EXPECT_EQ(HoertDavon(), hoertEs) << art.ToUtf8() << stueck << ohne;
      // With the old settings the order comes to what was billed again. The check before has
      // emptied the log, so whatever is found below stems from this step back.
      ASSERT_TRUE(auftrag.ChangeMwstSettingsTo(bisherige, nullptr));
      buero.Aktualisiere(auftrag);
      EXPECT_EQ(GetMeldungen(), "") << "as it was billed";
    }
}

// Of its 800 windows, say, each would be named.
TEST_F(BerechneterAuftrag, WhoTakesTheVatOffAnOrderReadsItsNameAndNotThatOfEachWindow) {
  // The test searches for German wording further down, so the texts have to be loaded before the
  // first message is made.
  ASSERT_TRUE(YGetResource()->Load(Y_FileName(L"res", true), L"de", NoError()));
  auto& auftrag = Neu<Y_Auftrag>();
  AddPosition(auftrag, 1, 100);
  AddPosition(auftrag, 1, 200);
  // Both windows are billed at once, which lets one message speak for the order as a whole.
  buero.Uebernimm(Neu<Y_Rechnung>(), auftrag);
  Y_MwstSettings ohne = auftrag.GetMwstSettings();
  ohne.SetMwstBerechnungsArt(Y_AtMWSTBerechnungsArt::OhneBerechnung());
  ASSERT_TRUE(auftrag.ChangeMwstSettingsTo(ohne, nullptr));
  buero.Aktualisiere(auftrag);
  // The text must speak of everything from the order. Two lines at different prices are enough to
  // show that they are not named one by one.
  EXPECT_NE(GetMeldungen().find("wie sie waren: alle aus Auftrag"), std::string::npos) << GetMeldungen();
  errors.Clear();
}

// Whatever changes the sum when all is billed, such as the rate of exchange, is told by that alone.
TEST_F(BerechneterAuftrag, WhoChangesItsRateOfExchangeHearsThatItIsBilled) {
  auto& auftrag = Neu<Y_Auftrag>();
  AddPosition(auftrag, 2, 100);
  auto& rechnung = Neu<Y_Rechnung>();
  buero.Uebernimm(rechnung, auftrag);
  // Only the second currency moves: 238.00 x 1.5 are 357.00 in the order, while the invoice keeps
  // the 257.92 of its own rate. The sums in the currency of Mandant stay equal, so the hint can
  // come from nothing else.
  ASSERT_TRUE(auftrag.AktualisiereGpPreise(1.5, nullptr) && auftrag.AktualisiereAlles());
  EXPECT_EQ(auftrag.GetBelegSumme(Mandant), rechnung.GetBelegSumme(Mandant));
  EXPECT_EQ(auftrag.GetBelegSumme(Gp), Betrag(357));
  EXPECT_EQ(rechnung.GetBelegSumme(Gp), Betrag(257.92));
  EXPECT_TRUE(HoertDavon());
}

// His windows are billed at 100.00, and he has heard that they stay so.
TEST_F(BerechneterAuftrag, WhoStrikesTheFreightThatNoInvoiceWillHaveHearsNothingMore) {
  auto& auftrag = Neu<Y_Auftrag>();
  AddPosition(auftrag, 2, 100);
  buero.Uebernimm(Neu<Y_Rechnung>(), auftrag);
  SetzePreis(Pos(auftrag), 80);
  EXPECT_TRUE(HoertDavon());
  // Both windows are billed, so no later invoice is due that could carry these 10.00. This hint is
  // another one than that for the price and is checked by its own key.
  AddBetragsZeile<Y_LieferartEntry>(auftrag, 10);
  EXPECT_TRUE(errors.Has(L"ERF_HINT_OHNE_WEITERE_RECHNUNG"));
  // The hint about the freight has to go, as the last check of the test wants an empty log.
  errors.Clear();
  Y_ListPos pos;
  // The search fills the position that the removal uses, so the order of the two calls matters.
  // What is left is 2 x 80.00, and no invoice had the freight, so its end concerns none.
  ASSERT_TRUE(auftrag.GetSummenDaten()->pFind(&ISumTabEntry::IsLieferartEntry, true, pos) &&
              auftrag.GetSummenDaten()->RemoveEntry(pos) && auftrag.AktualisiereAlles());
  EXPECT_EQ(auftrag.GetBelegNettoSumme(Mandant), Betrag(160));
  EXPECT_EQ(GetMeldungen(), "");
}

// No invoice gives back what an earlier one has charged, so the user hears of it while he deletes the line: also of the
// 10 % off one of two windows, which then cost 90.00 and 100.00.
TEST_F(BerechneterAuftrag, WhoDeletesFreightFromAnOrderHearsWhichInvoiceHasChargedIt) {
  // The rows vary the kind of invoice, the number of windows billed and whether the line is 10 %
  // off or a fixed 80.00 on top. Each is played twice: the line is deleted in the order itself, or
  // in a copy that is then put in its place.
  for (const auto& [art, stueck, prozent] : {std::tuple(Y_LStringW(L"Y_Rechnung"), 1, false),
                                             {Y_LStringW(L"Y_Rechnung"), 1, true},
                                             {Y_LStringW(L"Y_Rechnung"), 2, true},
                                             {Y_LStringW(L"Y_TeilRechnung"), 1, false},
                                             {Y_LStringW(L"Y_TeilRechnung"), 2, false},
                                             {Y_LStringW(L"Y_TeilRechnung"), 1, true}})
    for (const bool ausKopie : {false, true}) {
      auto& auftrag = Neu<Y_Auftrag>();
      AddPosition(auftrag, 2, 100);
      if (prozent) AddProzentZeile<Y_ZuAbschlagEntry>(auftrag, -10);
      else AddBetragsZeile<Y_ZuAbschlagEntry>(auftrag, 80);
      IBeleg& rechnung = Neu(art, &auftrag);
      Nimm(rechnung, Pos(auftrag), stueck);
      // The invoice has to take over the line as well as the windows. Had it only the windows,
      // deleting the line would take away nothing that was charged.
      ASSERT_TRUE(rechnung.UebernehmeZuAbschlagAusVorgBeleg(&auftrag));
      // An editor works on such a copy. The line is removed there first, and the order must not be
      // heard of until the copy is handed over.
      auto kopie = auftrag.GetSummenDaten()->CreateCopy(&auftrag);
      Y_ListPos pos;
      ASSERT_TRUE(kopie->pFind(&ISumTabEntry::IsZuAbschlagEntry, true, pos) && kopie->RemoveEntry(pos));
      EXPECT_EQ(GetMeldungen(), "") << "an editor may be cancelled";
      // The position was found in the copy, but it fits the order too, because the copy has the
      // same lines in the same sequence. Handing over the copy gives up its ownership, so it must
      // not be used afterwards.
      ASSERT_TRUE(ausKopie ? auftrag.SetSummen(std::move(kopie)) : auftrag.GetSummenDaten()->RemoveEntry(pos));
      ASSERT_TRUE(auftrag.AktualisiereAlles());
      EXPECT_TRUE(errors.Has(L"ERF_HINT_BERECHNETES_ENTFERNT")) << art.ToUtf8() << stueck << prozent << ausKopie;
      errors.Clear();
    }

  for (const bool getippt : {false, true}) {                       // 0 % in its place
    auto &erster = Neu<Y_Auftrag>(), &zweiter = Neu<Y_Auftrag>();  // their invoice has the 10 % of the first for both
    for (Y_Auftrag* auftrag : {&erster, &zweiter}) {
      AddPosition(*auftrag, 1, 100);
      AddProzentZeile<Y_ZuAbschlagEntry>(*auftrag, -10);
    }
    // The invoice follows the first order with its discount line, then takes the goods of the
    // second one. The second order thus has its 10 % there without a line that was taken from it.
    NimmAlles(FolgeMitSummen<Y_Rechnung>(erster), zweiter);
    EXPECT_EQ(GetMeldungen(), "");
    Y_SumTab& summen = *zweiter.GetSummenDaten();
    Y_ListPos pos;
    // Setting the line to 0 % leaves it in place but takes away as much as removing it, so both
    // ways must lead to the same hint.
    ASSERT_TRUE(summen.pFind(&ISumTabEntry::IsZuAbschlagEntry, true, pos) &&
                (getippt ? summen.pElement(pos.GetIndex())->SetZuschlagProzentTo(0) : summen.RemoveEntry(pos)) &&
                zweiter.AktualisiereAlles());
    EXPECT_TRUE(errors.Has(L"ERF_HINT_BERECHNETES_ENTFERNT")) << getippt;
    errors.Clear();
  }

  auto& runder = Neu<Y_Auftrag>();  // by itself: what makes it so takes off 0.00
  AddPosition(runder, 1, 100);
  // A window at 100.00 comes to 119.00 with its VAT, so the line that rounds has nothing to
  // correct. Deleting it changes no amount, and the user is to hear nothing.
  ASSERT_TRUE(RundeAuf(119, runder));
  FolgeMitSummen<Y_Rechnung>(runder);
  Y_ListPos pos;
  ASSERT_TRUE(runder.GetSummenDaten()->pFind(&ISumTabEntry::IsZuAbschlagEntry, true, pos) &&
              runder.GetSummenDaten()->RemoveEntry(pos) && runder.AktualisiereAlles());
  EXPECT_EQ(GetMeldungen(), "");
}

// Two of three windows are billed. No invoice asks for what they cost more or less afterwards, so the user hears it at
// once, but not when the windows were not billed or refunded.
TEST_F(BerechneterAuftrag, WhoChangesItsWindowsHearsOnceThatTheirInvoiceStays) {
  // For those changes below that act on the window directly. SetzePreis recalculates by itself.
  const auto aktualisiere = [&](IPositionEntry& fenster) { buero.Aktualisiere(*fenster.GetBeleg()); };
  // Each change gets a window at its usual price that already has one handle. The two changes that
  // take the first accessory rely on that handle. The names are more than labels for failures: the
  // set below picks some of them out by name.
  const std::map<std::string, std::function<void(IPositionEntry&)>> aenderungen = {
      {"price", [&](IPositionEntry& fenster) { SetzePreis(fenster, 250); }},
      {"size", [&](IPositionEntry& fenster) { buero.Miss(fenster, {.breite = 1500}); }},
      {"colour", [&](IPositionEntry& fenster) { buero.Zeichne(fenster, {.farbig = true}); }},
      {"handle", [&](IPositionEntry& fenster) { buero.AddZubehoer(fenster, Artikel::Griff); }},
      {"without its handle",
       [&](IPositionEntry& fenster) {
         Verlange(fenster.DeleteZubehoer(fenster.GetZubehoerListe()->pFirst()->GetKid()), "no handle");
         aktualisiere(fenster);
       }},
      {"handle on demand",
       [&](IPositionEntry& fenster) {
         Verlange(fenster.GetZubehoerListe()->pFirst()->SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>()),
                  "a handle on demand");
         aktualisiere(fenster);
       }},
      {"VAT",
       [&](IPositionEntry& fenster) {
         fenster.SetMwst(Stammdaten::Mwst7);
         aktualisiere(fenster);
       }},
      {"option",
       [&](IPositionEntry& fenster) {
         Verlange(fenster.SetPosArt(std::make_unique<Y_PosTabEntryArtOptional>()), "an option");
         aktualisiere(fenster);
       }},
      {"in an editor", [&](IPositionEntry& fenster) {
         // The price is changed in a copy of the line, which then replaces the line in the order.
         // The order is fetched from the window before that, because the window that was passed in
         // may be gone once the copy has taken its place.
         auto kopie = fenster.CreateCopy(fenster.GetPosTab());
         bool changed = false;
         kopie->CreatePositionsPreisBearbeiter(Mandant, 0)->ChangeEinzelPreisTo(Betrag(250), changed, true);
         IBeleg& auftrag = *fenster.GetBeleg();
         Verlange(auftrag.GetPositionsDaten()->UpdateAt(Y_ListPos(0), std::move(kopie)), "the line");
         buero.Aktualisiere(auftrag);
       }}};
  // The order is not billed at all, or two of its three windows are on a plain invoice, on a
  // partial invoice of a chain, or on an invoice that was credited afterwards.
  enum { Offen, Berechnet, Teilberechnet, Erstattet };
  // With one window still to be billed, the next invoice of a chain reports these changes itself.
  // The others, such as a new size, are told at once even there.
  const std::set<std::string> sagtDieNaechste = {"price", "in an editor", "VAT"};  // of a chain
  for (const auto& [name, aendere] : aenderungen)
    for (const int stand : {Offen, Berechnet, Teilberechnet, Erstattet}) {
      auto& auftrag = Neu<Y_Auftrag>();
      IPositionEntry& fenster = buero.AddFenster(auftrag, {}, 3);
      buero.AddZubehoer(fenster, Artikel::Schlossgriff);
      // Null in the two states without a plain invoice. The credit note below is made only in a
      // state that has one.
      auto* const rechnung = stand == Berechnet || stand == Erstattet ? &Neu<Y_Rechnung>() : nullptr;
      if (rechnung) Nimm(*rechnung, fenster, 2);
      if (stand == Teilberechnet) BerechneWeiter<Y_TeilRechnung>(auftrag, 2);
      if (stand == Erstattet) Folge<Y_Gutschrift>(*rechnung, rechnung);
      // Only what the change itself brings may count, not what came up while billing.
      errors.Clear();
      aendere(fenster);
      // Billed plainly, each change is heard. On a partial invoice the size is heard but the price
      // is not. An open order and a refunded one stay silent throughout.
      EXPECT_EQ(HoertDavon(), stand == Berechnet || (stand == Teilberechnet && !sagtDieNaechste.contains(name)))
          << name << stand;
      // Another article makes the order calculate once more while the difference to the invoice is
      // still there. The hint must not come a second time. The order is used here and not the
      // window, which the change may have replaced.
      buero.AddArtikel(auftrag, Artikel::Griff, 1);
      EXPECT_FALSE(HoertDavon()) << name << stand;
    }
}

TEST_F(BerechneterAuftrag, WhoGoesOnTheNextDayHearsOnlyOfAnotherPriceThanThatOfTheInvoice) {
  // A pointer, because loading yields another object for the same order.
  auto* auftrag = &Neu<Y_Auftrag>();
  SetzePreis(buero.AddFenster(*auftrag, {}, 3), 300);
  Folge<Y_Rechnung>(*auftrag);
  SetzePreis(Pos(*auftrag), 250);
  EXPECT_TRUE(HoertDavon());
  auftrag = &SpeichereUndLade(*auftrag);
  // Built anew after loading, so that it works on the process as it is now.
  buero = Buero(*vorgang);
  errors.Clear();
  Buchpruefung::PruefeAustausch(*vorgang);  // who reads it from a file changes nothing
  // The price is still 250.00 against the billed 300.00, but that was told before saving, so
  // adding an article must not bring it up again.
  buero.AddArtikel(*auftrag, Artikel::Griff, 1);
  // This is the billed price, so the difference is gone. The step to 200.00 after it makes a new
  // one, which has to be told although 250.00 was told before.
  SetzePreis(Pos(*auftrag), 300);
  EXPECT_FALSE(HoertDavon());
  SetzePreis(Pos(*auftrag), 200);
  EXPECT_TRUE(HoertDavon());
}

TEST_F(BerechneterAuftrag, WhoCalculatesForComparisonHearsItWhenHeTakesThatOver) {
  auto& auftrag = Neu<Y_Auftrag>();
  buero.AddFenster(auftrag, {}, 3);
  Folge<Y_Rechnung>(auftrag);
  // The document for comparison is a copy outside the order. It may be changed and recalculated to
  // 150.00 without a hint, since the order still has its billed price until the copy is taken
  // over.
  const auto vergleich = Y_VorgangManager::CreateBelegForVergleichsKalkulation(vorgang, &auftrag);
  bool changed = false;
  Pos(*vergleich).CreatePositionsPreisBearbeiter(Mandant, 0)->ChangeEinzelPreisTo(Betrag(150), changed, true);
  // If the price had not really changed, the silence checked next would prove nothing.
  ASSERT_TRUE(changed && vergleich->AktualisiereAlles());
  EXPECT_FALSE(HoertDavon());
  ASSERT_TRUE(auftrag.CopyFrom(vergleich.get()) && auftrag.AktualisiereAlles());  // as from an editor
  EXPECT_TRUE(HoertDavon());
}

// The next invoice would tell of the price, had it no line of its own for the other size. When all three are billed,
// two more come.
TEST_F(BerechneterAuftrag, WhoMeasuresTheRestAnewHearsOfThePriceThatHeHasChangedBefore) {
  // Either one window is left for the next invoice, or none.
  for (const int berechnete : {2, 3}) {
    auto& auftrag = Neu<Y_Auftrag>();
    buero.AddFenster(auftrag, {}, 3);
    BerechneWeiter<Y_TeilRechnung>(auftrag, berechnete);
    SetzePreis(Pos(auftrag), 250);
    // What was said about the price so far is thrown away, so the check below shows whether the
    // new size brings it up.
    errors.Clear();
    buero.Miss(Pos(auftrag), {.breite = 950});
    if (berechnete == 3) {
      EXPECT_FALSE(HoertDavon()) << "the next invoice tells of it";
      // Two more windows of the new size need a line of their own on the next invoice. That line
      // has nothing to compare with, so the old price has to be told now.
      Pos(auftrag).SetStueck(5);
      buero.Aktualisiere(auftrag);
    }
    // The new width leaves the price at 250.00: five windows make 1,250.00 and three make 750.00.
    // What is heard is therefore the price changed before.
    EXPECT_EQ(auftrag.GetBelegPositionsSumme(Mandant), Betrag(berechnete == 3 ? 1250 : 750));
    EXPECT_TRUE(HoertDavon()) << berechnete;
  }
}

TEST_F(BerechneterAuftrag, WhoMeasuresItAnewHearsNothingMoreOfThePriceThatHeHasChangedBefore) {
  for (const int stueck : {1, 3}) {  // all of it is billed, with another order, or one of three windows
    auto &anderer = Neu<Y_Auftrag>(), &mitberechneter = Neu<Y_Auftrag>();
    AddPosition(anderer, 1, 100);
    SetzePreis(buero.AddFenster(mitberechneter, {}, stueck), 300);
    // The final invoice belongs to the chain of the other order and takes one window of this one
    // along. No later invoice of that chain can report a change.
    Nimm(BerechneWeiter<Y_SchlussRechnung>(anderer), Pos(mitberechneter), 1);
    errors.Clear();
    // The price moves twice, and each move must be heard once. The width follows the price, 950
    // and then 900, so that each round really measures anew.
    for (const int preis : {250, 200}) {
      SetzePreis(Pos(mitberechneter), preis);
      EXPECT_TRUE(HoertDavon());
      buero.Miss(Pos(mitberechneter), {.breite = preis + 700.0});
      // The size alone does not touch the sum: three windows at 250.00 stay at 750.00. A hint here
      // could only repeat the one about the price.
      EXPECT_EQ(mitberechneter.GetBelegPositionsSumme(Mandant), Betrag(preis * stueck));
      EXPECT_FALSE(HoertDavon()) << stueck;
    }
    // The change of the goods group is tried on the window that is billed completely.
    if (stueck > 1) continue;
    Pos(mitberechneter).SetWarenGruppe(Stammdaten::Tueren);  // which has no discount, either
    buero.Aktualisiere(mitberechneter);
    EXPECT_FALSE(HoertDavon()) << "it comes to the same";
  }
}

// It was billed with the discount of its customer, and takes that into its price afterwards.
TEST_F(BerechneterAuftrag, WhoTakesADiscountIntoItsPricesHearsOnlyOfWhatHeChangesThen) {
  auto& auftrag = Neu<Y_Auftrag>();
  buero.AddFenster(auftrag, {}, 1);
  AddProzentZeile<Y_KundenRabattEntry>(auftrag, -10);
  // The invoice has to include the discount line, or the order would differ from it from the
  // start.
  FolgeMitSummen<Y_Rechnung>(auftrag);
  errors.Clear();
  // The discount moves from its own line into the unit prices. The amount due stays the same,
  // although both the lines and the prices differ from those of the invoice, so nothing may be
  // told.
  ASSERT_TRUE(auftrag.VerrechneKundenRabatt(inDiePreise, nullptr) && auftrag.AktualisiereAlles());
  EXPECT_EQ(GetMeldungen(), "");
  // A real change after that must still be noticed, first an added part, then another price.
  buero.AddZubehoer(Pos(auftrag), Artikel::Griff);
  EXPECT_TRUE(HoertDavon());
  SetzePreis(Pos(auftrag), 200);
  EXPECT_TRUE(HoertDavon());
}

TEST_F(BerechneterAuftrag, WhoChangesTheVatOfACustomerWhoPaysNoneHearsNothing) {
  auto& auftrag = Neu<Y_Auftrag>();
  auto& rechnung = Neu<Y_Rechnung>();
  // Both documents are set to do without VAT before the window is billed. The list type is spelled
  // out because the two pointers are of different types and none could be deduced.
  for (IBeleg* beleg : std::initializer_list<IBeleg*>{&auftrag, &rechnung})
    ASSERT_TRUE(beleg->ChangeMwstBerechnungTo(Y_AtMWSTBerechnungsArt::OhneBerechnung(), nullptr));
  IPositionEntry& fenster = buero.AddFenster(auftrag, {}, 1);
  Nimm(rechnung, fenster, 1);
  errors.Clear();
  // The window gets another rate, but no VAT is calculated in either document, so it costs what
  // was billed.
  fenster.SetMwst(Stammdaten::Mwst7);
  buero.Aktualisiere(auftrag);
  EXPECT_FALSE(HoertDavon());
}

TEST_F(BerechneterAuftrag, WhoOnlyOffersTheColourOfItsWindowsFromNowOnHearsThatTheirInvoiceStays) {
  auto& auftrag = Neu<Y_Auftrag>();
  Y_KonstruktionsEntry& fenster = AddKonstruktion(auftrag, {.farbig = true}, 2);
  Folge<Y_Rechnung>(auftrag);
  errors.Clear();
  // The colour is an extension of the window, not an accessory. It was billed as part of the
  // price, and once it is only on demand it no longer counts, so the order falls below its
  // invoice.
  ASSERT_TRUE(fenster.GetPosExtensionListe()->pFirst()->SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>()));
  buero.Aktualisiere(auftrag);
  EXPECT_TRUE(HoertDavon());
}

// Nobody has paid for it. It may cost something else for a wider window.
TEST_F(BerechneterAuftrag, WhoChangesASillThatWasOnlyOfferedHearsNothing) {
  IPositionEntry& fenster = buero.AddFenster(Neu<Y_Auftrag>(), {}, 3);
  buero.AddZubehoer(fenster, Artikel::Fensterbank);
  // This comes before the billing, so the invoice too has the sill as a mere offer.
  ASSERT_TRUE(fenster.GetZubehoerListe()->pFirst()->SetPosArt(std::make_unique<Y_PosTabEntryArtOptional>()));
  SetzePreis(fenster, 300);
  Nimm(Neu<Y_Rechnung>(), fenster, 1);
  // A detour to another price. The way back to 300.00 must be silent, as it ends at what is
  // billed.
  SetzePreis(fenster, 350);
  errors.Clear();
  SetzePreis(fenster, 300);
  EXPECT_FALSE(HoertDavon()) << "as it is billed";
  // The sum is kept to show that the new width costs nothing more for what is ordered. Only the
  // offered sill can differ then.
  const Y_Currency summe = fenster.GetBeleg()->GetBelegPositionsSumme(Mandant);
  buero.Miss(fenster, {.breite = 990});
  EXPECT_EQ(fenster.GetBeleg()->GetBelegPositionsSumme(Mandant), summe);
  EXPECT_FALSE(HoertDavon());
  ASSERT_TRUE(fenster.DeleteZubehoer(fenster.GetZubehoerListe()->pFirst()->GetKid()));
  buero.Aktualisiere(*fenster.GetBeleg());
  EXPECT_FALSE(HoertDavon());
  // The new sill is an ordered one, so it counts in the sum and the invoice lacks it. Making it
  // optional again below brings the order back to what was billed.
  buero.AddZubehoer(fenster, Artikel::Fensterbank);
  EXPECT_TRUE(HoertDavon()) << "it is ordered";
  ASSERT_TRUE(fenster.GetZubehoerListe()->pFirst()->SetPosArt(std::make_unique<Y_PosTabEntryArtOptional>()));
  errors.Clear();
  buero.Aktualisiere(*fenster.GetBeleg());
  EXPECT_FALSE(HoertDavon()) << "it is only offered again";
}

// At 12.50 apiece.
TEST_F(BerechneterAuftrag, WhoChangesHandlesThatHaveALineOfTheirOwnHearsThatTheirInvoiceStays) {
  // Either the price on the common line is changed, or the handle is taken from the window that
  // the line refers to.
  for (const bool nurPreis : {true, false}) {
    auto& auftrag = Neu<Y_Auftrag>();
    Y_PosTab& positionen = *auftrag.GetPositionsDaten();
    IPositionEntry& fenster = buero.AddFenster(auftrag, {}, 3);
    buero.AddZubehoer(fenster, Artikel::Griff);
    IZubehoerEntry* const griff = fenster.GetZubehoerListe()->pFirst();
    // This line stands for the handles of the window and becomes the second one of the order, at
    // index 1. It has to be there before the order is billed, so that the invoice has it as well.
    auto griffe = Y_PosTabEntryFactory::CreateSumZubehoerEntry(&positionen);
    ASSERT_TRUE(griffe->SetRefZubehoerTo(dynamic_cast<Y_ZubehoerEntry*>(griff)) &&
                positionen.AddTail(std::move(griffe)));
    Folge<Y_Rechnung>(auftrag);
    errors.Clear();
    if (nurPreis) SetzePreis(Pos(auftrag, 1), 30);
    else ASSERT_TRUE(fenster.DeleteZubehoer(griff->GetKid()));
    // The flag serves as the index: true is 1, the line of the handles, and false is 0, the
    // window. The changed line is put back in its own place, then the order is recalculated.
    ASSERT_TRUE(positionen.UpdateAt(Y_ListPos(nurPreis), &Pos(auftrag, nurPreis)) && auftrag.AktualisiereAlles());
    EXPECT_TRUE(HoertDavon()) << nurPreis;
  }
}

TEST_F(BerechneterAuftrag, WhoChangesThePartsOfAJointHearsThatTheirInvoiceStays) {
  auto& auftrag = Neu<Y_Auftrag>();
  // The id is kept rather than the window, because the new line refers to its windows by id.
  const Y_ID fenster = buero.AddFenster(auftrag, {}, 1).GetKid();
  auto neue = Y_PosTabEntryFactory::CreateSumPosTabEntry(auftrag.GetPositionsDaten());
  Y_ErrorLog log;
  ASSERT_TRUE(neue->SetPosTabEntryData(*Artikel::CreateDaten(Artikel::Abdichtung), log) &&
              neue->SetPosBezugsListe({fenster}) && auftrag.GetPositionsDaten()->AddTail(std::move(neue)));
  IPositionEntry& fuge = Pos(auftrag, 1);
  buero.AddZubehoer(fuge, Artikel::Rosette);
  Folge<Y_Rechnung>(auftrag);
  errors.Clear();
  // Nothing was changed, so recalculating alone must not find a difference between the joint and
  // its invoice.
  buero.Aktualisiere(auftrag);
  EXPECT_FALSE(HoertDavon());
  buero.AddZubehoer(fuge, Artikel::Griff);
  EXPECT_TRUE(HoertDavon()) << "a second part";
  // The last part is the handle just added, so the joint is left with the rosette it was billed
  // with.
  ASSERT_TRUE(fuge.DeleteZubehoer(fuge.GetZubehoerListe()->pLast()->GetKid()));
  errors.Clear();
  buero.Aktualisiere(auftrag);
  EXPECT_FALSE(HoertDavon()) << "as it is billed";
  // Two of the part are more than was billed, and back at one the difference is gone. The sequence
  // matters: the second step starts from a difference that has already been told.
  for (const int stueck : {2, 1}) {
    fuge.GetZubehoerListe()->pFirst()->SetStueck(stueck);
    buero.Aktualisiere(auftrag);
    EXPECT_EQ(HoertDavon(), stueck == 2) << "so many of a part";
  }
  bool changed = false;
  // The part has a price editor of its own. Its price is changed there and not on the line of the
  // joint.
  fuge.GetZubehoerListe()->pFirst()->CreatePreisBearbeiter(Mandant, 0)->ChangeArtikelPreisTo(Betrag(20), changed);
  buero.Aktualisiere(auftrag);
  EXPECT_TRUE(HoertDavon());
}

// Each order pays for its delivery, also where both cost the same.
TEST_F(BerechneterAuftrag, WhoAddsFreightHearsThatNoInvoiceHasItAlsoWhenAnotherOrderHasPaidAsMuch) {
  IBeleg* const auftraege[] = {&Neu<Y_Auftrag>(), &Neu<Y_Auftrag>()};
  for (IBeleg* auftrag : auftraege) AddPosition(*auftrag, 1, 100);
  AddBetragsZeile<Y_LieferartEntry>(*auftraege[0], 80);
  // The invoice has the freight of the first order and then takes the goods of the second, which
  // has none yet. No hint is due so far.
  NimmAlles(FolgeMitSummen<Y_Rechnung>(*auftraege[0]), *auftraege[1]);
  EXPECT_EQ(GetMeldungen(), "");
  // The invoice does contain 80.00 of freight, but from the other order. Comparing amounts alone
  // would take this one for billed.
  AddBetragsZeile<Y_LieferartEntry>(*auftraege[1], 80);
  EXPECT_TRUE(errors.Has(L"ERF_HINT_OHNE_WEITERE_RECHNUNG")) << GetMeldungen();
}

// The first one is billed with 119.00, and the other one with the 2.00 that make it round.
TEST_F(BerechneterAuftrag, WhoMakesItRoundHearsThatNoInvoiceIsAlsoWhenAnotherOrderLeavesAsMuchOut) {
  IBeleg* const auftraege[] = {&Neu<Y_Auftrag>(), &Neu<Y_Auftrag>()};
  for (IBeleg* auftrag : auftraege) AddPosition(*auftrag, 1, 100);
  ASSERT_TRUE(RundeAuf(117, *auftraege[1]));
  auto& rechnung = FolgeMitSummen<Y_Rechnung>(*auftraege[0]);
  NimmAlles(rechnung, *auftraege[1]);
  // 119.00 of the first order and 117.00 of the second.
  EXPECT_EQ(rechnung.GetBelegSumme(Mandant), Betrag(236));
  errors.Clear();
  // The first order now leaves out 2.00 as well. The invoice has such a deduction already, yet
  // that belongs to the second order and must not be counted for this one.
  ASSERT_TRUE(RundeAuf(117, *auftraege[0]));
  EXPECT_TRUE(errors.Has(L"ERF_HINT_OHNE_WEITERE_RECHNUNG")) << GetMeldungen();
}

// Both have 10 % off in one invoice. What the second one gets on top is not that of the first.
TEST_F(BerechneterAuftrag, WhoGivesAPercentageOnceMoreHearsThatTheCommonInvoiceHasItOnce) {
  // With both windows of the second order billed, no invoice is left for the extra percentage.
  // With one billed, another invoice follows, and it is told there that the percentages differ
  // from those before.
  for (const auto& [berechnete, hinweis] :
       {std::pair<int, Y_LStringW>(2, L"ERF_HINT_OHNE_WEITERE_RECHNUNG"), {1, L"ERF_HINT_PROZENTE_DER_VORIGEN"}}) {
    IBeleg* const auftraege[] = {&Neu<Y_Auftrag>(), &Neu<Y_Auftrag>()};
    for (IBeleg* auftrag : auftraege) {
      AddPosition(*auftrag, 2, 100);
      AddProzentZeile<Y_ZuAbschlagEntry>(*auftrag, -10);
    }
    Nimm(FolgeMitSummen<Y_Rechnung>(*auftraege[0]), Pos(*auftraege[1]), berechnete);
    EXPECT_EQ(GetMeldungen(), "");
    AddProzentZeile<Y_ZuAbschlagEntry>(*auftraege[1], -10);
    // Only the order with a window left gets a second invoice. It takes over both discount lines,
    // while the first invoice has 10 % just once.
    if (berechnete == 1) FolgeMitSummen<Y_Rechnung>(*auftraege[1]);
    EXPECT_TRUE(errors.Has(hinweis)) << GetMeldungen();
    errors.Clear();
  }
}

// What is agreed for the whole order comes into its next invoice: who agrees on it when there is none hears that, once.
TEST_F(BerechneterAuftrag, WhoGivesADiscountOnABilledOrderHearsThatNoInvoiceHasIt) {
  for (const bool alles : {false, true})
    for (const bool prozent : {false, true}) {
      auto* auftrag = &NeuerAuftragMitRabatt(2);
      auto& rechnung = Neu<Y_Rechnung>();
      // With one of two windows billed, the next invoice can still have what is agreed later.
      Nimm(rechnung, Pos(*auftrag), alles ? 2 : 1);
      ASSERT_TRUE(rechnung.UebernehmeZuAbschlagAusVorgBeleg(auftrag) && auftrag->AktualisiereAlles());
      EXPECT_EQ(GetMeldungen(), "");
      if (prozent) AddProzentZeile<Y_ZuAbschlagEntry>(*auftrag, -3);
      else AddBetragsZeile<Y_LieferartEntry>(*auftrag, 80);
      EXPECT_EQ(errors.Has(L"ERF_HINT_OHNE_WEITERE_RECHNUNG"), alles) << prozent;
      errors.Clear();
      // A copy, and the order after loading, are calculated again with the same line still
      // unbilled. Neither may repeat the hint.
      ASSERT_TRUE(auftrag->CreateCopy(vorgang)->AktualisiereAlles());  // to print a part of it, say
      auftrag = &SpeichereUndLade(*auftrag);
      ASSERT_TRUE(auftrag->AktualisiereAlles());
      EXPECT_EQ(GetMeldungen(), "");
    }

  auto& hauptAuftrag = Neu<Y_HauptAuftrag>();  // its windows can still be called off, but they are paid for
  AddPosition(hauptAuftrag, 2, 100);
  auto& schluss = Neu<Y_SchlussRechnung>(&hauptAuftrag);
  SetzeFort(schluss);
  // The last argument chooses which count of the line limits what may be taken: here what a main
  // order can still pass straight to an invoice, without a call-off.
  Nimm(schluss, Pos(hauptAuftrag), 2, &IPositionEntry::GetAnRechnungAusHAUebergebbareStk);
  EXPECT_EQ(GetMeldungen(), "");
  AddBetragsZeile<Y_LieferartEntry>(hauptAuftrag, 80);
  EXPECT_TRUE(errors.Has(L"ERF_HINT_OHNE_WEITERE_RECHNUNG"));
  errors.Clear();

  // To bill that, too, would be wrong: 30.00 less or 40.00 more are due.
  for (const auto& [fracht, fenster] : {std::pair(50, 2), {0, 2}, {120, 1}, {50, 1}}) {
    // The billed freight is 80.00. It is lowered to 50.00 or 0.00, or raised to 120.00, with both
    // windows billed or just one.
    auto& auftrag = Neu<Y_Auftrag>();
    AddPosition(auftrag, 2, 100);
    AddBetragsZeile<Y_LieferartEntry>(auftrag, 80);
    auto& rechnung = Neu<Y_Rechnung>();
    Nimm(rechnung, Pos(auftrag), fenster);
    ASSERT_TRUE(rechnung.UebernehmeZuAbschlagAusVorgBeleg(&auftrag));
    Y_ListPos pos;
    ASSERT_TRUE(auftrag.GetSummenDaten()->pFind(&ISumTabEntry::IsLieferartEntry, true, pos) &&
                auftrag.GetSummenDaten()->pElement(pos.GetIndex())->SetZuschlagBetragTo(Mandant, Betrag(fracht)) &&
                auftrag.AktualisiereAlles());
    // A changed amount is reported as one that the invoice still has in its old form. The hint for
    // a line without an invoice would be the wrong one, as the two asserts together make sure.
    EXPECT_TRUE(errors.Has(L"ERF_HINT_BERECHNETES_ENTFERNT")) << fracht;
    EXPECT_FALSE(errors.Has(L"ERF_HINT_OHNE_WEITERE_RECHNUNG")) << fracht;
    errors.Clear();
  }

  auto& auftrag = NeuerAuftragMitRabatt(2);
  // The invoice gets the 3 % first. When the order gets the same, it finds them there and has
  // nothing to tell.
  AddProzentZeile<Y_ZuAbschlagEntry>(FolgeMitSummen<Y_Rechnung>(auftrag), -3);
  AddProzentZeile<Y_ZuAbschlagEntry>(auftrag, -3);
  EXPECT_EQ(GetMeldungen(), "") << "he has given it on the invoice, too";

  for (const bool fracht : {false, true})
    for (const bool amNaechstenTag : {false, true}) {
      IBeleg* kleinerer = &Neu<Y_Auftrag>();  // the customer does without the second window
      AddPosition(*kleinerer, 2, 100);
      // One window stays open, so what is agreed next can wait for its invoice.
      Nimm(Neu<Y_Rechnung>(), Pos(*kleinerer), 1);
      if (fracht) AddBetragsZeile<Y_LieferartEntry>(*kleinerer, 80);
      else AddProzentZeile<Y_ZuAbschlagEntry>(*kleinerer, -3);
      if (amNaechstenTag) kleinerer = &SpeichereUndLade(*kleinerer);
      EXPECT_EQ(GetMeldungen(), "");
      // Now nothing is left to bill, and the line agreed before has lost its invoice. It is this
      // step that must tell, also when the order was saved and loaded in between.
      Pos(*kleinerer).SetStueck(1);
      ASSERT_TRUE(kleinerer->AktualisiereAlles());
      EXPECT_TRUE(errors.Has(L"ERF_HINT_OHNE_WEITERE_RECHNUNG")) << fracht << amNaechstenTag;
      errors.Clear();
    }

  // Each invoice takes off a part, or the second one makes up for the first.
  for (const auto& [mwst, neueSumme] :
       {std::pair(Stammdaten::Mwst19, 2000), {Stammdaten::Mwst7, 2000}, {Stammdaten::Mwst19, 2380}}) {
    // Two windows at 1,000.00 come to 2,380.00 at 19 %, or to 2,260.00 when the second has 7 %.
    // The first invoice is made when 2,200.00 are agreed. A later 2,000.00 takes off more, while
    // 2,380.00 undoes the deduction.
    auto& runder = Neu<Y_Auftrag>();
    AddPosition(runder, 1, 1000);
    AddPosition(runder, 1, 1000, mwst);
    for (const int i : {0, 1}) {
      // Rounded before each invoice, while a window is still open. The new round sum can therefore
      // be settled by the invoice that follows, and no hint is due.
      ASSERT_TRUE(RundeAuf(i ? neueSumme : 2200, runder));
      EXPECT_EQ(GetMeldungen(), "");
      auto& rechnung = Neu<Y_Rechnung>();
      Nimm(rechnung, Pos(runder, i), 1);
      ASSERT_TRUE(rechnung.UebernehmeZuAbschlagAusVorgBeleg(&runder) && rechnung.AktualisiereAlles());
    }
    errors.Clear();
    // Both windows are billed now. The deductions of the two invoices have to be added up and
    // compared with that of the order; either one alone would not match.
    ASSERT_TRUE(runder.AktualisiereAlles());
    EXPECT_EQ(GetMeldungen(), "");
  }
}

// His goods are discounted by their groups from now on, which comes to nothing: 300.00 for the 270.00 that are billed.
TEST_F(BerechneterAuftrag, WhoGivesUpTheUsualDiscountOfItsCustomerHearsWhichInvoiceHasIt) {
  auto& auftrag = Neu<Y_Auftrag>();
  AddPosition(auftrag, 3, 100);
  AddProzentZeile<Y_KundenRabattEntry>(auftrag, -10);
  FolgeMitSummen<Y_Rechnung>(auftrag);
  for (const bool istUeblich : {false, true}) {  // and back again
    // Switching to discounts by goods group drops the 10 % of the customer from the order, and
    // switching back restores it. The invoice keeps its 270.00 meanwhile, so only the first switch
    // is told.
    ASSERT_TRUE(auftrag.ChangeKdRabBerechnungsArtTo(istUeblich ? Y_AtKdRabBerechnungsArt::QuendKundenRabatt()
                                                               : Y_AtKdRabBerechnungsArt::WarenGruppenRabatt(),
                                                    nullptr) &&
                auftrag.AktualisiereAlles());
    EXPECT_EQ(auftrag.GetBelegNettoSumme(Mandant), Betrag(istUeblich ? 270 : 300));
    EXPECT_EQ(errors.Has(L"ERF_HINT_BERECHNETES_ENTFERNT"), !istUeblich);
    errors.Clear();
  }
}

// Who does so in a main order hears it, but not once the freight was refunded.
TEST_F(BerechneterAuftrag, WhoDeletesFreightThatWasRefundedHearsNothing) {
  for (const bool erstattet : {false, true}) {
    // The refund is tried with a plain order and its invoice, the hint with a main order and a
    // partial invoice.
    IBeleg& auftrag = Neu(Y_LStringW(erstattet ? L"Y_Auftrag" : L"Y_HauptAuftrag"));
    AddPosition(auftrag, 2, 100);
    AddBetragsZeile<Y_LieferartEntry>(auftrag, 80);
    IBeleg& rechnung = Neu(Y_LStringW(erstattet ? L"Y_Rechnung" : L"Y_TeilRechnung"), &auftrag);
    // A main order counts what it may pass to an invoice separately, so the limit has to match the
    // kind of order.
    Nimm(rechnung, Pos(auftrag), 1,
         erstattet ? &IPositionEntry::GetUebergebbareStk : &IPositionEntry::GetAnRechnungAusHAUebergebbareStk);
    ASSERT_TRUE(rechnung.UebernehmeZuAbschlagAusVorgBeleg(&auftrag));
    // The credit note takes over the sums too. Without them the freight would still be charged.
    if (erstattet) FolgeMitSummen<Y_Gutschrift>(rechnung, &rechnung);
    Y_ListPos pos;
    ASSERT_TRUE(auftrag.GetSummenDaten()->pFind(&ISumTabEntry::IsLieferartEntry, true, pos) &&
                auftrag.GetSummenDaten()->RemoveEntry(pos) && auftrag.AktualisiereAlles());
    // In the refunded case the log must be wholly empty, not just free of one hint.
    EXPECT_EQ(errors.IsEmpty(), erstattet) << GetMeldungen();
    errors.Clear();
  }
}

// Else it charges that with its first goods, or the final one takes it over from there, and nobody has agreed on it.
TEST_F(BerechneterAuftrag, WhoDeletesADiscountFromAnOrderHearsWhichEmptyInvoiceStillHasIt) {
  for (const bool fest : {false, true})
    for (const bool dortNull : {false, true}) {
      auto& auftrag = Neu<Y_Auftrag>();
      AddPosition(auftrag, 2, 100);
      if (fest) AddBetragsZeile<Y_ZuAbschlagEntry>(auftrag, -20);
      else AddProzentZeile<Y_ZuAbschlagEntry>(auftrag, -10);
      // The invoice takes no goods, only the discount line. It is a partial one for the fixed
      // 20.00 off and a plain one for the 10 %.
      IBeleg& leere = fest ? Neu(L"Y_TeilRechnung", &auftrag) : Neu(L"Y_Rechnung");
      ASSERT_TRUE(leere.UebernehmeZuAbschlagAusVorgBeleg(&auftrag));
      Y_ListPos pos;
      ASSERT_TRUE(auftrag.GetSummenDaten()->pFind(&ISumTabEntry::IsZuAbschlagEntry, true, pos));
      // The line stays on the invoice but is set to nothing, as an amount or as a percentage,
      // whichever it is. It can then charge nothing later, so deleting it from the order needs no
      // hint.
      if (dortNull)
        for (ISumTabEntry* zeile : *leere.GetSummenDaten())
          if (zeile->IsZuAbschlagEntry()) {
            ASSERT_TRUE(fest ? zeile->SetZuschlagBetragTo(Mandant, Betrag(0)) : zeile->SetZuschlagProzentTo(0));
          }
      ASSERT_TRUE(auftrag.GetSummenDaten()->RemoveEntry(pos) && auftrag.AktualisiereAlles());
      EXPECT_EQ(errors.Has(L"ERF_HINT_ENTFERNTES_GILT_DORT"), !dortNull) << fest << GetMeldungen();
      errors.Clear();
    }
}

// One of three is billed, and those that are called off will cost the same. The third may still be called off at a new
// price, of which its invoice tells.
TEST_F(BerechneterAuftrag, WhoChangesThePriceOfAMainOrderHearsThatItComesTooLateForWhatIsCalledOff) {
  auto& hauptAuftrag = Neu<Y_HauptAuftrag>();
  AddPosition(hauptAuftrag, 3, 100);
  auto& abruf = Neu<Y_Auftrag>();
  // Two of the three are called off, and the partial invoice bills one of these through the
  // call-off, not directly from the main order.
  Nimm(abruf, Pos(hauptAuftrag), 2, &IPositionEntry::GetAnAuftragAusHAUebergebbareStk);
  auto& rechnung = Neu<Y_TeilRechnung>(&hauptAuftrag);
  SetzeFort(rechnung);
  Nimm(rechnung, Pos(abruf), 1);
  for (const bool alle : {false, true}) {
    // The third window is called off before the second change, so no later call-off can take the
    // new price of 150.00. At 120.00 in the first round one still could.
    if (alle) Nimm(Neu<Y_Auftrag>(), Pos(hauptAuftrag), 1, &IPositionEntry::GetAnAuftragAusHAUebergebbareStk);
    EXPECT_EQ(GetMeldungen(), "");
    bool changed = false;
    Pos(hauptAuftrag)
        .CreatePositionsPreisBearbeiter(Mandant, 0)
        ->ChangeEinzelPreisTo(Betrag(alle ? 150 : 120), changed, true);
    ASSERT_TRUE(changed && hauptAuftrag.AktualisiereAlles());
    EXPECT_EQ(errors.Has(L"ERF_HINT_BERECHNETES_GEAENDERT"), alle);
  }
  errors.Clear();
}

// A contract, or a first invoice, has given its window back, but not the freight. The next invoice may do without that.
TEST_F(BerechneterAuftrag, WhoDeletesAnEmptyDocumentHearsThatItsFreightIsInNoOther) {
  // With the flag set, the second invoice takes the window without the freight, and then the
  // document that is deleted was the last to have it.
  for (const Y_LStringW& art : Y_String_Array{L"Y_Vertrag", L"Y_Rechnung"})
    for (const bool gestrichen : {false, true}) {
      auto& auftrag = Neu<Y_Auftrag>();
      AddPosition(auftrag, 1, 100);
      AddBetragsZeile<Y_LieferartEntry>(auftrag, 80);
      IBeleg& erster = Folge(art, auftrag);
      ASSERT_TRUE(erster.UebernehmeZuAbschlagAusVorgBeleg(&auftrag));
      // The window goes back to the order and can be billed again below, but the line of the
      // freight stays in the emptied document.
      GibAllesZurueck(erster, auftrag);
      auto& rechnung = Folge<Y_Rechnung>(auftrag);
      ASSERT_TRUE(gestrichen || rechnung.UebernehmeZuAbschlagAusVorgBeleg(&auftrag));
      errors.Clear();
      // The freight was in no danger as long as this document had it. Deleting it is the moment at
      // which the user must hear, unless the second invoice has the freight too.
      ASSERT_TRUE(vorgang->DeleteBeleg(Y_ID(erster.GetKid())));
      EXPECT_EQ(errors.Has(L"ERF_HINT_OHNE_WEITERE_RECHNUNG"), gestrichen) << art.ToUtf8() << GetMeldungen();
      errors.Clear();
    }
}

// An invoice of its own has what was called off, or those of its main order, but not all of it yet.
TEST_F(BerechneterAuftrag, WhoMeasuresACallOffAnewThatIsBilledHearsThatItsInvoiceStays) {
  Buero buero(*vorgang);
  auto& hauptAuftrag = Neu<Y_HauptAuftrag>();
  // Eight windows are just enough: two for the call-off that stays open and two for each of the
  // three that are billed.
  buero.AddFenster(hauptAuftrag, {}, 8);
  // Calls off two windows and returns the new order by reference. The return type is written out,
  // as a lambda would otherwise return a copy.
  const auto rufeAb = [&]() -> IBeleg& {
    auto& abruf = Neu<Y_Auftrag>();
    Nimm(abruf, Pos(hauptAuftrag), 2, &IPositionEntry::GetAnAuftragAusHAUebergebbareStk);
    return abruf;
  };
  IBeleg& offener = rufeAb();
  for (const Y_LStringW& art : Y_String_Array{L"Y_Rechnung", L"Y_TeilRechnung", L"Y_SchlussRechnung"}) {
    IBeleg& berechneter = rufeAb();
    const bool istEigene = art == L"Y_Rechnung";
    // The plain invoice stands by itself, while the other two belong to the chain of the main
    // order and have to be continued before they take goods.
    IBeleg& rechnung = Neu(art, istEigene ? nullptr : &hauptAuftrag);
    if (!istEigene) SetzeFort(dynamic_cast<Y_KettenRechnung&>(rechnung));
    Nimm(rechnung, Pos(berechneter), 2);
    errors.Clear();
    // The open one comes first on purpose: the log is not emptied between the two, so hints of the
    // billed one would spoil its check.
    for (IBeleg* abruf : {&offener, &berechneter}) {
      buero.Miss(Pos(*abruf), {.breite = 1500});
      EXPECT_EQ(errors.Has(L"ERF_HINT_BERECHNETES_GEAENDERT"), abruf == &berechneter) << art.ToUtf8();
      AddBetragsZeile<Y_LieferartEntry>(*abruf, 80);
      EXPECT_EQ(errors.Has(L"ERF_HINT_OHNE_WEITERE_RECHNUNG"), abruf == &berechneter) << art.ToUtf8();
    }
    errors.Clear();
  }
}

// 1,190.00 were made 1,000.00 in the main order, which has billed that.
TEST_F(BerechneterAuftrag, WhoAgreesOnAnotherRoundSumForACallOffHearsThatItsInvoiceStays) {
  auto& hauptAuftrag = Neu<Y_HauptAuftrag>();
  AddPosition(hauptAuftrag, 1, 1000);
  ASSERT_TRUE(RundeAuf(1000, hauptAuftrag));
  auto& abruf = Neu<Y_Auftrag>();
  Nimm(abruf, Pos(hauptAuftrag), 1, &IPositionEntry::GetAnAuftragAusHAUebergebbareStk);
  // The call-off needs the rounding of the main order, which takes off 190.00. The invoice below
  // then comes to 1,000.00 for its window.
  ASSERT_TRUE(abruf.UebernehmeZuAbschlagAusVorgBeleg(&hauptAuftrag));
  auto& rechnung = Neu<Y_TeilRechnung>(&hauptAuftrag);
  SetzeFort(rechnung);
  Nimm(rechnung, Pos(abruf), 1);
  EXPECT_EQ(rechnung.GetBelegSumme(Mandant), Betrag(1000));
  // The new sum takes off 290.00, but the invoice has only the 190.00.
  ASSERT_TRUE(RundeAuf(900, abruf));
  EXPECT_TRUE(errors.Has(L"ERF_HINT_BERECHNETES_ENTFERNT")) << GetMeldungen();
  errors.Clear();
}

// At 400.00 a piece. Three more come on top of the call-off, and the next invoice has a line of their own for them,
// which tells nothing of the price before it.
TEST_F(BerechneterAuftrag, WhoChangesThePriceOfACallOffWithWindowsOnTopHearsThatTheFirstIsBilled) {
  auto& hauptAuftrag = Neu<Y_HauptAuftrag>();
  AddPosition(hauptAuftrag, 1, 400);
  auto& abruf = Neu<Y_Auftrag>();
  Nimm(abruf, Pos(hauptAuftrag), 1, &IPositionEntry::GetAnAuftragAusHAUebergebbareStk);
  auto& rechnung = Neu<Y_TeilRechnung>(&hauptAuftrag);
  SetzeFort(rechnung);
  Nimm(rechnung, Pos(abruf), 1);
  // The call-off grows beyond the one window of the main order. One of its four is billed at
  // 400.00, and the new price applies to all four.
  Pos(abruf).SetStueck(4);
  bool changed = false;
  Pos(abruf).CreatePositionsPreisBearbeiter(Mandant, 0)->ChangeEinzelPreisTo(Betrag(200), changed, true);
  ASSERT_TRUE(abruf.AktualisiereAlles());
  EXPECT_TRUE(errors.Has(L"ERF_HINT_BERECHNETES_GEAENDERT"));
  errors.Clear();
  auto& schluss = Neu<Y_SchlussRechnung>(&hauptAuftrag);
  SetzeFort(schluss);
  Nimm(schluss, Pos(abruf), 3);
  // Three windows at the new 200.00. The final invoice does not make up for the first window,
  // which stays billed at 400.00, and it is silent because that was told when the price changed.
  EXPECT_EQ(schluss.GetBelegNettoSumme(Mandant), Betrag(600));
  EXPECT_EQ(GetMeldungen(), "");
}
}  // namespace
