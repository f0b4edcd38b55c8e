#include "lumo/totalstable/YRabattSummenEntry.h"

#include "lumo/totalstable/YSumTab.h"
#include "lumo/totalstable/YSumTabItem.h"
#include "platform/trade/YStammdaten.h"

void Y_RabattSummenEntry::SetIdWarenGruppe(const Y_ID& kid) {
  if (kid == m_warenGruppe) return;
  m_warenGruppe = kid;
  m_kurzBez = Y_SumTabItem::GetKurzBez(YGetWarenGruppenServer().GetEntry(kid), {}).GetValue();
}

bool Y_RabattSummenEntry::SetZuschlagProzentTo(const Y_Prozent& prozent) {
  m_prozent = prozent;
  return true;
}

void Y_RabattSummenEntry::Fields(Y_Fields& f) {
  Y_SumTabEntry::Fields(f);
  f.Version(StaticClassName(), 1);
  f({}, m_warenGruppe);
}

// Positions without a goods group have such a line too: it has no name, and keeps its id.
void Y_RabattSummenEntry::Exchange(Y_SumTabItem& item) {
  Y_SumTabEntry::Exchange(item);
  if (item.IsLoading()) m_warenGruppe = Y_KidFactory::GetKidKeinenEintrag();
  X_String name = Y_SumTabItem::GetKurzBez(YGetWarenGruppenServer().GetEntry(m_warenGruppe), {});
  item(L"warengruppeid", m_warenGruppe);
  if (!item(L"warengruppe", name) || name.GetValue().IsEmpty()) return;
  if (const IWarenGruppe* gruppe = YGetWarenGruppenServer().GetEntryByKurzBez(name.GetValue()))
    m_warenGruppe = gruppe->GetKid();
  else item.Fail(L"ERF_ERR_WARENGRUPPE_NOT_FOUND_KEY", name.GetValue());
}

Y_SumTabEntry::Zellen Y_RabattSummenEntry::GetZellen(Y_LumoAnsicht ansicht) const {
  Zellen zellen = Y_SumTabEntry::GetZellen(ansicht);
  zellen.ProzentMode = zellen.VorzeichenMode = Normal;
  zellen.Sichtbar = IsTabModeSet(Y_SumTab::MitRabattSummen);
  return zellen;
}
