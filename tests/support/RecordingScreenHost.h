#pragma once
#include <vector>

#include "platform/appfw/YMessage.h"
#include "platform/core/YFileName.h"
#include "platform/screen/IScreenHost.h"

// The user of a test while it lives: notes what he is asked or shown, and answers what the test has set.
class RecordingScreenHost : public IScreenHost {
 public:
  RecordingScreenHost() { YSetScreenHost(this); }
  ~RecordingScreenHost() override { YSetScreenHost(nullptr); }

  int answer = 0;                           // to messages: 2 yes, 3 no
  Y_FileName fileToOpen;                    // empty: he cancels
  std::optional<Y_LStringW> formel;         // that he types; none: he cancels
  std::optional<Y_LStringW> ausfuehrungen;  // the formula with the designs he chooses; none: as it was
  bool opensDocuments = true;

  std::vector<Y_Message> messages;
  std::vector<Y_LStringW> dialogs;    // titles of the file and formula dialogs
  std::vector<Y_LStringW> waitTexts;  // in order, the empty one at the end included
  std::vector<Y_FileName> documents;  // opened

  int ShowMessage(Y_Message& message, const Y_Report*) override {
    message.SetAntwort(answer);
    messages.push_back(message);
    return answer;
  }
  Y_FileName GetOpenFileName(const Y_FileName&, const Y_FileFilter&, const Y_LStringW& title) override {
    dialogs.push_back(title);
    return fileToOpen;
  }
  bool EditFormel(Y_Pac_Model_FormelEdit& model, const Y_LStringW& dialogText) override {
    dialogs.push_back(dialogText);
    if (formel) model.SetNewFormel(*formel);
    return formel.has_value();
  }
  bool ChooseAusfuehrungen(const Y_PreisTabelle&, Y_LStringW& text) override {
    if (ausfuehrungen) text = *ausfuehrungen;
    return true;
  }
  void SetWaitText(const Y_LStringW& text) override { waitTexts.push_back(text); }
  bool OpenDocument(const Y_FileName& file, Y_Error&) override {
    documents.push_back(file);
    return opensDocuments;
  }
};
