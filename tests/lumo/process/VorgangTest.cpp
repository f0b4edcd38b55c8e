// What a process tells the host about itself, and the lists that it is made of.
#include "lumo/checkers/YLumoSettings.h"
#include "lumo/documents/YAngebot.h"
#include "lumo/documents/YAuftrag.h"
#include "lumo/documents/YAusgehenderAustauschBeleg.h"
#include "lumo/documents/YBelegFactory.h"
#include "lumo/documents/YBelegListe.h"
#include "lumo/documents/YBetriebsAuftrag.h"
#include "lumo/documents/YEingehendeBestellung.h"
#include "lumo/documents/YHauptAuftrag.h"
#include "lumo/documents/YLieferschein.h"
#include "lumo/documents/YRechnung.h"
#include "lumo/documents/YTeilRechnung.h"
#include "lumo/postab/YPosTabEntryDaten.h"
#include "lumo/postab/YVKVorgangFactory.h"
#include "lumo/process/YBaunummer.h"
#include "lumo/process/YStubErsteller.h"
#include "lumo/process/YVorgangManager.h"
#include "lumo/services/YLumoFreieFelderManager.h"
#include "lumo/status/YPosTabEntryArt.h"
#include "lumo/subentries/YPositionsListe.h"
#include "platform/appfw/YFieldContainer.h"
#include "support/Buchpruefung.h"
#include "support/TestVorgang.h"

namespace {
using Item = Y_ExchangeItemClass;

// gtest builds the fixture anew for each test, so a test finds only those documents in vorgang
// that it has added itself, and the counts below rely on that.
class Vorgang : public testing::Test, public TestVorgang {
 protected:
  // A test that provokes a message on purpose has to check it and clear errors before it ends.
  // Whatever is left over fails the test here, with the messages in its output.
  void TearDown() override { EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen(); }
  // Goes one back from the end of the sequence, so there must be at least one stub. The result
  // refers to an item inside the exchange data and is to be used only as long as that exists.
  static const Item& LetzterBeleg(const Y_StubErsteller& ersteller) {
    return *(*std::prev(ersteller.GetExchangeData()->GetItemSequence(L"belegstubs")->end()))->GetExchangeItemClass();
  }
};

TEST_F(Vorgang, FillsPrintMarksOfItsOwnAndOfItsParts) {
  Y_Anschrift baustelle;
  baustelle.SetOrt(L"Blaubeuren");
  // Delivery address and invoice recipient get another town than the process's own address, which
  // stays Ulm. A mark that is answered from the wrong address then shows.
  vorgang->SetLieferAnschrift(baustelle);
  Y_GpToGpRelation zentrale;
  zentrale.SetRelationType(Y_AtGpToGpRelationType::RechnungsEmpfaenger());
  zentrale.SetGpAnschrift(baustelle);
  Y_GpToGpRelationList empfaenger;
  empfaenger.AddTail(zentrale);
  vorgang->SetRechnungsEmpfaenger(empfaenger);

  // The marks are asked of a document that comes from the store, so the addresses set above have
  // to survive the saving as well.
  const auto& angebot = SpeichereUndLade(Neu<Y_Angebot>());
  const std::pair<Y_LStringW, Y_LStringW> marken[] = {
      {L"VORGANG_NUMMER", L"V-1"},
      {L"KUNDEN_NUMMER", L"K-100"},
      {L"GPX_NP_ANSCHRIFT\\ORT", L"Ulm"},
      {L"GPX_NP_LIEFERANSCHRIFT\\ORT", L"Blaubeuren"},
      {L"GPX_NP_RELATED_GPS\\" + Y_AtGpToGpRelationType::RechnungsEmpfaenger().Get() + L"_ORT", L"Blaubeuren"},
      {L"GPX_NP_UNBEKANNT\\ORT", L"?"}};
  for (const auto& [marke, wert] : marken) {
    const Y_LStringW key = L"NP_VORGANG\\" + marke;
    Y_FieldContainerItem item(key);
    // A refused mark counts as "?", which keeps it apart from one that is filled with an empty
    // text. The last row expects just that refusal, and for the other rows a refusal is a
    // mismatch.
    EXPECT_EQ(angebot.FillFieldContainer(key, item, nullptr) ? item.GetValue().ToString() : Y_LStringW(L"?"), wert);
  }
}

TEST_F(Vorgang, FreeFieldsComeFromTheHostAndGoBackWithTheUsersChange) {
  Y_FreieFeldDefinition text;
  text.SetTyp(Y_AtFreiesFeldTyp::Text());
  // Counts the questions for values only; those for the definitions go to the other answer and are
  // not counted.
  int fragen = 0;
  for (const Y_LStringW& name : Y_String_Array{L"vorgangfreiefelder", L"belegfreiefelder"}) {
    SetAntwort(L"casesvc", L"$get_" + name + L"def",
               [&](const Item&, Item& answer) { Y_FreieBoFeldDef{text, text}.ToExchangeItem(&answer); });
    // The name is copied into the answer, since the loop's reference is gone when the host is
    // asked later. Field 0 gets that name as its value, so a text tells whether it was fetched for
    // the process or for a document.
    SetAntwort(L"casesvc", L"$get_" + name, [&fragen, name](const Item&, Item& answer) {
      ++fragen;
      Y_FreieBoFelder felder;
      felder.SetFreiesTextFeld(0, name);
      felder.ToExchangeItem(&answer.AddNew<Y_ExchangeItemSequence>(name));
    });
  }
  ASSERT_TRUE(YGetLumoFreieFelderManager().Init(workSpace.get()));
  // Puts a blank behind each value. A field without a value must not be visited, or the texts
  // expected below would have a second blank. The get accepts strings only.
  const auto texteVon = [](const Y_FreieBoFelder& felder) {
    std::string alle;
    felder.ForEach(
        [&](const auto&, int, const Y_DataValue& wert) { alle += std::get<X_String>(wert).GetValue().ToUtf8() + " "; });
    return alle;
  };
  const auto texte = [&](const Y_ExchangeItem* item) {
    Y_FreieBoFelder felder;
    EXPECT_TRUE(felder.FromExchangeItem(item));
    return texteVon(felder);
  };

  auto& angebot = Neu<Y_Angebot>();
  // With every service failing, field 1 is filled in before any value of the host is there. Field
  // 0 can only be filled later, when the stubs are built.
  services.fails = [](const auto&) { return true; };  // what is entered meanwhile stays
  vorgang->GetFreieFeldDaten(false).SetFreiesTextFeld(1, Y_LStringW(L"Kran"));
  angebot.GetFreieFeldDaten(false).SetFreiesTextFeld(1, Y_LStringW(L"eilig"));
  services.fails = nullptr;
  Y_StubErstellerUpdateVorgangFF desVorgangs;
  Y_StubErstellerBelegUpdateFF desBelegs(angebot.GetKid());
  // By now the services answer again, and building the stubs has to fetch the host's values and
  // lay the entered ones over them: field 0 from the host, field 1 from the user.
  ASSERT_TRUE(vorgang->Visit(desVorgangs) && vorgang->Visit(desBelegs));
  EXPECT_EQ(texte(desVorgangs.GetExchangeData()->GetItem(L"y_vkvorgang")), "vorgangfreiefelder Kran ");
  EXPECT_EQ(texte(&LetzterBeleg(desBelegs)), "belegfreiefelder eilig ");
  // One question for the process and one for the document. What has been fetched once is not asked
  // for again while the stubs are built.
  EXPECT_EQ(fragen, 2);

  // A reload takes the host's values for the entered ones, but only if it has an answer.
  const auto reload = [&] {
    return texteVon(vorgang->GetFreieFeldDaten(true)) + texteVon(angebot.GetFreieFeldDaten(true));
  };
  services.fails = [](const auto&) { return true; };
  // The failed reload must leave both fields as they were, the fetched one too.
  EXPECT_EQ(reload(), "vorgangfreiefelder Kran belegfreiefelder eilig ");
  services.fails = nullptr;
  // Now the answer replaces everything, and since it has no field 1, Kran and eilig are gone.
  EXPECT_EQ(reload(), "vorgangfreiefelder belegfreiefelder ");

  // Others are told what the host has.
  EXPECT_EQ(texte(vorgang->CreateObjInfo(Y_VkVorgang::WithFreieFelder)->GetAdditionalDataItem(L"freie_felder")),
            "vorgangfreiefelder ");
  EXPECT_EQ(texte(angebot.CreateObjInfo(Y_Beleg::MitFreienFeldern)->GetAdditionalDataItem(L"freie_felder")),
            "belegfreiefelder ");
}

TEST_F(Vorgang, ACleanUpListsEveryDocumentAndWhoseOrderItWas) {
  // The customer's own number 4711 is entered at the incoming order alone; the order that follows
  // from it has to find it there.
  auto& eingang = Neu<Y_EingehendeBestellung>();
  eingang.SetExterneBelegNr(L"4711");
  AddPosition(eingang, 1, 100);
  ASSERT_TRUE(Folge<Y_Auftrag>(eingang).AddTransferBelegNote(&eingang));
  // This quote is created and deleted at once, so that the clean-up has a document that it must
  // not list.
  ASSERT_TRUE(vorgang->DeleteBeleg(Y_ID(Neu<Y_Angebot>().GetKid())));
  SpeichereUndLade();

  vorgang->SetStubDataAffected(true);
  Y_StubErstellerVorgangBereinigen ersteller(true, Y_Kid_Array{Y_ID(99)});
  ASSERT_TRUE(vorgang->Visit(ersteller));
  const Item& daten = *ersteller.GetExchangeData();
  EXPECT_EQ(daten.GetItemValue(L"purge_vorgang")->Get<X_Bool>(), X_Bool(true));
  // The incoming order and the order made from it; the deleted quote is not among them.
  EXPECT_EQ(daten.GetItemSequence(L"belegstubs")->GetCount(), 2);
  // The last stub is that of the order, and its urbelegnr is the external number of the document
  // that it came from.
  EXPECT_EQ(LetzterBeleg(ersteller).GetItemValue(L"urbelegnr")->GetStringValue(), L"4711");
}

TEST_F(Vorgang, ProposesTheSupplierOfTheFirstPositionThatHasOne) {
  SetAntwort(L"partysvc", L"GetLieferantByDatengeber", [](const Item& request, Item& answer) {
    // Any other request gets an answer without an id. The first position has an empty m_datengeber
    // and so yields no supplier, and the search has to go on to the second.
    if (request.GetItemValue(L"id")->GetKidValue() == Stammdaten::Datengeber) answer.AddItem(L"id", Y_ID(9100));
  });
  auto& auftrag = Neu<Y_Auftrag>();
  AddPosition(auftrag, 1, 100).GetDaten().m_datengeber = {};
  AddPosition(auftrag, 1, 100).GetDaten().m_datengeber = Stammdaten::Datengeber;
  X_Id lieferant;
  ASSERT_TRUE(Y_VorgangManager::GetBelegVorbelegungLieferant(lieferant, &auftrag, NoError()));
  EXPECT_EQ(lieferant, X_Id(Y_ID(9100)));
}

TEST_F(Vorgang, TakesNoDocumentTwice) {
  auto& angebot = Neu<Y_Angebot>();
  // The copy has the same id as its original, and that is what the process refuses while the
  // original is in it.
  EXPECT_FALSE(vorgang->InsertBeleg(angebot.CreateCopy(vorgang), false));
  EXPECT_TRUE(errors.Has(L"YSTORE_ERR_EXISTS"));
  errors.Clear();
  // The id and the replacement are both taken before the deletion, so that nothing has to be read
  // from angebot afterwards.
  const Y_ID kid = angebot.GetKid();
  auto ersatz = angebot.CreateCopy(vorgang);
  // The order matters: only after the deletion is the id free for the replacement.
  EXPECT_TRUE(vorgang->DeleteBeleg(kid) && vorgang->InsertBeleg(std::move(ersatz), false));
  SpeichereUndLade();
  // The deletion of the old document must not hit the new one with the same id when both are
  // stored in one save; exactly one has to come back.
  EXPECT_TRUE(vorgang->GetCountBelege() == 1 && vorgang->GetBeleg(kid));
}

TEST_F(Vorgang, MarkingTheSourceAndWhatATakeoverNamesIsEnoughToSaveIt) {
  auto& auftrag = Neu<Y_Auftrag>();
  AddPosition(auftrag, 2, 100);
  auto& schein = Folge<Y_Lieferschein>(auftrag, &auftrag);
  Speichere();
  Y_BelegListe geaendert;
  // The takeover enters the documents that it has changed in geaendert. The source is added by
  // hand below, and AddIfNew does nothing if it is in the list already.
  ASSERT_TRUE(Neu<Y_Rechnung>().UebernehmeAllePositionenAusVorgBeleg(&schein, geaendert, {}));
  geaendert.AddIfNew(&schein);
  Y_Kid_Array kids;
  for (const IBeleg* beleg : geaendert) kids.AddTail(beleg->GetKid());
  // The ids and the documents that belong to them are handed over together, so both lists are
  // built from the same loop. The save comes after the update has gone through.
  ASSERT_TRUE(vorgang->UpdateBelege(kids, geaendert) && vorgang->Save());

  // A workspace of its own on the same database has none of the objects changed above, so it shows
  // what was really stored.
  IWorkSpace anderer(stammdaten.GetDatabase());
  const Y_VkVorgang* geladen = anderer.Get(Y_VkVorgang(vorgang->GetKid()));
  // With everything delivered and invoiced, the order and the delivery note are done, and the
  // process's first status has to say the same.
  EXPECT_TRUE((*geladen->GetStatusIterator())->IsInAktiv());
  EXPECT_TRUE(geladen->GetBeleg(auftrag.GetKid())->IsInAktiv() && geladen->GetBeleg(schein.GetKid())->IsInAktiv());
}

// Whether the host saves the process or has its workspace update it.
TEST_F(Vorgang, StoresWhatATakeoverOrAHandBackHasChangedWithoutBeingTold) {
  // The process goes on into the second round, so its check runs over the documents of the first
  // one again.
  for (const bool mitSave : {true, false}) {
    // Stores, loads into a second workspace and compares the state of each position by its index.
    // The ASSERTs leave only this lambda and not the test, so the steps after a failed check still
    // run.
    const auto pruefe = [&] {
      ASSERT_TRUE(mitSave ? vorgang->Save() : workSpace->Update(*vorgang));
      IWorkSpace anderer(stammdaten.GetDatabase());
      const Y_VkVorgang& geladen = *anderer.Get(Y_VkVorgang(vorgang->GetKid()));
      for (const IBeleg* beleg : vorgang->GetBelegIterator()) {
        const Y_PosTab &hier = *beleg->GetPositionsDaten(),
                       &dort = *geladen.GetBeleg(beleg->GetKid())->GetPositionsDaten();
        // Must hold before the loop, which uses the same index on both sides.
        ASSERT_EQ(hier.Anzahl(), dort.Anzahl());
        for (int i = 0; i < hier.Anzahl(); ++i)
          EXPECT_TRUE(*hier.pElement(i)->GetPosState() == *dort.pElement(i)->GetPosState())
              << beleg->ClassName().ToUtf8();
      }
    };
    auto& auftrag = Neu<Y_Auftrag>();
    AddPosition(auftrag, 2, 100);
    auto& schein = Folge<Y_Lieferschein>(auftrag, &auftrag);
    pruefe();
    auto& rechnung = Folge<Y_Rechnung>(schein);
    pruefe();
    Y_BelegListe geaendert;
    // The invoice was made from the delivery note but hands back to the order. Unlike in the test
    // above, geaendert is passed on to nobody: saving has to find the changed documents by itself.
    ASSERT_TRUE(rechnung.ReUebergebeAllePositionenAnVorgBeleg(&auftrag, geaendert));
    pruefe();
  }
}

TEST_F(Vorgang, ALoopMayDeleteTheDocumentThatItIsAt) {
  Neu<Y_Angebot>();
  // One document is stored and three are new, so the loop deletes both sorts.
  Speichere();
  for (int i = 0; i < 3; ++i) Neu<Y_Angebot>();
  // The iterator has to find its next document although the one it stands at has just left the
  // list.
  for (const IBeleg* beleg : vorgang->GetBelegIterator()) EXPECT_TRUE(vorgang->DeleteBeleg(beleg->GetKid()));
  EXPECT_EQ(vorgang->GetCountBelege(), 0);
}

TEST_F(Vorgang, ItsListWalksPastADeletedDocumentAndKeepsItsRecordUntilTheSave) {
  // A braced list is evaluated from left to right, so the ids are in the order in which the quotes
  // were created.
  const Y_Kid_Array kids{Neu<Y_Angebot>().GetKid(), Neu<Y_Angebot>().GetKid(), Neu<Y_Angebot>().GetKid()};
  Speichere();
  // A list apart from the one that vorgang uses, on the same workspace. It gets its owner first
  // and then its ids.
  Y_VorgangRef1ToNBelege liste(workSpace.get());
  liste.SetOwner(vorgang);
  ASSERT_TRUE(liste.SetInitialBelegRefs(kids));
  liste.RemoveAt(Y_ListPos(2));
  Y_Kid_Array geloeschte;
  ASSERT_TRUE(liste.GetDeleted(geloeschte));
  // The removed document is gone from the walk, but its id stays on record as deleted.
  EXPECT_EQ(geloeschte, Y_Kid_Array{kids[2]});
  Y_ListPos pos;
  // From a fresh position the walk gives index 1, then 0, then 1 again. It wraps round at the end
  // and passes over index 2, where the removed document was.
  for (const int index : {1, 0, 1}) EXPECT_EQ(liste.pCycleBBeleg(pos)->GetKid(), kids[index]);
  EXPECT_EQ(liste.pBeleg(2), nullptr);

  // This name is never saved. Setting the ids again has to bring the documents as they are stored,
  // without it.
  liste.pFirstBeleg()->SetBezeichnung(L"verworfen", L"|");
  ASSERT_TRUE(liste.SetInitialBelegRefs({kids[0], kids[2]}));
  EXPECT_EQ(liste.pFirstBeleg()->GetBezeichnung(L"|"), L"");
  // The same call also forgets the removal: the third document is in the list again.
  EXPECT_EQ(liste.pLastBeleg()->GetKid(), kids[2]);
  // Taking a document out of the list is not deleting it. After SaveChanges all three have to be
  // in the store, this one included.
  EXPECT_EQ(liste.ExtractAliveAt(Y_ListPos(0))->GetKid(), kids[0]);
  ASSERT_TRUE(liste.SaveChanges());
  SpeichereUndLade();
  for (const Y_ID& kid : kids) EXPECT_TRUE(vorgang->GetBeleg(kid));
}

TEST_F(Vorgang, IsStoredWithWhatWasReadOrCopied) {
  vorgang->SetBezeichnung(L"Haus Berger", L"|");
  Item item(L"vorgang");
  // One declaration for both works because auto has to find the same type twice, a unique_ptr to a
  // process. gelesen is still empty here, while kopie has its data already.
  auto gelesen = std::make_unique<Y_VkVorgang>(workSpace.get()), kopie = vorgang->CreateCopyExceptBelege();
  ASSERT_TRUE(vorgang->ToExchangeItem(&item) && gelesen->FromExchangeItem(&item));
  for (auto* const neu : {&gelesen, &kopie}) {
    // Both stem from the same process, so each needs an id and a number of its own before it is
    // inserted. The text of a new id serves as the number.
    const Y_ID kid = Y_KidFactory::GetNewKid();
    (*neu)->SetKid(kid);
    (*neu)->SetVorgangsNummer(kid.ToString());
    ASSERT_TRUE(workSpace->Insert(*neu));
    IWorkSpace kollege(stammdaten.GetDatabase());
    EXPECT_EQ(kollege.Get(Y_VkVorgang(kid))->GetBezeichnung(L"|"), L"Haus Berger");
  }
}

// Documents refer to each other by number in there, and those without one by their ids.
TEST_F(Vorgang, ComesBackFromItsItemWhateverBecameOfItsOrders) {
  auto& schein = Neu<Y_Lieferschein>();  // older than its order
  auto &gleicher = Neu<Y_Auftrag>(), &auftrag = Neu<Y_Auftrag>(), &geloeschter = Neu<Y_Auftrag>();
  // Two orders now share a number, so a reference by number alone would not tell which of them is
  // meant.
  auftrag.SetBelegNummer(gleicher.GetBelegNummer());  // as a copy, until the host gives it another
  // The delivery note comes before its order in the process, so a reader meets the reference
  // before the document that it points to.
  schein.SetReferenzBelegId(auftrag.GetKid());
  AddPosition(auftrag, 2, 70);
  auto& lieferung = Folge<Y_Lieferschein>(auftrag, &auftrag);
  // The casts give both entries the type IBeleg*, without which the braced list would have no
  // common type.
  for (const IBeleg* berechneter : {static_cast<IBeleg*>(&auftrag), static_cast<IBeleg*>(&lieferung)})
    Neu<Y_Rechnung>(berechneter);
  Neu<Y_TeilRechnung>(&geloeschter);
  // A chain of three: the main order, the works order made from it, and the exchange document made
  // from that.
  Neu<Y_AusgehenderAustauschBeleg>(&Neu<Y_BetriebsAuftrag>(&Neu<Y_HauptAuftrag>()));
  Speichere();
  // Once this is saved, the part invoice refers to an order that the process no longer has, and it
  // must come through the exchange all the same.
  ASSERT_TRUE(vorgang->DeleteBeleg(Y_ID(geloeschter.GetKid())) && vorgang->Save());
  Buchpruefung::PruefeAustausch(*vorgang);
  // Without numbers the references can go by id only, so the second check takes that other way
  // with the same documents.
  for (IBeleg* const beleg : vorgang->GetBelegIterator()) beleg->SetBelegNummer(L"");  // drafts
  Buchpruefung::PruefeAustausch(*vorgang);
}

// Who may do without a reference has none in the other office, if it begins with a document of another kind.
TEST_F(Vorgang, ComesBackFromItsItemWhateverItsDocumentsBeganWith) {
  const auto& auftrag = Neu<Y_Auftrag>();
  // Each row names the kind to create and the document that it is created from.
  const std::pair<Y_LStringW, const IBeleg*> faelle[] = {{L"Y_Gutschrift", &Neu<Y_TeilRechnung>(&auftrag)},
                                                         {L"Y_Rechnung", &Neu<Y_BetriebsAuftrag>(&auftrag)},
                                                         {L"Y_AusgehendeBestellung", &Neu<Y_HauptAuftrag>()}};
  for (const auto& [art, herkunft] : faelle) {
    const IBeleg& beleg = Neu(art, herkunft);
    Item item(L"vorgang");
    // A fresh process for each case, while vorgang keeps the documents of the earlier ones; the
    // count below compares the whole of it.
    Y_VkVorgang gelesen(workSpace.get());
    ASSERT_TRUE(vorgang->ToExchangeItem(&item) && gelesen.FromExchangeItem(&item)) << art.ToUtf8() << GetMeldungen();
    EXPECT_EQ(gelesen.GetCountBelege(), vorgang->GetCountBelege());
    // The document itself has to arrive, and only its reference is dropped.
    EXPECT_FALSE(gelesen.GetBeleg(beleg.GetKid())->GetReferenzBeleg()) << art.ToUtf8();
  }
}

TEST_F(Vorgang, WhatComesBackFromItsItemTreatsNewPositionsAsBefore) {
  auto& text = vorgang->GetAlternativenTexte().emplace_back();
  text.SetKid(Y_KidFactory::GetNewKid());
  auto& auftrag = Neu<Y_Auftrag>();
  auto& angebot = Neu<Y_Angebot>();
  auto& bestellung = Neu(L"Y_AusgehendeBestellung", &auftrag);
  // The option refers to the alternative text by its id, so the text has to be in the process
  // before.
  AddPosition(angebot, 1, 100).SetPosArt(std::make_unique<Y_PosTabEntryArtOptional>(text.GetKid()));
  Item item(L"vorgang");
  Y_VkVorgang gelesen(workSpace.get());
  ASSERT_TRUE(vorgang->ToExchangeItem(&item) && gelesen.FromExchangeItem(&item));

  IBeleg& gelesenes = *gelesen.GetBeleg(angebot.GetKid());
  Y_PositionsListe positionen;
  positionen.AddTail(gelesenes.GetPositionsDaten()->pFirst());
  Y_LumoCopySettings settings;
  // Has the copied position stay an option.
  settings.SetKeepAlternativ(true);
  ASSERT_TRUE(gelesenes.KopierePositionen(positionen, settings));
  EXPECT_EQ(gelesenes.GetCountPositionen(), 2);
  // Options are not part of the sum. Had the kind been lost in the exchange or in the copy, a
  // price would show up here.
  EXPECT_EQ(gelesenes.GetBelegNettoSumme(Mandant), Y_Currency());  // both are only offered
  // A position added after reading has to take the order mode from the document that it goes into.
  EXPECT_TRUE(AddPosition(*gelesen.GetBeleg(bestellung.GetKid()), 1, 100).UseBestellMode());
}

TEST_F(Vorgang, ACopiedQuoteCostsWhatItHolds) {
  auto& angebot = Neu<Y_Angebot>();
  AddKonstruktion(angebot, {.mitRollladen = true}, 2);  // 300.00 each, their shutters 100.00
  // The service that copies the technical data refuses, so the copy has to be made without its
  // help.
  services.Set(L"inputsvc", L"copy_technik_pos", [](const auto&, Y_ServiceResult&, Y_Error&) { return false; });
  const auto kopie = Y_VorgangManager::CreateBelegKopie(vorgang, &angebot);
  EXPECT_EQ(kopie->GetBelegNettoSumme(Mandant), Betrag(600));
  // 2 x 300.00 make the 600.00 net, and 19 % on top of them, 114.00, make 714.00.
  EXPECT_EQ(kopie->GetBelegSumme(Mandant), Betrag(714));
  EXPECT_TRUE(errors.Has(L"ERF_HINT_KOPIE_OHNE_ANBAU")) << "what it lacks" << GetMeldungen();
  errors.Clear();
}

TEST_F(Vorgang, AnAlternativeKeepsItsNameInACopyForAnotherProcess) {
  auto& text = vorgang->GetAlternativenTexte().emplace_back();
  text.SetKid(Y_KidFactory::GetNewKid());
  // The name stands at the process and the position has only the id. In another process nothing is
  // found under that id, so the copy has to bring the name along.
  text.SetKurzBez(L"In Holz");
  auto& angebot = Neu<Y_Angebot>();
  AddPosition(angebot, 1, 100).SetPosArt(std::make_unique<Y_PosTabEntryArtOptional>(text.GetKid()));
  const auto anderer = Y_VKVorgangFactory::CreateVorgang(workSpace.get()),
             dritter = Y_VKVorgangFactory::CreateVorgang(workSpace.get());
  const auto kopie = Y_VorgangManager::CreateBelegKopie(anderer.get(), &angebot);
  auto neu = Y_BelegFactory::CreateAngebot();
  // The reference is taken before neu is moved into dritter. The document stays where it is in
  // memory, and only its owner changes.
  IBeleg& neues = *neu;
  // Partner data first, then the document, then its positions: each step runs only if the one
  // before has succeeded.
  ASSERT_TRUE(dritter->SetGpData(CreatePartnerDaten(Kunde, L"K-100", Stammdaten::Inland), NoError()) &&
              dritter->InsertBeleg(std::move(neu), true) &&
              neues.KopiereAllePositionenAusVorgBeleg(&angebot, Y_MultiState(IBeleg::MitAlternativen)));
  for (const IBeleg* beleg : std::array<const IBeleg*, 2>{kopie.get(), &neues})
    EXPECT_EQ(beleg->GetPositionsDaten()->pFirst()->GetPosArt()->GetPosArtKurzBez(), L"In Holz");
  // What the copying reports is not the subject here, and TearDown would fail on it.
  errors.Clear();
}

TEST_F(Vorgang, ACopyHasTheDatesOfItsOrderAlsoWhenNobodyHasLookedAtThem) {
  auto& neuer = Neu<Y_Auftrag>();
  Y_Termin tag;
  tag.MoveStartTo(Y_Date(2027, 3, 1));
  neuer.GetPlanungsDaten(false).GetTermine().SetLieferTermin(tag);
  // Between loading and copying nobody reads the planning data. Asking auftrag for its date here
  // would load it and hide the case that is tested.
  const auto& auftrag = SpeichereUndLade(neuer);
  const auto kopie = Y_VorgangManager::CreateBelegKopie(vorgang, &auftrag);
  EXPECT_EQ(kopie->GetLieferTermin().GetStart(), Y_Date(2027, 3, 1));
}

TEST(BauNummern, ComeBackFromTheirRecordAndTheirItem) {
  Y_BauNummernListe nummern, geladen, gelesen;
  nummern.AddTail(Y_Baunummer(Y_ID(1), L"EG-1"));
  nummern.AddTail(Y_Baunummer(Y_ID(2), L"OG-1"));
  Y_Archive archive;
  nummern.StoreToArchive(archive);
  archive.Reset();
  geladen.LoadFromArchive(archive);
  Y_ExchangeItemSequence item(L"baunummern");
  ASSERT_TRUE(nummern.ToExchangeItem(&item) && gelesen.FromExchangeItem(&item));
  for (const Y_BauNummernListe* liste : {&geladen, &gelesen}) {
    ASSERT_EQ(liste->Anzahl(), 2);
    // The second entry is looked up by its number, so number and id have to be still paired as
    // they were stored.
    EXPECT_EQ(liste->pFindNr(L"OG-1")->GetKid(), Y_ID(2));
  }
}
}  // namespace
