#pragma once
#include <filesystem>

#include "platform/core/YFileName.h"
#include "platform/fwd.h"

// The files that the example writes. The last function also names the file on the console.
Y_FileName Datei(const std::filesystem::path& path);
Y_FileName Verzeichnis(const std::filesystem::path& path);
void SchreibeXml(const Y_LStringW& wofuer, const Y_ExchangeItem& daten, const std::filesystem::path& path);
