#pragma once
#include "lumo/documents/YAnyBelegVisitor.h"
#include "platform/trade/YVisitor.h"

// Takes the security retention out of the copy of a down-payment invoice.
class Y_BelegWithoutSichEinbSettingsChecker : public Y_Visitor, public Y_AnyBelegVisitor {
  Y_CLASS(Y_BelegWithoutSichEinbSettingsChecker)
  bool DoWork(IBeleg* kopie) { return kopie && VisitBeleg(*kopie); }

 private:
  bool VisitBeleg(IBeleg& beleg) override;
};
