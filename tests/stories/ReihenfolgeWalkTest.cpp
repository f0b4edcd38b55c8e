// Two clerks enter the same lines, each in an order of his own. Whoever is told of their documents hears the same.

#include <set>

#include "host/Artikel.h"
#include "host/ERechnung.h"
#include "lumo/crm/YBelegCrmDatenErsteller.h"
#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/erp/YBelegVertreterUmsatzDatenErsteller.h"
#include "lumo/erp/YErpKalkulationsDatenErsteller.h"
#include "lumo/evaluation/YBelegAuswertDatenErsteller.h"
#include "lumo/measures/YPosTabEntryMenge.h"
#include "lumo/positionprice/YPositionsPreis.h"
#include "lumo/prices/YPosTabEntryPreis.h"
#include "lumo/printdata/YBelegDruckDatenErsteller.h"
#include "lumo/provisioning/YBelegBereitstellungsDatenErsteller.h"
#include "lumo/status/YPosTabEntryArt.h"
#include "lumo/subentries/YZubehoerEntry.h"
#include "lumo/totals/YBruttoSummenController.h"
#include "lumo/totalstable/YSumTabZeilenArten.h"
#include "platform/core/YKidFactory.h"
#include "support/Buchpruefung.h"
#include "support/TestUebernahme.h"
#include "support/Walk.h"

namespace {
using Darst = Y_AtZubehoerPreisDarst;
using Item = Y_ExchangeItemClass;
using Gesagtes = std::multiset<std::string>;  // each value behind its path, wherever in a list it stands

// Enters the same random lines into two documents, the second time in another order, and compares
// all that the exporters tell of them. Position, Angaben and Zeile draw their values at once and
// return functions that merely apply them, so both documents get equal input. Erfasse runs these
// functions on a new document, positions first and then the lines of the totals. Erzaehle passes
// the document to the exporters, and Lies flattens their answers into a multiset in which the
// place within a list no longer counts.
class ReihenfolgeWalk : public Walk<TestUebernahme> {
 protected:
  // Odd parameters make a customer abroad, even ones a customer at home.
  ReihenfolgeWalk() : Walk(GetParam() % 2 ? Ausland : Stammdaten::Inland) {}
  using Eingabe = std::function<void(IBeleg&)>;

  // ---- The lines

  Eingabe Position() {
    const int stueck = Zahl(1, 4);
    const Y_ID mwst = Eines({Stammdaten::Mwst19, Stammdaten::Mwst7});
    // Prices run from 0.01 to 500.00, and a discount of 100 % makes a line that costs nothing.
    const double preis = Zahl(1, 50000) / 100.0, rabatt = Eines({0.0, 12.5, 100.0});
    const Y_ID zubehoer = Eines({Artikel::Griff, Artikel::Schlossgriff, Artikel::Fensterbank});
    const Technik::Entwurf entwurf{.typ = Eines({Technik::Fenster, Technik::Festfeld, Technik::Haustuer}),
                                   .breite = double(Zahl(500, 1500)),
                                   .hoehe = double(Zahl(500, 2000)),
                                   .farbig = Bis(2) == 0,
                                   .mitRollladen = Bis(2) == 0};
    const Y_LStringW darstellung =
        Eines({Darst::Verrechnet(), Darst::EinzelPreis(), Darst::Verborgen(), Darst::Unterdrueckt()}).Get();
    // Drawn here and not inside the functions below, which run twice and would otherwise give the
    // two documents different details.
    const Eingabe angaben = Angaben(preis);
    if (const double menge = Zahl(1, 9999) / 1000.0; Bis(3) == 0)
      return [=, this](IBeleg& beleg) {
        // The details must follow at once: they apply to the last line, and their update of the
        // table covers this quantity as well.
        AddPosition(beleg, stueck, preis, mwst).CreateMengenBearbeiter(true)->SetGesamtMenge(menge);
        angaben(beleg);
      };
    return [=, this](IBeleg& beleg) {
      IPositionEntry& fenster = AddKonstruktion(beleg, entwurf, stueck);
      auto neues = std::make_unique<Y_ZubehoerEntry>(Y_KidFactory::GetNewKid(), &fenster);
      Y_ErrorLog log;
      bool changed = false;
      // The entry is filled and its presentation set while this function still owns it. The window
      // takes it over below.
      const bool gefuellt = neues->SetPosTabEntryData(*Artikel::CreateDaten(zubehoer), log);
      neues->SetPreisDarstellung(darstellung);
      Verlange(gefuellt && fenster.AppendZubehoer(std::move(neues)) &&
                   fenster.CreatePreisBearbeiter(Mandant, 0)->ChangeRabattProzentExternTo(rabatt, changed),
               "an accessory and a discount");
      fenster.SetMwst(mwst);
      angaben(beleg);
    };
  }
  Eingabe Angaben(double preis) {  // of the last line: its accounts, an option, and a typed price
    const Y_ID gruppe = Eines({Stammdaten::Fenster, Stammdaten::Tueren}),
               mwst2 = Eines({Stammdaten::Mwst19, Stammdaten::Mwst7});
    const bool rabattierbar = Bis(4), skontierbar = Bis(4);
    // Of eight draws for the kind, 0 is optional, 1 is on demand and the rest stay ordinary. Of
    // six for the price, 0 to 2 type one and 3 to 5 keep what is there.
    const int art = Bis(8), getippt = Bis(6);
    const Y_LumoAnsicht ansicht = Eines({Mandant, Gp});
    return [=, this](IBeleg& beleg) {
      Y_PosTab& posTab = *beleg.GetPositionsDaten();
      // Finds the line by its place at the end, so this has to run before another one is added.
      IPositionEntry& position = Pos(beleg, posTab.Anzahl() - 1);
      position.SetWarenGruppe(gruppe);
      position.SetMwst2(mwst2);
      position.SetKundenRabattFaehig(rabattierbar);
      position.SetSkontoFaehig(skontierbar);
      // Optional lines are made in quotes alone. In an order or invoice, the same draw leaves the
      // line as it is.
      if (art == 0 && beleg.IsAngebot()) position.SetPosArt(std::make_unique<Y_PosTabEntryArtOptional>());
      if (art == 1) position.SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>());
      bool changed = false;
      const auto einzeln = position.CreatePreisBearbeiter(ansicht, 0);
      const auto ganz = position.CreatePositionsPreisBearbeiter(ansicht, 0);
      // A draw above 2 makes the last condition true without a call, so no price is touched. With
      // 2, the total is typed.
      Verlange(getippt == 0   ? ganz->ChangeEinzelPreisTo(Betrag(preis), changed, true)
               : getippt == 1 ? einzeln->ChangeVerkaufsPreisTo(Betrag(preis), changed)
                              : getippt > 2 || einzeln->ChangeGesamtPreisTo(preis, false),
               "a price");
      // The line was changed in place, and the table learns of it here.
      Verlange(posTab.UpdateAt(posTab.GetLastPos(), &position), "a change");
    };
  }
  Eingabe Zeile() {
    switch (Bis(6)) {
      case 0: return [this](IBeleg& beleg) { AddProzentZeile<Y_ZuAbschlagEntry>(beleg, -2.5); };
      case 1: return [this](IBeleg& beleg) { AddProzentZeile<Y_KundenRabattEntry>(beleg, -5); };
      case 2: return [this](IBeleg& beleg) { AddBetragsZeile<Y_LieferartEntry>(beleg, 80.33); };
      case 3: return [this](IBeleg& beleg) { AddBetragsZeile<Y_ZuAbschlagEntry>(beleg, -33.33); };
      case 4: return [this](IBeleg& beleg) { AddBetragsZeile<Y_ZuAbschlagNachMwstEntry>(beleg, 4.44); };
      default:
        return [](IBeleg& beleg) {
          // Rounds down to whole euros, so 1,234.56 becomes 1,234. The sum is read when the line
          // is entered, and has to be up to date by then.
          const double rund = std::floor(beleg.GetBelegSumme(Mandant).ToDouble());
          Y_BruttoSummenController(Mandant, beleg.GetSummenDaten()).ChangeBruttoSummeTo(Betrag(rund));
        };
    }
  }
  IBeleg& Erfasse(const Y_LStringW& art, const std::vector<Eingabe>& positionen, const std::vector<Eingabe>& zeilen) {
    IBeleg& beleg = Neu(art);
    // The same number for both, or the documents would differ by it.
    beleg.SetBelegNummer(Y_LStringW(L"B-1"));
    for (const Eingabe& position : positionen) {
      // Ids fall while the lines go down the page, so whatever sorts by id gets another order than
      // whoever goes by position. The count goes on in the second document: with six lines in
      // each, from 999 down to 988.
      Y_KidFactory::SetSession(--m_sitzung);  // whose ids are lower than those of the line before
      position(beleg);
    }
    for (const Eingabe& zeile : zeilen) {
      // Percentages and rounding build on the sum so far, which has to include the line before.
      Verlange(beleg.AktualisiereAlles(), "the totals");
      zeile(beleg);
    }
    Verlange(beleg.AktualisiereAlles(), "the totals");
    return beleg;
  }

  // ---- What is told

  static void Lies(const Y_ExchangeItem& item, const std::string& pfad, Gesagtes& gesagtes) {
    // The path consists of names without an index, so an entry that moves within its list keeps
    // its path.
    const std::string name = pfad + "." + item.GetName().ToUtf8();
    if (const Y_ExchangeNode* const liste = item.GetExchangeNode()) {
      for (const auto& darunter : *liste) Lies(*darunter, name, gesagtes);
      return;
    }
    // These values number the lines, and so differ between the two documents by right.
    for (const char* const nummer : {"onlinenummer", "posnummeronline", "invoice_line_identifier"})  // in that order
      if (name.ends_with(nummer)) return;
    const Y_ExchangeValue& wert = *item.GetExchangeValue();
    if (wert.GetType() == AT_DataType::Blob) return;
    const bool gemessen = wert.GetType() == AT_DataType::Double;  // added up, its last digits follow from the order
    // Six decimals hide the noise of adding: 0.1 + 0.2 and 0.3 both read 0.300000.
    const std::string text = gemessen ? std::to_string(wert.GetDoubleValue()) : wert.GetStringValue().ToUtf8();
    const auto ziffern = std::ranges::count_if(text, [](unsigned char zeichen) { return std::isdigit(zeichen); });
    // A date has eight digits and stays in the comparison. Measured values are exempt, since the
    // six decimals alone take 12345.678901 to eleven digits.
    if (!gemessen && ziffern > 10) return;  // an id, or the time of day
    gesagtes.insert(name + " " + text);
  }
  Gesagtes Erzaehle(IBeleg& beleg) {
    const auto texte = Y_AtLangtextExportFormat::String();
    const auto bilder = Y_AtPictureExportFormat::Binaer();
    Gesagtes gesagtes;
    // An exporter gets its answer item when it is made, and some again as an argument of DoWork.
    // The item is filled by that call, and can be read only afterwards.
    const auto frage = [&](auto&& ersteller, const Item& antwort, const auto&... argumente) {
      const bool erstellt = ersteller.DoWork(&beleg, argumente...);
      Verlange(erstellt, ersteller.ClassName().ToUtf8() + " " + ersteller.GetError().ToString().ToUtf8());
      Lies(antwort, "", gesagtes);
    };
    Item druck(L"druck"), auswertung(L"auswertung"), crm(L"crm"), fertigung(L"fertigung"), kalkulation(L"kalkulation"),
        provision(L"provision");
    using Fertigung = Y_BelegBereitstellungsDatenErsteller;
    frage(Y_BelegDruckDatenErsteller(workSpace.get(), druck, nullptr), druck, Gp, X_Int32(), texte, bilder);
    frage(Y_BelegAuswertDatenErsteller(&auswertung, nullptr), auswertung, texte, bilder);
    frage(Y_BelegCrmDatenErsteller(&crm, nullptr), crm, texte, bilder);
    frage(Fertigung(workSpace.get(), Fertigung::Mode_AlleEintraege, fertigung, nullptr), fertigung, Mandant, true);
    frage(Y_ErpKalkulationsDatenErsteller(nullptr, &kalkulation), kalkulation);
    frage(Y_BelegVertreterUmsatzDatenErsteller(&provision), provision, X_Int32());
    Lies(Buchpruefung::Buchung(beleg), "", gesagtes);
    Lies(Buchpruefung::Fibu(beleg), "", gesagtes);
    // Quotes and orders end here; an e-invoice is made for invoices alone.
    if (!beleg.IsRechnung()) return gesagtes;
    Y_Error error;
    const auto eRechnung = ERechnung::Erstelle(beleg, *workSpace, {L"DEU", Gp}, error);
    Verlange(eRechnung != nullptr, "an e-invoice " + error.ToString().ToUtf8());
    Lies(*eRechnung, "", gesagtes);
    return gesagtes;
  }

 private:
  // Counts down across both documents of a test, and is not set back between them.
  std::uint32_t m_sitzung = 1000;
};

TEST_P(ReihenfolgeWalk, MattersToNobody) {
  const Y_LStringW art = Eines<Y_LStringW>({L"Y_Angebot", L"Y_Auftrag", L"Y_Rechnung"});
  std::vector<Eingabe> positionen, zeilen;
  // At least two lines, so that there is an order to change. The number is drawn once, when the
  // loop begins.
  for (int i = Zahl(2, 6); i > 0; --i) positionen.push_back(Position());
  // Up to three lines of the totals, which keep their order in both documents: a percentage comes
  // out differently before and after a fixed amount.
  for (int i = Bis(4); i > 0; --i) zeilen.push_back(Zeile());
  const Gesagtes einer = Erzaehle(Erfasse(art, positionen, zeilen));
  // Swaps each place from the back with a random one up to itself. That may leave the order as it
  // was, and then the pass shows nothing new.
  for (std::size_t i = positionen.size(); i > 1; --i) std::swap(positionen[i - 1], positionen[std::size_t(Bis(i))]);
  const Gesagtes anderer = Erzaehle(Erfasse(art, positionen, zeilen));

  std::vector<std::string> nurEiner, nurAnderer;
  // Needs sorted input, which a multiset is. A value that occurs twice for one clerk and once for
  // the other is left over once.
  std::ranges::set_difference(einer, anderer, std::back_inserter(nurEiner));
  std::ranges::set_difference(anderer, einer, std::back_inserter(nurAnderer));
  // What is left on one side cannot be left on the other, so these are equal only if both are
  // empty. A failure prints just the differences and not the whole reports.
  EXPECT_EQ(nurEiner, nurAnderer);
  EXPECT_EQ(GetMeldungen(), "");
}
// Twelve walks, six with a customer at home and six with one abroad.
INSTANTIATE_TEST_SUITE_P(, ReihenfolgeWalk, testing::Range(0u, 12u));
}  // namespace
