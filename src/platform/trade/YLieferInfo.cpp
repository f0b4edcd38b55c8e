/*
 * Hands the supplier data of an article to Y_Fields under fixed keys.
 */
#include "platform/trade/YLieferInfo.h"

void Y_LieferInfo::Fields(Y_Fields& f) {
  f.Version(L"Y_LieferInfo", 1);
  f(L"idlieferant", m_IdLieferant);
  f(L"eancode", m_EANCode);
  f(L"bestellcode", m_BestellCode);
  f(L"warentarifnr", m_WarenTarifNr);
  f(L"liefertage", m_LieferTage);
}
