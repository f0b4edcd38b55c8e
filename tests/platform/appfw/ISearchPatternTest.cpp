/*
 * Stores a list of named search patterns in an archive, loads it into a second list and copies
 * that one, to show that names and field values survive and that lists do not share their
 * patterns. A small pattern class with one field and a matching list class supply what the
 * abstract bases require.
 */
#include "platform/appfw/ISearchPattern.h"

#include "platform/core/XDataType.h"
#include "platform/core/YArchive.h"

namespace {
class Y_TestPattern : public ISearchPattern {
  Y_RECORD(Y_TestPattern)
  Y_FIELD(X_String, ArtikelNr)
  Y_LStringW GetModulname() const override { return L"PosTab"; }
  void Reset() override { m_ArtikelNr.SetNull(); }
  void CopyFrom(const ISearchPattern& other) override {
    // A pattern of another type is ignored and leaves this one unchanged.
    if (const auto* pattern = dynamic_cast<const Y_TestPattern*>(&other)) *this = *pattern;
  }
  std::unique_ptr<ISearchPattern> CreateCopy() const override { return std::make_unique<Y_TestPattern>(*this); }
};
void Y_TestPattern::Fields(Y_Fields& f) {
  ISearchPattern::Fields(f);
  f.Version(L"Y_TestPattern", 1);
  f(L"artikelnr", m_ArtikelNr);
}
class Y_TestPatternListe : public ISearchPatternListe {
 public:
  Y_LStringW GetModulname() const override { return L"PosTab"; }
  // The base list knows only the interface, so it needs this factory to obtain patterns of the
  // concrete type.
  std::unique_ptr<ISearchPattern> CreatePattern() const override { return std::make_unique<Y_TestPattern>(); }
};

TEST(ISearchPatternListe, KeepsNamedPatterns) {
  Y_TestPatternListe list;
  for (const Y_LStringW& name : {Y_LStringW(L"Glas"), Y_LStringW(L"Holz")}) {
    auto pattern = std::make_unique<Y_TestPattern>();
    pattern->SetName(name);
    pattern->SetArtikelNr(name + L"-1");
    // The list takes over ownership; the local pointer is empty afterwards.
    list.AddTail(std::move(pattern));
  }
  Y_Archive archive;
  list.StoreToArchive(archive);
  Y_TestPatternListe loaded;
  loaded.LoadFromArchive(archive);
  const Y_TestPatternListe copy = loaded;
  // Emptying the source shows that the copy holds patterns of its own.
  loaded.RemoveAll();
  ASSERT_NE(copy.GetAt(L"Holz"), nullptr);
  EXPECT_EQ(dynamic_cast<const Y_TestPattern&>(*copy.GetAt(L"Holz")).GetArtikelNr().GetValue(), L"Holz-1");
  // Lookup by name is case-sensitive, and an unknown name gives null.
  EXPECT_EQ(copy.GetAt(L"holz"), nullptr);
  EXPECT_EQ(copy.GetUserDataKey(), L"SEARCHPATTERN_PosTab");
}
}  // namespace
