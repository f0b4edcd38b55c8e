/*
 * Accepts a document only if its header names the web shop as the source, then hands the file to
 * the base's Process with the web shop's own reader and checker.
 */
#include "lumo/import/YWebShopBelegImportManager.h"

#include "lumo/import/YBelegWebShopDatenEinleser.h"
#include "lumo/import/YBelegWebShopDatenPruefer.h"
#include "platform/calc/YTransferBelegHeader.h"

bool Y_WebShopBelegImportManager::CanProcessBeleg(const Y_TransferBelegHeader& header, Y_Error& error) const {
  return RequireQuelle(header.GetQuelle().IstWebshop(), error);
}

auto Y_WebShopBelegImportManager::ProcessDatei(const Datei& datei) -> Beleg {
  return Process(datei, Y_BelegWebShopDatenEinleser(m_thread), Y_BelegWebShopDatenPruefer(m_thread));
}
