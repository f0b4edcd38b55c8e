#pragma once
#include "lumo/checkers/YLumoSettings.h"
#include "lumo/postab/YAtPreisReportAufbau.h"
#include "lumo/reports/YPreisReportTextMarken.h"

// What the user chose for the price reports. New ones have neither layout nor columns until Init.
class Y_PreisReportSettings : public Y_PosTabReportSettings {
  Y_RECORD(Y_PreisReportSettings)
  void Init();
  void Reset();  // no columns; those of the position header stay
  Y_FIELD(Y_AtPreisReportAufbau, Aufbau)
  Y_FIELD(Y_PreisReportTextMarken, UsedTM)
  Y_FIELD(Y_PreisReportTextMarken, UsedHeaderTM)
  Y_PreisReportTextMarke GetTMForEdit(const Y_LStringW& key) const;  // no such column: one without key
  bool UpdateTM(const Y_PreisReportTextMarke& marke);                // false: no such column

 private:
  void LoadAlteOptionen(Y_Fields& f, int version);
};
