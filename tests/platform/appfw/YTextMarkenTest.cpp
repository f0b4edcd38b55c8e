/*
 * Follows text marks from a rich text with merge fields to the filled result. Y_Rechnung supplies
 * the values, Text and Mark build the input, and Brief is the letter shared by the tests on
 * filling, user fields and forms. A field definition decides which marks the filler may touch;
 * those outside it count as user fields. The form processor wraps the filling in an init and a
 * cleanup step, and the query tests ask the same Y_Rechnung for its fields in order to compare
 * them.
 */
#include "platform/appfw/YFieldContainer.h"
#include "platform/appfw/YQueryObject.h"
#include "platform/appfw/YRTFFormProcessor.h"
#include "platform/appfw/YRTFTextHelper.h"
#include "platform/appfw/YTechnikKey.h"
#include "platform/appfw/YTextMarken.h"
#include "platform/core/YArchive.h"
#include "platform/core/YError.h"
#include "platform/store/IExportable.h"
#include "support/RecordingErrorHandler.h"

namespace {
class Y_Rechnung : public IExportable {  // answers its number and whether it is paid
  Y_CLASS(Y_Rechnung)
  bool FillFieldContainer(const Y_LStringW& key, Y_FieldContainerItem& item, Y_FieldContainerInfo*) const override {
    // Returning false for other keys means not answered, which the tests tell apart from an empty
    // value.
    if (Y_FieldContainerItem::CompareKeys(key, L"BELEG_NUMMER")) item.GetValue().SetStringValue(L"R-17");
    else if (Y_FieldContainerItem::CompareKeys(key, L"BEZAHLT")) item.GetValue().SetBoolValue(true);
    else return false;
    return true;
  }
};
// Wraps the fragment in a minimal RTF group; a fragment that does not parse fails the calling test
// with the error text.
IRTFStream Text(const Y_LStringW& rtf) {
  IRTFStream text;
  Y_Error error;
  EXPECT_TRUE(text.SetRTFString(error, L"{\\rtf1 " + rtf + L"}")) << error.ToString().ToUtf8();
  return text;
}
// Builds a merge field with an empty result. A backslash starts a control word in RTF, so one
// inside the key has to be doubled.
Y_LStringW Mark(const Y_LStringW& key) {
  Y_LStringW escaped = key;
  escaped.Replace(L"\\", L"\\\\");
  return L"{\\field{\\*\\fldinst MERGEFIELD " + escaped + L"}{\\fldrslt}}";
}
// The three marks stand for three cases: answered by Y_Rechnung, defined but not answered, and not
// part of the definition.
const Y_LStringW Brief =
    L"Nr " + Mark(L"BELEG_NUMMER") + L", " + Mark(L"BELEG_ART") + L", " + Mark(L"NP_GP\\KONTO") + L".";

TEST(YTextMarken, FillsTheMarksThatTheDefinitionHolds) {
  Y_FieldContainerDef def(L"Beleg");
  EXPECT_TRUE(Y_VKBelegMarken().CreateVariablenDef(def));
  for (const int mode : {0, 1}) {
    // Filling changes the text in place, so each mode needs a fresh one.
    IRTFStream text = Text(Brief);
    Y_Error error;
    EXPECT_TRUE(Y_TextMarkenFueller::GetTextMitGefuelltenMarken(text, Y_Rechnung(), def, nullptr, mode, error));
    Y_String_Set left;
    text.EnumFields(left);
    // An unanswered mark stays in mode 0 and is removed in mode 1. The mark outside the definition
    // stays in both.
    EXPECT_EQ(left.Contains(L"BELEG_ART"), mode == 0);
    EXPECT_TRUE(left.Contains(L"NP_GP\\KONTO"));  // of a technique module
    EXPECT_TRUE(std::wstring_view(text.GetText(L"|")).starts_with(L"Nr R-17, "));
  }
}

TEST(YTextMarken, UserFieldsAreThoseWithoutDefinition) {
  Y_FieldContainerDef def(L"Beleg");
  Y_VKBelegMarken().CreateVariablenDef(def);
  IRTFStream text = Text(Brief);
  Y_FieldContainer container;
  Y_Error error;
  EXPECT_TRUE(Y_RTFTextHelper::EnumContainedUserFieldsByKey(text, def, container, error));
  // BELEG_NUMMER and BELEG_ART are in the definition, which leaves the KONTO mark as the single
  // user field.
  ASSERT_EQ(container.size(), 1u);
  container[0].GetValue().SetInt32Value(8400);
  EXPECT_TRUE(Y_RTFTextHelper::InsertFieldsByKey(text, container, nullptr, error));
  EXPECT_TRUE(std::wstring_view(text.GetText(L"|")).ends_with(L"8400."));
}

TEST(YTextMarken, FormNamesDiffer) {
  const Y_TechnikFormKey key(L"fenster");
  const Y_LStringW names[] = {Y_PositionsTextMarken::GetKeyForArtikelForm(),
                              key.ToString(),
                              Y_PositionsTextMarken::GetKeyForVermassungsArtikelForm(),
                              Y_PositionsTextMarken::GetKeyForZubehoerForm(),
                              Y_PositionsTextMarken::GetKeyForSumZubehoerForm(),
                              Y_BelegTextMarken::GetKeyForVortextForm(key),
                              Y_BelegTextMarken::GetKeyForNachtextForm(key)};
  // A set drops duplicates, so its size equals the number of names only if no two forms share one.
  EXPECT_EQ(std::set<Y_LStringW>(std::begin(names), std::end(names)).size(), std::size(names));
}

// Records the course of a run as text: "<" for init, "+" for each field asked, ">" for cleanup.
// Setting start to false makes init refuse.
class Y_TestProcessor : public Y_RTFTextGeneration::Y_RTFFormProcessor {
  Y_CLASS(Y_TestProcessor)
  bool start = true;
  Y_LStringW calls;

 protected:
  bool ProcessInitFieldData() override {
    calls += L"<";
    return start;
  }
  bool ProcessCleanupFieldData() override {
    calls += L">";
    return true;
  }
  bool FillFormField(Y_FieldContainerItem& item, Y_FieldContainerInfo* info) override {
    // The form must be reachable while fields are being filled.
    EXPECT_NE(GetForm(), nullptr);
    calls += L"+";
    return Y_Rechnung().FillFieldContainer(item.GetKeyPath(), item, info);
  }
};
TEST(YRTFFormProcessor, FillsAForm) {
  Y_Error error;
  Y_Archive form;
  Text(Brief).StoreToArchive(form, error);
  form.Reset();
  Y_TestProcessor processor;
  IRTFStream target;
  EXPECT_TRUE(processor.Process(form, nullptr, target));
  // Three marks give three plus signs between init and cleanup. Unlike the filler in mode 0, the
  // processor leaves no unanswered mark behind, just the commas around it.
  EXPECT_EQ(processor.calls, L"<+++>");
  EXPECT_EQ(target.GetText(L"|"), L"Nr R-17, , .");

  // The first run has read the form to its end, so it is rewound for the second.
  form.Reset();
  processor.start = false;
  processor.calls = {};
  EXPECT_FALSE(processor.Process(form, nullptr, target));
  // Cleanup runs even though init refused, and no field is asked in between. The target still held
  // the first result and must come back empty.
  EXPECT_EQ(processor.calls, L"<>");
  EXPECT_TRUE(target.IsEmpty());
}
TEST(YRTFFormProcessor, ReportsAnUnreadableForm) {
  RecordingErrorHandler handler;
  Y_Archive form;
  // A lone number is no form, and the failure has to be reported exactly once.
  form.StoreInt32(1);
  form.Reset();
  IRTFStream target;
  EXPECT_FALSE(Y_TestProcessor().Process(form, nullptr, target));
  EXPECT_EQ(handler.Count(AT_Error), 1);
}

TEST(YQueryObject, ComparesFields) {
  // Builds a query with a single entry and matches it against a fresh Y_Rechnung.
  const auto matches = [](const Y_LStringW& key, auto value, Y_Query::AT_CompareOperation operation) {
    Y_QueryObjectEntry entry(key);
    Y_FieldValue field;
    // Decided at compile time, because the branch for the other type would not compile with this
    // value.
    if constexpr (std::same_as<decltype(value), bool>) field.SetBoolValue(value);
    else field.SetStringValue(value);
    entry.SetValue(field);
    entry.SetCompareOperation(operation);
    Y_QueryObject query;
    query.AddEntry(entry);
    return query.Matches(Y_Rechnung());
  };
  // Text is compared without regard to case, so r-17 equals R-17, and the opposite operation has
  // to fail for the same pair.
  EXPECT_TRUE(matches(L"BELEG_NUMMER", Y_LStringW(L"r-17"), Y_Query::CompareEqual));
  EXPECT_FALSE(matches(L"BELEG_NUMMER", Y_LStringW(L"r-17"), Y_Query::CompareNotEqual));
  EXPECT_TRUE(matches(L"BEZAHLT", true, Y_Query::CompareEqual));
  EXPECT_TRUE(matches(L"BEZAHLT", false, Y_Query::CompareNotEqual));
  EXPECT_FALSE(matches(L"ORT", Y_LStringW(L"Ulm"), Y_Query::CompareNotEqual));  // not answered
  // CompareAny accepts a field that is not answered, where even CompareNotEqual fails.
  EXPECT_TRUE(matches(L"ORT", Y_LStringW(), Y_Query::CompareAny));
}
TEST(YQueryObject, FindsNothingWithoutEntries) {
  Y_Rechnung rechnung;
  IExportableListe all, found;
  all.AddTail(&rechnung);
  Y_Error error;
  Y_QueryObject query;
  // A query without entries is refused instead of matching the whole list.
  EXPECT_FALSE(query.Find(all, found, error));
  Y_QueryObjectEntry any(L"ARTIKELNR");
  any.SetCompareOperation(Y_Query::CompareAny);
  query.AddEntry(any);
  EXPECT_TRUE(query.Find(all, found, error));
  // The result refers to the same object as the input list, not to a copy.
  EXPECT_EQ(found.pElement(0), &rechnung);
}
}  // namespace
