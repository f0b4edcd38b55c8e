/*
 * Keeps use cases by name under one mutex; the pointers handed out stay owned here and end when
 * their name is registered anew.
 */
#include "platform/appfw/YUcServer.h"

Y_UseCase* Y_UcServer::GetUseCase(const Y_LStringW& name) const {
  const std::lock_guard guard(m_lock);
  const auto found = m_useCases.find(name);
  return found == m_useCases.end() ? nullptr : found->second.get();
}
void Y_UcServer::RegisterUseCase(const Y_LStringW& name, std::unique_ptr<Y_UseCase> useCase) {
  const std::lock_guard guard(m_lock);
  m_useCases[name].swap(useCase);  // the old one goes after the lock
}
Y_UcServer& YGetUcServer() {
  static Y_UcServer server;
  return server;
}
