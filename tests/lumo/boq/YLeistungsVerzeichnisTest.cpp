/*
 * Checks a bill of quantities from the tender it is read from to its prices, sums, splits,
 * hand-over and storage. Most tests add lines to the tender, read them with Lies or LiesBeispiel,
 * type prices and discounts, and compare totals with sums worked out by hand. Lines added after
 * reading do not reach the bill by themselves. lv points to the bill under test and is set to the
 * loaded or exchanged one where a test goes on with that. Messages gather in errors, so tests that
 * expect one look there, and changed receives from the setters whether anything changed.
 */
#include "lumo/boq/YCategoryEntry.h"
#include "lumo/boq/YGebotsPreise.h"
#include "lumo/boq/YItemEntry.h"
#include "lumo/boq/YLeistungsVerzeichnisManager.h"
#include "lumo/boq/YListGroupControl.h"
#include "lumo/boq/YLvAbrEntry.h"
#include "lumo/boq/YLvAbrechnung.h"
#include "lumo/boq/YLvPositionsStatus.h"
#include "lumo/boq/YLvPositionsStatusManager.h"
#include "lumo/boq/YLvTabEntryMenge.h"
#include "lumo/boq/YLvTabHeaderDatenErsteller.h"
#include "lumo/boq/YLvTabReferenzAktualisierer.h"
#include "lumo/checkers/YMwstSettings.h"
#include "lumo/deductions/YAbrTab.h"
#include "lumo/deductions/YAbrTabEntryFactory.h"
#include "lumo/import/YPosTabLvDatenEinleser.h"
#include "lumo/prices/YPosTabEntryPreis.h"
#include "lumo/status/YPosUebData.h"
#include "lumo/status/YPositionsStatus.h"
#include "platform/appfw/YRequired.h"
#include "platform/appfw/YViewContainer.h"
#include "platform/calc/YLvPreisFormel.h"
#include "platform/core/IWorkerThread.h"
#include "platform/core/YFileName.h"
#include "platform/screen/YResource.h"
#include "platform/trade/IEinheit.h"
#include "platform/trade/YAtWorkFlowFault.h"
#include "platform/trade/YEinheitId.h"
#include "platform/trade/YGeldServer.h"
#include "platform/trade/YModification.h"
#include "support/ArchiveBytes.h"
#include "support/ReportZeilen.h"
#include "support/TestLv.h"

namespace {
class Lv : public TestLv {
 protected:
  // A text of everything that must survive a round trip: class, key, number, texts, quantity,
  // total, VAT key and status of each line in order. Tests compare it before and after.
  std::string Inhalt() const {
    std::string text;
    for (const ILvTabEntry* const entry : Tabelle())
      for (const Y_LStringW& teil :
           {entry->ClassName(), entry->GetKid().ToString(), entry->GetLvNbr().ToString(), entry->GetKurzBez(),
            entry->GetGaebId(), Betrag(entry->GetMenge().GetValue()).ToString(L'.'),
            entry->GetGesamtPreis(Mandant).ToString(L'.'), entry->GetIdMwstKey().ToString(),
            entry->GetPositionsStatus(true).Get()})
        text += teil.ToUtf8() + " ";
    return text;
  }
};

TEST_F(Lv, ReadsTheTender) {
  ausschreibung.AddItem(L"vorgang_nr", Y_LStringW(L"P-7"));
  ausschreibung.AddItem(L"beleg_bez", Y_LStringW(L"Fensterarbeiten"));
  ausschreibung.AddNew<Item>(L"absender").AddItem(L"name", Y_LStringW(L"Stadt Ulm"));
  Titel(L"1");
  Position(L"1.10", 2.5, L"m²").AddItem(L"gaebparentnr", Y_LStringW(L"ID1"));
  // The two values differ in the sum: 3 at 100 stay out with 1, while 3 at 10 count with 2 and
  // make the 30 below.
  Position(L"1.20", 3).AddItem(L"bedarf", 1);
  Position(L"1.30", 3).AddItem(L"bedarf", 2);
  Lies();

  EXPECT_EQ(lv->GetProjektNr(), L"P-7");
  EXPECT_EQ(lv->GetGaebDesc(), L"Fensterarbeiten");
  EXPECT_EQ(lv->GetAnschrift().GetName(), L"Stadt Ulm");
  EXPECT_EQ(Entry(L"1.10").GetMenge().GetEinheit()->GetKid(), Stammdaten::Quadratmeter);
  EXPECT_EQ(Entry(L"1.10").GetIdCat(), X_Id(Entry(L"1").GetKid()));
  EXPECT_EQ(Entry(L"1.10").GetIdMwstKey(), Stammdaten::Mwst19);
  SetPreis(L"1.20", 100);
  SetPreis(L"1.30", 10);
  EXPECT_EQ(lv->GetBelegNettoSumme(Mandant), Betrag(30)) << "on demand, only one with a total amount counts";
  EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();
}

TEST_F(Lv, AnEntryThatCannotBeReadFailsTheImportAndLeavesTheOthers) {
  // Reads a tender that is still empty. The two lines added next are read by einleser straight
  // into the table.
  Lies();
  Position(L"10", 1, L"Fuder");
  Position(L"20", 1);
  Y_PosTabLvDatenEinleser einleser(&ausschreibung, nullptr);
  // The unit of the first line is unknown. The reader reports failure but goes on, so the second
  // line is there afterwards.
  EXPECT_FALSE(einleser.DoWork(&Tabelle()));
  // The reader keeps its error to itself; handing it on makes it visible to errors.Has.
  errors.HandleErrors(einleser.GetError());
  EXPECT_TRUE(errors.Has(L"ERF_ERR_ARTIKELMENGE_INIT_FAILED")) << GetMeldungen();
  ASSERT_EQ(Tabelle().Anzahl(), 1);
  EXPECT_EQ(Tabelle().pFirst()->GetKurzBez(), L"Text 20");
}

TEST_F(Lv, SumsCategoriesAndMarkups) {
  LiesBeispiel();
  EXPECT_EQ(Gesamt(L"1.1"), Betrag(600));
  // 10 % of 400 and 1000. The second of them stands in a later section.
  EXPECT_EQ(Gesamt(L"1.2.10"), Betrag(140)) << "on what follows it too, but not on the alternative";
  EXPECT_EQ(Gesamt(L"1"), Betrag(740));
  EXPECT_EQ(lv->GetBelegNettoSumme(Mandant), Betrag(1740));
  // At 19 % are 400, the markup of 140 and 1000; at 7 % are the 200 of 1.1.20.
  EXPECT_EQ(lv->GetBelegBruttoSumme(Mandant), Betrag(1540 * 1.19 + 200 * 1.07));

  Y_ListPos pos;
  Tabelle().pFindKey(Entry(L"1.1").GetKid(), pos);
  EXPECT_EQ(Tabelle().GetGroupedAnzahl(pos), 4);
  Tabelle().pFindKey(Entry(L"1.1.10").GetKid(), pos);
  ASSERT_TRUE(Tabelle().RemoveAt(pos));
  // Without 1.1.10 there remain 200, and the markup falls to 10 % of 1000, so 200 + 100.
  EXPECT_EQ(Gesamt(L"1"), Betrag(300));
  EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();
}

TEST_F(Lv, MarkupsOnEachOtherComeToTheSameWithEveryUpdate) {
  Position(L"0.10", 1);  // counts into the first section
  Titel(L"1");
  Position(L"1.10", 1);
  Zuschlag(L"1.20", {L"1.10", L"1.30"});  // on a later one
  Zuschlag(L"1.30", {L"1.10"});
  // 1.40 takes 10 % of 1000 and of the 100 from 1.50, which makes 110. 1.50 leaves 1.40 out and
  // stays at 100, so the circle ends there.
  Zuschlag(L"1.40", {L"1.10", L"1.50"});  // two on each other: the second is not charged on the first
  Zuschlag(L"1.50", {L"1.10", L"1.40"});
  // 1.10 is named twice, by itself and through its section, but counts once: 10 % of 1420 is 142,
  // and not 242.
  Zuschlag(L"1.60", {L"1", L"1.10"});  // on its own section, without itself
  Titel(L"2");
  Zuschlag(L"2.10", {L"1"});  // on another
  Lies();
  for (const Y_LStringW& nummer : Y_String_Array{L"1.20", L"1.30", L"1.40", L"1.50", L"1.60", L"2.10"})
    SetRabatt(nummer, -10);
  SetPreis(L"1.10", 1000);
  // Updating again must not charge a markup on its own earlier result, so the sums are the same in
  // all rounds.
  for (int update = 0; update < 3; ++update) {
    EXPECT_EQ(Gesamt(L"1.20"), Betrag(110));
    EXPECT_EQ(Gesamt(L"1.60"), Betrag(142));
    EXPECT_EQ(Gesamt(L"1"), Betrag(1000 + 110 + 100 + 110 + 100 + 142));
    // 10 % of the whole first section with all its markups, 1562.
    EXPECT_EQ(Gesamt(L"2"), Betrag(156.20));
    ASSERT_TRUE(lv->AktualisiereAlles());
  }
  SetPreis(L"0.10", 100);
  // The 100 of 0.10 raise the base from 1420 to 1520, although that line stands before the
  // section's title.
  EXPECT_EQ(Gesamt(L"1.60"), Betrag(152));
  EXPECT_EQ(Gesamt(L"2"), Betrag((1520 + 152) * 0.1));
}

TEST_F(Lv, AMarkupOnASectionKnowsItsDiscountWhereverItStands) {
  Titel(L"1");
  // Stands before the section it refers to, so its base is not known yet when the lines are taken
  // in order.
  Zuschlag(L"1.10", {L"2"});
  Titel(L"2");
  Position(L"2.10", 1);
  Zuschlag(L"2.20", {L"2"});  // on what stands beside it
  Titel(L"2.30");
  Position(L"2.30.10", 1);
  Titel(L"3");
  Zuschlag(L"3.10", {L"2"});
  Lies();
  for (const Y_LStringW& zuschlag : Y_String_Array{L"1.10", L"2.20", L"3.10"}) SetRabatt(zuschlag, -10);
  SetRabatt(L"2.30", 50);
  SetRabatt(L"2", 20);
  SetPreis(L"2.10", 500);
  SetPreis(L"2.30.10", 1000);
  // 10 % of 500 and of the discounted 500 from 2.30. Neither itself nor the 20 % of the section
  // around it enter the base.
  EXPECT_EQ(Gesamt(L"2.20"), Betrag(100));
  // 500 + 100 + 500 less 20 %. The markups outside take 10 % of this final amount.
  EXPECT_EQ(Gesamt(L"2"), Betrag(880));
  EXPECT_EQ(Gesamt(L"1.10"), Betrag(88));
  EXPECT_EQ(Gesamt(L"3.10"), Betrag(88));
}

TEST_F(Lv, DiscountsOfNestedCategoriesGoToEachVatKey) {
  LiesBeispiel();
  SetRabatt(L"1.1", 10);
  SetRabatt(L"1", 50);
  EXPECT_EQ(Gesamt(L"1.1"), Betrag(540));
  // 540 and the markup of 140, less half. The markup stays at 140, since it rests on the items and
  // not on the discounted 1.1.
  EXPECT_EQ(Gesamt(L"1"), Betrag(340));
  // An item passes through the discounts of both its sections: 400 becomes 360 and then 180, and
  // 200 at 7 % becomes 180 and then 90. The markup is halved to 70.
  EXPECT_EQ(lv->GetBelegBruttoSumme(Mandant), Betrag((180 + 70 + 1000) * 1.19 + 90 * 1.07));
  SetPreis(L"1.1.20", -120);
  // 2.5 at -120 are -300, of which 10 and then 50 % go off: -135.
  EXPECT_EQ(lv->GetBelegBruttoSumme(Mandant), Betrag((180 + 70 + 1000) * 1.19 - 135 * 1.07)) << "also of a credit";
  // Back to the old price, which the net total of 1340 below needs.
  SetPreis(L"1.1.20", 80);

  ASSERT_TRUE(lv->ChangeMwstKeyTo(Stammdaten::Mwst7, nullptr)) << GetMeldungen();
  EXPECT_EQ(lv->GetBelegBruttoSumme(Mandant), Betrag(1340 * 1.07));

  struct Fortschritt final : IWorkerThread {  // beside which the user empties the bill
    explicit Fortschritt(Y_LvTab& tabelle) : m_tabelle(tabelle) {}
    // The comma empties the table and then returns false, so the work goes on without its lines.
    // The change of the VAT key must cope with that and still succeed.
    bool HasToAbort() const override { return m_tabelle.RemoveAll(), false; }
    void ReportProgress(const Y_LStringW&, int, int, bool) override {}
    Y_LvTab& m_tabelle;
  } fortschritt(*lv->GetLeistungsVerzeichnisDaten());
  EXPECT_TRUE(lv->ChangeMwstKeyTo(Stammdaten::Mwst19, &fortschritt)) << GetMeldungen();
  EXPECT_EQ(lv->GetBelegBruttoSumme(Mandant), Betrag(0));
}

TEST_F(Lv, ADiscountIsTaxedAlikeHoweverItWasTyped) {
  Titel(L"1");
  Position(L"1.10", 1);
  Position(L"1.20", 1).AddItem(L"mwst_prz", 7.0);
  Zuschlag(L"1.30", {L"1.10"});
  Lies();
  SetPreis(L"1.10", 1000);
  SetPreis(L"1.20", 500);
  // The markup is on 1.10 alone and lowers its side to 600, so the section holds 600 at 19 % and
  // 500 at 7 %.
  SetRabatt(L"1.30", 40);  // 400 less, at 19 %
  // Half of 1100, 550 off, and a lump sum of 550 are the same discount, and each leaves 300 and
  // 250.
  for (const Y_Modification rabatt :
       {Y_Modification(Y_Modification::Prozent, 50), {Y_Modification::Betrag, 550}, {Y_Modification::Pauschal, 550}}) {
    ASSERT_TRUE(Entry(L"1").GetArtikelPreis().ChangeRabattierungTo(Mandant, rabatt, changed));
    ASSERT_TRUE(lv->AktualisiereAlles());
    EXPECT_EQ(lv->GetBelegBruttoSumme(Mandant), Betrag(300 * 1.19 + 250 * 1.07));
  }
  // Takes off 1499, so -499 at 19 % stand against 500 at 7 %. The lump sum of 550 is still set
  // from the last round.
  SetRabatt(L"1.30", 149.9);  // all together 1.00, for which 550 are asked
  ASSERT_TRUE(lv->AktualisiereAlles());
  EXPECT_EQ(lv->GetBelegNettoSumme(Mandant), Betrag(550));
  // Sharing by proportion would multiply both sides by 550 and give a gross total far below zero.
  // A mix of the two rates lies between 588.50 and 654.50, which the tolerance covers.
  EXPECT_NEAR(lv->GetBelegBruttoSumme(Mandant).ToDouble(), 550 * 1.1, 50);
}

TEST_F(Lv, ADiscountOnNothingIsNothing) {
  LiesBeispiel();
  ASSERT_TRUE(Entry(L"2").GetArtikelPreis().ChangeRabattBetragTo(Mandant, Betrag(50), changed));
  ASSERT_TRUE(lv->AktualisiereAlles());
  EXPECT_EQ(lv->GetBelegNettoSumme(Mandant), Betrag(1740 - 50));
  Y_ListPos pos;
  Tabelle().pFindKey(Entry(L"2.10").GetKid(), pos);
  ASSERT_TRUE(Tabelle().RemoveAt(pos) && lv->AktualisiereAlles()) << GetMeldungen();
  // The discount of 50 does not turn the empty section into a credit of -50.
  EXPECT_EQ(Gesamt(L"2"), Betrag(0));
  // The markup in 1.2 loses its 1000 too and is 10 % of 400 now.
  EXPECT_EQ(lv->GetBelegNettoSumme(Mandant), Betrag(600 + 40));
}

TEST_F(Lv, WhatWasTypedOfADiscountStaysWhenTheQuantityChanges) {
  Position(L"10", 4);
  Lies();
  SetPreis(L"10", 100);
  Y_LvTabEntryPreis& preis = Entry(L"10").GetArtikelPreis();
  // Gives the total for 8 pieces and sets the quantity back to 4, so that each kind of discount
  // starts from 400.
  const auto mitAcht = [&] {
    Y_LvTabEntryMenge& menge = Entry(L"10").GetArtikelMenge();
    menge.ChangeArtikelMengeTo(8, changed);
    const Y_Currency gesamt = Gesamt(L"10");
    menge.ChangeArtikelMengeTo(4, changed);
    return gesamt;
  };
  ASSERT_TRUE(preis.ChangeRabattierungTo(Mandant, {Y_Modification::Prozent, 10}, changed));
  EXPECT_EQ(mitAcht(), Betrag(720));
  ASSERT_TRUE(preis.ChangeRabattierungTo(Mandant, {Y_Modification::Betrag, 50}, changed));
  // The 50 that were typed stay 50 and do not grow with the quantity: 800 - 50. The percentage
  // above grew from 40 to 80.
  EXPECT_EQ(mitAcht(), Betrag(750));
  ASSERT_TRUE(preis.ChangeRabattierungTo(Mandant, {Y_Modification::Pauschal, 300}, changed));
  EXPECT_EQ(mitAcht(), Betrag(300));
  // With 4 pieces again the lump sum of 300 stands against 400, which is a quarter off.
  EXPECT_DOUBLE_EQ(preis.GetRabattProzent(Mandant), 25);
  // Zero percent also takes away the lump sum, so 8 pieces cost 800 again.
  ASSERT_TRUE(preis.ChangeRabattProzentTo(Mandant, 0, changed));
  EXPECT_EQ(mitAcht(), Betrag(800));
}

TEST_F(Lv, WhatIsNoNumberChangesNoItem) {
  LiesBeispiel();
  ILvTabEntry& item = Entry(L"1.1.10");
  // Not a number, infinity and a value far out of range are refused; changed must stay false too,
  // so that nobody updates for nothing.
  for (const double wert : {std::nan(""), HUGE_VAL, -1e300}) {
    EXPECT_FALSE(item.GetArtikelMenge().ChangeArtikelMengeTo(wert, changed) || changed) << wert;
    EXPECT_FALSE(item.GetArtikelPreis().ChangeRabattProzentTo(Mandant, wert, changed) || changed) << wert;
  }
  ASSERT_TRUE(lv->AktualisiereAlles());
  EXPECT_EQ(Gesamt(L"1.1.10"), Betrag(400));
}

TEST_F(Lv, AQuantityThatIsSplitChangesOnlyByItsParts) {
  Item& zeile = Position(L"10", 0, L"m");
  zeile.AddItem(L"menge_split", true);
  zeile.AddItem(L"menge_anz_split", 2);
  Lies();
  SetPreis(L"10", 100);
  // Sets one part of the quantity, counted from 0, in the unit the item has at that time. Entry is
  // asked each time because the bill is loaded anew in between.
  const auto setze = [&](double wert, int teil) {
    Y_LvTabEntryMenge& menge = Entry(L"10").GetArtikelMenge();
    return menge.ChangeMengenAnteilTo({wert, menge.GetEinheit()}, teil, changed);
  };
  ASSERT_TRUE(setze(1.5, 0));
  lv = &SpeichereUndLade(*lv);
  ASSERT_TRUE(setze(2.25, 1));
  // There are two parts, so index 2 is refused, and so is a new total, which would not say how it
  // is divided.
  EXPECT_FALSE(setze(1, 2) || Entry(L"10").GetArtikelMenge().ChangeArtikelMengeTo(9, changed));
  // 1.5 and 2.25 make 3.75 at 100. The first part was typed before the bill was stored and loaded.
  EXPECT_EQ(Gesamt(L"10"), Betrag(375));

  Y_LvTabEntryMenge& menge = Entry(L"10").GetArtikelMenge();
  Item item(L"menge");
  Y_LvTabEntryMenge gelesene;
  ASSERT_TRUE(menge.ToExchangeItem(&item) && gelesene.FromExchangeItem(&item));
  EXPECT_EQ(gelesene.GetMengenAnteil(1), menge.GetMengenAnteil(1));
  // The new unit converts the parts: 2.25 m become 2250 mm, to which the first part adds the 2000
  // typed afterwards.
  ASSERT_TRUE(menge.SetEinheit(YGetEinheitenServer().GetEntry(Y_EinheitId::Millimeter)) && setze(2000, 0));
  EXPECT_EQ(menge.GetArtikelMenge().GetValue(), 2000 + 2250);
}

TEST_F(Lv, AFormulaThatFailsLeavesItsShareOfThePrice) {
  Position(L"10", 2);
  Lies();
  Y_LvTabEntryPreis& preis = Entry(L"10").GetArtikelPreis();
  preis.SetAnzEpSplit(2);
  // The second share is typed and has to outlive the formula that fails for it.
  ASSERT_TRUE(preis.ChangePreisAnteilTo(Mandant, Betrag(5), 1, changed));
  Y_LvPreisKalkSettings formeln;
  formeln.Init(2);
  formeln.SetAt(0, L"EK*2");
  // The open bracket makes this formula fail.
  formeln.SetAt(1, L"EK*(");
  Y_PreisVarList variablen;
  AddPosition(Neu(L"Y_Angebot"), 1, 50).CreatePreisBearbeiter(Mandant, 3)->FillPreisVariablen(variablen);

  Y_Error error;
  EXPECT_FALSE(preis.AdaptArtikelPreis(Mandant, formeln, variablen, error));
  EXPECT_FALSE(error.IsEmpty());
  // EK*2 gives 60 for the first share, and the second keeps its 5, so two pieces cost 130. One
  // failing formula does not hold back the other.
  EXPECT_EQ(Gesamt(L"10"), Betrag(2 * (60 + 5)));
  // One formula for a price with two shares is refused as well.
  formeln.Init(1);
  error = {};
  EXPECT_FALSE(preis.AdaptArtikelPreis(Mandant, formeln, variablen, error));
  EXPECT_FALSE(error.IsEmpty());
}

TEST_F(Lv, ItsBillingIsStoredCopiedAndExchangedWithItsLines) {
  auto& abrechnung = Neu<Y_LvAbrechnung>();
  abrechnung.SetProjektNr(L"P-7");
  Y_AbrTab& table = *abrechnung.GetLvAbrechnungDaten();
  ASSERT_TRUE(table.AddTail(Y_AbrTabEntryFactory::CreateLvAbrEntry(&table)));
  // The key of the line, by which it is recognised after each of the three ways.
  const Y_ID zeile = table.pFirst()->GetKid();

  auto& geladen = SpeichereUndLade(abrechnung);
  Y_LvAbrechnung kopiert(vorgang), gelesen(vorgang);
  Item item(L"y_lvabrechnung");
  Y_ExchangeContainerInfo info;
  // The order matters: the tree must be written before it can be read. The copy and the tree both
  // come from the loaded billing, so they also depend on what was stored.
  ASSERT_TRUE(kopiert.CopyFrom(&geladen) && geladen.ToExchangeItem(&item, &info) &&
              gelesen.FromExchangeItem(&item, &info))
      << GetMeldungen();
  for (Y_LvAbrechnung* beleg : {&geladen, &kopiert, &gelesen}) {
    EXPECT_EQ(beleg->GetProjektNr(), L"P-7");
    EXPECT_EQ(beleg->GetAnschrift().GetName(), L"Berger");
    ASSERT_TRUE(beleg->ContainsPositionen());
    EXPECT_EQ(beleg->GetLvAbrechnungDaten()->pFirst()->GetKid(), zeile);
  }
}

// Writes the record of an item by hand as each version laid it out, and loads it with today's
// class. The order of the calls is the order of the fields, so a field moved here changes the
// format under test.
TEST_F(Lv, AnEntryOfEveryVersionIsTaxedAndCounts) {
  Position(L"10", 4);
  Lies();
  SetPreis(L"10", 100);
  // A copy of its own, because the table is emptied in the loop and vorbild must outlive that.
  const auto kopie = Tabelle().CreateCopy(nullptr);
  const ILvTabEntry& vorbild = *kopie->pFirst();
  for (int version = 1; version <= 7; ++version) {
    SCOPED_TRACE(version);
    Y_Archive record;
    // Writes the values one after another if the version is at least the one given, so a field is
    // missing from older records.
    const auto seit = [&](int erste, const auto&... werte) {
      if (version >= erste) (werte.StoreToArchive(record), ...);
    };
    record.StoreUByte(std::uint8_t(version));
    seit(1, vorbild.GetKid());
    seit(2, X_Id());
    seit(1, Y_LStringW(L"ID10"));
    // Versions 1 to 3 have no VAT key. Such an item is taxed at 19 %, hence the two totals at the
    // end of the loop.
    seit(4, Stammdaten::Mwst7);
    seit(6, Stammdaten::Mwst7);
    seit(1, vorbild.GetLvNbr(), Y_LStringW(L"alt"), vorbild.GetLangText(), vorbild.GetTextErgaenzungen(),
         vorbild.GetArtikelMenge(), vorbild.GetArtikelPreis());
    if (version >= 5) record.StoreInt32(0);
    record.StoreBool(true);
    // Before version 7 the status was another class, made here with the quantity of 4.
    if (version < 7) Y_PositionsStatus(4).StoreToArchive(record);
    else Y_LvPositionsStatus().StoreToArchive(record);
    record.StoreUByte(1);

    Y_Archive stored(std::as_const(record));
    auto alter = std::make_unique<Y_ItemEntry>(&Tabelle());
    alter->LoadFromArchive(stored);
    // The position at the end shows that the reader took exactly the fields of that version,
    // neither too few nor too many.
    EXPECT_TRUE(!stored.IsDamaged() && stored.CurrentPos() == stored.Bufsize());
    EXPECT_TRUE(alter->IsErfasst());
    // Empties the table so that the total comes from the loaded item alone.
    Tabelle().RemoveAll();
    ASSERT_TRUE(Tabelle().AddTail(std::move(alter)) && lv->AktualisiereAlles());
    // 4 at 100 with 19 % are 476, with 7 % they are 428.
    EXPECT_EQ(lv->GetBelegSumme(Mandant), Betrag(version < 4 ? 476 : 428));
  }
  auto neuer = std::make_unique<Y_ItemEntry>(Y_ID(4711), &Tabelle());  // of the host, without a VAT key
  ASSERT_TRUE(neuer->GetArtikelMenge().ChangeArtikelMengeTo(1, changed) &&
              neuer->GetArtikelPreis().ChangeArtikelPreisTo(Mandant, Betrag(100), changed) &&
              Tabelle().AddTail(std::move(neuer)) && lv->AktualisiereAlles());
  // The 428 of the last version, and 100 at 19 % for an item that was given no key.
  EXPECT_EQ(lv->GetBelegSumme(Mandant), Betrag(428 + 119)) << GetMeldungen();
}

TEST_F(Lv, APriceWithADiscountThatNobodyKnowsIsDamagedAndNotFree) {
  Position(L"10", 4);
  Lies();
  SetPreis(L"10", 100);
  Y_Archive record;
  Entry(L"10").GetArtikelPreis().StoreToArchive(record);
  std::string bytes = BytesOf(record);
  // Overwrites the first character of the stored basis of the discount, which makes it a word that
  // nobody knows while the rest of the record stays as it was.
  bytes[bytes.find(Entry(L"10").GetArtikelPreis().GetRabattBasis().Get().ToUtf8())] = '?';
  Y_Archive stored = ArchiveOf(bytes);
  Entry(L"10").GetArtikelPreis().LoadFromArchive(stored);
  EXPECT_TRUE(stored.IsDamaged());
}

TEST_F(Lv, TheWholeDocumentComesBackFromItsTree) {
  LiesBeispiel();
  lv->SetProjektNr(L"P-7");
  Y_LvPreisKalkSettings formeln;
  formeln.Init(2);
  // The first formula is left empty on purpose: both must come back at their own index.
  formeln.SetAt(1, L"EK*2");
  ASSERT_TRUE(lv->SetLeistungsVerzeichnisDaten(Tabelle().CreateCopy(nullptr), formeln));
  const std::string vorher = Inhalt();
  Item item(L"y_leistungsverzeichnis");
  Y_ExchangeContainerInfo info;
  Y_LeistungsVerzeichnis gelesen(vorgang);
  ASSERT_TRUE(lv->ToExchangeItem(&item, &info) && gelesen.FromExchangeItem(&item, &info)) << GetMeldungen();
  // From here on the bill that was read is the one under test, and lv refers to a local object.
  lv = &gelesen;
  EXPECT_EQ(Inhalt(), vorher);
  EXPECT_EQ(lv->GetProjektNr(), L"P-7");
  EXPECT_TRUE(lv->GetLvPreisKalkSettings() == formeln) << "the empty one keeps its place";
  EXPECT_EQ(lv->GetBelegBruttoSumme(Mandant), Betrag(1540 * 1.19 + 200 * 1.07));
}

TEST_F(Lv, FollowsItsVatSettings) {
  LiesBeispiel();
  Y_MwstSettings settings = lv->GetMwstSettings();
  // Without VAT the total to pay is the net 1740; with the second setting the two rates apply as
  // before.
  for (const auto& [art, brutto] : {std::pair(Y_AtMWSTBerechnungsArt::OhneBerechnung(), 1740.0),
                                    std::pair(Y_AtMWSTBerechnungsArt::ViaMandant(), 1540 * 1.19 + 200 * 1.07)}) {
    settings.SetMwstBerechnungsArt(art);
    ASSERT_TRUE(lv->ChangeMwstSettingsTo(settings, nullptr)) << GetMeldungen();
    EXPECT_EQ(lv->GetBelegSumme(Mandant), Betrag(brutto));
  }
}

TEST_F(Lv, AMovedItemCountsInItsNewSectionUntilTheBackupIsRestored) {
  LiesBeispiel();
  const std::string vorher = Inhalt();
  Y_LvTabBackup backup;
  // Taken before the move; Restore has to bring back the order and the sums.
  backup.Backup(&Tabelle());
  Y_ListPos pos;
  Tabelle().pFindKey(Entry(L"1.1.20").GetKid(), pos);
  // Behind the last line the item belongs to section 2, which gains its 200. Its old section is
  // left with 400 and the markup of 140.
  ASSERT_TRUE(Tabelle().MoveElementsToEnd({pos}));
  EXPECT_EQ(Gesamt(L"1"), Betrag(540));
  EXPECT_EQ(Gesamt(L"2"), Betrag(1200));
  backup.Restore(&Tabelle());
  EXPECT_EQ(Inhalt(), vorher);
}

TEST_F(Lv, ASplitItemCostsWhatItsPartsDoAndCanBeJoined) {
  LiesBeispiel();
  Zerlege(L"2.10", 2);
  // Splitting alone changes no total: the parts together still cost 1000.
  EXPECT_EQ(Gesamt(L"2"), Betrag(1000));
  SetPreis(L"2.10.b", 250);
  EXPECT_EQ(Gesamt(L"2"), Betrag(1250));
  // 10 % of 400 and 1250. The markup refers to 2.10, which now passes on the sum of its parts.
  EXPECT_EQ(Gesamt(L"1.2.10"), Betrag(165)) << "the markup follows the main item";
  EXPECT_TRUE(Entry(L"2.10").IsVereinbar());

  Y_LvTabEntryListe vereint;
  ASSERT_TRUE(Y_LeistungsVerzeichnisManager::UndoPositionsZerlegung(&Tabelle(), &Entry(L"2.10"), vereint));
  // The item and its two parts, with the joined item first; it keeps the 1250.
  ASSERT_EQ(vereint.Anzahl(), 3);
  EXPECT_TRUE(vereint.pFirst()->IsItemEntry());
  EXPECT_EQ(vereint.pFirst()->GetGesamtPreis(Mandant), Betrag(1250));

  // With one part discarded the item cannot be joined any more, as joining would lose that
  // decision.
  Entry(L"2.10.a").SetState(Y_LvPositionsStatusManager::CreateStateAfterVerwerfen(&Entry(L"2.10.a")));
  EXPECT_FALSE(Entry(L"2.10").IsVereinbar());
  EXPECT_FALSE(Y_LeistungsVerzeichnisManager::UndoPositionsZerlegung(&Tabelle(), &Entry(L"2.10"), vereint));
  // Neither 0 nor 27 parts are accepted.
  for (const int teile : {0, 27})
    EXPECT_FALSE(
        Y_LeistungsVerzeichnisManager::CreatePositionsZerlegung(&Tabelle(), &Entry(L"1.1.10"), teile, vereint));
}

TEST_F(Lv, AnItemIsJoinedWithItsOwnPartsOnlyAndWithAllOfThem) {
  for (const Y_LStringW& nummer : Y_String_Array{L"1", L"2"}) Position(nummer, 4);
  Lies();
  for (const Y_LStringW& nummer : Y_String_Array{L"1", L"2"}) Zerlege(nummer, 2);
  // The number of lines that are joined, or 0 if it is refused: an item with two parts gives 3.
  const auto vereine = [&](const Y_LStringW& nummer) {
    Y_LvTabEntryListe vereint;
    const bool ok = Y_LeistungsVerzeichnisManager::UndoPositionsZerlegung(&Tabelle(), &Entry(nummer), vereint);
    return ok ? vereint.Anzahl() : 0;
  };
  // The table was 1, 1.a, 1.b, 2, 2.a, 2.b and becomes 1, 1.a, 2, 1.b, 2.a, 2.b. Item 1 now misses
  // a part, and a foreign one follows item 2.
  ASSERT_TRUE(Tabelle().MoveElementsTo({Y_ListPos(2)}, Y_ListPos(4)));  // 1.b comes behind 2, as in a sorted table
  // Both are refused, and each refusal leaves one error.
  EXPECT_EQ(vereine(L"1") + vereine(L"2"), 0);
  EXPECT_EQ(errors.Count(AT_Error), 2) << GetMeldungen();
  // Puts 1.b back before item 2, after which both can be joined.
  ASSERT_TRUE(Tabelle().MoveElementsTo({Y_ListPos(3)}, Y_ListPos(2)));
  EXPECT_EQ(vereine(L"1"), 3);
  EXPECT_EQ(vereine(L"2"), 3);
}

TEST_F(Lv, PartsWithoutTheirItemAreNotOfferedBesideIt) {
  Position(L"10", 4);
  Lies();
  // The item as it was before the split, under the same key.
  auto ganzes = Entry(L"10").CreateCopy(&Tabelle());
  Zerlege(L"10", 2);
  EXPECT_TRUE(Entry(L"10.b").IsUebergebbar());
  // The whole item takes the place of the split one while the parts still stand below. Offering
  // both would offer the work twice, so the parts are held back until the item is gone.
  ASSERT_TRUE(Tabelle().UpdateAt(Y_ListPos(0), std::move(ganzes)));  // an editor that was opened before
  EXPECT_TRUE(Entry(L"10").IsUebergebbar());
  EXPECT_FALSE(Entry(L"10.b").IsUebergebbar());
  ASSERT_TRUE(Tabelle().RemoveAt(Y_ListPos(0)));
  EXPECT_TRUE(Entry(L"10.b").IsUebergebbar());
}

TEST_F(Lv, TheBiddersQuantityAndLumpSumAreSharedOutOnce) {
  Position(L"10", 10).AddItem(L"freiemenge", true);
  Lies();
  SetPreis(L"10", 100);
  ASSERT_TRUE(Entry(L"10").GetArtikelPreis().ChangePauschalPreisTo(Mandant, Betrag(900), changed));
  Zerlege(L"10", 2);
  // The first part carries the whole lump sum and the second nothing, so it is not charged twice.
  EXPECT_EQ(Gesamt(L"10.a"), Betrag(900));
  EXPECT_EQ(Gesamt(L"10.b"), Betrag(0));
  ASSERT_TRUE(Entry(L"10").GetArtikelMenge().ChangeArtikelMengeTo(12.0, changed));
  SetPreis(L"10.b", 50);
  // The bidder's quantity is passed on to the part in full: 12 at 50.
  EXPECT_EQ(Gesamt(L"10.b"), Betrag(600)) << "12 as well";
  // The total stays at the lump sum of 900, although part b alone now shows 600.
  EXPECT_EQ(lv->GetBelegNettoSumme(Mandant), Betrag(900));
}

TEST_F(Lv, ALumpSumIsSharedOutInCentsAlsoWhereNoQuantityIsKnown) {
  Position(L"10", 0);
  Lies();
  ASSERT_TRUE(Entry(L"10").GetArtikelPreis().ChangePauschalPreisTo(Mandant, Betrag(100), changed));
  Zerlege(L"10", 3);
  const auto preise = YGetGebotsPreise(Tabelle(), Mandant);
  // Three times 33.33 would lose a cent; one part takes 33.34, so that they add up to 100.00. The
  // quantity is zero, so these amounts cannot come from a unit price.
  for (const auto& [teil, anteil] : {std::pair(Y_LStringW(L"10.a"), 33.33), {L"10.b", 33.34}, {L"10.c", 33.33}})
    EXPECT_EQ(preise.at(Entry(teil).GetKid()).Betrag, Betrag(anteil));
}

TEST_F(Lv, AMainItemAddsTheSharesOfItsPartsAndGivesThemItsVat) {
  Position(L"10", 2);
  Lies();
  Entry(L"10").GetArtikelPreis().SetAnzEpSplit(2);
  ASSERT_TRUE(Entry(L"10").GetArtikelPreis().ChangePreisAnteilTo(Mandant, Betrag(30), 0, changed));
  Zerlege(L"10", 2);
  // Part a keeps the 30 of the item in the first share, and part b gets 10 in both. Added up share
  // by share, the item has 40 and 10.
  for (const int anteil : {0, 1})
    ASSERT_TRUE(Entry(L"10.b").GetArtikelPreis().ChangePreisAnteilTo(Mandant, Betrag(10), anteil, changed));
  // Set on the main item alone; the update hands it to the parts, as the check on 10.b shows.
  Entry(L"10").SetIdMwstKey(Stammdaten::Mwst7);
  ASSERT_TRUE(lv->AktualisiereAlles());
  lv = &SpeichereUndLade(*lv);
  EXPECT_EQ(Entry(L"10").GetArtikelPreis().GetPreisAnteile(Mandant), (std::vector{Betrag(40), Betrag(10)}));
  EXPECT_EQ(Entry(L"10.b").GetIdMwstKey(), Stammdaten::Mwst7);
  // 2 at 50 make 100 net, at 7 %.
  EXPECT_EQ(lv->GetBelegSumme(Mandant), Betrag(107));
}

TEST_F(Lv, EntriesAreFoundAndAddedUpInEveryOrder) {
  using Pos = Y_ListPos;
  for (const Y_LStringW& nummer : Y_String_Array{L"1", L"2", L"3", L"4", L"5"}) Position(nummer, 1);
  Lies();
  // Besides the order, it checks that each line is found by its key and by its GAEB id, so a
  // lookup that lags behind a move fails here.
  const auto folge = [&] {
    std::string nummern;
    for (const ILvTabEntry* entry : Tabelle()) {
      nummern += entry->GetLvNbr().ToString().ToUtf8();
      EXPECT_TRUE(Tabelle().pFindKey(entry->GetKid()) == entry && Tabelle().pFindGaebKey(entry->GetGaebId()) == entry);
    }
    return nummern;
  };
  ASSERT_TRUE(Tabelle().MoveElementsTo({Pos(1), Pos(4)}, Pos(3)));
  EXPECT_EQ(folge(), "13254");
  // The two do not trade places. The line at index 3 goes to index 1 and those between move down
  // by one: 5 passes 3 and 2, and 13254 becomes 15324.
  ASSERT_TRUE(Tabelle().SwapElements(Pos(3), Pos(1)));
  EXPECT_EQ(folge(), "15324");
  // The lines named go to the end in the order given, here 3 and then 1. The others close up as 5,
  // 2, 4.
  ASSERT_TRUE(Tabelle().OrderElements({Entry(L"3").GetKid(), Entry(L"1").GetKid()}));
  EXPECT_EQ(folge(), "52431");

  // For a moment the table holds two lines with the same key, and the lookup must point to the new
  // one once the old is removed. One round turns the four lines behind the first by one place, so
  // 200 rounds end where they began.
  for (int i = 0; i < 200; ++i) {  // the last comes before the second, and the old one goes
    const Y_ID kid = Tabelle().pLast()->GetKid();
    ASSERT_TRUE(Tabelle().InsertBefore(Pos(1), Tabelle().pLast()->CreateCopy(&Tabelle())) &&
                Tabelle().RemoveAt(Tabelle().GetLastPos()));
    ASSERT_EQ(Tabelle().pFindKey(kid), Tabelle().pElement(1));
  }
  EXPECT_EQ(folge(), "52431");

  auto kopie = Entry(L"4").CreateCopy(nullptr);
  ASSERT_TRUE(kopie->GetArtikelPreis().ChangeArtikelPreisTo(Mandant, Betrag(70), changed));
  // The line with the same key is replaced in its place. It is the only one with a price, so the
  // total is 70.
  ASSERT_TRUE(Tabelle().UebernehmePosition(std::move(kopie)) && lv->AktualisiereAlles());
  EXPECT_EQ(folge(), "52431");
  EXPECT_EQ(lv->GetBelegNettoSumme(Mandant), Betrag(70));

  std::vector<std::unique_ptr<ILvTabEntry>> alle;  // all go, one by one, and come back the other way round
  while (Tabelle().Anzahl() > 0) alle.push_back(Tabelle().ExtractAliveAt(Pos(0)));
  // Each one goes to the head, so 52431 comes back as 13425; the last call brings 3 before 1.
  for (auto& entry : alle) ASSERT_TRUE(Tabelle().AddHead(std::move(entry)));
  ASSERT_TRUE(Tabelle().SwapElements(Pos(0), Pos(1)));
  EXPECT_EQ(folge(), "31425");
}

TEST_F(Lv, ARowOfTheGridLocksWhatFollowsFromOthers) {
  Zeile(L"y_remarkentry", L"0");
  LiesBeispiel();
  Zerlege(L"2.10", 2);
  SetRabatt(L"1.1.10", 10);
  SetRabatt(L"1.1", 50);
  // Gives the number of cells in the row, then its numbers without cents, in the order of the
  // cells. Cells of other types are passed over.
  const auto zahlen = [&](const Y_LStringW& nummer) {  // those in brackets are locked
    Y_ViewContainer row({}, VcDataMandant);
    EXPECT_TRUE(Entry(nummer).ToViewContainer(row));
    std::string text = std::to_string(row.GetCount()) + ":";
    // Ends at the null that GetAt gives behind the last cell.
    for (int i = 0; const Y_ViewCell* zelle = row.GetAt(i); ++i) {
      if (!std::holds_alternative<Y_Currency>(zelle->value) && !std::holds_alternative<double>(zelle->value)) continue;
      // A cell holds either a currency or a double. The read of the other type adds nothing, so
      // the sum is the value of the cell.
      const std::string zahl = std::to_string(int(row.ValueAt<Y_Currency>(i).ToDouble() + row.ValueAt<double>(i)));
      text += zelle->drawMode ? " (" + zahl + ")" : " " + zahl;
    }
    return text;
  };
  // Unit price, quantity, basic price, surcharge, total
  EXPECT_EQ(zahlen(L"1.1.10"), "15: 100 (4) (400) (-40) (360)");
  // An item that is split is locked throughout, as its price comes from the parts. In a part the
  // unit price alone is open.
  EXPECT_EQ(zahlen(L"2.10"), "15: (1000) (1) (1000) (0) (1000)");
  EXPECT_EQ(zahlen(L"2.10.b"), "15: 0 (1) (0) (0) (0)");
  // The base is 360 and 1000, after the discount on 1.1.10. The total of a markup is its 10 % and
  // not the base with it.
  EXPECT_EQ(zahlen(L"1.2.10"), "15: (1360) (1) (1360) (136) (136)");
  // 360 and 200 are 560, half of which goes off.
  EXPECT_EQ(zahlen(L"1.1"), "15: (560) (1) (560) (280) (280)") << "a category shows its discount";
  EXPECT_EQ(zahlen(L"0"), "2:");
}

TEST_F(Lv, ALineWithAnotherNumberIsMarkedAndTheTableMarksAll) {
  LiesBeispiel();
  ILvTabEntry& item = Entry(L"1.1.10");
  EXPECT_FALSE(item.IsDirty(ILvTabEntry::DirtyZeile));
  // A new number marks the line but not its price, so the two kinds of change can be told apart.
  item.SetLvNbr(Y_LStringW(L"1.1.15"));
  EXPECT_TRUE(item.IsDirty(ILvTabEntry::DirtyZeile));
  EXPECT_FALSE(item.IsDirty(ILvTabEntry::DirtyPreis));
  // Marks the lines through the table, including 1.1.20, which was not touched itself.
  Tabelle().SetDirty(7);
  EXPECT_TRUE(item.IsDirty(ILvTabEntry::DirtyPreis) && Entry(L"1.1.20").IsDirty(ILvTabEntry::DirtyPreis));
}

TEST_F(Lv, TheStatusTellsWhatWentWhere) {
  // The labels in the report come from the German resources, so these have to be loaded first.
  YGetResource()->Load(Y_FileName(L"res", true), L"de", NoError());
  Y_Error error;
  const auto status =
      Y_LvPositionsStatus().CreateStateForSrcAfterUebergabe(2.5, true, Y_ID(77), Y_AtVKBelegArt::Angebot(), error);
  Y_Report report;
  // The status is told the whole quantity: 10 less the 2.5 handed over gives the 7.5 discarded.
  status->GetReport(report, 10);
  EXPECT_PRED_FORMAT2(
      testing::IsSubstring,
      "|Insgesamt: |10|Erfasst: |0|Verworfen: |7.5|An Folgebelege übergeben: |2.5|Übergeben in: Angebot",
      ReportText(report));
  EXPECT_PRED_FORMAT2(testing::IsSubstring, "Gesamt: 10, Erfasst: 0, Verworfen: 7.5, Übergeben: 2.5,",
                      status->GetStatusInfoAsString(10).ToUtf8());
}

TEST_F(Lv, IsStoredCopiedAndExchangedWithItsReferences) {
  Zeile(L"y_remarkentry", L"0");
  Zeile(L"y_perfdescentry", L"0.1");
  LiesBeispiel();
  Zerlege(L"2.10", 2);
  SetRabatt(L"1.1", 10);
  // Gives one line a status other than the initial one, which must come back as well.
  Entry(L"1.1.30").SetState(Y_LvPositionsStatusManager::CreateStateAfterVerwerfen(&Entry(L"1.1.30")));
  const std::string vorher = Inhalt();
  // Equal text alone would not show whether the references work. So part b gets a price: 2.10 must
  // rise to 1500 and the markup that points to it to 190, beside the 540 of section 1.1.
  const auto pruefe = [&](const char* weg) {
    SCOPED_TRACE(weg);
    EXPECT_EQ(Inhalt(), vorher);
    SetPreis(L"2.10.b", 500);
    EXPECT_EQ(lv->GetBelegNettoSumme(Mandant), Betrag(540 + 190 + 1500));
    // Undoes the price, because the next way is compared with the same text.
    SetPreis(L"2.10.b", 0);
  };

  lv = &SpeichereUndLade(*lv);
  pruefe("stored");
  ASSERT_TRUE(lv->SetLeistungsVerzeichnisDaten(Tabelle().CreateCopy(nullptr)));
  pruefe("copied");
  Item item(L"lvtab");
  auto gelesen = Tabelle().Clone();
  ASSERT_TRUE(Tabelle().ToExchangeItem(&item) && gelesen->FromExchangeItem(&item)) << GetMeldungen();
  // The bill takes over the table that was read, and gelesen is empty afterwards.
  ASSERT_TRUE(lv->SetLeistungsVerzeichnisDaten(std::move(gelesen)));
  pruefe("exchanged");
  EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();
}

TEST_F(Lv, AnAlternativeStaysOneWhereAnotherProgramLeavesItsOtherMarksEmpty) {
  Position(L"10", 4).AddItem(L"alternativ", true);
  Lies();
  const ILvTabEntry& entry = Entry(L"10");
  Item item(entry.LowerClassName());
  // Empties the field with the other marks. The alternative has its own field and must not be lost
  // with them.
  ASSERT_TRUE(entry.ToExchangeItem(&item) && item.SetItem(L"flags", X_Int32()));
  const auto gelesen = entry.Clone();
  ASSERT_TRUE(gelesen->FromExchangeItem(&item)) << GetMeldungen();
  EXPECT_TRUE(gelesen->IsAlternativ());
}

TEST_F(Lv, StatusFollowsHandoverTakeBackAndDiscarding) {
  using Manager = Y_LvPositionsStatusManager;
  Position(L"10", 3);
  Position(L"20", 2.5, L"m²");
  Lies();
  ILvTabEntry &stuecke = Entry(L"10"), &flaeche = Entry(L"20");
  // Sets the new state, lets the bill work out its own status from its lines, and returns that.
  // Without the update the bill would still show the old one.
  const auto status = [&](ILvTabEntry& entry, Manager::LvStatus neu) {
    Verlange(entry.SetState(std::move(neu)) && lv->AktualisiereStatusDaten(), "status");
    return lv->GetUebernahmeStatus();
  };
  Y_PosUebData eines(stuecke.GetKid(), {Y_PosStkUebData(Y_ID(1))});
  // Counts in pieces rather than as one quantity.
  eines.StkBasiert = true;

  // The bill is handed over in part, because the second line is still open.
  EXPECT_EQ(status(stuecke, Manager::CreateStateForSrcAfterUebergabeInAngebot(&stuecke, eines, Y_ID(77))),
            Y_AtBelegUebernahmeStatus::TeilUebernommen());
  // A quote takes the whole line: all three pieces are out, although eines names one. Taking that
  // one back leaves 1 open and 2 out.
  EXPECT_TRUE(stuecke.IsAbgewickelt());
  EXPECT_FALSE(stuecke.IsSplittbar());
  // Nothing is open any more once this line is discarded, so the bill as a whole is settled.
  EXPECT_EQ(status(flaeche, Manager::CreateStateAfterVerwerfen(&flaeche)), Y_AtBelegUebernahmeStatus::Abgewickelt());
  EXPECT_TRUE(flaeche.IsKomplettVerworfen());

  EXPECT_EQ(status(stuecke, Manager::CreateStateForDestAfterReUebernahmeAusBeleg(&stuecke, eines)),
            Y_AtBelegUebernahmeStatus::TeilUebernommen());
  EXPECT_TRUE(stuecke.IsTeilAbgewickelt());
  EXPECT_EQ(stuecke.GetPosState()->GetUebergebbareMenge(3), 1);
  const Y_PosUebData alsMenge(stuecke.GetKid(), {Y_PosStkUebData(Y_ID(2))});  // two pieces are still out
  // The line already went out in pieces, so it cannot go out as a quantity as well. The result is
  // empty and the fault is logged.
  EXPECT_FALSE(Manager::CreateStateForSrcAfterUebergabeInAngebot(&stuecke, alsMenge, Y_ID(78)));
  EXPECT_TRUE(errors.Has(Y_AtWorkFlowFault::WorkFlowFaultPosState().Get()));
  // Clears the way for the last check: with this line reset and the other reactivated, the bill is
  // as new.
  status(stuecke, Manager::CreateStateAfterReset(&stuecke));
  EXPECT_EQ(status(flaeche, Manager::CreateStateAfterReaktivierung(&flaeche)), Y_AtBelegUebernahmeStatus::Erfasst());

  status(flaeche, Manager::CreateStateForSrcAfterUebergabeInAngebot(&flaeche, alsMenge, Y_ID(78)));  // as two pieces
  status(flaeche, Manager::CreateStateForDestAfterReUebernahmeAusBeleg(&flaeche, eines));
  // One piece of 2.5 is back and 1.5 are still out. The second return brings these 1.5, not just
  // 1.
  EXPECT_EQ(flaeche.GetPosState()->GetUebergebbareMenge(2.5), 1);
  status(flaeche, Manager::CreateStateForDestAfterReUebernahmeAusBeleg(&flaeche, eines));
  EXPECT_TRUE(flaeche.IsErfasst());  // the half one is back with the last
}

TEST_F(Lv, AnotherCompanyReplacesTheVatKeysThatTheHeaderNames) {
  LiesBeispiel();
  Y_LvTabHeaderDatenErsteller ersteller(&Tabelle(), nullptr);
  ASSERT_TRUE(ersteller.DoWork());
  Item& header = *ersteller.GetExchangeData();
  const auto liste = [&](const Y_LStringW& name) -> auto& {
    return *header.GetItem(name)->GetExchangeStringKeySequence();
  };
  // Lists what the bill uses: pieces and square metres, and the two VAT keys.
  EXPECT_EQ(liste(L"einheitenliste").GetCount(), 2);
  ASSERT_EQ(liste(L"mwstkeyliste").GetCount(), 2);
  for (const auto& element : liste(L"mwstkeyliste")) {  // there the two ids mean each other
    Y_ID alt;
    YReadValue(*element->GetExchangeItemClass(), L"lumo_refid", alt);
    element->GetExchangeItemClass()->SetItem(L"lumo_refidnew",
                                             alt == Stammdaten::Mwst7 ? Stammdaten::Mwst19 : Stammdaten::Mwst7);
  }
  // Done after the header was written, so the new keys must reach parts that did not exist then.
  Zerlege(L"2.10", 2);

  ASSERT_TRUE(Y_LvTabReferenzAktualisierer(&Tabelle(), &header).DoWork());
  // With the two ids exchanged, replacing one after the other would turn a key back again. The 19
  // % of this part must end as 7 %, and the 400 of 1.1.10 now count there, where 200 stood before.
  EXPECT_EQ(Entry(L"2.10.a").GetIdMwstKey(), Stammdaten::Mwst7) << "replaced once";
  EXPECT_EQ(Entry(L"1.1").GetCategoryEntry()->GetPositionsNettoSummen(Mandant).GetMwstFaehigeNettoSumme(
                Stammdaten::Mwst7, false),
            Betrag(400));

  // A host that finds no record of its own says so with an empty id, or the user with "no entry".
  for (const Y_ID& keiner : {Y_ID(), Y_KidFactory::GetKidKeinenEintrag()}) {
    for (const auto& element : liste(L"mwstkeyliste"))
      element->GetExchangeItemClass()->SetItem(L"lumo_refidnew", keiner);
    Y_LvTabReferenzAktualisierer ohneFund(&Tabelle(), &header);
    ohneFund.DoWork();
    // The error names the kind of record that was not found, and the line below shows that the old
    // key is kept rather than emptied.
    EXPECT_NE(ohneFund.GetError().ToString().ToUtf8().find("„mwstkey“"), std::string::npos);
    EXPECT_EQ(Entry(L"2.10.a").GetIdMwstKey(), Stammdaten::Mwst7);
  }
}

class LvImAusland : public TestLv {
 protected:
  // The same fixture with a partner abroad, whose amounts are read as Gp beside those of the
  // company as Mandant.
  LvImAusland() : TestLv(Ausland) {}
};
TEST_F(LvImAusland, EachCurrencyMultipliesItsOwnUnitPrice) {
  Titel(L"1");
  Position(L"1.10", 100);
  Lies();
  SetPreis(L"1.10", 10);
  SetRabatt(L"1", 10);
  EXPECT_EQ(Entry(L"1.10").GetEinzelPreis(Gp), Betrag(10.84));
  // The unit price is converted and rounded first, 10 to 10.84, and then multiplied by 100. The
  // discount of 10 % is taken in the same currency.
  EXPECT_EQ(lv->GetBelegNettoSumme(Gp), Betrag(1084 - 108.40));
  EXPECT_EQ(lv->GetBelegNettoSumme(Mandant), Betrag(900));

  // One typed for the partner stays in a copy, where the company's 0.06 would make it 0.07.
  ASSERT_TRUE(Entry(L"1.10").GetArtikelPreis().ChangeArtikelPreisTo(Gp, Betrag(0.06), changed) &&
              lv->SetLeistungsVerzeichnisDaten(Tabelle().CreateCopy(nullptr)) && lv->AktualisiereAlles());
  // 0.06 divided by 1.084 is 0.055, which rounds to 0.06 for the company. Converting that back
  // would give 0.065, rounded to 0.07.
  EXPECT_EQ(Entry(L"1.10").GetArtikelPreis().GetArtikelPreis(Mandant), Betrag(0.06));
  // 100 at 0.06 less 10 %; with 0.07 it would be 6.30.
  EXPECT_EQ(lv->GetBelegNettoSumme(Gp), Betrag(5.40));
}
TEST_F(LvImAusland, APriceOfABillAtHomeIsConverted) {
  Position(L"10", 100);
  Lies();
  Y_LvTabEntryPreis preis, &kopie = Entry(L"10").GetArtikelPreis();
  // Both currencies are the company's, so this price holds no converted amount when it goes into
  // the bill abroad.
  preis.SetWaehrung(&lv->GetMandantenWaehrung(), &lv->GetMandantenWaehrung());
  preis.SetAnzEpSplit(2);
  ASSERT_TRUE(preis.ChangePreisAnteilTo(Mandant, Betrag(10), 1, changed));
  ASSERT_TRUE(preis.ChangeRabattProzentTo(Mandant, 10, changed));
  Item item(L"preis");
  ASSERT_TRUE(preis.ToExchangeItem(&item));
  for (const bool gelesen : {false, true}) {
    // Clears what the round before left, so that the second way cannot pass on the values of the
    // first.
    kopie.SetToZeroValue();
    if (gelesen) kopie.FromExchangeItem(&item);
    else kopie = preis;
    // The price itself is updated before the bill, as the sums rest on its converted shares.
    ASSERT_TRUE(kopie.AktualisierePreisDaten() && lv->AktualisiereAlles());
    EXPECT_EQ(kopie.GetPreisAnteil(Gp, 1), Betrag(10.84));
    EXPECT_EQ(lv->GetBelegNettoSumme(Gp), Betrag(1084 - 108.40));
    EXPECT_EQ(lv->GetBelegNettoSumme(Mandant), Betrag(900));
  }
  preis = kopie;
  // The assignment leaves the target its own currencies: the partner's share is 10 at home, not
  // the 10.84 of the source. Changing the currencies then converts it in place.
  EXPECT_EQ(preis.GetPreisAnteil(Gp, 1), Betrag(10)) << "at home again";
  preis.SetWaehrung(&lv->GetGpWaehrung(), &lv->GetMandantenWaehrung());
  EXPECT_EQ(preis.GetPreisAnteil(Gp, 1), Betrag(10.84)) << "moved into a bill abroad";

  // Without the total the price cannot be read in full. It must report that instead of going on
  // with zero.
  item.ExtractItemAlive(L"gesamtpreis");
  EXPECT_FALSE(kopie.FromExchangeItem(&item)) << "the entry would be free";
  errors.Clear();
}

TEST_F(Lv, ItsNumbersAreReadWithTheLevelsThatAnItemHas) {
  Y_LvTabNummerFormat format, gelesenes;
  format.AddLotLevelStufe({});
  format.AddMainLevelStufe({});
  format.AddItemLevelStufe({});
  Item item(L"gliederungsformat");
  // Takes the middle one of the three levels out of the tree.
  ASSERT_TRUE(format.ToExchangeItem(&item) && item.ExtractItemAlive(L"mainlevel"));
  EXPECT_FALSE(gelesenes.FromExchangeItem(&item));
  EXPECT_TRUE(errors.Has(L"YAPPFW_ERR_MISSING_XITEM"));
  // The lot and the item level are left, so an item has two levels, even though reading reported
  // the missing one.
  EXPECT_EQ(gelesenes.GetItemLevel(), 2);
}

TEST(ListGroupControl, FoldsNestedRuns) {
  Y_ListGroupControl liste;
  // The original rows in the order in which they are shown; a folded row does not appear.
  const auto zeilen = [&] {
    std::vector<int> gezeigt;
    for (int i = 0; i < liste.GetAnzPos(); ++i) gezeigt.push_back(liste.GetOriginalIdx(i));
    return gezeigt;
  };
  liste.Init(7);
  // The second argument is the last row of the run and not its length: (2, 3) hides row 3, and (1,
  // 5) hides rows 2 to 5. The first row stays visible as the head.
  liste.SetItemGrouped(2, 3);
  liste.SetItemGrouped(1, 5);
  EXPECT_EQ(zeilen(), (std::vector{0, 1, 6}));
  // Opens the outer run alone. The inner one was folded before and stays so, hence row 3 is still
  // missing.
  liste.SetItemUnGrouped(1);
  EXPECT_EQ(zeilen(), (std::vector{0, 1, 2, 4, 5, 6}));
}
}  // namespace
