/*
 * Gives the accessories of a position their common ground: an owner position, a list of follow-up
 * accessories held by value, and editors for prices, quantities, times and weights. Edits made
 * through the methods here also mark the accessory's price as changed. Derived kinds override the
 * simple answers, such as whether they can be summed, and may supply another quantity server.
 * Storage and exchange start with the accessory's own data and then take in its children.
 */
#pragma once
#include "lumo/subentries/IZubehoerEntry.h"
#include "lumo/subentries/YFolgeZubehoerListe.h"
#include "lumo/subentries/YUnterEntryBasis.h"

extern template class Y_PosTabEntryBasis<IZubehoerEntry>;
// Keeps including files from instantiating the template themselves; the one instantiation is in
// YUnterEntryBasis.cpp.
extern template class Y_UnterEntryBasis<IZubehoerEntry, IPositionEntry>;

// The base of every accessory under a position. It owns its follow-up accessories.
class Y_SubPositionEntry : public Y_UnterEntryBasis<IZubehoerEntry, IPositionEntry> {
  Y_CLASSNAME(Y_SubPositionEntry)
  ~Y_SubPositionEntry() override;

  bool IsZubehoer() const override { return true; }
  bool IsTechnikZubehoerEntry() const override { return false; }
  bool IsInternesZubehoer() const override { return m_intern; }
  // The base says no, so a kind whose entries may be summed has to override this.
  bool CanBeUsedForSummierteDarstellung() const override { return false; }
  // Also drops the cached quantity server, so a move to another position must go through here
  // rather than set m_owner alone.
  void SetOwner(IPositionEntry* owner) override;
  const IPositionEntry* GetOwnerPosition() const override { return m_owner; }
  IPositionEntry* GetOwnerPosition() override { return m_owner; }
  const Y_PosTabEntryListe* GetMengenServer() const override;
  virtual Y_Date GetLieferTermin() const { return m_lieferDatum; }
  // Adds the indent to the marks of the base class: an internal, summed accessory gets
  // DrawEingerueckt, DrawIntern and DrawSummiert together.
  int GetDrawModeStueck() const override { return DrawEingerueckt | GetDrawMode(); }

  void SetDirty(AT_CauseForDirty cause) override;
  void SetInternesZubhoer(bool intern) override;
  virtual void SetLieferTermin(const Y_Date& datum) { m_lieferDatum = datum; }
  // There is no sum to leave at this level, so it counts as done.
  bool ResetSummiertesZubehoer() override { return true; }

  // Follow-up accessories
  bool HasChildren() const override { return !m_folgeZubehoere.IsEmpty(); }
  bool HasError() const override;
  // Like the two queries that follow, this asks only the children; the origin of the accessory
  // itself does not count.
  bool ContainsImportedEntrys() const override { return m_folgeZubehoere.ContainsImportedEntrys(); }
  bool ContainsServiceBasedEntrys() const override { return m_folgeZubehoere.ContainsServiceBasedEntrys(); }
  bool ContainsDatengeberBasedEntrys(const Y_ID& datengeber) const override;
  const Y_FolgeZubehoerListe* GetFolgeZubehoerListe() const override { return &m_folgeZubehoere; }
  // Whoever changes the list through this pointer goes past the methods below, and the price of
  // the accessory is then not marked as changed.
  Y_FolgeZubehoerListe* GetFolgeZubehoerListe() override { return &m_folgeZubehoere; }
  IFolgeZubehoerEntry* FindFolgeZubehoer(const Y_ID& kid) override { return m_folgeZubehoere.pFindKey(kid); }
  const IFolgeZubehoerEntry* FindFolgeZubehoer(const Y_ID& kid) const { return m_folgeZubehoere.pFindKey(kid); }
  bool ElementKid(const Y_ID& kid, IPosTabEntry*& found) override;
  using Y_UnterEntryBasis::ElementKid;
  // This and the other edits down to ExchangeFolgeZubehoer answer whether the list took the
  // change, and only then mark the price.
  bool AppendFolgeZubehoer(std::unique_ptr<IFolgeZubehoerEntry> entry) override;
  bool InsertFolgeZubehoer(std::unique_ptr<IFolgeZubehoerEntry> entry, const Y_ID& before) override;
  bool DeleteFolgeZubehoer(const Y_ID& kid) override;
  bool UpdateFolgeZubehoer(const Y_ID& kid, const IFolgeZubehoerEntry* source) override;
  bool UpdateFolgeZubehoer(const Y_ID& kid, Y_ViewContainer& row) override;
  bool ExchangeFolgeZubehoer(const Y_ID& kid, std::unique_ptr<IFolgeZubehoerEntry> entry) override;
  void RemoveAllFolgeZubehoere() override;
  // Replaces the children by copies, unlike AppendSubPosCopies, which keeps those already there.
  bool CopySubPosFrom(const IPosTabEntry* other) override;
  bool HandleMengenChangeEffectOnSubPositions() override;

  // Editors
  std::unique_ptr<Y_PosTabEntryPreis> CreatePreisBearbeiter(Y_LumoAnsicht ansicht, int level) override;
  std::unique_ptr<Y_PosTabEntryMenge> CreateMengenBearbeiter(bool withSubPositions) override;
  std::unique_ptr<Y_PosTabEntryZeit> CreateZeitenBearbeiter() override;
  std::unique_ptr<Y_PosTabEntryGewicht> CreateGewichtBearbeiter() override;
  std::unique_ptr<Y_ZubehoerPreis> CreateZubehoerPreisBearbeiter(Y_LumoAnsicht ansicht, int level) override;
  std::unique_ptr<Y_SubPositionMenge> CreateZubehoerMengenBearbeiter(bool withSubPositions) override;
  std::unique_ptr<Y_SubPositionsZeit> CreateZubehoerZeitenBearbeiter() override;
  std::unique_ptr<Y_SubPositionsGewicht> CreateZubehoerGewichtBearbeiter() override;

 protected:
  // Sets neither the formula and minimum quantity support nor a delivery date, as the other
  // constructor does.
  explicit Y_SubPositionEntry(IPositionEntry* owner) : Y_UnterEntryBasis({}, owner) {}  // to be loaded or copied into
  Y_SubPositionEntry(const Y_ID& kid, IPositionEntry* owner);

  // Does not mark the price itself; that is left to the caller.
  void AppendSubPosCopies(const Y_PosTabEntryBasis& source) override;
  void BaseFields(Y_Fields& f, Y_Archive& archive) override;
  bool EbenenDatenToItem(Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info) const override;
  // Removes the present children before it reads new ones, but only once the item is known to have
  // a list.
  bool EbenenDatenFromItem(const Y_ExchangeItemClass& item, int version, Y_ExchangeContainerInfo* info) override;

  bool ChangePosArtTo(std::unique_ptr<Y_PosTabEntryArt> art) override;
  void ChangeMwstTo(const Y_ID& mwst, const Y_ID& mwst2) override;
  // Passes hiding and suppressing on to the children, so a kind that overrides it should call this
  // version.
  bool ChangePreisDarstellungTo(const Y_AtZubehoerPreisDarst& darstellung) override;
  bool ChangeInterneZubehoerDarstellungTo(bool intern) { return ChangeInternTo(intern); }

  // An override is asked once per owner, since its result is cached. What it lists must therefore
  // not depend on data that changes later.
  virtual std::unique_ptr<Y_PosTabEntryListe> CreateMengenServer() const;  // the position alone
  bool HasVerrechnungsPreisAnteil() const;
  Y_AtLumoSymbol GetPreisSymbol(bool verrechnet) const override;
  Y_Currency GetVerrechneteAnteile(Y_LumoAnsicht ansicht) const override;

  Y_FolgeZubehoerListe m_folgeZubehoere;

 private:
  bool NachListenAenderung(bool geaendert);  // answers it

  // Mutable, because the const getter fills it. Null means not built yet, or dropped by SetOwner.
  mutable std::unique_ptr<Y_PosTabEntryListe> m_mengenServer;  // made at its first use
};
