/*
 * Keeps amounts by id and adds each new one to the entry it matches. Whether charges and credits
 * of an id are kept apart is a flag of the list, not of the entry, so the list does its own
 * matching and stores the flag along with its entries.
 */
#include "lumo/totals/YTeilSummenListe.h"

#include "platform/appfw/YRequired.h"

void Y_TeilSummenEntry::Fields(Y_Fields& f, int) {
  f(L"summe", Summe);
  f(L"id", Id);
}

// With the flag set, 50 and -20 of one id remain two entries; without it they become one of 30.
bool Y_TeilSummenListe::DoesEntryMatch(const Entry& a, const Entry& b) const {
  return a.Id == b.Id && (!m_nachVorzeichen || YGleichesVorzeichen(a.Summe, b.Summe));
}

// Hides the method of the base, which would need a Matches that this entry does not have.
bool Y_TeilSummenListe::AddCondensed(const Entry& entry) {
  if (Entry* gleicher = pFind([&](const Entry& eigener) { return DoesEntryMatch(eigener, entry); }, true))
    gleicher->Summe += entry.Summe;
  else AddTail(entry);
  return true;
}

bool Y_TeilSummenListe::AddCondensed(const Y_TeilSummenListe& other) {
  for (const Entry& entry : Y_TeilSummenListe(other)) AddCondensed(entry);  // the other may be this one
  return true;
}

// Adds up both signs, so 50 and -20 kept apart still give 30.
Y_Currency Y_TeilSummenListe::GetTeilSumme(const Y_ID& id) const {
  return Summe(&Entry::Summe, [&](const Entry& entry) { return entry.Id == id; });
}

void Y_TeilSummenListe::StoreToArchive(Y_Archive& archive, Y_ArchiveInfo* info) const {
  // Version, flag, entries: LoadFromArchive reads them in this order.
  archive.StoreUByte(1);
  archive.StoreBool(m_nachVorzeichen);
  Y_SummenListe::StoreToArchive(archive, info);
}

void Y_TeilSummenListe::LoadFromArchive(Y_Archive& archive, Y_ArchiveInfo* info) {
  // If the version is refused, flag and entries stay as they were.
  if (!archive.LoadVersion(StaticClassName(), 1)) return;
  m_nachVorzeichen = archive.LoadBool();
  Y_SummenListe::LoadFromArchive(archive, info);
}

bool Y_TeilSummenListe::ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) const {
  Y_ExchangeItemClass* ziel = YItemClass(item);
  return ziel && ziel->AddItem(L"differ", m_nachVorzeichen) &&
         Y_SummenListe::ToExchangeItem(&ziel->AddNew<Y_ExchangeItemSequence>(L"summen"), info);
}

bool Y_TeilSummenListe::FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) {
  return YReadItem(item, [&] {
    const Y_ExchangeItemClass* quelle = YItemClass(item);
    if (quelle) YReadValue(*quelle, L"differ", m_nachVorzeichen);
    return quelle && Y_SummenListe::FromExchangeItem(quelle->GetItemSequence(L"summen"), info);
  });
}
