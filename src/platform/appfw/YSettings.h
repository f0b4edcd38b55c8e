#pragma once
#include <mutex>

#include "platform/core/XDataType.h"
#include "platform/core/YID.h"
#include "platform/fwd.h"
#include "platform/store/IExportable.h"

class IUser : public IExportable {
  Y_CLASS(IUser)
  virtual const Y_ID& GetKid() const = 0;
  virtual Y_LStringW GetKurzBez() const = 0;
  virtual Y_LStringW GetName() const = 0;
  virtual X_Id GetNummernkreisKid() const = 0;  // default number range; null when none
};
class IUserManager {  // the users of the host
 public:
  virtual ~IUserManager() = default;
  virtual const IUser* GetUser(const Y_ID& kid) const = 0;         // null when unknown
  virtual const IUser* GetUser(const Y_LStringW& name) const = 0;  // short or full name, ignores case
};
class Y_CentralAccessManager {  // their rights; an unknown right is not granted
 public:
  virtual ~Y_CentralAccessManager() = default;
  virtual bool GetAccess(const Y_LStringW& modul, const Y_LStringW& right) const;  // false
};
class IStdFormatServer {  // the format in which the user sees numbers
 public:
  virtual ~IStdFormatServer() = default;
  virtual Y_LStringW GetFormatName() const = 0;
};
class ISystemSettings {  // directories end with "/"
 public:
  virtual ~ISystemSettings() = default;
  virtual Y_LStringW GetSystemDir() const = 0;  // program: INI files, dictionaries, res/TRV/
  virtual Y_LStringW GetBaseDir() const = 0;    // where file dialogs start
  virtual Y_LStringW GetExportDir() const = 0;
  virtual Y_LStringW GetProtokollDir() const = 0;
  virtual Y_LStringW GetVersionIdent() const = 0;  // this and the next: GUID texts
  virtual Y_LStringW GetMandatorIdent() const = 0;
  virtual Y_LStringW GetProduktVersion() const = 0;
  virtual Y_LStringW GetIpcIdent() const = 0;
  // A setting of the installation, and the switch of a log. The defaults: empty, and false.
  virtual Y_LStringW GetProfileValue(const Y_LStringW& section, const Y_LStringW& key) const;
  virtual bool IsLogActive(const Y_LStringW& logKey) const;
};

// Filled by the host at its start; null brings the stand-in back. Nobody may still use what is replaced.
class Y_Settings {
 public:
  Y_Settings();
  const IUser& GetUser() const;     // without one: empty names and the id of no entry
  const IUser* GetUserPtr() const;  // without one: null
  const IUserManager& GetUserManager() const;
  const ISystemSettings& GetSystemSetting() const;
  const Y_CentralAccessManager& GetAccessManager() const;
  const IStdFormatServer& GetStdFormatServer() const;
  void SetUser(std::shared_ptr<const IUser> user);
  void Install(std::unique_ptr<IUserManager> manager);
  void Install(std::unique_ptr<ISystemSettings> settings);
  void Install(std::unique_ptr<Y_CentralAccessManager> manager);
  void Install(std::unique_ptr<IStdFormatServer> server);

 private:
  template <class Owner>
  auto* Read(const Owner& member) const;
  template <class Owner>
  void Put(Owner& member, Owner object);

  mutable std::mutex m_lock;
  std::shared_ptr<const IUser> m_user;
  std::unique_ptr<IUserManager> m_userManager;  // this and the next three are never null
  std::unique_ptr<ISystemSettings> m_systemSettings;
  std::unique_ptr<Y_CentralAccessManager> m_accessManager;
  std::unique_ptr<IStdFormatServer> m_stdFormatServer;
};
Y_Settings& YGetSettings();

// Whether an INI file of the system directory has the key with 1
bool YIsSwitchedOn(const Y_LStringW& iniFile, const Y_LStringW& section, const Y_LStringW& key);
