#pragma once
#include "platform/core/XDataType.h"
#include "platform/core/YRecord.h"
#include "platform/core/YRefBasisSC.h"
#include "platform/fwd.h"

class Y_TechnikAuswertArt : public Y_Record {  // how the technique module finds a price
  Y_RECORD(Y_TechnikAuswertArt)
  static Y_TechnikAuswertArt MatUndZeitenAuswertung();
  static Y_TechnikAuswertArt PreisAusEinzelPreisAuswertung();
  static Y_TechnikAuswertArt PreisAusPreistabellenAuswertung();
  static Y_TechnikAuswertArt Preisfindung();
  bool IsMatUndZeitenAuswertung() const;
  bool IsPreisAusEinzelPreisAuswertung() const;
  bool IsPreisAusPreistabellenAuswertung() const;
  bool IsPreisfindung() const;
  bool FromOldStringKey(const Y_LStringW& key);
  bool IsEmpty() const;
  const Y_LStringW& GetTyp() const;                    // key of one of the four kinds
  Y_FIELD(Y_LStringW, Text)                            // designation given by the module
  Y_FIELD(Y_LStringW, TText)                           // display text; the kind's resource text while not set
  Y_FLAG(Is, Editable)  Y_FIELD(X_Blob, UserDefPart)
};
class Y_TechnikPosStatus : public Y_Record {  // handle by which the module knows an entry's data
  Y_RECORD(Y_TechnikPosStatus)
  Y_FLAG(Is, ServiceBased)  Y_FLAG(Is, Dirty)
  bool IsEmptyIdentity() const;
};
class Y_AnbauMassVorgaben : public Y_Record { Y_RECORD(Y_AnbauMassVorgaben)};        // dimension presets of an add-on
class Y_TechnikGrunddaten : public Y_Record {
  Y_RECORD(Y_TechnikGrunddaten)
  Y_FIELD(Y_ArchiveRef, DatenBlob)  Y_FIELD(Y_LStringW, KurzBez)
  Y_LStringW GetBemerkungen(const Y_LStringW& newLine) const;
  void SetBemerkungen(const Y_LStringW& text, const Y_LStringW& newLine);
  static Y_LStringW GetNewLineText();
  const Y_ExchangeItem* GetMerkmale() const;           // item "tec_merkmale", or null
  void SetMerkmale(const Y_ExchangeItem* item);        // keeps a copy; null clears
};
