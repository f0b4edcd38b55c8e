#pragma once
#include "lumo/pricebases/YAuswerteBasis.h"

// Prices that came with an imported entry: another system has calculated them.
class Y_FremdAuswertung final : public Y_MaterialAuswertung {
  Y_AUSWERTUNG(FremdAuswertung)
  Y_LStringW GetBezeichnung() const override;
  Y_Currency GetVkPreis() const { return m_fremdPreise.GetVerkaufsPreis(); }
  bool GetReport(Y_Report& report) const;  // a table of the materials; true
  void SetVerschnittSatz(double satz) { m_verschnittSatz = satz; }
  void MultiplyPreise(double faktor);  // for another unit
  void SetPreisDbSchema(const Y_PreisDBSchema& schema) { m_dbSchema = schema; }
  bool SetAufpreisAuswerteBasisDaten(const IAuswerteBasis* other, Y_Error& error) override;

  bool LoadKalkPreisBasisData(const IPosTabEntry* entry, Y_MaterialPreise& preise, Y_FremdSystemPreise& fremd,
                              double& verschnittSatz, Y_Error& error) override;
  bool LoadVkTeilKalkPreisBasisData(const IPosTabEntry* entry, const Y_MaterialListe& material,
                                    Y_MaterialPreise& preise, Y_FremdSystemPreise& fremd, double& verschnittSatz,
                                    Y_PreisDBSchema& dbSchema, X_Currency& vkPreis, Y_Error& error) override;

  // Imported data; what is missing counts as zero. Master data then only give the schema and the cut-off rate.
  bool SetAuswerteBasisDatenByImported(const Y_ExchangeItem* item, Y_Error& error) override;
  bool SetAuswerteBasisDatenByArtikel(const Y_ExchangeItem* item, Y_Error& error);
  bool SetAuswerteBasisDatenByTechnikArtikel(const Y_ExchangeItem* item, Y_Error& error) {
    return SetAuswerteBasisDatenByArtikel(item, error);
  }
  bool UpdateZuordnungsDaten(const Y_ExchangeItem* item, Y_Error& error) {
    return SetAuswerteBasisDatenByArtikel(item, error);
  }
  bool UpdateAuswerteBasisDaten(const Y_ExchangeItem*, Y_Error&) { return true; }  // they have no prices for it
  bool UpdateAuswerteBasisDatenByTechnikArtikel(const Y_ExchangeItem*, Y_Error&) { return true; }

 protected:
  X_Currency GetVkPreisFuer(Fuer fuer, const Y_PreisDBSchema& dbSchema) const override;
  bool LoadMaterial(Fuer fuer, const IPosTabEntry* entry, const Y_MaterialListe* material,
                    Y_MaterialPreise& preise) const override;
  void Fields(Y_Fields& f, int version) override;

 private:
  Y_FremdSystemPreise m_fremdPreise;
};
