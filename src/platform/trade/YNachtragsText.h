#pragma once
#include "platform/appfw/YMultiLanguageRTFText.h"
#include "platform/core/YID.h"
#include "platform/core/YObjArray.h"
#include "platform/core/YRecord.h"
#include "platform/fwd.h"

class Y_NachtragsText : public Y_Record {  // a supplement that positions refer to by id
  Y_RECORD(Y_NachtragsText)
  Y_FIELD(Y_ID, Kid)
  Y_FIELD(Y_LStringW, KurzBez)
  Y_FIELD(Y_MultiLanguageRTFText, Text)
};
class Y_NachtragsTextListe : public Y_ObjArray<Y_NachtragsText> {
 public:
  const Y_NachtragsText* pFindKey(const Y_ID& kid) const;             // null: none
  const Y_NachtragsText* pFindKurzBez(const Y_LStringW& text) const;  // exact; null: none
  int GetRank(const Y_ID& kid) const;                                 // place from 1; 0: none
  static Y_ID GetIdDefaultNachtragsText() { return Y_ID(10231); }
};
using Y_AlternativText = Y_NachtragsText;  // why a position is an alternative
class Y_AlternativTextListe : public Y_NachtragsTextListe {
 public:
  static Y_ID GetIdDefaultAlternativenText() { return Y_ID(10232); }
  Y_EXCHANGE_OPS  // adds "alternativentextliste" to the item of the process
};
