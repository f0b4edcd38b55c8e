#pragma once
#include "lumo/totals/YNettoSummenListe.h"
#include "lumo/totalstable/YZuAbschlagNachMwstEntry.h"

// A percentage of the gross sum that the customer holds back for the time of the warranty.
class Y_GewaehrleistungsEinbEntry : public Y_ZuAbschlagNachMwstEntry {
  Y_SUMTAB_ZEILE(GewaehrleistungsEinbEntry)
  Y_GewaehrleistungsEinbEntry(const Y_ID& kid, Y_SumTab* table);
  bool CopyFrom(const Y_Einbehalt* vorlage);
  Y_FIELD(int, Faelligkeit)

  // By the VAT keys of the document; zero and empty without a gross sum
  Y_Currency GetZuschlagBetragNetto(Y_LumoAnsicht ansicht) const override;
  Y_NettoSummenListe GetNettoSummen(Y_LumoAnsicht ansicht) const;
  Y_NettoSummenListe GetDienstleistungsNettoSummen(Y_LumoAnsicht ansicht) const;
  bool DoAfterInsert() override;

  // These refuse what it cannot be
  using Y_ZuAbschlagNachMwstEntry::SetZuschlagBetragTo;
  bool SetZuschlagBetragTo(Y_LumoAnsicht ansicht, const Y_Currency& betrag) override;
  bool SetZuschlagProzentTo(const Y_Prozent& prozent) override;
  bool SetZuAbschlagsBetragNetto(Y_LumoAnsicht ansicht, const Y_Currency& netto) override;
  bool ResetZuAbschlagsBetragNetto(Y_LumoAnsicht ansicht, bool isAbschlag) override;
  bool SetSummenBezug(const Y_AtZuAbschlagsSummenBezug& bezug) override;
  void SetSkontoFaehig(bool faehig) override;
  void SetDienstleistung(bool dienstleistung) override;

 protected:
  void Fields(Y_Fields& f) override;
  void Exchange(Y_Fields& f) override;
  void SetIsAbschlagIntern(bool abschlag) override;

 private:
  Y_NettoSummenListe GetNettoAnteil(Y_Currency betrag, Y_Currency brutto, Y_NettoSummenListe netto,
                                    Y_LumoAnsicht ansicht) const;
};
