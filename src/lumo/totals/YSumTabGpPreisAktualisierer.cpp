#include "lumo/totals/YSumTabGpPreisAktualisierer.h"

#include "lumo/totalstable/YSumTabZeilenArten.h"

bool Y_SumTabGpPreisAktualisierer::VisitSumTab(Y_SumTab* table) {
  return table && table->VisitZeilen(*this, m_error, m_thread);
}

bool Y_SumTabGpPreisAktualisierer::VisitWarenGruppenRabattEntry(Y_WarenGruppenRabattEntry* zeile) {
  return zeile->RecalcGpPreis();
}
bool Y_SumTabGpPreisAktualisierer::VisitKundenRabattEntry(Y_KundenRabattEntry* zeile) { return zeile->RecalcGpPreis(); }
bool Y_SumTabGpPreisAktualisierer::VisitZuAbschlagEntry(Y_ZuAbschlagEntry* zeile) { return zeile->RecalcGpPreis(); }
bool Y_SumTabGpPreisAktualisierer::VisitLieferartEntry(Y_LieferartEntry* zeile) { return zeile->RecalcGpPreis(); }
bool Y_SumTabGpPreisAktualisierer::VisitSicherheitsEinbEntry(Y_SicherheitsEinbEntry* zeile) {
  return zeile->RecalcGpPreis();
}
bool Y_SumTabGpPreisAktualisierer::VisitZuAbschlagNachMwstEntry(Y_ZuAbschlagNachMwstEntry* zeile) {
  return zeile->RecalcGpPreis();
}
bool Y_SumTabGpPreisAktualisierer::VisitGewaehrleistungsEinbEntry(Y_GewaehrleistungsEinbEntry* zeile) {
  return zeile->RecalcGpPreis();
}
