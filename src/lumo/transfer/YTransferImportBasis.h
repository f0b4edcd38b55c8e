#pragma once
#include "lumo/process/YDateiManager.h"
#include "platform/core/YExchangeItem.h"

class Y_TransferImportBasis : public Y_DateiManager {  // of all that read a transfer file
 protected:
  using Y_DateiManager::Y_DateiManager;
  virtual bool CanProcessBeleg(const Y_TransferBelegHeader& header, Y_Error& error) const;  // all but shops and tenders
  static bool RequireQuelle(bool passt, Y_Error& error);

  // Reads the file and its header, and lets the work make of them what it can. Whatever the data make it throw is a
  // failure with a reason.
  using HeaderLeser = bool (*)(const Y_ExchangeItemClass* root, Y_TransferBelegHeader& header, Y_Error& error);
  using Arbeit = std::function<bool(Y_ExchangeItemClass& root, Y_TransferBelegHeader& header)>;
  bool Importiere(const Y_FileName& datei, HeaderLeser liesHeader, const Arbeit& arbeit);
};
