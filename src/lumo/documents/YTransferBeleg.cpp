#include "lumo/documents/YTransferBeleg.h"

#include "platform/appfw/YRequired.h"
#include "platform/appfw/YYappfwModulHelper.h"
#include "platform/core/YErrorHandler.h"

namespace {
constexpr wchar_t versionKey[] = L"y_transferbeleg";

template <class Part>
void Read(const Y_ExchangeItemClass& item, const Y_LStringW& key, Part& part, Y_ExchangeContainerInfo* info) {
  if (const Y_ExchangeItem* child = item.GetItem(key)) part.FromExchangeItem(child, info);
  else YGetActiveErrorHandler().HandleHint(L"YAPPFW_ERR_MISSING_XITEM", {key});
}
}  // namespace

bool Y_TransferBeleg::Visit(IBelegVisitor& visitor) {
  auto* transferVisitor = dynamic_cast<ITransferBelegVisitor*>(&visitor);
  return transferVisitor ? Visit(*transferVisitor) : Y_YappfwModulHelper::ReportFunctionCallToDefaultImplementation();
}

bool Y_TransferBeleg::SetLieferItKontakte(const Y_ItKontaktListe& kontakte) {
  m_lieferKontakte = kontakte;
  return true;
}

void Y_TransferBeleg::Fields(Y_Fields& f) {
  Y_Beleg::Fields(f);
  f.Version(ClassName(), 1);
  f({}, m_transferAnschrift);
  f({}, m_lieferKontakte);
}

bool Y_TransferBeleg::BaseDataToExchangeItem(Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info) const {
  if (!Y_Beleg::BaseDataToExchangeItem(item, info)) return false;
  item.AddVersionEntry(1, versionKey);
  return m_transferAnschrift.ToExchangeItem(&item.AddNew<Y_ExchangeItemClass>(L"transferlieferanschrift"), info) &&
         m_lieferKontakte.ToExchangeItem(&item.AddNew<Y_ExchangeItemSequence>(L"transferlieferitkontakte"), info);
}

bool Y_TransferBeleg::BaseDataFromExchangeItem(const Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info) {
  if (!Y_Beleg::BaseDataFromExchangeItem(item, info) || item.CheckVersionRange(versionKey, 1, 1) < 0) return false;
  Read(item, L"transferlieferanschrift", m_transferAnschrift, info);
  Read(item, L"transferlieferitkontakte", m_lieferKontakte, info);
  if (Y_LStringW nummer; YReadValue(item, L"transfernummer", nummer)) m_transferNummer = nummer;
  return true;
}

void Y_TransferBeleg::CopyBaseDataFrom(const Y_Beleg& other) {
  const Y_TransferBeleg& vorlage = *other.GetTransferBeleg();
  Y_Beleg::CopyBaseDataFrom(other);
  m_transferNummer = vorlage.m_transferNummer;
  m_transferAnschrift = vorlage.m_transferAnschrift;
  m_lieferKontakte = vorlage.m_lieferKontakte;
}
