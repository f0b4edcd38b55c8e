#pragma once
#include "lumo/totals/YVerteilbareSummen.h"

// A net amount with all that decides how it is discounted and taxed.
class Y_NettoSummenListEntry {
  Y_SUMMEN_EINTRAG(Y_NettoSummenListEntry, 5)
  Y_Currency NettoSumme{};
  bool KdRabFaehig = false, SkontoFaehig = false;
  Y_ID IdRabattTraeger{};  // the goods group, while discounts go by goods groups
  Y_ID IdMwst{}, IdMwst2{};

  const Y_ID& GetMwstKey(bool doppel) const { return doppel ? IdMwst2 : IdMwst; }
  bool HasGleicheKeys(const Y_NettoSummenListEntry& other) const;  // and flags
  bool Matches(const Y_NettoSummenListEntry& other) const;         // the same with an equal sign
  void AddSummen(const Y_NettoSummenListEntry& other) { NettoSumme += other.NettoSumme; }
  void Negate() { NettoSumme = -NettoSumme; }
  void SetTeil(Y_Currency teil, const Y_ZielwertController&) { NettoSumme = teil; }
  bool operator==(const Y_NettoSummenListEntry&) const = default;
};

// The net amounts of a document or of a part of it. "doppel" asks by the second VAT key in place of the first.
class Y_NettoSummenListe : public Y_VerteilbareSummen<Y_NettoSummenListEntry> {
  Y_CLASSNAME(Y_NettoSummenListe)
  using Entry = Y_NettoSummenListEntry;
  using Y_VerteilbareSummen::Y_VerteilbareSummen;
  static Y_NettoSummenListe CreateFromBetrag(const Y_ID& mwstKey, Y_Currency netto, Y_Currency skontoFaehig);

  // Sums
  Y_Currency GetNettoSumme() const;
  Y_Currency GetRabattFaehigeNettoSumme() const;
  Y_Currency GetRabattTraegerFaehigeNettoSumme(const Y_ID& traeger) const;
  Y_Currency GetRabattTraegerFaehigeNettoSumme(const Y_Kid_Set& traeger) const;
  Y_Currency GetMwstFaehigeNettoSumme(const Y_ID& key, bool doppel) const;
  Y_Currency GetMwstFaehigeNettoSumme(const Y_ID& key, const Y_ID& key2) const;
  Y_Currency GetSkontoFaehigeNettoSumme() const;
  Y_Currency GetSkontoFaehigeNettoSumme(const Y_ID& key, bool doppel) const;
  Y_Currency GetSkontoFaehigeNettoSumme(const Y_ID& key, const Y_ID& key2) const;

  // What it holds
  int GetCountRabattFaehigeEntrys() const;
  int GetCountSkontoFaehigeEntrys() const;
  bool IsKomplettKdRabFaehig() const { return GetCountRabattFaehigeEntrys() == Anzahl(); }
  bool IsKomplettSkontoFaehig() const { return GetCountSkontoFaehigeEntrys() == Anzahl(); }
  bool ContainsMwstKey(const Y_ID& key, bool doppel) const;
  bool ContainsRabattTraegerKey(const Y_ID& traeger) const;
  bool ContainsRabattTraegerKey(const Y_Kid_Set& traeger) const;
  bool GetContainedMwstKeys(Y_Kid_Set& keys) const { return Collect(&Entry::IdMwst, keys); }
  bool GetContainedMwst2Keys(Y_Kid_Set& keys) const { return Collect(&Entry::IdMwst2, keys); }
  bool GetMwstFaehigeNettoSummen(const Y_ID& key, bool doppel, Y_NettoSummenListe& summen) const;  // appends
  bool GetSkontoFaehigeNettoSummen(const Y_ID& key, bool doppel, Y_NettoSummenListe& summen) const;

  // By keys and flags, whatever the sign
  void AddJeKey(const Entry& entry);                                            // to the largest that has the same
  Y_NettoSummenListe GetDifferenzJeKey(const Y_NettoSummenListe& abzug) const;  // without what is equal

  // Adds an amount, split in proportion to other sums and under their keys. False: the sums stay.
  bool AddAnteile(Y_ZielwertController& controller, Y_NettoSummenListe verhaeltnis, Y_Currency betrag);
  // Brings entries to that percentage of their sum. False: all amounts stay.
  bool ReduceNettoSumme(Y_ZielwertController& controller, const Y_Prozent& auf);
  bool ReduceRabattFaehigeNettoSumme(Y_ZielwertController& controller, const Y_Prozent& auf);
};
