#pragma once
#include "lumo/totalstable/YSumTabEntry.h"

// The VAT of one key: it starts at the net amount taxed, its percentage is the rate, its own amount the tax.
class Y_MwstSummenEntry : public Y_SumTabEntry {
  Y_SUMTAB_ZEILE(MwstSummenEntry)
  using Y_SumTabEntry::Y_SumTabEntry;

  const Y_ID& GetIdMwstKey() const { return m_mwstKey; }
  void SetIdMwstKey(const Y_ID& key);  // and its short name, which is asked for again if it could not be read
  Y_LStringW GetKurzBez() const override { return m_kurzBez.IsEmpty() ? GetMwstKeyKurzBez() : m_kurzBez; }
  void LabelBySettings();  // with the print text that these have for the key, which names its rate
  // All lines that still have the text of the former settings; another one was typed.
  static void LabelBySettings(const Y_SumTab& table, const Y_MwstSettings& vorher);
  Y_LStringW GetMwstKeyKurzBez() const { return GetMwstKeyKurzBez(m_mwstKey); }
  Y_Prozent GetMwstKeyProzent() const { return GetMwstKeyProzent(GetMwstSettings(), m_mwstKey); }
  static Y_LStringW GetMwstKeyKurzBez(const Y_ID& key);  // empty: unknown
  // Of the key itself, however the document computes VAT. One without rate is reported and gives 0 %.
  static Y_Prozent GetMwstKeyProzent(const Y_MwstSettings* settings, const Y_ID& key);
  Y_FLAG(Is, UsedFor$13)                             // the recipient owes the VAT
  Y_FLAG(Is, UsedForDoppel)                          // of the positions whose second key this is
  bool IsAktiv() const override { return m_aktiv; }  // counts in the gross sum
  bool IsInAktiv() const override { return !m_aktiv; }
  void SetAktiv(bool aktiv) { m_aktiv = aktiv; }

  // Parts of the amount taxed
  Y_Currency GetSkontofaehigenAnteilNetto(Y_LumoAnsicht ansicht) const { return m_skontoFaehig[ansicht]; }
  Y_Currency GetSkontofaehigenAnteilBrutto(Y_LumoAnsicht ansicht) const;
  Y_Currency GetDienstleistungsAnteilNetto(Y_LumoAnsicht ansicht) const { return m_dienstleistung[ansicht]; }
  Y_Currency GetDienstleistungsAnteilBrutto(Y_LumoAnsicht ansicht) const;
  bool SetSkontofaehigenAnteilNetto(const Y_Currency& gp, const Y_Currency& mandant);
  bool SetDienstleistungsAnteilNetto(const Y_Currency& gp, const Y_Currency& mandant);

  // A difference from rounding the gross sum, added to the VAT. It lasts while the amount taxed and the rate stay. One
  // of 0 counts too: the table has to learn when that amount changes.
  bool IsAngepasst(Y_LumoAnsicht ansicht) const { return !m_anpassung[ansicht].IsNull(); }
  bool IsAngepasst() const { return m_anpassung != Y_JeAnsicht<X_Currency>(); }
  bool SetAnpassungsBetragTo(Y_LumoAnsicht ansicht, const Y_Currency& betrag);  // in both, if they have one currency
  bool SetAnpassungsBetragTo(const Y_JeAnsicht<Y_Currency>& betraege);

  bool SetZuschlagProzentTo(const Y_Prozent& prozent) override;
  bool SetZuschlagBetragTo(Y_LumoAnsicht ansicht, const Y_Currency& betrag) override;  // only in an adjusted view
  bool SetZuschlagBetragTo(const Y_Currency& gp, const Y_Currency& mandant) override;  // refused
  bool SetAusgangsBetragTo(Y_LumoAnsicht ansicht, const Y_Currency& betrag) override;
  bool SetAusgangsBetragTo(const Y_Currency& gp, const Y_Currency& mandant) override;
  bool DoAfterInsert() override { return true; }
  bool DoAfterDelete() override;

 protected:
  bool GetStdDruckText(Y_MultiLanguageRTFText& text) const override;
  void Fields(Y_Fields& f) override;
  void Exchange(Y_Fields& f) override;
  Zellen GetZellen(Y_LumoAnsicht ansicht) const override;
  void BerechneZuschlagProzent(Y_LumoAnsicht) override {}  // a rate never follows from rounded amounts

 private:
  Y_Currency GetAnteilBrutto(Y_LumoAnsicht ansicht, Y_Currency netto) const;
  void ResetAnpassungsBetrag();
  bool AddZurMwst(const Y_JeAnsicht<Y_Currency>& betraege);
  bool AddZurMwst(Y_LumoAnsicht ansicht, Y_Currency betrag);
  void RequestAusgleich();
  void DeriveFlags();  // both from the settings, for records from before $13

  Y_ID m_mwstKey;
  bool m_aktiv = true;
  Y_JeAnsicht<X_Currency> m_anpassung;
  Y_JeAnsicht<Y_Currency> m_skontoFaehig, m_dienstleistung;
};
