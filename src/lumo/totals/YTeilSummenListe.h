#pragma once
#include "lumo/totals/YSummenListe.h"

class Y_TeilSummenEntry {
  Y_SUMMEN_EINTRAG(Y_TeilSummenEntry, 1)
  Y_ID Id{};
  Y_Currency Summe{};
};

// Amounts by id, for the host and its other modules.
class Y_TeilSummenListe : public Y_SummenListe<Y_TeilSummenEntry> {
  Y_CLASSNAME(Y_TeilSummenListe)
  using Entry = Y_TeilSummenEntry;
  explicit Y_TeilSummenListe(bool nachVorzeichen = false) : m_nachVorzeichen(nachVorzeichen) {}

  bool AddCondensed(const Entry& entry);
  bool AddCondensed(const Y_TeilSummenListe& other);
  bool ContainsKey(const Y_ID& id) const { return pFind(&Entry::Id, id); }
  bool GetContainedKeys(Y_Kid_Set& ids) const { return Collect(&Entry::Id, ids); }
  Y_Currency GetSumme() const { return Summe(&Entry::Summe); }
  Y_Currency GetTeilSumme(const Y_ID& id) const;
  Y_ARCHIVE_OPS
  Y_EXCHANGE_OPS

 private:
  bool DoesEntryMatch(const Entry& a, const Entry& b) const;

  bool m_nachVorzeichen;  // charges and credits of one id stay apart
};
