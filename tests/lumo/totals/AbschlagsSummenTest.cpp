// The totals of a down payment, and the line that deducts it in the next one.
#include "lumo/checkers/YMwstSettings.h"
#include "lumo/totalstable/YSumTabZeilenArten.h"
#include "lumo/totalstable/YZahlung.h"
#include "platform/trade/IMandant.h"
#include "platform/trade/YStammdaten.h"
#include "support/LockedTable.h"
#include "support/TestUebernahme.h"

namespace {
// Each test starts from one order with a position: auftrag is created along with the fixture, so
// it already exists when SetUp adds to it.
class AbschlagsSummen : public TestUebernahme {
 protected:
  using TestUebernahme::TestUebernahme;
  void SetUp() override { AddPosition(auftrag, 4, 250); }
  // The key goes into the RTF unescaped, so a backslash in it must arrive doubled: "\\\\DATUM" in
  // the source is \\DATUM in the RTF, which reads as one backslash.
  static Y_LStringW Marke(const Y_LStringW& key) {
    return L"{\\field{\\*\\fldinst MERGEFIELD " + key + L"}{\\fldrslt}}";
  }
  // Fills in German only; a test that needs another language adds it to the result with SetText.
  Y_MultiLanguageRTFText Schema(const Y_LStringW& rtf) const {
    IRTFStream text;
    Y_MultiLanguageRTFText schema;
    Verlange(text.SetRTFString(NoError(), L"{\\rtf1 " + rtf + L"}") && schema.SetText(L"de", text, NoError()),
             "a text");
    return schema;
  }
  Y_Auftrag& auftrag = Neu<Y_Auftrag>();
};

TEST_F(AbschlagsSummen, NewVatSettingsReachWhatItBills) {
  Y_AbschlagsZahlung& abschlag = NeuerAbschlag(auftrag);
  Fordere(abschlag, Stammdaten::Mwst19, 100);
  // Taken once and read after both changes, so the settings must update this entry in place; a
  // replaced entry would leave the pointer dangling.
  const IAbzTabEntry* zeile =
      abschlag.GetAbschlagsZahlungsDaten()->pFind(&IAbzTabEntry::IsNeueAbzTeilSummenEntry, true);
  // 100.00 is net: without tax the gross stays 100.00, with 19 % it is 119.00. Every amount
  // differs between the passes, so one that is not recalculated fails.
  for (const auto& [art, brutto] :
       {std::pair(Y_AtMWSTBerechnungsArt::OhneBerechnung(), 100.0), {Y_AtMWSTBerechnungsArt::ViaMandant(), 119.0}}) {
    Y_MwstSettings settings = abschlag.GetMwstSettings();
    settings.SetMwstBerechnungsArt(art);
    ASSERT_TRUE(abschlag.ChangeMwstSettingsTo(settings, nullptr)) << GetMeldungen();
    EXPECT_EQ(zeile->GetBruttoBetrag(Gp), Betrag(brutto));
    EXPECT_EQ(zeile->GetSkontofaehigenBruttoBetrag(Mandant), Betrag(brutto));
    Y_ListPos pos;
    EXPECT_EQ(Y_AbzTab::Of(abschlag)->FindAbzZuZahlendeSummeEntry(pos)->GetBruttoBetrag(Gp), Betrag(brutto));
    EXPECT_EQ(abschlag.GetBelegSumme(Mandant), Betrag(brutto));
    EXPECT_EQ(abschlag.GetZahlungsDaten()->GetZuZahlenderBetrag(Mandant), Betrag(brutto));
  }
}

TEST_F(AbschlagsSummen, TheTextOfTheDeductionNamesItsInvoiceAndFollowsTheDateOfPayment) {
  // This is a copy; the new text counts only once Save has succeeded, which is why that comes
  // before the invoices are made.
  IMandant mandant = *YGetMandantenServer().GetMandant();
  mandant.SetTextAbschlagsZahlung(
      Schema(Marke(L"BELEG_NUMMER") + L", bezahlt " + Marke(L"BELEG_ZAHLUNGSEINGANGSDATUM\\\\DATUM")));
  ASSERT_TRUE(YGetMandantenServer().Save(mandant, NoError()));

  Fordere(NeuerAbschlag(auftrag), Stammdaten::Mwst19, 100);
  // The second down payment deducts the first, and its totals hold the line under test.
  Y_SumTab& summen = *NeuerAbschlag(auftrag).GetSummenDaten();
  Y_AbschlagZahlungsEntry& zeile =
      *summen.pFind(&ISumTabEntry::IsAbschlagZahlungsEntry, true)->GetAbschlagZahlungsEntry();
  zeile.SetZEDatum(Y_Date(2025, 5, 2));
  // Has the fields in the text filled again, now with the date just set on the line.
  summen.SetDirty(ISumTabEntry::CauseTextMarken);
  IRTFStream text;
  ASSERT_TRUE(zeile.GetLangText(text, Gp));
  EXPECT_EQ(text.GetText(L"|"), L"B-2, bezahlt 02.05.2025");

  // The text is marked for refilling again before one is typed in, and the typed one must still
  // win over the template.
  summen.SetDirty(ISumTabEntry::CauseTextMarken);
  text.SetText(L"Anzahlung vom Mai");
  ASSERT_TRUE(zeile.SetDruckTxt(Gp, text, NoError()) && zeile.GetLangText(text, Gp));
  EXPECT_EQ(text.GetText(L"|"), L"Anzahlung vom Mai");
}

struct AbschlagAusDemAusland : AbschlagsSummen {
  AbschlagAusDemAusland() : AbschlagsSummen(Ausland) {}
};

// The German template has no date field and the English one has, so a check of the German text
// alone would miss that the date matters.
TEST_F(AbschlagAusDemAusland, TheDateOfPaymentReachesATextThatOnlyThePartnerReads) {
  IMandant mandant = *YGetMandantenServer().GetMandant();
  Y_MultiLanguageRTFText schema = Schema(L"Anzahlung");
  IRTFStream text;
  ASSERT_TRUE(text.SetRTFString(NoError(), L"{\\rtf1 paid " + Marke(L"BELEG_ZAHLUNGSEINGANGSDATUM\\\\DATUM") + L"}"));
  ASSERT_TRUE(schema.SetText(L"en", text, NoError()));
  mandant.SetTextAbschlagsZahlung(schema);
  ASSERT_TRUE(YGetMandantenServer().Save(mandant, NoError()));

  Fordere(NeuerAbschlag(auftrag), Stammdaten::Mwst19, 100);
  Y_SumTab& summen = *NeuerAbschlag(auftrag).GetSummenDaten();
  Y_AbschlagZahlungsEntry& zeile =
      *summen.pFind(&ISumTabEntry::IsAbschlagZahlungsEntry, true)->GetAbschlagZahlungsEntry();
  // Produces the text once without a date, so that the later read has to replace it and not merely
  // fill it for the first time.
  ASSERT_TRUE(zeile.GetLangText(text, Gp));
  zeile.SetZEDatum(Y_Date(2025, 5, 2));
  summen.SetDirty(ISumTabEntry::CauseTextMarken);
  ASSERT_TRUE(zeile.GetLangText(text, Gp));
  EXPECT_NE(text.GetText(L"|").ToUtf8().find("2025"), std::string::npos) << text.GetText(L"|").ToUtf8();
}

TEST_F(AbschlagsSummen, APartialInvoiceIsDeductedUnderTheCompanysTextAlsoWhileItCannotBeRead) {
  auto& erste = Neu<Y_TeilRechnung>(&auftrag);
  Nimm(erste, Pos(auftrag), 1);
  auto& zweite = Neu<Y_TeilRechnung>(&auftrag);
  SetzeFort(zweite);
  IMandant mandant = *YGetMandantenServer().GetMandant();
  mandant.SetTextTeilRechnung(Schema(L"Teilrechnung " + Marke(L"BELEG_NUMMER")));
  ASSERT_TRUE(YGetMandantenServer().Save(mandant, NoError()));

  // The passes reach the invoice through this handle and look up the line anew, because
  // SpeichereUndLade runs between them.
  const auto rechnung = Merke(zweite);
  // The unlocked pass comes first and fills the text that the locked pass must still show,
  // although its refresh reports failure.
  for (const bool gesperrt : {false, true}) {
    std::optional<LockedTable> belege;
    if (gesperrt) belege.emplace("VKVORGANGBELEG");
    Y_ListPos pos;
    Y_TeilRechnungsEntry& zeile = *rechnung->GetSummenDaten()->FindLastTeilRechnungsEntry(pos);
    EXPECT_EQ(zeile.AktualisiereLangText(), !gesperrt) << GetMeldungen();
    IRTFStream text;
    ASSERT_TRUE(zeile.GetLangText(text, Gp));
    EXPECT_EQ(text.GetText(L"|"), L"Teilrechnung B-2");
    // Gives up the lock before saving and loading; in the first pass there is none and this does
    // nothing.
    belege.reset();
    SpeichereUndLade();
    // Asks for the totals while nothing is locked, since the next pass takes its lock before its
    // own call.
    rechnung->GetSummenDaten();
  }
}
}  // namespace
