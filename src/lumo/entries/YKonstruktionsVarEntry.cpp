#include "lumo/entries/YKonstruktionsVarEntry.h"

#include "lumo/boq/ILvTabEntry.h"
#include "lumo/checkers/YLumoSettings.h"
#include "lumo/entries/YEntrySteps.h"
#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/postab/YPosTabSubSetCreator.h"
#include "lumo/postab/YStueckzahl.h"
#include "lumo/production/YBelegTechnikDatenBearbeiter.h"
#include "lumo/production/YPosTabEntryZeitenManager.h"
#include "lumo/settlement/YKonstruktionsVarEntryPreisManager.h"
#include "lumo/status/YPositionsStatus.h"
#include "lumo/subentries/YAnbauEntry.h"
#include "lumo/subentries/YPosExtensionListe.h"
#include "lumo/totals/YBelegRabatteAktualisierer.h"
#include "platform/appfw/YQuendObjInfo.h"
#include "platform/appfw/YRequired.h"
#include "platform/appfw/YSubItem.h"
#include "platform/appfw/YYappfwModulHelper.h"
#include "platform/core/YDouble.h"
#include "platform/core/YException.h"
#include "platform/core/YStepLog.h"
#include "platform/core/YStored.h"
#include "platform/screen/YDialog.h"
#include "platform/screen/YResource.h"

namespace {
using W = Y_PosTabEntryWerte;

void CopyWerte(W& ziel, const W& quelle, auto... member) { ((ziel.*member = quelle.*member), ...); }

std::unique_ptr<Y_KonstruktionsEntry> AlsKonstruktion(std::unique_ptr<IPositionEntry> kopie) {
  return std::unique_ptr<Y_KonstruktionsEntry>(static_cast<Y_KonstruktionsEntry*>(kopie.release()));
}

// What a variant is compared with: the base, and each part as it is sold with it, hidden, or only offered. What costs
// nothing is known by its discounts, which hold for the variant. In older records these are missing, an 'x' stands
// before the pieces, and what is hidden looks like what is free; still older ones name no pieces.
Y_LStringW PreiseVon(const Y_KonstruktionsEntry& basis, std::wstring_view mal = L"X", bool mitRabatten = true) {
  const auto preis = [mitRabatten](const IPosTabEntry& entry) {
    constexpr Y_LumoAnsicht mandant = Y_LumoAnsicht::Mandant();
    const Y_ArtikelPreis& artikel = entry.GetArtikelPreis();
    const Y_Currency betrag = artikel.GetArtikelPreis(mandant).GetValue();
    Y_LStringW text = betrag.ToString();
    if (mitRabatten && betrag.IsZero())
      for (const double rabatt : {artikel.GetRabattProzentIntern(mandant), artikel.GetRabattProzentExtern(mandant)})
        (text += L"%") += MakeString(rabatt, 6);
    return text;
  };
  Y_LStringW preise = preis(basis);
  for (const IPosExtensionEntry* const teil : *basis.GetPosExtensionListe()) {
    const bool verborgen = mal == L"X" && teil->IsVkUnterdrueckt();
    preise += (verborgen ? L"H" : YZaehltInPosition(*teil) ? L"S" : L"O") + preis(*teil);
    if (mal.empty()) continue;
    (preise += mal) += MakeString(teil->GetStueck());
    (preise += mal) += MakeString(teil->GetMenge().GetValue(), 6);
  }
  return preise;
}
bool AreNochPreiseVon(const Y_KonstruktionsEntry& basis, const Y_LStringW& preise) {
  const std::wstring_view text = preise;
  return preise == PreiseVon(basis, text.substr(std::min(text.find_first_of(L"xX"), text.size()), 1),
                             text.find(L'%') != text.npos);
}
}  // namespace

Y_KonstruktionsVarEntry::Y_KonstruktionsVarEntry(Y_PosTab* posTab) : Y_EntryKind(posTab) {
  m_artikelMenge.SetHandeingabeMenge(1);
}

Y_KonstruktionsVarEntry::Y_KonstruktionsVarEntry(const Y_ID& kid, Y_PosTab* posTab) : Y_EntryKind(kid, posTab) {
  m_skizzeDrucken = false;
  m_artikelMenge.SetHandeingabeMenge(1);
  InitPreisBasis(Y_AtArtikelPreisBasis::VKPreis());
}

Y_KonstruktionsVarEntry::~Y_KonstruktionsVarEntry() = default;

// ---- The base

Y_KonstruktionsEntry* Y_KonstruktionsVarEntry::GetRefKonstruktion(bool) const {
  if (!m_posTab || m_basis.IsNull()) return nullptr;
  return dynamic_cast<Y_KonstruktionsEntry*>(m_posTab->pFindPosition(m_basis.GetValue()));
}

bool Y_KonstruktionsVarEntry::SetRefKonstruktion(const X_Id& basis) {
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
  m_rabatt.SetNull();
  TakeStammdaten(*basis);
  SetDirty(CausePreis);
  return true;
}

bool Y_KonstruktionsVarEntry::UpdatePosBezug(const Y_ID& kid) {
  if (m_basis != X_Id(kid)) return true;
  SetDirty(CauseFehler);
  const Y_KonstruktionsEntry* basis = GetRefKonstruktion();
  if (!basis || !GetVarKonstruktion()) return false;
  // Newer measures, or a calculation in place of a table's price
  if (basis->GetQorvPosInfo() <= m_konstruktion->GetQorvPosInfo() &&
      Y_KonstruktionsVarEntryPreisManager::HasGleicheAuswerteBasis(basis, m_konstruktion.get()))
    return FollowBasis();
  TakeStammdaten(*basis);
  return AssembleAnew();
}

bool Y_KonstruktionsVarEntry::FollowBasis(bool neuesSchema) {
  const Y_KonstruktionsEntry* const basis = GetRefKonstruktion();
  if (!basis) return true;
  TakeStammdaten(*basis);
  const auto istKalkuliert = [](const IPosTabEntry* entry) { return entry->GetPreisBasis().IstArtikelKalkulation(); };
  const bool neuKalkuliert =
      neuesSchema &&
      (istKalkuliert(basis) ||
       (GetVarKonstruktion() && std::ranges::any_of(*m_konstruktion->GetPosExtensionListe(), istKalkuliert)));
  return m_basisPreise.IsEmpty() ||
         (!neuKalkuliert && AreNochPreiseVon(*basis, m_basisPreise) && !HasAndereBasisAls(*basis)) ||
         (GetVarKonstruktion() && RepriceKonstruktion(*basis));
}

// Its window may cost what it did, but by another price basis: then only the costs are others. One for which no price
// was found takes no other basis either, and says so only once.
bool Y_KonstruktionsVarEntry::HasAndereBasisAls(const Y_KonstruktionsEntry& basis) const {
  const IPreisBasis* const eigene = GetVarKonstruktion() ? m_konstruktion->GetArtikelPreis().GetPreisBasis() : nullptr;
  return eigene && !eigene->HasError() && m_konstruktion->GetPreisBasis() != basis.GetPreisBasis();
}

bool Y_KonstruktionsVarEntry::AddPosBezug(const Y_ID& kid) {
  if (m_basis.IsNull()) m_basis = kid;
  return UpdatePosBezug(kid);
}

bool Y_KonstruktionsVarEntry::RemovePosBezug(const Y_ID& kid) {
  if (m_basis != X_Id(kid)) return true;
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
  if (reload || !m_konstruktion) m_konstruktion = LoadVarKonstruktion();
  return m_konstruktion.get();
}

std::unique_ptr<Y_KonstruktionsEntry> Y_KonstruktionsVarEntry::LoadVarKonstruktion() const try {
  const Y_ArchiveRef archive = m_konstruktionsDaten.GetDataUncompressed();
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

bool Y_KonstruktionsVarEntry::StoreVarKonstruktion(const Y_KonstruktionsEntry* konstruktion) {
  if (konstruktion) m_konstruktionsDaten.SetDataUncompressed(YStored(*konstruktion));
  return konstruktion;
}

void Y_KonstruktionsVarEntry::ResetVarKonstruktion() const { m_konstruktion.reset(); }

void Y_KonstruktionsVarEntry::SetPosTab(Y_PosTab* posTab) {
  Y_EntryKind::SetPosTab(posTab);
  if (!m_konstruktion) return;
  m_konstruktion->SetPosTab(posTab);
  Y_EntrySteps::TakeWaehrungen(*m_konstruktion);
}

bool Y_KonstruktionsVarEntry::UpdateChangeSkript(const Y_ArchiveRef& skript, Y_ErrorLog& log) {
  if (!AssembleKonstruktion(skript, GetRefKonstruktion(), log)) return false;
  SetChangeSkript(skript);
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
  auto kopie = AlsKonstruktion(m_konstruktion->CreateCopy(m_posTab));
  return YEndStep(kopie->SetPreisBasis(basis.GetPreisBasis().Get()) && SetKonstruktionsDaten(std::move(kopie), log),
                  log, error) ||
         YReportError(error);
}

bool Y_KonstruktionsVarEntry::AssembleKonstruktion(const Y_ArchiveRef& skript, const Y_KonstruktionsEntry* basis,
                                                   Y_ErrorLog& log) {
  if (!basis) return YFail(log, L"ERF_ERR_VARIANTE_OHNE_BASIS");
  auto kopie = AlsKonstruktion(basis->CreateCopyExceptSubPos(nullptr));
  const Y_WaitIndicator warten(YTextOf(L"PROGRESS_ASSEMBLETYPE"));
  return Y_BelegTechnikDatenBearbeiter(log, nullptr).DoWork(kopie.get(), skript) &&
         SetKonstruktionsDaten(std::move(kopie), log);
}

bool Y_KonstruktionsVarEntry::SetKonstruktionsDaten(std::unique_ptr<Y_KonstruktionsEntry> konstruktion,
                                                    Y_ErrorLog& log) {
  Y_KonstruktionsEntry* basis = GetRefKonstruktion();
  if (!konstruktion || !basis) return false;
  const auto vorher = CreateCopy(nullptr);
  Y_KonstruktionsVarEntryPreisManager::TakeKonditionen(*basis, *konstruktion, GetVarKonstruktion());
  if (!TakeDifferenz(*basis, *konstruktion, log)) {
    CopyFrom(vorher.get());
    return false;
  }
  m_konstruktion = std::move(konstruktion);
  m_basisPreise = PreiseVon(*basis);
  return StoreVarKonstruktion(m_konstruktion.get());
}

bool Y_KonstruktionsVarEntry::TakeDifferenz(Y_KonstruktionsEntry& basis, Y_KonstruktionsEntry& konstruktion,
                                            Y_ErrorLog& log) {
  bool changed = false;
  m_artikelGewicht.ChangeGewichtTo(konstruktion.GetGewicht().GetValue() - basis.GetGewicht().GetValue(), changed);
  m_materialListe.RemoveAll();
  for (const Y_Material* material : basis.GetMaterialListe()) {
    auto abzug = material->CreateCopy();
    abzug->Multiply(-1);
    m_materialListe.AddSorted(std::move(abzug));
  }
  for (const Y_Material* material : konstruktion.GetMaterialListe()) m_materialListe.AddSorted(material->CreateCopy());

  // Both are calculated or neither: at any other basis what is calculated would be sold at its costs. And it goes along
  // when its window gets another.
  if (const auto& art = basis.GetPreisBasis(); art.IstArtikelKalkulation() || m_preisBasis.IstArtikelKalkulation() ||
                                               (m_konstruktion && m_konstruktion->GetPreisBasis() != art))
    m_preisBasis = art;
  if (!Supports(m_preisBasis.Get())) m_preisBasis = Y_AtArtikelPreisBasis::VKPreis();  // of a window sold at its costs
  Y_PosTabEntryZeitenManager zeiten(this);
  Y_KonstruktionsVarEntryPreisManager preise(this);
  const bool neueMasse = !GetVarKonstruktion() || konstruktion.GetQorvPosInfo() != m_konstruktion->GetQorvPosInfo();
  const bool eigenerRabatt = m_konstruktion && !preise.HasRabattVon(m_artikelPreis, *m_konstruktion);
  if (FindPreise(basis, konstruktion, neueMasse, preise, [&] {
        return zeiten.CopyZeitenDaten(m_artikelZeit, &basis, &konstruktion, log) &&  // which are part of its price
               (eigenerRabatt || preise.UebernehmeRabatt(m_artikelPreis, &basis, &konstruktion)) &&
               preise.SetAufpreisAuswerteBasis(m_artikelPreis, &basis, &konstruktion) &&
               preise.CreatePreisBasis(m_artikelPreis, m_preisBasis, m_artikelZeit);
      }))
    return true;
  log.AddError(zeiten.GetError());
  return YFail(log, preise.GetError());
}

// ---- The price

Y_KonstruktionsVarEntry::Eigenes Y_KonstruktionsVarEntry::GetEigenes() const {
  if (m_rabatt.IsNull()) return Eigenes::Nichts;
  const auto vereinbart = m_artikelPreis.GetVereinbarung();
  if (vereinbart && vereinbart->Mandant.VkBasisPreis != m_artikelPreis.GetSichtbarenVkPreis()) return Eigenes::VkPreis;
  const double rabatt = m_artikelPreis.GetRabattProzentIntern(Y_LumoAnsicht::Mandant());
  return AreDoublesEqual(rabatt, m_rabatt.GetValue()) ? Eigenes::Nichts : Eigenes::Rabatt;
}

bool Y_KonstruktionsVarEntry::FindPreise(const Y_KonstruktionsEntry& basis, const Y_KonstruktionsEntry& konstruktion,
                                         bool neueMasse, Y_KonstruktionsVarEntryPreisManager& manager,
                                         const std::function<bool()>& schritt) {
  constexpr Y_LumoAnsicht mandant = Y_LumoAnsicht::Mandant();
  const Eigenes eigenes = GetEigenes();
  const auto vereinbart = m_artikelPreis.GetVereinbarung();
  const Y_Currency bisher = m_artikelPreis.GetSichtbarenVkPreis();
  const bool fensterBleibt = !m_rabatt.IsNull() && AreNochPreiseVon(basis, m_basisPreise);
  double rabatt = basis.GetArtikelPreis().GetRabattProzentIntern(mandant);
  if (!schritt() || !manager.AddTeilePreise(m_artikelPreis, basis, konstruktion, rabatt)) return false;
  const bool gleich = m_artikelPreis.GetSichtbarenVkPreis() == bisher;
  const auto bleibe = [&] { return m_artikelPreis.SetVereinbarung(vereinbart), true; };  // to the cent

  // At a discount of 100 %, a window costs nothing at any price. That of both tells whether the price is another.
  const bool verschenkt = AreDoublesEqual(basis.GetArtikelPreis().GetRabattProzentIntern(mandant), 100);
  const bool rabattBleibt = !verschenkt || AreDoublesEqual(rabatt, m_rabatt.GetValue());
  if (eigenes == Eigenes::Nichts && gleich && fensterBleibt && rabattBleibt) return bleibe();
  m_rabatt = rabatt;
  bool changed = false;
  if (eigenes == Eigenes::Nichts || (eigenes == Eigenes::VkPreis && neueMasse && !gleich))
    return m_artikelPreis.ChangeRabattProzentInternTo(mandant, rabatt, changed);
  if (eigenes == Eigenes::VkPreis || gleich) return bleibe();
  return neueMasse || !vereinbart ||
         m_artikelPreis.ChangeArtikelPreisTo(mandant, vereinbart->Mandant.KorrArtikelPreis, changed);
}

bool Y_KonstruktionsVarEntry::FindPreiseDerTeile() {
  const Y_KonstruktionsEntry* const basis = GetRefKonstruktion();
  if (!basis || m_basisPreise.IsEmpty() || !GetVarKonstruktion()) return true;
  Y_KonstruktionsVarEntryPreisManager manager(this);
  if (!manager.HasGleicheAuswerteBasis(basis, m_konstruktion.get())) return true;  // it could not follow its window
  return FindPreise(*basis, *m_konstruktion, false, manager, [] { return true; }) || YReportError(manager.GetError());
}

bool Y_KonstruktionsVarEntry::ChangeVarPreise(const std::function<bool(Y_KonstruktionsEntry&)>& schritt) {
  Y_KonstruktionsEntry* const konstruktion = GetVarKonstruktion();
  if (!konstruktion) return true;
  Y_KonstruktionsVarEntryPreisManager manager(this);
  const Y_KonstruktionsEntry* const basis = GetRefKonstruktion();  // null: it stays as it was offered
  const bool eigener = !basis || !manager.HasRabattVon(m_artikelPreis, *konstruktion);
  return schritt(*konstruktion) && StoreVarKonstruktion(konstruktion) &&
         (eigener || manager.UebernehmeRabatt(m_artikelPreis, basis, konstruktion) || YReportError(manager.GetError()));
}

// The changed construction is calculated, too: the difference to the window comes from it, and who chooses the variant
// gets it.
bool Y_KonstruktionsVarEntry::CalculateVarKonstruktion(const auto&... einstellungen) {
  return ChangeVarPreise([&](Y_KonstruktionsEntry& konstruktion) {
    bool ok = konstruktion.ApplyKalkSchema(einstellungen...);
    for (Y_AnbauEntry* const anbau : konstruktion.GetAnbauten()) ok &= anbau->ApplyKalkSchema(einstellungen...);
    return ok;
  });
}

bool Y_KonstruktionsVarEntry::CalculateTeile(const Y_KalkSchema& schema) { return CalculateVarKonstruktion(schema); }

bool Y_KonstruktionsVarEntry::ApplyKalkSchema(const Y_KalkSchema& schema, const Y_ObjektKalkulationSettings& objekt,
                                              const Y_OptimierteKalkulationSettings& optimiert) {
  if (!CalculateVarKonstruktion(schema, objekt, optimiert)) return false;
  if (!DependsOnKalkSchema()) return true;
  Y_KonstruktionsVarEntryPreisManager manager(this);
  return YOptimiereMaterial(*this, m_materialListe, optimiert) && YKalkuliere(*this, manager, schema, objekt);
}

bool Y_KonstruktionsVarEntry::ApplyKalkSchema(const Y_KalkSchema& schema, const Y_ObjektKalkulationSettings& objekt) {
  Y_KonstruktionsVarEntryPreisManager manager(this);
  return CalculateVarKonstruktion(schema, objekt) && YKalkuliere(*this, manager, schema, objekt);
}

bool Y_KonstruktionsVarEntry::ApplyKalkSchema(const Y_KalkSchema& schema) {
  return !DependsOnKalkSchema() || m_artikelPreis.ApplyKalkSchema(m_artikelZeit, schema);
}

bool Y_KonstruktionsVarEntry::ApplyRabattSchema(const Y_Rabattschema& schema, bool force) {
  const Y_KonstruktionsEntry* basis = GetRefKonstruktion();
  if (!basis) return true;  // its window is gone: it stays as it was offered
  Y_KonstruktionsEntry* konstruktion = GetVarKonstruktion();
  Y_KonstruktionsVarEntryPreisManager manager(this);
  const bool eigener = !force && konstruktion && !manager.HasRabattVon(m_artikelPreis, *konstruktion);
  if (!basis->DependsOnZuschlaege() && !m_artikelPreis.ApplyRabattSchema(schema, Y_ID(), force)) return false;
  if (!konstruktion) return true;
  Y_LumoRabattierungsSettings settings;
  settings.SetUseInitialRG(force);
  Y_BelegRabatteAktualisierer rabatte(schema);
  if (!rabatte.VisitEntry(konstruktion, settings)) return YReportError(rabatte.GetError());
  StoreVarKonstruktion(konstruktion);
  return eigener || manager.UebernehmeRabatt(m_artikelPreis, basis, konstruktion) ? FindPreiseDerTeile()
                                                                                  : YReportError(manager.GetError());
}

bool Y_KonstruktionsVarEntry::HasRabattDerBasis() const {
  constexpr Y_LumoAnsicht mandant = Y_LumoAnsicht::Mandant();
  const Y_KonstruktionsEntry* const basis = GetRefKonstruktion();
  return basis && AreDoublesEqual(m_artikelPreis.GetRabattProzentIntern(mandant),
                                  basis->GetArtikelPreis().GetRabattProzentIntern(mandant));
}

void Y_KonstruktionsVarEntry::ShareRabattDerBasis() {
  m_rabatt = m_artikelPreis.GetRabattProzentIntern(Y_LumoAnsicht::Mandant());
}

void Y_KonstruktionsVarEntry::ShareVerrechnetes(double bisher) {
  ShareRabattDerBasis();
  const Y_KonstruktionsEntry* const basis = GetRefKonstruktion();
  if (!basis || !GetVarKonstruktion() || AreDoublesEqual(bisher, 100)) return;
  Y_KonstruktionsVarEntryPreisManager::RabattiereEigeneTeile(*basis, *m_konstruktion,
                                                             (100 - m_rabatt.GetValue()) / (100 - bisher));
  StoreVarKonstruktion(m_konstruktion.get());
}

bool Y_KonstruktionsVarEntry::RecalcGpPreis() {
  if (!Y_EntryKind::RecalcGpPreis()) return false;
  Y_KonstruktionsEntry* const konstruktion = GetVarKonstruktion();  // which is sold when the variant is chosen
  return !konstruktion || (konstruktion->RecalcGpPreis() &&
                           std::ranges::all_of(*konstruktion->GetPosExtensionListe(), &IPosTabEntry::RecalcGpPreis) &&
                           StoreVarKonstruktion(konstruktion));
}

bool Y_KonstruktionsVarEntry::ChangeAuswertungToKalkulation() {
  const Y_KonstruktionsEntry* basis = GetRefKonstruktion();
  Y_KonstruktionsEntry* konstruktion = GetVarKonstruktion();
  if (!basis || !konstruktion) return YReportError(L"ERF_ERR_CHANGE_AUSWERTBASIS");
  Y_KonstruktionsVarEntryPreisManager manager(this);
  if (konstruktion->GetAuswertBasis().IsMatUndZeitenAuswertung()) {
    const auto nimm = [&](Y_KonstruktionsEntry& k) {
      return Y_KonstruktionsVarEntryPreisManager::TakeKonditionen(*basis, k), true;
    };
    return ChangeVarPreise(nimm) && FindPreise(*basis, *konstruktion, true, manager, [&] {
             return SetPreisBasisInternTo(manager, Y_AtArtikelPreisBasis::Kalkulation());
           });
  }
  // Only a construction that can be calculated is assembled anew, in its place.
  const bool kalkulierbar = konstruktion->ChangeAuswertungToKalkulation();
  const Y_AtArtikelPreisBasis bisher = std::exchange(m_preisBasis, Y_AtArtikelPreisBasis::Kalkulation());
  if (kalkulierbar && AssembleAnew()) return true;
  m_preisBasis = bisher;
  ResetVarKonstruktion();
  return false;
}

bool Y_KonstruktionsVarEntry::IsBesteuertWieBasis(const IPosTabEntry& entry) {
  const auto* variante = dynamic_cast<const Y_KonstruktionsVarEntry*>(&entry);
  return variante && variante->GetRefKonstruktion();
}
void Y_KonstruktionsVarEntry::SetMwst(const Y_ID& kid) {
  if (!GetRefKonstruktion()) return Y_PositionEntry::SetMwst(kid);
  YForbiddenCall();
}
void Y_KonstruktionsVarEntry::SetMwst2(const Y_ID& kid) {
  if (!GetRefKonstruktion()) return Y_PositionEntry::SetMwst2(kid);
  YForbiddenCall();
}
bool Y_KonstruktionsVarEntry::SetPreisBasis(const Y_LStringW&) { return YForbiddenCall(); }
bool Y_KonstruktionsVarEntry::SetTextBasis(const Y_LStringW&) { return YForbiddenCall(); }

// ---- Life cycle

bool Y_KonstruktionsVarEntry::AfterInsert(const Y_LumoCopySettings* copy) {
  if (copy) return YForbiddenCall();  // its copy is a construction
  Y_KonstruktionsEntry* basis = GetRefKonstruktion();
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
  const Y_ID alt = std::exchange(m_kid, kid);
  Y_KonstruktionsEntry* basis = GetRefKonstruktion();
  if (!basis) return true;
  const bool ok = basis->RemoveRefToKonstruktionsVarEntry(alt);
  return basis->AddRefToKonstruktionsVarEntry(kid) && ok;
}

void Y_KonstruktionsVarEntry::MapIds(const IdMapping& map) {
  Y_EntryKind::MapIds(map);
  if (!m_basis.IsNull()) m_basis = map(m_basis.GetValue());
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
  if (bool unbenutzt = false; version == 3) f({}, unbenutzt);
  if (!f.IsLoading()) return;
  ResetVarKonstruktion();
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
    ResetRefKonstruktion();
    ResetVarKonstruktion();
    m_konstruktionsDaten.SetDataUncompressed(teile.Blob(L"konstruktion"));
    if (Y_ID basis; YReadValue(*quelle, L"idrefpos", basis)) m_basis = basis;
    if (!YReadValue(*quelle, L"basispreise", m_basisPreise)) m_basisPreise = {};
    const Y_ExchangeValue* const rabatt = quelle->GetItemValue(L"rabatt");
    m_rabatt = rabatt ? rabatt->Get<X_Double>() : X_Double(0.0);  // without one it has a price of its own
    return teile.Pflicht(L"changeskript", m_changeSkript) &&
           teile.Pflicht(L"technische_materialliste", m_materialListe);
  });
}
