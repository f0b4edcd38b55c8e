/*
 * Checks the services around a document: stored queries and their run, commands that fill article
 * data, and the visitor that saves or rejects an edit. Where another module would be asked, the
 * tests put in a handler of their own that records the request or makes up the answer. Article
 * data are changed in place, so a test keeps its references into them and looks at the same
 * objects after the call.
 */
#include "../../../examples/host/Artikel.h"
#include "lumo/documents/YAngebot.h"
#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/entries/YTechnikArtikelEntry.h"
#include "lumo/services/YLumoAbfrageExecutionManager.h"
#include "lumo/services/YLumoAbfragenManager.h"
#include "lumo/services/YLumoAbfragenScreenHtmlContentReporter.h"
#include "lumo/services/YLumoCmdCtrl.h"
#include "lumo/services/YServiceBasedEntryVisitor.h"
#include "lumo/subentries/YAnbauEntry.h"
#include "lumo/subentries/YPosExtensionListe.h"
#include "platform/calc/YAufmassData.h"
#include "platform/calc/YMengenFormel.h"
#include "platform/calc/YPreisTabelle.h"
#include "support/TechnikSaetze.h"
#include "support/TestTechnik.h"

namespace {
using Item = Y_ExchangeItemClass;
class Services : public testing::Test, public TestVorgang {};

TEST_F(Services, AQueryAsksItsModuleAboutTheObjectOfThisRun) {
  X_Id beleg;
  X_DateTime beginn;
  // Both services get the same handler, so beleg and beginn hold whatever the latest request
  // carried.
  for (const Y_LStringW& service : Y_String_Array{L"beleg_uebersicht_norlat", L"vorgang_abrechnung_sw"})
    SetAntwort(L"lumo_sp", service, [&](const Item& request, Item&) {
      beleg = request.GetItemValue(L"belegid")->Get<X_Id>();
      beginn = request.GetItemValue(L"quil_startdate")->Get<X_DateTime>();
    });
  Y_LumoAbfrageExecutionManager manager(workSpace.get());
  ASSERT_TRUE(manager.ExecuteBelegAbfrage(Y_ID(5), Y_ID(6), YGetLumoAbfragenManager().GetAbfrage(L"lumo_query_34001")));
  EXPECT_EQ(beleg, X_Id(Y_ID(5)));
  ASSERT_TRUE(manager.ExecuteVorgangAbfrage(Y_ID(6), YGetLumoAbfragenManager().GetAbfrage(L"LUMO_QUERY_34000")));
  // The same manager ran a query for document 5 just before. Its id must not linger in a run that
  // is about the case alone.
  EXPECT_TRUE(beleg.IsNull() && beginn.IsNull());

  // The start date is set on a local query, and the module receives it as quil_startdate.
  Y_LumoAbfrage seitMaerz = *YGetLumoAbfragenManager().GetAbfrage(L"LUMO_QUERY_34000");
  seitMaerz.GetQueryDaten()->SetQueryStartDate(Y_Date(2027, 3, 1));
  ASSERT_TRUE(manager.ExecuteVorgangAbfrage(Y_ID(6), &seitMaerz));
  EXPECT_EQ(beginn.GetValue().GetDate(), Y_Date(2027, 3, 1));
}

TEST_F(Services, QueriesSurviveBothStoredFormsAndAreLinkedOnTheStartScreen) {
  // The data pass through both forms in a row: liste to the archive, geladen from it, then the
  // exchange item, then gelesen. A loss at either step shows in gelesen.
  Y_LumoAbfragenListe liste = YGetLumoAbfragenManager().GetAvailableVorgangQueries(), geladen, gelesen;
  // Markup in a title has to reach the screen escaped.
  liste.pFirst()->GetQueryDaten()->SetTitel(L"<Umsatz>");
  liste.AddTail(Y_LumoAbfrage(L"LEER"));
  Y_Archive archive;
  liste.StoreToArchive(archive);
  geladen.LoadFromArchive(archive);
  Y_ExchangeItemSequence item(L"abfragen");
  ASSERT_TRUE(geladen.ToExchangeItem(&item) && gelesen.FromExchangeItem(&item));
  // A query without data comes back without data, and its key is found whatever the case of its
  // letters.
  EXPECT_FALSE(gelesen.pFindKey(L"leer")->GetQueryDaten());

  Y_LStringW html;
  ASSERT_TRUE(Y_LumoAbfragenScreenHtmlContentReporter().DoWork(gelesen, html));
  // The query without data gets its link too.
  for (const char* teil : {"action:LUMO_QUERY_34000", "&lt;Umsatz&gt;", "action:LEER"})
    EXPECT_NE(html.ToUtf8().find(teil), std::string::npos) << teil;
}

TEST_F(Services, ABatchLineFillsMeasuresAndReplacesTheTextOfThePriceTable) {
  const auto daten = Artikel::CreateDaten(Artikel::Griff);
  // Leaves the width as the one dimension that the article asks for.
  daten->GetItemSequence(L"artikeldimliste")->RemoveItemsIf([](const Y_ExchangeItem&) { return true; });
  Item& breite = daten->GetItemSequence(L"artikeldimliste")->AddNew<Item>(Y_ArtikelDimBreite::StaticLowerClassName());
  auto tabelle = std::make_unique<Y_Archive>();
  // The price table travels as a blob: it is stored to an archive, and the blob takes over that
  // archive.
  Artikel::CreateFensterTabelle().StoreToArchive(*tabelle);
  Item& preise = daten->AddNew<Item>(L"artikelpreistabelle");
  preise.AddItem(L"preistabelle_preistab_as_blob", X_Blob(Y_ArchiveRef(std::move(tabelle))));
  preise.AddItem(L"preistabellenlangtext", L"alt");

  Y_BatchImportPosData zeile;
  zeile.Stueck = 4;
  zeile.PreisTabellenFormel = Y_LStringW();
  Y_LumoCmdCtrl ctrl(nullptr);
  // The width is still missing. It is all that changes before the next call, which succeeds.
  EXPECT_FALSE(ctrl.ProcessBatchArtikelCmd(daten.get(), zeile));
  zeile.Breite = 1200.0;
  ASSERT_TRUE(ctrl.ProcessBatchArtikelCmd(daten.get(), zeile)) << ctrl.GetError().ToString().ToUtf8();
  EXPECT_EQ(daten->GetItemValue(L"stueck")->GetInt32Value(), 4);
  EXPECT_EQ(breite.GetItemValue(L"mass")->GetDoubleValue(), 1200);
  EXPECT_FALSE(preise.GetItemValue(L"preistabellenlangtext"));

  zeile.PreisTabellenFormel = Y_LStringW(L"GIBT_ES_NICHT");
  EXPECT_FALSE(ctrl.ProcessBatchArtikelCmd(daten.get(), zeile));
  // ctrl serves all the calls of this test, so the check looks at the last entry of its error
  // list.
  EXPECT_EQ(ctrl.GetError().ErrorItemListe().back().GetKey(), L"YAPPFW_ERR_FORMEL_NAME");

  // An empty archive is not a price table. The line still names the unknown formula, but the last
  // error is now about the table.
  preise.SetItem(L"preistabelle_preistab_as_blob", X_Blob(Y_ArchiveRef(std::make_unique<Y_Archive>())));
  EXPECT_FALSE(ctrl.ProcessBatchArtikelCmd(daten.get(), zeile));
  EXPECT_EQ(ctrl.GetError().ErrorItemListe().back().GetKey(), L"ERF_ERR_PREISTAB_DAMAGED");
}

TEST_F(Services, SavingAnEditSettlesAddOnsThatAreOldAndAcceptsThoseThatAreNew) {
  auto& angebot = Neu<Y_Angebot>();
  IPositionEntry& fenster = AddKonstruktion(angebot, {.mitRollladen = true});
  const Y_AnbauEntry& rollladen = *fenster.GetPosExtensionListe()->pFirst()->GetAnbauEntry();
  const auto vorher = fenster.CreateCopy(angebot.GetPositionsDaten());
  Y_ServiceBasedEntryVisitor visitor;
  // The copy taken before the edit counts as clean, the positions of the document as changed.
  ASSERT_TRUE(visitor.ResetDirty(vorher.get()) && visitor.SetDirty(angebot.GetPositionsDaten()));
  // The window compared with has no shutter, so this one is new to it and keeps its mark. Against
  // the copy, which has the shutter, the mark is cleared. The order matters, because the second
  // call removes what the first one checks.
  EXPECT_TRUE(visitor.SaveChanges(&fenster, &AddKonstruktion(angebot)));
  EXPECT_TRUE(rollladen.GetTechnikPosStatus().IsDirty());
  EXPECT_TRUE(visitor.SaveChanges(&fenster, vorher.get()));
  EXPECT_FALSE(rollladen.GetTechnikPosStatus().IsDirty());
}

TEST_F(Services, RejectingAnEditDeletesOnlyRecordsThatTheStoredDocumentDoesNotName) {
  IPositionEntry& fenster = AddKonstruktion(Neu<Y_Angebot>(), {.mitRollladen = true});
  const auto vorher = fenster.CreateCopy(fenster.GetPosTab());
  Y_ServiceBasedEntryVisitor visitor;
  // Drops the calls made while the window was built and copied, so that just those of the visitor
  // are counted.
  services.calls.clear();
  ASSERT_TRUE(visitor.SetDirty(&fenster) && visitor.RejectChanges(&fenster, vorher.get()));
  EXPECT_EQ(NeueTechnikSaetze(services), 0);
  ASSERT_TRUE(visitor.ResetDirty(&fenster) && visitor.RejectChanges(&fenster, vorher.get()));
  // The calls are not cleared in between, so this is the balance of both rejections: one record
  // less in all, and that by the second.
  EXPECT_EQ(NeueTechnikSaetze(services), -1);
}

using NeuerTechnikArtikel = TestTechnik;

// The alias gives these tests a suite name of their own on the fixture TestTechnik.
TEST_F(NeuerTechnikArtikel, GetsWhatItsModuleSpecifiesUnlessTheUserCancels) {
  bool abbruch = true;
  services.Set(L"inputsvc", L"specify_technikartikel", [&](const Item& request, Y_ServiceResult& result, Y_Error&) {
    EXPECT_EQ(request.GetItemValue(L"key")->GetStringValue(), L"GRIFF");
    // Captured by reference, so the same handler cancels first and agrees later. It fills in an
    // answer both times, which shows that a cancelled one is dropped.
    result.flag = abbruch;
    result.answer = TechnikArtikel(55);
    result.answer->AddItem(L"kurzbez", L"Antrieb rechts");
    result.answer->AddNew<Y_ExchangeItemSequence>(L"mk_summenliste");
    return true;
  });
  auto daten = TechnikArtikel(40);
  daten->SetItem(L"technik", true);
  daten->SetItem(L"kid_datengeber", Y_ID(7));
  Y_LumoCmdCtrl ctrl(posTab);
  bool cancelled = false;
  // Cancelling is not an error: the command returns true and reports it through its second
  // argument, and the data stay without the short name.
  EXPECT_TRUE(ctrl.ProcessNewArtikelCmd(daten.get(), cancelled) && cancelled);
  EXPECT_FALSE(daten->GetItem(L"kurzbez"));

  abbruch = cancelled = false;
  ASSERT_TRUE(ctrl.ProcessNewArtikelCmd(daten.get(), cancelled)) << ctrl.GetError().ToString().ToUtf8();
  EXPECT_FALSE(cancelled);
  // The purchase price is the module's 55, no longer the 40 that the data started with.
  EXPECT_EQ(EkPreis(*Fuelle<Y_TechnikArtikelEntry>(posTab, std::move(daten))), 55);
}
}  // namespace
