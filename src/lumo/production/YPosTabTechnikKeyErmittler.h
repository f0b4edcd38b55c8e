#pragma once
#include "lumo/entries/YAnyEntryVisitor.h"
#include "platform/appfw/YTechnikData.h"
#include "platform/appfw/YTechnikKey.h"
#include "platform/trade/YVisitor.h"

// Finds the technique modules that a table, some of its entries or one entry come from. Each run adds to the ones
// before.
class Y_PosTabTechnikKeyErmittler : public Y_Visitor, public Y_AnyEntryVisitor {
  Y_CLASS(Y_PosTabTechnikKeyErmittler)
  enum AT_Mode { MitAlternativen = 1, MitBedarf = 2 };
  Y_PosTabTechnikKeyErmittler() : Y_Visitor(nullptr, MitAlternativen | MitBedarf) {}
  Y_PosTabTechnikKeyErmittler(int mode, IWorkerThread* thread) : Y_Visitor(thread, mode) {}

  // Without ids all entries count. A chosen construction brings those of its attachments that come from its own module.
  bool DoWork(Y_PosTab* posTab, const Y_Kid_Array& auswahl);
  bool DoWork(IPosTabEntry* entry);

  const Y_String_Set& GetModulListe() const { return m_module; }
  const Y_TechnikModulKeyList& GetTechnikKeyListe() const { return m_keys; }  // in the order in which they were met
  // Those of the first key, when a technical article or an attachment gave it.
  const X_Blob& GetTechnikDaten() const { return m_technikDaten; }
  const Y_TechnikPosStatus& GetTechnikPosStatus() const { return m_status; }

  bool VisitPosTab(Y_PosTab* posTab) override;

 protected:
  bool VisitEntry(IPosTabEntry& entry, Kinds kind) override;
  void AddTechnikData(const Y_TechnikModulKey& key);
  void AddTechnikData(const Y_TechnikModulKey& key, const X_Blob& daten, const Y_TechnikPosStatus& status);
  bool NeedsToProcessEntry(const Y_ID& kid) const { return m_auswahl.IsEmpty() || m_auswahl.Contains(kid); }

 private:
  bool IsAusgelassen(const IPosTabEntry& entry) const;
  void Collect(const IPosTabEntry& entry, Kinds kind);

  Y_String_Set m_module;
  Y_TechnikModulKeyList m_keys;
  X_Blob m_technikDaten;
  Y_TechnikPosStatus m_status;
  Y_Kid_Set m_auswahl;
};
