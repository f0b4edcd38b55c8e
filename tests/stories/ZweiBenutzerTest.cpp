// Two users bill the same process. Who saves last keeps only invoices that fit what the other one has saved.
#include "Buero.h"
#include "lumo/entries/YTextEntry.h"
#include "lumo/postab/YPosTabEntryFactory.h"
#include "lumo/prices/YPosTabEntryPreis.h"
#include "stories/Abrechnung.h"

namespace {
// Two users are two workspaces on one database, each with its own copy of the same process.
// Helpers such as Neu and GetBeleg work on the member vorgang, so a test acts as the other user by
// pointing it to his copy, and has to point it back. Once one copy is saved, the other has to go
// through ReloadByObject, which takes the newer state and a set of ids whose own changes shall
// stay. It either refuses with an error or succeeds, sometimes with a hint.
class ZweiBenutzer : public Abrechnung {
 protected:
  void LoescheAlles() {  // the last first
    // The ids are copied first, so that the deletions do not change the list while it is being
    // walked.
    std::vector<Y_ID> kids;
    for (const IBeleg* beleg : vorgang->GetBelegIterator()) kids.push_back(beleg->GetKid());
    for (; !kids.empty(); kids.pop_back()) Verlange(vorgang->DeleteBeleg(kids.back()), "deletion");
  }
};

// Without the second one, whose takeover has settled it, nobody would bill its window again.
TEST_F(ZweiBenutzer, WhenAnotherUserWasFasterAPartialInvoiceStaysOnlyWithTheNext) {
  IBeleg& auftrag = Neu<Y_Auftrag>();
  AddPosition(auftrag, 3, 100);
  // The ids stand in a fixed order that the indices below rely on: the order, the first partial
  // invoice, the second.
  std::vector<Y_ID> kids{auftrag.GetKid()};
  for (int fenster = 0; fenster < 2; ++fenster) {
    auto& rechnung = BerechneWeiter<Y_TeilRechnung>(auftrag, 1);
    kids.push_back(rechnung.GetKid());
    // Only the first invoice reaches the database. The second remains a change of this user alone.
    if (fenster == 0) Speichere();
  }
  IWorkSpace seiner(stammdaten.GetDatabase());
  Y_VkVorgang* const dort = seiner.Get(Y_VkVorgang(vorgang->GetKid()));
  // Saving without a change of his own is enough to make the copy of the first user outdated.
  ASSERT_TRUE(dort->Save());
  for (const Y_ID& kid : {kids[0], kids[1]}) ASSERT_TRUE(vorgang->UpdateBeleg(kid, &GetBeleg(kid)));
  EXPECT_FALSE(vorgang->Save());
  // The failed Save may have left messages, and the next check shall see only those of the reload.
  errors.Clear();
  // The first invoice alone is half of a takeover, as the second has settled it. The refusal
  // leaves the own documents usable: the same reload succeeds below once all three ids are in the
  // set.
  EXPECT_FALSE(vorgang->ReloadByObject(dort, Y_Kid_Set(std::array{kids[1]})));
  EXPECT_TRUE(errors.Has(L"ERR_LUMO_UEBERNAHME_HALB_BEHALTEN")) << GetMeldungen();
  EXPECT_TRUE(vorgang->ReloadByObject(dort, Y_Kid_Set(kids)) && vorgang->Save()) << GetMeldungen();

  auto& leere = Neu<Y_TeilRechnung>(&auftrag);  // which has no window of the order yet, and leaves that as it is
  SetzeFort(leere);
  // The other copy has become outdated through the save above, so it has to reload before it can
  // save and get ahead again.
  ASSERT_TRUE(vorgang->UpdateBeleg(kids[2], &GetBeleg(kids[2])) && dort->Reload() && dort->Save());
  EXPECT_FALSE(vorgang->Save());
  // The order and the first invoice may be missing from the set here, because the newest link has
  // taken no window and the one before it is kept.
  EXPECT_TRUE(vorgang->ReloadByObject(dort, Y_Kid_Set(std::array{kids[2], leere.GetKid()})) && vorgang->Save());
}

// The second link was saved empty, and deducts the freight of the first one now. That asks for nothing any more.
TEST_F(ZweiBenutzer, ALinkThatWasSavedBeforeStaysOnlyWhenItDeductsWhatTheOneBeforeItAsksFor) {
  IBeleg& auftrag = NeuerAuftragMitFracht();
  auto& erste = Neu<Y_TeilRechnung>(&auftrag);
  SetzeFort(erste);
  // The second link is saved before SetzeFort has filled it, so the database knows it without any
  // deduction.
  auto& zweite = Neu<Y_TeilRechnung>(&auftrag);
  Speichere();
  IWorkSpace seiner(stammdaten.GetDatabase());
  Y_VkVorgang* const dort = seiner.Get(Y_VkVorgang(vorgang->GetKid()));
  IBeleg* const seine = dort->GetBeleg(erste.GetKid());
  // He strikes the freight from the first link and saves. The copy of the first user still shows
  // it there.
  ASSERT_TRUE(seine->GetSummenDaten()->EntferneAlle(&ISumTabEntry::IsLieferartEntry) && seine->AktualisiereAlles() &&
              dort->UpdateBeleg(erste.GetKid(), seine) && dort->Save());
  // This continues from the old copy of the first link and so deducts a freight that the saved one
  // no longer contains. Calling it before the other user's change is saved would make no
  // difference, as both work on separate copies.
  SetzeFort(zweite);
  ASSERT_TRUE(vorgang->UpdateBeleg(zweite.GetKid(), &zweite));
  EXPECT_FALSE(vorgang->ReloadByObject(dort, Y_Kid_Set(std::array{zweite.GetKid()})));
  EXPECT_TRUE(errors.Has(L"ERR_LUMO_BEZUG_GEAENDERT")) << GetMeldungen();
}

// It was begun and saved without an amount, so the final invoice has nothing to deduct.
TEST_F(ZweiBenutzer, ADownPaymentGetsNoAmountBehindTheFinalInvoiceOfAnotherUser) {
  IBeleg& auftrag = Neu<Y_Auftrag>();
  AddPosition(auftrag, 2, 100);
  Y_AbschlagsZahlung& abschlag = NeuerAbschlag(auftrag);
  Speichere();
  IWorkSpace seiner(stammdaten.GetDatabase());
  // Both pointers are kept, because the member has to lead to the other copy while the final
  // invoice is written and back here for the down payment.
  Y_VkVorgang *const hier = vorgang, *const dort = seiner.Get(Y_VkVorgang(vorgang->GetKid()));
  vorgang = dort;
  BerechneWeiter<Y_SchlussRechnung>(GetBeleg(auftrag.GetKid()), 2);
  ASSERT_TRUE(dort->Save());
  vorgang = hier;
  // The amount is entered only now, after the final invoice was saved without deducting anything.
  // If it stayed, the customer would be asked for it on top of the full price.
  FordereProzent(abschlag, 10);
  ASSERT_TRUE(vorgang->UpdateBeleg(abschlag.GetKid(), &abschlag));
  EXPECT_FALSE(vorgang->ReloadByObject(dort, Y_Kid_Set(std::array{abschlag.GetKid()})));
  EXPECT_TRUE(errors.Has(L"ERR_LUMO_BEZUG_VERWENDET")) << GetMeldungen();
}

// The contract was begun before, and the order is read only after it has taken the window. So may be the invoice.
TEST_F(ZweiBenutzer, AnInvoiceLeavesOutTheWindowThatAnotherUserHasPutIntoAContractMeanwhile) {
  for (const bool istBegonnen : {false, true}) {
    IBeleg &auftrag = Neu<Y_Auftrag>(), &vertrag = Neu(L"Y_Vertrag");
    AddPosition(auftrag, 2, 100);
    // In the first round this id stays empty, and the other user creates his invoice himself
    // further down. In the second it is saved empty before the two copies part.
    const Y_ID begonnene = istBegonnen ? Y_ID(Neu(L"Y_Rechnung").GetKid()) : Y_ID();
    Speichere();
    // The second workspace is asked only at the reload, after the first user has saved, so it
    // supplies the newer state. The first one supplies the process as it was before.
    IWorkSpace seiner(stammdaten.GetDatabase()), neuer(stammdaten.GetDatabase());
    Y_VkVorgang *const hier = vorgang, *const dort = seiner.Get(Y_VkVorgang(vorgang->GetKid()));
    Nimm(vertrag, Pos(auftrag), 1, &IPositionEntry::GetAnVertragUebergebbareStk);
    for (IBeleg* beleg : {&auftrag, &vertrag}) ASSERT_TRUE(vorgang->UpdateBeleg(beleg->GetKid(), beleg));
    ASSERT_TRUE(vorgang->Save());
    vorgang = dort;
    // The order has to be fetched after the save above. Read earlier, it would still offer both
    // windows, and the invoice would take the one in the contract too.
    IBeleg &seinAuftrag = GetBeleg(auftrag.GetKid()),
           &rechnung = istBegonnen ? GetBeleg(begonnene) : Neu(L"Y_Rechnung");
    // Two are asked for, but one is in the contract. The invoice gets the other one and a hint: 1
    // x 100.00 net.
    Nimm(rechnung, Pos(seinAuftrag), 2, &IPositionEntry::GetAnRechnungUebergebbareStk);
    EXPECT_TRUE(errors.Has(L"ERF_HINT_STUECKE_IM_VERTRAG")) << GetMeldungen();
    errors.Clear();
    EXPECT_EQ(rechnung.GetBelegNettoSumme(Mandant), Betrag(100));
    for (IBeleg* beleg : {&seinAuftrag, &rechnung}) ASSERT_TRUE(dort->UpdateBeleg(beleg->GetKid(), beleg));
    // His process is older than the contract although his order is not, so it needs the newer
    // state before it can be saved.
    EXPECT_TRUE(dort->ReloadByObject(neuer.Get(Y_VkVorgang(hier->GetKid())),
                                     Y_Kid_Set(std::array{Y_ID(seinAuftrag.GetKid()), Y_ID(rechnung.GetKid())})) &&
                dort->Save())
        << GetMeldungen();
    vorgang = hier;
    // The next round starts from what the other user has saved last.
    ASSERT_TRUE(vorgang->Reload());
  }
}

// Each was alone with it when he bought the windows, or billed a refund anew: 238.00 would be paid twice.
TEST_F(ZweiBenutzer, WhoHasBoughtOrBilledWhatAnotherUserHasTooHearsItWhenHeFetchesThat) {
  for (const bool gekauft : {true, false}) {
    auto& auftrag = Neu<Y_Auftrag>();
    AddPosition(auftrag, 2, 100);
    auto& rechnung = FolgeMitSummen<Y_Rechnung>(auftrag);
    // The credit note returns all that was billed, so the same goods can be billed a second time.
    const Y_ID kid = auftrag.GetKid(), alte = rechnung.GetKid(), erstattung = Folge(L"Y_Gutschrift", rechnung).GetKid();
    Speichere();
    IWorkSpace seiner(stammdaten.GetDatabase()), neuer(stammdaten.GetDatabase());
    Y_VkVorgang *const hier = vorgang, *const dort = seiner.Get(Y_VkVorgang(vorgang->GetKid()));
    Y_ID neue;
    // The other user goes first and saves. The id left over after the loop is therefore that of
    // the own unsaved document, which the reload shall keep.
    for (Y_VkVorgang* const von : {dort, hier}) {
      vorgang = von;
      IBeleg& beleg = gekauft ? Neu(L"Y_AusgehendeBestellung") : Neu(L"Y_Rechnung");
      if (gekauft) NimmAlles(beleg, GetBeleg(kid));
      else
        ASSERT_TRUE(beleg.KopiereAllePositionenAusVorgBeleg(&GetBeleg(erstattung), {}) &&
                    beleg.UebernehmeZuAbschlagAusVorgBeleg(&GetBeleg(alte)));
      neue = beleg.GetKid();
      if (von == dort) Speichere();
    }
    // Neither copy knows the other document yet, so nobody has been warned so far.
    EXPECT_EQ(GetMeldungen(), "");
    // Buying or billing twice is possible on purpose, so the reload succeeds and only gives a
    // hint.
    EXPECT_TRUE(hier->ReloadByObject(neuer.Get(Y_VkVorgang(hier->GetKid())), Y_Kid_Set(std::array{neue})));
    EXPECT_TRUE(gekauft ? errors.Has(L"ERF_HINT_MEHRFACH_BESTELLT")
                        : errors.Has(L"ERF_HINT_ERSTATTETE_WARE_IN_BEIDEN"));
    // Exactly one message: the doubled goods are not reported again for each document involved.
    EXPECT_EQ(errors.messages.size(), 1u) << gekauft << GetMeldungen();
    errors.Clear();
  }
}

// Both have given 150.00 and VAT back for the same scratch, of 238.00.
TEST_F(ZweiBenutzer, WhoRefundsWhatAnotherUserHasTooHearsItWhenHeFetchesThat) {
  auto& auftrag = Neu<Y_Auftrag>();
  AddPosition(auftrag, 2, 100);
  const Y_ID rechnung = FolgeMitSummen<Y_Rechnung>(auftrag).GetKid();
  Speichere();
  IWorkSpace seiner(stammdaten.GetDatabase()), neuer(stammdaten.GetDatabase());
  Y_VkVorgang *const hier = vorgang, *const dort = seiner.Get(Y_VkVorgang(vorgang->GetKid()));
  Y_ID eigene;
  for (Y_VkVorgang* const von : {dort, hier}) {
    vorgang = von;
    IBeleg& gutschrift = Neu<Y_Gutschrift>(&GetBeleg(rechnung));
    // Each credit note gets a position of its own instead of pieces of the invoice, so only the
    // amounts can show the excess: 150.00 and 19 % are 178.50, twice that is 357.00, more than the
    // 238.00 billed.
    AddPosition(gutschrift, 1, 150);
    // After the second pass this is the credit note of the user who has not saved yet.
    eigene = gutschrift.GetKid();
    if (von == dort) Speichere();
  }
  EXPECT_EQ(GetMeldungen(), "");
  EXPECT_TRUE(hier->ReloadByObject(neuer.Get(Y_VkVorgang(hier->GetKid())), Y_Kid_Set(std::array{eigene})));
  EXPECT_TRUE(errors.Has(L"ERF_HINT_MEHR_ERSTATTET")) << GetMeldungen();
  errors.Clear();
}

// A window came back with 80.00 of freight. He bills the rest of the order, or that window anew, each time with
// freight. She deletes the credit note, or strikes the freight from the order.
TEST_F(ZweiBenutzer, WhoWithdrawsWhatAnotherUserHasBilledMeanwhileHearsItWhenSheFetchesThat) {
  for (const bool geloescht : {true, false}) {
    auto& auftrag = Neu<Y_Auftrag>();
    AddPosition(auftrag, 2, 100);
    AddBetragsZeile<Y_LieferartEntry>(auftrag, 80);
    auto& rechnung = Neu<Y_Rechnung>();
    // Only one of two windows is billed, together with the whole freight. That leaves one for the
    // other user to bill in the first round.
    Nimm(rechnung, Pos(auftrag), 1);
    ASSERT_TRUE(rechnung.UebernehmeZuAbschlagAusVorgBeleg(&auftrag));
    const Y_ID kid = auftrag.GetKid(), alte = rechnung.GetKid(),
               erstattung = FolgeMitSummen<Y_Gutschrift>(rechnung, &rechnung).GetKid();
    Speichere();
    IWorkSpace seiner(stammdaten.GetDatabase()), neuer(stammdaten.GetDatabase());
    Y_VkVorgang* const hier = vorgang;
    vorgang = seiner.Get(Y_VkVorgang(hier->GetKid()));
    IBeleg& neue = Neu<Y_Rechnung>();
    // In the first round he takes the remaining window and the freight from the order. In the
    // second he copies the refunded window from the credit note and takes the freight from the old
    // invoice.
    if (geloescht) {
      NimmAlles(neue, GetBeleg(kid));
    } else {
      ASSERT_TRUE(neue.KopiereAllePositionenAusVorgBeleg(&GetBeleg(erstattung), {}));
    }
    ASSERT_TRUE(neue.UebernehmeZuAbschlagAusVorgBeleg(&GetBeleg(geloescht ? kid : alte)));
    // The order needs an update only if pieces were taken from it. Billing the refund anew leaves
    // it as it is.
    ASSERT_TRUE((!geloescht || vorgang->UpdateBeleg(kid, &GetBeleg(kid))) && vorgang->Save());
    vorgang = hier;
    // A deletion is a change to be kept as well, so the id of the deleted credit note is in the
    // set, with the invoice that gets its pieces back.
    const Y_Kid_Set eigene(geloescht ? std::vector{erstattung, alte} : std::vector{kid});
    Y_ListPos pos;
    // The position of the freight is looked up in both rounds but used only when it is struck. The
    // order is the one of this user's copy.
    ASSERT_TRUE(auftrag.GetSummenDaten()->pFind(&ISumTabEntry::IsLieferartEntry, true, pos));
    // The operators fix the sequence: first the entry is removed, then the sums are computed anew,
    // and only then is the order handed to the process.
    ASSERT_TRUE(geloescht ? vorgang->DeleteBeleg(erstattung) && vorgang->UpdateBeleg(alte, &GetBeleg(alte))
                          : auftrag.GetSummenDaten()->RemoveEntry(pos) && auftrag.AktualisiereAlles() &&
                                vorgang->UpdateBeleg(kid, &auftrag));
    // Her own copy holds nothing yet that contradicts the change; the invoice of the other user
    // arrives with the reload.
    EXPECT_EQ(GetMeldungen(), "");
    ASSERT_TRUE(vorgang->ReloadByObject(neuer.Get(Y_VkVorgang(vorgang->GetKid())), eigene))
        << geloescht << GetMeldungen();
    EXPECT_TRUE(
        errors.Has(geloescht ? Y_LStringW(L"ERF_HINT_ERSTATTETES_IN_BEIDEN") : L"ERF_HINT_BERECHNETES_ENTFERNT"))
        << GetMeldungen();
    errors.Clear();
  }
}

// A refunded window is sold at 150.00 instead. Then he withdraws the credit note: it is billed at 100.00 again.
TEST_F(ZweiBenutzer, WhoChangesARefundedPriceHearsItWhenSheFetchesThatAnotherUserHasWithdrawnTheRefund) {
  auto& auftrag = Neu<Y_Auftrag>();
  AddPosition(auftrag, 1, 100);
  auto& rechnung = FolgeMitSummen<Y_Rechnung>(auftrag);
  const Y_ID kid = auftrag.GetKid(), alte = rechnung.GetKid(),
             erstattung = FolgeMitSummen<Y_Gutschrift>(rechnung, &rechnung).GetKid();
  Speichere();
  IWorkSpace seiner(stammdaten.GetDatabase()), neuer(stammdaten.GetDatabase());
  Y_VkVorgang* const dort = seiner.Get(Y_VkVorgang(vorgang->GetKid()));
  // Deleting the credit note alone is not enough: the old invoice changes with it, as its window
  // counts as billed again.
  ASSERT_TRUE(dort->DeleteBeleg(erstattung) && dort->UpdateBeleg(alte, dort->GetBeleg(alte)) && dort->Save());
  bool changed = false;
  // The new price goes into the position, the position back into the table, then the sums are
  // renewed and the order is handed over. Each step builds on the one before.
  ASSERT_TRUE(Pos(auftrag).CreatePreisBearbeiter(Mandant, 0)->ChangeArtikelPreisTo(Betrag(150), changed) &&
              auftrag.GetPositionsDaten()->UpdateAt(Y_ListPos(0), &Pos(auftrag)) && auftrag.AktualisiereAlles() &&
              vorgang->UpdateBeleg(kid, &auftrag));
  // In her copy the window is still refunded, so a new price contradicts no invoice.
  EXPECT_EQ(GetMeldungen(), "");
  ASSERT_TRUE(vorgang->ReloadByObject(neuer.Get(Y_VkVorgang(vorgang->GetKid())), Y_Kid_Set(std::array{kid})));
  // With the credit note gone, the invoice over 100.00 counts again beside an order that now says
  // 150.00.
  EXPECT_TRUE(errors.Has(L"ERF_HINT_BERECHNETES_GEAENDERT")) << GetMeldungen();
  errors.Clear();
}

// Her invoice has the freight that she strikes from the order. He has only begun another order.
TEST_F(ZweiBenutzer, WhoHasHeardWhatIsBilledAlreadyHearsNothingWhenSheFetchesAnotherOrder) {
  auto& auftrag = Neu<Y_Auftrag>();
  AddPosition(auftrag, 1, 100);
  AddBetragsZeile<Y_LieferartEntry>(auftrag, 80);
  FolgeMitSummen<Y_Rechnung>(auftrag);
  Speichere();
  IWorkSpace seiner(stammdaten.GetDatabase()), neuer(stammdaten.GetDatabase());
  Y_VkVorgang* const hier = vorgang;
  vorgang = seiner.Get(Y_VkVorgang(hier->GetKid()));
  // This order has nothing in common with hers, but saving it makes her copy outdated and forces
  // the reload.
  AddPosition(Neu<Y_Auftrag>(), 1, 100);
  ASSERT_TRUE(vorgang->Save());
  vorgang = hier;
  const Y_ID kid = auftrag.GetKid();
  Y_ListPos pos;
  ASSERT_TRUE(auftrag.GetSummenDaten()->pFind(&ISumTabEntry::IsLieferartEntry, true, pos) &&
              auftrag.GetSummenDaten()->RemoveEntry(pos) && auftrag.AktualisiereAlles() &&
              vorgang->UpdateBeleg(kid, &auftrag));
  // Here the hint comes at once, because the invoice with the freight is in her own copy.
  EXPECT_TRUE(errors.Has(L"ERF_HINT_BERECHNETES_ENTFERNT"));
  errors.Clear();
  ASSERT_TRUE(vorgang->ReloadByObject(neuer.Get(Y_VkVorgang(vorgang->GetKid())), Y_Kid_Set(std::array{kid})));
  // The contradiction is still there after the reload. It is not reported again, as the other user
  // has added nothing to it.
  EXPECT_EQ(GetMeldungen(), "");
}

// 238.00 would be charged twice. The first to save has his way, whichever it is.
TEST_F(ZweiBenutzer, ARefundIsNotWithdrawnByOneUserAndBilledAnewByTheOther) {
  // The expected error also decides who does what. In the first round this user bills the refund
  // anew and the other withdraws it; in the second they change roles.
  for (const Y_LStringW& grund : Y_String_Array{L"ERR_LUMO_BEZUG_GEAENDERT", L"ERR_LUMO_BEZUG_VERWENDET"}) {
    IBeleg& auftrag = Neu<Y_Auftrag>();
    AddPosition(auftrag, 2, 100);
    auto& rechnung = FolgeMitSummen<Y_Rechnung>(auftrag);
    const Y_ID alte = rechnung.GetKid(), erstattung = Folge(L"Y_Gutschrift", rechnung).GetKid();
    Speichere();
    IWorkSpace seiner(stammdaten.GetDatabase()), neuer(stammdaten.GetDatabase());
    Y_VkVorgang *const hier = vorgang, *const dort = seiner.Get(Y_VkVorgang(vorgang->GetKid()));
    vorgang = grund == L"ERR_LUMO_BEZUG_GEAENDERT" ? hier : dort;
    IBeleg& neue = Neu<Y_Rechnung>();
    ASSERT_TRUE(neue.KopiereAllePositionenAusVorgBeleg(&GetBeleg(erstattung), {}) &&
                neue.UebernehmeZuAbschlagAusVorgBeleg(&GetBeleg(alte)));
    // Whoever deletes, it is the other copy that is saved. This user is the later one in both
    // rounds and gets the refusal.
    ASSERT_TRUE((vorgang == hier ? dort : hier)->DeleteBeleg(erstattung) && dort->Save());
    vorgang = hier;
    // One set serves both rounds. In the second, the new invoice is the other user's, and the own
    // changes are the deletion and the old invoice.
    EXPECT_FALSE(hier->ReloadByObject(neuer.Get(Y_VkVorgang(hier->GetKid())),
                                      Y_Kid_Set(std::array{Y_ID(neue.GetKid()), erstattung, alte})));
    EXPECT_TRUE(errors.Has(grund)) << GetMeldungen();
    errors.Clear();
    // The refused changes are dropped here, so that the next round does not begin with them.
    ASSERT_TRUE(hier->Reload());
  }
}

// An order is billed in a chain or in the others, or with another order that is delivered together with it: in both,
// its freight would be charged twice without a word.
TEST_F(ZweiBenutzer, NoInvoiceStaysBesideWhatBillsTheOrderOtherwiseForTheOtherUser) {
  // Both orders have freight. The second one matters only for the delivery notes, which put the
  // two together.
  const Y_ID auftrag = NeuerAuftragMitFracht().GetKid(), zweiter = NeuerAuftragMitFracht().GetKid();
  Speichere();
  // The flag says whether the first to save writes the chain. The class is what the other one uses
  // instead, so each pair is tried in both orders.
  for (const auto& [kette, klasse] : {std::pair(true, Y_LStringW(L"Y_Rechnung")),
                                      {false, L"Y_Rechnung"},
                                      {true, L"Y_Vertrag"},
                                      {false, L"Y_Vertrag"},
                                      {true, L"Y_Lieferschein"},
                                      {false, L"Y_Lieferschein"}}) {
    IWorkSpace ihrer(stammdaten.GetDatabase()), neuer(stammdaten.GetDatabase());
    Y_VkVorgang *const seiner = vorgang, *const dort = ihrer.Get(Y_VkVorgang(vorgang->GetKid()));
    Y_ID letzte;
    for (Y_VkVorgang* const von : {seiner, dort}) {
      vorgang = von;
      IBeleg& quelle = GetBeleg(auftrag);
      // With the flag set, the first user gets this branch and the second the other one; without
      // it they swap.
      if ((von == seiner) == kette) {
        auto& rechnung = Neu<Y_TeilRechnung>(&quelle);
        SetzeFort(rechnung);
        letzte = rechnung.GetKid();
      } else {
        IBeleg& rechnung = Folge(klasse, quelle);
        if (rechnung.IsLieferschein()) {
          // The delivery note also takes the windows of the second order, so the two can no longer
          // be billed apart. The second order has changed too and is updated with it.
          NimmAlles(rechnung, GetBeleg(zweiter));
          ASSERT_TRUE(von->UpdateBeleg(zweiter, &GetBeleg(zweiter)));
        } else {
          // Invoice and contract take over the amounts of the order as well, and with them the
          // freight that must not be charged twice.
          ASSERT_TRUE(rechnung.UebernehmeZuAbschlagAusVorgBeleg(&quelle));
        }
        ASSERT_TRUE(von->UpdateBeleg(auftrag, &quelle));
        letzte = rechnung.GetKid();
      }
      // The first save goes through. The second fails in each round, as its copy was read before
      // that.
      EXPECT_EQ(von->Save(), von == seiner);
    }
    errors.Clear();
    vorgang = seiner;
    // The last id is that of the second user's document, since the loop ends with her. Both orders
    // are kept along with it, so the refusal is not for a missing part.
    EXPECT_FALSE(dort->ReloadByObject(neuer.Get(Y_VkVorgang(vorgang->GetKid())),
                                      Y_Kid_Set(std::array{auftrag, zweiter, letzte})));
    EXPECT_TRUE(errors.Has(L"ERR_LUMO_BELEG_NICHT_DANEBEN")) << GetMeldungen();
    for (IBeleg* beleg : vorgang->GetBelegIterator())
      if (beleg->GetKid() != auftrag && beleg->GetKid() != zweiter) {
        // What the first user has saved gives its pieces back before it is deleted, so that the
        // orders are open again. The loop must stop there, because the deletion changes the list
        // it walks.
        GibAllesZurueck(*beleg);
        ASSERT_TRUE(vorgang->DeleteBeleg(Y_ID(beleg->GetKid())));
        break;
      }
    // The next round reads both users' copies from the database, so the cleared state has to be
    // there.
    Speichere();
  }
}

// An invoice and a chain for the same order exclude each other, but here the invoice goes in the
// same step in which the chain comes. The foreign quote only forces the reload and must not turn
// that into a conflict.
TEST_F(ZweiBenutzer, AChainReplacesAPlainInvoiceWhileSomebodyElseSavesAQuote) {
  const Y_ID auftrag = NeuerAuftragMitFracht().GetKid(), rechnung = Folge(L"Y_Rechnung", GetBeleg(auftrag)).GetKid();
  ASSERT_TRUE(GetBeleg(rechnung).UebernehmeZuAbschlagAusVorgBeleg(&GetBeleg(auftrag)));
  Speichere();
  IWorkSpace seiner(stammdaten.GetDatabase());
  Y_VkVorgang *const hier = vorgang, *const dort = seiner.Get(Y_VkVorgang(vorgang->GetKid()));
  vorgang = dort;
  Neu(L"Y_Angebot");
  ASSERT_TRUE(dort->Save());
  vorgang = hier;
  // The pieces return to the order first, since the partial invoice below bills them again.
  GibAllesZurueck(GetBeleg(rechnung));
  ASSERT_TRUE(vorgang->UpdateBeleg(auftrag, &GetBeleg(auftrag)) && vorgang->DeleteBeleg(Y_ID(rechnung)));
  auto& glied = Neu<Y_TeilRechnung>(&GetBeleg(auftrag));
  SetzeFort(glied);
  // The set names the deleted invoice too: its removal belongs to the change just as the new link
  // does.
  EXPECT_TRUE(vorgang->ReloadByObject(dort, Y_Kid_Set(std::array{auftrag, rechnung, Y_ID(glied.GetKid())})) &&
              vorgang->Save())
      << GetMeldungen();
}

// The second link has handed a door back to the first one: without that, the door could be billed once more.
TEST_F(ZweiBenutzer, ThenAFinalInvoiceStaysOnlyWithEachLinkWhoseWindowsItBills) {
  auto& auftrag = Neu<Y_Auftrag>();
  AddPosition(auftrag, 1, 100);
  AddPosition(auftrag, 1, 1000);
  auto& erste = Neu<Y_TeilRechnung>(&auftrag);
  // The first link takes the window at index 0 and the door at index 1, and the second one
  // continues from both.
  for (const int index : {0, 1}) Nimm(erste, Pos(auftrag, index), 1);
  auto& zweite = Neu<Y_TeilRechnung>(&auftrag);
  SetzeFort(zweite);
  Y_BelegListe geaendert;
  // Index 1 is the door. From here on the window is open in the second link and the door in the
  // first.
  ASSERT_TRUE(zweite.ReUebergebeEinzelPositionAnVorgBeleg(&erste, Pos(zweite, 1).GetKid(), geaendert));
  Speichere();
  IWorkSpace seiner(stammdaten.GetDatabase());
  Y_VkVorgang* const dort = seiner.Get(Y_VkVorgang(vorgang->GetKid()));
  ASSERT_TRUE(dort->Save());

  auto& schluss = Neu<Y_SchlussRechnung>(&auftrag);
  SetzeFort(schluss);
  // The final invoice has collected one piece from each link, so it depends on both.
  ASSERT_EQ(schluss.GetPosStkZahl(), 2);
  for (IBeleg* beleg : vorgang->GetBelegIterator()) ASSERT_TRUE(vorgang->UpdateBeleg(beleg->GetKid(), beleg));
  // The first link is left out although the door was billed from it, and the reload refuses. With
  // its id added, the same call succeeds.
  Y_Kid_Set behalten(std::array{auftrag.GetKid(), zweite.GetKid(), schluss.GetKid()});
  EXPECT_FALSE(vorgang->ReloadByObject(dort, behalten));
  EXPECT_TRUE(errors.Has(L"ERR_LUMO_UEBERNAHME_HALB_BEHALTEN")) << GetMeldungen();
  behalten.Add(erste.GetKid());
  EXPECT_TRUE(vorgang->ReloadByObject(dort, behalten)) << GetMeldungen();
}

// It names the first of them. Without the delivery note, or the call-off, nobody would bill that again.
TEST_F(ZweiBenutzer, ThenAnInvoiceStaysOnlyWithAllThatItBills) {
  const Y_LStringW auftrag = L"Y_Auftrag", hauptAuftrag = L"Y_HauptAuftrag", lieferschein = L"Y_Lieferschein";
  for (const auto& weg : {std::vector{auftrag, lieferschein}, {hauptAuftrag, auftrag, lieferschein}}) {
    std::vector<IBeleg*> belege{&Neu(weg.front())};
    AddPosition(*belege.front(), 1, 100);
    // Each document takes its window from the one before it, so the last one holds what can be
    // billed.
    for (std::size_t i = 1; i < weg.size(); ++i) belege.push_back(&Folge(weg[i], *belege.back(), belege.back()));
    Speichere();
    IWorkSpace seiner(stammdaten.GetDatabase());
    Y_VkVorgang* const dort = seiner.Get(Y_VkVorgang(vorgang->GetKid()));
    ASSERT_TRUE(dort->Save());

    // The invoice is attached to the first document but takes its window from the last. With a
    // call-off in between, all four depend on one another.
    IBeleg& rechnung = Neu(L"Y_TeilRechnung", belege.front());
    Nimm(rechnung, Pos(*belege.back()), 1);
    belege.push_back(&rechnung);
    Y_Kid_Set alle;
    for (IBeleg* beleg : belege) {
      alle.Add(beleg->GetKid());
      ASSERT_TRUE(vorgang->UpdateBeleg(beleg->GetKid(), beleg));
    }
    // Each document is tried alone and then left out alone. Three documents make six refusals,
    // four make eight.
    for (const Y_ID& einer : alle) {
      Y_Kid_Set andere = alle;
      andere.Remove(einer);
      for (const Y_Kid_Set& behalten : {Y_Kid_Set(std::array{einer}), andere}) {
        // Without this, an error from an earlier attempt could pass for the one expected here.
        errors.Clear();
        EXPECT_FALSE(vorgang->ReloadByObject(dort, behalten)) << GetBeleg(einer).ClassName().ToUtf8();
        EXPECT_TRUE(errors.Has(L"ERR_LUMO_UEBERNAHME_HALB_BEHALTEN")) << GetMeldungen();
      }
    }
    // The refusals have not used up the own changes: the complete set still goes through.
    EXPECT_TRUE(vorgang->ReloadByObject(dort, alle)) << GetMeldungen();
    for (const Y_ID& kid : alle) ASSERT_TRUE(vorgang->DeleteBeleg(kid));
  }
}

// She opens the order once he has filled it, and has the quote on her screen from before that. What she takes out of
// the order is not back there: the quote would have 6 of 10 open, and no order the other 4.
TEST_F(ZweiBenutzer, NoPieceIsLostThatLeavesAnOrderWhoseQuoteWasReadBeforeItHadThat) {
  IBeleg& angebot = Neu<Y_Angebot>();
  AddPosition(angebot, 10, 100);
  IBeleg& auftrag = Neu<Y_Auftrag>();
  Speichere();
  IWorkSpace ihrer(stammdaten.GetDatabase()), neuer(stammdaten.GetDatabase());
  Buero ihrTisch(*ihrer.Get(Y_VkVorgang(vorgang->GetKid())));
  // Fetching the quote now fixes it in her workspace with all 10 pieces open, before 4 of them go
  // into the order.
  ASSERT_TRUE(ihrTisch.GetVorgang().GetBeleg(angebot.GetKid()));
  Buero(*vorgang).Uebernimm(auftrag, Pos(angebot), Pos(angebot).GetUebergebbareStk().First(4));
  Speichere();

  // The order is read only here and has the 4 pieces. Taking them out cannot give them back to her
  // quote, in which they never left.
  ihrTisch.Loesche(Pos(*ihrTisch.GetVorgang().GetBeleg(auftrag.GetKid())));
  EXPECT_FALSE(ihrTisch.GetVorgang().ReloadByObject(neuer.Get(Y_VkVorgang(vorgang->GetKid())),
                                                    Y_Kid_Set(std::array{auftrag.GetKid()})));
  EXPECT_TRUE(errors.Has(L"ERR_LUMO_BEZUG_GEAENDERT")) << GetMeldungen();
}

// The main order is read only after that, the process before: the final invoice does not know the other order.
TEST_F(ZweiBenutzer, NoFinalInvoiceLeavesOutTheWindowThatAnotherUserHasCalledOff) {
  IBeleg& hauptAuftrag = Neu(L"Y_HauptAuftrag");
  AddPosition(hauptAuftrag, 2, 100);
  Speichere();
  IWorkSpace seiner(stammdaten.GetDatabase()), neuer(stammdaten.GetDatabase());
  Y_VkVorgang *const hier = vorgang, *const dort = seiner.Get(Y_VkVorgang(vorgang->GetKid()));
  // One of the two windows goes into a new order. The other copy of the process already exists and
  // does not contain that order.
  Nimm(Neu<Y_Auftrag>(&hauptAuftrag), Pos(hauptAuftrag), 1, &IPositionEntry::GetAnAuftragAusHAUebergebbareStk);
  ASSERT_TRUE(hier->UpdateBeleg(hauptAuftrag.GetKid(), &hauptAuftrag) && hier->Save());
  vorgang = dort;
  // Read after the save, the main order offers just the one window that was not called off, so the
  // final invoice bills 1 of 2.
  IBeleg& bestellung = GetBeleg(hauptAuftrag.GetKid());
  const Y_ID rechnung = BerechneWeiter<Y_SchlussRechnung>(bestellung, 1).GetKid();
  ASSERT_TRUE(dort->UpdateBeleg(bestellung.GetKid(), &bestellung));
  EXPECT_FALSE(dort->ReloadByObject(neuer.Get(Y_VkVorgang(hier->GetKid())),
                                    Y_Kid_Set(std::array{Y_ID(bestellung.GetKid()), rechnung})));
  EXPECT_TRUE(errors.Has(L"ERR_LUMO_BEZUG_VERWENDET")) << GetMeldungen();
  // The other copy comes from a workspace that ends with this function, so the member must not
  // keep pointing to it.
  vorgang = hier;
}

// All windows are billed when one more is ordered, called off or delivered, and somebody else writes the final invoice
// without having seen it. No invoice would ask for that window, whoever saves first. A text costs nothing.
TEST_F(ZweiBenutzer, AFinalInvoiceCrossesATextInItsOrderButNoWindow) {
  const Y_LStringW auftrag = L"Y_Auftrag", hauptAuftrag = L"Y_HauptAuftrag", lieferschein = L"Y_Lieferschein";
  using Weg = std::vector<Y_LStringW>;
  // Sets up a fully billed path and lets one user change a line while the other writes the final
  // invoice. The flag for the line decides which of them saves first. The result is true only if
  // the second one can still reload and save.
  const auto kreuze = [&](const Weg& weg, bool istText, bool zuerstDieZeile) {
    std::vector<IBeleg*> belege{&Neu(weg.front())};
    AddPosition(*belege.front(), 2, 100);
    for (std::size_t i = 1; i < weg.size(); ++i) belege.push_back(&Folge(weg[i], *belege.back(), belege.back()));
    const Y_ID bestellung = belege.front()->GetKid(), letzter = belege.back()->GetKid();
    auto& rechnung = Neu<Y_TeilRechnung>(belege.front());
    SetzeFort(rechnung);
    // Both windows are billed, so nothing is open when the two users part.
    Nimm(rechnung, Pos(*belege.back()), 2);
    Speichere();
    IWorkSpace ihrer(stammdaten.GetDatabase()), neuer(stammdaten.GetDatabase());
    Y_VkVorgang *const hier = vorgang, *const dort = ihrer.Get(Y_VkVorgang(vorgang->GetKid()));
    for (Y_VkVorgang* const von : {hier, dort}) {
      vorgang = von;
      if ((von == hier) == zuerstDieZeile) {
        // The line changes in the last document of the path, from which the invoice has taken its
        // windows. It gets a text, or its position goes from 2 to 3 pieces.
        Y_PosTab* const zeilen = GetBeleg(letzter).GetPositionsDaten();
        if (istText) Verlange(zeilen->AddTail(Y_PosTabEntryFactory::CreateTextEntry(zeilen)), "a text");
        else Pos(GetBeleg(letzter)).SetStueck(3);
        Buero(*von).Aktualisiere(GetBeleg(letzter));
      } else {
        SetzeFort(Neu<Y_SchlussRechnung>(&GetBeleg(bestellung)));  // without reading what is settled
      }
    }
    EXPECT_TRUE(hier->Save() && !dort->Save());
    Y_Kid_Set alle;
    // The second user wants to keep all she has, so a refusal cannot come from a document left
    // out.
    for (const Y_Ref1To1Beleg* ref : dort->GetStatusIterator()) alle.Add(ref->GetKid());
    errors.Clear();
    vorgang = hier;
    // After success the first copy is reloaded, so that LoescheAlles sees the second user's
    // changes too. After a refusal the chain stops, and the first copy already matches the
    // database.
    return dort->ReloadByObject(neuer.Get(Y_VkVorgang(hier->GetKid())), alle) && dort->Save() && hier->Reload();
  };
  for (const Weg& weg :
       {Weg{auftrag}, {auftrag, lieferschein}, {hauptAuftrag, auftrag}, {hauptAuftrag, auftrag, lieferschein}})
    for (const bool zuerstDieZeile : {true, false}) {
      // A window is refused whichever comes first, and only the error differs: the final invoice
      // meets a changed document, or the new window meets one that is already used.
      EXPECT_FALSE(kreuze(weg, false, zuerstDieZeile)) << weg.back().ToUtf8();
      EXPECT_TRUE(errors.Has(zuerstDieZeile ? L"ERR_LUMO_BEZUG_GEAENDERT" : L"ERR_LUMO_BEZUG_VERWENDET"))
          << GetMeldungen();
      // The paths share one process, so each run has to leave it empty for the next.
      LoescheAlles();
      EXPECT_TRUE(kreuze(weg, true, zuerstDieZeile)) << weg.back().ToUtf8() << GetMeldungen();
      LoescheAlles();
    }
}
}  // namespace
