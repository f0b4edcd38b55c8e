/*
 * Holds tables of master data in memory and serves lookups from them without a lock. A lookup goes
 * through Prepare, which takes the current directory or has Load read the table; Load hands the
 * rows to Replace, which merges them into m_alle and publishes a new directory. Store and Delete
 * write to the database first and then amend the latest directory in place through Note. The
 * shared count s_stand tells whether a directory is still current: raising it makes the
 * directories of all servers outdated without touching them. Replaced objects are kept, since
 * callers may still point to them.
 */
#include "platform/trade/YStammdatenServer.h"

#include "platform/core/YAnswerScope.h"
#include "platform/core/YArchive.h"
#include "platform/core/YErrorHandler.h"
#include "platform/core/YKidFactory.h"
#include "platform/store/IWorkSpace.h"
#include "platform/store/YDataContainer.h"
#include "platform/store/YDataContainerDef.h"

namespace {
// Grows with each database that is set, and whenever records were saved and taken back.
std::atomic<int> s_stand{1};

std::shared_ptr<Y_Database>& GetDatabase() {
  static std::shared_ptr<Y_Database> database;
  return database;
}

// FillSatz reads and Store writes the values by position, so the order of the columns here must
// match both.
Y_DataContainerDef CreateDefinition(const Y_LStringW& tabelle) {
  Y_DataContainerDef def(tabelle);
  Y_ColumnDef id(L"ID", AT_DataType::Id);
  id.SetIsPrimaryKey();
  def.AddColumn(id);
  def.AddStringColumn(L"KURZBEZ", 100);
  def.AddStringColumn(L"LANGBEZ", 1000);
  def.AddColumn(Y_ColumnDef(L"DATEN", AT_DataType::Blob));
  return def;
}

// Who undoes a transaction around it finds what is stored, with the next lookup.
bool Commit(Y_Transaction& transaction, Y_Error& error) {
  transaction.OnRollback([] { ++s_stand; });
  return transaction.Commit(error);
}

// The id breaks ties, so the lowest one comes first among equal names: with ids 7 and 9 under one
// name FindKurzBez returns 7.
bool KommtVor(const Y_Stammsatz* a, const Y_Stammsatz* b) {
  const int vergleich = a->GetKurzBez().Compare(b->GetKurzBez());
  return vergleich != 0 ? vergleich < 0 : a->GetKid() < b->GetKid();
}

// On false the id and names are already set, which lets Load say which record is unreadable.
bool FillSatz(Y_DataContainer& zeile, Y_Stammsatz& satz) {
  X_Id kid;
  X_String kurzBez, langBez;
  X_Blob daten;
  zeile.GetValue(kid);
  zeile.GetValue(kurzBez);
  zeile.GetValue(langBez);
  zeile.GetValue(daten);
  satz.SetKid(kid.GetValue());
  satz.SetKurzBez(kurzBez.GetValue());
  satz.SetLangBez(langBez.GetValue());
  if (daten.IsNull()) return false;
  Y_Archive archive(*daten.ToKArchiveSC());
  satz.LoadFromArchive(archive);
  return !archive.IsDamaged();
}
}  // namespace

void Y_Stammsatz::Fields(Y_Fields&) {}

void YSetStammdatenDatabase(std::shared_ptr<Y_Database> database) {
  GetDatabase() = std::move(database);
  ++s_stand;
}

const Y_Stammsatz* Y_StammdatenServerBasis::Find(const Y_ID& kid) const {
  if (const Verzeichnis* verzeichnis = Prepare())
    if (const auto satz = verzeichnis->nachKid.find(kid); satz != verzeichnis->nachKid.end()) return satz->second;
  if (Y_KidFactory::IsKidOfEntry(kid)) MissAnswer([&](const Unlesbar& satz) { return satz.kid == kid; });
  return nullptr;
}
X_String Y_StammdatenServerBasis::GetKurzBez(const Y_ID& kid) const {
  const Y_Stammsatz* satz = Find(kid);
  return satz ? X_String(satz->GetKurzBez()) : X_String();
}
const Y_Stammsatz* Y_StammdatenServerBasis::FindKurzBez(const Y_LStringW& kurzBez) const {
  if (kurzBez.IsEmpty()) return nullptr;
  if (const Verzeichnis* verzeichnis = Prepare()) {
    const Saetze& saetze = verzeichnis->nachKurzBez;
    // Each record visited is projected to its comparison with the name sought, and the first
    // result not below 0 is taken: for B in A, B, B, C these are negative, 0, 0, positive, so it
    // is the second record.
    const auto satz = std::ranges::lower_bound(  // of several with one name the oldest counts
        saetze, 0, {}, [&](const Y_Stammsatz* einer) { return einer->GetKurzBez().Compare(kurzBez); });
    if (satz != saetze.end() && (*satz)->GetKurzBez() == kurzBez) return *satz;
  }
  MissAnswer([&](const Unlesbar& satz) { return satz.kurzBez == kurzBez; });
  return nullptr;
}

// Returns a copy, so a caller may save or remove records while going through the list, although
// Note changes the directory in place.
Y_StammdatenServerBasis::Saetze Y_StammdatenServerBasis::GetSaetze() const {
  const Verzeichnis* verzeichnis = Prepare();
  return verzeichnis ? verzeichnis->nachKurzBez : Saetze();
}

void Y_StammdatenServerBasis::MissUnreadable() const {
  MissAnswer([](const Unlesbar&) { return true; });
}
template <class Gemeint>
void Y_StammdatenServerBasis::MissAnswer(Gemeint gemeint) const {
  if (const Verzeichnis* verzeichnis = GetVerzeichnis()) {
    for (const Unlesbar& satz : verzeichnis->unlesbar)
      if (gemeint(satz)) YMissAnswer(satz.grund);
  } else {
    const std::lock_guard lock(m_mutex);
    YMissAnswer(m_fehlschlag.grund);
  }
}

const Y_StammdatenServerBasis::Verzeichnis* Y_StammdatenServerBasis::GetVerzeichnis() const {
  const Verzeichnis* verzeichnis = m_verzeichnis;
  return verzeichnis && verzeichnis->stand == s_stand ? verzeichnis : nullptr;
}
const Y_StammdatenServerBasis::Verzeichnis* Y_StammdatenServerBasis::Prepare() const {
  if (const Verzeichnis* verzeichnis = GetVerzeichnis()) return verzeichnis;
  // The result of Load is not used: it is also false when single records are unreadable, though
  // the directory is then usable.
  if (MayRead()) Load();
  return GetVerzeichnis();
}

// Each attempt may wait for the database. So a job makes only one, and outside of jobs there is a pause as long as the
// last one took.
bool Y_StammdatenServerBasis::MayRead() const {
  const auto job = Y_AnswerScope::GetBegin();
  const std::lock_guard lock(m_mutex);
  if (m_fehlschlag.stand != s_stand) return true;
  // After an attempt of 5 seconds that ended at 12:00:00 a caller outside of jobs reads again
  // after 12:00:05, a job if it began after 12:00:00.
  return job ? *job > m_fehlschlag.ende : Uhr::now() > m_fehlschlag.ende + m_fehlschlag.dauer;
}

// Rows are read and unpacked without the lock: that looks up records of other servers and waits for the database,
// which a thread with an open transaction may hold while it waits for these records.
bool Y_StammdatenServerBasis::Load() const {
  // Taken before reading: if the count rises meanwhile, the result carries the older number and is
  // outdated at once, rather than passing for current.
  const int stand = s_stand;
  const int lesung = ++m_lesungen;
  const Uhr::time_point beginn = Uhr::now();
  Y_Error error;
  std::vector<Y_DataContainer> zeilen;
  const auto nimm = [&](Y_DataContainer& zeile) { zeilen.push_back(std::move(zeile)); };
  const auto database = GetDatabase();
  // Without a database the table counts as empty, not as failed.
  if (database && !database->ReadAll(CreateDefinition(m_queryName), nimm, error)) {
    const Uhr::time_point ende = Uhr::now();
    {
      const std::lock_guard lock(m_mutex);
      m_fehlschlag = {stand, ende, ende - beginn, error};
    }
    YReportError(error);  // which may ask for records itself
    return false;
  }

  std::vector<Eintrag> saetze;
  std::vector<Unlesbar> unlesbar;
  for (Y_DataContainer& zeile : zeilen) {
    Satz satz = CreateSatz();
    if (FillSatz(zeile, *satz)) {
      saetze.push_back({std::move(satz), zeile.GetValues()});
      continue;
    }
    Y_Error grund;
    grund.AddTailErrKey(L"YTRADE_ERR_STAMMSATZ_UNLESBAR", {m_queryName, satz->GetKurzBez()});
    error.AddTailError(grund);
    unlesbar.push_back({satz->GetKid(), satz->GetKurzBez(), grund});
  }
  // If reading 5 ends after reading 6, m_letzte is 6 already and the older rows are dropped.
  if (const std::lock_guard lock(m_mutex); lesung > m_letzte) {  // else another thread has read the table since
    if (m_database.lock() != database) m_fruehere.clear();
    m_database = database;
    m_letzte = lesung;
    Replace(stand, std::move(saetze), std::move(unlesbar));
  }
  YReportError(error);
  return error.IsEmpty();
}

void Y_StammdatenServerBasis::Replace(int stand, std::vector<Eintrag> saetze, std::vector<Unlesbar> unlesbar) const {
  // Records that the table no longer has stay marked as removed but keep their objects, as earlier
  // callers may hold pointers to them.
  for (auto& [kid, satz] : m_alle) satz.vorhanden = false;
  for (Eintrag& satz : saetze) Take(std::move(satz));
  auto neues = std::make_unique<Verzeichnis>();
  neues->stand = stand;
  neues->unlesbar = std::move(unlesbar);
  for (const auto& [kid, satz] : m_alle)
    if (satz.vorhanden) neues->nachKurzBez.push_back(satz.satz.get());
  std::ranges::sort(neues->nachKurzBez, KommtVor);
  Link(neues->nachKurzBez);
  // Who reloads again and again what nobody has changed leaves nothing behind.
  const Verzeichnis* const bisher = GetVerzeichnis();
  const auto istDerselbe = [](const Unlesbar& a, const Unlesbar& b) {
    return a.kid == b.kid && a.kurzBez == b.kurzBez;
  };
  // Comparing pointers is enough, since Take keeps the object of an unchanged row and by default a
  // changed row gets a new one.
  if (bisher && bisher->stand == stand && bisher->nachKurzBez == neues->nachKurzBez &&
      std::ranges::equal(bisher->unlesbar, neues->unlesbar, istDerselbe))
    return;
  for (const Y_Stammsatz* satz : neues->nachKurzBez) neues->nachKid.emplace(satz->GetKid(), satz);
  // The last step, because readers go by this pointer without the lock: the directory must be
  // filled, sorted and linked before.
  m_verzeichnis = m_verzeichnisse.emplace_back(std::move(neues)).get();
}

void Y_StammdatenServerBasis::Take(Eintrag neuer) const {
  Eintrag& bekannter = m_alle[neuer.satz->GetKid()];
  if (bekannter.zeile != neuer.zeile) {
    if (bekannter.satz) {
      // After the default exchange neuer.satz holds the former object, which goes to m_fruehere
      // instead of being destroyed.
      Exchange(bekannter.satz, neuer.satz);
      m_fruehere.push_back(std::move(neuer.satz));
    } else {
      bekannter.satz = std::move(neuer.satz);
    }
    bekannter.zeile = std::move(neuer.zeile);
  }
  bekannter.vorhanden = true;
}

bool Y_StammdatenServerBasis::Store(Satz satz, Y_Error& error) {
  const Y_ID kid = satz->GetKid();
  const auto database = GetDatabase();
  if (!database || !Y_KidFactory::IsKidOfEntry(kid))
    return YFail(error, database ? Y_LStringW(L"YTRADE_ERR_STAMMSATZ_OHNE_ID") : L"YTRADE_ERR_KEINE_DATENBANK",
                 {m_queryName, satz->GetKurzBez()});
  auto daten = std::make_unique<Y_Archive>(satz->GetArchiveSize());
  satz->StoreToArchive(*daten);
  Y_DataContainer zeile;
  zeile.SetTableName(m_queryName);
  zeile.AddValue(X_Id(kid));
  zeile.AddValue(X_String(satz->GetKurzBez()));
  zeile.AddValue(X_String(satz->GetLangBez()));
  zeile.AddValue(X_Blob(std::move(daten)));
  // Before the transaction begins, so that the whole table is not read inside it and Note finds a
  // directory to amend.
  Prepare();
  const Y_DataContainerDef def = CreateDefinition(m_queryName);
  Y_Transaction transaction(*database);
  Y_DataContainer alteZeile;
  // Asks the database and not m_alle, which may lack an unreadable record that has a row. A
  // missing row is no failure, it leads to the insert.
  const bool bekannt = database->Read(def, kid, alteZeile, NoError());
  const bool gespeichert = bekannt ? database->Update(def, zeile, error) : database->Insert(def, zeile, error);
  if (!gespeichert || !Commit(transaction, error)) return false;
  const std::lock_guard lock(m_mutex);
  // Memory follows once the commit has succeeded, so a failed save leaves the records as they
  // were. The stored values are kept for the comparison at the next reload.
  Take({std::move(satz), zeile.GetValues()});
  Note(kid);
  return true;
}

bool Y_StammdatenServerBasis::Delete(const Y_ID& kid, Y_Error& error) {
  const auto database = GetDatabase();
  if (!database) return YFail(error, L"YTRADE_ERR_KEINE_DATENBANK", {m_queryName});
  Prepare();
  Y_Transaction transaction(*database);
  if (!database->Delete(CreateDefinition(m_queryName), kid, error) || !Commit(transaction, error)) return false;
  const std::lock_guard lock(m_mutex);
  if (const auto satz = m_alle.find(kid); satz != m_alle.end()) satz->second.vorhanden = false;
  Note(kid);
  return true;
}

// Amends the directory without a new reading; the caller holds m_mutex.
void Y_StammdatenServerBasis::Note(const Y_ID& kid) {
  if (m_verzeichnisse.empty()) return;
  m_verzeichnisse.erase(m_verzeichnisse.begin(), m_verzeichnisse.end() - 1);  // no worker runs that could search them
  auto& [stand, nachKid, nachKurzBez, unlesbar] = *m_verzeichnisse.back();
  std::erase_if(unlesbar, [&](const Unlesbar& einer) { return einer.kid == kid; });
  // The former object leaves before the new one is placed, and by pointer, since its name may have
  // changed: in A, B, C a rename of B to D gives A, C, D. FindKurzBez relies on this order.
  if (const auto bisher = nachKid.find(kid); bisher != nachKid.end()) {
    std::erase(nachKurzBez, bisher->second);
    nachKid.erase(bisher);
  }
  if (const auto satz = m_alle.find(kid); satz != m_alle.end() && satz->second.vorhanden) {
    const Y_Stammsatz* const neuer = satz->second.satz.get();
    nachKid.emplace(kid, neuer);
    nachKurzBez.insert(std::ranges::lower_bound(nachKurzBez, neuer, KommtVor), neuer);
  }
  Link(nachKurzBez);
}
