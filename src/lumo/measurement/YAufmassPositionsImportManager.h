#pragma once
#include "lumo/measurement/YAufmassImportManagerBasis.h"

// Takes a measured file into a position table that is being edited. What succeeds stays, even when the rest fails.
class Y_AufmassPositionsImportManager : public Y_AufmassImportManagerBasis {
  Y_CLASS(Y_AufmassPositionsImportManager)
  using Y_AufmassImportManagerBasis::Y_AufmassImportManagerBasis;
  bool DoWork(Y_PosTab* posTab, const Y_AufmassImportSettings& settings);

 protected:
  // The file must have been measured, and be that of the document; unless "razoru.ini" switches the check off.
  bool CanProcessBeleg(const Y_BelegAufmassHeader& header, const IBeleg* beleg, Y_Error& error) const;
};
