/*
 * Fills the two print fields of the discount group with its short or long name. The result is
 * false, with the item untouched, for other keys, without a group and for one that the server does
 * not have.
 */
#include "lumo/prices/YArtikelPreis.h"
#include "platform/appfw/YFieldContainer.h"
#include "platform/trade/YStammdaten.h"

bool Y_ArtikelPreis::FillFieldContainer(const Y_LStringW& key, Y_FieldContainerItem& item,
                                        Y_FieldContainerInfo*) const {
  const bool istKey = Y_FieldContainerItem::CompareKeys(key, L"RABATTGRUPPEKEY");
  if (!istKey && !Y_FieldContainerItem::CompareKeys(key, L"RABATTGRUPPETEXT")) return false;
  if (!m_rabattBasis.HasGruppe()) return false;
  const Y_Stammsatz* const gruppe = YGetRabattGruppenServer().GetEntry(m_rabattGruppenId);
  if (gruppe) item.GetValue().SetStringValue(istKey ? gruppe->GetKurzBez() : gruppe->GetLangBez());
  return gruppe;
}
