/*
 * Shows and stores the share of the amount payable for one VAT key. The key id is the only tax
 * data stored here; rate and print text are looked up from it on request, and the short name is
 * kept in m_kurzBez.
 */
#include "lumo/totalstable/YZahlBarTeilSummenJeMwstEntry.h"

#include "lumo/managers/YBelegManager.h"
#include "lumo/totalstable/YMwstSummenEntry.h"
#include "lumo/totalstable/YSumTab.h"
#include "platform/trade/YGeldServer.h"
#include "platform/trade/YMWSTSystem.h"

void Y_ZahlBarTeilSummenJeMwstEntry::SetIdMwstKey(const Y_ID& key) {
  // An unchanged key returns early and saves the lookup of the short name.
  if (key == m_mwstKey) return;
  m_mwstKey = key;
  m_kurzBez = GetMwstKeyKurzBez();
}

Y_LStringW Y_ZahlBarTeilSummenJeMwstEntry::GetMwstKeyKurzBez() const {
  return Y_MwstSummenEntry::GetMwstKeyKurzBez(m_mwstKey);
}
Y_Prozent Y_ZahlBarTeilSummenJeMwstEntry::GetMwstKeyProzent() const {
  return Y_MwstSummenEntry::GetMwstKeyProzent(GetMwstSettings(), m_mwstKey);
}

bool Y_ZahlBarTeilSummenJeMwstEntry::GetStdDruckText(Y_MultiLanguageRTFText& text) const {
  return Y_BelegManager::GetZahlBetragJeMwstText(text, YGetMWSTKeySystemServer().GetEntry(m_mwstKey),
                                                 GetGpIsoSprachCode(), GetMandantenIsoSprachCode());
}

void Y_ZahlBarTeilSummenJeMwstEntry::Fields(Y_Fields& f) {
  Y_SumTabEntry::Fields(f);
  if (f.Version(StaticClassName(), 2) == 1) m_UsedForDoppel = false;
  f({}, m_UsedForDoppel, 2);
  f({}, m_mwstKey);
}

void Y_ZahlBarTeilSummenJeMwstEntry::Exchange(Y_Fields& f) {
  Y_SumTabEntry::Exchange(f);
  f(L"doppel", m_UsedForDoppel);
  // The id is only written. On reading, the key comes from the "mwstkey" entry through
  // ExchangeMwstKey.
  f.WriteOnly(L"mwstkeyid", m_mwstKey);
  ExchangeMwstKey(f, L"mwstkey", m_mwstKey, Y_LStringW());
}

Y_SumTabEntry::Zellen Y_ZahlBarTeilSummenJeMwstEntry::GetZellen(Y_LumoAnsicht ansicht) const {
  // The cells are built afresh, without the base class. Visibility depends on the table mode
  // alone, so a share of 0.00 is shown too.
  Zellen zellen;
  zellen.Prozent = GetMwstKeyProzent().GetValue();
  zellen.VorzeichenMode = Leer;
  zellen.Betrag = GetZuschlagBetrag(ansicht);
  zellen.Sichtbar = IsTabModeSet(Y_SumTab::MitTeilSummenJeMwst);
  return zellen;
}
