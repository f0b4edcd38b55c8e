// What a variant has and costs beyond its window, and how it follows that.
#include "lumo/entries/YKonstruktionsVarEntry.h"

#include "lumo/checkers/YLumoSettings.h"
#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/postab/YStueckzahl.h"
#include "lumo/prices/YFehlenderPreis.h"
#include "lumo/production/YPosTabEntryZeitenManager.h"
#include "lumo/settlement/YKonstruktionsVarEntryPreisManager.h"
#include "lumo/settlement/YVariantenKonditionen.h"
#include "lumo/subentries/YAnbauEntry.h"
#include "lumo/subentries/YPosExtensionListe.h"
#include "lumo/takeover/YPartnerPreise.h"
#include "lumo/totals/YBelegRabatteAktualisierer.h"
#include "platform/appfw/YYappfwModulHelper.h"
#include "platform/core/YDouble.h"
#include "platform/core/YStepLog.h"

namespace {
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

// A sales price that has followed a typed purchase price stays with that while all else costs what it did. What is
// evaluated anew knows neither.
class GefolgterPreis {
 public:
  explicit GefolgterPreis(const Y_ArtikelPreis& preis) {
    if (!HasEkAnpassung(preis)) return;
    m_preis = preis.GetVereinbarung(true);
    m_auswertung = preis.GetAuswerteBasis()->CreateCopy(nullptr);
    m_herkunft = GetHerkunft(preis);
  }
  bool RestoreIn(Y_ArtikelPreis& preis) const {
    if (!m_preis || HasEkAnpassung(preis) || !m_auswertung->IsEqual(preis.GetAuswerteBasis()) ||
        GetHerkunft(preis) != m_herkunft)
      return false;
    preis.SetVereinbarung(m_preis);
    return true;
  }

 private:
  static bool HasEkAnpassung(const Y_ArtikelPreis& preis) {
    const IAuswerteBasis* const auswertung = preis.GetAuswerteBasis();
    return auswertung && preis.GetPreisBasis() && preis.GetPreisBasis()->ContainsEkAnpassung(auswertung);
  }
  // The formula adds what the parts cost.
  static std::pair<Y_LStringW, Y_LStringW> GetHerkunft(const Y_ArtikelPreis& preis) {
    return {preis.GetPreisBasis()->GetAtPreisBasis().Get(), preis.GetPreisBasis()->GetVkPreisFormel()};
  }
  std::optional<Y_ArtikelPreis::Vereinbarung> m_preis;
  std::unique_ptr<IAuswerteBasis> m_auswertung;
  std::pair<Y_LStringW, Y_LStringW> m_herkunft;
};
}  // namespace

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

bool Y_KonstruktionsVarEntry::TakeDifferenz(Y_KonstruktionsEntry& basis, Y_KonstruktionsEntry& konstruktion,
                                            Y_ErrorLog& log) {
  // A window that came by an exchange is sold over no costs, and has neither materials nor times: compared with it, a
  // variant would cost a whole window.
  const bool bewertet = YFehltPreis(basis) || YHatKosten(basis);
  const auto bewertete = bewertet ? nullptr : Y_PartnerPreise().CreateMitKosten(basis);
  auto& referenz = bewertete ? static_cast<Y_KonstruktionsEntry&>(*bewertete) : basis;
  bool changed = false;
  m_artikelGewicht.ChangeGewichtTo(konstruktion.GetGewicht().GetValue() - basis.GetGewicht().GetValue(), changed);
  m_materialListe.RemoveAll();
  for (const Y_Material* material : referenz.GetMaterialListe()) {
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
        return zeiten.CopyZeitenDaten(m_artikelZeit, &referenz, &konstruktion, log) &&  // which are part of its price
               (eigenerRabatt || preise.UebernehmeRabatt(m_artikelPreis, &basis, &konstruktion)) &&
               preise.SetAufpreisAuswerteBasis(m_artikelPreis, &referenz, &konstruktion) &&
               preise.CreatePreisBasis(m_artikelPreis, m_preisBasis, m_artikelZeit);
      })) {
    m_basisPreise = PreiseVon(basis);
    return true;
  }
  log.AddError(zeiten.GetError());
  return YFail(log, preise.GetError());
}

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
  const GefolgterPreis gefolgt(m_artikelPreis);
  double rabatt = basis.GetArtikelPreis().GetRabattProzentIntern(mandant);
  if (!schritt() || !manager.AddTeilePreise(m_artikelPreis, basis, konstruktion, rabatt)) return false;
  const bool gleich = m_artikelPreis.GetSichtbarenVkPreis() == bisher;
  const auto bleibe = [&] { return m_artikelPreis.SetVereinbarung(vereinbart), true; };  // to the cent

  // At a discount of 100 %, a window costs nothing at any price. That of both tells whether the price is another.
  const bool verschenkt = AreDoublesEqual(basis.GetArtikelPreis().GetRabattProzentIntern(mandant), 100);
  const bool rabattBleibt = !verschenkt || AreDoublesEqual(rabatt, m_rabatt.GetValue());
  if (fensterBleibt && rabattBleibt && gefolgt.RestoreIn(m_artikelPreis)) return true;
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
  return YOptimiereMaterial(*this, m_materialListe, optimiert) && YKalkuliere(*this, manager, schema, objekt) &&
         FollowBasis(true);  // that of a window that is given away stays free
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
  YRabattiereEigeneTeile(*basis, *m_konstruktion, (100 - m_rabatt.GetValue()) / (100 - bisher));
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
    const auto nimm = [&](Y_KonstruktionsEntry& k) { return YTakeKonditionen(*basis, k), true; };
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
