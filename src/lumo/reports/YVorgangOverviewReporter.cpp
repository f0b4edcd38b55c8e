/*
 * Lets a process and its documents write themselves onto one report page by visiting this object.
 * DoWork starts with the process, whose visit writes the title, the editor and address and the
 * head of a table; the documents are then visited in turn and add a row each. The pieces go
 * straight into the shared report, so the order of the calls is the order on the page.
 */
#include "lumo/reports/YVorgangOverviewReporter.h"

#include "lumo/documents/IBeleg.h"
#include "lumo/process/YVkVorgang.h"
#include "platform/appfw/YSettings.h"
#include "platform/screen/YResource.h"
#include "platform/trade/YFormatContext.h"
#include "platform/trade/YYtradeModulHelper.h"

using enum Y_ReportEntry::AT_Format;

bool Y_VorgangOverviewReporter::DoWork() { return m_vorgang && m_report && m_vorgang->Visit(*this); }

bool Y_VorgangOverviewReporter::VisitVkVorgang(Y_VkVorgang* vorgang) {
  if (!vorgang || !m_report) return false;
  m_report->SetPrintable(true);
  m_report->SetUseDefaultStyleSheet(false);
  // A failure with the style sheets does not stop the page: the result is kept and answered at the
  // end.
  const bool ok = WriteCSSToReport();
  const Y_LStringW bezeichnung = vorgang->GetBezeichnung(L" ");
  // Number 4711 with the name Bad gives "4711 - Bad"; without a name the dash goes too and the
  // number stands alone.
  WriteKopfdatenToReport(vorgang->GetVorgangsNummer() + (bezeichnung.IsEmpty() ? bezeichnung : L" - " + bezeichnung));

  m_report->AddFormat(Block, true).SetCSSClassID(L"info");
  WriteBearbeiterUndAnschrift(*vorgang);
  m_report->AddElement(Heading3, L"Enthaltene Belege");
  m_report->AddFormat(Table, true).SetCSSClassID(L"smallTable");
  m_report->AddTableHeadRow({YTextOf(L"BELEGART"), YTextOf(L"BELEGNUMMER")});
  for (IBeleg* beleg : vorgang->GetBelegIterator())
    if (beleg) beleg->Visit(*this);  // one that cannot be read has been reported
  m_report->AddFormat(Block, false);
  return ok;
}

bool Y_VorgangOverviewReporter::VisitBeleg(IBeleg& beleg) {
  if (!m_report) return false;
  m_report->AddFormat(Row, true);
  WriteCell(*m_report, beleg.GetBelegArt().GetT());
  WriteCell(*m_report, beleg.GetBelegNummer());
  return true;
}

bool Y_VorgangOverviewReporter::WriteCSSToReport() {
  // The second sheet is added only after the first has succeeded, as && stops at a failure.
  return AddStyleSheet(*m_report, L"report") && AddStyleSheet(*m_report, L"grid");
}

void Y_VorgangOverviewReporter::WriteBearbeiterUndAnschrift(const Y_VkVorgang& vorgang) {
  const Y_FormatContext format = vorgang.GetFormatContext(Y_LumoAnsicht::Mandant());
  m_report->AddString(YTextOf(L"LUMO_BEARBEITER") + L": " + YGetName(vorgang.GetBearbeiter()).GetValue() + L" - " +
                      YTextOf(L"LUMO_ERFASST_AM") + L": " +
                      format.GetValueFormattedAsDate(vorgang.GetErfassungsDatum()));
  m_report->AddNewLine();
  const Y_Anschrift& anschrift = vorgang.GetAnschrift();
  m_report->AddString(anschrift.GetAnrede() + L"\n" + anschrift.GetVorname() + L" " + anschrift.GetName() + L"\n" +
                      anschrift.GetPostStrasse() + L"\n\n" + anschrift.GetPostPlz() + L" " + anschrift.GetOrt());
  m_report->AddNewLine();
}
