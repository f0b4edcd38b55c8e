/*
 * Builds the enumeration of reset messages from one table. A value tells which kind of reference
 * was reset, but neither the id that was lost nor the record that held it, so whoever reports it
 * has to add those.
 */
#pragma once
#include "platform/appfw/IEnum.h"

// Which reference to master data that no longer exist was reset.
#define Y_AT_STAMMDATENREFCHECKMSG(V) \
  V(ResetErloesKonto,      IsResetErloesKonto,      L"REFCHECKMSG_RESET_ERLOESKONTO", 1) \
  V(ResetFibuKostenStelle, IsResetFibuKostenStelle, L"REFCHECKMSG_RESET_FIBUKOSTENSTELLE", 2) \
  V(ResetProvisionsGruppe, IsResetProvisionsGruppe, L"REFCHECKMSG_RESET_PROVISIONSGRUPPE", 3) \
  V(ResetWarenGruppe,      IsResetWarenGruppe,      L"REFCHECKMSG_RESET_WARENGRUPPE", 4) \
  V(ResetPosTextSchema,    IsResetPosTextSchema,    L"REFCHECKMSG_RESET_POSTEXTSCHEMA", 5) \
  V(ResetBelegTextSchema,  IsResetBelegTextSchema,  L"REFCHECKMSG_RESET_BELEGTEXTSCHEMA", 6)
class Y_AtStammdatenRefCheckMsg final : public IEnum {
  Y_ENUM_BODY(Y_AtStammdatenRefCheckMsg, Y_AT_STAMMDATENREFCHECKMSG, false)
};
