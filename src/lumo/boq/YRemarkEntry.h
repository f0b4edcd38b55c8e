/*
 * Table entry that lets its text be taken over and reports zero pieces for takeover.
 */
#pragma once
#include "lumo/boq/YLvTabEntry.h"

// A text between the items.
class Y_RemarkEntry final : public Y_LvTabEntry {
  Y_LVTABENTRY(RemarkEntry)
  bool SupportsTextUebernahme() const override { return true; }
  int GetUebernehmbareStueckZahl() const { return 0; }
  int GetInNachfolgerUebernommeneStkZahl() const { return 0; }
};
