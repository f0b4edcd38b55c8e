#pragma once
#include "lumo/fwd.h"
#include "platform/core/YRecord.h"
#include "platform/trade/YMenge.h"

// The quantity of an entry of a bill of quantities. One that is split is the sum of its parts and changes only by them.
class Y_LvTabEntryMenge : public Y_Record {
  Y_RECORD(Y_LvTabEntryMenge)
  Y_LvTabEntryMenge() = default;
  Y_LvTabEntryMenge(const Y_LvTabEntryMenge& other) : Y_Record(other) { *this = other; }
  Y_LvTabEntryMenge& operator=(const Y_LvTabEntryMenge& other);  // the observer stays
  bool SetObserver(ILvTabEntry* entry);                          // is told of the two changes; false: null

  const Y_Menge& GetArtikelMenge() const { return m_menge; }
  const IEinheit* GetEinheit() const { return m_menge.GetEinheit(); }
  bool IsFreieMenge() const { return m_frei; }                     // the bidder gives it
  const X_Int32& GetAnzMengenSplit() const { return m_anzSplit; }  // null: not split
  Y_Menge GetMengenAnteil(int index) const;                        // zero where there is none
  std::unique_ptr<Y_Validator> CreateValidator() const;            // null without unit

  bool ChangeArtikelMengeTo(const Y_Menge& menge, bool& changed);
  bool ChangeArtikelMengeTo(double wert, bool& changed) { return ChangeArtikelMengeTo({wert, GetEinheit()}, changed); }
  bool ChangeMengenAnteilTo(const Y_Menge& menge, int index, bool& changed);
  bool SetEinheit(const IEinheit* einheit);  // converts the quantity; false: null
  bool SetToZeroValue();                     // and not split; true
  bool SetEntryData(const Y_ExchangeItemClass& daten, const Y_MultiState& optionen, Y_Error& error);

  // Loading throws Y_InfoException for an unknown unit.
  bool ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr) const override;
  bool FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr) override;

 private:
  bool IsValidSplitIdx(int index) const { return index >= 0 && index < m_anteile.Anzahl(); }
  void SetAnzMengenSplit(const X_Int32& anzahl);
  void SetMenge(const Y_Menge& menge);

  ILvTabEntry* m_entry = nullptr;
  bool m_frei = false;
  Y_Menge m_menge;
  X_Int32 m_anzSplit;
  Y_ObjArray<Y_Menge> m_anteile;
};
