/*
 * Builds the surroundings of one sales process: master data, answers of the sibling modules, a
 * workspace and the process itself, in that order, since each step uses the ones before. Documents
 * are then created, filled and inserted through Neu, Folge and the Add methods, which return
 * references to objects that the process owns. The planning data of each document are kept here in
 * m_planungen, because a sibling module is asked for them. A reload replaces the workspace and the
 * process, while database, services and planning data stay.
 */
#include "support/TestVorgang.h"

#include "../../examples/host/Artikel.h"
#include "lumo/documents/YBelegFactory.h"
#include "lumo/documents/YBelegListe.h"
#include "lumo/documents/YInTransferBeleg.h"
#include "lumo/entries/YFreeArtikelEntry.h"
#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/postab/YPosTabEntryDaten.h"
#include "lumo/postab/YVKVorgangFactory.h"
#include "platform/appfw/YUcServer.h"
#include "platform/calc/IVorgabeZeiten.h"
#include "platform/core/YKidFactory.h"
#include "platform/trade/IRegionalschema.h"
#include "platform/trade/YGeldServer.h"

namespace {
using Item = Y_ExchangeItemClass;
// Registering and unregistering must use the same name, or the destructor would leave a use case
// behind.
constexpr wchar_t useCase[] = L"Y_Uc_Lumo_Bp";

Y_ID GetKid(const Item& request, const Y_LStringW& key) { return request.GetItemValue(key)->Get<X_Id>().ToKid(); }
}  // namespace

TestVorgang::TestVorgang(const Y_ID& regionalschemaDesKunden) {
  // A copy of the domestic scheme under another id: whatever is not set below, such as further
  // defaults, stays as it is at home.
  IRegionalschema ausland = *YGetRegionalschemaServer().GetEntry(Stammdaten::Inland);
  ausland.SetKid(Ausland);
  ausland.SetKurzBez(L"AUSLAND");
  ausland.SetStdWaehrungId(Stammdaten::Dollar);
  ausland.SetSpracheId(Stammdaten::Englisch);
  Y_Error error;
  Verlange(YGetRegionalschemaServer().Save(ausland, error), "regional scheme");
  Verlange(Technik::Save(error), "data of the technique module");
  SetServices();
  NeuerWorkSpace();

  auto neu = Y_VKVorgangFactory::CreateVorgang(workSpace.get());
  // A null process skips SetGpData, and the check below then throws with an empty error.
  const bool angelegt = neu && neu->SetGpData(CreatePartnerDaten(Kunde, L"K-100", regionalschemaDesKunden), error);
  Verlange(angelegt, "new process " + error.ToString().ToUtf8());
  neu->SetVorgangsNummer(L"V-1");
  // From here on the workspace holds the process, and vorgang merely points to it.
  vorgang = workSpace->Insert(neu);
  Verlange(vorgang, "storing the new process");
}

// The use case holds a bare pointer to the workspace. This body runs before the members are
// destroyed, so the server lets go of the use case while the workspace still exists.
TestVorgang::~TestVorgang() { YGetUcServer().RegisterUseCase(useCase, nullptr); }

void TestVorgang::NeuerWorkSpace() {
  // Destroys the former workspace, and with it the process that vorgang points to, so the caller
  // must set vorgang anew. The database is the same, which is how saved data are found again.
  workSpace = std::make_unique<IWorkSpace>(stammdaten.GetDatabase());
  workSpace->SetUser(Y_ID(4711));
  // Has to follow each change of the workspace, because the use case registered before still
  // points to the old one.
  YGetUcServer().RegisterUseCase(useCase, std::make_unique<Y_UseCase>(workSpace.get()));
}

// ---- The sibling modules

Item TestVorgang::CreatePartnerDaten(const Y_ID& kid, const Y_LStringW& nummer, const Y_ID& regionalschema) {
  // The partner as its sibling module would describe it. Name and address are the same for every
  // id; only id, number and regional scheme vary.
  Item partner(L"gp");
  partner.AddItem(L"id", kid);
  partner.AddItem(L"key", nummer);
  partner.AddItem(L"kdnr_intern", nummer);
  partner.AddItem(L"id_regionalschema", regionalschema);
  partner.AddItem(L"id_kalkschema", Stammdaten::KalkSchema);
  partner.AddItem(L"mwstberechnungsart", Y_AtMWSTBerechnungsArt::ViaMandant().Get());
  Y_Anschrift anschrift;
  anschrift.SetVorname(L"Anna");
  anschrift.SetName(L"Berger");
  anschrift.SetPlzStrasse(L"89073");
  anschrift.SetOrt(L"Ulm");
  anschrift.ToExchangeItem(&partner.AddNew<Item>(L"anschrift"));
  return partner;
}

void TestVorgang::SetKundenWaehrung(const Y_LStringW& isoCode, int nkStellen, double kurs) {
  Y_Waehrung waehrung({.IsoCode = isoCode, .NkStellen = nkStellen});
  waehrung.SetUmrechnungswert(kurs);
  // Overwrites the dollar record instead of adding a currency, because the scheme Ausland refers
  // to that id. The customer is then given this scheme, even if the process began with the
  // domestic one.
  auto satz = *YGetWaehrungsServer().GetEntry(Stammdaten::Dollar);
  satz.SetWert(waehrung);
  Verlange(YGetWaehrungsServer().Save(satz, NoError()) &&
               vorgang->SetGpData(CreatePartnerDaten(Kunde, L"K-100", Ausland), NoError()),
           "a customer who pays in another currency");
}

void TestVorgang::SetzeSaegeInSerie() {
  Y_RuestZeitTabelle serie;
  serie.SetKid(Y_KidFactory::GetNewKid());
  serie.SetKurzBez(L"SERIE");
  // Pairs of quantity and factor: for a set-up time of 10, one window alone counts 10 * 2.0 = 20,
  // and each of four 10 * 1.0 = 10.
  serie.SetFaktoren({{1, 2.0}, {4, 1.0}});
  IVorgabeZeiten saege = *YGetVorgabeZeitenServer().GetVorgabeZeiten(Technik::Saege);
  // The table is linked by its short name, not its id, so this must match the name given above.
  // The table is also saved first, before the saw that names it.
  saege.SetRuestZeitTabelle(L"SERIE");
  Verlange(YGetRuestZeitenServer().Save(serie, NoError()) && YGetVorgabeZeitenServer().Save(saege, NoError()),
           "a saw that is set up for a series");
}

void TestVorgang::SetAntwort(const Y_LStringW& modul, const Y_LStringW& service, Antwort antwort) {
  services.Set(modul, service, [antwort](const Item& request, Y_ServiceResult& result, Y_Error&) {
    // The answer must exist before the function is called, as that writes into it. Without a
    // function it stays empty, and the service still reports success.
    result.answer = std::make_unique<Item>(L"service_answer");
    if (antwort) antwort(request, *result.answer);
    return true;
  });
}

void TestVorgang::SetServices() {
  Artikel::Register();
  SetAntwort(L"partysvc", L"$GpVortextForLumo");
  SetAntwort(L"partysvc", L"$GpNachtextForLumo");
  SetAntwort(L"partysvc", L"$GpBelegEinstellungForLumo");
  SetAntwort(L"partysvc", L"$ZahlBedForLumo", [](const Item&, Item& answer) {
    answer.AddNew<Item>(L"zahlungsbedingung").AddItem(L"id", Stammdaten::Zahlung);
  });
  // The answer carries an empty list, so there is a list to read but no surcharge or discount in
  // it.
  SetAntwort(L"partysvc", L"$ZuAbschlaegeForLumo",
             [](const Item&, Item& answer) { answer.AddNew<Y_ExchangeItemSequence>(L"zuabschlagsliste"); });
  SetAntwort(L"partysvc", L"$AuslieferGebietForLumo",
             [](const Item&, Item& answer) { Y_AuslieferungTour().ToExchangeItem(&answer.AddNew<Item>(L"tourinfo")); });
  // Returns the id that was asked for, but the same number for every partner.
  SetAntwort(L"partysvc", L"$trv_fill_objinfo", [](const Item& request, Item& answer) {
    Y_QuendObjInfo partner(GetKid(request, L"id"));
    partner.SetNr(L"K-100");
    partner.ToExchangeItem(&answer);
  });
  services.SetModul(L"inputsvc", Technik::CreateModul());
  SetAntwort(L"casesvc", L"$get_beleg_formular_id", [](const Item&, Item& answer) {
    answer.AddItem(L"use_beleg_formular", X_Bool(false));
    answer.AddItem(L"id_beleg_formular", X_Id());
  });
  // Captures this, so the answers must not be used after the fixture is gone. An id not yet
  // recorded gets a new, empty planning through operator[] instead of an error.
  SetAntwort(L"casesvc", L"$get_belegtermine", [this](const Item& request, Item& answer) {
    const Y_BelegPlanung& planung = m_planungen[GetKid(request, L"belegid")];
    planung.GetTermine().ToExchangeItem(&answer.AddNew<Y_ExchangeItemSequence>(L"belegtermine"));
    planung.GetTourInfos().ToExchangeItem(&answer.AddNew<Item>(L"tourinfo"));
  });
  SetAntwort(L"casesvc", L"$get_belegfreiefelder", [](const Item&, Item& answer) {
    Y_FreieBoFelder().ToExchangeItem(&answer.AddNew<Y_ExchangeItemSequence>(L"belegfreiefelder"));
  });
  SetAntwort(L"casesvc", L"$get_vorgangfreiefelder", [](const Item&, Item& answer) {
    Y_FreieBoFelder().ToExchangeItem(&answer.AddNew<Y_ExchangeItemSequence>(L"vorgangfreiefelder"));
  });
}

// ---- Documents

IBeleg& TestVorgang::Neu(const Y_LStringW& className, const IBeleg* referenz) {
  std::unique_ptr<IBeleg> neu = Y_BelegFactory::CreateBelegByClassName(className);
  Verlange(neu != nullptr, className.ToUtf8());
  // Taken before the pointer is moved away below; the object itself stays where it is, so the
  // reference remains good after the insertion.
  IBeleg& beleg = *neu;
  // The counter belongs to the fixture and runs on over a reload, so numbers do not repeat: after
  // B-1 and B-2 the next is B-3.
  beleg.SetBelegNummer(Y_LStringW(L"B-" + std::to_wstring(++m_belege)));
  if (referenz) beleg.SetReferenzBelegId(referenz->GetKid());
  // Only incoming transfer documents take their defaults from the process here, and they do so
  // before they are inserted.
  if (Y_InTransferBeleg* eingang = beleg.GetInTransferBeleg())
    Verlange(eingang->UebernehmeInVorgang(vorgang), "defaults of " + className.ToUtf8());
  Verlange(vorgang->InsertBeleg(std::move(neu), true), "inserting " + className.ToUtf8());
  m_planungen[beleg.GetKid()] = beleg.GetPlanungsDaten(false);
  return beleg;
}

IBeleg& TestVorgang::Folge(const Y_LStringW& className, IBeleg& vorgaenger, const IBeleg* referenz) {
  IBeleg& beleg = Neu(className, referenz);
  Y_BelegListe geaendert;
  Verlange(beleg.UebernehmeAllePositionenAusVorgBeleg(&vorgaenger, geaendert, {}),
           "takeover into " + className.ToUtf8());
  return beleg;
}

IPositionEntry& TestVorgang::AddPosition(IBeleg& beleg, int stueck, double preis, const Y_ID& mwstKey) {
  Y_PosTab* posTab = beleg.GetPositionsDaten();
  std::unique_ptr<IPositionEntry> neu = std::make_unique<Y_FreeArtikelEntry>(Y_KidFactory::GetNewKid(), posTab);
  IPositionEntry& position = *neu;
  Y_ErrorLog log;
  bool changed = false;
  Verlange(position.SetPosTabEntryData(*Artikel::CreateDaten(Artikel::Sonderteil), log), "article data");
  // Quantity, tax and price come after the article data, so that they hold against whatever those
  // bring along. A quantity of 3 at 100.0 gives 300 net, and 357 with 19 % tax.
  position.SetStueck(stueck);
  position.SetMwst(mwstKey);
  Verlange(position.GetDaten().m_artikelPreis.ChangeVerkaufsPreisTo(Mandant, Betrag(preis), changed), "price");
  Verlange(posTab->AddTail(std::move(neu)) && beleg.AktualisiereAlles(), "adding a position");
  return position;
}

Y_KonstruktionsEntry& TestVorgang::AddKonstruktion(IBeleg& beleg, const Technik::Entwurf& entwurf, int stueck) {
  Y_PosTab* posTab = beleg.GetPositionsDaten();
  auto neu = std::make_unique<Y_KonstruktionsEntry>(Y_KidFactory::GetNewKid(), posTab);
  Y_KonstruktionsEntry& position = *neu;
  Y_ErrorLog log;
  const bool gefuellt = position.SetPosTabEntryData(*Technik::CreateDaten(entwurf, stueck), log);
  Y_Error error;
  log.ToError(error);
  // Both are checked, since errors may be in the log although the call returned true. The log is
  // turned into an error first, to have its text for the message.
  Verlange(gefuellt && log.GetNbrOfErrors() == 0, "data of a construction " + error.ToString().ToUtf8());
  Verlange(posTab->AddTail(std::move(neu)) && beleg.AktualisiereAlles(), "adding a construction");
  return position;
}

IBeleg& TestVorgang::GetBeleg(const Y_ID& kid) {
  IBeleg* beleg = vorgang->GetBeleg(kid);
  Verlange(beleg, "loading a document");
  return *beleg;
}

void TestVorgang::Speichere() {
  for (IBeleg* beleg : vorgang->GetBelegIterator()) {
    // Each document is marked as changed before the single Save below. Its planning is recorded
    // again too, so that after a reload the service answers with the latest state and not with
    // that from the insertion.
    Verlange(beleg && vorgang->UpdateBeleg(beleg->GetKid(), beleg), "marking a document");
    m_planungen[beleg->GetKid()] = beleg->GetPlanungsDaten(false);
  }
  Verlange(vorgang->Save(), "saving");
}

void TestVorgang::SpeichereUndLade() {
  Speichere();
  // The id is copied now, because NeuerWorkSpace destroys the process it is read from.
  const Y_VkVorgang key(vorgang->GetKid());
  NeuerWorkSpace();
  vorgang = workSpace->Get(key);
  Verlange(vorgang, "loading the process");
}

std::string TestVorgang::GetMeldungen() const {
  std::string text;
  // The line break stands in front of each message, so the text can be appended directly and is
  // empty when nothing was reported.
  for (const Y_ErrorLogEntry& meldung : errors.messages) text += "\n" + meldung.Message.ToString().ToUtf8();
  return text;
}

void TestVorgang::Verlange(bool gelungen, const std::string& was) const {
  // A failed price reads "TestVorgang: price failed", followed by the reported messages, one to a
  // line.
  if (!gelungen) throw std::runtime_error("TestVorgang: " + was + " failed" + GetMeldungen());
}
