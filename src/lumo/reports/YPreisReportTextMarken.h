#pragma once
#include "platform/core/XDataType.h"
#include "platform/core/YRecord.h"

// A column of a price report: which value it shows, and how its head looks.
class Y_PreisReportTextMarke : public Y_Record {
  Y_RECORD(Y_PreisReportTextMarke)
  enum AT_Alignment { Left = 1, Right = 2, Center = 3, Justify = 4 };
  static constexpr int m_iDefFontSize = 9, m_iDefWidth = 30, m_iDefHAlignment = Center;
  static constexpr int GetMaxWidth() { return 270; }  // both for the host's dialogs
  static constexpr int GetMaxFontHeigth() { return 48; }

  explicit Y_PreisReportTextMarke(const Y_LStringW& key = {}, int width = m_iDefWidth, int alignment = m_iDefHAlignment)
      : m_FontHeigth(m_iDefFontSize), m_WidthInMM(width), m_HAlignment(alignment), m_key(key) {}
  Y_PreisReportTextMarke(const Y_LStringW& key, const Y_LStringW& text, int width, int alignment);

  const Y_LStringW& GetKey() const { return m_key; }
  Y_LStringW GetText() const;         // that of the key
  Y_LStringW GetAnzeigeText() const;  // the user's own, if he gave one
  void SetText(const Y_LStringW& text) { m_text = text; }
  Y_FIELD(int, FontHeigth)  // points
  Y_FIELD(int, WidthInMM)   // below 1: as the content needs
  Y_FIELD(int, HAlignment)
  Y_LStringW GetHAlignmentAsString() const;  // as style sheets call it

 private:
  Y_LStringW m_key;
  X_String m_text;
};

// The columns in the order shown. Keys that it does not have are passed over.
class Y_PreisReportTextMarken : public IObject, public Y_PtrArray<Y_PreisReportTextMarke, Y_ListSingleTyp> {
  Y_CLASS(Y_PreisReportTextMarken)
  static Y_PreisReportTextMarken GetDefaultPosHeaderTM();

  bool ContainsTM(const Y_LStringW& key) const { return pFind(&Y_PreisReportTextMarke::GetKey, key); }
  bool FindTM(const Y_LStringW& key, Y_ListPos& pos) const { return pFind(&Y_PreisReportTextMarke::GetKey, key, pos); }
  virtual bool IsNeededTM(const Y_LStringW&) const { return false; }  // it cannot be removed

  void SetUsedTM(const Y_String_Array& keys);  // new columns, the needed one first
  void AddUsedTM(const Y_String_Array& keys);
  void RemoveUsedTM(const Y_String_Array& keys);
  void MoveUpUsedTM(const Y_String_Array& keys);  // these two keep the order of the keys' columns among each other
  void MoveDownUsedTM(const Y_String_Array& keys);
  virtual void AddNeedetTM() {}

 private:
  void Move(int von, int nach, const Y_String_Array& keys);
};

// Those of the reports with rows for positions, which need the position's number
class Y_PreisJePosReportTextMarken : public Y_PreisReportTextMarken {
  Y_CLASS(Y_PreisJePosReportTextMarken)
  static Y_PreisReportTextMarken GetAllTM();
  static Y_PreisReportTextMarken GetDefaultTMPosDetailliert() { return GetAllTM(); }
  static Y_PreisReportTextMarken GetDefaultTMPosGruppiert();
  static Y_PreisReportTextMarken GetDefaultTMPosJeZeile();
  static Y_PreisReportTextMarken GetNeededTM() { return {}; }  // though IsNeededTM has one
  bool IsNeededTM(const Y_LStringW& key) const override { return key == L"pos"; }
  void AddNeedetTM() override { AddHead(std::make_unique<Y_PreisReportTextMarke>(L"pos")); }
};

class Y_PreisVergleichJePosReportTextMarken : public Y_PreisReportTextMarken {
  Y_CLASS(Y_PreisVergleichJePosReportTextMarken)
  static Y_PreisReportTextMarken GetAllTM();
  static Y_PreisReportTextMarken GetNeededTM() { return {}; }  // though IsNeededTM has one
  bool IsNeededTM(const Y_LStringW& key) const override { return key == L"pos"; }
  void AddNeedetTM() override { AddHead(std::make_unique<Y_PreisReportTextMarke>(L"pos")); }
};
