#pragma once
#include "lumo/measures/YMass.h"

// Measured rows, one for each opening. Row by row they belong to those of the other dimensions; the value is their sum.
class Y_AufmassListenMass : public Y_Mass {
  Y_CLASSNAME(Y_AufmassListenMass)
  struct Entry {
    double Wert = 0.0;            // in the unit of the measure
    bool MengeAngepasst = false;  // by the raster
    bool MengeOutOfRange = false;
    void Fields(Y_Fields& f);
  };
  enum AT_Aktion { ZeileLoeschen = 1, ZeileNeu = 2, ZeileAendern = 3 };

  using Y_Mass::Y_Mass;
  bool IsAufmassListenMass() const override { return true; }
  const Y_AufmassListenMass* GetAufmassListenMass() const override { return this; }
  Y_AufmassListenMass* GetAufmassListenMass() override { return this; }

  bool GetMassWerte(Y_Real_Array<double>& werte) const;  // of all rows, in order; true
  const Y_ObjArray<Entry>& GetEintraege() const { return m_eintraege; }
  bool AktualisiereMenge();                            // sum and flags follow the rows; true
  void TakeEintraege(const Y_AufmassListenMass& von);  // and fits them to its own raster

  Y_LStringW GetWertText() const override;
  int GetNbrOfValues() const override { return m_eintraege.Anzahl(); }
  bool GetVermassungsDaten(Y_ViewContainer& row) const override;  // caption, count, then picture and value of each row
  bool SetVermassungsDaten(Y_ViewContainer& row, bool& changed) override;          // an AT_Aktion and what it needs
  bool CompareVermassungsDaten(Y_ViewContainer&) const override { return false; }  // an action is never there already
  void SetToZeroValue() override;
  void ResetMassZugriff() override;
  bool InitByArtikelDimData(const Y_ExchangeItem* item, Y_Error& error) override;
  bool InitByImportedData(const Y_ExchangeItem* item, Y_Error& error) override;
  bool UpdateVermassungsDaten(const Y_ExchangeItem* item, Y_Error& error) override;
  bool AddMenge(const IMass& other, int faktor, Y_Error& error) override;  // refused
  bool FillFieldContainer(const Y_LStringW& key, Y_FieldContainerItem& item, Y_FieldContainerInfo* info) const override;
  bool ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr) const override;
  bool FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr) override;

 protected:
  void Fields(Y_Fields& f) override;

 private:
  void SnapZeile(Entry& zeile, int nummer) const;  // tells the user why it does not fit
  Entry* ReadZeile(Y_ViewContainer& row);          // null: there is no such row
  bool ChangeZeile(Y_ViewContainer& row);

  Y_ObjArray<Entry> m_eintraege;
};
