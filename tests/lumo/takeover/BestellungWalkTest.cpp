// Orders change at random while a purchase order asks for their windows, or for the shutters on them alone. Whoever
// then asks for all orders buys each piece once, at its price.

#include "../../../examples/host/Technik.h"
#include "lumo/documents/YAusgehendeBestellung.h"
#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/postab/YLumoVisitorHelper.h"
#include "lumo/process/YVorgangManager.h"
#include "lumo/status/YPositionsStatusManager.h"
#include "lumo/subentries/YAnbauEntry.h"
#include "lumo/subentries/YAnbauZuschlaege.h"
#include "lumo/subentries/YPosExtensionListe.h"
#include "support/TestUebernahme.h"
#include "support/Walk.h"

namespace {
// Plays random steps against two to four orders and one purchase order. Each step changes one
// order, brings its totals up to date and may buy a few pieces of one position. At fixed steps the
// rest is bought too, and the whole purchase order is compared with sums counted from the orders
// themselves. The orders are kept as ids and looked up anew for each use, so the list also holds
// across the saving and loading in between.
class BestellungWalk : public Walk<TestUebernahme> {
 protected:
  void SetUp() override {
    auto& angebot = Neu<Y_Angebot>();
    AddFenster(angebot);
    AddFenster(angebot);
    for (const bool rest : {false, true}) {  // both have positions with the same ids
      auto& auftrag = Neu<Y_Auftrag>();
      for (int i = 0; i < 2; ++i)
        if (const int alle = Pos(angebot, i).GetUebergebbareStk().Anzahl(); alle > 0)
          Nimm(auftrag, Pos(angebot, i), rest ? alle : 1 + Bis(alle));
      // The first order may have taken the whole quote, which leaves nothing for the second. A
      // window of its own keeps each order from being empty, as Aendere picks from its positions.
      AddFenster(auftrag);
      auftraege.push_back(auftrag.GetKid());
    }
  }

  static Y_AnbauEntry& Rollladen(const IPositionEntry& fenster) {
    return *dynamic_cast<const Y_KonstruktionsEntry&>(fenster).GetAnbauten().at(0);
  }
  static void SetRolllaeden(const IPositionEntry& fenster, int stueck) {  // each with its colour
    // A surcharge has a count of its own. BestelleAlles expects 10.00 per shutter, so two shutters
    // in colour must come to 2 x 60.00.
    for (IPosExtensionEntry* farbe : YGetZuschlaege(Rollladen(fenster))) farbe->SetStueck(stueck);
    Rollladen(fenster).SetStueck(stueck);
  }
  void AddFenster(IBeleg& beleg) {
    const auto& fenster = AddKonstruktion(beleg, {.farbig = Bis(2) == 0, .mitRollladen = true}, 1 + Bis(4));
    // The same value that SetLieferant gives a supplier who is asked for shutters alone.
    Rollladen(fenster).GetDaten().m_datengeber = Stammdaten::Datengeber;
    SetRolllaeden(fenster, 1 + Bis(2));
  }

  void Aendere(IBeleg& auftrag) {
    Y_PosTab& posTab = *auftrag.GetPositionsDaten();
    // Both may be the same position, which Vereine then leaves alone.
    IPositionEntry &fenster = Pos(auftrag, Bis(posTab.Anzahl())), &andere = Pos(auftrag, Bis(posTab.Anzahl()));
    switch (Bis(8)) {
      // Splits off 1 to n - 1 pieces, so of three pieces one or two, and neither part is left
      // empty. A single piece is not split.
      case 0: return void(fenster.GetStueck() > 1 && Teile(fenster, 1 + Bis(fenster.GetStueck() - 1)));
      case 1: return Vereine(fenster, andere);
      case 2: return fenster.SetStueck(fenster.GetStueck() + Bis(3));
      case 3: return fenster.SetStueck(std::max(1, fenster.GetStueck() - 1));
      case 4: return AddFenster(auftrag);
      case 5: return SetRolllaeden(fenster, 1 + Bis(2));
      case 6: return void(posTab.AddTail(Y_BelegManager::CreatePositionsKopie(&posTab, &fenster)));
      default: return Kopiere(auftrag);
    }
  }
  void Vereine(IPositionEntry& fenster, IPositionEntry& teil) {  // as a measurement does with the parts of a position
    // Only parts that came from the same position of the previous document are joined.
    if (&fenster == &teil || fenster.GetVorgaengerPosId() != teil.GetVorgaengerPosId()) return;
    Y_Kid_Array stuecke;
    for (const Y_StueckStatus& stueck : teil.GetPosState()->GetConstIterator()) stuecke.AddTail(stueck.GetKid());
    // The merged state is built from both positions, so it has to be set before the second one is
    // removed.
    fenster.SetState(Y_PositionsStatusManager::CreateStateForMerge(fenster.GetPosState(), teil.GetPosState(), stuecke));
    Y_ListPos pos;
    fenster.GetPosTab()->pFindPosition(teil.GetKid(), pos);
    fenster.GetPosTab()->RemoveAt(pos);
  }
  void Kopiere(const IBeleg& auftrag) {
    // Two copies at most, on top of the two orders from SetUp. They get the numbers 2 and 3 from
    // the size of the list.
    if (auftraege.size() == 4) return;
    auto kopie = Y_VorgangManager::CreateBelegKopie(vorgang, &auftrag);
    kopie->SetBelegNummer(MakeString(int(auftraege.size())));
    // The id is read before the copy is moved into the process, since the pointer is empty
    // afterwards.
    auftraege.push_back(kopie->GetKid());
    Verlange(vorgang->InsertBeleg(std::move(kopie), true), "a copy");
  }

  void SetLieferant(bool nurRolllaeden) {
    Y_ExchangeItemClass lieferant = CreatePartnerDaten(Y_ID(9100), L"L-1", Stammdaten::Inland);
    if (nurRolllaeden) lieferant.AddItem(L"id_datengeber", Stammdaten::Datengeber);
    Verlange(bestellung->SetEmpfaengerData(lieferant, NoError()), "a supplier");
  }
  void BestelleEinige(IPositionEntry& fenster) {
    SetLieferant(Bis(2));
    Y_StkUebDataListe stuecke = fenster.GetAnTransferBelegUebergebbareStk();
    // Drops pieces from the front but leaves at least one, then buys a run of what remains. Of
    // five pieces with two dropped, that is the third alone, or up to the fifth.
    stuecke.erase(stuecke.begin(), stuecke.begin() + Bis(stuecke.Anzahl()));
    Verlange(Versuche(*bestellung, fenster, stuecke.First(1 + Bis(stuecke.Anzahl()))), "some pieces");
  }
  // A window is bought at 150.00, a shutter at 50.00; 25.00 and 10.00 more in colour.
  void BestelleAlles(bool nurRolllaeden) {
    SetLieferant(nurRolllaeden);
    Y_BelegListe geaendert;
    int fenster = 0, rolllaeden = 0, summe = 0;
    for (const Y_ID& kid : auftraege) {
      IBeleg& auftrag = GetBeleg(kid);
      Verlange(bestellung->UebernehmeAllePositionenAusVorgBeleg(
                   &auftrag, geaendert, Y_MultiState(nurRolllaeden ? IBeleg::NurDatengeber : 0)),
               "all pieces");
      for (const IPositionEntry* position : *auftrag.GetPositionsDaten()) {
        const int stueck = position->GetStueck(), jeFenster = Rollladen(*position).GetStueck();
        const bool farbig = position->GetPosExtensionListe()->Anzahl() > 1;
        fenster += stueck;
        rolllaeden += stueck * jeFenster;
        // Two coloured windows with one shutter each make 2 x (175 + 60) = 470, or 2 x 60 = 120
        // for the shutters alone.
        summe += stueck * ((nurRolllaeden ? 0 : 150 + 25 * farbig) + jeFenster * (50 + 10 * farbig));
      }
    }
    const std::vector<int> stueckZahlen = StueckZahlen(*bestellung);
    // These are totals of the purchase order as a whole, with what earlier steps bought. Shutters
    // count as pieces only where they are bought without their windows.
    EXPECT_EQ(std::accumulate(stueckZahlen.begin(), stueckZahlen.end(), 0), nurRolllaeden ? rolllaeden : fenster);
    EXPECT_EQ(bestellung->GetBelegPositionsSumme(Mandant), Betrag(summe));
    // Positions in different orders can have the same id, so they need different ones once they
    // stand together here.
    std::set<Y_ID> kids;
    Y_LumoVisitorHelper::ForEachEntry(*bestellung->GetPositionsDaten(), [&](IPosTabEntry& entry) {
      EXPECT_TRUE(kids.insert(entry.GetKid()).second) << "two entries with one id";
      return true;
    });
  }

  std::vector<Y_ID> auftraege;
  const Ref<Y_AusgehendeBestellung> bestellung = Merke(Neu<Y_AusgehendeBestellung>());
};

TEST_P(BestellungWalk, EachPieceIsBoughtOnce) {
  for (int schritt = 0; schritt < 40 && !HasFailure(); ++schritt) {
    SCOPED_TRACE(schritt);
    IBeleg& auftrag = GetBeleg(Eines(auftraege));
    Aendere(auftrag);
    ASSERT_TRUE(auftrag.GetPositionsDaten()->AktualisiereAlles() && auftrag.AktualisiereAlles());
    if (Bis(3) == 0) BestelleEinige(Pos(auftrag, Bis(auftrag.GetPositionsDaten()->Anzahl())));
    // Falls on steps 7, 15, 23, 31 and 39, each time for the windows or for the shutters alone.
    // Saving follows on steps 9, 19, 29 and 39, so the last step does both.
    if (schritt % 8 == 7) BestelleAlles(Bis(2));
    if (schritt % 10 == 9) SpeichereUndLade();
  }
}
INSTANTIATE_TEST_SUITE_P(Seeds, BestellungWalk, testing::Range(0u, 12u));
}  // namespace
