// A database as users have it: an earlier version has written it. Whoever changes how records are stored finds out here
// whether the orders, invoices and down payments of old are still read to the cent.
#include <filesystem>

#include "lumo/postab/YLumoVisitorHelper.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/totalstable/YSumTab.h"
#include "support/TempFolder.h"
#include "support/TestVorgang.h"

namespace {
class Bestand : public testing::Test, public TestVorgang {
 protected:
  static std::string Betraege(Y_Currency mandant, Y_Currency gp) {
    return " " + mandant.ToString(L'.', 2).ToUtf8() + " " + gp.ToString(L'.', 2).ToUtf8();
  }
  template <class Zeile>
  static std::string Betraege(const Zeile& zeile, Y_Currency (Zeile::*get)(Y_LumoAnsicht) const) {
    return Betraege((zeile.*get)(Mandant), (zeile.*get)(Gp));
  }

  // Each document with its lines: kind, pieces and amounts, in both currencies
  static std::string Beschreibe(IBeleg& beleg) {
    std::string text = beleg.ClassName().ToUtf8() + " " + beleg.GetBelegNummer().ToUtf8() +
                       Betraege(beleg, &IBeleg::GetBelegSumme) + "\n";
    if (!beleg.IsAbschlagsZahlung())
      Y_LumoVisitorHelper::ForEachEntry(*beleg.GetPositionsDaten(), [&](IPosTabEntry& entry) {
        text += "  " + entry.ClassName().ToUtf8() + " " + std::to_string(entry.GetStueck()) +
                Betraege(entry, &IPosTabEntry::GetAuszuweisendenGesamtPreis) + "\n";
        return true;
      });
    for (const ISumTabEntry* zeile : *beleg.GetSummenDaten())
      text += "  " + zeile->ClassName().ToUtf8() + Betraege(*zeile, &ISumTabEntry::GetEndBetrag) + "\n";
    return text;
  }

  const std::filesystem::path ordner = "tests/stories/bestand";
  const TempFolder temp;
};

TEST_F(Bestand, OfAnEarlierVersionIsReadToTheCent) {
  std::filesystem::copy_file(ordner / "vorgaenge.db", temp.Path() / "vorgaenge.db");
  Y_Error error;
  const auto datenbank = Y_Database::Open(temp.File("vorgaenge.db"), error);
  ASSERT_TRUE(datenbank) << error.ToString().ToUtf8();
  IWorkSpace alter(datenbank);
  std::string text;
  for (const Y_ID& kid : {Y_ID(947737203046354944), Y_ID(947737344780275712)}) {
    Y_VkVorgang* const einer = alter.Get(Y_VkVorgang(kid));
    ASSERT_TRUE(einer) << GetMeldungen();
    for (IBeleg* beleg : einer->GetBelegIterator()) text += Beschreibe(*beleg);
  }
  EXPECT_EQ(GetMeldungen(), "");
  std::ifstream soll(ordner / "vorgaenge.txt");
  EXPECT_EQ(text, std::string(std::istreambuf_iterator<char>(soll), {}));
}
}  // namespace
