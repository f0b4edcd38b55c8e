#pragma once
#include "lumo/documents/IBelegVisitor.h"
#include "lumo/printdata/YDruckDatenErstellerBasis.h"
#include "platform/trade/YAtPictureExportFormat.h"

// The print data of one document, "belegdruck": its head, and by its kind positions, totals, payment, weight and the
// documents that it was made from. A bill of quantities has none.
//   Y_BelegDruckDatenErsteller druck(workSpace, thread);
//   if (druck.DoWork(beleg, Y_LumoAnsicht::Gp(), {}, textFormat, bildFormat)) Print(druck.GetExchangeData());
class Y_BelegDruckDatenErsteller : public Y_DruckDatenErstellerBasis, public IBelegVisitor {
  Y_CLASS(Y_BelegDruckDatenErsteller)
  Y_BelegDruckDatenErsteller(IWorkSpace* workSpace, Y_ExchangeItemClass& ziel, IWorkerThread* thread)
      : Y_DruckDatenErstellerBasis(ziel, thread), m_workSpace(workSpace) {}
  Y_BelegDruckDatenErsteller(IWorkSpace* workSpace, IWorkerThread* thread)
      : Y_DruckDatenErstellerBasis(L"belegdruck", thread), m_workSpace(workSpace) {}

  // nachtrag: null for all positions, 0 for those without supplements, from 1 on for those of that supplement
  bool DoWork(IBeleg* beleg, const Y_LumoAnsicht& ansicht, X_Int32 nachtrag, const Y_AtLangtextExportFormat& textFormat,
              const Y_AtPictureExportFormat& bildFormat);

  bool VisitAngebot(Y_Angebot* beleg) override;
  bool VisitAuftrag(Y_Auftrag* beleg) override;
  bool VisitHauptAuftrag(Y_HauptAuftrag* beleg) override;
  bool VisitBetriebsAuftrag(Y_BetriebsAuftrag* beleg) override;
  bool VisitLieferschein(Y_Lieferschein* beleg) override;
  bool VisitRechnung(Y_Rechnung* beleg) override;
  bool VisitAbschlagsZahlung(Y_AbschlagsZahlung* beleg) override;
  bool VisitGutschrift(Y_Gutschrift* beleg) override;
  bool VisitTeilRechnung(Y_TeilRechnung* beleg) override;
  bool VisitSchlussRechnung(Y_SchlussRechnung* beleg) override;
  bool VisitBuergschaftsRechnung(Y_BuergschaftsRechnung* beleg) override;
  bool VisitVertrag(Y_Vertrag* beleg) override;

 protected:
  using Item = Y_ExchangeItemClass;
  static bool NeedsToDisableSicherheitsEinbehalt(const Y_AbschlagsZahlung* beleg);

  // The head
  bool BaseBelegDataToExchangeItem(IBeleg& beleg, Item& item);
  bool VorgangDataToExchangeItem(const Y_VkVorgang& vorgang, Item& item);
  bool VorTextToExchangeItem(const IBeleg& beleg, Item& item);
  bool NachTextToExchangeItem(const IBeleg& beleg, Item& item);
  static bool EinsatzEmpfehlungToExchangeItem(const IBeleg& beleg, Item& item);
  bool ZahlungsDataToExchangeItem(const IBeleg& beleg, Item& item);

 private:
  enum Block { Positionen = 1, OhnePreise = 2, Abschlaege = 4, Summen = 8, Zahlung = 16, Gewicht = 32 };
  static constexpr int s_verkauf = Positionen | Summen | Zahlung;
  struct BelegText;

  bool PrintKopie(std::unique_ptr<IBeleg> kopie);
  bool Print(IBeleg* beleg, int bloecke);
  bool AddPositionen(const IBeleg& beleg, bool ohnePreise, Item& item);
  bool AddAbschlaege(const IBeleg& beleg, Item& item);
  bool AddSummen(const IBeleg& beleg, int flags, Item& item);
  bool AddGewicht(const IBeleg& beleg, Item& item);
  // False: they cannot be found. One that cannot be written only clears vollstaendig.
  bool AddVorgaenger(const auto* beleg, auto ermittle, const auto& liste, bool& vollstaendig);
  bool VorgaengerDataToExchangeItem(const IBeleg& beleg, bool mitSummen, Item& item);
  bool PrintRechnung(auto* beleg, int bloecke, auto auftraege, auto lieferscheine);

  void AddKopfWerte(const IBeleg& beleg, Item& item) const;
  bool AddKonditionen(const IBeleg& beleg, Item& item) const;
  bool AddBelegSummen(IBeleg& beleg, Item& item);
  bool AddBelegText(const IBeleg& beleg, const BelegText& art, Y_BelegTextManager&& manager, Item& item);

  IWorkSpace* const m_workSpace;
};
