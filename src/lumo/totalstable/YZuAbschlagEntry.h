#pragma once
#include "lumo/totalstable/YZuAbschlagVorMwstEntry.h"

// What a plain surcharge and the costs of delivery have in common: every setting is open to them.
class Y_FreierZuAbschlag : public Y_ZuAbschlagVorMwstEntry {
 public:
  using Y_ZuAbschlagVorMwstEntry::Y_ZuAbschlagVorMwstEntry;
  bool SupportsSummenBezug() const override { return true; }
  bool SupportsStaffelRabatt() const override { return true; }
  bool HasPosSummenBezug() const override { return m_bezug.IsPosSummenBezug(); }

 protected:
  void Fields(Y_Fields& f) override;
  Zellen GetZellen(Y_LumoAnsicht ansicht) const override;
};

// A surcharge or a discount before VAT.
class Y_ZuAbschlagEntry : public Y_FreierZuAbschlag {
  Y_SUMTAB_ZEILE(ZuAbschlagEntry)
  using Y_FreierZuAbschlag::Y_FreierZuAbschlag;
  bool CopyFrom(const Y_ZuAbschlag* vorlage);

 protected:
  bool GetStdDruckText(Y_MultiLanguageRTFText& text) const override;  // of one that rounds, unless the user renames it
};
