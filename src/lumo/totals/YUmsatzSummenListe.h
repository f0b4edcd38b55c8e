/*
 * Keeps net amounts by turnover carrier and answers what one carrier, or a set of them, comes to.
 * An entry decides whether another matches it, while the list hands the carrier field to the
 * searches and sums of its base. The carrier is a bare id: which kind it is depends on the
 * analysis that filled the list.
 */
#pragma once
#include "lumo/totals/YSummenBasisListEntry.h"

// A net amount for a turnover carrier: a revenue account, a goods group, a cost centre or a commission group.
class Y_UmsatzSummenListEntry : public Y_SummenBasisListEntry {
  Y_CLASS(Y_UmsatzSummenListEntry)
  Y_ID IdUmsatzTraeger;

  bool IsGleichGebucht(const Y_UmsatzSummenListEntry& other) const {
    return IdUmsatzTraeger == other.IdUmsatzTraeger && HasMwstKeys(other.IdMwst, other.IdMwst2);
  }
  // Equal carrier and VAT keys are not enough here: entries that differ in IsGleichRabattiert stay
  // apart.
  bool Matches(const Y_UmsatzSummenListEntry& other) const {
    return IsGleichGebucht(other) && IsGleichRabattiert(other);
  }

 protected:
  void ArchiveFields(Y_Fields& f) override;
  void ItemFields(Y_Fields& f) override;
};

// The turnover of a document.
class Y_UmsatzSummenListe : public Y_SummenBasisListe<Y_UmsatzSummenListEntry> {
  Y_CLASSNAME(Y_UmsatzSummenListe)
  using Entry = Y_UmsatzSummenListEntry;

  Y_Currency GetRabattFaehigeMwstNettoSumme(const Y_ID& key) const { return GetRabattFaehigeNettoSumme(key); }
  Y_Currency GetUmsatzTraegerNettoSumme(const Y_ID& traeger) const {
    return GetNettoSumme(Mit(&Entry::IdUmsatzTraeger, traeger));
  }
  Y_Currency GetUmsatzTraegerNettoSumme(const Y_Kid_Set& traeger) const {
    return GetNettoSumme([&](const Entry& entry) { return traeger.Contains(entry.IdUmsatzTraeger); });
  }
  bool ContainsUmsatzTraegerKey(const Y_ID& traeger) const { return pFind(&Entry::IdUmsatzTraeger, traeger); }
  bool GetContainedUmsatzTraegerKeys(Y_Kid_Set& keys) const { return Collect(&Entry::IdUmsatzTraeger, keys); }
  int GetCountUmsatzTraeger() const { return CountVerschiedene(&Entry::IdUmsatzTraeger); }
};
