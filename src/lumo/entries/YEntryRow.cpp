/*
 * Flattens one entry's values into a single grid row and hands it to the caller's list. Cells are
 * found by position alone, so the order of the calls is the column layout.
 */
#include "lumo/entries/YEntryRow.h"

#include "platform/appfw/YPictureHolder.h"

void Y_EntryRow::AppendTo(Y_ViewContainerSequenz& rows) const {
  auto row = std::make_unique<Y_ViewContainer>(L"ToView", rows.GetDataKind(), 33);
  const auto column = [&](const Column& column) {
    row->Add(column.Mode);
    row->Add(column.Value);
  };
  const auto cell = [&](const Y_ViewCell& cell) { row->Add(cell.value, cell.drawMode, cell.validator); };

  for (const Y_ViewValue& value : std::initializer_list<Y_ViewValue>{Changed, Kid, ClassName, ArtKey, ErrorLevel})
    row->Add(value);
  for (const Column* text : {&PosNbr, &PosNbrArchitekt, &PosNbrOnline, &Stueck, &Info}) column(*text);
  // Both branches have to fill the same two cells, or all later ones shift: 5 + 10 + 2 + 16 = 33.
  if (Picture && !Picture->IsEmpty()) {
    row->Add(PictureMode);
    Picture->AddToViewContainer(*row);
  } else {
    column(Bezeichnung);
  }
  column(LangTextSymbol);
  column(LangTextArt);
  row->Add(LangText);
  column(MengenSymbol);
  cell(Menge);
  column(ArtikelPreisSymbol);
  cell(ArtikelPreis);
  column(EinzelPreisSymbol);
  cell(EinzelPreis);
  cell(GesamtPreis);
  row->Add(Visible);
  rows.AddTail(std::move(row));
}
