// The small editing steps of positions, accessories and extensions.
#include <unordered_set>

#include "lumo/documents/IBeleg.h"
#include "lumo/entries/YEntrySteps.h"
#include "lumo/entries/YSumPosTabEntry.h"
#include "lumo/entries/YSumZubehoerEntry.h"
#include "lumo/entries/YTechnikArtikelEntry.h"
#include "lumo/managers/YAnbauEntryManager.h"
#include "lumo/managers/YArtikelEntryManager.h"
#include "lumo/managers/YSubPositionEntryManager.h"
#include "lumo/managers/YZuschlagFaktorEntryManager.h"
#include "lumo/postab/YAtPosTabEntryError.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/postab/YStueckzahl.h"
#include "lumo/status/YPosTabEntryArt.h"
#include "lumo/status/YPositionsStatus.h"
#include "lumo/subentries/YAnbauEntry.h"
#include "lumo/subentries/YAnbauZuschlaege.h"
#include "lumo/subentries/YPosExtensionListe.h"
#include "lumo/subentries/YStueckListEntry.h"
#include "lumo/subentries/YZubehoerEntry.h"
#include "lumo/subentries/YZuschlagFaktorEntry.h"
#include "platform/appfw/YAtVKBelegArt.h"
#include "platform/calc/YAtZubehoerPreisDarst.h"

namespace {
// An entry of a parts list, with the position kind of its owner; null: it has said in the log why it cannot be filled.
template <class Kind, class Owner>
std::unique_ptr<Kind> CreateTeil(Owner& owner, Y_ExchangeItemClass& data, Y_ErrorLog& log) {
  auto teil = std::make_unique<Kind>(Y_KidFactory::GetNewKid(), &owner);
  teil->SetPosArt(owner.GetPosArt()->CreateCopy());
  return teil->SetPosTabEntryData(data, log) ? std::move(teil) : nullptr;
}

bool FindBezugsPositionAfter(const IPositionEntry* summe, IPositionEntry*& found) {
  const Y_PosTab* posTab = summe ? summe->GetPosTab() : nullptr;
  Y_SummenBezug bezug;
  Y_ListPos pos;
  if (!posTab || !summe->GetPosBezugsListe(bezug) || !posTab->pFindPosition(summe->GetKid(), pos)) return false;
  std::unordered_set<const IPosTabEntry*> after;
  while (const IPositionEntry* position = posTab->pNext(pos)) after.insert(position);
  for (IPosTabEntry* entry : bezug.Find(*posTab)) {
    found = entry ? YPositionVon(*entry) : nullptr;
    if (after.contains(found)) return true;
  }
  return false;
}
}  // namespace

// ---- Positions

bool Y_PositionEntryManager::CreateSubPositionsFromStueckliste(Y_ExchangeItem* data, Y_ErrorLog& log) {
  return m_position && WalkStueckliste(data, [&](Y_ExchangeItemClass& element) {
           m_position->GetZubehoerListe()->AddTail(CreateTeil<Y_ZubehoerEntry>(*m_position, element, log));
         });
}

bool Y_PositionEntryManager::CheckPosNbrLength(const IPositionEntry* position, Y_Error& error) {
  const IBeleg* beleg = position ? position->GetBeleg() : nullptr;
  if (!beleg || !ValidatePosNbrLength(position->GetPosNbr(), beleg->GetBelegArt())) return false;
  error.AddTailErrKey(Y_AtPosTabEntryError::PosNbrLength().Get());
  return true;
}

bool Y_PositionEntryManager::HasBezugsPositionAfter(const Y_SumPosTabEntry* entry, IPositionEntry*& found) {
  return FindBezugsPositionAfter(entry, found);
}

bool Y_PositionEntryManager::HasBezugsPositionAfter(const Y_SumZubehoerEntry* entry, IPositionEntry*& found) {
  return FindBezugsPositionAfter(entry, found);
}

bool Y_ArtikelEntryManager::SetTechnikErrorFromExchangeItem(const Y_ExchangeItem* data, Y_ErrorLog& log) {
  auto* artikel = dynamic_cast<Y_TechnikArtikelEntry*>(m_position);
  return artikel &&
         ReadKonstruktionsLog(data, log, [&](const Y_ErrorLog& fehler) { artikel->SetTechnikError(fehler); });
}

bool Y_PosTabEntryManager::CopyPositionDataFrom(Y_PositionEntry* position, const Y_AnbauEntry* anbau) {
  const IPositionEntry* owner = anbau ? anbau->GetOwnerPosition() : nullptr;
  if (!position || !owner) return false;
  using W = Y_PosTabEntryWerte;
  Y_PosTabEntryDaten& daten = position->GetDaten();
  const auto copy = [&](auto... member) { ((daten.*member = anbau->GetDaten().*member), ...); };
  daten.m_fehler = anbau->GetCauseInValid();
  position->SetState(std::make_unique<Y_PositionsStatus>(anbau->GetStueck()));  // each piece of a position has its own
  copy(&W::m_posNbr, &W::m_stueck, &W::m_kurzBez, &W::m_notiz, &W::m_reserveText, &W::m_textBasis);
  daten.m_langText = anbau->GetMultiLanguageLangText();
  copy(&W::m_artikelMenge, &W::m_artikelGewicht, &W::m_artikelPreis, &W::m_artikelZeit, &W::m_preisBasis);
  daten.m_artikelPreis.ChangePreisDarstTo(Y_AtZubehoerPreisDarst::EinzelPreis());  // no position hides its price
  copy(&W::m_skontoFaehig, &W::m_kundenRabattFaehig, &W::m_picture, &W::m_zukaufArtikel, &W::m_lieferInfo);
  copy(&W::m_artikelNr, &W::m_artikelNrIntern, &W::m_dbSchema, &W::m_datengeber);
  copy(&W::m_sortKz, &W::m_warenGruppe, &W::m_provision, &W::m_erloeskonto, &W::m_fibuKostenStelle);
  copy(&W::m_mwstKey, &W::m_mwst2Key);
  Y_EntrySteps::RestoreEigeneMwst(*position);  // its price is no longer settled into that of the window
  daten.m_skizzeDrucken = owner->IsSkizzeDruckenAktiv();
  daten.m_dienstleistung = owner->IsDienstleistung();
  daten.PutPosArt(owner->GetPosArt()->CreateCopy());
  Y_EntrySteps::TakeTermine(*position, *owner);
  position->SetDirty(IPosTabEntry::CausePreis);  // its prices follow from these data
  return true;
}

// ---- Accessories and extensions

bool Y_SubPositionEntryManager::CreateFolgeZubehoerFromStueckliste(Y_ExchangeItem* data, Y_ErrorLog& log) {
  return m_zubehoer && WalkStueckliste(data, [&](Y_ExchangeItemClass& element) {
           m_zubehoer->GetFolgeZubehoerListe()->AddTail(CreateTeil<Y_StueckListEntry>(*m_zubehoer, element, log));
         });
}

bool Y_AnbauEntryManager::UebernehmeKonstruktionsDaten(const Y_ExchangeItem* data, Y_ErrorLog& log) {
  auto* anbau = dynamic_cast<Y_AnbauEntry*>(m_extension);
  return anbau && ReadKonstruktionsLog(data, log, [&](const Y_ErrorLog& fehler) { anbau->SetTechnikError(fehler); });
}

Y_ZuschlagFaktorEntry* Y_ZuschlagFaktorEntryManager::GetZuschlagFaktorEntry() const {
  return m_extension ? m_extension->GetZuschlagFaktorEntry() : nullptr;
}

bool Y_ZuschlagFaktorEntryManager::ProcessAfterUpdate() {
  IPositionEntry* owner = m_extension ? m_extension->GetOwnerPosition() : nullptr;
  if (!owner) return false;
  const auto getArtDarueber = [&](const IPosExtensionEntry& extension) {
    const IPosExtensionEntry* const anbau = YGetAnbau(extension);
    return anbau ? anbau->GetPosArt() : owner->GetPosArt();
  };
  // Copies: where neither has a number, the attachment takes the kind too, and passes its new one on to this surcharge.
  const auto art = m_extension->GetPosArt()->CreateCopy(), darueber = getArtDarueber(*m_extension)->CreateCopy();
  art->TakeEigene(*m_extension->GetPosArt());
  bool ok = true;
  for (IPosExtensionEntry* other : *owner->GetPosExtensionListe())
    if (other->GetKid() != m_extension->GetKid() &&
        other->GetArtikelNr().CompareNoCase(m_extension->GetArtikelNr()) == 0)
      ok &= other->SetPosArt(art->IsNachtrag() ? art->CreateCopy()  // whatever stands above the other
                                               : art->CreateUnter(*getArtDarueber(*other), *darueber));
  return ok;
}
