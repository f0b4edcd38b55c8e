/*
 * Adds up the settled lines of an accessory's parts list into one share of its price, passes a
 * scaling factor on to those lines, and writes the finished figures as a report table.
 */
#include "lumo/prices/YZubehoerPreis.h"

#include "lumo/prices/YPreisReport.h"
#include "lumo/subentries/IZubehoerEntry.h"
#include "lumo/subentries/YFolgeZubehoerListe.h"

Y_ZubehoerPreis::Y_ZubehoerPreis(IZubehoerEntry* entry, Y_ArtikelPreis& artikelPreis, Y_LumoAnsicht ansicht, int level)
    : Y_SubEntryPreis(entry, artikelPreis, ansicht, level), m_zubehoer(entry) {
  // A member is constructed after the base class, so the address of m_stkListe is handed over
  // here. GetStkListAnteil() relies on it being the first and only share.
  SetAnteile({&m_stkListe, 1});
}

// The parts of a summed accessory are paid with the position that sums it.
bool Y_ZubehoerPreis::AddUpAnteile() {
  if (!m_zubehoer->HasChildren() || m_zubehoer->IsSummiertesZubehoer()) return true;
  // Lines that are not settled are skipped, and the first one that cannot be added ends the sum
  // with false.
  for (IFolgeZubehoerEntry* const teil : *m_zubehoer->GetFolgeZubehoerListe())
    if (teil->IsVerrechnet() && !AddUp(*teil, m_stkListe)) return false;
  return true;
}

bool Y_ZubehoerPreis::SettleInAnteile(double faktor, Umfang) {
  for (IFolgeZubehoerEntry* const teil : *m_zubehoer->GetFolgeZubehoerListe())
    if (!Scale(*teil, faktor, true)) return false;
  return true;
}

void Y_ZubehoerPreis::GetReport(Y_Report& report) const {
  Y_PreisReport tabelle(report);
  tabelle.Write(L"Artikelstückpreis", GetArtikelStueckPreis());
  tabelle.Write(L"Verrechneter Folgezubehoerbetrag", GetVerrechnetenStkListBetrag());
  tabelle.WriteEinzelUndGesamtPreis(*this);
  tabelle.Write(L"Montage Artikelstückpreis", GetEpMontageAnteilArtikel());
  tabelle.Write(L"Montage verrechnetes Folgezubehör", GetMontageVerrechnetenStkListBetrag());
  tabelle.WriteKomponenten(*this, Y_PreisReport::Zubehoer, {{L"verrechnetes Folgezubehör", GetStkListAnteil()}});
}
