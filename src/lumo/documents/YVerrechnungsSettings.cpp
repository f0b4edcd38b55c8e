/*
 * Stores the mode first, then the flag for alternatives, under version 1.
 */
#include "lumo/documents/YVerrechnungsSettings.h"

void Y_VerrechnungsSettings::Fields(Y_Fields& f) {
  f.Version(StaticClassName(), 1);
  f({}, m_mode);
  f({}, m_withAlternativen);
}
