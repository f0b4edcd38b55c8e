/*
 * Counts references down, the last one deleting object and counter block, and throws for empty
 * references.
 */
#include "platform/core/YRefBasisSC.h"

#include "platform/core/YException.h"

void YReleaseShared(Y_SharedObject* shared) noexcept {
  // fetch_sub answers the count before it, so 1 marks the last reference.
  if (shared->references.fetch_sub(1, std::memory_order_acq_rel) != 1) return;
  shared->destroy(shared->object);
  delete shared;
}

void YThrowNullPtr() { throw Y_NullPtrException(); }
