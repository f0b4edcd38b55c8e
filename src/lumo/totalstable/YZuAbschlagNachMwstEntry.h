#pragma once
#include "lumo/totalstable/YGebuchteZeile.h"

// A gross amount that raises or lowers the amount payable; its VAT keys say which tax it contains.
class Y_ZuAbschlagNachMwstEntry : public Y_GebuchteZeile {
  Y_SUMTAB_ZEILE(ZuAbschlagNachMwstEntry)
  Y_ZuAbschlagNachMwstEntry(const Y_ID& kid, Y_SumTab* table);  // an absolute surcharge, open to cash discount

  bool SupportsSummenBezug() const override { return true; }
  bool HasBruttoSummenBezug() const override { return m_bezug.IsBruttoSummenBezug(); }
  using Y_GebuchteZeile::SetZuschlagBetragTo;
  bool SetZuschlagBetragTo(Y_LumoAnsicht ansicht, const Y_Currency& betrag) override;  // then refers to the line before
  bool ResetZuschlagBetrag(Y_LumoAnsicht ansicht, bool isAbschlag) override;
  virtual Y_Currency GetZuschlagBetragNetto(Y_LumoAnsicht ansicht) const;
  virtual bool SetZuAbschlagsBetragNetto(Y_LumoAnsicht ansicht, const Y_Currency& netto);
  virtual bool ResetZuAbschlagsBetragNetto(Y_LumoAnsicht ansicht, bool isAbschlag);
  bool DoAfterInsert() override;

 protected:
  void Fields(Y_Fields& f) override;
  void Exchange(Y_Fields& f) override;
  std::optional<Y_JeAnsicht<Y_Currency>> GetBezugsSumme() const override;
};
