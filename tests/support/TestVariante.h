#pragma once
#include "../../examples/host/Technik.h"
#include "lumo/entries/YKonstruktionsVarEntry.h"
#include "lumo/postab/YPosTabEntryFactory.h"
#include "platform/core/YErrorLog.h"

// A variant of a window, for the window's table but not yet in it. Throws when the module cannot build it.
inline std::unique_ptr<Y_KonstruktionsVarEntry> CreateVariante(const IPositionEntry& fenster,
                                                               const Technik::Aenderung& aenderung = {
                                                                   .hoehe = 1500.0}) {
  auto variante = Y_PosTabEntryFactory::CreateKonstruktionsVarEntry(fenster.GetPosTab());
  Y_ErrorLog log;
  if (!variante->SetRefKonstruktion(fenster.GetKid()) ||
      !variante->UpdateChangeSkript(Technik::CreateSkript(aenderung), log))
    throw std::runtime_error("no variant");
  return variante;
}
