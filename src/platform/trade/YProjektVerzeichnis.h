#pragma once
#include "platform/core/YFileName.h"
#include "platform/core/YRecord.h"
#include "platform/fwd.h"

class Y_ProjektVerzeichnis : public Y_Record {  // root folder and the process's part below it
  Y_RECORD(Y_ProjektVerzeichnis)
  void SetRootFolder(const Y_FileName& root);
  void SetFolderVorgPart(const Y_LStringW& name);
  Y_FileName GetFolder() const;
  bool IsEmpty() const { return m_stamm.IsEmpty() && m_vorgang.IsEmpty(); }

 private:
  friend struct Y_ProjektVerzeichnisManager;
  Y_FileName m_stamm;
  Y_LStringW m_vorgang;  // one name: never leaves the root folder
};
struct Y_ChangeVorgangProjectDirSettings {
  Y_ProjektVerzeichnis Neu;
  bool DateienMitnehmen = true;
};
struct Y_ProjektVerzeichnisManager {
  static Y_ProjektVerzeichnis CreateFromLegacy(const Y_FileName& folder);  // its last part becomes the process's
  // False: the new folder holds files, lies inside the old one, or is none. A root folder itself never moves.
  static bool CanChangeProjectDir(const Y_ProjektVerzeichnis& alt, const Y_ChangeVorgangProjectDirSettings& settings);
  // The folder that holds now: the old one after a failure, whose reason goes to the active error handler.
  static Y_ProjektVerzeichnis ChangeProjectDir(const Y_ProjektVerzeichnis& alt,
                                               const Y_ChangeVorgangProjectDirSettings& settings);
};
class Y_DateiAblage : public Y_FileNameList {  // files of a process
 public:
  Y_EXCHANGE_OPS  // adds to the process item
};
