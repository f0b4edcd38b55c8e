#pragma once
#include "platform/core/YID.h"
#include "platform/core/YObjArray.h"
#include "platform/core/YRecord.h"
#include "platform/fwd.h"

class Y_ActivityStatus : public Y_Record {  // one kind of work on a document: is its result up to date?
  Y_RECORD(Y_ActivityStatus)
  enum AT_State { Unbekannt = 0, Aktuell = 1, Veraltet = 2 };
  static constexpr int MaterialOptimierung = 1;  // the only activity so far: cutting bars with little waste
  explicit Y_ActivityStatus(int activity = 0) : m_activity(activity) {}
  int GetActivity() const { return m_activity; }
  Y_FIELD(int, State)
  void SetMemoryTo(int entries) { m_offen.SetMemoryTo(entries); }
  void AddSubState(const Y_ID& entry, bool offen);  // the second call for an entry replaces the first
  // Outdated when an entry is open, else current; without entries the stored state stays.
  void DetermineNewStatus(const Y_ActivityStatus& stored);

 private:
  using SubState = std::pair<Y_ID, bool>;  // of an entry: is it open?
  int m_activity;
  Y_ObjArray<SubState> m_offen;  // ascending by entry
};
class Y_ActivityStatusListe : public Y_ObjArray<Y_ActivityStatus> {
 public:
  bool GetActivityStatus(int activity, Y_ActivityStatus& status) const;  // false: none, output untouched
  void SetActivityStatus(const Y_ActivityStatus& status);                // replaces the one of its kind
  void GetReport(Y_Report& report) const;
};
