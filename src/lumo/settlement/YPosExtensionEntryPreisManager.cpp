/*
 * Prices surcharge factors: the kind of basis follows from that of the position they belong to,
 * and a technical one with its own scheme is calculated like a construction, without a list of
 * materials.
 */
#include "lumo/settlement/YPosExtensionEntryPreisManager.h"

#include "lumo/pricebases/YKalkPreisBasis.h"
#include "lumo/pricebases/YPreisAusEinzelPreisAuswertung.h"
#include "platform/appfw/YMaterial.h"

using Manager = Y_PosExtensionEntryPreisManager;

bool Manager::CreateZuschlagAuswerteBasis(Y_ArtikelPreis& preis, const Y_ExchangeItem* item) {
  return m_entry && SetAuswertung<Y_PreisAusEinzelPreisAuswertung>(
                        preis, [&](auto& neue) { return neue.SetAuswerteBasisDatenByZuschlag(item, m_error); });
}

bool Manager::GetUnterstuetztePreisBasis(Y_AtArtikelPreisBasis& art) const {
  const IPosTabEntry* const position = m_entry ? m_entry->GetOwner() : nullptr;
  // Without a position art is left untouched.
  if (!position) return false;
  art = GetZuschlagPreisBasis(position->GetPreisBasis());
  return true;
}

Manager::PreisBasis Manager::Calculate(const Kalkulation& k) {
  // With a scheme handed in from outside, even a technical surcharge is calculated like an
  // ordinary article.
  if (!k.mitEigenemSchema || !m_entry->IsTechnikEntry()) return Y_PosTabEntryPreisManager::Calculate(k);
  Ladung l;
  if (!l.FuerKalkulation(m_entry, k.auswertung)) return OhnePreis<Y_ArtikelKalkPreisBasis>(l);
  return Neu<Y_KonstruktionsKalkPreisBasis>(l.preise, k.zeit, k.schema);
}

// Even a technical one has no list of materials.
Manager::PreisBasis Manager::CalculateTeil(const Kalkulation& k) {
  // With its own scheme the loaded sales price is used, never the profit rate.
  return CalculateArtikelTeil(k, {}, k.mitEigenemSchema);
}
