/*
 * Sorts the document kinds into invoices and incoming or outgoing transfer documents; an object
 * without a value belongs to none of these groups.
 */
#include "platform/appfw/YAtVKBelegArt.h"

bool Y_AtVKBelegArt::IsValidRechnung() const {
  return IstRechnung() || IstAbZahlung() || IstTeilRechnung() || IstSchlussRechnung();
}
bool Y_AtVKBelegArt::IsValidInTransferBeleg() const {
  return IstEingehendeAnfrage() || IstEingehendeBestellung() || IstEingehenderAustauschBeleg();
}
bool Y_AtVKBelegArt::IsValidOutTransferBeleg() const {
  return IstAusgehendeAnfrage() || IstAusgehendeBestellung() || IstAusgehenderAustauschBeleg();
}
