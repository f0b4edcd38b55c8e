/*
 * Writes the VAT data of positions, sum rows and deduction rows under two parallel sets of keys.
 * Each public overload checks its pointers, binds settings, language, target and error into a
 * MwstBlock and lets that do the writing. Rates come from the settings where they are calculated
 * afresh, and from the row itself where it was already billed. For positions and sum rows a
 * failure also gets the name of the line put in front of the error.
 */
#include "lumo/printdata/YDruckDatenHelper.h"

#include "lumo/checkers/YMwstSettings.h"
#include "lumo/deductions/YAbzTab.h"
#include "lumo/deductions/YAbzTabEntry.h"
#include "lumo/postab/IPosTabEntry.h"
#include "lumo/postab/YPosNummer.h"
#include "lumo/printdata/YDruckItem.h"
#include "lumo/totalstable/YSumTabZeilenArten.h"
#include "platform/appfw/YYappfwModulHelper.h"
#include "platform/trade/YGeldServer.h"

using namespace Y_DruckItem;

namespace {
// The key names for one VAT key. Passing s_erste or s_zweite lets the same code fill either set.
struct MwstKeys {
  Y_LStringW Schluessel, Bezeichnung, Prozent, DruckText;
};
constexpr MwstKeys s_erste{L"mwstschluessel", L"mwstbezeichnung", L"mwststeuerprozent", L"mwstdrucktext"};
constexpr MwstKeys s_zweite{L"mwstschluessel2", L"mwstbezeichnung2", L"mwststeuerprozent2", L"mwstdrucktext2"};

// Bundles the arguments of one call. It holds references, so it must not outlive the settings,
// item and error it was built from.
struct MwstBlock {
  const Y_MwstSettings& Settings;
  Y_LStringW Sprache;
  Y_ExchangeItemClass& Item;
  Y_Error& Error;

  bool Add(const MwstKeys& keys, const X_String& schluessel, const X_String& bezeichnung, const X_Double& prozent,
           const X_Blob& text) const {
    return Item.AddItem(keys.Schluessel, schluessel) && Item.AddItem(keys.Bezeichnung, bezeichnung) &&
           Item.AddItem(keys.Prozent, prozent) && Item.AddItem(keys.DruckText, text);
  }
  // Writes the keys with null values instead of leaving them out, so templates find the same set
  // in each case.
  bool AddLeer(const MwstKeys& keys) const { return Add(keys, {}, {}, {}, {}); }

  // Takes the rate from the caller and only the names from the server. The test for a document
  // without VAT comes first, so there an unknown key is never looked up and cannot fail.
  bool AddMitSatz(const MwstKeys& keys, const Y_ID& kid, const Y_Prozent& prozent) const {
    if (Settings.IsOhneMwstBerechnung()) return AddLeer(keys);
    const IMWSTKey* const key = YGetMWSTKeySystemServer().GetEntry(kid);
    if (!key) return YFail(Error, L"ERF_ERR_MWST_NOT_FOUND_KEY", {kid.ToString()});
    Y_SingleLanguageRTFText druckText(Sprache);
    Y_ArchiveRef text;
    // Lacking a print text is no error: the reference stays null and is written so. Only a text
    // that exists but cannot be read fails.
    if (Settings.GetMwstDruckText(druckText, kid) && !druckText.GetText(text, Error)) return false;
    return Add(keys, key->GetKurzBez(), key->GetLangBez(), prozent.GetValue(), text);
  }

  // The rate is also a result for the caller. In a document without VAT it is not touched, and
  // AddMitSatz then writes nulls without using it.
  bool MWSTKeyDataToExchangeItem(const MwstKeys& keys, const Y_ID& kid, Y_Prozent& prozent) const {
    if (!Settings.IsOhneMwstBerechnung() && !Settings.GetMwstProzent(prozent, kid))
      return YFail(Error, L"ERF_ERR_CALCULATING_MWSTSATZ");
    return AddMitSatz(keys, kid, prozent);
  }

  bool MWSTKeyPairDataToExchangeItem(const Y_ID& kid, const Y_ID& kid2, Y_Prozent& prozent, Y_Prozent& prozent2) const {
    if (!MWSTKeyDataToExchangeItem(s_erste, kid, prozent)) return false;
    // The second key counts only with double calculation. If that is off, kid2 is not looked up,
    // prozent2 keeps its value and the second set is written as nulls.
    return Settings.IsDoppelBerechnungAktiv() ? MWSTKeyDataToExchangeItem(s_zweite, kid2, prozent2) : AddLeer(s_zweite);
  }

  // As the partial invoice had it when it was billed
  bool AddGespeicherte(const Y_TeilRechnungsEntry& zeile) const {
    // Names, rate and text come from the row and not from the server, so a later change to the VAT
    // key does not alter what is printed for an invoice already billed.
    if (Settings.IsOhneMwstBerechnung()) return AddLeer(s_erste);
    Y_ArchiveRef text;
    if (zeile.HasMwstDruckText(Sprache) && !zeile.GetMwstDruckText(Sprache, text, Error)) return false;
    return Add(s_erste, zeile.GetMwstKurzBez(), zeile.GetMwstLangBez(), zeile.GetMwstPrz().GetValue(), text);
  }

  // Asks the row for each kind in turn and handles the first that answers. "mwstdoppel" is set
  // from the row, and not from the settings, for the four kinds that carry the mark themselves.
  bool AddZeile(const ISumTabEntry& zeile) const {
    Y_Prozent prozent, prozent2;
    const auto doppel = [&](bool aktiv) { return Item.SetItem(L"mwstdoppel", aktiv); };
    const auto erste = [&](const Y_ID& kid) { return MWSTKeyDataToExchangeItem(s_erste, kid, prozent); };
    if (const auto* const mwst = zeile.GetMwstSummenEntry())
      return doppel(mwst->IsUsedForDoppel()) && erste(mwst->GetIdMwstKey());
    if (const auto* const teil = zeile.GetZahlBarTeilSummenJeMwstEntry())
      return doppel(teil->IsUsedForDoppel()) && erste(teil->GetIdMwstKey());
    if (const auto* const abschlag = zeile.GetAbschlagZahlungsEntry())
      return doppel(abschlag->IsDoppelBerechnungActive()) && erste(abschlag->GetIdMwstKey()) && AddLeer(s_zweite);
    if (const auto* const rechnung = zeile.GetTeilRechnungsEntry())
      return doppel(rechnung->IsDoppelBerechnungActive()) && AddGespeicherte(*rechnung) && AddLeer(s_zweite);
    // This kind has no VAT of its own to show: both sets are written as nulls and "mwstdoppel" is
    // left alone.
    if (zeile.GetGewaehrleistungsEinbEntry()) return AddLeer(s_erste) && AddLeer(s_zweite);
    const auto* const nachMwst = zeile.GetZuAbschlagNachMwstEntry();
    // A row of none of these kinds ends here with false and no reason of its own; the caller then
    // adds the name of the row. The two rates are needed only to make the calls and are dropped.
    return nachMwst && MWSTKeyPairDataToExchangeItem(nachMwst->GetMwstId(), nachMwst->GetMwst2Id(), prozent, prozent2);
  }

  // Returns false so that it can follow "||" and keep the result a failure. A position numbered
  // 1.2, for instance, is reported as "entry:1.2".
  bool AddEntryErrorDetail(const Y_LStringW& wer) const {
    Error.AddHeadDetailError(L"entry:" + wer);
    return false;
  }
};
}  // namespace

bool Y_DruckDatenHelper::MWSTDataToExchangeItem(const IPosTabEntry* entry, const Y_MwstSettings* settings,
                                                Y_ExchangeItem* item, Y_Prozent& prozent, Y_Prozent& prozent2,
                                                Y_Error& error) const {
  // Null arguments give false without an entry in the error.
  if (!entry || !settings || !YItemClass(item)) return false;
  const MwstBlock block{*settings, entry->GetIsoSprachCode(m_ansicht), *YItemClass(item), error};
  return block.MWSTKeyPairDataToExchangeItem(entry->GetIdMwstKey(), entry->GetIdMwst2Key(), prozent, prozent2) ||
         block.AddEntryErrorDetail(entry->GetPosNbr().ToString());
}

bool Y_DruckDatenHelper::MWSTDataToExchangeItem(const ISumTabEntry* zeile, const Y_MwstSettings* settings,
                                                Y_ExchangeItem* item, Y_Error& error) const {
  if (!zeile || !settings || !YItemClass(item)) return false;
  // Such a row is accepted only as a deduction. It is refused before anything is written.
  if (zeile->GetGewaehrleistungsEinbEntry() && !zeile->IsAbschlag())
    return YForbiddenCall(L"y_gewaehrleistungseinbentry can't be an addition");
  const Y_AbschlagZahlungsEntry* const abschlag = zeile->GetAbschlagZahlungsEntry();
  // A down payment brings the settings it was calculated with, and they replace those of the
  // document. This must happen before the block is built, because the block keeps a reference to
  // whatever settings points to at that moment.
  if (abschlag) settings = &abschlag->GetBerechneteMwst(*settings);
  const MwstBlock block{*settings, zeile->GetIsoSprachCode(m_ansicht), *YItemClass(item), error};
  return block.AddZeile(*zeile) || block.AddEntryErrorDetail(zeile->GetKurzBez());
}

bool Y_DruckDatenHelper::MWSTDataToExchangeItem(const IAbzTabEntry* zeile, const Y_MwstSettings* settings,
                                                Y_ExchangeItem* item, Y_Error& error) const {
  if (!zeile || !zeile->GetAbzTab() || !settings || !YItemClass(item)) return false;
  const MwstBlock block{*settings, zeile->GetAbzTab()->GetIsoSprachCode(m_ansicht), *YItemClass(item), error};
  // The own key, as of a position. Below it an accessory may have another, of which the row would tell the user.
  const auto& eigene = static_cast<const Y_AbzTabEntry&>(*zeile);
  // Naming the class in the call bypasses virtual dispatch, so an override in a derived row is not
  // consulted. The rate is the row's, while the names still come from the server and the print
  // text from the settings. The second set of keys is not written for these rows.
  return block.AddMitSatz(s_erste, eigene.Y_AbzTabEntry::GetMwstId(), eigene.Y_AbzTabEntry::GetMwstPrz());
}
