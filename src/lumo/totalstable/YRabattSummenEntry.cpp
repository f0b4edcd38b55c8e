/*
 * Shows what the positions of one goods group were discounted by, as a line whose percentage
 * changes no amount. The group's short name is kept with its id and looked up again while it is
 * empty. In the exchange form the group travels as id and short name, so that a line outlives the
 * renaming or deletion of its group.
 */
#include "lumo/totalstable/YRabattSummenEntry.h"

#include "lumo/managers/YBelegManager.h"
#include "lumo/totalstable/YSatzName.h"
#include "lumo/totalstable/YSumTab.h"
#include "platform/trade/YStammdaten.h"

void Y_RabattSummenEntry::SetIdWarenGruppe(const Y_ID& kid) {
  if (kid == m_warenGruppe) return;
  m_warenGruppe = kid;
  m_kurzBez = YGetWarenGruppenServer().GetKurzBez(kid).GetValue();
}

Y_LStringW Y_RabattSummenEntry::GetKurzBez() const {
  return m_kurzBez.IsEmpty() ? YGetWarenGruppenServer().GetKurzBez(m_warenGruppe).GetValue() : m_kurzBez;
}

bool Y_RabattSummenEntry::SetZuschlagProzentTo(const Y_Prozent& prozent) {
  m_prozent = prozent;
  return true;
}

bool Y_RabattSummenEntry::GetStdDruckText(Y_MultiLanguageRTFText& text) const {
  return Y_BelegManager::GetRabattSummeJeWgText(text, YGetWarenGruppenServer().GetEntry(m_warenGruppe),
                                                GetGpIsoSprachCode(), GetMandantenIsoSprachCode());
}

void Y_RabattSummenEntry::Fields(Y_Fields& f) {
  Y_SumTabEntry::Fields(f);
  f.Version(StaticClassName(), 1);
  f({}, m_warenGruppe);
}

// Positions without a goods group have such a line too, and those of one that was renamed or deleted since: it keeps
// its id, as they do.
void Y_RabattSummenEntry::Exchange(Y_Fields& f) {
  Y_SumTabEntry::Exchange(f);
  // Preset, so that an item naming no group is loaded as one without a group.
  if (f.IsLoading()) m_warenGruppe = Y_KidFactory::GetKidKeinenEintrag();
  f(L"warengruppeid", m_warenGruppe);
  const Y_LStringW fremd = YExchangeSatz(f, L"warengruppe", YGetWarenGruppenServer(), m_warenGruppe).GetValue();
  // An unknown name fails only if no id came with it.
  if (!fremd.IsEmpty() && !f.Has(L"warengruppeid")) f.Fail(L"ERF_ERR_WARENGRUPPE_NOT_FOUND_KEY", {YExcerpt(fremd)});
}

Y_SumTabEntry::Zellen Y_RabattSummenEntry::GetZellen(Y_LumoAnsicht ansicht) const {
  Zellen zellen = Y_SumTabEntry::GetZellen(ansicht);
  zellen.ProzentMode = zellen.VorzeichenMode = Normal;
  zellen.Sichtbar = IsTabModeSet(Y_SumTab::MitRabattSummen);
  return zellen;
}
