#pragma once
#include <array>

#include "lumo/fwd.h"
#include "platform/core/YLStringW.h"

// Adds up what the entries below one bring into each piece of it, as weight or as working time. Each counts once: an
// offset follow-up accessory within its accessory, any other one directly at the position. Options do not count, as in
// the document's sums.
class Y_UnterPositionen {
 public:
  // Adds the value of all pieces of an entry, with what is below it. False: the entry makes no editor for it.
  using AddGesamt = bool (*)(IPosTabEntry& entry, double& summe);
  Y_UnterPositionen(AddGesamt addGesamt, const Y_LStringW& fehlerKey)
      : m_addGesamt(addGesamt), m_fehlerKey(fehlerKey) {}

  // False: an entry without editor; the sum then holds what stands before it. A follow-up accessory without one, not
  // offset, only ends its parts list. Both are reported.
  bool AddTo(double& summe, IPosTabEntry& entry) const;
  using JeBereich = std::array<double, 6>;  // by Y_PreisBereich; what is not offset counts as shown separately
  bool AddTo(JeBereich& summen, IPosTabEntry& entry) const;

 private:
  bool Add(IPosTabEntry& entry, double& summe) const;
  bool AddZubehoere(IPositionEntry& position, JeBereich& summen) const;
  bool AddExtensions(IPositionEntry& position, JeBereich& summen) const;
  bool AddFolgeZubehoere(IZubehoerEntry& zubehoer, double& summe) const;

  AddGesamt m_addGesamt;
  Y_LStringW m_fehlerKey;
};
