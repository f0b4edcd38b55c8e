#pragma once
#include "lumo/documents/YVerrechnungsSettings.h"
#include "lumo/fwd.h"
#include "lumo/postab/YLumoAnsicht.h"
#include "platform/trade/YVisitor.h"

// Works an amount or the customer discount of a document into the prices of its positions. False: see GetError. What
// rounding leaves over is shown as a hint.
class Y_BelegPreisVerrechner final : public Y_Visitor {
  Y_CLASS(Y_BelegPreisVerrechner)
  Y_BelegPreisVerrechner(Y_LumoAnsicht ansicht, const Y_VerrechnungsSettings& settings, IWorkerThread* thread = nullptr)
      : Y_Visitor(thread), m_ansicht(ansicht), m_settings(settings) {}

  bool VerrechneBetrag(IBeleg* beleg, const Y_Currency& betrag);                 // into the standard positions
  bool VerrechneKundenRabatt(IBeleg* beleg, const Y_SumTabEntryListe& rabatte);  // into all that get it, or into none
  // Their percentages alone, into a position that is yet to come into its table
  bool VerrechneKundenRabatt(IPositionEntry& neue, const Y_SumTabEntryListe& rabatte);
  static Y_Currency GetKundenRabattBetrag(Y_LumoAnsicht ansicht, const Y_SumTabEntryListe& rabatte);
  static Y_Prozent GetKundenRabattAnteil(Y_LumoAnsicht ansicht, const Y_SumTabEntryListe& rabatte);  // one on the other
  // Of the entry alone; it keeps the owner of its source, whose pieces count for it. Null: no such level, reported.
  static std::unique_ptr<IPosTabEntry> CreateArbeitsKopie(const IPosTabEntry& entry);

 private:
  bool SharesRabatt(const IPosTabEntry& entry) const;
  bool SettleIn(IBeleg& beleg, const Y_PosTabEntryListe& entries, Y_Currency betrag, const Y_Prozent* anteil);
  Y_LStringW ToText(IBeleg& beleg, Y_Currency betrag) const;

  const Y_LumoAnsicht m_ansicht;
  const Y_VerrechnungsSettings m_settings;
};
