#pragma once
#include "lumo/entries/YEntryKind.h"
#include "platform/appfw/YMaterial.h"
#include "platform/appfw/YTechnikData.h"
#include "platform/appfw/YTechnikKey.h"
#include "platform/core/YCompressedArchive.h"

// A construction of the same table as it would be after a change: "the same in oak". It keeps the script of that change
// and the construction that comes of it, and its weight, times, materials and price are what that one has beyond its
// base. It is only offered: never delivered, billed or taken over as it is.
class Y_KonstruktionsVarEntry : public Y_EntryKind<Y_PositionEntry> {
  Y_ENTRY_KIND(KonstruktionsVarEntry)
  explicit Y_KonstruktionsVarEntry(Y_PosTab* posTab);  // to be loaded or copied into
  Y_KonstruktionsVarEntry(const Y_ID& kid, Y_PosTab* posTab);
  ~Y_KonstruktionsVarEntry() override;

  bool IsKonstruktionsVarEntry() const override { return true; }
  bool IsTechnikEntry() const override { return true; }
  bool SupportsNeuAuswertung() const override { return true; }
  bool IsAbrechenbar() const override { return false; }
  bool IsAnBAUebergebbar() const override { return false; }
  bool IsAnTransferBelegUebergebbar() const override { return false; }
  bool IsBeschaffbar() const override { return false; }
  bool IsLieferbar() const override { return false; }
  bool IsSplittbar() const override { return false; }
  bool IsUebergebbar() const override { return false; }
  bool SupportsDienstleistung() const override { return false; }
  bool SupportsKomplettUebernahme() const override { return false; }
  bool SupportsMietPreise() const override { return false; }
  bool SupportsPosUebernahme() const override { return false; }
  bool SupportsPositionsBezug() const override { return false; }
  bool SupportsSplitting() const override { return false; }
  bool SupportsSummierteZubehoerDarstellung() const override { return false; }

  // The base. It is looked up anew every time, whatever the flag says; null: the variant has none in its table.
  Y_KonstruktionsEntry* GetRefKonstruktion(bool reload = true) const;
  bool SetRefKonstruktion(const X_Id& basis);  // and takes its master data and its price
  void ResetRefKonstruktion() { m_basis.SetNull(); }
  Y_TechnikAuswertArt GetAuswertBasis() const;
  Y_TechnikModulKey GetTechnicKey() const;
  bool GetRabattEinstellungenFromOwner(Y_AtRabattBasis& basis, Y_ID& gruppe, double& prozent) const;

  // Called by a construction, which means nothing to the variants of others
  bool InitPosBezug();
  bool AddPosBezug(const Y_ID& basis);     // that was taken out, and comes back
  bool UpdatePosBezug(const Y_ID& basis);  // assembles anew when the base has newer technical data
  // In master data and prices, when these have changed; false: reported. One that is given away costs 0.00 by any
  // scheme.
  bool FollowBasis(bool neuesSchema = false);
  bool CalculateTeile(const Y_KalkSchema& schema);  // of the changed construction, also those its window does not have
  bool RemovePosBezug(const Y_ID& basis);
  bool ChangePosBezug(const Y_ID& neu, const Y_ID& alt);

  // The changed construction, which stands in no table. Who changes it stores it again.
  Y_KonstruktionsEntry* GetVarKonstruktion(bool reload = false) const;  // null: not assembled yet
  std::unique_ptr<Y_KonstruktionsEntry> LoadVarKonstruktion() const;    // null too, and reported: damaged
  bool HasKonstruktionsDaten() const { return bool(m_konstruktionsDaten.GetDataCompressed()); }
  bool StoreVarKonstruktion(const Y_KonstruktionsEntry* konstruktion);
  // Prices of the changed construction, if there is one. The discount for the customer that the variant has from it
  // follows; one that was typed stays.
  bool ChangeVarPreise(const std::function<bool(Y_KonstruktionsEntry&)>& schritt);
  void ResetVarKonstruktion() const;  // forgets the decoded one
  void SetPosTab(Y_PosTab* posTab) override;
  int GetKonstruktionsDatenSize() const { return m_konstruktionsDaten.ArchiveSize(); }
  const Y_MaterialListe& GetMaterialListe() const { return m_materialListe; }  // its own less those of the base

  // The change. False: see the log; the variant is as it was.
  Y_ArchiveRef GetChangeSkript() const { return m_changeSkript.GetDataUncompressed(); }
  void SetChangeSkript(const Y_ArchiveRef& skript) { m_changeSkript.SetDataUncompressed(skript); }
  bool UpdateChangeSkript(const Y_ArchiveRef& skript, Y_ErrorLog& log);  // and assembles
  bool SetKonstruktionsDaten(std::unique_ptr<Y_KonstruktionsEntry> konstruktion, Y_ErrorLog& log);

  // The price
  bool ApplyKalkSchema(const Y_KalkSchema& schema, const Y_ObjektKalkulationSettings& objekt,
                       const Y_OptimierteKalkulationSettings& optimiert) override;
  bool ApplyKalkSchema(const Y_KalkSchema& schema, const Y_ObjektKalkulationSettings& objekt) override;
  bool ApplyKalkSchema(const Y_KalkSchema& schema) override;
  bool ApplyRabattSchema(const Y_Rabattschema& schema, bool force) override;
  // Whatever the whole document gets is not its own, but that of the base, with which it ends: an internal discount,
  // the cents of a rounding, or a share of an amount, which its own parts have, too.
  bool HasEigenenPreis() const { return GetEigenes() != Eigenes::Nichts; }
  bool HasRabattDerBasis() const;
  void ShareRabattDerBasis();
  void ShareVerrechnetes(double bisher);  // its internal discount before that
  bool RecalcGpPreis() override;
  bool ChangeAuswertungToKalkulation() override;

  // Refused: these come from the base. Only a variant that has lost it is taxed by itself.
  static bool IsBesteuertWieBasis(const IPosTabEntry& entry);
  void SetMwst(const Y_ID& kid) override;
  void SetMwst2(const Y_ID& kid) override;
  bool SetPreisBasis(const Y_LStringW& key) override;
  bool SetTextBasis(const Y_LStringW& key) override;

  // Life cycle and copies, which always hold the entries below
  bool DoAfterUpdate() override { return FindPreiseDerTeile(); }
  bool DoAfterDelete() override;
  bool DoAfterUebernahme() override;
  bool ChangeIdTo(const Y_ID& kid) override;
  void MapIds(const IdMapping& map) override;
  std::unique_ptr<IPositionEntry> CreateCopyExceptSubPos(Y_PosTab* posTab) const override { return CreateCopy(posTab); }
  bool CopyFromExceptSubPos(const IPosTabEntry* other) override { return CopyFrom(other); }
  bool CopyFromLvTabEntry(const ILvTabEntry* entry) override;
  bool ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr) const override;
  bool FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr) override;

 protected:
  unsigned GetModes() const override {
    return ModeVkPreis | ModeTeilKalk | ModeKalkulation | ModeHandPreis | ModeHandText | ModeHandMenge;
  }
  unsigned GetEditCells() const override { return EditAlle & ~(EditMenge | EditPreis); }
  bool AfterInsert(const Y_LumoCopySettings* copy) override;
  void CopyKindFrom(const IPosTabEntry& other) override;
  void ArchiveFields(Y_Fields& f, Y_Archive& archive) override;
  Y_Currency GetVerrechneteAnteile(Y_LumoAnsicht) const override { return {}; }  // nothing below it is in its price
  bool AssembleKonstruktion(const Y_ArchiveRef& skript, const Y_KonstruktionsEntry* basis, Y_ErrorLog& log);

 private:
  bool AssembleAnew();  // false: reported
  bool RepriceKonstruktion(const Y_KonstruktionsEntry& basis);
  bool HasAndereBasisAls(const Y_KonstruktionsEntry& basis) const;
  bool CalculateVarKonstruktion(const auto&... einstellungen);
  // What was agreed for the variant itself, in place of what it has from its window
  enum class Eigenes { Nichts, Rabatt, VkPreis };
  Eigenes GetEigenes() const;
  // Every new price of the variant: the difference that `schritt` computes, less the discount of the window. What the
  // variant has of its own comes first:
  //
  //                    the same difference    another        another, by new measures
  //   no price         stays, while the       computed       computed
  //                    window costs the same
  //   a discount       stays                  stays          the percentage stays
  //   a sales price    stays                  stays          computed
  bool FindPreise(const Y_KonstruktionsEntry& basis, const Y_KonstruktionsEntry& konstruktion, bool neueMasse,
                  Y_KonstruktionsVarEntryPreisManager& manager, const std::function<bool()>& schritt);
  bool FindPreiseDerTeile();  // its discounts or those of its parts have changed; false: reported
  void TakeStammdaten(const Y_KonstruktionsEntry& basis);
  bool TakeDifferenz(Y_KonstruktionsEntry& basis, Y_KonstruktionsEntry& konstruktion, Y_ErrorLog& log);

  X_Id m_basis;
  Y_CompressedArchive m_changeSkript, m_konstruktionsDaten;
  Y_MaterialListe m_materialListe;
  // The prices of the base and its parts, which it was priced against; empty: not known, it stays as offered
  Y_LStringW m_basisPreise;
  X_Double m_rabatt;  // its internal discount by what was agreed for those; null: it has the price of the base still
  mutable std::unique_ptr<Y_KonstruktionsEntry> m_konstruktion;  // decoded from its data when it is first asked for
};
