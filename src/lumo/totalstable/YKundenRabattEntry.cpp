/*
 * Decides whether a customer's discount line counts in its document and which of its cells stay
 * open for typing. The way of discounting is read from the table's settings at each call, while
 * m_aktiv holds the outcome of insertion, loading or the last update, so after a change of
 * settings it has to be renewed by UpdateAktiv or SetAktiv. The sum of the positions is refused as
 * a base, and Y_KundenRabattEntry refuses steps too.
 */
#include "lumo/totalstable/YKundenRabattEntry.h"

#include "lumo/checkers/YRabattEinstellungen.h"
#include "lumo/process/YZuAbschlagInfoManager.h"
#include "lumo/totalstable/YSumTab.h"
#include "platform/trade/YZuAbschlag.h"

bool Y_RabattZeile::FitsRabattierung() const {
  const Y_RabattEinstellungen* einstellungen = GetSumTab() ? GetSumTab()->GetRabattEinstellungen() : nullptr;
  return einstellungen &&
         (IsKundenRabattEntry() ? einstellungen->IsQuendKundenRabatt() : einstellungen->IsWarenGruppenRabatt());
}

bool Y_RabattZeile::SetSummenBezug(const Y_AtZuAbschlagsSummenBezug& bezug) {
  return bezug.IsPosSummenBezug() ? Verboten() : Y_ZuAbschlagVorMwstEntry::SetSummenBezug(bezug);
}

Y_SumTabEntry::Zellen Y_RabattZeile::GetZellen(Y_LumoAnsicht ansicht) const {
  Zellen zellen = Y_SumTabEntry::GetZellen(ansicht);
  zellen.Info = Y_ZuAbschlagInfoManager::GetSymbole(
      {.error = HasError(), .verrechnet = IsVerrechnet(), .variabel = SupportsStaffelRabatt() && IsVariabel()});
  zellen.Sichtbar = FitsRabattierung();  // also while it waits for positions
  if (!IsVerrechnet()) return zellen;
  zellen.AusgangMode = zellen.KurzBezMode = zellen.TextMode = zellen.BetragMode = Gesperrt;
  if (!m_absolut) zellen.ProzentMode = Gesperrt;
  return zellen;
}

bool Y_KundenRabattEntry::CopyFrom(const Y_KundenRabatt* vorlage) { return CopyBaseDataFrom(vorlage); }
bool Y_KundenRabattEntry::SetVariabel(bool variabel) {
  return variabel ? Verboten() : Y_RabattZeile::SetVariabel(false);
}
bool Y_KundenRabattEntry::SetStaffelRabatt(const Y_StaffelRabatt&) { return Verboten(); }

bool Y_KundenRabattEntry::UpdateAktiv(bool hatRabattFaehige) {
  const bool passt = FitsRabattierung();
  // A percentage stays active without positions to take it up, a fixed amount only if it is
  // already settled: 50.00 with none is inactive, 5 % is not.
  m_aktiv = passt && (hatRabattFaehige || !m_absolut || IsVerrechnet());
  return passt;
}

bool Y_KundenRabattEntry::DoAfterInsert() {
  if (!Y_RabattZeile::DoAfterInsert()) return false;
  m_aktiv = FitsRabattierung();
  return true;
}

void Y_KundenRabattEntry::Fields(Y_Fields& f) {
  Y_RabattZeile::Fields(f);
  // A record of version 1 has no such field. It is derived, and without a table the line stays
  // active, unlike in Exchange.
  if (f.Version(StaticClassName(), 2) == 1) m_aktiv = !GetSumTab() || FitsRabattierung();
  f({}, m_aktiv, 2);
}

void Y_KundenRabattEntry::Exchange(Y_Fields& f) {
  Y_RabattZeile::Exchange(f);
  if (f.Version(StaticLowerClassName(), 2, f.Required) == 1) m_aktiv = FitsRabattierung();  // without a table inactive
  else f(L"aktiv", m_aktiv);
}
