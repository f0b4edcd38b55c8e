/*
 * Declares two plain data holders for evaluations, a document with its positions and a single
 * production position. Their members are mostly public because the field walk takes them by their
 * own names, and only the document's id is kept behind a getter.
 */
#pragma once
#include "platform/appfw/YAtVKBelegArt.h"
#include "platform/appfw/YTechnikInfos.h"
#include "platform/calc/YBerModus.h"
#include "platform/calc/YPositionsStatistik.h"
#include "platform/core/XDataType.h"
#include "platform/core/YDate.h"
#include "platform/core/YID.h"
#include "platform/core/YRecord.h"
#include "platform/fwd.h"
#include "platform/trade/YGpToGpRelation.h"

class Y_BelegStatistik : public Y_Record {  // a document for analyses, with its positions
  Y_RECORD(Y_BelegStatistik)
  explicit Y_BelegStatistik(const Y_ID& id = {}) : m_id(id) {}
  const Y_ID& GetKid() const { return m_id; }

  Y_AtVKBelegArt BelegArt;
  Y_LStringW BelegNummer, Bezeichnung;
  Y_Date BelegDatum;
  Y_LStringW Waehrung, VorgangsNummer, VorgangsBezeichnung;
  Y_ID GpId;
  Y_LStringW GpNummer, GpNummerIntern;
  // Needs its initialiser: a plain bool would otherwise be indeterminate in a new record.
  bool DoppelBerechnung = false;
  Y_LStringW MwstBerechnungsArt, KalkSchemaKurzBez, KalkSchemaLangBez, RabattSchemaName, RabattSchemaBez,
      ErloesKontoKey, ErloesKontoBez, KostenStelleKey, KostenStelleBez;
  Y_Anschrift Anschrift, LieferAnschrift, RechnungsAnschrift, VorgangsAnschrift;
  Y_LStringW ReferenzBelegNummer;
  Y_GpToVertreterRelation Vertreter1, Vertreter2;
  Y_LStringW UrBelegNummer, ExterneBelegNummer;
  // Held by value, so the positions are part of the document record and are stored in the same
  // walk.
  Y_PositionsStatistikListe Positionen;

 private:
  Y_ID m_id;
};
class Y_PisPosStatistik : public Y_Record {  // a position in the price overview of the production data
  Y_RECORD(Y_PisPosStatistik)
  X_Int32 Stueck;
  X_Bool IstArtikel, IstKonstruktion;
  Y_TechnikInfos TechnikInfos;
  // Declared through Y_FIELD, unlike its neighbours, so Fields names it by hand.
  Y_FIELD(Y_BerModiList, ABerModi)
};
