#include "lumo/settlement/YPosTabEntryPreisManager.h"

#include "lumo/entries/YKonstruktionsVarEntry.h"
#include "lumo/postab/YPosTabEntryDaten.h"
#include "lumo/postab/YPosTabEntryFactory.h"
#include "lumo/prices/YPosTabEntryPreis.h"
#include "lumo/settlement/YArtikelEntryPreisManager.h"
#include "lumo/settlement/YPosTabEntryVglKalkPreis.h"
#include "platform/trade/YGeldServer.h"
#include "platform/trade/YKalkSchema.h"
#include "support/TestBeleg.h"

namespace {
using Basis = Y_AtArtikelPreisBasis;

class PreisManager : public TestBeleg {
 protected:
  static std::unique_ptr<Y_PosTabEntryPreis> Preis(IPosTabEntry& entry) {
    return entry.CreatePreisBearbeiter(Mandant, Y_PosTabEntryPreis::MaterialLevel());
  }
  static double Grundpreis(IPosTabEntry& entry) { return Preis(entry)->GetEpGrundPreis().ToDouble(); }
  IPositionEntry& AddVariante(IPositionEntry& basis, const Technik::Aenderung& aenderung) {
    auto variante = Y_PosTabEntryFactory::CreateKonstruktionsVarEntry(posTab);
    Y_ErrorLog log;
    Verlange(variante->SetRefKonstruktion(basis.GetKid()) &&
                 variante->UpdateChangeSkript(Technik::CreateSkript(aenderung), log) &&
                 posTab->AddTail(std::move(variante)),
             "variant");
    return *posTab->pLast();
  }
  bool changed = false;
};

TEST_F(PreisManager, SwitchesAnArticleAmongItsBases) {
  Y_ArtikelEntry& griff = AddArtikel();
  const Y_Currency kalkuliert = griff.CreateVglKalkPreisBearbeiter(Mandant, 0)->GetVkPreisBasis();
  EXPECT_GT(kalkuliert, Betrag(7));

  ASSERT_TRUE(griff.SetPreisBasis(Basis::Kalkulation().Get())) << GetMeldungen();
  EXPECT_EQ(Betrag(Grundpreis(griff)), kalkuliert) << "what the comparison has told";
  for (const Basis& basis : {Basis::VKPreisTeilKalk(), Basis::Handeingabe(), Basis::VKPreis()}) {
    SCOPED_TRACE(basis.Get().ToUtf8());
    ASSERT_TRUE(griff.SetPreisBasis(basis.Get())) << GetMeldungen();
    EXPECT_EQ(griff.GetArtikelPreis().GetPreisBasis()->GetAtPreisBasis(), basis);
    EXPECT_EQ(Grundpreis(griff), 12.50);
    EXPECT_EQ(Preis(griff)->GetEkPreis().GetValue(), Betrag(7));
  }
}

TEST_F(PreisManager, WithoutASchemeACalculationFallsBackToAPriceByHand) {
  Y_ArtikelEntry& griff = AddArtikel();
  const_cast<Y_KalkSchema&>(beleg->GetKalkulationsSchema()) = {};
  Y_ArtikelPreis& preis = griff.GetDaten().m_artikelPreis;
  Basis art = Basis::Kalkulation();
  EXPECT_FALSE(Y_ArtikelEntryPreisManager(&griff).ChangePreisBasisTo(preis, art, griff.GetArtikelZeit()));
  EXPECT_EQ(preis.GetPreisBasis()->GetAtPreisBasis(), Basis::VKPreis());

  ASSERT_TRUE(Y_ArtikelEntryPreisManager(&griff).CreatePreisBasis(preis, art, griff.GetArtikelZeit()));
  EXPECT_EQ(art, Basis::Handeingabe());
  EXPECT_TRUE(errors.Has(L"ERF_ERR_KALKSCHEMA_MISSING"));
}

TEST_F(PreisManager, ARenewalKeepsATypedPurchasePriceUnlessItIsNew) {
  Y_ArtikelEntry& griff = AddArtikel();
  Y_ArtikelPreis& preis = griff.GetDaten().m_artikelPreis;
  ASSERT_TRUE(preis.ChangeEkPreisTo(Betrag(9), true, false, changed, NoError()));
  Y_ArtikelEntryPreisManager manager(&griff);
  ASSERT_TRUE(manager.RenewPreisBasis(preis, Basis::VKPreis(), false, false, griff.GetArtikelZeit()));
  EXPECT_EQ(preis.GetEKPreis(Mandant), Betrag(9));
  ASSERT_TRUE(manager.RenewPreisBasis(preis, Basis::VKPreis(), false, true, griff.GetArtikelZeit()));
  EXPECT_EQ(preis.GetEKPreis(Mandant), Betrag(7));
}

TEST_F(PreisManager, AWindowIsLookedUpOrCalculatedFromItsMaterials) {
  EXPECT_EQ(Grundpreis(AddFenster({.breite = 1200, .hoehe = 1400})), 500);
  const auto fest = Preis(AddFenster({.typ = Technik::Festfeld}));
  EXPECT_EQ(fest->GetEpEinkaufsPreis().GetValue(), Betrag(90));
  EXPECT_EQ(fest->GetEpGlasMaterialPreis().GetValue(), Betrag(50));
  EXPECT_GT(fest->GetEpLohnKosten().GetValue(), Betrag(0));
  EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();
}

TEST_F(PreisManager, AVariantCostsWhatItHasBeyondItsBase) {
  IPositionEntry& fenster = AddFenster();
  ASSERT_TRUE(Preis(fenster)->ChangeRabattProzentExternTo(10.0, changed));
  IPositionEntry& breiter = AddVariante(fenster, {.breite = 1500.0});
  EXPECT_EQ(Grundpreis(breiter), 100);
  EXPECT_EQ(Preis(breiter)->GetEinzelPreis().GetValue(), Betrag(90)) << "with the discount of the base";

  IPositionEntry &fest = AddFenster({.typ = Technik::Festfeld}),
                 &hoch = AddFenster({.typ = Technik::Festfeld, .hoehe = 2000});
  EXPECT_NEAR(Grundpreis(AddVariante(fest, {.hoehe = 2000.0})), Grundpreis(hoch) - Grundpreis(fest), 0.05);
}
}  // namespace
