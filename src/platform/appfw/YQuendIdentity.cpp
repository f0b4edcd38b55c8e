/*
 * Names an object for others by kind and object info, stamped with the version and company idents
 * that the system settings hold at the time of the call.
 */
#include "platform/appfw/YQuendIdentity.h"

#include "platform/appfw/YSettings.h"

void Y_QuendIdentity::Fields(Y_Fields& f) {
  f.Version(L"Y_QuendIdentity", 1);
  f(L"art", m_Art);
  f(L"objinfo", m_ObjInfo);
  f(L"versionident", m_VersionIdent);
  f(L"mandatorident", m_MandatorIdent);
}

bool Y_QuendIdentity::SetOwnObject(const Y_AtQuendIdentity& art, const Y_QuendObjInfo& info) {
  const ISystemSettings& system = YGetSettings().GetSystemSetting();
  m_Art = art;
  m_ObjInfo = info;
  m_VersionIdent = system.GetVersionIdent();
  m_MandatorIdent = system.GetMandatorIdent();
  return true;
}

bool Y_QuendIdentityListe::ContainsIdentity(const Y_QuendIdentity& identity) const {
  return std::ranges::any_of(*this, [&](const Y_QuendIdentity& own) {
    // Version and company are ignored, so equal kind and id match even across companies.
    return own.GetArt() == identity.GetArt() && own.GetKid() == identity.GetKid();
  });
}
