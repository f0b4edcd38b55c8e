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

// The most that lines can have together of so much. One that has no room beside the others was replaced by them, and
// the client chooses.
static double GetHoechstens(const Anteile& anteile, double menge) {
  if (const double summe = GetSumme(anteile); !IsMehr(summe, menge)) return summe;
  double hoechstens = 0;
  for (auto erster = anteile.begin(); erster != anteile.end() && IsMehr(menge, hoechstens); ++erster) {
    double summe = 0;
    for (auto anteil = erster; anteil != anteile.end(); ++anteil)
      if (!IsMehr(summe + anteil->Menge, menge)) summe += anteil->Menge;
    hoechstens = std::max(hoechstens, summe);
  }
  return hoechstens;
}

// The same, or more, whichever is nearer to that.
static double GetNaechste(const Anteile& anteile, double menge) {
  const double summe = GetSumme(anteile), weniger = GetHoechstens(anteile, menge);
  const double mehr = summe - GetHoechstens(anteile, summe - menge);
  return IsMehr(mehr - menge, menge - weniger) ? weniger : mehr;
}

// Leaves the others, and answers what they have, of at most that. Where no lines make up what is handed over, a
// quantity was typed: all count when the entry has room for them, else those that come nearest.
static double TakeAndere(Anteile& anteile, const ILvTabEntry& entry, const IPositionEntry& hier, double hoechstens) {
  const double uebergebene = entry.GetPosState()->GetUebergebeneMenge();
  const bool getippt = !AreDoublesEqual(GetHoechstens(anteile, uebergebene), uebergebene);
  const bool habenPlatz = !IsMehr(GetSumme(anteile), entry.GetMenge().GetValue());
  std::erase_if(anteile, [&](const Y_LvAnteil& anteil) { return anteil.Position == &hier; });
  if (!getippt) return GetHoechstens(anteile, hoechstens);
  return habenPlatz ? GetSumme(anteile) : GetNaechste(anteile, hoechstens);
}

Y_LvAnteil YFindAnderswo(Y_UebernahmeLauf& lauf, const ILvTabEntry& entry, const IPositionEntry& hier) {
  Anteile andere = YFindAnteile(lauf, entry);
  const double menge = TakeAndere(andere, entry, hier, entry.GetPosState()->GetUebergebeneMenge());
  if (andere.empty()) return {};
  Y_LvAnteil anderswo = andere.front();
  if (menge > 0) anderswo.Menge = menge;  // else more was typed there than is handed over
  return anderswo;
}

double YGetMengeBeiAnderen(Y_UebernahmeLauf& lauf, const ILvTabEntry& entry, const IPositionEntry& hier) {
  Anteile anteile = YFindAnteile(lauf, entry);
  const double menge = GetMenge(hier, entry), weitere = std::max(entry.GetMenge().GetValue() - menge, 0.0);
  // Its line gets no smaller, also where more was typed elsewhere than is asked for.
  return std::min(TakeAndere(anteile, entry, hier, entry.GetPosState()->GetUebergebeneMenge() - menge), weitere);
}
