#pragma once
#include "lumo/erp/YStatistikObjectErsteller.h"
#include "platform/calc/YPositionsStatistik.h"

// Appends records of statistics, in the company's currency, to a list: the one that it is given, or its own.
class Y_StatistikListenErsteller : public Y_StatistikObjectErsteller {
 public:
  Y_StatistikListenErsteller(int mode, Y_PositionsStatistikListe& liste, const Y_AtUmlageArt& art,
                             IWorkerThread* thread)
      : Y_StatistikObjectErsteller(mode, art, thread), m_liste(liste) {}
  Y_StatistikListenErsteller(int mode, const Y_AtUmlageArt& art, IWorkerThread* thread)
      : Y_StatistikObjectErsteller(mode, art, thread), m_liste(m_eigene) {}
  Y_StatistikListenErsteller(const Y_StatistikListenErsteller&) = delete;
  const Y_PositionsStatistikListe& GetListe() const { return m_liste; }

 private:
  Y_PositionsStatistikListe m_eigene;  // before m_liste, which may refer to it

 protected:
  static constexpr Y_LumoAnsicht s_ansicht = Y_LumoAnsicht::Mandant();
  bool Init(const Y_MwstSettings* settings, const Y_String_Set& komponenten);  // false: no settings; see the error
  X_Id GetMwstKey(const Y_ID& key) const;                                      // what an own key is counted as
  bool Fail(const Y_LStringW& identifikation);                                 // false

  Y_PositionsStatistikListe& m_liste;
  const Y_MwstSettings* m_mwstSettings = nullptr;
};
