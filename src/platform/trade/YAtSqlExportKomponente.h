/*
 * Lists the components of an SQL export: position, BModi, material, sketch, position text and
 * time, each with its own value.
 */
#pragma once
#include "platform/appfw/IEnum.h"

#define Y_AT_SQLEXPORTKOMPONENTE(V) \
  V(Position, IsPosition, L"SQLEXPORT_POSITION", 1) \
  V(BModi, IsBModi, L"SQLEXPORT_BMODI", 2) \
  V(Material, IsMaterial, L"SQLEXPORT_MATERIAL", 3) \
  V(Skizze, IsSkizze, L"SQLEXPORT_SKIZZE", 4) \
  V(PosText, IsPosText, L"SQLEXPORT_POSTEXT", 5) \
  V(Zeit, IsZeit, L"SQLEXPORT_ZEIT", 6)
Y_ENUM(Y_AtSqlExportKomponente, Y_AT_SQLEXPORTKOMPONENTE)
