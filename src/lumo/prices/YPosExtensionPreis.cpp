/*
 * Hands an extension's price to the shared price code and has the report written as an article of
 * the kind Extension.
 */
#include "lumo/prices/YPosExtensionPreis.h"

#include "lumo/prices/YPreisReport.h"
#include "lumo/subentries/IPosExtensionEntry.h"

Y_PosExtensionPreis::Y_PosExtensionPreis(IPosExtensionEntry* entry, Y_ArtikelPreis& artikelPreis, Y_LumoAnsicht ansicht,
                                         int level)
    : Y_SubEntryPreis(entry, artikelPreis, ansicht, level) {}

void Y_PosExtensionPreis::GetReport(Y_Report& report) const {
  Y_PreisReport(report).WriteArtikel(*this, Y_PreisReport::Extension);
}
