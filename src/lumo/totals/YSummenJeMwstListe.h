#pragma once
#include "lumo/totals/YSummenListe.h"
#include "platform/trade/YProzent.h"

// What falls on one VAT key: in all, open to cash discount, and for services.
class Y_SummeJeMwstEntry {
  Y_SUMMEN_EINTRAG(Y_SummeJeMwstEntry, 6)
  Y_ID MwstId{};
  bool Doppel = false;  // a second VAT key: the net amounts are counted under the first one already
  Y_Prozent MwstPrz{};
  Y_Currency NettoSumme{}, BruttoSumme{};
  Y_Currency SkontofaehigeNettoSumme{}, SkontofaehigeBruttoSumme{};
  Y_Currency DienstleistungsAnteilNettoSumme{}, DienstleistungsAnteilBruttoSumme{};

  Y_Currency GetMwstSumme() const { return BruttoSumme - NettoSumme; }
  bool Matches(const Y_SummeJeMwstEntry& other) const { return MwstId == other.MwstId && Doppel == other.Doppel; }
  void Reset() { *this = {.MwstId = MwstId, .Doppel = Doppel}; }
  void AddSummen(const Y_SummeJeMwstEntry& other);
  void SubtractSummen(const Y_SummeJeMwstEntry& other);
  void Negate();
  bool operator==(const Y_SummeJeMwstEntry&) const = default;
};

// One entry for each VAT key, and for each second one. An amount that is taxed twice counts once, with both taxes.
class Y_SummenJeMwstListe : public Y_SummenListe<Y_SummeJeMwstEntry> {
  Y_CLASSNAME(Y_SummenJeMwstListe)
  using Entry = Y_SummeJeMwstEntry;
  using Y_SummenListe::Y_SummenListe;

  Entry* Find(const Y_ID& key, bool doppel) { return FindMatch({.MwstId = key, .Doppel = doppel}); }  // null: none
  const Entry* Find(const Y_ID& key, bool doppel) const {
    return const_cast<Y_SummenJeMwstListe*>(this)->Find(key, doppel);
  }
  bool ContainsMwst(const Y_ID& key) const { return pFind(&Entry::MwstId, key); }
  bool SubtractCondensed(Entry entry);
  bool SubtractCondensed(const Y_SummenJeMwstListe& other);

  Y_Currency GetNettoSumme() const { return EinmalSumme(&Entry::NettoSumme); }
  Y_Currency GetMwstSumme() const { return Summe(&Entry::BruttoSumme) - Summe(&Entry::NettoSumme); }
  Y_Currency GetBruttoSumme() const { return GetNettoSumme() + GetMwstSumme(); }
  Y_Currency GetSkontofaehigeNettoSumme() const { return EinmalSumme(&Entry::SkontofaehigeNettoSumme); }
  Y_Currency GetSkontofaehigeMwstSumme() const {
    return Summe(&Entry::SkontofaehigeBruttoSumme) - Summe(&Entry::SkontofaehigeNettoSumme);
  }
  Y_Currency GetSkontofaehigeBruttoSumme() const { return GetSkontofaehigeNettoSumme() + GetSkontofaehigeMwstSumme(); }
  Y_Currency GetDienstleistungsAnteilNettoSumme() const { return EinmalSumme(&Entry::DienstleistungsAnteilNettoSumme); }
  Y_Currency GetDienstleistungsAnteilMwstSumme() const {
    return Summe(&Entry::DienstleistungsAnteilBruttoSumme) - Summe(&Entry::DienstleistungsAnteilNettoSumme);
  }
  Y_Currency GetDienstleistungsAnteilBruttoSumme() const {
    return GetDienstleistungsAnteilNettoSumme() + GetDienstleistungsAnteilMwstSumme();
  }

  int GetAnzahlMwstKeys(bool doppel) const;
  Y_Prozent GetMaxMwstPrz(bool doppel) const;  // at least 0 %
  Y_Prozent GetMinMwstPrz(bool doppel) const;  // at most 100 %

 private:
  Y_Currency EinmalSumme(Y_Currency Entry::* betrag) const { return Summe(betrag, std::not_fn(&Entry::Doppel)); }
};
