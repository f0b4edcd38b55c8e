#pragma once
#include "lumo/postab/YPosTabEntryAccess.h"

// The weight of an entry with all that belongs to it, in the weight unit. Without entry all weights are 0.
class Y_PosTabEntryGewicht : public Y_PosTabEntryAccess {
  Y_CLASSNAME(Y_PosTabEntryGewicht)
  Y_PosTabEntryGewicht(IPosTabEntry* entry, Y_ArtikelGewicht& gewicht)
      : Y_PosTabEntryAccess(entry), m_gewicht(gewicht) {}

  Y_Menge GetEinzelGewicht() const;               // of one piece
  Y_Menge GetGesamtGewicht() const;               // of all pieces
  Y_Menge GetEinzelGewichtAnteilArtikel() const;  // the same without the entries below
  Y_Menge GetGesamtGewichtAnteilArtikel() const;
  Y_Menge GetArtikelGewicht() const;  // for each unit of the quantity
  bool ChangeArtikelGewichtTo(double wert, bool& changed);
  bool AktualisiereGewicht() const;  // false: one below has no weight; the next reading tries again

 private:
  Y_ArtikelGewicht& m_gewicht;           // of the entry
  mutable double m_unterPositionen = 0;  // what the entries below add to each piece
};

// One for each level of entries
class Y_PositionsGewicht : public Y_PosTabEntryGewicht {
  Y_CLASS(Y_PositionsGewicht)
  using Y_PosTabEntryGewicht::Y_PosTabEntryGewicht;
};
class Y_SubPositionsGewicht : public Y_PosTabEntryGewicht {
  Y_CLASS(Y_SubPositionsGewicht)
  using Y_PosTabEntryGewicht::Y_PosTabEntryGewicht;
};
class Y_FolgeZubehoerGewicht : public Y_PosTabEntryGewicht {
  Y_CLASS(Y_FolgeZubehoerGewicht)
  using Y_PosTabEntryGewicht::Y_PosTabEntryGewicht;
};
class Y_PosExtensionGewicht : public Y_PosTabEntryGewicht {
  Y_CLASS(Y_PosExtensionGewicht)
  using Y_PosTabEntryGewicht::Y_PosTabEntryGewicht;
};
