// An order is made up at random, and billed in one of the ways that the trade knows. The books of each paper agree with
// it, and all of them together hold the order once.

#include "host/Artikel.h"
#include "lumo/documents/YVerrechnungsSettings.h"
#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/entries/YSumZubehoerEntry.h"
#include "lumo/measures/YPosTabEntryMenge.h"
#include "lumo/prices/YPosTabEntryPreis.h"
#include "lumo/status/YPosTabEntryArt.h"
#include "lumo/subentries/YZubehoerEntry.h"
#include "lumo/totals/YBruttoSummenController.h"
#include "platform/trade/YServiceRecords.h"
#include "support/Buchpruefung.h"
#include "support/TestBuecher.h"
#include "support/TestUebernahme.h"
#include "support/Walk.h"

namespace {
using namespace Stammdaten;
using Darst = Y_AtZubehoerPreisDarst;
using MwstArt = Y_AtMWSTBerechnungsArt;
// Builds a random order in SetUp, lets each test bill it in one way, and compares turnover and
// temporary account as they are exported. The choices for VAT, discounts, accounts and accessories
// come first, because the papers that follow take them over. The tests move pieces with NimmEinige
// and NimmAlles and the terms with UebernimmKopf, then compare sums with those of the order.
// TearDown audits every paper of the Vorgang, also where a test has no expectation of its own.
constexpr Y_ID s_keines = Y_KidFactory::GetKidKeinenEintrag();

class BuecherWalk : public Walk<TestUebernahme> {
 protected:
  // Odd parameters work with Ausland, even ones with Inland.
  BuecherWalk() : Walk(GetParam() % 2 ? Ausland : Inland) {}

  // The kind of discount is settled first, since it decides which discount lines AddZeile may add.
  // Positions are recalculated before the lines are added, because percentages are taken from
  // their sums.
  void SetUp() override {
    const bool nachGruppen = Bis(3) == 0;
    using Art = Y_AtKdRabBerechnungsArt;
    Verlange(auftrag.ChangeKdRabBerechnungsArtTo(nachGruppen ? Art::WarenGruppenRabatt() : Art::QuendKundenRabatt(),
                                                 nullptr),
             "kind of discount");
    WaehleMwst();
    // Always there, with four pieces. NimmEinige takes one of them at each call, and no test calls
    // it more than three times, so a piece is left for the last paper.
    Kontiere(AddPosition(auftrag, 4, 500.01));
    for (int i = Bis(6); i > 0; --i) Bis(3) ? AddArtikel() : AddFenster();
    Verlange(auftrag.GetPositionsDaten()->AktualisiereAlles() && auftrag.AktualisiereAlles(), "positions");
    for (int i = Bis(6); i > 0; --i) AddZeile(nachGruppen);
    Y_VerrechnungsSettings inDiePreise;
    inDiePreise.SetPercentageMode();
    // Prices can absorb customer discounts only where there are any; with group discounts this is
    // not tried.
    if (nachGruppen || auftrag.GetBelegKundenRabattSumme(Mandant).IsZero() || Bis(3) > 0) return;
    Verlange(
        auftrag.VerrechneKundenRabatt(inDiePreise, nullptr) || GetMeldungen() == "\nERF_ERR_PREIS_RAB_GROESSER_100",
        "settling the discounts");
    errors.Clear();  // of the cents that found no room in a unit price, or of a line that would cost less than nothing
  }
  void TearDown() override {
    Buchpruefung::Pruefe(*vorgang);
    EXPECT_EQ(GetMeldungen(), "");
  }

  // At least one cent and at most bis cents: Cents(999) lies between 0.01 and 9.99.
  double Cents(int bis) { return (1 + Bis(bis)) / 100.0; }

  // ---- The papers that follow

  void UebernimmKopf(IBeleg& beleg, IBeleg& vorgaenger) {
    using enum Y_BelegKopfTeil;
    for (const Y_BelegKopfTeil teil : {Kondition, MwstSystem, ZuAbschlag})
      Verlange(beleg.UebernehmeAusVorgBeleg(teil, &vorgaenger), "taking the head over");
    // Once, after all three parts are in, so that the totals rest on the new VAT and the new terms
    // together.
    Verlange(beleg.AktualisiereAlles(), "totals");
  }
  // Takes one piece of the first position in any case, and of each other position by chance. The
  // others have to be tested for open pieces, as an earlier call may have taken their last one.
  void NimmEinige(IBeleg& ziel, Stuecke offene = &IPositionEntry::GetUebergebbareStk) {
    for (IPositionEntry* const position : *auftrag.GetPositionsDaten())
      if (position == &Pos(auftrag) || (Bis(2) && !position->IsBedarf() && !(position->*offene)().IsEmpty()))
        Nimm(ziel, *position, 1, offene);
  }
  // Holds back 5 % of the payment. The tests expect the turnover to stay as it is.
  void BehalteEin(IBeleg& rechnung) {
    auto zeile = std::make_unique<Y_GewaehrleistungsEinbEntry>(Y_KidFactory::GetNewKid(), rechnung.GetSummenDaten());
    Verlange(zeile->SetZuschlagProzentTo(-5) &&
                 rechnung.GetSummenDaten()->AppendGewaehrleistungsEinbehaltEntry(std::move(zeile)) &&
                 rechnung.AktualisiereAlles(),
             "a retention");
  }
  // Read from the exported booking and not from the document, so that a comparison covers the
  // export as well.
  static Y_Currency Umsatz(IBeleg& beleg) {
    return Buchpruefung::Buchung(beleg).GetItemValue(L"umsatz")->GetCurrencyValue();
  }
  static auto Zwischenkonto(IBeleg& beleg) { return Buchpruefung::Zwischenkonto(Buchpruefung::Fibu(beleg)); }

  // A percentage other than zero wins; with zero the line gets the amount instead.
  template <class Zeile>
  void AddZeile(IBeleg& beleg, double prozent, double betrag = 0) {
    Y_SumTab& summen = *beleg.GetSummenDaten();
    auto neue = std::make_unique<Zeile>(Y_KidFactory::GetNewKid(), &summen);
    // The reference is taken before the pointer is moved into the table, because the accounts are
    // set on the line after that.
    Zeile& zeile = *neue;
    zeile.SetMwst(Eines({Mwst19, Mwst7}));
    zeile.SetMwst2(Mwst7);
    // Compiled for this type only, whereas the plain if below is compiled for every kind of line.
    if constexpr (std::same_as<Zeile, Y_WarenGruppenRabattEntry>)
      zeile.SetBezWarenGruppen(Y_Kid_Set(std::vector{Eines({Fenster, Tueren})}));
    if (std::same_as<Zeile, Y_ZuAbschlagEntry> && Bis(2))
      zeile.SetSummenBezug(Y_AtZuAbschlagsSummenBezug::PosSummenBezug());
    ISumTabEntry& werte = zeile;
    Verlange((prozent ? werte.SetZuschlagProzentTo(prozent) : werte.SetZuschlagBetragTo(Mandant, Betrag(betrag))) &&
                 summen.AppendEntry(std::move(neue)),
             "a line");
    if (!zeile.IsWarenGruppenRabattEntry()) {
      zeile.SetErloesKontoID(Eines({ErloesInland, s_keines}));
      // Listing s_keines twice makes a line without a cost centre twice as likely as one with it.
      zeile.SetFibuKostenStelleID(Eines({Verwaltung, s_keines, s_keines}));
      zeile.SetWarengruppeID(Eines({Zubehoer, s_keines}));
    }
    Verlange(beleg.AktualisiereAlles(), "totals");
  }

  Y_Auftrag& auftrag = Neu<Y_Auftrag>();

 private:
  // ---- The order

  void WaehleMwst() {
    Y_MwstSettings settings = auftrag.GetMwstSettings();
    // 0 is no VAT at all, 1 is Paragraph 13 and 2 the double calculation; 3 to 7 keep the usual
    // kind, so most orders are ordinary ones.
    const int art = Bis(8);
    if (art < 2) settings.SetMwstBerechnungsArt(art ? MwstArt::NachParagraph13() : MwstArt::OhneBerechnung());
    settings.SetDoppelBerechnung(art == 2);
    settings.SetParagraph13MWSTKeyID(Mwst19);
    Verlange(auftrag.ChangeMwstSettingsTo(settings, nullptr), "VAT settings");
  }
  // Must be called after a position has joined the order, since it recognises the first one by its
  // Kid.
  void Kontiere(IPosTabEntry& entry) {
    entry.SetMwst(Eines({Mwst19, Mwst7}));
    entry.SetMwst2(Eines({Mwst19, Mwst7}));
    entry.SetWarenGruppe(Eines({Fenster, Tueren}));
    entry.SetErloeskonto(Eines({ErloesInland, Y_ID(8400), Y_ID(8401)}));
    entry.SetProvision(Eines({Y_ID(901), Y_ID(902)}));
    // The first position always takes part in discounts, so a discount line finds at least one
    // position to work on.
    entry.SetKundenRabattFaehig(entry.GetKid() == Pos(auftrag).GetKid() || Bis(4) > 0);
    entry.SetSkontoFaehig(Bis(4) > 0);
  }
  void AddArtikel() {
    // One to five pieces, mostly at 0.01 to 999.99, now and then at a negative price down to
    // -900.00.
    IPositionEntry& position = AddPosition(auftrag, 1 + Bis(5), Bis(4) ? Cents(99999) : -Cents(90000));
    Kontiere(position);
    // Quantities from 0.001 to 3.999, so that line totals have to be rounded.
    if (Bis(3) == 0) position.CreateMengenBearbeiter(true)->SetGesamtMenge((1 + Bis(3999)) / 1000.0);
    if (bool changed = false; Bis(3) == 0)
      Verlange(position.CreatePreisBearbeiter(Mandant, 0)->ChangeRabattProzentExternTo(12.5, changed), "a discount");
    // Such positions are left out by NimmEinige, and the test with two deliveries does not compare
    // turnover when there are any.
    if (Bis(8) == 0) position.SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>());
  }
  // Adds a window with one accessory, whose price may be shown in any of four ways, and sometimes
  // a sum line for it. The accessory gets accounts of its own, so they can differ from those of
  // its window.
  void AddFenster() {
    IPositionEntry& fenster = AddKonstruktion(
        auftrag, {.breite = 500.0 + Bis(1000), .farbig = Bis(2) == 0, .mitRollladen = Bis(2) == 0}, 1 + Bis(3));
    Kontiere(fenster);
    auto neues = std::make_unique<Y_ZubehoerEntry>(Y_KidFactory::GetNewKid(), &fenster);
    // Needed after the move below, both for the accounts and for the sum line that refers to it.
    Y_ZubehoerEntry& zubehoer = *neues;
    Y_ErrorLog log;
    Verlange(
        zubehoer.SetPosTabEntryData(*Artikel::CreateDaten(Eines({Artikel::Schlossgriff, Artikel::Fensterbank})), log) &&
            fenster.AppendZubehoer(std::move(neues)),
        "an accessory");
    Kontiere(zubehoer);
    zubehoer.SetStueck(1 + Bis(2));
    zubehoer.SetPreisDarstellung(
        Eines({Darst::Verrechnet(), Darst::EinzelPreis(), Darst::Verborgen(), Darst::Unterdrueckt()}).Get());
    if (Bis(5) == 0) {
      fenster.SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>());
      if (zubehoer.IsVerrechnet()) zubehoer.ResetPosArt();  // its price still stands in the line of the window
    }
    if (zubehoer.GetArtikelNr() == L"BANK" || Bis(2)) return;  // a sum of broken quantities rounds once, its parts each
    auto summe = std::make_unique<Y_SumZubehoerEntry>(Y_KidFactory::GetNewKid(), fenster.GetPosTab());
    Verlange(summe->SetRefZubehoerTo(&zubehoer) && fenster.GetPosTab()->AddTail(std::move(summe)), "a sum of them");
  }
  // Picks one of seven kinds. Cases 0 and 5 keep to the kind of discount chosen in SetUp: group
  // discounts and customer discounts do not meet in one order, so case 5 adds nothing when groups
  // are in use.
  void AddZeile(bool nachGruppen) {
    switch (Bis(7)) {
      case 0:
        if (nachGruppen) return AddZeile<Y_WarenGruppenRabattEntry>(auftrag, -1 - Bis(20));
        return AddZeile<Y_KundenRabattEntry>(auftrag, -1 - Bis(20));
      case 1: return AddZeile<Y_ZuAbschlagEntry>(auftrag, -1 - Bis(10));
      case 2: return AddZeile<Y_ZuAbschlagEntry>(auftrag, 1 + Bis(10));
      // A percentage of zero tells the template above to use the amount.
      case 3: return AddZeile<Y_LieferartEntry>(auftrag, 0, Cents(9999));
      case 4: return AddZeile<Y_ZuAbschlagEntry>(auftrag, 0, -Cents(9999));
      case 5: return nachGruppen ? void() : AddZeile<Y_KundenRabattEntry>(auftrag, 0, -Cents(9999));
      default: return AddZeile<Y_ZuAbschlagNachMwstEntry>(auftrag, 0, Cents(999));
    }
  }
};

TEST_P(BuecherWalk, AnInvoiceAndItsCreditNoteCancelOut) {
  auto& rechnung = Folge<Y_Rechnung>(auftrag);
  UebernimmKopf(rechnung, auftrag);
  EXPECT_EQ(Umsatz(rechnung), Umsatz(auftrag));
  if (Bis(2)) {
    // Brings the invoice down to full units, at least ten lower: 2380.05 becomes 2370. The credit
    // note then has to follow a rounded invoice.
    const Y_Currency rund = Betrag(std::floor(rechnung.GetBelegBruttoSumme(Mandant).ToDouble()) - 10);
    ASSERT_TRUE(Y_BruttoSummenController(Mandant, rechnung.GetSummenDaten()).ChangeBruttoSummeTo(rund) &&
                rechnung.AktualisiereAlles());
  }
  auto& gutschrift = Folge<Y_Gutschrift>(rechnung, &rechnung);
  UebernimmKopf(gutschrift, rechnung);
  EXPECT_EQ(Umsatz(gutschrift), Umsatz(rechnung));  // its class tells the books to take it off
}

TEST_P(BuecherWalk, TwoInvoicesShareThePositions) {
  auto& erste = Neu<Y_Rechnung>();
  NimmEinige(erste);
  auto& zweite = Neu<Y_Rechnung>();
  NimmEinige(zweite);
  NimmAlles(zweite, auftrag);
  // Compares the positions only, because neither invoice takes over the terms of the order.
  EXPECT_EQ(erste.GetBelegPositionsSumme(Mandant) + zweite.GetBelegPositionsSumme(Mandant),
            auftrag.GetBelegPositionsSumme(Mandant));
}

TEST_P(BuecherWalk, OneInvoiceBillsTwoDeliveries) {
  auto& erster = Neu<Y_Lieferschein>(&auftrag);
  NimmEinige(erster, &IPositionEntry::GetLieferbareStk);
  // Follows the order after the first delivery has taken its pieces, so it holds the rest.
  auto& zweiter = Folge<Y_Lieferschein>(auftrag, &auftrag);
  // The invoice may start from either delivery note; the result must not depend on it.
  const bool umgekehrt = Bis(2);
  auto& rechnung = Folge<Y_Rechnung>(umgekehrt ? zweiter : erster);
  NimmAlles(rechnung, umgekehrt ? erster : zweiter);
  UebernimmKopf(rechnung, auftrag);
  if (std::ranges::none_of(*auftrag.GetPositionsDaten(), &IPositionEntry::IsBedarf)) {  // what is delivered is billed
    EXPECT_EQ(Umsatz(rechnung), Umsatz(auftrag));
  }
}

TEST_P(BuecherWalk, DownPaymentsLeaveTheTemporaryAccountAgain) {
  Y_Currency netto, brutto;
  Y_AbschlagsZahlung* letzter = nullptr;
  // Counts down to zero, so there are one to three down payments.
  for (int i = Bis(3); i >= 0; --i) {
    letzter = &NeuerAbschlag(auftrag);
    const Y_ID key = Pos(auftrag).GetIdMwstKey();
    // Between 100.00 and 199.98.
    const double betrag = (10000 + Bis(9999)) / 100.0;
    // Before the amount is claimed, so that it is billed under the VAT settings of the order.
    Verlange(letzter->UebernehmeMwstSystemAusVorgBeleg(&auftrag), "VAT");
    Fordere(*letzter, key, betrag);
    EXPECT_EQ(Umsatz(*letzter), Y_Currency());
    netto += Zwischenkonto(*letzter).netto;
    brutto += Zwischenkonto(*letzter).brutto;
  }
  auto& schluss = Folge<Y_SchlussRechnung>(auftrag, &auftrag);
  UebernimmKopf(schluss, auftrag);
  NimmAlles(schluss, *letzter);
  ASSERT_TRUE(schluss.UebernehmeAbschlagZahlungsSummenAusVorgBeleg(letzter) && schluss.AktualisiereAlles());
  if (Bis(2)) BehalteEin(schluss);
  // The down payments were no turnover, so the final invoice must show the whole order, with or
  // without the retention.
  EXPECT_EQ(Umsatz(schluss), Umsatz(auftrag));
  EXPECT_EQ(Zwischenkonto(schluss).netto, netto);
  EXPECT_EQ(Zwischenkonto(schluss).brutto, brutto);
  if (Bis(2)) return;

  // Half of the runs go on to settle a last payment that is 0.01 to 9.99 short. No comparison
  // follows; the audit in TearDown judges the outcome.
  Y_ZahlungsEingangsListe eingaenge;  // the last one was not paid in full
  eingaenge.emplace_back().SetBeleg(letzter->GetKid());
  eingaenge.back().SetBetrag(letzter->GetBelegSumme(Mandant) - Betrag(Cents(999)));
  ASSERT_TRUE(Y_BelegManager::VerrechneZahlungsEingaenge(schluss.GetSummenDaten(), eingaenge, true) &&
              schluss.AktualisiereAlles());
}

TEST_P(BuecherWalk, PartialInvoicesAreNotBookedAgain) {
  Y_Currency umsatz;
  IBeleg* vorige = nullptr;
  // One to three partial invoices, and at zero the final one.
  for (int offen = 1 + Bis(3); offen >= 0; --offen) {
    auto& rechnung =
        offen ? static_cast<Y_KettenRechnung&>(Neu<Y_TeilRechnung>(&auftrag)) : Neu<Y_SchlussRechnung>(&auftrag);
    if (vorige) NimmAlles(rechnung, *vorige);
    offen ? NimmEinige(rechnung) : NimmAlles(rechnung, auftrag);
    // The first invoice gets its terms from the order, each later one from its predecessor, so
    // terms pass along the chain.
    UebernimmKopf(rechnung, vorige ? *vorige : auftrag);
    if (vorige) {
      // Deducts what the predecessor has billed. Without it the pieces taken over from there would
      // be turnover a second time.
      ASSERT_TRUE(rechnung.UebernehmeTeilRechnungsSummeAusVorgBeleg(vorige) && rechnung.AktualisiereAlles());
    } else if (Bis(2)) {
      AddZeile<Y_SicherheitsEinbEntry>(rechnung, -10);
    }
    if (!offen && Bis(2)) BehalteEin(rechnung);
    umsatz += Umsatz(rechnung);
    vorige = &rechnung;
  }
  // However many parts there were, and whatever was held back on the first or the last, they add
  // up to the order once.
  EXPECT_EQ(umsatz, Umsatz(auftrag));
}

// Ten values for each of the five tests, half of them with Ausland.
INSTANTIATE_TEST_SUITE_P(, BuecherWalk, testing::Range(0u, 10u));
}  // namespace
