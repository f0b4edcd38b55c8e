/*
 * Makes sales processes: a bare one by class name, one filled with starting values, or one from an
 * exchange item, which takes the filled one and puts the item's values over it. The item is read
 * before anything is created, so one without a process number leaves no half-filled process
 * behind. Failures are reported where they occur, and the caller gets null.
 */
#include "lumo/postab/YVKVorgangFactory.h"

#include "lumo/process/YVkVorgang.h"
#include "platform/appfw/YRequired.h"
#include "platform/appfw/YSettings.h"
#include "platform/trade/IMandant.h"

namespace {

// The return type converts to an empty unique_ptr, so callers can report and return in one
// statement.
std::nullptr_t NichtErzeugt(const Y_Error& gruende) {
  YReportError(L"ERF_ERR_VORGANG_CREATION_KEY", {}, gruende);
  return nullptr;
}

}  // namespace

std::unique_ptr<Y_VkVorgang> Y_VKVorgangFactory::CreateObjectByClassName(IWorkSpace* workSpace,
                                                                         const Y_LStringW& name) {
  // Names are compared without regard to case, so y_vkvorgang is found as well.
  if (name.CompareNoCase(L"Y_VkVorgang") == 0) return std::make_unique<Y_VkVorgang>(workSpace);
  // An object process differs only in the class name that is stored and exported with it.
  if (name.CompareNoCase(L"Y_ObjVorgang") == 0) return std::unique_ptr<Y_VkVorgang>(new Y_VkVorgang(workSpace, L"OBV"));
  YReportError(L"STD_ERROR", {L"CreateObjectByClassName: unbekannter Objekttyp " + name});
  return nullptr;
}

std::unique_ptr<Y_VkVorgang> Y_VKVorgangFactory::CreateVorgang(IWorkSpace* workSpace) {
  std::unique_ptr<Y_VkVorgang> vorgang = Y_StorableFactory::GetNewObj(Y_VkVorgang(), workSpace);
  Y_Error gruende;
  // When no object could be made, gruende is still empty and the report carries no reasons;
  // otherwise they come from SetMandantenData.
  if (!vorgang || !vorgang->SetMandantenData(YGetMandantenServer().GetMandant(), gruende)) return NichtErzeugt(gruende);
  vorgang->SetBearbeiter(YGetSettings().GetUser());
  vorgang->SetErfassungsDatum(Y_Date::GetCurrentDate());
  vorgang->SetAbrechnungsArt(Y_AtVorgangAbrechnungsArt::SingleGp());
  vorgang->SetEinsatzEmpfehlungsDaten(Y_EinsatzEmpfehlung(true));  // nothing is determined yet
  vorgang->SetObjKalkVersion(3);                                   // adjusted prices of materials also go by their text
  vorgang->SetVersionNr(Y_VkVorgang::GetCurVersionNr());
  vorgang->SetInitialised();
  // Comes last so that the status is worked out from a process whose fields are all set.
  vorgang->AktualisiereVorgangStatus();
  return vorgang;
}

std::unique_ptr<Y_VkVorgang> Y_VKVorgangFactory::CreateVorgangFromXML(IWorkSpace* workSpace,
                                                                      const Y_ExchangeItemClass& item) {
  Y_LStringW nummer, bezeichnung;
  Y_Date datum;
  Y_Error gruende;
  // The result is that of the last read alone: a missing number fails the import, a missing name
  // or date does not.
  const auto lies = [&] {
    YReadValue(item, L"bezeichnung", bezeichnung);
    YReadValue(item, L"erfassungsdatum", datum);
    return YReadRequired(item, L"vorgangnr", nummer, &gruende);
  };
  if (!YReadItem(&item, gruende, lies)) return NichtErzeugt(gruende);

  std::unique_ptr<Y_VkVorgang> vorgang = CreateVorgang(workSpace);
  // CreateVorgang has reported its failure already; another report here would show it twice.
  if (!vorgang) return nullptr;
  vorgang->SetVorgangsNummer(nummer);
  vorgang->SetBezeichnung(bezeichnung, L"|");  // the item has it between the lines
  // Without a valid date in the item, the current date from CreateVorgang stays.
  if (datum.IsValid()) vorgang->SetErfassungsDatum(datum);
  return vorgang;
}
