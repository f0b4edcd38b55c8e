#pragma once
#include "lumo/fwd.h"
#include "platform/trade/YAtQorvModulKombination.h"
#include "platform/trade/YAuslieferungTour.h"
#include "platform/trade/YBelegTermin.h"

// How a document is planned: its delivery tour, its dates, and the modules that plan it.
class Y_BelegPlanung : public Y_Record {
  Y_RECORD(Y_BelegPlanung)
  void Reset();

  Y_FIELD(Y_AuslieferungTour, TourInfos)
  void SetTourInfos(const Y_Tour& tour) { m_TourInfos.SetTour(tour); }
  Y_FIELD(Y_BelegTerminListe, Termine)
  Y_BelegTerminListe& GetTermine() { return m_Termine; }
  Y_FIELD(Y_AtQorvModulKombination, QorvDirection)
};
