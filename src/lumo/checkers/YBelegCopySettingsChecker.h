#pragma once
#include "lumo/documents/YAnyBelegVisitor.h"
#include "platform/trade/YVisitor.h"

// Makes a new document of the copy of a quote, an order or an invoice: its entries get new ids and begin anew.
class Y_BelegCopySettingsChecker : public Y_Visitor, public Y_AnyBelegVisitor {
  Y_CLASS(Y_BelegCopySettingsChecker)
  // A partial order keeps its origin. A duplicate is made like a copy.
  enum AT_Mode { Kopie = 0, TeilAuftrag = 1, Duplikat = 2 };
  explicit Y_BelegCopySettingsChecker(int mode = Kopie) : Y_Visitor(nullptr, mode) {}
  bool SharesTechnikDaten() const { return m_sharesTechnikDaten; }  // with its source: it must not be kept

 private:
  bool VisitBeleg(IBeleg& beleg) override;
  bool Prepare(IBeleg& beleg);

  bool m_sharesTechnikDaten = false;
};
