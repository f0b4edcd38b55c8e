#include "lumo/settlement/YPosExtensionEntryPreisManager.h"

#include "lumo/pricebases/YPreisAusEinzelPreisAuswertung.h"

using Manager = Y_PosExtensionEntryPreisManager;

bool Manager::CreateZuschlagAuswerteBasis(Y_ArtikelPreis& preis, const Y_ExchangeItem* item) {
  return m_entry && SetAuswertung<Y_PreisAusEinzelPreisAuswertung>(
                        preis, [&](auto& neue) { return neue.SetAuswerteBasisDatenByZuschlag(item, m_error); });
}

bool Manager::GetUnterstuetztePreisBasis(Y_AtArtikelPreisBasis& art) const {
  const IPosTabEntry* const position = m_entry ? m_entry->GetOwner() : nullptr;
  if (!position) return false;
  art = position->GetPreisBasis().IstVKPreisTeilKalk() ? position->GetPreisBasis() : Y_AtArtikelPreisBasis::VKPreis();
  return true;
}
