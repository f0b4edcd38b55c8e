#include "lumo/documents/YVerrechnungsSettings.h"

void Y_VerrechnungsSettings::Fields(Y_Fields& f) {
  f.Version(StaticClassName(), 1);
  f(L"", m_mode);
  f(L"", m_withAlternativen);
}
