/*
 * Of two objects with the same id, the list keeps the first.
 */
#include "lumo/documents/YBelegListe.h"

void Y_BelegListe::AddIfNew(IBeleg* beleg) {
  if (beleg && !pFindKey(beleg->GetKid())) AddTail(beleg);
}
