#include "platform/appfw/YTechnikInfos.h"

#include "platform/appfw/YRecordListe.h"

namespace {
constexpr auto& Kinds = y_recordKinds<Y_TechnikInfoBasis, Y_TechnikMerkmalInfo, Y_TechnikUwWertInfo,
                                      Y_TechnikRawDataInfo, Y_TechnikGeometrieInfo, Y_TechnikIpsDataInfo>;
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
void Y_TechnikRawDataInfo::Fields(Y_Fields& f) {
  f.Version(L"Y_TechnikRawDataInfo", 1);
  f(L"rohdaten", m_RawData);
}
void Y_TechnikGeometrieInfo::Fields(Y_Fields& f) {
  f.Version(L"Y_TechnikGeometrieInfo", 1);
  f(L"rohdaten", m_RawData);
}

Y_TechnikIpsDataInfo::Y_TechnikIpsDataInfo(const Y_ExchangeItemClass& data) {
  auto archive = std::make_unique<Y_Archive>();
  data.StoreToArchive(*archive);
  SetRawData(Y_ArchiveRef(std::move(archive)));
}

template <class Info>
const Info* Y_TechnikInfos::Find() const {
  for (const Y_TechnikInfoBasis* info : *this)
    if (const Info* found = dynamic_cast<const Info*>(info)) return found;
  return nullptr;
}
const Y_TechnikMerkmalInfo* Y_TechnikInfos::GetTechnikMerkmalInfo() const { return Find<Y_TechnikMerkmalInfo>(); }
const Y_TechnikUwWertInfo* Y_TechnikInfos::GetTechnikUwWertInfo() const { return Find<Y_TechnikUwWertInfo>(); }
const Y_TechnikIpsDataInfo* Y_TechnikInfos::GetTechnikIpsDataInfo() const { return Find<Y_TechnikIpsDataInfo>(); }

void Y_TechnikInfos::UpdateTechnikIpsDataInfo(std::unique_ptr<Y_TechnikIpsDataInfo> info) {
  Y_ListPos pos;
  while (const Y_TechnikInfoBasis* old = pNext(pos))
    if (IsKindOf<Y_TechnikIpsDataInfo>(old)) {
      RemoveAt(pos);
      pPrev(pos);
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
