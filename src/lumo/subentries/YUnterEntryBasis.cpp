/*
 * Gives the entries that hang below another entry their shared rules for price, display and
 * change, for the three pairs of entry and owner instantiated at the end. Position type, price
 * display and the internal mark depend on each other: an entry that counts as an option is not
 * made internal or charged to its owner, and one that shows its price loses the internal mark.
 * SetDirty turns changes of the owner into new quantities or marks. Setters that need the owner
 * fail without one.
 */
#include "lumo/subentries/YUnterEntryBasis.h"

#include "lumo/entries/YEntrySteps.h"
#include "lumo/entries/YPositionEntry.h"
#include "lumo/postab/YPosTabEntryAccess.h"
#include "lumo/postab/YStueckzahl.h"
#include "lumo/prices/YFehlenderPreis.h"
#include "lumo/status/YPosTabEntryArt.h"
#include "lumo/subentries/YFolgeZubehoerEntry.h"
#include "lumo/subentries/YPosExtensionEntry.h"
#include "lumo/subentries/YSubPositionEntry.h"

namespace {

// The overloads let the template pick its message by the interface of the entry, so a new kind of
// entry needs one here, too.
Y_LStringW OhneOwner(const IZubehoerEntry&) { return L"Zubehör besitzt keinen Owner (Position)"; }
Y_LStringW OhneOwner(const IFolgeZubehoerEntry&) { return L"Folgezubehör besitzt keinen Owner (Zubehör)"; }
Y_LStringW OhneOwner(const IPosExtensionEntry&) {
  return L"Positionsergänzungseintrag besitzt keinen Owner (Position)";
}

// Climbs to the topmost owner and asks only that one: for a follow-up accessory, the position
// above its accessory.
bool IsInSumme(const IPosTabEntry& entry) {
  const IPosTabEntry* const owner = entry.GetOwner();
  return owner ? IsInSumme(*owner) : entry.IsSumPosTabEntry() || entry.IsSumZubehoerEntry();
}

}  // namespace

template <class Face, class Owner>
Y_UnterEntryBasis<Face, Owner>::Y_UnterEntryBasis(const Y_ID& kid, Owner* owner)
    : Y_PosTabEntryBasis<Face>(kid), m_owner(owner) {
  this->Init();
}

template <class Face, class Owner>
void Y_UnterEntryBasis<Face, Owner>::SetOwner(Owner* owner) {
  m_owner = owner;
  Y_EntrySteps::TakeWaehrungen(*this);
}

template <class Face, class Owner>
Y_LStringW Y_UnterEntryBasis<Face, Owner>::GetPosNbrOwner() const {
  return m_owner ? m_owner->GetPosNbr().ToString() : Y_LStringW();
}

// ---- Prices

template <class Face, class Owner>
Y_Currency Y_UnterEntryBasis<Face, Owner>::GetVerrechnetenPreisAnteil(Y_LumoAnsicht ansicht) const {
  // A summed entry counts as zero here and in the next method, because its sum carries the price
  // and it would otherwise be counted twice.
  return IsVerrechnet() && !this->IsSummiertesZubehoer() ? this->GetGesamtPreisIntern(ansicht) : Y_Currency();
}

template <class Face, class Owner>
Y_Currency Y_UnterEntryBasis<Face, Owner>::GetAusgewiesenenPreisAnteil(Y_LumoAnsicht ansicht) const {
  return IsAusgewiesen() && !this->IsSummiertesZubehoer() ? this->GetGesamtPreisIntern(ansicht) : Y_Currency();
}

template <class Face, class Owner>
Y_Currency Y_UnterEntryBasis<Face, Owner>::GetAuszuweisendenGesamtPreis(Y_LumoAnsicht ansicht) const {
  Y_Currency preis = GetAusgewiesenenPreisAnteil(ansicht);
  // Multiplies by the count of each owner up to the position. A follow-up accessory with a share
  // of 2, below an accessory with count 3 in a position with count 4, gives 2 * 3 * 4 = 24. If no
  // position is reached, an error is reported and the result is an empty price.
  for (const IPosTabEntry* owner = m_owner; owner; owner = owner->GetOwner()) {
    preis = preis * owner->GetStueck();
    if (owner->IsPosition()) return preis;
  }
  YReportError(L"STD_ERROR", {OhneOwner(*this)});
  return {};
}

template <class Face, class Owner>
void Y_UnterEntryBasis<Face, Owner>::SetArtikelPreis(Y_LumoAnsicht ansicht, const Y_Currency& preis) {
  this->SetArtikelPreisIntern(ansicht, preis);
}

template <class Face, class Owner>
void Y_UnterEntryBasis<Face, Owner>::SetDirty(IPosTabEntry::AT_CauseForDirty cause) {
  switch (cause) {
    case Face::CauseZuschlag: return this->ReportPreisAenderung(Face::DirtyText);
    case Face::CauseOwnerStueck:  // the owner knows already
      // Sets the marks directly instead of going through the base class, since the change came
      // from above and need not be reported back there.
      this->m_dirty.SetState(Face::DirtyZeile | Face::DirtyPreis);
      return this->NotifyObservers();
    case Face::CauseOwnerMenge:
      // Without a quantity server there is nothing to work out from, and the cause falls through
      // to the base class.
      if (const Y_PosTabEntryListe* const server = this->GetMengenServer()) {
        // Has to be read before the quantity is renewed: only a price missing both before and
        // after asks for another lookup.
        const bool fehlte = YFehltPreis(*this);
        const auto renew = [&] { this->m_artikelMenge.SetDirty(server); };
        if (IsInSumme(*this)) this->RenewMenge(renew);  // a sum is worked out anew at every update
        else renew();
        // What was not found is looked up again also when the measures stay the same.
        if (fehlte && YFehltPreis(*this)) Y_PosTabEntryBasis<Face>::SetDirty(Face::CauseVermassung);
        return;
      }
      [[fallthrough]];
    default: return Y_PosTabEntryBasis<Face>::SetDirty(cause);
  }
}

// ---- The display

template <class Face, class Owner>
bool Y_UnterEntryBasis<Face, Owner>::IsOption(const Y_PosTabEntryArt& art) const {
  // An entry without an owner never counts as an option.
  return m_owner && YIsUnerwuenscht(art, m_owner->IsAlternativ(), m_owner->IsBedarf());
}

template <class Face, class Owner>
bool Y_UnterEntryBasis<Face, Owner>::ChangePosArtTo(std::unique_ptr<Y_PosTabEntryArt> art) {
  // Done while m_posArt still holds the old type. The switch to a single price is let through,
  // because the option check in ChangePreisDarstellungTo stops only charging. A null type goes
  // straight to the base class.
  if (art && IsOption(*art)) {
    this->m_intern = false;
    if (IsVerrechnet()) ChangePreisDarstellungTo(Y_AtZubehoerPreisDarst::EinzelPreis());
  }
  return Y_PosTabEntryBasis<Face>::ChangePosArtTo(std::move(art));
}

template <class Face, class Owner>
void Y_UnterEntryBasis<Face, Owner>::SetPreisDarstellung(const Y_LStringW& key) {
  // The same key again does nothing, so neither the price nor the observers are disturbed.
  if (key == this->GetPreisDarst().Get()) return;
  const Y_PosTabEntryAccess aenderung(this);
  const Y_AtZubehoerPreisDarst darstellung(key);
  if (darstellung.IsEmpty()) YReportError(L"ERF_ERR_CHANGE_PREISDARST");
  else ChangePreisDarstellungTo(darstellung);
}

template <class Face, class Owner>
bool Y_UnterEntryBasis<Face, Owner>::ChangePreisDarstellungTo(const Y_AtZubehoerPreisDarst& darstellung) {
  if (!m_owner) return false;
  // Charging an option is skipped but answered as success, so that a caller such as AfterInsert
  // does not fail over it.
  if (darstellung.IstVerrechnet() && IsOption(*this->m_posArt)) return true;
  // Must be read before the price changes its display, as the VAT steps below compare before and
  // after.
  const bool warVerrechnet = IsVerrechnet();
  if (!this->m_artikelPreis.ChangePreisDarstTo(darstellung)) return YReportError(L"ERF_ERR_CHANGE_PREISDARST");

  if (IsAusgewiesen()) this->m_intern = false;
  // From charged to single price the entry gets its own VAT back; from single price to charged it
  // takes that of its owner. Charged to charged does neither, yet still marks the price as
  // changed.
  if (warVerrechnet && !IsVerrechnet()) Y_EntrySteps::RestoreEigeneMwst(*this);
  if (!warVerrechnet) Y_EntrySteps::TakeMwstOfOwnerIfVerrechnet(*this);
  SetDirty(Face::CausePreis);
  return true;
}

template <class Face, class Owner>
bool Y_UnterEntryBasis<Face, Owner>::ChangeInternTo(bool intern) {
  if (!m_owner) return false;
  if (intern && IsOption(*this->m_posArt)) return true;
  const Y_PosTabEntryAccess aenderung(this);
  this->m_intern = intern;
  // An internal entry cannot go on showing its price, so the display changes with it. That call
  // also marks the entry, and CauseBaseData is needed only on the other path.
  if (intern && IsAusgewiesen()) return ChangePreisDarstellungTo(GetInterneDarstellung());
  SetDirty(Face::CauseBaseData);
  return true;
}

// ---- For the grid row

template <class Face, class Owner>
bool Y_UnterEntryBasis<Face, Owner>::BerechneEinzelPreisSymbol() const {
  // Hidden is tested first, then suppressed; only what is neither gets the symbol that its kind
  // chooses.
  this->m_preisSymbol = IsVerborgen()      ? Y_AtLumoSymbol::ArrowRHide()
                        : IsUnterdrueckt() ? Y_AtLumoSymbol::ArrowRSuppress()
                                           : GetPreisSymbol(IsVerrechnet());
  return true;
}

template <class Face, class Owner>
Y_LStringW Y_UnterEntryBasis<Face, Owner>::GetMengenSymbol() const {
  // The sum sign marks a quantity that was worked out; one typed by hand has none.
  return (this->GetMengenBasis().IsHandEingabe() ? Y_AtLumoSymbol::NoSymbol() : Y_AtLumoSymbol::Sum()).Get();
}

template <class Face, class Owner>
int Y_UnterEntryBasis<Face, Owner>::GetDrawMode() const {
  return (this->m_intern ? DrawIntern : 0) | (this->IsSummiertesZubehoer() ? DrawSummiert : 0);
}

template <class Face, class Owner>
int Y_UnterEntryBasis<Face, Owner>::GetPreisDrawMode(bool leer) const {
  // A summed entry leaves its price cell empty even if the caller did not ask for that.
  return (this->m_intern ? DrawIntern : 0) | (leer || this->IsSummiertesZubehoer() ? DrawLeer : 0);
}

// The member definitions are visible only in this file, so each pair in use must be instantiated
// here; a new pair without such a line would fail to link.
template class Y_UnterEntryBasis<IZubehoerEntry, IPositionEntry>;
template class Y_UnterEntryBasis<IFolgeZubehoerEntry, IZubehoerEntry>;
template class Y_UnterEntryBasis<IPosExtensionEntry, IPositionEntry>;
