#include "lumo/measurement/YAufmassManager.h"

#include "lumo/process/YGuarded.h"
#include "platform/appfw/YYappfwModulHelper.h"
#include "platform/core/IWorkerThread.h"
#include "platform/core/YErrorHandler.h"
#include "platform/screen/YResource.h"

bool Y_AufmassManager::HasToAbort() const { return m_thread && m_thread->HasToAbort(); }

void Y_AufmassManager::Report(const Y_LStringW& modul, const Y_LStringW& key) const {
  Y_YappfwModulHelper::ReportUnpredictableThreadMsg(modul, m_thread, YTextOf(key));
}

bool Y_AufmassManager::Try(const Y_LStringW& key, const std::function<bool(Y_Error&)>& schritt) {
  Y_Error gruende;
  if (YCatching(gruende, [&] { return schritt(gruende); })) {
    YGetActiveErrorHandler().HandleHints(gruende);  // what it went on without
    return true;
  }
  return key.IsEmpty() ? YFail(m_error, gruende) : YFail(m_error, key, {}, gruende);
}
