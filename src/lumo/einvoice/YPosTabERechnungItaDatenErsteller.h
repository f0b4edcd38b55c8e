#pragma once
#include "lumo/einvoice/YERechnungItaDatenErstellerBasis.h"
#include "lumo/einvoice/YERechnungZeilen.h"
#include "lumo/postab/YPosTab.h"

// The positions of a document as detail lines of an Italian e-invoice, whose body is the root.
class Y_PosTabERechnungItaDatenErsteller : public Y_ERechnungItaDatenErstellerBasis, public Y_PosTabERechnungZeilen {
  Y_CLASS(Y_PosTabERechnungItaDatenErsteller)
  using Y_ERechnungItaDatenErstellerBasis::Y_ERechnungItaDatenErstellerBasis;

  bool DoWork(Y_PosTab* table, const Y_LumoAnsicht& ansicht, const Y_AtLangtextExportFormat&,
              const Y_AtPictureExportFormat&, const Y_ERechnungItExportSettings& settings) {
    return table && Begin(table->GetOwner(), ansicht, settings) && table->Visit(*this);
  }

 private:
  Y_ERechnungDatenErstellerBasis& GetErsteller() override { return *this; }
};
