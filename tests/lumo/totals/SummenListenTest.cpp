/*
 * Checks the lists in which totals are gathered by key: net sums, discounts, VAT and partial sums.
 * Entries go in through AddCondensed and SubtractCondensed, which merge what has the same key, and
 * the tests compare the remaining entries with small amounts worked out by hand. Order matters in
 * many of these comparisons, as later calculations go through the entries one after the other. The
 * second half deals with storage: Lade writes records of earlier versions field by field, and
 * ErwarteGleicheKopien sends present lists through archive and exchange item and expects equal
 * ones back.
 */
#include "lumo/settlement/YZielwertController.h"
#include "lumo/totals/YNettoSummenListe.h"
#include "lumo/totals/YRabattSummenListe.h"
#include "lumo/totals/YSummenJeMwstListe.h"
#include "lumo/totals/YTeilSummenListe.h"
#include "platform/trade/YWaehrung.h"

namespace {
// The same three keys serve as VAT key, discount carrier and group, so a method that looks at the
// wrong field can still find a match.
constexpr Y_ID A(1), B(2), C(3);
using Betraege = std::vector<double>;
Y_Currency Eur(double betrag) { return Y_Currency::FromDouble(betrag); }
Y_NettoSummenListEntry Netto(double betrag, const Y_ID& key) { return {.NettoSumme = Eur(betrag), .IdMwst = key}; }
Betraege Gelesen(const Y_NettoSummenListe& summen) {
  Betraege betraege;
  for (const auto& entry : summen) betraege.push_back(entry.NettoSumme.ToDouble());
  return betraege;
}

TEST(YNettoSummenListe, ChargesAndCreditsOfOneKeyStayApart) {
  Y_NettoSummenListe summen;
  // 100 and 20 merge to 120, the credit stays apart, and the zero leaves no entry of its own.
  for (const double betrag : {100., -30., 0., 20.}) summen.AddCondensed(Netto(betrag, A));
  EXPECT_EQ(Gelesen(summen), (Betraege{120, -30}));
  summen.SubtractCondensed(Netto(50, A));
  // Taking away a credit raises the entry of the credits, -30 to -20, and does not touch the
  // charges. With no entry for B, the next line creates one of -5.
  summen.SubtractCondensed(Netto(-10, A));
  summen.SubtractCondensed(Netto(5, B));
  EXPECT_EQ(Gelesen(summen), (Betraege{70, -20, -5}));
  EXPECT_EQ(summen.GetMwstFaehigeNettoSumme(A, false), Eur(50));
  // List and argument are the same object, so the method must cope with entries that change while
  // it reads them.
  summen.SubtractCondensed(summen);
  EXPECT_EQ(summen.GetNettoSumme(), Eur(0));
}

// The order decides which entry takes the odd cent of a later discount.
TEST(YNettoSummenListe, CondensingMergesAndReverses) {
  Y_NettoSummenListe summen{Netto(1, A), Netto(20, B), Netto(300, A), Netto(4000, C)};
  // Sets the third entry apart from the first until the reset clears the carrier; then 1 and 300
  // merge under A. The result runs backwards by first occurrence: C, B, A.
  summen[2].IdRabattTraeger = B;
  summen.ResetRabattTraegerId();
  EXPECT_EQ(Gelesen(summen), (Betraege{4000, 20, 301}));
}

TEST(YNettoSummenListe, AnAmountIsSpreadCompletelyOverTheChosenEntries) {
  const Y_Waehrung euro;
  Y_ZielwertController controller(&euro);
  Y_NettoSummenListe summen{Netto(100, A), Netto(500, B), Netto(200, C)};
  summen[0].KdRabFaehig = summen[2].KdRabFaehig = true;
  summen[1].IdRabattTraeger = A;
  // Only the first and third are open to it: 10 over 100 and 200 is 3.33 and 6.67, and the shares
  // must add up to 10 again.
  EXPECT_TRUE(summen.VerrechneInRabattFaehigeNettoSumme(controller, Eur(-10)));
  EXPECT_EQ(Gelesen(summen), (Betraege{96.67, 500, 193.33}));
  // A is the carrier of the second entry but the VAT key of the first; the carrier counts, so 500
  // alone falls to 450. No entry has carrier C, hence the refusal, which leaves the list as it
  // was.
  EXPECT_TRUE(summen.VerrechneInRabattTraegerFaehigeNettoSumme(controller, A, Eur(-50)));
  EXPECT_FALSE(summen.VerrechneInRabattTraegerFaehigeNettoSumme(controller, C, Eur(-50)));
  EXPECT_EQ(Gelesen(summen), (Betraege{96.67, 450, 193.33}));
  // The percentage is what remains, not what is taken off: 740 becomes 185, that is 24.17 + 112.50
  // + 48.33.
  EXPECT_TRUE(summen.ReduceNettoSumme(controller, 25.0));
  EXPECT_EQ(Gelesen(summen), (Betraege{24.17, 112.5, 48.33}));
}

TEST(YNettoSummenListe, AnAmountIsSplitByWhatIsOpenToCashDiscount) {
  // The part that is not open to cash discount comes first, and a part of zero gets no entry.
  for (const auto& [skonto, teile] : {std::pair(0., Betraege{100}), {100., {100}}, {40., {60, 40}}}) {
    const auto summen = Y_NettoSummenListe::CreateFromBetrag(A, Eur(100), Eur(skonto));
    EXPECT_EQ(Gelesen(summen), teile);
    EXPECT_EQ(summen.GetSkontoFaehigeNettoSumme(A, false), Eur(skonto));
  }
}

TEST(YRabattSummenListe, PositionsMergeByGroupPercentageAndSign) {
  Y_RabattSummenListe summen;
  for (const auto& entry : std::initializer_list<Y_RabattSummenListEntry>{{A, 10.0, Eur(90), Eur(100)},
                                                                          {A, 10.0, Eur(18), Eur(20)},
                                                                          {A, 10.0, Eur(-9), Eur(-10)},
                                                                          {B, 10.0, Eur(45), Eur(50)},
                                                                          {B, 5.0, Eur(95), Eur(100)}})
    summen.AddCondensed(entry);
  // 90 and 18 merge to 108, while the credit of -9 and the two percentages of B stay apart. The
  // sums by group net the signs again: 108 - 9 = 99, and 120 - 10 = 110 undiscounted.
  EXPECT_EQ(summen.Anzahl(), 4);
  EXPECT_EQ(summen.GetCountRabattTraegerKeys(), 2);
  EXPECT_EQ(summen.GetNettoSumme(A), Eur(99));
  EXPECT_EQ(summen.GetNettoSummeUnrabattiert(A), Eur(110));
  Y_Prozent satz;
  EXPECT_TRUE(summen.HasEqualRabattProzent(A, satz));
  EXPECT_FALSE(summen.HasEqualRabattProzent(B, satz));
  EXPECT_EQ(satz.GetValue(), 10);
}

TEST(YSummenJeMwstListe, AnAmountTaxedTwiceCountsOnceWithBothTaxes) {
  Y_SummenJeMwstListe summen;
  summen.AddCondensed({A, false, 19.0, Eur(100), Eur(119)});
  // The flag marks a second tax on an amount that is already in the list. Its tax counts but its
  // net does not: net 100 - 20 = 80, tax 19 + 5 - 1 = 23.
  summen.AddCondensed({B, true, 5.0, Eur(100), Eur(105)});
  summen.SubtractCondensed({B, false, 5.0, Eur(20), Eur(21)});
  EXPECT_EQ(summen.GetNettoSumme(), Eur(80));
  EXPECT_EQ(summen.GetMwstSumme(), Eur(23));
  EXPECT_EQ(summen.GetBruttoSumme(), Eur(103));
  EXPECT_EQ(summen.GetAnzahlMwstKeys(false), 2);
  EXPECT_EQ(summen.GetMaxMwstPrz(true).GetValue(), 5);
}

TEST(YTeilSummenListe, KeepsSignsApartOnlyWhenAskedTo) {
  for (const bool nachVorzeichen : {false, true}) {
    // The two copies are created without the setting, so it has to travel with the stored data.
    // Otherwise the -30 added at the end would not be treated as in the original list.
    Y_TeilSummenListe summen(nachVorzeichen), geladen, gelesen;
    summen.AddCondensed({A, Eur(100)});
    Y_Archive archive;
    summen.StoreToArchive(archive);
    geladen.LoadFromArchive(archive);
    Y_ExchangeItemClass item(L"teilsummen");
    ASSERT_TRUE(geladen.ToExchangeItem(&item) && gelesen.FromExchangeItem(&item));
    gelesen.AddCondensed({A, Eur(-30)});
    EXPECT_EQ(gelesen.Anzahl(), nachVorzeichen ? 2 : 1);
    EXPECT_EQ(gelesen.GetTeilSumme(A), Eur(70));
  }
}

// ---- Stored forms

template <class Entry, class... Werte>
Entry Lade(int version, Werte... werte) {
  Y_Archive archive;
  archive.StoreUByte(std::uint8_t(version));
  Y_Fields f = Y_Fields::ToArchive(archive);
  const auto schreibe = [&]<class T>(T wert) {
    if constexpr (std::same_as<T, std::uint8_t>) archive.StoreUByte(wert);
    else f({}, wert);
  };
  (schreibe(werte), ...);
  Entry entry;
  entry.LoadFromArchive(archive);
  EXPECT_FALSE(archive.IsDamaged());
  EXPECT_EQ(archive.CurrentPos(), archive.Bufsize());
  return entry;
}

TEST(SummenListen, OldRecordsLoad) {
  using N = Y_NettoSummenListEntry;
  // Version 2 has a last key that is read but dropped, so C does not turn up; in version 4 the key
  // in that place is kept.
  EXPECT_EQ(Lade<N>(2, true, false, Eur(5), A, C), (N{Eur(5), true, false, {}, A, {}}));
  EXPECT_EQ(Lade<N>(4, false, true, Eur(5), A, B), (N{Eur(5), false, true, {}, A, B}));
  using R = Y_RabattSummenListEntry;
  // Only carrier and amounts survive here. The flags, C and the byte must still be read to reach
  // them, and the percentage stays empty.
  EXPECT_EQ(Lade<R>(1, true, true, Eur(90), C, std::uint8_t(1), A, Eur(100)), (R{A, {}, Eur(90), Eur(100)}));
  using M = Y_SummeJeMwstEntry;
  const Y_Prozent satz = 19.0;
  EXPECT_EQ(Lade<M>(1, Eur(1), Eur(2), satz, A), (M{A, false, satz, Eur(1), Eur(2)}));
  // The last two amounts are stored in the opposite order to the members: 6 before 5.
  EXPECT_EQ(Lade<M>(5, Eur(1), Eur(2), Eur(3), Eur(4), Eur(6), Eur(5), satz, A),
            (M{A, false, satz, Eur(1), Eur(2), Eur(3), Eur(4), Eur(5), Eur(6)}));
}

template <class Liste>
void ErwarteGleicheKopien(const Liste& summen) {
  Y_Archive archive;
  summen.StoreToArchive(archive);
  Y_ExchangeItemSequence item(L"summen");
  Liste geladen, gelesen;
  geladen.LoadFromArchive(archive);
  EXPECT_TRUE(summen.ToExchangeItem(&item) && gelesen.FromExchangeItem(&item));
  EXPECT_TRUE(std::ranges::equal(geladen, summen));
  EXPECT_TRUE(std::ranges::equal(gelesen, summen));
}

TEST(SummenListen, ArchiveAndExchangeKeepEveryField) {
  // Two equal entries, because loading must not merge them.
  ErwarteGleicheKopien(Y_NettoSummenListe{{Eur(1.5), true, false, A, B, C}, {Eur(1.5), true, false, A, B, C}});
  ErwarteGleicheKopien(Y_RabattSummenListe{{A, 12.5, Eur(87.5), Eur(100)}});
  ErwarteGleicheKopien(Y_SummenJeMwstListe{{A, true, 19.0, Eur(1), Eur(2), Eur(3), Eur(4), Eur(5), Eur(6)}});

  const Y_ErrorHandlerCookie still(NoError());
  Y_ExchangeItemClass ohneBetrag(L"summe");  // what an earlier invoice has billed is not deducted by it
  Y_NettoSummenListEntry{Eur(80)}.ToExchangeItem(&ohneBetrag);
  // Everything but the amount is still there. Read as zero, it would pass for a sum of nothing.
  ohneBetrag.ExtractItemAlive(L"nettosumme");
  EXPECT_FALSE(Y_NettoSummenListEntry().FromExchangeItem(&ohneBetrag));
}
}  // namespace
