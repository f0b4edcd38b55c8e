/*
 * Turns an exchange tree into an XML document and saves it. DoWork makes the root element, then
 * Write descends through the tree and looks up each key in the tag table. The tables are filled by
 * derived classes on first use and kept after that.
 */
#include "platform/trade/YDataXmlWriter.h"

#include "platform/core/YExchangeItem.h"
#include "platform/core/YXMLDOM.h"

const Y_StringKeyValueMap& Y_XmlExportTags::GetTTags() const {
  // The flag makes InitTags run once even when several threads ask at the same time.
  std::call_once(m_made, [this] { InitTags(m_tags); });
  return m_tags;
}
const Y_StringKeyValueMap& Y_XmlExportEnumValues::GetTEnumValues() const {
  std::call_once(m_made, [this] { InitEnumValues(m_values); });
  return m_values;
}

namespace {
const Y_LStringW& GetTag(const Y_StringKeyValueMap& tags, const Y_ExchangeItem& item) {
  const Y_LStringW* const tag = tags.pFindValueAt(item.GetName());
  return tag ? *tag : item.GetName();
}

// Both name and type must match: a "version" that holds text is ordinary data and is written.
bool IsVersionEntry(const Y_ExchangeItem& item) {
  return item.GetName() == L"version" && item.GetExchangeValue() &&
         item.GetExchangeValue()->GetType() == AT_DataType::Int32;
}
}  // namespace

bool Y_DataXmlWriter::DoWork(const Y_FileName& file, const Y_ExchangeItem& tree, const Y_XmlExportTags& tags) {
  Y_XMLDOMDocument document;
  if (!document.CreateInstance(m_error)) return false;
  Y_XMLDOMNode root = document.AddElement(GetTag(tags.GetTTags(), tree));
  if (!m_namespace.IsEmpty()) root.SetAttribute(L"xmlns", m_namespace);
  Write(tree, tags.GetTTags(), root);
  return document.Save(file, m_error);
}

void Y_DataXmlWriter::Write(const Y_ExchangeItem& item, const Y_StringKeyValueMap& tags, Y_XMLDOMNode& element) const {
  if (const Y_ExchangeValue* const wert = item.GetExchangeValue()) element.SetText(wert->GetStringValue());
  const Y_ExchangeNode* const node = item.GetExchangeNode();
  if (!node) return;
  // An empty list tag switches off all three special cases below, so the version entry is then
  // written too.
  const bool mitAttributen = !m_attributeListTag.IsEmpty();
  for (const auto& child : *node) {
    const Y_ExchangeValue* const wert = child->GetExchangeValue();
    const Y_ExchangeNode* const liste = child->GetExchangeNode();
    // The list itself gets no element. Its entries without a value are passed over.
    if (mitAttributen && liste && child->Equals(m_attributeListTag)) {
      for (const auto& attribut : *liste)
        if (const Y_ExchangeValue* const text = attribut->GetExchangeValue())
          element.SetAttribute(GetTag(tags, *attribut), text->GetStringValue());
    } else if (mitAttributen && wert && child->Equals(L"att_value")) {
      element.SetText(wert->GetStringValue());
    } else if (!mitAttributen || !IsVersionEntry(*child)) {
      // The new element is the parent for the next level, so nesting in the XML follows the tree.
      Y_XMLDOMNode neu = element.AddElement(GetTag(tags, *child));
      Write(*child, tags, neu);
    }
  }
}
