/*
 * Chooses the reader and the checker for a received file by the source that its header names, and
 * hands both to Process of the base class. ProcessDatei makes the choice; the three format methods
 * differ in the pair they build and in what they first set in the header or the settings.
 */
#include "lumo/transfer/YTransferBelegImportManager.h"

#include "lumo/import/YBelegGutmannDatenEinleser.h"
#include "lumo/import/YBelegGutmannDatenPruefer.h"
#include "lumo/import/YBelegOrgadataDatenEinleser.h"
#include "lumo/import/YBelegOrgadataDatenPruefer.h"
#include "lumo/transfer/YBelegTransferDatenEinleser.h"
#include "lumo/transfer/YBelegTransferDatenPruefer.h"
#include "platform/calc/YTransferBelegHeader.h"

using Self = Y_TransferBelegImportManager;

Self::Beleg Self::ProcessDatei(const Datei& datei) {
  if (datei.Header.GetQuelle().IstGutmann()) return ProcessGutmannFormat(datei);
  // A source that neither test recognises is treated as a transfer file.
  return datei.Header.GetQuelle().IstOrgadata() ? ProcessOrgadataFormat(datei) : ProcessTransferBelegFormat(datei);
}

Self::Beleg Self::ProcessGutmannFormat(const Datei& datei) {
  // Both helpers are temporaries that live until Process returns, so nothing may keep a pointer to
  // them beyond that.
  return Process(datei, Y_BelegGutmannDatenEinleser(m_thread), Y_BelegGutmannDatenPruefer(m_thread));
}

// What these files call the partner's number names their dialect, and no customer.
Self::Beleg Self::ProcessOrgadataFormat(const Datei& datei) {
  datei.Header.PartnerPruefen = false;
  // Upper and lower case do not matter here. Reader and checker must get the same mode, so it is
  // determined once for both.
  const int mode = datei.Header.GetGpNummer().CompareNoCase(L"norlat") == 0
                       ? Y_TransferDatenEinleserBasis::ModeNorlat
                       : Y_TransferDatenEinleserBasis::ModeOrgadata;
  return Process(datei, Y_BelegOrgadataDatenEinleser(mode, m_thread), Y_BelegOrgadataDatenPruefer(mode, m_thread));
}

// A sender with this system always names himself, so his file cannot waive the check.
Self::Beleg Self::ProcessTransferBelegFormat(const Datei& datei) {
  // This can only switch the check on: true stays true, and false becomes true only for a sender
  // with this system.
  datei.Header.PartnerPruefen |= datei.Header.GetQuelle().IstQuend();
  // A copy, because the options come from the header of this one file and must not get into the
  // settings passed in.
  Y_TransferBelegImportSettings settings = datei.Settings;
  settings.SetTransferOptions(datei.Header.GetOptionen());
  return Process(datei, Y_BelegTransferDatenEinleser(m_thread), Y_BelegTransferDatenPruefer(m_thread), settings);
}
