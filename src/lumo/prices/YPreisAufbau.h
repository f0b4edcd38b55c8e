#pragma once
#include <span>

#include "lumo/prices/YPosTabEntryPreis.h"
#include "lumo/prices/YPreisAnteil.h"

// How the price of every kind of entry is built: its own article, and the shares of the entries below it in as many
// scopes as the kind has.
//   ArtikelStueckPreis + the amounts of all scopes = EinzelPreis;  EinzelPreis * Stueck = GesamtPreis
//
// A typed price goes the other way: the entries below are scaled with it, and the own article takes what remains. That
// is refused where the article cannot take a price: without quantity, or while its price is hidden.
class Y_PreisAufbau : public Y_PosTabEntryPreis {
 public:
  Y_Preis GetArtikelStueckPreis() const final { return AlsPreis(GetPreisMit(0)); }
  Y_Preis GetEinzelPreis() const final;
  Y_Preis GetGesamtPreis() const final { return GetEinzelPreis() * GetStueck(); }
  Y_Preis GetEp(Y_PreisKomponente komponente) const final;
  double GetRabattProzent() const final;  // the one that all parts have, else that of the sums
  X_Double GetMietProzent() const final;
  std::span<const Y_PreisAnteil> GetAnteile() const;  // up to date

  // From now on changes are shares of a sum that was agreed for more than this entry: an internal discount on its sales
  // price, also where a typed price would become that.
  void SetAnteilig() { m_anteilig = true; }

  // That of the own article alone; refused without a message where it cannot take one
  bool ChangeArtikelStueckPreisTo(const Y_Currency& preis, bool& changed) {
    return ModifyPreis(Umfang::Artikel, preis, changed, false);
  }
  bool ChangeGesamtPreisTo(double preis, bool) final;  // as near as a rounded unit price comes; no question
  bool ChangeGesamtPreisByFaktor(double faktor, bool) final;

 protected:
  enum class Umfang { Artikel, Verrechnete, Alle, AlleNachFrage };  // which entries below a changed price covers

  Y_PreisAufbau(IPosTabEntry* entry, Y_ArtikelPreis& artikelPreis, Y_LumoAnsicht ansicht, int level);
  void SetAnteile(std::span<Y_PreisAnteil> anteile) { m_anteile = anteile; }  // members of the kind
  virtual bool AddUpAnteile() { return true; }                                // into the emptied scopes
  virtual bool SettleInAnteile(double /*faktor*/, Umfang) { return true; }
  virtual Y_Currency GetPreisFuer(Umfang umfang) const;

  Y_Currency GetPreisMit(std::size_t anteile) const;  // the article and so many of the first scopes
  bool ModifyPreis(Umfang umfang, Y_Currency preis, bool& changed, bool meldeAblehnung = true);
  // Null: the entry makes none, which is reported.
  std::unique_ptr<Y_PosTabEntryPreis> CreatePreisVon(IPosTabEntry& entry, int level) const;
  bool AddUp(IPosTabEntry& entry, Y_PreisAnteil& anteil, int anzahl = 1) const;
  bool Scale(IPosTabEntry& entry, double faktor, bool ohneAusgewiesene) const;
  template <class TechnikEntry>
  Materialwerte BewerteArtikel() const;
  Materialwerte BewerteKonstruktion(const Y_MaterialListe* material) const;

 private:
  bool AktualisierePreisDaten() final;
  bool BerechneRestlicheRechenkettenPreise() final;

  // A typed sales price ends when prices are renewed. What was agreed for the whole entry, or for several, would end
  // with it, also where that left this one as it was: so it becomes a discount on what the basis yields.
  bool SettleVkPreis();

  bool m_anteilig = false;
  Y_Currency m_artikelStueckPreis;
  std::span<Y_PreisAnteil> m_anteile;
};

// The price of an entry below a position, without questions to the user.
class Y_SubEntryPreis : public Y_PreisAufbau {
 public:
  bool ChangeArtikelStueckPreisTo(const Y_Currency& preis, bool& changed) {
    return ModifyPreis(Umfang::Artikel, preis, changed);
  }
  bool ChangeArtikelStueckPreisTo(double preis, bool& changed) {
    return ModifyPreis(Umfang::Artikel, AlsPreis(preis), changed);
  }
  bool ChangeEinzelPreisTo(const Y_Currency& preis, bool& changed) { return ModifyPreis(Umfang::Alle, preis, changed); }

 protected:
  using Y_PreisAufbau::Y_PreisAufbau;
};
