// Databases as users have them: an earlier version has written them. Whoever changes how records are stored finds out
// here whether the orders, invoices and down payments of old, a tender and what partners have ordered are still read to
// the cent, with the master data beside them.
#include <filesystem>

#include "lumo/boq/YLeistungsVerzeichnis.h"
#include "lumo/boq/YLvTab.h"
#include "lumo/postab/YLumoVisitorHelper.h"
#include "lumo/postab/YPosNummer.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/totalstable/YSumTab.h"
#include "support/TempFolder.h"
#include "support/TestVorgang.h"

namespace {
class Bestand : public testing::TestWithParam<const char*>, public TestVorgang {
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
    if (Y_LeistungsVerzeichnis* const lv = beleg.GetLeistungsVerzeichnis())
      for (const ILvTabEntry* entry : *lv->GetLeistungsVerzeichnisDaten())
        text += "  " + entry->ClassName().ToUtf8() + " " + entry->GetLvNbr().ToString().ToUtf8() +
                Betraege(*entry, &ILvTabEntry::GetGesamtPreis) + "\n";
    for (const ISumTabEntry* zeile : *beleg.GetSummenDaten())
      text += "  " + zeile->ClassName().ToUtf8() + Betraege(*zeile, &ISumTabEntry::GetEndBetrag) + "\n";
    return text;
  }

  const std::filesystem::path ordner = "tests/stories/bestand";
  const TempFolder temp;
};

INSTANTIATE_TEST_SUITE_P(, Bestand, testing::Values("vorgaenge", "partner"));

TEST_P(Bestand, OfAnEarlierVersionIsReadToTheCent) {
  const std::string name = GetParam();
  std::filesystem::copy_file(ordner / (name + ".db"), temp.Path() / "alt.db");
  Y_Error error;
  const auto datenbank = Y_Database::Open(temp.File("alt.db"), error);
  ASSERT_TRUE(datenbank) << error.ToString().ToUtf8();
  if (name == "partner") YSetStammdatenDatabase(datenbank);  // the other one has none
  IWorkSpace alter(datenbank);
  Y_VkVorgangListe alle(&alter);
  ASSERT_TRUE(alter.ReadAll(alle)) << GetMeldungen();
  std::string text;
  for (int i = 0; i < alle.Anzahl(); ++i)
    for (IBeleg* beleg : alle.pElement(i)->GetBelegIterator()) text += Beschreibe(*beleg);
  EXPECT_EQ(GetMeldungen(), "");
  std::ifstream soll(ordner / (name + ".txt"));
  EXPECT_EQ(text, std::string(std::istreambuf_iterator<char>(soll), {}));
}
}  // namespace
