/*
 * Checks two exports that serve the making and selling of windows: the IPS data of an order and
 * the declarations of performance. The IPS tests change an order, run the creator again and read
 * the tree, including what a technical module has stored at a window. The declarations ask a
 * service for each window, so their tests also look at the request sent, at the progress reported
 * and at what remains when the service fails.
 */
#include "../evaluation/Export.h"
#include "lumo/crm/YBelegLeistungserklaerungsDatenErsteller.h"
#include "lumo/crm/YBelegVekaIpsDatenErsteller.h"
#include "lumo/status/YPosTabEntryArt.h"
#include "platform/appfw/YSettings.h"

namespace {
using Rolle = Y_AtGpToGpRelationType;

struct IpsDaten : Export {
  using Ersteller = Y_BelegVekaIpsDatenErsteller;
  IpsDaten() : Export(Ausland) { Beginne(L"Y_Auftrag"); }
  Baum Daten() { return Erstelle(Ersteller(workSpace.get(), nullptr), beleg, Y_VekaIpsExportSettings()); }
  // Stores a small tree at the window as a module would. The key names the branch that holds the
  // values, and the creator accepts only some keys, which the test of stored data uses.
  void SetModulDaten(Y_KonstruktionsEntry& fenster, const Y_LStringW& key) {
    Item daten(L"ips");
    daten.AddNew<Item>(key).AddItem(L"profil", L"P-82");
    fenster.GetKonstruktivWerte().m_technikInfos.UpdateTechnikIpsDataInfo(
        std::make_unique<Y_TechnikIpsDataInfo>(daten));
  }
};

// Line breaks in the document's name become blanks, and its mobile number serves as the customer's
// telephone but not as that of the delivery address. Two agents fill the first two of four fields;
// the other two stay empty, hence the blanks at the end.
TEST_F(IpsDaten, BeginWithTheOrderItsPartnersAndItsDates) {
  using enum AT_BelegTermin;
  beleg->SetBezeichnung(L"Haus Berger\nOstseite", L"\n");
  beleg->GetItKontakte().AddTail({Y_AtVerbindungsArt::Mobil(), L"0170 1"});
  SetPartner({{Rolle::Vertreter(), L"V-1"}, {Rolle::Architekt(), L"A-1"}, {Rolle::Vertreter(), L"V-2"}});
  // Of the two delivery dates the second kind wins. 30 December 2024 is a Monday and already
  // belongs to the first calendar week of 2025, so the week reads 202501 although the date is in
  // 2024.
  SetTermine({{LieferTermin, Y_Date(2024, 12, 2)},
              {KapaLieferTermin, Y_Date(2024, 12, 30)},
              {MontageTermin, Y_Date(2025, 2, 3)}});

  const Baum daten = Daten();
  EXPECT_EQ(daten.Namen(),
            "version auftrag kundenadresse lieferanschrift architektenadresse termininformationen datenpositionen");
  EXPECT_EQ(daten["auftrag"].Werte("auftragsnummer betriebsauftragsnummer belegbezeichnung"),
            "B-2 B-2 Haus Berger Ostseite");
  EXPECT_EQ(daten["kundenadresse"].Werte("gpnummer name telefon vertreter1 vertreter2 vertreter3 vertreter4"),
            "K-100 Berger 0170 1 V-1 V-2  ");
  EXPECT_EQ(daten["lieferanschrift.telefon"].Text(), "");
  EXPECT_EQ(daten["architektenadresse"].Namen(),
            "gpnummer gpnummer_int anrede vorname name zusatz zusatz2 strasse plz ort land_key land_iso telefon "
            "telefax email");
  EXPECT_EQ(daten["termininformationen"].Werte("liefertermin liefertermin_kw montagetermin fertigungsbeginn"),
            "20241230 202501 20250203 ");
}

TEST_F(IpsDaten, HaveThePositionsThatAreMade) {
  AddAlleArten();
  // The first brackets after a position hold its accessories, the second its extensions, and inner
  // brackets what follows an accessory. The order comes from the three list names passed in.
  EXPECT_EQ(Gliederung(Daten()["datenpositionen"], {"datenzubehoere", "datenposergaenzungen", "datenfolgezubehoere"}),
            "position(zubehoer(folgezubehoer folgezubehoer) zubehoer() zubehoer())"
            "(posergaenzung posergaenzung posergaenzung) position()() position()() position()() position()() "
            "position(zubehoer zubehoer)()");
}

// A price has a decimal point and no separator for thousands. A width entered as 2.35 in metres
// arrives as 2350.0, so the unit of the entry is converted and not just its number copied.
TEST_F(IpsDaten, GivePricesPlainAndMeasuresInMillimetres) {
  AddPosition(*beleg, 1, 1234.5);
  auto bank = Artikel::CreateDaten(Artikel::Fensterbank);
  // Rewrites the article's template in place: wherever a value is the id of the millimetre, it
  // becomes that of the metre, at any depth. It has to run before the entry is filled from the
  // template.
  const std::function<void(Y_ExchangeNode&)> inMetern = [&](Y_ExchangeNode& node) {
    for (const auto& kind : node) {
      if (Y_ExchangeNode* const weiter = kind->GetExchangeNode()) inMetern(*weiter);
      else if (auto* const wert = kind->GetExchangeValue();
               wert->GetType() == AT_DataType::Id && wert->GetKidValue() == Stammdaten::Millimeter)
        wert->FromString(Stammdaten::Meter.ToString());
    }
  };
  inMetern(*bank);
  SetMasse(Add(Fill<Y_ArtikelEntry>(posTab, *bank)), 2.35);
  const Baum positionen = Daten()["datenpositionen"];
  EXPECT_EQ(positionen[0].Werte("pospreis posgewicht"), "1234.50 0.00");
  EXPECT_EQ(positionen[1].Werte("typ breite"), "Artikel 2350.0");
}

TEST_F(IpsDaten, TakeInWhatTheModuleHasStored) {
  Y_KonstruktionsEntry& fenster = AddFenster();
  SetModulDaten(fenster, L"position");
  // The second run shows that the export copies the stored values and does not use them up.
  for (int lauf = 0; lauf < 2; ++lauf) EXPECT_EQ(Daten()["datenpositionen"][0]["profil"].Text(), "P-82");
  SetModulDaten(fenster, L"anderes");
  EXPECT_ANY_THROW(Daten());

  fenster.GetKonstruktivWerte().m_technikInfos.UpdateTechnikIpsDataInfo(std::make_unique<Y_TechnikIpsDataInfo>());
  // With an empty record the creator is run by hand, because its error is to be read afterwards.
  Ersteller ersteller(workSpace.get(), nullptr);
  EXPECT_FALSE(ersteller.DoWork(beleg, {}));
  EXPECT_TRUE(HasKey(ersteller.GetError(), L"ERF_ERR_NO_POS_IPSDATA_PRESENT"));
}

struct Leistungserklaerungen : Export {
  Leistungserklaerungen() {
    // The creator takes its date format from the standard name in the settings. A format that
    // consists of a fixed word makes the number of the declaration the same on each run.
    YGetFormatServer().RegisterFormat(YGetSettings().GetStdFormatServer().GetFormatName(), Y_DateFormat(L"jetzt"));
    settings.SetFirma(L"Glasklar");
  }
  Item baum{L"daten"};
  Fortschritt thread;
  Y_LeistungserklaerungsSettings settings;
  // Holds pointers to the tree and the progress above, which therefore have to be declared before
  // it.
  Y_BelegLeistungserklaerungsDatenErsteller ersteller{workSpace.get(), &baum, &thread};
};

// An article and a window that is only offered as needed get no declaration, but they keep their
// numbers: the window sold is number 3. A property without a requirement reads npd.
TEST_F(Leistungserklaerungen, AreMadeForTheWindowsThatAreSold) {
  AddArtikel();
  AddFenster().SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>());
  Y_KonstruktionsEntry& fenster = AddFenster({.breite = 1200, .mitRollladen = true}, 4);
  Y_KonstruktionsAnforderung verlangt(true);
  verlangt.SetWindlastWert(Y_AtWindlastWerte::WL_B3());
  // Without this the requirements of the document would hold, and the wind load class set at the
  // window would not show.
  fenster.SetUseBelegAnforderungen(false);
  fenster.SetAnforderungsDaten(verlangt);

  const Baum daten = Erstelle(ersteller, beleg, settings);
  EXPECT_EQ(daten.Namen(), "zert_stelle header mandant projekt posliste");
  EXPECT_EQ(daten["projekt"].Namen(), "beleg_art beleg_nr vorgang_nr vorgang_bez");
  ASSERT_EQ(daten["posliste"].Namen(), "position");
  EXPECT_EQ(daten["posliste"][0].Werte(
                "pos_dopnr stk cewerte.widerstand_gegen_windlast cewerte.schlagregendichtheit technik_daten.uwwert"),
            "Glasklar#Angebot#B-1#3#jetzt 4 B3 npd 0.9");
  // Progress counts the positions passed over as well, three in all.
  EXPECT_EQ(thread.verlauf, "0/3 1/3 2/3 ");

  const Baum anfrage(*services.calls.back().request);
  EXPECT_EQ(anfrage.Namen(),
            "id modulname modulsektion grunddaten grunddaten_kurzbez nr technikdaten technikauswertart anbauten");
  EXPECT_EQ(anfrage["anbauten"][0].Namen(),
            "id modulname modulsektion modulclass preistabellenformel technikauswertart");
}

TEST_F(Leistungserklaerungen, EndWhereTheModuleFails) {
  AddFenster();
  AddFenster();
  // Replaces the service with one that fails on the first window. The second must not be tried, so
  // the list ends with a single position, which stays in the caller's tree.
  services.Set(L"inputsvc", L"$get_pos_ift_le_daten", [](const Item&, Y_ServiceResult&, Y_Error& error) {
    error.AddTailErrKey(L"KEIN_PRUEFZEUGNIS");
    return false;
  });
  EXPECT_FALSE(ersteller.DoWork(beleg, settings));
  EXPECT_TRUE(HasKey(ersteller.GetError(), L"KEIN_PRUEFZEUGNIS"));
  EXPECT_EQ(Baum(baum)["posliste"].Namen(), "position");
}
}  // namespace
