/*
 * Prices panes from a table of widths and heights along two paths that must agree. One evaluation
 * knows the table by name and asks a service for each size; the other is loaded from an old
 * archive, holds its own copy and looks up by itself. The fixture plays the service with its
 * member tabelle, so a change to that table shows in the next answer, but not in a copy made
 * before. Scheibe supplies sizes and square metres, and Lade runs one load and leaves its outcome
 * in the shared members preise and error.
 */
#include "lumo/pricebases/YPreisAusPreisTabellenAuswertung.h"

#include <gtest/gtest.h>

#include "lumo/measures/Masse.h"
#include "lumo/measures/YArtikelMenge.h"
#include "lumo/measures/YAufmassListenMass.h"
#include "lumo/measures/YEinzelMass.h"
#include "lumo/pricebases/YEinkaufsPreisBasis.h"
#include "lumo/pricebases/YHandeingabePreisBasis.h"
#include "lumo/pricebases/YKalkPreisBasis.h"
#include "lumo/pricebases/YPreisAusEinzelPreisAuswertung.h"
#include "lumo/pricebases/YTeilKalkPreisBasis.h"
#include "lumo/pricebases/YVerkaufsPreisBasis.h"
#include "platform/core/YMultiState.h"
#include "platform/core/YValidator.h"
#include "platform/trade/YGeldServer.h"
#include "platform/trade/YMenge.h"
#include "support/RecordingErrorHandler.h"
#include "support/TestEntry.h"
#include "support/TestServices.h"
#include "support/TestStammdaten.h"

namespace {
// A pane that is sold by the square metre, at least half of one.
class Scheibe : public TestEntry {
 public:
  // One width and one height give a pane with two single sizes. Other counts give lists, whose
  // entries are paired by position: {500, 1000} with {600, 1200} means 500 x 600 and 1000 x 1200,
  // and the shorter list leaves a pane without that size.
  Scheibe(const Y_Real_Array<double>& breiten, const Y_Real_Array<double>& hoehen) {
    // Points at a member of this same object, so the pane has to stay alive and in place while a
    // price is worked out for it.
    artikelMenge = &m_menge;
    artikelNr = L"ISO";
    Y_MassListe& masse = m_menge.GetEinzelMengen();
    masse.RemoveAll();
    if (breiten.Anzahl() == 1 && hoehen.Anzahl() == 1) {
      masse.AddTail(NewMass<Y_EinzelMassBreite>(breiten[0]));
      masse.AddTail(NewMass<Y_EinzelMassHoehe>(hoehen[0]));
    } else {
      masse.AddTail(NewListe<Y_AufmassListenMassBreite>(breiten));
      masse.AddTail(NewListe<Y_AufmassListenMassHoehe>(hoehen));
    }
    m_menge.SetMindestMengenSupport(true);
    m_menge.SetMengenBasis(Y_AtMengenBasis::TeilMengen());
    Y_ExchangeItemClass artikel(L"artikel");
    // The minimum comes in as an item, as article data does. With it a pane of 600 x 400 mm counts
    // as 0.5 and not as 0.24 m².
    artikel.AddItem(L"mindestmenge", 0.5);
    m_menge.UpdateZuordnungsDaten(&artikel, Y_MultiState(), NoError());
    // The sizes went straight into the list through a reference, so the quantity is marked as
    // changed after the last setting and before its total is asked for.
    m_menge.SetDirty(nullptr);
  }
  bool istMontage = false;
  bool IsMontageArtikel() const override { return istMontage; }
  double GetQuadratmeter() const { return m_menge.GetGesamtMenge(Y_ArtikelMenge::OriginalEinheit).GetValue(); }

 private:
  Y_ArtikelMenge m_menge{L"m²", L"ARTMASSE_BRE+HOE", false};
};

class PreisTabellenAuswertung : public testing::Test {
 protected:
  PreisTabellenAuswertung() {
    LoadTexte();
    tabelle.SetKurzBez(L"ISOLIERGLAS");
    Y_PreisDBSchema schema;
    // A rate that can be recognised later, when name and schema are read from a stored table.
    schema.SetVarKostenSatz(20);
    tabelle.SetSchema(schema);
    // The raster values are upper limits. A size takes the first one that is not smaller: 600 wide
    // falls under 1000, and 1001 falls under none and has no price.
    tabelle.SetRaster({500, 1000}, {600, 1200});
    tabelle.AddMarke(L"KLAR", {});
    // Each entry is width index, height index and purchase price. List price (10 more) and sales
    // price (double) differ from it in each cell, so taking the wrong one of the three shows in
    // the amount.
    for (const auto& [breite, hoehe, ek] : {std::tuple(0, 0, 85), {1, 0, 80}, {0, 1, 78}, {1, 1, 70}})
      tabelle.SetPreis(0, breite, hoehe, {Y_Currency(ek + 10, 0), Y_Currency(ek, 0), Y_Currency(ek * 2, 0)});
    // This does not make the evaluation look up by itself: it still asks the service for each
    // size. The one that holds a table comes from MitTabelle.
    auswertung.SetPreisTabelle(&tabelle);
    auswertung.SetPreisTabFormelUntranslated(L"KLAR");
    // The handler reads tabelle at the time of the call, so a test may rename the table or change
    // its prices after this point.
    services.Set(L"stocksvc", L"$preistab_preis",
                 [this](const Y_ExchangeItemClass& anfrage, Y_ServiceResult& result, Y_Error& fehler) {
                   return Antworte(anfrage, result, fehler);
                 });
  }
  // As the module that keeps the tables
  bool Antworte(const Y_ExchangeItemClass& anfrage, Y_ServiceResult& result, Y_Error& fehler) const {
    // An unknown name is an error and returns false, while a size outside the table below is a
    // valid answer that merely lacks the prices. The evaluation has to turn both into a failed
    // load.
    if (anfrage.GetItemValue(L"key")->GetStringValue() != tabelle.GetKurzBez()) {
      fehler.AddTailError(L"unbekannte Tabelle");
      return false;
    }
    Y_Menge breite, hoehe;
    breite.FromExchangeItem(anfrage.GetItem(L"zugriffsbreite"));
    hoehe.FromExchangeItem(anfrage.GetItem(L"zugriffshoehe"));
    // The formula needs the table because KLAR is one of its marks: 1.1 * KLAR in a cell of 85
    // gives 93.50.
    Y_PreisTabellenFormel formel(&tabelle);
    formel.SetFormel(anfrage.GetItemValue(L"preistabformel")->GetStringValue());
    Y_PreisTabellenLookUpResult zelle;
    Y_TabellenPreisValue preis;
    result.answer = std::make_unique<Y_ExchangeItemClass>(L"preis");
    if (!tabelle.LookUp(breite, hoehe, zelle) || !zelle.GetFormelResult(formel, preis)) return true;  // without prices
    result.answer->AddItem(L"lppreis", preis.ListenPreis);
    result.answer->AddItem(L"ekpreis", preis.EkPreis);
    result.answer->AddItem(L"vkpreis", preis.VkPreis);
    return true;
  }
  // The same evaluation as old documents have it: with the table in it.
  std::unique_ptr<Y_PreisAusPreisTabellenAuswertung> MitTabelle() {
    // Writes the old layout by hand in the order it is read: version 1, the table, the formula.
    // Both are taken as they stand at the moment of the call, so set the formula of auswertung
    // first; later changes to tabelle do not reach the copy.
    Y_Archive archive;
    archive.StoreUByte(1);
    tabelle.StoreToArchive(archive);
    auswertung.GetPreisTabFormelUntranslated().GetValue().StoreToArchive(archive);
    archive.Reset();
    auto alte = std::make_unique<Y_PreisAusPreisTabellenAuswertung>(euro);
    alte->LoadFromArchive(archive);
    EXPECT_TRUE(alte->GetPreisTabelle());
    return alte;
  }
  // Clears the messages first, so that HatMeldung finds only those of the latest load. The prices
  // in preise are replaced by each load and not added to, which is why one entry is expected after
  // several loads.
  bool Lade(IAuswerteBasis& basis, const IPosTabEntry& entry) {
    error.ClearErrors();
    Y_FremdSystemPreise fremd;
    double verschnitt = 0;
    return basis.LoadKalkPreisBasisData(&entry, preise, fremd, verschnitt, error);
  }
  bool HatMeldung(const std::string& text) const { return error.ToString().ToUtf8().find(text) != std::string::npos; }

  TestStammdaten stammdaten;
  RecordingErrorHandler handler;
  TestServices services;
  // Members are initialised in the order of their declaration, so this has to stand before tabelle
  // and auswertung, which are built with it.
  const Y_Waehrung* const euro = &YGetWaehrungsServer().GetEntry(Stammdaten::Euro)->GetWert();
  Y_PreisTabelle tabelle{euro};
  Y_PreisAusPreisTabellenAuswertung auswertung{euro};
  Y_MaterialPreise preise;
  Y_Error error;
};

// The real size picks the cell, and the minimum only affects the quantity. 600 x 400 takes the
// price of 80 for 1000 x 600, and half a square metre of it costs 40.
TEST_F(PreisTabellenAuswertung, PricesPanesByTheSquareMetre) {
  const struct {
    double breite, hoehe;
    Y_LStringW formel;
    double quadratmeter;
    // The second number of an amount counts ten-thousandths, so {93, 5000} is 93.50.
    Y_Currency preis, gesamt;
  } faelle[] = {{1000, 1200, L"KLAR", 1.2, {70, 0}, {84, 0}},
                {600, 400, L"KLAR", 0.5, {80, 0}, {40, 0}},               // 0.24 m² count as half a square metre
                {500, 600, L"1.1 * KLAR", 0.5, {93, 5000}, {46, 7500}}};  // 0.30 m²; price 85 and a tenth
  for (const auto& fall : faelle) {
    const Scheibe scheibe({fall.breite}, {fall.hoehe});
    EXPECT_DOUBLE_EQ(scheibe.GetQuadratmeter(), fall.quadratmeter);
    auswertung.SetPreisTabFormelUntranslated(fall.formel);
    // Made anew in each round, because the copy takes over the formula that was just set.
    const auto mitTabelle = MitTabelle();
    for (IAuswerteBasis* basis : std::initializer_list<IAuswerteBasis*>{&auswertung, mitTabelle.get()}) {
      EXPECT_TRUE(Lade(*basis, scheibe)) << error.ToString().ToUtf8();
      ASSERT_EQ(preise.Anzahl(), 1);
      EXPECT_EQ(preise[0].Preis(), fall.preis);
      EXPECT_EQ(basis->GetUrEkPreis(), fall.preis);
      // The evaluation gives a price per square metre, so the total needs the quantity: 93.50
      // times 0.5 is 46.75.
      EXPECT_EQ(Y_Currency::FromDouble(preise[0].Preis().ToDouble() * scheibe.GetQuadratmeter(), 2), fall.gesamt);
    }
  }
}

TEST_F(PreisTabellenAuswertung, AddsUpThePricesOfMeasuredSizes) {
  const Scheibe scheiben({500, 1000}, {600, 1200});
  const auto mitTabelle = MitTabelle();
  for (IAuswerteBasis* basis : std::initializer_list<IAuswerteBasis*>{&auswertung, mitTabelle.get()}) {
    EXPECT_TRUE(Lade(*basis, scheiben)) << error.ToString().ToUtf8();
    EXPECT_EQ(basis->GetUrEkPreis(), Y_Currency(155, 0));  // 85 + 70
  }
  // Both evaluations have run, but the one with its own table asks nobody. The two calls come from
  // the other one.
  ASSERT_EQ(services.calls.size(), 2u);  // one for each size
  const Y_ExchangeItemClass& anfrage = *services.calls[0].request->GetExchangeItemClass();
  EXPECT_EQ(anfrage.GetItemValue(L"vk_artikelnummer")->GetStringValue(), L"ISO");
}

TEST_F(PreisTabellenAuswertung, SaysWhatIsMissingAndNeverCallsZeroAPrice) {
  // zuBreit lies one millimetre beyond the last raster value. ohneHoehe has two widths and one
  // height, so its second pane has no height.
  const Scheibe scheibe({1000}, {1200}), zuBreit({1001}, {600}), ohneHoehe({500, 600}, {600});
  const auto mitTabelle = MitTabelle();
  EXPECT_FALSE(Lade(*mitTabelle, zuBreit));
  EXPECT_TRUE(HatMeldung("ISOLIERGLAS") && HatMeldung("1001")) << error.ToString().ToUtf8();
  EXPECT_FALSE(Lade(auswertung, zuBreit));  // the module answers without prices
  EXPECT_TRUE(HatMeldung("ISOLIERGLAS") && HatMeldung("ekpreis")) << error.ToString().ToUtf8();
  EXPECT_FALSE(Lade(auswertung, ohneHoehe));
  EXPECT_TRUE(HatMeldung("Höhe")) << error.ToString().ToUtf8();
  // The table has no mark of this name, so the size is found but the formula has no result.
  mitTabelle->SetPreisTabFormelUntranslated(L"MATT");
  EXPECT_FALSE(Lade(*mitTabelle, scheibe));
  EXPECT_TRUE(HatMeldung("MATT")) << error.ToString().ToUtf8();

  Y_ExchangeItemClass import(L"import");
  // An import without table name and formula is refused. With both it is accepted even if no such
  // table exists; that comes out at the first look-up, and the message must then carry the
  // service's own reason.
  EXPECT_FALSE(auswertung.SetAuswerteBasisDatenByImported(&import, error));
  import.AddItem(L"preistab_nr", L"GIBTSNICHT");
  import.AddItem(L"preistab_formel", L"KLAR");
  EXPECT_TRUE(auswertung.SetAuswerteBasisDatenByImported(&import, error));
  EXPECT_FALSE(Lade(auswertung, scheibe));
  EXPECT_TRUE(HatMeldung("GIBTSNICHT") && HatMeldung("unbekannte Tabelle")) << error.ToString().ToUtf8();

  // Takes the place of the fixture's handler. The call itself succeeds here and the refusal lies
  // inside the answer, as service_result false with the reason under service_errors. Whoever looks
  // only at the return value loses that reason.
  services.Set(L"stocksvc", L"$preistab_preis", [](const Y_ExchangeItemClass&, Y_ServiceResult& result, Y_Error&) {
    Y_Error grund;
    grund.AddTailError(L"Tabelle gesperrt");
    result.answer = std::make_unique<Y_ExchangeItemClass>(L"preis");
    result.answer->AddItem(L"service_result", false);
    grund.ErrorItemListe()[0].ToExchangeItem(
        &result.answer->AddNew<Y_ExchangeItemSequence>(L"service_errors").AddNew<Y_ExchangeItemClass>(L"error"));
    return true;
  });
  EXPECT_FALSE(Lade(auswertung, scheibe));
  EXPECT_TRUE(HatMeldung("Tabelle gesperrt")) << error.ToString().ToUtf8();
}

TEST_F(PreisTabellenAuswertung, ALookUpThatFailsLeavesTheOldPriceStanding) {
  Y_EinkaufsPreisBasis einkauf(euro);
  Y_HandeingabePreisBasis handeingabe(euro);
  Y_VerkaufsPreisBasis verkauf(euro);
  Y_ArtikelKalkPreisBasis kalk(euro);
  Y_KonstruktionsKalkPreisBasis konstruktion(euro);
  Y_ArtikelTeilKalkPreisBasis teilKalk(euro);
  for (IPreisBasis* basis :
       std::initializer_list<IPreisBasis*>{&einkauf, &handeingabe, &verkauf, &kalk, &konstruktion, &teilKalk}) {
    SCOPED_TRACE(basis->ClassName().ToUtf8());
    Scheibe scheibe({1000}, {1200}), zuBreit({1001}, {1200});
    // All six price bases share auswertung, which comes out of a failed look-up of the round
    // before. This update therefore also shows that a failure does not spoil the next one.
    EXPECT_TRUE(basis->UpdatePreisBasisDatenFromAuswertBasis(&scheibe, IPreisBasis::NeueAuswertung, &auswertung));
    EXPECT_EQ(basis->GetEkPreis(), Y_Currency(70, 0));
    EXPECT_FALSE(basis->HasError());
    const Y_Currency vkPreis = basis->GetVkPreis();
    // 1001 is too wide, so there is no new price. Purchase and sales price must both stay, and the
    // basis must show an error; a zero in their place would look like a real price.
    basis->UpdatePreisBasisDatenFromAuswertBasis(&zuBreit, IPreisBasis::KeepVkPreis, &auswertung);
    EXPECT_EQ(basis->GetEkPreis(), Y_Currency(70, 0));
    EXPECT_EQ(basis->GetVkPreis(), vkPreis);
    EXPECT_TRUE(basis->HasError());
  }
}

TEST_F(PreisTabellenAuswertung, AllOfAnInstallationArticleIsInstallation) {
  Scheibe scheibe({1000}, {1200});
  scheibe.istMontage = true;
  // The table knows nothing of installation. The entry's answer alone turns the whole 70 into the
  // installation part.
  EXPECT_TRUE(Lade(auswertung, scheibe));
  EXPECT_EQ(preise[0].MontagePreis(), Y_Currency(70, 0));
}

// Old documents hold a copy of their table, which would win over the new name.
TEST_F(PreisTabellenAuswertung, ANewTableTakesThePlaceOfAnOldCopy) {
  const auto alte = MitTabelle();
  // Changed after the copy was made: panes 1200 high now cost 99, while the copy still says 70 for
  // 1000 x 1200. The price at the end therefore tells which table was asked.
  for (int breite = 0; breite < 2; ++breite) tabelle.SetPreis(0, breite, 1, {{}, Y_Currency(99, 0), {}});
  tabelle.SetKurzBez(L"ISOLIERGLAS 2");
  Y_ExchangeItemClass artikel(L"artikel");
  artikel.AddItem(L"preistabelle", L"ISOLIERGLAS 2");
  artikel.AddItem(L"preistabellenformel", L"1,5 * KLAR +");
  // The formula ends in an operator and is refused, and the new name has to be refused with it.
  // Otherwise the old formula would be applied to the new table.
  EXPECT_FALSE(alte->UpdateAuswerteBasisDaten(nullptr, &artikel, error));  // half of it would be a wrong price
  EXPECT_EQ(alte->GetPreisTabKurzBez(), Y_LStringW(L"ISOLIERGLAS"));
  artikel.SetItem(L"preistabellenformel", L"KLAR");
  EXPECT_TRUE(alte->UpdateAuswerteBasisDaten(nullptr, &artikel, error));
  EXPECT_TRUE(Lade(*alte, Scheibe({1000}, {1200}))) << error.ToString().ToUtf8();
  EXPECT_EQ(alte->GetUrEkPreis(), Y_Currency(99, 0));
}

TEST_F(PreisTabellenAuswertung, TakesNameAndSchemaFromTheTableInMasterData) {
  auto archive = std::make_unique<Y_Archive>();
  tabelle.StoreToArchive(*archive);
  Y_ExchangeItemClass satz(L"service_data");
  satz.AddItem(L"basis_artikelnummer", L"4711");
  auto& artikel = satz.AddNew<Y_ExchangeItemClass>(L"artikelpreistabelle");
  artikel.AddItem(L"preistabelle_preistab_as_blob", X_Blob(Y_ArchiveRef(std::move(archive))));
  artikel.AddItem(L"verschnittsatz", 7.0);
  // Both ways of taking over master data must give the same result. They keep name, schema and
  // waste rate, but no copy of the table.
  for (const bool zuordnung : {false, true}) {
    Y_PreisAusPreisTabellenAuswertung neu(euro);
    EXPECT_TRUE(zuordnung ? neu.UpdateZuordnungsDaten(&artikel, error) : neu.SetAuswerteBasisDaten(&artikel, error));
    EXPECT_EQ(neu.GetPreisTabKurzBez(), Y_LStringW(L"ISOLIERGLAS"));
    EXPECT_EQ(neu.GetPreisDbSchema().GetVarKostenSatz(), 20);
    EXPECT_EQ(neu.GetVerschnittSatz(), 7);
    EXPECT_FALSE(neu.GetPreisTabelle());
    // In satz the table lies one level down, under artikelpreistabelle; artikel is that level
    // itself. Both forms have to be understood.
    for (const Y_ExchangeItemClass* erneuert : {&satz, &artikel}) {  // an article; a construction
      Y_PreisAusPreisTabellenAuswertung alte(euro);
      EXPECT_TRUE(alte.UpdateAuswerteBasisDaten(nullptr, erneuert, error));  // finds the same table
      EXPECT_EQ(alte.GetPreisTabKurzBez(), Y_LStringW(L"ISOLIERGLAS"));
    }
  }
  // This archive ends after the version byte, so no table can be read from it. The refusal must
  // leave the name that was there before.
  auto kaputt = std::make_unique<Y_Archive>();
  kaputt->StoreUByte(1);
  artikel.SetItem(L"preistabelle_preistab_as_blob", X_Blob(Y_ArchiveRef(std::move(kaputt))));
  EXPECT_FALSE(auswertung.SetAuswerteBasisDaten(&artikel, error));
  EXPECT_EQ(auswertung.GetPreisTabKurzBez(), Y_LStringW(L"ISOLIERGLAS"));
}

// The surcharge of a variant is in no table: as a unit price it stays what it is.
TEST_F(PreisTabellenAuswertung, SurchargesSurviveAsUnitPrices) {
  Y_PreisAusPreisTabellenAuswertung variante(euro);
  variante.CopyFrom(&auswertung);
  // Both need a price before the difference can be formed: 70 for auswertung and 85 for variante,
  // so the surcharge is 15. Each evaluation keeps its own, as preise holds only the later one.
  EXPECT_TRUE(Lade(auswertung, Scheibe({1000}, {1200})) && Lade(variante, Scheibe({500}, {600})));
  EXPECT_TRUE(auswertung.SetAufpreisAuswerteBasisDaten(&variante, error));
  const auto aufpreis = auswertung.ChangePreisBasisToPreisAusEinzelPreis();
  // A new look-up would bring back 70. The unit price has to return the 15 whatever the size.
  EXPECT_TRUE(Lade(*aufpreis, Scheibe({1000}, {1200})));
  EXPECT_EQ(preise[0].Preis(), Y_Currency(15, 0));
}

TEST_F(PreisTabellenAuswertung, ChecksWhatItNeedsForALookUp) {
  const auto mitTabelle = MitTabelle();
  // The messages are not cleared between the checks. They pile up in the order of the calls, and
  // the comparison at the end relies on that order.
  EXPECT_TRUE(auswertung.CheckAuswerteBasis(error) && mitTabelle->CheckAuswerteBasis(error));
  EXPECT_FALSE(Y_PreisAusPreisTabellenAuswertung(euro).CheckAuswerteBasis(error));
  EXPECT_FALSE(auswertung.SetPreisTabFormel(L"1,5 * KLAR +"));
  EXPECT_TRUE(auswertung.SetPreisTabFormel(L"1,5 * KLAR"));  // as German users write it
  // The formula is kept with a decimal point and shown with a comma, so input and output have to
  // be translated in opposite directions.
  EXPECT_EQ(auswertung.GetPreisTabFormelUntranslated(), Y_LStringW(L"1.5 * KLAR"));
  EXPECT_EQ(auswertung.GetPreisTabFormel(), Y_LStringW(L"1,5 * KLAR"));
  mitTabelle->SetPreisTabFormelUntranslated(L"MATT");
  EXPECT_FALSE(mitTabelle->CheckAuswerteBasis(error));
  auswertung.SetPreisTabFormelUntranslated({});
  EXPECT_FALSE(auswertung.CheckAuswerteBasis(error));
  std::vector<Y_LStringW> keys;
  for (const Y_ErrorItem& item : error.ErrorItemListe())
    if (item.GetLevel() == 0) keys.push_back(item.GetKey());
  EXPECT_EQ(keys, (std::vector<Y_LStringW>{L"ERF_ERR_PREISTAB_ASSIGNMENT_MISSING", L"ERF_ERR_PREISTABFORMEL_INVALID",
                                           L"ERF_ERR_PREISTABFORMEL_MISSING"}));
}
}  // namespace
