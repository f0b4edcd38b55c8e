#pragma once
#include "lumo/production/YPosTabZaehlVisitor.h"
#include "platform/core/YPtrArray.h"
#include "platform/trade/YMenge.h"

class Y_PosTabGewichtsEntry {  // what one entry weighs, without those below it
 public:
  Y_ID kid;
  Y_LStringW artikelNr, bezeichnung;  // the second is left to the host
  Y_Menge menge;                      // of all pieces counted; without a unit
  double einzelGewicht = 0;           // of each unit of that quantity
};
class Y_PosTabEntryGewichte : public Y_PtrArray<Y_PosTabGewichtsEntry, Y_ListSingleTyp> {};

// Finds how heavy a document is. Each run adds to the ones before.
class Y_PosTabGewichtErmittler : public Y_PosTabZaehlVisitor {
  Y_CLASS(Y_PosTabGewichtErmittler)
  explicit Y_PosTabGewichtErmittler(int mode, IWorkerThread* thread = nullptr) : Y_PosTabZaehlVisitor(mode, thread) {}

  bool DoWork(Y_PosTab* posTab, const Y_PosTabEntryListe* filter = nullptr);  // filter: only these entries count
  const Y_PosTabEntryGewichte& GetGewichtListe() const { return m_gewichtListe; }
  Y_Menge GetGesamtGewicht() const;

 protected:
  bool AddGewicht(IPosTabEntry* entry, int faktor);
  bool Zaehle(IPosTabEntry& entry, int stueck) override { return AddGewicht(&entry, stueck); }

 private:
  Y_PosTabEntryGewichte m_gewichtListe;
};
