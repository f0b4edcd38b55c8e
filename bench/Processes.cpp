// A process with many orders and invoices, as that of a customer who orders every day.
#include "Growth.h"
#include "lumo/documents/YBelegListe.h"
#include "lumo/process/YVorgangManager.h"
#include "support/TestVorgang.h"

namespace {
struct Stammkunde : TestVorgang {
  explicit Stammkunde(int anzahl) : auftraege(anzahl / 5) {  // 10,000 of them take too long to write
    for (int i = 0; i < auftraege; ++i) {
      IBeleg& auftrag = Neu(L"Y_Auftrag");
      AddPosition(auftrag, 1, 100);
      if (i % 2 == 0) Folge(L"Y_Rechnung", auftrag);
    }
    rechnung = &Neu(L"Y_Rechnung");
  }
  bool BestimmeStatus() {
    return vorgang->UpdateBeleg(Y_ID(rechnung->GetKid()), rechnung) &&
           vorgang->GetVorgangStatus().CanEnableTeilRechnungCreation();
  }
  bool BieteAuftraegeAn() const {
    Y_BelegListe offene;
    return Y_VorgangManager::ErmittleInZielBelegUebernehmbareBelege(rechnung, vorgang, false, offene) &&
           offene.Anzahl() == auftraege / 2;
  }

  const int auftraege;
  IBeleg* rechnung;
};

const Growth<Stammkunde> s_stammkunde{
    {"ProcessStatus", "status of a process with a fifth as many orders", &Stammkunde::BestimmeStatus},
    {"OfferOrders", "offer them to an invoice", &Stammkunde::BieteAuftraegeAn}};
}  // namespace
