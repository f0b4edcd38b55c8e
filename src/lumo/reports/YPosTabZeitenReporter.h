/*
 * Declares a reporter with two ways in, one for a document and one for a position, which share the
 * lists and the tables. Each DoWork fills the members first and then calls its GetReport, and the
 * writing methods only read them.
 */
#pragma once
#include "lumo/production/YPosTabZeitenErmittler.h"
#include "lumo/reports/YPosTabPosReporter.h"

// The working times of a document or of one piece of a position: by cost centre, by both, and by workplace.
class Y_PosTabZeitenReporter : public Y_PosTabPosReporter {
  Y_CLASS(Y_PosTabZeitenReporter)
  using Y_PosTabPosReporter::Y_PosTabPosReporter;
  bool DoWork(IBeleg* beleg, Y_Report& report);
  bool DoWork(IPositionEntry* position, Y_Report& report);

 protected:
  // Called by DoWork once the lists are filled. An override can change the page but must not
  // expect the ermittler to exist still.
  virtual bool GetReport(Y_Report& report, IBeleg* beleg);
  virtual bool GetReport(Y_Report& report, IPositionEntry* position);
  Y_ArbeitsZeit GetSummeArbeitsZeit() const { return GetSumme(false); }
  Y_ArbeitsZeit GetSummeMontageZeit() const { return GetSumme(true); }
  bool WriteZeitDatenToReport(Y_Report& report) const;
  void WriteZeitenJeKostenstelleToReport(Y_Report& report) const;
  void WriteZeitenJeKostenstelleJeArbeitsplatzToReport(Y_Report& report) const;
  void WriteZeitenToReport(Y_Report& report) const;
  void WriteZeitenFooterToReport(Y_Report& report) const;  // ends the table

 private:
  void TakeOver(const Y_PosTabZeitenErmittler& ermittler);
  Y_ArbeitsZeit GetSumme(bool nurMontage) const;
  Y_LStringW AlsMinuten(Y_ArbeitsZeit zeit) const;
  Y_LStringW AlsStunden(Y_ArbeitsZeit zeit) const;
  void WriteFaktorUndZeit(Y_Report& report, const Y_ID& kostenstelle, double minuten, Text css) const;

  // Set before the ermittler runs. The tables look up the factor of a cost centre in it.
  Y_KalkSchema m_kalkSchema;
  Y_KostenstelleZeitenListe m_jeKostenstelle;
  Y_ArbeitsPlatzZeitenListe m_jeArbeitsPlatz;
  Y_KstJeAplZeitenListe m_jeKstJeApl;
};
