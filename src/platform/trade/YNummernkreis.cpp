/*
 * Checks a number before it is accepted and maps a number with the id of its range to named
 * fields. CreateValidator hands the caller a new validator on each call, so none is shared.
 */
#include "platform/trade/YNummernkreis.h"

#include "platform/core/YReport.h"
#include "platform/core/YValidator.h"

namespace {
constexpr int s_laengsteNummer = 40;

class Y_NummerValidator : public Y_Validator {
  Y_CLASS(Y_NummerValidator)
  Y_NummerValidator() { SetMaximumLength(s_laengsteNummer); }
  AT_State Validate(const Y_LStringW& text) override {
    // Errors of an earlier text go first. A text that fails the test for emptiness returns that
    // state at once; its length is not looked at.
    m_error.ClearErrors();
    const AT_State leer = CheckTextForEmptyness(text);
    return leer == Acceptable ? CheckTextForLength(text) : leer;
  }
  std::unique_ptr<Y_Validator> Clone() const override { return std::make_unique<Y_NummerValidator>(); }
  std::unique_ptr<Y_Validator> CreateCopy() const override { return std::make_unique<Y_NummerValidator>(*this); }
  void GetReport(Y_Report& report) const override {
    report.AddNode(ClassName(), true);
    report.AddString(MakeString(GetMaximumLength()));
    report.AddNode(ClassName(), false);
  }
};
}  // namespace

std::unique_ptr<Y_Validator> Y_Nummernkreis::CreateValidator() const { return std::make_unique<Y_NummerValidator>(); }
void Y_Nummernkreis::Fields(Y_Fields& f) {
  f.Version(L"Y_Nummernkreis", 1);
  f(L"id", m_Kid);
  f(L"nummer", m_CurNummer);
}
