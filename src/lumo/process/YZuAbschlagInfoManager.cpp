#include "lumo/process/YZuAbschlagInfoManager.h"

Y_LStringW Y_ZuAbschlagInfoManager::GetInfoSymboleFull(Y_LStringW& text, bool error, bool verrechnet, bool angepasst,
                                                       bool gerundet, bool variabel) {
  Y_String_Array symbole;
  if (error) symbole.AddTail(L"STABINFO_ER.GIF");
  if (gerundet) symbole.AddTail(L"STABINFO_RB.GIF");
  if (angepasst) symbole.AddTail(L"STABINFO_IN.GIF");
  if (verrechnet) symbole.AddTail(L"STABINFO_VR.GIF");
  if (variabel) symbole.AddTail(L"STABINFO_FR.GIF");
  return text = TokenListToString(symbole, L"|");
}

Y_LStringW Y_ZuAbschlagInfoManager::GetKundenRabattInfoSymbole(Y_LStringW& text, bool error, bool verrechnet) {
  return GetInfoSymboleFull(text, error, verrechnet, false, false, false);
}

Y_LStringW Y_ZuAbschlagInfoManager::GetInfoSymbole(Y_LStringW& text, bool error) {
  return GetKundenRabattInfoSymbole(text, error, false);
}
