/*
 * Adds up all positions into one table instead of listing them. Init sets the mode that decides on
 * the pieces, InitZeilen clears the sums and picks the lines, and VisitPositionEntry adds to
 * m_summen for each side and share. The page is then written straight from these sums, so the item
 * tree of the base is not used for the amounts, and all six amount columns appear whatever the
 * settings select.
 */
#include "lumo/comparison/YPosTabPreisVergleichReporter.h"

#include "lumo/documents/IBeleg.h"
#include "lumo/entries/IPositionEntry.h"
#include "lumo/positionprice/YPositionsPreis.h"

using enum Y_ReportEntry::AT_Format;

Y_PosTabPreisVergleichReporter::Y_PosTabPreisVergleichReporter(const Y_PreisVergleichReportSettings& settings,
                                                               IWorkerThread* thread)
    : Y_PosTabPreisVergleichJePosReporterBasis(settings, thread, Y_PosTabEntryPreis::MaterialLevel()) {}

bool Y_PosTabPreisVergleichReporter::Init(IBeleg* beleg, IBeleg* vglBeleg) {
  // The two mode bits exclude each other. GetFaktor reads them during the walk, so they must be
  // set by then.
  m_mode = (m_mode | GanzerBeleg) & ~EinzelPosition;
  return Y_PosTabPreisVergleichJePosReporterBasis::Init(beleg, vglBeleg);
}

bool Y_PosTabPreisVergleichReporter::Init(IPositionEntry* pos, IPositionEntry* vglPos) {
  m_mode = (m_mode | EinzelPosition) & ~GanzerBeleg;
  return Y_PosTabPreisVergleichJePosReporterBasis::Init(pos, vglPos);
}

bool Y_PosTabPreisVergleichReporter::InitZeilen(const IBeleg* beleg) {
  // The sums only grow during the walk, so they must be emptied before it.
  InitTransientValues();
  // Must come before AddZeilen, which takes the rates for its labels from here. Without a document
  // the scheme stays as it is.
  if (beleg) m_kalkSchema = beleg->GetKalkulationsSchema();
  AddZeilen(Y_KalkStufe::GetAlle());
  return true;
}

// ---- The sums

bool Y_PosTabPreisVergleichReporter::VisitPositionEntry(IPositionEntry* pos) {
  IPositionEntry* const vglPos = GetVglPosition(pos);
  Preise preise;
  // Leaves before anything is added, so a position counts on both sides or on neither.
  if (!vglPos || !CreatePreise(*pos, *vglPos, preise)) return false;
  for (const BetragsSpalte& spalte : s_betragsSpalten) {
    const Y_PositionsPreis& preis = *preise[spalte.Von];
    // With 2 reported pieces and 3 in the comparison, the ladder of the comparison side gets 3
    // times its amounts, while its price below is taken 2 times.
    const int stueck = GetFaktor(spalte.Von == Vgl ? *vglPos : *pos);
    Summen& summen = m_summen[spalte.Von][spalte.Teil];
    // Only the article share takes in the article itself; for the others the ranges are
    // everything.
    if (spalte.Teil == Artikel) summen.Leiter.AddArtikel(preis, stueck, Y_KostenAnteil::Artikel);
    for (const Y_PreisBereich bereich : GetBereiche(spalte.Teil))
      summen.Leiter.Add(preis, bereich, stueck, Y_KostenAnteil::Artikel);
    // The copy that a report compares with has the same pieces. Another document may have others, and then the price
    // itself is for those of the reported position on both sides.
    summen.Preis += GetAnteil(preis, spalte.Teil, y_derPreis) * GetFaktor(*pos);
  }
  return true;
}

// Material, its overhead and production costs are asked from the ladder by their own getters,
// since they are subtotals. The last line reads other steps directly, or the separately kept price
// if no step is given.
Y_Currency Y_PosTabPreisVergleichReporter::Get(Seite seite, Anteil anteil, Y_PreisStufe stufe) const {
  const Summen& summen = m_summen[seite][anteil];
  if (stufe == K::MaterialPreis) return summen.Leiter.GetMaterial();
  if (stufe == K::MaterialGMKosten) return summen.Leiter.GetMaterialGMKosten();
  if (stufe == K::FertigungsKosten) return summen.Leiter.GetFertigungsKosten();
  return stufe ? summen.Leiter[stufe] : summen.Preis;
}

Y_Currency Y_PosTabPreisVergleichReporter::GetGesamt(Seite seite, Y_PreisStufe stufe) const {
  return Get(seite, Artikel, stufe) + Get(seite, Zubehoer, stufe) + Get(seite, Anbauten, stufe);
}

// ---- The table

bool Y_PosTabPreisVergleichReporter::WritePosTabToReport(Y_Report& report) const {
  report.AddFormat(Block, true).SetCSSClassID(L"positionen");
  WriteHeaderToReport(report);
  for (const Zeile& zeile : m_zeilen) WriteRowToReport(report, zeile);
  report.AddFormat(Block, false);
  return true;
}

bool Y_PosTabPreisVergleichReporter::WriteHeaderToReport(Y_Report& report) const {  // opens the table
  // After the label, the headings must follow the order of s_betragsSpalten, by which the cells
  // are written: article, attachments and accessories of the comparison, then the same for the
  // reported side.
  BeginTable(report, {{L"STOCKSVC_PREISE", L"key"},
                      {L"VGLPOSITION", L"value"},
                      {L"LUMO_ANBAUANTEIL", L"value"},
                      {L"LUMO_ZUBEHOERANTEIL", L"value_r"},
                      {L"POSITION", L"value_l"},
                      {L"LUMO_ANBAUANTEIL", L"value"},
                      {L"LUMO_ZUBEHOERANTEIL", L"value"}});
  return true;
}

void Y_PosTabPreisVergleichReporter::WriteRowToReport(Y_Report& report, const Zeile& zeile) const {
  // A zero leaves its cell blank unless the line is marked to show it. Hidden lines show the
  // placeholder even for zero, so a blank does not give the amount away.
  const bool leerBeiNull = !zeile.Is(Y_KalkStufe::MitNull);
  report.AddFormat(Row, true);
  WriteCell(report, zeile.Beschriftung, L"key" + zeile.Endung);
  for (const BetragsSpalte& spalte : s_betragsSpalten)
    WriteZahl(report,
              zeile.Verborgen ? GetValueFormattedAsHiddenPreis()
                              : GetPreisAsString(Get(spalte.Von, spalte.Teil, zeile.Komponente), leerBeiNull),
              spalte.Css + zeile.Endung);
  report.AddFormat(Row, false);
}

Y_LStringW Y_PosTabPreisVergleichReporter::GetPreisAsString(const Y_Currency& value, bool leerBeiNull) const {
  return leerBeiNull && value.IsZero() ? Y_LStringW() : GetValueFormattedAsPreis(value);
}
