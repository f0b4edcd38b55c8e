/*
 * Offers the cost components of an entry's article as named getters, all generated from one table.
 * A row of the table names the component, its three getters and its report label, so the class and
 * its report cannot list different components. The three amounts build on each other: the one for
 * all pieces is the one for a single piece times the piece count, and that one is read from the
 * price basis with the article's quantity. The object holds the basis and the currencies chosen at
 * construction, and calculates anew at each call.
 */
#pragma once
#include "lumo/postab/YPosTabEntryAccess.h"
#include "lumo/pricebases/IPreisBasis.h"
#include "platform/trade/YPreis.h"

// The components of a comparison calculation in the order of its report: K(component, for one unit of quantity, for one
// piece of the entry, for all pieces, label)
#define Y_VGLKALK_KOMPONENTEN(K) \
  K(VerkaufsPreis,             GetVkPreisBasis,               GetEpVerkaufsPreisAnteilArtikel,             GetGpVerkaufsPreisAnteilArtikel,             L"VerkaufsPreis Anteil Artikel") \
  K(VerkaufsZuschlag,          GetVerkaufsZuschlag,           GetEpVerkaufsZuschlagAnteilArtikel,          GetGpVerkaufsZuschlagAnteilArtikel,          L"VerkaufsZuschlag Anteil Artikel") \
  K(SelbstKostenZuschlag,      GetSelbstKostenZuschlag,       GetEpSelbstKostenZuschlagAnteilArtikel,      GetGpSelbstKostenZuschlagAnteilArtikel,      L"SelbstKostenZuschlag Anteil Artikel") \
  K(SelbstKosten,              GetSelbstKosten,               GetEpSelbstKostenAnteilArtikel,              GetGpSelbstKostenAnteilArtikel,              L"SelbstKosten Anteil Artikel") \
  K(HerstellKostenZuschlag,    GetHerstellZuschlag,           GetEpHerstellKostenZuschlagAnteilArtikel,    GetGpHerstellKostenZuschlagAnteilArtikel,    L"HerstellKostenZuschlag Anteil Artikel") \
  K(HerstellKosten,            GetHerstellKosten,             GetEpHerstellKostenAnteilArtikel,            GetGpHerstellKostenAnteilArtikel,            L"HerstellKosten Anteil Artikel") \
  K(FertigungsKosten,          GetFertigungsKosten,           GetEpFertigungsKostenAnteilArtikel,          GetGpFertigungsKostenAnteilArtikel,          L"FertigungsKosten Anteil Artikel") \
  K(FertigungsGMKosten,        GetFertigungsGMKosten,         GetEpFertigungsGMKostenAnteilArtikel,        GetGpFertigungsGMKostenAnteilArtikel,        L"FertigungsGMKosten Anteil Artikel") \
  K(LohnKosten,                GetLohnKosten,                 GetEpLohnKostenAnteilArtikel,                GetGpLohnKostenAnteilArtikel,                L"LohnKosten Anteil Artikel") \
  K(MaterialKosten,            GetMaterialKosten,             GetEpMaterialKostenAnteilArtikel,            GetGpMaterialKostenAnteilArtikel,            L"MaterialKosten Anteil Artikel") \
  K(MaterialGMKosten,          GetMaterialGMKosten,           GetEpMaterialGMKostenAnteilArtikel,          GetGpMaterialGMKostenAnteilArtikel,          L"MaterialGMKosten Anteil Artikel") \
  K(MaterialPreis,             GetMaterialPreis,              GetEpMaterialPreisAnteilArtikel,             GetGpMaterialPreisAnteilArtikel,             L"MaterialPreis Anteil Artikel") \
  K(EinkaufsPreis,             GetEkPreis,                    GetEpEinkaufsPreisAnteilArtikel,             GetGpEinkaufsPreisAnteilArtikel,             L"Einkaufspreis Artikel") \
  K(MontageFertigungsGMKosten, GetMontageFertigungsGMKosten,  GetEpMontageFertigungsGMKostenAnteilArtikel, GetGpMontageFertigungsGMKostenAnteilArtikel, L"MontageFertigungsGMKosten Anteil Artikel") \
  K(MontageLohnKosten,         GetMontageLohnKosten,          GetEpMontageLohnKostenAnteilArtikel,         GetGpMontageLohnKostenAnteilArtikel,         L"MontageLohnKosten Anteil Artikel") \
  K(MontageMaterialKosten,     GetMontageMaterialKosten,      GetEpMontageMaterialKostenAnteilArtikel,     GetGpMontageMaterialKostenAnteilArtikel,     L"MontageMaterialKosten Anteil Artikel") \
  K(MontageMaterialGMKosten,   GetMontageMaterialGMKosten,    GetEpMontageMaterialGMKostenAnteilArtikel,   GetGpMontageMaterialGMKostenAnteilArtikel,   L"MontageMaterialGMKosten Anteil Artikel") \
  K(MontageMaterialPreis,      GetMontageMaterialPreis,       GetEpMontageMaterialPreisAnteilArtikel,      GetGpMontageMaterialPreisAnteilArtikel,      L"MontageMaterialPreis Anteil Artikel") \
  K(MontageEinkaufsPreis,      GetMontageEkPreis,             GetEpMontageEinkaufsPreisAnteilArtikel,      GetGpMontageEinkaufsPreisAnteilArtikel,      L"MontageEinkaufspreis Artikel") \
  K(ArtikelMaterialPreis,      GetArtikelMaterialKosten,      GetEpArtikelMaterialPreisAnteilArtikel,      GetGpArtikelMaterialPreisAnteilArtikel,      L"ArtikelMaterialPreis Anteil Artikel") \
  K(HolzMaterialPreis,         GetHolzMaterialKosten,         GetEpHolzMaterialPreisAnteilArtikel,         GetGpHolzMaterialPreisAnteilArtikel,         L"HolzMaterialPreis Anteil Artikel") \
  K(ProfilMaterialPreis,       GetProfilMaterialKosten,       GetEpProfilMaterialPreisAnteilArtikel,       GetGpProfilMaterialPreisAnteilArtikel,       L"ProfilMaterialPreis Anteil Artikel") \
  K(AnstrichMaterialPreis,     GetAnstrichMaterialKosten,     GetEpAnstrichMaterialPreisAnteilArtikel,     GetGpAnstrichMaterialPreisAnteilArtikel,     L"AnstrichMaterialPreis Anteil Artikel") \
  K(GlasMaterialPreis,         GetGlasMaterialKosten,         GetEpGlasMaterialPreisAnteilArtikel,         GetGpGlasMaterialPreisAnteilArtikel,         L"GlasMaterialPreis Anteil Artikel") \
  K(FuellungMaterialPreis,     GetFuellungMaterialKosten,     GetEpFuellungMaterialPreisAnteilArtikel,     GetGpFuellungMaterialPreisAnteilArtikel,     L"FuellungMaterialPreis Anteil Artikel") \
  K(BeschlagMaterialPreis,     GetBeschlagMaterialKosten,     GetEpBeschlagMaterialPreisAnteilArtikel,     GetGpBeschlagMaterialPreisAnteilArtikel,     L"BeschlagMaterialPreis Anteil Artikel") \
  K(BeschichtungMaterialPreis, GetBeschichtungMaterialKosten, GetEpBeschichtungMaterialPreisAnteilArtikel, GetGpBeschichtungMaterialPreisAnteilArtikel, L"BeschichtungMaterialPreis Anteil Artikel") \
  K(ZusatzTeileMaterialPreis,  GetZusatzTeileMaterialKosten,  GetEpZusatzTeileMaterialPreisAnteilArtikel,  GetGpZusatzTeileMaterialPreisAnteilArtikel,  L"ZusatzTeileMaterialPreis Anteil Artikel")

// What an entry's article would cost by a calculation, whatever its own price comes from: it reads a price basis that
// was made for the comparison, and keeps nothing. Without one every amount is zero, which is reported.
class Y_PosTabEntryVglKalkPreis final : public Y_PosTabEntryAccess {
  Y_CLASS(Y_PosTabEntryVglKalkPreis)
  static constexpr int Default() { return 0; }
  // Takes over the basis, which may be null: that is reported when a component is read, not here.
  // An entry that is null or has no document leaves both currencies null. If the document lacks
  // the currency of the company or of the business partner, an error is reported here and both
  // stay null as well, so nothing is converted.
  Y_PosTabEntryVglKalkPreis(IPosTabEntry* entry, std::unique_ptr<IPreisBasis> basis, Y_LumoAnsicht ansicht,
                            int mode = Default());  // the mode changes nothing
  // Writes the amounts for all pieces only, in the order of the table; moving a row there moves it
  // in the report.
  void GetReport(Y_Report& report) const;

  // For one unit of quantity, one piece of the entry and all pieces; only the components of the table above
  Y_Preis GetKosten(Y_PreisKomponente komponente) const;
  // The quantity goes in before rounding, so this need not equal GetKosten times the quantity:
  // 0.014 per unit and a quantity of 10 give 0.14 here, while the unit price rounded to cents
  // would lead to 0.10.
  Y_Preis GetEpAnteilArtikel(Y_PreisKomponente komponente) const;
  // Multiplies the price of one piece after it was rounded, so that the total agrees with the
  // piece price shown: 1.004 becomes 1.00, and 3 pieces cost 3.00, not 3.01.
  Y_Preis GetGpAnteilArtikel(Y_PreisKomponente k) const { return GetEpAnteilArtikel(k) * GetStueck(); }
// Makes three inline getters from a row; the row LohnKosten gives GetLohnKosten,
// GetEpLohnKostenAnteilArtikel and GetGpLohnKostenAnteilArtikel. The first column must therefore
// be an enumerator of Y_PreisKomponente, and the getter names must be unique in the class. The
// label is not used here, only in the report.
#define Y_GETTER(Name, JeEinheit, Ep, Gp, Label)                                    \
  Y_Preis JeEinheit() const { return GetKosten(Y_PreisKomponente::Name); }          \
  Y_Preis Ep() const { return GetEpAnteilArtikel(Y_PreisKomponente::Name); }        \
  Y_Preis Gp() const { return GetGpAnteilArtikel(Y_PreisKomponente::Name); }
  Y_VGLKALK_KOMPONENTEN(Y_GETTER)
#undef Y_GETTER

 private:
  // The shared way to the basis for a component and a quantity. MaterialKosten is not read but
  // added up by two further calls, for MaterialPreis and MaterialGMKosten; neither of these may in
  // turn be built from MaterialKosten, or the calls would not end.
  Y_Preis Lies(Y_PreisKomponente komponente, double menge) const;

  // Being const, it stays the same for the life of the object, and keeps the object from being
  // copied or moved.
  const std::unique_ptr<IPreisBasis> m_basis;
  // Not owned, so it must outlive this object; the prices are made with it. It is also null after
  // the constructor has reported a missing currency.
  const Y_Waehrung* m_waehrung = nullptr;      // of the view; null outside a document
  // Doubles as the switch for converting: while it is null, the amounts of the basis are taken as
  // they come.
  const Y_Waehrung* m_umrechnenVon = nullptr;  // the company's, where the view has another
};
