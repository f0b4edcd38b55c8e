// Walking through the elements of a tender, and their values
#include "lumo/gaeb/YGaebX83Reader.h"

#include <cmath>

#include "lumo/gaeb/YGaebX83Dict.h"
#include "platform/appfw/YYappfwModulHelper.h"
#include "platform/calc/YAtTransferBelegSrc.h"
#include "platform/core/YCharacters.h"
#include "platform/core/YErrorHandler.h"
#include "platform/screen/IRTFStream.h"
#include "platform/screen/YResource.h"
#include "platform/trade/YAtAbfrageZeitraum.h"

using Reader = Y_GaebX83Reader;

namespace {
constexpr int s_deepest = 100;           // no recursion exhausts the stack
constexpr Y_LStringW s_text = L"#text";  // where none belongs it is passed over, but not in silence

// Names is a list of words with one blank between them: L"Qty QU" is cut into "Qty" (0 to 3) and
// "QU" (4 to 6), then start is 7 and the loop ends. A plain word must equal the whole name, with
// only A to Z folded; a word after * is looked for anywhere in the name, exactly as written. An
// empty list fits nothing.
bool Fits(std::wstring_view name, std::wstring_view names) {
  const auto lower = [](wchar_t c) { return c >= L'A' && c <= L'Z' ? wchar_t(c + 32) : c; };
  for (std::size_t start = 0, end; start < names.size(); start = end + 1) {
    end = std::min(names.find(L' ', start), names.size());
    const std::wstring_view word = names.substr(start, end - start);
    if (word.starts_with(L'*') ? name.find(word.substr(1)) != name.npos
                               : std::ranges::equal(name, word, {}, lower, lower))
      return true;
  }
  return false;
}

// Overwrites the node with its next sibling, and leaves it null after the last one, which ends the
// loops. Texts are stopped at as well, so callers must expect nodes that are no elements.
void Step(Y_XMLDOMNode& node) {
  node.GetNextSibling(node);
  Reader::SkipNonElementNodes(node);
}

Y_StringParam_List Naming(Reader::Node node, Reader::Text text) { return {node.GetNodeName(), YExcerpt(text)}; }
}  // namespace

// ---- Walking

void Reader::SkipNonElementNodes(Y_XMLDOMNode& node) {
  while (node.IsProcessingInstruction() || node.IsDocumentType() || node.IsComment()) node.GetNextSibling(node);
}

unsigned Reader::CountChildNodes(Node node) {
  Y_XMLDOMNodeList children;
  return node.GetChildNodes(children) ? children.GetLength() : 0;
}

// The name is taken first because the node is then replaced by its first child, and the message
// has to say where the search began. A null node or a non-element leaves an error here; an element
// of another name gives a plain false.
bool Reader::FindGaebRoot(Y_XMLDOMNode& node) {
  const Y_LStringW name = node.GetNodeName();
  if (node.IsDocument() || node.IsDocumentFragment()) node.GetFirstChild(node);
  SkipNonElementNodes(node);
  if (node.IsNULL()) GetError().AddTailErrKey(L"ERR_XMLREAD_NODE", {name});
  else if (!node.IsElement())
    GetError().AddTailErrKey(L"ERR_XMLREAD_TYPEMISMATCH", {MakeString(node.GetNodeType()), L"1"});  // 1: an element
  return IsNamed(node, L"gaeb");
}

bool Reader::ReadChildren(Node node, std::initializer_list<Rule> rules, AT_Child others) {
  Y_XMLDOMNode child;
  if (!node.GetFirstChild(child)) return YFail(GetError(), L"ERR_XMLREAD_FIRSTCHILD", {node.GetNodeName()});
  // Depth is refused before the recursion goes on: an element at depth 99 may still be empty, but
  // a child in it would be number 100. Without this a deeply nested file could use up the stack.
  if (!child.IsNULL() && m_depth + 1 >= s_deepest)
    return YFail(GetError(), L"ERR_XMLREAD_DEPTH", {node.GetNodeName(), MakeString(s_deepest)});
  bool ok = true;
  for (SkipNonElementNodes(child); !child.IsNULL(); Step(child)) {
    // Tested before m_depth is raised, so that leaving here keeps the count balanced for the
    // callers further up.
    if (HasToAbort()) return false;
    const Y_LStringW name = child.GetNodeName();
    // The first fitting rule wins, so a specific name has to stand before a pattern with * that
    // would fit it too.
    const auto rule = std::ranges::find_if(rules, [&](const Rule& r) { return Fits(name, r.Names); });
    ++m_depth;
    // &= evaluates its right side even when ok is already false, so the remaining siblings are
    // still read and one pass gathers the errors of them all. Text between elements turns into a
    // warning only where others are skipped; where others are Unknown it refuses the tender like
    // an unknown element.
    if (rule == rules.end()) ok &= Treat(child, others == Skipped && name == s_text ? Stray : others);
    else ok &= rule->Read ? rule->Read(child) : Treat(child, rule->Treatment);
    --m_depth;
  }
  return ok;
}

// Only Unknown writes to GetError and answers false; the other treatments leave the result of
// ReadChildren as it is.
bool Reader::Treat(Node child, AT_Child treatment) {
  if (treatment == Unsupported) GetHint().AddTailErrKey(L"ERR_XMLREAD_NODE_UNSUPPORTED", {child.GetNodeName()});
  else if (treatment != Skipped)
    (treatment == Stray ? GetHint() : GetError()).AddTailErrKey(L"ERR_XMLREAD_NODE_UNKNOWN", {child.GetNodeName()});
  return treatment != Unknown;
}

bool Reader::IsNamed(Node node, std::wstring_view names) { return node.IsElement() && Fits(node.GetNodeName(), names); }

// FindNext begins behind the node it is given, so the first child has to be tested here or it
// would be missed.
Y_XMLDOMNode Reader::FindChild(Node node, std::wstring_view names) {
  Y_XMLDOMNode first;
  node.GetFirstChild(first);
  return IsNamed(first, names) ? first : FindNext(first, names);
}

// Steps before it tests. A caller can therefore pass the last match to get the following one, and
// ends on a null node.
Y_XMLDOMNode Reader::FindNext(Y_XMLDOMNode node, std::wstring_view names) {
  do Step(node);
  while (!node.IsNULL() && !IsNamed(node, names));
  return node;
}

// The inner reader continues at this depth, so the limit in ReadChildren holds across nested
// readers and not for each one anew. Its warnings are taken over in either case, its errors only
// when it fails; the inner lists are moved from and must not be used afterwards.
bool Reader::Delegate(Reader& inner, const std::function<bool()>& read) {
  inner.m_depth = m_depth;
  const bool ok = read();
  GetHint().AddTailError(std::move(inner.GetHint()));
  if (!ok) GetError().AddTailError(std::move(inner.GetError()));
  return ok;
}

bool Reader::ReportProgress(Text key, const Y_StringParam_List& params) {
  // Without a list of children a single step 1 of 1 is assumed. This comes before the reference to
  // the last entry is taken, since adding an entry may move the others.
  if (m_progress.empty()) PushProgress(1);
  Progress& progress = m_progress.back();
  // Current is raised after its use: a list of five reports 1 of 5 first. Whether there are
  // warnings has to be asked before they are handed over and cleared below; clearing them keeps
  // the next step from showing them again.
  Y_YappfwModulHelper::ReportThreadProgress(GetWorkerThread(), YTextOf(key, params), progress.Current++, progress.Total,
                                            GetHint().IsEmpty());
  YGetActiveErrorHandler().HandleWarnings(GetHint());
  GetHint().ClearErrors();
  return !HasToAbort();
}

// ---- Rules

Reader::Rule Reader::Value(std::wstring_view names, Add add, Item* item, Text key) {
  // The lambda keeps copies of the key and the item pointer, so the item must outlive the walk.
  // Without a key, a child "Qty" is stored as "qty".
  return {names, [=, this](Node node) {
            return (this->*add)(node, key.IsEmpty() ? node.GetNodeName().ToLower() : key, item);
          }};
}

// An element without content does not call take, and one with nothing but blanks passes an empty
// text. The rule answers true in both cases, so it cannot refuse the tender.
Reader::Rule Reader::OnText(std::wstring_view names, std::function<void(Text)> take) {
  return {names, [take = std::move(take)](Node node) {
            if (X_String text; ReadNodeText(node, text) && !text.IsNull()) take(YTrim(text.GetValue()));
            return true;
          }};
}

// An unknown word reaches take after its warning, whereas an empty element does not. The bool
// Field below differs: there an unknown word leaves the field as it was.
Reader::Rule Reader::OnYesNo(std::wstring_view names, std::function<void(bool)> take) {
  return {names, [this, take = std::move(take)](Node node) {
            if (X_Bool value; node.HasChilds() && ReadYesNo(node, value)) take(value.GetValue());
            return true;
          }};
}

Reader::Rule Reader::Field(std::wstring_view names, Y_LStringW& field) {
  return OnText(names, [&field](Text text) { field = text; });
}

// A malformed number sets the field to 0, because ReadInt answers true with 0. An empty element
// keeps the default the field had before.
Reader::Rule Reader::Field(std::wstring_view names, int& field) {
  return {names, [this, &field](Node node) {
            if (X_Int32 value; ReadInt(node, value) && !value.IsNull()) field = value.GetValue();
            return true;
          }};
}

Reader::Rule Reader::Field(std::wstring_view names, bool& field) {
  return {names, [this, &field](Node node) {
            if (X_Bool value; ReadYesNo(node, value) && !value.IsNull()) field = value.GetValue();
            return true;
          }};
}

// ---- Texts and attributes

bool Reader::ReadNodeText(Node node, X_String& text) {
  // A null text stays null for an empty element, which lets callers tell "no content" from "blank
  // content".
  if (node.HasChilds()) text = node.GetText();
  return !node.IsNULL();
}

// A missing attribute leaves the value as it was and is an error only with mustExist. Failing to
// get at the attributes at all is an error in either case.
bool Reader::ReadAttribute(Node node, Text name, Y_LStringW& value, bool mustExist) {
  Y_XMLDOMNamedNodeMap attributes;
  Y_XMLDOMNode attribute;
  if (!node.GetAttributes(attributes) || !attributes.GetNamedItem(name, attribute))
    return YFail(GetError(), L"ERR_XMLREAD_ATTRIB", {node.GetNodeName()});
  if (!attribute.IsNULL()) value = attribute.GetNodeValue();
  else if (mustExist) GetError().AddTailErrKey(L"ERR_XMLREAD_ATTRIB_MISSING", {node.GetNodeName(), name});
  return !attribute.IsNULL() || !mustExist;
}

bool Reader::ReadAttributes(Node node, Text name1, Y_LStringW& value1, Text name2, Y_LStringW& value2) {
  return ReadAttribute(node, name1, value1, false) && ReadAttribute(node, name2, value2, false);
}

bool Reader::ReadAllAttributes(Node node, Y_StringKeyValueMap& attributes) {
  Y_XMLDOMNamedNodeMap all;
  if (!node.GetAttributes(all)) return YFail(GetError(), L"ERR_XMLREAD_ATTRIB", {node.GetNodeName()});
  for (int i = 0; i < all.GetLength(); ++i)
    if (Y_XMLDOMNode one; all.GetItem(i, one)) attributes.emplace(one.GetNodeName(), one.GetNodeValue());
  return true;
}

bool Reader::AppendNodeText(Node node, IRTFStream& stream, bool newLine) {
  const Y_LStringW text = node.GetText();
  // A single blank is kept, or two formatted words would run together. A line break followed by
  // blanks is not: trimming blanks and tabs leaves the break, so the text does not count as empty.
  const bool isBlankBetweenWords = !text.IsEmpty() && YTrim(text, L" \t").IsEmpty();  // not the file's indentation
  if (node.HasChilds() || isBlankBetweenWords) stream.InsertText(newLine ? text + IRTFStream::GetNewLineText() : text);
  return !node.IsNULL();
}

bool Reader::AppendRTFStream(IRTFStream& target, const IRTFStream& piece, bool ownLines) {
  Y_Error details;
  return target.InsertRTFStream(details, piece, ownLines ? 2 : 1) || ReportRTFFailure(details);
}

bool Reader::ReportRTFFailure(const Y_Error& details) { return YFail(GetError(), L"ERR_RTFGENERATION", {}, details); }

// ---- Values

bool Reader::ReadYesNo(Node node, X_Bool& value) {
  if (!node.HasChilds()) return !node.IsNULL();
  const Y_LStringW text = YTrim(node.GetText());
  if (Fits(text, L"Yes No")) value = Fits(text, L"Yes");
  else GetHint().AddTailErrKey(L"ERR_XMLREAD_VALUE_ENUM_UNKNOWN", Naming(node, text));
  return true;
}

bool Reader::ReadInt(Node node, X_Int32& value) {
  if (!node.HasChilds()) return !node.IsNULL();
  if (value.FromString(YTrim(node.GetText())) && !value.IsNull()) return true;
  GetHint().AddTailErrKey(L"ERR_XMLREAD_VALUE_INT_FORMAT", Naming(node, node.GetText()));
  value = 0;
  return true;
}

bool Reader::ReadNumber(Node node, X_Double& value, bool withComma) {
  if (!node.HasChilds()) return !node.IsNULL();
  Y_LStringW text = YTrim(node.GetText());
  // "12,5" becomes "12.5". Since only commas are exchanged, points that group thousands stay in:
  // "1.234,50" becomes "1.234.50". The warning below shows the text as the file has it.
  if (withComma) text.Replace(L",", L".");
  // Infinity and "not a number" count as malformed too, so that no later calculation is spoilt by
  // them.
  if (value.FromString(text) && !value.IsNull() && std::isfinite(value.GetValue())) return true;
  GetHint().AddTailErrKey(L"ERR_XMLREAD_VALUE_DOUBLE_FORMAT", Naming(node, node.GetText()));
  value = 0.0;
  return true;
}
bool Reader::ReadDouble(Node node, X_Double& value) { return ReadNumber(node, value, false); }
bool Reader::ReadDecimal(Node node, X_Double& value) { return ReadNumber(node, value, true); }

bool Reader::ReadTypedValue(Node node, X_Date& value) {
  const Y_LStringW text = YTrim(node.GetText());
  const std::wstring_view date = text;
  // An XML date may end in a time zone, which is cut off. The search starts at index 10, behind
  // the date, or its own hyphens would be taken for the sign of an offset: "2007-06-15+02:00"
  // gives "2007-06-15". Without a zone the whole text is kept.
  const std::size_t zone = date.find_first_of(L"Z+-", std::size("2026-03-05") - 1);
  if (node.HasChilds() && !value.FromString(Y_LStringW(date.substr(0, zone))))
    GetHint().AddTailErrKey(L"ERR_XMLREAD_VALUE_FORMAT", Naming(node, text));
  return !node.IsNULL();
}

// Shared by the typed Add methods. An empty element adds no entry and is still a success; a
// malformed one is added as what read made of it, such as 0. A null item is a failure, and nothing
// is read.
template <class X>
bool Reader::AddValue(Node node, Text key, Item* item, bool (Reader::*read)(Node, X&)) {
  X value;
  return item && (this->*read)(node, value) && (!node.HasChilds() || item->AddItem(key, value));
}
bool Reader::AddYesNoValue(Node node, Text key, Item* item) { return AddValue(node, key, item, &Reader::ReadYesNo); }
bool Reader::AddDateValue(Node node, Text key, Item* item) {
  return AddValue(node, key, item, &Reader::ReadTypedValue);
}
bool Reader::AddDoubleValue(Node node, Text key, Item* item) { return AddValue(node, key, item, &Reader::ReadDouble); }
bool Reader::AddIntValue(Node node, Text key, Item* item) { return AddValue(node, key, item, &Reader::ReadInt); }
bool Reader::AddDecimalValue(Node node, Text key, Item* item) {
  return AddValue(node, key, item, &Reader::ReadDecimal);
}

// A missing attribute still adds the key, with an empty text.
bool Reader::AddAttributeValue(Node node, Text key, Text attribute, Item* item) {
  Y_LStringW value;
  return item && ReadAttribute(node, attribute, value, false) && item->AddItem(key, value);
}

// A translation that is null has failed, and has said why.
bool Reader::AddTranslated(Node node, Text key, Item* item, const std::function<X_String(Text)>& translate) {
  X_String text;
  if (!item || !ReadNodeText(node, text)) return false;
  // Unlike the typed values, an empty element adds its key here, with a null text, and translate
  // is not called. The null test after the translation therefore means a failure and nothing else.
  if (text.IsNull()) return item->AddItem(key, text);
  text = translate(YTrim(text.GetValue()));
  return !text.IsNull() && item->AddItem(key, text);
}

bool Reader::AddTextValue(Node node, Text key, Item* item) { return AddTranslated(node, key, item, std::identity()); }
bool Reader::AddCountryValue(Node node, Text key, Item* item) {
  return AddTranslated(node, key, item, [](Text text) { return YGetGaebX83Dict().LookupCountry(text); });
}
bool Reader::AddUnitValue(Node node, Text key, Item* item) {
  return AddTranslated(node, key, item, [](Text text) { return YGetGaebX83Dict().LookupUnit(text); });
}

// A text other than "83" refuses the tender. An empty element does not get as far as this test,
// and its key is added as null.
bool Reader::AddDataPhaseValue(Node node, Text key, Item* item) {
  return AddTranslated(node, key, item, [&](Text text) -> X_String {
    if (text == L"83") return Y_AtTransferBelegSrc::GaebX83().Get();
    GetError().AddTailErrKey(L"ERR_GAEB_DATA_PHASE", {YExcerpt(text)});
    return {};
  });
}

// A day is added to make a full date: "2007-06" is read as "2007-06-01" and stored as "06/2007".
// The lambda returns a plain text, which is not null, so a malformed month gives a warning and
// does not refuse the tender.
bool Reader::AddYearMonthValue(Node node, Text key, Item* item) {
  return AddTranslated(node, key, item, [&](Text text) -> Y_LStringW {
    if (X_Date date; date.FromString(text + L"-01") && !date.IsNull())
      return PadWithZeros(MakeString(date.GetValue().GetMonth()), 2) + L"/" + MakeString(date.GetValue().GetYear());
    GetHint().AddTailErrKey(L"ERR_XMLREAD_VALUE_FORMAT", Naming(node, text));
    return L"01/0000";
  });
}

// An unknown unit is an error here and not a warning: the null result makes AddTranslated fail.
bool Reader::AddDurationUnitValue(Node node, Text key, Item* item) {
  return AddTranslated(node, key, item, [&](Text text) -> X_String {
    if (Fits(text, L"years")) return Y_AtAbfrageZeitraum::Jahr().Get();
    if (Fits(text, L"months")) return Y_AtAbfrageZeitraum::Monat().Get();
    GetError().AddTailErrKey(L"ERR_XMLREAD_VALUE_ENUM_UNKNOWN", Naming(node, text));
    return {};
  });
}
