#include "platform/calc/YMaterialPreis.h"

#include "platform/appfw/YMaterial.h"
#include "platform/core/YArchive.h"
#include "platform/core/YExchangeItem.h"
#include "platform/trade/YKalkSchema.h"

namespace {
Y_Currency Euro(double betrag) { return Y_Currency::FromDouble(betrag); }

// Kind by kind: price, installation, both without cut-off.
std::string Zeige(const Y_MaterialPreise& preise) {
  std::string text;
  for (const Y_MaterialPreis& preis : preise)
    text += std::to_string(int(preis.GetArt())) + ": " +
            (preis.Preis().ToString() + L" " + preis.MontagePreis().ToString() + L" " +
             preis.PreisOhneVerschnitt().ToString() + L" " + preis.MontagePreisOhneVerschnitt().ToString())
                .ToUtf8() +
            "\n";
  return text;
}

template <class Material>
std::unique_ptr<Material> MakeMaterial(double menge, double preis, double verschnitt,
                                       const Y_AtMontageArt& montage = {}) {
  auto material = std::make_unique<Material>();
  material->SetMenge(menge);
  material->SetPreis(Euro(preis));
  material->SetVerschnittsatz(verschnitt);
  material->SetMontageArt(montage);
  return material;
}

TEST(YMaterialPreise, HaveOnePriceForEachKind) {
  Y_MaterialListe liste;
  liste.AddTail(MakeMaterial<Y_MaterialGlas>(2, 50, 10));
  liste.AddTail(MakeMaterial<Y_MaterialHolz>(3, 4.5, 0, Y_AtMontageArt::Eigenmontage()));
  liste.AddTail(MakeMaterial<Y_MaterialGlas>(1, 20, 0, Y_AtMontageArt::Fremdmontage()));
  Y_MaterialPreise preise;
  EXPECT_TRUE(preise.InitByMaterialListe(liste));
  EXPECT_EQ(Zeige(preise), "3: 130 20 120 20\n7: 13.5 13.5 13.5 13.5\n");
  EXPECT_TRUE(preise[0].IsMaterialPreisGlas());
  EXPECT_FALSE(preise[0].IsMaterialPreisHolz());
  EXPECT_EQ(preise[0].GetVerschnittPreis(), Euro(10));

  Y_Archive archive;
  preise.StoreToArchive(archive);
  Y_MaterialPreise geladen;
  geladen.LoadFromArchive(archive);
  EXPECT_EQ(Zeige(geladen), Zeige(preise));
  Y_ExchangeItemSequence item(L"materialpreise");
  EXPECT_TRUE(preise.ToExchangeItem(&item));
  geladen.RemoveAll();
  EXPECT_TRUE(geladen.FromExchangeItem(&item));
  EXPECT_EQ(Zeige(geladen), Zeige(preise));

  const Y_MaterialPreise andere{[] {
    Y_MaterialPreise p;
    p.AddTail(Y_MaterialPreisGlas(Euro(30)));
    p.AddTail(Y_MaterialPreisArtikel(Euro(5), Euro(1)));
    return p;
  }()};
  EXPECT_TRUE(preise.Subtract(andere));
  EXPECT_EQ(Zeige(preise), "3: 100 20 90 20\n7: 13.5 13.5 13.5 13.5\n12: -5 -1 -5 -1\n");
  EXPECT_TRUE(preise.Subtract(preise));
  EXPECT_EQ(Zeige(preise), "3: 0 0 0 0\n7: 0 0 0 0\n12: 0 0 0 0\n");
  EXPECT_TRUE(preise.InitByMaterialListe({}));
  EXPECT_TRUE(preise.IsEmpty());
  EXPECT_EQ(Y_MaterialPreise(true).Anzahl(), 11);
}

TEST(YMaterialPreis, ANewPriceKeepsTheProportions) {
  Y_MaterialPreisGlas preis(Euro(100), Euro(25));
  preis.SetPreisOhneVerschnitt(Euro(90));
  preis.SetPreis(Euro(10));
  EXPECT_EQ(preis.PreisOhneVerschnitt(), Euro(9));
  EXPECT_EQ(preis.MontagePreis(), Euro(2.5));
  EXPECT_TRUE(preis.ToggleMontagePart());
  EXPECT_EQ(preis.MontagePreis(), Euro(0));
  EXPECT_TRUE(preis.ToggleMontagePart());
  EXPECT_EQ(preis.MontagePreis(), Euro(10));
  EXPECT_EQ(preis.GetMontageVerschnittPreis(), Euro(1));
  preis.SetPreis({});
  preis.SetPreis(Euro(7));
  EXPECT_EQ(preis.PreisOhneVerschnitt(), Euro(7));
}

TEST(YFremdSystemPreise, AnswerByComponent) {
  Y_FremdSystemPreise preise;
  preise.SetValueAt(20, Euro(12.34));
  preise.SetValueAt(25, Euro(99));
  Y_ExchangeItemSequence item(L"fremdsystempreise");
  EXPECT_TRUE(preise.ToExchangeItem(&item));
  Y_FremdSystemPreise geladen;
  EXPECT_TRUE(geladen.FromExchangeItem(&item));
  EXPECT_EQ(geladen.GetLohnKosten(), Euro(12.34));
  EXPECT_EQ(geladen.GetFertigungsGMKosten(), Euro(0));
  EXPECT_EQ(geladen.GetVerkaufsPreis(), Euro(99));
}
}  // namespace
