/*
 * Builds the enumeration of discount bases from one table and adds a question that joins the two
 * group rows. Questions may be spelt unlike their values: KeineRabattierung is asked with
 * IsOhneRabattierung.
 */
#pragma once
#include "platform/appfw/IEnum.h"

// What a discount is based on.
#define Y_AT_RABATTBASIS(V) \
  V(KeineRabattierung, IsOhneRabattierung, L"RABATTBASIS_OHNE", 1) \
  V(StaffelRabatt,     IsStaffelRabatt,    L"STAFFELRABATT", 2) \
  V(Handeingabe,       IsHandEingabe,      L"PREISBASIS_HANDEINGABE", 3) \
  V(ArtikelRabatt,     IsArtikelRabatt,    L"ARTIKELRABATT", 4) \
  V(Rabattgruppe,      IsRabattGruppe,     L"STOCKSVC_RABATT", 5) \
  V(OhnePrzSatz,       IsOhnePrzSatz,      L"RABATTBASIS_GRUPPE_OHNE_PRZ", 6)
class Y_AtRabattBasis final : public IEnum {
  Y_ENUM_BODY(Y_AtRabattBasis, Y_AT_RABATTBASIS, false)
  bool HasGruppe() const { return IsRabattGruppe() || IsOhnePrzSatz(); }  // a group without discount is one, too
};
