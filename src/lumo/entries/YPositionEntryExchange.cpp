#include "lumo/entries/YPositionEntry.h"
#include "lumo/postab/YEntryTeile.h"
#include "lumo/postab/YStueckzahl.h"
#include "lumo/status/YPositionsStatus.h"
#include "platform/appfw/YRequired.h"

bool Y_PositionEntry::EbenenDatenToItem(Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info) const {
  bool ok = m_status ? YTeilToItem(item, L"positionsstatus", *m_status, info)
                     : YTeilToItem(item, L"positionsstatus", Y_PositionsStatus(m_stueck), info);
  ok &= PosArtToItem(item, info);
  ok &= YTeilToItem(item, L"hinweis", m_hinweis, info);
  ok &= YTeilToItem(item, L"liefertermin", m_lieferTermin, info);
  ok &= YTeilToItem(item, L"montagetermin", m_montageTermin, info);
  ok &= YTeilToItem(item, L"refstosumpostabentry", m_sumPosRefs, info);
  ok &= YTeilToItem(item, L"refstokonstruktionsvarentry", m_variantenRefs, info);
  ok &= m_extensions.ToExchangeItem(&item.AddNew<Y_ExchangeItemSequence>(L"posergaenzungsliste"), info);
  ok &= m_zubehoere.ToExchangeItem(&item.AddNew<Y_ExchangeItemSequence>(L"zubehoerliste"), info);
  return ok;
}

bool Y_PositionEntry::EbenenDatenFromItem(const Y_ExchangeItemClass& item, int version, Y_ExchangeContainerInfo* info) {
  if (!YTeilFromItem(item, L"hinweis", m_hinweis, info) ||
      !YTeilFromItem(item, L"liefertermin", m_lieferTermin, info) ||
      !YTeilFromItem(item, L"montagetermin", m_montageTermin, info))
    return false;
  // These two may be missing. What cannot be read of them is reported, and the position stays.
  if (const Y_ExchangeItem* const refs = item.GetItem(L"refstosumpostabentry"))
    m_sumPosRefs.FromExchangeItem(refs, info);
  if (const Y_ExchangeItem* const refs = item.GetItem(L"refstokonstruktionsvarentry"))
    m_variantenRefs.FromExchangeItem(refs, info);

  auto status = std::make_unique<Y_PositionsStatus>();
  if (!YTeilFromItem(item, L"positionsstatus", *status, info) ||
      !YIsMoeglicheStueckzahl(m_stueck, status->GetStueckZahl()))
    return false;
  m_status = std::move(status);

  if (version >= 2) {
    const Y_ExchangeItemSequence* const extensions = YRequiredSequence(item, L"posergaenzungsliste");
    if (!extensions || !m_extensions.FromExchangeItem(*extensions, this, info)) return false;
  }
  const Y_ExchangeItemSequence* const zubehoere = YRequiredSequence(item, L"zubehoerliste");
  if (!zubehoere) return false;
  RemoveAllZubehoerEintraege();  // each leaves its sum
  return m_zubehoere.FromExchangeItem(*zubehoere, this, info);
}
