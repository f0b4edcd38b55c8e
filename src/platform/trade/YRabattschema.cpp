#include "platform/trade/YRabattschema.h"

#include "platform/core/YKidFactory.h"

Y_Rabatteintrag Y_Rabatteintrag::FuerArtikel(const Y_ID& id, const Y_LStringW& key, double prozent) {
  Y_Rabatteintrag eintrag = FuerRabattGruppe(id, key, prozent);
  eintrag.m_artikel = true;
  return eintrag;
}
Y_Rabatteintrag Y_Rabatteintrag::FuerRabattGruppe(const Y_ID& id, const Y_LStringW& key, double prozent) {
  Y_Rabatteintrag eintrag;
  eintrag.m_Id = id;
  eintrag.m_key = key;
  eintrag.m_prozent = prozent;
  return eintrag;
}

void Y_Rabatteintrag::Fields(Y_Fields& f) {
  f.Version(L"Y_Rabatteintrag", 1);
  f(L"artikel", m_artikel);
  f(L"id", m_Id);
  f(L"key", m_key);
  f(L"prozent", m_prozent);
}

const Y_Rabatteintrag* Y_Rabattschema::GetEintrag(const Y_ID& artikel, const Y_ID& rabattGruppe) const {
  const auto finde = [this](bool istArtikel, const Y_ID& id) -> const Y_Rabatteintrag* {
    if (!Y_KidFactory::IsKidOfEntry(id)) return nullptr;
    for (const Y_Rabatteintrag& eintrag : m_eintraege)
      if (eintrag.IsArtikel() == istArtikel && eintrag.GetId() == id) return &eintrag;
    return nullptr;
  };
  const Y_Rabatteintrag* const eigener = finde(true, artikel);
  return eigener ? eigener : finde(false, rabattGruppe);
}
void Y_Rabattschema::AddEintrag(const Y_Rabatteintrag& eintrag) { m_eintraege.AddTail(eintrag); }

void Y_Rabattschema::Fields(Y_Fields& f) {
  f.Version(L"Y_Rabattschema", 1);
  f(L"name", m_RabattSchemaName);
  f(L"bezeichnung", m_RabattSchemaBezeich);
  f(L"eintraege", m_eintraege);
}
