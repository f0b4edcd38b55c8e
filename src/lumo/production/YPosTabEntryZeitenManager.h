#pragma once
#include "lumo/managers/YPosTabEntryManager.h"
#include "platform/calc/YEinzelZeit.h"

// Builds and renews the working times of an entry from the master data of its article. A time whose workplace is
// unknown is left out and named in the log; what makes an operation answer false stands in GetError.
class Y_PosTabEntryZeitenManager : public Y_PosTabEntryManager {
  Y_CLASS(Y_PosTabEntryZeitenManager)
  explicit Y_PosTabEntryZeitenManager(IPosTabEntry* entry) : m_entry(entry) {}

  bool SetZeitenDaten(Y_ArtikelZeit& zeit, const Y_ExchangeItem* item, Y_ErrorLog& log);  // from "zeitenliste"
  // Rates and factors of the workplaces
  bool UpdateZeitenDaten(Y_ArtikelZeit& zeit, const Y_ExchangeItem*, Y_ErrorLog&);
  bool UpdateZuordnungsDaten(Y_ArtikelZeit& zeit, const Y_ExchangeItem* item, const Y_MultiState&, Y_ErrorLog& log) {
    return SetZeitenDaten(zeit, item, log);
  }
  // What the variant takes beyond the reference: its times behind the negated ones of the reference. What was typed for
  // the difference itself stays.
  bool CopyZeitenDaten(Y_ArtikelZeit& zeit, IPosTabEntry* referenz, IPosTabEntry* variante, Y_ErrorLog&);
  // To the window that a variant becomes, what was typed for the variant
  static void AddGetippte(Y_ArtikelZeit& fenster, const Y_ArtikelZeit& variante);

 protected:
  struct ListenForm {
    Y_LStringW minutenKey, platzKey;
    bool ausTechnik;
    bool lueckenErlaubt;  // an element without one of its values is left out and logged, and the reading goes on
  };
  bool ReadListe(const Y_ExchangeItemSequence& liste, const ListenForm& form, const Y_ArtikelZeit& zeit,
                 Y_EinzelZeiten& gelesen, Y_ErrorLog& log);                     // appends to gelesen
  bool RenewArbeitsplaetze(const Y_ArtikelZeit& zeit, Y_EinzelZeiten& zeiten);  // all, also after a failure
  static void Replace(Y_ArtikelZeit& zeit, Y_EinzelZeiten zeiten);

  IPosTabEntry* m_entry;  // not owned
};
