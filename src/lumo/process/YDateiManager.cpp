#include "lumo/process/YDateiManager.h"

#include "platform/appfw/YYappfwModulHelper.h"
#include "platform/screen/YResource.h"

void Y_DateiManager::ReportPhase(const Y_LStringW& key) const {
  Y_YappfwModulHelper::ReportUnpredictableThreadMsg(L"Lumo", m_thread, YTextOf(key));
}
