#pragma once
#include "lumo/postab/YPosNummer.h"
#include "platform/core/YFileName.h"
#include "platform/core/YRecord.h"

// Small sets of options that the host fills, hands to one operation, and may keep. All are off at first.

#define Y_OPTION(Name) /* Y_OPTION(WithAlt): WithAlt, SetWithAlt */ \
 private:                                                                                           \
  bool m_##Name = false;                                                                            \
 public:                                                                                            \
  bool Name() const { return m_##Name; }                                                            \
  void Set##Name(bool value) { m_##Name = value; }

class Y_AuswertungsWechselSettings : public Y_Record {  // what a new evaluation of a document covers
  Y_RECORD(Y_AuswertungsWechselSettings)
  void Reset() { *this = {}; }
  Y_OPTION(WithArtikel)
  Y_OPTION(WithAnbauten)
  Y_OPTION(WithZubehoere)
  Y_OPTION(WithKonstruktionen)
  Y_OPTION(WithFreePosTabEntrys)
  Y_OPTION(CheckRenew)  // what cannot be evaluated anew keeps its price
};

class Y_PosTabReportSettings : public Y_Record {  // what the reports of a position table show
  Y_RECORD(Y_PosTabReportSettings)
  void Init() { *this = {}; }
  void Reset() { *this = {}; }
  Y_OPTION(WithAlt)
  Y_OPTION(WithSummen)
  Y_OPTION(WithPosHeader)
};

class Y_LumoCopySettings : public Y_Record {  // what copied positions keep
  Y_RECORD(Y_LumoCopySettings)
  Y_LumoCopySettings() = default;
  explicit Y_LumoCopySettings(bool keep);
  Y_OPTION(KeepPosNr)
  Y_OPTION(KeepPosNrInt)
  Y_OPTION(KeepPosLvNr)
  Y_OPTION(KeepPosBauNr)
  Y_OPTION(KeepAlternativ)
  Y_OPTION(KeepPreise)  // of pieces that are sold already, whatever the conditions are by now. Not stored
};

class Y_LumoNumerateSettings : public IObject {  // where a new numbering of a position table starts
  Y_CLASS(Y_LumoNumerateSettings)
  const Y_PosNummer& GetStartNbr() const { return m_startNbr; }
  void SetStartNbr(const Y_PosNummer& nummer) { m_startNbr = nummer; }
  void SetStartNbr(const Y_LStringW& text);

 private:
  Y_PosNummer m_startNbr;
};

class Y_LumoRabattierungsSettings : public Y_Record {  // how another discount scheme treats a document
  Y_RECORD(Y_LumoRabattierungsSettings)
  Y_OPTION(UseInitialRG)  // the discount group that the article had at first
};

class Y_LumoSortSettings : public IObject {  // how a position table is sorted
  Y_CLASS(Y_LumoSortSettings)
  bool IsSortAsc() const { return m_asc; }
  bool IsSortDesc() const { return !m_asc; }
  void SetSortAsc() { m_asc = true; }
  void SetSortDesc() { m_asc = false; }
  bool IsSortByPosNbr() const { return m_by == By::PosNbr; }
  bool IsSortByLvNbr() const { return m_by == By::LvNbr; }
  void SetSortByPosNbr() { m_by = By::PosNbr; }
  void SetSortByLvNbr() { m_by = By::LvNbr; }

  // Where lines without number go
  bool IsModeAttachToPrevious() const { return m_mode == Mode::Previous; }
  bool IsModeAttachToFollower() const { return m_mode == Mode::Follower; }
  bool IsModeAppend() const { return m_mode == Mode::Append; }
  void SetModeAttachToPrevious() { m_mode = Mode::Previous; }
  void SetModeAttachToFollower() { m_mode = Mode::Follower; }
  void SetModeAppend() { m_mode = Mode::Append; }

 private:
  enum class By { PosNbr = 1, LvNbr = 2 };
  enum class Mode { Previous = 1, Follower = 2, Append = 3 };
  bool m_asc = true;
  By m_by = By::PosNbr;
  Mode m_mode = Mode::Previous;
};

class Y_ErpDatenExportSettings : public Y_Record {  // how the calculation data of a document are exported
  Y_RECORD(Y_ErpDatenExportSettings)
  void Init();  // opens the file; no scheme; the directories of the system
  Y_OPTION(WithReCalc)
  Y_OPTION(WithOpenDoc)
  Y_FIELD(Y_ID, Kalkschema)
  Y_FIELD(Y_FileName, SrcFileName)
  Y_FIELD(Y_FileName, DestDirectory)
};
