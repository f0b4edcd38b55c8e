#pragma once
#include "lumo/deductions/YAbzTab.h"
#include "lumo/einvoice/YERechnungItaDatenErstellerBasis.h"
#include "lumo/einvoice/YERechnungZeilen.h"

// The rows of a down payment as detail lines of an Italian e-invoice, whose body is the root.
class Y_AbzTabERechnungItaDatenErsteller : public Y_ERechnungItaDatenErstellerBasis, public Y_AbzTabERechnungZeilen {
  Y_CLASS(Y_AbzTabERechnungItaDatenErsteller)
  using Y_ERechnungItaDatenErstellerBasis::Y_ERechnungItaDatenErstellerBasis;

  bool DoWork(Y_AbzTab* table, const Y_LumoAnsicht& ansicht, const Y_AtLangtextExportFormat&,
              const Y_AtPictureExportFormat&, const Y_ERechnungItExportSettings& settings) {
    return table && Begin(table->GetOwner(), ansicht, settings) && table->Visit(*this);
  }

 private:
  Y_ERechnungDatenErstellerBasis& GetErsteller() override { return *this; }
};
