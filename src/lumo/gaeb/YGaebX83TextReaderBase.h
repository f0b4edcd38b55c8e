#pragma once
#include "lumo/gaeb/YGaebX83Reader.h"
#include "platform/screen/IRTFStream.h"

// A reader that puts one rich text together from pieces, and notes the gaps that the bidder has to fill.
class Y_GaebX83TextReaderBase : public Y_GaebX83Reader {
  Y_CLASS(Y_GaebX83TextReaderBase)
  enum AT_Mode {
    WithStyles = 1,  // "style" attributes count
    Finishing = 16   // GetStream finishes the text
  };
  using Y_GaebX83Reader::Y_GaebX83Reader;

  IRTFStream& GetStream();
  bool GetRTFText(Y_LStringW& text) { return m_text.GetRTFString(GetError(), text); }
  bool ConvertToString(Y_LStringW& text, Text separator, const X_Int32& maxLength = {});
  const std::vector<Y_GaebTsbInfo>& GetTextErgaenzungen() const { return m_supplements; }

  bool ResetText();
  bool AppendNewLine();
  bool AppendPlainText(IRTFStream& target, Text text, bool newLine);
  // What has a font or a paragraph format already keeps it.
  bool AppendWithFont(IRTFStream& target, IRTFStream& piece, const Y_FontInfo& font, bool ownLines);
  bool AppendWithFormat(IRTFStream& target, IRTFStream& piece, const Y_GaebTextFormat& format, bool ownLines);
  bool FinishText();  // without the paragraph breaks at its end

 protected:
  static Y_FontInfo GetShortTextFont();
  void TakeSupplements(Y_GaebX83TextReaderBase& inner);

  IRTFStream m_text;
  std::vector<Y_GaebTsbInfo> m_supplements;
};
