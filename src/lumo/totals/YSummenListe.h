#pragma once
#include "lumo/fwd.h"
#include "platform/core/YRecord.h"

// Makes the stored forms of a list's entry (StoreToArchive, ToExchangeItem ...) from its Fields. Only the archive holds
// the version.
#define Y_SUMMEN_EINTRAG(Name, Current) \
  Y_CLASSNAME(Name) \
  Y_LStringW ClassName() const { return StaticClassName(); } \
  Y_LStringW LowerClassName() const { return StaticLowerClassName(); } \
  void Fields(Y_Fields& f, int version); \
  int ArchiveSize(Y_ArchiveInfo* info = nullptr) const { return YArchiveSize(*this, info); } \
  void StoreToArchive(Y_Archive& archive, Y_ArchiveInfo* = nullptr) const { \
    Y_Fields f = Y_Fields::ToArchive(archive); \
    const_cast<Name*>(this)->Fields(f, f.Version(StaticClassName(), Current)); \
  } \
  void LoadFromArchive(Y_Archive& archive, Y_ArchiveInfo* = nullptr) { \
    Y_Fields f = Y_Fields::FromArchive(archive); \
    if (const int version = f.Version(StaticClassName(), Current)) Fields(f, version); \
  } \
  bool ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr) const { \
    Y_Fields f = Y_Fields::ToItem(item, info); \
    const_cast<Name*>(this)->Fields(f, Current); \
    return !f.HasFailed(); \
  } \
  bool FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr) { \
    Y_Fields f = Y_Fields::FromItem(item, info); \
    Fields(f, Current); \
    return !f.HasFailed(); \
  }

// Charges and credits of the same keys stay apart; zero goes with both.
inline bool YGleichesVorzeichen(Y_Currency a, Y_Currency b) {
  return a.IsZero() || b.IsZero() || (a < Y_Currency()) == (b < Y_Currency());
}

// Amounts under keys, in the order of their first appearance. An entry says which other one it takes in (Matches) and
// how (AddSummen).
template <class Entry>
class Y_SummenListe : public Y_ObjArray<Entry> {
 public:
  using Y_ObjArray<Entry>::Y_ObjArray;
  bool AddCondensed(const Entry& entry) {
    if (Entry* gleicher = FindMatch(entry)) gleicher->AddSummen(entry);
    else this->AddTail(entry);
    return true;
  }
  bool AddCondensed(const Y_SummenListe& other) {
    for (const Entry& entry : Y_SummenListe(other)) AddCondensed(entry);  // the other may be this one
    return true;
  }

  // A sequence; the names of its items do not count. An item that cannot be read leaves an empty entry and gives false.
  bool FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr) {
    const Y_ExchangeItemSequence* sequence = YItemSequence(item);
    if (!sequence) return false;
    this->RemoveAll();
    bool gelesen = true;
    for (const auto& child : *sequence) gelesen &= this->emplace_back().FromExchangeItem(child.get(), info);
    return gelesen;
  }

 protected:
  static bool Alle(const Entry&) { return true; }
  Entry* FindMatch(const Entry& entry) {
    return this->pFind([&](const Entry& eigener) { return eigener.Matches(entry); }, true);
  }
  template <class Betrag, class Auswahl = bool (*)(const Entry&)>
  Y_Currency Summe(Betrag betrag, Auswahl auswahl = Alle) const {
    Y_Currency summe;
    for (const Entry& entry : *this)
      if (std::invoke(auswahl, entry)) summe += std::invoke(betrag, entry);
    return summe;
  }
  bool Collect(Y_ID Entry::* key, Y_Kid_Set& keys) const {  // in the place of what the set held
    keys.RemoveAll();
    for (const Entry& entry : *this) keys.Add(entry.*key);
    return true;
  }
};
