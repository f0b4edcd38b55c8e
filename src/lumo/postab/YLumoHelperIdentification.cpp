/*
 * Builds the names by which messages call entries, documents and processes, and puts them into
 * errors. An entry of unknown level is sorted by casts to the overload for its level; below a
 * position the long form also names the owner, which is named the same way. The names go into
 * resource texts, so the wording lies there and the code supplies only the parameters. YNamed and
 * YFail use these names to say in an error which object it concerns.
 */
#include "lumo/boq/ILvTabEntry.h"
#include "lumo/deductions/IAbzTabEntry.h"
#include "lumo/documents/IBeleg.h"
#include "lumo/entries/IPositionEntry.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/postab/YPosNummer.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/subentries/IFolgeZubehoerEntry.h"
#include "lumo/subentries/IPosExtensionEntry.h"
#include "lumo/subentries/IZubehoerEntry.h"
#include "lumo/totalstable/YZuAbschlagVorMwstEntry.h"
#include "platform/screen/IRTFStream.h"
#include "platform/screen/YResource.h"
#include "platform/trade/YModification.h"
#include "platform/trade/YYtradeModulHelper.h"

namespace {

// Of an entry below a position: its article, and in the long form its owner
template <class Owner>
Y_LStringW WithOwner(const IPosTabEntry* entry, bool kurz, const Y_LStringW& kurzKey, const Y_LStringW& langKey) {
  // Null is allowed here and gives a text with an empty article.
  const Y_LStringW artikel = entry ? entry->GetArtikelNr() : Y_LStringW();
  if (kurz) return YTextOf(kurzKey, {artikel});
  // Without an owner the long text gets the article as its only parameter.
  if (!entry || !entry->GetOwner()) return YTextOf(langKey, {artikel});
  // The owner is named in the long form too, so the chain runs up to the position: an
  // IFolgeZubehoerEntry names its IZubehoerEntry, and that one its IPositionEntry, where it ends.
  // An owner of another type casts to null and is named with an empty article.
  return YTextOf(langKey,
                 {artikel, Y_LumoHelper::GetIdentification(dynamic_cast<const Owner*>(entry->GetOwner()), false)});
}

}  // namespace

Y_LStringW Y_LumoHelper::GetPosTabEntryIdentification(const IPosTabEntry* entry, bool kurz) {
  if (!entry) return {};
  // The cast pointer selects the overload; calling this function again with the base type would
  // not get further. The first level that fits wins.
  if (const auto* position = dynamic_cast<const IPositionEntry*>(entry)) return GetIdentification(position, kurz);
  if (const auto* zubehoer = dynamic_cast<const IZubehoerEntry*>(entry)) return GetIdentification(zubehoer, kurz);
  if (const auto* folge = dynamic_cast<const IFolgeZubehoerEntry*>(entry)) return GetIdentification(folge, kurz);
  if (const auto* extension = dynamic_cast<const IPosExtensionEntry*>(entry)) return GetIdentification(extension, kurz);
  return L"unknown entrytype";  // of none of the levels
}

Y_LStringW Y_LumoHelper::GetIdentification(const IPositionEntry* entry, bool kurz) {
  const Y_LStringW nummer = entry ? entry->GetPosNbr().ToString() : Y_LStringW();
  const Y_LStringW artikel = entry ? entry->GetArtikelNr() : Y_LStringW();
  // With number 10 and article A1 the long form has both and the short one only 10. Without a
  // number both forms use the short text with A1.
  if (kurz || nummer.IsEmpty())  // a new one gets it with its place in the table
    return YTextOf(L"LUMO_POSITION_IDENTIFICATION", {nummer.IsEmpty() ? artikel : nummer});
  return YTextOf(L"LUMO_POSITION_IDENTIFICATION_EXT", {nummer, artikel});
}

Y_LStringW Y_LumoHelper::GetIdentification(const IZubehoerEntry* entry, bool kurz) {
  // The template argument must be the level directly above, because it decides which overload
  // names the owner.
  return WithOwner<IPositionEntry>(entry, kurz, L"LUMO_ZUBEHOER_IDENTIFICATION", L"LUMO_ZUBEHOER_IDENTIFICATION_EXT");
}

Y_LStringW Y_LumoHelper::GetIdentification(const IFolgeZubehoerEntry* entry, bool kurz) {
  return WithOwner<IZubehoerEntry>(entry, kurz, L"LUMO_FOLGEZUBEHOER_IDENTIFICATION",
                                   L"LUMO_FOLGEZUBEHOER_IDENTIFICATION_EXT");
}

Y_LStringW Y_LumoHelper::GetIdentification(const IPosExtensionEntry* entry, bool kurz) {
  return WithOwner<IPositionEntry>(entry, kurz, L"LUMO_POSEXTENSION_IDENTIFICATION",
                                   L"LUMO_POSEXTENSION_IDENTIFICATION_EXT");
}

Y_LStringW Y_LumoHelper::GetSumTabEntryIdentification(const ISumTabEntry* entry) {
  if (!entry) return YTextOf(L"STAB_POSITION_IDENTIFICATION", {});
  // The class name serves as the text key, so each class that gets here needs a text under its
  // name.
  const Y_LStringW art = YTextOf(entry->ClassName());
  Y_LStringW name = entry->GetKurzBez();
  // Other kinds without a short name are not asked for their text; they are named by their class
  // alone.
  if (name.IsEmpty() && YIsZuAbschlag(*entry)) {  // typed, or made to round a sum: the user knows its text
    IRTFStream text;
    // Takes the text of the company's own side, not the one in the partner's language.
    entry->GetLangText(text, Y_LumoAnsicht::Mandant());
    name = text.GetText(L" ");
  }
  return name.IsEmpty() ? art : YTextOf(L"STAB_POSITION_IDENTIFICATION", {art, name});
}

Y_LStringW Y_LumoHelper::GetAbzTabEntryIdentification(const IAbzTabEntry* entry) {
  // Null still gives the full text, with an empty name in it.
  return YTextOf(L"ABZTAB_POSITION_IDENTIFICATION", {entry ? entry->GetKurzBez() : Y_LStringW()});
}

Y_LStringW Y_LumoHelper::GetLvTabEntryIdentification(const ILvTabEntry* entry) {
  return YTextOf(L"LVTAB_POSITION_IDENTIFICATION", {entry ? entry->GetLvNbr().ToString() : Y_LStringW()});
}

Y_LStringW Y_LumoHelper::GetUebTabEntryIdentification(const Y_UebTabEntry* entry) {
  // Shares the long text of the positions, with number and article in the same order.
  if (!entry) return YTextOf(L"LUMO_POSITION_IDENTIFICATION_EXT", {});
  return YTextOf(L"LUMO_POSITION_IDENTIFICATION_EXT", {entry->GetPosNummer(), entry->GetArtikelNr()});
}

Y_LStringW Y_LumoHelper::GetBelegIdentification(const IBeleg* beleg) {
  // Null gives an empty string here, not a text with gaps as for the table entries above.
  if (!beleg) return {};
  return Y_YtradeModulHelper::GetBelegIdentification(beleg->GetBelegNummer(), beleg->GetBelegArt());
}

Y_LStringW Y_LumoHelper::GetJournalKundenDescription(const Y_VkVorgang* vorgang) {
  if (!vorgang) return {};
  return YTextOf(L"CASESVC_JOURNAL_HEADER_KUNDE",
                 {Y_YtradeModulHelper::GetGpIdentification(vorgang->GetKundenNummer(), vorgang->GetAnschrift())});
}

Y_LStringW Y_LumoHelper::GetJournalVorgangDescription(const Y_VkVorgang* vorgang) {
  if (!vorgang) return {};
  return YTextOf(L"CASESVC_JOURNAL_HEADER_VORGANG", {vorgang->GetVorgangsNummer(), vorgang->GetBezeichnung(L" ")});
}

// ---- What failed

static bool Names(Y_Error& error, const Y_LStringW& visited) {
  // Adds to the error and leaves the reasons already in it. Where visits are nested and each is
  // wrapped in YNamed, the innermost object is added first and its surroundings after it.
  error.AddTailDetailError(visited);
  return false;
}
bool YNamed(bool ok, Y_Error& error, const IPosTabEntry* visited) {
  // The name is built only after a failure, since the right side of the || is not evaluated
  // otherwise. A visit that succeeds costs no casts or text lookups and leaves the error as it
  // was.
  return ok || Names(error, Y_LumoHelper::GetPosTabEntryIdentification(visited));
}
bool YNamed(bool ok, Y_Error& error, const ISumTabEntry* visited) {
  return ok || Names(error, Y_LumoHelper::GetSumTabEntryIdentification(visited));
}
bool YNamed(bool ok, Y_Error& error, const IAbzTabEntry* visited) {
  return ok || Names(error, Y_LumoHelper::GetAbzTabEntryIdentification(visited));
}
bool YNamed(bool ok, Y_Error& error, const ILvTabEntry* visited) {
  return ok || Names(error, Y_LumoHelper::GetLvTabEntryIdentification(visited));
}
bool YNamed(bool ok, Y_Error& error, const IBeleg* visited) {
  return ok || Names(error, Y_LumoHelper::GetBelegIdentification(visited));
}

bool YFail(Y_Error& error, const Y_LStringW& key, const IPosTabEntry& entry) {
  // Passes the long name, owner included, as the only parameter of the text, and returns what the
  // overload with the parameter list answers.
  return YFail(error, key, {Y_LumoHelper::GetPosTabEntryIdentification(&entry)});
}
