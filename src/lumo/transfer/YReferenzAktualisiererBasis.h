#pragma once
#include "platform/trade/YVisitor.h"

class Y_Verweise;

// Puts the own ids of master data in the place of those of the company that sent a document. The header of the transfer
// data has both, the own ones from the host. GetHint names the references that had to stay.
class Y_ReferenzAktualisiererBasis : public Y_Visitor {
  Y_CLASSNAME(Y_ReferenzAktualisiererBasis)
  Y_ReferenzAktualisiererBasis(const Y_ExchangeItemClass* header, IWorkerThread* thread);  // both may be null

 protected:
  // From these lists. False: one is missing, or the header is unusable; an element without own id is only an error.
  bool PrepareErsetzungsMap(const Y_String_Array& listen);
  // "No entry", "all" and null need none. False, with a hint: there is no own id, and neu stays.
  bool ReplaceRef(const Y_ID& alt, Y_ID& neu);
  bool ReplaceRef(const X_Id& alt, X_Id& neu);  // neu also stays when none is needed
  Y_Verweise Verweise();                        // replaces each that it meets

  const Y_ExchangeItemClass* const m_header;
  const int m_headerVersion;  // -1: none that is known

 private:
  void Remember(const Y_ExchangeItemClass& element);

  std::unordered_map<Y_ID, Y_ID> m_ersetzungen;
};
