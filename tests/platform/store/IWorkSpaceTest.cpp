/*
 * Notes are inserted, read, changed and deleted through a workspace, and the tests check that
 * objects in memory and records in the database stay in step. A workspace hands out one object per
 * record and keeps it until Release or Delete, so pointers can be compared. Changes carry a time
 * stamp, by which a later Update or Delete recognises that somebody else has saved in between. The
 * cases cover rollback, failing steps, exceptions while reading, and two workspaces on one file.
 */
#include "platform/store/IWorkSpace.h"

#include <gtest/gtest.h>

#include "Note.h"
#include "platform/core/YException.h"
#include "platform/core/YHostCall.h"
#include "support/RecordingErrorHandler.h"
#include "support/TempFolder.h"
#include "support/TestWorkSpace.h"

namespace {
class WorkSpace : public testing::Test {
 protected:
  RecordingErrorHandler messages;
  TestWorkSpace workSpace;
};

TEST_F(WorkSpace, KeepsOneObjectForEachRecord) {
  auto created = NewNote(workSpace, L"Haustür", 7);
  created->SetData(BlobOf("abc"));
  // Insert takes the pointer by reference: on success the workspace owns the note and the caller's
  // pointer is empty, on failure the caller keeps it.
  Note* note = workSpace.Insert(created);
  ASSERT_TRUE(note);
  EXPECT_FALSE(created);
  EXPECT_FALSE(note->GetTimestamp().IsNull());
  EXPECT_EQ(note->GetModUser(), X_Id(Y_ID(4711)));
  EXPECT_EQ(workSpace.Get(Note(Y_ID(7))), note);
  EXPECT_FALSE(workSpace.Get(Note(Y_ID(8))));

  note->SetText(X_String(L"not saved"));
  // Reload overwrites the unsaved text in the same object.
  ASSERT_TRUE(workSpace.Reload(*note));
  EXPECT_EQ(note->GetText(), X_String(L"Haustür"));
  EXPECT_EQ(note->GetData(), BlobOf("abc"));

  // After this the old pointer must not be used; Get builds the note again from its record.
  workSpace.Release(*note);  // the record stays
  note = workSpace.Get(Note(Y_ID(7)));
  ASSERT_TRUE(note);
  EXPECT_EQ(note->GetText(), X_String(L"Haustür"));
  EXPECT_EQ(note->GetWorkSpace(), &workSpace);
  EXPECT_TRUE(workSpace.Delete(*note));
  EXPECT_FALSE(workSpace.Get(Note(Y_ID(7))));
  EXPECT_TRUE(messages.IsEmpty());
}

TEST_F(WorkSpace, ListsRecordsInIdOrderWithTheObjectsThatAreLoaded) {
  for (int kid : {30, 10, 20}) {
    auto note = NewNote(workSpace, L"", kid);
    ASSERT_TRUE(workSpace.Insert(note));
  }
  Note* loaded = workSpace.Get(Note(Y_ID(20)));
  // The list then has to make an object for 30 itself, while for 20 it must return the one already
  // loaded.
  workSpace.Release(*workSpace.Get(Note(Y_ID(30))));
  Y_StorableListe<Note> list(&workSpace);
  ASSERT_TRUE(workSpace.ReadAll(list));
  ASSERT_EQ(list.Anzahl(), 3);
  for (int i = 0; i < 3; ++i) EXPECT_EQ(list.pElement(i)->GetKid(), Y_ID(10 * (i + 1)));
  EXPECT_EQ(list.pElement(1), loaded);
}

TEST_F(WorkSpace, IsAsBeforeAfterARollbackAndTheRetrySucceeds) {
  auto first = NewNote(workSpace, L"old", 1), second = NewNote(workSpace, L"", 2),
       third = NewNote(workSpace, L"new", 3);
  Note* const changed = workSpace.Insert(first);
  Note* const deleted = workSpace.Insert(second);
  Note* inserted = nullptr;
  changed->SetText(X_String(L"edited"));
  {
    // There is no Commit, so the end of the block rolls everything back.
    Y_Transaction transaction(*workSpace.GetDatabase());
    // The second Update must accept the time stamp that the first one set, and the rollback must
    // return to the one before both.
    ASSERT_TRUE(workSpace.Update(*changed) && workSpace.Update(*changed));
    ASSERT_TRUE(workSpace.Delete(*deleted));
    ASSERT_TRUE((inserted = workSpace.Insert(third)) && workSpace.Update(*inserted));
  }
  EXPECT_EQ(workSpace.Get(Note(Y_ID(2))), deleted);
  EXPECT_FALSE(workSpace.Get(Note(Y_ID(3))));
  // The inserted object outlives the rollback, but counts as not stored again, which its empty
  // time stamp shows.
  EXPECT_TRUE(inserted->GetTimestamp().IsNull());

  Y_Transaction retry(*workSpace.GetDatabase());
  // Updating the note without a time stamp writes it as a new record, so the caller can repeat the
  // save unchanged.
  EXPECT_TRUE(workSpace.Update(*changed) && workSpace.Delete(*deleted) && workSpace.Update(*inserted));
  ASSERT_TRUE(retry.Commit(NoError()));
  // A second workspace has no objects yet, so it shows what really is in the database.
  IWorkSpace other(workSpace.GetDatabase());
  EXPECT_EQ(other.Get(Note(Y_ID(1)))->GetText(), X_String(L"edited"));
  EXPECT_FALSE(other.Get(Note(Y_ID(2))));
  EXPECT_EQ(other.Get(Note(Y_ID(3)))->GetText(), X_String(L"new"));
  EXPECT_TRUE(messages.IsEmpty());
}

TEST_F(WorkSpace, TakesAnotherObjectForAnInsertionThatWasRolledBack) {
  auto note = NewNote(workSpace, L"", 3), again = NewNote(workSpace, L"", 3);
  {
    Y_Transaction transaction(*workSpace.GetDatabase());
    ASSERT_TRUE(workSpace.Insert(note));
  }
  // The id must be free again, although the first object with it may still be around.
  EXPECT_TRUE(workSpace.Insert(again));
}

TEST_F(WorkSpace, LeavesEverythingAsItWasWhenAnInsertionOrDeletionFails) {
  auto note = NewNote(workSpace, L"again", 7);
  // Makes CreateDependencies and DeleteDependencies of the note report failure.
  note->dependenciesWork = false;
  EXPECT_FALSE(workSpace.Insert(note));
  ASSERT_TRUE(note);
  EXPECT_TRUE(note->GetTimestamp().IsNull());
  EXPECT_FALSE(workSpace.Get(Note(Y_ID(7))));

  note->dependenciesWork = true;
  Note* stored = workSpace.Insert(note);
  ASSERT_TRUE(stored);
  stored->dependenciesWork = false;
  EXPECT_FALSE(workSpace.Delete(*stored));
  EXPECT_EQ(workSpace.Get(Note(Y_ID(7))), stored);
  // Reload succeeds only if the record itself has survived the failed deletion.
  EXPECT_TRUE(workSpace.Reload(*stored));

  auto twin = NewNote(workSpace, L"", 7);
  EXPECT_FALSE(workSpace.Insert(twin));
  EXPECT_TRUE(twin);
  EXPECT_TRUE(messages.Has(L"YSTORE_ERR_EXISTS"));
}

TEST_F(WorkSpace, KeepsNoObjectThatWasReadInHalf) {
  // Clone returns the same type, so an object made from this key throws as well, after the base
  // part has been read.
  struct Unreadable : Note {
    std::unique_ptr<IStorable> Clone(IWorkSpace*) const override { return std::make_unique<Unreadable>(); }
    void FromDataContainer(Y_DataContainer* container) override {
      IStorable::FromDataContainer(container);
      throw Y_InfoException({});
    }
  } key;
  auto created = NewNote(workSpace, L"whole", 7);
  Note* note = workSpace.Insert(created);
  ASSERT_TRUE(note);
  workSpace.Release(*note);
  key.SetKid(Y_ID(7));
  EXPECT_THROW(workSpace.Get(key), Y_InfoException);
  EXPECT_THROW(workSpace.Reload(key), Y_InfoException);
  EXPECT_FALSE(workSpace.Update(key));
  // If Get had kept the half-read object, it would turn up here in place of a whole note.
  note = workSpace.Get(Note(Y_ID(7)));
  ASSERT_TRUE(note);
  EXPECT_EQ(note->GetText(), X_String(L"whole"));
}

// A module that is asked about a process may give it back or delete it, and who has asked goes on with it.
TEST_F(WorkSpace, WhatGoesWhileTheHostIsAskedLivesOn) {
  struct Gefragter : Note {
    // A weak pointer to this member expires exactly when the note is destroyed, so its life can be
    // watched without touching the note.
    std::shared_ptr<int> lebt = std::make_shared<int>();
  };
  for (const bool deleted : {false, true}) {
    auto created = std::make_unique<Gefragter>();
    created->SetKid(Y_ID(7));
    Gefragter* const note = workSpace.Insert(created);
    ASSERT_TRUE(note);
    const std::weak_ptr<int> alive = note->lebt;
    {
      // While this object exists, a note that is released or deleted must not be destroyed,
      // because the caller further up still uses it.
      const Y_HostCall call;
      if (deleted) EXPECT_TRUE(workSpace.Delete(*note));
      else workSpace.Release(*note);
    }
    EXPECT_FALSE(alive.expired());
    Note* const stored = workSpace.Get(Note(Y_ID(7)));
    EXPECT_EQ(stored == nullptr, deleted);
    if (stored) {
      // Frees id 7 for the second round.
      EXPECT_TRUE(workSpace.Delete(*stored));
    }
  }
}

TEST(WorkSpaces, WithoutDatabaseAnswerNullAndFalse) {
  IWorkSpace empty;
  auto note = NewNote(empty);
  EXPECT_FALSE(empty.Insert(note));
  ASSERT_TRUE(note);
  EXPECT_FALSE(empty.Get(Note(Y_ID(1))));
  EXPECT_FALSE(empty.Update(*note) || empty.Reload(*note) || empty.Delete(*note));
  EXPECT_FALSE(Y_StorableFactory::GetNewObj(Note(), nullptr));
}

TEST(WorkSpaces, TwoUsersCannotOverwriteEachOther) {
  RecordingErrorHandler messages;
  TempFolder folder;
  Y_Error error;
  // Two connections to one file, each with its own objects, act as two users.
  IWorkSpace anna(Y_Database::Open(folder.File("company.db"), error));
  IWorkSpace bert(Y_Database::Open(folder.File("company.db"), error));
  ASSERT_TRUE(anna.GetDatabase() && bert.GetDatabase()) << error.ToString().ToUtf8();

  auto created = NewNote(anna, L"first", 7);
  Note* annas = anna.Insert(created);
  Note* berts = bert.Get(Note(Y_ID(7)));
  ASSERT_TRUE(annas && berts);
  annas->SetText(X_String(L"Anna's"));
  EXPECT_TRUE(anna.Update(*annas));

  const X_DateTime read = berts->GetTimestamp();
  berts->SetText(X_String(L"Bert's"));
  EXPECT_FALSE(bert.Update(*berts));
  EXPECT_FALSE(bert.Delete(*berts));
  EXPECT_EQ(messages.Count(AT_Error), 2);
  EXPECT_TRUE(messages.Has(L"YSTORE_ERR_CHANGED"));
  // A refused Update must not leave a new time stamp in the object, or the next try would pass and
  // overwrite Anna's text.
  EXPECT_EQ(berts->GetTimestamp(), read);
  EXPECT_FALSE(bert.Update(*berts));  // still refused at the next try

  ASSERT_TRUE(bert.Reload(*berts));
  EXPECT_EQ(berts->GetText(), X_String(L"Anna's"));
  berts->SetText(X_String(L"Bert's"));
  EXPECT_TRUE(bert.Update(*berts));
  const X_DateTime saved = berts->GetTimestamp();
  EXPECT_TRUE(bert.Update(*berts));  // at once: the time stamp differs all the same
  EXPECT_NE(berts->GetTimestamp(), saved);

  // Bert has saved since, so Anna needs the current time stamp before she may delete.
  EXPECT_TRUE(anna.Reload(*annas) && anna.Delete(*annas));
  messages.Clear();
  EXPECT_FALSE(bert.Update(*berts));
  EXPECT_TRUE(messages.Has(L"YSTORE_ERR_NO_RECORD"));
}
}  // namespace
