// Whatever a document holds, its sums agree with each other to the cent.

#include "lumo/checkers/YRabattEinstellungen.h"
#include "lumo/documents/YVerrechnungsSettings.h"
#include "lumo/postab/YLumoVisitorHelper.h"
#include "lumo/status/YPosTabEntryArt.h"
#include "lumo/subentries/IZubehoerEntry.h"
#include "lumo/totals/YBruttoSummenController.h"
#include "platform/calc/YAtZubehoerPreisDarst.h"
#include "support/TestSummen.h"
#include "support/Walk.h"

namespace {
// Alters a random document step by step and adds its lines up again after every step. The draws
// come from Walk: Bis(n) picks a number below n, and Eines picks one of the given values.
class ZufallsSummen : public Walk<TestSummen> {
 protected:
  ZufallsSummen() : Walk(Ausland) {}
  // From 0.01 to 12.00 and thus never zero. It serves as a percentage as well as an amount.
  double Satz() { return (1 + Bis(1200)) / 100.0; }

  void AddPosition() {
    const bool kleinteil = !Bis(5);  // the rounded unit prices of these make other sums in each currency
    // One position in five costs at most 1.00 apiece but may have 2000 pieces, where half a cent
    // of rounding per piece grows to 10.00.
    Add({.Preis = (1 + Bis(kleinteil ? 100 : 250000)) / 100.0,
         .Stueck = 1 + Bis(kleinteil ? 2000 : 9),
         .Mwst = Eines({Mwst19, Mwst7}),
         .Gruppe = Eines({Fenster, Tueren, Zubehoer}),
         .Montage = !Bis(4),
         .Rabatt = Bis(3) ? 0 : Satz()});
    IPositionEntry& position = *Positionen().pLast();
    if (!Bis(4)) position.SetPosArt(CreateArt());
    for (int i = Bis(3); i > 0; --i) {
      IZubehoerEntry& zubehoer = AddZubehoer(position, Satz());
      zubehoer.SetPreisDarstellung(Eines({Y_AtZubehoerPreisDarst::EinzelPreis(), Y_AtZubehoerPreisDarst::Verrechnet(),
                                          Y_AtZubehoerPreisDarst::Verborgen()})
                                       .Get());
      if (!Bis(3)) zubehoer.SetPosArt(CreateArt());
    }
    // The entry was altered after it had joined the list, so the list is told of its new kind and
    // accessories before anything is summed.
    ASSERT_TRUE(Positionen().UpdateAt(Positionen().GetLastPos(), &position));
  }
  std::unique_ptr<Y_PosTabEntryArt> CreateArt() {
    if (!Bis(3)) return std::make_unique<Y_PosTabEntryArtStandard>();
    if (Bis(2)) return std::make_unique<Y_PosTabEntryArtOptional>();
    return std::make_unique<Y_PosTabEntryArtBedarf>();
  }

  void AddZeile() {
    const auto zuAbschlag = [&](Y_ZuAbschlagVorMwstEntry& zeile) {
      const double wert = Satz() * Eines({1, -1});
      if (!(Bis(2) ? Prozent(wert)(zeile) : Absolut(wert)(zeile))) return false;
      // A surcharge gets a VAT key of its own, whereas a deduction is spread over the keys that
      // the document has.
      if (wert > 0) zeile.SetMwst(Eines({Mwst19, Mwst7}));
      // Half of the lines keep their default reference, so both ways of finding the base occur in
      // one document.
      return Bis(2) || zeile.SetSummenBezug(Y_AtZuAbschlagsSummenBezug::PosSummenBezug());
    };
    const auto inStufen = [&](Y_ZuAbschlagEntry& zeile) {
      return zuAbschlag(zeile) && zeile.SetStaffelRabatt(Staffel({{0, Satz()}, {1000, Satz()}, {5000, Satz()}})) &&
             zeile.SetVariabel(true);
    };
    switch (Bis(8)) {
      case 0: Bis(3) ? Add<Y_KundenRabattEntry>(Prozent(-Satz())) : Add<Y_KundenRabattEntry>(Absolut(-Satz())); break;
      case 1: AddGruppenRabatt(-Satz(), {Eines({Fenster, Tueren}), Eines({Tueren, Zubehoer})}); break;
      case 2: Add<Y_ZuAbschlagEntry>(zuAbschlag); break;
      case 3: Add<Y_LieferartEntry>(zuAbschlag); break;
      case 4: Add<Y_ZuAbschlagNachMwstEntry>(Absolut(Satz() * Eines({1, -1}))); break;
      case 5:
        // A table that already has a security does not get a second one, and the step changes
        // nothing. The same holds for the warranty retention below.
        if (!Summen().ContainsSicherheitsEinbehalt()) Add<Y_SicherheitsEinbEntry>(Prozent(-Satz()));
        break;
      case 6:
        if (!Summen().ContainsGewaehrleistungsEinbehalt()) Add<Y_GewaehrleistungsEinbEntry>(Prozent(-Satz()));
        break;
      case 7: Add<Y_ZuAbschlagEntry>(inStufen); break;
    }
  }

  void Aendere() {
    using Rabatt = Y_AtKdRabBerechnungsArt;
    using Mwst = Y_AtMWSTBerechnungsArt;
    // Three of 18 draws add a position and four add a line, against one each for removing them, so
    // the documents tend to grow.
    switch (Bis(18)) {
      case 0:
      case 1:
      case 2: return AddPosition();
      case 3:
        ASSERT_TRUE(beleg->ChangeKdRabBerechnungsArtTo(
            Eines({Rabatt::QuendKundenRabatt(), Rabatt::WarenGruppenRabatt()}), nullptr));
        return;
      case 4:
        return SetMwst(Eines({Mwst::ViaMandant(), Mwst::ViaMandant(), Mwst::OhneBerechnung(), Mwst::NachParagraph13()}),
                       !Bis(4));
      case 5:
        // The first position has to stay, because VerteileBetrag depends on it.
        if (Positionen().Anzahl() > 1) {
          ASSERT_TRUE(Positionen().RemoveAt(Positionen().GetLastPos()));
        }
        return;
      case 6: return VerteileBetrag();
      case 7: return VerrechneRabatt();
      case 8: ASSERT_TRUE(beleg->AktualisiereGpPreise(0.5 + Satz() / 7, nullptr)); return;
      case 9: ASSERT_TRUE(beleg->ChangeMwstKeyTo(Eines({Mwst19, Mwst7}), nullptr)); return;
      case 10: return EntferneZeile();
      case 11: ASSERT_TRUE(beleg->ChangeInternenRabattTo(Eines({0.0, Satz()}), nullptr)); return;
      case 12: return RundeBruttoSumme();
      case 13: Add({.Preis = -Satz(), .Mwst = Eines({Mwst19, Mwst7}), .Gruppe = Eines({Fenster, Tueren})}); return;
      default: return AddZeile();
    }
  }

  void EntferneZeile() {
    const Y_ListPos pos(Bis(Summen().Anzahl()));
    const ISumTabEntry* zeile = Summen().pCurr(pos);
    // Discounts, surcharges and lines after VAT may go. Lines such as the VAT and the payable sum
    // must stay, since Pruefe reads them.
    if (dynamic_cast<const Y_ZuAbschlagVorMwstEntry*>(zeile) || zeile->IsZuAbschlagNachMwstEntry()) {
      ASSERT_TRUE(Summen().RemoveEntry(pos));
    }
  }

  // It is reached, or refused with a reason and nothing changed.
  void RundeBruttoSumme() {
    const Y_LumoAnsicht ansicht = Eines({Mandant, Gp});
    const Texte vorher = Zeilen(ansicht);
    // The target is the next full amount below, such as 1099 for 1099.17. A negative sum moves
    // away from zero, from -10.50 to -11.
    const Y_Currency ziel = Betrag(std::floor(beleg->GetBelegBruttoSumme(ansicht).ToDouble()));
    Y_BruttoSummenController controller(ansicht, &Summen());
    if (controller.ChangeBruttoSummeTo(ziel)) {
      ASSERT_TRUE(beleg->AktualisiereSummenUndZahlung());
      EXPECT_EQ(beleg->GetBelegBruttoSumme(ansicht), ziel);
    } else {
      EXPECT_EQ(Zeilen(ansicht), vorher);
      EXPECT_FALSE(controller.GetError().IsEmpty());
    }
  }

  // The first position is a single piece, so there is always one that can take the last cent.
  void VerteileBetrag() {
    const Y_LumoAnsicht ansicht = Eines({Mandant, Gp});
    // The new sum is between 94.01 and 106.00 per cent of the old one. Rounding comes before the
    // division by 100 so that it works on whole cents: 1000 at 96.50 gives 96500 and then 965.00.
    const Y_Currency ziel = Betrag(std::round(beleg->GetBelegPositionsSumme(ansicht).ToDouble() * (94 + Satz())) / 100);
    ASSERT_TRUE(beleg->ChangePositionsSummeTo(ziel, ansicht, nullptr)) << GetMeldungen();
    EXPECT_EQ(beleg->GetBelegPositionsSumme(ansicht), ziel);
  }

  void VerrechneRabatt() {
    if (beleg->GetRabattEinstellungen().IsWarenGruppenRabatt() || beleg->GetBelegKundenRabattSumme(Mandant).IsZero())
      return;
    // The discount is negative, so the prices have to come down to this sum: 1000 and -100 give
    // 900. Both figures are read before the settling changes them.
    const Y_Currency ziel = beleg->GetBelegPositionsSumme(Mandant) + beleg->GetBelegKundenRabattSumme(Mandant);
    Y_VerrechnungsSettings settings;
    settings.SetAbsolutMode();
    ASSERT_TRUE(beleg->VerrechneKundenRabatt(settings, nullptr)) << GetMeldungen();
    EXPECT_EQ(beleg->GetBelegPositionsSumme(Mandant), ziel);
  }

  // Works out the totals from the single lines and compares them with those of the document. The
  // sums must be current when it is called, so the test renews them first.
  void Pruefe(Y_LumoAnsicht ansicht) {
    Y_Currency positionen, vorMwst, besteuert, mwst, nachMwst;
    Y_LumoVisitorHelper::ForEachEntry(Positionen(), [&](const IPosTabEntry& entry) {  // what the lines show
      // Alternatives and positions on demand are shown with a price but do not belong to the
      // total.
      if (!entry.IsAlternativ() && !entry.IsBedarf()) positionen += entry.GetAuszuweisendenGesamtPreis(ansicht);
      return true;
    });
    for (const ISumTabEntry* zeile : Summen()) {
      if (zeile->IsInAktiv()) continue;
      if (const auto* abzug = dynamic_cast<const Y_ZuAbschlagVorMwstEntry*>(zeile)) {
        vorMwst += zeile->GetZuschlagBetrag(ansicht);
        Y_Prozent stufe;
        // The tier depends on the base in the company's own view, whichever view is being checked.
        // Otherwise the rate of exchange could move the customer into another tier.
        if (zeile->IsVariabel() && !zeile->IsAbsolut() &&
            abzug->GetStaffelRabatt().LookUp(zeile->GetAusgangsBetrag(Mandant), stufe)) {
          EXPECT_EQ(std::abs(zeile->GetZuschlagPrz().GetValue()), stufe.GetValue());
        }
      }
      if (zeile->IsZuAbschlagNachMwstEntry()) nachMwst += zeile->GetZuschlagBetrag(ansicht);
      if (!zeile->IsMwstSummenEntry()) continue;
      mwst += zeile->GetZuschlagBetrag(ansicht);
      const Y_Currency nachSatz =
          Betrag(zeile->GetAusgangsBetrag(ansicht).ToDouble() * zeile->GetZuschlagPrz().GetValue() / 100);
      EXPECT_LE((zeile->GetZuschlagBetrag(ansicht) - nachSatz).Abs(), Betrag(0.05));  // the gross sum may be rounded
    }
    // Lines for the doubled tax and for paragraph 13 repeat a net amount that another VAT line
    // already has. Counting them would make the amount taxed larger than the net sum.
    for (const ISumTabEntry* zeile : Summen())
      if (const auto* steuer = zeile->GetMwstSummenEntry();
          steuer && !steuer->IsUsedForDoppel() && !steuer->IsUsedFor$13())
        besteuert += zeile->GetAusgangsBetrag(ansicht);
    const Y_Currency netto = positionen + vorMwst;
    EXPECT_EQ(beleg->GetBelegPositionsSumme(ansicht), positionen);
    EXPECT_EQ(beleg->GetBelegNettoSumme(ansicht), netto);
    EXPECT_EQ(besteuert, netto);
    EXPECT_EQ(beleg->GetBelegBruttoSumme(ansicht), netto + mwst);
    EXPECT_EQ(Summen().FindZahlBarSummenEntry()->GetEndBetrag(ansicht), netto + mwst + nachMwst);

    // The evaluation reaches its totals by way of the VAT keys, so a cent lost in splitting an
    // amount shows up here.
    const auto summen = Ausgewertet();
    EXPECT_EQ(summen->GetNettoBetraegeJeMwst(ansicht).GetNettoSumme(), netto);
    EXPECT_EQ(summen->GetSummeBrutto(ansicht), netto + mwst);
    EXPECT_EQ(summen->GetZuZahlenderBetragBrutto(ansicht), netto + mwst + nachMwst);
    EXPECT_EQ(beleg->GetBelegSumme(ansicht), netto + mwst + nachMwst);
  }
};

TEST_P(ZufallsSummen, AgreeAfterEveryChange) {
  Add({.Preis = 100 + Satz()});
  for (int schritt = 0; schritt < 25; ++schritt) {
    Aendere();
    ASSERT_TRUE(beleg->AktualisiereSummenUndZahlung());
    for (const Y_LumoAnsicht ansicht : y_beideAnsichten) {
      Pruefe(ansicht);
      // An ASSERT in a helper leaves just that helper. The walk therefore asks here whether
      // anything has failed, and stops at the first bad step while its lines can still be printed.
      ASSERT_FALSE(HasFailure()) << "step " << schritt << testing::PrintToString(Zeilen(ansicht));
    }
  }
  const Texte vorher = Zeilen(Gp);
  // Whatever the steps have left, adjusted tax included, must survive the reload and the renewal
  // after it.
  LadeNeu();
  ASSERT_TRUE(beleg->AktualisiereSummenDaten());
  EXPECT_EQ(Zeilen(Gp), vorher);
}
// Forty walks of 25 steps each. The parameters are fixed, so a failing walk can be picked out by
// its number.
INSTANTIATE_TEST_SUITE_P(Saat, ZufallsSummen, testing::Range(0u, 40u));
}  // namespace
