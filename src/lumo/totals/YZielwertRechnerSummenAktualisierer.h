#pragma once
#include "lumo/entries/YAnyEntryVisitor.h"
#include "lumo/postab/YLumoAnsicht.h"
#include "platform/core/YCurrency.h"
#include "platform/core/YError.h"

// Price, profit and contribution margin of all entries that count, for the host's calculation of a target value.
class Y_ZielwertRechnerSummenAktualisierer : public Y_AnyEntryVisitor {
  Y_CLASS(Y_ZielwertRechnerSummenAktualisierer)
  Y_ZielwertRechnerSummenAktualisierer(Y_LumoAnsicht ansicht, Y_PosTab* posTab)
      : m_posTab(posTab), m_ansicht(ansicht) {}
  bool DoWork() { return VisitPositions(m_posTab, m_error); }  // a second run adds to the first
  const Y_Currency& GetGesamtPreis() const { return m_preis; }
  const Y_Currency& GetGesamtGewinn() const { return m_gewinn; }
  const Y_Currency& GetGesamtDeckungsbeitrag() const { return m_deckungsbeitrag; }
  Y_Error& GetError() { return m_error; }

 private:
  bool VisitEntry(IPosTabEntry& entry, Kinds kind) override;
  bool AddUp(IPosTabEntry& entry);

  Y_PosTab* const m_posTab;
  const Y_LumoAnsicht m_ansicht;
  Y_Error m_error;
  Y_Currency m_preis, m_gewinn, m_deckungsbeitrag;
};
