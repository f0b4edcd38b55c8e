#pragma once
#include "platform/core/XDataType.h"
#include "platform/core/YLStringW.h"
#include "platform/fwd.h"

class Y_BelegAufmassHeader {
 public:
  Y_FIELD(Y_LStringW, IsoLanguage)  Y_FIELD(Y_LStringW, IsoCurrency)
  X_Id GpId, VorgangId, BelegId;
  Y_LStringW GpNummer, VorgangsNummer, BelegNummer, BelegArt;
  bool Bearbeitet = false;
};
struct Y_BelegAufmassHelper {
  static bool WriteBelegAufmassDataFileHeader(Y_ExchangeItemClass* root, const Y_BelegAufmassHeader& header);
  static bool ReadBelegAufmassDataFileHeader(const Y_ExchangeItemClass* root, Y_BelegAufmassHeader& header,
                                             Y_Error& error);
};
class Y_AufmassProjektReader {
 public:
  Y_AufmassProjektReader(Y_ExchangeItemClass* ziel, IWorkerThread* thread);  // both stay the caller's
  bool DoWork(const Y_FileName& file, const Y_AufmassImportSettings& settings);
  const Y_Error& GetError() const;
  const Y_Error& GetHint() const;
};
