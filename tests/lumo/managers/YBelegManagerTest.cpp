#include "lumo/managers/YBelegManager.h"

#include "../../../examples/host/Artikel.h"
#include "lumo/checkers/YLumoSettings.h"
#include "lumo/documents/YAngebot.h"
#include "lumo/documents/YAuftrag.h"
#include "lumo/documents/YRechnung.h"
#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/managers/YBelegEinstellung.h"
#include "lumo/managers/YBelegEinstellungen.h"
#include "lumo/managers/YBelegZahlBedManager.h"
#include "lumo/managers/YErfassungsManager.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/status/YPosTabEntryArt.h"
#include "lumo/status/YZahlungsReferenzErmittler.h"
#include "lumo/totalstable/YAbschlagZahlungsEntry.h"
#include "lumo/totalstable/YSumTab.h"
#include "lumo/totalstable/YZahlung.h"
#include "platform/appfw/YUcServer.h"
#include "platform/calc/YStueckListe.h"
#include "platform/trade/YFormatContext.h"
#include "support/TestVorgang.h"

namespace {
class BelegManager : public testing::Test, public TestVorgang {
 protected:
  Y_Angebot& angebot = Neu<Y_Angebot>();
  Y_PosTab* const posTab = angebot.GetPositionsDaten();
};

TEST_F(BelegManager, ACopyBeginsAnewAndKeepsOnlyWhatTheSettingsSay) {
  IPositionEntry& quelle = AddPosition(angebot, 3, 100);
  quelle.SetPosNbr(L"7");
  Folge<Y_Auftrag>(angebot);
  ASSERT_EQ(quelle.GetUebernehmbareStueckZahl(), 0);

  const auto kopie = Y_BelegManager::CreatePositionsKopie(posTab, &quelle);
  const auto mitNummer = Y_BelegManager::CreatePositionsKopie(posTab, &quelle, Y_LumoCopySettings(true));
  const auto duplikat = Y_BelegManager::CreatePositionsDuplikat(posTab, &quelle);
  for (const IPositionEntry* neu : {kopie.get(), mitNummer.get(), duplikat.get()}) {
    ASSERT_TRUE(neu) << GetMeldungen();
    EXPECT_NE(neu->GetKid(), quelle.GetKid());
    EXPECT_EQ(neu->GetUebernehmbareStueckZahl(), 3);
    EXPECT_EQ(neu->GetAuszuweisendenGesamtPreis(Mandant), Betrag(300));
    EXPECT_EQ(neu->GetPosNbr().ToString(), neu == mitNummer.get() ? quelle.GetPosNbr().ToString() : L"");
  }

  IPositionEntry& bedarf = AddPosition(angebot, 1, 10);
  bedarf.SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>());
  EXPECT_FALSE(Y_BelegManager::CreatePositionsKopie(posTab, &bedarf)->IsBedarf());
  EXPECT_TRUE(Y_BelegManager::CreatePositionsDuplikat(posTab, &bedarf)->IsBedarf());
}

TEST_F(BelegManager, ASplitMovesPiecesAndKeepsTheSum) {
  IPositionEntry& quelle = AddPosition(Neu<Y_Auftrag>(), 5, 100);
  Y_Error error;
  auto neu = Y_BelegManager::SplittPosition(quelle.GetPosTab(), &quelle, 3, error);
  ASSERT_TRUE(neu) << GetMeldungen();
  EXPECT_EQ(quelle.GetStueck(), 2);
  EXPECT_EQ(neu->GetStueck(), 3);
  ASSERT_TRUE(quelle.GetPosTab()->AddTail(std::move(neu)));
  EXPECT_EQ(quelle.GetBeleg()->GetBelegNettoSumme(Mandant), Betrag(500));
}

TEST_F(BelegManager, AnAddOnWithoutDataOfItsOwnIsDroppedFromACopyAndTheUserIsTold) {
  const IPositionEntry& fenster = AddKonstruktion(angebot, {.mitRollladen = true});
  EXPECT_TRUE(Y_BelegManager::CreatePositionsDuplikat(posTab, &fenster)->HasExtension());
  EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();

  services.Set(L"inputsvc", L"copy_technik_pos",
               [](const Y_ExchangeItemClass&, Y_ServiceResult&, Y_Error&) { return false; });
  const auto kopie = Y_BelegManager::CreatePositionsDuplikat(posTab, &fenster);
  ASSERT_TRUE(kopie);
  EXPECT_FALSE(kopie->HasExtension());
  EXPECT_TRUE(fenster.HasExtension());
  EXPECT_FALSE(errors.IsEmpty());
}

TEST_F(BelegManager, AConstructionIsCapturedWithWhatTheDocumentPrescribes) {
  Y_ErrorLog log;
  bool cancelled = false;
  Y_ErfassungsManager manager(workSpace.get());
  Y_TechnikModulKey modul;
  ASSERT_TRUE(Y_LumoHelper::GetTechnikKey(workSpace.get(), Technik::Fenster, {}, modul));
  Y_BelegEinstellung* const einstellung = angebot.GetEinstellungsDaten()->GetEinstellung(modul);
  ASSERT_TRUE(einstellung);
  for (const Y_ID artikel : {Y_ID(99), Artikel::Griff}) {
    Y_StcklistenArtikel zubehoer;
    zubehoer.SetIdVKArtikel(artikel);
    einstellung->InsertZubehoer(zubehoer);
  }
  EXPECT_FALSE(manager.CreateKonstruktion(posTab, Technik::Fenster, log, cancelled)->HasZubehoer());
  posTab->SetMode(Y_PosTab::MitBelegZubehoer);
  EXPECT_TRUE(manager.CreateKonstruktion(posTab, Technik::Fenster, log, cancelled)->HasZubehoer());
  EXPECT_EQ(log.GetNbrOfErrors(), 1);  // the unknown article

  einstellung->SetTecKey({});
  EXPECT_FALSE(manager.CreateKonstruktion(posTab, Technik::Fenster, log, cancelled) || cancelled);
  EXPECT_EQ(log.GetNbrOfErrors(), 2);
}

TEST_F(BelegManager, UnknownVatKeysBecomeTheDefault) {
  Y_ID key(99), key2 = Y_KidFactory::GetKidAlleEintraege();
  Y_Error hints;
  ASSERT_TRUE(Y_BelegManager::GetResultingMwstSettings(&angebot.GetMwstSettings(), key, key2, hints));
  EXPECT_EQ(key, Stammdaten::Mwst19);
  EXPECT_EQ(key2, Stammdaten::Mwst19);
  EXPECT_EQ(hints.ErrorItemListe().size(), 1u);

  Y_Prozent prozent(5.0);
  EXPECT_FALSE(Y_BelegManager::GetResultingMwstProzent(&angebot.GetMwstSettings(), Y_ID(99), prozent));
  angebot.GetMwstSettings().SetMwstBerechnungsArt(Y_AtMWSTBerechnungsArt::OhneBerechnung());
  EXPECT_TRUE(Y_BelegManager::GetResultingMwstProzent(&angebot.GetMwstSettings(), Y_ID(99), prozent));
  EXPECT_EQ(prozent.GetValue(), 0);
}

TEST_F(BelegManager, AFixedLineHasATextInEachKnownLanguage) {
  Y_MultiLanguageRTFText text;
  EXPECT_FALSE(Y_BelegManager::GetNettoSummenText(text, L"xx", angebot.GetMandantenIsoSprachCode()));
  EXPECT_TRUE(errors.Has(L"BELEGDRUCKTEXT_NICHT_VERFUEGBAR"));
  EXPECT_EQ(text.GetTexts().size(), 1u);
}

TEST_F(BelegManager, PaymentsForOneDownPaymentAddUp) {
  auto& rechnung = Neu<Y_Rechnung>();
  Y_SumTab& sumTab = *rechnung.GetSummenDaten();
  sumTab.SetMode(Y_SumTab::OhneEntryHooks | Y_SumTab::OhneSummenAktualisierung);
  const auto abschlag = [&](int beleg, const Y_ID& mwst, double netto) {
    auto zeile = std::make_unique<Y_AbschlagZahlungsEntry>(Y_KidFactory::GetNewKid(), &sumTab);
    const auto summen = Y_NettoSummenListe::CreateFromBetrag(mwst, Betrag(netto), {});
    zeile->SetBelegId(Y_ID(beleg));
    zeile->SetMwst(mwst);
    zeile->SetNettoSummen(summen, summen);
    const Y_AbschlagZahlungsEntry* const added = zeile.get();
    sumTab.AddTail(std::move(zeile));
    return added;
  };
  const auto *voll = abschlag(1, Stammdaten::Mwst19, 1000), *ermaessigt = abschlag(1, Stammdaten::Mwst7, 1000),
             *unbezahlt = abschlag(2, Stammdaten::Mwst19, 500);
  Y_ZahlungsEingangsListe eingaenge;
  for (const double betrag : {400.0, 730.0}) {  // half of 2,260
    Y_ZahlungsEingang& eingang = eingaenge.emplace_back();
    eingang.SetBeleg(Y_ID(1));
    eingang.SetBetrag(Betrag(betrag));
    eingang.SetAbzug(Betrag(11.3));
  }
  ASSERT_TRUE(Y_BelegManager::VerrechneZahlungsEingaenge(&sumTab, eingaenge, false)) << GetMeldungen();
  EXPECT_EQ(voll->GetRechnungsBetragBrutto(Gp), Betrag(595));
  EXPECT_EQ(voll->GetRechnungsBetragNetto(Mandant), Betrag(500));
  EXPECT_EQ(voll->GetRechnungsAbzugsBetragBrutto(Mandant), Betrag(11.9));
  EXPECT_EQ(voll->GetOriginalRechnungsBetragBrutto(Mandant), Betrag(1190));
  EXPECT_EQ(ermaessigt->GetRechnungsBetragBrutto(Mandant), Betrag(535));
  EXPECT_EQ(unbezahlt->GetRechnungsBetragBrutto(Mandant), Betrag(0));
}

TEST_F(BelegManager, APaymentReferenceIsRightOrMissing) {
  using Art = Y_AtZahlungsReferenzErmittlung;
  const struct {
    Art art;
    Y_LStringW nummer, referenz;
  } faelle[] = {{Art::Belvo(), L"1234", L"00106620010000012346"}, {Art::Belvo(), L"1234567890", L""},
                {Art::EdiGarrow(), L"1234567890", L"02"},         {Art::EdiGarrow(), L"R1234567", L""},
                {Art::EdiGarrow(), L"99999999999999999999", L""}, {Art::Sarvo(), L"1234567", L""}};
  auto& rechnung = Neu<Y_Rechnung>();
  for (const auto& fall : faelle) {
    rechnung.SetBelegNummer(fall.nummer);
    rechnung.GetZahlungsDaten()->SetZahlungsReferenzErmittlungsArt(fall.art);
    Y_LStringW referenz;
    EXPECT_EQ(Y_BelegZahlBedManager().ErmittleZahlungsReferenz(rechnung.GetZahlungsDaten(), referenz,
                                                               rechnung.GetFormatContext(Gp)),
              !fall.referenz.IsEmpty());
    EXPECT_EQ(referenz, fall.referenz);
  }
  EXPECT_EQ(Y_SarvoZahlungsReferenzErmittler().GetPruefZiffer(L"12345678901234"), 7);
}
}  // namespace
