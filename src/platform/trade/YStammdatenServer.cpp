#include "platform/trade/YStammdatenServer.h"

#include "platform/core/YAnswerScope.h"
#include "platform/core/YArchive.h"
#include "platform/core/YErrorHandler.h"
#include "platform/core/YKidFactory.h"
#include "platform/store/IWorkSpace.h"
#include "platform/store/YDataContainer.h"
#include "platform/store/YDataContainerDef.h"

namespace {
std::atomic<int> s_stand{1};  // counts the databases set

std::shared_ptr<Y_Database>& GetDatabase() {
  static std::shared_ptr<Y_Database> database;
  return database;
}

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

template <class T>
T Copy(const T& wert, std::mutex& mutex) {
  const std::lock_guard lock(mutex);
  return wert;
}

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
  if (const Tabelle* const tabelle = Prepare())
    if (const auto satz = tabelle->nachKid.find(kid); satz != tabelle->nachKid.end()) return satz->second;
  if (Y_KidFactory::IsKidOfEntry(kid)) MissAnswer([&](const Unlesbar& satz) { return satz.kid == kid; });
  return nullptr;
}
X_String Y_StammdatenServerBasis::GetKurzBez(const Y_ID& kid) const {
  const Y_Stammsatz* satz = Find(kid);
  return satz ? X_String(satz->GetKurzBez()) : X_String();
}
const Y_Stammsatz* Y_StammdatenServerBasis::FindKurzBez(const Y_LStringW& kurzBez) const {
  if (kurzBez.IsEmpty()) return nullptr;
  if (const Tabelle* const tabelle = Prepare())
    if (const auto satz = tabelle->nachKurzBez.find(kurzBez); satz != tabelle->nachKurzBez.end()) return satz->second;
  MissAnswer([&](const Unlesbar& satz) { return satz.kurzBez == kurzBez; });
  return nullptr;
}

Y_StammdatenServerBasis::Saetze Y_StammdatenServerBasis::GetSaetze() const {
  const Tabelle* const tabelle = Prepare();
  return tabelle ? Saetze(tabelle->saetze) : Saetze();
}

void Y_StammdatenServerBasis::MissUnreadable() const {
  MissAnswer([](const Unlesbar&) { return true; });
}
template <class Gemeint>
void Y_StammdatenServerBasis::MissAnswer(Gemeint gemeint) const {
  const Tabelle* const tabelle = GetGelesene();
  if (!tabelle) {
    YMissAnswer(Copy(m_fehlschlag, m_mutex).grund);
    return;
  }
  for (const Unlesbar& satz : tabelle->unlesbar)
    if (gemeint(satz)) YMissAnswer(satz.grund);
}

const Y_StammdatenServerBasis::Tabelle* Y_StammdatenServerBasis::GetGelesene() const {
  const bool gilt = m_stand.load(std::memory_order_acquire) == s_stand.load(std::memory_order_acquire);
  return gilt ? m_tabelle.load(std::memory_order_acquire) : nullptr;
}
const Y_StammdatenServerBasis::Tabelle* Y_StammdatenServerBasis::Prepare() const {
  if (const Tabelle* const tabelle = GetGelesene()) return tabelle;
  if (MayRead()) Load(false);
  return GetGelesene();
}

// Each attempt may wait for the database. So a job makes only one, and outside of jobs there is a pause as long as the
// last one took.
bool Y_StammdatenServerBasis::MayRead() const {
  const auto job = Y_AnswerScope::GetBegin();
  const Fehlschlag letzter = Copy(m_fehlschlag, m_mutex);
  if (letzter.stand != s_stand) return true;
  return job ? *job > letzter.ende : Uhr::now() > letzter.ende + letzter.dauer;
}

// Rows are read and unpacked without the lock: that looks up records of other servers and waits for the database,
// which a thread with an open transaction may hold while it waits for these records.
bool Y_StammdatenServerBasis::Load(bool erneut) const {
  const int stand = s_stand;
  const Uhr::time_point beginn = Uhr::now();
  Y_Error error;
  std::vector<Y_DataContainer> zeilen;
  const auto nimm = [&](Y_DataContainer& zeile) { zeilen.push_back(std::move(zeile)); };
  const auto database = GetDatabase();
  if (database && !database->ReadAll(CreateDefinition(m_queryName), nimm, error)) {
    const Uhr::time_point ende = Uhr::now();
    {
      const std::lock_guard lock(m_mutex);
      m_fehlschlag = {stand, ende, ende - beginn, error};
    }
    YGetActiveErrorHandler().HandleErrors(error);  // which may ask for records itself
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
  if (const std::lock_guard lock(m_mutex); m_stand != stand || erneut) Replace(saetze, std::move(unlesbar), stand);
  YGetActiveErrorHandler().HandleErrors(error);
  return error.IsEmpty();
}

// Workers reload before they calculate, while others read: what is the same stays untouched.
void Y_StammdatenServerBasis::Replace(std::span<Eintrag> saetze, std::vector<Unlesbar> unlesbar, int stand) const {
  const Tabelle* const bisher = m_stand == stand ? m_tabelle.load() : nullptr;
  if (!bisher) m_gehalten.clear();
  auto neue = std::make_shared<Tabelle>();
  bool geaendert = false;
  for (Eintrag& satz : saetze) {
    const Y_ID kid = satz.satz->GetKid();
    Eintrag& bekannter = m_alle[kid];
    if (bekannter.zeile != satz.zeile) {
      Exchange(bekannter, std::move(satz));
      geaendert = true;
    }
    neue->nachKid[kid] = bekannter.satz.get();
  }
  if (bisher && !geaendert && neue->nachKid == bisher->nachKid &&
      std::ranges::equal(bisher->unlesbar, unlesbar, {}, &Unlesbar::kid, &Unlesbar::kid))
    return;
  neue->unlesbar = std::move(unlesbar);
  Sort(*neue);
  m_gehalten.push_back(neue);
  m_tabelle.store(neue.get(), std::memory_order_release);
  m_stand.store(stand, std::memory_order_release);
}

// A known record changes in place, even one that was removed: documents point to it.
void Y_StammdatenServerBasis::Exchange(Eintrag& bisher, Eintrag neuer) const {
  bisher.zeile = std::move(neuer.zeile);
  if (!bisher.satz) {
    bisher.satz = std::move(neuer.satz);
    return;
  }
  Swap(*neuer.satz, *bisher.satz);
  m_gehalten.push_back(std::move(neuer.satz));
}

void Y_StammdatenServerBasis::Sort(Tabelle& tabelle) const {
  tabelle.saetze.clear();
  for (const auto& [kid, satz] : tabelle.nachKid) tabelle.saetze.push_back(satz);
  std::ranges::sort(tabelle.saetze, [](const Y_Stammsatz* a, const Y_Stammsatz* b) {
    const int vergleich = a->GetKurzBez().Compare(b->GetKurzBez());
    return vergleich != 0 ? vergleich < 0 : a->GetKid() < b->GetKid();
  });
  tabelle.nachKurzBez.clear();
  for (const Y_Stammsatz* satz : tabelle.saetze)  // of several with one name the oldest counts
    if (!satz->GetKurzBez().IsEmpty()) tabelle.nachKurzBez.emplace(satz->GetKurzBez(), satz);
  Link(tabelle.saetze);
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
  const bool gelesen = Prepare();
  const Y_DataContainerDef def = CreateDefinition(m_queryName);
  Y_DataContainer alteZeile;
  const bool bekannt = database->Read(def, kid, alteZeile, NoError());
  if (!(bekannt ? database->Update(def, zeile, error) : database->Insert(def, zeile, error))) return false;
  Eintrag& eigener = m_alle[kid];
  Exchange(eigener, {std::move(satz), zeile.GetValues()});
  if (gelesen) Note(kid, eigener.satz.get());
  return true;
}

bool Y_StammdatenServerBasis::Delete(const Y_ID& kid, Y_Error& error) {
  const auto database = GetDatabase();
  if (!database) return YFail(error, L"YTRADE_ERR_KEINE_DATENBANK", {m_queryName});
  const bool gelesen = Prepare();
  if (!database->Delete(CreateDefinition(m_queryName), kid, error)) return false;
  if (gelesen) Note(kid, nullptr);
  return true;
}

void Y_StammdatenServerBasis::Note(const Y_ID& kid, const Y_Stammsatz* satz) {
  Tabelle& tabelle = *m_tabelle.load();
  if (satz) tabelle.nachKid[kid] = satz;
  else tabelle.nachKid.erase(kid);
  std::erase_if(tabelle.unlesbar, [&](const Unlesbar& einer) { return einer.kid == kid; });
  Sort(tabelle);
}
