// A formula as a user types it: refused, or finite and the same in both notations.
#include <cmath>
#include <cstdlib>

#include "platform/appfw/YFormel.h"
#include "platform/core/YError.h"

namespace {
class Y_AnyFormel : public Y_Formel {  // knows every name
  Y_CLASS(Y_AnyFormel)
 protected:
  NameTest GetVariablenTest() const override { return {}; }
  bool FillVariable(int index, double& value) const override {
    value = index + 0.5;
    return true;
  }
};
}  // namespace

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
  const Y_LStringW text = Y_LStringW::FromUtf8({reinterpret_cast<const char*>(data), size});
  Y_AnyFormel formel, again;
  Y_Error messages;
  if (!formel.SetFormelByTranslation(text, L',', &messages)) {
    if (messages.IsEmpty() || !formel.GetFormel().IsEmpty()) std::abort();
    return 0;
  }
  const double value = formel.Evaluate(&messages);
  if (!std::isfinite(value) || !again.SetFormel(formel.GetFormel(), &messages)) std::abort();
  if (again.Evaluate(&messages) != value || formel.GetFormelByTranslation(L',') != text) std::abort();
  return 0;
}
