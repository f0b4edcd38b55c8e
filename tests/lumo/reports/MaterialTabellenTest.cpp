/*
 * Checks the material tables of a position: materials of several kinds go into one list, are
 * written to a report in a single call, and both the sum and the text of the rows are compared.
 */
#include "lumo/reports/YPosTabPosReporter.h"
#include "platform/screen/YResource.h"
#include "platform/trade/YKalkulationSettings.h"
#include "support/ReportZeilen.h"
#include "support/TestBeleg.h"

namespace {
// Makes WritePosMaterialienToReport callable from a test, so the tables can be written from a bare
// material list.
class Tabellen : public Y_PosTabPosReporter {
  Y_CLASS(Tabellen)
  explicit Tabellen(const IBeleg* beleg) : Y_PosTabPosReporter(0) { Init(beleg); }
  using Y_PosTabPosReporter::WritePosMaterialienToReport;
};

class MaterialTabellen : public TestBeleg {
 protected:
  template <class Art>
  Art& Add(const Y_LStringW& key, double menge, double preis, double verschnitt = 0) {
    // The list takes ownership and hands back the base type. The cast below holds because the
    // element was just created as an Art.
    Y_Material& material = *liste.AddTail(std::make_unique<Art>());
    material.SetKey(key);
    material.SetMenge(menge);
    material.SetPreis(Betrag(preis));
    material.SetVerschnittsatz(verschnitt);
    return static_cast<Art&>(material);
  }
  MitEinkaufsPreisen rechte;
  Y_MaterialListe liste;
};

TEST_F(MaterialTabellen, EachKindIsPricedByItsOwnQuantity) {
  YGetResource()->Load(Y_FileName(L"res", true), L"de", NoError());
  Y_ObjektKalkulationSettings sonderpreise;
  Add<Y_MaterialBeschichtung>(L"PULVER", 2, 10, 10);
  Add<Y_MaterialHolz>(L"EICHE", 1.2345678, 1000, 50);
  Add<Y_MaterialKantel>(L"K68", 2, 5).SetRaster(300);
  Add<Y_MaterialAnstrich>(L"LASUR", 1.23456, 100);
  Add<Y_MaterialFuellung>(L"PANEEL", 1, 200).SetGlasText2(L"mit Nut");
  // The special price of 8 is filed under the profile's own key and replaces its price of 5.
  sonderpreise.SetPreis(Add<Y_MaterialProfil>(L"RAHMEN", 10, 10, 5).GetObjKalkKey(sonderpreise.GetVersion()),
                        Betrag(8));

  Y_Report report;
  Y_Currency summe;
  report.AddFormat(Y_ReportEntry::Block, true).SetCSSClassID(L"positionen");
  ASSERT_TRUE(Tabellen(beleg).WritePosMaterialienToReport(report, liste, sonderpreise, summe));
  // Quantities are rounded before pricing: 1.23456 becomes 1.235 and costs 123.50, not 123.46.
  // Waste makes the profile 10 * 1.05 = 10.5, times 8 is 84, and the coating 2 * 1.1 = 2.2, times
  // 10 is 22. The wood's 50 % is not charged.
  EXPECT_EQ(summe, Betrag(1234.57 + 10 + 123.50 + 84 + 200 + 22));
  const auto zeilen = ReportZeilen(report).AlsTexte();
  // A row has to match as a whole, but the order of the rows is left open.
  for (const char* zeile :
       {"EICHE||1,234568|1.000,000||1.234,57", "K68||300,0|2,000000|5,000||10,00", "LASUR||1,235|100,000||123,50",
        "RAHMEN|||||10,000|5,00 %|10,500|8,000|!|84,00", "|mit Nut||||||||||", "PULVER||2,200|10,000||22,00"})
    EXPECT_NE(std::ranges::find(zeilen, zeile), zeilen.end()) << zeile << testing::PrintToString(zeilen);
}
}  // namespace
