// Two companies, each with a database of its own, and the files that go from one to the other.
#include <regex>

#include "../../examples/host/Artikel.h"
#include "lumo/deductions/YAbzTab.h"
#include "lumo/deductions/YAbzTabEntryFactory.h"
#include "lumo/deductions/YNeueAbzTeilSummenEntry.h"
#include "lumo/documents/YAbschlagsZahlung.h"
#include "lumo/entries/YArtikelEntry.h"
#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/postab/YLumoVisitorHelper.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/process/YVorgangArchivierer.h"
#include "lumo/transfer/YVorgangHeaderDatenErsteller.h"
#include "lumo/transfer/YVorgangImportHeaderDatenErsteller.h"
#include "lumo/transfer/YVorgangReferenzAktualisierer.h"
#include "platform/calc/IVorgabeZeiten.h"
#include "platform/trade/IRegionalschema.h"
#include "platform/trade/YGeldServer.h"
#include "platform/trade/YStammdaten.h"
#include "support/ArchiveBytes.h"
#include "support/Buchpruefung.h"
#include "support/Print.h"
#include "support/TestTransfer.h"

namespace {
constexpr Y_LumoAnsicht Mandant = Y_LumoAnsicht::Mandant();
using Item = Y_ExchangeItemClass;

// A line for each entry: kind, number, article, pieces, quantity, measures, price
std::vector<std::string> Zeilen(const IBeleg& beleg) {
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

class Transfer : public testing::TestWithParam<const wchar_t*> {};
INSTANTIATE_TEST_SUITE_P(, Transfer,
                         testing::Values(L"Y_AusgehendeAnfrage", L"Y_AusgehendeBestellung",
                                         L"Y_AusgehenderAustauschBeleg"));

TEST_P(Transfer, TheReceiverGetsTheSamePositionsWithHisOwnMasterData) {
  std::string datei;
  std::vector<std::string> gesendet;
  Y_Currency summe;
  {
    TestTransfer haendler;
    Y_OutTransferBeleg& ausgang = haendler.NeuerAusgang(Y_LStringW(std::wstring(GetParam())));
    Y_LumoVisitorHelper::ForEachEntry(*ausgang.GetPositionsDaten(), [](IPosTabEntry& entry) {
      entry.SetWarenGruppe(Y_ID(77001));
      return true;
    });
    ausgang.SetBezeichnung(L"Haus am See|Nordseite", L"|");
    Y_Anschrift baustelle;
    baustelle.SetOrt(L"Lindau");
    ausgang.SetLieferAnschrift(baustelle);
    datei = haendler.Sende(ausgang);
    gesendet = Zeilen(ausgang);
    summe = ausgang.GetBelegPositionsSumme(Mandant);
    EXPECT_TRUE(haendler.errors.IsEmpty()) << haendler.GetMeldungen();
  }

  TestTransfer werk;
  auto neu = werk.Empfange(datei);
  ASSERT_TRUE(neu) << werk.GetGruende();
  Y_InTransferBeleg& empfangen = *neu;
  ASSERT_TRUE(werk.vorgang->InsertBeleg(std::move(neu), true));
  Y_InTransferBeleg& eingang = werk.SpeichereUndLade(empfangen);
  EXPECT_TRUE(werk.errors.IsEmpty()) << werk.GetMeldungen();
  EXPECT_EQ(Zeilen(eingang), gesendet);
  EXPECT_EQ(eingang.GetBelegPositionsSumme(Mandant), summe);
  EXPECT_EQ(eingang.GetBelegNummer(), L"V-1/E_1");
  EXPECT_EQ(eingang.GetSrcTransferBelegNummer(), L"B-2");
  EXPECT_EQ(eingang.GetExterneBelegNr(), L"B-1");
  EXPECT_EQ(eingang.GetBezeichnung(L", "), L"Haus am See, Nordseite");
  EXPECT_EQ(eingang.GetLieferAnschrift().GetOrt(), L"Lindau");

  const auto& fenster = dynamic_cast<Y_KonstruktionsEntry&>(*eingang.GetPositionsDaten()->pFirst());
  EXPECT_EQ(fenster.GetWarenGruppe(), Stammdaten::Fenster);
  EXPECT_EQ(fenster.GetInputsvcEntryId(), Technik::Fenster);
  EXPECT_EQ(dynamic_cast<Y_ArtikelEntry&>(*eingang.GetPositionsDaten()->pLast()).GetArtikelId(), Artikel::Griff);

  // Two windows at 500.00 and 50.00 for the colour, with a shutter at 168.00 and 20.00 for its colour, and a handle at
  // 34.90 with 2.70 of parts; three handles at 12.50.
  IBeleg& folge = werk.Folge(eingang.IsEingehendeBestellung() ? Y_LStringW(L"Y_Auftrag") : L"Y_Angebot", eingang);
  EXPECT_EQ(folge.GetBelegPositionsSumme(Mandant), TestVorgang::Betrag(2 * (550 + 188 + 37.6) + 37.5));
}

// ---- A whole process

constexpr std::int64_t s_abstand = 50000;  // between the ids of the two companies
Y_ID Dort(const Y_ID& kid) { return Y_ID(kid.ToInt64() + s_abstand); }

void Verschiebe(auto& server, std::set<Y_ID>& alte) {
  const std::vector saetze(server.begin(), server.end());
  for (const auto* alt : saetze) {
    auto satz = *alt;
    alte.insert(satz.GetKid());
    satz.SetKid(Dort(satz.GetKid()));
    ASSERT_TRUE(server.Delete(alt->GetKid(), NoError()) && server.Save(satz, NoError()));
  }
}

void SucheIds(const Y_ExchangeItem& item, const std::set<Y_ID>& ids, const Y_LStringW& pfad,
              std::set<std::string>& orte) {
  const Y_ExchangeValue* wert = item.GetExchangeValue();
  if (wert && wert->GetType() == AT_DataType::Id && ids.contains(wert->GetKidValue())) orte.insert(pfad.ToUtf8());
  if (const Y_ExchangeNode* node = item.GetExchangeNode())
    for (const auto& kind : *node) SucheIds(*kind, ids, pfad + L"." + kind->GetName(), orte);
}

TEST(Umzug, AProcessMovesWithAllItsReferences) {
  std::string archiv;
  Item header(L"lumo_header");
  std::map<Y_LStringW, Y_Currency> summen;
  {
    TestTransfer alt;
    alt.vorgang->SetVertriebsGebiet(Stammdaten::Sueden);
    Y_OutTransferBeleg& bestellung = alt.NeuerAusgang();
    Item lieferant = TestVorgang::CreatePartnerDaten(Y_ID(9100), L"L-1", Stammdaten::Inland);
    lieferant.AddItem(L"id_datengeber", Stammdaten::Datengeber);
    ASSERT_TRUE(bestellung.SetEmpfaengerData(lieferant, NoError()));
    IBeleg& angebot = alt.Neu(L"Y_Angebot");
    alt.AddKonstruktion(angebot, {.typ = Technik::Haustuer});
    alt.AddPosition(angebot, 1, 100, Stammdaten::Mwst7);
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
    for (const IBeleg* beleg : alt.vorgang->GetBelegIterator())
      summen[beleg->GetBelegNummer()] = beleg->GetBelegSumme(Mandant);
    Y_VorgangHeaderDatenErsteller ersteller(alt.vorgang, header, nullptr);
    ASSERT_TRUE(ersteller.DoWork()) << ersteller.GetError().ToString().ToUtf8() << alt.GetMeldungen();
    Y_VorgangArchivierer archivierer;
    ASSERT_TRUE(archivierer.DoWork(alt.vorgang));
    archiv = BytesOf(*archivierer.GetVorgangsArchiv());
  }
  EXPECT_EQ(header.GetItem(L"mwstkeyliste")->GetExchangeNode()->GetCount(), 2);

  TestTransfer neu;
  std::set<Y_ID> alte{TestVorgang::Kunde, Artikel::Griff, Artikel::Schraube, Technik::Fenster, Technik::Rollladen};
  Verschiebe(YGetMWSTKeySystemServer(), alte);
  Verschiebe(YGetWarenGruppenServer(), alte);
  Verschiebe(YGetRabattGruppenServer(), alte);
  Verschiebe(YGetErloesKontenServer(), alte);
  Verschiebe(YGetFIBUKostenStelleServer(), alte);
  Verschiebe(YGetKostenStellenServer(), alte);
  Verschiebe(YGetVorgabeZeitenServer(), alte);
  Verschiebe(YGetVertriebsGebietServer(), alte);
  Verschiebe(YGetRegionalschemaServer(), alte);
  alte.insert({Stammdaten::Datengeber, Y_ID(9100)});
  for (const auto& liste : header)
    if (const auto* saetze = liste->GetExchangeStringKeySequence())
      for (const auto& satz : *saetze) {
        const Y_ID kid = YItemClass(satz.get())->GetItemValue(L"lumo_refid")->GetKidValue();
        YItemClass(satz.get())->AddItem(L"lumo_refidnew", alte.contains(kid) ? Dort(kid) : kid);
      }
  header.AddItem(L"kunden_idnew", Dort(TestVorgang::Kunde));
  header.AddItem(L"mandantenregionalschemaid", Dort(Stammdaten::Inland));
  header.AddItem(L"kundenregionalschemaid", Dort(Stammdaten::Inland));
  header.AddItem(L"vertriebsgebiet_idnew", Dort(Stammdaten::Sueden));

  const auto vorgang = std::make_unique<Y_VkVorgang>(neu.workSpace.get());
  Y_Archive archive = ArchiveOf(archiv);
  Y_Error error;
  ASSERT_TRUE(vorgang->ImportFromArchive(archive, nullptr, error)) << error.ToString().ToUtf8();
  Y_VorgangReferenzAktualisierer aktualisierer(vorgang.get(), &header, nullptr);
  ASSERT_TRUE(aktualisierer.DoWork()) << aktualisierer.GetError().ToString().ToUtf8();
  EXPECT_EQ(aktualisierer.GetError().ToString(), L"");
  // Only the two standard text schemes, which this host has no records for
  EXPECT_EQ(aktualisierer.GetHint().ErrorItemListe().size(), 2u) << aktualisierer.GetHint().ToString().ToUtf8();

  Item alles(L"vorgang");
  ASSERT_TRUE(vorgang->ToExchangeItem(&alles));
  std::set<std::string> vergessen;
  SucheIds(alles, alte, L"", vergessen);
  for (const std::string& ort : vergessen)  // a text has no VAT, a delivery note no amounts
    EXPECT_TRUE(std::regex_search(ort, std::regex(R"(y_textentry\.mwst|y_lieferschein\.(summen|zahlung))"))) << ort;
  for (IBeleg* beleg : vorgang->GetBelegIterator()) {
    EXPECT_TRUE(beleg->AktualisiereAlles()) << neu.GetMeldungen();
    EXPECT_EQ(beleg->GetBelegSumme(Mandant), summen[beleg->GetBelegNummer()]) << beleg->ClassName().ToUtf8();
    EXPECT_EQ(beleg->GetVertriebsGebiet(),
              beleg->IsTransferBeleg() ? nullptr : YGetVertriebsGebietServer().GetEntry(Dort(Stammdaten::Sueden)));
  }
  Buchpruefung::Pruefe(*vorgang);
  Item inhalt(L"import");
  ASSERT_TRUE(Y_VorgangImportHeaderDatenErsteller(vorgang.get(), inhalt).DoWork());
  EXPECT_EQ(inhalt.GetItemSequence(L"belege")->GetCount(), 6);
  EXPECT_TRUE(neu.errors.IsEmpty()) << neu.GetMeldungen();
}
}  // namespace
