/*
 * Passes reads and changes of an entry's quantity on to the shared Y_ArtikelMenge. The setters for
 * total, basis, formula and dimensions first drop a value that is already there, then call the
 * hook of the derived class, then change the quantity; the hook has to come first, while the old
 * quantity still stands. Measures handed out for a change are handled differently: their state is
 * archived beforehand and compared in the destructor, which marks entry and quantity dirty.
 */
#include "lumo/measures/YPosTabEntryMenge.h"

#include "lumo/entries/IPositionEntry.h"
#include "lumo/prices/YBetrag.h"
#include "lumo/subentries/IFolgeZubehoerEntry.h"
#include "lumo/subentries/IPosExtensionEntry.h"
#include "lumo/subentries/IZubehoerEntry.h"
#include "lumo/subentries/YZuschlagFaktorEntry.h"
#include "platform/appfw/YViewContainer.h"
#include "platform/core/YArchive.h"
#include "platform/core/YDouble.h"
#include "platform/core/YErrorHandler.h"
#include "platform/core/YException.h"
#include "platform/core/YObjSet.h"
#include "platform/core/YValidator.h"
#include "platform/trade/IEinheit.h"

Y_PosTabEntryMenge::Y_PosTabEntryMenge(IPosTabEntry* entry, Y_ArtikelMenge& menge) : m_entry(entry), m_menge(menge) {}

// Does nothing unless the measures were handed out for a change and there is an entry. Comparing
// archives instead of noting the access means that a caller who changed nothing, or restored the
// old values, marks nothing dirty.
Y_PosTabEntryMenge::~Y_PosTabEntryMenge() {
  if (!m_masseVorher || !m_entry) return;
  // A destructor is noexcept by default, so an exception that left it would end the program; it is
  // reported instead.
  try {
    if (GetMasse().IsEqualTo(*m_masseVorher)) return;
    m_entry->SetDirty(IPosTabEntry::CauseVermassung);
    m_menge.SetDirty(GetMengenServer());
  } catch (...) {  // a unit is gone, say
    Y_Error error;
    YCORE_ReportUncaughtException(error, StaticClassName());
    YReportError(error);
  }
}

// Only the first call takes the snapshot. A later one would archive measures that may have been
// changed already, and the destructor would miss those changes.
Y_MassListe& Y_PosTabEntryMenge::GetEinzelMengen() {
  if (!m_masseVorher) m_masseVorher = std::make_unique<const Y_Archive>(GetMasse());
  return m_menge.GetEinzelMengen();
}

Y_Archive Y_PosTabEntryMenge::GetMasse() const {
  Y_Archive archive;
  // m_menge is a reference, so the const of this method does not extend to it; as_const selects
  // the const overload.
  for (const IMass* mass : std::as_const(m_menge).GetEinzelMengen()) mass->StoreToArchive(archive);
  return archive;
}

int Y_PosTabEntryMenge::GetStueck() const { return m_entry ? m_entry->GetStueck() : 0; }

const Y_PosTabEntryListe* Y_PosTabEntryMenge::GetMengenServer() const {
  return m_entry ? m_entry->GetMengenServer() : nullptr;
}

// Stops at the first missing unit among the shown one, the original one and those of the measures.
// What was added before stays in the caller's set, so after false the set may be incomplete. A
// technical variable without a unit is skipped and does not make the answer false.
template <class Add>
bool Y_PosTabEntryMenge::FuerAlleEinheiten(Add add) const {
  const auto addWenn = [&](const IEinheit* einheit) {
    if (einheit) add(*einheit);
    return einheit != nullptr;
  };
  const Y_MassListe& masse = m_menge.GetEinzelMengen();
  for (const Y_TechnikBerModus& modus : m_menge.GetTechnikBerModi()) addWenn(modus.GetMenge().GetEinheit());  // if any
  return addWenn(m_menge.GetEinheit(Y_ArtikelMenge::AnzeigeEinheit)) &&
         addWenn(m_menge.GetEinheit(Y_ArtikelMenge::OriginalEinheit)) &&
         std::all_of(masse.begin(), masse.end(), [&](const IMass* mass) { return addWenn(mass->GetEinheit()); });
}
bool Y_PosTabEntryMenge::GetEinheitenRefs(Y_Kid_Set& kids) const {
  return FuerAlleEinheiten([&](const IEinheit& einheit) { kids.Add(einheit.GetKid()); });
}
bool Y_PosTabEntryMenge::GetEinheitenRefs(Y_String_Set& kurzBezen) const {
  return FuerAlleEinheiten([&](const IEinheit& einheit) { kurzBezen.Add(einheit.GetKurzBez()); });
}

std::unique_ptr<Y_Validator> Y_PosTabEntryMenge::CreateAnzeigeMengenValidator() const {
  return m_menge.CreateGesamtMengenValidator(Y_ArtikelMenge::AnzeigeEinheit);
}
std::unique_ptr<Y_Validator> Y_PosTabEntryMenge::CreateGesamtMengenValidator() const {
  return m_menge.CreateGesamtMengenValidator(Y_ArtikelMenge::OriginalEinheit);
}
std::unique_ptr<Y_Validator> Y_PosTabEntryMenge::CreateMengenFormelValidator(wchar_t decSeparator) {
  return m_menge.CreateMengenFormelValidator(decSeparator);
}
bool Y_PosTabEntryMenge::CreateDimensionValidatorList(Y_ValidatorListe& liste, wchar_t decSeparator) {
  return m_menge.CreateDimensionValidatorList(liste, decSeparator);
}

// The new value is compared with the total in the unit that is shown. A number that YIsBetrag
// rejects, or a quantity that is not entered by hand, leaves everything as it is, and the hook is
// not called.
void Y_PosTabEntryMenge::SetGesamtMenge(double wert) {
  if (!YIsBetrag(wert) || !IsMengenHandeingabeActive() || AreDoublesEqual(wert, GetGesamtMenge().GetValue())) return;
  HandleMengenChangeEffectOnSubPositions();
  m_menge.SetHandeingabeMenge(wert);
}

void Y_PosTabEntryMenge::SetMengenBasis(const Y_AtMengenBasis& basis) {
  if (basis == GetMengenBasis()) return;
  HandleMengenChangeEffectOnSubPositions();
  m_menge.SetMengenBasis(basis);
}

// Needs the entry, because its quantity server is passed along with the formula; SetGesamtMenge
// and SetMengenBasis also work without one.
void Y_PosTabEntryMenge::SetMengenFormel(const Y_LStringW& formel) {
  if (!m_entry || formel == GetGesamtMengenFormel()) return;
  HandleMengenChangeEffectOnSubPositions();
  m_menge.SetMengenFormel(formel, GetMengenServer());
}

// Without an entry the answer is false and changed is not written, so the caller has to initialize
// it.
bool Y_PosTabEntryMenge::ChangeEinheitTo(const IEinheit* einheit, bool& changed) {
  return m_entry && m_menge.ChangeEinheitTo(einheit, GetMengenServer(), changed);
}
bool Y_PosTabEntryMenge::ChangeAnzeigeEinheitTo(const IEinheit* einheit, bool& changed) {
  return m_entry && m_menge.ChangeAnzeigeEinheitTo(einheit, GetMengenServer(), changed);
}

// False also stands for no entry or no rows. The comparison must precede the hook, or unchanged
// rows would already affect the quantities below.
bool Y_PosTabEntryMenge::TakeVermassung(Y_ViewContainerSequenz& rows, const Y_PosTabEntryListe* mengenServer) {
  if (!m_entry || rows.IsEmpty() || m_menge.CompareVermassungsDaten(rows)) return false;
  HandleMengenChangeEffectOnSubPositions();
  return m_menge.SetVermassungsDaten(rows, mengenServer);
}

// Asks at most once in the life of this object, however many changes follow. The flag is set after
// the call, so an entry that throws is asked again at the next change. The cast holds because the
// constructors of the derived classes accept only their own kind of entry.
template <class Entry>
bool Y_PosTabEntryMenge::AskOnce() {
  if (m_effectHandled) return true;
  if (!m_entry) return false;
  static_cast<Entry*>(m_entry)->HandleMengenChangeEffectOnSubPositions();
  return m_effectHandled = true;
}

Y_PositionsMenge::Y_PositionsMenge(IPositionEntry* entry, Y_ArtikelMenge& menge) : Y_PosTabEntryMenge(entry, menge) {}
bool Y_PositionsMenge::HandleMengenChangeEffectOnSubPositions() { return AskOnce<IPositionEntry>(); }

void Y_PositionsMenge::SetVermassungsDaten(Y_ViewContainerSequenz& rows) {
  // Accumulates, so that a later call with the same rows does not erase an earlier change.
  m_vermassungChanged |= TakeVermassung(rows, GetMengenServer());
}
void Y_PositionsMenge::SetAufmassDaten(Y_ViewContainerSequenz& rows) { TakeVermassung(rows, nullptr); }

// Asks nobody: the quantity changes with the measures or the number that come next.
bool Y_PositionsMenge::SetMengeBilden(bool on) {
  m_menge.SetMengenBasis(on ? Y_AtMengenBasis::TeilMengen() : Y_AtMengenBasis::Handeingabe());
  return true;
}

Y_SubPositionMenge::Y_SubPositionMenge(IZubehoerEntry* entry, Y_ArtikelMenge& menge)
    : Y_PosTabEntryMenge(entry, menge) {}
bool Y_SubPositionMenge::HandleMengenChangeEffectOnSubPositions() { return AskOnce<IZubehoerEntry>(); }

Y_FolgeZubehoerMenge::Y_FolgeZubehoerMenge(IFolgeZubehoerEntry* entry, Y_ArtikelMenge& menge)
    : Y_PosTabEntryMenge(entry, menge) {}

Y_PosExtensionMenge::Y_PosExtensionMenge(IPosExtensionEntry* entry, Y_ArtikelMenge& menge)
    : Y_PosTabEntryMenge(entry, menge) {}

// Has no once-only guard: each change notes the typed quantity again. An extension without a
// surcharge factor entry has nothing to note.
bool Y_PosExtensionMenge::HandleMengenChangeEffectOnSubPositions() {
  auto* const extension = static_cast<IPosExtensionEntry*>(m_entry);
  if (extension && extension->GetZuschlagFaktorEntry()) extension->GetZuschlagFaktorEntry()->NoteGetippteMenge();
  return true;
}
