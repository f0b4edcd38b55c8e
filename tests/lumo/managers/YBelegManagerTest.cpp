/*
 * Checks how positions, add-ons and their records are copied, split, captured and deleted, and how
 * settings, retentions, VAT and payments of a document are worked out. Most tests start from the
 * quotation of the fixture and call Y_BelegManager or one of the managers beside it. They then
 * compare the entries, the sums, the messages to the user and the recorded service requests. Where
 * a technique module keeps a record for an entry, the tests exchange the service's answer to see
 * what a failed copy leaves behind.
 */
#include "lumo/managers/YBelegManager.h"

#include "../../../examples/host/Artikel.h"
#include "lumo/checkers/YLumoSettings.h"
#include "lumo/documents/YAngebot.h"
#include "lumo/documents/YAuftrag.h"
#include "lumo/documents/YAusgehendeBestellung.h"
#include "lumo/documents/YLieferschein.h"
#include "lumo/documents/YRechnung.h"
#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/entries/YTechnikArtikelEntry.h"
#include "lumo/managers/YAbschlagZahlungsManager.h"
#include "lumo/managers/YBelegEinstellung.h"
#include "lumo/managers/YBelegEinstellungen.h"
#include "lumo/managers/YBelegZahlBedManager.h"
#include "lumo/managers/YErfassungsManager.h"
#include "lumo/measures/YPosTabEntryMenge.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/postab/YPosTabEntryFactory.h"
#include "lumo/prices/YPosTabEntryPreis.h"
#include "lumo/process/YVorgangManager.h"
#include "lumo/status/YPosTabEntryArt.h"
#include "lumo/status/YZahlungsReferenzErmittler.h"
#include "lumo/subentries/YAnbauEntry.h"
#include "lumo/subentries/YPositionsListe.h"
#include "lumo/subentries/YZubehoerEntry.h"
#include "lumo/totalstable/YAbschlagZahlungsEntry.h"
#include "lumo/totalstable/YSumTab.h"
#include "lumo/totalstable/YZahlung.h"
#include "platform/calc/YAtArtikelArt.h"
#include "platform/calc/YAtArtikelPreisBasis.h"
#include "platform/calc/YStueckListe.h"
#include "platform/trade/YFormatContext.h"
#include "support/RecordingScreenHost.h"
#include "support/TestVariante.h"
#include "support/TestVorgang.h"

namespace {
class BelegManager : public testing::Test, public TestVorgang {
 protected:
  // The table belongs to the quotation, so posTab holds only as long as that document does. It has
  // to be declared after angebot, from which it is initialised.
  Y_Angebot& angebot = Neu<Y_Angebot>();
  Y_PosTab* const posTab = angebot.GetPositionsDaten();
};

TEST_F(BelegManager, ACopyBeginsAnewAndKeepsOnlyWhatTheSettingsSay) {
  IPositionEntry& quelle = AddPosition(angebot, 3, 100);
  quelle.SetPosNbr(L"7");
  // The order takes over all three pieces, so none are left to take from the source. The copies
  // below must start again with 3.
  Folge<Y_Auftrag>(angebot);
  ASSERT_EQ(quelle.GetUebernehmbareStueckZahl(), 0);

  const auto kopie = Y_BelegManager::CreatePositionsKopie(posTab, &quelle);
  // With true the copy keeps the position number 7. The plain copy and the duplicate come without
  // a number.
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
  // Here copy and duplicate part: the copy becomes an ordinary position, while the duplicate stays
  // one of Bedarf.
  EXPECT_FALSE(Y_BelegManager::CreatePositionsKopie(posTab, &bedarf)->IsBedarf());
  EXPECT_TRUE(Y_BelegManager::CreatePositionsDuplikat(posTab, &bedarf)->IsBedarf());
}

// Three for 10.00, with a list price or without: a third of that is no amount of cents.
TEST_F(BelegManager, ACopyInAPurchaseOrderKeepsTheTotalThatWasAgreed) {
  for (const double listenPreis : {0.0, 50.0, 3.33}) {
    IBeleg& bestellung = Neu<Y_AusgehendeBestellung>();
    IPositionEntry& quelle = AddPosition(bestellung, 1, listenPreis);
    quelle.CreateMengenBearbeiter(true)->SetGesamtMenge(3);
    // The total is agreed after the quantity is set: 10.00 for three pieces. A unit price in cents
    // could only give 9.99 or 10.02, so the total itself has to be carried over.
    ASSERT_TRUE(quelle.CreatePreisBearbeiter(Mandant, 0)->ChangeGesamtPreisTo(10, false));
    // The entry in the copied table stands for a position that is being edited, and its copy must
    // keep the same 10.00.
    const auto editor = quelle.GetPosTab()->CreateCopy(nullptr);
    for (const IPositionEntry* hier : {&quelle, editor->pFirst()})
      EXPECT_EQ(Y_BelegManager::CreatePositionsKopie(quelle.GetPosTab(), hier)->GetAuszuweisendenGesamtPreis(Mandant),
                Betrag(10));
    Y_PositionsListe zeile;
    zeile.AddTail(&quelle);
    // Another supplier has agreed on nothing: 30.00 each, where no other price is typed.
    auto &kopien = Neu<Y_AusgehendeBestellung>(), &gelesene = Neu<Y_AusgehendeBestellung>();
    Y_ExchangeItemClass datei(bestellung.ClassName());
    // Two ways lead into another order, copying the lines and reading the exported file, and both
    // must drop the agreed total.
    ASSERT_TRUE(kopien.KopierePositionen(zeile, {}) && bestellung.ToExchangeItem(&datei) &&
                gelesene.ImportierePositionenAusXML(&datei, nullptr));
    // With a list price of 3.33 the sum is 9.99 and not the agreed 10.00; with 50 it is 150, and
    // without a list price 3 x 30 = 90.
    for (const IBeleg* andere : {&kopien, &gelesene})
      EXPECT_EQ(andere->GetBelegPositionsSumme(Mandant), Betrag(3 * (listenPreis == 0 ? 30 : listenPreis)));
    // Within the same order the agreement still applies, so the copied line adds another 10.00.
    ASSERT_TRUE(bestellung.KopierePositionen(zeile, {}));
    EXPECT_EQ(bestellung.GetBelegPositionsSumme(Mandant), Betrag(20));
  }
}

TEST_F(BelegManager, ASplitMovesPiecesAndKeepsTheSum) {
  IPositionEntry& quelle = AddPosition(Neu<Y_Auftrag>(), 5, 100);
  Y_Error error;
  // The source is reduced at once from 5 to 2, while the new position with 3 pieces is in no table
  // yet. The caller has to add it, or the document lacks three pieces.
  auto neu = Y_BelegManager::SplittPosition(quelle.GetPosTab(), &quelle, 3, error);
  ASSERT_TRUE(neu) << GetMeldungen();
  EXPECT_EQ(quelle.GetStueck(), 2);
  EXPECT_EQ(neu->GetStueck(), 3);
  ASSERT_TRUE(quelle.GetPosTab()->AddTail(std::move(neu)));
  EXPECT_EQ(quelle.GetBeleg()->GetBelegNettoSumme(Mandant), Betrag(500));
  // Taking 2 of the remaining 2 would leave nothing on the source, so it is refused and the
  // quantity stays.
  EXPECT_FALSE(Y_BelegManager::SplittPosition(quelle.GetPosTab(), &quelle, 2, error));
  EXPECT_EQ(quelle.GetStueck(), 2);

  // Once a delivery note has followed, even taking 1 of the 2 pieces is refused.
  Folge<Y_Lieferschein>(*quelle.GetBeleg(), quelle.GetBeleg());
  for (const int stueck : {0, 1}) {
    errors.Clear();
    EXPECT_FALSE(Y_BelegManager::SplittPosition(quelle.GetPosTab(), &quelle, stueck, error)) << "a line without pieces";
    EXPECT_EQ(errors.messages.size(), 1U);  // the user hears it once
  }
}

TEST_F(BelegManager, AccessoriesThatAreSplitOffKeepTheirNumbers) {
  IPositionEntry& quelle = AddPosition(angebot, 2, 100);
  const Y_LStringW nummern[] = {L"1", L"2", L"7"};
  for (const Y_LStringW& nummer : nummern) {
    auto griff = Y_PosTabEntryFactory::CreateZubehoerEntry(&quelle);
    Y_ErrorLog log;
    ASSERT_TRUE(griff->SetPosTabEntryData(*Artikel::CreateDaten(Artikel::Griff), log) &&
                quelle.AppendZubehoer(std::move(griff)));
    // The number is set after the appending, because appending gives the accessory a number of its
    // own.
    quelle.GetZubehoerListe()->pLast()->SetPosNbr(nummer);
  }
  Y_Error error;
  ASSERT_TRUE(posTab->AddTail(Y_BelegManager::SplittPosition(posTab, &quelle, 1, error)));
  IPositionEntry& teil = *posTab->pLast();
  const auto nummer = [](const IZubehoerEntry* zubehoer) { return zubehoer->GetPosNbr().ToString(); };
  // The accessories of the split-off piece keep 1, 2 and 7 with the gap, where counting anew would
  // give 1, 2 and 3.
  EXPECT_TRUE(std::ranges::equal(*teil.GetZubehoerListe(), nummern, {}, nummer));

  // One that comes alone is numbered on.
  teil.AppendZubehoer(Y_BelegManager::CreateZubehoerKopie(&teil, quelle.GetZubehoerListe()->pLast()));
  teil.GetZubehoerListe()->pLast()->SetPosNbr(L"9");
  // The copy comes from an accessory with the number 9, but the list it joins ends with 7, so it
  // becomes 8.
  quelle.AppendZubehoer(Y_BelegManager::CreateZubehoerKopie(&quelle, teil.GetZubehoerListe()->pLast()));
  EXPECT_EQ(nummer(quelle.GetZubehoerListe()->pLast()), L"8");
}

TEST_F(BelegManager, AnAddOnWithoutDataOfItsOwnIsDroppedFromACopyAndTheUserIsTold) {
  const IPositionEntry& fenster = AddKonstruktion(angebot, {.mitRollladen = true});
  EXPECT_TRUE(Y_BelegManager::CreatePositionsDuplikat(posTab, &fenster)->HasExtension());
  EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();

  // From here on the service fails to copy the record of the shutter. The window is copied all the
  // same, but without the add-on, as two windows cannot share one record.
  services.Set(L"inputsvc", L"copy_technik_pos",
               [](const Y_ExchangeItemClass&, Y_ServiceResult&, Y_Error&) { return false; });
  const auto kopie = Y_BelegManager::CreatePositionsDuplikat(posTab, &fenster);
  ASSERT_TRUE(kopie);
  EXPECT_FALSE(kopie->HasExtension());
  EXPECT_TRUE(fenster.HasExtension());
  EXPECT_FALSE(errors.IsEmpty());
}

TEST_F(BelegManager, AWindowIsSplitWithItsShutterOrNotAtAll) {
  IPositionEntry& fenster = AddKonstruktion(Neu<Y_Auftrag>(), {.mitRollladen = true}, 2);
  Y_Error error;
  // Splitting is stricter than duplicating: if the shutter's record cannot be copied there is no
  // result, and the source keeps its 2 pieces. Otherwise part of the ordered shutters would be
  // lost.
  services.Set(L"inputsvc", L"copy_technik_pos",
               [](const Y_ExchangeItemClass&, Y_ServiceResult&, Y_Error&) { return false; });
  EXPECT_FALSE(Y_BelegManager::SplittPosition(fenster.GetPosTab(), &fenster, 1, error));
  EXPECT_FALSE(errors.IsEmpty());
  EXPECT_EQ(fenster.GetStueck(), 2);
  // Without a handler the service double gives its usual answer again, so the same split now
  // succeeds with the shutter.
  services.Set(L"inputsvc", L"copy_technik_pos", nullptr);
  EXPECT_TRUE(Y_BelegManager::SplittPosition(fenster.GetPosTab(), &fenster, 1, error)->HasExtension());
}

TEST_F(BelegManager, AVariantIsNotSplit) {
  const IPositionEntry& fenster = AddKonstruktion(angebot, {}, 2);
  ASSERT_TRUE(posTab->AddTail(CreateVariante(fenster, {.farbig = true})));
  IPositionEntry& variante = *posTab->pLast();
  variante.SetStueck(2);
  Y_Error error;
  // A variant is refused with a hint before any pieces have moved, so the 2 set above are still
  // there.
  EXPECT_FALSE(Y_BelegManager::SplittPosition(posTab, &variante, 1, error));
  EXPECT_EQ(variante.GetStueck(), 2);
  EXPECT_TRUE(errors.Has(L"ERF_HINT_POS_SPLITT_INCOMPLETE")) << GetMeldungen();
}

TEST_F(BelegManager, AConstructionIsCapturedWithWhatTheDocumentPrescribes) {
  Y_ErrorLog log;
  bool cancelled = false;
  Y_ErfassungsManager manager(workSpace.get());
  Y_TechnikModulKey modul;
  // The setting is found by the key of the module, which is looked up from the id of the window.
  ASSERT_TRUE(Y_LumoHelper::GetTechnikKey(workSpace.get(), Technik::Fenster, {}, modul));
  Y_BelegEinstellung* const einstellung = angebot.GetEinstellungsDaten()->GetEinstellung(modul);
  ASSERT_TRUE(einstellung);
  // One article is unknown and one exists. The unknown one is reported in the log but must stop
  // neither the other accessory nor the window.
  for (const Y_ID artikel : {Y_ID(99), Artikel::Griff}) {
    Y_StcklistenArtikel zubehoer;
    zubehoer.SetIdVKArtikel(artikel);
    einstellung->InsertZubehoer(zubehoer);
  }
  // Without the mode the prescribed accessories are not even tried: the single error counted below
  // comes from the second window.
  EXPECT_FALSE(manager.CreateKonstruktion(posTab, Technik::Fenster, log, cancelled)->HasZubehoer());
  posTab->SetMode(Y_PosTab::MitBelegZubehoer);
  EXPECT_TRUE(manager.CreateKonstruktion(posTab, Technik::Fenster, log, cancelled)->HasZubehoer());
  EXPECT_EQ(log.GetNbrOfErrors(), 1);  // the unknown article

  // With an empty key the setting no longer belongs to the module of the window. The capture then
  // fails with an error and does not count as cancelled by the user.
  einstellung->SetTecKey({});
  EXPECT_FALSE(manager.CreateKonstruktion(posTab, Technik::Fenster, log, cancelled) || cancelled);
  EXPECT_EQ(log.GetNbrOfErrors(), 2);
}

// What the data-entry module says about a shutter that has a record of its own there
Y_ExchangeItemClass RollladenSatz() {
  // Takes the shutter out of the data for a complete window. It is moved into an object of its own
  // because the window's data are gone at the end of the statement.
  Y_ExchangeItemClass satz =
      std::move(*Technik::CreateDaten({.mitRollladen = true})->GetItemSequence(L"anbauten")->GetItemClassByIdx(0));
  satz.AddItem(L"service_obj", true);
  satz.AddItem(L"grunddaten_support", true);
  satz.AddItem(L"anbaugrunddaten", X_Blob(Technik::CreateSkript({})));  // any bytes
  satz.AddItem(L"anbaugrunddaten_kurzbez", L"Alu");
  Y_AnbauMassVorgaben().ToExchangeItem(&satz.AddNew<Y_ExchangeItemClass>(L"anbau_massvorgaben"));
  return satz;
}

TEST_F(BelegManager, APrescribedAddOnComesWithEachNewConstructionUntilItIsDeleted) {
  // The window is added only to learn its module key, which leads to the setting under test.
  Y_BelegEinstellung& einstellung =
      *angebot.GetEinstellungsDaten()->GetEinstellung(AddKonstruktion(angebot).GetTechnicKey());
  const auto erfasse = [&] {
    Y_ErrorLog log;
    bool cancelled = false;
    return Y_ErfassungsManager(workSpace.get()).CreateKonstruktion(posTab, Technik::Fenster, log, cancelled);
  };
  const auto gesendet = [&](const Y_LStringW& key) {
    // Finds the first recorded request for a construction, not the latest, and reads a value of
    // its first add-on.
    const auto call = std::ranges::find(services.calls, L"Y_KonstruktionsEntry", &TestServices::Call::service);
    return YItemClass(call->request.get())
        ->GetItemSequence(L"anbauten")
        ->GetItemClassByIdx(0)
        ->GetItemValue(key)
        ->GetStringValue();
  };
  Y_ExchangeItemClass satz = RollladenSatz();
  Y_Error error;
  auto neu = Y_BelegEinstellung::CreateBelegEinstellungsAnbautenEntry();
  // The Kid is read before the move, since neu is empty afterwards. It identifies the add-on in
  // all later steps, even in other documents.
  const Y_ID kid = neu->GetKid();
  ASSERT_TRUE(neu->SetBelegEinstData(&satz, error) && einstellung.InsertAnbaute(std::move(neu)));

  // Changes are made to a copy, which UpdateAnbaute then puts in the place of the entry with the
  // same Kid.
  auto geaendert = std::make_unique<Y_BelegEinstellungAnbautenEntry>(*einstellung.FindAnbaute(kid));
  satz.SetItem(L"preistabellenformel", L"MOTOR");
  // This update takes over the new price formula, while UpdateZuordnungsDaten below takes the new
  // number. That is why MOTOR and ROLL-2 are both sent, but still Alu and not PVC.
  ASSERT_TRUE(geaendert->UpdateBelegEinstData(&satz, error));
  satz.SetItem(L"nr", L"ROLL-2");
  satz.SetItem(L"anbaugrunddaten_kurzbez", L"PVC");  // the module's own data stay when it is assigned anew
  ASSERT_TRUE(geaendert->UpdateZuordnungsDaten(&satz, {}, error) &&
              einstellung.UpdateAnbaute(kid, std::move(geaendert)));

  const auto fenster = erfasse();
  ASSERT_TRUE(fenster->HasExtension());
  EXPECT_EQ(gesendet(L"nr"), L"ROLL-2");
  EXPECT_EQ(gesendet(L"preistabellenformel"), L"MOTOR");
  EXPECT_EQ(gesendet(L"anbaugrunddaten_kurzbez"), L"Alu");

  // Its record in the technique module is nobody else's: not that of the window, of a copy, of an order or of a reader
  // of its file.
  const auto satzIn = [&](const IBeleg& beleg) {
    return beleg.GetEinstellungsDaten()
        ->GetEinstellung(einstellung.GetTecKey())
        ->FindAnbaute(kid)
        ->GetTechnikPosStatus();
  };
  auto& auftrag = Neu<Y_Auftrag>();
  // The copy of the document, the order that follows it and the import from a file are three
  // separate ways on which the settings are copied. Each has to ask the service for a new record.
  const auto kopie = Y_VorgangManager::CreateBelegKopie(vorgang, &angebot);
  ASSERT_TRUE(kopie && auftrag.UebernehmeEinstellungenAusVorgBeleg(&angebot)) << GetMeldungen();
  auto& leser = Neu<Y_Angebot>();
  Y_ExchangeItemClass datei(L"Y_Angebot");
  ASSERT_TRUE(angebot.ToExchangeItem(&datei) && leser.ImportiereEinstellungenAusXML(&datei, nullptr)) << GetMeldungen();
  // Collects the record of the prescription in each of the four documents and that of the captured
  // window. Each may occur once among the five, so no two of them are equal.
  const Y_TechnikPosStatus saetze[] = {
      satzIn(angebot), satzIn(*kopie), satzIn(auftrag), satzIn(leser),
      dynamic_cast<Y_KonstruktionsEntry&>(*fenster).GetAnbauten().at(0)->GetTechnikPosStatus()};
  for (const auto& eigener : saetze) EXPECT_EQ(std::ranges::count(saetze, eigener), 1);
  // From here on no record can be copied. Both takeovers must fail, and the settings that order
  // and reader already have must stay, down to the same record.
  services.Set(L"inputsvc", L"copy_technik_pos", [](auto&&...) { return false; });
  EXPECT_FALSE(auftrag.UebernehmeEinstellungenAusVorgBeleg(&angebot) ||
               leser.ImportiereEinstellungenAusXML(&datei, nullptr));
  EXPECT_EQ(satzIn(auftrag), saetze[2]) << "it keeps its own settings";
  EXPECT_EQ(satzIn(leser), saetze[3]);

  // Only windows captured from now on lack the shutter; what was captured before is not looked at.
  ASSERT_TRUE(einstellung.DeleteAnbaute(kid));
  EXPECT_FALSE(erfasse()->HasExtension());

  satz.ExtractItemAlive(L"anbaugrunddaten");
  // The error is looked at only if the call has returned false, so a refusal without an
  // explanation fails the test too.
  EXPECT_FALSE(Y_BelegEinstellungAnbautenEntry().SetBelegEinstData(&satz, error) || error.IsEmpty());
}

TEST_F(BelegManager, AConstructionKeepsThePriceBasisOfItsModuleUnlessTheDocumentPresetsAnother) {
  Y_ErrorLog log;
  // Captures a door and gives its unit price, or an empty amount if the capture was refused. The
  // log is shared by the calls, so it is checked before the refusal is provoked.
  const auto preis = [&] {
    bool cancelled = false;
    const auto tuer =
        Y_ErfassungsManager(workSpace.get()).CreateKonstruktion(posTab, Technik::Haustuer, log, cancelled);
    return tuer ? tuer->GetAuszuweisendenEinzelPreis(Mandant) : Y_Currency();
  };
  const Y_Currency kalkuliert = preis();
  // This value stands for "preset nothing", so the price must be the same as before the loop.
  for (Y_BelegEinstellung* einstellung : angebot.GetEinstellungsDaten()->GetIterator())
    einstellung->SetPosPreisBasis(Y_BelegEinstellung::NichtVorBelegen());
  EXPECT_EQ(preis(), kalkuliert);
  EXPECT_TRUE(log.IsEmpty());
  // An unknown basis must refuse the door and be logged. A price worked out on some other basis
  // would go unnoticed.
  for (Y_BelegEinstellung* einstellung : angebot.GetEinstellungsDaten()->GetIterator())
    einstellung->SetPosPreisBasis(X_String(L"KALKULATION"));  // which nobody knows
  EXPECT_EQ(preis(), Y_Currency()) << "refused, and not sold for its material";
  EXPECT_FALSE(log.IsEmpty());
}

TEST_F(BelegManager, ANewDocumentBeginsWithTheSettingsOfItsPartner) {
  const auto artikel = [](const IBeleg& beleg) {
    return beleg.GetEinstellungsDaten()->GetEinstellung(Y_BelegEinstellungen::GetTechnikKeyForArtikel());
  };
  const X_String kalkuliert(Y_AtArtikelPreisBasis::Kalkulation().Get());
  // The setting for articles serves as the mark: if the new quotation has this price basis, its
  // settings came from the partner.
  artikel(angebot)->SetPosPreisBasis(kalkuliert);
  auto vorlage = std::make_unique<Y_Archive>();
  angebot.GetEinstellungsDaten()->StoreToArchive(*vorlage);
  const X_Blob einstellungen = Y_ArchiveRef(std::move(vorlage));
  // The answer has to be in place before the next document is created, because the settings are
  // fetched while it comes into being. The handler captures by value and holds the blob itself.
  SetAntwort(L"partysvc", L"$GpBelegEinstellungForLumo",
             [=](const auto&, auto& answer) { answer.AddItem(L"belegeinst", einstellungen); });
  const auto& neues = Neu<Y_Angebot>();
  EXPECT_EQ(artikel(neues)->GetPosPreisBasis(), kalkuliert);
  EXPECT_EQ(neues.GetEinstellungsDaten()->GetAnzEinstellungen(), angebot.GetEinstellungsDaten()->GetAnzEinstellungen());
  EXPECT_EQ(GetMeldungen(), "");
}

TEST_F(BelegManager, PrescribedAccessoriesAreChangedDeletedAndReset) {
  Y_BelegEinstellung& einstellung =
      *angebot.GetEinstellungsDaten()->GetEinstellung(AddKonstruktion(angebot).GetTechnicKey());
  const auto zeile = [](int kid, const Y_ID& artikel) {
    Y_StcklistenArtikel zubehoer;
    zubehoer.SetId(Y_ID(kid));
    zubehoer.SetIdVKArtikel(artikel);
    return zubehoer;
  };
  // Captures a new window and lists its accessories, so the prescriptions are checked by their
  // effect and not by what the setting stores.
  const auto nummern = [&] {
    Y_ErrorLog log;
    bool cancelled = false;
    const auto neu = Y_ErfassungsManager(workSpace.get()).CreateKonstruktion(posTab, Technik::Fenster, log, cancelled);
    Y_LStringW text;
    for (const IZubehoerEntry* zubehoer : *neu->GetZubehoerListe()) text += zubehoer->GetArtikelNr() + L" ";
    return text;
  };
  posTab->SetMode(Y_PosTab::MitBelegZubehoer);
  for (const int kid : {1, 2, 3}) einstellung.InsertZubehoer(zeile(kid, Artikel::Griff));
  // Of the three grips, the second becomes a window sill and the first is deleted. What remains is
  // BANK and GRIFF, in the order of the prescriptions.
  ASSERT_TRUE(einstellung.UpdateZubehoer(Y_ID(2), zeile(2, Artikel::Fensterbank)) &&
              einstellung.DeleteZubehoer(Y_ID(1)));
  EXPECT_EQ(nummern(), L"BANK GRIFF ");
  // After the reset the mode still asks for prescribed accessories, but there are none left.
  angebot.GetEinstellungsDaten()->Reset();
  EXPECT_EQ(nummern(), L"");
}

TEST_F(BelegManager, TheTechniqueModuleCopiesAndDeletesTheRecordsThatItKeeps) {
  // Describes the last request as service name and copy mode, such as "copy_technik_pos 2".
  // Requests without a mode, like the deletion, give the name alone.
  const auto modus = [&] {  // of the last request
    const Y_ExchangeValue* wert = YItemClass(services.calls.back().request.get())->GetItemValue(L"copymode");
    return services.calls.back().service + (wert ? L" " + MakeString(wert->GetInt32Value()) : Y_LStringW());
  };
  Y_Error error;
  // Takes one entry through all three ways. The export (mode 2) hands out a new record and leaves
  // the entry's own alone; duplicate (1) and import (3) give the entry itself another record.
  const auto kopiere = [&](auto& entry) {
    SCOPED_TRACE(entry.ClassName().ToUtf8());
    Y_TechnikPosStatus satz = entry.GetTechnikPosStatus(), exportiert;
    EXPECT_TRUE(Y_BelegManager::ExportServiceBasedEntry(workSpace.get(), &entry, exportiert, error));
    EXPECT_EQ(modus(), L"copy_technik_pos 2");
    EXPECT_TRUE(exportiert.IsServiceBased() && exportiert != satz && entry.GetTechnikPosStatus() == satz);
    EXPECT_TRUE(Y_BelegManager::DuplicateServiceBasedEntry(workSpace.get(), &entry, error));
    EXPECT_EQ(modus(), L"copy_technik_pos 1");
    // The exchange compares the former record with the new one and at the same time keeps the new
    // one in satz, against which the import is checked.
    EXPECT_NE(std::exchange(satz, entry.GetTechnikPosStatus()), entry.GetTechnikPosStatus());
    EXPECT_TRUE(Y_BelegManager::ImportServiceBasedEntry(workSpace.get(), &entry, error));
    EXPECT_EQ(modus(), L"copy_technik_pos 3");
    EXPECT_NE(satz, entry.GetTechnikPosStatus());
  };
  Y_AnbauEntry& anbau = *AddKonstruktion(angebot, {.mitRollladen = true}).GetAnbauten().at(0);
  // The same lambda serves an add-on, an article made from it and a prescription in the settings,
  // three types that each carry the status of a record.
  const auto artikel = Y_BelegManager::ConvertAnbauEntryToTechnikArtikelEntry(posTab, &anbau);
  const Y_ExchangeItemClass satz = RollladenSatz();
  Y_BelegEinstellungAnbautenEntry vorgabe;
  ASSERT_TRUE(vorgabe.SetBelegEinstData(&satz, error));
  kopiere(anbau);
  kopiere(dynamic_cast<Y_TechnikArtikelEntry&>(*artikel));
  kopiere(vorgabe);
  for (IPosTabEntry* entry : std::initializer_list<IPosTabEntry*>{&anbau, artikel.get()}) {
    // Empties the list so that modus cannot show a request from an earlier step if the deletion
    // sends none.
    services.calls.clear();
    ASSERT_TRUE(Y_BelegManager::DeleteServiceBasedEntry(workSpace.get(), entry, error));
    EXPECT_EQ(modus(), L"del_technik_pos");
  }
  // The call itself succeeds here, but the answer says that nothing was deleted. This must count
  // as a failure and fill the error.
  SetAntwort(L"inputsvc", L"del_technik_pos",
             [](const auto&, Y_ExchangeItemClass& antwort) { antwort.AddItem(L"service_result", false); });
  EXPECT_FALSE(Y_BelegManager::DeleteServiceBasedEntry(workSpace.get(), &anbau, error));
  EXPECT_FALSE(error.IsEmpty());

  // Else two entries would name one record.
  SetAntwort(L"inputsvc", L"copy_technik_pos", [](const auto& anfrage, Y_ExchangeItemClass& antwort) {
    antwort.AddItem(anfrage.GetItem(L"technikposstatus")->CreateCopy());
  });
  // Cleared so that an error found below comes from this call and not from the deletion.
  error.ClearErrors();
  EXPECT_FALSE(Y_BelegManager::DuplicateServiceBasedEntry(workSpace.get(), &anbau, error));
  EXPECT_FALSE(error.IsEmpty());
  // The answer has the right key but holds a plain text instead of a status.
  SetAntwort(L"inputsvc", L"copy_technik_pos",
             [](const auto&, Y_ExchangeItemClass& antwort) { antwort.AddItem(L"technikposstatus", L"keiner"); });
  EXPECT_FALSE(Y_BelegManager::DuplicateServiceBasedEntry(workSpace.get(), &vorgabe, error));
  // For an article the record belongs to the position itself, so nothing is left to copy without
  // it. A window in the same case loses only its add-on.
  EXPECT_FALSE(Y_BelegManager::CreatePositionsDuplikat(posTab, artikel.get()));
}

TEST_F(BelegManager, TheArticleChooserIsToldWhatTheDocumentTakes) {
  using M = Y_BelegManager;
  const Y_LStringW einzelpreis = Y_AtArtikelArt::Einzelpreis().Get();
  // All seven methods share one signature, so the table can hold pointers to them together with
  // the options expected in their order. A method with another signature would not fit in.
  const std::pair<decltype(&M::GetArtikelChooseOptions), Y_String_Array> faelle[] = {
      {M::GetAnbautenChooseOptions, {}},
      {M::GetKonstruktionsChooseOptions, {}},
      {M::GetArtikelChooseOptions, {L"", L"", L"verwendbarkeit_als_pos"}},
      {M::GetZubehoerChooseOptions, {L"", L"", L"verwendbarkeit_als_zub"}},
      {M::GetFolgeZubehoerChooseOptions, {L"", L"", L"ohne_artikelvorlagen", L"verwendbarkeit_als_folgezub"}},
      {M::GetBezogenePosChooseOptions,
       {einzelpreis, L"", L"ohne_technik_items", L"ohne_artikelvorlagen", L"verwendbarkeit_als_pos"}},
      {M::GetSumZubehoerChooseOptions,
       {einzelpreis, L"", L"ohne_technik_items", L"ohne_aufmasstabelle", L"ohne_artikelvorlagen",
        L"verwendbarkeit_als_sumzub"}}};
  int anzahl = 0;
  for (const auto& [frage, erwartet] : faelle) {
    // A new list for each case, so no options of the previous method are left in it.
    Y_String_Array options;
    EXPECT_TRUE(frage(posTab, anzahl, options));
    EXPECT_EQ(options, erwartet);
  }

  // A guarantee invoice takes no constructions at all, and its articles are limited to templates
  // by the first option.
  const Y_PosTab* buergschaft = Neu(L"Y_BuergschaftsRechnung").GetPositionsDaten();
  Y_String_Array options;
  EXPECT_FALSE(M::GetKonstruktionsChooseOptions(buergschaft, anzahl, options));
  ASSERT_TRUE(M::GetArtikelChooseOptions(buergschaft, anzahl, options));
  EXPECT_EQ(options[0], Y_AtArtikelArt::ArtikelVorlage().Get());
}

TEST_F(BelegManager, OnlyTheInvoicesOfAMainOrderHaveRetentions) {
  const auto erlaubt = [&](IBeleg& beleg) {
    // The first value stands for the Sicherheitseinbehalt and the second for the
    // Gewährleistungseinbehalt.
    return std::pair(Y_BelegManager::CanEnableSicherheitsEinbehaltCreation(beleg.GetSummenDaten()),
                     Y_BelegManager::CanEnableGewaehrleistungsEinbehaltCreation(beleg.GetSummenDaten()));
  };
  EXPECT_EQ(erlaubt(Neu(L"Y_TeilRechnung", &Neu<Y_Auftrag>())), std::pair(false, false));
  // Only the order before it differs from the case above: a part invoice after Y_HauptAuftrag may
  // have the first retention, and the final invoice the second.
  const IBeleg& auftrag = Neu(L"Y_HauptAuftrag");
  EXPECT_EQ(erlaubt(Neu(L"Y_TeilRechnung", &auftrag)), std::pair(true, false));
  EXPECT_EQ(erlaubt(Neu(L"Y_SchlussRechnung", &auftrag)), std::pair(false, true));
  EXPECT_EQ(erlaubt(angebot), std::pair(false, false));
}

TEST(AbschlagZahlungsManager, TellsOfAnAmountOutOfRangeAndKeepsOnlyTheDownPayment) {
  using M = Y_AbschlagZahlungsManager;
  const Y_Currency von(0, 0), bis(100, 0), cent = Y_Currency::FromDouble(0.01);
  for (const auto pruefe :
       {M::CheckRangeAbschlagsBetrag, M::CheckRangeDienstleistungsAnteil, M::CheckRangeSkontoBetrag}) {
    // A new host for each method, so its count of messages starts at zero.
    RecordingScreenHost user;
    // Both limits belong to the range: 0 and 100 pass without a message.
    EXPECT_TRUE(pruefe(von, von, bis) && pruefe(bis, von, bis) && user.messages.empty());
    // One cent outside on either side, -0.01 and 100.01, gives one message each. For the down
    // payment this is only a warning and the result stays true; the two other checks refuse the
    // amount.
    for (const Y_Currency wert : {von - cent, bis + cent})
      EXPECT_EQ(pruefe(wert, von, bis), pruefe == M::CheckRangeAbschlagsBetrag);
    EXPECT_EQ(user.messages.size(), 2u);
  }
}

TEST_F(BelegManager, UnknownVatKeysBecomeTheDefault) {
  // One key is unknown and the other stands for all entries, which is no rate either. Both are
  // replaced by the default of 19 %, but only one hint is given.
  Y_ID key(99), key2 = Y_KidFactory::GetKidAlleEintraege();
  Y_Error hints;
  ASSERT_TRUE(Y_BelegManager::GetResultingMwstSettings(&angebot.GetMwstSettings(), key, key2, hints));
  EXPECT_EQ(key, Stammdaten::Mwst19);
  EXPECT_EQ(key2, Stammdaten::Mwst19);
  EXPECT_EQ(hints.ErrorItemListe().size(), 1u);

  // Starts at 5, so that the 0 at the end must have been written by the call.
  Y_Prozent prozent(5.0);
  EXPECT_FALSE(Y_BelegManager::GetResultingMwstProzent(&angebot.GetMwstSettings(), Y_ID(99), prozent));
  // Where no VAT is calculated, the same unknown key is no longer a failure and the rate is 0.
  angebot.GetMwstSettings().SetMwstBerechnungsArt(Y_AtMWSTBerechnungsArt::OhneBerechnung());
  EXPECT_TRUE(Y_BelegManager::GetResultingMwstProzent(&angebot.GetMwstSettings(), Y_ID(99), prozent));
  EXPECT_EQ(prozent.GetValue(), 0);
}

TEST_F(BelegManager, AFixedLineHasATextInEachKnownLanguage) {
  Y_MultiLanguageRTFText text;
  EXPECT_FALSE(Y_BelegManager::GetNettoSummenText(text, L"xx", angebot.GetMandantenIsoSprachCode()));
  EXPECT_TRUE(errors.Has(L"BELEGDRUCKTEXT_NICHT_VERFUEGBAR"));
  // The language that is missing is reported, yet the text for the known one is still delivered.
  EXPECT_EQ(text.GetTexts().size(), 1u);
}

TEST_F(BelegManager, PaymentsForOneDownPaymentAddUp) {
  auto& rechnung = Neu<Y_Rechnung>();
  Y_SumTab& sumTab = *rechnung.GetSummenDaten();
  sumTab.SetMode(Y_SumTab::OhneEntryHooks | Y_SumTab::OhneSummenAktualisierung);
  // The row belongs to the table after AddTail. Its address is taken before the move, so the test
  // can read the amounts that are distributed later.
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
  // Down payment 1 has two rows, one for each VAT rate: 1190 + 1070 = 2260 gross. Down payment 2
  // gets no money and must stay at 0.
  const auto *voll = abschlag(1, Stammdaten::Mwst19, 1000), *ermaessigt = abschlag(1, Stammdaten::Mwst7, 1000),
             *unbezahlt = abschlag(2, Stammdaten::Mwst19, 500);
  Y_ZahlungsEingangsListe eingaenge;
  // Both payments name down payment 1 and are added up before they are distributed: 1130 paid and
  // 22.60 deducted.
  for (const double betrag : {400.0, 730.0}) {  // half of 2,260
    Y_ZahlungsEingang& eingang = eingaenge.emplace_back();
    eingang.SetBeleg(Y_ID(1));
    eingang.SetBetrag(Betrag(betrag));
    eingang.SetAbzug(Betrag(11.3));
  }
  ASSERT_TRUE(Y_BelegManager::VerrechneZahlungsEingaenge(&sumTab, eingaenge, false)) << GetMeldungen();
  // The money is shared out by the gross amounts. This row has 1190 of 2260, so it gets 595 of the
  // 1130, which is 500 net, and 11.90 of the 22.60. The other row gets the remaining 535.
  EXPECT_EQ(voll->GetRechnungsBetragBrutto(Gp), Betrag(595));
  EXPECT_EQ(voll->GetRechnungsBetragNetto(Mandant), Betrag(500));
  EXPECT_EQ(voll->GetRechnungsAbzugsBetragBrutto(Mandant), Betrag(11.9));
  // The amount originally billed is kept beside the paid one.
  EXPECT_EQ(voll->GetOriginalRechnungsBetragBrutto(Mandant), Betrag(1190));
  EXPECT_EQ(ermaessigt->GetRechnungsBetragBrutto(Mandant), Betrag(535));
  EXPECT_EQ(unbezahlt->GetRechnungsBetragBrutto(Mandant), Betrag(0));
}

TEST_F(BelegManager, APaymentReferenceIsRightOrMissing) {
  using Art = Y_AtZahlungsReferenzErmittlung;
  // An empty reference in the table means that none can be formed from this number. The method
  // must then return false and leave the text empty instead of giving a wrong or shortened one.
  const struct {
    Art art;
    Y_LStringW nummer, referenz;
  } faelle[] = {{Art::Belvo(), L"1234", L"00106620010000012346"}, {Art::Belvo(), L"1234567890", L""},
                {Art::EdiGarrow(), L"1234567890", L"02"},         {Art::EdiGarrow(), L"R1234567", L""},
                {Art::EdiGarrow(), L"99999999999999999999", L""}, {Art::Sarvo(), L"1234567", L""},
                {Art::Eingabe(), L"1234567", L"RF18 5390"},       {Art(), L"1234567", L"RF18 5390"}};  // new terms
  auto& rechnung = Neu<Y_Rechnung>();
  // The typed text is set for all cases but may appear only in the last two, where it is asked for
  // or no method has been chosen.
  rechnung.GetZahlungsDaten()->SetHandeingabeZahlungsReferenzText(L"RF18 5390");
  for (const auto& fall : faelle) {
    rechnung.SetBelegNummer(fall.nummer);
    rechnung.GetZahlungsDaten()->SetZahlungsReferenzErmittlungsArt(fall.art);
    Y_LStringW referenz;
    EXPECT_EQ(Y_BelegZahlBedManager().ErmittleZahlungsReferenz(rechnung.GetZahlungsDaten(), referenz,
                                                               rechnung.GetFormatContext(Gp)),
              !fall.referenz.IsEmpty());
    EXPECT_EQ(referenz, fall.referenz);
  }
  // The table has only a refused number for this method, so its check digit is tested directly.
  EXPECT_EQ(Y_SarvoZahlungsReferenzErmittler().GetPruefZiffer(L"12345678901234"), 7);
}
}  // namespace
