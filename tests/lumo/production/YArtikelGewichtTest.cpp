/*
 * Checks an article's weight as a value that an entry observes: how it is changed, copied, filled
 * from the host's data, and stored and read again. A change reports by its result whether the
 * input was acceptable and by a flag whether the weight is another one, and only the latter
 * reaches the observer. Input that is refused must leave the weight as it was, which the tests for
 * changing, filling and exchanging check each in their way.
 */
#include "lumo/production/YArtikelGewicht.h"

#include <gtest/gtest.h>

#include "platform/core/YArchive.h"
#include "platform/trade/IEinheit.h"
#include "support/RecordingErrorHandler.h"
#include "support/TestEntry.h"
#include "support/TestStammdaten.h"

namespace {
class YArtikelGewicht : public testing::Test {
 protected:
  // Expects acceptable input only. Whether the weight is another one is left in changed, which
  // each call sets anew.
  void Set(double wert) { EXPECT_TRUE(gewicht.ChangeGewichtTo(wert, changed)); }

  TestStammdaten stammdaten;
  RecordingErrorHandler handler;
  Y_ArtikelGewicht gewicht;
  Y_Error error;
  bool changed = false;
};
}  // namespace

TEST_F(YArtikelGewicht, TellsItsEntryOfAnotherWeightOnly) {
  TestEntry entry;
  gewicht.SetObserver(&entry);
  Set(5);
  EXPECT_TRUE(changed);
  EXPECT_EQ(Stammdaten::Kilogramm, gewicht.GetGewicht().GetEinheit()->GetKid());
  Set(5 + 1e-13);  // nothing that a user could mean
  EXPECT_FALSE(changed);
  Set(5.001);
  EXPECT_EQ(5.001, gewicht.GetGewicht().GetValue());
  // Not a number is refused with a message, the flag goes back to false and 5.001 stays.
  EXPECT_FALSE(gewicht.ChangeGewichtTo(std::nan(""), changed));
  EXPECT_TRUE(handler.Has(L"YCORE_ERR_INPUT_NUMBER") && !changed);
  EXPECT_EQ(5.001, gewicht.GetGewicht().GetValue());
  // One notice each for 5 and 5.001; neither the tiny difference nor the refused input has caused
  // one.
  EXPECT_EQ(std::vector(2, IPosTabEntry::CauseGewicht), entry.causes);
}

TEST_F(YArtikelGewicht, ACopyHasTheSameObserverAndAnAssignmentKeepsTheOwnOne) {
  TestEntry entry, other;
  gewicht.SetObserver(&entry);
  Y_ArtikelGewicht copy(gewicht), assigned;
  assigned.SetObserver(&other);
  // Takes over the weight but not the observer. The counts below also show that copying and
  // assigning notify nobody.
  assigned = gewicht;
  copy.ChangeGewichtTo(1, changed);
  EXPECT_EQ(1u, entry.causes.size());
  assigned.ChangeGewichtTo(2, changed);
  EXPECT_EQ(1u, entry.causes.size());
  EXPECT_EQ(1u, other.causes.size());
}

TEST_F(YArtikelGewicht, IsRequiredOfMasterDataOnly) {
  using Quelle = std::function<bool(const Y_ExchangeItem*, Y_Error&)>;
  const auto zuordnung = [this](std::uint32_t states) -> Quelle {
    // The states are captured by value, because the function is used after zuordnung has returned.
    return [this, states](auto* item, Y_Error& e) { return gewicht.UpdateZuordnungsDaten(item, states, e); };
  };
  const Quelle artikel = [this](auto* item, Y_Error& e) { return gewicht.InitByArtikelData(item, e); };
  const Quelle technik = [this](auto* item, Y_Error& e) { return gewicht.InitByTechnikData(item, e); };
  // Four sorts of input: no item at all, an item with a null value, a plain number, and infinity,
  // which is refused.
  const std::optional<X_Double> fehlt, null = X_Double(), sieben = X_Double(7.0), keine = X_Double(HUGE_VAL);
  const struct {
    Quelle quelle;
    std::optional<X_Double> wert;
    bool ok;
    // Article data must have the item, and null there means 0. For technique data null and a
    // lacking item both keep 12.5. With 0x3F the item is required and taken, with 0x40 it is
    // accepted but not taken, and with 0x80 it may be lacking.
    double gewicht;
  } cases[] = {{artikel, sieben, true, 7},
               {artikel, null, true, 0},
               {artikel, fehlt, false, 12.5},
               {artikel, keine, false, 12.5},
               {technik, sieben, true, 7},
               {technik, null, true, 12.5},
               {technik, fehlt, true, 12.5},
               {technik, keine, false, 12.5},
               {zuordnung(0x3F), sieben, true, 7},
               {zuordnung(0x3F), fehlt, false, 12.5},
               {zuordnung(0x40), sieben, true, 12.5},
               {zuordnung(0x80), fehlt, true, 12.5}};
  for (const auto& c : cases) {
    // Names the index of the case in a failure.
    SCOPED_TRACE(&c - cases);
    Y_ExchangeItemClass daten(L"artikel");
    if (c.wert) daten.AddItem(L"gewicht", *c.wert);
    // Each case starts from the same weight, so 12.5 afterwards means that nothing was taken over.
    Set(12.5);
    error.ClearErrors();
    EXPECT_EQ(c.ok, c.quelle(&daten, error));
    EXPECT_EQ(c.gewicht, gewicht.GetGewicht().GetValue());
    EXPECT_EQ(c.ok, error.IsEmpty());
    // Stands last, since its error would spoil the check above; the next round clears it.
    EXPECT_FALSE(c.quelle(nullptr, error));
  }
}

TEST_F(YArtikelGewicht, ComesBackFromArchiveAndExchange) {
  Set(12.5);
  Y_Archive archive;
  gewicht.StoreToArchive(archive);
  // The size announced beforehand has to match what was really written.
  EXPECT_EQ(archive.Bufsize(), gewicht.GetArchiveSize());
  Y_ArtikelGewicht geladen;
  geladen.LoadFromArchive(archive);
  EXPECT_EQ(gewicht.GetGewicht(), geladen.GetGewicht());

  Y_ExchangeItemClass item(L"artikelgewicht");
  EXPECT_TRUE(gewicht.ToExchangeItem(&item));
  ASSERT_TRUE(item.GetItemClass(L"gewicht"));
  Y_ArtikelGewicht gelesen;
  EXPECT_TRUE(gelesen.FromExchangeItem(&item));
  EXPECT_EQ(gewicht.GetGewicht(), gelesen.GetGewicht());
  // An item without the weight is refused, and the value read before stays.
  EXPECT_FALSE(gelesen.FromExchangeItem(std::make_unique<Y_ExchangeItemClass>(L"artikelgewicht").get()));
  EXPECT_EQ(gewicht.GetGewicht(), gelesen.GetGewicht());
}

TEST_F(YArtikelGewicht, OfANewerProgramIsReported) {
  Y_Archive archive;
  // Written by hand: a leading 2 and a number behind it. Loading has to mark the archive as
  // damaged and give one message.
  archive.StoreUByte(2);
  archive.StoreDouble(3);
  gewicht.LoadFromArchive(archive);
  EXPECT_TRUE(archive.IsDamaged());
  EXPECT_EQ(1u, handler.messages.size());
}
