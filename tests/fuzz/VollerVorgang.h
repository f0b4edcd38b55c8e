#pragma once
#include "lumo/documents/YAbschlagsZahlung.h"
#include "lumo/documents/YAngebot.h"
#include "lumo/documents/YAuftrag.h"
#include "support/TestBeleg.h"

// A process with a window, an article with its parts list, a text and a subtotal, in a quote, an order and a down
// payment.
struct VollerVorgang : TestBeleg {
  static VollerVorgang& Get() {
    static auto* const test = new VollerVorgang;
    test->errors.Clear();
    return *test;
  }
  VollerVorgang() {
    AddZubehoer(AddFenster({.farbig = true, .mitRollladen = true}, 2), Artikel::Schlossgriff);
    AddArtikel();
    AddZeile(L"Y_TextEntry");
    AddZeile(L"Y_ZwSumEntry");
    Neu<Y_AbschlagsZahlung>(&Folge<Y_Auftrag>(*beleg));
    Speichere();
  }
  void TestBody() override {}
};
