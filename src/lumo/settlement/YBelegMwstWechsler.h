#pragma once
#include "lumo/fwd.h"
#include "lumo/settlement/YBelegWechsler.h"

// Gives all that is billed in a document another first VAT key, and renews its totals. Net prices stay. Discounts,
// payments and retentions follow the keys of what they are taken from.
class Y_BelegMwstWechsler final : public Y_BelegWechsler {
  Y_CLASS(Y_BelegMwstWechsler)
  explicit Y_BelegMwstWechsler(IWorkerThread* thread = nullptr)
      : Y_BelegWechsler(L"LUMO_UPDATE_MWSTSETTINGS", thread) {}
  bool DoWork(IBeleg* beleg, const Y_ID& mwstKey);                  // by its position table
  bool DoWork(Y_AbschlagsZahlung* beleg, const Y_ID& mwstKey);      // by its deductions table
  bool DoWork(Y_LeistungsVerzeichnis* beleg, const Y_ID& mwstKey);  // by its bill of quantities

 private:
  bool SwitchBeleg(auto* tabelle, Y_SumTab* sumTab, const Y_ID& mwstKey);
  bool Switch(Y_PosTab& posTab);
  bool Switch(Y_AbzTab& abzTab);
  bool Switch(Y_LvTab& lvTab);
  bool SwitchTeilSumme(IAbzTabEntry& zeile) const;
  bool SwitchZuschlag(ISumTabEntry& zeile) const;

  Y_ID m_key;
};
