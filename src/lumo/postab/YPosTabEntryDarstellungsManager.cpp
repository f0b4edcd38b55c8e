/*
 * Applies the display rules to a visited entry and then to what lies below it. VisitEntry picks a
 * rule by the bits of the kind, and each setter runs only if the rule's change flag for it is set.
 * A rule with no flags set therefore leaves its entry alone.
 */
#include "lumo/postab/YPosTabEntryDarstellungsManager.h"

#include "lumo/status/YPosTabEntryArt.h"
#include "lumo/subentries/IFolgeZubehoerEntry.h"
#include "lumo/subentries/IPosExtensionEntry.h"
#include "lumo/subentries/IZubehoerEntry.h"

namespace {

template <class Zubehoer>
void ChangeDarstellung(IPosTabEntry& entry, const Y_DarstellungsParam::Entry& vorschrift) {
  // The cast is unchecked, so the kind tested by the caller must match the interface named here.
  auto& zubehoer = static_cast<Zubehoer&>(entry);
  if (vorschrift.changeIntern) zubehoer.SetInternesZubhoer(vorschrift.intern);
  if (vorschrift.changePreisDarstellung) zubehoer.SetPreisDarstellung(vorschrift.preisDarstellung);
}

}  // namespace

bool Y_PosTabEntryDarstellungsManager::VisitEntry(IPosTabEntry& entry, Kinds kind) {
  if (kind & (AnyZubehoer | SumFolgeZubehoerEntry))  // a sum of parts stands among the accessories
    ChangeDarstellung<IZubehoerEntry>(entry, m_param.GetZubDarstVorschrift());
  else if (kind & AnyStueckListe) ChangeDarstellung<IFolgeZubehoerEntry>(entry, m_param.GetFolgeZubDarstVorschrift());
  else if (kind & (AnbauEntry | ZuschlagFaktorEntry))
    ChangeDarstellungForPosExtension(static_cast<IPosExtensionEntry&>(entry));
  // Kinds outside Parents end with true; for the others the result of the children counts.
  return !(kind & Parents) || VisitChildren(entry, m_error);
}

void Y_PosTabEntryDarstellungsManager::ChangeDarstellungForPosExtension(IPosExtensionEntry& extension) const {
  const Y_DarstellungsParam::Entry& vorschrift = m_param.GetPosExtDarstVorschrift();
  // An add-on skips this block and can change just its price display.
  if (!extension.IsAnbauEntry()) {
    if (vorschrift.changeIntern) extension.SetIntern(vorschrift.intern);
    // Standard is reached by a reset: posArt 901 calls ResetPosArt, while another key becomes the
    // group of a new optional status.
    if (vorschrift.changePosArt && vorschrift.posArt == Y_PosTabEntryArtStandard().GetPosArtBeschreibungKey())
      extension.ResetPosArt();
    else if (vorschrift.changePosArt)
      extension.SetPosArt(std::make_unique<Y_PosTabEntryArtOptional>(vorschrift.posArt));
  }
  if (vorschrift.changePreisDarstellung) extension.SetPreisDarstellung(vorschrift.preisDarstellung);
}
