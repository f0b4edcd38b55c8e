// Another module has no answer just then, or another program holds a table. Nobody may take that for "there is none": a
// job is refused and succeeds later, or the user is told what he lacks.
#include "../../examples/Buero.h"
#include "../../examples/host/Artikel.h"
#include "../../examples/host/Partner.h"
#include "../../examples/host/Vorgaenge.h"
#include "lumo/boq/YLeistungsVerzeichnisImportManager.h"
#include "lumo/checkers/YBelegStammdatenRefChecker.h"
#include "lumo/checkers/YLumoSettings.h"
#include "lumo/documents/YAusgehendeBestellung.h"
#include "lumo/documents/YBelegFactory.h"
#include "lumo/documents/YHauptAuftrag.h"
#include "lumo/documents/YVerrechnungsSettings.h"
#include "lumo/entries/YArtikelEntry.h"
#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/evaluation/YPosTabAuswertungsAktualisierer.h"
#include "lumo/managers/YErfassungsManager.h"
#include "lumo/positionprice/YPositionsPreis.h"
#include "lumo/postab/YPosTabEntryFactory.h"
#include "lumo/pricebases/IPreisBasis.h"
#include "lumo/prices/YPosTabEntryPreis.h"
#include "lumo/printdata/YBelegDruckDatenErsteller.h"
#include "lumo/process/YStubErsteller.h"
#include "lumo/process/YVorgangManager.h"
#include "lumo/services/YLumoFreieFelderManager.h"
#include "lumo/subentries/YZubehoerEntry.h"
#include "lumo/takeover/YPositionsAktualisierer.h"
#include "lumo/totals/YBruttoSummenController.h"
#include "lumo/totalstable/YKundenRabattEntry.h"
#include "lumo/totalstable/YWarenGruppenRabattEntry.h"
#include "lumo/totalstable/YZuAbschlagEntry.h"
#include "lumo/transfer/YTransferDatenBasis.h"
#include "lumo/transfer/YVorgangHeaderDatenErsteller.h"
#include "platform/appfw/YMessage.h"
#include "platform/appfw/YQuendObjInfo.h"
#include "platform/calc/IVorgabeZeiten.h"
#include "platform/core/YAnswerScope.h"
#include "platform/core/YFileName.h"
#include "platform/screen/IRTFStream.h"
#include "platform/screen/YResource.h"
#include "platform/trade/IMandant.h"
#include "platform/trade/IRegionalschema.h"
#include "platform/trade/YAtGpKomponente.h"
#include "platform/trade/YAtPositionsKomponente.h"
#include "platform/trade/YGeldServer.h"
#include "platform/trade/YKalkSchema.h"
#include "platform/trade/YRabattschema.h"
#include "platform/trade/YStammdaten.h"
#include "support/LockedTable.h"
#include "support/TestGaeb.h"
#include "support/TestUebernahme.h"

namespace {
using Item = Y_ExchangeItemClass;

// Fixture for a process whose database tables can be locked and whose host services can be made to
// fail. The tests mostly prepare documents, save and load them again so that nothing needed is
// still in memory, then take the lock or break the service. They expect a refusal that changes
// nothing, lift the obstacle, and expect the same call to succeed. A wrong order spoils them: what
// was read before the lock is answered from memory and never meets it.
class Ausfall : public TestUebernahme {
 public:
  // Replaces the handler of one service by one that reports an error and returns false. That is a
  // failed call, unlike an empty answer, which means that the host was asked and has nothing to
  // say. The tests look for exactly this text in the collected errors, so keep both in step.
  void FaelltAus(const Y_LStringW& modul, const Y_LStringW& service) {
    services.Set(modul, service, [](const Item&, Y_ServiceResult&, Y_Error& error) {
      error.AddTailError(L"Keine Verbindung.");
      return false;
    });
  }
  // A template, so that each kind of creator yields a member function of the same signature. The
  // table of questions in the first test can then hold them as plain member pointers. The creator
  // knows the document by its Kid only, and finds it by visiting the process.
  template <class Ersteller>
  bool Melde(Y_Auftrag& auftrag) {
    Ersteller ersteller(auftrag.GetKid());
    return vorgang->Visit(ersteller);
  }
  // Sets the same database once more, so that master data read so far are asked for again. Call it
  // before locking a table, else the lock may go unnoticed. It also empties the collected errors,
  // so a later check sees just what came after it.
  void LiesStammdatenNeu() {  // as after the start of the program
    YSetStammdatenDatabase(stammdaten.GetDatabase());
    errors.Clear();
  }
};

// Sends three kinds of question through four stages: the service fails, answers with nothing,
// answers with one unreadable value, and answers in full. Just the last may let the update be
// built, because an update without these data would read as an order to delete them.
TEST_F(Ausfall, TheHostIsNotToldToForgetWhatItCannotSay) {
  // Both definitions must be there before the manager of the free fields is initialised. Without
  // them the question for the fields of a document would not be put as the table expects.
  for (const Y_LStringW& name : Y_String_Array{L"$get_vorgangfreiefelderdef", L"$get_belegfreiefelderdef"})
    SetAntwort(L"casesvc", name, [](const Item&, Item& answer) {
      Y_FreieFeldDefinition text;
      text.SetTyp(Y_AtFreiesFeldTyp::Text());
      Y_FreieBoFeldDef{text}.ToExchangeItem(&answer);
    });
  ASSERT_TRUE(YGetLumoFreieFelderManager().Init(workSpace.get())) << GetMeldungen();
  // One row of the table: the service that is disturbed, the creator that depends on it, the
  // complete answer and the damaged one. Both answers are handlers, so they are built anew for
  // each call.
  struct Frage {
    Y_LStringW modul, service;
    bool (Ausfall::*melde)(Y_Auftrag&);
    Antwort antwort, halbe;  // of the one a value cannot be read
  };
  const Frage fragen[] = {
      {L"casesvc", L"$get_belegtermine", &Ausfall::Melde<Y_StubErstellerBelegUpdate>,
       [](const Item&, Item& answer) {
         // An empty list is a full answer and says that there are no dates. It is the presence of
         // the item that tells this from an answer that left the question open.
         answer.AddNew<Y_ExchangeItemSequence>(L"belegtermine");
         answer.AddNew<Item>(L"tourinfo");
       },
       [](const Item&, Item& answer) {
         // The list and its entry are present, but "bald" is no date. So the creator has to check
         // the conversion of the value, too, and not just whether the item exists.
         answer.AddNew<Y_ExchangeItemSequence>(L"belegtermine")
             .AddNew<Item>(L"y_liefertermin")
             .AddItem(L"startpunkt", L"bald");
         answer.AddNew<Item>(L"tourinfo");
       }},
      {L"casesvc", L"$get_belegfreiefelder", &Ausfall::Melde<Y_StubErstellerBelegUpdateFF>,
       [](const Item&, Item& answer) { answer.AddNew<Y_ExchangeItemSequence>(L"belegfreiefelder"); },
       [](const Item&, Item& answer) {
         answer.AddNew<Y_ExchangeItemSequence>(L"belegfreiefelder").AddNew<Item>(L"feld");
       }},
      {L"partysvc", L"$trv_fill_objinfo", &Ausfall::Melde<Y_StubErstellerBelegUpdate>,
       [](const Item&, Item& answer) { Y_QuendObjInfo(Y_ID(9002)).ToExchangeItem(&answer); },
       [](const Item&, Item& answer) {
         // Starts from a valid answer and spoils a single value, so the refusal can come from
         // nothing but the unreadable owner.
         Y_QuendObjInfo(Y_ID(9002)).ToExchangeItem(&answer);
         answer.SetItem(L"ownerid", L"?");
       }}};
  for (const auto& [modul, service, melde, antwort, halbe] : fragen) {
    auto& auftrag = SpeichereUndLade(Neu<Y_Auftrag>());
    // The new partner marks the document as changed. This mark is what the failed attempts below
    // must leave in place.
    ASSERT_TRUE(auftrag.SetGpAssignment(Y_ID(9002)) && vorgang->UpdateBeleg(auftrag.GetKid(), &auftrag));
    FaelltAus(modul, service);
    EXPECT_FALSE((this->*melde)(auftrag)) << service.ToUtf8();
    SetAntwort(modul, service);  // it runs again, but does not say what it was asked for
    EXPECT_FALSE((this->*melde)(auftrag)) << service.ToUtf8();
    SetAntwort(modul, service, halbe);
    EXPECT_FALSE((this->*melde)(auftrag)) << service.ToUtf8();
    // Three attempts have failed by now. Had one of them reset the mark, the successful one at the
    // end would no longer tell the host about the new partner.
    EXPECT_TRUE(auftrag.HasGpChanged()) << "the next one has to tell it";
    SetAntwort(modul, service, antwort);
    EXPECT_TRUE((this->*melde)(auftrag)) << service.ToUtf8() << GetMeldungen();
  }
}

// Taking over dates from the order fails for three kinds of new document, and the date that each
// already has must survive. A version that empties the list before it asks would lose 1 March
// here.
TEST_F(Ausfall, ANewDocumentKeepsItsDates) {
  auto& auftrag = SpeichereUndLade(Neu<Y_Auftrag>());
  auto& schein = Neu<Y_Lieferschein>();
  auto& bestellung = Neu(L"Y_AusgehendeBestellung");
  auto& austausch = Neu(L"Y_AusgehenderAustauschBeleg");
  FaelltAus(L"casesvc", L"$get_belegtermine");
  // The cast gives the braces one common pointer type. Without it the type of the list could not
  // be deduced, as the delivery note has a class of its own.
  for (IBeleg* neu : {static_cast<IBeleg*>(&schein), &bestellung, &austausch}) {
    Y_Termin tag;
    tag.MoveStartTo(Y_Date(2027, 3, 1));
    Y_BelegTerminListe& termine = neu->GetPlanungsDaten(false).GetTermine();
    termine.SetLieferTermin(tag);
    // Emptied in every round, so that the error found below was reported by this document and not
    // by the one before.
    errors.Clear();
    EXPECT_FALSE(neu->UebernehmeTermineAusVorgBeleg(&auftrag));
    EXPECT_TRUE(errors.Has(L"Keine Verbindung."));
    EXPECT_EQ(termine.GetLieferTermin().GetStart(), Y_Date(2027, 3, 1));
  }
}

// Who clears his list of processes at night removes those that are gone.
TEST_F(Ausfall, AProcessThatIsLockedIsNotGone) {
  // Gone means two things together: nothing was found, and every question in the scope got an
  // answer. The work space is a fresh one, since the fixture's own already holds the process and
  // would find it without reading.
  const auto fehlt = [&](const Y_ID& kid) {
    IWorkSpace anderer(stammdaten.GetDatabase());
    // Has to exist before the question is put, as it can judge only what is asked during its life.
    const Y_AnswerScope antworten;
    return !anderer.Get(Y_VkVorgang(kid)) && antworten.AreComplete();
  };
  {
    // The process is not found here either, but the answer is incomplete, so the result is false.
    // After the lock it is found, which is false as well. Only the unknown Kid 5 is both not found
    // and completely answered.
    const LockedTable vorgaenge("VKVORGANG");
    EXPECT_FALSE(fehlt(vorgang->GetKid()));
  }
  EXPECT_FALSE(fehlt(vorgang->GetKid()));
  EXPECT_TRUE(fehlt(Y_ID(5)));
}

// A job at night reads no messages, only answers.
TEST_F(Ausfall, AnInvoiceLacksTheTermsOfItsCustomerOnlyWhenHeHasNone) {
  // Inserting an invoice asks the partner module for the terms of payment. The lambda makes a new
  // invoice for each attempt, because the insertion takes it over.
  const auto lege = [&] { return vorgang->InsertBeleg(Y_BelegFactory::CreateBelegByClassName(L"Y_Rechnung"), true); };
  FaelltAus(L"partysvc", L"$ZahlBedForLumo");
  EXPECT_FALSE(lege());
  EXPECT_TRUE(errors.Has(L"Keine Verbindung."));
  // Now the service runs and names no terms. That is a valid answer, so the invoice may begin
  // without them.
  SetAntwort(L"partysvc", L"$ZahlBedForLumo");
  EXPECT_TRUE(lege());
}

// Follows one failing question through insertion, reset and copy. Each must either refuse or go
// without the date, and none may mistake the failure for an order without planned dates.
TEST_F(Ausfall, PlannedDatesThatCannotBeReadAreNeitherTakenBackNorTakenOver) {
  auto& auftrag = SpeichereUndLade(Neu<Y_Auftrag>());
  // The answer depends on who is asked about: the order has a delivery date, all other documents
  // get an empty list. So a date found in another document can only have been taken from the
  // order.
  SetAntwort(L"casesvc", L"$get_belegtermine", [&](const Item& frage, Item& answer) {
    Y_BelegTerminListe termine;
    if (frage.GetItemValue(L"belegid")->GetKidValue() == auftrag.GetKid())
      termine.emplace_back(AT_BelegTermin::KapaLieferTermin).MoveStartTo(Y_Date(2027, 3, 1));
    termine.ToExchangeItem(&answer.AddNew<Y_ExchangeItemSequence>(L"belegtermine"));
    answer.AddNew<Item>(L"tourinfo");
  });
  // A predicate that is asked at each service call; true makes the call fail. In contrast to a
  // failing handler it leaves the installed answer in place, and setting it to nullptr brings that
  // answer back at once.
  const auto faelltAus = [](const auto& call) { return call.service == L"$get_belegtermine"; };
  services.fails = faelltAus;
  auto neu = Y_BelegFactory::CreateBelegByClassName(L"Y_BetriebsAuftrag");
  neu->SetReferenzBelegId(auftrag.GetKid());
  EXPECT_FALSE(vorgang->InsertBeleg(std::move(neu), true));
  errors.Clear();
  // Both calls must return false. As the first does, the second is run as well, so one line covers
  // both ways of resetting.
  EXPECT_FALSE(auftrag.ResetPlanungsTermine() || auftrag.ResetPlanungsDaten());
  EXPECT_TRUE(errors.Has(L"Keine Verbindung."));
  services.fails = nullptr;
  // The refused resets have left the date alone. A reset that cleared first and asked afterwards
  // would show an empty date here.
  EXPECT_EQ(auftrag.GetLieferTermin().GetStart(), Y_Date(2027, 3, 1));
  services.fails = faelltAus;
  auftrag.GetPlanungsDaten(true);
  const auto kopie = Y_VorgangManager::CreateBelegKopie(vorgang, &auftrag);
  services.fails = nullptr;
  // The copy was made while the question failed, so it could take no date along. Asked again for
  // its own Kid, the host answers with an empty list.
  EXPECT_EQ(kopie->GetLieferTermin().GetStart(), Y_Date()) << "nobody has planned it";
  // The same reset succeeds now and really removes the date, which shows that the refusals above
  // were due to the failing service and not to a rule against resetting.
  EXPECT_TRUE(auftrag.ResetPlanungsTermine());
  EXPECT_EQ(auftrag.GetLieferTermin().GetStart(), Y_Date());
}

// Else it would be of another day than the date until which it holds.
TEST_F(Ausfall, ADocumentKeepsItsDateWhileThoseThatFollowItCannotBeRead) {
  // A copy is changed and then saved. The rule sets the end of validity 30 days after the date of
  // the document, so changing that date must move a dependent one, and for this the planned dates
  // have to be read.
  IMandant mandant = *YGetMandantenServer().GetMandant();
  mandant.SetArbeitsWochenTage({});
  Y_TerminRegel regel;
  regel.SetAutomatisch(true);
  regel.SetAb(Y_AtBelegTerminArt::BelegDatum());
  regel.SetTage(30);
  mandant.SetGueltigkeitsRegel(regel);
  ASSERT_TRUE(YGetMandantenServer().Save(mandant, NoError()));
  auto& angebot = SpeichereUndLade(Neu<Y_Angebot>());
  const X_Date vorher = angebot.GetBelegDatum();
  // First of three obstacles: the service fails, then it sends an unreadable date, then no company
  // is set. Each has its own error, and the date of the quote must be the old one after them.
  services.fails = [&](const auto& call) { return call.service == L"$get_belegtermine"; };
  EXPECT_FALSE(angebot.ChangeBelegDatumTo({2027, 3, 1}));
  EXPECT_TRUE(errors.Has(L"Keine Verbindung."));
  services.fails = nullptr;
  errors.Clear();
  SetAntwort(L"casesvc", L"$get_belegtermine", [](const Item&, Item& answer) {
    answer.AddNew<Item>(L"tourinfo");
    answer.AddNew<Y_ExchangeItemSequence>(L"belegtermine")
        .AddNew<Item>(L"y_liefertermin")
        .AddItem(L"startpunkt", L"bald");
  });
  // The call to the host succeeds this time, but the value in it does not convert. The change is
  // refused just as if the host had been silent.
  EXPECT_FALSE(angebot.ChangeBelegDatumTo({2027, 3, 1}));
  EXPECT_TRUE(errors.Has(L"YCORE_ERR_XVALUE_FORMAT"));
  EXPECT_EQ(angebot.GetBelegDatum(), vorher);
  SetAntwort(L"casesvc", L"$get_belegtermine", [](const Item&, Item& answer) {
    answer.AddNew<Y_ExchangeItemSequence>(L"belegtermine");
    answer.AddNew<Item>(L"tourinfo");
  });
  YGetMandantenServer().SetMandant({});  // whose rule they follow
  EXPECT_FALSE(angebot.ChangeBelegDatumTo({2027, 3, 1}));
  EXPECT_TRUE(errors.Has(L"ERF_ERR_MANDANT_ACCESS"));
  EXPECT_EQ(angebot.GetBelegDatum(), vorher);
  YGetMandantenServer().SetMandant(Stammdaten::Mandant);
  EXPECT_TRUE(angebot.ChangeBelegDatumTo({2027, 3, 1}));
  // 1 March plus 30 days is 31 March. This shows that the accepted change has moved the date until
  // which the quote holds along with its own.
  EXPECT_EQ(angebot.GetPlanungsDaten(false).GetTermine().GetGueltigkeitsTermin().GetStart(), Y_Date(2027, 3, 31));
}

// A repair may go on without the table, an export may not. The repair counts what it could not
// check as a warning and keeps the group; the export would pass on data without it and therefore
// fails.
TEST_F(Ausfall, ARepairKeepsTheGroupsOfALockedTableAndAnExportWaitsForIt) {
  auto& auftrag = Neu<Y_Auftrag>();
  AddPosition(auftrag, 1, 100).SetWarenGruppe(Stammdaten::Fenster);
  Item item(L"vorgang");
  // Uses a new log and a new checker for each run, so the number of warnings belongs to that run
  // alone. The visit itself has to succeed even when something could not be checked.
  const auto repariere = [&] {
    Y_ErrorLogList logs;
    Y_BelegStammdatenRefChecker reparatur(logs);
    EXPECT_TRUE(auftrag.Visit(reparatur));
    return logs.GetNbrOfWarnings();
  };
  const auto benenne = [&] {  // for the company that the process moves to
    Item header(L"lumo_header");
    return Y_VorgangHeaderDatenErsteller(vorgang, header, nullptr).DoWork();
  };
  {
    LiesStammdatenNeu();
    const LockedTable gruppen(YGetWarenGruppenServer().GetQueryName().ToUtf8());
    EXPECT_EQ(repariere(), 1) << "what could not be checked";
    EXPECT_EQ(Pos(auftrag).GetWarenGruppe(), Stammdaten::Fenster);
    // Both exports are run, since the second is evaluated when the first has returned false, and
    // both have to refuse.
    EXPECT_FALSE(vorgang->ToExchangeItem(&item) || benenne());
    EXPECT_FALSE(errors.IsEmpty());
  }
  // No warning remains once the table can be read, so the group was valid all along. A repair that
  // removed it during the lock would have destroyed good data.
  EXPECT_EQ(repariere(), 0);
  EXPECT_TRUE(vorgang->ToExchangeItem(&item) && benenne()) << GetMeldungen();
}

// The first invoice has a discount on the goods of a deleted group, and the order that cannot be read has the goods.
TEST_F(Ausfall, ARepairKeepsADiscountWhoseGoodsAreInALockedOrder) {
  constexpr Y_ID geloescht{99};
  auto& neuer = Neu<Y_Auftrag>();
  // The discount has to be calculated by groups of goods, else the line for the deleted group
  // below would have no effect on the total.
  ASSERT_TRUE(neuer.ChangeKdRabBerechnungsArtTo(Y_AtKdRabBerechnungsArt::WarenGruppenRabatt(), nullptr));
  AddPosition(neuer, 1, 500);
  AddPosition(neuer, 1, 1000).SetWarenGruppe(geloescht);
  // The order is worth 500 plus 1000 less 10 %, which makes 1400. Only the second position belongs
  // to the group of the discount, and the first invoice does not take that position.
  AddZeile<Y_WarenGruppenRabattEntry>(neuer, [&](auto& rabatt) {
    rabatt.SetBezWarenGruppen(Y_Kid_Set(Y_Kid_Array{geloescht}));
    return rabatt.SetZuschlagProzentTo(-10);
  });
  auto& neue = Neu<Y_TeilRechnung>(&neuer);
  SetzeFort(neue);
  Nimm(neue, Pos(neuer), 1, &IPositionEntry::GetAnRechnungUebergebbareStk);
  const auto auftrag = Merke(neuer);
  IBeleg& erste = SpeichereUndLade(neue);
  {
    // The checker finds no goods of this group in the invoice itself and cannot look into the
    // order. It must keep the discount, report the error, and still finish its visit.
    const LockedTable belege("VKVORGANGBELEG");
    Y_ErrorLogList logs;
    Y_BelegStammdatenRefChecker reparatur(logs);
    EXPECT_TRUE(erste.Visit(reparatur));
  }
  EXPECT_FALSE(errors.IsEmpty());
  errors.Clear();
  auto& schluss = Neu<Y_SchlussRechnung>(&*auftrag);
  SetzeFort(schluss);
  NimmAlles(schluss, *auftrag);
  // The final invoice comes to the 1400 of the whole order less the 500 of the first invoice. That
  // leaves 900, with the discount of 100 given once.
  EXPECT_EQ(schluss.GetBelegNettoSumme(Mandant), Betrag(900));
}

// For good: who enters the next line tomorrow books it there, and finds its text, too. The process may begin then as
// well.
TEST_F(Ausfall, AnInvoiceBegunWhileMasterDataAreLockedHasTheDefaultsOfItsProcess) {
  // One table at a time is locked, so each default is missed on its own: revenue account, cost
  // centre, text form of the positions and text form of the document.
  for (const Y_LStringW& tabelle :
       {YGetErloesKontenServer().GetQueryName(), YGetFIBUKostenStelleServer().GetQueryName(),
        YGetStdPosTextSchemaServer().GetQueryName(), YGetStdBelegTextSchemaServer().GetQueryName()}) {
    LiesStammdatenNeu();
    const LockedTable gesperrt(tabelle.ToUtf8());
    Y_Error error;  // it may take a moment until somebody asks again: then he hears it here only
    ASSERT_TRUE(vorgang->SetGpData(CreatePartnerDaten(Kunde, L"K-100", Stammdaten::Inland), error));
    auto& rechnung = Neu<Y_Rechnung>();
    AddPosition(rechnung, 1, 100);
    AddBetragsZeile<Y_ZuAbschlagEntry>(rechnung, 50);
    // The failure may show up in either place, depending on who asked first. At least one of the
    // two must have it; an invoice without defaults and without any message would be the worst
    // case.
    EXPECT_FALSE(errors.IsEmpty() && error.IsEmpty());
    const auto zeile = std::ranges::find_if(*rechnung.GetSummenDaten(), &ISumTabEntry::IsZuAbschlagEntry);
    const Y_ZuAbschlagEntry& zuschlag = *(*zeile)->GetZuAbschlagEntry();
    // These checks run while the table is still locked. So the invoice must already hold its
    // defaults, for its position and for the surcharge line alike, and not wait for a later
    // reading.
    EXPECT_TRUE(rechnung.HasPosTextSchema() && rechnung.HasBelegTextSchema());
    EXPECT_EQ(Pos(rechnung).GetErloeskonto(), Stammdaten::ErloesInland);
    EXPECT_EQ(Pos(rechnung).GetFibuKostenStelle(), Stammdaten::Verwaltung);
    EXPECT_EQ(zuschlag.GetErloesKontoID(), Stammdaten::ErloesInland);
    EXPECT_EQ(zuschlag.GetFibuKostenStelleID(), Stammdaten::Verwaltung);
  }
  errors.Clear();
}

// Else it would be a text of its own from then on, and go on naming the old size.
TEST_F(Ausfall, AWindowEnteredWhileItsTextFormIsLockedIsDescribedByThatLater) {
  // Reads the long text as one line with blanks between its parts, so two windows can be compared
  // by a plain string.
  const auto lies = [&](const IPositionEntry& fenster) {
    IRTFStream text;
    fenster.GetLangText(text, Mandant);
    return text.GetText(L" ");
  };
  auto& angebot = Neu<Y_Angebot>();
  // The first window is entered while the form can be read, and gives the text that the second
  // must have in the end. An empty one would let the comparison succeed for no reason.
  const Y_LStringW erwartet = lies(AddKonstruktion(angebot));
  ASSERT_FALSE(erwartet.IsEmpty());
  LiesStammdatenNeu();
  // Held in an optional, so that the lock can be released in the middle of the test while the
  // window entered under it lives on.
  std::optional<LockedTable> gesperrt(YGetStdPosTextSchemaServer().GetQueryName().ToUtf8());
  const IPositionEntry& fenster = AddKonstruktion(angebot);
  EXPECT_TRUE(errors.Has(L"ERF_ERR_POSTEXTSCHEMA_MISSING"));
  gesperrt.reset();
  LiesStammdatenNeu();
  EXPECT_EQ(lies(fenster), erwartet);
  // It is not enough that the words agree: the window must still be bound to the form. A text of
  // its own would stay as it is when the window changes later.
  EXPECT_TRUE(fenster.GetTextBasis().IstFormular() && errors.IsEmpty());
}

// Ten per cent are agreed for the group on the next day.
TEST_F(Ausfall, AnArticleEnteredWhileTheDiscountGroupsAreLockedIsInItsGroup) {
  auto& auftrag = Neu<Y_Auftrag>();
  const auto preis = AddPosition(auftrag, 1, 100).CreatePreisBearbeiter(Mandant, 0);
  LiesStammdatenNeu();
  std::optional<LockedTable> gesperrt(YGetRabattGruppenServer().GetQueryName().ToUtf8());
  bool changed = false;
  // The change has to succeed although the group cannot be looked up. What counts is that the
  // position remembers the Kid of the group, which the discount below is matched with.
  ASSERT_TRUE(preis->ChangeRabattProzentExternTo(Stammdaten::RabattGruppe, changed));
  gesperrt.reset();
  errors.Clear();
  Y_Rabattschema schema;
  schema.AddEintrag(Y_Rabatteintrag::FuerRabattGruppe(Stammdaten::RabattGruppe, L"BESCHLAG", -10));
  ASSERT_TRUE(auftrag.ChangeRabattSchemaTo(schema, {}, nullptr));
  // The position costs 100, and the schema grants 10 % to this group, hence 90. Had the group been
  // dropped during the lock, the total would still be 100.
  EXPECT_EQ(auftrag.GetBelegNettoSumme(Mandant), Betrag(90));
}

// A module that fills in no marks is nothing to wait for: measures, files and exports were refused for good.
TEST_F(Ausfall, AHostWithoutMarksForItsFormsWorksWithTheTextsOfItsMasterData) {
  FaelltAus(L"inputsvc", L"$fill_textmarken_baum");
  auto& angebot = Neu<Y_Angebot>();
  auto& fenster = dynamic_cast<Y_KonstruktionsEntry&>(AddKonstruktion(angebot));
  // The failure is reported once, and the window gets a text entered by hand in place of one from
  // the form. After that nothing may depend on the missing marks.
  EXPECT_TRUE(errors.Has(L"Keine Verbindung.") && fenster.GetTextBasis().IstHandeingabe());
  errors.Clear();
  Y_ErrorLog log;
  Y_PosTabAuswertungsAktualisierer technik(Y_AuswertungsVisitorBasis::RenewAllMode(), nullptr);
  // A new measure and a full renewal, both with the service still failing. The errors were emptied
  // before, so the export below also proves that none of these steps complained again.
  EXPECT_TRUE(technik.DoWork(&fenster, 1500, 1000, log) && angebot.AktualisiereAlles());
  Item daten(L"vorgang");
  EXPECT_TRUE(vorgang->ToExchangeItem(&daten) && errors.IsEmpty()) << GetMeldungen();
}

// The new lines of the totals lack their texts for the moment, and count all the same: an invoice asked for 0.00.
TEST_F(Ausfall, WhatIsOrderedOrBilledWhileTheLanguagesAreLockedIsInAllSums) {
  auto& auftrag = Neu<Y_Auftrag>();
  AddPosition(auftrag, 1, 1000);
  auto& rechnung = Neu<Y_Rechnung>();
  LiesStammdatenNeu();
  std::optional<LockedTable> sprachen(YGetSpracheServer().GetQueryName().ToUtf8());
  NimmAlles(rechnung, auftrag);
  // 1000 plus 19 % VAT is 1190. The sum must be complete although the totals lines were made while
  // their texts could not be read; the missing text is reported as an error of its own.
  EXPECT_EQ(rechnung.GetBelegSumme(Mandant), Betrag(1190));
  EXPECT_TRUE(errors.Has(L"BELEGDRUCKTEXT_NICHT_VERFUEGBAR")) << GetMeldungen();
  EXPECT_TRUE(auftrag.ChangeMwstKeyTo(Stammdaten::Mwst7, nullptr)) << GetMeldungen();
  // Forcing the total to 1000 needs an additional line with a name, so it is refused during the
  // lock. The total therefore stays at 1000 plus 7 %, which is 1070.
  EXPECT_FALSE(Y_BruttoSummenController(Mandant, auftrag.GetSummenDaten()).ChangeBruttoSummeTo(Betrag(1000)))
      << "its line would have no name";
  EXPECT_EQ(auftrag.GetBelegSumme(Mandant), Betrag(1070));
  sprachen.reset();
  LiesStammdatenNeu();
  // The language is deleted, no longer locked. That is a definite answer, so the total may now be
  // changed without a name for the new line.
  ASSERT_TRUE(YGetSpracheServer().Delete(Stammdaten::Deutsch, NoError()));
  EXPECT_TRUE(Y_BruttoSummenController(Mandant, auftrag.GetSummenDaten()).ChangeBruttoSummeTo(Betrag(1000)))
      << "a language that is gone keeps nobody from it";
}

// "of which with tax code <no entry>" stood on the paper for good.
TEST_F(Ausfall, TheTotalsNameTheirVatKeysAndGroupsAsSoonAsThoseCanBeRead) {
  // The texts of the totals come from the German resource, so it has to be loaded before they are
  // compared.
  ASSERT_TRUE(YGetResource()->Load(Y_FileName(L"res", true), L"de", NoError()));
  // Builds one line per entry of the totals from its short and its long text. The order's lines
  // were made before the lock and serve as the pattern for those of the invoice.
  const auto worte = [](const IBeleg& beleg) {
    const Y_AnswerScope job;  // asks at once, as above
    std::string worte;
    for (const ISumTabEntry* zeile : *beleg.GetSummenDaten()) {
      IRTFStream text;
      EXPECT_TRUE(zeile->GetLangText(text, Mandant));
      worte += zeile->GetKurzBez().ToUtf8() + ": " + text.GetText(L" ").ToUtf8() + "\n";
    }
    return worte;
  };
  for (const Y_LStringW& tabelle :
       {YGetMWSTKeySystemServer().GetQueryName(), YGetWarenGruppenServer().GetQueryName()}) {
    auto& auftrag = Neu<Y_Auftrag>();
    AddPosition(auftrag, 1, 1000);
    auto& rechnung = Neu<Y_Rechnung>();
    LiesStammdatenNeu();
    {
      // The lock covers just the transfer in which the lines of the invoice are made. The names
      // are compared after its end, so they must be looked up again and not be kept as missing.
      const LockedTable gesperrt(tabelle.ToUtf8());
      NimmAlles(rechnung, auftrag);
    }
    EXPECT_EQ(worte(rechnung), worte(auftrag));
  }
}

// Letters abroad would lack it, and e-invoices be refused.
TEST_F(Ausfall, AnAddressKeepsItsCountryWhileTheCountriesCannotBeRead) {
  auto daten = CreatePartnerDaten(Kunde, L"K-100", Stammdaten::Inland);
  daten.GetItemClass(L"anschrift")->SetItem(L"land_iso", Y_LStringW(L"AT"));
  // The host repeats the same partner data, extended by an empty list of contacts. So the renewal
  // of the order works on the same address as the direct assignment to the process.
  SetAntwort(L"partysvc", L"$KundeForLumo", [&](const Item&, Item& answer) {
    for (const auto& item : daten) answer.AddItem(item->CreateCopy());
    answer.AddNew<Y_ExchangeItemSequence>(L"itkontaktliste");
  });
  auto& auftrag = Neu<Y_Auftrag>();
  LiesStammdatenNeu();
  // The locked round comes first and the free one second, with the same objects. That way the
  // second also proves that the refused attempt left nothing behind that would hinder a later one.
  for (const bool gesperrt : {true, false}) {
    const Y_AnswerScope job;  // asks at once, as above
    std::optional<LockedTable> laender;
    if (gesperrt) laender.emplace(YGetLandServer().GetQueryName().ToUtf8());
    Y_Error error;
    // Three ways lead to an address: assigning the partner, renewing the document and importing a
    // building site. Each must refuse while the country cannot be looked up, for none of them
    // could tell an unknown country from an unread one.
    EXPECT_EQ(vorgang->SetGpData(daten, error), !gesperrt);
    EXPECT_EQ(error.IsEmpty(), !gesperrt);
    EXPECT_EQ(auftrag.AktualisiereGpDaten({Y_AtGpKomponente::Anschrift().Get()}, nullptr), !gesperrt);
    Y_Anschrift baustelle;  // of a received order
    EXPECT_EQ(Y_TransferDatenBasis::ImportiereAnschrift(baustelle, daten.GetItem(L"anschrift"), error), !gesperrt);
  }
  // Checked after both rounds, for the process and for the order: the country of the host's answer
  // has arrived in both.
  EXPECT_EQ(vorgang->GetAnschrift().GetLandIso2Key(), L"AT");
  EXPECT_EQ(auftrag.GetAnschrift().GetLandIso2Key(), L"AT");
  errors.Clear();
}

// 10 % on handles, which the renewal took away for good.
TEST_F(Ausfall, APartnerKeepsHisConditionsWhileTheyCannotBeRead) {
  // Removes the answers of the fixture and registers the modules of the example host instead. They
  // read the same master data, so the lock also hits the module that is asked, and not only the
  // document.
  Y_DynamicForeignServiceRegistry::GetInstance().Clear();
  Artikel::Register();
  Technik::Register();
  Partner::Register();
  Vorgaenge::Register();
  ASSERT_TRUE(vorgang->SetGpData(*Partner::CreateDaten(Partner::Hofmann), NoError()));
  auto& angebot = Neu<Y_Angebot>();
  auto griff = Y_PosTabEntryFactory::CreateArtikelEntry(angebot.GetPositionsDaten());
  Y_ErrorLog log;
  ASSERT_TRUE(griff->SetPosTabEntryData(*Artikel::CreateDaten(Artikel::Griff), log) &&
              angebot.GetPositionsDaten()->AddTail(std::move(griff)) && angebot.AktualisiereAlles());
  LiesStammdatenNeu();
  for (const bool gesperrt : {true, false}) {
    const Y_AnswerScope job;  // asks at once, as above
    std::optional<LockedTable> rabatte;
    if (gesperrt) rabatte.emplace(YGetRabattSchemaServer().GetQueryName().ToUtf8());
    // Under the lock the partner module can describe the customer only without his discounts. It
    // returns no data at all then, and the renewal that depends on them is refused.
    EXPECT_EQ(!Partner::CreateDaten(Partner::Hofmann), gesperrt);
    EXPECT_EQ(angebot.AktualisiereGpDaten({Y_AtGpKomponente::Kondition().Get()}, nullptr), !gesperrt) << GetMeldungen();
    // The handle costs 12.50, less 10 % makes 11.25. The sum is the same in both rounds: the
    // refused renewal must not take the discount away, and the successful one must bring the same
    // one again.
    EXPECT_EQ(angebot.GetBelegPositionsSumme(Mandant), Betrag(11.25));
  }
}

// Its units would seem deleted, and the next save would make that final.
TEST_F(Ausfall, ADocumentWhoseUnitsAreLockedIsReadByTheNextWhoAsks) {
  auto& neuer = Neu<Y_Auftrag>();
  AddKonstruktion(neuer);
  // Keeps hold of the order across saving and loading, so that it can be asked for again after the
  // failed attempt.
  const auto auftrag = Merke(neuer);
  const Y_ID kid = neuer.GetKid();
  const Y_LStringW masse = Pos(neuer).GetVermassungsDescription();
  SpeichereUndLade();
  LiesStammdatenNeu();
  {
    const LockedTable einheiten(YGetEinheitenServer().GetQueryName().ToUtf8());
    // The document is not handed out at all while its units are missing. Half a document could be
    // changed and saved.
    EXPECT_FALSE(vorgang->GetBeleg(kid));
    EXPECT_TRUE(errors.Has(L"ERF_ERR_BELEG_OHNE_STAMMDATEN")) << GetMeldungen();
  }
  const Y_AnswerScope job;  // asks at once; outside of jobs there is a pause as long as the last attempt took
  // The measures are those from before saving, so the failed reading has not been remembered as
  // the state of the order. Saving afterwards then writes complete data.
  EXPECT_EQ(Pos(*auftrag).GetVermassungsDescription(), masse);
  Speichere();
}

// Taking back a deletion means reading the invoice again. If that fails, the deletion stays
// pending in full, with a single message, and can be taken back later.
TEST_F(Ausfall, ADeletionIsTakenBackAsAWholeOrStaysToBeSaved) {
  const auto auftrag = Merke(Neu<Y_Auftrag>());
  AddPosition(*auftrag, 2, 100);
  const Y_ID rechnung = Folge<Y_Rechnung>(*auftrag).GetKid();
  SpeichereUndLade();
  ASSERT_TRUE(vorgang->DeleteBeleg(rechnung));
  {
    const LockedTable belege("VKVORGANGBELEG");
    errors.Clear();
    EXPECT_FALSE(vorgang->RejectChangesBelege());
    EXPECT_EQ(errors.messages.size(), 1u) << GetMeldungen();
  }
  // The invoice still counts as deleted after the refusal. So saving now would carry out the
  // deletion, and repeating the call can undo it.
  EXPECT_FALSE(vorgang->GetBeleg(rechnung));
  EXPECT_TRUE(vorgang->RejectChangesBelege() && vorgang->GetBeleg(rechnung)) << GetMeldungen();
  // The restored invoice has both pieces of the order again, so none is left to hand over. Two
  // would mean that the order and its invoice contradict each other.
  EXPECT_EQ(auftrag->GetUebergebbarePosStkZahl(), 0);
}

// Two invoices bill one piece each of the same order. Deleting one gives its piece back, which
// touches the order and what the other has taken, so all must be readable first.
TEST_F(Ausfall, AnInvoiceIsDeletedAsAWholeOrStaysAsItIs) {
  const auto auftrag = Merke(Neu<Y_Auftrag>());
  AddPosition(*auftrag, 2, 100);
  const auto rechnung = Merke(Neu<Y_Rechnung>());
  Nimm(*rechnung, Pos(*auftrag), 1);
  auto& teil = Neu<Y_TeilRechnung>(&*auftrag);
  SetzeFort(teil);
  Nimm(teil, Pos(*auftrag), 1);
  SpeichereUndLade();
  // These two checks also read the order and the invoice into memory before the lock. The refusal
  // below then comes from the other invoice alone.
  EXPECT_EQ(auftrag->GetUebergebbarePosStkZahl(), 0);  // both are read, but not the other invoice
  EXPECT_EQ(rechnung->GetBelegSumme(Mandant), Betrag(119));
  {
    const LockedTable belege("VKVORGANGBELEG");
    EXPECT_FALSE(vorgang->DeleteBeleg(Y_ID(rechnung->GetKid())));
  }
  // Still 100 plus 19 %: the refused deletion has not taken the position out of the invoice. After
  // the successful one the order has exactly one piece to give, as the other invoice keeps the
  // second.
  EXPECT_EQ(rechnung->GetBelegSumme(Mandant), Betrag(119));
  EXPECT_TRUE(vorgang->DeleteBeleg(Y_ID(rechnung->GetKid()))) << GetMeldungen();
  EXPECT_EQ(auftrag->GetUebergebbarePosStkZahl(), 1);
  errors.Clear();
}

// It charges freight, and whether that was to make the quote round is of no matter any more. It stayed, with the
// freight alone.
TEST_F(Ausfall, AnInvoiceIsDeletedAlsoWhenTheQuoteBehindItsOrderCannotBeRead) {
  auto& angebot = Neu<Y_Angebot>();
  AddPosition(angebot, 2, 100);
  AddBetragsZeile<Y_ZuAbschlagEntry>(angebot, 30);
  const auto auftrag = Merke(FolgeMitSummen<Y_Auftrag>(angebot));
  const auto rechnung = Merke(FolgeMitSummen<Y_Rechnung>(*auftrag));
  SpeichereUndLade();
  // Two pieces at 100 and 30 freight make 230, both in the order and in the invoice, together 460.
  // Calculating the sums loads these two, so under the lock just the quote is out of reach.
  ASSERT_EQ(rechnung->GetBelegNettoSumme(Mandant) + auftrag->GetBelegNettoSumme(Mandant), Betrag(460));
  {
    const LockedTable belege("VKVORGANGBELEG");
    EXPECT_TRUE(vorgang->DeleteBeleg(Y_ID(rechnung->GetKid()))) << GetMeldungen();
  }
  // The quote and the order remain. With both pieces available again in the order, the invoice has
  // been removed completely and not merely emptied.
  EXPECT_EQ(vorgang->GetCountBelege(), 2);
  EXPECT_EQ(auftrag->GetUebergebbarePosStkZahl(), 2);
  errors.Clear();
}

// A final invoice finds the 30 % by the chain. If that ended at the deleted one, it would ask for them again.
TEST_F(Ausfall, AnEmptyDownPaymentIsDeletedOnlyWhenTheOneBehindItCanBeRead) {
  const auto auftrag = Merke(Neu<Y_Auftrag>());
  AddPosition(*auftrag, 4, 300);
  const Y_ID leerer = NeuerAbschlag(*auftrag).GetKid();
  FordereProzent(NeuerAbschlag(*auftrag), 30);
  SpeichereUndLade();
  // Reads the empty down payment before the lock, so that the refusal concerns the other one in
  // the chain.
  ASSERT_TRUE(vorgang->GetBeleg(leerer));
  {
    const LockedTable belege("VKVORGANGBELEG");
    EXPECT_FALSE(vorgang->DeleteBeleg(leerer));
  }
  EXPECT_TRUE(vorgang->GetBeleg(leerer) && vorgang->DeleteBeleg(leerer)) << GetMeldungen();
  auto& schluss = Neu<Y_SchlussRechnung>(&*auftrag);
  SetzeFort(schluss);
  Nimm(schluss, Pos(*auftrag), 4);
  // Four pieces at 300 are 1200, with 19 % VAT 1428. The down payment has asked for 30 % of this,
  // 428.40, so 999.60 remain. A broken chain would bring the full 1428.
  EXPECT_EQ(schluss.GetBelegSumme(Mandant), Betrag(999.60));
  errors.Clear();
}

// The delivery note is in memory, but its order is needed as well and cannot be read without the
// units. The user must hear of the missing master data; that the order was deleted would send him
// the wrong way.
TEST_F(Ausfall, AnOrderThatCannotBeReadIsNotCalledDeleted) {
  auto& auftrag = Neu<Y_Auftrag>();
  AddKonstruktion(auftrag);
  const auto lieferschein = Merke(Folge<Y_Lieferschein>(auftrag, &auftrag));
  const auto rechnung = Merke(Neu<Y_Rechnung>());
  SpeichereUndLade();
  Y_BelegListe geaendert;
  const auto berechne = [&] { return rechnung->UebernehmeAllePositionenAusVorgBeleg(&*lieferschein, geaendert, {}); };
  // Besides checking the start, this loads the lines of both documents while everything can still
  // be read.
  ASSERT_TRUE(lieferschein->GetCountPositionen() == 1 && rechnung->GetCountPositionen() == 0);
  LiesStammdatenNeu();
  {
    const LockedTable einheiten(YGetEinheitenServer().GetQueryName().ToUtf8());
    EXPECT_FALSE(berechne());
    EXPECT_TRUE(errors.Has(L"ERF_ERR_BELEG_OHNE_STAMMDATEN")) << GetMeldungen();
    EXPECT_FALSE(errors.Has(L"ERR_LUMO_VORGAENGERBELEG_GELOESCHT"));
  }
  // A new scope for answers, so the order is asked for at once and the earlier failure does not
  // hold up this attempt.
  const Y_AnswerScope naechsterAuftrag;
  EXPECT_TRUE(berechne()) << GetMeldungen();
}

// The opposite of a refusal: renewal and billing need nothing new from the units, since the handle
// already carries its measures. They must go on and come to the same total.
TEST_F(Ausfall, AWindowWithAHandleIsRenewedAndBilledWhileTheUnitsAreLocked) {
  services.SetModul(L"stocksvc", Artikel::CreateModul());
  auto& auftrag = Neu<Y_Auftrag>();
  auto& fenster = AddPosition(auftrag, 2, 100);
  auto griff = Y_PosTabEntryFactory::CreateZubehoerEntry(&fenster);
  Y_ErrorLog log;
  ASSERT_TRUE(griff->SetPosTabEntryData(*Artikel::CreateDaten(Artikel::Griff), log) &&
              fenster.AppendZubehoer(std::move(griff)) && auftrag.AktualisiereAlles());
  const Y_Currency summe = auftrag.GetBelegNettoSumme(Mandant);
  auto& rechnung = Neu<Y_Rechnung>();
  LiesStammdatenNeu();
  const LockedTable einheiten(YGetEinheitenServer().GetQueryName().ToUtf8());
  EXPECT_TRUE(auftrag.AktualisiereAuswertung(nullptr) && auftrag.AktualisiereAlles()) << GetMeldungen();
  EXPECT_EQ(auftrag.GetBelegNettoSumme(Mandant), summe);
  Nimm(rechnung, fenster, 2);
  EXPECT_EQ(rechnung.GetBelegNettoSumme(Mandant), summe);
  // The copy in the invoice has to name the same measures as the original. It is made during the
  // lock, so the unit must come from the handle itself.
  const IPosTabEntry& kopie = *Pos(rechnung).GetZubehoerListe()->pElement(0);
  EXPECT_EQ(kopie.GetVermassungsDescription(), fenster.GetZubehoerListe()->pElement(0)->GetVermassungsDescription());
}

// Covers two kinds of backup, one of the lines alone and one of the whole document. Neither may
// touch the present lines before everything that it puts back has been read.
TEST_F(Ausfall, WhatHasABackupStaysAsItIsUntilItCanGoBack) {
  auto& angebot = Neu<Y_Angebot>();
  AddPosition(angebot, 2, 100);
  Y_PosTabBackup zeilen;
  zeilen.Backup(angebot.GetPositionsDaten());
  ASSERT_TRUE(angebot.Backup());
  AddPosition(angebot, 1, 50);
  {
    LiesStammdatenNeu();
    const LockedTable einheiten(YGetEinheitenServer().GetQueryName().ToUtf8());
    // Reports no result, so the number of pieces per line is checked instead. The lines are 2 and
    // 1, as the second was added after the backup; an empty list would be the damage feared here.
    zeilen.Restore(angebot.GetPositionsDaten());
    EXPECT_EQ(StueckZahlen(angebot), std::vector({2, 1}));
    EXPECT_FALSE(angebot.Restore());
    EXPECT_EQ(StueckZahlen(angebot), std::vector({2, 1}));
  }
  const Y_AnswerScope job;  // asks at once, as above
  zeilen.Restore(angebot.GetPositionsDaten());
  EXPECT_EQ(StueckZahlen(angebot), std::vector({2})) << GetMeldungen();
  // The restored table has one line again, so a second is added anew. Otherwise the restoring of
  // the document would have nothing to undo.
  AddPosition(angebot, 1, 50);
  EXPECT_TRUE(angebot.Restore()) << GetMeldungen();
  EXPECT_EQ(StueckZahlen(angebot), std::vector({2}));
}

// Locks the table of standard times and that of the cost centres in turn. The new evaluation needs
// both, and with one missing it would count some work as free; so it is refused and 371.11 stays.
TEST_F(Ausfall, TheWorkOfAWindowCostsNoLessWhileItsWorkplacesCannotBeRead) {
  auto& angebot = Neu<Y_Angebot>();
  AddKonstruktion(angebot, {.typ = Technik::Fenster});
  Y_AuswertungsWechselSettings wechsel;
  wechsel.SetWithKonstruktionen(true);
  for (const Y_LStringW& tabelle :
       Y_String_Array{YGetVorgabeZeitenServer().GetQueryName(), YGetKostenStellenServer().GetQueryName()}) {
    LiesStammdatenNeu();
    const LockedTable gesperrte(tabelle.ToUtf8());
    EXPECT_FALSE(angebot.ChangeBelegAuswertungTo(wechsel, nullptr)) << tabelle.ToUtf8();
    EXPECT_EQ(angebot.GetBelegPositionsSumme(Mandant), Betrag(371.11));
  }
  const Y_AnswerScope job;  // asks at once, as above
  EXPECT_TRUE(angebot.ChangeBelegAuswertungTo(wechsel, nullptr)) << GetMeldungen();
  EXPECT_EQ(angebot.GetBelegPositionsSumme(Mandant), Betrag(371.11));
}

TEST_F(Ausfall, WhatIsInstallationStaysSoWhileTheCostCentresCannotBeRead) {
  auto& angebot = Neu<Y_Angebot>();
  AddKonstruktion(angebot, {.typ = Technik::Festfeld});
  // The labour costs of installation within the first position. This share is watched because the
  // cost centres decide what belongs to it.
  const auto lohn = [&] {
    return Pos(angebot).GetArtikelPreis().GetPreisBasis()->GetKosten(Y_Kosten::LohnKosten, Y_KostenAnteil::Montage);
  };
  const Y_KalkSchema schema = angebot.GetKalkulationsSchema();
  const Y_Currency vorher = lohn();
  // Were it zero from the start, the comparisons below would hold even if the rates got lost.
  ASSERT_NE(vorher, Y_Currency());
  LiesStammdatenNeu();
  {
    const LockedTable gesperrte(YGetKostenStellenServer().GetQueryName().ToUtf8());
    EXPECT_FALSE(angebot.ChangeKalkulationsSchemaTo(schema, nullptr)) << "which would be new, but for these rates";
    EXPECT_EQ(lohn(), vorher) << "also in the copy of a line, which is calculated, too";
  }
  const Y_AnswerScope job;  // asks at once, as above
  EXPECT_TRUE(angebot.ChangeKalkulationsSchemaTo(schema, nullptr)) << GetMeldungen();
  EXPECT_EQ(lohn(), vorher);
}

// Printing needs more than the invoice itself. An order that cannot be read stops it, while one
// that was deleted does not, and the reason given must keep the two apart.
TEST_F(Ausfall, AnInvoiceIsNotPrintedWithoutItsOrder) {
  auto& auftrag = Neu<Y_Auftrag>();
  AddPosition(auftrag, 2, 100);
  const auto rechnung = Merke(Folge<Y_Rechnung>(auftrag, &auftrag));
  const Y_ID order = auftrag.GetKid();
  SpeichereUndLade();
  const auto drucke = [&] {
    Y_BelegDruckDatenErsteller druck(workSpace.get(), nullptr);
    return druck.DoWork(&*rechnung, Gp, {}, Y_AtLangtextExportFormat::String(), Y_AtPictureExportFormat::Binaer());
  };
  // Loads the lines of the invoice first, so that under the lock it is the order alone that is
  // missing.
  rechnung->GetPositionsDaten();
  {
    const LockedTable belege("VKVORGANGBELEG");
    EXPECT_FALSE(drucke());
    Y_Error grund;
    EXPECT_FALSE(vorgang->GetIntactBeleg(order, grund));
    EXPECT_EQ(grund.ErrorItemListe().front().GetKey(), L"YSTORE_ERR_LOCKED") << "not that it is gone";
  }
  EXPECT_TRUE(drucke()) << GetMeldungen();
  ASSERT_TRUE(vorgang->DeleteBeleg(order));
  EXPECT_TRUE(drucke()) << "what was deleted is not missing" << GetMeldungen();
}

// Her quote is open, and the state of the other user cannot be read now: her new order is not lost with the attempt.
TEST_F(Ausfall, WhoCannotTakeOverWhatAnotherUserSavedStillHasHisOwnChanges) {
  auto& angebot = Neu<Y_Angebot>();
  Speichere();
  IWorkSpace seiner(stammdaten.GetDatabase()), neuer(stammdaten.GetDatabase());
  // One work space saves the process as the other user would, and only then the third reads the
  // new state. In the reverse order the state offered for reloading would be the old one.
  ASSERT_TRUE(seiner.Get(Y_VkVorgang(vorgang->GetKid()))->Save());
  const Y_VkVorgang* const stand = neuer.Get(Y_VkVorgang(vorgang->GetKid()));
  // Exists in memory only, as it has not been saved. If the reload threw away the present
  // documents before reading the new ones, this order could not be brought back.
  const Y_ID auftrag = Neu<Y_Auftrag>().GetKid();
  {
    const LockedTable belege("VKVORGANGBELEG");
    EXPECT_FALSE(vorgang->ReloadByObject(stand, {}));
  }
  EXPECT_TRUE(vorgang->GetBeleg(auftrag) && vorgang->GetBeleg(angebot.GetKid()));
  // The second attempt takes over the other state, naming the new order. That saving succeeds
  // afterwards shows that the process now stands on the state of the other user.
  EXPECT_TRUE(vorgang->ReloadByObject(stand, Y_Kid_Set(std::array{auftrag})) && vorgang->Save()) << GetMeldungen();
}

// 300.00 off two windows. The invoice of the first has given them, so they must not go into the prices of the order.
TEST_F(Ausfall, ADiscountStaysALineWhileTheInvoiceThatMayHaveGivenItCannotBeRead) {
  auto& bestellt = Neu<Y_Auftrag>();
  for (const double preis : {1000.0, 2000.0}) AddPosition(bestellt, 1, preis).SetKundenRabattFaehig(true);
  AddBetragsZeile<Y_KundenRabattEntry>(bestellt, -300);
  auto& erste = Neu<Y_TeilRechnung>(&bestellt);
  SetzeFort(erste);
  Nimm(erste, Pos(bestellt, 0), 1);
  const auto auftrag = Merke(bestellt);
  SpeichereUndLade();
  auftrag->GetPositionsDaten();
  Y_VerrechnungsSettings inDiePreise;
  inDiePreise.SetPercentageMode();
  for (const bool gesperrt : {true, false}) {
    std::optional<LockedTable> belege;
    if (gesperrt) belege.emplace("VKVORGANGBELEG");
    // Refused in both rounds, for different reasons with the same message: first nobody can tell
    // whether the invoice has given the discount, then it is known that it has.
    EXPECT_FALSE(auftrag->VerrechneKundenRabatt(inDiePreise, nullptr));
    EXPECT_TRUE(errors.Has(L"ERF_ERR_KUNDENRABATT_BLEIBT_ZEILE")) << GetMeldungen();
    // The window that is not yet billed keeps its price of 2000. Moving the 300 into the prices
    // would grant it a second time after the first invoice.
    EXPECT_EQ(Pos(*auftrag, 1).GetAuszuweisendenGesamtPreis(Mandant), Betrag(2000));
    errors.Clear();
  }
}

// Nothing was rounded, so nobody asks what it has billed.
TEST_F(Ausfall, AWindowIsBilledWithoutAWordWhileAnotherInvoiceCannotBeRead) {
  auto& bestellt = Neu<Y_Auftrag>();
  AddPosition(bestellt, 2, 100);
  Nimm(Neu<Y_Rechnung>(), Pos(bestellt), 1);
  const auto auftrag = Merke(bestellt);
  SpeichereUndLade();
  // Brings the order into memory. The invoice of the first piece is not loaded, and the second
  // invoice must not need it.
  auftrag->GetPositionsDaten();
  auto& zweite = Neu<Y_Rechnung>();
  const LockedTable belege("VKVORGANGBELEG");
  Nimm(zweite, Pos(*auftrag), 1);
  EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();
}

// The freight of an invoice is refunded once. To know whether an earlier credit note has done so,
// that one must be read; while it cannot be, the second neither refunds the freight nor decides
// against it.
TEST_F(Ausfall, ACreditNoteWaitsForTheOneThatMayHaveRefundedTheFreight) {
  auto& bestellt = Neu<Y_Auftrag>();
  AddPosition(bestellt, 2, 100);
  AddBetragsZeile<Y_ZuAbschlagEntry>(bestellt, 50);
  const auto rechnung = Merke(Folge<Y_Rechnung>(bestellt, &bestellt));
  ASSERT_TRUE(rechnung->UebernehmeZuAbschlagAusVorgBeleg(&bestellt));
  auto& erste = Neu<Y_Gutschrift>(&*rechnung);
  Nimm(erste, Pos(*rechnung), 1, &IPositionEntry::GetGutschreibbareStk);
  ASSERT_TRUE(erste.UebernehmeZuAbschlagAusVorgBeleg(&*rechnung));
  // One window at 100 and the freight of 50. The second credit note gets the other window at 100
  // and must end without the freight, which is the sum at the end of the test.
  ASSERT_EQ(erste.GetBelegNettoSumme(Mandant), Betrag(150));
  const auto zweite = Merke(Neu<Y_Gutschrift>(&*rechnung));
  Nimm(*zweite, Pos(*rechnung), 1, &IPositionEntry::GetGutschreibbareStk);
  SpeichereUndLade();
  // Both sides of the transfer are loaded here, so that only the first credit note is hidden by
  // the lock.
  rechnung->GetPositionsDaten();
  zweite->GetPositionsDaten();
  {
    const LockedTable belege("VKVORGANGBELEG");
    EXPECT_FALSE(zweite->UebernehmeZuAbschlagAusVorgBeleg(&*rechnung));
  }
  EXPECT_TRUE(zweite->UebernehmeZuAbschlagAusVorgBeleg(&*rechnung)) << GetMeldungen();
  EXPECT_EQ(zweite->GetBelegNettoSumme(Mandant), Betrag(100));
}

// The order is discounted by groups of goods, where a discount for the customer does not count.
TEST_F(Ausfall, AnInvoiceKeepsItsOwnDiscountWhileThoseOfItsOrderCannotBeTaken) {
  const auto auftrag = Merke(Neu<Y_Auftrag>());
  AddPosition(*auftrag, 2, 100);
  AddBetragsZeile<Y_ZuAbschlagEntry>(*auftrag, 50);
  ASSERT_TRUE(auftrag->ChangeKdRabBerechnungsArtTo(Y_AtKdRabBerechnungsArt::WarenGruppenRabatt(), nullptr));
  auto& erste = Neu<Y_Rechnung>();
  Nimm(erste, Pos(*auftrag), 1);
  ASSERT_TRUE(erste.UebernehmeZuAbschlagAusVorgBeleg(&*auftrag));
  const auto zweite = Merke(Neu<Y_Rechnung>());
  Nimm(*zweite, Pos(*auftrag), 1);
  AddZeile<Y_KundenRabattEntry>(*zweite, [](auto& zeile) { return zeile.SetZuschlagProzentTo(-10); });
  // One window at 100 less the invoice's own 10 %. Taking over the lines of the order would
  // replace this discount, so it may go only when the others are sure to come.
  ASSERT_EQ(zweite->GetBelegNettoSumme(Mandant), Betrag(90));
  SpeichereUndLade();
  auftrag->GetPositionsDaten();
  zweite->GetPositionsDaten();
  {
    const LockedTable belege("VKVORGANGBELEG");
    EXPECT_FALSE(zweite->UebernehmeZuAbschlagAusVorgBeleg(&*auftrag));
  }
  // Calculates the totals anew after the lock. A discount that the failed transfer had half
  // removed would show now as a sum other than 90.
  EXPECT_TRUE(zweite->AktualisiereSummenDaten()) << GetMeldungen();
  EXPECT_EQ(zweite->GetBelegNettoSumme(Mandant), Betrag(90));
}

// The window of the first quote has its discount in the price, and gets none of the second. Nobody can tell about the
// third, so the order keeps its own totals, in which all may get one.
TEST_F(Ausfall, AnOrderTakesDiscountsWithTheWindowsThatTheyAreFor) {
  Y_VerrechnungsSettings inDiePreise;
  inDiePreise.SetPercentageMode();
  const auto auftrag = Merke(Neu<Y_Auftrag>());
  std::vector<Y_ID> angebote;
  for (const int rabatt : {10, 10, 0}) {
    auto& angebot = Neu<Y_Angebot>();
    AddPosition(angebot, 1, 1000).SetKundenRabattFaehig(true);
    if (rabatt) AddProzentZeile<Y_KundenRabattEntry>(angebot, -rabatt);
    // Only the first quote moves its 10 % into the price, which is then 900. The second keeps its
    // discount as a line, and the third has none.
    if (angebote.empty()) {
      ASSERT_TRUE(angebot.VerrechneKundenRabatt(inDiePreise, nullptr));
    }
    Nimm(*auftrag, Pos(angebot), 1);
    angebote.push_back(angebot.GetKid());
  }
  SpeichereUndLade();
  auftrag->GetPositionsDaten();
  // Two of the three quotes are loaded, so the third is the one that cannot be judged under the
  // lock.
  for (const int i : {0, 1}) GetBeleg(angebote[i]).GetPositionsDaten();
  for (const bool gesperrt : {true, false}) {
    std::optional<LockedTable> belege;
    if (gesperrt) belege.emplace("VKVORGANGBELEG");
    EXPECT_EQ(auftrag->UebernehmeZuAbschlagAusVorgBeleg(&GetBeleg(angebote[1])), !gesperrt) << GetMeldungen();
    // The first window may still get a discount as long as the transfer has failed, and no longer
    // when it has succeeded. The mark has to change together with the totals: without them it
    // would change for nothing.
    EXPECT_EQ(Pos(*auftrag).IsKundenRabattFaehig(), gesperrt);
  }
  // The first window comes at 900 and gets no more; the other two cost 1000 each and get 10 % off
  // in the order. With the discount on all three the sum would be 2610.
  EXPECT_EQ(auftrag->GetBelegNettoSumme(Mandant), Betrag(900 + 900 + 900));
}

// Three invoices share an order of 301.00. The last one makes up for the cent; also when it gives back the window of
// another order, and at the latest with its next change if the first order cannot be read just then.
TEST_F(Ausfall, InvoicesAreAsRoundAsTheirOrder) {
  for (const bool gesperrt : {false, true}) {
    auto &bestellt = Neu<Y_Auftrag>(), &andere = Neu<Y_Auftrag>();
    AddPosition(bestellt, 3, 84.34);
    AddPosition(andere, 1, 168.50);
    // Three windows at 84.34 are 253.02, with 19 % VAT 301.09. The total is set to 301, so the
    // order carries a rounding line that the invoices have to share.
    ASSERT_TRUE(Y_BruttoSummenController(Mandant, bestellt.GetSummenDaten()).ChangeBruttoSummeTo(Betrag(301)) &&
                bestellt.AktualisiereAlles());
    std::vector<Y_ID> rechnungen;
    for (int i = 0; i < 3; ++i) {
      auto& rechnung = Neu<Y_Rechnung>();
      Nimm(rechnung, Pos(bestellt), 1);
      ASSERT_TRUE(rechnung.UebernehmeZuAbschlagAusVorgBeleg(&bestellt));
      // The last invoice also takes the window of the other order. Giving it back later must lead
      // to the same cent as if it had never been there.
      if (i == 2) Nimm(rechnung, Pos(andere), 1);
      rechnungen.push_back(rechnung.GetKid());
    }
    const auto dort = Merke(andere);
    SpeichereUndLade();
    dort->GetPositionsDaten();
    IBeleg& letzte = GetBeleg(rechnungen.back());
    // Loads what gives and what takes, but not the first order or the other two invoices. The
    // locked round therefore cannot work out the rest at this moment.
    letzte.GetPositionsDaten();
    {
      std::optional<LockedTable> belege;
      if (gesperrt) belege.emplace("VKVORGANGBELEG");
      GibAllesZurueck(letzte, *dort);
    }
    // The next change makes up for what was not possible under the lock. In the free round the
    // return of the window alone has to be enough.
    if (gesperrt) letzte.AktualisiereAlles();
    Y_Currency summe;
    for (const Y_ID& rechnung : rechnungen) summe += GetBeleg(rechnung).GetBelegSumme(Mandant);
    // A third of 301 is 100.33, and three of these make 300.99. The missing cent has to be in the
    // last invoice.
    EXPECT_EQ(summe, Betrag(301)) << gesperrt << GetMeldungen();
    errors.Clear();
  }
}

// The second invoice carries on the first and deducts it. When the first cannot be read, the
// totals must stay at their last state, without marking the document as faulty.
TEST_F(Ausfall, AnInvoiceIsNotInErrorBecauseTheOneThatItDeductsCannotBeRead) {
  auto& auftrag = Neu<Y_Auftrag>();
  AddPosition(auftrag, 2, 100);
  std::vector<Y_ID> rechnungen;
  for (int i = 0; i < 2; ++i) {
    auto& rechnung = Neu<Y_TeilRechnung>(&auftrag);
    SetzeFort(rechnung);
    Nimm(rechnung, Pos(auftrag), 1);
    rechnungen.push_back(rechnung.GetKid());
  }
  SpeichereUndLade();
  IBeleg& zweite = GetBeleg(rechnungen[1]);
  zweite.GetPositionsDaten();
  {
    const LockedTable belege("VKVORGANGBELEG");
    zweite.AktualisiereSummenDaten();
  }
  EXPECT_FALSE(zweite.HasError());
  // Both windows together are 200, less the 100 of the first invoice. A deduction that was lost
  // would bring 200 here.
  EXPECT_EQ(zweite.GetBelegNettoSumme(Mandant), Betrag(100));
}

// It would refund at today's rates, and nobody would ask for the invoice's later.
TEST_F(Ausfall, ACreditNoteDoesNotBeginWhileItsInvoiceCannotBeRead) {
  const auto rechnung = Merke(Neu<Y_Rechnung>());
  const Y_ID kid = rechnung->GetKid();
  SpeichereUndLade();
  for (const bool gesperrt : {true, false}) {
    std::optional<LockedTable> belege;
    if (gesperrt) belege.emplace("VKVORGANGBELEG");
    // Made anew in each round, since the insertion takes over the document. A refused credit note
    // is not tried a second time.
    auto gutschrift = std::make_unique<Y_Gutschrift>(Y_KidFactory::GetNewKid());
    gutschrift->SetReferenzBelegId(kid);
    EXPECT_EQ(vorgang->InsertBeleg(std::move(gutschrift), true), !gesperrt) << GetMeldungen();
  }
}

// Its 5 m would be 5 of nothing.
TEST_F(Ausfall, ATenderIsReadOnceItsUnitsCanBe) {
  const TempFolder ordner;
  Y_GaebX83ImportSettings datei;
  // A tender with a single item of 5 m. The import has to look up the unit, and that is what the
  // lock prevents.
  datei.SetDatei(ordner.Write("lv.x83", X83::Tender(X83::List(X83::Item("10", "<Qty>5</Qty><QU>m</QU>")))));
  datei.SetBelegNummer(Y_LStringW(L"LV-1"));
  LiesStammdatenNeu();
  for (const bool gesperrt : {true, false}) {
    const Y_AnswerScope job;  // asks at once, as above
    std::optional<LockedTable> einheiten;
    if (gesperrt) einheiten.emplace(YGetEinheitenServer().GetQueryName().ToUtf8());
    std::unique_ptr<IBeleg> lv;
    EXPECT_EQ(Y_LeistungsVerzeichnisImportManager(vorgang, workSpace.get(), nullptr).DoWork(lv, datei), !gesperrt);
    // A refused import hands over no document, so the caller cannot go on with half a tender.
    EXPECT_EQ(!lv, gesperrt);
  }
}

// He would be asked for prices in no currency.
TEST_F(Ausfall, ASupplierHasACurrencyAlsoWhenThoseCannotBeReadJustNow) {
  auto& bestellung = Neu<Y_AusgehendeBestellung>();
  const Item lieferant = CreatePartnerDaten(Y_ID(9100), L"L-1", Ausland);
  LiesStammdatenNeu();
  for (const bool gesperrt : {true, false}) {
    const Y_AnswerScope job;  // asks at once, as above
    std::optional<LockedTable> waehrungen;
    if (gesperrt) waehrungen.emplace(YGetWaehrungsServer().GetQueryName().ToUtf8());
    // The data of the supplier are the same in both rounds. What differs is whether his currency
    // can be looked up; without it the order refuses him.
    EXPECT_EQ(bestellung.SetEmpfaengerData(lieferant, NoError()), !gesperrt);
  }
  EXPECT_EQ(bestellung.GetEmpfaengerWaehrung()->GetIsoCode(), L"USD");
  // The currency is deleted now, not locked. This is known for certain, so the supplier is
  // accepted.
  ASSERT_TRUE(YGetWaehrungsServer().Delete(Stammdaten::Dollar, NoError()));
  EXPECT_TRUE(bestellung.SetEmpfaengerData(lieferant, NoError())) << "one that is gone keeps nobody from ordering";
}

// The supplier would not learn where to deliver.
TEST_F(Ausfall, APurchaseOrderDoesNotBeginWithoutTheAddressOfTheCompany) {
  for (const bool lesbar : {false, true}) {
    YGetMandantenServer().SetMandant(lesbar ? Stammdaten::Mandant : Y_ID());
    auto neu = Y_BelegFactory::CreateBelegByClassName(L"Y_AusgehendeBestellung");
    const IBeleg& bestellung = *neu;
    EXPECT_EQ(vorgang->InsertBeleg(std::move(neu), true), lesbar) << GetMeldungen();
    EXPECT_EQ(bestellung.GetLieferAnschrift().GetOrt(), lesbar ? L"Stuttgart" : L"");
  }
}

// The invoice was made from the delivery note, while the order stands behind it. Giving the pieces
// back to the order must also free the delivery note, so nothing is given back until that can be
// read.
TEST_F(Ausfall, AnInvoiceGivesBackNothingWhileADeliveryNoteWouldStayBilled) {
  auto& bestellt = Neu<Y_Auftrag>();
  AddPosition(bestellt, 2, 100);
  const auto lieferung = Merke(Folge<Y_Lieferschein>(bestellt, &bestellt));
  const auto auftrag = Merke(bestellt);
  const auto rechnung = Merke(Folge<Y_Rechnung>(*lieferung, &bestellt));
  SpeichereUndLade();
  // Compares the lines and at the same time loads order and invoice, leaving the delivery note to
  // the lock.
  EXPECT_EQ(StueckZahlen(*auftrag), StueckZahlen(*rechnung));
  Y_BelegListe geaendert;
  {
    const LockedTable belege("VKVORGANGBELEG");
    EXPECT_FALSE(rechnung->ReUebergebeAllePositionenAnVorgBeleg(&*auftrag, geaendert));
  }
  ASSERT_TRUE(rechnung->ReUebergebeAllePositionenAnVorgBeleg(&*auftrag, geaendert)) << GetMeldungen();
  // A new invoice from the delivery note finds both pieces again, 2 at 100. Had only the order
  // been freed, the note would have nothing left to bill.
  EXPECT_EQ(Folge<Y_Rechnung>(*lieferung).GetBelegNettoSumme(Mandant), Betrag(200));
}

// The copy of a call-off names the same windows, and needs two more of the main order.
TEST_F(Ausfall, AMainOrderGivesNoWindowTwiceWhileAnOrderCannotBeRead) {
  auto& vorlage = Neu<Y_HauptAuftrag>();
  AddPosition(vorlage, 4, 100);
  auto& abruf = Neu<Y_Auftrag>();
  Nimm(abruf, Pos(vorlage), 2);
  auto neu = Y_VorgangManager::CreateTeilAuftragsKopie(vorgang, &abruf);
  neu->SetBelegNummer(Y_LStringW(L"B-3"));
  const auto kopie = Merke(*neu);
  const auto haupt = Merke(vorlage);
  ASSERT_TRUE(vorgang->InsertBeleg(std::move(neu), true));
  SpeichereUndLade();
  // The main order has 4 windows, 2 of them taken by the call-off, which leaves the 2 that the
  // copy names. This also loads both documents before the lock.
  EXPECT_EQ(Pos(*haupt).GetUebergebbareStk().Anzahl(), Pos(*kopie).GetStueck());
  Y_BelegListe geaendert;
  for (const bool gesperrt : {true, false}) {
    std::optional<LockedTable> belege;
    if (gesperrt) belege.emplace("VKVORGANGBELEG");
    EXPECT_EQ(haupt->SynchePositionenMitFolgeBeleg(&*kopie, geaendert, false), !gesperrt) << GetMeldungen();
    // After the refusal the 2 are still available. After the success there are none, as 4 less 2
    // for each call-off is 0.
    EXPECT_EQ(Pos(*haupt).GetUebergebbareStk().Anzahl(), gesperrt ? 2 : 0);
  }
}

// The change of partner has to reach every document of the process. While one cannot be read it is
// refused, or the process would belong to one customer and its invoice to another.
TEST_F(Ausfall, AProcessMovesToAnotherPartnerWithAllItsDocuments) {
  auto& bestellt = Neu<Y_Auftrag>();
  AddPosition(bestellt, 2, 100);
  const auto auftrag = Merke(bestellt);
  const auto rechnung = Merke(Folge<Y_Rechnung>(bestellt, &bestellt));
  SpeichereUndLade();
  SetAntwort(L"partysvc", L"$KundeForLumo");
  const Y_ID neuer(9002);
  {
    const LockedTable belege("VKVORGANGBELEG");
    EXPECT_FALSE(vorgang->ChangeGpAssignmentTo(neuer, {}, nullptr));
  }
  ASSERT_TRUE(vorgang->ChangeGpAssignmentTo(neuer, {}, nullptr)) << GetMeldungen();
  EXPECT_TRUE(auftrag->GetGpId() == X_Id(neuer) && rechnung->GetGpId() == X_Id(neuer));
}

// The insect screen has followed the new width, 80.00 for 110.00, and nobody can be asked for the old price any more.
TEST_F(Ausfall, AWindowThatCannotBeMeasuredAnewKeepsThePriceOfItsScreen) {
  services.SetModul(L"stocksvc", Artikel::CreateModul());
  auto& angebot = Neu<Y_Angebot>();
  auto& fenster = AddKonstruktion(angebot, {.breite = 1200, .hoehe = 1000});
  auto gitter = std::make_unique<Y_ZubehoerEntry>(Y_KidFactory::GetNewKid(), &fenster);
  Y_ErrorLog log;
  ASSERT_TRUE(gitter->SetPosTabEntryData(*Artikel::CreateDaten(Artikel::Insektenschutz), log) &&
              fenster.AppendZubehoer(std::move(gitter)) && angebot.AktualisiereAlles());
  const Y_Currency vorher = angebot.GetBelegSumme(Mandant);
  bool gemessen = false;
  // Lets one more question be answered in each round until the measuring succeeds. In this way
  // each question that the window puts is once the one at which the answers stop.
  for (int antworten = 0; !gemessen; ++antworten) {
    // The counter starts at zero in each round, because the lambda is made anew. With antworten at
    // 2, the first two questions pass and the third fails, as do all after it.
    services.fails = [&, fragen = 0](const auto&) mutable { return ++fragen > antworten; };
    gemessen = Y_PosTabAuswertungsAktualisierer(Y_AuswertungsVisitorBasis::RenewAllMode(), nullptr)
                   .DoWork(&fenster, 1000.0, X_Double(), log);
    services.fails = nullptr;
    ASSERT_TRUE(angebot.AktualisiereAlles());
    // The total is unchanged exactly when the measuring has failed. The answers are restored
    // before the renewal, so a screen that had already followed the new width would show its new
    // price here.
    EXPECT_EQ(angebot.GetBelegSumme(Mandant) == vorher, !gemessen) << antworten;
  }
}

// The article module is asked for the price of the first one, and its window is on the screen.
TEST_F(Ausfall, InsectScreensMayGoWhileTheyFollowTheWidthOfTheirWindow) {
  services.SetModul(L"stocksvc", Artikel::CreateModul());
  auto& fenster = AddKonstruktion(Neu<Y_Angebot>(), {});
  Y_ErrorLog log;
  for (int i = 0; i < 2; ++i) {
    auto gitter = std::make_unique<Y_ZubehoerEntry>(Y_KidFactory::GetNewKid(), &fenster);
    ASSERT_TRUE(gitter->SetPosTabEntryData(*Artikel::CreateDaten(Artikel::Insektenschutz), log) &&
                fenster.AppendZubehoer(std::move(gitter)));
  }
  // Used to act during a question, not to let it fail: it returns false, so the normal answer
  // follows. The list of accessories is emptied while the window is still working through it.
  services.fails = [&](const auto&) {
    fenster.RemoveAllZubehoerEintraege();
    return false;
  };
  // The update has to notice that the screens are gone and finish without them. None of them may
  // come back by being written into the list again.
  EXPECT_TRUE(fenster.UpdateKonstruktionsDaten(1, true, true, Technik::CreateDaten({.breite = 1500}).get(), log));
  EXPECT_TRUE(fenster.GetZubehoerListe()->IsEmpty());
}

// The discount line is moved into the prices while the price of the screen is being asked for. So
// positions and totals change under the evaluation that is running, and both must come to an end.
TEST_F(Ausfall, ADiscountMayGoIntoThePricesWhileTheyAreLookedUp) {
  services.SetModul(L"stocksvc", Artikel::CreateModul());
  auto& angebot = Neu<Y_Angebot>();
  auto& fenster = AddKonstruktion(angebot, {});
  auto gitter = std::make_unique<Y_ZubehoerEntry>(Y_KidFactory::GetNewKid(), &fenster);
  Y_ErrorLog log;
  ASSERT_TRUE(gitter->SetPosTabEntryData(*Artikel::CreateDaten(Artikel::Insektenschutz), log) &&
              fenster.AppendZubehoer(std::move(gitter)));
  AddProzentZeile<Y_KundenRabattEntry>(angebot, -10);
  Y_VerrechnungsSettings prozent;
  prozent.SetPercentageMode();
  bool verrechnet = false;
  services.fails = [&](const auto& frage) {
    // Done at the first question for a price only. The flag is set before the discount is moved,
    // so further questions that this causes do not start it again.
    if (frage.service == L"$preistab_preis" && !std::exchange(verrechnet, true)) {
      EXPECT_TRUE(angebot.VerrechneKundenRabatt(prozent, nullptr));
    }
    return false;
  };
  // The flag is checked, too: without a question for a price the test would have tried nothing.
  EXPECT_TRUE(angebot.AktualisiereAuswertung(nullptr) && verrechnet);
}

// The list of invoice recipients is replaced while the header is being built from it. The header
// has to keep to the partners that it began with.
TEST_F(Ausfall, ThePartnersOfAProcessMayChangeWhileItsHeaderAsksForThem) {
  Y_GpToGpRelationList empfaenger, andere;
  Y_GpToGpRelation einer;
  // Builds two lists with nothing in common, 9002 and 9003 against 9012 and 9013, so each question
  // shows which list it came from.
  for (const int gp : {9002, 9003}) {
    einer.SetGp(Y_ID(gp));
    empfaenger.AddTail(einer);
    einer.SetGp(Y_ID(gp + 10));
    andere.AddTail(einer);
  }
  vorgang->SetRechnungsEmpfaenger(empfaenger);
  std::vector<Y_ID> gefragte;
  services.fails = [&](const TestServices::Call& call) {
    // Notes the partner before the list is exchanged, and then lets the question fail. The
    // exchange happens at each question.
    gefragte.push_back(YItemClass(call.request.get())->GetItemValue(L"id")->GetKidValue());
    vorgang->SetRechnungsEmpfaenger(andere);
    return true;
  };
  Item header(L"lumo_header");
  EXPECT_FALSE(Y_VorgangHeaderDatenErsteller(vorgang, header, nullptr).DoWork());
  // Both partners of the first list are asked for, in their order, and none of the second. So the
  // first failure does not end the round, although the result as a whole is false.
  EXPECT_EQ(gefragte, std::vector({Y_ID(9002), Y_ID(9003)}));
}

// A changed price makes the window ask the user about its accessories, and during this question
// the window itself is deleted. The price change has to survive that it returns to a window no
// longer in the list.
TEST_F(Ausfall, AWindowMayGoWhileItAsksWhetherItsAccessoriesFollowANewPrice) {
  auto& angebot = Neu<Y_Angebot>();
  auto& fenster = AddKonstruktion(angebot, {});
  AddPosition(angebot, 1, 100);
  Y_ErrorLog log;
  auto griff = std::make_unique<Y_ZubehoerEntry>(Y_KidFactory::GetNewKid(), &fenster);
  ASSERT_TRUE(griff->SetPosTabEntryData(*Artikel::CreateDaten(Artikel::Schlossgriff), log) &&
              fenster.AppendZubehoer(std::move(griff)));
  int fragen = 0;
  angebot.GetPositionsDaten()->SetMessageOutput([&](Y_Message& frage) {
    ++fragen;
    frage.SetAntwort(Y_Message::AntwortJa);
    // The window is the first line, so it removes itself from the document here. The answer yes is
    // set all the same, so the path on which the accessories follow is the one that is tried.
    return angebot.GetPositionsDaten()->RemoveAt(Y_ListPos(0));
  });
  bool changed = false;
  EXPECT_TRUE(fenster.CreatePositionsPreisBearbeiter(Mandant, Y_PositionsPreis::Default())
                  ->ChangeEinzelPreisTo(Betrag(777), changed, false));
  EXPECT_EQ(fragen, 1);
  EXPECT_TRUE(angebot.AktualisiereAlles());
  // Only the other position is left, at 100. Neither the new price of 777 nor the handle may still
  // be counted.
  EXPECT_EQ(angebot.GetBelegNettoSumme(Mandant), Betrag(100));
}

// He opens its dialog, and chooses the handle a moment later.
TEST_F(Ausfall, AnAccessoryBegunWhileTheUnitsAreLockedCostsWhatItsArticleSays) {
  auto& angebot = Neu<Y_Angebot>();
  auto& fenster = AddKonstruktion(angebot);
  const Y_Currency vorher = angebot.GetBelegNettoSumme(Mandant);
  LiesStammdatenNeu();
  // Just the creation of the empty accessory falls under the lock. The article is assigned
  // afterwards, and must then look up the unit that was missing at the beginning.
  std::optional<LockedTable> einheiten(YGetEinheitenServer().GetQueryName().ToUtf8());
  auto griff = Y_PosTabEntryFactory::CreateZubehoerEntry(&fenster);
  einheiten.reset();
  LiesStammdatenNeu();
  Y_ErrorLog log;
  ASSERT_TRUE(griff->SetPosTabEntryData(*Artikel::CreateDaten(Artikel::Griff), log) &&
              fenster.AppendZubehoer(std::move(griff)) && angebot.AktualisiereAlles());
  // The difference to the window alone is the price of the handle. Without a unit the price would
  // have nothing to refer to.
  EXPECT_EQ(angebot.GetBelegNettoSumme(Mandant) - vorher, Betrag(12.50));
}

// Carrying on a down payment needs its order. The helper reports the failure as an exception, so
// an example that uses it stops there and does not go on with an empty document.
TEST_F(Ausfall, ADownPaymentWaitsForItsOrder) {
  const auto auftrag = Merke(Neu<Y_Auftrag>());
  AddPosition(*auftrag, 1, 100);
  const auto abschlag = Merke(Neu<Y_AbschlagsZahlung>(&*auftrag));
  SpeichereUndLade();
  abschlag->GetPositionsDaten();
  for (const bool gesperrt : {true, false}) {
    std::optional<LockedTable> belege;
    if (gesperrt) belege.emplace("VKVORGANGBELEG");
    // A new helper in each round, while the down payment stays the same. The second call must find
    // it as if the first had not taken place.
    Buero buero(*vorgang);
    if (gesperrt) EXPECT_THROW(buero.SetzeFort(*abschlag), std::runtime_error);
    else buero.SetzeFort(*abschlag);
  }
}

// Its windows have come by then. The second try would find none, and refund 200.00.
TEST_F(Ausfall, ACreditNoteWithoutItsDiscountBeginsAnew) {
  auto& bestellt = Neu<Y_Auftrag>();
  AddPosition(bestellt, 2, 100);
  AddBetragsZeile<Y_ZuAbschlagEntry>(bestellt, -20);
  const auto rechnung = Merke(FolgeMitSummen<Y_Rechnung>(bestellt, &bestellt));
  const auto gutschrift = Merke(Neu<Y_Gutschrift>(&*rechnung));
  SpeichereUndLade();
  rechnung->GetPositionsDaten();
  gutschrift->GetPositionsDaten();
  for (const bool gesperrt : {true, false}) {
    std::optional<LockedTable> belege;
    if (gesperrt) belege.emplace("VKVORGANGBELEG");
    Buero buero(*vorgang);
    // The windows could be taken over, but the discount cannot be checked, so the whole step
    // throws. It must leave the credit note in a state from which the next round can start.
    if (gesperrt) EXPECT_THROW(buero.Uebernimm(*gutschrift, *rechnung), std::runtime_error);
    else buero.Uebernimm(*gutschrift, *rechnung);
  }
  // Two windows at 100 less the discount of 20 from the invoice. Both parts have to arrive with
  // the second attempt.
  EXPECT_EQ(gutschrift->GetBelegNettoSumme(Mandant), Betrag(180));
}

// The price table and the text of a shutter are asked for while lines change. The step succeeds without them.
TEST_F(Ausfall, TheUserLearnsWhichLineLacksItsPriceOrItsShutter) {
  // Has to live until the end of the test, since the handler installed below refers to it and
  // passes most questions on to it.
  const auto technik = Technik::CreateModul();
  services.SetModul(L"stocksvc", Artikel::CreateModul());
  auto& angebot = Neu<Y_Angebot>();
  Y_PosTab* const posTab = angebot.GetPositionsDaten();
  FaelltAus(L"stocksvc", L"$preistab_preis");
  Y_ErrorLog log;
  bool cancelled = false;
  // The window is created although its price is not known. The failure must not stay silent, so
  // the test asks for the message right after it.
  auto fenster = Y_ErfassungsManager(workSpace.get()).CreateKonstruktion(posTab, Technik::Fenster, log, cancelled);
  ASSERT_TRUE(fenster && posTab->AddTail(std::move(fenster)));
  EXPECT_TRUE(errors.Has(L"Keine Verbindung.")) << GetMeldungen();
  // Takes the failing handler away again, so that the windows below are made with their prices.
  services.Set(L"stocksvc", L"$preistab_preis", nullptr);

  auto &quelle = AddKonstruktion(angebot, {.breite = 1500, .hoehe = 1500, .mitRollladen = true}),
       &ziel = AddKonstruktion(angebot, {.mitRollladen = true});
  errors.Clear();
  services.Set(L"inputsvc", L"$fill_textmarken_baum",
               [&, texte = 0](const Item& request, Y_ServiceResult& result, Y_Error& error) mutable {
                 // Only the second request for text marks fails; all others go to the real module.
                 // The text of the window thus succeeds, and the one of the shutter is missing.
                 if (++texte != 2)  // the first is that of the window
                   return technik->ProcessService(L"$fill_textmarken_baum", request, nullptr, nullptr, result, error);
                 error.AddTailError(L"Keine Verbindung.");
                 return false;
               });
  Y_String_Set komponenten;
  // Just the technical data are taken over from the larger window. This is enough to renew the
  // target together with its shutter.
  komponenten.Add(Y_AtPositionsKomponente::TechnikDaten().Get());
  Y_PositionsAktualisierer aktualisierer;
  // The takeover counts as done even without the text of the shutter. That is why the error has to
  // reach the user by another way than the result.
  EXPECT_TRUE(aktualisierer.DoWork(&quelle, &ziel, Y_PosUpdateSettings(komponenten)));
  EXPECT_TRUE(errors.Has(L"Keine Verbindung.")) << GetMeldungen();
}
}  // namespace
