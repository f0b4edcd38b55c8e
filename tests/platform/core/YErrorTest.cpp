/*
 * Follows messages from the collector Y_Error to whoever receives them. A collector orders
 * messages and their details and resolves keys when it is shown; a cookie makes a collector the
 * receiver for its thread until the cookie's scope ends, and without one the installed handler
 * gets them. Logs, archive records and exceptions are further ways in and out, checked by
 * comparing the resulting text. The handler and the text source are set for the whole program, so
 * tests that set them must take them back.
 */
#include "platform/core/YError.h"

#include "platform/core/YArchive.h"
#include "platform/core/YErrorHandler.h"
#include "platform/core/YException.h"
#include "platform/core/YExchangeItem.h"
#include "platform/core/YHostCall.h"
#include "platform/core/YReport.h"
#include "support/RecordingErrorHandler.h"

namespace {
Y_Error Message(const wchar_t* text) {
  Y_Error error;
  error.AddTailError(Y_LStringW(std::wstring_view(text)));
  return error;
}

// In the text, a detail stands below its message with two more spaces in front.
TEST(YErrorTest, MessagesAndDetailsFindTheirOrder) {
  struct Case {
    const char* what;
    std::function<void(Y_Error&)> fill;
    Y_LStringW expected;
  };
  const Case cases[] = {
      {"tail and head",
       [](Y_Error& e) {
         e.AddTailError(L"b");
         e.AddTailErrKey(L"c");
         e.AddHeadErrKey(L"a");
       },
       L"a\nb\nc"},
      {"message before detail",
       [](Y_Error& e) {
         e.AddTailErrKey(L"m");
         e.AddTailDetailError(L"d");
       },
       L"m\n  d"},
      {"detail before message",
       [](Y_Error& e) {
         // A detail without a message waits and goes below the next message that is added, so both
         // orders give the same text.
         e.AddTailDetailError(L"d");
         e.AddTailErrKey(L"m");
       },
       L"m\n  d"},
      {"head detail",
       [](Y_Error& e) {
         e.AddTailError(L"m");
         e.AddTailDetailError(L"2");
         e.AddHeadDetailError(L"1");
       },
       L"m\n  1\n  2"},
      {"head detail without details",
       [](Y_Error& e) {
         e.AddTailError(L"m");
         e.AddHeadDetailError(L"1");
       },
       L"m\n  1"},
      {"details of another",
       [](Y_Error& e) {
         // The message of the other collector becomes a detail here, and its own detail moves one
         // level deeper, to four spaces.
         Y_Error other = Message(L"x");
         other.AddTailDetailError(L"y");
         e.AddTailError(L"m");
         e.AddTailDetailError(other);
       },
       L"m\n  x\n    y"},
      {"the same of two lines",
       [](Y_Error& e) {
         // The second m with its detail is joined to the first, so the heading appears once above
         // 1 and 2. Without details, as in the case "itself", the repetition stays.
         for (const Y_LStringW& position : Y_String_Array{L"1", L"2"}) {
           e.AddTailError(L"m");
           e.AddTailDetailError(position);
         }
       },
       L"m\n  1\n  2"},
      {"itself",
       [](Y_Error& e) {
         e.AddTailError(L"m");
         // as_const selects the copying overload; the list is read while it grows, and the result
         // must be exactly two messages.
         e.AddTailError(std::as_const(e));
       },
       L"m\nm"},
      {"parameters", [](Y_Error& e) { e.AddTailErrKey(L"@(2) vor @(1)", {L"A", L"B"}); }, L"B vor A"},
  };
  for (const Case& c : cases) {
    Y_Error error;
    c.fill(error);
    EXPECT_EQ(error.ToString(), c.expected) << c.what;
  }
  Y_Error source = Message(L"a"), target;
  target.AddTailError(std::move(source));
  EXPECT_TRUE(source.IsEmpty());  // NOLINT(bugprone-use-after-move): moving out of a collector empties it
  EXPECT_EQ(target.ToString(), L"a");
}

TEST(YErrorTest, KeysAreResolvedWhenShown) {
  Y_Error error;
  error.AddTailErrKey(L"KEY", {L"Glas"});
  // Without a source for texts the key itself is shown. The same error reads differently once a
  // source is set, as nothing is resolved when the message is added.
  EXPECT_EQ(error.ToString(), L"KEY");
  YSetErrorTextSource([](const Y_LStringW& key) { return key == L"KEY" ? Y_LStringW(L"@(1) fehlt") : Y_LStringW(); });
  EXPECT_EQ(error.ToString(), L"Glas fehlt");
  YSetErrorTextSource(nullptr);
}

TEST(YErrorTest, OnlyACollectingCollectorKeepsWhatItHandles) {
  RecordingErrorHandler handler;
  Y_Error error = Message(L"a");
  // In collecting mode the messages stay where they are and the handler hears nothing.
  error.MitSammelModus().HandleErrors();
  EXPECT_TRUE(handler.IsEmpty());
  error.SetSammelModus(false);
  error.HandleErrors();
  // The first call has handed the message over and emptied the collector, so the second one
  // reports nothing and the count stays 1.
  error.HandleErrors();
  EXPECT_EQ(handler.Count(AT_Error), 1);
  EXPECT_TRUE(error.IsEmpty());

  // NoError swallows whatever is added or assigned, which lets callers pass it when they want no
  // messages. A copy of it is an ordinary collector again.
  NoError().AddTailError(L"a");
  NoError() = Message(L"b");
  NoError().AddHeadDetailError(L"c");
  EXPECT_TRUE(NoError().IsEmpty());
  Y_Error copy = NoError();
  copy.AddTailError(L"d");
  EXPECT_FALSE(copy.IsEmpty());
}

TEST(YErrorTest, ACookieCollectsAllMessagesOfItsThread) {
  RecordingErrorHandler handler;
  Y_Error outer, inner;
  {
    const Y_ErrorHandlerCookie outerCookie(outer);
    YGetActiveErrorHandler().HandleWarnings(Message(L"1"));
    {
      const Y_ErrorHandlerCookie innerCookie(inner);
      YGetActiveErrorHandler().HandleHint(L"2");
      // Here the source is also the active receiver: handing its messages over would double them,
      // and emptying it afterwards would lose them.
      YGetActiveErrorHandler().HandleErrors(inner);  // adds nothing twice
      inner.HandleErrors();                          // and loses nothing
      // Status texts are not collected; they go past both cookies to the installed handler.
      YGetActiveErrorHandler().ShowStatusText(L"läuft");
      EXPECT_EQ(&Error(), &inner);
    }
    {
      // While this cookie lives, messages of the thread vanish. After it the outer collector is
      // active again and receives the 3.
      const Y_ErrorHandlerCookie bracket(NoError());
      YGetActiveErrorHandler().HandleErrors(Message(L"weg"));
    }
    YGetActiveErrorHandler().ShowMessage(L"3");
  }
  EXPECT_EQ(outer.ToString(), L"1\n3");
  EXPECT_EQ(inner.ToString(), L"2");
  EXPECT_EQ(&Error(), &NoError());
  EXPECT_TRUE(handler.IsEmpty());
  EXPECT_EQ(handler.statusTexts, (std::vector<Y_LStringW>{L"läuft"}));
  YGetActiveErrorHandler().HandleErrors({});
  EXPECT_TRUE(handler.IsEmpty());
}

// Else a takeover would stop half way, and who tries again has its windows twice.
TEST(YErrorTest, WhatAHandlerThrowsDoesNotReachTheStepThatTellsIt) {
  struct : IErrorHandler {
    void Handle(AT_ErrorType, const Y_Error&) override { throw std::runtime_error("no window"); }
    void ShowErrorLogList(const Y_ErrorLogList&, const Y_LStringW&) override {
      EXPECT_TRUE(Y_HostCall::IsRunning());  // its user may delete what the step goes on with
      throw std::runtime_error("no window");
    }
  } handler;
  YSetErrorHandler(&handler);
  // When the handler throws, the text goes to stderr instead, and YReportError returns false.
  // Errors and log lists take the same way out.
  testing::internal::CaptureStderr();
  EXPECT_NO_THROW(EXPECT_FALSE(YReportError(Message(L"a"))));
  Y_ErrorLog log;
  log.AddWarning(Message(L"b"));
  Y_ErrorLogList logs;
  logs.AddTailErrorLog(log, {});
  EXPECT_NO_THROW(Y_ErrorLogListViewer::ViewErrorLogList(logs, {}));
  EXPECT_EQ(testing::internal::GetCapturedStderr(), "a\nb\n");
  // The handler is a local object and must not stay installed after the test.
  YSetErrorHandler(nullptr);
}

TEST(YErrorTest, ALogCountsMovesAndComesBackFromItsItem) {
  Y_ErrorLog log;
  log.AddHeading(L"Prüfung");
  // Adds nothing, as the error is empty. A heading alone does not make the log count as filled
  // either.
  log.AddError({});
  EXPECT_TRUE(log.IsEmpty());
  Y_Error error;
  error.AddTailErrKey(L"KEY @(1)", {L"Glas"});
  error.AddTailDetailError(L"genauer");
  log.AddError(error);
  log.AddWarning(Message(L"w"));
  log.AddHint(Message(L"h"));

  Y_ExchangeItemClass item(L"konstruktionslog");
  Y_ErrorLog loaded;
  EXPECT_TRUE(log.ToExchangeItem(&item));
  EXPECT_TRUE(loaded.FromExchangeItem(&item));
  // Numbers that stand for no type of entry. They are written over entry 1, the first error after
  // the heading, and the log must then be refused as a whole.
  for (const int unknown : {0, 3, 16, -1}) {
    item.GetItemSequence(L"eintraege")->GetItemClassByIdx(1)->SetItem(L"typ", unknown);
    EXPECT_FALSE(Y_ErrorLog().FromExchangeItem(&item)) << unknown;
  }
  Y_ErrorLog target;
  loaded.MoveToErrorLog(target);
  // Copying a log into itself doubles its entries once and must come to an end: two errors, two
  // warnings and two hints make 200 + 20 + 2.
  target.CopyToErrorLog(target);
  EXPECT_EQ(loaded.Anzahl(), 0);
  EXPECT_EQ(target.GetNbrOfErrors() * 100 + target.GetNbrOfWarnings() * 10 + target.GetNbrOfHints(), 222);
  Y_Error all;
  log.ToError(all);
  EXPECT_EQ(all.ToString(), L"Prüfung\nKEY Glas\n  genauer\nw\nh");
  EXPECT_EQ(target[1].Message.ToString(), error.ToString());

  Y_Report report(false, false);
  log.ToReport(report);
  Y_LStringW html;
  EXPECT_TRUE(Y_HTMLReportFormater().ToString(report, html, all));
  EXPECT_NE(std::wstring_view(html).find(L"<th>Prüfung</th>"), std::wstring_view::npos) << html.ToUtf8();
}

TEST(YErrorTest, AnItemComesBackFromItsRecord) {
  const Y_ErrorItemKey item(L"KEY @(1)", {L"Glas"});
  Y_Archive archive;
  // The class name goes first, because CreateFromArchive reads it to make an item of the right
  // class; the content is loaded in a second step.
  archive.StoreText(item.ClassName());
  item.StoreToArchive(archive);
  std::optional<Y_ErrorItem> loaded = Y_ErrorItem::CreateFromArchive(archive);
  ASSERT_TRUE(loaded);
  loaded->LoadFromArchive(archive);
  EXPECT_EQ(loaded->ErrorString(), L"KEY Glas");
  EXPECT_EQ(loaded->ClassName(), L"Y_ErrorItemKey");
  // Both parts have been consumed, so no further name is found and no item is made.
  EXPECT_FALSE(Y_ErrorItem::CreateFromArchive(archive));
}

TEST(YErrorTest, ExceptionsBecomeMessages) {
  Y_Error info, other;
  try {
    throw Y_InfoException(Message(L"Einheit fehlt"));
  } catch (const Y_InfoException& exception) {
    YCORE_ReportInfoException(info, exception);
  }
  EXPECT_EQ(info.ErrorItemListe()[0].ErrorString(), L"Einheit fehlt");
  // The second item tells where the exception was thrown; the 15 characters compared end before
  // the line number, which changes with edits.
  EXPECT_EQ(std::wstring_view(info.ErrorItemListe()[1].ErrorString()).substr(0, 15), L"YErrorTest.cpp:");
  try {
    throw std::runtime_error("kaputt");
  } catch (...) {
    // Has to be called inside the catch block: the exception is not passed, yet its text is found.
    YCORE_ReportUncaughtException(other, L"Beim Laden");
  }
  EXPECT_EQ(other.ErrorItemListe()[0].GetKey(), L"YCORE_ERR_EXCEPTION");
  EXPECT_EQ(other.ErrorItemListe()[1].ErrorString(), L"kaputt");
}
}  // namespace
