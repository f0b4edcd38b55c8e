#include "lumo/postab/YEntryRecord.h"
#include "lumo/subentries/YSubPositionEntry.h"
#include "platform/appfw/YQuendObjInfo.h"

void Y_SubPositionEntry::BaseFields(Y_Fields& f, Y_Archive& archive) {
  Y_EntryRecord r(f, archive, *this, 1, 20);
  r.ZubehoerKopf(m_dirty);
  r.Preise(10);
  r.Darstellung(11);
  r(m_skontoFaehig);
  r(m_kundenRabattFaehig);
  r(m_intern);
  // Version 16 was written with the rate, a bare number, and without; then the picture follows, with its version 1.
  r(m_mietSatz, r.Has(16, 16) && archive.PeekUByte() != 1 ? 16 : 17);
  r.Picture(2);
  r.Flags(11, 16);
  r(m_artikelNr);
  r(m_artikelNrIntern, 7);
  r.BestellCode(14, 19);
  r(m_sortKz);
  r.WarenTarifNr(15, 19);
  r(m_lieferInfo, 20);
  r(m_notiz, 8);
  r.Old<Y_LStringW>(1, 14);
  r(m_lieferDatum);
  r.Kontierung(18, 6, 9);
  r(m_artikelZeit);
  r(m_artikelGewicht, 13);
  r.PosArt();
  r(m_lvPosInfo, 19);
  if (r.Has(1)) m_folgeZubehoere.Fields(f, archive, this);
}
