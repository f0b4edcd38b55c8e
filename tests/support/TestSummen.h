#pragma once
#include "lumo/checkers/YMwstSettings.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/totals/YSumTabSummenErsteller.h"
#include "lumo/totalstable/YSumTabZeilenArten.h"
#include "support/TestVorgang.h"

// A quote with customer discounts, to be filled with positions and totals lines. A test fails on messages that it
// leaves.
//   Add({.Preis = 1000});
//   Add<Y_KundenRabattEntry>(Prozent(-5));
//   EXPECT_EQ(Zeilen()[1], "KundenRabatt 1000.00 -50.00");
class TestSummen : public testing::Test, public TestVorgang {
 protected:
  static constexpr Y_ID Mwst19 = Stammdaten::Mwst19, Mwst7 = Stammdaten::Mwst7;
  static constexpr Y_ID Fenster = Stammdaten::Fenster, Tueren = Stammdaten::Tueren, Zubehoer = Stammdaten::Zubehoer;
  struct Posten {
    double Preis = 0;
    int Stueck = 1;
    Y_ID Mwst = Mwst19, Gruppe = Fenster;
    bool Montage = false;  // a service, without customer discount and cash discount
    double Rabatt = 0;     // its own, in per cent
  };

  explicit TestSummen(const Y_ID& regionalschemaDesKunden = Stammdaten::Inland);
  void TearDown() override { EXPECT_EQ(GetMeldungen(), ""); }
  void BeginneAngebot();  // another one
  void LadeNeu() { beleg = &SpeichereUndLade(*beleg); }
  void SetMwst(const Y_AtMWSTBerechnungsArt& art, bool doppel = false);
  Y_PosTab& Positionen() const { return *beleg->GetPositionsDaten(); }
  Y_SumTab& Summen() const { return *beleg->GetSummenDaten(); }

  IPositionEntry& Add(const Posten& posten);
  IZubehoerEntry& AddZubehoer(IPositionEntry& position, double preis);  // with a line of its own
  template <class Zeile>
  Zeile& Add(const std::function<bool(Zeile&)>& fuelle) {
    auto neue = std::make_unique<Zeile>(Y_KidFactory::GetNewKid(), &Summen());
    Zeile& zeile = *neue;
    Verlange(fuelle(zeile), "filling a line");
    Setze(std::move(neue));
    return zeile;
  }
  static auto Prozent(double satz) {
    return [=](ISumTabEntry& zeile) { return zeile.SetZuschlagProzentTo(satz); };
  }
  static auto Absolut(double betrag) {
    return [=](ISumTabEntry& zeile) { return zeile.SetZuschlagBetragTo(Mandant, Betrag(betrag)); };
  }
  static Y_StaffelRabatt Staffel(std::initializer_list<std::pair<double, double>> abBetragUndProzent);
  Y_WarenGruppenRabattEntry& AddGruppenRabatt(double satz, const std::vector<Y_ID>& gruppen);
  Y_TeilRechnungsEntry& AddTeilRechnung(double netto, double davonMontage);  // both at 19 %, the same in both views
  Y_AbschlagZahlungsEntry& AddAbschlag(double netto);

  // The lines that the grid shows: kind, starting amount and, unless it is a sum, its own amount
  std::vector<std::string> Zeilen(Y_LumoAnsicht ansicht = Mandant) const;
  std::unique_ptr<Y_SumTabSummenErsteller> Ausgewertet(int mode = Y_SumTabSummenErsteller::MitDienstleistung) const;
  const Y_MwstSummenEntry& Mwst19Zeile() const;

  IBeleg* beleg = nullptr;

 private:
  void Setze(std::unique_ptr<ISumTabEntry> zeile);
};

using Texte = std::vector<std::string>;
std::string Text(Y_Currency betrag);
std::string Art(const ISumTabEntry& zeile);  // "KundenRabatt"
