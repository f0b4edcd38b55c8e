#pragma once
#include "lumo/totals/YSummenErstellerBasis.h"
#include "lumo/totalstable/ISumTabEntryVisitor.h"

// Adds up the lines of a totals table, from the first on.
class Y_SumTabSummenErstellerBasis : public Y_SummenErstellerBasis, public ISumTabEntryVisitor {
  Y_CLASS(Y_SumTabSummenErstellerBasis)
  using Y_SummenErstellerBasis::Y_SummenErstellerBasis;
  bool VisitSumTab(Y_SumTab* table) override;  // ends before the stop line; a line that fails is named in the error

 protected:
  bool NeedsToStop(const ISumTabEntry* zeile) const;
  bool VisitZeile(ISumTabEntry& zeile, ISumTabEntryVisitor& visitor);
  virtual void LogZeile(const ISumTabEntry&) {}                    // after its visit, while there is a protocol
  static bool IsAufgliederung(const ISumTabEntry& zeile);          // it only shows a part of another line
  static bool IstWirksam(const Y_WarenGruppenRabattEntry& zeile);  // it has positions and an amount

  // Where an amount of a line before VAT goes: under the line's VAT key, or spread over the sums that it refers to.
  void BucheKundenRabatt(Y_LumoAnsicht ansicht, Y_NettoSummenListe& summen, Y_Currency betrag,
                         const Y_KundenRabattEntry& zeile) const;
  void BucheWarenGruppenRabatt(Y_LumoAnsicht ansicht, Y_NettoSummenListe& summen, Y_Currency betrag,
                               const Y_WarenGruppenRabattEntry& zeile) const;
  void BucheZuAbschlag(Y_LumoAnsicht ansicht, Y_NettoSummenListe& summen, Y_Currency betrag,
                       const Y_ZuAbschlagVorMwstEntry& zeile, const Y_NettoSummenListe& positionen) const;

  X_Id m_stopZeile;  // null: none
};
