#pragma once
#include "lumo/entries/YAnyEntryVisitor.h"
#include "platform/core/YExchangeItem.h"

// The walk of those who print a position table: each entry becomes an item, named by its class, in the list of its
// level, and the entries below a position get running numbers.
class Y_PosTabDruckVisitor : public Y_AnyEntryVisitor {
 protected:
  Y_PosTabDruckVisitor();

  // The entry's item is kept also when this answers false, unless its kind is one of nurVollstaendig.
  virtual bool EntryToExchangeItem(IPosTabEntry& entry, Kinds kind, Y_ExchangeItemClass& item) = 0;
  bool Print(IPosTabEntry& entry, Kinds kind, Kinds nurVollstaendig);

  void BeginPositionen(Y_ExchangeItemClass& ziel);
  bool KinderToExchangeItem(IPosTabEntry& entry, Y_ExchangeItemClass& item, Y_Error& error);
  Y_LStringW CountAndNumber(const IPosTabEntry& entry);  // one below a position
  static Y_LStringW GetHauptPosNummer(const IPosTabEntry& entry);

 private:
  struct Ebene {
    Y_ExchangeItemSequence* Liste = nullptr;  // the open one
    int Zaehler = 0;
    Y_LStringW Format;
    void Begin(Y_ExchangeItemClass& item, const Y_LStringW& name);
  };
  Ebene& GetEbene(const IPosTabEntry& entry);

  Ebene m_positionen, m_extensions, m_zubehoer, m_folgeZubehoer;
};
