// What each kind of document prints
#include "Druck.h"
#include "host/Artikel.h"
#include "lumo/deductions/YAbzPosEntry.h"
#include "lumo/positionprice/YPositionsPreis.h"
#include "lumo/postab/YSumTabEntryFactory.h"
#include "lumo/printdata/YBelegListenDruckDatenErsteller.h"
#include "lumo/printdata/YVorgangListenDruckDatenErsteller.h"
#include "lumo/process/YVorgangManager.h"
#include "lumo/status/YPosTabEntryArt.h"
#include "lumo/subentries/YZubehoerEntry.h"
#include "lumo/totals/YBruttoSummenController.h"
#include "lumo/totalstable/YZahlung.h"
#include "platform/trade/YGeldServer.h"
#include "platform/trade/YSkontoZahlung.h"
#include "support/TestSummen.h"
#include "support/TestUebernahme.h"

namespace {
// Starts each test with an offer of 5 pieces at 100.00 for a customer abroad. The Mandant view
// prints it in German and euros, the Gp view in English and dollars, where 100.00 become 108.37.
class BelegDruck : public TestUebernahme {
 protected:
  // The member angebot is initialized before this body runs, so the position can already be added
  // to it.
  BelegDruck() : TestUebernahme(Ausland) { AddPosition(angebot, 5, 100); }
  // No message may be left at the end. A test that provokes one has to look at it and then call
  // errors.Clear().
  void TearDown() override { EXPECT_EQ(GetMeldungen(), ""); }

  // Cuts the names off behind belegnotiz, the last field of the head. The blank belongs to the
  // search text, so a document without blocks, where nothing follows that name, gives an empty
  // string.
  static std::string Bloecke(const Druck& druck) {  // behind the head
    const std::string namen = druck.Namen(), letzter = "belegnotiz ";
    return namen.find(letzter) == namen.npos ? "" : namen.substr(namen.find(letzter) + letzter.size());
  }
  // Joins the three amounts with blanks, so that one comparison such as "595 595 595" shows that
  // the paper does not contradict itself.
  static std::string ZuZahlen(const Druck& druck) {  // in the head, below the totals and in the terms of payment
    return druck["beleg_zahlbetrag"].Text() + " " + druck["summen.summenliste"].Kinder().back()["endbetrag"].Text() +
           " " + druck["belegzahlung.zahlung.summebrutto"].Text();
  }
  // Prints the short form for lists, which is made by another class than the full document.
  static Druck Liste(IBeleg& beleg, Y_LumoAnsicht ansicht) {
    Y_BelegListenDruckDatenErsteller druck(nullptr);
    EXPECT_TRUE(druck.DoWork(&beleg, ansicht)) << beleg.ClassName().ToUtf8();
    return Druck(druck.GetExchangeData());
  }

  Y_Angebot& angebot = Neu<Y_Angebot>();
};

TEST_F(BelegDruck, EveryKindPrintsItsBlocksInBothViews) {
  auto& auftrag = Folge<Y_Auftrag>(angebot);
  auto& fertigung = Folge<Y_BetriebsAuftrag>(auftrag, &auftrag);
  auto& lieferschein = Neu<Y_Lieferschein>(&auftrag);
  // Two of the five pieces are delivered. The invoice made from this delivery note charges these
  // two and not the whole order.
  Nimm(lieferschein, Pos(auftrag), 2, &IPositionEntry::GetLieferbareStk);
  auto& rechnung = Folge<Y_Rechnung>(lieferschein, &auftrag);
  auto& zweiterAuftrag = Neu<Y_Auftrag>();
  AddPosition(zweiterAuftrag, 2, 100);
  auto& abschlag = NeuerAbschlag(zweiterAuftrag);
  Fordere(abschlag, Stammdaten::Mwst19, 100);
  // Creates a document by the name of its class and gives it one position of 10.00, so that it has
  // something to print and a sum that is not zero.
  const auto gefuellt = [&](const Y_LStringW& klasse, const IBeleg* referenz = nullptr) -> IBeleg& {
    IBeleg& beleg = Neu(klasse, referenz);
    AddPosition(beleg, 1, 10);
    return beleg;
  };

  const std::string verkauf = "belegpositionen summen belegzahlung";
  // The pairs hold references, so the documents themselves are printed and not copies. The text
  // names the blocks in the order in which they have to appear.
  const std::pair<IBeleg&, std::string> arten[] = {
      {angebot, verkauf + " beleg_gewicht"},
      {auftrag, verkauf + " beleg_gewicht angebote"},
      {fertigung, "belegpositionen beleg_gewicht"},
      {lieferschein, "belegpositionen beleg_gewicht auftraege"},
      {rechnung, verkauf + " beleg_gewicht auftraege lieferscheine"},
      {Folge<Y_Gutschrift>(rechnung, &rechnung), "belegpositionen summen rechnungen"},
      {abschlag, verkauf},
      {gefuellt(L"Y_TeilRechnung", &zweiterAuftrag), verkauf + " auftraege lieferscheine"},
      {gefuellt(L"Y_SchlussRechnung", &zweiterAuftrag), verkauf + " beleg_gewicht auftraege lieferscheine"},
      {gefuellt(L"Y_BuergschaftsRechnung", &zweiterAuftrag), verkauf},
      {gefuellt(L"Y_Vertrag"), verkauf + " beleg_gewicht"},
      {gefuellt(L"Y_HauptAuftrag"), verkauf + " beleg_gewicht"},
      {Neu(L"Y_LeistungsVerzeichnis"), ""},
  };
  for (const auto& [beleg, bloecke] : arten)
    for (const Y_LumoAnsicht ansicht : {Mandant, Gp}) {
      SCOPED_TRACE(beleg.ClassName().ToUtf8());
      const Druck druck = Druck::Von(beleg, ansicht);
      EXPECT_EQ(Bloecke(druck), bloecke);
      // A list has to show terms of payment for just those documents whose full print has them.
      EXPECT_EQ(Liste(beleg, ansicht).Has("belegzahlung"), druck.Has("belegzahlung"));
      // The kind without blocks has neither a language nor a sum to check in its head.
      if (bloecke.empty()) continue;
      EXPECT_EQ(druck.Werte("ansicht belegregionalschemaisosprachcode"),
                ansicht == Gp ? "Kundenansicht en" : "Mandantenansicht de");
      // A kind without totals still has the field in its head, but with null in place of an
      // amount.
      if (!druck.Has("summen")) {
        EXPECT_EQ(druck["beleg_zahlbetrag"].Text(), "null");
        continue;
      }
      // The same amount is reached in four ways: from the head, from the document, as net plus
      // tax, and from the last line of the totals. A print that takes one of them from another
      // source would show up here.
      const Y_Currency zahlbar = druck["beleg_zahlbetrag"].Betrag();
      EXPECT_FALSE(zahlbar.IsZero());
      EXPECT_EQ(zahlbar, beleg.GetBelegSumme(ansicht));
      EXPECT_EQ(zahlbar, druck["beleg_netto"].Betrag() + druck["beleg_mwst"].Betrag());
      EXPECT_EQ(zahlbar, druck["summen.summenliste"].Kinder().back()["endbetrag"].Betrag());
    }

  const Druck geliefert = Druck::Von(lieferschein), berechnet = Druck::Von(rechnung, Gp);
  // The position knows the order it came from, B-2, but a delivery note prints no price for it.
  EXPECT_EQ(geliefert.Positionen()[0].Werte("posanzahl druckpreise.gesamtpreis vorgaengerinfo.belegnr"), "2 null B-2");
  EXPECT_EQ(geliefert["auftraege"][0]["summen.summenliste"].Namen(), "");
  // 2 times 108.37 is 216.74, and 19 % of it are 41.18.
  EXPECT_EQ(berechnet.Werte("refbeleg.refbelegnummer parent_vorgang.gp_nr beleg_netto beleg_mwst"),
            "B-2 K-100 216.74 41.18");
  EXPECT_EQ(berechnet["lieferscheine"][0].Namen(), "belegnr bezeichnung belegdatum");
}

TEST_F(BelegDruck, WhoForgetsToRenewTheTotalsHearsThatTheyAreThoseFromBefore) {
  bool changed = false;
  // Changes a position without updating the document, so its totals still belong to 100.00 a
  // piece.
  Pos(angebot).CreatePositionsPreisBearbeiter(Mandant, 0)->ChangeEinzelPreisTo(Betrag(90), changed, true);
  // Prints the document and tells whether the hint about old totals came up. It clears the
  // messages, so that each call judges its own print alone.
  const auto istVeraltet = [&](IBeleg& beleg) {
    Druck::Von(beleg);
    const bool gesagt = errors.Has(L"LUMO_HINT_ALTE_SUMMEN");
    errors.Clear();
    return gesagt;
  };
  EXPECT_TRUE(istVeraltet(angebot));
  ASSERT_TRUE(angebot.AktualisiereAlles());
  EXPECT_FALSE(istVeraltet(angebot));
  // The net sum is 450.00 with either rate, but the tax falls from 85.50 to 31.50. Comparing net
  // sums alone would miss this.
  Pos(angebot).SetMwst(Stammdaten::Mwst7);
  EXPECT_TRUE(istVeraltet(angebot)) << "the net sum stays, the tax does not";
  ASSERT_TRUE(angebot.AktualisiereAlles());
  EXPECT_FALSE(istVeraltet(angebot));

  auto& tausch = Neu<Y_Angebot>();
  AddPosition(tausch, 1, 100);
  // The two positions cancel out in the net sum, but not in the tax: 19.00 less 7.00 remain.
  AddPosition(tausch, 1, -100, Stammdaten::Mwst7);
  ASSERT_TRUE(tausch.AktualisiereAlles());
  EXPECT_FALSE(istVeraltet(tausch));
  tausch.GetPositionsDaten()->RemoveAll();
  EXPECT_TRUE(istVeraltet(tausch)) << "12.00 of tax on nothing";

  auto& auftrag = Folge<Y_Auftrag>(angebot);
  // The order now has old totals. The delivery note made from it prints the order as well, but
  // without its totals, so no hint is due.
  Pos(auftrag).SetStueck(6);
  EXPECT_FALSE(istVeraltet(Folge<Y_Lieferschein>(auftrag, &auftrag))) << "it names none";
}

TEST_F(BelegDruck, ADeliveryNoteShowsNoAmountAtAll) {
  auto& auftrag = Folge<Y_Auftrag>(angebot);
  const Druck druck = Druck::Von(Folge<Y_Lieferschein>(auftrag, &auftrag), Gp);
  // Goes through the whole tree, so an amount nested deep inside a block is found too. Fields for
  // amounts may exist as long as they are null.
  for (const Druck& block : druck.Kinder())
    if (block.Name() != "auftraege")  // their terms of payment are there for the template to take or leave
      block.ForEach([](const Druck& wert) { EXPECT_TRUE(!wert.IsBetrag() || wert.Text() == "null") << wert.Name(); });
}

TEST_F(BelegDruck, SupplementsArePrintedApartOrLeftOut) {
  auto& auftrag = Folge<Y_Auftrag>(angebot);
  Y_NachtragsText& text = vorgang->GetNachtragsTexte().emplace_back();
  text.SetKid(Y_KidFactory::GetNewKid());
  // The position belongs to the supplement through the key of its text, which therefore needs its
  // key first.
  AddPosition(auftrag, 1, 30).SetPosArt(std::make_unique<Y_PosTabEntryArtNachtrag>(text.GetKid()));
  // An empty number prints the whole order, 0 the order without its supplements, and 1 the first
  // supplement alone. Empty and 0 must not be confused: they differ by the 30.00 of the
  // supplement.
  for (const auto& [nachtrag, netto] : {std::pair<X_Int32, double>({}, 530), {0, 500}, {1, 30}})
    EXPECT_EQ(Druck::Von(auftrag, Mandant, nachtrag)["beleg_netto"].Betrag(), Betrag(netto));
  // 500.00, 30.00 and 530.00 with 19 % each. Totals and terms of payment have to follow the part
  // that is printed and not the whole order.
  EXPECT_EQ(ZuZahlen(Druck::Von(auftrag, Mandant, 0)), "595 595 595");
  EXPECT_EQ(ZuZahlen(Druck::Von(auftrag, Mandant, 1)), "35.7 35.7 35.7");
  EXPECT_EQ(ZuZahlen(Druck::Von(auftrag)), "630.7 630.7 630.7");
  EXPECT_EQ(Druck::Von(auftrag, Mandant, 0)["angebote"][0]["belegnr"].Text(), "B-1");

  Y_BelegDruckDatenErsteller druck(workSpace.get(), nullptr);
  // There is no supplement 7. The call has to fail with an error and leave no half-filled data
  // behind, not even the number of the document.
  EXPECT_FALSE(druck.DoWork(&auftrag, Mandant, 7, Y_AtLangtextExportFormat::String(), {}));
  EXPECT_FALSE(druck.GetError().IsEmpty());
  EXPECT_FALSE(Druck(druck.GetExchangeData()).Has("belegnr"));
  errors.Clear();
}

TEST_F(BelegDruck, ADownPaymentSetsItsPositionsBesideTheOneBefore) {
  auto& auftrag = Folge<Y_Auftrag>(angebot);
  // Gives the values of the first position row of a down payment, or an empty string if there is
  // none, which then fails the comparison.
  const auto position = [](const Druck& druck) {
    for (const Druck& zeile : druck["belegpositionen.abschlagspositionsliste"].Kinder())
      if (zeile.Name() == "y_abzposentry")
        return zeile.Werte(
            "posanzahl_bv posanzahl_lv posanzahl_bis posanzahl_add gesamtpreis_bv gesamtpreis_lv gesamtpreis_add "
            "mwstbetrag mwst.mwststeuerprozent");
    return std::string();
  };
  auto& erster = NeuerAbschlag(auftrag);
  // The down payment is switched to positions before it takes any. The other tests ask for an
  // amount by tax rate with Fordere() instead.
  erster.SetPosMode(true);
  Nimm(erster, Pos(auftrag), 2);
  EXPECT_EQ(position(Druck::Von(erster)), "2 5 0 2 200 500 200 38 19");
  auto& zweiter = NeuerAbschlag(auftrag);
  zweiter.SetPosMode(true);
  Nimm(zweiter, Pos(auftrag), 1);
  const Druck druck = Druck::Von(zweiter);
  // The 3 pieces are the 2 from before and the 1 added now, out of 5 ordered. The tax of 57
  // belongs to the 300 reached so far, not to the 100 added.
  EXPECT_EQ(position(druck), "3 5 2 1 300 500 100 57 19");
  EXPECT_EQ(druck["auftraege"][0]["belegnr"].Text(), "B-2");
}

TEST_F(BelegDruck, WhatADownPaymentChargesNeedsATextForWhoPaysIt) {
  auto& auftrag = Folge<Y_Auftrag>(angebot);
  Y_MultiLanguageRTFText text;
  // The text exists in German alone, which is enough for the Mandant view but not for the Gp view.
  text.SetText(L"de", L"Sonderteil nach Zeichnung", NoError());
  Pos(auftrag).GetMultiLanguageLangTextForChange() = text;
  auto griff = std::make_unique<Y_ZubehoerEntry>(Y_KidFactory::GetNewKid(), &Pos(auftrag));
  Y_ErrorLog log;
  ASSERT_TRUE(griff->SetPosTabEntryData(*Artikel::CreateDaten(Artikel::Griff), log));
  griff->SetMwst(Stammdaten::Mwst7);  // its row has one line on the paper, and nobody need hear of that
  ASSERT_TRUE(Pos(auftrag).AppendZubehoer(std::move(griff)) && auftrag.AktualisiereAlles());
  auto& abschlag = NeuerAbschlag(auftrag);
  abschlag.SetPosMode(true);
  Nimm(abschlag, Pos(auftrag), 2);
  Druck::Von(abschlag);
  EXPECT_EQ(GetMeldungen(), "");
  Druck::Von(abschlag, Gp);
  // The message has to end with this one text, so the accessory may not be listed behind it.
  EXPECT_TRUE(GetMeldungen().ends_with(": „Sonderteil nach Zeichnung“")) << GetMeldungen();
  errors.Clear();
}

// The second one also takes 3.00 of VAT off the first: together they have the new rate.
TEST_F(BelegDruck, ADownPaymentIsDeductedAtTheRateOfItsTime) {
  auto& auftrag = Folge<Y_Auftrag>(angebot);
  Fordere(NeuerAbschlag(auftrag), Stammdaten::Mwst19, 100);
  // A copy: the order keeps its 19 %, and just the documents given these settings reckon with 16
  // %.
  Y_MwstSettings neue = auftrag.GetMwstSettings();
  for (Y_MWSTTabellenEntry& key : neue.GetMwstIterator())
    if (key.GetMWSTKeyID() == Stammdaten::Mwst19) key.SetProzent(16);
  // Created step by step, because the new rate has to be in place before SetzeFort() and before
  // the amount is asked for.
  auto& zweiter = Neu<Y_AbschlagsZahlung>(&auftrag);
  ASSERT_TRUE(zweiter.ChangeMwstSettingsTo(neue, nullptr));
  SetzeFort(zweiter);
  Fordere(zweiter, Stammdaten::Mwst19, 100);
  // Collects each matching row, so a down payment listed twice would make the text longer and fail
  // the comparison.
  std::string erster;  // in the table of the second one
  for (const Druck& zeile : Druck::Von(zweiter)["belegpositionen.abschlagspositionsliste"].Kinder())
    if (zeile.Name() == "y_vorgabzteilsummenentry") erster += zeile.Werte("kurzbezeichnung bruttopreis");
  EXPECT_EQ(erster, "B-3 119");
  auto& rechnung = Folge<Y_SchlussRechnung>(auftrag, &auftrag);
  ASSERT_TRUE(rechnung.ChangeMwstSettingsTo(neue, nullptr));
  SetzeFort(rechnung);
  const Druck druck = Druck::Von(rechnung);
  const std::string mwst = "mwstbetrag mwst.mwststeuerprozent";
  // 16 % of the full 500.00. The down payments come off after the tax.
  EXPECT_EQ(druck.Summe("y_mwstsummenentry").Werte("zuschlagsbetrag mwst.mwststeuerprozent"), "80 16");
  EXPECT_EQ(druck.Summe("y_abschlagzahlungsentry").Werte(mwst), "-19 19");
  // The taxes taken off are 19 for the first and 13 for the second, which makes 32, or 16 % of
  // 200. The invoice of 580 less 232 leaves 348.
  EXPECT_EQ(druck.Summe("y_abschlagzahlungsentry_kumuliert").Werte("rechnungsbetragnetto " + mwst), "-200 -32 16");
  EXPECT_EQ(ZuZahlen(druck), "348 348 348");
}

TEST_F(BelegDruck, ARetentionThatIsNotToBePrintedIsLeftOutOfADownPayment) {
  auto& abschlag = NeuerAbschlag(Folge<Y_Auftrag>(angebot));
  Fordere(abschlag, Stammdaten::Mwst19, 100);
  auto neu = std::make_unique<Y_SicherheitsEinbEntry>(Y_KidFactory::GetNewKid(), abschlag.GetSummenDaten());
  // Taken before the entry is moved into the totals, which own it from then on. The test switches
  // its printing through this reference later.
  Y_SicherheitsEinbEntry& einbehalt = *neu;
  ASSERT_TRUE(neu->SetZuschlagProzentTo(-10) && abschlag.GetSummenDaten()->AppendEntry(std::move(neu)) &&
              abschlag.AktualisiereAlles());
  einbehalt.SetDruckbar(true);
  // The line shows the net 10.00. With its tax of 1.90 it lowers 119.00 to 107.10.
  EXPECT_EQ(Druck::Von(abschlag).Summe("y_sicherheitseinbentry")["zuschlagsbetrag"].Betrag(), Betrag(-10));
  EXPECT_EQ(ZuZahlen(Druck::Von(abschlag)), "107.1 107.1 107.1");
  // The printed sums have to fit the lines that are visible. Without the retention the paper asks
  // for 119.00, while the document itself goes on reckoning with 107.10.
  einbehalt.SetDruckbar(false);
  const Druck druck = Druck::Von(abschlag);
  // Summe() throws if there is no line of that name, which is how these tests check that a line is
  // missing.
  EXPECT_THROW(druck.Summe("y_sicherheitseinbentry"), std::runtime_error);
  EXPECT_EQ(ZuZahlen(druck), "119 119 119");
  EXPECT_EQ(druck.Summe("y_mwstsummenentry")["zuschlagsbetrag"].Betrag(), Betrag(19));
  EXPECT_EQ(abschlag.GetBelegSumme(Mandant), Betrag(107.10));
}

TEST_F(BelegDruck, TheHeadHasTheTextsAndDatesOfTheDocument) {
  // Works on a copy of the stored terms and saves it emptied, so that no text from there can stand
  // in for the ones set below. The offer has to be created after that.
  auto bedingung = *YGetSkontoZahlungServer().GetEntry(Stammdaten::Zahlung);
  bedingung.SetWert({});
  ASSERT_TRUE(YGetSkontoZahlungServer().Save(bedingung, NoError()));
  auto& neues = Neu<Y_Angebot>();
  Y_MultiLanguageRTFText text;
  text.SetText(L"de", Y_LStringW(L"Guten Tag"), NoError());
  neues.SetMultiLanguageVortext(text);
  IRTFStream zahlbar;
  zahlbar.SetText(L"Zahlbar in 30 Tagen");
  // Set for the Mandant view alone. The Gp view finds no text of its own and has to name this one
  // in its message.
  ASSERT_TRUE(neues.GetZahlungsDaten()->SetZahlungsDruckText(neues.GetBelegArt(), Mandant, zahlbar, NoError()));
  neues.GetPlanungsDaten(false).GetTermine().SetGlasLieferTermin(Y_Termin());
  Speichere();
  const std::string texte = "belegvortext.content_as_string belegzahlung.text.content_as_string";
  EXPECT_EQ(Druck::Von(neues, Mandant).Werte(texte), "Guten Tag Zahlbar in 30 Tagen");
  EXPECT_EQ(GetMeldungen(), "");
  const Druck druck = Druck::Von(neues, Gp);
  EXPECT_EQ(druck.Werte(texte), "");  // neither is there in English
  // Both texts are named in a single message, in the order in which they are printed.
  EXPECT_TRUE(GetMeldungen().ends_with(": „Guten Tag“, „Zahlbar in 30 Tagen“")) << GetMeldungen();
  errors.Clear();
  // A default Y_Termin is enough for the field to be there.
  EXPECT_TRUE(druck.Has("lieferterminglas"));

  Y_BelegDruckDatenErsteller ohneFormat(workSpace.get(), nullptr);
  // This format with an empty last argument cannot be written, so the text before the positions
  // fails. No errors.Clear() follows: the failure is expected in GetError() and not among the
  // messages.
  EXPECT_FALSE(ohneFormat.DoWork(&neues, Mandant, {}, Y_AtLangtextExportFormat::CDATA_String(), {}));
  EXPECT_TRUE(HasKey(ohneFormat.GetError(), L"ERF_ERR_VORTEXT_CREATION_FAILED"));
}

TEST_F(BelegDruck, TheTermsOfPaymentWriteAmountsAsAmounts) {
  auto& rechnung = Neu<Y_Rechnung>();
  AddPosition(rechnung, 1, 1000.5);
  rechnung.ChangeBelegDatumTo(Y_Date(2026, 3, 2));
  const std::string zahlbar = "belegzahlung.text.content_as_string";
  // 1000.50 and 190.10 of tax are 1190.60, and 2 % of these are 23.81. The dates lie 30 and 14
  // days after that of the invoice.
  EXPECT_EQ(Druck::Von(rechnung)[zahlbar].Text(), "Zahlbar bis 01.04.2026, mit 2 % Skonto bis 16.03.2026: 1.166,79");

  IRTFStream text;
  const auto marke = [](const Y_LStringW& key) {
    return L"{\\field{\\*\\fldinst MERGEFIELD " + key + L"}{\\fldrslt}}";
  };
  // The fields for amounts are filled with a thousands separator and two decimals, but the one for
  // the days has to stay a plain 14.
  ASSERT_TRUE(text.SetRTFString(NoError(), L"{\\rtf1 " + marke(L"SKONTO_1_ZAHLBETRAG") + L" EUR, ab dem " +
                                               marke(L"SKONTO_1_TAGE") + L". Tag " + marke(L"SUMME_BRUTTO") +
                                               L" EUR}"));
  ASSERT_TRUE(rechnung.GetZahlungsDaten()->SetZahlungsDruckText(rechnung.GetBelegArt(), Mandant, text, NoError()));
  EXPECT_EQ(Druck::Von(rechnung)[zahlbar].Text(), "1.166,79 EUR, ab dem 14. Tag 1.190,60 EUR");

  // Puts a currency with three decimals in the place of the dollar, under the same key, so that a
  // partner abroad gets it.
  Y_StammWert<Y_Waehrung> dinar = *YGetWaehrungsServer().GetEntry(Stammdaten::Dollar);
  dinar.SetWert(Y_Waehrung({.IsoCode = L"KWD", .NkStellen = 3}));
  ASSERT_TRUE(YGetWaehrungsServer().Save(dinar, NoError()) &&
              vorgang->SetGpData(CreatePartnerDaten(Kunde, L"K-200", Ausland), NoError()));
  auto& inDinar = Neu<Y_Rechnung>();
  AddPosition(inDinar, 1, 1000.5);
  const std::string text3 = Druck::Von(inDinar, Gp)[zahlbar].Text();
  EXPECT_TRUE(text3.ends_with(": 1.166,783")) << text3;  // 1,190.595 less 23.812
}

TEST_F(BelegDruck, WhatWasMadeForAGermanIsLabelledForWhoReadsEnglish) {
  // Loads the German labels, so that an English print cannot pass by falling back on them
  // unnoticed.
  YGetResource()->Load(Y_FileName(L"res", true), L"de", NoError());
  auto bedingung = *YGetSkontoZahlungServer().GetEntry(Stammdaten::Zahlung);
  Y_SkontoZahlung zahlung = bedingung.GetWert();
  for (const Y_LStringW& sprache : {Y_LStringW(L"de"), Y_LStringW(L"en")})
    zahlung.GetText_Angebot_Auftrag_KeyMarkenForChange().SetText(sprache, L"terms in " + sprache, NoError());
  bedingung.SetWert(zahlung);
  ASSERT_TRUE(YGetSkontoZahlungServer().Save(bedingung, NoError()) &&
              vorgang->SetGpData(CreatePartnerDaten(Kunde, L"K-100", Stammdaten::Inland), NoError()));
  // Created while the partner is still a domestic one. What the document stores at this moment is
  // made for a German reader.
  IBeleg& deutsch = Neu<Y_Angebot>();
  AddPosition(deutsch, 5, 100);
  Y_ListPos pos;
  Y_MultiLanguageRTFText netto;
  netto.SetText(L"de", L"Netto ab Werk", NoError());
  ASSERT_TRUE(deutsch.GetSummenDaten()->FindNettoSummenEntry(pos)->SetMultiLanguageDruckTxt(netto));
  // Two discounts share a name and the third has a blank one. The message below may name
  // Treuerabatt just once and must not list the blank.
  for (const char* name : {"Treuerabatt", "Treuerabatt", " "}) {
    auto rabatt = Y_SumTabEntryFactory::CreateZuAbschlagEntry(deutsch.GetSummenDaten());
    IRTFStream text;
    text.SetText(Y_LStringW::FromUtf8(name));
    ASSERT_TRUE(rabatt->SetDruckTxt(Mandant, text, NoError()) && rabatt->SetZuschlagProzentTo(-3) &&
                deutsch.GetSummenDaten()->AppendEntry(std::move(rabatt)));
  }
  // From here on the customer reads English, although the offer was made before.
  ASSERT_TRUE(vorgang->SetGpData(CreatePartnerDaten(Kunde, L"K-200", Ausland), NoError()));

  const auto kopie = Y_VorgangManager::CreateBelegKopie(vorgang, &deutsch);
  ASSERT_TRUE(kopie && kopie->AktualisiereAlles());
  // The copy has been updated for the new customer and the original has not. Both have to come out
  // in English.
  for (IBeleg* beleg : {kopie.get(), &deutsch}) {  // which nothing has updated since
    const Druck druck = Druck::Von(*beleg, Gp);
    EXPECT_EQ(druck["belegzahlung.text.content_as_string"].Text(), "terms in en");
    for (const char* zeile : {"y_positionssummenentry", "y_nettosummenentry", "y_bruttosummenentry",
                              "y_zahlbarsummenentry", "y_zahlbarteilsummenjemwstentry"})
      EXPECT_NE(druck.Summe(zeile)["content_as_string"].Text(), "") << zeile;
    EXPECT_EQ(druck.Summe("y_zahlbarsummenentry")["content_as_string"].Text(), "Amount payable");
    EXPECT_EQ(druck.Summe("y_zahlbarteilsummenjemwstentry")["content_as_string"].Text(), "of which with tax code 19");
  }
  // Nobody has described these lines in English. Each is named once.
  EXPECT_TRUE(errors.Has(L"ERF_HINT_DRUCK_OHNE_TEXT"));
  // The line break in the search text shows that nothing follows the name within its message. One
  // is appended to the messages so that the last of them can match as well.
  for (const char* text : {": „Sonderteil nach Zeichnung“\n", ": „Treuerabatt“\n"})
    EXPECT_NE((GetMeldungen() + "\n").find(text), std::string::npos) << GetMeldungen();
  errors.Clear();
  // The text entered in German is still there for the Mandant view.
  EXPECT_EQ(Druck::Von(*kopie).Summe("y_nettosummenentry")["content_as_string"].Text(), "Netto ab Werk");
}

TEST_F(BelegDruck, ListsShowWhatIsToBePaidWhen) {
  // A list has one line for each document, so the line break in the name has to become a blank.
  angebot.SetBezeichnung(L"Küche\nund Bad", L"\n");
  const Druck druck = Liste(angebot, Mandant);
  EXPECT_EQ(druck["belegbezeichnung"].Text(), "Küche und Bad");
  EXPECT_EQ(druck["belegzahlung"].Werte("nettofaelligkeit zuzahlenderbetrag"), "30 595");
  // 2 % of 595.00 are 11.90, which leaves 583.10 if paid within 14 days.
  EXPECT_EQ(druck["belegzahlung.skontoeintraege"][0].Werte("skontosatz skontotage skontobetrag zahlbetrag"),
            "2 14 11.9 583.1");
  EXPECT_EQ(Liste(angebot, Gp)["belegzahlung.zuzahlenderbetrag"].Betrag(), Betrag(644.80));  // 5 at 108.37, and 19 %

  Y_VorgangListenDruckDatenErsteller liste(nullptr);
  ASSERT_TRUE(liste.DoWork(vorgang, Gp));
  EXPECT_TRUE(
      Druck(liste.GetExchangeData())
          .Namen()
          .ends_with(
              "vorgangbezeichnung kundenanschrift lieferanschrift rechnungsanschrift itkontaktliste vorgangnotiz"));
}

// ---- Totals

class SummenDruck : public TestSummen {};

TEST_F(SummenDruck, TheLinesLeadFromThePositionsToTheAmountPayable) {
  Add({.Preis = 1000});
  Add({.Preis = 200, .Mwst = Mwst7});
  // The discount is spread over the tax rates: 1000.00 become 950.00 and 200.00 become 190.00.
  Add<Y_KundenRabattEntry>(Prozent(-5));
  Add<Y_LieferartEntry>(Absolut(60));
  auto& teilRechnung = AddTeilRechnung(200, 0);
  teilRechnung.SetRechnungsBetragMwst(Betrag(38), Betrag(38));
  teilRechnung.SetRechnungsBetragBrutto(Betrag(238), Betrag(238));
  AddAbschlag(100);
  AddAbschlag(250);
  Add<Y_GewaehrleistungsEinbEntry>(Prozent(-10));
  const Druck druck = Druck::Von(*beleg);
  const std::string werte = "zuschlagprozent zuschlagsbetrag",
                    abzug = "rechnungsbetragnetto rechnungsbetragbrutto mwstbetrag";
  EXPECT_EQ(druck.Summe("y_kundenrabattentry").Werte(werte), "-5 -60");
  // A surcharge entered as an amount has no percentage, which prints as null and not as 0.
  EXPECT_EQ(druck.Summe("y_lieferartentry").Werte(werte), "null 60");
  EXPECT_EQ(druck.Summe("y_teilrechnungsentry").Werte(abzug), "-200 -238 -38");
  EXPECT_EQ(druck.Summe("y_abschlagzahlungsentry").Werte(abzug), "-100 -119 -19");
  // The cumulated line adds up both down payments: 100 and 250 net, with 66.50 of tax.
  EXPECT_EQ(druck.Summe("y_abschlagzahlungsentry_kumuliert").Werte(abzug + " mwst.mwststeuerprozent"),
            "-350 -416.5 -66.5 19");
  // Nothing may stand between the cumulated down payments and the amount payable.
  EXPECT_NE(druck["summen.summenliste"].Namen().find("_kumuliert y_zahlbarsummenentry"), std::string::npos);

  // 19 % of 950 + 60 - 200 and 7 % of 190 make 1,167.20; less the down payments and a tenth
  Y_Currency summe = druck.Summe("y_positionssummenentry")["endbetrag"].Betrag();
  // Adds up the paper as a reader would. Lines with summen in their name are subtotals and would
  // count twice, except the tax lines, which have it in their name too and are therefore let in
  // first.
  for (const Druck& zeile : druck["summen.summenliste"].Kinder())
    if (zeile.Name() == "y_mwstsummenentry" ||
        (zeile.Has("zuschlagsbetrag") && zeile.Name().find("summen") == std::string::npos))
      summe += zeile["zuschlagsbetrag"].Betrag();
  // 1167.20 less 416.50 of down payments and less 116.72. The tenth is taken from the sum before
  // the down payments.
  EXPECT_EQ(summe, Betrag(633.98));
  EXPECT_EQ(druck.Summe("y_zahlbarsummenentry")["endbetrag"].Betrag(), summe);
}

TEST_F(SummenDruck, ADiscountOnGoodsGroupsIsPrintedOnlyWhereItTakesSomethingOff) {
  Add({.Preis = 1000});
  // Removes the group discounts already there, so that the one added below is the only one.
  ASSERT_TRUE(beleg->ChangeKdRabBerechnungsArtTo(Y_AtKdRabBerechnungsArt::WarenGruppenRabatt(), nullptr) &&
              Summen().RemoveAllWarenGruppenRabattEntrys());
  AddGruppenRabatt(-20, {Tueren});
  // The one position is not in the group of doors, so the discount takes nothing off and gets no
  // line.
  EXPECT_THROW(Druck::Von(*beleg).Summe("y_warengruppenrabattentry"), std::runtime_error);
  Add({.Preis = 200, .Gruppe = Tueren});
  const Druck rabatt = Druck::Von(*beleg).Summe("y_warengruppenrabattentry");
  // 20 % are taken from the 200.00 of the doors and not from the whole 1200.00.
  EXPECT_EQ(rabatt.Werte("zuschlagprozent zuschlagsbetrag provisionsgruppenschluessel"), "-20 -40 null");
  // The list has to hold exactly one group before its first element is read.
  ASSERT_EQ(rabatt["bezwarengruppenliste"].Namen(), "bezwarengruppenbezeichnung");
  EXPECT_NE(rabatt["bezwarengruppenliste"][0]["bezwarengruppenschluessel"].Text(), "null");
}

TEST_F(SummenDruck, AFixedDiscountIsPrintedOnceThereIsAnythingToTakeItOff) {
  Add<Y_ZuAbschlagEntry>(Absolut(-5));
  EXPECT_THROW(Druck::Von(*beleg).Summe("y_zuabschlagentry"), std::runtime_error);
  Add({.Preis = 100});
  EXPECT_EQ(Druck::Von(*beleg).Summe("y_zuabschlagentry").Werte("zuschlagsbetrag endbetrag"), "-5 95");
}

TEST_F(SummenDruck, WhatMakesASumRoundIsPrintedUntilTheOldOneIsEntered) {
  Add({.Preis = 1000.2});
  Y_BruttoSummenController brutto(Mandant, &Summen());
  // The controller works backwards: 1190.00 gross are 1000.00 net, so it enters a reduction of
  // 0.20 in the totals.
  ASSERT_TRUE(brutto.ChangeBruttoSummeTo(Betrag(1190)));
  EXPECT_EQ(Druck::Von(*beleg).Summe("y_zuabschlagentry").Werte("zuschlagsbetrag endbetrag"), "-0.2 1000");
  // 1000.20 with 19 % are 1190.24 without any reduction, so the entry has to go instead of staying
  // with 0.00.
  ASSERT_TRUE(brutto.ChangeBruttoSummeTo(Betrag(1190.24)));
  EXPECT_THROW(Druck::Von(*beleg).Summe("y_zuabschlagentry"), std::runtime_error);
}

TEST_F(SummenDruck, ALineBearsTheVatOfItsDocument) {
  // erwartet holds the first rate, the second rate and the price including tax. Both rates apply
  // to the net 100.00, hence 126 and not 19 % and then 7 % on top. NachParagraph13() still names
  // the rate but charges nothing.
  const struct {
    Y_AtMWSTBerechnungsArt art;
    bool doppel;
    const char* erwartet;
  } faelle[] = {
      {Y_AtMWSTBerechnungsArt::ViaMandant(), false, "19 null 119"},
      {Y_AtMWSTBerechnungsArt::ViaMandant(), true, "19 7 126"},
      {Y_AtMWSTBerechnungsArt::NachParagraph13(), false, "19 null null"},
      {Y_AtMWSTBerechnungsArt::OhneBerechnung(), false, "null null null"},
  };
  for (const auto& fall : faelle) {
    BeginneAngebot();
    SetMwst(fall.art, fall.doppel);
    // The second rate is set in each case, so the null shows that it is the document, not the
    // position, that decides whether it counts.
    Add({.Preis = 100}).SetMwst2(Mwst7);
    ASSERT_TRUE(beleg->AktualisiereAlles());
    const Druck druck = Druck::Von(*beleg);
    EXPECT_EQ(
        druck.Positionen()[0].Werte("mwst.mwststeuerprozent mwst.mwststeuerprozent2 druckpreise.gesamtpreisinclmwst"),
        fall.erwartet);
    // The amount payable has to agree with the position: where the price including tax is null,
    // the net 100.00 are due.
    EXPECT_EQ(druck["beleg_zahlbetrag"].Betrag(), Betrag(fall.doppel                         ? 126
                                                         : fall.art.IsBerechnungViaMandant() ? 119
                                                                                             : 100));
  }
}
}  // namespace
