/*
 * Keeps a variant of a construction: the id of its base, a change script, and the construction
 * that results when the script is applied to a copy of the base. UpdateChangeSkript and
 * AssembleAnew both go through AssembleKonstruktion to SetKonstruktionsDaten, which takes the
 * difference to the base and stores the result. That result exists twice, as archive data and as a
 * decoded object made on demand. Whoever changes the object must store it, and whoever replaces
 * the data must drop the object.
 */
#include "lumo/entries/YKonstruktionsVarEntry.h"

#include "lumo/boq/ILvTabEntry.h"
#include "lumo/entries/YEntrySteps.h"
#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/postab/YPosTabEntryError.h"
#include "lumo/postab/YPosTabSubSetCreator.h"
#include "lumo/prices/YFehlenderPreis.h"
#include "lumo/production/YBelegTechnikDatenBearbeiter.h"
#include "lumo/settlement/YKonstruktionsVarEntryPreisManager.h"
#include "lumo/settlement/YVariantenKonditionen.h"
#include "lumo/status/YPositionsStatus.h"
#include "platform/appfw/YRequired.h"
#include "platform/appfw/YSubItem.h"
#include "platform/appfw/YYappfwModulHelper.h"
#include "platform/core/YException.h"
#include "platform/core/YStepLog.h"
#include "platform/core/YStored.h"
#include "platform/screen/YDialog.h"
#include "platform/screen/YResource.h"

namespace {
using W = Y_PosTabEntryWerte;

// The fold assigns the listed members one by one; a member that is not listed keeps its value in
// ziel.
void CopyWerte(W& ziel, const W& quelle, auto... member) { ((ziel.*member = quelle.*member), ...); }

// Takes over the ownership. The cast is unchecked, so kopie must come from a construction.
std::unique_ptr<Y_KonstruktionsEntry> AlsKonstruktion(std::unique_ptr<IPositionEntry> kopie) {
  return std::unique_ptr<Y_KonstruktionsEntry>(static_cast<Y_KonstruktionsEntry*>(kopie.release()));
}
}  // namespace

Y_KonstruktionsVarEntry::Y_KonstruktionsVarEntry(Y_PosTab* posTab) : Y_EntryKind(posTab) {
  m_artikelMenge.SetHandeingabeMenge(1);
}

// Has no base yet: m_basis is set by SetRefKonstruktion or AddPosBezug.
Y_KonstruktionsVarEntry::Y_KonstruktionsVarEntry(const Y_ID& kid, Y_PosTab* posTab) : Y_EntryKind(kid, posTab) {
  m_skizzeDrucken = false;
  m_artikelMenge.SetHandeingabeMenge(1);
  InitPreisBasis(Y_AtArtikelPreisBasis::VKPreis());
}

Y_KonstruktionsVarEntry::~Y_KonstruktionsVarEntry() = default;

// ---- The base

Y_KonstruktionsEntry* Y_KonstruktionsVarEntry::GetRefKonstruktion(bool) const {
  if (!m_posTab || m_basis.IsNull()) return nullptr;
  // The cast gives null also when the id belongs to a position of another kind, so callers have
  // one case to test.
  return dynamic_cast<Y_KonstruktionsEntry*>(m_posTab->pFindPosition(m_basis.GetValue()));
}

bool Y_KonstruktionsVarEntry::SetRefKonstruktion(const X_Id& basis) {
  // The id stays set even if no base is found and the result is false.
  m_basis = basis;
  return InitPosBezug();
}

Y_TechnikAuswertArt Y_KonstruktionsVarEntry::GetAuswertBasis() const {
  const Y_KonstruktionsEntry* basis = GetRefKonstruktion();
  return basis ? basis->GetAuswertBasis() : Y_TechnikAuswertArt::PreisAusEinzelPreisAuswertung();
}

Y_TechnikModulKey Y_KonstruktionsVarEntry::GetTechnicKey() const {
  const Y_KonstruktionsEntry* basis = GetRefKonstruktion();
  return basis ? basis->GetTechnicKey() : Y_TechnikModulKey();
}

// Without a base the result is false and the three output values are untouched.
bool Y_KonstruktionsVarEntry::GetRabattEinstellungenFromOwner(Y_AtRabattBasis& rabattBasis, Y_ID& gruppe,
                                                              double& prozent) const {
  const Y_KonstruktionsEntry* basis = GetRefKonstruktion();
  if (!basis) return false;
  const Y_ArtikelPreis& preis = basis->GetArtikelPreis();
  rabattBasis = preis.GetRabattBasis();
  gruppe = preis.GetRabattGruppenId();
  prozent = preis.GetRabattProzentExtern(Y_LumoAnsicht::Mandant());
  return true;
}

// Copies master data without price, discount flags or short text. This lets UpdatePosBezug refresh
// a variant without overwriting its price, while InitPosBezug adds the rest.
void Y_KonstruktionsVarEntry::TakeStammdaten(const Y_KonstruktionsEntry& basis) {
  CopyWerte(GetDaten(), basis.GetDaten(), &W::m_artikelNr, &W::m_artikelNrIntern, &W::m_mwstKey, &W::m_mwst2Key,
            &W::m_dbSchema, &W::m_datengeber, &W::m_warenGruppe, &W::m_erloeskonto, &W::m_fibuKostenStelle,
            &W::m_provision, &W::m_mietSatz, &W::m_zukaufArtikel, &W::m_dienstleistung, &W::m_lieferInfo);
  SetDirty(CauseBaseData);
}

bool Y_KonstruktionsVarEntry::InitPosBezug() {
  const Y_KonstruktionsEntry* basis = GetRefKonstruktion();
  if (!basis) return false;
  CopyWerte(GetDaten(), basis->GetDaten(), &W::m_sortKz, &W::m_kurzBez, &W::m_kundenRabattFaehig, &W::m_skontoFaehig,
            &W::m_preisBasis, &W::m_artikelPreis);
  // Null means that the variant still has the price of its base, which was copied just above.
  m_rabatt.SetNull();
  TakeStammdaten(*basis);
  SetDirty(CausePreis);
  return true;
}

// A construction calls this with its own id. For a variant of another base there is nothing to do,
// and that counts as success.
bool Y_KonstruktionsVarEntry::UpdatePosBezug(const Y_ID& kid) {
  if (m_basis != X_Id(kid)) return true;
  SetDirty(CauseFehler);
  const Y_KonstruktionsEntry* basis = GetRefKonstruktion();
  // GetVarKonstruktion also decodes m_konstruktion, which the comparison below uses directly.
  if (!basis || !GetVarKonstruktion()) return false;
  // Newer measures, or a calculation in place of a table's price
  if (basis->GetQorvPosInfo() <= m_konstruktion->GetQorvPosInfo() &&
      Y_KonstruktionsVarEntryPreisManager::HasGleicheAuswerteBasis(basis, m_konstruktion.get()))
    return FollowBasis();
  // Reached when the base has newer technical data or is evaluated on another basis. New prices
  // would not be enough then, so the stored script is applied to the base again.
  TakeStammdaten(*basis);
  return AssembleAnew();
}

bool Y_KonstruktionsVarEntry::AddPosBezug(const Y_ID& kid) {
  // Adopts the base only if the variant has none; one that has another base is left alone by
  // UpdatePosBezug.
  if (m_basis.IsNull()) m_basis = kid;
  return UpdatePosBezug(kid);
}

bool Y_KonstruktionsVarEntry::RemovePosBezug(const Y_ID& kid) {
  if (m_basis != X_Id(kid)) return true;
  // Forgets the id but keeps the script and the changed construction, so AddPosBezug can take the
  // base up again.
  ResetRefKonstruktion();
  SetDirty(CauseFehler);
  return true;
}

bool Y_KonstruktionsVarEntry::ChangePosBezug(const Y_ID& neu, const Y_ID& alt) {
  if (m_basis == X_Id(alt)) m_basis = neu;
  return true;
}

// ---- The changed construction

Y_KonstruktionsEntry* Y_KonstruktionsVarEntry::GetVarKonstruktion(bool reload) const {
  // Reloading discards changes to the decoded object that were not stored. If decoding fails, the
  // pointer stays null and the next call tries again.
  if (reload || !m_konstruktion) m_konstruktion = LoadVarKonstruktion();
  // The changed construction carries the number of the variant, which may have been renumbered
  // since it was decoded.
  if (m_konstruktion && m_konstruktion->GetPosNbr() != m_posNbr) m_konstruktion->SetPosNbr(m_posNbr);
  return m_konstruktion.get();
}

std::unique_ptr<Y_KonstruktionsEntry> Y_KonstruktionsVarEntry::LoadVarKonstruktion() const try {
  const Y_ArchiveRef archive = m_konstruktionsDaten.GetDataUncompressed();
  // Without data nothing has been assembled yet, which is not reported, unlike the two cases of
  // damage below.
  if (!archive) return nullptr;
  auto konstruktion = std::make_unique<Y_KonstruktionsEntry>(Y_KidFactory::GetNewKid(), m_posTab);
  konstruktion->LoadFromArchive(*archive);
  if (!archive->IsDamaged()) return konstruktion;
  YReportError(L"LUMO_ERR_VARIANTE_BESCHAEDIGT", {m_posNbr.ToString()});
  return nullptr;
} catch (const Y_InfoException& exception) {  // a unit is gone, say
  YReportError(L"LUMO_ERR_VARIANTE_BESCHAEDIGT", {m_posNbr.ToString()}, exception.GetError());
  return nullptr;
}

// Null leaves the stored data as it is and gives false.
bool Y_KonstruktionsVarEntry::StoreVarKonstruktion(const Y_KonstruktionsEntry* konstruktion) {
  if (konstruktion) m_konstruktionsDaten.SetDataUncompressed(YStored(*konstruktion));
  return konstruktion;
}

void Y_KonstruktionsVarEntry::ResetVarKonstruktion() const { m_konstruktion.reset(); }

void Y_KonstruktionsVarEntry::SetPosTab(Y_PosTab* posTab) {
  Y_EntryKind::SetPosTab(posTab);
  if (!m_konstruktion) return;
  // A construction that is not decoded yet needs nothing here, because LoadVarKonstruktion passes
  // the table of that moment.
  m_konstruktion->SetPosTab(posTab);
  Y_EntrySteps::TakeWaehrungen(*m_konstruktion);
}

bool Y_KonstruktionsVarEntry::UpdateChangeSkript(const Y_ArchiveRef& skript, Y_ErrorLog& log) {
  const Y_KonstruktionsEntry* const basis = GetRefKonstruktion();
  if (!AssembleKonstruktion(skript, basis, log)) return false;
  // The script is kept only after it was applied, so a failed change leaves the old one. A null
  // base has already failed in AssembleKonstruktion, hence the plain dereference below.
  SetChangeSkript(skript);
  // Without a price of its window there is nothing to compare it with: it costs 0.00 until there is one.
  if (YFehltPreis(*basis) && !YFehltPreis(*m_konstruktion)) {
    // Only explains in the log why the base has no price; the change still counts as successful.
    log.AddHeading(Y_LumoHelper::GetPosTabEntryIdentification(basis));
    basis->GetArtikelPreis().GetPreisBasis()->GetError().ToErrorLog(log);
  }
  return true;
}

bool Y_KonstruktionsVarEntry::AssembleAnew() {
  Y_ErrorLog log;
  Y_Error error;
  return YEndStep(AssembleKonstruktion(GetChangeSkript(), GetRefKonstruktion(), log), log, error) ||
         YReportError(error);
}

bool Y_KonstruktionsVarEntry::RepriceKonstruktion(const Y_KonstruktionsEntry& basis) {
  Y_ErrorLog log;
  Y_Error error;
  // Works on a copy, so a refused price basis leaves the present construction unchanged. The
  // caller must have decoded m_konstruktion before.
  auto kopie = AlsKonstruktion(m_konstruktion->CreateCopy(m_posTab));
  return YEndStep(kopie->SetPreisBasis(basis.GetPreisBasis().Get()) && SetKonstruktionsDaten(std::move(kopie), log),
                  log, error) ||
         YReportError(error);
}

bool Y_KonstruktionsVarEntry::AssembleKonstruktion(const Y_ArchiveRef& skript, const Y_KonstruktionsEntry* basis,
                                                   Y_ErrorLog& log) {
  if (!basis) return YFail(log, L"ERF_ERR_VARIANTE_OHNE_BASIS");
  // The script is applied to a fresh copy of the base, not to the former result, so changes do not
  // add up when it is assembled again.
  auto kopie = AlsKonstruktion(basis->CreateCopyExceptSubPos(nullptr));
  kopie->SetPosNbr(m_posNbr);  // what it lacks is not missing from its window
  const Y_WaitIndicator warten(YTextOf(L"PROGRESS_ASSEMBLETYPE"));
  return Y_BelegTechnikDatenBearbeiter(log, nullptr).DoWork(kopie.get(), skript) &&
         SetKonstruktionsDaten(std::move(kopie), log);
}

// Both ways to a new changed construction, assembling and repricing, end here. On success the
// former object is destroyed, so a pointer got from GetVarKonstruktion before the call must not be
// used afterwards.
bool Y_KonstruktionsVarEntry::SetKonstruktionsDaten(std::unique_ptr<Y_KonstruktionsEntry> konstruktion,
                                                    Y_ErrorLog& log) {
  Y_KonstruktionsEntry* basis = GetRefKonstruktion();
  if (!konstruktion || !basis) return false;
  const auto vorher = CreateCopy(nullptr);
  // Conditions are taken over while the former construction is still there, and before the
  // difference is computed.
  YTakeKonditionen(*basis, *konstruktion, GetVarKonstruktion());
  if (!TakeDifferenz(*basis, *konstruktion, log)) {
    // TakeDifferenz works on the variant itself and may fail halfway, so the copy made above
    // restores it.
    CopyFrom(vorher.get());
    return false;
  }
  m_konstruktion = std::move(konstruktion);
  return StoreVarKonstruktion(m_konstruktion.get());
}

// ---- Life cycle

bool Y_KonstruktionsVarEntry::AfterInsert(const Y_LumoCopySettings* copy) {
  if (copy) return YForbiddenCall();  // its copy is a construction
  Y_KonstruktionsEntry* basis = GetRefKonstruktion();
  // The order counts: the variant is numbered, then registered with its base, and then its
  // accessories follow. Without a base the insertion fails.
  return Y_EntrySteps::NumberPositionThreefold(*this, nullptr) && basis &&
         basis->AddRefToKonstruktionsVarEntry(m_kid) && Y_EntrySteps::AfterInsert(m_zubehoere, nullptr);
}

bool Y_KonstruktionsVarEntry::DoAfterUebernahme() {
  return Y_EntrySteps::NumberPosition(*this, true) && Y_EntrySteps::AfterUebernahme(m_zubehoere);
}

bool Y_KonstruktionsVarEntry::DoAfterDelete() {
  if (Y_KonstruktionsEntry* basis = GetRefKonstruktion()) basis->RemoveRefToKonstruktionsVarEntry(m_kid);
  return true;  // its accessories are in no sum that they would have to leave
}

bool Y_KonstruktionsVarEntry::ChangeIdTo(const Y_ID& kid) {
  if (!m_posTab) return false;
  // The base knows the variant by its old id, so that one has to be kept for the removal.
  const Y_ID alt = std::exchange(m_kid, kid);
  Y_KonstruktionsEntry* basis = GetRefKonstruktion();
  if (!basis) return true;
  const bool ok = basis->RemoveRefToKonstruktionsVarEntry(alt);
  // The new id is registered even if the old one could not be removed; ok is looked at afterwards.
  return basis->AddRefToKonstruktionsVarEntry(kid) && ok;
}

void Y_KonstruktionsVarEntry::MapIds(const IdMapping& map) {
  Y_EntryKind::MapIds(map);
  if (!m_basis.IsNull()) m_basis = map(m_basis.GetValue());
  // The ids inside the changed construction exist only in its archive data, so it is decoded,
  // mapped and stored again. Then the object is dropped, and the next access decodes the mapped
  // data.
  if (!GetVarKonstruktion()) return;
  Y_PosTabSubSetCreator mitKindern{Y_MultiState(Y_PosTabSubSetCreator::Alle)};
  mitKindern.CreateSubSet(m_konstruktion.get());
  for (IPosTabEntry* entry : *mitKindern.GetSubSet()) entry->MapIds(map);
  StoreVarKonstruktion(m_konstruktion.get());
  ResetVarKonstruktion();
}

// ---- Copies and storage

void Y_KonstruktionsVarEntry::CopyKindFrom(const IPosTabEntry& other) {
  const auto& quelle = static_cast<const Y_KonstruktionsVarEntry&>(other);
  m_basis = quelle.m_basis;
  m_changeSkript = quelle.m_changeSkript;
  m_konstruktionsDaten = quelle.m_konstruktionsDaten;
  m_materialListe = quelle.m_materialListe;
  m_basisPreise = quelle.m_basisPreise;
  m_rabatt = quelle.m_rabatt;
  // The copy gets its own object in its own table. If the source has not decoded one, the copy
  // decodes its data later.
  m_konstruktion = quelle.m_konstruktion ? AlsKonstruktion(quelle.m_konstruktion->CreateCopy(m_posTab)) : nullptr;
}

bool Y_KonstruktionsVarEntry::CopyFromLvTabEntry(const ILvTabEntry* entry) {
  if (!entry) return false;
  Y_EntrySteps::TakeLvBezug(*this, *entry, true);
  auto status = YCreateStatusFuer(*entry);
  return status && ChangeStateTo(std::move(status));
}

void Y_KonstruktionsVarEntry::ArchiveFields(Y_Fields& f, Y_Archive&) {
  const int version = f.Version(StaticClassName(), 4);
  f({}, m_basis);
  f({}, m_changeSkript);
  f({}, m_konstruktionsDaten);
  f({}, m_materialListe);
  f({}, m_basisPreise, 2);
  f({}, m_rabatt, 3);
  // Version 3 has a flag here that is read and dropped, to get past it.
  if (bool unbenutzt = false; version == 3) f({}, unbenutzt);
  if (!f.IsLoading()) return;
  ResetVarKonstruktion();
  // Version 4 is taken as stored. In an older one a null discount becomes 0.0, as null would mean
  // the price of the base; a stored 5.0 stays.
  if (version > 3) return;
  m_basisPreise = {};                     // it stays as it was offered until its window is measured again
  if (m_rabatt.IsNull()) m_rabatt = 0.0;  // it has a price of its own
}

bool Y_KonstruktionsVarEntry::ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) const {
  Y_ExchangeItemClass* ziel = YItemClass(item);
  if (!ziel) return false;
  bool ok = Y_EntryKind::ToExchangeItem(item, info);
  ziel->AddVersionEntry(1, StaticLowerClassName());
  ziel->AddItem(L"id", m_kid);
  ziel->AddItem(L"idrefpos", m_basis);
  ziel->AddItem(L"basispreise", m_basisPreise);
  ziel->AddItem(L"rabatt", m_rabatt);
  // Written from the archive data, so changes to the decoded object must have gone through
  // StoreVarKonstruktion before.
  ziel->AddItem(L"konstruktion", X_Blob(m_konstruktionsDaten.GetDataUncompressed()));
  ok &= YAddObject(*ziel, L"changeskript", m_changeSkript, info);
  ok &= YAddList(*ziel, L"technische_materialliste", m_materialListe, info);
  return ok;
}

bool Y_KonstruktionsVarEntry::FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) {
  const Y_ExchangeItemClass* quelle = YItemClass(item);
  if (!quelle || quelle->CheckVersionRange(StaticLowerClassName(), 1, 1) < 0 ||
      !Y_EntryKind::FromExchangeItem(item, info))
    return false;
  return YReadItem(item, [&] {
    const Y_TeilLeser teile(*quelle, info);
    // Cleared first, so that an item without idrefpos leaves no former base, and the decoded
    // object does not outlive its data.
    ResetRefKonstruktion();
    ResetVarKonstruktion();
    m_konstruktionsDaten.SetDataUncompressed(teile.Blob(L"konstruktion"));
    if (Y_ID basis; YReadValue(*quelle, L"idrefpos", basis)) m_basis = basis;
    if (!YReadValue(*quelle, L"basispreise", m_basisPreise)) m_basisPreise = {};
    // Three cases: no item gives 0.0, an item with null stays null and keeps the price of the
    // base, and 5.0 stays 5.0.
    const Y_ExchangeValue* const rabatt = quelle->GetItemValue(L"rabatt");
    m_rabatt = rabatt ? rabatt->Get<X_Double>() : X_Double(0.0);  // without one it has a price of its own
    return teile.Pflicht(L"changeskript", m_changeSkript) &&
           teile.Pflicht(L"technische_materialliste", m_materialListe);
  });
}
