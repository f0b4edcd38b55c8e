/*
 * Checks what a price object reports for one entry in two views: Mandant in euros and Gp in
 * dollars, at two dollars to the euro unless a test changes the rate. The fixture gives the entry
 * 3 pieces, a quantity of 2.4 and prices entered by hand. Getters with Ep give the amount for one
 * piece, that is the price times 2.4, and those with Gp the amount for the 3 pieces. Several price
 * objects may share the entry, so a change made through one has to reach the others.
 */
#include "lumo/prices/YPosTabEntryPreis.h"

#include "lumo/pricebases/YHandeingabePreisBasis.h"
#include "lumo/pricebases/YPreisAusEinzelPreisAuswertung.h"
#include "platform/appfw/YMaterial.h"
#include "platform/core/YError.h"
#include "platform/core/YReport.h"
#include "support/RecordingErrorHandler.h"
#include "support/TestPreisEntry.h"

namespace {
constexpr Y_LumoAnsicht Mandant = Y_LumoAnsicht::Mandant(), Gp = Y_LumoAnsicht::Gp();
Y_Currency Geld(double betrag) { return Y_Currency::FromDouble(betrag); }

class EntryPreisTest : public testing::Test {
 protected:
  EntryPreisTest() {
    // These amounts come back in the tests in dollars and times 2.4: 80.00 as the list price of
    // 384.00, 12.50 as the purchase price of 60.00 and 20.00 as the basic price of 96.00.
    entry.preis.ChangePreisBasisTo(std::make_unique<Y_HandeingabePreisBasis>(
        &entry.euro, Y_AtZubehoerPreisDarst::EinzelPreis(), X_Currency(Geld(80)), Geld(12.5), Geld(20)));
    entry.preis.SetAuswerteBasis(std::make_unique<Y_PreisAusEinzelPreisAuswertung>(&entry.euro));
    entry.menge.SetValue(2.4);
    entry.stueck = 3;
  }
  RecordingErrorHandler fehler;
  TestPreisEntry entry{2.0};
  Y_Error error;
  bool changed = false;
};

TEST_F(EntryPreisTest, SharesOfTheArticleForOnePieceAndForAll) {
  // In dollars the basic price of 40.00 less 10 % is 36.00, and less 5 % of these it is 34.20. The
  // external discount is taken from what the internal one leaves.
  entry.preis.ChangeRabattProzentInternTo(Mandant, 10, changed);
  entry.preis.ChangeRabattProzentExternTo(Mandant, 5, changed);
  const TestPreis preis(&entry, entry.preis, Gp);
  EXPECT_EQ(preis.GetEpEinkaufsPreisAnteilArtikel(), Geld(60));  // 12.50 EUR are 25.00 USD, 2.4 times
  EXPECT_EQ(preis.GetGpEinkaufsPreisAnteilArtikel(), Geld(180));
  EXPECT_EQ(preis.GetEpListenPreisAnteilArtikel(), Geld(384));
  EXPECT_EQ(preis.GetEpBasisPreisAnteilArtikel(), Geld(96));
  EXPECT_EQ(preis.GetEpKorrekturAnteilArtikel(), Geld(-9.6));  // a discount, as a negative amount
  EXPECT_EQ(preis.GetEpRabattAnteilArtikel(), Geld(4.32));     // 5 % of 36.00 each
  EXPECT_EQ(preis.GetEpAnteilArtikel(), Geld(82.08));
  EXPECT_EQ(preis.GetGpAnteilArtikel(), Geld(246.24));
  EXPECT_EQ(preis.GetEpSkontoFaehigerAnteilArtikel(), Geld(0));
  // The flag, like the rental rate below, takes effect on the same object without a SetDirty() in
  // between.
  entry.skontoFaehig = true;
  EXPECT_EQ(preis.GetGpSkontoFaehigerAnteilArtikel(), Geld(246.24));
  EXPECT_EQ(preis.GetEpMietPreisAnteilArtikel(), Geld(0));
  entry.mietSatz = 10.0;
  EXPECT_EQ(preis.GetEpMietPreisAnteilArtikel(), Geld(8.21));  // 3.42 each: 8.208
  EXPECT_EQ(preis.GetEkPreis(), Geld(25));
  EXPECT_TRUE(fehler.IsEmpty());
}

TEST_F(EntryPreisTest, ComputesOnceAfterEachChange) {
  TestPreis mandant(&entry, entry.preis, Mandant), gp(&entry, entry.preis, Gp);
  EXPECT_EQ(mandant.GetEinzelPreis(), Geld(48));
  EXPECT_EQ(mandant.GetGesamtPreis(), Geld(144));
  // Both getters share one computation: the first one stores the results and the second one reads
  // them.
  EXPECT_EQ(mandant.berechnungen, 1);
  // The entry passes the change on to both price objects, but they compute again only when they
  // are next asked, as the counter shows.
  entry.SetDirty(IPosTabEntry::CauseMenge);
  EXPECT_TRUE(mandant.IsDirty() && gp.IsDirty());
  mandant.GetEinzelPreis();
  EXPECT_FALSE(mandant.IsDirty());
  EXPECT_EQ(mandant.berechnungen, 2);

  EXPECT_TRUE(gp.ChangeArtikelPreisTo(Geld(50), changed));
  EXPECT_EQ(gp.rest, 1);
  // 50.00 USD are 25.00 EUR, times 2.4.
  EXPECT_EQ(mandant.GetEinzelPreis(), Geld(60));  // the other object has heard of it
  EXPECT_TRUE(gp.ChangeArtikelPreisTo(Geld(50), changed));
  EXPECT_EQ(gp.rest, 1);  // nothing moved, nothing to do
  EXPECT_TRUE(gp.ChangeArtikelPreisByFaktor(1.1, false));
  EXPECT_TRUE(gp.ChangeGrundPreisByFaktor(2, false));
  // 50.00 times 1.1 times 2 is 110.00 USD, times 2.4.
  EXPECT_EQ(gp.GetEinzelPreis(), Geld(264));
  // GetKorrArtikelPreis() gives the article price with its unrounded remainder, here 0.004 behind
  // a displayed 110.00.
  entry.preis.ChangeArtikelPreisTo(Gp, 110.004, changed);
  EXPECT_TRUE(gp.ChangeArtikelPreisByFaktor(1, false));  // drops what rounding had left
  EXPECT_EQ(gp.GetKorrArtikelPreis(), 110);
}

TEST_F(EntryPreisTest, PurchasePricesArriveInTheCompanysCurrency) {
  TestPreis preis(&entry, entry.preis, Gp);
  EXPECT_TRUE(preis.ChangeEkPreisTo(Geld(40), true, false, changed, error));
  EXPECT_EQ(entry.preis.GetEKPreis(Mandant), Geld(20));
  EXPECT_EQ(preis.GetEpMaterialwert(), Geld(96));
  EXPECT_TRUE(preis.ChangeEkPreisTo(Geld(60), true, false, changed, error));
  EXPECT_EQ(preis.GetEpMaterialwert(), Geld(144));  // asked before, and yet the new one
  // Dollars cannot be converted at a rate of 0. The call has to fail and leave the 30.00 EUR from
  // before.
  entry.dollar.SetUmrechnungswert(0);
  EXPECT_FALSE(preis.ChangeEkPreisTo(Geld(80), true, false, changed, error));
  EXPECT_EQ(entry.preis.GetEKPreis(Mandant), Geld(30));
}

// 20.00 EUR are 21.674 USD, which read 21.67. At half a dollar the company buys for 12.53 or for 12.54 what costs 6.27.
TEST_F(EntryPreisTest, WhoConfirmsWhatHeReadsChangesNothing) {
  TestPreis mandant(&entry, entry.preis, Mandant), gp(&entry, entry.preis, Gp);
  for (const double kurs : {1.0837, 0.5}) {
    entry.dollar.SetUmrechnungswert(kurs);
    // RecalcGpPreis() has to follow the change of the rate, so that the Gp prices belong to the
    // new rate before they are read.
    ASSERT_TRUE(mandant.ChangeEkPreisTo(Geld(12.53), true, false, changed, error) && entry.preis.RecalcGpPreis());
    const double preis = gp.GetKorrArtikelPreis();
    EXPECT_TRUE(gp.ChangeArtikelPreisTo(gp.GetArtikelPreis(), changed) && !changed);
    // Converting the displayed amount back would store a neighbouring cent. A value equal to the
    // displayed one must therefore leave the stored one alone.
    EXPECT_TRUE(gp.ChangeEkPreisTo(gp.GetEkPreis(), true, false, changed, error));
    EXPECT_EQ(gp.GetKorrArtikelPreis(), preis);
    EXPECT_EQ(mandant.GetKorrArtikelPreis(), 20);
    EXPECT_EQ(mandant.GetEkPreis(), Geld(12.53));
  }
}

TEST_F(EntryPreisTest, DiscountsByTheSchemeOfTheDocument) {
  TestPreis preis(&entry, entry.preis, Mandant);
  EXPECT_FALSE(preis.ChangeRabattProzentExternTo(Y_ID(2), changed));
  EXPECT_TRUE(fehler.Has(L"ERF_ERR_CURRENT_RABATTSCHEMA_NOT_FOUND"));
  Y_Rabattschema schema;
  // The scheme writes a discount as a negative percentage, whereas a positive number is a discount
  // when it is set directly. So -10 turns 48.00 into 43.20.
  schema.AddEintrag(Y_Rabatteintrag::FuerRabattGruppe(Y_ID(2), L"BESCHLAG", -10));
  entry.rabattSchema = &schema;
  EXPECT_TRUE(preis.ChangeRabattProzentExternTo(Y_ID(2), changed));
  EXPECT_EQ(preis.GetEinzelPreis(), Geld(43.2));
}

// 3 m at 10.00 with a special price of 8.00 per m, and fittings for 5.00 that are installed
TEST_F(EntryPreisTest, MaterialIsWorthWhatTheDocumentPaysForIt) {
  Y_MaterialListe material;
  // Takes the material by value and puts a copy of the same concrete type into the list, which
  // owns it. The pointer returned lets the test go on setting up the stored one.
  const auto add = [&](auto stoff, const Y_LStringW& key, double menge, double einzelPreis) {
    stoff.SetKey(key);
    stoff.SetMenge(menge);
    stoff.SetPreis(Geld(einzelPreis));
    return material.AddTail(std::make_unique<decltype(stoff)>(stoff));
  };
  const Y_Material* const profil = add(Y_MaterialProfil(), L"P1", 3, 10);
  add(Y_MaterialBeschlag(), L"B1", 1, 5)->SetMontageArt(Y_AtMontageArt::Eigenmontage());
  // The special price is stored under the key of the profile, so the fitting keeps its 5.00.
  entry.objektKalkulation.SetPreis(profil->GetObjKalkKey(entry.objektKalkulation.GetVersion()), Geld(8));

  TestPreis mandant(&entry, entry.preis, Mandant), gp(&entry, entry.preis, Gp);
  mandant.material = gp.material = &material;
  EXPECT_EQ(mandant.GetEpMontageMaterialwertAnteilArtikel(), Geld(5));
  // 3 times 8.00 plus 5.00: the special price replaces the 10.00.
  EXPECT_EQ(mandant.GetEpMaterialwertAnteilArtikel(), Geld(29));
  EXPECT_EQ(gp.GetEpMaterialwertAnteilArtikel(), Geld(58));
  EXPECT_EQ(gp.GetGpMaterialwertAnteilArtikel(), Geld(174));
  mandant.nurErstes = true;  // of an accessory: in the quantity of the entry
  // Setting the field by hand does not discard results already computed, so this has to follow.
  // Then 2.4 times 8.00 counts instead of 3 times.
  mandant.SetDirty(true);
  EXPECT_EQ(mandant.GetEpMaterialwertAnteilArtikel(), Geld(19.2));
  EXPECT_EQ(mandant.GetEpMontageMaterialwertAnteilArtikel(), Geld(19.2));
}

TEST_F(EntryPreisTest, WithoutAnEntryAllIsZero) {
  TestPreis preis(nullptr, entry.preis, Mandant, TestPreis::MaterialLevel() | TestPreis::OptionMatWerte());
  // These four steps take a missing entry as nothing to do, while CalcMontageAnteile() fails on
  // it.
  EXPECT_TRUE(preis.CalcExt() && preis.CalcKalk() && preis.CalcMaterialien() && preis.CalcMaterialwerte());
  EXPECT_FALSE(preis.CalcMontageAnteile());
  EXPECT_EQ(preis.GetGpEinkaufsPreisAnteilArtikel(), Geld(0));
  EXPECT_EQ(preis.GetGesamtPreis(), Geld(0));
  EXPECT_TRUE(preis.IsDirty());  // could not compute, tries again
  EXPECT_FALSE(preis.IsAusgewiesen() || preis.ChangeRabattProzentExternTo(Y_ID(2), changed));
  EXPECT_TRUE(fehler.IsEmpty());
  // Returns zero like the getters above, but also reports the missing entry.
  EXPECT_EQ(preis.GetEpMaterialwert(), Geld(0));
  EXPECT_TRUE(fehler.Has(L"ERF_ERR_POSTABENTRYREF_MISSING"));
}

TEST_F(EntryPreisTest, GivesFormulasItsPrices) {
  const TestPreis preis(&entry, entry.preis, Mandant);
  Y_PreisVarList variablen;
  EXPECT_TRUE(preis.FillPreisVariablen(variablen));
  ASSERT_EQ(variablen.Anzahl(), 6);
  std::map<Y_LStringW, Y_Currency> werte;
  for (const Y_PreisVar& variable : variablen) werte[variable.Name] = variable.Wert;
  // Formulas get prices for one piece in the quantity of the entry: 12.50 and 20.00 times 2.4.
  EXPECT_EQ(werte[L"EK"], Geld(30));
  EXPECT_EQ(werte[L"EP"], Geld(48));
}

TEST_F(EntryPreisTest, WritesRowsOfReports) {
  Y_Report report(false, false);
  TestPreis::WriteRowToReport(report, L"Rabatt", L"1,20");
  Y_LStringW html;
  ASSERT_TRUE(Y_HTMLReportFormater().ToString(report, html, error));
  EXPECT_NE(html.ToUtf8().find("Rabatt"), std::string::npos);
  EXPECT_LT(html.ToUtf8().find("Rabatt"), html.ToUtf8().find("1,20"));
}
}  // namespace
