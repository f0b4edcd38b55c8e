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

struct Zeile {
  X_Id kid;
  X_String kurzBez, langBez;
  X_Blob daten;
};

bool FillSatz(const Zeile& zeile, Y_Stammsatz& satz) {
  satz.SetKid(zeile.kid.GetValue());
  satz.SetKurzBez(zeile.kurzBez.GetValue());
  satz.SetLangBez(zeile.langBez.GetValue());
  if (zeile.daten.IsNull()) return false;
  Y_Archive archive(*zeile.daten.ToKArchiveSC());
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
  std::vector<Zeile> zeilen;
  const auto nimm = [&](Y_DataContainer& container) {
    Zeile& zeile = zeilen.emplace_back();
    container.GetValue(zeile.kid);
    container.GetValue(zeile.kurzBez);
    container.GetValue(zeile.langBez);
    container.GetValue(zeile.daten);
  };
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
  for (const Zeile& zeile : zeilen) {
    Satz satz = CreateSatz();
    if (FillSatz(zeile, *satz)) {
      saetze.push_back({std::move(satz), zeile.daten});
      continue;
    }
    Y_Error grund;
    grund.AddTailErrKey(L"YTRADE_ERR_STAMMSATZ_UNLESBAR", {m_queryName, zeile.kurzBez.GetValue()});
    error.AddTailError(grund);
    unlesbar.push_back({satz->GetKid(), satz->GetKurzBez(), grund});
  }
  if (const std::lock_guard lock(m_mutex); m_stand != stand || erneut) Replace(saetze, std::move(unlesbar), stand);
  YGetActiveErrorHandler().HandleErrors(error);
  return error.IsEmpty();
}

// Workers reload before they calculate, while others read. So what is the same stays untouched, and the others keep
// the table that they look into. A known record changes in place, even one that was removed: documents point to it.
void Y_StammdatenServerBasis::Replace(std::span<Eintrag> saetze, std::vector<Unlesbar> unlesbar, int stand) const {
  const Tabelle* const bisher = m_stand == stand ? m_tabellen.back().get() : nullptr;
  bool gleich = bisher && bisher->nachKid.size() == saetze.size() &&
                std::ranges::equal(bisher->unlesbar, unlesbar, {}, &Unlesbar::kid, &Unlesbar::kid);
  std::unique_ptr<Tabelle> neue = CreateTabelle();
  for (Eintrag& neuer : saetze) {
    const Y_ID kid = neuer.satz->GetKid();
    Eintrag& alter = m_alle[kid];
    const bool bleibt = bisher && bisher->nachKid.contains(kid) && alter.daten == neuer.daten &&
                        alter.satz->GetKurzBez() == neuer.satz->GetKurzBez() &&
                        alter.satz->GetLangBez() == neuer.satz->GetLangBez();
    if (!bleibt) {
      if (alter.satz) Swap(*neuer.satz, *alter.satz);
      (alter.satz ? m_frueher.emplace_back() : alter.satz) = std::move(neuer.satz);
      alter.daten = neuer.daten;
    }
    gleich = gleich && bleibt;
    neue->nachKid[kid] = alter.satz.get();
  }
  if (gleich) return;
  neue->unlesbar = std::move(unlesbar);
  Sort(*neue);
  if (!bisher) {
    m_tabellen.clear();
    m_frueher.clear();
  }
  m_tabelle.store(m_tabellen.emplace_back(std::move(neue)).get(), std::memory_order_release);
  m_stand.store(stand, std::memory_order_release);
}

void Y_StammdatenServerBasis::Sort(Tabelle& tabelle) const {
  std::vector<const Y_Stammsatz*> liste;
  for (const auto& [kid, satz] : tabelle.nachKid) liste.push_back(satz);
  std::sort(liste.begin(), liste.end(), [](const Y_Stammsatz* a, const Y_Stammsatz* b) {
    const int vergleich = a->GetKurzBez().Compare(b->GetKurzBez());
    return vergleich != 0 ? vergleich < 0 : a->GetKid() < b->GetKid();
  });
  tabelle.nachKurzBez.clear();
  for (const Y_Stammsatz* satz : liste)  // of several with one name the oldest counts
    if (!satz->GetKurzBez().IsEmpty()) tabelle.nachKurzBez.emplace(satz->GetKurzBez(), satz);
  SetListe(tabelle, liste);
}

bool Y_StammdatenServerBasis::Store(const Y_Stammsatz& satz, Y_Error& error) {
  const Y_ID kid = satz.GetKid();
  const auto database = GetDatabase();
  if (!database || !Y_KidFactory::IsKidOfEntry(kid))
    return YFail(error, database ? Y_LStringW(L"YTRADE_ERR_STAMMSATZ_OHNE_ID") : L"YTRADE_ERR_KEINE_DATENBANK",
                 {m_queryName, satz.GetKurzBez()});
  auto archive = std::make_unique<Y_Archive>(satz.GetArchiveSize());
  satz.StoreToArchive(*archive);
  const X_Blob daten(std::move(archive));
  Y_DataContainer zeile;
  zeile.SetTableName(m_queryName);
  zeile.AddValue(X_Id(kid));
  zeile.AddValue(X_String(satz.GetKurzBez()));
  zeile.AddValue(X_String(satz.GetLangBez()));
  zeile.AddValue(daten);
  const bool gelesen = Prepare();
  const Y_DataContainerDef def = CreateDefinition(m_queryName);
  Y_DataContainer alteZeile;
  const bool bekannt = database->Read(def, kid, alteZeile, NoError());
  if (!(bekannt ? database->Update(def, zeile, error) : database->Insert(def, zeile, error))) return false;
  Eintrag& eigener = m_alle[kid];
  if (!eigener.satz) eigener.satz = CreateSatz();
  Transfer(satz, *eigener.satz);
  eigener.daten = daten;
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
  Tabelle& tabelle = *m_tabellen.back();
  if (satz) tabelle.nachKid[kid] = satz;
  else tabelle.nachKid.erase(kid);
  std::erase_if(tabelle.unlesbar, [&](const Unlesbar& einer) { return einer.kid == kid; });
  Sort(tabelle);
}
