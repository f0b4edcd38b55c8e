#include "platform/appfw/YSettings.h"

#include <filesystem>

#include "platform/core/YFSSession.h"
#include "platform/core/YFileName.h"
#include "platform/core/YKidFactory.h"

namespace {
// What answers until the host has installed its own.
class NoUser : public IUser {
  const Y_ID& GetKid() const override { return m_kid; }
  Y_LStringW GetKurzBez() const override { return {}; }
  Y_LStringW GetName() const override { return {}; }
  X_Id GetNummernkreisKid() const override { return {}; }

 private:
  // A member, because GetKid returns a reference that must stay valid after the call.
  Y_ID m_kid = Y_KidFactory::GetKidKeinenEintrag();
};
class NoUserManager : public IUserManager {
  const IUser* GetUser(const Y_ID&) const override { return nullptr; }
  const IUser* GetUser(const Y_LStringW&) const override { return nullptr; }
};
class TemporarySettings : public ISystemSettings {
  Y_LStringW GetSystemDir() const override { return m_directory; }
  Y_LStringW GetBaseDir() const override { return m_directory; }
  Y_LStringW GetExportDir() const override { return m_directory; }
  Y_LStringW GetProtokollDir() const override { return m_directory; }
  Y_LStringW GetVersionIdent() const override { return {}; }
  Y_LStringW GetMandatorIdent() const override { return {}; }
  Y_LStringW GetProduktVersion() const override { return {}; }
  Y_LStringW GetIpcIdent() const override { return {}; }

  // Worked out once per object, without throwing: a fault leads to /tmp/. Appending an empty path
  // adds the closing slash that the interface promises: /var/tmp becomes /var/tmp/, and a slash
  // already there is not doubled.
  const Y_LStringW m_directory = [] {
    std::error_code fault;
    const auto directory = std::filesystem::temp_directory_path(fault);
    return Y_LStringW::FromUtf8(fault ? "/tmp/" : (directory / "").string());
  }();
};
class StandardFormat : public IStdFormatServer {
  Y_LStringW GetFormatName() const override { return L"STANDARD"; }
};
}  // namespace

bool Y_CentralAccessManager::GetAccess(const Y_LStringW&, const Y_LStringW&) const { return false; }
Y_LStringW ISystemSettings::GetProfileValue(const Y_LStringW&, const Y_LStringW&) const { return {}; }
bool ISystemSettings::IsLogActive(const Y_LStringW&) const { return false; }

// Gives out the bare pointer and releases the lock on return. Even for the shared user the caller
// gets no share in the ownership, so the object lives only until it is replaced.
template <class Owner>
auto* Y_Settings::Read(const Owner& member) const {
  const std::lock_guard guard(m_lock);
  return member.get();
}
template <class Owner>
void Y_Settings::Put(Owner& member, Owner object) {  // the old one goes after the lock
  const std::lock_guard guard(m_lock);
  // Leaves the old object in the parameter, which outlives the guard. Its destructor may thus ask
  // the settings again without locking the same mutex twice.
  member.swap(object);
}

Y_Settings::Y_Settings()
    : m_userManager(new NoUserManager),
      m_systemSettings(new TemporarySettings),
      m_accessManager(new Y_CentralAccessManager),
      m_stdFormatServer(new StandardFormat) {}

const IUser& Y_Settings::GetUser() const {
  static const NoUser noUser;
  // Read once into a local, so the test and the dereference see the same pointer even if SetUser
  // comes in between.
  const IUser* user = GetUserPtr();
  return user ? *user : noUser;
}
const IUser* Y_Settings::GetUserPtr() const { return Read(m_user); }
const IUserManager& Y_Settings::GetUserManager() const { return *Read(m_userManager); }
const ISystemSettings& Y_Settings::GetSystemSetting() const { return *Read(m_systemSettings); }
const Y_CentralAccessManager& Y_Settings::GetAccessManager() const { return *Read(m_accessManager); }
const IStdFormatServer& Y_Settings::GetStdFormatServer() const { return *Read(m_stdFormatServer); }

void Y_Settings::SetUser(std::shared_ptr<const IUser> user) { Put(m_user, std::move(user)); }
void Y_Settings::Install(std::unique_ptr<IUserManager> manager) {
  Put(m_userManager, manager ? std::move(manager) : std::make_unique<NoUserManager>());
}
void Y_Settings::Install(std::unique_ptr<ISystemSettings> settings) {
  Put(m_systemSettings, settings ? std::move(settings) : std::make_unique<TemporarySettings>());
}
void Y_Settings::Install(std::unique_ptr<Y_CentralAccessManager> manager) {
  Put(m_accessManager, manager ? std::move(manager) : std::make_unique<Y_CentralAccessManager>());
}
void Y_Settings::Install(std::unique_ptr<IStdFormatServer> server) {
  Put(m_stdFormatServer, server ? std::move(server) : std::make_unique<StandardFormat>());
}

// Built on the first call, and only once even if several threads arrive together.
Y_Settings& YGetSettings() {
  static Y_Settings settings;
  return settings;
}

bool YIsSwitchedOn(const Y_LStringW& iniFile, const Y_LStringW& section, const Y_LStringW& key) {
  const Y_FileName file(YGetSettings().GetSystemSetting().GetSystemDir() + iniFile);
  // A missing file or key yields the default 0 and so counts as off, as does any number other than
  // 1.
  return GetPrivateProfileIntW(section, key, 0, file) == 1;
}
