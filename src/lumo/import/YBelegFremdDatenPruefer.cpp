// The checkers of documents from other programs: each checks the kinds that its reader takes (Reads).
#include "lumo/documents/YInTransferBeleg.h"
#include "lumo/import/YBelegGutmannDatenPruefer.h"
#include "lumo/import/YBelegOrgadataDatenEinleser.h"
#include "lumo/import/YBelegOrgadataDatenPruefer.h"
#include "lumo/import/YBelegWebShopDatenPruefer.h"
#include "lumo/import/YPosTabGutmannDatenPruefer.h"
#include "lumo/import/YPosTabOrgadataDatenPruefer.h"
#include "lumo/import/YPosTabWebShopDatenPruefer.h"

// A document of another kind is not a failure: the check returns true without looking at its
// positions.
bool Y_BelegGutmannDatenPruefer::Check(Y_InTransferBeleg& beleg) {
  return !beleg.IsEingehendeBestellung() || PruefePosTab(beleg, Y_PosTabGutmannDatenPruefer(m_thread));
}

bool Y_BelegWebShopDatenPruefer::Check(Y_InTransferBeleg& beleg) {
  // The reverse of the reader's Reads: an exchange document passes unchecked, anything else has
  // its positions checked.
  return beleg.IsEingehenderAustauschBeleg() || PruefePosTab(beleg, Y_PosTabWebShopDatenPruefer(m_thread));
}

// The mode takes the same way as in the reader, so the switch in system.ini applies to both.
// GetImportMode is static and can therefore be called before the base exists.
Y_BelegOrgadataDatenPruefer::Y_BelegOrgadataDatenPruefer(int mode, IWorkerThread* thread)
    : Y_BelegPrueferBasis(Y_BelegOrgadataDatenEinleser::GetImportMode(mode), thread) {}

bool Y_BelegOrgadataDatenPruefer::Check(Y_InTransferBeleg& beleg) {
  return !beleg.IsEingehenderAustauschBeleg() ||
         PruefePosTab(beleg, Y_PosTabOrgadataDatenPruefer(int(m_mode.GetStates()), m_thread));
}
