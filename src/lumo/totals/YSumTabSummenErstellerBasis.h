#pragma once
#include "lumo/totals/YSummenErstellerBasis.h"
#include "lumo/totalstable/ISumTabEntryVisitor.h"

// Adds up the lines of a totals table, from the first on.
class Y_SumTabSummenErstellerBasis : public Y_SummenErstellerBasis, public ISumTabEntryVisitor {
  Y_CLASS(Y_SumTabSummenErstellerBasis)
  using Y_SummenErstellerBasis::Y_SummenErstellerBasis;
  bool VisitSumTab(Y_SumTab* table) override;  // ends before the stop line; a line that fails is named in the error
  bool VisitZuAbschlagEntry(Y_ZuAbschlagEntry* zeile) override;  // this and the next two: AddZuAbschlag
  bool VisitLieferartEntry(Y_LieferartEntry* zeile) override;
  bool VisitSicherheitsEinbEntry(Y_SicherheitsEinbEntry* zeile) override;

 protected:
  virtual bool AddZuAbschlag(Y_ZuAbschlagVorMwstEntry&) { return true; }
  bool NeedsToStop(const ISumTabEntry* zeile) const;
  bool VisitZeile(ISumTabEntry& zeile, ISumTabEntryVisitor& visitor);
  virtual void LogZeile(const ISumTabEntry&) {}            // after its visit, while there is a protocol
  static bool IsAufgliederung(const ISumTabEntry& zeile);  // it only shows a part of another line

  // Books an amount of a line before VAT into the net sums: under the line's VAT key, or spread over the sums that it
  // refers to. It answers what they took up, which is nothing where there are none; the table's check marks such a
  // line.
  Y_Currency Book(Y_LumoAnsicht ansicht, Y_NettoSummenListe& summen, Y_Currency betrag,
                  const Y_ZuAbschlagVorMwstEntry& zeile, const Y_NettoSummenListe& positionen) const;
  // The same with all of the line's amount, into the net sums of the document. What was billed with other goods stays
  // under the VAT keys that it had there.
  Y_Currency Book(Y_LumoAnsicht ansicht, Y_NettoSummenListe& summen, const Y_ZuAbschlagVorMwstEntry& zeile) const;

  // What a partial invoice billed of the net sums. If it had one VAT rate and this document has two, all of the second
  // VAT is still due: the second key of what is deducted is then the one to ignore.
  Y_NettoSummenListe GetAbzug(const Y_TeilRechnungsEntry& zeile, Y_NettoSummenListe netto) const;

  X_Id m_stopZeile;  // null: none
};
