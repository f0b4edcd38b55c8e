/*
 * Runs one step of an export or import and turns an exception into the same failure as a false,
 * with the reasons in m_error.
 */
#include "lumo/measurement/YAufmassManager.h"

#include "lumo/process/YGuarded.h"
#include "platform/core/YErrorHandler.h"

bool Y_AufmassManager::Try(const Y_LStringW& key, const std::function<bool(Y_Error&)>& schritt) {
  Y_Error gruende;
  if (YCatching(gruende, [&] { return schritt(gruende); })) {
    YGetActiveErrorHandler().HandleHints(gruende);  // what it went on without
    return true;
  }
  return key.IsEmpty() ? YFail(m_error, gruende) : YFail(m_error, key, {}, gruende);
}
