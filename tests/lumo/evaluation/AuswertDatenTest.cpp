/*
 * Checks the tree of evaluation data that is built from a document: which items its positions get,
 * in which units and currency, and when the building fails. Tests fill the document first and then
 * call Daten(), which builds the tree from the current state and lets them address items by name
 * or index. Gruende() is the counterpart for documents that must fail.
 */
#include "Export.h"
#include "lumo/evaluation/YBelegAuswertDatenErsteller.h"
#include "lumo/evaluation/YPosTabAuswertDatenErsteller.h"

namespace {
using Ersteller = Y_BelegAuswertDatenErsteller;
struct AuswertDaten : Export {
  using Export::Export;
  Baum Daten() { return MitTexten<Ersteller>(*beleg); }
  static Y_Error Gruende(IBeleg& scheitert) {
    Ersteller ersteller(nullptr);
    EXPECT_FALSE(ersteller.DoWork(&scheitert, Y_AtLangtextExportFormat::String(), {}));
    return ersteller.GetError();
  }
};
struct AuswertDatenImAusland : AuswertDaten {
  AuswertDatenImAusland() : AuswertDaten(Ausland) {}
};

TEST_F(AuswertDaten, HaveAnItemForEachEntryThatCostsSomething) {
  AddAlleArten();
  const Baum positionen = Daten()["positionsliste"];
  // In this notation the first pair of brackets holds the accessories, nested with their parts,
  // and the second the surcharges and attachments. Empty brackets mean an empty list, no brackets
  // a position without such lists.
  EXPECT_EQ(Gliederung(positionen),
            "konstruktions(zubehoer(stuecklist technikstuecklist) technikzubehoer() freezubehoer())"
            "(zuschlagfaktor zuschlagfaktor anbau) konstruktionsvar freeartikel()() technikartikel()() sumpostab()() "
            "freeposition artikel()() sumzubehoer(sumfolgezubehoer sumfolgezubehoer)()");
  EXPECT_EQ(positionen[0]["technikinfos"].Namen(), "y_technikuwwertinfo");
  EXPECT_TRUE(positionen[1].Has("liefertermin"));
  EXPECT_FALSE(positionen[5].Has("liefertermin"));
}

TEST_F(AuswertDatenImAusland, GiveThePricesOfOneUnitInTheCompanysCurrency) {
  Y_ArtikelEntry& bank = AddArtikel(Artikel::Fensterbank, 3);
  SetMasse(bank, 1500);
  AddZubehoer(bank);
  const Baum daten = Daten(), position = daten["positionsliste"][0];
  // The 24 are the price of one unit of quantity. They are multiplied neither by the 1.5 that
  // follow from 1500 mm nor by the 3 pieces.
  EXPECT_EQ(position.Werte("stueck vkartikelnummer positionsnummer basispreis artikelpreis mwststeuerprozent "
                           "mwstschluessel2 rabattgruppe"),
            "3 BANK 1 24 24 19 null null");
  EXPECT_EQ(position["menge.menge_wert"].Text() + " " + position["masse"].Namen(), "1.5 anzahl breite");
  EXPECT_EQ(position["masse"][1].Werte("mass_value mass_unit"), "1500 mm");
  EXPECT_FALSE(position["masse"][1].Has("mass_value_tec"));
  EXPECT_EQ(position["zubehoerliste"][0].Werte("grundpreis rabattsatz_extern intern"), "12.5 0 false");
  EXPECT_EQ(daten.Werte("gp_nr parent_vorgang.vorgangnr belegregionalschemaisosprachcode"), "K-100 V-1 de");
}

TEST_F(AuswertDaten, KnowTheExactMeasuresOfAWindow) {
  Y_TechnikBerModiList modi;
  // The list holds metres and the tree millimetres, so 1.3 and 1.25 come out as 1300 and 1250. It
  // travels as an archived blob within the construction data. The height has no entry in it and
  // therefore no exact measure.
  modi.AddTail({L"b1", Y_Menge(1.3), Y_Menge(1.25)});
  Y_ExchangeItemSequence liste(L"bermodi");
  auto archive = std::make_unique<Y_Archive>();
  modi.ToExchangeItem(&liste);
  liste.StoreToArchive(*archive);
  auto daten = Technik::CreateDaten({.breite = 1300});
  daten->SetItem(L"bermodibin", X_Blob(std::move(archive)));
  Add(Fill<Y_KonstruktionsEntry>(posTab, *daten));

  const Baum masse = Daten()["positionsliste"][0]["masse"];
  EXPECT_EQ(masse[0].Werte("mass_value mass_value_tec"), "1300 1250");
  EXPECT_EQ(masse[1].Werte("mass_value mass_value_tec"), "1000 null");
}

TEST_F(AuswertDaten, NameEachDateThatTheHostHasNow) {
  using enum AT_BelegTermin;
  const Y_Date tag(2025, 3, 5);
  SetTermine({{UserTermin, tag}, {GlasLieferTermin, tag}, {MawiGlasLieferTermin, tag}});
  // Both glass dates are written under the same name, which is why it appears twice. The
  // neighbours on either side are compared too, so that no further date can slip in unnoticed.
  EXPECT_NE(Daten().Namen().find("rechnungsanschrift user_termin lieferterminglas lieferterminglas verkaufspreisdatum "
                                 "version_y_postab"),
            std::string::npos);
}

TEST_F(AuswertDaten, FailWithAnAttachmentAndInACreditNoteToo) {
  // The unknown VAT key sits on the attachment alone, yet the whole document has to fail. The
  // credit note below has it on the position itself.
  AddFenster({.mitRollladen = true}).GetPosExtensionListe()->pElement(0)->GetDaten().m_mwstKey = Y_ID(999);
  EXPECT_TRUE(HasKey(Gruende(*beleg), L"ERF_ERR_CALCULATING_MWSTSATZ"));

  IBeleg& gutschrift = BelegDerArt("Gutschrift");
  gutschrift.GetPositionsDaten()->pElement(0)->GetDaten().m_mwstKey = Y_ID(999);
  EXPECT_TRUE(HasKey(Gruende(gutschrift), L"ERF_ERR_CALCULATING_MWSTSATZ"));
}

TEST_F(AuswertDaten, HaveNoPositionsWithoutADocument) {
  Y_PosTab lose(nullptr);
  Item baum(L"daten");
  Y_PosTabAuswertDatenErsteller ersteller(&baum, nullptr);
  // A table without a document has no VAT system to calculate with. The builder stops before it
  // writes any position, and only its version item is in the tree.
  EXPECT_FALSE(ersteller.DoWork(&lose, {}, {}));
  EXPECT_TRUE(HasKey(ersteller.GetError(), L"ERF_ERR_MWST_SYSTEM_MISSING"));
  EXPECT_EQ(Baum(baum).Namen(), "version_y_postabauswertdatenersteller");
}
}  // namespace
