#pragma once
#include "lumo/postab/YSumZubehoerVisitorBasis.h"
#include "lumo/subentries/YSubPositionsListe.h"
#include "platform/core/YObjSet.h"

// Finds in how many variants the article of one accessory occurs among those that a sum would cover: summing makes them
// all alike, so the user is asked which one shall hold.
class Y_ZubehoerForSumZubehoerVergleicher : public Y_SumZubehoerVisitorBasis {
  Y_CLASS(Y_ZubehoerForSumZubehoerVergleicher)
  using Y_SumZubehoerVisitorBasis::Y_SumZubehoerVisitorBasis;
  bool DoWork(const Y_ID& startPosition, const Y_ID& referenzZubehoer);
  bool GetZubehoerListe(Y_SubPositionsListe& liste) const;  // the reference, then each other variant, nearest first

  // Append what tells variants apart; the order of a parts list does not.
  static bool ZubehoerToString(Y_ZubehoerEntry* zubehoer, Y_LStringW& text);
  static bool FolgeZubehoerListeToString(Y_FolgeZubehoerListe* liste, Y_LStringW& text);

  bool VisitZubehoerEntry(Y_ZubehoerEntry* entry) override;
  bool VisitSumZubehoerEntry(Y_SumZubehoerEntry* entry) override;

 private:
  void AddVariante(Y_ZubehoerEntry* zubehoer);  // unless there is one like it

  Y_ID m_artikel;
  Y_String_Set m_varianten;
  Y_SubPositionsListe m_zubehoer;
};
