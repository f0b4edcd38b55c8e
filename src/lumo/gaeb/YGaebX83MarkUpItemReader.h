#pragma once
#include "lumo/gaeb/YGaebX83EntryReader.h"

// Reads a MarkupItem into a "y_markupitementry", with the ids of the items on which it is charged.
class Y_GaebX83MarkUpItemReader : public Y_GaebX83EntryReader {
  Y_CLASS(Y_GaebX83MarkUpItemReader)
  using Y_GaebX83EntryReader::Y_GaebX83EntryReader;
  bool Read(Node markup, Area area, Y_GaebLvInfo& lvInfo, Settings settings);

  // Those that it lists, or some of those before it in its area: the marked ones, or all back to the last markup item
  // that has items behind it. False: its area is not known.
  static bool FindMarkedUpPositions(const Y_GaebPosInfo& info, const Y_GaebLvInfo& lvInfo, Y_String_Array& ids);
  static Y_LStringW GetMarkUpText(const Y_GaebPosInfo& info, const Y_GaebLvInfo& lvInfo);
  static bool AddMarkUpTextLine(Y_String_Array& lines, const Y_GaebPosInfo& info, const Y_GaebLvInfo& lvInfo);

 private:
  bool ReadMarkupDescription(Node description, const Y_GaebPosInfo& info, const Y_GaebLvInfo& lvInfo, Item& entry);
};
