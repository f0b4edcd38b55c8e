/*
 * Runs one set of tests against three kinds of entry that carry technique data, and checks what an
 * article keeps or takes over when it is copied, stored, updated or evaluated anew. The typed
 * fixture builds a window, a handle on it and the entry under test, which is filled from article
 * data. Tests then alter one field of such data, pass it to an update method and compare prices,
 * material list, key and text with those noted before. The plain tests at the end follow a
 * position through drawing, quantity, billing and its making from an attachment.
 */
#include "lumo/documents/YAuftrag.h"
#include "lumo/documents/YRechnung.h"
#include "lumo/entries/YTechnikArtikelEntry.h"
#include "lumo/evaluation/YPosTabAuswertungsAktualisierer.h"
#include "lumo/measures/YPosTabEntryMenge.h"
#include "lumo/production/YTechnikStueckListEntry.h"
#include "lumo/settlement/YPosTabEntryVglKalkPreis.h"
#include "lumo/status/YPositionsStatus.h"
#include "lumo/subentries/YTechnikZubehoerEntry.h"
#include "lumo/transfer/YTransferDatenBasis.h"
#include "platform/trade/YAtPresence.h"
#include "support/TestTechnik.h"

namespace {
// The data are the same for each kind and only the owner differs, so a test that fails for one
// kind points to that kind and not to its input.
template <class Entry>
class TechnikArtikelKinds : public TestTechnik {
 protected:
  // With if constexpr the branches not taken are discarded, so auto* can deduce a different
  // pointer type for each kind. With a plain if the return types would conflict.
  auto* Owner() {
    if constexpr (std::derived_from<Entry, IPositionEntry>) return posTab;
    else if constexpr (std::derived_from<Entry, IZubehoerEntry>) return &fenster;
    else return &griff;
  }
  // The order of these three members matters: Owner() hands out the address of the window or the
  // handle while entry is being initialised, so both must be bound before it.
  Y_KonstruktionsEntry& fenster = Fenster();
  Y_ZubehoerEntry& griff = AddZubehoer<Y_ZubehoerEntry>(fenster, Artikel::CreateDaten(Artikel::Griff));
  const std::unique_ptr<Entry> entry = Fuelle<Entry>(Owner(), TechnikArtikel());
};
using Kinds = testing::Types<Y_TechnikArtikelEntry, Y_TechnikZubehoerEntry, Y_TechnikStueckListEntry>;
TYPED_TEST_SUITE(TechnikArtikelKinds, Kinds);

TYPED_TEST(TechnikArtikelKinds, KeepTheirTechniqueInCopyArchiveAndExchangeItem) {
  const TypeParam& entry = *this->entry;
  // Two empty entries under the same owner, one to be filled from the archive and one from the
  // exchange item, so that each route is judged on its own.
  TypeParam geladen(this->Owner()), gelesen(this->Owner());
  Y_Archive archive;
  entry.StoreToArchive(archive);
  Y_Archive quelle(archive);
  geladen.LoadFromArchive(quelle);
  Y_ExchangeItemClass item(L"entry");
  ASSERT_TRUE(entry.ToExchangeItem(&item) && gelesen.FromExchangeItem(&item)) << this->Protokoll();
  const auto kopie = entry.CreateCopy(nullptr);
  for (const TypeParam* gleich : {&geladen, &gelesen, dynamic_cast<TypeParam*>(kopie.get())}) {
    EXPECT_EQ(gleich->GetTecEntryDesc(), L"Antrieb links");
    EXPECT_EQ(gleich->GetTechnicKey(), entry.GetTechnicKey());
    EXPECT_EQ(X_Blob(gleich->GetTechnikdaten()), X_Blob(entry.GetTechnikdaten()));
    // The expected key joins the article's text with the key of its first material, which is read
    // from the original entry, so a lost material list would show here too.
    EXPECT_EQ(gleich->GetObjKalkKey(1),
              Y_ObjKalkKey(L"GRIFF", entry.GetMaterialListe().pFirst()->GetObjKalkKey(1).GetKey()));
    EXPECT_EQ(this->Preis(*gleich), this->Preis(entry));
  }

  // The same item was read without complaint above, so the refusal can only come from the one
  // field taken out.
  item.ExtractItemAlive(L"technikauswertart");
  EXPECT_FALSE(gelesen.FromExchangeItem(&item));
  EXPECT_TRUE(this->errors.Has(L"YAPPFW_ERR_MISSING_XITEM"));
}

TYPED_TEST(TechnikArtikelKinds, TheFlagsOfAnUpdateSayWhatBecomesOfPriceAndText) {
  TypeParam& entry = *this->entry;
  // Both flags have three states: empty, false and true. Each call below uses another purchase
  // price, so it shows which values the update let through.
  const auto update = [&](X_Bool preise, X_Bool texte, double ekPreis) {
    return entry.UpdateKonstruktionsDaten(preise, texte, {}, TechnikArtikel(ekPreis).get(), this->log);
  };
  const double preis = this->Preis(entry), einkauf = this->EkPreis(entry);
  // Empty flags: the material list takes the 50.00, but the purchase price of the entry stays as
  // it was.
  ASSERT_TRUE(update({}, {}, 50)) << this->Protokoll();
  EXPECT_EQ(this->EkPreis(entry), einkauf);
  EXPECT_EQ(entry.GetMaterialListe().pFirst()->GetPreis(), this->Betrag(50));

  // False lets the purchase price through but holds the selling price, and the text then counts as
  // entered by hand.
  ASSERT_TRUE(update(false, false, 60));
  EXPECT_GT(this->EkPreis(entry), einkauf);
  EXPECT_EQ(this->Preis(entry), preis);
  EXPECT_TRUE(entry.GetTextBasis().IstHandeingabe());

  // True renews both, so the selling price follows the 90.00 and the text is no longer a manual
  // one.
  ASSERT_TRUE(update(true, true, 90));
  const double neuer = this->Preis(entry);
  EXPECT_GT(neuer, preis);
  EXPECT_FALSE(entry.GetTextBasis().IstHandeingabe());

  for (const Y_LStringW& key : Y_String_Array{L"vk_presence", L"inputsvc_presence"}) {  // the article, or its type
    const auto entfallen = TechnikArtikel(120);
    entfallen->SetItem(key, Y_AtPresence::Deleted().Get());
    EXPECT_FALSE(entry.UpdateAuswertungsDaten(entfallen.get(), this->log));
  }
  const auto ohneMaterial = TechnikArtikel();
  ohneMaterial->ExtractItemAlive(L"materialliste");  // which it announces
  EXPECT_FALSE(entry.UpdateAuswertungsDaten(ohneMaterial.get(), this->log));
  // Three updates were refused, two of them offering 120.00, and none may leave part of its price
  // behind.
  EXPECT_EQ(this->Preis(entry), neuer);
}

TYPED_TEST(TechnikArtikelKinds, AnAssignmentUpdateTakesTheNewModuleAndLeavesItsData) {
  TypeParam& entry = *this->entry;
  const Y_TechnikModulKey modul(L"anderes", L"sektion", L"klasse");
  // 99.00 differs from the 40.00 that the entry was filled with, so a price taken by mistake would
  // be noticed.
  const auto daten = TechnikArtikel(99);
  // The old key is taken out before the new one is added, so that the item holds a single module
  // key.
  daten->ExtractItemAlive(L"technikmodulkey");
  modul.ToExchangeItem(&daten->template AddNew<Y_ExchangeItemClass>(L"technikmodulkey"));
  ASSERT_TRUE(entry.UpdateZuordnungsDaten(daten.get(), {}, {}, this->log)) << this->Protokoll();
  EXPECT_EQ(entry.GetTechnicKey(), modul);
  EXPECT_EQ(entry.GetMaterialListe().pFirst()->GetPreis(), this->Betrag(40));
  EXPECT_EQ(entry.GetArtikelPreis().GetAuswerteBasis()->GetUrEkPreis(), this->Betrag(40));
}

TYPED_TEST(TechnikArtikelKinds, ANewEvaluationTakesTheModulesPriceAndTheyCanGoBackToCalculation) {
  TypeParam& entry = *this->entry;
  // The comparison price comes from the material and not from the evaluation, so it has to stay at
  // 40.00 while the selling price changes.
  const auto vergleich = [&] {
    return entry.CreateVglKalkPreisBearbeiter(this->Mandant, 0)->GetMaterialPreis().GetValue();
  };
  const double kalkuliert = this->Preis(entry);
  const auto daten = TechnikArtikel();
  daten->ExtractItemAlive(L"technikauswertart");
  Y_TechnikAuswertArt::Preisfindung().ToExchangeItem(
      &daten->template AddNew<Y_ExchangeItemClass>(L"technikauswertart"));
  const auto modul = Technik::CreateDaten({.mitRollladen = true});  // its shutter costs 100.00
  // Moves the price fields of the first attachment of a window into the article's data, which
  // turns 100.00 into the module's own price for the article.
  for (const Y_LStringW& key :
       Y_String_Array{L"inputsvc_presence", L"preisbasis", L"l_preis", L"ek_preis", L"vk_preis", L"fixkostensatz",
                      L"varkostensatz", L"gewinnsatz", L"sk_rech", L"preisreport"})
    daten->SetItem(modul->GetItemSequence(L"anbauten")->GetItemClassByIdx(0)->ExtractItemAlive(key));
  ASSERT_TRUE(entry.UpdateAuswertungsDaten(daten.get(), this->log)) << this->Protokoll();
  EXPECT_EQ(this->Preis(entry), 100);
  EXPECT_EQ(vergleich(), this->Betrag(40));

  // The way back needs no new data: the entry still has what it was calculated from and arrives at
  // the price noted at the start.
  ASSERT_TRUE(entry.ChangeAuswertungToKalkulation()) << this->Protokoll();
  EXPECT_EQ(this->Preis(entry), kalkuliert);
  EXPECT_EQ(vergleich(), this->Betrag(40));
}

TYPED_TEST(TechnikArtikelKinds, WhatAWebShopSoldAtOnePriceIsRenewedByTheMaterialsThatItHasHere) {
  auto verkauft = TechnikArtikel();
  verkauft->ExtractItemAlive(L"technikauswertart");
  Y_TechnikAuswertArt::PreisAusEinzelPreisAuswertung().ToExchangeItem(
      &verkauft->template AddNew<Y_ExchangeItemClass>(L"technikauswertart"));
  for (const Y_LStringW& key : Y_String_Array{L"ekpreis", L"vkpreis", L"lpreis"})
    verkauft->SetItem(key, X_Currency(this->Betrag(35)));
  verkauft->SetItem(L"preisbasis", Y_AtArtikelPreisBasis::VKPreis().Get());
  // This local entry hides the member of the same name. The member, filled with the usual data, is
  // reached as this->entry and gives the price to compare with at the end.
  const auto entry = this->template Fuelle<TypeParam>(this->Owner(), std::move(verkauft));

  const Y_MultiState webShop(Y_TransferDatenBasis::ModeWebShop);
  // In web shop mode the assignment leaves the sold price of 35.00 alone. Only the evaluation
  // update after it goes over to the price of the materials.
  ASSERT_TRUE(entry->UpdateZuordnungsDaten(TechnikArtikel().get(), webShop, {}, this->log)) << this->Protokoll();
  EXPECT_EQ(this->Preis(*entry), 35);
  ASSERT_TRUE(entry->UpdateAuswertungsDaten(TechnikArtikel().get(), this->log)) << this->Protokoll();
  EXPECT_EQ(this->Preis(*entry), this->Preis(*this->entry));
}

using TechnikArtikelPosition = TestTechnik;
TEST_F(TechnikArtikelPosition, IsDrawnAnewAndBilledAtItsNewPrice) {
  auto neu = Fuelle<Y_TechnikArtikelEntry>(posTab, Technik::CreateArtikelDaten(1000, 1000));
  // The reference is taken before the pointer is moved into the table and stays usable because the
  // entry itself does not move.
  Y_TechnikArtikelEntry& rollladen = *neu;
  ASSERT_TRUE(posTab->AddTail(std::move(neu)));
  EXPECT_EQ(Preis(rollladen), 100);
  Y_PosTabAuswertungsAktualisierer technik(0, nullptr);
  ASSERT_TRUE(technik.DoWork(&rollladen, Technik::CreateArtikelTechnik(1500, 1200), log)) << Protokoll();
  EXPECT_EQ(rollladen.GetVermassungsDescription(), L"Breite/Höhe: 1500/1200");
  IRTFStream text;
  ASSERT_TRUE(rollladen.GetLangText(text, Mandant));
  EXPECT_EQ(text.GetText(L"|"), L"Vorbaurollladen|Maße: 1500 x 1200 mm");
  // 1500 x 1200 has 1.8 times the area of 1000 x 1000, so 100.00 becomes 180.00, and this must
  // survive the order and the invoice made from it.
  EXPECT_EQ(Folge<Y_Rechnung>(Folge<Y_Auftrag>(angebot)).GetBelegNettoSumme(Mandant), Betrag(180));
}

TEST_F(TechnikArtikelPosition, OfTwoUnitsIsCalculatedByWhatBothAreBoughtFor) {
  auto neu = Fuelle<Y_TechnikArtikelEntry>(posTab, Technik::CreateArtikelDaten(1000, 1000));
  Y_TechnikArtikelEntry& rollladen = *neu;
  ASSERT_TRUE(posTab->AddTail(std::move(neu)));
  // The quantity is set before the change to calculation, so that the calculation already finds
  // two units.
  rollladen.CreatePositionsMengenBearbeiter(true)->SetGesamtMenge(2);
  ASSERT_TRUE(rollladen.ChangeAuswertungToKalkulation()) << Protokoll();
  EXPECT_EQ(EkPreis(rollladen), 100);
}

TEST_F(TechnikArtikelPosition, IsMadeOfAnAttachmentWithItsRecordInTheModule) {
  auto& fenster = Fenster({.mitRollladen = true});
  Y_AnbauEntry* rollladen = fenster.GetAnbauten().at(0);
  // The window and its attachment get different VAT keys, so it can be seen from which of them the
  // article takes its own.
  fenster.SetMwst(Stammdaten::Mwst7);
  rollladen->SetMwst(Stammdaten::Mwst19);
  rollladen->SetPreisDarstellung(Y_AtZubehoerPreisDarst::Verrechnet().Get());
  rollladen->SetStueck(2);
  Y_TechnikArtikelEntry artikel(Y_KidFactory::GetNewKid(), posTab);
  ASSERT_TRUE(artikel.CopyFromAnbauEntry(rollladen));
  EXPECT_EQ(artikel.GetPosState()->GetStueckZahl(), 2) << "both can be delivered";
  EXPECT_EQ(artikel.GetArtikelNr(), L"ROLL");
  EXPECT_EQ(artikel.GetIdMwstKey(), Stammdaten::Mwst19) << "its own, though it was offset into the window";
  EXPECT_EQ(Preis(artikel), 100);
  EXPECT_TRUE(artikel.IsServiceBased());

  Y_ExchangeItemClass antwort(L"service_data");
  antwort.AddItem(L"technikposstatus", L"keiner");
  Y_Error error;
  EXPECT_FALSE(artikel.UpdateServiceStateDaten(&antwort, error.MitSammelModus()));

  // This refers to the values inside the attachment, so the changes take effect there. The second
  // copy goes into the same article and must replace the technique data of the first with those of
  // the window.
  Y_TechnikWerte& eigene = rollladen->GetTechnikWerte();
  eigene.m_technikStatus.SetServiceBased(false);
  eigene.m_technikdaten = Y_TechnikTeil::LeereDaten();
  ASSERT_TRUE(artikel.CopyFromAnbauEntry(rollladen));
  EXPECT_EQ(X_Blob(artikel.GetTechnikdaten()), X_Blob(fenster.GetTechnikdaten())) << "it has none of its own";
}
}  // namespace
