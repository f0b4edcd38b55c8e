/*
 * Exercises the SQLite store through real files, threads and child processes: values must come
 * back as written, damage must be reported and not overwritten, and a transaction must be stored
 * whole or not at all, even when the disk is full or the process is killed. Test rows are made by
 * a Note itself, inserted, and read back for comparison. Several tests open the file anew for each
 * step, so that nothing is answered from an earlier connection. Child processes report through a
 * pipe or their exit code and leave with _exit, so that they don't run on into the parent's tests.
 */
#include "platform/store/YDatabase.h"

#include <gtest/gtest.h>
#include <signal.h>
#include <sqlite3.h>
#include <sys/wait.h>
#include <unistd.h>

#include <limits>
#include <thread>

#include "Note.h"
#include "platform/core/YError.h"
#include "platform/store/IWorkSpace.h"
#include "support/RecordingErrorHandler.h"
#include "support/SmallDisk.h"
#include "support/TempFolder.h"

namespace {
// Throws instead of returning null, so that a test ends with the message of the store and not with
// a null pointer.
std::shared_ptr<Y_Database> Open(const Y_FileName& file) {
  Y_Error error;
  auto database = Y_Database::Open(file, error);
  if (!database) throw std::runtime_error(error.ToString().ToUtf8());
  return database;
}

// The note writes the row itself, so the order of the values is the one that its definition
// expects. Without the last argument the data is a default blob.
Y_DataContainer Row(const Y_LStringW& text, std::int64_t kid, const X_Blob& data = {}) {
  Note note{Y_ID(kid)};
  note.SetText(text);
  note.SetData(data);
  Y_DataContainer row;
  note.ToDataContainer(&row);
  return row;
}

// Checks with EXPECT, because ASSERT can't be used in a function that returns a value. The
// callback gets its row by reference, so the row is copied into the result.
std::vector<Y_DataContainer> AllNotes(Y_Database& database) {
  std::vector<Y_DataContainer> rows;
  Y_Error error;
  EXPECT_TRUE(database.ReadAll(Note::Def(), [&](Y_DataContainer& row) { rows.push_back(row); }, error));
  EXPECT_TRUE(error.IsEmpty()) << error.ToString().ToUtf8();
  return rows;
}

TEST(Database, KeepsValuesOfEveryType) {
  // The values at which a conversion would show: the smallest 64-bit id, text that would break an
  // unescaped statement, a character beyond 16 bits, a leap day. The blob is given its length of
  // 3, since its first byte is zero and would end a plain literal.
  const std::vector<Y_DataValue> full = {X_Id(Y_ID(std::numeric_limits<std::int64_t>::min())),
                                         X_String(L"Fenster 'A'\"); DROP TABLE \"ALL\"; -- ü€\U0001F600"),
                                         X_Int32(-2147483647 - 1),
                                         X_Double(0.1),
                                         X_Bool(true),
                                         X_Date(Y_Date(2024, 2, 29)),
                                         X_DateTime(Y_DateTime::GetActualDateTime()),
                                         BlobOf(std::string("\0\xff'", 3)),
                                         X_Currency(Y_Currency(-900000000000, 5))};
  // Empty text, an empty blob and zero have to stay distinct from the nulls of the next row. The
  // two date columns hold the same default in both rows.
  const std::vector<Y_DataValue> neutral = {
      X_Id(Y_ID(1)),           X_String(L""), X_Int32(0),   X_Double(std::numeric_limits<double>::infinity()),
      X_Bool(false),           X_Date(),      X_DateTime(), BlobOf(""),
      X_Currency(Y_Currency())};
  const std::vector<Y_DataValue> nulls = {X_Id(Y_ID(2)), X_String(),   X_Int32(), X_Double(),  X_Bool(),
                                          X_Date(),      X_DateTime(), X_Blob(),  X_Currency()};
  Y_DataContainerDef def(L"ALL \"types\"");  // neither a quote nor a key word may matter
  Y_ColumnDef key(L"ID", AT_DataType::Id);
  key.SetIsPrimaryKey();
  for (const Y_ColumnDef& column :
       {key, Y_ColumnDef(L"order", AT_DataType::String), Y_ColumnDef(L"I", AT_DataType::Int32),
        Y_ColumnDef(L"D", AT_DataType::Double), Y_ColumnDef(L"B", AT_DataType::Bool),
        Y_ColumnDef(L"DAY", AT_DataType::Date), Y_ColumnDef(L"T", AT_DataType::DateTime),
        Y_ColumnDef(L"X", AT_DataType::Blob), Y_ColumnDef(L"C", AT_DataType::Currency)}) {
    def.AddColumn(column);
  }
  const auto database = Y_Database::OpenInMemory();
  Y_Error error;
  for (const auto& values : {full, neutral, nulls}) {
    Y_DataContainer row, stored;
    for (const Y_DataValue& value : values) row.AddValue(value);
    ASSERT_TRUE(database->Insert(def, row, error)) << error.ToString().ToUtf8();
    // The first value of each row is its primary key and serves to find it again.
    ASSERT_TRUE(database->Read(def, std::get<X_Id>(values[0]).ToKid(), stored, error));
    EXPECT_TRUE(stored.GetValues() == values);
  }
  // One value for nine columns is refused, and so is a row whose id is 0.
  Y_DataContainer tooShort;
  tooShort.AddValue(X_Id(Y_ID(3)));
  EXPECT_FALSE(database->Insert(def, tooShort, error));
  EXPECT_FALSE(database->Insert(Note::Def(), Row(L"no id", 0), error));
}

TEST(Database, NewerDefinitionsAddColumnsAndOlderOnesAreRefused) {
  TempFolder folder;
  Y_DataContainerDef first(L"THING"), second(L"THING");
  for (auto* def : {&first, &second}) def->AddStorableColumns(L"T_");
  second.AddIntColumn(L"T_COUNT");
  second.SetVersionNumber(2);
  Y_DataContainer row, stored;
  row.AddValue(X_Id(Y_ID(1)));
  row.AddValue(X_DateTime());
  row.AddValue(X_Id());
  Y_Error error;
  // The database lives only until the end of the statement, so each of the three steps opens the
  // file again and meets the table as the step before left it.
  ASSERT_TRUE(Open(folder.File("a.db"))->Insert(first, row, error));
  ASSERT_TRUE(Open(folder.File("a.db"))->Read(second, Y_ID(1), stored, error)) << error.ToString().ToUtf8();
  // The record is older than the column, so the added value is null and not 0.
  EXPECT_TRUE(stored.GetValues().back() == Y_DataValue(X_Int32()));
  EXPECT_TRUE(error.IsEmpty());
  // Reading with the second definition has raised the table to version 2, so the first one, though
  // it created the table, is now too old.
  EXPECT_FALSE(Open(folder.File("a.db"))->Read(first, Y_ID(1), stored, error));
  EXPECT_EQ(error.ErrorItemListe().front().GetKey(), L"YSTORE_ERR_NEWER_TABLE");
}

TEST(Database, DamagedBlobIsReportedAndItsRecordNotOverwritten) {
  RecordingErrorHandler messages;
  TempFolder folder;
  Y_Error error;
  ASSERT_TRUE(Open(folder.File("a.db"))->Insert(Note::Def(), Row(L"contract", 7, BlobOf("signed")), error));
  std::string bytes = folder.Read("a.db");
  // The replacement has the same length, so all offsets in the file stay right. SQLite itself
  // finds nothing wrong with such a change, so the report has to come from the store.
  bytes.replace(bytes.find("signed"), 6, "sign3d");
  folder.Write("a.db", bytes);

  const auto database = Open(folder.File("a.db"));
  IWorkSpace workSpace(database);
  Note* note = workSpace.Get(Note(Y_ID(7)));
  ASSERT_TRUE(note);
  EXPECT_TRUE(messages.Has(L"YSTORE_ERR_DAMAGED"));
  EXPECT_EQ(note->GetText(), X_String(L"contract"));
  // Only the damaged value is lost: the text still arrives, and the data is null instead of wrong.
  EXPECT_TRUE(note->GetData().IsNull());
  note->SetData(BlobOf("empty form"));
  EXPECT_FALSE(workSpace.Update(*note));
  EXPECT_TRUE(messages.Has(L"YSTORE_ERR_DAMAGED_KEPT"));
  // The refusal must not depend on the workspace that saw the damage, so the same update is tried
  // directly on the database too.
  EXPECT_FALSE(database->Update(Note::Def(), Row(L"contract", 7, BlobOf("empty form")), error));
  EXPECT_NE(folder.Read("a.db").find("sign3d"), std::string::npos);
}

TEST(Database, TheNameOfAColumnThatADamagedFileLacksIsNotReadAsItsText) {
  TempFolder folder;
  Y_Error error;
  ASSERT_TRUE(Open(folder.File("a.db"))->Insert(Note::Def(), Row(L"contract", 7), error));
  std::string bytes = folder.Read("a.db");
  // Renames the column in the table definition that the file holds. SQLite takes a quoted name
  // that matches no column for a string, so a careless query would succeed and answer N_TEXT as
  // the text of the note.
  bytes.replace(bytes.find("N_TEXT"), 6, "N_TEXX");
  folder.Write("a.db", bytes);
  Y_DataContainer row;
  EXPECT_FALSE(Open(folder.File("a.db"))->Read(Note::Def(), Y_ID(7), row, error));
  EXPECT_FALSE(error.IsEmpty());
}

TEST(Database, ARecordThatIsTooLargeIsRefusedAndNotStoredWithoutItsData) {
  const auto setLimit = [](sqlite3* handle, const char**, const void*) {
    sqlite3_limit(handle, SQLITE_LIMIT_LENGTH, 10'000);  // else a billion bytes
    return SQLITE_OK;
  };
  // The limit belongs to a connection, and the test has no access to the one inside the database.
  // SQLite therefore runs this function for each connection it opens, until the reset below keeps
  // it from the other tests.
  sqlite3_auto_extension(reinterpret_cast<void (*)()>(+setLimit));
  const auto database = Y_Database::OpenInMemory();
  sqlite3_reset_auto_extension();
  Y_Error error;
  // The blob of 20,000 bytes exceeds the limit of 10,000, so it can't be bound. An unbound
  // parameter counts as null, so a store that ignored the failure would insert the record without
  // its data.
  EXPECT_FALSE(database->Insert(Note::Def(), Row(L"contract", 1, BlobOf(std::string(20'000, 'x'))), error));
  EXPECT_FALSE(error.IsEmpty());
  EXPECT_TRUE(AllNotes(*database).empty());
}

TEST(Database, TransactionsNest) {
  const auto database = Y_Database::OpenInMemory();
  Y_Error error;
  {
    Y_Transaction undone(*database);  // takes the new table with it
    EXPECT_TRUE(database->Insert(Note::Def(), Row(L"", 1), error));
  }
  std::size_t seen = 0;
  // Declared outside the block, because joining inside it would wait for a thread that itself
  // waits for the transaction.
  std::thread other;
  {
    Y_Transaction outer(*database);
    EXPECT_TRUE(database->Insert(Note::Def(), Row(L"", 2), error));
    {
      Y_Transaction undone(*database);
      EXPECT_TRUE(database->Insert(Note::Def(), Row(L"", 3), error));
    }
    other = std::thread([&] { seen = AllNotes(*database).size(); });  // waits for the end of the transaction
    {
      Y_Transaction inner(*database);
      EXPECT_TRUE(database->Insert(Note::Def(), Row(L"", 4), error));
      EXPECT_TRUE(inner.Commit(error));
    }
    EXPECT_TRUE(outer.Commit(error));
  }
  other.join();
  // Records 2 and 4 remain, 1 and 3 were undone. A reader that had not waited could have seen only
  // record 2.
  EXPECT_EQ(seen, 2u);
  EXPECT_TRUE(error.IsEmpty()) << error.ToString().ToUtf8();
}

// SQLite gives a transaction up when the disk is full. What follows in it must not be stored on its own.
TEST(Database, FullDiskLeavesNothingOfATransaction) {
  TempFolder folder;
  const auto database = Open(folder.File("a.db"));
  Y_Error error;
  ASSERT_TRUE(database->Insert(Note::Def(), Row(L"old", 1), error));
  {
    Y_Transaction transaction(*database);
    // An optional, so that the limit can end while the transaction is still open.
    std::optional<SmallDisk> disk(1 << 20);
    int kid = 2;
    while (kid < 1000 && database->Insert(Note::Def(), Row(L"new", kid, BlobOf(std::string(20000, 'x'))), error)) ++kid;
    disk.reset();
    // If no insert had failed, the disk would never have been full and the checks below would
    // prove nothing.
    EXPECT_LT(kid, 1000);
    // There is room again, so this refusal comes from the transaction that was given up.
    EXPECT_FALSE(database->Insert(Note::Def(), Row(L"late", 2000), error));
    EXPECT_FALSE(transaction.Commit(error));
  }
  EXPECT_EQ(AllNotes(*database).size(), 1u);
}

// Saves fifty notes at a time, all with the same content, until it is killed. Says when the first save is done.
[[noreturn]] void SaveUntilKilled(const Y_FileName& file, int report) {
  IWorkSpace workSpace(Open(file));
  Y_StorableListe<Note> notes(&workSpace);
  workSpace.ReadAll(notes);
  for (int round = 1;; ++round) {
    Y_Error error;
    Y_Transaction transaction(*workSpace.GetDatabase());
    for (int i = 0; i < notes.Anzahl(); ++i) {
      Note* note = notes.pElement(i);
      note->SetText(X_String(Y_ID(round).ToString()));
      // Fifty blobs of 20,000 bytes make a save of a million bytes, long enough to be hit by a
      // kill. Text and letter depend on the round alone: round 1 writes "1" and the letter b
      // everywhere.
      note->SetData(BlobOf(std::string(20000, char('a' + round % 26))));
      if (!workSpace.Update(*note)) _exit(1);
    }
    // The report comes after the commit, so the parent starts its delay when the saves are surely
    // running.
    if (!transaction.Commit(error) || (round == 1 && write(report, "1", 1) != 1)) _exit(2);
  }
}

TEST(Database, KilledSaveLeavesTheOldStateOrTheNewOne) {
  TempFolder folder;
  const Y_FileName file = folder.File("a.db");
  Y_Error error;
  {
    // The block closes the database before the first fork, as a SQLite connection must not be
    // carried into a child process.
    const auto database = Open(file);
    Y_Transaction transaction(*database);
    for (int kid = 1; kid <= 50; ++kid) ASSERT_TRUE(database->Insert(Note::Def(), Row(L"0", kid), error));
    ASSERT_TRUE(transaction.Commit(error));
  }
  int killedWhileWriting = 0;
  // Goes on until ten kills have hit an unfinished save, since one between two saves shows little.
  // The 200 attempts bound the test.
  for (int attempt = 0; attempt < 200 && killedWhileWriting < 10; ++attempt) {
    int ends[2], status = 0;
    char first = 0;
    ASSERT_EQ(pipe(ends), 0);
    const pid_t child = fork();
    ASSERT_GE(child, 0);
    if (child == 0) SaveUntilKilled(file, ends[1]);
    // The child now holds the only writing end, so if it dies early the read below returns 0
    // instead of waiting for good.
    close(ends[1]);
    EXPECT_EQ(read(ends[0], &first, 1), 1);
    close(ends[0]);
    // Waits from 0 to 32.3 milliseconds in steps of 1.7, so that the kills fall on different
    // moments of a save.
    usleep(1700 * (attempt % 20));
    kill(child, SIGKILL);
    waitpid(child, &status, 0);
    ASSERT_TRUE(WIFSIGNALED(status)) << WEXITSTATUS(status);
    // Has to be looked at before the file is opened again, because SQLite then rolls the save back
    // and removes the journal.
    killedWhileWriting += !folder.Read("a.db-journal").empty();  // an unfinished save leaves its journal behind

    const std::vector<Y_DataContainer> notes = AllNotes(*Open(file));
    ASSERT_EQ(notes.size(), 50u);
    for (const Y_DataContainer& note : notes) {
      // Each save gives all notes the same content, so a mixture of two saves shows as a
      // difference from the first note.
      for (int column : {3, 5}) ASSERT_TRUE(note.GetValues()[column] == notes[0].GetValues()[column]);
    }
  }
  EXPECT_GE(killedWhileWriting, 10);
}

// Each process makes ids while it has two files open, and both files have seen other sessions.
TEST(Database, IdsAreUniqueAmongAllUsersOfAFile) {
  TempFolder folder;
  constexpr int processes = 4, count = 3000;
  for (int i = 0; i < 5; ++i) Open(folder.File("a.db"));
  int ends[2];
  ASSERT_EQ(pipe(ends), 0);
  for (int i = 0; i < processes; ++i) {
    if (fork() != 0) continue;
    // Half of the processes open the two files in the opposite order, so that the ids can't depend
    // on which file comes first.
    const auto first = Open(folder.File(i % 2 ? "a.db" : "b.db")), second = Open(folder.File(i % 2 ? "b.db" : "a.db"));
    for (int id = 0; id < count; ++id) {
      const std::int64_t kid = Y_KidFactory::GetNewKid().ToInt64();
      // A pipe takes writes this small in one piece, so the ids of the four processes don't mix.
      if (write(ends[1], &kid, sizeof kid) != sizeof kid) _exit(1);
    }
    _exit(0);
  }
  // Must precede the reading, which ends only when no process holds the writing end any more.
  close(ends[1]);
  std::set<std::int64_t> ids;
  for (std::int64_t kid; read(ends[0], &kid, sizeof kid) == sizeof kid;) ids.insert(kid);
  close(ends[0]);
  while (wait(nullptr) > 0) {
  }
  // The set drops duplicates, so 12,000 entries mean that no id was made twice.
  EXPECT_EQ(ids.size(), std::size_t(processes * count));
}

TEST(Database, ATransactionThatIsUndoneKeepsTheSessionOfTheIds) {
  TempFolder folder;
  // Runs the work in a process of its own, which starts without a session. The exit code has room
  // for 8 bits, so only the lowest ones above the 12 bits of the counter come back: an id of 5 *
  // 4096 + 17 gives 5.
  const auto sessionAfter = [&](const std::function<void()>& work) {
    const pid_t child = fork();
    if (child == 0) {
      work();
      _exit(int(Y_KidFactory::GetNewKid().ToInt64() >> 12 & 0xff));
    }
    int status = 0;
    waitpid(child, &status, 0);
    return WEXITSTATUS(status);
  };
  sessionAfter([&] { Open(folder.File("b.db")); });
  const int erste = sessionAfter([&] {
    const auto a = Open(folder.File("a.db"));
    const Y_Transaction undone(*a);
    Open(folder.File("b.db"));  // has seen more sessions
  });
  // The undone transaction must not take the session out of a.db again, or this process would get
  // the same one and make the same ids.
  EXPECT_NE(sessionAfter([&] { Open(folder.File("a.db")); }), erste);
}
}  // namespace
