/*
 * Keeps the settings that a document holds for a technique module, and takes them from the
 * module's description, from an archive or from exchange items. For archive and exchange, one
 * routine each serves both loading and storing; in the archive the order of its calls is the
 * layout, and the version number selects the older ones. The support flags rule whether base data
 * and add-ons may exist. Inserting and deleting do not ask the Can methods themselves, so the
 * caller has to do so first.
 */
#include "lumo/managers/YBelegEinstellung.h"

#include "lumo/entries/YTechnikTeil.h"
#include "platform/appfw/YYappfwModulHelper.h"
#include "platform/core/YErrorHandler.h"
#include "platform/core/YKidFactory.h"

namespace {
// A new archive field needs a higher number here and a branch in Fields, since unnamed fields are
// found by their order alone.
constexpr int ArchiveVersion = 14, ItemVersion = 3;
// Stands in place of the remarks when older data are loaded; SindBemerkungenKonvertiert compares
// the remarks with it.
constexpr Y_LStringW NichtKonvertiert = L"NICHT_GD_BEM_KONVERTIERT";
constexpr Y_LStringW NeedsGrunddaten = L"ERF_ERR_BELEGEINST_ANBAU_NEEDS_GD";

// Stands last in the conditions of the Can methods, so that the message comes only when the other
// conditions have failed.
bool Refuse(bool silent, const Y_LStringW& key, const Y_StringParam_List& params = {}) {
  return !silent && YReportError(key, params);
}

// Before version 8 the accessories had a form that nothing reads any more.
void SkipOldZubehoere(Y_Archive& archive) {
  // The values are dropped, but they must be read in exactly these sizes, or the add-ons that
  // follow in the archive would start at the wrong place.
  for (int i = 0; i < 3; ++i) archive.LoadUByte();
  int count = archive.LoadInt32();
  for (int i = 0; i < 2; ++i) archive.LoadUByte();
  Y_Fields f = Y_Fields::FromArchive(archive);
  Y_ID kid;
  Y_LStringW text;
  // A count that is larger than the data ends with the archive.
  for (; count > 0 && !archive.IsStopped(); --count) {
    archive.LoadUByte();
    for (int i = 0; i < 2; ++i) f({}, kid);
    for (int i = 0; i < 2; ++i) f({}, text);
  }
}
}  // namespace

void Y_BelegEinstellung::Reset() {
  // The module's keys and the display text are not touched here.
  m_PosPreisBasis = m_ZubPreisBasis = m_AnbauPreisBasis = m_ZuschPreisDarst = m_AnbauAuswertBasis = X_String();
  ResetAuswertBasis();
  ResetGrunddaten();
  RemoveAllZubehoere();
  RemoveAllAnbauten();
}

// ---- The module

bool Y_BelegEinstellung::ReadKey(const Y_ExchangeItem* modul, Y_TechnikModulKey& key) {
  Y_Fields f = Y_Fields::FromItem(modul);
  f(L"technikmodulkey", key, f.Required);
  return !f.HasFailed();
}

// All of it or nothing
bool Y_BelegEinstellung::ReadModul(const Y_ExchangeItemClass& modul) {
  const Y_String_Array keys{L"technikformkey",     L"modulname_translated",   L"modulsektion_translated",
                            L"grunddaten_support", L"grunddaten_bem_support", L"anbauten_support"};
  Y_Error fehlend;
  // Checked first, so that one message can name the missing keys together.
  if (!Y_YappfwModulHelper::CheckXKeyPresence(keys, &modul, fehlend)) return YReportError(fehlend);
  Y_TechnikFormKey formKey;
  bool anbauten = false, grunddaten = false, bemerkungen = false;
  X_Int32 maximum;
  Y_Fields f = Y_Fields::FromItem(&modul);
  f(L"technikformkey", formKey);
  f(L"grunddaten_support", grunddaten);
  f(L"grunddaten_bem_support", bemerkungen);
  f(L"anbauten_support", anbauten);
  // Asked for only with add-on support. Otherwise the maximum stays null, which CanInsertAnbaute
  // reads as no limit.
  if (anbauten) f(L"anbauten_maxanz", maximum, f.Required);
  const Y_LStringW name = f.GetText(L"modulname_translated"), sektion = f.GetText(L"modulsektion_translated");
  if (f.HasFailed()) return false;

  m_FormKey = formKey;
  m_AnzeigeText = sektion.IsEmpty() ? name : name + L" " + sektion;
  m_anbautenSupport = anbauten;
  m_MaxAnzAnbauten = maximum;
  m_grunddatenSupport = grunddaten;
  m_grunddatenBemSupport = bemerkungen;
  return true;
}

bool Y_BelegEinstellung::InitInputsvcEinstellung(const Y_ExchangeItem* modul) {
  return YReadItem(modul, [&] {
    Y_TechnikModulKey key;
    if (!ReadKey(modul, key) || !ReadModul(*YItemClass(modul))) return false;
    SetKonstruktionEinstellung();
    // Assigned last: after a failure the old key is still there.
    m_TecKey = key;
    return true;
  });
}

bool Y_BelegEinstellung::UpdateInputsvcEinstellung(const Y_ExchangeItem* modul) {
  if (!YReadItem(modul, [&] { return YItemClass(modul) && ReadModul(*YItemClass(modul)); })) return false;
  // What the module no longer supports is dropped, but only after a successful read, as the flags
  // come from it. The technique key stays the same.
  if (!m_grunddatenSupport) ResetGrunddaten();
  if (!m_grunddatenBemSupport) SetGrunddatenBemerkungen({});
  if (!m_anbautenSupport) RemoveAllAnbauten();
  return true;
}

// ---- Technical base data

Y_LStringW Y_BelegEinstellung::GetGrunddatenBemerkungen(const Y_LStringW& newLine) const {
  return m_Grunddaten.GetBemerkungen(newLine);
}

void Y_BelegEinstellung::SetGrunddatenBemerkungen(const Y_LStringW& text, const Y_LStringW& newLine) {
  m_Grunddaten.SetBemerkungen(text, newLine);
}

bool Y_BelegEinstellung::SindBemerkungenKonvertiert() const { return GetGrunddatenBemerkungen() != NichtKonvertiert; }

void Y_BelegEinstellung::MarkBemerkungenUnconverted() {
  // Settings without base data have no remarks to convert and get no mark.
  if (HasGrunddaten()) SetGrunddatenBemerkungen(NichtKonvertiert);
}

bool Y_BelegEinstellung::CanDisableGrunddaten(bool silent) const {
  // A single add-on can do without. To delete it, they are switched on again.
  const bool needed = m_anbautenSupport && m_grunddatenSupport && m_anbauten.Anzahl() >= 2;
  return !needed || Refuse(silent, NeedsGrunddaten);
}

// ---- Add-ons

std::unique_ptr<Y_BelegEinstellungAnbautenEntry> Y_BelegEinstellung::CreateBelegEinstellungsAnbautenEntry() {
  return std::make_unique<Y_BelegEinstellungAnbautenEntry>(Y_KidFactory::GetNewKid(), false);
}

std::unique_ptr<Y_BelegEinstellungAnbautenEntry> Y_BelegEinstellung::CreateImportedBelegEinstellungsAnbautenEntry() {
  return std::make_unique<Y_BelegEinstellungAnbautenEntry>(Y_KidFactory::GetNewKid(), true);
}

bool Y_BelegEinstellung::CanDeleteAnbaute(bool silent) const {
  // Missing support for add-ons is refused without a message; one comes only for base data that
  // are switched off, and not if silent.
  return m_anbautenSupport && (!m_grunddatenSupport || HasGrunddaten() || Refuse(silent, NeedsGrunddaten));
}

bool Y_BelegEinstellung::CanInsertAnbaute(bool silent) const {
  if (!CanDeleteAnbaute(silent)) return false;
  // Entries based on a service do not count. With a maximum of 3, a third entry of the other kind
  // may be added and a fourth is refused; null means no limit.
  return m_MaxAnzAnbauten.IsNull() || m_anbauten.GetAnzNotServiceBased() < m_MaxAnzAnbauten.GetValue() ||
         Refuse(silent, L"ERF_ERR_BELEGEINST_ANBAU_MAX", {MakeString(m_MaxAnzAnbauten.GetValue())});
}

bool Y_BelegEinstellung::CanEditAnbauteTechnikData(const Y_ID& kid) const {
  const Y_BelegEinstellungAnbautenEntry* const anbaute = FindAnbaute(kid);
  return anbaute && anbaute->CanEditTechnikData();
}

bool Y_BelegEinstellung::InsertAnbaute(std::unique_ptr<Y_BelegEinstellungAnbautenEntry> anbaute) {
  return m_anbauten.AddTail(std::move(anbaute));
}

bool Y_BelegEinstellung::UpdateAnbaute(const Y_ID& kid, std::unique_ptr<Y_BelegEinstellungAnbautenEntry> anbaute) {
  Y_ListPos pos;
  // The search sets pos, so it has to stand first. For an unknown kid the result is false and the
  // new entry is destroyed.
  return m_anbauten.pFindKey(kid, pos) && m_anbauten.UpdateAt(pos, std::move(anbaute));
}

bool Y_BelegEinstellung::DeleteAnbaute(const Y_ID& kid) {
  Y_ListPos pos;
  return m_anbauten.pFindKey(kid, pos) && m_anbauten.RemoveAt(pos);
}

bool Y_BelegEinstellung::RemoveAllAnbauten() {
  m_anbauten.RemoveAll();
  return true;
}

// ---- Accessories

Y_StcklistenArtikel* Y_BelegEinstellung::FindZubehoer(const Y_ID& kid) {
  return const_cast<Y_StcklistenArtikel*>(m_zubehoere.pFindKey(kid));
}

bool Y_BelegEinstellung::InsertZubehoer(const Y_StcklistenArtikel& artikel) {
  m_zubehoere.AddTail(artikel);
  return true;
}

bool Y_BelegEinstellung::UpdateZubehoer(const Y_ID& kid, const Y_StcklistenArtikel& artikel) {
  Y_StcklistenArtikel* const old = FindZubehoer(kid);
  // Replaces the article in place, so the order of the list stays.
  if (old) *old = artikel;
  return old;
}

bool Y_BelegEinstellung::DeleteZubehoer(const Y_ID& kid) {
  const auto place = std::ranges::find(m_zubehoere, kid, &Y_StcklistenArtikel::GetId);
  if (place == m_zubehoere.end()) return false;
  m_zubehoere.erase(place);
  return true;
}

bool Y_BelegEinstellung::RemoveAllZubehoere() {
  m_zubehoere.RemoveAll();
  return true;
}

// ---- Archive

void Y_BelegEinstellung::TakeFormKeyFromTecKey() {
  m_FormKey.SetModulName(m_TecKey.GetModulName());
  m_FormKey.SetSection(m_TecKey.GetSection());
}

void Y_BelegEinstellung::VorbelegungField(Y_Fields& f, const Y_LStringW& name, X_String& key, int since) {
  f(name, key, since);
  // Runs when storing as well as when loading, so a stored setting is adjusted too.
  key = OhneNichtVorBelegen(key);
}

void Y_BelegEinstellung::AuswertBasisFields(Y_Fields& f, int version) {
  // From version 12 on the value is read as it is, with a conversion for 12 itself. Versions 2 to
  // 11 have a text key that is translated, and version 1 has nothing to read.
  if (version >= 12) {
    f({}, m_AuswertBasis);
    if (version == 12) Y_KonstruktivTeil::ReadAlteArt(m_AuswertBasis);
  } else if (version >= 2) {
    X_String oldKey;
    f({}, oldKey);
    m_AuswertBasis.FromOldStringKey(oldKey.GetValue());
  }
}

void Y_BelegEinstellung::GrunddatenFields(Y_Fields& f, int version) {
  // Version 13 and later store the base data as a whole, versions 4 to 12 a short name and a blob.
  // Older ones have none, and both kinds of support are assumed.
  if (version >= 13) {
    f({}, m_Grunddaten);
  } else if (version >= 4) {
    Y_LStringW kurzBez;
    X_Blob daten;
    f({}, kurzBez);
    f({}, daten);
    m_Grunddaten.SetKurzBez(kurzBez);
    m_Grunddaten.SetDatenBlob(daten.ToKArchiveSC());
    // Comes after the two setters, because it marks only settings that have base data.
    MarkBemerkungenUnconverted();
  } else {
    m_anbautenSupport = m_grunddatenSupport = true;
  }
  // Before version 4 these two fields are not in the archive, and the values set above remain.
  f({}, m_anbautenSupport, 4);
  f({}, m_grunddatenSupport, 4);
  if (version >= 14) f({}, m_grunddatenBemSupport);
  else m_grunddatenBemSupport = m_TecKey.GetModulName() == L"quendft";  // the only one with remarks then
}

void Y_BelegEinstellung::Fields(Y_Fields& f, Y_Archive& archive) {
  const int version = f.Version(StaticClassName(), ArchiveVersion);
  if (version == 0) return;
  f({}, m_art);
  f({}, m_TecKey);
  // Needs the technique key, which has to be loaded before it: up to version 10 the form key is
  // derived from that one.
  if (version >= 11) f({}, m_FormKey);
  else TakeFormKeyFromTecKey();
  f({}, m_AnzeigeText);
  VorbelegungField(f, {}, m_PosPreisBasis);
  VorbelegungField(f, {}, m_ZubPreisBasis);
  VorbelegungField(f, {}, m_AnbauPreisBasis, 9);
  // Up to version 4 a value stands here that is read and dropped, so that the next field is found.
  if (X_String unused; version <= 4) f({}, unused);
  VorbelegungField(f, {}, m_ZuschPreisDarst, 3);
  AuswertBasisFields(f, version);
  f({}, m_AnbauAuswertBasis, 9);
  GrunddatenFields(f, version);
  // From version 7 on the maximum may be null; version 6 has a plain number, and older ones allow
  // a single add-on.
  if (version >= 7) f({}, m_MaxAnzAnbauten);
  else m_MaxAnzAnbauten = version == 6 ? archive.LoadInt32() : 1;
  if (version >= 8) f({}, m_zubehoere);
  else SkipOldZubehoere(archive);
  f({}, m_anbauten, 2);
  // In versions 10 to 12 the characteristics stand at the very end, behind a flag that tells
  // whether there are some; without them they are set to null.
  if (version >= 10 && version <= 12)
    m_Grunddaten.SetMerkmale(archive.LoadBool() ? Y_ExchangeItem::CreateFromArchive(archive).get() : nullptr);
}

void Y_BelegEinstellung::StoreToArchive(Y_Archive& archive, Y_ArchiveInfo*) const {
  Y_Fields f = Y_Fields::ToArchive(archive);
  // Storing uses the same routine as loading, so both keep one order. That routine takes the
  // members by reference and is not const.
  const_cast<Y_BelegEinstellung*>(this)->Fields(f, archive);
}

void Y_BelegEinstellung::LoadFromArchive(Y_Archive& archive, Y_ArchiveInfo*) {
  Y_Fields f = Y_Fields::FromArchive(archive);
  Fields(f, archive);
}

// ---- Exchange

void Y_BelegEinstellung::Exchange(Y_Fields& f) {
  const int version = f.Version(StaticLowerClassName(), ItemVersion, f.Required);
  f(L"anzeigetext", m_AnzeigeText);
  f(L"art", m_art);
  VorbelegungField(f, L"pospreisbasis", m_PosPreisBasis);
  VorbelegungField(f, L"zubpreisbasis", m_ZubPreisBasis);
  VorbelegungField(f, L"anbaupreisbasis", m_AnbauPreisBasis);
  VorbelegungField(f, L"zuschlagpreisdarst", m_ZuschPreisDarst);
  f(L"anbauauswertebasis", m_AnbauAuswertBasis);
  f(L"maxanz_anbauten", m_MaxAnzAnbauten);
  f(L"anbautensupport", m_anbautenSupport);
  f(L"grunddatensupport", m_grunddatenSupport);
  f(L"grunddatenbemsupport", m_grunddatenBemSupport);
  f.Inline(m_Grunddaten);
  // Comes after the base data have been read, since it puts the mark into them.
  if (version < 3) MarkBemerkungenUnconverted();
  f(L"technikmodulkey", m_TecKey, f.Required);
  // The form key is derived only when loading data that lack it, and after the technique key on
  // the line above has been read.
  if (f.IsLoading() && !f.Has(L"technikformkey")) TakeFormKeyFromTecKey();
  f(L"technikformkey", m_FormKey);
  // Version 1 has a text key instead, which may be missing; then the evaluation stays as it was.
  if (version >= 2) f(L"technikauswertart", m_AuswertBasis, f.Required);
  else if (X_String alt; f(L"auswertbasis", alt), !alt.IsNull()) m_AuswertBasis.FromOldStringKey(alt.GetValue());
  f.Inline(m_zubehoere);
  f(L"anbautenliste", m_anbauten, f.Required | f.InSequence);
}
Y_EXCHANGE_OF_FIELDS(Y_BelegEinstellung, Exchange)

// ---- The list

Y_BelegEinstellung* Y_BelegEinstellungsListe::FindBelegEinstellung(const Y_TechnikModulKey& key) const {
  // The list is const here, yet the setting that is found may be changed through the pointer.
  return pFind(&Y_BelegEinstellung::GetTecKey, key);
}

bool Y_BelegEinstellungsListe::ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) const {
  return YListToItem(item, *this, info);
}

bool Y_BelegEinstellungsListe::FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) {
  return YListFromItem(item, *this, info);
}
