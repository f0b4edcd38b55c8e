#pragma once
#include "lumo/fwd.h"
#include "lumo/totals/YJeAnsicht.h"
#include "lumo/totals/YSummenJeMwstListe.h"
#include "platform/store/IExportable.h"
#include "platform/trade/YAtZahlungsReferenzErmittlung.h"

// What the customer has to pay for a document, without terms. The amounts are gross, and stay as they are until
// UpdateZahlungsSummen.
class Y_Zahlung : public IExportable {
  Y_CLASS(Y_Zahlung)
  explicit Y_Zahlung(IBeleg* beleg) : m_beleg(beleg) {}  // may be null
  Y_Zahlung(const Y_Zahlung&) = delete;
  static std::unique_ptr<Y_Zahlung> CreateZahlungByClassName(const Y_LStringW& name, IBeleg* beleg);  // null: unknown
  virtual std::unique_ptr<Y_Zahlung> Clone() const;            // an empty one of the same kind and document
  std::unique_ptr<Y_Zahlung> CreateCopy(IBeleg* beleg) const;  // null: the same document
  virtual bool CopyFrom(const Y_Zahlung* other);
  bool TakeInhalt(const Y_Zahlung& neue);  // for the own one; false: that is of another class
  Y_ARCHIVE_OPS
  virtual bool ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr) const;  // needs a document
  virtual bool FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr);

  virtual bool IsSkontoZahlungsBedingung() const { return false; }
  virtual const Y_SkontoZahlungsBedingung* GetSkontoZahlungsBedingung() const { return nullptr; }
  virtual Y_SkontoZahlungsBedingung* GetSkontoZahlungsBedingung() { return nullptr; }

  // The document; null or empty without one
  IBeleg* GetBeleg() const { return m_beleg; }
  void SetBeleg(IBeleg* beleg) { m_beleg = beleg; }
  const Y_Waehrung* GetWaehrung(Y_LumoAnsicht ansicht) const;
  const Y_Waehrung* GetGpWaehrung() const { return GetWaehrung(Y_LumoAnsicht::Gp()); }
  const Y_Waehrung* GetMandantenWaehrung() const { return GetWaehrung(Y_LumoAnsicht::Mandant()); }
  const IRegionalschema* GetGpRegschema() const;
  const IRegionalschema* GetMandantenRegschema() const;
  Y_LStringW GetIsoSprachCode(Y_LumoAnsicht ansicht) const;
  Y_LStringW GetGpIsoSprachCode() const { return GetIsoSprachCode(Y_LumoAnsicht::Gp()); }
  Y_LStringW GetMandantenIsoSprachCode() const { return GetIsoSprachCode(Y_LumoAnsicht::Mandant()); }

  // Amounts
  Y_Currency GetZuZahlenderBetrag(Y_LumoAnsicht ansicht) const { return m_summen[ansicht].Betrag; }
  Y_Currency GetSkontoFaehigeSumme(Y_LumoAnsicht ansicht) const { return m_summen[ansicht].SkontoFaehig; }
  // Earlier payments can take off more, or less, that is open to discount than the document bills of it: who pays early
  // pays no more, and is not paid for it.
  Y_Currency GetSkontofaehigVon(Y_Currency zahlbar, Y_Currency offen) const;
  Y_Currency GetDienstleistungsAnteil(Y_LumoAnsicht ansicht) const { return m_summen[ansicht].Dienstleistung; }
  const Y_SummenJeMwstListe& GetZuZahlendeBetraegeJeMwst(Y_LumoAnsicht ansicht) const {
    return m_summen[ansicht].JeMwst;
  }
  Y_SummenJeMwstListe& GetZuZahlendeBetraegeJeMwst(Y_LumoAnsicht ansicht) { return m_summen[ansicht].JeMwst; }
  void SetZuZahlenderBetrag(const Y_Currency& gp, const Y_Currency& mandant) { Put(&Summen::Betrag, {gp, mandant}); }
  void SetSkontoFaehigeSumme(const Y_Currency& gp, const Y_Currency& mandant);
  bool UpdateZahlungsSummen(const Y_SumTabSummenErsteller& summen);
  bool UpdateZahlungsSummen(Y_SumTab* table);  // false: it cannot be evaluated, which is reported; nothing changed

  // Terms; here there are none
  Y_FIELD(X_Id, ZahlungsKey)  // of their master record
  bool HasZahlungsKey() const { return !m_ZahlungsKey.IsNull(); }
  virtual Y_Prozent GetMaximalenSkontoProzentSatz() const { return {}; }
  virtual void CompleteDruckTexte() {}  // in the languages of its document, as those of the totals lines
  bool FillFieldContainer(const Y_LStringW&, Y_FieldContainerItem&, Y_FieldContainerInfo*) const override {
    return true;
  }
  virtual const Y_FieldContainerDef* GetFieldContainerDefZahlBedingung(const Y_AtVKBelegArt&) const { return nullptr; }
  virtual bool GetZahlungsDruckText(const Y_AtVKBelegArt&, Y_LumoAnsicht, Y_ArchiveRef&, Y_Error&) const {
    return true;
  }
  virtual bool GetZahlungsDruckText(const Y_AtVKBelegArt&, Y_LumoAnsicht, IRTFStream&, Y_Error&) const { return true; }
  virtual bool GetZahlungsDruckTextMitGefuelltenMarken(const Y_AtVKBelegArt&, Y_LumoAnsicht, Y_SingleLanguageRTFText&,
                                                       Y_Error&) const {
    return true;
  }
  virtual bool GetZahlungsDruckTextMitGefuelltenMarken(const Y_AtVKBelegArt&, Y_LumoAnsicht, IRTFStream&,
                                                       Y_Error&) const {
    return true;
  }
  virtual bool SetZahlungsDruckText(const Y_AtVKBelegArt&, Y_LumoAnsicht, const Y_ArchiveRef&, Y_Error&) {
    return true;
  }
  virtual bool SetZahlungsDruckText(const Y_AtVKBelegArt&, Y_LumoAnsicht, const IRTFStream&, Y_Error&) { return true; }

  // The reference that the customer gives with his payment
  Y_FIELD(Y_LStringW, HandeingabeZahlungsReferenzText)
  virtual Y_AtZahlungsReferenzErmittlung GetZahlungsReferenzErmittlungsArt() const {
    return Y_AtZahlungsReferenzErmittlung::Eingabe();
  }
  virtual bool SetZahlungsReferenzErmittlungsArt(const Y_AtZahlungsReferenzErmittlung&) { return true; }
  bool ErmittleZahlungsReferenzText(Y_LStringW& text, const Y_FormatContext& context, Y_Error& error) const;

 protected:
  virtual void Fields(Y_Fields& f);  // of the archive

 private:
  struct Summen {
    Y_Currency Betrag, SkontoFaehig, Dienstleistung;
    Y_SummenJeMwstListe JeMwst;
  };
  void Exchange(Y_Fields& f);
  void Put(Y_Currency Summen::* summe, const Y_JeAnsicht<Y_Currency>& betrag);

  IBeleg* m_beleg;
  Y_JeAnsicht<Summen> m_summen;
};
