/*
 * Hands a parts list line to the shared price code and has the report written as an article of the
 * kind FolgeZubehoer.
 */
#include "lumo/prices/YFolgeZubehoerPreis.h"

#include "lumo/prices/YPreisReport.h"
#include "lumo/subentries/IFolgeZubehoerEntry.h"

Y_FolgeZubehoerPreis::Y_FolgeZubehoerPreis(IFolgeZubehoerEntry* entry, Y_ArtikelPreis& artikelPreis,
                                           Y_LumoAnsicht ansicht, int level)
    : Y_SubEntryPreis(entry, artikelPreis, ansicht, level) {}

void Y_FolgeZubehoerPreis::GetReport(Y_Report& report) const {
  Y_PreisReport(report).WriteArtikel(*this, Y_PreisReport::FolgeZubehoer);
}
