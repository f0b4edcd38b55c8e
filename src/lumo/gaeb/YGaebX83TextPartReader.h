#pragma once
#include "lumo/gaeb/YGaebX83TextReaderBase.h"

// Reads the small HTML in which tenders write their texts. Each operation appends one element to the text.
class Y_GaebX83TextPartReader : public Y_GaebX83TextReaderBase {
  Y_CLASS(Y_GaebX83TextPartReader)
  explicit Y_GaebX83TextPartReader(int mode = 0, IWorkerThread* thread = nullptr)
      : Y_GaebX83TextReaderBase(mode | Finishing, thread) {}

  bool ReadBlock(Node element);                                        // paragraphs, lists, tables and pictures
  bool ReadInline(Node element, Y_GaebTsbInfo* supplement = nullptr);  // only paragraphs; it gets their plain text
  bool ReadParagraph(Node p, bool afterParagraph);
  bool ReadDiv(Node div);
  bool ReadSpan(Node span, const Y_GaebTextFormat& outerFormat);
  bool ReadBulletList(Node ul) { return ReadList(ul, 1); }
  bool ReadNumberedList(Node ol) { return ReadList(ol, 2); }
  bool ReadTable(Node table);  // a line for each row, a tab in front of each cell
  bool ReadTableRow(Node tr, Y_ParagraphTabStopInfoArray& tabStops);
  bool ReadImage(Node image, bool newLine);
  bool ReadTextComplement(Node element);
  bool ReadOutlTxt(Node element);

 private:
  using Piece = Y_GaebX83TextPartReader;
  // Has another reader fill a piece, and appends that in the format.
  bool AppendPiece(const Y_GaebTextFormat& format, bool ownLines, const std::function<bool(Piece&)>& fill);
  bool ReadFormat(Node element, Y_GaebTextFormat& format);
  static bool HoldsOnlyText(Node element);
  void EndLine();
  bool AppendWords(Text words, const Y_GaebTextFormat& format);
  bool ReadTextBesideSpans(Node text, const Y_GaebTextFormat& format, bool inSpan = false);
  bool ReadContent(Node element, const Y_GaebTextFormat& format, bool isBlock);
  bool ReadLine(Node element, bool withImages);
  bool ReadList(Node list, int enumerationStyle);
};
