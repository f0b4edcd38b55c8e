#pragma once
#include "lumo/boq/ILvTabEntry.h"
#include "lumo/boq/YLvPositionsStatus.h"
#include "lumo/boq/YLvTabEntryMenge.h"
#include "lumo/boq/YLvTabEntryPreis.h"
#include "lumo/boq/YLvTabEntryTsbInfo.h"
#include "lumo/postab/YPosNummer.h"
#include "lumo/status/YStatusBeiKopie.h"
#include "platform/appfw/YMultiLanguageRTFText.h"

// What makes a class a kind of entry: Y_LVTABENTRY(ItemEntry) gives Y_ItemEntry its names, IsItemEntry, GetItemEntry,
// Visit and two constructors: for an entry that is about to be loaded, and for a new one.
#define Y_LVTABENTRY(Kind)                                                                                  \
  Y_CLASS(Y_##Kind)                                                                                         \
  explicit Y_##Kind(Y_LvTab* table) : Y_LvTabEntry(table) {}                                                \
  Y_##Kind(const Y_ID& kid, Y_LvTab* table) : Y_LvTabEntry(table) { SetEmpty(kid); }                        \
  Y_IS_KIND(Kind)                                                                                           \
  bool Visit(IConstLvTabEntryVisitor& visitor) const override { return visitor.Visit##Kind(this); }         \
  bool Visit(ILvTabEntryVisitor& visitor) override { return visitor.Visit##Kind(this); }

// What the seven kinds of entries of a bill of quantities share.
class Y_LvTabEntry : public ILvTabEntry {
  Y_CLASSNAME(Y_LvTabEntry)
  ~Y_LvTabEntry() override;
  Y_LvTabEntry(const Y_LvTabEntry&) = delete;

  bool IsBedarf() const override { return m_flags & (BedarfMitGB | BedarfOhneGB); }
  bool IsBedarfMitGB() const override { return m_flags & BedarfMitGB; }
  bool IsBedarfOhneGB() const override { return m_flags & BedarfOhneGB; }
  bool IsPauschal() const override { return m_flags & Pauschal; }
  bool IsAlternativ() const override { return m_flags & Alternativ; }
  bool IsPreisDarstNEP() const override { return m_flags & (Alternativ | BedarfOhneGB); }
  bool HasCategory() const override { return !m_idCat.IsNull(); }
  bool HasTextErgaenzungen() const override { return !m_ergaenzungen.IsEmpty(); }
  bool HasGrundPreisAnpassung() const override { return m_preis.HasGrundPreisAnpassung(); }

  // Status; without one every answer is no
  bool IsErfasst() const override { return AskStatus(&Y_LvPositionsStatus::IsErfasst); }
  bool IsTeilAbgewickelt() const override { return AskStatus(&Y_LvPositionsStatus::IsTeilAbgewickelt); }
  bool IsAbgewickelt() const override { return AskStatus(&Y_LvPositionsStatus::IsAbgewickelt); }
  bool IsSplittbar() const override { return SupportsPosSplit() && IsErfasst(); }
  bool IsVereinbar() const override { return SupportsPosJoin(); }
  bool IsUebergebbar() const override;
  bool IsVerwerfbar() const override {
    return SupportsPosUebernahme() && AskStatus(&Y_LvPositionsStatus::IsVerwerfbar);
  }
  bool IsReaktivierbar() const override;
  bool IsRestVerworfen() const override { return m_status && m_status->IsRestVerworfen(); }
  bool IsKomplettVerworfen() const override { return m_status && m_status->IsKomplettVerworfen(); }
  Y_AtPositionStatus GetPositionsStatus(bool mitVerworfenen) const override;
  const Y_LvPositionsStatus* GetPosState() const override { return m_status.get(); }
  Y_LvPositionsStatus* GetPosState() override { return m_status.get(); }

  // Data
  const Y_ID& GetKid() const override { return m_kid; }
  const X_Id& GetIdCat() const override { return m_idCat; }
  const Y_CategoryEntry* GetCategory() const;  // null: none, or not in the table
  const Y_PosNummer& GetLvNbr() const override { return m_nummer; }
  Y_LStringW GetGaebId() const override { return m_gaebId; }
  Y_LStringW GetKurzBez() const override { return m_kurzBez; }
  int GetStueck() const { return m_stueck; }  // of a new or an imported one; neither stored nor copied
  const Y_ID& GetIdMwstKey() const override { return m_mwstKey; }
  const Y_ID& GetIdMwst2Key() const override { return m_mwst2Key; }
  const Y_LvTabEntryTsbInfoListe& GetTextErgaenzungen() const override { return m_ergaenzungen; }
  Y_LvTabEntryTsbInfoListe& GetTextErgaenzungen() override { return m_ergaenzungen; }
  const Y_SingleLanguageRTFText& GetLangText() const override { return m_langText; }
  bool GetLangText(Y_ArchiveRef& text) const override;  // these two write nothing for an empty text
  bool GetLangText(IRTFStream& text) const override;

  // Quantity and price
  Y_Menge GetMenge() const override { return m_menge.GetArtikelMenge(); }
  const Y_LvTabEntryMenge& GetArtikelMenge() const override { return m_menge; }
  Y_LvTabEntryMenge& GetArtikelMenge() override { return m_menge; }
  const Y_LvTabEntryPreis& GetArtikelPreis() const override { return m_preis; }
  Y_LvTabEntryPreis& GetArtikelPreis() override { return m_preis; }
  Y_Currency GetEinzelPreis(Y_LumoAnsicht a) const override { return GetArtikelPreis().GetArtikelPreis(a); }
  Y_Currency GetGrundPreis(Y_LumoAnsicht a) const override { return GetArtikelPreis().GetGrundPreis(a); }
  Y_Currency GetRabattBetrag(Y_LumoAnsicht a) const override { return GetArtikelPreis().GetRabattBetrag(a); }
  Y_Currency GetGesamtPreis(Y_LumoAnsicht a) const override { return GetArtikelPreis().GetGesamtPreis(a); }
  double GetRabattProzent(Y_LumoAnsicht a) const override { return GetArtikelPreis().GetRabattProzent(a); }

  // The document as the entry sees it; without one null, zero, false or empty
  Y_LvTab* GetLvTab() const override { return m_table; }
  const IBeleg* GetBeleg() const override;
  IBeleg* GetBeleg() override;
  const Y_MwstSettings* GetMwstSettings() const override;
  const Y_Waehrung* GetWaehrung(Y_LumoAnsicht ansicht) const;
  Y_LStringW GetGpIsoSprachCode() const;
  Y_LStringW GetMandantenIsoSprachCode() const;
  bool GetEpSplitInfo(Y_LvTabEpSplitInfo& info) const override;
  int GetAnzEpSplits() const override;

  // What others are told about it
  bool GetObjInfo(Y_QuendObjInfo& info, int flags) const override;
  bool GetQuendIdentity(Y_QuendIdentity& identity, int flags) const override;
  std::unique_ptr<Y_QuendObjInfo> CreateObjInfo(int flags) const override;
  std::unique_ptr<Y_QuendIdentity> CreateQuendIdentity(int flags) const override;
  bool ToViewContainer(Y_ViewContainer& row) const override;
  bool FromViewContainer(Y_ViewContainer&) override { return true; }

  // Changes
  void SetDirty(AT_CauseForDirty cause) override;
  void SetLvTab(Y_LvTab* table) override;
  void SetLvNbr(const Y_PosNummer& nummer) override;
  void SetLvNbr(const Y_LStringW& text) override;
  void SetKurzBez(const Y_LStringW& text) override { m_kurzBez = text; }
  void SetCategory(const X_Id& kid) override { m_idCat = kid; }
  void SetIdMwstKey(const Y_ID& kid) override { m_mwstKey = kid; }
  void SetIdMwst2Key(const Y_ID& kid) override { m_mwst2Key = kid; }
  void SetPreisToZeroValue() override;  // the unit price; a discount stays
  void SetLangTextEmpty() override { m_langText = Y_SingleLanguageRTFText(m_langText.GetLanguage()); }
  bool SetLangText(const Y_ArchiveRef& text, Y_Error& error) override { return m_langText.SetText(text, error); }
  bool SetLangText(const IRTFStream& text, Y_Error& error) override { return m_langText.SetText(text, error); }
  bool SetLangText(const Y_SingleLanguageRTFText& text) override;
  bool SetTextErgaenzungen(const Y_LvTabEntryTsbInfoListe& ergaenzungen) override;
  bool ResetState() override { return ChangeStateTo(std::make_unique<Y_LvPositionsStatus>()); }
  bool SetState(std::unique_ptr<Y_LvPositionsStatus> status) override { return ChangeStateTo(std::move(status)); }
  // Of a copy that takes the place of the original, which may have gone into a quote since. Else it would do so twice.
  void TakeSeither(const ILvTabEntry& original);
  bool SetEntryData(const Y_ExchangeItemClass& record, const Y_MultiState& optionen, Y_ErrorLog& log) override;

  // Copies, exchange and storage
  std::unique_ptr<ILvTabEntry> Clone() const override;
  std::unique_ptr<ILvTabEntry> CreateCopy(Y_LvTab* table) const override;  // null: for its own table
  bool CopyFrom(const ILvTabEntry* other) override;                        // of the same kind; the id stays
  bool ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr) const override;
  bool FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr) override;
  void StoreToArchive(Y_Archive& archive, Y_ArchiveInfo* info = nullptr) const override;
  void LoadFromArchive(Y_Archive& archive, Y_ArchiveInfo* info = nullptr) override;
  int ArchiveSize(Y_ArchiveInfo* info = nullptr) const override { return YArchiveSize(*this, info); }
  int GetArchiveSize() const { return ArchiveSize(); }

 protected:
  explicit Y_LvTabEntry(Y_LvTab* table);
  void SetEmpty(const Y_ID& kid);
  void TurnIntoSumme();  // of one piece and not split, as the table hands it in
  bool ChangeStateTo(std::unique_ptr<Y_LvPositionsStatus> status) override;
  bool CopyBaseDataFrom(const Y_LvTabEntry* other);  // of any kind; false: null

  // What a kind has of its own, behind the data of all; the fields serve archive and exchange item
  virtual void Fields(Y_Fields&) {}
  virtual void CopyEigeneDatenFrom(const ILvTabEntry&) {}                             // of the same kind
  virtual bool SetEigeneDaten(const Y_ExchangeItemClass&, Y_Error&) { return true; }  // from imported data

  bool AdaptMwstKeys();  // to those of the document, without a word: in another country all of them change
  // Those in the table; false: no table
  bool CollectEntries(std::span<const Y_ID> kids, Y_LvTabEntryListe& entries) const;

  Y_LvTabEntryPreis m_preis;
  Y_LvTabEntryMenge m_menge;
  Y_ID m_mwstKey, m_mwst2Key;

 private:
  enum Flag { Alternativ = 1, BedarfMitGB = 2, BedarfOhneGB = 4, Pauschal = 8 };
  void SetFlag(Flag flag, bool on) { m_flags = on ? m_flags | flag : m_flags & ~flag; }
  void ReadFlag(const Y_ExchangeItemClass& item, const Y_LStringW& key, Flag flag);
  bool AskStatus(bool (Y_LvPositionsStatus::*frage)(double) const) const;
  bool IsInTabelle() const;
  void TakeWaehrungen();
  void AddPreisZellen(Y_ViewContainer& row) const;
  void BaseFields(Y_Fields& f);
  void Exchange(Y_Fields& f);
  void SetGelesenenKid(const Y_ID& kid);
  bool SetBaseEntryData(const Y_ExchangeItemClass& record, const Y_MultiState& optionen, Y_ErrorLog& log);
  void TakeArt(const Y_ExchangeItemClass& record);
  void TakeCategory(const Y_ExchangeItemClass& record);
  void TakeTexte(const Y_ExchangeItemClass& record);

  Y_LvTab* m_table;
  Y_ID m_kid;
  X_Id m_idCat;
  Y_PosNummer m_nummer;
  int m_stueck = 0, m_flags = 0;
  Y_LStringW m_gaebId, m_kurzBez;
  Y_LvTabEntryTsbInfoListe m_ergaenzungen;
  Y_SingleLanguageRTFText m_langText;
  std::unique_ptr<Y_LvPositionsStatus> m_status;
  Y_StatusBeiKopie<Y_LvPositionsStatus> m_statusBeiKopie;
};
