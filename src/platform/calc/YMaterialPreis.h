#pragma once
#include "platform/core/YCurrency.h"
#include "platform/core/YMap.h"
#include "platform/core/YObjArray.h"
#include "platform/core/YRecord.h"
#include "platform/fwd.h"

#define Y_MATERIAL_PREISE(K) \
  K(Konstruktion) K(Profil) K(AluProfil) K(Glas) K(Fuellung) K(Beschlag) K(Beschichtung) K(Holz) K(Kantel) K(Anstrich) \
  K(Sonstiges) K(Zubehoer) K(Artikel)
#define Y_PREIS_ART(Kind)  Kind,
#define Y_PREIS_TEST(Kind) bool IsMaterialPreis##Kind() const;
#define Y_PREIS_KIND(Kind) using Y_MaterialPreis##Kind = Y_MaterialPreisVon<Y_MaterialPreis::Art::Kind>;

class Y_MaterialPreis : public Y_Record {  // a value: kind and four amounts
  Y_RECORD(Y_MaterialPreis)
  enum class Art { Y_MATERIAL_PREISE(Y_PREIS_ART) };
  // The prices without cut-off start as the same amounts.
  explicit Y_MaterialPreis(Art art = Art::Artikel, Y_Currency preis = {}, Y_Currency montagePreis = {});
  Y_MATERIAL_PREISE(Y_PREIS_TEST)                      // exactly one is true
  Y_Currency Preis() const;
  Y_Currency GetPreis() const;                         // the same
  Y_Currency MontagePreis() const;
  Y_Currency PreisOhneVerschnitt() const;
  Y_Currency MontagePreisOhneVerschnitt() const;
  void SetPreis(Y_Currency preis);
  void SetMontagePreis(Y_Currency preis);
  void SetPreisOhneVerschnitt(Y_Currency preis);
  void SetMontagePreisOhneVerschnitt(Y_Currency preis);
  Y_Currency GetVerschnittPreis() const;               // price - price without cut-off
  Y_Currency GetMontageVerschnittPreis() const;
  double ErmittleMaterialGemeinKostenZuschlag(const Y_KalkSchema& schema) const;
  bool ToggleMontagePart();
};
template <Y_MaterialPreis::Art A> class Y_MaterialPreisVon : public Y_MaterialPreis {
  Y_RECORD(Y_MaterialPreisVon)
  explicit Y_MaterialPreisVon(Y_Currency preis = {}, Y_Currency montagePreis = {});
};
Y_MATERIAL_PREISE(Y_PREIS_KIND)                        // Y_MaterialPreisArtikel, Y_MaterialPreisGlas ...

class Y_MaterialPreise : public Y_ObjArray<Y_MaterialPreis> {
 public:
  explicit Y_MaterialPreise(bool mitNullPreisen = false);
  bool InitByMaterialListe(const Y_MaterialListe& liste);
  bool Subtract(const Y_MaterialPreise& andere);
};
class Y_FremdSystemPreise : public Y_Map<int, Y_Currency> {  // in id order
 public:
  Y_Currency GetLohnKosten() const;                    // zero when missing, like the next two
  Y_Currency GetFertigungsGMKosten() const;
  Y_Currency GetVerkaufsPreis() const;
  Y_EXCHANGE_OPS
};
