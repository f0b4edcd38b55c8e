#pragma once
#include "lumo/entries/YAnyEntryVisitor.h"
#include "platform/core/YError.h"
#include "platform/core/YMultiState.h"

// Prepares the copy of an entry, with its children, for a life of its own: the copy accepts the checker. False: it is
// not fit for use, and GetError says why.
class Y_PosTabEntryBaseSettingsChecker : public Y_AnyEntryVisitor {
  Y_CLASSNAME(Y_PosTabEntryBaseSettingsChecker)
  enum AT_Mode { Einzeln = 1, Keep = 2 };  // Keep: the whole table is copied, so references between entries stay
  Y_Error& GetError() { return m_error; }
  bool SharesTechnikDaten() const { return m_sharesTechnikDaten; }  // with its source: it must not be kept
  static void ResetSummiertesZubehoer(IPosTabEntry& entry);         // as a copy that has no sum

 protected:
  Y_PosTabEntryBaseSettingsChecker(int mode, Y_PosTab* ziel) : m_ziel(ziel), m_mode(std::uint32_t(mode)) {}
  virtual Kinds GetForbiddenKinds() const = 0;
  virtual bool Prepare(IPosTabEntry& entry, Kinds kind) = 0;  // the entry itself
  virtual bool DuplicatesTechnikDaten() const { return true; }
  virtual bool CanDoWithoutAnbauten() const { return true; }  // on those whose data cannot be copied

  bool IsKeep() const { return m_mode.IsStateSet(Keep); }
  static void SetStandard(IPosTabEntry& entry);
  static void SetStandardIfNachtragOrBedarf(IPosTabEntry& entry);
  static void ResetLife(IPositionEntry& position);  // dates, status and origin in a bill of quantities
  static void ResetRefs(IPositionEntry& position);
  Y_PosTab* const m_ziel;

 private:
  bool VisitEntry(IPosTabEntry& entry, Kinds kind) final;
  bool DuplicateTechnikDaten(IPosTabEntry& entry, Y_Error& error) const;
  Y_Error m_error;
  const Y_MultiState m_mode;
  bool m_sharesTechnikDaten = false;
};
