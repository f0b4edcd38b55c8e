/*
 * Shows the price of one entry in one view and passes changes on to its article price. Shares are
 * the exact unit price times the article's quantity, rounded after the multiplication. Reading
 * calls CheckDirty where computed values are needed, which brings them up to date on demand.
 * Changes run through NachAenderung, which drops the cached material values and computes the rest
 * of the chain again. Purchase amounts are first turned into the company's currency, because the
 * article price takes them in that one.
 */
#include "lumo/prices/YPosTabEntryPreis.h"

#include "lumo/prices/YBetrag.h"
#include "lumo/prices/YVereinbarung.h"
#include "platform/appfw/YMaterial.h"
#include "platform/calc/YAtPreisPart.h"
#include "platform/core/YError.h"
#include "platform/core/YErrorHandler.h"
#include "platform/core/YReport.h"
#include "platform/trade/YKalkulationSettings.h"
#include "platform/trade/YProzent.h"
#include "platform/trade/YRabattschema.h"

Y_PosTabEntryPreis::Y_PosTabEntryPreis(IPosTabEntry* entry, Y_ArtikelPreis& artikelPreis, Y_LumoAnsicht ansicht,
                                       int level)
    : Y_PosTabEntryAccess(entry), m_artikelPreis(artikelPreis), m_ansicht(ansicht), m_level(level) {}

// What is computed on demand changes nothing that a reader could see. Clean before it starts, for it reads shares.
void Y_PosTabEntryPreis::CheckDirty() const {
  if (!m_dirty) return;
  auto* const preis = const_cast<Y_PosTabEntryPreis*>(this);
  preis->m_materialwerte.reset();
  // With the flag cleared, a nested call from the computation returns at once instead of starting
  // it again without end.
  preis->m_dirty = false;
  // After a failure the flag is set again, so the next reader makes a new attempt.
  if (!preis->AktualisierePreisDaten()) preis->m_dirty = true;
}

// Still dirty after the attempt means that the computation failed.
bool Y_PosTabEntryPreis::IsBerechenbar() const {
  CheckDirty();
  return !m_dirty;
}

// ---- The share of the article

Y_Preis Y_PosTabEntryPreis::GetEpAnteilArtikel(Y_PreisKomponente komponente) const {
  using K = Y_PreisKomponente;
  // Multiplies first and rounds afterwards: 100 units at an exact 21.674 are 2167.40, not the
  // 2167.00 that the rounded 21.67 would give.
  const auto malMenge = [this](double jeEinheit) { return AlsPreis(jeEinheit * GetArtikelMenge().GetValue()); };
  // Takes the difference of two rounded shares, so that the shown amounts add up exactly.
  const auto differenz = [this](K a, K b) { return AlsPreis(GetEpAnteilArtikel(a) - GetEpAnteilArtikel(b)); };
  const double kosten = m_artikelPreis.GetKosten(m_ansicht, komponente).ToDouble();
  switch (komponente) {
    case K::SkontoFaehig: return IsSkontoFaehig() ? GetArtikelStueckPreis() : AlsPreis(0.0);
    case K::KundenRabattFaehig: return IsKundenRabattFaehig() ? GetArtikelStueckPreis() : AlsPreis(0.0);
    case K::Materialwert: return AlsPreis(GetMaterialwerte().Gesamt);
    case K::MontageMaterialwert: return AlsPreis(GetMaterialwerte().Montage);
    // What was agreed for all units is no multiple of the price of one: the others are the differences.
    case K::GrundPreis: return malMenge(m_artikelPreis.GetKorrGrundPreis(m_ansicht));
    case K::MontageGrundPreis: return malMenge(m_artikelPreis.GetMontageKorrGrundPreis(m_ansicht));
    // Negative for a reduction: a base price share of 190.00 and a sales price share of 200.00
    // give -10.00.
    case K::Korrektur: return differenz(K::GrundPreis, K::BasisPreis);
    case K::MontageKorrektur: return differenz(K::MontageGrundPreis, K::MontageBasisPreis);
    case K::Rabatt:
      // What the exact article price leaves of the base price share: 2400.00 less 100 times 21.674
      // is 2400.00 - 2167.40 = 232.60.
      return AlsPreis(GetEpAnteilArtikel(K::GrundPreis) - malMenge(m_artikelPreis.GetKorrArtikelPreis(m_ansicht)));
    case K::MontageRabatt: return differenz(K::MontageGrundPreis, K::Montage);
    case K::Montage: return malMenge(m_artikelPreis.GetMontageKorrArtikelPreis(m_ansicht));
    default: return malMenge(kosten);
  }
}

// Computes the values at the first request and keeps them until a change or a new computation
// drops them. The reference is therefore not to be kept across a change. CheckDirty comes before
// the cache is looked at, since it may empty it.
const Y_PosTabEntryPreis::Materialwerte& Y_PosTabEntryPreis::GetMaterialwerte() const {
  // Static because a reference is returned, which has to outlive the call also where there is no
  // entry.
  static const Materialwerte ohneEintrag;
  CheckDirty();
  if (!m_entry) return YReportError(L"ERF_ERR_POSTABENTRYREF_MISSING"), ohneEintrag;
  if (!m_materialwerte) m_materialwerte = BerechneMaterialwerte();
  return *m_materialwerte;
}

// Needs an entry, which GetMaterialwerte has checked before it asks for the values.
Y_PosTabEntryPreis::Materialwerte Y_PosTabEntryPreis::BewerteMaterial(const Y_MaterialListe& liste) const {
  Y_ObjektKalkulationSettings settings;
  m_entry->GetObjektKalkulationSettings(settings);  // without any all prices stay
  Materialwerte werte;
  for (const auto& material : liste) {
    // The settings change the price of the material, so they work on a copy and the entry's own
    // list keeps its prices.
    const std::unique_ptr<Y_Material> kopie = material->CreateCopy();
    settings.AdjustPreis(kopie->GetObjKalkKey(settings.GetVersion()), *kopie);
    werte.Gesamt += kopie->GetMaterialGesamtPreis();
    // Installation material counts in both sums: 70 of other material and 30 of installation give
    // a total of 100 and an installation part of 30.
    if (kopie->IsMontageMaterial()) werte.Montage += kopie->GetMaterialGesamtPreis();
  }
  // Converted after adding up, so that rounding touches each sum once and not every material.
  return {m_artikelPreis.InAnsicht(m_ansicht, werte.Gesamt), m_artikelPreis.InAnsicht(m_ansicht, werte.Montage)};
}

Y_PosTabEntryPreis::Materialwerte Y_PosTabEntryPreis::BewerteErstesMaterial(const Y_MaterialListe& liste,
                                                                            const Y_AtMontageArt& montageArt) const {
  Y_MaterialListe erstes;
  // The list must not be empty, which BewerteArtikel makes sure of. The copy gets the entry's
  // quantity and kind of installation before it is valued as a list of one.
  Y_Material* const material = erstes.AddTail(liste.pElement(0)->CreateCopy());
  material->SetMenge(GetArtikelMenge().GetValue());
  material->SetMontageArt(montageArt);
  return BewerteMaterial(erstes);
}

// ---- Changes

bool Y_PosTabEntryPreis::NachAenderung(bool erfolg, const bool& changed) {
  // A change can fail because the sales price is suppressed, and then the user is told so.
  if (!erfolg && m_artikelPreis.IsVkUnterdrueckt()) YReportError(L"ERR_LUMO_GESAMTPREIS_AENDERN");
  // The flag comes by reference because callers set it in the same argument list, by the call that
  // yields erfolg. The order of arguments is not fixed, so a copy could be taken before the flag
  // is set. Read here, it has its final value. Callers that pass true have everything computed
  // again after each success.
  if (!erfolg || !changed) return erfolg;
  m_materialwerte.reset();
  BerechneRestlicheRechenkettenPreise();
  return true;
}

bool Y_PosTabEntryPreis::ChangeVerkaufsPreisTo(const Y_Currency& preis, bool& changed) {
  return NachAenderung(m_artikelPreis.ChangeVerkaufsPreisTo(m_ansicht, preis, changed), changed);
}
bool Y_PosTabEntryPreis::ChangeRabattBetragInternTo(const Y_Currency& betrag, bool& changed) {
  return NachAenderung(m_artikelPreis.ChangeRabattBetragInternTo(m_ansicht, betrag, changed), changed);
}
bool Y_PosTabEntryPreis::ChangeRabattProzentInternTo(double prozent, bool& changed) {
  return NachAenderung(m_artikelPreis.ChangeRabattProzentInternTo(m_ansicht, prozent, changed), changed);
}
bool Y_PosTabEntryPreis::ChangeRabattBetragExternTo(const Y_Currency& betrag, bool& changed) {
  return NachAenderung(m_artikelPreis.ChangeRabattBetragExternTo(m_ansicht, betrag, changed), changed);
}
bool Y_PosTabEntryPreis::ChangeRabattProzentExternTo(double prozent, bool& changed) {
  return NachAenderung(m_artikelPreis.ChangeRabattProzentExternTo(m_ansicht, prozent, changed), changed);
}
// Who confirms what he reads has changed nothing: 21.67 may stand for 21.674, and be the price of a hundred metres.
bool Y_PosTabEntryPreis::ChangeArtikelPreisTo(const Y_Currency& preis, bool& changed) {
  // Set here because a confirmed price ends the line below before anything else could set it.
  changed = false;
  return preis == GetArtikelPreis().GetValue() || SetArtikelPreis(preis, changed);
}
bool Y_PosTabEntryPreis::ChangeArtikelPreisByFaktor(double faktor, bool) {
  bool changed = false;
  // The factor meets the exact price and the product is rounded: 21.674 * 1.1 = 23.8414 becomes
  // 23.84. It has to pass YIsBetrag before AlsPreis sees it.
  const double preis = GetKorrArtikelPreis() * faktor;
  return YIsBetrag(preis) && SetArtikelPreis(AlsPreis(preis), changed);
}
bool Y_PosTabEntryPreis::SetArtikelPreis(const Y_Currency& preis, bool& changed) {
  return NachAenderung(m_artikelPreis.ChangeArtikelPreisTo(m_ansicht, preis.ToDouble(), changed), changed);
}
bool Y_PosTabEntryPreis::ChangeGrundPreisByFaktor(double faktor, bool) {
  bool changed = false;
  // Checked as a plain number too, before it is rounded to a price.
  const double preis = GetGrundPreis().ToDouble() * faktor;
  return YIsBetrag(preis) &&
         NachAenderung(m_artikelPreis.ChangeGrundPreisTo(m_ansicht, AlsPreis(preis), changed), changed);
}

bool Y_PosTabEntryPreis::ChangeRabattProzentExternTo(bool& changed) {
  return NachAenderung(m_artikelPreis.ChangeRabattProzentExternTo(m_ansicht, changed), changed);
}
bool Y_PosTabEntryPreis::ChangeRabattProzentExternTo(const Y_ID& rabattGruppe, bool& changed) {
  // Set before the early returns, so that a failure never leaves the caller's old flag standing.
  changed = false;
  Y_Rabattschema schema;
  if (!m_entry) return false;
  if (!m_entry->GetRabattSchema(schema)) return YReportError(L"ERF_ERR_CURRENT_RABATTSCHEMA_NOT_FOUND");
  // The group stands for the article too, so that no discount for the article itself comes first.
  return NachAenderung(
      m_artikelPreis.ChangeRabattProzentExternTo(m_ansicht, schema, rabattGruppe, rabattGruppe, changed), changed);
}

// The purchase side takes amounts of the company: the present one where the partner's is confirmed as it was shown, for
// others may be worth the same. Nothing: not convertible, which is reported.
std::optional<Y_Currency> Y_PosTabEntryPreis::AlsMandantenBetrag(const Y_Currency& betrag,
                                                                 const Y_Currency& bisher) const {
  if (m_ansicht.IsMandantActive()) return betrag;
  const auto gezeigt = m_artikelPreis.BerechneConvertiertenPreis(Y_LumoAnsicht::Mandant(), bisher);
  // Suppose one unit of the company is 0.3 of the partner's. A present 10.01 is shown as 3.00; who
  // confirms 3.00 gets 10.01 back, where converting 3.00 would make 10.00 of it. If the present
  // amount cannot be converted, the result is empty.
  if (!gezeigt || *gezeigt == betrag) return gezeigt ? std::optional(bisher) : std::nullopt;
  return m_artikelPreis.BerechneConvertiertenPreis(m_ansicht, betrag, true);
}
bool Y_PosTabEntryPreis::ChangeEkPreisTo(const Y_Currency& preis, bool keepVkPreis, bool nurMontage, bool& changed,
                                         Y_Error& error) {
  const IPreisBasis* const basis = GetPreisBasis();
  // Without a basis the present amount is empty. An amount that cannot be converted ends the
  // change before the article price is asked.
  const auto betrag = AlsMandantenBetrag(preis, basis ? basis->GetEkPreis() : Y_Currency());
  return betrag &&
         NachAenderung(m_artikelPreis.ChangeEkPreisTo(*betrag, keepVkPreis, nurMontage, changed, error), true);
}
bool Y_PosTabEntryPreis::ChangeEkRabattBetragTo(const Y_Currency& rabatt, bool keepVkPreis, bool nurMontage,
                                                Y_Error& error) {
  const IPreisBasis* const basis = GetPreisBasis();
  // The present discount is not stored but is the list price less the purchase price: 100 and 80
  // give 20, which the entered amount is compared with.
  const auto betrag = AlsMandantenBetrag(rabatt, basis ? basis->GetLPreis() - basis->GetEkPreis() : Y_Currency());
  return betrag && NachAenderung(m_artikelPreis.ChangeEkRabattBetragTo(*betrag, keepVkPreis, nurMontage, error), true);
}
bool Y_PosTabEntryPreis::ChangeEkRabattProzentTo(const Y_Prozent& prozent, bool keepVkPreis, bool nurMontage,
                                                 Y_Error& error) {
  // A percentage is the same in both currencies and needs no conversion.
  return NachAenderung(m_artikelPreis.ChangeEkRabattProzentTo(prozent, keepVkPreis, nurMontage, error), true);
}
bool Y_PosTabEntryPreis::ChangeAuswertBasisPreisTo(const Y_Currency& preis, bool listenPreis, bool nurMontage,
                                                   bool& changed, Y_Error& error) {
  const IAuswerteBasis* const basis = GetAuswerteBasis();
  // Has to be the same price that is about to be changed, or a confirmed amount would be compared
  // with the wrong one.
  const Y_Currency bisher = !basis ? Y_Currency() : listenPreis ? basis->GetLPreis() : basis->GetUrEkPreis();
  const auto betrag = AlsMandantenBetrag(preis, bisher);
  return betrag &&
         NachAenderung(m_artikelPreis.ChangeAuswertBasisPreisTo(*betrag, listenPreis, nurMontage, changed, error),
                       true);
}

bool Y_PosTabEntryPreis::UpdatePreisBasis(std::unique_ptr<IPreisBasis> basis) {
  const IPreisBasis* const bisher = GetPreisBasis();
  // Replaces a basis by a newer one of the same class. It neither puts in a first one nor changes
  // the kind.
  if (!basis || !bisher || basis->ClassName() != bisher->ClassName()) return false;
  // The formula of a variant says what its parts add. A typed one leaves it the price that it yields.
  std::optional<Y_Currency> getippt;
  if (const Y_LStringW formel = bisher->GetVkPreisFormel(); m_entry && m_entry->IsKonstruktionsVarEntry() &&
                                                            basis->IsVkPreisFormelNeu() &&
                                                            basis->GetVkPreisFormel() != formel) {
    // Read before the old formula goes back in, as the result belongs to the new one. If the new
    // formula yields 500, the old formula stays and 500 is entered as the sales price afterwards.
    getippt = basis->GetVkPreisFormelErgebnis();
    if (!basis->SetVerkaufsPreisFormel(formel)) return false;
  }
  // Moves the basis away, so it can run just once and basis is not to be used after it.
  const auto schritt = [&] { return m_artikelPreis.ChangePreisBasisTo(std::move(basis)); };
  bool changed = false;
  // The sales price follows the change of basis, because it has to be set on the new one, and is
  // in the company's currency like the basis that yielded it.
  return NachAenderung(
      YKeepVereinbarung(m_artikelPreis, schritt) &&
          (!getippt || m_artikelPreis.ChangeVerkaufsPreisTo(Y_LumoAnsicht::Mandant(), *getippt, changed)),
      true);
}
// Like UpdatePreisBasis, it needs a present basis of the same class and fails without a change
// otherwise.
bool Y_PosTabEntryPreis::UpdateAuswerteBasis(std::unique_ptr<IAuswerteBasis> basis, bool keepVkPreis) {
  const IAuswerteBasis* const bisher = GetAuswerteBasis();
  return basis && bisher && basis->ClassName() == bisher->ClassName() &&
         NachAenderung(m_artikelPreis.ChangeAuswerteBasisTo(std::move(basis), keepVkPreis), true);
}

// ---- For formulas and reports

bool Y_PosTabEntryPreis::FillPreisVariablen(Y_PreisVarList& variablen) const {
  // Adds to the list without emptying it, so variables that the caller has put there stay and are
  // sorted with these.
  variablen.AddTail({Y_AtPreisPart::EK().Get(), GetEpEinkaufsPreis()});
  variablen.AddTail({Y_AtPreisPart::MK().Get(), GetEpMaterialKosten()});
  variablen.AddTail({Y_AtPreisPart::FK().Get(), GetEpFertigungsKosten()});
  variablen.AddTail({Y_AtPreisPart::EP().Get(), GetEinzelPreis()});
  variablen.AddTail({Y_AtPreisPart::MEK().Get(), GetEpMontageEinkaufsPreis()});
  variablen.AddTail({Y_AtPreisPart::MEP().Get(), GetEpMontage()});
  variablen.Sort(&Y_PreisVar::Name);  // formulas need no order; hosts get them in this one
  return true;
}

bool Y_PosTabEntryPreis::WriteRowToReport(Y_Report& report, const Y_LStringW& label, const Y_LStringW& value) {
  // The row format is opened here and closed after the two cells, so that the next output starts
  // outside this row.
  report.AddFormat(Y_ReportEntry::Row, true);
  report.AddElement(Y_ReportEntry::Cell, label);
  report.AddElement(Y_ReportEntry::Cell, value).SetAlign(Y_ReportEntry::Right);
  report.AddFormat(Y_ReportEntry::Row, false);
  return true;
}
