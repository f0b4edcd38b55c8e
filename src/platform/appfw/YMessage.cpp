/*
 * Resolves the caption once at construction and the text on each SetMessageText call, so the
 * getters hand out finished strings.
 */
#include "platform/appfw/YMessage.h"

#include "platform/screen/YResource.h"

Y_Message::Y_Message(const Y_LStringW& captionKey, int art, int buttons)
    : m_caption(YTextOf(captionKey)), m_art(art), m_buttons(buttons) {}

Y_Message Y_Message::Frage(const Y_LStringW& captionKey, const Y_LStringW& textKey) {
  Y_Message frage(captionKey, ArtFrage, ButtonsJaNein);
  frage.SetMessageText(textKey);
  return frage;
}

void Y_Message::SetMessageText(const Y_LStringW& textKey, const Y_LStringW& detail, const Y_StringParam_List& params) {
  m_text = YTextOf(textKey);
  // Parameters are filled in before the detail is appended, so placeholder-like characters in the
  // detail stay untouched.
  if (params.Anzahl()) m_text = EvaluateString(m_text, params);
  if (!detail.IsEmpty()) m_text += L"\n" + detail;
}
