/*
 * Hands each dialog call to the screen host set at that moment, with a Y_HostCall alive until the
 * host has answered. Wait texts go through YTellHost instead.
 */
#include "platform/screen/YDialog.h"

#include "platform/core/YHostCall.h"
#include "platform/screen/IScreenHost.h"

int Y_Model_Basis::ShowMessage(Y_Message& message) {
  const Y_HostCall call;
  return YGetScreenHost().ShowMessage(message, nullptr);
}
int Y_Model_Basis::ShowMessageExt(Y_Message& message, const Y_Report& report) {
  const Y_HostCall call;
  return YGetScreenHost().ShowMessage(message, &report);
}

Y_FileName Y_FileDialog::GetOpenFileName(const Y_FileName& start, const Y_FileFilter& filter, const Y_LStringW& title) {
  const Y_HostCall call;
  return YGetScreenHost().GetOpenFileName(start, filter, title);
}

bool Y_Pac_FormelEdit::Run() {
  const Y_HostCall call;
  return YGetScreenHost().EditFormel(m_model, m_runMode.dialogText);
}

namespace {
thread_local Y_LStringW s_waitText;
void ShowWaitText() {
  YTellHost([] { YGetScreenHost().SetWaitText(s_waitText); });
}
}  // namespace
// Nested indicators form a stack through m_before: if "B" begins inside "A", its end shows "A"
// again. So they have to end in reverse order, on their own thread.
Y_WaitIndicator::Y_WaitIndicator(const Y_LStringW& text) : m_before(std::exchange(s_waitText, text)) { ShowWaitText(); }
Y_WaitIndicator::~Y_WaitIndicator() {
  s_waitText = m_before;
  ShowWaitText();
}
