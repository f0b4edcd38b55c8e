#pragma once
#include "lumo/takeover/YPositionsUebernahmeManager.h"

// What the documents for partners share: they get copies with pieces of their own, and the source stays as it is.
class Y_TransferUebernahmeManager : public Y_PositionsUebernahmeManager {
 public:
  using Y_PositionsUebernahmeManager::Y_PositionsUebernahmeManager;

 protected:
  Position CreateKopie(const Schritt& schritt) const;  // of the position that is asked for; null: failed
  static bool Send(const Schritt& schritt, Position kopie);
  // The source does not know what a partner was asked for, but the line does. A position that is asked for again takes
  // the place of that line, and this is the request for the pieces of both.
  static Y_PosUebData Unite(const Schritt& schritt, IPositionEntry& neue);
  void PrepareForEmpfaenger(const Schritt& schritt, IPositionEntry& kopie) const override;
  // The user hears when the line that it replaces had another price, or a text of his own.
  static void TellErsetzte(const Schritt& schritt, const IPositionEntry& neue);
};
