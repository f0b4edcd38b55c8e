/*
 * Declares kinds of master data used in trade and the servers that hold their tables in memory. A
 * record class adds its own fields to the id and names from Y_Stammsatz; its server creates such
 * records, fills them from the rows and finds them by id or short name. The YGet functions hand
 * out one shared server for a table, so that callers see the same records.
 */
#pragma once
#include "platform/appfw/YAtMontageArt.h"
#include "platform/core/YArchiveContainer.h"
#include "platform/core/YRecord.h"
#include "platform/fwd.h"
#include "platform/trade/YStammdatenServer.h"

// No fields beyond id and names; a class of its own keeps its pointers apart from those of other
// tables at compile time.
class IWarenGruppe : public Y_Stammsatz {
  Y_RECORD(IWarenGruppe)
};
class IErloesKonto : public Y_Stammsatz {
  Y_RECORD(IErloesKonto)
};
class IFIBUKostenStelle : public Y_Stammsatz {
  Y_RECORD(IFIBUKostenStelle)
};
class IVertriebsGebiet : public Y_Stammsatz {
  Y_RECORD(IVertriebsGebiet)
};
class Y_Tour : public Y_Stammsatz {  // of deliveries
  Y_RECORD(Y_Tour)
};
class IKostenStelle : public Y_Stammsatz {  // of the production
  Y_RECORD(IKostenStelle)
  Y_FIELD(Y_AtMontageArt, MontageArt)
};
// Common base of the position and document schemas, which are stored in two tables and served by
// two servers.
class Y_TextSchema : public Y_Stammsatz {
  Y_RECORD(Y_TextSchema)
  Y_FIELD(Y_ArchiveContainer, Formulare)  // rich-text forms by key
};
class IPosTextSchema : public Y_TextSchema {
  Y_RECORD(IPosTextSchema)
};
class IBelegTextSchema : public Y_TextSchema {
  Y_RECORD(IBelegTextSchema)
};

class Y_UC_WarenGruppen : public Y_StammdatenServer<IWarenGruppe> {
  Y_CLASS(Y_UC_WarenGruppen)
  using Y_StammdatenServer::Y_StammdatenServer;
  // Null when no record has the id or the table cannot be read. The record belongs to the server,
  // so callers do not delete it.
  const IWarenGruppe* GetWarenGruppe(const Y_ID& kid) const { return GetEntry(kid); }
};
Y_UC_WarenGruppen& YGetWarenGruppenServer();  // goods groups
class Y_UC_VertriebsGebiete : public Y_StammdatenServer<IVertriebsGebiet> {
  Y_CLASS(Y_UC_VertriebsGebiete)
  using Y_StammdatenServer::Y_StammdatenServer;
  const IVertriebsGebiet* GetVertriebsGebiet(const Y_ID& kid) const { return GetEntry(kid); }
};
Y_UC_VertriebsGebiete& YGetVertriebsGebietServer();  // sales areas
class Y_UC_PosTextSchema : public Y_StammdatenServer<IPosTextSchema> {
  Y_CLASS(Y_UC_PosTextSchema)
  using Y_StammdatenServer::Y_StammdatenServer;
  // A fixed id, given without a look at the table; GetEntry may still return null for it.
  static Y_ID GetSystemPosTextSchemaID() { return Y_ID(10201); }
};
Y_UC_PosTextSchema& YGetStdPosTextSchemaServer();  // position texts
class Y_UC_BelegTextSchema : public Y_StammdatenServer<IBelegTextSchema> {
  Y_CLASS(Y_UC_BelegTextSchema)
  using Y_StammdatenServer::Y_StammdatenServer;
  // To be looked up in this server, not in the one for position texts.
  static Y_ID GetSystemBelegTextSchemaID() { return Y_ID(10202); }
};
Y_UC_BelegTextSchema& YGetStdBelegTextSchemaServer();  // document texts
// Revenue accounts, accounting and production cost centres, commission groups, discount groups, data suppliers,
// number ranges.
Y_STAMMDATEN_SERVER(YGetErloesKontenServer, Y_UC_ErloesKonten, IErloesKonto)
Y_STAMMDATEN_SERVER(YGetFIBUKostenStelleServer, Y_UC_FIBUKostenStelle, IFIBUKostenStelle)
Y_STAMMDATEN_SERVER(YGetKostenStellenServer, Y_UC_KostenStellen, IKostenStelle)
Y_STAMMDATEN_SERVER(YGetProvisionsGruppenServer, Y_UC_ProvisionsGruppen, Y_Stammsatz)
Y_STAMMDATEN_SERVER(YGetRabattGruppenServer, Y_UC_RabattGruppen, Y_Stammsatz)
Y_STAMMDATEN_SERVER(YGetDatengeberServer, Y_UC_Datengeber, Y_Stammsatz)
Y_STAMMDATEN_SERVER(YGetNummernkreisServer, Y_UC_Nummernkreise, Y_Stammsatz)
