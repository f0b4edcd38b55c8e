/*
 * Turns the flat table into the nested tree of a bid in two passes. The first notes which
 * categories hold others, the second visits the entries in order and writes them below the
 * category that is open at that moment. The open categories form a stack, m_bodies, with the bill
 * itself at the bottom. A category first closes those it does not belong to, while items and texts
 * go to the top of the stack. The stack only stands during DoWork, and the visit methods depend on
 * it.
 */
#include "lumo/gaeb/YLvTabGaebX84DatenErsteller.h"

#include "lumo/boq/YCategoryEntry.h"
#include "lumo/boq/YItemEntry.h"
#include "lumo/boq/YLvTab.h"
#include "lumo/boq/YMainItemEntry.h"
#include "lumo/boq/YMarkupItemEntry.h"
#include "lumo/boq/YPerfDescEntry.h"
#include "lumo/boq/YRemarkEntry.h"
#include "lumo/postab/YLumoHelper.h"
#include "platform/core/YDouble.h"

using Ersteller = Y_LvTabGaebX84DatenErsteller;

namespace {
constexpr Y_LStringW s_versionName = L"y_postabgaebx84datenersteller";  // by which the export takes it out

// Levels count from 1: of 01.02.0030, level 2 is 02, while levels 0 and 4 both give 0030. An empty
// number gives an empty text.
Y_LStringW GetPart(const Y_PosNummer& number, int level) {  // the last one where it has no such level
  if (number.IsEmpty()) return {};
  return (level < 1 || level > number.GetLevel() ? number.GetLastPosNrToken() : number.GetPosNrToken(level)).ToString();
}

// Having an id is not enough: the table must lead from it back to this very entry, which it does
// not for a second entry with the same id.
bool IsVomKunden(const ILvTabEntry& entry) {  // neither added nor a copy
  return !entry.GetGaebId().IsEmpty() && entry.GetLvTab()->pFindGaebKey(entry.GetGaebId()) == &entry;
}

// The format has letters, digits and underlines. What the client has written comes back to him as it is.
Y_LStringW AsNumber(const ILvTabEntry& entry, Y_LStringW part) {
  constexpr std::size_t longest = 14;
  if (IsVomKunden(entry)) return part;
  // Cutting comes first, and signs are then replaced one for one, so the length stays within the
  // limit: 1.5/a becomes 1_5_a. Testing for 0x80 first keeps wide signs from isalnum, which is
  // only defined for the values of an unsigned char and EOF.
  std::wstring number(std::wstring_view(part).substr(0, longest));
  const auto isForbidden = [](wchar_t sign) { return sign >= 0x80 || !std::isalnum(int(sign)); };
  std::ranges::replace_if(number, isForbidden, L'_');
  return number.empty() ? Y_LStringW(L"_") : Y_LStringW(number);
}
}  // namespace

Ersteller::Y_LvTabGaebX84DatenErsteller(Item* boq, IWorkerThread* thread) : Y_GaebX84DatenErstellerBasis(boq, thread) {
  if (boq) boq->AddVersionEntry(GetPosTabDataVersionNbr(), s_versionName);
}
Ersteller::Y_LvTabGaebX84DatenErsteller(IWorkerThread* thread) : Y_GaebX84DatenErstellerBasis(nullptr, thread) {
  CreateEigenesZiel(L"boq").AddVersionEntry(GetPosTabDataVersionNbr(), s_versionName);
}

// The order matters: InitFromLvTab refuses a null table before it is dereferenced, and it sets the
// formats that the visits need. Both containers hold pointers into the tree or the table, so they
// are emptied after a failure too. What was added to the target before a failure or an abort is
// not taken back here.
bool Ersteller::DoWork(const Y_LvTab* table, const Y_GaebX84ExportSettings& settings) {
  const bool ok = GetZiel() && InitFromLvTab(table, settings) && !HasToAbort() && LvTabToExchangeItem(*table);
  m_bodies.clear();
  m_withSubCategories.clear();
  return ok;
}

bool Ersteller::InitFromLvTab(const Y_LvTab* table, const Y_GaebX84ExportSettings& settings) {
  m_settings = settings;
  return table && InitWaehrung(table->GetWaehrung(s_ansicht)) &&
         InitFormatServer(table->GetRegschema(s_ansicht), table->GetIsoSprachCode(s_ansicht)) &&
         table->GetLvTabNummerFormat(m_format);
}

bool Ersteller::LvTabToExchangeItem(const Y_LvTab& table) {
  // A single entry with an id makes the whole bill the client's. ItemToExchangeItem needs this to
  // tell an item added to a tender from the items of a bill made here, none of which has an id.
  m_istVomKunden = std::ranges::any_of(table, [](const ILvTabEntry* entry) { return !entry->GetGaebId().IsEmpty(); });
  const ILvTabEntry* previous = nullptr;  // category
  // A category has others below it if the next category in the table is deeper. With 01, 01.01,
  // 01.02 and 02, only 01 is noted, as 01.01 follows it directly.
  for (const ILvTabEntry* const entry : table) {
    if (!entry->IsCategoryEntry()) continue;
    if (previous && previous->GetLvNbr().GetLevel() < entry->GetLvNbr().GetLevel())
      m_withSubCategories.insert(previous);
    previous = entry;
  }
  // The bill's own body has level 0, below that of a category, and AdjustCategoryStack never
  // removes it. By now previous is the last category, or null if the table has none.
  m_bodies.push_back({&GetZiel()->AddNew<Sequence>(L"boqbody"), 0, previous != nullptr});
  if (!previous) GetCurrentItemList();  // also an empty one, as in a category

  // Only this list of pointers is reordered, not the table. Priced entries ahead of the first
  // category move behind it, the others stay in front: remark, item A, item B, category, item C
  // becomes remark, category, item A, item B, item C.
  std::vector<const ILvTabEntry*> entries(table.begin(), table.end());
  const auto first = std::ranges::find_if(entries, &ILvTabEntry::IsCategoryEntry);
  if (first != entries.end())  // positions before it count into it
    std::rotate(std::stable_partition(entries.begin(), first, std::not_fn(&ILvTabEntry::SupportsPreise)), first,
                std::next(first));
  for (const ILvTabEntry* const entry : entries) {
    if (HasToAbort()) return false;
    if (!YNamed(entry->Visit(*this), GetError(), entry)) return false;
  }
  return true;
}

// ---- Categories

void Ersteller::AdjustCategoryStack(int level) {
  while (m_bodies.size() > 1 && (m_bodies.back().Level >= level || m_bodies.back().Totals)) m_bodies.pop_back();
}

// Items that stand above the first of several categories within one, since the user has deleted their own heading
void Ersteller::BeginCategoryFor(const ILvTabEntry& entry) {
  // The made-up category lies one level below the open one and takes its number from the item. An
  // item 01.02.0030 directly in category 01 thus opens a category 02. If that part is empty, the
  // item's last part serves instead.
  const Y_PosNummer& number = entry.GetLvNbr();
  const int level = m_bodies.back().Level + 1;
  Item& category = m_bodies.back().Content->AddNew<Item>(Y_CategoryEntry::StaticLowerClassName());
  AddAttributData(&category, L"ID", {});
  const Y_LStringW part = GetPart(number, level);  // empty: it comes from a category with fewer levels
  AddAttributData(&category, L"RNoPart", AsNumber(entry, part.IsEmpty() ? GetPart(number, 0) : part));
  m_bodies.push_back({&category.AddNew<Sequence>(L"boqbody"), level, false});
  m_bodies.back().Totals = &category.AddNew<Item>(L"totals");
}

// The list is made on the first call and reused afterwards, so the items of a body end up in a
// single list.
Y_ExchangeItemSequence& Ersteller::GetCurrentItemList() {
  Body& body = m_bodies.back();
  if (!body.ItemList) body.ItemList = &body.Content->AddNew<Sequence>(L"itemlist");
  return *body.ItemList;
}

// Closing comes first, so that the top of the stack is the parent. With 01 and 01.02 open, a new
// 02 of level 1 closes both and goes into the bill's body; a 01.03 of level 2 closes only 01.02.
bool Ersteller::VisitCategoryEntry(const Y_CategoryEntry* entry) {
  if (!entry || m_bodies.empty()) return false;
  const int level = entry->GetGliederungsLevel();
  AdjustCategoryStack(level);
  Item& category = m_bodies.back().Content->AddNew<Item>(entry->LowerClassName());
  AddAttributData(&category, L"ID", entry->GetGaebId());
  AddAttributData(&category, L"RNoPart", AsNumber(*entry, GetPart(entry->GetLvNbr(), level)));
  // The third value steers what follows: where it is true, an item gets a category made for it,
  // and a text stands beside the categories.
  m_bodies.push_back({&category.AddNew<Sequence>(L"boqbody"), level, m_withSubCategories.contains(entry)});
  // Where the tender has its items there is a list of them, also an empty one.
  if (!m_bodies.back().HasCategories && level == m_format.GetItemLevel() - 1) GetCurrentItemList();
  TotalsToExchangeItem(entry->GetArtikelPreis(), category.AddNew<Item>(L"totals"));
  return true;
}

// Without a discount there is only the total. Otherwise the total is the price before it, and the
// price after it comes last. For 1000.00 less 2.5 % of the IsArtikelRabatt kind this gives
// 1000.00, 2.50 and 975.00.
void Ersteller::TotalsToExchangeItem(const Y_LvTabEntryPreis& preis, Item& totals) const {
  const Y_AtRabattBasis& basis = preis.GetRabattBasis();
  const Y_LStringW gesamt = GetValueFormattedAsPreis(preis.GetGesamtPreis(s_ansicht));
  totals.AddItem(L"total",
                 basis.IsOhneRabattierung() ? gesamt : GetValueFormattedAsPreis(preis.GetGrundPreis(s_ansicht)));
  if (basis.IsOhneRabattierung()) return;
  // At 2.5 % this is 250, a whole number, and the percentage can be written. At 2.125 % it is
  // 212.5, so the amount is written instead, since a rounded rate would not lead to the total. The
  // comparison allows for a tolerance because 100 * 1.1 is not exactly 110 as a double.
  const double hundertstel = 100 * preis.GetRabattProzent(s_ansicht);  // the format has no smaller ones
  if (basis.IsArtikelRabatt() && AreDoublesEqual(hundertstel, std::round(hundertstel)))
    totals.AddItem(L"discountpcnt", GetValueFormattedAsProzent(preis.GetRabattProzent(s_ansicht), 2));
  else if (!basis.IsOhnePrzSatz())
    totals.AddItem(L"discountamt", GetValueFormattedAsPreis(preis.GetRabattBetrag(s_ansicht)));
  totals.AddItem(basis.IsOhnePrzSatz() ? Y_LStringW(L"totallsum") : L"totafterdisc", gesamt);
}

// ---- Items

Y_ExchangeItemClass* Ersteller::AddPosition(const ILvTabEntry* entry, Text name) {
  if (!entry || m_bodies.empty()) return nullptr;
  // This may put a new body on the stack, which can move the others in memory, so the reference to
  // the top is only taken afterwards.
  if (m_bodies.back().HasCategories) BeginCategoryFor(*entry);
  // Only a made-up category has Totals here. Its total is overwritten with every item: after items
  // of 100 and 50 it reads 150. One with IsPreisDarstNEP adds nothing.
  if (Body& body = m_bodies.back(); body.Totals) {
    if (!entry->IsPreisDarstNEP()) body.Summe += entry->GetGesamtPreis(s_ansicht);
    body.Totals->SetItem(L"total", GetValueFormattedAsPreis(body.Summe));
  }
  // A tender may nest its categories deeper than its breakdown says, and have items that it does not name, or an index,
  // which is one character.
  const int above = std::max(m_format.GetAnzLotLevel() + m_format.GetAnzMainLevel(), m_bodies.back().Level);
  // With two category levels the item's part is the third: 01.02.0030.1 gives RNoPart 0030 and
  // RNoIndex 1.
  int itemLevel = above > 0 || m_format.GetIndexLevel() > 0 ? above + 1 : 0;  // 0: the last, whichever that is
  const Y_PosNummer& number = entry->GetLvNbr();
  // A further part longer than one character cannot be an index, so the item's level moves down:
  // 01.02.03.0040 in a category of level 2 ends at level 4, with RNoPart 0040 and no index.
  const auto hasIndex = [&] { return itemLevel > 0 && number.GetLevel() > itemLevel; };
  while (hasIndex() && GetPart(number, itemLevel + 1).Length() > 1) ++itemLevel;  // below a heading that is gone
  Item* const position = &GetCurrentItemList().AddNew<Item>(name);
  AddAttributData(position, L"ID", entry->GetGaebId());
  AddAttributData(position, L"RNoPart", AsNumber(*entry, GetPart(number, itemLevel)));
  if (const Y_LStringW index = hasIndex() ? GetPart(number, itemLevel + 1) : Y_LStringW(); !index.IsEmpty())
    AddAttributData(position, L"RNoIndex", AsNumber(*entry, index));
  return position;
}

bool Ersteller::VisitItemEntry(const Y_ItemEntry* entry) { return ItemToExchangeItem(entry); }
bool Ersteller::VisitMainItemEntry(const Y_MainItemEntry* entry) { return ItemToExchangeItem(entry); }

bool Ersteller::ItemToExchangeItem(const ILvTabEntry* entry) {
  Item* const item = AddPosition(entry, Y_ItemEntry::StaticLowerClassName());
  if (!item) return false;
  const Y_LvTabEntryPreis& preis = entry->GetArtikelPreis();
  const Y_Menge& menge = entry->GetArtikelMenge().GetArtikelMenge();
  // If there is such a price, it replaces the unit price, and the shares and the discount are left
  // out.
  const std::optional<Y_Currency> umgelegt = preis.GetUmgelegtenPreis(s_ansicht);
  const bool eigene = m_istVomKunden && !IsVomKunden(*entry);  // he does not know its quantity
  if (eigene || entry->GetArtikelMenge().IsFreieMenge()) item->AddItem(L"qty", GetValueFormattedAsUnit(menge, 3));
  item->AddItem(L"up", GetValueFormattedAsPreis(umgelegt.value_or(preis.GetArtikelPreis(s_ansicht)), true));

  // The names count from 1: three shares give upcomp1 to upcomp3, and of eight the last two are
  // dropped.
  constexpr int mostShares = 6;  // that the format has
  for (int i = 0; !umgelegt && i < std::min(preis.GetAnzEpSplit().GetValue(), mostShares); ++i)
    item->AddItem(L"upcomp" + MakeString(i + 1), GetValueFormattedAsPreis(preis.GetPreisAnteil(s_ansicht, i), true));
  if (preis.HasGrundPreisAnpassung() && !umgelegt)  // an item can only have it as a percentage
    item->AddItem(L"discountpcnt", GetValueFormattedAsProzent(preis.GetRabattProzent(s_ansicht), 2));
  if (!entry->IsPreisDarstNEP()) item->AddItem(L"it", GetValueFormattedAsPreis(preis.GetGesamtPreis(s_ansicht)));
  return TextErgaenzungenToExchangeItem(*entry, *item);
}

bool Ersteller::VisitMarkupItemEntry(const Y_MarkupItemEntry* entry) {
  Item* const item = AddPosition(entry, Y_MarkupItemEntry::StaticLowerClassName());
  if (!item) return false;
  // The sign picks the element and is then removed: -3 becomes a discountpcnt of 3.00, 3 a markup
  // of 3.00, and 0 counts as a markup.
  const double prozent = entry->GetZuschlagsProzent(s_ansicht);
  item->AddItem(L"itmarkup", GetValueFormattedAsPreis(entry->GetRefPosSumme(s_ansicht)));
  item->AddItem(prozent < 0 ? Y_LStringW(L"discountpcnt") : L"markup",
                GetValueFormattedAsProzent(std::abs(prozent), 2));
  if (!entry->IsPreisDarstNEP()) item->AddItem(L"it", GetValueFormattedAsPreis(entry->GetZuschlagsBetrag(s_ansicht)));
  return TextErgaenzungenToExchangeItem(*entry, *item);
}

// ---- Texts

Y_ExchangeItemClass* Ersteller::AddText(const ILvTabEntry* entry) {
  // Unlike an item, a text opens no category of its own: among categories it goes straight into
  // their body, otherwise into the item list.
  if (!entry || m_bodies.empty()) return nullptr;
  Sequence& list = m_bodies.back().HasCategories ? *m_bodies.back().Content : GetCurrentItemList();
  Item* const text = &list.AddNew<Item>(entry->LowerClassName());
  AddAttributData(text, L"ID", entry->GetGaebId());
  return text;
}

bool Ersteller::VisitPerfDescEntry(const Y_PerfDescEntry* entry) {
  Item* const item = AddText(entry);
  return item && item->AddItem(L"perfno", entry->GetPerfNo()) && TextErgaenzungenToExchangeItem(*entry, *item);
}

bool Ersteller::VisitRemarkEntry(const Y_RemarkEntry* entry) {
  // Such a remark leaves no element and is still a success. A null entry passes this test and
  // fails through AddText.
  if (entry && !entry->HasTextErgaenzungen()) return true;  // all else of it is the tender's text
  Item* const item = AddText(entry);
  return item && TextErgaenzungenToExchangeItem(*entry, *item);
}

bool Ersteller::TextErgaenzungenToExchangeItem(const ILvTabEntry& entry, Item& element) {
  // Leaving early avoids an empty description.
  if (!entry.HasTextErgaenzungen()) return true;
  auto& detailText = element.AddNew<Item>(L"description").AddNew<Item>(L"completetext").AddNew<Sequence>(L"detailtxt");
  for (const Y_LvTabEntryTsbInfo& ergaenzung : entry.GetTextErgaenzungen())
    TextErgaenzungToExchangeItem(ergaenzung, detailText);
  return true;
}

void Ersteller::TextErgaenzungToExchangeItem(const Y_LvTabEntryTsbInfo& ergaenzung, Sequence& detailText) {
  Item* const complement = &detailText.AddNew<Item>(L"textcomplement");
  // An unfilled complement is still written, with its label and an empty span, so that its place
  // in the tender stays recognisable.
  if (ergaenzung.GetText().IsEmpty()) AddAttributData(complement, L"Empty", L"Yes");
  AddAttributData(complement, L"MarkLbl", ergaenzung.GetLbl());
  AddAttributData(complement, L"Kind", L"Bidder");
  complement->AddNew<Item>(L"complbody").AddItem(L"span", ergaenzung.GetText());
}
