/*
 * Turns working times into wage costs and production overheads. Minutes are multiplied by workers
 * and time factor, then Increase adds them to one of two running sums, wages at 100 percent and
 * overheads at their surcharge. The sums last from call to call, so ResetLohnBerechner has to come
 * before a new list.
 */
#include "platform/calc/YArtikelZeitBerechner.h"

#include <cmath>

#include "platform/calc/YArbeitsZeit.h"

Y_ArbeitsZeit Y_ArtikelZeitBerechner::BerechneVGZeit(const Y_ArbeitsZeit& zeit, double arbeiter, double zeitFaktor) {
  return Y_ArbeitsZeit(zeit.GetArbeitsMinuten() * arbeiter * zeitFaktor);
}

Y_Currency Y_ArtikelZeitBerechner::BerechneVGZeitKosten(const Y_ArbeitsZeit& zeit, Y_Currency stundenSatz,
                                                        double arbeiter, double zeitFaktor) {
  const Y_ArbeitsZeit gesamt = BerechneVGZeit(zeit, arbeiter, zeitFaktor);
  return Increase(m_lohn, gesamt.GetArbeitsMinuten(), stundenSatz, 100);
}

Y_Currency Y_ArtikelZeitBerechner::BerechneFertigungsGMKosten(const Y_ArbeitsZeit& zeit, Y_Currency stundenSatz,
                                                              double arbeiter, double zeitFaktor, double fertZuschlag) {
  const Y_ArbeitsZeit gesamt = BerechneVGZeit(zeit, arbeiter, zeitFaktor);
  return Increase(m_gemeinKosten, gesamt.GetArbeitsMinuten(), stundenSatz, fertZuschlag);
}

Y_Currency Y_ArtikelZeitBerechner::Increase(Summe& summe, double minuten, Y_Currency stundenSatz,
                                            double prozent) const {
  // 60 minutes at an hourly rate of 30 and 100 percent add 60 * 300000 * 100 = 1.8e9, and divided
  // by 6e7 that is 30 again.
  constexpr double teiler = 60.0 * 100.0 * 10000.0;  // minutes, percent, ten-thousandths
  const double kosten = minuten * double(stundenSatz.ToTenThousandths()) * prozent;
  if (!std::isfinite(kosten)) return m_runder.Runde(kosten);  // reported; the sum stays
  const Y_Currency bisher = summe.gerundet;
  summe.exakt += kosten;
  summe.gerundet = m_runder.Runde(summe.exakt / teiler);
  // On a grid of cents, two costs of 0.004 answer 0.00 and then 0.01, because the exact total of
  // 0.008 rounds up.
  return summe.gerundet - bisher;
}
