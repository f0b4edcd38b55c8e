/*
 * Lets a test price a single entry from values set by hand. The entry answers the questions of a
 * price calculation out of its public fields, and the calculator works on the entry and article
 * price handed to it. Single and total price both go through GetArtikelStueckPreis, which calls
 * CheckDirty before it reads the stored piece price that AktualisierePreisDaten fills.
 */
#pragma once
#include "lumo/prices/YPosTabEntryPreis.h"
#include "platform/appfw/YMaterial.h"
#include "platform/trade/YKalkulationSettings.h"
#include "platform/trade/YRabattschema.h"
#include "platform/trade/YWaehrung.h"
#include "support/TestEntry.h"

// An entry with an article price of its own. The company counts in euros, the partner in dollars.
class TestPreisEntry : public TestEntry {
 public:
  // kurs is the rate of the dollar alone; the euro keeps the rate it is created with.
  explicit TestPreisEntry(double kurs = 1.0837) {
    dollar.SetUmrechnungswert(kurs);
    menge.SetValue(1);
    preis.SetObserver(this);
    preis.SetWaehrung(Y_LumoAnsicht::Mandant(), &euro);
    preis.SetWaehrung(Y_LumoAnsicht::Gp(), &dollar);
  }
  // Both stand before preis, which is given their addresses: members are destroyed in reverse
  // order, so the currencies outlive it.
  Y_Waehrung euro{{.IsoCode = L"EUR"}}, dollar{{.IsoCode = L"USD"}};
  Y_ArtikelPreis preis;
  bool istPosition = true, skontoFaehig = false;
  X_Double mietSatz;  // null: not for rent
  // Not owned, so it must live as long as the entry is asked. Null makes GetRabattSchema return
  // false and leave its argument as it was.
  const Y_Rabattschema* rabattSchema = nullptr;
  Y_ObjektKalkulationSettings objektKalkulation;

  bool IsPosition() const override { return istPosition; }
  bool IsSkontoFaehig() const override { return skontoFaehig; }
  // Without a price basis the answer is false, and the second question is not asked.
  bool IsVkUnterdrueckt() const override { return preis.GetPreisBasis() && preis.IsVkUnterdrueckt(); }
  bool IsMietPreisFaehig() const override { return !mietSatz.IsNull(); }
  Y_Prozent GetMietSatzPrz() const override { return mietSatz.ToDouble(); }
  bool GetRabattSchema(Y_Rabattschema& schema) const override {
    if (rabattSchema) schema = *rabattSchema;
    return rabattSchema;
  }
  bool GetObjektKalkulationSettings(Y_ObjektKalkulationSettings& settings) const override {
    settings = objektKalkulation;
    return true;
  }
};

// The price of an entry that is its article and no more
class TestPreis : public Y_PosTabEntryPreis {
 public:
  TestPreis(IPosTabEntry* entry, Y_ArtikelPreis& preis, Y_LumoAnsicht ansicht, int level = KalkLevel())
      : Y_PosTabEntryPreis(entry, preis, ansicht, level) {}
  using Y_PosTabEntryPreis::CalcExt, Y_PosTabEntryPreis::CalcKalk, Y_PosTabEntryPreis::CalcMaterialien,
      Y_PosTabEntryPreis::CalcMontageAnteile, Y_PosTabEntryPreis::CalcMaterialwerte, Y_PosTabEntryPreis::IsDirty,
      Y_PosTabEntryPreis::WriteRowToReport;
  // A run for the remaining chains raises both counters, a plain one only the first: one of each
  // gives berechnungen 2 and rest 1.
  int berechnungen = 0, rest = 0;
  const Y_MaterialListe* material = nullptr;  // none: worth what it was bought for
  bool nurErstes = false;

  Y_Preis GetEinzelPreis() const override { return GetArtikelStueckPreis(); }
  Y_Preis GetGesamtPreis() const override { return GetEinzelPreis() * GetStueck(); }
  Y_Preis GetArtikelStueckPreis() const override {
    CheckDirty();
    return m_stueckPreis;
  }
  double GetRabattProzent() const override { return GetRabattProzentArtikel(); }
  X_Double GetMietProzent() const override { return GetMietProzentArtikel(); }
  Y_Preis GetEp(Y_PreisKomponente komponente) const override { return GetEpAnteilArtikel(komponente); }
  bool ChangeGesamtPreisTo(double, bool) override { return false; }
  bool ChangeGesamtPreisByFaktor(double, bool) override { return false; }
  void GetReport(Y_Report&) const override {}

 protected:
  bool AktualisierePreisDaten() override {
    ++berechnungen;
    // A corrected article price of 20 and an article quantity of 3 give a piece price of 60.
    m_stueckPreis = AlsPreis(GetKorrArtikelPreis() * GetArtikelMenge().GetValue());
    return m_entry;
  }
  bool BerechneRestlicheRechenkettenPreise() override { return ++rest, AktualisierePreisDaten(); }
  Materialwerte BerechneMaterialwerte() const override {
    // Without a material list nurErstes has no effect: both values come from the purchase prices
    // of the article.
    if (!material) return {GetEpEinkaufsPreisAnteilArtikel(), GetEpMontageEinkaufsPreisAnteilArtikel()};
    return nurErstes ? BewerteErstesMaterial(*material, Y_AtMontageArt::Eigenmontage()) : BewerteMaterial(*material);
  }

 private:
  Y_Preis m_stueckPreis;
};
