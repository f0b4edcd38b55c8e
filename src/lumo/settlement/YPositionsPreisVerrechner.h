#pragma once
#include "lumo/entries/YAnyEntryVisitor.h"
#include "lumo/postab/YLumoAnsicht.h"
#include "platform/core/YError.h"

// Carries a changed price into the entries below a position or an accessory: it scales the article piece price of each
// that it visits. Hidden, suppressed, summed and imported entries keep theirs, and so does a surcharge factor that is
// an alternative or on demand.
class Y_PositionsPreisVerrechner final : public Y_AnyEntryVisitor {
  Y_CLASS(Y_PositionsPreisVerrechner)
  Y_PositionsPreisVerrechner(Y_LumoAnsicht ansicht, double faktor, bool ohneAusgewiesene)
      : m_ansicht(ansicht), m_faktor(faktor), m_ohneAusgewiesene(ohneAusgewiesene) {}
  const Y_Error& GetError() const { return m_error; }

 private:
  bool VisitEntry(IPosTabEntry& entry, Kinds kind) override;
  bool KeepsPreis(const IPosTabEntry& entry, Kinds kind) const;
  bool Scale(IPosTabEntry& entry);

  Y_Error m_error;
  const Y_LumoAnsicht m_ansicht;
  const double m_faktor;
  const bool m_ohneAusgewiesene;
};
