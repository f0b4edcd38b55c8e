#pragma once
#include "platform/fwd.h"
#include "platform/store/YDataContainerDef.h"
#include "platform/trade/YFreieFelder.h"
#include "platform/trade/YVisitor.h"

struct Y_ErpDatenExportHelper {  // writes the workbook tree
  static bool WriteTitleToExchangeItem(const Y_LStringW& titel, Y_ExchangeItemClass& root);
  static bool WriteFormatInfoToExchangeItem(const IRegionalschema* region, const Y_Waehrung* waehrung,
                                            const Y_LStringW& isoSprache, Y_ExchangeItemClass& root);
  static void AddAllgemeinTableDef(Y_DataContainerDefList& defs);  // "excel_table_allgemein"
  static void AddFreieFeldTableDef(Y_DataContainerDefList& defs);  // "excel_table_freiefelder"
  static bool WriteTableDefListToExchangeItem(const Y_DataContainerDefList& defs, Y_ExchangeItemClass& root);
  // The sequence of a declared table, else null.
  static Y_ExchangeItemSequence* GetDataTable(const Y_LStringW& name, Y_ExchangeItemClass& root);
  static bool WriteMengeToExchangeItem(const Y_Menge& menge, Y_ExchangeItemClass& item);
  static bool WriteMengeToExchangeItem(double wert, const Y_ID& einheit, Y_ExchangeItemClass& item);
  static bool WriteDoubleToExchangeItem(double wert, int nkStellen, Y_ExchangeItemClass& item);
  static bool WriteEmptyDoubleToExchangeItem(Y_ExchangeItemClass& item);
  static bool WritePercentToExchangeItem(const Y_Prozent& prozent, Y_ExchangeItemClass& item);
  // A row for each defined field: its designation and its value.
  static bool WriteFreieFelderToExchangeItem(const Y_FreieBoFelder& felder, const Y_FreieBoFeldDef& def,
                                             Y_ExchangeItemSequence& table);
};
class Y_ErpDatenExcelReporter : public Y_Visitor {  // tree into workbook, one sheet a table
  Y_CLASS(Y_ErpDatenExcelReporter)
  using Y_Visitor::Y_Visitor;
  bool DoWork(const Y_ExchangeItemClass& tree, const Y_FileName& file);
};
struct Y_ExcelReporter {
  static Y_LStringW GetExcelCompressedFileExt() { return L".gz"; }
  // Beside the packed file, without ".gz"; at most 100 MB.
  static bool UncompressExcelDataFormFile(const Y_FileName& file, Y_Error& error);
};
