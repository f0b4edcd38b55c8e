/*
 * Holds replaced objects in a list of the thread, filled during service calls and emptied by a
 * call outside them.
 */
#include "lumo/process/YEntlasse.h"

#include "platform/trade/YServiceCallProcessor.h"

namespace {
thread_local std::vector<std::shared_ptr<void>> s_entlassene;
}  // namespace

void YEntlasse(std::shared_ptr<void> ersetztes) {
  if (ersetztes && Y_ServiceCallProcessor::IsAsking()) s_entlassene.push_back(std::move(ersetztes));
}

void YVergissEntlassene() {
  if (!Y_ServiceCallProcessor::IsAsking()) s_entlassene.clear();
}
