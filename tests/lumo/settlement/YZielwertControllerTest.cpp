/*
 * Checks how an amount is spread over a list of parts, to the last cent. A case fills a controller
 * through Teile, runs its operations and reads the parts back as plain numbers through Gelesen.
 * Two of the operations overwrite the controller's parts, so they run on separate copies.
 */
#include "lumo/settlement/YZielwertController.h"

#include "platform/trade/YWaehrung.h"

namespace {
using Betraege = std::vector<double>;
const Y_Waehrung s_euro;

Y_ZielwertController Teile(const Betraege& betraege) {
  Y_ZielwertController teile(&s_euro);
  for (const double betrag : betraege) teile.AddTail(Y_Currency::FromDouble(betrag));
  return teile;
}
Betraege Gelesen(const std::vector<Y_Currency>& teile) {
  Betraege betraege;
  for (const Y_Currency teil : teile) betraege.push_back(teil.ToDouble());
  return betraege;
}

TEST(YZielwertController, RoundedPartsAddUpToTheAmount) {
  // The weights are the sizes without their sign: for 100 and -50 the amount 300 splits into 200
  // and 100, and adding those gives 300 and 50. Five shares of 0.006 would each round to 0.01 and
  // make 0.05 instead of 0.03, so some parts have to give way.
  const struct {
    Betraege teile;
    double ziel;
    Betraege verteilt, verrechnet;  // by VerteileBetrag, by VerrechneBetrag
  } cases[] = {{{0, 0, 0}, 100, {33.33, 33.33, 33.34}, {33.33, 33.33, 33.34}},
               {{100, -50}, 300, {200, 100}, {300, 50}},
               {{10, 20, 20}, 0.01, {0, 0, 0.01}, {10, 20, 20.01}},
               {{20, 30, 10}, 0.01, {0, 0.01, 0}, {20, 30.01, 10}},
               {{0.6, 0.4}, -0.5, {-0.3, -0.2}, {0.3, 0.2}},
               {{9, 9, 9, 9, 9}, 0.03, {0.01, 0, 0.01, 0, 0.01}, {9.01, 9.01, 9.01, 9.01, 8.99}},
               {{0, 0, 0, 0}, 0.02, {0.01, 0, 0.01, 0}, {0.01, 0, 0.01, 0}},
               {{5}, 10.1234, {10.1234}, {15.1234}},
               {{1, 2}, 0, {0, 0}, {1, 2}}};
  for (const auto& c : cases) {
    SCOPED_TRACE(c.ziel);
    Y_ZielwertController verteilt = Teile(c.teile), verrechnet = verteilt;
    std::vector<Y_Currency> anteile;
    EXPECT_TRUE(verteilt.VerteileZahlungsBetrag(Y_Currency::FromDouble(c.ziel), anteile));
    // This call fills only anteile; the parts must still be as they were, since the next call
    // spreads by them.
    EXPECT_EQ(Gelesen(verteilt), c.teile);
    EXPECT_TRUE(verteilt.VerteileBetrag(Y_Currency::FromDouble(c.ziel)));
    EXPECT_TRUE(verrechnet.VerrechneBetrag(Y_Currency::FromDouble(c.ziel)));
    EXPECT_EQ(Gelesen(anteile), c.verteilt);
    EXPECT_EQ(Gelesen(verteilt), c.verteilt);
    EXPECT_EQ(Gelesen(verrechnet), c.verrechnet);
  }
}

// As a discount on the positions that is taken off after another line has halved them.
TEST(YZielwertController, APercentageOfOtherSumsIsReachedToo) {
  Y_ZielwertController teile = Teile({600, -150});
  teile.SetProzent(-50.0);
  EXPECT_TRUE(teile.VerrechneBetrag(Y_Currency::FromDouble(-649.83)));
  EXPECT_EQ(Gelesen(teile), (Betraege{-39.86, -159.97}));  // half of each, and the other 424.83 by size
}

TEST(YZielwertController, ADifferenceBeyondEveryPartIsRefused) {
  Y_ZielwertController teile = Teile({2, 2, 2});
  // The argument is the sum to reach: 2 + 2 + 2 needs 3 more for 9, which the last part takes. For
  // 3 afterwards 6 would have to go, more than the largest part has.
  EXPECT_TRUE(teile.KorrigiereRundungsDifferenz(Y_Currency(9, 0)));
  EXPECT_EQ(Gelesen(teile), (Betraege{2, 2, 5}));
  EXPECT_FALSE(teile.KorrigiereRundungsDifferenz(Y_Currency(3, 0)));
  EXPECT_EQ(Gelesen(teile), (Betraege{2, 2, 5}));
  ASSERT_EQ(teile.GetError().ErrorItemListe().size(), 1u);
  EXPECT_EQ(teile.GetError().ErrorItemListe()[0].GetKey(), L"ERF_ERR_DIFF_VERRECH_KEY");

  Y_ZielwertController leer;
  EXPECT_FALSE(leer.VerteileBetrag(Y_Currency(1, 0)));
  EXPECT_FALSE(leer.KorrigiereRundungsDifferenz(Y_Currency(1, 0)));
  EXPECT_TRUE(leer.VerrechneBetrag(Y_Currency()));
}
}  // namespace
