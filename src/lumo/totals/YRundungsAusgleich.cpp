#include "lumo/totals/YRundungsAusgleich.h"

#include "lumo/documents/IBeleg.h"
#include "lumo/documents/YVereinbartes.h"
#include "lumo/entries/IPositionEntry.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/status/YNachfolger.h"
#include "lumo/totals/YBruttoSummenController.h"
#include "lumo/totalstable/YSumTabZeilenArten.h"
#include "platform/core/YAnswerScope.h"
#include "platform/core/YContains.h"
#include "platform/trade/YMenge.h"
#include "platform/trade/YPreis.h"

namespace {
using Art = Y_AtVKBelegArt;
struct NachKid {  // not by their place in memory, which differs from day to day
  bool operator()(const IBeleg* a, const IBeleg* b) const { return a->GetKid() < b->GetKid(); }
};
using Belege = std::set<const IBeleg*, NachKid>;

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

// A main order of which others in the set were called off: they have its pieces, and what was called off on top.
bool IsAbgerufen(const IBeleg& beleg, const Belege& belege) {
  return beleg.IsHauptAuftrag() && std::ranges::any_of(belege, [&](const IBeleg* abruf) {
           return abruf->IsAuftrag() && abruf->GetVorgaengerBelegIds().Contains(beleg.GetKid());
         });
}

// The rest of a main order that was called off in part is billed from there: it stands for all of its pieces then,
// unless the call-offs have others. So it does where it was rounded: each call-off repeats its fixed amounts.
bool StehtFuerAlle(const IBeleg& hauptAuftrag) {
  int abgerufene = 0;
  for (const IBeleg* abruf : YGetTeile(*hauptAuftrag.GetVorgang(), Art::Auftrag(), hauptAuftrag.GetKid())) {
    const int seine = abruf->GetAusVorgaengerUebernommenePosStkZahl(hauptAuftrag.GetKid());
    if (abruf->GetPosStkZahl() > seine) return false;
    abgerufene += seine;
  }
  return abgerufene < hauptAuftrag.GetPosStkZahl() || IsGerundet(&hauptAuftrag);
}

// Another one in the set has the same pieces.
bool IsDoppelt(const IBeleg& beleg, const Belege& belege) {
  if (IsAbgerufen(beleg, belege)) return !StehtFuerAlle(beleg);
  return beleg.IsAuftrag() && std::ranges::any_of(belege, [&](const IBeleg* anderer) {
           return anderer->IsHauptAuftrag() && beleg.GetVorgaengerBelegIds().Contains(anderer->GetKid()) &&
                  StehtFuerAlle(*anderer);
         });
}

// A main order stands for its pieces together with the orders that were called off from it.
void AddAbrufe(Belege& ganze, const Y_VkVorgang& vorgang) {
  for (const IBeleg* ganzer : Belege(ganze))
    if (IsAbgerufen(*ganzer, ganze))
      for (const IBeleg* abruf : YGetTeile(vorgang, Art::Auftrag(), ganzer->GetKid()))
        if (!abruf->GetUebernahmeStatus().IsErfasst()) ganze.insert(abruf);  // the others may never be billed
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
    if (!ganzer || GetStufe(ganzer->GetBelegArt()).empty() || &GetStufe(ganzer->GetBelegArt()) == &stufe) continue;
    ganze.insert(ganzer);
    for (const ISumTabEntry* zeile : *ganzer->GetSummenDaten())  // a final invoice is refunded with all that it deducts
      if (const Y_TeilRechnungsEntry* abzug = zeile->GetTeilRechnungsEntry())
        if (const IBeleg* teilRechnung = abzug->GetReferenzBeleg()) ganze.insert(teilRechnung);
  }
  AddAbrufe(ganze, *teil.GetVorgang());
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

// The lines that make gross sums round, its own and those of what it comes from: one document for several has each.
class Rundungen {
 public:
  void Add(const IBeleg& beleg) {
    if (!m_besuchte.insert(&beleg).second) return;
    const Y_BruttoSummenEntry* const brutto = beleg.GetSummenDaten()->FindBruttoSummenEntry();
    if (const Y_ZuAbschlagEntry* const zeile = brutto ? brutto->GetRefZuAbschlagEntry() : nullptr)
      m_zeilen.insert(zeile->GetKid());
    for (const IBeleg* ganzer : GetGanze(beleg)) Add(*ganzer);
  }
  Y_Currency GetBetrag(const IBeleg& beleg, Y_LumoAnsicht ansicht) const {
    Y_Currency betrag;
    for (const ISumTabEntry* zeile : *beleg.GetSummenDaten())
      if (m_zeilen.contains(zeile->GetKid())) betrag += zeile->GetZuschlagBetrag(ansicht);
    return betrag;
  }
  bool HaveAllOf(const IBeleg& ganzer, const IBeleg& teil) const {  // of two orders, each may have a part of a line
    return std::ranges::all_of(*ganzer.GetSummenDaten(), [&](const ISumTabEntry* zeile) {
      const ISumTabEntry* const hier = teil.GetSummenDaten()->pFindKey(zeile->GetKid());
      return !m_zeilen.contains(zeile->GetKid()) || (hier && hier->GetZuschlagBetrag(Y_LumoAnsicht::Mandant()) ==
                                                                 zeile->GetZuschlagBetrag(Y_LumoAnsicht::Mandant()));
    });
  }

 private:
  Belege m_besuchte;
  std::set<Y_ID> m_zeilen;
};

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
  void ForEach(const auto& besuche) const {
    for (const IBeleg* ganzer : ganze)
      if (!IsDoppelt(*ganzer, ganze)) besuche(*ganzer, 1);
    for (const auto& [kid, teil] : teile) besuche(*teil, -1);
  }
};

struct Rest {
  Y_Currency netto, mwst;
  Y_Currency ware;  // the positions alone: a fixed amount is taxed as the goods beside it, and a part may have others
};
using MwstKey = std::tuple<Y_ID, bool, bool, double>;
MwstKey GetKey(const Y_MwstSummenEntry& mwst) {
  return {mwst.GetIdMwstKey(), mwst.IsUsedFor$13(), mwst.IsUsedForDoppel(), mwst.GetZuschlagPrz().GetValue()};
}

// What rounding to whole units may come to: 1.00, or 100 yen, of the company's currency or of the customer's
Y_Currency GetWenig(const IBeleg& beleg, Y_LumoAnsicht ansicht) {
  Y_Currency wenig;
  for (const Y_LumoAnsicht gerundete : y_beideAnsichten) {
    const Y_Waehrung& waehrung = beleg.GetWaehrung(gerundete);
    double betrag = std::max(1.0, waehrung.GetKleinstenBetrag().ToDouble() * 100);
    if (Y_Error error; Y_WaehrungenUmrechner::Convert(betrag, &waehrung, &beleg.GetWaehrung(ansicht), error))
      wenig = std::max(wenig, Y_Currency::FromDouble(betrag));
  }
  return wenig;
}

double GetAnzahl(const IBeleg& beleg) {  // of pieces and metres
  double anzahl = 0;
  for (const IPositionEntry* position : *beleg.GetPositionsDaten())
    anzahl += position->GetStueck() * std::max(1.0, position->GetMenge().GetValue());
  return anzahl;
}

// What the parts lack of the whole
struct Bilanz {
  std::map<MwstKey, Rest> reste;
  Rest alle;
  Y_Currency fehltAnRundung;  // of the lines that made sums round
  Y_Currency darfFehlen;      // each document rounds its net sum, and each of its percentages
};

Bilanz Bilanziere(const Teilung& teilung, const Rundungen& rundungen, Y_LumoAnsicht ansicht,
                  const Y_Currency& kleinster) {
  Bilanz bilanz;
  bilanz.darfFehlen = kleinster * int(teilung.teile.size());
  const bool ausGebot = std::ranges::any_of(teilung.ganze, &IBeleg::IsLeistungsVerzeichnis);
  Y_Kid_Set wiederholte;  // the next link of their chain has their goods and fixed amounts once more
  teilung.ForEach([&](const IBeleg& beleg, int) {
    if (YIsKettenRechnung(beleg))
      for (const IBeleg* glied : YGetGliederVor(beleg, Art::TeilRechnung())) wiederholte.Add(glied->GetKid());
  });
  teilung.ForEach([&](const IBeleg& beleg, int vorzeichen) {
    // A bid has a total for twelve windows, of which each gets a price of its own, as each metre does in the customer's
    // currency. More than 1.00 is a discount.
    if (ausGebot && vorzeichen < 0) bilanz.darfFehlen += kleinster / 2 * int(std::min(GetAnzahl(beleg), 200.0));
    const Y_Currency netto = beleg.GetBelegNettoSumme(ansicht);
    const bool zaehlt = !wiederholte.Contains(beleg.GetKid());
    if (zaehlt) bilanz.fehltAnRundung += rundungen.GetBetrag(beleg, ansicht) * vorzeichen;
    bilanz.alle.netto += netto * vorzeichen;
    bilanz.alle.mwst += (beleg.GetBelegBruttoSumme(ansicht) - netto) * vorzeichen;
    for (const ISumTabEntry* zeile : *beleg.GetSummenDaten())
      if (!zeile->IsAbsolut() && dynamic_cast<const Y_ZuAbschlagVorMwstEntry*>(zeile)) {
        bilanz.darfFehlen += kleinster / 2;
      } else if (const Y_MwstSummenEntry* mwst = zeile->GetMwstSummenEntry(); mwst && mwst->IsAktiv()) {
        Rest& rest = bilanz.reste[GetKey(*mwst)];
        rest.netto += mwst->GetAusgangsBetrag(ansicht) * vorzeichen;
        rest.mwst += mwst->GetZuschlagBetrag(ansicht) * vorzeichen;
        if (!zaehlt) continue;
        for (const Y_NettoSummenListEntry& ware : beleg.GetSummenDaten()->GetPositionsNettoSummen(ansicht))
          if (beleg.GetMwstSettings().GetGebuchtenMwstKey(ware.GetMwstKey(mwst->IsUsedForDoppel())) ==
              mwst->GetIdMwstKey())
            rest.ware += ware.NettoSumme * vorzeichen;
      }
  });
  return bilanz;
}

std::map<Y_ID, int> GetStuecke(const IBeleg& beleg) {  // for each that it is made from
  std::map<Y_ID, int> stuecke;
  for (const IBeleg* ganzer : GetGanze(beleg))
    stuecke[ganzer->GetKid()] = beleg.GetAusVorgaengerUebernommenePosStkZahl(ganzer->GetKid());
  return stuecke;
}

// What the last one should come to, if that is known: only whole documents have come or gone since it was round.
using Soll = std::optional<Y_Currency>;
Soll GetSoll(const IBeleg& letzter, const Rundungen& rundungen, const Y_RundeSumme* vorher, Y_LumoAnsicht ansicht) {
  if (!vorher) return {};
  std::map<Y_ID, int> bewegte = GetStuecke(letzter);
  for (const auto& [kid, stuecke] : vorher->Stuecke) bewegte[kid] -= stuecke;
  Y_Currency soll = vorher->Betrag[ansicht];
  for (const auto& [kid, stuecke] : bewegte) {
    if (stuecke == 0) continue;
    const IBeleg* const ganzer = letzter.GetVorgang()->GetBeleg(kid);
    if (!ganzer || std::abs(stuecke) != ganzer->GetPosStkZahl()) return {};
    if (stuecke > 0 ? !rundungen.HaveAllOf(*ganzer, letzter) : !vorher->MitEigenerSumme.Contains(kid)) return {};
    soll += ganzer->GetBelegBruttoSumme(ansicht) * (stuecke > 0 ? 1 : -1);
  }
  return soll;
}

// Nothing is left but what rounding may come to. One that has made up for others before, or was made round, has that in
// its line.
bool IsKomplett(const Bilanz& bilanz, const Y_Currency& wenig, const Soll& soll) {
  const auto& [reste, alle, fehltAnRundung, darfFehlen] = bilanz;
  for (const auto& [key, rest] : reste)
    if (rest.ware.Abs() >= wenig) return false;
  if (alle.netto.Abs() <= darfFehlen) return true;
  if ((alle.netto - fehltAnRundung).Abs() > darfFehlen) return false;
  if (soll) return true;
  // Else it lacks no more there than fixed amounts are taxed at another rate. More was agreed on with one of them.
  const auto satz = [](const auto& rest) { return std::get<double>(rest.first); };
  const auto [niedrigster, hoechster] = std::ranges::minmax_element(reste, {}, satz);
  const double andererSatz = reste.empty() ? 0 : satz(*hoechster) - satz(*niedrigster);
  Y_Currency gewandert;
  for (const auto& [key, rest] : reste) gewandert += rest.netto.Abs();
  return fehltAnRundung.Abs() <= darfFehlen + Y_Currency::FromDouble(gewandert.ToDouble() * andererSatz / 100);
}

using Anpassungen = std::map<Y_MwstSummenEntry*, Y_Currency>;
struct Ausgleich {
  Anpassungen anpassungen;
  bool komplett;
};

// By the VAT lines of the last part: for each key that it completes. If it completes all, the largest takes what is
// left of the others, or was rounded apart before VAT, as it does in the books; null, if there is no VAT.
Ausgleich GetAusgleich(const IBeleg& letzter, const Teilung& teilung, const Rundungen& rundungen, Y_LumoAnsicht ansicht,
                       const Soll& soll) {
  Bilanz bilanz = Bilanziere(teilung, rundungen, ansicht, letzter.GetWaehrung(ansicht).GetKleinstenBetrag());
  const bool komplett = IsKomplett(bilanz, GetWenig(letzter, ansicht) * int(teilung.ganze.size()), soll);
  Anpassungen anpassungen;
  Y_MwstSummenEntry* erste = nullptr;  // that is adjusted
  Y_Currency uebrig = soll && bilanz.alle.netto.Abs() > bilanz.darfFehlen ? *soll - letzter.GetBelegBruttoSumme(ansicht)
                                                                          : bilanz.alle.netto + bilanz.alle.mwst;
  for (ISumTabEntry* zeile : *letzter.GetSummenDaten())
    if (Y_MwstSummenEntry* mwst = zeile->GetMwstSummenEntry(); mwst && mwst->IsAktiv())
      if (const Rest& rest = bilanz.reste[GetKey(*mwst)]; rest.netto.IsZero()) {
        uebrig -= anpassungen[mwst] = rest.mwst;
        if (!erste && !rest.mwst.IsZero()) erste = mwst;
      }
  if (komplett) {
    Y_MwstSummenEntry* const groesste = Y_BruttoSummenController::FindGroessteMwst(*letzter.GetSummenDaten(), ansicht);
    anpassungen[groesste ? groesste : erste] += uebrig;  // without the largest, nothing else is taxed
  }
  return {std::move(anpassungen), komplett};
}

// Who has all of the whole by itself is as round, whatever is charged beside it: its freight once more, say.
Anpassungen GetAnpassungen(const IBeleg& letzter, const Teilung& teilung, const Rundungen& rundungen,
                           Y_LumoAnsicht ansicht, const Soll& soll) {
  const Ausgleich mitAnderen = GetAusgleich(letzter, teilung, rundungen, ansicht, soll);
  if (mitAnderen.komplett) return mitAnderen.anpassungen;
  const Ausgleich allein =
      GetAusgleich(letzter, {GetGanze(letzter), {{letzter.GetKid(), &letzter}}}, rundungen, ansicht, {});
  return allein.komplett ? allein.anpassungen : mitAnderen.anpassungen;
}

// A cent may be several forints, and a sum may be rounded by more than its cents. VAT may differ from its rate by less
// than one unit: who reads an e-invoice checks that. More goes where nothing is taxed, to the line that makes up for
// it.
void EntlasteMwst(Anpassungen& anpassungen) {
  Y_Currency zuViel;
  for (auto& [mwst, anpassung] : anpassungen)
    if (mwst && anpassung.Abs() >= Y_Currency(1, 0)) zuViel += std::exchange(anpassung, {});
  anpassungen[nullptr] += zuViel;
}

// What the line took up in the customer's currency was for all that the document had then.
bool VergissEntlastung(const IBeleg& beleg) {
  const Y_BruttoSummenEntry* const brutto = beleg.GetSummenDaten()->FindBruttoSummenEntry();
  Y_ZuAbschlagEntry* const hier = brutto ? brutto->GetRefZuAbschlagEntry() : nullptr;
  if (!hier) return false;
  const Y_Currency bisher = hier->GetZuschlagBetrag(Y_LumoAnsicht::Gp());
  const Y_Currency mandant = hier->GetZuschlagBetrag(Y_LumoAnsicht::Mandant());
  Y_Currency eigener = mandant.IsZero() ? Y_Currency() : bisher;
  for (const IBeleg* ganzer : GetGanze(beleg))
    if (const ISumTabEntry* const dort = ganzer->GetSummenDaten()->pFindKey(hier->GetKid());
        dort && dort->GetZuschlagBetrag(Y_LumoAnsicht::Mandant()) == mandant &&
        ganzer->GetGpWaehrung().IsEqualTo(beleg.GetGpWaehrung()))
      eigener = dort->GetZuschlagBetrag(Y_LumoAnsicht::Gp());
  return eigener != bisher && hier->SetZuschlagBetragTo(eigener, mandant);
}

// Also by nothing: what is made from the document will ask for it, and a line that was adjusted once tells when the
// amount that it taxes changes.
void PasseMwstAn(const IBeleg& beleg, Y_JeAnsicht<Anpassungen> anpassungen) {
  for (ISumTabEntry* zeile : *beleg.GetSummenDaten())
    if (Y_MwstSummenEntry* mwst = zeile->GetMwstSummenEntry())
      mwst->SetAnpassungsBetragTo(YJeAnsicht([&](Y_LumoAnsicht ansicht) { return anpassungen[ansicht][mwst]; }));
}

// The line that makes the gross sum round gets it to these amounts. In the customer's currency it may lack another
// cent, or none.
bool TrageAufZeile(IBeleg& beleg, const Y_JeAnsicht<Y_Currency>& ziel) {
  constexpr Y_LumoAnsicht gp = Y_LumoAnsicht::Gp(), mandant = Y_LumoAnsicht::Mandant();
  Y_SumTab& summen = *beleg.GetSummenDaten();
  Y_BruttoSummenController controller(mandant, &summen);
  controller.ErlaubeZuschlag();
  if (controller.ChangeBruttoSummeTo(ziel.Mandant))
    if (Y_ZuAbschlagEntry* const ausgleich = summen.FindBruttoSummenEntry()->GetRefZuAbschlagEntry()) {
      const Y_Currency brutto = beleg.GetBelegBruttoSumme(gp);
      const double netto = brutto.IsZero() ? 1 : beleg.GetBelegNettoSumme(gp).ToDouble() / brutto.ToDouble();
      const Y_Preis fehlt((ziel.Gp - brutto).ToDouble() * netto, &beleg.GetGpWaehrung());
      ausgleich->SetZuschlagBetragTo(ausgleich->GetZuschlagBetrag(gp) + fehlt.GetValue(),
                                     ausgleich->GetZuschlagBetrag(mandant));
    }
  PasseMwstAn(beleg, {});  // again: the line has changed what they tax
  if (!beleg.AktualisiereSummenUndZahlung()) return false;
  const Y_Currency rest = ziel.Gp - beleg.GetBelegBruttoSumme(gp);  // a cent, as the line is taxed
  Y_MwstSummenEntry* const groesste = Y_BruttoSummenController::FindGroessteMwst(summen, gp);
  if (rest.IsZero() || !groesste) return true;
  PasseMwstAn(beleg, {.Gp = {{groesste, rest}}});
  return beleg.AktualisiereSummenUndZahlung();
}
}  // namespace

void YMerkeRundeSumme(const IBeleg& beleg, std::unique_ptr<Y_RundeSumme>& summe) {
  if (!IsGerundet(&beleg) || YIsInEinerKette(beleg)) return summe.reset();  // a link deducts what others have billed
  const Y_AnswerScope answers(Y_AnswerScope::Step);
  auto jetzige = std::make_unique<Y_RundeSumme>(
      YJeAnsicht([&](Y_LumoAnsicht ansicht) { return beleg.GetBelegBruttoSumme(ansicht); }), GetStuecke(beleg));
  // While one comes line by line, what was before it counts, unless somebody has chosen another sum in between.
  bool unterwegs = false;
  const IBeleg* const herkunft = YFindHerkunft(beleg);
  for (const auto& [kid, stuecke] : jetzige->Stuecke) {
    const IBeleg* const ganzer = beleg.GetVorgang()->GetBeleg(kid);
    if (!ganzer) continue;
    if (stuecke != ganzer->GetPosStkZahl()) unterwegs = true;
    else if (herkunft && Y_Vereinbartes::HatGleicheZuAbschlaege(*beleg.GetSummenDaten(), *ganzer, *herkunft, beleg))
      jetzige->MitEigenerSumme.Add(kid);
  }
  const Y_BruttoSummenEntry* const brutto = beleg.GetSummenDaten()->FindBruttoSummenEntry();
  const bool gewaehlt = brutto && std::ranges::any_of(y_beideAnsichten, [&](auto a) { return brutto->IsGerundet(a); });
  if (!answers.AreComplete()) summe.reset();
  else if (!summe || !unterwegs || gewaehlt) summe = std::move(jetzige);
}

bool YGleicheRundungAus(IBeleg& beleg, const Y_RundeSumme* vorher) {
  const Y_AnswerScope answers(Y_AnswerScope::Step);
  const bool gerundet = IsVonGerundetem(beleg) && !YFehltAbzug(beleg);
  Teilung teilung;
  Rundungen rundungen;
  if (gerundet) {
    teilung.Add(beleg);
    teilung.ForEach([&](const IBeleg& einer, int) { rundungen.Add(einer); });
  }
  if (!answers.AreComplete()) {  // the cent of one that cannot be read would go astray: the next update asks again
    beleg.GetSummenDaten()->RequestAusgleich();
    return true;
  }
  if (!gerundet) return true;
  // A customer who pays in the company's currency by now, as he did not for the whole, owes what it expects.
  const Y_LumoAnsicht mandant = Y_LumoAnsicht::Mandant(), gp = Y_LumoAnsicht::Gp();
  const Y_LumoAnsicht kunde = beleg.GetGpWaehrung().IsEqualTo(beleg.GetMandantenWaehrung()) ? mandant : gp;
  if (kunde != mandant && VergissEntlastung(beleg) && !beleg.AktualisiereSummenUndZahlung()) return false;
  const auto getAnpassungen = [&](Y_LumoAnsicht ansicht) {
    return GetAnpassungen(beleg, teilung, rundungen, ansicht, GetSoll(beleg, rundungen, vorher, ansicht));
  };
  Y_JeAnsicht<Anpassungen> anpassungen{getAnpassungen(kunde), getAnpassungen(mandant)};
  for (const Y_LumoAnsicht ansicht : y_beideAnsichten) EntlasteMwst(anpassungen[ansicht]);
  PasseMwstAn(beleg, anpassungen);
  const auto fehltNichts = [&](Y_LumoAnsicht ansicht) {
    return std::ranges::all_of(anpassungen[ansicht], [](const auto& anpassung) { return anpassung.second.IsZero(); });
  };
  if (std::ranges::all_of(y_beideAnsichten, fehltNichts)) return true;  // without adding up all positions once more
  if (!beleg.AktualisiereSummenUndZahlung()) return false;

  // Where the customer owes the VAT, a line of its own makes up for that, as in the whole, but never stands alone. Nor
  // is a yen left of it in a final invoice, when the ones before have billed everything.
  const auto ohneMwst = YJeAnsicht([&](Y_LumoAnsicht ansicht) { return anpassungen[ansicht][nullptr]; });
  if (ohneMwst == Y_JeAnsicht<Y_Currency>()) return true;
  if (beleg.GetBelegBruttoSumme(mandant).IsZero())
    return beleg.GetBelegBruttoSumme(gp).IsZero() ||
           !beleg.GetSummenDaten()->FindBruttoSummenEntry()->GetRefZuAbschlagEntry() || TrageAufZeile(beleg, {});
  return TrageAufZeile(beleg, YJeAnsicht([&](auto a) { return beleg.GetBelegBruttoSumme(a) + ohneMwst[a]; }));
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
  const Teilung allein{ganze, {{kopie.GetKid(), &kopie}}};
  Rundungen rundungen;
  allein.ForEach([&](const IBeleg& beleg, int) { rundungen.Add(beleg); });
  const Anpassungen eigene = GetAusgleich(kopie, allein, rundungen, Y_LumoAnsicht::Mandant(), {}).anpassungen;
  for (Y_MwstSummenEntry* mwst : angepasste)
    if (!eigene.contains(mwst)) mwst->SetZuschlagProzentTo(mwst->GetZuschlagPrz());  // without the adjustment
}
