/*
 * Supplies the steps that entries run when they are inserted, copied, moved to another owner or
 * filled from a bill of quantities: numbers, discounts and calculation, VAT keys, currencies,
 * texts, quantities and days. The functions hold no state of their own; they work on the data
 * block of the entry, and several rely on what an earlier one left there. The reserve text is the
 * main such link: it holds an offset entry's own VAT keys from the moment it takes its owner's
 * until they are restored.
 */
#include "lumo/entries/YEntrySteps.h"

#include "lumo/boq/ILvTabEntry.h"
#include "lumo/boq/YLvTab.h"
#include "lumo/checkers/YLumoSettings.h"
#include "lumo/checkers/YMwstSettings.h"
#include "lumo/documents/IBeleg.h"
#include "lumo/entries/YSumPosTabEntry.h"
#include "lumo/managers/YBelegManager.h"
#include "lumo/postab/IPosNummerAgent.h"
#include "lumo/postab/YLumoVisitorHelper.h"
#include "lumo/postab/YOhneWare.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/postab/YPosTabMwstSettingsChecker.h"
#include "lumo/postab/YStueckzahl.h"
#include "lumo/prices/YVereinbarung.h"
#include "lumo/totals/YJeAnsicht.h"
#include "platform/appfw/YQuendObjInfo.h"
#include "platform/core/YKidFactory.h"
#include "platform/core/YMakeString.h"
#include "platform/screen/IRTFStream.h"
#include "platform/trade/IRegionalschema.h"
#include "platform/trade/YBelegTermin.h"
#include "platform/trade/YGeldServer.h"
#include "platform/trade/YKalkSchema.h"
#include "platform/trade/YMWSTSystem.h"
#include "platform/trade/YRabattschema.h"
#include "platform/trade/YWaehrung.h"

namespace {
// One walk serves joining and leaving, with the member to call passed in. References are looked up
// by id in the position's table; an id that finds nothing there, or something other than a summed
// position, is passed over.
void TellSumPositionen(const Y_PositionEntry& position, bool (Y_SumPosTabEntry::*tell)(const Y_ID&)) {
  const Y_PosTab* posTab = position.GetPosTab();
  if (!posTab || !position.HasRefToSumPosTabEntry()) return;
  for (const Y_ID& kid : position.GetRefsToSumPosTabEntry())
    if (auto* summe = dynamic_cast<Y_SumPosTabEntry*>(posTab->pFindPosition(kid))) (summe->*tell)(position.GetKid());
}

// The names of the two keys and their ids: another document may have others of these names.
Y_LStringW MerkeMwst(const IPosTabEntry& entry) {
  const auto& server = YGetMWSTKeySystemServer();
  const Y_MwstSettings* const settings = entry.GetMwstSettings();
  const Y_ID key = entry.GetIdMwstKey();
  Y_ID zweiter = entry.GetIdMwst2Key();
  // The key that stands for "no second one chosen" is remembered as an empty id, so that it does
  // not come back later as if it were a choice.
  if (settings && zweiter == Y_BelegManager::GetUngewaehltenMwstKey2(*settings)) zweiter = {};
  // The order is a format that FindMwstKey reads back: first name, second name, first id, second
  // id, one to a line. Each id stands two places after its name.
  const Y_LStringW texte[] = {server.GetKurzBez(key).GetValue(), server.GetKurzBez(zweiter).GetValue(), key.ToString(),
                              zweiter.ToString()};
  return TokenListToString(texte, L"\n");
}

// Tries the remembered id first, then the name among the document's settings, and last the name
// among all VAT keys. The result is the "no entry" id when nothing matches, which the caller must
// test for.
Y_ID FindMwstKey(const IPosTabEntry& entry, const Y_String_Array& gemerkt, std::size_t stelle) {
  const Y_LStringW& name = gemerkt[stelle];
  Y_ID key;
  // A text with the two names alone is accepted too; the id then stays empty and the name decides.
  // For stelle 1 the id is the fourth token, so four are needed.
  if (gemerkt.size() > stelle + 2) key.FromString(gemerkt[stelle + 2]);
  const Y_MwstSettings* const settings = entry.GetMwstSettings();
  if (settings && (settings->SupportsMwstKey(key) || settings->FindMwstKey(name, key))) return key;
  const IMWSTKey* const satz = name.IsEmpty() ? nullptr : YGetMWSTKeySystemServer().GetEntryByKurzBez(name);
  return satz ? satz->GetKid() : Y_KidFactory::GetKidKeinenEintrag();
}

// Without a key of its own, or with the company's usual one: a partner's region that lacks that has another usual one.
bool HatUeblicheMwst(const IPosTabEntry& entry) {
  const Y_ID key = entry.GetIdMwstKey();
  const Y_PosTab* const posTab = entry.GetPosTab();
  const IRegionalschema* const region = posTab ? posTab->GetMandantenRegschema() : nullptr;
  // Without a table or a region there is no usual key to compare with, so only an entry that has
  // no real key counts as usual.
  return !Y_KidFactory::IsKidOfEntry(key) || (region && region->GetMWSTSystem().GetDefaultMWSTKeyID() == key);
}

// By now, as the document may be older than a rate. With a single one nobody can choose another.
bool HatRegionEinenSatz(const IPosTabEntry& entry) {
  const IRegionalschema* const region = entry.GetMwstSettings()->GetRegionalSchema();
  return region && region->GetMWSTSystem().GetConstIterator().size() == 1;
}

// Its price is a part of its owner's. A summed one is taxed like its sum.
bool HatMwstDesOwners(const IPosTabEntry& entry) {
  return entry.GetOwner() && entry.IsVerrechnet() && !entry.IsSummiertesZubehoer();
}
}  // namespace

// With keep, a number that is filled and unique is left alone; an empty or double one is replaced
// even then. The result is false without a table or an agent for this kind.
bool Y_EntrySteps::NumberPosition(IPositionEntry& position, bool keep) {
  Y_PosTab* posTab = position.GetPosTab();
  IPosNummerAgent* agent = posTab ? posTab->GetPosNbrManager(&position) : nullptr;
  if (!agent) return false;
  Y_PosNummer& nummer = position.GetDaten().m_posNbr;
  if (keep && !nummer.IsEmpty() && agent->CheckForUniquePosNbr(&position, nummer.ToString())) return true;
  const bool ok = agent->CreatePosNbr(&position, nummer);
  // A number that was created but does not validate marks the position as faulty. The result still
  // tells only whether the creation worked.
  if (!agent->ValidatePosNbr(nummer.ToString())) position.SetDirty(IPosTabEntry::CauseFehler);
  return ok;
}

// Each of the three numbers has its own keep setting, and without copy settings all three are made
// anew. A failure is collected in ok and does not stop the others, so the position gets as many
// numbers as possible.
bool Y_EntrySteps::NumberPositionThreefold(IPositionEntry& position, const Y_LumoCopySettings* copy) {
  Y_PosTab* posTab = position.GetPosTab();
  if (!posTab) return false;
  Y_PosTabEntryDaten& daten = position.GetDaten();
  bool ok = NumberPosition(position, copy && copy->KeepPosNr());
  if (!copy || !copy->KeepPosNrInt())
    ok &= posTab->GetPosNbrInternManager()->CreatePosNbr(&position, daten.m_posNbrIntern);
  if (!copy || !copy->KeepPosLvNr()) ok &= posTab->GetLvNbrManager()->CreatePosNbr(&position, daten.m_posNbrArchitekt);
  return ok;
}

bool Y_EntrySteps::NumberZubehoer(IZubehoerEntry& zubehoer) {
  Y_PosTab* posTab = zubehoer.GetPosTab();
  return posTab && posTab->GetZubNbrManager()->CreatePosNbr(&zubehoer, zubehoer.GetDaten().m_posNbr);
}

// The hooks of the accessories may number them again, so the old numbers are collected first and
// written back afterwards in the same list order. This needs a list that the hooks leave at its
// length and in its order.
bool Y_EntrySteps::AfterInsert(const Y_ZubehoerListe& zubehoere, const Y_LumoCopySettings* copy) {
  std::vector<Y_PosNummer> nummern;
  for (const IZubehoerEntry* zubehoer : zubehoere) nummern.push_back(zubehoer->GetPosNbr());
  // Ascending is meant strictly: 1, 2, 4 stays, while 1, 2, 2 does not, because greater_equal
  // finds the pair 2, 2. One invalid number is enough to let all the new ones stand.
  const bool bleiben = std::ranges::all_of(nummern, &Y_PosNummer::IsValid) &&
                       std::ranges::adjacent_find(nummern, std::greater_equal()) == nummern.end();
  // The explicit template argument selects the general version in the header; a plain call would
  // choose this overload again and never end.
  if (!AfterInsert<Y_ZubehoerListe>(zubehoere, copy)) return false;
  if (!bleiben) return true;
  auto nummer = nummern.cbegin();
  for (IZubehoerEntry* zubehoer : zubehoere) zubehoer->GetDaten().m_posNbr = *nummer++;
  return true;
}

// Discounts come before the calculation, and a failure there ends the step. A copy that keeps its
// prices skips both and counts as a success.
bool Y_EntrySteps::ApplySchemata(IPosTabEntry& entry, const Y_LumoCopySettings* copy) {
  if (copy && copy->KeepPreise()) return true;
  Y_Rabattschema rabatte;
  Y_KalkSchema kalkulation;
  if (!entry.GetRabattSchema(rabatte) || !entry.ApplyRabattSchema(rabatte, false)) return false;
  if (!entry.GetKalkulationsSchema(kalkulation)) return false;
  if (!entry.DependsOnKalkSchema()) return true;
  if (kalkulation.IsEmpty()) {  // missing, which is not one without surcharges: the line keeps its price, and says so
    entry.SetDirty(IPosTabEntry::CauseFehler);
    return true;
  }
  // The calculation runs inside this wrapper because it would otherwise replace a price that was
  // agreed.
  return YKeepVereinbartenPreis(entry.GetDaten().m_artikelPreis, [&] { return entry.ApplyKalkSchema(kalkulation); });
}

bool Y_EntrySteps::ResolveMwst(IPosTabEntry& entry, const Y_LumoCopySettings* copy) {
  Y_PosTabEntryDaten& daten = entry.GetDaten();
  // Has to be asked before the keys are resolved below, since that works on the entry's own key
  // fields and the answer would then be about the new key.
  const bool ueblich = HatUeblicheMwst(entry);
  Y_Error hinweise;
  if (!Y_BelegManager::GetResultingMwstSettings(entry.GetMwstSettings(), daten.m_mwstKey, daten.m_mwst2Key, hinweise))
    return false;
  // Hints are passed on only where the user could act on them: not for a usual key, an entry
  // without goods, one taxed like its owner, or a region with a single rate.
  if (!ueblich && !YIsOhneWare(entry) && !HatMwstDesOwners(entry) && !HatRegionEinenSatz(entry))
    Y_PosTabMwstSettingsChecker::Tell(entry, hinweise);
  // Comes last, so that the owner's keys replace the resolved ones. A copy that keeps its prices
  // also keeps its own keys here, even if it is offset.
  if (!copy || !copy->KeepPreise()) TakeMwstOfOwnerIfVerrechnet(entry);
  return true;
}

// The new currencies come from the owner if there is one, otherwise from the table. The entry's
// customer currency decides for the whole subtree whether anything has to be done.
void Y_EntrySteps::TakeWaehrungen(IPosTabEntry& entry) {
  const IPosTabEntry* const owner = entry.GetOwner();
  const Y_PosTab* const posTab = entry.GetPosTab();
  const auto neue = YJeAnsicht([&](Y_LumoAnsicht ansicht) {
    if (owner) return owner->GetArtikelPreis().GetWaehrung(ansicht);
    return posTab ? posTab->GetWaehrung(ansicht) : nullptr;
  });
  const Y_Waehrung* const bisher = entry.GetArtikelPreis().GetWaehrung(Y_LumoAnsicht::Gp());
  // The addresses are compared, not the values: the same object means that the entry already uses
  // the currency of its new place. Without an old or a new currency nothing is changed.
  if (!bisher || !neue.Gp || bisher == neue.Gp) return;
  // Two documents can hold equal currencies as separate objects. Then the pointers are exchanged
  // throughout, but no price is calculated again. It is settled before the loop, which replaces
  // the currency that bisher came from.
  const bool andere = *bisher != *neue.Gp;
  Y_LumoVisitorHelper::ForEachEntry(entry, [&](IPosTabEntry& teil) {
    Y_ArtikelPreis& preis = teil.GetDaten().m_artikelPreis;
    for (const Y_LumoAnsicht ansicht : y_beideAnsichten) preis.SetWaehrung(ansicht, neue[ansicht]);
    if (andere && preis.GetPreisBasis()) teil.RecalcGpPreis();  // what fails is reported
    return true;
  });
}

bool Y_EntrySteps::CheckMwstAfterUebernahme(IPosTabEntry& entry) {
  Y_PosTabMwstSettingsChecker checker(entry.GetMwstSettings());
  return entry.Visit(checker);
}

// Does nothing for an entry that is not offset, or that is summed, so it can be called for any
// entry and more than once.
void Y_EntrySteps::TakeMwstOfOwnerIfVerrechnet(IPosTabEntry& entry) {
  if (!HatMwstDesOwners(entry)) return;
  const IPosTabEntry* const owner = entry.GetOwner();
  const Y_LStringW eigene = MerkeMwst(entry), bisherige = entry.GetDaten().m_reserveText;  // SetMwst empties it
  entry.SetMwst(owner->GetIdMwstKey());
  entry.SetMwst2(owner->GetIdMwst2Key());
  // Only the first change is remembered. If an entry with key A takes B from its owner, A goes
  // into the text; if the owner later changes to C, the text is already filled and A stays. If the
  // owner's keys are the same as its own, the text remains empty.
  entry.GetDaten().m_reserveText = bisherige.IsEmpty() && MerkeMwst(entry) != eigene ? eigene : bisherige;
}

void Y_EntrySteps::AlignMwst(IPosTabEntry& entry) {
  Y_LumoVisitorHelper::ForEachEntry(entry, [](IPosTabEntry& eine) {
    TakeMwstOfOwnerIfVerrechnet(eine);
    return true;
  });
}

void Y_EntrySteps::RestoreEigeneMwst(IPosTabEntry& entry) {
  Y_LStringW& eigene = entry.GetDaten().m_reserveText;
  // Without keys of its own, a part has those of its accessory, which may be offset too.
  const IPosTabEntry* const owner = eigene.IsEmpty() ? entry.GetOwner() : nullptr;
  // Split into separate tokens before any key is set, because SetMwst empties the reserve text
  // that eigene refers to.
  const Y_String_Array gemerkt = StringToTokenList(owner ? owner->GetDaten().m_reserveText : eigene, L'\n');
  if (gemerkt.Anzahl() < 2) return;  // or it is a surcharge, whose reserve text is something else
  Y_ID key = FindMwstKey(entry, gemerkt, 0), zweiter = FindMwstKey(entry, gemerkt, 1);
  if (key != Y_KidFactory::GetKidKeinenEintrag()) {
    // The document may know others by now. What stands below follows to the resulting ones.
    Y_BelegManager::GetResultingMwstSettings(entry.GetMwstSettings(), key, zweiter, NoError());
    entry.SetMwst(key);
    entry.SetMwst2(zweiter);
  }
  // Emptied even if no key was found. The entry then keeps the keys it has now, and they count as
  // its own from here on.
  eigene = {};
}

void Y_EntrySteps::TakeMwstOfNeuemOwner(IPosTabEntry& entry, const IPosTabEntry* bisheriger) {
  const Y_LStringW eigene = entry.GetDaten().m_reserveText;
  // An equal first key is taken as a sign that the entry had it from its former owner. Example: it
  // came with A from there and the new owner has B. The step below would remember A as its own;
  // putting the earlier text back prevents a later restore from returning to A.
  const bool folgte = bisheriger && entry.GetIdMwstKey() == bisheriger->GetIdMwstKey();
  TakeMwstOfOwnerIfVerrechnet(entry);
  if (folgte) entry.GetDaten().m_reserveText = eigene;
}

bool Y_EntrySteps::EnterTable(IPositionEntry& position, const Y_LumoCopySettings* copy) {
  const bool numbered = NumberPosition(position, copy && copy->KeepPosNr());
  // ResolveMwst stands first in the condition so that the keys are resolved even when numbering
  // failed.
  return ResolveMwst(position) && numbered;
}

bool Y_EntrySteps::EnterPosition(IZubehoerEntry& zubehoer, const Y_LumoCopySettings* copy) {
  // Here the first failure stops the rest, unlike in EnterTable: without a number neither schemes
  // nor VAT keys are applied.
  return NumberZubehoer(zubehoer) && ApplySchemata(zubehoer, copy) && ResolveMwst(zubehoer, copy);
}

// Goes down through the parts of accessories by calling itself; an entry that is no accessory ends
// the descent.
void Y_EntrySteps::KeepMengeMitTeilen(IPosTabEntry* entry) {
  entry->GetDaten().m_artikelMenge.ResetMengenBezug();
  if (auto* const zubehoer = dynamic_cast<IZubehoerEntry*>(entry))
    std::ranges::for_each(*zubehoer->GetFolgeZubehoerListe(), KeepMengeMitTeilen);
}

bool Y_EntrySteps::FillBerModusByOwner(const IPosTabEntry& entry, Y_BerModus& modus) {
  // True also means that there was nothing to answer. Otherwise the question climbs from owner to
  // owner, and is false when the topmost has no answer.
  if (!modus.NichtBeantwortet || !modus.IsTechnikVar()) return true;
  return entry.GetOwner() && entry.GetOwner()->FillBerModus(modus);
}

// Copies, and what has been taken out, are looked for in vain, once for each of their entries. So these two only look
// at the lines themselves until there is something to find.
bool Y_EntrySteps::IsInArbeitskopie(const IPosTabEntry& entry) {
  const IPositionEntry* const position = YPositionVon(entry);
  const Y_PosTab* const posTab = position ? position->GetPosTab() : nullptr;
  if (!posTab) return false;
  // The position may be the table's own line while the accessory above this part is a copy.
  // Looking up the accessory's id in the position then yields a different object, which gives the
  // copy away.
  if (entry.IsFolgeZubehoer() && posTab->IsZeile(position)) {  // perhaps only its accessory was copied
    IPosTabEntry* original = nullptr;
    return const_cast<IPositionEntry*>(position)->ElementKid(entry.GetOwner()->GetKid(), original) &&
           original != entry.GetOwner();
  }
  // A copy carries the id of its original. A position that is no line of the table but shares its
  // id with one is therefore a working copy; a new one with an id of its own is not.
  const auto isOriginal = [&](const IPositionEntry* zeile) { return zeile->GetKid() == position->GetKid(); };
  return !posTab->IsZeile(position) && std::ranges::any_of(*posTab, isOriginal);
}

bool Y_EntrySteps::IsInTabelle(const IPosTabEntry& entry) {
  const Y_PosTab* const posTab = entry.GetPosTab();
  if (!posTab || posTab->IsStaticModeSet(Y_PosTab::OhneHooks)) return false;
  const IPositionEntry* const position = YPositionVon(entry);
  IPosTabEntry* darin = nullptr;
  // Finding the id is not enough, as a copy has the same one. Only the same object at that place
  // counts.
  return posTab->IsZeile(position) && const_cast<IPositionEntry*>(position)->ElementKid(entry.GetKid(), darin) &&
         darin == &entry;
}

void Y_EntrySteps::JoinSumPositionen(const Y_PositionEntry& position) {
  TellSumPositionen(position, &Y_SumPosTabEntry::AddPosBezug);
}

void Y_EntrySteps::LeaveSumPositionen(const Y_PositionEntry& position) {
  TellSumPositionen(position, &Y_SumPosTabEntry::RemovePosBezug);
}

bool Y_EntrySteps::TakeLvBezug(IPositionEntry& position, const ILvTabEntry* lv) {
  const Y_LvTab* lvTab = lv ? lv->GetLvTab() : nullptr;
  if (lvTab) TakeLvBezug(position, *lv, lvTab->IsModeSet(Y_LvTab::MitLangTexten));
  return lvTab != nullptr;
}

void Y_EntrySteps::TakeLvBezug(IPositionEntry& position, const ILvTabEntry& lv, bool mitLangText) {
  position.SetLvPosInfo(lv.CreateObjInfo(0));
  position.GetDaten().m_kurzBez = lv.GetKurzBez();
  if (mitLangText) TakeLvText(position, lv);
}

void Y_EntrySteps::TakeLvText(IPosTabEntry& entry, const ILvTabEntry& lv) {
  if (lv.GetLangText().IsEmpty()) return;  // that of the article says what it is
  Y_MultiLanguageRTFText& text = entry.GetDaten().m_langText;
  entry.GetDaten().m_textBasis = Y_AtTextBasis::Handeingabe();
  text.AddText(lv.GetLangText());
  GibKundenSeinenText(entry, lv.GetLangText().GetLanguage());
}

void Y_EntrySteps::GibKundenSeinenText(IPosTabEntry& entry, const Y_LStringW& gelesenIn) {
  const Y_LStringW sprache = entry.GetGpIsoSprachCode();
  Y_MultiLanguageRTFText& text = entry.GetDaten().m_langText;
  // The text is read back in the language it was stored under and then stored again under the
  // customer's. Without a customer language, or without such a text, nothing happens.
  if (Y_ArchiveRef gelesen; !sprache.IsEmpty() && text.GetText(gelesenIn, gelesen, NoError()))
    text.SetText(sprache, gelesen, NoError());
}

Y_LStringW Y_EntrySteps::GetSprachenVonHand(const IPosTabEntry& entry) {
  const Y_LStringW eigene = entry.GetMandantenIsoSprachCode();
  // The company's language is listed first, whether or not it has a text. The loop leaves it out,
  // so it does not appear twice, and adds other languages only if their text is not empty.
  Y_LStringW sprachen = eigene + L";";
  for (const Y_SingleLanguageRTFText& text : entry.GetMultiLanguageLangText().GetTexts())
    if (!text.HasLanguage(eigene) && !text.IsEmpty()) sprachen += text.GetLanguage() + L";";
  return sprachen + AusDatei + L";";
}

bool Y_EntrySteps::TakeLvMenge(IPosTabEntry& entry, const ILvTabEntry& lv, bool checkUnit, double anderswo) {
  Y_ArtikelMenge& menge = entry.GetDaten().m_artikelMenge;
  const auto einheit = [&] { return menge.GetEinheitKurzBez(Y_ArtikelMenge::OriginalEinheit); };
  // Read before the quantity is replaced, as the lambda afterwards gives the new unit.
  const Y_LStringW bisher = einheit();
  Y_Error error;
  // What others already have is subtracted: 100 in the bill with 30 elsewhere gives 70 here. A
  // failure is reported and leaves before the entry is marked as changed.
  if (!menge.InitByLvTabEntryMenge(lv.GetMenge() - anderswo, checkUnit, error)) return YReportError(error);
  entry.SetDirty(IPosTabEntry::CauseMenge);
  constexpr Y_LumoAnsicht mandant = Y_LumoAnsicht::Mandant();
  const bool hatGebot = !lv.GetEinzelPreis(mandant).IsZero();  // which takes the place of the article's price
  // The hint is for a price that now refers to another unit. It is not needed if the unit is the
  // same, if the bill brings a price of its own, or if the article's price is zero. It is no
  // failure, so the result stays true.
  if (einheit() == bisher || hatGebot || entry.GetArtikelPreis().GetArtikelPreis(mandant).GetValue().IsZero())
    return true;
  error.AddTailErrKey(L"LUMO_HINT_PREIS_JE_ANDERE_EINHEIT", {bisher, einheit()});
  YGetActiveErrorHandler().HandleHints(error);
  return true;
}

void Y_EntrySteps::TakeTermine(IPositionEntry& position, const IPositionEntry& von) {
  const IBeleg *const bisheriger = von.GetBeleg(), *const neuer = position.GetBeleg();
  const auto eigener = [&](const Y_Termin& termin, auto vomBeleg) {
    // A day equal to the old document's counts as taken from there. It is cleared only if the new
    // document has such a day to take its place; with a differing day, or without both documents,
    // the position keeps its own.
    const bool folgt =
        bisheriger && neuer && termin == Y_Termin((bisheriger->*vomBeleg)()) && (neuer->*vomBeleg)().IsSet();
    return folgt ? Y_Termin() : termin;
  };
  position.SetLieferTermin(eigener(von.GetLieferTermin(), &IBeleg::GetLieferTermin));
  position.SetMontageTermin(eigener(von.GetMontageTermin(), &IBeleg::GetMontageTermin));
}

bool Y_EntrySteps::ReportNotFound(const Y_LStringW& kind, const Y_ID& kid) {
  return YReportError(L"ERF_ERR_POSTABENTRY_NOT_FOUND", {kind, kid.ToString()});
}
