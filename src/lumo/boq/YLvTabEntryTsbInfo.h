#pragma once
#include "platform/core/YRecord.h"

// A supplement to the text of an entry, as the make that a bidder offers.
class Y_LvTabEntryTsbInfo : public Y_Record {
  Y_RECORD(Y_LvTabEntryTsbInfo)
  Y_LvTabEntryTsbInfo() = default;
  explicit Y_LvTabEntryTsbInfo(const Y_LStringW& lbl) : m_Lbl(lbl) {}
  Y_FIELD(Y_LStringW, Lbl)
  Y_FIELD(Y_LStringW, Text)
};

class Y_LvTabEntryTsbInfoListe : public Y_ObjArray<Y_LvTabEntryTsbInfo> {
  Y_CLASSNAME(Y_LvTabEntryTsbInfoListe)
  Y_ARCHIVE_OPS
  Y_EXCHANGE_OPS
};
