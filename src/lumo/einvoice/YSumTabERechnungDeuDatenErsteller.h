#pragma once
#include "lumo/einvoice/YERechnungDeuDatenErstellerBasis.h"
#include "lumo/einvoice/YERechnungZeilen.h"
#include "lumo/totalstable/YSumTab.h"

// What the totals add and deduct before VAT, as lines of a German e-invoice. What follows the VAT counts as paid.
class Y_SumTabERechnungDeuDatenErsteller : public Y_ERechnungDeuDatenErstellerBasis, public Y_SumTabERechnungZeilen {
  Y_CLASS(Y_SumTabERechnungDeuDatenErsteller)
  using Y_ERechnungDeuDatenErstellerBasis::Y_ERechnungDeuDatenErstellerBasis;

  bool DoWork(Y_SumTab* table, const Y_LumoAnsicht& ansicht, const Y_AtLangtextExportFormat&,
              const Y_ERechnungDeExportSettings& settings) {
    return table && Begin(table->GetOwner(), ansicht, settings) && table->Visit(*this);
  }
  bool VisitTeilRechnungsEntry(Y_TeilRechnungsEntry* line) override;

 private:
  Y_ERechnungDatenErstellerBasis& GetErsteller() override { return *this; }
};
