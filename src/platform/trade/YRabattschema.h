#pragma once
#include "platform/core/YID.h"
#include "platform/core/YObjArray.h"
#include "platform/core/YRecord.h"
#include "platform/fwd.h"

// The discount on an article or on a discount group.
class Y_Rabatteintrag : public Y_Record {
  Y_RECORD(Y_Rabatteintrag)
  static Y_Rabatteintrag FuerArtikel(const Y_ID& id, const Y_LStringW& key, double prozent);
  static Y_Rabatteintrag FuerRabattGruppe(const Y_ID& id, const Y_LStringW& key, double prozent);
  bool IsArtikel() const { return m_artikel; }
  bool IsRabattGruppe() const { return !m_artikel; }
  Y_FIELD(Y_ID, Id)  // of the article or of the discount group
  const Y_LStringW& GetKey() const { return m_key; }
  double GetProzent() const { return m_prozent; }  // signed: −10 is 10 % discount

 private:
  bool m_artikel = false;  // else of a discount group
  Y_LStringW m_key;
  double m_prozent = 0;
};
// Discounts on articles and on groups of them. That on an article wins over that on its group.
class Y_Rabattschema : public Y_Record {
  Y_RECORD(Y_Rabattschema)
  const Y_Rabatteintrag* GetEintrag(const Y_ID& artikel, const Y_ID& rabattGruppe) const;  // null: none
  Y_FIELD(Y_LStringW, RabattSchemaName)
  Y_FIELD(Y_LStringW, RabattSchemaBezeich)
  bool IsEmpty() const { return m_eintraege.IsEmpty(); }  // no entries
  void SetEmpty() { *this = Y_Rabattschema(); }
  void AddEintrag(const Y_Rabatteintrag& eintrag);
  Y_ObjArray<Y_Rabatteintrag>& GetEintragsIterator() { return m_eintraege; }  // for re-keying
  const Y_ObjArray<Y_Rabatteintrag>& GetConstEintragsIterator() const { return m_eintraege; }

 private:
  Y_ObjArray<Y_Rabatteintrag> m_eintraege;
};
