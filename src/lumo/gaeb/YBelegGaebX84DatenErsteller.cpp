/*
 * Turns a bill of quantities into a tree of exchange items for a bid, phase 84. DoWork keeps the
 * settings, prepares currency and number formats and sends the document through Visit, which leads
 * a bill back to VisitLeistungsVerzeichnis. From there the steps hang their nodes under the item
 * they are handed: general data, project, then the award with currency, bidder and bill. A step
 * that fails makes the answer false, but its siblings still run, so the target holds as much as
 * could be made. Ids are made unique last, once the body is in the tree.
 */
#include "lumo/gaeb/YBelegGaebX84DatenErsteller.h"

#include "lumo/boq/YLeistungsVerzeichnis.h"
#include "lumo/gaeb/YGaebBieter.h"
#include "lumo/gaeb/YLvTabGaebX84DatenErsteller.h"
#include "lumo/process/YIntakt.h"
#include "lumo/totals/YSumTabSummenErsteller.h"
#include "lumo/totalstable/YSumTab.h"
#include "lumo/totalstable/YZuAbschlagVorMwstEntry.h"
#include "platform/appfw/YYappfwModulHelper.h"
#include "platform/core/YPercent.h"
#include "platform/core/YXMLDOM.h"

using Ersteller = Y_BelegGaebX84DatenErsteller;

namespace {
void AddLimited(Y_ExchangeNode& item, const Y_LStringW& key, const Y_LStringW& text, int longest) {
  item.AddItem(key, Y_YappfwModulHelper::LimitStringTo(text, longest));
}

// Spaces go only when the number is too long, so that digits are not cut while blanks are kept:
// "+49 1234 567 890 1234" has 21 characters and fits with 17 once they are gone. A shorter number
// keeps its grouping.
void AddPhoneNumber(Y_ExchangeNode& item, const Y_LStringW& key, Y_LStringW number) {
  constexpr int longest = 20;
  if (number.Length() > longest) number.Replace(L" ", L"");
  AddLimited(item, key, number, longest);
}

// What is taken off the whole bid, where percentages alone do it, and the format has as many places
std::optional<double> GetProzent(const Y_SumTab& summen, Y_Currency nachlass, Y_Currency positionen) {
  const auto istFest = [](const ISumTabEntry* zeile) { return YIsFestbetrag(*zeile); };
  // A zero sum would be a division by zero, and a fixed amount among the entries cannot be told as
  // a percentage.
  if (positionen.IsZero() || std::ranges::any_of(summen, istFest)) return {};
  const double prozent = std::round(100 * Y_Percent::CalcPercent(nachlass, positionen).GetValue()) / 100;
  const double betrag = Y_Percent::CalcPercentage(prozent, positionen);
  // The rounded percentage counts only if it leads back to the same amount. 50.00 off 1000.00
  // gives 5 and again 50.00; 100.00 off 300.00 gives 33.33, hence 99.99, and so no percentage.
  return Y_Currency::FromDouble(betrag).Round(2) == nachlass ? std::optional(prozent) : std::nullopt;
}

// Walks the tree depth first, so ids come in document order. The pointers lead into the tree:
// nodes must not be added or removed while they are in use.
void CollectIds(Y_ExchangeNode& node, std::vector<Y_ExchangeValue*>& ids) {
  for (const auto& child : node) {
    if (Y_ExchangeNode* const inner = child->GetExchangeNode()) CollectIds(*inner, ids);
    else if (child->Equals(L"id")) ids.push_back(child->GetExchangeValue());
  }
}

// What the host has added has no id, and what it has copied that of its source.
void MakeIdsUnique(Y_ExchangeNode& boq) {
  std::vector<Y_ExchangeValue*> ids, unusable;
  CollectIds(boq, ids);
  std::unordered_set<Y_LStringW> taken;
  // The first holder of a valid name keeps it; later holders and names that XML does not allow are
  // set aside. All kept ids must be known before the first new one is given, or a new one could
  // equal an id further down.
  for (Y_ExchangeValue* const id : ids)
    if (!YIsXmlName(id->GetStringValue()) || !taken.insert(id->GetStringValue()).second) unusable.push_back(id);
  int number = 0;
  for (Y_ExchangeValue* const id : unusable) {
    // With "A", "A" and "ID1" the second "A" skips ID1, which is taken, and becomes ID2. New ids
    // need not enter the set, because the number only rises.
    do id->SetStringValue(L"ID" + MakeString(++number));
    while (taken.contains(id->GetStringValue()));
  }
}
}  // namespace

// The item may be null; the version entry is then left out.
Ersteller::Y_BelegGaebX84DatenErsteller(Item* gaeb, IWorkerThread* thread)
    : Y_GaebX84DatenErstellerBasis(gaeb, thread) {
  if (gaeb) gaeb->AddVersionEntry(GetBelegDataVersionNbr(), StaticLowerClassName());
}
Ersteller::Y_BelegGaebX84DatenErsteller(IWorkerThread* thread) : Y_GaebX84DatenErstellerBasis(nullptr, thread) {
  CreateEigenesZiel(L"gaeb").AddVersionEntry(GetBelegDataVersionNbr(), StaticLowerClassName());
}

bool Ersteller::DoWork(IBeleg* beleg, const Y_GaebX84ExportSettings& settings) {
  if (!beleg || !GetZiel() || HasToAbort()) return false;
  // Visit has no room for the settings, so they wait here until BoQBodyToExchangeItem reads them.
  m_settings = settings;
  const bool ok = YExportMitSummen(*beleg, GetError(), [&] {
    bool begonnen = InitWaehrung(&beleg->GetWaehrung(s_ansicht));
    if (!InitFormatServer(beleg->GetRegschema(s_ansicht), beleg->GetIsoSprachCode(s_ansicht)))
      begonnen = YFail(GetError(), L"ERR_BELEG_REGSCHEMA_MANDANT");
    // Visit stands first, so a failed preparation does not skip it but still turns the answer to
    // false.
    return beleg->Visit(*this) && begonnen;  // the log shows what could be made
  });
  if (HasToAbort()) return false;
  // Logged after a failure too, but not after an abort.
  Y_YappfwModulHelper::LogXMLData(L"GAEB X84 Export", L"LOG_GAEBX84_EXPORT_DATA", GetZiel());
  return ok;
}

bool Ersteller::VisitLeistungsVerzeichnis(Lv* lv) {
  if (!lv || !GetZiel()) return false;
  GaebInfoToExchangeItem(*GetZiel());
  const bool project = PrjInfoToExchangeItem(*lv, *GetZiel());
  // The award comes first in the condition, so it is written even if the project is missing.
  return AwardToExchangeItem(*lv, *GetZiel()) && project;
}

void Ersteller::GaebInfoToExchangeItem(Item& root) const {
  Item& info = root.AddNew<Item>(L"gaebinfo");
  info.AddItem(L"version", GetGaebVersion());
  info.AddItem(L"versdate", GetGaebVersionDate());
  info.AddItem(L"date", GetValueFormattedAsDate(Y_Date::GetCurrentDate()));
  info.AddItem(L"time", GetValueFormattedAsTime(Y_Time::GetActualTime()));
  AddLimited(info, L"progsystem", GetProgSystem(), 60);
  info.AddItem(L"progname", GetProgName());
}

bool Ersteller::PrjInfoToExchangeItem(const Lv& lv, Item& root) {
  // Checked before the node is added, so a failure leaves no empty "prjinfo" behind.
  if (!lv.GetVorgang()) return YFail(GetError(), L"ERR_CASESVC_VORGANG_NOTFOUND");
  Item& info = root.AddNew<Item>(L"prjinfo");
  AddLimited(info, L"nameprj", lv.GetProjektNr(), 60);
  AddLimited(info, L"lblprj", lv.GetProjektDesc(), 100);
  return true;
}

// ---- The award

bool Ersteller::AwardToExchangeItem(Lv& lv, Item& root) {
  Item& award = root.AddNew<Item>(L"award");
  award.AddItem(L"dp", L"84");
  AwardInfoToExchangeItem(lv, award);
  const bool bidder = CtrToExchangeItem(lv, award);
  // An unknown bidder does not keep the bill from being written; it only makes the result false.
  return BoQToExchangeItem(lv, award) && bidder;
}

void Ersteller::AwardInfoToExchangeItem(const Lv& lv, Item& award) {
  Item& info = award.AddNew<Item>(L"awardinfo");
  info.AddItem(L"cur", lv.GetMandantenWaehrung().GetIsoCode());
  AddLimited(info, L"curlbl", lv.GetMandantenWaehrung().GetBezeichnung(), 50);
}

bool Ersteller::CtrToExchangeItem(const Lv& lv, Item& award) {
  const auto bieter = Y_GaebBieter::Of(lv, GetError());
  // Of has been given the error object, so nothing more is reported here, and the award gets no
  // "ctr" at all.
  if (!bieter) return false;
  Item& ctr = award.AddNew<Item>(L"ctr");
  Item& address = ctr.AddNew<Item>(L"address");
  AddLimited(address, L"name1", bieter->Anschrift.GetName(), 40);
  AddLimited(address, L"name2", bieter->Anschrift.GetVorname(), 40);
  AddLimited(address, L"name3", bieter->Anschrift.GetZusatz(), 40);
  AddLimited(address, L"name4", bieter->Anschrift.GetZusatz2(), 40);
  AddLimited(address, L"street", bieter->Anschrift.GetPostStrasse(), 40);
  AddLimited(address, L"pcode", bieter->Anschrift.GetPostPlz(), 20);
  AddLimited(address, L"city", bieter->Anschrift.GetOrt(), 40);
  AddLimited(address, L"country", bieter->Land, 40);
  AddLimited(address, L"contact", bieter->Ansprechpartner, 40);
  AddPhoneNumber(address, L"phone", bieter->Telefon);
  AddPhoneNumber(address, L"fax", bieter->Fax);
  AddLimited(address, L"email", bieter->EMail, 256);
  AddLimited(address, L"vatid", bieter->UmstId, 80);
  // Nothing here knows these numbers.
  for (Text key : std::initializer_list<Y_LStringW>{L"dpno", L"awardno", L"acctspayno", L"bidderno"})
    ctr.AddItem(key, Y_LStringW());
  return true;
}

// ---- The bill

bool Ersteller::BoQToExchangeItem(Lv& lv, Item& award) {
  Item& boq = award.AddNew<Item>(L"boq");
  AddAttributData(&boq, L"ID", lv.GetGaebId());
  bool ok = BoQInfoToExchangeItem(lv, boq);
  ok &= BoQBodyToExchangeItem(lv.GetLeistungsVerzeichnisDaten(), boq);
  // Has to follow the body, whose ids would otherwise escape the check.
  MakeIdsUnique(boq);
  return ok;
}

bool Ersteller::BoQInfoToExchangeItem(Lv& lv, Item& boq) {
  Sequence& info = boq.AddNew<Sequence>(L"boqinfo");
  AddLimited(info, L"name", lv.GetGaebNr(), 20);
  const Y_LvTabNummerFormat& format = lv.GetLvTabNummerFormat();
  for (const auto& stufe : format.GetLotLevels()) BoQBkdnToExchangeItem(stufe, L"Lot", info);
  for (const auto& stufe : format.GetMainLevels()) BoQBkdnToExchangeItem(stufe, L"BoQLevel", info);
  for (const auto& stufe : format.GetItemLevels()) BoQBkdnToExchangeItem(stufe, L"Item", info);
  for (const auto& stufe : format.GetIndexLevels()) BoQBkdnToExchangeItem(stufe, L"Index", info);
  if (format.GetIndexLevel() == 0) BoQBkdnToExchangeItem({}, L"Item", info);  // no level of any kind: a bid needs one
  return TotalsToExchangeItem(lv, info);
}

void Ersteller::BoQBkdnToExchangeItem(const Y_LvTabFormatStufe& stufe, Text type, Sequence& info) {
  Item& level = info.AddNew<Item>(L"boqbkdn");
  level.AddItem(L"Type", type);
  AddLimited(level, L"lblboqbkdn", stufe.GetBezeichnung(), 40);
  // A level without a length is written as one place wide: 0 becomes 1, 3 stays 3.
  level.AddItem(L"length", MakeString(std::max(stufe.GetLen(), 1)));
  level.AddItem(L"num", stufe.IsNumeric() ? Y_LStringW(L"Yes") : L"No");
}

bool Ersteller::TotalsToExchangeItem(Lv& lv, Sequence& info) {
  Y_SumTabSummenErsteller summen;
  // The sums are worked out before the node is added; if that fails, "totals" is missing rather
  // than half filled.
  if (!summen.DoWork(&lv)) return YFail(GetError(), summen.GetError());
  Sequence& totals = info.AddNew<Sequence>(L"totals");
  const Y_Currency positionen = summen.GetSummePos(s_ansicht), netto = summen.GetSummeNetto(s_ansicht);
  totals.AddItem(L"total", GetValueFormattedAsPreis(positionen));  // to which the client adds up the entries
  // Positions of 1000.00 and a net sum of 950.00 give a discount of 50.00, written as 5 percent
  // or, if GetProzent declines, as the amount. A net sum above the positions gives a negative
  // discount. Without a difference all the discount elements are left out.
  if (const Y_Currency nachlass = positionen - netto; !nachlass.IsZero()) {
    if (const auto prozent = GetProzent(*lv.GetSummenDaten(), nachlass, positionen))
      totals.AddItem(L"discountpcnt", GetValueFormattedAsProzent(*prozent, 2));
    else totals.AddItem(L"discountamt", GetValueFormattedAsPreis(nachlass));
    totals.AddItem(L"totafterdisc", GetValueFormattedAsPreis(netto));
  }
  if (const auto& jeMwst = summen.GetBruttoBetraegeJeMwst(s_ansicht); jeMwst.Anzahl() == 1)  // it has room for one
    totals.AddItem(L"vat", GetValueFormattedAsProzent(jeMwst.begin()->MwstPrz.GetValue(), 2));
  return totals.AddItem(L"totalgross", GetValueFormattedAsPreis(summen.GetSummeBrutto(s_ansicht)));
}

bool Ersteller::BoQBodyToExchangeItem(const Y_LvTab* table, Item& boq) {
  // The body is built straight into the same "boq" node, beside its "boqinfo"; an error is carried
  // over from the helper to this object.
  Y_LvTabGaebX84DatenErsteller body(&boq, GetWorkerThread());
  if (body.DoWork(table, m_settings)) return true;
  return YFail(GetError(), body.GetError());
}
