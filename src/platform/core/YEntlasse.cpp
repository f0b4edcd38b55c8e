/*
 * Keeps what is replaced during a host call alive in a per-thread list, which is emptied only
 * outside such calls.
 */
#include "platform/core/YEntlasse.h"
#include "platform/core/YHostCall.h"

namespace {
thread_local std::vector<std::shared_ptr<void>> s_entlassene;
}  // namespace

void YEntlasse(std::shared_ptr<void> ersetztes) {
  if (ersetztes && Y_HostCall::IsRunning()) s_entlassene.push_back(std::move(ersetztes));
}

void YVergissEntlassene() {
  if (!Y_HostCall::IsRunning()) s_entlassene.clear();
}
