/*
 * Holds what a partner's document carries besides the general transfer data, such as the partner's
 * numbers for it and whether positions were converted. These fields go through storage, exchange
 * and copying, each time after the base class has handled its own. UebernehmeInVorgang binds the
 * document to a process, and piece counts decide its takeover state.
 */
#include "lumo/documents/YInTransferBeleg.h"

#include "lumo/entries/IPositionEntry.h"
#include "lumo/totalstable/ISumTabEntry.h"
#include "lumo/totalstable/YSumTab.h"
#include "platform/appfw/YRequired.h"

bool Y_InTransferBeleg::UebernehmeInVorgang(Y_VkVorgang* vorgang) {
  if (!vorgang) return false;
  // A null process is refused before anything changes. Otherwise the document belongs to its
  // process before it takes its defaults.
  SetOwner(vorgang);
  return TakeVorbelegung();
}

bool Y_InTransferBeleg::SetExterneBelegNr(const Y_LStringW& nummer) {
  m_externeBelegNr = nummer;
  return true;
}

bool Y_InTransferBeleg::ContainsImportedPositionen() const {
  if (ContainsPosition(
          [](const IPositionEntry& position) { return position.IsImported() || position.ContainsImportedEntrys(); }))
    return true;
  // Reached when no position was imported, neither itself nor by an entry in it. An imported
  // surcharge or discount in the totals is then enough.
  for (const ISumTabEntry* zeile : *GetSummenDaten())
    if (zeile->IsImportedZuAbschlagEntry()) return true;
  return false;
}

bool Y_InTransferBeleg::AktualisiereStatusDaten() {
  using enum Y_StatusCounts::AT_Count;
  static constexpr int zaehler[] = {Uebergebene, Verworfene, Uebergebbare, Verwerfbare, ReUebernehmbare};
  // The takeover state rests on these counts, so it is left alone when counting fails.
  if (!CountStuecke(zaehler)) return false;
  DetermineUebernahmeStatus();
  return true;
}

// It keeps its own dates, which is no failure.
bool Y_InTransferBeleg::TakeKopfTeil(Y_BelegKopfTeil teil, IBeleg& vorgaenger) {
  return teil == Y_BelegKopfTeil::Termine || Y_Beleg::TakeKopfTeil(teil, vorgaenger);
}

void Y_InTransferBeleg::Fields(Y_Fields& f) {
  Y_TransferBeleg::Fields(f);
  f.Version(ClassName(), 5);
  f({}, m_externeBelegNr, 4);
  f({}, m_transferNummer, 2);
  f({}, m_SrcTransferBelegNummer, 3);
  f({}, m_converted, 5);
  f.Version(ClassName(), 1);  // of its kind
}

bool Y_InTransferBeleg::BaseDataToExchangeItem(Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info) const {
  if (!Y_TransferBeleg::BaseDataToExchangeItem(item, info)) return false;
  item.AddVersionEntry(1, LowerClassName());
  item.AddItem(L"urbelegnummer", m_externeBelegNr);
  item.AddItem(L"transfernummer", m_transferNummer);
  item.AddItem(L"srctransferbelegnummer", m_SrcTransferBelegNummer);
  item.AddItem(L"withconvertedpos", m_converted);
  return true;
}

bool Y_InTransferBeleg::BaseDataFromExchangeItem(const Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info) {
  if (!Y_TransferBeleg::BaseDataFromExchangeItem(item, info) || item.CheckVersionRange(LowerClassName(), 1, 1) < 0)
    return false;
  YReadValue(item, L"urbelegnummer", m_externeBelegNr);
  YReadValue(item, L"srctransferbelegnummer", m_SrcTransferBelegNummer);
  YReadValue(item, L"withconvertedpos", m_converted);
  return true;
}

void Y_InTransferBeleg::CopyBaseDataFrom(const Y_Beleg& other) {
  // The template must itself be an incoming transfer document, since the result of
  // GetInTransferBeleg is dereferenced here.
  const Y_InTransferBeleg& vorlage = *other.GetInTransferBeleg();
  Y_TransferBeleg::CopyBaseDataFrom(other);
  m_externeBelegNr = vorlage.m_externeBelegNr;
  m_SrcTransferBelegNummer = vorlage.m_SrcTransferBelegNummer;
  m_converted = vorlage.m_converted;
}
