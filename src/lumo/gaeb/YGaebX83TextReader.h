#pragma once
#include "lumo/gaeb/YGaebX83TextReaderBase.h"

// Turns the texts of one element of a tender into a rich text, a short text and the bidder's supplements. An element
// without content changes nothing. withOutline: the short text heads the rich text, in bold.
class Y_GaebX83TextReader : public Y_GaebX83TextReaderBase {
  Y_CLASS(Y_GaebX83TextReader)
  using Lines = const Y_String_Array&;
  explicit Y_GaebX83TextReader(int mode = WithStyles, IWorkerThread* thread = nullptr)
      : Y_GaebX83TextReaderBase(mode, thread) {}

  bool ReadDescription(Node description, Lines before, Lines after, bool withOutline);
  bool ReadDescription(Node description, Lines before, bool withOutline) {
    return ReadDescription(description, before, {}, withOutline);
  }
  bool ReadDescription(Node description, bool withOutline) { return ReadDescription(description, {}, {}, withOutline); }
  bool ReadAddTexts(Node addText, bool withOutline, bool withSiblings);  // those of its name that follow
  bool ReadLabelText(Node label);
  bool ReadPerfLabel(Node perfDescr, Lines before, bool setShortText);
  Y_LStringW GetShortText() const { return m_shortText; }

 private:
  using Part = Y_GaebX83TextPartReader;
  bool AppendPart(const Y_FontInfo& font, const std::function<bool(Part&)>& fill);
  void AppendLines(Lines lines);
  bool ReadCompleteText(Node element, bool withOutline);
  bool ReadOutlineText(Node element, bool withOutline);
  bool ReadDetailText(Node element);
  bool ReadAddText(Node element, bool withOutline);

  Y_LStringW m_shortText;
};
