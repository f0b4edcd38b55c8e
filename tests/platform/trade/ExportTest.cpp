// What leaves the system: files for other programs and workbooks.
#include <zlib.h>

#include "platform/core/YExchangeItem.h"
#include "platform/trade/IRegionalschema.h"
#include "platform/trade/YDataXmlWriter.h"
#include "platform/trade/YDatenExportHelper.h"
#include "platform/trade/YErpDatenExport.h"
#include "platform/trade/YGeldServer.h"
#include "platform/trade/YMenge.h"
#include "support/TempFolder.h"
#include "support/TestStammdaten.h"
#include "support/Workbook.h"

namespace {
// Translates three names only. A name without an entry, such as einheit, is written as it is.
class Tags : public Y_XmlExportTags {
  void InitTags(Y_StringKeyValueMap& tags) const override {
    tags = {{L"lv", L"BoQ"}, {L"id", L"ID"}, {L"menge", L"Qty"}};
  }
};

TEST(YDataXmlWriter, WritesForeignTagsAndAttributes) {
  const TempFolder temp;
  Y_ExchangeItemClass baum(L"lv");
  // The writer that is told the name attribute_list turns this sequence into attributes of the
  // enclosing element, and att_value becomes the element's text.
  baum.AddNew<Y_ExchangeItemSequence>(L"attribute_list").AddItem(L"id", L"a\"1");
  auto& menge = baum.AddNew<Y_ExchangeItemClass>(L"menge");
  menge.AddNew<Y_ExchangeItemSequence>(L"attribute_list").AddItem(L"einheit", L"m<2");
  menge.AddItem(L"att_value", 2.5);
  Y_GaebDataXmlWriter gaeb(L"urn:x", L"attribute_list");
  ASSERT_TRUE(gaeb.DoWork(temp.File("lv.xml"), baum, Tags()));
  const std::string xml = temp.Read("lv.xml");
  EXPECT_NE(xml.find("<BoQ xmlns=\"urn:x\" ID=\"a&quot;1\">"), std::string::npos) << xml;
  EXPECT_NE(xml.find("<Qty einheit=\"m&lt;2\">2.5</Qty>"), std::string::npos) << xml;
  // This writer is told of no attribute list, so the same sequence comes out as an ordinary
  // element.
  Y_DataXmlWriter einfach;
  ASSERT_TRUE(einfach.DoWork(temp.File("lv.xml"), baum, Tags()));
  EXPECT_NE(temp.Read("lv.xml").find("<attribute_list>"), std::string::npos);
}

TEST(YDatenExportHelper, KeepsTheTargetInItsFolder) {
  const TempFolder temp;
  temp.Write("fremd.xlsx", "bleibt");
  temp.Write("export/Angebot.xlsx", "alt");
  const Y_FileName ordner(temp.Directory().GetFileName() + L"export", true);
  Y_FileName ziel;
  Y_Error error;
  // The name tries to leave the folder. The target has to end up in the folder all the same, and
  // the file outside must stay untouched.
  EXPECT_TRUE(Y_DatenExportHelper::PrepareTargetFile(L"../fremd", ordner, L".xlsx", ziel, error));
  EXPECT_EQ(ziel.GetDir(), ordner.GetFileName());
  EXPECT_EQ(temp.Read("fremd.xlsx"), "bleibt");
  // The extension is given without its dot here and with it above, and both have to lead to a
  // proper file name.
  EXPECT_TRUE(Y_DatenExportHelper::PrepareTargetFile(L"Angebot", ordner, L"xlsx", ziel, error));
  EXPECT_EQ(ziel.GetFileName(), ordner.GetFileName() + L"Angebot.xlsx");
  // Preparing a target leaves an existing export as it is.
  EXPECT_EQ(temp.Read("export/Angebot.xlsx"), "alt");
}

TEST(YErpDatenExcelReporter, WritesASheetForEachTable) {
  const TestStammdaten stammdaten;
  const TempFolder temp;
  using Helper = Y_ErpDatenExportHelper;
  const IRegionalschema* const region = YGetRegionalschemaServer().GetEntry(Stammdaten::Inland);
  Y_DataContainerDefList defs;
  Helper::AddAllgemeinTableDef(defs);
  Y_DataContainerDef positionen(L"excel_table_positionen");
  positionen.AddStringColumn(L"pos", 10);
  positionen.AddDoubleColumn(L"menge");
  positionen.AddCurrencyColumn(L"preis");
  defs.AddTail(positionen);
  Y_ExchangeItemClass baum(L"erp");
  ASSERT_TRUE(Helper::WriteFormatInfoToExchangeItem(region, region->GetStdWaehrung(), L"de", baum));
  ASSERT_TRUE(Helper::WriteTableDefListToExchangeItem(defs, baum));
  EXPECT_EQ(Helper::GetDataTable(L"excel_table_fehlt", baum), nullptr);
  // The row gets its price before its position, yet the values land in columns C and A, as the
  // definition orders them.
  auto& zeile = Helper::GetDataTable(L"excel_table_positionen", baum)->AddNew<Y_ExchangeItemClass>(L"row_data");
  // The second number counts ten-thousandths, so 12 and 5000 are 12.5, as cell C2 shows.
  zeile.AddItem(L"preis", Y_Currency(12, 5000));  // by key, not by place
  zeile.AddItem(L"pos", L"1.1");
  Helper::WriteMengeToExchangeItem(2.5, Stammdaten::Quadratmeter, zeile.AddNew<Y_ExchangeItemClass>(L"menge"));
  // Index 1 is the table positionen, because the general table was added to the list first.
  auto& tabelle = *baum.GetItemSequence(L"tabellen")->GetItemClassByIdx(1);
  tabelle.GetItemSequence(L"spalten")->AddNew<Y_ExchangeItemClass>(L"spalte");  // without a name it is none
  Y_ErpDatenExcelReporter reporter;
  ASSERT_TRUE(reporter.DoWork(baum, temp.File("erp.xlsx"))) << reporter.GetError().ToString().ToUtf8();
  Workbook buch(temp.File("erp.xlsx"));
  // The sheet is named after the table without the prefix excel_table_.
  auto& blatt = buch.sheets["positionen"];
  EXPECT_EQ(blatt["B1"].value, "menge");
  EXPECT_EQ(blatt["A2"].value, "1.1");
  EXPECT_EQ(blatt["B2"].value, "2.5");
  EXPECT_EQ(blatt["C2"].value, "12.5");
  EXPECT_TRUE(buch.sheets.contains("allgemein"));
  // A tree that has no tables gives no workbook but a failure.
  EXPECT_FALSE(reporter.DoWork(Y_ExchangeItemClass(L"leer"), temp.File("leer.xlsx")));
}

TEST(YExcelReporter, UnpacksATemplateBesideIt) {
  const TempFolder temp;
  const gzFile packed = gzopen((temp.Path() / "vorlage.xlsx.gz").c_str(), "wb");
  gzputs(packed, "Inhalt");
  gzclose(packed);
  Y_Error error;
  EXPECT_TRUE(Y_ExcelReporter::UncompressExcelDataFormFile(temp.File("vorlage.xlsx.gz"), error));
  EXPECT_EQ(temp.Read("vorlage.xlsx"), "Inhalt");
  const std::string ganz = temp.Read("vorlage.xlsx.gz");
  // A gzip file ends with a checksum and a length of 4 bytes each. Cutting 9 bytes removes both
  // and the last byte of the compressed data, so the file looks right at its start and the loss
  // shows only at the end.
  temp.Write("halb.xlsx.gz", ganz.substr(0, ganz.size() - 9));
  EXPECT_FALSE(Y_ExcelReporter::UncompressExcelDataFormFile(temp.File("halb.xlsx.gz"), error));
  // A failed unpacking must leave no partial file, which a later run could take for the finished
  // template.
  EXPECT_FALSE(std::filesystem::exists(temp.Path() / "halb.xlsx"));
}
}  // namespace
