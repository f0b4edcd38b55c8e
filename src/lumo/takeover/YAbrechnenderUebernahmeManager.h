#pragma once
#include <set>

#include "lumo/takeover/YPositionsUebernahmeManager.h"

// What all invoices share. A piece is billed in the position that was ordered: one of a delivery note in its order, and
// one of an order in the main order, where that bills a single partner. Every position on the way gives it up. One that
// was added on the way is billed from there. The user is told where that costs something else than in the order: in the
// main order, or beside earlier pieces of the position.
//
// What is in a contract is billed by that: it stays behind, and the user is told. A delivery note can have such pieces
// beside those of another order.
class Y_AbrechnenderUebernahmeManager : public Y_PositionsUebernahmeManager {
 public:
  using Y_PositionsUebernahmeManager::UebernehmeInBeleg;
  using Y_PositionsUebernahmeManager::Y_PositionsUebernahmeManager;
  bool UebernehmeInBeleg(IBeleg* quelle, IBeleg* ziel, const Y_PosUebDataListe& auftraege) override;

 protected:
  bool Bill(const Schritt& schritt, Y_Uebergabe an);  // from an order, a main order or a delivery note
  // Shows again what an earlier partial invoice or down payment has billed; it names what that one names.
  bool TakeAbgerechnetes(const Schritt& schritt, Y_Uebergabe an);
  static Y_StatusZeile FindVorgaengerZeile(Y_UebernahmeLauf& lauf, const Y_StatusZeile& zeile);  // none: reported
  static bool IsOhneStuecke(const Schritt& schritt);  // a text or the like, of which a copy is asked for
  Position CreatePositionsKopieForUebernahme(const Schritt& schritt, const IPositionEntry& vorlage) const override;

 private:
  using Weg = std::vector<Y_StatusZeile>;  // from the position that is asked to the one that bills its pieces
  bool Bill(const Schritt& schritt, Y_Uebergabe an, const Weg& weg);
  bool BillHere(const Schritt& schritt, Y_Uebergabe an, const Weg& weg);
  void ComparePreis(const Schritt& schritt, const Weg& weg, const Ankunft& ankunft, bool hatFruehere);
  void CompareWare(const Weg& weg);
  void ReportOhneAnteil(const IPositionEntry& zusaetzliche);

  std::set<Y_ID> m_gefragteSummen;
  Y_String_Array m_andersBerechnete;  // than their order has agreed
  Y_String_Array m_andersGelieferte;  // as their delivery note says, than the order
};
