/*
 * Defines the common part of the rows in a deductions table, and the macro by which a kind adds
 * its visit, clone and copies. Editors work on a copy that remembers the state of its original;
 * CopyFrom lays the edited data back over the row, which keeps its id and table, and joins both
 * states. The table pointer is the way to document, currencies and languages. The entry points of
 * the stored forms are final, so a kind adds its own data through OwnFields and the two BaseData
 * methods.
 */
#pragma once
#include <optional>

#include "lumo/deductions/IAbzTabEntry.h"
#include "lumo/status/YPositionsStatus.h"
#include "lumo/status/YStatusBeiKopie.h"
#include "lumo/totals/YJeAnsicht.h"
#include "platform/appfw/YMultiLanguageRTFText.h"
#include "platform/core/YKidFactory.h"
#include "platform/trade/YProzent.h"

// The six amounts of a row in one view.
struct Y_AbzBetraege {
  // Net and gross stand side by side, and nothing here keeps them in step: after a change of the
  // net amounts, MitMwst returns a set with fitting gross ones.
  Y_Currency NettoBetrag{}, SkontofaehigenNettoBetrag{}, DienstleistungsAnteilNettoBetrag{};
  Y_Currency BruttoBetrag{}, SkontofaehigenBruttoBetrag{}, DienstleistungsAnteilBruttoBetrag{};
  Y_AbzBetraege& operator+=(const Y_AbzBetraege& other);
  // The product is a separate object, so subtracting a set from itself correctly ends at zero.
  Y_AbzBetraege& operator-=(const Y_AbzBetraege& other) { return *this += other * -1; }
  Y_AbzBetraege operator*(int anzahl) const;
  Y_AbzBetraege GetNurMwst() const;  // no net amounts, and the tax in place of the gross ones
  Y_AbzBetraege MitMwst(const Y_Prozent& satz, const Y_Waehrung* waehrung) const;  // the gross amounts made anew
};

// What all rows of a deductions table have. A kind adds Y_ABZ_ZEILE to its class.
class Y_AbzTabEntry : public IAbzTabEntry {
  // The base record in the archive and the version entry of the item go by this name, so renaming
  // the class changes both stored forms.
  Y_CLASSNAME(Y_AbzTabEntry)
  Y_AbzTabEntry(const Y_ID& kid, Y_AbzTab* table);  // empty, of one piece
  explicit Y_AbzTabEntry(Y_AbzTab* table);          // to be loaded
  // Sum rows have fixed ids, the same in each table. They are made anew with every change, and can
  // still be found by id afterwards.
  static constexpr Y_ID GetIdAftSummeEntry() { return Y_ID(-921); }
  static constexpr Y_ID GetIdAftOffeneSummeEntry() { return Y_ID(-922); }
  static constexpr Y_ID GetIdAftRestSummeEntry() { return Y_ID(-923); }
  static constexpr Y_ID GetIdAftZahlbarSummeEntry() { return Y_ID(-924); }

  bool IsDoppel() const override { return m_doppel; }
  bool IsBelegBezogen() const override { return IsAftTeilSummenEntry() || IsVorgAbzTeilSummenEntry(); }
  bool IsSkontofaehig() const override;
  bool IsDienstleistung() const override;
  // Decides whether Stuecke shows the state of a row. A kind not named here answers with no
  // pieces, even if it holds a state.
  bool SupportsUebernahme() const override {
    return IsAbzPosEntry() || IsVorgAbzTeilSummenEntry() || IsNeueAbzTeilSummenEntry();
  }

  // Data
  const Y_ID& GetKid() const override { return m_kid; }
  const Y_DateTime& GetTimeStamp() const override { return m_timeStamp; }
  Y_LStringW GetKurzBez() const override { return m_kurzBez; }
  const Y_ID& GetMwstId() const override { return m_mwstId; }
  Y_Prozent GetMwstPrz() const override { return m_mwstPrz; }
  const Y_MultiLanguageRTFText& GetMultiLanguageLangBez() const override { return m_langBez; }
  bool GetLangText(Y_ArchiveRef& text, Y_LumoAnsicht ansicht) const override;  // without one: true, nothing written
  bool GetLangText(IRTFStream& text, Y_LumoAnsicht ansicht) const override;
  // The setters change this row alone. For the sums to follow, the table has to be told, as by
  // UpdateEntry.
  void SetDoppel(bool doppel) override { m_doppel = doppel; }
  void SetTimeStamp(const Y_DateTime& timeStamp) override { m_timeStamp = timeStamp; }
  void SetKurzBez(const Y_LStringW& text) override { m_kurzBez = text; }
  void SetMwstId(const Y_ID& kid) override { m_mwstId = kid; }
  void SetMwstPrz(const Y_Prozent& prozent) override { m_mwstPrz = prozent; }
  bool SetLangText(Y_LumoAnsicht ansicht, const Y_ArchiveRef& text, Y_Error& error) override;
  bool SetLangText(Y_LumoAnsicht ansicht, const IRTFStream& text, Y_Error& error) override;
  bool SetMultiLanguageLangBez(const Y_MultiLanguageRTFText& text) override;

  // Amounts. What is set is rounded as the currency of its view.
  const Y_AbzBetraege& GetBetraege(Y_LumoAnsicht ansicht) const { return m_betraege[ansicht]; }
  void SetBetraege(Y_LumoAnsicht ansicht, const Y_AbzBetraege& betraege);
// The braces fill Y_JeAnsicht in the order partner, then Mandant. Both have the same type, so a
// swapped pair would still compile.
#define Y_BETRAG(Name, Getter, Setter)                                                          \
  Y_Currency Getter(Y_LumoAnsicht ansicht) const override { return m_betraege[ansicht].Name; }  \
  void Setter(const Y_Currency& gp, const Y_Currency& mandant) override { SetBetrag(&Y_AbzBetraege::Name, {gp, mandant}); }
  Y_BETRAG(NettoBetrag, GetNettoBetrag, SetNettoBetrag)
  Y_BETRAG(SkontofaehigenNettoBetrag, GetSkontofaehigenNettoBetrag, SetSkontofaehigenNettoBetrag)
  Y_BETRAG(DienstleistungsAnteilNettoBetrag, GetDienstleistungsAnteilNettoBetrag, SetDienstleistungsAnteilNettoBetrag)
  Y_BETRAG(BruttoBetrag, GetBruttoBetrag, SetBruttoBetrag)
  Y_BETRAG(SkontofaehigenBruttoBetrag, GetSkontofaehigenBruttoBetrag, SetSkontofaehigenBruttoBetrag)
  Y_BETRAG(DienstleistungsAnteilBruttoBetrag, GetDienstleistungsAnteilBruttoBetrag,
           SetDienstleistungsAnteilBruttoBetrag)
#undef Y_BETRAG
  Y_Currency GetMwstBetrag(Y_LumoAnsicht ansicht) const { return m_betraege[ansicht].GetNurMwst().BruttoBetrag; }
  // The tax is the difference of the stored amounts and not the rate applied again, so net and tax
  // always add up to the gross amount: 59.50 less 50 gives 9.50.
  Y_Currency GetSkontofaehigenMwstBetrag(Y_LumoAnsicht ansicht) const {
    return m_betraege[ansicht].GetNurMwst().SkontofaehigenBruttoBetrag;
  }
  Y_Currency GetDienstleistungsAnteilMwstBetrag(Y_LumoAnsicht ansicht) const {
    return m_betraege[ansicht].GetNurMwst().DienstleistungsAnteilBruttoBetrag;
  }

  // Pieces. A row that takes no part in takeovers answers as if it had none.
  bool IsAusVorgBelegKopiert() const override { return Stuecke().IsAusVorgBelegKopiert(); }
  bool IsAusVorgBelegUebernommen() const override { return Stuecke().IsAusVorgBelegUebernommen(); }
  // Asks m_status past Stuecke. A sum row can therefore be IsUebergebbar while
  // GetUebernehmbareStueckZahl says 0.
  bool IsUebergebbar() const { return m_status && m_status->IsUebergebbar(); }  // this and the next: of every row
  bool ContainsBaunummern() const { return m_status && m_status->ContainsBaunummern(); }
  Y_ID GetVorgaengerPosId() const override { return Stuecke().GetVorgaengerPosId(); }
  Y_ID GetVorgaengerBelegId() const override { return Stuecke().GetVorgaengerBelegId(); }
  Y_AtVKBelegArt GetVorgaengerBelegArt() const override { return Stuecke().GetVorgaengerBelegArt(); }
  int GetUebernehmbareStueckZahl() const override { return Stuecke().GetUebergebbareStkZahl(); }
  int GetAusVorgaengerKopierteStkZahl() const override { return Stuecke().GetAusVorgaengerKopierteStkZahl(); }
  int GetAusVorgaengerUebernommeneStkZahl() const override { return Stuecke().GetAusVorgaengerUebernommeneStkZahl(); }
  int GetInNachfolgerUebernommeneStkZahl() const override { return Stuecke().GetUebergebeneStkZahl(); }
  Y_StkUebDataListe GetUebergebbareStk() const override;
  Y_StkUebDataListe GetReUebernehmbareStkFrom(const IAbzTabEntry* other) const override;
  Y_StkUebDataListe GetInVorgBelegReKopierbareStkFrom(const IAbzTabEntry* other) const override;
  Y_AtPositionStatus GetPositionsStatus() const override;
  const Y_PositionsStatus* GetPosState() const override { return m_status ? &*m_status : nullptr; }
  Y_PositionsStatus* GetPosState() override { return m_status ? &*m_status : nullptr; }
  // Leaves a state without pieces, which is not the same as no state: GetPosState is not null
  // afterwards, and the state is stored.
  bool ResetState() override { return ChangeStateTo(std::make_unique<Y_PositionsStatus>()); }  // no pieces
  bool SetState(std::unique_ptr<Y_PositionsStatus> status) override { return ChangeStateTo(std::move(status)); }
  // Of a copy that was edited, when it takes the place of a row of a table: pieces may have come or gone since.
  std::unique_ptr<Y_PositionsStatus> CreateStateFor(const IAbzTabEntry& original) const;

  // Table and document; null or empty without them
  Y_AbzTab* GetAbzTab() const override { return m_table; }
  // Sets only the pointer. The row is not put into the table, and its amounts are not converted to
  // the table's currencies.
  void SetAbzTab(Y_AbzTab* table) override { m_table = table; }
  const IBeleg* GetBeleg() const override;
  IBeleg* GetBeleg() override;
  const Y_MwstSettings* GetMwstSettings() const override;
  const Y_Waehrung* GetWaehrungIntern(Y_LumoAnsicht ansicht) const;
  const Y_Waehrung* GetGpWaehrungIntern() const { return GetWaehrungIntern(Y_LumoAnsicht::Gp()); }
  const Y_Waehrung* GetMandantenWaehrungIntern() const { return GetWaehrungIntern(Y_LumoAnsicht::Mandant()); }
  void RecalcGpBetraege();  // of a row from a document with another rate
  Y_LStringW GetIsoSprachCode(Y_LumoAnsicht ansicht) const;
  Y_LStringW GetGpIsoSprachCode() const { return GetIsoSprachCode(Y_LumoAnsicht::Gp()); }
  Y_LStringW GetMandantenIsoSprachCode() const { return GetIsoSprachCode(Y_LumoAnsicht::Mandant()); }

  // What others are told about it
  bool GetObjInfo(Y_QuendObjInfo& info, int flags) const override;
  bool GetQuendIdentity(Y_QuendIdentity& identity, int flags) const override;
  std::unique_ptr<Y_QuendObjInfo> CreateObjInfo(int flags) const override;
  std::unique_ptr<Y_QuendIdentity> CreateQuendIdentity(int flags) const override;

  // Stored forms
  bool ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr) const final;
  bool FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr) final;
  void StoreToArchive(Y_Archive& archive, Y_ArchiveInfo* info = nullptr) const final;
  void LoadFromArchive(Y_Archive& archive, Y_ArchiveInfo* info = nullptr) final;
  int ArchiveSize(Y_ArchiveInfo* info = nullptr) const final { return YArchiveSize(*this, info); }

 protected:
  // ResetState, SetState and CopyData's joined state all come through here, so a kind can react to
  // them in one place. Null has to be refused with false.
  virtual bool ChangeStateTo(std::unique_ptr<Y_PositionsStatus> status);
  // The six setters of Y_BETRAG end here, each with the values of both views. SetBetraege does
  // not.
  virtual void SetBetrag(Y_Currency Y_AbzBetraege::* betrag, const Y_JeAnsicht<Y_Currency>& werte);

  // The kind's own record follows that of the base; its item calls that of the base.
  virtual void OwnFields(Y_Fields& f, Y_Archive&) { OwnVersion(f, 5); }
  int OwnVersion(Y_Fields& f, int current) const;  // from 5 on; 0: unknown
  virtual bool BaseDataToExchangeItem(Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info) const;
  virtual bool BaseDataFromExchangeItem(const Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info);
  static Y_LStringW GetMwstKurzBez(const Y_ID& kid);
  bool ReadMwstKey(const Y_ExchangeItemClass& item, const Y_LStringW& key, Y_ID& kid) const;  // false: reported

  template <class Kind>
  static std::unique_ptr<IAbzTabEntry> CreateCopyOf(const Kind& zeile, Y_AbzTab* table) {
    // Copies everything, including id, state and table pointer. With a null table the copy goes on
    // pointing to that of the original.
    auto copy = std::make_unique<Kind>(zeile);
    if (table) copy->SetAbzTab(table);
    // Keeps the state as it is now, so that CreateStateFor can later tell what changed in the
    // table meanwhile from what was edited. The source may itself be a copy, hence the question
    // whether it stands in its table.
    copy->m_statusBeiKopie.Remember(zeile.m_statusBeiKopie, zeile.GetPosState(), [&] { return zeile.IsInTabelle(); });
    return copy;
  }
  template <class Kind>
  static bool CopyData(Kind& zeile, const Kind* other) {  // all but id and table
    // CopyFrom passes on what the Get method of this kind returns. If that is null, the row stays
    // as it was.
    if (!other) return false;
    const auto own = std::pair(zeile.m_kid, zeile.m_table);
    // Has to come before the assignment, which overwrites the current state and the id that
    // CreateStateFor compares. A row outside its table has no state to save and takes that of the
    // other.
    auto seither = zeile.IsInTabelle() ? other->CreateStateFor(zeile) : nullptr;
    zeile = *other;
    // The assignment also brought the id and table of the other row. Without this step the row
    // could be lost to searches by its id.
    std::tie(zeile.m_kid, zeile.m_table) = own;
    if (seither) zeile.SetState(std::move(seither));
    return true;
  }

 private:
  bool IsInTabelle() const;
  const Y_PositionsStatus& Stuecke() const;
  void Fields(Y_Fields& f, Y_Archive& archive);
  void BetragFields(Y_Fields& f, Y_LumoAnsicht ansicht);
  void ItemFields(Y_Fields& f);  // the values of its item
  template <class Text>
  bool ReadLangText(Text& text, Y_LumoAnsicht ansicht) const;

  // Not owned. The table owns its rows, while copies held by editors point to it as well, so it
  // has to outlive them.
  Y_AbzTab* m_table;
  Y_ID m_kid;
  Y_LStringW m_kurzBez;
  Y_DateTime m_timeStamp;
  Y_MultiLanguageRTFText m_langBez;
  Y_ID m_mwstId;
  Y_Prozent m_mwstPrz;
  // Records before version 3 lack it, and such rows keep this false.
  bool m_doppel = false;
  Y_JeAnsicht<Y_AbzBetraege> m_betraege;
  // Empty after the loading constructor until a stored state is read; the other constructor begins
  // with one piece.
  std::optional<Y_PositionsStatus> m_status;
  // Filled by CreateCopyOf and used by CreateStateFor. Neither stored form contains it, so a row
  // that was stored and read again no longer knows its original.
  Y_StatusBeiKopie<Y_PositionsStatus> m_statusBeiKopie;
};

// Makes what tells a kind from the others: IsAftSummeEntry, GetAftSummeEntry, its visit and its copies.
#define Y_ABZ_ZEILE(Art)                                                                                   \
  Y_CLASS(Y_##Art)                                                                                         \
  Y_IS_KIND(Art)                                                                                           \
  bool Visit(IAbzTabEntryVisitor& visitor) override { return visitor.Visit##Art(this); }                   \
  std::unique_ptr<IAbzTabEntry> Clone() const override {                                                   \
    return std::make_unique<Y_##Art>(Y_KidFactory::GetNewKid(), GetAbzTab());                              \
  }                                                                                                        \
  std::unique_ptr<IAbzTabEntry> CreateCopy(Y_AbzTab* table) const override { return CreateCopyOf(*this, table); } \
  bool CopyFrom(const IAbzTabEntry* other) override { return other && CopyData(*this, other->Get##Art()); }
