// A damaged price list: what cannot be read is named, and the bill of quantities can be stored and listed again.
#include "Benutze.h"
#include "Seed.h"
#include "lumo/boq/YLvPreisCsvDatenEinleser.h"
#include "lumo/boq/YLvPreisCsvDatenErsteller.h"
#include "support/TempFolder.h"
#include "support/TestLv.h"

namespace {
// The constructor reads the example bill twice, and ganz and geteilt keep the two results side by
// side for every later run.
struct Ausschreibung : TestLv {
  Ausschreibung() {
    csv.SetFile(folder.File("preise.csv"));
    csv.SetSeparator(Y_AtCsvSeparator::Semikolon());
    csv.SetSkipLines(1);
    LiesBeispiel();
    ganz = lv;

    // ganz must be taken before this change, because Lies() runs again below and lv then supplies
    // geteilt.
    NachLohnUndStoffen(Position(L"2.20", 12));
    Lies();
    geteilt = lv;
  }
  void TestBody() override {}

  static Y_LvTabEntryListe Alle(const IBeleg& beleg) {
    Y_LvTabEntryListe alle;
    for (ILvTabEntry* const entry : *beleg.GetLeistungsVerzeichnis()->GetLeistungsVerzeichnisDaten())
      alle.AddTail(entry);
    return alle;
  }
  // Writes to the file that csv names and returns its bytes. In a run this overwrites the input,
  // so it has to come after the reader.
  std::string PreisListe(const IBeleg& beleg) {
    Y_LvTabEntryListe alle = Alle(beleg);
    Require(Y_LvPreisCsvDatenErsteller(Mandant).DoWork(&alle, csv), "the prices are listed");
    return folder.Read("preise.csv");
  }

  TempFolder folder;
  Y_CsvImportSettings csv;
  const Y_LeistungsVerzeichnis *ganz, *geteilt;  // by their unit prices
};
Ausschreibung* s_test;
}  // namespace

extern "C" int LLVMFuzzerInitialize(int*, char*** argv) {
  s_test = new Ausschreibung;
  WriteSeed(*argv, "geteilt", "Nr;Text;Lohn;Stoffe\n2.20;;85,50;395,05\n2.10;;19,99;0\n");
  return WriteSeed(*argv, "ganz", s_test->PreisListe(*s_test->ganz));
}

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
  // s_test outlives the single run, so what the last one logged has to go first.
  s_test->errors.Clear();
  s_test->services.calls.clear();
  s_test->folder.Write("preise.csv", {reinterpret_cast<const char*>(data), size});
  // An odd size takes ganz, an even one geteilt, so a change of length also switches the template.
  const Y_LeistungsVerzeichnis& vorlage = *(size % 2 ? s_test->ganz : s_test->geteilt);
  // Prices go into a copy, which keeps both templates unchanged for the next run.
  const std::unique_ptr<IBeleg> lv = vorlage.CreateCopy(s_test->vorgang);
  Y_LvTabEntryListe alle = s_test->Alle(*lv);
  Y_LvPreisCsvDatenEinleser einleser(TestVorgang::Mandant);
  einleser.InitCsvColumnList(s_test->csv, vorlage.GetEpSplitInfo());
  // This holds in both directions: a success must not leave an error behind either.
  Require(einleser.DoWork(&alle, s_test->csv) == einleser.GetError().IsEmpty(), "a reason for each failure");
  Benutze(*lv);
  s_test->PreisListe(*lv);
  return 0;
}
