// Down payments, partial invoices and the final invoice of one order.
#include "../../../examples/host/Belegkette.h"
#include "Belege.h"
#include "lumo/deductions/YAbzTab.h"
#include "lumo/deductions/YAbzTabEntryFactory.h"
#include "lumo/deductions/YNeueAbzTeilSummenEntry.h"
#include "lumo/documents/YAbschlagsZahlung.h"
#include "lumo/documents/YAuftrag.h"
#include "lumo/documents/YSchlussRechnung.h"
#include "lumo/documents/YTeilRechnung.h"
#include "lumo/managers/YBelegManager.h"
#include "platform/screen/IRTFStream.h"
#include "platform/trade/IMandant.h"
#include "support/Buchpruefung.h"

namespace {
// Checks what is still to be paid when the documents of one order follow each other, as each later
// one takes over the pieces and sums of the one before and deducts what that one has billed. The
// fixture's order of ten pieces at 100.00 comes to 1190.00 with 19 % VAT, and most expected
// amounts are parts of that. Taking over positions and deducting sums are separate calls: after
// the first alone, the earlier amount is charged a second time. Belegkette::SetzeFort stands for
// the whole step where a test doesn't care about its parts. The list geaendert, shared by the
// tests' calls, collects the documents that a step has changed.
class AbrechnungsKette : public Belege {
 protected:
  // The order is a member with an initializer, so it exists before this body runs, although it is
  // declared further down.
  AbrechnungsKette() { AddPosition(auftrag, 10, 100); }
  // Makes a down payment on the order that bills one row at 19 %: Abschlag(100) asks for 119.00.
  // The row is built outside the table and then handed over to it, so it must be filled before
  // AppendEntry, after which zeile is empty. AktualisiereAlles follows, because the tests read the
  // document's sum straight afterwards.
  Y_AbschlagsZahlung& Abschlag(double netto) {
    auto& abschlag = Neu<Y_AbschlagsZahlung>(&auftrag);
    Y_AbzTab* abzTab = abschlag.GetAbschlagsZahlungsDaten();
    auto zeile = Y_AbzTabEntryFactory::CreateNeueAbzTeilSummenEntry(abzTab);
    zeile->SetMwstId(Stammdaten::Mwst19);
    zeile->SetMwstPrz(Y_Prozent(19));
    zeile->SetNettoBetrag(Betrag(netto), Betrag(netto));
    zeile->SetBruttoBetrag(Betrag(netto * 1.19), Betrag(netto * 1.19));
    Verlange(abzTab->AppendEntry(std::move(zeile)) && abschlag.AktualisiereAlles(), "down payment");
    return abschlag;
  }
  // Gross sum of the order as the down payment's own table shows it, not as the order itself gives
  // it. The row that is found is used unchecked, so the table must have one.
  static Y_Currency AuftragsSumme(const Y_AbschlagsZahlung& abschlag) {
    Y_ListPos pos;
    return abschlag.GetAbschlagsZahlungsDaten()->FindAftSummeEntry(pos)->GetBruttoBetrag(Mandant);
  }
  Y_Auftrag& auftrag = Neu<Y_Auftrag>();
};

TEST_F(AbrechnungsKette, DownPaymentFollowsTheSumsOfItsOrder) {
  Speichere();
  auto& abschlag = Abschlag(100);
  // No predecessor was named: the first down payment follows the order itself.
  EXPECT_EQ(abschlag.GetVorgaengerBeleg(), &auftrag);
  EXPECT_EQ(abschlag.GetBelegSumme(Mandant), Betrag(119));
  EXPECT_EQ(AuftragsSumme(abschlag), Betrag(1190));
  // One piece at 7 % adds 107.00, and 1190 + 107 = 1297. The second VAT rate also counts in the
  // number of rows checked below.
  AddPosition(auftrag, 1, 100, Stammdaten::Mwst7);
  EXPECT_EQ(AuftragsSumme(abschlag), Betrag(1297));  // before it is saved, too
  Speichere();
  EXPECT_EQ(AuftragsSumme(abschlag), Betrag(1297));
  EXPECT_EQ(abschlag.GetAbschlagsZahlungsDaten()->Anzahl(), 7);
  // This down payment bills an amount and was never put into position mode, so it has to refuse
  // the order's positions, copied or taken over.
  EXPECT_TRUE(Verweigert(abschlag.KopiereAllePositionenAusVorgBeleg(&auftrag, {})));
  EXPECT_TRUE(Verweigert(abschlag.UebernehmeAllePositionenAusVorgBeleg(&auftrag, geaendert, {})));

  auto& anderer = Neu<Y_Auftrag>();
  AddPosition(anderer, 5, 100);
  // Pointing the down payment to another order must replace the sums of the first: 5 pieces at
  // 119.00 are 595.00.
  abschlag.SetReferenzBelegId(anderer.GetKid());
  EXPECT_EQ(AuftragsSumme(abschlag), Betrag(595));
  // Who goes through its rows may ask for the table again, also when the order has changed meanwhile.
  const Y_ID zeile = abschlag.GetAbschlagsZahlungsDaten()->pElement(0)->GetKid();
  // A sixth piece makes it 714.00. The first row must keep its id, which shows that the table is
  // brought up to date without giving its rows new identities under someone who is walking through
  // them.
  AddPosition(anderer, 1, 100);
  EXPECT_EQ(AuftragsSumme(abschlag), Betrag(714));
  EXPECT_EQ(abschlag.GetAbschlagsZahlungsDaten()->pElement(0)->GetKid(), zeile);
}

TEST_F(AbrechnungsKette, FinalInvoiceDeductsEachDownPaymentOnce) {
  auto& erster = Abschlag(100);
  auto& zweiter = Abschlag(200);
  // Taking over brings the 119.00 of the first into the second, which would then ask for 357.00.
  // The next call deducts them again and leaves the second's own 238.00.
  ASSERT_TRUE(zweiter.UebernehmeAllePositionenAusVorgBeleg(&erster, geaendert, {}));
  ASSERT_TRUE(zweiter.UebernehmeAbschlagsZahlungsSummenAusVorgBeleg(&erster));
  EXPECT_EQ(zweiter.GetBelegSumme(Mandant), Betrag(238));
  EXPECT_EQ(Nachfolger(erster), Ids({&zweiter}));

  auto& schluss = Folge<Y_SchlussRechnung>(auftrag, &auftrag);
  Y_Kid_Array kette;
  ASSERT_TRUE(schluss.GetVorgaengerAbschlagsZahlungsIds(kette));
  // The chain is listed backwards from the final invoice, the nearest down payment first.
  EXPECT_EQ(kette, (Y_Kid_Array{zweiter.GetKid(), erster.GetKid()}));
  ASSERT_TRUE(schluss.UebernehmeZuAbschlagAusVorgBeleg(&zweiter));
  // The second round repeats the deduction from the same predecessor. It has to replace the first
  // one and not add to it, so both rounds end at 1190 - 119 - 238 = 833.
  for (int versuch = 0; versuch < 2; ++versuch) {
    ASSERT_TRUE(schluss.UebernehmeAbschlagZahlungsSummenAusVorgBeleg(&zweiter));
    EXPECT_EQ(schluss.GetBelegSumme(Mandant), Betrag(1190 - 119 - 238));
  }

  // Being taken over settles the down payment, and giving the positions back must open it again.
  ASSERT_TRUE(zweiter.SetStateAfterUebernahme());
  EXPECT_TRUE(zweiter.IsInAktiv());
  ASSERT_TRUE(schluss.ReUebergebeAllePositionenAnVorgBeleg(&zweiter, geaendert));
  EXPECT_TRUE(zweiter.IsAktiv());
}

TEST_F(AbrechnungsKette, TheHostLearnsThatTheOneBeforeIsSettled) {
  auto &erster = Abschlag(100), &zweiter = Abschlag(200);
  // No predecessor is passed: SetzeFort finds the first down payment by itself, settles it and
  // enters it in geaendert, from which a host can tell what else it has to save.
  ASSERT_TRUE(Belegkette::SetzeFort(zweiter, geaendert));
  EXPECT_TRUE(erster.IsInAktiv());
  EXPECT_TRUE(geaendert.pFindKey(erster.GetKid()));
  auto& schluss = Neu<Y_SchlussRechnung>(&auftrag);
  ASSERT_TRUE(Belegkette::SetzeFort(schluss, geaendert));
  EXPECT_TRUE(geaendert.pFindKey(zweiter.GetKid()));
}

TEST_F(AbrechnungsKette, ACustomerWhoHasMovedReadsInHisLanguageWhatIsDeducted) {
  auto &erster = Abschlag(100), &zweiter = Abschlag(200);
  // Both halves of continuing a down payment. The sums are deducted only if the positions could be
  // taken over.
  const auto setzeFort = [&](Y_AbschlagsZahlung& naechster, Y_AbschlagsZahlung& voriger) {
    return naechster.UebernehmeAllePositionenAusVorgBeleg(&voriger, geaendert, {}) &&
           naechster.UebernehmeAbschlagsZahlungsSummenAusVorgBeleg(&voriger);
  };
  ASSERT_TRUE(setzeFort(zweiter, erster));
  // The partner changes between the second and the third down payment. The third is made for the
  // new data from the start, while the second has rows from before and needs the AktualisiereAlles
  // below to get its texts in the new language.
  ASSERT_TRUE(vorgang->SetGpData(CreatePartnerDaten(Kunde, L"K-100", Ausland), NoError()));
  auto& dritter = Abschlag(300);
  ASSERT_TRUE(setzeFort(dritter, zweiter));
  ASSERT_TRUE(zweiter.AktualisiereAlles());  // of which he wants a copy that he can read

  Y_SumTab& summen = *dritter.GetSummenDaten();
  // Collects the beginnings of the texts for earlier down payments, first from the deduction table
  // and then from the sum table. "Down payment" has exactly 12 characters, so the cut drops the
  // number and date behind it.
  const auto englisch = [&](const Y_AbschlagsZahlung& abschlag) {
    std::vector<Y_LStringW> texte;
    const auto lies = [&](const auto& zeile) {
      IRTFStream text;
      zeile.GetLangText(text, Gp);
      const Y_LStringW ganzer = text.GetText(L"|");  // with the number and the date
      texte.emplace_back(std::wstring_view(ganzer).substr(0, 12));
    };
    for (const IAbzTabEntry* zeile : *abschlag.GetAbschlagsZahlungsDaten())
      if (zeile->IsVorgAbzTeilSummenEntry()) lies(*zeile);
    for (const ISumTabEntry* zeile : *abschlag.GetSummenDaten())
      if (zeile->IsAbschlagZahlungsEntry()) lies(*zeile);
    return texte;
  };
  // The third deducts two earlier ones and shows each in both tables, which makes four texts. The
  // second deducts one and has two.
  const std::vector<Y_LStringW> alle(4, L"Down payment");
  EXPECT_EQ(englisch(zweiter), std::vector<Y_LStringW>(2, L"Down payment"));
  EXPECT_EQ(englisch(dritter), alle);

  // What the company can say in German only is told once, and takes no English words away.
  IMandant mandant = *YGetMandantenServer().GetMandant();
  Y_MultiLanguageRTFText nurDeutsch;
  IRTFStream marke;
  // The text is a merge field without any words, and it is stored for "de" alone, so that English
  // has nothing to take from it.
  ASSERT_TRUE(marke.SetRTFString(
      NoError(), L"{\\rtf1 {\\field{\\*\\fldinst MERGEFIELD BELEG_ZAHLUNGSEINGANGSDATUM\\\\DATUM}{\\fldrslt}}}"));
  nurDeutsch.SetText(L"de", marke, NoError());
  mandant.SetTextAbschlagsZahlung(nurDeutsch);
  ASSERT_TRUE(YGetMandantenServer().Save(mandant, NoError()));
  ASSERT_TRUE(Y_BelegManager::VerrechneZahlungsEingaenge(&summen, {}, true));
  EXPECT_TRUE(Gemeldet(L"ERF_ERR_DRUTXT_SUMABZENTRY"));
  // Marks the rows' texts as out of date, so that reading them has to build them anew from the
  // company's text. The words must survive this, and also the further reading after the message.
  for (ISumTabEntry* zeile : summen) zeile->SetDirty(ISumTabEntry::CauseTextMarken);
  EXPECT_EQ(englisch(dritter), alle);
  EXPECT_TRUE(Gemeldet(L"YAPPFW_ERR_LANGUAGE_MISSING"));
  EXPECT_EQ(englisch(dritter), alle);
}

TEST_F(AbrechnungsKette, DeductionWithoutAPlaceFails) {
  auto& abschlag = Abschlag(100);
  auto& schluss = Neu<Y_SchlussRechnung>(&auftrag);
  // Without rows in the sum table there is nowhere to put a deduction. Both kinds must then fail
  // and leave the table empty, rather than report success for an amount that isn't deducted.
  schluss.GetSummenDaten()->RemoveAll();
  EXPECT_FALSE(schluss.UebernehmeAbschlagZahlungsSummenAusVorgBeleg(&abschlag));
  EXPECT_FALSE(schluss.UebernehmeTeilRechnungsSummeAusVorgBeleg(&abschlag));
  EXPECT_EQ(schluss.GetSummenDaten()->Anzahl(), 0);
  errors.Clear();
}

TEST_F(AbrechnungsKette, SumsGoBackToTheEarlierDownPayment) {
  auto& erster = Abschlag(100);
  auto& zweiter = Abschlag(200);
  // Counted before the takeover, so that the comparison after the return shows that the rows taken
  // from the first have gone again.
  const int zeilen = zweiter.GetAbschlagsZahlungsDaten()->Anzahl();
  ASSERT_TRUE(zweiter.UebernehmeAllePositionenAusVorgBeleg(&erster, geaendert, {}));
  EXPECT_TRUE(erster.IsInAktiv());
  ASSERT_TRUE(zweiter.ReUebergebeAllePositionenAnVorgBeleg(&erster, geaendert));
  EXPECT_TRUE(erster.IsAktiv());
  EXPECT_EQ(zweiter.GetAbschlagsZahlungsDaten()->Anzahl(), zeilen);
  // An offer that this down payment took nothing from can't get anything back.
  EXPECT_FALSE(zweiter.ReUebergebeAllePositionenAnVorgBeleg(&Neu(L"Y_Angebot"), geaendert));
  EXPECT_TRUE(Gemeldet(L"ERR_LUMO_POSITIONSRUECKUEBERGABE_ABSCHLAG"));
}

TEST_F(AbrechnungsKette, FinalInvoiceDeductsThePartialInvoiceWithItsVat) {
  auto& teil = Neu<Y_TeilRechnung>(&auftrag);
  // A partial invoice has to be told which pieces it bills, so taking the whole order at once is
  // refused.
  EXPECT_FALSE(teil.UebernehmeAllePositionenAusVorgBeleg(&auftrag, geaendert, {}));
  EXPECT_TRUE(errors.Has(L"ERR_LUMO_NUR_EINZELNE_POSITIONEN"));
  errors.Clear();
  // Four of ten pieces: 400.00 and 76.00 VAT, 476.00 in all.
  ASSERT_TRUE(Uebernehme(teil, auftrag, 4));
  // The final invoice takes the partial invoice's four pieces and then the order's other six,
  // which makes 1190.00. Deducting the 476.00 leaves 714.00, the price of the six.
  auto& schluss = Folge<Y_SchlussRechnung>(teil, &auftrag);
  ASSERT_TRUE(Uebernehme(schluss, auftrag, 6));
  ASSERT_TRUE(schluss.UebernehmeZuAbschlagAusVorgBeleg(&teil));
  ASSERT_TRUE(schluss.UebernehmeTeilRechnungsSummeAusVorgBeleg(&teil));
  EXPECT_EQ(schluss.GetBelegSumme(Mandant), Betrag(714));
  ASSERT_TRUE(schluss.UebernehmeTeilRechnungsSummeAusVorgBeleg(&teil));  // asked twice, it deducts once
  EXPECT_EQ(schluss.GetBelegSumme(Mandant), Betrag(714));
  const Y_TeilRechnungsEntry* abzug = schluss.GetSummenDaten()->FindFirstTeilRechnungsEntry();
  ASSERT_TRUE(abzug);
  EXPECT_EQ(abzug->GetRechnungsBetragMwst(Mandant), Betrag(76));
  EXPECT_EQ(abzug->GetRechnungsBetragBrutto(Mandant), Betrag(476));
  EXPECT_EQ(abzug->GetMwstPrz().GetValue(), 19);

  // Pieces go back to the document they were taken from: the order gets its six, and the four from
  // the partial invoice go back there and open it again.
  ASSERT_TRUE(schluss.ReUebergebeAllePositionenAnVorgBeleg(&auftrag, geaendert));
  EXPECT_EQ(auftrag.GetUebergebbarePosStkZahl(), 6);
  ASSERT_TRUE(schluss.ReUebergebeAllePositionenAnVorgBeleg(&teil, geaendert));
  EXPECT_TRUE(teil.IsAktiv());
}

// The next one had deducted 300.00 of it by then.
TEST_F(AbrechnungsKette, FinalInvoiceDeductsWhatAnEarlierOneAsksForByNow) {
  // What happens to the first invoice after the second has already deducted it. The cases with
  // another VAT rate and without VAT take a fourth piece too, since they share the last branch
  // below.
  enum { TeilMitEinemMehr, TeilOhneAlle, TeilMitRabatt, TeilMitAndererMwst, TeilOhneMwst, AbschlagMitEinemMehr };
  for (const auto fall :
       {TeilMitEinemMehr, TeilOhneAlle, TeilMitRabatt, TeilMitAndererMwst, TeilOhneMwst, AbschlagMitEinemMehr}) {
    // Each case gets an order of its own, so that no pieces or predecessors are left over from the
    // case before.
    auto& eigener = Neu<Y_Auftrag>();
    AddPosition(eigener, 10, 100);
    // A lambda that returns a value can't use ASSERT_TRUE, which returns nothing on failure, so
    // Verlange does the checking here.
    const auto setzeFort = [&](auto& glied) -> IBeleg& {
      Verlange(Belegkette::SetzeFort(glied, geaendert), "continuing the chain");
      return glied;
    };
    // Adds the next link, a partial invoice or, in the last case, a down payment. The latter is
    // put into position mode before it is continued, as it is to take single pieces from the
    // order.
    const auto naechstes = [&]() -> IBeleg& {
      if (fall != AbschlagMitEinemMehr) return setzeFort(Neu<Y_TeilRechnung>(&eigener));
      auto& abschlag = Neu<Y_AbschlagsZahlung>(&eigener);
      abschlag.SetPosMode(true);
      return setzeFort(abschlag);
    };
    IBeleg& erstes = naechstes();
    ASSERT_TRUE(Uebernehme(erstes, eigener, 3));
    IBeleg& zweites = naechstes();
    // The pieces have to go back in reverse order: the second invoice holds those of the first and
    // must return them before the first can return them to the order.
    if (fall == TeilOhneAlle)
      ASSERT_TRUE(zweites.ReUebergebeAllePositionenAnVorgBeleg(&erstes, geaendert) &&
                  erstes.ReUebergebeAllePositionenAnVorgBeleg(&eigener, geaendert));
    else if (fall == TeilMitRabatt) AddKundenRabatt(erstes);
    else ASSERT_TRUE(Uebernehme(erstes, eigener, 1));
    if (fall == TeilMitAndererMwst) Position(erstes).SetMwst(Stammdaten::Mwst7);
    if (fall == TeilOhneMwst) {
      ASSERT_TRUE(erstes.ChangeMwstBerechnungTo(Y_AtMWSTBerechnungsArt::OhneBerechnung(), nullptr));
    }
    ASSERT_TRUE(erstes.AktualisiereAlles());
    ASSERT_TRUE(Uebernehme(zweites, eigener, 2));
    auto& schluss = Neu<Y_SchlussRechnung>(&eigener);
    setzeFort(schluss);
    ASSERT_TRUE(schluss.UebernehmeAllePositionenAusVorgBeleg(&eigener, geaendert, {}));
    // The cast gives the three pointers one common type, without which the braced list wouldn't
    // compile.
    for (IBeleg* beleg : {&erstes, &zweites, static_cast<IBeleg*>(&schluss)}) Buchpruefung::Pruefe(*beleg);
    // The first round compares the sums as they stand, the second after the order's conditions
    // have been taken over once more, which mustn't change the total.
    for (IBeleg* const bedingungen : {static_cast<IBeleg*>(&eigener), &zweites}) {  // taken over again
      // However the first invoice was changed, the three together must ask for the order's ten
      // pieces, 1190.00. Only where it charges no VAT on its four pieces is their 76.00 missing,
      // which leaves 1114.00.
      EXPECT_EQ(erstes.GetBelegSumme(Mandant) + zweites.GetBelegSumme(Mandant) + schluss.GetBelegSumme(Mandant),
                Betrag(fall == TeilOhneMwst ? 1190 - 76 : 1190))
          << fall;
      ASSERT_TRUE(schluss.UebernehmeZuAbschlagAusVorgBeleg(bedingungen));
    }
    // Reads as "if this is the case, the hint must be there". For the other cases the message
    // isn't even looked up.
    EXPECT_TRUE(fall != TeilMitRabatt || Gemeldet(L"ERF_HINT_ANDERE_ZUABSCHLAEGE")) << "15.00 are charged again";
    EXPECT_TRUE(fall != TeilOhneMwst || Gemeldet(L"ERF_HINT_ANDERE_MWST"));
  }
}

TEST_F(AbrechnungsKette, DeductedPartialInvoiceKeepsBothOfItsTaxes) {
  auto& teil = Neu<Y_TeilRechnung>(&auftrag);
  // Both taxes are charged on the same 400.00: 19 % gives 76.00 and 7 % gives 28.00, together
  // 504.00.
  Y_MwstSettings doppelt = teil.GetMwstSettings();
  doppelt.SetDoppelBerechnung(true);
  ASSERT_TRUE(Uebernehme(teil, auftrag, 4));
  Position(teil).SetMwst2(Stammdaten::Mwst7);
  ASSERT_TRUE(teil.ChangeMwstSettingsTo(doppelt, nullptr));
  ASSERT_EQ(teil.GetBelegSumme(Mandant), Betrag(400 + 76 + 28));

  auto& schluss = Neu<Y_SchlussRechnung>(&auftrag);
  // The final invoice must calculate with two taxes as well before it takes the positions over. It
  // then charges 504.00 and deducts 504.00, so a lost second tax would show up as a remainder of
  // 28.00.
  ASSERT_TRUE(schluss.ChangeMwstSettingsTo(doppelt, nullptr));
  ASSERT_TRUE(schluss.UebernehmeAllePositionenAusVorgBeleg(&teil, geaendert, {}));
  ASSERT_TRUE(schluss.UebernehmeTeilRechnungsSummeAusVorgBeleg(&teil));
  const Y_TeilRechnungsEntry* abzug = schluss.GetSummenDaten()->FindFirstTeilRechnungsEntry();
  ASSERT_TRUE(abzug);
  EXPECT_EQ(abzug->GetRechnungsBetragMwst(Mandant), Betrag(76 + 28));
  EXPECT_EQ(schluss.GetBelegSumme(Mandant), Betrag(0));
}

TEST_F(AbrechnungsKette, ItemFindsItsPredecessorAmongDocumentsOfOneNumber) {
  // Gives a partial invoice of another order the number of this order, so that the number alone no
  // longer tells which document the item means.
  Neu<Y_TeilRechnung>(&Neu<Y_Auftrag>()).SetBelegNummer(auftrag.GetBelegNummer());
  const Y_ExchangeItemClass item = Item(Neu<Y_SchlussRechnung>(&auftrag));
  Y_SchlussRechnung gelesen(vorgang);
  ASSERT_TRUE(gelesen.FromExchangeItem(&item));
  EXPECT_EQ(gelesen.GetVorgaengerBeleg(), &auftrag);
}

TEST_F(AbrechnungsKette, ItemKeepsTheRateOfAVatKeyThatIsNamedLikeAnotherOrDeletedSince) {
  AddPosition(auftrag, 1, 100, Stammdaten::Mwst7);
  auto& abschlag = Neu<Y_AbschlagsZahlung>(&auftrag);
  ASSERT_TRUE(Belegkette::Fordere(abschlag, Stammdaten::Mwst7, {Betrag(50), Betrag(50)}));
  auto& keys = YGetMWSTKeySystemServer();
  auto gleicher = *keys.GetEntry(Stammdaten::Mwst7);
  // Now two keys share one short name, and 7 % can't be found by it alone. In the second round the
  // key is gone altogether. Both times the item must bring back 50.00 with 7 %, 53.50, and not 19
  // %.
  gleicher.SetKurzBez(keys.GetEntry(Stammdaten::Mwst19)->GetKurzBez());
  ASSERT_TRUE(keys.Save(gleicher, NoError()));
  for (const bool geloescht : {false, true}) {
    ASSERT_TRUE(!geloescht || keys.Delete(Stammdaten::Mwst7, NoError()));
    const Y_ExchangeItemClass item = Item(abschlag);
    Y_AbschlagsZahlung gelesen(vorgang);
    ASSERT_TRUE(gelesen.FromExchangeItem(&item) && gelesen.AktualisiereAlles()) << GetMeldungen();
    EXPECT_EQ(gelesen.GetBelegSumme(Mandant), Betrag(53.5));
  }
}

TEST_F(AbrechnungsKette, OldDownPaymentGetsTheDeductionsThatOnlyItsTableHad) {
  auto& erster = Abschlag(100);
  auto& zweiter = Abschlag(200);
  ASSERT_TRUE(zweiter.UebernehmeAllePositionenAusVorgBeleg(&erster, geaendert, {}));
  // 238 + 119: the positions were taken over but the sums not yet deducted, which is the state
  // that the old record has to start from.
  ASSERT_EQ(zweiter.GetBelegSumme(Mandant), Betrag(357));

  const Y_AbzTab& abzTab = *zweiter.GetAbschlagsZahlungsDaten();
  // Length of the end of today's record, which is cut off and replaced by an older one. It must
  // match exactly what the class stores there, or the loader reads from the wrong byte.
  const int heute = 3 + 2 * X_Id(Kunde).ArchiveSize() + Y_Kid_Array().ArchiveSize() + abzTab.ArchiveSize();
  // The older end is written by hand in the order in which it is read back: the ids of order and
  // predecessor, an empty list, a flag and the table.
  Y_Archive ende;
  ende.StoreUByte(2);
  auftrag.GetKid().StoreToArchive(ende);
  erster.GetKid().StoreToArchive(ende);
  Y_Kid_Array().StoreToArchive(ende);
  ende.StoreBool(true);
  abzTab.StoreToArchive(ende);
  const std::string bytes = Bytes(zweiter);
  const auto alter = Lade(zweiter.ClassName(), bytes.substr(0, bytes.size() - std::size_t(heute)) + Bytes(ende));
  EXPECT_EQ(alter->GetVorgaengerBeleg(), &erster);
  // The 119.00 of the first are deducted on loading although only the table knew of them: 357 -
  // 119 = 238.
  EXPECT_EQ(alter->GetBelegSumme(Mandant), Betrag(238));
}

TEST_F(AbrechnungsKette, ChainIsFollowedToItsStartButNotInACircle) {
  std::vector<Y_TeilRechnung*> teile;
  for (int i = 0; i < 3; ++i) teile.push_back(&Neu<Y_TeilRechnung>(&auftrag));
  const auto& schluss = Neu<Y_SchlussRechnung>(&auftrag);
  // Each invoice follows the one made before it. Letting the first follow the third closes the
  // circle, and the walk 2, 1, 0 must end when it comes to 2 again.
  teile[0]->SetVorgaengerBelegId(teile[2]->GetKid());
  Y_Kid_Array kette;
  ASSERT_TRUE(schluss.GetVorgaengerTeilRechnungsIds(kette));
  EXPECT_EQ(kette, (Y_Kid_Array{teile[2]->GetKid(), teile[1]->GetKid(), teile[0]->GetKid()}));
}

TEST_F(AbrechnungsKette, ADownPaymentOfItselfHasNoOrderToAsk) {
  auto& abschlag = Neu<Y_AbschlagsZahlung>(&auftrag);
  abschlag.SetReferenzBelegId(abschlag.GetKid());  // as a damaged record may say
  // Saved and loaded, so that the reference to itself comes from the record. The three questions
  // below are normally passed on to the order and must be refused here, instead of being asked of
  // the same document again and again.
  auto& geladen = SpeichereUndLade(abschlag);
  errors.Clear();
  Y_Kid_Set datengeber;
  Y_String_Set module;
  Y_TechnikFormKeyList keys;
  EXPECT_TRUE(Verweigert(geladen.GetContainedDatengeber(datengeber)));
  EXPECT_TRUE(Verweigert(geladen.GetTechnikPosInfos(module)));
  EXPECT_TRUE(Verweigert(geladen.GetContainedTechnikFormKeys(keys)));
}

TEST_F(AbrechnungsKette, ImportAddsWhatIsBilledAndNoSecondSums) {
  Speichere();
  const Y_ExchangeItemClass item = Item(Abschlag(100));
  auto& abschlag = Neu<Y_AbschlagsZahlung>(&auftrag);
  ASSERT_TRUE(abschlag.ImportierePositionenAusXML(&item, nullptr));
  // The item brings its billed row, but the order's sums are in this table already. Were they
  // added too, there would be more rows and AuftragsSumme could read a second 1190.00.
  EXPECT_EQ(abschlag.GetAbschlagsZahlungsDaten()->Anzahl(), 6);
  EXPECT_EQ(AuftragsSumme(abschlag), Betrag(1190));
  EXPECT_EQ(abschlag.GetBelegSumme(Mandant), Betrag(119));

  auto& anderer = Neu<Y_Auftrag>();
  // At a rate of 2, the 119.00 of the item have to arrive as 238.00 in the partner's currency.
  ASSERT_TRUE(anderer.AktualisiereGpPreise(2, nullptr));
  auto& zumAnderenKurs = Neu<Y_AbschlagsZahlung>(&anderer);
  ASSERT_TRUE(zumAnderenKurs.ImportierePositionenAusXML(&item, nullptr));
  EXPECT_EQ(zumAnderenKurs.GetBelegSumme(Gp), Betrag(238));

  auto &zweiter = Abschlag(300), &dritter = Abschlag(400);
  ASSERT_TRUE(Belegkette::SetzeFort(zweiter, geaendert) && Belegkette::SetzeFort(dritter, geaendert));
  const Y_ExchangeItemClass folgender = Item(zweiter);  // it deducts the one before it, and has been settled
  auto& neuer = Neu<Y_AbschlagsZahlung>(&anderer);
  ASSERT_TRUE(neuer.ImportierePositionenAusXML(&folgender, nullptr));
  // 300.00 with 19 % are 357.00: neither the amount of the one before nor its deduction may change
  // what is imported. The new document is open, although its source has been settled.
  EXPECT_EQ(neuer.GetBelegSumme(Mandant), Betrag(357));
  EXPECT_TRUE(neuer.IsAktiv());
}

// Else it would bill once more what that one has billed.
TEST_F(AbrechnungsKette, ALinkKnowsTheOneBeforeItThoughAnotherDefaultIsMissing) {
  const auto& abschlag = Abschlag(100);
  // Makes one of the services fail that is asked for defaults on insertion, so that InsertBeleg
  // reports a failure.
  services.Set(L"inputsvc", L"erfassungsmodul_liste", [](auto&&...) { return false; });
  auto neu = Y_BelegFactory::CreateSchlussRechnung();
  // neu is empty after the move, so this reference is what the document is looked at through
  // afterwards.
  const IBeleg& schluss = *neu;
  neu->SetReferenzBelegId(auftrag.GetKid());
  EXPECT_TRUE(Verweigert(vorgang->InsertBeleg(std::move(neu), true)));
  EXPECT_EQ(schluss.GetVorgaengerBeleg(), &abschlag);
}
}  // namespace
