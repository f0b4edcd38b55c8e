#pragma once
#include "platform/appfw/IEnum.h"

// How data for others hold a long text: plain, as RTF or as an archive. In a CDATA section it is the same text.
#define Y_AT_LANGTEXTEXPORTFORMAT(V) \
  V(String, IsString, L"TEXTEXPORTFORMAT_STRING", 1) \
  V(RTFString, IsRTFString, L"TEXTEXPORTFORMAT_RTFSTRING", 2) \
  V(Binaer, IsBinaer, L"TEXTEXPORTFORMAT_BINAER", 3) \
  V(CDATA_String, IsCDATA_String, L"TEXTEXPORTFORMAT_CDATA_STRING", 4) \
  V(CDATA_RTFString, IsCDATA_RTFString, L"TEXTEXPORTFORMAT_CDATA_RTFSTRING", 5)
Y_ENUM(Y_AtLangtextExportFormat, Y_AT_LANGTEXTEXPORTFORMAT)
