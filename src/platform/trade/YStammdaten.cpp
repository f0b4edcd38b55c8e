/*
 * Gives the master-data records their stored fields and provides the functions that hand out the
 * server for a table. What Fields lists goes into the DATEN column, while id, short name and
 * designation have columns of their own.
 */
#include "platform/trade/YStammdaten.h"

// Just the version is given here; an id or name added to Fields would be stored twice, in DATEN
// and in its column.
void IWarenGruppe::Fields(Y_Fields& f) { f.Version(L"IWarenGruppe", 1); }
void IErloesKonto::Fields(Y_Fields& f) { f.Version(L"IErloesKonto", 1); }
void IFIBUKostenStelle::Fields(Y_Fields& f) { f.Version(L"IFIBUKostenStelle", 1); }
void IVertriebsGebiet::Fields(Y_Fields& f) { f.Version(L"IVertriebsGebiet", 1); }
void Y_Tour::Fields(Y_Fields& f) { f.Version(L"Y_Tour", 1); }

void IKostenStelle::Fields(Y_Fields& f) {
  f.Version(L"IKostenStelle", 1);
  f(L"montageart", m_MontageArt);
}
void Y_TextSchema::Fields(Y_Fields& f) {
  f.Version(L"Y_TextSchema", 1);
  f(L"formulare", m_Formulare);
}
// Both kinds share the layout and version of Y_TextSchema, so a change there affects the stored
// data of both tables.
void IPosTextSchema::Fields(Y_Fields& f) { Y_TextSchema::Fields(f); }
void IBelegTextSchema::Fields(Y_Fields& f) { Y_TextSchema::Fields(f); }

// The text is the table name and also appears in error messages. The server is made at the first
// call, its table read at the first lookup.
Y_STAMMDATEN_SERVER_BODY(YGetWarenGruppenServer, Y_UC_WarenGruppen, L"WARENGRUPPE")
Y_STAMMDATEN_SERVER_BODY(YGetVertriebsGebietServer, Y_UC_VertriebsGebiete, L"VERTRIEBSGEBIET")
Y_STAMMDATEN_SERVER_BODY(YGetStdPosTextSchemaServer, Y_UC_PosTextSchema, L"POSTEXTSCHEMA")
Y_STAMMDATEN_SERVER_BODY(YGetStdBelegTextSchemaServer, Y_UC_BelegTextSchema, L"BELEGTEXTSCHEMA")
Y_STAMMDATEN_SERVER_BODY(YGetErloesKontenServer, Y_UC_ErloesKonten, L"ERLOESKONTO")
Y_STAMMDATEN_SERVER_BODY(YGetFIBUKostenStelleServer, Y_UC_FIBUKostenStelle, L"FIBUKOSTENSTELLE")
Y_STAMMDATEN_SERVER_BODY(YGetKostenStellenServer, Y_UC_KostenStellen, L"KOSTENSTELLE")
Y_STAMMDATEN_SERVER_BODY(YGetProvisionsGruppenServer, Y_UC_ProvisionsGruppen, L"PROVISIONSGRUPPE")
Y_STAMMDATEN_SERVER_BODY(YGetRabattGruppenServer, Y_UC_RabattGruppen, L"RABATTGRUPPE")
Y_STAMMDATEN_SERVER_BODY(YGetDatengeberServer, Y_UC_Datengeber, L"DATENGEBER")
Y_STAMMDATEN_SERVER_BODY(YGetNummernkreisServer, Y_UC_Nummernkreise, L"NUMMERNKREIS")
