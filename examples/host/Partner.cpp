/*
 * Answers questions about business partners from a constant table. Register offers a factory for
 * PartnerModul; its ProcessService finds the partner by the id in the request, and Antworte picks
 * the answer by the service name and has the Add functions fill it. CreateDaten reaches AddDaten
 * directly, without a request. Schemas and languages are read from the master data servers for
 * each answer, so they must have been saved before to show up in it. The only state that changes
 * is the map of settings, which a mutex guards.
 */
#include "host/Partner.h"

#include <mutex>

#include "host/Stammdaten.h"
#include "platform/appfw/YDynamicForeignServiceRegistry.h"
#include "platform/appfw/YMultiLanguageRTFText.h"
#include "platform/appfw/YQuendObjInfo.h"
#include "platform/core/YAnswerScope.h"
#include "platform/core/YError.h"
#include "platform/core/YExchangeItem.h"
#include "platform/trade/IRegionalschema.h"
#include "platform/trade/YAnschrift.h"
#include "platform/trade/YAtGpToGpRelationType.h"
#include "platform/trade/YAtMWSTBerechnungsArt.h"
#include "platform/trade/YAtPresence.h"
#include "platform/trade/YAtVerbindungsArt.h"
#include "platform/trade/YAuslieferungTour.h"
#include "platform/trade/YGeldServer.h"
#include "platform/trade/YGpToGpRelation.h"
#include "platform/trade/YItKontakt.h"
#include "platform/trade/YKalkSchema.h"
#include "platform/trade/YRabattschema.h"

namespace {
using Item = Y_ExchangeItemClass;
using Sequence = Y_ExchangeItemSequence;

// The role is spelled like the request keys that AddExistenz compares it with. mitKonditionen
// switches on three things together: the discount scheme, the customer discount and the agent.
struct Satz {
  Y_ID kid;
  Y_LStringW nummer, rolle, vorname, name, strasse, plz, ort, mail, umstId;
  bool mitKonditionen;
};
const Satz saetze[] = {{Partner::Berger, L"K-100", L"kunde", L"Anna", L"Berger", L"Gartenweg 2", L"89073", L"Ulm",
                        L"anna@berger.example", L"", false},
                       {Partner::Hofmann, L"K-200", L"kunde", L"", L"Hofmann Bau GmbH", L"Ziegeleistraße 18", L"86150",
                        L"Augsburg", L"einkauf@hofmann.example", L"DE987654321", true},
                       {Partner::Keller, L"V-10", L"vertreter", L"Jonas", L"Keller", L"Illerufer 5", L"87435",
                        L"Kempten", L"jonas@keller.example", L"", false}};

// Finds the first row whose field has this value; the field is a member pointer such as &Satz::kid
// or &Satz::nummer. The result points into the static table and so stays valid after the call.
// Null if no row matches.
template <class T>
const Satz* Finde(T Satz::* feld, const T& wert) {
  const Satz* const satz = std::ranges::find(saetze, wert, feld);
  return satz == std::end(saetze) ? nullptr : satz;
}

// A missing key gives a default-constructed X, so callers can use the result without a null test.
// They cannot tell a missing key from a default value.
template <class X>
X Wert(const Item& request, const Y_LStringW& key) {
  return request.GetItemValue(key) ? request.GetItemValue(key)->Get<X>() : X();
}

Y_Anschrift GetAnschrift(const Satz& satz) {
  Y_Anschrift anschrift;
  anschrift.SetVorname(satz.vorname);
  anschrift.SetName(satz.name);
  anschrift.SetStrasse(satz.strasse);
  anschrift.SetPlzStrasse(satz.plz);
  anschrift.SetOrt(satz.ort);
  anschrift.SetLand(Stammdaten::Deutschland);
  return anschrift;
}

Y_ItKontaktListe GetKontakte(const Satz& satz) {
  Y_ItKontaktListe kontakte;
  kontakte.AddTail(Y_ItKontakt(Y_AtVerbindungsArt::EMail(), satz.mail));
  return kontakte;
}

// Adds nothing if the partner has no conditions or the scheme is not found. The key is written
// straight into the item passed in: AddDaten passes the answer itself, $GpRabattSchemaForLumo a
// "rabattschema" item inside it.
void AddRabattSchema(const Satz& satz, Item& antwort) {
  const auto* const schema = YGetRabattSchemaServer().GetEntry(Stammdaten::RabattSchema);
  if (satz.mitKonditionen && schema) schema->GetWert().ToExchangeItem(&antwort.AddNew<Item>(L"merged_schema"));
}

void AddDaten(const Satz& satz, Item& antwort) {
  antwort.AddItem(L"id", satz.kid);
  antwort.AddItem(L"key", satz.nummer);
  antwort.AddItem(L"kdnr_intern", satz.nummer);
  antwort.AddItem(L"umstid", satz.umstId);
  antwort.AddItem(L"id_regionalschema", Stammdaten::Inland);
  antwort.AddItem(L"id_vertriebsgebiet", Stammdaten::Sueden);
  antwort.AddItem(L"id_zahlungsbedingung", Stammdaten::Zahlung);
  antwort.AddItem(L"mwstberechnungsart", Y_AtMWSTBerechnungsArt::ViaMandant().Get());
  // Id and short name come from the stored record, so both keys are left out together when there
  // is none.
  if (const auto* const schema = YGetKalkSchemaServer().GetEntry(Stammdaten::KalkSchema)) {
    antwort.AddItem(L"id_kalkschema", schema->GetKid());
    antwort.AddItem(L"key_kalkschema", schema->GetKurzBez());
  }
  // A partner has one address in the table, which serves for all three purposes.
  for (const Y_LStringW& key : Y_String_Array{L"anschrift", L"lieferanschrift", L"rechnungsanschrift"})
    GetAnschrift(satz).ToExchangeItem(&antwort.AddNew<Item>(key));
  GetKontakte(satz).ToExchangeItem(&antwort.AddNew<Sequence>(L"itkontaktliste"));
  AddRabattSchema(satz, antwort);
  // Only partners with conditions have an agent. Keller's own row has the flag off, so he does not
  // become his own agent.
  if (!satz.mitKonditionen) return;
  // Dereferenced without a test because the table holds Keller; his row has to stay as long as
  // another has conditions.
  const Satz& keller = *Finde(&Satz::kid, Partner::Keller);
  Y_GpToGpRelation vertreter;
  vertreter.SetRelationType(Y_AtGpToGpRelationType::Vertreter());
  vertreter.SetGp(keller.kid);
  vertreter.SetGpIdentnummer(keller.nummer);
  vertreter.SetGpAnschrift(GetAnschrift(keller));
  vertreter.SetGpItKontaktListe(GetKontakte(keller));
  Y_GpToGpRelationList relationen;
  relationen.AddTail(vertreter);
  relationen.ToExchangeItem(&antwort.AddNew<Sequence>(L"gpzuordnugnen"));
}

// The text is stored under the ISO code of the German language record. Without that record it
// stays empty, but "belegtext" is added all the same.
void AddText(Item& antwort, const Y_LStringW& deutsch) {
  Y_MultiLanguageRTFText text;
  if (const ISprache* const sprache = YGetSpracheServer().GetEntry(Stammdaten::Deutsch))
    text.SetText(sprache->GetIsoCode(), deutsch, NoError());
  text.ToExchangeItem(&antwort.AddNew<Sequence>(L"belegtext"));
}

void AddZuAbschlaege(const Satz& satz, Item& antwort) {
  // Made before the test, so that a partner without conditions gets an empty list and not a
  // missing key.
  Sequence& liste = antwort.AddNew<Sequence>(L"zuabschlagsliste");
  if (!satz.mitKonditionen) return;
  Item& rabatt = liste.AddNew<Item>(L"zuabschlag");
  rabatt.AddItem(L"id", Stammdaten::KundenRabatt);
  rabatt.AddItem(L"type", L"kundenrabatt");
  rabatt.AddItem(L"gpchanged", false);
}

// Searches by number, not by id. Each role set in the request is a condition: "K-100" with "kunde"
// is found, with "vertreter" it is not, and with both it is not either, since a row has one role.
// With no role set the number alone decides.
void AddExistenz(const Item& request, Item& antwort) {
  const Satz* satz = Finde(&Satz::nummer, Wert<X_String>(request, L"key").GetValue());
  for (const Y_LStringW& rolle : Y_String_Array{L"kunde", L"lieferant", L"vertreter"})
    if (satz && Wert<X_Bool>(request, rolle).GetValue() && satz->rolle != rolle) satz = nullptr;
  antwort.AddItem(L"service_result", satz != nullptr);
  antwort.AddItem(L"id", satz ? X_Id(satz->kid) : X_Id());
  antwort.AddItem(L"presence", (satz ? Y_AtPresence::Available() : Y_AtPresence::Deleted()).Get());
}

class PartnerModul : public IForeignServiceProvider {
  Y_CLASS(PartnerModul)
  bool Init(const Y_LStringW&, Y_Error&) override { return true; }

  bool ProcessService(const Y_LStringW& service, const Item& request, Y_ExchangeContainerInfo*, IWorkSpace*,
                      Y_ServiceResult& result, Y_Error& error) override {
    result.answer = std::make_unique<Item>(L"service_answer");
    const Y_AnswerScope answers;  // conditions and texts that cannot be read just now are not "none"
    const Satz* const satz = Finde(&Satz::kid, Wert<X_Id>(request, L"id").ToKid());
    // This and the next service come before the test for a missing partner, because they do not
    // need the id in the request.
    if (service == L"gp_exists") AddExistenz(request, *result.answer);
    else if (service == L"GetLieferantByDatengeber") result.answer->AddItem(L"id", X_Id());  // none is a supplier
    else if (!satz) error.AddTailError(L"Diesen Geschäftspartner gibt es nicht.");
    else if (!Antworte(service, *satz, request, *result.answer))
      error.AddTailError(L"Die Partnerverwaltung kennt den Dienst " + service + L" nicht.");
    // The branches above only add their errors; here those turn into the result. An error that was
    // already there when the call began also makes it false.
    return answers.AreComplete(error) && error.IsEmpty();
  }

  bool GetReport(const Item&, IWorkSpace*, Y_Report&, Y_Error& error) override {
    error.AddTailError(L"Die Partnerverwaltung hat keine Berichte.");
    return false;
  }

 private:
  // False means that no branch knows the service, which ProcessService reports. $GpMerkmaleForLumo
  // is known but adds nothing, so the last branch just compares the name.
  bool Antworte(const Y_LStringW& service, const Satz& satz, const Item& request, Item& antwort) {
    if (service == L"$KundeForLumo" || service == L"$GpForLumo") {
      AddDaten(satz, antwort);
      antwort.AddItem(L"kdnr_transfer", satz.nummer);  // by which he knows this company
    } else if (service == L"$GpVortextForLumo") AddText(antwort, L"Vielen Dank für Ihr Vertrauen.");
    else if (service == L"$GpNachtextForLumo") AddText(antwort, L"Mit freundlichen Grüßen");
    else if (service == L"$ZahlBedForLumo")
      antwort.AddNew<Item>(L"zahlungsbedingung").AddItem(L"id", Stammdaten::Zahlung);
    else if (service == L"$ZuAbschlaegeForLumo") AddZuAbschlaege(satz, antwort);
    else if (service == L"$GpRabattSchemaForLumo") AddRabattSchema(satz, antwort.AddNew<Item>(L"rabattschema"));
    else if (service == L"$AuslieferGebietForLumo")
      Y_AuslieferungTour().ToExchangeItem(&antwort.AddNew<Item>(L"tourinfo"));
    else if (service == L"$GpBelegEinstellungForLumo") antwort.AddItem(L"belegeinst", GetEinstellung(satz.kid));
    else if (service == L"SaveGpBelegEinstellung") SetEinstellung(satz.kid, Wert<X_Blob>(request, L"belegeinst"));
    else if (service == L"$get_itkontakte") {
      // The keys are those of this service: the contacts are under "itkontakte" here, but under
      // "itkontaktliste" in AddDaten.
      antwort.AddItem(L"gp_nr", satz.nummer);
      GetAnschrift(satz).ToExchangeItem(&antwort.AddNew<Item>(L"anschrift"));
      GetKontakte(satz).ToExchangeItem(&antwort.AddNew<Sequence>(L"itkontakte"));
    } else if (service == L"$trv_fill_objinfo") {
      Y_QuendObjInfo info(satz.kid);
      info.SetNr(satz.nummer);
      info.SetNrIntern(satz.nummer);
      info.SetBezeichnung(satz.name);
      info.AddAdditionalData(std::make_unique<Y_ExchangeValue>(L"umstid", satz.umstId));
      info.ToExchangeItem(&antwort);
    } else return service == L"$GpMerkmaleForLumo";  // nobody has any
    return true;
  }

  // The lock is needed for reading, too: operator[] inserts an empty blob for a partner who has
  // none yet. The result is made by value while the lock is still held.
  X_Blob GetEinstellung(const Y_ID& kid) {
    const std::lock_guard lock(m_schloss);
    return m_einstellungen[kid];
  }
  void SetEinstellung(const Y_ID& kid, const X_Blob& einstellung) {
    const std::lock_guard lock(m_schloss);
    // Replaces what was saved before. A request without "belegeinst" arrives here as a default
    // blob and overwrites it as well.
    m_einstellungen[kid] = einstellung;
  }

  std::mutex m_schloss;  // each thread that works on a process asks
  // Belongs to the module object: settings last as long as it does, and another one from the
  // factory starts without them.
  std::map<Y_ID, X_Blob> m_einstellungen;
};
}  // namespace

void Partner::Register() {
  Y_DynamicForeignServiceRegistry::GetInstance().RegisterFactory(L"partysvc",
                                                                 [] { return std::make_unique<PartnerModul>(); });
}

std::unique_ptr<Y_ExchangeItemClass> Partner::CreateDaten(const Y_ID& kid) {
  const Satz* const satz = Finde(&Satz::kid, kid);
  if (!satz) return nullptr;
  auto daten = std::make_unique<Item>(L"gp");
  // Has to be open before AddDaten reads from the servers, as it is asked afterwards whether they
  // could all answer.
  const Y_AnswerScope answers;
  AddDaten(*satz, *daten);
  // An incomplete item is dropped, since a discount scheme that is merely missing from it would
  // look like a partner without conditions.
  return answers.AreComplete() ? std::move(daten) : nullptr;
}
