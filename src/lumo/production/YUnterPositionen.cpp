#include "lumo/production/YUnterPositionen.h"

#include <numeric>

#include "lumo/entries/IPositionEntry.h"
#include "lumo/positionprice/YPositionsPreis.h"
#include "lumo/subentries/YFolgeZubehoerListe.h"
#include "lumo/subentries/YPosExtensionListe.h"
#include "lumo/subentries/YZubehoerListe.h"
#include "platform/core/YErrorHandler.h"

using B = Y_PreisBereich;

bool Y_UnterPositionen::AddTo(double& summe, IPosTabEntry& entry) const {
  JeBereich summen{};
  const bool ok = AddTo(summen, entry);
  summe = std::accumulate(summen.begin(), summen.end(), summe);
  return ok;
}

bool Y_UnterPositionen::AddTo(JeBereich& summen, IPosTabEntry& entry) const {
  if (auto* position = dynamic_cast<IPositionEntry*>(&entry))
    return AddZubehoere(*position, summen) && AddExtensions(*position, summen);
  auto* zubehoer = dynamic_cast<IZubehoerEntry*>(&entry);
  return !zubehoer || AddFolgeZubehoere(*zubehoer, summen[int(B::VerrechnetesZubehoer)]);
}

bool Y_UnterPositionen::Add(IPosTabEntry& entry, double& summe) const {
  if (m_addGesamt(entry, summe)) return true;
  return YReportError(m_fehlerKey, {entry.GetKurzBez()});
}

bool Y_UnterPositionen::AddZubehoere(IPositionEntry& position, JeBereich& summen) const {
  double &verrechnet = summen[int(B::VerrechnetesZubehoer)], &uebrig = summen[int(B::AuszuweisendesZubehoer)];
  for (IZubehoerEntry* zubehoer : *position.GetZubehoerListe()) {
    if (zubehoer->IsSummiertesZubehoer()) continue;  // its pieces count at the entry that sums them up
    if (Y_PositionsPreis::Counts(*zubehoer) && !Add(*zubehoer, zubehoer->IsVerrechnet() ? verrechnet : uebrig))
      return false;
    for (IFolgeZubehoerEntry* folge : *zubehoer->GetFolgeZubehoerListe()) {
      if (folge->IsVerrechnet() || !Y_PositionsPreis::Counts(*folge))
        continue;  // the first counts within its accessory
      double gesamt = 0;
      if (!Add(*folge, gesamt)) break;
      uebrig += gesamt * zubehoer->GetStueck();
    }
  }
  return true;
}

bool Y_UnterPositionen::AddExtensions(IPositionEntry& position, JeBereich& summen) const {
  for (IPosExtensionEntry* extension : *position.GetPosExtensionListe()) {
    if (!Y_PositionsPreis::Counts(*extension)) continue;
    const B verrechnet = extension->IsAnbauEntry() ? B::VerrechneteAnbauten : B::VerrechneteZuschlaege;
    const B uebrig = extension->IsAnbauEntry() ? B::AuszuweisendeAnbauten : B::AuszuweisendeZuschlaege;
    if (!Add(*extension, summen[int(extension->IsVerrechnet() ? verrechnet : uebrig)])) return false;
  }
  return true;
}

bool Y_UnterPositionen::AddFolgeZubehoere(IZubehoerEntry& zubehoer, double& summe) const {
  for (IFolgeZubehoerEntry* folge : *zubehoer.GetFolgeZubehoerListe())
    if (folge->IsVerrechnet() && !folge->IsSummiertesZubehoer() && !Add(*folge, summe)) return false;
  return true;
}
