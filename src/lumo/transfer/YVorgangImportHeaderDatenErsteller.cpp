/*
 * Writes the id and number of the process into the exchange item, and one entry for each visited
 * document. VisitVkVorgang has to come first, because it creates the sequence to which VisitBeleg
 * appends. A document that arrives without it fails with an error.
 */
#include "lumo/transfer/YVorgangImportHeaderDatenErsteller.h"

#include "lumo/documents/IBeleg.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/production/YBelegPlanung.h"
#include "lumo/transfer/YVerweise.h"
#include "platform/appfw/YRequired.h"
#include "platform/appfw/YSubItem.h"

bool Y_VorgangImportHeaderDatenErsteller::VisitVkVorgang(Y_VkVorgang* vorgang) {
  if (!vorgang) return false;
  GetExchangeData()->AddItem(L"vorgangid", vorgang->GetKid());
  GetExchangeData()->AddItem(L"vorgangnr", vorgang->GetVorgangsNummer());
  GetExchangeData()->AddNew<Y_ExchangeItemSequence>(L"belege");
  return Y_Verweise::VisitBelege(*vorgang, *this, GetError(), nullptr);
}

bool Y_VorgangImportHeaderDatenErsteller::VisitBeleg(IBeleg& beleg) {
  if (!YRequiredSequence(*GetExchangeData(), L"belege", &GetError())) return false;  // visited without its process
  auto& item = GetExchangeData()->GetItemSequence(L"belege")->AddNew<Y_ExchangeItemClass>(L"beleg");
  item.AddItem(L"belegid", beleg.GetKid());
  item.AddItem(L"belegnr", beleg.GetBelegNummer());
  item.AddItem(L"belegart", beleg.GetBelegArt().Get());
  // Without legacy dates the entry is complete here: it gets no belegtermine, and the planning
  // data are not asked for.
  return !beleg.ContainsLegacyTermine() || YAddList(item, L"belegtermine", beleg.GetPlanungsDaten(false).GetTermine());
}
