#pragma once
#include "platform/appfw/YAtProgressStatus.h"
#include "platform/appfw/YQuendIdentity.h"
#include "platform/core/YCurrency.h"
#include "platform/core/YDate.h"
#include "platform/core/YID.h"
#include "platform/core/YMap.h"
#include "platform/core/YObjArray.h"
#include "platform/core/YRecord.h"
#include "platform/fwd.h"

class Y_ProzessObjRef : public Y_Record {  // an object, and the one that it belongs to
  Y_RECORD(Y_ProzessObjRef)
  Y_FIELD(Y_QuendIdentity, Identity)
  Y_FIELD(Y_QuendIdentity, OwnerIdentity)
};
using Y_ProzessObjRefListe = Y_ObjArray<Y_ProzessObjRef>;

class IProgress : public Y_Record {  // how far follow-up work has got
  Y_CLASS(IProgress)
  virtual bool IsComplete() const = 0;
  virtual bool IsNothingDone() const = 0;
  virtual double GetLevel() const = 0;  // percent; 0 without a target, may be negative or above 100
};
#define Y_PROGRESS(Name) \
  Y_RECORD(Name) \
  bool IsComplete() const override; \
  bool IsNothingDone() const override; \
  double GetLevel() const override;

class Y_StkProgressInfo : public IProgress {
  Y_PROGRESS(Y_StkProgressInfo)
  Y_FIELD(int, Soll)
  Y_FIELD(int, Ist)
  Y_FIELD(int, Verworfen)
  Y_FIELD(bool, MitVerworfen)  // discarded pieces count as done
 private:
  int GetErledigt() const { return GetIst() + (GetMitVerworfen() ? GetVerworfen() : 0); }
};
class Y_HerkunftsProgressInfo : public Y_StkProgressInfo {  // Soll is what the predecessors have left
  Y_CLASS(Y_HerkunftsProgressInfo)
  bool IsComplete() const override { return GetIst() > 0 && GetSoll() <= 0; }
  double GetLevel() const override { return GetIst() > 0 ? 100.0 * GetIst() / (GetIst() + GetSoll()) : 0.0; }
};
class Y_BetragProgressInfo : public IProgress {  // the amounts of a credit note are negative
  Y_PROGRESS(Y_BetragProgressInfo)
  Y_FIELD(Y_Currency, Soll)
  Y_FIELD(Y_Currency, Ist)
};
using Y_RechnungProgressInfo = Y_BetragProgressInfo;
using Y_ZahlungProgressInfo = Y_BetragProgressInfo;
class Y_ProdProgressInfo : public IProgress {  // pieces in each stage; those in stage 3 are done
  Y_PROGRESS(Y_ProdProgressInfo)
  void Reset(int stueck = 0);  // all pieces, also those that have not begun; 0: only those in a stage are known
  int GetStueck() const { return m_stueck; }
  void AddProcessLevels(int stufe1, int stufe2, int stufe3);
  void AddProcessLevels(const Y_ProdProgressInfo& other);
  int GetLevelCount(int stufe) const;  // stages 1 to 3
 private:
  int CountAlle() const;
  std::array<int, 3> m_stufen{};
  int m_stueck = 0;
};

class Y_ProzessInfo : public Y_Record {  // which follow-up work an object has, and how far that is
  Y_RECORD(Y_ProzessInfo)
  Y_FIELD(Y_ProzessObjRef, ObjRef)
  Y_FIELD(Y_ProzessObjRefListe, Refs)
  void AddRef(const Y_ProzessObjRef& ref) { m_Refs.push_back(ref); }
  Y_FLAG(Is, Valid)                                                           // false after construction
  double GetProgressLevel() const { return GetProgressIntern().GetLevel(); }  // percent
  Y_AtProgressStatus GetProgressStatus() const;

 protected:
  virtual const IProgress& GetProgressIntern() const = 0;
};
template <class P>
class Y_ProzessInfoT : public Y_ProzessInfo {
 public:
  P& GetProgress() { return m_progress; }
  const P& GetProgress() const { return m_progress; }

 protected:
  const IProgress& GetProgressIntern() const override { return m_progress; }
  void Fields(Y_Fields& f) override {
    Y_ProzessInfo::Fields(f);
    f(L"fortschritt", m_progress);
  }

 private:
  P m_progress;
};
class Y_UebergabeProzessInfo : public Y_ProzessInfoT<Y_StkProgressInfo> {
  Y_CLASS(Y_UebergabeProzessInfo)
};
class Y_HerkunftsProzessInfo : public Y_ProzessInfoT<Y_HerkunftsProgressInfo> {
  Y_CLASS(Y_HerkunftsProzessInfo)
};
class Y_LieferProzessInfo : public Y_ProzessInfoT<Y_StkProgressInfo> {
  Y_CLASS(Y_LieferProzessInfo)
};
class Y_ProdProzessInfo : public Y_ProzessInfoT<Y_ProdProgressInfo> {
  Y_CLASS(Y_ProdProzessInfo)
};
class Y_RechnungProzessInfo : public Y_ProzessInfoT<Y_BetragProgressInfo> {
  Y_CLASS(Y_RechnungProzessInfo)
};
class Y_ZahlungProzessInfo : public Y_ProzessInfoT<Y_BetragProgressInfo> {
  Y_CLASS(Y_ZahlungProzessInfo)
  void SetSoll(const Y_Currency& betrag) { GetProgress().SetSoll(betrag); }
  void SetIst(const Y_Currency& betrag) { GetProgress().SetIst(betrag); }
};
class Y_QorvPosProzessInfo : public Y_ProdProzessInfo {
  Y_CLASS(Y_QorvPosProzessInfo)
};  // of the production module
class Y_QorvPosProzessInfoMap : public Y_Map<Y_ID, Y_QorvPosProzessInfo> {
 public:
  Y_EXCHANGE_OPS  // one class item per position, with its id as "posid"
};
using Y_QorvPosInfoMap = Y_Map<Y_ID, Y_DateTime>;  // planning time per position
