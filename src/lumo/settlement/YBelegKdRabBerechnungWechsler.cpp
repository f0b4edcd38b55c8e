/*
 * Passes the lines of a sum table to the Visit methods, which set the active and the variable flag
 * as the bits of m_mode allow. Only the overload with a document sets m_art; the other two take
 * m_variabel from the caller and leave m_art as it is.
 */
#include "lumo/settlement/YBelegKdRabBerechnungWechsler.h"

#include "lumo/documents/IBeleg.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/totalstable/YLieferartEntry.h"
#include "lumo/totalstable/YSumTab.h"
#include "lumo/totalstable/YWarenGruppenRabattEntry.h"
#include "lumo/totalstable/YZuAbschlagEntry.h"

bool Y_BelegKdRabBerechnungWechsler::DoWork(IBeleg* beleg, const Y_AtKdRabBerechnungsArt& art) {
  Y_SumTab* const sumTab = beleg ? beleg->GetSummenDaten() : nullptr;
  if (!sumTab) return false;
  m_art = art;
  // m_variabel is handed to itself and so keeps its value; the sums are renewed only after the
  // lines have switched.
  return DoWork(sumTab, m_variabel) && sumTab->UpdatePositionsSummen(beleg->GetPositionsDaten(), GetError());
}

bool Y_BelegKdRabBerechnungWechsler::DoWork(Y_SumTab* sumTab, bool variabel) {
  if (!sumTab) return false;
  m_variabel = variabel;
  Begin(sumTab->Anzahl());
  return SwitchSummen(*sumTab, [&](ISumTabEntry& zeile) { return zeile.Visit(*this); });
}

bool Y_BelegKdRabBerechnungWechsler::DoWork(ISumTabEntry* zeile, bool variabel) {
  if (!zeile) return false;
  m_variabel = variabel;
  return YNamed(zeile->Visit(*this), GetError(), zeile);
}

bool Y_BelegKdRabBerechnungWechsler::SetVariabel(auto* zeile, AT_Mode bit) const {
  // Mode 0x30 reaches goods group (0x10) and customer discounts (0x20) and passes over the rest. A
  // line passed over still counts as success, since the result says only that zeile is not null.
  if (zeile && (m_mode & bit)) zeile->SetVariabel(m_variabel);
  return zeile;
}

bool Y_BelegKdRabBerechnungWechsler::VisitWarenGruppenRabattEntry(Y_WarenGruppenRabattEntry* zeile) {
  if (zeile && (m_mode & WechsleArt)) zeile->SetAktiv(m_art.IsWarenGruppenRabatt());
  return SetVariabel(zeile, VariabelWarenGruppenRabatt);
}
bool Y_BelegKdRabBerechnungWechsler::VisitKundenRabattEntry(Y_KundenRabattEntry* zeile) {
  if (zeile && (m_mode & WechsleArt)) zeile->SetAktiv(m_art.IsQuendKundenRabatt());
  return SetVariabel(zeile, VariabelKundenRabatt);
}
bool Y_BelegKdRabBerechnungWechsler::VisitZuAbschlagEntry(Y_ZuAbschlagEntry* zeile) {
  return SetVariabel(zeile, VariabelZuAbschlag);
}
bool Y_BelegKdRabBerechnungWechsler::VisitLieferartEntry(Y_LieferartEntry* zeile) {
  return SetVariabel(zeile, VariabelLieferart);
}
