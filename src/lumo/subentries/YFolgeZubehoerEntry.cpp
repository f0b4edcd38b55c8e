/*
 * Gives a line below an accessory its starting values, its record layout and its dependence on the
 * accessory that owns it. The owner is held twice, as m_owner and as the one element of
 * m_mengenServer, so it has to be changed through SetOwner. A line made for loading or copying
 * gets just its owner, while one made with a key also goes through SetEmpty. Whether the owner is
 * hidden or suppressed then decides how the price of the line may be shown.
 */
#include "lumo/subentries/YFolgeZubehoerEntry.h"

#include "lumo/measures/YPosTabEntryMenge.h"
#include "lumo/postab/YEntryRecord.h"
#include "lumo/pricebases/YVerkaufsPreisBasis.h"
#include "lumo/prices/YFolgeZubehoerPreis.h"
#include "lumo/production/YPosTabEntryGewicht.h"
#include "lumo/production/YPosTabEntryZeit.h"
#include "lumo/subentries/IZubehoerEntry.h"
#include "platform/appfw/YQuendObjInfo.h"

Y_FolgeZubehoerEntry::Y_FolgeZubehoerEntry(IZubehoerEntry* owner) : Y_UnterEntryBasis({}, owner) {
  m_mengenServer.AddTail(owner);
}

Y_FolgeZubehoerEntry::Y_FolgeZubehoerEntry(const Y_ID& kid, IZubehoerEntry* owner) : Y_FolgeZubehoerEntry(owner) {
  // Set here because the constructor called first hands an empty key to the base.
  m_kid = kid;
  m_artikelMenge.SetFormelSupport(true);
  m_artikelMenge.SetMindestMengenSupport(true);
  SetEmpty();
}

void Y_FolgeZubehoerEntry::SetOwner(IZubehoerEntry* owner) {
  Y_UnterEntryBasis::SetOwner(owner);
  // Without this the former owner would stay in the list as a source of quantities beside the new
  // one.
  m_mengenServer.RemoveAll();
  m_mengenServer.AddTail(owner);
}

void Y_FolgeZubehoerEntry::SetEmpty() {
  // The base comes first, so that the sales price basis, the single price display and the date set
  // below are what remains.
  Y_UnterEntryBasis::SetEmpty();
  m_artikelPreis.ChangePreisBasisTo(std::make_unique<Y_VerkaufsPreisBasis>(GetMandantenWaehrungIntern()));
  m_artikelPreis.ChangePreisDarstTo(Y_AtZubehoerPreisDarst::EinzelPreis());
  m_preisBasis = Y_AtArtikelPreisBasis::VKPreis();
  m_lieferDatum = Y_Date::GetCurrentDate();  // until the host sets another
}

void Y_FolgeZubehoerEntry::BaseFields(Y_Fields& f, Y_Archive& archive) {
  // The calls follow the order of the record. A call that is moved, or an Old one that is dropped,
  // would shift what is read after it from records already stored.
  Y_EntryRecord r(f, archive, *this, 13, 23);
  r.Kopf(m_dirty);
  r(m_artikelMenge);
  r.UnterPreise();
  r.Darstellung(14);
  r(m_skontoFaehig);
  r(m_kundenRabattFaehig);
  r(m_intern);
  r(m_mietSatz, 20);
  r(m_picture);
  r.Flags(14, 19);
  r(m_artikelNr);
  r(m_artikelNrIntern);
  r.BestellCode(17, 22);
  r(m_sortKz);
  r.WarenTarifNr(18, 22);
  r(m_lieferInfo, 23);
  r(m_notiz);
  r.Old<Y_LStringW>(13, 17);
  r(m_lieferDatum);
  r.Kontierung(21, 1, 1);
  r(m_artikelZeit);
  r(m_artikelGewicht, 16);
  r.PosArt();
  r(m_lvPosInfo, 22);
}

void Y_FolgeZubehoerEntry::SetInternesZubhoer(bool intern) {
  if (intern != m_intern) ChangeInternTo(intern);
}

bool Y_FolgeZubehoerEntry::ChangePreisDarstellungTo(const Y_AtZubehoerPreisDarst& darstellung) {
  // Example: a line that is to be offset into a hidden accessory gets the single price instead. An
  // option keeps the display asked for, and so does a line without an owner.
  const bool insLeere = m_owner && darstellung.IstVerrechnet() && !IsOption(*m_posArt) &&
                        (m_owner->IsUnterdrueckt() || m_owner->IsVerborgen());
  return Y_UnterEntryBasis::ChangePreisDarstellungTo(insLeere ? Y_AtZubehoerPreisDarst::EinzelPreis() : darstellung);
}

Y_AtZubehoerPreisDarst Y_FolgeZubehoerEntry::GetInterneDarstellung() const {
  // Suppressed is asked first, so it wins over hidden if the owner is both. Unlike
  // ChangePreisDarstellungTo, this needs an owner.
  if (m_owner->IsUnterdrueckt()) return Y_AtZubehoerPreisDarst::Unterdrueckt();
  return m_owner->IsVerborgen() ? Y_AtZubehoerPreisDarst::Verborgen() : Y_AtZubehoerPreisDarst::Verrechnet();
}

Y_AtLumoSymbol Y_FolgeZubehoerEntry::GetPreisSymbol(bool verrechnet) const {
  return verrechnet ? Y_AtLumoSymbol::ArrowUp() : Y_AtLumoSymbol::NoSymbol();
}

Y_BEARBEITER(Y_FolgeZubehoerEntry, FolgeZubehoer, Y_FolgeZubehoerPreis, Y_FolgeZubehoerMenge, Y_FolgeZubehoerZeit,
             Y_FolgeZubehoerGewicht)

std::unique_ptr<Y_FolgeZubehoerMenge> Y_FolgeZubehoerEntry::CreateFolgeZubehoerMengenBearbeiter(bool withSubPositions) {
  return YAlsBearbeiter<Y_FolgeZubehoerMenge>(CreateMengenBearbeiter(withSubPositions));
}
