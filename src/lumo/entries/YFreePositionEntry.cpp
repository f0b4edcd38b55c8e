/*
 * A new free position starts with one piece's worth of quantity and a hand-entered price basis,
 * and the user fills in the rest. Both constructors that take an ID end in InitOnePiece; the one
 * for loading and copying does not, since its values come from elsewhere. The remaining overrides
 * adapt what the shared entry kind does for print fields, import, insertion and the grid row.
 */
#include "lumo/entries/YFreePositionEntry.h"

#include "lumo/entries/YEntryRow.h"
#include "lumo/entries/YEntrySteps.h"
#include "lumo/import/YImportedPositionEntry.h"
#include "lumo/postab/YAtPosTabEntryArt.h"
#include "platform/appfw/YFieldContainer.h"

Y_FreePositionEntry::Y_FreePositionEntry(const Y_ID& kid, Y_PosTab* posTab) : Y_EntryKind(kid, posTab) {
  InitOnePiece();
}

Y_FreePositionEntry::Y_FreePositionEntry(const Y_ID& kid, const Y_LStringW& isoWaehrungsCode)
    : Y_EntryKind(kid, isoWaehrungsCode) {
  // Emptying comes first, so that the quantity and price basis set next are the ones that last.
  SetEmpty();
  InitOnePiece();
}

void Y_FreePositionEntry::InitOnePiece() {
  m_artikelMenge.SetHandeingabeMenge(1.0);
  InitPreisBasis(Y_AtArtikelPreisBasis::Handeingabe());
}

bool Y_FreePositionEntry::FillFieldContainer(const Y_LStringW& key, Y_FieldContainerItem& item,
                                             Y_FieldContainerInfo* info) const {
  if (!item.CompareKeys(key, L"POSITIONSTYP")) return Y_EntryKind::FillFieldContainer(key, item, info);
  item.GetValue().SetStringValue(Y_AtPosTabEntryArt::FreiePos().Get());
  return true;
}

bool Y_FreePositionEntry::CopyFromImportedPosTabEntry(const IPosTabEntry* other) {
  return CopyBaseDataFrom(dynamic_cast<const Y_ImportedPositionEntry*>(other), false);
}

bool Y_FreePositionEntry::AfterInsert(const Y_LumoCopySettings* copy) { return Y_EntrySteps::EnterTable(*this, copy); }

void Y_FreePositionEntry::FillRow(Y_EntryRow& row, Y_LumoAnsicht ansicht) const {
  Y_EntryKind::FillRow(row, ansicht);
  row.Stueck.Mode = row.Stueckzahl;
  row.Bezeichnung.Value = m_kurzBez;
  // Has to follow the base call, which fills the same row.
  row.LangTextSymbol = row.ArtikelPreisSymbol = {};
}
