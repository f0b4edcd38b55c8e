#pragma once
#include "platform/appfw/YViewContainer.h"

// The row of an entry in the host's grid, by name. All kinds write the same 33 cells; most columns are a draw mode
// followed by a value. As it is made here, it is a row with nothing in it.
struct Y_EntryRow {
  static constexpr int Normal = 0, Leer = 1, Stueckzahl = 0x10, Bild = 0x100, Skizze = 0x300,
                       Ruecknehmbar = 0x1000;                           // draw modes
  static constexpr int ArtText = 5, ArtZwischensumme = 6, ArtWare = 7;  // what the long text belongs to
  struct Column {
    int Mode = Leer;
    Y_ViewValue Value = Y_LStringW();
  };

  bool Changed = false;
  Y_ID Kid;
  Y_LStringW ClassName;
  Y_ID ArtKey;  // describes its position kind
  int ErrorLevel = 0;
  Column PosNbr, PosNbrArchitekt, PosNbrOnline;
  Column Stueck{Leer, 0};
  Column Info;
  Column Bezeichnung;
  const Y_PictureHolder* Picture = nullptr;  // stands in the place of the designation
  int PictureMode = Bild;
  Column LangTextSymbol;
  Column LangTextArt{Normal, ArtWare};
  Y_ArchiveRef LangText;
  Column MengenSymbol;
  Y_ViewCell Menge{0.0, Leer, nullptr};
  Column ArtikelPreisSymbol;
  Y_ViewCell ArtikelPreis{Y_Currency(), Leer, nullptr};
  Column EinzelPreisSymbol;
  Y_ViewCell EinzelPreis{Y_Currency(), Leer, nullptr}, GesamtPreis{Y_Currency(), Leer, nullptr};
  bool Visible = true;

  void AppendTo(Y_ViewContainerSequenz& rows) const;
};
