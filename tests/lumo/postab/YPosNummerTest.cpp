/*
 * Checks position numbers: reading them from text, counting them up and down on one level,
 * ordering them, finding room between two and storing them. A number is a row of levels separated
 * by dots and keeps its spelling as typed; levels count from 1.
 */
#include "lumo/postab/YPosNummer.h"

#include "platform/core/YArchive.h"
#include "platform/core/YError.h"

namespace {
// Errors go into a temporary and are lost, so a text that is refused passes unnoticed here.
Y_PosNummer Nummer(const Y_LStringW& text) {
  Y_PosNummer nummer;
  nummer.FromString(text, Y_Error().MitSammelModus());
  return nummer;
}

TEST(YPosNummer, CountsUpAndDown) {
  // Counting keeps the width, as from 007 to 008, and leaves deeper levels alone. A level just
  // below the last is added: 1 on level 2 becomes 1.1, or 0.1 downwards. A level further away,
  // level 0 and a step below zero change nothing and return false.
  const struct {
    Y_LStringW start;
    int level;
    Y_LStringW next, before;
  } cases[] = {{L"007", 1, L"008", L"006"}, {L"A9", 1, L"A10", L"A8"},   {L"099", 1, L"100", L"098"},
               {L"1", 2, L"1.1", L"0.1"},   {L"1.5", 1, L"2.5", L"0.5"}, {L"3.A", 2, L"3.A1", L"3.A"},
               {L"0", 1, L"1", L"0"},       {L"1", 3, L"1", L"1"},       {L"3", 2, L"3.1", L"2.1"},
               {L"1", 0, L"1", L"1"}};
  for (const auto& c : cases) {
    Y_Error error;
    error.SetSammelModus(true);
    Y_PosNummer next = Nummer(c.start), before = next;
    const bool counted = next.Inkrement(c.level, error), countedDown = before.Dekrement(c.level, error);
    EXPECT_EQ(next.ToString(), c.next);
    EXPECT_EQ(before.ToString(), c.before);
    EXPECT_EQ(counted, c.next != c.start);
    EXPECT_EQ(countedDown, c.before != c.start);
  }
}

TEST(YPosNummer, PrintsWhatWasTyped) {
  for (const Y_LStringW& text : std::initializer_list<Y_LStringW>{L"", L"1.2.3", L"A07.1", L"1..2", L"1.",
                                                                  L"4000000000", L"1234567890123", L"12B"}) {
    Y_Error error;
    error.SetSammelModus(true);
    Y_PosNummer nummer;
    // Ten or more characters are refused, yet the text is kept and survives storage.
    EXPECT_EQ(nummer.FromString(text, error), text.Length() < 10);
    EXPECT_EQ(error.IsEmpty(), text.Length() < 10);
    EXPECT_EQ(nummer.ToString(), text);

    Y_Archive archive;
    nummer.SetBelegNr(L"A-17");
    nummer.StoreToArchive(archive);
    Y_PosNummer loaded;
    loaded.LoadFromArchive(archive);
    EXPECT_TRUE(loaded == nummer && !archive.IsDamaged());
  }
}

TEST(YPosNummer, ReadsTheTokensOfOlderDocuments) {
  Y_Archive archive;
  archive.StoreUByte(1);
  archive.StoreInt32(3);
  archive.StoreText(L".");
  archive.StoreText(L"A-17");
  archive.StoreInt32(3);
  for (const int value : {1, 2, 30}) {
    archive.StoreUByte(2);
    archive.StoreBool(true);
    archive.StoreInt32(value);
    archive.StoreText(L"");
  }
  Y_PosNummer nummer;
  nummer.LoadFromArchive(archive);
  EXPECT_FALSE(archive.IsDamaged());
  EXPECT_EQ(nummer.ToString(), L"1.2.30");
}

// Any two numbers have one order, whatever they are compared through: sorting relies on it.
TEST(YPosNummer, HasOneOrder) {
  // The value counts before the letters in front of it, so A2 and b2 lie between 2 and 10.
  const Y_LStringW ascending[] = {L"A", L"1", L"1.A", L"1.1", L"1.2", L"1.10", L"2", L"A2", L"b2", L"10"};
  for (std::size_t i = 0; i < std::size(ascending); ++i)
    for (std::size_t j = 0; j < std::size(ascending); ++j)
      EXPECT_TRUE((Nummer(ascending[i]) <=> Nummer(ascending[j])) == (i <=> j)) << i << " " << j;
  EXPECT_TRUE((Nummer(L"01.2") <=> Nummer(L"1.1")) > 0);
  // Case does not matter to the order but does to equality, so two numbers can be neither less nor
  // greater and still differ.
  EXPECT_TRUE(Nummer(L"a1") <= Nummer(L"A1") && Nummer(L"a1") >= Nummer(L"A1"));
  EXPECT_FALSE(Nummer(L"a1") == Nummer(L"A1"));
}

TEST(YPosNummer, DoesNotCountDownFromWhatADamagedRecordHolds) {
  // One less than the smallest int would overflow.
  Y_PosNrToken token(L"", std::numeric_limits<int>::min());
  EXPECT_FALSE(token.Dekrement(NoError()));
}

TEST(YPosNummer, FindsRoomBetweenTwo) {
  int level = 0;
  EXPECT_TRUE(Nummer(L"1.5").HasFreeArea(Nummer(L"3.2"), level) && level == 1);
  // The first levels 1 and 2 adjoin, so room is found one level down, at 1.6.
  EXPECT_TRUE(Nummer(L"1.5").HasFreeArea(Nummer(L"2.9"), level) && level == 2);
  EXPECT_FALSE(Nummer(L"1").HasFreeArea(Nummer(L"2"), level));
  // Numbers of different depth give no room, although 2 to 4 would fit.
  EXPECT_FALSE(Nummer(L"1").HasFreeArea(Nummer(L"5.1"), level));
}
}  // namespace
