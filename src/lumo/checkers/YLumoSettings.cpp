/*
 * Ties the members of the option records to the names they are kept under, and fills the records
 * that need more than their defaults. Each Fields method gives class name and version first, then
 * passes key and member in pairs, so a new option needs its own line there.
 */
#include "lumo/checkers/YLumoSettings.h"

#include "platform/appfw/YSettings.h"
#include "platform/core/YKidFactory.h"
#include "platform/screen/YResource.h"

void Y_AuswertungsWechselSettings::Fields(Y_Fields& f) {
  f.Version(StaticClassName(), 1);
  f(L"withartikel", m_WithArtikel);
  f(L"withanbauten", m_WithAnbauten);
  f(L"withzubehoere", m_WithZubehoere);
  f(L"withkonstruktionen", m_WithKonstruktionen);
  f(L"withfreepostabentrys", m_WithFreePosTabEntrys);
  f(L"checkrenew", m_CheckRenew);
}

void Y_PosTabReportSettings::Fields(Y_Fields& f) {
  f.Version(StaticClassName(), 1);
  f(L"withalt", m_WithAlt);
  f(L"withsummen", m_WithSummen);
  f(L"withposheader", m_WithPosHeader);
}

// KeepPreise is left out, so it stays off even with keep set to true and has to be switched on
// separately.
Y_LumoCopySettings::Y_LumoCopySettings(bool keep)
    : m_KeepPosNr(keep), m_KeepPosNrInt(keep), m_KeepPosLvNr(keep), m_KeepPosBauNr(keep), m_KeepAlternativ(keep) {}

void Y_LumoCopySettings::Fields(Y_Fields& f) {
  f.Version(StaticClassName(), 1);
  f(L"keepposnr", m_KeepPosNr);
  f(L"keepposnrint", m_KeepPosNrInt);
  f(L"keepposlvnr", m_KeepPosLvNr);
  f(L"keepposbaunr", m_KeepPosBauNr);
  f(L"keepalternativ", m_KeepAlternativ);
}

void Y_LumoNumerateSettings::SetStartNbr(const Y_LStringW& text) { m_startNbr.Restore(text); }

void Y_LumoRabattierungsSettings::Fields(Y_Fields& f) {
  f.Version(StaticClassName(), 1);
  f(L"useinitialrg", m_UseInitialRG);
}

void Y_ErpDatenExportSettings::Init() {
  *this = {};
  // These calls must follow the assignment, which would wipe them; WithReCalc stays off.
  SetWithOpenDoc(true);
  SetKalkschema(Y_KidFactory::GetKidKeinenEintrag());
  SetSrcFileName(Y_FileName(YGetResource()->GetResourcePath(), true));
  SetDestDirectory(Y_FileName(YGetSettings().GetSystemSetting().GetExportDir(), true));
}

void Y_ErpDatenExportSettings::Fields(Y_Fields& f) {
  f.Version(StaticClassName(), 2);
  f(L"withopendoc", m_WithOpenDoc);
  // The trailing 2 equals the version given above; the fields without it carry no such number.
  f(L"withrecalc", m_WithReCalc, 2);
  f(L"kalkschema", m_Kalkschema, 2);
  f(L"srcfilename", m_SrcFileName);
  f(L"destdirectory", m_DestDirectory);
}
