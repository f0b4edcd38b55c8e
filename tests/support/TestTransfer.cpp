/*
 * Drives the transfer managers from a test: a document is exported into the temp folder and the
 * file's content returned as a string, or such a string is written to that folder and imported. A
 * failed export throws, while a refused import is reported by the return value, with its reasons
 * in gruende. Each call builds its own manager and hands it this object as the worker thread.
 */
#include "support/TestTransfer.h"

#include "../../examples/host/Artikel.h"
#include "lumo/documents/YBelegListe.h"
#include "lumo/entries/YArtikelEntry.h"
#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/entries/YTextEntry.h"
#include "lumo/import/YWebShopBelegImportManager.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/postab/YPosTabEntryFactory.h"
#include "lumo/subentries/YZubehoerEntry.h"
#include "lumo/transfer/YTransferBelegExportManager.h"
#include "lumo/transfer/YTransferBelegImportManager.h"
#include "lumo/transfer/YTransferPositionsImportManager.h"
#include "platform/screen/YResource.h"

TestTransfer::TestTransfer() {
  YGetResource()->Load(Y_FileName(L"res", true), L"de", NoError());  // so that messages name what they are about
}

Y_OutTransferBeleg& TestTransfer::NeuerAusgang(const Y_LStringW& className) {
  IBeleg& quelle = Neu(className == L"Y_AusgehendeAnfrage" ? Y_LStringW(L"Y_Angebot") : L"Y_Auftrag");
  Y_PosTab& posTab = *quelle.GetPositionsDaten();
  posTab.SetPosNrInkrMode(InkrErsteEbene);
  Y_ErrorLog log;
  // One position with a quantity of 2, not two positions. With the text and the article the source
  // has three at the top level.
  auto& fenster = AddKonstruktion(quelle, {.breite = 1200, .hoehe = 1400, .farbig = true, .mitRollladen = true}, 2);
  auto griff = Y_PosTabEntryFactory::CreateZubehoerEntry(&fenster);
  Verlange(griff->SetPosTabEntryData(*Artikel::CreateDaten(Artikel::Schlossgriff), log) &&
               fenster.AppendZubehoer(std::move(griff)),
           "accessory");
  Verlange(posTab.AddTail(Y_PosTabEntryFactory::CreateTextEntry(&posTab)), "text");
  auto griffe = Y_PosTabEntryFactory::CreateArtikelEntry(&posTab);
  Verlange(griffe->SetPosTabEntryData(*Artikel::CreateDaten(Artikel::Griff), log), "article");
  griffe->SetStueck(3);
  // AddKonstruktion refreshed the source before the accessory, the text and the article were in
  // it, so it is refreshed again before Folge takes the positions over.
  Verlange(posTab.AddTail(std::move(griffe)) && quelle.AktualisiereAlles(), "source");

  Y_OutTransferBeleg& ausgang = *Folge(className, quelle, &quelle).GetOutTransferBeleg();
  ausgang.SetTransferNummer(Y_LStringW(L"K-100"));
  return ausgang;
}

std::string TestTransfer::Sende(Y_OutTransferBeleg& beleg, Y_TransferBelegExportSettings settings) {
  // The settings came by value, so the caller's own object keeps its directory.
  settings.SetDestDirectory(ordner.Directory());
  Y_TransferBelegExportManager manager(workSpace.get(), this);
  const bool gesendet = manager.DoWork(&beleg, settings);
  Verlange(gesendet, "sending " + manager.GetError().ToString().ToUtf8());
  return ordner.Read(settings.GetDestFileName().GetFileName().ToUtf8());
}

Y_TransferBelegImportSettings TestTransfer::Lege(const std::string& datei) const {
  // Fills in a copy, so that empfang holds only what the test chose and can serve several
  // receipts.
  Y_TransferBelegImportSettings settings = empfang;
  settings.SetDatei(ordner.Write("eingang.xml", datei));
  return settings;
}

template <class Manager>
std::unique_ptr<Y_InTransferBeleg> TestTransfer::EmpfangeMit(const std::string& datei) {
  Manager manager(vorgang, workSpace.get(), this);
  std::unique_ptr<Y_InTransferBeleg> beleg;
  const bool empfangen = manager.DoWork(beleg, Lege(datei));
  // This comes before gruende is set: a mismatch throws and leaves the reasons of the earlier
  // receipt there.
  Verlange(empfangen == bool(beleg), "a document for each success, and for no failure");
  gruende = manager.GetError();
  return beleg;
}

std::unique_ptr<Y_InTransferBeleg> TestTransfer::Empfange(const std::string& datei) {
  return EmpfangeMit<Y_TransferBelegImportManager>(datei);
}

std::unique_ptr<Y_InTransferBeleg> TestTransfer::EmpfangeVomShop(const std::string& datei) {
  return EmpfangeMit<Y_WebShopBelegImportManager>(datei);
}

bool TestTransfer::EmpfangePositionen(IBeleg& beleg, const std::string& datei) {
  Y_TransferPositionsImportManager manager(&beleg, workSpace.get(), this);
  const bool empfangen = manager.DoWork(Lege(datei));
  gruende = manager.GetError();
  return empfangen;
}

bool HatKey(const Y_Error& error, const Y_LStringW& key) {
  return std::ranges::any_of(error.ErrorItemListe(), [&](const Y_ErrorItem& item) { return item.GetKey() == key; });
}

std::string Ersetzt(std::string text, const std::string& alt, const std::string& neu) {
  // Without alt, find returns npos and replace throws std::out_of_range, so a test cannot go on
  // with an unchanged text. An empty alt is found at 0, which puts neu in front.
  return text.replace(text.find(alt), alt.size(), neu);
}
