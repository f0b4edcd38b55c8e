/*
 * Moves, replaces, copies and restores the lines of a deductions table that belongs to a billing
 * document. Lines are told apart by their ids, and their order is read as a string of digits, so
 * each step shows its full effect. The later tests hand the table out as a copy or a backup and
 * check that the original changes only when this is given back.
 */
#include "lumo/deductions/YAbrTab.h"

#include "lumo/boq/YLvAbrEntry.h"
#include "lumo/boq/YLvAbrechnung.h"
#include "support/TestVorgang.h"

namespace {
class AbrTab : public testing::Test, public TestVorgang {
 protected:
  AbrTab() {
    for (const int kid : {1, 2, 3, 4}) table.AddTail(Zeile(kid));
  }
  Y_AbrTab::Entry Zeile(int kid) { return std::make_unique<Y_LvAbrEntry>(Y_ID(kid), &table); }
  // Writes the ids 1 to 5 in the order of the lines; a line with another id would leave no digit.
  std::string Folge() const {
    std::string folge;
    for (const IAbrTabEntry* zeile : table)
      for (int kid = 1; kid <= 5; ++kid)
        if (zeile->GetKid() == Y_ID(kid)) folge += std::to_string(kid);
    return folge;
  }
  // Initialised before the constructor's body, which already fills it. The document owns the
  // table.
  Y_AbrTab& table = *Neu<Y_LvAbrechnung>().GetLvAbrechnungDaten();
};

TEST_F(AbrTab, MovedLinesKeepTheirOrder) {
  // The target counts in the table as it is before the move: 1 and 2 go in front of the line at 3,
  // which is 4.
  ASSERT_TRUE(table.MoveElementsTo({Y_ListPos(0), Y_ListPos(1)}, Y_ListPos(3)));
  EXPECT_EQ(Folge(), "3124");
  ASSERT_TRUE(table.MoveElementsToEnd({Y_ListPos(0), Y_ListPos(2)}));
  EXPECT_EQ(Folge(), "1432");
  ASSERT_TRUE(table.SwapElements(Y_ListPos(3), Y_ListPos(1)));
  EXPECT_EQ(Folge(), "1243");
  // Lines not named keep their order and come first, the named ones follow in the order given.
  ASSERT_TRUE(table.OrderElements({Y_ID(4), Y_ID(1)}));
  EXPECT_EQ(Folge(), "2341");
  // A line whose id is already there replaces the old one in its place, one with a new id goes to
  // the end.
  ASSERT_TRUE(table.UebernehmePosition(Zeile(3)) && table.UebernehmePosition(Zeile(5)));
  EXPECT_EQ(Folge(), "23415");
}

TEST_F(AbrTab, TheDocumentTakesAnEditedCopyAndKeepsIt) {
  auto& abrechnung = dynamic_cast<Y_LvAbrechnung&>(*table.GetOwner());
  auto kopie = table.CreateCopy(&abrechnung);
  ASSERT_TRUE(kopie->SwapElements(Y_ListPos(0), Y_ListPos(3)));
  EXPECT_EQ(Folge(), "1234");
  // A null table is refused and the document keeps the one it has.
  EXPECT_FALSE(abrechnung.SetLvAbrechnungDaten(nullptr));
  Speichere();
  ASSERT_TRUE(abrechnung.SetLvAbrechnungDaten(std::move(kopie))) << GetMeldungen();
  const Y_AbrTab& geladen = *SpeichereUndLade(abrechnung).GetLvAbrechnungDaten();
  EXPECT_EQ(geladen.Anzahl(), 4);
  EXPECT_EQ(geladen.pFirst()->GetKid(), Y_ID(4));
}

TEST_F(AbrTab, ABackupBringsBackLinesAndModesAsOftenAsAsked) {
  Y_AbrTabBackup backup;
  backup.Restore(&table);
  EXPECT_TRUE(errors.Has(L"STD_ERROR")) << "there is none yet";
  table.SetMode(2);
  backup.Backup(&table);
  // Two rounds with a different line removed show that restoring does not use up the backup.
  for (int mal = 0; mal < 2; ++mal) {
    table.RemoveAt(Y_ListPos(mal));
    table.ResetMode(2);
    backup.Restore(&table);
    EXPECT_EQ(Folge(), "1234");
    EXPECT_TRUE(table.IsModeSet(2));
  }
}
}  // namespace
