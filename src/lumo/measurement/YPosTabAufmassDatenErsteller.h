#pragma once
#include "lumo/measurement/YAufmassDatenErstellerBasis.h"
#include "lumo/postab/IPosTabEntryVisitor.h"
#include "platform/core/YItemParts.h"

// The constructions of a table that are to be built, each with its structure and its pieces, as the sequence
// "document_items" of the root.
class Y_PosTabAufmassDatenErsteller : public Y_AufmassDatenErstellerBasis, public IPosTabEntryVisitor {
  Y_CLASS(Y_PosTabAufmassDatenErsteller)
  Y_PosTabAufmassDatenErsteller(IWorkSpace* workSpace, Y_ExchangeItemClass* document, IWorkerThread* thread);

  bool DoWork(Y_PosTab* posTab, const Y_AufmassExportSettings& settings);  // goes on after a position that fails
  bool VisitKonstruktionsEntry(Y_KonstruktionsEntry* entry) override;

 private:
  Sequence* GetDocumentItems() const { return YItemSequence(m_root, L"document_items"); }
  bool AddItemStdData(const IPositionEntry& entry, Item& item);
  bool AddItemData(const IPositionEntry& entry, Item& item);
  bool AddTypAufbauData(const Y_KonstruktionsEntry& entry, Item& item);  // from its technique module
  void ReportProgress(const IPositionEntry& entry, int fertig, int anzahl) const;
};
