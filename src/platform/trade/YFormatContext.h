#pragma once
#include "platform/appfw/YFieldContainer.h"
#include "platform/core/YClass.h"
#include "platform/core/YFormatServer.h"
#include "platform/fwd.h"

class Y_FormatContext : public IFormatContext {  // how one region and language write values; copyable
  Y_CLASS(Y_FormatContext)
  Y_FormatContext() = default;  // ".", no grouping, empty language code
  Y_FormatContext(const IRegionalschema* region, const Y_LStringW& isoSprache);  // region may be null
  Y_LStringW GetISOLanguageCode() const override;
  Y_LStringW GetValueFormatted(const Y_FieldValue& value) const override;
  Y_LStringW GetValueFormattedAsPreis(const Y_Currency& betrag, const Y_Waehrung* waehrung) const;  // with symbol
  // "1,200 m", or the number alone
  Y_LStringW GetValueFormattedAsEinheit(double wert, const IEinheit* einheit, bool ohneEinheit = false) const;
  Y_LStringW GetValueFormattedAsProzent(double satz, int nkStellen) const;  // "19,00 %"
  Y_LStringW GetValueFormattedAsMenge(double wert, int nkStellen) const;
  Y_LStringW GetValueFormattedAsDate(const Y_Date& datum) const;
  Y_LStringW GetValueFormattedAsTime(const Y_Time& zeit) const;
  Y_LStringW GetEinheitText(const IEinheit* einheit) const;  // in the language, else the short name

  Y_NumberBaseFormat CreateNumberFormat(int nkStellen) const;
  Y_CurrencyFormat CreateCurrencyFormat(const Y_Waehrung* waehrung) const;  // null: two places, no symbol

 private:
  template <class Format>
  Format Separate(Format format) const;

  Y_LStringW m_sprache;
  wchar_t m_dezimal = L'.', m_tausender = 0;
  Y_LStringW m_datum = L"dd.MM.yyyy", m_zeit = L"HH:mm";
};
