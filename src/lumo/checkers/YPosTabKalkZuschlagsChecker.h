#pragma once
#include "lumo/entries/YAnyEntryVisitor.h"
#include "platform/trade/YVisitor.h"

// Whether all prices carry as many surcharges as the calculation scheme has, so that a report can set them side by
// side.
class Y_PosTabKalkZuschlagsChecker : public Y_Visitor, public Y_AnyEntryVisitor {
  Y_CLASS(Y_PosTabKalkZuschlagsChecker)
  explicit Y_PosTabKalkZuschlagsChecker(bool mitAlternativen) : m_mitAlternativen(mitAlternativen) {}
  bool DoWork(const IBeleg* beleg);
  bool DoWork(IPositionEntry* position);
  bool VisitPosTab(Y_PosTab* posTab) override;

 private:
  void SetSchema(const Y_KalkSchema& schema);
  bool VisitEntry(IPosTabEntry& entry, Kinds kind) override;
  bool IsLeftOut(const IPosTabEntry& entry, Kinds kind) const;
  bool CheckPreis(IPosTabEntry& entry);

  const bool m_mitAlternativen;
  bool m_einzelPosition = false;
  std::size_t m_verkaufsZuschlaege = 0, m_selbstKostenZuschlaege = 0, m_herstellZuschlaege = 0;
};
