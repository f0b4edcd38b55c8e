#pragma once
#include "lumo/documents/YAnyBelegVisitor.h"
#include "lumo/erp/YStatistikObjectErsteller.h"
#include "platform/calc/YBelegStatistik.h"

// Makes the statistics of a document: its head, and a record for each entry and each totals line that stays one. It
// refuses down payments and partial invoices, whose turnover the final invoice has.
class Y_BelegStatistikObjectErsteller : public Y_StatistikObjectErsteller, public Y_AnyBelegVisitor {
  Y_CLASS(Y_BelegStatistikObjectErsteller)
  using Y_StatistikObjectErsteller::Y_StatistikObjectErsteller;
  bool DoWork(IBeleg* beleg, const Y_String_Set& komponenten);

  // Hands it over, after a failure as far as it was filled. Null: the kind of document has none.
  std::unique_ptr<Y_BelegStatistik> GetStatistikObject() { return std::move(m_statistik); }
  bool HasHint() const { return !GetHint().IsEmpty(); }

 protected:
  bool FillBasisBelegStatistikDaten(const IBeleg* beleg, Y_BelegStatistik* statistik);
  bool FillPositionsStatistikDaten(IBeleg* beleg, Y_PositionsStatistikListe& liste);

 private:
  bool VisitBeleg(IBeleg& beleg) override;
  bool FillHerkunft(IBeleg& beleg, Y_BelegStatistik& statistik);
  bool FillSaetze(Y_PosTab* posTab, Y_SumTab* sumTab, Y_PositionsStatistikListe& liste);
  bool IsEineKomponenteVerlangt() const;

  std::unique_ptr<Y_BelegStatistik> m_statistik;
};
