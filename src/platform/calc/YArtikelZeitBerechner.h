#pragma once
#include "platform/calc/YBetragsRunder.h"
#include "platform/fwd.h"

// Costs of the working times of an article, one after the other. Each call answers by how much the rounded total grew:
// a list costs its exact total, rounded once.
class Y_ArtikelZeitBerechner {
 public:
  explicit Y_ArtikelZeitBerechner(const Y_Waehrung* waehrung = nullptr) : m_runder(waehrung) {}
  void ResetLohnBerechner() { m_lohn = m_gemeinKosten = Summe(); }  // begins a new list
  Y_ArbeitsZeit BerechneVGZeit(const Y_ArbeitsZeit& zeit, double arbeiter, double zeitFaktor);
  Y_Currency BerechneVGZeitKosten(const Y_ArbeitsZeit& zeit, Y_Currency stundenSatz, double arbeiter,
                                  double zeitFaktor);
  Y_Currency BerechneFertigungsGMKosten(const Y_ArbeitsZeit& zeit, Y_Currency stundenSatz, double arbeiter,
                                        double zeitFaktor, double fertZuschlag);  // surcharge in percent

 private:
  // In minutes times hourly rate, percent and ten-thousandths, where whole minutes and rates make whole numbers.
  struct Summe {
    double exakt = 0;
    Y_Currency gerundet;
  };
  Y_Currency Increase(Summe& summe, double minuten, Y_Currency stundenSatz, double prozent) const;

  Y_BetragsRunder m_runder;
  Summe m_lohn, m_gemeinKosten;
};
