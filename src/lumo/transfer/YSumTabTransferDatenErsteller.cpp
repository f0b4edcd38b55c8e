/*
 * Writes lines of a totals table as items into a "sumliste" below the root. VisitSumTab creates
 * the list and sends this visitor through the lines; VisitLine then fills one item for a line that
 * IsTaken lets pass. m_liste carries the list from one to the other, so VisitLine cannot write a
 * line before VisitSumTab has run. Errors collect in m_error.
 */
#include "lumo/transfer/YSumTabTransferDatenErsteller.h"

#include "lumo/postab/YLumoHelper.h"
#include "lumo/printdata/YDruckItem.h"
#include "lumo/totalstable/YSumTab.h"
#include "lumo/totalstable/YWarenGruppenRabattEntry.h"
#include "platform/core/YEntlasse.h"
#include "platform/screen/IRTFStream.h"
#include "platform/screen/YResource.h"
#include "platform/trade/YGeldServer.h"
#include "platform/trade/YMWSTSystem.h"
#include "platform/trade/YStammdaten.h"

using Self = Y_SumTabTransferDatenErsteller;

namespace {
// A document gives one customer discount, or those by goods group: the lines of the other kind are inactive.
bool IsTaken(const ISumTabEntry& line) {
  if (line.GetKundenRabattEntry() || line.GetWarenGruppenRabattEntry())
    return !line.IsInAktiv() && !line.IsVerrechnet();
  // These kinds are taken even when they are inactive. A kind added here must derive from
  // Y_GebuchteZeile, since VisitLine casts to it without a check at run time.
  return line.GetZuAbschlagEntry() || line.GetLieferartEntry() || line.GetSicherheitsEinbEntry();
}

// The record becomes two values: with the name "mwst" they are "mwst_key" and "mwst_bez".
void AddSatz(Y_ExchangeItemClass& item, const Y_LStringW& name, const Y_Stammsatz* satz) {
  Y_DruckItem::AddStammsatz(item, {name + L"_key", name + L"_bez"}, satz);
}
}  // namespace

void Self::Init() {
  m_fortschrittsText = YTextOf(L"LUMO_PROCESS_SUM");
  if (m_root) m_root->AddVersionEntry(GetSumTabDataVersionNbr(), StaticLowerClassName());
}

bool Self::VisitSumTab(Y_SumTab* table) {
  if (!table || !m_root) return false;
  // Created before the loop, so that a table without lines still yields the list that the reader
  // asks for.
  m_liste = &m_root->AddNew<Y_ExchangeItemSequence>(L"sumliste");
  bool ok = true;
  for (ISumTabEntry* line : YHoldZeilen(*table)) {
    if (HasToAbort()) return false;
    ReportProgress({line->GetKurzBez()}, table->Anzahl());
    // A failed line makes the result false but does not end the loop, so the later ones are still
    // written.
    ok &= YNamed(line->Visit(*this), m_error, line);
  }
  return ok;
}

bool Self::VisitLine(ISumTabEntry& line) {
  // A line that is left out counts as success; otherwise an inactive discount would fail the whole
  // table.
  if (!IsTaken(line)) return true;
  if (!m_liste) return false;
  constexpr Y_LumoAnsicht ansicht = Y_LumoAnsicht::Mandant();
  auto& item = m_liste->AddNew<Y_ExchangeItemClass>(line.LowerClassName());
  item.AddItem(L"kurzbez", line.GetKurzBez());
  item.AddItem(L"is_absolut", line.IsAbsolut());
  item.AddItem(L"is_abschlag", line.IsAbschlag());
  item.AddItem(L"aus_betr", line.GetAusgangsBetrag(ansicht));
  item.AddItem(L"end_betr", line.GetEndBetrag(ansicht));
  item.AddItem(L"zusch_betr", line.GetZuschlagBetrag(ansicht));
  IRTFStream text;
  // Without a long text the conversion is skipped, but the item stays in the list and still gets
  // its VAT keys and goods groups; only the result tells of the failure.
  const bool ok = line.GetLangText(text, ansicht) && LangTextToExchangeItem(text, &item, m_error);

  const auto& gebucht = static_cast<const Y_GebuchteZeile&>(line);  // as all that are taken
  AddSatz(item, L"mwst", YGetMWSTKeySystemServer().GetEntry(gebucht.GetMwstId()));
  AddSatz(item, L"mwst2", YGetMWSTKeySystemServer().GetEntry(gebucht.GetMwst2Id()));
  if (const Y_WarenGruppenRabattEntry* rabatt = line.GetWarenGruppenRabattEntry()) {
    auto& gruppen = item.AddNew<Y_ExchangeItemSequence>(L"bezwgs");
    for (const Y_ID& kid : rabatt->GetBezWarenGruppen())
      AddSatz(gruppen.AddNew<Y_ExchangeItemClass>(L"bezwg"), L"bezwg", YGetWarenGruppenServer().GetEntry(kid));
  }
  return ok;
}
