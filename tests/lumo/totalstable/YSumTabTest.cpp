/*
 * Tests a document's table of totals: the order in which lines of different kinds stand, what
 * copies, archives and exchange items preserve, and how loading copes with damaged bytes. The
 * fixture fills one document with positions, discounts, surcharges and payments and brings its
 * totals up to date; the tests then work on that table through Summen(). Where whole objects are
 * compared, both sides are turned into XML text. The payment terms, which take their amounts from
 * the same table, are put through the same copying at the end.
 */
#include "lumo/checkers/YSumTabErrorChecker.h"
#include "lumo/totalstable/YSkontoZahlungsBedingung.h"
#include "platform/trade/YGeldServer.h"
#include "platform/trade/YStammdaten.h"
#include "support/Mutations.h"
#include "support/TestSummen.h"

namespace {
// A table with lines of all kinds, added from the bottom up.
class YSumTabVoll : public TestSummen {
 protected:
  YSumTabVoll() : TestSummen(Ausland) {
    Add({.Preis = 1000, .Rabatt = 10});
    Add({.Preis = 300, .Mwst = Mwst7, .Gruppe = Y_KidFactory::GetKidKeinenEintrag(), .Montage = true});
    Add<Y_GewaehrleistungsEinbEntry>(Prozent(-3)).SetFaelligkeit(48);
    AddAbschlag(100).SetZEDatum(Y_Date(2025, 5, 2));
    auto& nachMwst = Add<Y_ZuAbschlagNachMwstEntry>(Absolut(5));
    nachMwst.SetDienstleistung(true);
    nachMwst.SetMwst2(Mwst7);
    // Turning round the value the line was created with, here and for the delivery below, lets a
    // copy that falls back to the initial value be noticed.
    nachMwst.SetSkontoFaehig(!nachMwst.IsSkontoFaehig());
    nachMwst.SetSummenBezug(nachMwst.HasBruttoSummenBezug() ? Y_AtZuAbschlagsSummenBezug::VorgaengerSummenBezug()
                                                            : Y_AtZuAbschlagsSummenBezug::BruttoSummenBezug());
    AddTeilRechnung(50, 20);
    Add<Y_SicherheitsEinbEntry>(Prozent(-5)).SetDruckbar(true);
    Add<Y_ZuAbschlagEntry>(
        [](auto& zeile) { return zeile.SetStaffelRabatt(Staffel({{0, 2}, {500, 4}})) && zeile.SetVariabel(true); });
    auto& lieferung = Add<Y_LieferartEntry>(Absolut(80));
    lieferung.SetWarengruppeID(Zubehoer);
    lieferung.SetMwst2(Mwst19);
    lieferung.SetDienstleistung(!lieferung.IsDienstleistung());
    lieferung.SetSummenBezug(Y_AtZuAbschlagsSummenBezug::PosSummenBezug());
    Add<Y_KundenRabattEntry>(Prozent(-5)).SetKurzBez(L"Stammkunde");
    AddGruppenRabatt(-10, {Fenster, Tueren});
    Add<Y_KundenRabattEntry>(Absolut(-7)).SetVerrechnet(true);
    // Has to come after the last Add: the net, VAT and payable sums the tests look at are derived
    // from these lines.
    EXPECT_TRUE(beleg->AktualisiereSummenUndZahlung());
  }
};

Texte Arten(const Y_SumTab& table) {
  Texte arten;
  for (const ISumTabEntry* zeile : table) arten.push_back(Art(*zeile));
  return arten;
}

// Turns a whole object into one string, so that two can be compared without naming their fields.
// If ToExchangeItem fails, saving is skipped and the string stays empty, but the expectation has
// then already failed the test.
template <class T>
std::string AlsXml(const T& daten) {
  Y_ExchangeItemClass item(L"daten");
  std::string xml;
  EXPECT_TRUE(daten.ToExchangeItem(&item) && item.SaveXMLBytes(xml, NoError()));
  return xml;
}

TEST_F(YSumTabVoll, EachKindFindsItsPlace) {
  EXPECT_EQ(Arten(Summen()), (Texte{"PositionsSummenUnrabattiert",
                                    "RabattSummen",
                                    "RabattSummen",
                                    "PositionsSummen",
                                    "WarenGruppenRabatt",
                                    "KundenRabatt",
                                    "KundenRabatt",
                                    "ZuAbschlag",
                                    "Lieferart",
                                    "TeilRechnungs",
                                    "SicherheitsEinb",
                                    "NettoSummen",
                                    "MwstSummen",
                                    "MwstSummen",
                                    "BruttoSummen",
                                    "ZuAbschlagNachMwst",
                                    "AbschlagZahlungs",
                                    "GewaehrleistungsEinb",
                                    "ZahlBarSummen",
                                    "ZahlBarTeilSummenJeMwst",
                                    "ZahlBarTeilSummenJeMwst"}));
  // Of the 21 lines only eight computed sums remain; discounts, surcharges, deductions and the
  // partial sums per VAT rate are left out.
  EXPECT_EQ(Arten(*Summen().CreateCopyExeptPos(nullptr)),
            (Texte{"RabattSummen", "RabattSummen", "PositionsSummen", "NettoSummen", "MwstSummen", "MwstSummen",
                   "BruttoSummen", "ZahlBarSummen"}));
  EXPECT_FALSE(Summen().AppendEntry(std::make_unique<Y_SicherheitsEinbEntry>(Y_KidFactory::GetNewKid(), &Summen())));
  EXPECT_TRUE(errors.Has(L"STD_ERROR"));
  errors.Clear();
  // With true only the discounts marked as verrechnet go: the one of -5 per cent stays, the one of
  // -7 absolute disappears.
  EXPECT_TRUE(Summen().RemoveAllKundenRabattEntrys(true));
  EXPECT_TRUE(Summen().ContainsKundenRabatte());
  EXPECT_FALSE(Summen().ContainsVerrechneteKundenRabatte());
}

// The lines refer to commodity groups and VAT keys whose short names become empty or shared here.
// A reader that looked them up by name instead of by id would miss the record or take a wrong one.
TEST_F(YSumTabVoll, CopyArchiveAndExchangeKeepEveryLineWhateverTheMasterDataAreCalled) {
  const auto nenne = [](auto& server, const Y_ID& kid, const Y_LStringW& name) {
    auto satz = *server.GetEntry(kid);
    satz.SetKurzBez(name);
    EXPECT_TRUE(server.Save(satz, NoError()));
  };
  auto frueherer = *YGetMWSTKeySystemServer().GetEntry(Mwst7);
  frueherer.SetKid(Y_ID(1));  // which no document has any more
  ASSERT_TRUE(YGetMWSTKeySystemServer().Save(frueherer, NoError()));
  for (const Y_LStringW& name : Y_String_Array{L"", L"7"}) {  // none, or that of another
    for (const Y_ID& kid : {Fenster, Zubehoer}) nenne(YGetWarenGruppenServer(), kid, name);
    nenne(YGetMWSTKeySystemServer(), Mwst19, name);
    Y_Archive archive;
    Summen().StoreToArchive(archive);
    // One method announces the size and another writes the bytes; a field added to only one of
    // them shows up here.
    EXPECT_EQ(Summen().ArchiveSize(), archive.Bufsize());
    Y_ExchangeItemClass item(L"summen");
    Y_SumTab geladen(beleg), gelesen(beleg);
    geladen.LoadFromArchive(archive);
    ASSERT_FALSE(archive.IsDamaged());
    ASSERT_TRUE(Summen().ToExchangeItem(&item) && gelesen.FromExchangeItem(&item));
    ASSERT_TRUE(Y_SumTabErrorChecker(&gelesen).DoWork());  // what is wrong with a line is not taken from outside
    const auto kopie = Summen().CreateCopy(nullptr);
    // All three ways of duplicating must end alike: the same XML, lines that point to their new
    // table and not to the source, and the document's own payable total when it is worked out
    // afresh.
    for (Y_SumTab* table : {&geladen, &gelesen, kopie.get()}) {
      EXPECT_EQ(AlsXml(*table), AlsXml(Summen()));
      for (const ISumTabEntry* zeile : *table) EXPECT_EQ(zeile->GetSumTab(), table);
      Y_SumTabSummenErsteller summen;
      EXPECT_TRUE(summen.DoWork(table));
      EXPECT_EQ(summen.GetZuZahlenderBetragBrutto(Gp), beleg->GetBelegSumme(Gp));
    }
  }
}

TEST_F(YSumTabVoll, CopyFromTakesAllButTheIdAndOnlyFromItsOwnKind) {
  Summen().FindFirstKundenrabattEntry()->SetAktiv(false);
  for (const ISumTabEntry* zeile : Summen()) {
    const auto neue = zeile->Clone();
    // The bool serves as an index: the first line is offered element 1, every other line element
    // 0. As the kind of the first line occurs just once, the offered line is always of another
    // kind and has to be refused.
    EXPECT_FALSE(neue->CopyFrom(Summen().pElement(zeile == Summen().pFirst())));
    EXPECT_TRUE(neue->CopyFrom(zeile));
    EXPECT_NE(neue->GetKid(), zeile->GetKid());
    EXPECT_EQ(neue->GetEndBetrag(Gp), zeile->GetEndBetrag(Gp));
    EXPECT_EQ(neue->IsAktiv(), zeile->IsAktiv());
  }
}

TEST_F(YSumTabVoll, ADamagedArchiveNeverCrashesLoadingOrTotalling) {
  Y_Archive archive;
  Summen().StoreToArchive(archive);
  ForEachMutation({std::string(archive.pBuffer(), archive.pBuffer() + archive.Bufsize())}, 1500,
                  [&](const std::string& bytes) {
                    Y_Archive kaputt;
                    kaputt.StoreBytes(bytes.data(), int(bytes.size()));
                    Y_SumTab table(beleg);
                    table.LoadFromArchive(kaputt);
                    // Shorter than the original and equal as far as it goes means cut off, which
                    // has to be noticed wherever the cut is. Other changes may still give readable
                    // bytes. The length is compared first, because std::equal reads as many bytes
                    // from the archive as the mutation has.
                    if (int(bytes.size()) < archive.Bufsize() &&
                        std::equal(bytes.begin(), bytes.end(), reinterpret_cast<const char*>(archive.pBuffer()))) {
                      EXPECT_TRUE(kaputt.IsDamaged());
                    }
                    if (!kaputt.IsDamaged()) table.UpdatePositionsSummen(&Positionen(), NoError());
                  });
  errors.Clear();
}

TEST_F(YSumTabVoll, PaymentDataAreStoredAndExchangedWithTheirTerms) {
  Y_SkontoZahlungsBedingung zahlung(beleg), geladen(beleg), gelesen(beleg);
  zahlung.SetSkontoZahlung(YGetSkontoZahlungServer().GetEntry(Stammdaten::Zahlung)->GetWert());
  zahlung.SetZahlungsKey(Stammdaten::Zahlung);
  zahlung.SetHandeingabeZahlungsReferenzText(L"RF18 5390");
  // Has to run before storing: it takes the amounts from the table of totals, and the copies are
  // asked for them below.
  ASSERT_TRUE(zahlung.UpdateZahlungsSummen(&Summen()));
  Y_Archive archive;
  zahlung.StoreToArchive(archive);
  geladen.LoadFromArchive(archive);
  Y_ExchangeItemClass item(L"zahlung");
  ASSERT_TRUE(zahlung.ToExchangeItem(&item) && gelesen.FromExchangeItem(&item));
  const auto kopie = zahlung.CreateCopy(nullptr);
  for (const Y_Zahlung* andere : std::initializer_list<const Y_Zahlung*>{&geladen, &gelesen, kopie.get()}) {
    EXPECT_EQ(AlsXml(*andere), AlsXml(zahlung));
    EXPECT_EQ(andere->GetZuZahlenderBetrag(Gp), beleg->GetBelegSumme(Gp));
    EXPECT_EQ(andere->GetMaximalenSkontoProzentSatz().GetValue(), 2);
  }
}

TEST_F(YSumTabVoll, TermsWithoutTextLeaveNoneOfAnotherDocumentInTheStream) {
  // The stream already holds a text, as another document could have left it. Terms without a text
  // succeed, but have to empty the stream instead of leaving it untouched.
  IRTFStream text;
  text.SetText(L"2 % Skonto");
  ASSERT_TRUE(Y_SkontoZahlungsBedingung(beleg).GetZahlungsDruckTextMitGefuelltenMarken(Y_AtVKBelegArt::Rechnung(),
                                                                                       Mandant, text, NoError()));
  EXPECT_TRUE(text.IsEmpty());
}
}  // namespace
