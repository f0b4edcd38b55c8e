#pragma once
#include "platform/core/YID.h"
#include "platform/core/YObjArray.h"
#include "platform/core/YObject.h"
#include "platform/fwd.h"

class Y_FormularValue {
 public:
  const Y_LStringW& GetName() const;
  Y_FIELD(double, DoubleValue)
};
using Y_FormularValueVarList = Y_ObjArray<Y_FormularValue>;

class IFormel {
 public:
  virtual ~IFormel() = default;
  virtual const Y_LStringW& GetFormel() const = 0;     // stored form: decimal point
  virtual Y_LStringW GetFormelByTranslation(wchar_t decSeparator) const = 0;  // display form
  virtual std::unique_ptr<Y_Validator> CreateValidator(wchar_t decSeparator = 0) const = 0;  // 0: the last one set
};

class Y_Formel : public IObject, public IFormel {
  Y_CLASS(Y_Formel)
  explicit Y_Formel(const Y_LStringW& formel = {});
  Y_Formel(const Y_LStringW& text, wchar_t decSeparator);
  const Y_LStringW& GetFormel() const override;
  Y_LStringW GetFormelByTranslation(wchar_t decSeparator) const override;
  std::unique_ptr<Y_Validator> CreateValidator(wchar_t decSeparator = 0) const override;
  bool SetFormel(const Y_LStringW& formel, Y_Error* error = nullptr);
  bool SetFormelByTranslation(const Y_LStringW& text, wchar_t decSeparator, Y_Error* error = nullptr);
  double Evaluate(Y_Error* error = nullptr) const;
  const Y_FormularValueVarList& GetVariablen() const;  // names used, each once, in order of first use
  static Y_LStringW GetTFormelString(const Y_LStringW& formel, wchar_t decSeparator);  // stored into display form
  Y_ARCHIVE_OPS                                        // the stored form
 protected:
  virtual bool SupportsVariable(const Y_LStringW& name) const;  // base: none
  virtual bool FillVariable(Y_FormularValue& value) const;  // Evaluate asks for each variable
};
