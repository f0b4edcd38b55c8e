// What a user changes of the purchase side of an article in a quote: a handle, listed and bought at 7.00, sold
// at 12.50.
#include "lumo/pricebases/YVerkaufsPreisBasis.h"
#include "lumo/prices/YPosTabEntryPreis.h"
#include "platform/calc/YAtZubehoerPreisDarst.h"
#include "support/TestBeleg.h"

namespace {
class EinkaufsSeite : public TestBeleg {
 protected:
  EinkaufsSeite() : TestBeleg(Ausland) {}
  // Every test here also fails if a change left an error or a message behind, even when its prices
  // are right.
  void TearDown() override { EXPECT_EQ(error.ToString().ToUtf8() + GetMeldungen(), ""); }
  using Aenderung = std::function<bool(Y_PosTabEntryPreis&)>;
  Y_Error error;
  // Only receives the output of the price methods. No test reads it.
  bool changed = false;
};

TEST_F(EinkaufsSeite, TheSalesPriceFollowsUnlessItIsKept) {
  const struct {
    const char* was;
    Y_LumoAnsicht ansicht;
    Aenderung aendere;
    // Amounts per piece. At a purchase price of 5.60 instead of 7.00 the sales price falls in
    // proportion, 12.50 x 0.8 = 10.00, and at 14.00 it doubles to 25.00. The first flag of the
    // purchase methods keeps it at 12.50. The list price method gets true there as well and the
    // sales price still follows, so its flags must not be read the same way.
    double ek, vk, dollar;
  } faelle[] = {
      {"20 % off", Mandant, [&](auto& p) { return p.ChangeEkRabattProzentTo(20.0, false, false, error); }, 5.60, 10,
       10.84},
      {"and kept", Mandant, [&](auto& p) { return p.ChangeEkRabattProzentTo(20.0, true, false, error); }, 5.60, 12.50,
       13.55},
      {"1.52 $ off", Gp, [&](auto& p) { return p.ChangeEkRabattBetragTo(Betrag(1.52), false, false, error); }, 5.60, 10,
       10.84},
      {"bought at 15.17 $", Gp, [&](auto& p) { return p.ChangeEkPreisTo(Betrag(15.17), false, false, changed, error); },
       14, 25, 27.09},
      {"listed at 14.00", Mandant,
       [&](auto& p) { return p.ChangeAuswertBasisPreisTo(Betrag(14), true, false, changed, error); }, 14, 25, 27.09}};
  for (const auto& fall : faelle) {
    SCOPED_TRACE(fall.was);
    beleg = &Neu(L"Y_Angebot");
    // The table has to be taken from the new document, or the article would go into that of the
    // previous case.
    posTab = beleg->GetPositionsDaten();
    IPositionEntry& griff = AddArtikel(Artikel::Griff, 10);
    ASSERT_TRUE(fall.aendere(*griff.CreatePreisBearbeiter(fall.ansicht, 0)));
    Update(griff);
    ASSERT_TRUE(beleg->AktualisiereAlles());
    // The amounts are read from the reloaded document, so a change that is calculated but not
    // stored fails as well.
    const IBeleg& geladen = SpeichereUndLade(*beleg);
    EXPECT_EQ(geladen.GetPositionsDaten()->pFirst()->GetEigenAnteilEinzelPreisEk(Mandant), Betrag(fall.ek));
    EXPECT_EQ(geladen.GetBelegNettoSumme(Mandant), Betrag(fall.vk) * 10);
    // The dollar price is rounded for one piece and then multiplied, not the other way round.
    EXPECT_EQ(geladen.GetBelegNettoSumme(Gp), Betrag(fall.dollar) * 10);
  }
}

TEST_F(EinkaufsSeite, ATypedSalesPriceOutlivesWhatKeepsTheSalesPrice) {
  Y_ArtikelEntry &griff = AddArtikel(), &rosette = AddArtikel(Artikel::Rosette);
  const auto preis = griff.CreatePreisBearbeiter(Mandant, 0);
  ASSERT_TRUE(preis->ChangeVerkaufsPreisTo(Betrag(77.77), changed));
  const Y_Currency dollar = griff.GetEigenAnteilEinzelPreis(Gp);
  // The steps run one after the other on the same price, so each starts from what the previous
  // ones left. All of them ask to keep the sales price, and neither the typed amount nor its
  // dollar value may move by a cent.
  const std::pair<const char*, Aenderung> schritte[] = {
      {"bought at 9.00", [&](auto& p) { return p.ChangeEkPreisTo(Betrag(9), true, false, changed, error); }},
      {"1.00 off", [&](auto& p) { return p.ChangeEkRabattBetragTo(Betrag(1), true, false, error); }},
      {"20 % off", [&](auto& p) { return p.ChangeEkRabattProzentTo(20.0, true, false, error); }},
      {"bought elsewhere",
       [&](auto& p) {
         const auto anderer = rosette.CreatePreisBearbeiter(Mandant, 0);
         return p.UpdateAuswerteBasis(anderer->GetAuswerteBasis()->CreateCopy(nullptr), true);
       }},
      {"5 % fixed costs", [&](auto& p) {
         // The basis is changed as a copy and then handed over whole, so the price takes it in
         // through its own update.
         auto basis = p.GetPreisBasis()->CreateCopy(nullptr);
         basis->GetVerkaufsPreisBasis()->SetFixKostenSatz(5, true);
         return p.UpdatePreisBasis(std::move(basis));
       }}};
  for (const auto& [was, aendere] : schritte) {
    EXPECT_TRUE(aendere(*preis)) << was;
    EXPECT_EQ(griff.GetEigenAnteilEinzelPreis(Mandant), Betrag(77.77)) << was;
    EXPECT_EQ(griff.GetEigenAnteilEinzelPreis(Gp), dollar) << was;
  }
}

TEST_F(EinkaufsSeite, AHiddenPriceComesBackAsItWouldHaveBecome) {
  using Darst = Y_AtZubehoerPreisDarst;
  // Typed at 77.77, the price either stays or follows the purchase price from 7.00 to 14.00, which
  // doubles the 12.50 of the list to 25.00. Hiding it during the change must make no difference.
  for (const auto& [behalten, erwartet] : {std::pair(true, 77.77), {false, 25.0}})
    for (const bool verborgen : {false, true}) {
      Y_ZubehoerEntry& griff = AddZubehoer(AddArtikel());
      const auto preis = griff.CreatePreisBearbeiter(Mandant, 0);
      ASSERT_TRUE(preis->ChangeVerkaufsPreisTo(Betrag(77.77), changed));
      if (verborgen) griff.SetPreisDarstellung(Darst::Verborgen().Get());
      ASSERT_TRUE(preis->ChangeEkPreisTo(Betrag(14), behalten, false, changed, error));
      griff.SetPreisDarstellung(Darst::EinzelPreis().Get());
      EXPECT_EQ(griff.GetEigenAnteilEinzelPreis(Mandant), Betrag(erwartet)) << verborgen;
    }
}

TEST_F(EinkaufsSeite, ATypedSalesPriceGivesWayToTheListAlsoWhileItIsHidden) {
  using Darst = Y_AtZubehoerPreisDarst;
  for (const bool verborgen : {false, true}) {
    IPositionEntry& position = AddArtikel();
    AddZubehoer(position);
    // Looks the handle up each time, so that no reference to it is held across the update of the
    // document.
    const auto griff = [&] { return position.GetZubehoerListe()->pFirst(); };
    ASSERT_TRUE(griff()->CreatePreisBearbeiter(Mandant, 0)->ChangeVerkaufsPreisTo(Betrag(44.44), changed));
    if (verborgen) griff()->SetPreisDarstellung(Darst::Verborgen().Get());
    ASSERT_TRUE(beleg->AktualisiereAuswertung(nullptr));
    griff()->SetPreisDarstellung(Darst::EinzelPreis().Get());
    EXPECT_EQ(griff()->GetEigenAnteilEinzelPreis(Mandant), Betrag(12.5)) << verborgen;
  }
}

TEST_F(EinkaufsSeite, AnArticleFittedAtTheSiteCostsTheSameButCountsAsInstallation) {
  Y_ArtikelEntry& griff = AddArtikel();
  // Typed price, then the purchase and sales amounts that count as installation. The same article
  // goes through all cases, so the last one also shows that it leaves the installation again. The
  // net sum is the typed price each time.
  for (const auto& [art, getippt, ek, vk] : {std::tuple(Y_AtMontageArt::Eigenmontage(), 12.5, 7.0, 12.5),
                                             {Y_AtMontageArt::Eigenmontage(), 2.0, 7, 2},
                                             {Y_AtMontageArt::InFertigung(), 12.5, 0, 0}}) {
    ASSERT_TRUE(griff.SetMontageArt(art));
    ASSERT_TRUE(griff.CreatePreisBearbeiter(Mandant, 0)->ChangeVerkaufsPreisTo(Betrag(getippt), changed));
    Update(griff);
    ASSERT_TRUE(beleg->AktualisiereAlles());
    const auto preis = griff.CreatePreisBearbeiter(Mandant, Y_PosTabEntryPreis::Default());
    EXPECT_EQ(preis->GetEpMontageEinkaufsPreis(), Betrag(ek));
    EXPECT_EQ(preis->GetEpMontage(), Betrag(vk));
    EXPECT_EQ(beleg->GetBelegNettoSumme(Mandant), Betrag(getippt));
  }
}

TEST_F(EinkaufsSeite, ABasisIsReplacedOnlyByOneOfItsKind) {
  IPositionEntry &griff = AddArtikel(), &rosette = AddArtikel(Artikel::Rosette), &fenster = AddFenster();
  const auto von = [](IPositionEntry& position) { return position.CreatePreisBearbeiter(Mandant, 0); };
  // The basis of a window does not fit an article. The refusal is told only by the return value,
  // as the fixture accepts no message.
  EXPECT_FALSE(von(griff)->UpdateAuswerteBasis(von(fenster)->GetAuswerteBasis()->CreateCopy(nullptr), false));
  // This replaces the purchase side alone: 1.10 is the rosette's, while the flag keeps the 12.50.
  // The sales price changes to 2.40 only with the price basis below.
  ASSERT_TRUE(von(griff)->UpdateAuswerteBasis(von(rosette)->GetAuswerteBasis()->CreateCopy(nullptr), true));
  EXPECT_EQ(griff.GetEigenAnteilEinzelPreisEk(Mandant), Betrag(1.10));
  EXPECT_EQ(griff.GetEigenAnteilEinzelPreis(Mandant), Betrag(12.50));
  ASSERT_TRUE(von(griff)->UpdatePreisBasis(von(rosette)->GetPreisBasis()->CreateCopy(nullptr)));
  EXPECT_EQ(griff.GetEigenAnteilEinzelPreis(Mandant), Betrag(2.40));
}
}  // namespace
