#pragma once
#include "platform/appfw/YMultiLanguageRTFText.h"
#include "platform/core/XDataType.h"
#include "platform/core/YID.h"
#include "platform/core/YObjArray.h"
#include "platform/core/YRecord.h"
#include "platform/fwd.h"
#include "platform/trade/YStammdatenServer.h"

class IMWSTKey : public Y_Stammsatz {  // short name and designation; the rate is in the VAT system
  Y_RECORD(IMWSTKey)
};

class Y_MWSTTabellenEntry : public Y_Record {
  Y_RECORD(Y_MWSTTabellenEntry)
  Y_FIELD(Y_ID, MWSTKeyID)
  Y_FIELD(Y_LStringW, KurzBez)
  Y_FIELD(Y_LStringW, LangBez)
  Y_FIELD(double, Prozent)
  Y_FIELD(Y_MultiLanguageRTFText, DruckText)
  const IMWSTKey* GetMWSTKey() const;  // from the server, may be null
};
class Y_MWSTTabelle : public Y_ObjArray<Y_MWSTTabellenEntry> {
 public:
  void AddEntry(const Y_MWSTTabellenEntry& entry);
};

// The VAT rates of a region. A document keeps a copy, so that its rates stay when the master data change.
class Y_MWSTSystem : public Y_Record {
  Y_RECORD(Y_MWSTSystem)
  void SetEmpty() { *this = Y_MWSTSystem(); }  // no entries, empty ids, double calculation off
  // By the key of a line. False: the table does not have it, and the output is untouched.
  bool GetMwstProzent(Y_Prozent& prozent, const Y_ID& mwstKey) const;
  bool GetMwstKurzBez(Y_LStringW& text, const Y_ID& mwstKey) const;
  bool GetMwstLangBez(Y_LStringW& text, const Y_ID& mwstKey) const;
  bool GetMwstDruckText(Y_LStringW& text, const Y_LStringW& isoSprache, const Y_ID& mwstKey) const;
  bool GetMwstDruckText(Y_SingleLanguageRTFText& text, const Y_ID& mwstKey) const;
  bool SupportsMwstKey(const Y_ID& mwstKey) const { return FindEntry(mwstKey); }  // the table has it
  bool DoesReferenceMWSTKey(const Y_ID& mwstKey) const;  // the table, or one of the three ids below

  Y_MWSTTabelle& GetIterator() { return m_tabelle; }
  const Y_MWSTTabelle& GetConstIterator() const { return m_tabelle; }
  Y_FIELD(Y_ID, DefaultMWSTKeyID)
  Y_FIELD(Y_ID, DefaultMWSTKey2ID)
  Y_FIELD(Y_ID, Paragraph13MWSTKeyID)
  const IMWSTKey* GetDefaultMWSTKey() const;  // these from the servers, may be null
  const IMWSTKey* GetDefaultMWSTKey2() const;
  const IMWSTKey* GetParagraph13MWSTKey() const;
  const IRegionalschema* GetRegionalSchema() const;
  bool GetRegionalSchemaID(Y_ID& id) const;  // false: none recorded
  void SetRegionalSchemaID(const Y_ID& id) { m_regionalSchema = id; }
  bool IsDoppelBerechnungAktiv() const { return m_doppelBerechnung; }
  void SetDoppelBerechnung(bool aktiv) { m_doppelBerechnung = aktiv; }

 private:
  const Y_MWSTTabellenEntry* FindEntry(const Y_ID& mwstKey) const;

  Y_MWSTTabelle m_tabelle;
  X_Id m_regionalSchema;
  bool m_doppelBerechnung = false;
};
