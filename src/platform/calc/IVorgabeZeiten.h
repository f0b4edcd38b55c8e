#pragma once
#include "platform/core/XDataType.h"
#include "platform/core/YMap.h"
#include "platform/core/YRecord.h"
#include "platform/trade/YStammdatenServer.h"
#include "platform/fwd.h"

class Y_RuestZeitTabelle : public Y_Stammsatz {
  Y_RECORD(Y_RuestZeitTabelle)
  using Stufen = Y_Map<int, double>;                   // quantity from … → factor
  Y_FIELD(Stufen, Faktoren)
};
class IVorgabeZeiten : public Y_Stammsatz {  // a workplace; GetKurzBez identifies it, GetLangBez describes it
  Y_RECORD(IVorgabeZeiten)
  Y_FIELD(int, Nummer)         Y_FIELD(Y_LStringW, Bemerkung)
  Y_FIELD(double, StundenSatz)  Y_FIELD(double, ArbeiterAnzahl)
  const IKostenStelle* GetKostenStelle() const;        // may be null
  Y_FIELD(Y_LStringW, RuestZeitTabelle)  Y_FIELD(double, RuestZeit)
  X_Double GetRuestZeitFaktor(int menge) const;        // null: no set-up table, or menge below 1
};
class Y_UC_VorgabeZeiten : public Y_StammdatenServer<IVorgabeZeiten> {
  Y_CLASS(Y_UC_VorgabeZeiten)
  const IVorgabeZeiten* GetVorgabeZeiten(int nummer) const;
};
Y_UC_VorgabeZeiten& YGetVorgabeZeitenServer();
Y_STAMMDATEN_SERVER(YGetRuestZeitenServer, Y_UC_RuestZeiten, Y_RuestZeitTabelle)  // callers only reload it
