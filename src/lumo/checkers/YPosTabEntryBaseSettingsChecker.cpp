#include "lumo/checkers/YPosTabEntryBaseSettingsChecker.h"

#include "lumo/checkers/YMwstSettings.h"
#include "lumo/entries/IPositionEntry.h"
#include "lumo/managers/YBelegManager.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/status/YPosTabEntryArt.h"
#include "lumo/subentries/IFolgeZubehoerEntry.h"
#include "lumo/subentries/IPosExtensionEntry.h"
#include "lumo/subentries/IZubehoerEntry.h"
#include "lumo/subentries/YFolgeZubehoerListe.h"
#include "lumo/subentries/YZubehoerEntry.h"
#include "platform/appfw/YYappfwModulHelper.h"
#include "platform/calc/YAtZubehoerPreisDarst.h"
#include "platform/trade/YTermin.h"

namespace {
// Offset into its owner it would be taxed like that. What its sum has taxed otherwise is shown, as that was.
void Release(auto& zubehoer) {
  const Y_ID mwst = zubehoer.GetIdMwstKey(), mwst2 = zubehoer.GetIdMwst2Key();
  const Y_MwstSettings* const settings = zubehoer.GetMwstSettings();
  const bool zweiter = settings && settings->IsDoppelBerechnungAktiv();
  const IPosTabEntry& owner = *zubehoer.GetOwner();
  const bool zeigen = zubehoer.IsSummiertesZubehoer() && zubehoer.IsVerrechnet() &&
                      (mwst != owner.GetIdMwstKey() || (zweiter && mwst2 != owner.GetIdMwst2Key()));
  zubehoer.ResetSummiertesZubehoer();
  if (!zeigen) return;
  zubehoer.SetPreisDarstellung(Y_AtZubehoerPreisDarst::EinzelPreis().Get());
  zubehoer.SetMwst(mwst);
  zubehoer.SetMwst2(mwst2);
}

// Its sum may have taxed a part otherwise, though it is offset there. Released, the parts take the key of the
// accessory.
void ReleaseMitTeilen(IZubehoerEntry& zubehoer) {
  std::vector<std::pair<Y_ID, Y_ID>> keys;
  if (zubehoer.IsSummiertesZubehoer())
    for (const IFolgeZubehoerEntry* teil : *zubehoer.GetFolgeZubehoerListe())
      keys.emplace_back(teil->GetIdMwstKey(), teil->GetIdMwst2Key());
  Release(zubehoer);
  for (std::size_t i = 0; i < keys.size(); ++i) {
    IFolgeZubehoerEntry& teil = *zubehoer.GetFolgeZubehoerListe()->pElement(int(i));
    teil.SetMwst(keys[i].first);
    teil.SetMwst2(keys[i].second);
  }
}
}  // namespace

bool Y_PosTabEntryBaseSettingsChecker::VisitEntry(IPosTabEntry& entry, Kinds kind) {
  if (kind & GetForbiddenKinds()) return YForbiddenCall();
  // These hold nothing of their former life: a variant comes with its whole table, what is imported was never sold.
  if (kind & (UmbruchEntry | KonstruktionsVarEntry | AnyImported)) return true;
  if (!entry.IsPosition() && !entry.GetOwner()) return false;
  if (!Prepare(entry, kind)) return false;

  if (kind == AnbauEntry && CanDoWithoutAnbauten()) {
    // Without data of its own an add-on cannot stay; its position can.
    Y_Error grund, error;
    if (DuplicateTechnikDaten(entry, grund)) return true;
    YFail(error, L"ERF_HINT_KOPIE_OHNE_ANBAU", {Y_LumoHelper::GetPosTabEntryIdentification(&entry)}, grund);
    YReportError(error);
    const Y_ID kid = entry.GetKid();
    static_cast<IPosExtensionEntry&>(entry).GetOwnerPosition()->DeletePosExtension(kid);
    return true;
  }
  if (kind & (TechnikArtikelEntry | AnbauEntry) && !DuplicateTechnikDaten(entry, m_error)) {
    m_sharesTechnikDaten = true;
    return false;
  }
  // The parts of a sum do not count for themselves, but are copied too.
  return !(kind & (Parents | SumFolgeZubehoerEntry)) || VisitChildren(entry, m_error);
}

bool Y_PosTabEntryBaseSettingsChecker::DuplicateTechnikDaten(IPosTabEntry& entry, Y_Error& error) const {
  return !DuplicatesTechnikDaten() || !entry.IsServiceBased() ||
         Y_BelegManager::DuplicateServiceBasedEntry(Y_LumoHelper::GetDefaultWorkSpace(), &entry, error);
}

// Below what is only offered it is offered with that: as a standard entry it would be sold without its window.
void Y_PosTabEntryBaseSettingsChecker::SetStandard(IPosTabEntry& entry) {
  const IPosTabEntry* const owner = entry.GetOwner();
  entry.SetPosArt(owner && owner->GetPosArt()->IsOption() ? owner->GetPosArt()->CreateCopy()
                                                          : std::make_unique<Y_PosTabEntryArtStandard>());
}

void Y_PosTabEntryBaseSettingsChecker::SetStandardIfNachtragOrBedarf(IPosTabEntry& entry) {
  if (entry.IsNachtrag() || entry.IsBedarf()) SetStandard(entry);
}

void Y_PosTabEntryBaseSettingsChecker::ResetSummiertesZubehoer(IPosTabEntry& entry) {
  if (entry.IsZubehoer()) ReleaseMitTeilen(static_cast<IZubehoerEntry&>(entry));
  if (auto* const zubehoer = dynamic_cast<Y_ZubehoerEntry*>(&entry)) zubehoer->SetSummiert(false, {});  // for good
  if (entry.IsFolgeZubehoer()) Release(static_cast<IFolgeZubehoerEntry&>(entry));
}

void Y_PosTabEntryBaseSettingsChecker::ResetLife(IPositionEntry& position) {
  position.SetLieferTermin({});
  position.SetMontageTermin({});
  position.ResetState();
  position.ResetLvPosInfo();
}

void Y_PosTabEntryBaseSettingsChecker::ResetRefs(IPositionEntry& position) {
  position.ResetRefsToSumPosTabEntry();
  position.ResetRefsToKonstruktionsVarEntry();
}
