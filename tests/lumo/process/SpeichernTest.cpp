// What a process promises about its records: all or nothing, two users, damage, and no document read unasked.
#include <fcntl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <random>

#include "../../../examples/host/Belegkette.h"
#include "lumo/crm/YBelegCrmDatenErsteller.h"
#include "lumo/crm/YBelegUrBelegDatenErsteller.h"
#include "lumo/documents/YAbschlagsZahlung.h"
#include "lumo/documents/YAngebot.h"
#include "lumo/documents/YAuftrag.h"
#include "lumo/documents/YBelegFactory.h"
#include "lumo/documents/YBelegListe.h"
#include "lumo/documents/YBetriebsAuftrag.h"
#include "lumo/documents/YGutschrift.h"
#include "lumo/documents/YHauptAuftrag.h"
#include "lumo/documents/YLieferschein.h"
#include "lumo/documents/YRechnung.h"
#include "lumo/documents/YSchlussRechnung.h"
#include "lumo/documents/YShortBelegListe.h"
#include "lumo/einvoice/YBelegERechnungDeuDatenErsteller.h"
#include "lumo/einvoice/YBelegERechnungItaDatenErsteller.h"
#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/erp/YBelegFibuDatenErsteller.h"
#include "lumo/erp/YBelegStatistikObjectErsteller.h"
#include "lumo/erp/YBelegVertreterUmsatzDatenErsteller.h"
#include "lumo/erp/YErpKalkulationsDatenErsteller.h"
#include "lumo/erp/YErpVorgangsAbrechnungSWDatenErsteller.h"
#include "lumo/evaluation/YBelegAuswertDatenErsteller.h"
#include "lumo/gaeb/YBelegGaebX84DatenErsteller.h"
#include "lumo/managers/YBelegManager.h"
#include "lumo/measurement/YAufmassImportManager.h"
#include "lumo/measurement/YBelegAufmassDatenErsteller.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/postab/YPosTabEntryFactory.h"
#include "lumo/postab/YSumTabEntryFactory.h"
#include "lumo/postab/YVKVorgangFactory.h"
#include "lumo/pricereports/YBelegStatusReporter.h"
#include "lumo/pricereports/YBelegSummenReporter.h"
#include "lumo/printdata/YBelegDruckDatenErsteller.h"
#include "lumo/printdata/YBelegListenDruckDatenErsteller.h"
#include "lumo/process/YStorableBeleg.h"
#include "lumo/process/YStubErsteller.h"
#include "lumo/process/YVorgangArchivierer.h"
#include "lumo/process/YVorgangManager.h"
#include "lumo/provisioning/YBelegBereitstellungsDatenErsteller.h"
#include "lumo/reports/YPosTabGewichtJePosReporter.h"
#include "lumo/services/YLumoSqlCommandFactory.h"
#include "lumo/status/YPosTabEntryArt.h"
#include "lumo/status/YPosUebData.h"
#include "lumo/totalstable/YSumTabZeilenArten.h"
#include "platform/core/IWorkerThread.h"
#include "platform/core/YHostCall.h"
#include "platform/store/YDataContainer.h"
#include "platform/trade/YAtBelegDruckStatus.h"
#include "support/ArchiveBytes.h"
#include "support/Mutations.h"
#include "support/SmallDisk.h"
#include "support/TechnikSaetze.h"
#include "support/TempFolder.h"
#include "support/TestVorgang.h"

namespace {
// Somebody with a workspace of his own.
struct Benutzer {
  // workSpace is declared before vorgang, and members are initialised in that order, so the
  // process can be fetched from a workspace that already exists. The pointer is not deleted here.
  // It is null when the database has no process with this id, which the test of a failed first
  // insert relies on.
  Benutzer(const std::shared_ptr<Y_Database>& database, const Y_ID& kid)
      : workSpace(database), vorgang(workSpace.Get(Y_VkVorgang(kid))) {}
  // Returns false when the document cannot be opened. Setting the name alone is not enough:
  // UpdateBeleg tells the process that the document has changed. The database learns of it only
  // with the next Save, so two users can hold different names for one document at the same time.
  bool Benenne(const Y_ID& kid, const Y_LStringW& text) {
    IBeleg* const beleg = vorgang->GetBeleg(kid);
    if (beleg) beleg->SetBezeichnung(text, L"|");
    return beleg && vorgang->UpdateBeleg(kid, beleg);
  }
  // Shows the state in this user's own workspace, including what he has not saved. To see what is
  // stored, the tests ask a freshly opened user instead. The document must be there, since the
  // pointer is not checked.
  Y_LStringW Name(const Y_ID& kid) const { return vorgang->GetBeleg(kid)->GetBezeichnung(L"|"); }
  IWorkSpace workSpace;
  Y_VkVorgang* vorgang;
};

// While one of these lives, SQLite takes every statement of a transaction and refuses its COMMIT.
struct VollePlatte : SmallDisk {  // no file gets larger than this one is; SQLite gives the transaction up
  // The limit is the size of the file at the moment of construction, so a change is refused only
  // if it makes the file grow. That is why the tests that use it write texts of 200'000 random
  // letters.
  explicit VollePlatte(const std::filesystem::path& file) : SmallDisk(std::filesystem::file_size(file)) {}
};

// The obstacle exists from construction to destruction. Unlike VollePlatte it does not depend on
// how much is written: a writer needs the locked bytes for himself at the commit, while other
// readers can still share them.
class Leser {  // holds the lock of a program that is reading; SQLite waits in vain, and the transaction stays open
 public:
  explicit Leser(const std::filesystem::path& file) : m_file(open(file.c_str(), O_RDONLY)) {
    // The zeros matter: l_whence 0 counts l_start from the beginning of the file, and a lock of an
    // open file description demands that l_pid is 0.
    struct flock shared = {};
    shared.l_type = F_RDLCK;
    shared.l_start = 0x40000002;  // the bytes that SQLite's readers lock
    shared.l_len = 510;
    // An ordinary POSIX lock belongs to the whole process and would not stand in the way of
    // SQLite, which runs in this same process. A lock of the open file description conflicts with
    // other descriptors in the same process too.
    EXPECT_EQ(fcntl(m_file, F_OFD_SETLK, &shared), 0);
  }
  // No other descriptor shares this open file description, so closing it gives up the lock. After
  // that the next Save can go through.
  ~Leser() { close(m_file); }

 private:
  const int m_file;
};

// The seed is fixed, so a given length yields the same text on every run. One letter from a to z
// is added per round, so the text ends up with exactly the wanted length; 0 or less gives an empty
// text.
Y_LStringW Rauschen(int length) {  // which no compression makes small
  std::minstd_rand random(7);
  std::wstring text;
  while (int(text.size()) < length) text += wchar_t(L'a' + random() % 26);
  return Y_LStringW(text);
}

// Every test begins with one saved process that holds two quotes, both named "alt", with 2 pieces
// at 100 each. With tax that is 200 * 1.19 = 238, the sum many tests compare with. The fixture's
// own process often plays the other user, while Oeffne supplies further ones on the same database.
class Speichern : public testing::Test, public TestVorgang {
 protected:
  Speichern() {
    // The loop runs over the addresses of the two ids, so one body makes both quotes and fills
    // both members. erster is made first and therefore has the number B-1; the next document a
    // test adds is B-3.
    for (Y_ID* kid : {&erster, &zweiter}) {
      auto& angebot = Neu<Y_Angebot>();
      AddPosition(angebot, 2, 100);
      angebot.SetBezeichnung(L"alt", L"|");
      *kid = angebot.GetKid();
    }
    // Googletest builds a new fixture for each test, so this save is repeated before each one, and
    // ids or records of one test do not reach the next.
    Speichere();
  }
  // Each call gives a user with a new workspace on the shared database. Two users opened before a
  // save both hold the old state, which is how the tests bring about a conflict; one opened after
  // it shows what was stored.
  Benutzer Oeffne() { return {stammdaten.GetDatabase(), vorgang->GetKid()}; }
  // Rewrites the stored bytes of a document behind the back of the process, through a workspace of
  // its own. The change can cut, empty or replace them. It affects whoever reads the record
  // afterwards, not documents that are already open. A failed ASSERT leaves only this helper, and
  // the test goes on.
  void ChangeRecord(const Y_ID& kid, const std::function<void(std::string&)>& change) {
    IWorkSpace raw(stammdaten.GetDatabase());
    Y_StorableBeleg& record = *raw.Get(Y_StorableBeleg(kid));
    std::string bytes = BytesOf(*record.GetBelegData());
    change(bytes);
    record.SetBelegData(Y_ArchiveRef(std::make_unique<Y_Archive>(ArchiveOf(bytes))));
    ASSERT_TRUE(raw.Update(record));
  }
  // The record is taken from the database without being read as a document, so a damaged one can
  // be compared byte by byte before and after a save. The record must exist.
  std::string Stored(const Y_ID& kid) {
    IWorkSpace raw(stammdaten.GetDatabase());
    return BytesOf(*raw.Get(Y_StorableBeleg(kid))->GetBelegData());
  }
  // Opens the file again on each call instead of handing out the fixture's database. The tests of
  // failing commits and of the killed program use it, since they need a real file that can be
  // limited, locked and opened anew.
  std::shared_ptr<Y_Database> OeffneDatei() const { return Y_Database::Open(folder.File("vorgaenge.db"), NoError()); }
  std::filesystem::path Datei() const { return folder.Path() / "vorgaenge.db"; }
  // Carries the fixture's process into another workspace by way of an archive. The documents keep
  // their ids, so erster and zweiter name them in the copy as well. The copy is not stored yet;
  // the caller owns it and must keep the workspace alive as long as the copy.
  std::unique_ptr<Y_VkVorgang> KopieFuer(IWorkSpace& ziel) {
    Y_VorgangArchivierer archivierer;
    auto kopie = Y_VKVorgangFactory::CreateVorgang(&ziel);
    Verlange(archivierer.DoWork(vorgang), "archiving");
    Y_Archive archive(*archivierer.GetVorgangsArchiv());
    Verlange(kopie->ImportFromArchive(archive, nullptr, NoError()), "reading");
    return kopie;
  }
  // Stores a copy of the process in the file and returns only its id, because the workspace ends
  // with this function. Tests open the process again by this id, and its documents by erster and
  // zweiter.
  Y_ID InDatei() {
    IWorkSpace file(OeffneDatei());
    auto kopie = KopieFuer(file);
    return file.Insert(kopie)->GetKid();
  }

  TempFolder folder;
  Y_ID erster, zweiter;
};

TEST_F(Speichern, TheSecondUserIsToldAndNeitherLosesAnything) {
  // Both are opened before anybody saves, so both start from the same stored state. If Bert were
  // opened after Anna's save, there would be no conflict.
  Benutzer anna = Oeffne(), bert = Oeffne();
  // Bert changes both documents, Anna only the second. His save can therefore write the first one
  // before it meets the conflict, and the checks below show that this write does not remain.
  ASSERT_TRUE(bert.Benenne(erster, L"Bert") && bert.Benenne(zweiter, L"Bert"));
  ASSERT_TRUE(anna.Benenne(zweiter, L"Anna") && anna.vorgang->Save());

  EXPECT_FALSE(bert.vorgang->Save());
  EXPECT_FALSE(errors.IsEmpty());
  EXPECT_FALSE(bert.vorgang->Save());  // trying again does not get past the other's change
  EXPECT_EQ(bert.Name(erster), L"Bert");
  EXPECT_EQ(Oeffne().Name(erster), L"alt");  // written before the conflict showed, and taken back
  EXPECT_EQ(Oeffne().Name(zweiter), L"Anna");

  // Reload takes the stored state and drops what he had not saved. That is why he has to name the
  // first document again before his next save succeeds.
  ASSERT_TRUE(bert.vorgang->Reload());
  EXPECT_EQ(bert.Name(zweiter), L"Anna");
  EXPECT_TRUE(bert.Benenne(erster, L"Bert") && bert.vorgang->Save()) << GetMeldungen();
  EXPECT_EQ(Oeffne().Name(erster), L"Bert");
}

// The host's progress window saves from time to time.
TEST_F(Speichern, WhatWasSavedInTheMiddleOfAChangeAddsUpLaterOn) {
  // Plays the progress window: each report of progress saves the process, so documents are stored
  // while their evaluation is only half done. It never asks for an abort.
  struct Fenster : IWorkerThread {
    explicit Fenster(std::function<void()> speichere) : Speichere(std::move(speichere)) {}
    bool HasToAbort() const override { return false; }
    void ReportProgress(const Y_LStringW&, int, int, bool) override { Speichere(); }
    const std::function<void()> Speichere;
  } fenster([&] { Speichere(); });
  auto& neues = Neu<Y_Angebot>();
  // The subtotal covers 5 * 100 + 1 * 70 = 570. Once the first position is removed it must be 70.
  // A total that was stored halfway and then added to would show up as another number.
  AddPosition(neues, 5, 100);
  AddPosition(neues, 1, 70);
  Y_PosTab* const zeilen = neues.GetPositionsDaten();
  ASSERT_TRUE(zeilen->AddTail(Y_PosTabEntryFactory::CreatePositionByClassName(zeilen, L"Y_ZwSumEntry")) &&
              neues.AktualisiereAuswertung(&fenster));
  const Y_ID kid = neues.GetKid();
  // No save follows the evaluation, so this workspace reads what the window stored during it, not
  // the finished objects in memory.
  IWorkSpace spaeter(stammdaten.GetDatabase());
  IBeleg& angebot = *spaeter.Get(Y_VkVorgang(vorgang->GetKid()))->GetBeleg(kid);
  ASSERT_TRUE(angebot.GetPositionsDaten()->RemoveAt(Y_ListPos(0)) && angebot.AktualisiereAlles());
  EXPECT_EQ(angebot.GetPositionsDaten()->pLast()->GetAuszuweisendenGesamtPreis(Mandant), Betrag(70));
}

TEST_F(Speichern, ASaveThatWasUndoneCanBeRepeated) {
  // The three changes cover the three things a save does: a document is added, one is changed and
  // one is deleted. Each must still count as unsaved after the rollback.
  const Y_ID neu = Neu<Y_Auftrag>().GetKid();
  GetBeleg(erster).SetBezeichnung(L"neu", L"|");
  ASSERT_TRUE(vorgang->UpdateBeleg(erster, &GetBeleg(erster)) && vorgang->DeleteBeleg(zweiter));
  {
    // Save succeeds inside this outer transaction, but the transaction ends with the block without
    // a Commit, so everything written is taken back. The process must notice that, or the second
    // Save would find nothing to do.
    const Y_Transaction neverCommitted(*stammdaten.GetDatabase());
    ASSERT_TRUE(vorgang->Save());
  }
  EXPECT_EQ(Oeffne().Name(erster), L"alt");
  EXPECT_EQ(Oeffne().Name(zweiter), L"alt");
  EXPECT_FALSE(Oeffne().vorgang->GetBeleg(neu));

  ASSERT_TRUE(vorgang->Save()) << GetMeldungen();
  EXPECT_EQ(Oeffne().Name(erster), L"neu");
  EXPECT_TRUE(Oeffne().vorgang->GetBeleg(neu));
  // The two are erster and the new order; zweiter is gone. The next check looks for its record
  // directly, since a record could be left behind that the process no longer lists.
  EXPECT_EQ(Oeffne().vorgang->GetCountBelege(), 2);
  EXPECT_FALSE(IWorkSpace(stammdaten.GetDatabase()).Get(Y_StorableBeleg(zweiter)));
}

TEST_F(Speichern, ACommitThatFailsStoresNothingAndSavingAgainWorks) {
  const Y_ID kid = InDatei();
  Benutzer anna(OeffneDatei(), kid);
  // Long and incompressible, so that storing it must enlarge the file. A short name might fit into
  // space the file already has, and VollePlatte would then refuse nothing.
  const Y_LStringW lang = Rauschen(200'000);
  auto auftrag = std::make_unique<Y_Auftrag>(Y_KidFactory::GetNewKid());
  const Y_ID neu = auftrag->GetKid();
  anna.vorgang->SetBezeichnung(L"neu", L"|");
  ASSERT_TRUE(anna.Benenne(erster, lang) && anna.vorgang->DeleteBeleg(zweiter) &&
              anna.vorgang->InsertBeleg(std::move(auftrag), false));

  // Reads through new connections and looks for a trace of each kind of change: the name of the
  // process, the renamed document, the deleted one and the added one. One that came through alone
  // would be half a save.
  const auto expectNothingStored = [&] {
    const Benutzer bert(OeffneDatei(), kid);
    EXPECT_NE(bert.vorgang->GetBezeichnung(L"|"), L"neu");
    EXPECT_TRUE(bert.Name(erster) == L"alt" && bert.Name(zweiter) == L"alt");
    EXPECT_FALSE(IWorkSpace(OeffneDatei()).Get(Y_StorableBeleg(neu)));
  };
  // Takes the obstacle as a unique_ptr so that it can be removed right after the save, before the
  // checks open the file again. The result is kept in a variable until then. Clearing the errors
  // makes the next call prove its own message.
  const auto expectRefusedBy = [&]<class Hindernis>(std::unique_ptr<Hindernis> hindernis) {
    const bool saved = anna.vorgang->Save();
    hindernis.reset();
    EXPECT_FALSE(saved);
    EXPECT_TRUE(errors.Has(L"ERR_LUMO_VORGANG_NICHT_GESPEICHERT")) << GetMeldungen();
    errors.Clear();
    expectNothingStored();
  };
  {  // in a transaction of the host, which shows that it is the commit that fails
    // The transaction is declared after the limit and so ends before it, which means that the
    // rollback still happens while the limit is in force.
    const VollePlatte voll(Datei());
    Y_Transaction transaction(*anna.workSpace.GetDatabase());
    ASSERT_TRUE(anna.vorgang->Save());
    ASSERT_FALSE(transaction.Commit(NoError()));
  }
  expectNothingStored();
  expectRefusedBy(std::make_unique<VollePlatte>(Datei()));
  expectRefusedBy(std::make_unique<Leser>(Datei()));

  // The changes were made once, before three failed attempts. That this save stores all of them
  // shows that none of the failures marked anything as saved.
  ASSERT_TRUE(anna.vorgang->Save()) << GetMeldungen();
  const Benutzer bert(OeffneDatei(), kid);
  EXPECT_EQ(bert.vorgang->GetBezeichnung(L"|"), L"neu");
  EXPECT_EQ(bert.vorgang->GetCountBelege(), 2);
  EXPECT_TRUE(bert.Name(erster) == lang && bert.vorgang->GetBeleg(neu));
  EXPECT_FALSE(IWorkSpace(OeffneDatei()).Get(Y_StorableBeleg(zweiter)));
}

TEST_F(Speichern, ANewProcessWhoseCommitFailsStaysWithItsUser) {
  const Y_ID erstes = InDatei();
  IWorkSpace file(OeffneDatei());
  auto neu = Y_VKVorgangFactory::CreateVorgang(&file);
  auto angebot = std::make_unique<Y_Angebot>(Y_KidFactory::GetNewKid());
  // The ids are noted now because the quote is about to be moved into the process, and the process
  // later into the workspace.
  const Y_ID kid = neu->GetKid(), beleg = angebot->GetKid();
  angebot->SetBezeichnung(Rauschen(200'000), L"|");
  ASSERT_TRUE(neu->InsertBeleg(std::move(angebot), false));

  {
    const VollePlatte voll(Datei());
    // neu is handed over by name and used again further down. After a refused insert it must
    // therefore still own the process with its quote, and only an insert that succeeds may take
    // it.
    ASSERT_FALSE(file.Insert(neu));
  }
  // A new connection finds no process under this id, while the one that was stored earlier is
  // still complete.
  EXPECT_FALSE(Benutzer(OeffneDatei(), kid).vorgang);
  EXPECT_EQ(Benutzer(OeffneDatei(), erstes).Name(erster), L"alt");
  ASSERT_TRUE(file.Insert(neu)) << GetMeldungen();
  EXPECT_EQ(Benutzer(OeffneDatei(), kid).Name(beleg).Length(), 200'000);
}

TEST_F(Speichern, AUserTakesOverWhatAnotherSavedAndKeepsHisOwnChange) {
  const Y_ID geloeschter = Neu<Y_Auftrag>().GetKid();
  Speichere();
  Benutzer anna = Oeffne();
  ASSERT_TRUE(anna.vorgang->GetBeleg(geloeschter));  // open, but not changed
  // The names tell what is to become of each change: "Anna" is on the list of what she keeps,
  // "verworfen" is not and must give way to what the other user saved.
  ASSERT_TRUE(anna.Benenne(erster, L"Anna") && anna.Benenne(zweiter, L"verworfen"));
  const Y_ID neu = Neu<Y_Auftrag>().GetKid();
  GetBeleg(zweiter).SetBezeichnung(L"Bert", L"|");
  ASSERT_TRUE(vorgang->UpdateBeleg(zweiter, &GetBeleg(zweiter)) && vorgang->DeleteBeleg(geloeschter) &&
              vorgang->Save());
  ASSERT_FALSE(anna.vorgang->Save());

  // The set names the documents whose own version she wants to keep; for the others she takes the
  // stored one. Oeffne() returns a temporary that lives until the end of the full expression, so
  // the process it offers is valid during the call but not after it.
  ASSERT_TRUE(anna.vorgang->ReloadByObject(Oeffne().vorgang, Y_Kid_Set(std::array{erster, geloeschter})));
  // The three are erster, zweiter and the other user's new order. The deleted one is gone although
  // it is in the set, because she had only opened it and had no change to keep.
  EXPECT_EQ(anna.vorgang->GetCountBelege(), 3);
  EXPECT_EQ(anna.Name(zweiter), L"Bert");
  EXPECT_EQ(anna.vorgang->GetBeleg(zweiter)->GetBelegSumme(Mandant), Betrag(238));
  ASSERT_TRUE(anna.vorgang->Save()) << GetMeldungen();
  EXPECT_EQ(Oeffne().Name(erster), L"Anna");
  EXPECT_EQ(Oeffne().Name(zweiter), L"Bert");
  EXPECT_TRUE(Oeffne().vorgang->GetBeleg(neu));
}

// Two are open on her screen, with no change that is marked. The other user saves the first one: as she has opened it,
// she could never save a change of it.
TEST_F(Speichern, AnOpenDocumentStaysAsItIsUnlessTheOtherHasSavedIt) {
  const Y_ID dritter = Neu<Y_Auftrag>().GetKid();
  Speichere();
  Benutzer anna = Oeffne();
  ASSERT_TRUE(anna.vorgang->GetBeleg(erster) && anna.Benenne(zweiter, L"Anna"));
  // The name is set without UpdateBeleg, so the process does not know of a change. The object on
  // her screen differs from the record, and this difference has to survive the reload.
  anna.vorgang->GetBeleg(dritter)->SetBezeichnung(L"offen", L"|");
  // The order takes over the pieces of the first quote, which changes the quote as well. This is
  // the state that Anna's save must not overwrite with her older copy.
  Folge(L"Y_Auftrag", GetBeleg(erster));
  ASSERT_TRUE(vorgang->UpdateBeleg(erster, &GetBeleg(erster)) && vorgang->Save());
  ASSERT_FALSE(anna.vorgang->Save());
  ASSERT_TRUE(anna.vorgang->ReloadByObject(Oeffne().vorgang, Y_Kid_Set(std::array{erster, zweiter, dritter})) &&
              anna.vorgang->Save());
  EXPECT_EQ(anna.Name(dritter), L"offen");
  const Benutzer danach = Oeffne();
  // Only the quote whose pieces went into the order counts as settled. Had her old version been
  // written back, the flag would be lost for erster.
  for (const Y_Ref1To1Beleg* ref : danach.vorgang->GetStatusIterator()) {
    EXPECT_EQ(ref->GetUebernahmeStatus().IsAbgewickelt(), ref->GetKid() == erster);
  }
  EXPECT_TRUE(anna.Benenne(erster, L"Anna") && anna.vorgang->Save()) << GetMeldungen();
}

// Whatever she does next, nothing brings it back: it has no record.
TEST_F(Speichern, WhatBothHaveDeletedIsGoneAlsoForWhoRejectsHerChanges) {
  Benutzer anna = Oeffne();
  ASSERT_TRUE(anna.vorgang->DeleteBeleg(zweiter) && vorgang->DeleteBeleg(zweiter) && vorgang->Save());
  ASSERT_TRUE(anna.vorgang->ReloadByObject(Oeffne().vorgang, Y_Kid_Set(std::array{zweiter})));
  // Rejecting changes normally brings deleted documents back. Here it must not, and the save that
  // follows shows that the process holds no reference to a record that no longer exists.
  EXPECT_TRUE(anna.vorgang->RejectChangesBelege() && anna.vorgang->Save()) << GetMeldungen();
  EXPECT_EQ(anna.vorgang->GetCountBelege(), 1);
}

TEST_F(Speichern, SoDoesWhoHasTriedToOpenWhatTheOtherHasDeleted) {
  Benutzer anna = Oeffne();
  ASSERT_TRUE(vorgang->DeleteBeleg(zweiter) && vorgang->Save());
  // Her list still names the document, but the record is gone, so opening it gives null. The
  // failed attempt must leave nothing behind that stops the reload with an empty set or the save
  // after it.
  EXPECT_FALSE(anna.vorgang->GetBeleg(zweiter));
  EXPECT_TRUE(anna.vorgang->ReloadByObject(Oeffne().vorgang, {}));
  EXPECT_TRUE(anna.Benenne(erster, L"Anna") && anna.vorgang->Save());
}

TEST_F(Speichern, WhoHasSeenADamagedDocumentTakesOverWhatAnotherSavedAllTheSame) {
  // In the first round the record is damaged before she opens the document, so she holds the
  // damaged version. In the second she has opened it whole and it is damaged afterwards. After the
  // reload, both must report it as not intact.
  for (const bool schonVorher : {true, false}) {
    const Y_ID kaputt = Neu<Y_Auftrag>().GetKid();
    ASSERT_TRUE(vorgang->Save());
    const auto zerstoere = [&] { ChangeRecord(kaputt, [](std::string& bytes) { bytes.resize(bytes.size() / 2); }); };
    if (schonVorher) zerstoere();
    Benutzer anna = Oeffne();
    ASSERT_TRUE(anna.vorgang->GetBeleg(kaputt) && anna.Benenne(erster, L"Anna"));
    if (!schonVorher) zerstoere();
    // UpdateBeleg without a real change is enough to mark the document, so this save writes a new
    // state and Anna's next save meets a conflict. Several tests use this to bring one about
    // without touching any content.
    ASSERT_TRUE(vorgang->UpdateBeleg(zweiter, &GetBeleg(zweiter)) && vorgang->Save());
    ASSERT_FALSE(anna.vorgang->Save());
    ASSERT_TRUE(anna.vorgang->ReloadByObject(Oeffne().vorgang, Y_Kid_Set(std::array{erster}))) << GetMeldungen();
    Y_Error error;
    EXPECT_FALSE(anna.vorgang->GetIntactBeleg(kaputt, error));
    EXPECT_TRUE(anna.vorgang->Save()) << GetMeldungen();
    // Anna's save has made the fixture's process outdated. Without this reload its Save at the
    // start of the next round would be refused.
    ASSERT_TRUE(vorgang->Reload());
  }
}

// Their orders stand beside a main order, which has nothing of it.
TEST_F(Speichern, OfTwoUsersWhoOrderFromOneQuoteOnlyTheFirstGetsIt) {
  Neu(L"Y_HauptAuftrag");
  Speichere();
  Benutzer anna = Oeffne();
  IBeleg& angebot = *anna.vorgang->GetBeleg(erster);
  auto neu = std::make_unique<Y_Auftrag>(Y_KidFactory::GetNewKid());
  // The process takes ownership of neu, so the order is reached through this reference afterwards.
  // The takeover comes after the insert because both documents then belong to the same process.
  Y_Auftrag& auftrag = *neu;
  auftrag.SetBelegNummer(Y_LStringW(L"A-1"));
  Y_BelegListe geaendert;
  // Taking over the positions changes two documents: the order gains the pieces and the quote has
  // given them away. The quote has to be reported with UpdateBeleg, or only one half would be
  // saved.
  ASSERT_TRUE(anna.vorgang->InsertBeleg(std::move(neu), true) &&
              auftrag.UebernehmeAllePositionenAusVorgBeleg(&angebot, geaendert, {}) &&
              anna.vorgang->UpdateBeleg(erster, &angebot));
  Folge(L"Y_Auftrag", GetBeleg(erster));
  ASSERT_TRUE(vorgang->UpdateBeleg(erster, &GetBeleg(erster)) && vorgang->Save());
  ASSERT_FALSE(anna.vorgang->Save());

  const Y_ID ihrer = auftrag.GetKid();
  // She tries to keep one side at a time. Her order alone refers to a quote that has changed
  // meanwhile; the quote alone would record a handover without its order. Each attempt has its own
  // reason, and a refused one leaves her process as it was, so that the next can follow.
  for (const auto& [seite, grund] :
       {std::pair(ihrer, Y_LStringW(L"ERR_LUMO_BEZUG_GEAENDERT")), {erster, L"ERR_LUMO_UEBERNAHME_HALB_BEHALTEN"}}) {
    errors.Clear();
    EXPECT_FALSE(anna.vorgang->ReloadByObject(Oeffne().vorgang, Y_Kid_Set(std::array{seite})));
    EXPECT_TRUE(errors.Has(grund)) << GetMeldungen();
  }
  // With an empty set she gives up her changes. Her order disappears, and the quote has 0 pieces
  // left because the other user's order took both.
  ASSERT_TRUE(anna.vorgang->ReloadByObject(Oeffne().vorgang, {}));
  EXPECT_FALSE(anna.vorgang->GetBeleg(ihrer));
  EXPECT_EQ(anna.vorgang->GetBeleg(erster)->GetUebergebbarePosStkZahl(), 0);
}

// Neither invoice changes the order, so both can be kept. The freight can be due twice, but is refunded once.
TEST_F(Speichern, OfTwoUsersWhoBillOrRefundTheSameFreightTheSecondIsTold) {
  auto& auftrag = Neu<Y_Auftrag>();
  auto fracht = Y_SumTabEntryFactory::CreateLieferartEntry(auftrag.GetSummenDaten());
  ASSERT_TRUE(fracht->SetZuschlagBetragTo(Mandant, Betrag(80)) &&
              auftrag.GetSummenDaten()->AppendEntry(std::move(fracht)) && auftrag.AktualisiereAlles());
  Speichere();
  Y_ID vorgaenger = auftrag.GetKid();
  // The first round bills the freight of the order: a second invoice charges it again, 80 * 1.19 =
  // 95.2, with a hint. The second round refunds the invoice of the first, and there the second
  // credit note comes to 0.
  for (const auto& [art, hinweis, summe] :
       {std::tuple(Y_LStringW(L"Y_Rechnung"), Y_LStringW(L"ERF_HINT_FESTBETRAG_NOCH_EINMAL"), 95.2),
        std::tuple(Y_LStringW(L"Y_Gutschrift"), Y_LStringW(L"ERF_HINT_FESTBETRAG_SCHON_ERSTATTET"), 0.0)}) {
    Benutzer anna = Oeffne(), bert = Oeffne();
    Y_ID kid;
    // Bert comes first, so his save is the one that succeeds and Anna's is refused. The order also
    // decides what kid holds after the loop: her document, which the checks below look at.
    for (Benutzer* benutzer : {&bert, &anna}) {
      auto neu = Y_BelegFactory::CreateBelegByClassName(art);
      IBeleg& beleg = *neu;
      kid = beleg.GetKid();
      ASSERT_TRUE(benutzer->vorgang->InsertBeleg(std::move(neu), true) &&
                  beleg.UebernehmeZuAbschlagAusVorgBeleg(benutzer->vorgang->GetBeleg(vorgaenger)));
      EXPECT_EQ(benutzer->vorgang->Save(), benutzer == &bert);
    }
    errors.Clear();
    ASSERT_TRUE(anna.vorgang->ReloadByObject(Oeffne().vorgang, Y_Kid_Set(std::array{kid})));
    EXPECT_TRUE(errors.Has(hinweis)) << GetMeldungen();
    EXPECT_EQ(anna.vorgang->GetBeleg(kid)->GetBelegSumme(Mandant), Betrag(summe));
    ASSERT_TRUE(anna.vorgang->Save()) << GetMeldungen();
    // Her invoice, now saved, becomes the document that both try to refund in the next round.
    vorgaenger = kid;
  }
}

// Her invoice was saved empty before, or with the totals that the order had then. That is billed meanwhile, or deleted.
TEST_F(Speichern, SoIsWhoBillsTheFreightInAnInvoiceThatWasSavedBefore) {
  // Three cases: an empty invoice whose order is billed by the other, an empty one whose order is
  // deleted, and one that already holds the totals whose order is billed. The fourth combination
  // is not tried.
  for (const auto& [geloescht, leer] : {std::pair(false, true), {true, true}, {false, false}}) {
    auto& auftrag = Neu<Y_Auftrag>();
    const Y_ID kid = auftrag.GetKid(), ihre = Neu<Y_Rechnung>().GetKid();
    // Takes the totals over before the freight is added, and only if the invoice is not to stay
    // empty. Her later takeover then meets an invoice that already knows the order but not the 80.
    ASSERT_TRUE(leer || GetBeleg(ihre).UebernehmeZuAbschlagAusVorgBeleg(&auftrag));
    auto fracht = Y_SumTabEntryFactory::CreateLieferartEntry(auftrag.GetSummenDaten());
    ASSERT_TRUE(fracht->SetZuschlagBetragTo(Mandant, Betrag(80)) &&
                auftrag.GetSummenDaten()->AppendEntry(std::move(fracht)) && auftrag.AktualisiereAlles());
    Speichere();
    Benutzer anna = Oeffne();
    IBeleg& rechnung = *anna.vorgang->GetBeleg(ihre);
    ASSERT_TRUE(rechnung.UebernehmeZuAbschlagAusVorgBeleg(anna.vorgang->GetBeleg(kid)) &&
                anna.vorgang->UpdateBeleg(ihre, &rechnung));
    ASSERT_TRUE(geloescht ? vorgang->DeleteBeleg(kid)
                          : Neu<Y_Rechnung>().UebernehmeZuAbschlagAusVorgBeleg(&GetBeleg(kid)));
    ASSERT_TRUE(vorgang->Save());
    ASSERT_FALSE(anna.vorgang->Save());
    errors.Clear();
    // If the order was merely billed, her invoice can be kept and she gets a hint. If it was
    // deleted, the invoice would refer to nothing, and the reload is refused.
    EXPECT_EQ(anna.vorgang->ReloadByObject(Oeffne().vorgang, Y_Kid_Set(std::array{ihre})), !geloescht);
    const Y_LStringW gesagt(geloescht ? L"ERR_LUMO_BEZUG_GEAENDERT" : L"ERF_HINT_FESTBETRAG_NOCH_EINMAL");
    EXPECT_TRUE(errors.Has(gesagt)) << GetMeldungen();
  }
}

TEST_F(Speichern, AnOrderStaysWhenAnotherUserHasTakenItsTotalsIntoAnInvoiceThatWasSavedBefore) {
  const Y_ID kid = Neu<Y_Auftrag>().GetKid(), seine = Neu<Y_Rechnung>().GetKid();
  Speichere();
  Benutzer anna = Oeffne();
  // When Anna opened the process, the invoice did not yet refer to the order, so deleting the
  // order was allowed in her workspace. This save creates the reference that she cannot see.
  ASSERT_TRUE(GetBeleg(seine).UebernehmeZuAbschlagAusVorgBeleg(&GetBeleg(kid)) &&
              vorgang->UpdateBeleg(seine, &GetBeleg(seine)) && vorgang->Save());
  ASSERT_TRUE(anna.vorgang->DeleteBeleg(kid));
  ASSERT_FALSE(anna.vorgang->Save());
  errors.Clear();
  // An id of a deleted document in the set means that she wants to keep the deletion. That would
  // take the order away from under the stored invoice, so it is refused.
  EXPECT_FALSE(anna.vorgang->ReloadByObject(Oeffne().vorgang, Y_Kid_Set(std::array{kid})));
  EXPECT_TRUE(errors.Has(L"ERR_LUMO_BEZUG_VERWENDET")) << GetMeldungen();
}

TEST_F(Speichern, AMainOrderIsKeptWithItsKindOfBillingUnlessAnotherUserHasOrderedToo) {
  for (const bool bestellt : {false, true}) {
    Benutzer anna = Oeffne();
    auto neu = std::make_unique<Y_HauptAuftrag>(Y_KidFactory::GetNewKid());
    const Y_ID kid = neu->GetKid();
    ASSERT_TRUE(anna.vorgang->InsertBeleg(std::move(neu), true) &&
                anna.vorgang->SetAbrechnungsArt(Y_AtVorgangAbrechnungsArt::MultiGp()));
    // The other user adds a quote in the first round, which may stand beside her main order, and
    // an order in the second, which may not.
    Neu(Y_LStringW(bestellt ? L"Y_Auftrag" : L"Y_Angebot"));
    ASSERT_TRUE(vorgang->Save());
    ASSERT_FALSE(anna.vorgang->Save());
    errors.Clear();
    EXPECT_EQ(anna.vorgang->ReloadByObject(Oeffne().vorgang, Y_Kid_Set(std::array{kid})), !bestellt);
    EXPECT_EQ(errors.Has(L"ERR_LUMO_BELEG_NICHT_DANEBEN"), bestellt) << GetMeldungen();
    // Holds in both rounds. When the reload succeeds, her kind of billing comes along with the
    // main order; when it is refused, nothing in her process was changed. Rejecting her changes
    // brings back the stored kind.
    EXPECT_TRUE(anna.vorgang->GetAbrechnungsArt().IstMultiGp());
    ASSERT_TRUE(anna.vorgang->RejectChangesBelege());
    EXPECT_TRUE(anna.vorgang->GetAbrechnungsArt().IstSingleGp());
  }
}

TEST_F(Speichern, AnInvoiceIsNotKeptWhenAnotherUserHasGivenTheProcessToAnotherCustomer) {
  Benutzer anna = Oeffne();
  auto neu = std::make_unique<Y_Rechnung>(Y_KidFactory::GetNewKid());
  // The set is built before neu is moved into the process, since the id could not be read from the
  // empty pointer afterwards.
  const Y_Kid_Set behalten(std::array{neu->GetKid()});
  ASSERT_TRUE(anna.vorgang->InsertBeleg(std::move(neu), true));
  // The invoice was inserted while the process still had its former customer. Keeping it would
  // join it with a process that belongs to somebody else.
  ASSERT_TRUE(vorgang->SetGpData(CreatePartnerDaten(Y_ID(9002), L"K-200", Stammdaten::Inland), NoError()) &&
              vorgang->Save());
  ASSERT_FALSE(anna.vorgang->Save());
  EXPECT_FALSE(anna.vorgang->ReloadByObject(Oeffne().vorgang, behalten));
  EXPECT_TRUE(errors.Has(L"ERR_LUMO_VORGANG_ANDERER_GP")) << GetMeldungen();
}

// Its orders are billed one by one now: no invoice would deduct her down payment.
TEST_F(Speichern, ADownPaymentForTheMainOrderIsNotKeptWhenAnotherUserHasChosenToBillItsOrders) {
  const Y_ID haupt = Neu<Y_HauptAuftrag>().GetKid();
  Speichere();
  Benutzer anna = Oeffne();
  auto neu = std::make_unique<Y_AbschlagsZahlung>(Y_KidFactory::GetNewKid());
  const Y_Kid_Set behalten(std::array{neu->GetKid()});
  neu->SetReferenzBelegId(haupt);
  ASSERT_TRUE(anna.vorgang->InsertBeleg(std::move(neu), true) && vorgang->Save());
  ASSERT_FALSE(anna.vorgang->Save());
  // The cross-check: after an ordinary save by the other user the down payment can be kept. The
  // refusal further down therefore comes from the changed kind of billing, not from the conflict
  // as such.
  ASSERT_TRUE(anna.vorgang->ReloadByObject(Oeffne().vorgang, behalten)) << GetMeldungen();
  ASSERT_TRUE(vorgang->SetAbrechnungsArt(Y_AtVorgangAbrechnungsArt::MultiGp()) && vorgang->Save());
  EXPECT_FALSE(anna.vorgang->ReloadByObject(Oeffne().vorgang, behalten));
  EXPECT_TRUE(errors.Has(L"ERR_LUMO_ABRECHNUNGSART_GEAENDERT")) << GetMeldungen();
}

// Without its name, her alternative would be sold in the next copy, and her supplement could not be printed.
TEST_F(Speichern, ADocumentIsKeptWithTheNamesOfItsAlternativesAndSupplements) {
  const Y_ID holz = Y_KidFactory::GetNewKid(), nachtrag = Y_KidFactory::GetNewKid();
  const Y_ID auftrag = Neu<Y_Auftrag>().GetKid();
  Speichere();
  Benutzer anna = Oeffne();
  // The names are stored with the process, while the positions carry only their ids. Keeping a
  // document is therefore not enough; the entries it refers to have to be added to the texts of
  // the reloaded process.
  anna.vorgang->GetAlternativenTexte().emplace_back().SetKid(holz);
  anna.vorgang->GetNachtragsTexte().emplace_back().SetKid(nachtrag);
  AddPosition(*anna.vorgang->GetBeleg(erster), 1, 50).SetPosArt(std::make_unique<Y_PosTabEntryArtOptional>(holz));
  AddPosition(*anna.vorgang->GetBeleg(auftrag), 1, 50).SetPosArt(std::make_unique<Y_PosTabEntryArtNachtrag>(nachtrag));
  // The positions were added directly to the open documents. Benenne reports both as changed, so
  // that they have something to keep and are written by the save after the reload.
  ASSERT_TRUE(anna.Benenne(erster, L"Anna") && anna.Benenne(auftrag, L"Anna") && vorgang->Save());
  ASSERT_FALSE(anna.vorgang->Save());
  ASSERT_TRUE(anna.vorgang->ReloadByObject(Oeffne().vorgang, Y_Kid_Set(std::array{erster, auftrag})) &&
              anna.vorgang->Save());
  const Benutzer danach = Oeffne();
  EXPECT_TRUE(danach.vorgang->GetAlternativenTexte().pFindKey(holz));
  EXPECT_TRUE(danach.vorgang->GetNachtragsTexte().pFindKey(nachtrag));
}

TEST_F(Speichern, TwoUsersCannotWriteTheSameDownPaymentButOneCanWriteItAnew) {
  const Y_ID auftrag = Folge(L"Y_Auftrag", GetBeleg(erster)).GetKid();
  Speichere();
  // Inserts a down payment for the order into the process of the given user and returns its id,
  // noted before the document is moved away. Anna and Carla write the same number without it
  // mattering, as both build on different stored states.
  const auto schreibe = [&](Benutzer& benutzer) {
    auto neu = std::make_unique<Y_AbschlagsZahlung>(Y_KidFactory::GetNewKid());
    const Y_ID kid = neu->GetKid();
    neu->SetBelegNummer(Y_LStringW(L"A-1"));
    neu->SetReferenzBelegId(auftrag);
    EXPECT_TRUE(benutzer.vorgang->InsertBeleg(std::move(neu), true)) << GetMeldungen();
    return kid;
  };
  Benutzer anna = Oeffne();
  // Both down payments start from the same order. Kept side by side they would be two first links
  // of one chain, hence the reason given below.
  const Y_ID ihre = schreibe(anna), seine = Neu(L"Y_AbschlagsZahlung", &GetBeleg(auftrag)).GetKid();
  ASSERT_TRUE(vorgang->Save());
  ASSERT_FALSE(anna.vorgang->Save());
  EXPECT_FALSE(anna.vorgang->ReloadByObject(Oeffne().vorgang, Y_Kid_Set(std::array{ihre})));
  EXPECT_TRUE(errors.Has(L"ERR_LUMO_KETTE_VERZWEIGT")) << GetMeldungen();

  // Carla opens the process after the other's down payment was saved. She deletes that one and
  // writes another in its place.
  Benutzer carla = Oeffne();
  ASSERT_TRUE(carla.vorgang->GetBeleg(seine) && carla.vorgang->DeleteBeleg(seine));
  const Y_ID neue = schreibe(carla);
  ASSERT_TRUE(vorgang->UpdateBeleg(zweiter, &GetBeleg(zweiter)) && vorgang->Save());
  ASSERT_FALSE(carla.vorgang->Save());
  errors.Clear();
  // Both ids are needed: the deletion of the old down payment and the new one. Together they leave
  // a single chain, while the new one without the deletion would branch it as in the first half.
  EXPECT_TRUE(carla.vorgang->ReloadByObject(Oeffne().vorgang, Y_Kid_Set(std::array{seine, neue}))) << GetMeldungen();
  EXPECT_TRUE(carla.vorgang->Save()) << GetMeldungen();
}

TEST_F(Speichern, TwoUsersCannotBillTheSameGuarantee) {
  const Y_ID schluss = Neu<Y_SchlussRechnung>(&Folge(L"Y_Auftrag", GetBeleg(erster))).GetKid();
  Speichere();
  Benutzer anna = Oeffne();
  auto neu = Y_BelegFactory::CreateBelegByClassName(L"Y_BuergschaftsRechnung");
  const Y_ID ihre = neu->GetKid();
  // Her guarantee invoice and the one the other user saves below refer to the same final invoice.
  // Only one may stand there, so hers is refused when she wants to keep it.
  neu->SetReferenzBelegId(schluss);
  ASSERT_TRUE(anna.vorgang->InsertBeleg(std::move(neu), true));
  Neu(L"Y_BuergschaftsRechnung", &GetBeleg(schluss));
  ASSERT_TRUE(vorgang->Save());
  ASSERT_FALSE(anna.vorgang->Save());
  EXPECT_FALSE(anna.vorgang->ReloadByObject(Oeffne().vorgang, Y_Kid_Set(std::array{ihre})));
  EXPECT_TRUE(errors.Has(L"ERR_LUMO_BELEG_NICHT_DANEBEN")) << GetMeldungen();
}

// Alone, the one would count as ordered and be in no order, or the other would be delivered twice.
TEST_F(Speichern, WhatACustomerHasSentStaysOnlyWithTheOrderThatWasMadeOfIt) {
  IBeleg& eingang = Neu(L"Y_EingehendeBestellung");
  AddPosition(eingang, 3, 100);
  Speichere();
  IWorkSpace seiner(stammdaten.GetDatabase());
  // The roles are turned round here: this is the other user's process, and the fixture's process
  // is the one that reloads. Its save changes nothing in the documents but makes the fixture's
  // state the older one.
  Y_VkVorgang* const dort = seiner.Get(Y_VkVorgang(vorgang->GetKid()));
  ASSERT_TRUE(dort->Save());
  // A braced list is evaluated from left to right: the id of the received order comes first, then
  // that of the order made from it. Either one alone is refused below, and both together are kept.
  const std::array beide{eingang.GetKid(), Folge(L"Y_Auftrag", eingang).GetKid()};
  ASSERT_TRUE(vorgang->UpdateBeleg(beide[0], &eingang));
  for (const Y_ID& kid : beide) {
    errors.Clear();
    EXPECT_FALSE(vorgang->ReloadByObject(dort, Y_Kid_Set(std::array{kid})));
    EXPECT_TRUE(errors.Has(L"ERR_LUMO_UEBERNAHME_HALB_BEHALTEN")) << GetMeldungen();
  }
  EXPECT_TRUE(vorgang->ReloadByObject(dort, Y_Kid_Set(beide)) && vorgang->Save()) << GetMeldungen();
}

// Each has drawn it as the first free one. The file of the one would replace that of the other.
TEST_F(Speichern, TwoUsersCannotSendOrdersUnderTheSameNumber) {
  const Y_ID auftrag = Neu(L"Y_Auftrag").GetKid();
  AddPosition(GetBeleg(auftrag), 2, 100);
  Speichere();
  // Writes the same purchase order into whichever process it is given, with the fixed number
  // V-1/A1. It returns a reference to the inserted document, so that Anna can change hers later
  // on.
  const auto bestelle = [&](Y_VkVorgang& dort) -> IBeleg& {
    auto neu = Y_BelegFactory::CreateBelegByClassName(L"Y_AusgehendeBestellung");
    IBeleg& bestellung = *neu;
    bestellung.SetBelegNummer(Y_LStringW(L"V-1/A1"));
    bestellung.SetReferenzBelegId(auftrag);
    Y_BelegListe geaendert;
    EXPECT_TRUE(dort.InsertBeleg(std::move(neu), true) &&
                bestellung.UebernehmeAllePositionenAusVorgBeleg(dort.GetBeleg(auftrag), geaendert, {}))
        << GetMeldungen();
    return bestellung;
  };
  Benutzer anna = Oeffne();
  IBeleg& ihre = bestelle(*anna.vorgang);
  bestelle(*vorgang);
  ASSERT_TRUE(vorgang->Save());
  ASSERT_FALSE(anna.vorgang->Save());
  const Y_Kid_Set behalten(std::array{ihre.GetKid()});
  EXPECT_FALSE(anna.vorgang->ReloadByObject(Oeffne().vorgang, behalten));
  EXPECT_TRUE(errors.Has(L"ERR_LUMO_BELEG_NICHT_DANEBEN")) << GetMeldungen();
  // Her document is still the same object after the refused reload, so the reference remains
  // valid. With a number of its own it no longer collides, and the same set is accepted.
  ihre.SetBelegNummer(Y_LStringW(L"V-1/A2"));
  EXPECT_TRUE(anna.vorgang->ReloadByObject(Oeffne().vorgang, behalten) && anna.vorgang->Save()) << GetMeldungen();
}

TEST_F(Speichern, AnOrderOrQuoteThatWasDeletedAfterAHandBackComesBackOnlyWithItsPieces) {
  // In the first round the order made from erster is deleted, in the second the quote zweiter that
  // the order was made from. anderes is the quote that is not involved; the other user marks it to
  // cause the conflict.
  for (const auto& [quelle, anderes, loeschtAuftrag] :
       {std::tuple(erster, zweiter, true), std::tuple(zweiter, erster, false)}) {
    const Y_ID kid = Folge(L"Y_Auftrag", GetBeleg(quelle)).GetKid();
    ASSERT_TRUE(vorgang->UpdateBeleg(quelle, &GetBeleg(quelle)) && vorgang->Save());
    const Y_ID geloeschter = loeschtAuftrag ? kid : quelle, behaltener = loeschtAuftrag ? quelle : kid;
    Benutzer anna = Oeffne();
    IBeleg &angebot = *anna.vorgang->GetBeleg(quelle), &auftrag = *anna.vorgang->GetBeleg(kid);
    Y_BelegListe geaendert;
    // The pieces go back to the quote before one of the two documents is deleted. The deletion and
    // the changed counterpart belong together from then on, and keeping one without the other
    // would lose pieces or count them twice.
    ASSERT_TRUE(auftrag.ReUebergebeAllePositionenAnVorgBeleg(&angebot, geaendert) &&
                anna.vorgang->UpdateBeleg(quelle, &angebot) && anna.vorgang->UpdateBeleg(kid, &auftrag) &&
                anna.vorgang->DeleteBeleg(geloeschter));
    ASSERT_TRUE(vorgang->UpdateBeleg(anderes, &GetBeleg(anderes)) && vorgang->Save());
    ASSERT_FALSE(anna.vorgang->Save());

    // Only the document that remains is in the set, so the deletion would be dropped while the
    // returned pieces stay. The second attempt names both and succeeds, with the deletion still in
    // force.
    EXPECT_FALSE(anna.vorgang->ReloadByObject(Oeffne().vorgang, Y_Kid_Set(std::array{behaltener})));
    EXPECT_TRUE(errors.Has(L"ERR_LUMO_UEBERNAHME_HALB_BEHALTEN")) << GetMeldungen();
    errors.Clear();
    ASSERT_TRUE(anna.vorgang->ReloadByObject(Oeffne().vorgang, Y_Kid_Set(std::array{quelle, kid})));
    EXPECT_FALSE(anna.vorgang->GetBeleg(geloeschter));
    EXPECT_TRUE(anna.vorgang->Save()) << GetMeldungen();
    // Anna has saved, so the fixture's process must catch up before it makes and saves the order
    // of the next round.
    ASSERT_TRUE(vorgang->Reload());
  }
}

// The other user bills the order that she changes, and hands it back, in an invoice that she has never opened.
TEST_F(Speichern, WhatAnotherUserHasSavedTooIsNotKept) {
  const Y_ID kid = Folge(L"Y_Auftrag", GetBeleg(erster)).GetKid();
  const Y_ID rechnung = Neu(L"Y_Rechnung", &GetBeleg(kid)).GetKid();
  Speichere();
  using Schritt = bool (*)(IBeleg& auftrag, IBeleg& rechnung, Y_BelegListe& geaendert);
  // Three ways in which the other user can change the order: by its name, by billing its pieces
  // and by handing them back. The rounds build on one another, since the third can only return
  // what the second has stored.
  const Schritt schritte[] = {
      [](IBeleg& auftrag, IBeleg&, Y_BelegListe&) { return auftrag.SetBezeichnung(L"Bert", L"|"), true; },
      [](IBeleg& auftrag, IBeleg& rechnung, Y_BelegListe& geaendert) {
        return rechnung.UebernehmeAllePositionenAusVorgBeleg(&auftrag, geaendert, {});
      },
      [](IBeleg& auftrag, IBeleg& rechnung, Y_BelegListe& geaendert) {
        return rechnung.ReUebergebeAllePositionenAnVorgBeleg(&auftrag, geaendert);
      }};
  for (const Schritt schritt : schritte) {
    Benutzer anna = Oeffne(), bert = Oeffne();
    ASSERT_TRUE(anna.Benenne(kid, L"Anna") && anna.Benenne(zweiter, L"Anna"));
    Y_BelegListe geaendert;
    IBeleg &seiner = *bert.vorgang->GetBeleg(kid), &seine = *bert.vorgang->GetBeleg(rechnung);
    // Both of his documents are reported and saved, even in the round that changes only the name.
    // Anna has never opened the invoice, so she can learn of the change only from the order
    // itself.
    ASSERT_TRUE(schritt(seiner, seine, geaendert) && bert.vorgang->UpdateBeleg(rechnung, &seine) &&
                bert.vorgang->UpdateBeleg(kid, &seiner) && bert.vorgang->Save());
    ASSERT_FALSE(anna.vorgang->Save());
    errors.Clear();
    EXPECT_FALSE(anna.vorgang->ReloadByObject(Oeffne().vorgang, Y_Kid_Set(std::array{kid, zweiter})));
    EXPECT_TRUE(errors.Has(L"ERR_LUMO_BELEG_INZWISCHEN_GEAENDERT")) << GetMeldungen();
    ASSERT_TRUE(anna.vorgang->ReloadByObject(Oeffne().vorgang, Y_Kid_Set(std::array{zweiter})));
    // For the order she now has his version. The number of pieces left to hand on equals his: 2
    // after the new name, 0 after billing and 2 again after handing back.
    EXPECT_EQ(anna.vorgang->GetBeleg(kid)->GetUebergebbarePosStkZahl(), seiner.GetUebergebbarePosStkZahl());
    EXPECT_TRUE(anna.vorgang->Save()) << GetMeldungen();
  }
}

TEST_F(Speichern, AProcessIsDeletedWithItsDocumentsUnlessSomebodyHasChangedIt) {
  // Counts the process and its two documents, each turned into 0 or 1 by the double negation. 3
  // means that everything is still stored, 0 that nothing is left, and a number in between would
  // be a deletion that stopped halfway.
  const auto gespeicherte = [&] {
    IWorkSpace raw(stammdaten.GetDatabase());
    return !!raw.Get(Y_VkVorgang(vorgang->GetKid())) + !!raw.Get(Y_StorableBeleg(erster)) +
           !!raw.Get(Y_StorableBeleg(zweiter));
  };
  Benutzer anna = Oeffne(), bert = Oeffne();
  ASSERT_TRUE(anna.Benenne(zweiter, L"Anna") && anna.vorgang->Save());
  // Bert opened the process before Anna saved, so he would delete a state that he has not seen.
  // Carla opens it afterwards and may delete it.
  EXPECT_FALSE(bert.workSpace.Delete(*bert.vorgang));
  EXPECT_EQ(gespeicherte(), 3);

  Benutzer carla = Oeffne();
  ASSERT_TRUE(carla.workSpace.Delete(*carla.vorgang)) << GetMeldungen();
  EXPECT_EQ(gespeicherte(), 0);
  // Whether Anna can still rename the open document does not matter here. What counts is that no
  // save of hers brings the deleted process back, which the count of 0 confirms.
  EXPECT_FALSE(anna.Benenne(zweiter, L"zu spät") && anna.vorgang->Save());
  EXPECT_EQ(gespeicherte(), 0);
}

TEST_F(Speichern, AKilledProgramLeavesOneWholeState) {
  const Y_ID kid = InDatei();
  for (int round = 0; round < 8; ++round) {
    int saved[2];
    ASSERT_EQ(pipe(saved), 0);
    const pid_t child = fork();
    if (child == 0) {
      // The child opens the file after the fork, because a SQLite connection must not be carried
      // over into another process.
      Benutzer benutzer(OeffneDatei(), kid);
      for (int stand = 0;; ++stand) {
        const Y_LStringW name = MakeString(stand);
        benutzer.vorgang->SetBezeichnung(name, L"|");
        // _exit ends the child without running the destructors of the fixture or anything of the
        // test framework, which belong to the parent.
        if (!benutzer.Benenne(erster, name) || !benutzer.Benenne(zweiter, name) || !benutzer.vorgang->Save()) _exit(1);
        // One byte tells the parent that the first state is stored. From then on the child saves
        // without pause until it is killed.
        if (stand == 0 && write(saved[1], "x", 1) != 1) _exit(1);
      }
    }
    // The parent must close its writing end first. If the child gives up before it has written,
    // its own end closes with it, and read returns 0 instead of waiting forever.
    close(saved[1]);
    char signal = 0;
    EXPECT_EQ(read(saved[0], &signal, 1), 1);
    close(saved[0]);
    // The delay grows from 0 to 7 * 370 = 2590 microseconds, so that the kill meets the saves at
    // different points.
    usleep(useconds_t(round * 370));
    kill(child, SIGKILL);
    // Waits until the child is really gone, and with it its locks, before the file is opened
    // again.
    waitpid(child, nullptr, 0);

    const Benutzer danach(OeffneDatei(), kid);
    // The child gives the process and both documents the same number before each save. Which one
    // is stored does not matter; if the three were not equal, a save would have been stored in
    // parts.
    EXPECT_EQ(danach.Name(erster), danach.vorgang->GetBezeichnung(L"|"));
    EXPECT_EQ(danach.Name(zweiter), danach.vorgang->GetBezeichnung(L"|"));
  }
}

// What the creators of data for other systems say to the document, each by its name; "": the data were made.
std::map<std::string, std::string> Exportiere(Benutzer& benutzer, const Y_ID& kid) {
  IBeleg& beleg = *benutzer.vorgang->GetBeleg(kid);
  std::map<std::string, std::string> antworten;
  Y_ExchangeItemClass daten(L"daten");
  // Runs one creator on the document and notes its answer under its class name. The entry is
  // created in any case, so a success appears as an empty text and not as a gap. A creator passed
  // as a temporary lives until the call ends, long enough for its error to be read.
  const auto frage = [&](auto&& ersteller, const auto&... argumente) {
    const bool gemacht = ersteller.DoWork(&beleg, argumente...);
    std::string& antwort = antworten[ersteller.ClassName().ToUtf8()];
    if (!gemacht) antwort = "refused: " + ersteller.GetError().ToString().ToUtf8();
  };
  const auto text = Y_AtLangtextExportFormat::String();
  const auto bild = Y_AtPictureExportFormat::Binaer();
  frage(Y_BelegFibuDatenErsteller(nullptr), false, false);
  frage(Y_BelegVertreterUmsatzDatenErsteller(&daten), X_Int32());
  frage(Y_BelegStatistikObjectErsteller(0, Y_AtUmlageArt::UmlageOhne(), nullptr), Y_String_Set());
  frage(Y_ErpKalkulationsDatenErsteller(nullptr, &daten));
  frage(Y_BelegCrmDatenErsteller(nullptr), text, bild);
  frage(Y_BelegAuswertDatenErsteller(nullptr), text, bild);
  frage(Y_BelegERechnungDeuDatenErsteller(&benutzer.workSpace, daten, nullptr), Y_LumoAnsicht::Gp(), text, bild,
        X_Blob());
  frage(Y_BelegERechnungItaDatenErsteller(&benutzer.workSpace, daten, nullptr), Y_LumoAnsicht::Gp(), text, bild,
        X_Blob());
  frage(Y_BelegGaebX84DatenErsteller(&daten, nullptr), Y_GaebX84ExportSettings());
  frage(Y_BelegAufmassDatenErsteller(&benutzer.workSpace, &daten, nullptr), Y_AufmassExportSettings());
  return antworten;
}

TEST_F(Speichern, ADamagedDocumentNeverReachesTheBooksOrAnotherSystem) {
  ChangeRecord(erster, [](std::string& bytes) { bytes.resize(bytes.size() / 2); });
  Benutzer benutzer = Oeffne();
  IBeleg& beschaedigt = *benutzer.vorgang->GetBeleg(erster);
  // Each creator has to refuse, and with this reason in first place: find must return 0, so the
  // answer has to begin with it. Any text after it is of no interest here.
  for (const auto& [ersteller, antwort] : Exportiere(benutzer, erster))
    EXPECT_EQ(antwort.find("refused: ERF_ERR_BELEGDATA_CORRUPT"), 0u) << ersteller << " " << antwort;

  // Nor does it take anything in: it could not be saved with it.
  Y_AufmassImportManager aufmass(&benutzer.workSpace, nullptr);
  EXPECT_FALSE(aufmass.DoWork(&beschaedigt, {}));
  EXPECT_EQ(aufmass.GetError().ErrorItemListe().front().GetKey(), L"ERF_ERR_BELEGDATA_CORRUPT");
  errors.Clear();
  // The source is the intact second document. The refusal therefore comes from the damaged target.
  EXPECT_FALSE(beschaedigt.KopiereAllePositionenAusVorgBeleg(benutzer.vorgang->GetBeleg(zweiter), {}));
  EXPECT_TRUE(errors.Has(L"ERF_ERR_BELEGDATA_CORRUPT"));
}

TEST_F(Speichern, NothingLeavesTheHouseWithoutTheNumberOfItsCustomer) {
  SetAntwort(L"partysvc", L"$GpMerkmaleForLumo");
  auto& neue = Neu<Y_Rechnung>();
  AddPosition(neue, 1, 100);
  const Y_ID rechnung = neue.GetKid();
  Speichere();
  // The order of the rounds matters: the second replaces the service's answer with an error, and
  // nothing sets it back.
  for (const bool erreichbar : {true, false}) {
    if (!erreichbar)
      services.Set(L"partysvc", L"$trv_fill_objinfo", [](const auto&, Y_ServiceResult&, Y_Error& error) {
        return YFail(error, L"STD_ERROR", {L"Das Modul antwortet nicht."});
      });
    Benutzer benutzer = Oeffne();
    for (const auto& [ersteller, antwort] : Exportiere(benutzer, rechnung)) {
      // For this invoice, these two creators are expected to succeed without the customer's data.
      // The check after the loop shows that this depends on the document: for the second quote the
      // measurement data fail as well when the service does not answer.
      const bool schreibtNichts =
          ersteller.find("Gaeb") != ersteller.npos || ersteller.find("Aufmass") != ersteller.npos;
      // The || binds more tightly than the ?:, so the empty answer is expected if either condition
      // holds, and the refusal only if neither does.
      EXPECT_EQ(antwort, erreichbar || schreibtNichts ? "" : "refused: STD_ERROR") << ersteller;
    }
    EXPECT_EQ(Exportiere(benutzer, zweiter).at("Y_BelegAufmassDatenErsteller").empty(), erreichbar);
  }
}

TEST_F(Speichern, ADamagedDocumentIsNamedAndNeverWrittenOrHandedOn) {
  ChangeRecord(erster, [](std::string& bytes) { bytes.resize(bytes.size() / 2); });
  const std::string damaged = Stored(erster);
  Benutzer benutzer = Oeffne();
  // Opening the process reads no document, so the damage is not noticed yet. It is reported when
  // somebody asks for the document below.
  EXPECT_TRUE(errors.IsEmpty());
  EXPECT_EQ(benutzer.Name(zweiter), L"alt");

  benutzer.Benenne(erster, L"neu");
  // Puts the first argument of the message behind its key, so that the check can see that the
  // number B-1 is named. The source applies to the whole program and is taken back right after the
  // check.
  YSetErrorTextSource([](const Y_LStringW& key) { return key + L" @(1)"; });
  EXPECT_TRUE(errors.Has(L"ERF_ERR_BELEGDATA_CORRUPT B-1")) << GetMeldungen();
  YSetErrorTextSource(nullptr);
  // The results of renaming and saving are not checked. What counts is that the stored bytes stay
  // exactly as they were, so that whatever can still be recovered from them is not overwritten.
  benutzer.vorgang->Save();
  EXPECT_EQ(Stored(erster), damaged);

  Y_ExchangeItemClass item(L"vorgang");
  EXPECT_FALSE(benutzer.vorgang->ToExchangeItem(&item));
  Y_BelegDruckDatenErsteller druck(benutzer.vorgang->GetWorkSpace(), nullptr);
  EXPECT_FALSE(druck.DoWork(benutzer.vorgang->GetBeleg(erster), Gp, {}, Y_AtLangtextExportFormat::String(), {}));
  ASSERT_FALSE(druck.GetError().IsEmpty());
  EXPECT_EQ(druck.GetError().ErrorItemListe().front().GetKey(), L"ERF_ERR_BELEGDATA_CORRUPT");
  Y_BelegListenDruckDatenErsteller liste(nullptr);
  EXPECT_FALSE(liste.DoWork(benutzer.vorgang->GetBeleg(erster), Gp));
  Y_BelegSummenReporter summen(nullptr);
  Y_BelegStatusReporter status;
  Y_PosTabGewichtJePosReporter gewichte;
  Y_Report report;
  EXPECT_FALSE(summen.DoWork(benutzer.vorgang->GetBeleg(erster), report));
  EXPECT_FALSE(status.DoWork(benutzer.vorgang->GetBeleg(erster), report));
  EXPECT_FALSE(gewichte.DoWork(benutzer.vorgang->GetBeleg(erster), report));
  for (const Y_Error* error : {&liste.GetError(), &summen.GetError(), &status.GetError(), &gewichte.GetError()})
    EXPECT_EQ(error->ErrorItemListe().front().GetKey(), L"ERF_ERR_BELEGDATA_CORRUPT");
  // A copy within the program goes ahead with the intact document alone. The archive below is
  // different: it must fail as a whole and must not hand out a partial one.
  const auto kopie = benutzer.vorgang->CreateCopy();
  EXPECT_TRUE(!kopie->GetBeleg(erster) && kopie->GetBeleg(zweiter));
  Y_VorgangArchivierer archivierer;
  EXPECT_FALSE(archivierer.DoWork(benutzer.vorgang) || archivierer.GetVorgangsArchiv());
  benutzer.vorgang->SetStubDataAffected(true);
  EXPECT_FALSE(Y_StubErsteller().VisitVkVorgang(benutzer.vorgang));
  EXPECT_TRUE(benutzer.vorgang->IsStubDataAffected());  // the list is still to be told

  Benutzer anderer = Oeffne();
  // The damage does not block others: the second document can be changed and saved. The process
  // goes on listing both, and the damaged record keeps its bytes.
  EXPECT_TRUE(anderer.Benenne(zweiter, L"neu") && anderer.vorgang->Save());
  EXPECT_EQ(Oeffne().vorgang->GetCountBelege(), 2);
  EXPECT_EQ(Stored(erster), damaged);
}

TEST_F(Speichern, AProcessThatWasReadIsNeverWrittenWithoutItsData) {
  // The data of the process are in the last column. The loop below therefore copies all the
  // columns before it and puts altered bytes in the last place.
  const auto blob = [](const Y_DataContainer& record) { return std::get<X_Blob>(record.GetValues().back()); };
  Y_DataContainer stored;
  vorgang->ToDataContainer(&stored);
  const std::string whole = BytesOf(*blob(stored).ToKArchiveSC());
  int read = 0, damaged = 0;
  // Each round flips the lowest bit of a single byte, starting from the whole bytes again. Some
  // changes make the process unreadable, others only alter a value, and both outcomes are checked.
  for (std::size_t i = 0; i < 40; ++i) {  // its head
    std::string bytes = whole;
    bytes[i] ^= 1;
    Y_DataContainer record, written;
    record.SetTableName(stored.GetTableName());
    // Adding 1 on the left instead of subtracting on the right keeps the comparison right even for
    // an empty record, where the unsigned size minus 1 would become huge.
    for (std::size_t column = 0; column + 1 < stored.GetValues().size(); ++column)
      record.AddValue(stored.GetValues()[column]);
    record.AddValue(X_Blob(Y_ArchiveRef(std::make_unique<Y_Archive>(ArchiveOf(bytes)))));
    IWorkSpace workSpace(stammdaten.GetDatabase());
    Y_VkVorgang gelesen(&workSpace);
    gelesen.FromDataContainer(&record);
    // Once recognised as damaged, the process must be refused by the archive, the exchange item
    // and the stub alike. If it was read, writing it must yield data and not an empty column.
    if (gelesen.IsDamaged()) {  // and never saved. Nor does it go on as a process that has no documents
      Y_ExchangeItemClass item(L"vorgang");
      gelesen.SetStubDataAffected(true);
      EXPECT_FALSE(Y_VorgangArchivierer().DoWork(&gelesen) || gelesen.ToExchangeItem(&item) ||
                   Y_StubErsteller().VisitVkVorgang(&gelesen))
          << i;
      ++damaged;
      continue;
    }
    gelesen.ToDataContainer(&written);
    EXPECT_FALSE(blob(written).IsNull()) << i;
    ++read;
  }
  // Both outcomes must have occurred. Otherwise one of the two branches above would never have
  // run, and the test would pass without having shown anything about it.
  EXPECT_TRUE(read > 0 && damaged > 0);
}

TEST_F(Speichern, NothingIsBilledThroughADamagedDocument) {
  // The chain is quote, main order, order, delivery note, and the final invoice belongs to the
  // main order. Billing the delivery note concerns every link behind it, so each of the two orders
  // is damaged in turn.
  auto& hauptAuftrag = Folge<Y_HauptAuftrag>(GetBeleg(erster));
  auto& auftrag = Folge<Y_Auftrag>(hauptAuftrag);
  const Y_ID lieferung = Folge<Y_Lieferschein>(auftrag).GetKid(),
             schluss = Neu<Y_SchlussRechnung>(&hauptAuftrag).GetKid();
  Speichere();
  for (const Y_ID& dahinter : {auftrag.GetKid(), hauptAuftrag.GetKid()}) {
    const std::string ganz = Stored(dahinter);
    ChangeRecord(dahinter, [](std::string& bytes) { bytes.pop_back(); });
    const Benutzer benutzer = Oeffne();
    IBeleg &quelle = *benutzer.vorgang->GetBeleg(lieferung), &rechnung = *benutzer.vorgang->GetBeleg(schluss);
    const IPositionEntry& position = *quelle.GetPositionsDaten()->pElement(0);
    Y_PosUebDataListe auftraege;
    // Asks for everything that the delivery note could still hand on.
    auftraege.AddTail(Y_PosUebData(position.GetKid(), position.GetUebergebbareStk()));
    Y_BelegListe geaendert;
    // The refusal has to come before anything is moved: the invoice remains without positions, and
    // the pieces can still be billed from the delivery note later.
    EXPECT_FALSE(rechnung.UebernehmePositionenAusBeleg(&quelle, geaendert, auftraege));
    EXPECT_EQ(rechnung.GetCountPositionen(), 0);
    EXPECT_TRUE(position.IsUebergebbar());
    // Puts the whole record back, so that in the next round only the other link is damaged.
    ChangeRecord(dahinter, [&](std::string& bytes) { bytes = ganz; });
  }
}

// It cannot be stored, and is not needed: the windows are open again in the order.
TEST_F(Speichern, AnInvoiceIsDeletedAlsoWhenItsDeliveryNoteIsDamaged) {
  auto& neuer = Folge<Y_Auftrag>(GetBeleg(erster));
  auto& schein = Folge<Y_Lieferschein>(neuer, &neuer);
  const Y_ID auftrag = neuer.GetKid(), beschaedigter = schein.GetKid(), rechnung = Folge<Y_Rechnung>(schein).GetKid();
  Speichere();
  // A single missing byte at the end is enough for the record to count as damaged.
  ChangeRecord(beschaedigter, [](std::string& bytes) { bytes.pop_back(); });
  const Benutzer benutzer = Oeffne();
  EXPECT_TRUE(benutzer.vorgang->DeleteBeleg(rechnung) && benutzer.vorgang->Save()) << GetMeldungen();
  // The 2 pieces passed from the order through the delivery note into the invoice. When the
  // invoice is deleted they are free again in the order, although the document between them could
  // not take them back.
  EXPECT_EQ(Oeffne().vorgang->GetBeleg(auftrag)->GetUebergebbarePosStkZahl(), 2);
}

// It would show an ordered quantity of 0, and go to the standard cost centre.
TEST_F(Speichern, ADownPaymentOfADamagedOrderIsNeitherPrintedNorBooked) {
  auto& auftrag = Folge<Y_Auftrag>(GetBeleg(erster));
  auto& neu = Neu<Y_AbschlagsZahlung>(&auftrag);
  neu.SetPosMode(true);
  const Y_ID dahinter = auftrag.GetKid(), abschlag = neu.GetKid();
  Speichere();
  // The round with the whole order comes first and shows that printing and booking work at all.
  // The damage of the second round is not repaired, so the order of the two cannot be swapped.
  for (const bool ganz : {true, false}) {
    if (!ganz) ChangeRecord(dahinter, [](std::string& bytes) { bytes.pop_back(); });
    const Benutzer benutzer = Oeffne();
    IBeleg* const beleg = benutzer.vorgang->GetBeleg(abschlag);
    Y_BelegDruckDatenErsteller druck(benutzer.vorgang->GetWorkSpace(), nullptr);
    EXPECT_EQ(druck.DoWork(beleg, Gp, {}, Y_AtLangtextExportFormat::String(), {}), ganz);
    EXPECT_EQ(Y_BelegFibuDatenErsteller(nullptr).DoWork(beleg, false, false), ganz);
  }
}

TEST_F(Speichern, WhatWasMadeOfADamagedDocumentStillNamesIt) {
  auto& auftrag = Folge<Y_Auftrag>(GetBeleg(erster));
  const Y_ID beschaedigter = auftrag.GetKid(), produktion = Folge<Y_BetriebsAuftrag>(auftrag, &auftrag).GetKid();
  const Y_ID rechnung = Folge<Y_Rechnung>(auftrag, &auftrag).GetKid();
  Speichere();
  ChangeRecord(beschaedigter, [](std::string& bytes) { bytes.resize(bytes.size() / 2); });
  const Benutzer benutzer = Oeffne();
  for (const Y_ID& kid : {rechnung, produktion}) {
    Y_ExchangeItemClass daten(L"daten");
    // The origin can still be given although the record of the order is halved. It is the third
    // document of the process after the two quotes, hence the number B-3.
    ASSERT_TRUE(Y_BelegUrBelegDatenErsteller(&daten, nullptr).DoWork(benutzer.vorgang->GetBeleg(kid)));
    const Y_ExchangeItemClass& herkunft = *YItemClass(daten.GetItem(L"refbeleg"));
    EXPECT_EQ(herkunft.GetItemValue(L"belegnr")->Get<X_String>().GetValue(), L"B-3");
    EXPECT_EQ(herkunft.GetItemValue(L"belegid")->Get<X_Id>().GetValue(), beschaedigter);
  }
  // Production would not find its positions.
  Y_BelegBereitstellungsDatenErsteller bereitstellung(
      benutzer.vorgang->GetWorkSpace(), Y_BelegBereitstellungsDatenErsteller::Mode_AlleEintraege, nullptr);
  EXPECT_FALSE(bereitstellung.DoWork(benutzer.vorgang->GetBeleg(produktion), Gp, true));
}

TEST_F(Speichern, ADamagedDownPaymentIsMissingInNoBillingOverview) {
  SetAntwort(L"casesvc", L"$get_belegdruckstatus", [](const auto&, Y_ExchangeItemClass& antwort) {
    antwort.AddItem(L"druckstatus", Y_AtBelegDruckStatus::Gedruckt().Get());
  });
  auto& haupt = Folge<Y_HauptAuftrag>(GetBeleg(erster));
  Folge<Y_Auftrag>(haupt);
  const Y_ID abschlag = Neu<Y_AbschlagsZahlung>(&haupt).GetKid();
  Speichere();
  // With a whole down payment the overview is made, with a damaged one it is refused. Leaving the
  // payment out would give a complete-looking overview with a wrong sum.
  for (const bool ganz : {true, false}) {
    if (!ganz) ChangeRecord(abschlag, [](std::string& bytes) { bytes.resize(bytes.size() / 2); });
    const Benutzer benutzer = Oeffne();
    Y_ExchangeItemClass daten(L"daten");
    Y_ErpVorgangsAbrechnungSWDatenErsteller ersteller(benutzer.vorgang->GetWorkSpace(), nullptr, &daten);
    EXPECT_EQ(ersteller.DoWork(benutzer.vorgang), ganz) << ersteller.GetError().ToString().ToUtf8();
  }
}

// Its lines do not hold what the down payment asked for, as today's do: that is asked for when they are added up.
TEST_F(Speichern, AnOldFinalInvoiceNamesADownPaymentThatCannotBeReadOnce) {
  auto& auftrag = Folge<Y_Auftrag>(GetBeleg(erster));
  auto& neuer = Neu<Y_AbschlagsZahlung>(&auftrag);
  Y_BelegListe geaendert;
  ASSERT_TRUE(Belegkette::SetzeFort(neuer, geaendert) && Belegkette::FordereProzent(neuer, 30));
  auto& schluss = Neu<Y_SchlussRechnung>(&auftrag);
  ASSERT_TRUE(Belegkette::SetzeFort(schluss, geaendert));
  // Empties the claimed amount in the lines for the down payment. Adding up then has to ask the
  // down payment itself, as with invoices stored without this amount.
  for (ISumTabEntry* const zeile : *schluss.GetSummenDaten())
    if (zeile->IsAbschlagZahlungsEntry()) zeile->GetAbschlagZahlungsEntry()->SetGefordert({});
  const Y_ID abschlag = neuer.GetKid(), rechnung = schluss.GetKid();
  Speichere();
  // The record still exists but holds no bytes, so the down payment is there and cannot be read.
  ChangeRecord(abschlag, [](std::string& bytes) { bytes.clear(); });
  const Benutzer benutzer = Oeffne();
  // Adding up succeeds each time, and the number of messages stays at 1. The user is told once and
  // not again with every recalculation.
  for (int summe = 0; summe < 3; ++summe) {
    EXPECT_TRUE(benutzer.vorgang->GetBeleg(rechnung)->AktualisiereAlles());
    EXPECT_EQ(errors.messages.size(), 1u) << GetMeldungen();
  }
}

TEST_F(Speichern, NothingIsMadeFromADamagedDocument) {
  auto& auftrag = Folge<Y_Auftrag>(GetBeleg(erster));
  const Y_ID beschaedigter = auftrag.GetKid(), schluss = Neu<Y_SchlussRechnung>(&auftrag).GetKid();
  Speichere();
  const std::string ganz = Stored(beschaedigter);
  // Without its end it seems to lack nothing, and without its id it seems to be no document of the process.
  for (const std::size_t rest : {ganz.size() - 1, Y_LStringW(L"Y_Auftrag").ArchiveSize() + std::size_t(1)}) {
    SCOPED_TRACE(rest);
    ChangeRecord(beschaedigter, [&](std::string& bytes) { bytes = ganz.substr(0, rest); });
    const Benutzer benutzer = Oeffne();
    IBeleg* const halber = benutzer.vorgang->GetBeleg(beschaedigter);
    auto& rechnung = *benutzer.vorgang->GetBeleg(schluss)->GetSchlussRechnung();
    ASSERT_TRUE(halber);
    using Manager = Y_VorgangManager;
    Y_BelegListe geaendert;
    // Covers the ways of making something from a document: two kinds of copy and five takeovers
    // into the final invoice. Each has to fail on its own and name the damage, since the errors
    // are cleared before each.
    const std::function<bool()> versuche[] = {
        [&] { return Manager::CreateBelegKopie(benutzer.vorgang, halber) != nullptr; },
        [&] { return Manager::CreateBelegForVergleichsKalkulation(benutzer.vorgang, halber) != nullptr; },
        [&] { return rechnung.UebernehmeAllePositionenAusVorgBeleg(halber, geaendert, {}); },
        [&] { return rechnung.KopiereAllePositionenAusVorgBeleg(halber, {}); },
        [&] { return rechnung.UebernehmeZuAbschlagAusVorgBeleg(halber); },
        [&] { return rechnung.UebernehmeAbschlagZahlungsSummenAusVorgBeleg(halber); },
        [&] { return rechnung.UebernehmeTeilRechnungsSummeAusVorgBeleg(halber); }};
    for (const auto& versuch : versuche) {
      errors.Clear();
      // The difference of the two addresses is the index of the attempt, from 0 to 6, and tells
      // which one failed.
      EXPECT_TRUE(!versuch() && errors.Has(L"ERF_ERR_BELEGDATA_CORRUPT")) << &versuch - versuche;
    }
    // The invoice was made for this order, yet it does not hand out the damaged document as its
    // reference. Nor have the refused attempts left any positions in it.
    EXPECT_FALSE(rechnung.GetReferenzBeleg());
    EXPECT_EQ(rechnung.GetCountPositionen(), 0);
  }
}

TEST_F(Speichern, NoDamageOfAnArchiveBringsTheProgramDown) {
  Folge<Y_Auftrag>(GetBeleg(erster));
  Y_VorgangArchivierer archivierer;
  ASSERT_TRUE(archivierer.DoWork(vorgang));
  // Each altered archive must either be read or be refused with an error. What was read has to be
  // complete enough to be archived again, so a process that only seems whole would be noticed
  // here.
  ForEachMutation({BytesOf(*archivierer.GetVorgangsArchiv())}, 400, [&](const std::string& bytes) {
    Y_Archive archive = ArchiveOf(bytes);
    const auto gelesen = Y_VKVorgangFactory::CreateVorgang(workSpace.get());
    Y_Error error;
    if (gelesen->ImportFromArchive(archive, nullptr, error)) EXPECT_TRUE(Y_VorgangArchivierer().DoWork(gelesen.get()));
    else EXPECT_FALSE(error.IsEmpty());
  });
}

// A module that is asked may look into a process and give it back: that lives on while somebody might work on it. A
// service never reloads one.
TEST_F(Speichern, WhatWasGivenBackWhileAModuleWasAskedGoesWithTheNextProcess) {
  // The only lasting owner becomes the callback stored with the positions of a new quote. The weak
  // pointer thus shows from outside whether that quote still exists, without keeping it alive.
  auto lebt = std::make_shared<int>();
  const std::weak_ptr<int> noch = lebt;
  Neu<Y_Angebot>().GetPositionsDaten()->SetMessageOutput([lebt = std::move(lebt)](Y_Message&) { return false; });
  Speichere();
  const Y_ID kid = vorgang->GetKid();
  {
    // As long as this object exists, the program counts as asking a module. The release inside the
    // block is therefore only noted, and the quote is still alive after it.
    const Y_HostCall call;
    workSpace->Release(*vorgang);
  }
  EXPECT_FALSE(noch.expired());
  // A second release outside such a call also frees what was held back. The id was noted
  // beforehand, since vorgang must not be used after its release.
  workSpace->Release(*workSpace->Get(Y_VkVorgang(kid)));
  EXPECT_TRUE(noch.expired());
}

TEST_F(Speichern, OpeningAndAskingReadsNoDocument) {
  const Y_ID auftrag = Folge<Y_Auftrag>(GetBeleg(erster)).GetKid();
  while (vorgang->GetCountBelege() < 50) Neu<Y_Angebot>();
  Speichere();
  IWorkSpace raw(stammdaten.GetDatabase());  // without their records, reading any document would be reported
  for (const Y_Ref1To1Beleg* ref : vorgang->GetStatusIterator())
    ASSERT_TRUE(raw.Delete(*raw.Get(Y_StorableBeleg(ref->GetKid()))));

  const Benutzer benutzer = Oeffne();
  // Of the 50 documents one is an order, so 49 are quotes. Number, kind and state of handover come
  // from the list of the process; reading a document would already have left an error.
  EXPECT_EQ(benutzer.vorgang->GetCountBelegeOfType(Y_AtVKBelegArt::Angebot()), 49);
  EXPECT_EQ(benutzer.vorgang->GetShortBelegRef(auftrag)->GetBelegNummer(), L"B-3");
  EXPECT_FALSE(Y_VorgangManager::IsBelegInLieferscheinUebergeben(benutzer.vorgang, auftrag));
  EXPECT_FALSE(Y_VorgangManager::IsBelegInRechnungUebergeben(benutzer.vorgang, auftrag));
  EXPECT_TRUE(benutzer.vorgang->Save());
  EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();

  // The cross-check: opening a document now does report the missing record, so the empty list of
  // errors above really means that none was read.
  EXPECT_FALSE(benutzer.vorgang->GetBeleg(auftrag));
  EXPECT_TRUE(errors.Has(L"ERR_LUMO_SELBELEG_NOT_FOUND"));
}

// A large quote takes as long to read as to copy.
TEST_F(Speichern, WhoCopiesOrRefundsAnInvoiceReadsNeitherItsOrderNorItsQuote) {
  IBeleg& auftrag = Folge<Y_Auftrag>(GetBeleg(erster));
  ASSERT_TRUE(auftrag.UebernehmeZuAbschlagAusVorgBeleg(&GetBeleg(erster)));
  IBeleg& neue = Folge<Y_Rechnung>(auftrag);
  ASSERT_TRUE(neue.UebernehmeZuAbschlagAusVorgBeleg(&auftrag));
  // Saving and loading starts with a process in which no document has been read, apart from the
  // invoice that is returned. The references from before the load are not used again.
  IBeleg& rechnung = SpeichereUndLade(neue);
  ASSERT_TRUE(Y_VorgangManager::CreateBelegKopie(vorgang, &rechnung));
  ASSERT_TRUE(Folge<Y_Gutschrift>(rechnung).UebernehmeZuAbschlagAusVorgBeleg(&rechnung));
  // The objects present are the invoice, and the copy and credit note that were just inserted. The
  // order and the quote must still be mere entries in the list.
  for (const Y_Ref1To1Beleg* ref : vorgang->GetStatusIterator())
    EXPECT_EQ(ref->IsRefObjectPresent(), ref->GetBelegArt().IsValidRechnung() || ref->IsInserted())
        << ref->GetBelegNummer().ToUtf8();
}

TEST_F(Speichern, NumbersAreOnlyDataToTheDatabase) {
  // Put into the text of a statement, the apostrophe would end the value and the rest would be run
  // as SQL. The number is used for the process and for a document, then stored, loaded and
  // searched for, and must come back unchanged.
  const Y_LStringW nummer = L"x'); DROP TABLE VKVORGANG; --";
  vorgang->SetVorgangsNummer(nummer);
  GetBeleg(erster).SetBelegNummer(nummer);
  SpeichereUndLade();
  EXPECT_EQ(vorgang->GetVorgangsNummer(), nummer);
  EXPECT_EQ(vorgang->GetBelegByBelegNr(nummer, Y_AtVKBelegArt::Angebot()), &GetBeleg(erster));
  EXPECT_EQ(Y_LumoSqlCommandFactory::GetSqlCmd_GetVorgangTimestamp(workSpace.get(), Y_ID(42)),
            L"SELECT VKV_MODDATE FROM VKVORGANG WHERE VKV_ID = 42");
}

TEST_F(Speichern, AnArchiveHoldsTheWholeProcessOrFreshCopiesOfChosenDocuments) {
  const Y_ID auftrag = Folge<Y_Auftrag>(GetBeleg(erster)).GetKid();
  ASSERT_TRUE(vorgang->DeleteBeleg(zweiter));
  // Sends the chosen documents through an archive into a new process. An empty list means the
  // whole process. The result is not inserted anywhere and belongs to the caller.
  const auto wandere = [&](const Y_Kid_Array& belege) {
    Y_VorgangArchivierer archivierer;
    auto gelesen = Y_VKVorgangFactory::CreateVorgang(workSpace.get());
    Verlange(archivierer.DoWork(vorgang, belege), "archiving");
    Y_Archive archive(*archivierer.GetVorgangsArchiv());
    Verlange(gelesen->ImportFromArchive(archive, nullptr, NoError()), "reading");
    return gelesen;
  };
  const auto ganz = wandere({});
  EXPECT_EQ(ganz->GetVorgangsNummer(), L"V-1");
  EXPECT_EQ(ganz->GetCountBelege(), 2);
  EXPECT_EQ(ganz->GetBeleg(auftrag)->GetBelegSumme(Mandant), Betrag(238));
  // In the whole archive the quote keeps its tie to the order, so it has 0 pieces left. The chosen
  // copy below starts afresh with 2, and the unknown id 99 is passed over.
  EXPECT_EQ(ganz->GetBeleg(erster)->GetUebergebbarePosStkZahl(), 0);

  const auto teil = wandere({Y_ID(99), erster});
  ASSERT_EQ(teil->GetCountBelege(), 1);
  EXPECT_EQ((*teil->GetBelegIterator().begin())->GetUebergebbarePosStkZahl(), 2);
}

// Its record was lost, so a process is made anew: from an archive, with the documents as they are stored today.
TEST_F(Speichern, WhoTakesTheDocumentsOfAnArchiveOutOneByOneLeavesTheBoundOnesAsTheyAre) {
  const Y_ID auftrag = Folge<Y_Auftrag>(GetBeleg(erster)).GetKid();
  Folge<Y_Rechnung>(GetBeleg(auftrag));
  Speichere();
  IWorkSpace neuer(stammdaten.GetDatabase());
  const auto kopie = KopieFuer(neuer);
  Y_Kid_Array kids;
  // The ids are collected first, because deleting and binding changes the list that the iterator
  // runs over.
  for (const Y_Ref1To1Beleg* ref : kopie->GetStatusIterator()) kids.AddTail(ref->GetKid());
  // Binding after the deletion ties the process to the record as it is stored. Neither step may
  // hand pieces back: the order stays fully billed with 0 pieces left, and no entry counts as
  // changed.
  for (const Y_ID& kid : kids) ASSERT_TRUE(kopie->DeleteBeleg(kid) && kopie->BindBeleg(kid));
  EXPECT_EQ(kopie->GetBeleg(auftrag)->GetUebergebbarePosStkZahl(), 0);
  for (const Y_Ref1To1Beleg* ref : kopie->GetStatusIterator()) EXPECT_FALSE(ref->IsChanged());
}

TEST_F(Speichern, ADeletedInvoiceComesBackOnlyWithItsOrder) {
  for (const bool schluss : {false, true}) {  // which names its order also when it is empty
    IBeleg& auftrag = Neu<Y_Auftrag>();
    AddPosition(auftrag, 2, 100);
    const Y_ID rechnung = Neu(Y_LStringW(schluss ? L"Y_SchlussRechnung" : L"Y_Rechnung"), &auftrag).GetKid();
    Y_BelegListe geaendert;
    ASSERT_TRUE(GetBeleg(rechnung).UebernehmeAllePositionenAusVorgBeleg(&auftrag, geaendert, {}));
    Speichere();
    // The copy is taken before the deletion, so that both ways back can be tried: binding the
    // stored record and inserting a document with the same content.
    auto kopie = GetBeleg(rechnung).CreateCopy(vorgang);
    ASSERT_TRUE(vorgang->DeleteBeleg(rechnung));
    // The deletion has returned the pieces to the order, which could hand them to somebody else.
    // The invoice alone would then bill them a second time. The second attempt runs only because
    // the first gives false, so both are tested.
    EXPECT_FALSE(vorgang->BindBeleg(rechnung) || vorgang->InsertBeleg(std::move(kopie), false));
    EXPECT_TRUE(errors.Has(L"ERR_LUMO_BELEG_HAT_ZURUECKGEGEBEN"));
    errors.Clear();
    // Rejecting the changes restores the order and the invoice together: the order has 0 pieces
    // left, and the invoice again comes to 238.
    ASSERT_TRUE(vorgang->RejectChangesBelege());
    EXPECT_EQ(auftrag.GetUebergebbarePosStkZahl(), 0);
    EXPECT_EQ(GetBeleg(rechnung).GetBelegSumme(Mandant), Betrag(238));
  }
}

// It has nothing that its order could have given to others since.
TEST_F(Speichern, ADeletedPurchaseOrderComesBackAlsoWhenItsOrderHasChanged) {
  IBeleg& auftrag = Neu<Y_Auftrag>();
  AddPosition(auftrag, 2, 100);
  const Y_ID bestellung = Folge(L"Y_AusgehendeBestellung", auftrag, &auftrag).GetKid();
  Speichere();
  // The order is marked as changed and the purchase order deleted, the situation in which an
  // invoice would be refused.
  ASSERT_TRUE(vorgang->UpdateBeleg(auftrag.GetKid(), &auftrag) && vorgang->DeleteBeleg(bestellung));
  EXPECT_TRUE(vorgang->BindBeleg(bestellung)) << GetMeldungen();
}

TEST_F(Speichern, TheTechniqueModuleKeepsNoRecordsForAnArchiveThatFailed) {
  IPositionEntry& fenster = AddKonstruktion(GetBeleg(zweiter), {.mitRollladen = true});
  Speichere();
  ChangeRecord(erster, [](std::string& bytes) { bytes.resize(bytes.size() / 2); });
  const Benutzer benutzer = Oeffne();
  // zweiter with the construction stands first, so its technique record is already copied when the
  // damaged erster makes the archive fail. None may be left then. With zweiter alone the archive
  // succeeds and keeps 1.
  for (const auto& [belege, saetze] : {std::pair(Y_Kid_Array{zweiter, erster}, 0), {Y_Kid_Array{zweiter}, 1}}) {
    services.calls.clear();
    EXPECT_EQ(Y_VorgangArchivierer().DoWork(benutzer.vorgang, belege), saetze == 1) << GetMeldungen();
    EXPECT_EQ(NeueTechnikSaetze(services), saetze);
  }

  std::unique_ptr<IPositionEntry> duplikat;  // that the user makes while the module copies, and keeps
  // Makes the duplicate in the middle of the first copy request. std::exchange sets the mark
  // before the duplicate is made, so a request that comes from it does not start another.
  // Returning false lets the service answer as usual.
  services.fails = [&, gefragt = false](const TestServices::Call& frage) mutable {
    if (frage.service == L"copy_technik_pos" && !std::exchange(gefragt, true))
      duplikat = Y_BelegManager::CreatePositionsDuplikat(fenster.GetPosTab(), &fenster);
    return false;
  };
  services.calls.clear();
  EXPECT_FALSE(Y_VorgangArchivierer().DoWork(benutzer.vorgang, {zweiter, erster}));
  EXPECT_TRUE(duplikat);
  // The archive fails again and gives up its own record, but the 1 that belongs to the user's
  // duplicate must remain. Clearing away everything new would take it from him.
  EXPECT_EQ(NeueTechnikSaetze(services), 1);
}

TEST_F(Speichern, AnArchiveOfSomeDocumentsLeavesOutWhatWasDeleted) {
  ASSERT_TRUE(vorgang->DeleteBeleg(erster));  // not yet saved
  Y_VorgangArchivierer archivierer;
  // Of the three ids one is deleted, one exists and one is unknown. The archive succeeds with the
  // single document that is left.
  ASSERT_TRUE(archivierer.DoWork(vorgang, {erster, zweiter, Y_ID(99)})) << archivierer.GetError().ToString().ToUtf8();
  Y_VkVorgang gelesen;
  ASSERT_TRUE(gelesen.ImportFromArchive(*archivierer.GetVorgangsArchiv(), nullptr, NoError()));
  EXPECT_EQ(gelesen.GetCountBelege(), 1);
}

TEST_F(Speichern, AProcessWithDocumentsTakesThoseOfAnArchiveAllOnceOrNone) {
  const auto archiv = [&] {
    Y_VorgangArchivierer archivierer;
    Verlange(archivierer.DoWork(vorgang), "archiving");
    return BytesOf(*archivierer.GetVorgangsArchiv());
  };
  // Reading goes into the fixture's process, which already has documents. The helper also checks
  // that result and error agree, so that no failure goes without a reason.
  const auto lies = [&](const std::string& bytes) {
    Y_Archive archive = ArchiveOf(bytes);
    Y_Error error;
    const bool gelesen = vorgang->ImportFromArchive(archive, nullptr, error);
    EXPECT_EQ(gelesen, error.IsEmpty());
    return gelesen;
  };
  const std::string beide = archiv();
  ASSERT_TRUE(vorgang->DeleteBeleg(erster) && vorgang->DeleteBeleg(zweiter));
  Neu<Y_HauptAuftrag>();
  SpeichereUndLade();
  // The archive breaks off 300 bytes before its end. The process must still hold only its main
  // order, not the documents that were read before the break.
  EXPECT_FALSE(lies(beide.substr(0, beide.size() - 300)));
  EXPECT_EQ(vorgang->GetCountBelege(), 1);
  EXPECT_TRUE(lies(beide));
  EXPECT_TRUE(vorgang->ContainsHauptAuftrag());
  // The second time the documents are already there under the same ids, so the whole archive is
  // refused. After saving and loading, the count is 3: the main order and the two quotes.
  EXPECT_FALSE(lies(beide));
  SpeichereUndLade();
  EXPECT_EQ(vorgang->GetCountBelege(), 3);
}

TEST_F(Speichern, AnExchangeItemCarriesTheDocumentsOrIsRefusedWithAReason) {
  Y_ExchangeItemClass item(L"vorgang");
  ASSERT_TRUE(vorgang->ToExchangeItem(&item));
  const auto gelesen = Y_VKVorgangFactory::CreateVorgang(workSpace.get());
  ASSERT_TRUE(gelesen->FromExchangeItem(&item)) << GetMeldungen();
  EXPECT_EQ(gelesen->GetVorgangsNummer(), L"V-1");
  ASSERT_EQ(gelesen->GetCountBelege(), 2);
  for (const IBeleg* beleg : gelesen->GetBelegIterator()) EXPECT_EQ(beleg->GetBelegSumme(Mandant), Betrag(238));

  // Each variant is made from a copy, so the original item stays whole for the ones that follow.
  const auto ohneIds = item.CreateCopy();
  for (const auto& beleg : *ohneIds->GetExchangeItemClass()->GetItemSequence(L"belegliste"))
    beleg->GetExchangeItemClass()->ExtractItemAlive(L"belegid");
  Y_VkVorgang andere(workSpace.get());
  ASSERT_TRUE(andere.FromExchangeItem(ohneIds.get())) << GetMeldungen();
  // Documents without an id must get one of their own. Adding each to the set succeeds only if it
  // is not in there yet.
  Y_Kid_Set kids;
  for (const IBeleg* beleg : andere.GetBelegIterator())
    EXPECT_TRUE(beleg->GetKid().IsValid() && kids.Add(beleg->GetKid()));

  const auto ohneNotizen = item.CreateCopy();  // whose texts are damaged
  Y_ExchangeItemClass& vorgangsItem = *ohneNotizen->GetExchangeItemClass();
  // Damaged notes are reported but do not stop the reading: the error is there, and the sums are
  // still 238.
  vorgangsItem.GetItemValue(L"notiz.text.daten")->SetStringValue(L"AAAA");
  for (const auto& beleg : *vorgangsItem.GetItemSequence(L"belegliste"))
    beleg->GetExchangeItemClass()->GetItemValue(L"belegnotiz.text.daten")->SetStringValue(L"AAAA");
  ASSERT_TRUE(andere.FromExchangeItem(ohneNotizen.get())) << GetMeldungen();
  EXPECT_TRUE(errors.Has(L"YCORE_ERR_XVALUE_FORMAT"));
  for (const IBeleg* beleg : andere.GetBelegIterator()) EXPECT_EQ(beleg->GetBelegSumme(Mandant), Betrag(238));

  const auto doppelt = item.CreateCopy();
  Y_ExchangeItemSequence& belege = *doppelt->GetExchangeItemClass()->GetItemSequence(L"belegliste");
  // The first document now appears twice with the same id, and the item is refused as a whole.
  belege.AddItem(belege.GetItemByIdx(0)->CreateCopy());
  EXPECT_FALSE(andere.FromExchangeItem(doppelt.get()));
  EXPECT_TRUE(errors.Has(L"YSTORE_ERR_EXISTS"));

  Y_Archive stored;
  item.StoreToArchive(stored);
  ForEachMutation({BytesOf(stored)}, 200, [&](const std::string& bytes) {
    Y_Archive archive = ArchiveOf(bytes);
    const auto damaged = Y_ExchangeItem::CreateFromArchive(archive);
    errors.Clear();
    // Three results are allowed: the altered bytes give no item, the item is read, or it is
    // refused with a reported error. Refusal without a reason fails the test.
    EXPECT_TRUE(!damaged || Y_VkVorgang(workSpace.get()).FromExchangeItem(damaged.get()) || !errors.IsEmpty());
  });
}

TEST_F(Speichern, AnItemThatIsNotReadToItsEndLeavesTheDocuments) {
  struct : IWorkerThread {  // the user stops at a question
    // Counts down from the number set beforehand and asks to stop when it reaches 0. With 2 the
    // first two questions are answered with no and the third with yes. The counter is mutable
    // because the method is const.
    bool HasToAbort() const override { return fragen-- == 0; }
    void ReportProgress(const Y_LStringW&, int, int, bool) override {}
    mutable int fragen = 0;
  } fenster;
  Benutzer benutzer = Oeffne();
  Y_ExchangeItemClass item(L"vorgang");
  ASSERT_TRUE(benutzer.vorgang->ToExchangeItem(&item));
  Y_ExchangeContainerInfo info;
  info.SetWorkerThread(&fenster);
  // The comma sets the counter anew before each attempt, so the reading is stopped one question
  // later every time. The loop ends when it gets through without a stop. After each stop both
  // documents must still be there.
  for (int frage = 0; fenster.fragen = frage, !benutzer.vorgang->FromExchangeItem(&item, &info); ++frage)
    ASSERT_EQ(benutzer.vorgang->GetCountBelege(), 2) << "stopped at question " << frage;

  // by a newer program
  (*item.GetItemSequence(L"belegliste")->begin())
      ->GetExchangeItemClass()
      ->GetItemSequence(L"positionen.positionsliste")
      ->AddNew<Y_ExchangeItemClass>(L"y_neueart");
  errors.Clear();
  // The first document now holds a kind of entry that this program does not know. Reading must
  // fail with an error instead of dropping the entry, and the process must remain fit to be saved
  // with its 2 documents.
  EXPECT_TRUE(!benutzer.vorgang->FromExchangeItem(&item) && !errors.IsEmpty());
  EXPECT_TRUE(benutzer.vorgang->Save());
  EXPECT_EQ(Oeffne().vorgang->GetCountBelege(), 2);
}
}  // namespace
