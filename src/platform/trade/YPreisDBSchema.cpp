/*
 * Maps three percentage rates to named fields and resets them by assigning a fresh object.
 */
#include "platform/trade/YPreisDBSchema.h"

void Y_PreisDBSchema::Reset() { *this = Y_PreisDBSchema(); }

void Y_PreisDBSchema::Fields(Y_Fields& f) {
  f.Version(L"Y_PreisDBSchema", 1);
  f(L"varkostensatz", m_VarKostenSatz);
  f(L"fixkostensatz", m_FixKostenSatz);
  f(L"gewinnsatz", m_GewinnSatz);
}
