#pragma once
#include <memory>

#include "lumo/fwd.h"

// What a partner asks for or orders gets the own prices and his discounts: his document names what he reckons to pay.
// What a branch has sent keeps the price that was agreed there, over the own costs. One object is for the positions of
// one document.
class Y_PartnerPreise {
 public:
  bool Ersetze(IPosTabEntry& entry, const Y_InTransferBeleg& quelle, const IBeleg& ziel);  // false: reported
  // Of a line that was copied out of the document of a partner. False: reported.
  bool DoWorkForCopy(IPosTabEntry& kopie, const IPosTabEntry& quelle);
  bool ErsetzeGefragte(IPosTabEntry& entry, const IBeleg& ziel);  // of an inquiry or an order
  // Of an exchange, whose file has neither costs nor materials and times: the own ones are added. What is sold keeps
  // the price that was sent. False: it is bought, and no module can tell its price.
  bool BepreiseAusgetauschte(IPosTabEntry& kopie, bool umgewandelt, bool gekauft);
  // Where the modules were silent when it came, it is sold over no costs. For who needs them, a copy that has the own
  // ones; null: it has some. What no module can tell is reported.
  std::unique_ptr<IPositionEntry> CreateMitKosten(IPositionEntry& verkaufte);
  // The inquiry or the order that the position stands in. Null: its prices are agreed, or the own ones.
  static const Y_InTransferBeleg* FindAnfrage(const IPositionEntry& position);

 private:
  static bool HatKosten(IPosTabEntry& entry);                        // and all below it
  bool ErsetzeAusgetauschte(IPosTabEntry& entry, bool umgewandelt);  // converted to articles or not
  bool Bewerte(IPosTabEntry& entry, int mode);

  bool m_stammdatenGelesen = false;
};
