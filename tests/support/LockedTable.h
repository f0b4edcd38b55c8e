#pragma once
#include <dlfcn.h>

#include <set>
#include <string>
#include <string_view>

// While it lives, another program holds a table of the database: SQLite answers "busy" to all who read it, at once. The
// program's own sqlite3_step takes the library's place.
class LockedTable {
 public:
  explicit LockedTable(std::string name) { Name() = std::move(name); }
  ~LockedTable() { Name().clear(); }
  LockedTable(const LockedTable&) = delete;

  static std::set<std::string, std::less<>>& Read() {  // all that this thread has read since somebody cleared it
    static thread_local std::set<std::string, std::less<>> names;
    return names;
  }
  static bool IsReadBy(std::string_view sql) {
    constexpr std::string_view from = " FROM \"";
    const std::size_t at = sql.find(from);
    if (at == sql.npos) return false;
    sql.remove_prefix(at + from.size());
    const std::string_view name = sql.substr(0, sql.find('"'));
    if (!Read().contains(name)) Read().emplace(name);
    return name == Name();
  }

 private:
  static std::string& Name() {
    static std::string name;
    return name;
  }
};

struct sqlite3_stmt;
extern "C" [[gnu::used]] inline int sqlite3_step(sqlite3_stmt* statement) {
  static const auto step = reinterpret_cast<int (*)(sqlite3_stmt*)>(dlsym(RTLD_NEXT, "sqlite3_step"));
  static const auto sql = reinterpret_cast<const char* (*)(sqlite3_stmt*)>(dlsym(RTLD_DEFAULT, "sqlite3_sql"));
  constexpr int busy = 5;
  const char* const text = sql(statement);
  return text && LockedTable::IsReadBy(text) ? busy : step(statement);
}
