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

static Anteile FindHoechstens(const Anteile& anteile, double menge) {
  Anteile gefundene;
  for (const Y_LvAnteil& anteil : anteile) {
    if (IsMehr(anteil.Menge, menge)) continue;
    gefundene.push_back(anteil);
    menge -= anteil.Menge;
  }
  return gefundene;
}

// The lines that the client can choose together. Those that another quote has replaced are not needed to make up what
// is handed over. Nothing does so where a quantity was typed, and then all count.
static Anteile FindGeltende(const Anteile& anteile, const ILvTabEntry& entry) {
  const double uebergebene = entry.GetPosState()->GetUebergebeneMenge();
  const Anteile geltende = FindHoechstens(anteile, uebergebene);
  return AreDoublesEqual(GetSumme(geltende), uebergebene) ? geltende : anteile;
}

static bool Entferne(Anteile& anteile, const IPositionEntry& position) {
  return std::erase_if(anteile, [&](const Y_LvAnteil& anteil) { return anteil.Position == &position; }) > 0;
}

Y_LvAnteil YFindAnderswo(Y_UebernahmeLauf& lauf, const ILvTabEntry& entry, const IPositionEntry& hier) {
  Anteile andere = YFindAnteile(lauf, entry), geltende = FindGeltende(andere, entry);
  const bool ersetztAndere = !geltende.empty() && geltende.front().Position == &hier && geltende.size() < andere.size();
  Entferne(andere, hier);
  Entferne(geltende, hier);
  if (ersetztAndere) geltende = FindHoechstens(andere, entry.GetPosState()->GetUebergebeneMenge());
  if (geltende.empty()) return andere.empty() ? Y_LvAnteil() : andere.front();  // more was typed than is handed over
  return {GetSumme(geltende), geltende.front().Beleg, geltende.front().Position};
}

double YGetMengeBeiAnderen(Y_UebernahmeLauf& lauf, const ILvTabEntry& entry, const IPositionEntry& hier) {
  Anteile geltende = FindGeltende(YFindAnteile(lauf, entry), entry);
  if (!Entferne(geltende, hier) && !geltende.empty()) geltende.erase(geltende.begin());  // replaced by the largest
  return GetSumme(geltende);
}
