#include "lumo/postab/IPosTabEntry.h"
#include "lumo/pricebases/YHandeingabePreisBasis.h"
#include "lumo/pricebases/YVerkaufsPreisBasis.h"
#include "lumo/prices/YArtikelPreis.h"
#include "lumo/prices/YBetrag.h"
#include "lumo/prices/YVereinbarung.h"
#include "platform/calc/YAtZubehoerPreisDarst.h"
#include "platform/core/YDouble.h"
#include "platform/core/YEntlasse.h"
#include "platform/core/YError.h"
#include "platform/core/YErrorHandler.h"
#include "platform/trade/YProzent.h"
#include "platform/trade/YRabattschema.h"
#include "platform/trade/YSatzWeg.h"
#include "platform/trade/YStammdaten.h"

namespace {
constexpr Y_LStringW s_keinePreisBasis = L"ERF_ERR_PREISBASIS_MISSING";
constexpr Y_LStringW s_keineAuswerteBasis = L"ERF_ERR_AUSWERTBASIS_MISSING";

// The bases of a variant say by what two windows differ, and take no price that was typed.
bool IsBerechnet(const IPosTabEntry* entry) { return entry && entry->IsKonstruktionsVarEntry(); }

// No price is found: what an article shows whose table ends before its new measures is that of the old ones.
bool IsVeraltet(const IPreisBasis* basis, const IAuswerteBasis* auswertung, const IPosTabEntry* entry) {
  return basis && basis->HasError() && auswertung && auswertung->IsPreisAusPreisTabellenAuswertung() &&
         !IsBerechnet(entry);
}

// What was typed for want of a list price: the next typed one takes its place. Only a unit price is sure to be known.
bool IsErsetzbar(const Y_ArtikelPreis& preis, const IPosTabEntry* entry) {
  return YIsNurGetippt(preis) && preis.GetAuswerteBasis()->IsPreisAusEinzelPreisAuswertung() && !IsBerechnet(entry);
}

// It costs nothing by agreement, but is not without a price: its basis keeps that.
bool IstVerschenkt(const Y_PreisWerte& mandant, const IPreisBasis* basis) {
  return mandant.VkBasisPreis.IsZero() && basis && !basis->GetVkPreisFormelErgebnis().IsZero();
}
}  // namespace

class Y_ArtikelPreis::Aenderung {
 public:
  explicit Aenderung(Y_ArtikelPreis& preis, bool mitBasis = false)
      : m_preis(preis), m_mitBasis(mitBasis), m_mandant(preis.m_mandant), m_gp(preis.m_gp) {}
  ~Aenderung() {
    const bool gleich = !m_mitBasis && YIsGleich(m_preis.m_mandant, m_mandant) && YIsGleich(m_preis.m_gp, m_gp);
    if (!gleich && m_preis.m_observer) m_preis.m_observer->SetDirty(IPosTabEntry::CausePreis);
  }

  // After another discount in percent. An agreed price of the partner is worth what ours is, but one that was typed for
  // him keeps the round amount that he knows.
  bool ConvertAngepassten() {
    if (!m_preis.m_mandant.IsAngepasst()) return true;
    Y_PreisKette umgerechnet = m_preis.m_gp;
    if (!m_preis.ConvertPreise(m_mandant, umgerechnet)) return false;
    return !YIsGleich(umgerechnet, m_gp) || m_preis.ConvertPreise(m_preis.m_mandant, m_preis.m_gp);
  }

 private:
  Y_ArtikelPreis& m_preis;
  const bool m_mitBasis;  // the price basis has changed, too
  const Y_PreisWerte m_mandant, m_gp;
};

// ---- Changes of the chain

// Both views, or none when the value cannot be converted. Refused while the price is hidden: the chain is zero then,
// and what is set would be lost when it is shown again.
template <class Wert, class Schritt>
bool Y_ArtikelPreis::Modify(Y_LumoAnsicht ansicht, Wert wert, bool& changed, Schritt schritt) {
  changed = false;
  const auto anderer = IstVerborgen() ? std::nullopt : BerechneConvertiertenPreis(ansicht, wert);
  if (!anderer) return false;
  changed = true;
  const Aenderung aenderung(*this);
  schritt(Kette(ansicht), wert);
  schritt(Kette(ansicht.Andere()), *anderer);
  // The partner's price is at once what the next rate would make of it. One that is typed for him stays.
  return !ansicht.IsMandantActive() || m_preisKonstanz || ConvertPreise(m_mandant, m_gp);
}

bool Y_ArtikelPreis::ChangeArtikelPreisTo(Y_LumoAnsicht ansicht, double preis, bool& changed) {
  return ModifyArtikelPreis(ansicht, preis, changed,
                            IsVeraltet(m_preisBasis.get(), m_auswerteBasis.get(), m_observer) ||
                                (preis != 0 && IsErsetzbar(*this, m_observer)));
}
bool Y_ArtikelPreis::ChangeAnteilTo(Y_LumoAnsicht ansicht, double preis, bool& changed) {
  return ModifyArtikelPreis(ansicht, preis, changed, false);
}
bool Y_ArtikelPreis::ModifyArtikelPreis(Y_LumoAnsicht ansicht, double preis, bool& changed, bool neuerVkPreis) {
  changed = false;
  if (!YIsBetrag(preis)) return false;
  if (AreDoublesEqual(Kette(ansicht).KorrArtikelPreis, preis)) return true;
  // What was given away costs a part of its list price again, as if it had not been.
  if (IstVerschenkt(m_mandant, m_preisBasis.get()) &&
      !ChangeVerkaufsPreisTo(Y_LumoAnsicht::Mandant(), m_preisBasis->GetVkPreisFormelErgebnis(), changed))
    return false;
  const bool ohnePreis = neuerVkPreis || m_mandant.VkBasisPreis.IsZero();
  const auto schritt = [&](Y_PreisKette& kette, double wert) {
    if (ohnePreis) kette.VkBasisPreis = {};  // it becomes the sales price
    kette.ChangeArtikelPreisTo(wert);
  };
  if (!Modify(ansicht, preis, changed, schritt)) return false;
  if (m_getippt) {
    m_getippt->VkPreis.SetNull();
    m_getippt->Formeln.clear();
  }
  if (CanInitBasis()) {
    Y_Error error;
    if (!InitBasisByArtikelPreis(m_mandant.VkBasisPreis, error)) YReportError(error);
  }
  if (ohnePreis) HandOverVkPreis();  // else the sales price stays, and our discount on it is another
  return true;
}

void Y_ArtikelPreis::HoldArtikelPreis() {
  m_mandant.HoldArtikelPreis();
  m_gp.HoldArtikelPreis();
}

bool Y_ArtikelPreis::ChangeGrundPreisTo(Y_LumoAnsicht ansicht, const Y_Currency& preis, bool& changed) {
  changed = false;
  if (preis == Kette(ansicht).GrundPreis) return true;
  const bool ohnePreis = m_mandant.VkBasisPreis.IsZero() && !IstVerschenkt(m_mandant, m_preisBasis.get());
  if (!Modify(ansicht, preis, changed, std::mem_fn(&Y_PreisKette::ChangeGrundPreisTo))) return false;
  if (ohnePreis) HandOverVkPreis();
  return true;
}

bool Y_ArtikelPreis::ChangeVerkaufsPreisTo(Y_LumoAnsicht ansicht, const Y_Currency& preis, bool& changed) {
  changed = false;
  if (preis == Kette(ansicht).VkBasisPreis) return true;
  const bool ohnePreis = m_mandant.VkBasisPreis.IsZero() && !IstVerschenkt(m_mandant, m_preisBasis.get());
  const bool vereinbart = m_preisKonstanz || !m_mandant.KorrGrundPreis.IsNull();
  const auto schritt = [&](Y_PreisKette& kette, Y_Currency wert) {
    if (!vereinbart) kette.KorrGrundPreis = {};  // the partner's was only converted: the percentage is what counts
    kette.ChangeVerkaufsPreisTo(wert, m_preisKonstanz);
  };
  if (!Modify(ansicht, preis, changed, schritt)) return false;
  if (m_getippt && YIsNurGetippt(*this)) m_getippt->VkPreis.SetNull();
  if (ohnePreis || (m_preisBasis && m_preisBasis->IsHandeingabePreisBasis()) || IsErsetzbar(*this, m_observer))
    HandOverVkPreis();
  return true;
}

bool Y_ArtikelPreis::CanInitBasis() const {
  if (!m_preisBasis || IsBerechnet(m_observer) || !m_auswerteBasis || !m_auswerteBasis->CanBeSetByArtkelPreis())
    return false;
  const Y_AtArtikelPreisBasis art = m_preisBasis->GetAtPreisBasis();
  return (art.IstHandEingabe() || art.IstArtikelVKPreis()) && m_preisBasis->IsZeroValuePrice();
}

// What was typed becomes the price of a basis that takes one: the next price that it yields is the same.
void Y_ArtikelPreis::HandOverVkPreis() {
  if (!m_preisBasis || IsBerechnet(m_observer) || m_preisBasis->GetVkPreisFormelErgebnis() == m_mandant.VkBasisPreis)
    return;
  if (auto* hand = m_preisBasis->GetHandeingabePreisBasis()) hand->SetVkPreis(m_mandant.VkBasisPreis);
  else if (auto* verkauf = m_preisBasis->GetVerkaufsPreisBasis()) verkauf->SetVkPreis(m_mandant.VkBasisPreis);
  else return;
  m_preisBasis->SetVerkaufsPreisFormel(Y_VkPreisFormel::GetParamName());
}

bool Y_ArtikelPreis::ChangeRabattBetragInternTo(Y_LumoAnsicht ansicht, const Y_Currency& betrag, bool& changed) {
  changed = false;
  return betrag == Kette(ansicht).RabattBetragIntern ||
         Modify(ansicht, betrag, changed, std::mem_fn(&Y_PreisKette::ChangeRabattBetragInternTo));
}
bool Y_ArtikelPreis::ChangeRabattBetragExternTo(Y_LumoAnsicht ansicht, const Y_Currency& betrag, bool& changed) {
  changed = false;
  if (betrag == Kette(ansicht).RabattBetragExtern) return true;
  return Modify(ansicht, betrag, changed, [&](Y_PreisKette& kette, Y_Currency wert) {
    SetRabattierung(Y_AtRabattBasis::Handeingabe());
    kette.ChangeRabattBetragExternTo(wert);
  });
}

bool Y_ArtikelPreis::ChangeRabattProzentInternTo(Y_LumoAnsicht ansicht, double prozent, bool& changed) {
  changed = false;
  if (!YIsBetrag(prozent)) return false;
  const auto hat = [&](const Y_PreisKette& kette) { return AreDoublesEqual(kette.RabattProzentIntern, prozent); };
  // One of a few cents may stand in one view alone. Without it a price is what the basis yields, to the last fraction.
  const bool ohne = prozent == 0;
  changed = !hat(Kette(ansicht)) || (ohne && !hat(Kette(ansicht.Andere())));
  if (!changed) return true;
  Aenderung aenderung(*this);
  for (Y_PreisKette* const kette : {&m_mandant, &m_gp}) {
    kette->ChangeRabattProzentInternTo(prozent);
    if (ohne) kette->ComputeFrom(kette->VkBasisPreis);
  }
  return aenderung.ConvertAngepassten();
}
bool Y_ArtikelPreis::ChangeRabattProzentExternTo(Y_LumoAnsicht ansicht, double prozent, bool& changed) {
  changed = false;
  if (!YIsBetrag(prozent)) return false;
  changed = !AreDoublesEqual(Kette(ansicht).RabattProzentExtern, prozent);
  if (!changed) return true;
  SetRabattierung(Y_AtRabattBasis::Handeingabe());
  return SetRabattProzentExtern(prozent);
}
bool Y_ArtikelPreis::ChangeRabattProzentExternTo(Y_LumoAnsicht, bool& changed) {
  changed = !m_rabattBasis.IsOhneRabattierung();
  if (!changed) return true;
  SetRabattierung(Y_AtRabattBasis::KeineRabattierung());
  return SetRabattProzentExtern(0);
}

bool Y_ArtikelPreis::SetRabattProzentExtern(double prozent) {
  Aenderung aenderung(*this);
  m_gp.ChangeRabattProzentExternTo(prozent);
  m_mandant.ChangeRabattProzentExternTo(prozent);
  return aenderung.ConvertAngepassten();
}
void Y_ArtikelPreis::SetRabattierung(const Y_AtRabattBasis& basis, const Y_ID& gruppe, const Y_LStringW& key) {
  m_rabattBasis = basis;
  m_rabattGruppenId = gruppe;
  m_rabattGruppe = key;
}

bool Y_ArtikelPreis::SetArtikelPreisTo(const Y_Currency& gp, const Y_Currency& mandant) {
  const Aenderung aenderung(*this);
  m_gp.ChangeArtikelPreisTo(gp.ToDouble());
  m_mandant.ChangeArtikelPreisTo(mandant.ToDouble());
  return true;
}

// ---- The discount by a scheme

// The percentage for the article, and why it gets it.
double Y_ArtikelPreis::ErmittleRabattEinstellungen(const Y_Rabattschema& schema, const Y_ID& rabattGruppe,
                                                   const Y_ID& artikel) {
  if (const Y_Rabatteintrag* const eintrag = schema.GetEintrag(artikel, rabattGruppe)) {
    if (eintrag->IsArtikel()) SetRabattierung(Y_AtRabattBasis::ArtikelRabatt());
    else SetRabattierung(Y_AtRabattBasis::Rabattgruppe(), eintrag->GetId(), eintrag->GetKey());
    return -eintrag->GetProzent();  // schemes count a discount negative
  }
  // While the groups cannot be read it stays in its own: in none, it would miss what is agreed for that later.
  const auto& gruppen = YGetRabattGruppenServer();
  const Y_Stammsatz* const gruppe = gruppen.GetEntry(rabattGruppe);
  if (gruppe || (Y_KidFactory::IsKidOfEntry(rabattGruppe) && !YIsSatzWeg(gruppen, rabattGruppe)))
    SetRabattierung(Y_AtRabattBasis::OhnePrzSatz(), rabattGruppe, gruppe ? gruppe->GetKurzBez() : Y_LStringW());
  else SetRabattierung(Y_AtRabattBasis::KeineRabattierung());
  return 0;
}

bool Y_ArtikelPreis::InitRabattierung(const Y_Rabattschema& schema, const Y_ID& rabattGruppe, const Y_ID& artikel) {
  m_stocksvcRabGruppe = rabattGruppe;
  return SetRabattProzentExtern(ErmittleRabattEinstellungen(schema, rabattGruppe, artikel));
}

bool Y_ArtikelPreis::ApplyRabattSchema(const Y_Rabattschema& schema, const Y_ID& artikel, bool force) {
  if (!force && (m_rabattBasis.IsHandEingabe() || m_rabattBasis.IsOhneRabattierung())) return true;
  // The group that somebody chose stays. A discount of the article's own names none.
  const Y_ID gruppe = force || m_rabattBasis.IsArtikelRabatt() ? m_stocksvcRabGruppe : m_rabattGruppenId;
  return SetRabattProzentExtern(ErmittleRabattEinstellungen(schema, gruppe, artikel));
}

bool Y_ArtikelPreis::ChangeRabattProzentExternTo(Y_LumoAnsicht ansicht, const Y_Rabattschema& schema,
                                                 const Y_ID& rabattGruppe, const Y_ID& artikel, bool& changed) {
  const double prozent = ErmittleRabattEinstellungen(schema, rabattGruppe, artikel);
  changed = !AreDoublesEqual(Kette(ansicht).RabattProzentExtern, prozent);
  return !changed || SetRabattProzentExtern(prozent);
}

// ---- Changes of the bases

// The costs of the basis are others, too: whoever adds them up hears of it, even when the sales price stays.
bool Y_ArtikelPreis::TakeVkPreis() {
  const Aenderung aenderung(*this, true);
  if (IstVerborgen() && !m_preisKonstanz && GetSichtbar().Mandant.VkBasisPreis != GetSichtbar().Basis)
    m_sichtbar = {};  // a typed sales price ends, also while nobody sees it
  if (IstVerborgen() && !m_preisKonstanz && m_mandant.VkBasisPreis.IsZero())
    m_mandant.ComputeFrom({});  // below a cent, its sales price is zero also while it costs something
  m_mandant.ChangeVerkaufsPreisTo(m_preisBasis->GetVkPreisFormelErgebnis(), m_preisKonstanz);
  // The partner's follows. One that is worth the same stays as somebody typed it, unless it is hidden.
  const auto bisher = BerechneConvertiertenPreis(Y_LumoAnsicht::Gp(), m_gp.VkBasisPreis);
  if (!bisher || (*bisher == m_mandant.VkBasisPreis && !IstVerborgen())) return bisher.has_value();
  if (!m_preisKonstanz) return ConvertPreise(m_mandant, m_gp);
  const auto preis = BerechneConvertiertenPreis(Y_LumoAnsicht::Mandant(), m_mandant.VkBasisPreis);
  if (preis) m_gp.ChangeVerkaufsPreisTo(*preis, true);
  return preis.has_value();
}

// All of it, also what was typed: a small price is worth the same at many rates, but a thousand pieces are not.
bool Y_ArtikelPreis::RecalcGpPreis() {
  if (!m_preisBasis) return YReportError(s_keinePreisBasis);
  const Aenderung aenderung(*this);
  return ConvertGp();  // also while prices are constant: theirs is another currency
}

void Y_ArtikelPreis::SetAuswerteBasis(std::unique_ptr<IAuswerteBasis> basis) {
  YEntlasse(std::exchange(m_auswerteBasis, std::move(basis)));  // it may be asking for the price of a table
  BindBasen();
}

bool Y_ArtikelPreis::ChangePreisBasisTo(std::unique_ptr<IPreisBasis> basis) {
  if (!basis) return false;
  m_preisBasis = std::move(basis);
  BindBasen();
  return TakeVkPreis();
}

// A copy of the price basis is renewed, so that a failure leaves the old one.
bool Y_ArtikelPreis::RefreshPreisBasis(int update, IAuswerteBasis* auswertung,
                                       std::unique_ptr<IPreisBasis>& basis) const {
  basis = m_preisBasis->CreateCopy(nullptr);
  return basis->UpdatePreisBasisDatenFromAuswertBasis(m_observer, update, auswertung);
}

bool Y_ArtikelPreis::ChangeAuswerteBasisTo(std::unique_ptr<IAuswerteBasis> basis, bool keepVkPreis) {
  if (!basis || !m_auswerteBasis || !m_preisBasis || !m_observer) return false;
  int update = IPreisBasis::NeueAuswertung;
  if (keepVkPreis) update |= IPreisBasis::KeepVkPreis;
  if (m_auswerteBasis->IsPreisAusPreisTabellenAuswertung() &&
      m_auswerteBasis->GetPreisTabKurzBez() != basis->GetPreisTabKurzBez())
    update |= IPreisBasis::NeuePreisTabelle;
  std::unique_ptr<IPreisBasis> preisBasis;
  if (!RefreshPreisBasis(update, basis.get(), preisBasis)) return false;
  SetAuswerteBasis(std::move(basis));
  const bool uebernommen = YKeepVereinbarung(*this, [&] { return ChangePreisBasisTo(std::move(preisBasis)); });
  m_observer->SetDirty(IPosTabEntry::CauseAuswerteBasis);
  return uebernommen;
}

bool Y_ArtikelPreis::OnVermassungChanged(bool keepVkPreis) {
  if (!m_auswerteBasis || !m_preisBasis || !m_observer) return false;
  if (!m_auswerteBasis->DependsOnVermassung()) return true;
  std::unique_ptr<IPreisBasis> basis;
  if (!RefreshPreisBasis(keepVkPreis ? IPreisBasis::KeepVkPreis : 0, m_auswerteBasis.get(), basis)) return false;
  return YKeepVereinbarung(*this, [&] { return ChangePreisBasisTo(std::move(basis)); });
}

bool Y_ArtikelPreis::InitBasisByArtikelPreis(const Y_Currency& preis, Y_Error& error) {
  if (!m_preisBasis || !m_auswerteBasis) return YFail(error, m_preisBasis ? s_keineAuswerteBasis : s_keinePreisBasis);
  return m_observer && m_auswerteBasis->SetAuswertBasisDatenByArtkelPreis(preis, m_observer->IsMontageArtikel()) &&
         m_preisBasis->UpdatePreisBasisDatenFromAuswertBasis(m_observer, IPreisBasis::DropEkAnpassung,
                                                             m_auswerteBasis.get());
}

// Hosts know one message for both.
bool Y_ArtikelPreis::HasBeideBasen(Y_Error& error) const {
  if (m_preisBasis && m_auswerteBasis) return true;
  return YFail(error, s_keinePreisBasis);
}

// What was typed for want of a sales price stays, and is not made anew from the first costs.
template <class Schritt>
bool Y_ArtikelPreis::ChangeEk(Y_Error& error, Schritt schritt) {
  if (!HasBeideBasen(error)) return false;
  const bool ohnePreis = GetSichtbarenVkPreis().IsZero();
  const auto getippt = ohnePreis && IstVerborgen() ? GetVereinbarung() : std::nullopt;
  if (ohnePreis) HandOverVkPreis();
  const bool ok = YKeepVereinbarung(*this, [&] { return schritt(*m_preisBasis) && TakeVkPreis(); });
  SetVereinbarung(getippt);  // a hidden basis takes none
  return ok;
}
bool Y_ArtikelPreis::ChangeEkPreisTo(const Y_Currency& preis, bool keepVkPreis, bool nurMontage, bool& changed,
                                     Y_Error& error) {
  return ChangeEk(error, [&](IPreisBasis& basis) {
    changed = true;
    return basis.ChangeEkPreisTo(preis, keepVkPreis, m_auswerteBasis.get(), nurMontage);
  });
}
bool Y_ArtikelPreis::ChangeEkRabattBetragTo(const Y_Currency& betrag, bool keepVkPreis, bool nurMontage,
                                            Y_Error& error) {
  return ChangeEk(error, [&](IPreisBasis& basis) {
    return basis.ChangeEkRabattBetragTo(betrag, keepVkPreis, m_auswerteBasis.get(), nurMontage);
  });
}
bool Y_ArtikelPreis::ChangeEkRabattProzentTo(const Y_Prozent& prozent, bool keepVkPreis, bool nurMontage,
                                             Y_Error& error) {
  return ChangeEk(error, [&](IPreisBasis& basis) {
    return basis.ChangeEkRabattProzentTo(prozent, keepVkPreis, m_auswerteBasis.get(), nurMontage);
  });
}

bool Y_ArtikelPreis::ChangeAuswertBasisPreisTo(const Y_Currency& preis, bool listenPreis, bool nurMontage,
                                               bool& changed, Y_Error& error) {
  changed = false;
  if (!HasBeideBasen(error)) return false;
  if (preis == (listenPreis ? m_auswerteBasis->GetLPreis() : m_auswerteBasis->GetUrEkPreis())) return true;
  if (!m_auswerteBasis->IsPreisAusEinzelPreisAuswertung()) return false;  // the others compute their prices
  std::unique_ptr<IAuswerteBasis> basis = m_auswerteBasis->CreateCopy(nullptr);
  Y_Currency ekPreis = preis;
  if (listenPreis) {  // the purchase price keeps its discount
    const Y_Currency alter = basis->GetLPreis();
    const Y_Percent rabatt = Y_Percent::CalcPercent(alter - basis->GetUrEkPreis(), alter);
    basis->SetLPreis(preis);
    ekPreis -= Y_Preis(Y_Percent::CalcPercentage(rabatt, preis), basis->GetWaehrung());
  }
  // Without a list price the purchase price stays.
  if (!preis.IsZero() || !listenPreis) basis->SetUrEkPreis(ekPreis, nurMontage ? ekPreis : Y_Currency());
  changed = ChangeAuswerteBasisTo(std::move(basis), false);
  return changed;
}

// While the basis yields the same, another display changes no price; what hiding has set to zero comes back as it was.
bool Y_ArtikelPreis::ChangePreisDarstTo(const Y_AtZubehoerPreisDarst& darstellung) {
  if (!m_preisBasis) return YReportError(s_keinePreisBasis);
  if (!IstVerborgen())
    m_sichtbar = std::make_unique<Sichtbar>(m_preisBasis->GetVkPreisFormelErgebnis(), m_mandant, m_gp);
  m_preisBasis->SetPreisDarstTo(darstellung);
  if (IstVerborgen()) {
    const Sichtbar sichtbar = GetSichtbar();
    const bool verborgen = TakeVkPreis();
    m_sichtbar = std::make_unique<Sichtbar>(sichtbar);
    return verborgen;
  }
  if (m_preisBasis->GetVkPreisFormelErgebnis() != GetSichtbar().Basis) return TakeVkPreis();
  const Aenderung aenderung(*this);
  const Y_PreisWerte verborgen = m_mandant;
  static_cast<Y_PreisWerte&>(m_mandant) = GetSichtbar().Mandant;
  static_cast<Y_PreisWerte&>(m_gp) = GetSichtbar().Gp;
  if (m_mandant.HasRabatteVon(verborgen)) return true;
  bool changed = false;  // it got another discount while it was hidden
  return ChangeRabattProzentInternTo(Y_LumoAnsicht::Mandant(), verborgen.RabattProzentIntern, changed) &&
         SetRabattProzentExtern(verborgen.RabattProzentExtern);
}

bool Y_ArtikelPreis::ToggleMontagePart(Y_Error& error) {
  if (!m_preisBasis || !m_auswerteBasis) return YFail(error, m_preisBasis ? s_keineAuswerteBasis : s_keinePreisBasis);
  const Aenderung aenderung(*this, true);
  const bool auswertung = m_auswerteBasis->ToggleMontagePart();
  return m_preisBasis->ToggleMontagePart() && auswertung;
}

bool Y_ArtikelPreis::ApplyKalkSchema(const Y_ArtikelZeit& zeiten, const Y_KalkSchema& schema) {
  if (!m_preisBasis) return YReportError(s_keinePreisBasis);
  const auto kalkuliere = [&] {
    if (m_preisBasis->ApplyKalkSchema(zeiten, schema)) return TakeVkPreis();
    Y_Error gruende;
    m_preisBasis->GetError().ToError(gruende);
    return YReportError(gruende);
  };
  return YCalculateAnew(*this, [&] { return YRenewPreis(*this, IsBerechnet(m_observer), kalkuliere); });
}

// ---- Agreed prices

std::optional<Y_ArtikelPreis::Vereinbarung> Y_ArtikelPreis::GetVereinbarung(bool auchAusBasis) const {
  if (!m_preisBasis) return std::nullopt;
  const bool verborgen = IstVerborgen();
  const Y_Currency basis = GetSichtbarenVkPreis();
  if (verborgen && GetSichtbar().Basis != basis) return std::nullopt;  // a new price of the basis has ended it
  const Y_PreisKette preis{verborgen ? GetSichtbar().Mandant : m_mandant, m_mandant.Waehrung};
  if (preis.VkBasisPreis == basis && !preis.IsAngepasst() && !auchAusBasis) return std::nullopt;
  if (!verborgen || m_mandant.HasRabatteVon(preis)) return Vereinbarung{preis, verborgen ? GetSichtbar().Gp : m_gp};
  Y_ArtikelPreis gezeigt;  // it got another discount while it was hidden
  gezeigt.m_mandant.Waehrung = m_mandant.Waehrung;
  gezeigt.m_gp.Waehrung = m_gp.Waehrung;
  gezeigt = *this;
  gezeigt.ChangePreisDarstTo(Y_AtZubehoerPreisDarst::EinzelPreis());
  return gezeigt.GetVereinbarung(auchAusBasis);
}

void Y_ArtikelPreis::SetVereinbarung(const std::optional<Vereinbarung>& preis) {
  if (!preis) return;
  if (IstVerborgen()) {
    m_sichtbar = std::make_unique<Sichtbar>(GetSichtbarenVkPreis(), preis->Mandant, preis->Gp);
    m_mandant.RabattProzentIntern = preis->Mandant.RabattProzentIntern;  // another one is a discount given since
    m_gp.RabattProzentIntern = preis->Gp.RabattProzentIntern;
    return;
  }
  const Aenderung aenderung(*this);
  static_cast<Y_PreisWerte&>(m_mandant) = preis->Mandant;
  static_cast<Y_PreisWerte&>(m_gp) = preis->Gp;
}

Y_Currency Y_ArtikelPreis::GetSichtbarenVkPreis() const {
  if (!m_preisBasis || !IstVerborgen()) return m_preisBasis ? m_preisBasis->GetVkPreisFormelErgebnis() : Y_Currency();
  const std::unique_ptr<IPreisBasis> sichtbar = m_preisBasis->CreateCopy(nullptr);
  sichtbar->SetPreisDarstTo(Y_AtZubehoerPreisDarst::EinzelPreis());
  return sichtbar->GetVkPreisFormelErgebnis();
}
