/*
 * Fetches the definitions of free fields from a service and answers questions about them, for
 * documents and for processes separately. Init has to come first; until Load has succeeded, Get
 * reports an error and gives null, and a later Init tries again. YTakeFreieFelder merges fetched
 * values with those already set.
 */
#include "lumo/services/YLumoFreieFelderManager.h"

#include "lumo/services/YServiceCall.h"
#include "platform/core/YSingletonManager.h"

Y_LumoFreieFelderManager& YGetLumoFreieFelderManager() { return Y_Singleton<Y_LumoFreieFelderManager>::GetInstance(); }

bool Y_LumoFreieFelderManager::Init(IWorkSpace* workSpace) {
  // A statement of its own, with the other Load left of the &&, so both are tried whatever the
  // first answers.
  const bool beleg = m_beleg.Load(workSpace, L"$get_belegfreiefelderdef", L"LoadFreieFelderDefBeleg");
  return m_vorgang.Load(workSpace, L"$get_vorgangfreiefelderdef", L"LoadFreieFelderDefVorgang") && beleg;
}

bool Y_LumoFreieFelderManager::Definitions::Load(IWorkSpace* workSpace, const Y_LStringW& service,
                                                 const Y_LStringW& name) {
  if (loaded || !workSpace) return loaded;
  const auto answer = Y_ServiceCall(workSpace).Ask(Y_ServiceCall::Casesvc, service);
  if (!answer) return false;
  loaded = felder.FromExchangeItem(answer.get());
  // Throws away what a broken answer left half read, so GetOrNone hands out an empty set.
  if (!loaded) felder = {};
  return loaded || YReportError(L"STD_ERROR", {name + L" - FromExchangeItem failed"});
}

const Y_FreieBoFeldDef* Y_LumoFreieFelderManager::Definitions::Get() const {
  if (!loaded) YReportError(L"STD_ERROR", {L"Y_LumoFreieFelderManager not initialised"});
  return loaded ? &felder : nullptr;
}

const Y_FreieBoFeldDef& Y_LumoFreieFelderManager::Definitions::GetOrNone() const {
  Get();  // for its report
  return felder;
}

int Y_LumoFreieFelderManager::Definitions::Count(const Y_AtFreiesFeldTyp& typ) const {
  return int(std::ranges::count(felder, typ, &Y_FreieFeldDefinition::GetTyp));
}

Y_FreieFeldDefinition* Y_LumoFreieFelderManager::Definitions::Find(const Y_ID& kid) {
  return felder.pFind(&Y_FreieFeldDefinition::GetKid, kid);
}

Y_FreieFeldDefinition* Y_LumoFreieFelderManager::Definitions::At(int index) {
  return index >= 0 && index < felder.Anzahl() ? &felder[std::size_t(index)] : nullptr;
}

void YTakeFreieFelder(Y_FreieBoFelder& felder, bool& loaded, Y_FreieBoFelder antwort) {
  if (!loaded) {
    Y_ExchangeItemSequence alle(L"felder"), gesetzte(L"felder");
    antwort.ToExchangeItem(&alle);
    felder.ToExchangeItem(&gesetzte);
    // Set values go after those of the answer and so win: with A fetched and B set at index 3, B
    // remains. Null ones are not added, or they would wipe out fetched values.
    for (const auto& feld : gesetzte)  // as items all types are alike, and the last of an index holds
      if (!feld->GetExchangeItemClass()->GetItemValue(L"feld_wert")->IsNull()) alle.AddItem(feld->CreateCopy());
    antwort.FromExchangeItem(&alle);
  }
  // Once loaded, a further answer replaces everything, including values set since.
  felder = std::move(antwort);
  loaded = true;
}
