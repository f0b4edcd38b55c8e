/*
 * Holds what the extensions of a position have in common: their record layout, the reading of
 * their base data and the access to their editors. A kind of extension calls
 * SetBasePosTabEntryData early in its own filling, as an attachment does before it reads its
 * further data. New entries made with a key go through SetEmpty, while those made with an owner
 * alone do not.
 */
#include "lumo/subentries/YPosExtensionEntry.h"

#include "lumo/entries/IPositionEntry.h"
#include "lumo/measures/YPosTabEntryMenge.h"
#include "lumo/postab/YEntryRecord.h"
#include "lumo/prices/YPosExtensionPreis.h"
#include "lumo/production/YPosTabEntryGewicht.h"
#include "lumo/production/YPosTabEntryZeit.h"
#include "lumo/settlement/YPosTabEntryVglKalkPreis.h"
#include "platform/appfw/YQuendObjInfo.h"
#include "platform/appfw/YRequired.h"
#include "platform/appfw/YYappfwModulHelper.h"

Y_PosExtensionEntry::Y_PosExtensionEntry(IPositionEntry* owner) : Y_UnterEntryBasis({}, owner) {}

Y_PosExtensionEntry::Y_PosExtensionEntry(const Y_ID& kid, IPositionEntry* owner) : Y_UnterEntryBasis(kid, owner) {
  SetEmpty();
}

void Y_PosExtensionEntry::BaseFields(Y_Fields& f, Y_Archive& archive) {
  // The order of the calls is that of the record, and the Old ones hold the place of values that
  // are no longer kept here.
  Y_EntryRecord r(f, archive, *this, 4, 16);
  r.Kopf(m_dirty);
  r(m_artikelMenge);
  r.UnterPreise();
  r.Darstellung(10);
  r(m_skontoFaehig);
  r(m_kundenRabattFaehig);
  r(m_intern);
  r(m_picture, 7);
  r(m_artikelNr, 7);
  r(m_artikelNrIntern, 7);
  r.BestellCode(13, 15);
  r.Old<Y_LStringW>(7, 9);
  r(m_lieferInfo, 15);
  r(m_notiz, 8);
  for (int i = 0; i < 5; ++i) r.Old<Y_ID>(4, 5);  // what the kinds store themselves by now
  r(m_dbSchema, 5);
  r(m_artikelZeit, 9);
  r(m_artikelGewicht, 12);
  r.PosArt();
  r(m_lvPosInfo, 14);
}

// The article number is the one value that must be there: zuschlag_kurzbez wins, nr is tried if it
// is missing, and without both the filling fails with a report on nr. The short text has the same
// kind of fallback but may be missing altogether.
bool Y_PosExtensionEntry::SetBasePosTabEntryData(const Y_ExchangeItemClass& data, Y_ErrorLog& log) {
  // Surcharges have keys of their own for these two.
  if (!YReadValue(data, L"zuschlag_kurzbez", m_artikelNr) && !YReadValue(data, L"nr", m_artikelNr))
    return ReportFehlendenWert(L"nr", log);
  if (!YReadValue(data, L"zuschlag_langbezeichnung", m_kurzBez)) YReadValue(data, L"kurzbez", m_kurzBez);
  YReadValue(data, L"nrintern", m_artikelNrIntern);
  YReadValue(data, L"id_dbschema", m_dbSchema);
  LieferInfoFromStammdaten(data, true);
  return true;
}

void Y_PosExtensionEntry::SetIntern(bool intern) {
  // A call with the present value does nothing, so ChangeInternTo runs only on a real change.
  if (intern != m_intern) ChangeInternTo(intern);
}

Y_AtLumoSymbol Y_PosExtensionEntry::GetPreisSymbol(bool verrechnet) const {
  return verrechnet ? Y_AtLumoSymbol::ArrowUpBold() : Y_AtLumoSymbol::NoSymbol();
}

Y_BEARBEITER(Y_PosExtensionEntry, PosExtension, Y_PosExtensionPreis, Y_PosExtensionMenge, Y_PosExtensionZeit,
             Y_PosExtensionGewicht)

std::unique_ptr<Y_PosExtensionMenge> Y_PosExtensionEntry::CreatePosExtensionMengenBearbeiter() {
  // The caller has no choice about sub-positions here; they are asked for with a fixed true.
  return YAlsBearbeiter<Y_PosExtensionMenge>(CreateMengenBearbeiter(true));
}

std::unique_ptr<Y_PosTabEntryVglKalkPreis> Y_PosExtensionEntry::CreateVglKalkPreisBearbeiter(Y_LumoAnsicht, int) {
  // Extensions have no editor of this kind, so callers must not ask for one; the null is there for
  // the case that YForbiddenCall returns.
  YForbiddenCall();
  return nullptr;
}
