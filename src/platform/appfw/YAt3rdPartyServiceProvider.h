#pragma once
#include "platform/appfw/IEnum.h"

// The service that recommended the performance of a building's windows (Y_EinsatzEmpfehlung). None has a name yet.
#define Y_AT_3RDPARTYSERVICEPROVIDER(V) \
  V(Unknown, IsUnknown, L"SERVICEPROVIDER_UNKNOWN", 1)
Y_ENUM(Y_At3rdPartyServiceProvider, Y_AT_3RDPARTYSERVICEPROVIDER)
