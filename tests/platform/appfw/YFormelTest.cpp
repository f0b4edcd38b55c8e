/*
 * Tests the formula class from parsing to evaluation: precedence, refused input, limits, results
 * that cannot be computed, decimal separators and the validator for input fields. A derived class
 * supplies two variables, and the fuzz target is compiled in so that its entry point can be fed
 * with mutated formulas.
 */
#include "platform/appfw/YFormel.h"

#include "platform/core/YError.h"
#include "platform/core/YValidator.h"
#include "support/Mutations.h"

// Renames the entry point of the fuzz target, so it can be called here as an ordinary function and
// does not claim the name that libFuzzer looks for.
#define LLVMFuzzerTestOneInput FuzzFormel
#include "fuzz/Formel.cpp"
#undef LLVMFuzzerTestOneInput

using namespace std::string_literals;

namespace {
class Y_TestFormel : public Y_Formel {  // knows B and H, in any order of use
  Y_CLASS(Y_TestFormel)
  double b = 2, h = 3;

 protected:
  // The returned test captures nothing, so it stays usable after the formula is gone.
  NameTest GetVariablenTest() const override {
    return [](const Y_LStringW& name) { return name.CompareNoCase(L"B") == 0 || name.CompareNoCase(L"H") == 0; };
  }
  // The index refers to the formula's own list of variables, not to a fixed order of B and H, so
  // the name has to be looked up.
  bool FillVariable(int index, double& value) const override {
    value = GetVariablen()[index].GetName().CompareNoCase(L"B") == 0 ? b : h;
    return true;
  }
};

TEST(YFormel, Computes) {
  // Operators of equal rank work from left to right: 24/4/2 is 6/2 = 3, not 24/2 = 12. Names
  // ignore case, so b*H+b is 2*3+2 = 8, and an empty or blank formula counts as 0.
  const struct {
    const wchar_t* text;
    double result;
  } cases[] = {{L"", 0},        {L"  ", 0},      {L"7", 7},     {L"2+3*4", 14},      {L"(2+3)*4", 20},
               {L"10-4-3", 3},  {L"24/4/2", 3},  {L"-2*-3", 6}, {L"+-+-5", 5},       {L"2*-(1+1)", -4},
               {L"1.5 * 2", 3}, {L".5+1.", 1.5}, {L"b*H+b", 8}, {L"\n(B)\t/ 4", 0.5}};
  for (const auto& c : cases) {
    Y_TestFormel formel;
    Y_Error error;
    EXPECT_TRUE(formel.SetFormel(Y_LStringW(std::wstring_view(c.text)), &error));
    EXPECT_DOUBLE_EQ(formel.Evaluate(&error), c.result);
    EXPECT_TRUE(error.IsEmpty()) << error.ToString().ToUtf8();
  }
}

TEST(YFormel, RefusesAndStaysAsItWas) {
  for (const wchar_t* text :
       {L"2+", L"2 3", L"(2", L"2)", L"1,5", L"1..5", L".", L"B C", L"X", L"2*(3+)", L"=1", L"1E5"}) {
    Y_TestFormel formel;
    formel.SetFormel(L"B+1");
    Y_Error error;
    EXPECT_FALSE(formel.SetFormel(Y_LStringW(std::wstring_view(text)), &error));
    EXPECT_FALSE(error.IsEmpty());
    // A refused text must replace neither the stored formula nor its parsed form: B+1 still gives
    // 2+1 = 3.
    EXPECT_EQ(formel.GetFormel(), L"B+1");
    EXPECT_DOUBLE_EQ(formel.Evaluate(), 3);
  }
}

TEST(YFormel, HoldsItsLimits) {
  // Each level adds 1 to the value inside it: depth 1 is 1+1*(1) = 2, so depth 64 gives 65. One
  // level more is refused.
  const auto nested = [](int depth) {  // each level leaves a sum and a product waiting
    std::wstring text;
    for (int i = 0; i < depth; ++i) text += L"1+1*(";
    return Y_LStringW(text + L"1" + std::wstring(depth, L')'));
  };
  Y_Formel formel;
  EXPECT_TRUE(formel.SetFormel(nested(64)));
  EXPECT_DOUBLE_EQ(formel.Evaluate(), 65);
  EXPECT_FALSE(formel.SetFormel(nested(65)));
  // The length limit is 4096 characters: 4095 signs and one digit just fit, and the odd number of
  // signs gives -1. Such a row of signs does not count as nesting.
  EXPECT_TRUE(formel.SetFormel(Y_LStringW(std::wstring(4095, L'-') + L"1")));
  EXPECT_DOUBLE_EQ(formel.Evaluate(), -1);
  EXPECT_FALSE(formel.SetFormel(Y_LStringW(std::wstring(4096, L'-') + L"1")));
}

// The constructor reports nothing, so faults in the text surface only at evaluation, along with
// division by zero and overflow. The last case multiplies 1e300 by itself, which exceeds the range
// of a double.
TEST(YFormel, AnswersZeroAndNamesTheFormulaWithoutResult) {
  const std::wstring huge = L"1" + std::wstring(300, L'0');
  for (const std::wstring& text : {L"100+1/(2-2)"s, L"unbekannt*2"s, L"2*("s, huge + L"*" + huge}) {
    const Y_Formel formel{Y_LStringW(text)};
    Y_Error error;
    EXPECT_EQ(formel.Evaluate(&error), 0.0);
    EXPECT_FALSE(error.IsEmpty());
  }
}

TEST(YFormel, SurvivesWhatUsersType) {
  ForEachMutation(
      {"(Breite+50)*(Hoehe+50)/1000000*EK*1,15+3,5", "-((A1 + 2,5)*B)/(A2 - -4)"}, 5000,
      [](const std::string& text) { FuzzFormel(reinterpret_cast<const std::uint8_t*>(text.data()), text.size()); });
}

TEST(YFormel, AsksOnlyForNamesThatItKnows) {
  class Y_Strict : public Y_TestFormel {
    Y_CLASS(Y_Strict)
    explicit Y_Strict(const Y_LStringW& formel) { Y_Formel::operator=(Y_Formel(formel)); }  // not tested yet
  };
  Y_Error error;
  // Names are tested again at evaluation. FillVariable would answer 3 for X, as for anything other
  // than B, so without that test B*X would wrongly yield 6.
  EXPECT_DOUBLE_EQ(Y_Strict(L"B*H").Evaluate(&error), 6);
  EXPECT_TRUE(error.IsEmpty());
  EXPECT_DOUBLE_EQ(Y_Strict(L"B*X").Evaluate(&error), 0);
  EXPECT_FALSE(error.IsEmpty());
}

TEST(YFormel, TranslatesTheDecimalSeparator) {
  Y_Formel formel;
  EXPECT_TRUE(formel.SetFormelByTranslation(L"1,5*2", L','));
  EXPECT_EQ(formel.GetFormel(), L"1.5*2");
  EXPECT_EQ(formel.GetFormelByTranslation(L','), L"1,5*2");
  // With a comma as separator the point is refused, and the previous formula remains, hence the 3
  // below.
  EXPECT_FALSE(formel.SetFormelByTranslation(L"1.500*2", L','));
  EXPECT_DOUBLE_EQ(formel.Evaluate(), 3);
  EXPECT_TRUE(formel.SetFormel(L"2.5"));  // the user's separator stays
  EXPECT_EQ(formel.CreateValidator()->Validate(L"2,5"), Y_Validator::Acceptable);
}

// The temporary formula is destroyed at the end of this statement, so the validator must carry its
// own name test and separator. Text that could still become a formula is intermediate; an unknown
// name or the wrong separator is invalid.
TEST(YFormel, ValidatorOutlivesIt) {
  std::unique_ptr<Y_Validator> validator = Y_TestFormel().CreateValidator(L',');
  const struct {
    const wchar_t* text;
    Y_Validator::AT_State state;
  } cases[] = {{L"", Y_Validator::Acceptable},     {L"B*1,5", Y_Validator::Acceptable},
               {L"B*", Y_Validator::Intermediate}, {L"(B+1", Y_Validator::Intermediate},
               {L"B*1.5", Y_Validator::Invalid},   {L"X+1", Y_Validator::Invalid}};
  for (const auto& c : cases) EXPECT_EQ(validator->Validate(Y_LStringW(std::wstring_view(c.text))), c.state);
}
}  // namespace
