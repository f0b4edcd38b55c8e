// Whatever is agreed on the totals of an order: the invoices ask for it, or who writes them hears that they do not.
#include "lumo/documents/YVerrechnungsSettings.h"
#include "lumo/documents/YVertrag.h"
#include "lumo/totals/YBruttoSummenController.h"
#include "lumo/totalstable/YSumTabZeilenArten.h"
#include "support/TestUebernahme.h"

namespace {
// The parameter is the number of the agreement on the first order, as Vereinbare counts them. A
// combination passes when the totals agree or when a message was logged, because Pruefe compares
// nothing once errors holds one.
class Abreden : public TestUebernahme, public testing::WithParamInterface<int> {
 protected:
  // A percentage of zero means that none is given, and the amount is set instead: Add(beleg, 0,
  // 80) sets 80.
  template <class Zeile>
  void Add(IBeleg& beleg, double prozent, double betrag = 0) {
    AddZeile<Zeile>(beleg, [&](ISumTabEntry& zeile) {
      return prozent ? zeile.SetZuschlagProzentTo(prozent) : zeile.SetZuschlagBetragTo(Mandant, Betrag(betrag));
    });
  }
  // Has to match the cases of Vereinbare, which are 0 to 9 and the default as 10, and the range at
  // the end of these tests.
  static constexpr int Anzahl = 11;
  void Vereinbare(IBeleg& auftrag, int was) {
    switch (was) {
      case 0: return;
      case 1: return Add<Y_ZuAbschlagEntry>(auftrag, -10);
      case 2: return Add<Y_ZuAbschlagEntry>(auftrag, 0, -50);
      case 3: return Add<Y_LieferartEntry>(auftrag, 0, 80);
      case 4: return Add<Y_KundenRabattEntry>(auftrag, -10);
      case 5: return Add<Y_KundenRabattEntry>(auftrag, 0, -20);
      case 6: return Add<Y_ZuAbschlagNachMwstEntry>(auftrag, 0, 11.90);
      case 7: return Add<Y_GewaehrleistungsEinbEntry>(auftrag, -5);
      case 8: {
        Y_VerrechnungsSettings inDiePreise;
        inDiePreise.SetPercentageMode();
        Add<Y_KundenRabattEntry>(auftrag, -10);
        return Verlange(auftrag.VerrechneKundenRabatt(inDiePreise, nullptr), "settling a discount");
      }
      // Runs case 8 first, so the 5 % meet an order whose earlier discount is already settled.
      case 9: Vereinbare(auftrag, 8); return Add<Y_KundenRabattEntry>(auftrag, -5);
      default: {
        // The cast cuts the gross total to whole units: two lines of 300.15 at 19 and 7 % come to
        // 678.34, and 678 is asked for.
        const Y_Currency ziel(std::int64_t(auftrag.GetBelegBruttoSumme(Mandant).ToDouble()), 0);
        Verlange(Y_BruttoSummenController(Mandant, auftrag.GetSummenDaten()).ChangeBruttoSummeTo(ziel) &&
                     auftrag.AktualisiereAlles(),
                 "rounding");
      }
    }
  }
  Y_Auftrag& NeuerAuftrag(double preis, int was) {
    auto& auftrag = Neu<Y_Auftrag>();
    for (const Y_ID& mwstKey : {Stammdaten::Mwst19, Stammdaten::Mwst7})
      AddPosition(auftrag, 3, preis, mwstKey).SetKundenRabattFaehig(true);
    Vereinbare(auftrag, was);
    // Messages from making the order would otherwise switch off the comparison in Pruefe.
    errors.Clear();
    return auftrag;
  }
  void Pruefe(Y_Currency gefordert, Y_Currency vereinbart) {  // each document rounds its VAT
    if (errors.IsEmpty()) {
      EXPECT_LE((gefordert - vereinbart).Abs(), Betrag(0.05));
    }
  }
};

// The first one may be billed by a contract, which the invoice names then.
TEST_P(Abreden, OfTwoOrdersHoldInTheirCommonInvoiceOrAreNamed) {
  enum { MitJedem, NurMitDemErsten, VorAllen };  // the totals
  // Six cases for each agreement of the second order: three ways to take the totals, without and
  // with a contract. Case 16 is agreement 2, NurMitDemErsten, with a contract.
  for (int fall = 0; fall < 6 * Anzahl; ++fall) {
    const int andere = fall / 6, summen = fall % 3;
    const bool vertrag = fall % 6 >= 3;
    SCOPED_TRACE(testing::Message() << andere << ", " << summen << ", " << vertrag);
    auto &auftrag = NeuerAuftrag(100.05, GetParam()), &zweiter = NeuerAuftrag(77.77, andere);
    IBeleg& erster = vertrag ? static_cast<IBeleg&>(Folge<Y_Vertrag>(auftrag, &auftrag)) : auftrag;
    ASSERT_TRUE(!vertrag || erster.UebernehmeZuAbschlagAusVorgBeleg(&auftrag));
    errors.Clear();
    auto& rechnung = Neu<Y_Rechnung>(vertrag ? &erster : nullptr);
    // Here the totals of the second order arrive before any of its lines do.
    if (summen == VorAllen) {
      ASSERT_TRUE(rechnung.UebernehmeZuAbschlagAusVorgBeleg(&zweiter));
    }
    for (IBeleg* quelle : std::initializer_list<IBeleg*>{&erster, &zweiter}) {
      NimmAlles(rechnung, *quelle);
      if (summen == MitJedem || (summen == NurMitDemErsten && quelle == &erster)) {
        ASSERT_TRUE(rechnung.UebernehmeZuAbschlagAusVorgBeleg(quelle));
      }
    }
    Pruefe(rechnung.GetBelegSumme(Mandant), erster.GetBelegSumme(Mandant) + zweiter.GetBelegSumme(Mandant));

    errors.Clear();  // and what one of them leaves there holds for the other, at the latest with its totals
    // The order that stays: with a contract the second one is given back, otherwise the first.
    IBeleg& uebriger = vertrag ? erster : zweiter;
    GibAllesZurueck(rechnung, vertrag ? zweiter : auftrag);
    Pruefe(rechnung.GetBelegSumme(Mandant), uebriger.GetBelegSumme(Mandant));
    errors.Clear();
    ASSERT_TRUE(rechnung.UebernehmeZuAbschlagAusVorgBeleg(&uebriger));
    // A message is no way out here. With one order left its totals must fit, and the empty log
    // makes the next Pruefe really compare.
    EXPECT_TRUE(errors.IsEmpty());
    Pruefe(rechnung.GetBelegSumme(Mandant), uebriger.GetBelegSumme(Mandant));

    Pos(rechnung).SetKundenRabattFaehig(false);  // what the user leaves out only here stays out
    ASSERT_TRUE(rechnung.AktualisiereAlles() && rechnung.UebernehmeZuAbschlagAusVorgBeleg(&uebriger));
    const Y_Currency summe = rechnung.GetBelegSumme(Mandant);
    // Taking the totals once more, even from the order whose lines were given back, must not
    // change the sum by a cent.
    for (IBeleg* quelle : std::initializer_list<IBeleg*>{vertrag ? &zweiter : &auftrag, &uebriger})
      ASSERT_TRUE(rechnung.UebernehmeZuAbschlagAusVorgBeleg(quelle));
    EXPECT_EQ(rechnung.GetBelegSumme(Mandant), summe);
  }
}

TEST_P(Abreden, ThatComeAfterTheFirstPartialInvoiceHoldInTheLastOrAreNamed) {
  for (int spaetere = 0; spaetere < 8; ++spaetere) {  // what is billed is no longer settled, nor rounded
    if (GetParam() == 7 && spaetere == 7) continue;   // a document has one such retention
    SCOPED_TRACE(spaetere);
    auto& auftrag = NeuerAuftrag(100.05, GetParam());
    auto& erste = Neu<Y_TeilRechnung>(&auftrag);
    SetzeFort(erste);
    // One of the three pieces of a line is billed before the order changes. Only both invoices
    // together are compared with the order, so the last one has to bring in what was agreed later.
    for (IPositionEntry* position : *auftrag.GetPositionsDaten()) Nimm(erste, *position, 1);
    Vereinbare(auftrag, spaetere);
    errors.Clear();
    auto& letzte = Neu<Y_SchlussRechnung>(&auftrag);
    SetzeFort(letzte);
    NimmAlles(letzte, auftrag);
    Pruefe(erste.GetBelegSumme(Mandant) + letzte.GetBelegSumme(Mandant), auftrag.GetBelegSumme(Mandant));
  }
}
INSTANTIATE_TEST_SUITE_P(, Abreden, testing::Range(0, 11));
}  // namespace
