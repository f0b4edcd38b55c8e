#pragma once
#include <array>

#include "lumo/fwd.h"
#include "lumo/postab/YLumoAnsicht.h"
#include "lumo/printdata/YDruckPreisMarkenNames.h"
#include "platform/core/YCurrency.h"
#include "platform/core/YError.h"
#include "platform/core/YID.h"
#include "platform/core/YObject.h"
#include "platform/trade/YMenge.h"
#include "platform/trade/YProzent.h"

// One printed price and how it comes about: BasisVk + Korrektur = OhneRabatt, - Rabatt = Preis, + Mwst = InclMwst
struct Y_DruckPreis {
  Y_Currency Material, BasisVk, Korrektur, OhneRabatt;
  Y_Prozent RabattSatz;
  Y_Currency Rabatt, Preis, Mwst, InclMwst, Miete;
  Y_Prozent MietSatz;
};

// The quantities and prices with which one entry is printed, so that DruckMenge * DruckEinzelPreis = GesamtPreis.
// That is the quantity of all pieces times the article price; but pieces times the price of one where entries below
// are settled into it, or where the first product would miss the total.
class Y_DruckPreisMarkenErmittler : public IObject, public Y_DruckPreisMarkenNames<Y_DruckPreisMarkenErmittler> {
  Y_CLASS(Y_DruckPreisMarkenErmittler)

  enum class Block {
    DruckEinzelPreis,  // beside DruckMenge
    ArtikelPreis,      // for one unit of the article
    EinzelPreis,       // for one piece
    GesamtPreis,
    DruckPosEinzelPreis,  // these three only for a position: with all below it, also what is shown separately
    PosEinzelPreis,
    PosGesamtPreis,
    PreisJeStkPos  // for one piece of the position; without Material, BasisVk and Korrektur
  };

  static constexpr int Default() { return 0; }   // of each block only Preis, Mwst and InclMwst
  static constexpr int ExtLevel() { return 1; }  // all marks; needs a price object of KalkLevel
  // With either: who reads a paper counts the pieces, not their line. Four summed handles with parts are four then, if
  // their price can be divided.
  static constexpr int JedesStueck() { return 2; }
  Y_DruckPreisMarkenErmittler(const Y_LumoAnsicht& ansicht, int mode) : m_ansicht(ansicht), m_mode(mode) {}

  // ---- Finding the marks. False, and nothing changes: no quantity or no price.
  bool ErmittleDruckMarkenWerte(IPosTabEntry& entry, const Y_Prozent& mwstSatz);  // of any level, in the finder's view
  bool ErmittleDruckMarkenWerte(Y_PositionsMenge* menge, Y_PositionsPreis* preis, const Y_Prozent& mwstSatz,
                                bool hasChildren);
  bool ErmittleDruckMarkenWerte(Y_SubPositionMenge* menge, Y_ZubehoerPreis* preis, int stueckPosition,
                                const Y_Prozent& mwstSatz, bool hasChildren);
  bool ErmittleDruckMarkenWerte(Y_PosExtensionMenge* menge, Y_PosExtensionPreis* preis, int stueckPosition,
                                const Y_Prozent& mwstSatz);
  bool ErmittleDruckMarkenWerte(Y_FolgeZubehoerMenge* menge, Y_FolgeZubehoerPreis* preis, int stueckZubehoer,
                                int stueckPosition, const Y_Prozent& mwstSatz);

  // ---- Quantities; the short name of a unit is empty where there is none
  const Y_Menge& GetDruckMenge() const { return m_druckMenge; }
  const Y_Menge& GetMengeMalStk() const { return m_mengeMalStk; }  // never in pieces instead
  const Y_Menge& GetMengeJeStkPos() const { return m_mengeJeStkPos; }
  const Y_Menge& GetArtikelMenge() const { return m_artikelMenge; }
  Y_LStringW GetDruckMengenEinheitKurzBez() const { return GetEinheitKurzBez(m_druckMenge); }
  Y_LStringW GetMengeMalStkEinheitKurzBez() const { return GetEinheitKurzBez(m_mengeMalStk); }
  Y_LStringW GetMengeJeStkPosEinheitKurzBez() const { return GetEinheitKurzBez(m_mengeJeStkPos); }
  Y_LStringW GetArtikelMengenEinheitKurzBez() const { return GetEinheitKurzBez(m_artikelMenge); }

  // ---- Prices; also by name, as GetGesamtPreisMwst
  const Y_DruckPreis& Get(Block block) const { return m_preise[std::size_t(block)]; }
  bool HasDruckEpAnpassung() const { return m_hasDruckEpAnpassung; }  // by pieces, as the product would miss the total
  bool HasMietPreis() const { return m_hasMietPreis; }
  const Y_ID& GetRabattGruppenId() const { return m_rabattGruppenId; }
  const Y_Error& GetError() const { return m_error; }  // always empty: no mark can fail
  bool GetReport(Y_Report& report) const;              // all marks as a table; true

 protected:
  bool CalcExt() const { return m_mode & ExtLevel(); }

 private:
  class Rechner;
  struct Zeile;
  static Y_LStringW GetEinheitKurzBez(const Y_Menge& menge);

  Y_LumoAnsicht m_ansicht;
  int m_mode;
  Y_Error m_error;
  Y_ID m_rabattGruppenId;
  Y_Menge m_druckMenge, m_mengeMalStk, m_mengeJeStkPos, m_artikelMenge, m_stueck;
  bool m_hasDruckEpAnpassung = false, m_hasMietPreis = false;
  std::array<Y_DruckPreis, 8> m_preise;  // by Block
};
