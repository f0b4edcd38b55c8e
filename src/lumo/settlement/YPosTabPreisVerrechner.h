#pragma once
#include <optional>

#include "lumo/fwd.h"
#include "lumo/postab/YLumoAnsicht.h"
#include "platform/core/YCurrency.h"
#include "platform/core/YError.h"

// Changes the prices of entries so that their sum changes by an amount or a percentage. An entry counts with all
// pieces of the entries above it, and with what counts of those below it. False: see GetError; the entries before the
// one that failed stay changed.
class Y_PosTabPreisVerrechner {
 public:
  Y_PosTabPreisVerrechner(Y_LumoAnsicht ansicht, const Y_PosTab* posTab);  // the table gives the currency; may be null
  Y_PosTabPreisVerrechner(const Y_PosTabPreisVerrechner&) = delete;
  Y_Error& GetError() { return m_error; }

  static bool CanHavePreis(const IPosTabEntry* entry);  // else its price is zero, and stays so
  Y_Currency BerechneGesamtSumme(const Y_PosTabEntryListe& entries) const;

  // By the size of their totals, or evenly when all are zero. Options follow in proportion. What rounding leaves goes
  // to the entry with the fewest pieces; rest is the size of what that cannot take.
  bool VerrechneBetrag(const Y_PosTabEntryListe& entries, const Y_Currency& betrag, Y_Currency& rest);
  // Scales the basic prices; rest is what their sum lacks.
  bool VerrechneAnteil(const Y_PosTabEntryListe& entries, const Y_Prozent& prozent, Y_Currency& rest);

 private:
  struct Posten;
  struct Summen;
  std::optional<Posten> Open(IPosTabEntry& entry);  // none: it has no price, which is an error
  bool Refuse(const IPosTabEntry& entry);           // its price cannot be calculated or changed
  std::optional<Summen> SumUp(const Y_PosTabEntryListe& entries);
  bool SpreadGleich(const Y_PosTabEntryListe& entries, Y_Currency betrag);
  bool SpreadNachGroesse(const Y_PosTabEntryListe& entries, Y_Currency betrag, Y_Currency summe);  // of their sizes
  bool AdaptZielwert(const Y_PosTabEntryListe& entries, Y_Currency ziel, Y_Currency& rest);
  Y_Currency Runde(double betrag) const;

  const Y_LumoAnsicht m_ansicht;
  const Y_Waehrung* const m_waehrung;
  Y_Error m_error;
};
