/*
 * Holds the VAT settings and component keys for the creators of records, and names the failing
 * item at the head of the error.
 */
#include "lumo/erp/YStatistikListenErsteller.h"

#include "lumo/checkers/YMwstSettings.h"

bool Y_StatistikListenErsteller::Init(const Y_MwstSettings* settings, const Y_String_Set& komponenten) {
  m_komponenten = komponenten;
  m_mwstSettings = settings;
  return settings || YFail(GetError(), L"STD_ERROR", {L"No Mwst-System found!"});
}

// Needs a successful Init before it, since it dereferences the settings.
X_Id Y_StatistikListenErsteller::GetMwstKey(const Y_ID& key) const {
  return m_mwstSettings->IsOhneMwstBerechnung() ? X_Id() : X_Id(m_mwstSettings->GetGebuchtenMwstKey(key));
}

bool Y_StatistikListenErsteller::Fail(const Y_LStringW& identifikation) {
  GetError().AddHeadErrKey(L"ERF_ERR_CREATE_STATISTIKDATA_FAILED", {identifikation});
  return false;
}
