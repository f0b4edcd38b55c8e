// Headers and footer
#include "lumo/boq/ILvTabEntry.h"
#include "lumo/documents/IBeleg.h"
#include "lumo/documents/YShortBelegListe.h"
#include "lumo/postab/YPosNummer.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/postab/YStueckzahl.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/reports/YLumoReportVisitor.h"
#include "platform/appfw/YSettings.h"
#include "platform/screen/YResource.h"
#include "platform/trade/IRegionalschema.h"

namespace {
using enum Y_ReportEntry::AT_Format;

// The table of an info block, while this lives. The block stays open.
class InfoTabelle : Y_ReportSeite {
 public:
  // Opens block and table; the destructor closes just the table. Whoever creates the object has to
  // close the block or leave that to WritePage.
  explicit InfoTabelle(Y_Report& report) : m_report(report) {
    report.AddFormat(Block, true).SetCSSClassID(L"info");
    report.AddFormat(Table, true);
  }
  // A copy would close the same table a second time.
  InfoTabelle(const InfoTabelle&) = delete;
  ~InfoTabelle() {
    m_report.AddFormat(Table, false);
    m_report.AddNewLine();
  }

  // Three cells are written whatever is empty, so the columns stay aligned from row to row. The
  // first two get the classes "first" and "secnd"; the third has none.
  void Zeile(const Y_LStringW& name, const Y_LStringW& wert, const Y_LStringW& zusatz = {}) const {
    m_report.AddFormat(Row, true);
    const std::pair<Y_LStringW, Y_LStringW> zellen[] = {{L"first", name}, {L"secnd", wert}, {{}, zusatz}};
    for (const auto& [css, text] : zellen) {
      m_report.AddFormat(Cell, true).SetCSSClassID(css);
      m_report.AddString(text);
    }
    m_report.AddFormat(Row, false);
  }

  // The process is dereferenced without a test, so callers have to make sure that the document has
  // one.
  void Beleg(const IBeleg& beleg, const Y_String_Array& bezeichnung) const {
    const Y_VkVorgang& vorgang = *beleg.GetVorgang();
    if (const IUser* bearbeiter = vorgang.GetLastBearbeiter())
      Zeile(YTextOf(L"LUMO_BEARBEITER"), bearbeiter->GetName());
    Zeile(YTextOf(L"VORGANG"), vorgang.GetVorgangsNummer(), vorgang.GetBezeichnung(L" "));
    // The first line of the designation stands beside the number and the others get rows of their
    // own: A, B and C give one row with the number and A, then two with only B and C.
    Zeile(beleg.GetBelegArt().GetT(), beleg.GetBelegNummer(), bezeichnung.IsEmpty() ? Y_LStringW() : bezeichnung[0]);
    for (int zeile = 1; zeile < bezeichnung.Anzahl(); ++zeile) Zeile({}, {}, bezeichnung[zeile]);
    // A reference that is announced but cannot be fetched is null and simply gets no row.
    if (const auto referenz = beleg.HasReferenzBeleg() ? beleg.GetShortReferenzBelegRef() : nullptr)
      Zeile(referenz->GetBelegArt().GetT(), referenz->GetBelegNummer());
  }

 private:
  Y_Report& m_report;
};
}  // namespace

// The frame of a report: settings first, then the outer block with style sheet, header, content
// and footer.
bool Y_LumoReportVisitor::WritePage(Y_Report& report, const Schritt& kopf, const Schritt& inhalt) {
  report.SetPrintable(true);
  report.SetUseDefaultStyleSheet(false);
  report.AddFormat(Block, true).SetCSSClassID(L"report");
  bool ok = WriteCSSToReport(report);
  // With &= and not &&, which would skip the rest after a failure. A page whose header fails still
  // gets its content and footer, and the result is false.
  ok &= kopf();
  ok &= inhalt();
  ok &= WriteFussdatenToReport(report);
  report.AddFormat(Block, false);  // the info block, if the header left it open
  report.AddFormat(Block, false);
  return ok;
}

bool Y_LumoReportVisitor::WritePage(Y_Report& report, const IBeleg* beleg, Text title, const Schritt& inhalt) {
  return WritePage(report, [&] { return WriteKopfdatenExtToReport(beleg, report, title); }, inhalt);
}

bool Y_LumoReportVisitor::WriteKopfdatenToReport(const IBeleg* beleg, Y_Report& report, Text title) {
  if (!beleg || !beleg->GetVorgang()) return false;
  WriteTitel(report, title);
  // The temporary table ends with this statement, so it is closed before the block is closed
  // below. A named object would close it after the block. The designation is fetched with "|"
  // between its lines and split there.
  InfoTabelle(report).Beleg(*beleg, StringToTokenList(beleg->GetBezeichnung(L"|"), L'|'));
  report.AddFormat(Block, false);
  return true;
}

bool Y_LumoReportVisitor::WriteKopfdatenExtToReport(const IBeleg* beleg, Y_Report& report, Text title) {
  if (!beleg || !beleg->GetVorgang()) return false;
  WriteTitel(report, title);
  // Named, so that it lives to the end of the method and all rows below go into one table.
  const InfoTabelle info(report);
  // Joined with blanks into a single element, so the designation takes one row here and not
  // several.
  info.Beleg(*beleg, {beleg->GetBezeichnung(L" ")});
  const IRegionalschema* region = beleg->GetMandantenRegschema();
  // The address can only be laid out by the rules of a region; without them the customer number
  // stands alone.
  info.Zeile(YTextOf(L"KUNDENNUMMER"), beleg->GetGpNummer(false),
             region ? beleg->GetAnschrift().GetPostText(*region) : Y_LStringW());
  // For each of the three kinds only the first contact is shown, and a kind without one gets no
  // row.
  for (const auto& art : {Y_AtVerbindungsArt::Phone(), Y_AtVerbindungsArt::Fax(), Y_AtVerbindungsArt::EMail()})
    if (const Y_ItKontakt* kontakt = beleg->GetItKontakte().GetFirstItKontaktOfType(art))
      info.Zeile({}, art.GetT(), kontakt->GetWert());
  return true;
}

bool Y_LumoReportVisitor::WriteKopfdatenToReport(const IPosTabEntry* entry, Y_Report& report, Text title) {
  const IPositionEntry* const position = entry ? YPositionVon(*entry) : nullptr;
  if (!position || !entry->GetPosTab()) return false;
  // The answer is ignored: outside a document the page lacks title and document rows but still
  // shows the position.
  WriteKopfdatenToReport(entry->GetPosTab()->GetOwner(), report, title);  // nothing outside a document
  const InfoTabelle info(report);
  info.Zeile(YTextOf(L"POSITION"), position->GetPosNbr().ToString(), position->GetArtikelNr());
  // Names the accessory that this entry in turn belongs to; the entry itself follows in the last
  // row.
  if (entry->IsFolgeZubehoer()) info.Zeile(YTextOf(L"ZUBEHOER"), {}, entry->GetOwner()->GetArtikelNr());
  // The first test that holds decides, and an entry that passes none of the three gets the last
  // key.
  const Y_LStringW art = entry->IsFolgeZubehoer() ? Y_LStringW(L"FOLGEZUBEHOER")
                         : entry->IsZubehoer()    ? Y_LStringW(L"ZUBEHOER")
                         : entry->IsAnbauEntry()  ? Y_LStringW(L"ANBAUTE")
                                                  : Y_LStringW(L"LUMO_ZUSCHLAGSFAKTOR");
  // For the position itself, the row above has already shown the article.
  if (entry != position) info.Zeile(YTextOf(art), {}, entry->GetArtikelNr());
  return true;
}

bool Y_LumoReportVisitor::WriteKopfdatenToReport(const ILvTabEntry* entry, Y_Report& report, Text title) {
  if (!entry) return false;
  WriteKopfdatenToReport(entry->GetBeleg(), report, title);
  // Again a temporary, so that the table is closed before its block.
  InfoTabelle(report).Zeile(YTextOf(L"POSITION"), entry->GetLvNbr().ToString(), entry->GetKurzBez());
  report.AddFormat(Block, false);
  return true;
}

bool Y_LumoReportVisitor::WriteFussdatenToReport(Y_Report& report) const {
  report.AddFormat(Block, true).SetCSSClassID(L"footer");
  report.AddNewLine();
  report.AddString(GetReportTimeStamp());
  report.AddNewLine();
  report.AddFormat(Block, false);
  return true;
}
