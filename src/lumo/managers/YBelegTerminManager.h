#pragma once
#include "lumo/fwd.h"
#include "platform/trade/YBelegTermin.h"

// The dates that the company's rules derive from others: until when a document holds, and when a quote is followed up.
// Each falls on a working day.
class Y_BelegTerminManager : public IObject {
  Y_CLASS(Y_BelegTerminManager)
  // Of a new document; as it has them where the company has no rule
  static Y_Termin InitGueltigkeitsTermin(const IBeleg* beleg);
  static Y_Termin InitNachfassTermin(const IBeleg* beleg);

  // The date of the list, moved to so many days after the start; empty without a company
  static Y_Termin AdaptGueltigkeitsTermin(const Y_BelegTerminListe& termine, const Y_Date& start, int tage);
  static Y_Termin AdaptNachfassTermin(const Y_BelegTerminListe& termine, const Y_Date& start, int tage);

  // Those dates of the list move that count from the one that has changed. False: no document, or no company.
  static bool AdaptBelegTermineByChangeOfBelegDatum(const IBeleg* beleg, Y_BelegTerminListe& termine,
                                                    const Y_Date& datum);
  static bool AdaptBelegTermineByChangeOfErfassungsDatum(const IBeleg* beleg, Y_BelegTerminListe& termine,
                                                         const Y_Date& datum);
  static bool AdaptBelegTermineByChangeOfVerkaufsPreisDatum(const IBeleg* beleg, Y_BelegTerminListe& termine,
                                                            const Y_Termin& termin);
};
