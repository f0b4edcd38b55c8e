#pragma once
#include "lumo/totalstable/YSumTabEntry.h"

// The sum with VAT. It remembers to what it was rounded, also while the totals give another amount.
class Y_BruttoSummenEntry : public Y_SumTabEntry {
  Y_SUMTAB_ZEILE(BruttoSummenEntry)
  using Y_SumTabEntry::Y_SumTabEntry;

  bool IsGerundet(Y_LumoAnsicht ansicht) const { return m_rundung[ansicht] == X_Currency(GetAusgangsBetrag(ansicht)); }
  const Y_Currency& GetRundungsBetrag(Y_LumoAnsicht ansicht) const;  // zero: it is not rounded
  // The cent or two that went while the totals gave another amount. Zero: none, or more than VAT is missing
  Y_Currency GetFehlendeMwst(Y_LumoAnsicht ansicht) const;
  void ForgetRundung(Y_LumoAnsicht ansicht) { m_rundung[ansicht].SetNull(); }  // others leave another sum
  Y_ZuAbschlagEntry* GetRefZuAbschlagEntry() const;  // that carries the difference; null: none, or none any more
  // For a new one. Who removes that line and rounds again has the same one, as if he had changed it: what others have
  // charged of it still counts. One that another document has got is forgotten here.
  Y_ID GetNeueAusgleichId() const;
  void ForgetEntferntenAusgleich();
  // The amount that is noted already changes nothing, not even the line that carries the difference.
  bool SetGerundet(Y_LumoAnsicht ansicht, const X_Currency& betrag, const X_Id& ausgleich);
  void SetAusgleich(const Y_ID& zeile) { m_ausgleich = zeile; }
  // In a copy of the document that line is another one: whoever bills both has the difference of each.
  bool RenewAusgleich();

  bool DoAfterInsert() override { return CompleteDruckText(); }

 protected:
  bool GetStdDruckText(Y_MultiLanguageRTFText& text) const override;
  void Fields(Y_Fields& f) override;
  void Exchange(Y_Fields& f) override;
  Zellen GetZellen(Y_LumoAnsicht ansicht) const override;

 private:
  X_Id m_ausgleich;
  Y_JeAnsicht<X_Currency> m_rundung;
};
