/*
 * Exercises a list of single working times that keeps totals of its minutes and works out wages
 * and overheads through a calculator and a costing scheme. The fixture connects the list to an
 * entry, so a change of the times leaves a cause in entry.causes, which WurdeGemeldet reads and
 * empties. The totals are read through the exchange item, so what is checked is what would be
 * handed on. Further tests cover copying, set-up factors looked up by workplace and quantity,
 * archives of versions 1 to 6, and the exchange item there and back.
 */
#include "lumo/production/YArtikelZeit.h"

#include <gtest/gtest.h>

#include "platform/calc/IVorgabeZeiten.h"
#include "platform/calc/YArtikelZeitBerechner.h"
#include "platform/core/YArchive.h"
#include "support/RecordingErrorHandler.h"
#include "support/TestEntry.h"
#include "support/TestStammdaten.h"

namespace {
// The set-up factor may stay null, and the time then counts as it is: 20 minutes add 20 to the
// total. With 1.5, 30 minutes add 45.
Y_EinzelZeit Zeit(double minuten, const Y_ID& kostenStelle = Stammdaten::Zuschnitt, double stundenSatz = 0,
                  double arbeiter = 1, X_Double ruestZeitFaktor = {}) {
  Y_EinzelZeit zeit(kostenStelle, Y_ArbeitsZeit(minuten), Y_Currency::FromDouble(stundenSatz));
  zeit.SetArbeiterAnzahl(arbeiter);
  zeit.SetRuestZeitFaktor(ruestZeitFaktor);
  return zeit;
}

// The entry is declared before the list and is therefore destroyed after it, so the observer
// outlives the list that points to it.
class YArtikelZeit : public testing::Test {
 protected:
  YArtikelZeit() { zeit.SetObserver(&entry); }
  // Takes the list as a parameter that hides the member of the same name, so that tests can also
  // read a list they have loaded themselves.
  static double Gespeichert(const Y_ArtikelZeit& zeit, const Y_LStringW& key) {
    Y_ExchangeItemClass item(L"artikelzeit");
    EXPECT_TRUE(zeit.ToExchangeItem(&item));
    return item.GetItemValue(key)->GetDoubleValue();
  }
  double GetGesamt() const { return Gespeichert(zeit, L"gesamtarbeitszeitminuten"); }
  double GetMontage() const { return Gespeichert(zeit, L"gesamtmontagezeitminuten"); }
  // Whether the entry was told exactly once since the last question, and why
  bool WurdeGemeldet() {
    // Emptying the causes makes each call cover just what happened since the last one. No report
    // and a report with another cause both give false; two reports fail the test here.
    const auto causes = std::exchange(entry.causes, {});
    EXPECT_LE(causes.size(), 1u);
    return causes == std::vector{IPosTabEntry::CauseZeiten};
  }
  // Workplace 7, set up for 1 piece and for 10
  void SaveArbeitsPlatz() {
    Y_RuestZeitTabelle tabelle;
    tabelle.SetKid(Y_ID(71));
    tabelle.SetKurzBez(L"SAEGE");
    Y_RuestZeitTabelle::Stufen stufen;
    // A quantity between two steps takes the factor of the lower one: 12 pieces get the 1.25 of
    // step 10.
    stufen[1] = 2.0;
    stufen[10] = 1.25;
    tabelle.SetFaktoren(stufen);
    IVorgabeZeiten platz;
    platz.SetKid(Y_ID(72));
    platz.SetKurzBez(L"7");
    platz.SetNummer(7);
    // Refers to the table by its short name, so this text and the one given to the table must stay
    // equal.
    platz.SetRuestZeitTabelle(L"SAEGE");
    // A failure here leaves this helper but not the calling test, which goes on without the
    // workplace.
    ASSERT_TRUE(YGetRuestZeitenServer().Save(tabelle, error) && YGetVorgabeZeitenServer().Save(platz, error));
  }

  TestStammdaten stammdaten;
  RecordingErrorHandler handler;
  TestEntry entry;
  Y_ArtikelZeit zeit;
  Y_Error error;
};
}  // namespace

// Sawing: 30 min, set up for few pieces (· 1.5), by 2 workers at 50.00 an hour. Assembly: 20 min by one at 60.00.
TEST_F(YArtikelZeit, TimesAndCostsFollowTheScheme) {
  using namespace Stammdaten;
  zeit.AddTail(Zeit(30, Zuschnitt, 50, 2, X_Double(1.5)));
  zeit.AddTail(Zeit(20, Montagetrupp, 60));
  struct Satz {
    Y_ID kostenStelle;
    double faktor, zuschlag;
  };
  struct Werte {
    double minuten, lohn, gemeinKosten;
  };
  // The montage values are the share of the cost centre Montagetrupp and are contained in alles:
  // in the second case 108 + 20 = 128 minutes and 90 + 20 = 110.00. The overheads add up in the
  // same way, 135 + 8 = 143 in the third.
  const struct {
    std::vector<Satz> saetze;
    Werte alles, montage;
  } cases[] = {// 45 · 2 = 90 min cost 75.00, 20 min cost 20.00
               {{}, {110, 95, 0}, {20, 20, 0}},
               // 90 · 1.2 = 108 min cost 90.00 and 150 % of it; 20 min as before
               {{{Zuschnitt, 1.2, 150}}, {128, 110, 135}, {20, 20, 0}},
               // ... and 20 · 0.5 = 10 min cost 10.00 and 80 % of it
               {{{Zuschnitt, 1.2, 150}, {Montagetrupp, 0.5, 80}}, {118, 100, 143}, {10, 10, 8}}};
  Y_ArtikelZeitBerechner rechner;  // one for all: each question begins a new sum
  for (const auto& c : cases) {
    SCOPED_TRACE(&c - cases);
    Y_KalkSchema schema;
    // A cost centre without a record keeps its minutes and gets no overheads, as the first case
    // shows. The constructor takes the surcharge before the factor, the other way round than Satz.
    for (const auto& [kostenStelle, faktor, zuschlag] : c.saetze)
      schema.GetFertZuschlagIterator().AddTail(Y_FertZuschlag(kostenStelle, zuschlag, faktor));
    EXPECT_DOUBLE_EQ(c.alles.minuten, zeit.GetVorgabeZeit(rechner, schema).GetArbeitsMinuten());
    EXPECT_EQ(Y_Currency::FromDouble(c.alles.lohn), zeit.GetVorgabeZeitKosten(rechner, schema));
    EXPECT_EQ(Y_Currency::FromDouble(c.alles.gemeinKosten), zeit.GetFertigungsGMKosten(rechner, schema));
    EXPECT_DOUBLE_EQ(c.montage.minuten, zeit.GetMontageVorgabeZeit(rechner, schema).GetArbeitsMinuten());
    EXPECT_EQ(Y_Currency::FromDouble(c.montage.lohn), zeit.GetMontageVorgabeZeitKosten(rechner, schema));
    EXPECT_EQ(Y_Currency::FromDouble(c.montage.gemeinKosten), zeit.GetMontageFertigungsGMKosten(rechner, schema));
  }
}

TEST_F(YArtikelZeit, RoundsTheCostsOfAListOnce) {
  // Three times 10.00 / 60 make 0.50. Rounding each to 0.17 first would give 0.51.
  for (int i = 0; i < 3; ++i) zeit.AddTail(Zeit(1, Stammdaten::Zuschnitt, 10));  // 0.1666... each
  Y_ArtikelZeitBerechner rechner;
  // The second round uses the same calculator and would find 1.00 if the first sum were still in
  // it.
  for (int i = 0; i < 2; ++i) EXPECT_EQ(Y_Currency::FromDouble(0.5), zeit.GetVorgabeZeitKosten(rechner, {}));
}

TEST_F(YArtikelZeit, KeepsItsTotalsAndTellsTheEntry) {
  // The list grows by one element, but a time of 0 minutes leaves the totals alone, and so there
  // is no report.
  zeit.AddTail(Zeit(0));
  EXPECT_FALSE(WurdeGemeldet());  // the totals stay
  zeit.AddTail(Zeit(30, Stammdaten::Zuschnitt, 0, 1, X_Double(1.5)));
  EXPECT_TRUE(WurdeGemeldet());
  zeit.AddTail(Zeit(20, Stammdaten::Montagetrupp));
  EXPECT_TRUE(WurdeGemeldet());
  // 0 + 30 · 1.5 + 20 = 65; the assembly total has the 20 minutes of Montagetrupp alone.
  EXPECT_EQ(65, GetGesamt());
  EXPECT_EQ(20, GetMontage());

  zeit.UpdateAt(Y_ListPos(0), *zeit.pElement(0));  // perhaps another workplace: prices follow
  EXPECT_TRUE(WurdeGemeldet());
  // The three elements stand at 0 to 2, so position 3 names none: nothing is replaced, added or
  // reported.
  zeit.UpdateAt(Y_ListPos(3), Zeit(5));
  EXPECT_FALSE(WurdeGemeldet());
  EXPECT_EQ(3, zeit.Anzahl());

  // Reports wait until EndMultipleOperations, which makes a single one out of the two removals.
  zeit.StartMultipleOperations();
  zeit.RemoveAt(Y_ListPos(0));
  // The element with 0 minutes is gone, so the sawing time has moved up to position 0. Its own
  // time is the bare 30 minutes without the factor, while the total loses 45.
  EXPECT_EQ(30, zeit.ExtractAliveAt(Y_ListPos(0))->GetVorgabeZeit().GetArbeitsMinuten());
  // One element is left by now, at position 0, so there is nothing to extract at 1 and the result
  // is null.
  EXPECT_FALSE(zeit.ExtractAliveAt(Y_ListPos(1)));
  EXPECT_FALSE(WurdeGemeldet());
  zeit.EndMultipleOperations();
  EXPECT_TRUE(WurdeGemeldet());
  EXPECT_EQ(20, GetGesamt());
  zeit.RemoveAll();
  EXPECT_TRUE(WurdeGemeldet());
  EXPECT_EQ(0, GetMontage());
}

TEST_F(YArtikelZeit, ACopyHasTheSameObserverAndAnAssignmentKeepsTheOwnOne) {
  // Opened before copying, to show that the copy does not take over the pending state.
  zeit.StartMultipleOperations();
  Y_ArtikelZeit copy(zeit), assigned;
  assigned = zeit;
  // This list was created without an observer and the assignment gives it none, so the entry hears
  // nothing.
  assigned.AddTail(Zeit(1));
  EXPECT_FALSE(WurdeGemeldet());
  copy.AddTail(Zeit(1));  // its totals do not wait for the end of changes elsewhere
  EXPECT_TRUE(WurdeGemeldet());
}

TEST_F(YArtikelZeit, SetsUpWorkplacesForAQuantity) {
  SaveArbeitsPlatz();
  // Workplace 8 is not among the saved ones and stands for a lookup that fails; workplace 7 is
  // found.
  Y_EinzelZeit unbekannt = Zeit(10), saege = Zeit(10);
  unbekannt.SetArbeitsPlatzNr(8);
  saege.SetArbeitsPlatzNr(7);
  zeit.AddTail(unbekannt);
  zeit.AddTail(saege);
  zeit.SetUseRuestZeiten(true);
  // A negative quantity looks nothing up: the call succeeds even with the unknown workplace, and
  // the total stays at 10 + 10.
  EXPECT_TRUE(zeit.SetRuestZeitMenge(-1, error));  // as it is
  EXPECT_EQ(20, GetGesamt());
  EXPECT_FALSE(zeit.SetRuestZeitMenge(12, error));  // one failed, the other is renewed
  EXPECT_FALSE(error.IsEmpty());
  EXPECT_EQ(10 + 10 * 1.25, GetGesamt());
  // The new quantity is kept although the call returned false.
  EXPECT_EQ(12, zeit.GetRuestZeitMenge());
}

TEST_F(YArtikelZeit, FindsASingleTimeByItsId) {
  for (const int id : {5, 6}) {
    Y_EinzelZeit neu;
    neu.SetId(Y_ID(id));
    zeit.AddTail(neu);
  }
  Y_ListPos pos;
  EXPECT_EQ(zeit.pElement(1), zeit.pFindKey(Y_ID(6), pos));
  EXPECT_EQ(Y_ListPos(1), pos);
  EXPECT_EQ(nullptr, zeit.pFindKey(Y_ID(7), pos));
  // A search without a hit also sets the position, back to its default value, so the 1 of the
  // search before does not remain.
  EXPECT_EQ(Y_ListPos(), pos);
}

TEST_F(YArtikelZeit, ReadsTheRecordsOfAllVersions) {
  SaveArbeitsPlatz();
  Y_EinzelZeit saege = Zeit(10, Stammdaten::Zuschnitt, 0, 1, X_Double(3));
  saege.SetArbeitsPlatzNr(7);
  // What a version does not know stays as it was: set-up times in use for 1 piece, 5 min of assembly.
  const struct {
    int version;
    bool hatUse, hatMontage, hatMenge, hatKosten;
    double faktor;
  } cases[] = {{1, false, false, false, true, 3},    {2, false, false, false, false, 3},
               {3, false, false, true, false, 1.25}, {4, true, false, true, false, 3},
               {5, true, true, true, false, 3},      {6, true, true, true, false, 3}};
  for (const auto& c : cases) {
    SCOPED_TRACE(c.version);
    Y_Archive archive;
    // The version byte comes first, and the optional fields follow in a fixed order, so the order
    // of these calls is part of the format.
    archive.StoreUByte(std::uint8_t(c.version));
    if (c.hatUse) archive.StoreBool(false);
    Y_ArbeitsZeit(30).StoreToArchive(archive);
    if (c.hatMontage) Y_ArbeitsZeit(8).StoreToArchive(archive);
    if (c.hatMenge) archive.StoreInt32(12);
    if (c.hatKosten) Y_Currency::FromDouble(99).StoreToArchive(archive);
    Y_EinzelZeiten({saege}).StoreToArchive(archive);

    Y_ArtikelZeit geladen;
    geladen.SetUseRuestZeiten(true);
    geladen.SetRuestZeitMenge(1, error);
    geladen.AddTail(Zeit(5, Stammdaten::Montagetrupp));
    // Connected after the preparation, so that a cause found further down could only come from
    // loading.
    geladen.SetObserver(&entry);
    geladen.LoadFromArchive(archive);
    EXPECT_FALSE(archive.IsDamaged());
    // Reading must end exactly at the end of the archive. This also proves that the costs of
    // version 1, which appear in no result, are read past.
    EXPECT_EQ(archive.Bufsize(), archive.CurrentPos());
    EXPECT_EQ(!c.hatUse, geladen.UsesRuestZeiten());
    EXPECT_EQ(c.hatMenge ? 12 : 1, geladen.GetRuestZeitMenge());
    // The total comes from the archive and is not summed up again: in version 3 the single time
    // would give 10 · 1.25 = 12.5.
    EXPECT_EQ(30, Gespeichert(geladen, L"gesamtarbeitszeitminuten"));
    EXPECT_EQ(c.hatMontage ? 8 : 5, Gespeichert(geladen, L"gesamtmontagezeitminuten"));
    ASSERT_EQ(1, geladen.Anzahl());
    EXPECT_EQ(X_Double(c.faktor), geladen.pFirst()->GetRuestZeitFaktor());
    EXPECT_TRUE(entry.causes.empty());
    // Writing uses the newest version, so the bytes can match the input in the last case alone.
    if (c.version != 6) continue;
    Y_Archive wieder;
    geladen.StoreToArchive(wieder);
    EXPECT_TRUE(wieder.IsEqualTo(archive));
  }
}

TEST_F(YArtikelZeit, ComesBackFromExchange) {
  zeit.SetUseRuestZeiten(true);
  zeit.SetRuestZeitMenge(4, error);
  zeit.AddTail(Zeit(30, Stammdaten::Montagetrupp, 50, 2, X_Double(1.5)));
  Y_ExchangeItemClass item(L"artikelzeit");
  ASSERT_TRUE(zeit.ToExchangeItem(&item));
  Y_ArtikelZeit gelesen;
  EXPECT_TRUE(gelesen.FromExchangeItem(&item));
  EXPECT_EQ(zeit, gelesen);

  item.SetItem(L"ruestzeitmenge", X_Int32());  // null: as good as missing
  item.ExtractItemAlive(L"useruestzeiten");
  // Differs from the 4 of the first import, so that the 9 below shows a value that was left alone.
  gelesen.SetRuestZeitMenge(9, NoError());
  EXPECT_TRUE(gelesen.FromExchangeItem(&item));
  EXPECT_EQ(9, gelesen.GetRuestZeitMenge());
  EXPECT_TRUE(gelesen.UsesRuestZeiten());

  EXPECT_TRUE(handler.IsEmpty());
  // The list of single times is required, unlike the two fields above. Without it the import fails
  // and reports, and the element read before stays.
  item.ExtractItemAlive(L"einzelzeiten");
  EXPECT_FALSE(gelesen.FromExchangeItem(&item));
  EXPECT_TRUE(handler.Has(L"ERF_ERR_ARTIKELZEIT_IMPORT_FAILED"));
  EXPECT_EQ(1, gelesen.Anzahl());
}
