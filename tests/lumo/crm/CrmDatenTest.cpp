/*
 * Runs the CRM data creator on documents built in memory and compares values of the resulting tree
 * as text. The first half covers positions, partners and a creator that fails; the second covers
 * the totals lines, where the evaluation creator runs on the same document to show where the two
 * agree and where they part. The fixtures build a new tree from the current state of the document
 * at each call, so a test changes the document first and reads afterwards.
 */
#include "../evaluation/Export.h"
#include "lumo/crm/YBelegCrmDatenErsteller.h"
#include "lumo/evaluation/YBelegAuswertDatenErsteller.h"
#include "lumo/positionprice/YPositionsPreis.h"
#include "lumo/totalstable/YSumTabZeilenArten.h"
#include "support/TestSummen.h"

namespace {
using Ersteller = Y_BelegCrmDatenErsteller;
using Rolle = Y_AtGpToGpRelationType;
struct CrmDaten : Export {
  Baum Daten() { return MitTexten<Ersteller>(*beleg); }
};

// A walk down the tree has to arrive at the document's own position sum. A price given both at a
// position and again below it, or at neither place, breaks the equality.
TEST_F(CrmDaten, ShowEveryCentOfThePositionsOnce) {
  AddAlleArten();
  const Baum daten = Daten();
  Y_Currency summe;
  const std::function<void(const Baum&, int)> addiere = [&](const Baum& liste, int faktor) {
    for (const Baum& entry : liste.Kinder()) {
      // Pieces are given per piece of the owner, so the factor multiplies on the way down: 2
      // accessories at each of 3 windows count 6 times.
      const int stueck = faktor * entry["stueck"].Wert().GetInt32Value();
      summe += entry["pos_artikelpreis"].Betrag() * stueck;
      for (const char* key : {"zubehoerliste", "posextensionliste", "folgezubehoerliste"})
        if (entry.Has(key)) addiere(entry[key], stueck);
    }
  };
  addiere(daten["positionsliste"], 1);
  EXPECT_EQ(summe, beleg->GetBelegPositionsSumme(Mandant));
  EXPECT_EQ(daten["summen.beleg_pos"].Betrag(), summe);
}

// An accessory settled in its position shows 0 and raises the position instead: 300 + 50 for the
// extension + 12.5 for the accessory = 362.5. One with a single price keeps its 37.6 and stays out
// of that sum.
TEST_F(CrmDaten, NumberWhatStandsBelowAPositionAndPriceWhatHasALine) {
  Y_KonstruktionsEntry& fenster = AddFenster({.farbig = true});
  AddZubehoer(fenster).SetPreisDarstellung(Y_AtZubehoerPreisDarst::Verrechnet().Get());
  AddZubehoer(fenster, Artikel::Schlossgriff).SetPreisDarstellung(Y_AtZubehoerPreisDarst::EinzelPreis().Get());
  Update(fenster);
  // The second position shows that the count of accessories starts again at each position: 2.Z1,
  // not 2.Z3.
  AddZubehoer(AddArtikel());

  const Baum positionen = Daten()["positionsliste"], zubehoere = positionen[0]["zubehoerliste"];
  const std::string keys = "positionsnummer artikelpreis pos_basispreis pos_artikelpreis";
  EXPECT_EQ(positionen[0].Werte(keys), "1 300 362.5 362.5");
  EXPECT_EQ(positionen[0]["posextensionliste"][0].Werte(keys), "1.1 50 0 0");
  EXPECT_EQ(zubehoere[0].Werte(keys), "1.Z1 12.5 0 0");
  EXPECT_EQ(zubehoere[1].Werte(keys), "1.Z2 34.9 37.6 37.6");
  EXPECT_EQ(zubehoere[1]["folgezubehoerliste"][1].Werte(keys), "1.Z2.2 2.4 0 0");
  EXPECT_EQ(positionen[1]["zubehoerliste"][0]["positionsnummer"].Text(), "2.Z1");
}

TEST_F(CrmDaten, TakeTheBasePriceAfterAChangeByHand) {
  AddPosition(*beleg, 1, 120);  // the template costs 50.00
  EXPECT_EQ(Daten()["positionsliste"][0].Werte("basispreis pos_basispreis pos_grundpreis"), "120 120 120");
}

TEST_F(CrmDaten, ListOnlyTheAgents) {
  SetPartner({{Rolle::Architekt(), L"A-1"}, {Rolle::Vertreter(), L"V-7"}, {Rolle::Bauherr(), L"B-1"}});
  const Baum vertreter = Daten()["parent_vorgang.vertreterliste"];
  // Name and number go into one comparison, so a second partner in the list would show as another
  // name.
  EXPECT_EQ(vertreter.Namen() + " " + vertreter[0]["gp_nr"].Text(), "gp V-7");
}

// The extension's VAT key does not exist, so the creator stops there. The window and the extension
// with its price of 100 are in the tree, the article that follows is not.
TEST_F(CrmDaten, EndWithTheEntryThatFailsAndKeepItsOtherValues) {
  AddFenster({.mitRollladen = true}).GetPosExtensionListe()->pElement(0)->GetDaten().m_mwstKey = Y_ID(999);
  posTab->SetModes(Y_PosTab::OhneBelegUpdate);
  AddArtikel();
  Ersteller ersteller(nullptr);
  EXPECT_FALSE(ersteller.DoWork(beleg, Y_AtLangtextExportFormat::String(), {}));
  EXPECT_TRUE(HasKey(ersteller.GetError(), L"ERF_ERR_CALCULATING_MWSTSATZ"));
  const Baum positionen = Baum(*ersteller.GetExchangeData())["positionsliste"];
  EXPECT_EQ(Gliederung(positionen), "konstruktions()(anbau)");
  EXPECT_EQ(positionen[0]["posextensionliste"][0]["artikelpreis"].Text(), "100");
}

TEST_F(CrmDaten, OfASecondDocumentGetAListOfTheirOwn) {
  AddArtikel();
  Item baum(L"daten");
  // Both runs write into the same tree. The documents differ in their kind of article, so the
  // result also tells which list belongs to which document.
  for (IBeleg* einer : {beleg, &BelegDerArt("Rechnung")})
    Erstelle(Ersteller(&baum, nullptr), einer, Y_AtLangtextExportFormat::String(), Y_AtPictureExportFormat());
  std::string listen;
  // The children are walked one by one because both lists have the same name and a lookup by that
  // name gives one tree.
  for (const Baum& kind : Baum(baum).Kinder())
    if (kind.Name() == "positionsliste") listen += Gliederung(kind) + "; ";
  EXPECT_EQ(listen, "artikel()(); freeartikel()(); ");
}

// ---- Totals lines, in the CRM data and in the evaluation data

struct SummenDaten : TestSummen {
  Baum Crm() { return MitTexten<Ersteller>(*beleg); }
  Baum Auswertung() { return MitTexten<Y_BelegAuswertDatenErsteller>(*beleg); }
  Baum CrmZeile(const std::string& art) { return Zeile(Crm(), art); }
  // Throws where the line is missing, so a test can ask for absence with EXPECT_ANY_THROW and a
  // misspelt kind cannot pass for an empty value.
  static Baum Zeile(const Baum& daten, const std::string& art) {
    for (const Baum& zeile : daten["summenliste"].Kinder())
      if (zeile.Name() == "y_" + art + "entry") return zeile;
    throw std::runtime_error("no line " + art);
  }
  const std::string mwst = "mwststeuerprozent mwststeuerprozent2";
};

// The amounts run down the table: 1000 - 50 + 50 - 100 = 900 net, 19 % of it is 171, together
// 1071, less the 119 after VAT leaves 952.
TEST_F(SummenDaten, FollowTheTable) {
  Add({.Preis = 1000});
  Add<Y_KundenRabattEntry>(Prozent(-5));
  Add<Y_LieferartEntry>(Absolut(50));
  Add<Y_ZuAbschlagEntry>(Absolut(-100));
  Add<Y_ZuAbschlagNachMwstEntry>(Absolut(-119));
  ASSERT_TRUE(beleg->AktualisiereAlles());

  const Baum daten = Crm();
  EXPECT_EQ(daten["summen"].Werte("beleg_pos beleg_kdrab beleg_sonstzuschlag beleg_sonstabschlag beleg_netto "
                                  "beleg_mwst beleg_brutto beleg_zuabschlagnachmwst beleg_zahlbetrag"),
            "1000 -50 50 -100 900 171 1071 119 952");  // what is paid already counts positive
  EXPECT_EQ(daten["belegzahlung.zahlung.summebrutto"].Text(), "952");
  EXPECT_EQ(CrmZeile("kundenrabatt").Werte("zuschlagprozent ausgangsbetrag zuschlagsbetrag endbetrag " + mwst),
            "-5 1000 -50 950 null null");
  // An absolute amount has no percentage, hence the null, but it has a VAT rate; the customer
  // discount above has it the other way round.
  EXPECT_EQ(CrmZeile("lieferart").Werte("zuschlagprozent " + mwst), "null 19 null");
  EXPECT_EQ(CrmZeile("mwstsummen").Werte("mwstdoppel zuschlagsbetrag " + mwst), "false 171 19 null");
  // The 119 were entered with VAT included and are split at 19 % into 100 and 19.
  EXPECT_EQ(CrmZeile("zuabschlagnachmwst").Werte("rechnungsbetragnetto mwstbetrag " + mwst), "-100 -19 19 null");

  // Both creators give the same lines in the same order. They differ in the VAT values: null for
  // the line after VAT in the evaluation, and no second key at all in its VAT sum.
  EXPECT_EQ(Auswertung()["summenliste"].Namen(), daten["summenliste"].Namen());
  EXPECT_EQ(Zeile(Auswertung(), "zuabschlagnachmwst").Werte(mwst), "null null");
  EXPECT_FALSE(Zeile(Auswertung(), "mwstsummen").Has("mwstschluessel2"));
}

// A discount that is already settled still has its line in the CRM data but not in the evaluation.
// The discount for a group of goods appears only once the document calculates by groups.
TEST_F(SummenDaten, LeaveOutDiscountsThatDoNotCount) {
  Add({.Preis = 1000});
  Add<Y_KundenRabattEntry>(Prozent(-5)).SetVerrechnet(true);
  AddGruppenRabatt(-10, {Fenster});  // inactive: the document gives customer discounts
  EXPECT_NO_THROW(CrmZeile("kundenrabatt"));
  EXPECT_ANY_THROW(Zeile(Auswertung(), "kundenrabatt"));
  EXPECT_ANY_THROW(CrmZeile("warengruppenrabatt"));

  ASSERT_TRUE(beleg->ChangeKdRabBerechnungsArtTo(Y_AtKdRabBerechnungsArt::WarenGruppenRabatt(), nullptr));
  EXPECT_EQ(CrmZeile("warengruppenrabatt")["bezwarengruppenliste"][0]["bezwarengruppenschluessel"].Text(),
            YGetWarenGruppenServer().GetEntry(Fenster)->GetKurzBez().ToUtf8());
}

// The partial invoice brings a VAT entry under the same key id but with another name and 16 %. The
// line has to show these, not the current 19 %, while the payment on account is taxed at 19 %:
// 2000 + 380 = 2380.
TEST_F(SummenDaten, GiveEarlierDocumentsNegativeAndWithTheirOwnRate) {
  Add({.Preis = 5000});
  Y_MWSTTabellenEntry damals;
  damals.SetMWSTKeyID(Mwst19);
  damals.SetKurzBez(L"ALT");
  damals.SetProzent(16);
  AddTeilRechnung(1000, 0).SetMwst(damals);
  AddAbschlag(2000);
  EXPECT_EQ(CrmZeile("teilrechnungs").Werte("rechnungsbetragnetto mwstschluessel mwststeuerprozent"), "-1000 ALT 16");
  EXPECT_EQ(CrmZeile("abschlagzahlungs")
                .Werte("rechnungsbetragnetto rechnungsbetragbrutto mwstbetrag rechnungsbetragoriginalnetto "
                       "rechnungsabzugsbetragnetto"),
            "-2000 -2380 -380 -2000 0");
}

// The first retention takes 100 off the net, so 900 are taxed to 1071. The second is 5 % of that,
// 53.55, which splits into 45 net and 8.55 VAT.
TEST_F(SummenDaten, GiveRetentionsWithoutVatKeys) {
  Add({.Preis = 1000});
  Add<Y_SicherheitsEinbEntry>(Prozent(-10));
  Add<Y_GewaehrleistungsEinbEntry>(Prozent(-5));  // of 1071.00
  for (const Baum& daten : {Crm(), Auswertung()}) {
    EXPECT_EQ(Zeile(daten, "sicherheitseinb").Werte("zuschlagsbetrag " + mwst), "-100 null null");
    EXPECT_EQ(
        Zeile(daten, "gewaehrleistungseinb").Werte("rechnungsbetragnetto rechnungsbetragbrutto mwstbetrag " + mwst),
        "-45 -53.55 -8.55 null null");
  }
}

TEST_F(SummenDaten, HaveNoVatKeysWithoutVatAndBothWithTwo) {
  IPositionEntry& position = Add({.Preis = 1000});
  SetMwst(Y_AtMWSTBerechnungsArt::OhneBerechnung());
  EXPECT_EQ(Crm()["positionsliste"][0].Werte(mwst), "null null");
  position.SetMwst2(Mwst7);
  SetMwst(Y_AtMWSTBerechnungsArt::ViaMandant(), true);
  EXPECT_EQ(Crm()["positionsliste"][0].Werte(mwst), "19 7");
  // In the CRM data the second key of the VAT sum is present but null, even when two rates are
  // calculated.
  EXPECT_EQ(CrmZeile("mwstsummen")["mwstschluessel2"].Text(), "null");
}
}  // namespace
