#pragma once
#include "lumo/fwd.h"
#include "platform/calc/YPreisTabelle.h"

// The prices of an entry in a price table: the sum over all its widths and heights, as an entry with measured lists has
// several. False: see the error; the prices are then the sum of those before the one that failed.
class Y_PreisTabellenZugriff {
 public:
  explicit Y_PreisTabellenZugriff(const IPosTabEntry& entry) : m_entry(entry) {}
  bool ErmittlePreisTabellenPreis(const Y_PreisTabelle& tabelle, const Y_LStringW& formel, Y_TabellenPreisValue& preis,
                                  Y_Error& error) const;
  // By the module that keeps the price tables. A cell may have only some of the prices; zumVerkauf: it needs that one.
  bool ErmittlePreisTabellenPreisPerService(const Y_LStringW& kurzBez, const Y_LStringW& formel, bool zumVerkauf,
                                            Y_TabellenPreisValue& preis, Y_Error& error) const;

 private:
  template <class LookUp>
  bool SumUp(Y_TabellenPreisValue& summe, Y_Error& error, LookUp lookUp) const;

  const IPosTabEntry& m_entry;
};
