#pragma once
#include "platform/core/YClass.h"
#include "platform/fwd.h"
#include "platform/trade/YAtRundung.h"

struct Y_WaehrungsDaten {                         // what does not change with the rate
  Y_LStringW IsoCode{}, Symbol{}, Bezeichnung{};  // L"EUR", L"€", L"Euro"
  int NkStellen = 2;                              // 0 to 4
  Y_AtRundung Rundung = Y_AtRundung::NkStellen();
  wchar_t DezimalTrenner = L'.', TausenderTrenner = 0;
  bool operator==(const Y_WaehrungsDaten&) const = default;
};
// A currency and its rate to the house currency: as a factor, 1 house unit is worth so much of this currency, else 1 of
// this currency so many house units. Copied without allocation.
class Y_Waehrung {
 public:
  Y_Waehrung();  // empty code, 2 places, rate 1
  explicit Y_Waehrung(const Y_WaehrungsDaten& daten);
  const Y_LStringW& GetIsoCode() const { return m_daten->IsoCode; }
  const Y_LStringW& GetSymbol() const { return m_daten->Symbol; }
  const Y_LStringW& GetBezeichnung() const { return m_daten->Bezeichnung; }
  int GetNkStellen() const { return m_daten->NkStellen; }
  const Y_AtRundung& GetRundung() const { return m_daten->Rundung; }
  wchar_t GetDecimalSeparator() const { return m_daten->DezimalTrenner; }
  const IRunder* GetRunder() const;                              // to GetNkStellen places; never null
  const IRunder* GetRunder(const Y_LStringW& rundungKey) const;  // by Y_AtRundung::Get; null: unknown key
  Y_CurrencyFormat CreateFormat() const;
  Y_Currency GetKleinstenBetrag() const;                         // that it can show: a cent, a yen
  const Y_WaehrungsDaten& GetDaten() const { return *m_daten; }  // live as long as the process
  Y_FIELD(double, Umrechnungswert)
  bool IsUmrechnungswertFaktor() const { return m_istFaktor; }
  void SetIsUmrechnungswertFaktor(bool istFaktor) { m_istFaktor = istFaktor; }
  bool SetByCodetUmrechnungsFaktor(double faktor);  // below zero: not as a factor; false: no rate, unchanged
  bool IsEqualTo(const Y_Waehrung& other) const;    // in all that changes amounts: code, rate, places, rounding
  bool operator==(const Y_Waehrung& other) const;   // IsEqualTo
  void Fields(Y_Fields& f);
  Y_ARCHIVE_OPS
  Y_EXCHANGE_OPS

 private:
  const Y_WaehrungsDaten* m_daten;
  bool m_istFaktor = true;
};
bool YIsSameMoney(const Y_Waehrung* a, const Y_Waehrung* b);  // by their codes, whatever the rates; or both are missing
struct Y_WaehrungenUmrechner {  // does not round; false, nothing changed: no currency, no rate
  static bool Convert(double& betrag, const Y_Waehrung* von, const Y_Waehrung* nach, Y_Error& error);
};
