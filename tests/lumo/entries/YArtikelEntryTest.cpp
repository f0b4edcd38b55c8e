/*
 * Follows articles through a quote: their prices, units, refusals, long texts and grid rows. Most
 * tests add entries to the document of the fixture, change them through the entry or one of its
 * editors, and then compare prices, texts and messages. The expected amounts come from a small
 * stock of articles, such as the handle at 12.50 and the rose at 2.40, so a changed price there
 * shifts many of them. Messages gather either in a log that the test passes in or in the fixture's
 * own, which some tests require to be empty at the end.
 */
#include "EntryFixture.h"
#include "lumo/documents/YAuftrag.h"
#include "lumo/entries/YFreeArtikelEntry.h"
#include "lumo/entries/YFreePositionEntry.h"
#include "lumo/entries/YTextEntry.h"
#include "lumo/entries/YZwSumEntry.h"
#include "lumo/managers/YBelegManager.h"
#include "lumo/managers/YPosTabEntryManager.h"
#include "lumo/measures/YPosTabEntryMenge.h"
#include "lumo/pricebases/YPreisAusPreisTabellenAuswertung.h"
#include "lumo/prices/YPosTabEntryPreis.h"
#include "lumo/subentries/YStueckListEntry.h"
#include "lumo/totalstable/YSumTabZeilenArten.h"
#include "platform/appfw/YMessage.h"
#include "platform/appfw/YTextMarken.h"
#include "platform/calc/YPreisTabelle.h"
#include "platform/screen/YListItem.h"
#include "platform/screen/YResource.h"
#include "platform/trade/YAtPresence.h"

namespace {
using Articles = EntryFixture;

TEST_F(Articles, GoFromAQuoteIntoAnOrder) {
  // The amounts for one piece are 110 for the screen, 28.80 for 1.2 m of sill, 18.90 for the 4.2 m
  // around 1200 x 900 mm, and 37.60 for the handle with its parts. That makes 195.30, twice
  // 390.60, and with 19 percent on top 464.81.
  Y_ArtikelEntry& gitter = AddArtikel(Artikel::Insektenschutz, 2);
  SetMasse(gitter, 1200, 900);
  AddZubehoer(gitter, Artikel::Fensterbank);
  AddZubehoer(gitter, Artikel::Abdichtung);
  const Y_ZubehoerEntry& griff = AddZubehoer(gitter, Artikel::Schlossgriff);
  EXPECT_EQ(Preis(gitter), 110);
  EXPECT_EQ(Preis(griff), 37.60);  // 34.90 + 2 x 0.15 + 2.40
  EXPECT_EQ(Summe(), 390.60);      // 2 x (110 + 1.2 x 24 + 4.2 x 4.50 + 37.60)
  EXPECT_EQ(beleg->GetBelegSumme(Mandant), Betrag(464.81));

  // Summe() reads the document behind beleg, so beleg has to point to the loaded one before the
  // sum is checked again.
  beleg = &SpeichereUndLade(*beleg);
  EXPECT_EQ(Summe(), 390.60);
  const auto& auftrag = SpeichereUndLade(Folge<Y_Auftrag>(*beleg));
  EXPECT_EQ(auftrag.GetBelegSumme(Mandant), Betrag(464.81));
  const IPositionEntry& position = *auftrag.GetPositionsDaten()->pElement(0);
  EXPECT_EQ(LangText(position), L"Insektenschutzrahmen");
  // The third accessory is the handle, which still has its two parts after the way through quote,
  // storage and order.
  EXPECT_EQ(position.GetZubehoerListe()->pElement(2)->GetFolgeZubehoerListe()->Anzahl(), 2);
  EXPECT_EQ(GetMeldungen(), "");
}

TEST_F(Articles, APartsListBecomesTheAccessoriesOfAPosition) {
  // As a position the handle has its screw and its other part one level higher, as accessories.
  // The price for one stays 37.60, so ten cost 376.
  const Y_ArtikelEntry& griff = AddArtikel(Artikel::Schlossgriff, 10);
  ASSERT_EQ(griff.GetZubehoerListe()->Anzahl(), 2);
  EXPECT_EQ(griff.GetZubehoerListe()->pElement(0)->GetArtikelNr(), L"SCHRAUBE");
  EXPECT_EQ(Summe(), 376);
}

TEST_F(Articles, AnAgreedTotalIsNoDiscount) {
  Y_ArtikelEntry& fuge = AddArtikel(Artikel::Abdichtung);  // all of it is installation
  const auto menge = fuge.CreateMengenBearbeiter(true);
  // The quantity has to be one entered by hand before 1000 can be set as the total.
  menge->SetMengenBasis(Y_AtMengenBasis::Handeingabe());
  menge->SetGesamtMenge(1000);
  const auto preis = fuge.CreatePreisBearbeiter(Mandant, 0);
  ASSERT_TRUE(preis->ChangeGesamtPreisTo(75.5, false));  // 0.0755 a metre, which is shown as 0.08
  EXPECT_EQ(preis->GetGpGrundPreisAnteilArtikel(), Betrag(75.5));
  EXPECT_EQ(preis->GetGpMontageGrundPreisAnteilArtikel(), Betrag(75.5));
  // 1000 m at 4.50 would cost 4500, so the agreed 75.50 leaves a correction of -4424.50. It stands
  // in full in the installation share as well, and the discount line of the totals must still show
  // 0.
  EXPECT_EQ(preis->GetGpKorrekturAnteilArtikel(), Betrag(75.5 - 4500));
  EXPECT_EQ(preis->GetGpMontageKorrekturAnteilArtikel(), Betrag(75.5 - 4500));
  Update(fuge);
  ASSERT_TRUE(beleg->AktualisiereAlles());
  EXPECT_EQ(beleg->GetSummenDaten()->FindFirstRabattSummenEntry()->GetZuschlagBetrag(Mandant), Betrag(0));
}

TEST_F(Articles, SayWhyTheirMasterDataAreRefused) {
  const struct {
    Y_LStringW key;
    std::optional<Y_LStringW> value;  // none: it is missing
    bool ok;
    Y_LStringW message;
  } cases[] = {
      {L"vk_presence", Y_AtPresence::Deleted().Get(), false, L"ERF_ERR_ARTIKEL_DELETET"},
      {L"vk_presence", Y_AtPresence::InTrashCan().Get(), true, L"ERF_ERR_ARTIKEL_INTRASHCAN"},
      {L"kid_vkartikel", {}, false, L"YAPPFW_ERR_MISSING_XVALUE"},
      {L"kid_einheit", {}, false, L"ERF_ERR_ARTIKELMENGE_INIT_FAILED"},
      {L"preisbasis", {}, true, L"YAPPFW_ERR_MISSING_XVALUE_SET_TO_DEFAULT"},
      {L"textbasis", L"TEXTBASIS_VON_MORGEN", true, L"YAPPFW_ERR_MISSING_XVALUE_SET_TO_DEFAULT"},
      {L"stueck", L"viele", false, {}},
      {L"stueck", L"2000000000", false, L"LUMO_ERR_KEINE_STUECKZAHL"},
  };
  for (const auto& c : cases) {
    // Fresh data for each case, so that one change does not carry over into the next.
    const auto daten = Artikel::CreateDaten(Artikel::Griff);
    if (c.value) daten->SetItem(c.key, *c.value);
    else daten->ExtractItemAlive(c.key);
    Y_ErrorLog log;
    EXPECT_EQ(Make<Y_ArtikelEntry>(posTab)->SetPosTabEntryData(*daten, log), c.ok) << c.key.ToUtf8();
    // Accepted data leave exactly one warning, refused data at least one error.
    EXPECT_TRUE(c.ok ? log.GetNbrOfWarnings() == 1 : log.GetNbrOfErrors() > 0) << c.key.ToUtf8() << Text(log);
    EXPECT_TRUE(c.message.IsEmpty() || Has(log, c.message)) << c.key.ToUtf8() << Text(log);
  }
}

// The rose now costs 3.00, has another name and belongs to the doors.
std::unique_ptr<Y_ExchangeItemClass> CreateNeueRosette() {
  auto daten = Artikel::CreateDaten(Artikel::Rosette);
  Y_MultiLanguageRTFText text;
  text.SetText(L"de", Y_LStringW(L"Rosette rund"), NoError());
  // The old text is taken out before a new sequence of the same name is added.
  daten->ExtractItemAlive(L"vk_langtext");
  text.ToExchangeItem(&daten->AddNew<Y_ExchangeItemSequence>(L"vk_langtext"));
  daten->GetItemClass(L"artikeleinzelpreis")->SetItem(L"vkpreis", Y_Currency(3, 0));
  daten->SetItem(L"kid_warengruppe", Stammdaten::Tueren);
  daten->SetItem(L"textbasis", L"");  // keeps the entry's own
  return daten;
}

// The two updates share the work. The evaluation brings the price of 3.00 and leaves the group
// alone; the assignment brings group and text and leaves the purchase price alone. Position,
// accessory and parts list line have to behave alike.
TEST_F(Articles, ANewEvaluationRenewsThePriceAnAssignmentUpdateGroupsAndTexts) {
  Y_ArtikelEntry& position = AddArtikel(Artikel::Rosette);
  Y_ZubehoerEntry& zubehoer = AddZubehoer(position, Artikel::Rosette);
  const auto zeile = Fill<Y_StueckListEntry>(&zubehoer, Artikel::Rosette);
  for (IPosTabEntry* entry : std::initializer_list<IPosTabEntry*>{&position, &zubehoer, zeile.get()}) {
    SCOPED_TRACE(entry->ClassName().ToUtf8());
    Y_ErrorLog log;
    ASSERT_TRUE(entry->UpdateAuswertungsDaten(CreateNeueRosette().get(), log)) << Text(log);
    EXPECT_EQ(Preis(*entry), 3);
    EXPECT_EQ(entry->GetWarenGruppe(), Stammdaten::Zubehoer);
    // Kept to show that the assignment update below does not touch it; being above 0, it cannot
    // pass merely by being missing.
    const Y_Currency einkauf = entry->GetArtikelPreis().GetAuswerteBasis()->GetUrEkPreis();
    EXPECT_GT(einkauf, Betrag(0));
    ASSERT_TRUE(entry->UpdateZuordnungsDaten(CreateNeueRosette().get(), {}, {}, log)) << Text(log);
    EXPECT_EQ(entry->GetWarenGruppe(), Stammdaten::Tueren);
    EXPECT_EQ(entry->GetArtikelPreis().GetAuswerteBasis()->GetUrEkPreis(), einkauf);
    // The new text is in the data by now, but the entry has to renew its long text before it can
    // be read.
    ASSERT_TRUE(entry->AktualisiereLangText());
    EXPECT_EQ(LangText(*entry), L"Rosette rund");
  }
}

TEST_F(Articles, SayThatTheirNewPriceIsThatOfAnotherUnit) {
  Y_ArtikelEntry& griff = AddArtikel(Artikel::Griff);
  const auto daten = Artikel::CreateDaten(Artikel::Griff);
  Y_ErrorLog log;
  // With the unit unchanged nothing is reported, so the hint below comes from the new unit alone.
  ASSERT_TRUE(griff.UpdateAuswertungsDaten(daten.get(), log) && log.IsEmpty()) << Text(log);
  daten->SetItem(L"kid_einheit", Stammdaten::Meter);
  ASSERT_TRUE(griff.UpdateAuswertungsDaten(daten.get(), log));
  EXPECT_TRUE(Has(log, L"LUMO_HINT_PREIS_JE_ANDERE_EINHEIT")) << Text(log);
}

// It is that of one metre: 1200 mm at 20.00 would cost 24,000.00.
TEST_F(Articles, KeepTheUnitOfTheirTypedPrice) {
  const auto daten = Artikel::CreateDaten(Artikel::Fensterbank);
  // With the master prices at 0, the typed price is the one that counts.
  for (const auto& preis : Y_String_Array{L"listenpreis", L"ekpreis", L"vkpreis"})
    daten->GetItemClass(L"artikeleinzelpreis")->SetItem(preis, Betrag(0));
  Y_ArtikelEntry& bank = Add(Fill<Y_ArtikelEntry>(posTab, *daten));
  SetMasse(bank, 1200);
  bool changed = false;
  ASSERT_TRUE(bank.CreatePreisBearbeiter(Mandant, 0)->ChangeArtikelPreisTo(Betrag(20), changed));
  daten->SetItem(L"kid_einheit", Stammdaten::Millimeter);
  Y_ErrorLog log;
  ASSERT_TRUE(bank.UpdateAuswertungsDaten(daten.get(), log)) << Text(log);
  EXPECT_TRUE(Has(log, L"LUMO_HINT_PREIS_JE_ANDERE_EINHEIT")) << Text(log);
  // 1200 mm are 1.2 m, at the typed 20.00 a metre.
  EXPECT_EQ(Summe(), 24);
}

// Whoever chooses another basis for a line that was received in millimetres gets the price of a metre.
TEST_F(Articles, CostTheSameInAnotherUnitByEachPriceBasis) {
  const auto gesendet = Artikel::CreateDaten(Artikel::Fensterbank);
  gesendet->SetItem(L"kid_einheit", Stammdaten::Millimeter);
  // 0.02 a millimetre is 20.00 a metre, which differs from the 24.00 a metre in the article's own
  // data. So the checks below can tell a converted price from a newly fetched one.
  for (const auto& preis : Y_String_Array{L"listenpreis", L"ekpreis", L"vkpreis"})
    gesendet->GetItemClass(L"artikeleinzelpreis")->SetItem(preis, Betrag(0.02));
  Y_ArtikelEntry& bank = Add(Fill<Y_ArtikelEntry>(posTab, *gesendet));
  Y_ErrorLog log;
  ASSERT_TRUE(bank.UpdateZuordnungsDaten(Artikel::CreateDaten(Artikel::Fensterbank).get(), {}, {}, log)) << Text(log);
  EXPECT_EQ(bank.GetArtikelPreis().GetAuswerteBasis()->GetLPreis(), Betrag(20));
  // Choosing a basis afresh must start from the converted prices as well, not from those that were
  // sent for a millimetre.
  for (const auto& basis : {Y_AtArtikelPreisBasis::VKPreis(), Y_AtArtikelPreisBasis::EKPreis()}) {
    ASSERT_TRUE(bank.SetPreisBasis(basis.Get())) << GetMeldungen();
    EXPECT_EQ(bank.GetDaten().m_artikelPreis.GetArtikelPreis(Mandant), Betrag(20)) << basis.Get().ToUtf8();
  }
}

// Work at the site stays that, or the report names too little for the installation.
TEST_F(Articles, AreForTheInstallationInAnotherUnitToo) {
  // The sent data keep their purchase price of 2.00 but name millimetres as the unit, so going
  // back to metres multiplies it by 1000.
  const auto gesendet = Artikel::CreateDaten(Artikel::Abdichtung);
  gesendet->SetItem(L"kid_einheit", Stammdaten::Millimeter);
  Y_ArtikelEntry& fuge = Add(Fill<Y_ArtikelEntry>(posTab, *gesendet));
  Y_ErrorLog log;
  ASSERT_TRUE(fuge.UpdateZuordnungsDaten(Artikel::CreateDaten(Artikel::Abdichtung).get(), {}, {}, log)) << Text(log);
  const Y_ArtikelPreis& preis = fuge.GetArtikelPreis();
  EXPECT_EQ(preis.GetKosten(Mandant, Y_PreisKomponente::EinkaufsPreis), Betrag(2000));
  // The installation share equals the whole purchase price, as this article is entirely work at
  // the site.
  EXPECT_EQ(preis.GetKosten(Mandant, Y_PreisKomponente::MontageEinkaufsPreis), Betrag(2000));
}

// 1,200 mm at the price of a metre would cost 28,800.00.
TEST_F(Articles, AreNotTakenInAnotherUnitWhenTheirPriceCannotFollow) {
  Y_ArtikelEntry& bank = AddArtikel(Artikel::Fensterbank);
  const auto daten = Artikel::CreateDaten(Artikel::Fensterbank);
  daten->SetItem(L"kid_einheit", Stammdaten::Millimeter);
  // Without an evaluation there is no price to convert, so the update has to fail with an error
  // instead of changing the unit alone.
  bank.GetDaten().m_artikelPreis.SetAuswerteBasis(nullptr);
  Y_ErrorLog log;
  EXPECT_FALSE(bank.UpdateZuordnungsDaten(daten.get(), {}, {}, log));
  EXPECT_EQ(log.GetNbrOfErrors(), 1) << Text(log);
  EXPECT_TRUE(Has(log, L"ERF_ERR_PREISBASIS_MISSING")) << Text(log);
}

TEST_F(Articles, AnAssignmentUpdateMayFindThemPricedInAnotherWay) {
  Y_ArtikelEntry& gitter = AddArtikel(Artikel::Insektenschutz);  // from a table
  Y_ErrorLog log;
  const auto daten = Artikel::CreateDaten(Artikel::Insektenschutz), griff = Artikel::CreateDaten(Artikel::Griff);
  for (const Y_LStringW& key : Y_String_Array{L"artikelart", L"artikeleinzelpreis"})
    daten->SetItem(griff->ExtractItemAlive(key));
  ASSERT_TRUE(gitter.UpdateZuordnungsDaten(daten.get(), {}, {}, log)) << Text(log);
  // The assignment leaves the table price of 80 in force. The single price of the handle, 12.50,
  // counts once the basis is changed.
  EXPECT_EQ(Preis(gitter), 80);
  ASSERT_TRUE(gitter.SetPreisBasis(Y_AtArtikelPreisBasis::Handeingabe().Get())) << GetMeldungen();
  EXPECT_EQ(Preis(gitter), 12.5);
}

// Both updates bring the data of another article, and its group is taken over. Number, price and
// text of the free article have to stay, whether its price is entered by hand or rests on the
// sales price.
TEST_F(Articles, AFreeArticleKeepsWhatTheUserTyped) {
  for (const auto& basis : {Y_AtArtikelPreisBasis::Handeingabe(), Y_AtArtikelPreisBasis::VKPreis()}) {
    IPositionEntry& position = AddPosition(*beleg, 1, 50);
    bool changed = false;
    ASSERT_TRUE(position.SetPreisBasis(basis.Get()));
    ASSERT_TRUE(position.GetDaten().m_artikelPreis.ChangeVerkaufsPreisTo(Mandant, Betrag(77), changed));
    position.SetArtikelNr(L"MEIN");
    Y_ErrorLog log;
    ASSERT_TRUE(position.UpdateAuswertungsDaten(CreateNeueRosette().get(), log));
    ASSERT_TRUE(position.UpdateZuordnungsDaten(CreateNeueRosette().get(), {}, {}, log)) << Text(log);
    EXPECT_EQ(position.GetWarenGruppe(), Stammdaten::Tueren);
    EXPECT_EQ(position.GetArtikelNr(), L"MEIN");
    EXPECT_EQ(Preis(position), 77);
    EXPECT_EQ(LangText(position), L"Sonderteil nach Zeichnung");
  }
}

// Two handles at 12.50 make 25 and five roses at 2.40 make 12. The line of text between them does
// not start a new sum, and the subtotals are not counted again in the total of 37.
TEST_F(Articles, SubtotalsAddUpWhatStandsSinceTheLastOne) {
  AddArtikel(Artikel::Griff, 2);
  const auto& erste = Add(Make<Y_ZwSumEntry>(posTab));
  Add(Make<Y_TextEntry>(posTab));
  AddArtikel(Artikel::Rosette, 5);
  const auto& zweite = Add(Make<Y_ZwSumEntry>(posTab));
  EXPECT_EQ(Preis(erste), 25);
  EXPECT_EQ(Preis(zweite), 12);
  EXPECT_EQ(Summe(), 37);
}

TEST_F(Articles, OfferOnlyTheBasesThatKindAndDocumentAllow) {
  const Y_ArtikelEntry& artikel = AddArtikel(Artikel::Griff);
  const IPositionEntry& frei = AddPosition(*beleg, 1, 5);
  // The same list is passed on from call to call, and the count falls from 2 to 1, so it has to be
  // filled anew and not extended.
  Y_ListItemList liste;
  EXPECT_TRUE(Y_PosTabEntryManager::GetTextBasisListe(liste, &artikel) && liste.Anzahl() == 2);
  EXPECT_TRUE(Y_PosTabEntryManager::GetTextBasisListe(liste, &frei) && liste.Anzahl() == 1);
  EXPECT_TRUE(Y_PosTabEntryManager::GetPreisBasisListe(liste, &artikel) && liste.Anzahl() == 4);
  // In this mode the four price bases of the article shrink to one.
  posTab->SetStaticMode(Y_PosTab::BestellMode);
  EXPECT_TRUE(Y_PosTabEntryManager::GetPreisBasisListe(liste, &artikel) && liste.Anzahl() == 1);
}

TEST_F(Articles, AnAssignmentUpdateMayBringANewPriceBasis) {
  Y_ArtikelEntry& rosette = AddArtikel(Artikel::Rosette);
  const auto daten = Artikel::CreateDaten(Artikel::Rosette);
  daten->SetItem(L"preisbasis", Y_AtArtikelPreisBasis::EKPreis().Get());
  Y_ErrorLog log;
  // Unlike the assignment updates above, this one passes a state as its second argument, and the
  // price basis from the data is taken over: the rose goes to its purchase price of 1.10.
  ASSERT_TRUE(rosette.UpdateZuordnungsDaten(daten.get(), Y_MultiState(0x80), {}, log)) << Text(log);
  EXPECT_EQ(Preis(rosette), 1.10);
}

TEST_F(Articles, ThatAreFittedAtTheSiteCostTheSameButAsInstallation) {
  Y_ArtikelEntry& griff = AddArtikel(Artikel::Griff);
  // The second round also shows that the share of 7.00 is withdrawn again, while the sum stays at
  // 12.50 in both.
  for (const auto& [art, montage] :
       {std::pair(Y_AtMontageArt::Eigenmontage(), 7.0), {Y_AtMontageArt::InFertigung(), 0.0}}) {
    ASSERT_TRUE(griff.SetMontageArt(art)) << GetMeldungen();
    EXPECT_EQ(
        griff.CreatePreisBearbeiter(Mandant, Y_PosTabEntryPreis::MontageAnteilLevel())->GetMontageEkPreis().GetValue(),
        Betrag(montage));
    EXPECT_EQ(Summe(), 12.50);
  }
}

TEST_F(Articles, CanBePricedOutsideAnyDocument) {
  // Takes a temporary entry, which lives until the end of the calling expression. The entries get
  // an id and a currency instead of an owner, and 3 pieces of quantity 1 at 2.40 make 7.20.
  const auto bepreise = [](IPositionEntry&& position) {
    bool changed = false;
    position.SetStueck(3);
    position.GetDaten().m_artikelMenge.SetHandeingabeMenge(1);
    EXPECT_TRUE(position.CreatePreisBearbeiter(Mandant, 0)->ChangeVerkaufsPreisTo(Betrag(2.40), changed));
    return position.GetAuszuweisendenGesamtPreis(Mandant);
  };
  const Y_LStringW euro = L"EUR";
  EXPECT_EQ(bepreise(Y_ArtikelEntry(Y_ID(1), euro)), Betrag(7.20));
  EXPECT_EQ(bepreise(Y_FreeArtikelEntry(Y_ID(1), euro)), Betrag(7.20));
  EXPECT_EQ(bepreise(Y_FreePositionEntry(Y_ID(1), euro)), Betrag(7.20));
  EXPECT_EQ(bepreise(Y_SumZubehoerEntry(Y_ID(1), euro)), Betrag(7.20));
}

// ---- The long text

struct LongText : EntryFixture {
  // The customer is abroad, so that the tests have to do with German and English.
  LongText() : EntryFixture(Ausland) {}
  // Saves the same marks for articles and accessories and then starts a new quote. Call it before
  // adding entries, because beleg and posTab point to the new quote afterwards.
  void SetFormular(const Y_String_Array& marken) {
    Y_Error error;
    for (const Y_LStringW& key :
         {Y_PositionsTextMarken::GetKeyForArtikelForm(), Y_PositionsTextMarken::GetKeyForZubehoerForm()})
      Verlange(Stammdaten::SavePosTextFormular(key, marken, error), "form");
    beleg = &Neu(L"Y_Angebot");
    posTab = beleg->GetPositionsDaten();
  }
};

TEST_F(LongText, IsTheFormInBothLanguagesAndFollowsTheEntry) {
  // The three marks give one line each: the text of the article, the text of its price table and
  // the note.
  SetFormular({L"POSTEXT_VKARTIKELLANGTEXT\\RTF", L"POSTEXT_PREISTABELLENLANGTEXT\\RTF", L"VKX_NOTIZ\\RTF"});
  Y_ArtikelEntry& gitter = AddArtikel(Artikel::Insektenschutz);
  gitter.SetNotiz(L"EG", L"\n");
  EXPECT_EQ(LangText(gitter, L"en"), L"Insect screen\nGrey mesh\nEG");

  // Entering by hand freezes the text with EG, so the note OG does not show until the form is
  // chosen again.
  ASSERT_TRUE(gitter.SetTextBasis(Y_AtTextBasis::Handeingabe().Get()));
  gitter.SetNotiz(L"OG", L"\n");
  EXPECT_EQ(LangText(gitter), L"Insektenschutzrahmen\nGewebe grau\nEG");
  ASSERT_TRUE(gitter.SetTextBasis(Y_AtTextBasis::Formular().Get()));
  EXPECT_EQ(LangText(gitter), L"Insektenschutzrahmen\nGewebe grau\nOG");

  Artikel::SetzeMasse(gitter, {.breite = 900, .hoehe = 900});
  // The other table is set on a copy of the evaluation, which then replaces the entry's own; the
  // middle line of the text has to follow the new table.
  auto basis = gitter.GetArtikelPreis().GetAuswerteBasis()->CreateCopy(nullptr);
  auto& andere = dynamic_cast<Y_PreisAusPreisTabellenAuswertung&>(*basis);
  const Y_PreisTabelle fenster = Artikel::CreateFensterTabelle();
  ASSERT_TRUE(andere.SetPreisTabelle(&fenster) && andere.SetPreisTabFormelUntranslated(Artikel::FensterAusfuehrung) &&
              gitter.CreatePreisBearbeiter(Mandant, 0)->UpdateAuswerteBasis(std::move(basis), true));
  EXPECT_EQ(LangText(gitter), L"Insektenschutzrahmen\nKunststoff weiß\nOG");
  EXPECT_EQ(gitter.GetAuszuweisendenEinzelPreis(Mandant), Betrag(300));
  EXPECT_EQ(GetMeldungen(), "");
}

TEST_F(LongText, ThatNobodyHasTranslatedIsNamedWithItsLine) {
  // The form has just one mark and the article has just a German text, so in English nothing is
  // left and the message has to name the position by its number.
  SetFormular({L"POSTEXT_VKARTIKELLANGTEXT\\RTF"});
  const auto daten = Artikel::CreateDaten(Artikel::Griff);
  Y_MultiLanguageRTFText deutsch;
  deutsch.SetText(L"de", L"Fenstergriff", NoError());
  daten->ExtractItemAlive(L"vk_langtext");
  deutsch.ToExchangeItem(&daten->AddNew<Y_ExchangeItemSequence>(L"vk_langtext"));
  EXPECT_EQ(LangText(Add(Fill<Y_ArtikelEntry>(posTab, *daten)), L"en"), L"");
  EXPECT_NE(GetMeldungen().find("Position GRIFF"), std::string::npos) << GetMeldungen();
}

TEST_F(LongText, ThatIsTakenOverByHandIsThatOfTheEntryAsItStands) {
  SetFormular({L"POSTEXT_VKARTIKELLANGTEXT\\RTF", L"VKX_NOTIZ\\RTF"});
  Y_ArtikelEntry& griff = AddArtikel(Artikel::Griff);
  // The text is not read between the new note and the change of basis, so the text taken over must
  // already include OG.
  griff.SetNotiz(L"OG", L"\n");
  ASSERT_TRUE(griff.SetTextBasis(Y_AtTextBasis::Handeingabe().Get()));
  EXPECT_EQ(LangText(griff, L"en"), L"Window handle, white\nOG");
}

TEST_F(LongText, TypedInOneLanguageFollowsTheEntryInTheOther) {
  SetFormular({L"POSTEXT_VKARTIKELLANGTEXT\\RTF", L"VKX_NOTIZ\\RTF"});
  Y_ArtikelEntry& griff = AddArtikel(Artikel::Griff);
  // Types a text for one view and changes the note afterwards, which shows whether a text still
  // follows the entry. It returns nothing because ASSERT_TRUE can leave only a function without a
  // result.
  const auto tippe = [&](const Y_LStringW& eigener, Y_LumoAnsicht ansicht, const Y_LStringW& danach) {
    IRTFStream text;
    text.SetText(eigener);
    ASSERT_TRUE(griff.SetLangText(text, ansicht));
    griff.SetNotiz(danach, L"\n");
  };
  ASSERT_TRUE(griff.SetTextBasis(Y_AtTextBasis::Handeingabe().Get()));
  // The view Mandant writes the German text. English has not been typed yet and still takes up the
  // note OG.
  tippe(L"Wie besprochen", Mandant, L"OG");
  EXPECT_EQ(LangText(griff), L"Wie besprochen");
  EXPECT_EQ(LangText(griff, L"en"), L"Window handle, white\nOG");
  // The view Gp writes the English text. From now on the note DG appears in neither language.
  tippe(L"As agreed", Gp, L"DG");
  EXPECT_EQ(LangText(griff), L"Wie besprochen");
  EXPECT_EQ(LangText(griff, L"en"), L"As agreed");
}

TEST_F(LongText, GetsTheLanguageOfANewCustomerAndKeepsWhatWasTyped) {
  SetFormular({L"POSTEXT_VKARTIKELLANGTEXT\\RTF", L"VKX_NOTIZ\\RTF"});
  Y_ArtikelEntry& griff = AddArtikel(Artikel::Griff);
  griff.SetNotiz(L"EG", L"\n");
  IRTFStream text;
  text.SetText(L"Wie besprochen");
  ASSERT_TRUE(griff.SetLangText(text, Mandant));
  // Leaves the entry with its German text alone, as if the customer had needed no other language,
  // and returns the same entry so that it can be used within a call.
  const auto nurDeutsch = [&]() -> Y_ArtikelEntry& {
    Y_String_Set deutsch;
    deutsch.Add(L"de");
    griff.GetMultiLanguageLangTextForChange().RemainLanguages(deutsch);
    return griff;
  };
  // The missing English is built from the form, although the German text was typed and has to
  // stay.
  EXPECT_EQ(LangText(nurDeutsch(), L"en"), L"Window handle, white\nEG");
  EXPECT_EQ(LangText(griff), L"Wie besprochen");

  // Also by hand, while only one language was typed; the new customer may be that of a copy.
  ASSERT_TRUE(griff.SetTextBasis(Y_AtTextBasis::Handeingabe().Get()) && griff.SetLangText(text, Mandant));
  // The original is reduced to German before it is copied, so copy and original each have to build
  // the English text for themselves.
  auto kopie = Y_BelegManager::CreatePositionsKopie(posTab, &nurDeutsch());
  EXPECT_EQ(LangText(*kopie, L"en"), L"Window handle, white\nEG");
  EXPECT_EQ(LangText(griff, L"en"), L"Window handle, white\nEG");
  EXPECT_EQ(LangText(griff), L"Wie besprochen");
}

TEST_F(LongText, SaysWhatTheEntryIsByNowAlsoInALanguageThatNobodyReadMeanwhile) {
  SetFormular({L"VKX_NOTIZ\\RTF"});
  Y_ArtikelEntry& griff = AddArtikel(Artikel::Griff);
  // Gives the document a customer from another region, which decides whether English is needed
  // besides German.
  const auto zieheNach = [&](const Y_ID& region) {
    return vorgang->SetGpData(CreatePartnerDaten(Kunde, L"K-100", region), NoError());
  };
  griff.SetNotiz(L"EG", L"\n");
  // Reading it here matters: the English text now exists with EG and is out of date once the note
  // changes while the customer is a domestic one.
  EXPECT_EQ(LangText(griff, L"en"), L"EG");
  ASSERT_TRUE(zieheNach(Stammdaten::Inland));
  griff.SetNotiz(L"OG", L"\n");
  EXPECT_EQ(LangText(griff), L"OG");
  ASSERT_TRUE(zieheNach(Ausland));
  EXPECT_EQ(LangText(griff, L"en"), L"OG");

  // By hand in between
  const Y_AtTextBasis formular = griff.GetTextBasis();
  ASSERT_TRUE(griff.SetTextBasis(Y_AtTextBasis::Handeingabe().Get()) && zieheNach(Stammdaten::Inland));
  // Changed while the text is entered by hand and English is not needed; after both are undone the
  // English text must still say DG.
  griff.SetNotiz(L"DG", L"\n");
  ASSERT_TRUE(griff.SetTextBasis(formular.Get()) && zieheNach(Ausland));
  EXPECT_EQ(LangText(griff, L"en"), L"DG");
}

TEST_F(LongText, OfAPriceTableComesFromTheTableWhenTheModuleSendsNone) {
  SetFormular({L"POSTEXT_PREISTABELLENLANGTEXT\\RTF"});
  Y_ArtikelEntry& gitter = AddArtikel(Artikel::Insektenschutz);
  const auto daten = Artikel::CreateDaten(Artikel::Insektenschutz);
  // Takes the text out of the data altogether, so that it has to come from the stored price table.
  daten->GetItemClass(L"artikelpreistabelle")->ExtractItemAlive(L"preistabellenlangtext");
  Y_ErrorLog log;
  ASSERT_TRUE(gitter.UpdateAuswertungsDaten(daten.get(), log)) << Text(log);
  EXPECT_EQ(LangText(gitter, L"en"), L"Grey mesh");

  const auto ohneText = Artikel::CreateDaten(Artikel::Insektenschutz);
  ohneText->GetItemClass(L"artikelpreistabelle")->ExtractItemAlive(L"preistabellenlangtext");
  // A new accessory with the position as its owner. It is filled directly and not added, to show
  // that first filling does the same as an update.
  Y_ZubehoerEntry zubehoer(Y_KidFactory::GetNewKid(), &gitter);
  ASSERT_TRUE(zubehoer.SetPosTabEntryData(*ohneText, log)) << Text(log);
  EXPECT_EQ(LangText(zubehoer, L"en"), L"Grey mesh");

  const auto stumm = Artikel::CreateDaten(Artikel::Insektenschutz);  // its table has no texts
  stumm->GetItemClass(L"artikelpreistabelle")
      ->SetItem(std::make_unique<Y_ExchangeItemSequence>(L"preistabellenlangtext"));
  Y_ZubehoerEntry ohne(Y_KidFactory::GetNewKid(), &gitter);
  ASSERT_TRUE(ohne.SetPosTabEntryData(*stumm, log)) << Text(log);
  EXPECT_EQ(LangText(ohne, L"en"), L"");
  EXPECT_EQ(GetMeldungen(), "") << "nothing is missing";
}

TEST_F(LongText, WithoutAFormIsThatOfTheArticle) {
  // A copy of the stored schema; taking its forms away has no effect until it is saved.
  IPosTextSchema schema = *YGetStdPosTextSchemaServer().GetEntry(Stammdaten::PosTexte);
  schema.SetFormulare({});
  ASSERT_TRUE(YGetStdPosTextSchemaServer().Save(schema, NoError()));
  posTab = Neu(L"Y_Angebot").GetPositionsDaten();
  Y_ArtikelEntry& griff = AddArtikel(Artikel::Griff);
  // The missing form is reported when the article is added. The entry then stands at entry by
  // hand, cannot be switched to the form, and has the article's own text.
  EXPECT_TRUE(errors.Has(L"ERF_ERR_POSTEXTFORMULAR_NOT_FOUND"));
  EXPECT_FALSE(griff.SetTextBasis(Y_AtTextBasis::Formular().Get()));
  EXPECT_TRUE(griff.GetTextBasis().IstHandeingabe());
  EXPECT_EQ(LangText(griff, L"en"), L"Window handle, white");
}

// ---- The grid

struct Grid : EntryFixture {
  // Builds a row as the grid returns it: pieces in cell 10, quantity in 16 and price in 18. The
  // cell before each of these holds true, here 9, 15 and 17, and the others hold false.
  static Y_ViewContainer EditedRow(int stueck, double menge, double preis) {
    Y_ViewContainer row({}, VcDataMandant);
    const std::map<int, Y_ViewValue> edited{{10, stueck}, {16, menge}, {18, Betrag(preis)}};
    for (int cell = 0; cell < 23; ++cell)
      row.Add(edited.contains(cell) ? edited.at(cell) : Y_ViewValue(edited.contains(cell + 1)));
    return row;
  }
  void Answer(bool yes) {
    // Answers each question of the list with the same choice. The choice is captured by value
    // because the function outlives this call.
    posTab->SetMessageOutput([yes](Y_Message& message) {
      message.SetAntwort(yes ? Y_Message::AntwortJa : Y_Message::AntwortNein);
      return true;
    });
  }
};

TEST_F(Grid, ShowsTheRowsThatTheModesAskFor) {
  Y_ArtikelEntry& position = AddArtikel(Artikel::Griff, 2);
  AddZubehoer(position, Artikel::Schlossgriff);
  AddZubehoer(position, Artikel::Rosette).SetInternesZubhoer(true);  // which offsets it
  const struct {
    std::uint32_t modes;
    int rows;
    double gesamt;
  } cases[] = {{0, 1, 29.80},
               {Y_PosTab::ShowZubehoer, 4, 29.80},
               {Y_PosTab::ShowZubehoer | Y_PosTab::ShowInterne, 5, 29.80},
               {Y_PosTab::ShowZubehoer | Y_PosTab::ShowNurPositionen, 1, 105}};
  for (const auto& c : cases) {
    Y_ViewContainerSequenz rows(VcDataMandant);
    posTab->SetModes(c.modes);
    ASSERT_TRUE(position.ToViewContainer(rows));
    EXPECT_EQ(rows.Anzahl(), c.rows) << c.modes;
    EXPECT_EQ(rows.pElement(0)->ValueAt<Y_Currency>(31), Betrag(c.gesamt)) << c.modes;
    EXPECT_EQ(rows.pElement(0)->ValueAt<bool>(0), c.modes == 0);  // changed since it was last shown
    EXPECT_EQ(rows.pElement(0)->ValueAt<Y_LStringW>(14), L"LUMOINFO_ER.BMP");
  }
}

TEST_F(Grid, ATypedQuantityReplacesAComputedOneOnlyIfTheUserAgrees) {
  Y_ArtikelEntry& bank = AddArtikel(Artikel::Fensterbank);
  SetMasse(bank, 1500);
  // No comes first, while the quantity is still computed: 3 x 1.5 m x 20 = 90. After a yes the
  // typed 2 replaces it, and 3 x 2 x 20 = 120.
  for (const bool yes : {false, true}) {
    Answer(yes);
    Y_ViewContainer row = EditedRow(3, 2, 20);
    ASSERT_TRUE(bank.FromViewContainer(row));
    Update(bank);
    EXPECT_EQ(bank.GetMengenBasis().IsHandEingabe(), yes);
    EXPECT_EQ(Summe(), yes ? 120 : 90);
  }
}

TEST_F(Grid, APriceThatComesBackAsItWasShownIsNoNewOne) {
  Y_ArtikelEntry& griffe = AddArtikel();
  griffe.CreateMengenBearbeiter(true)->SetGesamtMenge(1000);
  ASSERT_TRUE(griffe.CreatePreisBearbeiter(Mandant, 0)->ChangeGesamtPreisTo(75, false));
  // The grid shows the price of 0.075 as 0.08. If that were taken as a new price, 1000 pieces
  // would cost 80 instead of 75.
  Y_ViewContainer row = EditedRow(1, 1000, 0.08);  // 0.075 each
  ASSERT_TRUE(griffe.FromViewContainer(row));
  Update(griffe);
  EXPECT_EQ(Summe(), 75);

  IPositionEntry& frei = AddZeile(L"Y_FreePositionEntry");  // its discount stays beside a new price
  bool changed = false;
  const auto preis = frei.CreatePreisBearbeiter(Mandant, 0);
  ASSERT_TRUE(preis->ChangeVerkaufsPreisTo(Betrag(100), changed) && preis->ChangeRabattProzentExternTo(10.0, changed));
  // 90 is what 100 less 10 percent already shows. Taken as a new price before discount, it would
  // end at 81.
  Y_ViewContainer freie = EditedRow(1, 1, 90);
  ASSERT_TRUE(frei.FromViewContainer(freie));
  Update(frei);
  EXPECT_EQ(Summe(), 75 + 90);
}

TEST_F(Grid, SaysWhyItRefusesAnInput) {
  Y_ArtikelEntry& bank = AddArtikel(Artikel::Fensterbank);  // whose quantity is computed, and nobody takes questions
  SetMasse(bank, 1500);
  Y_ZubehoerEntry& griff = AddZubehoer(bank);
  Y_ViewContainer menge = EditedRow(1, 2, 24);
  // The call succeeds even though the quantity is refused, so the refusal can be seen only in the
  // messages.
  ASSERT_TRUE(bank.FromViewContainer(menge));
  EXPECT_TRUE(errors.Has(L"LUMO_ERR_FRAGE_OHNE_ANTWORT"));
  Y_ViewContainer barcode = EditedRow(1, 3.4e17, 12.5);  // the line would be free
  ASSERT_TRUE(griff.FromViewContainer(barcode));
  EXPECT_TRUE(errors.Has(L"ERF_ERR_KEIN_BETRAG"));
  for (const auto& darstellung : {Y_AtZubehoerPreisDarst::Verborgen(), Y_AtZubehoerPreisDarst::Unterdrueckt()}) {
    // Cleared so that the second round has to produce a message of its own.
    errors.Clear();
    griff.SetPreisDarstellung(darstellung.Get());
    Y_ViewContainer preis = EditedRow(1, 1, 77);
    ASSERT_TRUE(griff.FromViewContainer(preis));
    EXPECT_TRUE(errors.Has(L"ERR_LUMO_GESAMTPREIS_AENDERN")) << darstellung.Get().ToUtf8();
  }
  errors.Clear();
  auto& summe = static_cast<Y_SumZubehoerEntry&>(AddZeile(L"Y_SumZubehoerEntry"));  // of what is given away
  Y_ViewContainer preis = EditedRow(1, 1, 77);
  // The sum takes over from its model that the price is not shown, so a price typed there is
  // refused in the same way.
  ASSERT_TRUE(summe.SetRefZubehoerTo(&griff) && summe.FromViewContainer(preis));
  EXPECT_TRUE(errors.Has(L"ERR_LUMO_GESAMTPREIS_AENDERN"));
  // None of the refused inputs left a trace: 1.5 m of sill at 24.00 is all that counts.
  EXPECT_EQ(Summe(), 36);
}
}  // namespace
