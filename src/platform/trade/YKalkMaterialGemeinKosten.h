/*
 * Pairs the cost of a material and of its waste with an overhead rate, and keeps such entries in a
 * list. The amounts are only added up here; applying the rate is left to the caller.
 */
#pragma once
#include "platform/core/YCurrency.h"
#include "platform/core/YObjArray.h"
#include "platform/core/YRecord.h"
#include "platform/fwd.h"

// What one kind of material costs, and the rate of its overheads.
class Y_KalkMaterialGemeinKosten : public Y_Record {
  Y_RECORD(Y_KalkMaterialGemeinKosten)
  Y_KalkMaterialGemeinKosten(Y_Currency material = {}, Y_Currency verschnitt = {}, double zuschlag = 0);
  Y_Currency GetMaterialKosten() const { return m_material; }
  Y_Currency GetVerschnittKosten() const { return m_verschnitt; }
  // Without the overheads: 100 and 5 give 105, whatever the rate is.
  Y_Currency GetMaterialKostenGesamt() const { return m_material + m_verschnitt; }
  double GetZuschlag() const { return m_zuschlag; }  // percent

 private:
  Y_Currency m_material, m_verschnitt;
  double m_zuschlag;
};
class Y_KalkMaterialGemeinKostenListe : public Y_ObjArray<Y_KalkMaterialGemeinKosten> {
 public:
  void UpdateAt(int index, const Y_KalkMaterialGemeinKosten& eintrag);
  // Points into the array, so it must not be kept while entries are added or removed.
  const Y_KalkMaterialGemeinKosten* pFirst() const;  // null when empty
};
