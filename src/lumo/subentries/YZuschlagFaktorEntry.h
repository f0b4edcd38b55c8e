#pragma once
#include "lumo/entries/YEntryKind.h"
#include "platform/appfw/YAtMontageArt.h"

// A surcharge on a construction or on one of its add-ons: for a colour, a glass, an odd shape. What it does not have
// of its own is its position's.
class Y_ZuschlagFaktorEntry : public Y_EntryKind<Y_PosExtensionEntry> {
  Y_ENTRY_KIND(ZuschlagFaktorEntry)
  explicit Y_ZuschlagFaktorEntry(IPositionEntry* owner) : Y_EntryKind(owner) {}  // to be loaded or copied into
  Y_ZuschlagFaktorEntry(const Y_ID& kid, IPositionEntry* owner);

  bool IsZuschlagFaktorEntry() const override { return true; }
  const Y_ZuschlagFaktorEntry* GetZuschlagFaktorEntry() const override { return this; }
  Y_ZuschlagFaktorEntry* GetZuschlagFaktorEntry() override { return this; }
  int GetRang() const override { return 1; }
  // It began with its position's discount.
  bool UseFensterRabattierung() const override { return m_fensterRabattierung; }
  const Y_KonstruktionsEntry* GetOwnerKonstruktion() const;  // null: the position is none
  Y_KonstruktionsEntry* GetOwnerKonstruktion();
  bool FillBerModus(Y_BerModus&) const override { return true; }  // in formulas it counts as zero

  // The add-on that it belongs to, by the id which that has in the technique module
  bool HasAnbauRef() const { return !m_anbauRef.IsNull(); }
  const X_Id& GetAnbauRef() const { return m_anbauRef; }
  void SetAnbauRef(const X_Id& anbau) { m_anbauRef = anbau; }
  // Which of several with that id; null in older records
  const X_Id& GetAnbauKid() const { return m_anbauKid; }
  void SetAnbau(const X_Id& anbau, const X_Id& kid) { m_anbauRef = anbau, m_anbauKid = kid; }
  const Y_AnbauEntry* GetAnbau() const;  // null: it belongs to the position itself
  // The oldest records do not tell whether it belongs to one.
  bool IsAnbauUnbekannt() const { return m_anbauRef.IsNull() && !m_anbauKid.IsNull(); }

  bool IsMontageArtikel() const override;
  const Y_AtMontageArt& GetMontageArt() const { return m_montageArt; }
  void SetMontageArt(const Y_AtMontageArt& art) { m_montageArt = art; }  // the price stays

  // Its position's, until it gets one of its own; the id for no entry takes that back.
  Y_ID GetWarenGruppe() const override { return OwnOr(m_eigene[WarenGruppe], &IPosTabEntry::GetWarenGruppe); }
  Y_ID GetProvision() const override { return OwnOr(m_eigene[Provision], &IPosTabEntry::GetProvision); }
  Y_ID GetErloeskonto() const override { return OwnOr(m_eigene[Erloeskonto], &IPosTabEntry::GetErloeskonto); }
  Y_ID GetFibuKostenStelle() const override {
    return OwnOr(m_eigene[KostenStelle], &IPosTabEntry::GetFibuKostenStelle);
  }
  void SetWarenGruppe(const Y_ID& kid) override { SetOwn(WarenGruppe, kid); }
  void SetProvision(const Y_ID& kid) override { SetOwn(Provision, kid); }
  void SetErloeskonto(const Y_ID& kid) override { SetOwn(Erloeskonto, kid); }
  void SetFibuKostenStelle(const Y_ID& kid) override { SetOwn(KostenStelle, kid); }

  // Always its position's
  Y_ID GetIdMwstKey() const override { return OwnOr({}, &IPosTabEntry::GetIdMwstKey); }
  Y_ID GetIdMwst2Key() const override { return OwnOr({}, &IPosTabEntry::GetIdMwst2Key); }
  Y_LStringW GetSortKz() const override { return m_owner ? m_owner->GetSortKz() : Y_LStringW(); }
  bool HasDatengeber() const override { return m_owner && m_owner->HasDatengeber(); }
  X_Id GetIdDatengeber() const override { return m_owner ? m_owner->GetIdDatengeber() : X_Id(); }
  bool IsZukaufArtikel() const override { return m_owner && m_owner->IsZukaufArtikel(); }
  void SetMwst(const Y_ID&) override {}
  void SetMwst2(const Y_ID&) override {}
  void SetSortKz(const Y_LStringW&) override {}

  bool SetPreisBasis(const Y_LStringW& key) override;
  bool SetTextBasis(const Y_LStringW& key) override;  // the text stays

  // What another one has of its own: what was typed, assignments, and all that the module does not tell
  void TakeEigenes(const Y_ZuschlagFaktorEntry& von);
  void SetKurzBez(const Y_LStringW& text) override { SetGetippt(s_kurzBez, m_kurzBez, text); }
  void SetArtikelNrIntern(const Y_LStringW& nummer) override { SetGetippt(s_nrIntern, m_artikelNrIntern, nummer); }
  void NoteGetippteMenge() { NoteGetippt(s_menge); }
  bool ApplyKalkSchema(const Y_KalkSchema& schema) override;
  using Y_EntryKind::ApplyKalkSchema;
  bool ApplyRabattSchema(const Y_Rabattschema& schema, bool force) override;

  bool DoAfterUpdate() override;
  void MapIds(const IdMapping& map) override;
  bool SetPosTabEntryData(Y_ExchangeItemClass& data, Y_ErrorLog& log) override;
  bool CopyFromImportedPosTabEntry(const IPosTabEntry* other) override;
  bool FillFieldContainer(const Y_LStringW& key, Y_FieldContainerItem& item, Y_FieldContainerInfo* info) const override;

 protected:
  unsigned GetModes() const override { return ModeAlle & ~ModeTeilMengen; }
  unsigned GetEditCells() const override { return EditLangText | EditPreis; }
  void FillRow(Y_EntryRow& row, Y_LumoAnsicht ansicht) const override;
  bool AfterInsert(const Y_LumoCopySettings* copy) override;
  bool ChangePosArtTo(std::unique_ptr<Y_PosTabEntryArt> art) override;
  void CopyKindFrom(const IPosTabEntry& other) override;
  void ArchiveFields(Y_Fields& f, Y_Archive& archive) override;
  void ItemFields(Y_Fields& f) override;
  X_String GetGetippteSprachen() const override { return m_reserveText; }  // it keeps no texts of master data
  void SetGetippteSprachen(const Y_LStringW& sprachen) override { m_reserveText = sprachen; }

 private:
  friend class Y_Verweise;  // changes the ids of records
  enum AT_Zuordnung { WarenGruppe, Provision, Erloeskonto, KostenStelle };
  // Beside the languages of typed texts
  static constexpr Y_LStringW s_kurzBez = L"kurzbez", s_nrIntern = L"nrintern", s_menge = L"menge";
  void NoteGetippt(const Y_LStringW& was);
  void SetGetippt(const Y_LStringW& was, Y_LStringW& feld, const Y_LStringW& text) {
    if (text != std::exchange(feld, text)) NoteGetippt(was);
  }

  Y_ID OwnOr(const X_Id& own, Y_ID (IPosTabEntry::*ofOwner)() const) const;
  void SetOwn(AT_Zuordnung zuordnung, const Y_ID& kid);

  void ReadZuordnungen(const Y_StammdatenLeser& leser);
  bool ReadDarstellung(const Y_StammdatenLeser& leser);
  bool InitRabatt(const Y_StammdatenLeser& leser);
  bool InitPreisUndText(const Y_StammdatenLeser& leser);

  std::array<X_Id, 4> m_eigene;  // by AT_Zuordnung; null: the position's
  X_Id m_anbauRef, m_anbauKid;
  bool m_fensterRabattierung = true;
  Y_AtMontageArt m_montageArt = Y_AtMontageArt::InFertigung();
};
