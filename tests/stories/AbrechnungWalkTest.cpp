// Random orders, billed in random steps: down payments, partial invoices and the final invoice.
// Now and then the last of them is withdrawn and made anew, or the order changes in between. In the end everything is
// credited.

#include "lumo/deductions/YAbzPosEntry.h"
#include "lumo/documents/YKettenRechnung.h"
#include "lumo/measures/YPosTabEntryMenge.h"
#include "lumo/prices/YPosTabEntryPreis.h"
#include "lumo/totals/YBruttoSummenController.h"
#include "lumo/totals/YSumTabSummenErsteller.h"
#include "lumo/totalstable/YSumTabZeilenArten.h"
#include "platform/trade/YServiceRecords.h"
#include "platform/trade/YWaehrung.h"
#include "support/Buchpruefung.h"
#include "support/TestUebernahme.h"
#include "support/Walk.h"

namespace {
using Stammdaten::Mwst19, Stammdaten::Mwst7;

// One walk through the billing of an order. A test fills the order with Erfasse and calls
// StelleNaechste until the final invoice stands; kette holds the links still in force, oldest
// first, and the checks compare what they ask for with the order. Some variants follow from the
// seed number itself, such as the customer's country and the step of rounding, the others from
// what Bis draws.
class AbrechnungWalk : public Walk<TestUebernahme> {
 protected:
  void TearDown() override { Buchpruefung::Pruefe(*vorgang); }

  AbrechnungWalk() : Walk(GetParam() % 2 ? Ausland : Stammdaten::Inland) {}

  // Writes the chosen kind and rate of VAT into a document. Each call sets all of these values,
  // also those that the choice does not need, so that a document with double VAT loses it again
  // when steuer changes.
  template <class Beleg>
  Beleg& MitSteuer(Beleg& beleg) {
    Y_MwstSettings settings = beleg.GetMwstSettings();
    settings.SetMwstBerechnungsArt(steuer == Empfaenger ? Y_AtMWSTBerechnungsArt::NachParagraph13()
                                                        : Y_AtMWSTBerechnungsArt::ViaMandant());
    settings.SetParagraph13MWSTKeyID(Mwst19);
    settings.SetDoppelBerechnung(steuer == Doppelt);
    // The table must have an entry for Mwst19, as the result of pFind is used unchecked. The rate
    // of Mwst7 stays as it is.
    settings.GetMwstIterator().pFind(&Y_MWSTTabellenEntry::GetMWSTKeyID, Mwst19)->SetProzent(satz);
    Verlange(beleg.ChangeMwstSettingsTo(settings, nullptr), "VAT settings");
    return beleg;
  }
  // Fills a document with two to five positions of 1 to 7 pieces at 1.00 to 1000.98, and with
  // terms that are drawn one by one. Discounts and VAT on such prices often fall between two
  // cents.
  void Erfasse(IBeleg& beleg) {
    MitSteuer(beleg);
    for (int anzahl = 2 + Bis(4); anzahl > 0; --anzahl) {
      IPositionEntry& position = AddPosition(beleg, 1 + Bis(7), 1 + Bis(99999) / 100.0, Bis(3) ? Mwst19 : Mwst7);
      bool changed = false;
      position.SetSkontoFaehig(Bis(3));
      position.SetKundenRabattFaehig(Bis(3));
      position.SetMwst2(Bis(4) ? Mwst7 : Mwst19);
      if (!Bis(3)) position.CreateMengenBearbeiter(true)->SetGesamtMenge((1 + Bis(3000)) / 1000.0);
      if (!Bis(3)) position.CreatePreisBearbeiter(Mandant, 0)->ChangeRabattProzentExternTo(1.5 * Bis(20), changed);
    }
    if (Bis(2)) AddProzentZeile<Y_ZuAbschlagEntry>(beleg, -0.5 * (1 + Bis(20)));
    if (Bis(2))
      AddZeile<Y_KundenRabattEntry>(
          beleg, [&](auto& rabatt) { return rabatt.SetZuschlagBetragTo(Mandant, Betrag(-1 - Bis(99) / 100.0)); });
    if (Bis(2))
      AddZeile<Y_LieferartEntry>(
          beleg, [&](auto& fracht) { return fracht.SetZuschlagBetragTo(Mandant, Betrag(Bis(9999) / 100.0)); });
    if (nachPositionen && Bis(2))  // then each of them charges it, and deducts that of the one before
      AddZeile<Y_ZuAbschlagNachMwstEntry>(
          beleg, [&](auto& pfand) { return pfand.SetZuschlagBetragTo(Mandant, Betrag(Bis(2) ? 3.33 : -4.44)); });
    if (nachPositionen && Bis(2)) AddProzentZeile<Y_GewaehrleistungsEinbEntry>(beleg, -1 - Bis(10));
    // The positions are added up before the document, whose totals build on them.
    Verlange(beleg.GetPositionsDaten()->AktualisiereAlles() && beleg.AktualisiereAlles(), "what is sold");
  }
  // Cuts off what exceeds a multiple of the step: 1234.56 becomes 1200 where the seed leaves 0 or
  // 1 when divided by 4, and 1234 otherwise. With the coarse step a sum below 100 becomes 0.
  static bool Runde(IBeleg& beleg) {  // down to whole euros or to hundreds, where its VAT reaches them
    const int stufe = GetParam() % 4 < 2 ? 100 : 1;
    const Y_Currency ziel(std::int64_t(beleg.GetBelegBruttoSumme(Mandant).ToDouble() / stufe) * stufe, 0);
    return Y_BruttoSummenController(Mandant, beleg.GetSummenDaten()).ChangeBruttoSummeTo(ziel) &&
           beleg.AktualisiereAlles();
  }
  // A main order tells by another method than a plain one how many pieces are free. Nimm gets the
  // same method that counted them here. An invoice before the final one takes a random number,
  // from none to all that are free.
  void NimmPositionen(IBeleg& rechnung) {  // the final invoice takes all that are left
    const Stuecke offene =
        auftrag->IsAuftrag() ? &IPositionEntry::GetUebergebbareStk : &IPositionEntry::GetAnRechnungAusHAUebergebbareStk;
    for (IPositionEntry* position : *auftrag->GetPositionsDaten()) {
      const int alle = (position->*offene)().Anzahl(), stueck = rechnung.IsSchlussRechnung() ? alle : Bis(alle + 1);
      if (stueck > 0) Nimm(rechnung, *position, stueck, offene);
    }
  }
  // Gives a new link its VAT before it has any content, and enters it in kette before it is
  // filled. The check at the end of StelleAbschlag counts on finding it there.
  template <class Beleg>
  Beleg& Naechste() {
    Beleg& beleg = MitSteuer(Neu<Beleg>(&*auftrag));
    kette.push_back(Merke<IBeleg>(beleg));
    return beleg;
  }

  void StelleAbschlag() {
    auto& abschlag = Naechste<Y_AbschlagsZahlung>();
    // A walk of both kinds draws again for each down payment; otherwise the kind is the same
    // throughout the walk.
    const bool positionen = gemischt ? Bis(2) : nachPositionen;
    abschlag.SetPosMode(positionen);
    SetzeFort(abschlag);
    if (positionen) {
      NimmPositionen(abschlag);
      BerechneAnteile(abschlag);
    } else {
      FordereProzent(abschlag, 1 + Bis(30));
      if (gemischt && Bis(2)) NimmPositionen(abschlag);  // beside the amount on account
    }
    for (const Y_LumoAnsicht ansicht : {Mandant, Gp}) {  // its table ends with what it asks for
      Y_ListPos pos;
      const Y_AbzTab& table = *abschlag.GetAbschlagsZahlungsDaten();
      EXPECT_EQ(table.FindAbzZuZahlendeSummeEntry(pos)->GetBruttoBetrag(ansicht), abschlag.GetBelegSumme(ansicht));
      if (abschlag.GetWaehrung(ansicht) != auftrag->GetWaehrung(ansicht) ||          // the order has got a new rate
          auftrag->GetBelegSumme(ansicht) != auftrag->GetBelegBruttoSumme(ansicht))  // its sum there is that before
        continue;
      // The new link is in kette already, so this is what stays open behind it: of 1190, after
      // links of 119 and 238, the table must show 833.
      Y_Currency offen = auftrag->GetBelegSumme(ansicht);
      for (const auto& beleg : kette) offen -= beleg->GetBelegSumme(ansicht);
      EXPECT_EQ(table.FindAftRestSummeEntry(pos)->GetBruttoBetrag(ansicht), offen);
    }
  }
  // About half of the rows that belong to a position get a share of 1 to 99 %. Each changed row is
  // handed to the table again, and the document is added up once at the end.
  void BerechneAnteile(Y_AbschlagsZahlung& abschlag) {
    Y_AbzTab& table = *abschlag.GetAbschlagsZahlungsDaten();
    for (int i = 0; i < table.Anzahl(); ++i)
      if (auto* zeile = table.pElement(i)->GetAbzPosEntry(); zeile && Bis(2)) {
        zeile->SetAbrechnungsAnteil(1.0 + Bis(99));
        table.UpdateEntry(Y_ListPos(i), zeile);
      }
    Verlange(abschlag.AktualisiereAlles(), "shares of positions");
  }
  // As the example's host does, or the totals, what the link before shows and has billed, and what is new in any order
  void Fuelle(Y_KettenRechnung& rechnung) {
    if (Bis(2)) {
      SetzeFort(rechnung);
      return NimmPositionen(rechnung);
    }
    IBeleg* const voriger = rechnung.GetVorgaengerBeleg();
    const bool teil = voriger->IsTeilRechnung();
    Y_BelegListe geaendert;
    // The steps refer to locals of this method, so they have to run before it returns.
    std::vector<std::function<bool()>> schritte = {
        [&] { return rechnung.UebernehmeZuAbschlagAusVorgBeleg(teil ? voriger : &*auftrag); },
        [&] { return NimmPositionen(rechnung), true; }};
    // Directly behind the order nothing has been billed yet, and the two steps above are enough.
    // Otherwise the positions and the sums of the link before are needed too, and the sums come by
    // different methods from a partial invoice and from a down payment.
    if (voriger != &*auftrag) {
      schritte.push_back([&] { return rechnung.UebernehmeAllePositionenAusVorgBeleg(voriger, geaendert, {}); });
      schritte.push_back([&] {
        return teil ? rechnung.UebernehmeTeilRechnungsSummeAusVorgBeleg(voriger)
                    : rechnung.UebernehmeAbschlagZahlungsSummenAusVorgBeleg(voriger);
      });
    }
    // Runs each step once, in random order: the drawn one changes places with the last, runs and
    // is dropped.
    for (; !schritte.empty(); schritte.pop_back()) {
      std::swap(schritte[std::size_t(Bis(schritte.size()))], schritte.back());
      Verlange(schritte.back()(), "a step of the next invoice");
    }
  }
  void StelleTeilRechnung() {
    auto& rechnung = Naechste<Y_TeilRechnung>();
    Fuelle(rechnung);
    // The terms that were taken over may hold a retention already; then there is no second one.
    if (!rechnung.GetSummenDaten()->ContainsSicherheitsEinbehalt() && Bis(2))
      AddProzentZeile<Y_SicherheitsEinbEntry>(rechnung, -10);
  }
  void StelleSchlussRechnung() {
    auto& rechnung = Naechste<Y_SchlussRechnung>();
    Fuelle(rechnung);
  }
  // The length of kette decides what comes next. With two down payments and one partial invoice,
  // lengths 0 and 1 give down payments, 2 the partial invoice and 3 the final one. When Storniere
  // drops a link, the next call makes one of the same kind again.
  void StelleNaechste() {
    kette.size() < std::size_t(abschlaege)                    ? StelleAbschlag()
    : kette.size() < std::size_t(abschlaege + teilRechnungen) ? StelleTeilRechnung()
                                                              : StelleSchlussRechnung();
    // This happens before LadeNeu, so the link is also saved and read without the value.
    if (GetParam() % 4 == 3)  // from an older program
      for (ISumTabEntry* zeile : *kette.back()->GetSummenDaten())
        if (auto* const abzug = zeile->GetAbschlagZahlungsEntry()) abzug->SetGefordert({});
    if (errors.Has(L"ERF_HINT_ABSCHLAEGE_UEBER_WARE")) errors.Clear();  // than the first pieces cost
    LadeNeu();
    const Y_ID jetzt = Bis(2) ? Ausland : Stammdaten::Inland;  // where the customer pays in another currency
    if (!Bis(5)) Verlange(vorgang->SetGpData(CreatePartnerDaten(Kunde, L"K-100", jetzt), NoError()), "the partner");
    if (!Bis(3)) BucheZahlungen();
    // If the final invoice goes, IsAbgerechnet is false again and the loop in the test continues.
    if (!Bis(5)) Storniere();
  }
  void BucheZahlungen() {  // each was paid in full, so nothing changes
    const auto vorher = Gefordert();
    Y_ZahlungsEingangsListe eingaenge;
    for (const auto& beleg : kette) {
      eingaenge.emplace_back().SetBeleg(beleg->GetKid());
      eingaenge.back().SetBetrag(beleg->GetBelegSumme(Mandant));
    }
    // The list is a local variable, and the host's answer may be asked for after this method has
    // ended. So the lambda keeps a copy.
    SetAntwort(L"casesvc", L"$get_zahlungseingansdaten", [=](const Y_ExchangeItemClass&, Y_ExchangeItemClass& answer) {
      eingaenge.ToExchangeItem(&answer.AddNew<Y_ExchangeItemSequence>(L"zahlungseingaenge"));
    });
    Verlange(kette.back()->AktualisiereAbschlagZahlungsEingaenge(true, nullptr), "booking the payments");
    EXPECT_EQ(Gefordert(), vorher);
  }
  bool IsAbgerechnet() const { return !kette.empty() && kette.back()->IsSchlussRechnung(); }
  // Changes one thing in the order. The links in kette are not touched, but steuer and satz keep
  // their new values, so Naechste gives them to the links that follow.
  void AendereAuftrag() {
    switch (Bis(5)) {
      case 0: AddPosition(*auftrag, 1 + Bis(7), 1 + Bis(99999) / 100.0, Bis(3) ? Mwst19 : Mwst7); break;
      case 1: AddProzentZeile<Y_ZuAbschlagEntry>(*auftrag, -0.5 * (1 + Bis(20))); break;
      case 2: steuer = Bis(6), MitSteuer(*auftrag); break;
      case 3: satz = 35 - satz, MitSteuer(*auftrag); break;  // 19 % or 16 %
      default: Verlange(!auftrag->CanAdjustGpWaehrung() || auftrag->AktualisiereGpPreise(1.5, nullptr), "a new rate");
    }
  }
  // The link hands back what it took before it is deleted. The id is copied for the call, as the
  // document that holds it goes away, and kette drops its entry last.
  void Storniere() {
    IBeleg& beleg = *kette.back();
    GibAllesZurueck(beleg);
    EXPECT_FALSE(beleg.ContainsUebernommenePositionen());
    Verlange(vorgang->DeleteBeleg(Y_ID(beleg.GetKid())), "deleting");
    kette.pop_back();
  }
  // No amount depends on the process having been saved, or on how often it is added up.
  void LadeNeu() {
    // Comparing twice tells the causes apart: the first check fails when saving or reading changes
    // an amount, the second when adding up does.
    const auto vorher = Gefordert();
    SpeichereUndLade();
    EXPECT_EQ(Gefordert(), vorher);
    for (const auto& beleg : kette) Verlange(beleg->AktualisiereAlles(), "adding up");
    EXPECT_EQ(Gefordert(), vorher);
  }
  void PruefeAnsichten() const {  // both tell the same amount, but for what is rounded line by line
    for (const auto& beleg : kette) {
      double betrag = beleg->GetBelegSumme(Mandant).ToDouble();
      // Uses the currencies as the link itself has them, because the order may have got a new rate
      // since.
      Y_WaehrungenUmrechner::Convert(betrag, &beleg->GetMandantenWaehrung(), &beleg->GetGpWaehrung(), NoError());
      EXPECT_NEAR(beleg->GetBelegSumme(Gp).ToDouble(), betrag, 0.5) << beleg->ClassName().ToUtf8();
    }
  }
  // Two amounts for each link, in the order of kette. Two such lists can be compared only while no
  // link is added or withdrawn between them.
  std::vector<Y_Currency> Gefordert() const {
    std::vector<Y_Currency> alle;
    for (const auto& beleg : kette)
      for (const Y_LumoAnsicht ansicht : {Mandant, Gp}) alle.push_back(beleg->GetBelegSumme(ansicht));
    return alle;
  }

  // The members draw in the order of their declaration, so moving one changes the walk behind a
  // seed. About a third of the walks bills pieces, a third mixes both kinds and a third asks for
  // percentages; the last alone can have partial invoices.
  const bool nachPositionen = Bis(3) == 0, gemischt = !nachPositionen && Bis(2);
  // These are 0 and 1 of the six values that steuer can have, so about two walks in three have the
  // usual VAT.
  enum { Doppelt, Empfaenger };  // else the usual VAT
  int steuer = Bis(6);
  double satz = 19;
  const Ref<IBeleg> auftrag = Merke(Bis(3) ? Neu(L"Y_Auftrag") : Neu(L"Y_HauptAuftrag"));
  const int abschlaege = Bis(4), teilRechnungen = nachPositionen || gemischt ? 0 : Bis(4);
  std::vector<Ref<IBeleg>> kette;
};

TEST_P(AbrechnungWalk, WhatIsBilledAddsUpToTheOrder) {
  Erfasse(*auftrag);
  const bool rund = GetParam() % 3 == 0 && Runde(*auftrag);
  SCOPED_TRACE(testing::Message() << abschlaege << " down payments"
                                  << (gemischt         ? " of both kinds, "
                                      : nachPositionen ? " by positions, "
                                                       : ", ")
                                  << teilRechnungen << " partial invoices, VAT " << steuer << ", "
                                  << auftrag->ClassName().ToUtf8());
  while (!IsAbgerechnet()) StelleNaechste();
  IBeleg& schluss = *kette.back();
  EXPECT_EQ(schluss.GetPosStkZahl(), auftrag->GetPosStkZahl());
  EXPECT_TRUE(auftrag->IsAuftrag() ? auftrag->GetUebernahmeStatus().IsAbgewickelt()
                                   : auftrag->GetAbrechnungsStatus().IsAbgerechnet());

  // Each invoice rounds its own VAT, so partial invoices may end half a cent for each VAT line away from the order.
  for (const Y_LumoAnsicht ansicht : {Mandant, Gp}) {
    std::map<std::tuple<Y_ID, bool, bool>, Y_Currency> netto;
    Y_SummenJeMwstListe gefordert;
    Y_Currency offen, rundung;
    // The order counts as plus and its links as minus, so that zero remains. The net sums leave
    // out down payments, because the invoices behind them bill the goods in full and show the down
    // payments as deductions.
    const auto zaehle = [&](const IBeleg& beleg, int vorzeichen) {
      offen += beleg.GetBelegSumme(ansicht) * vorzeichen;
      Y_SumTabSummenErsteller summen;
      Verlange(summen.DoWork(beleg.GetSummenDaten()), "evaluating");
      for (const Y_SummeJeMwstEntry& summe : summen.GetZuZahlendeBetraegeJeMwst(ansicht))
        vorzeichen > 0 ? gefordert.AddCondensed(summe) : gefordert.SubtractCondensed(summe);
      for (const ISumTabEntry* zeile : *beleg.GetSummenDaten())
        if (const auto* mwst = zeile->GetMwstSummenEntry(); mwst && !beleg.IsAbschlagsZahlung()) {
          netto[{mwst->GetIdMwstKey(), mwst->IsUsedForDoppel(), mwst->IsUsedFor$13()}] +=
              mwst->GetAusgangsBetrag(ansicht) * vorzeichen;
          // With two VAT lines each in the order, a partial and a final invoice, this makes 6
          // times 0.005, or 0.03. Without partial invoices it stays zero, and the sums below must
          // match exactly.
          if (teilRechnungen > 0) rundung += Betrag(0.005);
        }
    };
    zaehle(*auftrag, 1);
    for (const auto& beleg : kette) zaehle(*beleg, -1);
    for (const auto& [key, rest] : netto) EXPECT_EQ(rest, Y_Currency());
    // Runde sets the sum in the company's view, so there a rounded order must come out exactly
    // even with partial invoices.
    EXPECT_LE(offen.Abs(), rund && ansicht.IsMandantActive() ? Y_Currency() : rundung);
    for (const Y_SummeJeMwstEntry& rest : gefordert) {
      EXPECT_EQ(rest.NettoSumme, Y_Currency());
      EXPECT_LE(rest.GetMwstSumme().Abs(), rundung);
    }
  }

  Y_Currency zwischenkonto;
  for (const auto& beleg : kette) {
    const Y_Currency netto = Buchpruefung::Zwischenkonto(Buchpruefung::Fibu(*beleg)).netto;
    zwischenkonto += beleg->IsAbschlagsZahlung() ? netto : -netto;
  }
  EXPECT_EQ(zwischenkonto, Y_Currency());

  auto& gutschrift = Folge<Y_Gutschrift>(schluss, Bis(2) ? &schluss : nullptr);
  ASSERT_TRUE(gutschrift.UebernehmeZuAbschlagAusVorgBeleg(&schluss));
  // The credit note returns the sum of the whole order, not the smaller one that the final invoice
  // still asked for.
  for (const Y_LumoAnsicht ansicht : {Mandant, Gp})
    EXPECT_EQ(gutschrift.GetBelegSumme(ansicht), auftrag->GetBelegSumme(ansicht));
  EXPECT_EQ(GetMeldungen(), "");
}

// Positions, discounts, the kind and the rate of VAT, and the rate of exchange: an invoice that is out keeps its
// amounts, and the next one deducts them to the cent.
TEST_P(AbrechnungWalk, AnOrderThatChangesIsPaidOnce) {
  Erfasse(*auftrag);
  while (!IsAbgerechnet()) {
    StelleNaechste();
    PruefeAnsichten();
    // Taken after StelleNaechste, which may withdraw a link, and before the order changes. After a
    // final invoice the order stays as it is.
    const auto vorher = Gefordert();
    if (!IsAbgerechnet()) AendereAuftrag();
    for (const auto& beleg : kette) Verlange(beleg->AktualisiereAlles(), "adding up");
    EXPECT_EQ(Gefordert(), vorher);
  }
  for (const Y_LumoAnsicht ansicht : {Mandant, Gp}) {
    // Adds up what the invoices are worth and takes off what all links ask for. A charge after VAT
    // is not in the gross sum, so it is added from the last link, once for the whole chain.
    Y_Currency offen;
    for (const auto& beleg : kette) {
      if (!beleg->IsAbschlagsZahlung()) offen += beleg->GetBelegBruttoSumme(ansicht);
      offen -= beleg->GetBelegSumme(ansicht);
    }
    for (const ISumTabEntry* zeile : *kette.back()->GetSummenDaten())
      if (zeile->IsZuAbschlagNachMwstEntry()) offen += zeile->GetZuschlagBetrag(ansicht);
    EXPECT_EQ(offen, Y_Currency());
  }
  std::erase_if(errors.messages, [](const Y_ErrorLogEntry& meldung) {  // of a discount or a rate that came too late
    const Y_LStringW& key = meldung.Message.ErrorItemListe().front().GetKey();
    return key == L"ERF_HINT_ANDERE_ZUABSCHLAEGE" || key == L"ERF_HINT_ANDERER_KURS" || key == L"ERF_HINT_ANDERE_MWST";
  });
  EXPECT_EQ(GetMeldungen(), "");
}

// In plain invoices, whose writer removes the freight that an earlier one has charged. Some come back in parts, too,
// also with a discount of their own. Before that, a quote is ordered in parts, and a main order called off by
// purchasers.
TEST_P(AbrechnungWalk, ARoundedSumIsBilledAndRefundedInPartsToTheCent) {
  steuer = 1 + Bis(3);
  const bool alsAngebot = auftrag->IsAuftrag() && Bis(2);
  const Ref<IBeleg> verkauft = alsAngebot ? Merke(Neu(L"Y_Angebot")) : auftrag;
  Erfasse(*verkauft);
  // Of the fixed amounts the freight is enough: an invoice taxes a discount at the rates of its goods.
  const auto isAnderer = [](const ISumTabEntry& zeile) { return YIsFestbetrag(zeile) && !zeile.IsLieferartEntry(); };
  Verlange(verkauft->GetSummenDaten()->EntferneAlle(isAnderer) && Runde(*verkauft), "rounding");
  // Splits a document into one to three of the next kind, whose gross sums must make up its own to
  // the cent. The last part takes what is left, also what an earlier one has handed back.
  const auto teile = [&](const Ref<IBeleg>& ganzer, const Y_LStringW& art, Stuecke offene) {
    std::vector<Ref<IBeleg>> belege;
    for (int weitere = Bis(3); weitere >= 0; --weitere) {
      // The hint about the freight that is looked for below must come from this part, not from one
      // before it.
      errors.Clear();
      IBeleg& teil = MitSteuer(Neu(art));
      for (IPositionEntry* position : *ganzer->GetPositionsDaten()) {
        const int alle = (position->*offene)().Anzahl(), stueck = weitere > 0 ? Bis(alle + 1) : alle;
        if (stueck > 0) Nimm(teil, *position, stueck, offene);
      }
      Verlange(teil.UebernehmeZuAbschlagAusVorgBeleg(&*ganzer), "totals");
      if (errors.Has(L"ERF_HINT_FESTBETRAG_NOCH_EINMAL"))
        Verlange(teil.GetSummenDaten()->EntferneAlle(&ISumTabEntry::IsLieferartEntry) && teil.AktualisiereAlles(),
                 "removing the freight");
      if (weitere > 0 && Bis(5) == 0) GibAllesZurueck(teil, *ganzer);  // all but the freight
      belege.push_back(Merke(teil));
      if (Bis(2)) SpeichereUndLade();
    }
    Y_Currency summe;
    for (const auto& beleg : belege) {
      summe += beleg->GetBelegBruttoSumme(Mandant);
      for (const ISumTabEntry* zeile : *beleg->GetSummenDaten())
        if (const Y_MwstSummenEntry* const mwst = zeile->GetMwstSummenEntry()) {
          // A part may carry cents that the others rounded away, so its VAT may be off by up to 1.
          // The gross sum below has no such margin.
          EXPECT_NEAR(mwst->GetZuschlagBetrag(Mandant).ToDouble(),
                      mwst->GetAusgangsBetrag(Mandant).ToDouble() * mwst->GetZuschlagPrz().GetValue() / 100, 1);
        }
    }
    EXPECT_EQ(summe, ganzer->GetBelegBruttoSumme(Mandant)) << art.ToUtf8();
    return belege;
  };
  std::vector<Ref<IBeleg>> auftraege = {auftrag};
  if (alsAngebot) auftraege = teile(verkauft, L"Y_Auftrag", &IPositionEntry::GetUebergebbareStk);
  if (auftrag->IsHauptAuftrag()) {
    Verlange(vorgang->SetAbrechnungsArt(Y_AtVorgangAbrechnungsArt::Erwerber()), "purchasers");
    auftraege = teile(auftrag, L"Y_Auftrag", &IPositionEntry::GetAnAuftragAusHAUebergebbareStk);
  }
  for (const auto& einer : auftraege)
    for (const auto& rechnung : teile(einer, L"Y_Rechnung", &IPositionEntry::GetUebergebbareStk)) {
      if (Bis(2)) continue;
      // Seed 7 gives a discount of 2.33. It comes after the invoices were compared with their
      // order, so the credit notes have to match the changed sum.
      if (GetParam() % 2)
        AddZeile<Y_ZuAbschlagEntry>(
            *rechnung, [](auto& rabatt) { return rabatt.SetZuschlagBetragTo(Mandant, Betrag(GetParam() / -3.0)); });
      teile(rechnung, L"Y_Gutschrift", &IPositionEntry::GetGutschreibbareStk);
    }
}
// Seeds 1 to 80, as the end is not included. The variants go by the remainders for 2, 3 and 4, so
// twelve seeds in a row meet each combination of them.
INSTANTIATE_TEST_SUITE_P(Seeds, AbrechnungWalk, testing::Range(1u, 81u));
}  // namespace
