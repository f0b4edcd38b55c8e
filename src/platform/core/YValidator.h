#pragma once
#include "platform/core/YError.h"
#include "platform/core/YID.h"
#include "platform/core/YObject.h"
#include "platform/fwd.h"

class Y_Validator : public IObject {
  Y_CLASSNAME(Y_Validator)
  enum AT_State { Invalid = 0, Intermediate = 1, Acceptable = 2 };
  virtual AT_State Validate(const Y_LStringW& text) = 0;  // puts its messages into GetError
  virtual std::unique_ptr<Y_Validator> Clone() const = 0;  // the same kind, as new
  virtual std::unique_ptr<Y_Validator> CreateCopy() const = 0;
  virtual void GetReport(Y_Report& report) const = 0;
  virtual void StoreToArchive(Y_Archive& archive, Y_ArchiveInfo* info = nullptr) const;
  virtual void LoadFromArchive(Y_Archive& archive, Y_ArchiveInfo* info = nullptr);
  virtual int  ArchiveSize(Y_ArchiveInfo* info = nullptr) const;
  const Y_Error& GetError() const { return m_error; }  // of the last Validate
  void SetEmptyValuesAreLegal(bool legal);             // new: false
  bool AreEmptyValuesLegal() const;
  void SetMaximumLength(int length);                   // new: 0, no limit
  int  GetMaximumLength() const;
 protected:
  AT_State CheckTextForEmptyness(const Y_LStringW& text);  // empty and not legal: Intermediate
  AT_State CheckTextForLength(const Y_LStringW& text);
  Y_Error m_error;
};
class Y_NumberValidator : public Y_Validator {
  Y_CLASS(Y_NumberValidator)
  enum AT_Limit { NoLimit = 0, Exclusive = 1, Inclusive = 2 };
  explicit Y_NumberValidator(bool isDouble);           // false: whole numbers
  bool LoadFormat(const Y_LStringW& name);             // false: the format server has none
  void SetFormat(std::shared_ptr<const Y_NumberBaseFormat> format);
  void SetBottomLimit(AT_Limit mode, double value);
  void SetTopLimit(AT_Limit mode, double value);
  Y_LStringW ToString(double value) const;             // by the format
  double GetDoubleValue(const Y_LStringW& text) const;
  AT_State Validate(const Y_LStringW& text) override;  // emptiness, length, format, limits
  std::unique_ptr<Y_Validator> Clone() const override;
  std::unique_ptr<Y_Validator> CreateCopy() const override;
  void GetReport(Y_Report& report) const override;
 protected:
  AT_State CheckValue(const Y_LStringW& text);         // the limits
  void ErrorBadFormat(const Y_LStringW& text);
};
