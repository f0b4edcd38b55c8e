// Totals lines, their table and payment data as earlier versions stored them.
#include "lumo/totalstable/YZahlung.h"
#include "platform/trade/YStammdaten.h"
#include "support/TestSummen.h"

namespace {
using Version = std::uint8_t;

class AlteSummen : public TestSummen {
 protected:
  static constexpr Y_ID Kid{77}, Konto{8400}, Vorgaenger{55};

  void Schreibe(auto... werte) {
    Y_Fields f = Y_Fields::ToArchive(m_archive);
    (f({}, werte), ...);
  }
  // What every line begins with, before lines could be settled. It starts at 1000, for the partner at twice that.
  void SchreibeKopf(double betrag) {
    Schreibe(Version(1), 0, Y_LStringW(L"OK"), Kid, Y_LStringW(L"alt"), Y_MultiLanguageRTFText(),
             Y_Prozent(betrag / 10), false, betrag < 0);
    for (const int kurs : {1, 2}) Schreibe(Betrag(1000) * kurs, Betrag(1000 + betrag) * kurs, Betrag(betrag) * kurs);
  }
  void SchreibeVorMwst(const Y_ID& mwstKey) { Schreibe(Version(1), Konto, Y_ID(901), Tueren, mwstKey); }

  void Lade(auto& ziel) {
    Y_Archive archive = std::exchange(m_archive, Y_Archive());
    ziel.LoadFromArchive(archive);
    EXPECT_FALSE(archive.IsStopped());
    EXPECT_EQ(archive.CurrentPos(), archive.Bufsize());
  }
  template <class Zeile>
  Zeile Lade() {
    Zeile zeile(&Summen());
    Lade(zeile);
    EXPECT_EQ(zeile.GetKid(), Kid);
    EXPECT_EQ(zeile.GetZuschlagBetrag(Gp), zeile.GetZuschlagBetrag(Mandant) * 2);
    return zeile;
  }

  // A line that has read the item of another, as the first version wrote it
  template <class Zeile>
  Zeile LiesAlte(const Zeile& vorlage, const std::function<void(Y_ExchangeItemClass&)>& aendere) {
    Y_ExchangeItemClass item(vorlage.LowerClassName());
    EXPECT_TRUE(vorlage.ToExchangeItem(&item));
    item.AddVersionEntry(1, vorlage.LowerClassName());
    item.RemoveItemsIf([](const Y_ExchangeItem& kind) { return kind.GetName().ToUtf8().ends_with("betraegenetto"); });
    aendere(item);
    Zeile zeile(&Summen());
    EXPECT_TRUE(zeile.FromExchangeItem(&item));
    return zeile;
  }

 private:
  Y_Archive m_archive;
};

TEST_F(AlteSummen, LinesBeforeVat) {
  SchreibeKopf(80);
  SchreibeVorMwst(Mwst7);
  Schreibe(Version(1));
  const auto lieferart = Lade<Y_LieferartEntry>();
  EXPECT_EQ(std::tuple(lieferart.GetErloesKontoID(), lieferart.GetWarengruppeID(), lieferart.GetMwstId()),
            std::tuple(Konto, Tueren, Mwst7));
  EXPECT_TRUE(lieferart.GetSummenBezug().IsVorgaengerSummenBezug() && !lieferart.IsVariabel());

  SchreibeKopf(-50);
  SchreibeVorMwst(Y_KidFactory::GetKidAlleEintraege());
  Schreibe(Version(1), Fenster);
  const auto rabatt = Lade<Y_WarenGruppenRabattEntry>();
  EXPECT_TRUE(rabatt.IsInAktiv()) << "the document goes by customer discounts";
  EXPECT_TRUE(rabatt.HasBezSumme() && rabatt.HasBezugToWarenGruppe(Fenster));
  EXPECT_EQ(rabatt.GetErloesKontoID(), Y_KidFactory::GetKidKeinenEintrag());
  EXPECT_EQ(rabatt.GetProvisionsGruppeID(), Y_KidFactory::GetKidAlleEintraege());
}

TEST_F(AlteSummen, AVatLineLearnsFromItsDocumentThatTheRecipientOwesTheVat) {
  SetMwst(Y_AtMWSTBerechnungsArt::NachParagraph13());
  for (const Y_ID& key : {Mwst19, Mwst7}) {
    SchreibeKopf(0);
    Schreibe(Version(3), false, key, X_Currency(), X_Currency(), Betrag(600), Betrag(1200));
    const auto zeile = Lade<Y_MwstSummenEntry>();
    EXPECT_EQ(zeile.IsUsedFor$13(), key == Mwst19);
    EXPECT_TRUE(zeile.IsAktiv());
    EXPECT_EQ(zeile.GetSkontofaehigenAnteilNetto(Gp), Betrag(1200));
  }
}

TEST_F(AlteSummen, AVatLineThatNamesNothingButItsKeyHasTheRateOfThat) {
  Add({.Preis = 1000});
  for (const bool leer : {false, true}) {
    const auto zeile = LiesAlte(Mwst19Zeile(), [&](Y_ExchangeItemClass& item) {
      item.ExtractItemAlive(L"zuschlagprozent");
      if (leer) item.AddItem(L"zuschlagprozent", X_Double());
    });
    EXPECT_EQ(zeile.GetZuschlagPrz().GetValue(), 19);
  }
}

TEST_F(AlteSummen, ALineAfterVatHadOneMoreId) {
  SchreibeKopf(107);
  Schreibe(Version(3), false, Konto, Y_ID(12), Y_ID(13), Tueren, Mwst7);
  const auto zeile = Lade<Y_ZuAbschlagNachMwstEntry>();
  EXPECT_EQ(std::tuple(zeile.GetFibuKostenStelleID(), zeile.GetWarengruppeID()), std::tuple(Y_ID(12), Tueren));
  EXPECT_EQ(zeile.GetZuschlagBetragNetto(Mandant), Betrag(100));
  EXPECT_FALSE(zeile.IsSkontoFaehig());
}

TEST_F(AlteSummen, ADownPaymentGetsItsNetSumsFromItsGrossAmounts) {
  SchreibeKopf(-119);
  Schreibe(Version(1), Vorgaenger, Mwst19);
  for (const int kurs : {1, 2})  // billed 595, of which 238 are open to cash discount; received 119
    Schreibe(Betrag(238) * kurs, Betrag(119) * kurs, Betrag(595) * kurs, Betrag(0));
  Schreibe(true);
  auto zeile = Lade<Y_AbschlagZahlungsEntry>();
  EXPECT_EQ(zeile.GetRechnungsBetragNetto(Mandant), Betrag(100));
  zeile.SetZEMode(false);
  EXPECT_EQ(zeile.GetRechnungsBetragNetto(Gp), Betrag(1000));
  EXPECT_EQ(zeile.GetSkontofaehigenRechnungsBetragNetto(Gp), Betrag(400));
}

TEST_F(AlteSummen, APartialInvoiceGetsItsNetSumsFromItsAmount) {
  SchreibeKopf(-500);
  Schreibe(Version(2), Vorgaenger, Mwst19, Y_Prozent(16.0));
  for (const int kurs : {1, 2}) Schreibe(Betrag(80) * kurs, Betrag(580) * kurs, Betrag(300) * kurs, Betrag(50) * kurs);
  Schreibe(Y_LStringW(L"16"), Y_LStringW(L"Regelsatz"), Y_SingleLanguageRTFText(L"de"));
  const auto zeile = Lade<Y_TeilRechnungsEntry>();
  EXPECT_EQ(zeile.GetMwstPrz().GetValue(), 16);
  EXPECT_EQ(zeile.GetRechnungsBetragBrutto(Gp), Betrag(1160));
  EXPECT_EQ(zeile.GetNettoSummen(Gp).GetMwstFaehigeNettoSumme(Mwst19, false), Betrag(1000));
  EXPECT_EQ(zeile.GetSkontofaehigenRechnungsBetragNetto(Mandant), Betrag(300));
  EXPECT_EQ(zeile.GetDienstleistungsRechnungsBetragNetto(Mandant), Betrag(50));
}

TEST_F(AlteSummen, ItemsOfTheFirstVersion) {
  Add({.Preis = 2000});
  const auto abschlag = LiesAlte(AddAbschlag(500), [](auto&) {});
  EXPECT_EQ(abschlag.GetNettoSummen(Mandant).GetMwstFaehigeNettoSumme(Mwst19, false), Betrag(500));

  const auto teil = LiesAlte(AddTeilRechnung(800, 0), [](auto& item) {
    item.AddItem(L"mwstprz", 16.0);
    item.SetItem(L"mwstkeyid", Mwst19);
    item.AddItem(L"skontofaehigerbetragnetto", Betrag(300));
  });
  EXPECT_EQ(teil.GetMwstPrz().GetValue(), 16);
  EXPECT_EQ(teil.GetNettoSummen(Mandant).GetMwstFaehigeNettoSumme(Mwst19, false), Betrag(800));
  EXPECT_EQ(teil.GetSkontofaehigenRechnungsBetragNetto(Mandant), Betrag(300));

  const auto rabatt = LiesAlte(AddGruppenRabatt(-10, {Tueren}), [](auto& item) {
    item.SetItem(L"aktiv", true);
    item.AddItem(L"bezwarengruppekey", YGetWarenGruppenServer().GetEntry(Fenster)->GetKurzBez());
  });
  EXPECT_TRUE(rabatt.HasBezugToWarenGruppe(Fenster) && !rabatt.HasBezugToWarenGruppe(Tueren));
  EXPECT_TRUE(rabatt.IsInAktiv()) << "the document goes by customer discounts";
}

TEST_F(AlteSummen, TheTableAndThePaymentData) {
  Schreibe(Version(3), 0, Betrag(700), Betrag(1400));
  for (const int kurs : {1, 2}) Schreibe(Y_NettoSummenListe::CreateFromBetrag(Mwst19, Betrag(1000) * kurs, {}));
  Schreibe(Y_RabattSummenListe(), Y_RabattSummenListe(), 1, Y_LStringW(L"Y_BruttoSummenEntry"));
  SchreibeKopf(0);
  Schreibe(Version(1));
  Y_SumTab table(beleg);
  Lade(table);
  EXPECT_EQ(table.GetPositionsSummen(Gp).Basis, Betrag(1400));
  EXPECT_EQ(table.GetPositionsNettoSummen(Gp).GetNettoSumme(), Betrag(2000));
  EXPECT_TRUE(table.FindBruttoSummenEntry());

  Schreibe(Version(3), X_Id(Stammdaten::Zahlung), Betrag(119), Betrag(100), Betrag(238), Betrag(200), Betrag(20),
           Betrag(10));
  Y_Zahlung zahlung(beleg);
  Lade(zahlung);
  EXPECT_EQ(zahlung.GetZuZahlenderBetrag(Gp), Betrag(238));
  EXPECT_EQ(zahlung.GetSkontoFaehigeSumme(Mandant), Betrag(100));
  EXPECT_EQ(zahlung.GetDienstleistungsAnteil(Mandant), Betrag(10));
}
}  // namespace
