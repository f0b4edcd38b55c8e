/*
 * Brings the library up for one user and one database, and takes it down again. Start goes from
 * settings and texts to the database, its master data, the modules and finally the workspace; each
 * step relies on earlier ones. The small classes above it give the library fixed answers about
 * rights, users and folders. The destructor releases in an order of its own, since the library
 * holds plain pointers into the Host.
 */
#include "Host.h"

#include <iostream>

#include "host/Artikel.h"
#include "host/Nebenmodule.h"
#include "host/Partner.h"
#include "host/Stammdaten.h"
#include "host/Technik.h"
#include "host/Vorgaenge.h"
#include "platform/appfw/YFieldContainer.h"
#include "platform/appfw/YSettings.h"
#include "platform/appfw/YUcServer.h"
#include "platform/core/YAnswerScope.h"
#include "platform/core/YError.h"
#include "platform/core/YFormatServer.h"
#include "platform/core/YSingletonManager.h"
#include "platform/screen/YResource.h"
#include "platform/trade/IMandant.h"
#include "platform/trade/YStammdatenServer.h"

namespace {
// Grants this one right and refuses whatever else is asked.
class Rechte : public Y_CentralAccessManager {  // a real host asks its user administration
  bool GetAccess(const Y_LStringW& modul, const Y_LStringW& recht) const override {
    return modul == L"lumo" && recht == L"SHOW_EK_MATPREISE";
  }
};

class Verkaeuferin : public IUser {  // who has logged in
  const Y_ID& GetKid() const override { return m_kid; }
  Y_LStringW GetKurzBez() const override { return L"SW"; }
  Y_LStringW GetName() const override { return L"Sabine Winter"; }
  X_Id GetNummernkreisKid() const override { return {}; }
  bool FillFieldContainer(const Y_LStringW& key, Y_FieldContainerItem& item, Y_FieldContainerInfo*) const override {
    // False leaves the item untouched; upper and lower case do not matter.
    if (key.CompareNoCase(L"NAME") != 0) return false;
    item.GetValue().SetStringValue(GetName());  // in texts: [BELEG_BEARBEITER\NAME]
    return true;
  }

 private:
  const Y_ID m_kid{1};
};

class Personal : public IUserManager {  // a real host knows all of its users, also those who have left
 public:
  explicit Personal(std::shared_ptr<const IUser> user) : m_user(std::move(user)) {}
  const IUser* GetUser(const Y_ID& kid) const override { return kid == m_user->GetKid() ? m_user.get() : nullptr; }
  // Either the full name or the short sign will do, in any case: "sw" finds her too. Others give a
  // null pointer.
  const IUser* GetUser(const Y_LStringW& name) const override {
    return name.CompareNoCase(m_user->GetName()) == 0 || name.CompareNoCase(m_user->GetKurzBez()) == 0 ? m_user.get()
                                                                                                       : nullptr;
  }

 private:
  const std::shared_ptr<const IUser> m_user;
};

class Installation : public ISystemSettings {  // this one keeps everything in the folder of its database
 public:
  explicit Installation(const Y_LStringW& ordner) : m_ordner(ordner) {}
  Y_LStringW GetSystemDir() const override { return m_ordner; }
  Y_LStringW GetBaseDir() const override { return m_ordner; }
  Y_LStringW GetExportDir() const override { return m_ordner; }
  Y_LStringW GetProtokollDir() const override { return m_ordner; }
  Y_LStringW GetVersionIdent() const override { return L"5c0f6d0e-7a41-4b1d-9c52-3e8a1f6b2d70"; }
  Y_LStringW GetMandatorIdent() const override { return L"b83e2a94-15c6-4f07-a3d8-60f49c7e1b25"; }
  Y_LStringW GetProduktVersion() const override { return L"1.0"; }
  Y_LStringW GetIpcIdent() const override { return {}; }  // its modules run in this process

 private:
  const Y_LStringW m_ordner;
};

// Once, though the first start may have failed: what the company has changed since, a rate of exchange say, stays.
bool SaveStammdaten(Y_Database& database, Y_Error& error) {
  const Y_AnswerScope answers;
  // The company serves as the mark that the master data is there. It is saved in the same
  // transaction as the rest, so it cannot be found without them.
  if (YGetMandantenServer().GetEntry(Stammdaten::Mandant)) return true;
  Y_Transaction alle(database);
  // The chain ends at the first failure, so the commit is reached only when both saves have
  // succeeded.
  return answers.AreComplete(error) && Stammdaten::Save(error) && Technik::Save(error) && alle.Commit(error);
}
}  // namespace

// Goes to the error stream, apart from the tables on the standard output. What is neither error
// nor warning counts as a hint.
void Host::Messages::Handle(AT_ErrorType type, const Y_Error& error) {
  std::cerr << (type == AT_Error     ? "Fehler: "
                : type == AT_Warning ? "Warnung: "
                                     : "Hinweis: ")
            << error.ToString().ToUtf8() << '\n';
}

// GetWorkSpace may be used only after this has returned true, as the workspace is made near the
// end. After a failure the destructor still undoes what was set.
bool Host::Start(const Y_FileName& file, Y_Error& error) {
  YSetErrorHandler(&m_messages);
  const std::shared_ptr<const IUser> user = std::make_shared<Verkaeuferin>();
  YGetSettings().SetUser(user);
  YGetSettings().Install(std::make_unique<Personal>(user));
  YGetSettings().Install(std::make_unique<Rechte>());
  YGetSettings().Install(std::make_unique<Installation>(file.GetDir()));
  if (!YGetResource()->Load(Y_Resource::GetInstalledDirectory(), L"de", error)) return false;
  // Takes the name of the standard format, with seconds: five past nine on 4 March 2024 reads
  // 04.03.2024 09:05:00.
  YGetFormatServer().RegisterFormat(YGetSettings().GetStdFormatServer().GetFormatName(),
                                    Y_DateFormat(L"dd.MM.yyyy HH:mm:ss"));
  const auto database = Y_Database::Open(file, error);
  if (!database) return false;
  // Has to precede SaveStammdaten, which looks for the company through a server of master data.
  // The company can be selected only after that, since a new database has none.
  YSetStammdatenDatabase(database);
  if (!SaveStammdaten(*database, error)) return false;
  YGetMandantenServer().SetMandant(Stammdaten::Mandant);
  Artikel::Register();
  Technik::Register();
  Partner::Register();
  Vorgaenge::Register();
  Nebenmodule::Register();
  m_workSpace = std::make_unique<IWorkSpace>(database);
  m_workSpace->SetUser(user->GetKid());
  YGetUcServer().RegisterUseCase(L"Y_Uc_Lumo_Bp", std::make_unique<Y_UseCase>(m_workSpace.get()));
  return true;
}

Host::~Host() {
  // The use case points to the workspace, so it goes first. The members outlive this body; the
  // error handler is removed last and can still show messages from the release.
  YGetUcServer().RegisterUseCase(L"Y_Uc_Lumo_Bp", nullptr);
  Y_SingletonManager::ReleaseAll();
  YSetStammdatenDatabase(nullptr);
  YSetErrorHandler(nullptr);
}
