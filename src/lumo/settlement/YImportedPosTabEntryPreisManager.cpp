/*
 * Gives a price the evaluation basis that an imported item describes: the item names the class,
 * and the new basis is installed only once it has read its data.
 */
#include "lumo/settlement/YImportedPosTabEntryPreisManager.h"

#include "lumo/pricebases/YAuswerteBasis.h"
#include "platform/appfw/YRequired.h"

bool Y_ImportedPosTabEntryPreisManager::CreateAuswerteBasis(Y_ArtikelPreis& preis, const Y_ExchangeItem* item) {
  const Y_ExchangeItemClass* const daten = YItemClass(item);
  // Without an entry or item data nothing is looked up, and the call fails.
  const Y_ExchangeValue* const art = m_entry && daten ? YRequiredValue(*daten, L"auswertbasis_art", &m_error) : nullptr;
  if (!art) return false;
  auto auswertung = Y_AuswerteBasis::CreateAuswerteBasisByClassName(art->GetStringValue(),
                                                                    preis.GetWaehrung(Y_LumoAnsicht::Mandant()));
  return auswertung && auswertung->SetAuswerteBasisDatenByImported(daten, m_error) &&
         Install(preis, std::move(auswertung));
}
