/*
 * Passes the own fields of a position through one archive record, in a fixed sequence that serves
 * loading and storing alike. Each line must keep its place, since what is read has to meet what
 * was written there. The child lists come last, after the status.
 */
#include "lumo/entries/YPositionEntry.h"
#include "lumo/postab/YEntryRecord.h"
#include "lumo/postab/YStueckzahl.h"
#include "lumo/status/YPositionsStatus.h"
#include "platform/appfw/YQuendObjInfo.h"

void Y_PositionEntry::BaseFields(Y_Fields& f, Y_Archive& archive) {
  Y_EntryRecord r(f, archive, *this, 1, 23);
  r.Kopf(m_dirty);
  r(m_artikelMenge);
  r.Preise(11);
  r.Darstellung();
  r(m_mietSatz, 18);
  r(m_posNbrIntern);
  r(m_posNbrArchitekt, 12);
  if (r.Has(1, 11)) m_posNbrArchitekt.Restore(r.Old<Y_LStringW>(1, 11));
  r(m_skontoFaehig);
  r(m_kundenRabattFaehig);
  r.Picture(3);
  r.Flags(13, 17);
  r(m_artikelNr);
  r(m_artikelNrIntern, 8);
  r.BestellCode(15, 22);
  r(m_sortKz);
  r.WarenTarifNr(16, 22);
  r(m_lieferInfo, 23);
  r(m_extSysKey, 20);
  r(m_notiz, 9);
  r(m_sumPosRefs, 6);
  r(m_variantenRefs, 22);
  r.Old<Y_LStringW>(1, 1);
  r.Old<Y_Date>(1, 1);
  r.Kontierung(19, 7, 10);
  r(m_artikelZeit);
  r(m_artikelGewicht, 14);
  r(m_hinweis);
  r(m_lieferTermin, 2);
  r(m_montageTermin, 2);
  r(m_status);
  // Needs the status already read: without one, the piece count is checked against 0.
  if (f.IsLoading() && !YIsMoeglicheStueckzahl(m_stueck, m_status ? m_status->GetStueckZahl() : 0)) f.Fail();
  r.PosArt();
  r(m_lvPosInfo, 21);
  if (r.Has(4)) m_extensions.Fields(f, archive, this);
  if (r.Has(1)) m_zubehoere.Fields(f, archive, this);
}
