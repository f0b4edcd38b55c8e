/*
 * Builds measures through the class-name factory and fills the exchange items that measures and
 * articles read, so a test states little more than its numbers. NewListe writes the import item
 * itself and hands back the measure read from it, while FillArtikelDim writes one dimension record
 * into an item that the caller owns.
 */
#pragma once
#include "lumo/measures/YMassArten.h"
#include "platform/core/YErrorHandler.h"
#include "platform/core/YExchangeItem.h"
#include "platform/core/YObjArray.h"
#include "platform/screen/YResource.h"

inline void LoadTexte() { EXPECT_TRUE(YGetResource()->Load(Y_FileName(L"res", true), L"de", NoError())); }

// Measures for tests, as the application makes them.
template <class Mass>
std::unique_ptr<Mass> NewMass() {
  // The factory hands back the base type, so ownership is released and wrapped again. The static
  // cast holds because the name asked for is that of Mass itself.
  auto mass = Y_Mass::CreateMassByClassName(Mass::StaticClassName());
  return std::unique_ptr<Mass>(static_cast<Mass*>(mass.release()));
}
template <class Mass>
std::unique_ptr<Mass> NewMass(double wert) {
  auto mass = NewMass<Mass>();
  mass->SetMassDaten(wert, NoError());
  return mass;
}
template <class Mass>
std::unique_ptr<Mass> NewListe(const Y_Real_Array<double>& werte) {
  auto mass = NewMass<Mass>();
  Y_ExchangeItemClass item(L"mass");
  item.AddItem(L"mass_text", mass->GetMassText());
  item.AddItem(L"einheit", mass->GetEinheitKurzBez());
  // The rows follow as mass0, mass1 and so on, up to this count less one.
  item.AddItem(L"mass_count", werte.Anzahl());
  for (int i = 0; i < werte.Anzahl(); ++i) item.AddItem(L"mass" + MakeString(i), werte[i]);
  EXPECT_TRUE(mass->InitByImportedData(&item, NoError()));
  return mass;
}

// The master data of a dimension in millimetres.
inline void FillArtikelDim(Y_ExchangeItemClass& item, const Y_LStringW& zugriff, bool check, double minimum,
                           double maximum, const Y_Real_Array<double>& raster) {
  item.AddItem(L"einheit_key", L"mm");
  item.AddItem(L"masstext", L"Lichte Breite");
  item.AddItem(L"masszugriff", zugriff);
  // One argument switches both limits, so a record checks neither or both.
  item.AddItem(L"mincheck", check);
  item.AddItem(L"maxcheck", check);
  item.AddItem(L"minmass", minimum);
  item.AddItem(L"maxmass", maximum);
  auto& liste = item.AddNew<Y_ExchangeItemSequence>(L"rastermassliste");
  for (const double wert : raster) liste.AddNew<Y_ExchangeItemClass>(L"rastermass").AddItem(L"mass", wert);
}
