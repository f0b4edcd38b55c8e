/*
 * Decides which totals lines stay lines of their own, and which count as surcharges or discounts
 * at all. Stays looks at the mode first, then at the kind of apportioning, and last at the id that
 * the line carries for that kind.
 */
#include "lumo/erp/YStatistikObjectErsteller.h"

#include "lumo/totalstable/YSumTabZeilenArten.h"

bool Y_StatistikObjectErsteller::DoesEntryMatchUmlageArt(const Y_ZuAbschlagVorMwstEntry* zeile) const {
  return zeile && Stays(*zeile, zeile->GetProvisionsGruppeID());
}
bool Y_StatistikObjectErsteller::DoesEntryMatchUmlageArt(const Y_ZuAbschlagNachMwstEntry* zeile) const {
  // Without a Provisionsgruppe to pass on, such a line cannot stay by way of IsUmlagePg.
  return zeile && Stays(*zeile, Y_KidFactory::GetKidKeinenEintrag());
}

bool Y_StatistikObjectErsteller::Stays(const Y_GebuchteZeile& zeile, const Y_ID& provisionsGruppe) const {
  if (m_mode & NachMwstKey) return !zeile.GiltFuerAlleMwstKeys();
  if (!IsUmgelegt()) return true;
  constexpr Y_ID keine = Y_KidFactory::GetKidKeinenEintrag();
  // With IsUmlageEk, for example, a line that has an Erloeskonto stays, and one without it is
  // spread.
  const Y_ID zuordnung = m_umlageArt.IsUmlageEk()   ? zeile.GetErloesKontoID()
                         : m_umlageArt.IsUmlageFk() ? zeile.GetFibuKostenStelleID()
                         : m_umlageArt.IsUmlageWg() ? zeile.GetWarengruppeID()
                         : m_umlageArt.IsUmlagePg() ? provisionsGruppe
                                                    : keine;
  return zuordnung != keine;
}

const Y_ZuAbschlagVorMwstEntry* Y_StatistikObjectErsteller::AlsZuAbschlag(const ISumTabEntry& zeile,
                                                                          Y_LumoAnsicht ansicht) {
  if (zeile.IsInAktiv() || zeile.IsImportedZuAbschlagEntry()) return nullptr;
  if (zeile.IsKundenRabattEntry() && zeile.IsVerrechnet()) return nullptr;
  if (zeile.IsWarenGruppenRabattEntry() && zeile.GetZuschlagBetrag(ansicht).IsZero()) return nullptr;
  return dynamic_cast<const Y_ZuAbschlagVorMwstEntry*>(&zeile);
}
