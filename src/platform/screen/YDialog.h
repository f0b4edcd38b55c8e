#pragma once
#include "platform/core/YLStringW.h"
#include "platform/fwd.h"

struct Y_Model_Basis {
  static int ShowMessage(Y_Message& message);
  static int ShowMessageExt(Y_Message& message, const Y_Report& report);
};
struct Y_FileDialog {
  static Y_FileName GetOpenFileName(const Y_FileName& start, const Y_FileFilter& filter, const Y_LStringW& title);
};
struct Y_PacRunAsDlg { Y_LStringW dialogText; };
class Y_Pac_FormelEdit {
 public:
  Y_Pac_FormelEdit(const Y_PacRunAsDlg& runMode, Y_Pac_Model_FormelEdit& model);
  bool Run();
};
class Y_WaitIndicator {                                // shown while it lives
 public:
  explicit Y_WaitIndicator(const Y_LStringW& text);
  ~Y_WaitIndicator();
};
