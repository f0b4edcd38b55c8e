#pragma once
#include "lumo/totalstable/YZahlung.h"
#include "platform/appfw/YFieldContainer.h"
#include "platform/trade/YSkontoZahlung.h"

// For which view print fields are filled, and whether what they share has still to be computed.
class Y_LumoFieldContainerInfo : public Y_FieldContainerInfo {
 public:
  explicit Y_LumoFieldContainerInfo(const IFormatContext* context, Y_LumoAnsicht ansicht = Y_LumoAnsicht::Mandant())
      : Y_FieldContainerInfo(context), m_Ansicht(ansicht) {}
  Y_FIELD(Y_LumoAnsicht, Ansicht)
  bool HasServiceToMakeReload() const { return m_reload; }
  void SetHasServiceToMakeReload(bool reload) { m_reload = reload; }

 private:
  bool m_reload = true;
};

// Payment with terms: cash discounts, net days, and their texts for offers and for invoices. The amounts and dates of
// the terms are those of the view that was asked for last.
class Y_SkontoZahlungsBedingung : public Y_Zahlung {
  Y_CLASS(Y_SkontoZahlungsBedingung)
  using Y_Zahlung::Y_Zahlung;
  std::unique_ptr<Y_Zahlung> Clone() const override;
  bool CopyFrom(const Y_Zahlung* other) override;
  bool ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr) const override;
  bool FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr) override;

  bool IsSkontoZahlungsBedingung() const override { return true; }
  const Y_SkontoZahlungsBedingung* GetSkontoZahlungsBedingung() const override { return this; }
  Y_SkontoZahlungsBedingung* GetSkontoZahlungsBedingung() override { return this; }

  // Terms
  const Y_SkontoZahlung& GetSkontoZahlung() const { return m_skonto; }
  Y_SkontoZahlung& GetSkontoZahlung() { return m_skonto; }
  const Y_SkontoEintragsListe& GetSkontoEintrage() const { return GetSkontoZahlung().GetSkontoEintrage(); }
  void SetSkontoZahlung(const Y_SkontoZahlung& skonto);  // keeps the texts in the languages of the document
  bool InitSkontoZahlungsData(Y_LumoAnsicht ansicht) const;
  Y_Currency GetEndBetrag(Y_LumoAnsicht ansicht) const { return GetZuZahlenderBetrag(ansicht); }
  int GetNettoFaelligkeitsTage() const { return m_skonto.GetNettoTage().GetValue(); }
  Y_Date GetNettoFaelligkeitsDatum() const;
  Y_Prozent GetMaximalenSkontoProzentSatz() const override;
  Y_AtZahlungsReferenzErmittlung GetZahlungsReferenzErmittlungsArt() const override {
    return m_skonto.GetZahlungsReferenzErmittlungsArt();
  }
  bool SetZahlungsReferenzErmittlungsArt(const Y_AtZahlungsReferenzErmittlung& art) override;

  // Texts. False or null for a kind of document that has none, as a delivery note.
  bool FillFieldContainer(const Y_LStringW& key, Y_FieldContainerItem& item, Y_FieldContainerInfo* info) const override;
  void CompleteDruckTexte() override;  // from the master record, unless the user has written his own
  const Y_FieldContainerDef* GetFieldContainerDefZahlBedingung(const Y_AtVKBelegArt& art) const override;
  std::unique_ptr<Y_FieldContainerDef> CreateFieldContainerDefZahlBedingungRechnung() const {
    return m_skonto.CreateFieldContainerDefForRechnung();
  }
  std::unique_ptr<Y_FieldContainerDef> CreateFieldContainerDefZahlBedingungAuftrag() const {
    return m_skonto.CreateFieldContainerDefForAngebotAuftrag();
  }
  bool GetZahlungsDruckText(const Y_AtVKBelegArt& art, Y_LumoAnsicht ansicht, Y_ArchiveRef& text,
                            Y_Error& error) const override;
  bool GetZahlungsDruckText(const Y_AtVKBelegArt& art, Y_LumoAnsicht ansicht, IRTFStream& text,
                            Y_Error& error) const override;
  bool GetZahlungsDruckTextMitGefuelltenMarken(const Y_AtVKBelegArt& art, Y_LumoAnsicht ansicht,
                                               Y_SingleLanguageRTFText& text, Y_Error& error) const override;
  bool GetZahlungsDruckTextMitGefuelltenMarken(const Y_AtVKBelegArt& art, Y_LumoAnsicht ansicht, IRTFStream& text,
                                               Y_Error& error) const override;
  bool SetZahlungsDruckText(const Y_AtVKBelegArt& art, Y_LumoAnsicht ansicht, const Y_ArchiveRef& text,
                            Y_Error& error) override;
  bool SetZahlungsDruckText(const Y_AtVKBelegArt& art, Y_LumoAnsicht ansicht, const IRTFStream& text,
                            Y_Error& error) override;

 protected:
  void Fields(Y_Fields& f) override;

 private:
  Y_MultiLanguageRTFText* GetTextFuer(const Y_AtVKBelegArt& art) const;

  mutable Y_SkontoZahlung m_skonto;  // printing computes its amounts and dates
};
