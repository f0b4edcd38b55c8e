// What a supplier needs beyond measures and prices reaches him.
#include <regex>

#include "lumo/entries/YFreeArtikelEntry.h"
#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/managers/YBelegEinstellungen.h"
#include "lumo/postab/YLumoVisitorHelper.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/postab/YPositionsBauNummer.h"
#include "lumo/production/YBelegPlanung.h"
#include "lumo/production/YEinsatzEmpfehlung.h"
#include "lumo/subentries/YZubehoerEntry.h"
#include "platform/screen/IRTFStream.h"
#include "support/Print.h"
#include "support/TestBild.h"
#include "support/TestTransfer.h"

namespace {
using Item = Y_ExchangeItemClass;

// Fixture for one sender and one receiver. A test fills bestellung, sends it as text and reads the
// result from the receiver's document. GoogleTest builds a new fixture object for each test, so
// settings changed in one do not reach the next.
class TransferDetails : public testing::Test, public TestTransfer {
 protected:
  // Needs a document with at least one position. The cast is to a reference, so a first position
  // of another class throws std::bad_cast and ends the test at once.
  static Y_KonstruktionsEntry& Fenster(const IBeleg& beleg) {
    return dynamic_cast<Y_KonstruktionsEntry&>(*beleg.GetPositionsDaten()->pFirst());
  }
  static Y_ZubehoerEntry& Griff(const IBeleg& beleg) {
    return dynamic_cast<Y_ZubehoerEntry&>(*Fenster(beleg).GetZubehoerListe()->pFirst());
  }
  static Y_SingleLanguageRTFText Text(const Y_LStringW& zeile) {
    Y_SingleLanguageRTFText text;
    text.SetText(zeile, NoError());
    return text;
  }
  // Puts "|" between the lines of the text. This also lets a regex reach across lines, because "."
  // in std::regex does not match a line break.
  static std::string Zeile(const Y_SingleLanguageRTFText& text) {
    IRTFStream stream;
    text.GetText(stream, NoError());
    return stream.GetText(L"|").ToUtf8();
  }

  Y_InTransferBeleg& Uebertrage() {  // as the receiver finds it the next day
    // The pointer is taken while neu still owns the document, since neu is empty after the move.
    // The test for null stands first in the condition, so a refused file ends here and not at the
    // dereference below.
    auto neu = Empfange(Sende(bestellung, settings));
    Y_InTransferBeleg* const eingang = neu.get();
    Verlange(neu && vorgang->InsertBeleg(std::move(neu), true), "receiving " + GetGruende());
    // The tests compare the document after it has been saved and loaded, so a value that is
    // received but not stored counts as lost.
    return SpeichereUndLade(*eingang);
  }
  // A message nobody has asked for fails the test, even when the values are right. A test that
  // expects one must check it and clear the log before it ends.
  void TearDown() override { EXPECT_EQ(GetMeldungen(), ""); }

  // Initialised after the base class TestTransfer, whose helper builds the document.
  Y_OutTransferBeleg& bestellung = NeuerAusgang();
  Y_TransferBelegExportSettings settings;
};

TEST_F(TransferDetails, TheHeadBringsItsDatesTheWindZoneAndOnRequestTheCustomer) {
  Y_BelegPlanung planung;
  planung.GetTermine().emplace_back(AT_BelegTermin::LieferTermin).MoveStartTo(Y_Date(2026, 5, 4));
  // back() is the delivery date here, so this must stay ahead of the next emplace_back, which
  // makes the installation date the last one.
  planung.GetTermine().back().SetFixTermin(true);
  planung.GetTermine().emplace_back(AT_BelegTermin::MontageTermin).MoveStartTo(Y_Date(2026, 5, 11));
  bestellung.SetPlanungsDaten(planung);
  Y_EinsatzEmpfehlung empfehlung(true);
  empfehlung.SetWindZone(L"2");
  empfehlung.SetGebaeudeHoehe(18.5);
  empfehlung.SetFenWindlastRand(Y_AtWindlastWerte::WL_B4());
  bestellung.SetEinsatzEmpfehlungsDaten(empfehlung);
  bestellung.SetNotiz(Text(L"Kran nötig"));
  Y_ItKontaktListe kontakte;
  kontakte.AddTail(Y_ItKontakt(Y_AtVerbindungsArt::Phone(), L"0731 5"));
  // The contacts belong to vorgang and not to the order itself. They reach the receiver as part of
  // the customer's data, which the settings below ask for.
  vorgang->SetItKontakte(kontakte);
  Speichere();
  settings.SetExportBelegnummer(true);
  settings.SetExportKundendaten(true);

  const IBeleg& eingang = Uebertrage();
  const Y_BelegTerminListe& termine = eingang.GetPlanungsDaten(true).GetTermine();
  EXPECT_EQ(termine.GetLieferTermin().GetStart(), Y_Date(2026, 5, 4));
  EXPECT_TRUE(termine.GetLieferTermin().IsFixTermin());
  EXPECT_EQ(termine.GetMontageTermin().GetStart(), Y_Date(2026, 5, 11));
  EXPECT_EQ(eingang.GetEinsatzEmpfehlungsDaten().GetWindZone(), L"2");
  EXPECT_EQ(eingang.GetEinsatzEmpfehlungsDaten().GetGebaeudeHoehe().GetValue(), 18.5);
  EXPECT_TRUE(eingang.GetEinsatzEmpfehlungsDaten().GetFenWindlastRand().IsWL_B4());
  const std::string notiz = Zeile(eingang.GetNotiz());
  // The number and the customer's data are expected in front of the note that was typed, in just
  // this order. What stands between them is left open.
  EXPECT_TRUE(std::regex_search(notiz, std::regex("B-1.*K-100.*Berger.*0731 5.*Kran nötig"))) << notiz;
}

TEST_F(TransferDetails, AWindowBringsWhatItMustMeetItsNumbersAndItsInstructions) {
  // Gives a list with one instruction. The measure is the same for both users of it, so the key
  // tells the lists of window and handle apart.
  const auto anweisung = [](const Y_LStringW& key) {
    Y_ArtikelBAnweisungListe liste;
    liste.emplace_back().SetKey(key);
    liste.back().SetMasse(L"1050");
    return liste;
  };
  Y_KonstruktionsEntry& gesendet = Fenster(bestellung);
  gesendet.SetBearbeitungsListe(anweisung(L"ENTWÄSSERUNG"));
  Griff(bestellung).SetBearbeitungsListe(anweisung(L"BOHRUNG"));
  gesendet.SetHinweisText(Text(L"Bänder rechts"));
  // The second argument is the separator, so two lines are stored and not a text with a bar in it.
  // Read back with "/" they must give "Bad/oben".
  gesendet.SetNotiz(L"Bad|oben", L"|");
  gesendet.SetEinsatzBereich(Y_AtEinsatzBereich::FensterRandbereich());
  Y_KonstruktionsAnforderung anforderung(true);
  anforderung.SetLuftdurchlaessigkeitsWert(Y_AtLuftdurchlaessigkeitsWerte::LD_3());
  // The number is set in the unit the object already has, so the check further down can compare
  // the bare 0.95.
  anforderung.SetWaermeschutzWert({0.95, anforderung.GetWaermeschutzEinheit()});
  // The window is to answer for its own values. They would prove nothing if those of the order
  // took their place.
  gesendet.SetUseBelegAnforderungen(false);
  gesendet.SetAnforderungsDaten(anforderung);
  Y_PositionsBauNummer nummern;
  ASSERT_TRUE(gesendet.GetPosBauNummer(nummern));
  for (Y_BauNummerEintrag* eintrag : nummern.GetIterator())
    eintrag->SetBauNummer(L"F" + MakeString(eintrag->GetStkNr()));
  // The loop has changed nummern, which is a local object. The window gets F1 and F2 for its two
  // pieces by this call.
  ASSERT_TRUE(gesendet.SetPosBauNummer(nummern));
  settings.SetExportBAnweisungen(true);
  empfang.SetKeepBAnweisungen(true);  // or else those of his master data hold

  const IBeleg& eingang = Uebertrage();
  const Y_KonstruktionsEntry& fenster = Fenster(eingang);
  // The pairs hold references to the lists, so nothing is copied, and the braced list lives until
  // the loop is over.
  for (const auto& [liste, key] :
       {std::pair<const Y_ArtikelBAnweisungListe&, Y_LStringW>{fenster.GetBearbeitungsListe(), L"ENTWÄSSERUNG"},
        {Griff(eingang).GetBearbeitungsListe(), L"BOHRUNG"}}) {
    ASSERT_EQ(liste.Anzahl(), 1) << key.ToUtf8();
    EXPECT_EQ(liste.front().GetKey() + liste.front().GetMasse(), key + L"1050");
  }
  EXPECT_EQ(Zeile(fenster.GetHinweisText()), "Bänder rechts");
  EXPECT_EQ(fenster.GetNotiz(L"/"), L"Bad/oben");
  EXPECT_EQ(fenster.GetEinsatzBereich(), Y_AtEinsatzBereich::FensterRandbereich());
  EXPECT_TRUE(fenster.GetAnforderungsDaten().GetLuftdurchlaessigkeitsWert().IsLD_3());
  EXPECT_EQ(fenster.GetAnforderungsDaten().GetWaermeschutzWert().GetValue(), 0.95);
  EXPECT_EQ(fenster.GetBaunummernAsString(L" "), L"F1 F2");
}

// The damage concerns one field of one instruction. The document, the instruction and its other
// fields must still arrive.
TEST_F(TransferDetails, AnInstructionThatIsDamagedStaysWithWhatCanBeReadAndTheUserIsTold) {
  Y_ArtikelBAnweisungListe anweisungen;
  anweisungen.emplace_back().SetKey(L"BOHRUNG");
  anweisungen.back().SetSeite(L"innen");
  anweisungen.back().SetMasse(L"1050");
  Fenster(bestellung).SetBearbeitungsListe(anweisungen);
  settings.SetExportBAnweisungen(true);
  empfang.SetKeepBAnweisungen(true);

  // Where the text of the side stood there is now an element with that text inside. A plain value
  // can no longer be read there, though the file is still well formed.
  const auto neu = Empfange(Ersetzt(Sende(bestellung, settings), ">innen<", "><seite>innen</seite><"));
  ASSERT_TRUE(neu) << GetGruende();
  const Y_ArtikelBAnweisungListe& liste = Fenster(*neu).GetBearbeitungsListe();
  ASSERT_EQ(liste.Anzahl(), 1);
  // Key, side and measure are joined: an empty side leaves "BOHRUNG" and "1050" next to each
  // other.
  EXPECT_EQ(liste.front().GetKey() + liste.front().GetSeite() + liste.front().GetMasse(), L"BOHRUNG1050");
  EXPECT_NE(GetMeldungen().find("banw_seite"), std::string::npos) << GetMeldungen();
  // The message was expected, and TearDown would count it as a failure.
  errors.Clear();
}

// The first position has dates of its own, the last has none. Both must keep that difference after
// the transfer.
TEST_F(TransferDetails, APositionBringsItsOwnDatesAndElseFollowsThoseOfTheOrder) {
  const auto am = [](int tag) {
    Y_Termin termin;
    termin.MoveStartTo(Y_Date(2026, 5, tag));
    return termin;
  };
  const auto plane = [&](IBeleg& beleg, int tag) {
    Y_BelegPlanung planung;
    planung.GetTermine().SetLieferTermin(am(tag));
    beleg.SetPlanungsDaten(planung);
  };
  plane(bestellung, 4);
  Fenster(bestellung).SetLieferTermin(am(18));
  Fenster(bestellung).SetMontageTermin(am(20));

  Y_InTransferBeleg& eingang = Uebertrage();
  // The receiver moves the date of his order from the 4th to the 11th. If the last position had
  // been given a copy of the old date on the way, it would still show the 4th.
  plane(eingang, 11);
  EXPECT_EQ(Fenster(eingang).GetLieferTermin().GetStart(), Y_Date(2026, 5, 18));
  EXPECT_EQ(Fenster(eingang).GetMontageTermin().GetStart(), Y_Date(2026, 5, 20));
  EXPECT_EQ(eingang.GetPositionsDaten()->pLast()->GetLieferTermin().GetStart(), Y_Date(2026, 5, 11));
}

TEST_F(TransferDetails, AFreeArticleBringsItsOrderCodeAndItsPicture) {
  auto& gesendet = dynamic_cast<Y_FreeArtikelEntry&>(AddPosition(bestellung, 2, 80));
  Y_LieferInfo info;
  info.SetBestellCode(L"47-11");
  info.SetLieferTage(14);
  gesendet.SetLieferInfo(info);
  gesendet.SetPicture(TestBild());

  const IPositionEntry& artikel = *Uebertrage().GetPositionsDaten()->pLast();
  EXPECT_EQ(artikel.ClassName(), L"Y_FreeArtikelEntry");
  EXPECT_EQ(artikel.GetLieferInfo().GetBestellCode(), L"47-11");
  EXPECT_EQ(artikel.GetLieferInfo().GetLieferTage(), X_Int32(14));
  // It is not enough that the picture is marked as embedded; it must also be possible to get it
  // out again.
  EXPECT_TRUE(artikel.GetPicture().IsEmbeddedPictureActive() && artikel.GetPicture().GetPicture(NoError()));
}

// Master data have words for the goods in his language, but nobody has for what he has typed.
TEST_F(TransferDetails, ACustomerAbroadReadsWhatHeGetsInHisOrderConfirmation) {
  IRTFStream text;
  text.SetText(L"Zeichnung 47");
  // Both documents are made before the first round starts, one an order and the other an exchange
  // document, and go through the same steps.
  for (Y_OutTransferBeleg* const ausgang : {&bestellung, &NeuerAusgang(L"Y_AusgehenderAustauschBeleg")}) {
    // The customer is one at home while the file is written and becomes one abroad before it is
    // read. So the English words below have to be found on the receiving side.
    ASSERT_TRUE(vorgang->SetGpData(CreatePartnerDaten(Kunde, L"K-100", Stammdaten::Inland), gruende));
    for (IPositionEntry* const zeile : {ausgang->GetPositionsDaten()->pElement(1), &AddPosition(*ausgang, 2, 80)})
      ASSERT_TRUE(zeile->SetLangText(text, Mandant));
    const std::string datei = Sende(*ausgang);
    ASSERT_TRUE(vorgang->SetGpData(CreatePartnerDaten(Kunde, L"K-100", Ausland), gruende));
    auto eingang = Empfange(datei);
    ASSERT_TRUE(eingang) << GetGruende();
    IBeleg& empfangen = *eingang;
    ASSERT_TRUE(vorgang->InsertBeleg(std::move(eingang), true));
    // Two ways lead to an order, as a follow-up of the received document or by copying its
    // positions into a new one. Both must read the same.
    IBeleg &uebernommen = Folge(L"Y_Auftrag", empfangen), &kopiert = Neu(L"Y_Auftrag");
    ASSERT_TRUE(kopiert.KopiereAllePositionenAusVorgBeleg(&empfangen, {}));
    for (const IBeleg* const auftrag : {&uebernommen, &kopiert}) {
      std::string gelesen;
      Y_LumoVisitorHelper::ForEachEntry(*auftrag->GetPositionsDaten(), [&](const IPosTabEntry& zeile) {
        IRTFStream seines;
        // EXPECT and not ASSERT, because ASSERT returns without a value and this lambda has to
        // return a bool.
        EXPECT_TRUE(zeile.GetLangText(seines, Gp));
        gelesen += seines.GetText(L", ").ToUtf8() + "|";
        return true;
      });
      // "|" ends an entry and ", " parts the lines within it. "Zeichnung 47" comes twice, for the
      // two positions whose text was typed, and stays as it is.
      EXPECT_EQ(gelesen,
                "Tilt and turn window, Size: 1200 x 1400 mm|Anthracite outside|Anthracite outside|"
                "Roller shutter, Size: 1200 x 1400 mm|Window handle with lock|Screw M5 x 40|Oval rose|"
                "Zeichnung 47|Window handle, white|Zeichnung 47|");
    }
  }
}

TEST_F(TransferDetails, TheNumberOfATendersItemTravelsHoweverLongItIs) {
  auto item = std::make_unique<Y_QuendObjInfo>(Y_ID(7));
  // The zeros at the end belong to the number, so it has to travel as text. Read as a figure it
  // would shrink to 1.4.
  item->SetNr(L"01.4000000000");
  ASSERT_TRUE(Fenster(bestellung).SetLvPosInfo(std::move(item)));
  EXPECT_EQ(Fenster(Uebertrage()).GetPosNbrArchitekt().ToString(), L"01.4000000000");
}

TEST_F(TransferDetails, APresetShutterGetsARecordOfItsOwnInTheReceiversModule) {
  const auto fensterbau = [](const IBeleg& beleg) { return beleg.GetEinstellungsDaten()->GetIterator().pLast(); };
  // Serves both sides: called directly it gives the sender his record, and as the answer of the
  // service it gives the receiver his. It hands over the contents of the first add-on of a window
  // with a shutter.
  const auto stammdaten = [](const Item&, Item& antwort) {
    const auto fenster = Technik::CreateDaten({.mitRollladen = true});
    antwort.AdoptChildsFrom(*fenster->GetItemSequence(L"anbauten")->GetItemClassByIdx(0));
  };
  Y_TechnikGrunddaten grunddaten;
  grunddaten.SetDatenBlob(Technik::CreateSkript({}));
  fensterbau(bestellung)->SetGrunddaten(grunddaten);
  Item rollladen(L"service_data");
  stammdaten(rollladen, rollladen);
  Y_TechnikPosStatus satz;
  ASSERT_TRUE(satz.FromExchangeItem(rollladen.GetItem(L"technikposstatus")));
  // The sender's data are those of a coloured shutter, unlike the plain one in the answer. Finding
  // them again at the end shows that they came with the file.
  const X_Blob daten(Technik::CreateSkript({.farbig = true}));
  auto anbau = Y_BelegEinstellung::CreateBelegEinstellungsAnbautenEntry();
  anbau->SetInputsvcEntryNr(L"ROLL");
  anbau->SetTechnikKey(fensterbau(bestellung)->GetTecKey());
  anbau->SetTechnikPosStatus(satz);
  anbau->SetTechnikdaten(daten);
  fensterbau(bestellung)->InsertAnbaute(std::move(anbau));
  SetAntwort(L"inputsvc", L"supportsmodul",
             [](const Item&, Item& antwort) { antwort.AddItem(L"service_result", true); });
  SetAntwort(L"inputsvc", L"y_inputsvcentry_for_belegeinst", stammdaten);

  const Y_BelegEinstellungAnbautenEntry* const empfangen = fensterbau(Uebertrage())->GetAnbautenListe().pFirst();
  ASSERT_TRUE(empfangen);
  EXPECT_FALSE(empfangen->IsImported() || empfangen->HasError());
  EXPECT_EQ(empfangen->GetInputsvcEntryId(), Technik::Rollladen);
  // The technical data are the sender's, but the record behind them must be another than satz.
  EXPECT_TRUE(empfangen->IsServiceBased() && empfangen->GetTechnikPosStatus() != satz);
  EXPECT_TRUE(X_Blob(empfangen->GetTechnikdaten()) == daten);
}
}  // namespace
