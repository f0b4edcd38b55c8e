#include "platform/calc/YBelegStatistik.h"

#define FELD(Name) f(y_lowerCaseName<L"" #Name>, Name);  // under its own name

void Y_BelegStatistik::Fields(Y_Fields& f) {
  f.Version(L"Y_BelegStatistik", 1);
  f(L"id", m_id);
  FELD(BelegArt)
  FELD(BelegNummer)
  FELD(Bezeichnung)
  FELD(BelegDatum)
  FELD(Waehrung)
  FELD(VorgangsNummer)
  FELD(VorgangsBezeichnung)
  FELD(GpId)
  FELD(GpNummer)
  FELD(GpNummerIntern)
  FELD(DoppelBerechnung)
  FELD(MwstBerechnungsArt)
  FELD(KalkSchemaKurzBez)
  FELD(KalkSchemaLangBez)
  FELD(RabattSchemaName)
  FELD(RabattSchemaBez)
  FELD(ErloesKontoKey)
  FELD(ErloesKontoBez)
  FELD(KostenStelleKey)
  FELD(KostenStelleBez)
  FELD(Anschrift)
  FELD(LieferAnschrift)
  FELD(RechnungsAnschrift)
  FELD(VorgangsAnschrift)
  FELD(ReferenzBelegNummer)
  FELD(Vertreter1)
  FELD(Vertreter2)
  FELD(UrBelegNummer)
  FELD(ExterneBelegNummer)
  FELD(Positionen)
}

void Y_PisPosStatistik::Fields(Y_Fields& f) {
  f.Version(L"Y_PisPosStatistik", 1);
  FELD(Stueck)
  FELD(IstArtikel)
  FELD(IstKonstruktion)
  FELD(TechnikInfos)
  f(L"abermodi", m_ABerModi);
}
