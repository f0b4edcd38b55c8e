// Files and records that come from other programs, and what the calculation sends them.
#include "platform/appfw/YYappfwModulHelper.h"
#include "platform/calc/YAufmassData.h"
#include "platform/calc/YAufmassSettings.h"
#include "platform/calc/YBelegAufmass.h"
#include "platform/calc/YExportSettings.h"
#include "platform/calc/YMengenFormel.h"
#include "platform/calc/YModulHelper.h"
#include "platform/calc/YPreisTabelle.h"
#include "platform/calc/YStueckListe.h"
#include "platform/calc/YTransferBelegHeader.h"
#include "platform/calc/YZuordnung.h"
#include "platform/core/YArchive.h"
#include "platform/core/YError.h"
#include "platform/core/YExchangeItem.h"
#include "support/RecordingErrorHandler.h"
#include "support/TempFolder.h"
#include "support/TestServices.h"

namespace {
TEST(YBelegTransferHelper, ReadsTheHeaderOfATransferFile) {
  Y_TransferBelegHeader header;
  header.SetQuelle(Y_AtTransferBelegSrc::Quend());
  header.SetGpNummer(L"4711");
  header.SetUUIdVorgang(L"99");
  Y_BelegTransferOptions optionen;
  optionen.SetWerte({{L"farbe", L"rot"}});
  header.SetOptionen(optionen);
  header.PartnerPruefen = false;
  Y_ExchangeItemClass root(L"root");
  EXPECT_TRUE(Y_BelegTransferHelper::WriteTransferBelegDataFileHeader(&root, header));
  Y_TransferBelegHeader gelesen;
  Y_Error error;
  EXPECT_TRUE(Y_BelegTransferHelper::ReadTransferBelegDataFileHeader(&root, gelesen, error));
  EXPECT_EQ(gelesen.GetGpNummer(), L"4711");
  EXPECT_EQ(gelesen.GetUUIdVorgang(), L"99");
  EXPECT_TRUE(gelesen.GetOptionen() == optionen);
  EXPECT_FALSE(gelesen.PartnerPruefen);

  struct Fall {
    const wchar_t* source;
    bool lesbar;
  };
  for (const auto& [source, lesbar] : {Fall{L"Schueco", true}, Fall{L"unbekannt", false}, Fall{L"", false}}) {
    Y_ExchangeItemClass fremd(L"root");
    auto& kopf = fremd.AddNew<Y_ExchangeItemClass>(L"header");
    kopf.AddItem(L"source", Y_LStringW(std::wstring_view(source)));
    kopf.AddItem(L"check_gp_nr", X_Bool());
    error.ClearErrors();
    Y_TransferBelegHeader neu;
    EXPECT_EQ(Y_BelegTransferHelper::ReadTransferBelegDataFileHeader(&fremd, neu, error), lesbar);
    EXPECT_EQ(Y_BelegTransferHelper::ReadTransferBelegDataShortFileHeader(&fremd, neu, error), lesbar);
    EXPECT_EQ(error.IsEmpty(), lesbar);
    EXPECT_EQ(neu.GetQuelle().IstSchueco(), lesbar);
    EXPECT_TRUE(neu.PartnerPruefen);  // nobody said that it is off
  }
  EXPECT_FALSE(Y_BelegTransferHelper::ReadTransferBelegDataFileHeader(nullptr, gelesen, error));
}

TEST(YAufmassProjektReader, ReadsWhatTheMeasuringToolWrote) {
  const TempFolder folder;
  const Y_FileName datei = folder.Write("aufmass.xml", R"(<measurement_project>
    <header><document_id>17</document_id><document_type>order</document_type><processed>true</processed></header>
    <project><document><document_items><exp_item>
      <item_id>5</item_id><item_piece>2</item_piece><item_number>1.10</item_number><action>changed</action>
      <item_pieces>
        <exp_piece><piece_id>51</piece_id><width>1012.5</width><height>1300</height><action>AUFM_OBJ_ACTION_DELETED</action>
          <reflist><ref><file>bild 1.jpg</file></ref><ref><file>../geheim.txt</file></ref><ref><file>..</file></ref>
            <ref><file>C:\boot.ini</file></ref><ref><file>/etc/passwd</file></ref></reflist></exp_piece>
        <exp_piece><piece_id>52</piece_id></exp_piece>
      </item_pieces>
    </exp_item></document_items></document></project></measurement_project>)");
  Y_ExchangeItemClass ziel(L"ziel");
  Y_AufmassProjektReader reader(&ziel, nullptr);
  ASSERT_TRUE(reader.DoWork(datei, {})) << reader.GetError().ToString().ToUtf8();
  Y_BelegAufmassHeader header;
  Y_Error error;
  EXPECT_TRUE(Y_BelegAufmassHelper::ReadBelegAufmassDataFileHeader(&ziel, header, error));
  EXPECT_EQ(header.BelegId, X_Id(Y_ID(17)));
  EXPECT_TRUE(header.Bearbeitet);

  const Y_ExchangeItemClass* document = ziel.GetItemClass(L"project.document");
  ASSERT_TRUE(document);
  const Y_ExchangeItemSequence* items = document->GetItemSequence(L"document_items");
  ASSERT_TRUE(items && items->GetCount() == 1);
  Y_AufmassPosData position;
  ASSERT_TRUE(position.FromExchangeItem(items->GetItemByIdx(0)));
  EXPECT_EQ(position.ItemId, X_Id(Y_ID(5)));
  EXPECT_EQ(position.Nummer, L"1.10");
  EXPECT_EQ(position.GetStk(), 2);
  EXPECT_TRUE(position.Aktion.IsChanged());
  ASSERT_EQ(position.GetAufmassAnzahl(), 2);
  const Y_AufmassStkData& stueck = position.Stuecke[0];
  EXPECT_EQ(stueck.Breite, X_Double(1012.5));
  EXPECT_TRUE(stueck.Aktion.IsDeleted());
  EXPECT_TRUE(stueck.HasAddDataRefs());
  EXPECT_FALSE(position.Stuecke[1].HasAddDataRefs());
  Y_FileNameList dateien;
  stueck.Refs.GetAddDataFileNames(folder.Directory(), dateien);
  ASSERT_EQ(dateien.Anzahl(), 1);  // none that leads out of the folder
  EXPECT_TRUE(dateien[0] == folder.File("bild 1.jpg"));

  const RecordingErrorHandler meldungen;
  Y_ExchangeItemClass unbekannt(L"exp_item");
  unbekannt.AddItem(L"action", Y_LStringW(L"painted"));
  EXPECT_FALSE(position.FromExchangeItem(&unbekannt));
  EXPECT_FALSE(reader.DoWork(folder.Write("andere.xml", "<order/>"), {}));
  EXPECT_FALSE(reader.GetError().IsEmpty());
  EXPECT_FALSE(reader.DoWork(folder.File("fehlt.xml"), {}));
  EXPECT_FALSE(reader.GetError().IsEmpty());
}

TEST(YBelegAufmassHelper, AFileOfAnotherProgramKeepsItsNamesWhenItIsMarked) {
  const TempFolder folder;
  const std::string_view davor = R"(<a:measurement_project xmlns:a="urn:x"><a:header>)",
                         danach = "</a:header></a:measurement_project>";
  const Y_FileName datei = folder.Write("aufmass.xml", std::string(davor).append(danach));
  Y_Error error;
  ASSERT_TRUE(Y_BelegAufmassHelper::MarkAsUebernommen(datei, error)) << error.ToString().ToUtf8();
  EXPECT_TRUE(
      folder.Read("aufmass.xml").ends_with(std::string(davor) + "<a:imported>true</a:imported>" + std::string(danach)));
}

TEST(YBelegAufmassHelper, ADocumentMustBeNamed) {
  Y_BelegAufmassHeader header;
  header.BelegNummer = L"AB-1";
  Y_ExchangeItemClass root(L"root"), andere(L"root");
  Y_Error error;
  EXPECT_TRUE(Y_BelegAufmassHelper::WriteBelegAufmassDataFileHeader(&root, header));
  EXPECT_FALSE(Y_BelegAufmassHelper::ReadBelegAufmassDataFileHeader(&root, header, error));
  EXPECT_FALSE(error.IsEmpty());
  header.BelegId = Y_ID(3);
  EXPECT_TRUE(Y_BelegAufmassHelper::WriteBelegAufmassDataFileHeader(&andere, header));
  EXPECT_TRUE(Y_BelegAufmassHelper::ReadBelegAufmassDataFileHeader(&andere, header, error));
  EXPECT_FALSE(header.Bearbeitet);
}

TEST(YModulHelper, CompressesAFileThatTheReaderOpens) {
  const TempFolder folder;
  const std::string name(251, 'x');  // with its ending as long as a disk takes
  Y_FileName datei = folder.Write(name + ".xml", "<beleg><nummer>17</nummer></beleg>");
  const Y_FileName quelle = datei;
  Y_Error error;
  EXPECT_TRUE(Y_ModulHelper::CompressFile(datei, true, error));
  EXPECT_TRUE(datei == folder.File(name.substr(3) + ".xml.gz"));
  EXPECT_FALSE(quelle.Exists());
  const auto gelesen = Y_YappfwModulHelper::ReadXMLFile(datei, error);
  ASSERT_TRUE(gelesen) << error.ToString().ToUtf8();
  EXPECT_EQ(gelesen->GetExchangeItemClass()->GetItemValue(L"nummer")->GetInt32Value(), 17);
  datei = quelle;
  EXPECT_FALSE(Y_ModulHelper::CompressFile(datei, true, error));
  EXPECT_FALSE(error.IsEmpty());
  EXPECT_TRUE(datei == quelle);
}

TEST(YModulHelper, LoadsAPriceTableFromTheArticles) {
  TestServices services;
  Y_PreisTabelle original;
  original.SetKurzBez(L"ROLLO");
  EXPECT_EQ(original.AddMarke(L"A", {}), 0);
  bool beschaedigt = false;
  services.Set(L"stocksvc", L"LoadPreisTabelle",
               [&](const Y_ExchangeItemClass& anfrage, Y_ServiceResult& result, Y_Error&) {
                 auto archive = std::make_unique<Y_Archive>();
                 if (!beschaedigt) original.StoreToArchive(*archive);
                 result.answer = std::make_unique<Y_ExchangeItemClass>(L"answer");
                 if (anfrage.GetItemValue(L"kurzbez")->GetStringValue() == L"ROLLO")
                   result.answer->AddItem(L"preistabelle_preistab_as_blob", X_Blob(Y_ArchiveRef(std::move(archive))));
                 return true;
               });
  TestServiceCallProcessor service;
  Y_Error error;
  const auto tabelle = Y_ModulHelper::LoadPreisTabelle(service, X_String(L"ROLLO"), error);
  ASSERT_TRUE(tabelle) << error.ToString().ToUtf8();
  EXPECT_TRUE(*tabelle == original);
  EXPECT_TRUE(Y_ModulHelper::IsValidPreisTabellenFormel(*tabelle, L"2 * A", error));
  EXPECT_TRUE(error.IsEmpty());
  EXPECT_FALSE(Y_ModulHelper::LoadPreisTabelle(service, X_String(L"andere"), error));
  EXPECT_FALSE(error.IsEmpty());
  beschaedigt = true;
  error.ClearErrors();
  EXPECT_FALSE(Y_ModulHelper::LoadPreisTabelle(service, X_String(L"ROLLO"), error));
  EXPECT_FALSE(error.IsEmpty());
}

TEST(YTransferBelegExportSettings, SendThePartnersNumbers) {
  Y_TransferBelegExportSettings settings;
  settings.SetDestDirectory(Y_FileName(L"/tmp/export", true));
  settings.SetArtikelNummern({{L"100", L"A-100"}, {L"101", {}}});
  settings.SetZubehoerNummern({{L"200", L"Z-200"}});
  settings.SetKonvertiert(true);
  Y_Archive archive;
  settings.StoreToArchive(archive);
  Y_TransferBelegExportSettings geladen;
  geladen.LoadFromArchive(archive);
  EXPECT_TRUE(geladen == settings);
  EXPECT_EQ(geladen.GetMappedArtikelNr(L"100"), L"A-100");
  EXPECT_EQ(geladen.GetMappedArtikelNr(L"101"), L"101");
  EXPECT_EQ(geladen.GetMappedArtikelNr(L"200"), L"200");
  EXPECT_EQ(geladen.GetMappedZubehoerNr(L"200"), L"Z-200");
  EXPECT_TRUE(geladen.GetDestDirectory() == settings.GetDestDirectory());
}

// Lists that stand under a name of their own in the item of their owner.
TEST(Listen, FindTheirPlaceInTheItemOfTheirOwner) {
  Y_ExchangeItemClass item(L"einstellung");
  Y_StcklistenArtikel artikel;
  artikel.SetId(Y_ID(1));
  artikel.SetVKArtikelNr(L"GRIFF");
  Y_StueckListe stueckListe, leer;
  stueckListe.AddTail(artikel);
  EXPECT_TRUE(stueckListe.ToExchangeItem(&item));
  Y_MerkmalZuordnung merkmal;
  merkmal.SetMerkmalId(X_Id(Y_ID(9)));
  merkmal.SetText(X_String(L"0000000"));
  Y_MerkmalZuordnungListe merkmale(L"partysvc");
  merkmale.AddTail(merkmal);
  EXPECT_TRUE(merkmale.ToExchangeItem(&item));

  Y_StueckListe gelesen;
  EXPECT_TRUE(gelesen.FromExchangeItem(&item));
  ASSERT_TRUE(gelesen.pFindKey(Y_ID(1)));
  EXPECT_EQ(gelesen.pFindKey(Y_ID(1))->GetVKArtikelNr(), L"GRIFF");
  const Y_ExchangeItemClass ohne(L"einstellung");
  EXPECT_TRUE(gelesen.FromExchangeItem(&ohne));
  EXPECT_TRUE(gelesen.IsEmpty());
  for (Y_ExchangeItem* quelle : {static_cast<Y_ExchangeItem*>(&item), item.GetItem(L"merkmalzuordnungliste")}) {
    Y_MerkmalZuordnungListe neu(L"partysvc");
    EXPECT_TRUE(neu.FromExchangeItem(quelle));
    ASSERT_TRUE(neu.pFind(&Y_MerkmalZuordnung::GetMerkmalId, X_Id(Y_ID(9))));
  }

  auto& formeln = item.AddNew<Y_ExchangeItemSequence>(L"massformelliste");
  formeln.AddNew<Y_ExchangeItemClass>(L"y_artikeldimbreite").AddItem(L"formel", Y_LStringW(L"A1 * 2"));
  Y_MassFormelListe liste;
  EXPECT_TRUE(liste.FromExchangeItem(&item));
  ASSERT_TRUE(liste.pFindClassName(Y_ArtikelDimBreite::StaticClassName()));
  EXPECT_EQ(liste.pFindClassName(L"Y_ARTIKELDIMBREITE")->GetMassFormelAsString(), L"A1 * 2");
  EXPECT_FALSE(liste.pFindClassName(Y_ArtikelDimHoehe::StaticClassName()));
}

TEST(YWindlastSettings, RequireNothingAsNew) {
  Y_ExchangeItemClass item(L"windlastsettings");
  EXPECT_TRUE(Y_WindlastSettings().ToExchangeItem(&item));
  for (const Y_LStringW& key : {Y_LStringW(L"windloadborderfield"), Y_LStringW(L"windloadmiddlefield"),
                                Y_LStringW(L"doorprotectedwindfield"), Y_LStringW(L"doornotprotectedwindfield")}) {
    ASSERT_TRUE(item.GetItemValue(key));
    EXPECT_EQ(item.GetItemValue(key)->GetStringValue(), Y_AtWindlastWerte::WL_Npd().Get());
  }
}
}  // namespace
