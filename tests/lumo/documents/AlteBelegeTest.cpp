// Documents as earlier programs have stored and exchanged them.
#include "Belege.h"
#include "lumo/documents/YAngebot.h"
#include "lumo/documents/YAuftrag.h"
#include "lumo/documents/YBetriebsAuftrag.h"
#include "lumo/documents/YGutschrift.h"
#include "lumo/documents/YLieferschein.h"
#include "lumo/documents/YRechnung.h"
#include "lumo/documents/YTeilRechnung.h"
#include "lumo/documents/YVertrag.h"
#include "lumo/managers/YBelegEinstellungen.h"
#include "lumo/production/YKonstruktionsAnforderung.h"
#include "lumo/totalstable/YZahlung.h"

namespace {
// Checks that documents saved in earlier formats still load, and that what those formats lacked is
// filled in. Old input is made in three ways: Record writes a whole quote field by field for a
// given version, LadeAlten swaps the last bytes of a present-day record for an older ending, and
// the item tests set the version entries of a present-day exchange item back. The constructor body
// runs after the members are initialised, so vorlage already exists when it gets its two pieces at
// 100. That position is why a total of 238, which is 200 plus 19 percent, recurs in the
// expectations.
class AlteBelege : public Belege {
 protected:
  AlteBelege() { AddPosition(vorlage, 2, 100); }

  // Lays the quote out as the given version, 3 to 37, stored it. The order of the calls is the
  // order of the bytes, so moving a line or changing a range shifts all that follows for the
  // versions concerned.
  std::string Record(int version) const {
    Y_Archive record;
    // Both bounds are inclusive: with von(4, 6, x) version 6 still has x and version 7 does not.
    // The comma fold stores several values from left to right.
    const auto von = [&](int erste, int letzte, const auto&... werte) {
      if (version >= erste && version <= letzte) (werte.StoreToArchive(record), ...);
    };
    // 37 is the newest version written here, so a field without an end runs up to it. A version 38
    // would need this bound raised together with the loop in the first test.
    const auto seit = [&](int erste, const auto&... werte) { von(erste, 37, werte...); };
    // From version erste on, a part is preceded by a true flag; before that neither the flag nor
    // the part is in the record.
    const auto teilSeit = [&](int erste, const auto&... werte) {
      if (version >= erste) record.StoreBool(true);
      seit(erste, werte...);
    };
    const X_Date tag = Y_Date(2008, 1, 7);
    const Y_LStringW veraltet = L"VERALTET";
    Y_Termin lieferung;
    lieferung.MoveStartTo(lieferTag);
    Y_BelegTerminListe termine;
    termine.SetLieferTermin(lieferung);
    Y_StatusCounts zaehler;
    // Matches the two pieces of vorlage's position, so the count expected after loading is 2
    // whether the record carries it or not.
    zaehler[Y_StatusCounts::Uebergebbare] = 2;

    // The version comes first because the layout of the rest depends on it.
    record.StoreUByte(std::uint8_t(version));
    seit(3, Y_ID(55));
    seit(17, vorlage.GetMandantenWaehrung(), vorlage.GetGpWaehrung());
    seit(3, Y_ID(4711), Y_Nummernkreis(), Y_LStringW(L"Maier"), Y_LStringW(L"Altbau"));
    seit(35, X_String(L"ext-7"));
    seit(3, tag, tag, Stammdaten::ErloesInland, Stammdaten::Verwaltung);
    seit(6, Stammdaten::PosTexte);
    seit(15, Stammdaten::BelegTexte);
    seit(24, X_Id());
    seit(19, X_Id(Y_ID(19)));
    seit(21, Kunde);
    von(3, 9, X_Id(Y_ID(1)), X_Id(Y_ID(2)));
    seit(3, X_Date());
    von(3, 4, tag);
    // Fields that ended with version 9. They still need bytes here, or the reader of an old record
    // would take the next field for them.
    von(3, 9, tag, tag, Y_LStringW(L"BELEGSTATUS_ERFASST"), veraltet, veraltet);
    von(3, 7, veraltet);
    seit(14, Y_AtBAStatus::NichtAnBaUebergeben());
    seit(3, Y_AtLieferStatus::TeilGeliefert());
    seit(32, Y_AtVertragStatus::NichtAnVertragUebergeben());
    seit(11, Y_AtBetriebsStatus::NichtAufbereitet());
    seit(20, Y_AtAbrechnungStatus::NichtBerechnet());
    seit(26, Y_AtGutschriftsStatus::NichtGutgeschrieben());
    seit(10, Y_AtBelegUebernahmeStatus::Erfasst());
    // The scheme gives way to the discount settings without a gap: version 33 has the one, version
    // 34 the other.
    von(3, 33, Y_Rabattschema());
    seit(34, vorlage.GetRabattEinstellungen());
    seit(3, Y_KalkSchema());
    von(27, 27, Y_KonstruktionsAnforderung(true));
    seit(28, vorlage.GetEinsatzEmpfehlungsDaten());
    seit(31, vorlage.GetWaermeschutzEmpfehlungsDaten());
    seit(18, vorlage.GetObjektKalkulationSettings());
    // Version 3 has neither of these two, versions 4 to 6 hold just the system, and from 7 on the
    // whole settings stand in its place.
    von(4, 6, vorlage.GetMwstSettings().GetMwstSystem());
    seit(7, vorlage.GetMwstSettings());
    // The delivery date moved twice: versions 5 to 15 store it as a single date, 16 to 22 inside
    // the list two lines below, and from 23 on this record no longer has it. The first test checks
    // the date for just that span.
    von(5, 15, lieferung, Y_Termin());
    von(12, 15, Y_Termin());
    von(16, 22, termine);
    seit(3, vorlage.GetAnschrift());
    seit(22, Y_Anschrift(), Y_Anschrift());
    seit(3, Y_ItKontaktListe());
    // Until version 24 the settings stand here without a flag; from 25 on they follow further down
    // as a flagged part. The two ranges must not overlap, or the settings would be stored twice.
    von(9, 24, *vorlage.GetEinstellungsDaten());
    seit(3, Y_MultiLanguageRTFText(), Y_MultiLanguageRTFText(), Y_SingleLanguageRTFText());
    seit(13, Y_Kid_Set());
    // A plain int has no StoreToArchive of its own, so it cannot go through seit and repeats the
    // version check by hand.
    if (version >= 36) record.StoreInt32(2);
    seit(36, zaehler);
    seit(37, Y_ActivityStatusListe());
    seit(33, X_Blob());
    teilSeit(25, *vorlage.GetEinstellungsDaten());
    teilSeit(3, *vorlage.GetPositionsDaten());
    teilSeit(3, *vorlage.GetSummenDaten());
    // The payment data are the one part here with their class name stored ahead of them, between
    // the flag and the data.
    teilSeit(3, vorlage.GetZahlungsDaten()->ClassName(), *vorlage.GetZahlungsDaten());
    record.StoreUByte(3);  // the quote's own
    return Bytes(record);
  }

  // The record with another end in place of the kind's own.
  template <class... Alte>
  std::unique_ptr<IBeleg> LadeAlten(const IBeleg& beleg, int eigeneBytes, int version, Alte... felder) {
    // The new ending starts with its own version byte, followed by the fields in the order of the
    // arguments. Their types are deduced from the call, so a cast such as std::uint8_t(2) there is
    // part of the format.
    Y_Archive ende;
    ende.StoreUByte(std::uint8_t(version));
    // Some calls pass no fields at all; the fold is then empty and f stays unused.
    [[maybe_unused]] Y_Fields f = Y_Fields::ToArchive(ende);
    (f({}, felder), ...);
    std::string bytes = Bytes(beleg);
    // eigeneBytes must be the exact length of the ending that the present code writes, version
    // byte included. One byte too many or too few would damage the common part in front of it, and
    // a count above the record's size would wrap around.
    bytes.resize(bytes.size() - std::size_t(eigeneBytes));
    return Lade(beleg.ClassName(), bytes + Bytes(ende));
  }
  // Reading takes two steps: the factory picks and creates the kind from the item, then the new
  // document fills itself from the same item. Failure of either ends in Verlange, so callers can
  // use the result unchecked.
  std::unique_ptr<IBeleg> Lies(const Y_ExchangeItemClass& item) {
    auto beleg = Y_BelegFactory::CreateBelegFromExchangeContainer(vorgang, &item);
    Verlange(beleg && beleg->FromExchangeItem(&item), "reading an item");
    return beleg;
  }

  // Measured instead of written as numbers, so the cuts in the tests follow the storage format. id
  // is the size of a filled X_Id; where a document has an empty one, the tests measure X_Id()
  // instead.
  const int leererText = Y_LStringW().ArchiveSize(), id = X_Id(Kunde).ArchiveSize();
  const Y_Date lieferTag{2008, 2, 4};
  Y_Angebot& vorlage = Neu<Y_Angebot>();
};

// Loads each version, stores the result and loads that again, so the checks below the second Lade
// see what survived both the old format and the rewrite in the newest one.
TEST_F(AlteBelege, EveryVersionLoadsAndIsStoredAsTheNewest) {
  for (int version = 3; version <= 37; ++version) {
    SCOPED_TRACE(version);
    const auto alter = Lade(L"Y_Angebot", Record(version));
    if (version >= 5 && version < 23) {
      EXPECT_EQ(alter->GetLieferTermin().GetStart(), lieferTag);
    }
    const auto angebot = Lade(L"Y_Angebot", Bytes(*alter));
    EXPECT_EQ(angebot->GetBezeichnung({}), L"Altbau");
    EXPECT_EQ(angebot->GetGpId(), X_Id(Kunde));
    EXPECT_EQ(angebot->GetGpWaehrung().GetIsoCode(), L"EUR");
    EXPECT_EQ(angebot->GetAnschrift().GetName(), L"Berger");
    EXPECT_EQ(angebot->GetLieferStatus(), Y_AtLieferStatus::TeilGeliefert());
    // Records before version 36 hold no counts, so for them the 2 cannot come from a stored count.
    EXPECT_EQ(angebot->GetUebergebbarePosStkZahl(), 2);
    EXPECT_EQ(angebot->GetBelegSumme(Mandant), Betrag(238));
    // A third piece shows that the document can still be calculated with and does not just repeat
    // stored sums: 300 plus 19 percent is 357.
    AddPosition(*angebot, 1, 100, Y_KidFactory::GetKidKeinenEintrag());
    EXPECT_EQ(angebot->GetBelegSumme(Mandant), Betrag(357));
  }
}

// One unreadable value must cost just that value: loading reports an error and goes on, and
// AktualisiereAlles then works the delivery status out again.
TEST_F(AlteBelege, OneWithAStatusThatIsGoneKeepsAllElse) {
  std::string bytes = Bytes(vorlage);
  const std::string status = vorlage.GetLieferStatus().Get().ToUtf8();
  // Replaces the last character of the stored status text, so its length and the position of all
  // later bytes stay the same. This relies on the first match of the text being the delivery
  // status.
  bytes[bytes.find(status) + status.size() - 1] = 'X';
  const auto angebot = Lade(L"Y_Angebot", bytes);
  EXPECT_TRUE(errors.Has(L"YCORE_ERR_XVALUE_FORMAT"));
  errors.Clear();
  EXPECT_EQ(angebot->GetBelegSumme(Mandant), Betrag(238));
  EXPECT_TRUE(angebot->AktualisiereAlles());
  EXPECT_EQ(angebot->GetLieferStatus(), vorlage.GetLieferStatus());
}

// Version 22 is the last one whose record carries the list of dates. The order must take the date
// over as a copy, so the quote is checked to have kept it.
TEST_F(AlteBelege, DatesThatTheHostHasNeverHadSurviveTheTakeover) {
  const auto angebot = Lade(L"Y_Angebot", Record(22));
  auto& auftrag = Neu<Y_Auftrag>();
  ASSERT_TRUE(auftrag.UebernehmeTermineAusVorgBeleg(angebot.get()));
  EXPECT_EQ(auftrag.GetLieferTermin().GetStart(), lieferTag);
  EXPECT_EQ(angebot->GetLieferTermin().GetStart(), lieferTag);
}

TEST_F(AlteBelege, RecordsOfTheKindsAreCompleted) {
  // The quote's own ending is a version byte and an empty text. Version 2 had the follow-up date
  // there instead.
  const auto angebot = LadeAlten(Neu<Y_Angebot>(), 1 + leererText, 2, Termin({2009, 5, 4}));
  EXPECT_EQ(angebot->GetAngebot()->GetNachfassTermin().GetStart(), Y_Date(2009, 5, 4));

  auto& auftrag = Neu<Y_Auftrag>();
  AddPosition(auftrag, 2, 100);
  // Of the two dates in this ending the second, 8 June, must become the start of production.
  const auto fertigung = LadeAlten(Neu<Y_BetriebsAuftrag>(&auftrag), 1 + id, 3, X_Id(auftrag.GetKid()),
                                   Termin({2009, 6, 1}), Termin({2009, 6, 8}));
  EXPECT_EQ(fertigung->GetBetriebsAuftrag()->GetFertigungsBeginn().GetStart(), Y_Date(2009, 6, 8));
  EXPECT_EQ(fertigung->GetReferenzBeleg(), &auftrag);

  // The old ending has no id at all, so the reference is gone, while the predecessor, stored in
  // the common part, remains.
  const auto lieferschein = LadeAlten(Folge<Y_Lieferschein>(auftrag, &auftrag), 1 + id, 1);
  EXPECT_FALSE(lieferschein->HasReferenzBeleg());
  EXPECT_EQ(lieferschein->GetVorgaengerBelegIds(), Ids({&auftrag}));

  // Two ids are cut off here and two put back: the order's id becomes the reference, and the empty
  // one must not turn into a predecessor.
  const auto teil = LadeAlten(Neu<Y_TeilRechnung>(&auftrag), 1 + 2 * id, 2, auftrag.GetKid(), Y_ID());
  EXPECT_EQ(teil->GetReferenzBeleg(), &auftrag);
  EXPECT_FALSE(teil->HasVorgaengerBeleg());

  auto& rechnung = Neu<Y_Rechnung>();
  AddPosition(rechnung, 2, 100);
  // This invoice was made without a reference, so the ending to cut holds an empty id, not one of
  // the size in id.
  const auto alteRechnung = LadeAlten(rechnung, 1 + X_Id().ArchiveSize(), 2);
  EXPECT_FALSE(alteRechnung->HasReferenzBeleg());
  EXPECT_EQ(alteRechnung->GetBelegSumme(Mandant), Betrag(238));

  // The single id in the old credit note's ending must come back as its predecessor.
  const auto gutschrift = LadeAlten(Neu<Y_Gutschrift>(), 1 + X_Id().ArchiveSize(), 1, X_Id(rechnung.GetKid()));
  EXPECT_EQ(gutschrift->GetVorgaengerBelegIds(), Ids({&rechnung}));
}

// Each old order version is read, and kinds of date that came later must then be found in its
// planning dates. Version 2, for example, gets the start of production, version 7 the glass and
// shutter dates, and version 9 none of the three.
TEST_F(AlteBelege, AnOrderGetsTheDatesThatItsVersionLacked) {
  const auto& auftrag = Folge<Y_Auftrag>(vorlage);
  // The service answers with an empty list of dates, so those found below cannot come from it.
  SetAntwort(L"casesvc", L"$get_belegtermine", [](const auto&, Y_ExchangeItemClass& answer) {  // it has none
    answer.AddNew<Y_ExchangeItemSequence>(L"belegtermine");
    Y_AuslieferungTour().ToExchangeItem(&answer.AddNew<Y_ExchangeItemClass>(L"tourinfo"));
  });
  const Y_LStringW notiz = L"EB-7";
  // One byte for the version, one for the bool and the empty note.
  const int eigene = 2 + leererText;
  for (int version = 1; version <= 9; ++version) {
    SCOPED_TRACE(version);
    // The ending grows with the version: nothing up to 2, a bool in 3 and 4, the note from 5 on,
    // and in version 6 alone an id after it.
    const auto alter = version < 3    ? LadeAlten(auftrag, eigene, version)
                       : version < 5  ? LadeAlten(auftrag, eigene, version, false)
                       : version == 6 ? LadeAlten(auftrag, eigene, version, false, notiz, X_Id(Y_ID(19)))
                                      : LadeAlten(auftrag, eigene, version, false, notiz);
    const Y_BelegTerminListe& termine = alter->GetPlanungsDaten(false).GetTermine();
    EXPECT_EQ(alter->GetTransferBelegNote(), version < 5 ? Y_LStringW() : notiz);
    EXPECT_EQ(alter->GetBelegSumme(Mandant), Betrag(238));
    const auto hat = [&](AT_BelegTermin art) { return termine.pFind(&Y_BelegTermin::GetKind, art) != nullptr; };
    EXPECT_EQ(hat(AT_BelegTermin::FertigungsBeginn), version < 4);
    EXPECT_EQ(hat(AT_BelegTermin::GlasLieferTermin), version >= 5 && version < 8);
    EXPECT_EQ(hat(AT_BelegTermin::RolladenLieferTermin), version >= 5 && version < 9);
  }
}

// The first format of a booking had no period. It must be derived from the due date and the terms:
// monthly in arrears and due on 28 February 2010 gives 1 to 28 February.
TEST_F(AlteBelege, TheFirstBookingsOfAContractGetTheirPeriod) {
  const auto& vertrag = Neu<Y_Vertrag>();
  const Y_VertragsKonto& neues = *vertrag.GetVertragsKontoDaten();  // monthly in arrears
  const Y_DateTime faellig(Y_Date(2010, 2, 28));
  const X_Date erste = Y_Date(2010, 2, 28), naechste = Y_Date(2010, 3, 31);
  // The 1 after the billing terms is the number of bookings; the values of that one booking follow
  // it.
  const auto alter =
      LadeAlten(vertrag, 2 + neues.ArchiveSize(), 2, X_Id(Y_ID(5)), true, std::uint8_t(2), erste, X_Date(), naechste,
                neues.GetLaufzeit(), neues.GetAbrechnung(), 1, std::uint8_t(1), Y_ID(77), faellig, faellig, Betrag(119),
                Y_QuendObjInfo(Y_ID(78)), neues.GetAbrechnung());
  const Y_VertragsKonto& konto = *alter->GetVertrag()->GetVertragsKontoDaten();
  EXPECT_EQ(konto.GetDatumNaechsteFaelligkeit(), naechste);
  // The booking is looked up by the id of its document, 78, not by the 77 stored ahead of it.
  const Y_VertragsKontoBuchung* buchung = konto.FindBelegBuchung(Y_ID(78));
  ASSERT_TRUE(buchung);
  EXPECT_EQ(buchung->GetBuchungsWert(), Betrag(119));
  EXPECT_EQ(buchung->GetAbrechnungsStartDatum(), Y_Date(2010, 2, 1));
  EXPECT_EQ(buchung->GetAbrechnungsEndDatum(), Y_Date(2010, 2, 28));
}

// Both schedule dates in the record are empty, so the due date must be worked out from the start,
// the terms and the bookings.
TEST_F(AlteBelege, AContractWhoseScheduleNobodyEditedFallsDue) {
  const auto& vertrag = Neu<Y_Vertrag>();
  const Y_VertragsKonto& neues = *vertrag.GetVertragsKontoDaten();  // monthly in arrears from today
  const Y_Date start = neues.GetDatumStart();
  // The arguments are the end of the account: first the number of bookings, then their fields.
  const auto lade = [&](auto... buchungen) {
    return LadeAlten(vertrag, 2 + neues.ArchiveSize(), std::uint8_t(3), true, std::uint8_t(4), X_Date(), X_Date(),
                     neues.GetNummernkreis(), neues.GetLaufzeit(), neues.GetAbrechnung(), buchungen...);
  };
  // Without a booking the contract falls due on the same date as a new one.
  EXPECT_EQ(lade(0)->GetVertrag()->GetFaelligkeitsDatum(), neues.GetDatumNaechsteFaelligkeit());
  const auto berechnet = lade(1, std::uint8_t(2), Y_ID(77), Y_DateTime(start), Y_DateTime(), Betrag(119),
                              Y_QuendObjInfo(Y_ID(78)), neues.GetAbrechnung(), start, Y_Date());
  // The first period is billed, so the end of the second one counts. A start on 15 January gives
  // 15 March less one day, 14 March. The date is reckoned from start because that is the day of
  // the test run.
  EXPECT_EQ(berechnet->GetVertrag()->GetFaelligkeitsDatum(), X_Date(start.AddMonths(2, start.GetDay()).AddDays(-1)));
}

// Both dates stand directly in the item, not in a list. Reading must put the glass date into the
// planning dates and the other into the start of production.
TEST_F(AlteBelege, TheFirstItemOfAProductionOrderHadTwoDatesOfItsOwn) {
  Y_ExchangeItemClass item = Item(Neu<Y_BetriebsAuftrag>(&Neu<Y_Auftrag>()));
  item.AddVersionEntry(2, L"y_beleg");
  item.AddVersionEntry(1, L"y_betriebsauftrag");
  Y_Rabattschema().ToExchangeItem(&item.AddNew<Y_ExchangeItemClass>(L"rabattschema"));
  Termin(lieferTag).ToExchangeItem(&item.AddNew<Y_ExchangeItemClass>(L"lieferterminglas"));
  Termin({2008, 2, 11}).ToExchangeItem(&item.AddNew<Y_ExchangeItemClass>(L"fertigungsbeginn"));
  const auto alter = Lies(item);
  EXPECT_EQ(alter->GetPlanungsDaten(false).GetTermine().GetGlasLieferTermin().GetStart(), lieferTag);
  EXPECT_EQ(alter->GetBetriebsAuftrag()->GetFertigungsBeginn().GetStart(), Y_Date(2008, 2, 11));
}

TEST_F(AlteBelege, EveryVersionOfTheItemIsRead) {
  using Klasse = Y_ExchangeItemClass;
  const Y_Date nachfassTag(2008, 1, 21);
  for (int version = 1; version <= 5; ++version) {
    SCOPED_TRACE(version);
    Klasse item = Item(vorlage);
    item.AddVersionEntry(version, L"y_beleg");
    // The quote's own part changed less often than the common one: its version 1 goes with 1 and
    // 2, its version 2 with 3 to 5.
    item.AddVersionEntry(version < 3 ? 1 : 2, L"y_angebot");
    // Takes out the discount settings and piece counts of the present format, so the reader has to
    // manage with the old discount scheme and the positions.
    item.ExtractItemAlive(L"rabeinst");
    item.ExtractItemAlive(L"stkperstate");
    // Differs from Kunde on purpose: versions 1 to 3 must still yield Kunde, and from version 4 on
    // this id counts.
    item.SetItem(L"gp_id", Y_ID(4));
    Y_Rabattschema().ToExchangeItem(&item.AddNew<Klasse>(L"rabattschema"));
    if (version == 1) item.SetItem(L"uebernahmestatus", Y_LStringW(L"BELEGSTATUS_ERFASST"));
    // Versions 1 and 2 hold each date as an item of its own, 3 and 4 in a common list, and version
    // 5 gets none, which is why the loop leaves the date checks out for it.
    if (version < 3) {
      Termin(lieferTag).ToExchangeItem(&item.AddNew<Klasse>(L"liefertermin"));
      Termin(nachfassTag).ToExchangeItem(&item.AddNew<Klasse>(L"nachfasstermin"));
    } else if (version < 5) {
      Y_BelegTerminListe termine;
      termine.SetLieferTermin(Termin(lieferTag));
      termine.SetNachfassTermin(Termin(nachfassTag));
      termine.ToExchangeItem(&item.AddNew<Y_ExchangeItemSequence>(L"termine"));
    }

    const auto alter = Lies(item);
    EXPECT_EQ(alter->GetGpId(), X_Id(version < 4 ? Kunde : Y_ID(4)));
    EXPECT_EQ(alter->GetUebernahmeStatus(), Y_AtBelegUebernahmeStatus::Erfasst());
    EXPECT_EQ(alter->GetRabattEinstellungen().GetKdRabBerechnungsArt(), Y_AtKdRabBerechnungsArt::QuendKundenRabatt());
    EXPECT_EQ(alter->GetUebergebbarePosStkZahl(), 2);
    EXPECT_EQ(alter->GetBelegSumme(Mandant), Betrag(238));
    ASSERT_EQ(alter->ContainsLegacyTermine(), version < 5);
    if (version == 5) continue;
    EXPECT_EQ(alter->GetLieferTermin().GetStart(), lieferTag);
    EXPECT_EQ(alter->GetAngebot()->GetNachfassTermin().GetStart(), nachfassTag);
  }
}
}  // namespace
