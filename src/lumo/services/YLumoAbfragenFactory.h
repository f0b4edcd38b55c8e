#pragma once
#include "lumo/services/YLumoAbfrage.h"

// The queries that come with the library.
class Y_LumoAbfragenFactory : public IObject {
  Y_CLASS(Y_LumoAbfragenFactory)
  static std::unique_ptr<Y_LumoAbfrage> CreateVorgangAbrechnungAbfrage();
  static std::unique_ptr<Y_LumoAbfrage> CreateBelegUebersichtAbfrage();
};
