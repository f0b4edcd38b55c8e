#pragma once
#include "lumo/pricebases/YAuswerteBasis.h"

// The unit price of an article, a surcharge or an imported position.
class Y_PreisAusEinzelPreisAuswertung final : public Y_PreisAuswertung {
  Y_AUSWERTUNG(PreisAusEinzelPreisAuswertung)
  Y_LStringW GetBezeichnung() const override;
  bool IsEqual(const IAuswerteBasis* other) const override;
  bool CanBeUsedforEkUpdate() const override { return m_ekUpdate; }
  bool CanBeSetByArtkelPreis() const override;  // while it has no price, and price updates bring none

  void SetEditable(bool editable) { m_editable = editable; }
  void SetVerschnittSatz(double satz) { m_verschnittSatz = satz; }
  void SetVkPreis(const Y_Currency& preis) { m_vkPreis = preis; }
  void SetPreisDbSchema(const Y_PreisDBSchema& schema) { m_dbSchema = schema; }
  bool SetUseforEkUpdate(bool use) override;
  bool SetLPreis(const Y_Currency& preis) override;
  bool SetUrEkPreis(const Y_Currency& preis, const Y_Currency& montage) override;
  bool SetAuswertBasisDatenByArtkelPreis(const Y_Currency& preis, bool mitMontage) override;
  bool SetAufpreisAuswerteBasisDaten(const IAuswerteBasis* other, Y_Error& error) override;
  std::unique_ptr<Y_PreisAusEinzelPreisAuswertung> ChangePreisBasisToPreisAusEinzelPreis() const override;

  // From the master data of an article (its item, not the "artikeleinzelpreis" within it), a technical article or a
  // surcharge. False: something is missing, and nothing has changed.
  bool SetAuswerteBasisDatenByArtikel(const Y_ExchangeItem* artikel, Y_Error& error);
  bool SetAuswerteBasisDatenByTechnikArtikel(const Y_ExchangeItem* artikel, Y_Error& error);
  bool SetAuswerteBasisDatenByZuschlag(const Y_ExchangeItem* zuschlag, Y_Error& error);
  bool SetAuswerteBasisDatenByImported(const Y_ExchangeItem* item, Y_Error& error) override;
  bool UpdateAuswerteBasisDaten(const Y_ExchangeItem* artikel, Y_Error& error);  // only the prices, like the next one
  bool UpdateAuswerteBasisDatenByTechnikArtikel(const Y_ExchangeItem* artikel, Y_Error& error);
  bool UpdateZuordnungsDaten(const Y_ExchangeItem* artikel, Y_Error& error);  // all but the prices

 protected:
  X_Currency GetVkPreisFuer(Fuer fuer, const Y_PreisDBSchema& dbSchema) const override;
  bool LoadTeilKalkMaterial(const IPosTabEntry& entry, const Y_MaterialListe& material,
                            Y_MaterialPreise& preise) const override;
  void Fields(Y_Fields& f, int version) override;

 private:
  bool AdoptStammdaten(const Y_ExchangeItemClass& artikel, const Y_ExchangeItemClass& einzelPreis, Y_Error& error);
  void TakePreise(const Y_ExchangeItemClass& item, const Y_LStringW& listenPreisKey);

  bool m_ekUpdate = true;  // price updates may change it
};
