/*
 * Moves the values that a new entry needs out of the exchange data of a foreign line. The method
 * for the level of the line passes a table of class names to Dispatch, which picks the taker by
 * the name of the source; the taker lists its required and optional keys for Move. Values are
 * moved, not copied, so a second call with the same source would miss them. Missing keys collect
 * in m_error, whereas an unknown class is reported at once.
 */
#include "lumo/managers/YImportedPosTabEntryManager.h"

#include "lumo/postab/YPosTabEntryFactory.h"
#include "platform/core/YErrorHandler.h"
#include "platform/core/YExchangeItem.h"

using Self = Y_ImportedPosTabEntryManager;

bool Self::TakePositionImportData(Y_ExchangeItem* target, Y_ExchangeItem* source) {
  // Text and subtotal lines have no taker: they are known here and give true without moving a
  // value, while a class outside the table gives an error.
  return Dispatch(target, source,
                  {{L"Y_TextEntry", nullptr},
                   {L"Y_ZwSumEntry", nullptr},
                   {L"Y_TechnikArtikelEntry", &Self::TakeTechnikArtikelData},
                   {L"Y_ArtikelEntry", &Self::TakeArtikelData},
                   {L"Y_FreeArtikelEntry", &Self::TakeArtikelData},
                   {L"Y_KonstruktionsEntry", &Self::TakeKonstruktionsData}});
}

bool Self::TakeSubPositionImportData(Y_ExchangeItem* target, Y_ExchangeItem* source) {
  return Dispatch(target, source,
                  {{L"Y_ZubehoerEntry", &Self::TakeZubehoerData},
                   {L"Y_FreeZubehoerEntry", &Self::TakeZubehoerData},
                   {L"Y_TechnikZubehoerEntry", &Self::TakeTechnikZubehoerData}});
}

bool Self::TakePosExtensionImportData(Y_ExchangeItem* target, Y_ExchangeItem* source) {
  return Dispatch(target, source,
                  {{L"Y_ZuschlagFaktorEntry", &Self::TakeZuschlagFaktorData}, {L"Y_AnbauEntry", &Self::TakeAnbauData}});
}

bool Self::TakeFolgeZubehoerImportData(Y_ExchangeItem* target, Y_ExchangeItem* source) {
  return Dispatch(
      target, source,
      {{L"Y_StueckListEntry", &Self::TakeZubehoerData}, {L"Y_TechnikStueckListEntry", &Self::TakeTechnikZubehoerData}});
}

bool Self::TakeArtikelData(Y_ExchangeItemClass* target, Y_ExchangeItemClass* source) {
  return Move(target, source, {L"montageart"});
}

bool Self::TakeTechnikArtikelData(Y_ExchangeItemClass* target, Y_ExchangeItemClass* source) {
  return Move(target, source,
              {L"montageart", L"tecdaten", L"teckey_t", L"teckey_module", L"teckey_section", L"teckey_class",
               L"servicebased", L"technikauswertart"},
              {L"technikposstatus", L"technik_update"});
}

bool Self::TakeKonstruktionsData(Y_ExchangeItemClass* target, Y_ExchangeItemClass* source) {
  return Move(target, source,
              {L"tecdaten", L"gddaten", L"teckey_t", L"teckey_module", L"teckey_section", L"teckey_class",
               L"technikauswertart"},
              {L"technik_update", L"anforderungen", L"pos_banw_list", L"einsatzbereich"});
}

bool Self::TakeZubehoerData(Y_ExchangeItemClass* target, Y_ExchangeItemClass* source) {
  return Move(target, source, {L"montageart"}, {L"pos_banw_list"});
}

bool Self::TakeTechnikZubehoerData(Y_ExchangeItemClass* target, Y_ExchangeItemClass* source) {
  return Move(target, source,
              {L"montageart", L"tecdaten", L"teckey_t", L"teckey_module", L"teckey_section", L"teckey_class",
               L"technikauswertart"},
              {L"technik_update", L"pos_banw_list"});
}

bool Self::TakeAnbauData(Y_ExchangeItemClass* target, Y_ExchangeItemClass* source) {
  // Unlike for a construction, tecdaten and gddaten are optional here, so their absence is not
  // reported.
  return Move(
      target, source,
      {L"teckey_t", L"teckey_module", L"teckey_section", L"teckey_class", L"servicebased", L"technikauswertart"},
      {L"gddaten", L"tecdaten", L"technikposstatus", L"technik_update", L"anbau_massvorgaben", L"anbauid"});
}

bool Self::TakeZuschlagFaktorData(Y_ExchangeItemClass* target, Y_ExchangeItemClass* source) {
  return Move(target, source, {L"montageart"}, {L"anbauref", L"anbauid"});
}

bool Self::Dispatch(Y_ExchangeItem* target, Y_ExchangeItem* source, std::initializer_list<Kind> kinds) {
  Y_ExchangeItemClass *to = YItemClass(target), *from = YItemClass(source);
  // Data that are null or no class give false without a message.
  if (!to || !from) return false;
  for (const Kind& kind : kinds)
    if (from->Equals(kind.ClassName)) return !kind.Take || (this->*kind.Take)(to, from);
  Y_Error error;
  error.AddTailError(Y_PosTabEntryFactory::DescribeUnknown(from->GetName()));
  return YReportError(error);
}

bool Self::Move(Y_ExchangeItemClass* target, Y_ExchangeItemClass* source, Keys required, Keys optional) {
  if (!target || !source) return false;
  bool complete = true;
  // A missing required key does not end the loop, so one call names all that are missing. A
  // construction without teckey_class gives false and one message, but its other six required keys
  // and the optional ones are still moved.
  for (const Y_LStringW& key : required) {
    if (target->AddItem(source->ExtractItemAlive(key))) continue;
    m_error.AddTailErrKey(L"YAPPFW_ERR_MISSING_XVALUE", {key});
    complete = false;
  }
  // The result is ignored, since an absent optional key is no failure.
  for (const Y_LStringW& key : optional) target->AddItem(source->ExtractItemAlive(key));
  return complete;
}
