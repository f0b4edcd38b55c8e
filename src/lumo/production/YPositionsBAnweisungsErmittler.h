#pragma once
#include "lumo/production/YBAnweisungsVisitor.h"

// Lists the processing instructions of a construction and of what belongs to it.
class Y_PositionsBAnweisungsErmittler : public Y_BAnweisungsVisitor {
  Y_CLASS(Y_PositionsBAnweisungsErmittler)
  enum AT_Mode {
    FuerAnsicht = 1,   // a running number and the id of the instruction stand in front of each row
    MitLeeren = 0x200  // an entry without instructions has a row too, which ends behind its article number
  };
  explicit Y_PositionsBAnweisungsErmittler(int mode = FuerAnsicht) : Y_BAnweisungsVisitor(mode) {}

  bool DoWork(Y_KonstruktionsEntry* konstruktion, Y_ViewContainerSequenz& rows);           // appends
  bool DoWork(Y_KonstruktionsEntry* konstruktion, Y_ArtikelBAnweisungListe& anweisungen);  // replaces, with new ids
  static bool GetEmptyBearbeitungsDatenForView(const Y_KonstruktionsEntry* konstruktion, Y_ViewContainer& row);

 protected:
  void Edit(const IPosTabEntry& entry, Y_ArtikelBAnweisungListe& anweisungen, Y_ViewContainerSequenz& rows) override;
  bool AddBAnweisung(Y_ViewContainerSequenz* rows, int nummer, const Y_ID& entry, const Y_LStringW& artikelNr,
                     const Y_ArtikelBAnweisung* anweisung) const;

 private:
  int m_nummer = 1;
};
