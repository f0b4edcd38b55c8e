/*
 * Checks what the static list builders offer for a document preset or for a concrete entry, and
 * how presets, master data and module answers reach the entries made from them. A builder fills
 * the list of the fixture, and the test then reads its row count and the texts of its first
 * column. Windows, articles and accessories come from helpers of the test base, so a test states
 * only what differs from the ordinary case. One test goes through the text manager instead and
 * looks at the key of its first error item.
 */
#include "lumo/managers/YPosTabEntryManager.h"

#include "lumo/entries/YFreeArtikelEntry.h"
#include "lumo/entries/YSumPosTabEntry.h"
#include "lumo/entries/YTechnikArtikelEntry.h"
#include "lumo/managers/YBelegEinstellungen.h"
#include "lumo/managers/YKonstruktionsEntryTextManager.h"
#include "lumo/subentries/IFolgeZubehoerEntry.h"
#include "lumo/subentries/YFreeZubehoerEntry.h"
#include "lumo/subentries/YZubehoerEntry.h"
#include "platform/screen/YListItem.h"
#include "platform/trade/YFormatContext.h"
#include "support/TestTechnik.h"

namespace {
using Manager = Y_PosTabEntryManager;

class PosTabEntryManager : public TestTechnik {
 protected:
  // Compares shown texts and not stored values. An empty list gives false, so a check that
  // something is absent means little unless the fill is checked beside it.
  bool Bietet(const auto& wert) const {
    return std::ranges::any_of(liste, [&](const Y_ListItem& item) { return item.GetText(0) == wert.GetT(); });
  }
  // Handed to one builder after another within a test. Counts such as 4 and then 3 hold only
  // because a fill replaces the rows of the one before.
  Y_ListItemList liste;
};

TEST_F(PosTabEntryManager, ThePresetsOfADocumentAreSortedBehindNotPreset) {
  for (const auto fuelle :
       {Manager::GetBelegEinstellungsZubehoerPreisDarstListe, Manager::GetBelegEinstellungsZuschlagPreisDarstListe,
        Manager::GetBelegEinstellungsArtikelPreisBasisListe, Manager::GetBelegEinstellungsKonstruktionsPreisBasisListe,
        Manager::GetBelegEinstellungsZubehoerPreisBasisListe}) {
    ASSERT_TRUE(fuelle(liste));
    // One row for "not preset" and four real choices.
    ASSERT_EQ(liste.Anzahl(), 1 + 4);
    EXPECT_EQ(liste[0].GetText(0), YGetResource()->GetText(L"NICHT_VORBELEGEN"));
    // Starts by comparing row 1 with row 2, since row 0 stands outside the alphabetical order. The
    // comparison is strict, so two rows with the same text fail too.
    for (int i = 2; i < liste.Anzahl(); ++i) EXPECT_LT(liste[i - 1].GetText(0).CompareNoCase(liste[i].GetText(0)), 0);
    EXPECT_FALSE(Bietet(Y_AtArtikelPreisBasis::EKPreis()));
  }
  ASSERT_TRUE(Manager::GetBelegEinstellungsAnbauPreisBasisListe(liste));
  EXPECT_EQ(liste.Anzahl(), 4);  // an add-on always has one
}

TEST_F(PosTabEntryManager, AnEntryIsOfferedOnlyWhatItCanDo) {
  Y_KonstruktionsEntry& fenster = Fenster();
  auto& griff = AddZubehoer<Y_ZubehoerEntry>(fenster, Artikel::CreateDaten(Artikel::Schlossgriff));
  // The fill has to stand to the left of &&, because Bietet reads the list that it leaves behind.
  EXPECT_TRUE(Manager::GetMengenBasisListe(liste, &griff) && Bietet(Y_AtMengenBasis::MengenFormel()));
  EXPECT_TRUE(Manager::GetMengenBasisListe(liste, &fenster) && !Bietet(Y_AtMengenBasis::MengenFormel()));

  // The list of the handle keeps this entry. The same pointer is asked about again after the
  // handle has changed, so the offer has to follow the present state of its parent.
  const IFolgeZubehoerEntry* schraube = griff.GetFolgeZubehoerListe()->pFirst();
  ASSERT_TRUE(Manager::GetFolgeZubPreisDarstListe(liste, schraube));
  EXPECT_EQ(liste.Anzahl(), 4);
  griff.SetPreisDarstellung(Y_AtZubehoerPreisDarst::Verborgen().Get());  // nothing can be offset into a hidden price
  ASSERT_TRUE(Manager::GetFolgeZubPreisDarstListe(liste, schraube));
  EXPECT_EQ(liste.Anzahl(), 3);
}

TEST_F(PosTabEntryManager, ASecondLineFromTheSameMasterDataHasItsTexts) {
  Y_KonstruktionsEntry& fenster = Fenster();
  // Made once for both rounds while the entries are new in each, so the second round finds out
  // whether the first has used up anything in the data.
  const auto artikel = Artikel::CreateDaten(Artikel::Griff), zeichnung = Technik::CreateDaten({}, 1);
  for (int zeile = 0; zeile < 2; ++zeile) {
    Y_ErrorLog log;
    Y_ZubehoerEntry griff(Y_KidFactory::GetNewKid(), &fenster);
    Y_KonstruktionsEntry weiteres(Y_KidFactory::GetNewKid(), fenster.GetPosTab());
    EXPECT_TRUE(griff.SetPosTabEntryData(*artikel, log) && weiteres.SetPosTabEntryData(*zeichnung, log));
    EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();
  }
}

TEST_F(PosTabEntryManager, AFormForAWindowOutsideAnyTableIsRefusedWithTheReason) {
  Y_KonstruktionsEntry fenster(Y_KidFactory::GetNewKid(), nullptr);
  // The copy takes over the content of a real window but no table. Both are asserted, as the
  // refusal below is meant to come from the missing table alone.
  ASSERT_TRUE(fenster.CopyFrom(&Fenster()) && !fenster.GetPosTab());
  IRTFStream text;
  Y_Archive form;
  ASSERT_TRUE(text.SetRTFString(NoError(), L"{\\rtf1 {\\field{\\*\\fldinst MERGEFIELD BREITE}{\\fldrslt}}}") &&
              text.StoreToArchive(form, NoError()));
  form.Reset();
  const Y_FormatContext deutsch = angebot.GetPositionsDaten()->GetFormatContext(Mandant);
  Y_KonstruktionsEntryTextManager manager(&fenster);
  EXPECT_FALSE(manager.Process(form, &deutsch, text));
  // The key is compared and not the text, so the wording may change.
  EXPECT_EQ(manager.GetError().ErrorItemListe().front().GetKey(), L"ERF_HINT_BELGEINST_POS_MISSING");
}

TEST_F(PosTabEntryManager, EveryPositionOfAnArticleAndItsAccessoriesBeginWithThePresetPriceBasis) {
  const auto basis = Y_AtArtikelPreisBasis::Kalkulation();
  Y_BelegEinstellung& artikel =
      *angebot.GetEinstellungsDaten()->GetEinstellung(Y_BelegEinstellungen::GetTechnikKeyForArtikel());
  // Both presets have to be set before the first entry is made, since entries take the basis over
  // when they are filled.
  artikel.SetPosPreisBasis(basis.Get());
  artikel.SetZubPreisBasis(basis.Get());
  // Owns the position during the checks and drops it with its accessories at the end, so the three
  // kinds do not meet in the table.
  const auto pruefe = [&](std::unique_ptr<IPositionEntry> position) {
    EXPECT_EQ(position->GetPreisBasis(), basis) << position->ClassName().ToUtf8();
    EXPECT_EQ(AddZubehoer<Y_ZubehoerEntry>(*position, Artikel::CreateDaten(Artikel::Griff)).GetPreisBasis(), basis);
    auto vorlage = Artikel::CreateDaten(Artikel::Schlossgriff);
    vorlage->SetItem(L"vorlage", true);
    const auto& freies = AddZubehoer<Y_FreeZubehoerEntry>(*position, std::move(vorlage));
    EXPECT_EQ(freies.GetPreisBasis(), basis);
    EXPECT_EQ(freies.GetFolgeZubehoerListe()->pFirst()->GetPreisBasis(), basis);
  };
  pruefe(Fuelle<Y_ArtikelEntry>(posTab, Artikel::CreateDaten(Artikel::Griff)));
  pruefe(Fuelle<Y_FreeArtikelEntry>(posTab, Artikel::CreateDaten(Artikel::Sonderteil)));
  pruefe(Fuelle<Y_SumPosTabEntry>(posTab, Artikel::CreateDaten(Artikel::Abdichtung)));
}

TEST_F(PosTabEntryManager, WhatTheModuleSaysOfAnArticleWinsOverItsMasterData) {
  // Builds a new answer on each call, so that the weight can be taken out of one further down
  // without touching another.
  const auto antwort = [] {
    auto daten = TechnikArtikel(60);
    daten->SetItem(L"kurzbez", L"Motor");
    daten->SetItem(L"gewicht", 2.5);
    daten->SetItem(L"vk_artikelnummer", L"FREMD");  // not the module's business
    daten->AddNew<Y_ExchangeItemSequence>(L"mk_summenliste");
    return daten;
  };
  auto daten = TechnikArtikel(40);
  // The old item goes first, so that the one added next is the only one under this name.
  daten->ExtractItemAlive(L"technikauswertart");
  Y_TechnikAuswertArt::Preisfindung().ToExchangeItem(
      &daten->AddNew<Y_ExchangeItemClass>(L"technikauswertart"));  // and it would have to find a price
  Y_Error error;
  ASSERT_TRUE(Manager::MergeTechnikArtikelServiceData(daten.get(), antwort().get(), error));
  const auto artikel = Fuelle<Y_TechnikArtikelEntry>(posTab, std::move(daten));
  // The number is still that of the master data, although the answer says FREMD. Weight 2.5 and
  // price 60 instead of 40 come from the answer.
  EXPECT_EQ(artikel->GetArtikelNr(), L"GRIFF");
  EXPECT_EQ(artikel->GetGewicht().GetValue(), 2.5);
  EXPECT_EQ(EkPreis(*artikel), 60);

  // A missing weight does not count as zero or as "leave it as it is": the merge fails and says
  // why.
  const auto ohneGewicht = antwort();
  ohneGewicht->ExtractItemAlive(L"gewicht");
  EXPECT_FALSE(Manager::MergeTechnikArtikelServiceData(TechnikArtikel().get(), ohneGewicht.get(), error));
  EXPECT_FALSE(error.IsEmpty());
}
}  // namespace
