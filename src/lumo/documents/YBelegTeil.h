#pragma once
#include "lumo/fwd.h"
#include "lumo/process/YEntlasse.h"
#include "platform/core/YRecord.h"

// It is made when it is first asked for; an old record may lack it, too.
template <class Teil>
Teil* YGetTeil(std::unique_ptr<Teil>& teil, const IBeleg* owner) {
  if (!teil) teil = std::make_unique<Teil>(const_cast<IBeleg*>(owner));
  return teil.get();
}

// A part that a document owns: its record follows a flag. It is in its place before it loads, as its entries ask the
// document for it.
template <class Teil>
void YTeilField(Y_Fields& f, std::unique_ptr<Teil>& teil, IBeleg* owner) {
  bool present = teil != nullptr;
  f({}, present);
  if (f.IsLoading())
    YEntlasse(std::exchange(teil, present && !f.HasFailed() ? std::make_unique<Teil>(owner) : nullptr));
  if (teil) f({}, *teil);
}
