#pragma once
#include "lumo/totalstable/YSumTabEntry.h"

// The discounts within the positions of one goods group.
class Y_RabattSummenEntry : public Y_SumTabEntry {
  Y_SUMTAB_ZEILE(RabattSummenEntry)
  Y_RabattSummenEntry(const Y_ID& kid, Y_SumTab* table) : Y_SumTabEntry(kid, table) { m_absolut = true; }

  const Y_ID& GetIdWarenGruppe() const { return m_warenGruppe; }
  void SetIdWarenGruppe(const Y_ID& kid);                        // and its short name
  Y_LStringW GetKurzBez() const override;                        // asked for again if it could not be read
  bool SetZuschlagProzentTo(const Y_Prozent& prozent) override;  // only to be shown: the amounts stay
  bool DoAfterInsert() override { return true; }

 protected:
  bool GetStdDruckText(Y_MultiLanguageRTFText& text) const override;
  void Fields(Y_Fields& f) override;
  void Exchange(Y_Fields& f) override;
  Zellen GetZellen(Y_LumoAnsicht ansicht) const override;

 private:
  Y_ID m_warenGruppe;
};
