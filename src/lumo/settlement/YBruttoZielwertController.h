#pragma once
#include "lumo/fwd.h"
#include "lumo/totals/YSummenLogger.h"
#include "platform/core/YCurrency.h"
#include "platform/core/YError.h"

// Changes net sums so that their gross amount comes to a target: in proportion, and then the largest by what is left.
class Y_BruttoZielwertController {
 public:
  explicit Y_BruttoZielwertController(const Y_MwstSettings* mwst, const Y_Waehrung* waehrung = nullptr);  // not owned
  Y_BruttoZielwertController(const Y_MwstSettings* mwst, const Y_Waehrung* waehrung, const IRunder* runder)
      : m_mwst(mwst), m_waehrung(waehrung), m_runder(runder) {}
  const Y_Error& GetError() const { return m_error; }
  void SetProtokollModus(Y_SummenLogger::AT_Modus modus) { m_protokollModus = modus; }

  // From a gross amount of zero no proportion leads anywhere: the sums stay.
  bool PasseNettoSummenAn(const Y_Currency& zielBrutto, const Y_Currency& brutto, Y_NettoSummenListe& summen);
  // Leaves what a part of the gross amount has of them: nothing where it is zero.
  bool TakeAnteil(const Y_Currency& teilBrutto, const Y_Currency& brutto, Y_NettoSummenListe& summen);
  // The sign of the difference: gross amount less target
  int PruefeBruttoSumme(const Y_NettoSummenListe& summen, const Y_Currency& zielBrutto, Y_Currency& differenz) const;
  bool KorrigiereNettoSumme(Y_NettoSummenListe& summen, const Y_Currency& differenz);  // false: larger than each

 private:
  bool Distribute(const Y_Currency& zielBrutto, const Y_Currency& brutto, Y_NettoSummenListe& summen);

  Y_Error m_error;
  Y_SummenLogger m_logger;
  Y_SummenLogger::AT_Modus m_protokollModus = Y_SummenLogger::Ohne;
  const Y_MwstSettings* const m_mwst;
  const Y_Waehrung* const m_waehrung;
  const IRunder* const m_runder;
};
