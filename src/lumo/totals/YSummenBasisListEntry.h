#pragma once
#include "lumo/totals/YVerteilbareSummen.h"

// A net amount on its way into the books, with all that decides how it is discounted and taxed. The derived entries
// add under what it is booked.
class Y_SummenBasisListEntry : public IObject {
  Y_CLASS(Y_SummenBasisListEntry)
  Y_Currency NettoSumme;
  bool KdRabFaehig = false, SkontoFaehig = false;
  Y_ID IdRabattTraeger;  // the goods group, while discounts go by goods groups
  Y_ID IdMwst, IdMwst2;

  Y_Currency GetNettoSumme() const { return NettoSumme; }
  bool IsKdRabFaehig() const { return KdRabFaehig; }
  bool IsSkontoFaehig() const { return SkontoFaehig; }
  Y_ID GetRabattTraegerId() const { return IdRabattTraeger; }
  Y_ID GetMwstId() const { return IdMwst; }
  Y_ID GetMwst2Id() const { return IdMwst2; }
  void SetNettoSumme(Y_Currency wert) { NettoSumme = wert; }
  void SetKdRabFaehig(bool wert) { KdRabFaehig = wert; }
  void SetSkontoFaehig(bool wert) { SkontoFaehig = wert; }
  void SetRabattTraegerId(Y_ID wert) { IdRabattTraeger = wert; }
  void SetMwstId(Y_ID wert) { IdMwst = wert; }
  void SetMwst2Id(Y_ID wert) { IdMwst2 = wert; }
  void AddNettoSumme(Y_Currency betrag) { NettoSumme += betrag; }
  void Negate() { NettoSumme = -NettoSumme; }
  void AddSummen(const Y_SummenBasisListEntry& other) { NettoSumme += other.NettoSumme; }
  void SetTeil(Y_Currency teil, const Y_ZielwertController&) { NettoSumme = teil; }  // after an amount was spread
  bool HasMwstKeys(const Y_ID& key, const Y_ID& key2) const { return IdMwst == key && IdMwst2 == key2; }

  Y_ARCHIVE_OPS
  Y_EXCHANGE_OPS

 protected:
  bool IsGleichRabattiert(const Y_SummenBasisListEntry& other) const;  // equal flags, discount carrier and sign
  virtual void ArchiveFields(Y_Fields& f);                             // each calls its base first
  virtual void ItemFields(Y_Fields& f);
};

// What the lists of these entries share. An entry also says which other one is booked alike (IsGleichGebucht).
template <class Entry>
class Y_SummenBasisListe : public Y_VerteilbareSummen<Entry> {
 public:
  static bool DoesEntryMatch(const Entry* a, const Entry* b) { return a && b && a->Matches(*b); }
  // As Condense, whatever the flags and signs
  bool VerdichteSummen() { return this->CondenseBy(&Entry::IsGleichGebucht); }

  // Sums and keys
  template <class Auswahl = bool (*)(const Entry&)>
  Y_Currency GetNettoSumme(Auswahl auswahl = Y_SummenBasisListe::Alle) const {
    return this->Summe(&Entry::NettoSumme, auswahl);
  }
  Y_Currency GetMwstFaehigeNettoSumme(const Y_ID& key) const { return GetNettoSumme(Mit(&Entry::IdMwst, key)); }
  Y_Currency GetRabattFaehigeNettoSumme(const Y_ID& key) const {
    return GetNettoSumme([&](const Entry& entry) { return entry.KdRabFaehig && entry.IdMwst == key; });
  }
  bool ContainsMwstKey(const Y_ID& key, const Y_ID& key2, bool beide) const {
    return this->pFind([&](const Entry& entry) { return entry.HasMwstKeys(key, beide ? key2 : entry.IdMwst2); }, true);
  }
  bool GetContainedMwstKeys(Y_Kid_Set& keys, bool nurRabattFaehige) const {  // these two add to the set
    return AddKeyTo(&Entry::IdMwst, keys, nurRabattFaehige);
  }
  bool GetContainedMwst2Keys(Y_Kid_Set& keys, bool nurRabattFaehige) const {
    return AddKeyTo(&Entry::IdMwst2, keys, nurRabattFaehige);
  }

 protected:
  static auto Mit(auto key, const Y_ID& kid) {
    return [=](const Entry& entry) { return entry.*key == kid; };
  }
  int CountVerschiedene(Y_ID Entry::* key) const {
    Y_Kid_Set keys;
    this->Collect(key, keys);
    return keys.Anzahl();
  }

 private:
  bool AddKeyTo(auto key, Y_Kid_Set& keys, bool nurRabattFaehige) const {
    for (const Entry& entry : *this)
      if (entry.KdRabFaehig || !nurRabattFaehige) keys.Add(entry.*key);
    return true;
  }
};
