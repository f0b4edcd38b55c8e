#pragma once
#include "lumo/fwd.h"
#include "lumo/totals/YJeAnsicht.h"
#include "lumo/totals/YNettoSummenListe.h"
#include "lumo/totals/YSummenLogger.h"
#include "platform/trade/YAtKdRabBerechnungsArt.h"
#include "platform/trade/YVisitor.h"

// What all that add up a document share: the document, the views to compute, and the ways of an amount into net sums.
// The bits of the mode mean something else in each of them.
class Y_SummenErstellerBasis : public Y_Visitor {
  Y_CLASS(Y_SummenErstellerBasis)
  explicit Y_SummenErstellerBasis(int mode = 0) : Y_Visitor(nullptr, mode) {}
  void SetProtokollModus(Y_SummenLogger::AT_Modus modus) { m_protokollModus = modus; }  // to trace a difference

 protected:
  void SetBeleg(IBeleg* beleg);     // with its settings; not null
  void SetSumTab(Y_SumTab& table);  // the same with its document, and its last goods-group discount

  void BeginProtokoll() { m_logger.Create(m_protokollModus, m_beleg); }
  void CloseProtokoll(const Y_LStringW& name);  // the number of the document is put behind it

  // While both currencies are equal only the company's view is computed, and it answers for both.
  std::span<const Y_LumoAnsicht> GetAnsichten() const {
    return std::span(y_beideAnsichten).first(m_zweiWaehrungen ? 2 : 1);
  }
  Y_LumoAnsicht Berechnete(Y_LumoAnsicht ansicht) const {
    return m_zweiWaehrungen ? ansicht : Y_LumoAnsicht::Mandant();
  }

  const Y_MwstSettings* GetMwstSettings() const;  // these three are null without document
  const Y_Waehrung* GetWaehrung(Y_LumoAnsicht ansicht) const;
  const IRunder* GetRunder(Y_LumoAnsicht ansicht) const;
  Y_Currency Runde(Y_LumoAnsicht ansicht, double betrag) const;
  static Y_Prozent BerechneMwstPrz(const Y_MwstSettings* settings, const Y_ID& key);  // 0 % for a key without rate

  static void AddTeilSumme(Y_NettoSummenListe& summen, Y_Currency betrag, const Y_ID& mwstKey, const Y_ID& mwstKey2,
                           bool kdRabFaehig, bool skontoFaehig);
  // Spreads the amount of a line, rounded in the currency of the view.
  Y_ZielwertController CreateController(Y_LumoAnsicht ansicht, const ISumTabEntry& zeile) const;

  IBeleg* m_beleg = nullptr;
  X_Id m_letzterWgRabatt;       // behind this line the net sums need no discount carriers any more
  bool m_mitErstattung = true;  // else no line needs to look for one among all others
  bool m_doppelBerechnung = false;
  bool m_zweiWaehrungen = true;
  Y_AtKdRabBerechnungsArt m_kdRabArt = Y_AtKdRabBerechnungsArt::QuendKundenRabatt();
  Y_SummenLogger m_logger;  // of the company's view

 private:
  Y_SummenLogger::AT_Modus m_protokollModus = Y_SummenLogger::Ohne;
};
