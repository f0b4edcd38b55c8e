/*
 * Collects helpers for the modules: reporting of calls that should not happen, progress messages,
 * work on rich text, logs of produced data, and reading or showing files. Most functions are thin
 * and hand on to the platform. The log functions share LogFile, which decides whether and where to
 * write, and they report trouble as warnings instead of returning it, so that a failed log does
 * not stop the work being logged.
 */
#include "platform/appfw/YYappfwModulHelper.h"

#include <atomic>
#include <fstream>

#include "platform/appfw/YMaterial.h"
#include "platform/appfw/YMultiLanguageRTFText.h"
#include "platform/appfw/YSettings.h"
#include "platform/core/YArchive.h"
#include "platform/core/YDate.h"
#include "platform/core/YErrorHandler.h"
#include "platform/core/YErrorLog.h"
#include "platform/core/YExchangeItem.h"
#include "platform/core/YFSSession.h"
#include "platform/core/YFileName.h"
#include "platform/core/YHostCall.h"
#include "platform/core/YStepLog.h"
#include "platform/core/YXMLDOM.h"
#include "platform/screen/IRTFStream.h"
#include "platform/screen/IScreenHost.h"
#include "platform/screen/YResource.h"

// ---- Calls that must not happen

namespace {
// The message gets four values in fixed order: function, file name, line and condition.
Y_Error CallMessage(const Y_LStringW& key, const Y_SourceLocation& where, const Y_LStringW& condition = {}) {
  const std::string_view file = where.file;
  Y_Error error;
  // Cuts the path down to the bare name, "src/a/Test.cpp" to "Test.cpp". Without a slash
  // find_last_of gives npos, and npos + 1 is 0, so the name stays whole.
  error.AddTailErrKey(
      key, {Y_LStringW::FromUtf8(where.function), Y_LStringW::FromUtf8(file.substr(file.find_last_of('/') + 1)),
            MakeString(where.line), condition});
  return error;
}
}  // namespace

bool YForbiddenCall(Y_SourceLocation where) { return YReportError(CallMessage(L"YAPPFW_ERR_FORBIDDEN_CALL", where)); }
bool YForbiddenCall(const Y_LStringW& condition, Y_SourceLocation where) {
  return YReportError(CallMessage(L"YAPPFW_ERR_FORBIDDEN_CALL_CONDITION", where, condition));
}
// Hands the location on, so the message names the place it was given and not this helper.
bool Y_YappfwModulHelper::ReportFunctionCallToForbiddenImplementation(Y_SourceLocation where) {
  return YForbiddenCall(where);
}
bool Y_YappfwModulHelper::ReportFunctionCallToForbiddenImplementationInCaseOfCondition(const Y_LStringW& condition,
                                                                                       Y_SourceLocation where) {
  return YForbiddenCall(condition, where);
}
bool Y_YappfwModulHelper::ReportFunctionCallToDefaultImplementation(Y_SourceLocation where) {
  return YReportError(CallMessage(L"YAPPFW_ERR_DEFAULT_CALL", where));
}

bool Y_YappfwModulHelper::CheckXKeyPresence(const Y_String_Array& keys, const Y_ExchangeItemClass* item,
                                            Y_Error& error) {
  // A null item counts as incomplete even when the list of keys is empty.
  bool complete = item;
  for (const Y_LStringW& key : keys) {
    // The loop goes on after a gap, so that the error names each missing key and not just the
    // first.
    if (item && item->GetItem(key)) continue;
    error.AddTailErrKey(L"YAPPFW_ERR_MISSING_XVALUE", {key});
    complete = false;
  }
  return complete;
}
bool Y_YappfwModulHelper::CheckXKeyPresence(const Y_String_Array& keys, const Y_ExchangeItemClass* item,
                                            Y_ErrorLog& log) {
  Y_Error error;
  return CheckXKeyPresence(keys, item, error) || YFail(log, error);
}

// ---- Progress

void Y_YappfwModulHelper::ReportThreadProgress(IWorkerThread* thread, const Y_LStringW& text, int current, int total,
                                               bool ohneWarnung) {
  YReportProgress(thread, text, current, total, ohneWarnung);
}
void Y_YappfwModulHelper::ReportThreadProgress(IWorkerThread* thread, const Y_LStringW& text, const Y_LStringW& detail,
                                               int current, int total, bool ohneWarnung) {
  if (!thread) return;
  // The detail replaces the placeholder if the text has one, otherwise it follows after a blank:
  // "Lese @(1)" and "Lese" both become "Lese Daten" for the detail "Daten".
  const bool hasPlace = std::wstring_view(text).find(L"@(1)") != std::wstring_view::npos;
  YReportProgress(thread, hasPlace ? EvaluateString(text, {detail}) : text + L" " + detail, current, total,
                  ohneWarnung);
}
void Y_YappfwModulHelper::ReportUnpredictableThreadMsg(const Y_LStringW&, IWorkerThread* thread,
                                                       const Y_LStringW& text) {
  ReportThreadProgress(thread, text, 0, 0, true);
}

// ---- Rich text

bool Y_YappfwModulHelper::ConvertRTFToString(const IRTFStream& text, const Y_LStringW& newLine,
                                             const X_Int32& maxLength, Y_LStringW& result, Y_Error&) {
  // The limit applies to the plain text, so the characters of newLine count too. A null maxLength
  // means no limit.
  result = text.GetText(newLine);
  if (!maxLength.IsNull()) result = LimitStringTo(result, maxLength.GetValue());
  return true;
}
bool Y_YappfwModulHelper::ConvertRTFToString(const Y_MultiLanguageRTFText& text, const Y_LStringW& isoCode,
                                             const Y_LStringW& newLine, const X_Int32& maxLength, Y_LStringW& result,
                                             Y_Error& error) {
  IRTFStream stream;
  return text.GetText(isoCode, stream, error) && ConvertRTFToString(stream, newLine, maxLength, result, error);
}
bool Y_YappfwModulHelper::ContainsFieldsInRTF(const Y_MultiLanguageRTFText& text, const Y_String_Array& fields) {
  // Gathers the fields of all languages in one set; a hit in a single language is enough. A
  // language whose text cannot be read adds nothing.
  Y_String_Set keys;
  for (const Y_SingleLanguageRTFText& single : text.GetTexts())
    if (IRTFStream stream; single.GetText(stream, NoError())) stream.EnumFields(keys);
  return std::ranges::any_of(keys, [&](const Y_LStringW& key) { return fields.pFindText(key); });
}
// Renames the field in each language, without regard to case, so differently spelt marks all get
// the new name. One unreadable language makes the result false but does not keep the others from
// being changed.
bool Y_YappfwModulHelper::ReplaceFieldInRTF(Y_MultiLanguageRTFText& text, const Y_LStringW& field,
                                            const Y_LStringW& newField) {
  bool good = true;
  for (Y_SingleLanguageRTFText& single : text.GetTexts()) {
    IRTFStream stream;
    // The keys are gathered before the first renaming, so the loop does not run over a stream that
    // is being altered.
    Y_String_Set keys;
    if (!single.GetText(stream, NoError())) good = false;
    else stream.EnumFields(keys);
    bool changed = false;
    for (const Y_LStringW& key : keys) {
      if (key.CompareNoCase(field) != 0) continue;
      stream.RenameField(key, newField);
      changed = true;
    }
    // Languages without the field are not written back. The &= matters: it calls SetText even if
    // good is already false, which && would not.
    if (changed) good &= single.SetText(stream, NoError());
  }
  return good;
}
Y_LStringW Y_YappfwModulHelper::LimitStringTo(const Y_LStringW& text, int maxLength) {
  if (text.Length() <= maxLength) return text;
  // A negative limit gives an empty text; without the max it would turn into a huge unsigned count
  // and nothing would be cut.
  return Y_LStringW(std::wstring_view(text).substr(0, std::size_t(std::max(maxLength, 0))));
}

// ---- Logs of produced data

namespace {
// Where a log goes, under a name that no other log has; empty while its switch is off.
Y_FileName LogFile(const Y_LStringW& name, const Y_LStringW& logKey, const Y_LStringW& extension) {
  // Counts across all logs of the process, so two logs with the same name and time stamp still get
  // different files. Atomic, as several threads may write logs.
  static std::atomic<int> number = 0;
  std::wstring_view key = logKey;  // some callers' keys end with a blank
  while (key.ends_with(L' ')) key.remove_suffix(1);
  const ISystemSettings& settings = YGetSettings().GetSystemSetting();
  // Asked before the directory is made, so a log that is switched off leaves no trace on disk.
  if (!settings.IsLogActive(Y_LStringW(key))) return {};
  const Y_FileName directory(settings.GetProtokollDir(), true);
  if (Y_Error error; !Y_FS_Session::MakeDirIfNotExist(directory, error)) {
    YGetActiveErrorHandler().HandleWarnings(error);
    return {};
  }
  const Y_LStringW stamp = X_DateTime(Y_DateTime::GetActualDateTime()).ToString() + L"_" + MakeString(++number);
  // Only the name is cut. Limiting the finished string could take away the number that makes it
  // unique, or the extension.
  const Y_LStringW file = Y_YappfwModulHelper::LimitStringTo(name, 100) + L"_" + stamp + extension;
  return Y_FileName(directory.GetFileName() + Y_FileName::MakeCorrectFileName(file));
}
void WriteLog(const Y_FileName& file, const void* bytes, std::size_t count) {
  std::ofstream stream(file.GetFileName().ToUtf8(), std::ios::binary);
  stream.write(static_cast<const char*>(bytes), std::streamsize(count));
  // One check is enough: a stream that failed to open or to write stays in its failed state, so
  // flush reports that as well.
  if (stream.flush()) return;
  Y_Error error;
  error.AddTailErrKey(L"YAPPFW_ERR_LOG", {file.GetFileName()});
  YGetActiveErrorHandler().HandleWarnings(error);
}
}  // namespace

void Y_YappfwModulHelper::LogXMLData(const Y_LStringW& name, const Y_LStringW& logKey, const Y_ExchangeItem* root) {
  // A null root skips LogFile, so no directory is made and no number is used up.
  const Y_FileName file = root ? LogFile(name, logKey, L".xml") : Y_FileName();
  Y_Error error;
  if (!file.IsEmpty() && !root->SaveXML(file, error)) YGetActiveErrorHandler().HandleWarnings(error);
}
void Y_YappfwModulHelper::LogHTMLData(const Y_LStringW& name, const Y_LStringW& logKey, const Y_LStringW& html) {
  const Y_FileName file = LogFile(name, logKey, L".html");
  if (file.IsEmpty()) return;
  const std::string text = html.ToUtf8();
  WriteLog(file, text.data(), text.size());
}
// The key also serves as the name of the file. The bytes are written as they are, so the extension
// has to fit the format of the picture.
void Y_YappfwModulHelper::LogPicture(const Y_LStringW& logKey, const Y_LStringW& extension,
                                     const Y_ArchiveRef& picture) {
  const Y_FileName file = picture ? LogFile(logKey, logKey, extension) : Y_FileName();
  if (!file.IsEmpty()) WriteLog(file, picture->pBuffer(), std::size_t(picture->Bufsize()));
}

// ---- Files and messages

std::unique_ptr<Y_ExchangeItem> Y_YappfwModulHelper::ReadXMLFile(const Y_FileName& file, Y_Error& error) {
  Y_XMLDOMDocument document;
  if (!document.CreateInstance(error) || !document.Load(file, error)) return nullptr;
  document.DropPrefixOfRoot();  // other programs may write one
  Y_XMLDOMNode node;
  // Comments or processing instructions may stand before the root element, so the first child need
  // not be an element.
  document.GetFirstChild(node);
  while (!node.IsNULL() && !node.IsElement()) node.GetNextSibling(node);
  if (!node.IsNULL()) return Y_ExchangeItem::CreateFromXML(node, error);
  error.AddTailErrKey(L"YAPPFW_ERR_XML_EMPTY", {file.GetFileName()});
  return nullptr;
}
bool Y_YappfwModulHelper::ShowExcelWorkbook(const Y_FileName& file, Y_Error& error) {
  // Has a name so that it lives until OpenDocument has returned; an unnamed temporary would be
  // gone before that call.
  const Y_HostCall call;
  return YGetScreenHost().OpenDocument(file, error);
}
// Joined by single blanks without checking for empty parts, so a material without text gives a
// string that ends with a blank.
Y_LStringW Y_YappfwModulHelper::GetMaterialIdentification(const Y_Material& material) {
  return YTextOf(material.ClassName()) + L" " + material.GetKey() + L" " + material.GetText();
}
