/*
 * Runs the calculators for weight, working time, material, technique keys, processing instructions
 * and Uw value over positions with known measures, and compares their results with sums worked out
 * by hand. A calculator gets its mode, if it has one, when it is built; DoWork then walks a whole
 * document, a position table or a single construction, and the result is read afterwards. The
 * fixture's two windows are in every table that a test walks, so its sums include them unless a
 * filter or a single construction leaves them out. A new calculator is built for each run, so no
 * result carries over.
 */
#include <regex>

#include "lumo/pricebases/IPreisBasis.h"
#include "lumo/production/YBelegUwWertErmittler.h"
#include "lumo/production/YPosTabEntryZeit.h"
#include "lumo/production/YPosTabGewichtErmittler.h"
#include "lumo/production/YPosTabMatPreisRechnerMaterialErmittler.h"
#include "lumo/production/YPosTabMaterialErmittler.h"
#include "lumo/production/YPosTabTechnikKeyErmittler.h"
#include "lumo/production/YPosTabZeitenErmittler.h"
#include "lumo/production/YPositionsBAnweisungsAktualisierer.h"
#include "lumo/production/YPositionsBAnweisungsErmittler.h"
#include "lumo/status/YPosTabEntryArt.h"
#include "lumo/subentries/YTechnikZubehoerEntry.h"
#include "platform/appfw/YViewContainer.h"
#include "support/TestTechnik.h"
#include "support/TestVariante.h"

namespace {
using Mode = Y_PosTabZaehlVisitor;

// Two windows of 30 kg with a shutter of 5 kg and three handles of 0.3 kg, each with 0.07 kg of parts
class Ermittler : public TestTechnik {
 protected:
  // Runs after the initialisers at the members below, so griff is bound by now.
  Ermittler() { griff.SetStueck(3); }
  // Mode 0 weighs one piece of each position without options and without what is only on demand;
  // the mode bits add these. Without a filter all entries count.
  double Gewicht(int mode, const Y_PosTabEntryListe* filter = nullptr) {
    Y_PosTabGewichtErmittler ermittler(mode);
    EXPECT_TRUE(ermittler.DoWork(posTab, filter));
    return ermittler.GetGesamtGewicht().GetValue();
  }
  static auto Alternative() { return std::make_unique<Y_PosTabEntryArtOptional>(); }

  // Has to stand before griff, since members are initialised in the order of their declaration and
  // the handle is attached to this window.
  Y_KonstruktionsEntry& fenster = Fenster({.farbig = true, .mitRollladen = true}, 2);
  Y_ZubehoerEntry& griff = AddZubehoer<Y_ZubehoerEntry>(fenster, Artikel::CreateDaten(Artikel::Schlossgriff));
};

TEST_F(Ermittler, TheWeightCountsWhatThePriceHolds) {
  // 30 + 5 + 3 x (0.3 + 0.07) = 36.11 for one window; with the number of pieces it is twice that.
  EXPECT_NEAR(Gewicht(0), 36.11, 1e-9);
  EXPECT_NEAR(Gewicht(Mode::MitStueckzahl), 72.22, 1e-9);
  Y_PosTabEntryListe nurGriff;
  nurGriff.AddTail(&griff);
  // 2 windows x 3 handles x 0.3 kg. The filter names the handle only, so the 0.07 kg of its parts
  // are left out.
  EXPECT_NEAR(Gewicht(Mode::MitStueckzahl, &nurGriff), 1.8, 1e-9);

  // The shutter becomes an option, and a further window of 30 kg is added on demand only. Neither
  // counts in mode 0, which leaves 30 + 1.11.
  ASSERT_TRUE(fenster.GetAnbauten().at(0)->SetPosArt(Alternative()));
  ASSERT_TRUE(Fenster().SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>()));
  EXPECT_NEAR(Gewicht(0), 31.11, 1e-9);
  EXPECT_NEAR(Gewicht(Mode::MitAlternativen), 36.11, 1e-9);
  // 31.11 and the 30 kg of the window on demand; the shutter needs its own bit.
  EXPECT_NEAR(Gewicht(Mode::MitBedarf), 61.11, 1e-9);
  ASSERT_TRUE(griff.SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>()));
  // The parts go with the handle that they belong to, so 1.11 kg drop out and not just 0.9.
  EXPECT_NEAR(Gewicht(0), 30, 1e-9);
  EXPECT_NEAR(Gewicht(Mode::MitBedarf), 61.11, 1e-9);

  // The variant counts in place of its window and not beside it: 1.5 x 30 = 45.
  ASSERT_TRUE(posTab->AddTail(CreateVariante(fenster)));  // half as high again
  EXPECT_NEAR(Gewicht(0), 45, 1e-9);
  ASSERT_TRUE(fenster.SetPosArt(Alternative()));
  // An option takes its variant along, and the other window is still on demand, so nothing is left
  // to weigh.
  EXPECT_NEAR(Gewicht(0), 0, 1e-9);
}

TEST_F(Ermittler, TimesAreSummedByWorkplaceAndCostCentre) {
  const Y_KonstruktionsEntry& tuer = Fenster({.typ = Technik::Haustuer, .hoehe = 2000});
  Y_PosTabZeitenErmittler zeiten(Mode::MitStueckzahl);
  ASSERT_TRUE(zeiten.DoWork(&angebot));
  std::map<Y_LStringW, double> jePlatz;
  // There is one row for each pair of cost centre and workplace, so the rows of a workplace are
  // added up over its cost centres.
  for (const Y_KstJeAplZeitenEntry* zeile : zeiten.GetZeitenJeKstJeApl())
    jePlatz[zeile->arbeitsPlatzNr] += zeile->minuten;
  // At 010 two windows take 60 minutes each and the door 90; at 090 each of the three pieces takes
  // 60.
  EXPECT_EQ(jePlatz, (std::map<Y_LStringW, double>{{L"010", 2 * 60 + 90}, {L"090", 3 * 60}}));
  EXPECT_EQ(zeiten.GetZeitenJeKostenstelle().Anzahl(), 2);

  Y_PosTabLohnKostenErmittler lohn(Mode::MitStueckzahl);  // the windows are bought by their table
  ASSERT_TRUE(lohn.DoWork(&angebot));
  EXPECT_EQ(lohn.GetZeitenJeArbeitsPlatz().pFirst()->GetVorgabeZeit(), Y_ArbeitsZeit(90));

  auto& fuge = AddZubehoer<Y_ZubehoerEntry>(fenster, Artikel::CreateDaten(Artikel::Abdichtung));
  ASSERT_EQ(fuge.GetMenge().GetValue(), 4);  // metres around each of two windows, and a minute for one
  // A copy of the door's first time, so the new minute falls to the same workplace and is added to
  // the same row.
  Y_EinzelZeit minute = tuer.GetArtikelZeit().GetEinzelZeiten().front();
  minute.SetVorgabeZeit(Y_ArbeitsZeit(1));
  ASSERT_TRUE(fuge.CreateZeitenBearbeiter()->AddTail(minute));
  Y_PosTabLohnKostenErmittler mitFuge(Mode::MitStueckzahl);
  ASSERT_TRUE(mitFuge.DoWork(&angebot));
  // The minute is meant for one metre: 2 windows x 4 m x 1 min = 8 on top of the door's 90. The
  // accessory's time counts although its window is bought by the table.
  EXPECT_EQ(mitFuge.GetZeitenJeArbeitsPlatz().pFirst()->GetVorgabeZeit(), Y_ArbeitsZeit(90 + 2 * 4));
}

TEST_F(Ermittler, MaterialsAreMergedAndWhatHasNoListIsOneItself) {
  AddZubehoer<Y_TechnikZubehoerEntry>(Fenster({.typ = Technik::Festfeld, .hoehe = 2000}), TechnikArtikel());
  const auto mengen = [&](int mode) {
    // The pieces are always counted, so the amounts below are those for both windows.
    Y_PosTabMaterialErmittler ermittler(mode | Mode::MitStueckzahl);
    EXPECT_TRUE(ermittler.DoWork(posTab, nullptr, {}));
    std::map<std::string, double> summen;
    for (const Y_Material* material : ermittler.GetCompleteMaterialListe())
      summen[material->GetKey().ToUtf8()] += material->GetMenge();
    return summen;
  };
  // RAHMEN is 2 x 4 m for the windows and 6 m for the fixed light of 1 x 2 m. Each window has
  // three handles, which makes 6, and each handle takes two screws and one rosette.
  std::map<std::string, double> erwartet{{"RAHMEN", 14},   {"GLAS", 3},    {"ROLL", 2}, {"GRIFF-S", 6},
                                         {"SCHRAUBE", 12}, {"ROSETTE", 6}, {"MOTOR", 1}};
  EXPECT_EQ(mengen(0), erwartet);
  // For the calculation the bought windows are one material each, DK, in place of their frame and
  // glass. What remains of these is the fixed light's: 6 m and one pane.
  erwartet["RAHMEN"] = 6;
  erwartet["GLAS"] = 1;
  erwartet["DK"] = 2;
  EXPECT_EQ(mengen(Y_PosTabMaterialErmittler::NurKalkuliertes), erwartet);
}

TEST_F(Ermittler, InstallationIsAShareOfTheConstructionsPriceAndNoAddition) {
  Y_KonstruktionsEntry& montiert = Fenster();
  // Without a list of its own the construction is itself the material, so its price is all that
  // there is to divide.
  montiert.GetTechnikWerte().m_materialListe.RemoveAll();
  Y_ArtikelPreis& preis = montiert.GetDaten().m_artikelPreis;
  ASSERT_TRUE(preis.GetPreisBasis()->ToggleMontagePart());
  Y_PosTabMaterialErmittler ermittler(0);
  ASSERT_TRUE(ermittler.DoWork(&montiert, {}));
  ASSERT_EQ(ermittler.GetMontageMaterialien().Anzahl(), 1);
  Y_Currency summe;
  for (const Y_Material* material : ermittler.GetCompleteMaterialListe()) summe += material->GetMaterialGesamtPreis();
  // Installation is split off from the purchase price. If it were added, the sum would be higher
  // than the price.
  EXPECT_EQ(summe.ToDouble(), EkPreis(montiert));

  bool changed = false;
  ASSERT_TRUE(preis.ChangeEkPreisTo(Y_Currency::FromDouble(200), true, true, changed, NoError()));
  Y_PosTabMaterialErmittler getippt(0);  // it costs 150.00 by its evaluation
  ASSERT_TRUE(getippt.DoWork(&montiert, {}));
  // summe was taken before the 200.00 were typed in, so the installation has to follow the
  // evaluated price and not the entered one.
  EXPECT_EQ(getippt.GetMontageMaterialien().pFirst()->GetMaterialGesamtPreis(), summe);
}

TEST_F(Ermittler, ACalculatedSurchargeIsPartOfTheConstructionUnlessItIsAnOption) {
  Y_KonstruktionsEntry& bunt = Fenster({.farbig = true});
  bunt.GetTechnikWerte().m_materialListe.RemoveAll();
  IPosExtensionEntry& farbe = *bunt.GetPosExtensionListe()->pFirst();
  ASSERT_TRUE(farbe.SetPreisBasis(Y_AtArtikelPreisBasis::Kalkulation().Get()));
  // Builds a new calculator on each call, since it is asked before and after the surcharge becomes
  // an option.
  const auto einkauf = [&] {
    Y_PosTabMatPreisRechnerMaterialErmittler ermittler;
    EXPECT_TRUE(ermittler.DoWork(&bunt, {}));
    return ermittler.GetMaterialListe().pFirst()->GetMaterialGesamtPreis().ToDouble();
  };
  const double mitFarbe = einkauf(), nurFarbe = EkPreis(farbe);
  // Without a price above zero the last comparison would hold even if the surcharge were never
  // counted.
  EXPECT_GT(nurFarbe, 0);
  ASSERT_TRUE(farbe.SetPosArt(Alternative()));
  EXPECT_EQ(einkauf(), mitFarbe - nurFarbe);
}

TEST_F(Ermittler, EachTechniqueKeyIsFoundOnce) {
  const Y_ID ohneAnbau = Fenster().GetKid();
  Y_PosTabTechnikKeyErmittler alle, eines;
  // The second run is limited by id to the window without a shutter, which has one of the two
  // keys.
  ASSERT_TRUE(alle.DoWork(posTab, {}) && eines.DoWork(posTab, {ohneAnbau}));
  EXPECT_EQ(alle.GetTechnikKeyListe().Anzahl(), 2);
  EXPECT_EQ(alle.GetModulListe().Anzahl(), 1);
  EXPECT_EQ(eines.GetTechnikKeyListe().Anzahl(), 1);
}

TEST_F(Ermittler, ProcessingInstructionsGoToTheLikeEntriesOfAnotherConstruction) {
  const auto liste = [](const Y_LStringW& key) {
    Y_ArtikelBAnweisung anweisung;
    anweisung.SetKey(key);
    Y_ArtikelBAnweisungListe anweisungen;
    anweisungen.AddTail(anweisung);
    return anweisungen;
  };
  fenster.SetBearbeitungsListe(liste(L"ENTWÄSSERUNG"));
  griff.SetBearbeitungsListe(liste(L"BOHRUNG"));
  Y_KonstruktionsEntry& anderes = Fenster();
  auto& bank = AddZubehoer<Y_ZubehoerEntry>(anderes, Artikel::CreateDaten(Artikel::Fensterbank));
  const auto& gleicherGriff = AddZubehoer<Y_ZubehoerEntry>(anderes, Artikel::CreateDaten(Artikel::Schlossgriff));
  // An old instruction at a part for which the source has nothing. It has to be gone in the end.
  bank.SetBearbeitungsListe(liste(L"ALT"));

  for (const int mode : {0, 1, 0x200, 0x201}) {  // also where parts without instructions have rows
    // The list starts with an entry, so a result of 2 shows that DoWork replaces what it is given
    // and does not append to it.
    Y_ArtikelBAnweisungListe alle = liste(L"ALT");
    ASSERT_TRUE(Y_PositionsBAnweisungsErmittler(mode).DoWork(&fenster, alle));
    ASSERT_EQ(alle.Anzahl(), 2) << mode;
    // The construction's own instruction comes first and then that of its handle.
    EXPECT_EQ(alle.front().GetKey() + alle.back().GetKey(), L"ENTWÄSSERUNGBOHRUNG");
  }

  Y_ViewContainerSequenz rows;
  ASSERT_TRUE(Y_PositionsBAnweisungsErmittler(2).DoWork(&fenster, rows));  // as hosts ask for them: without the empty
  EXPECT_EQ(rows.Anzahl(), 2);
  ASSERT_TRUE(
      Y_PositionsBAnweisungsAktualisierer(Y_PositionsBAnweisungsAktualisierer::NachArtikelNr).DoWork(&anderes, rows));
  // A row is taken out once it has found its entry, so an empty container means that both have
  // been placed.
  EXPECT_TRUE(rows.IsEmpty());
  ASSERT_EQ(gleicherGriff.GetBearbeitungsListe().Anzahl(), 1);
  EXPECT_EQ(gleicherGriff.GetBearbeitungsListe().begin()->GetKey(), L"BOHRUNG");
  EXPECT_EQ(anderes.GetBearbeitungsListe().Anzahl(), 1);
  // Entries that get no row lose their old instructions; ALT is not kept.
  EXPECT_TRUE(bank.GetBearbeitungsListe().IsEmpty());
}

// Two fixed lights of 1 x 2 m, and a door whose only material is a profile of two shells
TEST_F(Ermittler, ForThePriceCalculationEachMaterialNamesTheEntriesThatNeedIt) {
  const Y_ID eins = Fenster({.typ = Technik::Festfeld, .hoehe = 2000}, 2).GetKid();
  const Y_ID zwei = Fenster({.typ = Technik::Festfeld, .hoehe = 2000}).GetKid();
  Y_KonstruktionsEntry& tuer = Fenster({.typ = Technik::Haustuer}, 3);
  Y_MaterialListe schalen, &eigene = tuer.GetTechnikWerte().m_materialListe;
  for (const Y_LStringW& key : Y_String_Array{L"AUSSEN", L"INNEN"}) {
    // The list owns the shell, and the reference only serves to fill it in.
    Y_Material& schale = *schalen.AddTail(std::make_unique<Y_MaterialProfil>());
    schale.SetKey(key);
    schale.SetMenge(5);
  }
  eigene.RemoveAll();
  // AddTail returns the general material type. The cast holds because the object has just been
  // created as an aluminium profile.
  static_cast<Y_MaterialAluProfil*>(eigene.AddTail(std::make_unique<Y_MaterialAluProfil>()))->SetKomponenten(schalen);

  Y_PosTabMatPreisRechnerMaterialErmittler ermittler;
  // The same mode goes into DoWork and into the keys below. With another version the references
  // might not be found under them.
  const Y_MaterialCompareMode mode;
  ASSERT_TRUE(ermittler.DoWork(posTab, nullptr, mode));
  std::map<Y_LStringW, std::pair<double, std::set<Y_ID>>> bedarf;
  for (const Y_Material* material : ermittler.GetMaterialListe()) {
    const Y_Kid_Set* entries =
        ermittler.GetMatPosRefs().pFindValueAt(material->GetObjKalkKey(mode.GetVersion()).GetKey());
    // Checked before the set is read, as a material without references gives a null pointer.
    ASSERT_TRUE(entries) << material->GetKey().ToUtf8();
    bedarf[material->GetKey()].first += material->GetMenge();
    bedarf[material->GetKey()].second.insert(entries->begin(), entries->end());
  }
  // 3 fixed lights x 6 m, from both positions. The fixture's windows are in the table too but add
  // no frame, as they are bought by their table.
  EXPECT_EQ(bedarf[L"RAHMEN"], std::pair(18.0, std::set{eins, zwei}));
  EXPECT_EQ(bedarf[L"GLAS"], std::pair(3.0, std::set{eins, zwei}));
  // 3 doors x 5. The shell is listed by itself, yet it refers to the door that needs it and not to
  // the profile around it.
  EXPECT_EQ(bedarf[L"INNEN"], std::pair(15.0, std::set{tuer.GetKid()}));
}

// The windows have 0.9 on 1 m² each, the door 1.3 on 3 m².
TEST_F(Ermittler, TheUwValueIsAMeanByAreaOrByPiece) {
  const Y_KonstruktionsEntry& tuer = Fenster({.typ = Technik::Haustuer, .breite = 1500, .hoehe = 2000});
  Y_BelegUwWertErmittler ermittler;
  Y_LStringW jeQm, jeStueck, derTuer;
  // By area (2 x 0.9 x 1 + 1.3 x 3) / 5 = 1.14, by piece (0.9 + 0.9 + 1.3) / 3 = 1.03, each shown
  // with one decimal.
  ASSERT_TRUE(ermittler.DoWorkJeQm(&angebot, L"de", jeQm) && ermittler.DoWorkJeStk(&angebot, L"de", jeStueck) &&
              ermittler.DoWorkJeQm(&tuer, L"de", derTuer));
  for (const auto& [text, wert] : {std::pair(jeQm, "1.1 "), {jeStueck, "1.0 "}, {derTuer, "1.3 "}})
    EXPECT_TRUE(std::regex_search(text.ToUtf8(), std::regex(wert))) << text.ToUtf8();
}
}  // namespace
