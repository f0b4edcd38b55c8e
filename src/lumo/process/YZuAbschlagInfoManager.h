#pragma once
#include "platform/core/YObject.h"

// The icons beside the amount of a totals line, as the grid wants them: file names between "|". The last three also set
// the text.
class Y_ZuAbschlagInfoManager : public IObject {
  Y_CLASS(Y_ZuAbschlagInfoManager)
  struct Zeile {
    bool error = false, verrechnet = false, angepasst = false, gerundet = false, variabel = false;
  };
  static Y_LStringW GetSymbole(const Zeile& zeile);
  static Y_LStringW GetInfoSymboleFull(Y_LStringW& text, bool error, bool verrechnet, bool angepasst, bool gerundet,
                                       bool variabel);
  static Y_LStringW GetKundenRabattInfoSymbole(Y_LStringW& text, bool error, bool verrechnet);
  static Y_LStringW GetInfoSymbole(Y_LStringW& text, bool error);
};
