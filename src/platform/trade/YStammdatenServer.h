#pragma once
#include "platform/core/YID.h"
#include "platform/core/YRecord.h"
#include "platform/fwd.h"

class Y_Stammsatz : public Y_Record {  // base of every master-data record
  Y_RECORD(Y_Stammsatz)
  Y_FIELD(Y_ID, Kid)
  Y_FIELD(Y_LStringW, KurzBez)  // short name: what other systems and old documents know the record by
  Y_FIELD(Y_LStringW, LangBez)                         // designation
};                                                     // its Fields are the derived class's own, without these three

void YSetStammdatenDatabase(std::shared_ptr<Y_Database> database);  // for all servers; the next lookup reads afresh

template <class T> class Y_StammdatenServer : public IObject {  // T: a Y_Stammsatz, default-constructible
  Y_CLASS(Y_StammdatenServer)
  explicit Y_StammdatenServer(const Y_LStringW& queryName);  // also the name of the table
  const T* GetEntry(const Y_ID& kid) const;            // null: none
  const T* GetEntryByKurzBez(const Y_LStringW& kurzBez) const;  // exact; null: none
  const Y_LStringW& GetQueryName() const;
  const T* const* begin() const;                       // in order of the short names
  const T* const* end() const;
  bool Reload();                                       // false: reported to the active error handler
  bool Save(const T& record, Y_Error& error);          // new or changed; for hosts and tests
  bool Delete(const Y_ID& kid, Y_Error& error);
};
#define Y_STAMMDATEN_SERVER(Function, Server, ...)     /* one line for each kind of record */ \
  using Server = Y_StammdatenServer<__VA_ARGS__>; \
  Server& Function();
