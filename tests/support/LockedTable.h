#pragma once
#include <dlfcn.h>

#include <string>

// While it lives, another program holds a table of the database: SQLite answers "busy" to all who read it, at once. The
// program's own sqlite3_step takes the library's place, so one file of a test program includes this.
class LockedTable {
 public:
  explicit LockedTable(std::string name) { Name() = std::move(name); }
  ~LockedTable() { Name().clear(); }
  LockedTable(const LockedTable&) = delete;
  static bool IsReadBy(const char* sql) {
    return !Name().empty() && sql && std::string(sql).find("FROM \"" + Name() + "\"") != std::string::npos;
  }

 private:
  static std::string& Name() {
    static std::string name;
    return name;
  }
};

struct sqlite3_stmt;
extern "C" int sqlite3_step(sqlite3_stmt* statement) {
  static const auto step = reinterpret_cast<int (*)(sqlite3_stmt*)>(dlsym(RTLD_NEXT, "sqlite3_step"));
  static const auto sql = reinterpret_cast<const char* (*)(sqlite3_stmt*)>(dlsym(RTLD_DEFAULT, "sqlite3_sql"));
  constexpr int busy = 5;
  return LockedTable::IsReadBy(sql(statement)) ? busy : step(statement);
}
