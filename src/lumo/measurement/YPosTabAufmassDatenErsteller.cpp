/*
 * Writes the constructions of a position table into the sequence document_items. The constructor
 * puts the sequence in place; DoWork then visits the rows, and VisitKonstruktionsEntry adds an
 * item with its descriptive data, the structure that a service returns for it, and its pieces. A
 * position that fails makes the result false, but the loop goes on and the errors gather in
 * GetError(). An abort ends the loop at the next row.
 */
#include "lumo/measurement/YPosTabAufmassDatenErsteller.h"

#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/services/YServiceCall.h"
#include "lumo/status/YPositionsStatus.h"
#include "platform/appfw/YYappfwModulHelper.h"
#include "platform/core/YEntlasse.h"
#include "platform/core/YErrorLog.h"
#include "platform/screen/YResource.h"
#include "platform/trade/YYtradeModulHelper.h"

using Ersteller = Y_PosTabAufmassDatenErsteller;

Ersteller::Y_PosTabAufmassDatenErsteller(IWorkSpace* workSpace, Item* document, IWorkerThread* thread)
    : Y_AufmassDatenErstellerBasis(workSpace, document, thread) {
  // Done before DoWork and whatever the table holds, so a table without constructions still gets
  // its sequence. VisitKonstruktionsEntry fails when it is missing.
  if (document) document->AddItemIfNew(std::make_unique<Sequence>(L"document_items"));
}

bool Ersteller::DoWork(Y_PosTab* posTab, const Y_AufmassExportSettings& settings) {
  if (!posTab || !m_root) return false;
  m_settings = settings;
  bool ok = true;
  int fertig = 0;
  for (IPositionEntry* entry : YHoldZeilen(*posTab)) {
    // Asked before each row: what was written up to then stays in the tree, but the result is
    // false.
    if (HasToAbort()) return false;
    // Passes the number of rows done before this one: with three rows the reports say 0, 1 and 2
    // of 3.
    ReportProgress(*entry, fertig++, posTab->Anzahl());
    if (entry->Visit(*this)) continue;
    // Added after the visit, so that the errors of the position are followed by the row they
    // belong to.
    GetError().AddTailDetailError(Y_LumoHelper::GetPosTabEntryIdentification(entry, true));
    ok = false;
  }
  return ok;
}

void Ersteller::ReportProgress(const IPositionEntry& entry, int fertig, int anzahl) const {
  Y_YappfwModulHelper::ReportThreadProgress(GetWorkerThread(), YTextOf(L"LUMO_PROCESS_POS"), entry.GetArtikelNr(),
                                            fertig, anzahl, false);
}

bool Ersteller::VisitKonstruktionsEntry(Y_KonstruktionsEntry* entry) {
  Sequence* const items = GetDocumentItems();
  if (!entry || !entry->GetPosState() || !items) return false;
  // Being left out is no failure, hence true. The test has to come before AddNew, or an empty
  // exp_item would remain in the sequence.
  if (entry->IsAlternativ() || entry->IsBedarf()) return true;

  Item& item = items->AddNew<Item>(L"exp_item");
  bool ok = AddItemData(*entry, item);
  // The operator &= evaluates its right side in any case, so the structure is fetched even when
  // the item data failed.
  ok &= AddTypAufbauData(*entry, item);
  Sequence& pieces = item.AddNew<Sequence>(L"item_pieces");
  // One exp_piece for each piece in the state of the position, whereas item_piece is the count
  // that the position itself gives.
  for (const Y_StueckStatus& stueck : entry->GetPosState()->GetConstIterator()) {
    Item& piece = pieces.AddNew<Item>(L"exp_piece");
    piece.AddItem(L"piece_id", stueck.GetKid());
    piece.AddItem(L"piece_id_extsys", stueck.GetExtSysKeyAsString());
    piece.AddItem(L"piece_number", stueck.GetBaunummerAsString());
  }
  return ok;
}

bool Ersteller::AddItemStdData(const IPositionEntry& entry, Item& item) {
  item.AddItem(L"item_id", entry.GetKid());
  item.AddItem(L"item_piece", entry.GetStueck());
  item.AddItem(L"item_key", entry.GetArtikelNr());
  item.AddItem(L"item_description", entry.GetKurzBez());
  // Held in ok so that a picture that fails does not keep the text from being written.
  const bool ok = AddItemImage(entry.GetPicture(), item);
  return AddMultiLanguageText(entry.GetMultiLanguageLangText(), item.AddNew<Item>(L"item_text")) && ok;
}

bool Ersteller::AddItemData(const IPositionEntry& entry, Item& item) {
  if (!AddItemStdData(entry, item)) return false;
  item.AddItem(L"item_id_extsys", entry.GetExtSysKey());
  item.AddItem(L"item_number", entry.GetPosNbr().ToString());
  item.AddItem(L"item_lv_number", entry.GetPosNbrArchitekt().ToString());
  AddPieceNote(entry.GetHinweisText(), &item, GetError());  // one can measure without it
  return true;
}

// Has three outcomes: no answer at all; a good answer, whose typaufbauinfo is hung into the item
// as a whole; or a bad one. In the last case the konstruktionslog, if it is there and readable,
// adds its entries to the errors.
bool Ersteller::AddTypAufbauData(const Y_KonstruktionsEntry& entry, Item& item) {
  const Y_TechnikModulKey& modul = entry.GetTechnicKey();
  const auto antwort = Y_ServiceCall(m_workSpace, &GetError())
                           .With(L"modulname", modul.GetModulName())
                           .With(L"modulsektion", modul.GetSection())
                           .With(L"grunddaten", X_Blob(entry.GetGrunddaten()))
                           .With(L"grunddaten_kurzbez", entry.GetGrunddatenKurzBez())
                           .With(L"nr", entry.GetArtikelNr())
                           .With(L"technikdaten", X_Blob(entry.GetTechnikdaten()))
                           .WithItem(L"technikmodulkey", modul)
                           .Ask(Y_ServiceCall::Inputsvc, L"$get_typaufbaudata");
  if (!antwort) return false;
  if (Y_YtradeModulHelper::IsServiceResultOK(antwort.get(), GetError())) {
    item.AddItem(antwort->ExtractItemAlive(L"typaufbauinfo"));
    return true;
  }
  const Y_ExchangeItem* const meldungen = antwort->GetItem(L"konstruktionslog");
  if (Y_ErrorLog log; meldungen && log.FromExchangeItem(meldungen)) log.ToError(GetError());
  return false;
}
