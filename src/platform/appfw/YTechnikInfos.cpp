/*
 * Gives the infos of the technique module their stored form and answers questions about a list of
 * them. Each record class lists its fields under a name and version; the list writes its records
 * whole and reads them back through the table Kinds. The typed getters share Find, and
 * FillFieldContainer builds on the getters to answer text marks.
 */
#include "platform/appfw/YTechnikInfos.h"

#include "platform/appfw/YFieldContainer.h"
#include "platform/appfw/YRecordListe.h"
#include "platform/core/YStored.h"

namespace {
// Reading from an archive and reading from an exchange item both use this table, so a new info
// class has to be entered here too.
constexpr auto& Kinds =
    y_recordKinds<Y_TechnikInfoBasis, Y_TechnikMerkmalInfo, Y_TechnikUwWertInfo, Y_TechnikRawDataInfo,
                  Y_TechnikGeometrieInfo, Y_TechnikIpsDataInfo, Y_TechnikTypenInfo>;
}  // namespace

void Y_TechnikMerkmalInfo::Fields(Y_Fields& f) {
  f.Version(L"Y_TechnikMerkmalInfo", 1);
  f(L"profilsystem", m_IProfilsystem);
  f(L"konstruktionsteil", m_KonstruktionsTeil);
  f(L"lichttransmission", m_LichtTransmission);
  f(L"energietransmission", m_EnergieTransmission);
}
void Y_TechnikUwWertInfo::Fields(Y_Fields& f) {  // the value first, then its area
  f.Version(L"Y_TechnikUwWertInfo", 1);
  f(L"uwwert", m_UwWert);
  f(L"flaeche", m_Flaeche);
}
void Y_TechnikTypenInfo::Fields(Y_Fields& f) {
  f.Version(L"Y_TechnikTypenInfo", 1);
  f(L"typ", m_Typ);
  f(L"bezeichnung", m_Bezeichnung);
}

// Also serves Y_TechnikIpsDataInfo, which derives from this class and defines no Fields of its own
// here.
void Y_TechnikRawDataInfo::Fields(Y_Fields& f) {
  f.Version(L"Y_TechnikRawDataInfo", 1);
  f(L"rohdaten", m_RawData);
}
void Y_TechnikGeometrieInfo::Fields(Y_Fields& f) {
  f.Version(L"Y_TechnikGeometrieInfo", 1);
  f(L"rohdaten", m_RawData);
}

Y_TechnikIpsDataInfo::Y_TechnikIpsDataInfo(const Y_ExchangeItemClass& data) { SetRawData(YStored(data)); }

// The cast also accepts derived classes: asked for Y_TechnikRawDataInfo, it would return a
// Y_TechnikIpsDataInfo that stands earlier in the list.
template <class Info>
const Info* Y_TechnikInfos::Find() const {
  for (const Y_TechnikInfoBasis* info : *this)
    if (const Info* found = dynamic_cast<const Info*>(info)) return found;
  return nullptr;
}
const Y_TechnikMerkmalInfo* Y_TechnikInfos::GetTechnikMerkmalInfo() const { return Find<Y_TechnikMerkmalInfo>(); }
const Y_TechnikUwWertInfo* Y_TechnikInfos::GetTechnikUwWertInfo() const { return Find<Y_TechnikUwWertInfo>(); }
const Y_TechnikTypenInfo* Y_TechnikInfos::GetTechnikTypenInfo() const { return Find<Y_TechnikTypenInfo>(); }
const Y_TechnikIpsDataInfo* Y_TechnikInfos::GetTechnikIpsDataInfo() const { return Find<Y_TechnikIpsDataInfo>(); }

// A value that the module has not told stays empty.
bool Y_TechnikInfos::FillFieldContainer(const Y_LStringW& key, Y_FieldContainerItem& item,
                                        Y_FieldContainerInfo*) const {
  const Y_TechnikMerkmalInfo* merkmal = GetTechnikMerkmalInfo();
  const Y_TechnikUwWertInfo* uw = GetTechnikUwWertInfo();
  // The doubles of the Uw info have no empty state, so a null X_Double stands for the missing
  // info, while a told value of 0 is passed on as 0.
  const std::pair<Y_LStringW, X_Double> zahlen[] = {
      {L"UWWERT", uw ? X_Double(uw->GetUwWert()) : X_Double()},
      {L"FLAECHE", uw ? X_Double(uw->GetFlaeche()) : X_Double()},
      {L"LICHTTRANSMISSION", merkmal ? merkmal->GetLichtTransmission() : X_Double()},
      {L"ENERGIETRANSMISSION", merkmal ? merkmal->GetEnergieTransmission() : X_Double()}};
  for (const auto& [name, zahl] : zahlen) {
    if (!item.CompareKeys(key, name)) continue;
    // True means that the mark is known, not that a value was set: "UWWERT" without a Uw info
    // leaves the item as it was and still returns true.
    if (!zahl.IsNull()) item.GetValue().SetDoubleValue(zahl.GetValue());
    return true;
  }
  if (!item.CompareKeys(key, L"PROFILSYSTEM")) return false;
  if (merkmal) item.GetValue().SetStringValue(merkmal->GetIProfilsystem());
  return true;
}

// Takes out each info of this class, not just the first that the getter would find. The new one
// goes to the tail, so it may stand at another place than the old one.
void Y_TechnikInfos::UpdateTechnikIpsDataInfo(std::unique_ptr<Y_TechnikIpsDataInfo> info) {
  Y_ListPos pos;
  while (const Y_TechnikInfoBasis* old = pNext(pos))
    if (IsKindOf<Y_TechnikIpsDataInfo>(old)) {
      RemoveAt(pos);
      pPrev(pos);  // the next one has moved up
    }
  AddTail(std::move(info));
}

void Y_TechnikInfos::StoreToArchive(Y_Archive& archive, Y_ArchiveInfo*) const { YStoreRecords(*this, archive); }
void Y_TechnikInfos::LoadFromArchive(Y_Archive& archive, Y_ArchiveInfo*) {
  YLoadRecords<Y_TechnikInfoBasis>(*this, Kinds, archive);
}
bool Y_TechnikInfos::ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) const {
  return YRecordsToItem(*this, item, info);
}
bool Y_TechnikInfos::FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) {
  return YRecordsFromItem<Y_TechnikInfoBasis>(*this, Kinds, item, info);
}
