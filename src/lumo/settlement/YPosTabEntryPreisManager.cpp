/*
 * Creates, switches and renews the price basis of an entry from the evaluation of its price. Each
 * path builds a new basis first and then passes it to Install, which decides whether a basis
 * without data may replace a price that exists. Around a switch, what was typed is collected
 * beforehand and put back afterwards; around a renewal, an agreed price is restored if nothing
 * else would be left. Failures are noted in m_error. Subclasses steer the process through the
 * calculation methods and the choice of special prices.
 */
#include "lumo/settlement/YPosTabEntryPreisManager.h"

#include "lumo/documents/IBeleg.h"
#include "lumo/entries/YTechnikArtikelEntry.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/pricebases/YEinkaufsPreisBasis.h"
#include "lumo/pricebases/YHandeingabePreisBasis.h"
#include "lumo/pricebases/YKalkPreisBasis.h"
#include "lumo/pricebases/YPreisTabellenZugriff.h"
#include "lumo/pricebases/YTeilKalkPreisBasis.h"
#include "lumo/pricebases/YVerkaufsPreisBasis.h"
#include "lumo/prices/YVereinbarung.h"
#include "lumo/production/YArtikelZeit.h"
#include "lumo/production/YTechnikStueckListEntry.h"
#include "lumo/subentries/YTechnikZubehoerEntry.h"
#include "platform/appfw/YMaterial.h"
#include "platform/appfw/YYappfwModulHelper.h"
#include "platform/core/YDouble.h"
#include "platform/core/YErrorHandler.h"
#include "platform/trade/YKalkSchema.h"
#include "platform/trade/YKalkulationSettings.h"
#include "platform/trade/YRabattschema.h"

using Manager = Y_PosTabEntryPreisManager;

namespace {
constexpr Y_LStringW s_unbekannt = L"ERF_ERR_PREISBASIS_UNKNOWN", s_ohneAuswertung = L"ERF_ERR_AUSWERTBASIS_MISSING";

// The evaluation could not give its data, or the scheme no price for them.
bool WouldLosePreis(const Y_ArtikelPreis& preis, const IPreisBasis& neue) {
  // All three must hold: the new basis reports an error, it has no price, and there is one to
  // lose. An error beside a usable price does not stand in the way.
  return neue.HasError() && (neue.IsZeroValuePrice() || neue.GetVkPreis().IsZero()) && preis.HasPreis();
}

// Its purchase and its sales price can be typed.
bool IsTippbar(const IPreisBasis& basis) {
  const Y_AtArtikelPreisBasis art = basis.GetAtPreisBasis();
  return art.IstHandEingabe() || art.IstArtikelVKPreis();
}

// The price of the basis itself was typed: it has no purchase price beside it, or one that was taken from it. Bases of
// other kinds keep a typed price apart.
bool HasGetipptenPreis(const IPreisBasis* basis) {
  // A list price means that the amounts came from a list.
  if (!basis || !basis->GetLPreis().IsZero()) return false;
  const Y_Currency ek = basis->GetEkPreis();
  // Purchase 0 or 50 beside a sales price of 50 counts as typed; purchase 30 beside 50 does not.
  return IsTippbar(*basis) && (ek.IsZero() || ek == basis->GetVkPreis());
}

void NoteFormel(Y_ArtikelPreis::Getipptes& getippt, const IPreisBasis& basis, const IAuswerteBasis* auswertung) {
  const Y_LStringW art = basis.GetAtPreisBasis().Get(), formel = basis.GetVkPreisFormel();
  // A Verschnitt rate is worth keeping only where it can be changed and differs from that of the
  // evaluation.
  const bool andererVerschnitt = basis.CanChangeVerschnittSatz() && auswertung &&
                                 !AreDoublesEqual(basis.GetVerschnittSatz(), auswertung->GetVerschnittSatz());
  const X_Double verschnitt = andererVerschnitt ? X_Double(basis.GetVerschnittSatz()) : X_Double();
  // The old note for this kind goes first, so a formula that was reset to the plain parameter
  // leaves nothing behind.
  getippt.Formeln.erase(art);
  if (andererVerschnitt || formel != Y_VkPreisFormel::GetParamName()) getippt.Formeln[art] = {formel, verschnitt};
}
void TakeFormel(const Y_ArtikelPreis::Getipptes& getippt, IPreisBasis& basis) {
  const auto wartende = getippt.Formeln.find(basis.GetAtPreisBasis().Get());
  if (wartende == getippt.Formeln.end()) return;
  const auto& [formel, verschnitt] = wartende->second;
  // The formula is set in any case, the rate only if one was noted; null means that the basis
  // keeps its own.
  basis.SetVerkaufsPreisFormel(formel);
  if (!verschnitt.IsNull()) basis.SetVerschnittSatz(verschnitt.GetValue());
}

// What was typed into the price basis, beside what waits since the line had another one. unberuehrte: a basis by hand
// into which nobody has typed
Y_ArtikelPreis::Getipptes GetGetipptes(const Y_ArtikelPreis& preis, const IPreisBasis* unberuehrte) {
  // Starts from what already waits, so a value survives a detour over kinds of basis into which it
  // cannot be typed.
  Y_ArtikelPreis::Getipptes getippt = preis.GetGetipptes();
  if (preis.GetPreisBasis()) NoteFormel(getippt, *preis.GetPreisBasis(), preis.GetAuswerteBasis());
  if (!preis.GetPreisBasis() || !IsTippbar(*preis.GetPreisBasis())) return getippt;
  // Works on a copy, because the change of display below must not reach the basis of the line.
  const std::unique_ptr<IPreisBasis> basis = preis.GetPreisBasis()->CreateCopy(nullptr);
  basis->SetPreisDarstTo(Y_AtZubehoerPreisDarst::EinzelPreis());  // a hidden one tells no amounts
  if (basis->CanEditEkPreis()) {                                  // else what waits could not be typed here
    // Null stands for a purchase price that nobody adapted, and TakeGetipptes then leaves the new
    // one alone. The list price is noted with it as the measure for a later conversion.
    const bool mitEkPreis = basis->ContainsEkAnpassung(preis.GetAuswerteBasis());
    getippt.EkPreis = mitEkPreis ? X_Currency(basis->GetEkPreis()) : X_Currency();
    getippt.ListenPreis = basis->GetLPreis();
    getippt.NurMontage = !basis->GetEkPreisMontageAnteil().IsZero();
  }
  if (!basis->IsHandeingabePreisBasis()) return getippt;
  const Y_Currency vkPreis = basis->GetVkPreisFormelErgebnis();
  // Without an untouched basis to compare with, the price counts as typed. With one, the
  // difference decides: if the evaluation gives 80, then 95 was typed and 80 was not, unless an
  // agreement stands beside it.
  const bool istGetippt = !unberuehrte || unberuehrte->GetVkPreisFormelErgebnis() != vkPreis ||
                          (!vkPreis.IsZero() && preis.GetVereinbarung());  // that is a part of it
  getippt.VkPreis = istGetippt ? X_Currency(vkPreis) : X_Currency();
  return getippt;
}

// As at a renewal, a typed purchase price keeps its part of the list price, beside the sales price of the list.
void TakeGetipptes(Y_ArtikelPreis& preis, Y_ArtikelPreis::Getipptes getippt) {
  const IPreisBasis& basis = *preis.GetPreisBasis();
  // Switch has already given the formula to the new basis; a note that stayed would be applied a
  // second time later on. The formulas of other kinds go on waiting.
  getippt.Formeln.erase(basis.GetAtPreisBasis().Get());  // it has that again
  preis.SetGetipptes(getippt);
  if (!IsTippbar(basis)) return;
  bool changed = false;
  if (basis.IsHandeingabePreisBasis() && !getippt.VkPreis.IsNull())
    preis.ChangeVerkaufsPreisTo(Y_LumoAnsicht::Mandant(), getippt.VkPreis.ToCurrency(), changed);
  if (getippt.EkPreis.IsNull() || !preis.CanChangeEkPreis()) return;
  // Scales the typed purchase price with the list: 40 at a list price of 100 becomes 44 at 110. If
  // either list price is zero there is no ratio, and the amount stays as typed.
  const Y_Currency liste = basis.GetLPreis(), bisherige = getippt.ListenPreis.ToCurrency();
  Y_Preis ekPreis(getippt.EkPreis.ToCurrency(), basis.GetWaehrung());
  if (!liste.IsZero() && !bisherige.IsZero())
    ekPreis.SetValue(ekPreis.ToDouble() * (liste.ToDouble() / bisherige.ToDouble()));
  Y_Error error;
  preis.ChangeEkPreisTo(ekPreis, true, getippt.NurMontage, changed, error);
}

// The first of the loaded prices, with the special price of the project
Y_MaterialPreisArtikel GetArtikelMaterial(const IPosTabEntry* entry, const Y_MaterialPreise& preise,
                                          const Y_ObjektKalkulationSettings& settings) {
  // No loaded price gives an empty material instead of an access to the front of an empty list.
  if (preise.IsEmpty()) return Y_MaterialPreisArtikel();
  Y_MaterialPreisArtikel material(preise.front().Preis(), preise.front().MontagePreis());
  Manager::AdjustMaterialPreis(entry, material, settings);
  return material;
}

bool HandOut(bool gefunden, const Y_TabellenPreisValue& preis, Y_Currency& listenPreis, Y_Currency& ekPreis,
             Y_Currency& vkPreis) {
  // The three amounts are written even if nothing was found, so callers have to look at the result
  // first.
  listenPreis = preis.ListenPreis;
  ekPreis = preis.EkPreis;
  vkPreis = preis.VkPreis;
  return gefunden;
}
}  // namespace

// An entry outside a table has no currency here: m_waehrung is then null.
Manager::Y_PosTabEntryPreisManager(IPosTabEntry* entry)
    : m_entry(entry), m_waehrung(entry && entry->GetPosTab() ? entry->GetPosTab()->GetMandantenWaehrung() : nullptr) {}

Y_LStringW Manager::GetIdentification(bool kurz) const {
  return Y_LumoHelper::GetPosTabEntryIdentification(m_entry, kurz);
}
bool Manager::HasPreisBasis(const Y_ArtikelPreis& preis) {
  // A missing entry gives false without a message; only a missing basis is reported.
  return m_entry && (preis.GetPreisBasis() || YFail(m_error, L"ERF_ERR_PREISBASIS_MISSING"));
}
bool Manager::HasAuswertung(const Y_ArtikelPreis& preis) {
  return m_entry && (preis.GetAuswerteBasis() || YFail(m_error, s_ohneAuswertung));
}

bool Manager::Install(Y_ArtikelPreis& preis, std::unique_ptr<IAuswerteBasis> auswertung) {
  // Null leaves the evaluation that is there in place.
  if (!auswertung) return false;
  preis.SetAuswerteBasis(std::move(auswertung));
  return true;
}

// ---- By the kind of basis

bool Manager::IsUnterstuetzt(const Y_AtArtikelPreisBasis& art) {
  return m_entry && (m_entry->Supports(art.Get()) ||
                     YFail(m_error, L"ERF_ERR_PREISBASIS_NOT_SUPPORTED_KEY", {art.GetT(), GetIdentification(true)}));
}

bool Manager::ChangePreisBasisTo(Y_ArtikelPreis& preis, const Y_AtArtikelPreisBasis& art, const Y_ArtikelZeit& zeit) {
  if (!IsUnterstuetzt(art)) return false;
  // Builds a trial basis only to look at it. Its errors are kept quiet, since the real step
  // reports the same ones again.
  const auto ohneMeldung = [&](auto create) {  // the step says what is missing
    const Y_ErrorHandlerCookie still(NoError());
    return (this->*create)(preis.GetAuswerteBasis());
  };
  // Where no price was evaluated, the old basis holds the only one that there is: it was typed.
  const auto istGetippt = [&] {
    // A sales price basis without a value shows that the evaluation yields no price. Erneuere asks
    // this only after the step, and only if no price is left.
    const PreisBasis verkauf = ohneMeldung(&Manager::CreateVerkaufsPreisBasis);
    return verkauf && verkauf->IsZeroValuePrice();
  };
  // Only a basis by hand needs the untouched one for comparison: it shows which sales price would
  // stand there without typing.
  const bool vonHand = preis.GetPreisBasis() && preis.GetPreisBasis()->IsHandeingabePreisBasis();
  const PreisBasis unberuehrte = vonHand ? ohneMeldung(&Manager::CreateHandeingabePreisBasis) : nullptr;
  // Has to be collected before the switch, which replaces the basis that it is read from.
  const auto getippt = GetGetipptes(preis, unberuehrte.get());
  // Verweigert: a switch that would lose the price fails and leaves the old basis in place.
  if (!Erneuere(preis, art, [&] { return Switch(preis, art, zeit, OhneDaten::Verweigert); }, istGetippt)) return false;
  // A purchase price basis gets back nothing that was typed on the sales side.
  if (!art.IstArtikelEKPreis()) TakeGetipptes(preis, getippt);
  return true;
}

bool Manager::CreatePreisBasis(Y_ArtikelPreis& preis, Y_AtArtikelPreisBasis& art, const Y_ArtikelZeit& zeit) {
  preis.SetGetipptes({});  // it belongs to another article
  return Create(preis, art, zeit, OhneDaten::Erlaubt);
}
bool Manager::ReplacePreisBasis(Y_ArtikelPreis& preis, Y_AtArtikelPreisBasis& art, const Y_ArtikelZeit& zeit) {
  if (!Create(preis, art, zeit, OhneDaten::PreisBleibt)) return false;
  // The old basis may have stayed, or one by hand may have taken its place, so art reports the
  // kind that is really there.
  if (const IPreisBasis* const basis = preis.GetPreisBasis()) art = basis->GetAtPreisBasis();
  return true;
}
bool Manager::Create(Y_ArtikelPreis& preis, Y_AtArtikelPreisBasis& art, const Y_ArtikelZeit& zeit,
                     OhneDaten ohneDaten) {
  if (!IsUnterstuetzt(art)) return false;
  // The basis that is there knows no purchase price yet, or one from before the evaluation.
  if (art.IstArtikelEKPreis() && preis.GetAuswerteBasis())
    return KeepsPreisBasis() || Install(preis, CreateEinkaufsPreisBasis(preis.GetAuswerteBasis()), ohneDaten);
  // A request for a purchase price comes here only if there is no evaluation, and then it is
  // derived from the basis that exists.
  if (Switch(preis, art, zeit, ohneDaten)) return true;
  // Only these four kinds fall back to a price by hand. A failed basis by hand has nothing to fall
  // back to, and an unknown kind stays an error.
  if (!art.IstArtikelEKPreis() && !art.IstArtikelVKPreis() && !art.IstVKPreisTeilKalk() && !art.IstArtikelKalkulation())
    return false;
  // The messages of the first attempt are passed on as hints and then cleared, so that the second
  // one does not end with errors of a basis that is no longer wanted.
  YGetActiveErrorHandler().HandleHints(m_error);
  m_error.ClearErrors();
  // art is also an output: the caller sees that the price is now entered by hand.
  art = Y_AtArtikelPreisBasis::Handeingabe();
  return IsUnterstuetzt(art) && Switch(preis, art, zeit, ohneDaten);
}

bool Manager::RenewPreisBasis(Y_ArtikelPreis& preis, const Y_AtArtikelPreisBasis& art, bool ungelesen, bool neu,
                              const Y_ArtikelZeit& zeit) {
  if (!m_entry) return false;
  if (art.IstArtikelEKPreis()) return RenewPreisBasisEinkaufsPreis(preis, ungelesen, neu);
  if (art.IstArtikelVKPreis()) return RenewPreisBasisVerkaufsPreis(preis, ungelesen, neu);
  if (art.IstVKPreisTeilKalk()) return RenewPreisBasisTeilKalk(preis, ungelesen, neu, zeit);
  if (art.IstArtikelKalkulation()) return RenewPreisBasisKalkulation(preis, ungelesen, neu, zeit);
  return art.IstHandEingabe() ? RenewPreisBasisHandeingabe(preis, ungelesen, neu)
                              : YFail(m_error, s_unbekannt, {art.GetT()});
}

bool Manager::ApplyKalkSchema(Y_ArtikelPreis& preis, const Y_ArtikelZeit& zeit, const Y_KalkSchema& schema,
                              const Y_ObjektKalkulationSettings& settings) {
  if (!HasAuswertung(preis) || !HasPreisBasis(preis)) return false;
  const Y_AtArtikelPreisBasis art = preis.GetPreisBasis()->GetAtPreisBasis();
  // For other kinds a scheme has no effect; false comes back without a message.
  if (!art.IstArtikelKalkulation() && !art.IstVKPreisTeilKalk()) return false;
  // The last value says that the scheme does not come from the entry itself, which lets subclasses
  // calculate differently.
  const Kalkulation kalkulation{*preis.GetAuswerteBasis(), zeit, schema, settings, false};
  return YCalculateAnew(preis, [&] {
    // Not as a new basis: Replace carries the Verschnitt rate and the formula of the old one over.
    return Replace(preis, art.IstArtikelKalkulation() ? Calculate(kalkulation) : CalculateTeil(kalkulation), false);
  });
}

bool Manager::InitBasisByArtikelPreis(Y_ArtikelPreis& preis, const Y_Currency& artikelPreis) {
  return m_entry && preis.InitBasisByArtikelPreis(artikelPreis, m_error);
}

Y_AtArtikelPreisBasis Manager::GetZuschlagPreisBasis(const Y_AtArtikelPreisBasis& position) {
  // Surcharges follow their position only into a partial calculation; beside any other kind they
  // have a sales price.
  return position.IstVKPreisTeilKalk() ? position : Y_AtArtikelPreisBasis::VKPreis();
}

bool Manager::GetZuschlagFaktorPreisBasis(const Y_AtArtikelPreisBasis& neu, const Y_AtArtikelPreisBasis& bisher,
                                          Y_AtArtikelPreisBasis& art) {
  // False if neither the old nor the new kind is a partial calculation: the surcharges then keep
  // theirs. From a partial to a full calculation, art becomes the sales price.
  if (!neu.IstVKPreisTeilKalk() && !bisher.IstVKPreisTeilKalk()) return false;
  art = GetZuschlagPreisBasis(neu);
  return true;
}

// ---- Switching

bool Manager::Switch(Y_ArtikelPreis& preis, const Y_AtArtikelPreisBasis& art, const Y_ArtikelZeit& zeit,
                     OhneDaten ohneDaten) {
  const bool nachEk = art.IstArtikelEKPreis();
  // An unknown kind is an error even where the basis is to be kept, because this check comes
  // first.
  if (!nachEk && !art.IstArtikelVKPreis() && !art.IstVKPreisTeilKalk() && !art.IstArtikelKalkulation() &&
      !art.IstHandEingabe())
    return YFail(m_error, s_unbekannt, {art.GetT()});
  // Success without a change: the caller finds the old basis still there.
  if (KeepsPreisBasis()) return true;
  // The purchase price is taken from the present basis, which is dereferenced below; the other
  // kinds need only the evaluation.
  if (nachEk && !HasPreisBasis(preis)) return false;
  if (nachEk) preis.SetGetipptes({});  // no supplier gets the customer's price
  IAuswerteBasis* const auswertung = preis.GetAuswerteBasis();
  PreisBasis neue = nachEk                        ? CreateEinkaufsPreisBasis(*preis.GetPreisBasis(), auswertung)
                    : art.IstArtikelVKPreis()     ? CreateVerkaufsPreisBasis(auswertung)
                    : art.IstVKPreisTeilKalk()    ? CreateTeilKalkPreisBasis(auswertung, zeit)
                    : art.IstArtikelKalkulation() ? CreateKalkPreisBasis(auswertung, zeit)
                                                  : CreateHandeingabePreisBasis(auswertung);
  // After a switch the new basis takes the formula that was noted for its kind. At a renewal it
  // does not, and Replace decides what is carried over.
  const bool istErneuert = ohneDaten == OhneDaten::PreisBleibt;  // from the record: what was typed ends
  if (neue && !istErneuert) TakeFormel(preis.GetGetipptes(), *neue);
  return Install(preis, std::move(neue), ohneDaten);
}
bool Manager::Install(Y_ArtikelPreis& preis, PreisBasis neue, OhneDaten ohneDaten) {
  // The direct way: a basis without data is allowed, there is none at all, or it loses nothing.
  // Only a renewal takes the detour that can restore an agreed price.
  if (ohneDaten == OhneDaten::Erlaubt || !neue || !WouldLosePreis(preis, *neue))
    return neue && ohneDaten == OhneDaten::PreisBleibt
               ? InstallErneuerte(preis, std::move(neue), m_warNurGetippt || HasGetipptenPreis(preis.GetPreisBasis()))
               : preis.ChangePreisBasisTo(std::move(neue));
  // From here on the new basis would wipe out a price. Either the step fails with the reasons, or
  // the old basis stays and carries the error itself.
  Y_Error gruende;
  neue->GetError().ToError(gruende);
  if (ohneDaten == OhneDaten::Verweigert) return YFail(m_error, L"ERF_ERR_PREISBASIS_UPDATE_FAILED", {}, gruende);
  if (IPreisBasis* const bisherige = preis.GetPreisBasis()) bisherige->SetError(gruende);
  if (m_entry) m_entry->SetDirty(IPosTabEntry::CauseFehler);
  // Keeping the old price is a success for the caller; the error on the basis and the changed
  // entry show that it is not up to date.
  return true;
}
bool Manager::InstallErneuerte(Y_ArtikelPreis& preis, PreisBasis neue, bool getippt) {
  // Read before the step moves the basis away. That move is also why the step can run only once.
  const Y_AtArtikelPreisBasis art = neue->GetAtPreisBasis();
  return Erneuere(preis, art, [&] { return preis.ChangePreisBasisTo(std::move(neue)); }, [&] { return getippt; });
}
// Between purchase and sale no price goes along: no supplier reads what the customer pays.
bool Manager::Erneuere(Y_ArtikelPreis& preis, const Y_AtArtikelPreisBasis& art, const std::function<bool()>& schritt,
                       const std::function<bool()>& istGetippt) {
  const IPreisBasis* const bisherige = preis.GetPreisBasis();
  // Used only before the step, since that replaces the basis behind this pointer.
  if (bisherige && bisherige->GetAtPreisBasis().IstArtikelEKPreis() != art.IstArtikelEKPreis()) return schritt();
  const bool variante = m_entry && m_entry->IsKonstruktionsVarEntry();
  // Taken beforehand, because the renewal may drop the agreement.
  const auto bisheriger = preis.GetVereinbarung(true);
  if (!YRenewPreis(preis, variante, schritt)) return false;
  // The old agreement returns only if the line would otherwise show no price at all and the former
  // one was typed. Variants are left out, so their price may be zero.
  const bool ohnePreis = !variante && !preis.GetVereinbarung() && preis.GetSichtbarenVkPreis().IsZero();
  if (ohnePreis && istGetippt()) preis.SetVereinbarung(bisheriger);
  return true;
}
Manager::PreisBasis Manager::CreateEinkaufsPreisBasis(const IPreisBasis& bisher, IAuswerteBasis* auswertung) {
  Y_MaterialPreise material;
  // The purchase prices come from the present basis, with the changes made there, and not afresh
  // from the evaluation.
  bisher.GetModifiedEkPreise(material);
  // What came by an exchange is sold over no costs.
  if (auswertung && material.IsEmpty() && !bisher.HasError()) return CreateEinkaufsPreisBasis(auswertung);
  // Used with all_of below, which is also true for an empty list: a partial calculation without
  // any priced material is therefore read from the evaluation.
  const auto ohnePreis = [](const Y_MaterialPreis& preis) { return preis.Preis().IsZero(); };
  // A partial calculation knows what the material costs: not a window that is bought, and a surcharge has none at all.
  if (auswertung && bisher.IsTeilKalkPreisBasis() &&
      ((bisher.IsKonstruktionsTeilKalkPreisBasis() && !auswertung->IsMaterialUndZeitenAuswertung()) ||
       std::ranges::all_of(material, ohnePreis)))
    return CreateEinkaufsPreisBasis(auswertung);
  PreisBasis neue = Neu<Y_EinkaufsPreisBasis>(X_Currency(bisher.GetLPreis()), material);
  // Nobody knows what it is bought for: what stands there is nothing, or the price of former measures.
  if (Y_Error gruende; auswertung && auswertung->GetUrEkPreis().IsZero()) {
    // The new basis inherits the reasons of the old one, so an unknown purchase price does not
    // pass for a found one of zero.
    bisher.GetError().ToError(gruende);
    neue->AddError(gruende);
  }
  return neue;
}

bool Manager::ChangePreisBasisToEinkaufsPreis(Y_ArtikelPreis& preis) {
  return Switch(preis, Y_AtArtikelPreisBasis::EKPreis(), {});
}
bool Manager::ChangePreisBasisToVerkaufsPreis(Y_ArtikelPreis& preis) {
  return Switch(preis, Y_AtArtikelPreisBasis::VKPreis(), {});
}
bool Manager::ChangePreisBasisToVerkaufsMatEKPreis(Y_ArtikelPreis& preis) {
  // Does not go through Switch, so neither noted formulas nor the protection against a lost price
  // apply here.
  return KeepsPreisBasis() || preis.ChangePreisBasisTo(CreateVerkaufsMatEKPreisBasis(preis.GetAuswerteBasis()));
}
bool Manager::ChangePreisBasisToTeilKalk(Y_ArtikelPreis& preis, const Y_ArtikelZeit& zeit) {
  return Switch(preis, Y_AtArtikelPreisBasis::VKPreisTeilKalk(), zeit);
}
bool Manager::ChangePreisBasisToKalkulation(Y_ArtikelPreis& preis, const Y_ArtikelZeit& zeit) {
  return Switch(preis, Y_AtArtikelPreisBasis::Kalkulation(), zeit);
}
bool Manager::ChangePreisBasisToHandeingabe(Y_ArtikelPreis& preis) {
  return Switch(preis, Y_AtArtikelPreisBasis::Handeingabe(), {});
}

// ---- Renewing

bool Manager::Renew(Y_ArtikelPreis& preis, const std::function<bool()>& schritt) {
  // The steps dereference the present basis, so it is checked here once for all of them. Where the
  // basis is to be kept, renewing counts as done.
  return KeepsPreisBasis() || (HasPreisBasis(preis) && schritt());
}
bool Manager::Aktualisiere(Y_ArtikelPreis& preis) {
  // The update runs on a copy: if it fails, the price still has its former basis.
  PreisBasis kopie = preis.GetPreisBasis()->CreateCopy(nullptr);
  if (!kopie->UpdatePreisBasisDatenFromAuswertBasis(m_entry, IPreisBasis::KeepVkPreis, preis.GetAuswerteBasis()))
    return YFail(m_error, L"ERF_ERR_PREISBASIS_UPDATE_FAILED");
  return InstallErneuerte(preis, std::move(kopie));
}
bool Manager::Replace(Y_ArtikelPreis& preis, PreisBasis basis, bool neu) {
  // A recalculated basis would start with a plain formula and the rate of the evaluation; without
  // neu it takes both from the old one. The price must have a basis for that.
  if (basis && !neu) {
    basis->SetVerschnittSatz(preis.GetPreisBasis()->GetVerschnittSatz());
    basis->SetVerkaufsPreisFormel(preis.GetPreisBasis()->GetVkPreisFormel());
  }
  return Install(preis, std::move(basis), OhneDaten::PreisBleibt);
}

bool Manager::RenewPreisBasisEinkaufsPreis(Y_ArtikelPreis& preis, bool, bool neu) {
  return Renew(preis, [&] {
    // A new basis forgets what was changed, while the update keeps it and only brings the amounts
    // up to date. The kinds for sales price and price by hand work alike.
    return neu ? Replace(preis, CreateEinkaufsPreisBasis(preis.GetAuswerteBasis()), neu) : Aktualisiere(preis);
  });
}
bool Manager::RenewPreisBasisVerkaufsPreis(Y_ArtikelPreis& preis, bool, bool neu) {
  return Renew(preis, [&] {
    return neu ? Replace(preis, CreateVerkaufsPreisBasis(preis.GetAuswerteBasis()), neu) : Aktualisiere(preis);
  });
}
bool Manager::RenewPreisBasisHandeingabe(Y_ArtikelPreis& preis, bool, bool neu) {
  return Renew(preis, [&] {
    return neu ? Replace(preis, CreateHandeingabePreisBasis(preis.GetAuswerteBasis()), neu) : Aktualisiere(preis);
  });
}
bool Manager::RenewPreisBasisTeilKalk(Y_ArtikelPreis& preis, bool, bool neu, const Y_ArtikelZeit& zeit) {
  // A calculation is built anew each time; here neu decides only whether the Verschnitt rate and
  // the formula are carried over. The full calculation does the same.
  return Renew(preis, [&] { return Replace(preis, CreateTeilKalkPreisBasis(preis.GetAuswerteBasis(), zeit), neu); });
}
bool Manager::RenewPreisBasisKalkulation(Y_ArtikelPreis& preis, bool, bool neu, const Y_ArtikelZeit& zeit) {
  return Renew(preis, [&] { return Replace(preis, CreateKalkPreisBasis(preis.GetAuswerteBasis(), zeit), neu); });
}

// ---- New bases

Manager::PreisBasis Manager::CreateEinkaufsPreisBasis(IAuswerteBasis* auswertung) {
  if (!m_entry || !auswertung) return nullptr;
  Ladung l;
  // A failed load gives a basis that carries the error, not null. Install relies on this to tell a
  // missing price from a missing evaluation.
  if (!auswertung->LoadEkPreisBasisData(m_entry, l.listenPreis, l.preise, l.error))
    return Neu<Y_EinkaufsPreisBasis>(l.error);
  return Neu<Y_EinkaufsPreisBasis>(l.listenPreis, l.preise);
}

Manager::PreisBasis Manager::CreateVerkaufsPreisBasis(IAuswerteBasis* auswertung) {
  if (!m_entry || !auswertung) return nullptr;
  Ladung l;
  const bool geladen =
      auswertung->LoadVkPreisBasisData(m_entry, l.listenPreis, l.preise, l.dbSchema, l.vkPreis, l.error);
  // Read after the load, which fills the scheme.
  const double var = l.dbSchema.GetVarKostenSatz(), fix = l.dbSchema.GetFixKostenSatz();
  // Even without a price the basis keeps the rates of the scheme, so that a price entered later is
  // calculated with them.
  if (!geladen) {  // for the first price that comes
    auto ohnePreis = Neu<Y_VerkaufsPreisBasis>(X_Currency(), Y_MaterialPreise(), var, fix, l.dbSchema.GetGewinnSatz());
    ohnePreis->AddError(l.error);
    return ohnePreis;
  }
  // Without a sales price the basis gets the profit rate to work one out; with one, that price
  // goes in and the profit rate is not passed.
  if (l.vkPreis.IsNull())
    return Neu<Y_VerkaufsPreisBasis>(l.listenPreis, l.preise, var, fix, l.dbSchema.GetGewinnSatz());
  return Neu<Y_VerkaufsPreisBasis>(l.listenPreis, l.preise, var, fix, l.vkPreis.ToCurrency());
}

Manager::PreisBasis Manager::CreateHandeingabePreisBasis(IAuswerteBasis* auswertung) {
  if (!m_entry || !auswertung) return nullptr;
  Ladung l;
  if (!auswertung->LoadHandPreisBasisData(m_entry, l.listenPreis, l.preise, l.vkPreis, l.error))
    return Neu<Y_HandeingabePreisBasis>(l.error);
  // There are no rates here: without a loaded sales price the basis is built from list and
  // purchase price alone.
  if (l.vkPreis.IsNull()) return Neu<Y_HandeingabePreisBasis>(l.listenPreis, l.preise);
  return Neu<Y_HandeingabePreisBasis>(l.listenPreis, l.preise, l.vkPreis.ToCurrency());
}

Manager::PreisBasis Manager::CreateVerkaufsMatEKPreisBasis(IAuswerteBasis*) {
  // Only for subclasses that override it; this class has no such basis.
  YForbiddenCall();
  return nullptr;
}

Manager::PreisBasis Manager::CreateTeilKalkPreisBasis(IAuswerteBasis* auswertung, const Y_ArtikelZeit& zeit) {
  Y_KalkSchema schema;
  Y_ObjektKalkulationSettings settings;
  if (!m_entry || !auswertung || !ReadKalkulationsDaten(true, schema, settings)) return nullptr;
  // The last value marks the scheme as the entry's own. The overloads that receive a scheme pass
  // false and do not read the entry's data.
  return CalculateTeil({*auswertung, zeit, schema, settings, true});
}
Manager::PreisBasis Manager::CreateKalkPreisBasis(IAuswerteBasis* auswertung, const Y_ArtikelZeit& zeit) {
  Y_KalkSchema schema;
  Y_ObjektKalkulationSettings settings;
  if (!m_entry || !auswertung || !ReadKalkulationsDaten(false, schema, settings)) return nullptr;
  return Calculate({*auswertung, zeit, schema, settings, true});
}
Manager::PreisBasis Manager::CreateTeilKalkPreisBasis(IAuswerteBasis* auswertung, const Y_ArtikelZeit& zeit,
                                                      const Y_KalkSchema& schema,
                                                      const Y_ObjektKalkulationSettings& settings) {
  return m_entry && auswertung ? CalculateTeil({*auswertung, zeit, schema, settings, false}) : nullptr;
}
Manager::PreisBasis Manager::CreateKalkPreisBasis(IAuswerteBasis* auswertung, const Y_ArtikelZeit& zeit,
                                                  const Y_KalkSchema& schema,
                                                  const Y_ObjektKalkulationSettings& settings) {
  return m_entry && auswertung ? Calculate({*auswertung, zeit, schema, settings, false}) : nullptr;
}

bool Manager::IsKalkSchemaRequired() const {
  const IBeleg* const beleg = m_entry && m_entry->GetPosTab() ? m_entry->GetPosTab()->GetOwner() : nullptr;
  // An entry without a document, or in a transfer document, may be calculated without a scheme;
  // elsewhere a missing one is an error.
  return beleg && !beleg->IsTransferBeleg();
}
bool Manager::IsObjKalkSettingsRequired() const { return m_entry && m_entry->HasObjektKalkulationSettings(); }

bool Manager::ReadKalkulationsDaten(bool teilKalk, Y_KalkSchema& schema, Y_ObjektKalkulationSettings& settings) {
  // A scheme that exists but is empty counts as missing.
  const bool vorhanden = m_entry->GetKalkulationsSchema(schema) && !schema.IsEmpty();
  if (!vorhanden && IsKalkSchemaRequired()) return YFail(m_error, L"ERF_ERR_KALKSCHEMA_MISSING");
  const Sonderpreise verlangt = GetSonderpreise(teilKalk);
  // Special prices are not read if the subclass wants none or the entry has none to offer; the
  // settings then stay empty and change no price.
  if (verlangt == Sonderpreise::Ohne || !IsObjKalkSettingsRequired()) return true;
  // With AuchLeere it is enough that the settings could be read; otherwise they must contain
  // something too.
  if (m_entry->GetObjektKalkulationSettings(settings) && (verlangt == Sonderpreise::AuchLeere || !settings.IsEmpty()))
    return true;
  return YFail(m_error, L"ERF_ERR_OBJKALKSETTINGS_MISSING");
}

bool Manager::Ladung::FuerKalkulation(const IPosTabEntry* entry, IAuswerteBasis& auswertung) {
  return auswertung.LoadKalkPreisBasisData(entry, preise, fremd, verschnittSatz, error);
}
bool Manager::Ladung::FuerTeilKalkulation(const IPosTabEntry* entry, IAuswerteBasis& auswertung,
                                          const Y_MaterialListe& material) {
  return auswertung.LoadVkTeilKalkPreisBasisData(entry, material, preise, fremd, verschnittSatz, dbSchema, vkPreis,
                                                 error);
}

Manager::PreisBasis Manager::Calculate(const Kalkulation& k) {
  Ladung l;
  // A failed load still gives a basis, one without a price, so that Install can weigh it against
  // the old one.
  if (!l.FuerKalkulation(m_entry, k.auswertung)) return OhnePreis<Y_ArtikelKalkPreisBasis>(l);
  const Y_MaterialPreisArtikel material = GetArtikelMaterial(m_entry, l.preise, k.settings);
  // If foreign prices were loaded, they take the place of time and scheme, which do not enter such
  // a calculation.
  if (!l.fremd.empty()) return Neu<Y_ArtikelKalkPreisBasis>(material, l.fremd, l.verschnittSatz);
  return Neu<Y_ArtikelKalkPreisBasis>(material, l.verschnittSatz, k.zeit, k.schema);
}

Manager::PreisBasis Manager::CalculateTeil(const Kalkulation& k) {
  const Y_MaterialListe keine;
  // An ordinary article gets an empty list. A technical one must have a list of its own: without
  // it the result is null, not a calculation that leaves the material out.
  const Y_MaterialListe* const liste = m_entry->IsTechnikEntry() ? GetTechnikMaterialListe(m_entry) : &keine;
  return liste ? CalculateArtikelTeil(k, *liste, false) : nullptr;
}

Manager::PreisBasis Manager::CalculateArtikelTeil(const Kalkulation& k, const Y_MaterialListe& liste,
                                                  bool nieNachGewinn) {
  using Basis = Y_ArtikelTeilKalkPreisBasis;
  Ladung l;
  if (!l.FuerTeilKalkulation(m_entry, k.auswertung, liste)) return OhnePreis<Basis>(l);
  const Y_MaterialPreisArtikel material = GetArtikelMaterial(m_entry, l.preise, k.settings);
  // Foreign prices come first here too, with the loaded sales price beside them.
  if (!l.fremd.empty()) return Neu<Basis>(material, l.fremd, l.verschnittSatz, l.vkPreis.ToCurrency());
  // Without a loaded sales price the profit rate leads to one, unless the caller rules that out
  // with nieNachGewinn.
  if (l.vkPreis.IsNull() && !nieNachGewinn)
    return Neu<Basis>(material, l.verschnittSatz, k.zeit, k.schema, l.dbSchema.GetGewinnSatz());
  return Neu<Basis>(material, l.verschnittSatz, k.zeit, k.schema, l.vkPreis.ToCurrency());
}

// ---- Price tables

bool Manager::ErmittlePreisTabellenPreis(const Y_PreisTabelle* tabelle, const Y_LStringW& formel,
                                         Y_Currency& listenPreis, Y_Currency& ekPreis, Y_Currency& vkPreis) {
  if (!m_entry || !tabelle) return false;
  Y_TabellenPreisValue preis;
  const bool gefunden = Y_PreisTabellenZugriff(*m_entry).ErmittlePreisTabellenPreis(*tabelle, formel, preis, m_error);
  return HandOut(gefunden, preis, listenPreis, ekPreis, vkPreis);
}
bool Manager::ErmittlePreisTabellenPreisPerService(const Y_LStringW& kurzBez, const Y_LStringW& formel,
                                                   Y_Currency& listenPreis, Y_Currency& ekPreis, Y_Currency& vkPreis) {
  if (!m_entry) return false;
  Y_TabellenPreisValue preis;
  const Y_PreisTabellenZugriff zugriff(*m_entry);
  // Unlike the method above, this one names the table by its short name instead of receiving it.
  const bool gefunden = zugriff.ErmittlePreisTabellenPreisPerService(kurzBez, formel, false, preis, m_error);
  return HandOut(gefunden, preis, listenPreis, ekPreis, vkPreis);
}

// ---- Discounts

void Manager::TakeVereinbartenRabatt(Y_ArtikelPreis& preis, const Y_ArtikelPreis& wie, const IPosTabEntry& entry) {
  constexpr Y_LumoAnsicht mandant = Y_LumoAnsicht::Mandant();
  const Y_AtRabattBasis& art = wie.GetRabattBasis();
  const Y_ID& gruppe = wie.GetRabattGruppenId();
  bool changed = false;
  // A discount by hand is taken whatever group the two articles are in; all others need the same
  // group, which the next check makes sure of.
  if (art.IsHandEingabe()) preis.ChangeRabattProzentExternTo(mandant, wie.GetRabattProzentExtern(mandant), changed);
  // The scheme gives both the same, if they are of one group: any other discount was chosen.
  if (art.IsHandEingabe() || preis.GetStocksvcRabGruppe() != wie.GetStocksvcRabGruppe()) return;
  // The absence of a discount was chosen as well, so it is carried over like one.
  if (art.IsOhneRabattierung()) preis.ChangeRabattProzentExternTo(mandant, changed);
  // A group discount is not copied as a number: it is looked up again in the scheme of the entry,
  // and without a scheme nothing changes.
  if (Y_Rabattschema schema; art.HasGruppe() && entry.GetRabattSchema(schema))
    preis.ChangeRabattProzentExternTo(mandant, schema, gruppe, gruppe, changed);
}

// ---- Materials and their special prices

bool Manager::AdjustMaterialPreis(const IPosTabEntry* entry, Y_MaterialPreis& preis,
                                  const Y_ObjektKalkulationSettings& settings) {
  // Empty settings are a success that leaves the price alone; a missing entry is a failure.
  return entry && (settings.IsEmpty() || settings.AdjustPreis(entry->GetObjKalkKey(settings.GetVersion()), preis));
}
bool Manager::AdjustErstenMaterialPreis(const IPosTabEntry* entry, Y_MaterialPreise& preise,
                                        const Y_ObjektKalkulationSettings& settings) {
  // Only the first price is adjusted, and an empty list has nothing to adjust, which counts as
  // success.
  return entry && (preise.IsEmpty() || AdjustMaterialPreis(entry, preise.front(), settings));
}
bool Manager::AdjustMaterialPreise(const Y_MaterialListe& material, Y_MaterialPreise& preise,
                                   const Y_ObjektKalkulationSettings& settings) {
  // Without settings or materials the prices stay as they were loaded instead of being built anew.
  if (settings.IsEmpty() || material.IsEmpty()) return true;
  Y_MaterialListe angepasst;
  for (const Y_Material* const original : material) {
    // Copies are adjusted, because the list belongs to the entry and must keep its normal prices.
    // The prices are then built from the adjusted list as a whole.
    std::unique_ptr<Y_Material> kopie = original->CreateCopy();
    settings.AdjustPreis(kopie->GetObjKalkKey(settings.GetVersion()), *kopie);
    angepasst.AddSorted(std::move(kopie));
  }
  return preise.InitByMaterialListe(angepasst);
}

const Y_MaterialListe* Manager::GetTechnikMaterialListe(const IPosTabEntry* entry) {
  // These three types have a list of materials; every other entry gives null, also a null one,
  // since dynamic_cast passes that through. The pointer leads into the entry and is valid only as
  // long as that exists.
  if (const auto* const artikel = dynamic_cast<const Y_TechnikArtikelEntry*>(entry))
    return &artikel->GetMaterialListe();
  if (const auto* const zubehoer = dynamic_cast<const Y_TechnikZubehoerEntry*>(entry))
    return &zubehoer->GetMaterialListe();
  const auto* const teil = dynamic_cast<const Y_TechnikStueckListEntry*>(entry);
  return teil ? &teil->GetMaterialListe() : nullptr;
}
bool Manager::GetTechnikMaterialListe(const IPosTabEntry* entry, Y_MaterialListe& material) {
  const Y_MaterialListe* const liste = GetTechnikMaterialListe(entry);
  // Copies the list for callers that want one of their own; without a list, material is not
  // emptied.
  if (liste) material = *liste;
  return liste;
}
