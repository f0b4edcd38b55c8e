#include "lumo/totals/YTeilung.h"

#include "lumo/checkers/YMwstSettings.h"
#include "lumo/documents/IBeleg.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/status/YNachfolger.h"
#include "lumo/totalstable/YSumTabZeilenArten.h"
#include "platform/core/YContains.h"
#include "platform/trade/YWaehrung.h"

namespace {
using Art = Y_AtVKBelegArt;
constexpr Y_LumoAnsicht s_mandant = Y_LumoAnsicht::Mandant();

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

// Another one in the set has the same pieces: a main order those that were called off from it. It stands for them if it
// was rounded, as each call-off repeats its fixed amounts.
bool IsDoppelt(const IBeleg& beleg, const Y_Teilung::Belege& belege) {
  const auto istAbruf = [](const IBeleg& abruf, const IBeleg& hauptAuftrag) {
    return abruf.IsAuftrag() && hauptAuftrag.IsHauptAuftrag() &&
           abruf.GetVorgaengerBelegIds().Contains(hauptAuftrag.GetKid());
  };
  return std::ranges::any_of(belege, [&](const IBeleg* anderer) {
    return (istAbruf(*anderer, beleg) && !Y_Teilung::IsGerundet(&beleg)) ||
           (istAbruf(beleg, *anderer) && Y_Teilung::IsGerundet(anderer));
  });
}
}  // namespace

bool Y_Teilung::NachKid::operator()(const IBeleg* a, const IBeleg* b) const { return a->GetKid() < b->GetKid(); }

bool Y_Teilung::IsGerundet(const IBeleg* beleg) {
  const Y_SumTab& summen = *beleg->GetSummenDaten();
  for (int index = summen.Anzahl() - 1; index >= 0; --index) {
    const ISumTabEntry& zeile = *summen.pElement(index);
    if (zeile.IsNettoSummenEntry()) return false;  // above it may stand hundreds of earlier invoices
    const Y_BruttoSummenEntry* const brutto = zeile.GetBruttoSummenEntry();
    const Y_MwstSummenEntry* const mwst = zeile.GetMwstSummenEntry();
    if ((brutto && brutto->GetRefZuAbschlagEntry()) || (mwst && mwst->IsAngepasst())) return true;
  }
  return false;
}

void Y_Teilung::AddGanzen(Belege& ganze, const IBeleg& ganzer) {
  ganze.insert(&ganzer);
  for (const ISumTabEntry* zeile : *ganzer.GetSummenDaten())
    if (const Y_TeilRechnungsEntry* abzug = zeile->GetTeilRechnungsEntry())
      if (const IBeleg* teilRechnung = abzug->GetReferenzBeleg()) ganze.insert(teilRechnung);
}

Y_Teilung::Belege Y_Teilung::GetGanze(const IBeleg& teil) {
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

bool Y_Teilung::IsVonGerundetem(const IBeleg& teil) {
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

Y_Teilung::Y_Teilung(Belege ganze, const IBeleg& teil) : m_ganze(std::move(ganze)), m_teile{{teil.GetKid(), &teil}} {}

void Y_Teilung::Add(const IBeleg& teil) {
  if (!m_teile.try_emplace(teil.GetKid(), &teil).second) return;
  std::vector<Y_ID> neue;
  for (const IBeleg* ganzer : GetGanze(teil))
    if (m_ganze.insert(ganzer).second && !ganzer->IsVertrag())  // that is billed in full each time
      neue.push_back(ganzer->GetKid());
  if (neue.empty()) return;
  const auto istGeteilt = [&](const IBeleg* ganzer) { return m_ganze.contains(ganzer); };
  for (const Art& art : GetArtenDaneben(teil.GetBelegArt()))
    for (const IBeleg* anderer : YGetTeile(*teil.GetVorgang(), art, neue))
      if (std::ranges::any_of(GetGanze(*anderer), istGeteilt)) Add(*anderer);
}

void Y_Teilung::ForEach(const auto& besuche) const {  // with the sign that it has in the balance
  Belege hauptAuftraege;                              // of the two that have the same pieces one is such
  std::ranges::copy_if(m_ganze, std::inserter(hauptAuftraege, hauptAuftraege.end()), &IBeleg::IsHauptAuftrag);
  for (const IBeleg* ganzer : m_ganze)
    if (!IsDoppelt(*ganzer, ganzer->IsHauptAuftrag() ? m_ganze : hauptAuftraege)) besuche(*ganzer, 1);
  for (const auto& [kid, teil] : m_teile) besuche(*teil, -1);
}

bool Y_Teilung::HatUeberall(const Y_Waehrung& gpWaehrung) const {
  bool ueberall = true;
  ForEach([&](const IBeleg& beleg, int) { ueberall &= beleg.GetGpWaehrung().IsEqualTo(gpWaehrung); });
  return ueberall;
}

// ---- What the parts lack of the whole

namespace {
// The positions of one document that another one taxes in that line
Y_Currency GetWare(const IBeleg& beleg, const IBeleg& besteuernder, const Y_MwstSummenEntry& mwst) {
  Y_Currency netto;
  for (const Y_NettoSummenListEntry& ware : beleg.GetSummenDaten()->GetPositionsNettoSummen(s_mandant))
    if (besteuernder.GetMwstSettings().GetGebuchtenMwstKey(ware.GetMwstKey(mwst.IsUsedForDoppel())) ==
        mwst.GetIdMwstKey())
      netto += ware.NettoSumme;
  return netto;
}

// At one rate of VAT
struct Rest {
  Y_Currency besteuert;
  Y_Currency ware;  // the positions alone: a fixed amount is taxed as the goods beside it, and a part may have others
  bool istVereinbart = false;  // the whole has it, too; else it is that of a part from before a new rate
};
using Reste = std::map<double, Rest>;

void AddTo(Reste& reste, const IBeleg& beleg, int vorzeichen) {
  const std::vector<IBeleg*> davor =
      YIsKettenRechnung(beleg) ? YGetGliederVor(beleg, Art::TeilRechnung()) : std::vector<IBeleg*>();
  for (const ISumTabEntry* zeile : *beleg.GetSummenDaten()) {
    const Y_MwstSummenEntry* const mwst = zeile->GetMwstSummenEntry();
    if (!mwst || !mwst->IsAktiv()) continue;
    Rest& rest = reste[mwst->GetZuschlagPrz().GetValue()];
    rest.besteuert += mwst->GetAusgangsBetrag(s_mandant) * vorzeichen;
    rest.istVereinbart |= vorzeichen > 0;
    rest.ware += GetWare(beleg, beleg, *mwst) * vorzeichen;
    // A link of a chain has the goods of the one before it once more. They were taxed there, maybe at another rate.
    if (!davor.empty()) rest.ware -= GetWare(*davor.front(), beleg, *mwst) * vorzeichen;
  }
}

// Fixed amounts that are taxed beside other goods can change the VAT by so much.
Y_Currency GetGewanderteMwst(const Reste& reste) {
  if (reste.empty()) return {};
  Y_Currency gewandert;
  for (const auto& [satz, rest] : reste) gewandert += rest.besteuert.Abs();
  return Y_Currency::FromDouble(gewandert.ToDouble() * (reste.rbegin()->first - reste.begin()->first) / 100);
}
}  // namespace

Y_Teilung::Bilanz Y_Teilung::Bilanziere() const {
  Reste reste;
  Y_Currency netto, kleinster;
  Y_Currency rundungen;  // each document rounds its net sum, and each of its percentages
  Y_JeAnsicht<Y_Currency> brutto;
  const bool ausGebot = std::ranges::any_of(m_ganze, &IBeleg::IsLeistungsVerzeichnis);
  ForEach([&](const IBeleg& beleg, int vorzeichen) {
    kleinster = beleg.GetWaehrung(s_mandant).GetKleinstenBetrag();
    // A bid has a total for twelve windows, of which each gets a price of its own. More than 1.00 is a discount.
    if (vorzeichen < 0) rundungen += kleinster + kleinster / 2 * (ausGebot ? std::min(beleg.GetPosStkZahl(), 200) : 0);
    for (const ISumTabEntry* zeile : *beleg.GetSummenDaten())
      if (!zeile->IsAbsolut() && dynamic_cast<const Y_ZuAbschlagVorMwstEntry*>(zeile)) rundungen += kleinster / 2;
    netto += beleg.GetBelegNettoSumme(s_mandant) * vorzeichen;
    for (const Y_LumoAnsicht a : y_beideAnsichten) brutto[a] += beleg.GetBelegBruttoSumme(a) * vorzeichen;
    AddTo(reste, beleg, vorzeichen);
  });
  const auto istAusgeglichen = [](const auto& rest) { return rest.second.besteuert.IsZero(); };
  const bool hatAlleWare = std::ranges::all_of(reste, [&](const auto& eines) {
    const Rest& rest = eines.second;
    return rest.ware.Abs() < kleinster * 100 && (rest.istVereinbart || rest.besteuert.IsZero());
  });
  return {.hatAlleWare = hatAlleWare,
          .istKomplett = (!reste.empty() && std::ranges::all_of(reste, istAusgeglichen)) ||
                         (hatAlleWare && (netto.Abs() <= rundungen || brutto.Mandant.IsZero())),
          .fehltNurMwst = hatAlleWare && brutto.Mandant.Abs() <= rundungen + GetGewanderteMwst(reste),
          .fehlt = brutto};
}
