/*
 * Answers how a document is taxed, from its kind of calculation and its table of VAT keys. The
 * kind selects a row of s_regeln, which decides whether a rate applies and under which key a line
 * is booked. Keys are matched by name, by rate or by nearest rate against the table in m_system.
 * Printing goes through the same lookups, and Fields describes what is stored and exchanged.
 */
#include "lumo/checkers/YMwstSettings.h"

#include "platform/appfw/YMultiLanguageRTFText.h"
#include "platform/core/YDouble.h"
#include "platform/core/YKidFactory.h"
#include "platform/core/YRecord.h"
#include "platform/screen/YResource.h"
#include "platform/trade/YGeldServer.h"
#include "platform/trade/YProzent.h"
#include "platform/trade/YQuendPrinting.h"

// ---- What the kind of calculation means

namespace {
using Art = Y_AtMWSTBerechnungsArt;
// The first row whose predicate holds is taken. The top row is also the fallback in GetRegel, so
// it must stay first.
constexpr struct Regel {
  bool (Art::*gilt)() const;
  bool berechnet;   // the customer pays VAT to the company
  bool eigenerKey;  // lines are booked under their own VAT keys, else under that of reverse charge
} s_regeln[] = {{&Art::IsBerechnungViaMandant, true, true},
                {&Art::IsBerechnungViaGp, true, true},
                {&Art::IsBerechnungOhneMwst, false, true},
                {&Art::IsBerechnungNachParagraph13, false, false}};

const Regel& GetRegel(const Art& art) {  // settings that name no kind are taxed as usual
  const Regel* const regel = std::ranges::find_if(s_regeln, [&](const Regel& r) { return (art.*r.gilt)(); });
  return regel == std::end(s_regeln) ? s_regeln[0] : *regel;
}
}  // namespace

bool Y_MwstSettings::IsMwstBerechnungAktiv() const { return GetRegel(m_MwstBerechnungsArt).berechnet; }

bool Y_MwstSettings::GetBerechnetenMwstProzent(Y_Prozent& prozent, const Y_ID& key) const {
  if (IsMwstBerechnungAktiv()) return GetMwstProzent(prozent, key);
  // Without VAT the key is not looked up, so even an unknown one gives 0 and true.
  prozent = Y_Prozent(0.0);
  return true;
}

// The result may refer to the argument itself, so it must not outlive the key passed in.
const Y_ID& Y_MwstSettings::GetGebuchtenMwstKey(const Y_ID& key) const {
  return GetRegel(m_MwstBerechnungsArt).eigenerKey ? key : GetParagraph13MWSTKeyID();
}

const Y_ID& Y_MwstSettings::GetEigenenMwstKey(const Y_ID& key, const Y_Prozent& satz) const {
  const Y_MWSTTabelle& tabelle = GetConstMwstIterator();
  // The empty table has to be ruled out here, since the result of min_element is dereferenced
  // below. A key still in the table, or one that is no real entry, is returned as it is.
  if (tabelle.IsEmpty() || SupportsMwstKey(key) || !Y_KidFactory::IsKidOfEntry(key)) return key;
  const auto abstand = [&](const Y_MWSTTabellenEntry& eintrag) {
    return std::abs(eintrag.GetProzent() - satz.GetValue());
  };
  // With rates 0, 7 and 20 in the table and 19 billed, the distances are 19, 12 and 1, so the key
  // of 20 is taken. On a tie the first in the table wins.
  return std::ranges::min_element(tabelle, {}, abstand)->GetMWSTKeyID();
}

const IMWSTKey* Y_MwstSettings::GetParagraph13MWSTKey() const {
  return YGetMWSTKeySystemServer().GetEntry(GetParagraph13MWSTKeyID());
}
const Y_ID& Y_MwstSettings::GetParagraph13MWSTKeyID() const {
  const Y_ID& eigener = m_system.GetParagraph13MWSTKeyID();
  return Y_KidFactory::IsKidOfEntry(eigener) ? eigener : GetDefaultMWSTKeyID();
}

void Y_MwstSettings::SetEmpty() {
  *this = {};
  // Has to come after the reset, which would overwrite the kind.
  SetMwstBerechnungsArt(Y_AtMWSTBerechnungsArt::ViaMandant());
}

bool Y_MwstSettings::FindMwstKey(const Y_LStringW& kurzBez, Y_ID& key) const {
  if (kurzBez.IsEmpty()) return SupportsMwstKey(key);
  // Ranks in rising order: no match, the name in this table, the current name in the key server,
  // and the given key if it matches by either name.
  enum { Keiner, HiessSo, HeisstSo, Gegebener };
  int bester = Keiner;
  Y_ID gefunden;
  for (const Y_MWSTTabellenEntry& entry : GetConstMwstIterator()) {
    const Y_ID& kid = entry.GetMWSTKeyID();
    int rang = entry.GetKurzBez() == kurzBez ? HiessSo : Keiner;
    if (YGetMWSTKeySystemServer().GetKurzBez(kid).GetValue() == kurzBez) rang = HeisstSo;
    if (rang && kid == key) rang = Gegebener;
    // Skips non-matches and keeps the first of equal rank. If one key matches by its old name (1)
    // and a later one by its current name (2), the later one replaces it.
    if (rang <= bester) continue;
    bester = rang;
    gefunden = kid;
  }
  if (bester) key = gefunden;
  return bester;
}

bool Y_MwstSettings::CheckForMwstProzent(const Y_Prozent& prozent, Y_ID& key, bool create) {
  for (const Y_MWSTTabellenEntry& entry : GetConstMwstIterator()) {
    if (!AreDoublesEqual(prozent.GetValue(), entry.GetProzent())) continue;
    key = entry.GetMWSTKeyID();
    return true;
  }
  // Up to here key is unchanged. With create it is overwritten by a new id, and the table gains an
  // entry with a placeholder text for both names.
  if (!create) return false;
  const Y_LStringW text = YTextOf(L"ERR_UNBEKANNTER_EINTRAG");
  Y_MWSTTabellenEntry entry;
  entry.SetMWSTKeyID(key = Y_KidFactory::GetNewKid());
  entry.SetKurzBez(text);
  entry.SetLangBez(text);
  entry.SetProzent(prozent.GetValue());
  GetMwstIterator().AddEntry(entry);
  return true;
}

// ---- Print fields

static bool FillDruckText(const Y_MwstSettings& settings, const Y_ID& mwstKey, const Y_LStringW& key,
                          Y_FieldContainerItem& item, Y_FieldContainerInfo* info) {
  // info is not null here, as the caller has already cast it successfully.
  const IFormatContext* context = info->GetFormatContext();
  Y_SingleLanguageRTFText text(context ? context->GetISOLanguageCode() : Y_LStringW());
  Y_QuendPrinting::Y_RTFText value;
  return settings.GetMwstDruckText(text, mwstKey) && value.Set(text, NoError()) &&
         value.FillFieldContainer(key, item, info);
}

bool Y_MwstSettings::FillFieldContainer(const Y_LStringW& key, Y_FieldContainerItem& item,
                                        Y_FieldContainerInfo* info) const {
  const auto* mwstInfo = dynamic_cast<const Y_MwstSettingsFieldContainerInfo*>(info);
  if (!mwstInfo) return false;
  const Y_ID& mwstKey = mwstInfo->GetMwstKey();
  if (const Y_MwstSettings* others = mwstInfo->GetMwstSettingsRef()) {
    // The new info names no other settings, so the redirected call answers from its own table and
    // the recursion ends after one step.
    Y_MwstSettingsFieldContainerInfo own(info->GetFormatContext());
    own.SetMwstKey(mwstKey);
    return others->FillFieldContainer(key, item, &own);
  }

  Y_LStringW head, rest;
  if (Y_FieldContainerItem::SplitKey(key, head, rest)) {
    if (Y_FieldContainerItem::CompareKeys(head, L"NP_MWST_DRUCKTEXT"))
      return FillDruckText(*this, mwstKey, rest, item, info);
    if (!Y_FieldContainerItem::CompareKeys(head, L"NP_MWST_PERCENT")) return false;
    Y_Prozent prozent(0.0);
    // An unknown key fails only while VAT is charged; otherwise 0 is printed.
    if (IsMwstBerechnungAktiv() && !GetMwstProzent(prozent, mwstKey)) return false;
    Y_QuendPrinting::Y_PercentValue value;
    value.Set(prozent);
    return value.FillFieldContainer(rest, item, info);
  }
  Y_LStringW text;
  const bool found = Y_FieldContainerItem::CompareKeys(key, L"NP_MWST_KEY")
                         ? GetMwstKurzBez(text, mwstKey)
                         : Y_FieldContainerItem::CompareKeys(key, L"NP_MWST_BEZ") && GetMwstLangBez(text, mwstKey);
  // The item is left untouched if the field or the key is unknown.
  if (found) item.GetValue().SetStringValue(text);
  return found;
}

// ---- Storage and exchange

void Y_MwstSettings::Fields(Y_Fields& f) {
  const int version = f.Version(StaticClassName(), 2, f.Required | f.Plain);
  f(L"mwstsytem", m_system, f.Required);  // the key is spelled so
  f(L"berechnungsart", m_MwstBerechnungsArt, f.Required);
  // Version 1 has no such field, so it is derived from m_system, which must therefore be read
  // first.
  if (version == 1) m_doppelSupport = IsDoppelBerechnungAktiv();
  else f(L"doppelsupport", m_doppelSupport, f.Required);
}
Y_ARCHIVE_OF_FIELDS(Y_MwstSettings, Fields)
Y_EXCHANGE_OF_FIELDS(Y_MwstSettings, Fields)
