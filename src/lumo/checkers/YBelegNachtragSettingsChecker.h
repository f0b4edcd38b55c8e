#pragma once
#include "lumo/documents/YAnyBelegVisitor.h"
#include "platform/core/YID.h"
#include "platform/trade/YVisitor.h"

// Leaves in the copy of an order only the positions of one supplement, or all but those of supplements.
class Y_BelegNachtragSettingsChecker : public Y_Visitor, public Y_AnyBelegVisitor {
  Y_CLASS(Y_BelegNachtragSettingsChecker)
  enum AT_Mode { NurLetzter = 1, NurEiner = 2, OhneLetzten = 4, OhneAlle = 8 };
  explicit Y_BelegNachtragSettingsChecker(int mode) : Y_Visitor(nullptr, mode) {}
  bool DoWork(IBeleg* kopie);
  bool DoWork(IBeleg* kopie, int nachtrag);  // counted from 1 among the supplement texts of the process

 private:
  bool VisitBeleg(IBeleg& beleg) override;
  bool IsRemoved(const std::optional<Y_ID>& nachtrag) const;  // none: the order itself
  static void SplitSummen(Y_SumTab& sumTab, bool ohneFestbetraege);
  static void KeepSummenPositionen(Y_PosTab& posTab, const Y_Kid_Set& removed);
  static void ReleaseZubehoer(const Y_PosTab& posTab, const Y_Kid_Set& removed);
  Y_ID m_nachtrag;
};
