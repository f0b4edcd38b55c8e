#pragma once
#include "platform/core/XDataType.h"
#include "platform/core/YError.h"
#include "platform/core/YID.h"
#include "platform/core/YObjArray.h"
#include "platform/core/YRefBasisSC.h"
#include "platform/core/YSourceLocation.h"
#include "platform/fwd.h"

// A call that must not happen: one line for the active error handler, no dialog. Answers false.
bool YForbiddenCall(Y_SourceLocation where = Y_SourceLocation::Current());
bool YForbiddenCall(const Y_LStringW& condition, Y_SourceLocation where = Y_SourceLocation::Current());

// What many places need: messages about calls, progress, rich text, logs, files.
class Y_YappfwModulHelper {
 public:
  static bool ReportFunctionCallToForbiddenImplementation(Y_SourceLocation where = Y_SourceLocation::Current());
  static bool ReportFunctionCallToForbiddenImplementationInCaseOfCondition(
      const Y_LStringW& condition, Y_SourceLocation where = Y_SourceLocation::Current());
  static bool ReportFunctionCallToDefaultImplementation(Y_SourceLocation where = Y_SourceLocation::Current());

  // True when the item is there and holds every key, as value or as item; null values count as held.
  static bool CheckXKeyPresence(const Y_String_Array& keys, const Y_ExchangeItemClass* item,
                                Y_Error& error = NoError());
  static bool CheckXKeyPresence(const Y_String_Array& keys, const Y_ExchangeItemClass* item, Y_ErrorLog& log);

  // Progress; nothing happens without a thread.
  static void ReportThreadProgress(IWorkerThread* thread, const Y_LStringW& text, int current, int total,
                                   bool ohneWarnung);
  static void ReportThreadProgress(IWorkerThread* thread, const Y_LStringW& text, const Y_LStringW& detail, int current,
                                   int total, bool ohneWarnung);
  static void ReportUnpredictableThreadMsg(const Y_LStringW& modulName, IWorkerThread* thread, const Y_LStringW& text);

  // Rich text
  static bool ConvertRTFToString(const IRTFStream& text, const Y_LStringW& newLine, const X_Int32& maxLength,
                                 Y_LStringW& result, Y_Error& error);
  static bool ConvertRTFToString(const Y_MultiLanguageRTFText& text, const Y_LStringW& isoCode,
                                 const Y_LStringW& newLine, const X_Int32& maxLength, Y_LStringW& result,
                                 Y_Error& error);
  static bool ContainsFieldsInRTF(const Y_MultiLanguageRTFText& text, const Y_String_Array& fields);
  static bool ReplaceFieldInRTF(Y_MultiLanguageRTFText& text, const Y_LStringW& field, const Y_LStringW& newField);
  static Y_LStringW LimitStringTo(const Y_LStringW& text, int maxLength);

  // Logs of produced data, only while the switch logKey is on
  static void LogXMLData(const Y_LStringW& name, const Y_LStringW& logKey, const Y_ExchangeItem* root);
  static void LogHTMLData(const Y_LStringW& name, const Y_LStringW& logKey, const Y_LStringW& html);
  static void LogPicture(const Y_LStringW& logKey, const Y_LStringW& extension, const Y_ArchiveRef& picture);

  static std::unique_ptr<Y_ExchangeItem> ReadXMLFile(const Y_FileName& file, Y_Error& error);  // null: reported
  static bool ShowExcelWorkbook(const Y_FileName& file, Y_Error& error);
  static Y_LStringW GetMaterialIdentification(const Y_Material& material);  // kind, key and text, for messages
};
