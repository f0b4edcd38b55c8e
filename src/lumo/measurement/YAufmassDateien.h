#pragma once
#include "lumo/fwd.h"
#include "platform/core/YFileName.h"

// The photos and other files that measured pieces name. They lie beside the measured file and go into the project
// folder. Cameras number their photos alike: where a name is taken by another file, the photo and its piece get the
// next free one. Nothing is replaced.
class Y_AufmassDateien {
 public:
  Y_AufmassDateien() = default;
  Y_AufmassDateien(const Y_VkVorgang* vorgang, const Y_AufmassImportSettings& settings);

  Y_FileName MakeName(const Y_FileName& ref);  // what the piece has to call it; of the reference only the name counts
  void Remember(const Y_FileName& name);       // a piece that is in the document names it
  bool Copy(Y_Error& error) const;             // those; false: with each that cannot be copied

 private:
  struct Datei {
    Y_FileName Quelle;
    bool Gemerkt = false;
  };
  bool IsFrei(const Y_FileName& name, const Y_FileName& quelle) const;

  Y_FileName m_quelle, m_ziel;            // folders; no project folder: empty
  std::map<Y_FileName, Datei> m_dateien;  // by their names in the project folder
};
