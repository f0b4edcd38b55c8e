/*
 * Lets an accessory and the follow-up accessories that it owns react to each other. Downwards,
 * SetDirty translates a cause into what it means for the children, and changes of type, VAT or
 * price display are made in the base class first and then handed on. Upwards, a successful change
 * of the list marks the accessory's own price as changed. The quantity server, from which
 * quantities are worked out, is built on demand and kept until the owner changes.
 */
#include "lumo/subentries/YSubPositionEntry.h"

#include "lumo/entries/IPositionEntry.h"
#include "lumo/measures/YPosTabEntryMenge.h"
#include "lumo/prices/YZubehoerPreis.h"
#include "lumo/production/YPosTabEntryGewicht.h"
#include "lumo/production/YPosTabEntryZeit.h"
#include "lumo/status/YPosTabEntryArt.h"

Y_SubPositionEntry::Y_SubPositionEntry(const Y_ID& kid, IPositionEntry* owner) : Y_UnterEntryBasis(kid, owner) {
  m_artikelMenge.SetFormelSupport(true);
  m_artikelMenge.SetMindestMengenSupport(true);
  m_lieferDatum = Y_Date::GetCurrentDate();  // until the host sets another
  SetEmpty();
}

Y_SubPositionEntry::~Y_SubPositionEntry() = default;

void Y_SubPositionEntry::SetOwner(IPositionEntry* owner) {
  Y_UnterEntryBasis::SetOwner(owner);
  // The cached server still lists the old owner; the next call of GetMengenServer builds one for
  // the new owner.
  m_mengenServer = nullptr;
}

// The entry keeps the list that it answers, so the pointer holds only until the next SetOwner.
const Y_PosTabEntryListe* Y_SubPositionEntry::GetMengenServer() const {
  if (!m_mengenServer) m_mengenServer = CreateMengenServer();
  return m_mengenServer.get();
}

std::unique_ptr<Y_PosTabEntryListe> Y_SubPositionEntry::CreateMengenServer() const {
  auto server = std::make_unique<Y_PosTabEntryListe>();
  server->AddTail(m_owner);
  return server;
}

// ---- Changes, which the follow-up accessories follow

void Y_SubPositionEntry::SetDirty(AT_CauseForDirty cause) {
  // CauseZuschlag comes from hosts only, and counts like a change of the quantity.
  if (cause == CauseZuschlag || cause == CauseMenge) m_folgeZubehoere.SetDirty(CauseOwnerMenge);
  else if (cause == CauseStueck || cause == CauseOwnerStueck) m_folgeZubehoere.SetDirty(CauseOwnerStueck);
  else if (cause == CauseDienstleistung) m_folgeZubehoere.SetDirty(cause);
  else if (IsSchemaCause(cause)) m_folgeZubehoere.SetDirty(CauseKalkSchema);
  // Whatever the children were told, the entry itself gets the cause untranslated. A cause that
  // matches no branch above stays with the entry.
  Y_UnterEntryBasis::SetDirty(cause);
}

// Without the comparison, setting the same value again would still mark the base data as changed.
void Y_SubPositionEntry::SetInternesZubhoer(bool intern) {
  if (intern != m_intern) ChangeInternTo(intern);
}

bool Y_SubPositionEntry::ChangePosArtTo(std::unique_ptr<Y_PosTabEntryArt> art) {
  // Copied first, because the base class replaces m_posArt and the children are given both the new
  // and the former type. If the base class refuses, they are not touched.
  const auto bisher = m_posArt->CreateCopy();
  return Y_UnterEntryBasis::ChangePosArtTo(std::move(art)) && m_folgeZubehoere.SetPosArt(m_posArt.get(), bisher.get());
}

void Y_SubPositionEntry::ChangeMwstTo(const Y_ID& mwst, const Y_ID& mwst2) {
  Y_UnterEntryBasis::ChangeMwstTo(mwst, mwst2);
  // Only children charged into this accessory get its VAT; the others keep their own.
  for (IFolgeZubehoerEntry* entry : m_folgeZubehoere)
    if (entry->IsVerrechnet()) GiveMwst(*entry);
}

// Hiding and suppressing are passed on; going back is not.
bool Y_SubPositionEntry::ChangePreisDarstellungTo(const Y_AtZubehoerPreisDarst& darstellung) {
  if (!Y_UnterEntryBasis::ChangePreisDarstellungTo(darstellung)) return false;
  if (!darstellung.IstVerborgen() && !darstellung.IstUnterdrueckt()) return true;
  // A child that shows its own price keeps it, even below a hidden accessory.
  for (IFolgeZubehoerEntry* entry : m_folgeZubehoere)
    if (!entry->IsAusgewiesen()) entry->SetPreisDarstellung(darstellung.Get());
  return true;
}

// ---- Follow-up accessories

bool Y_SubPositionEntry::HasError() const {
  return m_fehler.HasError() || m_folgeZubehoere.Any(&IPosTabEntry::HasError);
}

bool Y_SubPositionEntry::ContainsDatengeberBasedEntrys(const Y_ID& datengeber) const {
  return m_folgeZubehoere.ContainsDatengeberBasedEntrys(datengeber);
}

// The own id is compared first, then the children are searched. On a miss, found is set to null,
// so a caller must not count on its former value.
bool Y_SubPositionEntry::ElementKid(const Y_ID& kid, IPosTabEntry*& found) {
  if (kid == m_kid) found = this;
  else found = m_folgeZubehoere.pFindKey(kid);
  return found != nullptr;
}

// The edits of the list pass their result through here: a failed one leaves the price alone, and
// the caller gets the result unchanged.
bool Y_SubPositionEntry::NachListenAenderung(bool geaendert) {
  if (geaendert) SetDirty(CausePreis);
  return geaendert;
}

bool Y_SubPositionEntry::AppendFolgeZubehoer(std::unique_ptr<IFolgeZubehoerEntry> entry) {
  return NachListenAenderung(m_folgeZubehoere.Append(*this, std::move(entry)));
}

bool Y_SubPositionEntry::InsertFolgeZubehoer(std::unique_ptr<IFolgeZubehoerEntry> entry, const Y_ID& before) {
  return NachListenAenderung(m_folgeZubehoere.Insert(*this, std::move(entry), before));
}

bool Y_SubPositionEntry::DeleteFolgeZubehoer(const Y_ID& kid) {
  return NachListenAenderung(m_folgeZubehoere.Delete(kid));
}

bool Y_SubPositionEntry::UpdateFolgeZubehoer(const Y_ID& kid, const IFolgeZubehoerEntry* source) {
  return NachListenAenderung(m_folgeZubehoere.Update(kid, source));
}

bool Y_SubPositionEntry::UpdateFolgeZubehoer(const Y_ID& kid, Y_ViewContainer& row) {
  return NachListenAenderung(m_folgeZubehoere.Update(kid, row));
}

bool Y_SubPositionEntry::ExchangeFolgeZubehoer(const Y_ID& kid, std::unique_ptr<IFolgeZubehoerEntry> entry) {
  return NachListenAenderung(m_folgeZubehoere.Exchange(*this, kid, std::move(entry)));
}

// Deletes the first child until none is left. A deletion that fails ends the loop, which would
// otherwise run forever, and the remaining children stay.
void Y_SubPositionEntry::RemoveAllFolgeZubehoere() {
  while (HasChildren() && DeleteFolgeZubehoer(m_folgeZubehoere.pFirst()->GetKid())) continue;
}

bool Y_SubPositionEntry::CopySubPosFrom(const IPosTabEntry* other) {
  const auto* const source = dynamic_cast<const Y_SubPositionEntry*>(other);
  // Null or an entry of another kind is refused before anything has changed.
  if (!source) return false;
  // Two empty lists change nothing, so the price is marked only if at least one side has children.
  NachListenAenderung(HasChildren() || source->HasChildren());  // before the copies replace what was there
  return m_folgeZubehoere.CopyFrom(this, source->m_folgeZubehoere);
}

void Y_SubPositionEntry::AppendSubPosCopies(const Y_PosTabEntryBasis& source) {
  // The source must be of a kind that has such a list, since its pointer is followed directly.
  m_folgeZubehoere.AppendCopies(this, *source.GetFolgeZubehoerListe());
}

bool Y_SubPositionEntry::HandleMengenChangeEffectOnSubPositions() {
  m_folgeZubehoere.HandleMengenChange(*this, L"LUMO_MSG_MENGENCHANGE_EFFECT_ON_FOLGEZUBEHOER");
  return true;
}

// ---- Prices and editors

bool Y_SubPositionEntry::HasVerrechnungsPreisAnteil() const {
  return m_folgeZubehoere.Any(&IPosTabEntry::IsVerrechnet);
}

// The direction joins two facts: up for an accessory that is charged itself, right for one with
// charged children. With both it is ArrowUpRBold, with neither NoSymbol.
Y_AtLumoSymbol Y_SubPositionEntry::GetPreisSymbol(bool verrechnet) const {
  if (HasVerrechnungsPreisAnteil()) return verrechnet ? Y_AtLumoSymbol::ArrowUpRBold() : Y_AtLumoSymbol::ArrowRBold();
  return verrechnet ? Y_AtLumoSymbol::ArrowUpBold() : Y_AtLumoSymbol::NoSymbol();
}

Y_Currency Y_SubPositionEntry::GetVerrechneteAnteile(Y_LumoAnsicht ansicht) const {
  return m_folgeZubehoere.GetVerrechnetenPreisAnteil(ansicht);
}

Y_BEARBEITER(Y_SubPositionEntry, Zubehoer, Y_ZubehoerPreis, Y_SubPositionMenge, Y_SubPositionsZeit,
             Y_SubPositionsGewicht)

std::unique_ptr<Y_SubPositionMenge> Y_SubPositionEntry::CreateZubehoerMengenBearbeiter(bool withSubPositions) {
  // This is the object that CreateMengenBearbeiter makes, under its narrower type. A kind that
  // overrides that method therefore changes both, and has to answer a Y_SubPositionMenge there.
  return YAlsBearbeiter<Y_SubPositionMenge>(CreateMengenBearbeiter(withSubPositions));
}
