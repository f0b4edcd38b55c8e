// A bid is offered at random: in two quotes, as windows or articles, whole or divided, and some of it comes back. All
// that time the bid costs the same, and each entry is open or offered. What is offered in the end costs what was bid,
// and what the client's program comes to when it adds up the file of the bid.

#include "../../examples/host/Artikel.h"
#include "../../examples/host/Gebot.h"
#include "lumo/boq/YLvFolgePosAnlageManager.h"
#include "lumo/boq/YLvPositionsStatus.h"
#include "lumo/documents/YAngebot.h"
#include "lumo/documents/YBelegListe.h"
#include "lumo/gaeb/YBelegGaebX84DatenErsteller.h"
#include "lumo/gaeb/YGaebX84ExportSettings.h"
#include "lumo/postab/YPosNummer.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/totalstable/YSumTab.h"
#include "lumo/totalstable/YZuAbschlagEntry.h"
#include "platform/trade/IEinheit.h"
#include "platform/trade/YMenge.h"
#include "support/Buchpruefung.h"
#include "support/Print.h"
#include "support/TestLv.h"
#include "support/Walk.h"

namespace {
// Builds a random bid and drives it through a random sequence of offering, taking back, and saving
// and reloading. The constructor fills and prices the tables, so the test body starts from
// finished totals. BieteAn and NimmZurueck move single entries between the bid and a quote, while
// GetOffene tells what is left to offer. AddiereDatei recomputes the net sum from the exported
// file alone, as a second opinion on the bid's own figure. Entries and quotes are passed around by
// number or ID because a reload replaces the object behind lv.
class AusschreibungWalk : public Walk<TestLv> {
 protected:
  AusschreibungWalk() : Walk(GetParam() % 3 ? Stammdaten::Inland : Ausland) {
    for (int titel = Zahl(1, 3); titel > 0; --titel) AddTitel(Y_LStringW(std::to_wstring(titel)));
    Lies();
    // Prices are whole cents from 0.01 to 500.00. A markup entry always gets a negative discount,
    // which makes it a surcharge; other entries get a real discount only when the draw is 0.
    for (ILvTabEntry* const entry : Tabelle()) {
      Y_LvTabEntryPreis& preis = entry->GetArtikelPreis();
      if (entry->IsItemEntry()) preis.ChangeArtikelPreisTo(Mandant, Betrag(Zahl(1, 50000) / 100.0), changed);
      if (entry->IsMarkupItemEntry() || Zahl(0, 3) == 0)
        preis.ChangeRabattProzentTo(Mandant, entry->IsMarkupItemEntry() ? -Zahl(1, 10) : Zahl(1, 12), changed);
    }
    if (Zahl(0, 2) == 0) {
      auto rabatt = std::make_unique<Y_ZuAbschlagEntry>(Y_KidFactory::GetNewKid(), lv->GetSummenDaten());
      rabatt->SetZuschlagProzentTo(-Zahl(1, 5));
      lv->GetSummenDaten()->AppendEntry(std::move(rabatt));
    }
    // Has to come last, so that the totals take in the prices, the discounts and the deduction on
    // the whole.
    Verlange(lv->AktualisiereAlles(), "the bid");
  }
  void AddTitel(const Y_LStringW& titel) {
    Titel(titel);
    Y_String_Array nummern;
    for (int i = Zahl(1, 4); i > 0; --i) {
      // i counts down, so the numbers rise and end at 40: with two positions in title 2 they are
      // 2.30 and 2.40. That keeps them unique and below the .90 of the markup entry.
      const Y_LStringW nummer = titel + L"." + Y_LStringW(std::to_wstring(10 * (5 - i)));
      // Quantities in metres go from 0.5 to 10 in quarter steps. BieteAn makes windows only of
      // entries counted in Stueck, so these are offered as articles.
      Item& position = Zahl(0, 3) ? Position(nummer, Zahl(1, 9)) : Position(nummer, Zahl(2, 40) / 4.0, L"m");
      if (Zahl(0, 3) == 0) position.AddItem(L"mwst_prz", 7.0);
      if (Zahl(0, 7) == 0) position.AddItem(L"alternativ", true);
      else if (Zahl(0, 3) == 0) position.AddItem(L"bedarf", Zahl(1, 2));  // without a total, or with one
      nummern.AddTail(nummer);
    }
    if (Zahl(0, 2) == 0) Zuschlag(titel + L".90", nummern);
  }

  // As the client's program does: what a file says of the whole and of each section follows from what is below it.
  static const Y_ExchangeItem* Finde(const Y_ExchangeNode& in, const Y_LStringW& name) {
    const auto gefunden = std::ranges::find_if(in, [&](const auto& kind) { return kind->Equals(name); });
    return gefunden == in.end() ? nullptr : gefunden->get();
  }
  static Y_Currency GetBetrag(const Y_ExchangeNode& in, const Y_LStringW& name) {
    const Y_ExchangeItem* const wert = Finde(in, name);
    return wert ? Betrag(std::stod(wert->GetExchangeValue()->GetStringValue().ToUtf8())) : Y_Currency();
  }
  // Takes the discount from the file instead of working it out. If 100.00 and 50.00 lie below,
  // total must say 150.00; with a totafterdisc of 145.00, that is what counts one level up.
  static Y_Currency NachAbzug(const Y_ExchangeNode& summen, Y_Currency darunter) {
    EXPECT_EQ(GetBetrag(summen, L"total"), darunter);
    return Finde(summen, L"totafterdisc") ? GetBetrag(summen, L"totafterdisc") : darunter;
  }
  // Works from the bottom up: the node's own amount, if it has one, plus the sum of its child
  // nodes. The totals node is left out of the recursion, as it describes this sum and is no part
  // of it.
  static Y_Currency Addiere(const Y_ExchangeNode& teil) {
    Y_Currency summe = GetBetrag(teil, L"it");
    const Y_ExchangeItem* const summen = Finde(teil, L"totals");
    for (const auto& kind : teil)
      if (const Y_ExchangeNode* const unter = kind->GetExchangeNode(); unter && unter != summen)
        summe += Addiere(*unter);
    return summen ? NachAbzug(*summen->GetExchangeNode(), summe) : summe;
  }
  Y_Currency AddiereDatei() const {
    Item gaeb(L"gaeb");
    Verlange(Y_BelegGaebX84DatenErsteller(&gaeb, nullptr).DoWork(lv, {}), "the file of the bid");
    const Item& boq = *gaeb.GetItemClass(L"award")->GetItemClass(L"boq");
    return NachAbzug(*Finde(*boq.GetItemSequence(L"boqinfo"), L"totals")->GetExchangeNode(),
                     Addiere(*boq.GetItemSequence(L"boqbody")));
  }

  std::vector<Y_LStringW> GetOffene() const {
    std::vector<Y_LStringW> offene;
    for (const ILvTabEntry* const entry : Tabelle())
      if (entry->SupportsPosUebernahme() && entry->IsUebergebbar()) offene.push_back(entry->GetLvNbr().ToString());
    return offene;
  }
  void BieteAn(const Y_LStringW& nummer, const Y_ID& angebot) {
    ILvTabEntry& entry = Entry(nummer);
    Y_PosTab* const ziel = GetBeleg(angebot).GetPositionsDaten();
    Y_LvFolgePosAnlageManager anlage(&entry, workSpace.get());
    Y_ErrorLog log;
    bool abbruch = false;
    // The quantity is asked for only after IsItemEntry holds, so a markup entry goes straight to
    // the free article.
    const bool alsFenster =
        entry.IsItemEntry() && entry.GetMenge().GetEinheit()->GetKid() == Stammdaten::Stueck && Zahl(0, 1);
    auto antwort = alsFenster ? anlage.CreateKonstruktion(ziel, Technik::Fenster, log, abbruch)
                              : anlage.CreateFreeArtikel(ziel, Artikel::Sonderteil, log, abbruch);
    ASSERT_TRUE(antwort);
    std::vector<Gebot::Antwort> antworten;
    antworten.push_back({&entry, std::move(antwort)});
    Y_BelegListe geaendert;
    ASSERT_TRUE(Gebot::Uebergib(antworten, geaendert)) << GetMeldungen();
  }
  void NimmZurueck(const Y_ID& angebot) {
    Y_PosTab& posTab = *GetBeleg(angebot).GetPositionsDaten();
    // An empty table has no index to draw, so the step then changes nothing.
    if (posTab.IsEmpty()) return;
    Y_BelegListe geaendert;
    const Y_ID position = posTab.pElement(Bis(std::size_t(posTab.Anzahl())))->GetKid();
    ASSERT_TRUE(GetBeleg(angebot).ReUebergebeEinzelPositionAnVorgBeleg(lv, position, geaendert)) << GetMeldungen();
  }
};

TEST_P(AusschreibungWalk, WhatIsOfferedCostsWhatWasBid) {
  const std::size_t alle = GetOffene().size();
  const Y_Currency netto = lv->GetBelegNettoSumme(Mandant), brutto = lv->GetBelegBruttoSumme(Mandant);
  ASSERT_EQ(AddiereDatei(), netto);
  const Y_ID erstes = Neu(L"Y_Angebot").GetKid(), zweites = Neu(L"Y_Angebot").GetKid();
  for (int schritt = 0; schritt < 15; ++schritt) {
    const Y_ID angebot = Eines({erstes, zweites});
    const std::vector<Y_LStringW> offene = GetOffene();
    // 0 reloads, 1 and 2 take back, 3 to 6 offer, so the quotes tend to fill up. With nothing open
    // the step does nothing, but the checks below still run.
    const int art = Zahl(0, 6);
    if (art == 0) lv = &SpeichereUndLade(*lv);
    else if (art <= 2) NimmZurueck(angebot);
    else if (!offene.empty()) BieteAn(Eines(offene), angebot);
    const int angeboten =
        GetBeleg(erstes).GetPositionsDaten()->Anzahl() + GetBeleg(zweites).GetPositionsDaten()->Anzahl();
    // Each offered entry stands as exactly one position in one quote: of 6 entries, 2 in the first
    // and 1 in the second leave 3 open.
    ASSERT_EQ(GetOffene().size() + std::size_t(angeboten), alle);
    ASSERT_EQ(lv->GetBelegNettoSumme(Mandant), netto);
  }
  // Entries offered in the deleted quote must be open again, or the loop below would miss them and
  // the sums would fall short.
  ASSERT_TRUE(vorgang->DeleteBeleg(zweites));
  for (const Y_LStringW& nummer : GetOffene()) BieteAn(nummer, erstes);
  IBeleg& angebot = GetBeleg(erstes);
  // Brings over the deduction on the whole bid, without which the quote's sums could not match.
  ASSERT_TRUE(angebot.UebernehmeZuAbschlagAusVorgBeleg(lv));
  int stuecke = 0;  // each has a price in cents
  for (const IPositionEntry* const position : *angebot.GetPositionsDaten()) stuecke += position->GetStueck();
  // Rounding a piece price to cents shifts it by at most 0.005, so 20 pieces may differ by 0.12
  // net. The 0.006 for gross leaves room for tax of up to 20 percent on that half cent.
  EXPECT_NEAR(angebot.GetBelegNettoSumme(Mandant).ToDouble(), netto.ToDouble(), 0.005 * stuecke + 0.02);
  EXPECT_NEAR(angebot.GetBelegBruttoSumme(Mandant).ToDouble(), brutto.ToDouble(), 0.006 * stuecke + 0.02);
  EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();
  Buchpruefung::Pruefe(*vorgang);

  Y_BelegListe geaendert;
  ASSERT_TRUE(angebot.ReUebergebeAllePositionenAnVorgBeleg(lv, geaendert));
  // Reloading first means the checks below see what was stored, not just what was in memory.
  lv = &SpeichereUndLade(*lv);
  EXPECT_EQ(GetOffene().size(), alle);
  EXPECT_EQ(lv->GetUebernahmeStatus(), Y_AtBelegUebernahmeStatus::Erfasst());
}
// The end is exclusive: seeds 1 to 30, of which the ten multiples of 3 use Ausland.
INSTANTIATE_TEST_SUITE_P(, AusschreibungWalk, testing::Range(1u, 31u));
}  // namespace
