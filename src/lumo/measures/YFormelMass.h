#pragma once
#include "lumo/measures/YFormelText.h"
#include "lumo/measures/YMass.h"

// A value that a formula computes from the quantities of other entries.
class Y_FormelMass : public Y_Mass {
  Y_CLASSNAME(Y_FormelMass)
  using Y_Mass::Y_Mass;
  bool IsFormelMass() const override { return true; }
  const Y_FormelMass* GetFormelMass() const override { return this; }
  Y_FormelMass* GetFormelMass() override { return this; }
  void InitDefaults() override;

  const Y_LStringW& GetFormel() const { return m_formel.Get(); }
  // The value anew, fitted to the raster. False: reported; the value is unchanged.
  bool AktualisiereFormelErgebnis(const Y_PosTabEntryListe* entries, bool mitStueck, Y_Error& error);
  // Of the article, unless it would change the value that came. That stays in any case.
  void TakePassendesRaster(const Y_ExchangeItem* artikel, const Y_PosTabEntryListe* entries, bool mitStueck);
  bool ChangeDecSep(wchar_t separator);  // the formula follows; true
  static wchar_t GetStdDecimalSeparator() { return Y_FormelText::GetStdDecimalSeparator(); }

  bool GetVermassungsDaten(Y_ViewContainer& row) const override;           // text, unit, formula, value and flags
  bool SetVermassungsDaten(Y_ViewContainer& row, bool& changed) override;  // caption, formula, edited
  bool CompareVermassungsDaten(Y_ViewContainer& row) const override;
  void SetToZeroValue() override;
  bool InitByArtikelDimData(const Y_ExchangeItem* item, Y_Error& error) override;
  bool InitByImportedData(const Y_ExchangeItem* item, Y_Error& error) override;
  bool UpdateVermassungsDaten(const Y_ExchangeItem*, Y_Error&) override { return false; }  // it is computed
  bool AddMenge(const IMass& other, int faktor, Y_Error& error) override;                  // refused
  bool ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr) const override;
  bool FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr) override;
  std::unique_ptr<Y_Validator> CreateValidator(wchar_t decSeparator) const override;  // of the formula

 protected:
  void Fields(Y_Fields& f) override;
  Y_LStringW GetFormelText() const override { return GetFormel(); }

 private:
  bool SetBasisEinheit(Y_Error& error);

  Y_FormelText m_formel;
  Y_LStringW m_basisEinheit;  // its short name; the view shows the value in it
};
