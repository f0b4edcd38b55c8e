#pragma once
#include "platform/core/YLStringW.h"
#include "platform/fwd.h"

// The dialogs that callers name; all of them ask the screen host.

struct Y_Model_Basis {
  static int ShowMessage(Y_Message& message);
  static int ShowMessageExt(Y_Message& message, const Y_Report& report);
};
struct Y_FileDialog {
  static Y_FileName GetOpenFileName(const Y_FileName& start, const Y_FileFilter& filter, const Y_LStringW& title);
};
struct Y_PacRunAsDlg {
  Y_LStringW dialogText;
};
class Y_Pac_FormelEdit {
 public:
  Y_Pac_FormelEdit(const Y_PacRunAsDlg& runMode, Y_Pac_Model_FormelEdit& model) : m_runMode(runMode), m_model(model) {}
  bool Run();  // false: cancelled

 private:
  Y_PacRunAsDlg m_runMode;
  Y_Pac_Model_FormelEdit& m_model;
};
class Y_WaitIndicator {  // shown while it lives
 public:
  explicit Y_WaitIndicator(const Y_LStringW& text);
  ~Y_WaitIndicator();  // the text before it is shown again
  Y_WaitIndicator(const Y_WaitIndicator&) = delete;

 private:
  Y_LStringW m_before;
};
