/*
 * Checks how merge fields fill the texts before and after a document, and when a technical module
 * adds its part. The fixture saves a form for the module and empties the module's language texts;
 * Gefuellt then takes a text through CreateText and FillTextMarken and returns it, or "?" when
 * either step fails. The test starts with a document without constructions and then adds one,
 * first with failing services and then with an answering one.
 */
#include "Belege.h"
#include "lumo/documents/YAngebot.h"
#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/managers/YBelegEinstellungen.h"
#include "lumo/managers/YBelegTextManager.h"
#include "platform/appfw/YTextMarken.h"
#include "platform/trade/IRegionalschema.h"
#include "platform/trade/YFormatContext.h"

namespace {
class BelegTexte : public Belege {
 protected:
  BelegTexte() {
    const Y_ArchiveRef formular = std::make_unique<Y_Archive>();
    Verlange(Text(L"System " + Marke(L"PROFIL")).StoreToArchive(*formular, NoError()), "form");
    IBelegTextSchema schema = *angebot.GetBelegTextSchema();
    Y_ArchiveContainer formulare;
    // The form is stored under the Vortext key only. That is why the same document gives "B-1: "
    // with one manager and "?" with the other.
    formulare.SetArchive(Y_BelegTextMarken::GetKeyForVortextForm(Y_TechnikFormKey(L"fensterbau")), formular);
    schema.SetFormulare(formulare);
    ISprache deutsch = *YGetSpracheServer().GetEntry(Stammdaten::Deutsch);
    deutsch.SetModulTexte(L"fensterbau", {});
    Verlange(YGetStdBelegTextSchemaServer().Save(schema, NoError()) && YGetSpracheServer().Save(deutsch, NoError()),
             "master data");
  }
  static Y_LStringW Marke(const Y_LStringW& key) {
    return L"{\\field{\\*\\fldinst MERGEFIELD " + key + L"}{\\fldrslt}}";
  }
  static IRTFStream Text(const Y_LStringW& rtf) {
    IRTFStream text;
    EXPECT_TRUE(text.SetRTFString(NoError(), L"{\\rtf1 " + rtf + L"}"));
    return text;
  }
  template <class Manager>
  Y_LStringW Gefuellt() {
    IRTFStream text = Text(Marke(L"BELEG_NUMMER") + L": " + Marke(L"fensterbau"));
    const Y_FormatContext context = angebot.GetFormatContext(Gp);
    Manager manager(workSpace.get());
    const bool gefuellt =
        manager.CreateText(&angebot, text, &context) && manager.FillTextMarken(&angebot, text, &context);
    YGetActiveErrorHandler().HandleErrors(manager.GetError());
    return gefuellt ? text.GetText({}) : Y_LStringW(L"?");
  }
  Y_Angebot& angebot = Neu<Y_Angebot>();
};

TEST_F(BelegTexte, ModuleSpeaksOnlyWhenTheDocumentHasItsConstructions) {
  EXPECT_EQ(Gefuellt<Y_BelegVorTextManager>(), L"B-1: ");
  EXPECT_EQ(Gefuellt<Y_BelegNachTextManager>(), L"?");
  EXPECT_TRUE(Gemeldet(L"ERF_ERR_BELEGTEXTFORMULAR_NOT_FOUND"));

  const Y_KonstruktionsEntry& fenster = AddKonstruktion(angebot);
  EXPECT_TRUE(angebot.ContainsTechnikPositionen(L"FENSTERBAU"));
  Y_TechnikGrunddaten grunddaten;
  grunddaten.SetDatenBlob(std::make_unique<Y_Archive>());
  angebot.GetEinstellungsDaten()->GetEinstellung(fenster.GetFormKey())->SetGrunddaten(grunddaten);
  // Now that the document has a construction the module needs the service, so its failure must
  // fail the whole text. It has to be lifted before the answer is set, or the last text would be
  // "?" too.
  services.fails = [](const auto&) { return true; };
  EXPECT_TRUE(Verweigert(Gefuellt<Y_BelegVorTextManager>() != L"?"));
  services.fails = nullptr;
  SetAntwort(L"inputsvc", L"$fill_vortextmarken_baum",
             [](const auto&, Y_ExchangeItemClass& answer) { answer.AddItem(L"profil", L"K70"); });
  EXPECT_EQ(Gefuellt<Y_BelegVorTextManager>(), L"B-1: System K70");
}
}  // namespace
