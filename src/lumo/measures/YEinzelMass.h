#pragma once
#include "lumo/measures/YMass.h"

// One value: typed, from master data, imported or technical.
class Y_EinzelMass : public Y_Mass {
  Y_CLASSNAME(Y_EinzelMass)
  using Y_Mass::Y_Mass;
  bool IsEinzelMass() const override { return true; }
  const Y_EinzelMass* GetEinzelMass() const override { return this; }
  Y_EinzelMass* GetEinzelMass() override { return this; }
  void InitDefaults() override;

  bool GetVermassungsDaten(Y_ViewContainer& row) const override;           // caption, value, adjusted
  bool SetVermassungsDaten(Y_ViewContainer& row, bool& changed) override;  // caption, value, edited
  bool CompareVermassungsDaten(Y_ViewContainer& row) const override;
  bool SetMassDaten(double wert, Y_Error& error) override;
  bool InitByArtikelDimData(const Y_ExchangeItem* item, Y_Error& error) override;
  bool InitByImportedData(const Y_ExchangeItem* item, Y_Error& error) override;
  bool UpdateVermassungsDaten(const Y_ExchangeItem* item, Y_Error& error) override;
  bool AddMenge(const IMass& other, int faktor, Y_Error& error) override;
  bool FillFieldContainer(const Y_LStringW& key, Y_FieldContainerItem& item, Y_FieldContainerInfo* info) const override;

 protected:
  void Fields(Y_Fields& f) override;

 private:
  void SnapWert();  // tells the user why it does not fit
};
