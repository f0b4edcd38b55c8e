#pragma once
#include "lumo/fwd.h"
#include "lumo/postab/YKindCasts.h"
#include "lumo/postab/YLumoAnsicht.h"
#include "platform/core/YObject.h"
#include "platform/core/YRefBasisSC.h"

// The kinds of rows, in the order of the visitor's operations.
#define Y_ABZTABENTRY_ARTEN(K)                                                                          \
  K(AbzPosEntry) K(AftTeilSummenEntry) K(AftSummeEntry) K(VorgAbzTeilSummenEntry) K(AftOffeneSummeEntry) \
  K(NeueAbzTeilSummenEntry) K(AftRestSummeEntry) K(AbzZuZahlendeSummeEntry)

// Walks the rows of a deductions table. Each operation answers true, so that a visitor shows only what it cares about.
class IAbzTabEntryVisitor : public IObject {
 public:
  virtual bool VisitAbzTab(Y_AbzTab*) { return true; }  // the visitor walks the table itself
#define Y_VISIT(Kind) virtual bool Visit##Kind(Y_##Kind*) { return true; }
  Y_ABZTABENTRY_ARTEN(Y_VISIT)
#undef Y_VISIT
};

// A row of the deductions table of a down payment: what an order position is billed now and was billed before, or one
// of the sums around these.
class IAbzTabEntry : public IObject {
 public:
  Y_CLASSNAME(IAbzTabEntry)

  // Kind: IsAbzPosEntry, GetAbzPosEntry (null for another kind) and so on
  Y_ABZTABENTRY_ARTEN(Y_ASK_KIND)
  virtual bool IsDoppel() const = 0;        // belongs to the second VAT calculation
  virtual bool IsBelegBezogen() const = 0;  // sums up an order or an earlier down payment
  virtual bool IsSkontofaehig() const = 0;
  virtual bool IsDienstleistung() const = 0;
  virtual bool IsAusVorgBelegKopiert() const = 0;
  virtual bool IsAusVorgBelegUebernommen() const = 0;
  virtual bool SupportsUebernahme() const = 0;

  // Data
  virtual Y_AbzTab* GetAbzTab() const = 0;  // may be null
  virtual const Y_ID& GetKid() const = 0;
  virtual const Y_DateTime& GetTimeStamp() const = 0;  // when such a document was changed, else the row made
  virtual Y_LStringW GetKurzBez() const = 0;
  virtual const Y_ID& GetMwstId() const = 0;
  virtual Y_Prozent GetMwstPrz() const = 0;
  virtual Y_Currency GetNettoBetrag(Y_LumoAnsicht ansicht) const = 0;
  virtual Y_Currency GetSkontofaehigenNettoBetrag(Y_LumoAnsicht ansicht) const = 0;
  virtual Y_Currency GetDienstleistungsAnteilNettoBetrag(Y_LumoAnsicht ansicht) const = 0;
  virtual Y_Currency GetBruttoBetrag(Y_LumoAnsicht ansicht) const = 0;
  virtual Y_Currency GetSkontofaehigenBruttoBetrag(Y_LumoAnsicht ansicht) const = 0;
  virtual Y_Currency GetDienstleistungsAnteilBruttoBetrag(Y_LumoAnsicht ansicht) const = 0;
  virtual const Y_MultiLanguageRTFText& GetMultiLanguageLangBez() const = 0;
  virtual const Y_MwstSettings* GetMwstSettings() const = 0;
  virtual bool GetLangText(Y_ArchiveRef& text, Y_LumoAnsicht ansicht) const = 0;
  virtual bool GetLangText(IRTFStream& text, Y_LumoAnsicht ansicht) const = 0;

  // Pieces and their origin
  virtual Y_ID GetVorgaengerPosId() const = 0;
  virtual Y_ID GetVorgaengerBelegId() const = 0;
  virtual Y_AtVKBelegArt GetVorgaengerBelegArt() const = 0;
  virtual int GetUebernehmbareStueckZahl() const = 0;
  virtual int GetAusVorgaengerKopierteStkZahl() const = 0;
  virtual int GetAusVorgaengerUebernommeneStkZahl() const = 0;
  virtual int GetInNachfolgerUebernommeneStkZahl() const = 0;
  virtual Y_StkUebDataListe GetUebergebbareStk() const = 0;
  virtual Y_StkUebDataListe GetReUebernehmbareStkFrom(const IAbzTabEntry* other) const = 0;
  virtual Y_StkUebDataListe GetInVorgBelegReKopierbareStkFrom(const IAbzTabEntry* other) const = 0;
  virtual Y_AtPositionStatus GetPositionsStatus() const = 0;
  virtual const Y_PositionsStatus* GetPosState() const = 0;
  virtual Y_PositionsStatus* GetPosState() = 0;
  virtual const IBeleg* GetBeleg() const = 0;  // null without table
  virtual IBeleg* GetBeleg() = 0;
  virtual bool GetObjInfo(Y_QuendObjInfo& info, int flags) const = 0;
  virtual bool GetQuendIdentity(Y_QuendIdentity& identity, int flags) const = 0;

  // Changes
  virtual void SetAbzTab(Y_AbzTab* table) = 0;
  virtual void SetDoppel(bool doppel) = 0;
  virtual void SetTimeStamp(const Y_DateTime& timeStamp) = 0;
  virtual void SetKurzBez(const Y_LStringW& text) = 0;
  virtual void SetMwstId(const Y_ID& kid) = 0;
  virtual void SetMwstPrz(const Y_Prozent& prozent) = 0;
  virtual bool SetLangText(Y_LumoAnsicht ansicht, const Y_ArchiveRef& text, Y_Error& error) = 0;
  virtual bool SetLangText(Y_LumoAnsicht ansicht, const IRTFStream& text, Y_Error& error) = 0;
  virtual void SetNettoBetrag(const Y_Currency& gp, const Y_Currency& mandant) = 0;
  virtual void SetSkontofaehigenNettoBetrag(const Y_Currency& gp, const Y_Currency& mandant) = 0;
  virtual void SetDienstleistungsAnteilNettoBetrag(const Y_Currency& gp, const Y_Currency& mandant) = 0;
  virtual void SetBruttoBetrag(const Y_Currency& gp, const Y_Currency& mandant) = 0;
  virtual void SetSkontofaehigenBruttoBetrag(const Y_Currency& gp, const Y_Currency& mandant) = 0;
  virtual void SetDienstleistungsAnteilBruttoBetrag(const Y_Currency& gp, const Y_Currency& mandant) = 0;
  virtual bool SetMultiLanguageLangBez(const Y_MultiLanguageRTFText& text) = 0;
  virtual bool ResetState() = 0;
  virtual bool SetState(std::unique_ptr<Y_PositionsStatus> status) = 0;
  virtual std::unique_ptr<Y_QuendObjInfo> CreateObjInfo(int flags) const = 0;
  virtual std::unique_ptr<Y_QuendIdentity> CreateQuendIdentity(int flags) const = 0;
  virtual bool Visit(IAbzTabEntryVisitor& visitor) = 0;

  // Exchange, copies and storage
  virtual bool ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr) const = 0;
  virtual bool FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr) = 0;
  virtual std::unique_ptr<IAbzTabEntry> Clone() const = 0;                      // a new, empty row of the same kind
  virtual std::unique_ptr<IAbzTabEntry> CreateCopy(Y_AbzTab* table) const = 0;  // keeps the id; null: the own table
  virtual bool CopyFrom(const IAbzTabEntry* other) = 0;
  virtual void StoreToArchive(Y_Archive& archive, Y_ArchiveInfo* info = nullptr) const = 0;
  virtual void LoadFromArchive(Y_Archive& archive, Y_ArchiveInfo* info = nullptr) = 0;
  virtual int ArchiveSize(Y_ArchiveInfo* info = nullptr) const = 0;
};
