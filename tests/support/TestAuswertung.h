/*
 * Stands in for a real evaluation: the getters return the members a test has set, and the five
 * Load methods copy them into the caller's variables. Each Load first hands out its own prices and
 * rates and then ends in Lade, which adds the materials and decides between success and failure.
 * The remaining overrides give fixed answers and change nothing.
 */
#pragma once
#include <stdexcept>

#include "lumo/pricebases/IAuswerteBasis.h"
#include "platform/calc/YMaterialPreis.h"
#include "platform/trade/YPreisDBSchema.h"

// An evaluation whose answers a test sets as plain members.
class TestAuswertung : public IAuswerteBasis {
  Y_CLASS(TestAuswertung)
  Y_Currency ekPreis, montageEkPreis;
  // Null means that there is no such price, which is not the same as 0.00: a null listenPreis also
  // makes SupportsLPreis false.
  X_Currency listenPreis, vkPreis;
  Y_MaterialPreise material;
  Y_FremdSystemPreise fremdPreise;
  Y_PreisDBSchema schema;
  double verschnittSatz = 0;
  // materialUndZeiten drives three answers at once: the kind of evaluation and whether it depends
  // on material and on times.
  bool vermassung = false, materialUndZeiten = false, technik = false;
  Y_LStringW fehler;                // a key: nothing can be loaded, and the prices are gone
  std::function<void()> beimLaden;  // what a look-up changes

  bool IsMaterialUndZeitenAuswertung() const override { return materialUndZeiten; }
  bool IsXTechnikAuswertung() const override { return technik; }
  bool SupportsLPreis() const override { return !listenPreis.IsNull(); }
  bool DependsOnVermassung() const override { return vermassung; }
  bool DependsOnMaterial() const override { return materialUndZeiten; }
  bool DependsOnZeiten() const override { return materialUndZeiten; }
  Y_Currency GetLPreis() const override { return listenPreis.ToCurrency(); }
  Y_Currency GetUrEkPreis() const override { return ekPreis; }
  Y_Currency GetMontageUrEkPreis() const override { return montageEkPreis; }
  double GetVerschnittSatz() const override { return verschnittSatz; }

  bool LoadEkPreisBasisData(const IPosTabEntry*, X_Currency& lPreis, Y_MaterialPreise& preise,
                            Y_Error& error) override {
    lPreis = listenPreis;
    return Lade(preise, error);
  }
  bool LoadVkPreisBasisData(const IPosTabEntry*, X_Currency& lPreis, Y_MaterialPreise& preise, Y_PreisDBSchema& db,
                            X_Currency& vk, Y_Error& error) override {
    lPreis = listenPreis;
    db = schema;
    // Without a vkPreis the caller's vk keeps what it held before; LoadHandPreisBasisData does the
    // same.
    if (!vkPreis.IsNull()) vk = vkPreis;
    return Lade(preise, error);
  }
  bool LoadHandPreisBasisData(const IPosTabEntry*, X_Currency& lPreis, Y_MaterialPreise& preise, X_Currency& vk,
                              Y_Error& error) override {
    lPreis = listenPreis;
    if (!vkPreis.IsNull()) vk = vkPreis;
    return Lade(preise, error);
  }
  // Gives no list price and no sales price, only foreign prices, waste rate and materials.
  bool LoadKalkPreisBasisData(const IPosTabEntry*, Y_MaterialPreise& preise, Y_FremdSystemPreise& fremd,
                              double& verschnitt, Y_Error& error) override {
    fremd = fremdPreise;
    verschnitt = verschnittSatz;
    return Lade(preise, error);
  }
  bool LoadVkTeilKalkPreisBasisData(const IPosTabEntry*, const Y_MaterialListe&, Y_MaterialPreise& preise,
                                    Y_FremdSystemPreise& fremd, double& verschnitt, Y_PreisDBSchema& db, X_Currency& vk,
                                    Y_Error& error) override {
    fremd = fremdPreise;
    verschnitt = verschnittSatz;
    db = schema;
    // Assigned even if null, unlike in the two methods above, so here the caller's former value is
    // lost.
    vk = vkPreis;
    return Lade(preise, error);
  }

  // Without an answer
  bool IsAuswerteBasisAnzeigbar() const override { return true; }
  bool IsAuswerteBasisBearbeitbar() const override { return true; }
  bool IsEqual(const IAuswerteBasis*) const override { return false; }
  bool CanToggleMontagePart() const override { return false; }
  bool CanBeUsedforEkUpdate() const override { return false; }
  bool CanBeSetByArtkelPreis() const override { return false; }
  bool DependsOnZuschlaege() const override { return false; }
  bool HasUserDefPart() const override { return false; }
  const Y_Waehrung* GetWaehrung() const override { return nullptr; }
  wchar_t GetDecSeparator() const override { return L'.'; }
  Y_LStringW GetBezeichnung() const override { return {}; }
  X_Blob GetUserDefPart() const override { return {}; }
  X_String GetPreisTabKurzBez() const override { return {}; }
  X_String GetPreisTabFormel() const override { return {}; }
  X_String GetPreisTabFormelUntranslated() const override { return {}; }
  // The setters from here on refuse with false, so the prices change only through the members, or
  // through a failed load.
  bool SetUseforEkUpdate(bool) override { return false; }
  bool SetAufpreisAuswerteBasisDaten(const IAuswerteBasis*, Y_Error&) override { return false; }
  bool SetAuswerteBasisDatenByImported(const Y_ExchangeItem*, Y_Error&) override { return false; }
  bool SetAuswertBasisDatenByArtkelPreis(const Y_Currency&, bool) override { return false; }
  bool SetLPreis(const Y_Currency&) override { return false; }
  bool SetUrEkPreis(const Y_Currency&, const Y_Currency&) override { return false; }
  bool ToggleMontagePart() override { return false; }
  // Passes without adding an error, so a failure shows up only on loading.
  bool CheckAuswerteBasis(Y_Error&) const override { return true; }
  std::unique_ptr<Y_PreisAusEinzelPreisAuswertung> ChangePreisBasisToPreisAusEinzelPreis() const override {
    // Throws rather than returning null, so that a test that gets here by mistake stops with a
    // clear message.
    throw std::logic_error("TestAuswertung has no other form");
  }
  bool ToExchangeItem(Y_ExchangeItem*, Y_ExchangeContainerInfo*) const override { return false; }
  bool FromExchangeItem(const Y_ExchangeItem*, Y_ExchangeContainerInfo*) override { return false; }
  void FixArchiveDataPreisTab(const X_Id&, const X_String&) override {}
  // Neither way of copying yields an object, so code under test that needs a copy has to cope with
  // null.
  std::unique_ptr<IAuswerteBasis> Clone(const Y_Waehrung*) const override { return nullptr; }
  std::unique_ptr<IAuswerteBasis> CreateCopy(const Y_Waehrung*) const override { return nullptr; }
  bool CopyFrom(const IAuswerteBasis*) override { return false; }
  // Nothing is written or read, which fits the ArchiveSize of 0.
  void StoreToArchive(Y_Archive&, Y_ArchiveInfo*) const override {}
  void LoadFromArchive(Y_Archive&, Y_ArchiveInfo*) override {}
  int ArchiveSize(Y_ArchiveInfo*) const override { return 0; }

 private:
  // Runs last in every Load method. What beimLaden changes in material or fehler therefore counts
  // for this very call, but a listenPreis, vkPreis or schema changed there reaches the caller only
  // with the next one, as the old value has been copied already.
  bool Lade(Y_MaterialPreise& preise, Y_Error& error) {
    if (beimLaden) beimLaden();
    // Filled before the check, so the caller gets the materials even when the load fails.
    preise = material;
    if (fehler.IsEmpty()) return true;
    // Resets the members themselves: after a failure with ekPreis at 10, GetUrEkPreis no longer
    // gives 10, even once fehler is cleared, until the test sets it again.
    ekPreis = montageEkPreis = {};
    error.AddTailErrKey(fehler);
    return false;
  }
};
