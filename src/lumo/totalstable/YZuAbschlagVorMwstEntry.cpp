/*
 * Keeps a surcharge or deduction line on the net sum consistent: m_abschlag decides how its VAT
 * keys and commission group are set, and a variable line takes its value from graduated steps. A
 * new starting amount enters through SetAusgangsBetragTo, which has a variable line look up its
 * steps in company currency before the base class takes the amount. DetermineMwstKeys fails
 * without a table, so it runs after insertion. The questions about effect and refunds read the
 * sums of the table and change nothing.
 */
#include "lumo/totalstable/YZuAbschlagVorMwstEntry.h"

#include "lumo/checkers/YMwstSettings.h"
#include "lumo/totals/YSumTabSummenErsteller.h"
#include "lumo/totalstable/YImportedZuAbschlagEntry.h"
#include "lumo/totalstable/YPositionsSummenEntry.h"
#include "lumo/totalstable/YSatzName.h"
#include "lumo/totalstable/YSumTab.h"
#include "platform/trade/YStammdaten.h"
#include "platform/trade/YZuAbschlag.h"

namespace {
constexpr Y_ID s_alle = Y_KidFactory::GetKidAlleEintraege(), s_keiner = Y_KidFactory::GetKidKeinenEintrag(),
               s_ausgeschlossen = Y_KidFactory::GetKidIgnoreEintrag();
constexpr Y_LStringW s_ausschliessen = L"BASESVC_AUSSCHLIESSEN";

// A deduction knows two groups: the excluded one stays, and any other id, even that for none,
// becomes all.
Y_ID GetProvisionsGruppeDesAbschlags(Y_ID gruppe) { return gruppe == s_ausgeschlossen ? gruppe : s_alle; }

bool HatWerte(const Y_StaffelRabatt& staffel, bool betraege) {  // else percentages
  return std::ranges::any_of(staffel, [&](const Y_RabattStufe& stufe) {
    return betraege ? !stufe.GetBetrag().IsZero() : stufe.GetProzent() != Y_Prozent();
  });
}
}  // namespace

Y_ZuAbschlagVorMwstEntry::Y_ZuAbschlagVorMwstEntry(const Y_ID& kid, Y_SumTab* table) : Y_GebuchteZeile(kid, table) {
  DistributeToAll();
}

// Leaves the commission group alone; callers that need another one set it themselves.
void Y_ZuAbschlagVorMwstEntry::DistributeToAll() {
  m_skontoFaehig = m_dienstleistung = false;
  m_mwst = m_mwst2 = s_alle;
}

void Y_ZuAbschlagVorMwstEntry::SetIsAbschlagIntern(bool abschlag) {
  // Compared before m_abschlag is overwritten: a repeated call with the same direction must not
  // reset a group that was chosen.
  if (abschlag != m_abschlag) m_provisionsGruppe = abschlag ? s_alle : s_keiner;
  m_abschlag = abschlag;
  if (abschlag) DistributeToAll();
  else CompleteMwstKeys();
}

bool Y_ZuAbschlagVorMwstEntry::DetermineMwstKeys() {
  if (!GetSumTab()) return false;
  if (!m_abschlag) return CompleteMwstKeys();
  m_mwst = m_mwst2 = s_alle;
  return true;
}

// Accounts are completed after the VAT keys, and not at all if those could not be determined.
bool Y_ZuAbschlagVorMwstEntry::DoAfterInsert() { return DetermineMwstKeys() && CompleteKonten(); }

bool Y_ZuAbschlagVorMwstEntry::CopyBaseDataFrom(const Y_ZuAbschlagBasis* vorlage) {
  if (!Y_SumTabEntry::CopyBaseDataFrom(vorlage)) return false;
  // Shares and the tie to the goods belong to the line's former use, so a new record starts
  // without them.
  m_berechneteAnteile = {};
  m_nurMitWare = false;
  m_skontoFaehig = vorlage->IsSkontoFaehig();
  m_dienstleistung = vorlage->IsDienstleistung();
  TakeZuordnungen(*vorlage);
  m_mwst = vorlage->GetMwstId();
  m_mwst2 = s_keiner;  // a record has one: the same tax twice would be wrong
  m_staffel = vorlage->GetStaffelRab();
  // Needs m_staffel from the line above. One step from 0 gives a fixed line; steps from 0 and
  // 1000, or a single one from 500, give a variable line.
  m_rabattBasis = IsSingleProzentStaffelRabatt() ? Y_AtRabattBasis::ArtikelRabatt() : Y_AtRabattBasis::StaffelRabatt();
  // Comes last, because it replaces the VAT key and the two flags that were just taken from the
  // record.
  if (m_abschlag) DistributeToAll();
  return (m_abschlag || CompleteMwstKeys()) && CompleteKonten();
}

void Y_ZuAbschlagVorMwstEntry::TakeZuordnungen(const Y_ZuAbschlagBasis& satz) {
  const auto oderKeine = [](Y_ID kid) { return kid.IsValid() ? kid : s_keiner; };
  m_erloesKonto = oderKeine(satz.GetErloesKontoID());
  m_kostenStelle = oderKeine(satz.GetFibuKostenStelleID());
  m_warenGruppe = oderKeine(satz.GetWarengruppeID());
  m_provisionsGruppe = oderKeine(satz.GetProvisionsGruppeID());
  // Reads m_abschlag, so the direction must be settled before this call. The excluded mark
  // survives on a deduction; a surcharge gets none instead.
  if (m_abschlag) m_provisionsGruppe = GetProvisionsGruppeDesAbschlags(m_provisionsGruppe);
  else if (m_provisionsGruppe == s_ausgeschlossen) m_provisionsGruppe = s_keiner;
}

bool Y_ZuAbschlagVorMwstEntry::CopyFromImportedSumTabEntry(const ISumTabEntry* other) {
  return TakeOver<Y_ZuAbschlagVorMwstEntry>(*this, other ? other->GetImportedZuAbschlagEntry() : nullptr);
}

// ---- Where it starts, and the value that its steps give there

std::optional<Y_JeAnsicht<Y_Currency>> Y_ZuAbschlagVorMwstEntry::GetBezugsSumme() const {
  // A reference to the positions needs the line to be in a table. Any other reference than the two
  // handled here, or a summary that fails, gives no sum.
  if (m_bezug.IsPosSummenBezug()) return GetEndBetraege(GetSumTab()->FindPositionsSummenEntry());
  Y_SumTabSummenErsteller davor;
  if (!m_bezug.IsVorgaengerSummenBezug() || !davor.DoWork(GetSumTab(), GetKid())) return std::nullopt;
  return YJeAnsicht([&](Y_LumoAnsicht ansicht) { return davor.GetNettoBetraegeJeMwst(ansicht).GetNettoSumme(); });
}

// Asked for anew: unlike a customer discount, such a line is never inactive, and its record has no place to say so.
bool Y_ZuAbschlagVorMwstEntry::HasWirkung() const {
  // A line that is neither spread over all VAT keys nor tied to goods does not depend on other
  // sums, so it counts as effective without a look at them.
  const bool wartet = GiltFuerAlleMwstKeys() || m_nurMitWare;
  if (!m_absolut || !wartet || IsImportedZuAbschlagEntry() || !GetSumTab()) return true;
  const Y_LumoAnsicht mandant = Y_LumoAnsicht::Mandant();
  if (HasPosSummenBezug()) return FindetBetraege(GetSumTab()->GetPositionsNettoSummen(mandant));
  Y_SumTabSummenErsteller davor;
  // If the sums before the line cannot be built, the line counts as effective and so stays
  // visible.
  return !davor.DoWork(GetSumTab(), GetKid()) || FindetBetraege(davor.GetNettoBetraegeJeMwst(mandant));
}

// Sums of one view only: a cent of the company's currency may be nothing in that of the customer.
bool Y_ZuAbschlagVorMwstEntry::FindetBetraege(const Y_NettoSummenListe& summen) const {
  const auto kostetEtwas = [](const Y_NettoSummenListEntry& summe) { return !summe.NettoSumme.IsZero(); };
  // Asks the positions and not the given sums: with goods at 0 and freight of 20 in summen, a
  // fixed line tied to the goods still finds nothing.
  if (m_nurMitWare && m_absolut &&
      std::ranges::none_of(GetSumTab()->GetPositionsNettoSummen(Y_LumoAnsicht::Mandant()), kostetEtwas))
    return false;
  if (!GiltFuerAlleMwstKeys() && !IsSicherheitsEinbEntry()) return true;
  const auto beginntMitEtwas = [&](Y_LumoAnsicht ansicht) { return !GetAusgangsBetrag(ansicht).IsZero(); };
  // Sums that are all zero still suffice if the list has an entry and the line starts from a
  // non-zero amount in either view. An empty list never does.
  return std::ranges::any_of(summen, kostetEtwas) ||
         (!summen.IsEmpty() && std::ranges::any_of(y_beideAnsichten, beginntMitEtwas));
}

const Y_NettoSummenListe* Y_ZuAbschlagVorMwstEntry::GetBerechneteAnteile(Y_LumoAnsicht ansicht) const {
  const Y_NettoSummenListe& anteile = m_berechneteAnteile[ansicht];
  if (anteile.IsEmpty() || !m_absolut || !GiltFuerAlleMwstKeys()) return nullptr;
  const Y_MwstSettings* const settings = GetMwstSettings();
  const auto isBekannt = [&](const Y_NettoSummenListEntry& anteil) { return settings->SupportsMwstKey(anteil.IdMwst); };
  // All or nothing: one VAT key that the settings do not support discards the stored shares, and
  // the caller spreads as usual. The lambda dereferences settings, so the null test has to stay in
  // front.
  return settings && std::ranges::all_of(anteile, isBekannt) ? &anteile : nullptr;
}

bool Y_ZuAbschlagVorMwstEntry::HatErstattung(const Y_SumTab& table) {
  return std::ranges::any_of(table, [](const ISumTabEntry* zeile) {
    const auto* const vorMwst = dynamic_cast<const Y_ZuAbschlagVorMwstEntry*>(zeile);
    return vorMwst && vorMwst->GetBerechneteAnteile(Y_LumoAnsicht::Mandant());
  });
}

// The line must not carry shares itself; another one in the table does. The table is tested before
// the calls that dereference it, and the walk over all its lines comes last.
bool Y_ZuAbschlagVorMwstEntry::IsNebenErstattung() const {
  return m_absolut && GiltFuerAlleMwstKeys() && GetSumTab() && !GetBerechneteAnteile(Y_LumoAnsicht::Mandant()) &&
         FindetBetraege(GetSumTab()->GetPositionsNettoSummen(Y_LumoAnsicht::Mandant())) && HatErstattung(*GetSumTab());
}

bool Y_ZuAbschlagVorMwstEntry::SetAusgangsBetragTo(Y_LumoAnsicht ansicht, const Y_Currency& betrag) {
  // An unchanged amount triggers neither a new lookup nor a recalculation.
  if (betrag == GetAusgangsBetrag(ansicht)) return true;
  if (IsVariabel()) {
    // The steps are looked up in company currency, so an amount in the other view is converted
    // first. If that or the lookup fails, the base class never sees the new amount.
    const auto mandant = ansicht.IsMandantActive() ? betrag : BerechneConvertiertenPreis(ansicht, betrag);
    if (!mandant || !ErmittleRabattEinstellungen(*mandant)) return false;
  }
  return Y_SumTabEntry::SetAusgangsBetragTo(ansicht, betrag);
}

bool Y_ZuAbschlagVorMwstEntry::SetAusgangsBetragTo(const Y_Currency& gp, const Y_Currency& mandant) {
  if (gp == m_betraege.Gp.Ausgang && mandant == m_betraege.Mandant.Ausgang) return true;
  return (!IsVariabel() || ErmittleRabattEinstellungen(mandant)) && Y_SumTabEntry::SetAusgangsBetragTo(gp, mandant);
}

bool Y_ZuAbschlagVorMwstEntry::ErmittleRabattEinstellungen(Y_Currency mandantenBetrag) {
  if (m_staffel.IsEmpty() || IsVerrechnet()) return true;  // what is settled takes no new value
  // An amount that was typed in the place of a percentage stays: steps in percent have none. So it is the other way.
  if (!HatWerte(m_staffel, m_absolut) && HatWerte(m_staffel, !m_absolut)) return true;
  // Steps hold values without direction: a step of 3 becomes -3 on a deduction and 3 on a
  // surcharge.
  const int vorzeichen = m_abschlag ? -1 : 1;
  if (!m_absolut) {
    Y_Prozent satz;
    // Zero times -1 is -0.0 in floating point; adding 0.0 turns it into plain 0.
    return m_staffel.LookUp(mandantenBetrag, satz) &&
           SetZuschlagProzentTo(satz.GetValue() * vorzeichen + 0.0);  // no -0
  }
  Y_Currency wert;
  if (!m_staffel.LookUp(mandantenBetrag, wert)) return false;
  // Converts from the company's view to the customer's, so that both amounts are set together from
  // one step.
  const auto gp = BerechneConvertiertenPreis(Y_LumoAnsicht::Mandant(), wert);
  return gp && SetZuschlagBetragTo(*gp * vorzeichen, wert * vorzeichen);
}

bool Y_ZuAbschlagVorMwstEntry::IsSingleProzentStaffelRabatt() const {
  // Checks the number of steps and where the step starts, not its kind: a single amount from zero
  // counts as well. The count comes first because front() needs an element.
  return m_staffel.Anzahl() == 1 && m_staffel.front().GetAbBetrag().IsZero();
}

bool Y_ZuAbschlagVorMwstEntry::RecalcStaffelRabatt() {
  // A fixed line keeps its value and reports success; a variable one looks it up again for the
  // stored company amount.
  return !IsVariabel() || ErmittleRabattEinstellungen(m_betraege.Mandant.Ausgang);
}

bool Y_ZuAbschlagVorMwstEntry::SetStaffelRabatt(const Y_StaffelRabatt& staffel) {
  m_staffel = staffel;
  // RecalcStaffelRabatt would skip a fixed line, so its single step from zero is applied here.
  // With several steps a fixed line stores them and keeps its value.
  if (m_rabattBasis.IsArtikelRabatt() && IsSingleProzentStaffelRabatt())
    return ErmittleRabattEinstellungen(m_betraege.Mandant.Ausgang);
  return RecalcStaffelRabatt();
}

bool Y_ZuAbschlagVorMwstEntry::SetVariabel(bool variabel) {
  if (variabel) m_rabattBasis = Y_AtRabattBasis::StaffelRabatt();
  else if (IsVariabel()) m_rabattBasis = Y_AtRabattBasis::ArtikelRabatt();  // any other fixed basis stays
  SetDirty(CauseAenderung);
  // A line made variable gets the value of its steps at once; one made fixed keeps the last value.
  return RecalcStaffelRabatt();
}

// ---- Stored forms

void Y_ZuAbschlagVorMwstEntry::Fields(Y_Fields& f) {
  Y_SumTabEntry::Fields(f);
  // The fields carry no names here, so their order is part of the stored format and must not
  // change.
  f.Version(StaticClassName(), 9);
  f({}, m_erloesKonto);
  f({}, m_kostenStelle, 2);
  f({}, m_provisionsGruppe);
  // Relies on the base class having loaded m_abschlag already.
  if (f.IsLoading() && m_abschlag) m_provisionsGruppe = GetProvisionsGruppeDesAbschlags(m_provisionsGruppe);
  f({}, m_warenGruppe);
  f({}, m_mwst);
  f({}, m_mwst2, 5);
  f({}, m_skontoFaehig, 3);
  f({}, m_dienstleistung, 4);
  f({}, m_rabattBasis, 6);
  f({}, m_staffel, 6);
  f({}, m_bezug, 7);
  for (const Y_LumoAnsicht ansicht : y_beideAnsichten) f({}, m_berechneteAnteile[ansicht], 8);
  f({}, m_nurMitWare, 9);
}

void Y_ZuAbschlagVorMwstEntry::Exchange(Y_Fields& f) {
  Y_SumTabEntry::Exchange(f);
  f.Version(StaticLowerClassName(), 1, f.Required);
  // Reset before reading: a deduction skips the first two below, and the third may be absent.
  if (f.IsLoading()) m_skontoFaehig = m_dienstleistung = m_nurMitWare = false;
  // Both flags are written for any line, but a deduction does not read them back, so a file cannot
  // switch them on.
  if (!f.IsLoading() || !m_abschlag) {
    f(L"skontierbar", m_skontoFaehig);
    f(L"dienstleistung", m_dienstleistung);
  }
  f(L"bezugssumme", m_bezug, f.IfSet);
  for (const Y_LumoAnsicht ansicht : y_gpZuerst)
    if (f.IsLoading() || !m_berechneteAnteile[ansicht].IsEmpty())
      f(YKey(ansicht, L"berechneteanteile"), m_berechneteAnteile[ansicht], f.IfSet | f.InSequence);
  if (f.IsLoading() || m_nurMitWare) f(L"nurmitware", m_nurMitWare, f.IfSet);
  f.WriteOnly(L"provigruppeid", m_provisionsGruppe);
  ExchangeIds(f, true);
  ExchangeKonten(f, Y_LStringW());
  ExchangeProvisionsGruppe(f);
  ExchangeMwstKeys(f, Y_LStringW());
  f(L"rabattbasis", m_rabattBasis);
  f(L"rabattstaffel", m_staffel, f.Required | f.InSequence);
}

// All and excluded are no records, so they are written as fixed texts. A deduction that is loaded
// recognises the text for excluded and takes anything else as all; the remaining cases go through
// the record lookup.
void Y_ZuAbschlagVorMwstEntry::ExchangeProvisionsGruppe(Y_Fields& f) {
  const Y_LStringW key = L"provigruppe";
  if (f.IsLoading() && m_abschlag) m_provisionsGruppe = f.GetText(key) == s_ausschliessen ? s_ausgeschlossen : s_alle;
  else if (!f.IsLoading() && m_provisionsGruppe == s_alle) f.WriteOnly(key, s_alleKurzBez);
  else if (!f.IsLoading() && m_provisionsGruppe == s_ausgeschlossen) f.WriteOnly(key, s_ausschliessen);
  else
    SetNone(m_provisionsGruppe, YExchangeSatz(f, key, YGetProvisionsGruppenServer(), m_provisionsGruppe, Y_LStringW()),
            L"ERF_HINT_PROVISIONSGRUPPE_SET_TO_NULL");
}

// The cast accepts derived classes too.
bool YIsZuAbschlag(const ISumTabEntry& zeile) {
  return zeile.IsZuAbschlagNachMwstEntry() || dynamic_cast<const Y_ZuAbschlagVorMwstEntry*>(&zeile);
}
bool YIsFestbetrag(const ISumTabEntry& zeile) { return zeile.IsAbsolut() && YIsZuAbschlag(zeile); }
