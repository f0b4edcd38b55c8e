#pragma once
#include "platform/core/XDataType.h"
#include "platform/core/YMap.h"
#include "platform/core/YRecord.h"
#include "platform/fwd.h"
#include "platform/trade/YStammdatenServer.h"

class Y_RuestZeitTabelle : public Y_Stammsatz {  // set-up times shrink with the quantity
  Y_RECORD(Y_RuestZeitTabelle)
  using Stufen = Y_Map<int, double>;  // quantity from … → factor
  Y_FIELD(Stufen, Faktoren)
};
class IVorgabeZeiten : public Y_Stammsatz {  // a workplace
  Y_RECORD(IVorgabeZeiten)
  IVorgabeZeiten() : m_ArbeiterAnzahl(1) {}  // without a worker its times would cost nothing
  Y_FIELD(int, Nummer)
  Y_FIELD(Y_LStringW, Bemerkung)
  Y_FIELD(double, StundenSatz)
  Y_FIELD(double, ArbeiterAnzahl)
  Y_FIELD(Y_ID, KostenStelleId)
  const IKostenStelle* GetKostenStelle() const;  // may be null
  Y_FIELD(Y_LStringW, RuestZeitTabelle)          // its short name
  Y_FIELD(double, RuestZeit)
  X_Double GetRuestZeitFaktor(int menge) const;  // null: no set-up table, or a quantity below its first step
};
class Y_UC_VorgabeZeiten : public Y_StammdatenServer<IVorgabeZeiten> {
  Y_CLASS(Y_UC_VorgabeZeiten)
  using Y_StammdatenServer::Y_StammdatenServer;
  const IVorgabeZeiten* GetVorgabeZeiten(int nummer) const;  // null: none
};
Y_UC_VorgabeZeiten& YGetVorgabeZeitenServer();
Y_STAMMDATEN_SERVER(YGetRuestZeitenServer, Y_UC_RuestZeiten, Y_RuestZeitTabelle)
