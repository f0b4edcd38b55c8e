#pragma once
#include "platform/core/YObjArray.h"
#include "platform/core/YObject.h"
#include "platform/fwd.h"

class Y_FormularValue {  // a variable
 public:
  explicit Y_FormularValue(const Y_LStringW& name = {}) : m_name(name) {}
  const Y_LStringW& GetName() const { return m_name; }
  Y_FIELD(double, DoubleValue)
 private:
  Y_LStringW m_name;
};
using Y_FormularValueVarList = Y_ObjArray<Y_FormularValue>;

class IFormel {
 public:
  virtual ~IFormel() = default;
  virtual const Y_LStringW& GetFormel() const = 0;                            // stored form: decimal point
  virtual Y_LStringW GetFormelByTranslation(wchar_t decSeparator) const = 0;  // display form
  virtual std::unique_ptr<Y_Validator> CreateValidator(wchar_t decSeparator = 0) const = 0;  // 0: the last one set
};

// Numbers, names (case ignored), + - * /, signs and parentheses. A text is parsed once, when it is set; Evaluate
// allocates nothing. A constructor cannot ask the derived class for its names: such a text is kept as it is, and what
// is wrong with it shows at the first Evaluate.
class Y_Formel : public IObject, public IFormel {
  Y_CLASS(Y_Formel)
  explicit Y_Formel(const Y_LStringW& formel = {});
  Y_Formel(const Y_LStringW& text, wchar_t decSeparator);
  const Y_LStringW& GetFormel() const override { return m_formel; }
  Y_LStringW GetFormelByTranslation(wchar_t decSeparator) const override;
  std::unique_ptr<Y_Validator> CreateValidator(wchar_t decSeparator = 0) const override;
  bool SetFormel(const Y_LStringW& formel, Y_Error* error = nullptr);  // false: refused, nothing changed
  bool SetFormelByTranslation(const Y_LStringW& text, wchar_t decSeparator, Y_Error* error = nullptr);
  double Evaluate(Y_Error* error = nullptr) const;  // 0 and a message when it has no finite result
  const Y_FormularValueVarList& GetVariablen() const { return m_variablen; }  // each once, in order of first use
  static Y_LStringW GetTFormelString(const Y_LStringW& formel, wchar_t decSeparator);  // stored into display form
  Y_ARCHIVE_OPS                                                                        // the stored form
 protected:
  using NameTest = std::function<bool(const Y_LStringW& name)>;
  virtual NameTest GetVariablenTest() const;  // the names it takes (base: none); lives longer than the formula
  virtual bool TakesEmptyText() const { return true; }        // as zero
  virtual bool FillVariable(int index, double& value) const;  // of GetVariablen; Evaluate asks at each use
                                                              // and only for names that passed the test
  virtual void VariablenChanged() {}                          // by another text: what was kept for them is stale

 private:
  enum class Op { Push, Add, Subtract, Multiply, Divide, Negate };
  enum class From { Number, Variable, Stack };
  static constexpr int Code(Op op, From from) { return int(op) * 3 + int(from); }
  struct Step {  // joins the value at hand with an operand
    int code;
    int variable;
    double number;
  };
  class Parser;
  class Validator;
  // Separator 0: the stored form; the last one of a display form stays.
  bool Parse(const Y_LStringW& text, wchar_t decSeparator, const NameTest& test, Y_Error& error);
  bool Set(const Y_LStringW& text, wchar_t decSeparator, Y_Error& error);
  void Keep(const Y_LStringW& text, wchar_t decSeparator);  // also a text that cannot be read
  int FindUnknownVariable() const;                          // -1: none
  double Fail(Y_Error* error, const Y_LStringW& key, const Y_LStringW& detail = {}) const;
  double FailName(Y_Error* error, int variable) const;

  Y_LStringW m_formel;
  std::vector<Step> m_steps;  // empty: the text cannot be read
  Y_FormularValueVarList m_variablen;
  wchar_t m_decSeparator = L'.';
  mutable bool m_tested = false;  // the derived class has accepted all names
};
