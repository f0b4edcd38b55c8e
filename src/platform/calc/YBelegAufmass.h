#pragma once
#include "platform/core/XDataType.h"
#include "platform/core/YError.h"
#include "platform/core/YLStringW.h"
#include "platform/fwd.h"

class Y_BelegAufmassHeader {  // whose measurements a file holds
 public:
  Y_FIELD(Y_LStringW, IsoLanguage)
  Y_FIELD(Y_LStringW, IsoCurrency)
  X_Id GpId, VorgangId, BelegId;
  Y_LStringW GpNummer, VorgangsNummer, BelegNummer, BelegArt;
  bool Bearbeitet = false;   // set by the measuring tool
  bool Uebernommen = false;  // set by the import: the measures are in the document

 private:
  friend struct Y_BelegAufmassHelper;
  void Fields(Y_Fields& f);
};
struct Y_BelegAufmassHelper {  // the item "header" in the root; readers require the document's id
  static bool WriteBelegAufmassDataFileHeader(Y_ExchangeItemClass* root, const Y_BelegAufmassHeader& header);
  static bool ReadBelegAufmassDataFileHeader(const Y_ExchangeItemClass* root, Y_BelegAufmassHeader& header,
                                             Y_Error& error);
  static bool MarkAsUebernommen(const Y_FileName& file, Y_Error& error);  // leaves all else in it as it is
};

class Y_AufmassProjektReader {  // puts the content of a measurement file into the target
 public:
  Y_AufmassProjektReader(Y_ExchangeItemClass* ziel, IWorkerThread* thread) : m_ziel(ziel), m_thread(thread) {}
  bool DoWork(const Y_FileName& file, const Y_AufmassImportSettings& settings);
  const Y_Error& GetError() const { return m_error; }
  const Y_Error& GetHint() const { return m_hint; }  // what a file that could be read has to say

 private:
  Y_ExchangeItemClass* m_ziel;  // both stay the caller's
  IWorkerThread* m_thread;
  Y_Error m_error, m_hint;
};
