/*
 * Plays the process administration to which the library sends its service requests, and answers
 * them from a list in memory. Melde has a stub creator visit the process and sends what it
 * gathered as a request to the casesvc service, for which Register installs the module.
 * VorgangsModul takes the lock and hands each request to Antworte, which builds the answer from
 * the stubs and payments or lets Pflege change the stubs. Payments do not come by a request but
 * through Buche, and show up in later answers as payment data and print status.
 */
#include "host/Vorgaenge.h"

#include <algorithm>
#include <mutex>

#include "lumo/process/YStubErsteller.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/services/YServiceCall.h"
#include "platform/appfw/YDynamicForeignServiceRegistry.h"
#include "platform/appfw/YProzessInfo.h"
#include "platform/appfw/YSettings.h"
#include "platform/core/YError.h"
#include "platform/trade/YAtBelegDruckStatus.h"
#include "platform/trade/YAtBelegMeldeStatus.h"
#include "platform/trade/YAtBelegStatus.h"
#include "platform/trade/YAtPresence.h"
#include "platform/trade/YAuslieferungTour.h"
#include "platform/trade/YServiceRecords.h"

namespace {
using Item = Y_ExchangeItemClass;
using Sequence = Y_ExchangeItemSequence;

// Processes and documents share one map, each under its own ID, so GetStub finds either kind. What
// links a document to its process is the value "vorgangid" in its stub.
struct Bestand {
  std::map<Y_ID, std::unique_ptr<Item>> stubs;
  Y_ZahlungsEingangsListe eingaenge;
} bestand;
std::mutex schloss;  // each thread that works on a process asks

// A null item or a missing value gives an empty ID, so callers may pass the result of GetStub
// unchecked.
Y_ID KidOf(const Item* item, const Y_LStringW& key) {
  return item && item->GetItemValue(key) ? item->GetItemValue(key)->GetKidValue() : Y_ID();
}

// An update leaves out what has not changed, the tour say.
void Merke(const Item* neu, const Y_LStringW& key) {
  if (!neu) return;
  // For an ID not listed yet, operator[] puts in a null pointer, which the next line fills. The
  // reference lets that land in the map.
  std::unique_ptr<Item>& stub = bestand.stubs[KidOf(neu, key)];
  if (!stub) stub = std::make_unique<Item>(neu->GetName());
  // Values are merged one by one: a stub with belegsumme and tourinfo that gets an update with
  // belegsumme alone keeps its tourinfo. Copies are needed because the request keeps its own
  // values.
  for (const auto& wert : *neu) stub->SetItem(wert->CreateCopy());
}

// False means that the name is none of these services, and then nothing has been changed. Antworte
// passes that on, and ProcessService turns it into an error.
bool Pflege(const Y_LStringW& service, const Item& daten) {
  const bool loescht = service == L"$deletevorgangstub" || service == L"$cleanupvorgangstub";
  if (!loescht && service != L"$savenewvorgangstub" && service != L"$updatevorgangstub" &&
      service != L"$updatevorgangstubff" && service != L"$savenewbelegstub" && service != L"$updatebelegstub" &&
      service != L"$updatebelegstubff" && service != L"$deletebelegstub")
    return false;
  const Item* const vorgang = daten.GetItemClass(Y_VkVorgang::StaticLowerClassName());
  if (loescht)
    std::erase_if(bestand.stubs, [&](const auto& stub) {
      // Compares the value and not the map key, so the stubs of the documents go together with
      // that of their process.
      return KidOf(stub.second.get(), L"vorgangid") == KidOf(vorgang, L"vorgangid");
    });
  // After a cleanup the process is listed again from this request alone: values that a mere update
  // would have kept are gone.
  if (service != L"$deletevorgangstub") Merke(vorgang, L"vorgangid");
  if (const Sequence* const belege = daten.GetItemSequence(L"belegstubs"))
    for (const auto& beleg : *belege) {
      // Erasing an ID that is not listed does nothing, so a repeated delete succeeds too.
      if (service == L"$deletebelegstub") bestand.stubs.erase(KidOf(beleg->GetExchangeItemClass(), L"belegid"));
      else Merke(beleg->GetExchangeItemClass(), L"belegid");
    }
  return true;
}

void AddTermine(const Item* stub, Item& antwort) {
  const auto kenntWert = [&](const Y_LStringW& key) {  // a stub may have only free fields yet
    const auto* const wert = stub ? stub->GetItem(key) : nullptr;
    if (wert) antwort.AddItem(wert->CreateCopy());
    return wert != nullptr;
  };
  // The answer has these two entries even for an unknown document: an empty sequence and a default
  // tour take the place of what is missing. The third one below has no substitute and is left out.
  if (!kenntWert(L"belegtermine")) antwort.AddNew<Sequence>(L"belegtermine");
  if (!kenntWert(L"tourinfo")) Y_AuslieferungTour().ToExchangeItem(&antwort.AddNew<Item>(L"tourinfo"));
  kenntWert(L"qorv_config");
}

void AddEingaenge(const Y_ID& vorgang, Item& antwort) {
  Y_ZahlungsEingangsListe eingaenge;
  // A payment names only its document, so the process is looked up in that document's stub. Once
  // the stub is deleted, the payment no longer shows up under its process, though GetBezahlt still
  // counts it.
  for (const Y_ZahlungsEingang& eingang : bestand.eingaenge)
    if (KidOf(Vorgaenge::GetStub(eingang.GetBeleg()), L"vorgangid") == vorgang) eingaenge.AddTail(eingang);
  eingaenge.ToExchangeItem(&antwort.AddNew<Sequence>(L"zahlungseingaenge"));
}

// Payments of 100 and 50 give 150. No payment gives nullopt, which is not the same as zero: 100
// and -100 add up to zero, but HasEingang still says yes. The caller must hold the lock.
std::optional<Y_Currency> GetBezahlt(const Y_ID& beleg) {
  std::optional<Y_Currency> bezahlt;
  for (const Y_ZahlungsEingang& eingang : bestand.eingaenge)
    if (eingang.GetBeleg() == beleg) bezahlt = bezahlt.value_or(Y_Currency()) + eingang.GetBetrag();
  return bezahlt;
}

// Of an invoice without a payment the library shows what has been paid down before it.
void AddZahlungsStand(const Y_ID& beleg, Item& antwort) {
  const Item* const stub = Vorgaenge::GetStub(beleg);
  const Y_ExchangeValue* const summe = stub ? stub->GetItemValue(L"belegsumme") : nullptr;
  const std::optional<Y_Currency> bezahlt = GetBezahlt(beleg);
  Y_ZahlungProzessInfo stand;
  // Without a listed total or without a payment, the info goes out as constructed. With a total of
  // 119 and a payment of 50, Soll is 119 and Ist 50.
  if (summe && bezahlt) {
    stand.SetValid(true);
    stand.SetSoll(summe->GetCurrencyValue());
    stand.SetIst(*bezahlt);
  }
  stand.ToExchangeItem(&antwort);
}

// True means that the service is known, not that something was found. What no branch answers falls
// through to Pflege, so a new query needs its branch before that.
bool Antworte(const Y_LStringW& service, const Item& request, Item& antwort) {
  if (service == L"$get_belegtermine") AddTermine(Vorgaenge::GetStub(KidOf(&request, L"belegid")), antwort);
  else if (service == L"$get_zahlungseingansdaten") AddEingaenge(KidOf(&request, L"vorgangid"), antwort);
  else if (service == L"$get_belegfreiefelder") antwort.AddNew<Sequence>(L"belegfreiefelder");
  else if (service == L"$get_vorgangfreiefelder") antwort.AddNew<Sequence>(L"vorgangfreiefelder");
  else if (service == L"$get_belegfreiefelderdef" || service == L"$get_vorgangfreiefelderdef")
    Y_FreieBoFeldDef().ToExchangeItem(&antwort);
  else if (service == L"$beleg_exists")
    antwort.AddItem(
        L"presence",
        (Vorgaenge::GetStub(KidOf(&request, L"id")) ? Y_AtPresence::Available() : Y_AtPresence::Deleted()).Get());
  else if (service == L"$get_beleg_formular_id") {  // every kind is printed by the process's text schema
    antwort.AddItem(L"use_beleg_formular", false);
    antwort.AddItem(L"id_beleg_formular", X_Id());
  } else if (service == L"$get_belegstati" || service == L"$get_belegstatus" || service == L"$get_belegdruckstatus" ||
             service == L"$get_belegmeldestatus") {  // this host neither prints nor reports documents
    antwort.AddItem(L"belegstatus", Y_AtBelegStatus::Angelegt().Get());
    const bool bekam = GetBezahlt(KidOf(&request, L"belegid")).has_value();  // who has paid an invoice has got it
    antwort.AddItem(L"druckstatus",
                    (bekam ? Y_AtBelegDruckStatus::Gedruckt() : Y_AtBelegDruckStatus::NichtGedruckt()).Get());
    antwort.AddItem(L"meldestatus", Y_AtBelegMeldeStatus::MeldeOhne().Get());
  } else if (service == L"$get_beleg_zahlung_info") AddZahlungsStand(KidOf(&request, L"id"), antwort);
  else if (service == L"$get_aufmass_export_dir" || service == L"$get_aufmass_import_dir")
    antwort.AddItem(L"aufmassdir", YGetSettings().GetSystemSetting().GetExportDir());
  else if (service == L"$get_transfer_import_dir")
    antwort.AddItem(L"transferdir", YGetSettings().GetSystemSetting().GetExportDir());
  else return service == L"$getgpbonitaet" || Pflege(service, request);  // no limit for anybody
  return true;
}

// The module holds no data itself. Each instance from the factory works on the same list.
class VorgangsModul : public IForeignServiceProvider {
  Y_CLASS(VorgangsModul)
  bool Init(const Y_LStringW&, Y_Error&) override { return true; }

  bool ProcessService(const Y_LStringW& service, const Item& request, Y_ExchangeContainerInfo*, IWorkSpace*,
                      Y_ServiceResult& result, Y_Error& error) override {
    result.answer = std::make_unique<Item>(L"service_answer");
    // Held for the whole request, so nothing changes between two lookups. std::mutex must not be
    // locked twice by one thread, so nothing called from here may use Buche or HasEingang.
    const std::lock_guard lock(schloss);
    if (Antworte(service, request, *result.answer)) return true;
    error.AddTailError(L"Die Vorgangsverwaltung kennt den Dienst " + service + L" nicht.");
    return false;
  }

  bool GetReport(const Item&, IWorkSpace*, Y_Report&, Y_Error& error) override {
    error.AddTailError(L"Die Vorgangsverwaltung hat keine Berichte.");
    return false;
  }
};
}  // namespace

void Vorgaenge::Register() {
  // Also drops the stubs of an earlier registration, and pointers from GetStub end with them.
  bestand = {};
  Y_DynamicForeignServiceRegistry::GetInstance().RegisterFactory(L"casesvc",
                                                                 [] { return std::make_unique<VorgangsModul>(); });
}

bool Vorgaenge::Melde(Y_StubErsteller&& ersteller, Y_VkVorgang& vorgang, Y_Error& error) {
  vorgang.SetStubDataAffected(true);  // the host knows of changes in documents that the process does not see
  // The visit has to come first, since the request below is filled from the data that the creator
  // gathers in it.
  if (!vorgang.Visit(ersteller)) {
    error.AddTailError(ersteller.GetError());
    return false;
  }
  Y_ServiceCall call(vorgang.GetWorkSpace(), &error);
  call.GetRequest().AdoptChildsFrom(*ersteller.GetExchangeData());
  return call.Ask(Y_ServiceCall::Casesvc, ersteller.GetServiceName()) != nullptr;
}

// Takes no lock itself, because the helpers above call it while ProcessService holds it. The stub
// still belongs to the list: an update changes it in place, a delete ends it.
const Y_ExchangeItemClass* Vorgaenge::GetStub(const Y_ID& kid) {
  const auto stub = bestand.stubs.find(kid);
  return stub == bestand.stubs.end() ? nullptr : stub->second.get();
}

// Several payments for one document stay separate entries, which GetBezahlt adds up.
void Vorgaenge::Buche(const Y_ZahlungsEingang& eingang) {
  const std::lock_guard lock(schloss);
  bestand.eingaenge.AddTail(eingang);
}

bool Vorgaenge::HasEingang(const Y_ID& beleg) {
  const std::lock_guard lock(schloss);
  return GetBezahlt(beleg).has_value();
}
