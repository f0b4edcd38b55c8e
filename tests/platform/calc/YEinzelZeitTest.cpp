#include "platform/calc/YEinzelZeit.h"

#include "platform/calc/IVorgabeZeiten.h"
#include "platform/core/YError.h"
#include "platform/trade/YStammdaten.h"
#include "support/TestStammdaten.h"

namespace {
// Workplace 7 belongs to the installation. Its set-up table: from 1 piece 1.5, from 10 pieces 1.1.
class EinzelZeit : public testing::Test {
 protected:
  EinzelZeit() {
    IKostenStelle montage;
    montage.SetKid(Y_ID(71));
    montage.SetKurzBez(L"MON");
    montage.SetLangBez(L"Montage");
    montage.SetMontageArt(Y_AtMontageArt::Eigenmontage());
    EXPECT_TRUE(YGetKostenStellenServer().Save(montage, error));
    Y_RuestZeitTabelle tabelle;
    tabelle.SetKid(Y_ID(72));
    tabelle.SetKurzBez(L"SERIE");
    tabelle.SetFaktoren({{1, 1.5}, {10, 1.1}});
    EXPECT_TRUE(YGetRuestZeitenServer().Save(tabelle, error));
    IVorgabeZeiten arbeitsPlatz;
    arbeitsPlatz.SetKid(Y_ID(73));
    arbeitsPlatz.SetKurzBez(L"M7");
    arbeitsPlatz.SetLangBez(L"Montageplatz");
    arbeitsPlatz.SetNummer(7);
    arbeitsPlatz.SetStundenSatz(48.5);
    arbeitsPlatz.SetArbeiterAnzahl(2);
    arbeitsPlatz.SetKostenStelleId(Y_ID(71));
    arbeitsPlatz.SetRuestZeitTabelle(L"SERIE");
    EXPECT_TRUE(YGetVorgabeZeitenServer().Save(arbeitsPlatz, error));
    zeit.SetId(Y_ID(1));
    zeit.SetArbeitsPlatzNr(7);
    zeit.SetVorgabeZeit(Y_ArbeitsZeit(20));
  }

  const TestStammdaten stammdaten;
  Y_Error error;
  Y_EinzelZeit zeit;
};

TEST_F(EinzelZeit, FollowsItsWorkplace) {
  EXPECT_FALSE(zeit.IsMontageZeit());
  EXPECT_TRUE(zeit.AktualisiereArbeitsplatzDaten(true, 9, error));
  EXPECT_EQ(zeit.GetArbeitsPlatzId(), Y_ID(73));
  EXPECT_EQ(zeit.GetArbeitsPlatzBez(), L"Montageplatz");
  EXPECT_EQ(zeit.GetStundenSatz(), Y_Currency(48, 5000));
  EXPECT_EQ(zeit.GetArbeiterAnzahl(), 2);
  EXPECT_EQ(zeit.GetKostenStelleNr(), L"MON");
  EXPECT_TRUE(zeit.IsMontageZeit());
  EXPECT_EQ(zeit.GetRuestZeitAbhVorgabeZeit(), Y_ArbeitsZeit(30));
  EXPECT_EQ(zeit.GetReineRuestZeit(), Y_ArbeitsZeit(10));
  EXPECT_EQ(zeit.GetVorgabeZeit(), Y_ArbeitsZeit(20));

  Y_ExchangeItemClass item(L"zeit");
  Y_EinzelZeit gelesen;
  EXPECT_TRUE(zeit.ToExchangeItem(&item) && gelesen.FromExchangeItem(&item));
  EXPECT_TRUE(gelesen == zeit);

  EXPECT_TRUE(zeit.AktualisiereRuestZeitDaten(true, 10, error));
  EXPECT_DOUBLE_EQ(zeit.GetRuestZeitFaktor().ToDouble(), 1.1);
  for (const auto& [mitRuestZeit, menge] : {std::pair(false, 10), std::pair(true, 0)}) {
    EXPECT_TRUE(zeit.AktualisiereRuestZeitDaten(mitRuestZeit, menge, error));
    EXPECT_TRUE(zeit.GetRuestZeitFaktor().IsNull());
    EXPECT_EQ(zeit.GetRuestZeitAbhVorgabeZeit(), Y_ArbeitsZeit(20));
  }
  zeit.SetKostenStelleId(Y_ID(70));  // deleted since, and its workplaces moved to another
  EXPECT_TRUE(zeit.IsMontageZeit());
  EXPECT_TRUE(error.IsEmpty());
}

TEST_F(EinzelZeit, KeepsItsDataWithoutAWorkplace) {
  EXPECT_TRUE(zeit.AktualisiereArbeitsplatzDaten(true, 1, error));
  zeit.SetArbeitsPlatzId({});
  zeit.SetArbeitsPlatzNr(8);
  const Y_EinzelZeit vorher = zeit;
  EXPECT_FALSE(zeit.AktualisiereArbeitsplatzDaten(false, 1, error));
  EXPECT_FALSE(zeit.AktualisiereRuestZeitDaten(false, 1, error));
  EXPECT_TRUE(zeit == vorher);
  EXPECT_EQ(error.ErrorItemListe().size(), 2u);
}
}  // namespace
