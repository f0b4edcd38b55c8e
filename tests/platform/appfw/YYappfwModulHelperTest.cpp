/*
 * Tests the helpers that application modules share: checking for required keys, reporting refused
 * calls and progress, logging and reading XML, the global settings and the registry of service
 * providers. Errors arrive either in an object passed in or at a RecordingErrorHandler set up
 * before the call. Settings are global, so a test that installs its own has to take them out
 * again.
 */
#include "platform/appfw/YYappfwModulHelper.h"

#include <filesystem>

#include "platform/appfw/YDynamicForeignServiceRegistry.h"
#include "platform/appfw/YSettings.h"
#include "platform/core/IWorkerThread.h"
#include "platform/core/YErrorLog.h"
#include "platform/core/YExchangeItem.h"
#include "support/LogSettings.h"
#include "support/RecordingErrorHandler.h"
#include "support/TempFolder.h"

namespace {
TEST(YYappfwModulHelper, ReportsEveryMissingKey) {
  Y_ExchangeItemClass item(L"artikel");
  item.AddItem(L"nr", X_String());  // null counts as held
  item.AddNew<Y_ExchangeItemClass>(L"preis");
  Y_Error error;
  EXPECT_TRUE(Y_YappfwModulHelper::CheckXKeyPresence({L"nr", L"preis"}, &item, error));
  EXPECT_FALSE(Y_YappfwModulHelper::CheckXKeyPresence({L"a", L"nr", L"b"}, &item, error));
  // The check does not stop at the first gap: a and b are both missing and each adds an error,
  // while nr adds none.
  EXPECT_EQ(error.ErrorItemListe().size(), 2u);
  Y_ErrorLog log;
  // Without an item the check fails even though no key is asked for.
  EXPECT_FALSE(Y_YappfwModulHelper::CheckXKeyPresence({}, nullptr, log));
}

TEST(YYappfwModulHelper, RefusedCallNamesItsPlace) {
  RecordingErrorHandler handler;
  EXPECT_FALSE(Y_YappfwModulHelper::ReportFunctionCallToForbiddenImplementation());
  ASSERT_EQ(handler.Count(AT_Error), 1);
  EXPECT_TRUE(handler.Has(L"YAPPFW_ERR_FORBIDDEN_CALL"));
}

// The detail replaces the placeholder @(1) or, where the text has none, follows it after a blank.
// A null thread is accepted and reports nothing, hence two texts from three calls.
TEST(YYappfwModulHelper, ProgressFillsInTheDetail) {
  struct Thread : IWorkerThread {
    bool HasToAbort() const override { return false; }
    void ReportProgress(const Y_LStringW& text, int, int, bool) override { texts.push_back(text); }
    std::vector<Y_LStringW> texts;
  } thread;
  Y_YappfwModulHelper::ReportThreadProgress(&thread, L"Position @(1) wird berechnet", L"1.2", 1, 9, true);
  Y_YappfwModulHelper::ReportThreadProgress(&thread, L"Position", L"1.2", 1, 9, true);
  Y_YappfwModulHelper::ReportThreadProgress(nullptr, L"Position", L"1.2", 1, 9, true);
  EXPECT_EQ(thread.texts, (std::vector<Y_LStringW>{L"Position 1.2 wird berechnet", L"Position 1.2"}));
}

TEST(YYappfwModulHelper, LogsOnlyWhatIsSwitchedOnAndStaysInItsFolder) {
  const TempFolder folder;
  YGetSettings().Install(std::make_unique<LogSettings>(folder.Directory().GetFileName()));
  Y_ExchangeItemClass root(L"daten");
  root.AddItem(L"nr", Y_LStringW(L"R-17"));
  // The same name is logged twice and must give two files, not one overwritten. Its slashes and
  // parent steps must not lead out of the folder, since the search below looks only there.
  for (int i = 0; i < 2; ++i) Y_YappfwModulHelper::LogXMLData(L"../../Beleg R/17", L"LOG_AUSWERTUNGSDATA ", &root);
  // This switch is off, so the call must not add a third file.
  Y_YappfwModulHelper::LogXMLData(L"Beleg", L"LOG_FIBUDATA", &root);
  // An empty pointer brings back the default settings; without it later tests would go on using
  // LogSettings.
  YGetSettings().Install(std::unique_ptr<ISystemSettings>());

  std::vector<Y_FileName> files;
  for (const auto& entry : std::filesystem::recursive_directory_iterator(folder.Path()))
    if (entry.is_regular_file()) files.push_back(Y_FileName(Y_LStringW::FromUtf8(entry.path().string())));
  ASSERT_EQ(files.size(), 2u);
  Y_Error error;
  // The order of a directory iteration is not specified, but both files were written from the same
  // item, so either will do.
  const std::unique_ptr<Y_ExchangeItem> read = Y_YappfwModulHelper::ReadXMLFile(files[0], error);
  ASSERT_NE(read, nullptr) << error.ToString().ToUtf8();
  EXPECT_EQ(read->GetExchangeItemClass()->GetItemValue(L"nr")->GetStringValue(), L"R-17");
}

TEST(YYappfwModulHelper, ReadsFilesOfProgramsThatPrefixAllNames) {
  const TempFolder folder;
  Y_Error error;
  const auto read = Y_YappfwModulHelper::ReadXMLFile(
      folder.Write("auftrag.xml", "<a:auftrag xmlns:a='urn:x'><a:nr>17</a:nr></a:auftrag>"), error);
  ASSERT_NE(read, nullptr) << error.ToString().ToUtf8();
  // Names are found without their namespace prefix, at the root as well as below it.
  EXPECT_TRUE(read->Equals(L"auftrag"));
  EXPECT_EQ(read->GetExchangeItemClass()->GetItemValue(L"nr")->GetInt32Value(), 17);
}

TEST(YSettings, StandInsAnswerUntilTheHostInstallsItsOwn) {
  // The pointer tells that nobody is logged on, while GetUser still returns an object, with the id
  // -1.
  EXPECT_EQ(YGetSettings().GetUserPtr(), nullptr);
  EXPECT_EQ(YGetSettings().GetUser().GetKid(), Y_ID(-1));
  EXPECT_FALSE(YGetSettings().GetAccessManager().GetAccess(L"lumo", L"EK_PREISE"));
  EXPECT_TRUE(std::wstring_view(YGetSettings().GetSystemSetting().GetProtokollDir()).ends_with(L"/"));
}

// Init accepts the module lumo alone, which lets the registry test provoke a refusal; the other
// calls just succeed.
class Y_TestProvider : public IForeignServiceProvider {
  Y_CLASS(Y_TestProvider)
  bool Init(const Y_LStringW& modulId, Y_Error&) override { return modulId == L"lumo"; }
  bool ProcessService(const Y_LStringW&, const Y_ExchangeItemClass&, Y_ExchangeContainerInfo*, IWorkSpace*,
                      Y_ServiceResult&, Y_Error&) override {
    return true;
  }
  bool GetReport(const Y_ExchangeItemClass&, IWorkSpace*, Y_Report&, Y_Error&) override { return true; }
};
TEST(YDynamicForeignServiceRegistry, StartsOnlyRegisteredModulesAndEachOnce) {
  Y_DynamicForeignServiceRegistry registry;
  registry.RegisterFactory(L"casesvc", [] { return std::make_unique<Y_TestProvider>(); });
  Y_Error error;
  // A name without a registered factory is refused, even if it is the path of an existing program.
  EXPECT_FALSE(registry.InitService(L"/bin/sh", L"lumo", error));
  EXPECT_FALSE(registry.InitService(L"casesvc", L"anders", error));  // refused by the module
  // The refusal before must leave nothing behind that blocks this start. A second start of the
  // same service then fails.
  EXPECT_TRUE(registry.InitService(L"casesvc", L"lumo", error));
  EXPECT_FALSE(registry.InitService(L"casesvc", L"lumo", error));
  EXPECT_NE(registry.GetServiceProvider(L"casesvc", error), nullptr);
  registry.Clear();
  EXPECT_FALSE(registry.IsServiceRegistered(L"casesvc"));
}
}  // namespace
