#include "lumo/reports/YPreisReportSettings.h"

#include "lumo/reports/YPreisVergleichReportSettings.h"
#include "platform/core/YKidFactory.h"

namespace {
void AufbauField(Y_Fields& f, Y_AtPreisReportAufbau& aufbau) {  // one that is unknown is no damage
  Y_LStringW key = aufbau.Get();
  f(L"aufbau", key);
  if (f.IsLoading()) aufbau.Set(key);
}
}  // namespace

void Y_PreisReportSettings::Init() {
  Reset();
  m_UsedTM = Y_PreisJePosReportTextMarken::GetDefaultTMPosJeZeile();
  m_UsedHeaderTM = Y_PreisReportTextMarken::GetDefaultPosHeaderTM();
}

void Y_PreisReportSettings::Reset() {
  Y_PosTabReportSettings::Reset();
  m_Aufbau = Y_AtPreisReportAufbau::PositionInZeile();
  m_UsedTM.RemoveAll();
}

Y_PreisReportTextMarke Y_PreisReportSettings::GetTMForEdit(const Y_LStringW& key) const {
  Y_ListPos pos;
  return m_UsedTM.FindTM(key, pos) ? *m_UsedTM.pCurr(pos) : Y_PreisReportTextMarke();
}

bool Y_PreisReportSettings::UpdateTM(const Y_PreisReportTextMarke& marke) {
  Y_ListPos pos;
  return m_UsedTM.FindTM(marke.GetKey(), pos) &&
         m_UsedTM.UpdateAt(pos, std::make_unique<Y_PreisReportTextMarke>(marke));
}

void Y_PreisReportSettings::Fields(Y_Fields& f) {
  const int version = f.Version(StaticClassName(), 6);
  if (version == 0) return;
  if (version == 6) Y_PosTabReportSettings::Fields(f);
  else LoadAlteOptionen(f, version);
  AufbauField(f, m_Aufbau);
  if (version == 1) {
    Y_String_Array keys;
    f(L"usedtm", keys);
    m_UsedTM.SetUsedTM(keys);
  } else f(L"usedtm", m_UsedTM);
  if (version >= 3) f(L"usedheadertm", m_UsedHeaderTM);
  else m_UsedHeaderTM = Y_PreisReportTextMarken::GetDefaultPosHeaderTM();
}

void Y_PreisReportSettings::LoadAlteOptionen(Y_Fields& f, int version) {
  bool withAlt = false, withSummen = true, withPosHeader = false;
  if (version >= 4) f(L"withalt", withAlt);
  if (version >= 5) f(L"withsummen", withSummen);
  f(L"withposheader", withPosHeader);
  SetWithAlt(withAlt);
  SetWithSummen(withSummen);
  SetWithPosHeader(withPosHeader);
}

// ---- Of the comparison, which stores its layout in the same way

void Y_PreisVergleichReportSettings::Init() {
  Reset();
  m_usedTM = Y_PreisVergleichJePosReportTextMarken::GetAllTM();
  m_usedHeaderTM = Y_PreisReportTextMarken::GetDefaultPosHeaderTM();
}

void Y_PreisVergleichReportSettings::Reset() {
  m_WithAlt = m_WithPosHeader = false;
  m_Kalkschema = Y_KidFactory::GetKidKeinenEintrag();
  m_Aufbau = Y_AtPreisReportAufbau::PositionInZeile();
}

void Y_PreisVergleichReportSettings::Fields(Y_Fields& f) {
  const int version = f.Version(StaticClassName(), 2);
  if (Y_ID veraltet; version == 1) f({}, veraltet);  // all that it held
  if (version < 2) return;
  f(L"withalt", m_WithAlt);
  f(L"withposheader", m_WithPosHeader);
  f(L"kalkschema", m_Kalkschema);
  AufbauField(f, m_Aufbau);
  f(L"usedtm", m_usedTM);
  f(L"usedheadertm", m_usedHeaderTM);
}
