/*
 * Fills documents with windows and accessories for the benchmarks. FensterBeleg creates a process
 * with one document, lets AddFenster fill it and keeps the pointer and the number of positions for
 * those that derive from it. Everything happens in the constructor, so a derived class starts with
 * a document that is already totalled.
 */
#pragma once
#include "host/Artikel.h"
#include "host/Technik.h"
#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/postab/YPosTabEntryFactory.h"
#include "lumo/subentries/YZubehoerEntry.h"
#include "support/TestVorgang.h"

// Adds numbered positions of two calculated windows, with that many handles as accessories, and totals the document.
inline bool AddFenster(IBeleg& beleg, int positionen, int zubehoere) {
  Y_PosTab& posTab = *beleg.GetPositionsDaten();
  posTab.SetPosNrInkrMode(InkrErsteEbene);
  // Created once and copied from for all positions, so that making the data is not repeated for
  // each line.
  const auto fenster = Technik::CreateDaten({.typ = Technik::Festfeld}), griff = Artikel::CreateDaten(Artikel::Griff);
  Y_ErrorLog log;
  bool ok = true;
  // The scope object lives as long as the loop and holds back updates of the document. It ends
  // before the totals below, which are then worked out once instead of after each line.
  for (const Y_PosTabModeScope ohneSummen(posTab, Y_PosTab::OhneBelegUpdate); ok && positionen > 0; --positionen) {
    auto neu = Y_PosTabEntryFactory::CreateKonstruktionsEntry(&posTab);
    // Kept because neu is empty once it has been moved into the table, while the accessories still
    // need their position.
    Y_KonstruktionsEntry& position = *neu;
    ok = position.SetPosTabEntryData(*fenster, log);
    position.SetStueck(2);
    ok = ok && posTab.AddTail(std::move(neu));
    for (int i = 0; ok && i < zubehoere; ++i) {
      auto zubehoer = Y_PosTabEntryFactory::CreateZubehoerEntry(&position);
      ok = zubehoer->SetPosTabEntryData(*griff, log) && position.AppendZubehoer(std::move(zubehoer));
    }
  }
  // The lines come first, since the document's totals build on them. With ok false, neither is
  // done.
  return ok && posTab.AktualisiereAlles() && beleg.AktualisiereAlles();
}

// A process with one such document, for a customer who pays in another currency.
struct FensterBeleg : TestVorgang {
  FensterBeleg(const Y_LStringW& className, int anzahl, int zubehoere)
      : TestVorgang(Ausland), beleg(&Neu(className)), positionen(anzahl) {
    Verlange(AddFenster(*beleg, positionen, zubehoere), "filling");
  }
  Y_PosTab& PosTab() const { return *beleg->GetPositionsDaten(); }

  IBeleg* beleg;
  const int positionen;
};
