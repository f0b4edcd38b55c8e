// The stored forms of the entries of a bill of quantities: archive and exchange item.
#include "lumo/boq/YLvTab.h"
#include "lumo/boq/YLvTabEntry.h"
#include "lumo/status/YPositionsStatus.h"
#include "platform/appfw/YRequired.h"
#include "platform/core/YKidFactory.h"

void Y_LvTabEntry::BaseFields(Y_Fields& f) {
  const int version = f.Version(StaticClassName(), 7);
  f({}, m_kid);
  f({}, m_idCat, 2);
  f({}, m_gaebId);
  f({}, m_mwstKey, 4);
  f({}, m_mwst2Key, 6);
  f({}, m_nummer);
  f({}, m_kurzBez);
  f({}, m_langText);
  f({}, m_ergaenzungen);
  f({}, m_menge);
  f({}, m_preis);
  f({}, m_flags, 5);
  f({}, m_status, 7);
  if (bool mitStatus = false; version < 7) {  // that of a position, which says nothing here
    f({}, mitStatus);
    if (Y_PositionsStatus alt; mitStatus) f({}, alt);
    ResetState();
  }
  if (version < 6 && SupportsPreise()) AdaptMwstKeys();  // those of its document, where it had none of its own
  if (f.Version(ClassName(), 1)) Fields(f);
}

Y_ARCHIVE_OF_FIELDS(Y_LvTabEntry, BaseFields)

Y_EXCHANGE_OF_FIELDS(Y_LvTabEntry, Exchange)

void Y_LvTabEntry::Exchange(Y_Fields& f) {
  f.Version(StaticLowerClassName(), f.IsLoading() ? 2 : 1, f.Required);  // a 2 reads the same
  Y_ID kid = m_kid;
  Y_LStringW nummer = m_nummer.ToString();
  bool bedarf = IsBedarf(), alternativ = IsAlternativ();
  f(L"id", kid);
  f(L"gaebid", m_gaebId);
  f(L"kurzbez", m_kurzBez);
  f(L"lvnummer", nummer);
  f(L"category", m_idCat);
  f(L"mwstid", m_mwstKey);
  f(L"mwstid2", m_mwst2Key);
  f(L"bedarf", bedarf);
  f(L"alternativ", alternativ);
  f(L"flags", m_flags);
  f(L"langbezeichnung", m_langText);
  if (f.IsLoading()) {
    SetGelesenenKid(kid);
    if (f.Has(L"lvnummer")) m_nummer.Restore(nummer);
    if (f.GetText(L"flags").IsEmpty()) m_flags = (bedarf ? BedarfOhneGB : 0) | (alternativ ? Alternativ : 0);
    ResetState();
  }
  Y_LvPositionsStatus ohneStatus;
  f(L"positionsstatus", m_status ? *m_status : ohneStatus, f.Required);
  f(L"textergänzungen", m_ergaenzungen, f.InSequence);
  f(L"artikelmenge", m_menge, f.Required);
  // A main item adds up its parts before it is stored.
  f(L"artikelpreis", f.IsLoading() ? m_preis : GetArtikelPreis(), f.Required);
  Fields(f);
}

// No id stands in a table twice, and an entry keeps the one by which its table knows it.
void Y_LvTabEntry::SetGelesenenKid(const Y_ID& kid) {
  const auto finde = [&](const Y_ID& gesucht) { return m_table ? m_table->pFindKey(gesucht) : nullptr; };
  if (finde(m_kid) != this && !finde(kid)) m_kid = kid;
  if (!m_kid.IsValid()) m_kid = Y_KidFactory::GetNewKid();
}

void Y_LvTabEntry::ReadFlag(const Y_ExchangeItemClass& item, const Y_LStringW& key, Flag flag) {
  if (bool gesetzt = false; YReadValue(item, key, gesetzt)) SetFlag(flag, gesetzt);
}
