// Two companies, each with a database of its own, and the files that go from one to the other.
#include "../../examples/Buero.h"
#include "../../examples/host/Artikel.h"
#include "lumo/checkers/YLumoSettings.h"
#include "lumo/deductions/YAbzTab.h"
#include "lumo/deductions/YAbzTabEntryFactory.h"
#include "lumo/documents/YAbschlagsZahlung.h"
#include "lumo/documents/YAuftrag.h"
#include "lumo/entries/YArtikelEntry.h"
#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/managers/YBelegManager.h"
#include "lumo/measures/YArtikelMenge.h"
#include "lumo/postab/YLumoVisitorHelper.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/postab/YPosTabEntryFactory.h"
#include "lumo/printdata/YBelegBestellDruckDatenErsteller.h"
#include "lumo/process/YVorgangArchivierer.h"
#include "lumo/subentries/YAnbauEntry.h"
#include "lumo/subentries/YZubehoerEntry.h"
#include "lumo/subentries/YZubehoerListe.h"
#include "lumo/takeover/YPositionsAktualisierer.h"
#include "lumo/transfer/YVorgangHeaderDatenErsteller.h"
#include "lumo/transfer/YVorgangImportHeaderDatenErsteller.h"
#include "lumo/transfer/YVorgangReferenzAktualisierer.h"
#include "platform/appfw/YYappfwModulHelper.h"
#include "platform/calc/YAtMassZugriff.h"
#include "platform/trade/IMandant.h"
#include "platform/trade/YAtPositionsKomponente.h"
#include "platform/trade/YRabattschema.h"
#include "platform/trade/YStammdaten.h"
#include "support/AndereFirma.h"
#include "support/ArchiveBytes.h"
#include "support/Buchpruefung.h"
#include "support/Print.h"

namespace {
constexpr Y_LumoAnsicht Mandant = Y_LumoAnsicht::Mandant();
using Item = Y_ExchangeItemClass;

// A line for each entry: kind, number, article, pieces, quantity, measures, price
std::vector<std::string> Zeilen(const IBeleg& beleg) {
  // Plain strings outlast the sender's documents, which are gone when the receiver's lines are
  // compared with them.
  std::vector<std::string> zeilen;
  Y_LumoVisitorHelper::ForEachEntry(*beleg.GetPositionsDaten(), [&](IPosTabEntry& entry) {
    zeilen.push_back((entry.ClassName() + L" " + entry.GetPosNbr().ToString() + L" " + entry.GetArtikelNr() + L" " +
                      MakeString(entry.GetStueck()) + L" x " + MakeString(entry.GetMenge().GetValue(), 2) + L" " +
                      entry.GetVermassungsDescription() + L" " + entry.GetEigenAnteilEinzelPreis(Mandant).ToString())
                         .ToUtf8());
    return true;
  });
  return zeilen;
}

// The parameter is the class of the outgoing document. An inquiry and an order go to a supplier,
// an exchange goes to a branch, and the expectations below differ for the exchange.
class Transfer : public testing::TestWithParam<const wchar_t*> {};
INSTANTIATE_TEST_SUITE_P(, Transfer,
                         testing::Values(L"Y_AusgehendeAnfrage", L"Y_AusgehendeBestellung",
                                         L"Y_AusgehenderAustauschBeleg"));

TEST_P(Transfer, TheReceiverGetsTheSamePositionsWithHisOwnMasterData) {
  // Only these three values leave the block below. The sender is torn down at its end, before the
  // receiver is set up, so nothing can be read from the sender's database by mistake.
  std::string datei;
  std::vector<std::string> gesendet;
  Y_Currency summe;
  {
    TestTransfer haendler;
    Y_OutTransferBeleg& ausgang = haendler.NeuerAusgang(Y_LStringW(std::wstring(GetParam())));
    ausgang.SetBezeichnung(L"Haus am See|Nordseite", L"|");
    Y_Anschrift baustelle;
    baustelle.SetOrt(L"Bregenz");
    baustelle.SetLand(Stammdaten::Oesterreich);
    ausgang.SetLieferAnschrift(baustelle);
    for (IMass* mass : ausgang.GetPositionsDaten()->pFirst()->GetArtikelMenge().GetEinzelMengen())
      mass->SetMassText(L"Rohbau");  // as he names them
    const std::string breite = R"(<einheit>mm</einheit><mass_text>Rohbau</mass_text><mass t="double">1200<)";
    // The file gives the width as 1.2 m where the sender had 1200 mm. The lines are compared with
    // those of the sender further down, so the receiver has to convert the measure and not just
    // take over the number. The fragment is only found if the measure has the name it was given
    // above.
    datei = Ersetzt(haendler.Sende(ausgang), breite, Ersetzt(Ersetzt(breite, "mm", "m"), "1200", "1.2"));
    gesendet = Zeilen(ausgang);  // his own technique module may well measure in metres
    summe = ausgang.GetBelegPositionsSumme(Mandant);
    EXPECT_TRUE(haendler.errors.IsEmpty()) << haendler.GetMeldungen();
  }

  AndereFirma werk;
  auto neu = werk.Empfange(datei);
  ASSERT_TRUE(neu) << werk.GetGruende();
  // The reference is taken before the pointer is moved into the process, because neu can no longer
  // be used to reach the document after that.
  Y_InTransferBeleg& empfangen = *neu;
  ASSERT_TRUE(werk.vorgang->InsertBeleg(std::move(neu), true));
  // What follows is checked on the document as it comes back from the database, so a value that
  // was received but not saved is noticed too.
  Y_InTransferBeleg& eingang = werk.SpeichereUndLade(empfangen);
  EXPECT_TRUE(werk.errors.IsEmpty()) << werk.GetMeldungen();
  EXPECT_EQ(Zeilen(eingang), gesendet);
  EXPECT_EQ(eingang.GetBelegPositionsSumme(Mandant), summe);
  EXPECT_EQ(eingang.GetBelegNummer(), L"W-9/E_1");
  EXPECT_EQ(eingang.GetSrcTransferBelegNummer(), L"B-2");
  EXPECT_EQ(eingang.GetExterneBelegNr(), L"B-1");
  EXPECT_EQ(eingang.GetBezeichnung(L", "), L"Haus am See, Nordseite");
  EXPECT_EQ(eingang.GetLieferAnschrift().GetOrt(), L"Bregenz");
  EXPECT_EQ(eingang.GetLieferAnschrift().GetLandId(), werk.Hier(Stammdaten::Oesterreich));

  const auto& fenster = dynamic_cast<Y_KonstruktionsEntry&>(*eingang.GetPositionsDaten()->pFirst());
  // Hier gives the id that the receiver has for a record of the sender. Comparing with the
  // sender's own id would miss a reference that was never translated.
  EXPECT_EQ(fenster.GetWarenGruppe(), werk.Hier(Stammdaten::Fenster));
  EXPECT_EQ(fenster.GetInputsvcEntryId(), werk.Hier(Technik::Fenster));
  EXPECT_EQ(fenster.GetAnbauten().front()->GetAnbauTyp(), Y_AtAnbauType::Rollladen()) << "which another one replaces";
  EXPECT_EQ(dynamic_cast<Y_ArtikelEntry&>(*eingang.GetPositionsDaten()->pLast()).GetArtikelId(),
            werk.Hier(Artikel::Griff));

  // Two windows at 500.00 and 50.00 for the colour, with a shutter at 168.00 and 20.00 for its colour, and a handle at
  // 34.90 with 2.70 of parts; three handles at 12.50.
  IBeleg& folge = werk.Folge(eingang.IsEingehendeBestellung() ? Y_LStringW(L"Y_Auftrag") : L"Y_Angebot", eingang);
  // One window comes to 550 + 188 + 37.60 = 775.60, two to 1551.20, and with 37.50 for the handles
  // the sum is 1588.70. With 19 % on top that is 1890.553, rounded to 1890.55. An exchange becomes
  // an offer here, as an inquiry does.
  EXPECT_EQ(folge.GetBelegPositionsSumme(Mandant), TestVorgang::Betrag(2 * (550 + 188 + 37.6) + 37.5));
  EXPECT_EQ(folge.GetBelegSumme(Mandant), TestVorgang::Betrag(1890.55));  // 1588.70 and the own 19 %

  // So does an accessory that is brought up to date from what was received, or comes back from there.
  Y_PositionsAktualisierer aktualisierer;
  const Y_PosUpdateSettings zubehoere(
      Y_String_Set(std::array{Y_AtPositionsKomponente::Zubehoere().Get(), Y_AtPositionsKomponente::Preis().Get()}));
  IPositionEntry& verkauftes = *folge.GetPositionsDaten()->pFirst();
  // In the first round the accessory is still there and is updated. In the second it has been
  // deleted, so the same call has to bring it back.
  for (const bool fehlt : {false, true}) {
    if (fehlt) verkauftes.DeleteZubehoer(Y_ID(verkauftes.GetZubehoerListe()->pFirst()->GetKid()));
    // Also when the article module did not answer at first. Between branches it is not asked.
    werk.services.fails = [](const auto& frage) { return frage.service == L"$renew_zubehoerentry"; };
    // While the service fails, the update succeeds only for an exchange, as that one does without
    // the service. The inquiry and the order have to report the failure and not pass over it.
    EXPECT_EQ(aktualisierer.DoWork(eingang.GetPositionsDaten()->pFirst(), &verkauftes, zubehoere),
              eingang.IsEingehenderAustauschBeleg());
    werk.services.fails = nullptr;
    // The failure above was wanted. Its messages are cleared so that the check for an empty log at
    // the end of the test speaks only of unexpected ones.
    werk.errors.Clear();
    ASSERT_TRUE(aktualisierer.DoWork(eingang.GetPositionsDaten()->pFirst(), &verkauftes, zubehoere) &&
                folge.AktualisiereAlles());
    EXPECT_EQ(folge.GetBelegPositionsSumme(Mandant), TestVorgang::Betrag(1588.70));
  }

  // Read into a document of his own, the positions cost the same, not what the sender reckons to pay.
  IBeleg& eigener = werk.Neu(folge.ClassName());
  ASSERT_TRUE(werk.EmpfangePositionen(eigener, datei)) << werk.GetGruende();
  EXPECT_EQ(eigener.GetBelegPositionsSumme(Mandant), folge.GetBelegPositionsSumme(Mandant));
  IBeleg &kopien = werk.Neu(folge.ClassName()), &gelesene = werk.Neu(folge.ClassName());
  // Holds the received document as exchange data. It is read into a sale here and into a purchase
  // further down, and each has to find its own prices for the same data.
  Item alsItem(L"beleg");
  ASSERT_TRUE(kopien.KopiereAllePositionenAusVorgBeleg(&eingang, {}) && eingang.ToExchangeItem(&alsItem) &&
              gelesene.ImportierePositionenAusXML(&alsItem, nullptr));
  for (const IBeleg* beleg : {&kopien, &gelesene})
    EXPECT_EQ(beleg->GetBelegPositionsSumme(Mandant), folge.GetBelegPositionsSumme(Mandant));

  // Copied line by line, they are sold at the own prices too, and bought at the own costs: those of an exchange are in
  // no file.
  IBeleg &einzelne = werk.Neu(folge.ClassName()), &bestellung = werk.Neu(L"Y_AusgehendeBestellung");
  // The same copies go into a sale and into a purchase. Only the kind of the target document
  // decides which prices they get once everything is updated.
  for (IBeleg* ziel : {&einzelne, &bestellung}) {
    for (const IPositionEntry* position : *eingang.GetPositionsDaten())
      ASSERT_TRUE(ziel->GetPositionsDaten()->AddTail(
          Y_BelegManager::CreatePositionsKopie(ziel->GetPositionsDaten(), position)));
    ASSERT_TRUE(ziel->AktualisiereAlles());
  }
  EXPECT_EQ(einzelne.GetBelegPositionsSumme(Mandant), folge.GetBelegPositionsSumme(Mandant));
  // At cost, one window with its accessories is 275 + 94 + 20.20 = 389.20, two are 778.40, and
  // three handles at 7.00 add 21.00.
  EXPECT_EQ(bestellung.GetBelegPositionsSumme(Mandant), TestVorgang::Betrag(799.4));
  IBeleg& gekaufte = werk.Neu(L"Y_AusgehendeBestellung");
  ASSERT_TRUE(gekaufte.ImportierePositionenAusXML(&alsItem, nullptr));
  EXPECT_EQ(gekaufte.GetBelegPositionsSumme(Mandant), TestVorgang::Betrag(799.4));
  for (IBeleg* verkaufte : {&kopien, &gelesene, &einzelne}) {  // nor does a sale know them
    // An order leads to a purchase order and an offer to an inquiry. Both must arrive at the
    // purchase costs, although the positions came into the sale by copying or import.
    const Y_LStringW einkauf(verkaufte->IsAuftrag() ? L"Y_AusgehendeBestellung" : L"Y_AusgehendeAnfrage");
    EXPECT_EQ(werk.Folge(einkauf, *verkaufte).GetBelegPositionsSumme(Mandant), TestVorgang::Betrag(799.4));
    Y_BelegBestellDruckDatenErsteller druck(werk.workSpace.get(), verkaufte->GetPosTextSchema(), nullptr);
    ASSERT_TRUE(verkaufte->Visit(druck)) << druck.GetError().ToString().ToUtf8();
    const Item& zeile =
        *druck.GetExchangeData().GetItemSequence(L"belegpositionen.positionsliste")->GetItemClassByIdx(0);
    EXPECT_EQ(zeile.GetItemValue(L"ekpreis")->GetCurrencyValue(), TestVorgang::Betrag(250));
  }
  const Y_PosUpdateSettings preis(Y_String_Set(std::array{Y_AtPositionsKomponente::Preis().Get()}));
  // Only the price is brought up to date, from a received position into a purchase. The sum has to
  // stay at the own costs and must not take on a price of the received document.
  ASSERT_TRUE(
      aktualisierer.DoWork(eingang.GetPositionsDaten()->pFirst(), bestellung.GetPositionsDaten()->pFirst(), preis) &&
      bestellung.AktualisiereAlles());
  EXPECT_EQ(bestellung.GetBelegPositionsSumme(Mandant), TestVorgang::Betrag(799.4));

  // The process now holds the received document and all that were made from it by following,
  // copying and importing, so one look finds an id of the sender that any of these ways has let
  // through.
  Item alles(L"vorgang");
  ASSERT_TRUE(werk.vorgang->ToExchangeItem(&alles));
  EXPECT_EQ(werk.FremdeIds(alles), std::set<std::string>());
  EXPECT_TRUE(werk.errors.IsEmpty()) << werk.GetMeldungen();
}

// Sills come in lengths of 0.5 m and 2 m, and count as 1 m at least.
class Filiale : public TestTransfer {
 public:
  // Both values are used whenever the article module answers, not just here. Without lengths a
  // sill is cut to measure, while the smallest width and the minimum quantity still apply.
  explicit Filiale(bool laengen = true, double kuerzeste = 500) : m_laengen(laengen), m_kuerzeste(kuerzeste) {
    const std::shared_ptr<IForeignServiceProvider> modul = Artikel::CreateModul();
    services.SetModul(L"stocksvc", Artikel::CreateModul());
    for (const Y_LStringW& dienst : Y_String_Array{L"$Y_ArtikelEntry", L"$Y_ZubehoerEntry"})
      services.Set(L"stocksvc", dienst, [=, this](const Item& anfrage, Y_ServiceResult& result, Y_Error& error) {
        return modul->ProcessService(dienst, anfrage, nullptr, nullptr, result, error) && InLaengen(*result.answer);
      });
  }
  // Used for the answers of the services as well as for the data that Bank puts into an entry, so
  // a sill has the same rules when it is added and when it is updated later. The result is there
  // for chaining with && and is true in each case.
  bool InLaengen(Item& artikel) const {
    Item& breite = *artikel.GetItemSequence(L"artikeldimliste")->GetItemClassByIdx(1);
    if (m_laengen) breite.SetItem(L"masszugriff", Y_AtMassZugriff::NextRaster().Get());
    breite.SetItem(L"minmass", m_kuerzeste);
    breite.SetItem(L"maxmass", 2000.0);
    artikel.SetItem(L"mindestmenge", 1.0);
    artikel.SetItem(L"zubmengebilden", true);
    return true;
  }
  // Takes an accessory or an article entry, fills it with the data of a sill and hands it back, so
  // that the call can stand right where the entry is appended.
  template <class Entry>
  std::unique_ptr<Entry> Bank(std::unique_ptr<Entry> bank) {
    const auto daten = Artikel::CreateDaten(Artikel::Fensterbank);
    Y_ErrorLog log;
    Verlange(InLaengen(*daten) && bank->SetPosTabEntryData(*daten, log), "a sill");
    return bank;
  }

 private:
  const bool m_laengen;
  const double m_kuerzeste;
};

// He gives discounts of his own, which nobody looks up for a screw that is not matched yet.
TEST(Aenderung, OfAHandleWithAPartThatNobodyHasMatchedIsTakenOver) {
  std::string datei;
  {
    TestTransfer haendler;
    datei = haendler.Sende(haendler.NeuerAusgang());
  }
  AndereFirma werk;
  // Each call reads the same file into a new document of the process. The first becomes the order,
  // the second plays the changed version of it.
  const auto empfange = [&]() -> IBeleg& {
    auto neu = werk.Empfange(datei);
    IBeleg& eingang = *neu;
    werk.Verlange(werk.vorgang->InsertBeleg(std::move(neu), true), "inserting");
    return eingang;
  };
  IBeleg& auftrag = werk.Folge(L"Y_Auftrag", empfange());
  // Taken before the discount scheme is set. The entry of that scheme gets only an id and no rate,
  // so the sum has to be the same at the end of the test.
  const Y_Currency vorher = auftrag.GetBelegPositionsSumme(Mandant);
  Y_Rabatteintrag eintrag;
  eintrag.SetId(Stammdaten::RabattGruppe);
  Y_Rabattschema eigenes;
  eigenes.AddEintrag(eintrag);
  ASSERT_TRUE(auftrag.ChangeRabattSchemaTo(eigenes, {}, nullptr));

  // The service fails only while the second document is received, so just the part in that one
  // stays unmatched. It answers again before the accessories are taken over into the order.
  werk.services.fails = [](const auto& frage) { return frage.service == L"$Y_StueckListEntry"; };
  IBeleg& geaenderter = empfange();
  werk.services.fails = nullptr;
  const Y_PosUpdateSettings zubehoere(Y_String_Set(std::array{Y_AtPositionsKomponente::Zubehoere().Get()}));
  ASSERT_TRUE(Y_PositionsAktualisierer().DoWork(geaenderter.GetPositionsDaten()->pFirst(),
                                                auftrag.GetPositionsDaten()->pFirst(), zubehoere) &&
              auftrag.AktualisiereAlles())
      << werk.GetMeldungen();
  EXPECT_EQ(auftrag.GetBelegPositionsSumme(Mandant), vorher);
}

TEST_P(Transfer, WhatIsSoldInLengthsArrivesInThem) {
  const bool austausch = GetParam() == std::wstring(L"Y_AusgehenderAustauschBeleg");
  // The order of the values matters here and in the loop over the receivers: the first of each is
  // tried for every kind of document, and the break leaves the others to the exchange. That makes
  // six combinations for an exchange and one for an inquiry or an order.
  for (const bool laengen : {true, false}) {
    if (!laengen && !austausch) break;  // who gets an order cuts it as he does
    std::string datei;
    std::vector<std::string> gesendet;
    {
      Filiale nord(laengen);
      IBeleg& quelle =
          nord.Neu(GetParam() == std::wstring(L"Y_AusgehendeAnfrage") ? Y_LStringW(L"Y_Angebot") : L"Y_Auftrag");
      Y_PosTab* posTab = quelle.GetPositionsDaten();
      IPositionEntry& fenster = nord.AddKonstruktion(quelle, {.breite = 1200});
      ASSERT_TRUE(fenster.AppendZubehoer(nord.Bank(Y_PosTabEntryFactory::CreateZubehoerEntry(&fenster))) &&
                  posTab->AddTail(nord.Bank(Y_PosTabEntryFactory::CreateArtikelEntry(posTab))) &&
                  quelle.AktualisiereAlles());
      // A metre of sill costs 24.00. The one at the window is 1.2 m long: sold in lengths it
      // becomes 2 m and 48.00, cut to measure it is 1.2 x 24 = 28.80. The window itself is 400.00,
      // and the sill on a line of its own counts as one metre.
      EXPECT_EQ(quelle.GetBelegPositionsSumme(Mandant), TestVorgang::Betrag(400 + (laengen ? 48 : 28.80) + 24));
      Y_OutTransferBeleg& ausgang =
          *nord.Folge(Y_LStringW(std::wstring(GetParam())), quelle, &quelle).GetOutTransferBeleg();
      ausgang.SetTransferNummer(Y_LStringW(L"K-100"));
      datei = nord.Sende(ausgang);
      gesendet = Zeilen(ausgang);
    }
    for (const double kuerzeste : {500, 1500, 0}) {  // the own lengths; 0: cut to measure
      if (kuerzeste != 500 && !austausch) break;
      // With 0 the first argument is false as well, so this receiver has no lengths at all.
      // Whatever his own rules would make of 1.2 m, the lines have to be those that were sent.
      Filiale sued(kuerzeste > 0, kuerzeste);
      const auto eingang = sued.Empfange(datei);
      ASSERT_TRUE(eingang) << sued.GetGruende();
      EXPECT_EQ(Zeilen(*eingang), gesendet) << kuerzeste;
    }
  }
}

// Another company that has got a window from a branch
struct Werk {
  // The pointer is kept before the document moves into the process. It stays null if nothing was
  // received, and since a constructor cannot stop a test with ASSERT, each test asks for it first.
  Werk() {
    auto neu = firma.Empfange(datei);
    if (neu) eingang = neu.get();
    EXPECT_TRUE(neu && firma.vorgang->InsertBeleg(std::move(neu), true)) << firma.GetGruende();
  }
  // Members are set up in the order in which they stand here, so the branch has written its file
  // and is gone again before the receiving company is created. Behind firma, both would exist at
  // once.
  std::string datei = [] {
    TestTransfer filiale;
    return filiale.Sende(filiale.NeuerAusgang(L"Y_AusgehenderAustauschBeleg"));
  }();
  AndereFirma firma;
  IBeleg* eingang = nullptr;
};

TEST(Aenderung, OfASizeIsNamedInTheTextThatCameWithTheWindow) {
  Werk werk;
  ASSERT_TRUE(werk.eingang);
  IPositionEntry& fenster = *werk.firma.Folge(L"Y_Auftrag", *werk.eingang).GetPositionsDaten()->pFirst();
  const auto nennt = [&](const std::string& masse) {
    IRTFStream text;
    fenster.GetLangText(text, Mandant);
    return text.GetText(L" ").ToUtf8().find(masse) != std::string::npos;
  };
  EXPECT_TRUE(nennt("1200 x 1400"));
  // Only the width changes. The text came with the file and was not written here, yet the new size
  // has to appear in it with the old height.
  Buero(*werk.firma.vorgang).Miss(fenster, {.breite = 1300.0});
  EXPECT_TRUE(nennt("1300 x 1400"));
}

TEST(Aenderung, OfAPriceDoesNotAskAgainWhatTheFormWouldSayForASentText) {
  Werk werk;
  ASSERT_TRUE(werk.eingang);
  int gefragt = 0;
  // For other services && stops before the count. For this one the count is never zero, so the
  // call is counted and made to fail as well.
  werk.firma.services.fails = [&](const auto& call) { return call.service == L"$fill_textmarken_baum" && ++gefragt; };
  IBeleg& auftrag = werk.firma.Folge(L"Y_Auftrag", *werk.eingang);
  // Reads the count and sets it back to 0, so that the last line counts only what the new
  // evaluation asks. Without a call up to here, the zero at the end would prove nothing.
  EXPECT_GT(std::exchange(gefragt, 0), 0);
  EXPECT_TRUE(auftrag.AktualisiereAuswertung(nullptr)) << werk.firma.GetMeldungen();
  EXPECT_EQ(gefragt, 0);
}

TEST(Aenderung, OfATextComesFromABranchAndNotFromACustomer) {
  // gesendet replaces the size in the file that is received second, steht is what the order's text
  // must contain after the update. A branch's changed text wins where nobody has typed. Where
  // "links" was typed, it stays if the branch has changed nothing, and also against a changed text
  // from a customer.
  const struct {
    Y_LStringW art;
    bool hierGetippt;
    const char *gesendet, *steht;
  } faelle[] = {{L"Y_AusgehenderAustauschBeleg", false, "rechts", "rechts"},
                {L"Y_AusgehenderAustauschBeleg", true, "1200 x 1400", "links"},  // as the form says
                {L"Y_AusgehendeBestellung", true, "rechts", "links"}};
  for (const auto& [art, hierGetippt, gesendet, steht] : faelle) {
    std::string datei;
    {
      TestTransfer absender;
      datei = absender.Sende(absender.NeuerAusgang(art));
    }
    AndereFirma werk;
    const auto empfange = [&](const std::string& text) -> IBeleg& {
      auto neu = werk.Empfange(text);
      // ASSERT cannot be used in a lambda that returns a reference, so this check has to come
      // before the pointer is followed.
      werk.Verlange(neu != nullptr, werk.GetGruende());
      IBeleg& beleg = *neu;
      werk.Verlange(werk.vorgang->InsertBeleg(std::move(neu), true), "inserting");
      return beleg;
    };
    IPositionEntry& fenster = *werk.Folge(L"Y_Auftrag", empfange(datei)).GetPositionsDaten()->pFirst();
    IRTFStream text;
    text.SetText(L"links");
    if (hierGetippt) fenster.SetTextBasis(Y_AtTextBasis::Handeingabe().Get()) && fenster.SetLangText(text, Mandant);
    const Y_PosUpdateSettings technik(Y_String_Set(std::array{Y_AtPositionsKomponente::TechnikDaten().Get()}));
    // Only the technical data are asked for, so the text has to come along with them or stay as it
    // is. In the second case the size is replaced by itself and the file is the same as the first
    // one.
    ASSERT_TRUE(Y_PositionsAktualisierer().DoWork(
        empfange(Ersetzt(datei, "1200 x 1400", gesendet)).GetPositionsDaten()->pFirst(), &fenster, technik));
    fenster.GetLangText(text, Mandant);
    EXPECT_NE(text.GetText(L" ").ToUtf8().find(steht), std::string::npos) << text.GetText(L" ").ToUtf8();
  }
}

TEST(FremderTransfer, WhoHasNoMinimumDoesNotChargeThatOfHisPartner) {
  std::string datei;
  {
    // No fixed lengths, so the minimum of one metre is the only rule that can raise the quantity.
    Filiale haendler(false);
    IBeleg& auftrag = haendler.Neu(L"Y_Auftrag");
    Y_PosTab* posTab = auftrag.GetPositionsDaten();
    ASSERT_TRUE(posTab->AddTail(haendler.Bank(Y_PosTabEntryFactory::CreateArtikelEntry(posTab))) &&
                Artikel::SetzeMasse(*posTab->pFirst(), {.breite = 600}) && auftrag.AktualisiereAlles());
    EXPECT_EQ(auftrag.GetBelegPositionsSumme(Mandant), TestVorgang::Betrag(24));  // for a metre
    Y_OutTransferBeleg& bestellung =
        *haendler.Folge(L"Y_AusgehendeBestellung", auftrag, &auftrag).GetOutTransferBeleg();
    bestellung.SetTransferNummer(Y_LStringW(L"K-100"));
    datei = haendler.Sende(bestellung);
  }
  TestTransfer werk;
  auto neu = werk.Empfange(datei);
  ASSERT_TRUE(neu) << werk.GetGruende();
  IBeleg& eingang = *neu;
  ASSERT_TRUE(werk.vorgang->InsertBeleg(std::move(neu), true));
  // The sill is 600 mm wide. The dealer charges a whole metre, 24.00, but this company has no
  // minimum and gets 0.6 x 24 = 14.40. The higher quantity of the sender must not come along.
  EXPECT_EQ(werk.Folge(L"Y_Auftrag", eingang).GetBelegPositionsSumme(Mandant), TestVorgang::Betrag(14.40));
}

// Else the own order would name the partner's next one, which gets the number of the first.
TEST(FremderTransfer, WhatAPartnerHasOrderedStaysWhileAnOwnOrderWasMadeOfIt) {
  TestTransfer werk;
  auto neu = werk.Empfange(werk.Sende(werk.NeuerAusgang()));
  ASSERT_TRUE(neu) << werk.GetGruende();
  IBeleg& eingang = *neu;
  ASSERT_TRUE(werk.vorgang->InsertBeleg(std::move(neu), true));
  Buero buero(*werk.vorgang);
  auto& auftrag = buero.Neu<Y_Auftrag>(L"A-1");
  buero.Uebernimm(auftrag, eingang);
  EXPECT_FALSE(buero.IsLoeschbar(eingang));
  buero.Loesche(auftrag);
  // Two windows and three handles. Deleting the order has to give all the pieces back, and only
  // then can the received document be deleted.
  EXPECT_EQ(eingang.GetUebergebbarePosStkZahl(), 5);
  EXPECT_TRUE(buero.IsLoeschbar(eingang));
}

TEST(FremderTransfer, ASchuecoFileIsOneOfTheOwnFormat) {
  const std::string datei = [] {
    TestTransfer haendler;
    // Just this one mark in the file is changed, so a difference in reading it could come from
    // nothing else.
    return Ersetzt(haendler.Sende(haendler.NeuerAusgang()), ">QUEND<", ">SCHUECO<");
  }();
  AndereFirma werk;
  const auto eingang = werk.Empfange(datei);
  ASSERT_TRUE(eingang) << werk.GetGruende();
  EXPECT_TRUE(werk.errors.IsEmpty()) << werk.GetMeldungen();
  // At purchase prices: two windows at 275.00, with a shutter at 94.00 and a handle at 20.20; three handles at 7.00
  EXPECT_EQ(eingang->GetBelegPositionsSumme(Mandant), TestVorgang::Betrag(799.4));
}

// ---- A whole process

Y_LStringW Keys(const Item& header, const Y_LStringW& liste) {
  // The keys come in the order of the list, each with a space behind it, which is why the expected
  // strings end in one. The header has to contain the list.
  Y_LStringW keys;
  for (const auto& satz : *header.GetItem(liste)->GetExchangeNode())
    keys = keys + YItemClass(satz.get())->GetItemValue(L"lumo_refkey")->GetStringValue() + L" ";
  return keys;
}

TEST(Umzug, AProcessMovesWithAllItsReferences) {
  const TempFolder post;
  std::map<Y_LStringW, Y_Currency> summen;
  {
    TestTransfer alt;
    // Gives each partner a number that differs from what is stored in the process. The
    // representative below is entered with "alte Nummer", and the header must name the answer of
    // this service instead.
    alt.SetAntwort(L"partysvc", L"$trv_fill_objinfo", [](const Item& request, Item& answer) {
      Y_QuendObjInfo partner(request.GetItemValue(L"id")->GetKidValue());
      partner.SetNr(partner.GetKid() == TestVorgang::Kunde ? L"K-100" : L"Nr. " + partner.GetKid().ToString());
      partner.ToExchangeItem(&answer);
    });
    alt.vorgang->SetVertriebsGebiet(Stammdaten::Sueden);
    Y_GpToGpRelation vertreter;
    vertreter.SetGp(AndereFirma::Vertreter);
    vertreter.SetGpIdentnummer(L"alte Nummer");
    Y_GpToGpRelationList relationen;
    relationen.AddGpToVertreterRelation(vertreter);
    alt.vorgang->SetGpRelationen(relationen);
    Y_OutTransferBeleg& bestellung = alt.NeuerAusgang();
    Item lieferant = TestVorgang::CreatePartnerDaten(AndereFirma::Lieferant, L"L-1", Stammdaten::Inland);
    lieferant.AddItem(L"id_datengeber", Stammdaten::Datengeber);
    ASSERT_TRUE(bestellung.SetEmpfaengerData(lieferant, NoError()));
    IBeleg& angebot = alt.Neu(L"Y_Angebot");
    alt.AddKonstruktion(angebot, {.typ = Technik::Haustuer});
    // This line brings a second VAT rate and a supplier into the process, so that the header has
    // more than one VAT key and the move has a reference inside a position to translate.
    alt.AddPosition(angebot, 1, 100, Stammdaten::Mwst7).GetDaten().m_lieferInfo.SetIdLieferant(AndereFirma::Lieferant);
    IBeleg& auftrag = alt.Folge(L"Y_Auftrag", angebot);
    auto& abschlag = alt.Neu<Y_AbschlagsZahlung>(&auftrag);
    Y_AbzTab* abzTab = abschlag.GetAbschlagsZahlungsDaten();
    auto zeile = Y_AbzTabEntryFactory::CreateNeueAbzTeilSummenEntry(abzTab);
    zeile->SetMwstId(Stammdaten::Mwst19);
    zeile->SetMwstPrz(Y_Prozent(19));
    zeile->SetNettoBetrag(TestVorgang::Betrag(100), TestVorgang::Betrag(100));
    zeile->SetBruttoBetrag(TestVorgang::Betrag(119), TestVorgang::Betrag(119));
    ASSERT_TRUE(abzTab->AppendEntry(std::move(zeile)) && abschlag.AktualisiereAlles());
    alt.Folge(L"Y_Lieferschein", auftrag);
    // Kept by document number, because ids and addresses are others after the move. The sums are
    // compared twice, after the update and once more after saving.
    for (const IBeleg* beleg : alt.vorgang->GetBelegIterator())
      summen[beleg->GetBelegNummer()] = beleg->GetBelegSumme(Mandant);
    // The move needs two files: the header with the keys by which the other company finds its own
    // records, and the archive with the process itself. Both are made from the same state of the
    // process.
    Y_VorgangHeaderDatenErsteller ersteller(alt.vorgang, nullptr);
    ASSERT_TRUE(ersteller.DoWork()) << ersteller.GetError().ToString().ToUtf8() << alt.GetMeldungen();
    Y_VorgangArchivierer archivierer;
    ASSERT_TRUE(archivierer.DoWork(alt.vorgang));
    ASSERT_TRUE(ersteller.GetExchangeData()->SaveXML(post.File("header.xml"), NoError()));
    post.Write("vorgang.bin", BytesOf(*archivierer.GetVorgangsArchiv()));
  }

  AndereFirma neu;
  const auto gelesen = Y_YappfwModulHelper::ReadXMLFile(post.File("header.xml"), NoError());
  ASSERT_TRUE(gelesen);
  Item& header = *YItemClass(gelesen.get());
  EXPECT_EQ(Keys(header, L"mwstkeyliste"), L"19 7 ");
  EXPECT_EQ(Keys(header, L"gprelationliste"), L"Nr. 9200 K-100 ");  // as the partner module has them today
  // Has to come before the references are updated, as the header is what the update goes by. Until
  // then the imported process still carries the ids of the old company.
  neu.OrdneZu(header);

  auto vorgang = std::make_unique<Y_VkVorgang>(neu.workSpace.get());
  Y_Archive archive = ArchiveOf(post.Read("vorgang.bin"));
  Y_Error error;
  ASSERT_TRUE(vorgang->ImportFromArchive(archive, nullptr, error)) << error.ToString().ToUtf8();
  Y_VorgangReferenzAktualisierer aktualisierer(vorgang.get(), &header, nullptr);
  ASSERT_TRUE(aktualisierer.DoWork()) << aktualisierer.GetError().ToString().ToUtf8();
  EXPECT_EQ(aktualisierer.GetError().ToString(), L"");
  // Only the two fixed records of down payments, which this host does not have
  EXPECT_EQ(aktualisierer.GetHint().ErrorItemListe().size(), 2u) << aktualisierer.GetHint().ToString().ToUtf8();

  Item alles(L"vorgang");
  ASSERT_TRUE(vorgang->ToExchangeItem(&alles));
  for (const std::string& ort : neu.FremdeIds(alles))  // a text has no VAT
    EXPECT_NE(ort.find("y_textentry.mwst"), ort.npos) << ort;
  for (IBeleg* beleg : vorgang->GetBelegIterator()) {
    // Everything is calculated again with the records of the new company. A reference that leads
    // to the wrong VAT rate or article would change the sum here.
    EXPECT_TRUE(beleg->AktualisiereAlles()) << neu.GetMeldungen();
    EXPECT_EQ(beleg->GetBelegSumme(Mandant), summen[beleg->GetBelegNummer()]) << beleg->ClassName().ToUtf8();
    EXPECT_EQ(beleg->GetVertriebsGebiet(),
              beleg->IsTransferBeleg() ? nullptr : YGetVertriebsGebietServer().GetEntry(neu.Hier(Stammdaten::Sueden)));
  }
  Buchpruefung::Pruefe(*vorgang);
  // The process stood on its own up to here and enters the database only after the checks. The
  // fixture's pointer is set to it because the saving and loading that follows works on that one.
  neu.vorgang = neu.workSpace->Insert(vorgang);
  ASSERT_TRUE(neu.vorgang);
  neu.SpeichereUndLade();
  for (const IBeleg* beleg : neu.vorgang->GetBelegIterator())
    EXPECT_EQ(beleg->GetBelegSumme(Mandant), summen[beleg->GetBelegNummer()]) << beleg->ClassName().ToUtf8();
  Item inhalt(L"import");
  ASSERT_TRUE(Y_VorgangImportHeaderDatenErsteller(neu.vorgang, inhalt).DoWork());
  EXPECT_EQ(inhalt.GetItemSequence(L"belege")->GetCount(), 6);
  EXPECT_TRUE(neu.errors.IsEmpty()) << neu.GetMeldungen();
}

// Of a process that comes to the company whose region that is
void FuelleHeader(Y_VkVorgang& vorgang, const Y_ID& region, Item& header) {
  // A failed ASSERT leaves only this function, and the caller goes on with a header that lacks the
  // three entries below.
  ASSERT_TRUE(Y_VorgangHeaderDatenErsteller(&vorgang, header, nullptr).DoWork());
  header.AddItem(L"kunden_idnew", TestVorgang::Kunde);
  header.AddItem(L"mandantenregionalschemaid", region);
  header.AddItem(L"kundenregionalschemaid", Stammdaten::Inland);
}

// The modules there answer 12.50 dollars for a handle, which would be 12.50 euros in this process.
TEST(Umzug, WhoGetsAProcessInAnotherCurrencyIsTold) {
  // The region is the only difference between the two rounds. The update succeeds in both, so a
  // foreign currency is reported as a hint and does not stop the move.
  for (const auto& [region, istAnders] : {std::pair(Stammdaten::Inland, false), {TestVorgang::Ausland, true}}) {
    TestTransfer firma;
    Item header(L"lumo_header");
    FuelleHeader(*firma.vorgang, region, header);
    Y_VorgangReferenzAktualisierer aktualisierer(firma.vorgang, &header, nullptr);
    ASSERT_TRUE(aktualisierer.DoWork());
    EXPECT_EQ(HatKey(aktualisierer.GetHint(), L"ERF_HINT_VORGANG_IN_FREMDER_WAEHRUNG"), istAnders);
  }
}

TEST(Umzug, TheSenderDoesNotChooseTheProjectFolder) {
  TestTransfer firma;
  IMandant mandant = *YGetMandantenServer().GetMandant();
  mandant.SetProjektStammVerzeichnis(firma.ordner.Directory());
  // Saved before any update runs, since the folder of the company is what the root in the process
  // is compared with.
  ASSERT_TRUE(YGetMandantenServer().Save(mandant, NoError()));
  Item header(L"lumo_header");
  FuelleHeader(*firma.vorgang, Stammdaten::Inland, header);

  const Y_LStringW eigener = firma.ordner.Directory().GetDir();
  // Only the first root is the company's own. The second begins with the same path but leads out
  // of it, so comparing just the beginning would not be enough; the others are a foreign folder
  // and none at all.
  for (const Y_LStringW& stamm : Y_String_Array{eigener, eigener + L"../", L"/home/", L""}) {
    Y_ProjektVerzeichnis verzeichnis;
    verzeichnis.SetRootFolder(Y_FileName(stamm, true));
    verzeichnis.SetFolderVorgPart(L"V-1");
    firma.vorgang->SetProjektVerzeichnis(verzeichnis);
    Y_VorgangReferenzAktualisierer aktualisierer(firma.vorgang, &header, nullptr);
    ASSERT_TRUE(aktualisierer.DoWork());
    // Dropping the folder and telling about it belong together: for each root but the own one the
    // folder is emptied and the hint names V-1, and for the own one neither happens.
    EXPECT_EQ(firma.vorgang->GetProjektVerzeichnis().IsEmpty(), stamm != eigener) << stamm.ToUtf8();
    EXPECT_EQ(aktualisierer.GetHint().ToString().ToUtf8().find("V-1") != std::string::npos, stamm != eigener);
  }
}
}  // namespace
