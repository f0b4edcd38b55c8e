/*
 * Supplies the keys of the document components offered for copying.
 */
#include "platform/trade/YAtVkBelegKomponente.h"

bool Y_AtVkBelegKomponente::GetBelegCopyAvaileableKomponents(Y_String_Array& keys) {
  return Y_AtVkBelegKomponente().GetEnumValues(keys);
}
