#include "lumo/takeover/YLvAnteile.h"

#include "lumo/boq/ILvTabEntry.h"
#include "lumo/boq/YLvPositionsStatus.h"
#include "lumo/documents/IBeleg.h"
#include "lumo/entries/IPositionEntry.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/process/YVkVorgang.h"
#include "platform/core/YDouble.h"
#include "platform/trade/YMenge.h"

double YGetMengeJeStueck(const IPositionEntry& position, const ILvTabEntry& entry) {
  Y_Menge menge = position.GetMenge();
  menge.SetEinheit(entry.GetMenge().GetEinheit(), true);
  return menge.GetValue();
}

// Calls it for each other line of quotes and main orders that names the entry.
static void ForEachAndere(const ILvTabEntry& entry, const IPositionEntry& hier, const auto& call) {
  const Y_VkVorgang* const vorgang = hier.GetBeleg()->GetVorgang();
  if (!vorgang) return;
  for (const IBeleg* const beleg : vorgang->GetBelegIterator())
    if (beleg && (beleg->IsAngebot() || beleg->IsHauptAuftrag()))
      for (const IPositionEntry* const position : *beleg->GetPositionsDaten())
        if (position != &hier && position->GetVorgaengerPosId() == entry.GetKid()) call(*beleg, *position);
}

static double GetMenge(const IPositionEntry& position, const ILvTabEntry& entry) {
  return YGetMengeJeStueck(position, entry) * position.GetStueck();
}

Y_LvAnteil YFindAnderswo(const ILvTabEntry& entry, const IPositionEntry& hier) {
  const double rest = entry.GetPosState()->GetUebergebeneMenge() - GetMenge(hier, entry);
  if (AreDoublesEqual(rest, 0)) return {};
  Y_LvAnteil anderswo;
  ForEachAndere(entry, hier, [&](const IBeleg& beleg, const IPositionEntry& position) {
    anderswo = {.Menge = anderswo.Menge + GetMenge(position, entry), .Beleg = &beleg};
  });
  return AreDoublesEqual(anderswo.Menge, rest) ? anderswo : Y_LvAnteil();
}

Y_LvAnteil YFindBleibende(const ILvTabEntry& entry, const IPositionEntry& hier) {
  Y_LvAnteil bleibende = YFindAnderswo(entry, hier);
  if (bleibende.Beleg || entry.GetPosState()->GetNachfolgerBelegId() != hier.GetBeleg()->GetKid()) return bleibende;
  ForEachAndere(entry, hier, [&](const IBeleg& beleg, const IPositionEntry& position) {
    const double menge = GetMenge(position, entry);
    if (&beleg != hier.GetBeleg() && position.IsAusVorgBelegUebernommen() && menge > bleibende.Menge)
      bleibende = {.Menge = menge, .Beleg = &beleg};
  });
  return bleibende;
}

bool YHasWeitereAntwort(const ILvTabEntry& entry, const IPositionEntry& hier) {
  bool weitere = false;
  ForEachAndere(entry, hier, [&](const IBeleg&, const IPositionEntry& position) {
    weitere |= position.IsAusVorgBelegUebernommen();
  });
  const Y_VkVorgang* const vorgang = hier.GetBeleg()->GetVorgang();
  if (weitere || !vorgang) return weitere;
  for (const IBeleg* const beleg : vorgang->GetBelegIterator())
    if (beleg && beleg->GetPositionsDaten())
      for (const IPositionEntry* const position : *beleg->GetPositionsDaten())
        weitere |= position->IsAusVorgBelegUebernommen() && !vorgang->GetBeleg(position->GetVorgaengerBelegId());
  return weitere;
}
