/*
 * Puts entries with set prices on a quote and builds one document that mixes positions,
 * accessories, part lines, sums and text lines. Zubehoer and Teil create an entry from article
 * data, give it to its owner and keep a reference, through which Stelle then sets count, price and
 * display. AddAlleArten works from top to bottom, because some of its later lines refer to entries
 * made before them.
 */
#pragma once
#include "EntryFixture.h"
#include "lumo/entries/YKonstruktionsVarEntry.h"
#include "lumo/entries/YSumPosTabEntry.h"
#include "lumo/entries/YTechnikArtikelEntry.h"
#include "lumo/prices/YPosTabEntryPreis.h"
#include "lumo/production/YTechnikStueckListEntry.h"
#include "lumo/subentries/YFreeZubehoerEntry.h"
#include "lumo/subentries/YStueckListEntry.h"
#include "lumo/subentries/YTechnikZubehoerEntry.h"
#include "support/TestTechnik.h"
#include "support/TestVariante.h"

// Fills the quote with every kind of entry, for tests of what is made of a whole document.
class AlleArtenFixture : public EntryFixture {
 protected:
  using EntryFixture::EntryFixture;
  using Darstellung = Y_AtZubehoerPreisDarst;

  static void SetPreis(IPosTabEntry& entry, double preis, double rabatt = 0) {
    bool changed = false;
    const auto bearbeiter = entry.CreatePreisBearbeiter(Mandant, 0);
    // ASSERT leaves only SetPreis, so a caller goes on after a failure; it also needs a function
    // that returns void.
    ASSERT_TRUE(bearbeiter->ChangeVerkaufsPreisTo(Betrag(preis), changed));
    ASSERT_TRUE(bearbeiter->ChangeRabattProzentExternTo(rabatt, changed));
  }
  template <class Kind = Y_FreeZubehoerEntry>
  Kind& Zubehoer(IPositionEntry& position, double preis, const Darstellung& darstellung, int stueck = 1) {
    auto neu = Fill<Kind>(&position, Artikel::Sonderteil);
    // Taken before the move: the entry itself stays where it is and only its owner changes, so the
    // reference holds while position keeps it.
    Kind& zubehoer = *neu;
    Verlange(position.AppendZubehoer(std::move(neu)), "accessory");
    Stelle(zubehoer, preis, darstellung, stueck);
    return zubehoer;
  }
  Y_StueckListEntry& Teil(IZubehoerEntry& zubehoer, double preis, const Darstellung& darstellung, int stueck = 1) {
    auto neu = Fill<Y_StueckListEntry>(&zubehoer, Artikel::Rosette);
    Y_StueckListEntry& teil = *neu;
    Verlange(zubehoer.AppendFolgeZubehoer(std::move(neu)), "part");
    Stelle(teil, preis, darstellung, stueck);
    return teil;
  }
  static void Stelle(auto& entry, double preis, const Darstellung& darstellung, int stueck) {
    // The price is entered while the entry shows its own, and only then comes the display asked
    // for, whichever that is.
    entry.SetPreisDarstellung(Darstellung::EinzelPreis().Get());
    entry.SetStueck(stueck);
    SetPreis(entry, preis);
    entry.SetPreisDarstellung(darstellung.Get());
  }

  void AddAlleArten() {
    AddZeile(L"Y_TextEntry");
    auto& gitter = AddArtikel(Artikel::Insektenschutz, 2);
    auto& griff = AddZubehoer(gitter, Artikel::Schlossgriff);
    auto& technik = Add(Fill<Y_TechnikArtikelEntry>(posTab, *TechnikArtikel()));
    technik.AppendZubehoer(Fill<Y_TechnikZubehoerEntry>(&technik, *TechnikArtikel(33.33)));
    technik.GetZubehoerListe()->pFirst()->AppendFolgeZubehoer(
        Fill<Y_TechnikStueckListEntry>(technik.GetZubehoerListe()->pFirst(), *TechnikArtikel(7.77)));
    auto& frei = AddPosition(*beleg, 3, 33.33, Stammdaten::Mwst7);
    Teil(Zubehoer(frei, 9.99, Darstellung::EinzelPreis(), 2), 1.11, Darstellung::EinzelPreis(), 4);
    auto& fenster = AddFenster({.breite = 1230, .farbig = true, .mitRollladen = true}, 3);
    AddZubehoer(fenster, Artikel::Fensterbank);
    Add(CreateVariante(fenster));
    AddZeile(L"Y_UmbruchEntry");
    AddZeile(L"Y_FreePositionEntry");
    AddSumme(griff);
    auto fuge = Fill<Y_SumPosTabEntry>(posTab, Artikel::Abdichtung);
    // Refers to gitter and fenster by their ids, so both have to exist already; the same goes for
    // griff in AddSumme.
    fuge->SetPosBezugsListe({gitter.GetKid(), fenster.GetKid()});
    Add(std::move(fuge));
    AddZeile(L"Y_ZwSumEntry");
  }
};
