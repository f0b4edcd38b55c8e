#pragma once
#include <memory>

#include "lumo/fwd.h"

// What a partner asks for or orders gets the own prices and his discounts: his document names what he reckons to pay.
// That of an exchange keeps its price bases. One object is for the positions of one document.
class Y_PartnerPreise {
 public:
  bool Ersetze(IPosTabEntry& entry, const Y_InTransferBeleg& quelle, const IBeleg& ziel);  // false: reported
  // Of a line that was copied out of the document of a partner. False: reported.
  bool DoWorkForCopy(IPosTabEntry& kopie, const IPosTabEntry& quelle);
  bool ErsetzeGefragte(IPosTabEntry& entry, const IBeleg& ziel);     // of an inquiry or an order
  bool ErsetzeAusgetauschte(IPosTabEntry& entry, bool umgewandelt);  // of an exchange; converted to articles or not
  // What came by an exchange is sold over no costs. For who buys it, a copy with the own ones; null: it has some. What
  // no module can tell is reported.
  std::unique_ptr<IPositionEntry> CreateMitKosten(IPositionEntry& verkaufte);
  static bool HatEigeneKosten(const IPosTabEntry& entry);  // without those of what is below it
  // The inquiry or the order that the position stands in. Null: its prices are agreed, or the own ones.
  static const Y_InTransferBeleg* FindAnfrage(const IPositionEntry& position);

 private:
  static bool HatKosten(IPosTabEntry& entry);  // and all below it
  // Who makes it needs its materials and times, which are in no file. It is sold at the price that was sent.
  void ErgaenzeTechnik(IPosTabEntry& kopie, const Y_InTransferBeleg& quelle);
  bool Bewerte(IPosTabEntry& entry, int mode);

  bool m_stammdatenGelesen = false;
};
