#pragma once
#include <unordered_map>

#include "lumo/boq/YLvTabEpSplitInfo.h"
#include "lumo/boq/YLvTabNummerFormat.h"
#include "lumo/gaeb/YGaebLvTree.h"
#include "lumo/postab/YPosNummer.h"
#include "platform/core/YMultiState.h"

// What the readers of a tender note down beside the tree that they fill.

class Y_GaebCtlgAssign {  // an entry's code within a catalogue
  Y_CLASSNAME(Y_GaebCtlgAssign)
  Y_LStringW CtlgId, CtlgCode;
};

class Y_GaebCtlgInfo {  // a catalogue that the bill declares
  Y_CLASSNAME(Y_GaebCtlgInfo)
  Y_LStringW CtlgId, CtlgType, CtlgName;
};

class Y_GaebSTLBauId {  // one characteristic of a standard text
  Y_CLASSNAME(Y_GaebSTLBauId)
  int ArtChrIdent = -1, ArtChIdx = -1, ChVIdent = -1;
  bool OutlTextPart = false;
};

class Y_GaebSTLBauInfo {  // where in the library of standard texts a description comes from
  Y_CLASSNAME(Y_GaebSTLBauInfo)
  Y_LStringW CtlgName, VersDate, WCtg, CostGrp;
  int Group = 0;
  std::vector<Y_GaebSTLBauId> Ids;
};

class Y_GaebTsbInfo {  // a gap in a text that the bidder fills
  Y_CLASSNAME(Y_GaebTsbInfo)
  Y_LStringW Label, Text;
};

class Y_GaebPictInfo {
  Y_CLASSNAME(Y_GaebPictInfo)
  int Border = -1, HSpace = -1, VSpace = -1, Width = -1;
  Y_LStringW Extension;
  int Alignment = 0;  // as of Y_ParagraphInfo
};

class Y_GaebTableInfo {
  Y_CLASSNAME(Y_GaebTableInfo)
  int CellPadding = -1, Border = -1, Width = -1, Height = -1;
  Y_LStringW Class, Frame;
  int Alignment = 0;
};

// What positions and areas share: an id, a kind, catalogue codes, and a place in a group of alternatives.
class Y_GaebElementInfo {
 public:
  enum AT_Kind : std::uint32_t {
    Grundposition = 0x01,
    Wahlposition = 0x02,
    Regieposition = 0x04,
    Ausfuehrungsbeschreibung = 0x08,
    Leitbeschreibung = 0x10,
    Unterbeschreibung = 0x20,
    Entfaellt = 0x40
  };
  bool Is(AT_Kind kind) const { return Kind.IsStateSet(kind); }
  void SetAlnGroupNo(const Y_LStringW& text) { AlnGroupNo = text; }
  void SetAlnSerNo(const Y_LStringW& text);    // 0 is the base of its group, any other number an alternative
  Y_LStringW GetAlnNumber(bool ofBase) const;  // "3.2", of its base "3.0"
  void AddCtlgAssign(const Y_GaebCtlgAssign& assign) { CtlgAssigns.push_back(assign); }

  Y_LStringW Id, AlnGroupNo, AlnSerNo;
  Y_MultiState Kind;
  std::vector<Y_GaebCtlgAssign> CtlgAssigns;
};

// An item, a markup item or a description of work.
class Y_GaebPosInfo : public Y_GaebElementInfo {
  Y_CLASSNAME(Y_GaebPosInfo)
  enum AT_Provision : std::uint32_t {
    BedarfOhneGB = 1,
    BedarfMitGB = 2,
    Pauschal = 4
  };  // GB: in the total of the bill
  enum AT_RefKind : std::uint32_t { RefToPosition = 1, RefToPerfDesc = 2 };
  enum AT_Stlb : std::uint32_t { HasStLNo = 1, HasSTLBBau = 2 };
  enum AT_MarkupType : std::uint32_t { IdentAsMark = 1, AllInCat = 2, ListInSubQty = 4 };

  void SetProvisional(const Y_LStringW& text);
  void SetMarkupType(const Y_LStringW& text);
  void SetSumDescription() { Kind.SetState(Leitbeschreibung); }
  void SetPerfNo(const Y_LStringW& text);
  void SetSubDNo(const Y_LStringW& text);

  bool ComplTSB = false;  // it has gaps for the bidder
  bool MarkupIt = false;  // markup items of the type IdentAsMark are charged on it
  Y_LStringW Number, AreaNumber, RefId, SubDNo, PerfNo, StLNo;
  Y_MultiState Provision, RefKind, Stlb, MarkupType;
  Y_String_Array MarkedUpIds;
  Y_GaebSTLBauInfo STLBBau;
};

// Where an element stands: in the bill itself, a category, or the item list of one of them.
class Y_GaebLvBereichInfo : public Y_GaebElementInfo {
  Y_CLASSNAME(Y_GaebLvBereichInfo)
  Y_LStringW ParentId;
  Y_PosNummer Number, ParentNumber;
};

// What is known of one bill of quantities while it is read.
class Y_GaebLvInfo {
  Y_CLASSNAME(Y_GaebLvInfo)
  using CtlgMap = std::unordered_map<Y_LStringW, Y_GaebCtlgInfo>;  // both by id; of two with one id the first stays
  using PosMap = std::unordered_map<Y_LStringW, Y_GaebPosInfo>;

  const CtlgMap& GetCtlgs() const { return m_ctlgs; }
  const PosMap& GetPosInfos() const { return m_positions; }
  const Y_GaebLvTree& GetTree() const { return m_tree; }
  int GetSplitCount() const { return int(m_split.size()); }
  Y_LvTabEpSplitInfo GetEpSplitInfo() const;
  Y_FIELD(Y_LStringW, TimeLabel)
  Y_FIELD(Y_LvTabNummerFormat, NummerFormat)

  void AddCtlg(const Y_GaebCtlgInfo& ctlg) { m_ctlgs.try_emplace(ctlg.CtlgId, ctlg); }
  void AnnouncePosInfo(const Y_GaebPosInfo& info) { m_positions.try_emplace(info.Id, info); }  // others may name it
  void AddPosInfo(const Y_GaebPosInfo& info);  // and markup items of its area may be charged on it
  bool AddCategory(const Y_LStringW& parent, const Y_LStringW& name) { return m_tree.AddCategory(parent, name); }
  void EnsureSplitCount(int count) { m_split.resize(std::max(count, GetSplitCount())); }
  void SetSplitEntry(int index, const Y_EpSplitEntry& entry);  // only one that is there

 private:
  CtlgMap m_ctlgs;
  PosMap m_positions;
  Y_GaebLvTree m_tree;
  std::vector<Y_EpSplitEntry> m_split;
};
