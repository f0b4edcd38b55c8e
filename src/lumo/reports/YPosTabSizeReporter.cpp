/*
 * Writes a table with the stored size of each visited entry and how it is split up. VisitPosTab
 * opens the table and starts the visit, VisitEntry measures one entry and writes its row, and
 * entries with children are then descended into. The sizes travel as a plain list, so their order
 * must match the column heads in VisitPosTab.
 */
#include "lumo/reports/YPosTabSizeReporter.h"

#include <numeric>

#include "lumo/entries/YKonstruktionsVarEntry.h"
#include "lumo/entries/YTechnikTeil.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/subentries/YFolgeZubehoerListe.h"
#include "lumo/subentries/YPosExtensionListe.h"
#include "lumo/subentries/YZubehoerListe.h"

namespace {
using enum Y_ReportEntry::AT_Format;

// An empty list still takes the 4 bytes of its count. Two entries of 300 bytes with class names of
// 20 bytes give 4 + 2 * 320 = 644.
int GetListSize(const auto& liste) {  // its count, and each entry behind the name of its class
  int size = sizeof(std::int32_t);
  for (const IPosTabEntry* entry : liste) size += entry->ClassName().ArchiveSize() + entry->ArchiveSize();
  return size;
}

std::array<int, 4> GetTechnikSizes(const IPosTabEntry& entry) {  // base data, module's data, infos, materials
  if (const auto* variante = dynamic_cast<const Y_KonstruktionsVarEntry*>(&entry))
    return {variante->GetKonstruktionsDatenSize(), 0, 0, variante->GetMaterialListe().ArchiveSize()};
  const Y_TechnikTeil* technik = Y_TechnikTeil::Von(&entry);
  // Four zeros, so that the later columns keep their places.
  if (!technik) return {};
  const auto* konstruktiv = dynamic_cast<const Y_KonstruktivTeil*>(technik);
  return {konstruktiv ? konstruktiv->GetKonstruktivWerte().m_grunddaten.ArchiveSize() : 0,
          technik->GetTechnikWerte().m_technikdaten.ArchiveSize(),
          konstruktiv ? konstruktiv->GetTechnikInfos().ArchiveSize() : 0, technik->GetMaterialListe().ArchiveSize()};
}
}  // namespace

bool Y_PosTabSizeReporter::VisitPosTab(Y_PosTab* posTab) {
  if (!posTab || !m_report) return false;
  std::vector<Spalte> spalten{{L"POSITION", L"key50"}};
  // Eleven heads follow the position: the total, five parts, the four values of GetTechnikSizes
  // and the rest. A new part needs its head here and its size at the same place in VisitEntry.
  for (Text key : Y_String_Array{L"BASESVC_GESAMT", L"STOCKSVC_LANGTEXT", L"MENGE", L"PREIS", L"STOCKSVC_ZEITEN",
                                 L"BILD", L"GRUNDDATEN", L"2D_TECHNIK", L"LUMO_INFO", L"MATERIALIEN", L"SONSTIGES"})
    spalten.push_back({key, L"key20"});
  BeginTable(*m_report, spalten);
  const bool ok = VisitPositions(posTab, GetError());
  // The table is closed even when the visit failed.
  m_report->AddFormat(Table, false);
  return ok;
}

bool Y_PosTabSizeReporter::VisitEntry(IPosTabEntry& entry, Kinds kind) {
  if (!m_report) return false;
  // These kinds get no row, but true lets the visit go on.
  if (kind & (UmbruchEntry | AnyImported)) return true;
  const int gesamt = entry.ArchiveSize();
  Y_Int32_Array sizes{gesamt,
                      entry.GetMultiLanguageLangText().ArchiveSize(),
                      entry.GetArtikelMenge().ArchiveSize(),
                      entry.GetArtikelPreis().ArchiveSize(),
                      entry.GetArtikelZeit().ArchiveSize(),
                      entry.GetPicture().ArchiveSize()};
  for (const int size : GetTechnikSizes(entry)) sizes.AddTail(size);
  // A cast that does not fit gives null, which counts as 0 bytes.
  const int kinder = GetPosChildEntrysSize(dynamic_cast<const IPositionEntry*>(&entry)) +
                     GetSubPosChildEntrysSize(dynamic_cast<const IZubehoerEntry*>(&entry));
  // What no column explains. The sum starts behind the total, and the children are taken off
  // because their bytes are inside the total too: 1000 in total, 650 in the parts and 200 in
  // children leave 150.
  sizes.AddTail(gesamt - kinder - std::accumulate(sizes.begin() + 1, sizes.end(), 0));
  WriteSizeRowToReport(*m_report, m_nummern.BuildPositionsNr(entry), sizes);
  return !(kind & Parents) || VisitChildren(entry, GetError());
}

bool Y_PosTabSizeReporter::WriteSizeRowToReport(Y_Report& report, Text nummer, const Y_Int32_Array& sizes) {
  report.AddFormat(Row, true);
  WriteCell(report, nummer, L"key", Y_ReportEntry::Left);
  for (const int size : sizes) WriteZahl(report, MakeString(size), L"value");
  report.AddFormat(Row, false);
  return true;
}

int Y_PosTabSizeReporter::GetPosChildEntrysSize(const IPositionEntry* position) {
  return position ? GetListSize(*position->GetPosExtensionListe()) + GetListSize(*position->GetZubehoerListe()) : 0;
}

int Y_PosTabSizeReporter::GetSubPosChildEntrysSize(const IZubehoerEntry* zubehoer) {
  return zubehoer ? GetListSize(*zubehoer->GetFolgeZubehoerListe()) : 0;
}
