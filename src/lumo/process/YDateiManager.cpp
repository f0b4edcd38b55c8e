/*
 * Passes the phase of a run to the worker thread as text and chooses what stands for a document in
 * a file name.
 */
#include "lumo/process/YDateiManager.h"

#include "lumo/documents/IBeleg.h"
#include "platform/appfw/YYappfwModulHelper.h"
#include "platform/screen/YResource.h"

void Y_DateiManager::ReportPhase(const Y_LStringW& key) const {
  Y_YappfwModulHelper::ReportUnpredictableThreadMsg(L"Lumo", m_thread, YTextOf(key));
}

Y_LStringW Y_DateiManager::GetNameFuerDatei(const IBeleg& beleg) {
  return beleg.GetBelegNummer().IsEmpty() ? beleg.GetKid().ToString() : beleg.GetBelegNummer();
}
