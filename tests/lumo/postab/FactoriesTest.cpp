/*
 * Checks the factories that turn a class name back into an object: table entries on four levels,
 * totals lines and processes. ExpectRoundTrip makes an entry by name, stores it, reads it back and
 * stores it again, and the two archives must be equal. The macros that list the kinds run it for
 * the classes of a level, so a kind added to such a list is tested without further code.
 */
#include "lumo/postab/YPosTabEntryFactory.h"
#include "lumo/postab/YSumTabEntryFactory.h"
#include "lumo/postab/YVKVorgangFactory.h"
#include "lumo/totalstable/YSumTabZeilenArten.h"
#include "support/TestBeleg.h"

namespace {

using Factory = Y_PosTabEntryFactory;

class FactoriesTest : public TestBeleg {
 protected:
  template <class Entry, class Owner>
  void ExpectRoundTrip(const Y_LStringW& className, Owner* owner,
                       std::unique_ptr<Entry> (*byName)(Owner*, const Y_LStringW&),
                       std::unique_ptr<Entry> (*fromArchive)(Owner*, Y_Archive&, Y_ArchiveInfo*)) {
    SCOPED_TRACE(className.ToUtf8());
    const auto neu = byName(owner, className);
    ASSERT_TRUE(neu);
    EXPECT_EQ(neu->ClassName(), className);
    // The lower-case name must work too, and the second entry gets an ID of its own.
    EXPECT_NE(byName(owner, neu->LowerClassName())->GetKid(), neu->GetKid());
    neu->SetKurzBez(L"kurz");

    Y_Archive archive, wieder;
    // The class name goes first because fromArchive reads it to choose the class. LoadFromArchive
    // then reads the entry's data, and the position check shows that nothing is left over.
    archive.StoreText(className);
    neu->StoreToArchive(archive);
    // A function pointer carries no default arguments, so the last one is passed explicitly.
    const auto gelesen = fromArchive(owner, archive, nullptr);
    ASSERT_TRUE(gelesen);
    gelesen->LoadFromArchive(archive);
    EXPECT_FALSE(archive.IsDamaged());
    EXPECT_EQ(archive.CurrentPos(), archive.Bufsize());
    EXPECT_EQ(gelesen->GetKid(), neu->GetKid());
    wieder.StoreText(className);
    gelesen->StoreToArchive(wieder);
    EXPECT_TRUE(wieder.IsEqualTo(archive));
  }
};

TEST_F(FactoriesTest, MakeEveryKindOfEntryAndLoadItAgain) {
  IPositionEntry* const position = &AddFenster();
  IZubehoerEntry* const zubehoer = &AddZubehoer(*position);
// Y_KIND names OWNER, which is expanded only where Y_KIND is used, so each new definition of OWNER
// switches the owner and both factory functions for the list that follows it.
#define Y_KIND(Kind) ExpectRoundTrip(L"Y_" #Kind, OWNER);
#define OWNER posTab, Factory::CreatePositionByClassName, Factory::CreatePositionFromArchive
  Y_POSITION_KINDS(Y_KIND)
#undef OWNER
#define OWNER position, Factory::CreateZubehoerByClassName, Factory::CreateZubehoerFromArchive
  Y_ZUBEHOER_KINDS(Y_KIND)
#undef OWNER
#define OWNER position, Factory::CreatePosErgaenzungByClassName, Factory::CreatePosErgaenzungFromArchive
  Y_POSEXTENSION_KINDS(Y_KIND)
#undef OWNER
#define OWNER zubehoer, Factory::CreateFolgeZubehoerByClassName, Factory::CreateFolgeZubehoerFromArchive
  Y_FOLGEZUBEHOER_KINDS(Y_KIND)
  EXPECT_EQ(Factory::CreatePositionByClassNameIntern(posTab, L"Y_GutschriftsEntry")->ClassName(),
            L"Y_FreePositionEntry");
}

TEST_F(FactoriesTest, AClassOfAnotherLevelStopsTheArchive) {
  Y_Archive archive;
  archive.StoreText(Y_LStringW(L"Y_ZubehoerEntry"));
  archive.StoreInt32(1);
  EXPECT_EQ(Factory::CreatePositionFromArchive(posTab, archive), nullptr);
  EXPECT_TRUE(archive.IsStopped());
  EXPECT_NE(GetMeldungen().find("Y_ZubehoerEntry"), std::string::npos);
}

TEST_F(FactoriesTest, MakeTotalsLines) {
  Y_SumTab* const sumTab = beleg->GetSummenDaten();
#define Y_LINE(Kind) EXPECT_EQ(Y_SumTabEntryFactory::CreateEntryByClassName(sumTab, L"y_" #Kind)->ClassName(), L"Y_" #Kind);
  Y_SUMTABENTRY_ARTEN(Y_LINE)
  EXPECT_TRUE(errors.IsEmpty());
  EXPECT_EQ(Y_SumTabEntryFactory::CreateZuAbschlagVorMwstEntryByClassName(sumTab, L"Y_MwstSummenEntry"), nullptr);
  EXPECT_FALSE(errors.IsEmpty());
}

TEST_F(FactoriesTest, MakeAProcessByTheNameThatItWasStoredUnder) {
  for (const Y_LStringW& name : Y_String_Array{L"y_vkvorgang", L"Y_ObjVorgang"})
    EXPECT_TRUE(Y_VKVorgangFactory::CreateObjectByClassName(workSpace.get(), name));
  // Passes only if no object is made and an error is reported; the call stands first so that it
  // has run before errors is looked at.
  EXPECT_FALSE(Y_VKVorgangFactory::CreateObjectByClassName(workSpace.get(), L"Y_Angebot") || errors.IsEmpty());
}

TEST_F(FactoriesTest, MakeAProcessFromItsItem) {
  Y_ExchangeItemClass item(L"vorgang");
  EXPECT_EQ(Y_VKVorgangFactory::CreateVorgangFromXML(workSpace.get(), item), nullptr);
  EXPECT_TRUE(errors.Has(L"ERF_ERR_VORGANG_CREATION_KEY"));

  item.AddItem(L"vorgangnr", L"V-7");
  item.AddItem(L"bezeichnung", L"Haus|Berger");
  const auto neu = Y_VKVorgangFactory::CreateVorgangFromXML(workSpace.get(), item);
  ASSERT_TRUE(neu);
  EXPECT_EQ(neu->GetVorgangsNummer(), L"V-7");
  EXPECT_EQ(neu->GetBezeichnung(L", "), L"Haus, Berger");
  EXPECT_EQ(neu->GetErfassungsDatum(), Y_Date::GetCurrentDate());

  // A missing date becomes today's, but one that cannot be read makes the creation fail, although
  // the number is there.
  item.AddItem(L"erfassungsdatum", L"gestern");
  EXPECT_EQ(Y_VKVorgangFactory::CreateVorgangFromXML(workSpace.get(), item), nullptr);
}

}  // namespace
