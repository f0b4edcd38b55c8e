/*
 * Reports the materials of a document or of one position, with their total at purchase prices and
 * the part for installation. Each DoWork checks its input, calls Init and takes over the
 * calculation settings, then has Ermittle fill the two material lists from which GetReport writes
 * the page. The settings must be in place before Ermittle, which takes its compare mode from them,
 * and they are used again for the prices in the tables.
 */
#include "lumo/reports/YPosTabMaterialReporter.h"

#include "lumo/documents/IBeleg.h"
#include "lumo/entries/IPositionEntry.h"
#include "lumo/production/YPosTabMaterialErmittler.h"
#include "platform/screen/YResource.h"
#include "platform/trade/IMandant.h"

namespace {
using enum Y_ReportEntry::AT_Format;
constexpr Y_LStringW s_titel = L"REPORT_MATERIAL_UEBERSICHT";
}  // namespace

// The arguments in quelle go before the compare mode: the position table and nullptr for a
// document, the position alone otherwise. The member lists are replaced only after success.
template <class... Quelle>
bool Y_PosTabMaterialReporter::Ermittle(int mode, Quelle... quelle) {
  Y_PosTabMaterialErmittler ermittler(mode, GetWorkerThread());
  if (!ermittler.DoWork(quelle..., m_objektSettings.GetCorrespondingMatCompareMode()))
    return YFail(GetError(), ermittler.GetError());
  m_material = ermittler.GetMaterialListe();
  m_montageMaterial = ermittler.GetMontageMaterialien();
  return true;
}

bool Y_PosTabMaterialReporter::CheckMandant() {
  return YGetMandantenServer().GetMandant() || YFail(GetError(), L"ERF_ERR_MANDANT_ACCESS");
}

bool Y_PosTabMaterialReporter::DoWork(IBeleg* beleg, Y_Report& report) {
  if (!beleg || !beleg->GetPositionsDaten() || !CheckMandant()) return false;
  const bool ok = Init(beleg);
  // Without the reset, a document that has no settings would be reported with those of the
  // previous call.
  m_objektSettings.Reset();
  if (beleg->HasObjektKalkulationSettings()) m_objektSettings = beleg->GetObjektKalkulationSettings();
  // A failed Ermittle means no page at all, while a failed Init lets the page be written and only
  // turns the result to false.
  return Ermittle(GanzerBeleg, beleg->GetPositionsDaten(), nullptr) && GetReport(report, beleg) && ok;
}

bool Y_PosTabMaterialReporter::DoWork(IPositionEntry* position, Y_Report& report) {
  if (!position || !CheckMandant()) return false;
  const bool ok = Init(position);
  m_objektSettings.Reset();
  if (position->HasObjektKalkulationSettings()) position->GetObjektKalkulationSettings(m_objektSettings);
  return Ermittle(MitAlternativen | MitBedarf | Summiert, position) && GetReport(report, position) && ok;
}

bool Y_PosTabMaterialReporter::GetReport(Y_Report& report, IBeleg* beleg) {
  return WritePage(report, beleg, YTextOf(s_titel), [&] { return WriteMaterialDatenToReport(report); });
}

bool Y_PosTabMaterialReporter::GetReport(Y_Report& report, IPositionEntry* position) {
  return WritePage(report, position, YTextOf(s_titel), [&] { return WriteMaterialDatenToReport(report); });
}

bool Y_PosTabMaterialReporter::WriteMaterialDatenToReport(Y_Report& report) {
  // The sums are kept apart because the first closing line shows both together and the second the
  // installation part alone: 100 and 30 give 130 and 30.
  Y_Currency material, montage;
  report.AddFormat(Block, true).SetCSSClassID(L"main");
  WriteAbschnitt(report, L"MATERIALIEN");
  bool ok = WritePosMaterialienToReport(report, m_material, m_objektSettings, material);
  // With an empty list the heading is left out, and the call below then writes nothing and returns
  // true.
  if (!m_montageMaterial.IsEmpty()) WriteAbschnitt(report, L"MONTAGEMATERIALIEN");
  ok &= WritePosMaterialienToReport(report, m_montageMaterial, m_objektSettings, montage);
  WriteSummenZeilen(report,
                    {GetEvaluatedString(L"REPORT_MATERIALSUMME", GetEkPreisAsString(material + montage)),
                     GetEvaluatedString(L"REPORT_MONTAGEANTEIL", GetEkPreisAsString(montage))},
                    Heading2, true);
  report.AddFormat(Block, false);
  return ok;
}
