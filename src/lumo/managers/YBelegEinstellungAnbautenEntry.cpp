#include "lumo/managers/YBelegEinstellungAnbautenEntry.h"

#include "lumo/entries/YTechnikTeil.h"
#include "lumo/managers/YBelegEinstellung.h"
#include "lumo/managers/YEinstellungsItem.h"
#include "platform/appfw/YYappfwModulHelper.h"
#include "platform/calc/YModulHelper.h"
#include "platform/core/YMultiState.h"

namespace {
using Item = Y_EinstellungsItem;
constexpr int ArchiveVersion = 12, ItemVersion = 4;
constexpr std::uint32_t ZuordnungenMitAuswertArt = 2 | 32;

// A key that the enumeration does not know leaves it as it is, without a message.
template <class Enum>
void KeyField(Y_Fields& f, const Y_LStringW& name, Enum& value) {
  Y_LStringW key = value.Get();
  f(name, key);
  if (f.IsLoading()) value.Set(key);
}

bool ReadTechnik(Y_Record& target, const Y_ExchangeItem* item, const Y_LStringW& name, Y_Error& error) {
  if (target.FromExchangeItem(item)) return true;
  return YFail(error, L"STD_ERROR", {name + L" - FromExchangeItem failed!"});
}
bool ReadAuswertArt(Y_TechnikAuswertArt& art, const Y_ExchangeItemClass& item, Y_Error& error) {
  return ReadTechnik(art, item.GetItem(L"technikauswertart"), L"Technik-Auswertart", error);
}
bool ReadModulKey(Y_TechnikModulKey& key, const Y_ExchangeItemClass& item, Y_Error& error) {
  return ReadTechnik(key, item.GetItem(L"technikmodulkey"), L"Technik-Key", error);
}
}  // namespace

void Y_BelegEinstellungAnbautenEntry::SetError(const Y_Error& error) {
  ResetError();
  m_error.AddError(error);
}

void Y_BelegEinstellungAnbautenEntry::SetError(const Y_ErrorLog& log) {
  Y_Error error;
  log.ToError(error);
  SetError(error);
}

bool Y_BelegEinstellungAnbautenEntry::Visit(IBelegEinstellungsVisitor& visitor) {
  return visitor.VisitBelegEinstellungAnbautenEntry(*this);
}

// ---- Answers of the data-entry module

void Y_BelegEinstellungAnbautenEntry::ReadIdentity(const Y_ExchangeItemClass& item) {
  m_InputsvcEntryId = Item::Value<X_Id>(item, L"id").GetValue();
  m_InputsvcEntryNr = Item::Text(item, L"nr");
  m_InputsvcEntryBezeichnung = Item::Text(item, L"kurzbez");
  m_AnbauTyp.Set(Item::Text(item, L"anbautyp"));
  SetPreisBasis(Item::Text(item, L"preisbasis"));
}

void Y_BelegEinstellungAnbautenEntry::ReadPreisTabelle(const Y_ExchangeItemClass& item) {
  Item::Take(item, L"idpreistabelle", m_PreisTabelle);
  Item::Take(item, L"preistabelle", m_preisTabBez);
  Item::Take(item, L"preistabellenformel", m_preisTabFormel);
}

bool Y_BelegEinstellungAnbautenEntry::ReadServiceDaten(const Y_ExchangeItemClass& item, Y_Error& error) {
  m_TechnikPosStatus.SetDirty(true);
  m_TechnikPosStatus.SetServiceBased(Item::Flag(item, L"service_obj"));
  if (const Y_ExchangeItem* vorgaben = item.GetItem(L"anbau_massvorgaben"))
    m_AnbauMassVorgaben.FromExchangeItem(vorgaben);

  const auto require = [&](const Y_LStringW& key, auto& value) {
    const bool found = Item::Take(item, key, value);
    if (!found) error.AddTailErrKey(L"YAPPFW_ERR_MISSING_XVALUE", {key});
    return found;
  };
  X_Bool mitGrunddaten;
  if (!require(L"grunddaten_support", mitGrunddaten)) return false;
  if (!mitGrunddaten.GetValue()) return true;
  X_String kurzBez;
  if (!require(L"anbaugrunddaten", m_grunddaten) || !require(L"anbaugrunddaten_kurzbez", kurzBez)) return false;
  m_GrunddatenKurzBez = kurzBez.GetValue();
  return true;
}

bool Y_BelegEinstellungAnbautenEntry::SetBelegEinstData(const Y_ExchangeItem* item, Y_Error& error) {
  return YReadItem(item, error, [&] {
    const Y_ExchangeItemClass* const record = YItemClass(item);
    const Y_String_Array keys{L"id",         L"service_obj",    L"nr", L"kurzbez", L"technikauswertart", L"anbautyp",
                              L"preisbasis", L"technikmodulkey"};
    if (!Y_YappfwModulHelper::CheckXKeyPresence(keys, record, error)) return false;
    ReadIdentity(*record);
    if (!ReadAuswertArt(m_AuswertBasis, *record, error) || !ReadModulKey(m_TechnikKey, *record, error)) return false;
    Item::Take(*record, L"iddatengeber", m_Datengeber);
    ReadPreisTabelle(*record);
    return ReadServiceDaten(*record, error);
  });
}

bool Y_BelegEinstellungAnbautenEntry::UpdateBelegEinstData(const Y_ExchangeItem* item, Y_Error& error) {
  return YReadItem(item, error, [&] {
    const Y_ExchangeItemClass* const record = YItemClass(item);
    const Y_String_Array keys{L"anbaugrunddaten",  L"anbaugrunddaten_kurzbez", L"anbau_massvorgaben",
                              L"technikposstatus", L"technikauswertart",       L"preisbasis"};
    if (!Y_YappfwModulHelper::CheckXKeyPresence(keys, record, error)) return false;
    SetPreisBasis(Item::Text(*record, L"preisbasis"));
    m_grunddaten = Item::Value<X_Blob>(*record, L"anbaugrunddaten");
    m_GrunddatenKurzBez = Item::Text(*record, L"anbaugrunddaten_kurzbez");
    ReadPreisTabelle(*record);
    if (X_String kurzBez; Item::Take(*record, L"kurzbez", kurzBez)) m_InputsvcEntryBezeichnung = kurzBez.GetValue();
    Item::Take(*record, L"technikdaten", m_technikdaten);
    m_AuswertBasis.FromExchangeItem(record->GetItem(L"technikauswertart"));
    m_AnbauMassVorgaben.FromExchangeItem(record->GetItem(L"anbau_massvorgaben"));
    m_TechnikPosStatus.FromExchangeItem(record->GetItem(L"technikposstatus"));
    m_TechnikPosStatus.SetDirty(true);
    return true;
  });
}

bool Y_BelegEinstellungAnbautenEntry::UpdateZuordnungsDaten(const Y_ExchangeItemClass* item,
                                                            const Y_MultiState& zuordnungen, Y_Error& error) {
  return YReadItem(item, error, [&] {
    const Y_String_Array keys{L"id", L"nr", L"kurzbez", L"anbautyp", L"preisbasis", L"technikmodulkey"};
    if (!Y_YappfwModulHelper::CheckXKeyPresence(keys, item, error)) return false;
    ReadIdentity(*item);
    if (!ReadModulKey(m_TechnikKey, *item, error)) return false;
    if (zuordnungen.GetStates() & ZuordnungenMitAuswertArt && !ReadAuswertArt(m_AuswertBasis, *item, error))
      return false;
    Item::Take(*item, L"iddatengeber", m_Datengeber);
    return IsServiceBased() || ReadServiceDaten(*item, error);
  });
}

bool Y_BelegEinstellungAnbautenEntry::UpdateServiceStateDaten(const Y_ExchangeItemClass* item, Y_Error& error) {
  return Y_TechnikTeil::LiesServiceStatus(item, m_TechnikPosStatus, error);
}

// ---- Archive

void Y_BelegEinstellungAnbautenEntry::DeriveAnbauTyp() {
  const Y_LStringW& modulClass = m_TechnikKey.GetModulClass();
  m_AnbauTyp = modulClass.IsEmpty() ? Y_AtAnbauType::Rollladen() : Y_AtAnbauType(modulClass);
}

void Y_BelegEinstellungAnbautenEntry::AuswertBasisFields(Y_Fields& f, int version) {
  if (version >= 9) return f({}, m_AuswertBasis);
  Y_LStringW oldKey, text;
  f({}, oldKey);
  m_AuswertBasis.FromOldStringKey(oldKey);
  f({}, text, 4);
  if (version >= 4) m_AuswertBasis.SetTText(text);
}

void Y_BelegEinstellungAnbautenEntry::Fields(Y_Fields& f) {
  const int version = f.Version(StaticClassName(), ArchiveVersion);
  f({}, m_kid);
  f({}, m_Imported, 7);
  f({}, m_InputsvcEntryId);
  f({}, m_InputsvcEntryNr);
  f({}, m_InputsvcEntryBezeichnung);
  if (version >= 2) {
    AuswertBasisFields(f, version);
    f({}, m_Datengeber, 6);
    f({}, m_PreisTabelle, 3);
    f({}, m_preisTabFormel, 3);
    f({}, m_preisTabBez, 3);
    if (version >= 8) KeyField(f, {}, m_preisBasis);
    else m_preisBasis = Y_AuswertBasisManager::GetCorrespondingPreisBasis(m_AuswertBasis);
    f({}, m_GrunddatenKurzBez);
    f({}, m_grunddaten);
    f({}, m_technikdaten, 10);
  }
  f({}, m_TechnikKey, 5);
  f({}, m_error, 7);
  if (version >= 12) KeyField(f, {}, m_AnbauTyp);
  else DeriveAnbauTyp();
  if (version >= 10) f({}, m_TechnikPosStatus);
  else m_TechnikPosStatus.SetServiceBased(false);
  f({}, m_AnbauMassVorgaben, 11);
}

void Y_BelegEinstellungAnbautenEntry::StoreToArchive(Y_Archive& archive, Y_ArchiveInfo*) const {
  Y_Fields f = Y_Fields::ToArchive(archive);
  const_cast<Y_BelegEinstellungAnbautenEntry*>(this)->Fields(f);
}

void Y_BelegEinstellungAnbautenEntry::LoadFromArchive(Y_Archive& archive, Y_ArchiveInfo*) {
  Y_Fields f = Y_Fields::FromArchive(archive);
  Fields(f);
}

// ---- Exchange

void Y_BelegEinstellungAnbautenEntry::Values(Y_Fields& f) {
  f(L"belegeinst_id", m_kid);
  f(L"belegeinst_imported", m_Imported);
  f(L"belegeinst_anbauten_id", m_InputsvcEntryId);
  f(L"belegeinst_anbauten_nr", m_InputsvcEntryNr);
  f(L"belegeinst_anbauten_bez", m_InputsvcEntryBezeichnung);
  KeyField(f, L"belegeinst_anbautype", m_AnbauTyp);
  f(L"datengeberid", m_Datengeber);
  f(L"preistabid", m_PreisTabelle);
  f(L"preistabbez", m_preisTabBez);
  f(L"preistabformel", m_preisTabFormel);
  KeyField(f, L"preisbasis", m_preisBasis);
  f(L"grunddaten_kurzbez", m_GrunddatenKurzBez);
  f(L"grunddaten", m_grunddaten);
}

bool Y_BelegEinstellungAnbautenEntry::ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) const {
  Y_ExchangeItemClass* const target = YItemClass(item);
  if (!target) return false;
  target->AddVersionEntry(ItemVersion, StaticLowerClassName());
  Y_Fields f = Y_Fields::ToItem(target, info);
  const_cast<Y_BelegEinstellungAnbautenEntry*>(this)->Values(f);
  return Item::Write(*target, L"technikmodulkey", m_TechnikKey, info) &&
         Item::Write(*target, L"technikauswertart", m_AuswertBasis, info) &&
         Item::Write(*target, L"technikposstatus", m_TechnikPosStatus, info) &&
         Item::Write(*target, L"anbau_massvorgaben", m_AnbauMassVorgaben, info) &&
         Item::Write(*target, L"fehlerliste", m_error, info);
}

bool Y_BelegEinstellungAnbautenEntry::ReadItem(const Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info) {
  const int version = item.CheckVersionRange(StaticLowerClassName(), 1, ItemVersion);
  if (version < 0) return false;
  Y_Fields f = Y_Fields::FromItem(&item, info);
  Values(f);
  const auto read = [&](const Y_LStringW& key, Y_Record& target) {
    const Y_ExchangeItem* const child = Item::Require(item, key);
    return child && target.FromExchangeItem(child, info);
  };
  if (!read(L"technikmodulkey", m_TechnikKey)) return false;
  f(item.GetItem(L"fehlerliste") ? Y_LStringW(L"fehlerliste") : L"importfehlerliste", m_error);

  if (version >= 2 && !read(L"technikauswertart", m_AuswertBasis)) return false;
  if (X_String text; version == 1) {
    if (Item::Take(item, L"auswertbasis", text)) m_AuswertBasis.FromOldStringKey(text.GetValue());
    if (Item::Take(item, L"translated_auswertbasis", text)) m_AuswertBasis.SetTText(text.GetValue());
  }
  if (version < 3) m_TechnikPosStatus.SetServiceBased(false);
  else if (!read(L"technikposstatus", m_TechnikPosStatus)) return false;
  if (version < 4) DeriveAnbauTyp();
  f(L"anbau_massvorgaben", m_AnbauMassVorgaben);
  return !f.HasFailed();
}

bool Y_BelegEinstellungAnbautenEntry::FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) {
  return YReadItem(item, [&] { return YItemClass(item) && ReadItem(*YItemClass(item), info); });
}

// ---- The list

Y_BelegEinstellungAnbautenEntry* Y_BelegEinstellungAnbautenListe::pFindKey(const Y_ID& kid) const {
  return pFind(&Y_BelegEinstellungAnbautenEntry::GetKid, kid);
}

Y_BelegEinstellungAnbautenEntry* Y_BelegEinstellungAnbautenListe::pFindKey(const Y_ID& kid, Y_ListPos& pos) const {
  return pFind(&Y_BelegEinstellungAnbautenEntry::GetKid, kid, pos);
}

int Y_BelegEinstellungAnbautenListe::GetAnzServiceBased() const {
  return int(std::count_if(begin(), end(), std::mem_fn(&Y_BelegEinstellungAnbautenEntry::IsServiceBased)));
}

bool Y_BelegEinstellungAnbautenListe::ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) const {
  return Item::WriteList(item, *this, info);
}

bool Y_BelegEinstellungAnbautenListe::FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) {
  return Item::ReadList(item, *this, info);
}
