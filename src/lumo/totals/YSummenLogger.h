#pragma once
#include "lumo/fwd.h"
#include "platform/core/YCurrency.h"

// The protocol in which somebody who adds up a document records his intermediate sums. It is empty in ordinary
// operation, and then all calls do nothing.
class Y_SummenLogger {
 public:
  enum AT_Modus { Ohne = 0, AlsReport = 1, AlsTabelle = 2 };  // an HTML file in the folder of protocols; a workbook

  Y_SummenLogger();
  Y_SummenLogger(const Y_SummenLogger&);  // starts empty
  ~Y_SummenLogger();

  // In the place of the protocol before, which is not written. Without a document the formats are the company's.
  void Create(int modus, const IBeleg* beleg);
  explicit operator bool() const { return m_protokoll != nullptr; }  // it is worth the while to make a title
  void Close(const Y_LStringW& name);

  void LogNettoSummen(const Y_LStringW& titel, const Y_NettoSummenListe& summen);
  void LogSummenJeMwst(const Y_LStringW& titel, const Y_SummenJeMwstListe& summen);
  void LogUmsatzSummen(const Y_LStringW& titel, const Y_AtUmsatzAnalyseArt& art, const Y_UmsatzSummenListe& summen);
  void LogVertreterSummen(const Y_LStringW& titel, const Y_VertreterSummenListe& summen);
  void LogFibuSummen(const Y_LStringW& titel, const Y_FibuSummenListe& summen);
  void LogBetrag(const Y_LStringW& text, const Y_Currency& betrag);

 private:
  std::unique_ptr<Y_SummenLoggerImpBase> m_protokoll;
};
