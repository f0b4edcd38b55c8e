#pragma once
#include "lumo/production/YPosTabEntryZeitenManager.h"

// The working times of a construction or an attachment, which the technique module calculates ("kalkzeitliste"). Data
// that cannot be read leave the times as they were.
class Y_KonstruktionsEntryZeitenManager : public Y_PosTabEntryZeitenManager {
  Y_CLASS(Y_KonstruktionsEntryZeitenManager)
  using Y_PosTabEntryZeitenManager::Y_PosTabEntryZeitenManager;

  bool SetZeitenDaten(Y_ArtikelZeit& zeit, const Y_ExchangeItem* item, Y_ErrorLog& log);
  // Replaces the module's times; those that the user added stay, at the current rates.
  bool UpdateZeitenDaten(Y_ArtikelZeit& zeit, const Y_ExchangeItem* item, Y_ErrorLog& log);
  // No assignment of the master data bears on these times.
  bool UpdateZuordnungsDaten(Y_ArtikelZeit&, const Y_ExchangeItem*, const Y_MultiState&, Y_ErrorLog&) { return true; }

 private:
  bool FindListe(const Y_ExchangeItem* item, const Y_ExchangeItemSequence*& liste);  // true, null: there is to be none
};
