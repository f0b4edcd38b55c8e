/*
 * Fixture for tests of position tables: Baue builds a table from a line of numbers and Nummern
 * writes a table back in the same form, so a test can compare the two as text.
 */
#pragma once
#include <sstream>

#include "lumo/postab/YPosTabEntryFactory.h"
#include "platform/screen/YResource.h"
#include "support/TestBeleg.h"

// Tables written as their numbers: "1 T1 2.1 Z1" has two positions, a text and a subtotal.
class Tabelle : public TestBeleg {
 protected:
  using Factory = Y_PosTabEntryFactory;

  Tabelle() { Verlange(YGetResource()->Load(Y_FileName(L"res", true), L"de", NoError()), "texts"); }
  // The resource outlives the fixture, so its texts are cleared for whatever runs next.
  ~Tabelle() override { *YGetResource() = {}; }

  void Baue(const Y_LStringW& nummern) {
    posTab->RemoveAll();
    std::wistringstream worte{std::wstring(nummern)};
    for (std::wstring nummer; worte >> nummer;) {
      // The first letter picks the kind of entry and also stays part of the number set below.
      IPositionEntry& zeile = nummer[0] == L'T'   ? AddZeile(L"Y_TextEntry")
                              : nummer[0] == L'Z' ? AddZeile(L"Y_ZwSumEntry")
                                                  : AddArtikel();
      zeile.SetPosNbr(Y_LStringW(nummer));
    }
  }

  Y_LStringW Nummern() const {
    Y_LStringW text;
    for (const IPositionEntry* zeile : *posTab)
      text += (text.IsEmpty() ? Y_LStringW() : L" ") + zeile->GetPosNbr().ToString();
    return text;
  }
};
