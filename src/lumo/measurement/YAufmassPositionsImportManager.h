#pragma once
#include "lumo/measurement/YAufmassImportManagerBasis.h"

// Takes a measured file into a position table that is being edited. A damaged file changes nothing; of a sound one,
// what succeeds stays even when another item does not fit the table or cannot be built.
class Y_AufmassPositionsImportManager : public Y_AufmassImportManagerBasis {
  Y_CLASS(Y_AufmassPositionsImportManager)
  using Y_AufmassImportManagerBasis::Y_AufmassImportManagerBasis;
  bool DoWork(Y_PosTab* posTab, const Y_AufmassImportSettings& settings);

 protected:
  // The file must have been measured, and be that of the document; unless "razoru.ini" switches the check off.
  bool CanProcessBeleg(const Y_BelegAufmassHeader& header, const IBeleg* beleg, Y_Error& error) const;
};
