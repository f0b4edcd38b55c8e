/*
 * Checks the material classes and the list that collects them: prices with waste, queries for the
 * kind, merging, pieces to cut, and the way through archive and exchange item. Make and MakeProfil
 * build the fixtures, and the tests hand those to a Y_Materialliste either through AddMerged,
 * which takes a factor and joins equal entries, or through AddTail, which takes no factor. An
 * archive has to be rewound with Reset between storing and loading. The last test also drives the
 * fuzz target, whose source is compiled into this one.
 */
#include "platform/appfw/YMaterial.h"

#include "platform/core/YArchive.h"
#include "platform/core/YExchangeItem.h"
#include "support/Mutations.h"

// The rename gives the fuzz entry point a name the last test can call, and keeps the symbol that
// libFuzzer looks for out of the test binary.
#define LLVMFuzzerTestOneInput FuzzMaterialListe
#include "fuzz/MaterialListe.cpp"
#undef LLVMFuzzerTestOneInput

namespace {
template <class M>
std::unique_ptr<M> Make(const Y_LStringW& key, double menge, Y_Currency preis = Y_Currency(2, 0)) {
  auto material = std::make_unique<M>();
  material->SetKey(key);
  material->SetMenge(menge);
  material->SetPreis(preis);
  return material;
}
// Key, quantity 1 and price 2 are the same for each profile, so two of them can differ only in
// finish and lengths. The merge tests depend on that.
std::unique_ptr<Y_MaterialProfil> MakeProfil(const Y_LStringW& finish, std::initializer_list<double> lengths) {
  auto profil = Make<Y_MaterialProfil>(L"R70", 1);
  profil->SetAusfuehrungKey(finish);
  profil->SetBedarfsLaengen(Y_Real_Array<>(lengths));
  return profil;
}

TEST(YMaterial, TotalPriceIncludesTheWaste) {
  auto holz = Make<Y_MaterialHolz>(L"H", 2.5, Y_Currency(10, 0));
  holz->SetVerschnittsatz(20);
  EXPECT_EQ(holz->GetMaterialGesamtPreis(), Y_Currency(30, 0));  // 10 x 2.5 x 1.2
}

TEST(YMaterial, AnswersForItsKindOnly) {
  const Y_MaterialGlas glas;
  const Y_Material& material = glas;
  EXPECT_TRUE(material.IsMaterialGlas());
  EXPECT_FALSE(material.IsMaterialFuellung());
  EXPECT_EQ(material.GetMaterialFuellung(), nullptr);
  EXPECT_EQ(material.GetMaterialGlas(), &glas);
  // Glass denies being a Fuellung but still answers as FuellBase, so the two getters are not
  // interchangeable.
  EXPECT_EQ(material.GetMaterialFuellBase(), &glas);
  EXPECT_EQ(material.GetLieferTage(), -1);
}

TEST(YMaterialListe, MergesEqualMaterialsOfOnePrice) {
  Y_MaterialListe list;
  EXPECT_TRUE(list.AddMerged(Make<Y_MaterialZubehoer>(L"Z", 1), 1));
  EXPECT_TRUE(list.AddMerged(Make<Y_MaterialHolz>(L"B", 1), 3));
  EXPECT_TRUE(list.AddMerged(Make<Y_MaterialHolz>(L"A", 1), 1));
  // The second argument multiplies the quantity: the first B brings 1 x 3, this one 2 x 2, and
  // they become one entry of 7.
  EXPECT_TRUE(list.AddMerged(Make<Y_MaterialHolz>(L"B", 2), 2));
  EXPECT_TRUE(list.AddMerged(Make<Y_MaterialHolz>(L"B", 1, Y_Currency(9, 0)), 1));  // another price
  EXPECT_FALSE(list.AddMerged(nullptr, 1));
  // Five materials were accepted and one was merged, which leaves four. They come out sorted and
  // not in order of arrival: A, B at price 2, B at price 9, and last the Zubehoer, although it was
  // added first.
  ASSERT_EQ(list.Anzahl(), 4);
  EXPECT_EQ(list.pElement(0)->GetKey(), L"A");
  EXPECT_DOUBLE_EQ(list.pElement(1)->GetMenge(), 7);  // 3 + 4
  EXPECT_EQ(list.pElement(2)->GetPreis(), Y_Currency(9, 0));
  EXPECT_TRUE(list.pElement(3)->IsMaterialZubehoer());
}

TEST(YMaterialListe, FinishCountsFromVersion3) {
  // Mode 0 ignores the finish, so white and grey become one entry. Mode 2 compares it and keeps
  // two.
  for (const int mode : {0, 2}) {
    Y_MaterialListe list;
    list.SetCompareMode({mode});
    list.AddMerged(MakeProfil(L"weiss", {1.2, 0.8}), 2);
    list.AddMerged(MakeProfil(L"grau", {1.0}), 1);
    EXPECT_EQ(list.Anzahl(), mode ? 2 : 1);
  }
}

TEST(YMaterialListe, RepeatsPiecesToCutAndKnowsWhatIsOptimised) {
  Y_MaterialListe list;
  list.AddMerged(MakeProfil(L"weiss", {1.2, 0.8}), 2);
  list.AddMerged(MakeProfil(L"weiss", {1.0}), 1);
  list.AddMerged(Make<Y_MaterialHolz>(L"H", 1), 1);
  // The Holz added last sorts to index 0, so the profile is at 1. Factor 2 repeats the pair 1.2
  // and 0.8 twice, and the merged profile appends its 1.0 once.
  EXPECT_EQ(list.pElement(1)->GetMaterialProfil()->GetBedarfsLaengen(), (Y_Real_Array<>{1.2, 0.8, 1.2, 0.8, 1.0}));
  EXPECT_TRUE(list.RequiresOptimierung());
  EXPECT_FALSE(list.AreRequiredOptimiert());
  // The value handed over becomes the waste rate. The Holz entry is never optimised, yet the list
  // then reports that what needs it is done.
  list.pElement(1)->SetOptimierung(7.5);
  EXPECT_TRUE(list.AreRequiredOptimiert());
  EXPECT_DOUBLE_EQ(list.pElement(1)->GetVerschnittsatz(), 7.5);
}

TEST(YMaterialListe, ReadsBackBothStoredForms) {
  auto alu = Make<Y_MaterialAluProfil>(L"ALU", 1);
  // Without components an alu profile yields a list that holds the profile itself.
  EXPECT_EQ(alu->GetAsMaterialListe().pElement(0)->GetKey(), L"ALU");
  Y_MaterialListe komponenten;
  komponenten.AddTail(Make<Y_MaterialProfil>(L"INNEN", 2));
  komponenten.AddTail(Make<Y_MaterialProfil>(L"AUSSEN", 2));
  alu->SetKomponenten(komponenten);
  alu->SetMontageArt(Y_AtMontageArt::Fremdmontage());
  Y_MaterialListe list;
  // Factor 3 has to reach the components too: each has quantity 2 and is expected with 6 after
  // reading back.
  list.AddMerged(std::move(alu), 3);
  list.AddTail(Make<Y_MaterialKantel>(L"K", 1));

  Y_Archive archive;
  list.StoreToArchive(archive);
  archive.Reset();
  Y_MaterialListe loaded;
  loaded.LoadFromArchive(archive);
  // Loading must consume exactly what storing wrote; a field read but not written, or the reverse,
  // would show here.
  EXPECT_EQ(archive.CurrentPos(), archive.Bufsize());
  Y_ExchangeItemSequence item(L"material");
  EXPECT_TRUE(list.ToExchangeItem(&item));
  Y_MaterialListe read;
  EXPECT_TRUE(read.FromExchangeItem(&item));
  for (const Y_MaterialListe* copy : {&loaded, &read}) {
    ASSERT_EQ(copy->Anzahl(), 2);
    EXPECT_TRUE(copy->pElement(0)->IsMontageMaterial());
    const Y_MaterialListe parts = copy->pElement(0)->GetMaterialAluProfil()->GetAsMaterialListe();
    ASSERT_EQ(parts.Anzahl(), 2);
    EXPECT_EQ(parts.pElement(1)->GetKey(), L"AUSSEN");
    EXPECT_DOUBLE_EQ(parts.pElement(1)->GetMenge(), 6);
    EXPECT_TRUE(copy->pElement(1)->IsMaterialKantel());
  }
}

TEST(YMaterialListe, SurvivesDamagedArchives) {
  Y_MaterialListe list;
  list.AddTail(MakeProfil(L"weiss", {1.2, 0.8}));
  auto alu = Make<Y_MaterialAluProfil>(L"ALU", 1);
  // The components are set before the alu profile joins the list, so the archive holds a plain
  // profile next to one with a nested list.
  alu->SetKomponenten(list);
  list.AddTail(std::move(alu));
  Y_Archive archive;
  list.StoreToArchive(archive);
  const std::string bytes(reinterpret_cast<const char*>(archive.pBuffer()), std::size_t(archive.Bufsize()));
  // The lambda has no expectation of its own; what counts is that the fuzz target returns for each
  // changed copy of the bytes.
  ForEachMutation({bytes}, 2000, [](const std::string& bytes) {
    FuzzMaterialListe(reinterpret_cast<const std::uint8_t*>(bytes.data()), bytes.size());
  });

  for (int depth = 0; depth < 30; ++depth) {  // profiles made of profiles made of ...
    auto outer = Make<Y_MaterialAluProfil>(L"ALU", 1);
    // The list is emptied right after this call, so the nesting works only if the profile keeps
    // components of its own. Each turn leaves one entry in the list, one level deeper than before.
    outer->SetKomponenten(list);
    list.RemoveAll();
    list.AddTail(std::move(outer));
  }
  Y_Archive deep;
  list.StoreToArchive(deep);
  Y_MaterialListe loaded;
  loaded.LoadFromArchive(deep);
  EXPECT_TRUE(deep.IsDamaged());
  Y_Archive stored;  // what could be read is a sound list
  loaded.StoreToArchive(stored);
  Y_MaterialListe().LoadFromArchive(stored);
  EXPECT_EQ(stored.CurrentPos(), stored.Bufsize());
  EXPECT_FALSE(stored.IsDamaged());
}
}  // namespace
