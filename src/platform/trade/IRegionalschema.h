#pragma once
#include "platform/core/YMap.h"
#include "platform/core/YRecord.h"
#include "platform/fwd.h"
#include "platform/trade/YMWSTSystem.h"
#include "platform/trade/YStammdatenServer.h"

class ILand : public Y_Stammsatz {
  Y_RECORD(ILand)
  Y_FIELD(Y_LStringW, IsoCode)  // two letters
};
class Y_UC_Land : public Y_StammdatenServer<ILand> {
  Y_CLASS(Y_UC_Land)
  using Y_StammdatenServer::Y_StammdatenServer;
  const ILand* GetLandByIsoCode(const Y_LStringW& isoCode) const;
};
Y_UC_Land& YGetLandServer();

class ISprache : public Y_Stammsatz {
  Y_RECORD(ISprache)
  Y_FIELD(Y_LStringW, IsoCode)
  // From the text catalogue of this language; what it lacks comes in the language of the program.
  Y_LStringW GetText(const Y_LStringW& key) const;
  // A technique module's words for its features, by the module's own keys. False: none, the map is unchanged.
  bool GetModulTexte(const Y_LStringW& modulName, Y_StringKeyValueMap& texte) const;
  void SetModulTexte(const Y_LStringW& modulName, const Y_StringKeyValueMap& texte);

 private:
  Y_Map<Y_LStringW, Y_StringKeyValueMap> m_modulTexte;
};
class Y_UC_Sprache : public Y_StammdatenServer<ISprache> {
  Y_CLASS(Y_UC_Sprache)
  using Y_StammdatenServer::Y_StammdatenServer;
  const ISprache* GetSpracheByIsoCode(const Y_LStringW& isoCode) const;
};
Y_UC_Sprache& YGetSpracheServer();

class IRegionalschema : public Y_Stammsatz {  // what holds for partners of one region
  Y_RECORD(IRegionalschema)
  const Y_Waehrung* GetStdWaehrung() const;  // these five from their servers; each may be null
  const ISprache* GetSprache() const;
  const ILand* GetLand() const;
  const IErloesKonto* GetErloesKonto() const;
  const IFIBUKostenStelle* GetFIBUKostenStelle() const;
  Y_FIELD(Y_ID, StdWaehrungId)
  Y_FIELD(Y_ID, SpracheId)
  Y_FIELD(Y_ID, LandId)
  Y_FIELD(Y_ID, ErloesKontoId)
  Y_FIELD(Y_ID, FIBUKostenStelleId)
  Y_FIELD(Y_MWSTSystem, MWSTSystem)
  Y_FIELD(wchar_t, DecimalSeparator)
  Y_FIELD(wchar_t, ThousandSeparator)
  Y_FIELD(Y_LStringW, DateFormat)
  Y_FIELD(Y_LStringW, TimeFormat)  // patterns of Y_DateFormat
};
Y_STAMMDATEN_SERVER(YGetRegionalschemaServer, Y_UC_Regionalschema, IRegionalschema)
