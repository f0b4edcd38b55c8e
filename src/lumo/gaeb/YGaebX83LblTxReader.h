#pragma once
#include "lumo/gaeb/YGaebX83EntryReader.h"

// Fills a "y_categoryentry" from the area and the LblTx of a category.
class Y_GaebX83LblTxReader : public Y_GaebX83EntryReader {
  Y_CLASS(Y_GaebX83LblTxReader)
  using Y_GaebX83EntryReader::Y_GaebX83EntryReader;
  bool Read(Node label, Area area, Settings settings);  // an empty node: it has no label
};
