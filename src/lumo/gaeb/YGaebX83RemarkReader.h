#pragma once
#include "lumo/gaeb/YGaebX83EntryReader.h"

// Reads a Remark, a text without quantity or price, into a "y_remarkentry".
class Y_GaebX83RemarkReader : public Y_GaebX83EntryReader {
  Y_CLASS(Y_GaebX83RemarkReader)
  using Y_GaebX83EntryReader::Y_GaebX83EntryReader;
  bool Read(Node remark, Area area, Settings settings);

 private:
  bool ReadRemarkDescription(Node description, Texts& texts);
};
