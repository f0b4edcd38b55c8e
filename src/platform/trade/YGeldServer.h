#pragma once
#include "platform/core/YRecord.h"
#include "platform/fwd.h"
#include "platform/trade/IEinheit.h"
#include "platform/trade/YStammdatenServer.h"
#include "platform/trade/YWaehrung.h"

template <class T>
class Y_StammWert : public Y_Stammsatz {  // a scheme with id and name
  Y_RECORD(Y_StammWert)
  Y_FIELD(T, Wert)
};
template <class T>
void Y_StammWert<T>::Fields(Y_Fields& f) {
  f.Version(L"Y_StammWert", 1);
  f(L"wert", m_Wert);
}

class Y_UC_Waehrungen : public Y_StammdatenServer<Y_StammWert<Y_Waehrung>> {
  Y_CLASS(Y_UC_Waehrungen)
  using Y_StammdatenServer::Y_StammdatenServer;
  const Y_Waehrung* GetStdWaehrung(const Y_LStringW& isoCode) const;  // null: none
};
Y_UC_Waehrungen& YGetWaehrungsServer();
// Documents point to their units. So a unit changes in place, and who reloads units that a colleague has changed does
// so on the main thread while no worker runs.
class Y_UC_Einheiten : public Y_StammdatenServer<IEinheit> {
  Y_CLASS(Y_UC_Einheiten)
  using Y_StammdatenServer::Y_StammdatenServer;
  const IEinheit* GetBasisEinheit(const Y_LStringW& basisKey) const;  // the 1 / 1 unit of the key; null: none

 private:
  void Exchange(Satz& bisher, Satz& neuer) const override;
  void Link(const Saetze& saetze) const override;
};
Y_UC_Einheiten& YGetEinheitenServer();
// Whoever asks one of these for an entry includes the header of its record.
Y_STAMMDATEN_SERVER(YGetMWSTKeySystemServer, Y_UC_MWSTKeys, IMWSTKey)
Y_STAMMDATEN_SERVER(YGetRabattSchemaServer, Y_UC_RabattSchema, Y_StammWert<Y_Rabattschema>)
Y_STAMMDATEN_SERVER(YGetKundenRabattServer, Y_UC_KundenRabatte, Y_KundenRabatt)
Y_STAMMDATEN_SERVER(YGetWarenGruppenRabattServer, Y_UC_WarenGruppenRabatte, Y_WarenGruppenRab)
Y_STAMMDATEN_SERVER(YGetZuAbschlagServer, Y_UC_ZuAbschlaege, Y_ZuAbschlag)
Y_STAMMDATEN_SERVER(YGetLieferartServer, Y_UC_Lieferarten, Y_Lieferart)
Y_STAMMDATEN_SERVER(YGetKalkSchemaServer, Y_UC_KalkSchema, Y_StammWert<Y_KalkSchema>)
Y_STAMMDATEN_SERVER(YGetPreisDBSchemaServer, Y_UC_PreisDBSchema, Y_StammWert<Y_PreisDBSchema>)
Y_STAMMDATEN_SERVER(YGetSkontoZahlungServer, Y_UC_SkontoZahlung, Y_StammWert<Y_SkontoZahlung>)
