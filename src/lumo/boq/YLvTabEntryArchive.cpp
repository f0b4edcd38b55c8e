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
  if (f.Version(ClassName(), 1)) Fields(f);
}

void Y_LvTabEntry::StoreToArchive(Y_Archive& archive, Y_ArchiveInfo*) const {
  Y_Fields f = Y_Fields::ToArchive(archive);
  const_cast<Y_LvTabEntry*>(this)->BaseFields(f);
}
void Y_LvTabEntry::LoadFromArchive(Y_Archive& archive, Y_ArchiveInfo*) {
  Y_Fields f = Y_Fields::FromArchive(archive);
  BaseFields(f);
}

bool Y_LvTabEntry::ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) const {
  Y_ExchangeItemClass* const ziel = YItemClass(item);
  if (!ziel) return false;
  ziel->AddVersionEntry(1, StaticLowerClassName());
  ziel->AddItem(L"id", m_kid);
  ziel->AddItem(L"gaebid", m_gaebId);
  ziel->AddItem(L"kurzbez", m_kurzBez);
  ziel->AddItem(L"lvnummer", m_nummer.ToString());
  ziel->AddItem(L"category", m_idCat);
  ziel->AddItem(L"mwstid", m_mwstKey);
  ziel->AddItem(L"mwstid2", m_mwst2Key);
  ziel->AddItem(L"bedarf", IsBedarf());
  ziel->AddItem(L"alternativ", IsAlternativ());
  ziel->AddItem(L"flags", m_flags);
  const auto schreibe = [&](const Y_LStringW& key, const Y_Record& teil) {
    return teil.ToExchangeItem(&ziel->AddNew<Y_ExchangeItemClass>(key), info);
  };
  return schreibe(L"langbezeichnung", m_langText) &&
         schreibe(L"positionsstatus", m_status ? *m_status : Y_LvPositionsStatus()) &&
         m_ergaenzungen.ToExchangeItem(&ziel->AddNew<Y_ExchangeItemSequence>(L"textergänzungen"), info) &&
         schreibe(L"artikelmenge", m_menge) && schreibe(L"artikelpreis", GetArtikelPreis()) &&
         EigeneDatenToItem(*ziel, info);
}

bool Y_LvTabEntry::FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) {
  return YReadItem(item, [&] {
    const Y_ExchangeItemClass* const quelle = YItemClass(item);
    if (!quelle || quelle->CheckVersionRange(StaticLowerClassName(), 1, 2) < 0) return false;
    ReadKid(*quelle);
    ReadWerte(*quelle);
    const auto lies = [&](const Y_LStringW& key, auto& teil) {
      return !quelle->GetItem(key) || teil.FromExchangeItem(quelle->GetItem(key), info);
    };
    const auto verlange = [&](const Y_LStringW& key, Y_Record& teil) {
      return YRequiredClass(*quelle, key) && lies(key, teil);
    };
    return lies(L"langbezeichnung", m_langText) && lies(L"textergänzungen", m_ergaenzungen) &&
           verlange(L"artikelmenge", m_menge) && verlange(L"artikelpreis", m_preis) && ResetState() &&
           verlange(L"positionsstatus", *m_status) && EigeneDatenFromItem(*quelle, info);
  });
}

// No id stands in a table twice, and an entry keeps the one by which its table knows it.
void Y_LvTabEntry::ReadKid(const Y_ExchangeItemClass& item) {
  const auto finde = [&](const Y_ID& kid) { return m_table ? m_table->pFindKey(kid) : nullptr; };
  if (Y_ID kid; finde(m_kid) != this && YReadValue(item, L"id", kid) && !finde(kid)) m_kid = kid;
  if (!m_kid.IsValid()) m_kid = Y_KidFactory::GetNewKid();
}

void Y_LvTabEntry::ReadWerte(const Y_ExchangeItemClass& item) {
  YReadValue(item, L"gaebid", m_gaebId);
  YReadValue(item, L"kurzbez", m_kurzBez);
  if (Y_LStringW nummer; YReadValue(item, L"lvnummer", nummer)) m_nummer.FromString(nummer, NoError());
  if (Y_ID category; YReadValue(item, L"category", category)) m_idCat = category;
  YReadValue(item, L"mwstid", m_mwstKey);
  YReadValue(item, L"mwstid2", m_mwst2Key);
  if (YReadValue(item, L"flags", m_flags)) return;
  ReadFlag(item, L"bedarf", BedarfOhneGB);
  ReadFlag(item, L"alternativ", Alternativ);
}

void Y_LvTabEntry::ReadFlag(const Y_ExchangeItemClass& item, const Y_LStringW& key, Flag flag) {
  if (bool gesetzt = false; YReadValue(item, key, gesetzt)) SetFlag(flag, gesetzt);
}
