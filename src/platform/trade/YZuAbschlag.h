#pragma once
#include "platform/appfw/YMultiLanguageRTFText.h"
#include "platform/core/YID.h"
#include "platform/core/YObjArray.h"
#include "platform/core/YRecord.h"
#include "platform/fwd.h"
#include "platform/trade/YStaffelRabatt.h"
#include "platform/trade/YStammdatenServer.h"

// What a document adds to the sum of its positions or takes off it.
class Y_ZuAbschlagBasis : public Y_Stammsatz {
  Y_RECORD(Y_ZuAbschlagBasis)
  virtual std::unique_ptr<Y_ZuAbschlagBasis> CreateCopy() const = 0;
  const Y_LStringW& GetKey() const;  // the short name
  Y_FIELD(Y_MultiLanguageRTFText, DruckText)
  Y_FLAG(Is, Abschlag)     // a discount or deduction
  Y_FLAG(Is, ProzentWert)  // else Value is an amount in the company currency
  Y_FIELD(double, Value)   // without sign: 5 with Abschlag is −5 %
  Y_FLAG(Is, SkontoFaehig)
  Y_FLAG(Is, Dienstleistung)
  Y_FIELD(Y_ID, ErloesKontoID)
  Y_FIELD(Y_ID, FibuKostenStelleID)
  Y_FIELD(Y_ID, ProvisionsGruppeID)
  Y_FIELD(Y_ID, WarengruppeID)
  Y_FIELD(Y_ID, MwstId)
  const Y_StaffelRabatt& GetStaffelRab() const { return m_staffel; }
  void SetStaffelRab(const Y_StaffelRabatt& staffel);  // a single step from zero on is also the value of its kind

 private:
  Y_StaffelRabatt m_staffel;
};
#define Y_ZUABSCHLAG(Name) /* the first line of each kind */ \
  Y_RECORD(Name) \
  std::unique_ptr<Y_ZuAbschlagBasis> CreateCopy() const override { return std::make_unique<Name>(*this); }

class Y_ZuAbschlag : public Y_ZuAbschlagBasis {
  Y_ZUABSCHLAG(Y_ZuAbschlag)
};  // surcharge or deduction
class Y_KundenRabatt : public Y_ZuAbschlagBasis {
  Y_ZUABSCHLAG(Y_KundenRabatt)
};  // customer discount
class Y_Lieferart : public Y_ZuAbschlagBasis {
  Y_ZUABSCHLAG(Y_Lieferart)
};  // delivery terms with their costs
class Y_WarenGruppenRab : public Y_ZuAbschlagBasis {
  Y_ZUABSCHLAG(Y_WarenGruppenRab)
  Y_FIELD(Y_Kid_Array, WarenGruppen)
};
class Y_Sicherheit : public Y_ZuAbschlagBasis {
  Y_ZUABSCHLAG(Y_Sicherheit)
  Y_FLAG(Is, Druckbar)
};
class Y_Einbehalt : public Y_ZuAbschlagBasis {
  Y_ZUABSCHLAG(Y_Einbehalt)
  Y_FIELD(int, Faelligkeit)
};
