#pragma once
#include "lumo/totalstable/YSumTabEntry.h"

// The part of the amount payable that falls on one VAT key: it starts at the net amount, its own amount is the VAT.
class Y_ZahlBarTeilSummenJeMwstEntry : public Y_SumTabEntry {
  Y_SUMTAB_ZEILE(ZahlBarTeilSummenJeMwstEntry)
  Y_ZahlBarTeilSummenJeMwstEntry(const Y_ID& kid, Y_SumTab* table) : Y_SumTabEntry(kid, table) { m_absolut = true; }

  Y_FLAG(Is, UsedForDoppel)
  const Y_ID& GetIdMwstKey() const { return m_mwstKey; }
  void SetIdMwstKey(const Y_ID& key);  // and its short name, which is asked for again if it could not be read
  Y_LStringW GetKurzBez() const override { return m_kurzBez.IsEmpty() ? GetMwstKeyKurzBez() : m_kurzBez; }
  Y_LStringW GetMwstKeyKurzBez() const;
  Y_Prozent GetMwstKeyProzent() const;  // of the key itself, however the document computes VAT

 protected:
  bool GetStdDruckText(Y_MultiLanguageRTFText& text) const override;
  void Fields(Y_Fields& f) override;
  void Exchange(Y_Fields& f) override;
  Zellen GetZellen(Y_LumoAnsicht ansicht) const override;

 private:
  Y_ID m_mwstKey;
};
