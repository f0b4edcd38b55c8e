#pragma once
#include "platform/fwd.h"

class IReferenceInfo {  // the host's question "who still uses this record?"
 public:
  virtual ~IReferenceInfo() = default;
  virtual Y_ID GetReferenceID() const = 0;
  virtual bool IsReferenceTable(const Y_LStringW& queryName) const = 0;  // GetQueryName of the record's server
  virtual void AddVorgangReference(const Y_VkVorgang* vorgang, const Y_LStringW& text) = 0;
  virtual void AddBelegReference(const Y_LStringW& className, const Y_ID& id, const Y_LStringW& nummer,
                                 const Y_LStringW& art) = 0;
  virtual bool HasToAbort() const = 0;
};
