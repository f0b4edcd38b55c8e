#pragma once
#include "lumo/reports/YBelegReporterBasis.h"
#include "lumo/totals/YVertreterSummenListe.h"

// The turnover of a document by commission group: its lines, and the sum of each group. The document visits it.
class Y_BelegVertreterSummenReporter : public Y_BelegReporterBasis {
  Y_CLASS(Y_BelegVertreterSummenReporter)
  Y_BelegVertreterSummenReporter(Y_Report* report, IWorkerThread* thread);
  explicit Y_BelegVertreterSummenReporter(IWorkerThread* thread) : Y_BelegVertreterSummenReporter(nullptr, thread) {
    m_report = &m_eigenerReport;
  }
  const Y_Report* GetReport() const { return m_report; }

 protected:
  using Summe = Y_VertreterSummenListEntry;
  using Texte = std::array<Y_LStringW, 2>;  // of the first two cells
  bool VisitBelegBasis(IBeleg* beleg) override;
  bool GetReport(IBeleg* beleg, Y_Report& report);
  bool WriteCSSToReport(Y_Report& report) const override { return AddStyleSheet(report, L"commission"); }
  bool WriteKopfdatenToReport(Y_Report& report, const IBeleg* beleg, Text title) const;
  bool WriteCoreReport(Y_Report& report, const IBeleg& beleg);
  void WriteTeilSummeToReport(Y_Report& report, const Texte& texte, const Summe& summe, Text css) const;
  static std::map<Y_ID, Texte> GetEntryDaten(const IBeleg& beleg);  // of all its entries and totals lines
  static std::optional<Texte> GetProvigruppenDaten(const Summe& summe);

 private:
  Y_VertreterSummenListe m_jeEintrag, m_jeGruppe;
  Y_Report m_eigenerReport;
};
