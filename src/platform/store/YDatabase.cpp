/*
 * Keeps rows in an SQLite file, with statements whose text is derived from the table definitions.
 * An operation makes a Command, which locks the connection, has the table brought up to date,
 * borrows the statement, binds the values and steps; rows come back through Fetcher. Transactions
 * nest: the outermost is a real one, inner ones are savepoints, and each carries actions for its
 * undoing and for the final commit. The mutex stays locked from Begin to End, so a transaction
 * ends on the thread that began it. Files opened by name agree on one session number for new ids.
 */
#include "platform/store/YDatabase.h"

#include <sqlite3.h>
#include <unistd.h>

#include <atomic>
#include <list>
#include <mutex>

#include "platform/core/YArchive.h"
#include "platform/core/YError.h"
#include "platform/core/YFileName.h"
#include "platform/core/YGuid.h"
#include "platform/core/YKidFactory.h"
#include "platform/store/YDataContainer.h"
#include "platform/store/YDataContainerDef.h"

namespace {
// The closing function is part of the type, so a handle is no larger than a plain pointer.
template <auto Close>
struct Closer {
  template <class T>
  void operator()(T* handle) const {
    Close(handle);
  }
};
using Handle = std::unique_ptr<sqlite3, Closer<sqlite3_close>>;
using Statement = std::unique_ptr<sqlite3_stmt, Closer<sqlite3_finalize>>;

// Values on their way into the database and out of it. Dates and amounts are stored as their texts.
struct ColumnType {
  const char* sql;
  // Fixes the alternative of Y_DataValue that belongs to the column: BindRow compares its index,
  // and GetRow starts from it so that std::visit picks the right Fetcher overload.
  Y_DataValue null;
};
const ColumnType& TypeOf(const Y_ColumnDef& column) {
  static const ColumnType types[] = {// in the order of AT_DataType
                                     {"TEXT", X_String()},   {"INTEGER", X_Int32()}, {"REAL", X_Double()},
                                     {"INTEGER", X_Bool()},  {"INTEGER", X_Id()},    {"TEXT", X_Date()},
                                     {"TEXT", X_DateTime()}, {"BLOB", X_Blob()},     {"TEXT", X_Currency()}};
  const AT_DataType typ = column.GetTyp();
  return types[typ == AT_DataType::Currency ? 8 : int(typ) - 1];  // Currency does not follow on the others
}

struct Binder {  // answers SQLite's result: a value that is too large would be stored as null
  sqlite3_stmt* statement;
  int number;                                     // of the parameter
  std::vector<std::vector<std::uint8_t>>& blobs;  // live until the statement has run

  int operator()(const X_Int32& value) const { return sqlite3_bind_int64(statement, number, value.GetValue()); }
  int operator()(const X_Bool& value) const { return sqlite3_bind_int64(statement, number, value.GetValue()); }
  int operator()(const X_Id& value) const { return sqlite3_bind_int64(statement, number, value.GetValue().ToInt64()); }
  int operator()(const X_Double& value) const { return sqlite3_bind_double(statement, number, value.GetValue()); }
  int operator()(const X_Blob& value) const {
    const std::vector<std::uint8_t>& bytes = blobs.emplace_back(value.ToKArchiveSC()->Pack());
    // SQLITE_STATIC makes no copy. Another blob may make the outer vector grow, but that moves the
    // inner ones and leaves their bytes where they are.
    return sqlite3_bind_blob64(statement, number, bytes.data(), bytes.size(), SQLITE_STATIC);
  }
  template <class T>
  int operator()(const X_DataType<T>& value) const {
    const std::string text = value.ToString().ToUtf8();
    // SQLite copies the text here, because the local string is gone when this returns.
    return sqlite3_bind_text64(statement, number, text.data(), text.size(), SQLITE_TRANSIENT, SQLITE_UTF8);
  }
};

struct Fetcher {  // answers false when the column holds something else
  sqlite3_stmt* row;
  int column;
  Y_Error& error;

  // Detects numbers that do not fit: a stored 4294967297 is cut to 1, differs from what was read
  // and so answers false.
  bool operator()(X_Int32& value) const {
    const std::int64_t number = sqlite3_column_int64(row, column);
    value = std::int32_t(number);
    return Holds(SQLITE_INTEGER) && number == value.GetValue();
  }
  bool operator()(X_Bool& value) const {
    value = sqlite3_column_int64(row, column) != 0;
    return Holds(SQLITE_INTEGER);
  }
  bool operator()(X_Id& value) const {
    value = Y_ID(sqlite3_column_int64(row, column));
    return Holds(SQLITE_INTEGER);
  }
  bool operator()(X_Double& value) const {
    value = sqlite3_column_double(row, column);
    return Holds(SQLITE_FLOAT);
  }
  bool operator()(X_Blob& value) const {
    if (!Holds(SQLITE_BLOB)) return false;
    const auto* bytes = static_cast<const std::uint8_t*>(sqlite3_column_blob(row, column));
    value = Y_Archive::Unpack({bytes, std::size_t(sqlite3_column_bytes(row, column))}, error);
    return !value.IsNull();
  }
  bool operator()(X_String& value) const {
    value = GetText();
    return Holds(SQLITE_TEXT);
  }
  template <class T>
  bool operator()(X_DataType<T>& value) const {
    return Holds(SQLITE_TEXT) && value.FromString(GetText());
  }
  bool Holds(int storage) const { return sqlite3_column_type(row, column) == storage; }
  Y_LStringW GetText() const {
    // The text is fetched first, so that the count of bytes after it is that of the UTF-8 form.
    // GetRow keeps SQL nulls away from here, for which the pointer would be null.
    const auto* text = reinterpret_cast<const char*>(sqlite3_column_text(row, column));
    return Y_LStringW::FromUtf8({text, std::size_t(sqlite3_column_bytes(row, column))});
  }
};

// Statements. Names stand in the text, quoted; every value is a parameter.
enum Action { InsertRow, UpdateRow, UpdateUnchangedRow, DeleteRow, DeleteUnchangedRow, ReadRow, ReadRows, ActionCount };

// Doubles quotes inside the name, as SQL wants it: a"b becomes "a""b".
std::string Quoted(const Y_LStringW& name) {
  std::string quoted = "\"";
  for (char c : name.ToUtf8()) quoted.append(c == '"' ? 2 : 1, c);
  return quoted + '"';
}
std::string Declaration(const Y_ColumnDef& column) {
  return Quoted(column.GetName()) + ' ' + TypeOf(column).sql + (column.IsPrimaryKey() ? " PRIMARY KEY" : "");
}
template <class Text>
std::string List(const Y_DataContainerDef& def, Text textOf) {
  // Columns for which textOf answers an empty text are left out together with their comma; that is
  // how the key drops out of the SET list.
  std::string list;
  for (const Y_ColumnDef& column : def.GetColumns()) {
    const std::string text = textOf(column);
    if (!text.empty()) list += (list.empty() ? "" : ", ") + text;
  }
  return list;
}

// The columns are the parameters 1 to n, the key of the wanted row is n + 1, the time stamp that it must bear n + 2.
int KeyParameter(const Y_DataContainerDef& def) { return def.GetColumns().Anzahl() + 1; }

// For a table T with the columns ID (key), MODDATE and NAME, UpdateUnchangedRow gives: UPDATE "T"
// SET "MODDATE" = ?2, "NAME" = ?3 WHERE "ID" = ?4 AND "MODDATE" IS ?5. The text does not use ?1,
// yet BindRow may bind it, since SQLite accepts numbers up to the highest one used.
std::string SqlOf(Action action, const Y_DataContainerDef& def) {
  const auto& columns = def.GetColumns();
  // The number comes from the address of the column within the array, so this must be given a
  // reference to the element itself, not a copy.
  const auto parameter = [&](const Y_ColumnDef& column) {
    return std::string(1, '?') + std::to_string(&column - columns.data() + 1);
  };
  const auto change = [&](const Y_ColumnDef& column) {
    return column.IsPrimaryKey() ? "" : Quoted(column.GetName()) + " = " + parameter(column);
  };
  const auto nameOf = [](const Y_ColumnDef& column) { return Quoted(column.GetName()); };
  const auto key = std::find_if(columns.begin(), columns.end(), std::mem_fn(&Y_ColumnDef::IsPrimaryKey));
  // Without a key column the rows are addressed by SQLite's own row number.
  const std::string keyName = key == columns.end() ? "rowid" : nameOf(*key);
  const std::string table = Quoted(def.GetTableName()), names = List(def, nameOf);
  const std::string row = " WHERE " + keyName + " = ?" + std::to_string(KeyParameter(def));
  // IS also matches null with null, where = would not; a record without a time stamp can thus be
  // found by a parameter that was left unbound.
  const std::string unchanged =  // the time stamp is the second column of every stored object
      columns.Anzahl() < 2 ? "" : " AND " + nameOf(columns[1]) + " IS ?" + std::to_string(KeyParameter(def) + 1);
  switch (action) {
    case InsertRow: return "INSERT INTO " + table + " (" + names + ") VALUES (" + List(def, parameter) + ")";
    case UpdateRow: return "UPDATE " + table + " SET " + List(def, change) + row;
    case UpdateUnchangedRow: return SqlOf(UpdateRow, def) + unchanged;
    case DeleteRow: return "DELETE FROM " + table + row;
    case DeleteUnchangedRow: return SqlOf(DeleteRow, def) + unchanged;
    case ReadRow: return "SELECT " + names + " FROM " + table + row;
    default: return "SELECT " + names + " FROM " + table + " ORDER BY " + keyName;
  }
}

struct Table {
  int version = 0;  // of the definition that it was prepared for; 0: none
  std::array<Statement, ActionCount> statements;
};

// The value of the primary key.
Y_ID KidOf(const Y_DataContainerDef& def, const Y_DataContainer& record) {
  // Stops at the shorter of the two lists, because GetRow asks while the record is still being
  // filled. An empty id means that no key was found.
  const auto& values = record.GetValues();
  for (std::size_t i = 0; i < values.size() && i < def.GetColumns().size(); ++i) {
    const X_Id* kid = std::get_if<X_Id>(&values[i]);
    if (kid && def.GetColumns()[i].IsPrimaryKey()) return kid->GetValue();
  }
  return {};
}
Y_StringParam_List RowName(const Y_DataContainerDef& def, const Y_ID& kid) {
  return {def.GetTableName(), kid.ToString()};
}
}  // namespace

struct Y_Database::Connection {
  // Recursive, because work nests on one thread: a Command runs inside a transaction, Change
  // starts a second Command, and the receiver of ReadAll may read other records.
  std::recursive_mutex mutex;
  // Must stand before the statements: members are destroyed in reverse order, and sqlite3_close
  // refuses to close while a statement is left.
  Handle handle;
  std::map<Y_LStringW, Table> tables;
  // The transparent comparison lets Run look up a string_view without building a string.
  std::map<std::string, Statement, std::less<>> statements;  // those of Run
  struct Actions {
    std::list<std::function<void()>> undo, finish;  // handed on without an allocation, which could fail
  };
  std::vector<Actions> open;  // one for each open transaction, the outermost first
  // Atomic, since AgreeOnSession reads it without holding this connection's mutex. 0 means that
  // none has been drawn.
  std::atomic<std::int64_t> session = 0;
  Y_Error whyLost;  // why the outermost transaction did not begin

  bool Fail(int result, Y_Error& error) const;  // adds the reason for that answer of SQLite
  Statement Prepare(const std::string& sql, Y_Error& error);
  bool Run(std::string_view sql, std::initializer_list<Y_DataValue> values, Y_Error& error,
           std::int64_t* answer = nullptr);  // the first value of the last row
  Table* Find(const Y_DataContainerDef& def, Y_Error& error);
  bool BringUpToDate(const Y_DataContainerDef& def, Y_Error& error);
  bool DrawSession(std::int64_t least, Y_Error& error);  // a number that no other process has drawn from this file

  void Begin();
  bool IsUsable(Y_Error& error) const;
  bool Commit(Y_Error& error);
  void Undo();
  Actions End();
};

namespace {
// A prepared statement at work, with the database locked. Its place in the table is empty meanwhile, so that whoever
// takes the rows may use the same one again.
class Command {
 public:
  Command(Y_Database::Connection& connection, const Y_DataContainerDef& def, Action action, Y_Error& error)
      : m_connection(connection), m_def(def), m_error(error), m_lock(connection.mutex) {
    // Relies on the order of Action: all that change something stand before ReadRow. Reading is
    // let through even when the transaction is lost.
    if (action < ReadRow && !connection.IsUsable(error)) return;
    Table* table = connection.Find(def, error);
    if (!table) return;
    // The pointer stays valid while other tables are added, because a std::map does not move its
    // elements.
    m_home = &table->statements[action];
    m_statement = *m_home ? std::move(*m_home) : connection.Prepare(SqlOf(action, def), error);
  }
  ~Command() {
    if (!m_statement) return;
    sqlite3_reset(m_statement.get());
    // Bind passes over null values and counts on the parameter being null already. Without this, a
    // value of the previous row would be stored in place of a null.
    sqlite3_clear_bindings(m_statement.get());
    // If a nested Command has put its own statement back meanwhile, that one stays and this one is
    // finalized.
    if (!*m_home) *m_home = std::move(m_statement);
  }
  bool IsReady() const { return m_statement != nullptr; }
  // Nulls are not bound at all, which also permits a null for a parameter that the statement does
  // not have.
  bool Bind(int number, const Y_DataValue& value) {
    const auto bind = [&](const auto& typed) {
      return typed.IsNull() ? SQLITE_OK : Binder{m_statement.get(), number, m_blobs}(typed);
    };
    const int result = std::visit(bind, value);
    return result == SQLITE_OK || m_connection.Fail(result, m_error);
  }
  bool BindRow(const Y_DataContainer& record);
  // False means the end or a failure; IsDone tells them apart. The reason of a failure has been
  // added by then, so callers need not report it again.
  bool Step() {  // true: there is a row
    m_result = sqlite3_step(m_statement.get());
    if (m_result != SQLITE_ROW && m_result != SQLITE_DONE) m_connection.Fail(m_result, m_error);
    return m_result == SQLITE_ROW;
  }
  bool Change() { return !Step() && IsDone(); }
  bool Change(const Y_ID& kid, const X_DateTime& stamp = {});  // false also when there is no such row, with the reason
  bool IsDone() const { return m_result == SQLITE_DONE; }
  Y_DataContainer GetRow();

 private:
  Y_Database::Connection& m_connection;
  const Y_DataContainerDef& m_def;
  Y_Error& m_error;
  std::lock_guard<std::recursive_mutex> m_lock;
  Statement* m_home = nullptr;
  Statement m_statement;
  std::vector<std::vector<std::uint8_t>> m_blobs;
  int m_result = SQLITE_OK;
};

bool Command::BindRow(const Y_DataContainer& record) {
  const auto& columns = m_def.GetColumns();
  const auto& values = record.GetValues();
  // An unreadable value stands as null in such a row, and storing it would destroy what is still
  // in the file.
  if (record.IsDamaged()) return YFail(m_error, L"YSTORE_ERR_DAMAGED_KEPT", RowName(m_def, KidOf(m_def, record)));
  bool fits = values.size() == columns.size();
  // The comparison of the sizes comes first and guards the access to values[i]. After it, each
  // value must have the type of its column, and the key must be a valid id.
  for (std::size_t i = 0; fits && i < columns.size(); ++i)
    fits = values[i].index() == TypeOf(columns[i]).null.index() &&
           (!columns[i].IsPrimaryKey() || KidOf(m_def, record).IsValid());
  if (!fits) return YFail(m_error, L"YSTORE_ERR_ROW_DOES_NOT_FIT", {m_def.GetTableName()});
  // Position decides the parameter: the first value goes to ?1, the second to ?2. Binding stops at
  // the first failure.
  return std::ranges::all_of(values,
                             [&, number = 0](const Y_DataValue& value) mutable { return Bind(++number, value); });
}

// Runs an update or deletion after BindRow, if there are values, has filled ?1 to ?n. With three
// columns the key goes to ?4 and the old time stamp to ?5.
bool Command::Change(const Y_ID& kid, const X_DateTime& stamp) {
  Bind(KeyParameter(m_def), X_Id(kid));
  Bind(KeyParameter(m_def) + 1, stamp);  // null binds nothing: most statements lack this parameter
  if (!Change()) return false;
  if (sqlite3_changes(m_connection.handle.get()) > 0) return true;
  // No row was touched, so a second look by key alone finds out why: if the record is there, its
  // time stamp was another one; if not, it has been deleted or never existed.
  Command find(m_connection, m_def, ReadRow, m_error);
  if (!find.IsReady()) return false;
  find.Bind(KeyParameter(m_def), X_Id(kid));
  return YFail(m_error, find.Step() ? Y_LStringW(L"YSTORE_ERR_CHANGED") : L"YSTORE_ERR_NO_RECORD", RowName(m_def, kid));
}

Y_DataContainer Command::GetRow() {
  Y_DataContainer record;
  record.SetTableName(m_def.GetTableName());
  int number = 0;
  for (const Y_ColumnDef& column : m_def.GetColumns()) {
    Y_DataValue value = TypeOf(column).null;
    Y_Error reason;
    const Fetcher fetch{m_statement.get(), number++, reason};
    // An SQL null is a proper value and stays the typed null. Anything else that cannot be read
    // becomes null as well, but marks the row as damaged; the remaining columns are still read.
    if (!fetch.Holds(SQLITE_NULL) && !std::visit(fetch, value)) {
      value = TypeOf(column).null;
      record.SetDamaged(true);
      // The key can be named only if its column has been read already, which holds where it is the
      // first one.
      m_error.AddTailErrKey(L"YSTORE_ERR_DAMAGED",
                            {m_def.GetTableName(), KidOf(m_def, record).ToString(), column.GetName()});
      m_error.AddTailDetailError(reason);
    }
    record.AddValue(value);
  }
  return record;
}
}  // namespace

// ---- The connection ----

bool Y_Database::Connection::Fail(int result, Y_Error& error) const {
  // Fetched before anything else is asked of SQLite, because the message belongs to the latest
  // call on the connection.
  const Y_LStringW message = Y_LStringW::FromUtf8(sqlite3_errmsg(handle.get()));
  // SQLITE_CONSTRAINT_PRIMARYKEY, for example, is 1555, and 1555 & 0xff is 19, SQLITE_CONSTRAINT.
  switch (result & 0xff) {  // the kind of failure, without its details
    case SQLITE_BUSY:
    case SQLITE_LOCKED: return YFail(error, L"YSTORE_ERR_LOCKED");
    case SQLITE_CONSTRAINT: return YFail(error, L"YSTORE_ERR_EXISTS", {message});  // the key is the only constraint
    default: return YFail(error, L"YSTORE_ERR_SQLITE", {message});
  }
}

// Answers null on failure, with the reason added to error.
Statement Y_Database::Connection::Prepare(const std::string& sql, Y_Error& error) {
  sqlite3_stmt* statement = nullptr;
  const int result = sqlite3_prepare_v2(handle.get(), sql.data(), int(sql.size()), &statement, nullptr);
  if (result != SQLITE_OK) Fail(result, error);
  return Statement(statement);
}

// Allocates nothing for a statement that has run before: a transaction ends also when there is no memory left.
bool Y_Database::Connection::Run(std::string_view sql, std::initializer_list<Y_DataValue> values, Y_Error& error,
                                 std::int64_t* answer) {
  auto known = statements.find(sql);
  // The entry is made before the statement is prepared. If that fails, it stays null and the next
  // call tries again.
  if (known == statements.end()) known = statements.emplace(sql, nullptr).first;
  Statement& statement = known->second;
  if (!statement) statement = Prepare(known->first, error);
  if (!statement) return false;
  std::vector<std::vector<std::uint8_t>> blobs;
  int number = 0, result = SQLITE_ROW;
  for (const Y_DataValue& value : values) std::visit(Binder{statement.get(), ++number, blobs}, value);
  // Steps to the end even when only one value is wanted, so that the statement is complete.
  // Without a row, answer keeps what the caller put there, such as the 0 for an unknown table.
  while ((result = sqlite3_step(statement.get())) == SQLITE_ROW) {
    if (answer) *answer = sqlite3_column_int64(statement.get(), 0);
  }
  if (result != SQLITE_DONE) Fail(result, error);
  // Needed after success and failure alike, since SQLite binds no values to a statement that has
  // not been reset. Fail comes before it, while the message is still that of the step.
  sqlite3_reset(statement.get());
  return result == SQLITE_DONE;
}

Table* Y_Database::Connection::Find(const Y_DataContainerDef& def, Y_Error& error) {
  Table& table = tables[def.GetTableName()];
  // A new entry has version 0 and so goes on to BringUpToDate; later calls with the same
  // definition end here.
  if (table.version == def.GetVersionNumber()) return &table;
  if (!BringUpToDate(def, error)) return nullptr;
  // The old statements name the columns of the former version. The version is set last, so a
  // failure above leaves the table to be checked again next time.
  table.statements = {};
  table.version = def.GetVersionNumber();
  return &table;
}

// Creates the table or adds the columns that it lacks. Another process may be doing the same.
bool Y_Database::Connection::BringUpToDate(const Y_DataContainerDef& def, Y_Error& error) {
  const X_String name(def.GetTableName());
  std::int64_t version = 0;
  // A plain read first: in the usual case the table is up to date, and no right to write is
  // needed.
  if (!Run("SELECT VERSION FROM Y_TABLES WHERE NAME = ?1", {name}, error, &version)) return false;
  if (version == def.GetVersionNumber()) return true;

  Y_Transaction transaction(*this);
  // The larger version wins and comes back. With 1 in the file and 2 in the definition it answers
  // 2 and the work goes on; with 3 in the file it answers 3, which is refused below. A return
  // before Commit rolls all of this back.
  if (!IsUsable(error) || !Run("INSERT INTO Y_TABLES VALUES (?1, ?2) ON CONFLICT (NAME) DO UPDATE "
                               "SET VERSION = max(VERSION, excluded.VERSION) RETURNING VERSION",
                               {name, X_Int32(def.GetVersionNumber())}, error, &version)) {
    return false;
  }
  if (version > def.GetVersionNumber()) return YFail(error, L"YSTORE_ERR_NEWER_TABLE", {def.GetTableName()});
  const std::string table = Quoted(def.GetTableName());
  if (!Run("CREATE TABLE IF NOT EXISTS " + table + " (" + List(def, Declaration) + ")", {}, error)) return false;
  // Each column is looked up by itself, so a table that was just created, or extended by somebody
  // else, needs no change. NOCASE, because SQLite does not tell column names apart by case.
  for (const Y_ColumnDef& column : def.GetColumns()) {
    std::int64_t exists = 0;
    if (!Run("SELECT count(*) FROM pragma_table_info(?1) WHERE name = ?2 COLLATE NOCASE",
             {name, X_String(column.GetName())}, error, &exists) ||
        (!exists && !Run("ALTER TABLE " + table + " ADD COLUMN " + Declaration(column), {}, error))) {
      return false;
    }
  }
  return transaction.Commit(error);
}

bool Y_Database::Connection::DrawSession(std::int64_t least, Y_Error& error) {
  // One value for the whole process; a forked child inherits it, hence the process number in the
  // owner.
  static const Y_LStringW process = Y_Guid().ToKString();
  const std::lock_guard lock(mutex);
  const X_String owner(process + L"-" + MakeString(getpid()));  // a forked child is a session of its own
  std::int64_t number = 0;
  // Our own number is kept if it is large enough, otherwise a higher one is drawn. If the file
  // holds 7 from another process, least 1 gives max(8, 1) = 8. Asked again with least 12, it gives
  // max(9, 12) = 12, and with 12 once more it stays 12.
  if (!IsUsable(error) ||
      !Run("CREATE TABLE IF NOT EXISTS Y_SESSION (ID INTEGER PRIMARY KEY, NUMBER INTEGER, OWNER TEXT)", {}, error) ||
      !Run("INSERT INTO Y_SESSION VALUES (1, ?1, ?2) ON CONFLICT (ID) DO UPDATE SET OWNER = ?2, "
           "NUMBER = iif(OWNER = ?2 AND NUMBER >= ?1, NUMBER, max(NUMBER + 1, ?1)) RETURNING NUMBER",
           {X_Id(Y_ID(least)), owner}, error, &number)) {
    return false;
  }
  session = number;
  // An open transaction that is undone takes the number back, and somebody else would draw it, too.
  if (!open.empty()) {
    // Undo runs this after End, so the new drawing registers itself with the next outer
    // transaction, if there is one. The empty pointer adds no database; it only makes the open
    // ones compare their numbers again.
    open.back().undo.push_back([this] {
      if (DrawSession(session, NoError())) AgreeOnSession({}, NoError());
    });
  }
  return true;
}

// Begins by taking the right to write, so that no statement inside finds it taken.
void Y_Database::Connection::Begin() {
  // The guard frees the mutex if emplace_back throws. Once the entry exists, the lock is kept
  // beyond this function.
  std::unique_lock lock(mutex);
  open.emplace_back();
  lock.release();  // End gives it back
  if (open.size() > 1) {
    // All savepoints may share one name, as SQLite takes the innermost of that name.
    if (IsUsable(NoError())) Run("SAVEPOINT nested", {}, NoError());
    return;
  }
  whyLost.ClearErrors();
  // A failure is not reported here but kept: IsUsable sees that SQLite has no transaction and
  // gives this reason to whoever wants to change something.
  Run("BEGIN IMMEDIATE", {}, whyLost);
}

// A transaction that did not begin, or that SQLite gave up (disk full), must not let single changes through.
bool Y_Database::Connection::IsUsable(Y_Error& error) const {
  // SQLite is in autocommit mode exactly when it has no transaction. That is right while none is
  // open here; with one open it means that the transaction is lost.
  return open.empty() || !sqlite3_get_autocommit(handle.get()) ||
         YFail(error, L"YSTORE_ERR_TRANSACTION_LOST", {}, whyLost);
}

bool Y_Database::Connection::Commit(Y_Error& error) {
  // On failure the entry in "open" stays, so the destructor of the Y_Transaction still undoes it.
  if (!IsUsable(error) || !Run(open.size() > 1 ? "RELEASE nested" : "COMMIT", {}, error)) return false;
  const std::lock_guard lock(mutex);  // End gives back what Begin took, and "open" is still read
  Actions actions = End();
  if (open.empty()) {
    // Only now is the change final. The transaction is already off the list, so an action may
    // begin one of its own.
    for (const auto& finish : actions.finish) finish();
  } else {
    // An inner commit is provisional: its actions move to the end of the enclosing transaction's
    // lists, which keeps them in the order in which they were added.
    open.back().undo.splice(open.back().undo.end(), actions.undo);
    open.back().finish.splice(open.back().finish.end(), actions.finish);
  }
  return true;
}

void Y_Database::Connection::Undo() {
  if (IsUsable(NoError())) {
    Run(open.size() > 1 ? "ROLLBACK TO nested" : "ROLLBACK", {}, NoError());
    // ROLLBACK TO undoes the changes but leaves the savepoint itself in place, so it has to be
    // released, too.
    if (open.size() > 1) Run("RELEASE nested", {}, NoError());
  }
  for (auto& [name, table] : tables) table.version = 0;  // it may have been created in here
  const Actions actions = End();
  // Backwards, so that the oldest state is put back last: if a time stamp went from A to B to C,
  // the actions restore B and then A.
  std::for_each(actions.undo.rbegin(), actions.undo.rend(), [](const auto& undo) { undo(); });
}

Y_Database::Connection::Actions Y_Database::Connection::End() {
  Actions actions = std::move(open.back());
  open.pop_back();
  // Gives back the lock that Begin kept, so it must run on the same thread and once for each
  // Begin.
  mutex.unlock();
  return actions;
}

Y_Transaction::Y_Transaction(Y_Database& database) : Y_Transaction(*database.m_connection) {}
Y_Transaction::Y_Transaction(Y_Database::Connection& connection) : m_connection(&connection) { connection.Begin(); }
// Leaving the scope without a successful Commit, by return or by exception, rolls back.
Y_Transaction::~Y_Transaction() {
  if (m_connection) m_connection->Undo();
}
bool Y_Transaction::Commit(Y_Error& error) {
  if (!m_connection || !m_connection->Commit(error)) return false;
  // From here on the destructor does nothing, a second Commit answers false and further actions
  // are ignored.
  m_connection = nullptr;
  return true;
}
void Y_Transaction::OnRollback(std::function<void()> undo) {
  // The action goes to the innermost open transaction, so it must be added while no other one is
  // open inside this one.
  if (m_connection) m_connection->open.back().undo.push_back(std::move(undo));
}
void Y_Transaction::OnCommit(std::function<void()> finish) {
  if (m_connection) m_connection->open.back().finish.push_back(std::move(finish));
}

// ---- The database ----

Y_Database::Y_Database(std::unique_ptr<Connection> connection) : m_connection(std::move(connection)) {}
// Defined here, where Connection is a complete type and can be destroyed.
Y_Database::~Y_Database() = default;

std::shared_ptr<Y_Database> Y_Database::Connect(const std::string& file, Y_Error& error) {
  auto connection = std::make_unique<Connection>();
  sqlite3* handle = nullptr;
  const int flags = SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE | SQLITE_OPEN_NOMUTEX;  // the connection has its own
  const int result = sqlite3_open_v2(file.c_str(), &handle, flags, nullptr);
  // Taken over before the result is looked at: SQLite usually hands out a handle even when opening
  // fails, which Fail needs for the message and which must be closed.
  connection->handle.reset(handle);
  if (result != SQLITE_OK) {
    connection->Fail(result, error);
    return nullptr;
  }
  // A statement that finds the file locked waits up to 5 seconds before it fails with
  // YSTORE_ERR_LOCKED.
  sqlite3_busy_timeout(handle, 5000);  // milliseconds
  // Else the name of a column that a damaged file lacks is read as its value, for every row.
  sqlite3_db_config(handle, SQLITE_DBCONFIG_DQS_DML, 0, nullptr);
  // BringUpToDate reads this table first, so it has to exist before any other is used.
  if (!connection->Run("CREATE TABLE IF NOT EXISTS Y_TABLES (NAME TEXT PRIMARY KEY, VERSION INTEGER NOT NULL)", {},
                       error)) {
    return nullptr;
  }
  return std::shared_ptr<Y_Database>(new Y_Database(std::move(connection)));
}

// New ids carry the number of the session. They must be unique in every file that this process has open, so all of
// these draw until they have the same number.
bool Y_Database::AgreeOnSession(const std::shared_ptr<Y_Database>& added, Y_Error& error) {
  static std::mutex mutex;
  // Weak pointers, so that the list keeps no database open.
  static std::vector<std::weak_ptr<Y_Database>> open;
  std::unique_lock lock(mutex);
  std::erase_if(open, [](const auto& database) { return database.expired(); });
  open.push_back(added);
  // Suppose one file has 5 and the new one 0. The new one draws at least 5, but finds 8 from
  // another process and gets 9. In the next round the first one draws 9, too, and both agree. Each
  // round looks at all of them again, because other threads may have drawn meanwhile.
  for (;;) {
    std::int64_t highest = 1;
    std::vector<std::shared_ptr<Y_Database>> databases;
    for (const auto& database : open) {
      if (auto alive = database.lock()) databases.push_back(std::move(alive));
    }
    for (const auto& database : databases) highest = std::max<std::int64_t>(highest, database->m_connection->session);
    const auto other = std::find_if(databases.begin(), databases.end(),
                                    [&](const auto& database) { return database->m_connection->session != highest; });
    if (other == databases.end()) {
      Y_KidFactory::SetSession(std::uint32_t(highest));
      return true;
    }
    lock.unlock();  // a thread whose transaction we wait for may open a file, too
    if (!(*other)->m_connection->DrawSession(highest, error)) return false;
    lock.lock();
  }
}

// Takes no part in AgreeOnSession, so it leaves the session of new ids as it is.
std::shared_ptr<Y_Database> Y_Database::OpenInMemory() { return Connect(":memory:", NoError()); }

std::shared_ptr<Y_Database> Y_Database::Open(const Y_FileName& file, Y_Error& error) {
  Y_Error reason;
  std::shared_ptr<Y_Database> database;
  // SQLite would open a temporary database for an empty name, so that counts as a failure here.
  if (!file.IsEmpty()) database = Connect(file.GetFileName().ToUtf8(), reason);
  if (database && AgreeOnSession(database, reason)) return database;
  YFail(error, L"YSTORE_ERR_OPEN", {file.GetFileName()}, reason);
  return nullptr;
}

bool Y_Database::Insert(const Y_DataContainerDef& def, const Y_DataContainer& record, Y_Error& error) {
  Command command(*m_connection, def, InsertRow, error);
  return command.IsReady() && command.BindRow(record) && command.Change();
}

bool Y_Database::Update(const Y_DataContainerDef& def, const Y_DataContainer& record, Y_Error& error) {
  // Held over reading and writing, so that no other thread changes the record through this
  // connection in between.
  const std::lock_guard lock(m_connection->mutex);
  const Y_ID kid = KidOf(def, record);
  Y_DataContainer stored;
  if (!Read(def, kid, stored, error)) return false;
  // The new row would overwrite values that could not be read and that the caller therefore does
  // not know.
  if (stored.IsDamaged()) return YFail(error, L"YSTORE_ERR_DAMAGED_KEPT", RowName(def, kid));
  Command command(*m_connection, def, UpdateRow, error);
  return command.IsReady() && command.BindRow(record) && command.Change(kid);
}

bool Y_Database::UpdateUnchanged(const Y_DataContainerDef& def, const Y_DataContainer& record, const X_DateTime& stamp,
                                 Y_Error& error) {
  // Check and change are one statement, which leaves no gap for another process. The stamp is the
  // old one; the record already carries the new one.
  Command command(*m_connection, def, UpdateUnchangedRow, error);
  return command.IsReady() && command.BindRow(record) && command.Change(KidOf(def, record), stamp);
}

bool Y_Database::Delete(const Y_DataContainerDef& def, const Y_ID& kid, Y_Error& error) {
  Command command(*m_connection, def, DeleteRow, error);
  return command.IsReady() && command.Change(kid);
}

bool Y_Database::DeleteUnchanged(const Y_DataContainerDef& def, const Y_ID& kid, const X_DateTime& stamp,
                                 Y_Error& error) {
  Command command(*m_connection, def, DeleteUnchangedRow, error);
  return command.IsReady() && command.Change(kid, stamp);
}

bool Y_Database::Find(const Y_DataContainerDef& def, const Y_ID& kid, std::optional<Y_DataContainer>& record,
                      Y_Error& error) {
  Command command(*m_connection, def, ReadRow, error);
  if (!command.IsReady()) return false;
  command.Bind(KeyParameter(def), X_Id(kid));
  // No row is a success that leaves record as it was; only a failure of SQLite answers false.
  if (!command.Step()) return command.IsDone();
  record = command.GetRow();
  return true;
}

bool Y_Database::Read(const Y_DataContainerDef& def, const Y_ID& kid, Y_DataContainer& record, Y_Error& error) {
  std::optional<Y_DataContainer> stored;
  if (!Find(def, kid, stored, error)) return false;
  if (!stored) return YFail(error, L"YSTORE_ERR_NO_RECORD", RowName(def, kid));
  record = std::move(*stored);
  return true;
}

bool Y_Database::ReadAll(const Y_DataContainerDef& def, const std::function<void(Y_DataContainer&)>& take,
                         Y_Error& error) {
  // The lock is held until the last row has been taken. The receiver may use the same database,
  // even the same table, since a nested Command prepares its own statement.
  Command command(*m_connection, def, ReadRows, error);
  if (!command.IsReady()) return false;
  while (command.Step()) {
    Y_DataContainer record = command.GetRow();
    take(record);
  }
  // After a failure midway the answer is false, although take has already received the rows before
  // it.
  return command.IsDone();
}
