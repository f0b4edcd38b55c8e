// What each document asks for, by arithmetic of its own. Lines of the totals, VAT and the rate of exchange change at
// random, in the order and in what was made from it.

#include "Buero.h"
#include "platform/trade/YAtMWSTBerechnungsArt.h"
#include "stories/Abrechnung.h"
#include "support/Walk.h"

namespace {
using Stammdaten::Mwst19, Stammdaten::Mwst7;

// The terms of one document as the test knows them. Each change to a document is entered here as
// well, and the expected amounts come from here alone.
struct Bedingungen {
  // The order of the values matters: HatNachMwst() and AddZeile() compare with Pfand.
  enum Art { KundenRabatt, Rabatt, Festrabatt, Fracht, Pfand, Skonto, Einbehalt };  // from Pfand on behind the VAT
  std::vector<std::pair<Art, double>> zeilen = {};
  double satz = 19, kurs = 1.0837;
  bool steuerfrei = false, zweiterSatz = false;
  bool HatNachMwst() const {
    return std::ranges::any_of(zeilen, [](const auto& zeile) { return zeile.first >= Pfand; });
  }
};
// Goods at the two VAT rates are kept apart, because discounts lower both but the tax differs.
struct Netto {
  double mit19 = 0, mit7 = 0;
  double Summe() const { return mit19 + mit7; }
};

// Customer discounts are for the goods alone, which are all open to them. The others follow as they were entered.
Netto Rechne(Netto netto, const Bedingungen& bedingungen) {
  const auto nimm = [&](double anteil) { netto = {netto.mit19 * (1 - anteil), netto.mit7 * (1 - anteil)}; };
  for (const auto& [art, wert] : bedingungen.zeilen)
    if (art == Bedingungen::KundenRabatt) nimm(wert / 100);
  for (const auto& [art, wert] : bedingungen.zeilen) {
    if (art == Bedingungen::Rabatt) nimm(wert / 100);
    // A fixed amount becomes a share of what is left by then, so both rates bear it in proportion:
    // 9 off 1200 + 600 is 0.5 %, which leaves 1194 + 597.
    if (art == Bedingungen::Festrabatt) nimm(wert / netto.Summe());
    // Freight goes to the first rate alone. A discount entered before it does not lower it, one
    // entered later does.
    if (art == Bedingungen::Fracht) netto.mit19 += wert;
  }
  return netto;
}

// Adds the VAT and then the lines behind it. For 1200 + 600 at 19 % and 7 % the tax is 228 + 42,
// so 2070 is due. The second rate adds 7 % of the whole net sum, 126 more, unless the document is
// free of tax.
double GetZahlbar(const Netto& netto, const Bedingungen& bedingungen, bool ersteRechnung) {
  const double zweite = bedingungen.zweiterSatz ? netto.Summe() * 7 : 0;
  const double mwst = bedingungen.steuerfrei ? 0 : netto.mit19 * bedingungen.satz + netto.mit7 * 7 + zweite;
  double summe = netto.Summe() + mwst / 100;
  for (const auto& [art, wert] : bedingungen.zeilen) {
    // A deposit is asked for once, so later parts of a chain leave it out. The percentages below
    // are taken off the sum with its VAT.
    if (art == Bedingungen::Pfand && ersteRechnung) summe += wert;
    if (art == Bedingungen::Skonto || art == Bedingungen::Einbehalt) summe *= 1 - wert / 100;
  }
  return summe;
}

// Each Papier pairs a document with the terms and goods expected of it. The steps change both
// sides alike, and Pruefe() compares the program's totals with the arithmetic above.
class EigeneRechnungWalk : public Walk<Abrechnung> {
 protected:
  struct Papier {
    Ref<IBeleg> beleg;
    Bedingungen bedingungen;
    // The goods count before any discount, and in a chain they include those of the parts before.
    // What is deducted is net, after the discounts.
    Netto ware, davor;  // what a chain has billed before, is deducted
    bool istErstes = true;
  };

  void SetUp() override {
    // These rows make the 1200 and 600 that the order's Papier starts with, so the two have to
    // change together.
    AddPosition(*auftrag.beleg, 12, 100);
    AddPosition(*auftrag.beleg, 12, 50, Mwst7);
    // Rechne() takes customer discounts off all goods, so no row may be closed to them.
    for (IPositionEntry* position : *auftrag.beleg->GetPositionsDaten()) position->SetKundenRabattFaehig(true);
    SetMwst(auftrag);
    for (int i = Bis(5); i > 0; --i) Aendere(auftrag);
    Pruefe(auftrag);
  }

  // Writes all VAT terms, not just the one that changed, into a copy of the settings and hands
  // that back to the document.
  void SetMwst(const Papier& papier) {
    const Bedingungen& neue = papier.bedingungen;
    Y_MwstSettings settings = papier.beleg->GetMwstSettings();
    settings.SetMwstBerechnungsArt(neue.steuerfrei ? Y_AtMWSTBerechnungsArt::OhneBerechnung()
                                                   : Y_AtMWSTBerechnungsArt::ViaMandant());
    settings.SetDoppelBerechnung(neue.zweiterSatz);
    // The rows keep their VAT key, only its percentage changes.
    settings.GetMwstIterator().pFind(&Y_MWSTTabellenEntry::GetMWSTKeyID, Mwst19)->SetProzent(neue.satz);
    Verlange(papier.beleg->ChangeMwstSettingsTo(settings, nullptr) && papier.beleg->AktualisiereAlles(), "VAT");
  }
  void Aendere(Papier& papier) {
    Bedingungen& neue = papier.bedingungen;
    switch (Bis(6)) {
      // Switches between 19 and 16: 35 - 19 = 16, and 35 - 16 = 19.
      case 0: neue.satz = 35 - neue.satz; return SetMwst(papier);
      case 1: neue.steuerfrei ^= true; return SetMwst(papier);
      case 2:
        neue.kurs = Eines({1.0837, 1.25, 1.5});
        return Verlange(papier.beleg->AktualisiereGpPreise(neue.kurs, nullptr), "the rate of exchange");
      default: return AddZeile(papier);
    }
  }
  void AddZeile(Papier& papier) {
    using enum Bedingungen::Art;
    const auto art = Eines({KundenRabatt, Rabatt, Festrabatt, Fracht, Pfand, Skonto, Einbehalt});
    // One line behind the VAT at most; a further one is not entered, neither in the document nor
    // in the terms.
    if (art >= Pfand && papier.bedingungen.HatNachMwst()) return;
    // The terms hold the value without a sign. Discounts get their minus only on the way into the
    // document.
    const double wert = Zahl(1, 9);
    IBeleg& beleg = *papier.beleg;
    switch (art) {
      case KundenRabatt: AddProzentZeile<Y_KundenRabattEntry>(beleg, -wert); break;
      case Rabatt: AddProzentZeile<Y_ZuAbschlagEntry>(beleg, -wert); break;
      case Festrabatt: AddBetragsZeile<Y_ZuAbschlagEntry>(beleg, -wert); break;
      case Fracht: AddBetragsZeile<Y_LieferartEntry>(beleg, wert); break;
      case Pfand: AddBetragsZeile<Y_ZuAbschlagNachMwstEntry>(beleg, wert); break;
      case Skonto: AddProzentZeile<Y_ZuAbschlagNachMwstEntry>(beleg, -wert); break;
      case Einbehalt: AddProzentZeile<Y_GewaehrleistungsEinbEntry>(beleg, -wert); break;
    }
    papier.bedingungen.zeilen.emplace_back(art, wert);
  }

  void Nimm(Papier& papier, bool alles) {
    for (int i = 0; i < 2; ++i) {
      IPositionEntry& position = Pos(*auftrag.beleg, i);
      const Y_StkUebDataListe offene = position.GetUebergebbareStk();
      // The three documents before the last take at most 3 of each row, 9 of 12, so some are left
      // for the one that takes all.
      const int stueck = alles ? offene.Anzahl() : std::min(Zahl(1, 3), offene.Anzahl());
      Buero(*vorgang).Uebernimm(*papier.beleg, position, offene.First(stueck));
      (i == 0 ? papier.ware.mit19 : papier.ware.mit7) += stueck * (i == 0 ? 100 : 50);
    }
  }
  void Pruefe(const Papier& papier) const {  // each line rounds by itself, and so does each unit price in dollars
    const Netto alles = Rechne(papier.ware, papier.bedingungen);
    // If the first part has goods for 200 + 100 and the second adds 300 + 150, the second holds
    // 500 + 250 and, without discounts, asks for 300 + 150.
    const Netto netto{alles.mit19 - papier.davor.mit19, alles.mit7 - papier.davor.mit7};
    const double summe = GetZahlbar(netto, papier.bedingungen, papier.istErstes);
    EXPECT_NEAR(papier.beleg->GetBelegSumme(Mandant).ToDouble(), summe, 0.06);
    EXPECT_NEAR(papier.beleg->GetBelegSumme(Gp).ToDouble(), summe * papier.bedingungen.kurs, 0.5);
  }

  Papier auftrag{Merke<IBeleg>(Neu<Y_Auftrag>()), {.zweiterSatz = Bis(3) == 0}, {1200, 600}, {}};
};

TEST_P(EigeneRechnungWalk, EachInvoiceHasTheTermsThatItsOrderHasByThen) {
  std::vector<Papier> rechnungen;
  for (int i = 0; i < 4; ++i) {
    // The terms are copied, so what changes in the order later is not expected of this invoice.
    Papier& neue = rechnungen.emplace_back(Papier{Merke<IBeleg>(Neu<Y_Rechnung>()), auftrag.bedingungen, {}, {}});
    Nimm(neue, i == 3);
    if (Bis(2)) SpeichereUndLade();
    Aendere(Bis(2) ? auftrag : rechnungen[std::size_t(Bis(rechnungen.size()))]);
    // All invoices are checked again, since a change to one document must not move the amounts of
    // another.
    for (const Papier& rechnung : rechnungen) Pruefe(rechnung);
    Pruefe(auftrag);
  }
}

// But for the VAT, which each part has at the rate of its day
TEST_P(EigeneRechnungWalk, AChainKeepsTheTermsThatItBeganWith) {
  std::vector<Papier> kette;
  for (int i = 0; i < 4; ++i) {
    // The cast gives both branches the common base type, which the conditional needs.
    Y_KettenRechnung& neue = i == 3 ? static_cast<Y_KettenRechnung&>(Neu<Y_SchlussRechnung>(&*auftrag.beleg))
                                    : Neu<Y_TeilRechnung>(&*auftrag.beleg);
    Buero(*vorgang).SetzeFort(neue);
    Papier papier{Merke<IBeleg>(neue), auftrag.bedingungen, {}, {}};
    if (i > 0) {
      const Papier& vorige = kette.back();
      // Lines and rate of exchange come from the part before, while the VAT terms stay those that
      // the order has now.
      papier.bedingungen.zeilen = vorige.bedingungen.zeilen;
      papier.bedingungen.kurs = vorige.bedingungen.kurs;
      papier.ware = vorige.ware;
      // Only the part directly before is deducted, as its goods already include all the earlier
      // ones.
      papier.davor = Rechne(vorige.ware, vorige.bedingungen);
      papier.istErstes = false;
    }
    Nimm(papier, i == 3);
    kette.push_back(papier);
    if (Bis(2)) SpeichereUndLade();
    // Only the order changes here, and the parts already made must keep their amounts.
    Aendere(auftrag);
    for (const Papier& rechnung : kette) Pruefe(rechnung);
  }
}
INSTANTIATE_TEST_SUITE_P(Seeds, EigeneRechnungWalk, testing::Range(0u, 20u));
}  // namespace
