/*
 * Passes sums on to the protocol that Create has chosen, a page or a workbook. The Log calls and
 * Close test the one pointer first, so a caller can log without asking whether there is a
 * protocol. Create has to come before the sums that are to be kept, and Close after them.
 */
#include "lumo/totals/YSummenLogger.h"

#include "lumo/totals/YSummenLoggerImpBase.h"

// Defined here and not in the header because the unique_ptr needs the complete class of the
// protocol to delete it.
Y_SummenLogger::Y_SummenLogger() = default;
Y_SummenLogger::Y_SummenLogger(const Y_SummenLogger&) {}
Y_SummenLogger::~Y_SummenLogger() = default;

void Y_SummenLogger::Create(int modus, const IBeleg* beleg) {
  // The reset comes before the choice, so Ohne or an unknown modus ends without a protocol.
  m_protokoll.reset();
  if (modus == AlsReport) m_protokoll = std::make_unique<Y_SummenLoggerReportImp>(beleg);
  if (modus == AlsTabelle) m_protokoll = std::make_unique<Y_SummenLoggerExcelImp>(beleg);
}

void Y_SummenLogger::Close(const Y_LStringW& name) {
  if (m_protokoll) m_protokoll->Close(name);
}

void Y_SummenLogger::LogNettoSummen(const Y_LStringW& titel, const Y_NettoSummenListe& summen) {
  if (m_protokoll) m_protokoll->LogNettoSummen(titel, summen);
}

void Y_SummenLogger::LogSummenJeMwst(const Y_LStringW& titel, const Y_SummenJeMwstListe& summen) {
  if (m_protokoll) m_protokoll->LogSummenJeMwst(titel, summen);
}

void Y_SummenLogger::LogUmsatzSummen(const Y_LStringW& titel, const Y_AtUmsatzAnalyseArt& art,
                                     const Y_UmsatzSummenListe& summen) {
  if (m_protokoll) m_protokoll->LogUmsatzSummen(titel, art, summen);
}

void Y_SummenLogger::LogVertreterSummen(const Y_LStringW& titel, const Y_VertreterSummenListe& summen) {
  if (m_protokoll) m_protokoll->LogVertreterSummen(titel, summen);
}

void Y_SummenLogger::LogFibuSummen(const Y_LStringW& titel, const Y_FibuSummenListe& summen) {
  if (m_protokoll) m_protokoll->LogFibuSummen(titel, summen);
}

void Y_SummenLogger::LogBetrag(const Y_LStringW& text, const Y_Currency& betrag) {
  if (m_protokoll) m_protokoll->LogBetrag(text, betrag);
}
