#pragma once
#include <vector>

#include "lumo/fwd.h"
#include "lumo/pricebases/YKosten.h"
#include "platform/core/YCurrency.h"
#include "platform/trade/YPercentage.h"

// The bit of a price object's level with which a component is added up; 0: at every level.
int YGetLevelBit(Y_PreisKomponente komponente);

// What the entries of one scope (the settled accessories, say) add to one piece of the entry above them.
class Y_PreisAnteil {
 public:
  // All pieces of an entry, so many times: its price, and the components of the level that it was asked for.
  void Add(const Y_PosTabEntryPreis& preis, int anzahl = 1);

  Y_Currency GetBetrag() const { return m_betrag; }
  Y_Currency Get(Y_PreisKomponente komponente) const;  // zero outside the level
  // The percentage that all entries have, else that of the sums. Null: none has one, or the level is without them.
  X_Double GetRabattProzent() const;
  X_Double GetMietProzent() const;

 private:
  Y_Currency m_betrag, m_montage;
  std::vector<Y_Currency> m_komponenten;  // by Y_PreisKomponente; empty while only the amounts are added
  Y_Percentage m_rabatt, m_miete;
};
