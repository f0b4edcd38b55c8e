/*
 * Keeps the one screen host that questions to the user go through. While none is set, a static
 * host stands in with the default answers, so YGetScreenHost always has an object to return. A
 * host has to be unset before it is destroyed.
 */
#include "platform/screen/IScreenHost.h"

namespace {
IScreenHost& NoScreen() {
  static IScreenHost host;
  return host;
}
IScreenHost* s_host = nullptr;
}  // namespace

IScreenHost& YGetScreenHost() { return s_host ? *s_host : NoScreen(); }
void YSetScreenHost(IScreenHost* host) { s_host = host; }

int IScreenHost::ShowMessage(Y_Message&, const Y_Report*) { return 0; }
Y_FileName IScreenHost::GetOpenFileName(const Y_FileName&, const Y_FileFilter&, const Y_LStringW&) { return {}; }
bool IScreenHost::EditFormel(Y_Pac_Model_FormelEdit&, const Y_LStringW&) { return false; }
bool IScreenHost::ChooseAusfuehrungen(const Y_PreisTabelle&, Y_LStringW&) { return true; }
void IScreenHost::SetWaitText(const Y_LStringW&) {}
bool IScreenHost::OpenDocument(const Y_FileName&, Y_Error&) { return true; }

Y_LStringW Y_Pac_Model_FormelEdit::GetNewFormelInOneLine() const {
  Y_LStringW line = m_NewFormel;
  // The pair goes first; otherwise "\r\n" would turn into two blanks.
  line.Replace(L"\r\n", L" ");
  line.Replace(L"\n", L" ");
  line.Replace(L"\r", L" ");
  return line;
}
