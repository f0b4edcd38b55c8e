#pragma once
#include "lumo/totals/YUmsatzSummenListe.h"

// The amounts that a commission can be based on. The turnover carrier is the commission group.
class Y_VertreterSummenListEntry : public Y_UmsatzSummenListEntry {
  Y_CLASS(Y_VertreterSummenListEntry)
  Y_ID IdEntry;  // of the position table; that of all entries for a totals line
  Y_Currency NettoSummeUnrabattiert, NettoSummeSkontoBereinigt, DeckungsBeitrag, Gewinn;

  bool AddSummeFrom(const Y_VertreterSummenListEntry& other);  // all five amounts; true
  // The other amounts follow, the undiscounted one only from zero. False: no currency.
  bool ChangeNettoSummeTo(const Y_Currency& netto, const Y_Waehrung* waehrung);
  bool ChangeNettoSummeTo(const Y_Currency& netto, const Y_Waehrung* waehrung, const IRunder* runder);

  void AddSummen(const Y_VertreterSummenListEntry& other) { AddSummeFrom(other); }
  void Negate();  // all five
  // Not rounded without a currency
  void SetTeil(Y_Currency teil, const Y_ZielwertController& controller) {
    if (!ChangeNettoSummeTo(teil, controller.GetWaehrung())) ChangeNettoSummeTo(teil, nullptr, nullptr);
  }

 protected:
  void ArchiveFields(Y_Fields& f) override;
  void ItemFields(Y_Fields& f) override;
};

class Y_VertreterSummenListe : public Y_SummenBasisListe<Y_VertreterSummenListEntry> {
  Y_CLASSNAME(Y_VertreterSummenListe)
  using Entry = Y_VertreterSummenListEntry;

  Entry* FindByEntryId(const Y_ID& kid) { return pFind(&Entry::IdEntry, kid); }  // the first; null: none
  const Entry* FindByEntryId(const Y_ID& kid) const { return pFind(&Entry::IdEntry, kid); }
  Y_Currency GetGesamtNettoSumme() const { return GetNettoSumme(); }
};
