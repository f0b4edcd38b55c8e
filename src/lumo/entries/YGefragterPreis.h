#pragma once
#include <map>
#include <vector>

#include "lumo/fwd.h"
#include "platform/core/YCurrency.h"
#include "platform/core/YID.h"

// What a piece of a position cost, with all below it, when somebody asked last.
class Y_GefragterPreis {
 public:
  // Does it cost something else by now? What is built or booked in another way for the same price is news while there
  // are pieces to be billed, which get a line of their own.
  bool TakeAenderung(IPositionEntry& position);
  // The user has heard that some are billed at another price: another size is no news as long as this one stays.
  void NoteBekannt() { m_istBekannt = true; }

 private:
  struct Abzuege {  // the same price is another one with other VAT, or another discount on the totals
    explicit Abzuege(const IPosTabEntry& entry);
    auto operator<=>(const Abzuege&) const = default;
    Y_ID MwstKey, WarenGruppe;
    double MwstSatz = 0;  // for each key, once the whole document is without VAT
    bool IstRabattFaehig;
  };
  struct Bauteil {
    explicit Bauteil(const IPosTabEntry& entry);
    bool operator==(const Bauteil&) const = default;
    Y_LStringW ArtikelNr;
    std::vector<double> Masse;
    Y_ID Erloeskonto, KostenStelle, Provision;
    bool IstSkontoFaehig, IstDienstleistung;
  };
  bool KostetWie(const Y_GefragterPreis& anderer) const {
    return m_preise == anderer.m_preise && m_mwstKey == anderer.m_mwstKey;
  }

  std::map<Abzuege, Y_Currency> m_preise;  // none of 0.00
  Y_ID m_mwstKey;                          // of the position itself, which may cost nothing
  std::vector<Bauteil> m_bauart;
  bool m_istBekannt = false;
};
