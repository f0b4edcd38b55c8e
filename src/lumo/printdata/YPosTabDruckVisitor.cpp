/*
 * Sorts printed entries into lists by level and numbers those below a position. Each level
 * remembers its open list and a counter; opening the lists of an entry's children restarts the
 * counters, so numbering begins anew under each parent.
 */
#include "lumo/printdata/YPosTabDruckVisitor.h"

#include "lumo/postab/IPosTabEntry.h"
#include "lumo/postab/YPosNummer.h"
#include "platform/core/YMakeString.h"
#include "platform/screen/YResource.h"

Y_PosTabDruckVisitor::Y_PosTabDruckVisitor() {
  // The positions need no format, as they carry numbers of their own.
  m_extensions.Format = YTextOf(L"BESTELLDRUCK_POSNR_ZUSCHLAG");
  m_zubehoer.Format = YTextOf(L"BESTELLDRUCK_POSNR_ZUBEHOER");
  m_folgeZubehoer.Format = YTextOf(L"BESTELLDRUCK_POSNR_FOLGEZUBEHOER");
}

void Y_PosTabDruckVisitor::Ebene::Begin(Y_ExchangeItemClass& item, const Y_LStringW& name) {
  Liste = &item.AddNew<Y_ExchangeItemSequence>(name);
  Zaehler = 0;
}

Y_PosTabDruckVisitor::Ebene& Y_PosTabDruckVisitor::GetEbene(const IPosTabEntry& entry) {
  if (entry.IsPosition()) return m_positionen;
  if (entry.IsPosExtension()) return m_extensions;
  return entry.IsZubehoer() ? m_zubehoer : m_folgeZubehoer;
}

bool Y_PosTabDruckVisitor::Print(IPosTabEntry& entry, Kinds kind, Kinds nurVollstaendig) {
  // Taken before the item is filled, since the entries below may open new lists meanwhile.
  Y_ExchangeItemSequence* const liste = GetEbene(entry).Liste;
  if (!liste) return false;  // a host visits the entry without its table
  auto item = std::make_unique<Y_ExchangeItemClass>(entry.LowerClassName());
  const bool ok = EntryToExchangeItem(entry, kind, *item);
  if (ok || !(kind & nurVollstaendig)) liste->AddItem(std::move(item));
  return ok;
}

void Y_PosTabDruckVisitor::BeginPositionen(Y_ExchangeItemClass& ziel) { m_positionen.Begin(ziel, L"positionsliste"); }

bool Y_PosTabDruckVisitor::KinderToExchangeItem(IPosTabEntry& entry, Y_ExchangeItemClass& item, Y_Error& error) {
  if (entry.IsPosition()) {
    m_zubehoer.Begin(item, L"zubehoerliste");
    m_extensions.Begin(item, L"posextensionliste");
  } else {
    m_folgeZubehoer.Begin(item, L"folgezubehoerliste");
  }
  return VisitChildren(entry, error);
}

Y_LStringW Y_PosTabDruckVisitor::CountAndNumber(const IPosTabEntry& entry) {
  Ebene& ebene = GetEbene(entry);
  const Y_LStringW position = GetHauptPosNummer(entry), nummer = MakeString(++ebene.Zaehler);
  if (!entry.IsFolgeZubehoer()) return EvaluateString(ebene.Format, {position, nummer});
  // The accessory's counter still stands at the parent: the first follow-up of the second
  // accessory of position 3 is given 3, 2 and 1.
  return EvaluateString(ebene.Format, {position, MakeString(m_zubehoer.Zaehler), nummer});
}

Y_LStringW Y_PosTabDruckVisitor::GetHauptPosNummer(const IPosTabEntry& entry) {
  // Climbs the owners up to the entry that has none.
  return entry.GetOwner() ? GetHauptPosNummer(*entry.GetOwner()) : entry.GetPosNbr().ToString();
}
