#pragma once
#include "platform/core/IWorkerThread.h"
#include "platform/core/YError.h"
#include "platform/core/YExchangeItem.h"

class Y_Verweise;

// Puts the own ids of master data in the place of those of the company that sent a document. The header of the transfer
// data has both, the own ones from the host.
class Y_ReferenzAktualisiererBasis {
  Y_CLASSNAME(Y_ReferenzAktualisiererBasis)
  Y_ReferenzAktualisiererBasis(const Y_ExchangeItemClass* header, IWorkerThread* thread);  // both may be null
  virtual ~Y_ReferenzAktualisiererBasis() = default;
  virtual Y_LStringW ClassName() const = 0;
  virtual Y_LStringW LowerClassName() const = 0;
  Y_Error& GetError() { return m_error; }
  Y_Error& GetHint() { return m_hint; }  // the references that had to stay

 protected:
  bool HasToAbort() const { return m_thread && m_thread->HasToAbort(); }
  // From these lists. False: one is missing, or the header is unusable; an element without own id is only an error.
  bool PrepareErsetzungsMap(const Y_String_Array& listen);
  // "No entry", "all" and null need none. False, with a hint: there is no own id, and neu stays.
  bool ReplaceRef(const Y_ID& alt, Y_ID& neu);
  bool ReplaceRef(const X_Id& alt, X_Id& neu);  // neu also stays when none is needed
  Y_Verweise Verweise();                        // replaces each that it meets

  Y_Error m_error, m_hint;
  IWorkerThread* const m_thread;
  const Y_ExchangeItemClass* const m_header;
  const int m_headerVersion;  // -1: none that is known

 private:
  void Remember(const Y_ExchangeItemClass& element);

  std::unordered_map<Y_ID, Y_ID> m_ersetzungen;
};
