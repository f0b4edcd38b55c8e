/*
 * Names what one GP is to another: architect, representative, employee, service employee, building
 * owner, recipient of invoices or something else. The keys carry no prefix.
 */
#pragma once
#include "platform/appfw/IEnum.h"

#define Y_AT_GPTOGPRELATIONTYPE(V) \
  V(Sonstiges, IsSonstiges, L"SONSTIGES", 1) \
  V(Architekt, IsArchitekt, L"ARCHITEKT", 2) \
  V(Vertreter, IsVertreter, L"VERTRETER", 3) \
  V(Mitarbeiter, IsMitarbeiter, L"MITARBEITER", 4) \
  V(ServiceMitarbeiter, IsServiceMitarbeiter, L"SERVICEMITARBEITER", 5) \
  V(Bauherr, IsBauherr, L"BAUHERR", 6) \
  V(RechnungsEmpfaenger, IsRechnungsEmpfaenger, L"RECHNUNGSEMPFAENGER", 7)
Y_ENUM(Y_AtGpToGpRelationType, Y_AT_GPTOGPRELATIONTYPE)
