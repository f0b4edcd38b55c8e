/*
 * Checks that foreign table rows become imported entries that are priced like lines of their own
 * and can be turned into the real entries later. Each case builds a row, spoils one item of it
 * where needed, has it read, and then compares the return value, the error log or the resulting
 * entry. A refusal needs a reason in the log, while a lesser loss is logged and the row is
 * accepted all the same.
 */
#include "EntryFixture.h"
#include "lumo/entries/YFreePositionEntry.h"
#include "lumo/import/YImportedPosExtensionEntry.h"
#include "lumo/import/YImportedPositionEntry.h"
#include "lumo/import/YImportedSubPositionEntry.h"
#include "lumo/status/YPositionsStatus.h"

namespace {
using Imported = EntryFixture;

TEST_F(Imported, BecomeTheEntriesThatTheyStandFor) {
  // One class name is in lower case and still yields an article, so the lookup does not depend on
  // case here.
  Item zeile = CreateFremdeZeile(L"y_artikelentry"), zubehoerZeile = CreateFremdeZeile(L"Y_ZubehoerEntry");
  zeile.AddNew<Y_ExchangeItemSequence>(L"pos_baunr_list").AddItem(L"nr", Y_LStringW(L"EG-1"));
  auto& position = Add(Fill<Y_ImportedPositionEntry>(posTab, zeile));
  position.SetMwst(Stammdaten::Mwst19);
  const auto zubehoer = Fill<Y_ImportedSubPositionEntry>(&position, zubehoerZeile);
  EXPECT_EQ(Summe(), 80);
  EXPECT_FALSE(position.IsLieferbar());

  const auto artikel = position.CreateOriginalEntry();
  ASSERT_TRUE(IsKindOf<Y_ArtikelEntry>(artikel.get()));
  EXPECT_EQ(artikel->GetArtikelNr(), L"FREMD");
  EXPECT_EQ(artikel->GetPosState()->GetBaunummernAsString(L","), L"EG-1");
  EXPECT_EQ(artikel->GetAuszuweisendenGesamtPreis(Mandant), Betrag(80));
  EXPECT_TRUE(artikel->IsMontageArtikel());
  // The article has to be converted first: the accessory gets that new article as its owner, not
  // the imported position.
  const auto teil = zubehoer->CreateOriginalEntry(artikel.get());
  ASSERT_TRUE(IsKindOf<Y_ZubehoerEntry>(teil.get()));
  EXPECT_EQ(teil->GetOwner(), artikel.get());
  EXPECT_EQ(Preis(*teil), 40);
  const auto frei = Make<Y_FreePositionEntry>(posTab);
  ASSERT_TRUE(frei->CopyFromImportedPosTabEntry(&position));
  EXPECT_EQ(frei->GetAuszuweisendenGesamtPreis(Mandant), Betrag(80));
  EXPECT_EQ(GetMeldungen(), "");
}

TEST_F(Imported, NeverFailWithoutAReason) {
  // One item of a good row is changed per case. The class decides what that means: without its
  // number an article is refused and a text is accepted.
  const struct {
    Y_LStringW className, key;
    std::optional<Y_LStringW> value;  // none: it is missing
    Y_LStringW message;               // empty: it is accepted
  } cases[] = {
      {L"Y_ArtikelEntry", L"nr", {}, L"YAPPFW_ERR_MISSING_XVALUE"},
      {L"Y_TextEntry", L"nr", {}, {}},
      {L"Y_ArtikelEntry", L"pos", L"123456789012345678901234", L"ERF_ERR_POSNUMMER_PARSE"},
      {L"Y_ArtikelEntry", L"stk", L"2000000000", L"LUMO_ERR_KEINE_STUECKZAHL"},
      {L"Y_ArtikelEntry", L"montageart", {}, L"YAPPFW_ERR_MISSING_XVALUE"},
      {L"Y_ZwSumEntry", L"menge", {}, L"ERF_ERR_ARTIKELMENGE_INIT_FAILED"},
      {L"Y_ArtikelEntry", L"menge", L"100000000000000000000", L"ERF_ERR_ARTIKELMENGE_INIT_FAILED"},  // it was free
      {L"Y_ArtikelEntry", L"preismodus", L"GESCHENKT", L"ERF_ERR_ARTIKELPREIS_INIT_FAILED"},
      {L"Y_ZwSumEntry", L"preismodus", L"GESCHENKT", {}},
  };
  for (const auto& c : cases) {
    Item zeile = CreateFremdeZeile(c.className);
    if (c.value) zeile.SetItem(c.key, *c.value);
    else zeile.ExtractItemAlive(c.key);
    // Each case has a log of its own, else the reason of an earlier one would answer for this one.
    Y_ErrorLog log;
    EXPECT_EQ(Make<Y_ImportedPositionEntry>(posTab)->SetPosTabEntryData(zeile, log), c.message.IsEmpty())
        << c.key.ToUtf8();
    EXPECT_TRUE(c.message.IsEmpty() ? log.IsEmpty() : Has(log, c.message)) << c.key.ToUtf8() << Text(log);
  }
}

TEST_F(Imported, ComeWithoutANoteThatCannotBeReadAndSaySo) {
  Item zeile = CreateFremdeZeile(L"Y_ArtikelEntry");
  const Y_ArchiveRef ohneFormat = std::make_unique<Y_Archive>();
  // Eight bytes are the bare letters without any format. The entry is accepted all the same, and
  // the log tells of the note.
  ohneFormat->StoreBytes("Vorsicht", 8);
  zeile.AddItem(L"hinweis", X_Blob(ohneFormat));
  Y_ErrorLog log;
  EXPECT_TRUE(Make<Y_ImportedPositionEntry>(posTab)->SetPosTabEntryData(zeile, log));
  EXPECT_TRUE(Has(log, L"YAPPFW_ERR_NO_RICH_TEXT")) << Text(log);
}

TEST_F(Imported, StayVisibleWithTheirLatestErrors) {
  Y_ArtikelEntry& position = AddArtikel(Artikel::Griff);
  Item zeile = CreateFremdeZeile(L"Y_ZuschlagFaktorEntry");
  const auto zuschlag = Fill<Y_ImportedPosExtensionEntry>(&position, zeile);
  // The second error replaces the first although the method is called Add: one item is left, and
  // it says neu.
  for (const Y_LStringW& text : Y_String_Array{L"alt", L"neu"}) {
    Y_Error error;
    error.AddTailError(text);
    zuschlag->AddImportFehler(error);
  }
  EXPECT_EQ(zuschlag->GetImportFehler().GetItems().size(), 1u);
  EXPECT_EQ(zuschlag->GetCauseInValid().GetItems().back().message.ErrorString(), L"neu");
  EXPECT_EQ(zuschlag->GetRang(), 1);

  // The entry is listed in both modes, but column 32 is true among the attachments alone.
  for (const bool shown : {false, true}) {
    posTab->SetModes(shown ? Y_PosTab::ShowAnbauten : Y_PosTab::ShowZuschlagFaktoren);
    Y_ViewContainerSequenz rows;
    ASSERT_TRUE(zuschlag->ToViewContainer(rows) && rows.Anzahl() == 1);
    EXPECT_EQ(rows.pElement(0)->ValueAt<bool>(32), shown);
  }
}
}  // namespace
