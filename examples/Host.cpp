#include "Host.h"

#include <iostream>

#include "host/Artikel.h"
#include "host/Partner.h"
#include "host/Stammdaten.h"
#include "host/Technik.h"
#include "host/Vorgaenge.h"
#include "platform/appfw/YSettings.h"
#include "platform/appfw/YUcServer.h"
#include "platform/core/YError.h"
#include "platform/core/YFormatServer.h"
#include "platform/core/YSingletonManager.h"
#include "platform/screen/YResource.h"
#include "platform/trade/IMandant.h"
#include "platform/trade/YStammdatenServer.h"

namespace {
class Rechte : public Y_CentralAccessManager {  // a real host asks its user administration
  bool GetAccess(const Y_LStringW& modul, const Y_LStringW& recht) const override {
    return modul == L"lumo" && recht == L"SHOW_EK_MATPREISE";
  }
};
}  // namespace

void Host::Messages::Handle(AT_ErrorType type, const Y_Error& error) {
  std::cerr << (type == AT_Error     ? "Fehler: "
                : type == AT_Warning ? "Warnung: "
                                     : "Hinweis: ")
            << error.ToString().ToUtf8() << '\n';
}

bool Host::Start(const Y_FileName& file, Y_Error& error) {
  YSetErrorHandler(&m_messages);
  YGetSettings().Install(std::make_unique<Rechte>());
  if (!YGetResource()->Load(Y_Resource::GetInstalledDirectory(), L"de", error)) return false;
  YGetFormatServer().RegisterFormat(YGetSettings().GetStdFormatServer().GetFormatName(),
                                    Y_DateFormat(L"dd.MM.yyyy HH:mm:ss"));
  const auto database = Y_Database::Open(file, error);
  if (!database) return false;
  YSetStammdatenDatabase(database);
  if (!Stammdaten::Save(error) || !Technik::Save(error)) return false;  // a real company keeps its own
  YGetMandantenServer().SetMandant(Stammdaten::Mandant);
  Artikel::Register();
  Technik::Register();
  Partner::Register();
  Vorgaenge::Register();
  m_workSpace = std::make_unique<IWorkSpace>(database);
  YGetUcServer().RegisterUseCase(L"Y_Uc_Lumo_Bp", std::make_unique<Y_UseCase>(m_workSpace.get()));
  return true;
}

Host::~Host() {
  YGetUcServer().RegisterUseCase(L"Y_Uc_Lumo_Bp", nullptr);
  Y_SingletonManager::ReleaseAll();
  YSetStammdatenDatabase(nullptr);
  YSetErrorHandler(nullptr);
}
