#pragma once
#include "platform/appfw/YFormel.h"
#include "platform/core/YClass.h"
#include "platform/fwd.h"

class Y_MengenFormel : public Y_Formel {
  Y_CLASS(Y_MengenFormel)
  Y_BerModus* begin();                                 // the modes used, each once, in formula order;
  Y_BerModus* end();                                   // the caller fills them before Evaluate
};
class Y_MassFormel {
 public:
  const Y_LStringW& GetMassFormelAsString() const;
};
class Y_MassFormelListe {
 public:
  bool FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr);  // "massformelliste"
  const Y_MassFormel* pFindClassName(const Y_LStringW& className) const;  // ignores case
};
struct Y_ArtikelDimAnzahl { Y_CLASSNAME(Y_ArtikelDimAnzahl) };
struct Y_ArtikelDimBreite { Y_CLASSNAME(Y_ArtikelDimBreite) };
struct Y_ArtikelDimHoehe  { Y_CLASSNAME(Y_ArtikelDimHoehe) };
struct Y_ArtikelDimTiefe  { Y_CLASSNAME(Y_ArtikelDimTiefe) };
