/*
 * Lets a foreign position answer for the class named in its line. The kind questions compare that
 * stored name, and the reading steps of the base class use the answers to decide what to read.
 * Questions about splitting, handing on, procuring and delivering get a fixed no, whatever the
 * name is.
 */
#pragma once
#include "lumo/import/YImportedEntry.h"

// A foreign position. It keeps its place and its number, but goes into no other document.
class Y_ImportedPositionEntry : public Y_ImportedEntry<Y_PositionEntry> {
  Y_ENTRY_KIND(ImportedPositionEntry)
  explicit Y_ImportedPositionEntry(Y_PosTab* posTab) : Y_ImportedEntry(posTab) {}  // to be loaded or copied into
  Y_ImportedPositionEntry(const Y_ID& kid, Y_PosTab* posTab) : Y_ImportedEntry(kid, posTab) {}

  bool IsTechnikEntry() const override { return IsKonstruktionsEntry() || IsTechnikArtikelEntry(); }
  // StandsFor ignores case, so "y_textentry" matches as well. A name that fits none of these
  // comparisons makes them all false, and ReadArtikel then reads the line in full, with number,
  // picture and price.
  bool IsTextEntry() const override { return StandsFor(L"Y_TextEntry"); }
  bool IsZwSumEntry() const override { return StandsFor(L"Y_ZwSumEntry"); }
  bool IsFreeArtikelEntry() const override { return StandsFor(L"Y_FreeArtikelEntry"); }
  bool IsTechnikArtikelEntry() const override { return StandsFor(L"Y_TechnikArtikelEntry"); }
  bool IsSumPosTabEntry() const override { return StandsFor(L"Y_SumPosTabEntry"); }
  // True means that the name fits, not that the object is a Y_KonstruktionsEntry, so it does not
  // justify a static_cast to that class.
  bool IsKonstruktionsEntry() const override { return StandsFor(L"Y_KonstruktionsEntry"); }

  bool SupportsSplitting() const override { return false; }
  bool SupportsPosUebernahme() const override { return false; }
  bool SupportsKomplettUebernahme() const override { return false; }
  bool SupportsSummierteZubehoerDarstellung() const override { return false; }
  bool IsAnTransferBelegUebergebbar() const override { return false; }
  bool IsAnBAUebergebbar() const override { return false; }
  bool IsBeschaffbar() const override { return false; }
  bool IsLieferbar() const override { return false; }
  bool IsSplittbar() const override { return false; }
  bool IsAusVorgBelegUebernommen() const override { return false; }
  bool IsAusRefBelegUebernommen() const { return false; }
  bool IsInBeschaffungAktualisierbar() const override { return false; }
  bool SetTextBasis(const Y_LStringW&) override { return true; }  // it stays as it is

  bool DoAfterDelete() override;

 protected:
  // Narrower than in the base class: quantity and price are not offered for editing.
  unsigned GetEditCells() const override { return EditPosNbr | EditLangText; }
  bool AfterInsert(const Y_LumoCopySettings* copy) override;
  Y_String_Array GetRequiredKeys() const override;
  bool ReadLevelData(const Y_StammdatenLeser& leser, Y_Error& error) override;

 private:
  bool ReadBauNummern(const Y_ExchangeItemSequence& liste);
};
