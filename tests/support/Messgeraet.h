/*
 * The constructor exports the document into a temporary folder and reads the file back as a tree
 * of items. Markiere, Miss and Neu change that tree in memory only; Abgabe writes it over the
 * exported file and returns import settings that point there. The folder goes with this object, so
 * it has to live until the import is done.
 */
#pragma once
#include "lumo/documents/IBeleg.h"
#include "lumo/measurement/YAufmassExportManager.h"
#include "platform/appfw/YYappfwModulHelper.h"
#include "platform/calc/YAufmassSettings.h"
#include "platform/trade/YDataXmlWriter.h"
#include "support/TempFolder.h"
#include "support/TestVorgang.h"

// The tool on the building site: it gets the file of a document, notes what was measured, and hands the file back.
//   Messgeraet geraet(*this, auftrag);
//   geraet.Miss(0, 2, 1010, 1200);  // the third piece of the first window
//   manager.DoWork(&auftrag, geraet.Abgabe());
class Messgeraet {
 public:
  using Item = Y_ExchangeItemClass;

  Messgeraet(const TestVorgang& test, IBeleg& beleg) {
    Y_AufmassExportSettings settings;
    settings.SetVerzeichnis(ordner.Directory());
    Y_AufmassExportManager manager(test.workSpace.get(), nullptr);
    // Must succeed before the folder is looked at: the line for name takes the first entry, which
    // exists only once the export has written its file.
    const bool exportiert = manager.DoWork(&beleg, settings);
    test.Verlange(exportiert, "export " + manager.GetError().ToString().ToUtf8());
    name = std::filesystem::directory_iterator(ordner.Path())->path().filename().string();
    m_projekt = Y_YappfwModulHelper::ReadXMLFile(ordner.File(name), NoError());
    Kopf().SetItem(L"processed", true);
  }

  Item& Kopf() { return *YItemClass(m_projekt.get())->GetItemClass(L"header"); }
  Item& Posten(int index) { return *Alle().GetItemClassByIdx(index); }

  // "changed", "deleted", "inserted", or "replaced": as the changed piece before it
  Item& Markiere(int posten, int index, const Y_LStringW& aktion) {
    // The item is marked as changed whatever happens to the piece, even if aktion is "deleted".
    Posten(posten).SetItem(L"action", L"changed");
    Item& stueck = *Posten(posten).GetItemSequence(L"item_pieces")->GetItemClassByIdx(index);
    stueck.SetItem(L"action", aktion);
    return stueck;
  }
  Item& Miss(int posten, int index, double breite, double hoehe) {
    return MitMassen(Markiere(posten, index, L"changed"), breite, hoehe);
  }
  // Makes one exp_piece for each pair of width and height: {{1000, 1200}, {900, 1200}} gives two.
  // Only the item gets an action, not its pieces.
  Item& Neu(const Y_LStringW& typ, std::initializer_list<std::pair<double, double>> masse) {
    Item& posten = Alle().AddNew<Item>(L"exp_item");
    posten.AddItem(L"action", L"inserted");
    posten.AddItem(L"item_key", typ);
    auto& stuecke = posten.AddNew<Y_ExchangeItemSequence>(L"item_pieces");
    for (const auto& [breite, hoehe] : masse) MitMassen(stuecke.AddNew<Item>(L"exp_piece"), breite, hoehe);
    return posten;
  }

  Y_AufmassImportSettings Abgabe() const {
    // Leaves the map of tags as the writer hands it over.
    struct OhneTags : Y_XmlExportTags {
      void InitTags(Y_StringKeyValueMap&) const override {}
    };
    if (!Y_DataXmlWriter().DoWork(ordner.File(name), *m_projekt, OhneTags()))
      throw std::runtime_error("writing " + name);
    Y_AufmassImportSettings settings;
    settings.SetDatei(ordner.File(name));
    return settings;
  }

  TempFolder ordner;
  std::string name;  // of the file in it

 private:
  Y_ExchangeItemSequence& Alle() {
    return *YItemClass(m_projekt.get())->GetItemSequence(L"project.document.document_items");
  }
  // Hands back the same piece, so that a test can set more on it.
  static Item& MitMassen(Item& stueck, double breite, double hoehe) {
    stueck.SetItem(L"width", breite);
    stueck.SetItem(L"height", hoehe);
    return stueck;
  }

  std::unique_ptr<Y_ExchangeItem> m_projekt;
};
