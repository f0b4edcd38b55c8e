#pragma once
#include "lumo/totalstable/YSumTabEntry.h"

// Deducts what an earlier document of the process billed under one VAT key. Its text is generated from a schema of the
// company, whose marks that document answers.
class Y_BelegAbzugZeile : public Y_SumTabEntry {
 public:
  Y_BelegAbzugZeile(const Y_ID& kid, Y_SumTab* table) : Y_SumTabEntry(kid, table) { m_absolut = true; }

  const Y_ID& GetBelegId() const { return m_belegId; }
  void SetBelegId(const Y_ID& kid) { m_belegId = kid; }
  IBeleg* GetReferenzBeleg() const { return FindBeleg(m_belegId); }  // loads it; null: the process has no such
  virtual const Y_ID& GetIdMwstKey() const = 0;                      // as it was billed
  const Y_ID& GetEigenenMwstKey() const;  // as it is deducted: the company may have replaced that key since
  Y_NettoSummenListe WithEigenenMwstKeys(Y_NettoSummenListe netto) const;  // of that document, one by one
  bool IsDoppelBerechnungActive() const { return m_doppel; }  // in that document
  void SetDoppelBerechnung(bool aktiv) { m_doppel = aktiv; }

  bool SupportsTMLangText() const override { return true; }
  bool AktualisiereLangText() override;
  bool SetZuschlagProzentTo(const Y_Prozent& prozent) override;  // refused
  bool FillFieldContainer(const Y_LStringW& key, Y_FieldContainerItem& item, Y_FieldContainerInfo* info) const override;

 protected:
  virtual Y_Prozent GetBerechnetenSatz() const = 0;
  void Fields(Y_Fields& f) override;
  Zellen GetZellen(Y_LumoAnsicht ansicht) const override;
  static bool MakeLangText(Y_SumTabEntryTextManager&& manager, Y_MultiLanguageRTFText& text);  // false: reported
  void SetAbzug(Y_LumoAnsicht ansicht, Y_Currency betrag);  // the end amount follows with the next update

  Y_ID m_belegId;
  bool m_doppel = false;
};
