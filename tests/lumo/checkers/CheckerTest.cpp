/*
 * Runs the checkers and reference searches over documents and tenders that each test builds,
 * together with the manager calls that copy a document for its supplements or for a print. Most
 * tests add positions, accessories and sums to one shared order and then compare amounts, counts
 * of errors or the ids that a search reports. A search walks the process with a checker, which
 * asks a receiver what is sought and hands its finds back to it. Its return value tells whether
 * everything could be read, which is a different matter from whether something was found.
 */
#include "../entries/AlleArtenFixture.h"
#include "lumo/boq/YLvTabEntryTsbInfo.h"
#include "lumo/checkers/YBelegPruefer.h"
#include "lumo/checkers/YBelegStammdatenRefChecker.h"
#include "lumo/checkers/YBestellungsPosTabEntrySettingsChecker.h"
#include "lumo/checkers/YLumoSettings.h"
#include "lumo/checkers/YLvTabNullPreisChecker.h"
#include "lumo/checkers/YLvTabTextErgaenzungsChecker.h"
#include "lumo/checkers/YPosTabDatengeberErmittler.h"
#include "lumo/checkers/YPosTabFilterChecker.h"
#include "lumo/checkers/YPosTabKalkZuschlagsChecker.h"
#include "lumo/checkers/YPosTabOnlineNrUniquenessChecker.h"
#include "lumo/checkers/YPosTabZuordnungsChecker.h"
#include "lumo/checkers/YSumTabZuordnungsChecker.h"
#include "lumo/checkers/YTextRefChecker.h"
#include "lumo/checkers/YVorgangReferenceChecker.h"
#include "lumo/documents/YAbschlagsZahlung.h"
#include "lumo/documents/YAngebot.h"
#include "lumo/documents/YAuftrag.h"
#include "lumo/documents/YBelegListe.h"
#include "lumo/documents/YHauptAuftrag.h"
#include "lumo/documents/YLieferschein.h"
#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/entries/YSumPosTabEntry.h"
#include "lumo/entries/YSumZubehoerEntry.h"
#include "lumo/entries/YTechnikArtikelEntry.h"
#include "lumo/import/YImportedPositionEntry.h"
#include "lumo/managers/YBelegManager.h"
#include "lumo/measures/YPosTabEntryMenge.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/postab/YPosTabEntryFactory.h"
#include "lumo/prices/YPosTabEntryPreis.h"
#include "lumo/process/YVorgangManager.h"
#include "lumo/status/YPosTabEntryArt.h"
#include "lumo/status/YPosUebData.h"
#include "lumo/subentries/YZubehoerEntry.h"
#include "lumo/subentries/YZubehoerListe.h"
#include "lumo/totalstable/YSumTab.h"
#include "lumo/totalstable/YZuAbschlagEntry.h"
#include "platform/calc/YAtZubehoerPreisDarst.h"
#include "platform/core/YHostCall.h"
#include "platform/core/YReport.h"
#include "platform/trade/IReferenceInfo.h"
#include "platform/trade/IRegionalschema.h"
#include "platform/trade/YGeldServer.h"
#include "support/TestLv.h"
#include "support/TestTechnik.h"
#include "support/TestVariante.h"
#include "support/TestVorgang.h"

namespace {
// Receives the finds of a search and keeps their ids in the order in which they are reported. The
// table name stays empty where a text is sought by its id alone.
struct Anfrage : IReferenceInfo {
  explicit Anfrage(const Y_ID& gesucht, const Y_LStringW& in = {}) : kid(gesucht), tabelle(in) {}
  Y_ID GetReferenceID() const override { return kid; }
  bool IsReferenceTable(const Y_LStringW& name) const override { return name == tabelle; }
  void AddVorgangReference(const Y_VkVorgang* vorgang, const Y_LStringW&) override { Add(vorgang->GetKid()); }
  // What the id belongs to depends on the search: it is the document for a master record and the
  // position for a text.
  void AddBelegReference(const Y_LStringW&, const Y_ID& id, const Y_LStringW&, const Y_LStringW&) override { Add(id); }
  bool HasToAbort() const override {
    EXPECT_TRUE(Y_HostCall::IsRunning());  // its user may delete what is searched
    return false;
  }
  void Add(const Y_ID& fund) {
    EXPECT_TRUE(Y_HostCall::IsRunning());
    funde.AddTail(fund);
  }
  Y_ID kid;
  Y_LStringW tabelle;
  Y_Kid_Array funde;
};

class Checker : public testing::Test, public TestVorgang {
 protected:
  // The reference is taken before the entry is moved into the position, which owns it from then
  // on. The supplier is written after the data, so an accessory for which none is given has an
  // empty id, whatever its data say.
  IZubehoerEntry& AddZubehoer(IPositionEntry& position, const X_Id& datengeber = {}) {
    std::unique_ptr<IZubehoerEntry> neu = Y_PosTabEntryFactory::CreateZubehoerEntry(&position);
    IZubehoerEntry& zubehoer = *neu;
    Y_ErrorLog log;
    Verlange(neu->SetPosTabEntryData(*Artikel::CreateDaten(Artikel::Griff), log), "accessory");
    neu->GetDaten().m_datengeber = datengeber;
    Verlange(position.AppendZubehoer(std::move(neu)), "adding an accessory");
    return zubehoer;
  }
  // Adds a supplement, which is a text in the process and a position of the order whose kind
  // refers to that text. Another position joins the same supplement by taking the returned id.
  Y_ID AddNachtrag(double preis) {
    Y_NachtragsText& text = vorgang->GetNachtragsTexte().emplace_back();
    text.SetKid(Y_KidFactory::GetNewKid());
    AddPosition(auftrag, 1, preis).SetPosArt(std::make_unique<Y_PosTabEntryArtNachtrag>(text.GetKid()));
    return text.GetKid();
  }
  // Searches the whole process for a record of the given server. It also demands that the
  // checker's own answer agrees with what was recorded, so the tests can compare the ids alone.
  Y_Kid_Array Funde(const Y_StammdatenServerBasis& server, const Y_ID& kid) const {
    Anfrage anfrage(kid, server.GetQueryName());
    Y_VorgangReferenceChecker checker(anfrage);
    Verlange(vorgang->Visit(checker) && checker.ReferenceFound() != anfrage.funde.IsEmpty(), "search");
    return anfrage.funde;
  }
  Y_Auftrag& auftrag = Neu<Y_Auftrag>();
  // Has to stand after `auftrag`, since members are set up in the order of their declaration.
  Y_PosTab* const posTab = auftrag.GetPositionsDaten();
  const Y_ID keiner = Y_KidFactory::GetKidKeinenEintrag();
};

TEST_F(Checker, CopiesForSupplementsHoldWhatTheyAreFor) {
  AddPosition(auftrag, 1, 1000);
  // Without a supplement this call still gives a copy, along with a message, while the one for a
  // print gives none.
  EXPECT_TRUE(Y_VorgangManager::CreateBelegOhneLetztenNachtrag(vorgang, &auftrag));
  EXPECT_NE(GetMeldungen().find("ERF_ERR_LATEST_NACHTRAG_NOT_FOUND"), std::string::npos) << GetMeldungen();
  EXPECT_FALSE(Y_VorgangManager::CreateBelegForNachtragsDruck(vorgang, &auftrag));
  AddNachtrag(200);
  const Y_ID zweiter = AddNachtrag(30);
  const auto netto = [](const std::unique_ptr<IBeleg>& kopie) { return kopie->GetBelegNettoSumme(Mandant); };
  // Supplements are counted from 1, and a print takes the last. So the copies hold 200 for the
  // first, 30 for the last, 1000 + 200 without the last and 1000 without both. A number beyond the
  // last gives no copy.
  EXPECT_EQ(netto(Y_VorgangManager::CreateBelegForNachtrag(vorgang, &auftrag, 1)), Betrag(200));
  EXPECT_EQ(netto(Y_VorgangManager::CreateBelegForNachtragsDruck(vorgang, &auftrag)), Betrag(30));
  EXPECT_EQ(netto(Y_VorgangManager::CreateBelegOhneLetztenNachtrag(vorgang, &auftrag)), Betrag(1200));
  EXPECT_EQ(netto(Y_VorgangManager::CreateBelegOhneNachtrag(vorgang, &auftrag)), Betrag(1000));
  EXPECT_FALSE(Y_VorgangManager::CreateBelegForNachtrag(vorgang, &auftrag, 3));
  EXPECT_EQ(posTab->Anzahl(), 3);

  // Both searches report to this one receiver. The id is that of a supplement, so the search for
  // alternatives must add nothing to the one position found.
  Anfrage anfrage(zweiter);
  EXPECT_TRUE(Y_VorgangNachtragsTextRefChecker(vorgang, &anfrage).DoWork());
  EXPECT_TRUE(Y_VorgangAlternativenTextRefChecker(vorgang, &anfrage).DoWork());
  EXPECT_EQ(anfrage.funde, Y_Kid_Array{posTab->pElement(2)->GetKid()});
}

TEST_F(Checker, AnOrderWithoutItsSupplementsAndTheCopiesForThemAddUpToIt) {
  const Y_ID fenster = AddKonstruktion(auftrag).GetKid();  // 500.00 and 6 m of sealing
  auto fuge = std::make_unique<Y_SumPosTabEntry>(Y_KidFactory::GetNewKid(), posTab);
  Y_ErrorLog log;
  ASSERT_TRUE(fuge->SetPosTabEntryData(*Artikel::CreateDaten(Artikel::Abdichtung), log));
  const Y_ID text = AddNachtrag(200);
  IPositionEntry& weiteres = AddKonstruktion(auftrag);
  IZubehoerEntry& griff = AddZubehoer(weiteres);
  // The last entry is still the second window here, because the sum for the sealing joins the
  // table only after it has taken its references. So it spans both windows.
  ASSERT_TRUE(fuge->SetPosBezugsListe({fenster, posTab->pLast()->GetKid()}) && posTab->AddTail(std::move(fuge)));
  IZubehoerEntry& erster = AddZubehoer(*posTab->pFirst());
  for (IZubehoerEntry* einer : {&griff, &erster})
    einer->SetPreisDarstellung(Y_AtZubehoerPreisDarst::Verrechnet().Get());
  auto griffe = std::make_unique<Y_SumZubehoerEntry>(Y_KidFactory::GetNewKid(), posTab);
  ASSERT_TRUE(griffe->SetRefZubehoerTo(&erster));
  griffe->SetMwst(Stammdaten::Mwst7);  // in the price of its window the handle would be taxed like that
  ASSERT_TRUE(posTab->AddTail(std::move(griffe)));
  // Puts the second window into the supplement that already holds the position for 200. From now
  // on the sums for the sealing and the handles reach across the border between order and
  // supplement.
  weiteres.SetPosArt(std::make_unique<Y_PosTabEntryArtNachtrag>(text));
  bool changed = false;  // the handle is summed, so this counts nowhere, nor where it stays without its sum
  ASSERT_TRUE(griff.CreatePreisBearbeiter(Mandant, 0)->ChangeArtikelPreisTo(Betrag(900), changed));
  auto fracht = std::make_unique<Y_ZuAbschlagEntry>(Y_KidFactory::GetNewKid(), auftrag.GetSummenDaten());
  ASSERT_TRUE(fracht->SetZuschlagBetragTo(Mandant, Betrag(50)) &&
              auftrag.GetSummenDaten()->AppendEntry(std::move(fracht)) && auftrag.AktualisiereAlles());
  // The two copies must divide the order between them without a gap or an overlap. Each gets its
  // part of the sums, and the freight of 50 stays with the copy without supplements.
  const auto ohne = Y_VorgangManager::CreateBelegOhneNachtrag(vorgang, &auftrag),
             nachtrag = Y_VorgangManager::CreateBelegForNachtrag(vorgang, &auftrag, 1);
  EXPECT_EQ(nachtrag->GetBelegNettoSumme(Mandant), nachtrag->GetBelegPositionsSumme(Mandant));  // no freight again
  EXPECT_EQ(ohne->GetBelegNettoSumme(Mandant) + nachtrag->GetBelegNettoSumme(Mandant),
            auftrag.GetBelegNettoSumme(Mandant));
  const Y_Currency beide = ohne->GetBelegSumme(Mandant) + nachtrag->GetBelegSumme(Mandant);
  EXPECT_LE((beide - auftrag.GetBelegSumme(Mandant)).Abs(), Betrag(0.01));  // each rounds its VAT
}

TEST_F(Checker, WhoPrintsASupplementTakesNoBilledFreightOutOfTheOrder) {
  AddPosition(auftrag, 1, 1000);
  auto fracht = std::make_unique<Y_ZuAbschlagEntry>(Y_KidFactory::GetNewKid(), auftrag.GetSummenDaten());
  ASSERT_TRUE(fracht->SetZuschlagBetragTo(Mandant, Betrag(50)) &&
              auftrag.GetSummenDaten()->AppendEntry(std::move(fracht)) && auftrag.AktualisiereAlles());
  // The invoice takes over the freight, so the order now has a surcharge that a later document
  // uses. The copy below leaves that surcharge out and must do so without a message.
  IBeleg& rechnung = Folge(L"Y_Rechnung", auftrag);
  ASSERT_TRUE(rechnung.UebernehmeZuAbschlagAusVorgBeleg(&auftrag) && rechnung.AktualisiereAlles());
  AddNachtrag(200);
  // Drops what the setup may have reported, so that the last check speaks of the copy alone.
  errors.Clear();
  EXPECT_EQ(Y_VorgangManager::CreateBelegForNachtrag(vorgang, &auftrag, 1)->GetBelegNettoSumme(Mandant), Betrag(200));
  EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();
}

TEST_F(Checker, AnOrderOfSupplementsAloneGivesItsFixedAmountsInTheFirstOfThem) {
  for (const double preis : {200, 30}) AddNachtrag(preis);
  auto rabatt = std::make_unique<Y_ZuAbschlagEntry>(Y_KidFactory::GetNewKid(), auftrag.GetSummenDaten());
  ASSERT_TRUE(rabatt->SetZuschlagBetragTo(Mandant, Betrag(-20)) &&
              auftrag.GetSummenDaten()->AppendEntry(std::move(rabatt)) && auftrag.AktualisiereAlles());
  // No part without supplements is left to carry the reduction of 20. So the first copy gives 200
  // - 20, and the second its full 30.
  EXPECT_EQ(Y_VorgangManager::CreateBelegForNachtrag(vorgang, &auftrag, 1)->GetBelegNettoSumme(Mandant), Betrag(180));
  EXPECT_EQ(Y_VorgangManager::CreateBelegForNachtrag(vorgang, &auftrag, 2)->GetBelegNettoSumme(Mandant), Betrag(30));
}

TEST_F(Checker, ACopyWithoutSupplementsHasNoSumOfTheirAccessories) {
  AddPosition(auftrag, 1, 1000);
  AddNachtrag(200);
  auto summe = std::make_unique<Y_SumZubehoerEntry>(Y_KidFactory::GetNewKid(), posTab);
  ASSERT_TRUE(summe->SetRefZubehoerTo(&AddZubehoer(*posTab->pLast())) && posTab->AddTail(std::move(summe)));
  ASSERT_TRUE(auftrag.AktualisiereAlles());
  const auto ohne = Y_VorgangManager::CreateBelegOhneNachtrag(vorgang, &auftrag),
             nachtrag = Y_VorgangManager::CreateBelegForNachtrag(vorgang, &auftrag, 1);
  // The sum of the accessory has to go together with the position for 200, as it would refer to an
  // accessory that the copy does not have.
  EXPECT_EQ(ohne->GetCountPositionen(), 1);
  EXPECT_EQ(ohne->GetBelegNettoSumme(Mandant) + nachtrag->GetBelegNettoSumme(Mandant),
            auftrag.GetBelegNettoSumme(Mandant));
}

TEST_F(Checker, ACopyForASupplementOnlyOffersWhatTheSumOfItsAccessoriesDoes) {
  IPositionEntry& position = AddPosition(auftrag, 1, 1000);
  auto summe = std::make_unique<Y_SumZubehoerEntry>(Y_KidFactory::GetNewKid(), posTab);
  ASSERT_TRUE(summe->SetRefZubehoerTo(&AddZubehoer(position)) && posTab->AddTail(std::move(summe)));
  // The sum is only an offer, so the accessory counts nowhere. If the copy lost this, the price of
  // the accessory would come on top of 1000 + 200.
  posTab->pLast()->SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>());
  ASSERT_TRUE(posTab->UpdateAt(Y_ListPos(1), posTab->pLast()));
  position.SetPosArt(std::make_unique<Y_PosTabEntryArtNachtrag>(AddNachtrag(200)));
  const auto nachtrag = Y_VorgangManager::CreateBelegForNachtrag(vorgang, &auftrag, 1);
  EXPECT_EQ(nachtrag->GetBelegNettoSumme(Mandant), Betrag(1200));
}

TEST_F(Checker, AVariantIsOfTheSupplementThatItsWindowIsOf) {
  for (const bool fensterIstNachtrag : {false, true}) {
    auto& hauptAuftrag = Neu<Y_HauptAuftrag>();
    auto& fenster = AddKonstruktion(hauptAuftrag);
    ASSERT_TRUE(hauptAuftrag.GetPositionsDaten()->AddTail(CreateVariante(fenster)));
    IPositionEntry& variante = *hauptAuftrag.GetPositionsDaten()->pLast();
    // The position for 200 goes into `auftrag`, not into the document under test, which needs the
    // text alone. The second pass makes a second text, and the copy for a print fits both passes
    // because it takes the last one.
    const Y_ID text = AddNachtrag(200);
    (fensterIstNachtrag ? fenster : variante).SetPosArt(std::make_unique<Y_PosTabEntryArtNachtrag>(text));
    ASSERT_TRUE(hauptAuftrag.AktualisiereAlles());
    const auto ohne = Y_VorgangManager::CreateBelegOhneNachtrag(vorgang, &hauptAuftrag),
               nachtrag = Y_VorgangManager::CreateBelegForNachtragsDruck(vorgang, &hauptAuftrag);
    // The kind of the variant has no weight. Marked alone, it stays with its window in the copy
    // without supplements; unmarked, it follows its window into the supplement.
    EXPECT_EQ((fensterIstNachtrag ? nachtrag : ohne)->GetBelegNettoSumme(Mandant),
              hauptAuftrag.GetBelegNettoSumme(Mandant));
    EXPECT_EQ((fensterIstNachtrag ? ohne : nachtrag)->GetCountPositionen(), 0);
  }
}

TEST_F(Checker, ACopyForAPrintLeavesTheTechniqueDataOfItsSource) {
  const IPositionEntry& fenster = AddKonstruktion(auftrag, {.mitRollladen = true});
  AddNachtrag(200);
  // This copy leaves the window out. The technique data must outlast that, because the next copy
  // duplicates them from the same source.
  EXPECT_EQ(Y_VorgangManager::CreateBelegForNachtrag(vorgang, &auftrag, 1)->GetCountPositionen(), 1);
  const auto kopie = Y_VorgangManager::CreateBelegKopie(vorgang, &auftrag);  // duplicates them
  EXPECT_TRUE(kopie->GetPositionsDaten()->pFirst()->HasExtension()) << GetMeldungen();
  EXPECT_NE(kopie->GetPositionsDaten()->pFirst()->GetKid(), fenster.GetKid());
  EXPECT_FALSE(kopie->ContainsNachtragsPositionen());
  EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();

  // The copy itself is not looked at, as the failure shows in the messages.
  Y_VorgangManager::CreateBelegDuplikat(vorgang, &Neu<Y_Lieferschein>());
  EXPECT_TRUE(errors.Has(L"STD_ERROR"));
}

TEST_F(Checker, ACopyForAPrintGivesNoPiecesBackToTheQuote) {
  auto& angebot = Neu<Y_Angebot>();
  AddPosition(angebot, 2, 100);
  Y_BelegListe geaendert;
  // The order takes both pieces, so the quote has none left to hand over. The copy below drops
  // that position, and a count above 0 at the end would mean that dropping it had given the pieces
  // back.
  ASSERT_TRUE(auftrag.UebernehmeAllePositionenAusVorgBeleg(&angebot, geaendert, {}));
  AddNachtrag(30);
  EXPECT_EQ(Y_VorgangManager::CreateBelegForNachtrag(vorgang, &auftrag, 1)->GetCountPositionen(), 1);
  EXPECT_EQ(angebot.GetUebergebbarePosStkZahl(), 0);
}

TEST_F(Checker, ACopyThatWouldNameTheTechniqueDataOfItsSourceIsRefused) {
  auto artikel = Y_PosTabEntryFactory::CreateTechnikArtikelEntry(posTab);
  Y_ErrorLog log;
  ASSERT_TRUE(artikel->SetPosTabEntryData(*TechnikArtikel(), log));
  // Builds the answer of a service by hand, which makes the entry service based. Its technique
  // data can then be duplicated only through a service call, and the stub below refuses that call.
  Y_TechnikPosStatus status;
  status.SetServiceBased(true);
  Y_ExchangeItemClass antwort(L"antwort");
  status.ToExchangeItem(&antwort.AddNew<Y_ExchangeItemClass>(L"technikposstatus"));
  ASSERT_TRUE(artikel->UpdateServiceStateDaten(&antwort, NoError()) && artikel->IsServiceBased());
  ASSERT_TRUE(posTab->AddTail(std::move(artikel)));
  services.Set(L"inputsvc", L"copy_technik_pos",
               [](const Y_ExchangeItemClass&, Y_ServiceResult&, Y_Error&) { return false; });
  EXPECT_FALSE(Y_VorgangManager::CreateBelegKopie(vorgang, &auftrag));
  EXPECT_FALSE(errors.IsEmpty());
}

TEST_F(Checker, TheAddOnBehindOneThatCannotBeDuplicatedIsDuplicatedToo) {
  Y_KonstruktionsEntry& fenster = AddKonstruktion(auftrag, {.mitRollladen = true});
  // The second add-on is a copy of the first, so both meet the refused call. The work has to go on
  // after the first failure: the duplicate comes without add-ons, while the source keeps its two.
  auto zweiter = Y_PosTabEntryFactory::CreateAnbauEntry(&fenster);
  ASSERT_TRUE(zweiter->CopyFrom(fenster.GetAnbauten().front()) && fenster.AppendPosExtension(std::move(zweiter)));
  services.Set(L"inputsvc", L"copy_technik_pos",
               [](const Y_ExchangeItemClass&, Y_ServiceResult&, Y_Error&) { return false; });
  const auto duplikat = Y_BelegManager::CreatePositionsDuplikat(posTab, &fenster);
  ASSERT_TRUE(duplikat);
  EXPECT_EQ(duplikat->GetPosExtensionListe()->GetCountAnbauten(), 0);  // one that stayed would name its source's data
  EXPECT_EQ(fenster.GetAnbauten().size(), 2u);
  EXPECT_FALSE(errors.IsEmpty());
}

TEST_F(Checker, ATextIsFoundInADocumentThatIsKnownOnlyByItsId) {
  Anfrage anfrage(AddNachtrag(200));
  // Has to come before the binding, since the other process knows the order only by its id and the
  // search must load it.
  Speichere();
  Y_VkVorgang gebunden(workSpace.get());
  ASSERT_TRUE(gebunden.BindBeleg(auftrag.GetKid()));
  EXPECT_TRUE(Y_VorgangNachtragsTextRefChecker(&gebunden, &anfrage).DoWork());
  EXPECT_EQ(anfrage.funde, Y_Kid_Array{posTab->pFirst()->GetKid()});
}

TEST_F(Checker, ALineThatDoesNotFitIsMarkedUntilItDoes) {
  auto neu = std::make_unique<Y_ZuAbschlagEntry>(Y_KidFactory::GetNewKid(), auftrag.GetSummenDaten());
  ISumTabEntry& abschlag = *neu;
  // A reduction of 10 does not fit an order without positions.
  ASSERT_TRUE(neu->ResetZuschlagBetrag(Mandant, true) && neu->SetZuschlagBetragTo(Mandant, Betrag(-10)));
  auftrag.GetSummenDaten()->AppendEntry(std::move(neu));
  Y_ErrorLog log;
  // The result is true although an error is logged, so a caller has to look into the log to learn
  // of it.
  EXPECT_TRUE(Y_BelegPruefer(nullptr).DoWork(&auftrag, log));
  EXPECT_EQ(log.GetNbrOfErrors(), 1);
  EXPECT_FALSE(Y_SumTabWarengruppenZuordnungsChecker().VisitSumTab(auftrag.GetSummenDaten()));
  Y_ExchangeItemClass item(L"y_auftrag");
  const auto gelesen = auftrag.Clone();
  // The mark is part of the saved data, so a document that is read back still has it.
  ASSERT_TRUE(auftrag.ToExchangeItem(&item) && gelesen->FromExchangeItem(&item));
  EXPECT_TRUE(gelesen->HasError());
  // With a position for 100 the reduction fits, and the mark goes without another call of the
  // checker.
  AddPosition(auftrag, 1, 100);
  EXPECT_FALSE(abschlag.HasError());
}

TEST_F(Checker, DeletedMasterDataAreReplacedAndThenEachGapIsListed) {
  IPositionEntry& position = AddPosition(auftrag, 1, 100);
  position.SetWarenGruppe(Stammdaten::Fenster);
  for (int i = 0; i < 2; ++i) AddZubehoer(position).SetWarenGruppe(Y_ID(99));
  auftrag.SetDefaultErloesKonto(Y_ID(99));
  // The accessories name a group that does not exist, yet this check passes, as a group is set
  // everywhere.
  EXPECT_TRUE(Y_PosTabWarengruppenZuordnungsChecker().VisitPosTab(posTab));

  Y_ErrorLogList logs;
  Y_BelegStammdatenRefChecker reparatur(logs);
  ASSERT_TRUE(auftrag.Visit(reparatur));
  // The warnings are for the two accessories and the account of the document, while the valid
  // group of the position stays. The repair leaves the accessories without a group, so the check
  // that passed before now fails with an error for each.
  EXPECT_EQ(logs.GetNbrOfWarnings(), 3);
  EXPECT_EQ(position.GetWarenGruppe(), Stammdaten::Fenster);

  Y_PosTabWarengruppenZuordnungsChecker luecken;
  EXPECT_FALSE(luecken.VisitPosTab(posTab));
  EXPECT_EQ(luecken.GetError().GetNbrOfErrors(), 2);
}

TEST_F(Checker, ARecordInUseIsFoundInTheProcessOrItsFirstDocument) {
  AddPosition(auftrag, 1, 100);
  Folge<Y_Lieferschein>(auftrag);
  // The order and its delivery note both use the unit, but the search reports the first document
  // alone. The tax rate is found in the process itself, so its id is the one reported.
  EXPECT_EQ(Funde(YGetEinheitenServer(), Stammdaten::Stueck), Y_Kid_Array{auftrag.GetKid()});
  EXPECT_EQ(Funde(YGetEinheitenServer(), Stammdaten::Kubikmeter), Y_Kid_Array{});
  EXPECT_EQ(Funde(YGetMWSTKeySystemServer(), Stammdaten::Mwst7), Y_Kid_Array{vorgang->GetKid()});
  EXPECT_EQ(Funde(YGetRegionalschemaServer(), Ausland), Y_Kid_Array{});
}

TEST_F(Checker, AUnitIsFoundInWhatWasBilledAndWhatCameFromOutside) {
  const auto& einheiten = YGetEinheitenServer();
  IPositionEntry& position = AddPosition(auftrag, 1, 100);
  // Changes the unit of the same position each time, so what was taken from it earlier shows
  // whether it kept its own.
  const auto verkaufeIn = [&](const Y_ID& einheit) {
    bool changed = false;
    EXPECT_TRUE(position.CreateMengenBearbeiter(true)->ChangeEinheitTo(einheiten.GetEntry(einheit), changed));
  };
  // The position is in cubic metres while it is billed and in pieces afterwards. So only the down
  // payment still holds the old unit.
  verkaufeIn(Stammdaten::Kubikmeter);
  auto& abschlag = Neu<Y_AbschlagsZahlung>(&auftrag);
  abschlag.SetPosMode(true);
  Y_BelegListe geaendert;
  Y_PosUebDataListe stuecke;
  stuecke.AddTail(Y_PosUebData(position.GetKid(), position.GetUebergebbareStk()));
  ASSERT_TRUE(abschlag.UebernehmePositionenAusBeleg(&auftrag, geaendert, stuecke));
  verkaufeIn(Stammdaten::Stueck);
  EXPECT_EQ(Funde(einheiten, Stammdaten::Kubikmeter), Y_Kid_Array{abschlag.GetKid()});

  IBeleg& bestellung = Neu(L"Y_EingehendeBestellung");
  auto fremde = std::make_unique<Y_ImportedPositionEntry>(Y_KidFactory::GetNewKid(), bestellung.GetPositionsDaten());
  auto zeile = EntryFixture::CreateFremdeZeile(L"y_artikelentry");
  // An entry from outside carries its unit as a short name instead of an id, and the search has to
  // find it by that.
  zeile.SetItem(L"einheit", einheiten.GetEntry(Stammdaten::Kilogramm)->GetKurzBez());
  Y_ErrorLog log;
  ASSERT_TRUE(fremde->SetPosTabEntryData(zeile, log) && bestellung.GetPositionsDaten()->AddTail(std::move(fremde)));
  EXPECT_EQ(Funde(einheiten, Stammdaten::Kilogramm), Y_Kid_Array{bestellung.GetKid()});

  ASSERT_TRUE(YGetEinheitenServer().Delete(Stammdaten::Kubikmeter, NoError()));
  // Metres are sought, but the deleted cubic metre makes the billed position unreadable. The
  // search must then fail: an empty result would say that the unit is free to be deleted.
  Anfrage anfrage(Stammdaten::Meter, einheiten.GetQueryName());
  Y_VorgangReferenceChecker checker(anfrage);
  EXPECT_FALSE(vorgang->Visit(checker)) << "what was billed can be read no more, and may use any unit";
}

TEST_F(Checker, APurchaseKeepsOnlyTheAccessoriesOfItsSupplier) {
  IPositionEntry& position = AddPosition(auftrag, 1, 100);
  position.GetDaten().m_datengeber = {};
  for (const int datengeber : {71, 72, 71}) AddZubehoer(position, Y_ID(datengeber));
  Y_PosTabDatengeberErmittler datengeber;
  ASSERT_TRUE(datengeber.DoWork(posTab));
  // 71 occurs twice but counts once, and the empty id of the position is not in the list.
  EXPECT_EQ(datengeber.GetDatengeberListe().Anzahl(), 2);
  Y_PosTabDatengeberFilterChecker fremde(Y_ID(72));
  EXPECT_FALSE(fremde.DoWork(posTab));
  EXPECT_EQ(fremde.GetAffectedZubehoere().Anzahl(), 1);
  Y_Report report(false, false);
  Y_LStringW html;
  ASSERT_TRUE(fremde.GetReport(report) && Y_HTMLReportFormater().ToString(report, html, NoError()));
  EXPECT_NE(html.ToUtf8().find(fremde.GetAffectedZubehoere().begin()->ToUtf8()), std::string::npos) << html.ToUtf8();
  // Limits the check to a position that is added for this call, so the accessory of 72 lies
  // outside of it.
  EXPECT_TRUE(fremde.DoWork(posTab, Y_Kid_Set(Y_Kid_Array{AddPosition(auftrag, 1, 100).GetKid()})));

  Y_BestellungsPosTabEntrySettingsChecker bestellung;
  // With the id for no entry, all three accessories stay. This call has to come first, since the
  // next one takes the accessory of 72 out of the position.
  ASSERT_TRUE(bestellung.DoWork(&position, keiner)) << bestellung.GetError().ToString().ToUtf8();
  EXPECT_EQ(position.GetZubehoerListe()->Anzahl(), 3);
  ASSERT_TRUE(bestellung.DoWork(&position, Y_ID(71)));
  EXPECT_EQ(position.GetZubehoerListe()->Anzahl(), 2);
  EXPECT_EQ(position.GetZubehoerListe()->pLast()->GetPreisBasis(), Y_AtArtikelPreisBasis::EKPreis());
}

TEST_F(Checker, EachRepeatedOnlineNumberIsListed) {
  for (int i = 0; i < 3; ++i) AddKonstruktion(auftrag).SetPosNbrOnline(Y_PosNummer());
  Y_PosTabOnlineNrUniquenessChecker checker;
  EXPECT_FALSE(checker.DoWork(posTab));
  // Of three equal numbers the first is accepted and the other two are errors.
  EXPECT_EQ(checker.GetError().GetNbrOfErrors(), 2);
}

TEST_F(Checker, APriceFitsOnlyASchemeWithAsManySurcharges) {
  const auto schemaMit = [](int zuschlaege) {
    Y_KalkSchema schema;
    for (int i = 0; i < zuschlaege; ++i)
      schema.GetKalkZuschlagIterator().AddTail(Y_KalkZuschlag(Y_AtKalkZuschlagArt::VerkaufsPreis(), L"Gewinn", 5));
    return schema;
  };
  auto& anderer = Neu<Y_Auftrag>();
  AddKonstruktion(auftrag);
  AddKonstruktion(anderer);
  const auto zwei = Y_VorgangManager::CreateBelegForVergleichsKalkulation(vorgang, &auftrag);
  const auto drei = Y_VorgangManager::CreateBelegForVergleichsKalkulation(vorgang, &anderer);
  ASSERT_TRUE(zwei->ChangeKalkulationsSchemaTo(schemaMit(2), nullptr));
  ASSERT_TRUE(drei->ChangeKalkulationsSchemaTo(schemaMit(3), nullptr));

  Y_PosTabKalkZuschlagsChecker checker(false);
  // The order of the two calls matters. The checker keeps the scheme of the document it saw last,
  // here the one with two surcharges, and the next line measures prices with three by it.
  EXPECT_TRUE(checker.DoWork(drei.get()) && checker.DoWork(zwei.get()));
  EXPECT_FALSE(checker.VisitPosTab(drei->GetPositionsDaten()));  // by the scheme that it saw last

  Y_PosTab& tabelle = *zwei->GetPositionsDaten();
  EXPECT_TRUE(checker.DoWork(tabelle.pFirst()));
  // The copy belongs to the table with two surcharges but brings along a price with three.
  EXPECT_FALSE(checker.DoWork(drei->GetPositionsDaten()->pFirst()->CreateCopy(&tabelle).get()));
}

TEST_F(Checker, AnAlternativeIsCopiedAsOneOnlyOnRequestAndItsTextIsFound) {
  auto& text = vorgang->GetAlternativenTexte().emplace_back();
  text.SetKid(Y_KidFactory::GetNewKid());
  auto& angebot = Neu<Y_Angebot>();
  IPositionEntry &alternative = AddPosition(angebot, 1, 100), &standard = AddPosition(angebot, 1, 100);
  AddZubehoer(alternative);
  alternative.SetPosArt(std::make_unique<Y_PosTabEntryArtOptional>(text.GetKid()));
  AddZubehoer(standard).SetPosArt(std::make_unique<Y_PosTabEntryArtOptional>(Y_ID(99)));

  // Adds up the marks on the copy, one for the position and one for its accessory, so 2 means both
  // and 0 means neither.
  const auto bleibt = [](const IPositionEntry& position, const IBeleg& ziel, bool keep) {
    const auto kopie =
        Y_BelegManager::CreatePositionsKopie(ziel.GetPositionsDaten(), &position, Y_LumoCopySettings(keep));
    return kopie->IsAlternativ() + kopie->GetZubehoerListe()->pFirst()->IsAlternativ();
  };
  // The accessory has no mark of its own here and gets it with its position. An order as the
  // target drops the mark even on request, and the marked accessory of a standard position does
  // not keep its own.
  EXPECT_EQ(bleibt(alternative, angebot, true), 2);
  EXPECT_EQ(bleibt(alternative, angebot, false), 0);
  EXPECT_EQ(bleibt(alternative, auftrag, true), 0);
  EXPECT_EQ(bleibt(standard, angebot, true), 0);

  Anfrage anfrage(text.GetKid());
  EXPECT_TRUE(Y_VorgangAlternativenTextRefChecker(vorgang, &anfrage).DoWork());
  EXPECT_EQ(anfrage.funde, Y_Kid_Array{alternative.GetKid()}) << "it stands for its accessory too";
}

using AlleArtenChecker = AlleArtenFixture;

TEST_F(AlleArtenChecker, AUnitIsLookedForInEveryKindOfEntryAndDocument) {
  AddAlleArten();
  // Adds an order and a down payment that follow the first document, which is still the only one
  // reported.
  Neu(L"Y_AbschlagsZahlung", &Folge<Y_Auftrag>(*beleg));
  for (const auto& [einheit, benutzt] : {std::pair(Stammdaten::Kubikmeter, false), {Stammdaten::Meter, true}}) {
    Anfrage anfrage(einheit, YGetEinheitenServer().GetQueryName());
    Y_VorgangReferenceChecker checker(anfrage);
    // True means here that each kind of entry could be read, whether or not it uses the unit.
    EXPECT_TRUE(vorgang->Visit(checker));
    EXPECT_EQ(anfrage.funde, benutzt ? Y_Kid_Array{beleg->GetKid()} : Y_Kid_Array{});
  }
}

TEST_F(AlleArtenChecker, AVariantThatCannotBeReadMayUseTheUnit) {
  const IPositionEntry& fenster = AddFenster();
  Add(CreateVariante(fenster));
  SpeichereUndLade(*beleg).GetPositionsDaten();
  Anfrage anfrage(Stammdaten::Kubikmeter, YGetEinheitenServer().GetQueryName());
  // The passes have to run in this order, since the deleted unit does not come back. Without it
  // the variant cannot be read, and the search must not answer that the cubic metre is unused.
  for (const bool lesbar : {true, false}) {
    if (!lesbar) YGetEinheitenServer().Delete(Stammdaten::Stueck, NoError());
    Y_VorgangReferenceChecker checker(anfrage);
    EXPECT_EQ(vorgang->Visit(checker), lesbar) << GetMeldungen();
  }
}

// Adds nothing to its base and serves as the suite name of the tests for tenders.
class LvChecker : public TestLv {};

TEST_F(LvChecker, EachItemWithoutAPriceAndEachTextWithAGapIsListedOnce) {
  Titel(L"1");
  Position(L"1.10", 4);
  Position(L"1.20", 1);
  Position(L"1.30", 1);
  Lies();
  SetPreis(L"1.20", 100);
  Y_LvTabNullPreisChecker preise;
  EXPECT_FALSE(preise.VisitLvTab(&Tabelle()));
  // 1.10 and 1.30 have no price. The title has none either but is not counted.
  EXPECT_EQ(preise.GetError().GetNbrOfErrors(), 2);

  Y_LvTabEntryTsbInfoListe luecken;
  luecken.emplace_back().SetText(L"Eiche");
  Entry(L"1.10").SetTextErgaenzungen(luecken);
  // Grows the list to one filled gap and two empty ones. The two give a single error for 1.20, as
  // texts are counted and not gaps, and the filled text of 1.10 gives none.
  luecken.resize(3);
  Entry(L"1.20").SetTextErgaenzungen(luecken);
  Y_LvTabTextErgaenzungsChecker texte;
  EXPECT_FALSE(texte.VisitLvTab(&Tabelle()));
  EXPECT_EQ(texte.GetError().GetNbrOfErrors(), 1);
}

TEST_F(LvChecker, AUnitIsFoundInItsItems) {
  LiesBeispiel();
  for (const auto& [einheit, benutzt] : {std::pair(Stammdaten::Kubikmeter, false), {Stammdaten::Quadratmeter, true}}) {
    Anfrage anfrage(einheit, YGetEinheitenServer().GetQueryName());
    Y_VorgangReferenceChecker checker(anfrage);
    EXPECT_TRUE(vorgang->Visit(checker));
    // The id reported is that of the tender, not of the item in which the unit stands.
    EXPECT_EQ(anfrage.funde, benutzt ? Y_Kid_Array{lv->GetKid()} : Y_Kid_Array{});
  }
}
}  // namespace
