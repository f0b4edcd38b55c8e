/*
 * Gives the program one interface to a line of a bill of quantities, whatever its kind. A single
 * macro lists the kinds; expanded here, it gives both visitors an operation for a kind and the
 * entry its questions about it, so that these stay in step. Getters for prices and quantities
 * exist even for headings and remarks, so the Supports questions tell a caller whether they mean
 * anything. Data comes in by setters, grid rows, exchange items or archives; SetDirty takes the
 * cause of a change, and IsDirty reads from m_dirty what it has made stale.
 */
#pragma once
#include "lumo/fwd.h"
#include "lumo/postab/YKindCasts.h"
#include "lumo/postab/YLumoAnsicht.h"
#include "platform/core/XDataType.h"
#include "platform/core/YMultiState.h"
#include "platform/core/YObject.h"
#include "platform/core/YRefBasisSC.h"

// The kinds of entries, in the order of the visitors' operations.
#define Y_LVTABENTRY_ARTEN(K) \
  K(ItemEntry) K(SubItemEntry) K(MainItemEntry) K(MarkupItemEntry) K(CategoryEntry) K(PerfDescEntry) K(RemarkEntry)

// Double dispatch over the entries of a bill of quantities; the visitors walk the table themselves. Each operation
// answers true, so that a visitor shows only what it cares about.
class ILvTabEntryVisitor : public IObject {
 public:
// For ItemEntry this becomes virtual bool VisitItemEntry(Y_ItemEntry*) { return true; }. A kind
// added to the list gets its operation here and in the const visitor without further edits.
#define Y_VISIT(Kind) virtual bool Visit##Kind(Y_##Kind*) { return true; }
  Y_LVTABENTRY_ARTEN(Y_VISIT)
#undef Y_VISIT
};
// For reading only: it gets const entries, so an entry offers it through the const overload of
// Visit.
class IConstLvTabEntryVisitor : public IObject {
 public:
  // The table itself can be shown too, for which the changing visitor has no operation.
  virtual bool VisitLvTab(const Y_LvTab*) { return true; }
#define Y_VISIT(Kind) virtual bool Visit##Kind(const Y_##Kind*) { return true; }
  Y_LVTABENTRY_ARTEN(Y_VISIT)
#undef Y_VISIT
};

// A line of a bill of quantities.
class ILvTabEntry : public IObject {
 public:
  Y_CLASSNAME(ILvTabEntry)
  enum AT_CauseForDirty { CauseLvNbr = 3, CauseMenge = 5 };  // a quantity renews the price, others mark the line
  // These have a bit each, so that several can be set at once. The causes above are plain numbers:
  // 3 and 5 share a bit and must not be combined or passed to IsDirty.
  enum AT_KindOfDirty { DirtyZeile = 0x01, DirtyPreis = 0x08, DirtyFehler = 0x20 };

  virtual bool IsBedarf() const = 0;  // on demand, with or without total amount
  virtual bool IsBedarfMitGB() const = 0;
  virtual bool IsBedarfOhneGB() const = 0;
  virtual bool IsPauschal() const = 0;
  virtual bool IsAlternativ() const = 0;
  // The bid leaves such an entry out of its running sum; asked for its price there, it answers
  // with its own total.
  virtual bool IsPreisDarstNEP() const = 0;  // only a unit price is shown

  // Kind: IsItemEntry, GetItemEntry (null for another kind) and so on
  Y_LVTABENTRY_ARTEN(Y_ASK_KIND)

  // Status
  virtual bool IsErfasst() const = 0;
  virtual bool IsTeilAbgewickelt() const = 0;
  virtual bool IsAbgewickelt() const = 0;
  virtual bool IsSplittbar() const = 0;
  virtual bool IsVereinbar() const = 0;
  virtual bool IsUebergebbar() const = 0;
  virtual bool IsVerwerfbar() const = 0;
  virtual bool IsReaktivierbar() const = 0;
  virtual bool IsRestVerworfen() const = 0;
  virtual bool IsKomplettVerworfen() const = 0;

  // What the kind can do
  virtual bool SupportsPreise() const { return false; }
  // False unless a kind says otherwise, so a new kind can do nothing until it overrides these. A
  // heading, for one, turns on SupportsTextUebernahme and SupportsGruppierung.
  virtual bool SupportsMengen() const { return false; }
  virtual bool SupportsPosJoin() const { return false; }
  virtual bool SupportsPosSplit() const { return false; }
  virtual bool SupportsPosUebernahme() const { return false; }
  virtual bool SupportsTextUebernahme() const { return false; }
  virtual bool SupportsLvPreisRechner() const { return false; }
  virtual bool SupportsGruppierung() const { return false; }
  // From here on there is no default: a kind that leaves one of these open stays abstract and
  // cannot be created.
  virtual bool HasCategory() const = 0;
  virtual bool HasTextErgaenzungen() const = 0;
  virtual bool HasGrundPreisAnpassung() const = 0;

  // Data
  virtual Y_LvTab* GetLvTab() const = 0;  // may be null
  // The table finds an entry by this id, and a split item lists its parts by it, so it has to stay
  // the same as long as others refer to it.
  virtual const Y_ID& GetKid() const = 0;
  virtual const X_Id& GetIdCat() const = 0;
  // Its level is also the depth of a heading, which decides where the section ends.
  virtual const Y_PosNummer& GetLvNbr() const = 0;
  virtual Y_LStringW GetGaebId() const = 0;
  virtual Y_LStringW GetKurzBez() const = 0;
  // A value of zero may mean that nobody has said how many; where the total is zero as well, the
  // bid may then give the price of one.
  virtual Y_Menge GetMenge() const = 0;
  virtual const Y_ID& GetIdMwstKey() const = 0;
  virtual const Y_ID& GetIdMwst2Key() const = 0;
  virtual Y_Currency GetEinzelPreis(Y_LumoAnsicht ansicht) const = 0;
  // For a heading, the sum before its discount. The bid divides GetGesamtPreis by it, 900 / 1000 =
  // 0.9, and must check for zero first.
  virtual Y_Currency GetGrundPreis(Y_LumoAnsicht ansicht) const = 0;
  virtual Y_Currency GetRabattBetrag(Y_LumoAnsicht ansicht) const = 0;
  virtual Y_Currency GetGesamtPreis(Y_LumoAnsicht ansicht) const = 0;
  // In percent, not as a fraction: 5 leaves 1 - 5 / 100 = 0.95 of the amount.
  virtual double GetRabattProzent(Y_LumoAnsicht ansicht) const = 0;
  // Its discount basis tells whether the percentage above applies: the price of one is reduced
  // only if that is IsArtikelRabatt.
  virtual const Y_LvTabEntryPreis& GetArtikelPreis() const = 0;
  virtual Y_LvTabEntryPreis& GetArtikelPreis() = 0;
  virtual const Y_LvTabEntryMenge& GetArtikelMenge() const = 0;
  virtual Y_LvTabEntryMenge& GetArtikelMenge() = 0;
  virtual const Y_LvTabEntryTsbInfoListe& GetTextErgaenzungen() const = 0;
  virtual Y_LvTabEntryTsbInfoListe& GetTextErgaenzungen() = 0;
  virtual bool GetLangText(Y_ArchiveRef& text) const = 0;
  virtual bool GetLangText(IRTFStream& text) const = 0;
  virtual const Y_SingleLanguageRTFText& GetLangText() const = 0;
  virtual bool GetEpSplitInfo(Y_LvTabEpSplitInfo& info) const = 0;  // how unit prices are split
  virtual int GetAnzEpSplits() const = 0;
  virtual Y_AtPositionStatus GetPositionsStatus(bool mitVerworfenen) const = 0;
  virtual const Y_LvPositionsStatus* GetPosState() const = 0;
  virtual Y_LvPositionsStatus* GetPosState() = 0;
  virtual const IBeleg* GetBeleg() const = 0;  // null without table
  virtual IBeleg* GetBeleg() = 0;
  virtual const Y_MwstSettings* GetMwstSettings() const = 0;
  virtual bool GetObjInfo(Y_QuendObjInfo& info, int flags) const = 0;
  virtual bool GetQuendIdentity(Y_QuendIdentity& identity, int flags) const = 0;

  // Changes
  bool IsDirty(AT_KindOfDirty kind) const { return m_dirty.IsStateSet(kind); }
  virtual void SetDirty(AT_CauseForDirty cause) = 0;
  virtual void SetLvTab(Y_LvTab* table) = 0;
  // Both forms share a name, so a class that overrides just one hides the other from callers that
  // use that class directly.
  virtual void SetLvNbr(const Y_PosNummer& nummer) = 0;
  virtual void SetLvNbr(const Y_LStringW& text) = 0;
  virtual void SetKurzBez(const Y_LStringW& text) = 0;
  virtual void SetCategory(const X_Id& kid) = 0;
  virtual void SetIdMwstKey(const Y_ID& kid) = 0;
  virtual void SetIdMwst2Key(const Y_ID& kid) = 0;
  virtual void SetPreisToZeroValue() = 0;
  virtual void SetLangTextEmpty() = 0;
  virtual bool SetLangText(const Y_ArchiveRef& text, Y_Error& error) = 0;
  virtual bool SetLangText(const IRTFStream& text, Y_Error& error) = 0;
  virtual bool SetLangText(const Y_SingleLanguageRTFText& text) = 0;
  virtual bool SetTextErgaenzungen(const Y_LvTabEntryTsbInfoListe& ergaenzungen) = 0;
  virtual bool SetEntryData(const Y_ExchangeItemClass& record, const Y_MultiState& optionen, Y_ErrorLog& log) = 0;
  virtual bool ResetState() = 0;
  // Takes the status over: the caller's pointer is empty afterwards, even if the answer is false.
  virtual bool SetState(std::unique_ptr<Y_LvPositionsStatus> status) = 0;
  virtual std::unique_ptr<Y_QuendObjInfo> CreateObjInfo(int flags) const = 0;
  virtual std::unique_ptr<Y_QuendIdentity> CreateQuendIdentity(int flags) const = 0;

  // Visits, grid rows, exchange, copies and storage
  virtual bool Visit(IConstLvTabEntryVisitor& visitor) const = 0;
  // The caller knows only the interface, so it is the override in the concrete kind that can pick
  // the visitor's operation for it.
  virtual bool Visit(ILvTabEntryVisitor& visitor) = 0;
  virtual bool ToViewContainer(Y_ViewContainer& row) const = 0;
  virtual bool FromViewContainer(Y_ViewContainer& row) = 0;
  // The default null comes from the type the call is made through, so overrides should repeat the
  // same one.
  virtual bool ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr) const = 0;
  virtual bool FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr) = 0;
  virtual std::unique_ptr<ILvTabEntry> Clone() const = 0;                     // a new, empty entry of the same kind
  // Because the id stays, lists that name entries by id, such as the parts of a split item, still
  // fit in a copied table.
  virtual std::unique_ptr<ILvTabEntry> CreateCopy(Y_LvTab* table) const = 0;  // keeps the id
  virtual bool CopyFrom(const ILvTabEntry* other) = 0;
  virtual void StoreToArchive(Y_Archive& archive, Y_ArchiveInfo* info = nullptr) const = 0;
  virtual void LoadFromArchive(Y_Archive& archive, Y_ArchiveInfo* info = nullptr) = 0;
  virtual int ArchiveSize(Y_ArchiveInfo* info = nullptr) const = 0;

 protected:
  // Kept from outside callers, who have ResetState and SetState for this.
  virtual bool ChangeStateTo(std::unique_ptr<Y_LvPositionsStatus> status) = 0;
  Y_MultiState m_dirty;
};
