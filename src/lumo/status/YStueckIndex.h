#pragma once
#include "lumo/status/YStueckStatus.h"
#include "platform/core/YError.h"

// Finds the pieces of a position by id, so that a list of thousands does not walk them once for each.
class Y_StueckIndex {
 public:
  enum AT_Key { ByKid, ByVorgaenger };
  Y_StueckIndex(std::span<const Y_StueckStatus> stuecke, AT_Key key);
  int Find(const Y_ID& kid) const;  // the place of the first such piece; -1: none
  void Forget(const Y_ID& kid);     // that one: the next is found from now on

 private:
  struct Place {
    Y_ID Kid;
    int Index;
    bool Forgotten;
  };
  const Place* Lookup(const Y_ID& kid) const;
  std::vector<Place> m_places;  // by id, then in the order of the pieces
};

// What a transition could not do. At its end, the faults go to the error under one hint.
class Y_StueckFehler {
 public:
  Y_StueckFehler(Y_Error& error, const Y_LStringW& hintKey) : m_error(error), m_hintKey(hintKey) {}
  ~Y_StueckFehler();
  Y_StueckFehler(const Y_StueckFehler&) = delete;
  void NotFound(const Y_ID& kid);
  void Refused(const Y_StueckStatus& stueck);

  static constexpr Y_LStringW s_uebergabe = L"ERF_HINT_POS_UEBERGABE_INCOMPLETE";
  static constexpr Y_LStringW s_reUebergabe = L"ERF_HINT_POS_REUEBERGABE_INCOMPLETE";

 private:
  Y_Error& m_error;
  const Y_LStringW m_hintKey;
  Y_Error m_faults;
};

bool YReportWorkFlowFault(const Y_AtWorkFlowFault& fault);  // to the active error handler; false
