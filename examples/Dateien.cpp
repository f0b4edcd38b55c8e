/*
 * Converts standard paths to the platform's file names and saves exchange data as XML.
 */
#include "Dateien.h"

#include "Buero.h"
#include "Print.h"
#include "platform/core/YError.h"
#include "platform/core/YExchangeItem.h"

Y_FileName Datei(const std::filesystem::path& path) { return Y_FileName(Y_LStringW::FromUtf8(path.string())); }
// Appending an empty path adds the trailing separator, so "out" becomes "out/".
Y_FileName Verzeichnis(const std::filesystem::path& path) { return Datei(path / ""); }

void SchreibeXml(const Y_LStringW& wofuer, const Y_ExchangeItem& daten, const std::filesystem::path& path) {
  Y_Error error;
  Verlange(daten.SaveXML(Datei(path), error), "Daten speichern", error);
  Row(wofuer, Y_LStringW::FromUtf8(path.filename().string()));
}
