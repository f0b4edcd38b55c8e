/*
 * Writes a document to an XML file in three steps that share one tree and one file name: find the
 * target and keep what is in it, build the tree, write it. The target comes first, so measures
 * that were not imported stop the export before any work on the data. Each step runs in Try, and
 * the first that fails ends the export.
 */
#include "lumo/measurement/YAufmassExportManager.h"

#include "lumo/documents/IBeleg.h"
#include "lumo/measurement/YAufmassDataExportXmlTags.h"
#include "lumo/measurement/YBelegAufmassDatenErsteller.h"
#include "platform/appfw/YAtVKBelegArt.h"
#include "platform/calc/YAufmassSettings.h"
#include "platform/calc/YBelegAufmass.h"
#include "platform/core/YExchangeVisitor.h"
#include "platform/core/YFSSession.h"
#include "platform/core/YSingletonManager.h"
#include "platform/screen/YResource.h"
#include "platform/trade/YDatenExportHelper.h"

using Manager = Y_AufmassExportManager;

namespace {
constexpr Y_LStringW s_namespace = L"urn:lumo:measurement:1.1";

// The tool hands back its measures in the file that it was given. Until they are imported they exist nowhere else; and
// then the document may never have been saved, so they stay beside the new file: "Aufmass Auftrag 7 (2).xml". So does a
// file that came back damaged, and one for another document of the same number.
bool KeepMasse(const Y_FileName& datei, const X_Id& beleg, Y_Error& error) {
  Y_ExchangeItemClass projekt(L"measurement_project");
  Y_BelegAufmassHeader header;
  if (!datei.Exists()) return true;
  // An unreadable file is no failure here, only one to be kept as a copy, so its reasons are
  // dropped.
  const bool lesbar = Y_AufmassProjektReader(&projekt, nullptr).DoWork(datei, {}) &&
                      Y_BelegAufmassHelper::ReadBelegAufmassDataFileHeader(&projekt, header, NoError());
  // An unmeasured file of this same document holds no measures to lose and is simply replaced.
  if (lesbar && !header.Bearbeitet && header.BelegId == beleg) return true;
  // Such measures stop the export even if they belong to another document.
  if (lesbar && header.Bearbeitet && !header.Uebernommen)
    return YFail(error, L"ERF_ERR_AUFMASS_NICHT_UEBERNOMMEN", {datei.GetFileName()});
  Y_FileName kopie = datei;
  // The copy's name starts out as the file's own, which exists, so the loop runs at least once and
  // begins with 2. Each name is built from the original one: after "Auftrag 7 (2)" comes "Auftrag
  // 7 (3)", not "Auftrag 7 (2) (3)".
  for (int nummer = 2; kopie.Exists(); ++nummer) {
    kopie.ChangeName(datei.GetName() + L" (" + MakeString(nummer) + L")");
    // An equal copy from before is enough, so exporting again does not add one more.
    if (Y_FS_Session::HaveSameContent(datei, kopie)) return true;
  }
  return Y_FS_Session::CopyRen(datei, kopie) ||
         YFail(error, L"YCORE_ERR_FILE", {datei.GetFileName(), kopie.GetFileName()});
}
}  // namespace

bool Manager::DoWork(IBeleg* beleg, const Y_AufmassExportSettings& settings) {
  if (!beleg) return false;
  ReportPhase(L"DATENZUSAMMMENSTELLEN");  // the key is spelled so
  Y_FileName datei;
  Y_ExchangeItemClass root(L"measurement_project");
  // Fills datei, which the last step writes to.
  const auto bereiteVor = [&](Y_Error& error) { return PrepareTargetFile(*beleg, settings, datei, error); };
  const auto erstelle = [&](Y_Error& error) {
    Y_BelegAufmassDatenErsteller ersteller(m_workSpace, &root, m_thread);
    const bool ok = ersteller.DoWork(beleg, settings);
    // Added after success too, since Try shows the reasons of a step that succeeded as hints.
    error.AddTailError(ersteller.GetError());
    return ok && AdaptXMLData(root);
  };
  if (!Try(L"ERF_ERR_BELEG_CREATE_AUFMASSDATEI_KEY", bereiteVor) ||
      !Try(L"ERF_ERR_BELEG_CREATE_AUFMASSDATEN_KEY", erstelle))
    return false;
  ReportPhase(L"PROCESS_BELEG_AUFMASS_DATA_CREATION");
  return Try(L"ERF_ERR_BELEG_CREATE_AUFMASSDATEI_KEY",
             [&](Y_Error& error) { return ExportiereAufmassData(root, datei, GetXmlExportTags(), error); });
}

bool Manager::PrepareTargetFile(const IBeleg& beleg, const Y_AufmassExportSettings& settings, Y_FileName& datei,
                                Y_Error& error) {
  const Y_LStringW name = YTextOf(L"AUFMASSDATEN_FILENAME", {beleg.GetBelegArt().GetT(), GetNameFuerDatei(beleg)});
  if (!Y_DatenExportHelper::PrepareTargetFile(name, settings.GetVerzeichnis(), L".xml", datei, error)) return false;
  // Has to come before the writer, which puts the new file in this place.
  if (!KeepMasse(datei, beleg.GetKid(), error)) return false;
  // Pictures that are switched off, or whose format is no file, need no folder.
  if (!settings.IsPictureExportEnabled() || !settings.GetPictureSettings().GetExportFormat().IsDatei()) return true;
  const Y_FileName bilder = Y_BelegAufmassDatenErsteller::GetBilderVerzeichnis(settings);
  if (Y_FS_Session::MakeDirIfNotExist(bilder, error)) return true;
  return YFail(error, L"STD_FILEERROR_15", {bilder.GetDir()});
}

bool Manager::AdaptXMLData(Y_ExchangeItemClass& root) {
  const Y_String_Array aufzaehlungen{L"profilart",
                                     L"profiltyp",
                                     L"verbindunganfang",
                                     L"verbindungende",
                                     L"bedienrichtung",
                                     L"oeffnungsrichtung",
                                     L"grifflage",
                                     L"document_type",
                                     L"connection_type",
                                     L"text_type",
                                     L"partner_relationship",
                                     L"action"};
  const Y_String_Array interne{L"griffdarstellungaktiv", L"griffdarstellen"};
  const bool ok = Y_XValueRenamer::Rename(root, Y_String_Set(aufzaehlungen), GetXmlExportEnumValues().GetTEnumValues());
  // Remove stands before ok, so the internal values go even when renaming has failed; the result
  // is false all the same.
  return Y_XValueRemover::Remove(root, Y_String_Set(interne)) && ok;
}

bool Manager::ExportiereAufmassData(const Y_ExchangeItemClass& root, const Y_FileName& datei,
                                    const Y_XmlExportTags& tags, Y_Error& error) {
  Y_DataXmlWriter writer(s_namespace);
  // The writer collects its errors itself, so they are passed on here for the message of Try.
  return writer.DoWork(datei, root, tags) || YFail(error, writer.GetError());
}

const Y_XmlExportTags& Manager::GetXmlExportTags() { return Y_Singleton<Y_AufmassDataExportXmlTags>::GetInstance(); }
const Y_XmlExportEnumValues& Manager::GetXmlExportEnumValues() {
  return Y_Singleton<Y_AufmassDataExportEnumValues>::GetInstance();
}
