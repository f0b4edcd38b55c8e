/*
 * Checks how a number validator judges typed text by format, limits and length, and which single
 * message it keeps for a refusal. The same table runs against a validator and its copy, so
 * settings lost in copying show up as a wrong judgement. Storing and reporting of the settings
 * follow.
 */
#include "platform/core/YValidator.h"

#include <gtest/gtest.h>

#include "platform/core/YArchive.h"
#include "platform/core/YFormatServer.h"
#include "platform/core/YReport.h"

namespace {
using V = Y_NumberValidator;

TEST(YValidatorTest, JudgesNumbers) {
  Y_NumberBaseFormat format;
  format.SetDecimalSeparator(L',');
  V number(true);
  number.SetFormat(std::make_shared<Y_NumberBaseFormat>(format));
  // Exclusive means the limit itself is refused: 0,3 must be read as exactly the same double as
  // 0.3 here.
  number.SetBottomLimit(V::Exclusive, 0.3);
  number.SetTopLimit(V::Inclusive, 100);
  // Counts characters, not digits: 100,00 just fits with 6, while 12,5000 has 7 and fails although
  // its value is within the limits.
  number.SetMaximumLength(6);
  V whole(false);
  // This validator takes whole numbers only, so 9.5 is refused for its form although it lies
  // between 1 and 10.
  whole.SetBottomLimit(V::Inclusive, 1);
  whole.SetTopLimit(V::Exclusive, 10);

  const struct {
    V& validator;
    Y_LStringW text;
    V::AT_State state;
    Y_LStringW key;
  } cases[] = {
      {number, L"12,5", V::Acceptable, {}},
      {number, L"100,00", V::Acceptable, {}},
      {number, L"100,01", V::Invalid, L"YCORE_ERR_INPUT_MOST"},
      {number, L"0,3", V::Invalid, L"YCORE_ERR_INPUT_ABOVE"},
      {number, L"12.5", V::Invalid, L"YCORE_ERR_INPUT_NUMBER"},
      {number, L"12,5000", V::Invalid, L"YCORE_ERR_INPUT_LENGTH"},
      {number, L"", V::Intermediate, L"YCORE_ERR_INPUT_EMPTY"},
      {whole, L"1", V::Acceptable, {}},
      {whole, L"9.5", V::Invalid, L"YCORE_ERR_INPUT_INTEGER"},
      {whole, L"0", V::Invalid, L"YCORE_ERR_INPUT_LEAST"},
      {whole, L"10", V::Invalid, L"YCORE_ERR_INPUT_BELOW"},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(c.text.ToUtf8());
    const auto copy = c.validator.CreateCopy();
    // Both validators are used again for row after row, so a message left from an earlier text
    // would spoil the count.
    for (Y_Validator* validator : {static_cast<Y_Validator*>(&c.validator), copy.get()}) {
      EXPECT_EQ(validator->Validate(c.text), c.state);
      const auto& messages = validator->GetError().ErrorItemListe();
      EXPECT_EQ(messages.size(), c.key.IsEmpty() ? 0u : 1u);  // of this text alone
      EXPECT_EQ(messages.empty() ? Y_LStringW() : messages[0].GetKey(), c.key);
    }
  }
  // Unlike CreateCopy, Clone keeps the kind but not the settings: 10 passes without the upper
  // limit, yet 9.5 still fails as no whole number.
  EXPECT_EQ(whole.Clone()->Validate(L"10"), V::Acceptable);  // as new: no limits
  EXPECT_EQ(whole.Clone()->Validate(L"9.5"), V::Invalid);
}

TEST(YValidatorTest, StoresItsSettings) {
  V stored(true), loaded(true);
  stored.SetEmptyValuesAreLegal(true);
  stored.SetMaximumLength(40);
  Y_Archive archive;
  stored.StoreToArchive(archive);
  EXPECT_EQ(stored.ArchiveSize(), archive.Bufsize());
  loaded.LoadFromArchive(archive);
  EXPECT_EQ(loaded.GetMaximumLength(), 40);
  // Empty text is Intermediate by default; it is accepted here because the stored flag was loaded.
  EXPECT_EQ(loaded.Validate({}), V::Acceptable);
}

TEST(YValidatorTest, ReportsItsSettings) {
  V validator(false);
  validator.SetBottomLimit(V::Inclusive, 2);
  Y_Report report(false, false);
  validator.GetReport(report);
  Y_LStringW html;
  Y_Error error;
  ASSERT_TRUE(Y_HTMLReportFormater().ToString(report, html, error));
  // The inclusive lower limit is shown as >=2, with the bracket escaped for HTML.
  EXPECT_NE(html.ToUtf8().find("&gt;=2"), std::string::npos) << html.ToUtf8();
  EXPECT_NE(html.ToUtf8().find("Type=\"Int\""), std::string::npos) << html.ToUtf8();
}
}  // namespace
