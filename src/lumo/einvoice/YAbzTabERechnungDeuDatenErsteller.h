/*
 * Makes German e-invoice lines from the rows of a down payment table. DoWork begins the run with
 * the table's owner and then lets the table visit this object, whose row base reaches the German
 * creator through GetErsteller.
 */
#pragma once
#include "lumo/deductions/YAbzTab.h"
#include "lumo/einvoice/YERechnungDeuDatenErstellerBasis.h"
#include "lumo/einvoice/YERechnungZeilen.h"

// The rows of a down payment as lines of a German e-invoice.
class Y_AbzTabERechnungDeuDatenErsteller : public Y_ERechnungDeuDatenErstellerBasis, public Y_AbzTabERechnungZeilen {
  Y_CLASS(Y_AbzTabERechnungDeuDatenErsteller)
  using Y_ERechnungDeuDatenErstellerBasis::Y_ERechnungDeuDatenErstellerBasis;

  bool DoWork(Y_AbzTab* table, const Y_LumoAnsicht& ansicht, const Y_AtLangtextExportFormat&,
              const Y_AtPictureExportFormat&, const Y_ERechnungDeExportSettings& settings) {
    // The table is visited only after Begin has succeeded.
    return table && Begin(table->GetOwner(), ansicht, settings) && table->Visit(*this);
  }

 private:
  Y_ERechnungDatenErstellerBasis& GetErsteller() override { return *this; }
};
