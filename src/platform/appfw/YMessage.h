#pragma once
#include "platform/core/YLStringW.h"
#include "platform/core/YMakeString.h"
#include "platform/fwd.h"

// A message or a question to the user, and his answer.
class Y_Message {
 public:
  enum AT_Art { ArtHinweis = 1, ArtFrage = 2, ArtFehler = 3 };
  enum AT_Buttons { ButtonsOk = 0, ButtonsJaNein = 2 };
  enum AT_Antwort { AntwortOhne = 0, AntwortJa = 2, AntwortNein = 3 };
  Y_Message(const Y_LStringW& captionKey, int art, int buttons);
  static Y_Message Frage(const Y_LStringW& captionKey, const Y_LStringW& textKey);  // for yes or no
  // A key or a finished text, then the detail on a line of its own.
  void SetMessageText(const Y_LStringW& textKey, const Y_LStringW& detail = {}, const Y_StringParam_List& params = {});
  const Y_LStringW& GetCaption() const { return m_caption; }  // resolved texts
  const Y_LStringW& GetText() const { return m_text; }
  int GetArt() const { return m_art; }
  int GetButtons() const { return m_buttons; }
  Y_FIELD(int, Antwort)
 private:
  Y_LStringW m_caption, m_text;
  int m_art, m_buttons;
};
