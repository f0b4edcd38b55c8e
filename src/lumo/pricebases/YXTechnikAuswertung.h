#pragma once
#include "lumo/pricebases/YAuswerteBasis.h"

// Prices that the technical module has found, in whatever way.
class Y_XTechnikAuswertung final : public Y_PreisAuswertung {
  Y_AUSWERTUNG(XTechnikAuswertung)
  Y_XTechnikAuswertung(const Y_Waehrung* waehrung, const Y_TechnikAuswertArt& art);
  Y_LStringW GetBezeichnung() const override { return m_bezeichnung; }
  Y_LStringW GetReportAsString() const { return m_report; }  // how the module came to the prices
  bool IsEqual(const IAuswerteBasis* other) const override;
  bool HasUserDefPart() const override { return !m_userDefPart.IsNull(); }
  X_Blob GetUserDefPart() const override { return m_userDefPart; }
  X_String GetPreisTabKurzBez() const override { return m_preisTabKey; }
  bool SetAufpreisAuswerteBasisDaten(const IAuswerteBasis* other, Y_Error& error) override;
  void FixArchiveDataPreisTab(const X_Id&, const X_String& key) override { m_preisTabKey = key; }

  // From what the module answers. False: see the error; what it had read by then stays.
  bool SetAuswerteBasisDaten(const Y_ExchangeItem* item, Y_Error& error);  // keeps a price table that is not named anew
  bool UpdateAuswerteBasisDaten(const Y_ExchangeItem* item, Y_Error& error);
  bool UpdateZuordnungsDaten(const Y_ExchangeItem* item, Y_Error& error);                     // all but the prices
  bool SetAuswerteBasisDatenByImported(const Y_ExchangeItem* item, Y_Error& error) override;  // zero prices

 protected:
  Y_MaterialPreis GetMaterialPreis(const IPosTabEntry& entry) const override;
  bool LoadTeilKalkMaterial(const IPosTabEntry& entry, const Y_MaterialListe& material,
                            Y_MaterialPreise& preise) const override;
  void Fields(Y_Fields& f, int version) override;

 private:
  void SetArt(const Y_TechnikAuswertArt& art);
  void SetZeroValue();
  bool HasVkPreis(const Y_ExchangeItemClass& item, Y_Error& error) const;

  Y_LStringW m_bezeichnung, m_report;
  X_String m_preisTabKey = Y_LStringW();  // not null: compared with the empty one of other evaluations
  X_Blob m_userDefPart;                   // of the module
};
