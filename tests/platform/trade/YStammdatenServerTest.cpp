/*
 * Exercises a cache of master data records over an in-memory database, using a small colour
 * record. Several servers on the same table stand for several workplaces: each sees its own saves
 * at once and those of others after a reload. Records already handed out must stay readable and
 * unchanged whatever happens to the table, which the thread tests rely on. Further tests cover
 * rollback, unreadable records and locked tables, where an answer scope tells "not there" from
 * "could not be read". The last two use the real unit and currency servers.
 */
#include "platform/trade/YStammdatenServer.h"

#include <thread>

#include "platform/core/YAnswerScope.h"
#include "platform/core/YError.h"
#include "platform/core/YKidFactory.h"
#include "platform/store/IWorkSpace.h"
#include "platform/trade/YGeldServer.h"
#include "platform/trade/YMenge.h"
#include "support/LockedTable.h"
#include "support/RecordingErrorHandler.h"
#include "support/TestStammdaten.h"

namespace {
class Y_Farbe : public Y_Stammsatz {
  Y_RECORD(Y_Farbe)
  Y_Farbe() = default;
  Y_Farbe(int kid, const Y_LStringW& kurzBez, int ral) : m_Ral(ral) {
    SetKid(Y_ID(kid));
    SetKurzBez(kurzBez);
  }
  Y_FIELD(int, Ral)
};
// The name and version given here are stored with the record; Y_NeueFarbe below uses the same name
// with a higher version to imitate data this class cannot read.
void Y_Farbe::Fields(Y_Fields& f) {
  f.Version(L"Y_Farbe", 1);
  f(L"ral", m_Ral);
}
using Server = Y_StammdatenServer<Y_Farbe>;

class YStammdatenServer : public testing::Test {
 protected:
  // The database is set globally and has to be in place before the first save. The destructor
  // clears it again, otherwise the next test would start with this one's records.
  YStammdatenServer() {
    YSetStammdatenDatabase(m_database);
    for (const Y_Farbe& farbe : {Y_Farbe(1, L"Weiß", 9016), Y_Farbe(2, L"Anthrazit", 7016), Y_Farbe(3, L"Moos", 6005)})
      EXPECT_TRUE(m_server.Save(farbe, m_error));
  }
  ~YStammdatenServer() override { YSetStammdatenDatabase(nullptr); }

  std::shared_ptr<Y_Database> m_database = Y_Database::OpenInMemory();
  Server m_server{L"FARBE"};
  Y_Error m_error;
};

TEST_F(YStammdatenServer, FindsByIdAndShortNameInOrderOfTheNames) {
  Server server(L"FARBE");  // reads what the other one saved
  EXPECT_EQ(server.GetEntry(Y_ID(2))->GetRal(), 7016);
  EXPECT_EQ(server.GetEntryByKurzBez(L"Moos")->GetKid(), Y_ID(3));
  // Short names are matched with regard to case.
  EXPECT_EQ(server.GetEntryByKurzBez(L"moos"), nullptr);
  // One server has loaded the records, the other has saved them in the order of their ids. Both
  // must list them by name: Anthrazit 7016, Moos 6005, Weiß 9016.
  for (const Server* einer : {&server, &m_server}) {
    std::vector<int> folge;
    for (const Y_Farbe* farbe : einer->GetListe()) folge.push_back(farbe->GetRal());
    EXPECT_EQ(folge, (std::vector{7016, 6005, 9016}));
  }
  // The empty id and the two ids for "no entry" and "all entries" are never found and cannot be
  // saved. Id 9 is merely unused, so its save succeeds.
  for (const Y_ID& kid : {Y_ID(), Y_KidFactory::GetKidKeinenEintrag(), Y_KidFactory::GetKidAlleEintraege(), Y_ID(9)}) {
    EXPECT_EQ(server.GetEntry(kid), nullptr);
    EXPECT_EQ(server.Save(Y_Farbe(int(kid.ToInt64()), L"x", 1), m_error), kid == Y_ID(9));
  }
  EXPECT_EQ(server.GetEntryByKurzBez({}), nullptr);
}

TEST_F(YStammdatenServer, WhoHasFoundARecordKeepsItAcrossReloadRemovalAndReturn) {
  const Y_Farbe* const weiss = m_server.GetEntry(Y_ID(1));
  Server andererPlatz(L"FARBE");
  ASSERT_TRUE(andererPlatz.Save(Y_Farbe(1, L"Weiß", 9010), m_error));
  // The other server's save does not show before a reload, and the same pointer comes back until
  // then.
  EXPECT_EQ(m_server.GetEntry(Y_ID(1)), weiss);
  ASSERT_TRUE(m_server.Reload());
  // A reload puts a new object in place of the changed record instead of overwriting the old one,
  // so pointers handed out earlier keep their values: 9016 in the old, 9010 in the new.
  const Y_Farbe* const neues = m_server.GetEntry(Y_ID(1));
  EXPECT_EQ(neues->GetRal(), 9010);
  EXPECT_EQ(weiss->GetRal(), 9016);  // another thread may be reading it

  ASSERT_TRUE(andererPlatz.Delete(Y_ID(1), m_error));
  ASSERT_TRUE(m_server.Reload());
  EXPECT_EQ(m_server.GetEntry(Y_ID(1)), nullptr);
  EXPECT_EQ(m_server.GetEntryByKurzBez(L"Weiß"), nullptr);
  EXPECT_EQ(m_server.GetListe().size(), 2u);
  // Removed from the lists, yet the object itself lives on for whoever holds it.
  EXPECT_EQ(neues->GetRal(), 9010);

  ASSERT_TRUE(m_server.Save(Y_Farbe(1, L"Reinweiß", 9010), m_error));
  EXPECT_EQ(m_server.GetEntryByKurzBez(L"Reinweiß"), m_server.GetEntry(Y_ID(1)));
  // Renaming must also drop the old name from the lookup by short name, or Reinweiß would still
  // lead to a record.
  ASSERT_TRUE(m_server.Save(Y_Farbe(1, L"Altweiß", 9010), m_error));
  EXPECT_EQ(m_server.GetEntryByKurzBez(L"Reinweiß"), nullptr);
  EXPECT_EQ(m_server.GetListe().front()->GetKurzBez(), L"Altweiß");
  EXPECT_EQ(neues->GetKurzBez(), L"Weiß");
  EXPECT_FALSE(m_server.Delete(Y_ID(77), m_error));
}

TEST_F(YStammdatenServer, ReadsAfreshFromAnotherDatabase) {
  // Without a database nothing is found, not even what the server had loaded before, and a save
  // fails with an error.
  YSetStammdatenDatabase(nullptr);
  EXPECT_EQ(m_server.GetEntry(Y_ID(1)), nullptr);
  EXPECT_FALSE(m_server.Save(Y_Farbe(1, L"Weiß", 9016), m_error));
  EXPECT_FALSE(m_error.IsEmpty());
  YSetStammdatenDatabase(m_database);
  EXPECT_EQ(m_server.GetEntry(Y_ID(1))->GetRal(), 9016);
}

TEST_F(YStammdatenServer, HasWhatIsStoredOnceATransactionIsUndone) {
  {
    // Never committed, so the end of the block undoes all three changes.
    const Y_Transaction import(*m_database);
    ASSERT_TRUE(m_server.Save(Y_Farbe(1, L"Weiß", 9010), m_error) && m_server.Save(Y_Farbe(4, L"Rot", 3000), m_error) &&
                m_server.Delete(Y_ID(2), m_error));
    EXPECT_EQ(m_server.GetEntry(Y_ID(4))->GetRal(), 3000);
  }
  // The server had already taken over the changes, so it must notice the rollback: the old value
  // is back, the new record gone and the deleted one found again.
  EXPECT_EQ(m_server.GetEntry(Y_ID(1))->GetRal(), 9016);
  EXPECT_EQ(m_server.GetEntry(Y_ID(4)), nullptr);
  EXPECT_EQ(m_server.GetEntryByKurzBez(L"Anthrazit")->GetRal(), 7016);
}

class Y_NeueFarbe : public Y_Stammsatz {
  Y_RECORD(Y_NeueFarbe)
};
void Y_NeueFarbe::Fields(Y_Fields& f) { f.Version(L"Y_Farbe", 9); }

// One unreadable record must not cost the others: the reload reports failure, but the readable
// records stay available.
TEST_F(YStammdatenServer, LeavesOutARecordThatItCannotReadAndSaysSo) {
  Y_NeueFarbe neue;  // saved by a newer program
  neue.SetKid(Y_ID(8));
  neue.SetKurzBez(L"Rost");
  ASSERT_TRUE(Y_StammdatenServer<Y_NeueFarbe>(L"FARBE").Save(neue, m_error));

  RecordingErrorHandler handler;
  EXPECT_FALSE(m_server.Reload());
  EXPECT_TRUE(handler.Has(L"YTRADE_ERR_STAMMSATZ_UNLESBAR"));
  // Runs a search that finds nothing and tells whether that result is in doubt. Each search gets a
  // scope of its own, so that an earlier gap does not count against it.
  const auto vermisst = [&](const auto& suche) {
    const Y_AnswerScope answers;
    EXPECT_EQ(suche(), nullptr);
    return !answers.AreComplete();
  };
  const auto nieVergeben = [](const Y_Farbe& farbe) { return farbe.GetRal() == 9999; };
  EXPECT_TRUE(vermisst([&] { return m_server.GetEntry(Y_ID(8)); }));
  EXPECT_TRUE(vermisst([&] { return m_server.GetEntryByKurzBez(L"Rost"); }));
  // The unreadable record might have matched, so an unsuccessful search is incomplete. Id 77 below
  // is certain to be absent, because the id of the unreadable record is known.
  EXPECT_TRUE(vermisst([&] { return m_server.Search(nieVergeben); }));
  EXPECT_FALSE(vermisst([&] { return m_server.GetEntry(Y_ID(77)); }));
  EXPECT_EQ(m_server.GetEntry(Y_ID(3))->GetRal(), 6005);
  EXPECT_TRUE(m_server.Save(Y_Farbe(8, L"Rost", 8004), m_error));  // mended
  EXPECT_TRUE(m_server.Reload());
  EXPECT_FALSE(vermisst([&] { return m_server.Search(nieVergeben); }));
}

// Within one answer scope a failed load is not repeated, even once the lock is gone, and is
// reported once. The next scope tries again.
TEST_F(YStammdatenServer, ReadsALockedTableWithTheNextJob) {
  RecordingErrorHandler handler;
  const Server server(L"FARBE");
  {
    const Y_AnswerScope job;
    {
      const LockedTable gesperrt("FARBE");
      EXPECT_EQ(server.GetEntry(Y_ID(1)), nullptr);
      EXPECT_TRUE(server.GetListe().empty());
    }
    EXPECT_EQ(server.GetEntry(Y_ID(1)), nullptr);  // each attempt may wait for seconds
    EXPECT_FALSE(job.AreComplete());
    EXPECT_EQ(handler.messages.size(), 1u);
  }
  const Y_AnswerScope naechster;
  EXPECT_EQ(server.GetEntry(Y_ID(1))->GetRal(), 9016);
  EXPECT_TRUE(naechster.AreComplete());
}

// The host's message box shows its own name from master data, say.
TEST_F(YStammdatenServer, WhoIsToldOfALockedTableMayAskForItsRecords) {
  // Asks the server for a record from within the server's own error message. The server must not
  // hold a lock at that moment or start another load, or the call would hang or report without
  // end.
  class Neugierig final : public IErrorHandler {
   public:
    explicit Neugierig(const Server& server) : m_server(server) { YSetErrorHandler(this); }
    ~Neugierig() override { YSetErrorHandler(nullptr); }
    int gefragt = 0;

   private:
    void Handle(AT_ErrorType, const Y_Error&) override {
      // Guards against endless recursion should the nested question cause a message too; the count
      // of 1 below proves that it does not.
      if (gefragt++ > 0) return;
      EXPECT_EQ(m_server.GetEntry(Y_ID(1)), nullptr);
    }
    const Server& m_server;
  };
  const Server server(L"FARBE");
  const Y_AnswerScope job;
  const LockedTable gesperrt("FARBE");
  const Neugierig handler(server);
  EXPECT_EQ(server.GetEntry(Y_ID(1)), nullptr);
  EXPECT_EQ(handler.gefragt, 1);
}

TEST_F(YStammdatenServer, SeveralThreadsMayAskFirst) {
  // A fresh server in each round, since just its first question triggers the load that the threads
  // compete for.
  for (int runde = 0; runde < 50; ++runde) {
    Server server(L"FARBE");
    std::vector<const Y_Farbe*> gefunden(4);
    std::vector<std::thread> threads;
    for (const Y_Farbe*& farbe : gefunden) threads.emplace_back([&] { farbe = server.GetEntry(Y_ID(2)); });
    for (std::thread& thread : threads) thread.join();
    // Equal pointers show that the threads share one loaded set of records, not one each.
    for (const Y_Farbe* farbe : gefunden) ASSERT_EQ(farbe, server.GetEntry(Y_ID(2)));
    ASSERT_NE(gefunden[0], nullptr);
  }
}

// A comparison of prices reloads what it calculates with, in a thread of its own, and a colleague changes it.
TEST_F(YStammdatenServer, EachThreadFindsWhatIsThereWhileAnotherReloads) {
  Server andererPlatz(L"FARBE");
  std::atomic<bool> fertig = false;
  std::atomic<int> vermisst = 0;
  std::vector<std::thread> threads;
  for (int i = 0; i < 3; ++i)
    threads.emplace_back([&] {
      while (!fertig) {
        // Ids 1 to 3 exist throughout, so a null at any time means that a reader saw a
        // half-finished reload.
        vermisst += !m_server.GetEntry(Y_ID(2)) || !m_server.GetEntryByKurzBez(L"Moos");
        for (const Y_Farbe* farbe : m_server.GetListe()) vermisst += farbe->GetRal() < 1000;
        const Y_Farbe* const weiss = m_server.GetEntry(Y_ID(1));
        const Y_LStringW bezeichnung = weiss->GetLangBez();
        // The writer stores the number as the long name as well, for example 9005 and "9005", so a
        // mismatch reveals a mixed record. The record from the fixture has no long name and is
        // exempt.
        vermisst += !bezeichnung.IsEmpty() && bezeichnung != X_Int32(weiss->GetRal()).ToString();  // half old, half new
      }
    });
  for (int i = 0; i < 200; ++i) {
    Y_Farbe weiss(1, L"Weiß", 9000 + i);
    weiss.SetLangBez(X_Int32(9000 + i).ToString());
    // Failures in this loop must not leave the test early: destroying threads that have not been
    // joined ends the program.
    EXPECT_TRUE(andererPlatz.Save(weiss, m_error));
    EXPECT_TRUE(andererPlatz.Save(Y_Farbe(10 + i, L"Neu", 1000 + i), m_error) && m_server.Reload());
    EXPECT_EQ(m_server.GetEntry(Y_ID(10 + i))->GetRal(), 1000 + i);
  }
  fertig = true;
  for (std::thread& thread : threads) thread.join();
  EXPECT_EQ(vermisst, 0);
}

TEST(YGeldServer, AQuantityFollowsItsUnitWhenAColleagueHasChangedThat) {
  const TestStammdaten stammdaten;
  const Y_Menge menge(2, Stammdaten::Millimeter);
  IEinheit zoll = *menge.GetEinheit();
  // Works on a copy, so the record in the server stays as it is until the reload. The factor grows
  // by 254/10 = 25.4: ten such units are 254 mm, or 0.254 in the base unit metre.
  zoll.SetZaehler(254 * zoll.GetZaehler());
  zoll.SetNenner(10 * zoll.GetNenner());
  Y_Error error;
  ASSERT_TRUE(Y_UC_Einheiten(L"EINHEIT").Save(zoll, error) && YGetEinheitenServer().Reload());
  // The quantity was created before the change and still finds the new record, so it looks its
  // unit up afresh.
  EXPECT_EQ(menge.GetEinheit(), YGetEinheitenServer().GetEntry(Stammdaten::Millimeter));
  EXPECT_EQ(menge.GetEinheit()->ToBasis(10), 0.254);
}

TEST(YGeldServer, KnowsTheUsualMasterData) {
  const TestStammdaten stammdaten;
  EXPECT_EQ(YGetWaehrungsServer().GetStdWaehrung(L"usd")->GetUmrechnungswert(), 1.0837);
  // Null because the test data has no such currency; the lookup above succeeds in lower case,
  // unlike that by short name.
  EXPECT_EQ(YGetWaehrungsServer().GetStdWaehrung(L"GBP"), nullptr);
  EXPECT_EQ(YGetEinheitenServer().GetBasisEinheit(L"IENUM_BASISEINHEIT_METER")->GetKid(), Stammdaten::Meter);
  EXPECT_TRUE(YGetEinheitenServer().GetEntryByKurzBez(L"Stck")->IsStueckKompatibel());
}
}  // namespace
