/*
 * Remembers for each of the two views the amount to which the gross sum was rounded, and the ID of
 * the surcharge line that carries the difference. Whether the sum counts as rounded is decided by
 * comparing that amount with the current one, so the note survives changes elsewhere and holds
 * again once the sum returns to it. The line itself is looked up in the table by its ID at each
 * use, so no pointer to it is kept.
 */
#include "lumo/totalstable/YBruttoSummenEntry.h"

#include "lumo/checkers/YMwstSettings.h"
#include "lumo/managers/YBelegManager.h"
#include "lumo/process/YZuAbschlagInfoManager.h"
#include "lumo/totalstable/YSumTab.h"
#include "lumo/totalstable/YZuAbschlagEntry.h"
#include "platform/trade/YWaehrung.h"

bool Y_BruttoSummenEntry::GetStdDruckText(Y_MultiLanguageRTFText& text) const {
  return Y_BelegManager::GetBruttoSummenText(text, GetGpIsoSprachCode(), GetMandantenIsoSprachCode());
}

Y_ZuAbschlagEntry* Y_BruttoSummenEntry::GetRefZuAbschlagEntry() const {
  ISumTabEntry* zeile = GetSumTab() && !m_ausgleich.IsNull() ? GetSumTab()->pFindKey(m_ausgleich.GetValue()) : nullptr;
  return zeile ? zeile->GetZuAbschlagEntry() : nullptr;
}

Y_ID Y_BruttoSummenEntry::GetNeueAusgleichId() const {
  // The noted ID is used again only if the table no longer has a line under it. While that line is
  // still there, a second one with the same ID would clash, so a new ID is made.
  const bool entfernt = GetSumTab() && !m_ausgleich.IsNull() && !GetSumTab()->pFindKey(m_ausgleich.GetValue());
  return entfernt ? m_ausgleich.GetValue() : Y_KidFactory::GetNewKid();
}

void Y_BruttoSummenEntry::ForgetEntferntenAusgleich() {
  if (!GetRefZuAbschlagEntry()) m_ausgleich.SetNull();
}

bool Y_BruttoSummenEntry::SetGerundet(Y_LumoAnsicht ansicht, const X_Currency& betrag, const X_Id& ausgleich) {
  // The same amount is not enough to return early: while no line is noted, the ID still has to be
  // stored.
  if (betrag == m_rundung[ansicht] && !m_ausgleich.IsNull()) return true;
  m_ausgleich = ausgleich;
  m_rundung[ansicht] = betrag;
  SetDirty(CauseAenderung);
  return true;
}

bool Y_BruttoSummenEntry::RenewAusgleich() {
  const Y_ZuAbschlagEntry* const bisheriger = GetRefZuAbschlagEntry();
  if (!bisheriger) {
    ForgetEntferntenAusgleich();
    return true;
  }
  auto neuer = bisheriger->Clone();
  neuer->CopyFrom(bisheriger);
  Y_ListPos pos;
  GetSumTab()->pFindKey(bisheriger->GetKid(), pos);
  // Taken before the move below, after which neuer must not be used. The position was likewise
  // looked up by the old ID, since the new line is not in the table yet.
  m_ausgleich = neuer->GetKid();
  return GetSumTab()->UpdateEntry(pos, std::move(neuer));
}

const Y_Currency& Y_BruttoSummenEntry::GetRundungsBetrag(Y_LumoAnsicht ansicht) const {
  // The method returns a reference, so the zero needs an object that outlives the call.
  static const Y_Currency keiner;
  return IsGerundet(ansicht) ? m_rundung[ansicht].ToCurrency() : keiner;
}

Y_Currency Y_BruttoSummenEntry::GetFehlendeMwst(Y_LumoAnsicht ansicht) const {
  if (m_rundung[ansicht].IsNull() || !GetRefZuAbschlagEntry() || !GetMwstSettings()->IsMwstBerechnungAktiv()) return {};
  const Y_Currency fehlt = m_rundung[ansicht].GetValue() - GetAusgangsBetrag(ansicht);
  // With a smallest amount of 0.01, a noted 119.00 against a current 118.98 lacks 0.02 and counts.
  // Against 118.97 it lacks 0.03, and against 119.01 the difference is negative; both give zero.
  const bool istCent = fehlt > Y_Currency() && fehlt <= GetWaehrungIntern(ansicht)->GetKleinstenBetrag() * 2;
  return istCent ? fehlt : Y_Currency();
}

void Y_BruttoSummenEntry::Fields(Y_Fields& f) {
  Y_SumTabEntry::Fields(f);
  f.Version(StaticClassName(), 2);
  f({}, m_ausgleich, 2);
  f({}, m_rundung.Gp, 2);
  f({}, m_rundung.Mandant, 2);
}

void Y_BruttoSummenEntry::Exchange(Y_Fields& f) {
  Y_SumTabEntry::Exchange(f);
  f(L"refzuschlagentry", m_ausgleich);
  // Works on a copy, so that leaving out an outdated amount while writing does not erase the noted
  // one. Only loading copies the result back.
  auto rundung = m_rundung;
  for (const Y_LumoAnsicht ansicht : y_beideAnsichten)
    if (!f.IsLoading() && !IsGerundet(ansicht)) rundung[ansicht].SetNull();  // others would take it for the sum
  f(L"gprundungsbetrag", rundung.Gp);
  f(L"rundungsbetrag", rundung.Mandant);
  if (f.IsLoading()) m_rundung = rundung;
}

Y_SumTabEntry::Zellen Y_BruttoSummenEntry::GetZellen(Y_LumoAnsicht ansicht) const {
  Zellen zellen = GetSummenZellen(ansicht);
  zellen.Info = Y_ZuAbschlagInfoManager::GetSymbole({.gerundet = IsGerundet(ansicht)});
  return zellen;
}
