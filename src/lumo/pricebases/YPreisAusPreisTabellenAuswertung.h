#pragma once
#include "lumo/pricebases/YAuswerteBasis.h"
#include "platform/calc/YPreisTabelle.h"

// Prices from a table by the width and height of the entry. They are looked up at every load for a price basis, and the
// getters tell what the last look-up found: zero when it failed.
class Y_PreisAusPreisTabellenAuswertung final : public Y_PreisAuswertung {
  Y_AUSWERTUNG(PreisAusPreisTabellenAuswertung)
  Y_LStringW GetBezeichnung() const override;
  bool IsEqual(const IAuswerteBasis* other) const override;  // whatever tables they hold
  bool CheckAuswerteBasis(Y_Error& error) const override;
  // Usually only the short name of the table is known, and a module looks up in it. Old documents hold their table.
  const Y_PreisTabelle* GetPreisTabelle() const { return m_tabelle.get(); }
  Y_PreisTabelle* GetPreisTabelle() { return m_tabelle.get(); }
  X_String GetPreisTabKurzBez() const override { return m_kurzBez; }
  X_String GetPreisTabFormel() const override;  // as shown
  X_String GetPreisTabFormelUntranslated() const override { return m_formel; }
  std::unique_ptr<Y_Validator> CreatePreisTabFormelValidator() const;

  void SetWaehrung(const Y_Waehrung* waehrung) override;
  bool SetPreisTabelle(const Y_PreisTabelle* tabelle);  // only its name and schema; false: null
  bool SetPreisTabFormel(const Y_LStringW& text);       // as shown; false: no formula, nothing changed
  bool SetPreisTabFormelUntranslated(const Y_LStringW& formel);
  bool SetAufpreisAuswerteBasisDaten(const IAuswerteBasis* other, Y_Error& error) override;

  // From the master data of an article, a construction or an extension. False: see the error, nothing has changed.
  bool SetAuswerteBasisDaten(const Y_ExchangeItem* item, Y_Error& error);
  // This one takes only the table and the formula.
  bool UpdateAuswerteBasisDaten(const IPosTabEntry* entry, const Y_ExchangeItem* item, Y_Error& error);
  bool UpdateZuordnungsDaten(const Y_ExchangeItem* item, Y_Error& error);  // all but the formula
  bool SetAuswerteBasisDatenByImported(const Y_ExchangeItem* item, Y_Error& error) override;

 protected:
  bool Aktualisiere(const IPosTabEntry* entry, Fuer fuer, Y_Error& error) override;
  void Fields(Y_Fields& f, int version) override;

 private:
  struct Tabelle : std::unique_ptr<Y_PreisTabelle> {  // copied with its owner
    Tabelle() = default;
    Tabelle(const Tabelle& other) : unique_ptr(other ? std::make_unique<Y_PreisTabelle>(*other) : nullptr) {}
    Tabelle& operator=(const Tabelle& other) {
      reset(other ? new Y_PreisTabelle(*other) : nullptr);
      return *this;
    }
  };
  bool ReadFormel(const Y_ExchangeItemClass& item, Y_LStringW& formel, Y_Error& error) const;  // false: none
  bool TakeTabelle(const Y_ExchangeItemClass& item, Y_Error& error);

  Tabelle m_tabelle;               // null: known by its name only
  Y_LStringW m_kurzBez, m_formel;  // the formula in its stored form
};
