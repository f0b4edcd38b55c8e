/*
 * Works out until when a document holds and when it is to be followed up, by rules of the company
 * that name a base date and a number of days. The Init methods start from the document and its
 * stored dates, the Adapt methods from a date that the caller gives. When a date of the document
 * changes, AdaptByChangeOf picks the rules that count from it and writes the results into the
 * caller's list, not into the document. Both ways end in AddTage, which moves the result to a
 * working day.
 */
#include "lumo/managers/YBelegTerminManager.h"

#include "lumo/documents/IBeleg.h"
#include "lumo/production/YBelegPlanung.h"
#include "platform/core/YErrorHandler.h"
#include "platform/trade/IMandant.h"

namespace {
// Counts calendar days; only the day it ends on must be a working day. Example: Friday and 1 day
// give Saturday, which moves on to Monday if the weekend is free.
Y_Termin AddTage(Y_Termin termin, int tage, const IMandant& mandant) {
  termin.AddDays(tage);
  constexpr int einJahr = 366;  // a calendar may have no working day at all
  // Moves forward only, even for negative days. After 366 steps the day reached is taken as it is.
  for (int i = 0; i < einJahr && !mandant.IsArbeitsTag(termin.GetStart()); ++i) termin.AddDays(1);
  return termin;
}

// Without a company the result is an empty date, which AdaptByChangeOf avoids by checking for one
// first.
Y_Termin Adapt(Y_Termin termin, const Y_Date& start, int tage) {
  const IMandant* mandant = YGetMandantenServer().GetMandant();
  if (!mandant) return {};
  termin.MoveStartTo(start);
  return AddTage(termin, tage, *mandant);
}

// The two member pointers choose which stored date and which rule belong together; they must be of
// the same kind.
Y_Termin Init(const IBeleg* beleg, Y_Termin (Y_BelegTerminListe::*getTermin)() const,
              const Y_TerminRegel& (IMandant::*getRegel)() const) {
  const IMandant* mandant = YGetMandantenServer().GetMandant();
  if (!beleg || !mandant) return {};
  const Y_BelegTerminListe& termine = beleg->GetPlanungsDaten(false).GetTermine();
  const Y_TerminRegel& regel = (mandant->*getRegel)();
  Y_Termin termin = (termine.*getTermin)();
  // Without an automatic rule the stored date is returned untouched: it may be unset or fall on a
  // free day.
  if (!regel.IsAutomatisch()) return termin;

  // Today is just the base for when no date below replaces it, as when the rule counts from the
  // sales price date and the document has none.
  if (!termin.IsSet()) termin.MoveStartTo(Y_Date::GetCurrentDate());
  if (regel.GetAb().IstBelegDatum()) termin.MoveStartTo(beleg->GetBelegDatum().GetValue());
  if (regel.GetAb().IstErfassungsDatum()) termin.MoveStartTo(beleg->GetErfassungsDatum().GetValue());
  if (regel.GetAb().IstVerkaufpreisDatum() && termine.ContainsVerkaufsPreisTermin())
    termin.MoveStartTo(termine.GetVerkaufsPreisTermin().GetStart());
  return AddTage(termin, regel.GetTage(), *mandant);
}

// Only a quote is followed up; a quote and an order hold for a time.
bool AdaptByChangeOf(const Y_AtBelegTerminArt& art, const IBeleg* beleg, Y_BelegTerminListe& termine,
                     const Y_Date& datum) {
  const IMandant* mandant = YGetMandantenServer().GetMandant();
  if (!beleg) return false;
  if (!mandant) return YReportError(L"ERF_ERR_MANDANT_ACCESS");
  // A rule that isn't automatic, or counts from another date, leaves its date alone.
  const auto folgt = [&](const Y_TerminRegel& regel) { return regel.IsAutomatisch() && regel.GetAb() == art; };
  if (const Y_TerminRegel& regel = mandant->GetNachfassRegel(); beleg->IsAngebot() && folgt(regel))
    termine.SetNachfassTermin(Y_BelegTerminManager::AdaptNachfassTermin(termine, datum, regel.GetTage()));
  // Not an alternative to the one above: a quote whose two rules count from the same date gets
  // both anew.
  if (const Y_TerminRegel& regel = mandant->GetGueltigkeitsRegel();
      (beleg->IsAngebot() || beleg->IsAuftrag()) && folgt(regel))
    termine.SetGueltigkeitsTermin(Y_BelegTerminManager::AdaptGueltigkeitsTermin(termine, datum, regel.GetTage()));
  // True also when no rule applied and the list is unchanged.
  return true;
}
}  // namespace

Y_Termin Y_BelegTerminManager::InitGueltigkeitsTermin(const IBeleg* beleg) {
  return Init(beleg, &Y_BelegTerminListe::GetGueltigkeitsTermin, &IMandant::GetGueltigkeitsRegel);
}

Y_Termin Y_BelegTerminManager::InitNachfassTermin(const IBeleg* beleg) {
  return Init(beleg, &Y_BelegTerminListe::GetNachfassTermin, &IMandant::GetNachfassRegel);
}

// Takes the days as given and doesn't ask whether the rule is automatic; that is up to the caller.
Y_Termin Y_BelegTerminManager::AdaptGueltigkeitsTermin(const Y_BelegTerminListe& termine, const Y_Date& start,
                                                       int tage) {
  return Adapt(termine.GetGueltigkeitsTermin(), start, tage);
}

Y_Termin Y_BelegTerminManager::AdaptNachfassTermin(const Y_BelegTerminListe& termine, const Y_Date& start, int tage) {
  return Adapt(termine.GetNachfassTermin(), start, tage);
}

bool Y_BelegTerminManager::AdaptBelegTermineByChangeOfBelegDatum(const IBeleg* beleg, Y_BelegTerminListe& termine,
                                                                 const Y_Date& datum) {
  return AdaptByChangeOf(Y_AtBelegTerminArt::BelegDatum(), beleg, termine, datum);
}

bool Y_BelegTerminManager::AdaptBelegTermineByChangeOfErfassungsDatum(const IBeleg* beleg, Y_BelegTerminListe& termine,
                                                                      const Y_Date& datum) {
  return AdaptByChangeOf(Y_AtBelegTerminArt::ErfassungsDatum(), beleg, termine, datum);
}

// Only the start of the changed date counts as the new base.
bool Y_BelegTerminManager::AdaptBelegTermineByChangeOfVerkaufsPreisDatum(const IBeleg* beleg,
                                                                         Y_BelegTerminListe& termine,
                                                                         const Y_Termin& termin) {
  return AdaptByChangeOf(Y_AtBelegTerminArt::VerkaufpreisDatum(), beleg, termine, termin.GetStart());
}
