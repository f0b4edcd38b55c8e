#pragma once
#include "lumo/checkers/YLumoSettings.h"
#include "lumo/evaluation/YErneuerungsVisitor.h"

// Switches the chosen kinds of entries of a document to calculated prices, and has them evaluated anew.
class Y_BelegAuswertungsWechsler : public Y_ErneuerungsVisitor {
  Y_CLASS(Y_BelegAuswertungsWechsler)
  Y_BelegAuswertungsWechsler(IWorkSpace* workSpace, IWorkerThread* thread)
      : Y_ErneuerungsVisitor(RenewMode(), thread), m_pWorkSpace(workSpace) {}

  // False: cancelled, or an entry failed; the others are switched all the same, and the subtotals follow them.
  bool WechsleAuswertung(Y_PosTab* posTab, const Y_AuswertungsWechselSettings& settings) {
    return ProcessPositionen(posTab, settings);
  }

  bool VisitKonstruktionsEntry(Y_KonstruktionsEntry* entry) override;
  bool VisitKonstruktionsVarEntry(Y_KonstruktionsVarEntry* entry) override;

 protected:
  bool ProcessPositionen(Y_PosTab* posTab, const Y_AuswertungsWechselSettings& settings);
  // Of the answer for a construction only its attachments are taken.
  bool ProcessAnbauten(Y_KonstruktionsEntry* entry, const Y_LStringW& service, const Y_ExchangeItemClass& params);
  bool SupportsMatUndZeitenAuswertung(const Y_AnbauEntry* anbau) const;

  IWorkSpace* GetWorkSpace() const override { return m_pWorkSpace; }
  bool IsGewaehlt(const IPosTabEntry& entry) const override;
  bool Prepare(IPosTabEntry& entry) override;
  bool GetsOnlyLangText(const IPosTabEntry& entry) const override;
  Y_AtArtikelPreisBasis GetPreisBasisFuer(const IPosTabEntry& entry) const override;

 private:
  IWorkSpace* m_pWorkSpace;  // not owned
  Y_AuswertungsWechselSettings m_Settings;
};
