#pragma once
#include "lumo/gaeb/YGaebX83Reader.h"
#include "platform/screen/IRTFStream.h"

// What the readers of the lines of a bill share. Each fills its target with one entry of the "posliste".
class Y_GaebX83EntryReader : public Y_GaebX83Reader {
  Y_CLASS(Y_GaebX83EntryReader)
  using Area = const Y_GaebLvBereichInfo&;
  using Settings = const Y_GaebX83ImportSettings&;
  using Y_GaebX83Reader::Y_GaebX83Reader;

  bool ReadPosNumber(Node node, Area area, Y_GaebPosInfo& info);  // id and numbers of an item or a markup item
  static bool CollectMarkLines(Y_String_Array& lines, const Y_GaebPosInfo& info, const Y_GaebLvInfo& lvInfo);

 protected:
  struct Texts {  // of one entry, from one description or several
    IRTFStream Long;
    Y_LStringW Short;  // of the first
    std::vector<Y_GaebTsbInfo> Supplements;
    int Count = 0;
    void NewLine() { Long.InsertText(IRTFStream::GetNewLineText()); }
  };
  bool AppendText(Texts& texts, const std::function<bool(Y_GaebX83TextReader&)>& read);
  bool AddTexts(Texts& texts, Item& entry);
  static Y_LStringW GetLinesWithoutText(const Y_GaebPosInfo& info, Y_String_Array lines);
  static bool AddPlainText(Text text, Item& entry);
  // The description of an item or a markup item, between lines; of one that does not apply only that.
  bool AddDescription(Node description, const Y_GaebPosInfo& info, const Y_String_Array& before,
                      const Y_String_Array& after, Item& entry);

  static void AddHead(Text nr, Text gaebId, Text parentId, Item& entry);
  static void AddPosHead(const Y_GaebPosInfo& info, Area area, Item& entry);
  static void AddPreisSplit(const Y_GaebLvInfo& lvInfo, Item& entry);
};
