/*
 * Checks how two positions are compared component by component. Most tests reduce the result to a
 * string with one sign per component, in the order in which the comparer lists them, so a single
 * expectation covers what differs and what must not. The last test looks into the records
 * themselves.
 */
#include "lumo/reports/YPositionsVergleicher.h"

#include "lumo/entries/YTechnikArtikelEntry.h"
#include "lumo/status/YPosTabEntryArt.h"
#include "lumo/subentries/YFolgeZubehoerListe.h"
#include "lumo/subentries/YZubehoerListe.h"
#include "platform/screen/YResource.h"
#include "platform/trade/YAtPositionsKomponente.h"
#include "support/TestBeleg.h"
#include "support/TestTechnik.h"

namespace {
class PositionsVergleicher : public TestBeleg {
 protected:
  PositionsVergleicher() { YGetResource()->Load(Y_FileName(L"res", true), L"de", NoError()); }
  // An x marks a difference. "failed" means that DoWork refused the pair, while an empty string
  // means that it succeeded without any component to compare.
  static std::string Urteile(IPositionEntry& a, IPositionEntry& b) {  // a sign for each component
    Y_PositionsVergleicher vergleicher;
    if (!vergleicher.DoWork(&a, &b)) return "failed";
    std::string urteile;
    for (const Y_VergleichsEntry& entry : vergleicher.GetVergleichsDaten())
      urteile += entry.bUnterschiedlich ? 'x' : '=';
    return urteile;
  }
};

TEST_F(PositionsVergleicher, EachChangeShowsInItsComponentAlone) {
  using Aenderung = std::function<void(Y_KonstruktionsEntry&)>;
  // The position of a sign is that of the component in the list below. The number of pieces is not
  // compared at all, a changed kind of accessory shows in the price alone, and an added accessory
  // shows in both price and accessories.
  const std::pair<std::string, Aenderung> faelle[] = {
      // price, measures, technical data, note, machining, accessories
      {"======", [](auto& fenster) { fenster.SetStueck(5); }},
      {"===x==", [](auto& fenster) { fenster.SetNotiz(L"KÜCHE", L"\n"); }},
      {"====x=", [](auto& fenster) { fenster.SetBearbeitungsListe({Y_ArtikelBAnweisung()}); }},
      {"=====x",
       [](auto& fenster) {
         fenster.GetZubehoerListe()->pElement(0)->GetFolgeZubehoerListe()->pElement(0)->SetKurzBez(L"lang");
       }},
      {"x=====",
       [](auto& fenster) {
         fenster.GetZubehoerListe()->pElement(0)->SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>());
       }},
      {"x====x", [&](auto& fenster) { AddZubehoer(fenster); }}};
  const auto fenster = [&]() -> Y_KonstruktionsEntry& {
    Y_KonstruktionsEntry& neu = AddFenster();
    neu.SetNotiz(L"Küche", L"\n");
    AddZubehoer(neu, Artikel::Schlossgriff);
    return neu;
  };
  // Both windows are built anew for each case, so no change reaches the next one.
  for (const auto& [urteile, aendere] : faelle) {
    Y_KonstruktionsEntry& anderes = fenster();
    aendere(anderes);
    EXPECT_EQ(Urteile(fenster(), anderes), urteile);
  }
  // The width shows in the measures and in the technical data, but leaves the price as it is.
  EXPECT_EQ(Urteile(AddFenster(), AddFenster({.breite = 900})), "=xx===");
}

TEST_F(PositionsVergleicher, OnlyArticlesAndConstructionsOfOneKindAreCompared) {
  // Articles have four components, where constructions have six.
  EXPECT_EQ(Urteile(AddArtikel(), AddArtikel()), "====");
  EXPECT_EQ(Urteile(AddFenster(), AddArtikel()), "failed");
  // A text line is accepted as the first position, but yields no components.
  EXPECT_EQ(Urteile(AddZeile(L"Y_TextEntry"), AddArtikel()), "");
}

TEST_F(PositionsVergleicher, TechnicalArticlesAlsoDifferByTheirData) {
  // Adds an article whose technical data are a script of the given width. The entry is moved into
  // posTab, hence the way back through pLast.
  const auto antrieb = [&](double breite) -> IPositionEntry& {
    auto daten = TechnikArtikel();
    daten->SetItem(L"technikdaten", X_Blob(Technik::CreateSkript({.breite = breite})));
    auto artikel = std::make_unique<Y_TechnikArtikelEntry>(Y_KidFactory::GetNewKid(), posTab);
    Fill(*artikel, std::move(daten));
    Verlange(posTab->AddTail(std::move(artikel)), "adding it");
    return *posTab->pLast();
  };
  // Two separate entries with equal content: the comparison goes by data, not by identity.
  EXPECT_EQ(Urteile(antrieb(900), antrieb(900)), "=====");
  EXPECT_EQ(Urteile(antrieb(900), antrieb(950)), "==x==");
}

TEST_F(PositionsVergleicher, ARecordShowsTheFirstPosition) {
  Y_PositionsVergleicher vergleicher(nullptr);
  ASSERT_TRUE(vergleicher.DoWork(&AddFenster({.breite = 900}), &AddFenster()));
  const Y_PositionsVergleichsDaten& daten = vergleicher.GetVergleichsDaten();
  const Y_VergleichsEntry* masse = daten.Find(L"positionskomponente_vermassung");
  ASSERT_TRUE(masse);
  // The text comes from the first argument, the window of 900; the second one has the default
  // measures.
  EXPECT_EQ(masse->strWert, L"900 mm / 1.000 mm");
  EXPECT_EQ(masse->strErgebnis, L"unterschiedlich");
  EXPECT_TRUE(masse->bKennzeichenB);
  // This flag is not the verdict: a changed width makes the technical data differ as well, as
  // "=xx===" shows above, yet theirs is unset.
  EXPECT_FALSE(daten.Find(Y_AtPositionsKomponente::TechnikDaten().Get())->bKennzeichenB);
  EXPECT_EQ(daten.Find(Y_AtPositionsKomponente::Preis().Get())->strWert, L"300,00 €");
}
}  // namespace
