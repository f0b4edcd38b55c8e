#pragma once
#include "lumo/pricebases/YAuswerteBasis.h"

// Prices of an entry that is calculated from its materials and working times.
class Y_MaterialUndZeitenAuswertung final : public Y_MaterialAuswertung {
  Y_AUSWERTUNG(MaterialUndZeitenAuswertung)
  Y_MaterialUndZeitenAuswertung(const Y_MaterialPreise& preise, const Y_Waehrung* waehrung);
  Y_LStringW GetBezeichnung() const override;
  bool CanToggleMontagePart() const override { return m_materialPreise.Anzahl() == 1; }
  bool ToggleMontagePart() override;  // of the first material; false: there is none
  std::unique_ptr<Y_PreisAusEinzelPreisAuswertung> ChangePreisBasisToPreisAusEinzelPreis() const override;

  // From master data and the entry's materials. False: see the error.
  bool SetAuswerteBasisDaten(const Y_ExchangeItem* item, const Y_MaterialListe& material, Y_Error& error);
  bool UpdateAuswerteBasisDaten(const Y_ExchangeItem* item, const Y_MaterialListe& material, Y_Error& error);
  bool UpdateZuordnungsDaten(const Y_ExchangeItem* item, Y_Error& error);  // all but the prices
  bool UpdateMaterialPreise(const Y_MaterialListe& material) { return m_materialPreise.InitByMaterialListe(material); }
  bool SetAuswerteBasisDatenByImported(const Y_ExchangeItem* item, Y_Error& error) override;  // zero prices

 protected:
  Y_PreisDBSchema GetDbSchemaVon(const IPosTabEntry& entry) const override;
  X_Currency GetVkPreisFuer(Fuer fuer, const Y_PreisDBSchema& dbSchema) const override;
  bool LoadMaterial(Fuer fuer, const IPosTabEntry* entry, const Y_MaterialListe* material,
                    Y_MaterialPreise& preise) const override;
  void Fields(Y_Fields& f, int version) override;

 private:
  bool AdoptStammdaten(const Y_ExchangeItemClass& item, Y_Error& error);
  bool TakeMontage(const Y_ExchangeItemClass& item, Y_Error& error);  // false: an installation without material
  Y_Currency GetGerundetenEkPreis() const;
};
