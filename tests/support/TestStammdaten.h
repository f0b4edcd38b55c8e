#pragma once
#include "../../examples/host/Stammdaten.h"

// A new database in memory with the usual master data, used by all servers while this lives. Servers keep their
// records: what a test changes in one is there again as new for the next test. The company is Stammdaten::Mandant.
class TestStammdaten {
 public:
  TestStammdaten();  // throws when the data cannot be saved
  ~TestStammdaten();
  TestStammdaten(const TestStammdaten&) = delete;
  const std::shared_ptr<Y_Database>& GetDatabase() const { return m_database; }

 private:
  std::shared_ptr<Y_Database> m_database;
};
