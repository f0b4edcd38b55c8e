#pragma once
#include "platform/calc/YDataSettings.h"
#include "platform/trade/YNummernkreis.h"

// How a tender is read, and the number of the bill of quantities that it becomes. An exchange item has only the file.
class Y_GaebX83ImportSettings final : public Y_DataImportSettings {
  Y_RECORD(Y_GaebX83ImportSettings)
  explicit Y_GaebX83ImportSettings(bool /*init*/ = true) {}
  void Init();  // the three switches

  bool LessCrLf() const { return m_lessCrLf; }                          // only kept for the host
  bool WithOutline() const { return m_withOutline; }                    // the short text also heads the long one
  bool VortextFromLvBereich() const { return m_vortextFromLvBereich; }  // texts at the head become the opening text
  void SetLessCrLf(bool an) { m_lessCrLf = an; }
  void SetWithOutline(bool an) { m_withOutline = an; }
  void SetVortextFromLvBereich(bool an) { m_vortextFromLvBereich = an; }
  Y_FIELD(Y_Nummernkreis, BelegNummer)
  void SetBelegNummer(const Y_LStringW& nummer) { m_BelegNummer.SetCurNummer(nummer); }

  bool ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr) const override;
  bool FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr) override;

 private:
  bool m_lessCrLf = false, m_withOutline = true, m_vortextFromLvBereich = false;
};
