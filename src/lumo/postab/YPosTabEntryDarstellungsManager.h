#pragma once
#include "lumo/entries/YAnyEntryVisitor.h"
#include "platform/core/YError.h"
#include "platform/core/YID.h"

// How the entries below positions are to be shown: a rule each for accessories, extensions and follow-up accessories.
class Y_DarstellungsParam {
 public:
  struct Entry {
    bool changeIntern = false, changePosArt = false, changePreisDarstellung = false;
    bool intern = false;
    Y_LStringW preisDarstellung = {};  // a key of Y_AtZubehoerPreisDarst
    Y_ID posArt = {};                  // of surcharge factors only: 901 for standard, else a group of alternatives
  };

  const Entry& operator[](int index) const { return m_vorschriften[std::size_t(std::clamp(index, 0, 2))]; }
  Entry& operator[](int index) { return const_cast<Entry&>(std::as_const(*this)[index]); }
  const Entry& GetZubDarstVorschrift() const { return m_vorschriften[0]; }
  const Entry& GetPosExtDarstVorschrift() const { return m_vorschriften[1]; }
  const Entry& GetFolgeZubDarstVorschrift() const { return m_vorschriften[2]; }

 private:
  std::array<Entry, 3> m_vorschriften;
};

// Applies the rules to the entry that it visits and to those below it; imported ones stay as they are.
class Y_PosTabEntryDarstellungsManager : public Y_AnyEntryVisitor {
  Y_CLASS(Y_PosTabEntryDarstellungsManager)
  explicit Y_PosTabEntryDarstellungsManager(const Y_DarstellungsParam& param) : m_param(param) {}
  const Y_Error& GetError() const { return m_error; }

 private:
  bool VisitEntry(IPosTabEntry& entry, Kinds kind) override;
  void ChangeDarstellungForPosExtension(IPosExtensionEntry& extension) const;

  const Y_DarstellungsParam m_param;
  Y_Error m_error;
};
