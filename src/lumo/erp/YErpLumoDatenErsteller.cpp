/*
 * Puts the title, the table declarations and the rows into the item tree that GetZiel returns,
 * through Y_ErpDatenExportHelper. WriteTabellen has to run before rows are written, since
 * GetTabelle finds a table by its name and NeueZeile appends to what it finds. Without a target,
 * WriteTitel and WriteTabellen return false and the lookups return null.
 */
#include "lumo/erp/YErpLumoDatenErsteller.h"

#include "lumo/process/YVkVorgang.h"
#include "platform/appfw/YYappfwModulHelper.h"
#include "platform/screen/YResource.h"
#include "platform/trade/YErpDatenExport.h"

// The key is turned into its text once here, and ReportFortschritt reuses that text.
Y_ErpLumoDatenErsteller::Y_ErpLumoDatenErsteller(IWorkerThread* thread, Item* root, const Y_LStringW& fortschrittKey)
    : Y_ReportingDatenErstellerBasis(thread, root), m_fortschritt(YTextOf(fortschrittKey)) {}

bool Y_ErpLumoDatenErsteller::WriteTitel(const Y_LStringW& key, const Y_StringParam_List& parameter) {
  const Y_LStringW titel = YTextOf(key, parameter);
  return GetZiel() && Y_ErpDatenExportHelper::WriteTitleToExchangeItem(titel, *GetZiel());
}

bool Y_ErpLumoDatenErsteller::WriteTabellen(const Y_DataContainerDefList& defs) {
  return GetZiel() && Y_ErpDatenExportHelper::WriteTableDefListToExchangeItem(defs, *GetZiel());
}

Y_ExchangeItemSequence* Y_ErpLumoDatenErsteller::GetTabelle(const Y_LStringW& name) const {
  return GetZiel() ? Y_ErpDatenExportHelper::GetDataTable(name, *GetZiel()) : nullptr;
}

Y_ExchangeItemClass* Y_ErpLumoDatenErsteller::NeueZeile(const Y_LStringW& tabelle) const {
  Y_ExchangeItemSequence* const zeilen = GetTabelle(tabelle);
  return zeilen ? &zeilen->AddNew<Item>(L"row_data") : nullptr;
}

// Stops at the first pair that fails; its row, once added, stays in the table. An empty list
// succeeds, even for a table that is not declared.
bool Y_ErpLumoDatenErsteller::WriteWerte(const Y_LStringW& tabelle, const Werte& werte) {
  return std::ranges::all_of(werte, [&](const auto& wert) {
    Item* const zeile = NeueZeile(tabelle);
    return zeile && zeile->AddItem(L"ytrade_reference_key", wert.first) && zeile->AddItem(L"wert", wert.second);
  });
}

bool Y_ErpLumoDatenErsteller::WriteFreieFelder(const Y_FreieBoFelder& felder,
                                               const Y_ObjArray<Y_FreieFeldDefinition>& defs) {
  Y_ExchangeItemSequence* const tabelle = GetTabelle(L"excel_table_freiefelder");
  return tabelle && Y_ErpDatenExportHelper::WriteFreieFelderToExchangeItem(felder, defs, *tabelle);
}

void Y_ErpLumoDatenErsteller::ReportFortschritt(const Y_LStringW& nummer, int index, int anzahl) const {
  Y_YappfwModulHelper::ReportThreadProgress(GetWorkerThread(), m_fortschritt, nummer, index, anzahl, true);
}

// The rows hold references to addresses and contacts, so the list must not outlive the process.
// The customer comes first, with an empty typ. A partner who is in both lists gets two rows.
auto Y_ErpLumoDatenErsteller::GetPartner(const Y_VkVorgang& vorgang) -> std::vector<Partner> {
  const Y_QuendObjInfo& kunde = vorgang.GetGpInfo(true);
  std::vector<Partner> partner{
      {kunde.GetNr(), kunde.GetNrIntern(), {}, vorgang.GetAnschrift(), vorgang.GetItKontakte()}};
  for (const Y_GpToGpRelationList* const relationen : {&vorgang.GetGpRelationen(), &vorgang.GetRechnungsEmpfaenger()})
    for (const Y_GpToGpRelation& gp : *relationen)
      partner.push_back({gp.GetGpIdentnummer(), gp.GetGpIdentnummerIntern(), gp.GetRelationType(), gp.GetGpAnschrift(),
                         gp.GetGpItKontaktListe()});
  return partner;
}
