/*
 * Runs transfer documents, which are purchase orders and exchange documents going out to or coming
 * in from a partner, through the ways they get their data. The fixture gives each test a saved-up
 * pair: an order and an outgoing purchase order created under it. Tests hand the purchase order a
 * receiver as an exchange item and take positions, dates or conditions over from a preceding
 * document. Several then send the result through an exchange item, a copy or an archive and expect
 * the same values back. The order of steps matters, since a later receiver or takeover is judged
 * against what the document already holds.
 */
#include "Belege.h"
#include "lumo/documents/YAuftrag.h"
#include "lumo/documents/YAusgehendeBestellung.h"
#include "lumo/documents/YAusgehenderAustauschBeleg.h"
#include "lumo/documents/YBetriebsAuftrag.h"
#include "lumo/documents/YEingehendeBestellung.h"
#include "lumo/documents/YEingehenderAustauschBeleg.h"
#include "lumo/postab/YPosTabEntryDaten.h"
#include "platform/appfw/YMaterial.h"
#include "platform/trade/IRegionalschema.h"
#include "platform/trade/YFormatContext.h"

namespace {
class TransferBeleg : public Belege {
 protected:
  static constexpr Y_ID lieferant{9100};
  // Declared before bestellung because members are initialized in declaration order and the
  // purchase order is created with the address of this order.
  Y_Auftrag& auftrag = Neu<Y_Auftrag>();
  Y_AusgehendeBestellung& bestellung = Neu<Y_AusgehendeBestellung>(&auftrag);
  Y_Error error;
};

TEST_F(TransferBeleg, ReceiverChangesWholeOrNotAtAll) {
  // The accepted receiver comes first, so that the three refused calls after it have something to
  // damage. The loop at the end still expects L-1, USD and English, and nothing of L-2.
  ASSERT_TRUE(bestellung.SetEmpfaengerData(CreatePartnerDaten(lieferant, L"L-1", Ausland), error));
  EXPECT_FALSE(bestellung.SetEmpfaengerData(CreatePartnerDaten(Y_ID(9101), L"L-2", Y_ID(4242)), error));
  EXPECT_FALSE(error.IsEmpty());
  // Starts from complete partner data so that the id is the one thing wrong with it: first a
  // nested item stands where a value belongs, then the value is a null id.
  Y_ExchangeItemClass verdreht = CreatePartnerDaten(Y_ID(9101), L"L-2", Ausland);
  verdreht.ExtractItemAlive(L"id");
  verdreht.AddNew<Y_ExchangeItemClass>(L"id");
  EXPECT_FALSE(bestellung.SetEmpfaengerData(verdreht, error));
  verdreht.SetItem(L"id", X_Id());
  EXPECT_FALSE(bestellung.SetEmpfaengerData(verdreht, error));
  const auto& fertigung = Neu<Y_BetriebsAuftrag>(&auftrag);
  bestellung.SetUrReferenzBelegId(fertigung.GetKid());

  // The item is taken before the regional schema is renamed. Reading it afterwards must still give
  // the currency and language of Ausland, so it can't depend on the old short name.
  const Y_ExchangeItemClass item = Item(bestellung);
  auto ausland = *YGetRegionalschemaServer().GetEntry(Ausland);
  ausland.SetKurzBez(L"Übersee");
  ASSERT_TRUE(YGetRegionalschemaServer().Save(ausland, NoError()));
  Y_AusgehendeBestellung gelesen(vorgang), kopiert(vorgang);
  ASSERT_TRUE(gelesen.FromExchangeItem(&item) && kopiert.CopyFrom(&bestellung));
  for (const Y_AusgehendeBestellung* beleg : {&bestellung, &gelesen, &kopiert}) {
    EXPECT_EQ(beleg->GetEmpfaengerId(), X_Id(lieferant));
    EXPECT_EQ(beleg->GetEmpfaengerNummer(), X_String(L"L-1"));
    EXPECT_EQ(beleg->GetEmpfaengerWaehrung()->GetIsoCode(), L"USD");
    EXPECT_EQ(beleg->GetFormatContext(Gp).GetISOLanguageCode(), L"en");
    EXPECT_EQ(beleg->GetUrReferenzBeleg(), &fertigung);
  }
}

TEST_F(TransferBeleg, AddressAndContactsHaveNothingOfTheLastReceiver) {
  Y_Anschrift wien;
  wien.SetName(L"Glas Wien");
  wien.SetZusatz(L"Tor 3");
  wien.SetLand(Stammdaten::Oesterreich);
  Y_ExchangeItemClass partner = CreatePartnerDaten(lieferant, L"L-1", Ausland);
  // The address that came with the partner data has to go before another is added under the same
  // key.
  partner.ExtractItemAlive(L"anschrift");
  wien.ToExchangeItem(&partner.AddNew<Y_ExchangeItemClass>(L"anschrift"));
  Y_ItKontaktListe kontakte;
  kontakte.AddTail(Y_ItKontakt(Y_AtVerbindungsArt(), L"wien@glas.example"));
  kontakte.ToExchangeItem(&partner.AddNew<Y_ExchangeItemSequence>(L"itkontaktliste"));
  ASSERT_TRUE(bestellung.SetEmpfaengerData(partner, error));
  EXPECT_TRUE(bestellung.GetAnschrift() == wien);
  EXPECT_EQ(bestellung.GetItKontakte().GetAnzahl(), 1);
  // Without these two keys the same partner is set again, and his contact stays. The keys are also
  // missing from what counts as a change of receiver: that is decided by the different partner
  // further down, who must not inherit Tor 3, Austria or the contact.
  for (const Y_LStringW& key : Y_String_Array{L"anschrift", L"itkontaktliste"}) partner.ExtractItemAlive(key);
  ASSERT_TRUE(bestellung.SetEmpfaengerData(partner, error));  // the same once more
  EXPECT_EQ(bestellung.GetItKontakte().GetAnzahl(), 1);
  ASSERT_TRUE(bestellung.SetEmpfaengerData(CreatePartnerDaten(Y_ID(9101), L"L-2", Stammdaten::Inland), error));
  EXPECT_EQ(bestellung.GetAnschrift().GetName(), L"Berger");
  EXPECT_EQ(bestellung.GetAnschrift().GetLand(), nullptr);  // he names none
  EXPECT_EQ(bestellung.GetItKontakte().GetAnzahl(), 0);
}

TEST_F(TransferBeleg, PurchaseOrderTakesWhatItsSupplierHasOfAProductionOrder) {
  AddPosition(auftrag, 2, 100);
  AddPosition(auftrag, 3, 100).GetDaten().m_datengeber = Stammdaten::Datengeber;
  auto& fertigung = Folge<Y_BetriebsAuftrag>(auftrag, &auftrag);
  auto& zweiter = Neu<Y_Auftrag>();  // made in the same lot
  AddPosition(zweiter, 4, 100).GetDaten().m_datengeber = Stammdaten::Datengeber;
  // The production order now holds positions of 2, 3 and 4 pieces from two orders. The last two
  // carry the supplier, so the NurDatengeber takeover below must give exactly 3 and 4, in that
  // order.
  ASSERT_TRUE(fertigung.UebernehmeAllePositionenAusVorgBeleg(&zweiter, geaendert, {}));
  Y_ExchangeItemClass partner = CreatePartnerDaten(lieferant, L"L-1", Stammdaten::Inland);
  partner.AddItem(L"id_datengeber", Stammdaten::Datengeber);
  ASSERT_TRUE(bestellung.SetEmpfaengerData(partner, error));

  ASSERT_TRUE(
      bestellung.UebernehmeAllePositionenAusVorgBeleg(&fertigung, geaendert, Y_MultiState(IBeleg::NurDatengeber)));
  ASSERT_EQ(bestellung.GetCountPositionen(), 2);
  EXPECT_EQ(Position(bestellung).GetStueck(), 3);
  EXPECT_EQ(Position(bestellung, 1).GetStueck(), 4);
  EXPECT_TRUE(Position(bestellung).UseBestellMode());
  // The status is checked on the order itself, although the purchase order got its positions by
  // way of the production order.
  EXPECT_TRUE(auftrag.GetUebernahmeStatus().IsErfasst());
  EXPECT_TRUE(Verweigert(bestellung.ReUebergebeAllePositionenAnVorgBeleg(&auftrag, geaendert)));
  // Here the positions come first and the receiver second. Without the supplier filter both
  // positions of the order are taken, 2 + 3 = 5 pieces, and the total uses 30 a piece instead of
  // the 100 given to AddPosition: 5 * 30 * 1.19 = 178.50.
  auto& ohneEmpfaenger = Folge<Y_AusgehendeBestellung>(auftrag, &auftrag);
  EXPECT_EQ(ohneEmpfaenger.GetCountPositionen(), 2);
  ASSERT_TRUE(ohneEmpfaenger.SetEmpfaengerData(partner, error));
  EXPECT_EQ(ohneEmpfaenger.GetBelegSumme(Mandant), Betrag(5 * 30 * 1.19));  // he charges VAT
  auto& anAlle = Neu<Y_AusgehendeBestellung>(&auftrag);
  // A partner with the no-entry id as supplier doesn't narrow the filter: both positions come
  // over, including the one without a supplier.
  partner.SetItem(L"id_datengeber", Y_KidFactory::GetKidKeinenEintrag());
  ASSERT_TRUE(anAlle.SetEmpfaengerData(partner, error) &&
              anAlle.UebernehmeAllePositionenAusVorgBeleg(&auftrag, geaendert, Y_MultiState(IBeleg::NurDatengeber)));
  EXPECT_EQ(anAlle.GetCountPositionen(), 2);
  EXPECT_TRUE(errors.Has(L"ERF_HINT_MEHRFACH_BESTELLT"));
  // Cleared so that the next check can't be met by the hint from the takeover before it.
  errors.Clear();
  Folge<Y_AusgehendeBestellung>(zweiter, &zweiter);  // the first one has bought for both
  EXPECT_TRUE(errors.Has(L"ERF_HINT_MEHRFACH_BESTELLT"));
  errors.Clear();
}

TEST_F(TransferBeleg, SupplierGetsTheDatesOfTheOrderButNotTheConditionsOfItsCustomer) {
  Y_Termin termin;
  termin.MoveStartTo(Y_Date(2025, 3, 3));
  auftrag.GetPlanungsDaten(false).GetTermine().SetLieferTermin(termin);
  auftrag.GetObjektKalkulationSettings().SetPreis(Y_ObjKalkKey(L"GLAS"), Betrag(45));
  Speichere();
  auto& fertigung = Neu<Y_BetriebsAuftrag>(&auftrag);
  auto& austausch = Neu<Y_AusgehenderAustauschBeleg>(&auftrag);
  // The element type is spelled out because the two pointers have different types and a plain
  // braced list couldn't deduce a common one.
  for (IBeleg* beleg : std::initializer_list<IBeleg*>{&bestellung, &austausch}) {
    // The date and the price were set on the order and never on the production order, yet the date
    // must arrive through it. Both documents end up with calculation settings, but the calculation
    // schema reaches just the exchange document.
    ASSERT_TRUE(beleg->UebernehmeTermineAusVorgBeleg(&fertigung) && beleg->UebernehmeKonditionAusVorgBeleg(&fertigung));
    EXPECT_EQ(beleg->GetLieferTermin().GetStart(), Y_Date(2025, 3, 3));
    EXPECT_FALSE(beleg->GetObjektKalkulationSettings().IsEmpty());
    EXPECT_EQ(beleg->HasKalkulationsSchema(), beleg == &austausch);
  }
}

TEST_F(TransferBeleg, TextsAreKeptInTheLanguageOfTheReceiver) {
  ASSERT_TRUE(bestellung.SetEmpfaengerData(CreatePartnerDaten(lieferant, L"L-1", Ausland), error));
  Y_MultiLanguageRTFText vorlage;
  Y_ArchiveRef text;
  ASSERT_TRUE(vorlage.SetText(L"en", Y_LStringW(L"Please deliver"), error) && vorlage.GetText(L"en", text, error));
  // One text goes in for the partner's view and the other for the Mandant view. After loading,
  // each must show up in its own view and leave the other one empty.
  ASSERT_TRUE(bestellung.SetVortext(Gp, text, error) && bestellung.SetNachtext(Mandant, text, error));

  const auto& geladen = SpeichereUndLade(bestellung);
  for (const Y_LumoAnsicht ansicht : {Gp, Mandant}) {
    IRTFStream vortext, nachtext;
    ASSERT_TRUE(geladen.GetVorText(vortext, ansicht, error) && geladen.GetNachText(nachtext, ansicht, error));
    EXPECT_EQ((ansicht == Gp ? vortext : nachtext).GetText(L" "), L"Please deliver");
    EXPECT_EQ((ansicht == Gp ? nachtext : vortext).GetText(L" "), L"");
  }
}

TEST_F(TransferBeleg, IncomingPurchaseOrderBecomesAnOrder) {
  auto& eingang = Neu<Y_EingehendeBestellung>();
  AddPosition(eingang, 2, 100);
  auto& neuer = Folge<Y_Auftrag>(eingang);
  ASSERT_TRUE(neuer.AddTransferBelegNote(&eingang));
  EXPECT_EQ(neuer.GetTransferBelegNote(), eingang.GetBelegNummer());
  EXPECT_EQ(neuer.GetPosStkZahl(), 2);
  EXPECT_TRUE(eingang.IsInAktiv());
  // Once the order has been made from it, the incoming purchase order is inactive and refuses
  // positions from another document.
  EXPECT_TRUE(Verweigert(eingang.UebernehmePositionenAusBeleg(&auftrag, geaendert, {})));
}

TEST_F(TransferBeleg, IncomingOneKeepsWhatThePartnerSaid) {
  auto& eingang = Neu<Y_EingehenderAustauschBeleg>();
  eingang.SetExterneBelegNr(L"A-17");
  eingang.SetTransferNummer(X_String(L"T-1"));
  eingang.SetWithConvertedPositionen(true);
  eingang.SetNachfolgerBelegArt(Y_AtVKBelegArt::Angebot());
  const Y_ExchangeItemClass item = Item(eingang);
  Y_EingehenderAustauschBeleg gelesen(vorgang);
  ASSERT_TRUE(gelesen.FromExchangeItem(&item));
  const auto geladen = Lade(eingang.ClassName(), Bytes(eingang));
  // Both ways of restoring are held to the same values: gelesen went through an exchange item,
  // geladen through archive bytes.
  for (const Y_InTransferBeleg* beleg : {gelesen.GetInTransferBeleg(), geladen->GetInTransferBeleg()}) {
    EXPECT_EQ(beleg->GetExterneBelegNr(), L"A-17");
    EXPECT_EQ(beleg->GetTransferNummer(), X_String(L"T-1"));
    EXPECT_TRUE(beleg->ContainsConvertedPositionen());
    EXPECT_TRUE(beleg->GetNachfolgerBelegArt().IstAngebot());
  }
}

TEST_F(TransferBeleg, IncomingOneWithoutSettingsIsNotTakenIn) {
  // The replacement accepts whatever arguments it is called with and reports failure, so taking
  // the document in must fail and leave a message.
  services.Set(L"inputsvc", L"erfassungsmodul_liste", [](auto&&...) { return false; });
  EXPECT_FALSE(Y_BelegFactory::CreateEingehendeBestellung()->UebernehmeInVorgang(vorgang));
  EXPECT_TRUE(Gemeldet(L"ERF_ERR_INIT_BELEGEINST_MODULLIST"));
}
}  // namespace
