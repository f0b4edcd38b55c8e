// Ten thousand records of 20 kB, stored in one transaction in a new file.
#include <sqlite3.h>

#include <cstdlib>
#include <filesystem>

#include "Ratio.h"
#include "platform/core/YArchive.h"
#include "platform/core/YError.h"
#include "platform/core/YFileName.h"
#include "platform/store/IStorable.h"
#include "platform/store/IWorkSpace.h"
#include "platform/store/YDataContainer.h"
#include "platform/store/YDataContainerDef.h"

namespace {
constexpr int s_records = 10000, s_size = 20000;

// The smallest record that serves here: the columns that every storable has, and one blob.
class Document : public IStorable {
  Y_CLASS(Document)
  using IStorable::IStorable;
  Y_FIELD(X_Blob, Data)
  static const Y_DataContainerDef& Def() {
    // Built at the first call and then shared by all documents, which hand out its address.
    static const Y_DataContainerDef def = [] {
      Y_DataContainerDef columns(L"DOCUMENT");
      columns.AddStorableColumns(L"D_");
      columns.AddColumn({L"D_DATA", AT_DataType::Blob});
      return columns;
    }();
    return def;
  }
  const Y_DataContainerDef* GetDataContainerDef() const override { return &Def(); }
  std::unique_ptr<IStorable> Clone(IWorkSpace* space) const override { return std::make_unique<Document>(space); }
  std::unique_ptr<IStorableSequenz> CloneList(IWorkSpace* space) const override {
    return std::make_unique<Y_StorableListe<Document>>(space);
  }
  // AddValue is given no column name, so the values follow the order of Def: first those of the
  // base class, then the blob.
  void ToDataContainer(Y_DataContainer* container) const override {
    IStorable::ToDataContainer(container);
    container->AddValue(m_Data);
  }
};

Y_ArchiveRef Content() {
  // The size is tested before each number, so the content ends with at least s_size bytes.
  auto content = std::make_unique<Y_Archive>(s_size);
  while (content->Bufsize() < s_size) content->StoreInt32(std::rand());
  return Y_ArchiveRef(std::move(content));
}

// Removes the file before and after its use, so that each iteration starts without a database.
// `path` is initialised before the body of the constructor runs, though it is declared below it.
class NewFile {
 public:
  NewFile() { std::filesystem::remove(path); }
  ~NewFile() { std::filesystem::remove(path); }
  const std::string path = std::filesystem::temp_directory_path() / ("bench-" + std::to_string(std::rand()) + ".db");
};

// Measures the transaction from its beginning to the commit. Opening the database and making the
// documents come before, with the clock stopped.
void WorkSpaceInsert(benchmark::State& state) {
  const X_Blob content(Content());
  for (auto _ : state) {
    state.PauseTiming();
    // Declared before the work space, so it is destroyed after it, and the file is removed last.
    const NewFile file;
    Y_Error error;
    IWorkSpace workSpace(Y_Database::Open(Y_FileName(Y_LStringW::FromUtf8(file.path)), error));
    std::vector<std::unique_ptr<Document>> documents(s_records);
    for (auto& document : documents) {
      document = Y_StorableFactory::GetNewObj(Document(), &workSpace);
      document->SetData(content);
    }
    state.ResumeTiming();
    bool stored = true;
    Y_Transaction transaction(*workSpace.GetDatabase());
    // Insert stands before `stored`, so that a failure does not keep the remaining documents from
    // being inserted; it is only remembered for the check below.
    for (auto& document : documents) stored = workSpace.Insert(document) && stored;
    if (!transaction.Commit(error) || !stored) state.SkipWithError("not stored");
    state.PauseTiming();
    // The documents were made for this work space, so they go first, and then it lets go of the
    // database.
    documents.clear();
    workSpace.SetDatabase(nullptr);
    state.ResumeTiming();
  }
}
// Runs once, as one iteration already stores 10,000 records. Real time counts, because CPU time
// would leave out the waiting for the disk.
BENCHMARK(WorkSpaceInsert)->Unit(benchmark::kMillisecond)->Iterations(1)->UseRealTime();

// The yardstick: the same number of records with a blob of the same making, through one prepared
// statement. Creating the table and preparing the statement are not measured.
void SqliteInsert(benchmark::State& state) {
  const std::vector<std::uint8_t> content = Content()->Pack();
  for (auto _ : state) {
    state.PauseTiming();
    const NewFile file;
    sqlite3* handle = nullptr;
    sqlite3_stmt* insert = nullptr;
    sqlite3_open(file.path.c_str(), &handle);
    sqlite3_exec(handle,
                 "CREATE TABLE DOCUMENT (D_ID INTEGER PRIMARY KEY, D_MODDATE TEXT, D_MODUSER INTEGER, "
                 "D_DATA BLOB)",
                 nullptr, nullptr, nullptr);
    sqlite3_prepare_v2(handle, "INSERT INTO DOCUMENT VALUES (?, ?, ?, ?)", -1, &insert, nullptr);
    state.ResumeTiming();
    sqlite3_exec(handle, "BEGIN IMMEDIATE", nullptr, nullptr, nullptr);
    for (int i = 1; i <= s_records; ++i) {
      sqlite3_bind_int64(insert, 1, i);
      // SQLITE_STATIC spares SQLite a copy. It requires that the data stay unchanged while bound,
      // which holds for the literal and for `content`, which outlives the loop.
      sqlite3_bind_text(insert, 2, "2024-03-05T09:05:07.250", -1, SQLITE_STATIC);
      sqlite3_bind_int64(insert, 3, 4711);
      sqlite3_bind_blob(insert, 4, content.data(), int(content.size()), SQLITE_STATIC);
      if (sqlite3_step(insert) != SQLITE_DONE) state.SkipWithError(sqlite3_errmsg(handle));
      // Without the reset, SQLite would refuse to bind the values of the next record.
      sqlite3_reset(insert);
    }
    sqlite3_exec(handle, "COMMIT", nullptr, nullptr, nullptr);
    state.PauseTiming();
    // The statement has to go first: sqlite3_close does not close a connection that still has one.
    sqlite3_finalize(insert);
    sqlite3_close(handle);
    state.ResumeTiming();
  }
}
BENCHMARK(SqliteInsert)->Unit(benchmark::kMillisecond)->Iterations(1)->UseRealTime();

const Ratio insert("store 10,000 records of 20 kB, against SQLite itself", "WorkSpaceInsert", "SqliteInsert", 1.3);
}  // namespace
