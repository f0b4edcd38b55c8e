// Quantities, prices and table look-ups by formula.
#include <cstring>

#include "platform/calc/YLvPreisFormel.h"
#include "platform/calc/YMengenFormel.h"
#include "platform/calc/YPreisTabelle.h"
#include "platform/core/YArchive.h"
#include "platform/core/YError.h"
#include "platform/core/YErrorHandler.h"
#include "platform/core/YValidator.h"
#include "platform/trade/YMenge.h"
#include "platform/trade/YPreis.h"
#include "support/RecordingErrorHandler.h"
#include "support/TestStammdaten.h"

namespace {
TEST(YMengenFormel, TakesItsModesInBaseUnits) {
  const TestStammdaten stammdaten;
  const RecordingErrorHandler meldungen;
  Y_MengenFormel formel;
  ASSERT_TRUE(formel.SetFormelByTranslation(L"a1 * A2 * 2,5 + b12 + A1 * 0", L','));
  std::vector<Y_LStringW> namen;
  for (Y_BerModus& modus : formel) {
    namen.push_back(modus.GetName());
    modus.SetMenge(modus.IsTechnikVar() ? Y_Menge(3) : Y_Menge(2000, Stammdaten::Millimeter));
  }
  EXPECT_EQ(namen, (std::vector<Y_LStringW>{L"a1", L"A2", L"b12"}));
  EXPECT_EQ(formel.Evaluate(), 13);

  for (const Y_LStringW& falsch : {Y_LStringW(L"A0"), Y_LStringW(L"A10"), Y_LStringW(L"B"), Y_LStringW(L"Breite")}) {
    EXPECT_FALSE(formel.SetFormel(falsch)) << falsch.ToUtf8();
    Y_MengenFormel geladen(falsch);  // stored by an older program: no silent zero
    for (Y_BerModus& modus : geladen) modus.SetMenge(Y_Menge(1));
    Y_Error error;
    geladen.Evaluate(&error);
    EXPECT_FALSE(error.IsEmpty()) << falsch.ToUtf8();
  }
  ASSERT_TRUE(formel.SetFormel(L"A3"));  // nobody has filled this one
  Y_Error error;
  formel.Evaluate(&error);
  EXPECT_FALSE(error.IsEmpty());
}

TEST(YFormelBerechner, ComputesAPriceFromItsParts) {
  const Y_PreisVarList teile{{L"EK", Y_Currency(10, 0)}, {L"MEK", Y_Currency(0, 50)}};
  Y_Preis preis(7.0, nullptr, nullptr);
  Y_Error error;
  EXPECT_TRUE(Y_FormelBerechner::GetFormelErgebnis(Y_LvPreisFormel(L"ek * 1.2 + MEK"), teile, preis, error));
  EXPECT_EQ(preis.GetValue(), Y_Currency(12, 50));
  for (const Y_LStringW& falsch : {Y_LStringW(L"EK + FK"), Y_LStringW(L"EK +"), Y_LStringW(L"EK / 0")}) {
    error.ClearErrors();
    EXPECT_FALSE(Y_FormelBerechner::GetFormelErgebnis(Y_LvPreisFormel(falsch), teile, preis, error));
    EXPECT_FALSE(error.IsEmpty());
    EXPECT_EQ(preis.GetValue(), Y_Currency(12, 50));
  }
}

// Two marks over 500 and 1000 mm by 600 and 1200 mm. Mark B has no price for the largest size.
class PreisTabelle : public testing::Test {
 protected:
  PreisTabelle() {
    tabelle.SetKurzBez(L"ROLLO");
    EXPECT_TRUE(tabelle.SetRaster({500, 1000}, {600, 1200}));
    EXPECT_EQ(tabelle.AddMarke(L"A", Text(L"Behang")), 0);
    EXPECT_EQ(tabelle.AddMarke(L"B", Text(L"Motor")), 1);
    for (int i = 0; i < 4; ++i) {
      const Y_Currency preis(10 * (i + 1), 100);  // 10.01, 20.01 ...
      tabelle.SetPreis(0, i % 2, i / 2, {preis, preis - Y_Currency(1, 0), preis * 2});
      if (i < 3) tabelle.SetPreis(1, i % 2, i / 2, {Y_Currency(0, 100), Y_Currency(0, 200), Y_Currency(0, 300)});
    }
  }
  static Y_MultiLanguageRTFText Text(const Y_LStringW& deutsch) {
    Y_MultiLanguageRTFText text;
    Y_Error error;
    EXPECT_TRUE(text.SetText(L"de", deutsch, error));
    return text;
  }
  static Y_Menge Mm(double wert) { return Y_Menge(wert, Stammdaten::Millimeter); }

  TestStammdaten stammdaten;
  Y_PreisTabelle tabelle;
};

TEST_F(PreisTabelle, TakesTheNextSizeAndRoundsOnce) {
  struct Fall {
    Y_Menge breite, hoehe;
    Y_LStringW formel;
    const char* preise;
  };  // list, purchase, sales
  const Fall faelle[] = {
      {Mm(500), Mm(600), L"A", "10.01 9.01 20.02"},
      {Y_Menge(0.5, Stammdaten::Meter), Mm(1), L"a", "10.01 9.01 20.02"},
      {Mm(500.1), Mm(600), L"A", "20.01 19.01 40.02"},
      {Mm(500), Mm(601), L"A", "30.01 29.01 60.02"},
      {Mm(500), Mm(600), L"A + 0.5 * B", "10.02 9.02 20.04"},  // 10.015, 9.02, 20.035
      {Mm(500), Mm(600), L"2.5", "2.5 2.5 2.5"},
      {Mm(1000), Mm(1200), L"A", "40.01 39.01 80.02"},
      {Mm(1000), Mm(1200), L"A + B", ""},  // no price
      {Mm(1000.1), Mm(600), L"A", ""},     // too wide
      {Mm(500), Y_Menge(1, Stammdaten::Kilogramm), L"A", ""},
      {Mm(500), Y_Menge(600.0), L"A", ""},
      {Mm(500), Mm(600), L"A / (B - B)", ""},
      {Mm(500), Mm(600), L"", ""},
  };
  for (const Fall& fall : faelle) {
    Y_PreisTabellenFormel formel(&tabelle);
    formel.SetFormel(fall.formel);
    Y_PreisTabellenLookUpResult zelle;
    Y_TabellenPreisValue preis;
    const bool gefunden = tabelle.LookUp(fall.breite, fall.hoehe, zelle);
    EXPECT_EQ(zelle.IsValid(), gefunden);
    std::string preise;
    if (zelle.GetFormelResult(formel, preis))
      preise =
          (preis.ListenPreis.ToString() + L" " + preis.EkPreis.ToString() + L" " + preis.VkPreis.ToString()).ToUtf8();
    EXPECT_EQ(preise, fall.preise) << fall.breite.GetValue() << " x " << fall.hoehe.GetValue();
  }
}

TEST_F(PreisTabelle, FormulasKnowTheMarks) {
  Y_PreisTabellenFormel mit(&tabelle), ohne;
  EXPECT_TRUE(mit.SetFormel(L"a + B"));
  EXPECT_FALSE(mit.SetFormel(L"A + C"));
  EXPECT_TRUE(ohne.SetFormel(L"A + C"));
  EXPECT_FALSE(ohne.SetFormel(L"A +"));
  for (const Y_LStringW& leer : {Y_LStringW(), Y_LStringW(L"  ")}) {
    Y_Error error;
    EXPECT_FALSE(ohne.SetFormelByTranslation(leer, L',', &error));
    EXPECT_FALSE(error.IsEmpty());
    EXPECT_EQ(ohne.CreateValidator()->Validate(leer), Y_Validator::Intermediate);
  }
  for (const Y_LStringW& name :
       {Y_LStringW(L"a"), Y_LStringW(L"1A"), Y_LStringW(L"A B"), Y_LStringW(L"(C)"), Y_LStringW()})
    EXPECT_EQ(tabelle.AddMarke(name, {}), -1) << name.ToUtf8();

  Y_MultiLanguageRTFText text;
  Y_LStringW deutsch;
  Y_Error error;
  EXPECT_TRUE(tabelle.GetPreisTabellenMarkenText(L"B + 2 * A + b", text));
  EXPECT_TRUE(text.GetText(L"de", deutsch, error));
  EXPECT_EQ(deutsch, L"Motor\nBehang");
  EXPECT_FALSE(tabelle.GetPreisTabellenMarkenText(L"C", text));
  EXPECT_TRUE(tabelle.GetPreisTabellenMarkenText({}, text));
  EXPECT_TRUE(text.IsNull());
}

TEST_F(PreisTabelle, ComesWholeFromAnArchiveOrNotAtAll) {
  Y_Archive archive;
  tabelle.StoreToArchive(archive);
  Y_PreisTabelle kopie;
  kopie.LoadFromArchive(archive);
  EXPECT_TRUE(kopie == tabelle);

  // The raster loses a width, so that the cells no longer fit.
  std::vector<std::uint8_t> bytes(archive.pBuffer(), archive.pBuffer() + archive.Bufsize());
  const double breite = 1000, kleiner = 400;
  const auto* stelle = reinterpret_cast<const std::uint8_t*>(&breite);
  const auto gefunden = std::search(bytes.begin(), bytes.end(), stelle, stelle + sizeof breite);
  ASSERT_NE(gefunden, bytes.end());
  std::memcpy(&*gefunden, &kleiner, sizeof kleiner);
  Y_Archive beschaedigt;
  beschaedigt.StoreBytes(bytes.data(), int(bytes.size()));
  const RecordingErrorHandler meldungen;
  kopie.LoadFromArchive(beschaedigt);
  EXPECT_TRUE(beschaedigt.IsDamaged());
  EXPECT_TRUE(kopie.GetMarken().IsEmpty());
  Y_PreisTabellenLookUpResult zelle;
  EXPECT_FALSE(kopie.LookUp(Mm(500), Mm(600), zelle));
}
}  // namespace
