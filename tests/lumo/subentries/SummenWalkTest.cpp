// A clerk edits a quote at random and sums its accessories here and there. However they are summed, each handle and
// each screw is paid for once, and the sums and their accessories know of each other.

#include "../entries/EntryFixture.h"
#include "lumo/checkers/YLumoSettings.h"
#include "lumo/documents/YAuftrag.h"
#include "lumo/documents/YBelegListe.h"
#include "lumo/documents/YLieferschein.h"
#include "lumo/documents/YRechnung.h"
#include "lumo/evaluation/YPosTabAuswertungsAktualisierer.h"
#include "lumo/managers/YBelegManager.h"
#include "lumo/managers/YSumZubehoerManager.h"
#include "lumo/postab/YLumoVisitorHelper.h"
#include "lumo/postab/YPosTabEntryFactory.h"
#include "lumo/postab/YPosTabIdRefAktualisierer.h"
#include "lumo/postab/YStueckzahl.h"
#include "lumo/status/YPosTabEntryArt.h"
#include "lumo/subentries/YStueckListEntry.h"
#include "lumo/subentries/YSumFolgeZubehoerEntry.h"
#include "support/Buchpruefung.h"
#include "support/Walk.h"

namespace {
using Darst = Y_AtZubehoerPreisDarst;

// Holds one random walk. Schritte lists the possible edits, Mit picks the entry that an edit works
// on, and AufPapier and PruefeBezuege work out from the bare entries what the document itself
// should say. All of them go through beleg and posTab, which always have to point to the same
// document.
class SummenWalk : public Walk<EntryFixture> {
 protected:
  // The name goes into the trail that is printed on failure. The function returns false only if an
  // edit went wrong; having nothing to work on counts as success.
  struct Schritt {
    const char* name;
    std::function<bool()> tue;
  };
  std::vector<Schritt> Schritte();
  // Filed under the id of the entry, so a note may be older than several later edits, and may even
  // outlive its entry.
  std::map<Y_ID, std::unique_ptr<Item>> notiert;  // what a host may read again later

  // Goes by dynamic type, so an interface as Kind gathers all that implement it. The pointers hold
  // until the next edit, which may delete or replace entries.
  template <class Kind>
  std::vector<Kind*> Alle() const {
    std::vector<Kind*> alle;
    Y_LumoVisitorHelper::ForEachEntry(*posTab, [&](IPosTabEntry& entry) {
      if (auto* kind = dynamic_cast<Kind*>(&entry)) alle.push_back(kind);
      return true;
    });
    return alle;
  }
  // The step for any one entry of the kind, if there is one; then the table is told, as the host does.
  template <class Kind>
  std::function<bool()> Mit(std::function<bool(Kind&)> schritt) {
    // The entries are gathered when the step runs, not when the list of steps is built, as they
    // come and go during the walk.
    return [this, schritt] {
      const std::vector<Kind*> alle = Alle<Kind>();
      if (alle.empty()) return true;
      Kind& entry = *Eines(alle);
      // Taken before the step, because the step may delete the entry. Afterwards the position is
      // looked up by this id again, and if it is gone there is nothing to update.
      const Y_ID kid = posTab->pFindPosition(entry.GetKid())->GetKid();
      if (!schritt(entry)) return false;
      if (IPositionEntry* position = posTab->pFindPosition(kid)) Update(*position);
      return true;
    };
  }
  // Changes both pointers together. With one left behind, steps would edit one document while the
  // checks sum another.
  void Wechsle(IBeleg& neuer) {
    beleg = &neuer;
    posTab = beleg->GetPositionsDaten();
  }

  // On paper: everything that is sold and no sum, at the price of the catalogue
  Y_Currency AufPapier() const {
    // An article that is missing here makes at() throw, so a new one used by a step needs its
    // price in this table.
    static const std::map<Y_LStringW, double> preise{
        {L"GRIFF", 12.50}, {L"GRIFF-S", 34.90}, {L"SCHRAUBE", 0.15}, {L"ROSETTE", 2.40}};
    Y_Currency summe;
    // Sums are skipped because the accessories they gather are counted at their own place;
    // counting both would charge them twice. Positions offered on demand cost nothing, and neither
    // do their accessories. The quantity of the entry is multiplied by its pieces in the whole
    // document.
    for (const IPosTabEntry* entry : Alle<IPosTabEntry>())
      if (!entry->IsSumZubehoerEntry() && !entry->IsSumFolgeZubehoerEntry() && !YPositionVon(*entry)->IsBedarf())
        summe += Betrag(preise.at(entry->GetArtikelNr()) * entry->GetMenge().GetValue() * YStueckImBeleg(entry));
    return summe;
  }
  template <class Summe, class Kind>
  void PruefeBezuege(const X_Id& (Kind::*summeVon)() const) const {
    // Pairs of sum and accessory, once as the sums name them and once as the accessories do.
    std::set<std::pair<Y_ID, Y_ID>> genannt, markiert;
    for (Summe* summe : Alle<Summe>())
      for (const Y_ID& kid : summe->GetBezug()) genannt.emplace(summe->GetKid(), kid);
    for (const Kind* entry : Alle<Kind>())
      if (entry->IsSummiertesZubehoer()) markiert.emplace((entry->*summeVon)().ToKid(), entry->GetKid());
    // Equal sets catch both kinds of broken link: a sum that names an accessory which is gone or
    // belongs elsewhere, and an accessory that points to a sum which does not name it.
    EXPECT_TRUE(genannt == markiert) << Summe::StaticClassName().ToUtf8();
  }
};

std::vector<SummenWalk::Schritt> SummenWalk::Schritte() {
  using Position = Y_ArtikelEntry;
  using Zubehoer = Y_ZubehoerEntry;
  using Summe = Y_SumZubehoerEntry;
  using Teil = Y_StueckListEntry;
  const auto griff = [this] { return Bis(3) ? Artikel::Schlossgriff : Artikel::Griff; };
  // Needs a table that is not empty. The copy steps have a position in hand, and "move" asks
  // first.
  const auto irgendwo = [this] { return Y_ListPos(Bis(posTab->Anzahl())); };
  const auto loesche = [this](IPositionEntry& position) { return posTab->RemoveAt(PosOf(position)); };
  const auto kopiere = [=, this](IPositionEntry& position) {
    return posTab->CopyAfter(irgendwo(), Y_BelegManager::CreatePositionsKopie(posTab, &position), {});
  };
  const auto dupliziere = [this](IPositionEntry& position) {
    return posTab->AddHead(Y_BelegManager::CreatePositionsDuplikat(posTab, &position));
  };
  const auto tausche = [this](IPositionEntry& position) {  // an editor works on a copy
    // The copy has no owner until the table takes it in at the place of the original.
    return posTab->UpdateAt(PosOf(position), position.CreateCopy(nullptr));
  };
  const auto notiere = [this](IPosTabEntry& entry) {
    // A newer note replaces an older one of the same entry.
    std::unique_ptr<Item>& item = notiert[entry.GetKid()] = std::make_unique<Item>(entry.ClassName());
    return entry.ToExchangeItem(item.get());
  };
  const auto liesErneut = [=, this](IPosTabEntry& entry) {  // as it is, or as it was some steps ago
    // Without a note one is written on the spot, so extract finds something in either case. It
    // also takes the note out of the map, so no note is read twice.
    return (notiert.contains(entry.GetKid()) || notiere(entry)) &&
           entry.FromExchangeItem(notiert.extract(entry.GetKid()).mapped().get());
  };
  const auto stueck = [this](IPosTabEntry& entry) { return entry.SetStueck(1 + Bis(4)), true; };
  // The order counts: EverythingIsPaidForOnce begins with the first step and favours the first
  // three, which are the ones that build things up. New steps belong behind them.
  return {
      {"new position", [=, this] { return AddZubehoer(AddArtikel(Artikel::Rosette, 1 + Bis(4)), griff()), true; }},
      {"new accessory", Mit<Position>([=, this](auto& position) { return AddZubehoer(position, griff()), true; })},
      {"new sum", Mit<Zubehoer>([this](Zubehoer& vorbild) {
         // A handle that cannot be summed is passed over, which is no failure.
         return !vorbild.CanBeUsedForSummierteDarstellung() || (AddSumme(vorbild), true);
       })},
      {"pieces of a position", Mit<Position>(stueck)},
      {"pieces of an accessory", Mit<Zubehoer>(stueck)},
      {"pieces of a part", Mit<Teil>(stueck)},
      {"display of an accessory", Mit<Zubehoer>([this](Zubehoer& zubehoer) {
         // The display of a summed accessory belongs to its sum, so it is left alone.
         if (!zubehoer.IsSummiertesZubehoer())
           zubehoer.SetPreisDarstellung((Bis(2) ? Darst::Verrechnet() : Darst::EinzelPreis()).Get());
         return true;
       })},
      {"display of a part", Mit<Teil>([this](Teil& teil) {
         if (!teil.IsSummiertesZubehoer())
           teil.SetPreisDarstellung((Bis(2) ? Darst::Verrechnet() : Darst::EinzelPreis()).Get());
         return true;
       })},
      {"delete a position", Mit<Position>(loesche)},
      {"delete a sum", Mit<Summe>(loesche)},
      {"delete an accessory", Mit<Zubehoer>([](Zubehoer& zubehoer) {
         return zubehoer.GetOwnerPosition()->DeleteZubehoer(zubehoer.GetKid());
       })},
      {"delete a part",
       Mit<Teil>([](Teil& teil) { return teil.GetOwnerSubPosition()->DeleteFolgeZubehoer(teil.GetKid()); })},
      {"delete a summed part",
       Mit<Y_SumFolgeZubehoerEntry>([](auto& teil) { return teil.GetOwnerPosition()->DeleteZubehoer(teil.GetKid()); })},
      {"leave or join a sum", Mit<Zubehoer>([this](Zubehoer& zubehoer) {
         // Leaving has to succeed, as the link is known to exist. Joining may find no fitting sum,
         // so its result is ignored.
         Y_SumZubehoerManager manager(posTab);
         if (zubehoer.IsSummiertesZubehoer()) return manager.RemoveZubehoerRefFromSumZubehoer(zubehoer.GetKid());
         manager.AddZubehoerRefToSumZubehoer(zubehoer.GetKid());  // if there is one below it
         return true;
       })},
      {"copy a position", Mit<Position>(kopiere)},
      {"copy a sum", Mit<Summe>(kopiere)},
      {"duplicate a position", Mit<Position>(dupliziere)},
      {"duplicate a sum", Mit<Summe>(dupliziere)},
      {"split a position", Mit<Position>([this](Position& position) {
         Y_Error error;
         // One piece is split off, so at least two are needed; a position with a single piece is
         // left as it is.
         return position.GetStueck() < 2 ||
                posTab->InsertAfter(PosOf(position), Y_BelegManager::SplittPosition(posTab, &position, 1, error));
       })},
      {"offer a position", Mit<Position>([](Position& position) {
         // From now on AufPapier leaves the position out, until "sell a position" resets it.
         return position.SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>());
       })},
      {"sell a position", Mit<Position>([](Position& position) { return position.ResetPosArt(); })},
      {"edit a position", Mit<Position>(tausche)},
      {"edit a sum", Mit<Summe>(tausche)},
      {"copy an accessory", Mit<IZubehoerEntry>([this](IZubehoerEntry& vorlage) {
         const std::vector<Position*> positionen = Alle<Position>();
         if (positionen.empty()) return true;
         Position& ziel = *positionen[Bis(int(positionen.size()))];
         // The target may be another position than the one the template sits in. Mit updates only
         // the latter, so the target is updated here.
         return ziel.AppendZubehoer(Y_BelegManager::CreateZubehoerKopie(&ziel, &vorlage)) && (Update(ziel), true);
       })},
      {"edit an accessory", Mit<Zubehoer>([=](Zubehoer& zubehoer) {
         // The changed copy is lent to UpdateZubehoer and is destroyed at the end of the step, so
         // the position must not hold on to it.
         const auto kopie = zubehoer.CreateCopy(nullptr);
         return stueck(*kopie) && zubehoer.GetOwnerPosition()->UpdateZubehoer(zubehoer.GetKid(), kopie.get());
       })},
      {"replace an accessory", Mit<Zubehoer>([=, this](Zubehoer& zubehoer) {
         IPositionEntry* position = zubehoer.GetOwnerPosition();
         return position->ExchangeZubehoer(zubehoer.GetKid(), Fill<Zubehoer>(position, griff()));
       })},
      {"replace a position", Mit<Position>([this](Position& position) {
         auto neu = Fill<Position>(posTab, Artikel::Griff);
         // The new handle goes in bare or with the accessories of the old position, depending on
         // the draw. The copying has to come first, because the exchange removes the old position.
         return (Bis(2) || neu->CopySubPosFrom(&position)) && posTab->ExchangeAt(PosOf(position), std::move(neu));
       })},
      {"new part", Mit<Zubehoer>([this](Zubehoer& zubehoer) {
         return zubehoer.AppendFolgeZubehoer(Fill<Teil>(&zubehoer, Artikel::Schraube));
       })},
      {"move", [=, this] { return posTab->IsEmpty() || posTab->MoveElementsToEnd({irgendwo()}); }},
      {"renew", Mit<IPositionEntry>([](IPositionEntry& position) {
         Y_ErrorLog log;
         Y_PosTabAuswertungsAktualisierer aktualisierer(Y_AuswertungsVisitorBasis::RenewAllMode(), nullptr);
         return aktualisierer.DoWork(&position, log) && log.IsEmpty();
       })},
      {"new ids", [this] { return Y_PosTabIdRefAktualisierer().DoWork(posTab); }},
      {"exchange",
       [this] {
         Item item(L"postab");
         // The table reads back its own image, so entries meet the ids they already have.
         return posTab->ToExchangeItem(&item) && posTab->FromExchangeItem(&item);
       }},
      {"note a position", Mit<IPositionEntry>(notiere)},
      {"note an accessory", Mit<Zubehoer>(notiere)},
      {"read a position again", Mit<Position>(liesErneut)},
      {"read a sum again", Mit<Summe>(liesErneut)},
      {"read an accessory again", Mit<Zubehoer>(liesErneut)},
      {"reload", [this] { return Wechsle(SpeichereUndLade(*beleg)), true; }},
  };
}

TEST_P(SummenWalk, EverythingIsPaidForOnce) {
  const std::vector<Schritt> schritte = Schritte();
  posTab->SetPosNrInkrMode(InkrAus);  // lines are put in where no number is free
  std::string weg;
  // Run after each edit and after each change of document. The trail is attached to whatever fails
  // in here.
  const auto pruefe = [&] {
    SCOPED_TRACE(weg);
    // The amount of a delivery note is not compared; its links are checked all the same.
    if (!beleg->IsLieferschein()) {
      EXPECT_EQ(Betrag(Summe()), AufPapier());
    }
    PruefeBezuege<Y_SumZubehoerEntry>(&Y_ZubehoerEntry::GetSumZubId);
    PruefeBezuege<Y_SumFolgeZubehoerEntry>(&Y_StueckListEntry::GetSumFolgeZubId);
    EXPECT_EQ(GetMeldungen(), "");
  };
  // Stops at the first failure, so that the trail ends with the edit that caused it.
  for (int i = 0; i < 40 && !HasFailure(); ++i) {
    // The first three rounds add positions, so later steps find something to work on. After that,
    // a draw of 0 out of 3 limits the choice to the three building steps, and the other two draws
    // open the whole list.
    const Schritt& schritt = schritte[i < 3 ? 0 : Bis(Bis(3) ? int(schritte.size()) : 3)];
    // Noted before the step runs, so that a failing step is part of the message.
    weg += std::string(schritt.name) + ", ";
    ASSERT_TRUE(schritt.tue()) << weg << GetMeldungen();
    pruefe();
  }
  ASSERT_TRUE(beleg->AktualisiereAlles());
  Buchpruefung::Pruefe(*beleg);
  // With nothing to pay for, the amounts below would all be zero and prove nothing about the
  // follow-up documents.
  if (HasFailure() || AufPapier().IsZero()) return;
  // Has to be read before the first change of document, since AufPapier counts whatever posTab
  // points to.
  const Y_Currency angeboten = AufPapier();
  // Moves on to the next document, checks it and returns its amount on paper.
  const auto weiter = [&](const char* name, IBeleg& folgender) {
    weg += name;
    Wechsle(folgender);
    pruefe();
    return AufPapier();
  };
  IBeleg& auftrag = SpeichereUndLade(Folge<Y_Auftrag>(*beleg));
  EXPECT_EQ(weiter("order, ", auftrag), angeboten);

  // One position comes with a second delivery, and the invoice collects both.
  Y_BelegListe geaendert;
  IBeleg& erste = Folge<Y_Lieferschein>(auftrag, &auftrag);
  EXPECT_EQ(weiter("delivery, ", erste), angeboten);
  const std::vector<Y_ArtikelEntry*> geliefert = Alle<Y_ArtikelEntry>();
  const Y_ID spaeter = geliefert[Bis(int(geliefert.size()))]->GetKid();
  // Returns one position to the order, which makes it open for delivery again.
  ASSERT_TRUE(erste.ReUebergebeEinzelPositionAnVorgBeleg(&auftrag, spaeter, geaendert));
  const Y_Currency zuerst = weiter("hand-back, ", erste);
  IBeleg& zweite = Folge<Y_Lieferschein>(auftrag, &auftrag);
  // The second delivery gets exactly what was handed back. If 100 were offered and 70 remained
  // after the hand-back, it would hold 30.
  EXPECT_EQ(weiter("second delivery, ", zweite), angeboten - zuerst);
  IBeleg& rechnung = Folge<Y_Rechnung>(erste);
  // The invoice already has the positions of the first delivery; those of the second join them and
  // bring it back to the full amount.
  ASSERT_TRUE(rechnung.UebernehmeAllePositionenAusVorgBeleg(&zweite, geaendert, {})) << weg << GetMeldungen();
  EXPECT_EQ(weiter("invoice, ", rechnung), angeboten);
}

// Seeds 1 to 30, as the end of the range is not included.
INSTANTIATE_TEST_SUITE_P(Seeds, SummenWalk, testing::Range(1u, 31u));

// A host goes back to what he has noted of a handle before its position was offered on demand.
TEST_F(EntryFixture, AHandleThatIsReadAgainIsSoldOrOfferedWithItsPosition) {
  Y_ArtikelEntry& position = AddArtikel(Artikel::Rosette);
  Y_ZubehoerEntry& griff = AddZubehoer(position, Artikel::Schlossgriff);
  Item vorher(griff.ClassName());
  ASSERT_TRUE(griff.ToExchangeItem(&vorher));
  // The note was written while the handle was still sold. Reading it must not bring that back, as
  // the position decides for its accessories.
  ASSERT_TRUE(position.SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>()) && griff.FromExchangeItem(&vorher));
  // The parts of the handle have to follow as well, not just the handle itself.
  EXPECT_TRUE(griff.IsBedarf() && griff.GetFolgeZubehoerListe()->pFirst()->IsBedarf());
  EXPECT_EQ(Summe(), 0);
}

// A host reads a table line by line, in any order: a window may come before the line that sums its handle.
TEST_F(EntryFixture, HandlesFindTheirSumInWhicheverOrderTheyAreRead) {
  // Two windows with 1 and 2 pieces; the sum added below becomes the third line.
  for (const int stueck : {1, 2}) AddZubehoer(AddArtikel(Artikel::Rosette, stueck), Artikel::Schlossgriff);
  AddSumme(static_cast<Y_ZubehoerEntry&>(*posTab->pFirst()->GetZubehoerListe()->pFirst()));
  std::vector<std::unique_ptr<Item>> zeilen;
  for (const IPositionEntry* position : *posTab)
    ASSERT_TRUE(position->ToExchangeItem(zeilen.emplace_back(std::make_unique<Item>(position->ClassName())).get()));
  // Starts sorted, which next_permutation needs to go through all 6 orders before it reports that
  // there are no more.
  std::vector<int> folge{0, 1, 2};
  do {
    posTab->RemoveAll();
    for (const int zeile : folge) {
      const Y_LStringW klasse = zeilen[zeile]->GetName();
      // The line is created empty from the noted class name and joins the table before it is read,
      // so it can look for its sum or its handles among the lines already there.
      ASSERT_TRUE(posTab->AddTail(Y_PosTabEntryFactory::CreatePositionByClassName(posTab, klasse)));
      ASSERT_TRUE(posTab->pLast()->FromExchangeItem(zeilen[zeile].get()));
    }
    // At the prices used in AufPapier: 3 x 2.40 for the positions, 3 x 34.90 for the handles, 3 x
    // 2.40 for their rosettes and 6 x 0.15 for the screws, which is 7.20 + 104.70 + 7.20 + 0.90 =
    // 120.
    EXPECT_EQ(Summe(), 120) << folge[0] << folge[1]
                            << folge[2];  // 3 rosettes, 3 handles with a rosette and 2 screws each
    EXPECT_EQ(GetMeldungen(), "");
  } while (std::ranges::next_permutation(folge).found);
}
}  // namespace
