#include "lumo/takeover/YLvAnteile.h"

#include <algorithm>
#include <functional>
#include <numeric>

#include "lumo/boq/ILvTabEntry.h"
#include "lumo/boq/YLvPositionsStatus.h"
#include "lumo/documents/IBeleg.h"
#include "lumo/entries/IPositionEntry.h"
#include "lumo/postab/YPosNummer.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/status/YNachfolger.h"
#include "platform/core/YDouble.h"
#include "platform/trade/YMenge.h"

double YGetMengeJeStueck(const IPositionEntry& position, const ILvTabEntry& entry) {
  if (position.IsKonstruktionsEntry() || position.IsKonstruktionsVarEntry()) return 1;  // also where it counts pairs
  Y_Menge menge = position.GetMenge();
  menge.SetEinheit(entry.GetMenge().GetEinheit(), true);
  return menge.GetValue();
}

static double GetMenge(const IPositionEntry& position, const ILvTabEntry& entry) {
  return YGetMengeJeStueck(position, entry) * position.GetAusVorgaengerUebernommeneStkZahl();
}

using Anteile = std::vector<Y_LvAnteil>;
static double GetSumme(const Anteile& anteile) {
  return std::accumulate(anteile.begin(), anteile.end(), 0.0,
                         [](double summe, const Y_LvAnteil& anteil) { return summe + anteil.Menge; });
}

static void AddAusAngeboten(Anteile& anteile, Y_UebernahmeLauf& lauf, const ILvTabEntry& entry) {
  const IBeleg& lv = *entry.GetBeleg();
  for (const Y_AtVKBelegArt& art : {Y_AtVKBelegArt::Angebot(), Y_AtVKBelegArt::HauptAuftrag()})
    for (IBeleg* const beleg : YGetBelege(*lv.GetVorgang(), art, lv.GetKid()))
      for (const Y_StatusZeile& zeile : lauf.FindUebernommene(*beleg, {entry.GetKid(), lv.GetKid(), lv.GetBelegArt()}))
        if (zeile.Position->IsAusVorgBelegUebernommen())
          anteile.push_back({GetMenge(*zeile.Position, entry), beleg, zeile.Position});
}

// Orders whose quote is deleted: their lines name that, and of the entry only the number, which another tender can
// have, too. They have no more of it than no quote has.
static void AddAusAuftraegen(Anteile& anteile, const ILvTabEntry& entry, double fehlende) {
  const Y_VkVorgang& vorgang = *entry.GetBeleg()->GetVorgang();
  const Y_LStringW nummer = entry.GetLvNbr().ToString();
  Y_LvAnteil bestellte;
  for (Y_Ref1To1Beleg* const ref : vorgang.GetStatusIterator())
    for (const Y_ID& kid : ref->GetVorgaengerIds(&vorgang)) {
      const IBeleg* const beleg = YFindRef(vorgang, kid) ? nullptr : ref->GetObj(&vorgang);
      if (!beleg || !beleg->GetPositionsDaten()) continue;
      for (const IPositionEntry* const position : *beleg->GetPositionsDaten())
        if (position->GetVorgaengerBelegId() == kid && position->GetPosNbrArchitekt().ToString() == nummer)
          bestellte = {bestellte.Menge + GetMenge(*position, entry), beleg};
    }
  bestellte.Menge = std::min(bestellte.Menge, fehlende);
  if (bestellte.Beleg) anteile.push_back(bestellte);
}

static bool IsMehr(double eine, double andere) { return eine > andere && !AreDoublesEqual(eine, andere); }

Anteile YFindAnteile(Y_UebernahmeLauf& lauf, const ILvTabEntry& entry) {
  Anteile anteile;
  if (!entry.GetBeleg()->GetVorgang()) return anteile;
  AddAusAngeboten(anteile, lauf, entry);
  const double bekannte = GetSumme(anteile), uebergebene = entry.GetPosState()->GetUebergebeneMenge();
  if (IsMehr(uebergebene, bekannte)) AddAusAuftraegen(anteile, entry, uebergebene - bekannte);
  std::ranges::stable_sort(anteile, std::greater(), &Y_LvAnteil::Menge);
  return anteile;
}

// What lines have together of so much. Those that it has no room for were replaced by the others.
static double GetPassende(const Anteile& anteile, double menge) {
  double summe = 0;
  for (const Y_LvAnteil& anteil : anteile)
    if (!IsMehr(summe + anteil.Menge, menge)) summe += anteil.Menge;
  return summe;
}

// What is handed over by now. Where no lines make up what was, somebody has measured since: all count, unless they have
// so much more that one of them replaced others.
static double GetVergebene(const Anteile& anteile, const ILvTabEntry& entry) {
  const double uebergebene = entry.GetPosState()->GetUebergebeneMenge(), alle = GetSumme(anteile);
  const bool gemessen = !AreDoublesEqual(GetPassende(anteile, uebergebene), uebergebene);
  const double glaubhafte = std::max(entry.GetMenge().GetValue(), 1.4 * uebergebene);
  return gemessen && !IsMehr(alle, glaubhafte) ? alle : uebergebene;
}

static void Remove(Anteile& anteile, const IPositionEntry& position) {
  std::erase_if(anteile, [&](const Y_LvAnteil& anteil) { return anteil.Position == &position; });
}

Y_LvAnteil YFindAnderswo(Y_UebernahmeLauf& lauf, const ILvTabEntry& entry, const IPositionEntry& hier) {
  Anteile anteile = YFindAnteile(lauf, entry);
  const double vergebene = GetVergebene(anteile, entry);
  Remove(anteile, hier);
  if (anteile.empty()) return {};
  Y_LvAnteil anderswo = anteile.front();
  anderswo.Menge = std::max(anderswo.Menge, GetPassende(anteile, vergebene));
  return anderswo;
}

double YGetMengeBeiAnderen(Y_UebernahmeLauf& lauf, const ILvTabEntry& entry, const IPositionEntry& hier) {
  Anteile anteile = YFindAnteile(lauf, entry);
  const double vergebene = GetVergebene(anteile, entry), menge = GetMenge(hier, entry);
  Remove(anteile, hier);
  // Its line gets no smaller, also where more was typed elsewhere than is asked for.
  return std::min(GetPassende(anteile, vergebene - menge), std::max(entry.GetMenge().GetValue() - menge, 0.0));
}
