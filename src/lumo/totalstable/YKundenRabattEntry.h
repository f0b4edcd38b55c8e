#pragma once
#include "lumo/totalstable/YZuAbschlagVorMwstEntry.h"

// What the discounts of a customer have in common: a document keeps both kinds, and those count (are active) that fit
// its way of discounting.
class Y_RabattZeile : public Y_ZuAbschlagVorMwstEntry {
 public:
  using Y_ZuAbschlagVorMwstEntry::Y_ZuAbschlagVorMwstEntry;
  bool IsAktiv() const override { return m_aktiv; }
  bool IsInAktiv() const override { return !m_aktiv; }
  void SetAktiv(bool aktiv) { m_aktiv = aktiv; }
  bool FitsRabattierung() const;                                          // the way of its document; false without one
  bool SetSummenBezug(const Y_AtZuAbschlagsSummenBezug& bezug) override;  // not the sum of the positions

 protected:
  Zellen GetZellen(Y_LumoAnsicht ansicht) const override;

  bool m_aktiv = true;
};

// A discount on all positions that are open to it, after the customer discounts above it.
class Y_KundenRabattEntry : public Y_RabattZeile {
  Y_SUMTAB_ZEILE(KundenRabattEntry)
  using Y_RabattZeile::Y_RabattZeile;
  bool CopyFrom(const Y_KundenRabatt* vorlage);
  bool SetVariabel(bool variabel) override;  // it has no steps
  bool SetStaffelRabatt(const Y_StaffelRabatt& staffel) override;
  // A fixed amount waits, inactive, for positions that can take it up. False: the document discounts in another way.
  bool UpdateAktiv(bool hatRabattFaehige);
  bool DoAfterInsert() override;

 protected:
  void Fields(Y_Fields& f) override;
  void Exchange(Y_Fields& f) override;
};
