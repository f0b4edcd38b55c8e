#pragma once
#include "lumo/postab/IPosTabEntryVisitor.h"
#include "lumo/postab/YLumoAnsicht.h"
#include "platform/core/YError.h"

// Carries a changed price into the entries below a position or an accessory: it scales the article piece price of each
// that it visits. Hidden, suppressed, summed and imported entries keep theirs.
class Y_PositionsPreisVerrechner final : public IPosTabEntryVisitor {
  Y_CLASS(Y_PositionsPreisVerrechner)
  Y_PositionsPreisVerrechner(Y_LumoAnsicht ansicht, double faktor, bool ohneAusgewiesene)
      : m_ansicht(ansicht), m_faktor(faktor), m_ohneAusgewiesene(ohneAusgewiesene) {}
  const Y_Error& GetError() const { return m_error; }

  bool VisitZubehoerEntry(Y_ZubehoerEntry* entry) override;
  bool VisitTechnikZubehoerEntry(Y_TechnikZubehoerEntry* entry) override;
  bool VisitFreeZubehoerEntry(Y_FreeZubehoerEntry* entry) override;
  bool VisitStueckListEntry(Y_StueckListEntry* entry) override;
  bool VisitTechnikStueckListEntry(Y_TechnikStueckListEntry* entry) override;
  bool VisitZuschlagFaktorEntry(Y_ZuschlagFaktorEntry* entry) override;
  bool VisitAnbauEntry(Y_AnbauEntry* entry) override;

 private:
  bool BehaeltPreis(const IPosTabEntry& entry) const;
  bool Skaliere(IPosTabEntry* entry);
  bool SkaliereMitTeilen(IZubehoerEntry* entry);

  Y_Error m_error;
  const Y_LumoAnsicht m_ansicht;
  const double m_faktor;
  const bool m_ohneAusgewiesene;
};
