// The schemes that documents are priced with: VAT, discounts, surcharges, calculation, payment terms.
#include "platform/appfw/YFieldContainer.h"
#include "platform/appfw/YMaterial.h"
#include "platform/core/YArchive.h"
#include "platform/core/YError.h"
#include "platform/core/YExchangeItem.h"
#include "platform/core/YKidFactory.h"
#include "platform/trade/YGeldServer.h"
#include "platform/trade/YKalkSchema.h"
#include "platform/trade/YKalkulationSettings.h"
#include "platform/trade/YMWSTSystem.h"
#include "platform/trade/YPercentage.h"
#include "platform/trade/YRabattschema.h"
#include "platform/trade/YSingleParamFormel.h"
#include "platform/trade/YSkontoZahlung.h"
#include "platform/trade/YZuAbschlag.h"
#include "support/TestStammdaten.h"

namespace {
// Sends an object through an archive and returns what came out, so that a test can go on with the
// copy. Reset has to stand between storing and loading, and the archive must not report damage
// after the last value is read.
template <class T>
T DurchEinArchiv(const T& original) {
  Y_Archive archive;
  original.StoreToArchive(archive);
  archive.Reset();
  T kopie;
  kopie.LoadFromArchive(archive);
  EXPECT_FALSE(archive.IsDamaged());
  EXPECT_TRUE(kopie == original);
  return kopie;
}
// Does the same through an exchange item. Both helpers need a default constructor and a comparison
// that covers what the test is to protect.
template <class T>
T DurchEinItem(const T& original) {
  Y_ExchangeItemClass item(L"item");
  EXPECT_TRUE(original.ToExchangeItem(&item));
  T kopie;
  EXPECT_TRUE(kopie.FromExchangeItem(&item));
  EXPECT_TRUE(kopie == original);
  return kopie;
}

TEST(YMWSTSystem, AnswersByKeyAndLeavesTheOutputForOthers) {
  const TestStammdaten stammdaten;
  const Y_MWSTSystem original = Stammdaten::CreateMWSTSystem();
  DurchEinItem(original);
  // All answers below are asked of the loaded copy, so a value lost on the way would show there.
  const Y_MWSTSystem system = DurchEinArchiv(original);
  Y_Prozent prozent;
  EXPECT_TRUE(system.GetMwstProzent(prozent, Stammdaten::Mwst7));
  // None of these ids names a rate: the empty one, the two special ones of the factory and an
  // unknown one. Each question must fail and leave the 7 % from above in prozent.
  for (const Y_ID& kid : {Y_ID(), Y_KidFactory::GetKidKeinenEintrag(), Y_KidFactory::GetKidAlleEintraege(), Y_ID(9)}) {
    EXPECT_FALSE(system.GetMwstProzent(prozent, kid));
    EXPECT_FALSE(system.DoesReferenceMWSTKey(kid));
  }
  Y_MWSTSystem ohneSatz = original;  // that counted as 0 %
  // Only the copy loses its rates, and a rate that is no number must count as missing.
  for (Y_MWSTTabellenEntry& entry : ohneSatz.GetIterator()) entry.SetProzent(std::nan(""));
  EXPECT_FALSE(ohneSatz.GetMwstProzent(prozent, Stammdaten::Mwst7));
  // Checks all the failed questions at once: had one of them written to its output, the 7 % would
  // be gone.
  EXPECT_EQ(prozent.ToString(), L"7.00");
  Y_LStringW text;
  EXPECT_TRUE(system.GetMwstDruckText(text, L"de", Stammdaten::Mwst19));
  EXPECT_EQ(text, L"zzgl. 19 % MwSt.");
  EXPECT_EQ(system.GetDefaultMWSTKey()->GetLangBez(), L"Regelsteuersatz");
  EXPECT_EQ(system.GetParagraph13MWSTKey(), nullptr);
}

TEST(YRabattschema, TheArticleWinsOverItsGroup) {
  Y_Rabattschema schema;
  schema.AddEintrag(Y_Rabatteintrag::FuerRabattGruppe(Y_ID(5), L"G", -10));
  schema.AddEintrag(Y_Rabatteintrag::FuerArtikel(Y_ID(5), L"A", -15));  // the same number, but of an article
  // An entry for the empty id must not match documents without an article. Its -99 would show at
  // once.
  schema.AddEintrag(Y_Rabatteintrag::FuerArtikel(Y_ID(), L"leer", -99));
  schema = DurchEinArchiv(DurchEinItem(schema));
  // Article 5 has its own entry and gets -15. Article 6 has none and falls back to group 5 with
  // -10. Article 0 is no article, so it also takes the -10 of the group and not the entry with the
  // empty id.
  const struct {
    int artikel, gruppe;
    double prozent;
  } faelle[] = {{5, 5, -15}, {6, 5, -10}, {0, 5, -10}};
  for (const auto& fall : faelle)
    EXPECT_EQ(schema.GetEintrag(Y_ID(fall.artikel), Y_ID(fall.gruppe))->GetProzent(), fall.prozent);
  EXPECT_EQ(schema.GetEintrag(Y_ID(), Y_ID(-1)), nullptr);
}

// Makes a step whose amount is a hundredth of its threshold: 10 from 1000 and 50 from 5000.
Y_RabattStufe Stufe(int ab, double prozent) {
  Y_RabattStufe stufe;
  stufe.SetAbBetrag(Y_Currency(ab, 0));
  stufe.SetProzent(Y_Prozent(prozent));
  stufe.SetBetrag(Y_Currency(ab / 100, 0));
  return stufe;
}

TEST(YStaffelRabatt, TakesTheLastStepReached) {
  Y_StaffelRabatt staffel;
  Y_Prozent prozent(7.0);
  // Without steps there is no answer, and the 7 set above stays.
  EXPECT_FALSE(staffel.LookUp(Y_Currency(500, 0), prozent));
  EXPECT_EQ(prozent.GetValue(), 7);
  // The steps arrive out of order and 5000 comes twice. The later one with 6 % has to win over the
  // one with 5 %.
  for (const Y_RabattStufe& stufe : {Stufe(5000, 5), Stufe(1000, 2), Stufe(5000, 6)}) staffel.AddStufe(stufe);
  // An amount below the first step is still an answer, namely 0. The step holds from its exact
  // threshold, so 999.9999 gets nothing and 1000 gets 2 %. A negative amount counts by its size:
  // -7000 reaches the step at 5000.
  const struct {
    Y_Currency betrag;
    double prozent;
    int wert;
  } faelle[] = {{Y_Currency(999, 9999), 0, 0},
                {Y_Currency(1000, 0), 2, 10},
                {Y_Currency(4999, 9900), 2, 10},
                {Y_Currency(5000, 0), 6, 50},
                {Y_Currency(-7000, 0), 6, 50}};
  for (const auto& fall : faelle) {
    Y_Currency wert;
    EXPECT_TRUE(staffel.LookUp(fall.betrag, prozent) && staffel.LookUp(fall.betrag, wert));
    EXPECT_EQ(prozent.GetValue(), fall.prozent);
    EXPECT_EQ(wert, Y_Currency(fall.wert, 0));
  }
}

TEST(YStaffelRabatt, NeedsNoOrder) {
  Y_StaffelRabatt staffel;
  // AddTail appends the steps as they come, here with the higher one first. An amount of 7000
  // reaches both, and the higher threshold has to decide, not the place in the list.
  staffel.AddTail(Stufe(5000, 6));
  staffel.AddTail(Stufe(1000, 2));
  Y_Prozent prozent;
  EXPECT_TRUE(staffel.LookUp(Y_Currency(7000, 0), prozent));
  EXPECT_EQ(prozent.GetValue(), 6);
}

TEST(YZuAbschlag, ASingleStepFromZeroIsTheValue) {
  Y_KundenRabatt rabatt;
  rabatt.SetProzentWert(true);
  rabatt.SetValue(3);
  Y_StaffelRabatt staffel;
  staffel.AddStufe(Stufe(1000, 4));
  rabatt.SetStaffelRab(staffel);
  // A step from 1000 says nothing about smaller amounts, so the plain value 3 still holds.
  EXPECT_EQ(rabatt.GetValue(), 3);
  staffel.RemoveAll();
  staffel.AddStufe(Stufe(0, 4));
  rabatt.SetStaffelRab(staffel);
  // A single step from 0 covers every amount from there on, so its 4 % replaces the plain 3.
  EXPECT_EQ(rabatt.GetValue(), 4);
  // The copy is made through the base class but must keep its own type and its steps.
  const std::unique_ptr<Y_ZuAbschlagBasis> kopie = DurchEinArchiv(rabatt).CreateCopy();
  EXPECT_TRUE(IsKindOf<Y_KundenRabatt>(kopie.get()));
  EXPECT_EQ(kopie->GetStaffelRab().Anzahl(), 1);
}

TEST(YKalkSchema, AnswersRatesInSchemeOrder) {
  const TestStammdaten stammdaten;
  const Y_KalkSchema schema =
      DurchEinItem(DurchEinArchiv(YGetKalkSchemaServer().GetEntry(Stammdaten::KalkSchema)->GetWert()));
  EXPECT_EQ(schema.GetSelbstKstZuschlagSaetze(), (Y_Real_Array<>{12, 8}));
  EXPECT_EQ(schema.GetVerkaufsPreisZuschlagTexte(), (Y_String_Array{L"Provision", L"Skonto"}));
  // The sum of the two surcharges checked above, 12 and 8.
  EXPECT_EQ(schema.GetConstKalkZuschlagIterator().GetSummeSelbstKostenZuschlag(), 20);
  EXPECT_EQ(schema.GetMaterialGMKZuschlagHolz(), 8);  // the total 5 and the own 3
  // By the same rule glass lies 1.5 above the total of 5, while profiles get just the total.
  EXPECT_EQ(schema.GetMaterialGMKZuschlagGlas(), 6.5);
  EXPECT_EQ(schema.GetMaterialGMKZuschlagProfile(), 5);
  // Both start at 7, so the sum of 14 below shows that the failed questions changed neither of
  // them.
  double satz = 7, faktor = 7;
  EXPECT_FALSE(schema.GetFertZuschlagByKid(Y_ID(9), satz) || schema.GetFertFaktorByKid(Y_ID(9), faktor));
  EXPECT_EQ(satz + faktor, 14);
  EXPECT_TRUE(schema.GetFertZuschlagByKid(Stammdaten::Zuschnitt, satz));
  EXPECT_TRUE(schema.GetFertFaktorByKid(Stammdaten::Zuschnitt, faktor));
  EXPECT_EQ(satz, 150);
  EXPECT_EQ(faktor, 1);
  EXPECT_FALSE(schema.IsEmpty());
  EXPECT_TRUE(Y_KalkSchema().IsEmpty());
}

TEST(YKalkulationSettings, ReplacePricesOfKnownMaterialsOnly) {
  // The two keys share their number and differ in the kind of material, so a price for one must
  // not be used for the other.
  const Y_ObjKalkKey profil(L"4711", L"PROFIL"), glas(L"4711", L"GLAS");
  Y_ObjektKalkulationSettings settings(3);
  settings.SetPreis(profil, Y_Currency(12, 5000));
  // A price for the empty key must not become a price for materials that have no key.
  settings.SetPreis(Y_ObjKalkKey(), Y_Currency(1, 0));
  settings = DurchEinArchiv(settings);
  Y_Currency preis(20, 0);
  EXPECT_FALSE(settings.AdjustPreis(glas, preis) || settings.AdjustPreis(Y_ObjKalkKey(), preis));
  EXPECT_EQ(preis, Y_Currency(20, 0));
  // AdjustPreis takes a plain price or an object with a price field. This local type has nothing
  // but that field.
  struct {
    Y_FIELD(Y_Currency, Preis)
  } material;
  EXPECT_TRUE(settings.AdjustPreis(profil, material));
  EXPECT_EQ(material.GetPreis(), Y_Currency(12, 5000));
  settings.Reset();
  EXPECT_TRUE(settings.IsEmpty());
  // Reset removes the prices, yet the settings still differ in version from newly made ones.
  EXPECT_FALSE(settings.DoesVersionMatch(Y_ObjektKalkulationSettings()));
  EXPECT_EQ(settings.GetCorrespondingMatCompareMode().value, 2);
}

// Gives the three kinds of value that the payment fields use as text. Another kind makes std::get
// throw, which fails the test.
Y_LStringW GetText(const Y_FieldValue& feld) {
  if (const int* const zahl = std::get_if<int>(&feld.Get())) return X_Int32(*zahl).ToString();
  if (const Y_Currency* const betrag = std::get_if<Y_Currency>(&feld.Get())) return betrag->ToString();
  return std::get<X_Date>(feld.Get()).ToString();
}

TEST(YSkontoZahlung, ComputesDatesAndFillsPrintFields) {
  Y_SkontoZahlung zahlung;
  EXPECT_TRUE(zahlung.IsEmpty());
  zahlung.SetZahlungsReferenzErmittlungsArt(Y_AtZahlungsReferenzErmittlung::Belvo());
  // Part of a day doesn't count, so 14.9 is printed as 14 days.
  zahlung.GetSkontoEintrage().AddTail(Y_Skontoeintrag(Y_Prozent(2.0), 14.9));
  zahlung.SetNettoTage(30);
  // The date given here is where the counting starts, not the day on which payment is due: 30 days
  // after 20 February 2024, in a leap year, is 21 March.
  zahlung.SetNettoFaelligkeitsDatum(Y_Date(2024, 2, 20));
  Y_Skontoeintrag& eintrag = zahlung.GetSkontoEintrage().front();
  // The discount counts from the same day, so its 14 days end on 5 March.
  eintrag.SetFaelligkeitsDatum(Y_Date(2024, 2, 20));
  eintrag.SetSkontoBetrag(Y_Currency(20, 0));
  // This total is printed as the amount to pay just as it stands. The 20 of the discount are not
  // taken off it again.
  eintrag.SetSummeBrutto(Y_Currency(1170, 0));

  // An offer or order has no invoice date to count from, so its definition offers no date field.
  EXPECT_EQ(zahlung.CreateFieldContainerDefForAngebotAuftrag()->ContainsField(L"SKONTO_1_DATUM"), false);
  Y_FieldContainer felder;
  ASSERT_TRUE(zahlung.CreateFieldContainerDefForRechnung()->InitFieldContainer(felder));
  EXPECT_EQ(felder.Anzahl(), 8);
  const struct {
    // One key is in lower case, because fields are found whatever the case.
    Y_LStringW key;
    Y_LStringW text;
  } faelle[] = {{L"NETTO_TAGE", L"30"},      {L"netto_datum", L"2024-03-21"},
                {L"SKONTO_1_TAGE", L"14"},   {L"SKONTO_1_DATUM", L"2024-03-05"},
                {L"SKONTO_1_BETRAG", L"20"}, {L"SKONTO_1_ZAHLBETRAG", L"1170"}};
  for (const auto& fall : faelle) {
    Y_FieldContainerItem feld(fall.key);
    EXPECT_TRUE(zahlung.FillFieldContainer(fall.key, feld, nullptr));
    EXPECT_EQ(GetText(feld.GetValue()), fall.text);
  }
  // There is only one discount entry, so the numbered field of a second one must be refused.
  Y_FieldContainerItem unbekannt(L"SKONTO_2_TAGE");
  EXPECT_FALSE(zahlung.FillFieldContainer(L"SKONTO_2_TAGE", unbekannt, nullptr));

  DurchEinArchiv(zahlung);
  Y_ExchangeItemClass item(L"zahlung");
  // Asks for the amounts to be written as well, which the check of zahlbetrag below relies on.
  Y_SkontoZahlungsExchangeContainerInfo mitBetraegen(true);
  EXPECT_TRUE(zahlung.ToExchangeItem(&item, &mitBetraegen));
  const Y_ExchangeItemClass* ein = item.GetItemSequence(L"skontoeintraege")->GetItemClassByIdx(0);
  EXPECT_EQ(ein->GetName(), L"skontoeintrag");
  EXPECT_EQ(ein->GetItemValue(L"zahlbetrag")->GetCurrencyValue(), Y_Currency(1170, 0));
  Y_SkontoZahlung gelesen;
  EXPECT_TRUE(gelesen.FromExchangeItem(&item));
  EXPECT_TRUE(gelesen.GetZahlungsReferenzErmittlungsArt().IsBelvo());
  EXPECT_EQ(gelesen.GetSkontoEintrage().front().GetProzentSatz().GetValue(), 2);
}

TEST(YPercentage, AnswersTheCommonValue) {
  Y_Percentage sammler;
  // Null and infinity are no percentages and don't count, so there is still no value, and nothing
  // that differs.
  sammler.AddPrzToPercentage(X_Double());
  sammler.AddPrzToPercentage(Y_Percent(Y_Percent::Infinite));
  EXPECT_TRUE(sammler.GetValue().IsNull() && sammler.AllValuesAreEqual());
  sammler.AddPrzToPercentage(0.3);
  // In binary 0.1 + 0.2 is 0.30000000000000004, so the comparison has to allow for rounding. The
  // 0.31 further down is a real difference.
  sammler.AddPrzToPercentage(0.1 + 0.2);
  EXPECT_TRUE(sammler.AllValuesAreEqual());
  sammler.AddPrzToPercentage(Y_Percent(0.31));
  EXPECT_FALSE(sammler.AllValuesAreEqual());
  // A differing value doesn't replace the first one.
  EXPECT_EQ(sammler.GetValue().ToDouble(), 0.3);
}

// The smallest formula class: it names its one parameter and supplies 199.9 for it, and the base
// class does the parsing and the computing.
class Y_TestFormel : public Y_SingleParamFormel {
  Y_CLASS(Y_TestFormel)
  using Y_SingleParamFormel::Y_SingleParamFormel;
  Y_LStringW GetSingleParamName() const override { return L"VK"; }
  bool FillSingleParameterValue(Y_FormularValue& value) const override {
    value.SetDoubleValue(199.9);
    return true;
  }
};
TEST(YSingleParamFormel, KnowsItsParameterOnly) {
  EXPECT_EQ(Y_TestFormel(L"VK").Evaluate(), 199.9);
  // The name is found in lower case and the comma is read as the decimal sign: 199.9 * 0.5 + 10 is
  // 109.95.
  EXPECT_DOUBLE_EQ(Y_TestFormel(L"vk * 0,5 + 10", L',').Evaluate(), 109.95);
  Y_TestFormel formel(L"VK");
  // A formula with a foreign parameter is refused, and the one that was set before stays in use.
  EXPECT_FALSE(formel.SetFormel(L"EK * 2"));
  EXPECT_EQ(formel.GetFormel(), L"VK");
  Y_Error error;
  // The constructor can't refuse such a formula, so evaluating it gives 0 and the reason goes into
  // the error.
  EXPECT_EQ(Y_TestFormel(L"EK * 2").Evaluate(&error), 0);
  EXPECT_FALSE(error.IsEmpty());
}
}  // namespace
