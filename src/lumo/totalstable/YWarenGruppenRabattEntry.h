#pragma once
#include "lumo/totalstable/YKundenRabattEntry.h"

// A discount on the positions of some goods groups: always a percentage and a deduction, never settled, and without
// accounts of its own.
class Y_WarenGruppenRabattEntry : public Y_RabattZeile {
  Y_SUMTAB_ZEILE(WarenGruppenRabattEntry)
  Y_WarenGruppenRabattEntry(const Y_ID& kid, Y_SumTab* table);
  bool CopyFrom(const Y_WarenGruppenRab* vorlage);

  Y_FIELD(Y_Kid_Set, BezWarenGruppen)
  bool HasBezWarenGruppen() const { return !m_BezWarenGruppen.IsEmpty(); }
  bool HasBezugToWarenGruppe(const Y_ID& kid) const { return m_BezWarenGruppen.Contains(kid); }
  bool HasBezSumme() const { return m_hasBezSumme; }  // the document has a position of one of them
  void SetHasBezSumme(bool vorhanden) { m_hasBezSumme = vorhanden; }
  bool IsWirksam() const { return m_aktiv && m_hasBezSumme && m_prozent.GetValue() != 0; }
  bool SupportsStaffelRabatt() const override { return true; }
  bool DoAfterInsert() override;

  // These refuse what it cannot be; an account and a cost centre are only left out
  using Y_RabattZeile::SetZuschlagBetragTo;
  bool SetZuschlagBetragTo(Y_LumoAnsicht ansicht, const Y_Currency& betrag) override;
  bool SetZuschlagProzentTo(const Y_Prozent& prozent) override;
  bool SetVerrechnet(bool verrechnet) override;
  void SetSkontoFaehig(bool faehig) override;
  void SetDienstleistung(bool dienstleistung) override;
  void SetErloesKontoID(const Y_ID& kid) override;
  void SetFibuKostenStelleID(const Y_ID& kid) override;
  void SetProvisionsGruppeID(const Y_ID& kid) override;
  void SetWarengruppeID(const Y_ID& kid) override;

 protected:
  void Fields(Y_Fields& f) override;
  void Exchange(Y_Fields& f) override;
  Zellen GetZellen(Y_LumoAnsicht ansicht) const override;
  void SetIsAbschlagIntern(bool abschlag) override;

 private:
  bool m_hasBezSumme = false;
};
