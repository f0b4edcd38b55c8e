#pragma once
#include "platform/appfw/YAtMontageArt.h"
#include "platform/calc/YArbeitsZeit.h"
#include "platform/core/XDataType.h"
#include "platform/core/YCurrency.h"
#include "platform/core/YID.h"
#include "platform/core/YObjArray.h"
#include "platform/core/YRecord.h"
#include "platform/fwd.h"

// One operation at one workplace.
class Y_EinzelZeit : public Y_Record {
  Y_RECORD(Y_EinzelZeit)
  Y_EinzelZeit() : Y_EinzelZeit({}, Y_ArbeitsZeit(), {}) {}
  Y_EinzelZeit(const Y_ID& kostenStelle, Y_ArbeitsZeit vorgabeZeit, Y_Currency stundenSatz)  // of one worker
      : m_VorgabeZeit(vorgabeZeit), m_ArbeiterAnzahl(1), m_KostenStelleId(kostenStelle), m_StundenSatz(stundenSatz) {}
  Y_FIELD(Y_ID, Id)
  Y_FLAG(Is, AusTechnik)  // origin: technique data, else master data
  Y_FIELD(Y_ID, ArbeitsPlatzId)
  Y_FIELD(int, ArbeitsPlatzNr)
  Y_FIELD(Y_LStringW, ArbeitsPlatzBez)
  Y_FIELD(Y_ArbeitsZeit, VorgabeZeit)
  Y_FIELD(double, ArbeiterAnzahl)
  Y_FIELD(X_Double, RuestZeitFaktor)
  Y_FIELD(Y_ID, KostenStelleId)
  Y_FIELD(Y_Currency, StundenSatz)
  Y_ArbeitsZeit GetRuestZeitAbhVorgabeZeit() const;  // VorgabeZeit * factor; null counts as 1
  Y_ArbeitsZeit GetReineRuestZeit() const;           // the part of it beyond VorgabeZeit
  const IVorgabeZeiten* GetArbeitsPlatz() const;     // by id, else by number; may be null
  const IKostenStelle* GetKostenStelle() const;      // may be null
  Y_LStringW GetKostenStelleNr() const;
  Y_LStringW GetKostenStelleBez() const;
  Y_AtMontageArt GetMontageArt() const;  // of the cost centre
  bool IsMontageZeit() const;
  // Both answer false, with the old data unchanged, when the workplace has no record. The first renews the set-up
  // factor alone, the second everything that comes from the workplace.
  bool AktualisiereRuestZeitDaten(bool useRuestZeiten, int menge, Y_Error& error);
  bool AktualisiereArbeitsplatzDaten(bool useRuestZeiten, int menge, Y_Error& error);
  int ElementNumber() const { return m_ArbeitsPlatzNr; }  // the sort key of time lists

 private:
  const IVorgabeZeiten* FindArbeitsPlatz(Y_Error& error) const;
};
using Y_EinzelZeiten = Y_ObjArray<Y_EinzelZeit>;
