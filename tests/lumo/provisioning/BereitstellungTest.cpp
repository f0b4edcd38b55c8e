/*
 * Exercises the data tree that a document hands to production, purchasing and capacity planning.
 * The fixture begins an order; tests add positions or derive a following document and point beleg
 * at it, and Daten builds the tree anew on each call. Mode flags decide between head, compact and
 * full data and whether entries with nothing left to do are listed. The tests compare node names
 * and values with amounts worked out by hand, and read messages from the error handler. Two
 * related classes are covered at the end: the data of a single position, and the check for errors
 * that the modules left on entries.
 */
#include "../evaluation/Export.h"
#include "lumo/documents/YBelegListe.h"
#include "lumo/evaluation/YBelegAuswertDatenErsteller.h"
#include "lumo/managers/YBelegEinstellungen.h"
#include "lumo/measures/YAufmassListenMass.h"
#include "lumo/measures/YPosTabEntryMenge.h"
#include "lumo/postab/YPositionsBauNummer.h"
#include "lumo/prices/YPosTabEntryPreis.h"
#include "lumo/provisioning/YBelegBereitstellungsDatenErsteller.h"
#include "lumo/provisioning/YBelegBereitstellungsPruefer.h"
#include "lumo/provisioning/YPosTabBereitstellungsDatenErsteller.h"
#include "lumo/status/YPosTabEntryArt.h"
#include "lumo/status/YPosUebData.h"
#include "lumo/status/YPositionsStatus.h"
#include "lumo/subentries/YAnbauEntry.h"
#include "platform/screen/YPicture.h"
#include "platform/trade/YKalkulationSettings.h"

namespace {
using Ersteller = Y_BelegBereitstellungsDatenErsteller;
using Rolle = Y_AtGpToGpRelationType;
using enum Y_BereitstellungsDatenErstellerBasis::AtMode;

// Starts with an order. A test that needs another kind of document calls Beginne again or sets
// beleg to a derived one, and the helpers below then work on that.
struct Bereitstellung : Export {
  explicit Bereitstellung(const Y_ID& regionalschema = Stammdaten::Inland) : Export(regionalschema) {
    Beginne(L"Y_Auftrag");
  }
  Baum Daten(Ersteller::AtMode mode = Mode_Standard, Y_LumoAnsicht ansicht = Mandant) {
    return Erstelle(Ersteller(workSpace.get(), mode, &thread), beleg, ansicht, true);
  }
  // Takes the first position listed, which need not be the first entry of the document.
  Baum Position(Ersteller::AtMode mode = Mode_Standard) { return Daten(mode)["positionsliste"][0]; }
  Fortschritt thread;
};
// Differs in the regional scheme alone, which has to be given before the document is begun.
struct BereitstellungImAusland : Bereitstellung {
  BereitstellungImAusland() : Bereitstellung(Ausland) {}
};

TEST_F(Bereitstellung, HasAllThatIsMadeOrBought) {
  AddAlleArten();
  const Baum positionen = Daten()["positionsliste"], griff = positionen[0]["zubehoerliste"][0];
  // The first pair of brackets holds the accessories of an entry, the second its attachments;
  // follow-up accessories stand nested within their accessory.
  EXPECT_EQ(Gliederung(positionen),
            "konstruktion(zubehoer(folgezubehoer technikfolgezubehoer) technikzubehoer() freies_zubehoer())(anbaute) "
            "freier_artikel()() technikartikel()() artikel()() artikel(zubehoer(folgezubehoer folgezubehoer))()");
  EXPECT_EQ(griff["folgezubehoerliste"][1].Werte("postype tteckey"), "technikzubehoer Antrieb links");
  EXPECT_EQ(griff["folgezubehoerliste"][0]["materialliste"][0].Werte("key menge"), "SCHRAUBE 1");
  EXPECT_EQ(positionen[2]["materialliste"][0].Werte("key preis"), "MOTOR 40");
  EXPECT_EQ(positionen[1].Werte("tteckey statistik.stueck"), "Freier Artikel 1");
  // Machining instructions are there for the accessory of a construction, but not for that of a
  // plain article.
  EXPECT_TRUE(griff.Has("banweisungen"));
  EXPECT_FALSE(positionen[4]["zubehoerliste"][0].Has("banweisungen"));
}

TEST_F(Bereitstellung, HasTheNumbersOfThePiecesAndHowToMachineThem) {
  Y_KonstruktionsEntry& fenster = AddKonstruktion(*beleg, {}, 2);
  Y_PositionsBauNummer nummern;
  // Each entry pairs a number with a piece, so a position of 2 pieces yields two nodes in the
  // order of the pieces.
  nummern.InsertPosBauNummerEntry(std::make_unique<Y_BauNummerEinzelEintrag>(L"EG-1", 1));
  nummern.InsertPosBauNummerEntry(std::make_unique<Y_BauNummerEinzelEintrag>(L"OG-4", 2));
  ASSERT_TRUE(fenster.SetPosBauNummer(nummern));
  Y_ArtikelBAnweisung bohrung;
  bohrung.SetKey(L"BOHRUNG");
  bohrung.SetSeite(L"links");
  bohrung.SetMasse(L"1050");
  fenster.SetBearbeitungsListe({bohrung});
  const Baum position = Position();
  EXPECT_EQ(position["baunummernliste"].Namen(), "baunr baunr");
  EXPECT_EQ(position["baunummernliste"][1].Text(), "OG-4");
  EXPECT_EQ(position["banweisungen"][0].Werte("banw_nr banw_seite banw_masse"), "BOHRUNG links 1050");
}

TEST_F(Bereitstellung, HasTheHeadThatItsModeAsksFor) {
  // There are two architects: the first gives the address in the head, while the list has both.
  SetPartner({{Rolle::Architekt(), L"A-1"}, {Rolle::Vertreter(), L"V-1"}, {Rolle::Architekt(), L"A-2"}});
  // The contact has two kinds of phone. The delivery address takes the one for deliveries,
  // "Baustelle".
  beleg->GetItKontakte() = {
      {{Y_AtVerbindungsArt::Phone(), L"Büro"}, {Y_AtVerbindungsArt::Phone_Liefer(), L"Baustelle"}}};
  // 5 March 2025 lies in calendar week 10 and 12 March in week 11. The expected 11 shows that the
  // capacity date goes before the plain delivery date, in the head and in the position.
  SetTermine(
      {{AT_BelegTermin::LieferTermin, Y_Date(2025, 3, 5)}, {AT_BelegTermin::KapaLieferTermin, Y_Date(2025, 3, 12)}});
  AddPosition(*beleg, 2, 100);

  // The head alone has the ids of the positions, but no list of them.
  EXPECT_EQ(Daten(Mode_NurKopf | Mode_Kompakt).Namen(),
            "version_y_belegbereitstellungsdatenersteller belegid belegart translated_belegart belegnr belegart_code "
            "bezeichnung "
            "vertreterliste mitarbeiterliste beleganschrift lieferanschrift architektenschrift belegeinstellungen "
            "pos_belegsumme netto__belegsumme brutto_belegsumme posids");
  // Two pieces at 100.00 make 200.00 net, and 238.00 with 19 % tax.
  const Baum daten = Daten();
  EXPECT_EQ(
      daten.Werte("brutto_belegsumme architektenschrift.gp_nr lieferanschrift.ort liefertermin.termin_kw urbelegnr"),
      "238 A-1 Ulm 11 null");
  EXPECT_EQ(daten["bearbeiter_name"].Text(), "") << "nobody, but a text";
  EXPECT_EQ(daten["positionsliste"][0]["liefertermin.termin_kw"].Text(), "11");
  EXPECT_EQ(daten["architektenliste"].Namen(), "gp gp");
  EXPECT_EQ(daten["beleganschrift.itkontaktliste"].Namen(), "itkontakt");
  EXPECT_EQ(daten["lieferanschrift.itkontaktliste"][0]["value"].Text(), "Baustelle");
  // A date or tax number that was not given has no node at all, unlike the empty name above.
  EXPECT_FALSE(daten.Has("montagetermin") || daten.Has("gpumstid"));
}

TEST_F(Bereitstellung, HasTheBaseDataOfTheModulesThatThePositionsUse) {
  Y_TechnikGrunddaten grunddaten;
  // All settings of the document get base data, so the list below is not short for want of them.
  grunddaten.SetDatenBlob(Technik::CreateSkript({}));
  for (Y_BelegEinstellung* einstellung : beleg->GetEinstellungsDaten()->GetIterator())
    einstellung->SetGrunddaten(grunddaten);
  // Without a position no module is in use, and the list is there but empty.
  EXPECT_EQ(Daten()["belegeinstellungen"].Namen(), "");

  Y_KonstruktionsEntry& fenster = AddFenster();
  // Three texts lead to two nodes in the list of additional texts.
  fenster.GetKonstruktionsWerte().m_ceTexte.resize(3);
  const Baum daten = Daten();
  ASSERT_EQ(daten["belegeinstellungen"].Namen(), "belegeinstellung");
  EXPECT_EQ(daten["belegeinstellungen"][0].Namen(), "grunddaten modulname modulsektion modulclass technikkey");
  EXPECT_EQ(daten["positionsliste"][0]["zusatz_ce_texte"].Namen(), "ce_text_nr ce_text_nr");
}

TEST_F(Bereitstellung, TakesTheChosenPositionsUnderTheirIds) {
  AddArtikel();
  const Y_ID zweite = AddFenster().GetKid();
  Ersteller ersteller(workSpace.get(), Mode_Standard, &thread);
  // The id 4242 belongs to no position here. It is passed over and the call still succeeds.
  ASSERT_TRUE(ersteller.DoWork(beleg, Mandant, Y_Kid_Array{Y_ID(4242), zweite}));
  // The list is keyed by the ids of the positions, so a receiver can look one up without knowing
  // its place.
  auto* const liste = ersteller.GetExchangeData()->GetItem(L"positionsliste")->GetExchangeKIDKeySequence();
  ASSERT_TRUE(liste && liste->GetCount() == 1);
  EXPECT_EQ(liste->GetItemByKey(zweite)->GetName(), L"konstruktion");
  EXPECT_EQ(thread.verlauf, "0/2 ");
  // An empty choice leaves the list out altogether instead of handing over an empty one.
  EXPECT_FALSE(Erstelle(Ersteller(workSpace.get(), Mode_Standard, nullptr), beleg, Mandant, Y_Kid_Array())
                   .Has("positionsliste"));
}

TEST_F(Bereitstellung, LeavesOutWhatIsOnlyOffered) {
  Beginne(L"Y_Angebot");
  Y_ArtikelEntry& gitter = AddArtikel(Artikel::Insektenschutz);
  // The accessory is on demand only, as is the last position; the window is optional.
  AddZubehoer(gitter).SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>());
  AddFenster().SetPosArt(std::make_unique<Y_PosTabEntryArtOptional>());
  AddPosition(*beleg, 1, 10).SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>());
  // With all entries asked for, the optional window is listed, but nothing that is on demand. The
  // standard mode below leaves the window out too.
  const Baum positionen = Daten(Mode_AlleEintraege)["positionsliste"];
  EXPECT_EQ(Gliederung(positionen), "artikel()() konstruktion()()");
  // 80 is the price of the screen alone; the accessory on demand does not enter it.
  EXPECT_EQ(positionen[0]["preisuebersicht_position.artikelpreis"].Text(), "80");
  EXPECT_EQ(Gliederung(Daten()["positionsliste"]).find("konstruktion"), std::string::npos);
}

TEST_F(Bereitstellung, StopsWhenTheUserDoes) {
  for (int i = 0; i < 3; ++i) AddArtikel();
  thread.abbruchNach = 2;
  Ersteller ersteller(workSpace.get(), Mode_Kompakt, &thread);
  EXPECT_FALSE(ersteller.DoWork(beleg, Mandant, true));
  // The two articles finished before the stop stay in the data, although DoWork returned false.
  EXPECT_EQ(Baum(*ersteller.GetExchangeData())["positionsliste"].Namen(), "artikel artikel");
}

TEST_F(Bereitstellung, SpreadsSurchargesOverTheUnitsOfAPiece) {
  Y_KonstruktionsEntry& fenster = AddFenster({.breite = 1500, .farbig = true}, 3);  // 400.00 and 50.00 a piece
  // The surcharge for the colour is part of the piece price: 400 + 50 in all three places.
  EXPECT_EQ(Position().Werte("artikelpreis druckeinzelpreis preisuebersicht_position.artikelpreis"), "450 450 450");

  fenster.CreateMengenBearbeiter(false)->SetMengenBasis(Y_AtMengenBasis::Handeingabe());
  // With the quantity entered by hand a piece counts as 2 units. The article price is then for one
  // unit and the overview for the piece, so twice the one must give the other, surcharge included.
  fenster.CreateMengenBearbeiter(false)->SetGesamtMenge(2);
  // Prices are worked out again here; the changed quantity would otherwise stand beside the old
  // price.
  Update(fenster);
  const Baum position = Position();
  EXPECT_EQ(position["menge"].Text(), "2");
  EXPECT_EQ(position["artikelpreis"].Betrag() * 2, position["preisuebersicht_position.artikelpreis"].Betrag());
}

// Four handles in one line, at 12.50
TEST_F(Bereitstellung, HasTheQuantityThatGoesWithThePriceBesideIt) {
  Y_ArtikelEntry& griffe = AddArtikel();
  AddZubehoer(griffe);
  griffe.CreateMengenBearbeiter(true)->SetGesamtMenge(4);
  Update(griffe);
  // 4 · 12.50 = 50 is the price of the whole line, so the printed quantity beside it has to be 1.
  // With 4 the line would read as 200.
  EXPECT_EQ(Position().Werte("druckmenge druckeinzelpreis"), "1 50");
}

TEST_F(Bereitstellung, TheOverviewLeadsToAPriceThatWasTyped) {
  Y_KonstruktionsEntry& fenster = AddFenster({.typ = Technik::Festfeld, .mitRollladen = true});
  bool changed = false;
  // 300 is typed as the sale price, while the article price of the position comes to 400.
  ASSERT_TRUE(fenster.CreatePreisBearbeiter(Mandant, 0)->ChangeVerkaufsPreisTo(Betrag(300), changed));
  Update(fenster);
  const Baum uebersicht = Position()["preisuebersicht_position"];
  Y_Currency preis;
  // The sale price and the two corrections must lead to the 400 without a gap, wherever the
  // difference to the typed price is entered.
  for (const char* stufe : {"vkpreis", "formelkorrekturbetrag", "korrekturbetrag"}) preis += uebersicht[stufe].Betrag();
  EXPECT_EQ(preis, Betrag(400));
  EXPECT_EQ(uebersicht.Werte("grundpreis artikelpreis"), "400 400");
}

// A screen that costs 40.00 is sold at 80.00, with a handle that costs 7.00 and is given away.
TEST_F(Bereitstellung, TheOverviewTakesWhatIsGivenAwayOffTheProfit) {
  IZubehoerEntry& griff = AddZubehoer(AddArtikel(Artikel::Insektenschutz));
  griff.SetPreisBasis(Y_AtArtikelPreisBasis::Handeingabe().Get());
  griff.SetPreisDarstellung(Y_AtZubehoerPreisDarst::Verborgen().Get());
  // The costs are 40 + 7 = 47 and the price stays 80, so the surcharge shrinks from 40 to 33.
  EXPECT_EQ(Position()["preisuebersicht_position"].Werte("selbstkosten selbstkostenzuschlag vkzuschlag vkpreis"),
            "47 33 0 80");
}

TEST_F(Bereitstellung, BuysAWindowWithoutMaterialsOnceAndItsInstallationApart) {
  Y_KonstruktionsEntry& fenster = AddFenster({.typ = Technik::Festfeld});
  // The glass is to be installed by the own staff, which is why it gets a line apart from the
  // frame.
  for (Y_Material* material : fenster.GetTechnikWerte().m_materialListe)
    if (material->IsMaterialGlas()) material->SetMontageArt(Y_AtMontageArt::Eigenmontage());
  // The scheme is applied while the materials are still there. They are removed afterwards, so the
  // lines below have to come from the amounts worked out here.
  ASSERT_TRUE(fenster.ApplyKalkSchema(beleg->GetKalkulationsSchema(), Y_ObjektKalkulationSettings(),
                                      Y_OptimierteKalkulationSettings()));
  fenster.GetTechnikWerte().m_materialListe.RemoveAll();

  const Baum material = Position()["materialliste"];  // 4 m of frame at 10.00, a square metre of glass at 50.00
  ASSERT_EQ(material.Kinder().size(), 2u);
  // One line with quantity 1 and the whole amount, not 4 m at 10.00.
  EXPECT_EQ(material[0].Werte("menge preis"), "1 40");
  EXPECT_EQ(material[1].Werte("menge preis"), "1 50");

  AddFenster({.farbig = true}).GetTechnikWerte().m_materialListe.RemoveAll();  // for 150.00, and the colour for 25.00
  // 150 + 25 = 175 in a single line: the colour is not bought separately.
  EXPECT_EQ(Daten()["positionsliste"][1]["materialliste"][0].Werte("menge preis"), "1 175");
}

TEST_F(BereitstellungImAusland, HasAllAmountsInTheCurrencyThatItNames) {
  AddFenster({.typ = Technik::Festfeld});
  AddArtikel();
  // The same document seen twice: for the own company in euros, and for the business partner in
  // the currency of the foreign scheme.
  const Baum euro = Daten(), dollar = Daten(Mode_Standard, Gp);
  EXPECT_EQ(dollar.Werte("belegisowaehrung belegisosprachcode"), "USD en");
  EXPECT_EQ(dollar["positionsliste"][1]["artikelpreis"].Text(), "13.55");  // 12.50 at 1.0837
  // Material prices and hourly rates keep their decimals when converted, 10 · 1.0837 and 48 ·
  // 1.0837, while the article price is rounded to 13.55.
  EXPECT_EQ(dollar["positionsliste"][0]["materialliste"][0]["preis"].Text(), "10.837");
  EXPECT_EQ(dollar["positionsliste"][0]["zeiten"][0]["stundensatz"].Text(), "52.0176");
  EXPECT_EQ(euro["positionsliste"][0]["zeiten"][0].Werte("stundensatz vorgabezeitminuten arbeitsplatz_nr"), "48 60 10");
}

TEST_F(Bereitstellung, OfCapacityHasAPictureButNoArchives) {
  Y_KonstruktionsEntry& fenster = AddFenster({}, 4);
  auto typ = std::make_unique<Y_TechnikTypenInfo>();
  typ->SetTyp(L"DK");
  fenster.GetKonstruktivWerte().m_technikInfos.AddTail(std::move(typ));
  const auto rot = Y_Picture::CreateFromFile(Y_FileName(L"tests/fuzz/seeds/Picture/red.png"), NoError());
  ASSERT_TRUE(rot &&
              fenster.GetPictureForChange().SetPicture(L"skizze", dynamic_cast<const Y_Pixmap&>(*rot), NoError()));
  // The picture must survive saving and loading. The test goes on with the loaded document, and
  // fenster still refers to the old one.
  beleg = &SpeichereUndLade(*beleg);

  const Baum position = Position(Mode_Kompakt);
  const Y_ArchiveRef bild = position["imagedata"].Wert().GetBlobValue().ToKArchiveSC();
  ASSERT_TRUE(bild);
  // Reading moves the position within an archive, so it works on a copy of the one in the data.
  Y_Archive datei(*bild);
  // The picture went in as PNG and comes out as JPEG, although .png is given as the hint for
  // reading.
  EXPECT_EQ(Y_Picture::CreateFromArchiveRaw(NoError(), L".png", datei)->GetExtension(), L".jpg");
  EXPECT_EQ(position.Werte("stueck universal_picturename"), "4 ");
  EXPECT_EQ(position["technikinfos"][0]["typ"].Text(), "DK");
  // Of the price overview the capacity data keep the two material values and nothing else.
  EXPECT_EQ(position["preisuebersicht_position"].Namen(), "materialwert montagematerialwert");
  for (const char* key : {"technikdaten", "banweisungen", "statistik", "jobsvc_positionstext", "hinweis"})
    EXPECT_FALSE(position.Has(key)) << key;
  EXPECT_FALSE(Position().Has("imagedata"));
}

TEST_F(Bereitstellung, CountsThePiecesThatCanStillBeReserved) {
  IPositionEntry& position = AddPosition(*beleg, 3, 100);
  // Moves one of the three pieces on to procurement. The standard data still count 3, the compact
  // ones the 2 that are left.
  position.SetState(position.GetPosState()->CreateStateAfterMovingToBeschaffung(1));
  EXPECT_EQ(Position()["stueck"].Text(), "3");
  EXPECT_EQ(Position(Mode_Kompakt)["stueck"].Text(), "2");
  Folge(L"Y_BetriebsAuftrag", *beleg, beleg);  // takes these two, which can be reserved anew
  // With all entries asked for, the position stays in the list even when it counts 0 pieces.
  const auto kapazitaet = Mode_Kompakt | Mode_AlleEintraege;
  EXPECT_EQ(Position(kapazitaet)["stueck"].Text(), "0");
  // The two pieces taken over by the production order count again once the mode asks for what can
  // be reserved anew.
  EXPECT_EQ(Position(kapazitaet | Mode_NeuReservierbar)["stueck"].Text(), "2");
}

// Two of four windows are billed when the customer cancels the others.
TEST_F(Bereitstellung, SaysWhatIsStillToBeMadeOfAPositionAndWhatNobodyWants) {
  IPositionEntry& position = AddPosition(*beleg, 4, 100);
  Y_PosUebDataListe zwei;
  // Hands on the first two of the pieces that can be transferred; the other two stay behind for
  // the cancellation.
  zwei.AddTail(Y_PosUebData(position.GetKid(), position.GetUebergebbareStk().First(2)));
  Y_BelegListe geaendert;
  ASSERT_TRUE(Neu(L"Y_Rechnung").UebernehmePositionenAusBeleg(beleg, geaendert, zwei));
  ASSERT_TRUE(beleg->SetStateAfterStornierung());
  // Drops the messages of billing and cancelling, so that the ones found below come from building
  // the data.
  errors.Clear();
  // Nothing is left to be made in this order, so the list is empty and a hint says so.
  EXPECT_EQ(Daten()["positionsliste"].Namen(), "");
  EXPECT_TRUE(errors.Has(L"ERF_HINT_FERTIGUNG_OHNE_POSITION")) << GetMeldungen();
  // With all entries the position comes back with its full 4 pieces, and a different hint tells
  // that discarded ones are among them.
  EXPECT_EQ(Position(Mode_AlleEintraege)["stueck"].Text(), "4");
  EXPECT_TRUE(errors.Has(L"ERF_HINT_VERWORFENE_BESTELLT")) << GetMeldungen();

  beleg = &Folge(L"Y_BetriebsAuftrag", *beleg, beleg);
  errors.Clear();
  // The following production order has the two billed pieces alone, and there is nothing to report
  // about it.
  EXPECT_EQ(Position()["stueck"].Text(), "2");
  EXPECT_EQ(GetMeldungen(), "");
}

TEST_F(Bereitstellung, HasTheRenewedLongText) {
  Y_KonstruktionsEntry& fenster = AddFenster();
  fenster.GetMultiLanguageLangTextForChange().SetText(L"de", Y_LStringW(L"veraltet"), NoError());
  // Marks the entry as changed, so that its text is made anew when the data are built and the
  // outdated one does not get out.
  fenster.SetDirty(IPosTabEntry::CauseMenge);
  const Baum position = Position();
  EXPECT_EQ(position["positionstext"].Text(), "Dreh-Kipp-Fenster|Maße: 1000 x 1000 mm");
  EXPECT_EQ(position["positionstext"].Text(), position["jobsvc_positionstext"].Text());

  Ersteller ersteller(workSpace.get(), Mode_Standard, nullptr);
  // The form has to be set before DoWork. No text scheme is found for this id, so the work fails
  // with an error instead of falling back to another text.
  ersteller.SetBeschaffungsFormular(Y_ID(999));
  EXPECT_FALSE(ersteller.DoWork(beleg, Mandant, true));
  EXPECT_TRUE(HasKey(ersteller.GetError(), L"ERF_ERR_POSTEXTSCHEMA_NOT_FOUND_KEY"));
}

TEST_F(Bereitstellung, OfAProductionOrderLeadsBackToTheMainOrder) {
  Beginne(L"Y_HauptAuftrag");
  // A text line stands ahead of the window, yet the first entry listed has the position number 1.
  AddZeile(L"Y_TextEntry");
  const Y_ID imHauptAuftrag = AddFenster().GetKid();
  const std::string keys = "urbelegposnummer hauptaftposnummer";
  EXPECT_EQ(Position(Mode_AlleEintraege).Werte(keys), "null 1");
  // The main order names itself as main order, but has no document it came from.
  EXPECT_EQ(Daten().Werte("urbelegnr hauptaftnr"), "null B-3");
  EXPECT_FALSE(Daten().Has("qorv_sector"));

  beleg = &Folge(L"Y_Auftrag", *beleg);
  const std::string herkunft = "urbelegnr hauptaftnr qorv_sector";
  EXPECT_EQ(Daten().Werte(herkunft), "B-3 B-3 QORVMODULE_FERTKAPAMAWI");
  EXPECT_EQ(Position().Werte(keys), "1 1");
  // The compact data do without the numbers that lead back.
  EXPECT_EQ(Position(Mode_Kompakt).Werte(keys), "null null");

  // Kept under a name of its own, because beleg moves on and two documents are derived from this
  // order.
  IBeleg& auftrag = *beleg;
  beleg = &Folge(L"Y_BetriebsAuftrag", auftrag, &auftrag);
  // The origin is the document directly before, B-4, while the main order stays B-3 across both
  // steps.
  EXPECT_EQ(Daten().Werte(herkunft), "B-4 B-3 QORVMODULE_FERTKAPAMAWI");
  // The id still is that of the window in the main order, two documents back.
  EXPECT_EQ(Position()["hauptauftrag_posid"].Wert().GetKidValue(), imHauptAuftrag);

  beleg = &Folge(L"Y_Lieferschein", auftrag, &auftrag);
  EXPECT_EQ(Daten().Werte("urbelegnr hauptaftnr"), "B-4 B-3");
}

TEST_F(Bereitstellung, OfAPurchaseOrderEndsEachEntryWithItsMeasures) {
  beleg = &BelegDerArt("AusgehendeBestellung");
  const Baum daten = Erstelle(Ersteller(workSpace.get(), Mode_AlleEintraege, nullptr), beleg, Mandant, Y_ID(4242));
  const Baum position = daten["positionsliste"][0];
  // Purchase price, measures and transfer number belong to a purchase order; times, tour and
  // printed quantity do not.
  EXPECT_TRUE(position.Has("ekpreis") && position.Has("masse") && daten.Has("transfernummer"));
  EXPECT_FALSE(position.Has("zeiten") || position.Has("druckmenge") || daten.Has("tourinfo") ||
               daten.Has("lieferanschrift.gp_nr"));
}

// Two windows at 150.00, and 25.00 each for their colour, which has no line of its own in these data
TEST_F(Bereitstellung, OfAPurchaseOrderHasTheColourInThePriceOfItsWindow) {
  AddFenster({.farbig = true}, 2);
  beleg = &Folge(L"Y_AusgehendeBestellung", *beleg, beleg);
  const Baum daten = Daten();
  // 2 · (150 + 25) = 350. The purchase price already has the 25, so the sum matches the positions
  // listed.
  EXPECT_EQ(daten["pos_belegsumme"].Text() + " " + daten["positionsliste"][0].Werte("stueck ekpreis artikelpreis"),
            "350 2 175 175");
}

TEST_F(Bereitstellung, HasEachRowOfAMeasuredListAsTheEvaluationDataHave) {
  auto daten = Artikel::CreateDaten(Artikel::Fensterbank);
  // Makes the article one that is measured in a table with several rows.
  daten->SetItem(L"posaufmasstab", true);
  Y_ArtikelEntry& bank = Add(Fill<Y_ArtikelEntry>(posTab, *daten));
  for (IMass* mass : bank.GetDaten().m_artikelMenge.GetEinzelMengen()) {
    // Packs its arguments in order into one row: the command first and, for a change, a flag, the
    // index of the row and the value. New rows are added until there are two, since a change needs
    // a row to go to.
    const auto bearbeite = [&](const auto&... zellen) {
      Y_ViewContainer row;
      (row.Add(zellen), ...);
      bool changed = false;
      Verlange(mass->SetVermassungsDaten(row, changed), "a measured row");
    };
    while (mass->GetNbrOfValues() < 2) bearbeite(int(Y_AufmassListenMass::ZeileNeu));
    // Only the width gets values, 800 and 1250 in rows 0 and 1.
    if (!mass->IsBreite()) continue;
    bearbeite(int(Y_AufmassListenMass::ZeileAendern), true, 0, 800.0);
    bearbeite(int(Y_AufmassListenMass::ZeileAendern), true, 1, 1250.0);
  }

  const Baum position = Position();
  EXPECT_EQ(position["postype"].Text() + " " + position["masse"][1].Werte("mass_count mass0 mass1"),
            "vermassungsartikel 2 800 1250");
  // The evaluation data hold the same rows as a nested list, where these data have numbered fields
  // such as mass0 and mass1.
  const Baum ausgewertet = MitTexten<Y_BelegAuswertDatenErsteller>(*beleg)["positionsliste"][0]["masse"][1];
  EXPECT_EQ(ausgewertet.Namen() + " " + ausgewertet["mass_list"][1].Text(), "mass_unit mass_count mass_list 1250");
}

TEST_F(Bereitstellung, TellsTheCapacityPlanningAboutOnePosition) {
  const Y_ID kid = AddArtikel().GetKid();
  Y_PosTabBereitstellungsDatenErsteller ersteller(workSpace.get(), Mode_Standard, nullptr);
  // An id that is not in the table fails with an error. The same object can then be used for a
  // position that exists.
  EXPECT_FALSE(ersteller.DoSpecialWork_GetKapaPosData(posTab, Y_ID(4242)));
  EXPECT_TRUE(HasKey(ersteller.GetError(), L"ERF_ERR_PIS_POSENTRY_NOT_FOUND_KEY"));
  ASSERT_TRUE(ersteller.DoSpecialWork_GetKapaPosData(posTab, kid));
  EXPECT_EQ(Baum(*ersteller.GetExchangeData()).Namen(),
            "version_y_postabbereitstellungsdatenersteller kurzbezeichnung nummer imagedata universal_picturename "
            "positionstext");
}

TEST_F(Bereitstellung, IsCheckedForWhatTheModulesFoundWrong) {
  Y_Error fehler;
  fehler.AddTailErrKey(L"ZU_BREIT");
  Y_TechnikArtikelEntry& antrieb = Add(Fill<Y_TechnikArtikelEntry>(posTab, *TechnikArtikel()));  // without a record
  antrieb.SetTechnikError(fehler);
  // This error sits on the attachment of the window, not on the window itself, and the message
  // below names both.
  AddFenster({.mitRollladen = true}).GetAnbauten().front()->SetTechnikError(fehler);

  Y_BelegBereitstellungsPruefer pruefer(&thread);
  Y_ErrorLog log;
  // Checks the chosen position alone. The drive has an error set but no record, and nothing is
  // logged for it.
  EXPECT_TRUE(pruefer.DoWork(beleg, {antrieb.GetKid()}, log));
  EXPECT_TRUE(log.IsEmpty());
  // Returns true although the log gets an entry, so callers have to look into the log to learn of
  // findings.
  EXPECT_TRUE(pruefer.DoWork(beleg, log));
  EXPECT_EQ(Text(log), "Ergänzung ROLL zu Position 2 (DK)\nZU_BREIT");
  // The first check took one step and the second two. The total is 2 in both, the positions of the
  // document and not the chosen ones.
  EXPECT_EQ(thread.verlauf, "0/2 0/2 1/2 ");
}
}  // namespace
