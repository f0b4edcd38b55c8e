#pragma once
#include "lumo/fwd.h"
#include "lumo/postab/YKindCasts.h"
#include "lumo/pricebases/YKosten.h"
#include "platform/core/YCurrency.h"
#include "platform/core/YObject.h"

#define Y_PREISBASIS_ARTEN(A)                                                                  \
  A(KonstruktionsTeilKalkPreisBasis) A(ArtikelTeilKalkPreisBasis) A(KonstruktionsKalkPreisBasis) \
  A(ArtikelKalkPreisBasis) A(TeilKalkPreisBasis) A(KalkPreisBasis) A(HandeingabePreisBasis)     \
  A(VerkaufsPreisBasis) A(EinkaufsPreisBasis)

// Where the prices of an entry's article come from. All amounts are in the company's currency, for one unit.
class IPreisBasis : public IObject {
 public:
  Y_CLASSNAME(IPreisBasis)

  // How the price is shown in the position. A suppressed entry carries no amounts, a hidden one those of purchase only.
  virtual bool IsAusgewiesen() const = 0;
  virtual bool IsVerrechnet() const = 0;
  virtual bool IsVerborgen() const = 0;
  virtual bool IsUnterdrueckt() const = 0;
  virtual bool IsEkUnterdrueckt() const = 0;
  virtual bool IsVkUnterdrueckt() const = 0;
  virtual bool IsZeroValuePrice() const = 0;

  // Kind: IsKalkPreisBasis, GetKalkPreisBasis (null for another kind) and so on
  Y_PREISBASIS_ARTEN(Y_ASK_KIND)

  virtual bool DependsOnVermassung() const { return false; }
  virtual bool DependsOnKalkSchema() const { return false; }
  virtual bool DependsOnMaterial() const { return false; }
  virtual bool DependsOnZeiten() const { return false; }
  virtual bool HasError() const = 0;
  virtual bool HasLPreis() const = 0;
  virtual bool CanEditEkPreis() const = 0;
  virtual bool CanChangeEkRabatt() const = 0;
  virtual bool CanChangeVerschnittSatz() const { return false; }
  virtual bool CanToggleMontagePart() const = 0;
  virtual bool ContainsEkAnpassung(const IAuswerteBasis* auswertung) const = 0;

  // Data
  virtual const Y_Waehrung* GetWaehrung() const = 0;
  virtual const Y_PosTabEntryError& GetError() const = 0;
  virtual Y_AtArtikelPreisBasis GetAtPreisBasis() const = 0;
  virtual Y_AtZubehoerPreisDarst GetAtPreisDarst() const = 0;
  virtual bool GetModifiedEkPreise(Y_MaterialPreise& preise) const = 0;
  virtual wchar_t GetDecSeparator() const = 0;
  virtual Y_LStringW GetVkPreisFormel() const = 0;  // as the user writes it
  virtual bool IsVkPreisFormelNeu() const = 0;      // it was set in this copy
  virtual double GetVerschnittSatz() const { return 0.0; }
  virtual double GetVarKostenSatz() const = 0;  // these two in percent
  virtual double GetFixKostenSatz() const = 0;
  virtual Y_Currency GetVarKosten() const = 0;
  virtual Y_Currency GetFixKosten() const = 0;
  virtual Y_Currency GetLPreis() const = 0;
  virtual Y_Currency GetVkPreisFormelKorrektur() const = 0;  // what the formula adds to the sales price
  virtual Y_Currency GetVkPreisFormelErgebnis() const = 0;
  virtual Y_Currency GetVkPreisFormelKorrekturMontageAnteil() const = 0;
  virtual Y_Currency GetVkPreisFormelErgebnisMontageAnteil() const = 0;

  // Every amount of the chain: GetEkPreis, GetMontageLohnKosten, GetGlasMaterialKosten ...
  virtual Y_Currency GetKosten(Y_Kosten kosten, Y_KostenAnteil anteil) const = 0;
#define Y_GETTER(Name, Getter, MontageGetter)                                                  \
  Y_Currency Getter() const { return GetKosten(Y_Kosten::Name, Y_KostenAnteil::Artikel); }     \
  Y_Currency MontageGetter() const { return GetKosten(Y_Kosten::Name, Y_KostenAnteil::Montage); }
  Y_KOSTEN(Y_GETTER)
#undef Y_GETTER

  // The single surcharges of a stage, appended to the list
  using Betraege = std::vector<Y_Currency>;
#define Y_ZUSCHLAEGE(Getter) virtual bool Getter(Betraege& betraege) const = 0;
  Y_EINZELZUSCHLAEGE(Y_ZUSCHLAEGE)
#undef Y_ZUSCHLAEGE

  // Changes
  virtual void SetWaehrung(const Y_Waehrung*) {}  // of the document that it goes to; amounts stay
  virtual void SetToZeroValue() = 0;
  virtual void SetError(const Y_Error& error) = 0;
  virtual void AddError(const Y_Error& error) = 0;
  virtual void ClearError() = 0;
  virtual bool SetVerschnittSatz(double satz) = 0;
  virtual bool SetVerkaufsPreisFormel(const Y_LStringW& text) = 0;  // false: refused, the old formula stays
  virtual bool SetPreisDarstTo(const Y_AtZubehoerPreisDarst& darstellung) = 0;
  virtual bool SetPreisBasisDatenByImported(const Y_ExchangeItem* item, Y_Error& error) = 0;
  virtual std::unique_ptr<Y_Validator> CreateVkPreisFormelValidator() const = 0;
  virtual bool ToggleMontagePart() = 0;  // moves the purchase price in or out of the installation share
  virtual bool ApplyKalkSchema(const Y_ArtikelZeit& zeit, const Y_KalkSchema& schema) = 0;

  // Purchase side. keepVkPreis: the sales price stays; nurMontage: the whole price is for installation.
  virtual bool ChangeEkPreisTo(const Y_Currency& preis, bool keepVkPreis, IAuswerteBasis* auswertung,
                               bool nurMontage) = 0;
  virtual bool ChangeEkRabattBetragTo(const Y_Currency& betrag, bool keepVkPreis, IAuswerteBasis* auswertung,
                                      bool nurMontage) = 0;
  virtual bool ChangeEkRabattProzentTo(const Y_Prozent& prozent, bool keepVkPreis, IAuswerteBasis* auswertung,
                                       bool nurMontage) = 0;

  // Why the data are renewed. KeepVkPreis: a sales price by hand stays, unless a new evaluation has one for the
  // measures; one by rates becomes that of the evaluation.
  enum AT_Update { KeepVkPreis = 1, NeueAuswertung = 2, NeuePreisTabelle = 4, DropEkAnpassung = 8 };
  virtual bool UpdatePreisBasisDatenFromAuswertBasis(IPosTabEntry* entry, int update, IAuswerteBasis* auswertung) = 0;

  // Storage, exchange and copies
  virtual bool ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr) const = 0;
  virtual bool FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr) = 0;
  virtual std::unique_ptr<IPreisBasis> Clone(const Y_Waehrung* waehrung) const = 0;       // a new, empty one
  virtual std::unique_ptr<IPreisBasis> CreateCopy(const Y_Waehrung* waehrung) const = 0;  // null: the own currency
  virtual bool CopyFrom(const IPreisBasis* other) = 0;                                    // false: another kind
  virtual void StoreToArchive(Y_Archive& archive, Y_ArchiveInfo* info = nullptr) const = 0;
  virtual void LoadFromArchive(Y_Archive& archive, Y_ArchiveInfo* info = nullptr) = 0;
  virtual int ArchiveSize(Y_ArchiveInfo* info = nullptr) const = 0;
};
