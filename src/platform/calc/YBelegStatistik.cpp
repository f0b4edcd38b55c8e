/*
 * Maps a document record and a production position record to stored names. Public members go
 * through a macro that derives the name from the member, while private ones have theirs written
 * out.
 */
#include "platform/calc/YBelegStatistik.h"

#include "platform/calc/YGleichnamigesFeld.h"

void Y_BelegStatistik::Fields(Y_Fields& f) {
  f.Version(L"Y_BelegStatistik", 1);
  f(L"id", m_id);
  // Renaming a member also changes its stored name, so existing records would no longer match.
  Y_GLEICHNAMIG(BelegArt)
  Y_GLEICHNAMIG(BelegNummer)
  Y_GLEICHNAMIG(Bezeichnung)
  Y_GLEICHNAMIG(BelegDatum)
  Y_GLEICHNAMIG(Waehrung)
  Y_GLEICHNAMIG(VorgangsNummer)
  Y_GLEICHNAMIG(VorgangsBezeichnung)
  Y_GLEICHNAMIG(GpId)
  Y_GLEICHNAMIG(GpNummer)
  Y_GLEICHNAMIG(GpNummerIntern)
  Y_GLEICHNAMIG(DoppelBerechnung)
  Y_GLEICHNAMIG(MwstBerechnungsArt)
  Y_GLEICHNAMIG(KalkSchemaKurzBez)
  Y_GLEICHNAMIG(KalkSchemaLangBez)
  Y_GLEICHNAMIG(RabattSchemaName)
  Y_GLEICHNAMIG(RabattSchemaBez)
  Y_GLEICHNAMIG(ErloesKontoKey)
  Y_GLEICHNAMIG(ErloesKontoBez)
  Y_GLEICHNAMIG(KostenStelleKey)
  Y_GLEICHNAMIG(KostenStelleBez)
  Y_GLEICHNAMIG(Anschrift)
  Y_GLEICHNAMIG(LieferAnschrift)
  Y_GLEICHNAMIG(RechnungsAnschrift)
  Y_GLEICHNAMIG(VorgangsAnschrift)
  Y_GLEICHNAMIG(ReferenzBelegNummer)
  Y_GLEICHNAMIG(Vertreter1)
  Y_GLEICHNAMIG(Vertreter2)
  Y_GLEICHNAMIG(UrBelegNummer)
  Y_GLEICHNAMIG(ExterneBelegNummer)
  Y_GLEICHNAMIG(Positionen)
}

// The price modes are held in m_ABerModi, so their name is spelled out; the macro would carry the
// "m_" into it.
void Y_PisPosStatistik::Fields(Y_Fields& f) {
  f.Version(L"Y_PisPosStatistik", 1);
  Y_GLEICHNAMIG(Stueck)
  Y_GLEICHNAMIG(IstArtikel)
  Y_GLEICHNAMIG(IstKonstruktion)
  Y_GLEICHNAMIG(TechnikInfos)
  f(L"abermodi", m_ABerModi);
}
