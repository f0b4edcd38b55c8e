// What holds for every kind of entry
#include <regex>

#include "EntryFixture.h"
#include "lumo/entries/YFreeArtikelEntry.h"
#include "lumo/entries/YFreePositionEntry.h"
#include "lumo/entries/YKonstruktionsVarEntry.h"
#include "lumo/entries/YSumPosTabEntry.h"
#include "lumo/entries/YTechnikArtikelEntry.h"
#include "lumo/entries/YTextEntry.h"
#include "lumo/entries/YUmbruchEntry.h"
#include "lumo/entries/YZwSumEntry.h"
#include "lumo/import/YImportedFolgeZubehoerEntry.h"
#include "lumo/import/YImportedPosExtensionEntry.h"
#include "lumo/import/YImportedPositionEntry.h"
#include "lumo/import/YImportedSubPositionEntry.h"
#include "lumo/postab/YPosTabEntryFactory.h"
#include "lumo/production/YTechnikStueckListEntry.h"
#include "lumo/subentries/YFreeZubehoerEntry.h"
#include "lumo/subentries/YStueckListEntry.h"
#include "lumo/subentries/YSumFolgeZubehoerEntry.h"
#include "lumo/subentries/YTechnikZubehoerEntry.h"
#include "support/TestTechnik.h"
#include "support/TestVariante.h"

namespace {
// Declared ahead because Kind takes a Kinds in its function, while Kinds in turn has Kind as its
// parameter.
struct Kinds;
using Entry = std::unique_ptr<IPosTabEntry>;
// One row of the table s_kinds. The name becomes part of the test name, so it has to be unique and
// made of letters and digits, and with "Y_" before and "Entry" behind it must give the class name.
struct Kind {
  const char* name;
  std::function<Entry(Kinds&)> create;  // with all the data that it can have
};
// GoogleTest finds this by the type of its argument, and PrintToStringParamName builds the test
// names from it.
void PrintTo(const Kind& kind, std::ostream* out) { *out << kind.name; }

// Runs the same tests on one kind of entry after another. The position and its accessory are there
// before the entry under test is made and serve it as owner or model; zubehoer is declared second
// because it is added to position.
struct Kinds : EntryFixture, testing::WithParamInterface<Kind> {
  Y_ArtikelEntry& position = AddArtikel(Artikel::Insektenschutz, 2);
  Y_ZubehoerEntry& zubehoer = AddZubehoer(position, Artikel::Schlossgriff);

  // Makes an entry from a foreign line. The error that StoreImportData may have filled gets one
  // more item and is then handed to the entry, so that the import errors belong to the data that
  // have to survive storing and copying.
  template <class Imported, class Owner>
  Entry Import(Owner* owner, const Y_LStringW& className) {
    auto entry = Make<Imported>(owner);
    Item zeile = CreateFremdeZeile(className);
    Y_Error error;
    Verlange(entry->StoreImportData(&zeile, error), "import data");
    error.AddTailError(L"Der Artikel ist unbekannt.");
    entry->AddImportFehler(error);
    return entry;
  }

  // Runs the row's own function and then sets short text and note, which are common to the kinds,
  // so that these are not compared while empty.
  Entry Create() {
    Entry entry = GetParam().create(*this);
    entry->SetKurzBez(L"Küche");
    entry->SetNotiz(L"eins\nzwei", L"\n");
    entry->GetCauseInValid();  // nothing is stale any more
    return entry;
  }
  // The same with another value in each field, but for those that refuse it
  Entry CreateOther() {
    const Entry entry = Create();
    Item item(entry->ClassName());
    EXPECT_TRUE(entry->ToExchangeItem(&item));
    // The changes add up: a value that was taken stays in the item while the next one is tried, so
    // the final entry differs in as many fields as possible at once.
    ForEachValue(item, [&](Y_ExchangeValue& value) {
      const Y_LStringW before = value.GetStringValue();
      // The whole item is read into a fresh entry after each change. A refusal or a mere message
      // puts the old value back, and the messages are cleared so that they don't count against the
      // next value.
      const bool taken = ChangeValue(value) && CreateEmpty(*entry)->FromExchangeItem(&item) && errors.IsEmpty();
      if (!taken) value.FromString(before);
      errors.Clear();
    });
    Entry other = CreateEmpty(*entry);
    EXPECT_TRUE(other->FromExchangeItem(&item)) << GetMeldungen();
    return other;
  }
  // Goes down the tree depth first. An item without a value of its own is taken to be a node,
  // whose children are visited in their order.
  static void ForEachValue(Y_ExchangeItem& item, const std::function<void(Y_ExchangeValue&)>& visit) {
    if (Y_ExchangeValue* value = item.GetExchangeValue()) return visit(*value);
    Y_ExchangeNode& node = *item.GetExchangeNode();
    for (int i = 0; i < node.GetCount(); ++i) ForEachValue(*node.GetItemByIdx(i), visit);
  }
  // Gives a value of the same type that differs from the old one, for example 41 for 40, 47.25 for
  // 40.00 and "Kuechex" for "Kueche". A type that is not listed returns false, and the caller then
  // keeps what was there.
  static bool ChangeValue(Y_ExchangeValue& value) {
    switch (value.GetType()) {
      case AT_DataType::Bool: return value.FromString(X_Bool(!value.GetBoolValue()).ToString());
      case AT_DataType::Int32: return value.FromString(MakeString(value.GetInt32Value() + 1));
      case AT_DataType::Double:
      case AT_DataType::Currency: return value.FromString(MakeString(value.GetDoubleValue() + 7.25, 2));
      case AT_DataType::Id: return value.FromString(Y_KidFactory::GetNewKid().ToString());
      case AT_DataType::Date: return value.FromString(X_Date(Y_Date(2031, 2, 3)).ToString());
      case AT_DataType::String: return value.FromString(value.GetStringValue() + L"x");
      default: return false;
    }
  }
  // Makes an entry of the same class without data, as the target for loading. Positions belong to
  // posTab and follow-up accessories to zubehoer; the rest get the owner of the given entry, or
  // null if that is no position. The factory is asked with the class name in lower case.
  Entry CreateEmpty(IPosTabEntry& like) {
    using Factory = Y_PosTabEntryFactory;
    const Y_LStringW name = like.ClassName().ToLower();
    if (like.IsPosition()) return Factory::CreatePositionByClassNameIntern(posTab, name);
    if (like.IsFolgeZubehoer()) return Factory::CreateFolgeZubehoerByClassNameIntern(&zubehoer, name);
    auto* owner = dynamic_cast<IPositionEntry*>(like.GetOwner());
    if (like.IsZubehoer()) return Factory::CreateZubehoerByClassNameIntern(owner, name);
    return Factory::CreatePosErgaenzungByClassNameIntern(owner, name);
  }
  // CreateCopy is reached through four interfaces, so they are tried in turn. The last cast is to
  // a reference and throws std::bad_cast if the entry is none of the four.
  static Entry CreateCopy(const IPosTabEntry& entry) {
    if (auto* face = dynamic_cast<const IPositionEntry*>(&entry)) return face->CreateCopy(nullptr);
    if (auto* face = dynamic_cast<const IZubehoerEntry*>(&entry)) return face->CreateCopy(nullptr);
    if (auto* face = dynamic_cast<const IFolgeZubehoerEntry*>(&entry)) return face->CreateCopy(nullptr);
    return dynamic_cast<const IPosExtensionEntry&>(entry).CreateCopy(nullptr);
  }

  // All that the entry has, a line for each value
  static std::string Describe(const Y_ExchangeItem& item, const std::string& path = {}) {
    const std::string name = path + "/" + item.GetName().ToUtf8();
    std::string text;
    // A node adds no line itself but lends its name to the path of its children, as in
    // "/Y_TextEntry/kurzbez", so a failed comparison shows which field differs.
    if (const auto* node = dynamic_cast<const Y_ExchangeNode*>(&item)) {
      for (const auto& child : *node) text += Describe(*child, name);
      return text;
    }
    if (name.find("/einzelmengen/") != name.npos && name.ends_with("/id")) return {};  // measures get new ones
    Y_Archive archive;
    item.StoreToArchive(archive);
    const std::string_view bytes(reinterpret_cast<const char*>(archive.pBuffer()), archive.Bufsize());
    // The stored bytes are hashed, which keeps a long or binary value on one line. Two
    // descriptions are compared for equality; the number itself tells nothing.
    return name + " " + std::to_string(std::hash<std::string_view>()(bytes)) + "\n";
  }
  static std::string Describe(const IPosTabEntry& entry) {
    Item item(entry.ClassName());
    // Settles what is still marked as changed, as Create does, so that an entry just loaded is
    // described in the same state as its original.
    entry.GetCauseInValid();
    EXPECT_TRUE(entry.ToExchangeItem(&item));
    return Describe(item);
  }
};

// Kinds that come into being only within a document are made there and then copied, because a test
// needs an entry that it owns itself.
const Kind s_kinds[] = {
    {"Text", [](Kinds& t) { return t.Make<Y_TextEntry>(t.posTab); }},
    {"ZwSum", [](Kinds& t) { return t.Make<Y_ZwSumEntry>(t.posTab); }},
    {"Umbruch", [](Kinds& t) { return t.Make<Y_UmbruchEntry>(t.posTab); }},
    {"FreePosition", [](Kinds& t) { return t.Make<Y_FreePositionEntry>(t.posTab); }},
    {"Artikel", [](Kinds& t) { return t.Fill<Y_ArtikelEntry>(t.posTab, Artikel::Schlossgriff); }},
    {"FreeArtikel", [](Kinds& t) { return t.Fill<Y_FreeArtikelEntry>(t.posTab, Artikel::Sonderteil); }},
    {"SumZubehoer", [](Kinds& t) { return t.AddSumme(t.zubehoer).CreateCopy(nullptr); }},
    {"SumPosTab",
     [](Kinds& t) {
       auto summe = t.Fill<Y_SumPosTabEntry>(t.posTab, Artikel::Abdichtung);
       // Refers to the fixture's position, so that the list of references is not empty when it is
       // stored.
       summe->SetPosBezugsListe({t.position.GetKid()});
       return summe;
     }},
    {"Konstruktions",
     [](Kinds& t) { return t.AddFenster({.farbig = true, .mitRollladen = true}).CreateCopy(nullptr); }},
    {"KonstruktionsVar", [](Kinds& t) { return CreateVariante(t.AddFenster()); }},
    {"TechnikArtikel", [](Kinds& t) { return t.Fill<Y_TechnikArtikelEntry>(t.posTab, *TechnikArtikel()); }},
    {"ImportedPosition", [](Kinds& t) { return t.Import<Y_ImportedPositionEntry>(t.posTab, L"Y_ArtikelEntry"); }},
    {"Zubehoer",
     [](Kinds& t) {
       // The sum comes first, so that the accessory is copied while a sum refers to it.
       t.AddSumme(t.zubehoer);
       return t.zubehoer.CreateCopy(nullptr);
     }},
    {"TechnikZubehoer", [](Kinds& t) { return t.Fill<Y_TechnikZubehoerEntry>(&t.position, *TechnikArtikel()); }},
    {"FreeZubehoer", [](Kinds& t) { return t.Fill<Y_FreeZubehoerEntry>(&t.position, Artikel::Sonderteil); }},
    {"SumFolgeZubehoer",
     [](Kinds& t) { return t.AddSumme(t.zubehoer).GetZubehoerListe()->pElement(0)->CreateCopy(nullptr); }},
    {"ImportedSubPosition",
     [](Kinds& t) { return t.Import<Y_ImportedSubPositionEntry>(&t.position, L"Y_ZubehoerEntry"); }},
    {"StueckList", [](Kinds& t) { return t.Fill<Y_StueckListEntry>(&t.zubehoer, Artikel::Abdichtung); }},
    {"TechnikStueckList", [](Kinds& t) { return t.Fill<Y_TechnikStueckListEntry>(&t.zubehoer, *TechnikArtikel()); }},
    {"ImportedFolgeZubehoer",
     [](Kinds& t) { return t.Import<Y_ImportedFolgeZubehoerEntry>(&t.zubehoer, L"Y_StueckListEntry"); }},
    {"Anbau",
     [](Kinds& t) {
       return t.AddFenster({.mitRollladen = true}).GetPosExtensionListe()->pElement(0)->CreateCopy(nullptr);
     }},
    {"ZuschlagFaktor",
     [](Kinds& t) { return t.AddFenster({.farbig = true}).GetPosExtensionListe()->pElement(0)->CreateCopy(nullptr); }},
    {"ImportedPosExtension",
     [](Kinds& t) { return t.Import<Y_ImportedPosExtensionEntry>(&t.position, L"Y_ZuschlagFaktorEntry"); }},
};
// Each TEST_P below runs once for each row of the table.
INSTANTIATE_TEST_SUITE_P(Entries, Kinds, testing::ValuesIn(s_kinds), testing::PrintToStringParamName());

TEST_P(Kinds, ComesBackFromItsArchive) {
  const Entry entry = Create(), loaded = CreateEmpty(*entry);
  ASSERT_EQ(entry->ClassName().ToUtf8(), std::string("Y_") + GetParam().name + "Entry");
  Y_Archive archive;
  entry->StoreToArchive(archive);
  // The announced size has to match the bytes that were really written.
  EXPECT_EQ(entry->ArchiveSize(), archive.Bufsize());
  // A number behind the entry shows whether loading stops at the right byte: if one field too many
  // or too few were read, something other than 4711 would come back.
  archive.StoreInt32(4711);
  archive.Reset();
  loaded->LoadFromArchive(archive);
  EXPECT_EQ(archive.LoadInt32(), 4711);
  EXPECT_EQ(Describe(*loaded), Describe(*entry));
  EXPECT_EQ(GetMeldungen(), "");
}

// Cuts the archive at about fifty lengths, from one byte short downwards. With 1000 bytes the step
// is 21, so 999, 978 and so on are tried, down to 12. Loading has to leave the archive stopped
// each time.
TEST_P(Kinds, NoticesAnArchiveThatIsCutShort) {
  const Entry entry = Create();
  Y_Archive whole;
  entry->StoreToArchive(whole);
  for (int size = whole.Bufsize() - 1; size >= 0; size -= 1 + whole.Bufsize() / 50) {
    Y_Archive cut;
    cut.StoreBytes(whole.pBuffer(), size);
    cut.Reset();
    CreateEmpty(*entry)->LoadFromArchive(cut);
    ASSERT_TRUE(cut.IsStopped()) << size;
  }
}

TEST_P(Kinds, ComesBackFromItsExchangeItem) {
  const Entry entry = Create(), read = CreateEmpty(*entry);
  Item item(entry->ClassName());
  ASSERT_TRUE(entry->ToExchangeItem(&item));
  ASSERT_TRUE(read->FromExchangeItem(&item)) << GetMeldungen();
  // Compares with the item that was handed over, so a field that is written but not read back
  // shows up here.
  EXPECT_EQ(Describe(*read), Describe(item));
  EXPECT_EQ(GetMeldungen(), "");
}

// CreateCopy repeats the entry with its ids, while Clone gives one with an id of its own and no
// short text, which CopyFrom then fills without changing that id.
TEST_P(Kinds, IsCopiedWithAllItsData) {
  const Entry entry = Create(), assigned = entry->Clone();
  EXPECT_EQ(Describe(*CreateCopy(*entry)), Describe(*entry));

  const Y_ID kid = assigned->GetKid();
  EXPECT_NE(kid, entry->GetKid());
  EXPECT_EQ(assigned->GetKurzBez(), L"");
  // Offers an entry of another sort, an accessory to a position and a position to the rest, and it
  // must be refused.
  EXPECT_FALSE(assigned->CopyFrom(entry->IsPosition() ? static_cast<IPosTabEntry*>(&zubehoer) : &position));
  ASSERT_TRUE(assigned->CopyFrom(entry.get()));
  EXPECT_EQ(assigned->GetKid(), kid);
  // Drops the lines with the ids of the entry and its relatives, in which the two may differ; what
  // is left has to be equal.
  const std::regex entryIds("/(id|anbaukid|(positions|zubehoer|folgezubehoer|posergaenzungs)id(_as_string)?) .*\n");
  EXPECT_EQ(std::regex_replace(Describe(*assigned), entryIds, ""), std::regex_replace(Describe(*entry), entryIds, ""));
}

// Repeats the ways through archive, exchange item and copy with the values of CreateOther, since a
// field that is forgotten on the way would pass unnoticed while it holds its default.
TEST_P(Kinds, KeepsWhatIsUnusualToo) {
  const Entry entry = CreateOther(), loaded = CreateEmpty(*entry), read = CreateEmpty(*entry);
  const std::string unusual = Describe(*entry);
  EXPECT_NE(unusual, Describe(*Create()));
  Y_Archive archive;
  entry->StoreToArchive(archive);
  archive.Reset();
  loaded->LoadFromArchive(archive);
  EXPECT_EQ(Describe(*loaded), unusual);
  Item item(entry->ClassName());
  ASSERT_TRUE(entry->ToExchangeItem(&item) && read->FromExchangeItem(&item));
  EXPECT_EQ(Describe(*read), unusual);
  EXPECT_EQ(Describe(*CreateCopy(*entry)), unusual);
  EXPECT_EQ(GetMeldungen(), "");
}

TEST_P(Kinds, WritesAGridRowOfTheCommonLayout) {
  // Switches on each mode bit but the one that limits the grid to positions, so that accessories
  // and the like write a row too.
  posTab->SetModes(~std::uint32_t(Y_PosTab::ShowNurPositionen));
  const Entry entry = Create();
  Y_ViewContainerSequenz rows, model;
  ASSERT_TRUE(entry->ToViewContainer(rows) && position.ToViewContainer(model));
  const Y_ViewContainer& row = *rows.pElement(0);
  ASSERT_EQ(row.GetCount(), 33);
  EXPECT_EQ(row.ValueAt<Y_ID>(1), entry->GetKid());
  // Compares the type held in each cell with that of an ordinary article position, not the value.
  for (int cell = 0; cell < 33; ++cell)
    EXPECT_EQ(row.GetAt(cell)->value.index(), model.pElement(0)->GetAt(cell)->value.index()) << cell;
}
}  // namespace
