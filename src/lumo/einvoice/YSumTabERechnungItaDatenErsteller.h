#pragma once
#include "lumo/einvoice/YERechnungItaDatenErstellerBasis.h"
#include "lumo/einvoice/YERechnungZeilen.h"
#include "lumo/totalstable/YSumTab.h"

// Discounts, surcharges and what was billed before, as detail lines of an Italian e-invoice, whose body is the root.
class Y_SumTabERechnungItaDatenErsteller : public Y_ERechnungItaDatenErstellerBasis, public Y_SumTabERechnungZeilen {
  Y_CLASS(Y_SumTabERechnungItaDatenErsteller)
  using Y_ERechnungItaDatenErstellerBasis::Y_ERechnungItaDatenErstellerBasis;

  bool DoWork(Y_SumTab* table, const Y_LumoAnsicht& ansicht, const Y_AtLangtextExportFormat&,
              const Y_ERechnungItExportSettings& settings) {
    return table && Begin(table->GetOwner(), ansicht, settings) && table->Visit(*this);
  }
  bool VisitAbschlagZahlungsEntry(Y_AbschlagZahlungsEntry* line) override;
  bool VisitTeilRechnungsEntry(Y_TeilRechnungsEntry* line) override;

  // An invoice with one of these cannot be sent: reported, and false.
  bool VisitZuAbschlagNachMwstEntry(Y_ZuAbschlagNachMwstEntry* line) override;
  bool VisitSicherheitsEinbEntry(Y_SicherheitsEinbEntry* line) override;
  bool VisitGewaehrleistungsEinbEntry(Y_GewaehrleistungsEinbEntry* line) override;

 private:
  Y_ERechnungDatenErstellerBasis& GetErsteller() override { return *this; }
};
