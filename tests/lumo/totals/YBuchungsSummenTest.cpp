/*
 * Checks how the total of a document is divided for three purposes: revenue accounts, turnover
 * analysis and commission. The first tests work on the lists alone, the others fill a document
 * through Buche and AddZeile and let Y_FibuSummenErsteller, Y_UmsatzSummenErsteller or
 * Y_VertreterSummenErsteller divide it. The fixture turns each result into short texts of key, VAT
 * rate and amount, which can be compared at a glance. What matters throughout is that lines
 * without an account of their own are spread over the goods, and that the shares add up to the
 * cent.
 */
#include "lumo/documents/YBelegListe.h"
#include "lumo/status/YPosUebData.h"
#include "lumo/totals/YFibuSummenErsteller.h"
#include "lumo/totals/YUmsatzSummenErsteller.h"
#include "lumo/totals/YVertreterSummenErsteller.h"
#include "platform/core/YArchive.h"
#include "support/TestBuecher.h"

namespace {
constexpr Y_ID s_alle = Y_KidFactory::GetKidAlleEintraege();

Y_FibuSummenListEntry Summe(int betrag, int konto, int traeger = 0) {
  Y_FibuSummenListEntry summe;
  summe.NettoSumme = Y_Currency(betrag, 0);
  summe.IdErloesKonto = Y_ID(konto);
  summe.IdRabattTraeger = Y_ID(traeger);
  return summe;
}

Texte Betraege(const auto& liste) {
  Texte texte;
  for (const auto& summe : liste) texte.push_back(Text(summe.NettoSumme));
  return texte;
}

template <class Liste>
Liste NeuGeladen(const Liste& liste) {
  Y_Archive archive;
  liste.StoreToArchive(archive);
  Y_Archive lesen(archive);
  Liste geladen;
  geladen.LoadFromArchive(lesen);
  return geladen;
}

TEST(SummenListen, KeepChargesAndCreditsApartUntilTheEnd) {
  Y_FibuSummenListe liste;
  for (const auto& summe : {Summe(100, 1), Summe(50, 1), Summe(-30, 1), Summe(7, 2), Summe(1, 2, 5)})
    liste.AddCondensed(summe);
  // The charges of account 1 fall from 150 to 130. Taking away a credit that account 2 does not
  // have leaves a new entry of 4 beside the 7.
  liste.SubtractCondensed(Summe(20, 1));
  liste.SubtractCondensed(Summe(-4, 2));
  EXPECT_EQ(Betraege(liste), (Texte{"130.00", "-30.00", "7.00", "1.00", "4.00"}));
  EXPECT_EQ(liste.GetCountErloesKonten(), 2);
  EXPECT_EQ(Text(liste.GetErloesKontoNettoSumme(Y_ID(1))), "100.00");
  // With the carrier cleared, 7, 1 and 4 merge to 12, and the order is reversed. Charges and
  // credits still stay apart; only VerdichteSummen nets them, 130 - 30 = 100.
  liste.ResetRabattTraegerId();
  EXPECT_EQ(Betraege(liste), (Texte{"12.00", "-30.00", "130.00"}));
  liste.VerdichteSummen();
  EXPECT_EQ(Betraege(liste), (Texte{"100.00", "12.00"}));
}

TEST(SummenListen, AreStoredAndExchangedWithAllLevels) {
  Y_VertreterSummenListe liste, gelesen;
  auto& summe = liste.emplace_back();
  summe.IdMwst2 = Y_ID(2), summe.IdUmsatzTraeger = Y_ID(3), summe.IdEntry = Y_ID(4);
  summe.NettoSummeUnrabattiert = Y_Currency(5, 0), summe.NettoSummeSkontoBereinigt = Y_Currency(6, 0);
  auto geladen = NeuGeladen(liste);
  Y_ExchangeItemSequence item(L"liste");
  ASSERT_TRUE(liste.ToExchangeItem(&item) && gelesen.FromExchangeItem(&item));
  // The name of the element belongs to the exchanged form, so renaming the class must not change
  // it.
  EXPECT_EQ(item.GetItemByIdx(0)->GetName(), L"y_vertretersummenlistentry");
  for (const auto* kopie : {&geladen, &gelesen}) {
    const auto* gefunden = kopie->FindByEntryId(Y_ID(4));
    ASSERT_TRUE(gefunden);
    // Matches is not relied on for the amounts; these are compared separately below.
    EXPECT_TRUE(gefunden->Matches(summe));
    EXPECT_EQ(Text(gefunden->NettoSummeUnrabattiert) + Text(gefunden->NettoSummeSkontoBereinigt), "5.006.00");
  }
}

TEST(SummenListen, ThoseOfTheBooksKeepAccountAndCostCentre) {
  Y_FibuSummenListe liste, gelesen;
  auto& summe = liste.emplace_back();
  summe.NettoSumme = Y_Currency(5, 0), summe.IdErloesKonto = Y_ID(2), summe.IdKostenStelle = Y_ID(3);
  auto geladen = NeuGeladen(liste);
  Y_ExchangeItemSequence item(L"liste");
  ASSERT_TRUE(liste.ToExchangeItem(&item) && gelesen.FromExchangeItem(&item));
  for (const auto* kopie : {&geladen, &gelesen})
    EXPECT_EQ(Text(kopie->GetErloesKontoNettoSumme(Y_ID(2))) + Text(kopie->GetKostenStelleNettoSumme(Y_ID(3))),
              "5.005.00");
}

class BuchungsSummen : public TestBuecher {
 protected:
  // A key other than the two expected shows up as a question mark in the text.
  static std::string Satz(const Y_ID& key) { return key == Mwst19 ? " 19 " : key == Mwst7 ? " 7 " : " ? "; }
  // Sorted as text, so the order in which accounts are found does not matter, and an account of -1
  // comes before 8400. Umsatz writes the same form, so that both can be held against one expected
  // list.
  Texte Konten() {
    Y_FibuSummenErsteller summen;
    EXPECT_TRUE(summen.DoWork(beleg, false, false)) << Gruende(summen);
    Texte texte;
    for (const auto& summe : summen.GetKontenSummen())
      texte.push_back(summe.IdErloesKonto.ToString().ToUtf8() + Satz(summe.IdMwst) + Text(summe.NettoSumme));
    std::ranges::sort(texte);
    return texte;
  }
  Texte Umsatz(const Y_AtUmsatzAnalyseArt& art) {
    Y_UmsatzSummenErsteller summen(art);
    EXPECT_TRUE(summen.DoWork(beleg)) << Gruende(summen);
    Texte texte;
    for (const auto& summe : summen.GetUmsatzSummen())
      texte.push_back(summe.IdUmsatzTraeger.ToString().ToUtf8() + Satz(summe.IdMwst) + Text(summe.NettoSumme));
    std::ranges::sort(texte);
    return texte;
  }
  // Not sorted, unlike the two above: the expected texts also fix the order of the groups.
  Texte Provision() {  // group, net, undiscounted, after cash discount
    Y_VertreterSummenErsteller summen;
    EXPECT_TRUE(summen.DoWork(beleg)) << Gruende(summen);
    Texte texte;
    for (const auto& summe : summen.GetSummenJeProvisionsGruppe())
      texte.push_back(summe.IdUmsatzTraeger.ToString().ToUtf8() + " " + Text(summe.NettoSumme) + " " +
                      Text(summe.NettoSummeUnrabattiert) + " " + Text(summe.NettoSummeSkontoBereinigt));
    return texte;
  }
};

TEST_F(BuchungsSummen, ALineGoesToItsAccountOrOverThoseThatItRefersTo) {
  // The goods are 300 at 19 % and 100 at 7 % on 8400, and nothing on 8401. A discount of 40 is
  // spread over both rates, 30 and 10; with an account of its own it keeps that split but is
  // booked there. A surcharge stays under one rate: in the fourth case the 40 is shared by 300 and
  // the 100 just added, 30 and 10, while the 7 % goods get none.
  const std::pair<std::vector<Zeile>, Texte> faelle[] = {
      {{{.Betrag = -40}}, {"8400 19 270.00", "8400 7 90.00", "8401 19 0.00"}},
      {{{.Betrag = -40, .Konto = Leistung}}, {"8400 19 300.00", "8400 7 100.00", "8401 19 -30.00", "8401 7 -10.00"}},
      {{{.Betrag = 40, .Mwst = Mwst7, .Konto = Leistung}},
       {"8400 19 300.00", "8400 7 100.00", "8401 19 0.00", "8401 7 40.00"}},
      // The second takes its shares from the first too, unless it refers to the positions
      {{{.Betrag = 100, .Konto = Leistung}, {.Betrag = 40}}, {"8400 19 330.00", "8400 7 100.00", "8401 19 110.00"}},
      {{{.Betrag = 100, .Konto = Leistung}, {.Betrag = 40, .AufPositionen = true}},
       {"8400 19 340.00", "8400 7 100.00", "8401 19 100.00"}},
  };
  for (const auto& [zeilen, konten] : faelle) {
    Beginne(L"Y_Rechnung");
    Buche({.Preis = 100, .Stueck = 3});
    Buche({.Preis = 100, .Mwst = Mwst7});
    // A position of zero keeps 8401 in the result and must not draw any share to itself.
    Buche({.Preis = 0}, Leistung);
    for (const Zeile& zeile : zeilen) AddZeile(zeile);
    EXPECT_EQ(Konten(), konten);
    EXPECT_EQ(Umsatz(Y_AtUmsatzAnalyseArt::JeErloesKonto()), konten);
  }
}

// It is one of all goods. Those that are taxed as it is come to a cent.
TEST_F(BuchungsSummen, APercentageIsNotMultipliedWhereTheGoodsOfItsKeyCancelOut) {
  Buche({.Preis = 1000});
  Buche({.Preis = 500, .Mwst = Mwst7});
  Buche({.Preis = -499.99, .Mwst = Mwst7}, Leistung);
  // 10 % of all goods, 1000.01, is 100.00, but the goods under its key come to 0.01. In proportion
  // to that, one account would gain 5,000,000 and the other lose 4,999,900. The whole amount goes
  // to the 500 instead, and the credit is left alone.
  AddZeile({.Prozent = 10, .Mwst = Mwst7});
  EXPECT_EQ(Konten(), (Texte{"8400 19 1000.00", "8400 7 600.00", "8401 7 -499.99"}));
}

// The books take the discount on the positions first, so that the other is more than 10 % of what they have then.
TEST_F(BuchungsSummen, NoAccountTakesAloneWhatAPercentageIsOfOtherSums) {
  for (const int konto : {1, 2, 3}) Buche({.Preis = 1000}, Y_ID(konto));
  AddZeile<Y_KundenRabattEntry>({.Betrag = -30, .Konto = Leistung});
  AddZeile<Y_KundenRabattEntry>({.Prozent = -10});
  AddZeile({.Prozent = -50, .AufPositionen = true});
  // The shares must meet the net sum of the document: 3000 - 30 - 297 - 1500 = 1173, which is 3 x
  // 400.98 - 29.94.
  EXPECT_EQ(Konten(), (Texte{"1 19 400.98", "2 19 400.98", "3 19 400.98", "8401 19 -29.94"}));
}

// As the line that rounds a gross sum: spread over four accounts or sums alike, each share would be a whole cent.
TEST_F(BuchungsSummen, TwoCentsAreBookedAndDeductedAlsoWhereFourWouldShareThem) {
  for (const int konto : {1, 2, 3, 4}) Buche({.Preis = 100}, Y_ID(konto));
  AddZeile({.Betrag = 0.02});
  // A quarter of 0.02 is half a cent; rounded up four times it would book 0.04. So two accounts
  // take a cent each and two take nothing.
  EXPECT_EQ(Konten(), (Texte{"1 19 100.01", "2 19 100.00", "3 19 100.01", "4 19 100.00"}));

  Beginne(L"Y_Rechnung");
  for (const int art : {0, 1, 2, 3}) {
    IPositionEntry& position = Buche({.Preis = 100});
    // The two bits of art give four different combinations, so the positions cannot merge into
    // fewer net sums.
    position.SetSkontoFaehig(art & 1);
    position.SetKundenRabattFaehig(art & 2);
  }
  AddZeile({.Betrag = -0.02, .AufPositionen = true});
  EXPECT_EQ(beleg->GetBelegNettoSumme(Mandant), Betrag(399.98));
}

TEST_F(BuchungsSummen, UnderReverseChargeASurchargeStillFindsTheAccounts) {
  Buche({.Preis = 300, .Mwst = Mwst7});
  Buche({.Preis = 200, .Mwst = Mwst7}, Leistung);
  AddZeile({.Betrag = 50, .Mwst = Mwst7});
  // The change comes after the lines, so goods and surcharge were entered with 7 % but are booked
  // under 19 %. The 50 must still find the goods it belongs to: 30 to the 300 and 20 to the 200.
  SetMwst(Y_AtMWSTBerechnungsArt::NachParagraph13());
  EXPECT_EQ(Konten(), (Texte{"8400 19 330.00", "8401 19 220.00"}));
  beleg->SetDefaultErloesKonto(Ware);
  EXPECT_EQ(Umsatz(Y_AtUmsatzAnalyseArt::JeBelegErloesKonto()), (Texte{"8400 19 550.00"}));
}

TEST_F(BuchungsSummen, DiscountsReachOnlyWhatIsOpenToThem) {
  Buche({.Preis = 1000});
  Buche({.Preis = 200, .Gruppe = Tueren, .Montage = true}, Leistung, GruppeB);
  AddZeile<Y_KundenRabattEntry>({.Prozent = -10});
  EXPECT_EQ(Konten(), (Texte{"8400 19 900.00", "8401 19 200.00"}));
  // The last amount is after 2 % cash discount: 900 x 0.98 = 882. Assembly is a service and keeps
  // its 200.
  EXPECT_EQ(Provision(), (Texte{"902 200.00 200.00 200.00", "901 900.00 1000.00 882.00"}));

  ASSERT_TRUE(beleg->ChangeKdRabBerechnungsArtTo(Y_AtKdRabBerechnungsArt::WarenGruppenRabatt(), nullptr));
  ASSERT_TRUE(Summen().RemoveAllWarenGruppenRabattEntrys());
  AddGruppenRabatt(-25, {Tueren});
  EXPECT_EQ(Provision(), (Texte{"902 150.00 200.00 150.00", "901 1000.00 1000.00 980.00"}));
  AddZeile({.Betrag = 23, .Konto = Leistung});
  // The account of the line counts only where sums are kept by account: all 23 go to 8401. By
  // goods group or commission group it is shared in the ratio of 1000 to 150, that is 20 and 3.
  EXPECT_EQ(Konten(), (Texte{"8400 19 1000.00", "8401 19 173.00"}));
  EXPECT_EQ(Umsatz(Y_AtUmsatzAnalyseArt::JeWarengruppe()), (Texte{"611 19 1020.00", "612 19 153.00"}));
  EXPECT_EQ(Umsatz(Y_AtUmsatzAnalyseArt::JeFibuVertreterProviGruppe()), (Texte{"901 19 1020.00", "902 19 153.00"}));

  Beginne(L"Y_Rechnung");
  Buche({.Preis = 1000});
  Buche({.Preis = 200, .Mwst = Mwst7, .Montage = true}, Leistung);
  AddZeile<Y_KundenRabattEntry>({.Prozent = 3, .Mwst = Mwst7});
  // 3 % of the 1000 that is open to it, but under 7 %, where the only goods are assembly and not
  // open. No account can be found for the 30, and it is shown under -1 rather than lost.
  EXPECT_EQ(Konten(), (Texte{"-1 7 30.00", "8400 19 1000.00", "8401 7 200.00"}))
      << "a surcharge under a key that no other such sum has";
}

TEST_F(BuchungsSummen, CommissionFollowsTheGroupOfALine) {
  Buche({.Preis = 300, .Montage = true});
  Buche({.Preis = 100, .Montage = true}, Ware, GruppeB);
  Y_ZuAbschlagEntry& zuschlag = AddZeile({.Betrag = 40});
  zuschlag.SetSkontoFaehig(false);
  AddZeile({.Prozent = -10, .AufPositionen = true});
  auto& sicherheit = Add<Y_SicherheitsEinbEntry>(Prozent(-10));
  // With this key the deduction touches no group, or each net sum would be 10 % lower.
  sicherheit.SetProvisionsGruppeID(Y_KidFactory::GetKidIgnoreEintrag());
  // The surcharge of 40 goes to all groups in the ratio 3 to 1, to group B alone, or to none. The
  // 10 % off the positions takes 30 and 10 in each case and lowers the net sums but not the
  // undiscounted ones.
  const std::pair<Y_ID, Texte> faelle[] = {
      {s_alle, {"902 100.00 110.00 100.00", "901 300.00 330.00 300.00"}},
      {GruppeB, {"902 130.00 140.00 130.00", "901 270.00 300.00 270.00"}},
      {Y_KidFactory::GetKidIgnoreEintrag(), {"902 90.00 100.00 90.00", "901 270.00 300.00 270.00"}}};
  for (const auto& [gruppe, summen] : faelle) {
    zuschlag.SetProvisionsGruppeID(gruppe);
    EXPECT_EQ(Provision(), summen);
  }
}

TEST_F(BuchungsSummen, ACreditNoteRefundsAFixedDiscountToTheCommissionGroupsThatBoreIt) {
  Buche({.Preis = 100, .Montage = true});
  Buche({.Preis = 300, .Montage = true}, Ware, GruppeB);
  AddZeile({.Betrag = -40});
  IBeleg& rechnung = *beleg;
  beleg = &Neu(L"Y_Gutschrift", &rechnung);  // for the first position alone
  // Only the first position is taken over, but the whole fixed discount comes with it.
  Y_PosUebDataListe stuecke;
  const IPositionEntry& erste = *rechnung.GetPositionsDaten()->pFirst();
  stuecke.AddTail(Y_PosUebData(erste.GetKid(), erste.GetGutschreibbareStk()));
  Y_BelegListe geaendert;
  ASSERT_TRUE(beleg->UebernehmePositionenAusBeleg(&rechnung, geaendert, stuecke) &&
              beleg->UebernehmeZuAbschlagAusVorgBeleg(&rechnung));
  // The 40 is divided as in the invoice, 10 to 30, so group 902 gets -30 without having goods
  // here. Divided by the goods of the credit note, 901 would bear it all and come to 60.
  EXPECT_EQ(Provision(), (Texte{"902 -30.00 0.00 -30.00", "901 90.00 100.00 90.00"}));
}

TEST_F(BuchungsSummen, AFixedDiscountThatWaitsForGoodsCostsNoCommission) {
  Add<Y_ZuAbschlagEntry>(Prozent(2.5));  // of nothing, as yet
  Add<Y_ZuAbschlagEntry>(Absolut(-100));
  // Makes sure that the discount is really held back before commission is looked at.
  ASSERT_EQ(beleg->GetBelegSumme(Mandant), Y_Currency());
  EXPECT_EQ(Provision(), Texte());
}

// Each share of the cent is rounded to nothing, so one of the dearest takes it.
TEST_F(BuchungsSummen, AnArticleThatIsGivenAwayTakesNoOddCent) {
  for (const double preis : {100., 100., 100.}) Buche({.Preis = preis});
  const Y_ID geschenk = Buche({.Preis = 50, .Rabatt = 100}).GetKid();
  const auto betraege = [&] {
    Y_VertreterSummenErsteller summen;
    EXPECT_TRUE(summen.DoWork(beleg)) << Gruende(summen);
    // The entry must be in the list even with a net sum of zero, as it is dereferenced without a
    // check.
    const auto& summe = *summen.GetSummenJeEintrag().FindByEntryId(geschenk);
    return Texte{Text(summe.NettoSumme), Text(summe.NettoSummeUnrabattiert), Text(summe.DeckungsBeitrag),
                 Text(summe.Gewinn)};
  };
  const Texte verschenkt{"0.00", "50.00", "-30.00", "-30.00"};
  EXPECT_EQ(betraege(), verschenkt);
  // The share of each 100 is a third of a cent. Had the gift taken the cent, its net sum would be
  // -0.01.
  AddZeile({.Betrag = -0.01, .AufPositionen = true});
  EXPECT_EQ(betraege(), verschenkt);
}

TEST_F(BuchungsSummen, APartialInvoiceIsDeductedOnceAndWithoutItsLinesAfterVat) {
  const IBeleg& teil = *beleg;
  Buche({.Preis = 400});
  AddZeile<Y_ZuAbschlagNachMwstEntry>({.Betrag = 11.90, .Konto = Leistung});
  // The line after VAT is a gross amount: 11.90 / 1.19 = 10.00 net.
  EXPECT_EQ(Konten(), (Texte{"8400 19 400.00", "8401 19 10.00"}));

  Beginne(L"Y_Rechnung");
  Buche({.Preis = 1000});
  AddTeilRechnung(300, 0).SetBelegId(teil.GetKid());
  Y_TeilRechnungsEntry& zweite = AddTeilRechnung(100, 0);
  // Both deductions refer to the same partial invoice, whose goods of 400 are taken off once: 1000
  // - 400. The 10.00 of its line after VAT are not deducted, so 8401 does not appear.
  zweite.SetBelegId(teil.GetKid());
  EXPECT_EQ(Konten(), (Texte{"8400 19 600.00"}));
  EXPECT_EQ(Umsatz(Y_AtUmsatzAnalyseArt::JeErloesKonto()), (Texte{"8400 19 600.00"}));

  // An invoice that cannot be found and one that deducts itself must both stop the booking with
  // their own reason, instead of booking the full amount.
  for (const auto& [kid, key] : {std::pair<Y_ID, Y_LStringW>{Y_ID(77), L"ERF_ERR_BELEG_NOT_FOUND_KEY"},
                                 {beleg->GetKid(), L"ERF_ERR_TEILRECHNUNG_ZIRKULAER"}}) {
    zweite.SetBelegId(kid);
    Y_FibuSummenErsteller summen;
    EXPECT_FALSE(summen.DoWork(beleg, false, false));
    EXPECT_TRUE(Nennt(summen.GetError(), key)) << Gruende(summen);
  }
}

TEST_F(BuchungsSummen, WithoutDeductionsASecurityIsBookedAlsoUnderAKeyThatOnlyAPartialInvoiceHad) {
  Buche({.Preis = 1000, .Mwst = Mwst7});
  AddTeilRechnung(250, 0);
  AddZeile<Y_SicherheitsEinbEntry>({.Prozent = -10});  // 100.00 of the positions, less 25.00 of the invoice
  Y_FibuSummenErsteller summen;
  ASSERT_TRUE(summen.DoWork(beleg, false, true)) << Gruende(summen);
  // Without the deduction the 250 are not taken off, but the security still counts them: 1000 -
  // 100 = 900 under the key of the goods, and 25 back under that of the invoice. Dropping the
  // second entry would lose those 25.
  EXPECT_EQ(Betraege(summen.GetNettoSummenJeMwst()), (Texte{"900.00", "25.00"}));
}

TEST_F(BuchungsSummen, StaleTotalsAreNotBooked) {
  // The quantity changes after the position was totalled, so the document still has the sum of one
  // piece.
  Buche({.Preis = 100}).SetStueck(2);
  Y_FibuSummenErsteller summen;
  EXPECT_FALSE(summen.DoWork(beleg, false, false));
  EXPECT_TRUE(Nennt(summen.GetError(), L"ERF_ERR_POSITIONSSUMME"));

  // Nor are they refunded. The invoice is asked for each amount, and does not seem to deduct itself.
  IBeleg& rechnung = *beleg;
  beleg = &Neu(L"Y_Gutschrift");
  Buche({.Preis = 100});
  Summen().SetHerkunftsBelegId(X_Id(rechnung.GetKid()));
  // Two amounts, so that the invoice is asked twice in one run; the second time must not be
  // mistaken for a circle. Each line is also put into the invoice under the same key, so that the
  // credit note can find it there.
  for (const double betrag : {10, 20}) {
    auto neue = std::make_unique<Y_ZuAbschlagEntry>(AddZeile({.Betrag = betrag}).GetKid(), rechnung.GetSummenDaten());
    ASSERT_TRUE(rechnung.GetSummenDaten()->AddTail(std::move(neue)));
  }
  errors.Clear();  // it asks for less than it should, and so less than comes back
  // The result is not looked at, since only the reasons given are of interest here.
  summen.DoWork(beleg, false, false);
  EXPECT_TRUE(Nennt(summen.GetError(), L"ERF_ERR_POSITIONSSUMME"));
  EXPECT_FALSE(Nennt(summen.GetError(), L"ERF_ERR_TEILRECHNUNG_ZIRKULAER"));
}
}  // namespace
