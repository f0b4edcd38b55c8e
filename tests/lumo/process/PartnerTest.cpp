// A process with the partner module and the process list of the example host.
#include "../../../examples/host/Artikel.h"
#include "../../../examples/host/Partner.h"
#include "../../../examples/host/Vorgaenge.h"
#include "lumo/crm/YBelegUrBelegDatenErsteller.h"
#include "lumo/documents/YAbschlagsZahlung.h"
#include "lumo/documents/YAngebot.h"
#include "lumo/documents/YAuftrag.h"
#include "lumo/documents/YBelegFactory.h"
#include "lumo/documents/YBelegListe.h"
#include "lumo/documents/YGutschrift.h"
#include "lumo/documents/YHauptAuftrag.h"
#include "lumo/documents/YLieferschein.h"
#include "lumo/documents/YRechnung.h"
#include "lumo/entries/YArtikelEntry.h"
#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/postab/YPosTabEntryFactory.h"
#include "lumo/prices/YPosTabEntryPreis.h"
#include "lumo/process/YStubErsteller.h"
#include "lumo/process/YVorgangManager.h"
#include "lumo/services/YLumoMsgConnectionListErsteller.h"
#include "lumo/services/YLumoMsgItemRefDatenErsteller.h"
#include "lumo/services/YLumoMsgRecipientErmittler.h"
#include "lumo/services/YLumoServiceCallProcessor.h"
#include "lumo/status/YPosTabEntryArt.h"
#include "lumo/totalstable/YSumTab.h"
#include "lumo/totalstable/YZahlung.h"
#include "platform/trade/IMandant.h"
#include "platform/trade/YAtGpKomponente.h"
#include "platform/trade/YKalkSchema.h"
#include "support/TempFolder.h"
#include "support/TestVorgang.h"

namespace {
// Runs a process together with the services of the example host: articles, constructions, partners
// and the process list. Each test starts with the partner Berger; most then take Hofmann's data,
// replace the answer of a service, or change the process and look at what its documents, the
// process list or the messages show. The services sit in one registry for the whole program, which
// is why the fixture empties it before it registers its own. Two places collect failures: error is
// handed to the calls that take one, while errors from TestVorgang gathers the messages that the
// library reports.
class MitHost : public testing::Test, public TestVorgang {
 protected:
  // Clear has to come before the four Register calls, as it would drop them otherwise, and it
  // removes what an earlier test left in the shared registry.
  MitHost() {
    Y_DynamicForeignServiceRegistry::GetInstance().Clear();
    Artikel::Register();
    Technik::Register();
    Partner::Register();
    Vorgaenge::Register();
    Verlange(vorgang->SetGpData(*Partner::CreateDaten(Partner::Berger), error), "partner");
  }
  // Reports the document as new and returns its entry in the list. Tests call it again after a
  // change to get the entry as it is now. The entry has to exist after the report, since the
  // result is dereferenced.
  const Y_ExchangeItemClass& Melde(const IBeleg& beleg) {
    Verlange(Vorgaenge::Melde(Y_StubErstellerBelegNeu(beleg.GetKid()), *vorgang, error), error.ToString().ToUtf8());
    return *Vorgaenge::GetStub(beleg.GetKid());
  }
  // The result can be null, which is not the same as zero: the tests use null for a sum that a
  // kind of document does not have. The key itself has to exist, so a field that may be missing is
  // asked for with GetItem.
  static X_Currency Summe(const Y_ExchangeItemClass& stub, const Y_LStringW& key) {
    return stub.GetItemValue(key)->Get<X_Currency>();
  }
  Y_Error error;
};

TEST_F(MitHost, ANewDocumentBeginsWithItsPartnersConditions) {
  // The data have to be set before the document is made, because the document takes its conditions
  // from the process when it is inserted.
  ASSERT_TRUE(vorgang->SetGpData(*Partner::CreateDaten(Partner::Hofmann), error));
  auto& angebot = SpeichereUndLade(Neu<Y_Angebot>());
  EXPECT_EQ(vorgang->GetKundenNummer(), L"K-200");
  EXPECT_TRUE(vorgang->HasVertreterZuordnung());
  EXPECT_TRUE(angebot.HasRabattSchema() && angebot.HasKalkulationsSchema());
  EXPECT_TRUE(angebot.GetSummenDaten()->ContainsKundenRabatte());
  EXPECT_FALSE(angebot.GetMultiLanguageVortext().GetTexts().front().IsEmpty());
  EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();

  Y_ID gp;
  // V-10 is the number of an agent. The search for customers must not find it, and the one for
  // agents has to put the id into gp.
  EXPECT_FALSE(Y_LumoServiceCallProcessor::ExistsKunde(workSpace.get(), L"V-10", gp, true));
  EXPECT_TRUE(Y_LumoServiceCallProcessor::ExistsVertreter(workSpace.get(), L"V-10", gp, true));
  EXPECT_EQ(gp, Partner::Keller);
}

TEST_F(MitHost, ANewDocumentLacksOnlyWhatCannotBeHadJustNow) {
  ASSERT_TRUE(vorgang->SetGpData(*Partner::CreateDaten(Partner::Hofmann), error));
  Y_DynamicForeignServiceRegistry::GetInstance().Clear();
  Partner::Register();
  // Of the host only the partner service is left, and this list answers with a failure.
  // InsertBeleg therefore returns false, although the discounts and the terms of payment could be
  // had.
  services.Set(L"inputsvc", L"erfassungsmodul_liste", [](const auto&, Y_ServiceResult&, Y_Error&) { return false; });
  auto neu = Y_BelegFactory::CreateAngebot();
  // The reference is taken before the pointer is moved away and is read after InsertBeleg has
  // returned false, so in this case the process has to keep the document.
  const IBeleg& angebot = *neu;
  EXPECT_FALSE(vorgang->InsertBeleg(std::move(neu), true));
  EXPECT_TRUE(angebot.GetSummenDaten()->ContainsKundenRabatte());
  EXPECT_TRUE(angebot.GetZahlungsDaten()->IsSkontoZahlungsBedingung());
}

TEST_F(MitHost, ACopyKeepsItsConditionsWhenItIsInserted) {
  ASSERT_TRUE(vorgang->SetGpData(*Partner::CreateDaten(Partner::Hofmann), error));  // 5 % discount
  auto& angebot = Neu<Y_Angebot>();
  AddPosition(angebot, 2, 100);
  auto neu = Y_VorgangManager::CreateBelegKopie(vorgang, &angebot);
  IBeleg& kopie = *neu;
  ASSERT_TRUE(vorgang->InsertBeleg(std::move(neu), true) && kopie.AktualisiereAlles()) << GetMeldungen();
  // 2 x 100 less 5 % is 190. If the insertion added the discount of the partner once more to the
  // copied one, the sum would be lower and the next check would find an additional row.
  EXPECT_EQ(kopie.GetBelegNettoSumme(Gp), Betrag(190));
  EXPECT_EQ(kopie.GetSummenDaten()->Anzahl(), angebot.GetSummenDaten()->Anzahl());
}

TEST_F(MitHost, ADocumentHasToBeInsertedBeforeItIsFilled) {
  auto neu = Y_BelegFactory::CreateAngebot();
  auto griff = Y_PosTabEntryFactory::CreateArtikelEntry(neu->GetPositionsDaten());
  Y_ErrorLog log;
  ASSERT_TRUE(griff->SetPosTabEntryData(*Artikel::CreateDaten(Artikel::Griff), log) &&
              neu->GetPositionsDaten()->AddTail(std::move(griff)));
  // Cleared here so that the messages checked below can come from the insertion alone.
  errors.Clear();
  EXPECT_FALSE(vorgang->InsertBeleg(std::move(neu), true));
  // Unlike a document that merely lacks some data, this one must not stay in the process.
  EXPECT_FALSE(errors.IsEmpty() || vorgang->ContainsBelege());
  errors.Clear();
}

TEST_F(MitHost, PartnerDataThatCannotBeUsedChangeNothing) {
  // Takes usable data and spoils a single value, so that a refusal can have no other cause.
  const auto fehler = [](const Y_LStringW& key, auto wert) {
    auto daten = Partner::CreateDaten(Partner::Hofmann);
    daten->SetItem(key, wert);
    return daten;
  };
  const auto neuererStand = [](const Y_LStringW& key, const Y_LStringW& klasse) {  // of a module that was updated first
    auto daten = Partner::CreateDaten(Partner::Hofmann);
    // Version 99 is newer than what the reader knows, so this one part cannot be read while the
    // rest stays usable.
    daten->GetItemClass(key)->AddVersionEntry(99, klasse);
    return daten;
  };
  for (const auto& daten :
       {neuererStand(L"merged_schema", L"y_rabattschema"), fehler(L"id", X_Id()),
        fehler(L"id_regionalschema", Y_ID(99)), fehler(L"id_kalkschema", Y_ID(99)),
        fehler(L"mwstberechnungsart", Y_LStringW(L"VIA_GP")), fehler(L"mwstberechnungsart", Y_LStringW())}) {
    // Reset in each pass, as every refusal has to give its own reason. After it the process still
    // has to show Berger and his address in Ulm, so nothing may be taken over before all of it was
    // checked.
    error = {};
    EXPECT_FALSE(vorgang->SetGpData(*daten, error) || error.IsEmpty());
    EXPECT_EQ(vorgang->GetGpId(), X_Id(Partner::Berger));
    EXPECT_EQ(vorgang->GetAnschrift().GetOrt(), L"Ulm");
  }
  // An address can be typed. He who types it hears that it is missing.
  errors.Clear();
  error = {};
  EXPECT_TRUE(vorgang->SetGpData(*neuererStand(L"anschrift", L"y_anschriftbase"), error) && error.IsEmpty());
  // The unreadable address is reported as a message, while the call succeeds and its own error
  // stays empty.
  EXPECT_NE(GetMeldungen().find("YCORE_ERR_XITEM_VERSION"), std::string::npos);
  errors.Clear();
}

TEST_F(MitHost, AnotherPartnerGivesOnlyTheChosenParts) {
  auto& angebot = Neu<Y_Angebot>();
  Speichere();
  const Y_String_Array anschrift{Y_AtGpKomponente::Anschrift().Get()};
  // No partner has the id 99. The change has to fail and leave Berger in place.
  EXPECT_FALSE(vorgang->ChangeGpAssignmentTo(Y_ID(99), anschrift, nullptr));
  EXPECT_EQ(vorgang->GetGpId(), X_Id(Partner::Berger));

  ASSERT_TRUE(vorgang->ChangeGpAssignmentTo(Partner::Hofmann, anschrift, nullptr)) << GetMeldungen();
  EXPECT_EQ(vorgang->GetAnschrift().GetOrt(), L"Augsburg");
  // The delivery address was not among the chosen parts and stays that of Berger, although the
  // process now belongs to Hofmann.
  EXPECT_EQ(vorgang->GetLieferAnschrift().GetOrt(), L"Ulm");
  EXPECT_EQ(angebot.GetGpId(), X_Id(Partner::Hofmann));
  ASSERT_TRUE(vorgang->Save());
  IWorkSpace kollege(stammdaten.GetDatabase());
  // A second work space on the same database shows that the new partner was also saved with the
  // document and not just changed in memory.
  EXPECT_EQ(kollege.Get(Y_VkVorgang(vorgang->GetKid()))->GetBeleg(angebot.GetKid())->GetGpId(), X_Id(Partner::Hofmann));
  EXPECT_EQ(angebot.GetAnschrift().GetOrt(), L"Ulm");  // only a main order follows in all parts
  EXPECT_FALSE(angebot.HasRabattSchema());

  // The same change once more: the list of relations has to keep its single entry for Berger and
  // must not gain one for Hofmann.
  ASSERT_TRUE(vorgang->ChangeGpAssignmentTo(Partner::Hofmann, anschrift, nullptr)) << GetMeldungen();
  ASSERT_EQ(vorgang->GetGpRelationen().size(), 1u) << "nobody was a partner before himself";
  EXPECT_EQ(vorgang->GetGpRelationen().front().GetGp(), Partner::Berger);
}

TEST_F(MitHost, ACopyForAnotherCustomerIsDeliveredAndBilledToHim) {
  const auto& angebot = Neu<Y_Angebot>();
  ASSERT_TRUE(vorgang->SetGpData(*Partner::CreateDaten(Partner::Hofmann), error));  // as in a process of his own
  auto neu = Y_VorgangManager::CreateBelegKopie(vorgang, &angebot);
  IBeleg& kopie = *neu;
  ASSERT_TRUE(vorgang->InsertBeleg(std::move(neu), true)) << GetMeldungen();
  // The copy was made from an offer for Berger and keeps him, even though the process into which
  // it is inserted already has Hofmann.
  EXPECT_EQ(kopie.GetGpId(), X_Id(Partner::Berger));
  const Y_String_Array teile{Y_AtGpKomponente::Lieferanschrift().Get(), Y_AtGpKomponente::Rechnungsanschrift().Get()};
  // The key consists of the id, a bar and the mark for the partner of the process. The list of
  // parts names the delivery and invoice addresses, but the main address of the copy has to change
  // along with them.
  ASSERT_TRUE(kopie.ChangeGpAssignmentTo(
      vorgang->GetGpId().ToString() + L"|" + Y_VorgangManager::GetKennungVorgangsGp(), teile, nullptr));
  EXPECT_EQ(kopie.GetGpId(), X_Id(Partner::Hofmann));
  for (const Y_Anschrift* wohin : {&kopie.GetAnschrift(), &kopie.GetLieferAnschrift(), &kopie.GetRechnungsAnschrift()})
    EXPECT_EQ(wohin->GetOrt(), L"Augsburg");
}

TEST_F(MitHost, SupplementsStayWhenThePartnerIsReadAnew) {
  auto& auftrag = Neu<Y_Auftrag>();
  Y_NachtragsTextListe texte;
  texte.emplace_back().SetKid(Y_KidFactory::GetNewKid());
  vorgang->SetNachtragsTexte(texte);
  // The position refers to its supplement by id, so the text has to be in the process first.
  AddPosition(auftrag, 1, 50).SetPosArt(std::make_unique<Y_PosTabEntryArtNachtrag>(texte.front().GetKid()));
  // Reading the same partner again replaces his data but must leave the supplement texts alone. If
  // the list were lost, the id at the position would lead nowhere and the last check would fail.
  ASSERT_TRUE(vorgang->SetGpData(*Partner::CreateDaten(Partner::Berger), error));
  int rang = 0;
  const Y_NachtragsText* text = nullptr;
  EXPECT_TRUE(auftrag.GetLatestNachtragInfos(rang, text));
}

// Nor does who pays for a single document: a builder who owes the VAT himself, say, of an order that he calls off.
TEST_F(MitHost, APartnerOfAnotherRegionDoesNotBringIt) {
  IBeleg& auftrag = Neu<Y_Auftrag>();
  // Makes the partner service answer with Hofmann's data in which one value was replaced, changes
  // the order and then the process to him, and returns whether the hint about another region came.
  // The answer refers to daten by reference, so both changes have to happen inside this lambda.
  const auto wechsleZu = [&](const Y_LStringW& key, auto wert) {
    auto daten = Partner::CreateDaten(Partner::Hofmann);
    daten->SetItem(key, wert);
    Y_DynamicForeignServiceRegistry::GetInstance().Clear();
    SetAntwort(L"partysvc", L"$KundeForLumo", [&](const auto&, Y_ExchangeItemClass& antwort) {
      for (const auto& item : *daten) antwort.AddItem(item->CreateCopy());
    });
    errors.Clear();
    Verlange(auftrag.ChangeGpAssignmentTo(Partner::Hofmann.ToString() + L"|RECHNUNGSEMPFAENGER",
                                          {Y_AtGpKomponente::Anschrift().Get()}, nullptr),
             "another partner for an order");
    const bool beimAuftrag = errors.Has(L"ERF_HINT_GP_MIT_ANDERER_REGION");
    // Cleared between the two changes so that the process has to give the hint on its own and
    // cannot pass with that of the order.
    errors.Clear();
    Verlange(vorgang->ChangeGpAssignmentTo(Partner::Hofmann, {}, nullptr), "another partner for the process");
    EXPECT_EQ(errors.Has(L"ERF_HINT_GP_MIT_ANDERER_REGION"), beimAuftrag);
    return beimAuftrag;
  };
  EXPECT_FALSE(wechsleZu(L"id_regionalschema", Stammdaten::Inland));
  EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();
  EXPECT_TRUE(wechsleZu(L"id_regionalschema", Ausland));
  // The region is the usual one here; partners without VAT calculation have to cause the same
  // hint.
  EXPECT_TRUE(wechsleZu(L"mwstberechnungsart", Y_AtMWSTBerechnungsArt::OhneBerechnung().Get()));
}

TEST_F(MitHost, AMainOrderCostsAnotherPartnerWhatItSays) {
  IBeleg& auftrag = Neu(L"Y_HauptAuftrag");
  AddPosition(auftrag, 2, 100);
  Y_String_Array alle;
  Y_AtGpKomponente().GetEnumValues(alle);
  ASSERT_TRUE(vorgang->ChangeGpAssignmentTo(Partner::Hofmann, alle, nullptr)) << GetMeldungen();
  // The main order keeps its 2 x 100 plus 19 %, although Hofmann has a discount of 5 % and all
  // parts were changed.
  EXPECT_EQ(auftrag.GetBelegSumme(Mandant), Betrag(238));

  // A copy, taken while Hofmann's discounts are still in the process. The change to Berger
  // replaces them, and they are needed again as something agreed with Berger himself.
  const Y_RabattEinstellungen rabatt = vorgang->GetRabattEinstellungen();
  ASSERT_TRUE(vorgang->ChangeGpAssignmentTo(Partner::Berger, alle, nullptr)) << GetMeldungen();
  EXPECT_FALSE(Neu(L"Y_Auftrag").HasRabattSchema()) << "he has no discounts";
  vorgang->SetRabattEinstellungen(rabatt);
  // Neither reading Berger's data again nor changing to the partner who is already there may
  // remove discounts that were set in the process.
  ASSERT_TRUE(vorgang->UpdateGpAssignment(alle, nullptr)) << GetMeldungen();
  ASSERT_TRUE(vorgang->ChangeGpAssignmentTo(Partner::Berger, alle, nullptr)) << GetMeldungen();
  EXPECT_TRUE(Neu(L"Y_Auftrag").HasRabattSchema()) << "what was agreed with him stays";
}

TEST_F(MitHost, ProcessAndDocumentTakeWhatHasChangedAtTheirPartner) {
  using Teil = Y_AtGpKomponente;
  auto& angebot = Neu<Y_Angebot>();
  AddPosition(angebot, 2, 100);
  angebot.SetZahlungsDaten(std::make_unique<Y_Zahlung>(&angebot));
  auto daten = Partner::CreateDaten(Partner::Hofmann);
  daten->SetItem(L"id_postextschema", Stammdaten::PosTexte);
  daten->SetItem(L"id_belegtextschema", Stammdaten::BelegTexte);
  daten->ExtractItemAlive(L"id_vertriebsgebiet");
  Y_DynamicForeignServiceRegistry::GetInstance().Clear();
  // The answer does not look at the question. The process asks for its partner Berger and gets
  // Hofmann's data, as if everything about Berger had changed.
  SetAntwort(L"partysvc", L"$KundeForLumo", [&](const auto&, Y_ExchangeItemClass& antwort) {
    for (const auto& item : *daten) antwort.AddItem(item->CreateCopy());
  });
  Y_String_Array alle;
  ASSERT_TRUE(Teil().GetEnumValues(alle));
  // Emptied so that the check in pruefe proves that the schema was fetched anew and is not the old
  // one.
  vorgang->SetKalkulationsSchema({});

  ASSERT_TRUE(vorgang->UpdateGpAssignment(alle, nullptr) && angebot.AktualisiereGpDaten(alle, nullptr))
      << GetMeldungen();
  // Process and document have getters of the same names, so one check serves both. The one contact
  // and the missing sales area show that lists and empty values are taken over as well.
  const auto pruefe = [](const auto& ziel) {
    for (const Y_Anschrift& anschrift : {ziel.GetAnschrift(), ziel.GetLieferAnschrift(), ziel.GetRechnungsAnschrift()})
      EXPECT_EQ(anschrift.GetOrt(), L"Augsburg");
    ASSERT_EQ(ziel.GetItKontakte().GetAnzahl(), 1);
    EXPECT_EQ(ziel.GetItKontakte().GetItKontaktAt(0)->GetWert(), L"einkauf@hofmann.example");
    EXPECT_TRUE(ziel.GetRabattEinstellungen().HasValidRabattschema());
    EXPECT_FALSE(ziel.GetKalkulationsSchema().IsEmpty());
    EXPECT_TRUE(ziel.GetPosTextSchema() && ziel.GetBelegTextSchema());
    EXPECT_FALSE(ziel.GetVertriebsGebiet());
  };
  pruefe(*vorgang);
  pruefe(angebot);
  EXPECT_TRUE(vorgang->HasVertreterZuordnung());
  EXPECT_EQ(angebot.GetZahlungsDaten()->GetMaximalenSkontoProzentSatz().GetValue(), 2);
  // The cash discount of 2 % is offered with the terms but not deducted: the amount due stays 2 x
  // 100 plus 19 %.
  EXPECT_EQ(angebot.GetZahlungsDaten()->GetZuZahlenderBetrag(Mandant), Betrag(238));
  auto& gutschrift = Neu<Y_Gutschrift>();
  EXPECT_TRUE(gutschrift.AktualisiereGpDaten({Teil::Zahlungsbedingung().Get()}, nullptr));
  EXPECT_FALSE(gutschrift.GetZahlungsDaten()->GetSkontoZahlungsBedingung()) << "nobody pays a refund less 2 %";

  // The service holds daten by reference, so the next request already gets the unknown id without
  // a new registration. The call fails because of the text schema, but the terms of payment read
  // in the same call have to stay usable.
  daten->SetItem(L"id_postextschema", Y_ID(99));
  EXPECT_FALSE(angebot.AktualisiereGpDaten({Teil::Zahlungsbedingung().Get(), Teil::PostextSchema().Get()}, nullptr));
  EXPECT_EQ(angebot.GetZahlungsDaten()->GetZuZahlenderBetrag(Mandant), Betrag(238));

  // The same variable again, so from here on the service answers with Berger's data. An unknown
  // term of payment makes the first part fail, and the second has to be carried out all the same.
  daten = Partner::CreateDaten(Partner::Berger);
  daten->SetItem(L"id_zahlungsbedingung", Y_ID(99));
  daten->ExtractItemAlive(L"key_kalkschema");
  EXPECT_FALSE(angebot.AktualisiereGpDaten({Teil::Zahlungsbedingung().Get(), Teil::Kondition().Get()}, nullptr));
  EXPECT_TRUE(errors.Has(L"ERF_ERR_ZAHLBED_NOT_FOUND_KEY"));
  EXPECT_FALSE(angebot.HasRabattSchema());  // the part behind the one that failed
  EXPECT_FALSE(angebot.GetKalkulationsSchema().IsEmpty()) << "without one, goods would be sold at their costs";
}

TEST_F(MitHost, ThePartnersOwnConditionsLeaveASalesPriceThatWasTyped) {
  auto& angebot = Neu<Y_Angebot>();
  AddKonstruktion(angebot, {.typ = Technik::Haustuer});
  IPosTabEntry& tuer = *angebot.GetPositionsDaten()->pFirst();
  bool changed = false;
  // The typed price of 999 replaces the calculated one. Reading the conditions again calculates
  // the prices anew and has to pass over this position.
  ASSERT_TRUE(tuer.CreatePreisBearbeiter(Mandant, 0)->ChangeVerkaufsPreisTo(Betrag(999), changed));
  ASSERT_TRUE(angebot.AktualisiereGpDaten({Y_AtGpKomponente::Kondition().Get()}, nullptr)) << GetMeldungen();
  EXPECT_EQ(tuer.GetAuszuweisendenEinzelPreis(Mandant), Betrag(999));
}

TEST_F(MitHost, WindowsAreCalculatedAnewAsTheNextCustomerHasAgreed) {
  auto& angebot = Neu<Y_Angebot>();
  // With this switch the window is priced by calculation, so its price depends on the schema that
  // is changed below.
  ASSERT_TRUE(AddKonstruktion(angebot).ChangeAuswertungToKalkulation() && angebot.AktualisiereAlles());
  const Y_Currency summe = angebot.GetBelegSumme(Mandant);
  Y_KalkSchema bisheriges = angebot.GetKalkulationsSchema();
  // The schema is a copy, so the document changes with ChangeKalkulationsSchemaTo and not here.
  bisheriges.SetMaterialGMKGesamt(80);
  ASSERT_TRUE(angebot.ChangeKalkulationsSchemaTo(bisheriges, nullptr));
  // Proves that the higher surcharge reached the sum. Without it the last check would also hold if
  // the schema had no effect at all.
  ASSERT_GT(angebot.GetBelegSumme(Mandant), summe);
  // Berger's own schema comes back with his conditions, and the sum has to return to exactly what
  // it was before the change.
  ASSERT_TRUE(angebot.AktualisiereGpDaten({Y_AtGpKomponente::Kondition().Get()}, nullptr)) << GetMeldungen();
  EXPECT_EQ(angebot.GetBelegSumme(Mandant), summe);
}

TEST_F(MitHost, AgentsAreReplacedAndADocumentMayHaveAPartnerOfItsOwn) {
  ASSERT_TRUE(vorgang->SetGpData(*Partner::CreateDaten(Partner::Hofmann), error));
  // A copy of the relations with the agent Keller, taken before the next line empties them in the
  // process.
  const Y_GpToGpRelationList mitKeller = vorgang->GetGpRelationen();
  ASSERT_TRUE(vorgang->SetVertreter({}));
  SpeichereUndLade();
  EXPECT_FALSE(vorgang->HasVertreterZuordnung());
  // Removing the agent must not touch the data of the customer, so his VAT id is still there after
  // loading.
  EXPECT_EQ(vorgang->GetKundenUmstId(), L"DE987654321");
  ASSERT_TRUE(vorgang->SetVertreter(mitKeller) && vorgang->SetVertreter(mitKeller));
  // The agent was set twice, and the second call has to replace the first instead of adding to it.
  EXPECT_EQ(vorgang->GetGpRelationen().Anzahl(), 1);
  Y_Rabattschema schema;
  ASSERT_TRUE(vorgang->GetAktuellesKundenRabattSchema(schema));
  EXPECT_FALSE(schema.IsEmpty());

  auto& angebot = Neu<Y_Angebot>();
  EXPECT_FALSE(vorgang->ContainsMultipleGpAssignments());
  // The process belongs to Hofmann and this offer to Berger. The difference has to survive saving
  // and loading, so it is checked after that.
  angebot.SetGpAssignment(Partner::Berger);
  SpeichereUndLade();
  EXPECT_TRUE(vorgang->ContainsMultipleGpAssignments() && vorgang->ContainsGpAssignment(Partner::Berger));
}

TEST_F(MitHost, TheListGetsTheSumsThatEachKindHas) {
  auto& angebot = Neu<Y_Angebot>();
  angebot.SetBezeichnung(L"Haus|Nord", L"|");
  AddPosition(angebot, 2, 100);
  EXPECT_EQ(Summe(Melde(angebot), L"belegsummeaktiv"), X_Currency(Betrag(238)));
  // An offer has no amount of its own in belegsumme, hence null and not 0.
  EXPECT_TRUE(Summe(Melde(angebot), L"belegsumme").IsNull());
  EXPECT_EQ(Melde(angebot).GetItemValue(L"bezeichnung")->GetStringValue(), L"Haus Nord");
  // Without a supplement the number is -1.
  EXPECT_EQ(Melde(angebot).GetItemValue(L"nachtragnr")->GetInt32Value(), -1);

  auto& auftrag = Folge<Y_Auftrag>(angebot);
  // The order took over the whole offer. The offer now counts 0 and the order 238, so the same
  // goods are not counted twice in the list.
  EXPECT_EQ(Summe(Melde(angebot), L"belegsummeaktiv"), X_Currency(Betrag(0)));
  EXPECT_EQ(Summe(Melde(auftrag), L"belegsummeaktiv"), X_Currency(Betrag(238)));
  const Y_ExchangeItemClass& lieferschein = Melde(Folge<Y_Lieferschein>(auftrag));
  // The field is missing altogether in the entry of a delivery note, while its reference leads to
  // the order it came from.
  EXPECT_FALSE(lieferschein.GetItem(L"beleg_netto"));
  EXPECT_EQ(lieferschein.GetItemValue(L"refbeleg.belegid")->GetKidValue(), auftrag.GetKid());

  auto& rechnung = Neu<Y_Rechnung>();
  AddPosition(rechnung, 1, 100);
  EXPECT_EQ(Summe(Melde(rechnung), L"belegsumme"), X_Currency(Betrag(119)));
  EXPECT_FALSE(Summe(Melde(rechnung), L"belegpossummeek").IsNull());
  // The cost sum is filled for an invoice and null for a credit note.
  EXPECT_TRUE(Summe(Melde(Neu<Y_Gutschrift>()), L"belegpossummeek").IsNull());

  ASSERT_TRUE(Vorgaenge::Melde(Y_StubErstellerBelegLoeschen(rechnung.GetKid()), *vorgang, error));
  EXPECT_FALSE(Y_LumoServiceCallProcessor::ExistsBeleg(workSpace.get(), rechnung.GetKid()));
  EXPECT_TRUE(Y_LumoServiceCallProcessor::ExistsBeleg(workSpace.get(), angebot.GetKid()));
  // Deleting the process has to take the entries of its documents along, not just its own.
  ASSERT_TRUE(Vorgaenge::Melde(Y_StubErstellerVorgangLoeschen(), *vorgang, error));
  EXPECT_FALSE(Vorgaenge::GetStub(angebot.GetKid()) || Vorgaenge::GetStub(vorgang->GetKid()));
}

TEST_F(MitHost, TheListShowsAProcessWithItsPartner) {
  vorgang->SetBezeichnung(L"Haus|Nord", L"|");
  vorgang->SetErfassungsDatum(Y_Date(2026, 3, 2));
  // What is reported is a document, but the list has to get an entry for the process with it.
  Melde(Neu<Y_Angebot>());
  const Y_ExchangeItemClass* const stub = Vorgaenge::GetStub(vorgang->GetKid());
  ASSERT_TRUE(stub);
  const std::pair<Y_LStringW, Y_LStringW> erwartet[] = {
      {L"gpid", Partner::Berger.ToString()},       {L"gpnummer", L"K-100"},
      {L"nknummer", vorgang->GetVorgangsNummer()}, {L"bezeichnung", L"Haus Nord"},
      {L"erfassungsdatum", L"2026-03-02"},         {L"abrechnungsart", vorgang->GetAbrechnungsArt().Get()}};
  // All values are compared as text, so the date has to arrive as 2026-03-02, and the bar in the
  // name as a blank.
  for (const auto& [key, wert] : erwartet) EXPECT_EQ(stub->GetItemValue(key)->GetStringValue(), wert) << key.ToUtf8();
}

TEST_F(MitHost, TheListCountsAMainOrderOnlyWhenItsBuyersCallItOff) {
  auto& haupt = Neu<Y_HauptAuftrag>();
  AddPosition(haupt, 5, 100);
  vorgang->SetAbrechnungsArt(Y_AtVorgangAbrechnungsArt::Erwerber());
  // 5 x 100 plus 19 % is 595. The sum counts with the kind Erwerber and becomes 0 with MultiGp,
  // though the document itself is unchanged.
  EXPECT_EQ(Summe(Melde(haupt), L"belegsummeaktiv"), X_Currency(Betrag(595)));
  vorgang->SetAbrechnungsArt(Y_AtVorgangAbrechnungsArt::MultiGp());
  EXPECT_EQ(Summe(Melde(haupt), L"belegsummeaktiv"), X_Currency(Betrag(0)));
}

TEST_F(MitHost, TheListHasACreditNoteAlsoWhenItsInvoiceWasDeleted) {
  auto& rechnung = Neu<Y_Rechnung>();
  AddPosition(rechnung, 1, 100);
  auto& gutschrift = Folge<Y_Gutschrift>(rechnung, &rechnung);
  Y_BelegUrBelegDatenErsteller herkunft(nullptr);
  // Works as long as the invoice exists, so the failure of the same object below can come from the
  // deletion alone.
  EXPECT_TRUE(herkunft.DoWork(&gutschrift));
  ASSERT_TRUE(vorgang->DeleteBeleg(Y_ID(rechnung.GetKid())));
  // The list still gets its entry with 100 plus 19 %, although the origin of the credit note can
  // no longer be determined.
  EXPECT_EQ(Summe(Melde(gutschrift), L"belegsumme"), X_Currency(Betrag(119)));
  EXPECT_FALSE(herkunft.DoWork(&gutschrift));
  EXPECT_FALSE(herkunft.GetError().IsEmpty()) << "nor is it refused in silence where it matters";
}

TEST_F(MitHost, TheListHasADownPaymentAlsoWhenItsOrderWasDeleted) {
  auto& auftrag = Neu<Y_Auftrag>();
  const auto& abschlag = Neu<Y_AbschlagsZahlung>(&auftrag);
  ASSERT_TRUE(vorgang->DeleteBeleg(Y_ID(auftrag.GetKid())));
  // The sum is 0, and the missing order may not cause any message, as the next line checks.
  EXPECT_EQ(Summe(Melde(abschlag), L"belegsumme"), X_Currency(Betrag(0)));
  EXPECT_EQ(GetMeldungen(), "");
}

TEST_F(MitHost, ASummaryIsDueUntilOneWasWrittenWhole) {
  const Y_ID angebot = Neu<Y_Angebot>().GetKid();
  vorgang->SetStubDataAffected(true);
  // Three visitors go over the process in turn. The first also asks for the unknown id 99 and
  // fails, so the mark that a summary is due has to stay. The second succeeds and writes one
  // entry. The third finds nothing due, succeeds as well and must not write any.
  Y_StubErstellerBelegUpdate halb(Y_Kid_Array{angebot, Y_ID(99)}), ganz(angebot), unnoetig(angebot);
  EXPECT_FALSE(vorgang->Visit(halb));
  EXPECT_TRUE(vorgang->Visit(ganz) && ganz.IsStubDataAffected());
  EXPECT_EQ(ganz.GetExchangeData()->GetItemSequence(L"belegstubs")->GetCount(), 1);
  EXPECT_TRUE(vorgang->Visit(unnoetig));
  EXPECT_FALSE(unnoetig.IsStubDataAffected() || unnoetig.GetExchangeData()->GetItem(L"belegstubs"));
}

TEST_F(MitHost, AMessageNamesEachAddressOnceAndNobodyOfTheRequestBefore) {
  ASSERT_TRUE(vorgang->SetGpData(*Partner::CreateDaten(Partner::Hofmann), error));
  const auto& angebot = Neu<Y_Angebot>();
  // Each call fills a fresh item, so the count belongs to this one kind of connection.
  const auto adressen = [&](const Y_AtVerbindungsArt& art) {
    Y_ExchangeItemClass item(L"msg");
    Verlange(Y_LumoMsgConnectionListErsteller(workSpace.get()).GetConnectionsForBeleg(art, &angebot, item), "contacts");
    return item.GetItemSequence(L"objconnections")->GetCount();
  };
  EXPECT_EQ(adressen(Y_AtVerbindungsArt::EMail()), 2);  // the customer's and the agent's
  EXPECT_EQ(adressen(Y_AtVerbindungsArt::Phone()), 0);

  Y_QuendIdentityListe bezug;
  EXPECT_TRUE(Y_LumoMsgItemRefDatenErsteller(workSpace.get()).GetReferenzDatenZumBeleg(&angebot, bezug));
  EXPECT_EQ(bezug.Anzahl(), 3);

  Y_ExchangeItemClass zumVorgang(L"nachricht");
  // Identities and connections go into the same item, each into its own sequence, and neither step
  // may disturb the other.
  ASSERT_TRUE(Y_LumoMsgItemRefDatenErsteller(workSpace.get()).GetReferenzDatenZumVorgang(vorgang, zumVorgang) &&
              Y_LumoMsgConnectionListErsteller(workSpace.get())
                  .GetConnectionsForVorgang(Y_AtVerbindungsArt::EMail(), vorgang, zumVorgang));
  EXPECT_EQ(zumVorgang.GetItemSequence(L"objidentities")->GetCount(), 2);
  EXPECT_EQ(zumVorgang.GetItemSequence(L"objconnections")->GetCount(), 2);

  Y_LumoMsgRecipientErmittler empfaenger(workSpace.get());
  Y_EmpfaengerTextMarken marken;
  ASSERT_TRUE(empfaenger.GetRecipientsForBeleg(&angebot, marken));
  EXPECT_EQ(marken.GetBeleg().Gp, X_Id(Partner::Hofmann));
  ASSERT_TRUE(empfaenger.GetRecipientsForVorgang(vorgang, marken));
  // The object and its result were used for the document just before. The request for the process
  // has to empty the fields of the document, otherwise its partner would still stand here.
  EXPECT_TRUE(marken.GetBeleg().Gp.IsNull());
  EXPECT_EQ(marken.GetIdsVertreter(), Y_Kid_Array{Partner::Keller});
}

TEST_F(MitHost, AProjectFolderStaysBelowTheCompanysFolder) {
  TempFolder folder;
  // Writing this file creates the folder projekte, which has to exist as the root of the project
  // folders.
  folder.Write("projekte/.keep", "");
  IMandant mandant = *YGetMandantenServer().GetMandant();
  mandant.SetMitProjektVerzeichnis(true);
  mandant.SetProjektStammVerzeichnis(Y_FileName(Y_LStringW::FromUtf8((folder.Path() / "projekte").string()), true));
  mandant.SetProjektVerzeichnisMuster(L"@(5)");
  mandant.SetMitStdUnterVerzeichnissen(true);
  // The list has empty entries, a blank at the end of a name and a path that leads out of the
  // folder. Just Fotos may come of it, and nothing beside the project folder.
  mandant.SetStdUnterVerzeichnisse(L";Fotos ;;../Fotos");
  ASSERT_TRUE(YGetMandantenServer().Save(mandant, error));
  for (const Y_LStringW& name :
       Y_String_Array{L"Haus", L"Meier & Co. ", L"..", L"../draussen", L"..\\draussen", L"/tmp/draussen"}) {
    vorgang->SetBezeichnung(name, L"|");
    ASSERT_TRUE(Y_VorgangManager::CreateVorgangProjectDir(vorgang, error)) << name.ToUtf8();
    // canonical resolves ".." and links, so the comparison of the parents shows where the folder
    // really lies. For names such as "../draussen" a look at the path as text would not be enough.
    const auto angelegt = std::filesystem::canonical(vorgang->GetProjectDirFolder().GetDir().ToUtf8());
    EXPECT_EQ(angelegt.parent_path(), std::filesystem::canonical(folder.Path() / "projekte")) << name.ToUtf8();
    EXPECT_TRUE(std::filesystem::exists(angelegt / "Fotos") && !std::filesystem::exists(angelegt / "../Fotos"));
  }
  EXPECT_TRUE(
      std::filesystem::exists(folder.Path() / "projekte/Meier & Co"));  // Windows opens none with "." at its end

  // Starts from the present folder and replaces just the part that belongs to the process, so a
  // move stays below the same root.
  const auto ziehUm = [&](const Y_LStringW& name) {
    Y_ChangeVorgangProjectDirSettings settings{vorgang->GetProjektVerzeichnis()};
    settings.Neu.SetFolderVorgPart(name);
    return Y_VorgangManager::ChangeVorgangsProjectDir(vorgang, settings, error);
  };
  // This is the folder of the last name in the loop, "/tmp/draussen", whose slashes have become
  // underscores. The file in it shows later that a move takes the contents along.
  folder.Write("projekte/_tmp_draussen/plan.txt", "Grundriss");
  folder.Write("projekte/Haus/plan.txt", "eines anderen");
  // The folder Haus already exists with a file in it. The move has to be refused instead of mixing
  // the contents of two processes.
  EXPECT_FALSE(ziehUm(L"Haus"));
  ASSERT_TRUE(ziehUm(L"../neu"));
  // The slash in the new name becomes an underscore as well, so "../neu" ends as a folder ".._neu"
  // below the root.
  EXPECT_TRUE(std::filesystem::exists(folder.Path() / "projekte/.._neu/plan.txt"));
}

TEST_F(MitHost, DocumentsAreOfferedUntilAllTheirPiecesAreTakenOver) {
  auto& angebot = Neu<Y_Angebot>();
  AddPosition(angebot, 2, 100);
  Y_BelegListe belege;
  auto& leer = Neu<Y_Auftrag>();
  // The empty order is the one that asks: the list contains what could still be taken over into
  // it.
  ASSERT_TRUE(Y_VorgangManager::ErmittleInAuftragUebernehmbareBelege(&leer, vorgang, belege));
  EXPECT_TRUE(belege.pFindKey(angebot.GetKid()));

  auto& auftrag = Folge<Y_Auftrag>(angebot);
  ASSERT_TRUE(Y_VorgangManager::ErmittleInAuftragUebernehmbareBelege(&leer, vorgang, belege));
  // The same list is used again, so the call has to drop the offer it found before. All pieces of
  // it are in an order now.
  EXPECT_FALSE(belege.pFindKey(angebot.GetKid()));
  ASSERT_TRUE(Y_VorgangManager::ErmittleInAuftragUebernommeneAngebote(&auftrag, vorgang, belege));
  EXPECT_TRUE(belege.pFindKey(angebot.GetKid()));

  // The ids are kept because the process is loaded anew below, and the questions after it are
  // asked by id.
  const Y_ID geliefert = auftrag.GetKid(), offen = leer.GetKid();
  Folge<Y_Lieferschein>(auftrag);
  SpeichereUndLade();
  EXPECT_TRUE(Y_VorgangManager::IsBelegInLieferscheinUebergeben(vorgang, geliefert));
  // The empty order went into no delivery note, so the answer for it must not be drawn from the
  // other order of the same process.
  EXPECT_FALSE(Y_VorgangManager::IsBelegInLieferscheinUebergeben(vorgang, offen));
}
}  // namespace
