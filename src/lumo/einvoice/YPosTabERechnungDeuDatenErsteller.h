/*
 * Joins the walk over a position table and the German creator in one object, so that the lines the
 * walk finds go to its own AddZeile.
 */
#pragma once
#include "lumo/einvoice/YERechnungDeuDatenErstellerBasis.h"
#include "lumo/einvoice/YERechnungZeilen.h"
#include "lumo/postab/YPosTab.h"

// The positions of a document as lines of a German e-invoice.
class Y_PosTabERechnungDeuDatenErsteller : public Y_ERechnungDeuDatenErstellerBasis, public Y_PosTabERechnungZeilen {
  Y_CLASS(Y_PosTabERechnungDeuDatenErsteller)
  using Y_ERechnungDeuDatenErstellerBasis::Y_ERechnungDeuDatenErstellerBasis;

  bool DoWork(Y_PosTab* table, const Y_LumoAnsicht& ansicht, const Y_AtLangtextExportFormat&,
              const Y_AtPictureExportFormat&, const Y_ERechnungDeExportSettings& settings) {
    // A null table fails before its owner is read, and nothing is walked unless Begin succeeds.
    return table && Begin(table->GetOwner(), ansicht, settings) && table->Visit(*this);
  }

 private:
  Y_ERechnungDatenErstellerBasis& GetErsteller() override { return *this; }
};
