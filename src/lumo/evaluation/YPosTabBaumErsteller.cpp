#include "lumo/evaluation/YPosTabBaumErsteller.h"

#include "lumo/postab/IPosTabEntry.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/postab/YLumoVisitorHelper.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/postab/YStueckzahl.h"
#include "platform/core/YErrorHandler.h"

bool Y_PosTabBaumErsteller::WritePositionen(const Y_PosTab& posTab, Y_ExchangeNode& liste,
                                            const IWorkerThread* thread) {
  m_offen.Positionen = &liste;
  m_unzugeordnete.RemoveAll();
  const bool ok = VisitPositions(&posTab, m_fehler, thread);
  m_offen = {};
  return ok;
}

bool Y_PosTabBaumErsteller::WriteMitMwst(const Y_PosTab* posTab, Y_ExchangeItemClass* ziel,
                                         const IWorkerThread* thread) {
  if (!posTab || !ziel) return false;
  m_mwst = posTab->GetMwstSettings();
  if (!m_mwst) return YFail(m_fehler, L"ERF_ERR_MWST_SYSTEM_MISSING");
  // The sums beside these lines hold more than they do.
  YGetActiveErrorHandler().HandleHints(Y_LumoVisitorHelper::GetUnzugeordnete(*posTab, Y_LumoAnsicht::Mandant()));
  return WritePositionen(*posTab, ziel->AddNew<Y_ExchangeItemSequence>(L"positionsliste"), thread);
}

void Y_PosTabBaumErsteller::TellUnzugeordnete() const {
  if (!m_unzugeordnete.IsEmpty())
    YGetActiveErrorHandler().HandleHint(L"ERF_HINT_DRUCK_OHNE_ENTRY", {TokenListToString(m_unzugeordnete, L", ")});
}

bool Y_PosTabBaumErsteller::VisitEntry(IPosTabEntry& entry, Kinds kind) {
  if (kind & AnyImported && YZaehlt(entry)) m_unzugeordnete.AddTail(Y_LumoHelper::GetPosTabEntryIdentification(&entry));
  if (!(kind & m_aufbau.Geschrieben) || IsAusgelassen(entry, kind)) return true;
  Y_ExchangeNode* const liste = GetListe(entry);
  if (!liste) return false;

  auto item = std::make_unique<Y_ExchangeItemClass>(GetItemName(entry, kind));
  bool ok = EntryToExchangeItem(entry, kind, *item);
  if (!ok && kind & m_aufbau.NurVollstaendig) return false;
  if (kind & m_aufbau.MitKindern) ok &= ChildrenToExchangeItem(entry, *item);

  if (Y_ExchangeKIDKeySequence* const nachId = liste->GetExchangeKIDKeySequence())
    return nachId->AddItem(entry.GetKid(), std::move(item)) && ok;
  return liste->AddItem(std::move(item)) && ok;
}

bool Y_PosTabBaumErsteller::ChildrenToExchangeItem(IPosTabEntry& entry, Y_ExchangeItemClass& item) {
  const auto open = [&](const Y_LStringW& key) { return &item.AddNew<Y_ExchangeItemSequence>(key); };
  if (entry.IsPosition()) {
    m_offen.Zubehoere = open(m_aufbau.Zubehoere);
    m_offen.Extensions = open(m_aufbau.Extensions);
  } else {
    m_offen.FolgeZubehoere = open(m_aufbau.FolgeZubehoere);
  }
  return VisitChildren(entry, m_fehler);
}

Y_ExchangeNode* Y_PosTabBaumErsteller::GetListe(const IPosTabEntry& entry) const {
  if (entry.IsPosition()) return m_offen.Positionen;
  if (entry.IsZubehoer()) return m_offen.Zubehoere;
  return entry.IsPosExtension() ? m_offen.Extensions : m_offen.FolgeZubehoere;
}

int Y_PosTabBaumErsteller::GetAnzahlGeschrieben(const IPosTabEntry& entry) const { return GetListe(entry)->GetCount(); }

bool Y_PosTabBaumErsteller::IsAusgelassen(const IPosTabEntry& entry, Kinds kind) const {
  return kind & (AnyZubehoer | AnyStueckListe) && entry.IsSummiertesZubehoer();
}

Y_LStringW Y_PosTabBaumErsteller::GetItemName(const IPosTabEntry& entry, Kinds) const { return entry.LowerClassName(); }
