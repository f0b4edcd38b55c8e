// What each kind of entry decides about its long text, side by side.
#include "lumo/documents/IBeleg.h"
#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/entries/YTechnikArtikelEntry.h"
#include "lumo/managers/YAnbauEntryTextManager.h"
#include "lumo/managers/YArtikelEntryTextManager.h"
#include "lumo/managers/YBelegEinstellungen.h"
#include "lumo/managers/YKonstruktionsEntryTextManager.h"
#include "lumo/managers/YStueckListEntryTextManager.h"
#include "lumo/managers/YSumFolgeZubehoerEntryTextManager.h"
#include "lumo/managers/YSumPosTabEntryTextManager.h"
#include "lumo/managers/YSumZubehoerEntryTextManager.h"
#include "lumo/managers/YZubehoerEntryTextManager.h"
#include "lumo/managers/YZuschlagFaktorEntryTextManager.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/production/YTechnikStueckListEntry.h"
#include "lumo/subentries/YAnbauEntry.h"
#include "lumo/subentries/YTechnikZubehoerEntry.h"
#include "platform/appfw/YSubItem.h"
#include "platform/appfw/YTextMarken.h"

namespace {
using Marken = Y_PositionsTextMarken;

// The form of its module for a technical entry
template <class Kind>
Y_LStringW FormKeyOr(const IPosTabEntry* entry, const Y_LStringW& otherwise = {}) {
  const auto* technik = dynamic_cast<const Kind*>(entry);
  return technik ? technik->GetFormKey().ToString() : otherwise;
}

template <class Kind, class Technik>
std::optional<Technik> TechnikOf(const IPosTabEntry* entry) {
  const auto* kind = dynamic_cast<const Kind*>(entry);
  if (!kind) return {};
  Technik technik{kind->GetTechnicKey(), kind->GetFormKey(), {}, kind->GetTechnikdaten()};
  if constexpr (Y_OneOf<Kind, Y_KonstruktionsEntry, Y_AnbauEntry>) technik.Grunddaten = kind->GetGrunddaten();
  return technik;
}

// An entry that has a record of its own in the module names it.
template <class Kind>
bool AddPosStatus(const IPosTabEntry* entry, Y_ExchangeItemClass& anfrage) {
  const auto& kind = dynamic_cast<const Kind&>(*entry);
  return !kind.IsServiceBased() || YAddObject(anfrage, L"technikposstatus", kind.GetTechnikPosStatus());
}

// A credit note has no settings: what it takes back was made with those of its invoice.
const Y_BelegEinstellung* FindEinstellung(const Y_KonstruktionsEntry& konstruktion) {
  const Y_BelegEinstellung* eigene = konstruktion.GetBelegEinstellung();
  const Y_PosTab* posTab = konstruktion.GetPosTab();
  const IBeleg* beleg = posTab ? posTab->GetOwner() : nullptr;
  if (eigene || !beleg || !beleg->IsGutschrift() || !beleg->GetVorgang()) return eigene;
  const IBeleg* rechnung = beleg->GetVorgang()->GetBeleg(konstruktion.GetVorgaengerBelegId());
  return rechnung ? rechnung->GetEinstellungsDaten()->GetEinstellung(konstruktion.GetTechnicKey()) : nullptr;
}
}  // namespace

// The record of a position brings the text of its price table. For other entries a missing one is made from the table.
bool Y_PositionEntryTextManager::StoreVkArtikelData(Y_ExchangeItem* target, Y_ExchangeItem* source) {
  return CopyVkArtikelTexte(target, source, false);
}

// ---- Forms

Y_LStringW Y_ArtikelEntryTextManager::GetFormularKey() const {
  const auto* artikel = dynamic_cast<const Y_ArtikelEntry*>(m_entry);
  const bool mitAufmass = artikel && artikel->IsAufmassBildenActive();
  return FormKeyOr<Y_TechnikArtikelEntry>(
      m_entry, mitAufmass ? Marken::GetKeyForVermassungsArtikelForm() : Marken::GetKeyForArtikelForm());
}
Y_LStringW Y_ZubehoerEntryTextManager::GetFormularKey() const {
  return FormKeyOr<Y_TechnikZubehoerEntry>(m_entry, Marken::GetKeyForZubehoerForm());
}
Y_LStringW Y_StueckListEntryTextManager::GetFormularKey() const {
  return FormKeyOr<Y_TechnikStueckListEntry>(m_entry, Marken::GetKeyForZubehoerForm());
}
Y_LStringW Y_KonstruktionsEntryTextManager::GetFormularKey() const { return FormKeyOr<Y_KonstruktionsEntry>(m_entry); }
Y_LStringW Y_AnbauEntryTextManager::GetFormularKey() const { return FormKeyOr<Y_AnbauEntry>(m_entry); }
Y_LStringW Y_SumPosTabEntryTextManager::GetFormularKey() const { return Marken::GetKeyForArtikelForm(); }
Y_LStringW Y_SumZubehoerEntryTextManager::GetFormularKey() const { return Marken::GetKeyForSumZubehoerForm(); }
Y_LStringW Y_SumFolgeZubehoerEntryTextManager::GetFormularKey() const { return Marken::GetKeyForSumZubehoerForm(); }
Y_LStringW Y_ZuschlagFaktorEntryTextManager::GetFormularKey() const { return Marken::GetKeyForZubehoerForm(); }

// ---- What the technique module is told

auto Y_ArtikelEntryTextManager::GetTechnik() const -> std::optional<Technik> {
  return TechnikOf<Y_TechnikArtikelEntry, Technik>(m_entry);
}
auto Y_ZubehoerEntryTextManager::GetTechnik() const -> std::optional<Technik> {
  return TechnikOf<Y_TechnikZubehoerEntry, Technik>(m_entry);
}
auto Y_StueckListEntryTextManager::GetTechnik() const -> std::optional<Technik> {
  return TechnikOf<Y_TechnikStueckListEntry, Technik>(m_entry);
}
auto Y_KonstruktionsEntryTextManager::GetTechnik() const -> std::optional<Technik> {
  return TechnikOf<Y_KonstruktionsEntry, Technik>(m_entry);
}
auto Y_AnbauEntryTextManager::GetTechnik() const -> std::optional<Technik> {
  return TechnikOf<Y_AnbauEntry, Technik>(m_entry);
}

bool Y_ArtikelEntryTextManager::CompleteAnfrage(Y_ExchangeItemClass& anfrage) {
  return AddPosStatus<Y_TechnikArtikelEntry>(m_entry, anfrage);
}
bool Y_AnbauEntryTextManager::CompleteAnfrage(Y_ExchangeItemClass& anfrage) {
  return AddPosStatus<Y_AnbauEntry>(m_entry, anfrage);
}

bool Y_KonstruktionsEntryTextManager::CompleteAnfrage(Y_ExchangeItemClass& anfrage) {
  const Y_BelegEinstellung* einstellung = FindEinstellung(dynamic_cast<const Y_KonstruktionsEntry&>(*m_entry));
  if (!einstellung) return YFail(m_error, L"ERF_HINT_BELGEINST_POS_MISSING");
  const bool mitGrunddaten = einstellung->SupportsGrunddaten() && einstellung->HasGrunddaten();
  anfrage.AddItem(L"with_beleggrunddaten", mitGrunddaten);
  if (!mitGrunddaten) return true;
  anfrage.AddItem(L"beleggrunddaten", X_Blob(einstellung->GetGrunddaten().GetDatenBlob()));
  anfrage.AddItem(L"beleggrunddaten_kurzbez", einstellung->GetGrunddaten().GetKurzBez());
  return true;
}
