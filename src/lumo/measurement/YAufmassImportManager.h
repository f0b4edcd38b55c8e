#pragma once
#include "lumo/measurement/YAufmassImportManagerBasis.h"

// Takes a measured file into a quote or an order: all of it, or nothing.
class Y_AufmassImportManager : public Y_AufmassImportManagerBasis {
  Y_CLASS(Y_AufmassImportManager)
  using Y_AufmassImportManagerBasis::Y_AufmassImportManagerBasis;
  bool DoWork(IBeleg* beleg, const Y_AufmassImportSettings& settings);

 protected:
  // The file must have been measured, in the company's currency and language. It may come from another document.
  bool CanProcessBeleg(const Y_BelegAufmassHeader& header, const Y_VkVorgang* vorgang, Y_Error& error) const;
};
