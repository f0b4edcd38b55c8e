/*
 * Copies id and short name out of a tour and reads or writes them as a record.
 */
#include "platform/trade/YAuslieferungTour.h"

#include "platform/trade/YStammdaten.h"

void Y_AuslieferungTour::SetTour(const Y_Tour& tour) {
  m_kid = tour.GetKid();
  m_kurzBez = tour.GetKurzBez();
}
void Y_AuslieferungTour::Fields(Y_Fields& f) {
  f.Version(L"Y_AuslieferungTour", 1);
  f(L"id", m_kid);
  f(L"kurzbez", m_kurzBez);
}
