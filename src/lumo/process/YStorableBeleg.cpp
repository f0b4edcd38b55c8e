/*
 * Moves a document record between memory and its table row, and packs the document's archive on
 * the way. The table definition, ToDataContainer and FromDataContainer go through the columns in
 * one order: those of IStorable, then number, state, qorvInfo and data. A column added to one of
 * them has to be added to the others at the same place.
 */
#include "lumo/process/YStorableBeleg.h"

#include "platform/core/YCompressedArchive.h"
#include "platform/core/YStored.h"
#include "platform/store/IWorkSpace.h"
#include "platform/store/YDataContainer.h"
#include "platform/store/YDataContainerDef.h"

// Data whose state lacks the compressed bit is handed out as stored, so such rows stay readable.
// With the bit set, the wrapper is read first, and a damaged one gives an empty reference.
Y_ArchiveRef Y_StorableBeleg::GetBelegData() const {
  if (m_data.IsNull() || !(m_state.GetValue() & s_compressed)) return m_data.ToKArchiveSC();
  Y_Archive stored(*m_data.ToKArchiveSC());
  Y_CompressedArchive compressed;
  compressed.LoadFromArchive(stored);
  return stored.IsDamaged() ? Y_ArchiveRef() : compressed.GetDataUncompressed();
}

// An empty reference clears the data and leaves the state alone; GetBelegData tests for null data
// before it looks at the bit.
void Y_StorableBeleg::SetBelegData(const Y_ArchiveRef& data) {
  m_data = {};
  if (!data) return;
  m_data = YStored(Y_CompressedArchive(data));
  m_state = m_state.GetValue() | s_compressed;
}

// Time stamp, user and damage mark go along with the columns, so the target stands for the same
// stored version. It keeps its own workspace.
bool Y_StorableBeleg::CopyDataTo(Y_StorableBeleg* target) const {
  if (!target) return false;
  target->SetKid(GetKid());
  target->SetTimestamp(GetTimestamp());
  target->SetModUser(GetModUser());
  target->SetDamaged(IsDamaged());
  target->m_state = m_state;
  target->m_nummer = m_nummer;
  target->m_qorvInfo = m_qorvInfo;
  target->m_data = m_data;
  return true;
}

// Equal time stamps count as success without a copy; false means that other is null.
bool Y_StorableBeleg::ReloadByObject(const Y_StorableBeleg* other) {
  return other && (other->GetTimestamp() == GetTimestamp() || other->CopyDataTo(this));
}

bool Y_StorableBeleg::Reload() { return GetWorkSpace() && GetWorkSpace()->Reload(*this); }

int Y_StorableBeleg::FixColCount() { return GetStaticDataContainerDef()->GetColumns().Anzahl(); }

const Y_DataContainerDef* Y_StorableBeleg::GetStaticDataContainerDef() {
  // Built once, at the first call. try_emplace keeps a definition already registered under this
  // table name, and the pointer is to the map's entry, not to the local def.
  static const Y_DataContainerDef* const shared = [] {
    Y_DataContainerDef def(TableName());
    def.SetVersionNumber(3);
    def.AddStorableColumns(ColPrefix());
    def.AddStringColumn(GetColNameNummer(), 50);
    def.AddIntColumn(GetColNameState());
    def.AddColumn({GetColNameQorvInfo(), AT_DataType::Blob});
    def.AddColumn({GetColNameData(), AT_DataType::Blob});
    return &GetGlobalDataContainerDefMap().try_emplace(TableName(), def).first->second;
  }();
  return shared;
}

void Y_StorableBeleg::ToDataContainer(Y_DataContainer* container) const {
  if (!container) return;
  IStorable::ToDataContainer(container);
  container->AddValue(m_nummer);
  container->AddValue(m_state);
  container->AddValue(m_qorvInfo);
  container->AddValue(m_data);
}

void Y_StorableBeleg::FromDataContainer(Y_DataContainer* container) {
  if (!CheckDataCont(container)) return;
  IStorable::FromDataContainer(container);
  container->GetValue(m_nummer);
  container->GetValue(m_state);
  container->GetValue(m_qorvInfo);
  container->GetValue(m_data);
  // The columns are already taken over here, so a row without data is reported but still gives its
  // number and state.
  if (m_data.IsNull()) YReportError(L"ERF_ERR_BELEGDATA_CORRUPT", {GetBelegNummer()});
}

// Gives an empty record of the same type, without any of this one's values.
std::unique_ptr<IStorable> Y_StorableBeleg::Clone(IWorkSpace* workSpace) const {
  return std::make_unique<Y_StorableBeleg>(workSpace);
}

std::unique_ptr<IStorableSequenz> Y_StorableBeleg::CloneList(IWorkSpace* workSpace) const {
  return std::make_unique<Y_StorableBelegListe>(workSpace);
}
