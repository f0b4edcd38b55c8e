#pragma once
#include "lumo/postab/YPosTabEntryAccess.h"
#include "lumo/pricebases/IPreisBasis.h"
#include "platform/trade/YPreis.h"

// The components of a comparison calculation in the order of its report: K(component, getter for one unit, label)
#define Y_VGLKALK_KOMPONENTEN(K)                                                                      \
  K(VerkaufsPreis,             VkPreisBasis,               L"VerkaufsPreis Anteil Artikel")             \
  K(VerkaufsZuschlag,          VerkaufsZuschlag,           L"VerkaufsZuschlag Anteil Artikel")          \
  K(SelbstKostenZuschlag,      SelbstKostenZuschlag,       L"SelbstKostenZuschlag Anteil Artikel")      \
  K(SelbstKosten,              SelbstKosten,               L"SelbstKosten Anteil Artikel")              \
  K(HerstellKostenZuschlag,    HerstellZuschlag,           L"HerstellKostenZuschlag Anteil Artikel")    \
  K(HerstellKosten,            HerstellKosten,             L"HerstellKosten Anteil Artikel")            \
  K(FertigungsKosten,          FertigungsKosten,           L"FertigungsKosten Anteil Artikel")          \
  K(FertigungsGMKosten,        FertigungsGMKosten,         L"FertigungsGMKosten Anteil Artikel")        \
  K(LohnKosten,                LohnKosten,                 L"LohnKosten Anteil Artikel")                \
  K(MaterialKosten,            MaterialKosten,             L"MaterialKosten Anteil Artikel")            \
  K(MaterialGMKosten,          MaterialGMKosten,           L"MaterialGMKosten Anteil Artikel")          \
  K(MaterialPreis,             MaterialPreis,              L"MaterialPreis Anteil Artikel")             \
  K(EinkaufsPreis,             EkPreis,                    L"Einkaufspreis Artikel")                    \
  K(MontageFertigungsGMKosten, MontageFertigungsGMKosten,  L"MontageFertigungsGMKosten Anteil Artikel") \
  K(MontageLohnKosten,         MontageLohnKosten,          L"MontageLohnKosten Anteil Artikel")         \
  K(MontageMaterialKosten,     MontageMaterialKosten,      L"MontageMaterialKosten Anteil Artikel")     \
  K(MontageMaterialGMKosten,   MontageMaterialGMKosten,    L"MontageMaterialGMKosten Anteil Artikel")   \
  K(MontageMaterialPreis,      MontageMaterialPreis,       L"MontageMaterialPreis Anteil Artikel")      \
  K(MontageEinkaufsPreis,      MontageEkPreis,             L"MontageEinkaufspreis Artikel")             \
  K(ArtikelMaterialPreis,      ArtikelMaterialKosten,      L"ArtikelMaterialPreis Anteil Artikel")      \
  K(HolzMaterialPreis,         HolzMaterialKosten,         L"HolzMaterialPreis Anteil Artikel")         \
  K(ProfilMaterialPreis,       ProfilMaterialKosten,       L"ProfilMaterialPreis Anteil Artikel")       \
  K(AnstrichMaterialPreis,     AnstrichMaterialKosten,     L"AnstrichMaterialPreis Anteil Artikel")     \
  K(GlasMaterialPreis,         GlasMaterialKosten,         L"GlasMaterialPreis Anteil Artikel")         \
  K(FuellungMaterialPreis,     FuellungMaterialKosten,     L"FuellungMaterialPreis Anteil Artikel")     \
  K(BeschlagMaterialPreis,     BeschlagMaterialKosten,     L"BeschlagMaterialPreis Anteil Artikel")     \
  K(BeschichtungMaterialPreis, BeschichtungMaterialKosten, L"BeschichtungMaterialPreis Anteil Artikel") \
  K(ZusatzTeileMaterialPreis,  ZusatzTeileMaterialKosten,  L"ZusatzTeileMaterialPreis Anteil Artikel")

// What an entry's article would cost by a calculation, whatever its own price comes from: it reads a price basis that
// was made for the comparison, and keeps nothing. Without one every amount is zero, which is reported.
class Y_PosTabEntryVglKalkPreis final : public Y_PosTabEntryAccess {
  Y_CLASS(Y_PosTabEntryVglKalkPreis)
  static constexpr int Default() { return 0; }
  Y_PosTabEntryVglKalkPreis(IPosTabEntry* entry, std::unique_ptr<IPreisBasis> basis, Y_LumoAnsicht ansicht,
                            int mode = Default());  // the mode changes nothing
  void GetReport(Y_Report& report) const;

  // For one unit of quantity, one piece of the entry and all pieces; only the components of the table above
  Y_Preis GetKosten(Y_PreisKomponente komponente) const;
  Y_Preis GetEpAnteilArtikel(Y_PreisKomponente komponente) const;
  Y_Preis GetGpAnteilArtikel(Y_PreisKomponente k) const { return GetEpAnteilArtikel(k) * GetStueck(); }
  // By name: GetVkPreisBasis, GetEpVerkaufsPreisAnteilArtikel, GetGpVerkaufsPreisAnteilArtikel
#define Y_GETTER(Name, Getter, Label)                                                                  \
  Y_Preis Get##Getter() const { return GetKosten(Y_PreisKomponente::Name); }                           \
  Y_Preis GetEp##Name##AnteilArtikel() const { return GetEpAnteilArtikel(Y_PreisKomponente::Name); }   \
  Y_Preis GetGp##Name##AnteilArtikel() const { return GetGpAnteilArtikel(Y_PreisKomponente::Name); }
  Y_VGLKALK_KOMPONENTEN(Y_GETTER)
#undef Y_GETTER

 private:
  Y_Preis Lies(Y_PreisKomponente komponente, double menge) const;

  const std::unique_ptr<IPreisBasis> m_basis;
  const Y_Waehrung* m_waehrung = nullptr;      // of the view; null outside a document
  const Y_Waehrung* m_umrechnenVon = nullptr;  // the company's, where the view has another
};
