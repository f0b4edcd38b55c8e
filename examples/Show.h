#pragma once
#include <filesystem>

class Buero;

// The chapters of the example. The first fills the process; the others write their files into the folder.
void ShowZehnFenster(Buero& buero);
void ShowAbschlaege(Buero& buero);
void ShowAusschreibung(Buero& buero, const std::filesystem::path& folder);
void ShowBuecher(Buero& buero, const std::filesystem::path& folder);
void ShowBerichte(Buero& buero, const std::filesystem::path& folder);
void ShowDruckdaten(Buero& buero, const std::filesystem::path& folder);
void ShowTransfer(Buero& buero, const std::filesystem::path& folder);
void ShowFremdsysteme(Buero& buero, const std::filesystem::path& folder);
void ShowERechnungen(Buero& buero, const std::filesystem::path& folder);
