/*
 * Creates the status of a piece from names, state texts, a predecessor's id or old archive
 * records, derives changed copies of it, and stores and exports it. The creating functions end in
 * CreateNew, which assigns a fresh id; where names come in, FindState first turns them into bits
 * through the tables at the top. Transitions work on a copy and leave the piece they are called on
 * as it was. Fields both reads and writes the archive, and hands records below version 6 to
 * LoadStateNames, which finds states by name.
 */
#include "lumo/status/YStueckStatus.h"

#include "platform/appfw/YSubItem.h"
#include "platform/core/YErrorHandler.h"
#include "platform/core/YKidFactory.h"
#include "platform/core/YRecord.h"
#include "platform/trade/YAtBAStatus.h"
#include "platform/trade/YAtBetriebsStatus.h"
#include "platform/trade/YAtLieferStatus.h"
#include "platform/trade/YAtVertragStatus.h"

namespace {

struct StateName {
  Y_LStringW Name;
  std::uint32_t State;
};
constexpr StateName s_stateLetters[] = {{L"E", 0},
                                        {L"I", Y_StueckStatus::InBeschaffung},
                                        {L"W", Y_StueckStatus::Wartend},
                                        {L"B", Y_StueckStatus::Beschafft},
                                        {L"G", Y_StueckStatus::Geliefert},
                                        {L"A", Y_StueckStatus::Abgerechnet},
                                        {L"C", Y_StueckStatus::Gutgeschrieben},
                                        {L"U", Y_StueckStatus::Uebergeben},
                                        {L"V", Y_StueckStatus::Verworfen}};
constexpr StateName s_mainStates[] = {{L"StatusErfasst", 0},
                                      {L"StatusUebergeben", Y_StueckStatus::Uebergeben},
                                      {L"StatusVerworfen", Y_StueckStatus::Verworfen}};
constexpr StateName s_subStates[] = {{L"StatusInBeschaffung", Y_StueckStatus::InBeschaffung},
                                     {L"StatusWartendInBeschaffung", Y_StueckStatus::Wartend},
                                     {L"StatusBeschafft", Y_StueckStatus::Beschafft},
                                     {L"StatusGeliefert", Y_StueckStatus::Geliefert}};
constexpr StateName s_formerClasses[] = {{L"Y_StueckStatusErfasst", 0},
                                         {L"Y_StueckStatusVerworfen", Y_StueckStatus::Verworfen},
                                         {L"Y_StueckStatusUebergeben", Y_StueckStatus::Uebergeben}};

// Ignores case and answers an entry rather than its bits, because 0 is a valid state: null means
// unknown, an entry with 0 a piece without any state. The pointer leads into the caller's table
// and must not outlive it.
const StateName* FindState(std::span<const StateName> names, const Y_LStringW& name) {
  for (const StateName& known : names)
    if (known.Name.CompareNoCase(name) == 0) return &known;
  return nullptr;
}

X_String TextOrNull(const Y_LStringW& text) { return text.IsEmpty() ? X_String() : X_String(text); }

}  // namespace

// ---- New pieces

Y_StueckStatus Y_StueckStatus::CreateNew(std::uint32_t states, const X_Id& vorgKid, const X_String& baunummer) {
  Y_StueckStatus stueck(Y_KidFactory::GetNewKid(), baunummer.GetValue());
  stueck.m_vorgKid = vorgKid;
  // The origin bit goes with a predecessor's id, so a caller need not pass it: Wartend with such
  // an id gives 0x4001, without one 0x4000.
  stueck.m_states = vorgKid.IsNull() ? states : states | AusVorg;
  return stueck;
}

Y_StueckStatus Y_StueckStatus::CreateStueckStatusErfasst(const X_String& baunummer) {
  return CreateNew(0, {}, baunummer);
}

Y_StueckStatus Y_StueckStatus::CreateStueckStatusAusVorgUebernommen(const Y_ID& vorgKid, const X_String& baunummer,
                                                                    bool kopie) {
  return CreateNew(kopie ? std::uint32_t(Kopiert) : 0, vorgKid, baunummer);
}

Y_StueckStatus Y_StueckStatus::CreateStueckStatusWartendInBeschaffung(const X_Id& vorgKid, const X_String& baunummer) {
  return CreateNew(Wartend, vorgKid, baunummer);
}

Y_StueckStatus Y_StueckStatus::Create(const Y_LStringW& stateName) {
  for (const auto names : std::initializer_list<std::span<const StateName>>{s_stateLetters, s_mainStates, s_subStates})
    if (const StateName* known = FindState(names, stateName)) return CreateNew(known->State);
  YReportError(L"STD_ERROR", {L"Y_StueckStatus::Create - unbekannter Classname: " + stateName});
  return CreateNew(0);
}

Y_StueckStatus Y_StueckStatus::Create(const X_String& positionsStatus, const X_String& betriebsStatus,
                                      const X_String& lieferStatus, const X_String& baStatus,
                                      const X_String& vertragStatus) {
  std::uint32_t states = 0;
  Y_LStringW complaint;  // the last one
  const auto read = [&](const X_String& text, const Y_LStringW& invalid, std::initializer_list<StateName> valid) {
    if (text.IsNull()) return;
    if (const StateName* known = FindState(valid, text.GetValue())) states |= known->State;
    else complaint = invalid + text.GetValue();
  };
  // With no valid texts to match, whatever is given here other than null ends as a complaint.
  read(positionsStatus, L"Not supported - Create Positionsstatus: ", {});
  read(betriebsStatus, L"Not valid - Create Betriebsstatus: ",
       {{Y_AtBetriebsStatus::NichtAufbereitet().Get(), 0},
        {Y_AtBetriebsStatus::Reserviert().Get(), Reserviert},
        {Y_AtBetriebsStatus::InAufbereitung().Get(), InBeschaffung},
        {Y_AtBetriebsStatus::WartendInAufbereitung().Get(), Wartend},
        {Y_AtBetriebsStatus::Aufbereitet().Get(), Beschafft}});
  read(lieferStatus, L"Not valid - Create Lieferstatus: ",
       {{Y_AtLieferStatus::NichtGeliefert().Get(), 0}, {Y_AtLieferStatus::Geliefert().Get(), Geliefert}});
  read(baStatus, L"Not valid - Create Betreibsauftragsstatus: ",
       {{Y_AtBAStatus::NichtAnBaUebergeben().Get(), 0}, {Y_AtBAStatus::AnBaUebergeben().Get(), AnBA}});
  read(vertragStatus, L"Not valid - Create Vertragsstatus: ",
       {{Y_AtVertragStatus::NichtAnVertragUebergeben().Get(), 0},
        {Y_AtVertragStatus::AnVertragUebergeben().Get(), AnVertrag}});
  // Reported once, after the texts are read, and the piece is created all the same from those that
  // were recognized: Aufbereitet and Geliefert next to an unknown baStatus give 0x8008.
  if (!complaint.IsEmpty()) YReportError(L"STD_ERROR", {complaint});
  return CreateNew(states);
}

// ---- Changes

Y_StueckStatus Y_StueckStatus::Moved(std::uint32_t from, std::uint32_t to) const {
  Y_StueckStatus stueck(*this);
  // Clears before it sets, so a bit in both masks ends up set, and the second mask is set whether
  // or not the first was there: 0x0108 moved from Reserviert to InBeschaffung becomes 0x2008.
  stueck.m_states = (m_states & ~from) | to;
  return stueck;
}

Y_StueckStatus Y_StueckStatus::CreateStateAfterTrennung() const {
  Y_StueckStatus stueck = CreateStateAfterResetHerkunftState();
  stueck.m_vorgKid.SetNull();
  return stueck;
}

// The mask is the piece's own states, so nothing can remain, not even a bit outside AT_State. The
// id, the texts and the files stay.
Y_StueckStatus Y_StueckStatus::CreateStateAfterReset() const { return CreateStateAfterTrennung().Without(m_states); }

Y_StueckStatus Y_StueckStatus::CreateStateAfterBearbeitung(const Y_StueckStatus& vorher,
                                                           const Y_StueckStatus& bearbeitet) const {
  // The bits that the edit switched on or off. Those come from the edited piece, the others from
  // this one: with 0x0100 before, 0x2000 edited and 0x0108 now, 0x2100 has changed and the result
  // is 0x2008, so a delivery in the meantime survives.
  const std::uint32_t geaendert = vorher.m_states ^ bearbeitet.m_states;
  Y_StueckStatus stueck = bearbeitet;
  // The same rule for the predecessor: an edit that left it alone takes the present one. The
  // piece's own id, texts and files come from the edited piece without a comparison.
  if (bearbeitet.m_vorgKid == vorher.m_vorgKid) stueck.m_vorgKid = m_vorgKid;
  stueck.m_states = (m_states & ~geaendert) | (bearbeitet.m_states & geaendert);
  return stueck;
}

void Y_StueckStatus::SetAddDataRefs(std::unique_ptr<Y_AddDataRefs> refs) {
  // Emptied first, so the merge has nothing to join with and takes the new ones over; null leaves
  // the piece without any.
  m_refs.reset();
  MergeAddDataRefs(std::move(refs));
}

void Y_StueckStatus::MergeAddDataRefs(std::unique_ptr<Y_AddDataRefs> refs) {
  if (!refs) return;
  if (m_refs) m_refs->Merge(*refs);
  else m_refs = std::move(*refs);
}

bool Y_StueckStatus::GetAddDataFileNames(const Y_FileName& directory, Y_FileNameList& files) const {
  if (m_refs) m_refs->GetAddDataFileNames(directory, files);
  return true;
}

// ---- Stored forms

bool Y_StueckStatus::ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) const {
  Y_ExchangeItemClass* values = YItemClass(item);
  if (!values) return false;
  values->AddItem(L"id", m_kid);
  values->AddItem(L"vorgid", m_vorgKid);
  values->AddItem(L"states", std::int32_t(m_states));
  values->AddItem(L"baunummer", TextOrNull(m_baunummer));
  values->AddItem(L"extsyskey", TextOrNull(m_extSysKey));
  return !m_refs || YAddObject(*values, L"reflist", *m_refs, info);
}

void Y_StueckStatus::Fields(Y_Fields& f) {
  const int version = f.Version(ClassName(), 8, f.Free, 4);
  if (version == 0) return;
  if (version < 6) return LoadStateNames(f, version);
  f({}, m_kid);
  f({}, m_vorgKid);
  f({}, m_states);
  f({}, m_baunummer);
  f({}, m_extSysKey, 7);
  // False while loading until the record says otherwise. Saved ahead of the refs, it tells the
  // loader whether they follow.
  bool mitRefs = m_refs && !f.IsLoading();
  f({}, mitRefs, 8);
  if (mitRefs) f({}, f.IsLoading() ? m_refs.emplace() : *m_refs);
}
Y_ARCHIVE_OF_FIELDS(Y_StueckStatus, Fields)

void Y_StueckStatus::LoadStateNames(Y_Fields& f, int version) {
  Y_String_Array names;
  f({}, names);
  if (X_Id unused; version == 5) f({}, unused);
  // Names outside the table are passed over without a report, and the rest add up: StatusBeschafft
  // and StatusGeliefert give 0x8008.
  for (const Y_LStringW& name : names)
    if (const StateName* known = FindState(s_subStates, name)) m_states |= known->State;
  if (!m_kid.IsValid()) m_kid = Y_KidFactory::GetNewKid();  // these records hold none
}

std::optional<Y_StueckStatus> Y_StueckStatus::CreateFromArchive(bool& complete, Y_Archive& archive, Y_ArchiveInfo*) {
  Y_LStringW className;
  className.LoadFromArchive(archive);
  if (archive.IsStopped()) return std::nullopt;
  // For these three former classes the name itself carries the main state, so it is looked up
  // before the version is read. Other names go to Create, and their records stay unread.
  const StateName* former = FindState(s_formerClasses, className);
  complete = former != nullptr;
  if (!former) return Create(className);

  const int version = archive.LoadVersion(className, 4);
  if (version == 0) return std::nullopt;
  // The version is tested first because && then skips the read: a record of version 1 has no such
  // flag, and reading one would shift what comes after.
  const bool geliefert = version >= 2 && archive.LoadBool();
  if (version >= 3) archive.LoadBool();  // neither this nor the next is of use any more
  archive.LoadUByte();
  return CreateNew(geliefert ? former->State | Geliefert : former->State);
}
