/*
 * Writes and reads the header that ties a measurement file to a document, marks a file as
 * imported, and loads a file's content into the caller's item tree. Writing and reading the header
 * share one field walk, so the names agree in both directions. The mark is set in the XML document
 * itself, not through the header record.
 */
#include "platform/calc/YBelegAufmass.h"

#include "platform/appfw/YRequired.h"
#include "platform/appfw/YYappfwModulHelper.h"
#include "platform/core/YFileName.h"
#include "platform/core/YHostCall.h"
#include "platform/core/YRecord.h"
#include "platform/core/YXMLDOM.h"

namespace {
// For "ab:header" this gives "ab:". Without a colon, find returns npos, and npos + 1 wraps to 0,
// which gives an empty prefix.
Y_LStringW GetPrefix(const Y_XMLDOMNode& element) {  // other programs may write one
  const Y_LStringW name = element.GetNodeName();
  const std::wstring_view all = name;
  return Y_LStringW(all.substr(0, all.find(L':') + 1));
}

// Each child is compared under its own prefix, so prefixes may differ between elements. The result
// is a null node when no name fits.
Y_XMLDOMNode FindChild(const Y_XMLDOMNode& parent, const Y_LStringW& name) {
  Y_XMLDOMNode child;
  parent.GetFirstChild(child);
  while (!child.IsNULL() && child.GetNodeName() != GetPrefix(child) + name) child.GetNextSibling(child);
  return child;
}
}  // namespace

void Y_BelegAufmassHeader::Fields(Y_Fields& f) {
  f(L"iso_language", m_IsoLanguage);
  f(L"iso_currency", m_IsoCurrency);
  f(L"customer_id", GpId);
  f(L"customer_number", GpNummer);
  f(L"project_id", VorgangId);
  f(L"project_number", VorgangsNummer);
  f(L"document_id", BelegId);
  f(L"document_number", BelegNummer);
  f(L"document_type", BelegArt);
  f(L"processed", Bearbeitet);
  if (f.IsLoading()) f(L"imported", Uebernommen);  // a file that goes out has no such value
}

bool Y_BelegAufmassHelper::WriteBelegAufmassDataFileHeader(Y_ExchangeItemClass* root,
                                                           const Y_BelegAufmassHeader& header) {
  if (!root) return false;
  Y_Fields felder = Y_Fields::ToItem(&root->AddNew<Y_ExchangeItemClass>(L"header"));
  // The walk can also load and so isn't const; it runs over a copy to leave the caller's header
  // alone.
  Y_BelegAufmassHeader(header).Fields(felder);
  return !felder.HasFailed();
}

bool Y_BelegAufmassHelper::ReadBelegAufmassDataFileHeader(const Y_ExchangeItemClass* root, Y_BelegAufmassHeader& header,
                                                          Y_Error& error) {
  const Y_ExchangeItemClass* const quelle = root ? YRequiredClass(*root, L"header", &error) : nullptr;
  if (!quelle) return false;
  // Loaded into a local first, so the caller's header keeps its old content on every failure.
  Y_BelegAufmassHeader gelesen;
  Y_Fields felder = Y_Fields::FromItem(quelle);
  gelesen.Fields(felder);
  if (felder.HasFailed()) return YFail(error, L"YCALC_ERR_HEADER");
  if (!gelesen.BelegId.ToKid().IsValid()) return YFail(error, L"YAPPFW_ERR_MISSING_XVALUE", {L"document_id"});
  header = gelesen;
  return true;
}

bool Y_BelegAufmassHelper::MarkAsUebernommen(const Y_FileName& file, Y_Error& error) {
  constexpr Y_LStringW key = L"imported";
  Y_XMLDOMDocument document;
  if (!document.Load(file, error)) return false;
  Y_XMLDOMNode header = FindChild(FindChild(document, L"measurement_project"), L"header");
  if (header.IsNULL()) return YFail(error, L"YCALC_ERR_HEADER");
  Y_XMLDOMNode wert = FindChild(header, key);
  // A new element takes the prefix of the header around it.
  if (wert.IsNULL()) wert = header.AddElement(GetPrefix(header) + key);
  wert.SetText(L"true");
  return document.Save(file, error);
}

bool Y_AufmassProjektReader::DoWork(const Y_FileName& file, const Y_AufmassImportSettings&) {
  m_error.ClearErrors();
  m_hint.ClearErrors();
  // This exit leaves no message, so a false result can come with an empty error.
  if (!m_ziel || YHasToAbort(m_thread)) return false;
  Y_Error meldungen;
  const std::unique_ptr<Y_ExchangeItem> projekt = Y_YappfwModulHelper::ReadXMLFile(file, meldungen);
  Y_ExchangeNode* const inhalt = YItemNode(projekt.get());
  if (!inhalt || !inhalt->Equals(L"measurement_project")) {
    m_error = std::move(meldungen);
    // Only a file that could be read but has another root gets this message; otherwise the
    // reader's own messages stand alone.
    if (projekt) m_error.AddTailErrKey(L"YCALC_ERR_KEIN_AUFMASS", {file.GetFileName()});
    return false;
  }
  m_hint = std::move(meldungen);
  // The tree ends with projekt when this method returns, so the target has to take the children
  // over now.
  m_ziel->AdoptChildsFrom(*inhalt);
  return true;
}
