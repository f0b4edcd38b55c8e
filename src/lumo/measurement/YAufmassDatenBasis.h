#pragma once
#include "lumo/fwd.h"
#include "platform/core/YExchangeItem.h"
#include "platform/trade/YVisitor.h"

// Base of what writes or reads measurement data, with the blocks that stand in several places of the file.
class Y_AufmassDatenBasis : public Y_Visitor {
  Y_CLASSNAME(Y_AufmassDatenBasis)
  explicit Y_AufmassDatenBasis(IWorkerThread* thread) : Y_Visitor(thread) {}

  // False without a target.
  static bool AddAnschrift(Y_ExchangeItemClass* item, const Y_Anschrift& anschrift);
  static bool AddItConnection(Y_ExchangeItemClass* item, const Y_ItKontakt* kontakt);  // whatever it is used for
  static bool AddDueDate(Y_ExchangeItemSequence* termine, const Y_Termin& termin, const Y_LStringW& art);
  static bool AddPieceNote(const Y_SingleLanguageRTFText& notiz, Y_ExchangeItem* parent, Y_Error& error);

 protected:
  using Item = Y_ExchangeItemClass;
  using Sequence = Y_ExchangeItemSequence;
};
