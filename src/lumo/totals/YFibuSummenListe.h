/*
 * Holds net amounts by revenue account and cost centre and answers sums, lookups and counts over
 * them. Each query of the list passes a pointer to one of the two id members to a helper, so
 * accounts and cost centres are treated alike.
 */
#pragma once
#include "lumo/totals/YSummenBasisListEntry.h"

// A net amount for a revenue account and a cost centre.
class Y_FibuSummenListEntry : public Y_SummenBasisListEntry {
  Y_CLASS(Y_FibuSummenListEntry)
  Y_ID IdErloesKonto, IdKostenStelle;

  // Both VAT keys count as well: the same account and cost centre under another VAT key is another
  // booking.
  bool IsGleichGebucht(const Y_FibuSummenListEntry& other) const {
    return IdErloesKonto == other.IdErloesKonto && IdKostenStelle == other.IdKostenStelle &&
           HasMwstKeys(other.IdMwst, other.IdMwst2);
  }
  // Stricter than IsGleichGebucht: two entries that are booked alike but discounted differently do
  // not match.
  bool Matches(const Y_FibuSummenListEntry& other) const { return IsGleichGebucht(other) && IsGleichRabattiert(other); }

 protected:
  void ArchiveFields(Y_Fields& f) override;
  void ItemFields(Y_Fields& f) override;
};

// What financial accounting books for a document.
class Y_FibuSummenListe : public Y_SummenBasisListe<Y_FibuSummenListEntry> {
  Y_CLASSNAME(Y_FibuSummenListe)
  using Entry = Y_FibuSummenListEntry;

  Y_Currency GetErloesKontoNettoSumme(const Y_ID& kid) const { return GetNettoSumme(Mit(&Entry::IdErloesKonto, kid)); }
  Y_Currency GetKostenStelleNettoSumme(const Y_ID& kid) const {
    return GetNettoSumme(Mit(&Entry::IdKostenStelle, kid));
  }
  bool ContainsErloesKontoKey(const Y_ID& kid) const { return pFind(&Entry::IdErloesKonto, kid); }
  bool ContainsKostenStelleKey(const Y_ID& kid) const { return pFind(&Entry::IdKostenStelle, kid); }
  bool GetContainedErloesKontoKeys(Y_Kid_Set& keys) const { return Collect(&Entry::IdErloesKonto, keys); }
  bool GetContainedKostenStelleKeys(Y_Kid_Set& keys) const { return Collect(&Entry::IdKostenStelle, keys); }
  int GetCountErloesKonten() const { return CountVerschiedene(&Entry::IdErloesKonto); }
  int GetCountKostenStellen() const { return CountVerschiedene(&Entry::IdKostenStelle); }
};
