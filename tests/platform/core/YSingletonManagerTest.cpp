/*
 * Checks that singletons are made once even when several threads ask together, that the manager
 * lists them in a report, and that they are released in reverse order of completion.
 */
#include "platform/core/YSingletonManager.h"

#include <gtest/gtest.h>

#include <sstream>
#include <thread>

#include "platform/core/YError.h"
#include "platform/core/YObject.h"
#include "platform/core/YReport.h"

namespace {
std::atomic<int> s_made;
std::string s_gone;

struct Y_Tabelle : IObject {
  Y_CLASS(Y_Tabelle)
  Y_Tabelle() { ++s_made; }
  ~Y_Tabelle() override { s_gone += "Tabelle "; }
};
struct Y_Verwalter : IObject {  // needs the table as long as it lives
  Y_CLASS(Y_Verwalter)
  Y_Verwalter() { Y_Singleton<Y_Tabelle>::GetInstance(); }
  ~Y_Verwalter() override { s_gone += "Verwalter "; }
};

TEST(YSingletonManagerTest, MakesOneAndReleasesTheNewestFirst) {
  Y_SingletonManager::ReleaseAll();
  s_gone.clear();
  std::vector<std::thread> threads;
  // The constructor of Y_Verwalter asks for Y_Tabelle, so one singleton is made while another is
  // under construction. This must neither block nor make a second table.
  for (int i = 0; i < 8; ++i) threads.emplace_back([] { Y_Singleton<Y_Verwalter>::GetInstance(); });
  for (std::thread& thread : threads) thread.join();
  EXPECT_EQ(s_made, 1);

  Y_Report report(false, false);
  Y_SingletonManager::GetReport(report);
  Y_LStringW html;
  Y_Error error;
  ASSERT_TRUE(Y_HTMLReportFormater().ToString(report, html, error));
  std::ostringstream address;  // whole, as "0x55d0c0ffee00"
  address << &Y_Singleton<Y_Tabelle>::GetInstance();
  EXPECT_NE(html.ToUtf8().find("Y_Verwalter"), std::string::npos);
  EXPECT_NE(html.ToUtf8().find(address.str()), std::string::npos) << html.ToUtf8();

  Y_SingletonManager::ReleaseAll();
  // The table was finished first and so goes last, which keeps it alive through the destructor of
  // Y_Verwalter.
  EXPECT_EQ(s_gone, "Verwalter Tabelle ");
  Y_Singleton<Y_Tabelle>::GetInstance();  // a new one
  // Must also remove the entry from the manager, or the next ReleaseAll would delete the table
  // again.
  Y_Singleton<Y_Tabelle>::ReleaseInstance(false);
  EXPECT_EQ(s_made, 2);
  Y_SingletonManager::ReleaseAll();  // knows nothing of it any more
  EXPECT_EQ(s_gone, "Verwalter Tabelle Tabelle ");
}
}  // namespace
