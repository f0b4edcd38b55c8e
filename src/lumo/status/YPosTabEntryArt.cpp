/*
 * Creates, copies, stores and reads the kind of an entry together with the key of its text. The
 * subclass fixes m_art; the key is constant for standard and demand entries and names a text of
 * the process for the other two. Short names are looked up through the owner, so an object without
 * one still has its key but finds no text. The archive holds the bare key, while the exchange form
 * adds the short name, by which another process can find its own text. An option can also carry
 * m_eigene, which CreateUnter uses to give it back its own kind.
 */
#include "lumo/status/YPosTabEntryArt.h"

#include "lumo/documents/IBeleg.h"
#include "lumo/postab/IPosTabEntry.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/process/YVkVorgang.h"
#include "platform/appfw/YFieldContainer.h"
#include "platform/appfw/YRequired.h"
#include "platform/appfw/YSubItem.h"
#include "platform/core/YRowFactory.h"
#include "platform/screen/YResource.h"
#include "platform/trade/YNachtragsText.h"

namespace {

// Default is a function and not a value, so the standard key is fetched at the time of use.
struct TextKeys {
  Y_LStringW Id, KurzBez, UnknownHint;
  Y_ID (*Default)();
};
constexpr TextKeys s_alternative{L"alternativbeschreibungid", L"alternativbeschreibung",
                                 L"ERF_HINT_ALTERNATIVE_SET_TO_STANDART",
                                 Y_AlternativTextListe::GetIdDefaultAlternativenText};
constexpr TextKeys s_nachtrag{L"nachtragsbeschreibungid", L"nachtragsbeschreibung",
                              L"ERF_HINT_NACHTRAG_SET_TO_STANDART", Y_NachtragsTextListe::GetIdDefaultNachtragsText};

}  // namespace

std::unique_ptr<Y_PosTabEntryArt> Y_PosTabEntryArt::CreateObjByClassName(const Y_LStringW& className) {
  return YCreateOneOf<Y_PosTabEntryArt, Y_PosTabEntryArtStandard, Y_PosTabEntryArtBedarf, Y_PosTabEntryArtOptional,
                      Y_PosTabEntryArtNachtrag>(className);
}

std::unique_ptr<Y_PosTabEntryArt> Y_PosTabEntryArt::CreateFromArchive(Y_Archive& archive, Y_ArchiveInfo*) {
  Y_LStringW className;
  className.LoadFromArchive(archive);
  return CreateObjByClassName(className);
}

// Clone yields an object with the starting key of its class, so key and owner are set here. The
// remembered key is left out: CreateUnter decides on it itself, and others call TakeEigene.
std::unique_ptr<Y_PosTabEntryArt> Y_PosTabEntryArt::CreateCopy() const {
  std::unique_ptr<Y_PosTabEntryArt> copy = Clone();
  copy->m_key = m_key;
  copy->m_owner = m_owner;
  return copy;
}

// Owner and remembered key stay those of this object.
bool Y_PosTabEntryArt::CopyFrom(const Y_PosTabEntryArt* other) {
  if (!other || other->m_art != m_art) return false;
  m_key = other->m_key;
  return true;
}

// ---- Below another entry

std::unique_ptr<Y_PosTabEntryArt> Y_PosTabEntryArt::CreateEigene() const {
  // Needs m_eigene to be set; the callers test that first. Key 902 stands for a demand entry, any
  // other for the alternative with that key, so the key alone is enough to restore the kind.
  std::unique_ptr<Y_PosTabEntryArt> eigene;
  if (*m_eigene == s_bedarfKey) eigene = std::make_unique<Y_PosTabEntryArtBedarf>();
  else eigene = std::make_unique<Y_PosTabEntryArtOptional>(*m_eigene);
  eigene->m_owner = m_owner;
  return eigene;
}

std::unique_ptr<Y_PosTabEntryArt> Y_PosTabEntryArt::CreateUnter(const Y_PosTabEntryArt& neu,
                                                                const Y_PosTabEntryArt& bisher) const {
  // An option equal to `bisher` in kind and key is taken as inherited from the entry above; only a
  // different one is the entry's own. Example: alternative 7 below a standard entry that becomes a
  // demand one turns into demand and remembers 7. When the entry above becomes standard again,
  // this one equals `bisher`, so 7 is kept and CreateEigene restores alternative 7.
  const bool istEigene = IsOption() && (m_art != bisher.m_art || m_key != bisher.m_key);
  std::unique_ptr<Y_PosTabEntryArt> art = neu.CreateCopy();
  // A key remembered earlier wins, so that several changes above in a row don't replace the first
  // own kind with one in between.
  art->m_eigene = istEigene && !m_eigene ? m_key : m_eigene;
  // Both results carry the owner of `neu`, not of this object, so the entry that takes the result
  // must set itself as owner.
  return art->m_eigene && !neu.IsOption() ? art->CreateEigene() : std::move(art);
}

const Y_PosTabEntryArtStandard* Y_PosTabEntryArt::GetPosTabEntryArtStandard() const {
  return dynamic_cast<const Y_PosTabEntryArtStandard*>(this);
}
Y_PosTabEntryArtStandard* Y_PosTabEntryArt::GetPosTabEntryArtStandard() {
  return dynamic_cast<Y_PosTabEntryArtStandard*>(this);
}
const Y_PosTabEntryArtBedarf* Y_PosTabEntryArt::GetPosTabEntryArtBedarf() const {
  return dynamic_cast<const Y_PosTabEntryArtBedarf*>(this);
}
Y_PosTabEntryArtBedarf* Y_PosTabEntryArt::GetPosTabEntryArtBedarf() {
  return dynamic_cast<Y_PosTabEntryArtBedarf*>(this);
}
const Y_PosTabEntryArtOptional* Y_PosTabEntryArt::GetPosTabEntryArtOptional() const {
  return dynamic_cast<const Y_PosTabEntryArtOptional*>(this);
}
Y_PosTabEntryArtOptional* Y_PosTabEntryArt::GetPosTabEntryArtOptional() {
  return dynamic_cast<Y_PosTabEntryArtOptional*>(this);
}
const Y_PosTabEntryArtNachtrag* Y_PosTabEntryArt::GetPosTabEntryArtNachtrag() const {
  return dynamic_cast<const Y_PosTabEntryArtNachtrag*>(this);
}
Y_PosTabEntryArtNachtrag* Y_PosTabEntryArt::GetPosTabEntryArtNachtrag() {
  return dynamic_cast<Y_PosTabEntryArtNachtrag*>(this);
}

// ---- The texts of the process

const Y_NachtragsTextListe* Y_PosTabEntryArt::GetTexte(Art art) const {
  // Any gap on the way from owner to table, document and process gives null, which the lookups
  // answer with false.
  const Y_PosTab* table = m_owner ? m_owner->GetPosTab() : nullptr;
  const IBeleg* beleg = table ? table->GetOwner() : nullptr;
  const Y_VkVorgang* vorgang = beleg ? beleg->GetVorgang() : nullptr;
  if (!vorgang) return nullptr;
  return art == Art::Optional ? &vorgang->GetAlternativenTexte() : &vorgang->GetNachtragsTexte();
}

bool Y_PosTabEntryArt::GetKurzBez(Art art, const Y_ID& kid, Y_LStringW& kurzBez) const {
  const Y_NachtragsTextListe* texte = GetTexte(art);
  const Y_NachtragsText* text = texte ? texte->pFindKey(kid) : nullptr;
  if (text) kurzBez = text->GetKurzBez();
  return text != nullptr;
}

bool Y_PosTabEntryArt::FindByKurzBez(Art art, const Y_LStringW& kurzBez, Y_ID& kid) const {
  const Y_NachtragsTextListe* texte = GetTexte(art);
  const Y_NachtragsText* text = texte ? texte->pFindKurzBez(kurzBez) : nullptr;
  if (text) kid = text->GetKid();
  return text != nullptr;
}

bool Y_PosTabEntryArt::GetAlternativenKurzBez(const Y_ID& kid, Y_LStringW& kurzBez) const {
  return GetKurzBez(Art::Optional, kid, kurzBez);
}
bool Y_PosTabEntryArt::GetNachtragsKurzBez(const Y_ID& kid, Y_LStringW& kurzBez) const {
  return GetKurzBez(Art::Nachtrag, kid, kurzBez);
}
bool Y_PosTabEntryArt::FindAlternativeByKurzBez(const Y_LStringW& kurzBez, Y_ID& kid) const {
  return FindByKurzBez(Art::Optional, kurzBez, kid);
}
bool Y_PosTabEntryArt::FindNachtragByKurzBez(const Y_LStringW& kurzBez, Y_ID& kid) const {
  return FindByKurzBez(Art::Nachtrag, kurzBez, kid);
}

// A text kind whose text is not found gives an empty string, not the word for a standard entry.
Y_LStringW Y_PosTabEntryArt::GetPosArtKurzBez() const {
  if (IsBedarf()) return YTextOf(L"LUMO_BEDARFSPOSITION");
  if (!HasText()) return YTextOf(L"LUMO_STANDARDPOSITION");
  Y_LStringW kurzBez;
  GetKurzBez(m_art, m_key, kurzBez);
  return kurzBez;
}

bool Y_PosTabEntryArt::FillFieldContainer(const Y_LStringW& key, Y_FieldContainerItem& item,
                                          Y_FieldContainerInfo*) const {
  if (!Y_FieldContainerItem::CompareKeys(key, L"POSITIONSARTKEY")) return false;
  // These are fixed words for comparison, unlike the display texts of GetPosArtKurzBez. A text
  // kind replaces the value with its short name, or fails and leaves the item untouched.
  Y_LStringW value = IsBedarf() ? Y_LStringW(L"BEDARFSPOSITION") : Y_LStringW(L"STANDARDPOSITION");
  if (HasText() && !GetKurzBez(m_art, m_key, value)) return false;
  item.GetValue().SetStringValue(value);
  return true;
}

// ---- Stored forms

// Where the version of the kind is one higher, the remembered key follows.
void Y_PosTabEntryArt::StoreToArchive(Y_Archive& archive, Y_ArchiveInfo*) const {
  archive.StoreUByte(1);
  // Example: a demand entry writes 1, or 2 with a remembered key; an alternative writes 5 or 6.
  // Raising GetVersion of an option would make the two meanings collide for stored records.
  archive.StoreUByte(std::uint8_t(GetVersion() + m_eigene.has_value()));
  // The other kinds get their key from the constructor, so none is written.
  if (HasText()) m_key.StoreToArchive(archive);
  if (m_eigene) m_eigene->StoreToArchive(archive);
}

void Y_PosTabEntryArt::LoadFromArchive(Y_Archive& archive, Y_ArchiveInfo*) {
  if (archive.LoadVersion(ClassName(), 1) == 0) return;
  const int version =
      Y_Fields::FromArchive(archive).Version(ClassName(), GetVersion() + IsOption(), Y_Fields::Free, GetVersion());
  if (version == 0) return;
  if (HasText()) m_key.LoadFromArchive(archive);
  // A record without a remembered key must also clear one that the object had before.
  m_eigene.reset();
  if (version > GetVersion()) m_eigene.emplace().LoadFromArchive(archive);
}

bool Y_PosTabEntryArt::ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo*) const {
  Y_ExchangeItemClass* values = YItemClass(item);
  if (!values) return false;
  values->AddItem(L"classname", ClassName());
  // Written as a complete object with its own class name, because FromExchangeItem creates it from
  // that name.
  if (m_eigene && !YAddObject(*values, L"eigeneart", *CreateEigene())) return false;
  if (!HasText()) return true;
  const TextKeys& keys = IsAlternativ() ? s_alternative : s_nachtrag;
  Y_LStringW kurzBez;
  values->AddItem(keys.Id, m_key);
  // A text that is not found is written as null and not left out, since reading treats a missing
  // value as an error.
  values->AddItem(keys.KurzBez, GetKurzBez(m_art, m_key, kurzBez) ? X_String(kurzBez) : X_String());
  return true;
}

bool Y_PosTabEntryArt::FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo*) {
  const Y_ExchangeItemClass* values = YItemClass(item);
  if (!values) return false;
  if (const Y_ExchangeItemClass* const daten = YItemClass(values->GetItem(L"eigeneart")); daten && IsOption()) {
    Y_LStringW className;
    const auto eigene = YReadValue(*daten, L"classname", className) ? CreateObjByClassName(className) : nullptr;
    // The nested object looks up its text through the owner, so this has to come before its
    // FromExchangeItem.
    if (eigene) eigene->m_owner = m_owner;
    if (!eigene || !eigene->IsOption() || !eigene->FromExchangeItem(daten)) return false;
    m_eigene = eigene->m_key;
  }
  if (!HasText()) return true;
  const TextKeys& keys = IsAlternativ() ? s_alternative : s_nachtrag;
  const Y_ExchangeValue* kurzBez = values->GetItemValue(keys.KurzBez);
  if (!kurzBez) return YReportError(L"YAPPFW_ERR_MISSING_XVALUE", {keys.KurzBez});
  // The id tells which is meant where several have the name, and that it is the standard one, which needs none.
  Y_ID genannter;
  Y_LStringW name;
  // The id counts only if it agrees with the name. Example: id 12 comes with name A, but text 12
  // of this process is called B; the id is then dropped and A is searched for by name.
  if (YReadValue(*values, keys.Id, genannter) &&
      (kurzBez->IsNull() ? genannter == keys.Default()
                         : GetKurzBez(m_art, genannter, name) && name == kurzBez->GetStringValue())) {
    m_key = genannter;
    return true;
  }
  if (!kurzBez->IsNull() && FindByKurzBez(m_art, kurzBez->GetStringValue(), m_key)) return true;
  if (!kurzBez->IsNull() || genannter.IsValid())  // one that never had a name has lost none
    YGetActiveErrorHandler().HandleHint(keys.UnknownHint, {kurzBez->GetStringValue()});
  // An unknown text doesn't stop the import: the entry gets the standard text, after a hint if a
  // name or an id was given.
  m_key = keys.Default();
  return true;
}
