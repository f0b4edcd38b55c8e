#pragma once
#include "lumo/entries/YAnyEntryVisitor.h"
#include "lumo/erp/YStatistikObjectErsteller.h"
#include "lumo/subentries/YPosTabEntryListe.h"
#include "lumo/totalstable/YAnySumTabEntryVisitor.h"
#include "lumo/totalstable/YSumTabEntryListe.h"

// Spreads surcharges, discounts and retentions over the prices of the positions, and over the lines above them that
// stay. It works on copies of a document's two tables, and takes the lines out that it has spread.
class Y_ZuAbschlagVerrechner : public Y_StatistikObjectErsteller,
                               public Y_AnyEntryVisitor,
                               public Y_AnySumTabEntryVisitor {
  Y_CLASS(Y_ZuAbschlagVerrechner)
  Y_ZuAbschlagVerrechner(int mode, const Y_LumoAnsicht& ansicht, const Y_PosTab* posTab, const Y_SumTab* sumTab,
                         const Y_AtUmlageArt& umlageArt, IWorkerThread* thread);
  ~Y_ZuAbschlagVerrechner() override;
  bool DoWork();

  Y_PosTab* GetPosTab() const { return m_posTab.get(); }  // the copies, which end with the apportioner
  Y_SumTab* GetSumTab() const { return m_sumTab.get(); }

  // What no price could take: the caller tells the user.
  bool HasVerrechnungsEintraege() const { return !m_nichtVerrechnet.IsZero(); }
  Y_Currency GetNichtVerrechnetenBetrag() const { return m_nichtVerrechnet; }  // positive
  Y_LStringW GetNichtVerrechnetenBetragText() const;

  bool VisitPosTab(Y_PosTab* posTab) override;
  bool VisitSumTab(Y_SumTab* sumTab) override;

 private:
  bool VisitEntry(IPosTabEntry& entry, Kinds kind) override;
  bool VisitLine(ISumTabEntry& zeile) override;
  bool Keep(const ISumTabEntry& zeile);

  bool VerrechneZuAbschlagVorMwst(const Y_ZuAbschlagVorMwstEntry& zeile);
  bool VerrechneZuAbschlagNachMwst(const Y_ZuAbschlagNachMwstEntry& zeile);
  bool VerrechneBetrag(const Y_PosTabEntryListe& positionen, const Y_SumTabEntryListe& zeilen, Y_Currency betrag);
  Y_Currency BerechneGesamtSumme(const Y_SumTabEntryListe& zeilen) const;
  bool UebernehmeVerrechnung();
  const Y_Waehrung* GetWaehrung() const;

  const Y_LumoAnsicht m_ansicht;
  const std::unique_ptr<Y_PosTab> m_posTab;
  const std::unique_ptr<Y_SumTab> m_sumTab;
  Y_PosTabEntryListe m_positionen;  // each entry alone, without those below it
  Y_SumTabEntryListe m_bleibende;
  Y_Kid_Array m_verrechnete;
  Y_Currency m_nichtVerrechnet;
};
