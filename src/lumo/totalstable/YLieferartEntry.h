#pragma once
#include "lumo/totalstable/YZuAbschlagEntry.h"

// The costs of a kind of delivery.
class Y_LieferartEntry : public Y_FreierZuAbschlag {
  Y_SUMTAB_ZEILE(LieferartEntry)
  using Y_FreierZuAbschlag::Y_FreierZuAbschlag;
  bool CopyFrom(const Y_Lieferart* vorlage);
};
