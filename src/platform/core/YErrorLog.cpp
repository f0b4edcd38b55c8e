/*
 * Keeps the messages of a long run as typed entries in their order, and hands them on to another
 * log, a single Y_Error, a report table or exchange items. Entries from the Add methods and from
 * loading pass one helper that drops empty errors. Counting and the test for emptiness filter by
 * the type's bit, so headings stay out of them. Lists of titled logs go to the active error
 * handler of the thread.
 */
#include "platform/core/YErrorLog.h"

#include <bit>

#include "platform/core/YErrorHandler.h"
#include "platform/core/YExchangeItem.h"
#include "platform/core/YHostCall.h"
#include "platform/core/YItemParts.h"
#include "platform/core/YReport.h"

namespace {
int Count(const Y_ErrorLog& log, int types) {
  // The types are single bits, so one mask can ask for several: AT_Error | AT_Warning is 3 and
  // counts both kinds.
  return int(std::count_if(log.begin(), log.end(), [types](const auto& entry) { return (entry.Type & types) != 0; }));
}
void Add(Y_ErrorLog& log, AT_ErrorType type, const Y_Error& error) {
  if (!error.IsEmpty()) log.push_back({type, error});
}
}  // namespace

void Y_ErrorLog::AddHeading(const Y_LStringW& text) {
  Y_Error heading;
  heading.AddTailError(text);
  Add(*this, AT_Heading, heading);
}
void Y_ErrorLog::AddError(const Y_Error& error) { Add(*this, AT_Error, error); }
void Y_ErrorLog::AddWarning(const Y_Error& error) { Add(*this, AT_Warning, error); }
void Y_ErrorLog::AddHint(const Y_Error& error) { Add(*this, AT_Hint, error); }

// A log that holds only headings is empty by this measure, though it still has entries to iterate
// over.
bool Y_ErrorLog::IsEmpty() const { return Count(*this, AT_Error | AT_Warning | AT_Hint) == 0; }
int Y_ErrorLog::GetNbrOfErrors() const { return Count(*this, AT_Error); }
int Y_ErrorLog::GetNbrOfWarnings() const { return Count(*this, AT_Warning); }
int Y_ErrorLog::GetNbrOfHints() const { return Count(*this, AT_Hint); }

void Y_ErrorLog::MoveToErrorLog(Y_ErrorLog& target) {
  // Moving a log into itself would append to the array being read and then clear it all.
  if (this == &target) return;
  std::move(begin(), end(), std::back_inserter(target));
  // The moved entries still stand here as husks until they are cleared.
  clear();
}

void Y_ErrorLog::ToError(Y_Error& error) const {
  // The type of an entry is lost here: headings, warnings and hints become messages like errors.
  // Details keep their levels.
  for (const Y_ErrorLogEntry& entry : *this) error.AddTailError(entry.Message);
}

void Y_ErrorLog::ToReport(Y_Report& report) const {
  report.AddFormat(Y_ReportEntry::Table, true);
  for (const Y_ErrorLogEntry& entry : *this) {
    const bool heading = entry.Type == AT_Heading;
    const auto row = heading ? Y_ReportEntry::HeadRow : Y_ReportEntry::Row;
    const auto cell = heading ? Y_ReportEntry::HeadCell : Y_ReportEntry::Cell;
    // The row opened here is closed after its one cell, and the table around it after the last
    // row.
    report.AddFormat(row, true);
    report.AddElement(cell, entry.Message.ToString());
    report.AddFormat(row, false);
  }
  report.AddFormat(Y_ReportEntry::Table, false);
}

bool Y_ErrorLog::ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) const {
  Y_ExchangeItemClass* target = YItemClass(item);
  if (!target) return false;
  auto& entries = target->AddNew<Y_ExchangeItemSequence>(L"eintraege");
  for (const Y_ErrorLogEntry& entry : *this) {
    auto& entryItem = entries.AddNew<Y_ExchangeItemClass>(L"eintrag");
    entryItem.AddItem(L"typ", int(entry.Type));
    auto& messages = entryItem.AddNew<Y_ExchangeItemSequence>(L"meldungen");
    for (const Y_ErrorItem& message : entry.Message.ErrorItemListe()) {
      // The class name only names the element. Loading does not look at it and tells text from key
      // by the values inside.
      message.ToExchangeItem(&messages.AddNew<Y_ExchangeItemClass>(message.ClassName().ToLower()), info);
    }
  }
  return true;
}

bool Y_ErrorLog::FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) {
  return YReadItem(item, [&] {
    const Y_ExchangeItemSequence* entries = YItemSequence(item, L"eintraege");
    if (!entries) return false;
    // Entries gather in a local log first, so a bad entry in the middle leaves this log unchanged.
    Y_ErrorLog log;
    for (const auto& entry : *entries) {
      const Y_ExchangeValue* type = YItemValue(entry, L"typ");
      const Y_ExchangeItemSequence* messages = YItemSequence(entry, L"meldungen");
      const unsigned kind = type ? unsigned(type->GetInt32Value()) : 0;
      // Exactly one known bit is accepted: 0, also for a missing type, and 3 fail the bit test, 16
      // is too large, and negative numbers turn into large unsigned ones.
      if (!messages || !std::has_single_bit(kind) || kind > AT_Heading) return false;  // it would count as nothing
      Y_Error error;
      for (const auto& message : *messages) {
        Y_ErrorItem errorItem;
        if (!errorItem.FromExchangeItem(message.get(), info)) return false;
        error.AddTailError(errorItem);
      }
      Add(log, AT_ErrorType(kind), error);
    }
    *this = std::move(log);
    return true;
  });
}

void Y_ErrorLogList::AddTailErrorLog(Y_ErrorLog log, const Y_LStringW& title) { push_back({title, std::move(log)}); }
int Y_ErrorLogList::GetNbrOfWarnings() const {
  int count = 0;
  for (const Y_TitledErrorLog& entry : *this) count += entry.Log.GetNbrOfWarnings();
  return count;
}

void Y_ErrorLogListViewer::ViewErrorLogList(const Y_ErrorLogList& list, const Y_LStringW& title) {
  IErrorHandler& handler = YGetActiveErrorHandler();
  // The qualified call bypasses the handler's own override and runs the base version, which
  // reports each log as hints, when YTellHost answers false.
  if (!YTellHost([&] { handler.ShowErrorLogList(list, title); })) handler.IErrorHandler::ShowErrorLogList(list, title);
}
