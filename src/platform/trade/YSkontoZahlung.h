#pragma once
#include "platform/appfw/YMultiLanguageRTFText.h"
#include "platform/core/XDataType.h"
#include "platform/core/YCurrency.h"
#include "platform/core/YDate.h"
#include "platform/core/YExchangeItem.h"
#include "platform/core/YObjArray.h"
#include "platform/core/YObjSet.h"
#include "platform/core/YRecord.h"
#include "platform/fwd.h"
#include "platform/trade/YAtZahlungsReferenzErmittlung.h"
#include "platform/trade/YProzent.h"

// A discount for paying within some days.
class Y_Skontoeintrag : public Y_Record {
  Y_RECORD(Y_Skontoeintrag)
  Y_Skontoeintrag(const Y_Prozent& satz = {}, double tage = 0) : m_satz(satz), m_tage(tage) {}
  const Y_Prozent& GetProzentSatz() const { return m_satz; }
  double GetTage() const { return m_tage; }
  int GetFaelligkeitsTage() const;  // cut to whole days: 14.9 → 14
  const Y_Date& GetFaelligkeitsDatum() const { return m_faelligkeit; }
  void SetFaelligkeitsDatum(const Y_Date& belegDatum);  // plus the days
  Y_FIELD(Y_Currency, SkontoBetrag)
  Y_FIELD(Y_Currency, SummeBrutto)  // the sum: what is left to pay

 private:
  Y_Prozent m_satz;
  double m_tage;
  Y_Date m_faelligkeit;
};
using Y_SkontoEintragsListe = Y_ObjArray<Y_Skontoeintrag>;

// Terms of payment. Amounts and due dates are set for one view of a document before each use, and never archived.
class Y_SkontoZahlung : public Y_Record {
  Y_RECORD(Y_SkontoZahlung)
  bool IsEmpty() const;  // no entries, no net days, no texts
  Y_SkontoEintragsListe& GetSkontoEintrage() { return m_eintraege; }
  const Y_SkontoEintragsListe& GetSkontoEintrage() const { return m_eintraege; }
  Y_FIELD(X_Int32, NettoTage)
  const Y_Date& GetNettoFaelligkeitsDatum() const { return m_nettoFaelligkeit; }  // no date until it is set
  void SetNettoFaelligkeitsDatum(const Y_Date& belegDatum);                       // plus the net days, if any
  Y_FIELD(Y_Currency, SummeBrutto)
  Y_FIELD(Y_Currency, SummeSkonto)  // what of it is open to discount
  Y_FIELD(Y_AtZahlungsReferenzErmittlung, ZahlungsReferenzErmittlungsArt)
  const Y_MultiLanguageRTFText& GetText_Rechnung_KeyMarken() const { return m_textRechnung; }
  const Y_MultiLanguageRTFText& GetText_Angebot_Auftrag_KeyMarken() const { return m_textAuftrag; }
  Y_MultiLanguageRTFText& GetText_Rechnung_KeyMarkenForChange() { return m_textRechnung; }
  Y_MultiLanguageRTFText& GetText_Angebot_Auftrag_KeyMarkenForChange() { return m_textAuftrag; }
  bool RemainLanguages(const Y_String_Set& isoSprachen);
  bool ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr) const override;
  bool FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr) override;
  std::unique_ptr<Y_FieldContainerDef> CreateFieldContainerDefForRechnung() const;
  std::unique_ptr<Y_FieldContainerDef> CreateFieldContainerDefForAngebotAuftrag() const;
  bool FillFieldContainer(const Y_LStringW& key, Y_FieldContainerItem& item, Y_FieldContainerInfo* info) const;

 private:
  Y_SkontoEintragsListe m_eintraege;
  Y_Date m_nettoFaelligkeit;
  Y_MultiLanguageRTFText m_textRechnung, m_textAuftrag;
};
class Y_SkontoZahlungsExchangeContainerInfo : public Y_ExchangeContainerInfo {
 public:
  // True: also amounts and due dates
  explicit Y_SkontoZahlungsExchangeContainerInfo(bool mitBetraegen) : m_mitBetraegen(mitBetraegen) {}
  bool MitBetraegen() const { return m_mitBetraegen; }

 private:
  bool m_mitBetraegen;
};
