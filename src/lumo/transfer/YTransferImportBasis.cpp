/*
 * Reads a transfer file as XML, lets a function of the caller take the header from it, checks the
 * sender the header names, and only then hands tree and header to the caller's work.
 */
#include "lumo/transfer/YTransferImportBasis.h"

#include "lumo/managers/YTechnikSaetze.h"
#include "lumo/process/YGuarded.h"
#include "platform/appfw/YYappfwModulHelper.h"
#include "platform/calc/YTransferBelegHeader.h"

bool Y_TransferImportBasis::CanProcessBeleg(const Y_TransferBelegHeader& header, Y_Error& error) const {
  const Y_AtTransferBelegSrc& quelle = header.GetQuelle();
  return RequireQuelle(quelle.IstGutmann() || quelle.IstQuend() || quelle.IstSchueco() || quelle.IstOrgadata(), error);
}

bool Y_TransferImportBasis::RequireQuelle(bool passt, Y_Error& error) {
  return passt || YFail(error, L"ERF_ERR_TRANSFERBELEGSRC_INVALID_KEY");
}

bool Y_TransferImportBasis::Importiere(const Y_FileName& datei, HeaderLeser liesHeader, const Arbeit& arbeit) {
  constexpr Y_LStringW fehlerKey = L"ERF_ERR_BELEG_IMPORT_TRANSFER_DATEN_KEY";
  return YGuarded(m_error, Y_ErrorItemKey(fehlerKey), [&] {
    Y_Error gruende;
    const auto tree = Y_YappfwModulHelper::ReadXMLFile(datei, gruende);
    Y_ExchangeItemClass* const root = YItemClass(tree.get());
    Y_TransferBelegHeader header;
    // The tests stop at the first failure: without a tree no header is read, and the sender is
    // checked only once the header could be read.
    if (!tree || !YReadItem(tree.get(), gruende, [&] { return liesHeader(root, header, gruende); }) ||
        !CanProcessBeleg(header, gruende))
      return YFail(m_error, fehlerKey, {}, gruende);
    ReportPhase(L"LUMO_CREATE_BELEG_FROM_XML");
    // The tree dies with this lambda, so the work may keep no pointer into root.
    return YOhneVerwaisteSaetze([&] { return arbeit(*root, header); });
  });
}
