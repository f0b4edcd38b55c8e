/*
 * Keeps the quantity of an article: its total, the quantity shown, the one typed in by hand, a
 * minimum, the result of a formula, and the measures. The basis decides whether the total comes
 * from the hand entry, the measures or the formula. Changes to these mostly end in
 * BerechneGesamtMenge, which reads stored results, and SetGesamtMengeIntern, which stores the
 * total and notifies the observer. Formula results therefore have to be brought up to date before
 * the total is computed. New lists of measures are built completely before they replace the old
 * one.
 */
#include "lumo/measures/YArtikelMenge.h"

#include "lumo/measures/YAufmassListenMass.h"
#include "lumo/measures/YBerModusErmittler.h"
#include "lumo/measures/YFormelMass.h"
#include "lumo/measures/YGesamtMengenErmittler.h"
#include "lumo/measures/YPrefetch.h"
#include "lumo/measures/YTeilMengenAktualisierer.h"
#include "lumo/postab/YPosTabEntryDaten.h"
#include "lumo/subentries/YPosTabEntryListe.h"
#include "platform/appfw/YMessage.h"
#include "platform/appfw/YViewContainer.h"
#include "platform/calc/YMengenFormel.h"
#include "platform/core/YDouble.h"
#include "platform/core/YErrorHandler.h"
#include "platform/core/YException.h"
#include "platform/core/YValidator.h"
#include "platform/trade/YEinheitId.h"
#include "platform/trade/YEinheitenUmrechner.h"
#include "platform/trade/YGeldServer.h"
#include "platform/trade/YYtradeModulHelper.h"

namespace {
constexpr int s_gesamtMenge = 8, s_einStueck = 5;  // the modes "A8" and "A5"

// Ties a dimension to the three ways in which it is looked up: the name from which CreateMass
// builds a measure, the flag in the kind of measuring, and the test on a measure that exists.
struct Dimension {
  Y_LStringW (*klasse)();  // by which the master data name it
  bool (Y_AtVermassungsArt::*inArt)() const;
  bool (IMass::*inMass)() const;
};
// The order here becomes the order of m_masse. View rows and the measures of another quantity are
// matched by index, so changing the order in Y_DIMENSIONEN changes what belongs together.
constexpr Dimension s_dimensionen[] = {
#define DIMENSION(_, Name) {&Y_ArtikelDim##Name::StaticClassName, &Y_AtVermassungsArt::Mit##Name, &IMass::Is##Name},
    Y_DIMENSIONEN(DIMENSION, )
#undef DIMENSION
};

// The exception is reported here and turned into null. Callers take that as the failure of the
// whole change and keep their old measures.
std::unique_ptr<IMass> CreateMass(const Dimension& dimension, bool liste, bool formel) try {
  return Y_Mass::CreateMassByStocksvcClassName(dimension.klasse(), liste, formel);
} catch (const Y_InfoException& exception) {  // its unit cannot be read just now, say
  YReportError(exception.GetError());
  return nullptr;
}

const IEinheit* FindStueck() {
  const IEinheit* const stueck = YFindeEinheit(Y_EinheitId::Stueck, L"Stck");
  if (stueck) return stueck;
  YReportError(L"ERF_ERR_EINHEIT_NOT_FOUND_KEY", {L"Stck"});
  return nullptr;
}

void Notify(IPosTabEntry* observer, IPosTabEntry::AT_CauseForDirty cause) {
  if (observer) observer->SetDirty(cause);
}

// std::invoke lets the caller pass a member function such as &IMass::GetMassText. Two measures
// with the captions "B" and "H" give "B/H".
template <class Text>
Y_LStringW Join(const Y_MassListe& masse, Text text) {
  Y_String_Array texte;
  for (const IMass* mass : masse) texte.AddTail(std::invoke(text, *mass));
  return TokenListToString(texte, L"/");
}
}  // namespace

Y_ArtikelMenge::Y_ArtikelMenge() {
  SetEinheiten(FindStueck(), false);
  m_formel.SetDecimalSeparator(Y_FormelText::GetStdDecimalSeparator());
}

Y_ArtikelMenge::Y_ArtikelMenge(const Y_LStringW& einheitKurzBez, const Y_LStringW& vermassungsArt, bool aufmassBilden)
    : m_aufmassBilden(aufmassBilden) {
  SetEinheiten(YGetEinheitenServer().GetEntryByKurzBez(einheitKurzBez), false);
  m_formel.SetDecimalSeparator(Y_FormelText::GetStdDecimalSeparator());
  // Set before the measures are made, so the kind stays known even when one of them cannot be
  // created and the list remains empty. Formula support is still off at this point.
  m_vermassungsArt.Set(vermassungsArt);
  ChangeVermassungsArtTo(m_vermassungsArt, false);
}

// The observer stays with this object whatever value it takes over, so it is saved before the
// assignment and put back after it. The observer is not notified here; that is left to the caller.
Y_ArtikelMenge& Y_ArtikelMenge::operator=(const Y_ArtikelMenge& other) {
  IPosTabEntry* const observer = m_observer;
  *this = Y_ArtikelMenge(other);
  m_observer = observer;
  return *this;
}

bool Y_ArtikelMenge::Visit(IMassVisitor& visitor) { return visitor.VisitArtikelMenge(*this); }

bool Y_ArtikelMenge::ProcessMessage(Y_Message& message) const {
  return m_observer && m_observer->ProcessMessage(message);
}

// False means either a "no" or that the question could not be put, as for a quantity without
// observer. Callers thus go on only after an explicit "yes".
bool Y_ArtikelMenge::AskUser(const Y_LStringW& textKey) const {
  Y_Message frage = Y_Message::Frage(L"CAPTION_LUMO_MSG", textKey);
  if (!ProcessMessage(frage)) return YReportError(L"LUMO_ERR_FRAGE_OHNE_ANTWORT", {frage.GetText()});
  return frage.GetAntwort() == Y_Message::AntwortJa;
}

// ---- Units

Y_LStringW Y_ArtikelMenge::GetEinheitKurzBez(At_Mengeneinheit art) const {
  const IEinheit* const einheit = GetEinheit(art);
  return YGetKurzBez(einheit).GetValue();
}

// Compares ids rather than pointers. When either unit is missing the answer is false.
bool Y_ArtikelMenge::IsAnzeigeEinheitGleichOriginalEinheit() const {
  const IEinheit* const anzeige = m_anzeigeMenge.GetEinheit();
  const IEinheit* const original = m_gesamtMenge.GetEinheit();
  return anzeige && original && anzeige->GetKid() == original->GetKid();
}

// With umrechnen the numbers are converted to the new unit; without it they stay and just the unit
// is exchanged. All five quantities change together, so that they can be compared by their bare
// values afterwards.
void Y_ArtikelMenge::SetEinheiten(const IEinheit* einheit, bool umrechnen) {
  for (Y_Menge* menge : {&m_gesamtMenge, &m_anzeigeMenge, &m_handeingabeMenge, &m_mindestMenge, &m_formelMenge})
    menge->SetEinheit(einheit, umrechnen);
}

// Exchanges the unit of the total without converting its number. The shown and the typed quantity
// may be in another unit, so they first go back to that of the total. False means that a unit is
// missing; an equal unit is a success with changed = false.
bool Y_ArtikelMenge::ChangeEinheitTo(const IEinheit* einheit, const Y_PosTabEntryListe* mengenServer, bool& changed) {
  const IEinheit* const bisher = m_gesamtMenge.GetEinheit();
  if (!bisher || !einheit) return false;
  changed = bisher->GetKid() != einheit->GetKid();
  if (!changed) return true;
  m_anzeigeMenge.SetEinheit(bisher, true);  // else 500 cm become 500 pieces, and 5 m become 5
  m_handeingabeMenge.SetEinheit(bisher, true);
  SetEinheiten(einheit, false);
  SetDirty(mengenServer);
  return true;
}

// Here the total keeps its unit, and what is shown and typed is converted: a total of 5 m may be
// shown as 500 cm. SetDirty then writes the shown quantity anew from the total.
bool Y_ArtikelMenge::ChangeAnzeigeEinheitTo(const IEinheit* einheit, const Y_PosTabEntryListe* mengenServer,
                                            bool& changed) {
  const IEinheit* const bisher = m_anzeigeMenge.GetEinheit();
  if (!bisher || !einheit) return false;
  changed = bisher->GetKid() != einheit->GetKid();
  if (!changed) return true;
  for (Y_Menge* menge : {&m_anzeigeMenge, &m_handeingabeMenge}) {
    menge->SetEinheit(m_gesamtMenge.GetEinheit(), true);  // what cannot be converted keeps the number of the original
    menge->SetEinheit(einheit, true);
  }
  SetDirty(mengenServer);
  return true;
}

std::unique_ptr<Y_Validator> Y_ArtikelMenge::CreateGesamtMengenValidator(At_Mengeneinheit art) const {
  const IEinheit* const einheit = GetEinheit(art);
  return einheit ? einheit->CreateValidator() : nullptr;
}

// ---- Measures

void Y_ArtikelMenge::SetVermassungsArt(const Y_LStringW& art) {
  Y_AtVermassungsArt neu = m_vermassungsArt;
  neu.Set(art);
  // An equal kind must not get through, since the change makes new measures and would drop the
  // values entered.
  if (!(neu == m_vermassungsArt)) ChangeVermassungsArtTo(neu, m_formelSupport);
}

// All or nothing: what was measured goes only when the new measures are there.
bool Y_ArtikelMenge::ChangeVermassungsArtTo(const Y_AtVermassungsArt& art, bool formelSupport) {
  Y_MassListe masse;
  for (const Dimension& dimension : s_dimensionen) {
    if (!(art.*dimension.inArt)()) continue;
    // Until the loop is through, no member has been touched, so leaving here keeps kind, formula
    // support and measures in step.
    if (!masse.AddTail(CreateMass(dimension, m_aufmassBilden, formelSupport))) return false;
  }
  m_vermassungsArt = art;
  m_formelSupport = formelSupport;
  // The former measures end here, and pointers to them with them. The total is not computed anew
  // by this method.
  m_masse = std::move(masse);
  Notify(m_observer, IPosTabEntry::CausePreis);
  return true;
}

// The measure with the most values counts: with one value for the width and three for the height
// the result is 3, without measures it is 0.
int Y_ArtikelMenge::GetNbrOfValuesPerDimensions() const {
  int anzahl = 0;
  for (const IMass* mass : m_masse) anzahl = std::max(anzahl, mass->GetNbrOfValues());
  return anzahl;
}

bool Y_ArtikelMenge::IsMassOutOfRange() const {
  return std::any_of(m_masse.begin(), m_masse.end(), [](const IMass* mass) { return mass->IsMassOutOfRange(); });
}

bool Y_ArtikelMenge::GetDimensionTextList(Y_String_Array& texte) const {
  texte.RemoveAll();
  for (const IMass* mass : m_masse) texte.AddTail(mass->GetMassText());
  return true;
}

Y_LStringW Y_ArtikelMenge::GetVermassungsDescription() const {
  return Join(m_masse, &IMass::GetMassText) + L": " + Join(m_masse, &IMass::GetWertText);
}

// Gives one row for each measure in the order of m_masse, which is the order that
// SetVermassungsDaten and CompareVermassungsDaten expect.
bool Y_ArtikelMenge::GetVermassungsDaten(Y_ViewContainerSequenz& rows) const {
  rows.RemoveAll();
  for (const IMass* mass : m_masse) mass->GetVermassungsDaten(*rows.AddTail(std::make_unique<Y_ViewContainer>()));
  return true;
}

bool Y_ArtikelMenge::SetVermassungsDaten(Y_ViewContainerSequenz& rows, const Y_PosTabEntryListe* mengenServer) {
  // More rows than measures are accepted and the surplus is ignored; fewer would leave a measure
  // without its row. No rows at all is refused even when there are no measures.
  if (rows.IsEmpty() || rows.Anzahl() < m_masse.Anzahl()) return false;
  bool changed = false;
  for (int i = 0; i < m_masse.Anzahl(); ++i) {
    bool massChanged = false;
    m_masse.pElement(i)->SetVermassungsDaten(*rows.pElement(i), massChanged);
    changed |= massChanged;
  }
  bool wertChanged = false;
  // A formula that was typed anew may come to the same.
  if (m_formelSupport && AktualisiereTeilMengenFormelErgebnisse(mengenServer, wertChanged)) changed = wertChanged;
  if (changed) Notify(m_observer, IPosTabEntry::CauseVermassung);
  // Forced, so that the observer hears of it even when the other measures come to the same total.
  SetGesamtMengeIntern(BerechneGesamtMenge(), true);
  return true;
}

bool Y_ArtikelMenge::CompareVermassungsDaten(Y_ViewContainerSequenz& rows) const {
  // Stricter than SetVermassungsDaten: here a surplus row already counts as a difference.
  if (rows.Anzahl() != m_masse.Anzahl()) return false;
  for (int i = 0; i < m_masse.Anzahl(); ++i)
    if (!m_masse.pElement(i)->CompareVermassungsDaten(*rows.pElement(i))) return false;
  return true;
}

bool Y_ArtikelMenge::CreateDimensionValidatorList(Y_ValidatorListe& liste, wchar_t decSeparator) {
  liste.clear();
  FolgeDezimalTrenner(decSeparator);
  for (const IMass* mass : m_masse) {
    // Takes the separator from the formula and not from the parameter, as the user may have
    // declined the change. With formula support each measure fills two places: two measures give
    // validator, null, validator, null.
    liste.push_back(mass->CreateValidator(GetDecimalSeparator()));
    if (m_formelSupport) liste.push_back(nullptr);
  }
  return true;
}

// ---- Formulas

bool Y_ArtikelMenge::EnableFormelSupport() {
  m_formelSupport |= m_masse.IsEmpty();  // a new line has it also when its measures only come with its article
  // Makes new measures that can hold formulas; the values of the former ones are not carried over,
  // unlike in DisableFormelSupport.
  return ChangeVermassungsArtTo(m_vermassungsArt, true);
}

bool Y_ArtikelMenge::DisableFormelSupport() {
  // Turns a formula measure into a plain one of the same dimension and takes over what all kinds
  // share; other measures are copied. Null, for an unknown dimension or a failed creation, ends
  // the method with the old list intact.
  const auto ohneFormel = [&](const IMass& alt) -> std::unique_ptr<IMass> {
    if (!alt.IsFormelMass()) return alt.CreateCopy();
    const Dimension* const dimension =
        std::ranges::find_if(s_dimensionen, [&](const Dimension& d) { return (alt.*d.inMass)(); });
    if (dimension == std::end(s_dimensionen)) return nullptr;
    auto neu = CreateMass(*dimension, m_aufmassBilden, false);
    if (neu) neu->CopyFrom(&alt);
    return neu;
  };
  Y_MassListe masse;
  for (const IMass* alt : m_masse)
    if (!masse.AddTail(ohneFormel(*alt))) return false;
  m_masse = std::move(masse);
  m_formelSupport = false;
  // Without formula support the formula is no longer evaluated, so a total that rests on it
  // becomes a hand entry of the same value.
  if (m_basis.IsMengenFormel()) ResetMengenBezug();
  return true;
}

bool Y_ArtikelMenge::SetFormelSupport(bool on) {
  if (on == m_formelSupport) return true;
  return on ? EnableFormelSupport() : DisableFormelSupport();
}

// The formula of the quantity and those of the measures change together, so that all of them are
// read with one separator.
bool Y_ArtikelMenge::SetDecimalSeparator(wchar_t separator) {
  m_formel.ChangeDecSep(separator);
  for (IMass* mass : m_masse)
    if (Y_FormelMass* const formelMass = mass->GetFormelMass()) formelMass->ChangeDecSep(separator);
  return true;
}

// Asks just when the separators differ. After a "no" the old one stays, so callers go on with
// GetDecimalSeparator().
void Y_ArtikelMenge::FolgeDezimalTrenner(wchar_t separator) {
  if (separator != GetDecimalSeparator() && AskUser(L"LUMO_MSG_MENGENFORMEL_VALI_DEZSEP_VIOLATION"))
    SetDecimalSeparator(separator);
}

std::unique_ptr<Y_Validator> Y_ArtikelMenge::CreateMengenFormelValidator(wchar_t decSeparator) {
  FolgeDezimalTrenner(decSeparator);
  return Y_MengenFormel().CreateValidator(GetDecimalSeparator());
}

void Y_ArtikelMenge::SetMengenFormel(const Y_LStringW& formel, const Y_PosTabEntryListe* mengenServer) {
  if (formel == m_formel.Get()) return;
  m_formel.Set(formel);
  bool changed = false;
  // Without formula support the text is stored but not evaluated, and m_formelMenge keeps its
  // former value. The total is set unforced, so a formula with the same result does not notify the
  // observer.
  if (m_formelSupport) AktualisiereMengenFormelErgebnis(mengenServer, changed);
  SetGesamtMengeIntern(BerechneGesamtMenge(), false);
}

// Both updates run even when the first one fails. They can set changed but do not clear it, so the
// caller has to start with false.
bool Y_ArtikelMenge::AktualisiereFormelErgebnisse(const Y_PosTabEntryListe* mengenServer, bool& changed) {
  const bool mengeOk = AktualisiereMengenFormelErgebnis(mengenServer, changed);
  return AktualisiereTeilMengenFormelErgebnisse(mengenServer, changed) && mengeOk;
}

bool Y_ArtikelMenge::AktualisiereMengenFormelErgebnis(const Y_PosTabEntryListe* mengenServer, bool& changed) {
  // Computes on a copy, which brings the unit along. If the formula fails, the last good result
  // stays in m_formelMenge.
  Y_Menge menge = m_formelMenge;
  Y_Error error;
  if (!m_formel.Berechne(menge, mengenServer, m_stkZahlBeruecksichtigung, error)) return YReportError(error);
  changed |= !(menge == m_formelMenge);
  m_formelMenge = menge;
  return true;
}

bool Y_ArtikelMenge::AktualisiereTeilMengenFormelErgebnisse(const Y_PosTabEntryListe* mengenServer, bool& changed) {
  Y_TeilMengenAktualisierer aktualisierer(m_masse, mengenServer, m_stkZahlBeruecksichtigung);
  if (!aktualisierer.DoWork()) return YReportError(aktualisierer.GetError());
  changed |= aktualisierer.IsGeaendert();
  return true;
}

// ---- The total

Y_Menge Y_ArtikelMenge::BerechneGesamtMenge() {
  m_mindestMengenKorrektur = false;
  if (m_basis.IsHandEingabe()) return m_handeingabeMenge;
  if (!m_basis.IsTeilMengen() && !m_basis.IsMengenFormel()) return {};  // data from outside may name none
  Y_Menge menge = m_formelMenge;
  if (m_basis.IsTeilMengen()) {
    Y_GesamtMengenErmittler ermittler(m_gesamtMenge.GetEinheit());
    // Accept leads each measure to the operation of its class in the visitor, which gathers the
    // result in the unit of the total.
    for (IMass* mass : m_masse) mass->Accept(ermittler);
    menge = ermittler.GetGesamtMenge();
  }
  m_mindestMengenKorrektur = m_mindestMengeEnabled && m_mindestMenge.GetValue() > menge.GetValue();
  return m_mindestMengenKorrektur ? m_mindestMenge : menge;
}

// Stores both quantities before it notifies, so the observer can already read the new ones. The
// SetDirty without argument just notifies; the overload with a quantity server computes the total
// by force and would come back here without end.
void Y_ArtikelMenge::SetGesamtMengeIntern(const Y_Menge& menge, bool forced) {
  if (!forced && menge == m_gesamtMenge) return;
  m_anzeigeMenge.SetValue(menge);
  m_gesamtMenge.SetValue(menge);
  SetDirty();
}

void Y_ArtikelMenge::SetMengenBasisIntern(const Y_AtMengenBasis& basis, bool forced) {
  if (!forced && basis == m_basis) return;
  m_basis = basis;
  SetGesamtMengeIntern(BerechneGesamtMenge(), false);
}

// The value is kept whatever the basis is, but it moves the total just when the basis is the hand
// entry. Otherwise it waits until the basis changes.
void Y_ArtikelMenge::SetHandeingabeMenge(double wert) {
  if (AreDoublesEqual(m_handeingabeMenge.GetValue(), wert)) return;
  m_handeingabeMenge.SetValue(wert);
  SetGesamtMengeIntern(BerechneGesamtMenge(), false);
}

// Freezes the present total as a hand entry, including a minimum that was applied. As the total
// does not change, nobody is notified.
bool Y_ArtikelMenge::ResetMengenBezug() {
  m_handeingabeMenge.SetValue(m_gesamtMenge);
  m_basis = Y_AtMengenBasis::Handeingabe();
  m_mindestMengenKorrektur = false;
  return true;
}

bool Y_ArtikelMenge::CanUpdateMenge() {
  // A total that comes from measures or a formula is overwritten only with the user's consent;
  // without an observer to ask, the answer is no.
  return IsMengenHandeingabeActive() || AskUser(L"LUMO_MSG_ZUBEHOER_MENGENFORMEL_VIOLATION");
}

// Brings the formulas up to date first and then the total that is built on them. The observer thus
// may hear CauseVermassung, if a result changed, and then CauseMenge in any case, since the total
// is forced.
void Y_ArtikelMenge::SetDirty(const Y_PosTabEntryListe* mengenServer) {
  bool changed = false;
  if (mengenServer) YPrefetch(*mengenServer, sizeof(Y_PosTabEntryDaten));
  YPrefetch(m_masse, sizeof(Y_FormelMass));
  if (m_formelSupport) AktualisiereFormelErgebnisse(mengenServer, changed);
  if (changed) Notify(m_observer, IPosTabEntry::CauseVermassung);
  SetGesamtMengeIntern(BerechneGesamtMenge(), true);
}

void Y_ArtikelMenge::SetDirty() { Notify(m_observer, IPosTabEntry::CauseMenge); }

// Takes effect when the total is computed the next time; until then the total stays and no
// correction is flagged.
bool Y_ArtikelMenge::SetMindestMengenSupport(bool on) {
  m_mindestMengeEnabled = on;
  m_mindestMengenKorrektur = false;
  return true;
}

// Clears the values, but keeps the basis, the kind of measuring and the measures themselves.
void Y_ArtikelMenge::SetToZeroValue() {
  m_formel.Set({});
  for (Y_Menge* menge : {&m_formelMenge, &m_handeingabeMenge, &m_mindestMenge}) menge->SetValue(Y_Menge::m_kZeroValue);
  for (IMass* mass : m_masse) mass->SetToZeroValue();
  SetGesamtMengeIntern({}, false);
}

// The tests build on each other: both units must be there before their ids are read, and the
// converter is asked only when the ids differ. NoError() keeps its messages out, so that the
// caller gets the one added here.
bool Y_ArtikelMenge::AddMenge(const Y_ArtikelMenge& other, int faktor, Y_Error& error) {
  const IEinheit* const einheit = m_gesamtMenge.GetEinheit();
  const IEinheit* const andere = other.m_gesamtMenge.GetEinheit();
  if (m_formelSupport) error.AddTailErrKey(L"LUMO_ERR_FORMELSUPPORT");
  else if (!(m_vermassungsArt == other.m_vermassungsArt))
    error.AddTailError(L"Y_ArtikelMenge::AddMenge - Vermassungsart ist unterschiedlich: " + m_vermassungsArt.GetT() +
                       L" - " + other.m_vermassungsArt.GetT());
  else if (!einheit || !andere) error.AddTailError(L"Y_ArtikelMenge::AddMenge - Menge besitzt keine Einheit ");
  else if (einheit->GetKid() != andere->GetKid() &&
           !Y_EinheitenUmrechner::AreEinheitenCompatible(einheit, andere, NoError()))
    error.AddTailErrKey(L"LUMO_ERR_ORIG_EINHEITEN_DIFFERENT", {einheit->GetKurzBez(), andere->GetKurzBez()});
  else return AddMengeGleicherArt(other, faktor, error);
  error.HandleErrors();
  return false;
}

// Adds the other total faktor times, so a negative factor subtracts: 10 plus 4 with factor 2 gives
// 18. The summand is created in the unit of the target and takes over the other total there.
// Measures are added in pairs by index, which fits because the kinds are equal.
bool Y_ArtikelMenge::AddMengeGleicherArt(const Y_ArtikelMenge& other, int faktor, Y_Error& error) {
  for (Y_Menge* menge : {&m_gesamtMenge, &m_handeingabeMenge}) {  // from which the total may be computed anew
    Y_Menge summand(menge->GetEinheit());
    summand.SetValue(other.m_gesamtMenge);
    *menge += summand.GetValue() * faktor;
  }
  m_anzeigeMenge.SetValue(m_gesamtMenge);
  const int anzahl = std::min(m_masse.Anzahl(), other.m_masse.Anzahl());  // new and imported ones may lack some
  for (int i = 0; i < anzahl; ++i)
    if (!m_masse.pElement(i)->AddMenge(*other.m_masse.pElement(i), faktor, error)) return false;
  return true;
}

// ---- For formulas and price tables

bool Y_ArtikelMenge::FillBerModus(Y_BerModus& modus, bool exakt) const {
  if (Y_BerModusErmittler::FindSingle(modus, m_masse)) return true;  // as most formulas ask
  if (modus.GetANummer() == s_gesamtMenge) {
    modus.SetMenge(m_gesamtMenge);
    return true;
  }
  if (modus.GetANummer() == s_einStueck) {
    const IEinheit* const stueck = FindStueck();
    if (stueck) modus.SetMenge(Y_Menge(1.0, stueck));
    return stueck != nullptr;
  }
  Y_BerModusErmittler ermittler(m_masse);
  if (ermittler.IsErmittelbar(modus)) return ermittler.Ermittle(modus) || YReportError(ermittler.GetError());
  const auto technisch = std::ranges::find_if(m_technikBerModi, [&](const Y_TechnikBerModus& technik) {
    return technik.GetName().CompareNoCase(modus.GetName()) == 0;
  });
  modus.NichtBeantwortet = technisch == m_technikBerModi.end();
  if (!modus.NichtBeantwortet) modus.SetMenge(exakt ? technisch->GetMengeExact() : technisch->GetMenge());
  return true;
}

// Succeeds just when there is a single width and a single height. Measures with lists are passed
// over, so these need the overload with arrays. On false one of the two may have been written
// already.
bool Y_ArtikelMenge::GetPreisTabellenZugriffsMasse(Y_Menge& breite, Y_Menge& hoehe) const {
  bool mitBreite = false, mitHoehe = false;
  for (const IMass* mass : m_masse) {
    if (mass->IsAufmassListenMass()) continue;  // it has several
    if (mass->IsBreite()) {
      breite = mass->GetMenge();
      mitBreite = true;
    }
    if (mass->IsHoehe()) {
      hoehe = mass->GetMenge();
      mitHoehe = true;
    }
  }
  return mitBreite && mitHoehe;
}

// Appends to the arrays without clearing them, so they should come in empty. The result is true
// when there are as many widths as heights: three of each give true and anzahl = 3, one width and
// three heights give false. On false, anzahl is merely the count of the last measure.
bool Y_ArtikelMenge::GetPreisTabellenZugriffsMasse(Y_ObjArray<Y_Menge>& breiten, Y_ObjArray<Y_Menge>& hoehen,
                                                   int& anzahl) const {
  std::optional<int> anzahlBreiten, anzahlHoehen;
  for (const IMass* mass : m_masse) {
    if (!mass->IsBreite() && !mass->IsHoehe()) continue;
    Y_Real_Array<double> werte{mass->GetMenge().GetValue()};
    if (const Y_AufmassListenMass* const liste = mass->GetAufmassListenMass()) liste->GetMassWerte(werte);
    for (const double wert : werte) (mass->IsBreite() ? breiten : hoehen).AddTail(Y_Menge(wert, mass->GetEinheit()));
    anzahl = werte.Anzahl();
    (mass->IsBreite() ? anzahlBreiten : anzahlHoehen) = anzahl;
  }
  // The first test is needed because two empty optionals compare equal, and a quantity without
  // width and height would pass.
  return anzahlBreiten && anzahlBreiten == anzahlHoehen;
}
