/*
 * Stands for one document of a process and reads it from the database when it is first needed.
 * Until then the questions are answered from a summary, which is kept in the archive of the
 * process; afterwards the document answers them itself. EnsureRefObjPresence leads through Read to
 * LoadBelegFromSrcObj, which keeps the record without its data, then the document. SaveChanges
 * writes or deletes the record according to the modification flag, and a successful write renews
 * record and summary. The flags for a missing record, a damaged document and a load in progress
 * decide what may be read or saved.
 */
#include "lumo/process/YRef1To1Beleg.h"

#include "lumo/documents/YAbschlagsZahlung.h"
#include "lumo/documents/YBelegFactory.h"
#include "lumo/process/YGuarded.h"
#include "lumo/process/YStorableBeleg.h"
#include "lumo/totalstable/YSumTab.h"
#include "platform/appfw/YProzessInfo.h"
#include "platform/core/YAnswerScope.h"
#include "platform/core/YEntlasse.h"
#include "platform/core/YStored.h"
#include "platform/store/IWorkSpace.h"

namespace {
enum class Found { Yes, Missing, Failed };  // Failed, which is reported: the database could not say

Found Read(IWorkSpace* workSpace, Y_StorableBeleg& record) {
  if (!workSpace || !workSpace->GetDatabase()) {
    YReportError(L"ERR_LUMO_VORGANG_OHNE_DATENBANK");
    return Found::Failed;
  }
  Y_Error error;
  bool read = false;
  {
    const Y_ErrorHandlerCookie cookie(error);
    read = workSpace->Reload(record);
  }
  // A missing record is told by the key of the first error. It returns unreported, as the callers
  // give their own message or, when deleting, take it for success.
  if (!read && !error.IsEmpty() && error.ErrorItemListe()[0].GetKey() == L"YSTORE_ERR_NO_RECORD") return Found::Missing;
  YReportError(error);
  if (read) return Found::Yes;
  YMissAnswer(error);
  return Found::Failed;
}

bool IsInPosMode(const IBeleg& beleg) {
  return beleg.IsAbschlagsZahlung() && beleg.GetAbschlagsZahlung()->IsPosModeSet();
}

X_Id ReferenzOf(const IBeleg& beleg) { return beleg.HasReferenzBeleg() ? beleg.GetReferenzBelegId() : X_Id(); }
X_Id SummenHerkunftOf(const IBeleg& beleg) {
  return beleg.SupportsBelegSummen() ? beleg.GetSummenDaten()->GetHerkunftsBelegId() : X_Id();
}
}  // namespace

Y_Ref1To1Beleg::Y_Ref1To1Beleg(IWorkSpace* workSpace) : m_workSpace(workSpace) {}
Y_Ref1To1Beleg::Y_Ref1To1Beleg(const Y_ID& kid, IWorkSpace* workSpace) : m_workSpace(workSpace), m_kid(kid) {
  // This id marks a reference that is not known yet; GetReferenzBelegId with a process takes it as
  // the sign to read the document.
  m_summary.referenzBeleg = Y_KidFactory::GetKidAlleEintraege();
}
Y_Ref1To1Beleg::Y_Ref1To1Beleg(std::unique_ptr<IBeleg> beleg, IWorkSpace* workSpace)
    : m_workSpace(workSpace), m_kid(beleg->GetKid()), m_beleg(std::move(beleg)) {}
// A caller up the stack may still work on the document during a host call, so YEntlasse decides
// how long it lives.
Y_Ref1To1Beleg::~Y_Ref1To1Beleg() { YEntlasse(std::move(m_beleg)); }

// ---- What is known of the document

Y_Ref1To1Beleg::Summary Y_Ref1To1Beleg::Summary::Of(const IBeleg& beleg) {
  // A new member needs a line here and, to last in the archive, one in Fields with a new version
  // number.
  return {.nummer = beleg.GetBelegNummer(),
          .externeNummer = beleg.GetExterneBelegNr(),
          .art = beleg.GetBelegArt(),
          .aktiv = beleg.IsAktiv(),
          .posMode = IsInPosMode(beleg),
          .hauptAuftragRef = beleg.HasHauptAuftragRef(),
          .gp = beleg.GetGpId().ToKid(),
          .referenzBeleg = ReferenzOf(beleg),
          .summenHerkunft = SummenHerkunftOf(beleg),
          .vorgaenger = beleg.GetVorgaengerBelegIds(),
          .vorgaengerKnown = true,
          .baStatus = beleg.GetBAStatus(),
          .lieferStatus = beleg.GetLieferStatus(),
          .vertragStatus = beleg.GetVertragStatus(),
          .betriebsStatus = beleg.GetBetriebsStatus(),
          .abrechnungsStatus = beleg.GetAbrechnungsStatus(),
          .uebernahmeStatus = beleg.GetUebernahmeStatus()};
}

// The answer of the document, or while that is not read, what its record says
#define Y_FRAGE(Antwort, Name, Frage, Bekannt) \
  Antwort Y_Ref1To1Beleg::Name() const { return Whole() ? m_beleg->Frage() : m_summary.Bekannt; }
Y_FRAGE(Y_LStringW, GetBelegNummer, GetBelegNummer, nummer)
Y_FRAGE(Y_LStringW, GetExtBelegNummer, GetExterneBelegNr, externeNummer)
Y_FRAGE(Y_AtVKBelegArt, GetBelegArt, GetBelegArt, art)
Y_FRAGE(bool, IsAktiv, IsAktiv, aktiv)
Y_FRAGE(bool, HasHauptAuftragRef, HasHauptAuftragRef, hauptAuftragRef)
Y_FRAGE(Y_AtBAStatus, GetBAStatus, GetBAStatus, baStatus)
Y_FRAGE(Y_AtLieferStatus, GetLieferStatus, GetLieferStatus, lieferStatus)
Y_FRAGE(Y_AtVertragStatus, GetVertragStatus, GetVertragStatus, vertragStatus)
Y_FRAGE(Y_AtBetriebsStatus, GetBetriebsStatus, GetBetriebsStatus, betriebsStatus)
Y_FRAGE(Y_AtAbrechnungStatus, GetAbrechnungsStatus, GetAbrechnungsStatus, abrechnungsStatus)
Y_FRAGE(Y_AtBelegUebernahmeStatus, GetUebernahmeStatus, GetUebernahmeStatus, uebernahmeStatus)
#undef Y_FRAGE

Y_ID Y_Ref1To1Beleg::GetGpId() const { return Whole() ? m_beleg->GetGpId().ToKid() : m_summary.gp; }
bool Y_Ref1To1Beleg::IsInAktiv() const { return Whole() ? m_beleg->IsInAktiv() : !m_summary.aktiv; }
bool Y_Ref1To1Beleg::IsPosModeSet() const { return Whole() ? IsInPosMode(*m_beleg) : m_summary.posMode; }
X_Id Y_Ref1To1Beleg::GetReferenzBelegId() const { return Whole() ? ReferenzOf(*m_beleg) : m_summary.referenzBeleg; }
int Y_Ref1To1Beleg::GetAnzVorgBelege() const {
  return (Whole() ? m_beleg->GetVorgaengerBelegIds() : m_summary.vorgaenger).Anzahl();
}

Y_Kid_Set Y_Ref1To1Beleg::GetVorgaengerIds(const Y_VkVorgang* vorgang) {
  if (!m_summary.vorgaengerKnown) EnsureRefObjPresence(vorgang);
  return Whole() ? m_beleg->GetVorgaengerBelegIds() : m_summary.vorgaenger;
}

X_Id Y_Ref1To1Beleg::GetReferenzBelegId(const Y_VkVorgang* vorgang) {
  if (m_summary.referenzBeleg == X_Id(Y_KidFactory::GetKidAlleEintraege())) EnsureRefObjPresence(vorgang);
  return GetReferenzBelegId();
}

bool Y_Ref1To1Beleg::IsBelegMyRefBeleg(const Y_ID& kid, const Y_VkVorgang* vorgang) {
  return GetReferenzBelegId(vorgang) == X_Id(kid);
}

bool Y_Ref1To1Beleg::IsBelegMyVorgaengerBeleg(const Y_ID& kid, const Y_VkVorgang* vorgang) {
  return GetVorgaengerIds(vorgang).Contains(kid);
}

bool Y_Ref1To1Beleg::IsBelegMyVorgaengerBeleg(const IBeleg* beleg) {
  return beleg && IsBelegMyVorgaengerBeleg(beleg->GetKid(), beleg->GetVorgang());
}

bool Y_Ref1To1Beleg::HasSummenAus(const Y_ID& kid) const {
  return (Whole() ? SummenHerkunftOf(*m_beleg) : m_summary.summenHerkunft) == X_Id(kid);
}

// ---- Reading the document

const Y_StorableBeleg* Y_Ref1To1Beleg::GetSrcObj(const Y_VkVorgang* vorgang) {
  EnsureRefObjPresence(vorgang);
  // Has no document data, as Remember strips them, and is null as long as nothing was read or
  // saved.
  return m_record.get();
}

// Only a record that is certainly gone takes the reference out of its process. After any other failure, a locked
// database say, the next access tries again.
bool Y_Ref1To1Beleg::EnsureRefObjPresence(const Y_VkVorgang* vorgang) {
  // While a document loads, it may come back here through its process; m_busy turns that away
  // instead of starting a second load. A missing record is not asked for again until RejectChanges
  // or RemoveFromWorkSpace clears the flag.
  if (m_recordMissing || m_busy) return false;
  if (!m_kid.IsValid()) {
    YGetActiveErrorHandler().ShowMessage(L"ungültige Obj-Id");
    return false;
  }
  if (m_beleg || !vorgang) return m_beleg != nullptr;
  Y_StorableBeleg record(m_kid, m_workSpace);
  const Found found = Read(m_workSpace, record);
  if (found == Found::Missing) {
    m_recordMissing = true;
    ModFlagToDelete();
    return YReportError(L"ERR_LUMO_SELBELEG_NOT_FOUND", {m_summary.nummer});
  }
  if (found == Found::Yes) LoadBelegFromSrcObj(vorgang, record);
  // A damaged document counts as present; a record without document data does not, although its
  // loading returned true.
  return m_beleg != nullptr;
}

bool Y_Ref1To1Beleg::LoadBelegFromSrcObj(const Y_VkVorgang* vorgang, const Y_StorableBeleg& record) {
  Remember(record);
  if (!record.HasBelegData()) return true;  // the record has said so
  Y_Error error;
  std::unique_ptr<IBeleg> beleg;
  const Y_AnswerScope answers(Y_AnswerScope::Step);
  // YGuarded catches whatever the work throws, so m_busy is always reset below.
  m_busy = true;
  // Whole means that the data were there, a document could be made and read without damage, and
  // its id is the one asked for.
  const bool whole = YGuarded(error, Y_ErrorItem(L"Error loading Beleg: " + record.GetBelegNummer()), [&] {
    const Y_ArchiveRef data = record.GetBelegData();
    if (!data) return false;
    Y_Archive archive(*data);
    beleg = Y_BelegFactory::CreateBelegFromArchive(const_cast<Y_VkVorgang*>(vorgang), archive);
    if (beleg) beleg->LoadFromArchive(archive);
    return beleg && !archive.IsDamaged() && beleg->GetKid() == m_kid;
  });
  m_busy = false;
  // What was read is dropped here and m_beleg stays empty, so the next access loads again.
  if (!whole && !answers.AreComplete(error)) {  // no damage: as long as a table is locked, its units seem deleted
    error.AddHeadErrKey(L"ERF_ERR_BELEG_OHNE_STAMMDATEN", {record.GetBelegNummer()});
    return YReportError(error);
  }
  // What could be read of a damaged document is kept to be looked at, and the summary stays as it
  // was. If no object came about, nothing is marked as damaged.
  m_beleg = std::move(beleg);
  m_damaged = m_beleg && !whole;
  if (whole) m_summary = Summary::Of(*m_beleg);
  else error.AddHeadErrKey(L"ERF_ERR_BELEGDATA_CORRUPT", {record.GetBelegNummer()});
  YReportError(error);
  return true;
}

void Y_Ref1To1Beleg::Remember(const Y_StorableBeleg& record) {
  const auto kept = std::make_shared<Y_StorableBeleg>(m_workSpace);
  record.CopyDataTo(kept.get());
  kept->SetBelegData({});
  m_record = kept;
}

bool Y_Ref1To1Beleg::Reload(const Y_VkVorgang* vorgang) {
  // A document that was never saved is given up by this, so the next line ends the method with
  // success.
  RejectChanges();
  if (!m_beleg) return true;
  Y_StorableBeleg record(m_kid, m_workSpace);
  const Found found = Read(m_workSpace, record);
  if (found == Found::Missing) return YReportError(L"ERR_LUMO_SELBELEG_NOT_FOUND", {GetBelegNummer()});
  if (found == Found::Failed) return false;
  // Given up after the new record was read, so a missing record or a failed read leaves the old
  // document in place.
  YEntlasse(std::move(m_beleg));
  return LoadBelegFromSrcObj(vorgang, record);
}

// The time stamp comes last: with it, and the old document, the next save would overwrite the other user's change.
bool Y_Ref1To1Beleg::ReloadByObject(const Y_VkVorgang* vorgang, Y_Ref1To1Beleg* other) {
  if (!other) return false;
  // A damaged document with the same time stamp is already what the other one has; otherwise the
  // record is read again.
  if (m_beleg && other->EnsureRefObjPresence(vorgang) && other->m_damaged)  // nothing can be made from it
    return (m_damaged && m_record->GetTimestamp() == other->m_record->GetTimestamp()) || Reload(vorgang);
  // If the document is not read here, the other one is not read either, and its summary alone is
  // taken over.
  if (m_beleg && !(other->EnsureRefObjPresence(vorgang) && other->Whole() && m_beleg->CopyFrom(other->Whole())))
    return false;
  m_summary = other->m_summary;
  if (!m_beleg) return true;
  m_beleg->SetOwner(const_cast<Y_VkVorgang*>(vorgang));
  m_record = other->m_record;
  m_damaged = false;
  return true;
}

std::unique_ptr<Y_Ref1To1Beleg> Y_Ref1To1Beleg::CreateUngelesene() const {
  auto ref = std::make_unique<Y_Ref1To1Beleg>(m_kid, m_workSpace);
  ref->m_summary = m_summary;
  return ref;
}

// ---- Saving

bool Y_Ref1To1Beleg::SaveChanges() {
  if (!IsChanged()) return true;
  if (!(IsDeleted() ? DeleteRecord() : WriteRecord())) return false;
  ResetModFlag();
  return true;
}

bool Y_Ref1To1Beleg::StoreBelegToSrcObj(Y_StorableBeleg& record) const {
  // Saving what is left of a damaged document would overwrite the rest in the database.
  if (m_damaged) return YReportError(L"ERF_ERR_BELEGDATA_CORRUPT", {m_record->GetBelegNummer()});
  Y_Error error;
  const bool stored = YGuarded(error, Y_ErrorItem(L"Error storing Beleg: " + GetBelegNummer()), [&] {
    auto data = std::make_unique<Y_Archive>();
    // The class name goes first, because loading creates the document from the archive before it
    // reads its contents.
    m_beleg->ClassName().StoreToArchive(*data);
    m_beleg->StoreToArchive(*data);
    Y_QorvPosInfoMap infos;
    if (m_beleg->SupportsBetriebsStatus()) m_beleg->GetQorvPosInfos(infos);
    // The record is changed after the document and its infos were gathered, so an exception before
    // this leaves it as it was.
    record.SetBelegNummer(GetBelegNummer());
    record.SetBelegData(std::move(data));
    record.SetQorvInfoData(YStored(infos));
    return true;
  });
  YReportError(error);
  return stored;
}

bool Y_Ref1To1Beleg::WriteRecord() {
  if (!m_beleg) return true;
  if (!m_workSpace || !m_workSpace->GetDatabase()) return YReportError(L"ERR_LUMO_VORGANG_OHNE_DATENBANK");
  auto record = std::make_unique<Y_StorableBeleg>(m_kid, m_workSpace);
  // Starts from the remembered record, so that fields StoreBelegToSrcObj does not set keep their
  // values.
  if (m_record) m_record->CopyDataTo(record.get());
  if (!StoreBelegToSrcObj(*record)) return false;
  if (!IsInserted()) {
    if (!m_workSpace->Update(*record)) return YReportError(L"ERR_LUMO_BELEG_NICHT_GESPEICHERT", {GetBelegNummer()});
    Remember(*record);
  } else {
    Y_StorableBeleg* const inserted = m_workSpace->Insert(record);
    if (!inserted) return YReportError(L"ERR_LUMO_BELEG_NICHT_GESPEICHERT", {GetBelegNummer()});
    // Copied before Release, after which the inserted object must not be used.
    Remember(*inserted);
    m_workSpace->Release(*inserted);
  }
  m_summary = Summary::Of(*m_beleg);
  return true;
}

bool Y_Ref1To1Beleg::DeleteRecord() {
  Y_StorableBeleg record(m_kid, m_workSpace);
  const Found found = m_recordMissing ? Found::Missing : Read(m_workSpace, record);
  // A record that is gone already counts as deleted; a failed read does not.
  if (found != Found::Yes) return found == Found::Missing;
  // The time stamp is the one last remembered, not the one just read, or another user's change in
  // between would go unnoticed.
  if (m_record) record.SetTimestamp(m_record->GetTimestamp());
  return m_workSpace->Delete(record);
}

bool Y_Ref1To1Beleg::RejectChanges() {
  // Asked before ResetModFlag, which clears that state. The document of an existing record stays
  // here with its changes; Reload fetches it anew.
  if (IsInserted()) YEntlasse(std::move(m_beleg));
  m_recordMissing = false;
  ResetModFlag();
  return true;
}

bool Y_Ref1To1Beleg::RemoveFromWorkSpace() {
  ResetModFlag();
  m_record.reset();
  m_recordMissing = false;
  return true;
}

// The list forgets it next. A host may call this too, and can ask it afterwards.
std::unique_ptr<IBeleg> Y_Ref1To1Beleg::Reset() {
  RemoveFromWorkSpace();
  m_damaged = false;
  // With the document handed to the caller, the questions are answered from this summary, so it
  // gets values that say nothing has happened to it yet.
  m_summary = {};
  m_kid = m_summary.gp = Y_KidFactory::GetKidKeinenEintrag();
  m_summary.baStatus = Y_AtBAStatus::NichtAnBaUebergeben();
  m_summary.lieferStatus = Y_AtLieferStatus::NichtGeliefert();
  m_summary.vertragStatus = Y_AtVertragStatus::NichtAnVertragUebergeben();
  m_summary.betriebsStatus = Y_AtBetriebsStatus::NichtAufbereitet();
  m_summary.abrechnungsStatus = Y_AtAbrechnungStatus::NichtBerechnet();
  m_summary.uebernahmeStatus = Y_AtBelegUebernahmeStatus::Erfasst();
  return std::move(m_beleg);
}

// ---- In the archive of the process

void Y_Ref1To1Beleg::Fields(Y_Fields& f, Y_ID& kid, Summary& summary) {
  // Reading and writing share this order, which is the format. A number is the version from which
  // a field exists: an archive of version 6 has gp but not externeNummer, added in 7, and leaves
  // that as LoadFromArchive set it.
  f.Version(StaticClassName(), 10);
  f({}, kid);
  f({}, summary.aktiv);
  f({}, summary.nummer);
  f({}, summary.externeNummer, 7);
  f({}, summary.art);
  f({}, summary.vorgaenger, 2);
  f({}, summary.posMode, 5);
  f({}, summary.hauptAuftragRef, 4);
  f({}, summary.gp, 6);
  f({}, summary.referenzBeleg, 4);
  f({}, summary.baStatus, 3);
  f({}, summary.lieferStatus, 2);
  f({}, summary.vertragStatus, 8);
  f({}, summary.betriebsStatus, 2);
  f({}, summary.uebernahmeStatus, 2);
  f({}, summary.abrechnungsStatus, 4);
  std::int32_t vorgaengerKnown = summary.vorgaengerKnown;  // stored in four bytes
  f({}, vorgaengerKnown, 9);
  summary.vorgaengerKnown = vorgaengerKnown >= 1;
  f({}, summary.summenHerkunft, 10);
}

// The summary is that of the document's record, as it is or as the next save will write it.
void Y_Ref1To1Beleg::StoreToArchive(Y_Archive& archive, Y_ArchiveInfo*) const {
  Y_ID kid = m_kid;
  Summary summary = IsChanged() && Whole() ? Summary::Of(*m_beleg) : m_summary;
  Y_Fields f = Y_Fields::ToArchive(archive);
  Fields(f, kid, summary);
}

void Y_Ref1To1Beleg::LoadFromArchive(Y_Archive& archive, Y_ArchiveInfo*) {
  m_summary = {};
  // Set before reading: an archive older than version 4 has no reference, and the marker makes the
  // first question with a process read the document.
  m_summary.referenzBeleg = Y_KidFactory::GetKidAlleEintraege();
  m_summary.vertragStatus = Y_AtVertragStatus::NichtAnVertragUebergeben();  // in none yet, where the record lacks it
  Y_Fields f = Y_Fields::FromArchive(archive);
  Fields(f, m_kid, m_summary);
}
