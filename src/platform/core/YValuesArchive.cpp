// The stored forms of the plain values. What stands for "not set" is stored as it stands in memory.
#include <array>

#include "platform/core/XDataType.h"
#include "platform/core/YArchive.h"
#include "platform/core/YFileName.h"
#include "platform/core/YPercent.h"

// Finds the stored size by running the real store function against an archive that only counts, so
// the size cannot drift from what is written. A change to a stored form needs no second change
// here.
int YCountStored(const void* object, void (*store)(const void* object, Y_Archive& archive, Y_ArchiveInfo* info),
                 Y_ArchiveInfo* info) {
  Y_Archive archive{Y_Archive::Counting()};
  store(object, archive, info);
  return archive.Bufsize();
}

void Y_LStringW::StoreToArchive(Y_Archive& archive, Y_ArchiveInfo*) const { archive.StoreText(*this); }

// The lines of a document repeat their units, languages and kinds: those that were read lately share their memory.
void Y_LStringW::LoadFromArchive(Y_Archive& archive, Y_ArchiveInfo*) {
  constexpr std::size_t shortText = 15;  // what a std::string holds without a block of its own
  // One table for each thread, so no lock is needed. Each of the 256 slots keeps one text, and a
  // newcomer with the same remainder replaces it.
  thread_local std::array<std::pair<std::string, Y_LStringW>, 256> recent;
  const std::string_view utf8 = archive.LoadTextView();
  // Empty text goes round the table because an unused slot has an empty key as well.
  if (utf8.empty() || utf8.size() > shortText) {
    *this = FromUtf8(utf8);
    return;
  }
  auto& [key, text] = recent[std::hash<std::string_view>()(utf8) % recent.size()];
  // The text is replaced before its key: if the conversion throws, the old key still stands beside
  // the old text.
  if (key != utf8) {
    text = FromUtf8(utf8);
    key = utf8;
  }
  *this = text;
}

void Y_ID::StoreToArchive(Y_Archive& archive, Y_ArchiveInfo*) const { archive.StoreInt64(m_value); }
void Y_ID::LoadFromArchive(Y_Archive& archive, Y_ArchiveInfo*) { m_value = archive.LoadInt64(); }

void Y_Currency::StoreToArchive(Y_Archive& archive, Y_ArchiveInfo*) const { archive.StoreInt64(m_value); }
// Goes through Limited instead of straight into m_value, unlike Y_ID, which takes the number as it
// comes.
void Y_Currency::LoadFromArchive(Y_Archive& archive, Y_ArchiveInfo*) { *this = Limited(archive.LoadInt64()); }

void Y_Percent::StoreToArchive(Y_Archive& archive, Y_ArchiveInfo*) const { archive.StoreDouble(m_value); }
void Y_Percent::LoadFromArchive(Y_Archive& archive, Y_ArchiveInfo*) { SetValue(archive.LoadDouble()); }

void Y_Date::StoreToArchive(Y_Archive& archive, Y_ArchiveInfo*) const { archive.StoreInt32(m_day); }
void Y_Date::LoadFromArchive(Y_Archive& archive, Y_ArchiveInfo*) { *this = FromNumber(archive.LoadInt32()); }

void Y_DateTime::StoreToArchive(Y_Archive& archive, Y_ArchiveInfo*) const { archive.StoreInt64(m_ms); }
void Y_DateTime::LoadFromArchive(Y_Archive& archive, Y_ArchiveInfo*) {
  m_ms = archive.LoadInt64();
  // GetDate works on the m_ms just read, so the check has to follow the assignment.
  if (!GetDate().IsValid()) m_ms = 0;
}

void Y_FileName::StoreToArchive(Y_Archive& archive, Y_ArchiveInfo*) const { archive.StoreText(m_path); }
void Y_FileName::LoadFromArchive(Y_Archive& archive, Y_ArchiveInfo*) {
  *this = Y_FileName(Y_LStringW::FromUtf8(archive.LoadTextView()));
}

namespace {
// For bool, std::int32_t and double the plain overloads win over this template; what has no
// overload must bring its own StoreToArchive.
template <class T>
void Store(Y_Archive& archive, const T& value) {
  value.StoreToArchive(archive);
}
void Store(Y_Archive& archive, bool value) { archive.StoreBool(value); }
void Store(Y_Archive& archive, std::int32_t value) { archive.StoreInt32(value); }
void Store(Y_Archive& archive, double value) { archive.StoreDouble(value); }
template <class T>
void Load(Y_Archive& archive, T& value) {
  value.LoadFromArchive(archive);
}
void Load(Y_Archive& archive, bool& value) { value = archive.LoadBool(); }
void Load(Y_Archive& archive, std::int32_t& value) { value = archive.LoadInt32(); }
void Load(Y_Archive& archive, double& value) { value = archive.LoadDouble(); }
}  // namespace

template <class T>
void X_DataType<T>::StoreToArchive(Y_Archive& archive, Y_ArchiveInfo*) const {
  // The flag comes first, and a null value consists of the flag alone.
  archive.StoreBool(m_isSet);
  if (m_isSet) Store(archive, m_value);
}
template <class T>
void X_DataType<T>::LoadFromArchive(Y_Archive& archive, Y_ArchiveInfo*) {
  // Emptied first, so a false flag, or a Load that throws, leaves null and not the former value.
  SetNull();
  if (!archive.LoadBool()) return;
  T value{};
  Load(archive, value);
  *this = X_DataType(std::move(value));
}

// The bodies stand in this source file, so X_DataType of a further type links only after it gets a
// line below.
#define X_STORED_FORM(Type)                                                               \
  template void X_DataType<Type>::StoreToArchive(Y_Archive&, Y_ArchiveInfo*) const;       \
  template void X_DataType<Type>::LoadFromArchive(Y_Archive&, Y_ArchiveInfo*);
X_STORED_FORM(Y_LStringW)
X_STORED_FORM(Y_ID)
X_STORED_FORM(bool)
X_STORED_FORM(std::int32_t)
X_STORED_FORM(double)
X_STORED_FORM(Y_Currency)
X_STORED_FORM(Y_Date)
X_STORED_FORM(Y_DateTime)

bool X_Blob::operator==(const X_Blob& other) const {
  // Two nulls are equal, a null and a filled blob are not; past this line both archives may be
  // dereferenced.
  if (IsNull() || other.IsNull()) return IsNull() == other.IsNull();
  return m_archive->IsEqualTo(*other.m_archive);
}
void X_Blob::StoreToArchive(Y_Archive& archive, Y_ArchiveInfo*) const {
  archive.StoreBool(!IsNull());
  if (IsNull()) return;
  // The length precedes the bytes because loading must know how many to take.
  archive.StoreInt32(m_archive->Bufsize());
  archive.StoreBytes(m_archive->pBuffer(), m_archive->Bufsize());
}
void X_Blob::LoadFromArchive(Y_Archive& archive, Y_ArchiveInfo*) {
  // The count is read only after a true flag; null stored nothing more.
  m_archive = archive.LoadBool() ? archive.LoadBytes(archive.LoadCount()) : Y_ArchiveRef();
}
