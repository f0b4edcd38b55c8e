#pragma once
#include "lumo/totalstable/YZuAbschlagVorMwstEntry.h"

// A fixed percentage of the net sum that the customer holds back as a security.
class Y_SicherheitsEinbEntry : public Y_ZuAbschlagVorMwstEntry {
  Y_SUMTAB_ZEILE(SicherheitsEinbEntry)
  using Y_ZuAbschlagVorMwstEntry::Y_ZuAbschlagVorMwstEntry;
  bool CopyFrom(const Y_Sicherheit* vorlage);
  Y_FLAG(Is, Druckbar)

  // These refuse what it cannot be, a positive percentage without a report
  using Y_ZuAbschlagVorMwstEntry::SetZuschlagBetragTo;
  bool SetZuschlagBetragTo(Y_LumoAnsicht ansicht, const Y_Currency& betrag) override;
  bool SetZuschlagProzentTo(const Y_Prozent& prozent) override;
  bool SetSummenBezug(const Y_AtZuAbschlagsSummenBezug& bezug) override;
  bool SetVariabel(bool variabel) override;
  bool SetStaffelRabatt(const Y_StaffelRabatt& staffel) override;

 protected:
  void Fields(Y_Fields& f) override;
  void Exchange(Y_Fields& f) override;
};
