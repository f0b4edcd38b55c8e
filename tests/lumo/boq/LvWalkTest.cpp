// Random tenders are priced, discounted, split, offered and taken back. After each step every line, and the bill as a
// whole, must cost what a calculation of their own says.
#include <cmath>
#include <numeric>

#include "../../../examples/host/Artikel.h"
#include "../../../examples/host/Gebot.h"
#include "lumo/boq/YLeistungsVerzeichnisManager.h"
#include "lumo/boq/YLvFolgePosAnlageManager.h"
#include "lumo/boq/YLvPositionsStatus.h"
#include "lumo/boq/YLvPreisCsvDatenEinleser.h"
#include "lumo/boq/YLvPreisCsvDatenErsteller.h"
#include "lumo/boq/YLvTabEntryMenge.h"
#include "lumo/documents/YAngebot.h"
#include "lumo/documents/YBelegListe.h"
#include "lumo/postab/YPosTab.h"
#include "platform/trade/YModification.h"
#include "support/Print.h"
#include "support/TempFolder.h"
#include "support/TestLv.h"
#include "support/Walk.h"

namespace {
using Cent = long long;

// The lines stand in the order of the tender, and a section owns what follows it. emplace_back
// fills art, nummer and ebene by position, so these three have to stay first and in this order.
struct Modell {  // a line as the test knows it
  enum Art { Titel, Position, Zuschlag } art;
  Y_LStringW nummer;
  int ebene = 0;                   // of a section
  std::vector<Cent> anteile = {};  // of the unit price; one: it is not split
  int tausendstel = 1000;          // of the unit
  bool zaehltNicht = false;
  bool ermaessigt = false;           // taxed at 7 %, and the others at 19
  std::vector<Y_LStringW> auf = {};  // a markup is on these
  Y_Modification::Art rabattArt = Y_Modification::Prozent;
  int rabatt = 0;  // tenths of a percent, or cents
  // Result of Rechne, stale after a change until it runs again. For a markup it is the surcharge
  // alone.
  Cent gesamt = 0;
};

// Builds a random tender and, beside it, the same lines in modell. Aendere changes both, Pendle
// sends the bill somewhere and back without touching modell, and Pruefe compares the two.
class LvWalk : public Walk<TestLv> {
 protected:
  // Every third seed has its partner abroad, so that Gp shows other amounts than Mandant.
  LvWalk() : Walk(GetParam() % 3 ? Stammdaten::Inland : Ausland) {
    csv.SetFile(folder.File("preise.csv"));
    csv.SetSeparator(Y_AtCsvSeparator::Semikolon());
    csv.SetSkipLines(1);
  }
  // ---- The tender

  void AddInhalt(const std::wstring& titel) {
    // Counts down so that the numbers rise: three lines are 20, 30 and 40, a single one is 40.
    // With none the section stays empty.
    for (int i = Bis(4); i > 0; --i) {
      const Y_LStringW nummer(titel + std::to_wstring(50 - 10 * i));
      // The reference holds until the next emplace_back, which may move the vector's elements;
      // nothing is added while it is in use.
      Modell& neu = modell.emplace_back(Bis(5) ? Modell::Position : Modell::Zuschlag, nummer);
      if (neu.art == Modell::Zuschlag) {
        // Sees the lines made so far, so a markup refers to earlier positions, never to another
        // markup. That is why Rechne gets by with one pass over the markups.
        for (const Modell& zeile : modell)
          if (zeile.art == Modell::Position && Bis(2)) neu.auf.push_back(zeile.nummer);
        Y_String_Array auf;
        auf.insert(auf.end(), neu.auf.begin(), neu.auf.end());
        Zuschlag(nummer, auf);
        continue;
      }
      // Either 1 to 20 whole units or 0.001 to 30.000. The unit depends on the result and not on
      // the draw, so 3000 thousandths are pieces either way; BieteAnUndNimmZurueck relies on the
      // same test.
      neu.tausendstel = Bis(2) ? 1000 * (1 + Bis(20)) : 1 + Bis(30000);
      Item& zeile = Position(nummer, neu.tausendstel / 1000.0, Y_LStringW(neu.tausendstel % 1000 ? L"m²" : L"Stck"));
      // The shares start at zero, so a line is free until Aendere gives it a price.
      neu.anteile.resize(mitAnteilen ? 2 : 1);
      if (mitAnteilen) NachLohnUndStoffen(zeile);
      neu.ermaessigt = Bis(4) == 0;
      if (neu.ermaessigt) zeile.AddItem(L"mwst_prz", 7.0);
      neu.zaehltNicht = Bis(5) == 0;
      if (neu.zaehltNicht && Bis(2)) zeile.AddItem(L"alternativ", true);
      else if (neu.zaehltNicht) zeile.AddItem(L"bedarf", 1);
    }
  }
  // Goes down to level 3. The section's own lines come before its subsections, because a line
  // behind a subsection would belong to that one.
  void AddTitel(const std::wstring& nummer, int ebene) {
    Titel(Y_LStringW(nummer));
    modell.emplace_back(Modell::Titel, Y_LStringW(nummer), ebene);
    AddInhalt(nummer + L".");
    for (int i = ebene < 3 ? Bis(3) : 0; i > 0; --i) AddTitel(nummer + L"." + std::to_wstring(3 - i), ebene + 1);
  }

  // ---- What it must come to

  static Cent Runde(long double betrag) { return std::llround(betrag + (betrag < 0 ? -1e-9L : 1e-9L)); }
  // What is taken off, negative for a surcharge. On 40000 cents, 125 tenths of a percent take off
  // 5000, an amount of 5000 takes off the same, and a lump sum of 30000 takes off 10000.
  static Cent Rabatt(const Modell& zeile, Cent betrag) {
    if (zeile.rabattArt == Y_Modification::Prozent) return Runde((long double)(betrag)*zeile.rabatt / 1000);
    return zeile.rabattArt == Y_Modification::Betrag ? zeile.rabatt : betrag - zeile.rabatt;
  }
  // Positions come first, then the markups that add them up, then the sections that hold both;
  // another order would use totals of the last run.
  Cent Rechne() {
    for (Modell& zeile : modell) {
      if (zeile.art != Modell::Position) continue;
      const Cent preis = std::accumulate(zeile.anteile.begin(), zeile.anteile.end(), Cent());
      // 1234 cents times 2500 thousandths make 3085. The amount is rounded before the discount is
      // taken from it.
      const Cent betrag = Runde((long double)(preis)*zeile.tausendstel / 1000);
      zeile.gesamt = betrag - Rabatt(zeile, betrag);
    }
    for (Modell& zeile : modell) {
      if (zeile.art != Modell::Zuschlag) continue;
      Cent betrag = 0;
      for (const Modell& andere : modell)
        if (!andere.zaehltNicht && std::ranges::count(zeile.auf, andere.nummer)) betrag += andere.gesamt;
      // A surcharge is a negative discount, hence the sign: -100 tenths on 100000 cents make the
      // line cost 10000.
      zeile.gesamt = -Rabatt(zeile, betrag);
    }
    std::size_t place = 0;
    Cent summe = 0;
    while (place < modell.size()) summe += RechneAbschnitt(place).first;
    return summe;
  }
  // Starts at place and leaves it behind the line or the whole section, so the caller goes on from
  // there. place must be below the number of lines.
  std::pair<Cent, bool> RechneAbschnitt(std::size_t& place) {  // and whether anything in it counts
    Modell& kopf = modell[place++];
    if (kopf.art != Modell::Titel) return {kopf.zaehltNicht ? 0 : kopf.gesamt, !kopf.zaehltNicht};
    Cent betrag = 0;
    bool zaehlt = false;
    // A section ends at the next one that is not deeper: 1.1 ends where 1.2 begins, and 1 ends at
    // 2.
    while (place < modell.size() && (modell[place].art != Modell::Titel || modell[place].ebene > kopf.ebene)) {
      const auto [teil, teilZaehlt] = RechneAbschnitt(place);
      betrag += teil;
      zaehlt |= teilZaehlt;
    }
    // Where nothing counts the section costs nothing, whatever its lines show.
    kopf.gesamt = zaehlt ? betrag - Rabatt(kopf, betrag) : 0;
    return {kopf.gesamt, zaehlt};
  }
  // What is taxed at 7 and at 19 %. The discount of a section is one on both, in proportion.
  struct Netto {
    double ermaessigt = 0, voll = 0;
  };
  // Needs the totals from Rechne. It walks as RechneAbschnitt does and hands the amounts up by tax
  // rate.
  Netto TeileNachSteuer(std::size_t& place) const {
    const Modell& kopf = modell[place++];
    if (kopf.zaehltNicht) return {};
    const double gesamt = double(kopf.gesamt);
    if (kopf.art != Modell::Titel) return kopf.ermaessigt ? Netto{gesamt, 0} : Netto{0, gesamt};
    Netto netto;
    while (place < modell.size() && (modell[place].art != Modell::Titel || modell[place].ebene > kopf.ebene)) {
      const Netto teil = TeileNachSteuer(place);
      netto.ermaessigt += teil.ermaessigt;
      netto.voll += teil.voll;
    }
    // With 300 at 7 % and 700 at 19 % in a section that costs 900, the factor is 0.9 and leaves
    // 270 and 630. The factor 1 avoids a division by zero.
    const double summe = netto.ermaessigt + netto.voll, anteil = summe ? gesamt / summe : 1;
    return {netto.ermaessigt * anteil, netto.voll * anteil};
  }
  static Y_Currency Euro(Cent cent) { return Betrag(double(cent) / 100); }
  // In the other currency, in which no price was typed: what the lines show there adds up.
  Y_Currency AddiereGp(std::size_t& place) const {
    const Modell& kopf = modell[place++];
    const ILvTabEntry& entry = Entry(kopf.nummer);
    if (kopf.art != Modell::Titel) return kopf.zaehltNicht ? Y_Currency() : entry.GetGesamtPreis(Gp);
    Y_Currency summe;
    while (place < modell.size() && (modell[place].art != Modell::Titel || modell[place].ebene > kopf.ebene))
      summe += AddiereGp(place);
    // An ASSERT cannot stand in a function that returns a value, so the walk goes on after a
    // mismatch here.
    EXPECT_EQ(entry.GetGrundPreis(Gp), summe) << kopf.nummer.ToUtf8() << weg;
    EXPECT_EQ(entry.GetGesamtPreis(Gp), summe - entry.GetRabattBetrag(Gp)) << kopf.nummer.ToUtf8() << weg;
    return entry.GetGesamtPreis(Gp);
  }
  void Pruefe() {
    const Cent summe = Rechne();
    Y_Currency summeGp;
    // No step in the loop head: AddiereGp moves place itself, as does TeileNachSteuer below.
    for (std::size_t place = 0; place < modell.size();) summeGp += AddiereGp(place);
    ASSERT_EQ(lv->GetBelegNettoSumme(Gp), summeGp) << weg;
    for (const Modell& zeile : modell)
      ASSERT_EQ(Gesamt(zeile.nummer), Euro(zeile.gesamt)) << zeile.nummer.ToUtf8() << weg;
    ASSERT_EQ(lv->GetBelegNettoSumme(Mandant), Euro(summe)) << weg;
    double brutto = 0;
    for (std::size_t place = 0; place < modell.size();) {
      const Netto netto = TeileNachSteuer(place);
      brutto += 1.07 * netto.ermaessigt + 1.19 * netto.voll;
    }
    ASSERT_NEAR(100 * lv->GetBelegSumme(Mandant).ToDouble(), brutto, 6) << weg;  // shares of discounts are rounded
  }

  // ---- Steps

  void Aendere() {
    Modell& zeile = modell[std::size_t(Bis(int(modell.size())))];
    Y_LvTabEntryPreis& preis = Entry(zeile.nummer).GetArtikelPreis();
    // Noted before the change, so that a failure names the step that led to it.
    weg += "\nchange " + zeile.nummer.ToUtf8();
    // Sections and markups have no price of their own and always get a discount; a position gets
    // one in a third of the draws.
    if (zeile.art == Modell::Position && Bis(3)) {
      const int anteil = Bis(int(zeile.anteile.size()));
      // Writes the new cents into modell and keeps a reference to them for the bill.
      Cent& cent = zeile.anteile[std::size_t(anteil)] = Bis(200000);
      Verlange(mitAnteilen ? preis.ChangePreisAnteilTo(Mandant, Euro(cent), anteil, changed)
                           : preis.ChangeArtikelPreisTo(Mandant, Euro(cent), changed),
               "price");
    } else {
      const bool nurProzent = zeile.art != Modell::Position;  // an amount on nothing is nothing
      zeile.rabattArt = nurProzent || Bis(2) ? Y_Modification::Prozent
                        : Bis(2)             ? Y_Modification::Betrag
                                             : Y_Modification::Pauschal;
      // From -20.0 to 19.9 percent, or from 0.01 to 1000.00 as an amount.
      zeile.rabatt = zeile.rabattArt == Y_Modification::Prozent ? Bis(400) - 200 : 1 + Bis(100000);
      const double wert = zeile.rabatt / (zeile.rabattArt == Y_Modification::Prozent ? 10.0 : 100.0);
      Verlange(preis.ChangeRabattierungTo(Mandant, {zeile.rabattArt, wert}, changed), "discount");
    }
    Verlange(lv->AktualisiereAlles(), "sums");
  }
  void LeseEigenePreisliste() {
    const Y_LumoAnsicht ansicht = Bis(2) ? Mandant : Gp;
    Y_LvTabEntryListe alle;
    for (ILvTabEntry* const entry : Tabelle()) alle.AddTail(entry);
    Y_LvPreisCsvDatenEinleser einleser(ansicht);
    // The order counts: the list is written, its columns are made out, and then the prices are
    // read into the same lines.
    ASSERT_TRUE(Y_LvPreisCsvDatenErsteller(ansicht).DoWork(&alle, csv) &&
                einleser.InitCsvColumnList(csv, lv->GetEpSplitInfo()) && einleser.DoWork(&alle, csv));
  }
  void ZerlegeUndVereine(const Modell& zeile) {
    // Kept because Ersetze removes the line it belongs to; the main line of the split is found by
    // the same key later.
    const Y_ID kid = Entry(zeile.nummer).GetKid();
    const int teile = 1 + Bis(3);
    Y_LvTabEntryListe neue, vereint;
    ASSERT_TRUE(Y_LeistungsVerzeichnisManager::CreatePositionsZerlegung(&Tabelle(), &Entry(zeile.nummer), teile, neue));
    Ersetze(kid, 1, neue, teile + 1);
    Pruefe();
    if (Bis(2)) lv = &SpeichereUndLade(*lv);
    // Entry is asked again, as the bill may have been loaded anew since the split.
    ASSERT_TRUE(Y_LeistungsVerzeichnisManager::UndoPositionsZerlegung(&Tabelle(), &Entry(zeile.nummer), vereint));
    ASSERT_EQ(vereint.Anzahl(), 1 + teile);  // the host removes these parts, and no line behind them
    Ersetze(kid, teile + 1, vereint, 1);
  }
  void Ersetze(const Y_ID& kid, int alte, const Y_LvTabEntryListe& neue, int anzahl) {
    std::vector<std::unique_ptr<ILvTabEntry>> kopien;
    // The copies are made before anything is removed from the table.
    for (int i = 0; i < anzahl; ++i) kopien.push_back(neue.pElement(i)->CreateCopy(nullptr));
    Y_ListPos pos;
    Tabelle().pFindKey(kid, pos);
    while (alte-- > 0) Tabelle().RemoveAt(pos);
    // Inserted from last to first, always at the same place: C, then B before it, then A, which
    // gives A, B, C.
    for (; !kopien.empty(); kopien.pop_back()) Tabelle().InsertBefore(pos, std::move(kopien.back()));
  }
  // All of it, in several lists or in one: the quote costs what the bid does.
  void BieteAnUndNimmZurueck() {
    auto& angebot = Neu<Y_Angebot>();
    const bool inListen = Bis(2);
    std::vector<Gebot::Antwort> antworten;
    Y_BelegListe geaendert;
    for (const Modell& zeile : modell) {
      if (zeile.art == Modell::Titel) continue;
      Y_ErrorLog log;
      bool abbruch = false;
      auto position = Y_LvFolgePosAnlageManager(&Entry(zeile.nummer), workSpace.get())
                          .CreateArtikel(angebot.GetPositionsDaten(), Artikel::Sonderteil, log, abbruch);
      ASSERT_TRUE(position);
      const bool inQuadratmetern = zeile.tausendstel % 1000 != 0;  // not pieces: its bid says what one costs, if any
      EXPECT_EQ(errors.Has(L"LUMO_HINT_PREIS_JE_ANDERE_EINHEIT"),
                inQuadratmetern && Entry(zeile.nummer).GetEinzelPreis(Mandant).IsZero());
      errors.Clear();
      antworten.push_back({&Entry(zeile.nummer), std::move(position)});
      // With lists, about every third line hands over what has gathered; otherwise everything
      // waits for the call after the loop.
      if (!inListen || Bis(3)) continue;
      ASSERT_TRUE(Gebot::Uebergib(antworten, geaendert));
      antworten.clear();
    }
    ASSERT_TRUE(Gebot::Uebergib(antworten, geaendert));
    // Sections are not offered themselves and keep their status, while every other line must have
    // left it.
    for (const Modell& zeile : modell) EXPECT_EQ(Entry(zeile.nummer).IsErfasst(), zeile.art == Modell::Titel);
    ASSERT_EQ(angebot.GetBelegNettoSumme(Mandant), lv->GetBelegNettoSumme(Mandant)) << weg;
    const Y_ID kid = angebot.GetKid();
    if (Bis(2)) lv = &SpeichereUndLade(*lv);
    // The positions go back to the bill before the quote is deleted.
    ASSERT_TRUE(GetBeleg(kid).ReUebergebeAllePositionenAnVorgBeleg(lv, geaendert) && vorgang->DeleteBeleg(kid));
    for (const Modell& zeile : modell) EXPECT_TRUE(Entry(zeile.nummer).IsErfasst());
  }
  // Step 2 on anything but a position falls through to the quote, as step 3 does.
  void Pendle() {  // to somewhere and back
    const Modell& zeile = modell[std::size_t(Bis(int(modell.size())))];
    const int schritt = Bis(4);
    weg += "\nstep " + std::to_string(schritt) + " with " + zeile.nummer.ToUtf8();
    if (schritt == 0) lv = &SpeichereUndLade(*lv);
    else if (schritt == 1) LeseEigenePreisliste();
    else if (schritt == 2 && zeile.art == Modell::Position) ZerlegeUndVereine(zeile);
    else BieteAnUndNimmZurueck();
  }

  // Drawn once for the whole tender; the base class with its random numbers is ready before this
  // member.
  const bool mitAnteilen = Bis(3) == 0;
  std::vector<Modell> modell;
  std::string weg;
  TempFolder folder;
  Y_CsvImportSettings csv;
};

TEST_P(LvWalk, CostsWhatItsLinesDo) {
  if (Bis(5)) AddTitel(L"1", 1);
  else AddInhalt(L"");
  // A tender without sections stays flat; a second section is added where there is a first.
  if (!modell.empty() && modell.front().art == Modell::Titel) AddTitel(L"2", 1);
  if (std::ranges::find(modell, Modell::Position, &Modell::art) == modell.end()) return;  // nothing has a price
  Lies();
  // An ASSERT in Pruefe leaves only Pruefe. The check for failures ends the walk, so that weg
  // stops close to the step that broke it.
  for (int i = 0; i < 15 && !HasFailure(); ++i) {
    Aendere();
    Pruefe();
    Pendle();
    Pruefe();
    EXPECT_EQ(GetMeldungen(), "") << weg;
  }
}
INSTANTIATE_TEST_SUITE_P(, LvWalk, testing::Range(0u, 30u));
}  // namespace
