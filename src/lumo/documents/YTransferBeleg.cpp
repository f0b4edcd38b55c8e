/*
 * Carries the delivery address and contacts of a transfer document through storage, exchange items
 * and copying, and sends visitors on to its concrete kind. Storage, export, import and copying
 * each run the base class first and then name the members one by one, so a new member has to be
 * added to all of them. The transfer number is imported and copied here, but neither stored nor
 * exported.
 */
#include "lumo/documents/YTransferBeleg.h"

#include "platform/appfw/YRequired.h"
#include "platform/appfw/YSubItem.h"
#include "platform/appfw/YYappfwModulHelper.h"

namespace {
constexpr wchar_t versionKey[] = L"y_transferbeleg";
}  // namespace

bool Y_TransferBeleg::Visit(IBelegVisitor& visitor) {
  auto* transferVisitor = dynamic_cast<ITransferBelegVisitor*>(&visitor);
  // A visitor that is no ITransferBelegVisitor gives null and ends in the report. Otherwise the
  // static type of the argument picks the other overload, which the concrete kind overrides.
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
  return YAddObject(item, L"transferlieferanschrift", m_transferAnschrift, info) &&
         YAddList(item, L"transferlieferitkontakte", m_lieferKontakte, info);
}

bool Y_TransferBeleg::BaseDataFromExchangeItem(const Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info) {
  if (!Y_Beleg::BaseDataFromExchangeItem(item, info) || item.CheckVersionRange(versionKey, 1, 1) < 0) return false;
  // Neither result is checked: a missing address or contact list does not make the import fail.
  YReadObject(item, L"transferlieferanschrift", m_transferAnschrift, info, Y_IfMissing::Hint);
  YReadObject(item, L"transferlieferitkontakte", m_lieferKontakte, info, Y_IfMissing::Hint);
  // Each direction has written it itself.
  if (Y_LStringW nummer; YReadValue(item, L"transfernummer", nummer)) m_transferNummer = nummer;
  return true;
}

void Y_TransferBeleg::CopyBaseDataFrom(const Y_Beleg& other) {
  // The other document has to be a transfer document, too: the pointer is dereferenced at once.
  const Y_TransferBeleg& vorlage = *other.GetTransferBeleg();
  Y_Beleg::CopyBaseDataFrom(other);
  m_transferNummer = vorlage.m_transferNummer;
  m_transferAnschrift = vorlage.m_transferAnschrift;
  m_lieferKontakte = vorlage.m_lieferKontakte;
}
