#pragma once
#include "lumo/fwd.h"
#include "platform/core/YEntlasse.h"
#include "platform/core/YRecord.h"

// It is made when it is first asked for; an old record may lack it, too.
template <class Teil>
Teil* YGetTeil(std::unique_ptr<Teil>& teil, const IBeleg* owner) {
  if (!teil) teil = std::make_unique<Teil>(const_cast<IBeleg*>(owner));
  return teil.get();
}

// A host may hold the positions, the totals or the terms of payment of a document: they stay the same objects, and get
// what the new ones have. Only terms of another class, and other parts, are new.
template <class Teil>
void YErsetze(std::unique_ptr<Teil>& teil, std::unique_ptr<Teil> neuer) {
  bool bleibt = false;
  if constexpr (requires { teil->TakeInhalt(*neuer); }) bleibt = teil && neuer && teil->TakeInhalt(*neuer);
  if (!bleibt) teil.swap(neuer);
  YEntlasse(std::move(neuer));
}

// A part that a document owns: its record follows a flag. It is in its place before it loads, as its entries ask the
// document for it.
template <class Teil>
void YTeilField(Y_Fields& f, std::unique_ptr<Teil>& teil, IBeleg* owner) {
  bool present = teil != nullptr;
  f({}, present);
  if (f.IsLoading()) YErsetze(teil, present && !f.HasFailed() ? std::make_unique<Teil>(owner) : nullptr);
  if (teil) f({}, *teil);
}
