// Master data that were deleted, and the totals lines and processes that name them
#include "lumo/checkers/YBelegStammdatenRefChecker.h"
#include "lumo/checkers/YSumTabZuordnungsChecker.h"
#include "lumo/checkers/YVorgangStammdatenRefChecker.h"
#include "lumo/totalstable/YImportedZuAbschlagEntry.h"
#include "platform/trade/YStammdaten.h"
#include "support/TestSummen.h"
#include "support/TestUebernahme.h"

namespace {
// Ids without a master record: the tests name 99, and here and there 98 and 97, to stand for data
// that were deleted.
constexpr Y_ID Geloescht{99}, Keines = Y_KidFactory::GetKidKeinenEintrag(), Alle = Y_KidFactory::GetKidAlleEintraege();

class Reparatur : public TestSummen {
 protected:
  // Runs the checker over the document, which it repairs in place. Each call has its own log, so
  // the number covers this pass alone, and a second call that returns 0 shows that the first left
  // nothing to repair.
  int Repariere() {  // the number of warnings
    Y_ErrorLogList logs;
    Y_BelegStammdatenRefChecker reparatur(logs);
    EXPECT_TRUE(beleg->Visit(reparatur));
    return logs.GetNbrOfWarnings();
  }
  // Counts the errors of one assignment checker over the totals table. The checker is made anew
  // for each call, so errors of an earlier call are not counted again, and its return value must
  // agree with its error list.
  template <class Checker>
  int Luecken() const {
    Checker checker;
    const bool vollstaendig = checker.VisitSumTab(&Summen());
    EXPECT_EQ(vollstaendig, checker.GetError().IsEmpty());
    return checker.GetError().GetNbrOfErrors();
  }
  // Adds a line of a fixed amount with its account, cost centre and goods group. The commission
  // group is left to the caller, as the line after VAT gets none here.
  template <class Zeile>
  Zeile& AddGebucht(double betrag, const Y_ID& konto, const Y_ID& kostenStelle, const Y_ID& gruppe) {
    Zeile& zeile = Add<Zeile>(Absolut(betrag));
    zeile.SetErloesKontoID(konto);
    zeile.SetFibuKostenStelleID(kostenStelle);
    zeile.SetWarengruppeID(gruppe);
    return zeile;
  }
};

TEST_F(Reparatur, TotalsLinesLoseWhatIsDeletedAndThenEachGapIsListed) {
  using Stammdaten::ErloesInland, Stammdaten::Verwaltung;
  Add({.Preis = 1000});
  auto& zuschlag = AddGebucht<Y_ZuAbschlagEntry>(50, Geloescht, Verwaltung, Fenster);
  auto& abschlag = AddGebucht<Y_ZuAbschlagEntry>(-20, ErloesInland, Geloescht, Geloescht);
  AddGebucht<Y_ZuAbschlagNachMwstEntry>(10, Geloescht, Geloescht, Geloescht);
  zuschlag.SetProvisionsGruppeID(Geloescht);
  abschlag.SetProvisionsGruppeID(Geloescht);
  ASSERT_TRUE(beleg->AktualisiereAlles());
  // Kept to show that the repair and a reload change only ids and leave the printed lines as they
  // were.
  const Texte zeilen = Zeilen();
  // A deleted id still counts as an assignment here. The gap appears only after the repair has
  // taken the id away, which is why the same checker finds 2 further down.
  EXPECT_EQ(Luecken<Y_SumTabErloesKontoZuordnungsChecker>(), 0);

  // The surcharge loses its account and commission group, the deduction its cost centre, goods
  // group and commission group, and the line after VAT all three of its ids.
  EXPECT_EQ(Repariere(), 2 + 3 + 3);
  EXPECT_EQ(abschlag.GetProvisionsGruppeID(), Alle) << "a deduction lowers every commission";
  LadeNeu();
  EXPECT_EQ(Zeilen(), zeilen);
  EXPECT_EQ(Repariere(), 0);
  // Each of the first three checkers misses an id on the line after VAT and on one other line: the
  // surcharge for the account, the deduction for the cost centre and the goods group. The
  // commission group is missing on the surcharge alone, because the deduction now names all
  // groups.
  EXPECT_EQ(Luecken<Y_SumTabErloesKontoZuordnungsChecker>(), 2);
  EXPECT_EQ(Luecken<Y_SumTabFibuKostenstellenZuordnungsChecker>(), 2);
  EXPECT_EQ(Luecken<Y_SumTabWarengruppenZuordnungsChecker>(), 2);
  EXPECT_EQ(Luecken<Y_SumTabProvisionsgruppenZuordnungsChecker>(), 1);
}

TEST_F(Reparatur, AnImportedSurchargeIsNotBookedAndMissesNoAccount) {
  Y_ExchangeItemClass daten(L"y_zuabschlagentry");
  daten.AddItem(L"kurzbez", L"Kran");
  for (const Y_LStringW& key : Y_String_Array{L"is_absolut", L"is_abschlag"}) daten.AddItem(key, false);
  for (const Y_LStringW& key : Y_String_Array{L"aus_betr", L"zusch_betr", L"end_betr"})
    daten.AddItem(key, Y_Currency());
  auto& zeile = Add<Y_ImportedZuAbschlagEntry>([&](auto& neue) { return neue.InitByImportedData(&daten, NoError()); });
  zeile.SetErloesKontoID(Keines);
  // Without this the 0 below could also come from a line that the checker does not take for a
  // surcharge at all.
  ASSERT_TRUE(zeile.IsZuAbschlagEntry());
  EXPECT_EQ(Luecken<Y_SumTabErloesKontoZuordnungsChecker>(), 0);
}

TEST_F(Reparatur, ADiscountKeepsTheGroupsThatAreLeft) {
  ASSERT_TRUE(beleg->ChangeKdRabBerechnungsArtTo(Y_AtKdRabBerechnungsArt::WarenGruppenRabatt(), nullptr));
  Add({.Preis = 1000});
  const auto& rabatt = AddGruppenRabatt(-10, {Geloescht, Fenster, Y_ID(98)});
  // One warning for each group that is gone, 99 and 98. The goods are in the group Fenster, which
  // stays, so 10 % still come off the 1000.
  EXPECT_EQ(Repariere(), 2);
  EXPECT_EQ(rabatt.GetBezWarenGruppen(), Y_Kid_Set(Y_Kid_Array{Fenster}));
  EXPECT_EQ(beleg->GetBelegNettoSumme(Mandant), Betrag(900));
}

TEST_F(Reparatur, ADiscountOnTheGoodsOfADeletedGroupStays) {
  ASSERT_TRUE(beleg->ChangeKdRabBerechnungsArtTo(Y_AtKdRabBerechnungsArt::WarenGruppenRabatt(), nullptr));
  Add({.Preis = 1000, .Gruppe = Geloescht});
  Add({.Preis = 500, .Gruppe = Y_ID(98), .Rabatt = 10});
  AddGruppenRabatt(-10, {Geloescht, Y_ID(97)});
  // 1000 less the 10 % of the group discount is 900, and 500 less the 10 % of its own line is 450.
  // The group 97 has no goods and adds nothing.
  ASSERT_EQ(beleg->GetBelegNettoSumme(Mandant), Betrag(1350));
  EXPECT_EQ(Repariere(), 4);  // that it stays, and what no discount needs: the goods' other group, its sum, and the 97
  // The positions are calculated before the document that sums them. Only a new calculation shows
  // that the discount still finds its goods, since the old sum would be 1350 in any case.
  ASSERT_TRUE(beleg->GetPositionsDaten()->AktualisiereAlles() && beleg->AktualisiereAlles());
  EXPECT_EQ(beleg->GetBelegNettoSumme(Mandant), Betrag(1350));
}

// The first invoice has the discount of its order, and the second the goods.
using ReparaturEinerKette = TestUebernahme;
TEST_F(ReparaturEinerKette, ADiscountOnADeletedGroupWaitsForItsGoods) {
  auto& auftrag = Neu<Y_Auftrag>();
  ASSERT_TRUE(auftrag.ChangeKdRabBerechnungsArtTo(Y_AtKdRabBerechnungsArt::WarenGruppenRabatt(), nullptr));
  AddPosition(auftrag, 1, 500);
  AddPosition(auftrag, 1, 1000).SetWarenGruppe(Geloescht);
  AddZeile<Y_WarenGruppenRabattEntry>(auftrag, [](auto& rabatt) {
    rabatt.SetBezWarenGruppen(Y_Kid_Set(Y_Kid_Array{Geloescht}));
    return rabatt.SetZuschlagProzentTo(-10);
  });
  auto& erste = Neu<Y_TeilRechnung>(&auftrag);
  SetzeFort(erste);
  // Takes the 500 alone, so this invoice has no goods of the deleted group when it is repaired,
  // although its discount names that group.
  Nimm(erste, Pos(auftrag), 1, &IPositionEntry::GetAnRechnungUebergebbareStk);
  ASSERT_TRUE(erste.AktualisiereAlles());
  Y_ErrorLogList logs;
  Y_BelegStammdatenRefChecker reparatur(logs);
  ASSERT_TRUE(erste.Visit(reparatur));
  auto& schluss = Neu<Y_SchlussRechnung>(&auftrag);
  SetzeFort(schluss);
  NimmAlles(schluss, auftrag);
  // The 1000 that were left, less 10 %. The discount has to survive the repair of the first
  // invoice to be taken off here.
  EXPECT_EQ(schluss.GetBelegNettoSumme(Mandant), Betrag(900));
}

TEST_F(Reparatur, TheDiscountsOfDeletedGroupsAreSummedAnewInOneLine) {
  Add({.Preis = 1000, .Gruppe = Geloescht, .Rabatt = 10});
  Add({.Preis = 200, .Gruppe = Keines, .Rabatt = 10});
  Add({.Preis = 100, .Rabatt = 10});
  // Reads the table anew at each call and adds up the discounts by goods group, so the state
  // before the repair can be compared with the one after it.
  const auto rabatte = [&] {
    std::map<Y_ID, Y_Currency> jeGruppe;
    for (ISumTabEntry* zeile : Summen())
      if (const Y_RabattSummenEntry* summe = zeile->GetRabattSummenEntry())
        jeGruppe[summe->GetIdWarenGruppe()] += summe->GetZuschlagBetrag(Mandant);
    return jeGruppe;
  };
  ASSERT_EQ(rabatte().size(), 3u);
  EXPECT_EQ(Repariere(), 2);
  // The 100 of the deleted group join the 20 of the goods without a group, and the 10 of Fenster
  // stay. The net sum is therefore still 1300 - 130 = 1170.
  EXPECT_EQ(rabatte(), (std::map<Y_ID, Y_Currency>{{Keines, Betrag(-120)}, {Fenster, Betrag(-10)}}));
  EXPECT_EQ(beleg->GetBelegNettoSumme(Mandant), Betrag(1170));
}

TEST_F(Reparatur, AProcessFallsBackOnTheTextSchemesOfTheSystem) {
  vorgang->SetDefaultErloesKonto(Geloescht);
  vorgang->SetDefaultFIBUKostenStelle(Stammdaten::Verwaltung);
  vorgang->SetPosTextSchema(Geloescht);
  vorgang->SetBelegTextSchema(Geloescht);
  beleg->SetDefaultErloesKonto(Geloescht);  // not its concern
  // The first pass warns of the account and both text schemes, but not of the cost centre, which
  // exists. The second finds nothing, yet each pass leaves one entry in the log, so the number of
  // entries does not tell whether something was repaired.
  for (const int warnungen : {3, 0}) {
    Y_ErrorLogList logs;
    Y_VorgangStammdatenRefChecker reparatur(logs);
    ASSERT_TRUE(vorgang->Visit(reparatur));
    EXPECT_EQ(logs.Anzahl(), 1);
    EXPECT_EQ(logs.GetNbrOfWarnings(), warnungen);
  }
  EXPECT_EQ(vorgang->GetPosTextSchema()->GetKid(), Stammdaten::PosTexte);
  EXPECT_EQ(vorgang->GetBelegTextSchema()->GetKid(), Stammdaten::BelegTexte);
}
}  // namespace
