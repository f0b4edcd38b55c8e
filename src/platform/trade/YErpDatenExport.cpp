/*
 * Builds an exchange tree of tables and writes it as an Excel workbook. The helper first lays down
 * title, format and table definitions, which also creates an empty row sequence for each table;
 * callers then fill these sequences. The reporter walks the definitions, finds the rows under the
 * same table name and writes one sheet per table. A separate method unpacks a gzip file next to
 * the packed one.
 */
#include "platform/trade/YErpDatenExport.h"

#include <zlib.h>

#include "platform/core/YFileContent.h"
#include "platform/core/YItemParts.h"
#include "platform/screen/YExcelWrapper.h"
#include "platform/screen/YResource.h"
#include "platform/trade/IEinheit.h"
#include "platform/trade/YFormatContext.h"
#include "platform/trade/YMenge.h"
#include "platform/trade/YProzent.h"
#include "platform/trade/YYtradeModulHelper.h"

// The tree: "titel", "format", "tabellen" with the columns of each table, and a sequence of rows for each table.
namespace {
// Lower case, because GetDataTable compares it with a lowered name.
constexpr wchar_t s_vorsatz[] = L"excel_table_";

// Shared by the general and the free-field table. The column names must equal the keys that the
// rows use, as the reporter looks cells up by them.
void AddWertTableDef(Y_DataContainerDefList& defs, const Y_LStringW& name) {
  Y_DataContainerDef def(name);
  def.AddStringColumn(L"ytrade_reference_key", 100);
  def.AddStringColumn(L"wert", 1000);
  defs.AddTail(def);
}
// The three keys are the ones WriteZelle reads back. An empty number is added as well, so the
// entry exists without a figure.
bool AddZahl(Y_ExchangeItemClass& item, const X_Double& wert, int nkStellen, const Y_LStringW& symbol) {
  return item.AddItem(L"wert", wert) && item.AddItem(L"nkstellen", std::int32_t(nkStellen)) &&
         item.AddItem(L"symbol", symbol);
}
}  // namespace

bool Y_ErpDatenExportHelper::WriteTitleToExchangeItem(const Y_LStringW& titel, Y_ExchangeItemClass& root) {
  return root.SetItem(L"titel", titel);
}
bool Y_ErpDatenExportHelper::WriteFormatInfoToExchangeItem(const IRegionalschema* region, const Y_Waehrung* waehrung,
                                                           const Y_LStringW& isoSprache, Y_ExchangeItemClass& root) {
  // Region, language and currency are settled here, so the reporter needs only the finished
  // figures from the tree.
  const Y_CurrencyFormat format = Y_FormatContext(region, isoSprache).CreateCurrencyFormat(waehrung);
  auto info = std::make_unique<Y_ExchangeItemClass>(L"format");
  info->AddItem(L"sprache", isoSprache);
  info->AddItem(L"nkstellen", std::int32_t(format.GetNbrOfDecimals()));
  info->AddItem(L"symbol", format.GetSymbol());
  // Stores only whether groups are separated, not the character.
  info->AddItem(L"gruppiert", format.GetThousandSeparator() != 0);
  return root.SetItem(std::move(info));
}
void Y_ErpDatenExportHelper::AddAllgemeinTableDef(Y_DataContainerDefList& defs) {
  AddWertTableDef(defs, L"excel_table_allgemein");
}
void Y_ErpDatenExportHelper::AddFreieFeldTableDef(Y_DataContainerDefList& defs) {
  AddWertTableDef(defs, L"excel_table_freiefelder");
}

// Call this before any rows are written: GetDataTable finds only sequences that exist.
bool Y_ErpDatenExportHelper::WriteTableDefListToExchangeItem(const Y_DataContainerDefList& defs,
                                                             Y_ExchangeItemClass& root) {
  auto& tabellen = root.AddNew<Y_ExchangeItemSequence>(L"tabellen");
  for (const Y_DataContainerDef& def : defs) {
    auto& tabelle = tabellen.AddNew<Y_ExchangeItemClass>(def.GetTableName());
    tabelle.AddItem(L"version", std::int32_t(def.GetVersionNumber()));
    auto& spalten = tabelle.AddNew<Y_ExchangeItemSequence>(L"spalten");
    for (const Y_ColumnDef& spalte : def.GetColumns()) spalten.AddItem(L"spalte", spalte.GetName());
    // The rows lie directly under the root, beside "tabellen", and the table name links the two.
    root.AddNew<Y_ExchangeItemSequence>(def.GetTableName());
  }
  return true;
}
// Null for a name without the prefix, so that "tabellen" and other parts of the tree cannot be
// taken for a table of rows.
Y_ExchangeItemSequence* Y_ErpDatenExportHelper::GetDataTable(const Y_LStringW& name, Y_ExchangeItemClass& root) {
  return std::wstring_view(name.ToLower()).starts_with(s_vorsatz) ? root.GetItemSequence(name) : nullptr;
}

bool Y_ErpDatenExportHelper::WriteMengeToExchangeItem(const Y_Menge& menge, Y_ExchangeItemClass& item) {
  const IEinheit* const einheit = menge.GetEinheit();
  // A quantity without a unit gets two decimals.
  return AddZahl(item, menge.GetValue(), einheit ? einheit->GetNkStellen() : 2, YGetKurzBez(einheit).GetValue());
}
bool Y_ErpDatenExportHelper::WriteMengeToExchangeItem(double wert, const Y_ID& einheit, Y_ExchangeItemClass& item) {
  return WriteMengeToExchangeItem(Y_Menge(wert, einheit), item);
}
bool Y_ErpDatenExportHelper::WriteDoubleToExchangeItem(double wert, int nkStellen, Y_ExchangeItemClass& item) {
  return AddZahl(item, wert, nkStellen, {});
}
bool Y_ErpDatenExportHelper::WriteEmptyDoubleToExchangeItem(Y_ExchangeItemClass& item) {
  return AddZahl(item, {}, 0, {});
}
bool Y_ErpDatenExportHelper::WritePercentToExchangeItem(const Y_Prozent& prozent, Y_ExchangeItemClass& item) {
  // A percentage that is not normal becomes an empty number but keeps its two decimals and the
  // sign.
  return AddZahl(item, prozent.IsNormal() ? X_Double(prozent.GetValue()) : X_Double(), 2, L"%");
}

bool Y_ErpDatenExportHelper::WriteFreieFelderToExchangeItem(const Y_FreieBoFelder& felder, const Y_FreieBoFeldDef& def,
                                                            Y_ExchangeItemSequence& table) {
  felder.ForEach([&](const Y_AtFreiesFeldTyp& typ, int index, const Y_DataValue& wert) {
    const Y_FreieFeldDefinition* const feld = YFindeFreiesFeld(def, typ, index);
    // A value whose field is not in the definition has no label to stand under and is left out.
    if (!feld) return;
    auto& zeile = table.AddNew<Y_ExchangeItemClass>(L"row_data");
    zeile.AddItem(L"ytrade_reference_key", feld->GetBezeichnung());
    // The visit passes the value in the type it holds, so that a number is not turned into text.
    std::visit([&](const auto& einer) { zeile.AddItem(L"wert", einer); }, wert);
  });
  return true;
}

namespace {
// One run of the reporter: the workbook and the currency's format.
struct Schreiber {
  // References only: the workbook and the error must outlive this object.
  Y_ExcelWrapper& excel;
  Y_Error& error;
  Y_CurrencyFormat preisFormat;

  // Takes two shapes of entry: a plain value, where only currency gets the price format, or an
  // item with "wert", "nkstellen" and "symbol" that brings its own format.
  bool WriteZelle(int zeile, int spalte, const Y_ExchangeItem& eintrag) {
    if (const Y_ExchangeValue* const wert = eintrag.GetExchangeValue()) {
      const bool preis = wert->GetType() == AT_DataType::Currency;
      return excel.SetValue(error, zeile, spalte, wert->GetData(), preis ? &preisFormat : nullptr);
    }
    const Y_ExchangeItemClass* const zahl = eintrag.GetExchangeItemClass();
    const Y_ExchangeValue* const wert = YItemValue(zahl, L"wert");
    const Y_ExchangeValue* const nkStellen = YItemValue(zahl, L"nkstellen");
    const Y_ExchangeValue* const symbol = YItemValue(zahl, L"symbol");
    if (!wert) return true;  // an entry that nobody filled: the cell stays empty
    Y_NumberBaseFormat format;
    // Grouping comes from the price format, so that quantities and prices look alike in one
    // workbook.
    format.SetThousandSeparator(preisFormat.GetThousandSeparator());
    if (nkStellen) format.SetNbrOfDecimals(nkStellen->GetInt32Value());
    if (symbol) format.SetSymbol(symbol->GetStringValue());
    return excel.SetValue(error, zeile, spalte, wert->GetData(), &format);
  }

  bool WriteTabelle(const Y_LStringW& name, const Y_String_Array& spalten, const Y_ExchangeItemSequence& zeilen) {
    // Excel accepts no longer sheet names.
    constexpr std::size_t laengsterBlattname = 31;
    std::wstring_view blatt = name;
    // The array size counts the closing zero, hence the minus one: 12 characters go, and
    // "excel_table_allgemein" becomes "allgemein".
    if (blatt.starts_with(s_vorsatz)) blatt.remove_prefix(std::size(s_vorsatz) - 1);
    if (!excel.SetSheet(error, Y_LStringW(blatt.substr(0, laengsterBlattname))) || !excel.SetRow(error, 1, spalten))
      return false;
    for (int i = 0; i < zeilen.GetCount(); ++i) {
      const Y_ExchangeItemClass* const zeile = zeilen.GetItemClassByIdx(i);
      // The headings set the order of the cells, not the entries of the row. An element that is no
      // item class leaves its row blank but still uses up the row number.
      for (int spalte = 0; zeile && spalte < spalten.Anzahl(); ++spalte) {
        // The row for i = 0 and spalte = 0 goes to row 2, column 1.
        const Y_ExchangeItem* const eintrag = zeile->GetItem(spalten[std::size_t(spalte)]);
        // Cells count from 1, and the first row holds the headings.
        if (eintrag && !WriteZelle(i + 2, spalte + 1, *eintrag)) return false;
      }
    }
    return true;
  }
};

// Whatever is missing from "format" keeps the default of Y_CurrencyFormat, so a tree without that
// part can be written too.
Y_CurrencyFormat ReadPreisFormat(const Y_ExchangeItemClass* info) {
  Y_CurrencyFormat format;
  if (!info) return format;
  if (const Y_ExchangeValue* const wert = info->GetItemValue(L"nkstellen"))
    format.SetNbrOfDecimals(wert->GetInt32Value());
  if (const Y_ExchangeValue* const wert = info->GetItemValue(L"symbol")) format.SetSymbol(wert->GetStringValue());
  if (const Y_ExchangeValue* const wert = info->GetItemValue(L"gruppiert"); wert && wert->GetBoolValue())
    format.SetThousandSeparator(L'.');  // any: the workbook's reader sees his own
  return format;
}
}  // namespace

bool Y_ErpDatenExcelReporter::DoWork(const Y_ExchangeItemClass& tree, const Y_FileName& file) {
  const Y_ExchangeItemSequence* const tabellen = tree.GetItemSequence(L"tabellen");
  Y_ExcelWrapper excel;
  // Checked before Connect, so a tree without tables does not touch the workbook.
  if (!tabellen || tabellen->GetCount() == 0)
    return YFail(GetError(), L"YTRADE_ERR_KEINE_TABELLEN", {file.GetFileName()});
  if (!excel.Connect(file.GetFileName(), GetError())) return false;
  Schreiber schreiber{excel, GetError(), ReadPreisFormat(tree.GetItemClass(L"format"))};
  // The title gets a sheet of its own ahead of the tables; without a title that sheet is not
  // written.
  if (const Y_ExchangeValue* const titel = tree.GetItemValue(L"titel");
      titel && (!excel.SetSheet(GetError(), YTextOf(L"YTRADE_EXCEL_TITEL")) ||
                !excel.SetRow(GetError(), 1, {titel->GetStringValue()})))
    return false;
  for (int i = 0; i < tabellen->GetCount(); ++i) {
    // Asked once per table, so a table that has been started is finished first. An abort returns
    // false without setting an error here.
    if (HasToAbort()) return false;
    const Y_ExchangeItemClass* const tabelle = tabellen->GetItemClassByIdx(i);
    const Y_ExchangeItemSequence* const spalten = YItemSequence(tabelle, L"spalten");
    const Y_ExchangeItemSequence* const zeilen = tabelle ? tree.GetItemSequence(tabelle->GetName()) : nullptr;
    // A table lacking its columns or its row sequence is skipped without an error. One with an
    // empty row sequence still gets a sheet with headings.
    if (!spalten || !zeilen) continue;
    Y_String_Array namen;
    for (int j = 0; j < spalten->GetCount(); ++j)
      if (const auto* const name = spalten->GetItemValueByIdx(j)) namen.AddTail(name->GetStringValue());
    if (!schreiber.WriteTabelle(tabelle->GetName(), namen, *zeilen)) return false;
  }
  // The result of closing counts as well: success is reported only after it.
  return excel.Close(GetError());
}

bool Y_ExcelReporter::UncompressExcelDataFormFile(const Y_FileName& file, Y_Error& error) {
  // Limit for the unpacked bytes, since a small packed file can grow to a very large one.
  constexpr std::size_t hoechsteGroesse = 100'000'000;
  const Y_LStringW pfad = file.GetFileName();
  // Both are views, so pfad has to live as long as name is used.
  const std::wstring_view name = pfad, endung = L".gz";
  Y_FileWriter ziel;
  // Closes the source on every early return. The success path releases it and calls gzclose
  // itself, because it needs the result.
  std::unique_ptr<gzFile_s, int (*)(gzFile)> quelle(gzopen(pfad.ToUtf8().c_str(), "rb"), gzclose);
  std::vector<char> puffer(1 << 16);
  // The name must be longer than the ending, or nothing would be left for the target.
  bool gelesen = quelle && name.size() > endung.size() && name.ends_with(endung);
  // "liste.xls.gz" is unpacked to "liste.xls" in the same folder. If that cannot be opened, the
  // error from Open stands.
  if (gelesen && !ziel.Open(Y_FileName(Y_LStringW(name.substr(0, name.size() - endung.size()))), error)) return false;
  int anzahl = 0;
  // Keeps the last count for the check after the loop: 0 is the end of the data, a negative number
  // a read error.
  const auto lies = [&] { return anzahl = gzread(quelle.get(), puffer.data(), unsigned(puffer.size())); };
  for (std::size_t groesse = 0; gelesen && lies() > 0;) {
    // Full blocks have 65,536 bytes: 1525 of them make 99,942,400 and pass, the next makes
    // 100,007,936 and ends the loop.
    groesse += std::size_t(anzahl);
    gelesen = groesse <= hoechsteGroesse;
    ziel.Write({puffer.data(), std::size_t(anzahl)});
  }
  // Only closing tells that the packed file is cut short.
  if (gelesen && anzahl == 0 && gzclose(quelle.release()) == Z_OK) return ziel.Close(error);
  // One message for a file that cannot be opened, a wrong ending, too much data, a read error or a
  // failed gzclose.
  return YFail(error, L"YTRADE_ERR_VORLAGE_GEPACKT", {file.GetFileName()});
}
