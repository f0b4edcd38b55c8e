#pragma once
#include "lumo/fwd.h"
#include "platform/core/YEntlasse.h"
#include "platform/core/YID.h"

class Y_StammdatenServerBasis;
class Y_Stammsatz;

// What the finders share that tell the host's query where a master-data record is still in use. Their visits answer
// false when the search did not get to its end; only ReferenceFound says whether it found something.
class Y_ReferenceFinder {
 public:
  explicit Y_ReferenceFinder(IReferenceInfo& info) : m_info(info) {}
  bool ReferenceFound() const { return m_found; }

 protected:
  bool AsksFor(const Y_StammdatenServerBasis& server) const;  // the record is one of that server's
  bool IsAskedFor(const Y_Stammsatz* satz) const;
  void Report(const IBeleg* beleg);
  template <class Table, class Visitor>
  bool Search(const Table* table, Visitor& visitor) {  // up to the first line that refers to the record
    if (!table) return false;
    for (auto* line : YHoldZeilen(*table))
      if (m_found || HasToAbort() || !line->Visit(visitor)) return m_found;
    return true;
  }
  bool HasToAbort() const;

  IReferenceInfo& m_info;
  bool m_found = false;
};
