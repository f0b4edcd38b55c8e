#pragma once
#include "lumo/reports/YKalkStufen.h"

// An amount that a price object can be asked for: a component of the price, or the price itself.
using Y_PreisStufe = Y_KalkStufe::Betrag;
inline constexpr Y_PreisStufe y_derPreis;

// A column that the price reports with a row for each entry can show.
struct Y_PreisSpalte {
  enum AT_Art {
    Angabe,   // a text, a quantity or a time; it has no sum
    Einzeln,  // an amount of one piece or unit
    Gesamt,   // and of all
    Quote,    // Stufe to Bezug; its sum is that of the sums of the two
    JeStunde
  };
  enum AT_Vorgabe { JeZeile = 1, Gruppiert = 2, Immer = 3 };  // the layouts that show it at first

  Y_LStringW Key;
  int Vorgabe = 0;
  AT_Art Art = Angabe;
  Y_PreisStufe Stufe = {};
  Y_PreisStufe Bezug = {};  // of an amount: what is taken off, if anything

  bool IsBetrag() const { return Art == Einzeln || Art == Gesamt; }
};

inline constexpr auto y_preisSpalten = [] {
  using enum Y_PreisKomponente;
  using enum Y_PreisSpalte::AT_Art;
  using enum Y_PreisSpalte::AT_Vorgabe;
  // clang-format off
  return std::to_array<Y_PreisSpalte>({
      {L"pos",                                           Immer},
      {L"lumo_lvnr"},
      {L"nummer",                                        Immer},
      {L"kurzbezeichnung"},
      {L"lumo_zubdartsintern"},
      {L"menge",                                         Immer},
      {L"warengruppe"},
      {L"stocksvc_listenpreis",                          0,       Einzeln,  ListenPreis},
      {L"stocksvc_listenpreis_gesamt",                   0,       Gesamt,   ListenPreis},
      {L"stocksvc_ekmatpreis",                           0,       Einzeln,  EinkaufsPreis},
      {L"stocksvc_ekmatpreis_gesamt",                    0,       Gesamt,   EinkaufsPreis},
      {L"stocksvc_ekmatpreis_montageanteil",             0,       Einzeln,  MontageEinkaufsPreis},
      {L"stocksvc_ekmatpreis_gesamt_montageanteil",      0,       Gesamt,   MontageEinkaufsPreis},
      {L"stocksvc_ekmatpreis_ohne_montageanteil",        0,       Einzeln,  EinkaufsPreis, MontageEinkaufsPreis},
      {L"stocksvc_ekmatpreis_gesamt_ohne_montageanteil", 0,       Gesamt,   EinkaufsPreis, MontageEinkaufsPreis},
      {L"stocksvc_materialgmk",                          0,       Einzeln,  MaterialGMKosten},
      {L"stocksvc_materialgmk_gesamt",                   0,       Gesamt,   MaterialGMKosten},
      {L"stocksvc_materialkosten",                       Immer,   Einzeln,  MaterialKosten},
      {L"stocksvc_materialkosten_gesamt",                0,       Gesamt,   MaterialKosten},
      {L"stocksvc_lohnkosten",                           0,       Einzeln,  LohnKosten},
      {L"stocksvc_lohnkosten_gesamt",                    0,       Gesamt,   LohnKosten},
      {L"stocksvc_fertikungsgmk",                        0,       Einzeln,  FertigungsGMKosten},
      {L"stocksvc_fertikungsgmk_gesamt",                 0,       Gesamt,   FertigungsGMKosten},
      {L"stocksvc_fertigungskosten",                     0,       Einzeln,  FertigungsKosten},
      {L"stocksvc_herstellkosten",                       0,       Einzeln,  HerstellKosten},
      {L"stocksvc_herstellzuschag",                      0,       Einzeln,  HerstellKostenZuschlag},
      {L"stocksvc_selbstkosten",                         0,       Einzeln,  SelbstKosten},
      {L"stocksvc_selbstzuschlag",                       0,       Einzeln,  SelbstKostenZuschlag},
      {L"stocksvc_vkzuschlag",                           0,       Einzeln,  VerkaufsZuschlag},
      {L"stocksvc_verkaufspreis",                        Immer,   Einzeln,  VerkaufsPreis},
      {L"ytrade_grundpreis",                             0,       Einzeln,  GrundPreis},
      {L"lumo_rabatt_extern",                            Immer,   Einzeln,  Rabatt},
      {L"rabattsatz",                                    JeZeile, Quote,    Rabatt, GrundPreis},
      {L"lumo_artikelpreis",                             Immer,   Einzeln,  y_derPreis},
      {L"lumo_gesamtpreis",                              Immer,   Gesamt,   y_derPreis},
      {L"lumo_artikelpreis_montageanteil",               0,       Einzeln,  Montage},
      {L"lumo_gesamtpreis_montageanteil",                0,       Gesamt,   Montage},
      {L"lumo_artikelpreis_ohne_montageanteil",          0,       Einzeln,  y_derPreis, Montage},
      {L"lumo_gesamtpreis_ohne_montageanteil",           0,       Gesamt,   y_derPreis, Montage},
      {L"basispreisdeckungssatz",                        0,       Quote,    y_derPreis, VerkaufsPreis},
      {L"db",                                            0,       Einzeln,  DeckungsBeitrag},
      {L"gesamtdb",                                      Immer,   Gesamt,   DeckungsBeitrag},
      {L"dbjestd",                                       0,       JeStunde, DeckungsBeitrag},
      {L"stocksvc_gewinn",                               0,       Einzeln,  Gewinn},
      {L"gesamtgewinn",                                  Immer,   Gesamt,   Gewinn},
      {L"stocksvc_gewinnsatz",                           Immer,   Quote,    Gewinn, y_derPreis},
      {L"einzelzeit"},
      {L"gesamt_fertigungsminuten"},
  });
  // clang-format on
}();
