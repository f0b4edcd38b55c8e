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
  bool Reload() { return Load(true); }         // false: reported to the active error handler
  bool Delete(const Y_ID& kid, Y_Error& error);

 protected:
  using Satz = std::unique_ptr<Y_Stammsatz>;
  struct Unlesbar {
    Y_ID kid;
    Y_LStringW kurzBez;
    Y_Error grund;
  };
  struct Tabelle {  // one reading
    virtual ~Tabelle() = default;
    std::unordered_map<Y_ID, const Y_Stammsatz*> nachKid;
    std::unordered_map<Y_LStringW, const Y_Stammsatz*> nachKurzBez;
    std::vector<Unlesbar> unlesbar;
  };
  explicit Y_StammdatenServerBasis(const Y_LStringW& queryName) : m_queryName(queryName) {}
  const Y_Stammsatz* Find(const Y_ID& kid) const;
  const Y_Stammsatz* FindKurzBez(const Y_LStringW& kurzBez) const;
  bool Store(const Y_Stammsatz& satz, Y_Error& error);
  const Tabelle* Prepare() const;  // reads it at its first use; null: it cannot be read for the moment
  void MissUnreadable() const;     // by a search that found nothing: one that cannot be read may be what it wants

  virtual Satz CreateSatz() const = 0;
  virtual void Transfer(const Y_Stammsatz& von, Y_Stammsatz& nach) const = 0;
  virtual void Swap(Y_Stammsatz& neuer, Y_Stammsatz& alter) const = 0;
  virtual std::unique_ptr<Tabelle> CreateTabelle() const = 0;
  virtual void SetListe(Tabelle& tabelle, std::span<const Y_Stammsatz* const> saetze) const = 0;  // by short name

 private:
  using Uhr = std::chrono::steady_clock;
  struct Eintrag {
    Satz satz;
    X_Blob daten;  // as stored: who reloads leaves alone what has not changed
  };
  struct Fehlschlag {  // of the last attempt to read the table
    int stand = 0;
    Uhr::time_point ende;
    Uhr::duration dauer;
    Y_Error grund;
  };
  bool Load(bool erneut) const;
  const Tabelle* GetGelesene() const;
  bool MayRead() const;
  template <class Gemeint>
  void MissAnswer(Gemeint gemeint) const;
  void Replace(std::span<Eintrag> saetze, std::vector<Unlesbar> unlesbar, int stand) const;
  void Sort(Tabelle& tabelle) const;
  void Note(const Y_ID& kid, const Y_Stammsatz* satz);  // null: removed

  const Y_LStringW m_queryName;
  mutable std::atomic<int> m_stand{0};                       // of the database that the records come from; 0: none yet
  mutable std::atomic<const Tabelle*> m_tabelle{};           // the last of these
  mutable std::mutex m_mutex;                                // while records that were read move in
  mutable std::unordered_map<Y_ID, Eintrag> m_alle;          // also removed ones: documents may still point to them
  mutable std::vector<std::unique_ptr<Tabelle>> m_tabellen;  // threads may still look into earlier ones
  mutable std::vector<Satz> m_frueher;                       // so may they at the texts and lists that a record had
  mutable Fehlschlag m_fehlschlag;
};

// All records of one table, read whole at the first use. A record's address stays valid while the process runs. While
// the table cannot be read it seems empty, which is reported; the next job tries again.
template <class T>
class Y_StammdatenServer : public Y_StammdatenServerBasis {  // T: a Y_Stammsatz
  Y_CLASS(Y_StammdatenServer)
  explicit Y_StammdatenServer(const Y_LStringW& queryName) : Y_StammdatenServerBasis(queryName) {}  // and the table
  const T* GetEntry(const Y_ID& kid) const { return static_cast<const T*>(Find(kid)); }             // null: none
  const T* GetEntryByKurzBez(const Y_LStringW& kurzBez) const {                                     // exact; null: none
    return static_cast<const T*>(FindKurzBez(kurzBez));
  }
  std::span<const T* const> GetListe() const {  // in order of the short names
    const auto* const tabelle = static_cast<const Liste*>(Prepare());
    return tabelle ? std::span<const T* const>(tabelle->saetze) : std::span<const T* const>();
  }
  template <class Passt>
  const T* Search(Passt passt) const {  // the first of this order that fits; null: none
    for (const T* satz : GetListe())
      if (passt(*satz)) return satz;
    MissUnreadable();
    return nullptr;
  }
  bool Save(const T& record, Y_Error& error) { return Store(record, error); }  // new or changed

 protected:
  using Tabelle = Y_StammdatenServerBasis::Tabelle;
  void Swap(Y_Stammsatz& neuer, Y_Stammsatz& alter) const override {
    std::swap(static_cast<T&>(neuer), static_cast<T&>(alter));
  }
  void SetListe(Tabelle& tabelle, std::span<const Y_Stammsatz* const> saetze) const override {
    auto& liste = static_cast<Liste&>(tabelle).saetze;
    liste.clear();
    for (const Y_Stammsatz* satz : saetze) liste.push_back(static_cast<const T*>(satz));
  }

 private:
  struct Liste : Tabelle {
    std::vector<const T*> saetze;
  };
  std::unique_ptr<Tabelle> CreateTabelle() const override { return std::make_unique<Liste>(); }
  Satz CreateSatz() const override { return std::make_unique<T>(); }
  void Transfer(const Y_Stammsatz& von, Y_Stammsatz& nach) const override {
    static_cast<T&>(nach) = static_cast<const T&>(von);
  }
};

// One line for each kind of record, in a header and in its .cpp. Servers are never destroyed, nor are their records.
#define Y_STAMMDATEN_SERVER(Function, Server, ...) \
  using Server = Y_StammdatenServer<__VA_ARGS__>; \
  Server& Function();
#define Y_STAMMDATEN_SERVER_BODY(Function, Server, QueryName) \
  Server& Function() { \
    static Server& server = *new Server(QueryName); \
    return server; \
  }
