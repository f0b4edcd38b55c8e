/*
 * Manages the two child lists of a position, its extensions and its accessories: questions are put
 * to both, changes mostly go to one. The methods that append, insert, delete, update or exchange a
 * child run through NachListenAenderung, which reports a price change when the list has accepted
 * it. Surcharges are extensions too and hang on an attachment in the same list, so deleting or
 * exchanging an attachment, or updating it from another entry, first settles what becomes of them.
 */
#include "lumo/entries/YPositionEntry.h"
#include "lumo/status/YPosTabEntryArt.h"
#include "lumo/subentries/YAnbauZuschlaege.h"
#include "lumo/subentries/YZuschlagFaktorEntry.h"

bool Y_PositionEntry::HasError() const {
  return m_fehler.HasError() || m_extensions.Any(&IPosTabEntry::HasError) || m_zubehoere.Any(&IPosTabEntry::HasError);
}

bool Y_PositionEntry::HasRefToSumZubehoerEntry() const { return m_zubehoere.Any(&IPosTabEntry::IsSummiertesZubehoer); }

bool Y_PositionEntry::ContainsImportedEntrys() const {
  return m_extensions.ContainsImportedEntrys() || m_zubehoere.ContainsImportedEntrys();
}

bool Y_PositionEntry::ContainsServiceBasedEntrys() const {
  return m_extensions.ContainsServiceBasedEntrys() || m_zubehoere.ContainsServiceBasedEntrys();
}

bool Y_PositionEntry::ContainsDatengeberBasedEntrys(const Y_ID& datengeber) const {
  return m_extensions.ContainsDatengeberBasedEntrys(datengeber) ||
         m_zubehoere.ContainsDatengeberBasedEntrys(datengeber);
}

bool Y_PositionEntry::ElementKid(const Y_ID& kid, IPosTabEntry*& found) {
  if (Y_PosTabEntryBasis::ElementKid(kid, found) || !HasChildren()) return found != nullptr;
  found = m_extensions.pFindKey(kid);
  if (!found) found = FindZubehoerExact(kid);
  return found != nullptr;
}

// Both lists are copied even if the first fails, since ok is tested last; a source of another type
// changes nothing.
bool Y_PositionEntry::CopySubPosFrom(const IPosTabEntry* other) {
  const auto* const source = dynamic_cast<const Y_PositionEntry*>(other);
  if (!source) return false;
  NachListenAenderung(HasChildren() || source->HasChildren());  // before the copies replace what was there
  const bool ok = m_extensions.CopyFrom(this, source->m_extensions);
  return m_zubehoere.CopyFrom(this, source->m_zubehoere) && ok;
}

// The source must have both lists, as their pointers are dereferenced. No price change is reported
// here.
void Y_PositionEntry::AppendSubPosCopies(const Y_PosTabEntryBasis& source) {
  m_extensions.AppendCopies(this, *source.GetPosExtensionListe());
  m_zubehoere.AppendCopies(this, *source.GetZubehoerListe());
}

bool Y_PositionEntry::HandleMengenChangeEffectOnSubPositions() {
  m_zubehoere.HandleMengenChange(*this, L"LUMO_MSG_MENGENCHANGE_EFFECT_ON_ZUBEHOER");
  return true;
}

// Hands the result through, so that it can wrap a list call; a refused change reports nothing.
bool Y_PositionEntry::NachListenAenderung(bool geaendert) {
  if (geaendert) ReportPreisAenderung();
  return geaendert;
}

// ---- Accessories

IPosTabEntry* Y_PositionEntry::FindZubehoerExact(const Y_ID& kid) {
  Y_ListPos pos;
  return m_zubehoere.pFindElement(kid, pos);
}

bool Y_PositionEntry::AppendZubehoer(std::unique_ptr<IZubehoerEntry> zubehoer) {
  return NachListenAenderung(m_zubehoere.Append(*this, std::move(zubehoer)));
}

bool Y_PositionEntry::InsertZubehoer(std::unique_ptr<IZubehoerEntry> zubehoer, const Y_ID& before) {
  return NachListenAenderung(m_zubehoere.Insert(*this, std::move(zubehoer), before));
}

bool Y_PositionEntry::DeleteZubehoer(const Y_ID& kid) { return NachListenAenderung(m_zubehoere.Delete(kid)); }

bool Y_PositionEntry::UpdateZubehoer(const Y_ID& kid, const IZubehoerEntry* source) {
  return NachListenAenderung(m_zubehoere.Update(kid, source));
}

bool Y_PositionEntry::UpdateZubehoer(const Y_ID& kid, Y_ViewContainer& row) {
  return NachListenAenderung(m_zubehoere.Update(kid, row));
}

bool Y_PositionEntry::ExchangeZubehoer(const Y_ID& kid, std::unique_ptr<IZubehoerEntry> zubehoer) {
  return NachListenAenderung(m_zubehoere.Exchange(*this, kid, std::move(zubehoer)));
}

// Goes through DeleteZubehoer for each one and stops at the first refusal, which would otherwise
// repeat forever.
void Y_PositionEntry::RemoveAllZubehoerEintraege() {
  while (HasZubehoer() && DeleteZubehoer(m_zubehoere.pFirst()->GetKid())) continue;
}

// ---- Extensions

bool Y_PositionEntry::AppendPosExtension(std::unique_ptr<IPosExtensionEntry> extension) {
  return NachListenAenderung(m_extensions.Append(*this, std::move(extension)));
}

bool Y_PositionEntry::InsertPosExtension(std::unique_ptr<IPosExtensionEntry> extension, const Y_ID& before) {
  return NachListenAenderung(m_extensions.Insert(*this, std::move(extension), before));
}

// The surcharges go first, as they are found by way of their attachment, which must still be in
// the list. Without a successor they are deleted, not passed on.
bool Y_PositionEntry::DeletePosExtension(const Y_ID& kid) {
  RemoveZuschlaege(kid, nullptr);
  if (const IPosExtensionEntry* const extension = m_extensions.pFindKey(kid)) YNameAnbauDerGleichen(*extension);
  return NachListenAenderung(m_extensions.Delete(kid));
}

// Settles the surcharges of an attachment that is about to go or to get the id of nachfolger.
// Nothing happens when kid is not found, has no attachment id, or keeps the same one. The
// deletions here report no price change; that is left to the caller's own change of the list.
void Y_PositionEntry::RemoveZuschlaege(const Y_ID& kid, const IPosExtensionEntry* nachfolger) {
  const IPosExtensionEntry* const anbau = m_extensions.pFindKey(kid);
  const X_Id bisher = anbau ? YGetAnbauId(*anbau) : X_Id(), neu = nachfolger ? YGetAnbauId(*nachfolger) : X_Id();
  if (bisher.IsNull() || bisher == neu) return;
  for (IPosExtensionEntry* const zuschlag : YGetZuschlaege(*anbau)) {
    // Example: an attachment with id A gets a successor with id B. If it was imported, its
    // surcharges are set to B and handed over; if not, or if there is no B, they are deleted.
    if (!anbau->IsImported() || neu.IsNull()) {
      m_extensions.Delete(zuschlag->GetKid());
    } else {  // it has been matched
      YSetAnbauId(*zuschlag, neu);
      YGiveZuschlaege({zuschlag}, *nachfolger);
    }
  }
}

// What else it is edited for leaves its surcharges the kinds that they were given.
static bool GiveNeueArtToZuschlaege(const IPosExtensionEntry& anbau, const Y_PosTabEntryArt& bisher) {
  const Y_PosTabEntryArt& art = *anbau.GetPosArt();
  // Both the class name and the description key must be equal for the surcharges to be left alone.
  return (art.ClassName() == bisher.ClassName() &&
          art.GetPosArtBeschreibungKey() == bisher.GetPosArtBeschreibungKey()) ||
         YGiveArtToZuschlaege(anbau, bisher);
}

bool Y_PositionEntry::UpdatePosExtension(const Y_ID& kid, const IPosExtensionEntry* source) {
  const IPosExtensionEntry* const extension = m_extensions.pFindKey(kid);
  if (source && extension && source->ClassName() == extension->ClassName())
    RemoveZuschlaege(kid, source);  // else refused
  // A copy, because the update works on this same extension and the old kind is needed afterwards
  // for comparison.
  const auto bisher = extension ? extension->GetPosArt()->CreateCopy() : nullptr;
  return NachListenAenderung(m_extensions.Update(kid, source)) && GiveNeueArtToZuschlaege(*extension, *bisher);
}

bool Y_PositionEntry::UpdatePosExtension(const Y_ID& kid, Y_ViewContainer& row) {
  return NachListenAenderung(m_extensions.Update(kid, row));
}

bool Y_PositionEntry::ExchangePosExtension(const Y_ID& kid, std::unique_ptr<IPosExtensionEntry> extension) {
  if (extension) RemoveZuschlaege(kid, extension.get());
  // neu stays usable after the move below, when the unique_ptr is already empty.
  const IPosExtensionEntry *const bisher = m_extensions.pFindKey(kid), *const neu = extension.get();
  if (!bisher || !neu) return false;
  YNameAnbauDerGleichen(*bisher);
  // A new surcharge of the same type of attachment takes the place at that one, unless it names another.
  const Y_ZuschlagFaktorEntry* const zuschlag = bisher->GetZuschlagFaktorEntry();
  Y_ZuschlagFaktorEntry* const neuer = extension->GetZuschlagFaktorEntry();
  if (zuschlag && neuer && neuer->GetAnbauKid().IsNull() && neuer->GetAnbauRef() == zuschlag->GetAnbauRef())
    neuer->SetAnbau(zuschlag->GetAnbauRef(), zuschlag->GetAnbauKid());
  // Collected after RemoveZuschlaege and before the exchange: these are the surcharges that
  // remain, and bisher must not be used once the list has given it up.
  const std::vector<IPosExtensionEntry*> zuschlaege = YGetZuschlaege(*bisher);
  const auto art = bisher->GetPosArt()->CreateCopy();
  if (!NachListenAenderung(m_extensions.Exchange(*this, kid, std::move(extension)))) return false;
  YGiveZuschlaege(zuschlaege, *neu);
  return GiveNeueArtToZuschlaege(*neu, *art);
}

void Y_PositionEntry::RemoveAllPosExtensionEintraege() {
  // Asked before the removal, after which there would be nothing left to report.
  NachListenAenderung(HasExtension());
  m_extensions.RemoveAll();
}
