#pragma once
#include "platform/core/YError.h"
#include "platform/core/YID.h"
#include "platform/core/YRecord.h"
#include "platform/fwd.h"

#include <atomic>
#include <chrono>
#include <mutex>
#include <unordered_map>

class Y_Stammsatz : public Y_Record {  // base of every master-data record
  Y_RECORD(Y_Stammsatz)
  Y_FIELD(Y_ID, Kid)
  Y_FIELD(Y_LStringW, KurzBez)  // short name: what other systems and old documents know the record by
  Y_FIELD(Y_LStringW, LangBez)  // designation
};  // its Fields are the derived class's own, without these three

void YSetStammdatenDatabase(std::shared_ptr<Y_Database> database);  // for all servers; the next lookup reads afresh

// What a server does without knowing the class of its records. Several threads may look records up, and reload them;
// saving, removing and another database belong to the host's main thread while no worker runs. A lookup that finds
// nothing because the table or the record cannot be read tells the Y_AnswerScope.
class Y_StammdatenServerBasis : public IObject {
  Y_CLASSNAME(Y_StammdatenServerBasis)
  const Y_LStringW& GetQueryName() const { return m_queryName; }
  X_String GetKurzBez(const Y_ID& kid) const;  // null: none has that id
  bool Reload() { return Load(); }             // false: reported to the active error handler
  bool Delete(const Y_ID& kid, Y_Error& error);

 protected:
  using Satz = std::unique_ptr<Y_Stammsatz>;
  using Saetze = std::vector<const Y_Stammsatz*>;
  explicit Y_StammdatenServerBasis(const Y_LStringW& queryName) : m_queryName(queryName) {}
  const Y_Stammsatz* Find(const Y_ID& kid) const;
  const Y_Stammsatz* FindKurzBez(const Y_LStringW& kurzBez) const;
  Saetze GetSaetze() const;     // in order of the short names
  void MissUnreadable() const;  // by a search that found nothing: one that cannot be read may be what it wants
  bool Store(Satz satz, Y_Error& error);

  virtual Satz CreateSatz() const = 0;
  // A changed record is a new object: other threads may be reading the former one.
  virtual void Exchange(Satz& bisher, Satz& neuer) const { bisher.swap(neuer); }
  virtual void Link(const Saetze&) const {}  // for records that refer to each other: after each change

 private:
  using Uhr = std::chrono::steady_clock;
  struct Eintrag {
    Satz satz;
    std::vector<Y_DataValue> zeile;  // as stored: who reloads leaves alone what has not changed
    bool vorhanden = true;           // false: removed
  };
  struct Unlesbar {
    Y_ID kid;
    Y_LStringW kurzBez;
    Y_Error grund;
  };
  struct Verzeichnis {  // what lookups go by, without a lock: who reloads makes a new one
    int stand = 0;      // of the master data, as it was read
    std::unordered_map<Y_ID, const Y_Stammsatz*> nachKid;
    Saetze nachKurzBez;
    std::vector<Unlesbar> unlesbar;
  };
  struct Fehlschlag {  // of the last attempt to read the table
    int stand = 0;
    Uhr::time_point ende;
    Uhr::duration dauer;
    Y_Error grund;
  };
  const Verzeichnis* GetVerzeichnis() const;  // null: not read, or no longer what is stored
  const Verzeichnis* Prepare() const;         // reads it at its first use; null: it cannot be read for the moment
  bool MayRead() const;
  bool Load() const;
  void Replace(int stand, std::vector<Eintrag> saetze, std::vector<Unlesbar> unlesbar) const;
  void Take(Eintrag neuer) const;
  void Note(const Y_ID& kid);  // saved or removed
  template <class Gemeint>
  void MissAnswer(Gemeint gemeint) const;

  const Y_LStringW m_queryName;
  mutable std::atomic<const Verzeichnis*> m_verzeichnis{nullptr};
  mutable std::atomic<int> m_lesungen{0};        // begun
  mutable std::mutex m_mutex;                    // of all below; free while the database or a module is asked
  mutable int m_letzte = 0;                      // of these readings, the latest that the records come from
  mutable std::weak_ptr<Y_Database> m_database;  // which they come from
  mutable std::unordered_map<Y_ID, Eintrag> m_alle;
  mutable std::vector<std::unique_ptr<Verzeichnis>> m_verzeichnisse;  // with former ones that others may be searching
  // One for each change that somebody has made, as it was before: callers may still look at it, until another database
  // is set.
  mutable std::vector<Satz> m_fruehere;
  mutable Fehlschlag m_fehlschlag;
};

// All records of one table, read whole at the first use. Who has found a record sees it unchanged, also when it is
// saved, reloaded or removed since, until another database is set. While the table cannot be read it seems empty, which
// is reported; the next job tries again.
template <class T>
class Y_StammdatenServer : public Y_StammdatenServerBasis {  // T: a Y_Stammsatz
  Y_CLASS(Y_StammdatenServer)
  explicit Y_StammdatenServer(const Y_LStringW& queryName) : Y_StammdatenServerBasis(queryName) {}  // and the table
  const T* GetEntry(const Y_ID& kid) const { return static_cast<const T*>(Find(kid)); }             // null: none
  const T* GetEntryByKurzBez(const Y_LStringW& kurzBez) const {                                     // exact; null: none
    return static_cast<const T*>(FindKurzBez(kurzBez));
  }
  auto GetListe() const {  // in order of the short names
    return GetSaetze() | std::views::transform([](const Y_Stammsatz* satz) { return static_cast<const T*>(satz); });
  }
  template <class Passt>
  const T* Search(Passt passt) const {  // the first of this order that fits; null: none
    for (const T* satz : GetListe())
      if (passt(*satz)) return satz;
    MissUnreadable();
    return nullptr;
  }
  bool Save(const T& record, Y_Error& error) { return Store(std::make_unique<T>(record), error); }  // new or changed

 private:
  Satz CreateSatz() const override { return std::make_unique<T>(); }
};

// One line for each kind of record, in a header and in its .cpp. Servers are never destroyed.
#define Y_STAMMDATEN_SERVER(Function, Server, ...) \
  using Server = Y_StammdatenServer<__VA_ARGS__>; \
  Server& Function();
#define Y_STAMMDATEN_SERVER_BODY(Function, Server, QueryName) \
  Server& Function() { \
    static Server& server = *new Server(QueryName); \
    return server; \
  }
