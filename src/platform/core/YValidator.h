#pragma once
#include "platform/core/YError.h"
#include "platform/core/YObject.h"
#include "platform/fwd.h"

// Says whether the text of an input field can be taken.
class Y_Validator : public IObject {
  Y_CLASSNAME(Y_Validator)
  enum AT_State { Invalid = 0, Intermediate = 1, Acceptable = 2 };
  virtual AT_State Validate(const Y_LStringW& text) = 0;   // puts its messages into GetError
  virtual std::unique_ptr<Y_Validator> Clone() const = 0;  // the same kind, as new
  virtual std::unique_ptr<Y_Validator> CreateCopy() const = 0;
  virtual void GetReport(Y_Report& report) const = 0;
  // The two settings below; formats and limits come from who makes the validator.
  virtual void StoreToArchive(Y_Archive& archive, Y_ArchiveInfo* info = nullptr) const;
  virtual void LoadFromArchive(Y_Archive& archive, Y_ArchiveInfo* info = nullptr);
  virtual int ArchiveSize(Y_ArchiveInfo* info = nullptr) const { return YArchiveSize(*this, info); }
  const Y_Error& GetError() const { return m_error; }                  // of the last Validate
  void SetEmptyValuesAreLegal(bool legal) { m_emptyIsLegal = legal; }  // new: false
  bool AreEmptyValuesLegal() const { return m_emptyIsLegal; }
  void SetMaximumLength(int length) { m_maximumLength = length; }  // new: 0, no limit
  int GetMaximumLength() const { return m_maximumLength; }

 protected:
  AT_State CheckTextForEmptyness(const Y_LStringW& text);  // empty and not legal: Intermediate
  AT_State CheckTextForLength(const Y_LStringW& text);
  AT_State Refuse(const Y_LStringW& key, const Y_StringParam_List& params);  // the message; Invalid
  Y_Error m_error;

 private:
  void Fields(Y_Fields& f);

  bool m_emptyIsLegal = false;
  std::int32_t m_maximumLength = 0;
};

class Y_NumberValidator : public Y_Validator {
  Y_CLASS(Y_NumberValidator)
  enum AT_Limit { NoLimit = 0, Exclusive = 1, Inclusive = 2 };
  explicit Y_NumberValidator(bool isDouble) : m_isDouble(isDouble) {}  // false: whole numbers
  bool LoadFormat(const Y_LStringW& name);  // false, nothing changed: the format server has none
  void SetFormat(std::shared_ptr<const Y_NumberBaseFormat> format) { m_format = std::move(format); }
  const Y_NumberBaseFormat* GetFormat() const { return m_format.get(); }  // null: plain numbers with a point
  void SetBottomLimit(AT_Limit mode, double value) { m_bottom = {mode, value}; }
  void SetTopLimit(AT_Limit mode, double value) { m_top = {mode, value}; }
  Y_LStringW ToString(double value) const;              // by the format
  double GetDoubleValue(const Y_LStringW& text) const;  // 0.0 for no number
  AT_State Validate(const Y_LStringW& text) override;   // emptiness, length, format, limits
  std::unique_ptr<Y_Validator> Clone() const override;
  std::unique_ptr<Y_Validator> CreateCopy() const override;
  void GetReport(Y_Report& report) const override;

 protected:
  AT_State CheckFormat(const Y_LStringW& text);  // a number of the right kind, else ErrorBadFormat
  AT_State CheckValue(const Y_LStringW& text);   // the limits
  void ErrorBadFormat(const Y_LStringW& text);
  void BeginReport(Y_Report& report, const Y_LStringW& node) const;  // opens the node; its settings, without the format

 private:
  struct Limit {
    AT_Limit mode = NoLimit;
    double value = 0.0;
  };
  bool Read(const Y_LStringW& text, double& value) const;

  bool m_isDouble;
  Limit m_bottom, m_top;
  std::shared_ptr<const Y_NumberBaseFormat> m_format;
};
