#pragma once
#include "lumo/gaeb/YGaebInfos.h"
#include "lumo/gaeb/YGaebX83ImportSettings.h"
#include "platform/core/YMap.h"
#include "platform/core/YXMLDOM.h"
#include "platform/screen/YTextFormat.h"
#include "platform/trade/YVisitor.h"

struct Y_GaebTextFormat {
  Y_FontInfo Font;
  Y_ParagraphInfo Paragraph;
};

// The base of all readers of a GAEB X83 tender; each is made for one element. What refuses the tender goes into
// GetError and answers false, what is only passed over or malformed into GetHint. An element without content is no
// fault. Only a cancellation answers false without a reason.
class Y_GaebX83Reader : public Y_DataVisitor {
  Y_CLASS(Y_GaebX83Reader)
  using Node = const Y_XMLDOMNode&;
  using Text = const Y_LStringW&;
  using Item = Y_ExchangeItemClass;
  explicit Y_GaebX83Reader(IWorkerThread* thread = nullptr) : Y_DataVisitor(thread) {}
  Y_GaebX83Reader(Item* ziel, IWorkerThread* thread) : Y_DataVisitor(thread, ziel) {}
  Y_GaebX83Reader(int mode, IWorkerThread* thread) : Y_DataVisitor(thread, nullptr, mode) {}
  Y_GaebX83Reader(int mode, Item* ziel, IWorkerThread* thread) : Y_DataVisitor(thread, ziel, mode) {}

  // Walking
  static void SkipNonElementNodes(Y_XMLDOMNode& node);  // texts are not skipped
  static unsigned CountChildNodes(Node node);
  bool FindGaebRoot(Y_XMLDOMNode& node);  // from the document; a root of another name is left to the caller to report

  // Texts, attributes and values. What is empty or absent leaves the result as it was.
  static bool ReadNodeText(Node node, X_String& text);
  bool ReadAttribute(Node node, Text name, Y_LStringW& value, bool mustExist);
  bool ReadAttributes(Node node, Text name1, Y_LStringW& value1, Text name2, Y_LStringW& value2);
  bool ReadAllAttributes(Node node, Y_StringKeyValueMap& attributes);
  static bool AppendNodeText(Node node, IRTFStream& stream, bool newLine);
  bool ReadYesNo(Node node, X_Bool& value);
  bool ReadInt(Node node, X_Int32& value);        // malformed numbers are 0
  bool ReadDouble(Node node, X_Double& value);    // with a point
  bool ReadDecimal(Node node, X_Double& value);   // or a comma
  bool ReadTypedValue(Node node, X_Date& value);  // a malformed one is null

  // The same, added to an item
  bool AddTextValue(Node node, Text key, Item* item);
  bool AddAttributeValue(Node node, Text key, Text attribute, Item* item);
  bool AddYesNoValue(Node node, Text key, Item* item);
  bool AddDateValue(Node node, Text key, Item* item);
  bool AddDoubleValue(Node node, Text key, Item* item);
  bool AddIntValue(Node node, Text key, Item* item);
  bool AddDecimalValue(Node node, Text key, Item* item);
  bool AddCountryValue(Node node, Text key, Item* item);
  bool AddUnitValue(Node node, Text key, Item* item);
  bool AddDataPhaseValue(Node node, Text key, Item* item);  // false: it is no tender
  bool AddYearMonthValue(Node node, Text key, Item* item);  // 2007-06 as "06/2007", malformed "01/0000"
  bool AddDurationUnitValue(Node node, Text key, Item* item);

  // Records
  bool ReadCtlgAssign(Node node, Y_GaebCtlgAssign& assign);
  bool ReadCtlg(Node node, Y_GaebCtlgInfo& ctlg);
  bool ReadBereichInfo(Node node, Y_GaebLvBereichInfo& area);
  bool ReadPosInfo(Node node, Y_GaebPosInfo& info, bool withDescription);
  bool ReadDescription(Node node, Y_GaebPosInfo& info);
  bool ReadCompleteText(Node node, Y_GaebPosInfo& info);
  bool ReadSTLBBau(Node node, Y_GaebSTLBauInfo& info);
  bool ReadSTLBBauCtlg(Node node, Y_GaebSTLBauInfo& info);
  bool ReadSTLBBauID(Node node, Y_GaebSTLBauInfo& info);

  // Formats of texts
  bool ReadStyleAttribute(Node node, Y_GaebTextFormat& format);
  static bool ApplyStyleProperty(Text name, Text value, Y_GaebTextFormat& format);
  static bool ParsePointSize(Text text, int& size);
  static bool ParseRgbColor(Text text, Y_ColorValue& color);
  bool ReadPictureAttributes(Node node, Y_GaebPictInfo& info);
  bool ReadTableAttributes(Node node, Y_GaebTableInfo& info);

  // The lines that announce a special position in front of its text; empty where there is nothing to say
  static Y_LStringW GetPositionKindMark(const Y_GaebPosInfo& info);
  static Y_LStringW GetProvisionalMark(const Y_GaebPosInfo& info);
  static Y_LStringW GetReferenceMark(const Y_GaebPosInfo& info, const Y_GaebLvInfo::PosMap& positions);
  static Y_LStringW GetStlbMark(const Y_GaebPosInfo& info);
  static Y_LStringW GetCtlgAssignMark(const Y_GaebCtlgAssign& assign, const Y_GaebLvInfo::CtlgMap& ctlgs);
  static Y_LStringW FormatStLNo(Text number);
  static Y_LStringW FormatSTLBBauRef(const Y_GaebSTLBauInfo& info);

 protected:
  enum AT_Child {
    Skipped,      // without a word
    Unsupported,  // with a warning
    Stray,        // has no business there, but does no harm: a warning
    Unknown       // refuses the tender
  };
  // What to do with the children of some names: L"Qty QU", in any case; "*GAEB90" fits all names that contain it.
  struct Rule {
    Rule(std::wstring_view names, AT_Child treatment) : Names(names), Treatment(treatment) {}
    Rule(std::wstring_view names, std::function<bool(Node)> read) : Names(names), Read(std::move(read)) {}
    std::wstring_view Names;
    AT_Child Treatment = Skipped;
    std::function<bool(Node)> Read;
  };
  static constexpr std::wstring_view s_extensions = L"*GAEB2000 *GAEB90 *BP:";  // of the programs that write tenders
  // Version 3.1 has one schema for all phases, so a tender may carry what only estimates, bids and orders fill.
  static constexpr std::wstring_view s_ofOtherPhases =
      L"Accepted AlterBidStatus BidComm BillQty PredQty PriceInfo TimeQu DiscountPcnt IT ITMarkup Markup ProvisAccpt "
      L"UP UP110 UPComp1 UPComp2 UPComp3 UPComp4 UPComp5 UPComp6 UPFrom UPAvg UPTo UPWgFrom UPWgAvg UPWgTo";

  // Treats each child by the first rule that fits. One that fails does not end the walk; a cancellation does.
  bool ReadChildren(Node node, std::initializer_list<Rule> rules, AT_Child others = Unknown);
  bool Treat(Node child, AT_Child treatment);
  static bool IsNamed(Node node, std::wstring_view names);
  static Y_XMLDOMNode FindChild(Node node, std::wstring_view names);  // the first; empty: none
  static Y_XMLDOMNode FindNext(Y_XMLDOMNode node, std::wstring_view names);

  // Rules for children that are one value
  using Add = bool (Y_GaebX83Reader::*)(Node, Text, Item*);
  Rule Value(std::wstring_view names, Add add, Item* item, Text key = {});  // without key: its name in lower case
  static Rule OnText(std::wstring_view names, std::function<void(Text)> take);
  Rule OnYesNo(std::wstring_view names, std::function<void(bool)> take);  // any other word is "No"
  static Rule Field(std::wstring_view names, Y_LStringW& field);
  Rule Field(std::wstring_view names, int& field);
  Rule Field(std::wstring_view names, bool& field);

  // Lets another reader read a part, and takes over its warnings and, when it fails, its errors.
  bool Delegate(Y_GaebX83Reader& inner, const std::function<bool()>& read);
  // ownLines: the piece begins a new line, and so does what follows it.
  bool AppendRTFStream(IRTFStream& target, const IRTFStream& piece, bool ownLines = true);
  bool ReportRTFFailure(const Y_Error& details);  // false

  // Progress is counted in the innermost list of children. Reporting a step hands the warnings to the user.
  void PushProgress(int count) { m_progress.push_back({count > 0 ? 1 : 0, count}); }
  void PopProgress() { m_progress.pop_back(); }
  bool ReportProgress(Text key, const Y_StringParam_List& params);  // false: cancelled

  Y_GaebX83ImportSettings m_settings;

 private:
  template <class X>
  bool AddValue(Node node, Text key, Item* item, bool (Y_GaebX83Reader::*read)(Node, X&));
  bool AddTranslated(Node node, Text key, Item* item, const std::function<X_String(Text)>& translate);
  bool ReadNumber(Node node, X_Double& value, bool withComma);
  Rule CtlgAssigns(Y_GaebElementInfo& info);

  struct Progress {
    int Current, Total;
  };
  std::vector<Progress> m_progress;
  int m_depth = 0;  // of the element being read
};
