#pragma once
#include <map>
#include <string>
#include <string_view>

// The files of a zip archive that this program has just written, by name. Empty: it is not whole.
std::map<std::string, std::string> YUnzip(std::string_view bytes);
