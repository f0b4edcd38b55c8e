// The lines of a printed document, and of an order to a supplier
#include "../entries/AlleArtenFixture.h"
#include "Druck.h"
#include "lumo/import/YImportedPositionEntry.h"
#include "lumo/measures/YPosTabEntryMenge.h"
#include "lumo/printdata/YBelegBestellDruckDatenErsteller.h"
#include "lumo/printdata/YDruckPreisMarkenErmittler.h"
#include "lumo/printdata/YPosTabDruckDatenErsteller.h"
#include "lumo/status/YPosTabEntryArt.h"
#include "platform/appfw/YPictureHolder.h"
#include "platform/core/IWorkerThread.h"
#include "platform/core/YReport.h"

namespace {
// Shared steps for the tests below. Drucke brings the lines and then the document up to date
// before it prints, whereas Bestelle visits the document as it stands.
class PositionsDruck : public AlleArtenFixture {
 protected:
  PositionsDruck() : AlleArtenFixture(Ausland) { YGetResource()->Load(Y_FileName(L"res", true), L"de", NoError()); }

  Druck Drucke(Y_LumoAnsicht ansicht = Mandant) {
    Verlange(posTab->AktualisiereAlles() && beleg->AktualisiereAlles(), "updating");
    return Druck::Von(*beleg, ansicht);
  }
  static std::string Zeile(const Druck& entry) {  // quantity, unit price, total
    return MakeString(entry["druckmenge"].Menge().GetValue(), 1).ToUtf8() + " " +
           entry["druckpreise"].Werte("einzelpreis gesamtpreis");
  }

  // Hands the creator back even when the visit fails, so that a test can read its error as well as
  // its data. A test that waits for a failure passes false, and an unexpected success then counts
  // against it.
  std::unique_ptr<Y_BelegBestellDruckDatenErsteller> Bestelle(bool gelingt = true) {
    const IPosTextSchema* schema = YGetStdPosTextSchemaServer().GetEntry(Stammdaten::PosTexte);
    auto druck = std::make_unique<Y_BelegBestellDruckDatenErsteller>(workSpace.get(), schema, nullptr);
    EXPECT_EQ(beleg->Visit(*druck), gelingt) << druck->GetError().ToString().ToUtf8();
    return druck;
  }
  // Answers a request for a sketch with the module name that was asked for, so that a test can
  // find it again in the printed order.
  void ZeichneSkizzen() {
    SetAntwort(L"inputsvc", L"$get_bestellskizze", [](const Item& request, Item& answer) {
      answer.AddNew<Item>(L"bestell_skizze").AddItem(L"modul", request.GetItemValue(L"modulname")->GetStringValue());
    });
  }
};

// The same sum is reached in three ways: from the lines at every depth, from posgesamtpreis of the
// top level alone, and from the document itself.
TEST_F(PositionsDruck, AllKindsArePrintedAndTheirLinesAddUpInBothViews) {
  AddAlleArten();
  for (const Y_LumoAnsicht ansicht : {Mandant, Gp}) {
    const Druck druck = Drucke(ansicht);
    ASSERT_EQ(
        druck.Positionen().Namen(),
        "y_textentry y_artikelentry y_technikartikelentry y_freeartikelentry y_konstruktionsentry "
        "y_konstruktionsvarentry y_umbruchentry y_freepositionentry y_sumzubehoerentry y_sumpostabentry y_zwsumentry");
    Y_Currency zeilen, positionen;
    std::set<std::string> unterArten;
    for (const Druck& position : druck.Positionen().Kinder()) {
      // Positions without a printed quantity stay out of both sums.
      if (!position.Has("druckmenge")) continue;
      positionen += position["druckpreise.posgesamtpreis"].Betrag();
      position.ForEach([&](const Druck& entry) {
        if (!entry.Has("druckmenge")) return;
        // An entry that has "intern" is taken for a line below a position. The same mark decides
        // further down whether 43 or 67 price fields are expected.
        if (entry.Has("intern")) unterArten.insert(entry.Name());
        const Y_Currency gesamt = entry["druckpreise.gesamtpreis"].Betrag();
        // Whoever reads the paper must be able to recompute a line: printed quantity times printed
        // unit price, rounded to cents, has to give the printed total exactly.
        const double produkt =
            entry["druckmenge"].Menge().GetValue() * entry["druckpreise.einzelpreis"].Betrag().ToDouble();
        EXPECT_EQ(Y_Currency::FromDouble(produkt, 2), gesamt) << entry.Name();
        EXPECT_EQ(entry["druckpreise"].Kinder().size(), entry.Has("intern") ? 43u : 67u);
        zeilen += gesamt;
      });
    }
    EXPECT_EQ(unterArten,
              (std::set<std::string>{"y_anbauentry", "y_freezubehoerentry", "y_stuecklistentry",
                                     "y_sumfolgezubehoerentry", "y_technikstuecklistentry", "y_technikzubehoerentry",
                                     "y_zubehoerentry", "y_zuschlagfaktorentry"}));
    const Y_Currency summe = druck.Summe("y_positionssummenentry")["endbetrag"].Betrag();
    EXPECT_EQ(summe, beleg->GetBelegPositionsSumme(ansicht));
    EXPECT_EQ(zeilen, summe);
    EXPECT_EQ(positionen, summe);
    // Index 10 is the subtotal, last of the eleven names above, so it repeats the whole sum. It
    // must stay without a druckmenge, or the loop would have counted everything twice.
    EXPECT_EQ(druck.Positionen()[10]["druckpreise.gesamtpreis"].Betrag(), summe);
    EXPECT_EQ(druck.Positionen()[1]["zubehoerliste"].Namen(), "");  // the sum position shows it
  }
  EXPECT_EQ(GetMeldungen(), "");
}

TEST_F(PositionsDruck, TheLinesAddUpInEveryDocumentThatTheyAreTakenInto) {
  // Checks one document in both views and hands it back, so that the next one can be made from it
  // in the same expression.
  const auto pruefe = [&](IBeleg& folge) -> IBeleg& {
    for (const Y_LumoAnsicht ansicht : {Mandant, Gp}) {
      const Druck druck = Druck::Von(folge, ansicht);
      Y_Currency zeilen;
      druck.Positionen().ForEach([&](const Druck& entry) {
        if (entry.Has("druckmenge")) zeilen += entry["druckpreise.gesamtpreis"].Betrag();
      });
      EXPECT_GE(druck.Positionen().Kinder().size(), 5u) << folge.ClassName().ToUtf8();
      // The lines of a delivery note must add up to zero, and those of the other documents here
      // must not.
      EXPECT_EQ(zeilen.IsZero(), folge.IsLieferschein()) << folge.ClassName().ToUtf8();
      // A document printed without sums has nothing to compare the lines with.
      if (!druck.Has("summen")) continue;
      EXPECT_EQ(zeilen, druck.Summe("y_positionssummenentry")["endbetrag"].Betrag()) << folge.ClassName().ToUtf8();
    }
    return folge;
  };
  // Starts over with a new quote of all kinds. The fixture's beleg and posTab are turned to it
  // first, since Drucke updates and prints whatever they point at.
  const auto neuerAuftrag = [&]() -> IBeleg& {
    beleg = &Neu(L"Y_Angebot");
    posTab = beleg->GetPositionsDaten();
    posTab->SetPosNrInkrMode(InkrErsteEbene);
    AddAlleArten();
    Drucke();
    IBeleg& auftrag = Folge(L"Y_Auftrag", *beleg);
    errors.Clear();  // the variant stays behind, which is told
    return pruefe(auftrag);
  };
  IBeleg& auftrag = neuerAuftrag();
  pruefe(Folge(L"Y_BetriebsAuftrag", auftrag, &auftrag));
  // Read from the inside out: the order becomes a delivery note, which is checked, and the invoice
  // is then made from that note and not from the order.
  IBeleg& rechnung = pruefe(Folge(L"Y_Rechnung", pruefe(Folge(L"Y_Lieferschein", auftrag, &auftrag))));
  pruefe(Folge(L"Y_Gutschrift", rechnung, &rechnung));
  // The final invoice gets an order of its own, as the first one has already been delivered and
  // invoiced.
  IBeleg& weiterer = neuerAuftrag();
  pruefe(Folge(L"Y_SchlussRechnung", weiterer, &weiterer));
  EXPECT_EQ(GetMeldungen(), "");
}

TEST_F(PositionsDruck, ALineIsPrintedByQuantityUnlessThatMissesItsTotal) {
  AddPosition(*beleg, 3, 10).CreateMengenBearbeiter(true)->SetGesamtMenge(2.5);
  AddPosition(*beleg, 3, 1.01)
      .CreateMengenBearbeiter(true)
      ->SetGesamtMenge(0.5);  // 0.51 a piece, but 1.5 at 1.01 is 1.52
  auto& mitZubehoer = AddPosition(*beleg, 2, 100);
  mitZubehoer.CreateMengenBearbeiter(true)->SetGesamtMenge(1.5);
  SetPreis(mitZubehoer, 100, 10);
  Zubehoer(mitZubehoer, 15, Darstellung::Verrechnet());
  const Druck zeilen = Drucke().Positionen();
  // 3 * 2.5 is 7.5, and 7.5 * 10 gives the total of 75, so the first line can show its quantity.
  // The second totals 3 * 0.51 = 1.53, which 1.5 * 1.01 does not reach, so it falls back to three
  // pieces.
  EXPECT_EQ(Zeile(zeilen[0]), "7.5 10 75");
  EXPECT_EQ(Zeile(zeilen[1]), "3.0 0.51 1.53");
  EXPECT_EQ(Zeile(zeilen[2]), "2.0 150 300");
  for (int i : {0, 1, 2}) EXPECT_EQ(zeilen[i]["druckpreise.druckepkorrektur"].Wert().GetBoolValue(), i == 1);
  // One piece costs 1.5 * 90 + 15 = 150, or 1.5 * 100 + 15 = 165 before the discount. Two pieces
  // carry a discount of 30, the tax of 19 % on 300 is 57, and one piece with tax is 150 * 1.19 =
  // 178.5.
  EXPECT_EQ(zeilen[2]["druckpreise"].Werte("artikelpreis artikelpreisrabattsatz einzelpreisohnerabatt "
                                           "gesamtpreisrabatt gesamtpreismwst einzelpreisinclmwst"),
            "90 10 165 30 57 178.5");
  // The settled accessory has no discount and thins out the agreed 10 %: 30 of 330 is 100 / 11 %.
  EXPECT_NEAR(zeilen[2]["druckpreise.gesamtpreisrabattsatz"].Wert().GetDoubleValue(), 100.0 / 11, 1e-9);
}

// Each with its parts, which are settled into its price: 34.90 + 2 * 0.15 + 2.40
TEST_F(PositionsDruck, WhoGetsFourSummedHandlesReadsFourAndNotOneForThePriceOfAll) {
  // The window comes four times with one handle each, so the sum position counts four at 37.60,
  // together 150.40.
  AddSumme(AddZubehoer(AddFenster({}, 4), Artikel::Schlossgriff));
  EXPECT_EQ(Zeile(Drucke().Positionen()[1]), "4.0 37.6 150.4");
  // Takes the quote through an order to a delivery note and reads there the quantity of the sum
  // position.
  const auto geliefert = [&] {
    IBeleg& auftrag = Folge(L"Y_Auftrag", *beleg);
    return Druck::Von(Folge(L"Y_Lieferschein", auftrag, &auftrag)).Positionen()[1]["druckmenge"].Menge().GetValue();
  };
  // 100.01 is no price for four, but a note has none.
  ASSERT_TRUE(posTab->pElement(1)->CreatePreisBearbeiter(Mandant, 0)->ChangeGesamtPreisTo(100.01, true));
  // A quarter of 100.01 is 25.0025, and 4 * 25.00 would miss the total by a cent. The line is
  // therefore printed as one piece at the full price, while the delivery note still has to say
  // four.
  EXPECT_EQ(Zeile(Drucke().Positionen()[1]), "1.0 100.01 100.01");
  EXPECT_EQ(geliefert(), 4);

  IPositionEntry& fenster = *posTab->pElement(0);
  ASSERT_TRUE(fenster.DeleteZubehoer(fenster.GetZubehoerListe()->pFirst()->GetKid()));
  EXPECT_EQ(Drucke().Positionen().Namen(), "y_konstruktionsentry") << "none is left to read of";
}

// 30.00, and a part for 6.01 that is settled into it: 36.00 are 12.00 each, but not less a discount on 36.01.
TEST_F(PositionsDruck, ThreePiecesArePrintedOneByOneOnlyIfTheirDiscountGoesThroughThree) {
  IPositionEntry& drei = AddPosition(*beleg, 1, 10);
  drei.CreateMengenBearbeiter(true)->SetGesamtMenge(3);
  auto& teil = Zubehoer(drei, 6, Darstellung::Verrechnet());
  // 3 * 10 and the settled 6 make 36, which is 12 for each of the three.
  EXPECT_EQ(Zeile(Drucke().Positionen()[0]), "3.0 12 36");
  bool changed = false;
  const auto preis = teil.CreatePreisBearbeiter(Mandant, 0);
  ASSERT_TRUE(preis->ChangeVerkaufsPreisTo(Betrag(6.01), changed) &&
              preis->ChangeRabattBetragExternTo(Betrag(0.01), changed));
  // The total is 36 once more, but 36.01 / 3 is 12.0033, so the price before the discount has no
  // exact share per piece. The three are printed as one.
  EXPECT_EQ(Zeile(Drucke().Positionen()[0]), "1.0 36 36");
}

TEST_F(PositionsDruck, WhatIsGivenAwayWasAsDearAsItIsWhateverUnitItIsShownIn) {
  IPositionEntry& fuge = AddPosition(*beleg, 2, 4.5);
  const auto menge = fuge.CreateMengenBearbeiter(true);
  bool changed = false;
  // The unit is changed before the quantity is set, so the 6 counts metres. Millimetres come
  // afterwards and only for display.
  ASSERT_TRUE(menge->ChangeEinheitTo(YGetEinheitenServer().GetEntry(Stammdaten::Meter), changed));
  menge->SetGesamtMenge(6);
  ASSERT_TRUE(menge->ChangeAnzeigeEinheitTo(YGetEinheitenServer().GetEntry(Stammdaten::Millimeter), changed) &&
              fuge.CreatePreisBearbeiter(Mandant, 0)->ChangeRabattProzentExternTo(100, changed));
  // One piece is 6 * 4.50 = 27 and two are 54, so the price still goes by the metre. The discount
  // of 100 % leaves a total of 0 but must not touch the prices before it.
  EXPECT_EQ(Drucke().Positionen()[0]["druckpreise"].Werte("einzelpreisohnerabatt gesamtpreisohnerabatt gesamtpreis"),
            "27 54 0");
}

TEST_F(PositionsDruck, LinesBelowAPositionCountAllPiecesOfTheirOwners) {
  auto& position = AddPosition(*beleg, 3, 100);
  Zubehoer(position, 10, Darstellung::EinzelPreis());
  Teil(Zubehoer(position, 5, Darstellung::EinzelPreis(), 2), 10, Darstellung::EinzelPreis());
  const Druck zubehoer = Drucke().Positionen()[0]["zubehoerliste"], teil = zubehoer[1]["folgezubehoerliste"][0];
  EXPECT_EQ(Zeile(zubehoer[0]), "3.0 10 30");
  EXPECT_EQ(zubehoer[0]["druckpreise"].Werte("originaleinzelpreismwst originaleinzelpreisinclmwst posstueckpreis"),
            "1.9 11.9 10");
  // The part hangs on an accessory that comes twice on each of three pieces, so it counts 3 * 2 =
  // 6 and costs 60. For a single piece of the position that is 2 parts, hence a posstueckpreis of
  // 20.
  EXPECT_EQ(Zeile(teil), "6.0 10 60");
  EXPECT_EQ(teil["druckpreise"].Werte("originaleinzelpreisinclmwst posstueckpreis druckepkorrektur"), "11.9 20 false");
  EXPECT_EQ(teil["menge_mal_stueck"].Menge().GetValue(), 6);
  EXPECT_EQ(teil["posstueckmenge"].Menge().GetValue(), 2);
  // The position's number, then the second accessory, then the first part below it.
  EXPECT_EQ(teil["identification"].Text(), position.GetPosNbr().ToString().ToUtf8() + ".Z2.1");
}

TEST_F(PositionsDruck, APositionCostsNothingForWhatIsOnDemandBelowIt) {
  Y_KonstruktionsEntry& fenster = AddFenster({.mitRollladen = true}, 2);
  fenster.GetAnbauten().at(0)->SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>());
  // Two windows at 300 are 600. The extension on demand must be missing from posgesamtpreis too,
  // which otherwise takes in the lines below a position.
  EXPECT_EQ(Drucke().Positionen()[0]["druckpreise"].Werte("gesamtpreis posgesamtpreis"), "600 600");
}

// No sum has it, so nobody may add it up.
TEST_F(PositionsDruck, AVariantIsAnOptionWhereItsWindowIsOneOrGone) {
  IPositionEntry& fenster = AddFenster();
  ASSERT_TRUE(posTab->AddTail(CreateVariante(fenster)));
  const auto variante = [&] {
    // The variant is the last position, and stays so when the window before it is removed, so its
    // index follows the count.
    return Drucke().Positionen()[posTab->Anzahl() - 1].Werte("alternativinfo.alternativ bedarfinfo.bedarf");
  };
  const std::string zaehlt = variante();
  // Each state is printed before the window is changed again, because variante reads the document
  // as it is at the time of the call.
  ASSERT_TRUE(fenster.SetPosArt(std::make_unique<Y_PosTabEntryArtOptional>()));
  const std::string alternativ = variante();
  ASSERT_TRUE(fenster.SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>()));
  const std::string bedarf = variante();
  EXPECT_EQ((std::vector{zaehlt, alternativ, bedarf}),
            (std::vector<std::string>{"false false", "true false", "false true"}));
  ASSERT_TRUE(posTab->RemoveAt(Y_ListPos(0)));
  // Without its window the variant is marked just as it was when the window was on demand.
  EXPECT_EQ(variante(), bedarf);
}

// 12.55 less 10 % is 11.29 each, which is 10.04 % less.
TEST_F(PositionsDruck, ADiscountIsPrintedAsAgreedUnlessPartsOfThePriceHaveAnother) {
  const auto saetze = [&](const Darstellung& darstellung, double rabatt) {
    // Each case starts from an empty list, so that index 0 is the position just added.
    posTab->RemoveAll();
    auto& position = AddPosition(*beleg, 2, 12.55);
    SetPreis(position, 12.55, 10);
    auto& teil = Zubehoer(position, 4, Darstellung::EinzelPreis());
    SetPreis(teil, 5, rabatt);
    teil.SetPreisDarstellung(darstellung.Get());
    return Drucke().Positionen()[0]["druckpreise"].Werte("einzelpreisrabattsatz gesamtpreisrabattsatz");
  };
  EXPECT_EQ(saetze(Darstellung::EinzelPreis(), 0), "10 10");
  EXPECT_EQ(saetze(Darstellung::Verborgen(), 0), "10 10");
  // The settled part has the same 10 %, so the agreed rate is kept, although the rounded amounts,
  // 15.79 of 17.55, would give 10.03 %.
  EXPECT_EQ(saetze(Darstellung::Verrechnet(), 10), "10 10");
  // A part without discount is settled in, so no agreed rate fits the whole and it is worked out:
  // 11.29 + 5 = 16.29 against 12.55 + 5 = 17.55 is 1.26 less, or 7.179 %.
  EXPECT_EQ(saetze(Darstellung::Verrechnet(), 0), "7.17948717948718 7.17948717948718");
}

TEST_F(PositionsDruck, WhatIsFreeHasNoDiscount) {
  Zubehoer(AddPosition(*beleg, 1, 0), 10, Darstellung::EinzelPreis());
  // Both rates are shares of the price. With a price of zero there is nothing to divide by, so
  // they have to come out as 0. The accessory's 10 belongs to its own line and does not help.
  EXPECT_EQ(Drucke().Positionen()[0]["druckpreise"].Werte("einzelpreis einzelpreisrabattsatz einzelpreismietsatz"),
            "0 0 0");
}

TEST_F(PositionsDruck, AShortPieceCostsWhatWasAgreedForItsUnit) {
  // A width of 300 is 0.3 of the unit that costs 123.45, which gives 37.035 and is rounded to
  // 37.04. A width of 0 brings the total to 0, but the prices for the unit stay as agreed.
  for (const auto& [breite, preise] : {std::pair(300.0, "123.45 0 123.45 37.04"), {0.0, "123.45 0 123.45 0"}}) {
    IPositionEntry& bank = AddArtikel(Artikel::Fensterbank);
    bool changed = false;
    Artikel::SetzeMasse(bank, {.breite = breite});
    ASSERT_TRUE(bank.CreatePreisBearbeiter(Mandant, 0)->ChangeArtikelPreisTo(Betrag(123.45), changed));
    Update(bank);
    // The list grows with each round, so the line just added is the last one.
    EXPECT_EQ(Drucke().Positionen().Kinder().back()["druckpreise"].Werte(
                  "poseinzelpreisohnerabatt poseinzelpreisrabatt poseinzelpreis posgesamtpreis"),
              preise);
  }
}

TEST_F(PositionsDruck, APriceThatIsNotShownAppearsNowhere) {
  for (const Darstellung& darstellung :
       {Darstellung::Verrechnet(), Darstellung::Verborgen(), Darstellung::Unterdrueckt()}) {
    posTab->RemoveAll();
    auto& position = AddFenster({.mitRollladen = true}, 2);
    // The part below the accessory is hidden in the same way, so that the check also covers
    // amounts one level further down.
    Teil(Zubehoer(position, 77.77, darstellung), 11.11, darstellung);
    position.GetPosExtensionListe()->pFirst()->SetPreisDarstellung(darstellung.Get());
    for (const Y_LumoAnsicht ansicht : {Mandant, Gp}) {
      const Druck druck = Drucke(ansicht), zeile = druck.Positionen()[0];
      for (const char* liste : {"zubehoerliste", "posextensionliste"})
        zeile[liste][0].ForEach([&](const Druck& wert) {
          EXPECT_TRUE(!wert.IsBetrag() || wert.Betrag().IsZero()) << darstellung.Get().ToUtf8() << " " << wert.Name();
        });
      // Whatever is kept from the reader, the line's total still has to agree with the document's
      // sum in that view.
      EXPECT_EQ(zeile["druckpreise.gesamtpreis"].Betrag(), beleg->GetBelegPositionsSumme(ansicht));
      // A settled price is contained in the window's own price, so the bare window prices below
      // hold only for the other two ways of display.
      if (darstellung.IstVerrechnet()) continue;
      const Y_Currency fenster = ansicht == Mandant ? Betrag(300) : Betrag(325.11);
      for (const char* key : {"einzelpreis", "einzelpreisohnerabatt", "poseinzelpreis", "poseinzelpreisohnerabatt"})
        EXPECT_EQ(zeile["druckpreise"][key].Betrag(), fenster) << darstellung.Get().ToUtf8() << " " << key;
    }
  }
}

TEST_F(PositionsDruck, WithoutPricesNoAmountIsPrinted) {
  AddAlleArten();
  Y_PosTabDruckDatenErsteller druck(nullptr);
  druck.SetOhnePreise(true);
  ASSERT_TRUE(druck.DoWork(posTab, Gp, Y_AtLangtextExportFormat::Binaer(), Y_AtPictureExportFormat::Binaer()));
  int betraege = 0;
  Druck(druck.GetExchangeData()).ForEach([&](const Druck& wert) {
    // Rates, known by the ending "satz", and the discount group must be blank as well, because
    // they would tell something about prices. Other values are passed over.
    if (!wert.IsBetrag() && !wert.Name().ends_with("satz") && wert.Name() != "rabattgruppe") return;
    ++betraege;
    EXPECT_EQ(wert.Text(), "null") << wert.Name();
  });
  // Without this a print that holds no amounts at all would pass, since the loop would have
  // nothing to check.
  EXPECT_GT(betraege, 500);
}

TEST_F(PositionsDruck, MarksOfAPositionWithoutQuantityAndWithCorrections) {
  Y_DruckPreisMarkenErmittler marken(Mandant, Y_DruckPreisMarkenErmittler::ExtLevel());
  auto& ohneMenge = AddPosition(*beleg, 1, 100);
  ohneMenge.CreateMengenBearbeiter(true)->SetGesamtMenge(0);
  // A quantity of zero must not wipe out the unit price: 19 % on 100 is still 19, and the price
  // with tax 119.
  ASSERT_TRUE(marken.ErmittleDruckMarkenWerte(ohneMenge, 19));
  EXPECT_EQ(marken.GetDruckEinzelPreisMwst(), Betrag(19));
  EXPECT_EQ(marken.GetDruckEinzelPreisInclMwst(), Betrag(119));

  auto& position = AddPosition(*beleg, 1, 50);
  bool changed = false;
  for (IPosTabEntry* entry :
       std::initializer_list<IPosTabEntry*>{&Zubehoer(position, 50, Darstellung::EinzelPreis()), &position})
    ASSERT_TRUE(entry->CreatePreisBearbeiter(Mandant, 0)->ChangeRabattProzentInternTo(10, changed));
  // The same object is filled a second time, so nothing of the first position may linger in its
  // values.
  ASSERT_TRUE(marken.ErmittleDruckMarkenWerte(position, 19));
  // The internal discount takes 5 off the position and 5 off its accessory. The Pos values cover
  // both, from 100 down to 90, while EinzelPreisKorrektur holds only the position's own 5. As the
  // discount is internal it counts as a correction, so the price before discounts is already 90.
  EXPECT_EQ(marken.GetPosEinzelPreisOhneRabatt(), Betrag(90));
  EXPECT_EQ(marken.GetPosEinzelPreisBasisVk(), Betrag(100));
  EXPECT_EQ(marken.GetPosEinzelPreisKorrektur(), Betrag(-10));
  EXPECT_EQ(marken.GetEinzelPreisKorrektur(), Betrag(-5));

  Y_Report report;
  Y_LStringW html;
  ASSERT_TRUE(marken.GetReport(report) && Y_HTMLReportFormater().ToString(report, html, NoError()));
  EXPECT_NE(html.ToUtf8().find("Pos EinzelPreisKorrektur</td><td>-10<"), std::string::npos) << html.ToUtf8();
}

TEST_F(PositionsDruck, TheRentOfALineTakesInWhatIsSettledIntoIt) {
  auto& position = AddPosition(*beleg, 2, 100);
  position.GetDaten().m_mietSatz = 3;
  Zubehoer(position, 50, Darstellung::Verrechnet()).GetDaten().m_mietSatz = 6;
  Zubehoer(position, 20, Darstellung::EinzelPreis()).GetDaten().m_mietSatz = 10;
  AddPosition(*beleg, 1, 100);
  const Druck zeilen = Drucke().Positionen();
  const std::string miete = "has_mietpreis artikelpreismiete einzelpreismiete einzelpreismietsatz gesamtpreismiete";
  // 3 % of 100 and 6 % of the settled 50 are 3 each, so one piece rents at 6, which is 4 % of 150,
  // and two at 12. The accessory with its own price adds 10 % of 20 to the pos values only, giving
  // 8 and 16.
  EXPECT_EQ(zeilen[0]["druckpreise"].Werte(miete + " poseinzelpreismiete posgesamtpreismiete"), "true 3 6 4 12 8 16");
  EXPECT_EQ(zeilen[0]["zubehoerliste"][1]["druckpreise"].Werte(miete), "true 2 2 10 4");
  EXPECT_EQ(zeilen[1]["druckpreise"].Werte(miete), "false 0 0 0 0");
}

TEST_F(PositionsDruck, WhatThePartnerIsNotShownNeedsNoTextForHim) {
  Y_ZubehoerEntry& griff = AddZubehoer(AddFenster());
  // Typed, or by the form, which has nothing to say in his language
  for (const auto& basis : {Y_AtTextBasis::Handeingabe(), Y_AtTextBasis::Formular()})
    for (const bool intern : {false, true}) {
      griff.GetDaten().m_textBasis = basis;
      griff.SetInternesZubhoer(intern);
      ASSERT_TRUE(griff.SetLangText(IRTFStream(), Gp));
      EXPECT_EQ(Drucke(Gp).Positionen()[0]["zubehoerliste"][0]["content_as_string"].Text(), "");
      // The printed text is empty in either case, but the hint is due only for an accessory that
      // the partner gets to see.
      EXPECT_EQ(errors.Has(L"ERF_HINT_DRUCK_OHNE_TEXT"), !intern) << GetMeldungen();
      // Otherwise the hint of one round would still be found in the next.
      errors.Clear();
    }
}

TEST_F(PositionsDruck, APictureIsHandedOverAsJpeg) {
  // Converts a single picture by itself, without a document around it.
  struct Bilder : Y_PosTabDruckDatenErsteller {
    Bilder() : Y_PosTabDruckDatenErsteller(nullptr) {}
    Druck Von(const Y_PictureHolder& bild) {
      Y_ExchangeItemClass item(L"picture");
      EXPECT_TRUE(PictureToExchangeItem(bild, &item) && GetError().IsEmpty());
      // Druck copies the item, so the result outlives this local one.
      return Druck(item);
    }
  } bilder;
  Y_PictureHolder bild;
  // An empty holder still yields both fields: the data as null and the name as an empty text,
  // which explains the space at the end.
  EXPECT_EQ(bilder.Von(bild).Werte("imagedata universal_picturename"), "null ");
  const auto rot = Y_Picture::CreateFromFile(Y_FileName(L"tests/fuzz/seeds/Picture/red.png"), NoError());
  ASSERT_TRUE(rot && bild.SetPicture(L"skizze", dynamic_cast<const Y_Pixmap&>(*rot), NoError()));
  const Y_ArchiveRef jpeg = bilder.Von(bild)["imagedata"].Wert().GetBlobValue().ToKArchiveSC();
  ASSERT_TRUE(jpeg);
  jpeg->Reset();
  // JPEG data begins with the byte 0xFF and a PNG file with 0x89, so the picture must have been
  // converted on the way.
  EXPECT_EQ(jpeg->PeekUByte(), 0xFF);
}

TEST_F(PositionsDruck, AnAlternativeNamesItsGroupInTheLanguageOfTheView) {
  Y_AlternativText& gruppe = vorgang->GetAlternativenTexte().emplace_back();
  Y_MultiLanguageRTFText text;
  text.SetText(L"de", Y_LStringW(L"in Eiche"), NoError());
  text.SetText(L"en", Y_LStringW(L"in oak"), NoError());
  gruppe.SetKid(Y_KidFactory::GetNewKid());
  gruppe.SetKurzBez(L"EICHE");
  gruppe.SetText(text);
  // The position refers to its group by this kid, so the group must have got one before.
  AddPosition(*beleg, 1, 100).SetPosArt(std::make_unique<Y_PosTabEntryArtOptional>(gruppe.GetKid()));
  for (const auto& [ansicht, erwartet] : {std::pair(Mandant, "in Eiche"), std::pair(Gp, "in oak")}) {
    const Druck zeile = Drucke(ansicht).Positionen()[0];
    // The key is the same in both views; only the text below follows the language.
    EXPECT_EQ(
        zeile.Werte("alternativinfo.alternativ alternativinfo.schluessel nachtragsinfo.nachtrag bedarfinfo.bedarf"),
        "true EICHE false false");
    // The text is handed over as a blob, so it is loaded back before its plain words can be
    // compared.
    IRTFStream gelesen;
    ASSERT_TRUE(gelesen.LoadFromArchive(*zeile["alternativinfo.drucktext.content"].Wert().GetBlobValue().ToKArchiveSC(),
                                        NoError()));
    EXPECT_EQ(gelesen.GetText(L" ").ToUtf8(), erwartet);
  }
}

TEST_F(PositionsDruck, ConstructionsShareTheirCeTexts) {
  Y_Stammsatz ceText;
  ceText.SetKid(Y_ID(7001));
  ceText.SetKurzBez(L"CE-1");
  ASSERT_TRUE(YGetCETextServer().Save(ceText, NoError()));
  Y_CETextZuordnungListe zuordnungen;
  zuordnungen.emplace_back().SetCETextRef(ceText.GetKid());
  const auto daten = Technik::CreateDaten({});
  ASSERT_TRUE(zuordnungen.ToExchangeItem(daten->GetItem(L"cetextzuordnungen")));
  for (int i = 0; i < 2; ++i) Add(Fill<Y_KonstruktionsEntry>(posTab, *daten));
  // Without an answer from phrasesvc the print has to fail and not go out with the text left off.
  EXPECT_THROW(Drucke(), std::runtime_error);  // nobody knows the text

  SetAntwort(L"phrasesvc", L"BelegtextForLumo", [](const Item&, Item& answer) {
    Y_MultiLanguageRTFText text;
    text.SetText(L"de", Y_LStringW(L"EN 14351-1"), NoError());
    text.ToExchangeItem(&answer.AddNew<Y_ExchangeItemSequence>(L"multilanguage_rtf"));
  });
  const Druck druck = Drucke();
  // Both constructions were filled from the same data and refer to the same text, so the document
  // lists it once, while each position keeps its own reference to it.
  ASSERT_EQ(druck["belegpositionen.ce_text_zuordnungen"].Namen(), "ce_text_zuordnung");
  EXPECT_FALSE(druck["belegpositionen.ce_text_zuordnungen"][0]["ce_text"].Wert().IsNull());
  EXPECT_EQ(druck.Positionen()[1]["cetextzuordnungen"].Kinder().size(), 1u);
  // The answer above holds German only. For the partner the entry remains with a null text, and
  // unlike an unknown text this does not stop the print.
  EXPECT_TRUE(Drucke(Gp)["belegpositionen.ce_text_zuordnungen"][0]["ce_text"].Wert().IsNull()) << "not translated";
}

TEST_F(PositionsDruck, AnImportedLineIsPassedOver) {
  Item zeile = CreateFremdeZeile(L"y_artikelentry");
  Add(Fill<Y_ImportedPositionEntry>(posTab, zeile)).SetMwst(Stammdaten::Mwst19);
  AddArtikel();
  // The imported line stands first, so the article's name shows that the run went on after passing
  // it over. The order to the supplier has to do the same.
  EXPECT_EQ(Drucke().Positionen().Namen(), "y_artikelentry");
  EXPECT_EQ(Druck(Bestelle()->GetExchangeData()).Positionen().Namen(), "y_artikelentry");
}

TEST_F(PositionsDruck, AFailedLineIsNamedAndEndsThePrint) {
  auto& fenster = AddFenster({.mitRollladen = true});
  AddArtikel();
  // The bad tax key sits on the extension below the window and not on the window itself, so the
  // error has to find its way up to DoWork.
  fenster.GetPosExtensionListe()->pFirst()->GetDaten().m_mwstKey = Y_ID(999);
  Y_PosTabDruckDatenErsteller druck(nullptr);
  EXPECT_FALSE(druck.DoWork(posTab, Mandant, Y_AtLangtextExportFormat::String(), {}));
  EXPECT_TRUE(HasKey(druck.GetError(), L"ERF_ERR_CALCULATING_MWSTSATZ"));
  EXPECT_EQ(druck.GetError().ErrorItemListe().size(), 4u) << druck.GetError().ToString().ToUtf8();
  // The data can still be read after the failure. It ends with the window that failed, and the
  // article behind it was never begun.
  EXPECT_EQ(Druck(druck.GetExchangeData())["positionsliste"].Namen(), "y_konstruktionsentry");
}

TEST_F(PositionsDruck, CanBeCancelledAtEveryQuestion) {
  struct Ungeduldig : IWorkerThread {
    mutable int geduld = 0;
    // Says no as often as geduld counts and yes from then on: with 2 the third question cancels.
    // The method is const, hence the mutable counter.
    bool HasToAbort() const override { return --geduld < 0; }
    void ReportProgress(const Y_LStringW&, int, int, bool) override {}
  } thread;
  AddArtikel();
  AddArtikel();
  for (IBeleg* const einer : {beleg, &Folge(L"Y_Auftrag", *beleg)}) {  // an order names its quotes at the end
    // The run before left the counter above zero, which would skip the loop for the order.
    thread.geduld = 0;
    // Each round is patient for one question more, so the cancellation moves through every place
    // that asks. The loop ends once a run finishes with patience left over.
    for (int geduld = 0; thread.geduld <= 0; ++geduld) {
      thread.geduld = geduld;
      Y_BelegDruckDatenErsteller druck(workSpace.get(), &thread);
      const bool fertig = druck.DoWork(einer, Gp, {}, Y_AtLangtextExportFormat::RTFString(), {});
      // A counter below zero means that some question was answered with yes, and exactly then the
      // print must not report success.
      ASSERT_EQ(fertig, thread.geduld >= 0) << geduld;
      // Being cancelled is no error, so none may be recorded.
      EXPECT_TRUE(druck.GetError().IsEmpty());
    }
  }
}

// ---- For the supplier

TEST_F(PositionsDruck, AnOrderToASupplierHoldsOnlyGoods) {
  AddAlleArten();
  // Needed before Bestelle, because the order asks for a sketch of the construction and fails
  // without one.
  ZeichneSkizzen();
  const Druck druck(Bestelle()->GetExchangeData());
  EXPECT_EQ(druck.Werte("belegnr parent_vorgang.vorgangnr"), "B-1 V-1");
  // Of the eleven kinds five are left. Text, variant, page break, free position, accessory sum and
  // subtotal do not reach the supplier.
  ASSERT_EQ(druck.Positionen().Namen(),
            "y_artikelentry y_technikartikelentry y_freeartikelentry y_konstruktionsentry y_sumpostabentry");
  EXPECT_EQ(druck.Positionen()[1]["ekpreis"].Betrag(), Betrag(40));
  const Druck frei = druck.Positionen()[2], teil = frei["zubehoerliste"][0]["folgezubehoerliste"][0];
  const std::string nummer = frei["positionsnummer"].Text();
  // The part names the number of the position it belongs to and also its own, which is built from
  // it: first accessory, first part.
  EXPECT_EQ(teil.Werte("stueck vkartikelnummer posnummerhaupt positionsnummer"),
            "24 ROSETTE " + nummer + " " + nummer + ".Z1.1");
  EXPECT_TRUE(druck.Positionen()[3].Has("bestell_skizze.modul"));
}

TEST_F(PositionsDruck, WhatNobodyOrderedDoesNotGoToTheSupplier) {
  ZeichneSkizzen();
  AddArtikel().SetPosArt(std::make_unique<Y_PosTabEntryArtOptional>());
  auto& fenster = AddFenster({.mitRollladen = true});
  fenster.GetPosExtensionListe()->pFirst()->SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>());
  const Druck druck(Bestelle()->GetExchangeData());
  ASSERT_EQ(druck.Positionen().Namen(), "y_konstruktionsentry");
  // The window itself is ordered, but its extension is only on demand, so the list is there and
  // empty.
  EXPECT_EQ(druck.Positionen()[0]["posextensionliste"].Namen(), "");

  // From here on the answer comes without a sketch, and the order must fail and name the missing
  // item.
  SetAntwort(L"inputsvc", L"$get_bestellskizze");
  EXPECT_TRUE(HasKey(Bestelle(false)->GetError(), L"YAPPFW_ERR_MISSING_XITEM"));
}

TEST_F(PositionsDruck, AModuleMayTakeLinesOutWhileItDrawsOne) {
  for (int i = 0; i < 5; ++i) AddFenster();
  SetAntwort(L"inputsvc", L"$get_bestellskizze", [&](const Item&, Item& answer) {
    // The first request leaves four windows, the second three, and the third takes none. The walk
    // over the lines must therefore not rely on a count or a place noted at its start.
    if (posTab->Anzahl() > 3) posTab->RemoveAt(Y_ListPos(posTab->Anzahl() - 1));
    answer.AddNew<Item>(L"bestell_skizze");
  });
  EXPECT_EQ(Druck(Bestelle()->GetExchangeData()).Positionen().Namen(),
            "y_konstruktionsentry y_konstruktionsentry y_konstruktionsentry");
}
}  // namespace
