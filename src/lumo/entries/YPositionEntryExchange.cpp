/*
 * Writes the status, dates, references and child lists of a position to an exchange item and reads
 * them back. Writing goes on after a failure and reports it at the end, while reading stops at the
 * first required part that is missing or wrong. What was read before that stays in the position,
 * so after a failed read the caller cannot count on the old values.
 */
#include "lumo/entries/YEntrySteps.h"
#include "lumo/entries/YPositionEntry.h"
#include "lumo/managers/YSumZubehoerManager.h"
#include "lumo/postab/YStueckzahl.h"
#include "lumo/status/YPositionsStatus.h"
#include "lumo/subentries/YZubehoerEntry.h"
#include "platform/appfw/YRequired.h"
#include "platform/appfw/YSubItem.h"

bool Y_PositionEntry::EbenenDatenToItem(Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info) const {
  // Reading demands a status, so one is made from the piece count when there is none.
  bool ok = m_status ? YAddObject(item, L"positionsstatus", *m_status, info)
                     : YAddObject(item, L"positionsstatus", Y_PositionsStatus(m_stueck), info);
  ok &= PosArtToItem(item, info);
  ok &= YAddObject(item, L"hinweis", m_hinweis, info);
  ok &= YAddObject(item, L"liefertermin", m_lieferTermin, info);
  ok &= YAddObject(item, L"montagetermin", m_montageTermin, info);
  ok &= YAddObject(item, L"refstosumpostabentry", m_sumPosRefs, info);
  ok &= YAddObject(item, L"refstokonstruktionsvarentry", m_variantenRefs, info);
  ok &= YAddList(item, L"posergaenzungsliste", m_extensions, info);
  ok &= YAddList(item, L"zubehoerliste", m_zubehoere, info);
  return ok;
}

bool Y_PositionEntry::EbenenDatenFromItem(const Y_ExchangeItemClass& item, int version, Y_ExchangeContainerInfo* info) {
  if (!YReadObject(item, L"hinweis", m_hinweis, info) || !YReadObject(item, L"liefertermin", m_lieferTermin, info) ||
      !YReadObject(item, L"montagetermin", m_montageTermin, info))
    return false;
  // These two may be missing. What cannot be read of them is reported, and the position stays.
  YReadObject(item, L"refstosumpostabentry", m_sumPosRefs, info, Y_IfMissing::Skip);
  YReadObject(item, L"refstokonstruktionsvarentry", m_variantenRefs, info, Y_IfMissing::Skip);

  // Read into a local object first: the old status stays unless the new one is readable and fits
  // m_stueck.
  auto status = std::make_unique<Y_PositionsStatus>();
  if (!YReadObject(item, L"positionsstatus", *status, info) ||
      !YIsMoeglicheStueckzahl(m_stueck, status->GetStueckZahl()))
    return false;
  m_status = std::move(status);
  // Only an item without a count of its own takes over that of the status.
  if (int genannte = 0; !YReadValue(item, L"posanzahl", genannte)) PutStueck(m_status->GetStueckZahl());

  // An item of version 1 is not asked for extensions, and those of the position stay.
  if (version >= 2) {
    const Y_ExchangeItemSequence* const extensions = YRequiredSequence(item, L"posergaenzungsliste");
    if (!extensions || !m_extensions.FromExchangeItem(*extensions, this, info)) return false;
  }
  const Y_ExchangeItemSequence* const zubehoere = YRequiredSequence(item, L"zubehoerliste");
  if (!zubehoere) return false;
  RemoveAllZubehoerEintraege();  // each leaves its sum
  const bool ok = m_zubehoere.FromExchangeItem(*zubehoere, this, info);
  // Only now are the new accessories in the list and can rejoin.
  if (HasRefToSumZubehoerEntry() && Y_EntrySteps::IsInTabelle(*this))  // else nobody would bill them
    for (IZubehoerEntry* entry : m_zubehoere)
      if (auto* const zubehoer = dynamic_cast<Y_ZubehoerEntry*>(entry))
        Y_SumZubehoerManager(m_posTab).RejoinSumme(*zubehoer);
  return ok;
}
