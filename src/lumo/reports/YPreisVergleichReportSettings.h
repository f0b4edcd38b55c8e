#pragma once
#include "lumo/reports/YPreisReportSettings.h"

// What the user chose for the comparison of a document's prices with those by another calculation scheme.
class Y_PreisVergleichReportSettings : public Y_Record {
  Y_RECORD(Y_PreisVergleichReportSettings)
  void Init();
  void Reset();  // the columns stay
  Y_OPTION(WithAlt)
  Y_OPTION(WithPosHeader)
  Y_FIELD(Y_ID, Kalkschema)  // of the master data, or one of Y_VkVorgang::GetKennung...KalkSchema
  Y_FIELD(Y_AtPreisReportAufbau, Aufbau)
  const Y_PreisReportTextMarken& GetUsedTM() const { return m_usedTM; }
  const Y_PreisReportTextMarken& GetUsedHeaderTM() const { return m_usedHeaderTM; }

 private:
  Y_PreisReportTextMarken m_usedTM, m_usedHeaderTM;
};
