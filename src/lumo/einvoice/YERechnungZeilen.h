#pragma once
#include "lumo/deductions/IAbzTabEntry.h"
#include "lumo/einvoice/YERechnungDatenErstellerBasis.h"
#include "lumo/entries/YAnyEntryVisitor.h"
#include "lumo/totalstable/YAnySumTabEntryVisitor.h"

// Which lines the tables of a document give: the same in every country. Each walk hands them to a creator, so that
// those of a VAT key add up to what the totals have for it. It stops at the first entry that fails and names it in the
// creator's error.

// A line for every position and every add-on, and for what else is shown separately.
class Y_PosTabERechnungZeilen : public Y_AnyEntryVisitor {
 public:
  bool VisitPosTab(Y_PosTab* posTab) override;

 protected:
  virtual Y_ERechnungDatenErstellerBasis& GetErsteller() = 0;

 private:
  bool VisitEntry(IPosTabEntry& entry, Kinds kind) override;
  void BeginPosition(const IPosTabEntry& entry);
  bool AddLineOf(IPosTabEntry& entry, Kinds kind);  // if it has one
  bool AddPositionsLine(IPosTabEntry& entry) { return AddLine(entry, m_posNummer); }
  bool AddZubehoerLine(IPosTabEntry& entry);
  bool AddFolgeZubehoerLine(IPosTabEntry& entry);
  bool AddPosExtensionLine(IPosTabEntry& entry);
  bool AddLine(IPosTabEntry& entry, const Y_LStringW& kennung);
  static void CollectVerrechnetes(IPosTabEntry& entry, Y_LumoAnsicht ansicht, Y_NettoSummenListe& anteile);

  int m_positionen = 0;
  Y_LStringW m_posNummer;                           // of the current position
  int m_extension = 0, m_zubehoer = 0, m_teil = 0;  // the next numbers below it, from 0; on paper from 1
};

// A line for every row of a down payment that counts in its net sum.
class Y_AbzTabERechnungZeilen : public IAbzTabEntryVisitor {
 public:
  bool VisitAbzTab(Y_AbzTab* table) override;
  bool VisitAbzPosEntry(Y_AbzPosEntry* row) override;
  bool VisitVorgAbzTeilSummenEntry(Y_VorgAbzTeilSummenEntry* row) override;
  bool VisitNeueAbzTeilSummenEntry(Y_NeueAbzTeilSummenEntry* row) override;

 protected:
  virtual Y_ERechnungDatenErstellerBasis& GetErsteller() = 0;

 private:
  bool AddTeilSummenLine(const IAbzTabEntry& row);

  int m_positionen = 0, m_teilSummen = 0;
};

// Lines for discounts, surcharges and what earlier documents billed. A country picks the kinds that it takes.
class Y_SumTabERechnungZeilen : public Y_AnySumTabEntryVisitor {
 public:
  bool VisitSumTab(Y_SumTab* table) override;

 protected:
  virtual Y_ERechnungDatenErstellerBasis& GetErsteller() = 0;
  bool VisitLine(ISumTabEntry& line) override;      // discounts, surcharges and delivery before VAT
  bool AddAbschlagLines(const ISumTabEntry& line);  // one for each VAT key that the totals spread it over
  bool AddZuschlagLine(const ISumTabEntry& line, Y_Currency betrag, const Y_ID& mwstKey,
                       const Y_LStringW& beschreibung = {}, const std::optional<Y_Prozent>& satz = {});

 private:
  bool GetNettoSummenVor(const ISumTabEntry* line, Y_SumTab& table, Y_NettoSummenListe& netto);

  int m_zeilen = 0;
};
