// The books agree with the papers: whatever is exported of a document adds up to its own sums, to the cent.
#include <random>

#include "host/Artikel.h"
#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/erp/YBelegFibuDatenErsteller.h"
#include "lumo/erp/YBelegStatistikObjectErsteller.h"
#include "lumo/erp/YBelegUmsatzDatenErsteller.h"
#include "lumo/erp/YBelegVertreterUmsatzDatenErsteller.h"
#include "lumo/erp/YBuchungsErsteller.h"
#include "lumo/postab/YSumTabEntryFactory.h"
#include "lumo/subentries/YZubehoerEntry.h"
#include "support/TestBuecher.h"
#include "support/TestUebernahme.h"

namespace {
using Item = Y_ExchangeItemClass;
using Stammdaten::Mwst19, Stammdaten::Mwst7;
constexpr Y_LumoAnsicht s_mandant = Y_LumoAnsicht::Mandant();
constexpr auto Summe = TestBuecher::Summe;

Y_Currency Wert(const Item& item, const Y_LStringW& key) { return item.GetItemValue(key)->GetCurrencyValue(); }

Item Buchung(IBeleg& beleg) {
  Item satz(L"buchung");
  Y_BuchungsErsteller ersteller(&satz);
  if (!ersteller.DoWork(beleg.GetVorgang(), beleg.GetKid(), false))
    throw std::runtime_error("no booking: " + TestBuecher::Gruende(ersteller));
  return satz;
}

Item Fibu(IBeleg& beleg) {
  Item daten(L"fibu");
  Y_BelegFibuDatenErsteller ersteller(&daten, nullptr);
  if (!ersteller.DoWork(&beleg, false, false))
    throw std::runtime_error("no accounts: " + TestBuecher::Gruende(ersteller));
  return daten;
}

Y_Currency Provision(IBeleg& beleg) {
  Item daten(L"vertreter");
  Y_BelegVertreterUmsatzDatenErsteller ersteller(&daten);
  if (!ersteller.DoWork(&beleg, {})) throw std::runtime_error("no commission: " + TestBuecher::Gruende(ersteller));
  return Summe(daten, L"teilbelegsummen", L"summe_umsatz");
}

// What the customer is to pay is what the accounts get, less what lay on the temporary account.
void PruefeRechnung(IBeleg& beleg) {
  const Y_Currency netto = beleg.GetBelegNettoSumme(s_mandant), zahlbar = beleg.GetBelegSumme(s_mandant);
  const Item buchung = Buchung(beleg), fibu = Fibu(beleg);
  EXPECT_EQ(Wert(buchung, L"umsatz"), netto);
  EXPECT_EQ(Wert(buchung, L"forderung"), zahlbar);
  for (const Y_LStringW& liste : Y_String_Array{L"belegsummen", L"teilbelegsummen"}) {
    EXPECT_EQ(Summe(fibu, liste, L"summe_netto"), Wert(fibu, L"beleg_netto"));
    EXPECT_EQ(Summe(fibu, liste, L"summe_brutto") - Summe(fibu, L"tempkontosummen", L"summe_brutto"), zahlbar);
  }
  Y_String_Array arten;
  Y_AtUmsatzAnalyseArt().GetEnumValues(arten);
  for (const Y_LStringW& art : arten) {
    Y_BelegUmsatzDatenErsteller umsatz{Y_AtUmsatzAnalyseArt(art)};
    ASSERT_TRUE(beleg.Visit(umsatz)) << art.ToUtf8() << TestBuecher::Gruende(umsatz);
    EXPECT_EQ(Summe(*umsatz.GetExchangeData(), L"teilbelegsummen", L"summe_netto"), netto) << art.ToUtf8();
    EXPECT_EQ(Summe(*umsatz.GetExchangeData(), L"teilbelegsummen", L"summe_brutto"),
              beleg.GetBelegBruttoSumme(s_mandant));
  }
}

// Of a document without partial invoices. Spreading over unit prices may leave a rest, but never without a hint.
void PruefeStatistik(IBeleg& beleg) {
  const Y_Currency netto = beleg.GetBelegNettoSumme(s_mandant);
  EXPECT_EQ(Provision(beleg), netto);
  const bool nachMwst = beleg.GetSummenDaten()->pFind(
      [](const ISumTabEntry& zeile) { return dynamic_cast<const Y_ZuAbschlagNachMwstEntry*>(&zeile) != nullptr; },
      true);
  for (const auto& art : {Y_AtUmlageArt::UmlageOhne(), Y_AtUmlageArt::UmlageEk(), Y_AtUmlageArt::UmlageWg()}) {
    Y_BelegStatistikObjectErsteller ersteller(0, art, nullptr);
    ASSERT_TRUE(ersteller.DoWork(&beleg, {})) << TestBuecher::Gruende(ersteller);
    const auto statistik = ersteller.GetStatistikObject();
    Y_Currency summe;
    for (const Y_PositionsStatistik& satz : statistik->Positionen)
      summe += satz.ArtikelStueckPreis.GetValue() * satz.Stueck.GetValue();
    if (nachMwst && !art.IsUmlageOhne()) continue;  // those are spread too, and are no part of the net sum
    EXPECT_LE((summe - netto).Abs(), ersteller.HasHint() ? Y_Currency(1, 0) : Y_Currency()) << art.Get().ToUtf8();
  }
}

class Buecher : public TestUebernahme {
 protected:
  Buecher() : TestUebernahme(Ausland) {  // 1,100.09 net
    AddPosition(auftrag, 10, 100.01);
    AddPosition(auftrag, 3, 33.33, Mwst7).SetErloeskonto(Stammdaten::ErloesInland);
  }
  void TearDown() override { EXPECT_EQ(GetMeldungen(), ""); }
  Y_Auftrag& auftrag = Neu<Y_Auftrag>();
};

TEST_F(Buecher, ACreditNoteIsBookedAgainstItsInvoice) {
  EXPECT_EQ(TestBuecher::Werte(Buchung(auftrag), {L"buchungclass", L"umsatz", L"buchwert", L"forderung"}),
            "auftragsbuchung 1100.09 1297.11 -");
  auto& rechnung = Folge<Y_Rechnung>(auftrag, &auftrag);
  auto& gutschrift = Neu<Y_Gutschrift>(&rechnung);
  Nimm(gutschrift, Pos(rechnung), 1, &IPositionEntry::GetGutschreibbareStk);
  for (IBeleg* beleg : std::initializer_list<IBeleg*>{&rechnung, &gutschrift}) {
    PruefeRechnung(*beleg);
    PruefeStatistik(*beleg);
  }
  const Item buchung = Buchung(gutschrift);
  EXPECT_EQ(TestBuecher::Werte(buchung, {L"buchungclass", L"umsatz"}), "gutschriftsbuchung 100.01");
  EXPECT_EQ(TestBuecher::Werte(buchung, L"belegbezugliste", {L"buchungnr", L"betrag"}), Texte{"B-2 119.01"});
}

TEST_F(Buecher, DownPaymentsAreNoTurnoverAndLeaveTheTemporaryAccountAgain) {
  Y_Currency zwischenkonto;
  Y_AbschlagsZahlung* letzter = nullptr;
  for (int i = 0; i < 2; ++i) {
    letzter = &NeuerAbschlag(auftrag);
    Fordere(*letzter, Mwst19, 300.10, 357.12);
    Fordere(*letzter, Mwst7, 30, 32.10);
    EXPECT_EQ(TestBuecher::Werte(Buchung(*letzter), {L"umsatz", L"forderung", L"zuzahlenderbetrag"}),
              "0.00 389.22 389.22");
    const Item fibu = Fibu(*letzter);
    EXPECT_EQ(TestBuecher::Werte(fibu, {L"erloeskontoid", L"beleg_zahlbetrag"}), "1710 389.22");
    zwischenkonto += Summe(fibu, L"tempkontosummen", L"summe_brutto");
  }
  auto& schluss = Folge<Y_SchlussRechnung>(auftrag, &auftrag);
  NimmAlles(schluss, *letzter);
  ASSERT_TRUE(schluss.UebernehmeAbschlagZahlungsSummenAusVorgBeleg(letzter) && schluss.AktualisiereAlles());
  PruefeRechnung(schluss);
  PruefeStatistik(schluss);
  EXPECT_EQ(Summe(Fibu(schluss), L"tempkontosummen", L"summe_brutto"), zwischenkonto);
  EXPECT_EQ(TestBuecher::Werte(Buchung(schluss), L"abschlagszahlungen", {L"beleg_brutto"}),
            (Texte{"389.22", "389.22"}));
}

TEST_F(Buecher, ThePartialInvoicesAndTheFinalOneAreTheOrderOnce) {
  Y_Currency umsatz;
  IBeleg* vorige = nullptr;
  for (int i = 0; i < 4; ++i) {
    auto& rechnung =
        i < 3 ? static_cast<Y_KettenRechnung&>(Neu<Y_TeilRechnung>(&auftrag)) : Neu<Y_SchlussRechnung>(&auftrag);
    if (vorige) {
      NimmAlles(rechnung, *vorige);
      ASSERT_TRUE(rechnung.UebernehmeZuAbschlagAusVorgBeleg(vorige) &&
                  rechnung.UebernehmeTeilRechnungsSummeAusVorgBeleg(vorige));
    }
    Y_SumTab& summen = *rechnung.GetSummenDaten();
    if (i < 3) Nimm(rechnung, Pos(auftrag, i % 2), 2);
    if (i == 0) {
      auto sicherheit = Y_SumTabEntryFactory::CreateSicherheitsEinbEntry(&summen);
      ASSERT_TRUE(sicherheit->SetZuschlagProzentTo(-10) &&
                  summen.AppendSicherheitsEinbehaltEntry(std::move(sicherheit)));
    } else if (i == 3) {
      NimmAlles(rechnung, auftrag);
      auto einbehalt = Y_SumTabEntryFactory::CreateGewaehrleistungsEinbEntry(&summen);
      ASSERT_TRUE(einbehalt->SetZuschlagProzentTo(-5) &&
                  summen.AppendGewaehrleistungsEinbehaltEntry(std::move(einbehalt)));
    }
    ASSERT_TRUE(rechnung.AktualisiereAlles());
    PruefeRechnung(rechnung);
    umsatz += Wert(Buchung(rechnung), L"umsatz");
    vorige = &rechnung;
  }
  EXPECT_EQ(umsatz, Betrag(1100.09));
  EXPECT_EQ(Provision(*vorige), Betrag(1100.09));
}

class BuecherWalk : public TestBuecher {
 protected:
  BuecherWalk() : TestBuecher(Ausland) {}
  int Bis(int grenze) { return int(m_zufall() % unsigned(grenze)); }
  Y_ID Eines(std::initializer_list<Y_ID> kids) { return kids.begin()[Bis(int(kids.size()))]; }

  void AddZufallsPosition() {
    if (Bis(4) > 0) {
      Buche({(1 + Bis(99999)) / 100.0, 1 + Bis(5), Eines({Mwst19, Mwst7}), Eines({Fenster, Tueren}), Bis(4) == 0,
             3.0 * Bis(3)},
            Eines({Ware, Leistung}), Eines({GruppeA, GruppeB}));
      return;
    }
    IPositionEntry& fenster = AddKonstruktion(*beleg, {.farbig = Bis(2) == 0, .mitRollladen = Bis(2) == 0}, 1 + Bis(3));
    auto griff = std::make_unique<Y_ZubehoerEntry>(Y_KidFactory::GetNewKid(), &fenster);
    Y_ErrorLog log;
    Verlange(griff->SetPosTabEntryData(*Artikel::CreateDaten(Artikel::Schlossgriff), log) &&
                 fenster.AppendZubehoer(std::move(griff)) && beleg->AktualisiereAlles(),
             "a handle");
  }
  void AddZufallsZeile(bool nachGruppen) {
    const Y_ID konto = Eines({Leistung, Y_KidFactory::GetKidKeinenEintrag()}), mwst = Eines({Mwst19, Mwst7});
    switch (Bis(5)) {
      case 0:
        if (nachGruppen) AddGruppenRabatt(-1 - Bis(20), {Eines({Fenster, Tueren})});
        else AddZeile<Y_KundenRabattEntry>({.Prozent = -1.0 - Bis(20), .Konto = konto});
        break;
      case 1: AddZeile({.Prozent = -1.0 - Bis(10), .Konto = konto, .AufPositionen = Bis(2) == 0}); break;
      case 2: AddZeile({.Prozent = 1.0 + Bis(10), .Mwst = mwst, .Konto = konto, .AufPositionen = Bis(2) == 0}); break;
      case 3: AddZeile<Y_LieferartEntry>({.Betrag = (1 + Bis(9999)) / 100.0, .Mwst = mwst, .Konto = konto}); break;
      default: AddZeile<Y_ZuAbschlagNachMwstEntry>({.Betrag = (1 + Bis(999)) / 100.0, .Mwst = mwst, .Konto = konto});
    }
  }

 private:
  std::mt19937 m_zufall{14};
};

TEST_F(BuecherWalk, EveryInvoiceAddsUp) {
  for (int runde = 0; runde < 150 && !HasFailure(); ++runde) {
    Beginne(L"Y_Rechnung");
    const bool nachGruppen = Bis(3) == 0;
    if (nachGruppen) {
      ASSERT_TRUE(beleg->ChangeKdRabBerechnungsArtTo(Y_AtKdRabBerechnungsArt::WarenGruppenRabatt(), nullptr));
    }
    Buche({.Preis = 500});
    for (int i = Bis(5); i > 0; --i) AddZufallsPosition();
    for (int i = Bis(5); i > 0; --i) AddZufallsZeile(nachGruppen);
    if (const int art = Bis(6); art < 3)
      SetMwst(art == 0   ? Y_AtMWSTBerechnungsArt::NachParagraph13()
              : art == 1 ? Y_AtMWSTBerechnungsArt::OhneBerechnung()
                         : Y_AtMWSTBerechnungsArt::ViaMandant(),
              art == 2);
    ASSERT_TRUE(beleg->AktualisiereAlles());
    SCOPED_TRACE(testing::PrintToString(runde) + testing::PrintToString(Zeilen()));
    PruefeRechnung(*beleg);
    PruefeStatistik(*beleg);
  }
}
}  // namespace
