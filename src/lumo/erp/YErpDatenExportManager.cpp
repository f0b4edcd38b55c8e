/*
 * Gathers the calculation data of a document in an exchange tree, fills a draft copied from a
 * template with it, and renames the draft to the target name as the last step. With recalculation
 * the document is first copied and calculated under another scheme, and the copy then takes the
 * same way as an unchanged document. The data come first, then target name and draft, then the
 * writing, which expects the draft on disk. Its name is derived from the target by GetEntwurf
 * wherever it is needed. Causes gathered in local errors are handed to YFail together with
 * m_error.
 */
#include "lumo/erp/YErpDatenExportManager.h"

#include <filesystem>

#include "lumo/documents/IBeleg.h"
#include "lumo/erp/YErpKalkulationsDatenErsteller.h"
#include "lumo/process/YIntakt.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/process/YVorgangManager.h"
#include "lumo/reports/YLumoReportVisitor.h"
#include "platform/appfw/YYappfwModulHelper.h"
#include "platform/core/YException.h"
#include "platform/core/YFSSession.h"
#include "platform/screen/YResource.h"
#include "platform/trade/YErpDatenExport.h"

namespace {
constexpr Y_LStringW s_keineDaten = L"ERF_ERR_BELEG_CREATE_ERP_KALKDATEN_KEY";

// Where the file is made, until it is complete
Y_FileName GetEntwurf(const Y_FileName& ziel) {
  Y_FileName entwurf = ziel;
  // The draft stays in the target's folder, so the closing rename does not have to cross file
  // systems. A target named "Angebot" gets a draft named "~Angebot".
  entwurf.ChangeName(L"~" + ziel.GetName());
  return entwurf;
}

// A packed template is unpacked beside the draft: its own folder may be read-only, or hold an unpacked one.
bool CopyVorlage(const Y_FileName& vorlage, bool gepackt, const Y_FileName& ziel, Y_Error& error) {
  const Y_FileName entwurf = GetEntwurf(ziel);
  // The packed copy has the draft's full name with the packed extension appended, so the two can
  // lie side by side.
  const Y_FileName kopie =
      gepackt ? Y_FileName(entwurf.GetFileName() + Y_ExcelReporter::GetExcelCompressedFileExt()) : entwurf;
  Y_FS_Session::DeleteFileW(kopie);  // left by a run that was killed
  if (!Y_FS_Session::CopyRen(vorlage, kopie))
    return YFail(error, L"STD_FILEERROR_21", {vorlage.GetFileName(), ziel.GetFileName()});
  if (!gepackt) return true;
  const bool entpackt = Y_ExcelReporter::UncompressExcelDataFormFile(kopie, error);
  // The packed copy goes whether or not the unpacking worked, which is why the result is kept in a
  // variable first.
  Y_FS_Session::DeleteFileW(kopie);
  return entpackt;
}
}  // namespace

bool Y_ErpDatenExportManager::DoWork(IBeleg* beleg, const Y_ErpDatenExportSettings& settings) {
  // A null document takes this way too and is answered with false there, so the dereferences below
  // are reached with a document only.
  if (!beleg || !settings.WithReCalc()) return ExportiereErpKalkulationsDaten(beleg, settings);
  // The copy of a damaged document would look whole.
  return YExport(*beleg, m_error, [&] { return CalculateAndExport(*beleg, settings); });
}

bool Y_ErpDatenExportManager::CalculateAndExport(const IBeleg& beleg, const Y_ErpDatenExportSettings& settings) {
  Y_KalkSchema schema;
  // The scheme is looked up before the copy is made, so nothing has to be copied when it is
  // missing.
  if (!GetKalkSchema(&beleg, settings.GetKalkschema(), schema)) return YFail(m_error, L"ERF_ERR_KALKSCHEMA_MISSING");
  const auto kopie = Y_VorgangManager::CreateBelegForVergleichsKalkulation(beleg.GetVorgang(), &beleg);
  if (!kopie) return YFail(m_error, s_keineDaten);
  // Where it fails, the user has been told why, and still gets the workbook.
  const bool kalkuliert = Y_VorgangManager::KalkuliereVergleich(*kopie, schema, m_thread);
  // The export stands left of && so that it runs even after a failed calculation; the result is
  // true only if both succeeded.
  return ExportiereErpKalkulationsDaten(kopie.get(), settings) && kalkuliert;
}

bool Y_ErpDatenExportManager::GetKalkSchema(const IBeleg* beleg, const Y_ID& kid, Y_KalkSchema& schema) {
  return Y_LumoReportVisitor::GetKalkSchema(beleg, kid, schema);
}

bool Y_ErpDatenExportManager::ExportiereErpKalkulationsDaten(IBeleg* beleg, const Y_ErpDatenExportSettings& settings) {
  if (!beleg) return false;
  ReportPhase(L"DATENZUSAMMMENSTELLEN");  // the key is spelled so
  Y_ExchangeItemClass daten(L"erp_kalkulationsdaten");
  Y_ErpKalkulationsDatenErsteller ersteller(m_thread, &daten);
  // The tree is complete before a file is touched: if the data cannot be gathered, neither a draft
  // nor a target name has been made.
  if (!ersteller.DoWork(beleg)) return YFail(m_error, s_keineDaten, {}, ersteller.GetError());

  Y_FileName ziel;
  Y_Error gruende;
  if (!PrepareTargetFile(beleg, settings, ziel, gruende)) return YFail(m_error, s_keineDaten, {}, gruende);
  ReportPhase(L"PROCESS_BELEG_ERP_DATA_EXPORT");
  // WriteDatei has already filled m_error when it fails. The draft is removed after a failed write
  // and a failed rename alike.
  if (!WriteDatei(daten, ziel)) {
    Y_FS_Session::DeleteFileW(GetEntwurf(ziel));
    return false;
  }
  // If the workbook cannot be shown the result is false, although the finished file stays in
  // place.
  return !settings.WithOpenDoc() || Y_YappfwModulHelper::ShowExcelWorkbook(ziel, gruende) ||
         YFail(m_error, L"STD_FILEERROR_3_P", {ziel.GetFileName()}, gruende);
}

// The try block spans the whole body, so a standard exception from building the names or copying
// ends as an entry in error and false. By then ziel may already be set.
bool Y_ErpDatenExportManager::PrepareTargetFile(const IBeleg* beleg, const Y_ErpDatenExportSettings& settings,
                                                Y_FileName& ziel, Y_Error& error) try {
  if (!beleg) return false;
  const Y_FileName& vorlage = settings.GetSrcFileName();
  const bool gepackt = vorlage.GetExtenstion() == Y_ExcelReporter::GetExcelCompressedFileExt();
  // Of a packed template the name is taken twice, here and again for the text below, so that the
  // inner extension does not get into the target's name.
  const Y_FileName entpackt = gepackt ? Y_FileName(vorlage.GetName()) : vorlage;
  const Y_LStringW key =
      settings.WithReCalc() ? Y_LStringW(L"ERP_VERGL_KALKDATEN_FILENAME") : L"ERP_KALKDATEN_FILENAME";
  const Y_LStringW name = YTextOf(key, {beleg->GetBelegArt().GetT(), GetNameFuerDatei(*beleg), entpackt.GetName()});
  const Y_LStringW ordner = settings.GetDestDirectory().GetDir();  // a workbook without one would be a temporary file
  // A workbook without macros: called .xlsm, as its template may be, no spreadsheet would open it.
  ziel = Y_FileName((ordner.IsEmpty() ? Y_LStringW(L"./") : ordner) + Y_FileName::MakeCorrectFileName(name + L".xlsx"));
  return CopyVorlage(vorlage, gepackt, ziel, error);
} catch (const std::exception&) {
  YCORE_ReportUncaughtException(error, L"...");  // it adds the place and the exception's own words
  return false;
}

bool Y_ErpDatenExportManager::WriteDatei(const Y_ExchangeItemClass& daten, const Y_FileName& ziel) {
  const Y_FileName entwurf = GetEntwurf(ziel);
  Y_ErpDatenExcelReporter reporter(m_thread);
  if (!reporter.DoWork(daten, entwurf))
    return YFail(m_error, L"ERF_ERR_BELEG_EXPORT_ERP_DATEN_KEY", {}, reporter.GetError());
  std::error_code gescheitert;
  // Replaces an older file of that name in one step. The overload with an error_code is needed
  // because a failure, such as a missing permission, is to be reported here and not thrown.
  std::filesystem::rename(entwurf.GetFileName().ToUtf8(), ziel.GetFileName().ToUtf8(), gescheitert);
  if (!gescheitert) return true;
  Y_Error grund;
  grund.AddTailErrKey(L"STD_FILEERROR_13", {ziel.GetFileName()});
  grund.AddTailDetailError(Y_LStringW::FromUtf8(gescheitert.message()));
  return YFail(m_error, s_keineDaten, {}, grund);
}
