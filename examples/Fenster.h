#pragma once
#include "lumo/measures/YArtikelMenge.h"
#include "lumo/prices/YArtikelPreis.h"
#include "lumo/production/YArtikelGewicht.h"
#include "lumo/production/YArtikelZeit.h"
#include "platform/store/IStorable.h"

// A window with its sealing and its sills, as a record of the workspace: what it measures, weighs, takes and costs.
class Fenster : public IStorable {
  Y_CLASS(Fenster)
  explicit Fenster(IWorkSpace* workSpace = nullptr);
  Y_ArtikelMenge flaeche, dichtung, fensterbaenke;
  Y_ArtikelGewicht gewicht;
  Y_ArtikelZeit zeit;
  Y_ArtikelPreis preis;  // the company's in euros, the partner's in dollars

  bool Vermesse(double breite, double hoehe, Y_Error& error);  // in millimetres, and all that follows from them
  bool Kalkuliere();

  const Y_DataContainerDef* GetDataContainerDef() const override;
  std::unique_ptr<IStorable> Clone(IWorkSpace* workSpace) const override;
  std::unique_ptr<IStorableSequenz> CloneList(IWorkSpace* workSpace) const override;
  void ToDataContainer(Y_DataContainer* container) const override;
  void FromDataContainer(Y_DataContainer* container) override;
};

// Measures and prices a window, gives a discount, and reads it back from the database. False: see the error.
bool ShowFenster(IWorkSpace& workSpace, Y_Error& error);
