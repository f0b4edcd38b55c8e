/*
 * Fills one add-on from answers of the data-entry module, and stores and exchanges it. The methods
 * for whole answers first check that the keys they rely on are present, then read through
 * Y_Fields, sharing small readers for the parts that several answers contain. Archive fields go by
 * position and exchange fields by name, with a version number of their own for either format.
 * Values that an old version lacks are derived from values read earlier, so the order of reading
 * matters. The service-based flag in m_TechnikPosStatus decides whether a later assignment update
 * still reads the technique data.
 */
#include "lumo/managers/YBelegEinstellungAnbautenEntry.h"

#include "lumo/entries/YStammdatenLeser.h"
#include "lumo/entries/YTechnikTeil.h"
#include "lumo/managers/YBelegEinstellung.h"
#include "platform/appfw/YYappfwModulHelper.h"
#include "platform/calc/YModulHelper.h"
#include "platform/core/YMultiState.h"
#include "platform/core/YRecord.h"
#include "platform/core/YStepLog.h"

namespace {
// The two formats count separately. A new archive field needs a higher ArchiveVersion and that
// number as its threshold in Fields, or older archives would be read out of step.
constexpr int ArchiveVersion = 12, ItemVersion = 4;

bool ReadAuswertArt(Y_TechnikAuswertArt& art, const Y_ExchangeItemClass& item, Y_Error& error) {
  return Y_TechnikTeil::ReadTeil(item.GetItem(L"technikauswertart"), art, L"Technik-Auswertart", error);
}
bool ReadModulKey(Y_TechnikModulKey& key, const Y_ExchangeItemClass& item, Y_Error& error) {
  return Y_TechnikTeil::ReadTeil(item.GetItem(L"technikmodulkey"), key, L"Technik-Key", error);
}
}  // namespace

// Replaces instead of collecting: after two calls, the errors of the second remain.
void Y_BelegEinstellungAnbautenEntry::SetError(const Y_Error& error) {
  ResetError();
  m_error.AddError(error);
}

void Y_BelegEinstellungAnbautenEntry::SetError(const Y_ErrorLog& log) { SetError(YAsError(log)); }

bool Y_BelegEinstellungAnbautenEntry::Visit(IBelegEinstellungsVisitor& visitor) {
  return visitor.VisitBelegEinstellungAnbautenEntry(*this);
}

// ---- Answers of the data-entry module

void Y_BelegEinstellungAnbautenEntry::ReadIdentity(Y_Fields& f) {
  // Callers check the keys first, because these reads do not report a missing one themselves. The
  // id goes through an X_Id, as the member is a plain Y_ID.
  X_Id id;
  f(L"id", id);
  m_InputsvcEntryId = id.GetValue();
  m_InputsvcEntryNr = f.GetText(L"nr");
  m_InputsvcEntryBezeichnung = f.GetText(L"kurzbez");
  m_AnbauTyp.Set(f.GetText(L"anbautyp"));
  SetPreisBasis(f.GetText(L"preisbasis"));
}

// Callers do not demand these three keys in their presence checks, so they are read with IfSet.
void Y_BelegEinstellungAnbautenEntry::ReadPreisTabelle(Y_Fields& f) {
  f(L"idpreistabelle", m_PreisTabelle, f.IfSet);
  f(L"preistabelle", m_preisTabBez, f.IfSet);
  f(L"preistabellenformel", m_preisTabFormel, f.IfSet);
}

// Base data are read just when grunddaten_support is true, and then both the data and their short
// text are required. When it is false, earlier base data stay as they are.
bool Y_BelegEinstellungAnbautenEntry::ReadServiceDaten(Y_Fields& f) {
  bool serviceBased = false, mitGrunddaten = false;
  f(L"service_obj", serviceBased);
  m_TechnikPosStatus.SetDirty(true);
  m_TechnikPosStatus.SetServiceBased(serviceBased);
  f(L"anbau_massvorgaben", m_AnbauMassVorgaben);
  f(L"grunddaten_support", mitGrunddaten, f.Required);
  if (mitGrunddaten) f(L"anbaugrunddaten", m_grunddaten, f.Required);
  if (mitGrunddaten) f(L"anbaugrunddaten_kurzbez", m_GrunddatenKurzBez, f.Required);
  return !f.HasFailed();
}

// The presence check comes before the first assignment, so an answer that lacks one of these keys
// leaves the entry unchanged. Failures further down do not: if technikauswertart cannot be read,
// the identity is already the new one, while price table and service data are still the old ones.
bool Y_BelegEinstellungAnbautenEntry::SetBelegEinstData(const Y_ExchangeItem* item, Y_Error& error) {
  return YReadItem(item, error, [&] {
    const Y_ExchangeItemClass* const record = YItemClass(item);
    const Y_String_Array keys{L"id",         L"service_obj",    L"nr", L"kurzbez", L"technikauswertart", L"anbautyp",
                              L"preisbasis", L"technikmodulkey"};
    if (!Y_YappfwModulHelper::CheckXKeyPresence(keys, record, error)) return false;
    Y_Fields f = Y_Fields::FromItem(record);
    ReadIdentity(f);
    if (!ReadAuswertArt(m_AuswertBasis, *record, error) || !ReadModulKey(m_TechnikKey, *record, error)) return false;
    f(L"iddatengeber", m_Datengeber, f.IfSet);
    ReadPreisTabelle(f);
    return ReadServiceDaten(f);
  });
}

// Refreshes an entry that stands for the same record as before: id, number, add-on type and
// technique key are not touched. The technical data themselves may be absent from the answer, so
// technikdaten is not among the demanded keys.
bool Y_BelegEinstellungAnbautenEntry::UpdateBelegEinstData(const Y_ExchangeItem* item, Y_Error& error) {
  return YReadItem(item, error, [&] {
    const Y_ExchangeItemClass* const record = YItemClass(item);
    const Y_String_Array keys{L"anbaugrunddaten",  L"anbaugrunddaten_kurzbez", L"anbau_massvorgaben",
                              L"technikposstatus", L"technikauswertart",       L"preisbasis"};
    if (!Y_YappfwModulHelper::CheckXKeyPresence(keys, record, error)) return false;
    Y_Fields f = Y_Fields::FromItem(record);
    SetPreisBasis(f.GetText(L"preisbasis"));
    f(L"anbaugrunddaten", m_grunddaten);
    m_GrunddatenKurzBez = f.GetText(L"anbaugrunddaten_kurzbez");  // null: it has none any more
    ReadPreisTabelle(f);
    f(L"kurzbez", m_InputsvcEntryBezeichnung);
    f(L"technikdaten", m_technikdaten, f.IfSet);
    f(L"technikauswertart", m_AuswertBasis);
    f(L"anbau_massvorgaben", m_AnbauMassVorgaben);
    f(L"technikposstatus", m_TechnikPosStatus);
    // Comes after the status has been read, so that the mark is set whatever the answer brought.
    m_TechnikPosStatus.SetDirty(true);
    return !f.HasFailed();
  });
}

// Assigns the entry to a record of the data-entry module. The key list is shorter than in
// SetBelegEinstData, since service_obj and technikauswertart are needed just in some cases and are
// read under a condition below.
bool Y_BelegEinstellungAnbautenEntry::UpdateZuordnungsDaten(const Y_ExchangeItemClass* item,
                                                            const Y_MultiState& zuordnungen, Y_Error& error) {
  return YReadItem(item, error, [&] {
    const Y_String_Array keys{L"id", L"nr", L"kurzbez", L"anbautyp", L"preisbasis", L"technikmodulkey"};
    if (!Y_YappfwModulHelper::CheckXKeyPresence(keys, item, error)) return false;
    Y_Fields f = Y_Fields::FromItem(item);
    ReadIdentity(f);
    if (!ReadModulKey(m_TechnikKey, *item, error)) return false;
    // The evaluation kind is replaced just when the chosen assignments include it. Otherwise the
    // entry keeps its own, and the answer need not contain the key.
    if (Y_StammdatenLeser::TakesDarstellung(zuordnungen) && !ReadAuswertArt(m_AuswertBasis, *item, error)) return false;
    f(L"iddatengeber", m_Datengeber, f.IfSet);
    // One with a record in the technique module has its data already.
    return IsServiceBased() ? !f.HasFailed() : ReadServiceDaten(f);
  });
}

bool Y_BelegEinstellungAnbautenEntry::UpdateServiceStateDaten(const Y_ExchangeItemClass* item, Y_Error& error) {
  return Y_TechnikTeil::ReadServiceStatus(item, m_TechnikPosStatus, error);
}

// ---- Archive

void Y_BelegEinstellungAnbautenEntry::AuswertBasisFields(Y_Fields& f, int version) {
  // From version 9 on the evaluation kind is stored as a whole. Before that it was a string key,
  // joined by a text from version 4: version 8 yields key and text, version 3 the key alone, and
  // SetTText is then not called.
  if (version >= 9) return f({}, m_AuswertBasis);
  Y_LStringW oldKey, text;
  f({}, oldKey);
  m_AuswertBasis.FromOldStringKey(oldKey);
  f({}, text, 4);
  if (version >= 4) m_AuswertBasis.SetTText(text);
}

// The fields have no names here, so their order is the format, and a number after a field is the
// version that brought it. For example, an archive of version 7 has neither price basis, technical
// data, status, add-on type nor mounting measures. The first is derived from the evaluation kind,
// the add-on type from the technique key, and the status becomes not service-based.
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
    // m_AuswertBasis must have been read by now, since the price basis of versions 2 to 7 is
    // worked out from it.
    if (version >= 8) f({}, m_preisBasis, f.IfKnown);
    else m_preisBasis = Y_AuswertBasisManager::GetCorrespondingPreisBasis(m_AuswertBasis);
    f({}, m_GrunddatenKurzBez);
    f({}, m_grunddaten);
    f({}, m_technikdaten, 10);
  }
  f({}, m_TechnikKey, 5);
  f({}, m_error, 7);
  if (version >= 12) f({}, m_AnbauTyp, f.IfKnown);
  else m_AnbauTyp = Y_AtAnbauType::FromModulClass(m_TechnikKey.GetModulClass());
  // Entries from before version 10 count as not service-based, so CanEditTechnikData returns false
  // for them.
  if (version >= 10) f({}, m_TechnikPosStatus);
  else m_TechnikPosStatus.SetServiceBased(false);
  f({}, m_AnbauMassVorgaben, 11);
}

Y_ARCHIVE_OF_FIELDS(Y_BelegEinstellungAnbautenEntry, Fields)

// ---- Exchange

void Y_BelegEinstellungAnbautenEntry::Exchange(Y_Fields& f) {
  // Named keys make the order free, except where an old version is completed: an item of version 1
  // gets its evaluation kind from the old keys, and its add-on type from the technique key, which
  // must be read first. An item of version 3 has kind and status and lacks just the add-on type.
  const int version = f.Version(StaticLowerClassName(), ItemVersion, f.Required);
  f(L"belegeinst_id", m_kid);
  f(L"belegeinst_imported", m_Imported);
  f(L"belegeinst_anbauten_id", m_InputsvcEntryId);
  f(L"belegeinst_anbauten_nr", m_InputsvcEntryNr);
  f(L"belegeinst_anbauten_bez", m_InputsvcEntryBezeichnung);
  f(L"belegeinst_anbautype", m_AnbauTyp, f.IfKnown);
  f(L"datengeberid", m_Datengeber);
  f(L"preistabid", m_PreisTabelle);
  f(L"preistabbez", m_preisTabBez);
  f(L"preistabformel", m_preisTabFormel);
  f(L"preisbasis", m_preisBasis, f.IfKnown);
  f(L"grunddaten_kurzbez", m_GrunddatenKurzBez);
  f(L"grunddaten", m_grunddaten);
  f(L"technikmodulkey", m_TechnikKey, f.Required);
  if (version >= 2) f(L"technikauswertart", m_AuswertBasis, f.Required);
  else ReadAlteAuswertBasis(f);
  if (version >= 3) f(L"technikposstatus", m_TechnikPosStatus, f.Required);
  else m_TechnikPosStatus.SetServiceBased(false);
  // Stands after the read of belegeinst_anbautype on purpose: for versions 1 to 3 the type derived
  // from the module class wins.
  if (version < 4) m_AnbauTyp = Y_AtAnbauType::FromModulClass(m_TechnikKey.GetModulClass());
  f(L"anbau_massvorgaben", m_AnbauMassVorgaben);
  // Also read by the key that imported entries have for theirs.
  f(f.IsLoading() && !f.Has(L"fehlerliste") ? Y_LStringW(L"importfehlerliste") : L"fehlerliste", m_error);
}
Y_EXCHANGE_OF_FIELDS(Y_BelegEinstellungAnbautenEntry, Exchange)

void Y_BelegEinstellungAnbautenEntry::ReadAlteAuswertBasis(Y_Fields& f) {
  // Both values may be null. Each is then skipped, so that m_AuswertBasis is not overwritten with
  // an empty key or text.
  X_String key, text;
  f(L"auswertbasis", key);
  f(L"translated_auswertbasis", text);
  if (!key.IsNull()) m_AuswertBasis.FromOldStringKey(key.GetValue());
  if (!text.IsNull()) m_AuswertBasis.SetTText(text.GetValue());
}

// ---- The list

Y_BelegEinstellungAnbautenEntry* Y_BelegEinstellungAnbautenListe::pFindKey(const Y_ID& kid) const {
  return pFind(&Y_BelegEinstellungAnbautenEntry::GetKid, kid);
}

Y_BelegEinstellungAnbautenEntry* Y_BelegEinstellungAnbautenListe::pFindKey(const Y_ID& kid, Y_ListPos& pos) const {
  return pFind(&Y_BelegEinstellungAnbautenEntry::GetKid, kid, pos);
}

// Counts anew on every call. GetAnzNotServiceBased subtracts this from the total, so 5 entries
// with 2 service-based ones give 3.
int Y_BelegEinstellungAnbautenListe::GetAnzServiceBased() const {
  return int(std::count_if(begin(), end(), std::mem_fn(&Y_BelegEinstellungAnbautenEntry::IsServiceBased)));
}

bool Y_BelegEinstellungAnbautenListe::ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) const {
  return YListToItem(item, *this, info);
}

bool Y_BelegEinstellungAnbautenListe::FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) {
  return YListFromItem(item, *this, info);
}
