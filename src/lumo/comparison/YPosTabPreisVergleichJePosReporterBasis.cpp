/*
 * Pairs each reported position with its partner, collects the amounts of both sides in a tree of
 * items and then writes the page from that tree. DoWork keeps this order: Init sets where partners
 * come from and fills m_zeilen, the walk makes one row of each line for a position, and GetReport
 * writes the result. Subclasses decide in InitZeilen which lines there are. The number of lines
 * also shapes the page, since a single line lets positions share a table. Failures are carried
 * along as a false result and do not keep the page from being written.
 */
#include "lumo/comparison/YPosTabPreisVergleichJePosReporterBasis.h"

#include "lumo/documents/IBeleg.h"
#include "lumo/entries/IPositionEntry.h"
#include "lumo/positionprice/YPositionsPreis.h"
#include "lumo/postab/YPosNummer.h"
#include "lumo/postab/YPosTab.h"
#include "platform/core/YItemParts.h"
#include "platform/screen/YResource.h"

namespace {
using Basis = Y_PosTabPreisVergleichJePosReporterBasis;
// Shared by the code that fills the rows and GetPositionsPreisListe, which finds them again; both
// must use the same key.
constexpr Y_LStringW s_preisListe = L"prep_pos_preise";
}  // namespace

Basis::Y_PosTabPreisVergleichJePosReporterBasis(const Y_PreisVergleichReportSettings& settings, IWorkerThread* thread,
                                                int level)
    : Y_PosTabSpaltenReporter(settings, thread, L"value"), m_settings(settings), m_level(level) {}

// Sets m_vglPosTab, so that partners are looked up by id. Lines of an earlier call are cleared, or
// they would appear twice.
bool Basis::Init(IBeleg* beleg, IBeleg* vglBeleg) {
  m_vglPosTab = vglBeleg ? vglBeleg->GetPositionsDaten() : nullptr;
  m_vglPosition = nullptr;
  m_zeilen.clear();
  const bool ok = Y_LumoReportVisitor::Init(beleg) && vglBeleg;
  // InitZeilen stands before ok, so the lines exist even if the base failed or there is no
  // comparison document.
  return InitZeilen(beleg) && ok;
}

// Leaves m_vglPosTab null, which makes GetVglPosition return the given partner instead of
// searching for one.
bool Basis::Init(IPositionEntry* pos, IPositionEntry* vglPos) {
  m_vglPosTab = nullptr;
  m_vglPosition = vglPos;
  m_zeilen.clear();
  const bool ok = Y_LumoReportVisitor::Init(pos) && vglPos;
  return InitZeilen(pos ? pos->GetBeleg() : nullptr) && ok;
}

bool Basis::InitVglKalkSchema(const IBeleg* beleg) {
  if (GetKalkSchema(beleg, m_settings.GetKalkschema(), m_kalkSchema)) return true;
  return YFail(GetError(), L"LUMO_ERR_VERGLEICH_OHNE_KALKSCHEMA");
}

bool Basis::DoWork(IBeleg* beleg, IBeleg* vglBeleg, Y_Report& report) {
  if (!beleg) return false;
  bool ok = Init(beleg, vglBeleg);
  ok &= VisitPosTab(beleg->GetPositionsDaten());
  // GetReport is called first, because a false ok on the left would skip the page.
  return GetReport(report, beleg) && ok;
}

bool Basis::DoWork(IPositionEntry* pos, IPositionEntry* vglPos, Y_Report& report) {
  if (!pos) return false;
  bool ok = Init(pos, vglPos);
  ok &= pos->Visit(*this);
  return GetReport(report, pos) && ok;
}

// ---- Lines and columns

void Basis::AddZeilen(std::span<const Y_KalkStufe> stufen) {
  for (const Y_KalkStufe& stufe : stufen)
    m_zeilen.push_back({stufe, GetStufenText(stufe, m_kalkSchema),
                        stufe.Is(Y_KalkStufe::Ergebnis) ? Y_LStringW(L"_sum") : Y_LStringW(),
                        IsVerborgen(stufe.Komponente)});
}

// Works on a copy of the step without its sign and its result mark. Without that mark AddZeilen
// gives the cells no "_sum" ending, so the amount does not look like a total.
void Basis::AddSchlichteZeile(Y_PreisStufe betrag) {
  Y_KalkStufe stufe = Y_KalkStufe::Get(betrag);
  stufe.Zeichen = Y_KalkStufe::Ohne;
  stufe.Merkmale &= ~Y_KalkStufe::Ergebnis;
  AddZeilen({&stufe, 1});
}

std::array<Y_PreisBereich, 2> Basis::GetBereiche(Anteil anteil) {
  using enum Y_PreisBereich;
  if (anteil == Artikel) return {VerrechneteZuschlaege, AuszuweisendeZuschlaege};
  if (anteil == Anbauten) return {VerrechneteAnbauten, AuszuweisendeAnbauten};
  return {VerrechnetesZubehoer, AuszuweisendesZubehoer};
}

// Only the article has an amount of its own to start from; the other shares start at zero and
// consist of their two ranges. An article of 100 with surcharges of 5 and 3 gives 108.
Y_Currency Basis::GetAnteil(const Y_PositionsPreis& preis, Anteil anteil, Y_PreisStufe stufe) {
  Y_Currency summe = anteil == Artikel ? Y_PreisLeiter::GetAnteil(preis, stufe) : Y_Currency();
  for (const Y_PreisBereich bereich : GetBereiche(anteil)) summe += Y_PreisLeiter::GetAnteil(preis, bereich, stufe);
  return summe;
}

// ---- The walk

bool Basis::VisitEntry(IPosTabEntry& entry, Kinds kind) {
  // Entries without a price, and construction variants, count as done. If the cast fails, the null
  // pointer finds no partner and the result is false.
  return !(kind & MitPreis & ~KonstruktionsVarEntry) || VisitPositionEntry(dynamic_cast<IPositionEntry*>(&entry));
}

// In document mode m_vglPosition is replaced for each position, so it holds the latest partner, or
// null if the id was not found.
IPositionEntry* Basis::GetVglPosition(IPositionEntry* pos) {
  if (pos && m_vglPosTab) m_vglPosition = m_vglPosTab->pFindPosition(pos->GetKid());
  return pos ? m_vglPosition : nullptr;
}

bool Basis::VisitPositionEntry(IPositionEntry* pos) {
  IPositionEntry* const vglPos = GetVglPosition(pos);
  // The item is added only after a partner was found, so a position without one leaves no empty
  // entry in the list.
  return vglPos && PositionDataToExchangeItem(pos, vglPos, &GetPositionsListe()->AddNew<Item>(L"prep_pos"));
}

bool Basis::CreatePreise(IPositionEntry& pos, IPositionEntry& vglPos, Preise& preise) {
  return (preise[Eigene] = CreatePositionsPreis(pos, m_level)) && (preise[Vgl] = CreatePositionsPreis(vglPos, m_level));
}

int Basis::GetFaktor(const IPositionEntry& pos) const { return IsModeSet(GanzerBeleg) ? pos.GetStueck() : 1; }

bool Basis::PositionDataToExchangeItem(IPositionEntry* pos, IPositionEntry* vglPos, Y_ExchangeItem* item) {
  Item* posItem = YItemClass(item);
  Preise preise;
  if (!pos || !vglPos || !posItem || !CreatePreise(*pos, *vglPos, preise)) return false;
  Sequence& rows = posItem->AddNew<Sequence>(s_preisListe);
  // The exchange hands out the number once and leaves an empty text, so of three lines for
  // position 5 only the first shows the 5.
  for (Y_LStringW nummer = pos->GetPosNbr().ToString(); const Zeile& zeile : m_zeilen)
    ZeileToExchangeItem(zeile, std::exchange(nummer, {}), preise, GetFaktor(*pos),
                        rows.AddNew<Item>(L"prep_pos_preis"));
  return !m_settings.WithPosHeader() || PosHeaderToExchangeItem(pos, preise[Eigene].get(), posItem);
}

void Basis::ZeileToExchangeItem(const Zeile& zeile, Text nummer, const Preise& preise, int faktor, Item& row) const {
  AngabeToExchangeItem(L"pos", nummer, row, L"value");
  AngabeToExchangeItem(L"stocksvc_preise", zeile.Beschriftung, row, L"value" + zeile.Endung);
  for (const BetragsSpalte& spalte : s_betragsSpalten) {
    if (!IsUsed(spalte.Key)) continue;
    // The share is for one piece. At 12.50 and 4 pieces the cell shows 50.00 in whole document
    // mode, otherwise 12.50. Both sides use the pieces of the reported position.
    const Y_Currency betrag = GetAnteil(*preise[spalte.Von], spalte.Teil, zeile.Komponente) * faktor;
    // For a hidden line only the placeholder goes into the item, so the amount is not in the tree
    // either.
    if (zeile.Verborgen) VerborgenToExchangeItem(spalte.Key, spalte.Css + zeile.Endung, false, row);
    else ReportValueToExchangeItem(spalte.Key, spalte.Css + zeile.Endung, betrag, false, &row, IsEinzeilig());
  }
}

Y_ExchangeItemSequence* Basis::GetPositionsPreisListe(Item* posItem) { return YItemSequence(posItem, s_preisListe); }

// ---- The page

bool Basis::GetReport(Y_Report& report, IBeleg* beleg) {
  return WritePage(report, beleg, YTextOf(L"REPORT_PREIS_VERGLEICH"),
                   [&] { return WritePositionenToReport(report, &m_reportData); });
}

bool Basis::GetReport(Y_Report& report, IPositionEntry* pos) {
  return WritePage(report, pos, YTextOf(L"REPORT_PREIS_VERGLEICH"),
                   [&] { return WritePositionenToReport(report, &m_reportData); });
}

bool Basis::WriteCSSToReport(Y_Report& report) const {
  const bool ok = AddStyleSheet(report, L"report") && AddStyleSheet(report, L"comparison");
  if (m_settings.WithPosHeader()) AddSpaltenRegeln(report, m_settings.GetUsedHeaderTM());
  return ok;
}

bool Basis::WritePositionenToReport(Y_Report& report, Item* root) {
  bool weitere = false;
  const auto rows = [&](Item& posItem) {
    // The exchange must come first, as it also notes that a position was seen. From the second
    // position on, a layout of several lines without position headers closes the table and opens a
    // new one with its own heading.
    if (std::exchange(weitere, true) && !IsEinzeilig() && !m_settings.WithPosHeader()) {
      report.AddFormat(Y_ReportEntry::Table, false);
      report.AddFormat(Y_ReportEntry::Table, true);
      WriteHeaderToReport(report);
    }
    return WritePosPreiseToReport(report, &posItem);
  };
  return WritePositionsTabellen(report, root, rows, nullptr);
}

bool Basis::WriteHeaderToReport(Y_Report& report) const {  // the classes go by place
  static constexpr Y_LStringW s_klassen[] = {L"pos", L"key", L"value", L"value", L"value_r", L"value_l", L"value"};
  std::vector<Y_ReportTableHeadDef> koepfe;
  // Columns beyond the list take its last class: an eighth heading has index 7, which is cut to 6
  // and gives "value".
  for (const Y_PreisReportTextMarke* marke : m_settings.GetUsedTM())
    koepfe.push_back({marke->GetAnzeigeText(), s_klassen[std::min(koepfe.size(), std::size(s_klassen) - 1)], {}});
  WriteTabHeaderToReport(report, L"positionen", koepfe);
  return true;
}

bool Basis::WritePosPreiseToReport(Y_Report& report, Item* posItem) const {
  return ForEachRow(GetPositionsPreisListe(posItem), [&](Item& row) { return WritePosPreisRowToReport(report, &row); });
}
