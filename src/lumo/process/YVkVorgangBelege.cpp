// The process and its documents: finding them, what they make of it, and saving all.
#include "lumo/documents/IBeleg.h"
#include "lumo/documents/YShortBelegListe.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/process/YVorgangManager.h"
#include "lumo/status/YNachfolger.h"
#include "platform/appfw/YSettings.h"
#include "platform/core/YAnswerScope.h"
#include "platform/core/YEntlasse.h"
#include "platform/store/IWorkSpace.h"

namespace {
using Ref = Y_Ref1To1Beleg;

// The returned test holds both arguments by reference, so it has to be used while they live, as
// the Find calls do within one expression. The kind must match exactly, the number without regard
// to case: "ab-12" finds "AB-12" of the same kind.
auto HasNummer(const Y_LStringW& nummer, const Y_AtVKBelegArt& art) {
  return [&](const Ref& ref) { return ref.GetBelegArt() == art && ref.GetBelegNummer().CompareNoCase(nummer) == 0; };
}

// Kid, number and kind all come from the reference, so a short entry needs no GetObj and can be
// had for a document that cannot be read. A null reference gives a null entry.
std::unique_ptr<Y_ShortBelegListEntry> ShortEntryOf(const Ref* ref) {
  if (!ref) return nullptr;
  return std::make_unique<Y_ShortBelegListEntry>(ref->GetKid(), ref->GetBelegNummer(), ref->GetBelegArt());
}

template <class Test>
Y_TransferBeleg* FindTransferBeleg(const Y_VkVorgang& vorgang, Test test) {
  // The kind is tested before the caller's test, and GetObj is called only for the first match. If
  // that one yields no object the answer is null; the search does not go on to a second match.
  Ref* const found =
      vorgang.GetStatusIterator().Find([&](Ref& ref) { return ref.GetBelegArt().IsValidTransferBeleg() && test(ref); });
  IBeleg* const beleg = found ? found->GetObj(&vorgang) : nullptr;
  return beleg ? beleg->GetTransferBeleg() : nullptr;
}

IBeleg* FindReadable(const Y_VkVorgang& vorgang, const Y_AtVKBelegArt& art) {
  // Here GetObj is part of the test: a document of the right kind that yields no object is passed
  // over and the next one is tried.
  Ref* const found =
      vorgang.GetStatusIterator().Find([&](Ref& ref) { return ref.GetBelegArt() == art && ref.GetObj(&vorgang); });
  return found ? found->GetObj(&vorgang) : nullptr;
}

}  // namespace

// ---- Finding

IBeleg* Y_VkVorgang::GetBeleg(const Y_ID& kid) const { return m_belege.pFindKey(kid); }

IBeleg* Y_VkVorgang::GetIntactBeleg(const Y_ID& kid, Y_Error& error) const {
  // Opened before the lookup, because AreComplete is asked below about what the lookup could find
  // out.
  const Y_AnswerScope answers(Y_AnswerScope::Step);
  Y_ListPos pos;
  IBeleg* const beleg = m_belege.pFindKey(kid, pos);
  // Needed even without a document: the reference still knows the number, which says more in the
  // message than the kid.
  const Ref* const ref = m_belege.pCurr(pos);
  if (beleg && !ref->IsDamaged()) return beleg;
  if (!beleg && !answers.AreComplete(error)) return nullptr;  // it is there, and cannot be read for the moment
  // A document that was found but is damaged gives the first key, one that was not found the
  // second. The argument is the number if there is a reference, else the kid as text.
  error.AddTailErrKey(beleg ? Y_LStringW(L"ERF_ERR_BELEGDATA_CORRUPT") : L"ERR_LUMO_SELBELEG_NOT_FOUND",
                      {ref ? ref->GetBelegNummer() : kid.ToString()});
  return nullptr;
}

IBeleg* Y_VkVorgang::GetBelegByBelegNr(const Y_LStringW& nummer, const Y_AtVKBelegArt& art) const {
  Ref* const ref = GetStatusIterator().Find(HasNummer(nummer, art));
  return ref ? ref->GetObj(this) : nullptr;
}

Y_TransferBeleg* Y_VkVorgang::GetTransferBeleg(const Y_ID& kid) const {
  // A kid that belongs to a document of another kind gives null, since FindTransferBeleg lets only
  // transfer documents through.
  return FindTransferBeleg(*this, [&](const Ref& ref) { return ref.GetKid() == kid; });
}

Y_TransferBeleg* Y_VkVorgang::GetTransferBelegByBelegNr(const Y_LStringW& nummer) const {
  // The kind is not part of the question here: if two transfer documents of different kinds share
  // the number, the first in the list is the answer.
  return FindTransferBeleg(*this, [&](const Ref& ref) { return ref.GetBelegNummer().CompareNoCase(nummer) == 0; });
}

Y_HauptAuftrag* Y_VkVorgang::GetHauptAuftrag() const {
  IBeleg* const beleg = FindReadable(*this, Y_AtVKBelegArt::HauptAuftrag());
  return beleg ? beleg->GetHauptAuftrag() : nullptr;
}

Y_LvAbrechnung* Y_VkVorgang::GetLvAbrechnung() const {
  IBeleg* const beleg = FindReadable(*this, Y_AtVKBelegArt::LvAbrechnung());
  return beleg ? beleg->GetLvAbrechnung() : nullptr;
}

std::unique_ptr<Y_ShortBelegListEntry> Y_VkVorgang::GetShortBelegRef(const Y_ID& kid) const {
  return ShortEntryOf(YFindRef(*this, kid));
}

std::unique_ptr<Y_ShortBelegListEntry> Y_VkVorgang::GetShortBelegRefByBelegNr(const Y_LStringW& nummer,
                                                                              const Y_AtVKBelegArt& art) const {
  return ShortEntryOf(GetStatusIterator().Find(HasNummer(nummer, art)));
}

int Y_VkVorgang::GetCountBelegeOfType(const Y_AtVKBelegArt& art) const {
  int count = 0;
  // The comparison adds 1 or 0, so two matches among five documents give 2. References are enough;
  // no document is fetched.
  for (const Ref* ref : GetStatusIterator()) count += ref->GetBelegArt() == art;
  return count;
}

bool Y_VkVorgang::ContainsGpAssignment(const Y_ID& gp) const {
  return GetStatusIterator().Find([&](const Ref& ref) { return ref.GetGpId() == gp; });
}

bool Y_VkVorgang::ContainsMultipleGpAssignments() const {
  // Compares with the partner of the process, not the documents with each other. One document of
  // another partner is enough for true, and a process without documents gives false.
  return GetStatusIterator().Find([&](const Ref& ref) { return ref.GetGpId() != GetGpId().ToKid(); });
}

Y_DateTime Y_VkVorgang::GetAenderungsDatumForBeleg(const IBeleg* beleg) const {
  const X_DateTime stored = beleg ? m_belege.GetAenderungsDatumForBeleg(beleg->GetKid()) : X_DateTime();
  // Without a document, or without a stored date, the answer is the present moment, so two such
  // calls can differ.
  return stored.IsNull() ? Y_DateTime::GetActualDateTime() : stored.GetValue();
}

const IUser* Y_VkVorgang::GetLastBearbeiterForBeleg(const IBeleg* beleg) const {
  // No document and no stored user both end in a null id, and so in a null user.
  const X_Id user = beleg ? m_belege.GetLastBearbeiterForBeleg(beleg->GetKid()) : X_Id();
  return user.IsNull() ? nullptr : YGetSettings().GetUserManager().GetUser(user.ToKid());
}

// ---- What they make of the process

bool Y_VkVorgang::SetAbrechnungsArt(const Y_AtVorgangAbrechnungsArt& art) {
  m_daten.abrechnungsArt = art;
  // The flag is the one that AktualisiereVorgangStatus last worked out. Without a main order
  // nothing is called and the answer is true.
  return !m_hatHauptAuftrag || NoteBelegeChanged();  // what can be billed depends on it only beside a main order
}

bool Y_VkVorgang::AktualisiereVorgangStatus() {
  // The three flags are renewed at once, while the status is only marked stale and worked out in
  // GetVorgangStatus. Whatever changes the set of documents has to end here, as ReadBelege does,
  // or both describe the former set.
  m_hatHauptAuftrag = ContainsBelegOfType(Y_AtVKBelegArt::HauptAuftrag());
  m_hatLvAbrechnung = ContainsBelegOfType(Y_AtVKBelegArt::LvAbrechnung());
  m_hatLv = ContainsBelegOfType(Y_AtVKBelegArt::Lv());
  m_daten.statusVeraltet = true;
  return true;
}

// The rules ask each document about all others. Many can change before somebody wants to know.
const Y_VorgangStatus& Y_VkVorgang::GetVorgangStatus() const {
  using Regeln = Y_VorgangManager;
  Y_VorgangStatus& status = m_daten.status;
  // The mark is cleared before the rules run. A rule that asks for the status meanwhile gets the
  // one being filled instead of starting all the rules again without end.
  if (!std::exchange(m_daten.statusVeraltet, false)) return status;
  status.SetEnableAngebotCreation(Regeln::CanEnableAngebotCreation(this));
  status.SetEnableAuftragCreation(Regeln::CanEnableAuftragCreation(this));
  status.SetEnableHauptAuftragCreation(Regeln::CanEnableHauptAuftragCreation(this));
  status.SetEnableLeistungsVerzeichnisCreation(Regeln::CanEnableLeistungsVerzeichnisCreation(this));
  status.SetEnableBetriebsAuftragCreation(Regeln::CanEnableBetriebsAuftragCreation(this));
  status.SetEnableLieferscheinCreation(Regeln::CanEnableLieferscheinCreation(this));
  status.SetEnableLvAbrechnungCreation(Regeln::CanEnableLvAbrechnungCreation(this));
  // Both kinds of part payment share one rule; the flag alone tells them apart, false for the
  // plain one and true for the next.
  status.SetEnableAbschlagsZahlungCreation(Regeln::CanEnableAbschlagsZahlungCreation(this, false));
  status.SetEnablePosBezAbschlagsZahlungCreation(Regeln::CanEnableAbschlagsZahlungCreation(this, true));
  status.SetEnableTeilRechnungCreation(Regeln::CanEnableTeilRechnungCreation(this));
  status.SetEnableSchlussRechnungCreation(Regeln::CanEnableSchlussRechnungCreation(this));
  status.SetEnableBuergschaftsRechnungCreation(Regeln::CanEnableBuergschaftsRechnungCreation(this));
  status.SetEnableRechnungCreation(Regeln::CanEnableRechnungCreation(this));
  status.SetEnableGutschriftCreation(Regeln::CanEnableGutschriftCreation(this));
  status.SetEnableVertragCreation(Regeln::CanEnableVertragCreation(this));
  status.SetEnableAnfrageCreation(Regeln::CanEnableAnfrageCreation(this));
  status.SetEnableBestellungCreation(Regeln::CanEnableBestellungCreation(this));
  status.SetEnableAustauschBelegCreation(Regeln::CanEnableAustauschBelegCreation(this));
  return status;
}

// ---- Saving

bool Y_VkVorgang::Save() {
  IWorkSpace* const workSpace = GetWorkSpace();
  if (!workSpace || !workSpace->GetDatabase()) return YReportError(L"ERR_LUMO_VORGANG_OHNE_DATENBANK");
  Y_Error reasons;
  {
    const Y_ErrorHandlerCookie cookie(reasons);  // nobody is to read a message while the others wait for the database
    if (workSpace->Update(*this)) return true;
  }
  // Reported only after the block has closed, when the cookie no longer diverts messages into
  // reasons. What was collected there goes along as the cause.
  return YReportError(L"ERR_LUMO_VORGANG_NICHT_GESPEICHERT", {GetVorgangsNummer()}, reasons);
}

bool Y_VkVorgang::SaveChangesBelege() { return m_belege.SaveChanges(); }

bool Y_VkVorgang::Reload() {
  YVergissEntlassene();
  // Without a workspace the answer is false, but the call above has been made all the same.
  return GetWorkSpace() && GetWorkSpace()->Reload(*this);
}

bool Y_VkVorgang::PrepareRemovingFromWorkSpace() {
  YVergissEntlassene();  // a service that runs for months never reloads one
  return m_belege.RemoveDependenciesFromWorkSpace();
}
