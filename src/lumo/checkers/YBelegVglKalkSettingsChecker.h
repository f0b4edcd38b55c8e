#pragma once
#include "lumo/documents/YAnyBelegVisitor.h"
#include "platform/trade/YVisitor.h"

// Prepares the copy of a document for a comparison calculation.
class Y_BelegVglKalkSettingsChecker : public Y_Visitor, public Y_AnyBelegVisitor {
  Y_CLASS(Y_BelegVglKalkSettingsChecker)
  bool DoWork(IBeleg* kopie) { return kopie && VisitBeleg(*kopie); }

 private:
  bool VisitBeleg(IBeleg& beleg) override;
};
