#pragma once
#include "lumo/postab/YAtRabattBasis.h"
#include "lumo/totals/YJeAnsicht.h"
#include "lumo/totals/YNettoSummenListe.h"
#include "lumo/totalstable/YGebuchteZeile.h"
#include "platform/trade/YStaffelRabatt.h"

// A line that raises or lowers the net sum. A deduction applies to all VAT keys and commission groups, and is neither
// open to cash discount nor a service. A variable line looks its value up for each new starting amount.
class Y_ZuAbschlagVorMwstEntry : public Y_GebuchteZeile {
  Y_CLASSNAME(Y_ZuAbschlagVorMwstEntry)
  Y_ZuAbschlagVorMwstEntry(const Y_ID& kid, Y_SumTab* table);  // an empty discount

  const Y_ID& GetProvisionsGruppeID() const { return m_provisionsGruppe; }
  virtual void SetProvisionsGruppeID(const Y_ID& kid) { m_provisionsGruppe = kid; }
  void TakeZuordnungen(const Y_ZuAbschlagBasis& satz);  // accounts and groups; an empty id in master data is none

  bool IsVariabel() const override { return m_rabattBasis.IsStaffelRabatt(); }
  const Y_AtRabattBasis& GetRabattBasis() const { return m_rabattBasis; }
  const Y_StaffelRabatt& GetStaffelRabatt() const { return m_staffel; }
  bool IsSingleProzentStaffelRabatt() const;  // one step, from zero on: a fixed value
  virtual bool SetVariabel(bool variabel);
  virtual bool SetStaffelRabatt(const Y_StaffelRabatt& staffel);
  bool RecalcStaffelRabatt();
  // A deduction of a fixed amount that finds no net sum to be taken off changes nothing, so no paper names it.
  bool HasWirkung() const;
  bool FindetBetraege(const Y_NettoSummenListe& summen) const;  // what is free leaves nothing to be taken off
  // What makes the cost of goods round comes with them: a document that has given all of them back asks at most for its
  // freight.
  void SetNurMitWare(bool nurMitWare) { m_nurMitWare = nurMitWare; }

  // A fixed amount that is taken off all VAT keys is spread over those of the goods beside it. Who refunds a part of
  // them refunds it as it was billed: in proportion to what it took off each key in the invoice.
  const Y_NettoSummenListe* GetBerechneteAnteile(Y_LumoAnsicht ansicht) const;  // null: as usual
  void SetBerechneteAnteile(Y_JeAnsicht<Y_NettoSummenListe> anteile) { m_berechneteAnteile = std::move(anteile); }
  // A fixed fee beside such a refund is spread over the positions: that may have left a sum for goods that are not
  // there.
  bool IsNebenErstattung() const;
  static bool HatErstattung(const Y_SumTab& table);  // any such refund

  bool SetAusgangsBetragTo(Y_LumoAnsicht ansicht, const Y_Currency& betrag) override;
  bool SetAusgangsBetragTo(const Y_Currency& gp, const Y_Currency& mandant) override;
  virtual bool CopyFromImportedSumTabEntry(const ISumTabEntry* other);  // false: it is no imported line
  bool DoAfterInsert() override;

 protected:
  void Fields(Y_Fields& f) override;
  void Exchange(Y_Fields& f) override;
  void SetIsAbschlagIntern(bool abschlag) override;
  bool CopyBaseDataFrom(const Y_ZuAbschlagBasis* vorlage) override;
  std::optional<Y_JeAnsicht<Y_Currency>> GetBezugsSumme() const override;
  bool DetermineMwstKeys();  // all for a deduction, else real ones

  Y_ID m_provisionsGruppe = Y_KidFactory::GetKidAlleEintraege();
  Y_AtRabattBasis m_rabattBasis = Y_AtRabattBasis::ArtikelRabatt();

 private:
  friend class Y_Verweise;                                       // changes the ids of records
  bool ErmittleRabattEinstellungen(Y_Currency mandantenBetrag);  // sets the value that the steps give for it
  void ExchangeProvisionsGruppe(Y_Fields& f);
  void DistributeToAll();

  Y_StaffelRabatt m_staffel;
  Y_JeAnsicht<Y_NettoSummenListe> m_berechneteAnteile;
  bool m_nurMitWare = false;
};

bool YIsZuAbschlag(const ISumTabEntry& zeile);  // a discount, a surcharge or a retention, before or after VAT
// One of a fixed amount: it does not follow the size of the document.
bool YIsFestbetrag(const ISumTabEntry& zeile);
