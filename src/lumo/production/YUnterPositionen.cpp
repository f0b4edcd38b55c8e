#include "lumo/production/YUnterPositionen.h"

#include "lumo/entries/IPositionEntry.h"
#include "lumo/subentries/YFolgeZubehoerListe.h"
#include "lumo/subentries/YPosExtensionListe.h"
#include "lumo/subentries/YZubehoerListe.h"
#include "platform/core/YErrorHandler.h"

bool Y_UnterPositionen::AddTo(double& summe, IPosTabEntry& entry) const {
  if (auto* position = dynamic_cast<IPositionEntry*>(&entry))
    return AddZubehoere(*position, summe) && AddExtensions(*position, summe);
  auto* zubehoer = dynamic_cast<IZubehoerEntry*>(&entry);
  return !zubehoer || AddFolgeZubehoere(*zubehoer, summe);
}

bool Y_UnterPositionen::Add(IPosTabEntry& entry, double& summe) const {
  if (m_addGesamt(entry, summe)) return true;
  Y_Error error;
  error.AddTailErrKey(m_fehlerKey, {entry.GetKurzBez()});
  YGetActiveErrorHandler().HandleErrors(error);
  return false;
}

bool Y_UnterPositionen::AddZubehoere(IPositionEntry& position, double& summe) const {
  for (IZubehoerEntry* zubehoer : *position.GetZubehoerListe()) {
    if (zubehoer->IsSummiertesZubehoer()) continue;  // its pieces count at the entry that sums them up
    if (!Add(*zubehoer, summe)) return false;
    for (IFolgeZubehoerEntry* folge : *zubehoer->GetFolgeZubehoerListe()) {
      if (folge->IsVerrechnet()) continue;  // counts within its accessory; a summed one that is not, here
      double gesamt = 0;
      if (!Add(*folge, gesamt)) break;  // the next accessories count all the same
      summe += gesamt * zubehoer->GetStueck();
    }
  }
  return true;
}

bool Y_UnterPositionen::AddExtensions(IPositionEntry& position, double& summe) const {
  for (IPosExtensionEntry* extension : *position.GetPosExtensionListe()) {
    const IPosTabEntry* const owner = extension->GetOwner();
    if (!owner) return false;
    if (extension->IsAlternativ() && !owner->IsAlternativ()) continue;
    if (!Add(*extension, summe)) return false;
  }
  return true;
}

bool Y_UnterPositionen::AddFolgeZubehoere(IZubehoerEntry& zubehoer, double& summe) const {
  for (IFolgeZubehoerEntry* folge : *zubehoer.GetFolgeZubehoerListe())
    if (folge->IsVerrechnet() && !folge->IsSummiertesZubehoer() && !Add(*folge, summe)) return false;
  return true;
}
