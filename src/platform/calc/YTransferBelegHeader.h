#pragma once
#include "platform/calc/YAtTransferBelegSrc.h"
#include "platform/calc/YTransferBelegSettings.h"
#include "platform/core/YLStringW.h"
#include "platform/fwd.h"

class Y_TransferBelegHeader {  // where a transfer file comes from
 public:
  Y_FIELD(Y_AtTransferBelegSrc, Quelle)
  Y_FIELD(Y_BelegTransferOptions, Optionen)
  Y_FIELD(Y_LStringW, GpNummer)
  Y_FIELD(Y_LStringW, UUIdVorgang)
  Y_FIELD(Y_LStringW, Bezeichnung)
  bool PartnerPruefen = true;  // the receiver checks that he knows the sender

 private:
  friend struct Y_BelegTransferHelper;
  void Fields(Y_Fields& f);  // all but the source
};

// The item "header" in the root of a transfer file. Readers require its source; the short form reads nothing else.
struct Y_BelegTransferHelper {
  static constexpr int Version = 4;
  static bool WriteTransferBelegDataFileHeader(Y_ExchangeItemClass* root, const Y_TransferBelegHeader& header);
  static bool ReadTransferBelegDataFileHeader(const Y_ExchangeItemClass* root, Y_TransferBelegHeader& header,
                                              Y_Error& error);
  static bool ReadTransferBelegDataShortFileHeader(const Y_ExchangeItemClass* root, Y_TransferBelegHeader& header,
                                                   Y_Error& error);
};
