#pragma once
#include "platform/core/XDataType.h"
#include "platform/core/YObjArray.h"
#include "platform/core/YRecord.h"
#include "platform/fwd.h"
#include "platform/trade/YStammdatenServer.h"

Y_STAMMDATEN_SERVER(YGetCETextServer, Y_UC_CETexte, Y_Stammsatz)  // texts of the conformity mark by their numbers

class Y_CETextZuordnung : public Y_Record {
  Y_RECORD(Y_CETextZuordnung)
  Y_LStringW GetCETextNr() const;  // of the referenced text; empty without one
  Y_FIELD(X_Id, CETextRef)
};
using Y_CETextZuordnungListe = Y_ObjArray<Y_CETextZuordnung>;

// The value that an object has for a characteristic: a text that was typed or chosen from a list, or yes or no.
class Y_MerkmalZuordnung : public Y_Record {
  Y_RECORD(Y_MerkmalZuordnung)
  Y_FIELD(X_Id, MerkmalId)
  Y_FIELD(X_String, Text)
  Y_FIELD(X_String, EnumText)
  Y_FIELD(X_Bool, Bool)
};
class Y_MerkmalZuordnungListe : public Y_ObjArray<Y_MerkmalZuordnung> {
 public:
  explicit Y_MerkmalZuordnungListe(const Y_LStringW& modul) : m_modul(modul) {}
  const Y_LStringW& GetModul() const { return m_modul; }  // whose objects they are: L"partysvc"
  // As the sequence "merkmalzuordnungliste", which may also be the item itself.
  Y_EXCHANGE_OPS

 private:
  Y_LStringW m_modul;
};
