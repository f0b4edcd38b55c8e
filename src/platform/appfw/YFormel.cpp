/*
 * Turns a formula text into a list of steps once, when it is set, and runs these steps at each
 * Evaluate. A recursive parser emits the steps in the order of the calculation and collects the
 * variables; only when it gets through are text, steps and variables taken over together. Evaluate
 * keeps one value at hand and the waiting ones on a fixed stack, and asks the derived class for
 * variables. The validator runs the same parser while a user types. An empty step list marks a
 * text that could not be read.
 */
#include "platform/appfw/YFormel.h"

#include <atomic>
#include <charconv>
#include <cmath>

#include "platform/core/YArchive.h"
#include "platform/core/YCharacters.h"
#include "platform/core/YError.h"
#include "platform/core/YErrorHandler.h"
#include "platform/core/YReport.h"
#include "platform/core/YValidator.h"

namespace {
constexpr int MaxLength = 4096;
constexpr int MaxOpenParentheses = 64;
constexpr std::wstring_view s_blanks = L" \t\r\n";
// Worst case with all 64 parentheses open: the first push saves the starting zero, each outer
// level leaves two values and the innermost "c+d*-e" two more, so 1 + 2 * 64 + 2 = 131. Evaluate
// does not check this bound; a change to the grammar or to Join must be counted again here.
constexpr int StackSize = 2 * MaxOpenParentheses + 3;  // a parenthesis leaves at most a sum and a product waiting

bool IsBlank(std::wstring_view text) { return text.find_first_not_of(s_blanks) == text.npos; }
}  // namespace

// Recursive descent into steps for a stack. The first fault ends it; m_at then stands at its place.
class Y_Formel::Parser {
 public:
  // The view and the test refer to the caller's objects, so both must outlive the parser.
  Parser(const Y_LStringW& text, wchar_t decSeparator, const NameTest& test)
      : m_formel(text), m_text(text), m_decSeparator(decSeparator ? decSeparator : L'.'), m_test(test) {}

  // Blanks are skipped here once and then behind each token. A blank text becomes a single push of
  // zero. What is left after a complete sum, like the 3 in "2 3", is a fault.
  bool Run(Y_Error& error) {
    if (m_text.size() > std::size_t(MaxLength)) return Report(error, L"YAPPFW_ERR_FORMEL_LENGTH");
    SkipBlanks();
    if (AtEnd()) Emit(Op::Push, From::Number);
    else if (Sum() && !AtEnd()) Fault(L"YAPPFW_ERR_FORMEL_SYNTAX");
    return m_fault.IsEmpty() || Report(error, m_fault);
  }
  bool AtEnd() const { return m_at == m_text.size(); }

  std::vector<Step> steps;
  Y_FormularValueVarList variablen;

 private:
  bool Sum() {
    if (!Product()) return false;
    for (;;) {
      if (Take(L'+')) {
        if (!Join(Op::Add, &Parser::Product)) return false;
      } else if (Take(L'-')) {
        if (!Join(Op::Subtract, &Parser::Product)) return false;
      } else return true;
    }
  }
  bool Product() {
    if (!Factor()) return false;
    for (;;) {
      if (Take(L'*')) {
        if (!Join(Op::Multiply, &Parser::Factor)) return false;
      } else if (Take(L'/')) {
        if (!Join(Op::Divide, &Parser::Factor)) return false;
      } else return true;
    }
  }
  // An operand of one step is a push, whose Op is 0, so adding op * 3 keeps the source and changes
  // the operation: in "2+3" the second push, code 0, becomes 3, Add with a number. A longer
  // operand ends with its result at hand: "2*(3+4)" gives push 2, push 3, add 4, multiply from the
  // stack.
  bool Join(Op op, bool (Parser::*operand)()) {
    const std::size_t start = steps.size();
    if (!(this->*operand)()) return false;
    if (start + 1 == steps.size()) steps.back().code += Code(op, From::Number);  // a push (0): join it at once
    else Emit(op, From::Stack);
    return true;
  }
  // Signs are counted in a loop, so a long row of them costs no recursion and "--3" emits no
  // Negate. The sign is applied before a following * or / is read.
  bool Factor() {
    bool negative = false;
    for (;;) {
      if (Take(L'-')) negative = !negative;
      else if (!Take(L'+')) break;
    }
    if (!Operand()) return false;
    if (negative) Emit(Op::Negate, From::Number);
    return true;
  }
  bool Operand() {
    if (AtEnd()) return Fault(L"YAPPFW_ERR_FORMEL_SYNTAX");
    if (YIsLetter(m_text[m_at])) return Name();
    if (!Take(L'(')) return Number();
    if (++m_open > MaxOpenParentheses) return Fault(L"YAPPFW_ERR_FORMEL_DEPTH");
    if (!Sum()) return false;
    if (!Take(L')')) return Fault(L"YAPPFW_ERR_FORMEL_SYNTAX");
    --m_open;
    return true;
  }
  bool Number() {
    std::string digits;
    while (!AtEnd() && YIsDigit(m_text[m_at])) digits += char(m_text[m_at++]);
    if (!AtEnd() && m_text[m_at] == m_decSeparator) {
      // from_chars reads a point whatever the region, so any separator becomes one. No digits, a
      // lone separator or a number too large for a double end in the syntax fault below.
      digits += '.';
      for (++m_at; !AtEnd() && YIsDigit(m_text[m_at]); ++m_at) digits += char(m_text[m_at]);
    }
    double value = 0;
    const auto [end, fault] = std::from_chars(digits.data(), digits.data() + digits.size(), value);
    if (fault != std::errc() || end != digits.data() + digits.size()) return Fault(L"YAPPFW_ERR_FORMEL_SYNTAX");
    SkipBlanks();
    Emit(Op::Push, From::Number, 0, value);
    return true;
  }
  bool Name() {
    const std::size_t start = m_at;
    while (!AtEnd() && (YIsLetter(m_text[m_at]) || YIsDigit(m_text[m_at]) || m_text[m_at] == L'_')) ++m_at;
    const Y_LStringW name(m_text.substr(start, m_at - start));
    const auto known = std::ranges::find_if(
        variablen, [&](const Y_FormularValue& variable) { return variable.GetName().CompareNoCase(name) == 0; });
    // Taken before the push_back, which may invalidate the iterator. For a new name it equals the
    // size, the very place the name gets; "a*A" thus has one variable, spelled as at its first
    // use.
    const int index = int(known - variablen.begin());
    if (known == variablen.end()) {
      if (m_test && !m_test(name)) {
        m_name = name;
        return Fault(L"YAPPFW_ERR_FORMEL_NAME");
      }
      variablen.push_back(Y_FormularValue(name));
    }
    SkipBlanks();
    Emit(Op::Push, From::Variable, index);
    return true;
  }

  void SkipBlanks() {
    while (!AtEnd() && s_blanks.find(m_text[m_at]) != m_text.npos) ++m_at;
  }
  bool Take(wchar_t c) {
    if (AtEnd() || m_text[m_at] != c) return false;
    ++m_at;
    SkipBlanks();
    return true;
  }
  void Emit(Op op, From from, int variable = 0, double number = 0.0) {
    steps.push_back({Code(op, from), variable, number});
  }
  bool Fault(const Y_LStringW& key) {
    m_fault = key;
    return false;
  }
  bool Report(Y_Error& error, const Y_LStringW& key) {
    return YFail(error, key, {YExcerpt(m_formel), m_name.IsEmpty() ? MakeString(int(m_at) + 1) : m_name});
  }

  const Y_LStringW m_formel;
  const std::wstring_view m_text;
  const wchar_t m_decSeparator;
  const NameTest& m_test;  // empty: takes every name
  std::size_t m_at = 0;
  int m_open = 0;
  Y_LStringW m_fault, m_name;
};

// Checks what a user types. A text that can still become a formula is no fault yet.
class Y_Formel::Validator : public Y_Validator {
  Y_CLASS(Y_FormelValidator)
  Validator(NameTest test, wchar_t decSeparator, bool takesEmptyText)
      : m_test(std::move(test)), m_decSeparator(decSeparator) {
    SetEmptyValuesAreLegal(takesEmptyText);
  }
  // A fault at the very end may be cured by typing on: "2+" and "(2" are Intermediate, while "2+*"
  // stops at the star and is Invalid. An unknown name at the end is Intermediate too, since more
  // letters may follow. A text of blanks is checked for emptiness like an empty one.
  AT_State Validate(const Y_LStringW& text) override {
    m_error.ClearErrors();
    if (const AT_State state = CheckTextForEmptyness(IsBlank(text) ? Y_LStringW() : text);
        state != Acceptable || text.IsEmpty())
      return state;
    if (const AT_State state = CheckTextForLength(text); state != Acceptable) return state;
    Parser parser(text, m_decSeparator, m_test);
    if (parser.Run(m_error)) return Acceptable;
    return parser.AtEnd() ? Intermediate : Invalid;
  }
  std::unique_ptr<Y_Validator> Clone() const override {
    return std::make_unique<Validator>(m_test, m_decSeparator, AreEmptyValuesLegal());
  }
  std::unique_ptr<Y_Validator> CreateCopy() const override { return std::make_unique<Validator>(*this); }
  void GetReport(Y_Report& report) const override { report.AddString(ClassName()); }

 private:
  NameTest m_test;
  wchar_t m_decSeparator;
};

Y_Formel::Y_Formel(const Y_LStringW& formel) { Keep(formel, L'.'); }
Y_Formel::Y_Formel(const Y_LStringW& text, wchar_t decSeparator) { Keep(text, decSeparator); }
// Parses without a name test, as a constructor cannot reach the derived one. After a fault Parse
// has changed nothing, so the text is stored here, and the empty steps let Evaluate report it.
void Y_Formel::Keep(const Y_LStringW& text, wchar_t decSeparator) {
  if (Parse(text, decSeparator, {}, NoError())) return;
  m_formel = text;
  m_steps.clear();
  m_variablen.clear();
  VariablenChanged();
}

Y_LStringW Y_Formel::GetFormelByTranslation(wchar_t decSeparator) const {
  return GetTFormelString(m_formel, decSeparator);
}
Y_LStringW Y_Formel::GetTFormelString(const Y_LStringW& formel, wchar_t decSeparator) {
  Y_LStringW text = formel;
  // In a text the parser accepts, points stand only inside numbers, so replacing each one is
  // enough: "1.5*2" becomes "1,5*2".
  if (decSeparator && decSeparator != L'.') text.Replace(L".", std::wstring_view(&decSeparator, 1));
  return text;
}

std::unique_ptr<Y_Validator> Y_Formel::CreateValidator(wchar_t decSeparator) const {
  return std::make_unique<Validator>(GetVariablenTest(), decSeparator ? decSeparator : m_decSeparator,
                                     TakesEmptyText());
}

bool Y_Formel::SetFormel(const Y_LStringW& formel, Y_Error* error) {
  return Set(formel, 0, error ? *error : NoError());
}
bool Y_Formel::SetFormelByTranslation(const Y_LStringW& text, wchar_t decSeparator, Y_Error* error) {
  return Set(text, decSeparator, error ? *error : NoError());
}
bool Y_Formel::Set(const Y_LStringW& text, wchar_t decSeparator, Y_Error& error) {
  // The parser itself takes a blank text as zero, so a derived class that wants none is served
  // here.
  if (TakesEmptyText() || !IsBlank(text)) return Parse(text, decSeparator, GetVariablenTest(), error);
  return YFail(error, L"YAPPFW_ERR_FORMEL_SYNTAX", {text, L"1"});
}

bool Y_Formel::Parse(const Y_LStringW& text, wchar_t decSeparator, const NameTest& test, Y_Error& error) {
  Parser parser(text, decSeparator, test);
  if (!parser.Run(error)) return false;
  m_formel = text;
  if (decSeparator && decSeparator != L'.') m_formel.Replace(std::wstring_view(&decSeparator, 1), L".");
  if (decSeparator) m_decSeparator = decSeparator;
  m_steps = std::move(parser.steps);
  m_variablen = std::move(parser.variablen);
  m_tested = m_variablen.IsEmpty();
  VariablenChanged();
  return true;
}

double Y_Formel::Evaluate(Y_Error* error) const {
  if (m_steps.empty()) return Fail(error, L"YAPPFW_ERR_FORMEL_INVALID");
  // Several threads may share this flag in a const method, hence the atomic access. Relaxed order
  // is enough because no other data depends on it; at worst the names are tested twice. A failed
  // test is not stored, so the next call asks again.
  if (const std::atomic_ref tested(m_tested); !tested.load(std::memory_order_relaxed)) {
    if (const int unknown = FindUnknownVariable(); unknown >= 0) return FailName(error, unknown);
    tested.store(true, std::memory_order_relaxed);
  }
  double stack[StackSize];
  double* top = stack;
  double value = 0.0;
  for (const Step& step : m_steps) {
    switch (step.code) {
// One case for each operation and source of its operand. With From::Stack the right side is at
// hand and the left one waits: "8-(3-1)" has 2 at hand, takes back 8 and gives 6.
#define Y_STEPS(op, work) \
      case Code(op, From::Number):   { const double operand = step.number; work; break; } \
      case Code(op, From::Stack):    { const double operand = value; value = *--top; work; break; } \
      case Code(op, From::Variable): { \
        double operand = 0.0; \
        if (!FillVariable(step.variable, operand)) return FailName(error, step.variable); \
        work; \
        break; \
      }
      Y_STEPS(Op::Push, *top++ = value; value = operand)
      Y_STEPS(Op::Add, value += operand)
      Y_STEPS(Op::Subtract, value -= operand)
      Y_STEPS(Op::Multiply, value *= operand)
      Y_STEPS(Op::Divide, if (operand == 0.0) return Fail(error, L"YAPPFW_ERR_FORMEL_DIVISION"); value /= operand)
#undef Y_STEPS
      case Code(Op::Negate, From::Number): value = -value; break;
      default: __builtin_unreachable();  // the parser emits no other; saves a test at each step
    }
  }
  return std::isfinite(value) ? value : Fail(error, L"YAPPFW_ERR_FORMEL_RANGE");
}

int Y_Formel::FindUnknownVariable() const {
  const NameTest test = GetVariablenTest();
  const auto unknown = std::ranges::find_if(
      m_variablen, [&](const Y_FormularValue& variable) { return test && !test(variable.GetName()); });
  return unknown == m_variablen.end() ? -1 : int(unknown - m_variablen.begin());
}
double Y_Formel::FailName(Y_Error* error, int variable) const {
  return Fail(error, L"YAPPFW_ERR_FORMEL_NAME", m_variablen[variable].GetName());
}
// With an error object given, the message goes there and own stays empty; without one, own carries
// it to YReportError. Returning 0.0 lets callers return this call directly.
double Y_Formel::Fail(Y_Error* error, const Y_LStringW& key, const Y_LStringW& detail) const {
  Y_Error own;
  (error ? *error : own).AddTailErrKey(key, {YExcerpt(m_formel), detail});
  YReportError(own);
  return 0.0;
}

Y_Formel::NameTest Y_Formel::GetVariablenTest() const {
  return [](const Y_LStringW&) { return false; };
}
bool Y_Formel::FillVariable(int, double&) const { return false; }

void Y_Formel::StoreToArchive(Y_Archive& archive, Y_ArchiveInfo* info) const { m_formel.StoreToArchive(archive, info); }
void Y_Formel::LoadFromArchive(Y_Archive& archive, Y_ArchiveInfo* info) {
  Y_LStringW formel;
  formel.LoadFromArchive(archive, info);
  Keep(formel, 0);
}
