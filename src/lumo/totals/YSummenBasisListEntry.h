#pragma once
#include "lumo/settlement/YZielwertController.h"
#include "lumo/totals/YSummenListe.h"

// A net amount on its way into the books, with all that decides how it is discounted and taxed. The derived entries
// add under what it is booked.
class Y_SummenBasisListEntry : public IObject {
  Y_CLASS(Y_SummenBasisListEntry)
  Y_Currency NettoSumme;
  bool KdRabFaehig = false, SkontoFaehig = false;
  Y_ID IdRabattTraeger;  // the goods group, while discounts go by goods groups
  Y_ID IdMwst, IdMwst2;

  // GetNettoSumme, SetMwstId, IsKdRabFaehig and so on
  // clang-format off
#define Y_ZUGRIFF(Typ, Getter, Name, Feld) \
  Typ Getter##Name() const { return Feld; } \
  void Set##Name(Typ wert) { Feld = wert; }
  Y_ZUGRIFF(Y_Currency, Get, NettoSumme, NettoSumme)
  Y_ZUGRIFF(bool, Is, KdRabFaehig, KdRabFaehig)
  Y_ZUGRIFF(bool, Is, SkontoFaehig, SkontoFaehig)
  Y_ZUGRIFF(Y_ID, Get, RabattTraegerId, IdRabattTraeger)
  Y_ZUGRIFF(Y_ID, Get, MwstId, IdMwst)
  Y_ZUGRIFF(Y_ID, Get, Mwst2Id, IdMwst2)
#undef Y_ZUGRIFF
  // clang-format on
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
class Y_SummenBasisListe : public Y_SummenListe<Entry> {
 public:
  // Merging; all answer true
  static bool DoesEntryMatch(const Entry* a, const Entry* b) { return a && b && a->Matches(*b); }
  bool SubtractCondensed(Entry entry) {  // from the entry that it matches before its sign changes
    Entry* const gleicher = this->FindMatch(entry);
    entry.Negate();
    if (gleicher) gleicher->AddSummen(entry);
    else this->AddTail(entry);
    return true;
  }
  bool SubtractCondensed(const Y_SummenBasisListe& other) {
    for (const Entry& entry : Y_SummenBasisListe(other)) SubtractCondensed(entry);  // the other may be this one
    return true;
  }
  bool Condense() { return Verdichte(&Entry::Matches); }                 // reverses the order
  bool VerdichteSummen() { return Verdichte(&Entry::IsGleichGebucht); }  // the same, whatever the flags and signs
  bool ResetRabattTraegerId() {
    for (Entry& entry : *this) entry.IdRabattTraeger = {};
    return Condense();
  }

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
    return Ergaenze(&Entry::IdMwst, keys, nurRabattFaehige);
  }
  bool GetContainedMwst2Keys(Y_Kid_Set& keys, bool nurRabattFaehige) const {
    return Ergaenze(&Entry::IdMwst2, keys, nurRabattFaehige);
  }

  // Spreads an amount over entries, by a controller for the currency. False: all amounts stay.
  bool VerrechneInNettoSumme(Y_ZielwertController& controller, Y_Currency betrag) {
    return Verrechne(controller, betrag, Y_SummenBasisListe::Alle);
  }
  bool VerrechneInRabattFaehigeNettoSumme(Y_ZielwertController& controller, Y_Currency betrag) {
    return Verrechne(controller, betrag, &Entry::KdRabFaehig);
  }
  bool VerrechneInRabattTraegerFaehigeNettoSumme(Y_ZielwertController& controller, const Y_ID& traeger,
                                                 Y_Currency betrag) {
    return Verrechne(controller, betrag, Mit(&Entry::IdRabattTraeger, traeger));
  }
  bool VerrechneInRabattTraegerFaehigeNettoSumme(Y_ZielwertController& controller, const Y_Kid_Set& traeger,
                                                 Y_Currency betrag) {
    return Verrechne(controller, betrag, [&](const Entry& entry) { return traeger.Contains(entry.IdRabattTraeger); });
  }

 protected:
  static auto Mit(auto key, const Y_ID& kid) {
    return [=](const Entry& entry) { return entry.*key == kid; };
  }
  int ZaehleVerschiedene(Y_ID Entry::* key) const {
    Y_Kid_Set keys;
    this->Sammle(key, keys);
    return keys.Anzahl();
  }

 private:
  bool Verdichte(auto gleich) {
    for (const Entry& entry : std::exchange(*this, {})) {
      Entry* const erster = this->pFind([&](const Entry& eigener) { return (eigener.*gleich)(entry); }, true);
      if (erster) erster->AddSummen(entry);
      else this->AddTail(entry);
    }
    std::ranges::reverse(*this);
    return true;
  }
  bool Ergaenze(auto key, Y_Kid_Set& keys, bool nurRabattFaehige) const {
    for (const Entry& entry : *this)
      if (entry.KdRabFaehig || !nurRabattFaehige) keys.Add(entry.*key);
    return true;
  }
  bool Verrechne(Y_ZielwertController& controller, Y_Currency betrag, auto auswahl) {
    std::vector<Entry*> beteiligte;
    controller.RemoveAll();
    for (Entry& entry : *this) {
      if (!std::invoke(auswahl, entry)) continue;
      beteiligte.push_back(&entry);
      controller.AddTail(entry.NettoSumme);
    }
    if (!controller.VerrechneBetrag(betrag)) return false;
    for (std::size_t i = 0; i < beteiligte.size(); ++i) beteiligte[i]->SetTeil(controller[i], controller);
    return true;
  }
};
