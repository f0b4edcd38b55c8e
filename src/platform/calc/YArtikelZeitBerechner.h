#pragma once
#include "platform/fwd.h"

class Y_ArtikelZeitBerechner {
 public:
  explicit Y_ArtikelZeitBerechner(const Y_Waehrung* waehrung = nullptr);
  void ResetLohnBerechner();
  Y_ArbeitsZeit BerechneVGZeit(const Y_ArbeitsZeit& zeit, double arbeiter, double zeitFaktor);
  Y_Currency BerechneVGZeitKosten(const Y_ArbeitsZeit& zeit, Y_Currency stundenSatz, double arbeiter,
                                  double zeitFaktor);
  Y_Currency BerechneFertigungsGMKosten(const Y_ArbeitsZeit& zeit, Y_Currency stundenSatz, double arbeiter,
                                        double zeitFaktor, double fertZuschlag);
};
