#include "lumo/entries/YKonstruktionsEntry.h"

#include "lumo/documents/YAuftrag.h"
#include "lumo/entries/YKonstruktionsVarEntry.h"
#include "lumo/status/YPosTabEntryArt.h"
#include "lumo/subentries/YZubehoerEntry.h"
#include "platform/screen/YPicture.h"
#include "platform/trade/YAtPresence.h"
#include "support/TestTechnik.h"

namespace {
using Konstruktion = TestTechnik;
constexpr Technik::Entwurf s_mitAllem{.breite = 1200, .hoehe = 1500, .farbig = true, .mitRollladen = true};

TEST_F(Konstruktion, AddsUpWithItsSurchargesAttachmentAndAccessories) {
  Y_KonstruktionsEntry& fenster = Fenster(s_mitAllem, 2);
  const auto& bank = AddZubehoer<Y_ZubehoerEntry>(fenster, Artikel::CreateDaten(Artikel::Fensterbank));
  ASSERT_TRUE(angebot.AktualisiereAlles());

  EXPECT_EQ(Extensions(fenster), "FARBE FARBE ROLL ");
  EXPECT_EQ(fenster.GetAnbauten().size(), 1u);
  EXPECT_DOUBLE_EQ(Preis(bank), 1.2 * 24);
  EXPECT_EQ(angebot.GetBelegPositionsSumme(Mandant), Betrag(2 * (500 + 50 + 180 + 20 + 28.8)));
  EXPECT_DOUBLE_EQ(fenster.GetGewicht().GetValue(), 54);
  Y_ArchiveRef text;
  EXPECT_TRUE(fenster.GetLangText(text, Mandant));
  EXPECT_EQ(Protokoll(), "");
}

TEST_F(Konstruktion, KeepsItsTechniqueThroughArchiveAndExchangeItem) {
  Y_KonstruktionsEntry& fenster = Fenster(s_mitAllem, 2);
  fenster.SetUseBelegAnforderungen(false);
  Y_ExchangeItemClass vorher(L"position"), gelesen(L"position"), geladen(L"position");
  ASSERT_TRUE(fenster.ToExchangeItem(&vorher));
  const Y_ID kid = fenster.GetKid();
  const Y_Currency summe = angebot.GetBelegSumme(Mandant);
  const auto pruefe = [&](const Y_KonstruktionsEntry& kopie) {
    EXPECT_EQ(Extensions(kopie), "FARBE FARBE ROLL ");
    EXPECT_EQ(Preis(kopie), 570);
    EXPECT_EQ(kopie.GetInputsvcEntryId(), Technik::Fenster);
    EXPECT_EQ(kopie.GetKeyPreisTab(), X_String(L"FENSTER"));
    EXPECT_EQ(kopie.GetMaterialListe().Anzahl(), 2);
    EXPECT_TRUE(kopie.GetTechnikInfos().ContainsTechnikUwWertInfo());
    EXPECT_FALSE(kopie.UseBelegAnforderungen());
    EXPECT_TRUE(kopie.GetAnbauten().at(0)->IsServiceBased());
    EXPECT_EQ(X_Blob(kopie.GetTechnikdaten()),
              Technik::CreateDaten(s_mitAllem)->GetItemValue(L"technikdaten")->GetBlobValue());
  };
  {
    Y_KonstruktionsEntry ausItem(posTab);
    ASSERT_TRUE(ausItem.FromExchangeItem(&vorher)) << Protokoll();
    pruefe(ausItem);
  }
  IBeleg& beleg = SpeichereUndLade(angebot);
  pruefe(dynamic_cast<Y_KonstruktionsEntry&>(*beleg.GetPositionsDaten()->pFindPosition(kid)));
  EXPECT_EQ(beleg.GetBelegSumme(Mandant), summe);
}

TEST_F(Konstruktion, AnUpdateFollowsTheModuleAndKeepsWhatTheUserChoseForItsSurcharges) {
  Y_KonstruktionsEntry& fenster = Fenster(s_mitAllem);
  const auto& bank = AddZubehoer<Y_ZubehoerEntry>(fenster, Artikel::CreateDaten(Artikel::Fensterbank));
  const Y_ID rollladen = fenster.GetAnbauten().at(0)->GetKid();
  fenster.GetPosExtensionListe()->pFirst()->SetPreisDarstellung(Y_AtZubehoerPreisDarst::EinzelPreis().Get());

  Technik::Entwurf entwurf = s_mitAllem;
  entwurf.breite = 1000;
  ASSERT_TRUE(fenster.UpdateAuswertungsDaten(Technik::CreateDaten(entwurf).get(), log)) << Protokoll();
  EXPECT_EQ(Preis(fenster), 380 + 20);  // its own colour is shown, that of the shutter is still offset
  EXPECT_EQ(fenster.GetAnbauten().at(0)->GetKid(), rollladen);
  EXPECT_EQ(Preis(*fenster.GetAnbauten().at(0)), 150);
  EXPECT_EQ(Preis(bank), 24);

  entwurf.mitRollladen = false;
  ASSERT_TRUE(fenster.UpdateAuswertungsDaten(Technik::CreateDaten(entwurf).get(), log));
  EXPECT_EQ(Extensions(fenster), "FARBE ");
  EXPECT_EQ(Preis(fenster), 380);
}

TEST_F(Konstruktion, ThePriceModeOfAnUpdateSaysWhatBecomesOfThePrice) {
  const std::pair<X_Int32, std::pair<double, double>> faelle[] = {// sales price, purchase price
                                                                  {Y_KonstruktivTeil::NachAenderung, {500, 250}},
                                                                  {Y_KonstruktivTeil::VkPreisBleibt, {300, 250}}};
  for (const auto& [modus, preise] : faelle) {
    Y_KonstruktionsEntry& fenster = Fenster();
    ASSERT_TRUE(fenster.UpdateKonstruktionsDaten(modus, true, true,
                                                 Technik::CreateDaten({.breite = 1200, .hoehe = 1500}).get(), log));
    EXPECT_EQ(std::pair(Preis(fenster), EkPreis(fenster)), preise) << modus.GetValue();
  }
}

// Else the next update would find the kind unchanged and refresh the table for good.
TEST_F(Konstruktion, TakesAnotherKindOfEvaluationOnlyTogetherWithItsPrice) {
  Y_KonstruktionsEntry& fenster = Fenster();
  ASSERT_TRUE(
      fenster.UpdateKonstruktionsDaten({}, {}, true, Technik::CreateDaten({.typ = Technik::Festfeld}).get(), log));
  EXPECT_TRUE(fenster.GetAuswertBasis().IsPreisAusPreistabellenAuswertung());
  EXPECT_EQ(Preis(fenster), 300);

  ASSERT_TRUE(fenster.UpdateAuswertungsDaten(Technik::CreateDaten({.typ = Technik::Festfeld}).get(), log))
      << Protokoll();
  EXPECT_TRUE(fenster.GetAuswertBasis().IsMatUndZeitenAuswertung());
  EXPECT_EQ(Preis(fenster), Preis(Fenster({.typ = Technik::Festfeld})));
  EXPECT_NE(Preis(fenster), 300);
}

TEST_F(Konstruktion, AnAnswerWithoutItsMaterialListCostsNoMaterials) {
  Y_KonstruktionsEntry& tuer = Fenster({.typ = Technik::Haustuer});
  const auto antwort = Technik::CreateDaten({.typ = Technik::Haustuer});
  antwort->ExtractItemAlive(L"materialliste");
  EXPECT_FALSE(tuer.UpdateAuswertungsDaten(antwort.get(), log));
  EXPECT_EQ(tuer.GetMaterialListe().Anzahl(), 3);
}

TEST_F(Konstruktion, ATimeAtAnUnknownWorkplaceIsReported) {
  Y_KonstruktionsEntry& tuer = Fenster({.typ = Technik::Haustuer});
  const auto antwort = Technik::CreateDaten({.typ = Technik::Haustuer});
  antwort->GetItemSequence(L"kalkzeitliste")->GetItemClassByIdx(0)->SetItem(L"platznr", 4711);
  tuer.UpdateAuswertungsDaten(antwort.get(), log);
  EXPECT_NE(Protokoll().find("4711"), std::string::npos);
}

TEST_F(Konstruktion, AnAssignmentUpdateTakesTheNewTypeAndLeavesTheMeasures) {
  Y_KonstruktionsEntry& fenster = Fenster(s_mitAllem);
  const auto typ = Technik::CreateDaten({});
  typ->SetItem(L"id", Y_ID(2999));
  typ->SetItem(L"id_warengruppe", Stammdaten::Tueren);
  ASSERT_TRUE(fenster.UpdateZuordnungsDaten(typ.get(), {}, {}, log)) << Protokoll();
  EXPECT_EQ(fenster.GetInputsvcEntryId(), Y_ID(2999));
  EXPECT_EQ(fenster.GetWarenGruppe(), Stammdaten::Tueren);
  EXPECT_EQ(Preis(fenster), 570);
}

TEST_F(Konstruktion, AnAssignmentUpdateOfAnAttachmentLeavesItsPriceAndItsRecord) {
  Y_AnbauEntry& rollladen = *Fenster(s_mitAllem).GetAnbauten().at(0);
  const Y_TechnikPosStatus satz = rollladen.GetTechnikPosStatus();
  const auto daten = Technik::CreateDaten({.mitRollladen = true});
  Y_ExchangeItemClass* typ = daten->GetItemSequence(L"anbauten")->GetItemClassByIdx(0);
  typ->SetItem(L"id", Y_ID(2199));
  typ->SetItem(L"id_warengruppe", Stammdaten::Tueren);
  ASSERT_TRUE(rollladen.UpdateZuordnungsDaten(typ, {}, {}, log)) << Protokoll();
  EXPECT_EQ(rollladen.GetInputsvcEntryId(), Y_ID(2199));
  EXPECT_EQ(rollladen.GetWarenGruppe(), Stammdaten::Tueren);
  EXPECT_EQ(rollladen.GetTechnikPosStatus(), satz);
  EXPECT_EQ(Preis(rollladen), 180);
}

TEST_F(Konstruktion, ANewSketchTakesItsNameAndLeavesWhatTheUserChoseToShow) {
  Y_KonstruktionsEntry& fenster = Fenster();
  Y_PictureHolder skizze, &bild = fenster.GetDaten().m_picture;
  skizze.ChangeEmbeddedPictureArchive(Technik::CreateSkript({}));  // any bytes
  const auto erneuere = [&] {
    const auto antwort = Technik::CreateDaten({});
    antwort->ExtractItemAlive(L"picture");
    skizze.ToExchangeItem(&antwort->AddNew<Y_ExchangeItemClass>(L"picture"));
    Verlange(fenster.UpdateAuswertungsDaten(antwort.get(), log), Protokoll());
    return bild.GetActivePictureName().ToString();
  };
  const Y_LStringW eigenes = Y_UniversalPictureName(L"EMBEDDED", fenster.GetKid().ToString()).ToString();
  const Y_UniversalPictureName katalog(L"KATALOG", L"DK");

  bild.Empty();
  EXPECT_EQ(erneuere(), Y_UniversalPictureName().ToString());
  bild.SetPicture(katalog);
  EXPECT_EQ(erneuere(), katalog.ToString());
  EXPECT_EQ(bild.GetEmbeddedPictureName().ToString(), eigenes);
  bild = skizze;
  EXPECT_EQ(erneuere(), eigenes);
}

TEST_F(Konstruktion, RefusesACountThatIsNoneAndADeletedType) {
  for (const auto& [key, wert] : {std::pair<Y_LStringW, Y_LStringW>{L"stueck", L"-1"},
                                  {L"stueck", L"2000000000"},
                                  {L"stueck", L"viele"},
                                  {L"inputsvc_presence", Y_AtPresence::Deleted().Get()}}) {
    Y_KonstruktionsEntry fenster(Y_KidFactory::GetNewKid(), posTab);
    const auto daten = Technik::CreateDaten({});
    daten->SetItem(key, wert);
    Y_ErrorLog gruende;
    EXPECT_FALSE(fenster.SetPosTabEntryData(*daten, gruende)) << wert.ToUtf8();
    EXPECT_GT(gruende.GetNbrOfErrors(), 0);
  }
}

TEST_F(Konstruktion, ATakenOverAttachmentGetsARecordOfItsOwnInTheModule) {
  const Y_TechnikPosStatus satz = Fenster(s_mitAllem).GetAnbauten().at(0)->GetTechnikPosStatus();
  const auto& kopie = dynamic_cast<Y_KonstruktionsEntry&>(*Folge<Y_Auftrag>(angebot).GetPositionsDaten()->pFirst());
  EXPECT_TRUE(kopie.GetAnbauten().at(0)->IsServiceBased());
  EXPECT_NE(kopie.GetAnbauten().at(0)->GetTechnikPosStatus(), satz);
}

// ---- Variants

class Variante : public TestTechnik {
 protected:
  Variante() {
    auto neu = std::make_unique<Y_KonstruktionsVarEntry>(Y_KidFactory::GetNewKid(), posTab);
    variante = neu.get();
    Verlange(variante->SetRefKonstruktion(basis.GetKid()) &&
                 variante->UpdateChangeSkript(Technik::CreateSkript({.hoehe = 1500.0}), log) &&
                 posTab->AddTail(std::move(neu)),
             "variant");
  }
  Y_KonstruktionsEntry& basis = Fenster();
  Y_KonstruktionsVarEntry* variante;
};

TEST_F(Variante, CostsAndWeighsWhatItHasBeyondItsBaseAndFollowsThat) {
  EXPECT_EQ(Preis(*variante), 380 - 300);
  EXPECT_DOUBLE_EQ(variante->GetGewicht().GetValue(), 15);

  variante->GetVarKonstruktion()->GetKonstruktionsWerte().m_technikStand = {};  // not in the same millisecond
  ASSERT_TRUE(basis.UpdateAuswertungsDaten(Technik::CreateDaten({.breite = 1500}).get(), log));
  ASSERT_TRUE(basis.DoAfterUpdate()) << Protokoll();
  EXPECT_EQ(Preis(*variante), 500 - 400);

  const Y_ID kid = variante->GetKid();
  const auto& geladen =
      dynamic_cast<Y_KonstruktionsVarEntry&>(*SpeichereUndLade(angebot).GetPositionsDaten()->pFindPosition(kid));
  EXPECT_EQ(Preis(geladen), 100);
  ASSERT_TRUE(geladen.GetRefKonstruktion() && geladen.GetVarKonstruktion());
  EXPECT_DOUBLE_EQ(geladen.GetVarKonstruktion()->GetGewicht().GetValue(), 67.5);
}

TEST_F(Variante, StaysAsItWasWhenTheModuleCannotBuildTheChange) {
  const X_Blob skript(variante->GetChangeSkript());
  EXPECT_FALSE(variante->UpdateChangeSkript(Technik::CreateSkript({.hoehe = 10.0}), log));
  EXPECT_GT(log.GetNbrOfErrors(), 0);
  EXPECT_EQ(X_Blob(variante->GetChangeSkript()), skript);
  EXPECT_EQ(Preis(*variante), 80);
}

TEST_F(Variante, BecomesTheWholeConstructionAndOutlivesItsBase) {
  Y_KonstruktionsEntry ganz(Y_KidFactory::GetNewKid(), posTab);
  ASSERT_TRUE(ganz.CopyFromKonstruktionsVarEntry(variante));
  EXPECT_EQ(Preis(ganz), 380);

  Y_ListPos pos;
  ASSERT_TRUE(posTab->pFindKey(basis.GetKid(), pos) && posTab->RemoveAt(pos));
  EXPECT_EQ(variante->GetRefKonstruktion(), nullptr);
}
}  // namespace
