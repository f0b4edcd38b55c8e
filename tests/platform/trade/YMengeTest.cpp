/*
 * Checks quantities, a number with a unit, through conversion, text, storage and exchange. The
 * fixture keeps the test's master data alive while units are looked up by id in the shared server.
 * Calculations keep the full number and rounding happens in the text. A record stores the unit
 * with the number, while a quantity stored alone writes just the number and leaves the unit to the
 * reader.
 */
#include "platform/trade/YMenge.h"

#include "platform/core/YArchive.h"
#include "platform/core/YError.h"
#include "platform/core/YExchangeItem.h"
#include "platform/core/YFormatServer.h"
#include "platform/core/YRecord.h"
#include "platform/core/YValidator.h"
#include "platform/trade/YEinheitenUmrechner.h"
#include "platform/trade/YGeldServer.h"
#include "support/RecordingErrorHandler.h"
#include "support/TestStammdaten.h"

namespace {
// A record with a quantity as its single field, to see what storing the record adds to storing the
// bare quantity.
class Y_Mass : public Y_Record {
  Y_RECORD(Y_Mass)
  Y_FIELD(Y_Menge, Menge)
};
void Y_Mass::Fields(Y_Fields& f) { f(L"menge", m_Menge); }

class YMenge : public testing::Test {
 protected:
  TestStammdaten m_stammdaten;
};

TEST_F(YMenge, ConvertsExactlyBetweenUnitsOfOneBase) {
  const struct {
    double wert;
    Y_ID von, nach;
    double erwartet;
  } faelle[] = {
      {1200, Stammdaten::Millimeter, Stammdaten::Meter, 1.2},
      {0.5, Stammdaten::Meter, Stammdaten::Millimeter, 500},
      {1234.5678, Stammdaten::Millimeter, Stammdaten::Millimeter, 1234.5678},
      {3, Stammdaten::Stueck, Stammdaten::Meter, 3},  // impossible: the number as it is
  };
  // Two ways must agree: changing the unit of a quantity with conversion, and assigning to a
  // quantity that already has the target unit.
  for (const auto& fall : faelle) {
    Y_Menge menge(fall.wert, fall.von);
    menge.SetEinheit(YGetEinheitenServer().GetEntry(fall.nach), true);
    // Compared without tolerance: 1200 mm must give the very double that is written as 1.2.
    EXPECT_EQ(menge.GetValue(), fall.erwartet);
    EXPECT_EQ(menge.GetEinheit()->GetKid(), fall.nach);
    Y_Menge ziel(fall.nach);
    ziel.SetValue(Y_Menge(fall.wert, fall.von));
    EXPECT_TRUE(ziel == menge);
  }
  Y_Menge umbenannt(7, Stammdaten::Meter);
  // With false the unit is merely exchanged: 7 m becomes 7 mm.
  umbenannt.SetEinheit(YGetEinheitenServer().GetEntry(Stammdaten::Millimeter), false);
  EXPECT_EQ(umbenannt.GetValue(), 7);

  double wert = 3;
  Y_Error error;
  EXPECT_FALSE(Y_EinheitenUmrechner::ConvertDoubleValue(wert, YGetEinheitenServer().GetEntry(Stammdaten::Stueck),
                                                        nullptr, error));
  EXPECT_EQ(error.ErrorItemListe().front().GetKey(), L"ERR_EINHEITEN_NICHT_KOMPATIBEL");
  const IEinheit pauschale, stunde;  // neither has a base
  EXPECT_FALSE(Y_EinheitenUmrechner::AreEinheitenCompatible(&pauschale, &stunde, error));
  // A unit without a base fits itself, but not another unit that has no base either.
  EXPECT_TRUE(Y_EinheitenUmrechner::AreEinheitenCompatible(&stunde, &stunde, error));
  IEinheit leer;  // a record that was never filled in
  leer.SetBasisEinheitKey(YGetEinheitenServer().GetEntry(Stammdaten::Meter)->GetBasisEinheitKey());
  // A denominator of zero or infinity gives no usable factor, so the conversion is refused instead
  // of returning infinity or zero.
  for (const double keins : {0.0, double(INFINITY)}) {
    leer.SetZaehler(1);
    leer.SetNenner(keins);
    EXPECT_FALSE(Y_EinheitenUmrechner::ConvertDoubleValue(wert, &leer,
                                                          YGetEinheitenServer().GetEntry(Stammdaten::Meter), error));
  }
  // A twip is 1/1440 inch: 40 / 25.4 * 1440 is 2267.7, rounded to 2268.
  EXPECT_EQ(Y_GUIUnitConverter::MMToTwips(40), 2268);
}

TEST_F(YMenge, OnlyItsTextIsRounded) {
  EXPECT_EQ(Y_Menge(1.23456, Stammdaten::Meter).ToString(), L"1.235");
  // As a double 1.005 lies just below the half, yet the text has to round it up as on paper.
  EXPECT_EQ(Y_Menge(1.005).ToString(), L"1.01");
  EXPECT_EQ((Y_Menge(1.23456, Stammdaten::Meter) * 3).GetValue(), 1.23456 * 3);

  Y_NumberBaseFormat format;
  format.SetDecimalSeparator(L',');
  format.SetSymbol(L"m");
  YGetFormatServer().RegisterFormat(L"YMENGETEST", format);
  // A copy, so that the changed format name does not reach the unit that the server hands out to
  // others.
  IEinheit laenge = *YGetEinheitenServer().GetEntry(Stammdaten::Meter);
  laenge.SetFormatName(L"YMENGETEST");
  EXPECT_EQ(Y_Menge(1.5, &laenge).ToString(), L"1,50");  // without the unit's name
  // The validator follows the same registered format and so accepts the comma.
  EXPECT_EQ(laenge.CreateValidator()->Validate(L"1,50"), Y_Validator::Acceptable);
}

TEST_F(YMenge, KeepsItsUnitInARecordAndTheNumberAloneInAnArchive) {
  Y_Mass mass;
  mass.SetMenge(Y_Menge(2.5, Stammdaten::Quadratmeter));
  Y_Archive archive;
  mass.StoreToArchive(archive);
  archive.Reset();
  Y_Mass geladen;
  geladen.LoadFromArchive(archive);
  EXPECT_TRUE(geladen.GetMenge() == Y_Menge(2.5, Stammdaten::Quadratmeter));

  IEinheit gebinde;
  gebinde.SetKid(Y_ID(4711));
  gebinde.SetKurzBez(L"Gebinde");
  mass.SetMenge(Y_Menge(2.5, &gebinde));  // nobody knows it
  Y_Archive fremd;
  mass.StoreToArchive(fremd);
  fremd.Reset();
  // Must exist before the load, because it collects what is reported while it lives.
  RecordingErrorHandler errors;
  geladen.LoadFromArchive(fremd);
  EXPECT_FALSE(fremd.IsStopped());  // a document that has it is not lost
  EXPECT_TRUE(errors.Has(L"ERF_ERR_EINHEIT_NOT_FOUND_KEY"));
  Y_ExchangeItemClass item(L"mass");
  EXPECT_TRUE(mass.ToExchangeItem(&item));
  // An archive with an unknown unit loads on and reports it, whereas an exchange item with the
  // same unit fails to be read.
  EXPECT_FALSE(geladen.FromExchangeItem(&item));

  Y_Archive zahl;
  Y_Menge(2.5, Stammdaten::Quadratmeter).StoreToArchive(zahl);
  zahl.Reset();
  // The archive holds 2.5 without its square metres, so the reader's kilogram stays. Nothing is
  // converted or compared, and the reader must know which unit was meant.
  Y_Menge fest(Stammdaten::Kilogramm);
  fest.LoadFromArchive(zahl);
  EXPECT_TRUE(fest == Y_Menge(2.5, Stammdaten::Kilogramm));
}

TEST_F(YMenge, FindsTheUnitOfAnItemByIdThenByShortName) {
  // The id wins even when the short name says something else; the name helps when the id is
  // unknown. If neither is found the read fails and the old unit stays, but the number has already
  // been taken over.
  const struct {
    Y_ID kid;
    Y_LStringW kurzBez;
    bool ok;
    Y_ID erwartet;
  } faelle[] = {{Stammdaten::Meter, L"Kg", true, Stammdaten::Meter},
                {Y_ID(4711), L"Kg", true, Stammdaten::Kilogramm},
                {Y_ID(4711), L"Zoll", false, Stammdaten::Stueck}};
  for (const auto& fall : faelle) {
    Y_ExchangeItemClass item(L"menge");
    item.AddItem(L"wert", 4.25);
    item.AddItem(L"einheitid", fall.kid);
    item.AddItem(L"einheit", fall.kurzBez);
    Y_Menge menge(Stammdaten::Stueck);
    EXPECT_EQ(menge.FromExchangeItem(&item), fall.ok);
    EXPECT_TRUE(menge == Y_Menge(4.25, fall.erwartet));
  }
  Y_ExchangeItemClass item(L"menge");
  EXPECT_TRUE(Y_Menge(3, Stammdaten::Meter).ToExchangeItem(&item));
  // The text in the item has the metre's three places.
  EXPECT_EQ(item.GetItemValue(L"text")->GetStringValue(), L"3.000");
  Y_Menge gelesen;
  EXPECT_TRUE(gelesen.FromExchangeItem(&item));
  EXPECT_TRUE(gelesen == Y_Menge(3, Stammdaten::Meter));
}
}  // namespace
