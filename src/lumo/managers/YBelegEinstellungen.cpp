/*
 * Keeps the settings of a document, one per module, with the articles entered by the constructor
 * and the construction modules added from an answer of the data entry. The first answer goes to
 * InitInputsvcEinstellungen, which appends, and later ones to AktualisiereInputsvcEinstellungen,
 * which updates known modules and appends new ones. Questions about the whole document, such as
 * errors or form keys in use, are answered by walking m_liste.
 */
#include "lumo/managers/YBelegEinstellungen.h"

#include "lumo/managers/YBelegManager.h"
#include "lumo/managers/YTechnikSaetze.h"
#include "lumo/postab/YLumoHelper.h"
#include "platform/appfw/YRequired.h"
#include "platform/core/YContains.h"
#include "platform/screen/YResource.h"

namespace {
// Returns the first setting whose module name and section match without regard to case, or null.
// CompareNoCase gives 0 for equal texts, hence the negations. The member pointer lets one search
// serve both kinds of key.
template <class Key>
Y_BelegEinstellung* Find(const Y_BelegEinstellungsListe& liste, const Key& (Y_BelegEinstellung::*keyOf)() const,
                         const Key& key) {
  for (Y_BelegEinstellung* einstellung : liste) {
    const Key& own = (einstellung->*keyOf)();
    if (!own.GetModulName().CompareNoCase(key.GetModulName()) && !own.GetSection().CompareNoCase(key.GetSection()))
      return einstellung;
  }
  return nullptr;
}

// Stops at the first module that read refuses, and modules handled before it stay changed. An
// empty sequence counts as success, a missing one as failure.
bool ForEachModul(const Y_ExchangeItem* answer, const std::function<bool(const Y_ExchangeItem*)>& read) {
  if (!YItemClass(answer)) return false;
  const Y_ExchangeItemSequence* const module = YRequiredSequence(*YItemClass(answer), L"technikmodule");
  return module && std::all_of(module->begin(), module->end(), [&](const auto& modul) { return read(modul.get()); });
}
}  // namespace

Y_BelegEinstellungen::Y_BelegEinstellungen(IBeleg* owner) : m_owner(owner) {
  Y_BelegEinstellung& artikel = *m_liste.AddTail(std::make_unique<Y_BelegEinstellung>());
  artikel.SetArtikelEinstellung();
  artikel.SetTecKey(GetTechnikKeyForArtikel());
  artikel.SetAnzeigeText(YTextOf(L"ARTIKEL"));
}

// Without an owner the copy keeps that of the source. Technique records are not duplicated here,
// which is the job of DuplicateTechnikSaetze.
std::unique_ptr<Y_BelegEinstellungen> Y_BelegEinstellungen::CreateCopy(IBeleg* owner) const {
  auto copy = std::make_unique<Y_BelegEinstellungen>(*this);
  if (owner) copy->m_owner = owner;
  return copy;
}

// Add-ons that are not service-based have no record to duplicate and count as done. The first
// failure ends both loops.
bool Y_BelegEinstellungen::DuplicateTechnikSaetze() {
  Y_Error error;
  const auto dupliziere = [&](Y_BelegEinstellungAnbautenEntry* anbaute) {
    return !anbaute->IsServiceBased() ||
           Y_BelegManager::DuplicateServiceBasedEntry(Y_LumoHelper::GetDefaultWorkSpace(), anbaute, error);
  };
  const bool alle = YOhneVerwaisteSaetze([&] {
    return std::ranges::all_of(m_liste, [&](Y_BelegEinstellung* einstellung) {
      return std::ranges::all_of(einstellung->GetAnbautenListe(), dupliziere);
    });
  });
  YReportError(error);
  return alle;
}

Y_BelegEinstellung* Y_BelegEinstellungen::GetEinstellung(const Y_TechnikModulKey& key) const {
  return Find(m_liste, &Y_BelegEinstellung::GetTecKey, key);
}

Y_BelegEinstellung* Y_BelegEinstellungen::GetEinstellung(const Y_TechnikFormKey& key) const {
  return Find(m_liste, &Y_BelegEinstellung::GetFormKey, key);
}

// Each form key is listed once: modules with base data and the forms A, A and B give A and B. The
// result is true even if the list stays empty.
bool Y_BelegEinstellungen::GetContainedTechnikFormKeys(Y_TechnikFormKeyList& keys) const {
  keys.RemoveAll();
  for (const Y_BelegEinstellung* einstellung : m_liste)
    if (einstellung->HasGrunddaten() && !YContains(keys, einstellung->GetFormKey()))
      keys.AddTail(einstellung->GetFormKey());
  return true;
}

// pFind looks for an add-on whose HasError equals true, and the pointer found serves as the
// answer.
bool Y_BelegEinstellungen::HasError() const {
  return std::any_of(m_liste.begin(), m_liste.end(), [](const Y_BelegEinstellung* einstellung) {
    return einstellung->GetAnbautenListe().pFind(&Y_BelegEinstellungAnbautenEntry::HasError, true);
  });
}

void Y_BelegEinstellungen::Reset() {
  SetGpVorlage(false);
  for (Y_BelegEinstellung* einstellung : m_liste) einstellung->Reset();
}

// ---- The modules of the data entry

bool Y_BelegEinstellungen::AddModul(const Y_ExchangeItem* modul) {
  // The setting joins the list just after it was filled successfully; otherwise it is destroyed on
  // return.
  auto einstellung = std::make_unique<Y_BelegEinstellung>();
  return einstellung->InitInputsvcEinstellung(modul) && m_liste.AddTail(std::move(einstellung));
}

bool Y_BelegEinstellungen::InitInputsvcEinstellungen(const Y_ExchangeItem* answer) {
  return ForEachModul(answer, [&](const Y_ExchangeItem* modul) { return AddModul(modul); });
}

// Modules that the answer does not mention remain in the list unchanged.
bool Y_BelegEinstellungen::AktualisiereInputsvcEinstellungen(const Y_ExchangeItem* answer) {
  return ForEachModul(answer, [&](const Y_ExchangeItem* modul) {
    Y_TechnikModulKey key;
    if (!Y_BelegEinstellung::ReadKey(modul, key)) return false;
    // By the whole key: GetEinstellung would also find a module of another class.
    Y_BelegEinstellung* const known = m_liste.FindBelegEinstellung(key);
    return known ? known->UpdateInputsvcEinstellung(modul) : AddModul(modul);
  });
}

// ---- Storage and exchange

void Y_BelegEinstellungen::Fields(Y_Fields& f) {
  // An archive of version 2 starts with the list, as the flag before it came with version 3. One
  // of version 1 contains neither.
  f.Version(StaticClassName(), 3);
  f({}, m_GpVorlage, 3);
  f({}, m_liste, 2);
}

void Y_BelegEinstellungen::Exchange(Y_Fields& f) {
  f.Version(StaticLowerClassName(), 1, f.Required);
  f(L"isgpvorlage", m_GpVorlage);
  f(L"einstellungsliste", m_liste, f.Required | f.InSequence);
}
Y_ARCHIVE_OF_FIELDS(Y_BelegEinstellungen, Fields)
Y_EXCHANGE_OF_FIELDS(Y_BelegEinstellungen, Exchange)
