#pragma once
#include "lumo/fwd.h"
#include "platform/appfw/YYappfwModulHelper.h"
#include "platform/core/YEntlasse.h"
#include "platform/screen/YResource.h"
#include "platform/trade/YVisitor.h"

// Changes a setting throughout a document, row by row. It tells the worker thread of each and stops when that asks it
// to; what was changed until then stays.
class Y_BelegWechsler : public Y_Visitor {
 protected:
  Y_BelegWechsler(const Y_LStringW& titelKey, IWorkerThread* thread, int mode = 0)
      : Y_Visitor(thread, mode), m_titel(YTextOf(titelKey)) {}

  void Begin(int anzahl) {
    m_zaehler = 0;
    m_anzahl = anzahl;
  }
  // text names a row in the progress, identifikation one that fails in the error.
  bool SwitchAll(const auto& zeilen, auto text, auto wechsle, auto identifikation) {
    for (auto* const zeile : YHoldZeilen(zeilen)) {
      if (HasToAbort()) return false;
      Y_YappfwModulHelper::ReportThreadProgress(GetWorkerThread(), m_titel, text(*zeile), m_zaehler++, m_anzahl, true);
      if (wechsle(*zeile)) continue;
      GetError().AddTailDetailError(identifikation(zeile));
      return false;
    }
    return true;
  }
  bool SwitchSummen(const Y_SumTab& sumTab, const std::function<bool(ISumTabEntry&)>& wechsle);

 private:
  const Y_LStringW m_titel;
  int m_zaehler = 0, m_anzahl = 0;
};
