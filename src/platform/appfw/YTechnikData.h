#pragma once
#include "platform/appfw/YItemValue.h"
#include "platform/core/XDataType.h"
#include "platform/core/YRecord.h"
#include "platform/core/YRefBasisSC.h"
#include "platform/fwd.h"

class Y_TechnikAuswertArt : public Y_Record {  // how the technique module finds a price
  Y_RECORD(Y_TechnikAuswertArt)
  Y_TechnikAuswertArt() = default;
  static Y_TechnikAuswertArt MatUndZeitenAuswertung();
  static Y_TechnikAuswertArt PreisAusEinzelPreisAuswertung();
  static Y_TechnikAuswertArt PreisAusPreistabellenAuswertung();
  static Y_TechnikAuswertArt Preisfindung();
  bool IsMatUndZeitenAuswertung() const;
  bool IsPreisAusEinzelPreisAuswertung() const;
  bool IsPreisAusPreistabellenAuswertung() const;
  bool IsPreisfindung() const;
  bool FromOldStringKey(const Y_LStringW& key);  // of records from before the four kinds; true
  bool IsEmpty() const { return m_typ.IsEmpty(); }
  const Y_LStringW& GetTyp() const { return m_typ; }  // key of one of the four kinds
  Y_FIELD(Y_LStringW, Text)                           // designation given by the module
  Y_LStringW GetTText() const;                        // display text; the kind's resource text while not set
  void SetTText(const Y_LStringW& text) { m_ttext = text; }
  Y_FLAG(Is, Editable)
  Y_FIELD(X_Blob, UserDefPart)
 private:
  explicit Y_TechnikAuswertArt(const Y_LStringW& typ) : m_typ(typ) {}

  Y_LStringW m_typ, m_ttext;
};

// Data of the technique module that only it understands: read and written back whole.
class Y_TechnikModulDaten : public Y_Record {
  Y_RECORD(Y_TechnikModulDaten)
  bool ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr) const override;
  bool FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr) override;

 protected:
  Y_ItemValue m_daten;
};
class Y_TechnikPosStatus : public Y_TechnikModulDaten {  // handle by which the module knows an entry's data
  Y_RECORD(Y_TechnikPosStatus)
  Y_FLAG(Is, ServiceBased)
  Y_FLAG(Is, Dirty)  // dirty is not stored
  bool IsEmptyIdentity() const { return !m_daten.Get(); }
  bool ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr) const override;
  bool FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr) override;
};
class Y_AnbauMassVorgaben : public Y_TechnikModulDaten {  // dimension presets of an add-on
  Y_CLASS(Y_AnbauMassVorgaben)
};

class Y_TechnikGrunddaten : public Y_Record {  // what a construction begins with
  Y_RECORD(Y_TechnikGrunddaten)
  Y_FIELD(Y_ArchiveRef, DatenBlob)
  Y_FIELD(Y_LStringW, KurzBez)
  Y_LStringW GetBemerkungen(const Y_LStringW& newLine) const;
  void SetBemerkungen(const Y_LStringW& text, const Y_LStringW& newLine);
  static Y_LStringW GetNewLineText() { return L"\n"; }
  const Y_ExchangeItem* GetMerkmale() const { return m_merkmale.Get(); }  // item "tec_merkmale", or null
  void SetMerkmale(const Y_ExchangeItem* item);                           // keeps a copy; null clears
 private:
  Y_LStringW m_bemerkungen;  // lines separated by "\n"
  Y_ItemValue m_merkmale;
};
