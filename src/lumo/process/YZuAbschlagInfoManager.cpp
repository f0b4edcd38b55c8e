/*
 * Turns the flags of a totals line into one string of icon file names. The three variants fill a
 * flag record and leave the rest to GetSymbole, which alone knows the icons.
 */
#include "lumo/process/YZuAbschlagInfoManager.h"

Y_LStringW Y_ZuAbschlagInfoManager::GetSymbole(const Zeile& zeile) {
  // The order is that of the checks below: error and verrechnet give
  // "STABINFO_ER.GIF|STABINFO_VR.GIF".
  Y_String_Array symbole;
  if (zeile.error) symbole.AddTail(L"STABINFO_ER.GIF");
  if (zeile.gerundet) symbole.AddTail(L"STABINFO_RB.GIF");
  if (zeile.angepasst) symbole.AddTail(L"STABINFO_IN.GIF");
  if (zeile.verrechnet) symbole.AddTail(L"STABINFO_VR.GIF");
  if (zeile.variabel) symbole.AddTail(L"STABINFO_FR.GIF");
  return TokenListToString(symbole, L"|");
}

Y_LStringW Y_ZuAbschlagInfoManager::GetInfoSymboleFull(Y_LStringW& text, bool error, bool verrechnet, bool angepasst,
                                                       bool gerundet, bool variabel) {
  // Filled by position: the order must match the fields of Zeile, as two swapped bools would still
  // compile.
  return text = GetSymbole({error, verrechnet, angepasst, gerundet, variabel});
}

Y_LStringW Y_ZuAbschlagInfoManager::GetKundenRabattInfoSymbole(Y_LStringW& text, bool error, bool verrechnet) {
  return text = GetSymbole({.error = error, .verrechnet = verrechnet});
}

Y_LStringW Y_ZuAbschlagInfoManager::GetInfoSymbole(Y_LStringW& text, bool error) {
  return text = GetSymbole({.error = error});
}
