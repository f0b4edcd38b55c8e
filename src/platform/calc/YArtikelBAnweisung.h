/*
 * Keeps one machining instruction as an id and five texts, and defines the list type for many of
 * them.
 */
#pragma once
#include "platform/core/YID.h"
#include "platform/core/YObjArray.h"
#include "platform/core/YRecord.h"
#include "platform/fwd.h"

class Y_ArtikelBAnweisung : public Y_Record {  // machining instruction
  Y_RECORD(Y_ArtikelBAnweisung)
  Y_FIELD(Y_ID, Id)
  Y_FIELD(Y_LStringW, Key)
  Y_FIELD(Y_LStringW, Bezeichnung)
  Y_FIELD(Y_LStringW, Feld)
  Y_FIELD(Y_LStringW, Seite)
  Y_FIELD(Y_LStringW, Masse)
  std::unique_ptr<Y_ArtikelBAnweisung> CreateCopy() const { return std::make_unique<Y_ArtikelBAnweisung>(*this); }
  // The id is left out: instructions that differ only in it give the same string.
  Y_LStringW GetCompareString(const Y_LStringW& separator) const;  // the five texts in this order
};
using Y_ArtikelBAnweisungListe = Y_ObjArray<Y_ArtikelBAnweisung>;
