/*
 * Checks that a single Fields method per record serves for storing, loading and size counting,
 * both in the binary archive and in named exchange items. The sample records cover the kinds of
 * field and the inherited part, while Zeile covers the flags for required, optional and unknown
 * values. Much of the rest is about input that does not fit: other versions, missing entries,
 * wrong kinds. There the tests look at the return value, the number of messages and whether old
 * values stay.
 */
#include "platform/core/YRecord.h"

#include "support/RecordingErrorHandler.h"
#include "support/SampleRecord.h"

namespace {
using sample::Position;
using sample::Teil;

TEST(YRecordTest, EveryKindOfFieldComesBackFromBothForms) {
  RecordingErrorHandler handler;
  Position position, fromArchive, fromItem;
  Fill(position);
  Y_Archive archive;
  position.StoreToArchive(archive);
  // The size worked out in advance must match the bytes written.
  EXPECT_EQ(position.ArchiveSize(), archive.Bufsize());
  fromArchive.LoadFromArchive(archive);
  // Loading must use up every byte, or whatever is stored behind the record would be read from the
  // wrong place.
  EXPECT_EQ(archive.CurrentPos(), archive.Bufsize());
  EXPECT_TRUE(fromArchive == position);

  Y_ExchangeItemClass item(L"position");
  EXPECT_TRUE(position.ToExchangeItem(&item));
  EXPECT_TRUE(fromItem.FromExchangeItem(&item));
  EXPECT_TRUE(fromItem == position);
  EXPECT_TRUE(handler.IsEmpty());

  EXPECT_EQ(fromItem.masse[0].einheit, Y_ID(10102));  // values as Fill sets them, not only equal bytes
  EXPECT_EQ(fromItem.zaehler, std::int64_t(1) << 60);
  EXPECT_TRUE(fromItem.gewinn.IsInfinite() && fromItem.leer.IsNull() && !fromItem.fehlt);
  EXPECT_EQ(fromItem.vorhanden->nummer, 6);
  fromItem.texte[L"de"].wert = 4;
  EXPECT_FALSE(fromItem == position);
}

TEST(YRecordTest, AnItemNamesItsFieldsAndElements) {
  Position position;
  Fill(position);
  Y_ExchangeItemClass item(L"position");
  position.ToExchangeItem(&item);
  EXPECT_EQ(item.GetItemValue(L"farbe")->GetStringValue(), L"ROT");
  // The field of a nested record stands in the same item under a dotted name.
  EXPECT_EQ(item.GetItemValue(L"mass.einheit")->GetKidValue(), Y_ID(10101));
  EXPECT_EQ(item.GetItemValue(L"version_position")->GetInt32Value(), 2);
  EXPECT_EQ(item.GetItemSequence(L"teile")->GetItemByIdx(1)->GetName(), L"teil");
  EXPECT_EQ(item.GetItemSequence(L"kids")->GetItemValueByIdx(0)->GetKidValue(), Y_ID(4));
}

TEST(YRecordTest, StoresTheFieldsInOrderBehindTheVersion) {
  Teil teil;
  teil.nummer = 258;
  teil.mass = {1.0, Y_ID(3)};
  Y_Archive archive;
  teil.StoreToArchive(archive);
  // The version byte comes first, then 258 as 2, 1, 0, 0 (2 + 1 * 256, low byte first), then 8
  // bytes each for 1.0 and the id 3. That makes 21 bytes without names or padding, so a changed
  // order or width breaks stored data.
  const std::vector<std::uint8_t> expected = {1, 2, 1, 0, 0, 0, 0, 0, 0, 0, 0, 0xF0, 0x3F, 3, 0, 0, 0, 0, 0, 0, 0};
  EXPECT_EQ(std::vector<std::uint8_t>(archive.pBuffer(), archive.pBuffer() + archive.Bufsize()), expected);
}

TEST(YRecordTest, AFieldThatAnOldVersionLacksStaysAsItIs) {
  Position position;
  Y_Archive archive;
  position.StoreToArchive(archive);
  // Relies on neu being the last field stored: cutting off one int leaves what a version without
  // it wrote.
  const int teilSize = Teil().ArchiveSize(), withoutNeu = archive.Bufsize() - int(sizeof(int));
  std::vector<std::uint8_t> old(archive.pBuffer(), archive.pBuffer() + withoutNeu);
  // The base class part comes first with its own version byte, so the derived one stands right
  // behind those teilSize bytes.
  old[teilSize] = 1;  // the version of the derived class
  Y_Archive stored;
  stored.StoreBytes(old.data(), withoutNeu);
  // Differs from the default 7, so a reset to the default would show as well.
  position.neu = 9;
  position.LoadFromArchive(stored);
  EXPECT_FALSE(stored.IsDamaged());
  EXPECT_EQ(position.neu, 9);
}

TEST(YRecordTest, AnUnknownVersionIsReportedOnceAndLeavesTheRecordAsItIs) {
  RecordingErrorHandler handler;
  Position position;
  position.nummer = 5;
  Y_Archive archive;
  position.StoreToArchive(archive);
  Y_Archive newer;
  // The first byte is the version of the base class part. The rest is copied unchanged, so the
  // version alone can cause the refusal.
  newer.StoreUByte(2);
  newer.StoreBytes(archive.pBuffer() + 1, archive.Bufsize() - 1);
  // Filled after storing: the archive holds nummer 5 and the record -3, so a partial load would be
  // visible.
  Fill(position);
  position.LoadFromArchive(newer);
  EXPECT_EQ(handler.Count(AT_Error), 1);
  EXPECT_TRUE(newer.IsDamaged());
  EXPECT_EQ(position.nummer, -3);
  EXPECT_EQ(position.text, L"Haustür");

  Y_ExchangeItemClass item(L"position");
  position.ToExchangeItem(&item);
  item.AddVersionEntry(3, L"position");
  EXPECT_FALSE(position.FromExchangeItem(&item));
  // The count includes the error from the archive above, so the item adds exactly one.
  EXPECT_EQ(handler.Count(AT_Error), 2);
}

TEST(YRecordTest, ReadsItemsWrittenByHand) {
  Position position;
  Y_ExchangeItemClass item(L"position");
  // Names are matched without regard to case.
  item.AddItem(L"TEXT", L"Fenster");
  item.AddItem(L"breite", L"12.5");  // as files without type marks hold it
  // An entry that is present but null leaves the field at its default of 7.
  item.AddItem(L"neu", X_Int32());
  EXPECT_TRUE(position.FromExchangeItem(&item));
  EXPECT_EQ(position.text, L"Fenster");
  EXPECT_EQ(position.breite, 12.5);
  EXPECT_EQ(position.neu, 7);
  EXPECT_FALSE(position.FromExchangeItem(nullptr));
  RecordingErrorHandler messages;
  Y_ExchangeItemSequence wrongKind(L"position");
  EXPECT_FALSE(position.FromExchangeItem(&wrongKind));
  item.SetItem(std::make_unique<Y_ExchangeItemClass>(L"breite"));  // where a number belongs
  EXPECT_FALSE(position.FromExchangeItem(&item));
  // One hint for the sequence given instead of a class, one for the class in place of the number.
  EXPECT_EQ(messages.Count(AT_Hint), 2);
  EXPECT_FALSE(position.ToExchangeItem(&wrongKind));
}

TEST(YRecordTest, AWalkKnowsWhetherItFailed) {
  int number = 7;
  Y_Archive stored, counted{Y_Archive::Counting()}, empty;
  Y_ExchangeItemClass item(L"item");
  const struct {
    const char* where;
    Y_Fields walk;
    bool fails;
  } cases[] = {{"archive", Y_Fields::ToArchive(stored), false},  {"counted only", Y_Fields::ToArchive(counted), false},
               {"item", Y_Fields::ToItem(&item), false},         {"no target", Y_Fields::ToItem(nullptr), true},
               {"no source", Y_Fields::FromItem(nullptr), true}, {"cut archive", Y_Fields::FromArchive(empty), true}};
  for (const auto& c : cases) {
    // The table is const and a walk changes its state, so each case works on a copy.
    Y_Fields walk = c.walk;
    walk.Version(L"Walk", 1);
    walk(L"number", number);
    EXPECT_EQ(walk.HasFailed(), c.fails) << c.where;
  }
  // The two failed reads must not have touched the number either.
  EXPECT_EQ(number, 7);
}

// A line that other companies read too.
struct Server {
  struct Satz {
    Y_ID kid;
    Y_LStringW kurzBez;
    const Y_ID& GetKid() const { return kid; }
  } satz{Y_ID(4), L"Holz"};
  X_String GetKurzBez(const Y_ID& kid) const { return kid == satz.kid ? X_String(satz.kurzBez) : X_String(); }
  const Satz* GetEntryByKurzBez(const Y_LStringW& name) const { return name == satz.kurzBez ? &satz : nullptr; }
};
struct Zeile {
  int stueck = 3;
  sample::Farbe farbe, rahmen;
  Y_ObjArray<Teil> teile{{}, {}};
  Y_ID gruppe{4};
  X_String unbekannt;
  Teil teil;
  void Fields(Y_Fields& f) {
    // Writes version 3 and reads back to version 2. With Plain the entry is called just version,
    // without the class name behind it.
    f.Version(L"Zeile", 3, f.Required | f.Plain, 2);
    f(L"stueck", stueck, f.Required);
    // An unknown name such as LILA is accepted here, whereas rahmen refuses it: IfSet only allows
    // the entry to be missing or empty.
    f(L"farbe", farbe, f.Required | f.IfKnown);
    f(L"rahmen", rahmen, f.IfSet);
    f(L"teile", teile, f.Required | f.InSequence);
    // Written as the short name that belongs to the id. When reading, a name the server does not
    // know is returned and the id stays as it was.
    unbekannt = f.ShortName(L"gruppe", Server(), gruppe);
    f.Property(L"nummer", teil, &Teil::nummer, [](Teil& t, int nummer) { t.nummer = nummer + 1; });
  }
};

TEST(YRecordTest, NothingIsReadBehindAVersionThatIsTooOld) {
  RecordingErrorHandler messages;
  Y_Archive archive;
  // Version 1 lies below the oldest readable one, 2. The 7 behind it must not reach stueck, and
  // the fields that follow must add no messages of their own.
  archive.StoreUByte(1);
  archive.StoreInt32(7);
  Zeile zeile;
  Y_Fields f = Y_Fields::FromArchive(archive);
  zeile.Fields(f);
  EXPECT_TRUE(archive.IsStopped());
  EXPECT_EQ(messages.messages.size(), 1u);
  EXPECT_EQ(zeile.stueck, Zeile().stueck);
}

TEST(YRecordTest, WhatIsMissingOrUnknownIsRefusedOnlyWhereItMatters) {
  Zeile zeile;
  zeile.farbe.Set(L"ROT");
  Y_ExchangeItemClass ganz(L"zeile");
  ASSERT_TRUE(Y_Fields::Write(&ganz, nullptr, zeile, &Zeile::Fields));
  EXPECT_EQ(ganz.GetItemValue(L"version")->GetInt32Value(), 3);
  EXPECT_FALSE(ganz.GetItemClass(L"teile"));
  const struct {
    Y_LStringW key, wert;  // without one it is missing
    Y_LStringW grund;      // empty: it is read
  } cases[] = {{L"stueck", {}, L"YAPPFW_ERR_MISSING_XVALUE"},
               {L"teile", {}, L"YAPPFW_ERR_MISSING_XITEM"},
               {L"version", L"1", L"YCORE_ERR_XITEM_VERSION"},
               {L"version", {}, L"YCORE_ERR_XITEM_VERSION"},
               {L"rahmen", L"LILA", L"YCORE_ERR_XVALUE_FORMAT"},
               {L"farbe", L"LILA", {}},
               {L"gruppe", L"Stahl", {}},
               {L"rahmen", {}, {}}};
  for (const auto& c : cases) {
    RecordingErrorHandler messages;
    // Each case spoils its own copy of the complete item, so exactly one entry is wrong at a time.
    const auto item = ganz.CreateCopy();
    item->GetExchangeItemClass()->ExtractItemAlive(c.key);
    if (!c.wert.IsEmpty()) item->GetExchangeItemClass()->AddItem(c.key, c.wert);
    Zeile gelesen;
    // A new Zeile already has two parts. Without emptying them, the size check below would pass
    // even if nothing were read.
    gelesen.teile.RemoveAll();
    EXPECT_EQ(Y_Fields::Read(item.get(), nullptr, gelesen, &Zeile::Fields), c.grund.IsEmpty()) << c.key.ToUtf8();
    EXPECT_EQ(messages.messages.size(), c.grund.IsEmpty() ? 0u : 1u) << c.key.ToUtf8();
    EXPECT_TRUE(c.grund.IsEmpty() ? gelesen.teile.size() == 2 : messages.Has(c.grund)) << c.key.ToUtf8();
    EXPECT_EQ(gelesen.unbekannt, c.key == L"gruppe" ? X_String(c.wert) : X_String());
    EXPECT_EQ(gelesen.gruppe, Y_ID(4));
  }

  ganz.ExtractItemAlive(L"rahmen");
  ganz.AddItem(L"rahmen", L"");  // as some partners write what they leave open
  Zeile gelesen;
  // Set beforehand so that an empty entry overwriting the value would be noticed.
  gelesen.rahmen.Set(L"ROT");
  EXPECT_TRUE(Y_Fields::Read(&ganz, nullptr, gelesen, &Zeile::Fields));
  EXPECT_EQ(gelesen.rahmen.Get(), L"ROT");
}
}  // namespace
