// Every kind of document, as a row of one table.
#include "Belege.h"
#include "lumo/checkers/YLumoSettings.h"
#include "lumo/documents/YAbschlagsZahlung.h"
#include "lumo/documents/YEingehenderAustauschBeleg.h"
#include "platform/core/YException.h"
#include "support/ArchiveBytes.h"
#include "support/Mutations.h"

namespace {
using enum Y_BelegFeature;
using Art = Y_AtVKBelegArt;

// One row describes a kind of document and what is expected of it; the parameterised tests below
// run once per row. Erzeuge builds the document and those it refers to, Gefuellt fills it with
// unusual values and notes its header, and ExpectGefuellt compares a stored, copied or reread
// document with that. A new kind therefore needs a row here, and code in FuelleKopf and Kopf if it
// has header values of its own.
struct Zeile {
  std::string name;
  // A function, not its result, so building the static table calls nothing; the tests call it when
  // they run.
  Art (*art)();
  std::string referenz;  // the kind that it refers to
  // The number of planning dates that a newly made document has.
  int termine;
  double summe;  // with two pieces at 100; negative: it takes no free article
  // Samples of features that the kind must and must not support, not complete lists.
  std::vector<Y_BelegFeature> mit, ohne;
  // Derived from name, so name must match the class exactly, without its prefix.
  Y_LStringW ClassName() const { return Y_LStringW::FromUtf8("Y_" + name); }
};
// GoogleTest finds this by its name and signature. The text also becomes the suffix of the test
// name, so names must be unique and consist of letters, digits or underscores.
void PrintTo(const Zeile& zeile, std::ostream* out) { *out << zeile.name; }

// The sums show how a kind reckons: 238 is 200 plus 19 percent tax, 200 is the net value alone, 0
// means no sum in spite of a position, and -1 that no position is added. A reference must name
// another row and must not lead back to its own, because Erzeuge follows it.
const Zeile zeilen[] = {
    {"Angebot", Art::Angebot, "", 6, 238, {Alternativen, Duplizieren, PosSplitting}, {LieferStatus, NachtragsDruck}},
    {"Auftrag",
     Art::Auftrag,
     "",
     8,
     238,
     {LieferStatus, BlockReservierung, PosImport},
     {Alternativen, AbrechnungsStatus}},
    {"HauptAuftrag", Art::HauptAuftrag, "", 7, 238, {AbrechnungsStatus, NachtragsDruck}, {GpChange, RabInternChange}},
    {"Vertrag", Art::Vertrag, "", 3, 238, {AbrechnungsStatus}, {StatusReport, UebernahmeStatus}},
    {"BetriebsAuftrag",
     Art::BetriebsAuftrag,
     "Auftrag",
     8,
     0,
     {BetriebsStatus, QorvDirection},
     {BelegSummen, BelegVorNachText}},
    {"Lieferschein",
     Art::Lieferschein,
     "Auftrag",
     4,
     0,
     {UebernahmeStatus, MengenListenDruck},
     {GpChange, BelegEinstellungen}},
    {"Rechnung", Art::Rechnung, "Vertrag", 4, 238, {GutschriftsStatus, Duplizieren}, {RueckUebergabe, AddressChange}},
    {"AbschlagsZahlung", Art::AbZahlung, "Auftrag", 2, -1, {ZahlEingangUpdate}, {RueckUebergabe, MwstKeyChange}},
    {"TeilRechnung", Art::TeilRechnung, "Auftrag", 4, 238, {UebernahmeStatus}, {ZielWertCtrl, GutschriftsStatus}},
    {"SchlussRechnung", Art::SchlussRechnung, "Auftrag", 4, 238, {ZielWertCtrl, GutschriftsStatus}, {NeuKalkulation}},
    {"BuergschaftsRechnung", Art::Buergschaft, "SchlussRechnung", 0, 238, {BelegSummen}, {Uebernahme, RueckUebergabe}},
    {"Gutschrift", Art::Gutschrift, "Rechnung", 0, 238, {RueckUebergabe}, {BelegTermine, BelegZahlungsBedingungen}},
    {"EingehendeAnfrage", Art::EingehendeAnfrage, "", 0, 200, {PreisReport}, {BelegSummen, BelegEinstellungen}},
    {"EingehendeBestellung",
     Art::EingehendeBestellung,
     "",
     0,
     200,
     {UebernahmeStatus},
     {BelegCheck, BelegEinstellungen}},
    {"EingehenderAustauschBeleg",
     Art::EingehenderAustauschBeleg,
     "",
     0,
     200,
     {BelegEinstellungen},
     {BelegSummen, PosRundung}},
    {"AusgehendeAnfrage", Art::AusgehendeAnfrage, "Angebot", 2, 200, {BelegSummen}, {BelegEinstellungen, Uebernahme}},
    {"AusgehendeBestellung",
     Art::AusgehendeBestellung,
     "Auftrag",
     3,
     200,
     {BelegCheck},
     {BelegEinstellungen, GpChange}},
    {"AusgehenderAustauschBeleg",
     Art::AusgehenderAustauschBeleg,
     "Auftrag",
     2,
     200,
     {BelegEinstellungen},
     {RueckUebergabe}},
};

// The paths of the values that are not the same in both, but for those that a reader finds anew
std::string Unterschiede(const Y_ExchangeItem& a, const Y_ExchangeItem& b, const std::string& oben = {}) {
  // The path is built from the names in a, such as /y_rechnung/kidliste, and the exceptions are
  // matched against its end.
  const std::string pfad = oben + "/" + a.GetName().ToUtf8();
  const auto endetMit = [&](const char* ende) { return pfad.ends_with(ende); };
  // These values may differ after reading, so they are passed over together with all below them.
  // An id is exempt just beneath einzelmengen; elsewhere a changed id still counts.
  if ((oben.find("/einzelmengen/") != std::string::npos && endetMit("/id")) || endetMit("/sumtabentryerror") ||
      endetMit("rabattentry/warengruppeid") || endetMit("/y_rechnung/kidliste"))
    return {};
  const Y_ExchangeItemSequence *links = a.GetExchangeItemSequence(), *rechts = b.GetExchangeItemSequence();
  // Leaves, and lists of unequal length, are compared by their stored bytes. A list with three
  // entries against one with two thus gives a single path, its own, and not one for each entry.
  if (!links || !rechts || links->GetCount() != rechts->GetCount()) {
    Y_Archive eins, zwei;
    a.StoreToArchive(eins);
    b.StoreToArchive(zwei);
    return BytesOf(eins) == BytesOf(zwei) ? "" : pfad + "\n";
  }
  std::string pfade;
  // Entries are paired by position, so a changed order shows up as a difference too.
  for (int i = 0; i < links->GetCount(); ++i)
    pfade += Unterschiede(*links->GetItemByIdx(i), *rechts->GetItemByIdx(i), pfad);
  return pfade;
}

class BelegArten : public Belege, public testing::WithParamInterface<Zeile> {
 protected:
  // Creates the referenced documents first, by recursion: a guarantee invoice makes its final
  // invoice, and that one its order. An empty referenz matches no row and ends the chain.
  IBeleg& Erzeuge(const Zeile& zeile) {
    const auto* referenz = std::ranges::find(zeilen, zeile.referenz, &Zeile::name);
    const bool hatReferenz = referenz != std::end(zeilen);
    // An invoice that serves as a reference is made without the contract of its own row, so the
    // chain of a credit note ends there.
    return Neu(zeile.ClassName(), !hatReferenz                   ? nullptr
                                  : referenz->name == "Rechnung" ? &Neu(L"Y_Rechnung")
                                                                 : &Erzeuge(*referenz));
  }
  // Makes the document that most tests start from. m_kopf is taken last, after the positions, so
  // it is the state that copies are measured against.
  IBeleg& Gefuellt() {
    IBeleg& beleg = Erzeuge(GetParam());
    // The second argument is the separator: the text becomes two lines, which ExpectGefuellt reads
    // back joined by a comma.
    beleg.SetBezeichnung(L"Haus Berger\nOstseite", L"\n");
    beleg.SetExtSysKey(X_String(L"ext-7"));
    FuelleKopf(beleg);
    // The invoice gets its position before the credit note gets the same one.
    if (beleg.IsGutschrift()) AddPosition(*beleg.GetReferenzBeleg(), 2, 100);  // which it refunds
    // A negative sum marks the kind that takes no free article, and it stays without positions.
    if (GetParam().summe >= 0) AddPosition(beleg, 2, 100);
    m_kopf = Kopf(beleg);
    return beleg;
  }
  static void FuelleKopf(IBeleg& beleg) {  // each value another one than a new document has
    const auto in = [](const Y_LStringW& ort) {
      Y_Anschrift anschrift;
      anschrift.SetOrt(ort);
      return anschrift;
    };
    beleg.SetAnschrift(in(L"Bonn"));
    beleg.SetRechnungsAnschrift(in(L"Kiel"));
    beleg.SetLieferAnschrift(in(L"Blaubeuren"));
    Y_ItKontaktListe kontakte;
    kontakte.AddTail({Y_AtVerbindungsArt::Phone(), L"07344 1"});
    beleg.SetItKontakte(kontakte);
    beleg.SetBelegDatum(Y_Date(2024, 3, 1));
    beleg.SetErfassungsDatum(Y_Date(2024, 2, 1));
    beleg.SetDefaultErloesKonto(Stammdaten::ErloesInland);
    beleg.SetDefaultFIBUKostenStelle(Stammdaten::Verwaltung);
    beleg.SetVertriebsGebiet(Stammdaten::Sueden);
    beleg.SetPosTextSchema(Stammdaten::PosTexte);
    beleg.SetBelegTextSchema(Stammdaten::BelegTexte);
    // These getters give null for kinds without such a part, so one function serves all rows. What
    // is set here has to be read in Kopf as well, or its loss would go unnoticed.
    if (Y_TransferBeleg* const transfer = beleg.GetTransferBeleg()) {
      transfer->SetTransferNummer(X_String(L"T-1"));
      transfer->SetLieferItKontakte(kontakte);
    }
    if (Y_InTransferBeleg* const eingang = beleg.GetInTransferBeleg()) {
      eingang->SetExterneBelegNr(L"K-4711");
      eingang->SetSrcTransferBelegNummer(L"T-2");
      eingang->SetWithConvertedPositionen(true);
    }
    if (auto* const austausch = dynamic_cast<Y_EingehenderAustauschBeleg*>(&beleg))
      austausch->SetNachfolgerBelegArt(Art::Angebot());
    if (Y_AbschlagsZahlung* const abschlag = beleg.GetAbschlagsZahlung()) abschlag->SetPosMode(true);
  }
  // Packs the header into one byte string, so a single comparison covers all its values. A field
  // added here is compared by each test that calls ExpectGefuellt.
  static std::string Kopf(const IBeleg& beleg) {
    Y_Archive archive;
    const auto add = [&](const auto&... werte) { (werte.StoreToArchive(archive), ...); };
    add(beleg.GetAnschrift(), beleg.GetRechnungsAnschrift(), beleg.GetLieferAnschrift(), beleg.GetItKontakte(),
        beleg.GetBelegDatum(), beleg.GetErfassungsDatum(), beleg.GetRabattEinstellungen(),
        beleg.GetKalkulationsSchema(), beleg.GetMwstSettings(), beleg.GetGpWaehrung(), beleg.GetExterneBelegNr());
    // Master records go in by their id alone. All five are dereferenced, so the document must have
    // them set, as FuelleKopf does.
    for (const Y_Stammsatz* satz : std::initializer_list<const Y_Stammsatz*>{
             beleg.GetDefaultErloesKonto(), beleg.GetDefaultFIBUKostenStelle(), beleg.GetVertriebsGebiet(),
             beleg.GetPosTextSchema(), beleg.GetBelegTextSchema()})
      add(satz->GetKid());
    if (const Y_TransferBeleg* const transfer = beleg.GetTransferBeleg())
      add(transfer->GetTransferNummer(), transfer->GetLieferItKontakte());
    if (const Y_InTransferBeleg* const eingang = beleg.GetInTransferBeleg()) {
      add(eingang->GetSrcTransferBelegNummer(), eingang->GetNachfolgerBelegArt());
      archive.StoreBool(eingang->ContainsConvertedPositionen());
    }
    if (beleg.IsAbschlagsZahlung()) archive.StoreBool(beleg.GetAbschlagsZahlung()->IsPosModeSet());
    return Bytes(archive);
  }
  // Expects a document to equal the one Gefuellt made last in this test; m_kopf must have been set
  // before.
  void ExpectGefuellt(const IBeleg& beleg) {
    EXPECT_EQ(beleg.GetBezeichnung(L", "), L"Haus Berger, Ostseite");
    EXPECT_EQ(beleg.GetExtSysKey(), X_String(L"ext-7"));
    EXPECT_EQ(beleg.GetLieferAnschrift().GetOrt(), L"Blaubeuren");
    // Compared inside EXPECT_TRUE so that a failure does not print the raw bytes.
    EXPECT_TRUE(Kopf(beleg) == m_kopf);
    EXPECT_EQ(beleg.GetGpId(), X_Id(Kunde));
    // The -1 of a row without positions becomes an expected sum of 0.
    EXPECT_EQ(beleg.GetBelegSumme(Mandant), Betrag(std::max(GetParam().summe, 0.0)));
    // Without a reference both sides are just the prefix, so a reference that turns up
    // unexpectedly fails as well.
    EXPECT_EQ(beleg.GetReferenzBeleg() ? beleg.GetReferenzBeleg()->ClassName().ToUtf8() : "Y_",
              "Y_" + GetParam().referenz);
    // The parts point back to their document. After copying or loading they must point to the new
    // one, not to the source.
    EXPECT_EQ(beleg.GetPositionsDaten()->GetOwner(), &beleg);
    EXPECT_EQ(beleg.GetSummenDaten()->GetOwner(), &beleg);
  }

  // Header bytes of the document from Gefuellt, as made by Kopf.
  std::string m_kopf;
};
// Runs each TEST_P of the fixture for each row, with names ending in the kind, such as
// BeginsAsItsKind/Angebot.
INSTANTIATE_TEST_SUITE_P(Alle, BelegArten, testing::ValuesIn(zeilen), testing::PrintToStringParamName());

// Looks at an untouched document: kind, number of dates, address and features as its row says. It
// uses Erzeuge and not Gefuellt, whose values would hide the defaults.
TEST_P(BelegArten, BeginsAsItsKind) {
  const Zeile& zeile = GetParam();
  EXPECT_EQ(Y_BelegFactory::CreateBelegByEnum(zeile.art())->ClassName(), zeile.ClassName());
  IBeleg& beleg = Erzeuge(zeile);
  EXPECT_EQ(beleg.GetBelegArt(), zeile.art());
  EXPECT_TRUE(beleg.IsAktiv());
  EXPECT_EQ(beleg.GetPlanungsDaten(false).GetTermine().Anzahl(), zeile.termine);
  // Outgoing transfer documents start without the customer's name in the address; the others take
  // it over.
  EXPECT_EQ(beleg.GetAnschrift().GetName(), beleg.IsOutTransferBeleg() ? Y_LStringW() : Y_LStringW(L"Berger"));
  EXPECT_TRUE(beleg.GetSummenDaten()->FindZahlBarSummenEntry());
  EXPECT_EQ(beleg.Supports(L"y_freeartikelentry"), zeile.summe >= 0);
  EXPECT_EQ(beleg.Supports(L"Y_ImportedPositionEntry"), beleg.IsInTransferBeleg());
  // The number of the feature is added to the message, since the loop alone would not tell which
  // one failed.
  for (const Y_BelegFeature feature : zeile.mit) EXPECT_TRUE(beleg.Supports(feature)) << int(feature);
  for (const Y_BelegFeature feature : zeile.ohne) EXPECT_FALSE(beleg.Supports(feature)) << int(feature);
}

// The check before storing shows that the expectations hold for the original, so a later failure
// points to storing or loading.
TEST_P(BelegArten, ComesBackFromTheDatabase) {
  IBeleg& beleg = Gefuellt();
  ExpectGefuellt(beleg);
  const std::string bytes = Bytes(beleg);
  // The size is worked out apart from the writing, so the two must agree; a field added to just
  // one of them fails here.
  EXPECT_EQ(beleg.ArchiveSize(), int(bytes.size()));
  const IBeleg& geladen = SpeichereUndLade(beleg);
  EXPECT_TRUE(Bytes(geladen) == bytes);
  ExpectGefuellt(geladen);
}

TEST_P(BelegArten, ComesBackFromItsExchangeItem) {
  const IBeleg& beleg = Gefuellt();
  const Y_ExchangeItemClass item = Item(beleg);
  const auto gelesen = Y_BelegFactory::CreateBelegFromExchangeContainer(vorgang, &item);
  // ASSERT, because the next lines dereference the result; the messages collected so far explain a
  // failure.
  ASSERT_TRUE(gelesen && gelesen->FromExchangeItem(&item)) << GetMeldungen();
  ExpectGefuellt(*gelesen);
  EXPECT_EQ(gelesen->GetBelegNummer(), beleg.GetBelegNummer());
  EXPECT_EQ(gelesen->GetVorgaengerBelegId(), beleg.GetVorgaengerBelegId());
}

// Goes further than the trips above: several positions, two tax rates and a customer discount,
// compared in full by bytes or by item.
TEST_P(BelegArten, LosesNothingOfFullTablesOnAnyWay) {
  IBeleg& beleg = Gefuellt();
  if (GetParam().summe >= 0) {
    // Only kinds with settings of their own get a construction; the others go on with the plain
    // positions.
    if (beleg.Supports(BelegEinstellungen)) AddKonstruktion(beleg, {}, 3);
    AddPosition(beleg, 7, 23.45, Stammdaten::Mwst7);
    AddKundenRabatt(beleg);
  }
  const std::string bytes = Bytes(beleg);
  EXPECT_TRUE(Bytes(*beleg.CreateCopy(nullptr)) == bytes);
  const IBeleg& geladen = SpeichereUndLade(beleg);
  EXPECT_TRUE(Bytes(geladen) == bytes);

  const Y_ExchangeItemClass item = Item(geladen);
  const auto gelesen = Y_BelegFactory::CreateBelegFromExchangeContainer(vorgang, &item);
  // The second round reads into a document that is already full. Its contents must be replaced; if
  // they were added to, the lists would grow and the comparison would name them.
  for (int mal = 0; mal < 2; ++mal) {  // then in the place of what it has
    ASSERT_TRUE(gelesen && gelesen->FromExchangeItem(&item)) << GetMeldungen();
    EXPECT_EQ(Unterschiede(item, Item(*gelesen)), "");
  }
  // An entry of an unknown type stands for an item from a newer program. Reading must be refused
  // as a whole and leave the document as it was, which the last comparison checks.
  const auto neuer = item.CreateCopy();
  neuer->GetExchangeItemClass()->GetItemSequence(L"summen.summenliste")->AddNew<Y_ExchangeItemClass>(L"y_neueart");
  EXPECT_TRUE(Verweigert(gelesen->FromExchangeItem(neuer.get())));
  EXPECT_EQ(Unterschiede(item, Item(*gelesen)), "") << "a newer program wrote the other one";
}

// Covers three ways to duplicate a state: CreateCopy keeps the bytes identical, id included,
// CopyFrom fills another document that keeps its own id, and Backup with Restore undoes changes in
// place.
TEST_P(BelegArten, IsCopiedWholeAndRestoredFromItsBackup) {
  IBeleg& beleg = Gefuellt();
  const std::string bytes = Bytes(beleg);
  const auto kopie = beleg.CreateCopy(nullptr);
  EXPECT_TRUE(Bytes(*kopie) == bytes);

  const auto anderer = beleg.Clone();
  anderer->SetOwner(vorgang);
  ASSERT_TRUE(anderer->CopyFrom(&beleg));
  EXPECT_NE(anderer->GetKid(), beleg.GetKid());
  ExpectGefuellt(*anderer);
  // A document of another kind must be refused as a source.
  EXPECT_FALSE(anderer->CopyFrom(Y_BelegFactory::CreateBelegByEnum(Art::Lv()).get()));

  // Since the bytes leave the planning dates out, they are compared on their own, against a copy
  // taken by value. The reference is read again after Restore, which therefore has to keep the
  // list in place.
  Y_BelegTerminListe& termine = beleg.GetPlanungsDaten(false).GetTermine();  // no record has these
  const Y_BelegTerminListe vorher = termine;
  ASSERT_TRUE(beleg.Backup());
  // Changes one thing in each area, dates, header and positions, so that Restore has to bring all
  // three back.
  termine.AddTail(Y_BelegTermin(AT_BelegTermin::UserTermin));
  beleg.SetBezeichnung(L"anders", {});
  beleg.GetPositionsDaten()->RemoveAll();
  ASSERT_TRUE(beleg.Restore());
  // Restoring uses the backup up, so a second Restore would need a new Backup.
  EXPECT_FALSE(beleg.HasBackup());
  EXPECT_TRUE(Bytes(beleg) == bytes);
  EXPECT_TRUE(termine == vorher);
}

// Damaged input may fail to load but must not crash. The first case is a record without its last
// byte, the rest are altered copies of the whole one.
TEST_P(BelegArten, SurvivesDamagedRecords) {
  const std::string bytes = Bytes(Gefuellt());
  Lade(GetParam().ClassName(), bytes.substr(0, bytes.size() - 1), true);
  ForEachMutation({bytes}, 40, [&](const std::string& damaged) {
    Y_Archive archive;
    archive.StoreBytes(damaged.data(), int(damaged.size()));
    // A load that succeeds and one that throws a standard exception are both accepted; any other
    // exception type would fail the test.
    try {
      Y_BelegFactory::CreateBelegByClassName(vorgang, GetParam().ClassName())->LoadFromArchive(archive);
    } catch (const std::exception&) {  // the process reports it
    }
  });
  // The damaged records may have left errors behind, which are expected here and say nothing about
  // the test.
  errors.Clear();
}

using BelegFactory = Belege;
// The class name is matched without regard to case; a name that no kind has gives null and a
// report.
TEST_F(BelegFactory, ReportsAnUnknownKind) {
  EXPECT_TRUE(Y_BelegFactory::CreateBelegByClassName(L"y_ANGEBOT"));
  EXPECT_TRUE(Verweigert(Y_BelegFactory::CreateBelegByClassName(L"Y_Mahnung") != nullptr));
}

// The same item is tried twice. The first time it is refused with a message, the second time just
// the number has been added, so its absence alone was the reason.
TEST_F(BelegFactory, BeginsAnImportedDocumentOnlyWithItsNumber) {
  Y_ExchangeItemClass item(L"y_auftrag");
  item.AddItem(L"belegdatum", Y_Date(2024, 3, 1));
  item.AddItem(L"bearbeiter", Y_LStringW(L"niemand"));
  EXPECT_FALSE(Y_BelegFactory::CreateBelegFromXML(item));
  EXPECT_TRUE(Gemeldet(L"ERF_ERR_BELEG_CREATION_KEY"));
  item.AddItem(L"belegnr", Y_LStringW(L"A-7"));
  const auto beleg = Y_BelegFactory::CreateBelegFromXML(item);
  ASSERT_TRUE(beleg && beleg->IsAuftrag());
  EXPECT_EQ(beleg->GetBelegNummer(), L"A-7");
  EXPECT_EQ(beleg->GetBelegDatum(), X_Date(Y_Date(2024, 3, 1)));
}
}  // namespace
