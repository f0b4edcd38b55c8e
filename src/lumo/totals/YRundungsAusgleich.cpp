#include "lumo/totals/YRundungsAusgleich.h"

#include "lumo/documents/IBeleg.h"
#include "lumo/documents/YRestDerRundung.h"
#include "lumo/documents/YVereinbartes.h"
#include "lumo/entries/IPositionEntry.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/prices/YBetrag.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/status/YNachfolger.h"
#include "lumo/totals/YBruttoSummenController.h"
#include "lumo/totals/YPosTabSummenErsteller.h"
#include "lumo/totals/YSumTabSummenAktualisierer.h"
#include "lumo/totalstable/YSumTabZeilenArten.h"
#include "platform/core/YAnswerScope.h"
#include "platform/core/YContains.h"
#include "platform/trade/YPreis.h"

namespace {
using Art = Y_AtVKBelegArt;
struct NachKid {  // not by their place in memory, which differs from day to day
  bool operator()(const IBeleg* a, const IBeleg* b) const { return a->GetKid() < b->GetKid(); }
};
using Belege = std::set<const IBeleg*, NachKid>;
constexpr Y_LumoAnsicht s_mandant = Y_LumoAnsicht::Mandant(), s_gp = Y_LumoAnsicht::Gp();

// From the bid to the refund: a document is made from those of the steps before. Empty: it is in none.
const std::vector<Art>& GetStufe(const Art& art) {
  static const std::vector<Art> stufen[] = {
      {Art::Lv()},           {Art::Angebot()},
      {Art::HauptAuftrag()}, {Art::Auftrag()},
      {Art::Vertrag()},      {Art::Rechnung(), Art::TeilRechnung(), Art::SchlussRechnung()},
      {Art::Gutschrift()},   {}};
  return *std::ranges::find_if(stufen, [&](const auto& stufe) { return stufe.empty() || YContains(stufe, art); });
}

// Who may share a document of the steps before with it: a tender goes into quotes and into the main order, a quote into
// that and into orders beside it.
std::vector<Art> GetArtenDaneben(const Art& art) {
  if (art.IstHauptAuftrag()) return {Art::Angebot(), Art::HauptAuftrag(), Art::Auftrag()};
  if (art.IstAngebot() || art.IstAuftrag()) return {art, Art::HauptAuftrag()};
  return GetStufe(art);
}

// Also when its VAT was brought to that of another one, or when its sum is another one since: it still has the line.
bool IsGerundet(const IBeleg* beleg) {
  return std::ranges::any_of(*beleg->GetSummenDaten(), [&](const ISumTabEntry* zeile) {
    const Y_BruttoSummenEntry* const brutto = zeile->GetBruttoSummenEntry();
    const Y_MwstSummenEntry* const mwst = zeile->GetMwstSummenEntry();
    return (brutto && brutto->GetRefZuAbschlagEntry()) || (mwst && mwst->IsAngepasst());
  });
}

// Another one in the set has the same pieces: a main order those that were called off from it. It stands for them if it
// was rounded, as each call-off repeats its fixed amounts.
bool IsDoppelt(const IBeleg& beleg, const Belege& belege) {
  const auto istAbruf = [](const IBeleg& abruf, const IBeleg& hauptAuftrag) {
    return abruf.IsAuftrag() && hauptAuftrag.IsHauptAuftrag() &&
           abruf.GetVorgaengerBelegIds().Contains(hauptAuftrag.GetKid());
  };
  return std::ranges::any_of(belege, [&](const IBeleg* anderer) {
    return (istAbruf(*anderer, beleg) && !IsGerundet(&beleg)) || (istAbruf(beleg, *anderer) && IsGerundet(anderer));
  });
}

// A final invoice is refunded with all that it deducts.
void AddGanzen(Belege& ganze, const IBeleg& ganzer) {
  ganze.insert(&ganzer);
  for (const ISumTabEntry* zeile : *ganzer.GetSummenDaten())
    if (const Y_TeilRechnungsEntry* abzug = zeile->GetTeilRechnungsEntry())
      if (const IBeleg* teilRechnung = abzug->GetReferenzBeleg()) ganze.insert(teilRechnung);
}

// What a document is made from
Belege GetGanze(const IBeleg& teil) {
  const std::vector<Art>& stufe = GetStufe(teil.GetBelegArt());
  if (stufe.empty() || !teil.GetVorgang()) return {};
  Belege ganze;
  Y_Kid_Set vorgaenger = YGetQuellen(teil);
  if (const IBeleg* const summenAus = YFindHerkunft(teil)) {
    const auto istWieSie = [&](const Y_ID& kid) {
      const IBeleg* const anderer = teil.GetVorgang()->GetBeleg(kid);
      return anderer && anderer->GetBelegArt() == summenAus->GetBelegArt();
    };
    // With no piece at all, as an invoice for freight alone. But one of two orders may have got all of its back.
    if (std::ranges::none_of(vorgaenger, istWieSie)) vorgaenger.Add(summenAus->GetKid());
  }
  for (const Y_ID& kid : vorgaenger) {
    const IBeleg* const ganzer = teil.GetVorgang()->GetBeleg(kid);
    if (ganzer && !GetStufe(ganzer->GetBelegArt()).empty() && &GetStufe(ganzer->GetBelegArt()) != &stufe)
      AddGanzen(ganze, *ganzer);
  }
  return ganze;
}

// Of one that was rounded, or beside a document for both: that may lack what this one has to make up for. Others are
// not read for it.
bool IsVonGerundetem(const IBeleg& teil) {
  const Y_VkVorgang* const vorgang = teil.GetVorgang();
  const Belege ganze = GetGanze(teil);
  if (std::ranges::any_of(ganze, IsGerundet)) return true;
  if (ganze.empty()) return false;
  std::vector<Y_ID> kids;
  for (const IBeleg* ganzer : ganze) kids.push_back(ganzer->GetKid());
  const Y_Kid_Set ihreKids(kids);
  const std::vector<Art> arten = GetArtenDaneben(teil.GetBelegArt());
  return vorgang->GetStatusIterator().Find([&](Y_Ref1To1Beleg& ref) {
    if (ref.GetAnzVorgBelege() <= 1 || !YContains(arten, ref.GetBelegArt())) return false;
    const auto isGanzer = [&](const Y_ID& kid) { return ihreKids.Contains(kid); };
    return std::ranges::any_of(ref.GetVorgaengerIds(vorgang), isGanzer) && ref.GetObj(vorgang) &&
           IsGerundet(ref.GetObj(vorgang));
  });
}

// All documents that share something with it, and what they are made from
struct Teilung {
  Belege ganze;
  std::map<Y_ID, const IBeleg*> teile;  // one that is edited on a copy of itself stands here once

  void Add(const IBeleg& teil) {
    if (!teile.try_emplace(teil.GetKid(), &teil).second) return;
    std::vector<Y_ID> neue;
    for (const IBeleg* ganzer : GetGanze(teil))
      if (ganze.insert(ganzer).second && !ganzer->IsVertrag())  // that is billed in full each time
        neue.push_back(ganzer->GetKid());
    if (neue.empty()) return;
    const auto istGeteilt = [&](const IBeleg* ganzer) { return ganze.contains(ganzer); };
    for (const Art& art : GetArtenDaneben(teil.GetBelegArt()))
      for (const IBeleg* anderer : YGetTeile(*teil.GetVorgang(), art, neue))
        if (std::ranges::any_of(GetGanze(*anderer), istGeteilt)) Add(*anderer);
  }
  bool HatUeberall(const Y_Waehrung& gpWaehrung) const {
    bool ueberall = true;
    ForEach([&](const IBeleg& beleg, int) { ueberall &= beleg.GetGpWaehrung().IsEqualTo(gpWaehrung); });
    return ueberall;
  }
  void ForEach(const auto& besuche) const {
    Belege hauptAuftraege;  // of the two that have the same pieces one is such
    std::ranges::copy_if(ganze, std::inserter(hauptAuftraege, hauptAuftraege.end()), &IBeleg::IsHauptAuftrag);
    for (const IBeleg* ganzer : ganze)
      if (!IsDoppelt(*ganzer, ganzer->IsHauptAuftrag() ? ganze : hauptAuftraege)) besuche(*ganzer, 1);
    for (const auto& [kid, teil] : teile) besuche(*teil, -1);
  }
};

// What the parts lack of the whole
struct Bilanz {
  bool hatAlleWare;
  bool istKomplett;   // nothing else is missing than what rounding comes to
  bool fehltNurMwst;  // or than the VAT on fixed amounts that are taxed at another rate there
  Y_JeAnsicht<Y_Currency> fehlt;
};

// The positions of one document that another one taxes in that line
Y_Currency GetWare(const IBeleg& beleg, const IBeleg& besteuernder, const Y_MwstSummenEntry& mwst) {
  Y_Currency netto;
  for (const Y_NettoSummenListEntry& ware : beleg.GetSummenDaten()->GetPositionsNettoSummen(s_mandant))
    if (besteuernder.GetMwstSettings().GetGebuchtenMwstKey(ware.GetMwstKey(mwst.IsUsedForDoppel())) ==
        mwst.GetIdMwstKey())
      netto += ware.NettoSumme;
  return netto;
}

Bilanz Bilanziere(const Teilung& teilung) {
  struct Rest {
    Y_Currency besteuert;
    Y_Currency ware;  // the positions alone: a fixed amount is taxed as the goods beside it, and a part may have others
  };
  std::map<double, Rest> reste;  // by their rate of VAT
  Y_Currency netto, kleinster;
  Y_Currency rundungen;  // each document rounds its net sum, and each of its percentages
  Y_JeAnsicht<Y_Currency> brutto;
  const bool ausGebot = std::ranges::any_of(teilung.ganze, &IBeleg::IsLeistungsVerzeichnis);
  teilung.ForEach([&](const IBeleg& beleg, int vorzeichen) {
    kleinster = beleg.GetWaehrung(s_mandant).GetKleinstenBetrag();
    // A bid has a total for twelve windows, of which each gets a price of its own. More than 1.00 is a discount.
    if (vorzeichen < 0) rundungen += kleinster + kleinster / 2 * (ausGebot ? std::min(beleg.GetPosStkZahl(), 200) : 0);
    netto += beleg.GetBelegNettoSumme(s_mandant) * vorzeichen;
    for (const Y_LumoAnsicht a : y_beideAnsichten) brutto[a] += beleg.GetBelegBruttoSumme(a) * vorzeichen;
    const std::vector<IBeleg*> davor =
        YIsKettenRechnung(beleg) ? YGetGliederVor(beleg, Art::TeilRechnung()) : std::vector<IBeleg*>();
    const IBeleg* const voriges = davor.empty() ? nullptr : davor.front();
    for (const ISumTabEntry* zeile : *beleg.GetSummenDaten())
      if (!zeile->IsAbsolut() && dynamic_cast<const Y_ZuAbschlagVorMwstEntry*>(zeile)) {
        rundungen += kleinster / 2;
      } else if (const Y_MwstSummenEntry* mwst = zeile->GetMwstSummenEntry(); mwst && mwst->IsAktiv()) {
        Rest& rest = reste[mwst->GetZuschlagPrz().GetValue()];
        rest.besteuert += mwst->GetAusgangsBetrag(s_mandant) * vorzeichen;
        rest.ware += GetWare(beleg, beleg, *mwst) * vorzeichen;
        // A link of a chain has the goods of the one before it once more. They were taxed there, maybe at another rate.
        if (voriges) rest.ware -= GetWare(*voriges, beleg, *mwst) * vorzeichen;
      }
  });
  const auto istAusgeglichen = [](const auto& rest) { return rest.second.besteuert.IsZero(); };
  const bool hatAlleWare =
      std::ranges::all_of(reste, [&](const auto& rest) { return rest.second.ware.Abs() < kleinster * 100; });
  Y_Currency gewandert;
  for (const auto& [satz, rest] : reste) gewandert += rest.besteuert.Abs();
  const double andererSatz = reste.empty() ? 0 : reste.rbegin()->first - reste.begin()->first;
  const Y_Currency mwst = Y_Currency::FromDouble(gewandert.ToDouble() * andererSatz / 100);
  return {.hatAlleWare = hatAlleWare,
          .istKomplett = (!reste.empty() && std::ranges::all_of(reste, istAusgeglichen)) ||
                         (hatAlleWare && (netto.Abs() <= rundungen || brutto.Mandant.IsZero())),
          .fehltNurMwst = hatAlleWare && brutto.Mandant.Abs() <= rundungen + mwst,
          .fehlt = brutto};
}

Y_Summe GetSumme(const IBeleg& beleg, Y_LumoAnsicht ansicht) {
  return {beleg.GetBelegNettoSumme(ansicht), beleg.GetBelegBruttoSumme(ansicht)};
}
Y_Summe GetSumme(const Y_SumTab& summen, Y_LumoAnsicht ansicht) {
  return {summen.FindNettoSummenEntry()->GetEndBetrag(ansicht), summen.FindBruttoSummenEntry()->GetEndBetrag(ansicht)};
}

using Andere = std::vector<const IBeleg*>;
Y_Summe GetSumme(const Andere& belege, Y_LumoAnsicht ansicht) {
  Y_Summe summe;
  Belege ganze;
  for (const IBeleg* beleg : belege) AddGanzen(ganze, *beleg);
  for (const IBeleg* ganzer : ganze) summe = summe + GetSumme(*ganzer, ansicht);
  return summe;
}

bool HatAlleStuecke(const IBeleg& beleg, const Andere& andere) {
  return std::ranges::all_of(andere, [&](const IBeleg* anderer) {
    return beleg.GetAusVorgaengerUebernommenePosStkZahl(anderer->GetKid()) == anderer->GetPosStkZahl();
  });
}

bool HatAlleWare(const IBeleg& beleg) {
  Teilung teilung;
  teilung.Add(beleg);
  return Bilanziere(teilung).hatAlleWare;
}

bool HatKeines(const IBeleg& beleg, const Andere& andere) {
  const Y_Kid_Set quellen = YGetQuellen(beleg);
  return std::ranges::none_of(andere, [&](const IBeleg* anderer) { return quellen.Contains(anderer->GetKid()); });
}

// The totals without their goods and what makes them round
std::unique_ptr<Y_SumTab> CreateSummenOhne(const IBeleg& beleg, const Andere& andere) {
  std::unique_ptr<Y_SumTab> ohne = beleg.GetSummenDaten()->CreateCopy(nullptr);
  if (!ohne) return {};
  for (const Y_LumoAnsicht ansicht : y_beideAnsichten) ohne->GetPositionsNettoSummen(ansicht).RemoveAll();
  for (IPositionEntry* position : *beleg.GetPositionsDaten()) {
    Y_PosTabSummenErsteller summen;
    if (YContains(andere, position->GetVorgaengerBelegId(), &IBeleg::GetKid)) continue;
    if (!summen.DoWork(position)) return {};
    for (const Y_LumoAnsicht ansicht : y_beideAnsichten)
      ohne->GetPositionsNettoSummen(ansicht).AddCondensed(summen.GetPositionsNettoSummen(ansicht));
  }
  ohne->EntferneAlle([&](const ISumTabEntry& zeile) {
    return std::ranges::any_of(andere, [&](const IBeleg* anderer) {  // not what another order of their quote has
      return anderer->GetSummenDaten()->pFindKey(zeile.GetKid()) && YIsRundung(zeile, *anderer);
    });
  });
  return Y_SumTabSummenAktualisierer().DoWork(ohne.get()) ? std::move(ohne) : nullptr;
}

// Who joins others adds his own sum, and takes it along when he goes. Null: he has only a part there, or less was
// charged for his goods, as they got the discounts of the others.
std::optional<Y_JeAnsicht<Y_Currency>> GetFehlendes(const IBeleg& beleg, const Y_SummeOhne& ohne, bool hatAlleWare) {
  const bool istWeg = HatKeines(beleg, ohne.Andere);
  if (!istWeg && !(hatAlleWare && HatAlleStuecke(beleg, ohne.Andere))) return {};
  const auto fehlt = YJeAnsicht([&](Y_LumoAnsicht ansicht) {
    return ohne.Summe[ansicht] + (istWeg ? Y_Summe() : GetSumme(ohne.Andere, ansicht)) - GetSumme(beleg, ansicht);
  });
  if (!istWeg && fehlt.Mandant.netto.Abs() > beleg.GetWaehrung(s_mandant).GetKleinstenBetrag() * 2) return {};
  return YJeAnsicht([&](Y_LumoAnsicht ansicht) { return fehlt[ansicht].brutto; });
}

// Also by nothing: what is made from the document will ask for it, and a line that was adjusted once tells when the
// amount that it taxes changes.
void PasseMwstAn(const IBeleg& beleg, const Y_JeAnsicht<Y_Currency>& betrag) {
  const auto groesste = YJeAnsicht([&](Y_LumoAnsicht ansicht) {
    return Y_BruttoSummenController::FindGroessteMwst(*beleg.GetSummenDaten(), ansicht);
  });
  for (ISumTabEntry* zeile : *beleg.GetSummenDaten())
    if (Y_MwstSummenEntry* mwst = zeile->GetMwstSummenEntry())
      mwst->SetAnpassungsBetragTo(YJeAnsicht(
          [&](Y_LumoAnsicht ansicht) { return mwst == groesste[ansicht] ? betrag[ansicht] : Y_Currency(); }));
}

// The line that makes the gross sum round gets it to these amounts. In the customer's currency it may lack another
// cent, or none.
Y_ZuAbschlagEntry* StelleZeile(Y_SumTab& summen, const Y_JeAnsicht<Y_Currency>& ziel) {
  Y_BruttoSummenController controller(s_mandant, &summen);
  controller.ErlaubeZuschlag();
  if (!controller.ChangeBruttoSummeTo(ziel.Mandant)) return nullptr;
  Y_ZuAbschlagEntry* const ausgleich = summen.FindBruttoSummenEntry()->GetRefZuAbschlagEntry();
  if (!ausgleich) return nullptr;
  const Y_Summe gp = GetSumme(summen, s_gp);
  const double netto = gp.brutto.IsZero() ? 1 : gp.netto.ToDouble() / gp.brutto.ToDouble();
  const Y_Preis fehlt((ziel.Gp - gp.brutto).ToDouble() * netto, summen.GetWaehrung(s_gp));
  ausgleich->SetZuschlagBetragTo(ausgleich->GetZuschlagBetrag(s_gp) + fehlt.GetValue(),
                                 ausgleich->GetZuschlagBetrag(s_mandant));
  return ausgleich;
}

bool TrageAufZeile(IBeleg& beleg, const Y_JeAnsicht<Y_Currency>& ziel) {
  StelleZeile(*beleg.GetSummenDaten(), ziel);
  PasseMwstAn(beleg, {});  // again: the line has changed what they tax
  if (!beleg.AktualisiereSummenUndZahlung()) return false;
  const Y_Currency rest = ziel.Gp - beleg.GetBelegBruttoSumme(s_gp);  // a cent, as the line is taxed
  if (rest.IsZero()) return true;
  PasseMwstAn(beleg, {.Gp = rest});
  return beleg.AktualisiereSummenUndZahlung();
}

// What it comes to without the others stays, also while only some of their goods are here: what makes it round is taxed
// otherwise beside them.
bool BehalteSummeOhne(IBeleg& beleg, const Y_SummeOhne& ohne) {
  const std::unique_ptr<Y_SumTab> summen = CreateSummenOhne(beleg, ohne.Andere);
  Y_ZuAbschlagEntry* const zeile = beleg.GetSummenDaten()->FindBruttoSummenEntry()->GetRefZuAbschlagEntry();
  if (!summen || !zeile || !summen->pFindKey(zeile->GetKid())) return true;
  const auto ziel = YJeAnsicht([&](Y_LumoAnsicht ansicht) { return ohne.Summe[ansicht].brutto; });
  if (ziel == YJeAnsicht([&](Y_LumoAnsicht ansicht) { return GetSumme(*summen, ansicht).brutto; })) return true;
  const Y_ZuAbschlagEntry* const passende = StelleZeile(*summen, ziel);
  return !passende || (zeile->CopyFrom(passende) && beleg.AktualisiereSummenUndZahlung());
}
}  // namespace

// With a part of the other one, it is added up without his goods and what makes him round. With all of him it is what
// he leaves of the sum, if he has added his own: the VAT on fixed amounts may have moved between the rates. He has not
// where the document has goods, prices or percentages of its own.
std::optional<Y_SummeOhne> YGetSummeOhne(const IBeleg& beleg, const IBeleg* quelle) {
  // A contract is copied, and a link of a chain deducts what others have billed.
  if (!quelle || quelle->IsVertrag() || !IsGerundet(&beleg) || YIsInEinerKette(beleg)) return {};
  const IBeleg* const herkunft = YFindHerkunft(beleg);
  if (!herkunft) return {};
  const Andere andere =  // a delivery note hands on the pieces of its orders
      quelle->IsLieferschein() ? Y_Vereinbartes::GetVorgaenger(*quelle, *herkunft, {}) : Andere{quelle};
  Y_Kid_Set kids;
  for (const IBeleg* anderer : andere) kids.Add(anderer->GetKid());
  if (kids.Contains(herkunft->GetKid())) return {};  // its freight and discounts stay when it goes
  if (andere.empty() || Y_Vereinbartes::GetVorgaenger(beleg, *andere[0], kids).empty()) return {};
  const auto summe = YJeAnsicht([&](Y_LumoAnsicht ansicht) { return GetSumme(beleg, ansicht); });
  if (HatKeines(beleg, andere)) return Y_SummeOhne{andere, summe};
  const auto hatGleiches = [&](const IBeleg* anderer) {
    return Y_Vereinbartes::HatGleicheZuAbschlaege(*beleg.GetSummenDaten(), *anderer, *herkunft, beleg, true) &&
           std::ranges::all_of(Y_Vereinbartes::GetFehlendeProzente(beleg, *anderer, beleg),
                               &ISumTabEntry::IsZuAbschlagNachMwstEntry);
  };
  if (HatAlleStuecke(beleg, andere) && std::ranges::all_of(andere, hatGleiches) && HatAlleWare(beleg))
    return Y_SummeOhne{andere, YJeAnsicht([&](Y_LumoAnsicht a) { return summe[a] - GetSumme(andere, a); })};

  const std::unique_ptr<Y_SumTab> ohne = CreateSummenOhne(beleg, andere);
  if (!ohne) return {};
  return Y_SummeOhne{andere, YJeAnsicht([&](Y_LumoAnsicht ansicht) { return GetSumme(*ohne, ansicht); })};
}

bool YGleicheRundungAus(IBeleg& beleg, const std::optional<Y_SummeOhne>& ohne) {
  const Y_AnswerScope answers(Y_AnswerScope::Step);
  const bool gerundet = ((ohne && IsGerundet(&beleg)) || IsVonGerundetem(beleg)) && !YFehltAbzug(beleg);
  Teilung teilung;
  if (gerundet) teilung.Add(beleg);
  if (!answers.AreComplete()) {  // the cent of one that cannot be read would go astray: the next update asks again
    beleg.GetSummenDaten()->RequestAusgleich();
    return true;
  }
  if (!gerundet) return true;

  const Bilanz alle = Bilanziere(teilung);
  std::optional<Y_JeAnsicht<Y_Currency>> fehlendes;
  if (alle.istKomplett) fehlendes = alle.fehlt;
  else if (ohne) fehlendes = GetFehlendes(beleg, *ohne, alle.hatAlleWare);
  if (!fehlendes && alle.fehltNurMwst && teilung.teile.size() > 1) fehlendes = alle.fehlt;
  if (!fehlendes)  // who has all of the whole by itself is as round, whatever is charged beside it: freight once more
    if (const Bilanz eigene = Bilanziere({GetGanze(beleg), {{beleg.GetKid(), &beleg}}}); eigene.istKomplett)
      fehlendes = eigene.fehlt;
  if (!fehlendes && ohne && !BehalteSummeOhne(beleg, *ohne)) return false;
  Y_JeAnsicht<Y_Currency> fehlt = fehlendes.value_or(Y_JeAnsicht<Y_Currency>());
  // A customer with another rate of exchange by now, or who pays in the company's currency, owes what that expects.
  if (!teilung.HatUeberall(beleg.GetGpWaehrung())) {
    const auto umgerechnet = YUmgerechnet(fehlt.Mandant, &beleg.GetMandantenWaehrung(), &beleg.GetGpWaehrung());
    if (!umgerechnet) return false;
    fehlt.Gp = *umgerechnet;
  }

  // VAT may differ from its rate by less than one unit: who reads an e-invoice checks that. More goes where nothing is
  // taxed, to the line that makes up for it. So does a cent less where there is no VAT yet: that is never negative.
  Y_JeAnsicht<Y_Currency> inMwst;
  for (const Y_LumoAnsicht a : y_beideAnsichten) {
    const Y_MwstSummenEntry* const mwst = Y_BruttoSummenController::FindGroessteMwst(*beleg.GetSummenDaten(), a);
    const auto wirdNegativ = [&] {  // beside the goods that it taxes
      return (mwst->GetZuschlagBetrag(a) + fehlt[a]).ToDouble() * mwst->GetAusgangsBetrag(a).ToDouble() < 0;
    };
    if (mwst && fehlt[a].Abs() < Y_Currency(1, 0) && !wirdNegativ()) inMwst[a] = std::exchange(fehlt[a], {});
  }
  PasseMwstAn(beleg, inMwst);
  if (inMwst != Y_JeAnsicht<Y_Currency>() && !beleg.AktualisiereSummenUndZahlung()) return false;
  if (fehlt == Y_JeAnsicht<Y_Currency>()) return true;

  // Where the customer owes the VAT, a line of its own makes up for that, as in the whole, but never stands alone. Nor
  // is a yen left of it in a final invoice, when the ones before have billed everything.
  if (beleg.GetBelegBruttoSumme(s_mandant).IsZero())
    return beleg.GetBelegBruttoSumme(s_gp).IsZero() ||
           !beleg.GetSummenDaten()->FindBruttoSummenEntry()->GetRefZuAbschlagEntry() || TrageAufZeile(beleg, {});
  return TrageAufZeile(beleg, YJeAnsicht([&](auto a) { return beleg.GetBelegBruttoSumme(a) + fehlt[a]; }));
}

void YVergissRundungDerAnderen(IBeleg& kopie, const IBeleg& quelle) {
  Y_SumTab& summen = *kopie.GetSummenDaten();
  std::vector<Y_MwstSummenEntry*> angepasste;
  for (ISumTabEntry* zeile : summen)
    if (Y_MwstSummenEntry* mwst = zeile->GetMwstSummenEntry(); mwst && mwst->IsAngepasst()) angepasste.push_back(mwst);
  if (angepasste.empty()) return;
  if (kopie.ContainsUebernommenePositionen() || !summen.GetHerkunftsBelegId().IsNull()) return;  // still one of them
  const Y_BruttoSummenEntry* const brutto = summen.FindBruttoSummenEntry();
  if (brutto && std::ranges::any_of(y_beideAnsichten, [&](auto a) { return brutto->IsGerundet(a); })) return;
  const Belege ganze = GetGanze(quelle);
  if (ganze.empty()) return;
  if (Bilanziere({ganze, {{kopie.GetKid(), &kopie}}}).istKomplett) return;
  for (Y_MwstSummenEntry* mwst : angepasste) mwst->SetZuschlagProzentTo(mwst->GetZuschlagPrz());  // at its rate
}
