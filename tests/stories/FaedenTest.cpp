// Clerks at the example's screens: one, and several at once, for whom a program has a thread and a workspace each.
#include <future>

#include "Buero.h"
#include "host/Nebenmodule.h"
#include "host/Partner.h"
#include "host/Vorgaenge.h"
#include "lumo/documents/YAngebot.h"
#include "lumo/documents/YAuftrag.h"
#include "lumo/documents/YEingehendeBestellung.h"
#include "lumo/documents/YGutschrift.h"
#include "lumo/documents/YLieferschein.h"
#include "lumo/documents/YRechnung.h"
#include "lumo/documents/YSchlussRechnung.h"
#include "lumo/documents/YTeilRechnung.h"
#include "lumo/entries/YSumZubehoerEntry.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/postab/YPosTabEntryFactory.h"
#include "lumo/postab/YSumTabEntryFactory.h"
#include "lumo/status/YBelegStatusInfoErmittler.h"
#include "lumo/status/YPositionsStatusInfo.h"
#include "lumo/subentries/YZubehoerListe.h"
#include "lumo/totalstable/YGewaehrleistungsEinbEntry.h"
#include "lumo/totalstable/YLieferartEntry.h"
#include "lumo/totalstable/YSicherheitsEinbEntry.h"
#include "lumo/totalstable/YSkontoZahlungsBedingung.h"
#include "lumo/totalstable/YSumTab.h"
#include "lumo/totalstable/YZuAbschlagEntry.h"
#include "platform/appfw/YSettings.h"
#include "platform/screen/YResource.h"
#include "platform/trade/YAtMWSTBerechnungsArt.h"
#include "platform/trade/YKalkSchema.h"
#include "platform/trade/YServiceRecords.h"
#include "support/Buchpruefung.h"
#include "support/TestVorgang.h"

namespace {
class Faeden : public testing::Test, public TestVorgang {
 protected:
  Faeden() {
    Y_DynamicForeignServiceRegistry::GetInstance().Clear();  // nobody has asked the modules yet
    Artikel::Register();
    Technik::Register();
    Partner::Register();
    Vorgaenge::Register();
    Nebenmodule::Register();
  }

  std::string Tag(int fenster) const {  // what its documents say on the next morning
    Y_ID kid;
    {
      IWorkSpace heute(stammdaten.GetDatabase());
      Buero buero(heute, Partner::Hofmann, L"V-2", L"Wohnhaus Lindenstraße 4");
      kid = buero.GetVorgang().GetKid();
      auto& angebot = buero.Neu<Y_Angebot>(L"AN-1");
      IPositionEntry& position = buero.AddFenster(angebot, {.breite = 1200, .hoehe = 1400}, fenster);
      buero.AddZubehoer(position, Artikel::Schlossgriff);
      buero.AddZubehoer(position, Artikel::Abdichtung);
      buero.AddRollladen(angebot, 1200, 1400, fenster);
      Y_LumoHelper::ReloadKalkulationsschema();
      buero.Miss(position, {.breite = 900 + 100 * fenster});
      auto& auftrag = buero.Neu<Y_Auftrag>(L"AU-1");
      buero.Uebernimm(auftrag, angebot);
      buero.Uebernimm(buero.Neu<Y_Rechnung>(L"RE-1"), auftrag);
      buero.Speichere();
    }
    IWorkSpace morgen(stammdaten.GetDatabase());
    Y_VkVorgang* const vorgang = morgen.Get(Y_VkVorgang(kid));
    Verlange(vorgang, "loading the process");
    std::string text;
    for (const IBeleg* beleg : vorgang->GetBelegIterator())
      text += beleg->GetBelegNummer().ToUtf8() + " " + beleg->GetBelegSumme(Mandant).ToString().ToUtf8() + "\n";
    return text;
  }
};

TEST_F(Faeden, EachClerksDayEndsAsItDoesAlone) {
  std::vector<std::future<std::string>> tage;
  for (int fenster = 1; fenster <= 6; ++fenster)
    tage.push_back(std::async(std::launch::async, [=, this] { return Tag(fenster); }));
  for (int fenster = 1; fenster <= 6; ++fenster) EXPECT_EQ(tage[fenster - 1].get(), Tag(fenster));
  EXPECT_EQ(GetMeldungen(), "");
}

// One has changed the quote, the other the order. Who saves last keeps his order, and gets the quote of the other.
TEST_F(Faeden, ClerksWhoEditDifferentDocumentsOfAProcessLoseNothing) {
  Buero buero(*workSpace, Partner::Berger, L"V-6", L"Wohnhaus Lindenstraße 8");
  auto& angebot = buero.Neu<Y_Angebot>(L"AN-1");
  auto& auftrag = buero.Neu<Y_Auftrag>(L"AU-1");
  for (IBeleg* const beleg : std::initializer_list<IBeleg*>{&angebot, &auftrag})
    buero.AddArtikel(*beleg, Artikel::Griff, 1);
  buero.Speichere();

  IWorkSpace seiner(stammdaten.GetDatabase());
  Y_VkVorgang* const dort = seiner.Get(Y_VkVorgang(buero.GetVorgang().GetKid()));
  IBeleg* const seins = dort->GetBeleg(angebot.GetKid());
  seins->GetPositionsDaten()->pFirst()->SetStueck(4);
  ASSERT_TRUE(seins->AktualisiereAlles() && dort->UpdateBeleg(seins->GetKid(), seins) && dort->Save());

  EXPECT_THROW(buero.Neu<Y_Rechnung>(L"RE-1"), std::runtime_error);  // and leaves nothing behind
  auftrag.GetPositionsDaten()->pFirst()->SetStueck(2);
  buero.Aktualisiere(auftrag);
  EXPECT_THROW(buero.Speichere(), std::runtime_error);
  errors.Clear();
  buero.HoleStand();
  buero.Speichere();

  IWorkSpace morgen(stammdaten.GetDatabase());
  std::vector<int> stuecke;
  for (const IBeleg* beleg : morgen.Get(Y_VkVorgang(dort->GetKid()))->GetBelegIterator())
    stuecke.push_back(beleg->GetPositionsDaten()->pFirst()->GetStueck());
  EXPECT_EQ(stuecke, (std::vector{4, 2}));
}

// What is saved counts as done, also when the list of processes cannot be told: else he would make it again.
TEST_F(Faeden, AClerkGoesOnWhileTheListOfProcessesIsDown) {
  Y_DynamicForeignServiceRegistry::GetInstance().RegisterFactory(L"casesvc", nullptr);
  Buero buero(*workSpace, Partner::Berger, L"V-7", L"Wohnhaus Lindenstraße 9");
  buero.AddArtikel(buero.Neu<Y_Auftrag>(L"AU-1"), Artikel::Griff, 2);
  buero.Speichere();
  EXPECT_NE(GetMeldungen(), "");

  IWorkSpace morgen(stammdaten.GetDatabase());
  const Y_VkVorgang& vorgang = *morgen.Get(Y_VkVorgang(buero.GetVorgang().GetKid()));
  ASSERT_EQ(vorgang.GetCountBelege(), 1);
  EXPECT_EQ((*vorgang.GetBelegIterator().begin())->GetBelegNettoSumme(Mandant), Betrag(25));
}

// An invoice that was deleted is no longer asked for, and nobody looks for its money. One that came back is listed.
TEST_F(Faeden, TheListOfProcessesForgetsWhatAClerkHasDeleted) {
  Buero buero(*workSpace, Partner::Berger, L"V-8", L"Wohnhaus Lindenstraße 10");
  std::vector<Y_ID> rechnungen;
  for (const Y_LStringW& nummer : Y_String_Array{L"RE-1", L"RE-2"})
    rechnungen.push_back(buero.Neu<Y_Rechnung>(nummer).GetKid());
  const auto loesche = [&](const Y_ID& kid) { buero.Loesche(*buero.GetVorgang().GetBeleg(kid)); };
  loesche(rechnungen[0]);
  ASSERT_TRUE(buero.GetVorgang().RejectChangesBelege());
  loesche(rechnungen[1]);
  buero.Speichere();
  EXPECT_TRUE(Vorgaenge::GetStub(rechnungen[0]) && !Vorgaenge::GetStub(rechnungen[1]));

  Y_ZahlungsEingang eingang;  // and who has paid does not do it again
  eingang.SetBeleg(rechnungen[0]);
  eingang.SetBetrag(Betrag(119));
  loesche(rechnungen[0]);  // the money comes in before that is saved
  Vorgaenge::Buche(eingang);
  EXPECT_THROW(buero.Speichere(), std::runtime_error);
  ASSERT_TRUE(buero.GetVorgang().Reload());
  buero.Speichere();
  IBeleg& bezahlte = *buero.GetVorgang().GetBeleg(rechnungen[0]);
  EXPECT_FALSE(buero.IsLoeschbar(bezahlte));
  Y_PositionsZahlungsStatusInfo stand;
  EXPECT_TRUE(Y_BelegZahlungsStatusInfoErmittler().DoWork(&bezahlte, stand));
  EXPECT_EQ(stand.GetProgress().GetIst(), Betrag(119));
}

// Two windows that a partner has ordered are in two orders, each behind one that was typed, and the second has one of
// his next order, too. He gets them also when both are deleted, and none twice.
TEST_F(Faeden, WhatAPartnerHasOrderedIsOpenAgainWithoutItsOrders) {
  Buero buero(*workSpace, Partner::Berger, L"V-10", L"Wohnhaus Lindenstraße 12");
  vorgang = &buero.GetVorgang();
  auto& bestellung = Neu<Y_EingehendeBestellung>();
  IPositionEntry& fenster = AddPosition(bestellung, 2, 100);
  std::vector<IBeleg*> auftraege;
  for (const Y_LStringW& nummer : Y_String_Array{L"AU-1", L"AU-2"}) {
    auftraege.push_back(&buero.Neu<Y_Auftrag>(nummer));
    AddPosition(*auftraege.back(), 1, 50);
    buero.Uebernimm(*auftraege.back(), fenster, fenster.GetUebergebbareStk().First(1));
  }
  IPositionEntry& naechstes = AddPosition(Neu<Y_EingehendeBestellung>(), 1, 100);
  buero.Uebernimm(*auftraege.back(), naechstes, naechstes.GetUebergebbareStk());
  std::vector<int> offene;
  for (IBeleg* const auftrag : auftraege) {
    buero.Loesche(*auftrag);
    offene.push_back(fenster.GetUebergebbareStk().Anzahl());
  }
  EXPECT_EQ(offene, (std::vector{0, 2}));
  EXPECT_EQ(naechstes.GetUebergebbareStk().Anzahl(), 1);
}

// Who begins an order while he works on a quote has saved the quote, too.
TEST_F(Faeden, TheListOfProcessesHasWhatEachDocumentCosts) {
  Buero buero(*workSpace, Partner::Berger, L"V-9", L"Wohnhaus Lindenstraße 11");
  auto& angebot = buero.Neu<Y_Angebot>(L"AN-1");
  buero.AddArtikel(angebot, Artikel::Griff, 2);
  auto& auftrag = buero.Neu<Y_Auftrag>(L"AU-1");
  buero.Uebernimm(auftrag, angebot);
  buero.Speichere();
  for (const IBeleg* beleg : {static_cast<IBeleg*>(&angebot), static_cast<IBeleg*>(&auftrag)}) {
    const Y_ExchangeItemClass* const stub = Vorgaenge::GetStub(beleg->GetKid());
    ASSERT_TRUE(stub && stub->GetItemValue(L"beleg_netto"));
    EXPECT_EQ(stub->GetItemValue(L"beleg_netto")->Get<X_Currency>(), Betrag(25)) << beleg->GetBelegNummer().ToUtf8();
  }
}

// Ten per cent, beside the five of this customer, are typed into the first invoice of an order. They hold for its
// further windows, and in the next partial invoice.
TEST_F(Faeden, WhatAClerkHasAgreedStaysWhenMoreWindowsCome) {
  Buero buero(*workSpace, Partner::Hofmann, L"V-3", L"Wohnhaus Lindenstraße 5");
  const auto nimm = [&](IBeleg& rechnung, IBeleg& auftrag) {
    IPositionEntry& position = *auftrag.GetPositionsDaten()->pElement(0);
    buero.Uebernimm(rechnung, position, position.GetUebergebbareStk().First(1));
  };
  const auto vereinbare = [](IBeleg& rechnung, auto zeile) {
    EXPECT_TRUE(zeile->SetZuschlagProzentTo(-10) && rechnung.GetSummenDaten()->AppendEntry(std::move(zeile)) &&
                rechnung.AktualisiereAlles());
  };
  auto &erster = buero.Neu<Y_Auftrag>(L"AU-1"), &zweiter = buero.Neu<Y_Auftrag>(L"AU-2");
  for (IBeleg* const auftrag : std::initializer_list<IBeleg*>{&erster, &zweiter}) AddPosition(*auftrag, 2, 1000);

  auto& rechnung = buero.Neu<Y_Rechnung>(L"RE-1");
  nimm(rechnung, erster);
  vereinbare(rechnung, Y_SumTabEntryFactory::CreateZuAbschlagEntry(rechnung.GetSummenDaten()));
  nimm(rechnung, erster);
  EXPECT_EQ(rechnung.GetBelegNettoSumme(Mandant), Betrag(1710));

  for (const bool erste : {true, false}) {
    auto& teil = buero.Neu<Y_TeilRechnung>(erste ? L"TR-1" : L"TR-2", &zweiter);
    nimm(teil, zweiter);
    if (erste) vereinbare(teil, Y_SumTabEntryFactory::CreateSicherheitsEinbEntry(teil.GetSummenDaten()));
    EXPECT_EQ(teil.GetBelegNettoSumme(Mandant), Betrag(855));
    if (erste) buero.Neu<Y_TeilRechnung>(L"TR-0", &zweiter);  // left empty
  }
}

// An order without VAT, at a rate of exchange of its own, for a building site, with 5 % for who pays at once, and for
// another buyer. The next document of its process has none of that by itself.
TEST_F(Faeden, WhateverBillsAnOrderHasWhatWasAgreedForItAndTheClerkWhoMadeIt) {
  struct Anna : IUser {
    const Y_ID kid{1};
    const Y_ID& GetKid() const override { return kid; }
    Y_LStringW GetKurzBez() const override { return L"AN"; }
    Y_LStringW GetName() const override { return L"Anna"; }
    X_Id GetNummernkreisKid() const override { return {}; }
  };
  struct Leute : IUserManager {
    const Anna anna;
    const IUser* GetUser(const Y_ID& id) const override { return id == anna.kid ? &anna : nullptr; }
    const IUser* GetUser(const Y_LStringW&) const override { return nullptr; }
  };
  YGetSettings().Install(std::make_unique<Leute>());
  YGetSettings().SetUser(std::make_shared<Anna>());

  Buero buero(*workSpace, Partner::Berger, L"V-5", L"Wohnhaus Lindenstraße 7");
  const auto bestelle = [&]() -> IBeleg& {
    auto& auftrag = buero.Neu<Y_Auftrag>(L"AU-1");
    AddPosition(auftrag, 2, 100);
    Verlange(auftrag.ChangeMwstBerechnungTo(Y_AtMWSTBerechnungsArt::OhneBerechnung(), nullptr) &&
                 auftrag.AktualisiereGpPreise(1.5, nullptr),
             "what was agreed");
    Y_Anschrift baustelle;
    baustelle.SetStrasse(L"Lindenstraße 7");
    auftrag.SetLieferAnschrift(baustelle);
    Y_Anschrift kaeufer;
    kaeufer.SetName(L"Hofmann");
    auftrag.SetAnschrift(kaeufer);
    Verlange(auftrag.SetGpAssignment(Partner::Hofmann), "the buyer");
    auftrag.GetZahlungsDaten()->GetSkontoZahlungsBedingung()->GetSkontoZahlung().GetSkontoEintrage() = {
        Y_Skontoeintrag(Y_Prozent(5.0), 1)};
    return auftrag;
  };
  const auto pruefe = [](const IBeleg& rechnung) {
    EXPECT_EQ(rechnung.GetBelegSumme(Gp), Betrag(300)) << rechnung.GetBelegNummer().ToUtf8();
    EXPECT_EQ(rechnung.GetLieferAnschrift().GetStrasse(), L"Lindenstraße 7");
    EXPECT_EQ(rechnung.GetAnschrift().GetName(), L"Hofmann");
    EXPECT_EQ(rechnung.GetGpId(), X_Id(Partner::Hofmann));
    EXPECT_EQ(rechnung.GetZahlungsDaten()->GetMaximalenSkontoProzentSatz(), Y_Prozent(5.0));
    EXPECT_TRUE(rechnung.GetBearbeiter() && rechnung.GetBearbeiter()->GetName() == L"Anna");
  };
  IBeleg& erster = bestelle();
  auto& rechnung = buero.Neu<Y_Rechnung>(L"RE-1", &erster);
  buero.Uebernimm(rechnung, erster);
  pruefe(rechnung);

  IBeleg& gelieferter = bestelle();
  ASSERT_TRUE(gelieferter.SetGpAssignment(Partner::Berger));
  auto& lieferung = buero.Neu<Y_Lieferschein>(L"LS-1", &gelieferter);
  buero.Uebernimm(lieferung, gelieferter);
  ASSERT_TRUE(gelieferter.SetGpAssignment(Partner::Hofmann));  // who pays was said after the delivery
  auto& spaetere = buero.Neu<Y_Rechnung>(L"RE-2");
  buero.Uebernimm(spaetere, lieferung);
  pruefe(spaetere);

  IBeleg& letzter = bestelle();
  auto& schluss = buero.Neu<Y_SchlussRechnung>(L"SR-1", &letzter);
  buero.Uebernimm(schluss, letzter);
  pruefe(schluss);

  IBeleg& eigener = buero.Neu<Y_Auftrag>(L"AU-2");  // the customer of the process, who has his invoices sent elsewhere
  AddPosition(eigener, 1, 100);
  Y_Anschrift verwalter;
  verwalter.SetName(L"Hausverwaltung");
  eigener.SetAnschrift(verwalter);
  IBeleg& verwaltete = buero.Neu<Y_Rechnung>(L"RE-3", &eigener);
  buero.Uebernimm(verwaltete, eigener);
  EXPECT_EQ(verwaltete.GetAnschrift().GetName(), L"Hausverwaltung");

  YGetSettings().SetUser(nullptr);
  YGetSettings().Install(std::unique_ptr<IUserManager>());
}

// One window was billed at 1.25 dollars for a euro. The order says 1.50 by now, and the clerk hears of it.
TEST_F(Faeden, AWindowThatWasBilledIsNotChargedAgainAtANewRate) {
  Buero buero(*workSpace, Partner::Berger, L"V-5", L"Wohnhaus Lindenstraße 7");
  auto& auftrag = buero.Neu<Y_Auftrag>(L"AU-1");
  IPositionEntry& fenster = AddPosition(auftrag, 2, 100);
  const auto berechne = [&](Y_KettenRechnung& rechnung) {
    buero.SetzeFort(rechnung);
    buero.Uebernimm(rechnung, fenster, fenster.GetUebergebbareStk().First(1));
    EXPECT_EQ(rechnung.GetBelegNettoSumme(Gp), Betrag(125));
  };
  ASSERT_TRUE(auftrag.AktualisiereGpPreise(1.25, nullptr));
  berechne(buero.Neu<Y_TeilRechnung>(L"TR-1", &auftrag));
  ASSERT_TRUE(auftrag.AktualisiereGpPreise(1.5, nullptr));
  berechne(buero.Neu<Y_SchlussRechnung>(L"SR-1", &auftrag));
  EXPECT_TRUE(errors.Has(L"ERF_HINT_ANDERER_KURS"));
}

// A building project is calculated with more overheads than others. Its quote was copied from an old process.
TEST_F(Faeden, AWindowThatAnOrderGetsWiderIsCalculatedAsItsQuoteWas) {
  Buero buero(*workSpace, Partner::Hofmann, L"V-7", L"Wohnhaus Lindenstraße 9");
  auto& angebot = buero.Neu<Y_Angebot>(L"AN-1");
  for (const double breite : {1000.0, 1010.0})
    buero.AddFenster(angebot, {.typ = Technik::Festfeld, .breite = breite}, 1);
  Y_KalkSchema schema = angebot.GetKalkulationsSchema();
  schema.SetMaterialGMKGesamt(33);
  ASSERT_TRUE(angebot.ChangeKalkulationsSchemaTo(schema, nullptr));
  angebot.GetObjektKalkulationSettings().SetVersion(2);
  auto& auftrag = buero.Neu<Y_Auftrag>(L"AU-1");
  buero.Uebernimm(auftrag, angebot);
  IPositionEntry &fenster = *auftrag.GetPositionsDaten()->pFirst(), &breiteres = *auftrag.GetPositionsDaten()->pLast();
  buero.Miss(fenster, {.breite = 1010.0});
  EXPECT_EQ(fenster.GetEigenAnteilEinzelPreis(Mandant), breiteres.GetEigenAnteilEinzelPreis(Mandant));
}

TEST_F(Faeden, AShutterThatGetsWiderKeepsItsHeight) {  // at 100.00 a square metre: without it, it would be free
  Buero buero(*workSpace, Partner::Berger, L"V-12", L"Wohnhaus Lindenstraße 14");
  auto& auftrag = buero.Neu<Y_Auftrag>(L"AU-1");
  buero.Miss(buero.AddRollladen(auftrag, 1000, 2000, 1), {.breite = 1500});
  EXPECT_THROW(buero.AddArtikel(auftrag, Artikel::Griff, -5), std::runtime_error);  // nor does he buy one by mistake
  EXPECT_EQ(auftrag.GetBelegNettoSumme(Mandant), Betrag(300));
  errors.Clear();
}

// Ten windows, which are offered in grey, too. Next year the customer asks for the same again.
TEST_F(Faeden, AQuoteIsCopiedWithTheOtherColourOfAllItsWindows) {
  Buero buero(*workSpace, Partner::Hofmann, L"V-8", L"Wohnhaus Lindenstraße 10");
  auto& angebot = buero.Neu<Y_Angebot>(L"AN-1");
  buero.AddVariante(buero.AddFenster(angebot, {.breite = 1200, .hoehe = 1400}, 10), {.farbig = true});
  EXPECT_EQ(angebot.GetBelegNettoSumme(Mandant), Betrag(5225));  // 500.00 and 50.00 each, less 5 %
  ASSERT_TRUE(angebot.ChangeBelegDatumTo(Y_Date(2024, 5, 2)));
  angebot.SetExtSysKey(Y_LStringW(L"CRM-1"));
  angebot.GetZahlungsDaten()->SetHandeingabeZahlungsReferenzText(L"AN-1");
  const IBeleg& kopie = buero.Kopiere(angebot, L"AN-2");
  EXPECT_EQ(kopie.GetBelegSumme(Mandant), angebot.GetBelegSumme(Mandant));
  EXPECT_EQ(kopie.GetBelegDatum(), X_Date(Y_Date::GetCurrentDate()));
  EXPECT_TRUE(kopie.GetExtSysKey().IsNull() &&
              kopie.GetZahlungsDaten()->GetHandeingabeZahlungsReferenzText().IsEmpty());

  buero.Loesche(*kopie.GetPositionsDaten()->pFirst());
  EXPECT_TRUE(kopie.GetPositionsDaten()->IsEmpty());  // else he reads of a window for 50.00
  auto& auftrag = buero.Neu<Y_Auftrag>(L"AU-1");
  IPositionEntry& bestelltes = buero.AddFenster(auftrag, {}, 1);
  EXPECT_THROW(buero.AddVariante(bestelltes, {.farbig = true}), std::runtime_error);  // no invoice would have it
  EXPECT_EQ(GetMeldungen(), "");
}

// An order for windows at 475.00, of which the customer holds back 5 %
IBeleg& BestelleMitEinbehalt(Buero& buero, const Y_LStringW& nummer, int stueck) {
  auto& auftrag = buero.Neu<Y_Auftrag>(nummer);
  buero.AddFenster(auftrag, {.breite = 1200, .hoehe = 1400}, stueck);
  auto einbehalt = Y_SumTabEntryFactory::CreateGewaehrleistungsEinbEntry(auftrag.GetSummenDaten());
  IRTFStream text;
  text.SetText(L"Einbehalt");
  EXPECT_TRUE(einbehalt->SetDruckTxt(Y_LumoAnsicht::Gp(), text, NoError()) && einbehalt->SetZuschlagProzentTo(-5) &&
              auftrag.GetSummenDaten()->AppendEntry(std::move(einbehalt)));
  buero.Aktualisiere(auftrag);
  return auftrag;
}

// Of ten windows, billed as four and six, one comes back.
TEST_F(Faeden, ACustomerPaysWhatHeHeldBackOfTheWindowsThatHeKeeps) {
  Buero buero(*workSpace, Partner::Hofmann, L"V-9", L"Wohnhaus Lindenstraße 11");
  IBeleg& auftrag = BestelleMitEinbehalt(buero, L"AU-1", 10);
  IPositionEntry& fenster = *auftrag.GetPositionsDaten()->pFirst();
  auto& teil = buero.Neu<Y_TeilRechnung>(L"TR-1", &auftrag);
  buero.Uebernimm(teil, fenster, fenster.GetAnRechnungUebergebbareStk().First(4));
  EXPECT_THROW(buero.BerechneEinbehalt(teil, L"BR-0"), std::runtime_error);  // the final invoice has it, too
  auto& schluss = buero.Neu<Y_SchlussRechnung>(L"SR-1", &auftrag);
  buero.Uebernimm(schluss, auftrag);
  auto& gutschrift = buero.Neu<Y_Gutschrift>(L"GS-1", &schluss);
  buero.Uebernimm(gutschrift, *schluss.GetPositionsDaten()->pFirst(),
                  schluss.GetPositionsDaten()->pFirst()->GetGutschreibbareStk().First(1));
  const IBeleg& buergschaft = buero.BerechneEinbehalt(schluss, L"BR-1");
  EXPECT_EQ(buergschaft.GetBelegNettoSumme(Gp), Betrag(213.75));                // 5 % of nine windows at 475.00
  EXPECT_THROW(buero.BerechneEinbehalt(schluss, L"BR-2"), std::runtime_error);  // nor does he pay it twice,
  EXPECT_THROW(buero.Kopiere(schluss, L"SR-2"), std::runtime_error);            // or deducts the same parts
  IRTFStream gedruckt;
  buergschaft.GetPositionsDaten()->pFirst()->GetLangText(gedruckt, Gp);
  EXPECT_EQ(gedruckt.GetText(L" "), L"Einbehalt");

  auto& rechnung = buero.Neu<Y_Rechnung>(L"RE-1");  // a plain one, for two others
  buero.Uebernimm(rechnung, BestelleMitEinbehalt(buero, L"AU-2", 2));
  const Y_ID kid = buero.BerechneEinbehalt(rechnung, L"BR-3").GetKid();
  IWorkSpace morgen(stammdaten.GetDatabase());  // it is stored as a whole: an empty one would not be made again
  const Y_VkVorgang& gespeicherter = *morgen.Get(Y_VkVorgang(buero.GetVorgang().GetKid()));
  EXPECT_EQ(gespeicherter.GetBeleg(kid)->GetBelegNettoSumme(Gp), Betrag(47.5));
  EXPECT_THROW(buero.Loesche(*rechnung.GetPositionsDaten()->pFirst()), std::runtime_error);  // he has paid for it
  Buchpruefung::Pruefe(buero.GetVorgang());
  EXPECT_EQ(GetMeldungen(), "");
}

// One window is billed at 19 %, and the other one at 16 %; then he pays two taxes, 19 % and 7 %.
TEST_F(Faeden, ACustomerPaysWhatHeHeldBackWithTheTaxThatWasDue) {
  Buero buero(*workSpace, Partner::Hofmann, L"V-13", L"Wohnhaus Lindenstraße 15");
  IBeleg& gesenkt = BestelleMitEinbehalt(buero, L"AU-1", 2);
  auto& vorher = buero.Neu<Y_TeilRechnung>(L"TR-1", &gesenkt);
  IPositionEntry& beide = *gesenkt.GetPositionsDaten()->pFirst();
  buero.Uebernimm(vorher, beide, beide.GetAnRechnungUebergebbareStk().First(1));
  Y_MwstSettings neue = gesenkt.GetMwstSettings();
  for (Y_MWSTTabellenEntry& key : neue.GetMwstIterator())
    if (key.GetMWSTKeyID() == Stammdaten::Mwst19) key.SetProzent(16);
  ASSERT_TRUE(gesenkt.ChangeMwstSettingsTo(neue, nullptr));
  auto& nachher = buero.Neu<Y_SchlussRechnung>(L"SR-1", &gesenkt);
  buero.Uebernimm(nachher, gesenkt);
  EXPECT_EQ(buero.BerechneEinbehalt(nachher, L"BR-1").GetBelegSumme(Gp), Betrag(28.26 + 27.55));
  EXPECT_TRUE(errors.Has(L"ERF_HINT_ANDERE_MWST")) << GetMeldungen();
  errors.Clear();

  IBeleg& doppelt = BestelleMitEinbehalt(buero, L"AU-2", 4);
  Y_MwstSettings zwei = doppelt.GetMwstSettings();
  zwei.SetDoppelBerechnung(true);
  ASSERT_TRUE(doppelt.ChangeMwstSettingsTo(zwei, nullptr));
  doppelt.GetPositionsDaten()->pFirst()->SetMwst2(Stammdaten::Mwst7);
  buero.Aktualisiere(doppelt);
  auto& besteuert = buero.Neu<Y_Rechnung>(L"RE-1");
  buero.Uebernimm(besteuert, doppelt);
  EXPECT_EQ(buero.BerechneEinbehalt(besteuert, L"BR-2").GetBelegSumme(Gp), Betrag(95 * 1.26));
  Buchpruefung::Pruefe(buero.GetVorgang());
  EXPECT_EQ(GetMeldungen(), "");
}

// The order has 5 % off its window, from a first quote or by hand, and gets another one from a quote with other terms.
TEST_F(Faeden, WhatIsOrderedFromAnotherQuoteLeavesTheDiscountOfTheOrder) {
  Buero buero(*workSpace, Partner::Berger, L"V-12", L"Wohnhaus Lindenstraße 14");
  const auto mitFenster = [&](IBeleg& beleg, double rabatt) -> IBeleg& {
    buero.AddFenster(beleg, {}, 1);  // 300.00
    auto zeile = Y_SumTabEntryFactory::CreateZuAbschlagEntry(beleg.GetSummenDaten());
    EXPECT_TRUE(zeile->SetZuschlagProzentTo(-rabatt) && beleg.GetSummenDaten()->AppendEntry(std::move(zeile)));
    buero.Aktualisiere(beleg);
    return beleg;
  };
  for (const bool vonHand : {false, true}) {
    auto& auftrag = buero.Neu<Y_Auftrag>(vonHand ? L"AU-2" : L"AU-1");
    if (vonHand) mitFenster(auftrag, 5);
    else buero.Uebernimm(auftrag, mitFenster(buero.Neu<Y_Angebot>(L"AN-1"), 5));
    EXPECT_EQ(GetMeldungen(), "");
    buero.Uebernimm(auftrag, mitFenster(buero.Neu<Y_Angebot>(vonHand ? L"AN-3" : L"AN-2"), 3));
    EXPECT_TRUE(errors.messages.size() == 1 && errors.Has(L"ERF_HINT_ANDERE_ZUABSCHLAEGE")) << GetMeldungen();
    errors.Clear();
    EXPECT_EQ(auftrag.GetBelegNettoSumme(Gp), Betrag(570));
  }
}

// An offer abroad is without VAT. The order begins with a heading, or with a handle that is sold at home.
TEST_F(Faeden, AnOrderThatBeginsWithATextIsChargedAsItWasOffered) {
  Buero buero(*workSpace, Partner::Berger, L"V-13", L"Wohnhaus Lindenstraße 15");
  for (const bool mitGriff : {false, true}) {
    auto& angebot = buero.Neu<Y_Angebot>(mitGriff ? L"AN-2" : L"AN-1");
    buero.AddFenster(angebot, {}, 1);  // 300.00
    ASSERT_TRUE(angebot.ChangeMwstBerechnungTo(Y_AtMWSTBerechnungsArt::OhneBerechnung(), nullptr));
    buero.Aktualisiere(angebot);
    auto& auftrag = buero.Neu<Y_Auftrag>(mitGriff ? L"AU-2" : L"AU-1");
    Y_PosTab* const zeilen = auftrag.GetPositionsDaten();
    ASSERT_TRUE(zeilen->AddTail(Y_PosTabEntryFactory::CreatePositionByClassName(zeilen, L"Y_TextEntry")));
    if (mitGriff) buero.AddArtikel(auftrag, Artikel::Griff, 1);  // 12.50
    buero.Uebernimm(auftrag, angebot);
    EXPECT_EQ(auftrag.GetBelegSumme(Gp), Betrag(mitGriff ? 371.88 : 300));
    EXPECT_EQ(errors.Has(L"ERF_HINT_ANDERE_BERECHNUNG"), mitGriff) << GetMeldungen();
  }
  errors.Clear();
}

// One is for the freight alone, of 80.00. Behind the window its freight is not charged, which the clerk hears.
TEST_F(Faeden, WhoBillsTwoOrdersAtOnceLosesNoFreightWithoutAWord) {
  Buero buero(*workSpace, Partner::Berger, L"V-15", L"Wohnhaus Lindenstraße 17");
  for (const bool frachtZuerst : {true, false}) {
    auto& fracht = buero.Neu<Y_Auftrag>(frachtZuerst ? L"AU-1" : L"AU-3");
    auto zeile = Y_SumTabEntryFactory::CreateLieferartEntry(fracht.GetSummenDaten());
    ASSERT_TRUE(zeile->SetZuschlagBetragTo(Gp, Betrag(80)) && fracht.GetSummenDaten()->AppendEntry(std::move(zeile)) &&
                fracht.AktualisiereAlles());
    IPositionEntry& abbestelltes = buero.AddFenster(fracht, {}, 1);
    buero.AddZubehoer(abbestelltes, Artikel::Griff);
    Y_PosTab* const zeilen = fracht.GetPositionsDaten();
    auto griffe = std::make_unique<Y_SumZubehoerEntry>(Y_KidFactory::GetNewKid(), zeilen);  // stays, and is empty
    ASSERT_TRUE(griffe->SetRefZubehoerTo(abbestelltes.GetZubehoerListe()->pFirst()) &&
                zeilen->AddTail(std::move(griffe)));
    buero.Loesche(abbestelltes);
    auto& ware = buero.Neu<Y_Auftrag>(frachtZuerst ? L"AU-2" : L"AU-4");
    buero.AddFenster(ware, {}, 1);  // 300.00
    auto& rechnung = buero.Neu<Y_Rechnung>(frachtZuerst ? L"RE-1" : L"RE-2");
    buero.Uebernimm(rechnung, frachtZuerst ? fracht : ware);
    buero.Uebernimm(rechnung, frachtZuerst ? ware : fracht);
    EXPECT_EQ(rechnung.GetBelegNettoSumme(Gp), Betrag(frachtZuerst ? 380 : 300));
    EXPECT_EQ(errors.Has(L"ERF_HINT_ANDERE_ZUABSCHLAEGE"), !frachtZuerst) << GetMeldungen();
  }
  errors.Clear();
}

// Nobody has entered anything in the first one.
TEST_F(Faeden, AnInvoiceThatWasBegunWithAnEmptyOrderHasTheFreightOfTheNextOne) {
  Buero buero(*workSpace, Partner::Berger, L"V-16", L"Wohnhaus Lindenstraße 18");
  auto &leerer = buero.Neu<Y_Auftrag>(L"AU-1"), &auftrag = buero.Neu<Y_Auftrag>(L"AU-2");
  buero.AddFenster(auftrag, {}, 1);  // 300.00
  auto fracht = Y_SumTabEntryFactory::CreateLieferartEntry(auftrag.GetSummenDaten());
  ASSERT_TRUE(fracht->SetZuschlagBetragTo(Gp, Betrag(80)) && auftrag.GetSummenDaten()->AppendEntry(std::move(fracht)) &&
              auftrag.AktualisiereAlles());
  auto& rechnung = buero.Neu<Y_Rechnung>(L"RE-1");
  ASSERT_TRUE(rechnung.UebernehmeZuAbschlagAusVorgBeleg(&leerer));
  buero.Uebernimm(rechnung, auftrag);
  EXPECT_EQ(rechnung.GetBelegNettoSumme(Gp), Betrag(380));
}

// Of two lines from the quote, the first is delivered in part: without it, nobody could bill that.
TEST_F(Faeden, ALineGoesBackToTheQuoteUnlessItIsDelivered) {
  Buero buero(*workSpace, Partner::Berger, L"V-11", L"Wohnhaus Lindenstraße 13");
  auto& angebot = buero.Neu<Y_Angebot>(L"AN-1");
  for (const int stueck : {10, 3}) buero.AddArtikel(angebot, Artikel::Griff, stueck);
  auto& auftrag = buero.Neu<Y_Auftrag>(L"AU-1");
  buero.Uebernimm(auftrag, angebot);
  IPositionEntry& erste = *auftrag.GetPositionsDaten()->pFirst();
  buero.Uebernimm(buero.Neu<Y_Lieferschein>(L"LS-1", &auftrag), erste, erste.GetLieferbareStk().First(4));
  EXPECT_THROW(buero.Loesche(erste), std::runtime_error);
  buero.Loesche(*auftrag.GetPositionsDaten()->pLast());
  EXPECT_EQ(auftrag.GetPosStkZahl(), 10);
  EXPECT_EQ(angebot.GetUebergebbarePosStkZahl(), 3);
}

// The technique module has no usable answer for its shutter, which keeps its old size and price.
TEST_F(Faeden, AClerkReadsWhichPartOfAWindowWasNotMeasured) {
  YGetResource()->Load(Y_FileName(L"res", true), L"de", NoError());
  const std::unique_ptr<IForeignServiceProvider> modul = Technik::CreateModul();
  services.SetModul(L"inputsvc", Technik::CreateModul());
  services.Set(L"inputsvc", L"$renew_technik_pos",
               [&](const Y_ExchangeItemClass& anfrage, Y_ServiceResult& result, Y_Error& error) {
                 return modul->ProcessService(L"$renew_technik_pos", anfrage, nullptr, nullptr, result, error) &&
                        result.answer->GetItemSequence(L"anbauten")
                            ->GetItemClassByIdx(0)
                            ->ExtractItemAlive(L"with_materialliste");
               });
  Buero buero(*workSpace, Partner::Hofmann, L"V-4", L"Wohnhaus Lindenstraße 6");
  IPositionEntry& fenster = buero.AddFenster(buero.Neu<Y_Angebot>(L"AN-2"), {.mitRollladen = true}, 1);
  ASSERT_EQ(GetMeldungen(), "");
  buero.Miss(fenster, {.breite = 800.0});
  EXPECT_NE(GetMeldungen().find("ROLL zu Position 1"), std::string::npos) << GetMeldungen();
}
}  // namespace
