/*
 * Measures the archive sizes of a process and its documents and writes them as two-column tables.
 * DoWork has the process visit this object; VisitVkVorgang finishes the table of the process and
 * then sends this object through the documents, where VisitBeleg writes a table for each it
 * receives. BeginTable and EndTable enclose the rows, and WriteRow puts a label and a size into
 * one.
 */
#include "lumo/reports/YVorgangSizeReporter.h"

#include "lumo/boq/YLeistungsVerzeichnis.h"
#include "lumo/boq/YLvTab.h"
#include "lumo/deductions/YAbzTab.h"
#include "lumo/documents/YAbschlagsZahlung.h"
#include "lumo/documents/YTransferBeleg.h"
#include "lumo/managers/YBelegEinstellungen.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/reports/YPosTabSizeReporter.h"
#include "lumo/totalstable/YSumTab.h"
#include "lumo/totalstable/YZahlung.h"

namespace {
using enum Y_ReportEntry::AT_Format;

// For parts held by pointer: null weighs 0, so the row still appears.
int SizeOf(const auto* teil) { return teil ? teil->ArchiveSize() : 0; }
int SizeOfText(const auto& text) { return text.IsNull() ? 0 : text.ArchiveSize(); }
}  // namespace

bool Y_VorgangSizeReporter::DoWork() { return m_vorgang && m_report && m_vorgang->Visit(*this); }

void Y_VorgangSizeReporter::BeginTable(const Y_LStringW& className, const Y_LStringW& nummer) {
  m_report->AddFormat(Table, true).SetCSSClassID(L"tab");
  m_report->AddFormat(HeadRow, true).SetCSSClassID(L"tab_header");
  m_report->AddFormat(HeadCell, true).SetCSSClassID(L"tab_header_part");
  m_report->AddString(className + L" - " + nummer);
  m_report->AddFormat(HeadCell, true).SetCSSClassID(L"tab_header_size");
  m_report->AddString(L"Größe");
  m_report->AddFormat(HeadRow, false);
}

void Y_VorgangSizeReporter::EndTable() {
  m_report->AddFormat(Table, false);
  m_report->AddNewLine();
}

int Y_VorgangSizeReporter::WriteRow(const Y_LStringW& label, int size) {
  // The label brings the separator along: "Notizen |" with 120 becomes "Notizen |120", which is
  // split at the bar into two cells.
  m_report->AddTableDataRow(label + MakeString(size), L'|');
  return size;
}

bool Y_VorgangSizeReporter::VisitVkVorgang(Y_VkVorgang* vorgang) {
  if (!vorgang || !m_report) return false;
  BeginTable(vorgang->ClassName(), vorgang->GetVorgangsNummer());
  int teile = WriteRow(L"Anschrift |", vorgang->GetAnschrift().ArchiveSize());
  teile += WriteRow(L"Rechnungsanschrift |", vorgang->GetRechnungsAnschrift().ArchiveSize());
  teile += WriteRow(L"Lieferanschrift |", vorgang->GetLieferAnschrift().ArchiveSize());
  teile += WriteRow(L"It-Kontakte |", vorgang->GetItKontakte().ArchiveSize());
  teile += WriteRow(L"Notizen |", vorgang->GetNotiz().ArchiveSize());
  teile += WriteRow(L"Mwst System |", vorgang->GetMwstSettings().ArchiveSize());
  teile += WriteRow(L"Gp-Relationen |", vorgang->GetGpRelationen().ArchiveSize());
  teile += WriteRow(L"Dateiablage |", vorgang->GetDateiAblage().ArchiveSize());
  teile += WriteRow(L"Rabatteinstellungen |", vorgang->GetRabattEinstellungen().ArchiveSize());
  teile += WriteRow(L"Kalkulationsschema |", vorgang->GetKalkulationsSchema().ArchiveSize());
  teile += WriteRow(L"Alternativentexte |",
                    vorgang->GetAlternativenTexte().ArchiveSize() + vorgang->GetNachtragsTexte().ArchiveSize());
  teile += WriteRow(L"Einsatzempfehlung |", vorgang->GetEinsatzEmpfehlungsDaten().ArchiveSize());
  teile += WriteRow(L"Vorgangsstatus |", vorgang->GetVorgangStatus().ArchiveSize());
  int belege = 0;  // records of their own, and no part of the process's
  for (const IBeleg* beleg : vorgang->GetBelegIterator()) belege += SizeOf(beleg);
  // Kept out of teile, since the documents are not in the process's own size and would push the
  // remainder too low, even below zero.
  WriteRow(L"Belege |", belege);
  // What the rows counted in teile leave over: with 1000 bytes in total and 900 in the parts, 100
  // are shown. A new row for a part of the process has to be added to teile, or its bytes appear
  // twice.
  WriteRow(L"Sonstiges |", vorgang->ArchiveSize() - teile);
  WriteRow(L"Gesamt |", vorgang->ArchiveSize());
  EndTable();

  // Runs after EndTable because the documents open tables of their own. The first one that fails
  // ends the report with false, and those behind it are not listed.
  for (IBeleg* beleg : vorgang->GetBelegIterator())  // null: one that cannot be read
    if (beleg && !beleg->Visit(*this)) return false;
  return true;
}

bool Y_VorgangSizeReporter::VisitBeleg(IBeleg& beleg) {
  if (!m_report) return false;
  const Y_AtVKBelegArt art = beleg.GetBelegArt();
  BeginTable(beleg.ClassName(), beleg.GetBelegNummer());
  // The final invoice begins with its positions. A quote and an order show theirs only in the table below.
  if (art.IstSchlussRechnung()) WritePositionenRow(beleg);
  if (beleg.IsTransferBeleg()) WriteTransferBelegRowsToReport(&beleg);
  WriteBelegRowsToReport(&beleg);
  if (!art.IstSchlussRechnung() && !art.IstAngebot() && !art.IstAuftrag()) WritePositionenRow(beleg);
  // The table has to be closed before Y_PosTabSizeReporter writes into the same report.
  EndTable();

  if (art.IstAbZahlung() || art.IstLv()) return true;
  if (!Y_PosTabSizeReporter(beleg.GetPositionsDaten(), m_report).DoWork()) return false;
  m_report->AddNewLine();
  return true;
}

// Picks the source by what the document turns out to be: the data of a Y_AbschlagsZahlung first,
// then those of a Y_LeistungsVerzeichnis, otherwise the general positions. Exactly one row is
// written, with 0 where the data are null.
void Y_VorgangSizeReporter::WritePositionenRow(const IBeleg& beleg) {
  if (const Y_AbschlagsZahlung* abschlag = beleg.GetAbschlagsZahlung())
    WriteRow(L"AbschlagsPositionen: |", SizeOf(abschlag->GetAbschlagsZahlungsDaten()));
  else if (const Y_LeistungsVerzeichnis* lv = beleg.GetLeistungsVerzeichnis())
    WriteRow(L"Positionen: |", SizeOf(lv->GetLeistungsVerzeichnisDaten()));
  else WriteRow(L"Positionen: |", SizeOf(beleg.GetPositionsDaten()));
}

bool Y_VorgangSizeReporter::WriteTransferBelegRowsToReport(IBeleg* beleg) {
  const Y_TransferBeleg* transfer = beleg ? beleg->GetTransferBeleg() : nullptr;
  if (!transfer || !m_report) return false;
  WriteRow(L"Lieferanschrift |", transfer->GetLieferAnschrift().ArchiveSize());
  WriteRow(L"Liefer It-Kontakte |", transfer->GetLieferItKontakte().ArchiveSize());
  return true;
}

// The total comes first and the parts follow without a remainder row, so they need not add up to
// it. A part behind a Supports question has no row at all when the document does not support it;
// one held by pointer that is supported but null shows 0.
bool Y_VorgangSizeReporter::WriteBelegRowsToReport(IBeleg* beleg) {
  if (!beleg || !m_report) return false;
  WriteRow(L"Gesamt |", beleg->ArchiveSize());
  if (beleg->SupportsBelegAnschrift()) {
    WriteRow(L"Anschrift |", beleg->GetAnschrift().ArchiveSize());
    WriteRow(L"It-Kontakte |", beleg->GetItKontakte().ArchiveSize());
  }
  if (beleg->SupportsBelegRechnungsAnschrift())
    WriteRow(L"Rechnungsanschrift |", beleg->GetRechnungsAnschrift().ArchiveSize());
  if (beleg->SupportsBelegLieferAnschrift()) WriteRow(L"Lieferanschrift |", beleg->GetLieferAnschrift().ArchiveSize());
  if (beleg->SupportsBelegVorNachText()) {
    WriteRow(L"Vortext |", SizeOfText(beleg->GetMultiLanguageVortext()));
    WriteRow(L"Nachtext |", SizeOfText(beleg->GetMultiLanguageNachtext()));
  }
  if (beleg->SupportsBelegNotizen()) WriteRow(L"Notizen |", SizeOfText(beleg->GetNotiz()));
  WriteRow(L"Mwst System |", beleg->GetMwstSettings().ArchiveSize());
  WriteRow(L"Rabatteinstellungen |", beleg->GetRabattEinstellungen().ArchiveSize());
  WriteRow(L"Kalkulationsdaten |",
           beleg->GetKalkulationsSchema().ArchiveSize() + beleg->GetObjektKalkulationSettings().ArchiveSize());
  if (beleg->SupportsBelegEinstellungen()) WriteRow(L"Einstellungen |", SizeOf(beleg->GetEinstellungsDaten()));
  if (beleg->SupportsBelegSummen()) WriteRow(L"Summen |", SizeOf(beleg->GetSummenDaten()));
  if (beleg->SupportsBelegZahlungsBedingungen()) WriteRow(L"Zahlungsbedingung |", SizeOf(beleg->GetZahlungsDaten()));
  if (beleg->SupportsBelegEinsatzEmpfehlung())
    WriteRow(L"Einsatzempfehlung |", beleg->GetEinsatzEmpfehlungsDaten().ArchiveSize());
  // The cast to a reference requires a document here to be a Y_Beleg; another implementation of
  // IBeleg would raise std::bad_cast instead of giving null.
  WriteRow(L"Backup |", dynamic_cast<const Y_Beleg&>(*beleg).GetBackupSize());
  return true;
}
