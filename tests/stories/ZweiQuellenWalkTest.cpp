// Two orders or quotes with terms of their own, in one document: it costs what both of them do, or the user hears that
// they have agreed on something else. He hears it only then.
#include "lumo/documents/YHauptAuftrag.h"
#include "lumo/documents/YVertrag.h"
#include "stories/Abrechnung.h"
#include "support/Walk.h"

namespace {
// NeueQuelle builds a document with random conditions, Vereinige merges two into one target, and
// Pruefe compares the target's sum with the two separate ones.
class ZweiQuellen : public Walk<Abrechnung> {
 protected:
  void AddBedingung(IBeleg& beleg) {
    switch (Bis(8)) {
      case 0: return AddBetragsZeile<Y_LieferartEntry>(beleg, Eines({80.0, 0.0}));
      case 1: return AddProzentZeile<Y_ZuAbschlagEntry>(beleg, Eines({-5.0, -7.0, 0.0}));
      case 2: return AddProzentZeile<Y_KundenRabattEntry>(beleg, -4);
      case 3: return AddBetragsZeile<Y_ZuAbschlagEntry>(beleg, -31.17);
      case 4: return AddBetragsZeile<Y_ZuAbschlagNachMwstEntry>(beleg, -21.43);
      // Rounds the current sum down to a full ten, so 1234.56 becomes 1230. Draws without a case
      // of their own end here.
      default: Verlange(RundeAuf(std::floor(beleg.GetBelegSumme(Mandant).ToDouble() / 10) * 10, beleg), "rounding");
    }
  }
  template <class Beleg>
  IBeleg& NeueQuelle() {
    auto& quelle = Neu<Beleg>();
    for (int i = Zahl(1, 2); i > 0; --i)
      AddPosition(quelle, Zahl(1, 3), Eines({100.0, 133.33, 250.0, 99.95})).SetKundenRabattFaehig(true);
    // The rounding condition reads the document's sum, so the totals have to be there before the
    // first condition is added.
    Verlange(quelle.AktualisiereAlles(), "the totals");
    for (int i = Bis(3); i > 0; --i) AddBedingung(quelle);
    return quelle;
  }
  // The positions of both and the totals of one, before those of the other or after them
  void Vereinige(IBeleg& ziel, IBeleg& eine, IBeleg& andere) {
    const bool summenZuletzt = Bis(2);
    NimmAlles(ziel, eine);
    if (summenZuletzt) NimmAlles(ziel, andere);
    // Only the conditions of the first source are taken over as a whole. Where the second has
    // other ones, the sums part and the hint is due.
    ASSERT_TRUE(ziel.UebernehmeZuAbschlagAusVorgBeleg(&eine));
    if (!summenZuletzt) NimmAlles(ziel, andere);
  }
  void Pruefe(const IBeleg& ziel, const IBeleg& eine, const IBeleg& andere) {
    const Y_Currency erwartet = eine.GetBelegSumme(Mandant) + andere.GetBelegSumme(Mandant);
    const bool istGleich = (ziel.GetBelegSumme(Mandant) - erwartet).Abs() < Betrag(0.03);
    // Fails both ways: when the sums differ by 0.03 or more without the hint, and when the hint
    // comes although they agree.
    EXPECT_EQ(errors.Has(L"ERF_HINT_ANDERE_ZUABSCHLAEGE"), !istGleich)
        << ziel.GetBelegSumme(Mandant).ToDouble() << " for " << erwartet.ToDouble() << '\n'
        << GetMeldungen();
    errors.Clear();
  }
};

TEST_P(ZweiQuellen, CostTogetherWhatTheyDoApart) {
  IBeleg &angebot = NeueQuelle<Y_Angebot>(), &anderes = NeueQuelle<Y_Angebot>();
  IBeleg& bestellt = Bis(2) ? Neu(L"Y_HauptAuftrag") : Neu(L"Y_Auftrag");
  Vereinige(bestellt, angebot, anderes);
  Pruefe(bestellt, angebot, anderes);
}

TEST_P(ZweiQuellen, AreBilledTogetherAsApart) {
  IBeleg &auftrag = NeueQuelle<Y_Auftrag>(), &anderer = NeueQuelle<Y_Auftrag>();
  // A contract rules out delivery notes, and the second draw is made only without a contract.
  const bool unterVertrag = Bis(3) == 0, geliefert = !unterVertrag && Bis(2);
  IBeleg& eine = unterVertrag ? FolgeMitSummen<Y_Vertrag>(auftrag)
                 : geliefert  ? Folge<Y_Lieferschein>(auftrag, &auftrag)
                              : auftrag;
  IBeleg& andere = geliefert ? Folge<Y_Lieferschein>(anderer, &anderer) : anderer;
  auto& rechnung = Neu<Y_Rechnung>(unterVertrag ? &eine : nullptr);
  Vereinige(rechnung, eine, andere);
  // Measured against the orders, even where a contract or delivery notes stand in between.
  Pruefe(rechnung, auftrag, anderer);
}

// Seeds 0 to 39, for each of the two tests.
INSTANTIATE_TEST_SUITE_P(Seeds, ZweiQuellen, testing::Range(0u, 40u));
}  // namespace
