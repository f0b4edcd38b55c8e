#pragma once
#include "lumo/postab/YKindCasts.h"
#include "lumo/postab/YLumoAnsicht.h"
#include "lumo/totalstable/ISumTabEntryVisitor.h"
#include "platform/core/YMultiState.h"
#include "platform/core/YRefBasisSC.h"
#include "platform/store/IExportable.h"

// A line of a document's totals table: a sum, a discount, a surcharge, VAT, a payment. Amounts stand in two views.
class ISumTabEntry : public IExportable {
 public:
  Y_CLASSNAME(ISumTabEntry)
  enum AT_CauseForDirty {  // as Y_SumTab::SetDirty is told; lines that a cause does not concern stay as they are
    CauseTextMarken = 2,   // marks in print texts
    CauseUnrabattiert = 3,
    CauseTeilSummen = 4,
    CauseWarenGruppen = 5,
    CauseAenderung = 6  // every change that a line makes to itself
  };
  enum AT_KindOfDirty { DirtyZeile = 0x1, DirtyText = 0x10 };

  // Storage and exchange
  virtual void StoreToArchive(Y_Archive& archive, Y_ArchiveInfo* info = nullptr) const = 0;
  virtual void LoadFromArchive(Y_Archive& archive, Y_ArchiveInfo* info = nullptr) = 0;
  virtual int ArchiveSize(Y_ArchiveInfo* info = nullptr) const = 0;
  int GetArchiveSize() const { return ArchiveSize(); }
  virtual bool ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr) const = 0;
  virtual bool FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr) = 0;

  // Questions
  virtual bool SupportsTMLangText() const { return false; }  // its print text holds text marks
  virtual bool SupportsSummenBezug() const { return false; }
  virtual bool SupportsStaffelRabatt() const { return false; }
  virtual bool IsAktiv() const { return true; }
  virtual bool IsInAktiv() const { return false; }
  virtual bool IsVariabel() const { return false; }
  virtual bool IsAbschlag() const = 0;    // lowers the sum
  virtual bool IsVerrechnet() const = 0;  // settled into the positions: counts as zero
  virtual bool IsAbsolut() const = 0;     // entered as an amount, the percentage follows
  virtual bool HasError() const = 0;
  virtual bool HasPosSummenBezug() const { return false; }
  virtual bool HasBruttoSummenBezug() const { return false; }

  // Kind: IsMwstSummenEntry, GetMwstSummenEntry (null for another kind) and so on
  Y_SUMTABENTRY_ARTEN(Y_ASK_KIND)

  // Data
  virtual const IRegionalschema* GetGpRegschema() const = 0;
  virtual const IRegionalschema* GetMandantenRegschema() const = 0;
  virtual Y_SumTab* GetSumTab() const = 0;  // may be null
  virtual const Y_ID& GetKid() const = 0;
  virtual Y_LStringW GetKurzBez() const = 0;
  virtual const Y_Prozent& GetZuschlagPrz() const = 0;  // signed
  virtual Y_Currency GetZuschlagBetrag(Y_LumoAnsicht ansicht) const = 0;
  virtual Y_Currency GetAusgangsBetrag(Y_LumoAnsicht ansicht) const = 0;
  virtual Y_Currency GetEndBetrag(Y_LumoAnsicht ansicht) const = 0;
  virtual const Y_MultiLanguageRTFText& GetMultiLanguageDruckTxt() const = 0;
  virtual const Y_MwstSettings* GetMwstSettings() const = 0;
  virtual bool GetLangText(Y_ArchiveRef& text, Y_LumoAnsicht ansicht) const = 0;
  virtual bool GetLangText(IRTFStream& text, Y_LumoAnsicht ansicht) const = 0;
  virtual Y_LStringW GetGpIsoSprachCode() const = 0;
  virtual Y_LStringW GetMandantenIsoSprachCode() const = 0;
  Y_LStringW GetIsoSprachCode(Y_LumoAnsicht ansicht) const {
    return ansicht.IsMandantActive() ? GetMandantenIsoSprachCode() : GetGpIsoSprachCode();
  }
  virtual void GetCauseInValid(Y_Error& error) const = 0;

  // Changes. The other view follows by conversion, amounts and percentage follow each other. -10 takes 10 % off, as in
  // a discount scheme; the discount of a position has the other sign.
  virtual void SetSumTab(Y_SumTab* table) = 0;
  virtual void SetDirty(AT_CauseForDirty cause) = 0;
  virtual void SetInValid(const Y_AtSumTabEntryError& error) = 0;
  virtual void SetKurzBez(const Y_LStringW& text) = 0;
  virtual bool SetDruckTxt(Y_LumoAnsicht ansicht, const Y_ArchiveRef& text, Y_Error& error) = 0;
  virtual bool SetVerrechnet(bool verrechnet) = 0;
  virtual bool SetZuschlagProzentTo(const Y_Prozent& prozent) = 0;
  virtual bool SetZuschlagBetragTo(Y_LumoAnsicht ansicht, const Y_Currency& betrag) = 0;
  virtual bool SetAusgangsBetragTo(Y_LumoAnsicht ansicht, const Y_Currency& betrag) = 0;
  virtual bool SetMultiLanguageDruckTxt(const Y_MultiLanguageRTFText& text) = 0;
  virtual bool ResetZuschlagProzent(bool isAbschlag) = 0;
  virtual bool ResetZuschlagBetrag(Y_LumoAnsicht ansicht, bool isAbschlag) = 0;

  // Life cycle; called by the table
  virtual bool DoAfterInsert() = 0;
  virtual bool DoAfterUpdate() = 0;
  virtual bool DoAfterDelete() = 0;
  virtual bool Visit(ISumTabEntryVisitor& visitor) = 0;
  virtual bool ToViewContainer(Y_ViewContainerSequenz& rows) const = 0;
  virtual bool FromViewContainer(Y_ViewContainer& row) = 0;
  virtual bool ElementKid(const Y_ID& kid) const = 0;
  virtual bool AktualisiereLangText() = 0;
  virtual bool CompleteDruckText() = 0;

  virtual std::unique_ptr<ISumTabEntry> Clone() const = 0;                      // a new, empty line of the same kind
  virtual std::unique_ptr<ISumTabEntry> CreateCopy(Y_SumTab* table) const = 0;  // keeps the id; null: the own table
  virtual bool CopyFrom(const ISumTabEntry* other) = 0;

 protected:
  mutable Y_MultiState m_dirty;
};
