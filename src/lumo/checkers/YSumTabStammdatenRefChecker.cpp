/*
 * Walks a totals table and repairs references to deleted master data in its booked lines and
 * discount sums. Each line first gets a heading in the log, so that the warnings that follow can
 * be assigned to it. Booked lines get repaired ids written back; discount sums are only examined,
 * and if they no longer match their groups, they are all removed after the walk. The caller then
 * asks HasRemovedRabattSummen to learn that it must add up anew.
 */
#include "lumo/checkers/YSumTabStammdatenRefChecker.h"

#include "lumo/totalstable/YRabattSummenEntry.h"
#include "lumo/totalstable/YSumTab.h"
#include "lumo/totalstable/YWarenGruppenRabattEntry.h"
#include "platform/screen/YResource.h"

namespace {
// A key also promises that the line is a Y_GebuchteZeile, because VisitLine casts on the strength
// of it. Add a kind here only if it derives from that class.
Y_LStringW HeadingKeyOf(const ISumTabEntry& line) {  // empty: the line is not booked, and refers to nothing
  if (line.IsKundenRabattEntry()) return L"BASESVC_KUNDENRAB_EDITTITLE";
  if (line.IsLieferartEntry()) return L"BASESVC_LIEFERART_EDITTITLE";
  if (line.IsSicherheitsEinbEntry()) return L"BASESVC_SICHERHEIT_EDITTITLE";
  if (line.IsWarenGruppenRabattEntry()) return L"BASESVC_WARENGRUPPENRAB_EDITTITLE";
  if (line.IsGewaehrleistungsEinbEntry()) return L"BASESVC_EINBEHALT_EDITTITLE";
  if (line.IsZuAbschlagEntry() || line.IsZuAbschlagNachMwstEntry()) return L"BASESVC_ZUABSCHLAG_EDITTITLE";
  return {};
}
}  // namespace

bool Y_SumTabStammdatenRefChecker::VisitSumTab(Y_SumTab* sumTab) {
  // State of an earlier walk is cleared, otherwise its groups would look like duplicates in this
  // one.
  m_rebuild = false;
  m_summedWarenGruppen = {};
  if (!sumTab || !sumTab->VisitZeilen(*this, m_error)) return false;
  // Done after the walk, since removing lines during it would change the table being visited.
  if (m_rebuild) sumTab->RemoveAllRabattSummenEntrys();
  return true;
}

bool Y_SumTabStammdatenRefChecker::VisitLine(ISumTabEntry& line) {
  if (Y_RabattSummenEntry* const summe = line.GetRabattSummenEntry()) CheckRabattSumme(*summe);
  if (const Y_LStringW key = HeadingKeyOf(line); !key.IsEmpty()) {
    m_log.AddHeading(YTextOf(key) + L" : " + line.GetKurzBez());
    CheckZeile(static_cast<Y_GebuchteZeile&>(line));
  }
  return true;
}

void Y_SumTabStammdatenRefChecker::CheckZeile(Y_GebuchteZeile& line) {
  // The checks change ids in place, so they work on copies that are written back below.
  Y_ID konto = line.GetErloesKontoID(), kostenStelle = line.GetFibuKostenStelleID(), gruppe = line.GetWarengruppeID();
  CheckErloesKonto(konto, m_log);
  CheckFibuKostenStelle(kostenStelle, m_log);
  CheckWarenGruppe(gruppe, m_log);
  // The setters of the bases: some kinds refuse a change by hand.
  line.Y_GebuchteZeile::SetErloesKontoID(konto);
  line.Y_GebuchteZeile::SetFibuKostenStelleID(kostenStelle);
  line.Y_GebuchteZeile::SetWarengruppeID(gruppe);
  if (auto* const vorMwst = dynamic_cast<Y_ZuAbschlagVorMwstEntry*>(&line)) {
    Y_ID provision = vorMwst->GetProvisionsGruppeID();
    // For a deduction this check sets the id for all groups instead of testing the single one.
    CheckProvisionsGruppe(provision, line.IsAbschlag(), m_log);
    vorMwst->Y_ZuAbschlagVorMwstEntry::SetProvisionsGruppeID(provision);
  }
  if (Y_WarenGruppenRabattEntry* const rabatt = line.GetWarenGruppenRabattEntry()) {
    // Groups in m_bleibendeGruppen go around the check and are added again afterwards. Example: A
    // is deleted but to be kept, B is deleted, C exists; the line ends with A and C, and the log
    // has one warning, for B.
    Y_Kid_Set bleibende, gruppen;
    for (const Y_ID& kid : rabatt->GetBezWarenGruppen())
      (m_bleibendeGruppen.Contains(kid) ? bleibende : gruppen).Add(kid);
    CheckWarenGruppe(gruppen, m_log);
    for (const Y_ID& kid : bleibende) gruppen.Add(kid);
    rabatt->SetBezWarenGruppen(gruppen);
  }
}

void Y_SumTabStammdatenRefChecker::CheckRabattSumme(Y_RabattSummenEntry& line) {
  m_log.AddHeading(line.GetKurzBez());
  Y_ID gruppe = line.GetIdWarenGruppe();
  if (!m_bleibendeGruppen.Contains(gruppe)) CheckWarenGruppe(gruppe, m_log);
  // Sums must be built anew if a group was replaced or occurs twice. Two lines whose groups were
  // both deleted each get the neutral id, for instance.
  m_rebuild |= gruppe != line.GetIdWarenGruppe() || m_summedWarenGruppen.Contains(gruppe);
  m_summedWarenGruppen.Add(gruppe);
}
