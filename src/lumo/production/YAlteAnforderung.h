#pragma once
#include "lumo/production/YEinsatzEmpfehlung.h"

// Older records hold one requirement for the whole building. It has become that for windows in the middle of a wall.
inline void YLoadAlteAnforderung(Y_Fields& f, Y_EinsatzEmpfehlung& empfehlung) {
  Y_KonstruktionsAnforderung anforderung(true);
  f({}, anforderung);
  empfehlung.SetFenWindlastMitte(anforderung.GetWindlastWert());
  empfehlung.SetFenLuftdurchlaessigkeitMitte(anforderung.GetLuftdurchlaessigkeitsWert());
  empfehlung.SetFenSchlagregenDichtheitMitte(anforderung.GetSchlagregenDichtheitsWert());
}
