/*
 * Carries construction numbers between the pieces and a list of entries that counts the pieces
 * from 1, in their order.
 */
#include "lumo/postab/YPositionsBauNummer.h"
#include "lumo/status/YPositionsStatus.h"
#include "platform/core/YErrorHandler.h"

bool Y_PositionsStatus::GetPositionsBaunummer(Y_PositionsBauNummer& nummern) const {
  nummern.SetMaxStkNr(GetStueckZahl());
  for (int stkNr = 0; const Y_StueckStatus& stueck : m_stuecke)
    nummern.InsertPosBauNummerEntry(std::make_unique<Y_BauNummerEinzelEintrag>(stueck.GetBaunummerAsString(), ++stkNr));
  return true;
}

// A range gives its number to each of its pieces.
bool Y_PositionsStatus::SetPositionsBaunummer(const Y_PositionsBauNummer& nummern) {
  Y_Error error;
  for (const Y_BauNummerEintrag* eintrag : nummern.GetConstIterator()) {
    const int von = eintrag->GetStkNr(), bis = eintrag->GetStkNrBis();
    // Cut to the pieces there are: with 5 pieces, a range from 4 to 7 sets pieces 4 and 5, and 7
    // is reported below.
    for (int stkNr = std::max(von, 1); stkNr <= std::min(bis, GetStueckZahl()); ++stkNr)
      m_stuecke[std::size_t(stkNr - 1)].SetBaunummer(eintrag->GetBauNummer());
    if (von < 1 || bis > GetStueckZahl())
      error.AddTailErrKey(L"ERF_ERR_BAUNUMMER_INVALID_STK", {MakeString(von < 1 ? von : bis)});
  }
  YReportError(error);
  return true;
}
