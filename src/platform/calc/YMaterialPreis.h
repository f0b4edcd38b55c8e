#pragma once
#include "platform/core/YCurrency.h"
#include "platform/core/YMap.h"
#include "platform/core/YObjArray.h"
#include "platform/core/YRecord.h"
#include "platform/fwd.h"

#define Y_MATERIAL_PREISE(K) /* their order is stored */ \
  K(Konstruktion) K(Profil) K(AluProfil) K(Glas) K(Fuellung) K(Beschlag) K(Beschichtung) K(Holz) K(Kantel) K(Anstrich) \
  K(Sonstiges) K(Zubehoer) K(Artikel)
#define Y_PREIS_ART(Kind)  Kind,
#define Y_PREIS_TEST(Kind) bool IsMaterialPreis##Kind() const { return m_art == Art::Kind; }
#define Y_PREIS_KIND(Kind) using Y_MaterialPreis##Kind = Y_MaterialPreisVon<Y_MaterialPreis::Art::Kind>;

// What one kind of material costs: the purchase price and the part of it that belongs to the installation, each also
// without cut-off.
class Y_MaterialPreis : public Y_Record {
  Y_RECORD(Y_MaterialPreis)
  enum class Art { Y_MATERIAL_PREISE(Y_PREIS_ART) };
  explicit Y_MaterialPreis(Art art = Art::Artikel, Y_Currency preis = {}, Y_Currency montagePreis = {})
      : m_art(art), m_preis{preis, preis}, m_montage{montagePreis, montagePreis} {}
  Art GetArt() const { return m_art; }
  Y_MATERIAL_PREISE(Y_PREIS_TEST)
  Y_Currency Preis() const { return m_preis.mit; }
  Y_Currency GetPreis() const { return m_preis.mit; }
  Y_Currency MontagePreis() const { return m_montage.mit; }
  Y_Currency PreisOhneVerschnitt() const { return m_preis.ohne; }
  Y_Currency MontagePreisOhneVerschnitt() const { return m_montage.ohne; }
  Y_Currency GetVerschnittPreis() const { return m_preis.mit - m_preis.ohne; }
  Y_Currency GetMontageVerschnittPreis() const { return m_montage.mit - m_montage.ohne; }
  double ErmittleMaterialGemeinKostenZuschlag(const Y_KalkSchema& schema) const;  // percent

  void SetPreis(Y_Currency preis);  // changes the other three in proportion: set this one first
  void SetMontagePreis(Y_Currency preis) { m_montage.mit = preis; }
  void SetPreisOhneVerschnitt(Y_Currency preis) { m_preis.ohne = preis; }
  void SetMontagePreisOhneVerschnitt(Y_Currency preis) { m_montage.ohne = preis; }
  bool ToggleMontagePart();  // all of the price belongs to the installation, or nothing; true
  Y_MaterialPreis& operator+=(const Y_MaterialPreis& other);
  Y_MaterialPreis operator-() const;

 private:
  struct Betrag {
    Y_Currency mit, ohne;  // cut-off
  };

  Art m_art;
  Betrag m_preis, m_montage;
};
template <Y_MaterialPreis::Art A>
class Y_MaterialPreisVon : public Y_MaterialPreis {  // adds no data
 public:
  explicit Y_MaterialPreisVon(Y_Currency preis = {}, Y_Currency montagePreis = {})
      : Y_MaterialPreis(A, preis, montagePreis) {}
};
Y_MATERIAL_PREISE(Y_PREIS_KIND)  // Y_MaterialPreisArtikel, Y_MaterialPreisGlas ...

class Y_MaterialPreise : public Y_ObjArray<Y_MaterialPreis> {
 public:
  // With zero prices: one of each kind of material, so that an installation article has a first price to toggle.
  explicit Y_MaterialPreise(bool mitNullPreisen = false);
  bool InitByMaterialListe(const Y_MaterialListe& liste);  // one price for each kind that occurs; true
  bool Subtract(const Y_MaterialPreise& andere);  // by kind; one that only the other has comes in negative; true

 private:
  void AddUp(const Y_MaterialPreis& preis);  // to the price of the same kind, which it may begin
};

class Y_FremdSystemPreise : public Y_Map<int, Y_Currency> {  // by the other system's ids of the components
 public:
  Y_Currency GetLohnKosten() const { return GetBetrag(20); }  // zero when missing, like the next two
  Y_Currency GetFertigungsGMKosten() const { return GetBetrag(21); }
  Y_Currency GetVerkaufsPreis() const { return GetBetrag(25); }
  Y_EXCHANGE_OPS

 private:
  Y_Currency GetBetrag(int komponente) const;
};
