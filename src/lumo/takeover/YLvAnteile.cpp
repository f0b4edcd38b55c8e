#include "lumo/takeover/YLvAnteile.h"

#include "lumo/boq/ILvTabEntry.h"
#include "lumo/boq/YLvPositionsStatus.h"
#include "lumo/documents/IBeleg.h"
#include "lumo/entries/IPositionEntry.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/status/YNachfolger.h"
#include "platform/core/YDouble.h"
#include "platform/trade/YMenge.h"

double YGetMengeJeStueck(const IPositionEntry& position, const ILvTabEntry& entry) {
  Y_Menge menge = position.GetMenge();
  menge.SetEinheit(entry.GetMenge().GetEinheit(), true);
  return menge.GetValue();
}

// The other lines of quotes and main orders that answer the entry
static std::vector<Y_StatusZeile> FindAndere(Y_UebernahmeLauf& lauf, const ILvTabEntry& entry,
                                             const IPositionEntry& hier) {
  std::vector<Y_StatusZeile> andere;
  const IBeleg& lv = *entry.GetBeleg();
  if (!lv.GetVorgang()) return andere;
  for (const Y_AtVKBelegArt& art : {Y_AtVKBelegArt::Angebot(), Y_AtVKBelegArt::HauptAuftrag()})
    for (IBeleg* const beleg : YGetBelege(*lv.GetVorgang(), art, lv.GetKid()))
      for (const Y_StatusZeile& zeile : lauf.FindUebernommene(*beleg, {entry.GetKid(), lv.GetKid(), lv.GetBelegArt()}))
        if (zeile.Position != &hier) andere.push_back(zeile);
  return andere;
}

static double GetMenge(const IPositionEntry& position, const ILvTabEntry& entry) {
  return YGetMengeJeStueck(position, entry) * position.GetStueck();
}

// An order whose quote is deleted: its lines name that, and no entry.
static const IBeleg* FindOhneAngebot(const Y_VkVorgang& vorgang, const auto& istGesuchte) {
  for (Y_Ref1To1Beleg* const ref : vorgang.GetStatusIterator())
    for (const Y_ID& kid : ref->GetVorgaengerIds(&vorgang)) {
      const IBeleg* const beleg = YFindRef(vorgang, kid) ? nullptr : ref->GetObj(&vorgang);
      if (!beleg || !beleg->GetPositionsDaten()) continue;
      for (const IPositionEntry* const position : *beleg->GetPositionsDaten())
        if (position->IsAusVorgBelegUebernommen() && position->GetVorgaengerBelegId() == kid && istGesuchte(*position))
          return beleg;
    }
  return nullptr;
}

Y_LvAnteil YFindAnderswo(Y_UebernahmeLauf& lauf, const ILvTabEntry& entry, const IPositionEntry& hier) {
  const double rest = entry.GetPosState()->GetUebergebeneMenge() - GetMenge(hier, entry);
  if (AreDoublesEqual(rest, 0)) return {};
  const std::vector<Y_StatusZeile> andere = FindAndere(lauf, entry, hier);
  const Y_VkVorgang* const vorgang = entry.GetBeleg()->GetVorgang();
  const auto istRest = [&](const IPositionEntry& position) { return AreDoublesEqual(GetMenge(position, entry), rest); };
  if (const IBeleg* const auftrag = andere.empty() && vorgang ? FindOhneAngebot(*vorgang, istRest) : nullptr)
    return {.Menge = rest, .Beleg = auftrag};
  Y_LvAnteil anderswo;
  for (const Y_StatusZeile& zeile : andere)
    anderswo = {.Menge = anderswo.Menge + GetMenge(*zeile.Position, entry), .Beleg = zeile.Beleg};
  return AreDoublesEqual(anderswo.Menge, rest) ? anderswo : Y_LvAnteil();
}

Y_LvAnteil YFindBleibende(Y_UebernahmeLauf& lauf, const ILvTabEntry& entry, const IPositionEntry& hier) {
  Y_LvAnteil bleibende = YFindAnderswo(lauf, entry, hier);
  if (bleibende.Beleg || entry.GetPosState()->GetNachfolgerBelegId() != hier.GetBeleg()->GetKid()) return bleibende;
  for (const Y_StatusZeile& zeile : FindAndere(lauf, entry, hier))
    if (const double menge = GetMenge(*zeile.Position, entry);
        zeile.Beleg != hier.GetBeleg() && zeile.Position->IsAusVorgBelegUebernommen() && menge > bleibende.Menge)
      bleibende = {.Menge = menge, .Beleg = zeile.Beleg};
  return bleibende;
}

bool YHasWeitereAntwort(Y_UebernahmeLauf& lauf, const ILvTabEntry& entry, const IPositionEntry& hier) {
  const Y_VkVorgang* const vorgang = entry.GetBeleg()->GetVorgang();
  return std::ranges::any_of(FindAndere(lauf, entry, hier),
                             [](const Y_StatusZeile& zeile) { return zeile.Position->IsAusVorgBelegUebernommen(); }) ||
         (vorgang && FindOhneAngebot(*vorgang, [](const IPositionEntry&) { return true; }));
}
