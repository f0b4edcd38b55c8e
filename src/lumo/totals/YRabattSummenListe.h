#pragma once
#include "lumo/totals/YSummenListe.h"
#include "platform/trade/YProzent.h"

// The positions of one goods group that have the same discount, after it and before it.
class Y_RabattSummenListEntry {
  Y_SUMMEN_EINTRAG(Y_RabattSummenListEntry, 3)
  Y_ID IdRabattTraeger{};
  Y_Prozent RabattProzent{};
  Y_Currency NettoSumme{}, NettoSummeUnrabattiert{};

  bool Matches(const Y_RabattSummenListEntry& other) const;  // equal carrier, percentage and sign
  void AddSummen(const Y_RabattSummenListEntry& other);
  bool operator==(const Y_RabattSummenListEntry&) const = default;
};

class Y_RabattSummenListe : public Y_SummenListe<Y_RabattSummenListEntry> {
  Y_CLASSNAME(Y_RabattSummenListe)
  using Entry = Y_RabattSummenListEntry;
  using Y_SummenListe::Y_SummenListe;

  bool ContainsRabattTraegerKey(const Y_ID& traeger) const { return pFind(&Entry::IdRabattTraeger, traeger); }
  bool GetContainedRabattTraegerKeys(Y_Kid_Set& keys) const { return Collect(&Entry::IdRabattTraeger, keys); }
  int GetCountRabattTraegerKeys() const;
  Y_Currency GetGesamtNettoSumme() const { return Summe(&Entry::NettoSumme); }
  Y_Currency GetGesamtNettoSummeUnrabattiert() const { return Summe(&Entry::NettoSummeUnrabattiert); }
  Y_Currency GetNettoSumme(const Y_ID& traeger) const;
  Y_Currency GetNettoSummeUnrabattiert(const Y_ID& traeger) const;
  bool HasEqualRabattProzent(const Y_ID& traeger, Y_Prozent& prozent) const;  // false: they differ, prozent stays
};
