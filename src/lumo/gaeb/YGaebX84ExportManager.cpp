/*
 * Writes a document as a GAEB X84 file in two phases: first its data is collected in a tree and
 * adapted, then the target file is prepared and the tree written to it. The tree uses keys in
 * lower case, and the tag table turns them into the names of the format. A failure in either phase
 * is reported in m_error with the number of the document, and the cause goes along as detail.
 */
#include "lumo/gaeb/YGaebX84ExportManager.h"

#include "lumo/documents/IBeleg.h"
#include "lumo/gaeb/YBelegGaebX84DatenErsteller.h"
#include "platform/core/YExchangeVisitor.h"
#include "platform/core/YSingletonManager.h"
#include "platform/trade/YDatenExportHelper.h"

using Manager = Y_GaebX84ExportManager;

void Y_GaebX84DatenExportXmlTags::InitTags(Y_StringKeyValueMap& tags) const {
  // The blank at the end of each piece is needed: without that behind "Cur", it would join the
  // next piece to give "CurCurLbl".
  constexpr Y_LStringW names =  // their keys are the same in lower case
      L"GAEB GAEBInfo Version VersDate Date Time ProgSystem ProgName PrjInfo NamePrj LblPrj Award DP AwardInfo Cur "
      L"CurLbl CTR Address Name1 Name2 Name3 Name4 Street PCode City Country Iln Contact Phone Fax Email VATID DPNo "
      L"AwardNo AcctsPayNo BidderNo BoQ BoQBody BoQInfo BoQBkdn LblBoQ LblBoQBkdn Length Num Itemlist PerfNo Name "
      L"Description CompleteText DetailTxt TextComplement ComplBody Qty UP IT ITMarkup Markup NoUPComps LblUPComp1 "
      L"LblUPComp2 LblUPComp3 LblUPComp4 LblUPComp5 LblUPComp6 Totals Total DiscountPcnt DiscountAmt TotAfterDisc "
      L"TotalLSUM VAT TotalNet TotalNetupcomp VATPart VATAmount TotalGross TotalNetpart UPComp1 UPComp2 UPComp3 "
      L"UPComp4 UPComp5 UPComp6 ID RNoPart RNoIndex MarkLbl Empty Kind VATPcnt";
  // Entries whose key is not simply the name in lower case. The assignment replaces the whole
  // table, so it has to come before the loop.
  tags = {{L"BoQLevel", L"BoQLevel"},         {L"Type", L"Type"},
          {L"y_itementry", L"Item"},          {L"y_markupitementry", L"MarkupItem"},
          {L"y_perfdescentry", L"PerfDescr"}, {L"y_remarkentry", L"Remark"},
          {L"y_categoryentry", L"BoQCtgy"}};
  // "RNoPart" is entered under "rnopart", the form in which AddAttributData files its keys. A name
  // missing from the list has no entry for its key.
  for (const Y_LStringW& name : StringToTokenList(names, L' ')) tags.SetValueAt(name.ToLower(), name);
}

bool Manager::DoWork(IBeleg* beleg, const Y_GaebX84ExportSettings& settings) {
  // Without a document there is no number to report, so this fails without setting an error.
  if (!beleg) return false;
  ReportPhase(L"DATENZUSAMMMENSTELLEN");  // the key is spelled so
  // Declared before the ersteller, which fills it through a pointer and so must not outlive it.
  Y_ExchangeItemClass tree(L"gaeb");
  Y_BelegGaebX84DatenErsteller ersteller(&tree, m_thread);
  // Without an award it was no bill of quantities.
  if (!ersteller.DoWork(beleg, settings) || !tree.GetItem(L"award") || !AdaptXMLData(tree))
    return YFail(m_error, L"ERF_ERR_BELEG_CREATE_GAEBX84DATEN_KEY", {beleg->GetBelegNummer()}, ersteller.GetError());

  ReportPhase(L"PROCESS_BELEG_GAEBX84_DATA_CREATION");
  Y_FileName file;
  Y_Error details;
  // The file is prepared first because that sets the name the export writes to. Both steps report
  // into the same details, and the export does not run if the first fails.
  return (PrepareTargetFile(*beleg, settings, file, details) &&
          ExportiereGaebX84Data(tree, file, GetXmlExportTags(), details)) ||
         YFail(m_error, L"ERF_ERR_BELEG_CREATE_GAEBX84DATEI_KEY", {beleg->GetBelegNummer()}, details);
}

// Changes the tree in place, so it must run after the data is complete and before the writer gets
// it. The two version entries serve the program only and must not reach the file.
bool Manager::AdaptXMLData(Y_ExchangeItemClass& tree) {
  Y_String_Set versions;
  versions.Add(L"version_y_beleggaebx84datenersteller");
  versions.Add(L"version_y_postabgaebx84datenersteller");
  // As yet no value has to be translated, so there are neither keys nor texts.
  return Y_XValueRenamer::Rename(tree, {}, GetXmlExportEnumValues().GetTEnumValues()) &&
         Y_XValueRemover::Remove(tree, versions);
}

bool Manager::PrepareTargetFile(const IBeleg& beleg, const Y_GaebX84ExportSettings& settings, Y_FileName& file,
                                Y_Error& error) {
  return Y_DatenExportHelper::PrepareTargetFile(GetNameFuerDatei(beleg), settings.GetDestDirectory(), L".X84", file,
                                                error);
}

bool Manager::ExportiereGaebX84Data(const Y_ExchangeItemClass& tree, const Y_FileName& file,
                                    const Y_XmlExportTags& tags, Y_Error& error) {
  // The writer gets the same tag under which AddAttributData files attributes, so it can tell them
  // from child elements. If the tag differed, they would not be recognised.
  Y_GaebDataXmlWriter writer(L"http://www.gaeb.de/GAEB_DA_XML/200407",  // also in version 3.1
                             Y_GaebX84DatenErstellerBasis::GetAttributListTag());
  // The writer keeps its own error, so it is passed on here for DoWork to report as the cause.
  return writer.DoWork(file, tree, tags) || YFail(error, writer.GetError());
}

// Both tables are handed out by reference to a shared instance, so a change to one would affect
// later exports too.
const Y_XmlExportTags& Manager::GetXmlExportTags() { return Y_Singleton<Y_GaebX84DatenExportXmlTags>::GetInstance(); }
const Y_XmlExportEnumValues& Manager::GetXmlExportEnumValues() {
  return Y_Singleton<Y_GaebX84DatenExportEnumValues>::GetInstance();
}
