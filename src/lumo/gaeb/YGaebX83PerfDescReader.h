#pragma once
#include "lumo/gaeb/YGaebX83EntryReader.h"

// Reads a PerfDescr, a description of work that items refer to by its number, into a "y_perfdescentry".
class Y_GaebX83PerfDescReader : public Y_GaebX83EntryReader {
  Y_CLASS(Y_GaebX83PerfDescReader)
  using Y_GaebX83EntryReader::Y_GaebX83EntryReader;
  bool Read(Node perfDescr, Area area, Y_GaebLvInfo& lvInfo, Settings settings);

 private:
  bool ReadLongText(Node perfDescr, const Y_GaebPosInfo& info, Item& entry);
};
