#pragma once
#include "lumo/entries/YAnyEntryVisitor.h"
#include "platform/core/YObjSet.h"
#include "platform/trade/YVisitor.h"

class Y_PosUpdateSettings {
 public:
  Y_PosUpdateSettings() = default;
  explicit Y_PosUpdateSettings(const Y_String_Set& komponenten) : m_Komponenten(komponenten) {}
  Y_FIELD(Y_String_Set, Komponenten)  // values of Y_AtPositionsKomponente
};

// Brings chosen components of an article or a construction up to date from another position. One that fails does not
// stop the others; GetHint says what was left as it was. Neither an order to a supplier nor that of a partner gives
// what is sold a price.
class Y_PositionsAktualisierer final : public Y_Visitor, public Y_AnyEntryVisitor {
  Y_CLASS(Y_PositionsAktualisierer)
  explicit Y_PositionsAktualisierer(IWorkerThread* thread = nullptr) : Y_Visitor(thread) {}
  bool DoWork(IPositionEntry* source, IPositionEntry* target, const Y_PosUpdateSettings& settings);

 private:
  bool VisitEntry(IPosTabEntry& entry, Kinds kind) override;
  bool AktualisiereVermassung();
  bool AktualisiereTechnik();
  bool AktualisiereZubehoere();
  bool AktualisiereAnbauten();
  bool AktualisiereBAnweisungen();
  bool AktualisiereNotizen();
  bool AktualisierePositionsPreis();
  void AddHints(Y_Error& hints);

  IPositionEntry* m_source = nullptr;
  IPositionEntry* m_target = nullptr;
  Y_String_Set m_komponenten;
};
