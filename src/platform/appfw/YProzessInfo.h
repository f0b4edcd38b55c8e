#pragma once
#include "platform/appfw/YQuendIdentity.h"
#include "platform/core/YCurrency.h"
#include "platform/core/YDate.h"
#include "platform/core/YID.h"
#include "platform/core/YMap.h"
#include "platform/core/YObjArray.h"
#include "platform/core/YRecord.h"
#include "platform/fwd.h"

class Y_ProzessObjRef : public Y_Record {
  Y_RECORD(Y_ProzessObjRef)
  Y_FIELD(Y_QuendIdentity, Identity)  Y_FIELD(Y_QuendIdentity, OwnerIdentity)
};
using Y_ProzessObjRefListe = Y_ObjArray<Y_ProzessObjRef>;

class IProgress : public Y_Record {  // how far follow-up work has got
  Y_RECORD(IProgress)
  virtual bool IsComplete() const = 0;
  virtual bool IsNothingDone() const = 0;
  virtual double GetLevel() const = 0;
};
class Y_StkProgressInfo : public IProgress {  // this and the next two override the three questions
  Y_RECORD(Y_StkProgressInfo)
  Y_FIELD(int, Soll)  Y_FIELD(int, Ist)  Y_FIELD(int, Verworfen)  Y_FIELD(bool, MitVerworfen)
};
class Y_BetragProgressInfo : public IProgress {
  Y_RECORD(Y_BetragProgressInfo)
  Y_FIELD(Y_Currency, Soll)  Y_FIELD(Y_Currency, Ist)
};
using Y_RechnungProgressInfo = Y_BetragProgressInfo;
using Y_ZahlungProgressInfo  = Y_BetragProgressInfo;
class Y_ProdProgressInfo : public IProgress {
  Y_RECORD(Y_ProdProgressInfo)
  void Reset();
  void AddProcessLevels(int stufe1, int stufe2, int stufe3);
  void AddProcessLevels(const Y_ProdProgressInfo& other);
  int  GetLevelCount(int stufe) const;                 // stages 1 to 3
};

class Y_ProzessInfo : public Y_Record {
  Y_RECORD(Y_ProzessInfo)
  Y_FIELD(Y_ProzessObjRef, ObjRef)  Y_FIELD(Y_ProzessObjRefListe, Refs)
  void AddRef(const Y_ProzessObjRef& ref);
  Y_FLAG(Is, Valid)                                    // false after construction
  double GetProgressLevel() const;                     // percent
  Y_AtProgressStatus GetProgressStatus() const;
 protected:
  virtual const IProgress& GetProgressIntern() const = 0;
};
template <class P> class Y_ProzessInfoT : public Y_ProzessInfo {
  Y_RECORD(Y_ProzessInfoT)
  P& GetProgress();                                    // also const
  const P& GetProgress() const;
};
class Y_UebergabeProzessInfo : public Y_ProzessInfoT<Y_StkProgressInfo> { Y_RECORD(Y_UebergabeProzessInfo)};
class Y_HerkunftsProzessInfo : public Y_ProzessInfoT<Y_StkProgressInfo> { Y_RECORD(Y_HerkunftsProzessInfo)};
class Y_LieferProzessInfo    : public Y_ProzessInfoT<Y_StkProgressInfo> { Y_RECORD(Y_LieferProzessInfo)};
class Y_ProdProzessInfo      : public Y_ProzessInfoT<Y_ProdProgressInfo> { Y_RECORD(Y_ProdProzessInfo)};
class Y_RechnungProzessInfo  : public Y_ProzessInfoT<Y_BetragProgressInfo> { Y_RECORD(Y_RechnungProzessInfo)};
class Y_ZahlungProzessInfo   : public Y_ProzessInfoT<Y_BetragProgressInfo> {
  Y_RECORD(Y_ZahlungProzessInfo)
  void SetSoll(const Y_Currency& betrag);
  void SetIst(const Y_Currency& betrag);
};
class Y_QorvPosProzessInfo : public Y_ProdProzessInfo { Y_RECORD(Y_QorvPosProzessInfo)};  // answer of the production module
class Y_QorvPosProzessInfoMap : public Y_Map<Y_ID, Y_QorvPosProzessInfo> {
 public:
  Y_EXCHANGE_OPS
};
using Y_QorvPosInfoMap = Y_Map<Y_ID, Y_DateTime>;      // planning time per position
