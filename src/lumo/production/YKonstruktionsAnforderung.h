#pragma once
#include "lumo/fwd.h"
#include "platform/appfw/YAtLuftdurchlaessigkeitsWerte.h"
#include "platform/appfw/YAtSchlagregenDichtheitWerte.h"
#include "platform/appfw/YAtWindlastWerte.h"
#include "platform/core/YRecord.h"
#include "platform/trade/YMenge.h"

// What a window or door must withstand where it is built in, and how well it must insulate.
class Y_KonstruktionsAnforderung : public Y_Record {
  Y_RECORD(Y_KonstruktionsAnforderung)
  Y_KonstruktionsAnforderung() = default;
  explicit Y_KonstruktionsAnforderung(bool reset);
  void Reset();  // nothing is determined

  Y_FIELD(Y_Menge, WaermeschutzWert)
  Y_FIELD(Y_AtWindlastWerte, WindlastWert)
  Y_FIELD(Y_AtLuftdurchlaessigkeitsWerte, LuftdurchlaessigkeitsWert)
  Y_FIELD(Y_AtSchlagregenDichtheitWerte, SchlagregenDichtheitsWert)

  static const IEinheit* GetGebaeudeHoeheEinheit();  // these two: null when the master data lack it
  static const IEinheit* GetWaermeschutzEinheit();
  static Y_LStringW GetGebaeudeHoeheEinheitKurzBez();
  static Y_LStringW GetWaermeschutzEinheitKurzBez();

  bool ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr) const override;
  bool FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr) override;

 private:
  void Exchange(Y_Fields& f);
};

// A quantity that is archived as a bare number: that of the given unit, in which it comes back.
void YFieldInEinheit(Y_Fields& f, Y_Menge& menge, const IEinheit* einheit, int since = 1);
