#pragma once
#include "lumo/postab/YLumoVisitorHelper.h"
#include "platform/core/YError.h"

// Finds out what is wrong with the one entry that it visits. False: the check itself failed, see the error.
class Y_PosTabErrorChecker : public Y_PosTabEbenenVisitor {
  Y_CLASS(Y_PosTabErrorChecker)
  explicit Y_PosTabErrorChecker(Y_PosTabEntryError* fehler);  // empties them, and puts its findings there
  const Y_Error& GetError() const { return m_error; }

  bool VisitTextEntry(Y_TextEntry*) override { return true; }
  bool VisitZwSumEntry(Y_ZwSumEntry*) override { return true; }
  bool VisitUmbruchEntry(Y_UmbruchEntry*) override { return true; }
  bool VisitArtikelEntry(Y_ArtikelEntry* entry) override;
  bool VisitTechnikArtikelEntry(Y_TechnikArtikelEntry* entry) override;
  bool VisitKonstruktionsEntry(Y_KonstruktionsEntry* entry) override;
  bool VisitKonstruktionsVarEntry(Y_KonstruktionsVarEntry* entry) override;
  bool VisitSumPosTabEntry(Y_SumPosTabEntry* entry) override;
  bool VisitSumZubehoerEntry(Y_SumZubehoerEntry* entry) override;
  bool VisitZubehoerEntry(Y_ZubehoerEntry* entry) override;
  bool VisitTechnikZubehoerEntry(Y_TechnikZubehoerEntry* entry) override;
  bool VisitStueckListEntry(Y_StueckListEntry* entry) override;
  bool VisitTechnikStueckListEntry(Y_TechnikStueckListEntry* entry) override;
  bool VisitAnbauEntry(Y_AnbauEntry* entry) override;
  bool VisitImportedPositionEntry(Y_ImportedPositionEntry* entry) override;
  bool VisitImportedPosExtensionEntry(Y_ImportedPosExtensionEntry* entry) override;
  bool VisitImportedSubPositionEntry(Y_ImportedSubPositionEntry* entry) override;
  bool VisitImportedFolgeZubehoerEntry(Y_ImportedFolgeZubehoerEntry* entry) override;

 private:
  bool VisitEntry(IPosTabEntry& entry) override;  // what is checked for every kind
  bool CheckPosNbr(const IPosTabEntry& position);
  bool CheckMitMassen(IPosTabEntry* entry);
  bool CheckSumme(IPositionEntry* summe, const Y_LStringW& key);
  bool Add(bool ok, const Y_PosTabEntryError& fehler);  // answers ok

  Y_PosTabEntryError& m_fehler;
  Y_Error m_error;
};
