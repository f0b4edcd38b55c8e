#pragma once
#include "lumo/fwd.h"
#include "lumo/postab/YLumoAnsicht.h"
#include "platform/core/YObject.h"

// What a table passes on from its document to its rows: null or empty without one.
class Y_BelegTabelle : public IObject {
 public:
  IBeleg* GetOwner() const { return m_owner; }
  virtual void SetOwner(IBeleg* owner) { m_owner = owner; }  // that takes it in; its rows follow
  const Y_Waehrung* GetWaehrung(Y_LumoAnsicht ansicht) const;
  const Y_Waehrung* GetGpWaehrung() const { return GetWaehrung(Y_LumoAnsicht::Gp()); }
  const Y_Waehrung* GetMandantenWaehrung() const { return GetWaehrung(Y_LumoAnsicht::Mandant()); }
  const IRegionalschema* GetRegschema(Y_LumoAnsicht ansicht) const;
  const IRegionalschema* GetGpRegschema() const { return GetRegschema(Y_LumoAnsicht::Gp()); }
  const IRegionalschema* GetMandantenRegschema() const { return GetRegschema(Y_LumoAnsicht::Mandant()); }
  Y_LStringW GetIsoSprachCode(Y_LumoAnsicht ansicht) const;
  Y_LStringW GetGpIsoSprachCode() const { return GetIsoSprachCode(Y_LumoAnsicht::Gp()); }
  Y_LStringW GetMandantenIsoSprachCode() const { return GetIsoSprachCode(Y_LumoAnsicht::Mandant()); }
  Y_FormatContext GetFormatContext(Y_LumoAnsicht ansicht) const;
  const Y_MwstSettings* GetMwstSettings() const;
  const Y_RabattEinstellungen* GetRabattEinstellungen() const;

 protected:
  // The class item of the table, which begins with its document. Null: one of them is missing.
  Y_ExchangeItemClass* BeginItem(Y_ExchangeItem* item) const;
  explicit Y_BelegTabelle(IBeleg* owner) : m_owner(owner) {}
  Y_BelegTabelle(const Y_BelegTabelle&) = delete;

 private:
  IBeleg* m_owner;
};
