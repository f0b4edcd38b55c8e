/*
 * Finds a name in the project folder for each photo that measured pieces refer to, and copies the
 * photos there afterwards. The calls have an order: MakeName enters a name and its source in the
 * map, Remember marks names that it finds there, and Copy takes only the marked ones. A name that
 * has been given out stays reserved for its source, even while no file of that name exists.
 */
#include "lumo/measurement/YAufmassDateien.h"

#include "lumo/process/YVkVorgang.h"
#include "platform/appfw/YYappfwModulHelper.h"
#include "platform/calc/YAufmassSettings.h"
#include "platform/core/YError.h"
#include "platform/core/YFSSession.h"
#include "platform/screen/YResource.h"
#include "platform/trade/YDatenExportHelper.h"

using Dateien = Y_AufmassDateien;

Dateien::Y_AufmassDateien(const Y_VkVorgang* vorgang, const Y_AufmassImportSettings& settings)
    : m_quelle(settings.GetDatei().GetDir(), true) {
  if (!vorgang || vorgang->GetProjektVerzeichnis().IsEmpty()) return;
  Y_LStringW pfad = vorgang->GetProjektVerzeichnis().GetFolder().GetDir();
  if (settings.IsUnterVerzeichnis()) pfad += YTextOf(L"PROJEKTVERZEICHNIS_SUBDIR_AUFMASS");
  m_ziel = Y_FileName(pfad, true);
}

// "IMG_1.jpg", "IMG_1 (2).jpg", "IMG_1 (3).jpg" ...
Y_FileName Dateien::MakeName(const Y_FileName& ref) {
  const Y_FileName eigener(Y_FileName::MakeCorrectFileName(ref.GetName() + ref.GetExtenstion()));
  const Y_FileName quelle(m_quelle.GetDir() + eigener.GetFileName());
  Y_FileName name = eigener;
  for (int nummer = 2; !IsFrei(name, quelle); ++nummer) {
    name = eigener;
    const Y_LStringW stamm = Y_YappfwModulHelper::LimitStringTo(eigener.GetName(), 60);  // leaves room for the number
    name.ChangeName(stamm + L" (" + MakeString(nummer) + L")");
  }
  // A name given out before keeps its entry, and with it the mark that Remember may have set.
  m_dateien.try_emplace(name, Datei{quelle});
  return name;
}

// A photo that is missing could be any: it never takes the place of another one.
bool Dateien::IsFrei(const Y_FileName& name, const Y_FileName& quelle) const {
  if (const auto datei = m_dateien.find(name); datei != m_dateien.end()) return datei->second.Quelle == quelle;
  const Y_FileName ziel(m_ziel.GetDir() + name.GetFileName());
  // A target with the same content counts as free, so reading the same measurement again makes no
  // second copy of its photos.
  return m_ziel.IsEmpty() || !ziel.Exists() || Y_FS_Session::HaveSameContent(quelle, ziel);
}

void Dateien::Remember(const Y_FileName& name) {
  if (const auto datei = m_dateien.find(name); datei != m_dateien.end()) datei->second.Gemerkt = true;
}

bool Dateien::Copy(Y_Error& error) const {
  const auto gemerkt = [](const auto& datei) { return datei.second.Gemerkt; };
  // Having nothing to copy is a success, and the project folder is not even prepared then.
  if (m_ziel.IsEmpty() || std::ranges::none_of(m_dateien, gemerkt)) return true;
  bool ok = Y_DatenExportHelper::PrepareTargetDir(m_ziel, error);
  for (const auto& [name, datei] : m_dateien) {
    const Y_FileName ziel(m_ziel.GetDir() + name.GetFileName());
    if (!datei.Gemerkt || (datei.Quelle.Exists() && ziel.Exists())) continue;  // it is there; a missing one is reported
    if (!Y_FS_Session::CopyRen(datei.Quelle, ziel))
      ok = YFail(error, L"ERF_ERR_AUFMASS_DATEI_KOPIE", {datei.Quelle.GetFileName(), ziel.GetFileName()});
  }
  return ok;
}
