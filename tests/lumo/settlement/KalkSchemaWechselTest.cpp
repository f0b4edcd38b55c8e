// Another calculation scheme prices anew whatever is calculated, on each level. Nothing else touches an agreed price.
#include "lumo/checkers/YLumoSettings.h"
#include "lumo/entries/YArtikelEntry.h"
#include "lumo/evaluation/YPosTabAuswertungsAktualisierer.h"
#include "lumo/managers/YBelegManager.h"
#include "lumo/prices/YPosTabEntryPreis.h"
#include "lumo/production/YPosTabEntryZeit.h"
#include "lumo/production/YPosTabMatPreisRechnerMaterialErmittler.h"
#include "lumo/subentries/YTechnikZubehoerEntry.h"
#include "lumo/subentries/YZubehoerEntry.h"
#include "support/TestTechnik.h"
#include "support/TestVariante.h"

namespace {
using Item = Y_ExchangeItemClass;

// Fixture for a quote whose prices depend on one percentage, the overhead on material. Tests
// change it through the quote, so the positions already in posTab are priced again by the change
// itself, and then read the share that belongs to one line alone.
class KalkSchemaWechsel : public TestTechnik {
 protected:
  // Ten percent is in force before a test adds its first line, so material at 40.00 starts out at
  // 44.00.
  KalkSchemaWechsel() { SetGemeinkosten(10); }
  // Builds a fresh scheme holding just a short name and the overhead, and hands it to the quote.
  // Because it goes through ChangeKalkulationsSchemaTo rather than into the quote's data, existing
  // lines react. Calling it again with the same percentage is a case of its own: typed prices
  // outlast that.
  void SetGemeinkosten(double prozent) {
    Y_KalkSchema schema;
    schema.SetKurzBez(L"GMK");
    schema.SetMaterialGMKGesamt(prozent);
    Verlange(angebot.ChangeKalkulationsSchemaTo(schema, nullptr), "changing the scheme");
  }
  // The price basis decides which of the two prices counts. Calculated at 10 percent the handle
  // costs 7.00 * 1.10 = 7.70, while by its list price it costs 12.50 whatever the overhead is.
  static std::unique_ptr<Item> Griff(const Y_AtArtikelPreisBasis& basis) {  // bought for 7.00, listed at 12.50
    auto daten = Artikel::CreateDaten(Artikel::Griff);
    daten->SetItem(L"preisbasis", basis.Get());
    return daten;
  }
  // Window data with a shutter whose material comes to 40.00, so the shutter costs 44.00 at 10
  // percent and 48.00 at 20. The window around it keeps its list price.
  static std::unique_ptr<Item> MitKalkuliertemRollladen() {
    auto daten = Technik::CreateDaten({.mitRollladen = true});
    KalkuliereRollladen(*daten, 40);
    return daten;
  }
  // The price of one piece of this line alone, in the company's own view. Accessories and
  // attachments are lines of their own and have to be asked separately; for a variant it is what
  // it costs beyond its window.
  static double Eigen(const IPosTabEntry& entry) { return entry.GetEigenAnteilEinzelPreis(Mandant).ToDouble(); }
  // Adds up the working minutes of the single times of a line. The quantity does not enter, so two
  // lines are comparable whatever their number of pieces.
  static double Minuten(const IPosTabEntry& entry) {
    double minuten = 0;
    for (const Y_EinzelZeit& zeit : entry.GetArtikelZeit().GetEinzelZeiten())
      minuten += zeit.GetVorgabeZeit().GetArbeitsMinuten();
    return minuten;
  }
};

// Each round adds an article and an accessory with the same price basis, because both levels have
// to react alike.
TEST_F(KalkSchemaWechsel, ACalculatedArticleFollowsAndAListedOneStays) {
  // Basis, then the price at 10 percent and the price at 20. Just the first basis uses the cost of
  // 7.00, so 7.70 becomes 8.40; the other two stay at the list price.
  const std::tuple<Y_AtArtikelPreisBasis, double, double> faelle[] = {
      {Y_AtArtikelPreisBasis::Kalkulation(), 7.70, 8.40},
      {Y_AtArtikelPreisBasis::VKPreisTeilKalk(), 12.50, 12.50},
      {Y_AtArtikelPreisBasis::VKPreis(), 12.50, 12.50}};
  for (const auto& [basis, vorher, nachher] : faelle) {
    SCOPED_TRACE(basis.Get().ToUtf8());
    // The round before has left 20 percent behind. Without going back to 10 the new lines would
    // start at 8.40 and the first comparison would fail.
    SetGemeinkosten(10);
    ASSERT_TRUE(posTab->AddTail(Fuelle<Y_ArtikelEntry>(posTab, Griff(basis))));
    IPositionEntry& position = *posTab->pLast();
    const auto& zubehoer = AddZubehoer<Y_ZubehoerEntry>(position, Griff(basis));
    EXPECT_EQ(std::pair(Eigen(position), Eigen(zubehoer)), std::pair(vorher, vorher));
    SetGemeinkosten(20);
    EXPECT_EQ(std::pair(Eigen(position), Eigen(zubehoer)), std::pair(nachher, nachher));
  }
  // The two calculated lines of the first round went down to 7.70 and up again in both later
  // rounds. They end at 8.40 each, beside four listed lines at 12.50, which makes 66.80.
  EXPECT_EQ(angebot.GetBelegPositionsSumme(Mandant), Betrag(2 * 8.40 + 4 * 12.50));
}

// Copies a calculated quote into one that has no scheme. Prices already calculated are carried
// over, but nothing can be calculated anew, and the copied line shows this as an error of its own.
TEST_F(KalkSchemaWechsel, WhoHasNoSchemePaysWhatWasCalculatedAndTheLineSaysSo) {
  ASSERT_TRUE(posTab->AddTail(Fuelle<Y_ArtikelEntry>(posTab, Griff(Y_AtArtikelPreisBasis::Kalkulation()))));
  const Y_KonstruktionsEntry& tuer = Fenster({.typ = Technik::Haustuer});
  // Emptied before the second quote is made, so that one finds no scheme in its process. The lines
  // of the first were calculated earlier and keep their prices.
  vorgang->SetKalkulationsSchema({});
  IBeleg& anderes = Neu<Y_Angebot>();
  ASSERT_TRUE(anderes.KopiereAllePositionenAusVorgBeleg(&angebot, {}) && anderes.AktualisiereAlles());
  IPositionEntry& kopie = *anderes.GetPositionsDaten()->pFirst();
  EXPECT_EQ(Eigen(kopie), 7.70) << "and not 7.00, its cost";
  // The line carries the error while the collected messages stay empty: copying and refreshing
  // must not report a missing scheme for each line.
  EXPECT_TRUE(kopie.GetCauseInValid().HasError() && errors.IsEmpty()) << GetMeldungen();
  auto& hoehere = dynamic_cast<Y_KonstruktionsEntry&>(*anderes.GetPositionsDaten()->pLast());
  // Evaluating the door at other measures needs a calculation and therefore fails. The failure is
  // the return value and an entry in the log, not a message in errors.
  EXPECT_FALSE(Y_PosTabAuswertungsAktualisierer(1, nullptr).DoWork(&hoehere, 1000, 2300, log));
  EXPECT_TRUE(errors.IsEmpty()) << "the log says so once" << Protokoll();
  // Typing an hour is what makes the missing scheme a real message, since here a user expects the
  // price to move.
  ASSERT_TRUE(kopie.CreateZeitenBearbeiter()->AddTail(tuer.GetArtikelZeit().GetEinzelZeiten().front()));
  EXPECT_TRUE(errors.Has(L"ERF_ERR_KALKSCHEMA_MISSING")) << "the price does not follow the hours that are typed";
}

// An agreed price is tied to its line and not to the place of the line. Splitting, moving and
// copying leave it alone, and a changed scheme is what ends it.
TEST_F(KalkSchemaWechsel, AnAgreedPriceHoldsWhereverItsLineGoesUntilThen) {
  Y_KonstruktionsEntry& tuer = Fenster({.typ = Technik::Haustuer}, 2);
  // Forty is the material of the motor, so it would be 44.00 by calculation until 50.00 is typed
  // for it below.
  auto& motor = AddZubehoer<Y_TechnikZubehoerEntry>(tuer, TechnikArtikel(40));
  bool changed = false;
  ASSERT_TRUE(tuer.CreatePreisBearbeiter(Mandant, 0)->ChangeArtikelPreisTo(Betrag(900), changed) &&
              motor.CreatePreisBearbeiter(Mandant, 0)->ChangeVerkaufsPreisTo(Betrag(50), changed));
  // Refreshes everything before reading, so a price that would be lost by an update shows up in
  // the sum. Two doors at 900.00 with a motor at 50.00 each make 1900.00.
  const auto summe = [](IBeleg& beleg) {
    beleg.AktualisiereAlles();
    return beleg.GetBelegPositionsSumme(Mandant).ToDouble();
  };
  ASSERT_EQ(summe(angebot), 1900);

  Y_Error error;
  // One of the two doors moves to a new line, and each line then counts 900.00 + 50.00 once. The
  // split does not append the new line itself; the test does that.
  ASSERT_TRUE(posTab->AddTail(Y_BelegManager::SplittPosition(posTab, &tuer, 1, error))) << Protokoll();
  EXPECT_EQ(summe(angebot), 1900) << "one of the two is delivered later";
  // Taking the line out hands over its ownership, and the same object goes back in at the end. The
  // order of the lines changes, their prices do not.
  ASSERT_TRUE(posTab->AddTail(posTab->ExtractAliveAt(Y_ListPos(0))));
  EXPECT_EQ(summe(angebot), 1900) << "cut and pasted";
  IBeleg& anderes = Neu<Y_Angebot>();  // with another scheme
  ASSERT_TRUE(anderes.KopiereAllePositionenAusVorgBeleg(&angebot, {}));
  EXPECT_EQ(summe(anderes), 1900);

  // Now both agreements end. The motor goes back to its material, 40.00 * 1.20 = 48.00, and the
  // door to whatever its own calculation gives.
  SetGemeinkosten(20);
  for (const IPositionEntry* const position : *posTab) {
    EXPECT_EQ(Eigen(*position->GetZubehoerListe()->pFirst()), 48);
    EXPECT_NE(Eigen(*position), 900);
  }
}

// Added work raises a calculated price by the share that the discount leaves, while a typed price
// absorbs it.
TEST_F(KalkSchemaWechsel, OfMoreWorkADiscountIsGivenTooAndATypedPriceStays) {
  bool changed = false;
  // Adds a new door, lets the caller agree something about its price, then books its first single
  // time once more and returns by how much the price has moved. The price is read after the
  // agreement, so the agreement itself is not part of the difference.
  const auto arbeite = [&](const auto& vereinbare) {  // an hour more at the saw, for 48.00
    Y_KonstruktionsEntry& tuer = Fenster({.typ = Technik::Haustuer});
    EXPECT_TRUE(vereinbare(*tuer.CreatePreisBearbeiter(Mandant, 0)));
    const double vorher = Eigen(tuer);
    EXPECT_TRUE(tuer.CreateZeitenBearbeiter()->AddTail(tuer.GetArtikelZeit().GetEinzelZeiten().front()));
    return Eigen(tuer) - vorher;
  };
  // Of 48.00 more, 12 percent are given away: 48.00 * 0.88 = 42.24. The result is a difference of
  // two doubles, hence the comparison with a tolerance.
  EXPECT_DOUBLE_EQ(arbeite([&](auto& preis) { return preis.ChangeRabattProzentInternTo(12, changed); }), 42.24);
  EXPECT_EQ(arbeite([&](auto& preis) { return preis.ChangeArtikelPreisTo(Betrag(900), changed); }), 0);
  // The percentage is the one already in force, so the 900.00 of the last door has no reason to
  // give way.
  SetGemeinkosten(10);
  EXPECT_EQ(Eigen(*posTab->pLast()), 900) << "by the same scheme";

  auto& motor = AddZubehoer<Y_TechnikZubehoerEntry>(*posTab->pLast(), TechnikArtikel(40));
  ASSERT_TRUE(motor.CreatePreisBearbeiter(Mandant, 0)->ChangeArtikelPreisTo(Betrag(30), changed));
  // Hidden while the hour is added, shown again before the price is read. If typed prices were
  // held for visible accessories alone, the motor would come back with a calculated price.
  motor.SetPreisDarstellung(Y_AtZubehoerPreisDarst::Verborgen().Get());
  ASSERT_TRUE(motor.CreateZeitenBearbeiter()->AddTail(posTab->pLast()->GetArtikelZeit().GetEinzelZeiten().front()));
  motor.SetPreisDarstellung(Y_AtZubehoerPreisDarst::EinzelPreis().Get());
  EXPECT_EQ(Eigen(motor), 30) << "also while nobody sees it";
}

// A variant is priced as the difference to its window. An hour typed for the variant belongs to
// that difference, and one typed for the window must not be taken off it.
TEST_F(KalkSchemaWechsel, AnHourTypedForAVariantStaysWhateverItsWindowGets) {
  Y_KonstruktionsEntry& tuer = Fenster({.typ = Technik::Haustuer});
  ASSERT_TRUE(posTab->AddTail(CreateVariante(tuer)));
  IPositionEntry& variante = *posTab->pLast();
  const double vorher = Eigen(variante);
  Y_EinzelZeit stunde = tuer.GetArtikelZeit().GetEinzelZeiten().front();
  // Marks the copied time as typed by hand. It is this mark that sets it apart from the hours that
  // the construction brings along.
  stunde.SetAusTechnik(false);
  // First the variant gets the hour and rises by 48.00, then the window gets one too and the
  // variant stays where it is. The cast gives both pointers one type, which the braced list needs.
  for (IPositionEntry* const position : {&variante, static_cast<IPositionEntry*>(&tuer)}) {
    ASSERT_TRUE(position->CreateZeitenBearbeiter()->AddTail(stunde) && angebot.AktualisiereAlles());
    EXPECT_EQ(Eigen(variante), vorher + 48);
  }
  SetGemeinkosten(10);
  EXPECT_EQ(Eigen(variante), vorher + 48);

  // Who chooses it pays for both hours, and they are worked.
  const double angeboten = Eigen(tuer) + Eigen(variante);
  // A copied variant becomes a line that stands on its own, so it has to carry the price of the
  // window and its own difference, and the minutes of both.
  ASSERT_TRUE(posTab->CopyTail(Y_BelegManager::CreatePositionsKopie(posTab, &variante), {}));
  EXPECT_EQ(Eigen(*posTab->pLast()), angeboten);
  EXPECT_EQ(Minuten(*posTab->pLast()), Minuten(tuer) + Minuten(variante));
}

// With a list price whose costs alone are calculated, a typed 500.00 outlasts each new overhead,
// also when the settings of the project are handed in with it. Once the window is calculated
// throughout, the same 500.00 gives way.
TEST_F(KalkSchemaWechsel, AnAgreedPriceStaysWhereOnlyTheCostsAreCalculated) {
  Y_KonstruktionsEntry& fenster = Fenster({.typ = Technik::Festfeld}, 2);
  bool changed = false;
  ASSERT_TRUE(fenster.SetPreisBasis(Y_AtArtikelPreisBasis::VKPreisTeilKalk().Get()) &&
              fenster.CreatePreisBearbeiter(Mandant, 0)->ChangeVerkaufsPreisTo(Betrag(500), changed));
  SetGemeinkosten(20);
  EXPECT_EQ(Eigen(fenster), 500);
  // Starts from a copy of the scheme in force, so the overhead of 30 percent is the one thing that
  // differs.
  Y_KalkSchema schema = angebot.GetKalkulationsSchema();
  schema.SetMaterialGMKGesamt(30);
  ASSERT_TRUE(angebot.ChangeKalkulationsSchemaTo(schema, angebot.GetObjektKalkulationSettings(), nullptr));
  EXPECT_EQ(Eigen(fenster), 500) << "for a building project";

  // The scheme handed in last is the quote's own. No percentage changes, yet asking for it is
  // enough to replace the typed sales price.
  ASSERT_TRUE(fenster.SetPreisBasis(Y_AtArtikelPreisBasis::Kalkulation().Get()) &&
              fenster.CreatePreisBearbeiter(Mandant, 0)->ChangeVerkaufsPreisTo(Betrag(500), changed) &&
              angebot.ChangeKalkulationsSchemaTo(angebot.GetKalkulationsSchema(), nullptr));
  EXPECT_NE(Eigen(fenster), 500) << "whoever calculates anew wants that price";
}

// The variant takes its price basis from the window here, so neither may move. Were just one of
// them calculated, their difference would shift with the overhead.
TEST_F(KalkSchemaWechsel, AVariantStaysWithItsWindowWhereOnlyTheCostsAreCalculated) {
  Y_KonstruktionsEntry& fenster = Fenster({.typ = Technik::Festfeld});
  ASSERT_TRUE(fenster.SetPreisBasis(Y_AtArtikelPreisBasis::VKPreisTeilKalk().Get()) &&
              posTab->AddTail(CreateVariante(fenster)));
  const std::pair vorher(Eigen(fenster), Eigen(*posTab->pLast()));
  SetGemeinkosten(20);
  EXPECT_EQ(std::pair(Eigen(fenster), Eigen(*posTab->pLast())), vorher);
}

// With 100 percent off, the window's own share of the additional height is worth nothing. The
// shutter is a line of its own without that discount, and its 40.00 are listed, hence the same at
// 10 and 20 percent.
TEST_F(KalkSchemaWechsel, TheVariantOfAWindowThatIsGivenAwayCostsOnlyTheLargerShutter) {
  Y_KonstruktionsEntry& fenster = Fenster({.typ = Technik::Festfeld, .mitRollladen = true});
  bool changed = false;
  ASSERT_TRUE(posTab->AddTail(CreateVariante(fenster, {.hoehe = 1400.0})) &&
              fenster.CreatePreisBearbeiter(Mandant, 0)->ChangeRabattProzentInternTo(100, changed) &&
              angebot.AktualisiereAlles());
  for (const double gemeinkosten : {10, 20}) {
    SetGemeinkosten(gemeinkosten);
    EXPECT_EQ(Eigen(*posTab->pLast()), 40);
  }
}

// Prices agreed for a project replace the cost of a material before the overhead is added, and
// they are found by the key of the material.
TEST_F(KalkSchemaWechsel, TheProjectsPriceForAListedMaterialReachesItsArticles) {
  ASSERT_TRUE(posTab->AddTail(Fuelle<Y_ArtikelEntry>(posTab, Griff(Y_AtArtikelPreisBasis::Kalkulation()))));
  IPositionEntry& position = *posTab->pLast();
  const auto& griff = AddZubehoer<Y_ZubehoerEntry>(position, Griff(Y_AtArtikelPreisBasis::Kalkulation()));
  const auto& motor = AddZubehoer<Y_TechnikZubehoerEntry>(position, TechnikArtikel(40));
  // Gathers the materials of the whole table, those of the accessories included, so each can be
  // given a price by its own key.
  Y_PosTabMatPreisRechnerMaterialErmittler ermittler;
  ASSERT_TRUE(ermittler.DoWork(posTab, nullptr, Y_MaterialCompareMode()));
  Y_ObjektKalkulationSettings objekt = angebot.GetObjektKalkulationSettings();
  for (const Y_Material* material : ermittler.GetMaterialListe())
    objekt.SetPreis(material->GetObjKalkKey(objekt.GetVersion()), Betrag(material->GetKey() == L"MOTOR" ? 30 : 5));

  // The scheme is a copy of the one in force; what is new are the project's prices. 5.00 becomes
  // 5.50 for both handles and 30.00 becomes 33.00 for the motor.
  ASSERT_TRUE(angebot.ChangeKalkulationsSchemaTo(Y_KalkSchema(angebot.GetKalkulationsSchema()), objekt, nullptr))
      << Protokoll();
  EXPECT_EQ(std::tuple(Eigen(position), Eigen(griff), Eigen(motor)), std::tuple(5.50, 5.50, 33.0));

  // The 30.00 for the material remains in the settings. The key of the article itself goes first:
  // 20.00 * 1.10 = 22.00.
  objekt.SetPreis(motor.GetObjKalkKey(objekt.GetVersion()), Betrag(20));  // for this article alone
  ASSERT_TRUE(angebot.ChangeKalkulationsSchemaTo(Y_KalkSchema(angebot.GetKalkulationsSchema()), objekt, nullptr));
  EXPECT_EQ(Eigen(motor), 22);
}

TEST_F(KalkSchemaWechsel, APartlyCalculatedWindowHasThePricesOfItsProject) {
  Y_KonstruktionsEntry& fenster = Fenster({.typ = Technik::Festfeld});
  // Makes a new price object for each reading, so the second reading cannot show figures from
  // before the change.
  const auto preisUndMaterial = [&] {
    const auto preis = fenster.CreatePreisBearbeiter(Mandant, Y_PosTabEntryPreis::MaterialLevel());
    return std::pair(Eigen(fenster), preis->GetEpAnteilArtikel(Y_PreisKomponente::MaterialPreis).ToDouble());
  };
  ASSERT_TRUE(fenster.SetPreisBasis(Y_AtArtikelPreisBasis::VKPreisTeilKalk().Get())) << Protokoll();
  EXPECT_EQ(preisUndMaterial(), std::pair(199.0, 90.0));
  Y_ObjektKalkulationSettings objekt = angebot.GetObjektKalkulationSettings();
  for (const Y_Material* material : fenster.GetMaterialListe())
    if (material->GetKey() == L"GLAS") objekt.SetPreis(material->GetObjKalkKey(objekt.GetVersion()), Betrag(30));
  ASSERT_TRUE(angebot.ChangeKalkulationsSchemaTo(Y_KalkSchema(angebot.GetKalkulationsSchema()), objekt, nullptr));
  EXPECT_EQ(preisUndMaterial(), std::pair(177.0, 70.0));
}

// Special prices hold for the window and for what its variant adds, and go along when the variant
// becomes a line of its own.
TEST_F(KalkSchemaWechsel, AVariantThatIsChosenHasTheSpecialPricesOfItsWindow) {
  Y_KonstruktionsEntry& fenster = Fenster({.typ = Technik::Festfeld});
  ASSERT_TRUE(posTab->AddTail(CreateVariante(fenster, {.hoehe = 2000.0})));
  Y_ObjektKalkulationSettings objekt = angebot.GetObjektKalkulationSettings();
  for (const Y_Material* material : fenster.GetMaterialListe())  // the metre of frame, and the pane
    objekt.SetPreis(material->GetObjKalkKey(objekt.GetVersion()), Betrag(material->GetKey() == L"GLAS" ? 30 : 20));
  ASSERT_TRUE(angebot.ChangeKalkulationsSchemaTo(Y_KalkSchema(angebot.GetKalkulationsSchema()), objekt, nullptr));
  EXPECT_EQ(std::pair(Eigen(fenster), Eigen(*posTab->pLast())), std::pair(221.0, 68.0));

  // The copy costs the window and the difference together, 221.00 + 68.00. Evaluating the quote
  // afresh afterwards must find the same special prices again.
  ASSERT_TRUE(posTab->CopyTail(Y_BelegManager::CreatePositionsKopie(posTab, posTab->pLast()), {}));
  EXPECT_EQ(Eigen(*posTab->pLast()), 289);
  ASSERT_TRUE(angebot.AktualisiereAuswertung(nullptr)) << Protokoll();
  EXPECT_EQ(Eigen(*posTab->pLast()), 289);
}

// The overhead works on the attachment alone: 40.00 becomes 44.00 and then 48.00, while the window
// stays at 300.00, which gives the 348.00 of the sum.
TEST_F(KalkSchemaWechsel, AnAttachmentIsCalculatedFromItsMaterials) {
  ASSERT_TRUE(posTab->AddTail(Fuelle<Y_KonstruktionsEntry>(posTab, MitKalkuliertemRollladen())));
  ASSERT_EQ(Extensions(*posTab->pLast()), "ROLL ") << Protokoll();
  const IPosTabEntry& anbau = *posTab->pLast()->GetPosExtensionListe()->pFirst();
  EXPECT_EQ(Eigen(anbau), 44) << Protokoll();
  SetGemeinkosten(20);
  EXPECT_EQ(Eigen(anbau), 48) << Protokoll();
  EXPECT_EQ(angebot.GetBelegPositionsSumme(Mandant), Betrag(348));
}

// The window has no shutter, so the variant pays for all of it and for nothing else.
TEST_F(KalkSchemaWechsel, AShutterThatOnlyTheVariantHasIsCalculated) {
  auto variante = CreateVariante(Fenster());
  // The variant is given its data before it enters the table. It then differs from its window by
  // the shutter alone.
  ASSERT_TRUE(variante->SetKonstruktionsDaten(Fuelle<Y_KonstruktionsEntry>(posTab, MitKalkuliertemRollladen()), log))
      << Protokoll();
  ASSERT_TRUE(posTab->AddTail(std::move(variante)));
  // Goes up and back again, so a price that could just rise would be noticed. The first pair sets
  // the type for the braced ones after it.
  for (const auto& [gemeinkosten, preis] : {std::pair(10.0, 44.0), {20.0, 48.0}, {10.0, 44.0}}) {
    SetGemeinkosten(gemeinkosten);
    EXPECT_EQ(Eigen(*posTab->pLast()), preis) << Protokoll();
  }
}
}  // namespace
