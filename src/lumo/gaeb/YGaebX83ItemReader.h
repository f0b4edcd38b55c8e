#pragma once
#include "lumo/gaeb/YGaebX83EntryReader.h"

// Reads an Item into a "y_itementry", and files it under its area. A unit that the master data lack is only named in
// its text.
class Y_GaebX83ItemReader : public Y_GaebX83EntryReader {
  Y_CLASS(Y_GaebX83ItemReader)
  using Y_GaebX83EntryReader::Y_GaebX83EntryReader;
  bool Read(Node item, Area area, Y_GaebLvInfo& lvInfo, Settings settings);

 private:
  bool ReadQuantity(Node item, const Y_GaebPosInfo& info, Item& entry);
  bool ReadVat(Node vat, const Y_GaebPosInfo& info, Item& entry);
  void ReadUnit(Node item, Item& entry);
  bool ReadItemDescription(Node description, const Y_GaebPosInfo& info, const Y_GaebLvInfo& lvInfo, Item& entry);
  bool ReadLeadDescription(Node item, const Y_GaebPosInfo& info, const Y_GaebLvInfo& lvInfo, Item& entry);
  bool ReadSubDescription(Node subDescr, const Y_GaebLvInfo& lvInfo, Texts& texts);
  bool AppendDescription(Node description, const Y_String_Array& before, Texts& texts);
  Y_String_Array GetMarkLines(const Y_GaebPosInfo& info, const Y_GaebLvInfo& lvInfo) const;

  Y_LStringW m_unitMark;  // empty: the unit is known
};
